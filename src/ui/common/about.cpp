/*
 * Fills the windows that explain a thing or list new items, and decides which of them to open.
 * Names and texts come from the item and agent tables, the amounts from the current player.
 * ShowNewItems ties the windows together: it waits for an open AboutWindow to go, then opens the
 * list for several items or the single window for one. The item id that AboutWindow keeps lets it
 * skip an item that was just read about.
 */
#include "ui/common/about.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/arms_def.h"
#include "data/player/user_game_data.h"
#include "engine/motion/tween.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/row_list.h"
#include "engine/widget/touch.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(AboutWindow, Label_Name, Label_Held, Label_Text, Item, New)
FIELDS(NewItemsWindow, List_Items)
PREVIEW(NewItemsWindow, List<int>{1001, 7300, 3103, 3514})
PREVIEW(AboutWindow, QuestIncentiveData{INCENTIVE_KIND::ITEM, 7300, 1, "", 0, 0}, true)

// Arms have no words of their own: they tell what they bring.
static std::string Strengths(int item) {
    const AgentBaseParam status = ArmsInventory(item).GetStatus();
    std::string text;
    for (const auto& [name, value] :
         {std::pair{"HP", status._hp},
          {"攻撃力", status._attack > 0 ? status._attack : status._base_attack},  // accessories have the second
          {"シールド", status._durability}})
        if (value > 0) text += fmt::format("{}{} +{}", text.empty() ? "" : "　", name, value);
    return text;
}
std::string ItemExplanation(int item) {
    if (ItemDef::IsArms(item)) return Strengths(item);
    for (const item_explanation_tblRow& words : Params::UICmn()->ItemExplanationTbl->param)
        if (words._item_id == item) return words._text;
    // An item without a row in the table gets an empty text, not an error.
    return "";
}

// Arms, cats and all other items are counted in separate stores, so the kind has to be settled
// from the id first.
int CountHeld(int item) {
    const UserInventoryData& bag = CurrentPlayer().m_Inventory;
    if (ItemDef::IsArms(item)) return bag._arms->GetCount(item);
    if (ItemDef::IsCampCat(item)) return bag._camp_cat->GetCount(item);
    return bag._material->GetAmount(item);
}
// Nothing for what doesn't lie in the bag.
static std::string Held(int item) {
    const item_master_tblRow* info = ItemDef::GetItem(item);
    // Arms, cats and ids without a table row always show a count, even 0; other items only if
    // _storage isn't set in their row.
    const bool lies = ItemDef::IsArms(item) || ItemDef::IsCampCat(item) || !info || !info->_storage;
    return lies ? fmt::format("所持数：{}", CountHeld(item)) : "";
}

