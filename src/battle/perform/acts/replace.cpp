// Panels have become others, or have lost what lay on them.
#include "battle/board/board_picture.h"
#include "battle/model/board.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/perform/act.h"
#include "battle/perform/director.h"
#include "battle/perform/show_row.h"
#include "battle/perform/shows.h"
#include "battle/records/step_results.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"

namespace zel {

using enum SE_NAME;

// Shows panels that have changed, or what the dead have left on the cells. Play looks for such
// leftovers first and, if there are some, shows them and ends without touching the panels.
// Otherwise it takes the replaced panels from the icon manager, refreshes the trap icons and
// branches by perform class, with showChange choosing the look of a plain change. The two acts
// further down read the same replaced list: one wakes a boss out of its panels, the other shows
// panels changing places in pairs.
class BattlePerformAct_Replace : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_Replace, BattlePerformActBase)

  protected:
    Routine Play() override;

  private:
    void showChange(const IconList& changed);
};
FIELDS(BattlePerformAct_Replace)
PLAYS(BattlePerformAct_Replace, REPLACE, REPLACE_AUTO_REPAIR, REPLACE_STATUS_REPAIR, REPLACE_TRAP, MAP_SHINING_DRY,
      ENEMY_ORDER_SUPPORT, ENEMY_ORDER_BACKUP)

Routine BattlePerformAct_Replace::Play() {
    using enum BTL_PFM_CLASS;
    // The exchange empties the list while reading it, so the omens are shown once and a later run
    // over the same parameters goes on to the panels.
    if (const auto omens = std::exchange(_PfParam->_DeathEnchancedBadStatusList, {}); !omens.empty()) {
        _Parent->ShowPlStatus(omens);  // what the dead have left on the cells
        co_await Wait(0.5f);
        co_return;
    }
    const IconList changed = *_IconManager->m_ReplacedIconList;
    const bool repaired = _PfmClass == REPLACE_AUTO_REPAIR || _PfmClass == REPLACE_STATUS_REPAIR;
    // Stands before the branches so that the trap icons are up to date in each of them, the trap
    // branch with its early return included.
    Sys::Battle()->m_GridMap->ApplyTrapIcon();
    // Traps get an effect and a sound but no replaceDispIconList, and this branch leaves without
    // the closing half second.
    if (_PfmClass == REPLACE_TRAP) {
        for (const Ref<BattleIcon>& icon : changed) _Parent->CreateEffect(247, icon->Host());
        BattleShows::PlaySE(BATTLE_RECOVER);
        co_return;
    }
    if (repaired) {
        for (const Ref<BattleIcon>& icon : changed) _Parent->CreateCaption(icon->Host(), BATTLE_CAPTION::REPAIRED);
        // Both repairs share caption and sound; they differ in the effect number handed on.
        replaceDispIconList(changed, _PfmClass == REPLACE_AUTO_REPAIR ? kReplaceByAgents : 0);
        BattleShows::PlaySE(BATTLE_AUTO_REPAIR);
    } else {
        showChange(changed);
    }
    co_await Wait(0.5f);
}

