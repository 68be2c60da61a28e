// What one small turn does, in turns.txt: first the turn itself, then how it ends when somebody or something on the
// board has one state more, when the great shadow has used one of its skills before, and against each kind of enemy.
// What changes the same stands in one line. Percentages are of what the plain turn leaves or takes.
#include "../../accepted.h"
#include "battle/boss/boss.h"
#include "battle/model/grid_map.h"
#include "battle/skill/effect.h"
#include "changes.h"
#include "data/defs/big_boss_skill.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/stage.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/agent_skills.h"

namespace zel {
namespace {

// Plays one scripted turn on a fixed board and compares its course and its outcome with an
// accepted text. Begin rebuilds the same battle, Play runs the agents' lines, the enemies' blows
// and the end of the turn, and Look reduces what is left to an Outcome. The plain turn is played
// first and kept in m_Plain; With then plays the turn again with one change and adds the
// differences to m_Table, which is written out last. Every replay needs its own Begin, because
// Look wipes health and other fields as it reads them.
class Turns : public Changes {
  protected:
    // Where the line leads: a boss whom nothing weakens, a thief who feels no ills, one who is hard to hit critically,
    // one who falls, and a shell for the great shadow. Another enemy stands aside.
    void Begin() {
        BeginAgain();
        // Play's lines rely on this layout: row 0 has four enemies between two attack panels, row
        // 1 three E and three R, row 2 begins with three H. Change one and the other must follow.
        Meet({"AXXXXA", "EEERRR", "HHHAAE", "RRHHAA", "EEHRRH", "XAEEHR"});
        for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) {
            pl->_is_poison = 0;
            pl->_critical = 100, pl->_eva = 0;
            pl->_hp_max = pl->_durability_max = 2000;
            // Half of the maximum leaves room both to lose and to regain, so that healing isn't
            // cut off at the top.
            pl->_hp = pl->_durability = 1000;
            for (BattleAttackParam& source : pl->_attack_params) source._attack = 500;
        }
        // m_Foe stays the plain pattern: the enemies get copies of it, and the special roles below
        // are written to those copies.
        EnemyParam& foe = m_Foe = {};
        foe._id = ENEMY_ID::NORMAL;
        foe._hp = foe._hp_max = 100'000;
        foe._atk = foe._atk_max = 100;
        // One turn left lets them strike in the turn that is played, while nine keep their skills
        // out of it. The trials of bosses lower the latter to 1 for the guardian.
        foe._atk_turn = foe._rest_atk_turn = 1;
        foe._skill_turn = foe._rest_skill_turn = 9;
        foe._exp = 10, foe._gold = 20, foe._score = 30;
        for (const Ptr<Enemy>& em : enemies.m_EmList) em->Param() = foe;
        Guardian()._id = ENEMY_ID::GURDIAN;
        enemies.m_BossList = {enemies.m_EmList[0]};
        enemies.m_EmList[1]->Param()._enemy_type = ENEMY_TYPE::STOLEN;
        Foe()._enemy_type = ENEMY_TYPE::SUPHIC;
        enemies.m_EmList[3]->Param()._hp = enemies.m_EmList[3]->Param()._hp_max = 1;
        At(0, 5).m_GunType = BTL_ICON_GUN_TYPE::QUAD_1234;

        setting.m_IsBigBossStage = true;
        EnemyParam shadow = foe;
        shadow._id = ENEMY_ID::ROC;
        shadow._hp = shadow._hp_max = 1'000'000;
        shadow._cnt_down = 9;
        shadow._big_boss_type_multi = {BIG_BOSS_TYPE::HUMAN};
        shadow._big_boss_anger_atk_rate = 2, shadow._big_boss_anger_def_rate = 0.5f;
        enemies.CreateBigBoss(shadow, true);
        setting.m_TurnNum = 2;  // some weather comes now
        // Totals start from zero, so what is read after the turn is what the turn brought.
        setting.m_Exp = setting.m_Gold = setting.m_Score = 0;
        computer.m_StageTerrain = {};
        computer.m_StageSpAttr = {};
        m_Flushed = 0;
    }
    EnemyParam& Guardian() { return enemies.m_EmList[0]->Param(); }
    EnemyParam& Foe() { return enemies.m_EmList[2]->Param(); }
    EnemyParam& Shadow() { return enemies.m_BigBoss->Param(); }

