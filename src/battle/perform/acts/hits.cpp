/*
 * Plays back computed results on the panels: numbers, effects, sounds and falls. ShowHits runs one
 * showHit for each panel, side by side except around a falling boss. showHit splits each result
 * into blows with PiecesOf, passes them to strike, and ends with showFall if the enemy is dead.
 * The number of labels is counted beforehand, since the size and height of each depend on how many
 * will stand there. The results are read throughout and reset only after every panel has finished,
 * so a later act doesn't show them again.
 */
#include "battle/perform/acts/hits.h"

#include "battle/model/lists.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/skill.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattlePerformHitAct)

using enum SE_NAME;

// The delay counts only the panels started since the last pause for a boss. With a term of 0.1 the
// third starts after 0.17 to 0.23 seconds, plus the spread.
Routine BattlePerformHitAct::ShowHits(IconList targets, float term, Look look, float spread) {
    std::vector<Routine> hits;
    bool was_scene = false;
    for (const Ref<BattleIcon>& icon : targets) {
        const bool is_scene = icon->m_Enemy->IsBoss() && icon->m_Enemy->IsDie();
        // True both at a falling boss and at the panel after it. For a shot enemy, a dying boss
        // and another enemy, the first is finished before the boss starts, and the boss before the
        // third.
        if (std::exchange(was_scene, is_scene) || is_scene) {
            for (const Routine& hit : hits) co_await hit;
            hits.clear();
        }
        const float delay = term * (static_cast<float>(hits.size()) + Random::Looks().Range(-0.3f, 0.3f)) +
                            Random::Looks().Range(0.0f, spread);
        // The random part can make the first delay negative, for example -0.03 with a term of 0.1,
        // so it is cut off at 0.
        hits.push_back(showHit(icon, std::max(delay, 0.0f), look));
    }
    // All panels must be done before the reset below, because showHit and showFall keep reading
    // these results across their waits.
    for (const Routine& hit : hits) co_await hit;
    for (const Ref<BattleIcon>& icon : targets) {  // what was seen is not seen again
        BattleIconComputeResult& result = *icon->m_ComputeResult;
        icon->m_AllComputeResults.clear();
        result._EmContinuousDmg.clear();
        // With _EmHpBefore at 0, showHit without a look no longer takes this enemy for one who was
        // struck, and so shows no zero on it.
        result._EmDmg = result._EmDurabilityDmg = result._EmHpBefore = 0;
        result._IsPlAtkMiss = result._IsPlAtkReflected = result._IsPlAtkDamageCuted = result._IsPlAtkDamageInvalided =
            result._IsPlAtkDamageHalf = result._IsDeathInvalid = false;
    }
}

List<int> PiecesOf(const BattleIconComputeResult& result, int dmg) {
    // The list is taken as it is, and `dmg` plays no part in it.
    if (!result._EmContinuousDmg.empty()) return result._EmContinuousDmg;  // several ills
    List<int> pieces;
    if (result._PlAtkMultiHit >= 1) {
        BattleDef::CalcDmgSeparate(dmg, result._PlAtkMultiHit, pieces);
    } else {
        const int parts = result._IsCriticalMultiHit ? result._CriticalMultiHitNum : 1;
        const bool rapid = result._IsPlAtkRapid && dmg > 0;
        // A rapid attack is halved first, the odd point going to the first half: 101 becomes 51
        // and 50. Each half is then split into the critical parts, so three parts make six blows.
        // This relies on CalcDmgSeparate adding to `pieces`, not replacing it. Zero damage isn't
        // halved.
        for (const int part : rapid ? List<int>{(dmg + 1) / 2, dmg / 2} : List<int>{dmg})
            BattleDef::CalcDmgSeparate(part, parts, pieces);
    }
    return pieces;
}

