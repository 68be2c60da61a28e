// Small rules that many screens and battle steps ask about.
#pragma once

#include "engine/base/checked.h"

namespace zel {

enum class BIG_BOSS_TYPE : int;
enum class BTL_ICON_KIND : int;
enum class MENU_HELP_KIND : int;

struct UIHelpPageParam;

namespace NimbrelUtil {

// Enemies on the board are attacked like attack panels.
BTL_ICON_KIND GetNormalizeKind(BTL_ICON_KIND kind);
bool IsSameNormalizeKind(BTL_ICON_KIND kind1, BTL_ICON_KIND kind2);
bool IsOffenceKind(BTL_ICON_KIND kind);

const List<UIHelpPageParam>* GetHelpPageParam(MENU_HELP_KIND kind);  // null where there is no help

// Lists with an entry for each BIG_BOSS_TYPE, asked for the types of one enemy. Without `filter` every entry counts.
// The first one, that of ordinary enemies, always takes part.
template <class Type = BIG_BOSS_TYPE>
float GetMaxRate(const List<float>& list, const List<Type>* filter = nullptr) {
    float rate = list[0];
    for (int i = 1; i < list.Count(); ++i)
        if (!filter || filter->Contains(Type{i})) rate = std::max(rate, list[i]);
    return rate;
}
template <class Type = BIG_BOSS_TYPE>
float GetMinRate(const List<float>& list, const List<Type>* filter = nullptr) {
    float rate = list[0];
    for (int i = 1; i < list.Count(); ++i)
        if (!filter || filter->Contains(Type{i})) rate = std::min(rate, list[i]);
    return rate;
}

}  // namespace NimbrelUtil
}  // namespace zel
