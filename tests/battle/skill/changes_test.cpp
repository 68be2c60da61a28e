// What every skill changes on one and the same board, and when it can be used, line by line in skills.txt. And what
// each state of an agent makes of its blows and of those that it takes, and how it ends, in states.txt.
#include "changes.h"
#include <numeric>
#include "../../accepted.h"
#include "../../camps.h"
#include "app/frame/state_machine.h"
#include "battle/agent/terms.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/records/player_param.h"
#include "battle/skill/row.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/panel.h"
#include "data/defs/skill_def.h"
#include "data/player/agent_info.h"
#include "data/player/arms_skill.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

// For the agent itself, and for a friend of each camp.
TEST_F(Changes, OfStatesAreThoseThatWereAccepted) {
    // Stands before the first worth is taken, as the worths are compared with each other, and
    // gives the shared parameters back when the test ends. Turn lengths aren't asked for and stay.
    const DistinctParams params;
    BeginAgain();
    Enemy& foe = *Battle().m_EnemyManager->m_EmList[0];
    // Three attack panels, the second with the HALF that BeginAgain() lays there. They count for
    // strikes and shoots only.
    const IconList line{&At(0, 0), &At(0, 1), &At(1, 2)};
    // In the order in which WorthOf() fills its array; only the index ties a word to its value.
    constexpr const char* kWorth[] = {"strikes",
                                      "shoots",
                                      "attack",
                                      "guns",
                                      "critical",
                                      "critical damage",
                                      "big bosses",
                                      "takes",
                                      "takes of attributes",
                                      "armour takes off",
                                      "evades",
                                      "draws"};

    List<Ptr<PlayerParam>>& party = setting.m_MemberPlParams;
    const Ptr<PlayerParam> leader = party[0];
    party = {leader};
    List<std::string> names{" self"};
    for (int camp = 1; camp < static_cast<int>(AGENT_CAMP::MAX_NUM); ++camp) {
        // Copied before any state is set, so friends differ from the leader by their agent alone.
        // names[i] belongs to party[i].
        party.push_back(Make<PlayerParam>(*leader));
        party.back()->_agent_id = AgentsOf(AGENT_CAMP{camp}).at(0);
        names.push_back(" " + EnumText(AGENT_CAMP{camp}));
    }
    const std::string friends = std::accumulate(names.begin() + 1, names.end(), std::string());
    for (const Ptr<PlayerParam>& pl : party) {
        pl->_big_boss_adv_type.assign(pl->_big_boss_adv_type.size(), true);
        // With kAttack as their attack, the columns attack and guns are plain factors: 15'000 is
        // written as 1.5.
        for (BattleAttackParam& source : pl->_attack_params) source._attack = kAttack;
    }
    // whose is a chain of names in party order, so that it can be compared as a whole. A mere part
    // of the friends stays a list of camps.
    const auto who = [&](const std::string& whose) {
        if (whose == names[0]) return std::string();
        return whose == friends ? " friends" : whose == names[0] + friends ? " everybody" : whose;
    };
    const auto all = [&] {
        std::vector<std::array<float, 12>> worths;
        for (const Ptr<PlayerParam>& pl : party) worths.push_back(WorthOf(*pl, line, foe));
        return worths;
    };

    const auto before = all();
    std::map<std::string, std::string> table;
    // One state at a time: what is off on the leader becomes true or 2, the whole party is
    // measured, and it goes off again. What is on already is passed over, since putting 0 back
    // would move the leader away from the values in before.
    for (const TypeInfo::Key& key : PlayerParam::StaticType().keys) {
        void* const value = reinterpret_cast<std::byte*>(leader.get()) + key.offset;
        const bool flag = key.ops == &OpsOf<bool>();
        if (!flag && key.ops != &OpsOf<int>()) continue;
        if (flag ? *static_cast<bool*>(value) : *static_cast<int*>(value) != 0) continue;
        flag ? void(*static_cast<bool*>(value) = true) : void(*static_cast<int*>(value) = 2);
        const auto after = all();
        flag ? void(*static_cast<bool*>(value) = false) : void(*static_cast<int*>(value) = 0);

        // If strikes goes from 1 to 1.5 for the whole party, the key is "strikes 1>1.5", the names
        // add up in party order, and the line gets " everybody strikes 1>1.5;". Values are
        // compared exactly but written with four digits, so a tiny change can show one number
        // twice.
        std::map<std::string, std::string> changes;  // and whose they are
        for (std::size_t i = 0; i < party.size(); ++i)
            for (std::size_t what = 0; what < std::size(kWorth); ++what)
                if (after[i][what] != before[i][what])
                    changes[fmt::format("{} {:.4g}>{:.4g}", kWorth[what], before[i][what], after[i][what])] += names[i];
        for (const auto& [change, whose] : changes)
            table[std::string(key.name)] += fmt::format("{} {};", who(whose), change);

        // One that holds for two turns is gone after them; some know one only, and some end with the armour.
        if (flag) continue;
        // One is tried if two hasn't run out within three turns. A state that counts down from 2
        // ends after 2; one that outlasts both tries gets no word about its end.
        for (const int holds : {2, 1}) {
            PlayerParam pl = *leader;
            int& left = *reinterpret_cast<int*>(reinterpret_cast<std::byte*>(&pl) + key.offset);
            pl._durability = 0;
            left = holds;
            int turns = 0;
            while (left > 0 && turns < 3) pl.TurnEndStatusDecrement(party, false), ++turns;
            if (left > 0) continue;
            table[std::string(key.name)] += fmt::format(" ends after {};", turns);
            break;
        }
    }
    std::string text;
    for (const auto& [state, changes] : table) text += state + ":" + changes + "\n";
    ExpectAccepted("tests/battle/skill/states.txt", text);
}

