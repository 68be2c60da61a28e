/*
 * Works out what the ground and the stage do to both sides: who stands on a trap, what it costs
 * them, and which panels are freed by it. For enemies, Caught and SomethingIn find the targets,
 * functions such as Share, Tough and Deadly return a damage rule to be called for each enemy, and
 * Blast and Sweep deal it and then tidy the board. For the party, methods walk over who, change
 * HP, armour or illness at once and add a record to a list in shown, while seen tells that there
 * is something to show. ClearMines, Infect and Crack empty their part of computer.m_Treads, so
 * nothing trodden on counts twice.
 */
#include "battle/skill/ground.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/compute/spoil.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/se_name.h"

namespace zel {

namespace {

// The filter behind all three forms of Caught. The test comes last, so it is only asked about
// icons that carry a living enemy not yet under IsTrapApply.
template <class Test>
IconList CaughtWhere(const Test& test) {
    IconList caught;
    for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList(KIND::ENEMY))
        if (icon->m_Enemy && !icon->m_Enemy->IsDie() && !icon->m_Enemy->IsTrapApply() && test(*icon))
            caught.push_back(icon);
    return caught;
}

}  // namespace

IconList Caught(BTL_MAP_STATUS status) {
    return CaughtWhere([=](const BattleIcon& icon) { return icon.MapStatus() == status; });
}
IconList Caught(BTL_MAP_LINE_STATUS status) {
    const BattleGridMap& map = *Sys::Battle()->m_GridMap;
    // One matching line is enough. An icon where a marked row crosses a marked column is still
    // listed once, so it isn't struck twice for the same status.
    return CaughtWhere([&](const BattleIcon& icon) {
        return map.m_MapRows.at(static_cast<std::size_t>(icon.m_Row)).m_Status == status ||
               map.m_MapCols.at(static_cast<std::size_t>(icon.m_Col)).m_Status == status;
    });
}
IconList Caught(BTL_MAP_RECT_STATUS status) {
    return CaughtWhere([=](const BattleIcon& icon) { return icon.MapInfo().m_RectStatus == status; });
}

// Tells whether a rectangle has any work to do: an enemy to strike or, failing that, something to
// clear. It lets AREA run even when nobody stands inside.
bool SomethingIn(BTL_MAP_RECT_STATUS status) {
    if (!Caught(status).empty()) return true;
    // SHAKUGOKU leaves out panels that could merely be cured, in step with its Sweep, which is
    // called with cures set to false. The two have to change together, or the rectangle would act
    // with nothing to do.
    for (const auto& row : Sys::Battle()->m_GridMap->m_MapInfos)
        for (const BattleMapInfo& cell : row)
            if (cell.m_RectStatus == status &&
                (BattleDef::IsAbnormalTrap(cell.m_Status) ||
                 (cell.m_Icon && (cell.m_Icon->IsTrapStatus() ||
                                  (status != BTL_MAP_RECT_STATUS::SHAKUGOKU && cell.m_Icon->IsTargetCurePanel())))))
                return true;
    return false;
}

// ---- For those who tread on it --------------------------------------------------------------------------------------

void GroundWords::Infect(PlayerParam& m, const Sickness& sickness) {
    // NORMAL means that the blow carries no illness, which lets Hurt call this for everybody it
    // strikes.
    if (sickness.ill == ILL::NORMAL) return;
    // What has a list of its own comes by chance first, and only then costs a charge of whoever is guarded.
    constexpr int kSurely = 1'000'000;
    // Pointers to members are compared here, so own means that the caller named a list other than
    // the common one.
    const bool own = sickness.told != &P::_PlAffectedStatus;
    if (own && !CheckBadStatusRate(m, sickness.rate))
        return void((shown.*sickness.told).emplace_back(m._frame, sickness.ill).is_miss = true);
    // With a list of its own the chance was already rolled above, so afflict gets a rate that
    // can't fail. Passing on the real rate would roll twice, and 30 percent would come down to
    // about 9.
    computer.afflict(m, sickness.ill, own ? kSurely : sickness.rate, sickness.turn, false, sickness.anew);
    // The record of afflict lands at the end of _PlAffectedStatus. It is copied to the caller's
    // list and then removed, so it isn't shown in both.
    if (!own || shown._PlAffectedStatus.empty()) return;
    (shown.*sickness.told).push_back(shown._PlAffectedStatus.back());
    shown._PlAffectedStatus.pop_back();
}

