/*
 * Prices a departure to a stage, checks it, takes the price and leaves a battle order in the
 * player's record; it also refills action and battle points. SetOut::Check and SetOut::Do lean on
 * the same helpers, ApCost and EntryItem, so that what is tested is what is taken. Do expects a
 * Check that passed, since it uses the stage without testing for null. Friendship, settings,
 * counters and the activity log are updated along the way, and RefillPoints follows the same
 * pattern of checking first and acting then.
 */
#include "data/actions/quests.h"

#include <cmath>

#include "app/services/event_counter.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/log_parameter.h"
#include "data/defs/params/quest.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/event_areas.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/base/text.h"
#include "engine/net/hash.h"
#include "engine/net/http.h"
#include "engine/record/json.h"
#include "net/connection/sys_net.h"
#include "net/records/events.h"

namespace zel {

NUMBER_ID(AGENT_ID);

namespace {

constexpr const char* kUnplayable = "このステージはプレイできません";

bool IsCleared(const StageChoice& choice) {
    return Sys::DataStore()->m_UserGameData->m_QuestUnlockData.IsStageClear(choice.stage_id, false);
}
bool IsEvent(const QuestStageData& stage) { return stage.AreaData().m_QuestKind == QUEST_KIND::EX_TOWER; }

void CountItem(const std::string& use, int item, int count) {
    EventCounter::Get().AnalyticsLogEvent(
        EventCounter::AnalyticsCustomEvent_SpendItem,
        {{"item_name", use}, {"item_id", std::to_string(item)}, {"value", std::to_string(count)}});
}
std::string NameOf(int item) {
    const item_master_tblRow* info = ItemDef::GetItem(item);
    return info ? info->_name : "";
}

}  // namespace

// ---- Setting out ----------------------------------------------------------------------------------------------------

int ApCost(const StageChoice& choice) {
    // Rescues are paid with battle points, so every caller sees 0 action points for them.
    if (choice.is_rescue) return 0;
    return QuestDef::GetApCost(*choice.Stage(), IsCleared(choice), choice.is_ex, choice.is_ex2);
}
bool IsFreeFirstTime(const StageChoice& choice) {
    // The stage's own cost must be above 0, which tells a waived price from a stage that has none.
    return !choice.is_rescue && ApCost(choice) == 0 && choice.Stage()->m_CostAP > 0;
}

ItemIdCount EntryItem(const QuestStageData& stage) {
    ItemIdCount key;
    // The count is what callers test: as long as it is 0, the item id means nothing.
    key.count = 0;
    if (!IsEvent(stage)) return key;
    const QuestAreaData& area = stage.AreaData();
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(area.m_EventId);
    // The stage's own key goes before that of its event, and may cost several pieces. The event's
    // key is always a single one, and weekly towers ask for it only where the area requires it.
    if (stage.m_OpenKey >= 1 && stage.m_KeyCost >= 1) {
        key.item_id = stage.m_OpenKey;
        key.count = stage.m_KeyCost;
    } else if (event && event->open_key >= 1 && (!QuestDef::IsWeeklyTower(area) || QuestDef::IsRequireUseKey(area))) {
        key.item_id = event->open_key;
        key.count = 1;
    }
    return key;
}

Refusal CheckSkip(const QuestStageData& stage) {
    if (QuestDef::CheckQuestSkip(stage)) return {};
    return QuestDef::ValidChallengeMission(stage) ? "ステージミッションコンプリートで\n開放されます"
                                                  : "一度クリアすると、開放されます";
}

Refusal SetOut::Check(const UserGameData& player) const {
    const Ptr<QuestStageData> stage = choice.Stage();
    // A rescue needs only a fit party and enough battle points. Keys, skips and action points are
    // left out here, just as Do takes none of them.
    if (stage && choice.is_rescue) {
        if (const Refusal why = CheckParty(choice, party)) return why;
        if (player.GetBp() < QuestDef::GetBpCost(*stage)) return "BPが足りません";
        return {};
    }
    if (!stage || !QuestDef::ValidStage(choice.stage_id, choice.is_ex, choice.is_ex2, false)) return kUnplayable;
    if (const Refusal why = CheckParty(choice, party)) return why;
    const MaterialInventoryList& bag = *player.m_Inventory._material;
    // Without a key the count is 0, which no stock of 0 or more falls short of.
    if (const ItemIdCount key = EntryItem(*stage); key.count > bag.GetAmount(key.item_id))
        return NameOf(key.item_id) + "が不足しています";
    // The reason is worked out in any case, but it refuses only those who want to skip.
    if (const Refusal why = CheckSkip(*stage); is_skip && why) return why;
    if (is_skip && EventDef::IsBigBossEvent(stage->AreaData().m_EventId) && EventDef::GetBigBossSkipsLeft() < 1)
        return "本日のスキップは終了しました";
    if (is_skip && bag.GetAmount(QuestDef::SKIP_TICKET) < 1) return NameOf(QuestDef::SKIP_TICKET) + "が不足しています";
    if (player.GetAp() < ApCost(choice)) return "APが足りません";
    return {};
}

SetOutBill SetOut::Do(UserGameData& player) const {
    const Ptr<QuestStageData> stage = choice.Stage();
    const QuestAreaData& area = stage->AreaData();
    // The whole price is settled before anything is taken from the player.
    SetOutBill bill{.ap = ApCost(choice), .item = EntryItem(*stage)};
    if (choice.is_rescue) {
        bill.bp = QuestDef::GetBpCost(*stage);
        // The stage may name a key, but a rescue doesn't pay it. With a count of 0 the removal
        // below is passed over and the log reports no item.
        bill.item.count = 0;
        player.SubBp(bill.bp);
        player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_RESCUE_BATTLE, 1);
        ++player.m_AcvRecord._rescue_btl_count;
    }
    // A skipped battle brings no friendship.
    if (!is_skip) GainFriendship(player, party.Members(), *stage);
    MaterialInventoryList& bag = *player.m_Inventory._material;
    if (bill.item.count > 0) {
        bag.RemoveItem(bill.item.item_id, bill.item.count);
        CountItem("ステージ入場", bill.item.item_id, bill.item.count);
    }
    if (is_skip) {
        bag.RemoveItem(QuestDef::SKIP_TICKET, 1);
        CountItem("ステージ入場", QuestDef::SKIP_TICKET, 1);
        if (QuestDef::GetExTowerKind(area.m_AreaId) == EX_TOWER_KIND::BIG_BOSS)
            player.m_QuestUnlockData.IncrementDailyBigBossSkipCount();
    }
    // For a rescue ApCost has given 0, so only battle points were taken.
    if (bill.ap > 0) player.SubAp(bill.ap);
    // Order makes a new id at each call. Whoever needs the order of this battle must read it from
    // the record, not build it again.
    player.m_HistoryData.m_Deals->battle = Make<BattleOrder>(Order(player));
    // Somebody else's stage must not replace the one the player last chose.
    if (!choice.is_rescue) {
        CurrentSettings().SetQuestLastStage(choice.stage_id, choice.is_ex, choice.is_ex2);
        SaveCurrentSettings();
    }
    if (helper) CountHelper(player, *stage);
    // This has to follow the deductions, because the log reads the points that are left from the
    // player.
    LogBattleStart(player, *this, bill);
    return bill;
}

