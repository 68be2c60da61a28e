// What happens to agents, shown on their frames.
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/perform/shows.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/se_name.h"

namespace zel {

using enum SE_NAME;

// One entry for each agent, in the order in which they come.
template <class T>
static List<T> Merged(const List<T>& list) {
    // Each entry is looked up by target among those gathered so far. The first for an agent is
    // copied in, and later ones are joined to it in place with the type's own operator+. Targets
    // 2, 0, 2 give two entries, 2 and then 0.
    List<T> merged;
    for (const T& each : list) {
        const auto known = std::ranges::find(merged, each.target, &T::target);
        known == merged.end() ? merged.push_back(each) : void(*known = *known + each);
    }
    return merged;
}

// With two numbers for one agent, one stands above the other.
static constexpr float kRow = 30;

// An anchor may be something other than an agent's frame; things are then drawn at size 1.
static float SizeAt(const SceneObject& anchor) {
    const Ref<BattleUIStatusPlayer> frame = anchor.Get<BattleUIStatusPlayer>();
    return frame ? frame->m_EffectScale : 1;
}
float BattleShows::SizeOf(int target) const { return SizeAt(PlaceOf(target)); }

// Entries are merged first, so an agent struck twice gets one joined entry instead of numbers on
// top of each other. Effects, numbers and captions hang on PlaceOf(target) and are shown even
// without a frame; the gauges and shakes at the end need one. harm changes only the colour, the
// kind of label and the shot sound.
void BattleShows::ShowPlDmg(const List<TargetDmg>& list, HARM harm) {
    // The two choices overlap only in BY_ENEMIES. SHOT has the piercing sound but white numbers,
    // LANDED has coloured numbers without that sound, and other kinds have neither.
    const bool is_shot = harm == SHOT || harm == BY_ENEMIES;
    const BTL_NUM_COLOR color = harm == BY_ENEMIES || harm == LANDED
                                    ? BattleDef::GetAttrColor(Sys::Battle()->m_Computer->m_StageSpAttr)
                                    : BTL_NUM_COLOR::WHITE;
    for (const TargetDmg& dmg : Merged(list)) {
        const Ref<BattleUIStatusPlayer> frame = Frame(dmg.target);
        SceneObject& at = PlaceOf(dmg.target);
        const float size = SizeOf(dmg.target);
        const auto strikes = [&](int effect, SE_NAME se, float speed = 1) {
            CreateEffect(effect, at, size, speed);
            PlayHitSE(se);
        };
        if (dmg.is_flame_effect || dmg.is_hell_flame_effect) strikes(45, EM_ATK_FLAME);
        if (dmg.is_konen_effect) strikes(630, BATTLE_KONEN_DAMAGE);
        if (dmg.is_acid_effect) strikes(46, EM_ATK_ACID);
        if (dmg.is_sludge_effect) {
            strikes(41, EM_ATK_ELECTRIC);
            if (frame) frame->ApplyAbnormalStIcon(), frame->CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::PARALYZE);
        }
        if (dmg.is_protection || dmg.is_armor_protect) strikes(53, EM_ATK_PISTOL_NORMAL_01, 1.5f);

        // Both numbers share one anchor, so they are moved apart only when both exist. With hp_dmg
        // 120 and dur_dmg 40, the 120 stands at +30 and the 40 at -30; 120 alone stays at 0.
        const bool both = dmg.hp_dmg > 0 && dmg.dur_dmg > 0;
        const auto number_of = [&](int loss) {
            return harm == SUFFERED ? CreateDmgLabel(at, loss, color) : CreatePlDmgLabel(at, loss, color);
        };
        if (dmg.hp_dmg > 0) {
            const Ref<BattleUIParameterNum> number = number_of(dmg.hp_dmg);
            number->SetDispHpIcon(true);
            number->SetDiffPos({0, both ? kRow : 0});
            if (is_shot) PlayHitSE(EM_ATK_PISTOL_PIERCE_01);
        }
        if (dmg.dur_dmg > 0) {
            const Ref<BattleUIParameterNum> number = number_of(dmg.dur_dmg);
            number->SetDispDurIcon(true);
            number->SetDiffPos({0, both ? -kRow : 0});
            if (is_shot) PlayHitSE(EM_ATK_PISTOL_PIERCE_01);
        }
        // A barrier that breaks isn't also shown as protecting: the break wins if both flags are
        // set.
        if (dmg.is_barrier_break)
            strikes(12, ARMOR_BREAK);
        else if (dmg.is_barrier_protect)
            CreateEffect(422, at, size);
        if (dmg.is_armor_break) CreateShieldBreak(at);

        const std::pair<bool, BATTLE_CAPTION> captions[] = {{dmg.is_protection, BATTLE_CAPTION::NO_DAMAGE},
                                                            {dmg.is_miss, BATTLE_CAPTION::MISS},
                                                            {dmg.is_bio_invalid, BATTLE_CAPTION::BIO_INVALID},
                                                            {dmg.is_trap_invalid, BATTLE_CAPTION::TRAP_INVALID},
                                                            {dmg.is_death_invalid, BATTLE_CAPTION::DEATH_INVALID},
                                                            {dmg.is_terrain_invalid, BATTLE_CAPTION::TERRAIN_INVALID}};
        for (const auto& [shows, caption] : captions)
            if (shows) CreateCaption(at, caption);

        if (!frame) continue;
        frame->Restore_HPAnim(), frame->Restore_DURAnim();
        frame->ApplyArmorBreak(), frame->ApplyHappouBarrier(true);
        if (dmg.hp_dmg > 0) frame->m_HpDmgShakeActor->StartShake();
        // A barrier's loss counts for the durability shake and the agent's, not for the life
        // shake: barrier_dmg 50 alone starts two shakes and shows no number.
        if (dmg.dur_dmg + dmg.barrier_dmg > 0) frame->m_DurDmgShakeActor->StartShake();
        if (dmg.hp_dmg + dmg.dur_dmg + dmg.barrier_dmg > 0) frame->m_AgentShakeActor->StartShake();
    }
}

