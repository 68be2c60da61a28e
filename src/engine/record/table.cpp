/*
 * Reads a plain text table and fills records of one type from it, through the caller's
 * TableReader. TableText goes through the text line by line and gathers one section at a time; the
 * next heading or the end of the text closes it, and then a list is stored while a sheet is made
 * into records. A record takes its cells first, then rules fill the columns left open. Names,
 * cells and rules are views into the texts, which must outlive the reading. A list has to stand
 * above the sheets that use it.
 */
#include "engine/record/table.h"

#include <deque>
#include <unordered_set>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/record/formula.h"

namespace zel {

namespace {

using Cells = std::vector<std::string_view>;

// Cells are parted by a tab or by two blanks or more, so a single blank stays inside one: "1  Long
// Sword  20" gives "1", "Long Sword" and "20". A cell that begins with '#' ends the line.
Cells CellsOf(std::string_view line) {
    Cells cells;
    while (!(line = Trim(line)).empty() && line.front() != '#') {
        // A separator that isn't there is npos, so the line's size wins and the last cell takes
        // the rest.
        const std::size_t end = std::min({line.find("  "), line.find('\t'), line.size()});
        cells.push_back(line.substr(0, end));
        line.remove_prefix(end);
    }
    return cells;
}

// Leaves `value` alone when the text is no number; MakeRow counts on that to keep the number it
// set before.
template <class T>
bool Parse(std::string_view text, T& value) {
    const std::optional<T> number = ParseNumber<T>(text);
    if (number) value = *number;
    return number.has_value();
}

// Calls take(item) for the parts between commas until it gives false.
template <class Take>
bool ForEachItem(std::string_view text, const Take& take) {
    // An empty text still has one part, the empty one, so take is called at least once. "a,,b"
    // likewise hands over an empty part in the middle.
    for (;;) {
        const std::size_t comma = std::min(text.find(','), text.size());
        if (!take(Trim(text.substr(0, comma)))) return false;
        if (comma == text.size()) return true;
        text.remove_prefix(comma + 1);
    }
}

constexpr double kMostNumbers = 100000;  // of a range; more are a slip of the pen

// "7", "1,4,9", "0..100", "0..100/5".
bool ParseNumbers(std::string_view cell, std::vector<double>& numbers) {
    numbers.clear();
    // On failure `numbers` may hold the items before the bad one, so callers must overwrite or
    // clear it.
    return ForEachItem(cell, [&](std::string_view item) {
        const std::size_t dots = item.find("..");
        double first = 0;
        if (dots == item.npos) return Parse(item, first) && (numbers.push_back(first), true);
        const std::size_t slash = std::min(item.find('/'), item.size());
        double last = 0, step = 1;
        if (!Parse(item.substr(0, dots), first) || !Parse(item.substr(dots + 2, slash - dots - 2), last)) return false;
        if (slash < item.size() && (!Parse(item.substr(slash + 1), step) || step <= 0)) return false;
        // Tested before the loop, so that a huge range never starts to fill memory. It counts
        // steps, not numbers: "0..100000" still passes and gives 100001 of them.
        if ((last - first) / step > kMostNumbers) return false;
        // The end belongs to the range: "0..100/5" gives 21 numbers, from 0 to 100. A backward
        // range such as "5..3" adds none and still counts as read, so true can come with an empty
        // vector.
        for (double n = first; n <= last; n += step) numbers.push_back(n);
        return true;
    });
}

// The order must be that of kKinds in KindOf, which casts an index to this type. Other stays last,
// as the index that comes out when nothing matches.
enum class Kind : std::uint8_t { Int, Float, Double, Bool, Text, Ints, Floats, Doubles, Texts, Other };

// Compares addresses, which works because OpsOf gives the same object for the same type. A type
// that isn't among the nine is found "at the end", index 9, which is Other.
Kind KindOf(const ValueOps* ops) {
    static const ValueOps* const kKinds[] = {
        &OpsOf<int>(),         &OpsOf<float>(),        &OpsOf<double>(),
        &OpsOf<bool>(),        &OpsOf<std::string>(),  &OpsOf<List<int>>(),
        &OpsOf<List<float>>(), &OpsOf<List<double>>(), &OpsOf<List<std::string>>()};
    return static_cast<Kind>(std::find(std::begin(kKinds), std::end(kKinds), ops) - std::begin(kKinds));
}

// A heading "name:Members" sets `members`, and the cells below it may then be members' names in
// place of numbers.
struct Column {
    std::string_view name;
    const EnumNames* members = nullptr;
};

// A row may have fewer cells than there are columns, so code that looks up a cell by its column
// has to check the size first.
struct Grid {
    struct Row {
        int line = 0;
        Cells cells;
    };
    std::vector<Column> columns;
    std::vector<Row> rows;
    bool flawed = false;  // a row was left out
};

struct Rule {
    int line;
    std::string_view target, text;
    bool let;
    const EnumNames* members = nullptr;
    // A last below the first marks a rule without a range; Fill tells the two apart by that.
    int first = 0, last = -1;  // of a list of numbers
};

// Reads one table. The members from m_IsList to m_Grid describe the section being gathered and are
// reset by Finish; lists, file rules and the set of used files last for the whole reading.
class TableText {
  public:
    TableText(std::string_view path, const TableReader& reader) : m_Path(path), m_Reader(reader) {
        for (const TypeInfo::Key& key : reader.type.keys) m_Kinds.push_back(KindOf(key.ops));
        // The table itself counts as used from the start, under its name without the extension, as
        // a "use" line would write it. Files that use each other in a circle therefore come to an
        // end.
        m_Files.insert(path.substr(0, path.rfind('.')));
    }

