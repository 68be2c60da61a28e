// What agents grow by: the items that train them, and what each further step takes.
#pragma once

#include "data/player/agent_def.h"
#include "engine/base/checked.h"

namespace zel {

enum class ARMS_KIND : int;

struct ItemIdCount;
struct QuestIncentiveData;
struct agent_aptitude_tblRow;

}  // namespace zel

namespace zel::AgentDef {

// By the item's rarity, one of them.
int GetExpItemNum(int rare);        // experience; AGENT_EXP_TYPE_MATCH_RATE times that to its own type
int GetCostItemNum(int rare);       // gold
int GetScrewItemParam(int rare);    // points
int GetScrewCostItemNum(int rare);  // gold

AGENT_TYPE GetExpItemMatchAgentType(int item_id);  // MAX_NUM for anything else
AGENT_TYPE GetScrewItemMatchAgentType(int item_id);
ARMS_KIND GetScrewItemArmsKind(int item_id);  // guns stand for attack, armour for shields, tanks for HP

// The next evolution, and an aptitude of that level. Empty when there is none.
List<ItemIdCount> GetEvolutionMaterial(AGENT_ID id, int grow);
List<ItemIdCount> GetAptitudeMaterial(AGENT_ID id, int level);
const agent_aptitude_tblRow* GetAptitude(AGENT_TYPE type, int level);
int GetAvailableAptitudeMax();  // those beyond come later

// All that takes an agent there from the start, for packs of the shop.
List<QuestIncentiveData> GetLevel70Materials(AGENT_ID id);
List<QuestIncentiveData> GetLevelMaxMaterials(AGENT_ID id);

}  // namespace zel::AgentDef