// Leaves a record of the escape by itself. Callers only have to skip the member when this returns
// true.
bool GroundWords::Eludes(PlayerParam& m) {
    if (!CheckAntiTrap(m)) return false;
    shown._PlDmgList.emplace_back(m._frame).is_trap_invalid = true;
    return true;
}

// Each member gets one record, warded or not. The ward against traps is asked only when guarded is
// BY_LUCK, and it stops both the loss and the illness. Otherwise takes decides who bears the loss:
// ARMOUR lets computer split it between armour and HP, SPARING can't kill, and any other value
// takes all of it from HP.
void GroundWords::Hurt(List<TargetDmg> P::*list, TAKES takes, Loss share, const Sickness& sickness, GUARDED guarded,
                       bool TargetDmg::*look) {
    seen = true;
    TIMES(TargetDmg dmg(m._frame); if (look) dmg.*look = true;
          if (guarded == BY_LUCK && CheckAntiTrap(m)) dmg.is_trap_invalid = true; else {
              // The share of one blow is worked out as a whole number and then multiplied: if it
              // comes to 15 HP, three blows cost 45.
              const int loss = share.times * m.CalcHPRate(static_cast<float>(share.percent));
              if (takes == ARMOUR) {
                  BattleIconComputeResult taken;
                  dmg.hp_dmg = computer.calcPlayerDmgWithDURTag(m, taken, loss);
                  dmg.dur_dmg = taken._PlDurDmg;
                  dmg.is_armor_protect = taken._IsArmorProtect;
                  dmg.is_armor_break = taken._IsArmorBreak;
              } else {
                  // SPARING leaves at least 1 HP: with 40 left, a loss of 60 becomes 39. The inner
                  // max keeps the upper bound from falling below 0 when _hp is already 0, as clamp
                  // needs its bounds in order.
                  dmg.hp_dmg = takes == SPARING ? std::clamp(loss, 0, std::max(m._hp - 1, 0)) : loss;
              }
              m.SubHP(dmg.hp_dmg);
              Infect(m, sickness);
          }(shown.*list)
                                                                                      .push_back(dmg));
}

// Stun and broken armour are separate. The ward against traps stops both, but a missed stun, or
// one warded off as bio, still costs the armour.
void GroundWords::Topple(List<TargetDmg> P::*list, bool TargetDmg::*look) {
    seen = true;
    for (const Ptr<PlayerParam>& m : who) {
        TargetDmg dmg(m->_frame);
        dmg.*look = true;
        dmg.is_trap_invalid = CheckAntiTrap(*m);
        if (!dmg.is_trap_invalid) {
            dmg.is_miss = !CheckBadStatusRate(*m, 100);
            // Asked only after a hit, so a record never says both that the stun missed and that it
            // was warded off.
            dmg.is_bio_invalid = !dmg.is_miss && CheckAntiBioInvalid(*m);
            if (!dmg.is_miss && !dmg.is_bio_invalid) m->_is_stun = 2;
            // Armour that is already broken is left alone and isn't reported as broken again.
            if (!m->IsArmorBreak()) {
                m->SubDUR(m->GetSumDUR());
                m->SetArmorBreak();
                dmg.is_armor_break = true;
            }
        }
        (shown.*list).push_back(dmg);
    }
}