// Turns computed results into TargetDmg entries for the other ShowPlDmg. Death effects go into a
// list of their own, so they aren't merged with ordinary blows on the same agent, and they are
// shown afterwards with the default harm instead of BY_ENEMIES. Flags that aren't set here keep
// the defaults of TargetDmg.
void BattleShows::ShowPlDmg(const List<Ptr<BattleIconComputeResult>>& results) {
    List<TargetDmg> list, deaths;
    for (const Ptr<BattleIconComputeResult>& result : results) {
        TargetDmg& dmg = (result->_IsDeathEffect ? deaths : list).emplace_back(result->_TargetPlNum);
        dmg.hp_dmg = result->_PlHpDmg, dmg.dur_dmg = result->_PlDurDmg, dmg.barrier_dmg = result->_PlBarrierDmg;
        dmg.is_armor_break = result->_IsArmorBreak || result->_IsFixedArmorBreak;
        dmg.is_barrier_break = result->_IsBarrierBreak, dmg.is_barrier_protect = result->_IsBarrierProtect;
        dmg.is_protection = result->_IsPlAtkDamageInvalided, dmg.is_death_invalid = result->_IsDeathInvalid;
        if (result->_IsDeathEffect) CreateEffect(84, PlaceOf(dmg.target), 1, 1.5f);
        // The frame is looked up now and tested half a second later, as the agent may have none.
        // dmg can't be captured by reference, because both lists are gone by then.
        if (result->_IsFixedArmorBreak)
            Later(0.5f, [frame = Frame(dmg.target)] {
                if (frame) frame->CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::FIXED_ARMOR_BREAK);
            });
    }
    ShowPlDmg(list, BY_ENEMIES);
    ShowPlDmg(deaths);
}

// Numbers hang on the frame's m_TransHeal, or on PlaceOf if there is no frame. The sound at the
// end asks only whether the list passed in had entries, so it plays once however many agents are
// healed.
void BattleShows::ShowPlHeal(const List<TargetHeal>& list, bool is_se) {
    for (const TargetHeal& heal : Merged(list)) {
        if (heal.target < 0) continue;  // whoever waits beside the field has only gauges
        const Ref<BattleUIStatusPlayer> frame = Frame(heal.target);
        SceneObject& at = frame ? *frame->m_TransHeal : PlaceOf(heal.target);
        const bool both = heal.hp_heal > 0 && heal.dur_heal > 0;
        if (heal.hp_heal > 0) {
            const Ref<BattleUIParameterNum> number = CreateDmgLabel(at, heal.hp_heal, BTL_NUM_COLOR::CURE_RED);
            number->SetDispHpIcon(true);
            number->SetDiffPos({0, both ? kRow : 0});
        }
        if (heal.dur_heal > 0) {
            const Ref<BattleUIParameterNum> number = CreateDmgLabel(at, heal.dur_heal, BTL_NUM_COLOR::CURE_GREEN);
            number->SetDispDurIcon(true);
            number->SetDiffPos({0, both ? -kRow : 0});
        }
        if (heal.revive) CreateEffect(164, at, 0.3f);
        if (!frame) continue;
        frame->Restore_HPAnim(), frame->Restore_DURAnim();
        if (heal.dur_heal > 0) frame->ApplyArmorBreak();
        if (heal.detox || heal.revive) frame->ApplyAbnormalStIcon();
        if (heal.detox) frame->CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::DETOX);
        if (heal.shield_repair)  // once the numbers have been read
            Later(0.5f, [frame] {
                if (frame) frame->CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::REBREAK);
            });
    }
    if (is_se && !list.empty()) PlaySE(SKILL_RESTORE_INVOKE);
}