    // Each step draws its own chances.
    template <class Do>
    void Step(const Do& act) {
        // Seeding again for every step keeps a change in one step, which may draw more or fewer
        // numbers, from shifting the chances of the steps after it. Without this a small change
        // would seem to alter the whole turn.
        Random::Seed(11);
        act();
        // The list is swapped for an empty one as it is counted, so no panel is counted again by
        // the next step.
        m_Flushed += std::exchange(computer.m_FlushFinalList, Make<IconList>())->Count();
    }
    void Run(const std::vector<TurnEffect>& effects) {
        for (std::size_t i = 0; i < effects.size();) {
            bool seen = false;
            Step([&] { seen = !effects[i].run(SkillComputer(), effects[i].name).empty(); });
            // The index moves on here alone: NextEffect decides from what was seen which effect
            // follows, and must go forward for the loop to end.
            i = NextEffect(effects, i, seen);
        }
    }
    template <class Do>
    void Answer(const IconList& targets, const Do& act) {
        // Without targets the step is left out altogether, and nothing is flushed or computed.
        if (targets.empty()) return;
        computer.RequestFlush(targets);
        Step(act);
    }
    void Line(int row, int col, int length) {
        IconList line;
        for (int i = 0; i < length; ++i) line.push_back(Ref<BattleIcon>(&At(row, col + i)));
        computer.RequestFlush(line);
        Step([&] { computer.DoComputePl(); });
        // The pursuit is checked here only when the great shadow isn't struck directly.
        // HasBigBossPursuit is asked after either branch.
        if (boss.CheckBigBossPlAttack())
            Step([&] { boss.DoComputeBigBossPl(); });
        else
            boss.CheckBigBossPlPursue();
        if (boss.HasBigBossPursuit()) Step([&] { boss.DoComputeBigBossPlPursue(); });
        if (boss.m_IsBigBossCounter) {
            computer.PfParam().ClearEmParam();
            Step([&] { boss.DoComputeBigBossEnemyReflect(); });
        }
        Step([&] { computer.DoComputeTraceAfter(); });
        // Targets are fetched as each call is reached, so those of the second pursuit are looked
        // up after the first has been carried out.
        Answer(computer.GetTargetBySkillPursueIconList(), [&] { computer.DoComputeSkillPursue(); });
        Answer(computer.GetTargetByPursueIconList(), [&] { computer.DoComputePursue(); });
        Run(kUnderEnemies), Run(kAfterTrace);
        enemies.CheckEmSleepHealAll();
        Run(kGauges);
    }
    template <class Do>
    void Blows(const Do& act) {
        computer.PfParam().ClearEmParam();
        Step(act);
        // A copy, because the reflections computed in the loop work on the same computer and could
        // change its list while it is walked. The key of each entry is the agent's index among the
        // members.
        const auto struck = computer.m_TargetByReflectionList;
        for (const auto& each : struck)
            Answer(each.second, [&] { computer.DoComputeReflection(setting.m_MemberPlParams[each.first]); });
        Answer(computer.m_TargetByRoomList, [&] { computer.DoComputeReflectionRoom(); });
    }
    void EnemiesStrike() {
        enemies.SubRestTurnAll();
        enemies.MakeAtkEnemyList();
        Blows([&] { computer.DoComputeEmAtkTag(); });
        // The mode is put aside for the second round of blows alone and must be back before
        // anything later reads it.
        const BATTLE_MODE together = std::exchange(setting.m_BattleMode, {});
        Blows([&] { computer.DoComputeEmAtk(); });  // as if the first were alone
        setting.m_BattleMode = together;
        // Turns are restored after both rounds, as both belong to the one list of attackers made
        // above.
        enemies.RestoreEmAtkTurnAll();
        // Walks a copy for the same reason as in Blows, and asks right before each act whether
        // that enemy can still do it.
        for (const Ptr<Enemy>& em : EnemyList(enemies.m_DoBossExt1List))
            if (computer.IsAbleActBossExt1(em)) Step([&] { computer.DoComputeBossExt1(em); });
        enemies.RestoreEmSkillTurnAll();
        // What follows concerns the great shadow alone, so leaving here skips nothing of the other
        // enemies.
        if (enemies.m_BigBoss->IsConditionStop()) return;
        Step([&] { boss.DoComputeEmAtkBigBoss(); });
        Step([&] { boss.DoComputeEmAtkSubBigBoss(); });
        if (boss.HasBigBossReflection()) Step([&] { boss.DoComputeBigBossPlReflection(); });
    }
    void End() {
        if (computer.IsAbleEmAutoHeal()) Step([&] { computer.DoComputeEmAutoHeal(); });
        Run(kEnemiesDone), Run(kOrders), Run(kCats), Run(kUnderEnemies);
        // Stays set until the effects of kTurnEnd have run. The turn number rises after the
        // enemies' effects and before the agents' turn ends, so whatever counts turns from here on
        // sees the new number.
        computer.m_IsTurnEnding = true;
        ++setting.m_TurnNum;
        Step([&] { computer.DoComputePlTurnEnd(); });
        Step([&] { boss.DoComputeBigBossContinuousDmg(); });
        Step([&] { computer.DoComputeEmTurnEnd(); });
        Board().SubStatusRequireTurn();
        Run(kGauges), Run(kStandUp);
        boss.CheckBigBossStateChange(), boss.CheckBigBossSpStateChange();
        Run(kTurnEnd);
        computer.m_IsTurnEnding = false;
    }
    // seen(step): once it is over.
    template <class Seen>
    void Play(const Seen& seen) {
        // The callback comes after each part, not before, so a difference taken in it belongs to
        // the part just named.
        computer.CheckEnemyState();
        enemies.AddTurnAll();
        Line(0, 0, 6), seen("a line through enemies");
        Line(1, 0, 3), seen("a line of energy");
        Line(1, 3, 3), seen("a line of repairs");
        Line(2, 0, 3), seen("a line of herbs");
        EnemiesStrike(), seen("the enemies' blows");
        End(), seen("the end of the turn");
    }