// Takes everybody down to 1 HP and may add an illness. Any ill but ADIRIUM is handled as the
// zombie state. The loss doesn't depend on the illness: it also comes when the roll fails or the
// bio ward holds. Only the ward against traps or, for ADIRIUM, the one against it prevents both.
void GroundWords::Drain(List<TargetDmg> P::*list, ILL ill, int rate) {
    seen = true;
    for (const Ptr<PlayerParam>& m : who) {
        TargetDmg dmg(m->_frame);
        const bool adirium = ill == ILL::ADIRIUM;
        if (CheckAntiTrap(*m)) {
            dmg.is_trap_invalid = true;
        } else if (adirium && CheckAntiAdiriumInvalid(*m)) {
            dmg.is_bio_invalid = true;
        } else {
            // ADIRIUM is rolled plainly, without the member's own check for bad statuses, because
            // its ward was already asked above.
            if (adirium ? UniUtil::CheckRate(rate) : CheckBadStatusRate(*m, rate)) {
                dmg.is_bio_invalid = !adirium && CheckAntiBioInvalid(*m);
                int& state = adirium ? m->_is_adirium : m->_is_zombie;
                // The larger value stays, so a state that has gone further isn't set back: 0
                // becomes 1, but 2 remains 2.
                if (!dmg.is_bio_invalid) state = std::max(state, 1);
            }
            // A sum of 250 loses 249, and a sum of 1 or 0 loses nothing.
            dmg.hp_dmg = std::max(m->GetSumHP() - 1, 0);
            m->SubHP(dmg.hp_dmg);
        }
        (shown.*list).push_back(dmg);
    }
}

// Asks no ward at all. The same percentage is taken from HP and, where the armour still holds,
// from its durability, and nothing here keeps the last HP.
void GroundWords::Mow(int percent) {
    seen = true;
    for (const Ptr<PlayerParam>& m : who) {
        TargetDmg dmg(m->_frame);
        dmg.hp_dmg = m->CalcHPRate(static_cast<float>(percent));
        m->SubHP(dmg.hp_dmg);
        if (!m->IsArmorBreak()) {
            dmg.dur_dmg = m->CalcDURRate(static_cast<float>(percent));
            m->SubDUR(dmg.dur_dmg);
            dmg.is_armor_break = m->IsArmorBreak();  // but it doesn't fall apart: the next repair fills it
        }
        shown._PlTrapBombDmg.push_back(dmg);
    }
}

// Makes up to num attempts, not num deaths. The copy in open lets names be struck off without
// changing who.
void GroundWords::Doom(int num) {
    seen = true;
    for (List<Ptr<PlayerParam>> open = who; num > 0 && !open.empty(); --num) {
        const Ptr<PlayerParam> m = UniUtil::GetRandom(open);
        TargetDmg dmg(m->_frame);
        dmg.is_death_invalid = CheckAntiDeath(*m);
        dmg.is_miss = !dmg.is_death_invalid && !CheckDeathRate(*m, 100);
        if (!dmg.is_death_invalid && !dmg.is_miss) m->SubHP(dmg.hp_dmg = m->GetSumHP());
        // Whoever died or is warded can't be drawn again, but someone who was missed can. With two
        // members and num 3, a miss on the first draw leaves both in for the second. Each attempt
        // adds its own record, so one member may appear several times.
        if (!dmg.is_miss) open.Remove(m);
        shown._PlDeathPointDmg.push_back(dmg);
    }
}

// Everybody takes one of two ways: those for whom the death roll succeeds die or are saved by
// their ward, and the others are collected and hurt together afterwards.
void GroundWords::DoomOrHurt(int percent) {
    seen = true;
    List<Ptr<PlayerParam>> spared;
    for (const Ptr<PlayerParam>& m : who) {
        if (!CheckDeathRate(*m, battle.TrapDeathRate_Focus)) {
            spared.push_back(m);
            continue;
        }
        TargetDmg dmg(m->_frame);
        dmg.is_death_invalid = CheckAntiDeath(*m);
        // A warded member gets off entirely, without HP loss here and without joining spared for
        // the blow below.
        if (!dmg.is_death_invalid) m->SubHP(dmg.hp_dmg = m->GetSumHP());
        shown._PlFocusDmg.push_back(dmg);
    }
    if (spared.empty()) return;
    // Hurt strikes everybody in who, so a second GroundWords is made whose who is only the spared.
    // BY_NOTHING leaves the ward against traps out of it.
    GroundWords others(computer, {spared, most}, show);
    others.Hurt(&P::_PlFocusDmg, ARMOUR, percent, {}, BY_NOTHING);
}

