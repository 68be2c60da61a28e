// Which help pages a battle calls for.
#include "battle/flow/extra_info.h"
#include "data/defs/enums/lesson.h"

#include "../compute/fight.h"
#include "battle/model/tutorial_checker.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/enums/turn.h"
#include "data/player/arms_skill.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

// A battle of one agent on a dealt board, started anew for each test. The tests change the
// setting, the computer, the leader or a panel by hand and then ask which pages are due.
class ExtraInfo : public FightTest {
  protected:
    void SetUp() override {
        Begin(1, {Agent(1, 10)});
        Deal({"AEAEAE", "RHRHRH", "AEAEAE", "RHRHRH", "AEAEAE", "RHRHRH"});
    }
    List<EXTRA_INFO> Due() const {
        List<EXTRA_INFO> due;
        // Walks the enum by number, so MAX_NUM is the bound and is not asked about itself.
        for (int i = 0; i < static_cast<int>(EXTRA_INFO::MAX_NUM); ++i)
            if (IsExtraInfoDue(EXTRA_INFO{i})) due.push_back(EXTRA_INFO{i});
        return due;
    }
};

TEST_F(ExtraInfo, EachPageHasItsReason) {
    // Taken once, before a case has changed anything, so that each page is known not to be due
    // without its reason.
    const List<EXTRA_INFO> before = Due();
    const struct {
        EXTRA_INFO page;
        std::function<void()> happens;
    } cases[] = {
        {EXTRA_INFO::FIRST_TOWER, [&] { setting.m_IsTower = true; }},
        {EXTRA_INFO::FIRST_INTERRUPT, [&] { setting.m_IsTower = true, setting.m_TowerFloor = 2; }},
        {EXTRA_INFO::FIRST_GUN_BRAVO, [&] { computer.m_IsWastedShot = true; }},
        {EXTRA_INFO::FIRST_GUN, [&] { computer.m_IsWastedShot = false, computer.m_FlushGunCnt = 3; }},
        {EXTRA_INFO::FIRST_BREAD, [&] { Leader()._stomach = Leader()._stomach_max * 0.49f; }},
        {EXTRA_INFO::FIRST_HUNGRY, [&] { Leader()._stomach = 0; }},
        {EXTRA_INFO::FIRST_ENERGY_MAX, [&] { Leader()._has_ex_skill = true; }},
        {EXTRA_INFO::FIRST_TERRAIN_SNOW, [&] { computer.m_StageTerrain = STAGE_TERRAIN::SNOW; }},
        {EXTRA_INFO::FIRST_TRAP_ICE, [&] { computer.m_StageTraps.push_back({.StageTrap = STAGE_TRAP::ICE}); }},
        {EXTRA_INFO::FIRST_FLAME, [&] { At(0, 0).ApplyStatus(BTL_ICON_STATUS::FLAME, true); }},
    };
    // The cases share one battle and nothing is undone between them, so their order counts:
    // FIRST_GUN, for one, takes back the wasted shot of the case before it as it sets its own
    // count to 3. Bread is called for at 0.49 of a full stomach, hunger at 0.
    for (const auto& [page, happens] : cases) {
        EXPECT_FALSE(before.Contains(page)) << EnumText(page);
        happens();
        EXPECT_TRUE(IsExtraInfoDue(page)) << EnumText(page);
    }
}

TEST_F(ExtraInfo, EachPageIsShownOnce) {
    BattleTutorialChecker& checker = *Battle().m_TutorialChecker;
    // One flag for each page, at the place of its enum value. True means that the page has been
    // shown, so at first there is nothing to detour to.
    std::vector<bool> seen(static_cast<std::size_t>(EXTRA_INFO::MAX_NUM), true);
    checker.SetFlag(seen);
    EXPECT_FALSE(DetourToExtraInfo(*Battle().m_TurnManager, BTL_TURN_STATE::PLAYER_TURN));

    // An unseen page makes no detour by itself; its reason has to hold as well, and that comes
    // only with m_IsTower below.
    seen[static_cast<std::size_t>(EXTRA_INFO::FIRST_TOWER)] = false;
    checker.SetFlag(seen);
    EXPECT_FALSE(DetourToExtraInfo(*Battle().m_TurnManager, BTL_TURN_STATE::PLAYER_TURN));
    setting.m_IsTower = true;
    EXPECT_TRUE(DetourToExtraInfo(*Battle().m_TurnManager, BTL_TURN_STATE::PLAYER_TURN));
    EXPECT_TRUE(Battle().m_TurnManager->CheckReserveState());
    setting.m_IsTower = false;  // it waits all the same
    EXPECT_TRUE(DetourToExtraInfo(*Battle().m_TurnManager, BTL_TURN_STATE::PLAYER_TURN));
    // The reason has been gone since the line before last and the detour still stood, so it is
    // SetEndInfo that ends it.
    checker.SetEndInfo(EXTRA_INFO::FIRST_TOWER);
    EXPECT_FALSE(DetourToExtraInfo(*Battle().m_TurnManager, BTL_TURN_STATE::PLAYER_TURN));
}

}  // namespace
}  // namespace zel
