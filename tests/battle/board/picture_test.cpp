/*
 * Checks what a single panel shows: its kind and effect, its status, its light and the enemy on
 * it. The tests write values straight into the BattleIcon or the enemy's parameters, call a method
 * that redraws, and compare sprite names, labels, scales and visibility. Values written directly
 * need such a call before the picture follows. Enemy tests share the one enemy in the bottom right
 * corner.
 */
#include <gmock/gmock.h>

#include "../shown_board.h"
#include "battle/board/enemy_picture.h"
#include "battle/model/enemy.h"
#include "battle/records/enemy_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

class PanelTest : public ShownBoardTest {
  protected:
    PanelTest() { Deal({"AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAX"}); }
    static BattleIcon& EnemyPanel() { return At(5, 5); }
    static EnemyParam& Foe() { return EnemyPanel().m_Enemy->Param(); }
    // Available only for a panel whose picture has an enemy look, as the pointer is dereferenced.
    static PanelEnemyLook& Look() { return *PictureOf(EnemyPanel()).m_EnemyLook; }
    static bool IsShown(const Ref<Component>& mark) { return mark->Host().Active(); }
};

TEST_F(PanelTest, EffectsComeAndGoWithTheirPanel) {
    BattleIcon& icon = At(0, 0);
    icon.m_Effect = BTL_ICON_EFFECT::GOLD;
    icon.ApplyKind(BTL_ICON_KIND::ATTACK, true);
    EXPECT_EQ(PictureOf(icon).Sprite()->sprite, "gun_icon_gold_");
    // The gold look does not pass to the new kind: the herb appears with its plain picture.
    icon.ApplyKind(BTL_ICON_KIND::HERB, true);
    EXPECT_EQ(PictureOf(icon).Sprite()->sprite, "heart_icon");

    icon.m_Effect = BTL_ICON_EFFECT::BLUE;
    icon.ApplyStatus(BTL_ICON_STATUS::ROCK, true);
    // The repair leaves the blue effect alone although the panel is under a rock; the status
    // itself goes with the cure below.
    icon.ApplyRepair();
    EXPECT_TRUE(icon.IsBluePanel());
    icon.ApplyCure();
    EXPECT_FALSE(icon.IsAbnormalStatus());
    icon.m_Effect = BTL_ICON_EFFECT::HALF;
    // A half effect is enough for this call to make the panel gold.
    icon.ApplyRivercia();
    EXPECT_TRUE(icon.IsGoldPanel());
}

TEST_F(PanelTest, StatusesHaveTheirPicturesFromTheFirstHitToTheLast) {
    using enum BTL_ICON_STATUS;
    // Durability picks the picture, and the number in the name rises as it falls: ice at 3 shows
    // 0, permafrost at 1 shows 2, and a spike vine at 9 stays at 0. Bombs change at the step from
    // 4 to 3. Rows without a fourth value expect no countdown.
    const struct {
        BTL_ICON_STATUS status;
        int durability;
        const char* picture;
        bool countdown = false;
    } cases[] = {{ICE, 3, "ice_0_01"},
                 {PERMAFROST, 1, "permafrost_2_01"},
                 {SPIKE_VINE, 9, "spike_vine_0_01"},  // longer than there are pictures
                 {CHAIN, 2, "chain_a_01"},
                 {CHAIN, 1, "chain_b_01"},
                 {ROCK, 0, "rock_01"},
                 {POISON, 0, "grass_purple_01"},
                 {BOMB, 4, "bomb_stagegimmick_green_01", true},
                 {BOMB, 3, "bomb_timelimit_01", true},
                 {ACID_BOMB, 9, "acid_bomb_a_01", true}};
    BattleIcon& icon = At(0, 0);
    for (const auto& [status, durability, picture, countdown] : cases) {
        // The same panel serves every case, so the previous status is taken off first.
        icon.ResetStatus();
        // Durability has to be set before ApplyStatus, which chooses the picture by it.
        icon.m_StatusDurability = durability;
        icon.ApplyStatus(status, true);
        EXPECT_EQ(PictureOf(icon).m_Sprite_Status2->sprite, picture);
        EXPECT_TRUE(PictureOf(icon).m_Sprite_Status2->GetSprite()) << picture;
        EXPECT_EQ(PictureOf(icon).m_Sprite_Status2->Host().Scale().x, 1) << picture;
        EXPECT_EQ(icon.Host().FindBelow("Countdown")->Active(), countdown) << picture;
    }
    icon.ApplyStatus(GRASS, true);
    icon.ApplyTrapBadStatus(BTL_PL_STATUS::SILENT, 50);
    // The trap's bad status takes over the sprite that the grass had used.
    EXPECT_EQ(PictureOf(icon).m_Sprite_Status2->sprite, "skill_lock");
    icon.ResetStatus();
    // A status that is gone is hidden by its scale of 0, which is why the cases above also check
    // for 1.
    EXPECT_EQ(PictureOf(icon).m_Sprite_Status2->Host().Scale().x, 0);
}

