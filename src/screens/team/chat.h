// The team's chat: a drawer at the right that stays as it was left. While it is open it asks for new lines every 15
// seconds, and what it shows counts as read.
#pragma once

#include "engine/object/routine.h"
#include "engine/widget/label.h"
#include "engine/widget/scroll.h"
#include "ui/common/window.h"

namespace zel {

class InputField;
class WWWClient;
struct EntityTeamChatLog;

class TeamChat : public Component {
    COMPONENT(TeamChat, Component)
    Ref<SceneObject> Drawer, Button_Open, Badge_Chat, Root_Empty;
    Ref<ScrollView> View;
    // Rows are made from these, as they come into sight: others' lines, the player's own, and the server's.
    Ref<SceneObject> Row_Other, Row_Mine, Row_System;
    Ref<InputField> Input_Line;
    Ref<Label> Label_Team, Label_Badge;

    void Show(bool at_once);
    void Hide();
    void ShowBadge();
    std::function<void()> onRefused;  // the player can't speak there any more

    void OnClickOpen();
    void OnClickClose();
    Routine OnClickSend();
    Routine OnClickAgent();  // who speaks for the player
    void OnClickNewest();
    Routine OnClickSpeaker(Ref<SceneObject> face);

  protected:
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override { stop(); }

  private:
    struct Line {
        Ptr<EntityTeamChatLog> log;
        int kind = 0;               // of the rows above
        float top = 0, height = 0;  // from the list's upper edge downwards
        Ref<SceneObject> row;       // while it is in sight
        bool slides = false;        // it is new, and the list is too short to move instead
    };
    void poll();
    void stop();
    void reload();
    void take(const List<Ptr<EntityTeamChatLog>>& logs);
    void place();
    void fill(Line& line);
    void putAway(Line& line);
    void scrollToNewest(bool glides = false);
    bool isAtNewest() const;

    std::shared_ptr<WWWClient> m_Client;  // asks for new lines
    std::vector<Line> m_Lines;
    std::vector<Ref<SceneObject>> m_Free[3];
    std::string m_Last;
    float m_Height = 0, m_Wait = 0;
    bool m_IsOpen = false, m_IsSending = false;
};

}  // namespace zel
