// Arms and camp cats by hand: chosen and taken apart, evolved with a second one of their kind.
#include "data/player/arms.h"

#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "walk.h"

namespace zel {
namespace {

// Fills an emptied inventory with a few known things, works the arms and cat screens by touch, and
// then compares both the words on the screen and the player's data. Since SetUp takes away all
// arms, cats and gold, the tests can expect exact numbers. Hold stands in for a long press, which
// opens what a short touch doesn't.
constexpr int kCrateGun = 3001, kPatchedCoat = 3021, kStarGun = 3201, kHearthCat = 4011, kTreat = 1167, kRing = 3501,
              kRedSand = 1017;

class Belongings : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
        User().m_TutorialData._clear_arms_sell = true;
        User().m_TutorialData._clear_arms_stg = true;
        Arms()._list.clear();
        Cats()._list.clear();
        // Taking away the whole amount leaves zero, whatever the player began with.
        User().SubGold(User().m_GoldData.GetAmount(), false);
    }
    static UserGameData& User() { return CurrentPlayer(); }
    static ArmsInventoryList& Arms() { return *User().m_Inventory._arms; }
    static CampCatInventoryList& Cats() { return *User().m_Inventory._camp_cat; }
    void Hold(const std::string& what) {
        if (!Wait([&] { return Find(what, true).has_value(); })) Stop(what + " can't be touched");
        Pass(0.3f);
        // The place is looked up anew after the pause, in case the layout has moved meanwhile.
        Input::Press(1, *Find(what, true));
        Pass(0.8f);
        Input::Release(1);
        Frame();
    }
};

TEST_F(Belongings, WhatIsLockedAfterBeingChosenStays) {
    // Two guns and a coat: with only guns in sight, the recommended choice has to count 2, not 3.
    for (const int item : {kCrateGun, kCrateGun, kPatchedCoat}) Arms().AddItem(item, 1, true);
    Touch("武具");
    Touch("Label_Part");
    Touch("GUN");
    Touch("おすすめ");
    EXPECT_TRUE(Shows("2個選択中")) << "only of those in sight";
    Hold("Lv1");
    Touch("ロックする");
    Touch("Close");
    // Locking one of the two chosen guns takes it out of the choice, so only the other is taken
    // apart.
    WaitFor("1個選択中");
    Touch("Label_Do");
    Touch("解体する");
    Touch("OK");
    Touch("OK");  // the first moulds
    // Of three, one is gone: the locked gun and the coat are left, in either order.
    ASSERT_EQ(Arms().Count(), 2);
    EXPECT_TRUE(Arms()._list[0]->_protection || Arms()._list[1]->_protection);
}

TEST_F(Belongings, EvolvingTellsWhatGoesAndWhereToFindGold) {
    for (int i = 0; i < 2; ++i) {
        Arms().AddItem(kStarGun, 1, true);
        Cats().AddItem(kHearthCat);
        Arms().AddItem(kRing, 1, true);  // which never evolve
    }
    User().m_Inventory._material->AddItem(kTreat, 4);
    const auto evolve = [&] {
        // Emptied before each evolution, so the cat's has to go by the shop as well.
        User().SubGold(User().m_GoldData.GetAmount(), false);
        Touch("Row");
        Touch("進化する");
        WaitFor("2 → 1");
        BringGoldFromShop();
        Touch("決定");
        Touch("OK");
        Touch("Back");
    };
    Touch("武具");
    Touch("Mark_Ready");
    Touch("強化・進化");
    Touch("同じ武具で進化");
    // The first round locks and the second unlocks, so the refusal has to come and go again.
    for (const char* lock : {"ロックする", "ロック解除"}) {
        Hold("Row");
        Touch(lock);
        Touch("Close");
        Touch("Row");
        WaitFor(lock == std::string("ロックする") ? "ロックされている武具は素材にできません" : "選んでください");
    }
    evolve();
    ASSERT_EQ(Arms().GetCount(kStarGun), 1);
    // One has grown by a step, and the other was used up for it.
    EXPECT_EQ(Arms().GetItems(kStarGun)[0]->_grow, 1);
    Touch("ネコ");
    Touch("Row");
    Touch("進化");
    evolve();
    ASSERT_EQ(Cats()._list.Count(), 1);
    EXPECT_EQ(Cats()._list[0]->_grow, 1);
}

TEST_F(Belongings, PolishAndMarksStay) {
    Arms().AddItem(kStarGun, 1, true);
    Arms().AddItem(kRing, 1, true);
    User().m_Inventory._material->AddItem(kRedSand, 40);
    User().AddGold(100'000, false);
    Touch("武具");
    Touch("Label_Grow");
    Touch("Row");
    Touch("おすすめ");
    WaitFor("30 / 30");
    // Undoing takes back one of 30, so 29 are spent, and of the 40 there are 40 - 29 = 11 left, on
    // the screen as in the inventory.
    Touch("Button_Undo");
    WaitFor("29 / 30");
    Touch("強化する");
    WaitFor("40 → 11");
    Touch("決定");
    Touch("OK");
    WaitFor("発動効果1【");
    Touch("OK");
    EXPECT_GT(Arms()._list[0]->_lv, 1);
    EXPECT_EQ(User().m_Inventory._material->GetAmount(kRedSand), 11);
    Touch("Back");
    Touch("ACC");
    Touch("お気に入りのみ");
    // Nothing is marked yet, so the filter first has to come up empty; after the mark it counts
    // one.
    WaitFor("お気に入りはありません");
    Touch("すべて表示");
    Touch("Row");
    Touch("お気に入り");
    Touch("Close");
    Touch("お気に入りのみ");
    WaitFor("ACC 1");
    Touch("Label_Part");
    Touch("おすすめ");
    Touch("OK");
    Touch("Row");
    // The mark made in the list holds on this page too, where touching the row is refused.
    WaitFor("お気に入りの武具は解体できません");
}

}  // namespace
}  // namespace zel