TEST_F(PanelTest, MarksThatAreRenewedInTheirPlaceStay) {
    for (const BTL_ICON_STATUS status : {BTL_ICON_STATUS::ICE, BTL_ICON_STATUS::SAND_VORTEX}) {
        BattleIcon& icon = At(0, 0);
        icon.ApplyStatus(status, true);
        // The panel is listed as renewed before its status is applied a second time, the situation
        // in which the mark must not vanish.
        Board().SetRefreshStatusIconList({Ref<BattleIcon>(&icon)});
        icon.ApplyStatus(status, true);
        PictureOf(icon).PopStatus();
        // A second and a half gives any animation that would shrink or fade the mark time to show
        // itself.
        for (int frame = 0; frame < 90; ++frame) World::Frame(1.0f / 60);
        const Sprite& mark = *PictureOf(icon).m_Sprite_Status2;
        EXPECT_TRUE(mark.Host().Scale().x == 1 && mark.color.a == 1) << EnumText(status);
    }
}

TEST_F(PanelTest, BombsOfBossesAreRedAtOnce) {
    BattleIconManager& board = *Sys::Battle()->m_IconManager;
    // The loop below reads the list of panels this call chose, so the test ends here if it fails.
    ASSERT_TRUE(board.SetRandomStatus(BTL_ICON_STATUS::BOMB, 9, 0, 36, true));
    // Durability differs from panel to panel: below 4 the time limit picture is due, from 4 on the
    // red one, where an ordinary bomb at 4 is green.
    for (const Ref<BattleIcon>& icon : *board.m_TargettedIconList)
        EXPECT_EQ(PictureOf(*icon).m_Sprite_Status2->sprite,
                  icon->m_StatusDurability < 4 ? "bomb_timelimit_01" : "bomb_effect_red_01");
}

TEST_F(PanelTest, GreyPanelsAreFound) {
    Board().SetAllIconNeutral(false);
    At(1, 1).SetNeutralColor(true);
    // The list must hold this one panel and no other, so lit panels may not slip in.
    EXPECT_THAT(Board().GetNeutralIconList(true), testing::ElementsAre(Ref<BattleIcon>(&At(1, 1))));
    At(2, 2).Reset();
    // The panel was lit before, so it is the reset that turns it grey.
    EXPECT_TRUE(At(2, 2).IsNeutral());
}

TEST_F(PanelTest, EnemiesLookLikeWhatTheyAre) {
    using AGENT = AGENT_TYPE;
    using RANK = ENEMY_NML_RANK;
    // Type, rank, family, arms and id each have a say in the picture. The id decides for the last
    // case and id with arms for the mimic, while the ordinary enemies go by family, type and rank.
    const struct {
        ENEMY_ID id;
        AGENT type;
        RANK rank;
        ENEMY_TYPE family;
        ARMS_KIND arms;
        const char* picture;
    } cases[] = {
        {ENEMY_ID::NORMAL, AGENT::DEFENSE, RANK::NORMAL, ENEMY_TYPE::NORMAL, {}, "blavo_d"},
        {ENEMY_ID::NORMAL, AGENT::DEFENSE, RANK::HIGH, ENEMY_TYPE::NORMAL, {}, "blavo_d_high"},
        {ENEMY_ID::NORMAL, AGENT::NONE, RANK::MID, ENEMY_TYPE::NORMAL, {}, "bravo_colorless_middle"},
        {ENEMY_ID::NORMAL, AGENT::SPECIAL, RANK::NORMAL, ENEMY_TYPE::NINJA, {}, "enemy_type_NINJA_special_01"},
        {ENEMY_ID::NORMAL, AGENT::DEFENSE, RANK::NORMAL, ENEMY_TYPE::DEM, {}, "enemy_type_DEM_defence"},
        {ENEMY_ID::MIMIC, AGENT::TECHNICAL, RANK::NORMAL, ENEMY_TYPE::NORMAL, ARMS_KIND::TANK, "blue_mimic_tank_01"},
        {ENEMY_ID::PERCY, AGENT::ATTACK, RANK::NORMAL, ENEMY_TYPE::NORMAL, {}, "enemy_4"},  // as in the book
    };
    for (const auto& [id, type, rank, family, arms, picture] : cases) {
        // Every look is put on the same panel, so each must replace the one before; the case after
        // the colourless enemy also proves that its smoke goes away again.
        PictureOf(EnemyPanel()).SetEmIcon(id, ENEMY_ID::NONE, type, rank, family, arms, ENEMY_SKIN::NORMAL);
        EXPECT_EQ(PictureOf(EnemyPanel()).Sprite()->sprite, picture);
        EXPECT_TRUE(PictureOf(EnemyPanel()).Sprite()->GetSprite()) << picture;
        EXPECT_EQ(IsShown(Look().m_Sprite_Smoke), type == AGENT::NONE);
    }
}