// Gathers all panels of the given kinds that don't have the effect yet, then draws from them
// without putting any back. If num is 5 and only 3 are open, all 3 change.
void GroundWords::Spoil(std::initializer_list<KIND> kinds, FX effect, int num) {
    IconList open, done;
    for (const KIND kind : kinds)
        for (const Ref<BattleIcon>& icon : board.GetReplaceIconList(kind))
            if (icon->m_Effect != effect) open.push_back(icon);
    for (; num > 0 && !open.empty(); --num) {
        done.push_back(UniUtil::TakeRandom(open));
        board.ReplaceEffect(done.back(), effect);
    }
    Replaced(done);
    seen = true;
}

void GroundWords::Wither(int num) {
    SpoilPanels(board, num, FX::USELESS);
    board.SetIconListNeutral(false, *board.m_ReplacedIconList);
}

// A stage without this trap gives 100, so an effect that doesn't come from the stage's own list
// isn't made less likely.
int GroundWords::TrapRate(STAGE_TRAP trap) {
    const List<BattleTrapData>& traps = Computer().m_StageTraps;
    const auto slot = std::ranges::find(traps, trap, &BattleTrapData::StageTrap);
    return slot == traps.end() ? 100 : slot->TrapSuccessRate;
}

void GroundWords::ClearMines() {
    IconList burst;
    // The list is emptied as it is taken, so a second call finds no mines. Cells without an icon
    // are reset too, but only icons can be reported to Replaced.
    for (BattleMapInfo* cell : std::exchange(computer.m_Treads.mines, {})) {
        cell->m_Status = MAP::NORMAL, cell->m_RestTurn = 0;
        if (cell->m_Icon) burst.push_back(cell->m_Icon);
    }
    Replaced(burst);  // they look as before, but it is seen where it happens
}

// TakeRandom removes what it draws, so no panel uses up two of the num cures, and the loop ends
// early when no trapped panel is left.
void GroundWords::CureStatus(int num) {
    IconList open = board.GetTrapIconList(), cured;
    for (; num > 0 && !open.empty(); --num) {
        cured.push_back(UniUtil::TakeRandom(open));
        cured.back()->ApplyStatus(BTL_ICON_STATUS::NORMAL, false);
    }
    Replaced(cured);
    seen = true;
}

void GroundWords::Sharpen(PlayerParam& m, AGENT_ID agent) {
    if (m._agent_id != agent) return;
    m._is_rindo_critical_up = battle.RindoOriginalPanelCriticalEvaAvailableTurnNum + 1;
    shown._IsRindoCriticalUp = seen = true;
}

// The agent only has to be among the members. Their passive decides the durability, but the
// barrier goes to the party and not just to them.
void GroundWords::Shelter(AGENT_ID agent) {
    const auto& members = setting.m_MemberPlParams;
    const auto from = std::ranges::find_if(members, [=](const Ptr<PlayerParam>& m) { return m->_agent_id == agent; });
    if (from == members.end()) return;
    const int durability =
        battle.KalmiaBarrierBaseDur + ((*from)->_is_passive_rush_guard ? battle.KalmiaBarrierRushGuardAddDur : 0);
    party(true, [&](PlayerParam& m) { StartBarrier(m, m._is_kalmia_barrier, durability); });
}

// Every ill that was trodden on is tried on each member. The ward is asked once per member and
// covers all of them.
void GroundWords::Infect() {
    shown._PlStageTrap_GrassEffectType.clear();  // those of earlier traces were seen
    for (const Ptr<PlayerParam>& m : who) {
        if (Eludes(*m)) continue;
        for (const auto& [ill, rate] : computer.m_Treads.ills) {
            if (ill == ILL::NORMAL) continue;
            // Noted before the roll in afflict, so an ill is listed even if nobody catches it, and
            // only once however many members are exposed.
            if (!shown._PlStageTrap_GrassEffectType.Contains(ill)) shown._PlStageTrap_GrassEffectType.push_back(ill);
            const int turn = ill == ILL::DEF_DOWN                         ? battle.TrapAvailableTurn_SandVortex
                             : ill == ILL::DULL                           ? battle.DullTurnNum - 1
                             : ill == ILL::SILENT                         ? battle.SilentTurnNum
                             : ill == ILL::ELECTRIC || ill == ILL::POISON ? 1
                                                                          : 3;
            computer.afflict(*m, ill, rate, turn, false);
        }
    }
    // Cleared only after the last member, since each of them goes through the whole list.
    computer.m_Treads.ills.clear();
    seen = true;
    Sys::Sound()->PlaySE(SE_NAME::TRAP_GRASS_HIT);
}