void LogBattleStart(const UserGameData& player, const SetOut& out, const SetOutBill& bill) {
    const bool is_rescue = out.choice.is_rescue;
    const std::string points = is_rescue ? "bp" : "ap";
    // The names of two entries depend on the kind of points: a rescue sends after_bp and use_bp,
    // any other departure after_ap and use_ap.
    Sys::Net()->SendActivityLog("battle_start", {{"stage_id", out.choice.stage_id},
                                                 {"after_" + points, is_rescue ? player.GetBp() : player.GetAp()},
                                                 {"use_" + points, is_rescue ? bill.bp : bill.ap},
                                                 {"use_item", bill.item.count > 0 ? bill.item.item_id : 0},
                                                 {"use_skip", out.is_skip ? 1 : 0}});
}
void CountHelper(UserGameData& player, const QuestStageData& stage) {
    const QUEST_KIND kind = stage.AreaData().m_QuestKind;
    player.m_AcvRecord.IncValue(ACV_KIND::HELPER_BATTLE, 1);
    // Battles in event towers and against big bosses count twice, once under each kind.
    if (kind == QUEST_KIND::EX_TOWER || kind == QUEST_KIND::BIG_BOSS)
        player.m_AcvRecord.IncValue(ACV_KIND::EVENT_HELPER_BATTLE, 1);
}

BattleOrder SetOut::Order(const UserGameData& player) const {
    BattleOrder order;
    order.id = NewUuid();
    order.agents = party.Members();
    order.stage_id = choice.stage_id;
    order.is_ex = choice.is_ex;
    order.is_ex2 = choice.is_ex2;
    order.is_skip = is_skip;
    order.helper = helper;
    order.raid = raid;
    order.match = match;
    List<BattleCat> cats;
    // The event's cat comes first and with a growth of 0. Since the order has a fixed number of
    // places, it can push the player's last own cat out.
    if (party.event_cat > 0) cats.push_back({party.event_cat, 0});
    // The party holds inventory numbers, while the order carries the item and its growth. Numbers
    // without an entry in the inventory are passed over.
    for (const int number : party.cats)
        if (const Ptr<CampCatInventory> cat = player.m_Inventory._camp_cat->GetItem(number))
            cats.push_back({cat->_item_id, cat->_grow});
    for (std::size_t i = 0; i < std::min(cats.size(), order.cats.size()); ++i) order.cats[i] = cats[i];
    return order;
}

// ---- Friendship -----------------------------------------------------------------------------------------------------

