// How hard stages are:   fight 1-40 --agent 1 --level 20 --battles 50
#include <chrono>
#include <cstdio>
#include <cstring>

#include "battle/simulate/simulate.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/mode.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "engine/base/log.h"
#include "engine/net/files.h"
#include "engine/widget/finisher.h"

using namespace zel;

// Fights every stage of a range a set number of times with one party and prints a row of averages
// for each stage. The arguments are read first, then the player folder and the log sink are set
// before the one simulation that all battles share is made. Logged errors are counted over the
// whole run and decide the exit code; lost battles do not.
static constexpr const char* kHelp =
    "fight STAGE[-STAGE] [--agent ID[,ID…]] [--level N] [--battles N] [--seed N] [--ex] [--turns]\n"
    "  fights battles that nobody watches, and tells for each stage how many were won, how many turns they and the\n"
    "  longest took, and the mean of the damage taken, and of the gold; --turns tells each turn, too. Without a\n"
    "  level, agents are of the level of the stage's enemies. --ex takes the harder kind of a stage.\n";

int main(int count, char** arguments) {
    int first = 0, last = 0, level = 0, battles = 20, seed = 1;
    bool tells_turns = false, is_ex = false;
    List<AGENT_ID> party;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        const char* const value = i + 1 < count ? arguments[i + 1] : "";
        // A lone "5" fills only first, so the maximum makes the range 5 to 5; "9-3" likewise
        // becomes stage 9 alone.
        if (i == 1 && std::sscanf(arguments[1], "%d-%d", &first, &last) >= 1) {
            last = std::max(first, last);
            continue;
        }
        if (name == "--turns") {
            tells_turns = true;
            continue;
        }
        if (name == "--ex") {
            is_ex = true;
            continue;
        }
        // The flags above have continued by now, so what is left takes a value, and this steps
        // over it.
        ++i;
        // At least one battle keeps the divisions below from dividing by zero. For agents "3,7",
        // atoi stops at the comma and gives 3, then the loop goes on after the comma to 7. An
        // unknown name zeroes first, which leads to the help.
        if (name == "--level")
            level = std::atoi(value);
        else if (name == "--battles")
            battles = std::max(std::atoi(value), 1);
        else if (name == "--seed")
            seed = std::atoi(value);
        else if (name == "--agent")
            for (const char* at = value; at; at = std::strchr(at, ',') ? std::strchr(at, ',') + 1 : nullptr)
                party.push_back(AGENT_ID{std::atoi(at)});
        else
            first = 0;
    }
    if (first < 1) return std::fputs(kHelp, stderr), 2;
    if (party.empty()) party = {AGENT_ID{1}};

    // mkdtemp writes the unique name over the X's in place, so this must be a writable string.
    std::string folder = "/tmp/fight-XXXXXX";  // nobody's save is touched
    if (!mkdtemp(folder.data())) return 1;
    SetPlayerFolder(folder);
    int errors = 0;
    // Every error counts, but only the first 20 are printed, so a fault that repeats in each
    // battle can't flood the terminal.
    SetLogSink([&](LogLevel log_level, std::string_view text) {
        if (log_level == LogLevel::Error && ++errors <= 20) fmt::print(stderr, "{}\n", text);
    });
    InstallTemplateFinisher();
    Simulation simulation;

    const auto start = std::chrono::steady_clock::now();
    int fought = 0;
    fmt::print("stage   won   turns  longest   taken  healed    gold\n");
    for (int stage = first; stage <= last; ++stage) {
        int won = 0, turns = 0, longest = 0, taken = 0, healed = 0, gold = 0;
        std::string trouble;
        const Ptr<QuestStageData> data = QuestDef::GetStageData(stage);
        if (!data) continue;
        for (const AGENT_ID agent : party)
            simulation.Hire(agent, level > 0 ? level
                                   : is_ex   ? data->QuestDiff().Ex_Em_Row_Lv
                                             : data->QuestDiff().Em_Row_Lv);
        for (int i = 0; i < battles; ++i, ++fought) {
            // Battle i has the same seed in every stage: with --seed 5 and three battles, each
            // stage gets 5, 6 and 7.
            const BattleReport report =
                simulation.Fight({.agents = party, .stage_id = stage, .is_ex = is_ex}, seed + i);
            won += report.result == QUEST_RESULT::WIN;
            // One entry of the report is not counted as a turn: 8 entries make 7 turns.
            const int took = static_cast<int>(report.turns.size()) - 1;
            turns += took;
            longest = std::max(longest, took);
            taken += report.Sum(&BattleReport::Turn::taken);
            healed += report.Sum(&BattleReport::Turn::healed);
            gold += report.Sum(&BattleReport::Turn::gold);
            // A later trouble replaces an earlier one, so the row shows only the stage's last.
            if (!report.trouble.empty()) trouble = fmt::format("  seed {}: {}", seed + i, report.trouble);
            if (tells_turns)
                for (const BattleReport::Turn& turn : report.turns)
                    fmt::print("  {:12} skills {} foretold {:6} dealt {:6} taken {:6} healed {:6} gold {:5}\n",
                               turn.line, turn.skills, turn.foretold, turn.dealt, turn.taken, turn.healed, turn.gold);
        }
        // Multiplying before the whole-number division keeps the percentage: 7 won of 20 gives 700
        // / 20 = 35, where 7 / 20 would give 0.
        fmt::print("{:5} {:4}% {:7.1f} {:8} {:7} {:7} {:7}{}\n", stage, 100 * won / battles,
                   static_cast<double>(turns) / battles, longest, taken / battles, healed / battles, gold / battles,
                   trouble);
        std::fflush(stdout);
    }
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    fmt::print("{} battles, {:.0f} a minute, {} errors\n", fought, 60 * fought / time.count(), errors);
    return errors > 0;
}
