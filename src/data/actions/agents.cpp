/*
 * Works out and carries out the growth of agents by training, screws, evolution and aptitude. Each
 * of these copies the agent's record into a before and an after, changes the after and notes the
 * cost. Do then passes that result to Apply, which writes the record and takes the payment, and to
 * Tell, which runs the unlock checks and sends the log. Counters that belong to one action change
 * between the two. Ready must have passed before a growth is computed, since the agent is looked
 * up without a test.
 */
#include "data/actions/agents.h"

#include <cmath>

#include "app/util/random.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/log_parameter.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_growth.h"
#include "data/player/agent_skills.h"
#include "data/player/agent_unlock.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/novel_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "net/connection/sys_net.h"

namespace zel {

namespace {

// Dereferences what GetParam finds, so CheckOwned has to come first. The result refers to the
// player's own record, and a call after Apply sees the new values.
const AgentUnlockParam& Of(const UserGameData& player, AGENT_ID id) { return *player.m_AgentUnlockData.GetParam(id); }

Refusal CheckOwned(const UserGameData& player, AGENT_ID id) {
    // The id is compared with the length of the player's list before Of may use it: an agent can
    // be defined while this list is still too short to hold it.
    const bool known = AgentDef::FindAgent(id) && static_cast<int>(id) < player.m_AgentUnlockData._agents.Count();
    return known && !Of(player, id).IsLock() ? Refusal() : "まだ仲間になっていません";
}
constexpr const char* kLater = "後日実装予定";
// What the story opens, and what the server holds back.
Refusal CheckOpen(const UserGameData& player, const char* held_back) {
    // The server's switch outranks progress: while it is on, even a player who has reached the
    // feature is refused.
    if (IsRemoteOn(held_back)) return kLater;
    if (player.m_AgentUnlockData.GetEvolutionLockLevel() > 0) return {};
    return GetSystemLockCondition(SYSTEM_LOCK_KIND::AGENT_EVO_LOCK, 1).value_or("まだ開放されていません");
}

// An item without a definition counts as rarity 0, so that sorting and price lookups never read a
// null row.
int RarityOf(int item) {
    const item_master_tblRow* info = ItemDef::GetItem(item);
    return info ? info->_rare : 0;
}
template <class Wanted>
List<int> ItemsWhere(const Wanted& wanted) {
    List<int> items;
    for (const auto& [id, item] : Sys::DataStore()->m_ItemMaster)
        if (wanted(item)) items.push_back(id);
    // Lowest rarity first. TrainAgent::Choices sorts this list once more and relies on the order
    // made here within its groups.
    std::ranges::stable_sort(items, {}, RarityOf);
    return items;
}

// Both sides start as equal copies and the cost starts empty, so a forecast can change the after
// freely without touching the player.
AgentGrowth Begin(const UserGameData& player, AGENT_ID id) {
    const AgentUnlockParam& agent = Of(player, id);
    return {agent, agent, {}};
}

// The record takes what was foreseen, and all who count hear of it.
void Apply(UserGameData& player, const AgentGrowth& growth, const std::string& use) {
    UserAgentUnlockData& agents = player.m_AgentUnlockData;
    const AGENT_ID id = growth.after._agent_id;
    *agents.GetParam(id) = growth.after;
    growth.cost.Pay(player, use);
    player.AgentEquipedRecalc(id);
    agents.UpdateInheritStatus(id, true);
    agents.UpdateInheritStatus(id, false);
    // Read through Of and not from growth.after, because the recalculations above work on the
    // player's record. Placed before them, this would report the power without their part.
    player.m_AcvRecord.SetValue(ACV_KIND::MAX_TOTAL_STATUS, Of(player, id).GetTotalPower());
}
// Belongs after the action's counters, since the achievement lists are refreshed here. The log
// holds the agent's id first, then what the action itself reports, then the cost.
void Tell(UserGameData& player, const std::string& key, std::vector<LogParameter> what, const AgentGrowth& growth) {
    AgentUnlockChecker::DoCheckAll(player);
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    List<LogParameter> list{{"agent_id", static_cast<int>(growth.after._agent_id)}};
    list.insert(list.end(), what.begin(), what.end());
    list.push_back(growth.cost.Log());
    Sys::Net()->SendActivityLog(key, list);
}

}  // namespace

// ---- What it brings -------------------------------------------------------------------------------------------------

List<std::string> AgentGrowth::News() const {
    List<std::string> news;
    const AGENT_ID id = after._agent_id;
    // Skills are news only if this very growth raised the aptitude; entries that test false are
    // passed over.
    if (after._aptitude > before._aptitude)
        for (const ArmsSkillParam& skill : AgentDef::GetApitudeSkill(id, after._aptitude, true))
            if (skill) news.push_back(ArmsDef::GetArmsPassiveSkillDesc(skill._skill_id));
    // Holds only for the step that opens the episode: from evolution 0 to 1 it is news, from 1 to
    // 2 it was open before and nothing is added.
    if (IsEpisodeOpen(after) && !IsEpisodeOpen(before))
        news.push_back(AgentDef::GetName(id) + "のエピソードが読めるようになりました");
    return news;
}

// ---- Training -------------------------------------------------------------------------------------------------------

List<int> TrainAgent::Choices() const {
    List<int> items = ItemsWhere([](const item_master_tblRow& item) { return item._type == "agent_exp"; });
    // Suitable items get the key -1 to stand ahead of the type numbers, by which the others are
    // grouped.
    std::ranges::stable_sort(items, {}, [this](int item) {
        return Suits(item) ? -1 : static_cast<int>(AgentDef::GetExpItemMatchAgentType(item));
    });
    return items;
}
bool TrainAgent::Suits(int item) const { return AgentDef::GetExpItemMatchAgentType(item) == AgentDef::GetType(agent); }
int TrainAgent::GoldFor(int item) const { return AgentDef::GetCostItemNum(RarityOf(item)); }

Refusal TrainAgent::Ready(const UserGameData& player) const {
    if (const Refusal why = CheckOwned(player, agent)) return why;
    const AgentUnlockParam& now = Of(player, agent);
    // A full level has two answers: evolving would raise the limit, or no evolution is left.
    if (!now.IsMaxLevel()) return {};
    return now.IsGrowMax() ? "これ以上は強くなれません" : "最大レベルです。\n進化すると、さらに強くなれます";
}
int TrainAgent::ExpOf(std::span<const int> fed) const {
    int exp = 0;
    for (const int item : fed) {
        const float rate = Suits(item) ? AgentDef::AGENT_EXP_TYPE_MATCH_RATE : 1;
        // Rounded up item by item, not at the end: if the rate were 1.5, two items worth 5 would
        // give 8 + 8 = 16, not 15.
        exp += static_cast<int>(std::ceil(rate * static_cast<float>(AgentDef::GetExpItemNum(RarityOf(item)))));
    }
    return exp;
}
bool TrainAgent::Wants(const UserGameData& player, std::span<const int> fed, int) const {
    const AgentUnlockParam& now = Of(player, agent);
    // Looks at what is fed already and not at the item offered, so the last one may overshoot. If
    // the highest level needs 1000 and 950 are reached, an item of 100 is still wanted. Luck is
    // left out, as it is drawn only in Do.
    return now._exp + ExpOf(fed) < AgentDef::GetNextLevelExp(now.GetInfo()._exp_grow, now.GetMaxLevel());
}

AgentGrowth TrainAgent::Grow(const UserGameData& player, float luck) const {
    AgentGrowth growth = Begin(player, agent);
    AgentUnlockParam& now = growth.after;
    growth.cost = Price();
    growth.is_great = luck > 1;
    // Luck multiplies the finished sum, which is rounded up again: 15 with a factor of 1.5 becomes
    // 23.
    growth.exp = static_cast<int>(std::ceil(static_cast<float>(ExpOf(items)) * luck));
    const int curve = now.GetInfo()._exp_grow, sum = now._exp + growth.exp, most = now.GetMaxLevel();
    const int level = now._lv + AgentDef::GetLevelUpCalc(curve, now._lv, sum, now._grow);
    // At the highest level the surplus is dropped, and the value kept is the same limit that Wants
    // compares with, so a full agent takes no more.
    now._exp = level >= most ? AgentDef::GetNextLevelExp(curve, most) : sum;
    now.SetStatus(level, false);
    return growth;
}
AgentGrowth TrainAgent::Do(UserGameData& player) const {
    // Drawn once, so that the record, the log and the caller all get the same outcome.
    const bool great = UniUtil::CheckRate(AgentDef::HIT_GREAT_SUCCESS_RATE);
    const AgentGrowth growth = Grow(player, great ? AgentDef::EXP_GREAT_SUCCESS_RATE : 1);
    Apply(player, growth, "エージェント強化");
    // One training counts as one, however many items were fed.
    player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_STRENGTHEN_AGENT, 1);
    player.m_AcvRecord.IncValueDaily(ACV_DAY_KIND::TOTAL_STRENGTHEN_AGENT, 1);
    player.m_AcvRecord.IncValueWeekly(ACV_WEEK_KIND::TOTAL_STRENGTHEN_AGENT, 1);
    Tell(player, "agent_strengthen", {{"lv", growth.after._lv}, {"gold", growth.cost.gold}}, growth);
    return growth;
}

