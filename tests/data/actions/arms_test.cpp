/*
 * Runs the actions on arms and cats against a player's record and checks the inventory, gold and
 * materials they leave. Pieces are added by item but acted upon by the number each gets, so two of
 * a kind can be told apart. Perform either changes the record and returns what came of it, or
 * refuses with a reason that is matched by a part of its text. The fixture begins with no arms at
 * all, which lets tests rely on exact counts and orders.
 */
#include "data/actions/arms.h"

#include <gmock/gmock.h>

#include "../player/store_test.h"
#include "data/actions/agents_equip.h"
#include "data/actions/arms_order.h"
#include "data/actions/cats.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/menu.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr AGENT_ID kAnn{1};
// The yellow mould is the item after kRedMould and is written as kRedMould + 1 below.
constexpr int kCrateGun = 3001, kRedGun = 3101, kStarGun = 3201, kDawnGun = 3301, kRing = 3501, kStarRing = 3505,
              kRedSand = 1017, kRedStone = 1029, kBrand = 1091, kRedMould = 1045;

class ArmsTest : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->InitUserGameDataSetting();
        // Takes away what a new player is given, so that lists and recommendations hold just what
        // a test adds.
        User().m_Inventory._arms->_list.clear();
        User().AddGold(10'000'000, false);
    }
    UserGameData& User() { return *store->m_UserGameData; }
    // Sets the experience but not the level, which stays as it was. Returns the number of the
    // piece, which differs even between two of the same item.
    int Add(int item, int exp = 0) {
        User().m_Inventory._arms->AddItem(item, 1, false);
        User().m_Inventory._arms->GetLast()->_exp = exp;
        return User().m_Inventory._arms->GetLast()->_idx;
    }
    ArmsInventory& Item(int number) { return *User().m_Inventory._arms->GetItem(number); }
    void Own(int item, int count) { User().m_Inventory._material->AddItem(item, count); }
    int Amount(int item) { return User().m_Inventory._material->GetAmount(item); }
};

TEST_F(ArmsTest, StrengtheningDoesWhatItForesaw) {
    const int gun = Add(kStarGun);
    Own(kRedSand, 5);
    StrengthenArms strengthen(Item(gun));
    EXPECT_FALSE(strengthen.Choices().Contains(1018 + 100));
    strengthen.Recommend(User());
    EXPECT_EQ(strengthen.items.Count(), 5);
    const ArmsGrowth seen = strengthen.Foresee(User());
    EXPECT_GT(seen.after._lv, 1);
    EXPECT_GT(seen.after.GetStatus()._attack, seen.before.GetStatus()._attack);
    const auto grown = Perform(strengthen);
    ASSERT_TRUE(grown) << grown.refused.Why();
    // What was foreseen is the least that may come. The exact level is compared with the answer of
    // Perform instead.
    EXPECT_GE(Item(gun)._lv, seen.after._lv);  // luck may add
    EXPECT_EQ(Item(gun)._lv, grown->after._lv);
    EXPECT_EQ(Item(gun).GetStatus()._attack, grown->after.GetStatus()._attack);
    EXPECT_EQ(Amount(kRedSand), 0);

    Own(kRedStone, 30);
    // The same action is used again. Its sands are used up, so the recommendation has to put
    // stones in their place.
    strengthen.Recommend(User());
    ASSERT_TRUE(Perform(strengthen));
    EXPECT_TRUE(Item(gun).IsMaxLevel());
    EXPECT_THAT(Perform(strengthen).refused.Why(), HasSubstr("最大レベル"));
    EXPECT_THAT(StrengthenArms(Item(Add(kRing))).Ready(User()).Why(), HasSubstr("アクセサリー"));
}

