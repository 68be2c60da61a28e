// Setting out to a stage, and the points that it takes.
//
//   const SetOut out{.choice = {stage_id}, .party = party};
//   const auto bill = Perform(out);
//   if (!bill) co_await Tell(bill.refused.Why());
#pragma once

#include "data/actions/quests_party.h"
#include "data/defs/item_count.h"

namespace zel {

struct BattleOrder;
struct EntityBigBossData;
struct EntityMatchUser;
struct EntityOnlineAgentStatus;
struct QuestStageData;

int ApCost(const StageChoice& choice);
bool IsFreeFirstTime(const StageChoice& choice);     // it costs nothing until it is cleared
ItemIdCount EntryItem(const QuestStageData& stage);  // the key or the pieces that it takes; a count of 0: none
Refusal CheckSkip(const QuestStageData& stage);      // whether a ticket may take the place of its battle by now

// What a departure took.
struct SetOutBill {
    int ap = 0, bp = 0;
    ItemIdCount item;  // a key; its count is 0 where none was needed
};

struct SetOut {
    StageChoice choice;
    QuestParty party;
    Ptr<EntityOnlineAgentStatus> helper;  // somebody else's agent
    bool is_skip = false;                 // a ticket takes the place of the battle
    Ptr<EntityBigBossData> raid;          // the great one's battle that the player has joined
    Ptr<EntityMatchUser> match;           // whose score is to be surpassed

    // Missing points come last, so that they are asked for when all else is well.
    Refusal Check(const UserGameData& player) const;
    // With the price the record takes the order: from then on the battle can be taken up, whatever happens.
    SetOutBill Do(UserGameData& player) const;
    BattleOrder Order(const UserGameData& player) const;
};

// Of every battle that begins, be it a single blow.
void LogBattleStart(const UserGameData& player, const SetOut& out, const SetOutBill& bill);
void CountHelper(UserGameData& player, const QuestStageData& stage);  // somebody else's agent fights there

// Agents who fight side by side grow fonder of the player; of an event's favourites some more than others.
void GainFriendship(UserGameData& player, const List<AGENT_ID>& agents, const QuestStageData& stage);

// Whoever has all action or battle points can't get more; what comes then is lost.
bool HasAllPoints(const UserGameData& player, bool is_bp);

// Action or battle points, at once, for an item or for gems.
struct RefillPoints {
    bool is_bp = false;
    int item = 0;  // 0: gems

    static List<int> Items(bool is_bp) { return is_bp ? List<int>{7102, 7103} : List<int>{7100, 7101}; }
    int Points() const;
    int Gems() const;
    Refusal Check(const UserGameData& player) const;
    int Do(UserGameData& player) const;  // the points that there are now
};

}  // namespace zel
