/*
 * Leafs through pictures fetched from the server one at a time. turn checks the step and show sets
 * up the page, taking its picture from m_Seen or asking for it; place then fits it to the window.
 */
#include "ui/common/pictures.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(PicturesWindow, Picture_Page, Obj_Comes, Obj_Missing, Button_Confirm, Button_Next, Button_Prev, Dots,
       Label_Words, OnClickConfirm, OnClickNext, OnClickPrev, (OnClickBeside, Optional))
PREVIEW(PicturesWindow, List<std::string>{"help/trace.svg", "help/gun.svg"})

void PicturesWindow::OnOpen(const List<std::string>& paths, const std::string& words) {
    m_Paths = paths;
    Label_Words->text = words;
    Button_Confirm->SetActive(false);
    show();
}

void PicturesWindow::show() {
    const int pages = m_Paths.Count();
    Dots->Host().SetActive(pages > 1);
    Dots->Show(m_Page, pages);
    Button_Prev->SetActive(m_Page > 0);
    Button_Next->SetActive(m_Page + 1 < pages);
    // Stays on when the player turns back. An empty list passes too, as 1 >= 0, so the window can
    // still be confirmed.
    if (m_Page + 1 >= pages) Button_Confirm->SetActive(true);  // from now on
    if (m_Paths.empty()) return;
    if (const auto seen = m_Seen.find(m_Page); seen != m_Seen.end()) return place(seen->second);
    Picture_Page->texture = nullptr;
    Obj_Comes->SetActive(true);
    Obj_Missing->SetActive(false);
    Sys::Net()->GetTextureAsync(m_Paths[m_Page], Bound(this, [this, page = m_Page](const Ptr<Texture>& texture) {
                                    // A late answer is kept for its own page even if another is on
                                    // show. A failed one isn't kept, so coming back asks again.
                                    if (texture) m_Seen[page] = texture;
                                    if (page == m_Page) place(texture);  // or the player has gone on
                                }));
}
void PicturesWindow::place(const Ptr<Texture>& texture) {
    Obj_Comes->SetActive(false);
    Obj_Missing->SetActive(!texture);
    Picture_Page->texture = texture;
    // The size is read from the texture, so a failed load ends here with Obj_Missing on show.
    if (!texture) return;
    const bool has_words = !Label_Words->text.empty();  // they take room
    const Vec2 most{1100, has_words ? 540.f : 640.f};
    Picture_Page->Host().SetPosition({0, has_words ? 90.f : 40.f, 0});
    const float width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    // The tightest limit wins and keeps the proportions. Without words 2000x1000 gets 0.55 and
    // becomes 1100x550; 400x300 stops at 1.6 and becomes 640x480.
    const float scale = std::min({most.x / width, most.y / height, 1.6f});
    Picture_Page->width = static_cast<int>(width * scale);
    Picture_Page->height = static_cast<int>(height * scale);
}

void PicturesWindow::turn(int step) {
    const int page = m_Page + step;
    if (page < 0 || page >= m_Paths.Count()) return;
    m_Page = page;
    show();
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}
void PicturesWindow::OnClickConfirm() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Answer();
}
void PicturesWindow::OnClickBeside() {
    if (m_Paths.Count() <= 1) Window::OnClickBeside();
}

}  // namespace zel
