// What the player earns and spends: gold, gems, action and battle points, and rewards of every kind.
#include "app/frame/app.h"
#include "app/services/event_counter.h"
#include "app/util/sum.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params/common.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/enemy_book.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "net/records/events.h"

namespace zel {

namespace {

// Action and battle points share this pace: BpOf has no time of its own, so a change here alters
// both.
constexpr int kSecondsPerPoint = QuestDef::AP_HEAL_TIME;

// Points fill up by themselves; only the time when they are full is kept. Those above that don't go by themselves.
struct Gauge {
    // References into the player's status, so Add and Sub change the record itself though they
    // take the gauge as const. The number in points is only written here; Points works from over
    // and full.
    int &points, &over;
    DateTime& full;
    // The limit up to which time fills the gauge, and how far beyond it an ordinary Add may go.
    int most, most_over;
};
// The clock may have been set since it was last followed.
Gauge ApOf(UserStatusData& status) {
    status.FollowClock();
    return {status.m_AP, status.m_OverAP, status.m_APHealEndTime, status.GetMaxAp(), 10};
}
Gauge BpOf(UserStatusData& status) {
    status.FollowClock();
    return {status.m_BP, status.m_OverBP, status.m_BPHealEndTime, status.GetMaxBp(), 5};
}

DateTime Now() { return Sys::App()->GetExternalDateTime(); }
// A clock that was set back makes the time look longer than a whole gauge takes.
int SecondsLeft(DateTime full, int most) {
    // A time that has passed, or the empty DateTime of a full gauge, gives 0. Parts of a second
    // are dropped.
    return static_cast<int>(std::clamp(full.SecondsSince(Now()), 0.0, static_cast<double>(most * kSecondsPerPoint)));
}
int Points(int over, DateTime full, int most) {
    // A point still under way counts as missing, so the division rounds up. With a limit of 20 and
    // 300 seconds a point, 750 seconds left give (750 + 299) / 300 = 3 missing and 17 points.
    // Whatever lies above the limit makes the time irrelevant.
    return over > 0 ? most + over : most - (SecondsLeft(full, most) + kSecondsPerPoint - 1) / kSecondsPerPoint;
}
void MendFull(const Gauge& gauge) {
    // Add and Sub shift this time by whole points, so it must first lie between now and one whole
    // gauge from now; a shift from a time outside that range would give a wrong number of points.
    // The empty time stays empty, as it means full.
    if (gauge.full != DateTime()) gauge.full = Now().AddSeconds(SecondsLeft(gauge.full, gauge.most));
}

void Add(const Gauge& gauge, int add, bool valid_over) {
    MendFull(gauge);
    // The points of this moment are needed before full is touched below, since they are worked out
    // from it.
    const int points = Points(gauge.over, gauge.full, gauge.most) + add, over = points - gauge.most;
    gauge.points = std::min(points, gauge.most);
    if (over < 0) {
        // Moving the end forward keeps the part of a point already gained: with 300 seconds a
        // point, 17 of 20 and 750 seconds left, 2 more leave 150 seconds, which reads as 19.
        gauge.full = gauge.full.AddSeconds(-kSecondsPerPoint * add);
        return;
    }
    // What a reward brought beyond the limit stays.
    gauge.over = valid_over ? over : std::max(gauge.over, std::min(over, gauge.most_over));
    // A full gauge has no end to wait for; reaching the limit exactly comes here too, with nothing
    // above it.
    gauge.full = {};
}
// Four cases for the time: still full, so none; more taken than was there, so a whole gauge from
// now; already filling, so the end moves back and the part of a point gained is kept; full until
// now, so the wait starts now. With a limit of 20 and 300 seconds a point, 23 less 5 leaves 18 and
// 600 seconds.
void Sub(const Gauge& gauge, int sub) {
    MendFull(gauge);
    // The number before the spending is kept beside the one after it: it tells whether the gauge
    // was already filling.
    const int points = Points(gauge.over, gauge.full, gauge.most), left = points - sub;
    if (left >= gauge.most)
        gauge.full = {};
    else if (left < 0)
        gauge.full = Now().AddSeconds(gauge.most * kSecondsPerPoint);
    else if (points < gauge.most)
        gauge.full = gauge.full.AddSeconds(sub * kSecondsPerPoint);
    else
        gauge.full = Now().AddSeconds((gauge.most - left) * kSecondsPerPoint);
    // Points and over split one number: 23 of 20 becomes 20 and 3, and a negative rest becomes 0
    // and 0.
    gauge.points = std::clamp(left, 0, gauge.most);
    gauge.over = std::max(left - gauge.most, 0);
}

}  // namespace

// ------------------------------------------------------------------------------------------------------- gold and gems

void UserGameData::AddGold(int add_gold, bool is_pay) {
    // What gets added is the difference between the total that Sum gives and the amount held, not
    // the number asked for.
    add_gold = Sum(m_GoldData.GetAmount(), add_gold) - m_GoldData.GetAmount();
    is_pay ? m_GoldData.AddPay(add_gold) : m_GoldData.AddFree(add_gold);
    // m_Gold is a copy of the total in m_GoldData, so it has to be renewed after every change
    // there; gems work the same way.
    m_Status.m_Gold = m_GoldData.GetAmount();
}
void UserGameData::SubGold(int sub_gold, bool is_pay_only) {
    // The caller isn't told whether there was enough.
    m_GoldData.Sub(sub_gold, is_pay_only);
    m_Status.m_Gold = m_GoldData.GetAmount();
}
void UserGameData::AddGem(int add_gem, bool is_pay, bool is_share) {
    add_gem = Sum(m_GemData.GetAmount(), add_gem) - m_GemData.GetAmount();
    // Shared gems have their own account, and is_share goes before is_pay in choosing it. The
    // achievement below looks at is_pay alone.
    if (is_share)
        m_GemData.AddSharePay(add_gem);
    else
        is_pay ? m_GemData.AddPay(add_gem) : m_GemData.AddFree(add_gem);
    m_Status.m_Gem = m_GemData.GetAmount();
    // Counts the number as adjusted by Sum above, so it agrees with what was added.
    if (is_pay) m_AcvRecord.IncValue(ACV_KIND::GET_PAYGEM, add_gem);
}
void UserGameData::SubGem(int sub_gem, bool is_pay_only) {
    m_GemData.Sub(sub_gem, is_pay_only);
    m_Status.m_Gem = m_GemData.GetAmount();
}

// Kinds other than gems and gold change nothing here.
void SysDataStore::UseCapital(REQUIRE_CAP_TYPE req_type, int req_val) {
    if (req_type == REQUIRE_CAP_TYPE::GEM) m_UserGameData->SubGem(req_val, false);
    if (req_type == REQUIRE_CAP_TYPE::GOLD) m_UserGameData->SubGold(req_val, false);
}
void SysDataStore::AddCapital(ACV_REWARD_KIND reward_kind, int add_val) {
    // Capital from achievements is booked as free, so these gems don't count towards GET_PAYGEM.
    if (reward_kind == ACV_REWARD_KIND::GEM) m_UserGameData->AddGem(add_val, false);
    if (reward_kind == ACV_REWARD_KIND::GOLD) m_UserGameData->AddGold(add_val, false);
}

// -------------------------------------------------------------------------------------------------------------- points

int UserGameData::GetAp() const { return Points(m_Status.m_OverAP, m_Status.m_APHealEndTime, m_Status.GetMaxAp()); }
void UserGameData::AddAp(int add_ap, bool valid_over) {
    // With valid_over the whole surplus stays; without it an ordinary gain ends at 10 above the
    // limit, but never lowers a greater surplus. At 17 of 20, adding 15 leaves 12 above with it
    // and 10 without; at 25 above, adding 5 without it leaves 25.
    Add(ApOf(m_Status), add_ap, valid_over);
    // The notification depends on when the gauge is full, so it is set anew after each change of
    // that time.
    SetHealApNotification();
}
void UserGameData::SubAp(int sub_ap) {
    Sub(ApOf(m_Status), sub_ap);
    SetHealApNotification();
}
int UserGameData::GetBp() const { return Points(m_Status.m_OverBP, m_Status.m_BPHealEndTime, m_Status.GetMaxBp()); }
void UserGameData::AddBp(int add_bp) {
    // Battle points have no way past their cap: every gain ends at 5 above the limit, unless more
    // is there already.
    Add(BpOf(m_Status), add_bp, false);
    SetHealBpNotification();
}
void UserGameData::SubBp(int sub_bp) {
    Sub(BpOf(m_Status), sub_bp);
    SetHealBpNotification();
}

// --------------------------------------------------------------------------------------------------------- login bonus

bool UserGameData::CheckLoginBonus() const {
    if (!Sys::DataStore()->m_IsOnline) return false;
    const DateTime last = m_Status.m_LastLoginBonusTime, now = Now();
    // No bonus was ever taken, so there is no date to compare.
    if (last == DateTime()) return true;
    // Moves the change of day from midnight to the reset time. If that were 14400 seconds, 03:59
    // would still belong to the day before and 04:00 to the new one.
    const double shift = -Params::Cmn()->LoginBonusAddResetTime;
    // Once an hour the server is asked whether there is something new.
    return now.AddSeconds(shift).Date() != last.AddSeconds(shift).Date() || now.Split().hour != last.Split().hour;
}
void UserGameData::ApplyLoginBonus(int period_num) {
    // A number from 1 up is taken as it is; anything lower means the count goes on by one.
    m_Status.m_LoginPeriod = period_num < 1 ? m_Status.m_LoginPeriod + 1 : period_num;
    // From here on CheckLoginBonus says no until the hour or the shifted day changes.
    m_Status.m_LastLoginBonusTime = Now();
    m_QuestUnlockData.CheckDailyClearKey();
}

// ------------------------------------------------------------------------------------------------------------- rewards

QuestIncentiveData UserGameData::GiveIncentive(QuestIncentiveData incentive, const std::string& position_name,
                                               int storage_id) {
    // Any negative result sends the reward to the mailbox; 0 means it is settled. The caller
    // learns which from m_IsMailed in the returned copy.
    if (ApplyIncentive(incentive, position_name, storage_id) >= 0) return incentive;
    const Ptr<MailIncentive> mail = m_MailBoxData._receive->AddItem(incentive);
    mail->_infinite = incentive.m_Kind == INCENTIVE_KIND::ITEM && ItemDef::IsArms(incentive.m_Data);
    incentive.m_IsMailed = true;
    return incentive;
}

// The meaning of m_Data depends on the kind: for gold and gems a value above 0 marks them as paid,
// for the others that use it, it is an id. Returns 0 when done and a negative number when
// GiveIncentive should mail it.
int UserGameData::ApplyIncentive(const QuestIncentiveData& incentive, const std::string& position_name,
                                 int storage_id) {
    const int data = incentive.m_Data, count = incentive.m_Count;
    EventCounter& counter = EventCounter::Get();
    switch (incentive.m_Kind) {
        case INCENTIVE_KIND::GOLD:
            AddGold(count, data > 0);
            counter.AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE::GOLD, position_name, count);
            return 0;
        case INCENTIVE_KIND::GEM:
            AddGem(count, data > 0);
            counter.AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE::GEM, position_name, count);
            return 0;
        case INCENTIVE_KIND::ITEM:
            return applyItem(incentive, position_name, storage_id);
        case INCENTIVE_KIND::AGENT:
            // ObtainAgent uses the agent without a check, so an id outside the list must stop
            // here.
            if (data < 1 || data >= m_AgentUnlockData._agents.Count()) return -1;
            ObtainAgent(AGENT_ID{data}, std::max(incentive.m_ItemLv, 1), incentive.m_ItemGrow);
            // Comes after ObtainAgent, so that a new agent is in the number.
            m_AcvRecord.SetAgentNum(m_AgentUnlockData.GetUnlockNum());
            counter.AnalyticsLogEvent(EventCounter::AnalyticsCustomEvent_UnlockAgent,
                                      {{"character", AgentDef::GetName(AGENT_ID{data})}});
            return 0;
        case INCENTIVE_KIND::NOVEL:
            m_HistoryData.SetNovelUnlock(data);
            return 0;
        case INCENTIVE_KIND::AP:
            // Points from a reward stay in full, however far they go beyond the limit.
            AddAp(count, true);
            return 0;
        case INCENTIVE_KIND::ACC_UP: {
            // An upgrade to item n uses up an item n - 1: the first one found is turned into n in
            // place. Who has none gets n as a new piece.
            const List<Ptr<ArmsInventory>> lesser = m_Inventory._arms->GetItems(data - 1);
            if (lesser.empty()) return m_Inventory._arms->AddItem(data, 1, false) ? 0 : -1;
            m_Inventory._arms->ChangeItem(lesser[0], data);
            return 0;
        }
        default:
            return 0;
    }
}

