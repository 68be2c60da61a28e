// What holds an agent back, what skills have put on it, and how long that lasts.
#include <algorithm>
#include <cmath>

#include "battle/records/attack_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"

namespace zel {

bool PlayerParam::IsBadStatus() const {
    return IsAttackDown() || IsDefDown() || IsDull() || IsPoison() || IsDeadPoison() || IsElectric() || IsConfuse() ||
           IsDarkness() || IsBombAdhere() || IsSplit() || IsBurn() || IsSleep() || IsStun() || IsAdhesive() ||
           IsShrink() || IsCharm() || IsRigid();
}

bool PlayerParam::IsWaitAttack() const {
    return IsHiddenStrike() || IsKonohazan() || IsRengi() || IsScoping() || IsLuckyWait() || IsWatchAlert() ||
           IsOrderDefense() || IsStopCony() || IsAdirium() || IsZombie() || IsCoolTime() || IsFalseEcho() ||
           IsMeishoSetsuna() || IsGeizanohane();
}

// There are two tiers: the states listed here stop every attack, while the waits in IsWaitAttack
// stop only a normal one, since use_skill passes over them.
bool PlayerParam::IsReadyAttack(bool use_skill) const {
    if (IsDie() || IsElectric() || IsSleep() || IsStun() || IsAdhesive() || IsBind() || IsShrink() || IsCharm() ||
        IsRigid())
        return false;
    return use_skill || !IsWaitAttack();
}

void PlayerParam::SetAttackDown(int turn, float rate) {
    _is_attack_down = turn;
    // A rate of 0 stands for the default from the battle parameters rather than for a factor of
    // zero.
    _attack_down_mul_rate = rate == 0 ? Params::Battle()->PlAtkDownMulRate : rate;
}
void PlayerParam::SetDefDown(int turn, float rate) {
    _is_def_down = turn;
    _def_down_mul_rate = rate == 0 ? Params::Battle()->PlDefDownMulRate : rate;
}
void PlayerParam::SetBombAdhere(bool flag) {
    _is_bomb_adhere = flag ? Params::Battle()->BombAdhereAvailableTurnNum : 0;
}

// Shrink, charm and rigid aren't reset here, so IsBadStatus can still be true afterwards. The
// skill lock goes only when is_continue is set.
void PlayerParam::RestoreAbnormalStatus(bool is_continue) {
    _is_darkness = _is_poison = _is_dead_poison = _is_bomb_adhere = _is_split = _is_burn = _is_electric = _is_confuse =
        _is_adhesive = _is_bind = _is_attack_down = _is_def_down = _is_dull = _is_sleep = _is_stun = 0;
    _is_dead_poison_first = _is_split_first = _is_burn_first = false;
    _attack_down_mul_rate = _def_down_mul_rate = 0;
    if (!is_continue) return;
    _is_skill_disable = 0;
    _is_skill_disable_boss_effect = false;
}

void PlayerParam::SetPowerHeart(bool flag, float rate) {
    _is_power_heart = flag;
    _power_heart_mul_rate = flag ? rate : 0;
}

void PlayerParam::SetSupplyPanel(int turn, int num, BTL_ICON_KIND base_kind, BTL_ICON_KIND target_kind,
                                 BTL_ICON_EFFECT target_effect) {
    _is_supply_panel = turn;
    _supply_panel_num = num;
    _supply_panel_base_kind = base_kind;
    _supply_panel_target_kind = target_kind;
    _supply_panel_target_effect = target_effect;
}

// Of the two slots the shorter is overwritten, the first on a tie. With 3 and 1 left, a num of 2
// turns the second into 3.
void PlayerParam::SetKaleHeartTypeAAtkup(int num) {
    // The one that would end first makes room.
    (_is_kale_heart_type_a_atk_up <= _is_kale_heart_type_a_atk_up_2 ? _is_kale_heart_type_a_atk_up
                                                                    : _is_kale_heart_type_a_atk_up_2) = num + 1;
}

bool PlayerParam::SetDimitriEnergyTypeAAtkup(int num) {
    if (_is_dimitri_energy_type_a_atk_up >= Params::Battle()->DimitriEnergyTypeAMaxNum) return false;
    _is_dimitri_energy_type_a_atk_up += num;
    return true;
}

namespace {
void TakeCandy(int& state, int& level, int num) {
    state = 1;
    // Level 4 plus 3 stops at 5; the state is only switched on and doesn't count the candies.
    level = std::min(level + num, 5);
}
}  // namespace
void PlayerParam::SetRedCandy(int num) { TakeCandy(_is_red_candy, _red_candy_level, num); }
void PlayerParam::SetGreenCandy(int num) { TakeCandy(_is_green_candy, _green_candy_level, num); }
void PlayerParam::SetYellowCandy(int num) { TakeCandy(_is_yellow_candy, _yellow_candy_level, num); }

// Each call takes a turn off, so it must run once per turn end. member_pl_params must hold no null
// entries, since the search for a giver reads them.
void PlayerParam::TurnEndStatusDecrement(const List<Ptr<PlayerParam>>& member_pl_params, bool is_agent_change) {
    // Subtracting the comparison, which is 0 or 1, leaves zero and negative values alone, so a
    // counter stops at 0.
    const auto lower = [](int& turns) { turns -= turns > 0; };
#define ZEL_LOWER(name) lower(name)
#define PLAYER_FIELDS(...)
// Each field listed under PLAYER_TURNS in the include is lowered here, and PLAYER_FIELDS entries
// expand to nothing. A counter that is lowered by hand further down must not be listed there too,
// or it would lose two each turn.
#define PLAYER_TURNS(reset, ...) ZEL_FOR_EACH(ZEL_LOWER, __VA_ARGS__);
#include "battle/records/player_param_fields.inc"
#undef ZEL_LOWER
    for (int& turns : _turn_states) lower(turns);

    if (IsPowerHeart()) SetPowerHeart(false, 0);
    if (IsForceLimit()) _is_force_limit = 0;
    if (IsArmorBreak()) _is_boot_search = _is_boot_machinery = 0;

    // What one gives to all ends with the giver.
    const auto shared = [&](int& state, int PlayerParam::*given) {
        // The giver has to be another member, alive and with the state still running; the agent's
        // own doesn't count. With no such member the state drops to 0 at once, even with turns
        // left.
        lower(state);
        if (std::none_of(member_pl_params.begin(), member_pl_params.end(), [&](const Ptr<PlayerParam>& member) {
                return member.get() != this && !member->IsDie() && member.get()->*given > 0;
            }))
            state = 0;
    };
    if (_is_astral_vision_buff > 0) shared(_is_astral_vision_buff, &PlayerParam::_is_astral_vision);
    if (_is_emilian_guard_buff > 0) shared(_is_emilian_guard_buff, &PlayerParam::_is_emilian_guard);
    lower(_is_god_breaker_mode);
    // When the last turn runs out, SetBarrierBreak takes down every other second barrier along
    // with this one, and the points are zeroed here because it leaves them.
    if (_is_zankyo_barrier > 0 && --_is_zankyo_barrier == 0) {
        SetBarrierBreak();
        _happou_barrier = _happou_barrier_max = 0;
    }
    if (_is_tenjiku_yon > 0 && --_is_tenjiku_yon == 0) _tenjiku_yon_fukutsu = false;

    // Three pending recoveries move up a place each turn: 1, 2 and 3 pay out 1 now and leave 2, 3
    // and 0. Paying comes first, since the shift overwrites the first place.
    _is_focus_point += _focus_recover_1;
    _focus_recover_1 = std::exchange(_focus_recover_2, std::exchange(_focus_recover_3, 0));
    if (!is_agent_change && _is_quantum_energy > 0)
        _is_quantum_energy = std::max(_is_quantum_energy - Params::Battle()->QuantumEnergy_Turn, 0);
    if (_is_lunaflarenopsis > 0) ++_lunaflarenopsis_turn;
    _is_tenkaku_plus = {};
}

// ---- States that take more than one field ---------------------------------------------------------------------------

bool PlayerParam::IsSecondBarrier() const {
    return _is_happou_barrier > 0 || _is_big_shield > 0 || _is_pumpkin_shield > 0 || _is_guard_form > 0 ||
           _is_kalmia_barrier > 0 || _is_desire_score_shield > 0 || _is_ryurin_kago > 0 || _is_hyobakukekkai > 0 ||
           _is_cover_big_shield > 0 || _is_cat_barrier > 0 || _is_ikangan > 0 || _is_zankyo_barrier > 0 ||
           _is_reikokukekkai > 0;
}

bool PlayerParam::IsPowerUpStatusUp() const {
    return _is_step_trance > 0 || _is_evil_eye > 0 || _is_blue_flame > 0 || _is_yasha > 0 || _is_enjoy > 0 ||
           _is_guts > 0 || _is_call > 0 || _is_akki > 0 || _is_witch > 0 || _is_guhu > 0 || _is_chant > 0 ||
           _is_hakurou_lv > 0 || _is_raiko > 0 || _is_ice_flower_level > 0 || _is_kokurei_level > 0 ||
           _is_koen_level > 0 || _is_kokuryu_level > 0 || _is_chakra_level > 0 || _is_erosion_level > 0 ||
           _is_hakuzin_level > 0 || _is_derringer_level > 0 || _is_medeia_level > 0 || _is_kakushaku_level > 0 ||
           _is_gula_level > 0;
}

int PlayerParam::PowerUpStatusUpLevel() const {
    // The last level of at least 1 in the list wins, not the highest: step trance at 5 and guts at
    // 2 give 2. The order is therefore the ranking, and a new state's place in it matters.
    int ruling = std::max(_step_trance_level, 0);
    for (const int level :
         {_evil_eye_level,   _blue_flame_level,    _yasha_level,        _enjoy_level,      _guts_level,
          _call_level,       _akki_level,          _witch_level,        _guhu_level,       _chant_level,
          _hakurou_level,    _raiko_level,         _ice_flower_level,   _is_kokurei_level, _is_koen_level,
          _is_kokuryu_level, _is_chakra_level,     _is_erosion_level,   _is_hakuzin_level, _is_derringer_level,
          _is_medeia_level,  _is_enjoy_more_level, _is_kakushaku_level, _is_gula_level})
        if (level >= 1) ruling = level;
    return ruling;
}

bool PlayerParam::IsDispTrance() const {
    return _is_trance > 0 || IsPowerUpStatusUp() || _is_enjoy_more_level > 0 || _is_mission_level > 0 ||
           _is_aurora_level > 0 || _is_seiran_level > 0 || _is_yaruki_level > 0 || _is_rush_level > 0 ||
           _is_raise_level > 0 || _is_aglitter_active || _is_saeba_active;
}

bool PlayerParam::IsMeiounoShukufuku() const {
    return _is_meimyaku_b > 0 ||
           (_is_passive_kuroba_b_1 && _is_meimyaku < Params::Skill2()->MeimyakuMax[At(_kuroba_series_b_level)]);
}
int PlayerParam::GetMeiounoShukufukuLevel() const {
    // With the passive the level is what remains: a maximum of 3 and _is_meimyaku at 1 give 2.
    // Only without it does the level of _is_meimyaku_b count.
    if (_is_passive_kuroba_b_1) return Params::Skill2()->MeimyakuMax[At(_kuroba_series_b_level)] - _is_meimyaku;
    return _is_meimyaku_b >= 1 ? _meimyaku_b_level : 0;
}

namespace {
bool IsFull(float gauge, int max) { return gauge >= static_cast<float>(max); }
bool IsFull(float gauge, const List<int>& lengths, int level) {  // the last one stays
    // A level past the end uses the last length and a negative one the first: with three lengths,
    // level 5 reads index 2. The list must not be empty, as the clamp would then have its bounds
    // reversed.
    return IsFull(gauge, lengths[std::clamp(level, 0, lengths.Count() - 1)]);
}
}  // namespace
bool PlayerParam::IsAgitationGaugeMax() const {
    return !_is_koku_yasha_active && IsFull(_is_agitation_gauge, Params::Skill()->AgitationMax, _is_agitation_level);
}
bool PlayerParam::IsAxeGaugeMax() const { return IsFull(_is_axe_gauge, Params::Skill()->AxeMax, _is_buster_level); }
bool PlayerParam::IsExhaustHeatGaugeMax() const {
    return IsFull(_is_exhaust_heat_gauge, Params::Skill()->ExhaustHeatGaugeMax);
}
bool PlayerParam::IsAglitterGaugeMax() const {
    // While active, the gauge is measured by the step before: step 2 reads index 1. The same holds
    // for the saeba gauge.
    return IsFull(_is_aglitter_gauge, Params::Skill()->AglitterMax, _is_aglitter_step - _is_aglitter_active);
}
bool PlayerParam::IsSaebaGaugeMax() const {
    return IsFull(_is_saeba_gauge, Params::Skill2()->SaebaMax, _is_saeba_step - _is_saeba_active);
}

bool PlayerParam::IsCreateHaveItem() const {
    return _is_create_freesia_bomb || _is_create_ryukiju || _is_create_acid_shell || _is_create_stella ||
           _is_create_mini_choco || _is_create_explosive || _is_create_onigiri || _is_create_sp_shell ||
           _is_create_trump || _is_create_elbscall || _is_create_khobz || _is_passive_harmonybell_a_1;
}

// ---- Sums -----------------------------------------------------------------------------------------------------------

int PlayerParam::GetSummaryAtk() const {
    int sum = 0;
    // Each entry is rounded up before it is added: two attacks of 15 at rate 1.5 give 23 each, 46
    // in all rather than 45.
    for (const BattleAttackParam& each : _attack_params)
        sum += static_cast<int>(std::ceil(static_cast<float>(each._attack) * each._attack_mul_rate));
    return sum;
}
int PlayerParam::GetSummaryArmsCritical() const {
    int sum = 0;
    for (const BattleAttackParam& each : _attack_params) sum += each._critical;
    return sum;
}
int PlayerParam::GetEquipNumGunType(bool BattleAttackParam::*special) const {
    return static_cast<int>(std::count_if(_attack_params.begin(), _attack_params.end(),
                                          [&](const BattleAttackParam& each) { return each.*special; }));
}

float PlayerParam::CalcDropRate(float rate) const {
    // A rate of 0 stays 0, so bonuses can't bring up a drop that has no chance of its own.
    // Otherwise a hunt rate of 5, a factor of 1.5, a rate of 10 and an extra of 3 give 23.
    return rate == 0 ? 0 : _treasure_hunt_rate + _get_drop_mul_rate * rate + static_cast<float>(_add_drop_rate);
}

float PlayerParam::GetMaxDmgRate(float limit_rate, const List<BIG_BOSS_TYPE>& big_boss_types) const {
    // Entry 0 is the floor, so an empty list still gets it, and bonuses don't add up: the highest
    // of 0.25 and 0.5 gives 1.5 times limit_rate.
    float most = _over_dmg_big_type_add_rate[0];
    for (const BIG_BOSS_TYPE type : big_boss_types)
        most = std::max(most, _over_dmg_big_type_add_rate[static_cast<std::size_t>(type)]);
    return (most + 1) * limit_rate;
}

}  // namespace zel