// ---- Screws ---------------------------------------------------------------------------------------------------------

namespace {

struct Points {
    int attack = 0, durability = 0, hp = 0;
    // Finds the sum that an item raises. It is null for other kinds, which callers must test, and
    // points into this object, so it must not outlive it.
    int* Of(int item) {
        switch (AgentDef::GetScrewItemArmsKind(item)) {
            case ARMS_KIND::GUN:
                return &attack;
            case ARMS_KIND::ARMOR:
                return &durability;
            case ARMS_KIND::TANK:
                return &hp;
            default:
                return nullptr;
        }
    }
};
// With what the agent has of them already, up to the most.
Points WithScrews(const AgentUnlockParam& agent, std::span<const int> screws) {
    // Each sum is capped after every screw: with 95 of 100, a screw worth 10 gives 100, and the
    // other 5 are lost.
    Points points{agent._add_attack, agent._add_durability, agent._add_hp};
    for (const int item : screws)
        if (int* sum = points.Of(item))
            *sum = std::min(*sum + AgentDef::GetScrewItemParam(RarityOf(item)), agent.GetScrewMaxParam());
    return points;
}

}  // namespace

List<int> TurnScrews::Choices() const {
    const AGENT_TYPE type = AgentDef::GetType(agent);
    return ItemsWhere(
        [type](const item_master_tblRow& item) { return AgentDef::GetScrewItemMatchAgentType(item._item_id) == type; });
}
int TurnScrews::GoldFor(int item) const { return AgentDef::GetScrewCostItemNum(RarityOf(item)); }
Refusal TurnScrews::Ready(const UserGameData& player) const {
    if (const Refusal why = CheckOwned(player, agent)) return why;
    if (IsRemoteOn("ScrewLock")) return kLater;
    return Of(player, agent).IsMaxScrew() ? "ねじはすべて締まっています" : Refusal();
}
bool TurnScrews::Wants(const UserGameData& player, std::span<const int> fed, int item) const {
    Points points = WithScrews(Of(player, agent), fed);
    const int* sum = points.Of(item);
    // Only the sum that this item would raise matters, so full attack does not stop screws for HP.
    // An item that raises none is not wanted.
    return sum && *sum < Of(player, agent).GetScrewMaxParam();
}
AgentGrowth TurnScrews::Foresee(const UserGameData& player) const {
    AgentGrowth growth = Begin(player, agent);
    const Points points = WithScrews(growth.before, items);
    growth.after._add_attack = points.attack;
    growth.after._add_durability = points.durability;
    growth.after._add_hp = points.hp;
    // The level stays; the status is set again only after all three sums are in place, so that it
    // can take them in.
    growth.after.SetStatus(growth.after._lv, false);
    growth.cost = Price();
    return growth;
}
AgentGrowth TurnScrews::Do(UserGameData& player) const {
    const AgentGrowth growth = Foresee(player);
    Apply(player, growth, "エージェント基礎強化");
    const AgentUnlockParam& now = growth.after;
    // The log gets the new totals, not what these screws have added.
    Tell(player, "agent_screw",
         {{"add_hp", now._add_hp},
          {"add_attack", now._add_attack},
          {"add_durability", now._add_durability},
          {"gold", growth.cost.gold}},
         growth);
    return growth;
}

