// Files of lines "name = text". Empty ones and those behind # don't count.
#pragma once

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"

namespace zel {

// Calls back with each line's number, name and text; false: the line makes no sense.
template <class Call>
void ReadNamedLines(const char* file, const Call& call) {
    const std::string text = ReadAsset(file).value_or("");
    std::string_view rest = text;
    for (int line = 1; !rest.empty(); ++line) {
        std::string_view row = Trim(TakeUntil(rest, '\n'));
        if (row.empty() || row.front() == '#') continue;
        const std::string_view name = Trim(TakeUntil(row, '='));
        if (row.empty() || !call(line, name, Trim(row)))
            LogError("{}, line {}: a name, \"=\" and a description expected", file, line);
    }
}

}  // namespace zel
