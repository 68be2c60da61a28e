// Other players lend their agents. The choice of one: an empty record stands for going alone.
//
//   const auto helper = co_await Open<HelperWindow>(choice, party, 0);
#pragma once

#include "data/actions/quests_party.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

struct EntityOnlineAgentStatus;

class HelperWindow : public Window<Ptr<EntityOnlineAgentStatus>> {
    COMPONENT(HelperWindow, Window<Ptr<EntityOnlineAgentStatus>>)
    Ref<RowList> List_Helpers;

    void OnOpen(const StageChoice& choice, const QuestParty& party, int boss_owner);
    Routine OnClickHelper(int row);
    Routine OnHoldHelper(int row);  // all about it
    Routine OnClickAlone();
    void OnClickHelp();
    void OnClickReload() { load(); }

  private:
    Routine load();
    Routine decide(Ptr<EntityOnlineAgentStatus> helper);
    bool isTaken(const EntityOnlineAgentStatus& helper) const;
    StageChoice m_Choice;
    QuestParty m_Party;
    int m_BossOwner = 0;  // who has called for help, and comes along as often as wanted
    List<Ptr<EntityOnlineAgentStatus>> m_Helpers;
};

}  // namespace zel
