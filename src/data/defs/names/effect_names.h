// Effects are known by number: Effect(88) is "Effect88".
#pragma once

#include <fmt/format.h>

#include "engine/record/enum.h"

namespace zel {

enum class EFFECT_NO : int { MAX_NUM = 1407 };
bool IsBareNumber(EFFECT_NO);  // its names stand in a table
constexpr EFFECT_NO Effect(int number) { return static_cast<EFFECT_NO>(number); }

ENUM(EFFECT_LAYER, NORMAL, FRONT, LAST, MAX_NUM)

struct EffectDef {
    static std::string Name(EFFECT_NO number) { return fmt::format("Effect{:02}", static_cast<int>(number)); }
};

}  // namespace zel
