/*
 * Builds, writes out and repairs the record of a player. A new record starts at the current data
 * versions, while one that was read goes through DataCheck, which first completes and upgrades the
 * parts and then checks them against each other. SettingCheck then relies on the agents in the
 * record to correct the settings. For saving, GetJsonData writes a single member, found by its
 * name.
 */
#include "data/player/user_game_data.h"

#include "app/frame/app.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/conversion.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/shop.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/tables/agents.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/deals.h"
#include "data/player/enemy_book.h"
#include "data/player/quest_def.h"
#include "engine/base/log.h"
#include "engine/net/hash.h"

namespace zel {

namespace {
template <class Kind>
List<int> Zeros(Kind count) {
    return List<int>(std::vector<int>(static_cast<std::size_t>(count)));
}
}  // namespace

// The header only declares UserDeals, and making one takes the full type, so the constructor
// stands here.
MADE_HERE(UserHistoryData)
UserHistoryData::UserHistoryData()
    : m_TapjoyOferwall(Zeros(TAPJOY_OFFERWALL_KIND::MAX_NUM)),
      m_SendedConversionEvent(Zeros(CONVERSION_EVENT_KIND::MAX_NUM)),
      m_Deals(Make<UserDeals>()) {}

FIELDS(UserStatusData, m_Gold, m_Gem, m_AP, m_OverAP, m_APHealEndTime, m_BP, m_OverBP, m_BPHealEndTime,
       m_LastLoginBonusTime, m_LoginPeriod, m_LoginResetNum, m_AddAp, m_AddBp, m_ClockOffset)
FIELDS(UserTutorialData, _status, _clear_agent_type, _clear_agent_stg, _clear_agent_evo, _clear_arms_stg,
       _clear_arms_sell, _clear_weekly_ranking, _clear_agent_special, _first_info_status, _extra_info_status)
FIELDS(UserInventoryData, _arms, _material, _camp_cat, _agent_exchange_num, _agent_exchange_num_newcomer, _version)
FIELDS(UserMailBoxData, _receive, _distribute_count)
FIELDS(UserHistoryData, m_RequestedReview, m_RequestedReview2, m_RequestedReview3, m_IsClickOpinionFinish,
       m_ShareNavigation, m_ShareDialog, m_ProgressQuest, m_ProgressTutorial, m_ProgressGuideSkill,
       m_ProgressGuideAgentStrengthen, m_ProgressGuideArmsSell, m_ProgressGuideBox, m_ProgressGuideTower,
       m_ProgressGuideAgentEmploy, m_ProgressGuideArmsStrengthen, m_ProgressGuideAgentEvolution,
       m_ProgressGuideCharacteristic, m_ProgressGuideTowerOpen, m_ProgressExpTowerR, m_ProgressExpTowerY,
       m_ProgressExpTowerB, m_ProgressExpTowerP, m_ProgressAncientTower, m_ProgressAncientTowerR,
       m_ProgressAncientTowerY, m_ProgressAncientTowerB, m_ProgressAncientTowerP, m_ProgressCharaTower, m_NovelUnlock,
       m_EnemyBookData, m_GachaBoxRarityCount, m_GachaFirstCount, m_InterstitialConfirmCount, m_FirstLimitedGachaClose,
       m_FirstLimitedGachaCloseSub, m_EntryLimitedSaleClose, m_LastCheckNews, m_LastCheckTeamChat, m_LastCheckPv,
       m_InviteInputCode, m_TapjoyOferwall, m_SendedConversionEvent, m_SocialConnected, m_ChangeOfferWall, _version,
       m_Deals)
FIELDS(UserGameData, (m_GemData, Named("GemData"), Property), (m_GoldData, Named("GoldData"), Property), m_Modified,
       m_UID, m_Status, m_AcvRecord, m_ArmsUnlockData, m_ArmsEquipData, m_QuestUnlockData, m_AgentUnlockData,
       m_TutorialData, m_GemData, m_GoldData, m_Inventory, m_MailBoxData, m_HistoryData)

namespace {

// The game's own clock, which can differ from the device's; FollowClock compares the two.
DateTime Now() { return Sys::App()->GetExternalDateTime(); }

// Records of older games have shorter lists.
template <class L, class Kind>
void Extend(const char* name, L& list, Kind count) {
    const auto size = static_cast<std::size_t>(count);
    // Lists only grow: a longer one keeps its entries, and added slots start as zero or false.
    if (list.size() >= size) return;
    LogInfo("{} resize {} → {}", name, list.size(), size);
    list.resize(size);
}

}  // namespace

void UserStatusData::Reset() {
    // These are the full amounts of GetMaxAp and GetMaxBp once the additions are 0, which is why
    // the heal times are unset along with them.
    m_AP = 10;
    m_BP = 5;
    m_AddAp = m_OverAP = m_AddBp = m_OverBP = 0;
    m_APHealEndTime = m_BPHealEndTime = {};
}

void UserStatusData::FollowClock() {
    const DateTime now = DateTime::LocalNow();
    // The two clocks are read one after the other, so the difference is rounded to whole minutes;
    // nine hours ahead of UTC gives 540.
    const int offset = static_cast<int>(std::lround(now.SecondsSince(DateTime::UtcNow()) / 60));
    // In seconds. While the game's clock and the device's are further apart than this, neither the
    // times nor the stored offset change, and a later call tries again.
    constexpr double kTogether = 600;
    // The game's own clock goes over with the server's next answer.
    if (m_ClockOffset != offset && std::abs(Now().SecondsSince(now)) <= kTogether) {
        // Going from 540 to 600 minutes moves both times 3600 seconds on. Without a stored offset
        // there is nothing to compare, so the times stay and only the offset is noted.
        for (DateTime* full : {&m_APHealEndTime, &m_BPHealEndTime})
            if (m_ClockOffset && *full != DateTime()) *full = full->AddSeconds(60.0 * (offset - *m_ClockOffset));
        m_ClockOffset = offset;
    }
    // A clock that was set back leaves at least what there was after the last change.
    const auto keep = [](DateTime& full, int missing) {
        // With 4 of 10 points, 6 are missing, so the time lies at most 6 times AP_HEAL_TIME ahead.
        // Points over the maximum count as none missing, and an unset time stays unset.
        const DateTime latest = Now().AddSeconds(QuestDef::AP_HEAL_TIME * std::max(missing, 0));
        if (full != DateTime()) full = std::min(full, latest);
    };
    // Comes after the shift above, so that the limit applies to the moved times.
    keep(m_APHealEndTime, GetMaxAp() - m_AP);
    keep(m_BPHealEndTime, GetMaxBp() - m_BP);
}

bool UserTutorialData::CheckAndSetFirstInfo(FIRST_INFO info) {
    // IsFirstInfo looks the flag up with at(), so a value outside the list throws here before the
    // unchecked access below.
    if (IsFirstInfo(info)) return false;
    return _first_info_status[static_cast<std::size_t>(info)] = true;
}
void UserTutorialData::SizeCheck() {
    // Has to happen before a flag is asked for, since at() would throw on the shorter list of an
    // older record.
    Extend("_first_info_status", _first_info_status, FIRST_INFO::MAX_NUM);
    Extend("_extra_info_status", _extra_info_status, EXTRA_INFO::MAX_NUM);
    // A record that stopped in one of these steps counts as finished, so IsEnd() holds for it.
    switch (_status) {  // steps that no longer exist
        case TUTORIAL_STATUS::AGENT_TYPE:
        case TUTORIAL_STATUS::AGENT_STG:
        case TUTORIAL_STATUS::AGENT_EVO:
        case TUTORIAL_STATUS::AGENT_SPECIAL:
        case TUTORIAL_STATUS::ARMS_STG_EVO:
        case TUTORIAL_STATUS::ARMS_SELL:
        case TUTORIAL_STATUS::WEEKLY_RANKING:
            _status = TUTORIAL_STATUS::END;
            break;
        default:
            break;
    }
}

void UserInventoryData::SizeCheck() {
    // DataUpgrade and DataCheck use these lists without asking for null, so they are made first.
    if (!_arms) _arms = Make<ArmsInventoryList>();
    if (!_material) _material = Make<MaterialInventoryList>();
    if (!_camp_cat) _camp_cat = Make<CampCatInventoryList>();
    if (_version >= DATA_VERSION) return;
    // Each missing step runs once and in order: a record of version 5 goes through 6, 7, 8 and 9.
    // One that is already at DATA_VERSION or above is left alone.
    for (int ver = _version + 1; ver <= DATA_VERSION; ++ver) DataUpgrade(ver);
    _version = DATA_VERSION;
}
void UserInventoryData::DataUpgrade(int ver) {
    constexpr int kWithdrawnItem = 7500;
    // Works the level out again from the experience; arms without any keep the level they have.
    if (ver == 1)
        for (const Ptr<ArmsInventory>& item : _arms->GetItems(ARMS_TYPE::ARMS))
            if (item->_exp > 0)
                item->_lv =
                    ArmsDef::GetLevelFromExp(item->GetInfo()._type, item->GetInfo()._rare, item->_grow, item->_exp);
    // The entry stays in the list with an amount of 0. A record of version 7 meets this once more,
    // at 9.
    if (ver == 2 || ver == 4 || ver == 6 || ver == 7 || ver == 9)
        if (const Ptr<ItemInventoryBase> item = _material->GetItem(kWithdrawnItem)) item->_amount = 0;
    if (ver == 5) _agent_exchange_num = 1;
    // Replaces the list even if the record brought one, so its contents are dropped.
    if (ver == 8) _camp_cat = Make<CampCatInventoryList>();
}
void UserInventoryData::DataCheck(const UserAgentUnlockData& agents) {
    for (const Ptr<ArmsInventory>& item : _arms->_list) {
        const int agent = static_cast<int>(item->_equiped_agent);
        bool worn = false;
        // Looks for the item's index in all slot lists of the agent it names. An agent number of 0
        // or outside the list is never looked up, so the item ends up worn by nobody.
        if (agent > 0 && agent < agents._agents.Count())
            agents.GetParam(item->_equiped_agent)->_equip.ForEachSlots([&](const List<int>& slots) {
                worn |= slots.Contains(item->_idx);
            });
        if (!worn) item->_equiped_agent = {};
    }
}

void UserMailBoxData::CheckExpired() {
    const DateTime now = Now();
    std::erase_if(_receive->_list, [now](const Ptr<MailIncentive>& item) {
        // The fraction of a second is dropped before comparing, so mail goes one full second after
        // the limit, not at it. Mail marked infinite stays.
        return !item->_infinite &&
               static_cast<std::int64_t>(now.SecondsSince(item->_created)) > NimbrelDef::MAIL_BOX_TIME_LIMIT;
    });
}

void UserHistoryData::SetNovelUnlock(int novel_id) {
    // Each novel is listed once, however often it is unlocked.
    if (!m_NovelUnlock.Contains(novel_id)) m_NovelUnlock.push_back(novel_id);
}
bool UserHistoryData::IsNovelUnlock(int novel_id) const {
    constexpr int kOpening = 10000, kOpening2 = 10001;
    // The two openings count as unlocked without being in the list.
    return novel_id == kOpening || novel_id == kOpening2 || m_NovelUnlock.Contains(novel_id);
}

void UserHistoryData::SizeCheck() {
    // Must come before the upgrades, as the step to version 4 writes into the deals.
    if (!m_Deals) m_Deals = Make<UserDeals>();
    for (DateTime* date : {&m_LastCheckNews, &m_LastCheckPv})
        if (*date == DateTime()) *date = Now();
    Extend("m_TapjoyOferwall", m_TapjoyOferwall, TAPJOY_OFFERWALL_KIND::MAX_NUM);
    if (_version >= DATA_VERSION) return;
    for (int ver = _version + 1; ver <= DATA_VERSION; ++ver) DataUpgrade(ver);
    _version = DATA_VERSION;
}
void UserHistoryData::DataUpgrade(int ver) {
    // Clears the counts as well, although the list was brought to full length before.
    if (ver == 1) m_TapjoyOferwall = Zeros(TAPJOY_OFFERWALL_KIND::MAX_NUM);
    if (ver == 2) m_SendedConversionEvent = Zeros(CONVERSION_EVENT_KIND::MAX_NUM);
    if (ver == 3) m_LastCheckTeamChat = {};
    if (ver == 4) m_Deals->battle = Make<BattleOrder>();  // whatever its file may hold
}

// ---------------------------------------------------------------------------------------------------------------------

UserGameData::UserGameData() : m_UID(NewUuid()) {
    m_AcvRecord.Init();
    m_QuestUnlockData.Init();
    m_AgentUnlockData.Init();
    // Init sets the version of the inventory, and below that of the history, to the current one,
    // so the upgrade steps pass over a new player's data.
    m_Inventory.Init();
    m_HistoryData.Init();
}

const std::vector<std::string>& UserGameData::Sections() {
    // GetJsonData compares these keys with the names of the members, so renaming a member means
    // changing its key here.
    static const std::vector<std::string> sections{"m_Status",        "m_AcvRecord",       "m_ArmsUnlockData",
                                                   "m_ArmsEquipData", "m_QuestUnlockData", "m_AgentUnlockData",
                                                   "m_TutorialData",  "m_GemData",         "m_GoldData",
                                                   "m_Inventory",     "m_MailBoxData",     "m_HistoryData"};
    return sections;
}

std::string UserGameData::GetJsonData(const std::string& section) const {
    const Member* member = nullptr;
    for (const Member& each : StaticType().members)
        if (section == each.name) member = &each;
    // An unknown name gives an empty string, not an empty JSON value.
    if (!member) return "";
    JsonWriter out;
    member->ops->write(out, member->In(static_cast<const void*>(this)));
    return out.Take();
}

void UserGameData::DataCheck() {
    // The size checks come first because the later steps rely on complete lists;
    // m_Inventory.SizeCheck, for one, makes sure of the _arms that is dereferenced below.
    m_AgentUnlockData.SizeCheck();
    m_AcvRecord.SizeCheck(*this);
    m_ArmsUnlockData.SizeCheck();
    m_QuestUnlockData.SizeCheck();
    m_TutorialData.SizeCheck();
    m_HistoryData.SizeCheck();
    m_Inventory.SizeCheck();
    // Agents are checked against the arms before the arms are checked against the agents' slots,
    // so the second check works on slots that were already gone over.
    m_AgentUnlockData.DataCheck(*m_Inventory._arms);
    m_Inventory.DataCheck(m_AgentUnlockData);
    if (!m_MailBoxData._receive) m_MailBoxData._receive = Make<MailIncentiveList>();
    // IsEnoughGem reads this total, so it is taken anew from the gem record itself.
    m_Status.m_Gem = m_GemData.GetAmount();
    m_Status.FollowClock();
}

void UserGameData::SettingCheck(UserSettingData& setting) const {
    const auto none = [](AGENT_ID id) {
        return static_cast<int>(id) <= 0 || static_cast<int>(id) >= UserAgentUnlockData::kAgents;
    };
    // The range is checked first, so that GetParam is asked only for a number within it. A locked
    // agent is replaced by agent 1 too.
    if (none(setting.m_AgentID) || m_AgentUnlockData.GetParam(setting.m_AgentID)->IsLock())
        setting.m_AgentID = AGENT_ID{1};
    // One number out of range empties the whole list, not just its own place.
    if (std::any_of(setting.m_SubAgents.begin(), setting.m_SubAgents.end(), none)) setting.m_SubAgents.clear();
    const auto complete = [](List<Ptr<AgentDeckParam>>& decks, const List<AGENT_ID>& agents) {
        const auto deck = Make<AgentDeckParam>();
        deck->_deck_key = "normal";
        deck->_agents = agents;
        decks = List<Ptr<AgentDeckParam>>{deck};
    };
    // Runs after m_SubAgents was checked, because the buddy deck is copied from it. A missing deck
    // 0 replaces the whole list of decks with a single one called "normal".
    if (!setting.HasEventBuddyDeck(0)) complete(setting.m_EventBuddyAgents, setting.m_SubAgents);
    if (!setting.HasEventTagDeck(0)) complete(setting.m_EventTagAgents, setting.m_TagAgents);
}

}  // namespace zel
