// What a deed changes in a battle of three agents: a look at all records and panels before it, and one after it.
//
//   BeginAgain();     const State before = Now();     …     Difference(before, Now())
#pragma once

#include <numeric>

#include "../compute/fight.h"
#include "battle/agent/attack.h"
#include "battle/agent/defence.h"
#include "battle/compute/damage.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/panel.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/skill.h"
#include "engine/record/codec.h"
#include "engine/record/json.h"

namespace zel {

// Gives every parameter a value of its own while it lives, so that it shows when a rule reads another's: the rates,
// and the turns if they are asked for.
class DistinctParams {
  public:
    explicit DistinctParams(bool turns_too = false)
        : m_Turn(turns_too ? 20 : 0),
          m_Battle(own(Params::s_Battle)),
          m_Skill(own(Params::s_Skill)),
          m_Skill2(own(Params::s_Skill2)) {}
    ~DistinctParams() { Params::s_Battle = m_Battle, Params::s_Skill = m_Skill, Params::s_Skill2 = m_Skill2; }

  private:
    template <class Record>
    Ptr<const Record> own(Ptr<const Record>& shipped) {
        const Ptr<Record> own = Make<Record>(*shipped);
        for (const TypeInfo::Key& key : Record::StaticType().keys) {
            const unsigned name = std::accumulate(key.name.begin(), key.name.end(), 0u, [](unsigned sum, char letter) {
                return sum * 31 + unsigned(letter);
            });
            const float by = 0.5f + static_cast<float>(name % 997) / 1000;
            void* const value = reinterpret_cast<std::byte*>(own.get()) + key.offset;
            if (key.ops == &OpsOf<float>()) *static_cast<float*>(value) *= by;
            if (key.ops == &OpsOf<List<float>>())
                for (float& rate : *static_cast<List<float>*>(value)) rate *= by;
            if (key.ops == &OpsOf<int>() && m_Turn > 0 && key.name.find("Turn") != key.name.npos)
                *static_cast<int*>(value) = m_Turn += 3;  // nobody takes one for another less one turn
        }
        return std::exchange(shipped, own);
    }
    int m_Turn;  // the last one given; 0: they stay
    const Ptr<const BattleCmnParam> m_Battle;
    const Ptr<const AgentSkillParams> m_Skill;
    const Ptr<const AgentSkillParams2> m_Skill2;
};

class Changes : public FightTest {
  protected:
    // A record as it was.
    struct Copy {
        const TypeInfo* type = nullptr;
        std::shared_ptr<const void> record;
        template <class T>
        static Copy Of(const T& record) {
            return {&T::StaticType(), std::make_shared<const T>(record)};
        }
    };
    struct State {
        std::map<std::string, Copy> records;  // agents and enemies
        std::map<std::string, int> counts;    // of panels and the like
    };

