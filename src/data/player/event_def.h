// Events: their numbers and texts, whom they favour, and what their points bring.
#pragma once

#include "data/defs/params/event.h"
#include "data/defs/tables/rewards.h"

namespace zel {
enum class EX_TOWER_KIND : int;
enum class EX_TOWER_POSITION : int;
}  // namespace zel

namespace zel {

struct EntityEventQuest;

}  // namespace zel

namespace zel::EventDef {

// An event's record in the list of its kind; null when it has none.
const QuestCharaEventParam* GetCharaEventParam(int event_id);
const QuestPointEventParam* GetPointEventParam(int event_id);
const QuestBigBossEventParam* GetBigBossEventParam(int event_id);  // guerrilla events, too
const QuestGuerrillaEventParam* GetGuerrillaEventParam(int event_id);
const QuestBondEventParam* GetBondEventParam(int event_id);
const QuestRefineEventParam* GetRefineEventParam(int event_id);
const QuestBaseEventParam* GetAncientEventParam(int event_id);
const QuestFortressEventParam* GetFortressEventParam(int event_id);
const QuestBaseEventParam* GetBaseEventParam(int event_id);  // whatever its kind

// What its map looks and sounds like, and what belongs to it, whatever its kind.
struct Setting {
    BGM_NAME music{};
    std::string background;  // of areas that have none; "bg_battle_05_night"
    bool is_stage_background = false;
    AGENT_ID agent{};
    CAMPAIGN_KIND campaign_kind{};  // of the gacha that favours its agent
    int campaign_num = 0;
    int story_event = 0;                  // whose stories are read; the event itself, unless it shares another's
    std::string story_title;              // what they are called then
    List<int> step_stories, old_stories;  // of the marks reached (0: none), and of earlier events
    bool is_ranked = false;
};
Setting GetSetting(int event_id);
AGENT_ID GetHost(int event_id);  // who receives players there

EX_TOWER_KIND GetExTowerKind(int event_id);  // MAX_NUM: there is no such event
bool IsAncientEvent(int event_id);
bool IsStrengthenEvent(int event_id);
bool IsBigBossEvent(int event_id);
bool IsGuerrillaEvent(int event_id);
EX_TOWER_POSITION GetEventTowerPoisition(int event_id);

// Featured agents, the main one first. Helpers count the same.
List<AGENT_ID> GetEventAgents(int event_id, EX_TOWER_KIND ex_tower_kind);
inline List<AGENT_ID> GetEventHelperAgents(int event_id, EX_TOWER_KIND kind) { return GetEventAgents(event_id, kind); }
List<AGENT_ID> GetMainBonusEventAgents(int event_id, EX_TOWER_KIND ex_tower_kind);
inline List<AGENT_ID> GetMainBonusHelperEventAgents(int event_id, EX_TOWER_KIND kind) {
    return GetMainBonusEventAgents(event_id, kind);
}
// Who has the better of the event's big boss.
List<AGENT_ID> GetEventAdvantageAgents(int event_id, EX_TOWER_KIND ex_tower_kind);

std::string GetPickupEffectText(int event_id, EX_TOWER_KIND ex_tower_kind);
std::string GetPickupMainBonusText(int event_id, EX_TOWER_KIND ex_tower_kind);
std::string GetPickupSubBonusText(int event_id, EX_TOWER_KIND ex_tower_kind);

// Who must have joined before the event can be played, and what is said until then.
AGENT_ID GetEventPromiseAgent(const EntityEventQuest& entity);
std::string GetEventPromiseMessage(const EntityEventQuest& entity);
bool IsDispGuerrillaIcon(const EntityEventQuest& entity);

// The next reward on the way of an event's points; null when all are behind.
const event_mark_incentive_tblRow* GetNextMarkIncentive(const List<event_mark_incentive_tblRow>& mark_incentive_list,
                                                        int current);

}  // namespace zel::EventDef
