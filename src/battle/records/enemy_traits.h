// What enemies do by their nature, and what can't be done to them. Those that ask for the record see its present form.
#pragma once

#include "data/defs/enemy_def.h"

namespace zel {

enum class ENEMY_ID : int;
enum class ENEMY_TYPE : int;
enum class SE_NAME : int;

struct EnemyParam;

}  // namespace zel

namespace zel::EnemyDef {

// Actions and attacks.
bool IsBossExt1Type(ENEMY_ID em_id);                         // an extra action in every turn
bool IsBossForceExt1Type(const EnemyParam& em);              // whatever holds it back
bool IsBossExt2Type(ENEMY_ID em_id, ENEMY_TYPE enemy_type);  // something happens when its countdown ends
bool IsBossForceExt2Type(const EnemyParam& em);
bool IsNormalAtkType(ENEMY_ID em_id, int transform_no);
bool IsAtkPierce(ENEMY_ID em_id);
bool IsAbsorbHPWithAtk(ENEMY_ID em_id);
bool IsReflectDmg(const EnemyParam& em);
bool IsDmgCut(ENEMY_ID em_id);
EFFECT_NO GetEnemyAttackEffect(ENEMY_ID em_id);
SE_NAME GetEnemyAttackSe(ENEMY_ID em_id);

// What has no effect on it. `valid_tank`: the attack gets through armour.
bool IsDeathInvalid(ENEMY_ID em_id, ENEMY_TYPE enemy_type);
bool IsReplaceInvalid(ENEMY_ID em_id, ENEMY_TYPE enemy_type);
bool IsDebuffInvalid(ENEMY_ID em_id, ENEMY_TYPE enemy_type);
bool IsPDmgInvalid(const EnemyParam& em, bool valid_tank);
bool IsFixedDmgInvalid(const EnemyParam& em);
inline bool IsAntiBio(const EnemyParam& em) { return IsFixedDmgInvalid(em); }
bool IsShield(ENEMY_ID em_id);
ENEMY_ID Plain(ENEMY_ID em_id);  // their shielded twins act like the others

// Special conditions of some enemies.
bool IsParasiteBoss(const EnemyParam& em);
bool IsConditionDmgInvalid(const EnemyParam& em);
bool IsConditionDmgHalf(ENEMY_ID em_id);
bool IsConditionAtkUp(ENEMY_ID em_id);
bool IsConditionDmgCut(const EnemyParam& em, bool valid_tank);

// How much harder some big bosses hit, and how much of a blow reaches them: behind their guards, or by their mood.
struct BigBossPower {
    float attack = 1, damage = 1;
};
BigBossPower GetBigBossPower(const EnemyParam& em);

// Big bosses of the hardest class grow in steps: 0 for all others, then Ex1 to Ex3, CampEx1 to CampEx5, as the battle's
// parameters name them. `is_extra`: with those of a camp.
int GetExtremeStep(const EnemyParam& em, bool is_extra);

}  // namespace zel::EnemyDef