    // How it ended. Health stands apart: most things change it.
    struct Outcome {
        // The four numbers of health stand in the order of kHealth, and Look binds them by
        // position; reorder all of them together.
        State state;
        std::array<int, 4> health{};
    };
    static constexpr const char* kHealth[] = {"agents' health", "agents' armour", "enemies lose", "the shadow loses"};
    // Reads and clears in one go. Health is added up and set to zero before Now() is taken, so it
    // doesn't fill the state with differences, and the ids and types that a trial may have set go
    // back to common values, so they aren't reported as results. Calling it twice after one turn
    // would give false sums.
    Outcome Look() {
        Outcome end;
        auto& [health, armour, lost, shadow] = end.health;
        for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) {
            health += std::exchange(pl->_hp, 0) + std::exchange(pl->_d_hp, 0);
            armour += std::exchange(pl->_durability, 0) + std::exchange(pl->_d_durability, 0);
        }
        shadow = Shadow()._hp_max - std::exchange(Shadow()._hp, 0);
        setting.m_PlParam->_agent_id = AGENT_ID{1};
        Shadow()._id = ENEMY_ID::ROC;
        Shadow()._turn = Shadow()._big_boss_state_num = 0;
        Shadow()._big_boss_state = {};
        Shadow()._big_boss_sp_states.clear();
        for (const Ptr<Enemy>& em : enemies.m_EmList) {
            EnemyParam& param = em->Param();
            lost += param._hp_max - std::exchange(param._hp, 0);
            param._id = ENEMY_ID::NORMAL, param._enemy_type = ENEMY_TYPE::NORMAL;
            param._turn = param._rest_skill_turn = param._trap_apply = 0;
        }
        end.state = Now();
        std::erase_if(end.state.counts, [](const auto& count) {
            return count.first.starts_with("pl") || count.first == "enemies";  // told by others
        });
        // Added after the snapshot, since these totals are kept outside the records.
        end.state.counts["flushed"] = m_Flushed;
        end.state.counts["gold"] = setting.m_Gold;
        return end;
    }