    // Use calls this again for another file while the outer call is halfway through its own lines,
    // with the same members. That works because no section is open at that point and the inner
    // call closes its last one before it returns.
    void Read(std::string_view text) {
        for (int number = 1; !text.empty(); ++number) {
            m_Line = number;
            const std::size_t end = std::min(text.find('\n'), text.size());
            std::string_view line = text.substr(0, end);
            // The two blanks are needed, so "Room #4" keeps its number sign.
            line = Trim(line.substr(0, line.find("  #")));  // without the comment
            text.remove_prefix(std::min(end + 1, text.size()));
            if (line.empty() || line.front() == '#') continue;
            if (line.starts_with("use ")) {
                Finish();
                Use(Trim(line.substr(4)));
            } else if (line.starts_with("sheet ") || line.starts_with("list ") || line.starts_with("more ")) {
                // The section above must be closed before Begin overwrites the name and flags. It
                // may also be the very list that this heading refers to.
                Finish();
                Begin(line);
            } else if (!ReadRule(line)) {
                ReadCells(CellsOf(line));
            }
        }
        Finish();
    }

  private:
    // Callers give a line of the file being read. Inside a used file the message is given that
    // file's name and line, and the place reported becomes the "use" line of the table itself, the
    // one place its reader can point to.
    void Complain(int line, std::string_view what) const {
        std::string used;
        if (!m_Used.empty()) {
            what = used = fmt::format("{}, line {}: {}", m_Used, line, what);
            line = m_UseLine;
        }
        if (m_Reader.complain)
            m_Reader.complain(line, what);
        else
            LogError("{}, line {}: {}", m_Path, line, what);
    }

    // ---- Lines --------------------------------------------------------------------------------------------------

    // The lists and rules of another file, each file once.
    void Use(std::string_view path) {
        // The path is noted before the file is read, so a missing file is complained about once,
        // however often it is used.
        if (!m_Files.insert(path).second) return;
        const std::optional<std::string> text = ReadAsset(fmt::format("{}.txt", path));
        if (!text) return Complain(m_Line, fmt::format("there is no file \"{}\"", path));
        // With nested uses the line of the outermost one is kept, since that is the line in the
        // table itself.
        if (m_Used.empty()) m_UseLine = m_Line;
        const std::string_view user = std::exchange(m_Used, path);
        // The text is stored before it is read because lists and rules go on pointing into it
        // after this call.
        Read(m_Texts.emplace_back(*text));
        m_Used = user;
    }

    // "sheet {name} for people if level > 3" gives the name "{name}", the list "people" and the
    // condition "level > 3". The name may hold braces and is expanded for each line of the list.
    void Begin(std::string_view line) {
        m_IsMore = line.starts_with("more ");
        m_IsList = m_IsMore || line.starts_with("list ");
        m_Name = Trim(line.substr(line.find(' ')));
        m_InSheet = true;
        m_SheetLine = m_Line;
        if (const std::size_t at = m_Name.find(" for "); !m_IsList && at != m_Name.npos) {
            std::string_view list = Trim(m_Name.substr(at + 5));
            m_Name = Trim(m_Name.substr(0, at));
            if (const std::size_t condition = list.find(" if "); condition != list.npos) {
                m_If = Trim(list.substr(condition + 4));
                list = Trim(list.substr(0, condition));
            }
            const auto found = m_Lists.find(list);
            if (found == m_Lists.end()) return Complain(m_Line, fmt::format("there is no list \"{}\"", list));
            // The address stays good while m_Lists grows, because an unordered_map doesn't move
            // its elements.
            m_For = &found->second;
        }
    }

