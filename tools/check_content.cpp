// Tells what is wrong with the game's content.
#include "data/defs/check/check_content.h"

#include <fmt/format.h>

#include "battle/skill/row.h"
#include "engine/base/assets.h"

// Joins the messages of both checks into one list, prints each on its own line and then a verdict,
// and exits with 1 if there are any, so a script can stop on it.
int main(int argc, char** argv) {
    if (argc > 1) zel::SetAssetsRoot(argv[1]);
    std::vector<std::string> problems = zel::CheckContent();
    std::ranges::copy(zel::CheckSkillRows(), std::back_inserter(problems));
    for (const std::string& problem : problems) fmt::print("{}\n", problem);
    fmt::print("{}\n", problems.empty() ? "The content is sound." : fmt::format("{} problems.", problems.size()));
    return problems.empty() ? 0 : 1;
}
