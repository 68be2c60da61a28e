/*
 * Foretells what the traced line would bring, without changing any record. take stores the line
 * and counts its panels, and the calculations read both, so it has to run first. Foretold then
 * chooses by the kind of the first panel: the gauge for energy, the summed damage to the enemies
 * on the line for an attack, or the summed recovery for the rest. Damage is gathered from all
 * ready attackers first and goes through the enemy's own cuts afterwards.
 */
#include "battle/trace/preview.h"

#include "app/util/rules.h"
#include "battle/agent/attack.h"
#include "battle/compute/computer.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/records/attack_param.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/attack_option.h"
#include "data/defs/params/battle.h"

namespace zel {

using KIND = BTL_ICON_KIND;

// The computer's own rounding: infinities of broken tables give no damage at all.
static int Up(float value) { return std::isfinite(value) ? static_cast<int>(std::ceil(value)) : 0; }

// The first panel alone decides the kind, and an empty line resets it. The counts start from zero
// each time, so the same line can be taken again without adding up.
void LinePreview::take(const IconList& line) {
    m_ComboList = line;
    m_NowSelectKind = line.empty() ? KIND{} : line[0]->m_Kind;
    m_FlushGunCnt = m_FlushEnergyCnt = m_FlushRepairCnt = m_FlushHerbCnt = 0;
    for (const Ref<BattleIcon>& icon : line)
        if (int* const count = icon->IsGet() ? counter(*icon) : nullptr) ++*count;
}

bool LinePreview::isTag() const { return m_BtlSetting->IsBattleModeTag(); }

// Gives the address of the count so that take can raise it without a second switch. A panel of
// kind ATTACK that is no attack, or is a durability panel, has none.
int* LinePreview::counter(const BattleIcon& icon) {
    switch (icon.m_Kind) {
        case KIND::ATTACK:
            return icon.IsAttack() && !icon.IsDurabilityPanel() ? &m_FlushGunCnt : nullptr;
        case KIND::ENERGY:
            return &m_FlushEnergyCnt;
        case KIND::REPAIR:
            return &m_FlushRepairCnt;
        case KIND::HERB:
            return &m_FlushHerbCnt;
        default:
            return nullptr;
    }
}

// The rates depend on the whole line, so they are worked out anew for each call. In tag mode every
// member that is ready joins in, else just the one player; the list can be empty.
List<LinePreview::Attacker> LinePreview::attackers() const {
    List<Attacker> list;
    const auto add = [&](const Ptr<PlayerParam>& pl) {
        if (pl->IsReadyAttack(false)) list.push_back({pl, GetTraceAttackRates(*pl, m_ComboList)});
    };
    if (isTag())
        for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams) add(member);
    else
        add(m_PlParam);
    return list;
}

// Each source is rounded up by itself before it is added: two sources of 151.5 make 304, not 303.
// No enemy is asked here, so neither weakness nor cuts are in it.
int LinePreview::calcTotalPlAtkVal() const {
    const BattleAttackOption& option = Params::Battle()->AttackOption_NormalAttack;
    int total = 0;
    for (const auto& [pl, rates] : attackers())
        for (const BattleAttackParam& source : pl->_attack_params)
            total += Up((source._is_arms ? rates.arms : rates.base) *
                        static_cast<float>(GetAtk(*pl, source, true, &option)));
    return total;
}

int LinePreview::calcEmDmgVal(const Enemy& em) const {
    const List<Attacker> list = attackers();
    // Without an attacker there is no damage at all; with one, at least 1 goes into the cuts. This
    // also keeps list.back() below valid.
    if (list.empty()) return 0;
    int total = 0;
    for (const auto& [pl, rates] : list)
        for (const BattleAttackParam& source : pl->_attack_params) {
            // A copy for this source, completed before GetAtk and GetFinalAttack read it, so
            // nothing carries over to the next one.
            BattleAttackOption option = ApplyAttackParam(Params::Battle()->AttackOption_NormalAttack, source);
            option._fixed_weak_type = source._is_arms;
            total += GetFinalAttack(*pl, GetAtk(*pl, source, true, &option), rates, option, em);
        }
    return calcDamageCut(*list.back().pl, std::max(total, 1), em);
}

