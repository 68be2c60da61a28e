// Help: pages that explain one thing each, to leaf through, and the web help with its topics.
//
//   Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open({"break", "repair_break"}, [this] { GoOn(); });
#pragma once

#include "data/player/definitions.h"
#include "ui/common/web_dialogs.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tiles.h"

namespace zel {

struct EntityHelp;

// One page: a picture, if it has one, above its text.
class CmnUIHelpView : public Component {
    COMPONENT(CmnUIHelpView, Component)
    Ref<Label> Label_Title, Label_Text;
    Ref<Picture> Tex_Image;
    Ref<SceneObject> Obj_Indicator;  // while the picture is on its way
    int ImageWidth = 600;
    float Middle = 0, ImageMargin = 20;

    void Apply(const EntityHelp& help, const std::string& str_param);

  private:
    void layOut();
};

class CmnUIHelpDialog : public Component {
    COMPONENT(CmnUIHelpDialog, Component)
    NESTED_ENUM(HELP_KIND_TAB, NONE, INFO_1, INFO_2, BATTLE_1, BATTLE_2, VIDEOS, MAX_NUM)
    using Action = std::function<void()>;

    // The action runs once, when the player has seen the last page. `delay`: so long a single page can't be closed;
    // `str_param` goes into the names of pictures. What is opened meanwhile follows.
    void Open(const List<std::string>& keywords, Action click_confirm, float delay = 0, int depth = 400,
              const std::string& str_param = "");
    // For beginners: it may be closed on every page.
    void OpenX(const List<std::string>& keywords, Action click_confirm, float delay = 0);
    void OpenWebView();
    bool IsActive() const { return m_IsActive; }

    void OnClickConfirm();
    void OnClickNext() { turn(1); }
    void OnClickPrev() { turn(-1); }

  private:
    struct Help {
        List<std::string> keywords;
        Action then;
        float delay = 0;
        int depth = 400;
        std::string str_param;
        bool is_beginner = false;
    };
    void open(Help help);
    void end();
    Routine fetch(List<std::string> missing);
    void setupView();
    void turn(int step);
    void show();
    void loadTab();
    void followTab(const std::string& url);

    Ref<Panel> Panel_Root;
    Ref<SceneObject> Obj_HelpDialog, Obj_Comes;
    Ref<CmnUIHelpView> Res_HelpView;  // pages are made from it
    Ref<UICommonButton> Button_Confirm, Button_Next, Button_Prev;
    Ref<PageDots> Dots;
    Ref<WebViewWindow> WebViewHelp;
    Ref<UITab> Tab_Help_Kind;

    bool m_IsActive = false;
    Help m_Help;
    std::vector<Help> m_Next;
    List<Ref<CmnUIHelpView>> m_Pages;
    int m_PageNum = 0;
};

// Until the player has seen them all, with a sound.
Routine ShowHelp(Component& owner, List<std::string> pages);

}  // namespace zel
