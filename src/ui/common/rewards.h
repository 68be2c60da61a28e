// What the player has got, told with pictures: one thing large, several side by side, many in a list.
//
//   const Rewards rewards{received, "依頼達成報酬を獲得しました。"};
//   co_await Open<RewardWindow>(rewards);
#pragma once

#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/arrival.h"

namespace zel {

class ItemIcon;

struct Rewards {
    List<QuestIncentiveData> things;
    std::string title;     // its further lines stand small below the things
    bool is_mail = false;  // they wait in the mail box
    SE_NAME sound = SE_NAME::LAB_010_GOLD;
    bool is_offer = false;  // to be had, or had long ago
};

void ShowReward(ItemIcon& icon, const QuestIncentiveData& reward);
std::string RewardText(const QuestIncentiveData& reward);  // "ジェム×30"
void ShowPurse();                                          // the header counts to what the player has now

class RewardWindow : public Window<> {
    COMPONENT(RewardWindow, Window<>)
    Ref<Label> Label_Title, Label_Name, Label_Place, Label_Gems;
    Ref<ItemIcon> Item_Single;
    Ref<SceneObject> Grid_Items, Root_Single, Root_Gems;
    Ref<RowList> List_Items;

    void OnOpen(const Rewards& rewards);
};

}  // namespace zel
