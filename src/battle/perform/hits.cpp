// Effects and sounds of flushes and hits.
#include "app/services/effect_looks.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/random.h"
#include "battle/model/panel.h"
#include "battle/perform/shows.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/names/effect_names.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/sound.h"
#include "data/player/agent_info.h"
#include "engine/draw/ahead.h"
#include "engine/draw/screen.h"
#include "engine/widget/view.h"

namespace zel {

using enum SE_NAME;

// What effects are made of is read and painted while the battle loads: then none comes late.
void BattleShows::paintEffects() {
    // The answer isn't used, and 0 stands for no effect in CreateEffect: the call only makes the
    // look-up run once now, before a first effect needs it.
    EffectOf(0, {});
    const Ptr<Atlas> atlas = Screen::IsOpen() ? Atlas::Find("Effect") : nullptr;
    if (!atlas) return;
    std::vector<const SpriteData*> pictures;
    for (const SpriteData& picture : atlas->Sprites()) pictures.push_back(atlas->GetSprite(picture.name));
    PaintAhead(pictures);
}

// Skills may have looks of their own for an effect that others use, too.
int BattleShows::lookOf(int effect) const {
    // A number that comes back unchanged means that m_Playing has no look of its own, and only
    // then is m_PlayingFirst asked.
    const int own = EffectOf(effect, m_Playing);
    return own == effect ? EffectOf(effect, m_PlayingFirst) : own;
}

// Returns null for number 0, for a battle played instantly and where there is no effect service,
// so callers must check before they use the result. The place is read once from `at`: an effect
// that has to move with something must be given a parent by the caller.
Ref<EffectBase> BattleShows::CreateEffect(int no, const SceneObject& at, float scale, float speed) const {
    if (no == 0 || m_IsInstant || !Sys::Effect()) return nullptr;
    const Vec3 place = at.WorldPosition();
    const Ref<EffectBase> effect = Sys::Effect()->CreateEffect(Effect(lookOf(no)), place.x, place.y, scale);
    if (!effect) return nullptr;
    constexpr float kSlowest = 0.45f;
    // The time the effect takes at the speed asked for: a timer of 2 at speed 4 lasts 0.5.
    const float lasts = effect->m_AutoKillTimer / speed;
    // An effect shorter than the lull is slowed to fill it, but to no less than 0.45 of its speed.
    // With 0.6 to play and a lull of 1, the speed is multiplied by 0.6; with a lull of 2 the ratio
    // would be 0.3, so 0.45 is taken and the effect ends before the lull does. Effects that don't
    // end by their timer keep their speed, since the timer says nothing about their length.
    if (m_Lull > lasts && !effect->m_IsNotAutoKill) speed *= std::max(lasts / m_Lull, kSlowest);
    if (speed != 1) effect->SetPlaySpeed(speed, true);
    // Over the board and the agents, but below the numbers, which can be read at any time.
    effect->Host().GetOrAdd<Panel>()->depth = 290;
    effect->SetWidgetDepth(0, true);
    return effect;
}
void BattleShows::PlaySE(SE_NAME se, float delay) {
    const std::shared_ptr<ISound> sound = Sys::Sound()->PlaySE(se);
    if (sound && delay > 0) sound->Wait(delay);
}
void BattleShows::FlareSides() const {
    // Half the view's width to either side of x = 0: a width of 1000 units puts the flares at -500
    // and +500, turned into world units. They are made at the host first and moved afterwards.
    for (const auto& [number, side] : {std::pair(167, -0.5f), std::pair(168, 0.5f)})
        if (const Ref<EffectBase> flare = CreateEffect(number, Host()))
            flare->Host().SetWorldPosition({side * View::GameSize().x * View::kWorldPerUnit, 0, 0});
}
void BattleShows::ShakeCamera(float delay) const {
    // Without the battle's UI nothing shakes. A delay of 0 or less starts the shaking at once.
    if (_BtlUI) delay > 0 ? _BtlUI->m_CamShakeActor->DelayStart(delay) : _BtlUI->m_CamShakeActor->StartShake();
}

// ---- Shots of agents ------------------------------------------------------------------------------------------------

namespace {

// What one hit looks and sounds like, for a plain and for a critical hit. The rows below fill it
// by position, so the order of the fields must stay as it is.
struct Gun {
    // An effect of 0 means that no gun was chosen. Callers test this field alone, since `critical`
    // is 93 even in an empty Gun.
    int effect = 0, critical = 93;
    // 0 is not a size: it tells hitEffect_PlAtkPistolToEnemy to take the usual one from the
    // parameters.
    float scale = 0, critical_scale = 0;
    SE_NAME se = PL_ATK_PISTOL_NORMAL, critical_se = NEW_CRITICAL;
    int second = 0;  // an effect that comes with the first
};

// Looks the gun up in the table of guns.inc. One without a row still gets a full Gun: its own
// effect, 93 for criticals, the usual sizes and the two default sounds.
Gun GunOf(int effect) {
    static constexpr Gun kGuns[] = {
#define GUN(...) {__VA_ARGS__},
#include "battle/perform/guns.inc"
    };
    // The search halves the table, so its rows must be in ascending order of effect, or some will
    // not be found. It stops at the first row that isn't smaller: with rows 5 and 9, a search for
    // 7 ends at 9, which is why the number is compared once more.
    const auto gun = std::ranges::lower_bound(kGuns, effect, {}, &Gun::effect);
    return gun != std::end(kGuns) && gun->effect == effect ? *gun : Gun{effect};
}

// Three shots in turn.
constexpr SE_NAME kVolley[][2] = {{BATTLE_REN_ATTACK_3, BATTLE_REN_CRITICAL_3},
                                  {BATTLE_REN_ATTACK_4, BATTLE_REN_CRITICAL_4},
                                  {BATTLE_REN_ATTACK_5, BATTLE_REN_CRITICAL_5}};
// Any of five, but never the same twice.
constexpr SE_NAME kChance[][2] = {{BATTLE_VANDA_ATTACK_A, BATTLE_VANDA_CRITICAL_A},
                                  {BATTLE_VANDA_ATTACK_B, BATTLE_VANDA_CRITICAL_B},
                                  {BATTLE_VANDA_ATTACK_C, BATTLE_VANDA_CRITICAL_C},
                                  {BATTLE_VANDA_ATTACK_D, BATTLE_VANDA_CRITICAL_D},
                                  {BATTLE_VANDA_ATTACK_E, BATTLE_VANDA_CRITICAL_E}};
constexpr int kTyphosGun = 614, kStockGun = 765, kVolleyGun = 835, kChanceGun = 1093, kHeimdalGun = 1168;

// Guns that change with what their agent does. `chance` is the look that a hit by chance has drawn.
Gun GunOf(int effect, const PlayerParam& pl, const BattlePerformParam& step, int seq, int chance) {
    // Both serve as indexes, so `seq` must not be negative, and `chance` must lie between 0 and 4
    // for kChanceGun. For other guns `chance` may be negative, as it is before the first draw,
    // because they don't read it.
    const auto turn = static_cast<std::size_t>(seq % 3), drawn = static_cast<std::size_t>(chance);
    switch (effect) {
        case kTyphosGun:
            // The critical size is left at 0 here, so the usual critical size applies, and the
            // sounds are the default ones.
            if (!pl.IsSummonTyphos()) return {93, 93, 1};
            return {614, 614, 1, 1, BATTLE_PUSHUCKET_ATTACK, BATTLE_PUSHUCKET_ATTACK};
        case kStockGun:
            if (step._IsPlAtkStockPanel) return {770, 770, 1, 1.3f, BATTLE_STOCK_ATTACK, BATTLE_STOCK_ATTACK};
            return {765, 766, 1, 0, BATTLE_STOCK_ATTACK, BATTLE_STOCK_CRITICAL};
        case kVolleyGun:
            // Plain and critical effects alternate in number: 835/836, 837/838, 839/840. Shot 4
            // has turn 1, which gives 837, or 838 if critical, with the second pair of sounds.
            return {835 + 2 * static_cast<int>(turn),
                    836 + 2 * static_cast<int>(turn),
                    1,
                    1,
                    kVolley[turn][0],
                    kVolley[turn][1]};
        case kChanceGun:
            // Counted in pairs like the volley: a drawn 3 gives 1099, or 1100 if critical, and the
            // fourth pair of sounds.
            return {1093 + 2 * chance, 1094 + 2 * chance, 1, 1, kChance[drawn][0], kChance[drawn][1]};
        case kHeimdalGun:
            if (pl.IsSummonHeimdal()) return {1170, 1170, 1, 1, BATTLE_SMILY_LEON_HEIMDALL, BATTLE_SMILY_LEON_HEIMDALL};
            return {1168, 1169, 1, 1, BATTLE_SMILY_LEON_ATTACK, BATTLE_SMILY_LEON_CRITICAL};
        default:
            return GunOf(effect);
    }
}

// What some shells and states make of every gun; without an effect, nothing does.
Gun SpecialShot(const PlayerParam& pl, const BattlePerformParam& step, const BattleIconComputeResult& hit) {
    const auto same = [](int effect, float scale, SE_NAME se) { return Gun{effect, effect, scale, scale, se, se}; };
    // The first match wins, so the order is a ranking: what the hit itself carries goes before the
    // states of the agent, and these before the panels of single agents.
    if (hit._IsSteelShell) return same(592, 1, BATTLE_STEEL_SHELL);
    if (hit._IsFreesiaBomb || hit._IsExplosive) return same(4, 1, EM_ATK_FLAME);
    if (hit._IsCheerlyExplosive) return same(1353, 1, BATTLE_CHEERLY_BOMB);
    if (hit._IsLegioRat) return same(6, 1, BATTLE_RAY);
    if (pl.IsSyunko()) return same(532, 0.5f, BATTLE_REN_RYUKIJU_ATTACK);
    const bool blue = pl.IsBlueShot() || pl.IsBoltStick() || pl.IsRetrieval();
    if (pl.IsRedShot() || blue) {
        // With red and blue together, 334 is the main effect and 335 comes as the second one. Blue
        // alone has 335 as its main effect and no second.
        const int first = pl.IsRedShot() ? 334 : 335;
        const float size = Params::Pfm()->EffScale_PistolHit;
        return {first, first, size, size, BATTLE_RED_SHOT, BATTLE_SANGE, pl.IsRedShot() && blue ? 335 : 0};
    }
    if (step._IsPlAtkColeusPanel && pl._agent_id == AGENT_ID{119}) return same(609, 1, BATTLE_COLEUS_ORIGINAL_GUN);
    if ((step._IsPlAtkHammerA || step._IsPlAtkHammerB) && pl._agent_id == AGENT_ID{88}) {
        const int hammer = step._IsPlAtkHammerA ? 423 : 424;
        return {hammer, hammer, 0.5f, 0.8f, BATTLE_HAMMER, BATTLE_SANGE};
    }
    return {};
}

}  // namespace

// Chooses the gun, draws a new look for kChanceGun and returns the main effect, or null if none
// was made. The look drawn is kept in _PrevPlAtkGunEffect, where hitSE_PlAtkPistolToEnemy reads
// it, so this must run before the sound of the same hit for the two to match.
Ref<EffectBase> BattleShows::hitEffect_PlAtkPistolToEnemy(const PlayerParam& pl_param, const SceneObject& trans,
                                                          const BattleIconComputeResult& compute_result, int seq,
                                                          bool is_sub_effect) {
    const AGENT_ID id = pl_param._agent_id;
    Gun gun = SpecialShot(pl_param, _PfParam, compute_result);
    if (gun.effect == 0) {
        const auto effect =
            static_cast<int>(is_sub_effect ? AgentDef::GetSubEffectNo(id) : AgentDef::GetGunEffectNo(id));
        if (effect == kChanceGun) {
            const bool first = _PrevPlAtkGunEffect < 0;
            // The upper end of Range is not included. The first draw is from 0 to 4; later ones
            // are from 0 to 3, one fewer, as the last look is left out.
            const int other = Random::Looks().Range(0, first ? 5 : 4);
            // Draws from the last look upwards move up by one, which skips it: after a 2, the
            // draws 0, 1, 2 and 3 become 0, 1, 3 and 4.
            _PrevPlAtkGunEffect = other + (!first && other >= _PrevPlAtkGunEffect);
        }
        gun = GunOf(effect, pl_param, _PfParam, seq, _PrevPlAtkGunEffect);
    }
    const PerformCmnParam& pfm = *Params::Pfm();
    const bool critical = compute_result._IsEmDmgCritical;
    const float own = critical ? gun.critical_scale : gun.scale;
    const float usual = critical ? pfm.EffScale_PistolHitCritical : pfm.EffScale_PistolHit;
    const float size = own > 0 ? own : usual;
    const Ref<EffectBase> effect = CreateEffect(critical ? gun.critical : gun.effect, trans, size);
    // The second effect is made only if the first exists, and then becomes its child, so the
    // caller has just one effect to handle. For guns without a second the number is 0, and
    // CreateEffect returns null.
    if (const Ref<EffectBase> second = effect ? CreateEffect(gun.second, trans, size) : nullptr)
        second->Host().SetParent(&effect->Host(), true);
    return effect;
}

// Chooses the gun as hitEffect_PlAtkPistolToEnemy does, but from the agent's main gun even when a
// sub effect is shown, and without drawing a new look.
void BattleShows::hitSE_PlAtkPistolToEnemy(const PlayerParam& pl_param, const BattleIconComputeResult& compute_result,
                                           int seq) {
    Gun gun = SpecialShot(pl_param, _PfParam, compute_result);
    const auto effect = static_cast<int>(AgentDef::GetGunEffectNo(pl_param._agent_id));
    constexpr int kLoud = 428;  // from here on guns are heard even where a hammer strikes
    // Only the sound goes back to the agent's gun here; the hammer's effect is still shown. Before
    // any look has been drawn the stored number is negative, so it is raised to 0 to stay within
    // kChance.
    if (gun.effect == 0 || (gun.se == BATTLE_HAMMER && effect >= kLoud))
        gun = GunOf(effect, pl_param, _PfParam, seq, std::max(_PrevPlAtkGunEffect, 0));
    const SE_NAME se = compute_result._IsEmDmgCritical ? gun.critical_se : gun.se;
    const Ref<SoundBase> sound = Sys::Sound()->PlayClipAttackSE(se);
    const SoundCmnParam& param = *Params::Sound();
    // Only the two default sounds vary in pitch, and not for kTyphosGun, which has them too while
    // Typhos isn't summoned.
    const bool plain = (se == PL_ATK_PISTOL_NORMAL || se == NEW_CRITICAL) && effect != kTyphosGun;
    // The rate is a percentage: the draw is from 0 to 99, so a rate of 30 changes the pitch of
    // about 30 shots in 100, and 0 changes none.
    if (sound && plain && Random::Looks().Range(0, 100) < param.SE_PistolPitchChangeRate)
        sound->Source().SetPitch(1 + Random::Looks().Range(param.SE_PistolPitchSubMin, param.SE_PistolPitchAddMax));
}

void BattleShows::hitSE_EmAtkPistolToPlayer(bool pierce) const {
    // `pierce` is the index of the row: false takes the first, true the second.
    static constexpr SE_NAME kSounds[][3] = {
        {EM_ATK_PISTOL_NORMAL_01, EM_ATK_PISTOL_NORMAL_02, EM_ATK_PISTOL_NORMAL_03},
        {EM_ATK_PISTOL_PIERCE_01, EM_ATK_PISTOL_PIERCE_02, EM_ATK_PISTOL_PIERCE_03}};
    const Ref<SoundBase> sound = Sys::Sound()->PlayClipSE(kSounds[pierce][Random::Looks().Range(0, 3)]);
    // Of many at once some are further away.
    if (sound && !pierce && Random::Looks().Range(0, 10) < 3)
        sound->Source().SetVolume(sound->Source().Volume() * Random::Looks().Range(0.5f, 0.8f));
}

void BattleShows::PlayHitSE(SE_NAME se) { Sys::Sound()->PlayAttackSE(se); }
void BattleShows::PlayCartridgeSE(int hit_num, float last_hit) const {
    const SoundCmnParam& param = *Params::Sound();
    // An empty table must end here, since the bag below could not be filled and its last element
    // is read.
    if (hit_num == 0 || param.SE_CartridgeTbl.empty()) return;
    List<SE_NAME> bag;
    // One shell falls in any case, and one more for each full base number of hits: 7 hits with a
    // base of 3 make 3 shells. The base is raised to at least 1 to avoid a division by zero.
    for (int i = 0; i <= hit_num / std::max(param.SE_DivideCartridgeBaseNum, 1); ++i) {
        // Sounds are drawn from a shuffled bag, so none comes again until the bag is empty and
        // refilled.
        if (bag.empty()) bag = UniUtil::Shuffle(param.SE_CartridgeTbl);
        if (const Ref<SoundBase> shell = Sys::Sound()->PlayClipSE(bag.back())) {
            shell->Source().SetVolume(shell->Source().Volume() * param.SE_CartridgeVolume);
            // Shells start after the last hit and follow at even steps: with a last hit at 1, a
            // delay of 0.2 and a term of 0.1 they fall at 1.2, 1.3 and 1.4.
            shell->Wait(last_hit + param.SE_CartridgeDelay + static_cast<float>(i) * param.SE_CartridgeDelayTerm);
        }
        bag.pop_back();
    }
}

// ---- Flushes --------------------------------------------------------------------------------------------------------

void BattleShows::flushEffect_Normal(const BattleIcon& icon) const {
    CreateEffect(20, icon.Host());
    // These panels show the escape effect on top of the normal one.
    if (icon.IsGoldPanel() || icon.IsOriginalPanel() || icon.IsHighPanel() || icon.IsReversePanel())
        flushEffect_Escape(icon);
    PlayHitSE(GUNBANISH);
}
void BattleShows::flushEffect_Escape(const BattleIcon& icon) const {
    CreateEffect(icon.IsReversePanel() ? 24 : 48, icon.Host());
}
void BattleShows::flushEffect_Rock(const Ref<BattleIcon>& icon) {
    CreateEffect(52, icon->Host());
    PlaySE(BOSSEXPLODE);
}

void BattleShows::flushEffect_Enemy(const BattleIcon& icon) const {
    const PerformCmnParam& pfm = *Params::Pfm();
    // The icon must hold an enemy, as m_Enemy is read without a check.
    switch (icon.m_Enemy->Param()._enemy_type) {
        case ENEMY_TYPE::PLANT:
        case ENEMY_TYPE::NAGA:
        case ENEMY_TYPE::CONTROL_SYSTEM:
        case ENEMY_TYPE::PROPELLER:
        case ENEMY_TYPE::GUARD_BIT:
            CreateEffect(69, icon.Host());
            return PlayHitSE(BATTLE_EX_NOCKTURN);
        case ENEMY_TYPE::IMMUNITY:
            CreateEffect(47, icon.Host(), pfm.EffScale_EmDeath, pfm.EffSpd_EmDeath);
            return PlayHitSE(RICHER);
        case ENEMY_TYPE::PROTECTER:
            CreateEffect(49, icon.Host(), pfm.EffScale_EmDeath, pfm.EffSpd_EmDeath);
            return PlayHitSE(EXPERT);
        case ENEMY_TYPE::RAT:
            CreateEffect(23, icon.Host(), pfm.EffScale_MissileHit, pfm.EffSpd_MissileHit);
            return PlayHitSE(SKILL_MISSILE_INVOKE);
        default:
            // Types not listed above get an effect but no sound from here.
            CreateEffect(37, icon.Host(), pfm.EffScale_EmDeath, pfm.EffSpd_EmDeath);
    }
}

void BattleShows::flushEffect_Boss(const BattleIcon& icon) const {
    const ENEMY_ID id = icon.m_Enemy->Param().GetEnemyId();
    const PerformCmnParam& pfm = *Params::Pfm();
    // The comma keeps both calls under the condition. Nothing returns here, so the common burst
    // below is added to this effect.
    if (id == ENEMY_ID::RICHER) CreateEffect(47, icon.Host(), 1, pfm.EffSpd_RicherFlush), PlayHitSE(RICHER);
    if (id == ENEMY_ID::EXPERT) CreateEffect(49, icon.Host(), 1, pfm.EffSpd_RicherFlush), PlayHitSE(EXPERT);
    const bool royal =
        id == ENEMY_ID::JACK || id == ENEMY_ID::JACK_AFTER || id == ENEMY_ID::QUEEN || id == ENEMY_ID::KING;
    const Ref<EffectBase> effect = CreateEffect(royal ? 77 : 60, icon.Host(), 1, royal ? 2 : pfm.EffSpd_BossDeath);
    // The second effect starts where the first one ended. If the first was not made, there is no
    // second either.
    if (effect)
        effect->SetEndCallback(
            Bound(this, [this, royal](Ref<EffectBase> ended) { CreateEffect(royal ? 78 : 69, ended->Host()); }));
    if (const Ref<SoundBase> burst = Sys::Sound()->PlayClipSE(BOSSEXPLODE))
        burst->Source().SetPitch(1.5f), burst->Wait(0.5f);
}

}  // namespace zel
