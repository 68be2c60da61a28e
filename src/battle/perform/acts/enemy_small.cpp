// What enemies do beside their attacks, and what befalls them by themselves.
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/perform/acts/hits.h"
#include "battle/perform/show_row.h"
#include "battle/records/enemy_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/perform.h"
#include "engine/record/fields.h"

namespace zel {

using enum SE_NAME;

// Play() has no wait of its own: it starts the display for each enemy on the list and ends at
// once.
class BattlePerformAct_EnemyAutoHeal : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_EnemyAutoHeal, BattlePerformActBase)

  protected:
    Routine Play() override {
        // The amount healed is kept in the icon's result, so an enemy without an icon is passed
        // over.
        for (const Ptr<Enemy>& em : _PfParam->_EmAutoHealActList)
            if (em->_Icon) _Parent->ShowEmHeal(em->_Icon, em->_Icon->m_ComputeResult->_RecoverVal_AutoHeal);
        co_return;
    }
};
FIELDS(BattlePerformAct_EnemyAutoHeal)
PLAYS(BattlePerformAct_EnemyAutoHeal, ENEMY_AUTO_HEAL)

// Poison, fire and the like, on all at once.
class BattlePerformAct_EnemyContinuousDmg : public BattlePerformHitAct {
    COMPONENT(BattlePerformAct_EnemyContinuousDmg, BattlePerformHitAct)

  protected:
    Routine Play() override {
        // The panels come from the computer's list for this damage, set before Targets() is
        // called; the sound and the hits below both go by what Targets() returns.
        _reqPerformIconList = _Computer->m_TargetByContinuousDmgList;
        const IconList targets = Targets();
        // Most of the work of this look is to be set at all: it keeps the hits from being drawn as
        // an agent's shots. It runs once for each blow, so a panel with three entries of
        // continuous damage calls it three times.
        const Look look = [this](const BattleIcon& icon) {
            if (icon.m_ComputeResult->_IsDeathEffect) _Parent->CreateEffect(84, icon.Host(), 1, 1.5f);
        };
        if (!targets.empty()) BattleShows::PlaySE(EM_ATK_PISTOL_PIERCE_03);
        // A term of 0 also removes the random shift between panels, so they are hit together.
        co_await ShowHits(targets, 0, look);
    }
    BTL_NUM_COLOR colorOf(const PlayerParam&) const override { return BTL_NUM_COLOR::WHITE; }  // nobody's
};
FIELDS(BattlePerformAct_EnemyContinuousDmg)
PLAYS(BattlePerformAct_EnemyContinuousDmg, ENEMY_CONTINUOUS_DMG)

// Enemies who help others, and those with wings.
class BattlePerformAct_EnemySupportAttack : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_EnemySupportAttack, BattlePerformActBase)

  protected:
    Routine Play() override {
        const bool wings = _PfmClass == BTL_PFM_CLASS::ENEMY_WING_ATTACK;
        // This loop must come before the damage is shown, for the list is emptied there.
        for (const TargetDmg& dmg : _PfParam->_PlDmgList)
            _Parent->CreateEffect(wings ? 854 : 553, _Parent->PlaceOf(dmg.target), _Parent->SizeOf(dmg.target));
        BattleShows::PlaySE(wings ? BATTLE_WING_ATTACK : BATTLE_VIOLA_ATTACK);
        co_await Wait(0.8f);
        _Parent->ShakeCamera();
        // The list is swapped for an empty one as it is handed over, so the same damage can't be
        // shown a second time from it.
        _Parent->ShowPlDmg(std::exchange(_PfParam->_PlDmgList, {}));
        co_await Wait(0.4f);
    }
};
FIELDS(BattlePerformAct_EnemySupportAttack)
PLAYS(BattlePerformAct_EnemySupportAttack, ENEMY_SUPPORT_ATTACK, ENEMY_WING_ATTACK)

