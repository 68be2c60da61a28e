// How a battle against a big boss ended: what it brought and why, and the two who were best.
//
//   co_await ShowRaidResult(*this, battle_id);   // the first time the player gets all of it
#pragma once

#include "engine/object/routine.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "engine/widget/values.h"
#include "net/records/big_boss.h"
#include "ui/common/window.h"

namespace zel {

class UICommonButton;

class RaidWindow : public Window<> {
    COMPONENT(RaidWindow, Window<>)
    Ref<Label> Label_Head, Label_Name, Label_Kin, Label_Owner, Label_Hp, Label_Score, Label_Points;
    Ref<Sprite> Face, Sprite_Type;
    Ref<ProgressBar> Bar;
    Ref<RowList> List_Rewards;
    List<Ref<SceneObject>> Roots;
    List<Ref<Label>> Places, Names, Damages, Goods;
    List<Ref<UICommonButton>> GoodButtons, FriendButtons;
    Ref<SceneObject> Button_Members;

    void OnOpen(Ptr<EntityBigBossResult> result);
    Routine ShowRewards();  // one by one, those that are seen for the first time
    Routine OnClickGood(int place);
    Routine OnClickFriend(int place);
    Routine OnClickMembers();

  private:
    void showBest();
    Ptr<EntityBigBossResult> m_Result;
    int m_Shown = 0;  // of the rewards
};

Routine ShowRaidResult(Component& owner, std::string battle_id);

}  // namespace zel