// Some die as a curse on everybody.
void GroundWords::Omen() {
    for (const Ptr<PlayerParam>& m : who) {
        if (!CheckBadStatusRate(*m, battle.Mu_DeathEnchanceAdiriumRate)) continue;
        TargetBadStatus& record = shown._DeathEnchancedBadStatusList.emplace_back(m->_frame, ILL::ADIRIUM);
        // Somebody who is already ill gets a record with neither is_invalid nor is_hit set, and
        // the state isn't written again.
        record.is_invalid = CheckAntiAdiriumInvalid(*m);
        record.is_hit = !record.is_invalid && !m->IsAdirium();
        if (record.is_hit) m->_is_adirium = 1;
        seen = true;
    }
}

// Wears down the status of each panel that was held, plays one sound per kind, and then lets vines
// and adhesive act on the party. Those effects need at least one panel of their kind that has
// stood it; if all of them broke, nothing follows.
void GroundWords::Crack() {
    using STATUS = BTL_ICON_STATUS;
    IconList hit;
    std::map<STATUS, int> whole;  // panels that have stood it
    std::map<STATUS, int> struck;
    for (const Ref<BattleIcon>& icon : std::exchange(computer.m_Treads.held, {})) {
        // Kept in a variable because ApplyStatus(NORMAL) below wipes it from the icon, while the
        // counts and sounds still go by the old status.
        const STATUS status = icon->m_Status;
        if (status == STATUS::NORMAL) continue;
        ++struck[status];
        // Counts after lowering: durability 2 falls to 1 and the panel stands, 1 falls to 0 and it
        // is freed. Both together give struck 2 and whole 1.
        whole[status] += --icon->m_StatusDurability > 0;
        if (icon->m_StatusDurability < 1)
            icon->ApplyStatus(STATUS::NORMAL, true);
        else
            icon->ApplyStatus();
        hit.push_back(icon);
    }
    Replaced(hit);
    static constexpr struct {
        STATUS status;
        SE_NAME breaks, holds;
    } kSounds[] = {{STATUS::ICE, SE_NAME::TRAP_ICE_BREAK, SE_NAME::TRAP_ICE_ATTACK},
                   {STATUS::CHAIN, SE_NAME::TRAP_CHAIN_BREAK, SE_NAME::TRAP_CHAIN_ATTACK},
                   {STATUS::PERMAFROST, SE_NAME::TRAP_PERMAFROST_BREAK, SE_NAME::TRAP_PERMAFROST_ATTACK},
                   {STATUS::SPIKE_VINE, SE_NAME::TRAP_PERMAFROST_BREAK, SE_NAME::TRAP_PERMAFROST_ATTACK},
                   {STATUS::POISON_VINE, SE_NAME::TRAP_PERMAFROST_BREAK, SE_NAME::TRAP_PERMAFROST_ATTACK},
                   {STATUS::ADHESIVE, SE_NAME::TRAP_ADHESIVE_BREAK, SE_NAME::TRAP_ADHESIVE_ATTACK}};
    // One broken panel is enough for the breaking sound, as whole is then below struck. Kinds that
    // weren't hit read as 0 from the map and stay silent.
    for (const auto& [status, breaks, holds] : kSounds)
        if (struck[status] > 0) Sys::Sound()->PlaySE(whole[status] < struck[status] ? breaks : holds);
    // Reads the first member directly, so who must not be empty when panels were held.
    if (who[0]->IsDie()) return;  // nobody is left to feel it
    if (whole[STATUS::SPIKE_VINE] > 0) {
        // The strength counts every vine that was struck, also those that broke. Three struck with
        // one left standing make three blows; three struck and all broken make none.
        Hurt(&P::_PlSpikeDmg, SPARING, {battle.TrapDmgRate_SpikeVine, struck[STATUS::SPIKE_VINE]});
        show = "MAP_SPIKE_VINE";
    }
    // Whoever suffers from it already hears nothing of it.
    const auto sting = [&](ILL ill, int PlayerParam::*has, int turn, std::string_view as) {
        // Sets show only when something was recorded. A member who is already ill gets no entry
        // and so doesn't change what is shown.
        TIMES(if (Eludes(m)) show = as; else if (m.*has < 1) {
            Infect(m, {ill, turn, 100, &P::_PlTrapPoisonStatus});
            show = as;
        });
    };
    if (whole[STATUS::POISON_VINE] > 0) sting(ILL::POISON, &PlayerParam::_is_poison, 1, "MAP_POISON_VINE");
    if (whole[STATUS::ADHESIVE] > 0)
        sting(ILL::ADHESIVE, &PlayerParam::_is_adhesive, battle.TrapAdheiveAvailableTurnNum, "MAP_ADHESIVE");
}

