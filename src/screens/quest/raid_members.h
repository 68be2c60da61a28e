// Who fights, or has fought, against a big boss. A touch on a face shows with which agent.
//
//   co_await ShowRaidMembers(*this, battle_id, true);   // after the battle some may become friends
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "net/records/big_boss.h"
#include "ui/common/window.h"

namespace zel {

struct JsonResChunkGetBigBossBattleMember;

class RaidMembersWindow : public Window<> {
    COMPONENT(RaidMembersWindow, Window<>)
    Ref<RowList> List_Rows;

    void OnOpen(Ptr<JsonResChunkGetBigBossBattleMember> members, bool may_ask);
    Routine OnClickFace(int row);
    Routine OnClickAsk(int row);

  private:
    Ptr<JsonResChunkGetBigBossBattleMember> m_Members;
    bool m_MayAsk = false;
};

class AskFighterWindow : public Window<> {
    COMPONENT(AskFighterWindow, Window<>)
    Ref<Label> Label_Name, Label_Friends;
    List<Ref<Sprite>> Faces;  // of both agents

    void OnOpen(const EntityBigBossBattleMember& fighter, int friends, int most);
    Routine OnClickFace(int which);
    void OnClickAsk() { Answer(); }

  private:
    int m_User = 0;
};

Routine ShowRaidMembers(Component& owner, std::string battle_id, bool may_ask = false);

// Asks them to be the player's friend; true once they have heard of it.
Reply<bool> AskFighter(Component& owner, Ptr<EntityBigBossBattleMember> fighter, int friends, int most);
// "総ダメージ 1,234", or what else counts in that battle.
std::string MeritOf(const EntityBigBossBattleMember& fighter);

}  // namespace zel
