// What every agent is worth on a plain board, in agents.txt: with the arms that were made for it, as they come and with
// each better grade of its gun, at first and once it has used all its skills twice. Whoever can't be hit, always
// strikes critically or has skills that do nothing shows here.
#include "../../accepted.h"
#include "../compute/fight.h"
#include "battle/agent/attack.h"
#include "battle/agent/checks.h"
#include "battle/agent/defence.h"
#include "battle/model/enemy.h"
#include "battle/skill/effect.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/player/arms.h"
#include "data/player/arms_skill.h"

namespace zel {
namespace {

constexpr int kFirstWithGrades = 99;  // the others' own guns don't refine what they can do

// Each agent goes the same way: Dressed builds it, WorthOf reads its figures from a copy, and Harm
// plays one skill on a newly laid board. Harm leaves the player as the skill left it, so two
// rounds of skills add up.
class AgentsTest : public FightTest {
  protected:
    static constexpr std::array<std::string_view, 6> kBoard = {"AAEERR", "HHAAEE", "RRHHAX",
                                                               "XEERRH", "HAAEER", "RRHHAX"};

    static Ptr<PlayerParam> Dressed(int id, int gun_level) {
        AgentUnlockParam agent;
        agent._agent_id = AGENT_ID{id};
        agent.SetStatus(1, true);
        agent.SetStatus(80, false);
        const auto chest = std::make_shared<ArmsInventoryList>();
        for (const auto& [kind, item] : {std::pair(ARMS_KIND::GUN, 1), std::pair(ARMS_KIND::ARMOR, 2),
                                         std::pair(ARMS_KIND::TANK, 3), std::pair(ARMS_KIND::RING, 4)}) {
            // The item numbers follow from the agent: 7 gets gun 20071, armour 20072, tank 20073
            // and ring 20074.
            EXPECT_TRUE(chest->AddItem(20000 + 10 * id + item, 1, false));
            ArmsInventory& arms = *chest->GetLast();
            // The ring goes in as an accessory and leaves the loop here, so gun_level doesn't
            // touch it; armour and tank take that level just like the gun.
            if (kind == ARMS_KIND::RING) {
                agent._equip.SetAccEquip(0, arms, agent._agent_id);
                continue;
            }
            while (arms.GetMaxLevel() < gun_level && !arms.IsMaxGrow()) ++arms._grow;
            // Comes after the growth above, which goes only as far as gun_level needs, or stops
            // where the item can't grow.
            arms.SetStatus(gun_level);
            agent._equip.SetArmsEquip(kind, 0, arms, agent._agent_id, 0);
        }
        agent._equip.m_Others = chest;
        const Ptr<PlayerParam> pl = Make<PlayerParam>();
        Init(*pl, Params::Battle()->PlInitialParam);
        SetAgentParam(*pl, agent, false);
        ApplyFixParam(*pl);
        return pl;
    }

    struct Worth {
        int attacks = 0, evades = 0, critical = 0, shrugs = 0;  // the last three in percent
        bool operator==(const Worth&) const = default;
    };
    static Worth WorthOf(PlayerParam pl) {
        pl._is_protection = pl._is_god_breaker_mode = pl._is_senshounokan =
            0;  // these are meant to keep off everything
        // The casts cut off fractions: 59.9 becomes 59 and still passes a limit of 60.
        Worth worth{.attacks = GetAttackCount(pl, 0),
                    .evades = static_cast<int>(GetEva(pl)),
                    .critical = static_cast<int>(GetCritical(pl))};
        // Each try gets a new copy, so none feels what the one before used up. Halving the count
        // gives whole percent: 59 of 200 make 29, while 60 make 30 and break the limit.
        for (int i = 0; i < 200; ++i) {
            PlayerParam now = pl;
            worth.shrugs += CheckProtect(now, true);
        }
        worth.shrugs /= 2;
        return worth;
    }

    // Takes hp before and after: three enemies of 1,000,000 hit for 500 each give 3,000,000 -
    // 2,998,500 = 1500. A skill that can't be used now returns 0, the same as one that hurts
    // nobody.
    int Harm(SKILL_ID skill) {
        Meet(kBoard);
        int hp = 0;
        for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList) {
            em->Param()._hp = em->Param()._hp_max = 1'000'000;
            hp += em->Param()._hp;
        }
        if (computer.IsAbleInvokeSkill(setting.m_PlParam, skill) != BTL_SKILL_ABLE::INVOKE_OK) return 0;
        computer.InvokePlSkill(setting.m_PlParam, skill);
        computer.DoComputePlSkill(0);
        for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList) hp -= em->Param()._hp;
        return hp;
    }
};

TEST_F(AgentsTest, KeepTheirMeasure) {
    std::string table;
    for (int id = 1; id <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++id)
        for (int grade = 0; grade <= (id < kFirstWithGrades ? 0 : 3); ++grade) {
            setting = {};
            // Grades 0 to 3 mean levels 20, 40, 60 and 80.
            Begin(10, {Dressed(id, grade == 0 ? 20 : 20 + 20 * grade)});
            // Seeded by the agent's number, so a change to one agent doesn't shift the random
            // numbers of the others.
            Random::Seed(id);
            Meet(kBoard);
            for (const TurnEffect& effect : kAtStart) effect.run(SkillComputer(), effect.name);
            PlayerParam& pl = *setting.m_PlParam;
            const std::string who = fmt::format("agent {}, grade {}", id, grade);
            const Worth first = WorthOf(pl);
            const PlayerParam fresh = pl;
            // The yardstick for the agent's own skills; putting fresh back below undoes what
            // MISSILE changed in the player.
            const int missile = Harm(SKILL_ID::MISSILE);

            std::string strikes;
            Worth last = first;
            pl = fresh;
            for (int round = 0; round < 2; ++round)
                for (const int slot : pl._skills) {
                    if (slot < 1) continue;
                    // A skill that offers a choice is replaced by all its choices; any other
                    // stands for itself.
                    const List<SKILL_ID> subs = SkillDef::IsSelectSubSkill(SKILL_ID{slot})
                                                    ? SkillDef::GetSubSkillList(SKILL_ID{slot})
                                                    : List<SKILL_ID>{SKILL_ID{slot}};
                    for (const SKILL_ID skill : subs) {
                        const int harm = Harm(skill);
                        if (harm > 0 && round == 0) strikes += fmt::format(" {} {}", EnumText(skill), harm);
                        // A skill that hurts at all must do a tenth of MISSILE: with 5000 there,
                        // 499 fails and 500 passes. Both rounds are checked, though only the first
                        // is written to the table.
                        EXPECT_TRUE(harm <= 0 || harm >= missile / 10)
                            << who << ": " << EnumText(skill) << " " << harm << ", MISSILE " << missile;
                    }
                }
            last = WorthOf(pl);
            for (const Worth& worth : {first, last}) {
                EXPECT_LE(worth.attacks, 5) << who;
                EXPECT_LT(worth.evades, 60) << who;
                EXPECT_LT(worth.critical, 90) << who;
                EXPECT_LT(worth.shrugs, 30) << who;
            }
            const auto tell = [](const Worth& worth) {
                return fmt::format("attacks {} evades {} critical {} shrugs off {}", worth.attacks, worth.evades,
                                   worth.critical, worth.shrugs);
            };
            table += fmt::format("{}: {}", who, tell(first));
            if (last != first) table += "; later " + tell(last);
            table += fmt::format("; MISSILE {}{}\n", missile, strikes);
        }
    ExpectAccepted("tests/battle/skill/agents.txt", table);
}

}  // namespace
}  // namespace zel
