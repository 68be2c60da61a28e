/*
 * Checks the text format of tables: cells, ranges, rules, lists, formulas and the complaints about
 * mistakes. TablesTest::Read writes a text into the fixture's own folder, loads it as a table and
 * prints the rows, while the log sink gathers complaints in m_Log. AreMadeFromRowsAndRules
 * compares the rows and wants an empty log; NameTheLineOfEveryMistake compares the log. The last
 * test has no fixture, so it reads the real content.
 */
#include "content_folder.h"
#include "data/defs/enemy_id.h"
#include "data/defs/tables/enemies.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {
namespace {

struct Row {
    RECORD(Row)
    int id = 0;
    // Not zero, so that the printed rows tell a rate that nothing has set from one that was set to
    // 0.
    float rate = 0.5f;
    std::string name;
    List<int> levels;
    ENEMY_ID enemy{};
};
FIELDS(Row, id, rate, name, levels, enemy)
struct Rows : SheetTable<Row> {
    using Param = Row;
};

class TablesTest : public ContentFolder {
  protected:
    TablesTest() {
        SetLogSink([this](LogLevel, std::string_view line) { (m_Log += line) += '\n'; });
    }
    // The sink writes to m_Log, so it has to go before the members do.
    ~TablesTest() override { SetLogSink({}); }
    // "sheet: id rate name [levels] enemy" for every row.
    std::string Read(std::string_view text) {
        Write("t.txt", text);
        // Each text is judged alone, without the complaints of the one before.
        m_Log.clear();
        std::string all;
        const Ptr<const Rows> table = LoadTable<Rows>("t");
        // A file with mistakes still gives a table to walk through. A file that doesn't exist
        // gives none, so that case calls LoadTable itself.
        for (const Sheet<Row>& sheet : table->sheets)
            for (const Row& row : sheet.list)
                all += fmt::format("{}: {} {} {} {} {}\n", sheet.name, row.id, row.rate, row.name, ToJson(row.levels),
                                   EnumText(row.enemy));
        return all;
    }

