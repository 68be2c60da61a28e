// Hit points, armour, hunger and gauges of an agent.
#include <cmath>

#include "app/util/numbers.h"
#include "battle/records/attack_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_def.h"

namespace zel {

namespace {

int Ceil(float value) { return static_cast<int>(std::ceil(value)); }
// Rounding up lets a small share still count: 30 percent of 101 is 30.3 and gives 31.
int Percent(float rate, int of) { return Ceil(rate / 100 * static_cast<float>(of)); }

// Takes `sub` from a reserve and gives what that didn't cover.
int TakeFrom(int& reserve, int sub) {
    // The rest has to be worked out before the reserve is lowered: 50 taken from a reserve of 30
    // leaves 0 there and returns 20.
    const int rest = std::max(sub - reserve, 0);
    reserve = std::max(reserve - sub, 0);
    return rest;
}

// What is beyond `max` overflows into the reserve above it.
void Fill(int& value, int add, int max, int& reserve, int reserve_max) {
    value += add;
    if (value <= max) return;
    // With 90 of 100 and 30 added, 20 go over into the reserve, and what exceeds reserve_max is
    // lost. The surplus is read from value, so value is cut to max only afterwards.
    reserve = std::min(reserve + value - max, reserve_max);
    value = max;
}

}  // namespace

void PlayerParam::AddHP(int add_hp) { Fill(_hp, add_hp, GetHPMax(), _d_hp, GetDHPMax()); }

// The deep reserve is spent first and only the rest reaches _hp. While _is_dboot holds, neither is
// touched.
void PlayerParam::SubHP(int sub_hp) {
    if (_is_dboot) return;
    _hp -= SubDeepHP(sub_hp);
    if (_hp < 1) _hp = CheckHp1Save() ? 1 : 0;
}

int PlayerParam::SubDeepHP(int sub_hp) { return TakeFrom(_d_hp, sub_hp); }

bool PlayerParam::CheckHp1Save() const {
    return _is_koku_yasha_active || (_is_guide_medium_b >= 1 && AgentDef::CheckCamp(_agent_id, AGENT_CAMP::DEVELO)) ||
           _is_genmeinohukuin > 0;
}

void PlayerParam::SubHPMax(int sub_hp_max) {
    // Reductions add up but stop one short of _hp_max: with 100, a cut of 70 and then 40 gives 99,
    // not 110.
    _sub_hp_max = std::min(_sub_hp_max + sub_hp_max, _hp_max - 1);
    _d_hp = std::min(_d_hp, GetHPMax());
    _hp = std::min(_hp, GetHPMax());
}

int PlayerParam::CalcHPRate(float rate) const { return Percent(rate, GetHPMax()); }
float PlayerParam::GetRateHP() const { return UniUtil::Share(_hp, GetHPMax()); }
float PlayerParam::GetRateDeepHP() const { return _d_hp == 0 ? 0 : UniUtil::Share(_d_hp, GetDHPMax()); }

void PlayerParam::ApplyFukutsu() {
    _is_fukutsu = _tenjiku_yon_fukutsu = false;
    FullHP();
}

bool PlayerParam::IsPlayerDying() const {
    // At 0 the agent no longer counts as dying, while the limit itself, rounded up, still does.
    return _hp > 0 && _hp <= CalcHPRate(static_cast<float>(Params::Battle()->PlDyingHPRate));
}

void PlayerParam::AddDUR(int add) { Fill(_durability, add, _durability_max, _d_durability, _d_durability_max); }
// Unlike SubHP this has no floor of 1, and reaching 0 doesn't set the break by itself;
// SetArmorBreak does that.
void PlayerParam::SubDUR(int sub_val) { _durability = std::max(_durability - SubDeepDUR(sub_val), 0); }
int PlayerParam::SubDeepDUR(int sub_val) { return TakeFrom(_d_durability, sub_val); }

void PlayerParam::SetArmorBreak() {
    _is_armor_break = 1;
    // What needs armour ends with it.
    for (int* state : {&_is_summon_typhos, &_is_kail_call, &_is_hivoltage_level, &_is_plagarium, &_is_summon_heimdal,
                       &_is_hitension_level})
        *state = std::min(*state, 0);
    if (_is_kajin_level > 0) _is_kajin_level = _kajinup_rest_turn = 0;
    if (_is_passive_ren_a_1) _tenjiku_yon_applied = false;
    if (_is_armor_break_fix_dmg_counter > 0) _is_occured_break_counter = true;
}

void PlayerParam::RepairBreak() {
    if (_is_armor_break != 1) return;
    _is_armor_break = 0;
    if (_is_passive_guard_form) {
        // SetBarrierBreak also clears _is_guard_form, so it has to run before that is set to 1.
        SetBarrierBreak();
        _is_guard_form = 1;
        _happou_barrier = _happou_barrier_max =
            _guard_form_dur +
            CalcHPRate(static_cast<float>(Params::Battle()->GuardFormBarrierRate[At(_phalaenopsis_level)]));
    }
    // Each field comes back at 1 when its passive is there, whatever it held before; the others
    // aren't touched.
    const std::pair<bool, int*> kept[] = {
        {_is_passive_kokuiwomichibikumono || _is_passive_black_general, &_is_zekkai_field},
        {_is_passive_plum_a_1, &_is_calculate_field},
        {_is_passive_ren_a_1, &_is_kocho_field},
        {_is_passive_celery_a_1, &_is_tengan_field},
        {_is_passive_tsukiyona_a_1, &_is_reikoku_field},
        {_is_passive_marumero_a_1, &_is_happou_field},
        {_is_passive_jiai_field, &_is_jiai_field},
        {_is_passive_walkrod_b_1, &_is_teni_field},
        {_is_passive_kuroba_b_1, &_is_hyobaku_field}};
    for (const auto& [passive, field] : kept)
        if (passive) *field = 1;
}

// Clears the same states that IsSecondBarrier tests, so a new barrier belongs in both. The points
// in _happou_barrier stay, and callers set them themselves.
void PlayerParam::SetBarrierBreak() {
    _is_happou_barrier = _is_big_shield = _is_pumpkin_shield = _is_guard_form = _is_kalmia_barrier =
        _is_desire_score_shield = _is_ryurin_kago = _is_hyobakukekkai = _is_cover_big_shield = _is_cat_barrier =
            _is_ikangan = _is_zankyo_barrier = _is_reikokukekkai = 0;
}

int PlayerParam::CalcDURRate(float rate) const { return Percent(rate, _durability_max); }
float PlayerParam::GetRateDUR() const { return UniUtil::Share(_durability, _durability_max); }
float PlayerParam::GetRateDeepDUR() const {
    return _d_durability == 0 ? 0 : UniUtil::Share(_d_durability, _durability_max);
}

namespace {
// A next of 0 or less gives 0 instead of a division, and a gauge past its goal stays at 1.
float GaugeRate(float num, int next) { return next > 0 ? std::min(num / static_cast<float>(next), 1.0f) : 0; }
}  // namespace
float PlayerParam::GetCurrentEngGaugeRate() const { return GaugeRate(_energy_num, _next_energy_num); }
float PlayerParam::GetAddEngGaugeRate(float add) const { return GaugeRate(add, _next_energy_num); }
float PlayerParam::GetCurrentRepairGaugeRate() const { return GaugeRate(_repair_num, _next_repair_num); }
float PlayerParam::GetAddRepairGaugeRate(float add) const { return GaugeRate(add, _next_repair_num); }

void PlayerParam::SetHelperAdustment(float rate) {
    // The result replaces the stored attack, so a second call multiplies again. A rate of 0.5
    // halves here, while SetTeamHelperAdustment adds it to 1 and gives half as much more.
    for (BattleAttackParam& each : _attack_params) each._attack = Ceil(static_cast<float>(each._attack) * rate);
}

void PlayerParam::SetTeamHelperAdustment(float rate) {
    for (int* value : {&_base_hp_max, &_tank_hp, &_base_durability, &_armor_durability, &_attack_params[0]._attack})
        *value = Ceil(static_cast<float>(*value) * (1 + rate));
}

}  // namespace zel
