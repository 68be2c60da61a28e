// Agents who were attacked strike back at once. Each counter has its own look, given by the performance, and in one
// case by the agent.
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/perform/acts/hits.h"
#include "battle/perform/show_row.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/skill_text.h"
#include "engine/record/fields.h"

namespace zel {

using enum SE_NAME;

// Play() picks one Counter for the whole step and uses it in two ways. Looks without shots are
// drawn at once, before the wait, and ShowHits then only adds the numbers. Looks with shots go to
// ShowHits as a function, which draws the effect and plays the sound at each blow.
class BattlePerformAct_EnemyReflectFlush : public BattlePerformHitAct {
    COMPONENT(BattlePerformAct_EnemyReflectFlush, BattlePerformHitAct)

  protected:
    Routine Play() override;

  private:
    // `all`: one effect over the whole board instead of one on each panel. Shots come one by one and show as they hit;
    // without an effect they look like the agent's own.
    struct Counter {
        // 0 means no effect: Play() then gives ShowHits an empty look, and each blow is drawn from
        // its own result or its shooter.
        int effect;
        SE_NAME se;
        bool all = false;
        // Entries in counter() that give only the number and the sound keep these defaults: full
        // size, and one second until the numbers.
        float scale = 1, before = 1;  // seconds until it hits
        bool shots = false;
    };
    Counter counter() const;
    Counter narukami() const;
};
FIELDS(BattlePerformAct_EnemyReflectFlush)
PLAYS(BattlePerformAct_EnemyReflectFlush, ENEMY_REFLECT_FLUSH, ENEMY_REFLECT_FLUSH_ATTACK, ENEMY_REFLECT_FLUSH_GUN,
      ENEMY_REFLECT_FLUSH_NARUKAMI, ENEMY_REFLECT_FLUSH_DOKUKE, ENEMY_REFLECT_FLUSH_KYOKUSHIHAKU,
      ENEMY_REFLECT_FLUSH_ROOM, ENEMY_REFLECT_FLUSH_HERMITAGE, ENEMY_REFLECT_FLUSH_YUMESHAZIN,
      ENEMY_REFLECT_FLUSH_KOKUYASHA, ENEMY_REFLECT_FLUSH_TENCHIGAESHI)

Routine BattlePerformAct_EnemyReflectFlush::Play() {
    const Counter look = counter();
    const IconList targets = Targets();
    const auto strike = [this, look](const SceneObject& at) { _Parent->CreateEffect(look.effect, at, look.scale); };
    if (look.all) strike(PictureOfBoard().Host());
    // Here the effects of all panels start together, and the sound is played once after the loop,
    // however many panels there are.
    if (!look.shots) {
        for (const Ref<BattleIcon>& icon : targets)
            if (!look.all) strike(icon->Host());
        BattleShows::PlaySE(look.se);
    }
    co_await Wait(look.before);
    Look blow;
    // The function is set even for looks without shots, though it then does nothing. Left empty,
    // it would make BattlePerformHitAct draw shots on top of the effect already shown.
    if (look.effect)
        blow = [look, strike](const BattleIcon& icon) {
            if (look.shots) strike(icon.Host()), BattleShows::PlayHitSE(look.se);
        };
    // Shots follow each other by about a tenth of a second; the other counters hit with no delay
    // between panels, save where a boss falls.
    co_await ShowHits(targets, look.shots ? 0.1f : 0, blow);
}

BattlePerformAct_EnemyReflectFlush::Counter BattlePerformAct_EnemyReflectFlush::counter() const {
    using enum BTL_PFM_CLASS;
    switch (_PfmClass.Step()) {
        case ENEMY_REFLECT_FLUSH_ATTACK:
            // Neither the 0 nor MAX_NUM reaches an effect or sound call: with shots set, Play()
            // skips PlaySE, and without an effect it leaves the look empty.
            return {0, SE_NAME::MAX_NUM, false, 1, 0.5f, true};
        case ENEMY_REFLECT_FLUSH_GUN:
            return {200, BATTLE_SPITFIRE, false, 0.3f, 0.5f, true};
        case ENEMY_REFLECT_FLUSH_TENCHIGAESHI:
            return {843, BATTLE_TENCHIGAESHI_COUNTER, true, 1, 0.8f};
        case ENEMY_REFLECT_FLUSH_DOKUKE:
        case ENEMY_REFLECT_FLUSH_KYOKUSHIHAKU:
            return {209, EM_ATK_POISON};
        case ENEMY_REFLECT_FLUSH_HERMITAGE:
            return {626, BATTLE_KLUGHEIT};
        case ENEMY_REFLECT_FLUSH_KOKUYASHA:
            return {796, BATTLE_ROBELIA_ATTACK};
        case ENEMY_REFLECT_FLUSH_ROOM:
            return {187, EM_ATK_ELECTRIC};
        case ENEMY_REFLECT_FLUSH_YUMESHAZIN:
            return {631, BATTLE_SENNA_ATTACK_2};
        case ENEMY_REFLECT_FLUSH_NARUKAMI:
            return narukami();
        default:
            // Takes ENEMY_REFLECT_FLUSH itself and every step without a case above.
            return {150, BATTLE_ISSEN, true};
    }
}

// Here the look depends on the agent. The tests run from top to bottom and the first that holds
// decides, so their order matters for an agent who passes several.
BattlePerformAct_EnemyReflectFlush::Counter BattlePerformAct_EnemyReflectFlush::narukami() const {
    const IconList targets = Targets();
    // The attacker is read from the first target's result and stands for all targets. With no
    // targets there is no result to ask, so _PlParam is used.
    const PlayerParam& pl = targets.empty() ? *_PlParam : AttackerOf(*targets[0]->m_ComputeResult);
    if (pl.IsGokuen()) return {1, EM_ATK_FLAME};
    if (pl.IsKamaitachi()) return {246, BATTLE_KAMAITACHI_REFLECT};
    if (pl.IsHakurou()) return {78, EM_ATK_FLAME};
    if (pl.IsBackShoot()) return {262, BATTLE_BACK_SHOOT_ENEMY};
    if (pl.IsReturnShot()) return {692, BATTLE_GUAVA_ATTACK};
    if (pl.IsAllCounter()) return {266, BATTLE_ALL_COUNTER};
    if (pl.IsComeon()) return {1093, BATTLE_VANDA_ATTACK_A};
    if (pl.IsGeizanohane() || pl.IsKochoHenei()) return {1274, BATTLE_GEIZANOHANE_ATTACK, true};
    if (pl.IsSaebaSeiritsu()) return {1373, BATTLE_SEIRITSU_ATTACK};
    // The same look as ENEMY_REFLECT_FLUSH_ROOM, for agents who pass none of the tests.
    return {187, EM_ATK_ELECTRIC};
}

}  // namespace zel