    std::string m_Log;
};

TEST_F(TablesTest, AreMadeFromRowsAndRules) {
    const struct {
        const char *text, *rows;
    } cases[] = {
        // Cells, open ones, comments, line breaks.
        {"# all\nsheet a  # one\nid  rate  name     levels\n1   -     one two\\n.  3,4  # note\n2\t2\n",
         "a: 1 0.5 one two\n. [3,4] NONE\na: 2 2  [] NONE\n"},
        // Ranges, and rules that yield to cells and to the rules of a sheet.
        {"rate = n / 2\nname = no {1 + id}\nsheet a\nid  rate\n0..4/2  -\n7,9  1\nsheet b\nname = {pick(id > 1, x, "
         "y)}!\nid\n1..2\n",
         "a: 0 0 no 1 [] NONE\na: 2 1 no 3 [] NONE\na: 4 2 no 5 [] NONE\na: 7 1 no 8 [] NONE\na: 9 1 no 10 [] NONE\n"
         "b: 1 0.5 x! [] NONE\nb: 2 1 y! [] NONE\n"},
        // Lists: a sheet for each line, a row for each line, some left out; later lines take the place of earlier ones.
        {"list l\nid    word  power\n1..3  w     10\n2     v     20\n\nsheet s{id} for l if power > 10\nid\n5\n"
         "sheet t for l\nlet half = power / 2\nid = id * 10\nname = {word}{0}\nlevels[0..2] = half + n\n",
         "s2: 5 0.5  [] NONE\nt: 10 0.5 w{0} [5,6,7] NONE\nt: 20 0.5 v{0} [10,11,12] NONE\nt: 30 0.5 w{0} [5,6,7] "
         "NONE\n"},
        // Lists that were widened.
        {"list l\nid    word\n1..2  w\n\nmore l\nid  power\n2   20\n1   10\n\nsheet t for l\nid = power\nname = "
         "{word}\n",
         "t: 10 0.5 w [] NONE\nt: 20 0.5 w [] NONE\n"},
        // Numbers that stand in one cell of a list's line.
        {"list l\nid  powers\n1   4,6\n\nsheet t for l\nid = {pick(n, powers)}\nn\n0..1\n",
         "t: 4 0.5  [] NONE\nt: 6 0.5  [] NONE\n"},
        // Members, in cells and in rules.
        {"sheet a\nlevels:ENEMY_ID = pick(n, PERCY, RIPPER)\nid:ENEMY_ID  enemy\nMEDIC        QUEEN\n",
         "a: 2 0.5  [6] QUEEN\n"},
        {"list l\nid:ENEMY_ID\n2..3\n\nsheet a for l\nname = {id}\n",
         "a: 0 0.5 MEDIC [] NONE\na: 0 0.5 MIMIC [] NONE\n"},
    };
    for (const auto& [text, rows] : cases) {
        EXPECT_EQ(Read(text), rows) << text;
        EXPECT_EQ(m_Log, "") << text;
    }
    // Formulas bind as they are written on paper.
    const std::pair<const char*, double> formulas[] = {
        {"2 + 3 * 4 ^ 2 / 8", 8},     {"-2 ^ 2", -4},
        {"2 ^ 3 ^ 2", 512},           {"10 - 4 - 3", 3},
        {"(7 % 4 = 3) + (1 < 2)", 2}, {"floor(7 / 2) + min(1, 2) * max(3, 4)", 7},
        {"pick(9, 5, 6)", 6},         {"5 / 0", 0}};
    // Each formula becomes the rate of a sheet with one row. Powers bind before the sign, so -2 ^
    // 2 is -4, and from the right, so 2 ^ 3 ^ 2 is 2 ^ 9. Comparisons count as 1 or 0, and
    // dividing by zero gives 0.
    for (const auto& [formula, value] : formulas)
        EXPECT_EQ(Read(fmt::format("sheet a\nrate = {}\nid\n1\n", formula)), fmt::format("a: 1 {}  [] NONE\n", value));
}

TEST_F(TablesTest, NameTheLineOfEveryMistake) {
    // The whole log is compared, so each mistake must bring exactly one complaint. 3000000000 is
    // refused since it doesn't fit an int. The last text is itself the file "t" that it uses: this
    // neither runs in circles nor brings a complaint, and the huge range below it is refused.
    const std::pair<const char*, const char*> cases[] = {
        {"sheet a\nid  nmae\n1   x\n", "line 2: there is no column \"nmae\""},
        {"sheet a\nid\n1  2\n", "line 3: \"2\" stands behind the last column"},
        {"sheet a\nid  rate\n1   fast\n", "line 3: rate can't be \"fast\""},
        {"sheet a\nid\n3000000000\n", "line 3: id can't be 3000000000"},
        {"sheet a\nrate = 2 *\nid\n1\n", "line 2: in \"2 *\" a number is missing"},
        {"sheet a\nrate = speed\nid\n1\n", "line 2: in \"speed\" nothing is called \"speed\""},
        {"sheet a for b\nid\n1\n", "line 1: there is no list \"b\""},
        {"sheet a\nid:COLOURS\n1\n", "line 2: nothing has members called \"COLOURS\""},
        {"sheet a\nid\nsheet b\nid\n1\n", "line 1: the sheet is empty"},
        {"list l\nid  word\n1   w\nsheet a for l\nrate = word\n", "line 4: rate can't be nan"},
        {"more l\nid  word\n1   w\n", "line 1: there is no list \"l\" to widen"},
        {"list l\nid  word\n1   w\nmore l\nid  power\n2   20\n", "line 6: the list has no line 2"},
        {"use nothing\n", "line 1: there is no file \"nothing\""},
        {"use t\nsheet a\nid\n0..9999999999\n", "line 4: id can't be \"0..9999999999\""},
    };
    for (const auto& [text, complaint] : cases) {
        Read(text);
        EXPECT_EQ(m_Log, fmt::format("t.txt, {}\n", complaint)) << text;
    }
    EXPECT_FALSE(LoadTable<Rows>("none"));
}

TEST(Content, HasTheLevelsThatABattleAsksFor) {
    const auto enemies = SO_EnemyReferenceData::Load("Data/Enemy/EnemyReferenceData_Normal");
    const auto& low = enemies->NmlEmTbl_Attack->Find("Low");
    EXPECT_EQ(RowOfLevel(low, 7)->_lv, 7);
    // Above the last level and at 0 the answer is the row of level 600, not null.
    EXPECT_EQ(RowOfLevel(low, 9999)->_lv, 600);
    EXPECT_EQ(RowOfLevel(low, 0)->_lv, 600);
    // Null is the answer only when the sheet has no rows to choose from.
    EXPECT_EQ(RowOfLevel(enemies->Em_Ninja->Find("None_Ninja_tbl"), 1), nullptr);
    EXPECT_FALSE(enemies->Em_Ninja->Find("Tecnical_Ninja_tbl").empty());  // the one sheet that is spelled like this
    EXPECT_FALSE(SO_EnemyReferenceData::Load("Data/Enemy/EnemyReferenceData_None"));
}

}  // namespace
}  // namespace zel
