// How a great shadow fares that players hurt together: what it has left, who has dealt how much, and what its fall
// brought.
//
//   co_await Open<RaidWindow>(result, members);
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "net/records/big_boss.h"
#include "ui/common/window.h"

namespace zel {

// The battle on that stage which the player would join: best one that has begun for them. Null: nobody has called.
Ptr<EntityBigBossData> RaidToJoin(const List<Ptr<EntityBigBossData>>& calls, int stage_id);

class RaidWindow : public Window<> {
    COMPONENT(RaidWindow, Window<>)
    Ref<Label> Label_Head, Label_Name, Label_Hp, Label_Reward;
    Ref<Sprite> Face, Bar;
    Ref<RowList> List_Fighters;

    void OnOpen(const EntityBigBossResult& result, List<Ptr<EntityBigBossBattleMember>> members);
};

}  // namespace zel
