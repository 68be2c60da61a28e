/*
 * Pins down the results of the small helpers for texts, numbers, random picks, boss types,
 * enciphering and scene objects. Each test feeds them fixed input and needs nothing from the
 * others. Shared state is touched in two places: the picks seed the random generator before they
 * draw, and the object test empties the world when it is done.
 */
#include <gmock/gmock.h>

#include "app/util/cipher.h"
#include "app/util/numbers.h"
#include "app/util/objects.h"
#include "app/util/random.h"
#include "app/util/rules.h"
#include "app/util/words.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"

namespace zel {
namespace {

using namespace NimbrelUtil;
using namespace UniUtil;

// Past 3600 the seconds are dropped and the minutes rounded up: 7170 is 119.5 minutes, which
// becomes 120 and so 2 hours. Negative time reads as 0.
TEST(NumberTexts, RemainingTimes) {
    const struct {
        int seconds;
        const char *text, *withoutDays;
    } cases[] = {
        {-5, "0秒", "0秒"},           {60, "60秒", "60秒"},
        {61, "1分1秒", "1分1秒"},     {120, "2分0秒", "2分0秒"},
        {3600, "60分0秒", "60分0秒"}, {3601, "1時間1分", "1時間1分"},
        {7170, "2時間", "2時間"},     {86400, "24時間", "24時間"},
        {86401, "1日", "25時間"},     {90000, "1日1時間", "25時間"},
        {2592000, "30日", "720時間"}, {2592001, "31日", "721時間"},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(GetRemainTimeText(each.seconds), each.text) << each.seconds;
        EXPECT_EQ(GetRemainTimeText2(each.seconds), each.withoutDays) << each.seconds;
    }
    EXPECT_EQ(GetRemainTimeHourText(360000), "100:00:00");
}

TEST(NumberTexts, LargeNumbers) {
    EXPECT_EQ(NumMinText(10'999), "10999");
    EXPECT_EQ(NumMinText(11'000), "1.1万");
    // 12,500 is 1.25万 and rounds to 1.3万.
    EXPECT_EQ(NumMinText(12'500), "1.3万");
    EXPECT_EQ(NumMinText(20'000), "2万");
    EXPECT_EQ(NumMinText(100'000'000), "10000万");
    EXPECT_EQ(NumMinText(150'000'000), "1.5億");
    EXPECT_EQ(Get3ketaFormatStr(1'234'567), "1,234,567");
    EXPECT_EQ(Get3ketaFormatStr(-123), "-123");
    EXPECT_EQ(Get3ketaFormatStr(-1234), "-1,234");
}

TEST(Numbers, RoundingDropsWhatBinaryFractionsAdd) {
    EXPECT_EQ(um_ceil(2.4f), 2);
    // In double, 0.29 * 100 falls just short of 29, so cutting off the fraction would give 28.
    EXPECT_FLOAT_EQ(um_calc_setup(0.29 * 100), 29);
}

TEST(Words, MustBeSeen) {
    // Some of these, such as the zero-width space, the Hangul filler and the blank Braille
    // pattern, are not ordinary white space but still leave no mark.
    for (const char* blank : {"", " ", "　\u00A0\t", "\u200B\u2060", "\u3164", "\u2800"}) {
        EXPECT_TRUE(ShowsNothing(blank)) << blank;
        EXPECT_FALSE(IsWord(blank)) << blank;
    }
    EXPECT_FALSE(ShowsNothing("　灯　"));
    EXPECT_TRUE(IsWord("ソラ_1"));
    EXPECT_EQ(TypedCode(" ａｂ１２\u200B c　Ｄ\n"), "AB12CD");
}

TEST(Picks, GoByWeight) {
    // The fixed seed repeats the same draws on each run, so the 100 draws below cannot miss an
    // index by bad luck.
    Random::Seed(7);
    const int weights[] = {0, 5, 0};
    for (int i = 0; i < 50; ++i) EXPECT_EQ(DevideRandom(weights), 1);
    const int none[] = {0, 0, 0};
    std::set<int> seen;
    for (int i = 0; i < 100; ++i) seen.insert(DevideRandom(none));
    EXPECT_THAT(seen, testing::ElementsAre(0, 1, 2));
    EXPECT_EQ(DevideRandom(std::span<const int>()), -1);
    EXPECT_FALSE(CheckRate(0));
    EXPECT_TRUE(CheckRate(100));
    const std::vector<int> list{1, 2, 3};
    EXPECT_THAT(GetRandomList(list, 5), testing::UnorderedElementsAre(1, 2, 3));
    EXPECT_THROW(GetRandom(std::vector<int>()), Error);
}

TEST(Rules, ListsAnswerForTheTypesOfABigBoss) {
    const List<BIG_BOSS_TYPE> types{BIG_BOSS_TYPE::HUMAN, BIG_BOSS_TYPE::BIRD};
    EXPECT_EQ(GetMaxRate({1.5f, 1, 1.2f, 1.4f}, &types), 1.5f) << "the first entry always counts";
    // The 1.6 belongs to neither given type and is passed over. Without a list of types, as in the
    // last GetMinRate call, each entry counts.
    EXPECT_EQ(GetMaxRate({1, 1, 1.6f, 1.4f}, &types), 1.4f);
    EXPECT_EQ(GetMinRate({0.8f, 1, 0.7f, 0.9f}, &types), 0.8f);
    EXPECT_EQ(GetMinRate({0.8f, 1, 0.7f, 0.9f}), 0.7f);
    EXPECT_TRUE(IsSameNormalizeKind(BTL_ICON_KIND::ENEMY, BTL_ICON_KIND::ATTACK));
    EXPECT_FALSE(IsOffenceKind(BTL_ICON_KIND::HERB));
}

TEST(BodyCipher, KeepsTextsButNotTheirTrailingZeros) {
    for (const char* text : {"", "sixteen bytes ok", "落ちる塔の名前は長い", "spaces stay  "})
        EXPECT_EQ(Decrypt(Encrypt(text)), text);
    // 16 bytes take 24 characters in Base64, so a text that fills its block gets no further one.
    EXPECT_EQ(Encrypt("sixteen bytes ok").size(), 24u);
    EXPECT_EQ(Decrypt("not enciphered"), std::nullopt);
}

TEST(Objects, AChildKeepsItsPlaceInItsNewParent) {
    const Ref<SceneObject> parent = SceneObject::New("Parent"), child = SceneObject::New("Child");
    child->SetPosition({1, 2, 3});
    child->SetScale(2);
    SetTransParent(child, parent, true);
    EXPECT_EQ(child->Position(), (Vec3{1, 2, 3}));
    // The position survives the move, but the scale of 2 goes back to 1.
    EXPECT_EQ(child->Scale(), (Vec3{1, 1, 1}));
    NimbrelUtil::DestroyChildObject(*parent);
    EXPECT_EQ(parent->ChildCount(), 0);
    World::Clear();
}

}  // namespace
}  // namespace zel