TEST_F(ArmsTest, ASecondOneOrItemsMakeItEvolve) {
    const int gun = Add(kStarGun), copy = Add(kStarGun), other = Add(kRedGun), worn = Add(kStarGun),
              locked = Add(kStarGun);
    User().ObtainAgent(kAnn);
    ASSERT_TRUE(Perform(Equip{kAnn, {ARMS_KIND::GUN, 1}, worn}));
    ASSERT_TRUE(Perform(MarkArms{locked, true}));
    // The worn and the locked one are of the same kind, but the free one has to come first, as the
    // others would be refused.
    EXPECT_EQ(EvolveArms::Copies(User(), Item(gun))[0]->_idx, copy);
    const struct {
        // The number of the piece to use up, or 0 for none, in which case a brand is needed, and
        // none is owned yet. The gun itself is refused as its own copy, since it can't both grow
        // and be used up.
        int copy;
        const char* why;
    } cases[] = {{gun, "同じ武具では"}, {other, "同じ武具では"}, {worn, "装備中"},
                 {locked, "ロック"},    {999, "もうありません"}, {0, "焼き印が1個足りません"}};
    for (const auto& each : cases) EXPECT_THAT(Perform(EvolveArms{gun, each.copy}).refused.Why(), HasSubstr(each.why));

    const auto grown = Perform(EvolveArms{gun, copy});
    ASSERT_TRUE(grown) << grown.refused.Why();
    EXPECT_EQ(grown->before.GetMaxLevel(), 40);
    EXPECT_EQ(Item(gun).GetMaxLevel(), 50);
    EXPECT_FALSE(User().m_Inventory._arms->GetItem(copy));
    Own(kBrand, 1);
    // Without a second gun the brand pays. Each evolution adds one to _grow, so after the copy and
    // the brand it is 2.
    ASSERT_TRUE(Perform(EvolveArms{gun}));
    EXPECT_EQ(Item(gun)._grow, 2);
    EXPECT_EQ(Amount(kBrand), 0);
}

TEST_F(ArmsTest, TakenApartTheyLeaveGoldAndMoulds) {
    // More experience brings more gold but no more moulds: the star gun gives 938 at 1000 and 2775
    // at 50000, with 3000 red moulds both times. Rings give red and yellow alike.
    const struct {
        int item, exp, gold, red, yellow;
    } cases[] = {{kCrateGun, 1000, 120, 100, 0},
                 {kStarGun, 50000, 2775, 3000, 0},
                 {kStarGun, 1000, 938, 3000, 0},
                 {kRing, 0, 101, 25, 25},
                 {kStarRing, 0, 901, 750, 750}};
    for (const auto& each : cases) {
        // The cases share one player, so gold and moulds pile up and just what each sale adds is
        // compared.
        const int number = Add(each.item, each.exp), gold = User().m_GoldData.GetAmount(), red = Amount(kRedMould),
                  yellow = Amount(kRedMould + 1);
        const SellArms sell{{number}};
        EXPECT_EQ(sell.Foresee(User()).has_rare, each.item != kCrateGun && each.item != kRing);
        const auto yield = Perform(sell);
        ASSERT_TRUE(yield);
        EXPECT_EQ(yield->gold, each.gold);
        EXPECT_EQ(User().m_GoldData.GetAmount() - gold, each.gold);
        EXPECT_EQ(Amount(kRedMould) - red, each.red);
        EXPECT_EQ(Amount(kRedMould + 1) - yellow, each.yellow);
        EXPECT_FALSE(User().m_Inventory._arms->GetItem(number));
    }
}

TEST_F(ArmsTest, WhatIsDearStays) {
    const int gun = Add(kCrateGun), locked = Add(kCrateGun), liked = Add(kRing), worn = Add(kCrateGun),
              trained = Add(kCrateGun), silver = Add(kRedGun);
    User().ObtainAgent(kAnn);
    ASSERT_TRUE(Perform(Equip{kAnn, {ARMS_KIND::GUN, 1}, worn}));
    ASSERT_TRUE(Perform(MarkArms{locked, true}));
    // The second value is for the lock and the third for the liking. The empty one leaves the lock
    // out of it, so the refusal below can come just from the liking.
    ASSERT_TRUE(Perform(MarkArms{liked, {}, true}));
    Item(trained).SetStatus(5);
    const int count = User().m_Inventory._arms->Count();
    // One locked piece stops the whole sale. The first gun is still there afterwards, as the
    // unchanged count shows.
    EXPECT_THAT(Perform(SellArms{{gun, locked}}).refused.Why(), HasSubstr("ロック"));
    EXPECT_THAT(Perform(SellArms{{liked}}).refused.Why(), HasSubstr("お気に入り"));
    EXPECT_THAT(Perform(SellArms{{worn}}).refused.Why(), HasSubstr("装備中"));
    // A piece named twice is refused, so it can't be paid for twice.
    EXPECT_THAT(Perform(SellArms{{gun, gun}}).refused.Why(), HasSubstr("もうありません"));
    EXPECT_THAT(Perform(SellArms{}).refused.Why(), HasSubstr("選ばれていません"));
    EXPECT_EQ(User().m_Inventory._arms->Count(), count);

    EXPECT_THAT(SellArms::Recommend(User().m_Inventory._arms->_list), ElementsAre(gun));
    // Without these two settings the gun of level 5 and the silver one are held back. Locked,
    // liked and worn pieces stay out even with them.
    store->m_UserSettingData->_ArmsSellRecommendAllLv = store->m_UserSettingData->_ArmsSellRecommendInsetSR = true;
    EXPECT_THAT(SellArms::Recommend(User().m_Inventory._arms->_list), ElementsAre(gun, trained, silver));
}