// A line tells when its skill can be used, and in brackets what players read when it can't, unless that is the usual
// "no such panel". "when ENEMY|BIG _is_stella>=1 once" needs an enemy or a big boss, and a star; done once, it must
// wait until its work is gone.
class Skills : public Changes {
  protected:
    struct Field {
        const TypeInfo::Key* key = nullptr;
        double value = 0;
        std::string Text(const char* sign) const { return key ? fmt::format(" {}{}{:g}", key->name, sign, value) : ""; }
    };
    struct Condition {
        Field holds, limit;      // a value that the agent needs, and one from which on it is refused
        std::string needs, any;  // each of these things, and one of those
        std::string words;
        bool once = false;  // until its work is undone
        std::string Text() const {
            const std::string usual = SkillDef::GetNotPossibleDescription(SKILL_ID::NONE, 0);
            std::string text = Names(needs, "+");
            // Alternatives are told when there are two or more and they aren't just what is needed
            // anyway. If each kind of panel will do by itself, the board makes no difference.
            if (any != needs && any.size() > 1 && !any.starts_with(kLetters)) text += Names(any, "|");
            text += holds.Text(">=") + limit.Text("<");
            text = (text.empty() ? "" : " when" + text) + (once ? " once" : "");
            return text.empty() ? "" : text + (words == usual ? "" : " (" + words + ")") + ";";
        }
    };