// The computer cuts in the same way, but wears down shields as it goes.
int LinePreview::calcDamageCut(const PlayerParam& pl, int em_dmg, const Enemy& em) const {
    const EnemyParam& param = em.Param();
    // For these enemies the strength of the blow doesn't matter: four counted attack panels give
    // 5.
    int dmg = EnemyDef::IsDmgCut(param.GetEnemyId()) ? m_FlushGunCnt + 1 : em_dmg;
    if (EnemyDef::IsConditionDmgInvalid(param) && m_Computer->CheckDmgInvalid(em, m_FlushGunCnt, false)) return 0;
    // Halves are rounded up, so 5 becomes 3 and 1 stays 1.
    if (EnemyDef::IsConditionDmgHalf(param.GetEnemyId()) && m_Computer->CheckDmgHalf(em)) dmg = (dmg + 1) / 2;
    if (EnemyDef::IsConditionDmgCut(param, false)) {
        // A negative answer means that there is no fixed value and the rate applies; 0 is a fixed
        // value and leaves no damage. The shield's rate comes last and applies to fixed damage
        // too.
        const int fixed = m_Computer->CalcDmgCutFixed(pl, em, false, true);
        dmg = fixed >= 0 ? fixed : Up(m_Computer->CalcDmgCut(pl, em, false, true) * static_cast<float>(dmg));
    }
    return em.IsShield() ? Up(Params::Battle()->BossShield_DmgMulRate * static_cast<float>(dmg)) : dmg;
}

int LinePreview::Foretold() const {
    const KIND kind = NimbrelUtil::GetNormalizeKind(m_NowSelectKind);
    float sum = 0;
    if (kind == KIND::ENERGY) return calcTotalPercentVal();
    for (const Ref<BattleIcon>& icon : m_ComboList)
        if (kind != KIND::ATTACK)
            sum += icon->IsGet() ? recovery(*icon) : 0;
        else if (icon->IsEnemy() && icon->m_Enemy)
            sum += static_cast<float>(calcEmDmgVal(*icon->m_Enemy));
    return static_cast<int>(sum);
}

int LinePreview::calcTotalPercentVal() const {
    const bool energy = m_NowSelectKind == KIND::ENERGY;
    const float base = energy ? m_Computer->EnergyOfPanel()
                              : (m_Computer->m_RepairAddNum + m_PlParam->_add_repair_base) * m_Computer->RepairRate();
    float gain = 0;
    for (const Ref<BattleIcon>& icon : m_ComboList)
        if (icon->IsGet()) gain += GetPanelWorth(*icon, base);
    // The gauge then shows what is stored already, as the panels add nothing.
    if (energy && m_PlParam->_has_ex_skill) gain = 0;
    if (!energy && m_Computer->m_StageTerrain == STAGE_TERRAIN::MARSH)
        gain *= Params::Battle()->TerrainHealRateMulRate_Marsh;
    gain *= GetPanelBonus(m_NowSelectKind);
    const float total = (energy ? m_PlParam->_energy_num : m_PlParam->_repair_num) + gain;
    const auto full = static_cast<float>(energy ? m_PlParam->_next_energy_num : m_PlParam->_next_repair_num);
    // With 30 stored, 45 gained and 120 needed this is 62.5, cut to 62. The comparison comes
    // first, so a need of 0 gives 100 instead of a division by zero.
    return total >= full ? 100 : std::max(static_cast<int>(total / full * 100), 0);
}

float LinePreview::recovery(const BattleIcon& icon) const {
    const bool herb = icon.IsHerb();
    const float base = herb ? static_cast<float>(m_PlParam->_recover_herb)
                            : static_cast<float>(m_PlParam->_recover_repair) * m_Computer->RepairRate();
    const float ground =
        m_Computer->m_StageTerrain == STAGE_TERRAIN::MARSH ? Params::Battle()->TerrainHealRateMulRate_Marsh : 1;
    // The bonus follows each panel's own kind here, while the gauge takes one bonus for the whole
    // gain.
    const float worth = GetPanelWorth(icon, base, herb && m_PlParam->IsDooping()) * ground * GetPanelBonus(icon.m_Kind);
    return static_cast<float>(herb ? m_PlParam->CalcHPRate(worth) : m_PlParam->CalcDURRate(worth));
}

}  // namespace zel
