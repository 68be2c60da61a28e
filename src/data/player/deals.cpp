/*
 * Registers the fields of the battle and deal records through FIELDS, and picks the battle scene
 * by mode: tag battles get their own, every other mode shares the ordinary one.
 */
#include "data/player/deals.h"

#include "data/defs/enums/agent.h"
#include "data/player/quest_def.h"
#include "engine/record/fields.h"
#include "net/records/events.h"
#include "net/records/people.h"

namespace zel {

FIELDS(BattleCat, item, grow)
FIELDS(BattleOrder, agents, stage_id, is_kept, is_ex, is_ex2, helper, raid, match, cats, is_skip, id, rises_for_gems,
       rises_for_items)
FIELDS(OpenDeal, id, kind, terms, key, url, data, hash, is_withdrawn)
FIELDS(UserDeals, open, sales, battle, points, gifts, missions)

std::string BattleScene(BATTLE_MODE mode) { return QuestDef::IsTagBattle(mode) ? "SceneBattleTag" : "SceneBattle"; }

}  // namespace zel
