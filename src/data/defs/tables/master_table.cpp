/*
 * Turns a tab-separated text file into typed rows without knowing their type: the caller's
 * TableReader supplies the fields and a function that makes each new row. ReadTable goes through
 * the lines in order, keeping the current sheet and its columns; the first line after a sheet
 * line, or at the top, names the columns, and later ones become rows. Split cuts a line into
 * cells, ReadCell stores a cell through the field's offset and operations, and Formula computes
 * cells that begin with "=".
 */
#include "data/defs/tables/master_table.h"

#include <charconv>

#include "engine/base/assets.h"
#include "engine/base/log.h"

namespace zel {

namespace {

// The cells are views into the line, so its text must outlive them. There is at least one, even
// for an empty line, which is why callers may take the first without asking.
std::vector<std::string_view> Split(std::string_view line, char separator) {
    std::vector<std::string_view> cells;
    for (;;) {
        const std::size_t end = std::min(line.find(separator), line.size());
        // A carriage return is cut along with the spaces, so files with Windows line ends don't
        // keep one in their last cell.
        std::string_view cell = line.substr(0, end);
        while (!cell.empty() && cell.front() == ' ') cell.remove_prefix(1);
        while (!cell.empty() && (cell.back() == ' ' || cell.back() == '\r')) cell.remove_suffix(1);
        cells.push_back(cell);
        // A separator at the very end still gives an empty last cell: "1,3," split at commas is
        // "1", "3" and "".
        if (end == line.size()) return cells;
        line.remove_prefix(end + 1);
    }
}

// + - * / ^ and brackets over numbers and n, for the regular parts of a table.
struct Formula {
    // What is still to be read; each method takes its part off the front. Sum calls Product, that
    // Power, and that Value, so the deeper ones bind more tightly.
    std::string_view text;
    double n;
    // Once false it stays so, while the calculation runs on. The result counts only if this is
    // still true at the end.
    bool good = true;