// ---- Evolution ------------------------------------------------------------------------------------------------------

Refusal EvolveAgent::Ready(const UserGameData& player) const {
    if (const Refusal why = CheckOwned(player, agent)) return why;
    // A gift skips only this test; ownership and the last evolution limit it like any other.
    if (const Refusal why = is_gift ? Refusal() : CheckOpen(player, "")) return why;
    return Of(player, agent).IsGrowMax() ? "進化は、すべて終わっています" : Refusal();
}
Refusal EvolveAgent::Check(const UserGameData& player) const {
    const Refusal why = Ready(player);
    // Ready goes first because Foresee needs an agent that is there and a next step to ask
    // material for.
    return why ? why : Foresee(player).cost.Check(player);
}
AgentGrowth EvolveAgent::Foresee(const UserGameData& player) const {
    AgentGrowth growth = Begin(player, agent);
    // Material goes by the step being left: from 1 to 2 this asks for 1, whereas RaiseAptitude
    // asks by the step to be reached. For a gift the cost stays empty.
    if (!is_gift) growth.cost.items = AgentDef::GetEvolutionMaterial(agent, growth.before._grow);
    growth.after._grow = std::min(growth.before._grow + 1, growth.before.GetMaxGrow());
    return growth;
}
AgentGrowth EvolveAgent::Do(UserGameData& player) const {
    const AgentGrowth growth = Foresee(player);
    Apply(player, growth, "エージェント進化");
    // Runs at each evolution, not just the first; an agent without an episode has no row and is
    // passed over.
    if (const Novel_TblRow* novel = NovelDef::GetNovel(NOVEL_KIND::CHARA_EPISODE, static_cast<int>(agent)))
        player.m_HistoryData.SetNovelUnlock(novel->_novel_id);
    player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_EVOLUTION_AGENT, 1);
    Tell(player, "agent_evolution", {{"grow", growth.after._grow}}, growth);
    return growth;
}

