// Who goes into battle: how many a stage has room for, whom it admits, and the teams that the player put together.
//
//   QuestParty party = StoredParty(stage);
//   party.Place(1, AGENT_ID{3});
//   StoreParty(stage, party);
#pragma once

#include "data/actions/action.h"
#include "data/player/quest_def.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct QuestStageData;

// A stage, and how hard it is played. The second extra mode comes with the first.
struct StageChoice {
    int stage_id = 0;
    bool is_ex = false, is_ex2 = false;
    bool is_rescue = false;  // of somebody else's battle against a big boss, for battle points

    Ptr<QuestStageData> Stage() const { return QuestDef::GetStageData(stage_id); }  // null when there is none
    bool operator==(const StageChoice&) const = default;
};

struct QuestParty {
    List<AGENT_ID> agents;  // by place; 0 is an empty one
    List<int> cats{0, 0};   // by their numbers in the inventory; 0 is none
    int event_cat = 0;      // an item that the event lends; it takes the first place, and the player's own the second

    AGENT_ID Leader() const;  // the first who is there, or 0
    List<AGENT_ID> Members() const;
    // Puts an agent there. Whoever stood there changes places with it, if it or another form of it was elsewhere.
    void Place(int place, AGENT_ID agent);
    void PlaceCat(int place, int number);
};

int PlacesOf(const QuestStageData& stage);
AGENT_ID PromisedAgent(const QuestStageData& stage);  // whom its event can't do without, or 0
bool HasHelper(const QuestStageData& stage);          // may somebody else's agent come along?

// The last party of this stage's kind, without agents and cats that are gone. Others keep the agent that an event asks
// for. Storing writes the settings.
QuestParty StoredParty(const QuestStageData& stage);
void StoreParty(const QuestStageData& stage, const QuestParty& party);
// With the better of the stage's enemies as far as possible; cats stay.
QuestParty RecommendedParty(const StageChoice& choice, QuestParty party);

// What keeps these from setting out there, if anything does.
Refusal CheckParty(const StageChoice& choice, const QuestParty& party);
std::string WarnOfParty(const StageChoice& choice, const QuestParty& party);  // allowed, but perhaps a mistake
bool HasAdvantage(const QuestStageData& stage, const QuestParty& party);

}  // namespace zel
