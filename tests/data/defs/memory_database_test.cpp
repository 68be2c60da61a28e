/*
 * Fills a table, writes the database to bytes, opens them again and searches the copy. Rows are
 * found by a pair of sheet and level, ordered by sheet first, and the searches for close rows and
 * for ranges follow that order.
 */
#include <gmock/gmock.h>

#include "data/defs/tables/memory_database.h"

namespace zel {
namespace {

TEST(MemoryDatabase, FindsRowsBySheetAndLevel) {
    MemoryDatabase database;
    // Levels and sheets are both added out of order, so the searches below work only if the table
    // sorts its rows.
    for (const int lv : {30, 10, 20}) {
        High_Em_tblRow row;
        row._lv = lv;
        row._hp = 100000 * lv;
        row._drop_item = {1001.0005, 1002};
        row._drop_rate = {40, 2.5f};
        for (const char* sheet : {"b", "a"}) database.Of<High_Em_tbl>().Add(High_Em_tbl_Memory::Create(sheet, row));
    }
    std::string image = database.Image();
    const auto opened = MemoryDatabase::Open(image);
    ASSERT_TRUE(opened);
    MemoryDatabase copy = *opened;
    const auto& table = copy.Of<High_Em_tbl>();

    const High_Em_tblRow row = High_Em_tbl_Memory::Transfer(table.Find({"a", 20}));
    EXPECT_EQ(row._hp, 2000000);
    EXPECT_THAT(row._drop_item, testing::ElementsAre(1001.0005, 1002));
    EXPECT_THAT(row._drop_rate, testing::ElementsAre(40, 2.5f));
    EXPECT_EQ(table.TryFind({"a", 21}), nullptr);
    EXPECT_THROW(table.Find({"c", 1}), Error);
    // True takes the nearest level below, false the nearest above: 21 gives 20 or 30. Below the
    // lowest level, 10, there is nothing to take.
    EXPECT_EQ(table.FindClosest({"a", 21}, true)->param._lv, 20);
    EXPECT_EQ(table.FindClosest({"a", 21}, false)->param._lv, 30);
    EXPECT_EQ(table.FindClosest({"a", 1}, true), nullptr);
    // Both ends belong to the range: a 20, a 30 and b 10. False turns the order round, so b comes
    // first and a last.
    const auto range = table.FindRange({"a", 20}, {"b", 10}, false);
    ASSERT_EQ(range.Count(), 3);
    EXPECT_EQ(range[0]->Id + range[2]->Id, "ba");

    EXPECT_EQ(copy.Image(), image);
    // The literal is split because the D of DropItem is a hexadecimal digit and would be read as
    // part of the escape before it.
    EXPECT_THAT(image, testing::HasSubstr("\xa8"
                                          "DropItem\x92\xcb"));  // a name and two doubles
    for (const std::size_t size : {std::size_t{0}, image.size() / 2, image.size() - 1})
        EXPECT_FALSE(MemoryDatabase::Open(std::string_view(image).substr(0, size))) << size;
}

}  // namespace
}  // namespace zel
