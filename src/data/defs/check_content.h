// Finds what is wrong with the game's content: parameter sets, master tables and stories.
#pragma once

#include <string>
#include <vector>

namespace zel {

// A line for each problem: "Data/Arms/item_master_tbl.txt, line 12: there is no column "_nmae"".
std::vector<std::string> CheckContent();

}  // namespace zel