// Whether the agent still has it.
static bool Suffers(const PlayerParam& pl, BTL_PL_STATUS status) {
    using enum BTL_PL_STATUS;
    using P = PlayerParam;
    // Ties a status to the member function that answers for it. A status without a row counts as
    // not suffered, and ShowPlStatus then shows nothing for a hit with it, so a new status needs a
    // row here.
    static constexpr std::pair<BTL_PL_STATUS, bool (P::*)() const> kQuestions[] = {{POISON, &P::IsPoison},
                                                                                   {CONFUSE, &P::IsConfuse},
                                                                                   {DARKNESS, &P::IsDarkness},
                                                                                   {ELECTRIC, &P::IsElectric},
                                                                                   {ATK_DOWN, &P::IsAttackDown},
                                                                                   {DULL, &P::IsDull},
                                                                                   {SILENT, &P::IsSkillDisable},
                                                                                   {DEF_DOWN, &P::IsDefDown},
                                                                                   {SPLIT, &P::IsSplit},
                                                                                   {SLEEP, &P::IsSleep},
                                                                                   {DEAD_POISON, &P::IsDeadPoison},
                                                                                   {ADHESIVE, &P::IsAdhesive},
                                                                                   {BURN, &P::IsBurn},
                                                                                   {BIND, &P::IsBind},
                                                                                   {ADIRIUM, &P::IsAdirium},
                                                                                   {ZOMBIE, &P::IsZombie},
                                                                                   {SHRINK, &P::IsShrink},
                                                                                   {CHARM, &P::IsCharm},
                                                                                   {RIGID, &P::IsRigid}};
    const auto* const row =
        std::ranges::find(kQuestions, status, &std::pair<BTL_PL_STATUS, bool (P::*)() const>::first);
    return row != std::end(kQuestions) && (pl.*row->second)();
}

// Entries aren't merged, so two statuses on one agent are both shown. A hit is checked against the
// agent's present state: if the agent doesn't suffer the status any more, no icon, shake, sound or
// caption follows.
void BattleShows::ShowPlStatus(const List<TargetBadStatus>& list) {
    for (const TargetBadStatus& status : list) {
        SceneObject& at = PlaceOf(status.target);
        const Ref<BattleUIStatusPlayer> frame = Frame(status.target);
        // Immunity comes before a miss: with is_invalid set, is_miss is ignored. With neither flag
        // nothing is shown.
        if (!status.is_hit) {
            if (status.is_invalid) {
                CreateCaption(at, BATTLE_CAPTION::BIO_INVALID);
                CreateEffect(53, at, SizeOf(status.target), 1.5f);
                PlayHitSE(EM_ATK_PISTOL_NORMAL_01);
            }
            if (!status.is_invalid && status.is_miss) CreateMissLabel(at), PlayHitSE(EM_ATK_POISON_MISS);
            continue;
        }
        const BTL_PL_STATUS what = status.pl_status;
        if (!frame || !Suffers(*frame->m_PlParam, what)) continue;
        frame->ApplyAbnormalStIcon();
        frame->m_AgentShakeActor->StartShake();
        if (what != BTL_PL_STATUS::SILENT) PlayHitSE(BATTLE_BAD_STATUS);
        // Captions are named after their status, but for three.
        using enum BTL_PL_STATUS_APPEAR_SPRITE;
        // Names are matched as text: POISON is looked up as POISON among the captions, while
        // ELECTRIC becomes PARALYZE. If no caption has the name, the agent keeps the icon and
        // shake it has already got, only without a word.
        const std::optional<BTL_PL_STATUS_APPEAR_SPRITE> caption =
            what == BTL_PL_STATUS::ELECTRIC ? PARALYZE
            : what == BTL_PL_STATUS::DULL   ? DEBUFF
            : what == BTL_PL_STATUS::SILENT ? SKILL_DISABLE
                                            : EnumFrom<BTL_PL_STATUS_APPEAR_SPRITE>(EnumText(what));
        if (!caption) continue;
        const Ref<BattleUISimpleTexture> word = frame->CreateAppearSprite(*caption);
        // The word is moved up only if an active number hangs on this very anchor, compared by
        // address; numbers at other agents don't count.
        const auto numbers = Host().GetAllBelow<BattleUIParameterNum>();
        if (std::ranges::any_of(numbers, [&](const Ref<BattleUIParameterNum>& number) {
                return number->Host().Active() && number->_Anim_Pos->_Trans_Src == &at;
            }))
            word->Host().SetPosition({0, kOverNumbers});
    }
}

