// What players read of a skill is what it does: how long, and how much of it shows at once.
#include <regex>

#include "../../camps.h"
#include "battle/skill/row.h"
#include "changes.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/skill_def.h"
#include "data/player/agent_info.h"
#include "engine/base/text.h"

namespace zel {
namespace {

// Checks the numbers in each skill's description against what the skill does in a trial battle.
// Numbers reads turns, percentages and panel counts out of the text; Try sets up a fresh battle,
// uses the skill, lets a turn's worth of states run down and hands three snapshots to Compare,
// which gathers every plausible reading of the differences in a Numbered. The test then asks that
// Numbered about each number told. The match is loose: it shows that some change of that size
// happened, not that it was the one the text means.
class SkillTexts : public Changes {
  protected:
    static constexpr int kRest = 9000;  // turns until skills can be used again
    struct Told {                       // "3〜5"
        int from, to;
        bool pieces;  // of which there may be several
    };
    // A lone "3ターン" gives from and to both 3, as group 3 is unmatched and group 1 is read again;
    // "3〜5ターン" gives 3 and 5. The unit is pasted into the pattern, so it may hold a lookahead but
    // no capturing group, which would shift group 4. "ずつ" marks its own number, "つにつき" anywhere
    // marks all numbers of the text.
    static std::vector<Told> Numbers(const std::string& text, const std::string& unit) {
        std::vector<Told> told;
        const std::regex number("([0-9]+)(〜([0-9]+))?" + unit + "(ずつ)?");
        for (std::sregex_iterator it(text.begin(), text.end(), number), end; it != end; ++it)
            told.push_back({std::stoi((*it)[1]), std::stoi((*it)[(*it)[3].matched ? 3 : 1]),
                            (*it)[4].matched || text.find("つにつき") != text.npos});
        return told;
    }

    struct Numbered {
        std::set<int> changes, lasting;  // of any numbers, and those that each turn takes one from
        std::set<double> shares;         // hundredths
        std::set<int> panels;            // that have become more or fewer

        // One turn count within the range is enough, since chance picks one of them in a trial.
        bool Lasts(const Told& told) const {
            for (int turn = told.from; turn <= told.to; ++turn)
                if (changes.contains(turn) || lasting.contains(turn)) return true;
            return false;
        }
        bool Turns(const Told& told) const {
            return std::ranges::any_of(panels, [&](int num) { return num >= told.from && num <= told.to; });
        }
        // With pieces, the share is divided by the nearest whole number of them, at least one: for
        // "10%" apiece a share of 30 makes 3 pieces of 10 and fits, while without pieces 30 fails.
        // The tolerance of 0.6 lets 9.5 pass for 10, but not 9.3. Only the lower end of a range is
        // looked at.
        bool Has(const Told& told) const {
            return std::ranges::any_of(shares, [&](double share) {
                const double pieces = told.pieces ? std::max(std::round(share / told.from), 1.0) : 1;
                return std::abs(share / pieces - told.from) < 0.6;
            });
        }
    };
    Numbered Try(SKILL_ID id, int attempt);
    // Before and next come by value because looking up a missing key with [] adds an empty entry
    // to them.
    void Compare(State before, const State& after, State next, Numbered& found) const {
        for (const auto& [panels, num] : after.counts) found.panels.insert(std::abs(num - before.counts[panels]));
        for (const auto& [whose, now] : after.records)
            Changes::Compare(before.records[whose], now, [&](std::string_view name, const auto& was, const auto& is) {
                // Values arrive as text; atof makes 0 of whatever doesn't begin with a number, so
                // such fields add little but zeros.
                const double old = std::atof(was.c_str()), fresh = std::atof(is.c_str()), by = std::abs(fresh - old);
                found.changes.insert(static_cast<int>(by));
                // This field is a list, which atof can't read as one number. Try has set its
                // entries to kRest, so one that now stands at 8997 was shortened by 3 turns.
                if (name == "_skill_rest_turns")
                    for (const std::string_view left : Split(std::string_view(is).substr(1), ','))
                        found.changes.insert(kRest - std::atoi(std::string(left).c_str()));
                // The same 30% may be kept in four ways: as 30 points, as 0.3 added, as a factor
                // of 0.7, or as 200 grown to 260. All four readings are noted; the last needs an
                // old value above zero.
                found.shares.insert({by, 100 * by, std::abs(100 - 100 * fresh), old > 0 ? 100 * by / old : 0});
                // A duration is something that was off and now counts at least 2. A plain flag
                // going from 1 to 0 would otherwise pass for a state of one turn; a told single
                // turn is still found in changes.
                if (old != 0 || fresh < 2) return;
                // Going 0, 3, 2 over the three snapshots notes 3 as lasting; going 0, 3, 3
                // doesn't.
                Changes::Compare(now, next.records[whose], [&](std::string_view later, const auto&, const auto& left) {
                    if (later == name && std::atof(left.c_str()) == fresh - 1)
                        found.lasting.insert(static_cast<int>(fresh));
                });
            });
    }
};

// What a skill changes, with somebody of that camp; 0: as the battle is.
SkillTexts::Numbered SkillTexts::Try(SKILL_ID id, int attempt) {
    BeginAgain();
    if (attempt > 0) Provide();
    for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) {
        // The attempt doubles as the camp's number, and all agents become the first of that camp.
        // at() throws if a camp has nobody.
        if (attempt > 0) pl->_agent_id = AgentsOf(AGENT_CAMP{attempt}).at(0);
        pl->_attack_params[0]._attack = kAttack;
        pl->_skill_rest_turns.assign(pl->_skill_rest_turns.size(), kRest);
    }
    // These skills are tried with a big boss present. It is made from a copy, so the first enemy
    // keeps its own id.
    if (EnumText(id).starts_with("PIERCE_SHOOT_")) {
        EnemyParam big = Battle().m_EnemyManager->m_EmList[0]->Param();
        big._id = ENEMY_ID::FORTRESS;
        Battle().m_EnemyManager->CreateBigBoss(big, true);
    }
    PlayerParam& pl = *setting.m_SetPlParams[0];
    pl._current_order = 2;  // "guard"
    const Ptr<Enemy> foe = Battle().m_EnemyManager->m_EmList[0];
    const IconList gun{&At(0, 0)};
    const auto health = [&] {
        return std::array{static_cast<float>(pl._hp) / static_cast<float>(pl._hp_max),
                          static_cast<float>(pl._durability) / static_cast<float>(pl._durability_max),
                          pl._energy_num / static_cast<float>(pl._next_energy_num)};
    };
    const auto worth = WorthOf(pl, gun, *foe);
    const auto healthy = health();
    const State before = Now();
    // The seed depends on skill and attempt alone, so a result stays the same whichever skills
    // were tried before; skill 5 in attempt 1 gets 2005.
    Random::Seed(static_cast<int>(id) + attempt * 2000);
    computer.InvokePlSkill(setting.m_PlParam, id);
    computer.DoComputePlSkill(0);