// Must agree with what showHit will draw. Results marked _IsEmDmgSub get no number, as theirs is
// added to the one before, and a second attack adds one.
int CountNumbers(const List<Ptr<BattleIconComputeResult>>& results) {
    int count = 0;
    for (const Ptr<BattleIconComputeResult>& result : results)
        if (!result->_IsEmDmgSub)
            count += PiecesOf(*result, result->_EmDmg + result->_EmDurabilityDmg).Count() + result->_IsPlAtkSecond;
    return count;
}

NumberSpot SpotAmong(int number, int numbers, NumberRoom room) {
    constexpr int kRows = 4;
    const bool in_pairs = numbers > kRows;
    // `number` counts from 0. Of six numbers, number 5 stands in row 2 from the top, which is 1
    // from below, on the right-hand value of `side`, 1. From the ninth on, the rows start again at
    // the top.
    const int row = (in_pairs ? number / 2 : number) % kRows;
    const auto from_below = static_cast<float>(std::clamp(numbers, 1, kRows) - 1 - row);
    const int most_large = room == NumberRoom::PANEL ? 2 : 1, large = room == NumberRoom::PANEL ? 44 : 40;
    // On a panel one or two numbers get 44, three or four get 34, and more get 26. In the other
    // rooms only a single number is large, at 40.
    const int size = in_pairs ? (room == NumberRoom::COLUMN ? 22 : 26) : numbers > most_large ? 34 : large;
    return {numbers, from_below, size, !in_pairs ? 0 : number % 2 ? 1 : -1};
}

// How high above the middle of its panel. One or two are large: every second column stands a little lower.
static float HeightOf(const BattleIcon& icon, const NumberSpot& spot) {
    // Centres the rows on the panel: three numbers stand at 30, 0 and -30, two at 20 and -20
    // before the shift for odd columns. No numbers at all count as one.
    const float up = spot.row - static_cast<float>(std::clamp(spot.numbers, 1, 4) - 1) / 2;
    return spot.numbers > 2 ? up * 30 : up * 40 - (icon.m_Col % 2 ? 24.0f : 0.0f);
}