    // "column = ...", "column[0..90] = ..." or "let name = ..."
    bool ReadRule(std::string_view line) {
        // False means that the line is no rule and will be read as cells, so nothing is complained
        // about here but an unknown enumeration. The equals sign needs a blank on both sides.
        const std::size_t equals = line.find(" = ");
        if (equals == line.npos) return false;
        Rule rule{m_Line, Trim(line.substr(0, equals)), Trim(line.substr(equals + 3)), line.starts_with("let ")};
        if (rule.let) rule.target = Trim(rule.target.substr(4));
        if (const std::size_t bracket = rule.target.find('['); bracket != rule.target.npos) {
            // For "curve[0..90]" the range is "0..90]"; the numbers are what stands before the
            // dots and what stands between them and the bracket, 0 and 90.
            const std::string_view range = rule.target.substr(bracket + 1);
            const std::size_t dots = range.find("..");
            if (dots == range.npos || !range.ends_with(']') || !Parse(range.substr(0, dots), rule.first) ||
                !Parse(range.substr(dots + 2, range.size() - dots - 3), rule.last))
                return false;
            rule.target = rule.target.substr(0, bracket);
        }
        const std::size_t colon = rule.target.find(':');
        // Without a colon this starts at the end and is empty; npos itself would make substr
        // throw.
        const std::string_view members = rule.target.substr(std::min(colon, rule.target.size()));
        rule.target = rule.target.substr(0, colon);
        const auto plain = [](char c) { return c == '_' || std::isalnum(static_cast<unsigned char>(c)); };
        // Keeps rows whose text happens to hold " = " from becoming rules: in "3  a = b" the left
        // side has blanks, so the line is read as cells.
        if (!std::all_of(rule.target.begin(), rule.target.end(), plain)) return false;
        if (!members.empty()) rule.members = Members(members.substr(1));
        (m_InSheet ? m_Rules : m_FileRules).push_back(rule);
        return true;
    }

    const EnumNames* Members(std::string_view enumeration) const {
        const EnumNames* names = SharedNames(enumeration);
        if (!names) Complain(m_Line, fmt::format("nothing has members called \"{}\"", enumeration));
        return names;
    }

    void ReadCells(Cells cells) {
        // The first line of cells in a section names the columns; those after it are rows. A row
        // with too many cells is left out whole, one with too few is kept.
        if (!m_Grid.columns.empty()) {
            m_Grid.flawed |= cells.size() > m_Grid.columns.size();
            if (cells.size() > m_Grid.columns.size())
                return Complain(m_Line, fmt::format("\"{}\" stands behind the last column", cells.back()));
            m_Grid.rows.push_back({m_Line, std::move(cells)});
            return;
        }
        for (std::string_view name : cells) {
            const std::size_t colon = name.find(':');
            Column column{name.substr(0, colon)};
            if (colon != name.npos) column.members = Members(name.substr(colon + 1));
            // An unknown column is still added, so that the cells behind it keep their places. "n"
            // is allowed without being a column of the record: it only gives the row its number.
            // Lists may name their columns freely.
            if (!m_IsList && name != "n" && !m_Reader.type.keyIndex.contains(column.name))
                Complain(m_Line, fmt::format("there is no column \"{}\"", column.name));
            m_Grid.columns.push_back(column);
        }
    }

    // Closes what was gathered and clears it for the next section. It also runs when nothing was
    // gathered, at the start of a file for instance; MakeRows then returns without a word.
    void Finish() {
        if (m_IsMore)
            WidenList();
        else if (m_IsList)
            FinishList();
        else
            MakeRows();
        m_Grid = {};
        m_Rules.clear();
        m_IsList = m_IsMore = m_InSheet = false;
        m_For = nullptr;
        m_Name = m_If = {};
    }