    Numbered found;
    const State after = Now();
    const auto worth_now = WorthOf(pl, gun, *foe);
    const auto health_now = health();
    const auto share = [](float before, float now) { return 100 * std::abs(static_cast<double>(now - before)); };
    // Worth and health are compared as fractions, so health rising from 0.5 to 0.8 of its maximum
    // notes 30.
    for (std::size_t i = 0; i < worth.size(); ++i) found.shares.insert(share(worth[i], worth_now[i]));
    for (std::size_t i = 0; i < healthy.size(); ++i) found.shares.insert(share(healthy[i], health_now[i]));
    // States run down only after the other measurements are taken, so that the third snapshot
    // differs from the second by the passing of the turn.
    for (const Ptr<PlayerParam>& each : setting.m_SetPlParams)
        each->TurnEndStatusDecrement(setting.m_MemberPlParams, false);
    Battle().m_EnemyManager->SubStatusAbnormal();
    Compare(before, after, Now(), found);
    return found;
}

TEST_F(SkillTexts, TellWhatSkillsDo) {
    // What these tell shows later, by chance, on those whom they call, or by the level of whoever uses them.
    static const std::set<std::string_view> kElsewhere{"RED_TRAP",
                                                       "BLACKHOLE",
                                                       "BURN_BOM",
                                                       "VENOM",
                                                       "CHAKRA",
                                                       "CHAKRA_T",
                                                       "SHOW_GIRL",
                                                       "CALL_IN",
                                                       "ZANTETSUKEN",
                                                       "SHINMETSUNORENSA",
                                                       "S_CARTRIDGE_C",
                                                       "SENJUTSUKAN_C",
                                                       "SERAPHIC_D",
                                                       "KOKURINJU_B",
                                                       "MAMORUBEKIMONO_SHU",
                                                       "MAMORUBEKIMONO_JOU_T",
                                                       "VENOM_T",
                                                       "TARGETTING",
                                                       "HANATSUDURI_C",
                                                       "EX_10",
                                                       "HEART_BREAK",
                                                       "MEISOU"};
    const DistinctParams params(true);
    for (int id = 1; id < static_cast<int>(SKILL_ID::MAX_NUM); ++id) {
        const SkillRow* row = SkillRow::Find(SKILL_ID{id});
        if (!row || row->is_parent || kElsewhere.contains(EnumText(SKILL_ID{id}))) continue;
        const std::string text = SkillDef::GetDescription(SKILL_ID{id}, 0);
        // The lookahead leaves out a number of panels followed by "そろう", which is a condition and
        // not a change.
        const std::vector<Told> turns = Numbers(text, "ターン"), shares = Numbers(text, "%"),
                                panels = Numbers(text, "枚(?!そろう)");
        std::string wrong;
        for (int attempt = 0; attempt < static_cast<int>(AGENT_CAMP::MAX_NUM); ++attempt) {
            const Numbered found = Try(SKILL_ID{id}, attempt);
            // Starts afresh in each attempt, so one single attempt must bear out all that the text
            // tells. A text without any number of turns is wrong if something was seen to last.
            wrong = turns.empty() && !found.lasting.empty() ? " doesn't tell how long it lasts" : "";
            for (const Told& told : turns)
                if (!found.Lasts(told)) wrong += fmt::format(" doesn't last {} turns", told.from);
            for (const Told& told : shares)
                if (!found.Has(told)) wrong += fmt::format(" has no {}%", told.from);
            for (const Told& told : panels)
                if (!found.Turns(told)) wrong += fmt::format(" doesn't turn {} panels", told.from);
            // The first attempt that fits settles it; if none does, the complaints of the last one
            // are reported.
            if (wrong.empty()) break;
        }
        EXPECT_EQ(wrong, "") << EnumText(SKILL_ID{id}) << ": " << text;
    }
}

// Steps without words of their own are told like the first.
TEST_F(SkillTexts, StayWhenTheirUserGrows) {
    const std::string text = SkillDef::GetDescription(SKILL_ID::KYUJI_SHA, 0);
    // Two empty texts would be equal too, so the first must have words.
    EXPECT_FALSE(text.empty());
    EXPECT_EQ(SkillDef::GetDescription(SKILL_ID::KYUJI_SHA, 3), text);
}

}  // namespace
}  // namespace zel
