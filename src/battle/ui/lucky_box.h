// A present after a won battle, for whoever watches a short film; one tap declines it.
//
//   const auto end = co_await Open<LuckyBoxWindow>(LuckyOffer{.gold = 150, .gems = 5, .asks = true});
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

enum class SE_NAME : int;

class AgentFigure;

struct LuckyOffer {
    int gold = 0, gems = 0;
    bool asks = false;  // the film waits for a yes; else it begins after three seconds
};
enum class LuckyEnd { None, Watched, Declined, Skipped, Failed };  // as the server's log has them

class LuckyBoxWindow : public Window<LuckyEnd> {
    COMPONENT(LuckyBoxWindow, Window<LuckyEnd>)
    Ref<Sprite> Box;
    Ref<AgentFigure> Figure;
    Ref<SceneObject> Root_Box, Root_Says, Root_Choice;
    Ref<Label> Label_Title, Label_Says, Label_Count, Label_Got;

    void OnOpen(const LuckyOffer& offer);
    void OnClickPlay() { m_Wish = Watch; }
    void OnClickSkip();
    void OnClickOn() { m_IsTapped = true; }

  private:
    Routine present(LuckyOffer offer);
    Routine give(std::string what, SE_NAME sound, std::string words);
    void say(const std::string& words);

    enum Wish { Nothing, Watch, Refuse } m_Wish = Nothing;
    bool m_IsTapped = false;
};

}  // namespace zel
