/*
 * Checks that records survive being written as JSON, read back and copied, and that the types they
 * are made of keep their own rules. Most of the JSON tests rest on Example(), which fills a Saved
 * with a value for nearly every kind of member, while Row serves for small cases of reading.
 * Expected texts are compared as a whole, so the order of members counts as much as their values.
 * The later tests take enums, dictionaries and dates by themselves.
 */
#include <gtest/gtest.h>

#include "engine/record/copy.h"
#include "engine/record/json.h"

using namespace zel;

namespace {

// The values are 0, 5, 6 and 6: a gap, and a second name for the same value.
ENUM(COLOUR, RED, GREEN = 5, BLUE, LAST = BLUE)

struct Row {
    RECORD(Row)
    int id = 7;
    std::string name;
    bool operator==(const Row&) const = default;
};
FIELDS(Row, id, name)

struct Base {
    RECORD(Base)
    float weight = 0.5f;
    std::int64_t total = 0;
};
FIELDS(Base, weight, (total, Property))

class Saved : public Base {
  public:
    RECORD(Saved, Base)
    COLOUR colour = COLOUR::GREEN;
    List<Row> rows;
    Ptr<Row> first, again;
    std::optional<std::string> note;
    std::array<int, 2> pair{1, 2};
    Dictionary<std::string, int> counts;
    std::function<void()> hook;
    DateTime when;
    int cache = 3;
    int Secret() const { return secret; }
    void Secret(int value) { secret = value; }

  private:
    int secret = 1;
};
// Three ways to be named: plain members are written and copied, cache is written in the default
// form but not in the Saved one and isn't copied, secret is copied but not written.
FIELDS(Saved, colour, rows, first, again, note, pair, counts, hook, when, (cache, Unsaved), (secret, Hidden))

Saved Example() {
    Saved saved;
    saved.weight = 0.1f;
    // 1099511627776, too large for 32 bits.
    saved.total = 1LL << 40;
    saved.rows = {{1, "あ\"\n"}, {2, ""}};
    // Both point to one Row. JSON writes it out twice, DeepCopy has to keep it one.
    saved.first = saved.again = Make<Row>(Row{9, "shared"});
    // z goes in before a, to show that the order of insertion is written and not a sorted one.
    saved.counts["z"] = 1;
    saved.counts["a"] = 2;
    saved.when = *DateTime::Parse("2026/12/22 5:00");
    saved.Secret(42);
    saved.cache = 99;
    return saved;
}

}  // namespace

TEST(Json, WritesPropertiesFirstAndDerivedBeforeBase) {
    // total comes first because it is a Property, then what Saved adds, then weight from Base.
    // secret doesn't appear.
    EXPECT_EQ(ToJson(Example()),
              R"({"total":1099511627776,"colour":5,"rows":[{"id":1,"name":"あ\"\n"},{"id":2,"name":""}],)"
              R"("first":{"id":9,"name":"shared"},"again":{"id":9,"name":"shared"},"note":null,"pair":[1,2],)"
              R"("counts":{"z":1,"a":2},"hook":null,"when":"12/22/2026 05:00:00","cache":99,"weight":0.1})");
    // total is absent from this form, and a whole float keeps its .0.
    EXPECT_EQ(ToJson(Base{.weight = 2}, JsonForm::Saved), R"({"weight":2.0})");
}

TEST(Json, ReadsBackWhatItWrote) {
    const std::string text = ToJson(Example());
    const std::optional<Saved> read = FromJson<Saved>(text);
    ASSERT_TRUE(read);
    EXPECT_EQ(ToJson(*read), text);
}

