/*
 * Decides which help pages a battle calls for and shows them, one after the other, as a detour
 * from the turn. DetourToExtraInfo() has the tutorial checker test the conditions through
 * IsExtraInfoDue(), reserves the state to come back to and switches to the showing state. That
 * state opens the first flagged page, marks it as ended, and goes on until none is flagged. Pages
 * and conditions share one list, extra_info.inc, which is included twice with a different PAGE.
 * CallForExtraInfo() flags a page directly, without a condition.
 */
#include "battle/flow/extra_info.h"

#include "battle/model/board.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/model/tutorial_checker.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/enums/turn.h"
#include "data/defs/params/common.h"
#include "data/player/quest_data.h"
#include "engine/record/fields.h"
#include "ui/common/help_dialog.h"
#include "ui/common/root.h"

namespace zel {

namespace {

// What the conditions are told in.
struct Battlefield {
    // The order of these fields matters: agent, result and boss are initialized from fields above
    // them.
    BattleSetting& setting = Sys::Battle()->Setting();
    const PlayerParam& agent = *setting.m_PlParam;
    EnemyManager& enemies = *Sys::Battle()->m_EnemyManager;
    BattleIconManager& board = *Sys::Battle()->m_IconManager;
    BattleComputer& rules = Computer();
    BattlePerformParam& result = rules.PfParam();
    // Null outside big boss stages and while there is no big boss, so a condition has to test it
    // before reading from it.
    const EnemyParam* boss = setting.m_IsBigBossStage && enemies.m_BigBoss ? &enemies.m_BigBoss->Param() : nullptr;

    bool Story(int stage) const { return setting.m_IsStory && setting.m_QuestStageID == stage; }
    bool Trap(STAGE_TRAP trap) const {
        return std::ranges::any_of(rules.m_StageTraps, [=](const BattleTrapData& of) { return of.StageTrap == trap; });
    }
    bool Terrain(STAGE_TERRAIN terrain) const { return rules.m_StageTerrain == terrain; }
    bool Panels(BTL_ICON_STATUS status) const { return board.GetStatusIconNum(status) > 0; }
    bool Cells(BTL_MAP_STATUS status) const { return Sys::Battle()->m_GridMap->GetTrapMapCount(status) > 0; }
    bool Enemies(ENEMY_TYPE type) const { return !enemies.GetEmListWithType(type).empty(); }
    bool Enemies(ENEMY_ID id) const { return enemies.IsExistEnemy(id); }
    bool IsDue(EXTRA_INFO info) const;
};

// One entry of extra_info.inc without its condition; whatever follows the condition there becomes
// the help.
struct Page {
    EXTRA_INFO info;
    List<std::string> help;
};
// Built on first use. The order in extra_info.inc is the order of showing, since the first flagged
// page is taken.
const std::vector<Page>& Pages() {
    static const std::vector<Page> pages{
#define PAGE(name, is_due, ...) {EXTRA_INFO::name, {__VA_ARGS__}},
#include "battle/flow/extra_info.inc"
#undef PAGE
    };
    return pages;
}

class State_BattleTurn_DispTutorialExtraInfo : public BattleFlowState {
    COMPONENT(State_BattleTurn_DispTutorialExtraInfo, BattleFlowState)
    void Enter() override {
        Super::Enter();
        m_Blows = 0.6f;
    }
    void step() override {
        if (m_Rno == kPaused) return;  // a page is open
        BattleTutorialChecker& checker = *Sys::Battle()->m_TutorialChecker;
        const auto page = std::ranges::find_if(Pages(), [&](const Page& of) { return checker.IsTrg(of.info); });
        if (page == Pages().end()) return m_Owner->NextState();
        if (!isOver(m_Blows)) return;
        // The first of these gives its picture time to arrive where it belongs.
        const bool waits = page->info == EXTRA_INFO::FIRST_DROP || page->info == EXTRA_INFO::FIRST_BREAD ||
                           page->info == EXTRA_INFO::FIRST_BAD_STATUS;
        // This timer starts only when m_Blows has run out, so such a page opens after about 0.6 +
        // 1.8 = 2.4 seconds.
        if (waits && !isOver(m_Timer)) return;
        m_Rno = kPaused;
        Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open(page->help, Bound(this, [this] { m_Rno = 0; }));
        // Without this the same page would be found again as soon as the dialog is closed.
        checker.SetEndInfo(page->info);
    }
    float m_Timer = 1.8f;
    float m_Blows = 0;  // until the last numbers have faded, which lie over all pages
};

FIELDS(State_BattleTurn_DispTutorialExtraInfo)

}  // namespace

// Each PAGE turns into a case that returns its condition, which can use the fields and helpers of
// Battlefield by their bare names. A value without an entry is not due.
bool Battlefield::IsDue(EXTRA_INFO info) const {
    switch (info) {
#define PAGE(name, is_due, ...) \
    case EXTRA_INFO::name:      \
        return is_due;
#include "battle/flow/extra_info.inc"
#undef PAGE
        default:
            return false;
    }
}

bool IsExtraInfoDue(EXTRA_INFO info) { return Battlefield().IsDue(info); }

static bool Detour(BattleTurnManager& turn, BTL_TURN_STATE back_to) {
    constexpr int kWhereItBegins = -1;
    turn.SetReserveState(back_to, kWhereItBegins);
    turn.SetState(BTL_TURN_STATE::DISP_TUTORIAL_EXTRA_INFO);
    return true;
}
bool DetourToExtraInfo(BattleTurnManager& turn, BTL_TURN_STATE back_to) {
    BattleTutorialChecker& checker = *Sys::Battle()->m_TutorialChecker;
    // Has to run before _isOccurExtraInfo is read, which tells whether there is anything to show.
    checker.Check(IsExtraInfoDue);
    return checker._isOccurExtraInfo && Detour(turn, back_to);
}

void CallForExtraInfo(EXTRA_INFO info) {
    BattleTutorialChecker& checker = *Sys::Battle()->m_TutorialChecker;
    if (checker._isActive) checker.SetFlagInfo(info);
}
bool DetourWhenIdle(BattleTurnManager& turn, float& idle) {
    const BattleTutorialChecker& checker = *Sys::Battle()->m_TutorialChecker;
    if (!checker._isActive || checker.IsEndInfo(EXTRA_INFO::FIRST_WAIT_OVER) ||
        !turn.m_BtlSetting->CheckStageOption(STAGE_OPTION::TUTORIAL_WAIT_OVER))
        return false;
    // Holding a trace starts the wait over, so only unbroken idleness counts.
    if (turn.m_ComboChecker->IsHold()) idle = 0;
    if (!NimbrelUtil::CheckAddTime(idle, Params::Cmn()->NoActionTimeWait)) return false;
    // Flagged by hand, so the detour is taken directly, without having the conditions checked.
    CallForExtraInfo(EXTRA_INFO::FIRST_WAIT_OVER);
    return Detour(turn, BTL_TURN_STATE::PLAYER_TURN);
}

}  // namespace zel