// The icon and the look are taken by value, so the coroutine has its own through all its waits.
Routine BattlePerformHitAct::showHit(Ref<BattleIcon> icon, float delay, Look look) {
    co_await Wait(delay);
    const BattleIconComputeResult& whole = *icon->m_ComputeResult;
    SceneObject& at = icon->Host();
    icon->Refresh();
    if (!icon->m_Enemy->IsDie()) {
        _Parent->ShowEmAtkStatus(*icon);
        // Skills tell who has resisted what they would have left; mere shots don't.
        if (look && std::exchange(icon->m_ComputeResult->_IsPlAtkEffectInvalided, false))
            PictureOf(*icon).CreateEffectInvalidAppearSprite();
    }
    if (whole._IsPlAtkDamageCuted) PictureOf(*icon).CreateDamageCutAppearSprite();
    if (whole._IsPlAtkDamageInvalided) PictureOf(*icon).CreateDamageInvalidAppearSprite();
    if (whole._IsPlAtkDamageHalf) PictureOf(*icon).CreateDamageHalfAppearSprite();
    if (whole._IsDeathInvalid) _Parent->CreateCaption(at, BATTLE_CAPTION::DEATH_INVALID);
    if (whole._IsPlAtkMiss) {
        _Parent->CreateMissLabel(at);
        BattleShows::PlayHitSE(EM_ATK_MISS_01);
    }

    // A panel may hold several results. If it has none but its summary has damage, the summary
    // serves as the only one; a miss shows none.
    List<Ptr<BattleIconComputeResult>> results = icon->m_AllComputeResults;
    if (results.empty() && whole._EmDmg > 0) results = {icon->m_ComputeResult};
    if (whole._IsPlAtkMiss) results.clear();
    // Some are immune to what is taken from others, and death has passed some by. Mere shots don't tell that; and
    // without a look, whoever wasn't struck stands here, too.
    const bool struck = look || (_PfmClass.Skill() && whole._EmHpBefore > 0);
    // Shows a plain 0 for an enemy who was struck without any result to draw, placed as a single
    // number would be.
    if (results.empty() && struck && !whole._IsPlAtkMiss) {
        _Parent->CreateDmgLabel(at, 0, colorOf(*_PlParam))->SetDiffPos({0, HeightOf(*icon, SpotAmong(0, 1))});
        PictureOf(*icon).Tremble();
    }
    // Runs on over all results of the panel, so that each number gets its own row. Blows without
    // damage draw no number and don't move it on.
    int blows = 0;
    const int numbers = CountNumbers(results);
    const auto strikes = [&](const BattleIconComputeResult& result, int dmg, int seq, bool second = false) {
        strike(*icon, result, {dmg, seq, second, blows, numbers}, look);
        if (dmg > 0) ++blows;
    };
    for (std::size_t i = 0; i < results.size(); ++i) {
        const BattleIconComputeResult& result = *results[i];
        const int seq = static_cast<int>(i);
        if (result._IsEmDmgSub) {  // its damage is in the number before
            // Passing 0 gives the trembling and the effect without a number.
            if (!result._IsEmDmgSubNoEffect) strikes(result, 0, seq);
            co_await Wait(0.03f * Params::Skill()->VandaComboWaitTime);
            continue;
        }
        int dmg = result._EmDmg + result._EmDurabilityDmg;
        // Adds the damage of the sub results that follow directly, up to the first that isn't one:
        // 50 followed by subs of 20 and 10 is shown as 80.
        for (std::size_t sub = i + 1; result._IsEmDmgMain && sub < results.size() && results[sub]->_IsEmDmgSub; ++sub)
            dmg += results[sub]->_EmDmg;
        if (result._IsPlAtkShieldBreak) {
            _Parent->CreateEffect(9, at, 0.6f);
            BattleShows::PlayHitSE(ARMOR_BREAK);
            PictureOf(*icon).SetDispShield(false);
        }
        const List<int> pieces = PiecesOf(result, dmg);
        // Each blow is slower than the one before.
        const float step = pieces.size() > 4 ? 0.03f : 0.05f;
        // The pause grows with each blow: three pieces wait 0.05, 0.1 and 0.15 seconds.
        float pause = 0;
        for (const int piece : pieces) {
            strikes(result, piece, seq);
            co_await Wait(pause += step);
        }
        // The second attack has damage of its own, outside `pieces`. It is drawn last, with the
        // sub attack's effect and sound where these are set.
        if (result._IsPlAtkSecond) {
            strikes(result, result._SecondEmDmg, 0, true);
            co_await Wait(pause + 6 * step);
        }
    }
    if (whole._IsPlAtkReflected) {
        _Parent->CreateEffect(50, at);
        BattleShows::PlayHitSE(EM_REFLECT);
        co_await Wait(0.5f);
    }
    if (_PfParam->_TotalAbsorption > 0 && !_PlParam->IsDie()) {
        co_await Wait(0.2f);
        _Parent->CreateEffect(193, at);
        BattleShows::PlayHitSE(BATTLE_ABSORBUTION);
        co_await Wait(0.5f);
    }
    if (!icon->m_Enemy->IsDie()) co_return;
    // A count of 1 means there is at least one result, so results[0] exists. The word needs 50
    // more: a lone critical in an even column puts the fall's caption at 50, in an odd one at 26.
    const bool has_word = numbers == 1 && results[0]->_IsEmDmgCritical;  // above its number
    co_await showFall(icon, HeightOf(*icon, SpotAmong(0, numbers)) + (has_word ? 50.0f : 0.0f));
}

BTL_NUM_COLOR BattlePerformHitAct::colorOf(const PlayerParam& attacker) const {
    return BattleDef::AgentTypeToNumColor(attacker._type);
}