void AboutWindow::OnOpen(const QuestIncentiveData& thing, bool is_new) {
    // Other kinds use m_Data for something else, such as an agent's id, so they must not pass for
    // an item here.
    m_ItemId = thing.m_Kind == INCENTIVE_KIND::ITEM ? thing.m_Data : 0;
    // The amount is fixed at 1 whatever the reward holds, since the window is about the thing
    // itself.
    ShowReward(*Item, {thing.m_Kind, thing.m_Data, 1, "", 0, 0});
    Item->Get<TouchArea>()->SetEnabled(false);  // it would tell the same once more
    New->SetActive(is_new);
    switch (thing.m_Kind) {
        case INCENTIVE_KIND::GEM: {
            const auto& gems = CurrentPlayer().m_GemData;
            Label_Name->text = "ジェム";
            Label_Held->text = fmt::format("所持数：{}", UniUtil::Get3ketaFormatStr(gems.GetAmount()));
            Label_Text->text =
                fmt::format("有償ジェム　{}個\n無償ジェム　{}個", UniUtil::Get3ketaFormatStr(gems.GetPayAmount()),
                            UniUtil::Get3ketaFormatStr(gems.GetFreeAmount()));
            break;
        }
        case INCENTIVE_KIND::GOLD:
            Label_Name->text = "ゴールド";
            Label_Held->text =
                fmt::format("所持数：{}", UniUtil::Get3ketaFormatStr(CurrentPlayer().m_GoldData.GetAmount()));
            Label_Text->text = "エージェントや武具の育成に使います。";
            break;
        case INCENTIVE_KIND::AGENT: {
            const AGENT_ID agent{thing.m_Data};
            Label_Name->text = fmt::format("【{}】", AgentDef::GetName(agent));
            std::string camps;
            for (const AGENT_CAMP camp : AgentDef::GetCamp(agent))
                camps += (camps.empty() ? "" : "\n") + AgentDef::GetCampName(camp);
            // For agents this label lists their camps, one to a line, as there is no amount to
            // show.
            Label_Held->text = camps.empty() ? "無し" : camps;
            Label_Text->text = AgentDef::GetCommentData(agent)._desc;
            break;
        }
        // Every kind without a case above is looked up as an item by its m_Data. An unknown id
        // leaves the name empty.
        default: {
            const item_master_tblRow* info = ItemDef::GetItem(thing.m_Data);
            Label_Name->text = info ? info->_name : "";
            Label_Held->text = Held(thing.m_Data);
            Label_Text->text = ItemExplanation(thing.m_Data);
            break;
        }
    }
    // Being new decides the sound before the kind does: a new gem gets the sound for new items,
    // not the one for gems.
    if (const Ref<SysSound> sound = Sys::Sound())
        sound->PlaySE(is_new                                ? SE_NAME::ANIMATION_GET_ITEM
                      : thing.m_Kind == INCENTIVE_KIND::GEM ? SE_NAME::LAB_002_SELECT_SMALL
                                                            : SE_NAME::LAB_009_INFORMATION);
    if (!is_new) return;
    const Ref<SceneObject> icon = &Item->Host();
    // Starts small and grows to full size, with OutBack overshooting a little before it settles.
    icon->SetScale(0.4f);
    Tween::Scale(icon, {1, 1, 1}, 0.45f).SetEase(Ease::OutBack);
}

// Takes the thing by value because a coroutine keeps its parameters across suspension; a reference
// could outlive what it refers to.
Routine ShowAbout(Component&, QuestIncentiveData thing) { co_await Open<AboutWindow>(thing); }
void NewItemsWindow::OnOpen(const List<int>& items) {
    // The callback holds its own copy of the list, so filling a row doesn't depend on the caller's
    // list still existing.
    List_Items->Show(items.Count(), [items](SceneObject& row, int i) {
        const int item = items[i];
        const item_master_tblRow* info = ItemDef::GetItem(item);
        const Ref<ItemIcon> icon = row.GetBelow<ItemIcon>();
        ShowReward(*icon, {INCENTIVE_KIND::ITEM, item, 1, "", 0, 0});
        row.FindBelow("Name")->Get<Label>()->text = info ? info->_name : "";
        row.FindBelow("Text")->Get<Label>()->text = ItemExplanation(item);
        icon->Host().SetScale(0.4f);
        // Icons pop up in waves of four: rows 0 to 3 wait 0, 0.08, 0.16 and 0.24 seconds, and row
        // 4 starts at 0 again.
        Tween::Scale(&icon->Host(), {1, 1, 1}, 0.45f).SetEase(Ease::OutBack).Delay(0.08f * static_cast<float>(i % 4));
    });
    if (const Ref<SysSound> sound = Sys::Sound()) sound->PlaySE(SE_NAME::ANIMATION_GET_ITEM);
}

Routine ShowNewItems(Component&, List<int> items) {
    // Whoever is just reading about the only one isn't told again.
    if (const Ref<AboutWindow> about = World::FindComponent<AboutWindow>()) {
        // Compared before the wait, as the window and its id are gone afterwards. It holds only
        // for a list of exactly that one item; a longer list containing it is still shown in full.
        const bool is_known = items == List<int>{about->ItemId()};
        // The reference turns empty once the window is gone, and that ends the wait.
        const auto read = [about] { return !about; };
        co_await Until(read);
        if (is_known) co_return;
    }
    if (items.size() > 1) {
        co_await Open<NewItemsWindow>(items);
    } else if (!items.empty()) {
        const QuestIncentiveData thing{INCENTIVE_KIND::ITEM, items[0], 1, "", 0, 0};
        co_await Open<AboutWindow>(thing, true);
    }
}

}  // namespace zel
