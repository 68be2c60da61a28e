// The quests: from the map to the battle, and back to the map with what the battle left behind. Whoever leads here may
// say where to begin (data/player/to_quest.h).
//
//   quest.cpp   the way in, the story's page, what it leads to
//   depart.cpp  the party, what it takes to set out, and the jump into battle
//   skip.cpp    battles that a ticket settles
//   raids.cpp   great shadows that players hurt together
//   matches.cpp runs against what others have reached
//   events.cpp  the towers, and the maps of all events
//   hunts.cpp   the big bosses of events, and those that come unasked
//   news.cpp    what is told after a battle, each thing once
//   lessons.cpp what beginners are shown
#pragma once

#include "app/frame/scene.h"
#include "data/actions/quests.h"
#include "data/player/battle_order.h"
#include "data/player/to_quest.h"

namespace zel {

NUMBER_ID(AGENT_ID);

class EventMap;
class PrepareWindow;
class StoryPage;
class TowerPage;
struct EntityEventData;
struct EntityMatchUser;
struct MapWish;
struct QuestSystemLockParam;

// Where a stage of an event lies. 0: it isn't chosen yet.
struct MapPlace {
    int event_id = 0, area_id = 0, stage_id = 0;
    bool sets_out = false;  // the party is put together at once
};

class SceneQuest : public SceneBase {
    COMPONENT(SceneQuest, SceneBase)
    void Init() override;
    bool Load() override;
    bool Unload() override;

  private:
    Routine refresh();  // events and campaigns, after a battle
    Routine play();
    Routine story();
    Routine resume();                  // a battle that was interrupted
    Routine leave(std::string scene);  // doesn't come back
    Routine checkServer();             // a new day, or maintenance

    Routine shadows();  // the great ones, until the player has seen enough
    Routine tower();    // the one without an end
    Routine matches();  // runs in it against what others have reached
    // The door from any map into battle. After it the scene begins anew, on the map where the stage lies (placeOf).
    Routine prepare(StageChoice choice);
    Routine depart(SetOut out, bool again = false);  // back again when something speaks against it
    Reply<bool> beginMatch();
    Routine tellMatch(MatchRun run);
    StageChoice onLastWay(StageChoice choice) const;
    static bool isOpen(StageChoice choice);  // some roads are closed behind those who took them
    int caller() const;                      // whom the player is about to help, or 0
    void countCall(const SetOut& out);       // of a friend or a companion, who doesn't come without end
    Reply<bool> mayUse(SetOut out);          // keys and tickets, and a party of the wrong colour
    Reply<bool> skip(SetOut out, BattleOrder order);

    // The battle on the server that this one is part of; null when there is none any more.
    Reply<Ptr<EntityBigBossData>> joinRaid(SetOut out);
    Reply<Ptr<EntityBigBossData>> raid(std::string id);
    Reply<Ptr<EntityBigBossData>> enterRaid();
    Reply<bool> raidGoesOn();         // or else the player knows
    Routine standby(std::string id);  // the boss of a battle that goes on, until the player has seen enough
    Routine face(StageChoice choice, EventMap& map);  // the one of that stage, whose battle may go on
    Routine quickRescue(SetOut out);
    Routine tellRaid(std::string id);  // how it fares; what its fall brought is the player's now
    // Those that ended meanwhile. True: the player's own of that event is among them.
    Reply<bool> tellRaids(int event_id = 0);

    static MapPlace placeOf(int stage_id);            // nowhere, for other stages
    Routine towers(MapPlace to);                      // until the player wants the story
    Routine visit(MapPlace to);                       // the map of an area
    Reply<bool> follow(MapWish wish, EventMap& map);  // one wish on it; false: the way is closed now
    Reply<bool> enter(Ptr<QuestAreaData> area);
    Routine explain(Ptr<QuestAreaData> area, EventMap& map);
    Routine adventures(int event_id);  // until the player has seen enough; 0: the list begins at its top
    static MapPlace adventureOf(int event_id);
    // What is special about the events of a kind, before the player chooses a stage; null: nothing. False: the player
    // goes back.
    using Course = Reply<bool> (SceneQuest::*)(EventMap& map);
    static Course courseOf(int event_id);
    Routine lookAgain(EventMap& map);  // the same, later on
    Reply<bool> countPoints(EventMap& map);
    Reply<bool> reachMark(int event, EntityEventData data, bool is_mark);
    Reply<bool> hunt(EventMap& map);
    Reply<bool> countShadows(EventMap& map);
    Reply<MapPlace> shadowsPlace(int event_id);  // where a sudden one waits, or else where they are met
    Routine endHunt(EventMap& map);
    Routine meet();          // the boss that the last battle has called
    Routine leaveUnknown();  // after a battle against one
    Reply<bool> train(EventMap& map);
    Reply<bool> refine(EventMap& map);

    Routine tellNews(StoryPage* story = nullptr);  // null: on another map
    Routine openAreas(StoryPage& page);
    Routine openAgent(AGENT_ID agent);
    Routine openFeature(const QuestSystemLockParam& feature, StoryPage& page);
    Routine askForReview(int number, StoryPage& page);
    Routine playStory(int novel_id);

    Routine learn(StoryPage& page);  // as far as the lessons have come
    Routine learnToSetOut(PrepareWindow& window);
    void endFirstQuest();
    Routine learnOfColours(PrepareWindow& window);
    Routine learnOfNewcomers(StoryPage& page, AGENT_ID newcomer);
    Routine learnOfTowers(StoryPage& page);
    Routine learnAtTowers(TowerPage& towers);
    void reportTowers(bool is_end);
    Routine showFirstTime(StageChoice choice);

    void showHeader(bool animate);
    void playMusic();
    bool isHard() const;

    ToQuest m_To;
    Ptr<EntityBigBossData> m_Raid;    // whose boss the player is about to meet
    Ptr<EntityMatchUser> m_Opponent;  // whose score the player is about to surpass
    bool m_IsQuickRescue = false;
    bool m_IsLedToTowers = false;  // the first time, by the hand
    bool m_HasSkipped = false;     // the map of an event has to count what that brought
    bool m_SeeksReturned = false;  // among the towers, an event that has come back
    bool m_StaysHard = false;      // the last preparation was for the harder way, and so is the next, if it can
    bool m_IsRefreshed = true;
};

}  // namespace zel
