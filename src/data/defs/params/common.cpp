/*
 * Lists the fields of the shared parameter records and answers lookups on the loaded CmnParam:
 * tutorial rows by id, and the weekday and week number of a given time. The getters read
 * Params::Cmn() on each call, so it must be set before them; only GetWeekNum without the login
 * time base does without it.
 */
#include "data/defs/params/common.h"

#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/quest_area.h"
#include "data/defs/tables/rewards.h"
#include "data/defs/tables/texts.h"
#include "engine/record/fields.h"

namespace zel {

// CmnParam's list names every member declared in common.h, in the same order, so a member added or
// renamed there needs its entry here.
FIELDS(AcvPFLeaderboard, _str_pf_lb_id)
FIELDS(QuestAreaParam, _area_kind, _area_id, _name, _desc, _key_bravo_num, _difficulty, _difficulty_star_num, _bg_no,
       _bgm, _terms_ptn, _terms_score, _terms_mission, _leader_board)
FIELDS(CmnParam, ServerUrl, AssetBundleUrl, BundleVersion, Dev_ServerUrl, Dev_AssetBundleUrl, Dev_BundleVersion,
       OtherDownloadUrl, InitUserGold, InitUserGem, BattleContinueRequireGem, BattleContinueRequireItemId,
       BattleContinueRequireItemCnt, QuestAreaParamTbl, QuestAreaAvailableNum, QuestAreaParamTbl_Tutorial,
       QuestAreaParam_Tower, QuestAreaTowerLockCondition, AgentEmployRequireStepCost, AgentLaboStandOffsetY,
       AgentLaboStandHeight, LuckrewardDialogRate, MainInterstitialRate, SubInterstitialRate, TutorialVersion,
       TutorialBattleFixedIconMap, TutorialFreePlayBattleFixedIconMap, TutorialCommentTbl, TutorialIconNavigationTbl,
       TutorialAgentStatus, TutorialArmsStatus, TutorialFixAgentBaseAtk, TutorialFixAgentArmsAtk, MessageDialogWait,
       NoActionTimeWait, TutorialAgentSpecialClearStageId, LoginBonusAddResetTime, WeeklyRankingIncentiveTbl,
       WeeklyMarkIncentiveTbl, MonthlyMarkIncentiveTbl, TeamMarkIncentiveTbl)

namespace NimbrelDef {

namespace {

template <class Table>
const typename Table::Param* RowOf(const Ptr<const Table>& table, int id) {
    // The scan starts at the front, so the first of two equal ids wins. Taking each row by
    // reference matters: the returned pointer leads into the table itself and must not outlive it.
    for (const auto& row : table->param)
        if (row._id == id) return &row;
    return nullptr;
}

// Moves the clock back by the reset offset in seconds: with 14,400, Monday 03:00 becomes Sunday
// 23:00 and still counts as Sunday.
DateTime LoginTime(DateTime now) { return now.AddSeconds(-Params::Cmn()->LoginBonusAddResetTime); }

}  // namespace

const tutorial_comment_tblRow* GetTutorialComment(int id) { return RowOf(Params::Cmn()->TutorialCommentTbl, id); }
const tutorial_icon_navigation_tblRow* GetTutorialIconNavigation(int id) {
    return RowOf(Params::Cmn()->TutorialIconNavigationTbl, id);
}

int GetWeekNum(DateTime now, bool login_time_base) { return (login_time_base ? LoginTime(now) : now).Weekday(); }
int GetWeekTerm(DateTime now) {
    const double days = LoginTime(now).Date().SecondsSince(*DateTime::Parse(WEEK_TERM_BASE_DATE)) / 86'400;
    // Rounding down, where a bare cast would round toward zero, keeps days before the base date
    // out of week 1: day 6 gives 1, day 7 gives 2, day -1 gives 0.
    return static_cast<int>(std::floor(days / 7)) + 1;
}

}  // namespace NimbrelDef

}  // namespace zel