// The countdown of some bosses has ended: they flee, or blow themselves up.
class BattlePerformAct_BossExt2Flush : public BattlePerformActBase {
    // Those who flee are dealt with first, wait included, and only then do the bombers begin. With
    // no bombers the act ends there, without damage to the party.
    COMPONENT(BattlePerformAct_BossExt2Flush, BattlePerformActBase)

  protected:
    Routine Play() override {
        // These are references to the shared lists, not copies. The bombers are read again after
        // the waits, so the list must stay as it is until Play() ends.
        const EnemyList &bombers = _PfParam->_EmBossExt2BomberActList, &fleeing = _PfParam->_EmBossExt2EscapeActList;
        // The effect comes first because burst() draws nothing on a picture that is no longer
        // active.
        for (const Ptr<Enemy>& em : fleeing) burst(*em), remove(*em);
        if (!fleeing.empty()) {
            BattleShows::PlaySE(EM_ESCAPE);
            co_await Wait(Params::Pfm()->EmExt2EscapeWait);
        }
        if (bombers.empty()) co_return;
        // The first bomber alone decides the sound, the effect on the party and the timing for the
        // whole group, whereas burst() and the removal look at each enemy.
        const bool death = bombers[0]->Param()._id == ENEMY_ID::DEATH, rat = bombers[0]->IsTypeRat();
        for (const Ptr<Enemy>& em : bombers) {
            burst(*em);
            // Rats go as they burst; the others tremble and stay in sight until the wait below is
            // over.
            em->IsTypeRat() ? remove(*em) : PictureOf(*em->_Icon).Tremble();
        }
        BattleShows::PlaySE(death ? SKILL_BURST : rat ? EM_ESCAPE : SKILL_OVERPOWER_INVOKE);
        // What those two leave creeps over the party first; others burst beside it.
        if (death || rat) strike(71);
        co_await Wait(death || rat ? 1.2f : Params::Pfm()->EmExt2DeathWait);
        for (const Ptr<Enemy>& em : bombers) remove(*em);
        // This has to stay above ShowPlDmg: strike() walks _PlBombDmg, which is empty after the
        // swap below.
        if (!death && !rat) strike(73);
        _Parent->ShakeCamera();
        _Parent->ShowPlDmg(std::exchange(_PfParam->_PlBombDmg, {}),
                           death || rat ? BattleShows::SHOT : BattleShows::SUFFERED);
        co_await Wait(0.5f);
    }

  private:
    // Draws the effect once for each entry of _PlBombDmg, at the place and size of its target.
    void strike(int effect) {
        for (const TargetDmg& dmg : _PfParam->_PlBombDmg)
            _Parent->CreateEffect(effect, _Parent->PlaceOf(dmg.target), _Parent->SizeOf(dmg.target));
    }
    // Enemies whose icon is gone or inactive get no effect. DEATH is tested first, then the rats,
    // JACK and KING, which share one effect; anyone else leaves with the common escape.
    void burst(const Enemy& em) {
        if (!em._Icon || !em._Icon->Host().ActiveSelf()) return;
        const ENEMY_ID id = em.Param().GetEnemyId();
        if (id == ENEMY_ID::DEATH)
            _Parent->CreateEffect(70, em._Icon->Host());
        else if (em.IsTypeRat() || id == ENEMY_ID::JACK || id == ENEMY_ID::JACK_AFTER || id == ENEMY_ID::KING)
            _Parent->CreateEffect(72, em._Icon->Host(), 1, 2);
        else
            _Parent->flushEffect_Escape(*em._Icon);
    }
    void remove(const Enemy& em) {
        if (!em._Icon || !em._Icon->Host().ActiveSelf()) return;
        // Only icons listed in m_FlushFinalList lose their picture; any other bomber or fugitive
        // stays on the board.
        if (_IconManager->m_FlushFinalList->Contains(em._Icon)) PictureOf(*em._Icon).m_IconPerformer->Remove();
    }
};
FIELDS(BattlePerformAct_BossExt2Flush)
PLAYS(BattlePerformAct_BossExt2Flush, BOSS_EXT2_FLUSH)

}  // namespace zel
