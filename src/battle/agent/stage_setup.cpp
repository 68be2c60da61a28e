// What kind of battle a stage brings.
#include "battle/agent/battle_setup.h"
#include "battle/records/battle_setting.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/turn.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/sound_names.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/quest_area.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "net/records/big_boss.h"
#include "net/records/sent.h"

namespace zel {

namespace {

void SetAuto(BattleSetting& setting, const QuestStageData& stage) {
    // Available unless the stage's switch is turned off remotely. The mode is marked active either
    // way, so the two flags have to be read together.
    setting.m_IsAvailableAuto = !IsRemoteOff(QuestDef::AutoSwitch(stage));
    setting.m_AutoModeActive = true;
}

// The default for stages that are neither big boss, tower nor tutorial. It counts on a fresh
// setting, as it mostly raises flags and doesn't lower them.
void SetStory(BattleSetting& setting, const QuestStageData& stage) {
    const UserGameData& user = *Sys::DataStore()->m_UserGameData;
    constexpr int kFirstStage = 1;
    setting.m_IsStory = setting.m_IsScoreMode = true;
    setting.m_IsUpgradeBonusNone = setting.m_IsSkillUpBonusNone = true;
    setting.m_IsChallengeMission = QuestDef::ValidChallengeMission(stage);
    if (stage.m_StageId == kFirstStage) {
        setting.m_IsDropNone = true;
        // Free play holds only while the tutorial is unfinished and stands exactly at this step.
        // On a later visit to the first stage only the missing drops remain.
        setting.m_IsTutorialFreePlay =
            !user.m_TutorialData.IsEnd() && user.m_TutorialData._status == TUTORIAL_STATUS::BATTLE_START2;
    }
    if (user.m_QuestUnlockData.IsUnlockAuto()) SetAuto(setting, stage);
    // Set even if the player hasn't unlocked auto; then SetAuto isn't called and availability
    // keeps its default.
    setting.m_AutoModeActive = true;
}

// Missions, as far as the kind of event grants them.
bool HasMissions(const QuestStageData& stage, EX_TOWER_KIND kind) {
    switch (kind) {
        case EX_TOWER_KIND::CHARA: {
            const int event = stage.AreaData().m_EventId;
            const QuestCharaEventParam* param = EventDef::GetCharaEventParam(event);
            // Events 60 to 63 have no missions, whatever their record says, and neither has an
            // event without a record.
            return !(event >= 60 && event <= 63) && param && param->_valid_challenge_mission;
        }
        case EX_TOWER_KIND::EXP:
        case EX_TOWER_KIND::GOLD:
        case EX_TOWER_KIND::POINT:
        case EX_TOWER_KIND::FORTRESS:
            return true;
        default:
            return false;
    }
}

// Agents that the event favours are stronger, and worth more.
void SetEventAgents(BattleSetting& setting, EX_TOWER_KIND kind) {
    // Read from the setting and not from the stage, so SetQuestStageData must have stored the
    // event and the battle mode before it gets here.
    const int event = setting.m_QuestEventID;
    setting.m_EventMainBonusAgents = EventDef::GetMainBonusEventAgents(event, kind);
    setting.m_EventBonusAgents = EventDef::GetEventAgents(event, kind);
    // An event without a base record keeps the defaults for all score and minor type rates.
    if (const QuestBaseEventParam* param = EventDef::GetBaseEventParam(event)) {
        setting.m_IsEventScoreBonusAgents = param->_is_bonus_agent_score;
        setting.m_MainBonusAgentScoreBonusRate = param->_main_agent_score_mul_rate;
        setting.m_SubBonusAgentScoreBonusRate = param->_sub_agent_score_mul_rate;
        setting.m_HelperMainBonusAgentScoreBonusRate = param->_helper_main_agent_score_mul_rate;
        setting.m_HelperSubBonusAgentScoreBonusRate = param->_helper_sub_agent_score_mul_rate;
        setting.m_IsMinorTypeMulRate = param->_is_minor_type_mul_rate;
        setting.m_MinorTypeStrongDmgMulRate = param->_minor_type_strong_dmg_mul_rate;
        setting.m_MinorTypeWeakDmgMulRate = param->_minor_type_weak_dmg_mul_rate;
        setting.m_MinorTypeEtcDmgMulRate = param->_minor_type_etc_dmg_mul_rate;
    }
    // The two lists and the score rates above are for every kind; strength in battle is only for
    // these three.
    if (kind != EX_TOWER_KIND::CHARA && kind != EX_TOWER_KIND::BOND && kind != EX_TOWER_KIND::REFINE) return;

    // Takes main before sub, attack before damage cut. Swapped arguments would still compile, as
    // all four are floats.
    const auto strengthen = [&](float main_atk, float sub_atk, float main_cut, float sub_cut) {
        setting.m_MainBonusAgentAtkRate = main_atk, setting.m_SubBonusAgentAtkRate = sub_atk;
        setting.m_MainBonusAgentDmgcutRate = main_cut, setting.m_SubBonusAgentDmgcutRate = sub_cut;
    };
    const QuestRefineEventParam* refine = EventDef::GetRefineEventParam(event);
    const QuestBondEventParam* bond = EventDef::GetBondEventParam(event);
    // Whether agents are favoured at all hangs on the wider list, not on the list of main ones.
    setting.m_IsEventBonusAgents = !setting.m_EventBonusAgents.empty();
    // A refine event uses its own four rates. A bond event has only attack rates of its own, and
    // only in the mode without a helper. Everything else, including a refine or bond event whose
    // record is absent, falls through to the general rates.
    if (kind == EX_TOWER_KIND::REFINE && refine)
        strengthen(refine->_main_bonus_agent_atk_rate, refine->_sub_bonus_agent_atk_rate,
                   refine->_main_bonus_agent_dmgcut_rate, refine->_sub_bonus_agent_dmgcut_rate);
    else if (kind == EX_TOWER_KIND::BOND && setting.m_BattleMode == BATTLE_MODE::TAG_NO_HELPER && bond)
        strengthen(bond->_main_bonus_agent_atk_rate, bond->_sub_bonus_agent_atk_rate, 1, 1);
    else
        strengthen(Params::Battle()->EventTopBonusAgentAtkCalcMulRate, Params::Battle()->EventBonusAgentAtkCalcMulRate,
                   1, 1);
}

// Works on top of the tower flags that SetQuestStageData has just raised. Steps further down may
// take back what was set before them, so their order counts.
void SetEvent(BattleSetting& setting, const QuestStageData& stage) {
    const EX_TOWER_KIND kind = QuestDef::GetExTowerKind(stage.m_AreaId);
    const int area_no = stage.AreaData().m_AreaNo;
    // Kinds that aren't listed, such as EXP, GOLD and GUERRILLA, leave the stage compatible.
    constexpr EX_TOWER_KIND kIncompatible[] = {EX_TOWER_KIND::CHARA, EX_TOWER_KIND::POINT,  EX_TOWER_KIND::BIG_BOSS,
                                               EX_TOWER_KIND::BOND,  EX_TOWER_KIND::REFINE, EX_TOWER_KIND::FORTRESS};
    setting.m_IsExTower = setting.m_IsScoreMode = true;
    setting.m_IsIncompatibleStage = std::ranges::find(kIncompatible, kind) != std::end(kIncompatible);
    // Only the second area of big boss events uses the other attack rates; the third becomes an
    // extra stage further down.
    if (kind == EX_TOWER_KIND::BIG_BOSS && area_no == 2) setting.m_AtkRateType = BATTLE_ATK_RATE_TYPE::TYPE_B;
    // Both have to agree: the kind of event must grant missions, and the stage itself must have
    // valid ones.
    setting.m_IsChallengeMission = HasMissions(stage, kind) && QuestDef::ValidChallengeMission(stage);
    // A stage for which no switch is named skips SetAuto, so both auto flags stay at their
    // defaults.
    if (!QuestDef::AutoSwitch(stage).empty()) SetAuto(setting, stage);
    SetEventAgents(setting, kind);
    // A big boss inside an event tower is no tower any more, so the tower and score flags from
    // above and from the caller are withdrawn. This must come after them, or they would be raised
    // again.
    if (QuestDef::IsBigBossStage(stage)) {
        setting.m_IsTower = setting.m_IsExTower = setting.m_IsEmLevelFromFloor = false;
        setting.m_IsScoreOnly = setting.m_IsScoreMode = setting.m_IsScoreRanking = false;
        // Only the upgrade bonus comes back here. The skill-up bonus stays off, whereas a stage of
        // kind BIG_BOSS has neither.
        setting.m_IsUpgradeBonusNone = false;
        setting.m_IsBigBossStage = setting.m_IsExpNone = setting.m_IsGoldNone = setting.m_IsDropNone = true;
        setting.m_IsGuerrillaStage = kind == EX_TOWER_KIND::GUERRILLA;
        setting.m_IsBigBossExtra = kind == EX_TOWER_KIND::BIG_BOSS && area_no == 3;
    }
    setting.m_IsGenericEnemy = QuestDef::IsGenericEnemyStage(stage);
    setting.m_SkinEnemy = QuestDef::GetSkinEnemyStage(stage);
    setting.m_IsHighTypeGenericSkill = QuestDef::IsHighTypeGenericSkillStage(stage);
}

}  // namespace

// Looks the stage up by its id and hands it on; the id must belong to a known stage, as the other
// overload reads it at once.
void SetQuestStageData(BattleSetting& setting, int stage_id) {
    SetQuestStageData(setting, QuestDef::GetStageData(stage_id));
}
void SetQuestStageData(BattleSetting& setting, const Ptr<QuestStageData>& stage) {
    const QuestAreaData& area = stage->AreaData();
    // Everything starts from defaults, so no flag of the previous stage leaks into this one. Only
    // the seed, the camp cats, the agents and the helper are carried over. A new field that has to
    // survive a change of stage must be copied here, too.
    BattleSetting next;
    next.m_Seed = setting.m_Seed;
    next.SetCampCat(setting.m_CampCat1, setting.m_CampCatLv1, setting.m_CampCat2, setting.m_CampCatLv2);
    next.m_AgentID = setting.m_AgentID;
    next.m_AgentIDs = setting.m_AgentIDs;
    next.m_Helper = setting.m_Helper;
    setting = next;

    // The plain facts of the stage come first, since the branches below read the event, the kind
    // and the mode back from the setting.
    setting.m_QuestStageData = stage;
    setting.m_QuestStageID = stage->m_StageId;
    setting.m_QuestAreaID = area.m_AreaId;
    setting.m_QuestEventID = area.m_EventId;
    setting.m_QuestKind = area.m_QuestKind;
    setting.m_BattleMode = stage->m_BattleMode;
    setting.m_KeyBravoNum = stage->m_KeyBravoNum;
    setting.m_EnemyNum = stage->m_Enemy_Num;
    setting.m_LimitTime = stage->m_Limit_Time;
    setting.m_MaxTowerFloor = stage->m_Floor;
    setting.m_LeaderBoardId = stage->m_LeaderBoard._str_pf_lb_id;
    setting.m_BattleBgm = static_cast<BGM_NAME>(BGMNameDef::SearchBgmName(stage->m_BgmName));
    // These lists are indexed by status, so each gets one entry for every value below MAX_NUM
    // before the battle starts.
    setting.m_AppliedTrapIconTypeDestroy.resize(static_cast<std::size_t>(BTL_ICON_STATUS::MAX_NUM));
    setting.m_AppliedTrapMapTypeDestroy.resize(static_cast<std::size_t>(BTL_MAP_STATUS::MAX_NUM));
    setting.m_AppliedTrapRectTypeDestroy.resize(static_cast<std::size_t>(BTL_MAP_RECT_STATUS::MAX_NUM));

    switch (setting.m_QuestKind) {
        case QUEST_KIND::BIG_BOSS:
            setting.m_IsBigBossStage = setting.m_IsExpNone = setting.m_IsGoldNone = setting.m_IsDropNone = true;
            setting.m_IsUpgradeBonusNone = setting.m_IsSkillUpBonusNone = true;
            setting.m_IsBigBossExtra = area.m_AreaNo == 3;
            break;
        case QUEST_KIND::TOWER:
        case QUEST_KIND::EX_TOWER:
            // Raised for both kinds of tower, and before SetEvent, which lowers them again for big
            // boss stages.
            setting.m_IsTower = setting.m_IsEmLevelFromFloor = true;
            setting.m_IsUpgradeBonusNone = setting.m_IsSkillUpBonusNone = true;
            if (setting.m_QuestKind == QUEST_KIND::EX_TOWER)
                SetEvent(setting, *stage);
            else
                setting.m_IsDropNone = setting.m_IsScoreOnly = setting.m_IsScoreMode = setting.m_IsScoreRanking = true;
            // A floor number of 0 stands for a tower without end. It is tested after SetEvent
            // because that may have cleared m_IsTower: a big boss stage with 0 floors isn't
            // endless.
            setting.m_IsInfinityTower = setting.m_IsTower && stage->m_Floor == 0;
            break;
        case QUEST_KIND::TUTORIAL:
            setting.SetTutorial(true);
            setting.m_IsDropNone = setting.m_IsUpgradeBonusNone = setting.m_IsSkillUpBonusNone = true;
            break;
        default:
            SetStory(setting, *stage);
    }
}

// Copies the state of a running big boss battle into the setting. Call it after SetQuestStageData,
// which would reset all of these fields. It doesn't raise m_IsBigBossStage; that comes from the
// stage.
void SetQuestBigBossContinue(BattleSetting& setting, const EntityBigBossData& data) {
    setting.m_IsBigBossContinue = true;
    setting.m_BigBossBattleId = data.battle_id;
    // Who isn't the owner is a rescuer; the same flag fills all three owner and rescue fields, so
    // they can't disagree.
    setting.m_IsBigBossRescue = !data.is_owner;
    setting.m_BigBossEnemyId = data.enemy_id;
    setting.m_BigBossEnemyStatusKey = data.bigboss_status_key;
    setting.m_BigBossSetNoType = data.bigboss_notype;
    setting.m_BigBossBattleIsOwner = data.is_owner;
    setting.m_BigBossBattleIsRescue = !data.is_owner;
    setting.m_BigBossBattleIsAgentRapture = EnemyDef::IsBigBossAgentRapture(data.enemy_id);
    setting.m_BigBossBattleIsUnknown = EnemyDef::IsUnknown(data.enemy_id);
    setting.m_BigBossLastLogId = data.last_log_id;
    // The fight goes on from the recorded HP, state and stun, not from full strength.
    setting.m_BigBossHp = data.hp;
    setting.m_BigBossState = data.state;
    setting.m_BigBossStateNum = data.state_num;
    setting.m_BigBossStun = data.stun;
    setting.m_BigBossRestSkillTurn = data.rest_skill_turn;
    setting.m_BigBossEntryCount = data.entry_count;
    setting.m_BigBossEndDate = data.end_date;
    // Damage entries of an earlier battle must not be counted in this one.
    setting.m_BigBossAddMyDmgList.clear();
    // Tells that help was called, not that this player is the helper. With is_owner and is_rescue
    // both true, this is true and m_BigBossBattleIsRescue false.
    setting.m_BigBossBattleIsRescueRequested = data.is_rescue;
    setting.m_BigBossBattleIsRescueSentFriend = data.is_sent_friend;
    setting.m_BigBossBattleIsRescueSentTeam = data.is_sent_team;
    setting.m_BigBossBattleIsRescueFriend = data.is_rescue_friend;
    setting.m_BigBossBattleIsRescueTeam = data.is_rescue_team;
    setting.m_BigBossBattleIsRescueOther = data.is_rescue_other;
    setting.m_BigBossBattleValidRescueTime = data.valid_rescue_time;
    setting.m_BigBossBattleRescueDisable = data.rescue_disable;
    setting.m_BigBossBattleOnceBattle = data.once_battle;
}

}  // namespace zel
