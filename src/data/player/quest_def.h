// Quests: which areas and stages there are, what they cost, and what kind of battle they bring.
#pragma once

#include "data/defs/enums/mode.h"
#include "data/defs/tables/enemies.h"
#include "data/player/quest_data.h"

namespace zel {
enum class AGENT_CAMP : int;
enum class AGENT_TYPE : int;
enum class ENEMY_SKIN : int;
enum class EX_TOWER_KIND : int;
struct ArmsInventoryList;
}  // namespace zel

namespace zel {

enum class ENEMY_ID : int;

struct EntityEventQuest;
struct QuestIncentiveData;
struct Quest_Stage_BigBossRow;
struct Quest_Stage_DropRow;

}  // namespace zel

namespace zel::QuestDef {

inline constexpr int QUEST_AREA_MAX = 72, QUEST_STAGE_MAX = 10, QUEST_MAP_AREA_CNT = 8;
inline constexpr int SKIP_TICKET = 7203;  // an item
// Action and battle points; the times are in seconds.
inline constexpr int AP_HEAL_TIME = 1200, AP_HEAL_GEM = 10, BP_HEAL_GEM = 20;
inline constexpr std::uint32_t AP_OVER_COLOR = 0xffff00, AP_NORMAL_COLOR = 0xca8100, BP_OVER_COLOR = 0xffff00,
                               BP_NORMAL_COLOR = 0xffffff;

inline bool IsStory(QUEST_KIND kind) { return kind == QUEST_KIND::STORY || kind == QUEST_KIND::HARD_STORY; }
inline bool IsTower(QUEST_KIND kind) { return kind == QUEST_KIND::TOWER || kind == QUEST_KIND::EX_TOWER; }
inline bool IsTagBattle(BATTLE_MODE mode) { return mode == BATTLE_MODE::TAG || mode == BATTLE_MODE::TAG_NO_HELPER; }

// ---- Areas ----------------------------------------------------------------------------------------------------------
// Null when there is none.

Ptr<QuestAreaData> GetAreaData(int area_id);
Ptr<QuestAreaData> GetAreaData(QUEST_KIND kind, int area_no);
Ptr<QuestAreaData> GetExTowerAreaData(int event_id, int area_no);
List<Ptr<QuestAreaData>> GetExTowerDataList(int event_id);
List<Ptr<QuestAreaData>> GetClearedUnlockAreaList(int area_id);        // hard areas that its clear opens
List<Ptr<QuestAreaData>> GetClearedStageUnlockAreaList(int stage_id);  // areas that the stage's clear opens
int GetAreaStageCount(int area_id);
// The story's map has pages of eight areas.
QUEST_MAP GetQuestMap(int area_no);

// ---- Stages ---------------------------------------------------------------------------------------------------------

bool ExistStageId(int stage_id);
int GetStageAreaId(int stage_id);
int GetStageStageNo(int stage_id);
std::string GetStageBg(int stage_id);
Ptr<QuestStageData> GetStageData(int stage_id);  // a new one, or null
std::optional<Quest_Stage_DropRow> GetStageDropData(int stage_id);
std::optional<Quest_Stage_BigBossRow> GetStageBigBossData(int stage_id);
std::string GetStageName(const QuestStageData& stage_data);

// ---- Points ---------------------------------------------------------------------------------------------------------

// `cleared`: has the player cleared the stage? The first stages are free until then.
int GetApCost(const QuestStageData& stage, bool cleared, bool is_ex_mode, bool is_ex2_mode);
inline int GetBpCost(const QuestStageData& /*stage*/) { return 1; }
int GetUseItemApHealNum(int item_id);  // 0: the item heals nothing
int GetUseItemBpHealNum(int item_id);
inline int GetUseGemApHealNum() { return 10; }
inline int GetUseGemBpHealNum() { return 5; }

// ---- Events ---------------------------------------------------------------------------------------------------------

EX_TOWER_KIND GetExTowerKind(int area_id);                     // of the event that owns it; MAX_NUM: none does
Ptr<EntityEventQuest> GetEventQuestFirst(EX_TOWER_KIND kind);  // that runs now, or null
List<Ptr<EntityEventQuest>> GetEventQuestAll(EX_TOWER_KIND kind);
Ptr<EntityEventQuest> GetEventQuest(int event_id);  // running or not
Ptr<EntityEventQuest> GetEventQuestSub(int event_id);
bool IsWeeklyTower(const QuestAreaData& area_data);
bool IsRequireUseKey(const QuestAreaData& area_data);  // today

// ---- What a stage brings --------------------------------------------------------------------------------------------

inline bool IsAvailableHardStoryArea(int area_no, int level) { return level != 1 && area_no <= 8 * level; }
bool IsBigBossStage(const QuestStageData& stage_data);
bool IsBigBossExtremeStage(const QuestStageData& stage_data);
bool IsBigBossNoTypeStage(const QuestStageData& stage_data);
bool IsGenericEnemyStage(const QuestStageData& stage_data);
bool IsHighTypeGenericSkillStage(const QuestStageData& stage_data);
ENEMY_SKIN GetSkinEnemyStage(const QuestStageData& stage_data);
bool IsAgentRaptureStage(const QuestStageData& stage_data);
bool IsTeamRaptureStage(const QuestStageData& stage_data);
ENEMY_ID GetBigBossId(const QuestStageData& stage_data, bool is_ex_mode);
std::string GetBigBossStatusKey(const QuestStageData& stage_data, bool is_ex_mode);

// ---- What may be done with a stage ----------------------------------------------------------------------------------

bool ValidChallengeMission(const QuestStageData& stage_data);
bool ValidHard(const QuestStageData& stage_data);
bool ValidVeryHard(const QuestStageData& stage_data);
bool ValidExDifficulty(const QuestAreaData& area_data);
inline bool ValidExDifficulty(const QuestStageData& stage_data) { return ValidExDifficulty(stage_data.AreaData()); }
bool CheckExMode(const QuestStageData& stage_data);
// The remote parameter that can take automatic play away from the stage; empty where nothing plays by itself.
std::string AutoSwitch(const QuestStageData& stage_data);
bool IsQuestSkip(const QuestStageData& stage_data);     // skipping is offered …
bool CheckQuestSkip(const QuestStageData& stage_data);  // … and possible now
// Some accessories are given once only; whoever has one gets something else.
QuestIncentiveData GetFirstClearReward(const QuestStageData& stage_data, bool is_ex, bool is_ex2,
                                       const ArmsInventoryList& owned);
bool IsValidSampleAgent(const QuestStageData& stage_data);  // may agents come along that are only lent?
bool IsAdvMemberOnly(const QuestStageData& stage_data);     // only those who have the better of its enemies
List<AGENT_CAMP> GetCampOnly(const QuestStageData& stage_data, bool is_ex2_mode);  // {NONE}: all camps
// May the player play it now? `check_use_key`: what opens with keys needs them in the bag.
bool ValidStage(int stage_id, bool ex_mode, bool ex_mode2, bool check_use_key);

}  // namespace zel::QuestDef

namespace zel::EnemyDef {

// The values of a big boss at a level; nothing when it has no table. Raptures take after the big boss of the event that
// runs now.
std::optional<Big_Boss_ParamRow> GetBigBossEnemyStatus(ENEMY_ID em_id, int lv, const std::string& status_key,
                                                       bool is_set_notype);
AGENT_TYPE GetBigBossAgentType(ENEMY_ID em_id, const Big_Boss_ParamRow& row, const QuestStageData& stage_data);
bool IsBigBossHard(int stage_id, ENEMY_ID em_id, int lv);
bool HasBigBossAura(ENEMY_ID em_id, const QuestStageData* stage_data);

}  // namespace zel::EnemyDef
