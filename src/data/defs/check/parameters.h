// Checks the parameter sets: names that mean nothing, values that are missing or can't be meant.
#pragma once

#include "data/defs/check/tables.h"

namespace zel {

using SourceWords = std::unordered_set<std::string>;  // of the game's own source; parameters among them are read

void CheckParameters(const ContentTables& tables, const SourceWords& words, Problems& problems);

}  // namespace zel