    // First, with all things there, it looks for the values that the agent must hold and may not
    // reach. Then it takes away one thing at a time to fill needs, and offers one at a time to
    // fill any. Ids without a row and parents get no entry.
    std::map<SKILL_ID, Condition> Conditions() {
        std::map<SKILL_ID, Condition> conditions;
        Set(kThings);
        for (int i = 1; i < static_cast<int>(SKILL_ID::MAX_NUM); ++i) {
            const SKILL_ID id{i};
            const SkillRow* row = SkillRow::Find(id);
            if (!row || row->is_parent) continue;
            Condition& condition = conditions[id];
            if (!IsAble(id, condition)) condition.holds = Find(id, true);
            // Held while the limit is sought, as a skill that is refused anyway can't show where
            // its refusal begins. If both are the same field, say 1 needed and 3 too much, the
            // order of the locals matters: too_much goes back from 3 to 1 first, then held from 1
            // to 0.
            const auto held = Hold(condition.holds);
            condition.limit = Find(id, false, condition.holds.key);
            const auto too_much = Hold(condition.limit);
            IsAble(id, condition);
        }
        const auto able = [&](const std::string& things, const auto& tell) {
            Set(things);
            for (auto& [id, condition] : conditions) {
                const auto held = Hold(condition.holds);
                tell(condition, IsAble(id, condition));
                EXPECT_TRUE(IsTrue(WhyNot(id), things)) << EnumText(id) << ": " << WhyNot(id) << " with " << things;
            }
        };
        for (const char thing : kThings) {
            std::string others(kThings);
            std::erase(others, thing);
            // If a skill takes an enemy or a big boss, either can go and the other still serves,
            // so neither is needed; the next loop finds such pairs.
            able(others, [&](Condition& each, bool is_able) { each.needs += is_able ? "" : std::string(1, thing); });
        }
        for (const char thing : kThings) {
            const bool is_panel = kLetters.find(thing) != kLetters.npos;
            // A board needs some panel, so other things come with REPAIR. If REPAIR alone is
            // enough, they prove nothing and are left out, which works because kThings has the
            // panels first. A skill for an enemy or a big boss is able with X and with RB, so any
            // becomes XB and reads ENEMY|BIG.
            able(is_panel ? std::string(1, thing) : std::string("R") + thing, [&](Condition& each, bool is_able) {
                if (is_able && (is_panel || each.any.find('R') == each.any.npos)) each.any += thing;
            });
        }
        return conditions;
    }

    // All that a skill may ask for, by a letter each: panels first, then other things on the board, then what agents
    // lack.
    static constexpr std::string_view kThings = "AERHXoBTFGhdgsri";
    // A letter's place in kThings gives its name, so both lists must keep one order, and a letter
    // that isn't in kThings has no name here.
    static std::string Names(const std::string& things, const char* between) {
        static constexpr const char* kNames[] = {"ATTACK", "ENERGY", "REPAIR",  "HERB",   "ENEMY", "ordinary",
                                                 "BIG",    "trap",   "HALF",    "ground", "hurt",  "worn",
                                                 "low",    "hungry", "resting", "ill"};
        std::string names;
        for (const char thing : things)
            names += (names.empty() ? " " : between) + std::string(kNames[kThings.find(thing)]);
        return names;
    }

