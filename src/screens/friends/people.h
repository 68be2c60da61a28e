// Lists of other players: friends, those who want to be, and those who could. What they share is who somebody is, the
// agents that each lends, and how they stay true: others are at work there, too. Whatever the server refuses, the
// player reads why, and the list is loaded anew.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "net/messages/home.h"
#include "net/records/people.h"
#include "ui/common/ask.h"
#include "ui/common/window.h"

namespace zel {

// How the player stands with others; nothing when the server can't be asked.
Reply<std::optional<JsonResChunkCheckFriend>> AskFriendStatus(Component& owner);
Routine AskFriendCode(Component& owner);  // by which others find the player, unless there is one

void ShowPerson(SceneObject& person, const EntityFriend& other);
void NoteFriends(bool has_changed);  // a mission has

class PeopleWindow : public Window<> {
    COMPONENT(PeopleWindow, Window<>)
    Ref<RowList> List_People;
    Ref<Label> Label_Count;

    Routine OnClickFace(int row);  // the agents that this player lends
    Routine OnClickFace2(int row);

  protected:
    virtual Routine Load() { co_return; }
    virtual void Fill(SceneObject&, int) {}  // a row
    virtual void ShowStatus() {}             // as it is told after every action

    const Ptr<EntityFriend>& At(int row) const { return m_People[row]; }
    void ShowPeople(List<Ptr<EntityFriend>> people, int more_rows = 0);  // from the top
    void Refresh(int more_rows = 0) { List_People->Refresh(m_People.Count() + more_rows); }
    Routine Look();

    // True when it is done.
    template <class Answer, class Command>
    Reply<bool> Order(Command command, std::string Answer::*word) {
        const bool done = co_await Hear(*this, command, word);
        if (!done) Load();
        Look();
        co_return done;
    }

    List<Ptr<EntityFriend>> m_People;
    JsonResChunkCheckFriend m_Status;
};

// One player, before something is decided.
class PersonWindow : public Window<> {
    COMPONENT(PersonWindow, Window<>)
    Ref<Label> Label_Title, Label_Words, Label_Go;

    void OnOpen(const Ptr<EntityFriend>& other, const std::string& title, const std::string& words,
                const std::string& go);
    void OnClickGo() { Answer(); }
    Routine OnClickFace();
    Routine OnClickFace2();

  private:
    int m_User = 0;
};

}  // namespace zel
