// The enemies strike: one ball after the other flies at the party, then the numbers tell what they did. Lances come
// after all others.
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/perform/act.h"
#include "battle/perform/director.h"
#include "battle/perform/show_row.h"
#include "battle/perform/shows.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "battle/ui/status.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/item_count.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/perform.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"

namespace zel {

using enum SE_NAME;

// Play shows one phase in a tag battle, and otherwise two: the normal attacks, then the lances.
// For each phase blowsOf turns the acting enemies into blows, showPhase spreads them over the time
// given, showBlow lets each fly, and land plays its effects and moves the bars. The totals are
// shown once all blows of the phase are through.
class BattlePerformAct_EnemyAttack : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_EnemyAttack, BattlePerformActBase)

  protected:
    Routine Play() override;

  private:
    struct Blow {
        Ref<BattleIcon> from;
        Ptr<BattleIconComputeResult> result;
        // In a tag battle these are the blow's own results, otherwise an even share of the phase's
        // total.
        int target = 0, hp = 0, dur = 0;
        // A blow with hits at false may still send its ball, but land isn't called for it.
        bool pierce = false, hits = true;
        bool sounds = true;  // whoever strikes several members is heard once
        int absorbed = 0;    // by whoever strikes; told with the last of its blows
    };
    // What the party took altogether; its entries are members. The record already knows what later phases do: then
    // `hp_left` is what this one leaves.
    Routine showPhase(EnemyList acts, EnemyList misses, List<TargetDmg> totals, float total_time,
                      std::optional<int> hp_left = {});
    std::vector<Blow> blowsOf(const EnemyList& acts, const List<TargetDmg>& totals) const;
    Routine showBlow(Blow blow, float delay);
    void land(const Blow& blow);
    List<TargetDmg> totalsOfParty() const;
    void noteUnhurt(int target);
    List<int> m_Unhurt;  // members on whom a blow of this phase did nothing
};
FIELDS(BattlePerformAct_EnemyAttack)
PLAYS(BattlePerformAct_EnemyAttack, ENEMY_ATTACK, ENEMY_ATTACK_TAG)