    // A line for each number of its first cell; one for a number that was there before takes its place.
    void FinishList() {
        Grid& list = m_Lists[m_Name];
        list.columns = m_Grid.columns;
        std::unordered_map<double, std::size_t> places;
        std::vector<double> numbers;
        for (const Grid::Row& row : m_Grid.rows) {
            std::string range(row.cells[0]);
            // An open range runs to the last real member: if the enumeration counts 6 names with
            // MAX_NUM, "0.." becomes "0..4".
            if (const EnumNames* members = list.columns[0].members; members && range.ends_with(".."))
                range += std::to_string(members->Count() - 2);  // before MAX_NUM
            if (!ParseNumbers(range, numbers)) {
                double member = 0;
                // A first cell that is neither number nor member is a plain word. Its line is kept
                // as it is, has no number, and can't be replaced or widened.
                if (!ReadNumber(row.cells[0], list.columns[0].members, member)) {
                    list.rows.push_back(row);
                    continue;
                }
                numbers.assign(1, member);
            }
            for (const double number : numbers) {
                Grid::Row line = row;
                // Lines made from a range each get their own first cell, the member's name or else
                // the number; otherwise all of them would show the text of the range.
                if (numbers.size() > 1) {
                    const EnumNames* members = list.columns[0].members;
                    line.cells[0] = members ? members->Name(static_cast<int>(number)) : "";
                    if (line.cells[0].empty()) line.cells[0] = m_Words.emplace_back(fmt::format("{}", number));
                }
                // "1..3  Guard" followed by "2  Boss" gives Guard, Boss, Guard: the later line
                // takes over the place of the earlier one, and the order stays.
                const auto [place, fresh] = places.emplace(number, list.rows.size());
                if (fresh)
                    list.rows.push_back(std::move(line));
                else
                    list.rows[place->second] = std::move(line);
            }
        }
    }

    // "more people", with columns and lines like a list: its lines, found by their numbers, get further cells.
    void WidenList() {
        const auto found = m_Lists.find(m_Name);
        if (found == m_Lists.end() || m_Grid.columns.empty())
            return Complain(m_SheetLine, fmt::format("there is no list \"{}\" to widen", m_Name));
        Grid& list = found->second;
        const std::size_t width = list.columns.size();
        // The first column is left out, as it only says which line is meant.
        list.columns.insert(list.columns.end(), m_Grid.columns.begin() + 1, m_Grid.columns.end());
        std::unordered_map<double, Grid::Row*> lines;
        // The pointers hold because no rows are added below, only cells.
        for (Grid::Row& line : list.rows)
            if (double number = 0; ReadNumber(line.cells[0], list.columns[0].members, number)) lines[number] = &line;
        std::vector<double> numbers;
        for (const Grid::Row& row : m_Grid.rows) {
            if (!ParseNumbers(row.cells[0], numbers)) numbers.clear();
            if (numbers.empty()) Complain(row.line, fmt::format("\"{}\" is no number", row.cells[0]));
            for (const double number : numbers) {
                const auto line = lines.find(number);
                if (line == lines.end()) {
                    Complain(row.line, fmt::format("the list has no line {}", number));
                    continue;
                }
                Cells& cells = line->second->cells;
                // Short lines are filled up with "-" so that the new cells land under the new
                // columns. The same call cuts off what an earlier line of this section added for
                // the number, so the last one counts.
                cells.resize(width, "-");
                cells.insert(cells.end(), row.cells.begin() + 1, row.cells.end());
            }
        }
    }

    // ---- Rows ---------------------------------------------------------------------------------------------------

    // Rules see the row's number, the words and numbers of the list's line, what was named, and the row's columns.
    struct Piece {
        // Stands before the word or formula of the same piece.
        std::string text;
        std::optional<Formula> formula;
        int word = -1;                        // of the list's line
        std::vector<std::string_view> words;  // the formula picks from these
        int choices = -1;                     // … or from those that stand in a cell of the list's line
    };
    struct Step {
        const Rule* rule;
        int key = -1;
        std::size_t place = 0;
        std::optional<Formula> formula;
        std::vector<Piece> text;
        std::string failure;  // told once a row needs the rule
    };

    // The layout of m_Values: n at 0, then the list's columns, the lets and the record's columns.
    // With 3 list columns and 2 lets these begin at 1, 4 and 6. Formulas keep such places, so
    // m_For and m_Lets must be complete before one is compiled.
    std::size_t ListPlace() const { return 1; }
    std::size_t LetPlace() const { return ListPlace() + (m_For ? m_For->columns.size() : 0); }
    std::size_t KeyPlace() const { return LetPlace() + m_Lets.size(); }