    // Plays a turn with that change, and notes what comes out differently. `ends` tells whether the turn undoes it.
    bool With(
        const std::string& what, const std::string& name, const std::function<void()>& change,
        const std::function<bool()>& ends = [] { return false; }) {
        Begin();
        // Asked between the change and the turn, the same moment at which m_PlainWorth was taken;
        // later the turn itself would have altered the worth.
        change();
        // What states of agents make of blows is told by states.txt.
        const bool is_told = what == "agent" && Worth() != m_PlainWorth;
        Play([](const char*) {});
        // Must come before Look: for states, ends() reads what is left of the field and clears it
        // too, so the field itself doesn't turn up among the differences.
        const bool is_over = ends();
        Outcome now = Look();
        // "FOO BAR" is cut to "FOO", so a panel with a subtype is left out of the counts under the
        // name of its effect.
        const std::string own = name.substr(0, name.find(' '));
        std::erase_if(now.state.counts, [&](const auto& count) {  // it is no news of itself
            return count.first == own || count.first.ends_with(" " + own);
        });
        std::string changes = Difference(m_Plain.state, now.state);
        // An agent's state that alters the worth of blows skips these percentages. Otherwise 4000
        // against 5000 in the plain turn gives 80%, and anything that rounds to 100 is left out.
        // The plain numbers are divisors, so Begin must let every one of them come out above zero.
        for (std::size_t i = 0; i < now.health.size() && !is_told; ++i)
            if (const auto percent = std::lround(100.0 * now.health[i] / m_Plain.health[i]); percent != 100)
                changes += fmt::format(" {} {}%;", kHealth[i], percent);
        // That an agent's state ends is told only beside another change; for all others it is news
        // enough for a row.
        if (is_over && (!changes.empty() || what != "agent")) changes = " ends;" + changes;
        if (changes.empty()) return false;
        // Rows are joined when kind and changes agree word for word: two enemy states with the
        // same outcome become "enemy A, B". The kind is part of the match, so an agent's state
        // isn't put in with an enemy's.
        const auto same = std::ranges::find_if(
            m_Table, [&](const auto& row) { return row.second == changes && row.first.starts_with(what + " "); });
        if (same == m_Table.end())
            m_Table.emplace_back(what + " " + name, changes);
        else
            same->first += ", " + name;
        return true;
    }
    // … with each flag and each number of turns that a record can have.
    template <class Record>
    void WithEachState(const char* whose, const std::function<Record&()>& of) {
        Begin();
        // This copy serves to find out which fields are zero at the start. Those that Begin fills,
        // such as health, are passed over, because 2 would be no added state there.
        Record fresh = of();
        for (const TypeInfo::Key& key : Record::StaticType().keys) {
            const bool flag = key.ops == &OpsOf<bool>();
            if ((!flag && key.ops != &OpsOf<int>()) || key.name == "_frame") continue;
            // Writes the field by its offset and returns the old value, so one helper can set,
            // test and clear. The casts hold because fields other than bool and int were skipped
            // above.
            const auto put = [&](Record& record, int value) {
                void* const at = reinterpret_cast<std::byte*>(&record) + key.offset;
                return flag ? std::exchange(*static_cast<bool*>(at), value > 0)
                            : std::exchange(*static_cast<int*>(at), value);
            };
            // The number is set to 2, so one that merely counts down by one still stands at 1
            // after the turn and isn't told as ended. The record is fetched through of() each
            // time, since With builds the battle anew.
            if (put(fresh, 0) == 0)
                With(
                    whose, std::string(key.name), [&] { put(of(), 2); }, [&] { return put(of(), 0) == 0; });
        }
    }
    template <class Kind>
    void WithEach(const char* what, Kind last, const std::function<void(Kind)>& put) {
        // Begins at 1, as 0 is the plain case, and stops before last: BIG_BOSS_STATE{3} tries 1
        // and 2.
        for (int i = 1; i < static_cast<int>(last); ++i) With(what, EnumText(Kind{i}), [&] { put(Kind{i}); });
    }
    std::array<float, 12> Worth() {
        return WorthOf(*setting.m_PlParam, {&At(0, 0), &At(0, 1), &At(0, 5)}, *enemies.m_EmList[2]);
    }

    // Both references are bound once per fixture, so they rely on BeginAgain keeping these objects
    // in place.
    EnemyManager& enemies = *Battle().m_EnemyManager;
    BattleBossComputer& boss = BossComputer();
    EnemyParam m_Foe;  // as they all are
    Outcome m_Plain;
    std::array<float, 12> m_PlainWorth{};
    std::vector<std::pair<std::string, std::string>> m_Table;  // who, and what they change
    int m_Flushed = 0;
};

