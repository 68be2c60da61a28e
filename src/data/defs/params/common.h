// What the whole game shares: addresses, start values, the tutorial, the rewards of marks.
#pragma once

#include "data/defs/params/quest_area.h"

namespace zel {

struct AgentBaseParam;
struct monthly_mark_incentive_tbl;
struct team_mark_incentive_tbl;
struct tutorial_comment_tbl;
struct tutorial_comment_tblRow;
struct tutorial_icon_navigation_tbl;
struct tutorial_icon_navigation_tblRow;
struct weekly_mark_incentive_tbl;
struct weekly_ranking_incentive_tbl;

struct CmnParam {
    RECORD(CmnParam)
    std::string ServerUrl, AssetBundleUrl, BundleVersion, Dev_ServerUrl, Dev_AssetBundleUrl, Dev_BundleVersion,
        OtherDownloadUrl;
    int InitUserGold = 0, InitUserGem = 0, BattleContinueRequireGem = 0, BattleContinueRequireItemId = 0,
        BattleContinueRequireItemCnt = 0;
    List<QuestAreaParam> QuestAreaParamTbl;
    int QuestAreaAvailableNum = 0;
    List<QuestAreaParam> QuestAreaParamTbl_Tutorial;
    QuestAreaParam QuestAreaParam_Tower;
    QUEST_AREA QuestAreaTowerLockCondition{};
    List<int> AgentEmployRequireStepCost, AgentLaboStandOffsetY, AgentLaboStandHeight;
    int LuckrewardDialogRate = 0, MainInterstitialRate = 0, SubInterstitialRate = 0, TutorialVersion = 0;
    std::string TutorialBattleFixedIconMap, TutorialFreePlayBattleFixedIconMap;
    Ptr<const tutorial_comment_tbl> TutorialCommentTbl;
    Ptr<const tutorial_icon_navigation_tbl> TutorialIconNavigationTbl;
    Ptr<AgentBaseParam> TutorialAgentStatus, TutorialArmsStatus;
    int TutorialFixAgentBaseAtk = 0, TutorialFixAgentArmsAtk = 0;
    float MessageDialogWait = 0, NoActionTimeWait = 0;
    int TutorialAgentSpecialClearStageId = 0, LoginBonusAddResetTime = 0;
    Ptr<const weekly_ranking_incentive_tbl> WeeklyRankingIncentiveTbl;
    Ptr<const weekly_mark_incentive_tbl> WeeklyMarkIncentiveTbl;
    Ptr<const monthly_mark_incentive_tbl> MonthlyMarkIncentiveTbl;
    Ptr<const team_mark_incentive_tbl> TeamMarkIncentiveTbl;
};

namespace NimbrelDef {
// Null when there is none.
const tutorial_comment_tblRow* GetTutorialComment(int id);
const tutorial_icon_navigation_tblRow* GetTutorialIconNavigation(int id);

// 0 is Sunday. With `login_time_base` a day begins when its login bonus does.
int GetWeekNum(DateTime now, bool login_time_base);
int GetWeekTerm(DateTime now);  // counts the weeks, which begin with Monday's login bonus
}  // namespace NimbrelDef

namespace Params {
inline Ptr<const CmnParam> s_Cmn;
inline const Ptr<const CmnParam>& Cmn() { return s_Cmn; }
}  // namespace Params

}  // namespace zel