void GainFriendship(UserGameData& player, const List<AGENT_ID>& agents, const QuestStageData& stage) {
    // While this remote switch is on, nobody gains friendship.
    if (IsRemoteOn("AptitudeLock")) return;
    const auto list = [](const std::string& text) {
        List<AGENT_ID> ids;
        if (!text.empty()) ReadJson(text, ids);
        return ids;
    };
    // Fractions are rounded up: 10 points at a rate of 1.25 give 13.
    const auto raised = [](int gain, float rate) {
        return static_cast<int>(std::ceil(static_cast<float>(gain) * rate));
    };
    const QuestBaseEventParam* event =
        IsEvent(stage) ? EventDef::GetBaseEventParam(stage.AreaData().m_EventId) : nullptr;
    const int base = Params::Quest()->BattleFriendshipBasePoint, most = AgentDef::GetMaxFriendshipLevel(false);
    List<AGENT_ID> main, others;
    if (event) {
        main = list(event->_add_main_bonus_agent_list);
        // The event's own agent is a main favourite even if its list is empty.
        main.push_back(event->_agent_id);
        others = list(event->_bonus_agent_list);
    }
    UserAgentUnlockData& all = player.m_AgentUnlockData;
    for (const AGENT_ID id : agents) {
        AgentUnlockParam& agent = *all.GetParam(id);
        if (agent.IsLock()) continue;
        // The event is read only for agents found in one of the lists, and both are empty without
        // an event. An agent in both lists gets the main rate.
        int gain = main.Contains(id)     ? raised(base, event->_main_agent_friendship_num_mul_rate)
                   : others.Contains(id) ? raised(base, event->_sub_agent_friendship_num_mul_rate)
                                         : base;
        // Skills build on each other, rounding up each time: 10 points with two skills of 1.5
        // become 15, then 23.
        for (const ArmsSkillParam& skill : agent._equip.GetPassiveSkill(id))
            if (skill._kind == ARMS_SKILL_KIND::FRIENDSHIP) gain = raised(gain, skill._value);
        agent._friendship += gain;
        // Points go on growing at the highest level, but the level is no longer worked out from
        // them.
        if (agent._friendship_lv < most) agent._friendship_lv = AgentDef::GetFriendshipLevelFromExp(agent._friendship);
        if (AgentDef::GetSameness(id) < 1) continue;
        // Unlocked forms of the same agent share one value. It is copied rather than added, so all
        // of them stand where this one does after its gain.
        for (const AGENT_ID other : AgentDef::GetSamenessAgents(AgentDef::GetSameness(id)))
            if (AgentUnlockParam& form = *all.GetParam(other); !form.IsLock()) {
                form._friendship = agent._friendship;
                form._friendship_lv = agent._friendship_lv;
            }
    }
}

// ---- Points ---------------------------------------------------------------------------------------------------------

bool HasAllPoints(const UserGameData& player, bool is_bp) {
    // More than the maximum counts as full too.
    return is_bp ? player.GetBp() >= player.m_Status.GetMaxBp() : player.GetAp() >= player.m_Status.GetMaxAp();
}
int RefillPoints::Points() const {
    if (item > 0) return is_bp ? QuestDef::GetUseItemBpHealNum(item) : QuestDef::GetUseItemApHealNum(item);
    return is_bp ? QuestDef::GetUseGemBpHealNum() : QuestDef::GetUseGemApHealNum();
}
int RefillPoints::Gems() const {
    // Gems pay per point: 30 points at 2 gems each would cost 60. With an item the price is 0, so
    // the gem test in Check then asks for nothing.
    return item > 0 ? 0 : Points() * (is_bp ? QuestDef::BP_HEAL_GEM : QuestDef::AP_HEAL_GEM);
}
Refusal RefillPoints::Check(const UserGameData& player) const {
    // This comes first, as an item that restores nothing of this kind must not be used up.
    if (Points() < 1) return "回復できません";
    if (HasAllPoints(player, is_bp))
        return std::string(is_bp ? "BP" : "AP") + "が回復上限を超えているため使用できません";
    if (item > 0 && player.m_Inventory._material->GetAmount(item) < 1) return NameOf(item) + "が不足しています";
    if (!player.IsEnoughGem(Gems())) return "ジェムが足りません";
    return {};
}
int RefillPoints::Do(UserGameData& player) const {
    // The points are read anew at each call, so the same helper gives the value before the refill
    // and the one after it.
    const auto points = [&] { return is_bp ? player.GetBp() : player.GetAp(); };
    const int before = points();
    const std::string use = is_bp ? "BP回復" : "AP回復";
    if (item > 0) {
        player.m_Inventory._material->RemoveItem(item, 1);
        CountItem(use, item, 1);
    } else {
        player.SubGem(Gems(), false);
        EventCounter::Get().AnalyticsLogEvent(
            "spend_virtual_currency",
            {{"virtual_currency_name", "GEM"}, {"item_name", use}, {"value", std::to_string(Gems())}});
    }
    if (is_bp)
        player.AddBp(Points());
    else
        player.AddAp(Points(), false);
    const std::string kind = is_bp ? "bp" : "ap";
    Sys::Net()->SendActivityLog(
        kind + "_heal",
        {{"before_" + kind, before}, {"after_" + kind, points()}, {"use_gem", Gems()}, {"use_item", item}});
    return points();
}

}  // namespace zel