// The first panel tells what kind of change it is.
void BattlePerformAct_Replace::showChange(const IconList& changed) {
    using enum BTL_ICON_EFFECT;
    // Pairs the effect a panel now carries with the effect number and sound of its change.
    struct Look {
        BTL_ICON_EFFECT to;
        int effect;
        SE_NAME se;
    };
    static constexpr Look kLooks[] = {{ORIGINAL_YASHA, 373, BATTLE_TENSOKU},
                                      {ORIGINAL_ANNETTE, 348, BATTLE_CROSS_RAID_CHANGE},
                                      {ORIGINAL_SCILLA, 430, BATTLE_BLUE_NEIL},
                                      {FRAG_GRANADE, 440, BATTLE_FRAG_G1},
                                      {GRENADE, 440, BATTLE_FRAG_G1},
                                      {SHOCK_GRANADE, 442, BATTLE_CONCUSSION_G1},
                                      {ORIGINAL_VERVENA_SPEAR, 395, BATTLE_KONKA},
                                      {ORIGINAL_VIOLA, 556, BATTLE_MACHEN},
                                      {PUSHUCKET_HEART, 615, BATTLE_CAPTIVATE},
                                      {ORIGINAL_SCILLA_2, 711, BATTLE_BLUE_SPEAR},
                                      {PLUM_HEART, 738, BATTLE_AUTOREFACT}};
    // This look stays if the list is empty or the first panel's effect has no row.
    Look look{NORMAL, kReplaceByAgents, SKILL_REPLACE_INVOKE};
    // The empty test must come before changed[0] is read. The loop runs on after a match, but no
    // effect has two rows, so at most one applies.
    if (!changed.empty())
        for (const Look& each : kLooks)
            if (each.to == changed[0]->m_Effect) look = each;
    // look.to can be ORIGINAL_VIOLA just after a match with changed[0], so the list is not empty
    // here. A herb takes 555 in place of 556 and keeps the sound.
    if (look.to == ORIGINAL_VIOLA && changed[0]->IsHerb()) look.effect = 555;
    replaceDispIconList(changed, look.effect);
    BattleShows::PlaySE(look.se);
}

// A boss has slept in these panels.
class BattlePerformAct_ParasiteTransformEnemy : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_ParasiteTransformEnemy, BattlePerformActBase)

  protected:
    Routine Play() override {
        const IconList woken = *_IconManager->m_TargettedIconList, changed = *_IconManager->m_ReplacedIconList;
        // The whole board goes neutral first and the woken panels are taken out of it afterwards;
        // in the other order the call for the whole board would undo the one for the list.
        _IconManager->SetAllIconNeutral(true);
        _IconManager->SetIconListNeutral(false, woken);
        for (const Ref<BattleIcon>& icon : woken) _Parent->CreateEffect(1237, icon->Host());
        BattleShows::PlaySE(BATTLE_PRICILLA);
        co_await Wait(1);
        for (const Ref<BattleIcon>& icon : woken) icon->Refresh(), PictureOf(*icon).SetDispEmCntDown(false);
        if (!changed.empty()) {
            _IconManager->SetIconListNeutral(false, changed);
            replaceDispIconList(changed, 877);
            BattleShows::PlaySE(BATTLE_GLUTTONY_REPLACE);
            co_await Wait(0.4f);
        }
        // Reached with or without changed panels, so the highlighting does not outlive the act.
        _IconManager->SetAllIconNeutral(true);
    }
};
FIELDS(BattlePerformAct_ParasiteTransformEnemy)
PLAYS(BattlePerformAct_ParasiteTransformEnemy, PARASITE_TRANSFORM_ENEMY)

// Bosses that wander change places with any panel.
class BattlePerformAct_BossMove : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_BossMove, BattlePerformActBase)

  protected:
    Routine Play() override {
        // A reference held across the waits below, unlike the lists in the acts above: the
        // manager's list must stay as it is until the act ends.
        const IconList& moved = *_IconManager->m_ReplacedIconList;  // each boss, and who stands in its place now
        PictureOfBoard().Rearrange();
        // Steps through the pairs (0,1), (2,3) and so on. The bound keeps both reads in range: an
        // empty list shows nothing, and a fifth entry without a partner is passed over. Two pairs
        // take 0.8 seconds.
        for (std::size_t i = 0; i + 1 < moved.size(); i += 2) {
            replaceDispIconList({moved[i], moved[i + 1]}, kReplaceByEnemies);
            BattleShows::PlaySE(SKILL_REPLACE_INVOKE);
            co_await Wait(0.4f);
        }
    }
};
FIELDS(BattlePerformAct_BossMove)
PLAYS(BattlePerformAct_BossMove, BOSS_MOVE)

}  // namespace zel