    // A battle with that, and nothing else.
    void Set(std::string_view things) {
        const auto has = [&](char thing) { return things.find(thing) != things.npos; };
        BeginAgain();
        Provide();
        std::string kinds;
        for (const char kind : kLetters)
            if (has(kind)) kinds += kind;
        std::string cells;
        // Rows start at different kinds: AERHX gives AERHXA, then RHXAER. The index is taken
        // modulo the number of kinds, so things must name at least one panel.
        for (std::size_t i = 0; i < 36; ++i) cells += kinds[(i / 6 + i) % kinds.size()];
        std::array<std::string_view, 6> rows;
        for (std::size_t i = 0; i < 6; ++i) rows[i] = std::string_view(cells).substr(6 * i, 6);
        Meet(rows);
        for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList)
            if (!has('o')) em->Param()._id = ENEMY_ID::FLAME;
        if (has('B')) {
            EnemyParam big;
            big._id = ENEMY_ID::FORTRESS;
            Battle().m_EnemyManager->CreateBigBoss(big, true);
        }
        if (has('T')) At(0, 0).ApplyStatus(BTL_ICON_STATUS::ICE, false);
        if (has('F')) At(0, 1).m_Effect = BTL_ICON_EFFECT::HALF;
        if (has('G')) At(0, 2).MapInfo().m_Status = BTL_MAP_STATUS::SPEAR;
        // BeginAgain() and Provide() leave lacks behind, and a letter keeps its own: with h health
        // stays at half, without it it is full.
        for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) {
            if (!has('h')) pl->_hp = pl->_hp_max;
            if (!has('d')) pl->_durability = pl->_durability_max;
            if (!has('g')) pl->_energy_num = static_cast<float>(pl->_next_energy_num);
            if (!has('s')) pl->_stomach = pl->_stomach_max;
            if (!has('r')) pl->_skill_rest_turns.assign(pl->_skill_rest_turns.size(), 0);
            if (!has('i')) pl->_is_poison = 0;
        }
    }

    bool IsAble(SKILL_ID id) const {
        const SkillRow& row = *SkillRow::Find(id);
        const PlayerParam& pl = *setting.m_PlParam;
        return (!row.when || row.when(pl, id)) && (!row.also || row.also(pl, id));
    }
    std::string WhyNot(SKILL_ID id) const {
        const SkillRow& row = *SkillRow::Find(id);
        // Descriptions go by the rule that refuses: 0 for when, 1 for also.
        const bool is_first = row.when && !row.when(*setting.m_PlParam, id);
        return IsAble(id) ? "" : SkillDef::GetNotPossibleDescription(id, is_first ? 0 : 1);
    }
    // Nobody is told that something is missing while it is there. The agent has all that it must hold.
    static bool IsTrue(const std::string& words, std::string_view things) {
        // Words, and the things that make them untrue: "no enemy", said while B is there, fails.
        // Rows with kThings fail in any case, as the agent holds what it must. Words that aren't
        // listed pass.
        static const std::map<std::string, std::string_view> kMissing{{"敵がいません", "XB"},
                                                                      {"盤に敵がいません", "X"},
                                                                      {"手持ちがないか、敵がいません", "XB"},
                                                                      {"敵がいないか、ゲージが足りません", "XB"},
                                                                      {"大きな影がいません", "B"},
                                                                      {"手持ちが足りません", kThings},
                                                                      {"ゲージがたまっていません", kThings}};
        const auto row = kMissing.find(words);
        return row == kMissing.end() || things.find_first_of(row->second) == things.npos;
    }
    bool IsAble(SKILL_ID id, Condition& condition) const {
        const std::string words = WhyNot(id);
        if (words.empty()) return true;
        if (condition.words.find(words) == std::string::npos)
            condition.words += (condition.words.empty() ? "" : ", ") + words;
        return false;
    }

    // Gives it to the agent, and tells what was there.
    Field Put(const Field& field) const {
        if (!field.key) return {};
        void* const at = reinterpret_cast<std::byte*>(setting.m_PlParam.get()) + field.key->offset;
        const auto put = [&]<class T>(T* now) {
            return Field{field.key, static_cast<double>(std::exchange(*now, static_cast<T>(field.value)))};
        };
        // What is neither bool nor int is written as a float, so keys of other types mustn't come
        // here; Find() keeps them out.
        return field.key->ops == &OpsOf<bool>()  ? put(static_cast<bool*>(at))
               : field.key->ops == &OpsOf<int>() ? put(static_cast<int*>(at))
                                                 : put(static_cast<float*>(at));
    }
    // For as long as the answer lives.
    struct Held {
        const Skills& battle;
        Field before;
        ~Held() { battle.Put(before); }
    };
    // Built right in the caller's variable, so the destructor runs once, at the end of the scope.
    // An answer that isn't kept undoes the change at once.
    Held Hold(const Field& field) const { return {*this, Put(field)}; }

    // The first value that makes it able, or unable. What makes it unable is a state that it hasn't, or more of `held`.
    Field Find(SKILL_ID id, bool able, const TypeInfo::Key* held = nullptr) const {
        constexpr int kMuch = 1000;
        for (const TypeInfo::Key& key : PlayerParam::StaticType().keys) {
            if (key.ops != &OpsOf<bool>() && key.ops != &OpsOf<int>() && key.ops != &OpsOf<float>()) continue;
            // Takes the field to 0 and puts it back at the end of the round, also on continue and
            // return, so that fields are tried one by one.
            const Held own = Hold({&key, 0});
            if (!able && own.before.value != 0 && &key != held) continue;
            const auto changes = [&](double value) {
                Put({&key, value});
                return IsAble(id) == able;
            };
            if (!changes(3) && !changes(kMuch)) continue;
            // Starts just above what the agent has: with 3 in stock and 5 needed, 1000 passes the
            // probe, 4 fails, and 5 is returned. The first field that fits wins.
            for (double value = std::floor(own.before.value) + 1; value <= kMuch; ++value)
                if (changes(value)) return {&key, value};
        }
        return {};
    }
};