// Takes a pointer to one of the damage lists in _PfParam, shows what it holds and tells whether
// there was anything. The list is emptied as it is taken, so a second call shows nothing and
// returns false until new damage is stored. A list without a row in kLooks still gets its numbers,
// but no effect or sound of its own.
bool BattleShows::CreatePlStatusDmgLabel(List<TargetDmg> BattlePerformParam::*list) {
    struct Look {
        List<TargetDmg> BattlePerformParam::*list;
        int effect;
        SE_NAME se;
    };
    using P = BattlePerformParam;
    static constexpr Look kLooks[] = {
        {&P::_PlPoisonDmg, 0, BATTLE_POISON_DMG},      {&P::_PlDeadPoisonDmg, 0, BATTLE_POISON_DMG},
        {&P::_PlSplitDmg, 0, EM_ATK_PISTOL_PIERCE_03}, {&P::_PlBurnDmg, 45, EM_ATK_FLAME},
        {&P::_PlBombDmg, 45, SKILL_MISSILE_INVOKE},    {&P::_PlMoribundDmg, 1197, BATTLE_ZANKYO_DEBUFF},
        {&P::_PlDeathDmg, 1203, BATTLE_ZANKYO_DEATH},  {&P::_PlConfuseDmg, 13, EM_ATK_PISTOL_PIERCE_01}};
    const List<TargetDmg> harm = std::exchange(_PfParam.*list, {});
    if (harm.empty()) return false;
    if (const auto look = std::ranges::find(kLooks, list, &Look::list); look != std::end(kLooks)) {
        // Runs over the unmerged entries, so an agent listed twice gets the effect twice, though
        // ShowPlDmg then joins the numbers. An effect of 0 means none. The sound plays once for
        // the list.
        for (const TargetDmg& dmg : harm)
            if (look->effect) CreateEffect(look->effect, PlaceOf(dmg.target), SizeOf(dmg.target));
        PlaySE(look->se);
    }
    ShowPlDmg(harm, SUFFERED);
    return true;
}

// The record holds a bare number without a target, so it is shown at target 0. Unlike the lists
// above it isn't cleared here, and a second call would show it again.
void BattleShows::CreateHaraheriDmgLabel() {
    if (_PfParam._PlHaraheriDmg <= 0) return;
    TargetDmg dmg(0);
    dmg.hp_dmg = _PfParam._PlHaraheriDmg;
    ShowPlDmg({dmg}, SUFFERED);
}
void BattleShows::CreateAutoRecoveryLabel() {
    if (_PfParam._TotalAutoRecovery <= 0) return;
    TargetHeal heal(0);
    heal.hp_heal = _PfParam._TotalAutoRecovery;
    ShowPlHeal({heal});
}

// Also serves ShowPlDmg, for entries with is_armor_break. The size is read from the anchor itself,
// so no agent number is needed.
void BattleShows::CreateShieldBreak(SceneObject& anchor) {
    CreateEffect(9, anchor, SizeAt(anchor));
    CreateCaption(anchor, BATTLE_CAPTION::SHIELD_BREAK);
    PlayHitSE(ARMOR_BREAK);
    ShakeCamera();
}
void BattleShows::CreateShieldRepair(SceneObject& anchor) {
    CreateEffect(33, anchor, SizeAt(anchor));
    CreateCaption(anchor, BATTLE_CAPTION::SHIELD_REPAIR);
    PlaySE(SKILL_RESTORE_INVOKE);
}

}  // namespace zel