TEST(Json, Reading) {
    struct {
        const char* text;
        const char* expected;  // the record written out, or null for a refusal
    } const cases[] = {
        {R"({})", R"({"id":7,"name":""})"},
        {R"( { "name" : "x" , "unknown" : [1,{"a":[]}], "id" : 3 } )", R"({"id":3,"name":"x"})"},
        {R"({"id":true,"name":12.5})", R"({"id":1,"name":"12.5"})"},
        {R"({"name":"\u3042\ud83d\ude00\/"})", R"({"id":7,"name":"あ😀/"})"},
        {R"({"name":null})", R"({"id":7,"name":""})"},
        {R"({"id":5.0})", nullptr},
        {R"({"id":3000000000})", nullptr},
        {R"({"id":"5"})", nullptr},
        {R"({"id":5)", nullptr},
        {R"({"id":5} x)", nullptr},
        {R"({"name":"abc)", nullptr},
        {R"({"name":"\u12"})", nullptr},
        {"", nullptr},
    };
    for (const auto& c : cases) {
        std::string failure;
        const std::optional<Row> row = FromJson<Row>(c.text, &failure);
        EXPECT_EQ(row.has_value(), c.expected != nullptr) << c.text;
        // A wrong outcome has been reported above already; this keeps the loop from using a
        // missing row or a null text.
        if (row && c.expected) {
            EXPECT_EQ(ToJson(*row), c.expected);
        }
        // The failure has to be told when reading is refused, and stay empty when it isn't.
        EXPECT_EQ(failure.empty(), row.has_value()) << c.text;
    }
    // Nesting this deep has to be refused before it can exhaust the stack.
    EXPECT_FALSE(FromJson<List<Row>>(std::string(100'000, '[')));
    // 2^32 + 5: cut down to 32 bits it would pass for GREEN.
    EXPECT_FALSE(FromJson<COLOUR>("4294967301"));
}

TEST(Json, LenientReadingKeepsWhatIsSound) {
    Saved saved;
    // Neither the id that is no number nor the third value for a pair of two makes the whole
    // reading fail.
    EXPECT_TRUE(ReadJson(R"({"colour":"BLUE","rows":[{"id":"bad","name":"kept"}],"pair":[1,2,3],"weight":4})", saved,
                         Reading::Lenient));
    EXPECT_EQ(saved.colour, COLOUR::BLUE);
    // The id keeps its 7 from the declaration, while the name beside it is still read.
    EXPECT_EQ(saved.rows, (List<Row>{{7, "kept"}}));
    EXPECT_EQ(saved.weight, 4);
}

TEST(DeepCopy, KeepsSharingAndPrivateMembers) {
    const Saved original = Example();
    const Saved copy = DeepCopy(original);
    EXPECT_EQ(copy.Secret(), 42);
    // The default of the declaration, not the 99 of the original.
    EXPECT_EQ(copy.cache, 3);
    EXPECT_EQ(copy.first, copy.again);
    EXPECT_NE(copy.first, original.first);
    EXPECT_EQ(ToJson(copy, JsonForm::Saved), ToJson(original, JsonForm::Saved));
    // Changes the row through the copy; had it been shared with the original, both texts would
    // still be equal.
    copy.first->id = 1;
    EXPECT_NE(ToJson(copy, JsonForm::Saved), ToJson(original, JsonForm::Saved));
    EXPECT_EQ(original.first->id, 9);
}

TEST(Enum, NamesBothWays) {
    EXPECT_EQ(EnumText(COLOUR::GREEN), "GREEN");
    EXPECT_EQ(EnumText(static_cast<COLOUR>(77)), "77");
    EXPECT_EQ(EnumFrom<COLOUR>("LAST"), COLOUR::BLUE);
    EXPECT_EQ(EnumFrom<COLOUR>("green"), std::nullopt);
    EXPECT_EQ(EnumFrom<COLOUR>("green", true), COLOUR::GREEN);
    // Four names but three values, since LAST is BLUE.
    EXPECT_EQ(EnumCount<COLOUR>(), 3);
}

TEST(Dictionary, KeepsTheOrderOfInsertion) {
    Dictionary<int, int> numbers;
    for (int i = 20; i > 0; --i) numbers[i] = i * i;
    // Writing to a key that exists changes its value and adds no entry.
    numbers[5] = 0;
    EXPECT_TRUE(numbers.Remove(20));
    // 20 went in first and is gone, so 19 leads, although it is far from the smallest key.
    EXPECT_EQ(numbers.begin()->first, 19);
    EXPECT_EQ(numbers.Get(5, -1), 0);
    EXPECT_EQ(numbers.Get(20, -1), -1);
    EXPECT_THROW(numbers.Add(5, 1), Error);
    EXPECT_THROW(numbers.At(99), Error);
}

TEST(DateTime, ParsesAndPrints) {
    struct {
        const char *text, *expected;
    } const cases[] = {
        {"2026/12/22 5:07", "2026-12-22T05:07:00"},
        {"2026-2-3", "2026-02-03T00:00:00"},
        {"12/31/2026 23:59:59", "2026-12-31T23:59:59"},
        {"2026-12-22T05:07:09", "2026-12-22T05:07:09"},
        {"2026/2/30", nullptr},
        {"", nullptr},
        {"soon", nullptr},
        {"2026/1/1 25:00", nullptr},
        {"2026/1/1x", nullptr},
    };
    for (const auto& c : cases) {
        const std::optional<DateTime> date = DateTime::Parse(c.text);
        // Has to stop the test here, as a date that was wrongly accepted would be compared with a
        // null text.
        ASSERT_EQ(date.has_value(), c.expected != nullptr) << c.text;
        if (date) {
            EXPECT_EQ(date->Text("yyyy-MM-ddTHH:mm:ss"), c.expected);
        }
    }
    EXPECT_EQ(DateTime{}.Text("M/d/yyyy"), "1/1/0001");
    // The second of January 1970 was a Friday: 5, counted from Sunday as 0.
    EXPECT_EQ(DateTime::From({1970, 1, 2}).Weekday(), 5);
}
