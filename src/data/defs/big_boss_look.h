// The pictures of big bosses, which are too large for the board.
//
//   sprite.Set(Atlas::Find("Bosses"), EnemyDef::GetBigBossPicture(boss, lv));
#pragma once

#include <string>

namespace zel {

enum class ENEMY_ID : int;

}  // namespace zel

namespace zel::EnemyDef {

// The number of its picture: some grow up, "02_lv_01" to "02_lv_03". Empty for all others.
std::string GetBigBossPicture(ENEMY_ID em_id, int lv);
int GetBigBossDesignType(ENEMY_ID em_id, int lv);  // how grown up it is, from 1; 0: it stays as it is

}  // namespace zel::EnemyDef