    Changes() {
        setting.m_IsDropNone = true;  // what is found is drawn by chance, and chances in a row depend on each other
        Begin(5, {Agent(1, 20), Agent(2, 20), Agent(3, 20)});
        for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) {
            pl->_hp = pl->_hp_max / 2, pl->_durability = pl->_durability_max / 2;
            pl->_is_poison = 3;
            pl->_energy_num = 1;
            pl->_skill_rest_turns.assign(pl->_skill_rest_turns.size(), 5);
            m_Fresh.push_back(*pl);
        }
    }
    // Enemies who live long, an agent who has been hurt, and a bit of everything on the board.
    void BeginAgain() {
        for (std::size_t i = 0; i < m_Fresh.size(); ++i) *setting.m_SetPlParams[i] = m_Fresh[i];
        Battle().SetUp();
        Battle().SetPlayerParam();
        Random::Seed(3);
        Meet({"AAEERR", "HHAAEE", "RRHHAX", "XEERRH", "HAAEER", "RRHHAX"});
        for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList) em->Param()._hp = em->Param()._hp_max = 100'000;
        At(0, 1).m_Effect = BTL_ICON_EFFECT::HALF;
        At(0, 4).ApplyStatus(BTL_ICON_STATUS::ICE, false);
        At(0, 4).m_StatusDurability = 2;
        At(5, 2).ApplyStatus(BTL_ICON_STATUS::BOMB, false);
        At(5, 2).m_StatusDurability = 3;
        computer.RequestFlush({});
        computer.m_TargetBySkillPursueList.clear();
        computer.m_IsSkillAfterTurnSkip = false;
    }

    // What some skills live on: stocks, levels, hunger, and company of their own camps.
    void Provide() {
        PlayerParam& pl = *setting.m_SetPlParams[0];
        for (int PlayerParam::*stock :
             {&PlayerParam::_is_explosive, &PlayerParam::_is_explosive_2, &PlayerParam::_steel_shell_max,
              &PlayerParam::_is_jagan, &PlayerParam::_is_shinrabanshou, &PlayerParam::_is_aglitter_step,
              &PlayerParam::_is_saeba_step})
            pl.*stock = 3;
        pl._stomach = 10;
        setting.m_SetPlParams[1]->_agent_id = AGENT_ID{16}, setting.m_SetPlParams[2]->_agent_id = AGENT_ID{15};
    }

    // What an agent's blows are worth, and how it takes those of others.
    static constexpr int kAttack = 10'000;
    static std::array<float, 12> WorthOf(const PlayerParam& pl, const IconList& line, const Enemy& foe) {
        const List<BIG_BOSS_TYPE> big_types{BIG_BOSS_TYPE::HUMAN, BIG_BOSS_TYPE::BIRD,   BIG_BOSS_TYPE::REPTILES,
                                            BIG_BOSS_TYPE::MECHA, BIG_BOSS_TYPE::ZOMBIE, BIG_BOSS_TYPE::GOD};
        const TraceAttackRates rates = GetTraceAttackRates(pl, line);
        return {rates.base,
                rates.arms,
                static_cast<float>(GetAtk(pl, pl._attack_params[0], true)) / kAttack,
                static_cast<float>(GetAtk(pl, pl._attack_params[1], true)) / kAttack,
                GetCritical(pl),
                GetCriticalDmg(pl),
                GetAdvBigBossAtkRate(pl, big_types),
                GetDefMulRate(pl, AGENT_TYPE::ATTACK, &foe),
                GetAttrDefMulRate(pl, SP_ATTR::ATTR_1, AGENT_TYPE::ATTACK),
                GetArmorDmgCutRate(pl, false, AGENT_TYPE::ATTACK, foe.Param().BigBossTypeMulti()),
                GetEva(pl),
                static_cast<float>(GetHostilityRate(pl))};
    }

    State Now() {
        State now;
        const EnemyList& foes = Battle().m_EnemyManager->m_EmList;
        for (std::size_t i = 0; i < setting.m_SetPlParams.size(); ++i) {
            const PlayerParam& pl = *setting.m_SetPlParams[i];
            now.records[fmt::format("pl{}", i)] = Copy::Of(pl);
            // What it is worth, in thousandths.
            const TraceAttackRates rates = GetTraceAttackRates(pl, {});
            const auto tell = [&](const char* what, float rate) {
                now.counts[fmt::format("pl{} {}", i, what)] = static_cast<int>(std::lround(rate * 1000));
            };
            tell("strikes", rates.base);
            tell("shoots", rates.arms);
            if (!foes.empty()) tell("takes", GetDefMulRate(pl, AGENT_TYPE::ATTACK, foes[0].get()));
        }
        for (std::size_t i = 0; i < foes.size() && i < 3; ++i)
            now.records[fmt::format("em{}", i)] = Copy::Of(foes[i]->Param());
        now.counts["enemies"] = foes.Count();
        if (const Ptr<Enemy>& big = Battle().m_EnemyManager->m_BigBoss) now.records["big"] = Copy::Of(big->Param());
        // How many panels become what matters more than which.
        for (const Ref<BattleIcon>& icon : Board().GetIconList()) {
            ++now.counts[EnumText(icon->m_Kind)];
            if (icon->m_Effect != BTL_ICON_EFFECT::NORMAL) ++now.counts[EnumText(icon->m_Effect)];
            if (icon->IsTypeAttack()) ++now.counts["shell " + EnumText(icon->m_GunType)];
            if (icon->IsTrapStatus()) ++now.counts["with " + EnumText(icon->m_Status)];
            if (icon->m_IsDoping) ++now.counts["doped " + EnumText(icon->m_DopingType)];
            if (icon->IsMapObject()) ++now.counts["on " + EnumText(icon->MapStatus())];
            if (icon->MapInfo().HasSurvive()) ++now.counts["left " + EnumText(icon->MapInfo().m_SurviveType)];
        }
        now.counts["flushed"] = computer.m_FlushFinalList->Count();
        now.counts["pursued"] = computer.m_TargetBySkillPursueList.Count();
        now.counts["turn lost"] = computer.m_IsSkillAfterTurnSkip;
        now.counts["boss called"] = setting.m_IsShout;
        return now;
    }

    // tell(field, was, is): each field that differs, as JSON. Of what wasn't there, all do.
    template <class Tell>
    static void Compare(const Copy& before, const Copy& after, const Tell& tell) {
        const auto text = [](const TypeInfo::Key& key, const void* value) {
            JsonWriter out;
            key.ops->write(out, value);
            return out.Take();
        };
        for (const TypeInfo::Key& key : after.type->keys) {
            const auto in = [&](const Copy& copy) {
                return static_cast<const std::byte*>(copy.record.get()) + key.offset;
            };
            if (key.name == "_perform_result" || key.name.ends_with("_before")) continue;
            const std::string was = before.record ? text(key, in(before)) : "", is = text(key, in(after));
            constexpr std::size_t kTold = 60;
            if (was != is) tell(key.name, was.substr(0, kTold), is.substr(0, kTold));
        }
    }

    // Whether anything has changed but what the agent itself has less of.
    static bool Gains(State before, State after) {
        for (const auto& [name, count] : before.counts) after.counts.try_emplace(name, 0);
        for (const auto& [name, count] : after.counts)
            if (before.counts[name] != count) return true;
        bool gains = false;
        for (const auto& [whose, now] : after.records)
            Compare(before.records[whose], now, [&](std::string_view, const std::string& was, const std::string& is) {
                gains |= whose != "pl0" || std::atof(is.c_str()) >= std::atof(was.c_str());
            });
        return gains;
    }

    static std::string Difference(State before, State after) {
        std::map<std::string, std::string> changes;  // and whose they are: those who change alike stand together
        for (const auto& [whose, now] : after.records)
            Compare(before.records[whose], now,
                    [&](std::string_view field, const std::string& was, const std::string& is) {
                        if (field == "_en_seq_id") return;
                        std::string& members = changes[fmt::format("{} {}>{}", field, was, is)];
                        members += (members.empty() ? "" : "+") + whose;
                    });
        std::string text;
        for (const auto& [what, whose] : changes) text += fmt::format(" {} {};", whose, what);
        for (const auto& [name, count] : before.counts) after.counts.try_emplace(name, 0);
        for (const auto& [name, count] : after.counts)
            if (before.counts[name] != count) text += fmt::format(" {} {}>{};", name, before.counts[name], count);
        return text;
    }

  private:
    List<PlayerParam> m_Fresh;
};

}  // namespace zel
