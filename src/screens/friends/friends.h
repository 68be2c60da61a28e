// Friends, and the points that they send to whoever asks. The shortage of points leads there, too.
//
//   co_await Open<FriendsWindow>();
#pragma once

#include "screens/friends/people.h"

namespace zel {

class UICommonButton;

class FriendsWindow : public PeopleWindow {
    COMPONENT(FriendsWindow, PeopleWindow)
    Ref<UICommonButton> Button_All;
    Ref<Label> Label_Points;

    void OnOpen();
    Routine OnClickAp(int row) { return Take(row, false); }
    Routine OnClickBp(int row) { return Take(row, true); }
    Routine OnClickAsk(int row);
    Routine OnClickAll();  // asks everybody
    Routine OnClickPart(int row);
    void OnClickInvite();

  protected:
    void OnFrame() override;
    Routine Load() override;
    void Fill(SceneObject& row, int i) override;
    void ShowStatus() override;

  private:
    Routine Take(int row, bool is_bp);
    Routine AskThem(List<Ptr<EntityFriend>> friends, bool is_one);
    int Invitation() const;  // the last row, while there is room for more friends
    void Show();
    int m_Second = 0;
    std::map<int, std::string> m_Taken;  // by whose gift was taken here: what stands there now
};

// Friends who ask for points.
class WishesWindow : public PeopleWindow {
    COMPONENT(WishesWindow, PeopleWindow)
    Ref<UICommonButton> Button_All;

    void OnOpen() { Load(); }
    Routine OnClickSend(int row);
    Routine OnClickAll();

  protected:
    Routine Load() override;
    void Fill(SceneObject& row, int i) override;
};

}  // namespace zel