void BattlePerformHitAct::strike(BattleIcon& icon, const BattleIconComputeResult& result, const Blow& blow,
                                 const Look& look) {
    const auto& [dmg, seq, second, number, numbers] = blow;
    const PlayerParam& attacker = AttackerOf(result);
    SceneObject& at = icon.Host();
    const NumberSpot spot = SpotAmong(number, numbers);
    const float up = HeightOf(icon, spot);
    if (dmg > 0) {
        // Weakness sets the size to 1.2 and overrides the size in the result.
        const float size = result._IsEmDmgWeakness ? 1.2f : result._EmDmgSize;
        at.Get<ShakeActor>()->StopShake();  // the last blow's trembling would move this number out of its row
        BattleUIParameterNum& digits = *_Parent->CreateDmgLabel(at, dmg, colorOf(attacker), size);
        digits.SetDiffPos({0, up});
        // The limit shrinks as the number grows: at size 1.2 it is five sixths of the panel's
        // width.
        const float room = PictureOfBoard().m_IconWidth / size;
        if (numbers == 1)
            digits.KeepWithin(room), digits.SetDispCritical(result._IsEmDmgCritical);
        else
            digits.SetInCrowd(spot.size, spot.side, result._IsEmDmgCritical, room);
    }
    PictureOf(icon).Tremble();
    if (result._IsEmDmgCritical) _Parent->ShakeCamera();
    // A look replaces all effects and sounds below; number, trembling and camera are common to
    // both ways.
    if (look) return look(icon);

    const BattleIconComputeResult& whole = *icon.m_ComputeResult;
    // The single result is asked before the panel's summary. The first with an effect set supplies
    // effect, scale and sound, and the ordinary shot is skipped.
    for (const BattleIconComputeResult* own : {&result, &whole}) {
        const EFFECT_NO effect = second ? own->_SubAttackEffect : own->_AttackEffect;
        if (effect == EFFECT_NO{}) continue;
        _Parent->CreateEffect(static_cast<int>(effect), at,
                              second ? own->_SubAttackEffectScale : own->_AttackEffectScale);
        return BattleShows::PlayHitSE(second ? own->_SubAttackSE : own->_AttackSE);
    }
    // The comparison flips the reverse flag for a second attack, so it is drawn the other way
    // round from the first.
    const Ref<EffectBase> effect =
        _Parent->hitEffect_PlAtkPistolToEnemy(attacker, at, result, seq, result._IsPlAtkReverseEffect != second);
    // Moves the hit only half as far from the middle as its number.
    if (effect) effect->Host().SetWorldPosition(at.ToWorld({0, up / 2}));
    _Parent->hitSE_PlAtkPistolToEnemy(attacker, result, seq);
}

// `top` is the height of the uppermost number, where the overkill caption is placed.
Routine BattlePerformHitAct::showFall(Ref<BattleIcon> icon, float top) {
    const BattleIconComputeResult& whole = *icon->m_ComputeResult;
    PictureOf(*icon).m_State = PanelPicture::STATE::FLUSH;
    icon->Host().Get<ShakeActor>()->StopShake();  // or the word would begin beside its number
    if (whole._IsOverKill) _Parent->CreateCaption(icon->Host(), BATTLE_CAPTION::OVER_KILL, {}, top);
    // The boss's scene holds this coroutine until it is over, which is why ShowHits lets no other
    // panel run beside it.
    if (icon->m_Enemy->IsBoss()) {
        _Parent->PrepareSubActorBossWin();
        while (_Parent->IsSubActive()) co_await NextFrame();
    } else if (whole._IsPlAtkKilled || whole._IsDeathEffect) {
        _Parent->CreateEffect(84, icon->Host());
    } else {
        _Parent->flushEffect_Enemy(*icon);
    }
    _Parent->updateUI_Progress();
    _Parent->checkAndCreateDrop(*icon);
    // Removal comes last, after the drop, which is still made from this icon.
    PictureOf(*icon).m_IconPerformer->Remove();
}

}  // namespace zel
