// The friends' menu: what waits there, and the ways to it.
#pragma once

#include "engine/widget/label.h"
#include "net/messages/home.h"
#include "ui/common/window.h"

namespace zel {

class FriendsPage : public Window<> {
    COMPONENT(FriendsPage, Window<>)
    Ref<Label> Label_Good, Label_Friends;
    Ref<SceneObject> Lent, Lent2, Mark_New, Mark_Gifts, Badge_Requests, Badge_Wishes;

    void OnOpen() { Begin(); }
    Routine OnClickFriends();
    Routine OnClickRequests();
    Routine OnClickWishes();
    Routine OnClickAdd();
    Routine OnClickAgents();
    void OnClickHelp();

  private:
    Routine Begin();
    Routine Look();
    void Show(const JsonResChunkCheckFriend& status);
};

}  // namespace zel
