#include "data/defs/params/common.h"

#include "data/defs/kinds.h"
#include "engine/record/fields.h"

namespace zel {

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

}  // namespace zel