// ---- Under enemies --------------------------------------------------------------------------------------------------

SkillWords::Damage GroundWords::Share(float percent, float of_boss, bool tanks_too) const {
    // Bosses take of_boss, others percent. Whoever can be hurt loses at least 1 HP, even where the
    // rate gives 0, so a rate of 0 doesn't spare anybody.
    return [=](Enemy& enemy, Result&) {
        const EnemyParam& em = enemy.Param();
        return EnemyDef::IsPDmgInvalid(em, tanks_too) ? 0
                                                      : std::max(em.CalcHPRate(enemy.IsBoss() ? of_boss : percent), 1);
    };
}

// Unlike Share it goes by IsTough and writes to the result whether the damage was refused, so the
// refusal can be told from a small loss.
SkillWords::Damage GroundWords::Tough(int percent, int of_tough) const {
    return [=](Enemy& enemy, Result& result) {
        const EnemyParam& em = enemy.Param();
        result._IsPlAtkDamageInvalided = EnemyDef::IsPDmgInvalid(em, true);
        return result._IsPlAtkDamageInvalided
                   ? 0
                   : std::max(em.CalcHPRate(static_cast<float>(IsTough(em) ? of_tough : percent)), 1);
    };
}

// A successful roll returns _hp_max, which is enough to fell an enemy whatever HP it has left. One
// that can't be hurt skips the roll, and share then decides what it takes. Both the flag and the
// number have to agree, so they are set together here.
SkillWords::Damage GroundWords::Deadly(const Damage& share, float rate, float of_boss) const {
    return [=](Enemy& enemy, Result& result) {
        const EnemyParam& em = enemy.Param();
        result._IsPlAtkKilled =
            !EnemyDef::IsPDmgInvalid(em, false) && UniUtil::CheckRate(enemy.IsBoss() ? of_boss : rate);
        return result._IsPlAtkKilled ? em._hp_max : share(enemy, result);
    };
}

// The rule keeps a pointer to this object, so it must be used while the object lives. A new share
// is drawn for each enemy, and those struck together can lose different percentages.
SkillWords::Damage GroundWords::OfSpear() const {
    return [this](Enemy& enemy, Result&) {
        const EnemyParam& em = enemy.Param();
        if (EnemyDef::IsPDmgInvalid(em, true)) return 0;
        const List<int>& shares = IsTough(em) ? skill.FallSpearDmgMaxHpRateBoss : skill.FallSpearDmgMaxHpRate;
        return std::max(
            em.CalcHPRate(static_cast<float>(At(shares, UniUtil::DevideRandom(skill.FallSpearDmgDevideRate)))), 1);
    };
}

// Bosses and tanks lose a share of at least 1 HP, and everybody else loses all of it. An enemy
// that can't be hurt returns early, before it could be marked as killed.
SkillWords::Damage GroundWords::Crush() const {
    return [this](Enemy& enemy, Result& result) {
        const EnemyParam& em = enemy.Param();
        if (EnemyDef::IsPDmgInvalid(em, true)) return 0;
        result._IsPlAtkKilled = !EnemyDef::IsBoss(em._id) && !EnemyDef::IsTank(em._id);
        return result._IsPlAtkKilled ? em._hp_max
                                     : std::max(em.CalcHPRate(static_cast<float>(skill.SpiraleraDmgMaxHpRate)), 1);
    };
}

