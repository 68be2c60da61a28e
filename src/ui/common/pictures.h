// Explains something with pictures from the server, page by page. A single one closes with a tap beside it, too.
// Answers true when the player has confirmed the last page.
//
//   co_await Open<PicturesWindow>(paths);
#pragma once

#include <map>

#include "engine/widget/sprite.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class PicturesWindow : public Window<> {
    COMPONENT(PicturesWindow, Window<>)
    Ref<Picture> Picture_Page;
    Ref<SceneObject> Obj_Comes, Obj_Missing, Button_Confirm, Button_Next, Button_Prev;
    Ref<PageDots> Dots;
    Ref<Label> Label_Words;

    void OnOpen(const List<std::string>& paths, const std::string& words = "");  // which stand below each
    void OnClickConfirm();
    void OnClickNext() { turn(1); }
    void OnClickPrev() { turn(-1); }
    void OnClickBeside();

  private:
    void turn(int step);
    void show();
    void place(const Ptr<Texture>& texture);
    List<std::string> m_Paths;
    std::map<int, Ptr<Texture>> m_Seen;  // pages, to turn back to
    int m_Page = 0;
};

}  // namespace zel