TEST_F(Turns, AreThoseThatWereAccepted) {
    const DistinctParams params;
    std::string text;
    Begin();
    // Taken before the plain turn, as With does after its change, so the two can be compared.
    m_PlainWorth = Worth();
    State before = Now();
    Play([&](const char* step) {
        State now = Now();
        now.counts.insert({{"exp", setting.m_Exp}, {"gold", setting.m_Gold}, {"score", setting.m_Score}});
        text += fmt::format("{}:{}\n", step, Difference(before, now));
        before = now;
    });
    // Everything With reports is measured against this, so it has to be set before the first trial
    // below.
    m_Plain = Look();

    WithEachState<PlayerParam>("agent", [&]() -> PlayerParam& { return *setting.m_PlParam; });
    WithEachState<EnemyParam>("enemy", [&]() -> EnemyParam& { return Foe(); });
    WithEachState<EnemyParam>("shadow", [&]() -> EnemyParam& { return Shadow(); });
    WithEach<ENEMY_TYPE>("enemy", ENEMY_TYPE::MAX_NUM, [&](ENEMY_TYPE type) { Foe()._enemy_type = type; });
    for (int i = 1; i < static_cast<int>(ENEMY_ID::MAX_NUM); ++i) {
        const ENEMY_ID id{i};
        // An id is tried in the role it fits, the shadow's or the guardian's; ids that are neither
        // are passed over.
        if (EnemyDef::IsBigBoss(id))
            With("shadow", EnumText(id), [&] { Shadow()._id = id; });
        else if (EnemyDef::IsBoss(id))
            With("boss", EnumText(id), [&] { Guardian()._id = id, Guardian()._rest_skill_turn = 1; });
    }
    WithEach<BIG_BOSS_STATE>("shadow", BIG_BOSS_STATE{3},
                             [&](BIG_BOSS_STATE state) { Shadow()._big_boss_state = state; });
    WithEach<BIG_BOSS_SP_STATE>("shadow of an agent, weakened to", BIG_BOSS_SP_STATE{25}, [&](BIG_BOSS_SP_STATE state) {
        Shadow()._id = ENEMY_ID::RAPTURE_1;
        Shadow()._big_boss_sp_states = {state};
    });
    // The skill is used before the turn begins, then its id is cleared. Enemies that it adds at
    // the end of the list get the plain pattern, so they differ from the rest by their presence
    // and not by strength.
    WithEach<BIG_BOSS_SKILL_ID>("shadow's skill", BIG_BOSS_SKILL_ID::MAX_NUM, [&](BIG_BOSS_SKILL_ID skill) {
        const std::size_t were = enemies.m_EmList.size();
        Shadow()._big_boss_skill_id = skill;
        Step([&] { boss.DocomputBigBossSkill(); });
        Shadow()._big_boss_skill_id = {};
        for (std::size_t i = were; i < enemies.m_EmList.size(); ++i) enemies.m_EmList[i]->Param() = m_Foe;
    });
    for (int i = 1; i < static_cast<int>(BTL_ICON_EFFECT::MAX_NUM); ++i) {
        const BTL_ICON_EFFECT effect{i};
        int owner = NimbrelDef::MAX_AVAILABLE_AGENT_NUM;  // some work for one agent only
        // Searches downwards for an agent whose gun or sword fits the effect; if nobody does, it
        // ends at agent 1.
        while (owner > 1 && !AgentDef::IsGunTypeMatchAgent(effect, AGENT_ID{owner}) &&
               !AgentDef::IsSwordTypeAgent(effect, AGENT_ID{owner}))
            --owner;
        for (int type = 0; type < static_cast<int>(BTL_ICON_EFFECT_SUB_TYPE::MAX_NUM); ++type) {
            const BTL_ICON_EFFECT_SUB_TYPE sub{type};
            const bool acts = With("panel", EnumText(effect) + (type > 0 ? " " + EnumText(sub) : ""), [&] {
                setting.m_PlParam->_agent_id = AGENT_ID{owner};
                // These are the first panels of Play's four lines, so the effect is met once in
                // every line.
                for (BattleIcon* icon : {&At(0, 0), &At(1, 0), &At(1, 3), &At(2, 0)})
                    icon->m_Effect = effect, icon->m_SubEffect = sub;
            });
            // Type 0 is tried without a subtype. If that already changes something, the subtypes
            // are skipped; if not, each is tried in turn.
            if (acts && type == 0) break;  // it has no types
        }
    }
    WithEach<BTL_ICON_STATUS>("trap", BTL_ICON_STATUS::MAX_NUM, [&](BTL_ICON_STATUS trap) {
        At(0, 0).ApplyStatus(trap, false);
        At(0, 0).m_StatusDurability = 1;
    });
    WithEach<BTL_MAP_STATUS>("ground", BTL_MAP_STATUS::MAX_NUM, [&](BTL_MAP_STATUS status) {
        for (int col = 0; col < 4; ++col) At(0, col).MapInfo().m_Status = status;
    });
    WithEach<BTL_MAP_RECT_STATUS>("square", BTL_MAP_RECT_STATUS::MAX_NUM, [&](BTL_MAP_RECT_STATUS status) {
        Battle().m_GridMap->SetRectChange(0, 0, 1, 1, status, 9);
    });
    // Begin clears both weather and attribute, so neither carries over into the next trial.
    WithEach<STAGE_TERRAIN>("weather", STAGE_TERRAIN::MAX_NUM,
                            [&](STAGE_TERRAIN terrain) { computer.m_StageTerrain = terrain; });
    WithEach<SP_ATTR>("attribute", SP_ATTR::MAX_NUM, [&](SP_ATTR attribute) { computer.m_StageSpAttr = attribute; });

    // Rows keep the order in which they were first found, so moving the trials above changes the
    // accepted text even if no outcome does.
    for (const auto& [who, changes] : m_Table) text += who + ":" + changes + "\n";
    ExpectAccepted("tests/battle/skill/turns.txt", text);
}

}  // namespace
}  // namespace zel