// ---- Aptitude -------------------------------------------------------------------------------------------------------

Refusal RaiseAptitude::Ready(const UserGameData& player) const {
    if (const Refusal why = CheckOwned(player, agent)) return why;
    if (const Refusal why = CheckOpen(player, "AptitudeLock")) return why;
    const AgentUnlockParam& now = Of(player, agent);
    // Three limits in turn: the agent's own end, what the game offers so far, and what affinity
    // allows. Only the last can be moved by playing, so its hint must not appear while one of the
    // others holds.
    if (now.IsAptitudeMax()) return "才能は、すべて開花しています";
    if (now._aptitude >= AgentDef::GetAvailableAptitudeMax()) return "この先の才能は、後日実装予定です";
    return now.IsAvailableAptitudeMax() ? "親密度が足りません。\n一緒に戦うと、親密度が上がります" : Refusal();
}
Refusal RaiseAptitude::Check(const UserGameData& player) const {
    const Refusal why = Ready(player);
    return why ? why : Foresee(player).cost.Check(player);
}
AgentGrowth RaiseAptitude::Foresee(const UserGameData& player) const {
    AgentGrowth growth = Begin(player, agent);
    AgentUnlockParam& now = growth.after;
    // Must stay above the increase: at aptitude 2 it asks for the material of 3, and one line
    // lower it would ask for that of 4.
    growth.cost.items = AgentDef::GetAptitudeMaterial(agent, now._aptitude + 1);
    now._aptitude = std::min(now._aptitude + 1, now.GetMaxApitude());
    now.SetStatus(now._lv, false);
    // The number is asked of the raised copy, so whatever this step adds to it counts at once. At
    // 0 the inherited status stays as it was copied.
    if (const int others = now.GetIneheritAgentNum(); others > 0)
        now.SetInheritStatus(player.m_AgentUnlockData.GetAgentInheritStatus(agent, others));
    return growth;
}
AgentGrowth RaiseAptitude::Do(UserGameData& player) const {
    const AgentGrowth growth = Foresee(player);
    Apply(player, growth, "エージェント才能開花");
    // Set from the player's agents and not counted up by one, so it has to follow Apply, which
    // stores the new aptitude.
    player.m_AcvRecord.SetValue(ACV_KIND::TOTAL_APTITUDE_AGENT, player.m_AgentUnlockData.GetTotalAptitude());
    Tell(player, "agent_aptitude", {{"aptitude", growth.after._aptitude}}, growth);
    return growth;
}

// ---- Order and episodes ---------------------------------------------------------------------------------------------

void MoveAgent::Do(UserGameData& player) const { player.m_AgentUnlockData.SetAgentMySortMove(agent, by); }

bool HasEpisode(AGENT_ID agent) { return NovelDef::GetNovel(NOVEL_KIND::CHARA_EPISODE, static_cast<int>(agent)); }
// Evolution is tested first, which spares the novel lookup for agents still at 0.
bool IsEpisodeOpen(const AgentUnlockParam& agent) { return agent._grow >= 1 && HasEpisode(agent._agent_id); }

}  // namespace zel
