// What is told of a battle against a big boss, in lists, before it and afterwards.
#pragma once

#include <string>

#include "engine/base/checked.h"

namespace zel {

struct EntityBigBossData;

std::string LevelText(const EntityBigBossData& battle);      // levels beyond all others have names
std::string PageLevelText(const EntityBigBossData& battle);  // on its own page the strongest have one, too
std::string OwnerText(const EntityBigBossData& battle);      // who has found it
std::string CountText(const EntityBigBossData& battle);      // how many fight there

// The colour that it has, by its sprite, and its kin.
struct BossKind {
    std::string type, kin;
};
BossKind KindOf(const EntityBigBossData& battle);
std::string KinText(int type);

// How angry it is, from 0 to 1, and what it will do.
float MoodOf(const EntityBigBossData& battle);
std::string MoodText(const EntityBigBossData& battle);

}  // namespace zel