    // The first match wins, so a list's column hides a let or a record's column of the same name,
    // and members' names come last. An empty Meaning says that the name is unknown.
    Formula::Meaning FindName(std::string_view name, const EnumNames* members) const {
        if (name == "n") return Formula::Place{0};
        if (const int word = FindWord(name); word >= 0)
            return Formula::Place{ListPlace() + static_cast<std::size_t>(word)};
        if (const auto let = std::find(m_Lets.begin(), m_Lets.end(), name); let != m_Lets.end())
            return Formula::Place{LetPlace() + static_cast<std::size_t>(let - m_Lets.begin())};
        if (const auto key = m_Reader.type.keyIndex.find(name); key != m_Reader.type.keyIndex.end())
            return Formula::Place{KeyPlace() + static_cast<std::size_t>(key->second)};
        const std::optional<int> member = members ? members->Value(name) : std::nullopt;
        return member ? Formula::Meaning(static_cast<double>(*member)) : Formula::Meaning();
    }
    int FindWord(std::string_view name) const {
        if (!m_For) return -1;
        const auto& columns = m_For->columns;
        const auto it = std::find_if(columns.begin(), columns.end(), [&](const Column& c) { return c.name == name; });
        return it == columns.end() ? -1 : static_cast<int>(it - columns.begin());
    }

    std::optional<Formula> Compile(std::string_view text, std::string& failure,
                                   const EnumNames* members = nullptr) const {
        const auto find = [&](std::string_view name) { return FindName(name, members); };
        std::string why;
        auto formula = Formula::Parse(text, find, why);
        if (!formula) failure = fmt::format("in \"{}\" {}", text, why);
        return formula;
    }
    // Braces hold a formula or a word, but for "{0}" and "{1:D2}", which the game fills later.
    static bool IsPlace(std::string_view inside) {
        const std::size_t end = inside.find_first_not_of("0123456789");
        return end == inside.npos || (end > 0 && (inside[end] == ':' || inside[end] == ','));
    }
    std::vector<Piece> CompileText(std::string_view text, std::string& failure) const {
        std::vector<Piece> pieces(1);
        for (std::size_t i = 0; i < text.size(); ++i) {
            const std::size_t end = text.find('}', i);
            if (text[i] == '{' && end != text.npos && !IsPlace(text.substr(i + 1, end - i - 1))) {
                std::string_view inside = text.substr(i + 1, end - i - 1);
                Piece& piece = pieces.back();
                // "pick(n, red, green)" is cut into the number "n" and the words "red" and
                // "green". The number ends at the first comma, so it can't contain one itself.
                if (const std::size_t comma = inside.find(','); inside.starts_with("pick(") && comma != inside.npos) {
                    ForEachItem(inside.substr(comma + 1, inside.size() - comma - 2),
                                [&](std::string_view word) { return piece.words.push_back(word), true; });
                    inside = inside.substr(5, comma - 5);
                    // A single word that names a column of the list stands for the words in that
                    // column's cell, which Expand looks up anew for each line.
                    if (piece.words.size() == 1) piece.choices = FindWord(piece.words[0]);
                }
                piece.word = FindWord(inside);
                // A column of the list is copied as text, even when its cell is a number. With
                // pick the same name has to be a formula instead, as its value is the index.
                if (piece.word < 0 || !piece.words.empty()) piece.word = -1, piece.formula = Compile(inside, failure);
                pieces.emplace_back();
                i = end;
            } else {
                pieces.back().text += text[i];
            }
        }
        return pieces;
    }
    std::string Expand(const std::vector<Piece>& pieces) const {
        std::string text;
        for (const Piece& piece : pieces) {
            text += piece.text;
            if (piece.word >= 0)
                text += Word(piece.word);
            else if (piece.formula) {
                const double number = piece.formula->Compute(m_Values);
                // Not a number counts as 0, since rounding it has no defined result.
                const long long value = std::isnan(number) ? 0 : std::llround(number);
                std::vector<std::string_view> words = piece.words;
                if (piece.choices >= 0) {
                    words.clear();
                    ForEachItem(Word(piece.choices),
                                [&](std::string_view word) { return words.push_back(word), true; });
                }
                const auto last = static_cast<long long>(words.size()) - 1;
                // Without words the rounded number itself is written. With words it is an index
                // from 0, held within their range: "pick(n, red, green)" gives "green" for 1 and
                // also for 5.
                text +=
                    last < 0 ? std::to_string(value) : words[static_cast<std::size_t>(std::clamp(value, 0LL, last))];
            }
        }
        return text;
    }
    // A cell that is "-" or was never written gives an empty text.
    std::string_view Word(int place) const {
        const auto at = static_cast<std::size_t>(place);
        return at < m_ListLine->cells.size() && m_ListLine->cells[at] != "-" ? m_ListLine->cells[at] : "";
    }