// Whoever stands on it is struck, and then everyone beside it.
void GroundWords::Blast(const Damage& main, const Damage& near, const Change& act) {
    // A copy, because the second request below replaces the list, and the middle is still needed
    // for the sums and for what is shown.
    const IconList targets = computer.m_ReqFlushComboList;
    Deal(main, BIO, act);
    // What the first blow has put on the final list is kept here and added again after the second
    // one.
    IconList gone = *computer.m_FlushFinalList, near_each, beside;  // who stands between two blasts takes both
    for (const Ref<BattleIcon>& icon : targets) {
        // The bomb is spent before anybody beside it is struck.
        icon->MapInfo().m_Status = MAP::NORMAL;
        for (const Ptr<Enemy>& em : enemies.m_EmList)
            if (!em->IsDie() && em->_Icon && em->_Icon->IsAdjascent(*icon)) near_each.push_back(em->_Icon);
    }
    // near_each names an enemy once for every blast next to it and is what gets dealt; beside
    // names each just once and is used for showing.
    for (const Ref<BattleIcon>& icon : near_each)
        if (!beside.Contains(icon)) beside.push_back(icon);
    if (!beside.empty()) {
        // They show everything that struck them.
        std::unordered_map<const BattleIcon*, int> sums;
        // Starts from what the middle has taken, and others start from 0. An enemy on one bomb
        // that takes 100 there and stands next to two more at 30 each ends with 160.
        for (const Ref<BattleIcon>& icon : targets) sums[icon.Get()] = icon->m_ComputeResult->_EmDmg;
        Request(near_each);
        Deal(
            [&](Enemy& em, Result& result) {
                const int dmg = near(em, result);
                sums[em._Icon.Get()] += dmg;
                return dmg;
            },
            BIO, act);
        // The result holds only the latest blow by now, so the sum is written over it for display.
        // HP was already taken blow by blow.
        for (const Ref<BattleIcon>& icon : beside) icon->m_ComputeResult->_EmDmg = sums[icon.Get()];
        for (const Ref<BattleIcon>& icon : gone) computer.m_FlushFinalList->push_back(icon);
    }
    // All are shown, and those in the middle are told from the others.
    shown._TempSkillApplyList = computer.m_ReqFlushComboList = targets;
    // Only the request list grows here. _TempSkillApplyList keeps just the middle, and that
    // difference tells the two groups apart.
    for (const Ref<BattleIcon>& icon : beside)
        if (!targets.Contains(icon)) computer.m_ReqFlushComboList.push_back(icon);
}

// Strikes first and clears afterwards. With nobody caught the blow is skipped, but the cells are
// still cleared.
void GroundWords::Sweep(RECT status, const Damage& damage, bool cures) {
    if (!computer.m_ReqFlushComboList.empty()) Deal(damage);
    shown._TempSkillApplyList.clear();
    for (auto& row : map.m_MapInfos)
        for (BattleMapInfo& cell : row) {
            if (cell.m_RectStatus != status || !cell.m_Icon) continue;
            BattleIcon& icon = *cell.m_Icon;
            // Has to be worked out before the status is reset below, since IsTrapStatus would no
            // longer hold and the panel would be neither cured nor listed.
            const bool listed = icon.IsTrapStatus() || cell.IsAbnormalTrap() || (cures && icon.IsTargetCurePanel());
            if (icon.IsTrapStatus()) {
                countDestroyed(setting.m_AppliedTrapIconTypeDestroy, icon.m_Status);
                icon.ApplyStatus(BTL_ICON_STATUS::NORMAL, false);
            }
            if (listed) icon.ApplyCure();
            if (BattleDef::IsAbnormalTrap(cell.m_Status)) {
                // Counted before the reset, because the count goes by the old status.
                countDestroyed(setting.m_AppliedTrapMapTypeDestroy, cell.m_Status);
                cell.m_Status = MAP::NORMAL;
            }
            if (listed) shown._TempSkillApplyList.push_back(cell.m_Icon);
        }
    Replaced(shown._TempSkillApplyList);
}

// ---- The stage ------------------------------------------------------------------------------------------------------

IconList DropRocks() {
    // Frees only rocks that have reached the last row, and only on a stage that has the trap. The
    // list is empty otherwise.
    IconList freed;
    if (!Computer().HasTrap(STAGE_TRAP::ROCK)) return freed;
    for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetStatusIconList(BTL_ICON_STATUS::ROCK)) {
        if (icon->m_Row != BattleGridMap::kSize - 1) continue;
        icon->ApplyStatus(BTL_ICON_STATUS::NORMAL, true);
        freed.push_back(icon);
    }
    return freed;
}

