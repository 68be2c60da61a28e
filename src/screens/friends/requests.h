// Who wants to be a friend: of the player, and the other way round.
#pragma once

#include "screens/friends/people.h"
#include "ui/widgets/tiles.h"

namespace zel {

class InputField;
class UICommonButton;

class FriendRequestsWindow : public PeopleWindow {
    COMPONENT(FriendRequestsWindow, PeopleWindow)
    Ref<TabRow> Tab_Way;
    Ref<SceneObject> Empty;

    void OnOpen();
    void OnChangeWay(int) { Load(); }
    Routine OnClickAccept(int row);
    Routine OnClickRefuse(int row);
    Routine OnClickWithdraw(int row);

  protected:
    Routine Load() override;
    void Fill(SceneObject& row, int i) override;
    void ShowStatus() override;

  private:
    bool IsSent() const { return Tab_Way->SelectedIdx == 1; }
    void Drop(const Ptr<EntityFriend>& other);  // that one has its answer
};

// Players about as strong as this one.
class StrangersWindow : public PeopleWindow {
    COMPONENT(StrangersWindow, PeopleWindow)
    Ref<UICommonButton> Button_All;

    void OnOpen();
    Routine OnClickRequest(int row);
    Routine OnClickAll();  // up to ten by chance
    Routine OnClickCode();
    void OnClickReload() { Load(); }

  protected:
    Routine Load() override;
    void Fill(SceneObject& row, int i) override;
    void ShowStatus() override;
};

// The code by which others find the player. It answers with somebody found by theirs, who is to be asked.
class FriendCodeWindow : public Window<Ptr<EntityFriend>> {
    COMPONENT(FriendCodeWindow, Window<Ptr<EntityFriend>>)
    Ref<Label> Label_Code;
    Ref<InputField> Input_Code;

    void OnOpen();
    void OnClickCopy();
    Routine OnClickSearch();
};

}  // namespace zel