TEST_F(PanelTest, AnEnemyShowsItsLifeWaitAndShield) {
    Foe()._hp = 30, Foe()._hp_max = 120, Foe()._atk_turn = 3, Foe()._rest_atk_turn = 2;
    Foe()._durability_max = 100;
    EnemyPanel().Refresh();
    // 30 of 120 life points fill a quarter of the bar.
    EXPECT_EQ(Look().m_CounterSprite_HP->_Sprite->fill, 0.25f);
    EXPECT_EQ(Look().m_Label_Turn->text, "2");
    // With two turns left the counter is still; it moves once the loop below sets the rest to 1.
    EXPECT_FALSE(Look().m_Anim_Turn->IsActiveAnim());
    // A maximum alone shows no shield; it appears when the loop gives the enemy some durability.
    EXPECT_FALSE(IsShown(Look().m_Sprite_Shield));
    // Of 100 points, 66 still shows the first barrier, 34 the second and 32 the third, so one
    // change lies between 34 and 32.
    for (const auto& [durability, picture] : {std::pair(66, "barrier_a"), {34, "barrier_b"}, {32, "barrier_c"}}) {
        Foe()._durability = durability, Foe()._rest_atk_turn = 1;
        EnemyPanel().UpdateEmParam();
        EXPECT_EQ(Look().m_Sprite_Shield->sprite, picture);
    }
    EXPECT_TRUE(Look().m_Anim_Turn->IsActiveAnim());  // it strikes next
}

TEST_F(PanelTest, ConditionsTakeTurnsWithTheirRestingTurns) {
    Foe()._paralysis = 1, Foe()._poison = 2, Foe()._fear = 3, Foe()._hyoga = 1;
    EnemyPanel().Refresh();
    BattleIconConditionShowOrder& order = *PictureOf(EnemyPanel()).m_IconOrder;
    // Joins the turn labels of the places in use, so a page with fear (3) and poison (2) reads
    // "32".
    const auto shown = [&] {
        std::string turns;
        for (const Ref<Sprite>& place : order._Sprite_Icons)
            if (place->Host().Active()) turns += place->Host().Child(0)->Get<Label>()->text;
        return turns;
    };
    // Four conditions are set, but Hyoga is shown as a covering over the enemy and takes no place
    // in the order.
    EXPECT_EQ(order.Count(), 3);
    std::vector<std::string> pages;
    for (int i = 0; i < 3; ++i) order.NextIcon(), pages.push_back(shown());
    EXPECT_THAT(pages, testing::ElementsAre("1", "32", "1"));  // the newest ones first, two at a time
    EXPECT_TRUE(IsShown(Look().m_Covering.at(ENEMY_CONDITION::HYOGA)));

    Foe()._paralysis = 5;
    // Paralysis is already in the order and on the current page, so its label changes at once and
    // no second entry appears.
    PictureOf(EnemyPanel()).SetDispCondition(ENEMY_CONDITION::PARALYSIS, true);
    EXPECT_EQ(shown(), "5");
    Foe()._charm = 4;
    PictureOf(EnemyPanel()).SetDispCondition(ENEMY_CONDITION::CHARM, true);
    EXPECT_EQ(shown(), "5") << "it stays until the next page";
    World::Frame(1.0f / 60);
    // Charm now leads, so the pages are charm and fear, then poison and paralysis. The second page
    // stays current and has room for poison: "25".
    EXPECT_EQ(shown(), "25");
    for (const auto condition :
         {ENEMY_CONDITION::PARALYSIS, ENEMY_CONDITION::POISON, ENEMY_CONDITION::FEAR, ENEMY_CONDITION::CHARM})
        PictureOf(EnemyPanel()).SetDispCondition(condition, false);
    // With its last condition gone, the whole display is switched off.
    EXPECT_FALSE(order.Host().Active());
}

TEST_F(PanelTest, NothingOfAnEnemyStaysOnAPanelThatIsUsedAgain) {
    Foe()._counter = 2, Foe()._is_aura = true, Foe()._raigo = 1;
    EnemyPanel().Refresh();
    // The death picture is started and then cut short by the reset, so its sprites must go as
    // well.
    PictureOf(EnemyPanel()).SetDispEmDeath(true, 0);
    EnemyPanel().Reset();
    PictureOf(EnemyPanel()).SetDispEmStatus(false);
    // Each sprite still found is reported by name, so one run lists all that was left behind.
    for (const Ref<zel::Sprite>& sprite : Look().Host().GetAllBelow<zel::Sprite>()) ADD_FAILURE() << sprite->Name();
    EXPECT_EQ(PictureOf(EnemyPanel()).m_IconOrder->Count(), 0);
}

}  // namespace
}  // namespace zel
