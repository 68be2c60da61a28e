// What one does on a page of the menu, to leaf through. A screen's title bar brings the button for it:
//
//   {"head": "エージェント", "help": "AGENT"}
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"
#include "ui/widgets/slides.h"
#include "ui/widgets/tiles.h"

namespace zel {

enum class MENU_HELP_KIND : int;

class MenuHelpWindow : public Window<> {
    COMPONENT(MenuHelpWindow, Window<>)
    Ref<UISlide> Slide;
    Ref<SceneObject> Page, Button_Prev, Button_Next;  // each page is made from this one
    Ref<PageDots> Dots;

    void OnOpen(MENU_HELP_KIND kind);
    void OnClickPrev() { turn(-1); }
    void OnClickNext() { turn(1); }

  private:
    void turn(int way);
    void show(int page);
    int m_Page = 0;
};

class MenuHelpButton : public Component {
    COMPONENT(MenuHelpButton, Component)
    MENU_HELP_KIND kind{};
    Routine OnClickMenuHelp();
};

}  // namespace zel
