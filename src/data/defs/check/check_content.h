// Finds what is wrong with the game's content: parameter sets, master tables, stories and drawings.
#pragma once

#include <string>
#include <vector>

namespace zel {

// A line for each problem: "Data/Arms/item_master_tbl.txt, line 12: there is no column "_nmae"". The folder of the
// game's source tells which parameters must have values.
std::vector<std::string> CheckContent(const std::string& source = "src");

}  // namespace zel