int UserGameData::applyItem(const QuestIncentiveData& incentive, const std::string& position_name, int storage_id) {
    const int id = incentive.m_Data, count = incentive.m_Count;
    const item_master_tblRow* info = ItemDef::GetItem(id);
    // Also guards the reads of info further down.
    if (!info) return -1;
    if (count <= 0) return 0;
    // Each of these is a thing of its own: only what is damaged speaks of more.
    constexpr int kMostAtOnce = 10'000;
    if (count > kMostAtOnce && (ItemDef::IsArms(id) || ItemDef::IsCampCat(id))) return -2;
    int result = 0;
    if (ItemDef::IsArms(id)) {
        // Asked for the whole number before the first piece is added, so that a lack of room is
        // noticed while nothing has been handed out.
        if (!m_Inventory._arms->CheckOver(count)) return -2;
        for (int i = 0; i < count; ++i) {
            if (!m_Inventory._arms->AddItem(id, 1, true)) {
                result = -1;
                continue;
            }
            // GetLast is the piece just added, so nothing else may be added in between. Growth and
            // level below 1 mean the reward doesn't set them.
            ArmsInventory& item = *m_Inventory._arms->GetLast();
            if (incentive.m_ItemGrow >= 1) item._grow = incentive.m_ItemGrow;
            if (incentive.m_ItemLv < 1) continue;
            item._lv = incentive.m_ItemLv;
            // Experience is set along with the level, so that the two fit each other.
            item._exp = ArmsDef::GetNextLevelExp(info->_type, info->_rare, item._lv);
        }
    } else if (ItemDef::IsCampCat(id)) {
        for (int i = 0; i < count; ++i) {
            if (!m_Inventory._camp_cat->AddItem(id))
                result = -1;
            else if (incentive.m_ItemGrow >= 1)
                m_Inventory._camp_cat->_list.back()->_grow = incentive.m_ItemGrow;
        }
    } else {
        // Only where the caller named no storage: such an item goes to the first guerrilla event.
        // Without one storage_id stays 0 and the item joins the common materials.
        if (storage_id == 0 && static_cast<int>(info->_storage) == 1)
            if (const Ptr<EntityEventQuest> event = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA))
                storage_id = event->event_id;
        MaterialInventoryList& materials = *m_Inventory._material;
        if (!(storage_id >= 1 ? materials.AddItem(id, count, storage_id) : materials.AddItem(id, count))) result = -1;
        EventCounter::Get().AnalyticsGetItemEvent(position_name, id, count);
    }
    return result;
}

