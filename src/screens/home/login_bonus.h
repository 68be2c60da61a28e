// A sheet of daily rewards. On the day of a new one it is stamped, and somebody says a word about it; otherwise the
// sheet can be looked at.
//
//   const LoginSheet sheet{.rewards = answer->login_incentives, .day = answer->login_step, .is_new = true};
//   co_await Open<LoginBonusWindow>(sheet);
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class Picture;
struct EntityIncentive;

struct LoginSheet {
    NESTED_ENUM(Kind, Normal, Campaign, Continuous, Comeback)
    Kind kind = Kind::Normal;
    List<Ptr<EntityIncentive>> rewards;     // one a day
    int day = 1;                            // reached, from 1
    int sheet = 1;                          // of several; the server has words for each
    bool is_new = false;                    // today's is handed over now
    std::string title, picture = "bg.jpg";  // behind it, from the server
    bool has_host = true;                   // somebody stands beside it and says a word
};
// Of a campaign that runs.
LoginSheet CampaignSheet(const std::string& code, int sheet, const List<Ptr<EntityIncentive>>& rewards, int day,
                         bool is_new = false);

class LoginBonusWindow : public Window<> {
    COMPONENT(LoginBonusWindow, Window<>)
    Ref<Picture> Background, Paper;
    Ref<Label> Label_Title, Label_Says;
    Ref<SceneObject> Grid_Days, Day, Stamp, Balloon, Button_Close;
    Ref<AgentFigure> Face;

    void OnOpen(const LoginSheet& sheet);

  private:
    Routine perform();
    Routine waitForBackground();
    void say(const std::string& words);

    LoginSheet m_Sheet;
    std::string m_Before, m_After;
    bool m_IsBackgroundThere = false;
    List<Ref<SceneObject>> m_Days;
};

}  // namespace zel