Routine BattlePerformAct_EnemyAttack::Play() {
    const PerformCmnParam& pfm = *Params::Pfm();
    BattlePerformParam& step = *_PfParam;
    const bool tag = _BtlSetting->IsBattleModeTag();
    for (const Ptr<Enemy>& em : _EmManager->m_EmList)
        if (em->_Icon) PictureOf(*em->_Icon).SetEmTurn(em->IsReadyAttack() ? 0 : em->Param()._rest_atk_turn);
    // Outside a tag battle this list only decides whether there is anything to show; in a tag
    // battle it also says who is lit. The misses of a tag battle are tested apart and never enter
    // it.
    EnemyList all = tag ? step._EmAtkActList : step._EmNmlAtkActList;
    for (const EnemyList* more : {&step._EmPierceAtkActList, &step._EmNmlAtkMissList, &step._EmPierceMissList})
        all.insert(all.end(), more->begin(), more->end());
    if (all.empty() && step._EmAtkMissList.empty()) co_return;
    // Whoever strikes first is lit first.
    if (tag || step._EmNmlAtkActList.empty())
        _Parent->setEmAlphaActive(tag ? all : step._EmPierceAtkActList);
    else
        _Parent->setEmAlphaActive(step._EmNmlAtkActList);
    co_await Wait(pfm.EmAtkPerformWait);

    if (tag) {
        co_await showPhase(step._EmAtkActList, step._EmAtkMissList, totalsOfParty(), pfm.EmNmlAtkTotalTime);
    } else {
        // Target 0 is the place of the single agent; the sums come ready from the record, not from
        // the blows.
        TargetDmg normal(0), pierce(0);
        normal.hp_dmg = step._TotalPlDmgByEmNmlAtk;
        normal.dur_dmg = step._TotalArmorDmg;
        normal.barrier_dmg = step._TotalPlBarrierDmgByEmNmlAtk;
        normal.is_armor_break = step._IsOccuredArmorBreak;
        pierce.hp_dmg = step._TotalPlDmgByEmPierceAtk;
        pierce.barrier_dmg = step._TotalPlBarrierDmgByEmPierceAtk;
        // The record has one flag for the barrier's break, not one for each phase. As the lances
        // come second, the break is theirs if they took anything from the barrier: with 30 taken
        // by normal attacks and 10 by lances, it is told with the lances.
        TargetDmg& breaks = pierce.barrier_dmg > 0 ? pierce : normal;
        breaks.is_barrier_break = step._IsOccuredBarrierBreak;
        const List<TargetDmg> normals{normal}, pierces{pierce};
        // If the lances take hit points, say 40, the value between the phases is handed over,
        // because the bar must stop there first. If they take 0, no such stop is needed.
        co_await showPhase(step._EmNmlAtkActList, step._EmNmlAtkMissList, normals, pfm.EmNmlAtkTotalTime,
                           pierce.hp_dmg > 0 ? std::optional(step._RestPlHP_AfterEmNmlAtk) : std::nullopt);
        if (!step._EmPierceAtkActList.empty()) _Parent->setEmAlphaActive(step._EmPierceAtkActList);
        co_await showPhase(step._EmPierceAtkActList, step._EmPierceMissList, pierces, pfm.EmPierceAtkTotalTime);
    }
    _Parent->setEmAlphaActive({});

    if (step._IsLastStand) {
        _Parent->ForFrames([&](BattleUIStatusPlayer& frame) {
            // A tag battle has one flag for each frame; otherwise the common flag holds for
            // whichever frames there are.
            if (tag && !step._IsLastStandTag.at(static_cast<std::size_t>(frame.Frame()))) return;
            frame.CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::GUTS);
        });
        co_await Wait(0.5f);
    }
    if (step._IsAbsorption) _Parent->CreateCaption(_Parent->PlaceOf(0), BATTLE_CAPTION::ABSORBED);
    if (!step._PlShukiList.empty()) {
        // The exchange empties the record's list, so these heals are shown once.
        _Parent->ShowPlHeal(std::exchange(step._PlShukiList, {}));
        co_await Wait(0.4f);
    }
    // Comes last, after the steps above have moved the frames' temporary values.
    _Parent->RestoreFrames();
}

// Of a tag battle, whose blows know what they did.
List<TargetDmg> BattlePerformAct_EnemyAttack::totalsOfParty() const {
    List<TargetDmg> totals;
    // The empty totals will do, because blowsOf reads them only outside a tag battle. Each blow
    // gives an entry of its own: a member struck by two enemies has two entries, which are not
    // added up here.
    for (const Blow& blow : blowsOf(_PfParam->_EmAtkActList, {})) {
        TargetDmg dmg(blow.target);
        dmg.hp_dmg = blow.hp, dmg.dur_dmg = blow.dur, dmg.barrier_dmg = blow.result->_PlBarrierDmg;
        dmg.is_armor_break = blow.result->_IsArmorBreak, dmg.is_barrier_break = blow.result->_IsBarrierBreak;
        totals.push_back(dmg);
    }
    return totals;
}