void UserGameData::ObtainAgent(AGENT_ID id, int level, int grow) {
    AgentUnlockParam& agent = *m_AgentUnlockData.GetParam(id);
    const bool is_new = agent.IsLock();  // whoever is here already keeps level and equipment, and can only gain
    if (is_new) m_AgentUnlockData.SetUnlock(id);
    // GrowInc takes a step, not a target: from 2 to 3 it gets 1. A lower growth in the reward
    // changes nothing.
    if (grow > agent._grow) m_AgentUnlockData.GrowInc(id, grow - agent._grow);
    if (is_new) agent.SetStatus(level, true);
    // Whoever is at level 30 and comes again at 10 stays at 30. For a new agent this asks whether
    // the first SetStatus has already reached the level.
    if (level > agent._lv) {  // more than agents begin with
        agent._exp = AgentDef::GetNextLevelExp(agent.GetInfo()._exp_grow, level);
        agent.SetStatus(level, false);
    }
    m_AgentUnlockData.GetSamenessSetStatus(id, agent);
    // The starting equipment comes with every call, also for an agent who is already here, but it
    // is put on only where the first slot of its kind is empty. AddItem must stay the first
    // condition: GetLast relies on it.
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
        if (m_Inventory._arms->AddItem(AgentDef::GetEmployInitArms(id, kind), 1, false) &&
            !agent._equip.GetItem(kind, 0))
            agent._equip.SetArmsEquip(kind, 0, *m_Inventory._arms->GetLast(), id, 0);
    m_AgentUnlockData.UpdateInheritStatus(id, false);
}
void UserGameData::ObtainFirstGun() {
    // The agent whom InitUserGameDataSetting unlocks without a weapon.
    constexpr AGENT_ID kAgent{1};
    constexpr int kGun = 3101;
    AgentEquip& equip = m_AgentUnlockData.GetParam(kAgent)->_equip;
    // Comes before the old gun is taken off: if the new one can't be added, the equipment stays as
    // it was.
    if (!m_Inventory._arms->AddItem(kGun, 1, true)) return;
    if (const Ptr<ArmsInventory> old = equip.GetItem(ARMS_KIND::GUN, 0)) equip.SetArmsEquipRemove(ARMS_KIND::GUN, *old);
    equip.SetArmsEquip(ARMS_KIND::GUN, 0, *m_Inventory._arms->GetLast(), kAgent, 0);
}