TEST_F(ArmsTest, ListsAreInOrder) {
    const int crate = Add(kCrateGun), star = Add(kStarGun), red = Add(kRedGun), dawn = Add(kDawnGun);
    Item(crate).SetStatus(20);
    User().ObtainAgent(kAnn);
    ASSERT_TRUE(Perform(Equip{kAnn, {ARMS_KIND::GUN, 0}, red}));
    // Ann's own arms came after the four added above, so cutting the list to four drops just
    // those.
    User().m_Inventory._arms->_list.resize(4);  // without what she brought
    // Sorts a copy, so that each order starts from the same list and the record keeps its own.
    const auto sorted = [&](ArmsList list, int direction, ARMS_SORT_KIND kind) {
        List<Ptr<ArmsInventory>> items = User().m_Inventory._arms->_list;
        SortArms(items, list, {direction, static_cast<int>(kind)});
        List<int> numbers;
        for (const auto& item : items) numbers.push_back(item->_idx);
        return numbers;
    };
    using enum ARMS_SORT_KIND;
    EXPECT_THAT(sorted(ArmsList::Display, 0, GET), ElementsAre(dawn, star, crate, red));
    // The other direction turns the three free pieces round, but the worn one stays last. For
    // strengthening it comes first, and for equipping it stands where its rarity puts it.
    EXPECT_THAT(sorted(ArmsList::Display, 1, GET), ElementsAre(crate, star, dawn, red));
    EXPECT_THAT(sorted(ArmsList::Strengthen, 0, LEVEL), ElementsAre(red, crate, dawn, star));
    EXPECT_THAT(sorted(ArmsList::Equip, 0, RARE), ElementsAre(dawn, star, red, crate));
    EXPECT_EQ(ListOrder(List<int>{1}).direction, 0);  // a stored choice of another shape is none
}

// ---- Cats -----------------------------------------------------------------------------------------------------------

TEST_F(ArmsTest, CatsEvolveWithASecondOneAndPartForGold) {
    constexpr int kHearthCat = 4011, kMike = 4004, kTreat = 1167;
    CampCatInventoryList& cats = *User().m_Inventory._camp_cat;
    const auto add = [&](int item) {
        cats.AddItem(item);
        return cats._list.back()->_idx;
    };
    const int cat = add(kHearthCat), copy = add(kHearthCat), mike = add(kMike), liked = add(kHearthCat);
    ASSERT_TRUE(Perform(MarkCat{liked, {}, true}));
    EXPECT_THAT(Perform(EvolveCat{cat, mike}).refused.Why(), HasSubstr("もう1匹"));
    EXPECT_THAT(Perform(EvolveCat{cat, liked}).refused.Why(), HasSubstr("お気に入り"));
    // The copy itself is fine here, so what is lacking is the treats. Four are added next, and all
    // of them are used.
    EXPECT_THAT(Perform(EvolveCat{cat, copy}).refused.Why(), HasSubstr("足りません"));
    Own(kTreat, 4);
    const auto grown = Perform(EvolveCat{cat, copy});
    ASSERT_TRUE(grown) << grown.refused.Why();
    EXPECT_EQ(grown->cost.gold, 3000);
    EXPECT_EQ(cats.GetItem(cat)->_grow, 1);
    EXPECT_FALSE(cats.GetItem(copy));
    EXPECT_EQ(Amount(kTreat), 0);

    EXPECT_THAT(Perform(PartWithCats{{liked}}).refused.Why(), HasSubstr("お気に入り"));
    // The tabby-like choice is left to the player: kMike isn't recommended, though it may be
    // parted with when named, as below.
    EXPECT_THAT(PartWithCats::Recommend(User()), ElementsAre(cat));
    const PartWithCats part{{cat, mike}};
    EXPECT_TRUE(part.Foresee(User()).has_rare);
    const auto yield = Perform(part);
    ASSERT_TRUE(yield);
    EXPECT_EQ(yield->gold, 101 + 900);
    EXPECT_EQ(cats.GetCount(), 1);
}

}  // namespace
}  // namespace zel
