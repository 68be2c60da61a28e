/*
 * Puts together the agents and cats for a stage: from the settings, by recommendation, or as the
 * player places them, and tells whether the stage admits them. The battle mode decides how many
 * places there are and which setting a party is stored under. A party may have gaps, so places
 * hold kNobody where an agent is missing, and Members gives only those who are really there.
 * StoredParty and RecommendedParty offer parties, but CheckParty alone decides whether one may set
 * out.
 */
#include "data/actions/quests_party.h"

#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/mode.h"
#include "data/player/agent_info.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/base/text.h"
#include "net/records/events.h"

namespace zel {

NUMBER_ID(AGENT_ID);

namespace {

// The value of an empty place is also the one that a list gets when it is resized.
constexpr AGENT_ID kNobody{}, kFirst{1};

AGENT_TYPE Enemies(const QuestStageData& stage) { return stage.QuestDiff().Em_Type; }
// Whom its enemies are weak against; none where they have no colour, or all.
AGENT_TYPE Better(const QuestStageData& stage) { return BattleDef::GetAdvantageType(Enemies(stage)); }

bool IsBuddy(const QuestStageData& stage) { return stage.m_BattleMode == BATTLE_MODE::BUDDY; }
bool IsTeam(const QuestStageData& stage) {
    return QuestDef::IsTagBattle(stage.m_BattleMode) || stage.m_BattleMode == BATTLE_MODE::TAG_MTM;
}
// A locked agent passes only where the stage lends agents and this one is among those lent.
bool IsUsable(AGENT_ID id, bool may_be_lent) {
    if (!AgentDef::FindAgent(id)) return false;
    return !CurrentPlayer().m_AgentUnlockData.GetParam(id)->IsLock() ||
           (may_be_lent && AgentDef::IsAvailablePickupAgent(id));
}

int LentCat(const QuestStageData& stage) {
    if (!IsRemoteOn("CampCatEnable")) return 0;
    const QuestBaseEventParam* event = stage.AreaData().m_QuestKind == QUEST_KIND::EX_TOWER
                                           ? EventDef::GetBaseEventParam(stage.AreaData().m_EventId)
                                           : nullptr;
    // No event, or a negative setting, means no cat.
    return event ? std::max(event->_set_camp_cat, 0) : 0;
}

AGENT_ID Recommend(const QuestStageData& stage, const List<AGENT_CAMP>& camps, const List<AGENT_ID>& ignored,
                   AGENT_ID preferred) {
    return CurrentPlayer().m_AgentUnlockData.GetRecommendAgent(
        Better(stage), camps, QuestDef::IsValidSampleAgent(stage), ignored,
        preferred == kNobody ? List<AGENT_ID>{} : List<AGENT_ID>{preferred});
}
// This also holds for an empty list, so callers must rule that out first.
bool AllIn(AGENT_CAMP camp, const List<AGENT_ID>& agents) {
    return std::ranges::all_of(agents, [&](AGENT_ID id) { return AgentDef::CheckCamp(id, camp); });
}

}  // namespace

// ---- The party ------------------------------------------------------------------------------------------------------

List<AGENT_ID> QuestParty::Members() const {
    List<AGENT_ID> members;
    std::ranges::copy_if(agents, std::back_inserter(members), [](AGENT_ID id) { return id != kNobody; });
    return members;
}
AGENT_ID QuestParty::Leader() const {
    const List<AGENT_ID> members = Members();
    return members.empty() ? kNobody : members[0];
}
void QuestParty::Place(int place, AGENT_ID agent) {
    const auto at = static_cast<std::size_t>(place);
    // Nobody may stand in two places, nor may two forms of one agent, so the places are exchanged.
    // From A, B, placing A second first puts B where A was and then A in the second place: B, A.
    // Placing kNobody only empties the place.
    const AGENT_ID before = agents.at(at);
    for (AGENT_ID& other : agents)
        if (agent != kNobody && other != kNobody && (other == agent || AgentDef::CheckSameness(other, agent)))
            other = before;
    agents[at] = agent;
}
void QuestParty::PlaceCat(int place, int number) {
    // Cats change places in the same way; a number of 0 only clears the place.
    for (int& other : cats)
        if (number > 0 && other == number) other = cats.at(static_cast<std::size_t>(place));
    cats.at(static_cast<std::size_t>(place)) = number;
}

AGENT_ID PromisedAgent(const QuestStageData& stage) {
    if (stage.AreaData().m_QuestKind != QUEST_KIND::EX_TOWER) return kNobody;
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(stage.AreaData().m_EventId);
    const AGENT_ID agent = event ? EventDef::GetEventPromiseAgent(*event) : kNobody;
    // An event's agent is promised only once the player owns it.
    return agent != kNobody && !CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock() ? agent : kNobody;
}

int PlacesOf(const QuestStageData& stage) {
    if (IsBuddy(stage)) return BattleDef::BATTLE_BUDDY_PLAYER_MAX;
    // There is a place for each enemy set up to the limit, and still one if there are no sets.
    if (stage.m_BattleMode == BATTLE_MODE::TAG_MTM)
        return std::clamp(stage.QuestDiff().KeySpEmSetList.Count(), 1, BattleDef::BATTLE_TAG_PLAYER_MAX);
    return IsTeam(stage) ? BattleDef::BATTLE_TAG_PLAYER_MAX : 1;
}
bool HasHelper(const QuestStageData& stage) {
    return stage.m_BattleMode == BATTLE_MODE::TAG || stage.m_BattleMode == BATTLE_MODE::SINGLE_HELPER;
}

// ---- Stored and recommended -----------------------------------------------------------------------------------------

QuestParty StoredParty(const QuestStageData& stage) {
    UserSettingData& settings = CurrentSettings();
    const int event = stage.AreaData().m_EventId, area = stage.AreaData().m_AreaNo;
    const AGENT_ID promised = PromisedAgent(stage), first = promised == kNobody ? kFirst : promised;
    QuestParty party;
    if (IsBuddy(stage)) {
        party.agents = settings.GetEventBuddyDeck(event, area);
        party.cats = settings.GetEventBuddyCampCat(event, area);
    } else if (IsTeam(stage)) {
        party.agents = settings.GetEventTagDeck(event, area);
        party.cats = settings.GetEventTagCampCat(event, area);
    } else {
        party.agents = {promised == kNobody ? settings.m_AgentID : promised};
        party.cats = settings.m_CampCats;
    }
    // A setting may come from a stage with more or fewer places. Surplus agents are dropped and
    // new places are empty.
    party.agents.resize(static_cast<std::size_t>(PlacesOf(stage)));
    party.cats.resize(2);
    party.event_cat = LentCat(stage);
    // One setting serves all who go alone: whom an event was tried with stays behind elsewhere.
    const bool may_be_lent = QuestDef::IsValidSampleAgent(stage);
    // Settings outlast changes in what the player may use, so each agent is tested again against
    // this stage.
    for (AGENT_ID& agent : party.agents)
        if (agent != kNobody && !IsUsable(agent, may_be_lent)) agent = kNobody;
    // Cats that are no longer in the inventory leave their place empty.
    for (int& cat : party.cats)
        if (!CurrentPlayer().m_Inventory._camp_cat->GetItem(cat)) cat = 0;

    // This steps in only when nobody at all is left. An empty first place stays empty as long as
    // someone stands behind it.
    if (party.agents[0] == kNobody && party.Members().empty()) party.agents[0] = first;
    // Buddies need two. If one is missing, both are chosen anew, and the recommendation leaves out
    // the first so that the same agent doesn't come twice.
    if (IsBuddy(stage) && party.Members().Count() < 2)
        party.agents = {first, Recommend(stage, {AGENT_CAMP::NONE}, {first}, kNobody)};
    return party;
}

// The event's own cat isn't stored, because StoredParty works it out from the stage each time.
void StoreParty(const QuestStageData& stage, const QuestParty& party) {
    UserSettingData& settings = CurrentSettings();
    const int event = stage.AreaData().m_EventId, area = stage.AreaData().m_AreaNo;
    if (IsBuddy(stage)) {
        settings.GetEventBuddyDeck(event, area) = party.agents;
        settings.GetEventBuddyCampCat(event, area) = party.cats;
    } else if (IsTeam(stage)) {
        settings.GetEventTagDeck(event, area) = party.agents;
        settings.GetEventTagCampCat(event, area) = party.cats;
    } else {
        // Without a leader the agent chosen before stays in the settings.
        if (party.Leader() != kNobody) settings.m_AgentID = party.Leader();
        settings.m_CampCats = party.cats;
    }
    SaveCurrentSettings();
}

// A list that begins with NONE sets no limit, just like an empty one.
static bool IsForCamps(const List<AGENT_CAMP>& camps) { return !camps.empty() && camps[0] != AGENT_CAMP::NONE; }

// The party comes in as a copy: its cats are kept and only the agents are replaced.
QuestParty RecommendedParty(const StageChoice& choice, QuestParty party) {
    const Ptr<QuestStageData> held = choice.Stage();
    const QuestStageData& stage = *held;
    List<AGENT_CAMP> camps = QuestDef::GetCampOnly(stage, choice.is_ex2);
    const AGENT_ID promised = PromisedAgent(stage);
    // Four must be of one camp together; of two the second follows the first.
    if (IsTeam(stage) && camps.Count() > 1) camps = {CurrentPlayer().m_AgentUnlockData.GetRecommendCamp(4, camps)};
    party.agents.clear();
    for (int place = 0; place < PlacesOf(stage); ++place) {
        // Those already chosen are left out of the next search. The promised agent is preferred
        // for the first place alone.
        party.agents.push_back(Recommend(stage, camps, party.Members(), place == 0 ? promised : kNobody));
        // Rather nobody than one whom the stage doesn't admit.
        if (place > 0 && !IsForCamps(camps) && QuestDef::IsAdvMemberOnly(stage) && Better(stage) != AGENT_TYPE::NONE &&
            AgentDef::GetType(party.agents.back()) != Better(stage))
            party.agents.back() = kNobody;
        // Where several camps are admitted, the first agent settles which one the rest come from.
        // With X and Y allowed and a first agent of Y, the second is sought in Y only. A team has
        // already been narrowed to one camp above, so it passes by here.
        if (place > 0 || camps.Count() < 2) continue;
        const auto own =
            std::ranges::find_if(camps, [&](AGENT_CAMP camp) { return AgentDef::CheckCamp(party.agents[0], camp); });
        if (own != camps.end()) camps = {*own};
    }
    return party;
}

// ---- May they? ------------------------------------------------------------------------------------------------------

Refusal CheckParty(const StageChoice& choice, const QuestParty& party) {
    const Ptr<QuestStageData> held = choice.Stage();
    const QuestStageData& stage = *held;
    const List<AGENT_ID> members = party.Members();
    if (members.empty()) return "エージェントがいません";
    const List<AGENT_CAMP> camps = QuestDef::GetCampOnly(stage, choice.is_ex2);
    if (IsForCamps(camps)) {  // of any type
        // Two tests are needed. With X and Y admitted, one agent of each passes the first, as both
        // camps are allowed, but fails the second, as they don't share one.
        if (!std::ranges::all_of(members, [&](AGENT_ID id) { return AgentDef::CheckCamp(id, camps); }))
            return AgentDef::GetCampName(camps) + "陣営以外が\n編成されています";
        if (std::ranges::none_of(camps, [&](AGENT_CAMP camp) { return AllIn(camp, members); }))
            return "異なる陣営に所属するキャラクターが\n編成されています";
    } else if (const AGENT_TYPE type = Better(stage); QuestDef::IsAdvMemberOnly(stage) && type != AGENT_TYPE::NONE) {
        // Types matter only if the stage is bound to no camp and its enemies have a type they are
        // weak against.
        if (std::ranges::any_of(members, [&](AGENT_ID id) { return AgentDef::GetType(id) != type; }))
            return AgentDef::GetAgentTypeName(type) + "タイプ以外が\n編成されています";
    }
    const std::string warning = WarnOfParty(choice, party);
    // A gap refuses the party in this mode only; elsewhere the same text is no more than a
    // warning.
    if (stage.m_BattleMode == BATTLE_MODE::TAG_MTM && !warning.empty()) return warning;
    return {};
}
std::string WarnOfParty(const StageChoice& choice, const QuestParty& party) {
    return party.agents.Contains(kNobody) ? "編成に空きがあります" : "";
}
bool HasAdvantage(const QuestStageData& stage, const QuestParty& party) {
    // Where no type is better than another, no advantage can be missed, so the answer is yes.
    if (Better(stage) == AGENT_TYPE::NONE) return true;
    const AGENT_ID leader = party.Leader();
    // Without a leader the comparison is made with the attack type.
    return BattleDef::CheckAdvantageType(leader == kNobody ? AGENT_TYPE::ATTACK : AgentDef::GetType(leader),
                                         Enemies(stage));
}

}  // namespace zel
