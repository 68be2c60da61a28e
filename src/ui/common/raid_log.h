// What has happened in a battle against a big boss, with portraits.
//
//   const std::string id = …, last = …;
//   co_await ShowRaidLog(*this, id, last);
#pragma once

#include "engine/widget/row_list.h"
#include "net/records/big_boss.h"
#include "ui/common/window.h"

namespace zel {

class RaidLogWindow : public Window<> {
    COMPONENT(RaidLogWindow, Window<>)
    Ref<RowList> List_Rows;

    void OnOpen(const List<Ptr<EntityBigBossBattleLog>>& log);
};

Routine ShowRaidLog(Component& owner, std::string battle_id, std::string last_log_id);

List<Ptr<EntityBigBossBattleLog>> SampleRaidLog();  // for previews

}  // namespace zel