    // Names first, then the sheet's own rules, then those of the file that the sheet doesn't replace.
    void Compile() {
        m_Lets.clear();
        m_Steps.clear();
        std::vector<const Rule*> rules;
        const auto take = [&](const std::vector<Rule>& from, bool let) {
            // Rules from here on come from the same set as the one at hand. A repeated target
            // there replaces the earlier rule in its place; a match further up is the sheet's own
            // rule and wins over the file's.
            const std::size_t own = rules.size();
            for (const Rule& rule : from) {
                const auto same = std::find_if(rules.begin(), rules.end(), [&](const Rule* r) {
                    return r->let == let && r->target == rule.target;
                });
                if (rule.let != let) continue;
                if (same == rules.end()) {
                    rules.push_back(&rule);
                    if (let) m_Lets.push_back(rule.target);
                } else if (same >= rules.begin() + static_cast<std::ptrdiff_t>(own)) {
                    *same = &rule;  // written again, further down
                }
            }
        };
        // Lets come before columns, and within both the sheet's rules before the file's. Fill runs
        // the steps in this order, and a formula sees what the steps before it have left in
        // m_Values.
        for (const bool let : {true, false}) {
            take(m_Rules, let);
            take(m_FileRules, let);
        }
        // Starts only when m_Lets is complete, because its length decides where the record's
        // columns begin in m_Values.
        for (const Rule* rule : rules) {
            Step step{rule};
            if (rule->let) {
                step.place = LetPlace() + static_cast<std::size_t>(
                                              std::find(m_Lets.begin(), m_Lets.end(), rule->target) - m_Lets.begin());
            } else if (const auto key = m_Reader.type.keyIndex.find(rule->target);
                       key != m_Reader.type.keyIndex.end()) {
                step.key = key->second;
            } else {
                Complain(rule->line, fmt::format("there is no column \"{}\"", rule->target));
                continue;
            }
            const Kind kind = rule->let ? Kind::Double : m_Kinds[static_cast<std::size_t>(step.key)];
            // Braces make even a number's rule a text: "power = {pick(n, 5, 9)}" is expanded to
            // "5" or "9" first and then read like a cell.
            const bool picked = !rule->let && rule->text.find('{') != rule->text.npos;
            if (kind == Kind::Text || kind == Kind::Texts || kind == Kind::Other || picked)
                step.text = CompileText(rule->text, step.failure);
            else
                step.formula = Compile(rule->text, step.failure, rule->members);
            // A let without a formula is dropped at once, so Fill can compute lets without asking.
            // A column's rule is kept with its failure, which matters only if some row leaves that
            // column open.
            if (rule->let && !step.formula)
                Complain(rule->line, step.failure);
            else
                m_Steps.push_back(std::move(step));
        }
    }

    void MakeRows() {
        if (m_Grid.rows.empty() && !m_For) {
            // If rows were refused, that has been complained about already.
            if (m_InSheet && !m_Grid.flawed) Complain(m_SheetLine, "the sheet is empty");
            return;
        }
        Compile();
        m_Values.assign(KeyPlace() + m_Kinds.size(), 0);
        // One line without cells, so that a sheet without a list goes through the same loop
        // exactly once.
        static const std::vector<Grid::Row> kOnce(1);
        std::string failure;
        const std::optional<Formula> condition = m_If.empty() ? std::nullopt : Compile(m_If, failure);
        const std::vector<Piece> name = CompileText(m_Name, failure);
        if (!failure.empty()) return Complain(m_SheetLine, failure);
        for (const Grid::Row& line : m_For ? m_For->rows : kOnce) {
            m_ListLine = &line;
            if (m_For) TakeList(line);
            // Condition and name are worked out before a record is filled, so of the names they
            // can use only the list's columns belong to the current line. A result that is not a
            // number differs from 0 and lets the line through.
            if (condition && condition->Compute(m_Values) == 0) continue;
            const std::string sheet = Expand(name);
            // A sheet that has only rules makes one record for each line of its list.
            if (m_Grid.rows.empty()) MakeRow(sheet, {m_SheetLine, {}});
            for (const Grid::Row& row : m_Grid.rows) MakeRow(sheet, row);
        }
    }
    // An empty cell counts as 0 in formulas, a word as not a number. The word itself is still
    // there for texts through Word.
    void TakeList(const Grid::Row& line) {
        for (std::size_t i = 0; i < m_For->columns.size(); ++i) {
            double& value = m_Values[ListPlace() + i] = 0;
            if (i < line.cells.size() && line.cells[i] != "-" &&
                !ReadNumber(line.cells[i], m_For->columns[i].members, value))
                value = std::numeric_limits<double>::quiet_NaN();  // a word
        }
    }

