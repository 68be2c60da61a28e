/*
 * Holds the state of one battle and changes it as agents switch, fall and earn. m_SetPlParams is
 * the whole party, m_MemberSets holds the indexes of those on the field, and SetMemberParam
 * derives m_MemberPlParams and m_PlParam from the two. Both switch methods therefore edit
 * m_MemberSets or m_AgentSeqNum first and call SetMemberParam last. The Add methods for experience
 * and gold read the bonuses of m_MemberPlParams, so that list has to be current when they run.
 * Questions about the stage go through GetStageData, which looks the stage up once and keeps it.
 */
#include "battle/records/battle_setting.h"

#include <cmath>

#include "app/frame/app.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/turn.h"
#include "data/defs/item_count.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/params/battle.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/records/people.h"
#include "net/records/sent.h"

namespace zel {

// The two tunes are set here because they are the members that the header leaves without an
// initial value.
MADE_HERE(BattleSetting)
BattleSetting::BattleSetting() : m_BattleBgm(BGM_NAME::BGM_002), m_BossBgm(BGM_NAME::BGM_099) {}

// m_MemberPlParams and m_PlParam can be marked Unsaved because SetMemberParam rebuilds them from
// m_SetPlParams, m_MemberSets and m_AgentSeqNum. m_QuestStageData and m_AgentUnlockParam are not
// listed at all: GetStageData fetches the first on demand, and SwitchAgent sets the second.
FIELDS(BattleSetting, m_Seed, m_EnemySeqId, m_AgentID, m_AgentIDs, m_Helper, m_BattleMode, m_QuestKind, m_QuestAreaID,
       m_QuestStageID, m_QuestEventID, m_KeyBravoNum, m_EnemyNum, m_LimitTime, m_Difficulty, m_BattleBgm, m_BossBgm,
       m_LeaderBoardId, m_IsBigBossContinue, m_BigBossBattleId, m_BigBossLastLogId, m_BigBossBattleIsOwner,
       m_BigBossEnemyId, m_BigBossEnemyStatusKey, m_BigBossSetNoType, m_BigBossBattleIsRescue,
       m_BigBossBattleIsAgentRapture, m_BigBossBattleIsUnknown, m_BigBossHp, m_BigBossAddMyDmg, m_BigBossAddMyDmgList,
       m_BigBossAddMyScore, m_BigBossState, m_BigBossStateNum, m_BigBossStun, m_BigBossRestSkillTurn,
       m_BigBossEntryCount, m_BigBossEndDate, m_BigBossBattleUpdateTurn, m_BigBossBattleIsRescueSentFriend,
       m_BigBossBattleIsRescueSentTeam, m_BigBossBattleIsRescueFriend, m_BigBossBattleIsRescueTeam,
       m_BigBossBattleIsRescueOther, m_BigBossBattleIsRescueRequested, m_BigBossBattleValidRescueTime,
       m_BigBossBattleRescueDisable, m_BigBossBattleOnceBattle, m_TurnNum, m_EnTurnNum, m_ShellTurnNum, m_SpEmTurnNum,
       m_EmLv, m_Exp, m_Gold, m_Score, m_TeamHelperScoreBonus, m_ScoreBonus, m_ScoreBonusTotal,
       (m_OrgResultScore, Unsaved), (m_OrgResultGold, Unsaved), m_Drop_Items, m_Drop_Ranks, m_Reward_Items,
       m_Reward_Ranks, m_New_Items, m_KillEmNum, m_KillSpEmNum, m_EventEnemyKillNum, m_TypeKillEmNums,
       m_TypeKillSpEmNums, m_ExplicitKillSpEmNums, m_GoldDropNum, m_NormalDropNum, m_BossDropNum, m_KillEmNumPerKeySpEm,
       m_KillBigBossEmNumPerKeySpEm, m_IsShout, m_IsCallKeyBravo, m_RestContinuePlayAdCnt, m_RestContinueUseGemCnt,
       m_RestContinueUseItemCnt, m_IsCanNotContinue, (m_ContinueResult, Unsaved), m_RestSwitchAgentTurn,
       m_StageTerrainHeatLevel, m_StageTerrainLunaflarenopsisPhase, m_QuestClearStatus, m_IsBossCountDownDie,
       (m_IsSuspend, Unsaved), (m_SuspendKind, Unsaved), m_QuestResult, m_IsFirstClear, m_IsHiddenStatusTurn,
       m_IsNewCompleteItem, m_KillKeySpEmList, m_ConstKeySpEmIDList, m_RestKeySpEmIDList, m_ConstEmIDList,
       m_RestEmIDList, m_RestAnoSpEmIDList, m_RestLvUpTypeList, m_RestUgKindList, m_SetPlParams, m_MemberSets,
       (m_MemberPlParams, Unsaved), (m_PlParam, Unsaved), m_AgentSeqNum, m_CampCat1, m_CampCatLv1, m_CampCat2,
       m_CampCatLv2, m_CampCatParams, m_NimbrelBurstAddDmgRate, m_PlStartedParams, (m_PlStartedParam, Unsaved),
       m_ActualParam, m_ScoreParam, m_ChallengeMissionClears, m_ChallengeMissionCurrent, m_ChallengeMissionComplete,
       m_IsAvailableAuto, m_AutoModeActive, m_SetAutoModeSwitch, m_AutoModeSpeed, m_SkillExpect, m_ExSkillExpect,
       m_SkillExpectFrame, m_IsAppliedTrapDestroy, m_AppliedTrapIconTypeDestroy, m_AppliedTrapMapTypeDestroy,
       m_AppliedTrapRectTypeDestroy, m_ResetTrapDestroyRestTurn, m_ResetTrapDestroyDelayTurn, m_KeySpEmApeearCnt,
       m_AnoSpEmApeearCnt, m_IsStory, m_IsTutorial, m_IsTutorialProgressPlay, m_IsTutorialFreePlay, m_IsTower,
       m_IsExTower, m_TowerFloor, m_MaxTowerFloor, m_IsInfinityTower, m_IsExMode, m_IsEx2Mode, m_DiffLevel,
       m_IsGenericEnemy, m_SkinEnemy, m_IsHighTypeGenericSkill, m_AtkRateType, m_IsEmLevelFromFloor, m_IsExpNone,
       m_IsGoldNone, m_IsDropNone, m_IsScoreOnly, m_IsScoreMode, m_IsScoreRanking, m_IsUpgradeBonusNone,
       m_IsSkillUpBonusNone, m_IsBonusSkillNone, m_IsChallengeMission, m_IsIncompatibleStage, m_IsQuestSkip,
       m_IsEventBonusAgents, m_IsEventScoreBonusAgents, m_EventMainBonusAgents, m_EventBonusAgents,
       m_MainBonusAgentAtkRate, m_MainBonusAgentDmgcutRate, m_SubBonusAgentAtkRate, m_SubBonusAgentDmgcutRate,
       m_MainBonusAgentScoreBonusRate, m_SubBonusAgentScoreBonusRate, m_HelperMainBonusAgentScoreBonusRate,
       m_HelperSubBonusAgentScoreBonusRate, m_IsMinorTypeMulRate, m_MinorTypeStrongDmgMulRate,
       m_MinorTypeWeakDmgMulRate, m_MinorTypeEtcDmgMulRate, m_IsBigBossStage, m_IsBigBossExtra, m_IsBigBossRescue,
       m_IsGuerrillaStage)

namespace {

// Rounds up, so that a small positive gain still counts: 0.2 becomes 1.
int Ceil(float value) { return static_cast<int>(std::ceil(value)); }

// Puts the value in front when unshift is set, otherwise at the end.
template <class T>
void AddTo(List<T>& list, const T& value, bool unshift) {
    list.insert(unshift ? list.begin() : list.end(), value);
}
}  // namespace

// ---- What kind of battle it is --------------------------------------------------------------------------------------

bool BattleSetting::IsBattleModeBuddy() const {
    // A battle with a helper counts as a buddy battle only while the helper is really there;
    // without one it is treated as single.
    return m_BattleMode == BATTLE_MODE::BUDDY || (m_BattleMode == BATTLE_MODE::SINGLE_HELPER && IsValidHelper());
}

// A tag battle needs a fifth entry in the party before anybody can wait beside the field.
bool BattleSetting::IsValidSupport() const {
    return IsBattleModeBuddy() || (IsBattleModeTag() && m_SetPlParams.size() > 4);
}

// True when somebody on the field has fallen and the agent at m_AgentSeqNum still stands. In a tag
// battle that index names the one who waits, as SwitchAgentTag keeps it.
bool BattleSetting::CheckSupportExchange() const {
    const bool fallen = std::any_of(m_MemberPlParams.begin(), m_MemberPlParams.end(),
                                    [](const Ptr<PlayerParam>& member) { return member->IsDie(); });
    return fallen && !m_SetPlParams[m_AgentSeqNum]->IsDie();
}

// Gives who would come in next, or null when the index lies past the end of the party.
Ptr<PlayerParam> BattleSetting::GetNextBuddyPlParam() const {
    const auto at = [&](int i) { return i < m_SetPlParams.Count() ? m_SetPlParams[i] : nullptr; };
    // SwitchAgent puts floor n at index n - 1, so index m_TowerFloor is already the agent of the
    // floor after. This mode has to be asked for before the general tag check.
    if (IsBattleModeTagMTM()) return at(m_TowerFloor);
    if (IsBattleModeTag()) return at(m_AgentSeqNum);
    // Otherwise the next in line follows, and an empty or absent place leads back to the first. In
    // a party of two with m_AgentSeqNum 1, index 2 is absent and index 0 is given.
    const Ptr<PlayerParam> next = at(m_AgentSeqNum + 1);
    return next && next->_agent_id != AGENT_ID{} ? next : at(0);
}

// The lookup happens once; a later change of m_QuestStageID does not replace the data that is
// already held.
QuestStageData& BattleSetting::GetStageData() {
    if (!m_QuestStageData) m_QuestStageData = QuestDef::GetStageData(m_QuestStageID);
    return *m_QuestStageData;
}

// Only continues by item or gem count here; those left for watching an ad do not.
bool BattleSetting::IsAbleContinue() {
    return !m_IsCanNotContinue && GetStageData().QuestDiff().AbleContinue &&
           m_RestContinueUseItemCnt + m_RestContinueUseGemCnt > 0;
}

// An id below 1 means that there is no stage, and the answer is false without a lookup.
bool BattleSetting::CheckStageOption(STAGE_OPTION option) {
    return m_QuestStageID >= 1 && GetStageData().m_StageOption.Contains(option);
}
bool BattleSetting::RemoveStageOption(STAGE_OPTION option) {
    return m_QuestStageID >= 1 && GetStageData().m_StageOption.Remove(option);
}

// The level climbs and falls again over the phases: 1, 2, 3, 4, 5 give 1, 2, 3, 2, 1. Other phases
// are given back unchanged.
int BattleSetting::StageTerrainLunaflarenopsisLevel() const {
    const int phase = m_StageTerrainLunaflarenopsisPhase;
    return phase == 4 ? 2 : phase == 5 ? 1 : phase;
}

// ---- What it has brought --------------------------------------------------------------------------------------------

int BattleSetting::GetGold() const {
    // Gold also lies among the dropped items, so m_Gold alone is not the full sum. Nothing is
    // written back, and asking twice does not count it twice.
    int gold = m_Gold;
    for (const ItemIdCount& item : m_Drop_Items)
        if (item.item_id == kGoldItem) gold += item.count;
    return gold;
}

// The result is an index of the kind that m_MemberSets holds, or -1 for someone outside the party.
int BattleSetting::GetSetId(const Ptr<PlayerParam>& param) const {
    const auto it = std::find(m_SetPlParams.begin(), m_SetPlParams.end(), param);
    return it == m_SetPlParams.end() ? -1 : static_cast<int>(it - m_SetPlParams.begin());
}

// Bonuses are added up, not multiplied: each member brings its rate less 1, and 2 more while in
// training. With exp 100, rate 1 and one training member at 1.5, the rate becomes 1 + 2 + 0.5 =
// 3.5 and the gain 350.
int BattleSetting::AddExp(int exp, float rate) {
    for (const Ptr<PlayerParam>& member : m_MemberPlParams)
        rate += (member->IsTraining() ? 2.0f : 0.0f) + member->_get_exp_mul_rate - 1;
    const int gain = Ceil(rate * static_cast<float>(exp));
    m_Exp += gain;
    return gain;
}

// Works like AddExp, but a helper's bonus does not count and training plays no part. With gold 10,
// rate 1 and one member at 1.25, 12.5 is rounded up to 13.
int BattleSetting::AddGold(int gold, float rate) {
    for (const Ptr<PlayerParam>& member : m_MemberPlParams)
        if (!member->_is_helper) rate += member->_get_gold_mul_rate - 1;
    const int gain = Ceil(rate * static_cast<float>(gold));
    m_Gold += gain;
    return gain;
}

// Unlike experience and gold, the fraction is cut off at each call: 12.9 adds 12. No bonus is
// applied here, so the caller passes the finished score.
int BattleSetting::AddScore(float score) {
    const int gain = static_cast<int>(score);
    m_Score += gain;
    return gain;
}

// Item and rank share an index across the two lists, so both must go in at the same end.
void BattleSetting::AddDropItem(const ItemIdCount& item, int rank, bool unshift) {
    AddTo(m_Drop_Items, item, unshift);
    AddTo(m_Drop_Ranks, rank, unshift);
}
void BattleSetting::AddRewardItem(const ItemIdCount& item, int rank, bool unshift) {
    AddTo(m_Reward_Items, item, unshift);
    AddTo(m_Reward_Ranks, rank, unshift);
}

// Adds to the newest entry and opens one if there is none yet. Zero damage returns early, so it
// neither creates an entry nor marks one as unsent again.
void BattleSetting::AddBigBossDmgList(int dmg) {
    if (dmg == 0) return;
    if (m_BigBossAddMyDmgList.empty()) BeginBigBossDmg();
    EntityBigBossAddDmg& turn = m_BigBossAddMyDmgList.back();
    turn.dmg += dmg;
    turn.is_sended = turn.is_added = false;  // the server counts what has come on top
}
// Opens the entry of a new turn. A last entry without damage is dropped first, so that idle turns
// do not pile up.
void BattleSetting::BeginBigBossDmg() {
    List<EntityBigBossAddDmg>& turns = m_BigBossAddMyDmgList;
    if (!turns.empty() && turns.back().dmg == 0) turns.pop_back();
    const std::int64_t now = Sys::App()->GetExternalDateTime().ticks;
    // Ticks must keep rising, since they tell the turns apart. If the last entry has 500 and the
    // clock says 480, the new one gets 501.
    turns.push_back({.ticks = turns.empty() ? now : std::max(now, turns.back().ticks + 1)});
}

// Takes one from the matching counter and stops at zero; any other result leaves all three alone.
void BattleSetting::UseContinue(BTL_CONTINUE_RESULT result) {
    int* const rest = result == BTL_CONTINUE_RESULT::SELECT_PLAY   ? &m_RestContinuePlayAdCnt
                      : result == BTL_CONTINUE_RESULT::SELECT_ITEM ? &m_RestContinueUseItemCnt
                      : result == BTL_CONTINUE_RESULT::SELECT_GEM  ? &m_RestContinueUseGemCnt
                                                                   : nullptr;
    if (rest) *rest = std::max(*rest - 1, 0);
}

// ---- Who fights -----------------------------------------------------------------------------------------------------

void BattleSetting::SetMemberParam() {
    m_MemberPlParams.clear();
    // With nobody chosen yet, the agent at m_AgentSeqNum takes the field alone.
    if (m_MemberSets.empty()) m_MemberSets = {m_AgentSeqNum};
    // Everyone is first marked as off the field with -1; the loop below then gives members their
    // position. Without this, an agent who has just left would keep an old frame.
    for (const Ptr<PlayerParam>& param : m_SetPlParams) param->_frame = -1;
    for (int set : m_MemberSets) {
        const Ptr<PlayerParam>& param = m_SetPlParams[set];
        param->_frame = m_MemberPlParams.Count();
        m_MemberPlParams.push_back(param);
    }
    // In a buddy battle the active agent is the first member, in TAG_MTM the one at m_AgentSeqNum,
    // and otherwise the first of the party.
    const int active = IsBattleModeBuddy() ? m_MemberSets[0] : IsBattleModeTagMTM() ? m_AgentSeqNum : 0;
    m_PlParam = m_SetPlParams[active];
    for (const Ptr<PlayerParam>& param : m_SetPlParams) param->LoadCheck();
}

// Moves to the neighbouring agent and makes it the active one. m_MemberSets must already have an
// entry, because the first one is overwritten.
void BattleSetting::SwitchAgent(bool forward) {
    const auto missing = [&](int i) {
        return i < 0 || i >= m_SetPlParams.Count() || !m_SetPlParams[i] || m_SetPlParams[i]->_agent_id == AGENT_ID{};
    };
    m_AgentSeqNum += forward ? 1 : -1;
    // Running off either end wraps around. With three agents, forward from 2 gives 0, and back
    // from 0 gives 2.
    if (missing(m_AgentSeqNum)) m_AgentSeqNum = forward ? 0 : m_SetPlParams.Count() - 1;
    // Here the floor decides who fights, whatever the step above gave.
    if (IsBattleModeTagMTM()) m_AgentSeqNum = m_TowerFloor - 1;

    const Ptr<PlayerParam> outgoing = m_PlParam, incoming = m_SetPlParams[m_AgentSeqNum];
    // The agents share one store of energy and skill progress, so it is handed over. Going forward
    // locks the newcomer's skills for some turns, while going back clears the locks. In TAG_MTM
    // each agent keeps its own values.
    if (!IsBattleModeTagMTM()) {
        for (int& turns : incoming->_skill_lock_turns) turns = forward ? Params::Battle()->SwitchAgentSkillLockTurn : 0;
        incoming->_energy_num = outgoing->_energy_num;
        incoming->_next_energy_num = outgoing->_next_energy_num;
        incoming->_lv_skillup = outgoing->_lv_skillup;
        incoming->_has_ex_skill = outgoing->_has_ex_skill;
    }
    m_PlParam = incoming;
    m_AgentUnlockParam = CurrentPlayer().m_AgentUnlockData.GetParam(incoming->_agent_id);
    // This has to come before SetMemberParam, which reads m_MemberSets to fill the field and pick
    // the active agent.
    m_MemberSets[0] = m_AgentSeqNum;
    SetMemberParam();
}

// Exchanges the member at this frame with the one who waits at m_AgentSeqNum. The newcomer gets a
// lock on its first skill and takes over the disabled state of the one who leaves.
void BattleSetting::SwitchAgentTag(int frame) {
    int& place = m_MemberSets[frame];
    const Ptr<PlayerParam>& leaving = m_SetPlParams[place];
    const Ptr<PlayerParam>& coming = m_SetPlParams[m_AgentSeqNum];
    coming->_skill_lock_turns[0] = Params::Battle()->SwitchAgentSkillLockTurnTag;
    coming->_is_skill_disable = leaving->_is_skill_disable;
    coming->_is_skill_disable_boss_effect = leaving->_is_skill_disable_boss_effect;
    // After the swap m_AgentSeqNum names the agent who left, who now waits. With members {0, 1, 2,
    // 3}, 4 waiting and frame 1, the members become {0, 4, 2, 3} and 1 waits.
    std::swap(place, m_AgentSeqNum);
    SetMemberParam();
}

// Empty ids are left out and the first real one becomes m_AgentID, so the list must hold at least
// one.
void BattleSetting::SetAgentId(const List<AGENT_ID>& ids) {
    m_AgentIDs.clear();
    std::copy_if(ids.begin(), ids.end(), std::back_inserter(m_AgentIDs), [](AGENT_ID id) { return id != AGENT_ID{}; });
    m_AgentID = m_AgentIDs[0];
}

// A skipped quest has no challenge missions. Clearing the flag does not bring them back.
void BattleSetting::SetQuestSkip(bool flag) {
    m_IsQuestSkip = flag;
    if (flag) m_IsChallengeMission = false;
}

void BattleSetting::SetTutorial(bool flag) {
    m_IsTutorial = flag;
    // The stage is looked at only when the flag is set, so clearing it also works for a battle
    // without a stage.
    m_IsTutorialProgressPlay = flag && GetStageData().AreaData().m_AreaNo == 1;
}

bool BattleSetting::IsBattleModeTag() const { return QuestDef::IsTagBattle(m_BattleMode); }
// A helper record with an empty agent id counts as no helper.
bool BattleSetting::IsValidHelper() const { return m_Helper && m_Helper->id != AGENT_ID{}; }
void BattleSetting::SetHelper(Ptr<EntityOnlineAgentStatus> helper) { m_Helper = std::move(helper); }

bool BattleSetting::IsBattleModeTagMTM() const { return m_BattleMode == BATTLE_MODE::TAG_MTM; }

}  // namespace zel