// Lowers the count of every bomb and sets off those that reach 0. Bombs of one kind go off as a
// single explosion whose strength is multiplied by their number, so two plain ones make one blow
// of twice TrapDmgRate_Bomb.
void GroundWords::Bombs() {
    using STATUS = BTL_ICON_STATUS;
    int bombs = 0, leeches = 0, acids = 0;
    IconList burst;
    for (const Ref<BattleIcon>& icon : board.GetBombIconList()) {
        --icon->m_StatusDurability;
        icon->ApplyStatus();
        if (icon->m_StatusDurability != 0) continue;
        ++(icon->m_Status == STATUS::REECHE ? leeches : icon->m_Status == STATUS::ACID_BOMB ? acids : bombs);
        burst.push_back(icon);
    }
    if (burst.empty()) return;
    computer.RequestFlushFinal(burst);
    if (bombs > 0) Explode(&P::_PlTrapBombDmg, bombs * battle.TrapDmgRate_Bomb);
    if (leeches > 0) Explode(&P::_PlTrapBombDmg, leeches * battle.TrapDmgRate_Reeche, {ILL::CONFUSE, 3});
    if (acids > 0) {
        // Earlier explosions may have filled the list already, so only records from here on belong
        // to the acid. They are matched to members by position: with before at 4, record 5 belongs
        // to who[1]. This needs Explode to add one record per member, in the order of who.
        const std::size_t before = shown._PlTrapBombDmg.size();
        // A rate of 20 gives 0.2, so weaken receives the factors 0.8 and 1.2. Warded members are
        // passed over.
        const float loss = static_cast<float>(battle.TrapAtkDefDownRate_AcidBomb) / 100;
        Explode(&P::_PlTrapBombDmg, acids * battle.TrapDmgRate_AcidBomb);
        for (std::size_t i = before; i < shown._PlTrapBombDmg.size(); ++i)
            if (!shown._PlTrapBombDmg[i].is_trap_invalid)
                computer.weaken(*who[i - before], 100, 3, false, 1 - loss, 1 + loss);
    }
}

// It rises and falls, and hurts when it is highest.
void GroundWords::Heat(bool gas) {
    constexpr int kCycle = 5, kPeak = 2;
    static constexpr int kLevels[kCycle] = {1, 2, 0, 2, 1};
    // Turn 7 gives phase 2 and hurts; turn 8 gives phase 3 and only sets the level to 2. The 0 in
    // the middle of kLevels is never stored, because the peak takes the other way and leaves the
    // level as it was.
    const int phase = setting.m_TurnNum % kCycle;
    if (phase != kPeak) return void(setting.m_StageTerrainHeatLevel = kLevels[phase]);
    for (const Ptr<PlayerParam>& m : who) {
        TargetDmg dmg(m->_frame);
        if (CheckAntiTerrainInvalid(*m)) {
            dmg.is_terrain_invalid = true;
        } else if (!gas) {
            // Heat takes HP but leaves at least 1, so it can't kill.
            dmg.hp_dmg =
                std::clamp(m->CalcHPRate(static_cast<float>(battle.TerrainDmgRate_Heat)), 0, std::max(m->_hp - 1, 0));
            m->SubHP(dmg.hp_dmg);
        } else if (m->IsArmorBreak()) {
            // Gas only wears armour, so a member whose armour is already broken has nothing to
            // lose and gets no record.
            continue;
        } else {
            // Leaves at least 1 durability, so gas alone doesn't break the armour.
            dmg.dur_dmg = std::clamp(m->CalcDURRate(static_cast<float>(battle.TerrainDmgRate_Gas)), 0,
                                     std::max(m->GetSumDUR() - 1, 0));
            m->SubDUR(dmg.dur_dmg);
        }
        shown._PlStageTerrain_HeatDamage.push_back(dmg);
    }
    (gas ? shown._IsStageTerrain_Gas : shown._IsStageTerrain_Heat) = seen = true;
}

}  // namespace zel