    // Makes one record for each number of the row's first cell, "1..5" giving five that share the
    // other cells.
    void MakeRow(std::string_view sheet, const Grid::Row& row) {
        // SetNumber complains with m_Line, which by now is the line where the section ended.
        m_Line = row.line;
        std::vector<double>& numbers = m_Numbers;
        if (row.cells.empty() || !ParseNumbers(row.cells[0], numbers)) {
            // Without numbers of its own the row takes that of the list's line, or 0. A member's
            // name in the first cell replaces it; another word leaves it as it is.
            numbers.assign(1, m_For ? m_Values[ListPlace()] : 0);
            if (!row.cells.empty()) ReadNumber(row.cells[0], m_Grid.columns[0].members, numbers[0]);
        }
        // The records must lie in one block, reader.size bytes apart, since the loop steps through
        // them by that size.
        auto* at = static_cast<std::byte*>(m_Reader.add(sheet, static_cast<int>(numbers.size()), row.line));
        for (const double n : numbers) {
            Fill(at, row, n, numbers.size() > 1);
            at += m_Reader.size;
        }
    }

    void Fill(void* record, const Grid::Row& row, double n, bool range) {
        m_Filled.assign(m_Kinds.size(), false);
        // Columns of the record before must not show through in this one's formulas.
        std::fill(m_Values.begin() + static_cast<std::ptrdiff_t>(KeyPlace()), m_Values.end(), 0);
        m_Values[0] = n;
        for (std::size_t i = 0; i < row.cells.size(); ++i) {
            const Column& column = m_Grid.columns[i];
            const auto key = m_Reader.type.keyIndex.find(column.name);
            // A "-" leaves the column open, so a rule may fill it or the default stays.
            if (key == m_Reader.type.keyIndex.end() || row.cells[i] == "-") continue;
            // Set before the cell is read, so a cell that doesn't fit is complained about and no
            // rule takes its place.
            m_Filled[static_cast<std::size_t>(key->second)] = true;
            if (i == 0 && range)
                SetNumber(record, key->second, n);
            else if (!SetCell(record, key->second, row.cells[i], column.members))
                Complain(row.line, fmt::format("{} can't be \"{}\"", column.name, row.cells[i]));
        }
        for (Step& step : m_Steps) {
            if (step.key < 0) {
                m_Values[step.place] = step.formula->Compute(m_Values);
            } else if (!m_Filled[static_cast<std::size_t>(step.key)]) {
                // Told for the first record that needs the rule and then cleared, text and all, so
                // later records pass over it in silence.
                if (!step.failure.empty()) {
                    Complain(step.rule->line, std::exchange(step.failure, {}));
                    step.text.clear();
                }
                if (!step.formula) {
                    const std::string text = Expand(step.text);
                    // An empty text sets nothing and leaves the column's default.
                    if (!text.empty() && !SetCell(record, step.key, text, step.rule->members))
                        Complain(step.rule->line, fmt::format("{} can't be \"{}\"", step.rule->target, text));
                } else if (step.rule->last < step.rule->first) {
                    SetNumber(record, step.key, step.formula->Compute(m_Values));
                } else {
                    // Here n is the index within the range: "curve[0..90] = n * 2" adds 91
                    // numbers, from 0 to 180. Afterwards n gets the row's number back for the
                    // steps that follow.
                    for (int i = step.rule->first; i <= step.rule->last; ++i) {
                        m_Values[0] = i;
                        SetNumber(record, step.key, step.formula->Compute(m_Values));
                    }
                    m_Values[0] = n;
                }
            }
        }
    }

    // ---- Values -------------------------------------------------------------------------------------------------

    template <class T>
    T& Value(void* record, int key) const {
        // Nothing checks T here; it has to be the type that m_Kinds holds for the key.
        return *reinterpret_cast<T*>(static_cast<std::byte*>(record) +
                                     m_Reader.type.keys[static_cast<std::size_t>(key)].offset);
    }

    // A number is tried before a member's name. `value` changes only on success.
    static bool ReadNumber(std::string_view cell, const EnumNames* members, double& value) {
        if (Parse(cell, value)) return true;
        const std::optional<int> member = members ? members->Value(cell) : std::nullopt;
        if (member) value = *member;
        return member.has_value();
    }

