/*
 * Builds a help window whose pages are copies of one template, laid side by side in a slide.
 * Turning by arrow and by swipe both end in show, which sets the arrows and dots for the page.
 */
#include "ui/common/menu_help.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/rules.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "ui/common/help_picture.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(MenuHelpWindow, Slide, Page, Button_Prev, Button_Next, Dots, OnClickPrev, OnClickNext)
FIELDS(MenuHelpButton, kind, OnClickMenuHelp)
PREVIEW(MenuHelpWindow, MENU_HELP_KIND::AGENT)

void MenuHelpWindow::OnOpen(MENU_HELP_KIND kind) {
    float x = 0;
    for (const UIHelpPageParam& text : *NimbrelUtil::GetHelpPageParam(kind)) {
        const Ref<SceneObject> page = Instantiate(Page, &Slide->m_Grid->Host());
        page->SetActive(true);
        // exchange hands back the old x and moves it on: with a cellWidth of 900 the pages stand
        // at 0, 900 and 1800.
        page->SetPosition({std::exchange(x, x + Slide->m_Grid->cellWidth), 0, 0});
        page->FindBelow("Heading")->Get<Label>()->text = text._heading;
        page->FindBelow("Words")->Get<Label>()->text = text._description;
        page->FindBelow("Picture")->Get<Picture>()->texture = Texture::Read(text._heading, DrawThings(text._picture));
    }
    Slide->SlideStart();
    Slide->ResetPosition();
    Slide->m_OnScrollEnd = Bound(this, [this](int now) {
        if (now == m_Page) return;  // an arrow was touched, which has its own sound
        Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
        show(now);
    });
    show(0);
}
void MenuHelpWindow::turn(int way) {
    way > 0 ? Slide->NextSlide(true) : Slide->PrevSlide(true);
    // The page is set at once, ahead of the scroll's end, so the handler in OnOpen finds it equal
    // and stays silent. The clamp keeps to the ends: with 3 pages, a step on from index 2 stays at
    // 2.
    show(std::clamp(Slide->CurrentIndex() + way, 0, Slide->ChildList().Count() - 1));
}
void MenuHelpWindow::show(int page) {
    m_Page = page;
    const int pages = Slide->ChildList().Count();
    Button_Prev->SetActive(page > 0);
    Button_Next->SetActive(page + 1 < pages);
    Dots->Show(page, pages);
}

Routine MenuHelpButton::OnClickMenuHelp() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<MenuHelpWindow>(kind);
}

}  // namespace zel