TEST_F(Skills, AreThoseThatWereAccepted) {
    std::map<SKILL_ID, Condition> conditions = Conditions();
    std::string table;
    for (int id = 1; id < static_cast<int>(SKILL_ID::MAX_NUM); ++id) {
        const SkillRow* row = SkillRow::Find(SKILL_ID{id});
        if (!row || row->is_parent) continue;
        // Some wait for their chance, or need more than any agent has.
        std::string change;
        Condition& condition = conditions.at(SKILL_ID{id});
        const bool hunts_big = EnumText(SKILL_ID{id}).starts_with("PIERCE_SHOOT_");
        // Ends with the first attempt that changes something. The first has no stocks, the later
        // ones have.
        for (int attempt = 0; attempt < 30 && change.empty(); ++attempt) {
            BeginAgain();
            if (attempt > 0) Provide();
            if (hunts_big) {
                EnemyParam big = Battle().m_EnemyManager->m_EmList[0]->Param();
                big._id = ENEMY_ID::FORTRESS;
                Battle().m_EnemyManager->CreateBigBoss(big, true);
            }
            const State before = Now();
            const std::string rows = Rows();
            // Seeds make chance repeat: skill 5 gets 5, 2005, 4005. Set after the board is laid,
            // as that has a seed of its own.
            Random::Seed(id + attempt * 2000);
            const bool was_able = IsAble(SKILL_ID{id});
            computer.InvokePlSkill(setting.m_PlParam, SKILL_ID{id});
            computer.DoComputePlSkill(0);
            // Able before and refused after: its own work is in the way. The call also notes the
            // words of that refusal.
            condition.once = was_able && !IsAble(SKILL_ID{id}, condition);
            change = Difference(before, Now());
            // Difference() counts panels by kind, so a mere shuffle would look like nothing.
            if (change.empty() && Rows() != rows) change = " the panels change places;";
        }
        EXPECT_FALSE(change.empty()) << EnumText(SKILL_ID{id}) << " changes nothing";
        table += EnumText(SKILL_ID{id}) + ":" + change + condition.Text() + "\n";
    }
    ExpectAccepted("tests/battle/skill/skills.txt", table);
}