    // Lists grow by the number.
    void SetNumber(void* record, int key, double number) {
        // Noted for the formulas of later steps. For a list that is the number added last.
        m_Values[KeyPlace() + static_cast<std::size_t>(key)] = number;
        // False for not a number as well, since such a comparison fails. Whole-number columns then
        // get 0, as converting the value to int would be undefined.
        const bool fits = std::abs(number) <= std::numeric_limits<int>::max();
        if (!fits)
            Complain(m_Line,
                     fmt::format("{} can't be {}", m_Reader.type.keys[static_cast<std::size_t>(key)].name, number));
        const auto whole = [&] { return fits ? static_cast<int>(std::lround(number)) : 0; };
        switch (m_Kinds[static_cast<std::size_t>(key)]) {
            case Kind::Int:
                Value<int>(record, key) = whole();
                break;
            case Kind::Float:
                Value<float>(record, key) = static_cast<float>(number);
                break;
            case Kind::Double:
                Value<double>(record, key) = number;
                break;
            case Kind::Bool:
                Value<bool>(record, key) = number != 0;
                break;
            case Kind::Ints:
                Value<List<int>>(record, key).push_back(whole());
                break;
            case Kind::Floats:
                Value<List<float>>(record, key).push_back(static_cast<float>(number));
                break;
            case Kind::Doubles:
                Value<List<double>>(record, key).push_back(number);
                break;
            default:
                break;
        }
    }

    // Gives false if the cell doesn't fit, and the caller complains. Lists are added to rather
    // than replaced, and keep the items read before a bad one.
    bool SetCell(void* record, int key, std::string_view cell, const EnumNames* members) {
        const auto number = [&](std::string_view text) {
            double value = 0;
            return ReadNumber(text, members, value) && (SetNumber(record, key, value), true);
        };
        switch (m_Kinds[static_cast<std::size_t>(key)]) {
            case Kind::Text: {
                std::string& text = Value<std::string>(record, key);
                text.clear();
                for (std::size_t i = 0; i < cell.size(); ++i)
                    if (cell.compare(i, 2, "\\n") == 0)
                        text += '\n', ++i;
                    else
                        text += cell[i];
                return true;
            }
            case Kind::Texts:
                return ForEachItem(cell, [&](std::string_view item) {
                    Value<List<std::string>>(record, key).emplace_back(item);
                    return true;
                });
            case Kind::Ints:
            case Kind::Floats:
            case Kind::Doubles:
                return ForEachItem(cell, number);
            case Kind::Other: {
                double plain = 0;
                // Types without a case of their own go through the JSON reader, so the cell has to
                // become JSON first. A number or a "[1,2]" already is; in a column without members
                // a word such as Red is put in quotes.
                const std::string json = ReadNumber(cell, members, plain) || cell.starts_with('[')
                                             ? std::string(cell)
                                             : fmt::format("\"{}\"", cell);
                JsonReader reader(json);
                return m_Reader.type.keys[static_cast<std::size_t>(key)].ops->read(reader, &Value<char>(record, key));
            }
            default:
                return number(cell);
        }
    }

    const std::string_view m_Path;
    const TableReader& m_Reader;
    std::vector<Kind> m_Kinds;  // of the record's columns
    int m_Line = 0;

    // What is being read: a sheet, a list, or, in tables without sheets, the whole file.
    bool m_IsList = false, m_IsMore = false, m_InSheet = false;
    int m_SheetLine = 0;
    std::string_view m_Name, m_If;
    const Grid* m_For = nullptr;
    Grid m_Grid;
    // The rules outside of sheets stay for the whole reading, those of used files included; a
    // sheet's own go with it.
    std::vector<Rule> m_FileRules, m_Rules;
    std::unordered_map<std::string_view, Grid> m_Lists;
    // Deques, because adding to one doesn't move the strings already in it. In a vector short
    // strings would move with their characters, and the views into them would dangle.
    std::deque<std::string> m_Words, m_Texts;  // what lists are made of
    std::unordered_set<std::string_view> m_Files;
    std::string_view m_Used;  // the other file being read
    int m_UseLine = 0;

    std::vector<std::string_view> m_Lets;
    std::vector<Step> m_Steps;
    const Grid::Row* m_ListLine = nullptr;
    std::vector<double> m_Values, m_Numbers;
    std::vector<bool> m_Filled;
};

}  // namespace

// False means that the file couldn't be read. Faults inside it are complained about line by line
// and still give true, with the records that could be made.
bool ReadTable(std::string_view path, const TableReader& reader) {
    const std::string file = fmt::format("{}.txt", path);
    const std::optional<std::string> text = ReadAsset(file);
    if (!text) {
        LogError("there is no table {}", file);
        return false;
    }
    // `file` and `text` must live until Read is done, since the reader keeps views into both.
    TableText(file, reader).Read(*text);
    return true;
}

}  // namespace zel