// Outside a tag battle each enemy gives one blow, and totals needs at least one entry, since the
// first is read. With a total of 100, five enemies and a clamp of 3, the first three blows carry
// 33 each and the other two don't land. The division drops the remainder, but the number shown in
// the end is the total itself. In a tag battle each computed result is a blow with its own target
// and damage.
std::vector<BattlePerformAct_EnemyAttack::Blow> BattlePerformAct_EnemyAttack::blowsOf(
    const EnemyList& acts, const List<TargetDmg>& totals) const {
    std::vector<Blow> blows;
    const bool tag = _BtlSetting->IsBattleModeTag();
    // Of many only some are seen to hit one agent.
    const int count = std::clamp(acts.Count(), 1, std::max(Params::Pfm()->EmNmlAtkClampNum, 1));
    const Ptr<Enemy>* last = nullptr;
    for (const Ptr<Enemy>& em : acts) {  // one entry for each target, side by side
        // An enemy without an icon has no place to strike from and gives no blow.
        if (!em->_Icon || (last && *last == em)) continue;
        last = &em;
        const bool pierce = EnemyDef::IsAtkPierce(em->Param().GetEnemyId());
        // May be empty; then the icon's single result is used in its place.
        const List<Ptr<BattleIconComputeResult>>& all = em->_Icon->m_AllComputeResults;
        if (!tag)
            blows.push_back({em->_Icon, em->_Icon->m_ComputeResult, 0, totals[0].hp_dmg / count,
                             totals[0].dur_dmg / count, pierce, static_cast<int>(blows.size()) < count});
        else
            for (const Ptr<BattleIconComputeResult>& result :
                 all.empty() ? List<Ptr<BattleIconComputeResult>>{em->_Icon->m_ComputeResult} : all)
                blows.push_back({em->_Icon, result, result->_TargetPlNum, result->_PlHpDmg, result->_PlDurDmg, pierce,
                                 true, blows.empty() || blows.back().from != em->_Icon});
        // What the enemy absorbed with all its blows is added up on its last one, so it is shown
        // as one number: 10 from one member and 20 from another give 30. The reference stays valid
        // because the loop adds no blows.
        int& absorbed = blows.back().absorbed;
        for (const Blow& blow : blows)
            if (blow.from == em->_Icon) absorbed += blow.result->_RecoverVal_Spoiler;
    }
    return blows;
}

Routine BattlePerformAct_EnemyAttack::showPhase(EnemyList acts, EnemyList misses, List<TargetDmg> totals,
                                                float total_time, std::optional<int> hp_left) {
    const BattleCmnParam& battle = *Params::Battle();
    if (!misses.empty()) {
        for (const Ptr<Enemy>& em : misses)
            if (em->_Icon) _Parent->CreateMissLabel(em->_Icon->Host());
        BattleShows::PlaySE(EM_ATK_MISS_01);
        // The length of the pause depends on whether blows are still to come in this phase.
        co_await Wait(acts.empty() ? battle.EmNmlAtkAllEvacuateWaitTime : battle.EmNmlAtkPartEvacuateWaitTime);
    }
    // A phase of misses alone ends here, without totals.
    if (acts.empty()) co_return;

    // Each phase starts afresh, so a member unhurt by both the normal attacks and the lances is
    // told so twice.
    m_Unhurt.clear();
    // However many there are, it takes no longer.
    const std::vector<Blow> blows = blowsOf(acts, totals);
    // Blows beyond the number of slots share the slots from the first on. With 8 blows, a clamp of
    // 4 and 1.2 seconds, a slot is 0.3 long, and blows 1 and 5 both start somewhere between 0.21
    // and 0.39 seconds.
    const int slots = std::min(static_cast<int>(blows.size()), std::max(Params::Pfm()->EmNmlAtkClampNum, 1));
    const float slot = slots > 1 ? total_time / static_cast<float>(slots) : 0;
    std::vector<Routine> shown;
    for (std::size_t i = 0; i < blows.size(); ++i) {
        const float delay =
            slot * (static_cast<float>(static_cast<int>(i) % slots) + Random::Looks().Range(-0.3f, 0.3f));
        // The random part can take a blow of the first slot below zero, hence the lower bound. The
        // routines are collected, not awaited one by one, so that the flights overlap.
        shown.push_back(showBlow(blows[i], std::max(delay, 0.0f)));
    }
    // land fills m_Unhurt, so all blows must be through before it is read.
    for (const Routine& blow : shown) co_await blow;

    for (const int target : m_Unhurt) noteUnhurt(target);
    _Parent->ShowPlDmg(totals, BattleShows::LANDED);
    if (const Ref<BattleUIStatusPlayer> frame = _Parent->Frame(0); frame && hp_left)
        frame->SetTempHPAnim(*hp_left, true);
    // Harm to armour or barrier alone doesn't shake the camera.
    if (std::ranges::any_of(totals, [](const TargetDmg& total) { return total.hp_dmg > 0; })) _Parent->ShakeCamera();
    co_await Wait(0.35f);
}