// A second board, where other skills find their work: traps and what ails panels everywhere, enemies in ice, and
// somebody who has fallen. With each outcome that chance can have, a skill must bring more than it costs. What those
// do that mend something there, or differ by their outcome, is in cures.txt.
TEST_F(Changes, AreWorthWhatASkillCosts) {
    constexpr int kOutcomes = 4, kAttempts = 12;  // chance may fail some
    const auto begin = [&](int outcome, bool has_fallen) {
        BeginAgain();
        Provide();
        PlayerParam &pl = *setting.m_SetPlParams[0], &fallen = *setting.m_SetPlParams[2];
        pl._current_order = pl._current_state_grasp = outcome;
        pl._is_decision = pl._is_desire_piece = pl._is_bitter_robe = pl._is_gekkahensei = pl._is_medium = 3;
        if (has_fallen) fallen._hp = fallen._d_hp = 0;
        setting.m_IsShout = false;
        using enum BTL_ICON_STATUS;
        constexpr std::pair<BTL_ICON_STATUS, int> kTraps[] = {{ICE, 2}, {CHAIN, 2}, {POISON, 1}, {FLAME, 1}, {ROCK, 1}};
        for (int i = 0; i < 5; ++i) {
            At(i, 4).ApplyStatus(kTraps[i].first, false);
            At(i, 4).m_StatusDurability = kTraps[i].second;
            At(i, 1).MapInfo().m_Status = BTL_MAP_STATUS::SPEAR;
        }
        At(0, 3).m_Effect = BTL_ICON_EFFECT::USELESS, At(1, 3).m_Effect = BTL_ICON_EFFECT::REVERSE;
        At(2, 5).ApplyStatus(BTL_ICON_STATUS::FREEZE, false);
    };
    const auto traps = [&] {
        int num = 0;
        for (const Ref<BattleIcon>& icon : Board().GetIconList())
            num += icon->IsTrapStatus() + icon->MapInfo().IsAbnormalTrap();
        return num;
    };
    const auto destroyed = [&] {
        int num = 0;
        for (const List<int>* counts : {&setting.m_AppliedTrapIconTypeDestroy, &setting.m_AppliedTrapMapTypeDestroy})
            num += std::accumulate(counts->begin(), counts->end(), 0);
        return num;
    };
    std::string table;
    for (int id = 1; id < static_cast<int>(SKILL_ID::MAX_NUM); ++id) {
        const SkillRow* row = SkillRow::Find(SKILL_ID{id});
        if (!row || row->is_parent) continue;
        std::string usual;
        // i from 0 to 11 is outcome 1, from 12 to 23 outcome 2. gains lives through the attempts
        // of one outcome and starts at 0 with the next; once something is gained, the rest are
        // skipped. Even attempts have a fallen friend, odd ones don't.
        for (int i = 0, gains = 0; i < kOutcomes * kAttempts; ++i) {
            const int outcome = i / kAttempts + 1;
            if (i % kAttempts == 0) gains = 0;
            if (gains > 0) continue;
            begin(outcome, i % 2 == 0);
            if (computer.IsAbleInvokeSkill(setting.m_PlParam, SKILL_ID{id}) != BTL_SKILL_ABLE::INVOKE_OK) continue;
            // Cleared after begin() and before the skill, so that the tallies and the rest turns
            // tell of this skill alone.
            setting.m_AppliedTrapIconTypeDestroy.clear(), setting.m_AppliedTrapMapTypeDestroy.clear();
            setting.m_ResetTrapDestroyRestTurn = 0;
            const State before = Now();
            const std::string rows = Rows();
            const int were = traps();
            // The seed leaves the outcome out, so that outcomes meet the same dice: skill 7 has
            // 703 at i 3, 15, 27 and 39.
            Random::Seed(id * 100 + i % kAttempts);
            computer.InvokePlSkill(setting.m_PlParam, SKILL_ID{id});
            computer.DoComputePlSkill(0);
            const std::string name = fmt::format("{}, outcome {}", EnumText(SKILL_ID{id}), outcome);
            gains += Gains(before, Now()) || Rows() != rows;
            if (gains > 0) {
                const std::string change = Difference(before, Now());
                const bool mends = traps() < were || (i % 2 == 0 && !setting.m_SetPlParams[2]->IsDie());
                // The first outcome is the measure and is written if it mends something; the
                // others are written if they differ from it, mending or not. If it brought
                // nothing, usual is empty and their changes are written.
                if (outcome == 1) usual = change;
                if (outcome == 1 ? mends : change != usual)
                    table += (outcome == 1 ? EnumText(SKILL_ID{id}) : name) + ":" + change + "\n";
            }
            // An earlier gain would have skipped this attempt, so gains is 0 unless this very one
            // brought something.
            if (i % kAttempts == kAttempts - 1) {
                EXPECT_GT(gains, 0) << name << " brings nothing:" << Difference(before, Now());
            }
            // 0 means that no wait has begun, and there is nothing to compare. Otherwise the
            // tallies must match the traps that went: 12 before and 9 after make 3.
            if (setting.m_ResetTrapDestroyRestTurn == 0) continue;
            EXPECT_EQ(setting.m_ResetTrapDestroyRestTurn, Params::Battle()->TrapDestroyRestTurn) << name;
            EXPECT_EQ(destroyed(), were - traps()) << name << " takes traps away that come back at once";
        }
    }
    ExpectAccepted("tests/battle/skill/cures.txt", table);
}

}  // namespace
}  // namespace zel