    char Next() {
        while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
        return text.empty() ? 0 : text.front();
    }
    bool Take(char c) { return Next() == c && (text.remove_prefix(1), true); }
    double Value() {
        if (Take('(')) {
            const double value = Sum();
            good &= Take(')');
            return value;
        }
        if (Take('-')) return -Value();
        if (Take('n')) return n;
        double value = 0;
        // Called only to skip spaces, which from_chars doesn't do.
        Next();
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        good &= error == std::errc();
        // On a failure end is where the text began, so nothing is removed and value stays 0.
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
        return value;
    }
    double Power() {
        const double value = Value();
        // The right side is a whole Power again, so 2^3^2 is 2^9, or 512.
        return Take('^') ? std::pow(value, Power()) : value;
    }
    double Product() {
        double value = Power();
        for (;;) {
            if (Take('*'))
                value *= Power();
            else if (Take('/'))
                value /= Power();
            else
                return value;
        }
    }
    // Works from left to right: 10 - 3 - 2 is 5. With n = 3, "20 + 4*n*n" gives 56.
    double Sum() {
        double value = Product();
        for (;;) {
            if (Take('+'))
                value += Product();
            else if (Take('-'))
                value -= Product();
            else
                return value;
        }
    }
};

struct Column {
    const TypeInfo::Key* key = nullptr;  // null for one that is not there
};

struct Source {
    std::string_view path;
    int line;
    void Report(std::string_view what, std::string_view which) const {
        LogError("{}, line {}: {} \"{}\"", path, line, what, which);
    }
};

// A cell holds a bare text, a number, or numbers separated by commas.
bool ReadCell(const TypeInfo::Key& key, std::string_view cell, double n, void* row, std::string& buffer) {
    void* value = static_cast<std::byte*>(row) + key.offset;
    if (key.ops->kind == ValueKind::Text) {
        std::string& text = *static_cast<std::string*>(value);
        text.clear();
        for (std::size_t i = 0; i < cell.size(); ++i) {
            // At the last character compare sees only one, so a lone brace stays as it is. The
            // extra ++i steps over the second character of the pair.
            if (cell.compare(i, 2, "{}") == 0)  // the row's number
                text += std::to_string(static_cast<int>(n)), ++i;
            else if (cell.compare(i, 2, "\\n") == 0)
                text += '\n', ++i;
            else
                text += cell[i];
        }
        return true;
    }
    if (cell.starts_with('=')) {
        Formula formula{cell.substr(1), n};
        const double result = formula.Sum();
        // Anything left after a complete sum, as in "2 n", makes the cell bad.
        if (!formula.good || formula.Next() != 0) return false;
        // An int column gets a rounded number, halves away from zero: 20.5 becomes 21.
        buffer = key.ops == &OpsOf<int>() ? std::to_string(std::llround(result)) : fmt::format("{}", result);
    } else {
        buffer.assign(cell);
    }
    JsonReader plain(buffer);
    // AtEnd turns down a cell of which only the front was read, such as 3,4 for a single number.
    // The second try in brackets makes 1001.0002,1002 a list.
    if (key.ops->read(plain, value) && plain.AtEnd()) return true;
    buffer = "[" + buffer + "]";
    JsonReader list(buffer);
    return key.ops->read(list, value) && list.AtEnd();
}

}  // namespace

// Only a missing file gives false. A cell that can't be read is logged, but its row stays and the
// rest of the table is read.
bool ReadTable(std::string_view path, const TableReader& reader) {
    const std::string file = fmt::format("{}.txt", path);
    const std::optional<std::string> text = ReadAsset(file);
    if (!text) {
        LogError("there is no table {}", file);
        return false;
    }
    std::string sheet, buffer;
    std::vector<const TypeInfo::Key*> columns;
    Source at{file, 0};
    for (std::string_view rest = *text; !rest.empty();) {
        ++at.line;
        const std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may have no line break to skip, hence the limit.
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        if (line.empty() || line.front() == '#') continue;
        if (line.starts_with("sheet ")) {
            sheet = Split(line.substr(6), '\t').front();
            // Each sheet needs headings of its own: with no columns, the next line is taken as
            // names.
            columns.clear();
            continue;
        }
        const std::vector<std::string_view> cells = Split(line, '\t');
        if (columns.empty()) {
            for (const std::string_view name : cells) {
                const auto it = reader.type.keyIndex.find(name);
                if (it == reader.type.keyIndex.end()) at.Report("there is no column", name);
                // An unknown column keeps its place as null, so the cells to its right still meet
                // their own columns.
                columns.push_back(it == reader.type.keyIndex.end()
                                      ? nullptr
                                      : &reader.type.keys[static_cast<std::size_t>(it->second)]);
            }
            continue;
        }
        if (cells.size() > columns.size()) {
            at.Report("more cells than columns from", cells[columns.size()]);
            continue;
        }
        int first = 0, last = 0;
        const std::size_t dots = cells[0].find("..");
        // If the cell doesn't begin with a number, first stays 0, so a line that starts with plain
        // text still makes one row, with n = 0.
        std::from_chars(cells[0].data(), cells[0].data() + cells[0].size(), first);
        last = first;
        if (dots != cells[0].npos) std::from_chars(cells[0].data() + dots + 2, cells[0].data() + cells[0].size(), last);
        // "1..60" makes 60 rows, a plain "5" one, and "5..3" none.
        for (int n = first; n <= last; ++n) {
            // The row is filled completely before the next add, which may move the rows made
            // earlier.
            void* row = reader.add(sheet);
            for (std::size_t i = 0; i < cells.size(); ++i) {
                if (!columns[i] || cells[i].empty()) continue;
                // In a range the first column gets the row's own number instead of the text
                // "1..60".
                const std::string number = i == 0 && dots != cells[0].npos ? std::to_string(n) : std::string();
                if (!ReadCell(*columns[i], number.empty() ? cells[i] : number, n, row, buffer))
                    at.Report(fmt::format("{} can't be", columns[i]->name), cells[i]);
            }
        }
    }
    return true;
}

}  // namespace zel
