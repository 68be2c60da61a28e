/*
 * Draws what surrounds a battle: the weather of the terrain, coloured veils for states of the
 * members, and small marks for the environment and the big boss. ApplyParam reads the battle state
 * afresh and brings all of these in line with it, so it can be called again after each change.
 * WakePower and Flare are smaller steps between such calls, and the next ApplyParam replaces what
 * they showed. Veils and marks are made when first needed, then kept and switched on or off.
 */
#include "battle/ui/stage_effect.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/ui/screen.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "ui/anim/look.h"

namespace zel {

FIELDS(BattleUIStageEffect, m_Veil, m_Mark, m_Flowers)

namespace {

// Below everything that tells something. What is thick stays behind the board: its panels keep their colours.
int DepthOf(STAGE_TERRAIN terrain) {
    using enum STAGE_TERRAIN;
    // The four thin ones are drawn at the higher depth, the others lower.
    const bool thin = terrain == HIGH_WIND || terrain == RAIN || terrain == SNOW || terrain == MAGNETISM;
    return thin ? 25 : 15;
}

int EffectOf(STAGE_TERRAIN terrain, int heat) {
    static constexpr int kHeat[] = {0, 98, 99, 100}, kGas[] = {0, 456, 457, 458};
    // Indexed by the terrain's number, so a terrain added before MAX_NUM needs its entry here. An
    // effect of 0 means nothing is drawn.
    static constexpr int kEffects[] = {0, 0, 101, 102, 367, 0, 575, 576, 947, 1136};
    // The clamp keeps the level inside the four entries of both tables: gas at level 2 gives 457,
    // and a level of 5 is taken as 3.
    const auto level = static_cast<std::size_t>(std::clamp(heat, 0, 3));
    if (terrain == STAGE_TERRAIN::HEAT) return kHeat[level];
    if (terrain == STAGE_TERRAIN::GAS) return kGas[level];
    return terrain < STAGE_TERRAIN::MAX_NUM ? kEffects[static_cast<std::size_t>(terrain)] : 0;
}

// A test on one member and the two colours shown while it holds.
struct Veil {
    bool (*lies)(const PlayerParam& member);
    std::uint32_t top, bottom;
};
// The lambda captures nothing, so it turns into the plain function pointer that Veil and anybody
// take.
#define LIES(...) [](const PlayerParam& m) -> bool { return __VA_ARGS__; }
// The position here is also the position in m_Veils. A new entry gets its veil from the loop in
// ApplyParam.
constexpr Veil kVeils[] = {{LIES(m.IsRoom()), 0x40e8ff, 0x104080},
                           {LIES(m.IsWhiteout() || m.IsWhiteoutSigma() || m.IsWhiteoutBeta()), 0xe8f6ff, 0x90b8e0},
                           {LIES(m.IsAstralVision()), 0x9070ff, 0x201060},
                           {LIES(m.IsPulseField()), 0x40e0d0, 0x0a3050},
                           {LIES(m.IsSuspicious()), 0xb070d0, 0x301848},
                           {LIES(m.IsDroneLaunch()), 0x70a0c0, 0x142030},
                           {LIES(m.IsMekhaneField()), 0xe0a850, 0x302010},
                           {LIES(m.IsShikaihukunem()), 0xc8d8d0, 0x405048},
                           {LIES(m.IsGentsekkou()), 0xff7090, 0x400818},
                           {LIES(m.IsPromenade()), 0xff90d8, 0x401848},
                           {LIES(m.IsReiyouhuuzin()), 0xc0a0ff, 0x281850},
                           {LIES(m.IsWhitegrave()), 0xc8e8ff, 0x304868}};

}  // namespace

void BattleUIStageEffect::ApplyParam() {
    const BattleSetting& setting = Sys::Battle()->Setting();
    const STAGE_TERRAIN terrain = Sys::Battle()->m_Computer->m_StageTerrain;
    const bool is_gas = terrain == STAGE_TERRAIN::GAS;
    // Other terrains count as level 0, so a later heat or gas starts from 0.
    const int heat = is_gas || terrain == STAGE_TERRAIN::HEAT ? setting.m_StageTerrainHeatLevel : 0;
    const int before = std::exchange(m_HeatLevel, heat);
    // From 1 to 2 or back there is a sound; from 2 to 3, from 3 to 1 or down to 0 there is none.
    if (heat > 0 && heat != before && std::max(heat, before) < 3)  // the worst comes and goes without a sound
        Sys::Sound()->PlaySE(is_gas ? SE_NAME::SKILL_REVENGE_HIT : SE_NAME::TRAP_HEAT_CHANGE);
    showWeather(EffectOf(terrain, heat));

    // Starts at the number already made, so veils are created on the first call and later ones
    // skip this.
    for (std::size_t i = m_Veils.size(); i < std::size(kVeils); ++i) {
        const Ref<Shade>& veil = m_Veils.emplace_back(Instantiate(m_Veil, &Host()));
        veil->top = Color::Hex(kVeils[i].top).WithAlpha(0.2f);
        veil->bottom = Color::Hex(kVeils[i].bottom).WithAlpha(0.34f);
    }
    for (std::size_t i = 0; i < m_Veils.size(); ++i) {
        SceneObject& veil = m_Veils[i]->Host();
        // One living member with the state is enough; the dead don't count.
        const bool lies = std::ranges::any_of(setting.m_MemberPlParams, [&](const Ptr<PlayerParam>& member) {
            return !member->IsDie() && kVeils[i].lies(*member);
        });
        // A veil that is already up is left alone, or each refresh would start its fade again.
        if (lies && !veil.ActiveSelf()) veil.Get<AnimUIWidgetAlpha>()->StartAnim();
        if (!lies) veil.SetActive(false);
    }
    if (const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss)
        m_Powers = boss->Param()._big_boss_sp_states;
    else
        m_Powers.clear();
    showMarks();
}

// The stored heat level is left as it is, so the next ApplyParam brings back the real one. The 3
// matters for heat and gas; other terrains keep their usual effect.
void BattleUIStageEffect::Flare() { showWeather(EffectOf(Sys::Battle()->m_Computer->m_StageTerrain, 3)); }

std::string BattleUIStageEffect::WakePower() {
    const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss;
    // One new power for each call, so the caller repeats until the text is empty. With A shown and
    // A, B, C on the boss, the calls give B's name, C's name, then the empty text. There must be a
    // big boss.
    for (const BIG_BOSS_SP_STATE power : boss->Param()._big_boss_sp_states) {
        if (m_Powers.Contains(power)) continue;
        m_Powers.push_back(power);
        showMarks();
        return Params::UICmn()->TeamRaptureSpParamTbl[static_cast<std::size_t>(power)]._name;
    }
    // Copies the boss's list again, which drops marks of powers it no longer has.
    ApplyParam();  // others are lost
    return "";
}

// Whatever the status bar has no room for.
void BattleUIStageEffect::showMarks() {
    const BattleRules& rules = *Sys::Battle()->m_Computer;
    std::vector<std::string> marks;
    const Ref<BattleUIController> ui = Sys::Battle()->m_UIController->Get<BattleUIController>();
    // Without the controller this is 0 and no environment is marked. If the bar's number is 3 but
    // the list has 2, told is 2; when the bar shows the first itself, just the second is added.
    const int told = std::min(ui ? ui->m_UIStatus->m_GroundsTold : 0, rules.m_StageSpEnvList.Count());
    for (int i = ui && ui->m_UIStatus->ShowsFirstAir() ? 1 : 0; i < told; ++i) {
        const auto env = static_cast<std::size_t>(rules.m_StageSpEnvList[i]);
        marks.push_back(Params::UICmn()->StageSpEnvParamTbl[env]._icon_name);
    }
    for (const BIG_BOSS_SP_STATE power : m_Powers)
        marks.push_back(Params::UICmn()->TeamRaptureSpParamTbl[static_cast<std::size_t>(power)]._icon_name);
    // The mark is looked up by the attribute the barrier's type is weak or strong to as
    // GetDisAdvSpAttr gives it, not by the type itself.
    if (const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss; boss && boss->Param()._is_barrier_change)
        for (const BIG_BOSS_TYPE type : boss->Param()._big_boss_type_barrier)
            marks.push_back(Params::UICmn()
                                ->TeamRaptureBarrierParamTbl[static_cast<std::size_t>(BattleDef::GetDisAdvSpAttr(type))]
                                ._icon_name);
    const auto anybody = [](bool (*has)(const PlayerParam&)) {
        return std::ranges::any_of(Sys::Battle()->Setting().m_MemberPlParams,
                                   [has](const Ptr<PlayerParam>& member) { return !member->IsDie() && has(*member); });
    };

    m_Flowers->SetActive(anybody(LIES(m.IsHanatsuduriC())));

    while (m_Marks.size() < marks.size()) {  // as many in a row as the narrowest screen has room for
        constexpr int kRow = 5;
        constexpr float kStep = 34;
        // Taken before the new mark is added, so it is that mark's own index.
        const int i = static_cast<int>(m_Marks.size());
        const Ref<Sprite>& mark = m_Marks.emplace_back(Instantiate(m_Mark, &Host()));
        // Index 7 falls in column 2 of row 1, which is 68 across and -34 in y from the template.
        mark->Host().SetPosition(m_Mark->Host().Position() +
                                 Vec3{static_cast<float>(i % kRow), static_cast<float>(-(i / kRow)), 0} * kStep);
    }
    for (std::size_t i = 0; i < m_Marks.size(); ++i) {
        // Marks left over from a longer list are hidden and kept for reuse.
        m_Marks[i]->Host().SetActive(i < marks.size());
        if (i < marks.size()) m_Marks[i]->Set(marks[i]);
    }
}

void BattleUIStageEffect::showWeather(int effect) {
    // The same weather goes on undisturbed, unless its effect object is gone; then it is made
    // again.
    if (m_Shown == effect && (m_Eff || effect == 0)) return;
    // Must come before m_Shown is set, because Remove resets it to 0.
    Remove();
    m_Shown = effect;
    if (effect == 0) return;
    m_Eff = Sys::Effect()->CreateEffect(Effect(effect), 0, 0);
    if (!m_Eff) return;
    const STAGE_TERRAIN terrain = Sys::Battle()->m_Computer->m_StageTerrain;
    m_Eff->Host().GetOrAdd<Panel>()->depth = DepthOf(terrain);
    m_Eff->SetWidgetDepth(0, true);
    if (terrain != STAGE_TERRAIN::RAIN) return;
    m_LoopSe = Sys::Sound()->PlayClipSE(SE_NAME::BATTLE_TERRAIN_RAIN, true, true);
    // Sets the starting volume at once. The loop follows the music's volume, so a later change of
    // that setting needs another call.
    FollowMusic();
}
void BattleUIStageEffect::FollowMusic() {
    constexpr float kQuiet = 0.06f;  // it goes on for the whole battle
    const bool heard = SysSound::IsMusicOn();
    // With the music's volume at 0.5 the rain plays at 0.03.
    if (m_LoopSe) m_LoopSe->Source().SetVolume(heard ? kQuiet * Sys::Sound()->MasterVolumeBGM() : 0);
}

void BattleUIStageEffect::Remove() {
    // With 0 stored, the next showWeather with a real effect creates it anew. Veils and marks are
    // not touched.
    m_Shown = 0;
    if (m_Eff) m_Eff->Host().Destroy();
    if (m_LoopSe) m_LoopSe->Stop();
}

}  // namespace zel