// ------------------------------------------------------------------------------------------------------------- records

void UserGameData::AgentEquipedRecalc(AGENT_ID id) {
    const AgentUnlockParam& agent = *m_AgentUnlockData.GetParam(id);
    for (const int idx : agent._equip.GetArmsInventoryIds())
        if (const Ptr<ArmsInventory> item = m_Inventory._arms->GetItem(idx))
            item->_match_rank = agent.GetMatchAgentRank();
}
// Reads the levels from the inventory as it is now, so it belongs after a change to the arms.
void UserGameData::UpdateMaxArmsLevel() {
    m_AcvRecord.SetValue(ACV_KIND::MAX_LEVEL_GUN, m_Inventory._arms->GetMaxLevel(ARMS_KIND::GUN));
    m_AcvRecord.SetValue(ACV_KIND::MAX_LEVEL_ARMOR, m_Inventory._arms->GetMaxLevel(ARMS_KIND::ARMOR));
    m_AcvRecord.SetValue(ACV_KIND::MAX_LEVEL_TANK, m_Inventory._arms->GetMaxLevel(ARMS_KIND::TANK));
}
void UserGameData::UpdateUnlockedArmsNum() {
    const List<int>& books = m_Inventory._arms->_books;
    const auto count = [&](ARMS_TYPE type) {
        return static_cast<int>(std::ranges::count_if(books, [type](int id) {
            const item_master_tblRow* info = ItemDef::GetItem(id);
            // Ids without a row in the item table count for neither type but do count in the total
            // below: of 10 ids with 6 arms, 3 accessories and 1 unknown, the record gets 6, 3 and
            // 10.
            return info && ArmsDef::GetArmsTypeNameType(info->_type) == type;
        }));
    };
    m_AcvRecord.SetValue(ACV_KIND::UNLOCKED_NUM_ARMS, count(ARMS_TYPE::ARMS));
    m_AcvRecord.SetValue(ACV_KIND::UNLOCKED_NUM_ACC, count(ARMS_TYPE::ACCS));
    m_AcvRecord.SetValue(ACV_KIND::UNLOCKED_TOTAL_ARMAS, books.Count());
}
void UserGameData::UpdateEnemyBookData(const List<EnemyBookData>& book) {
    // A copy, as the id may be rewritten below while the caller's list stays as it is.
    for (EnemyBookData enemy : book) {
        if (EnemyDef::IsBigBossAgentRapture(enemy._enemy_id)) continue;
        // One enemy in two shapes.
        if (enemy._enemy_id == ENEMY_ID::JACK_AFTER) enemy._enemy_id = ENEMY_ID::JACK;
        if (enemy._enemy_id == ENEMY_ID::PROJACK_AFTER) enemy._enemy_id = ENEMY_ID::PROJACK;
        // Has to follow the change of ids, or the second shape would be looked up and entered
        // under its own id. Adding at once also catches repeats within the same list.
        if (!m_HistoryData.m_EnemyBookData.Contains(enemy)) m_HistoryData.m_EnemyBookData.push_back(enemy);
    }
}

}  // namespace zel