// The blow is passed by value, so the coroutine has its own copy after each wait.
Routine BattlePerformAct_EnemyAttack::showBlow(Blow blow, float delay) {
    co_await Wait(delay);
    // Lances are too quick to be seen; whoever stands alone is struck by them after all others.
    if (!blow.pierce || _BtlSetting->IsBattleModeTag()) {
        const float flight = Params::Pfm()->EffTime_FireBallsSpoil;
        const Color color = blow.pierce ? Color{0.8f, 0.6f, 1, 1} : Color{1, 0.62f, 0.3f, 1};
        _Parent->CreateBall(blow.from->Host(), _Parent->PlaceOf(blow.target), color, flight);
        co_await Wait(flight);
    }
    if (blow.hits) land(blow);
    // Doesn't depend on hits: an enemy whose blow isn't seen to land still shows what it absorbed.
    if (blow.absorbed > 0) _Parent->ShowEmHeal(blow.from, blow.absorbed);
}

void BattlePerformAct_EnemyAttack::land(const Blow& blow) {
    const BattleIconComputeResult& result = *blow.result;
    // There may be no frame; then the effects have their plain size and no bar moves.
    const Ref<BattleUIStatusPlayer> frame = _Parent->Frame(blow.target);
    SceneObject& at = _Parent->PlaceOf(blow.target);
    const float size = frame ? frame->m_EffectScale : 1;
    const EnemyParam& em = blow.from->m_Enemy->Param();
    // Zero means that the enemy has no effect of its own, and its own sound is then left out as
    // well.
    if (const auto own = static_cast<int>(EnemyDef::GetEnemyAttackEffect(em.GetEnemyId()))) {
        _Parent->CreateEffect(own, at, size);
        BattleShows::PlayHitSE(EnemyDef::GetEnemyAttackSe(em.GetEnemyId()));
    }
    const bool nothing = result._IsEmAtkInvalid || result._IsPlAtkDamageInvalided;
    // Decides only the sound of the strike; a blow that does nothing counts as guarded too.
    const bool guarded = nothing || result._IsArmorProtect || result._IsBarrierProtect;
    const bool evaded = result._IsPlAtkMiss;  // whoever is out of sight isn't hit
    const bool tag = _BtlSetting->IsBattleModeTag();
    if (evaded) _Parent->CreateMissLabel(at), BattleShows::PlayHitSE(EM_ATK_MISS_01);
    // In a tag battle an enemy that strikes three members sounds with the first blow only.
    // Otherwise each blow that isn't evaded sounds, and the argument is true for lances and for
    // whatever gets through unguarded.
    if (tag ? blow.sounds : !evaded) _Parent->hitSE_EmAtkPistolToPlayer(blow.pierce || (!tag && !guarded));
    // The barrier goes before armour, and armour before a plain hit. A blow that does nothing
    // shows its effect once for each member and phase, and m_Unhurt keeps that member for
    // noteUnhurt.
    if (!nothing && !evaded)
        _Parent->CreateEffect(result._IsBarrierProtect ? 422 : blow.dur > 0 ? 53 : 61, at, size, 1.5f);
    else if (nothing && !m_Unhurt.Contains(blow.target))
        _Parent->CreateEffect(143, at, size, 3), m_Unhurt.push_back(blow.target);
    // Outside a tag battle a blow of 5 on armour and 10 on hit points moves only the armour here.
    if (frame && !nothing) {
        if (blow.dur > 0) frame->SubTempDUR(blow.dur, true), frame->m_DurDmgShakeActor->StartShake();
        // Armour goes down blow by blow; what got through it, with the last one.
        if (blow.hp > 0 && (tag || blow.dur == 0))
            frame->SubTempHP(blow.hp, true), frame->m_AgentShakeActor->StartShake();
    }
}

// Called once for each member after the blows of a phase, since land enters nobody twice.
void BattlePerformAct_EnemyAttack::noteUnhurt(int target) {
    const Ref<BattleUIStatusPlayer> frame = _Parent->Frame(target);
    // Can be true only if there is a frame, so the last line needs no test of its own.
    const bool parried = frame && frame->m_PlParam->_perform_result.IsKogaeshi;
    _Parent->CreateCaption(_Parent->PlaceOf(target), BATTLE_CAPTION::NO_DAMAGE, parried ? "弧返し" : "");
    if (parried) frame->CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::TENKAKU_ADD);
}

}  // namespace zel
