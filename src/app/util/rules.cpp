/*
 * Maps kinds onto each other and onto help pages, with no state of its own. Kinds are compared
 * after ENEMY has been folded into ATTACK, so both count as offence and as the same.
 */
#include "app/util/rules.h"

#include "data/defs/enums/lesson.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/interface.h"

namespace zel::NimbrelUtil {

BTL_ICON_KIND GetNormalizeKind(BTL_ICON_KIND kind) {
    return kind == BTL_ICON_KIND::ENEMY ? BTL_ICON_KIND::ATTACK : kind;
}
bool IsSameNormalizeKind(BTL_ICON_KIND kind1, BTL_ICON_KIND kind2) {
    return GetNormalizeKind(kind1) == GetNormalizeKind(kind2);
}
bool IsOffenceKind(BTL_ICON_KIND kind) { return GetNormalizeKind(kind) == BTL_ICON_KIND::ATTACK; }

// The list stays inside the shared parameters and isn't copied. A new kind of help needs a case
// here.
const List<UIHelpPageParam>* GetHelpPageParam(MENU_HELP_KIND kind) {
    const UICmnParam& params = *Params::UICmn();
    switch (kind) {
        case MENU_HELP_KIND::AGENT:
            return &params.MenuHelpPageParam_Agent;
        case MENU_HELP_KIND::ARMS:
            return &params.MenuHelpPageParam_Arms;
        case MENU_HELP_KIND::QUEST:
            return &params.MenuHelpPageParam_Quest;
        default:
            return nullptr;
    }
}

}  // namespace zel::NimbrelUtil
