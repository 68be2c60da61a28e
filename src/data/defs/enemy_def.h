// What enemies are: their kinds, what they are called and look like, and how strong they are at a level.
#pragma once

#include "engine/base/assets.h"
#include "engine/record/codec.h"

namespace zel {

enum class AGENT_TYPE : int;
enum class BATTLE_MODE : int;
enum class BIG_BOSS_TYPE : int;
enum class ENEMY_ID : int;
enum class ENEMY_NML_RANK : int;
enum class ENEMY_SKIN : int;
enum class ENEMY_TYPE : int;
NUMBER_ID(EFFECT_NO);

struct Big_Boss_ParamRow;
struct EmParamSkin_TblRow;
struct Em_Medic_TblRow;
struct Em_Mimic_TblRow;
struct SO_EnemyReferenceData;
struct Spb_Param_TblRow;
struct UIEnemyParam;

// An enemy of the board at a level, whatever table it comes from.
struct EnemyNormalTypeAdapter {
    ENEMY_NML_RANK rank{};
    AGENT_TYPE agent_type{};
    ENEMY_TYPE enemy_type{};
    int lv = 0, turn = 0, attack = 0, def = 0, hp = 0, gold = 0, exp = 0, score = 0, drop = 0;
    List<double> drop_item;
    List<float> drop_rate;
    int countdown = 0;
    BIG_BOSS_TYPE big_boss_type{};
};

namespace EnemyDef {

// ---- Kinds ----------------------------------------------------------------------------------------------------------

bool IsNormal(ENEMY_ID em_id);
bool IsBoss(ENEMY_ID em_id);
bool IsTank(ENEMY_ID em_id);
bool IsEventEnemy(ENEMY_ID em_id);
int GetGenericBossId(ENEMY_ID em_id);      // its place among the bosses that events dress up; -1: it is none
bool IsInfinityTowerBoss(ENEMY_ID em_id);  // the endless tower draws from these
bool IsSpriteAnimation(ENEMY_ID em_id);    // its panel moves
bool IsPricilla(ENEMY_ID em_id);
ENEMY_ID GetTransformAfter(ENEMY_ID em_id);  // NONE: it stays what it is
bool IsHitTransform(ENEMY_ID em_id);         // a hit changes it
bool IsTransform(ENEMY_ID em_id);
// Which of its forms it shows, from 1. Tanks wake at the turn `active_turn`, which the stage sets.
int GetCurrentForm(ENEMY_ID id, int turn, int active_turn);

// Big bosses. "Class X" is how they fight from a high level on.
bool IsBigBoss(ENEMY_ID em_id);
bool IsBigBossGuerrillaOld(ENEMY_ID em_id);
bool IsBigBossGuerrilla(ENEMY_ID em_id);
bool IsBigBossHardKind(ENEMY_ID em_id);  // the newer ones outside of guerrilla events
bool IsBigBossAgentRapture(ENEMY_ID em_id);
inline bool IsUnknown(ENEMY_ID em_id) { return IsBigBossAgentRapture(em_id); }  // until it appears
bool IsBigBossSoloRapture(ENEMY_ID em_id);
bool IsBigBossNeoRapture(ENEMY_ID em_id);
bool IsBigBossTeamRapture(ENEMY_ID em_id);  // neo ones, too
bool IsBigBossFortressSoloRapture(ENEMY_ID em_id);
bool IsBigBossFortressNeoRapture(ENEMY_ID em_id);
bool IsBigBossFortressRapture(ENEMY_ID em_id);
bool IsBigBossFortress(ENEMY_ID em_id);
bool IsBigBossClassX(ENEMY_ID em_id, int lv);
bool IsBigBossHardClassX(ENEMY_ID em_id, int lv);
bool IsBigBossGuerrillaClassX(ENEMY_ID em_id, int lv);
// Below that rate of its HP it fights harder.
bool IsConditionExtreamSpState(ENEMY_ID em_id, int lv, int hp_rate);
bool IsConditionExtreamSpState2(ENEMY_ID em_id, int lv);
EFFECT_NO GetGuerrilaAuraEffectId(ENEMY_ID em_id, int hp_rate);

BIG_BOSS_TYPE GetHighEmBigBossType(ENEMY_TYPE type);
std::string GetBigBossTypeName(BIG_BOSS_TYPE type);
// Tables write several types as the digits of one number: 135.
List<BIG_BOSS_TYPE> GetBigBossTypeList(int big_boss_type);

// ---- Names and pictures ---------------------------------------------------------------------------------------------
// An enemy of the board is told by its type and rank, any other by its number. What a list lacks has no name.

const UIEnemyParam& GetEnemyParam(ENEMY_ID em_id);
int GetNo(ENEMY_ID em_id);
const std::string& GetIconSpriteName(ENEMY_ID em_id);
std::string GetName(ENEMY_ID em_id, ENEMY_SKIN skin);
std::string GetName(ENEMY_TYPE em_type, ENEMY_NML_RANK em_rank, ENEMY_SKIN skin);
std::string GetDesc(ENEMY_ID em_id, ENEMY_NML_RANK em_rank, ENEMY_SKIN skin);
std::string GetDesc(ENEMY_TYPE em_type, ENEMY_NML_RANK em_rank);
ENEMY_ID GetGenericEnId(ENEMY_ID em_id);
BIG_BOSS_TYPE GetBigBossType(ENEMY_ID em_id, ENEMY_SKIN skin);
int GetBigBossTypeMulti(ENEMY_ID em_id, ENEMY_SKIN skin);
BIG_BOSS_TYPE GetGenericBigBossType(ENEMY_NML_RANK em_rank);

// How a season dresses an enemy; null when it doesn't.
const EmParamSkin_TblRow* GetEnemySkinParam(ENEMY_SKIN skin, ENEMY_ID em_id, ENEMY_TYPE em_type,
                                            ENEMY_NML_RANK em_rank);
inline bool HasEnemySkinParam(ENEMY_SKIN skin, ENEMY_ID em_id, ENEMY_TYPE em_type, ENEMY_NML_RANK em_rank) {
    return GetEnemySkinParam(skin, em_id, em_type, em_rank) != nullptr;
}
// The names of atlases; empty for no enemy.
AssetName GetEnemyIconAtlas(ENEMY_ID em_id, ENEMY_SKIN skin);
AssetName GetTypeEnemyIconAtlas(ENEMY_TYPE em_type, ENEMY_NML_RANK em_rank, ENEMY_SKIN skin);
AssetName GetEnemyColorlessIconAtlas();

// ---- Strength -------------------------------------------------------------------------------------------------------
// Levels beyond a table get its highest row. Nothing is given where the tables have nothing.

// The tables of a battle. Without a key of its own (empty or "none") a stage takes the usual ones.
Ptr<const SO_EnemyReferenceData> GetEnemyRefferenceData(BATTLE_MODE mode, const std::string& status_key);
std::optional<EnemyNormalTypeAdapter> GetNormalEnemyStatus(const SO_EnemyReferenceData& ref_data, AGENT_TYPE type,
                                                           ENEMY_NML_RANK rank, int lv);
std::optional<EnemyNormalTypeAdapter> GetHighTypeEnemyStatus(const SO_EnemyReferenceData& ref_data, AGENT_TYPE type,
                                                             ENEMY_TYPE high_type, int lv);
const Em_Medic_TblRow* GetMedicEnemyStatus(const SO_EnemyReferenceData& ref_data, int lv);
const Em_Mimic_TblRow* GetMimicEnemyStatus(const SO_EnemyReferenceData& ref_data, AGENT_TYPE type, int lv);
const Spb_Param_TblRow* GetBossEnemyStatus(const SO_EnemyReferenceData& ref_data, ENEMY_ID em_id, int lv);
AGENT_TYPE GetBossEnemyType(ENEMY_ID em_id, ENEMY_SKIN skin);
int IsAtkAll(ENEMY_ID em_id);  // how many agents a boss hits at once; 1 for all others

std::optional<Big_Boss_ParamRow> GetBigBossEnemyParam(ENEMY_ID em_id, int lv, const std::string& status_key);
int GetBigBossRaptureMinLevel(ENEMY_ID em_id, const std::string& status_key);  // 0: it has none

}  // namespace EnemyDef
}  // namespace zel
