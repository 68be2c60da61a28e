/*
 * Turns the player's choice into battle data that the turns can work on. TakeOrder writes the
 * choice into the setting, and SetUp then builds one PlayerParam per participant in m_SetPlParams,
 * lets their skills, camps and cats act on each other, settles the values and keeps a snapshot of
 * them. The steps lean on each other through the setting: lists are emptied before they are
 * filled, and stage data comes after the members are in place. SetUpContinue takes a shorter way
 * for a battle already in progress and leaves its counts and participants alone.
 */
#include "battle/agent/battle_setup.h"

#include "battle/agent/arms_skills.h"
#include "battle/agent/setup.h"
#include "battle/model/hub.h"
#include "battle/records/battle_counts.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/turn.h"
#include "data/defs/item_count.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/team_def.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/records/people.h"

namespace zel {

namespace {

// Brings back the values that a battle starts from, without touching what TakeOrder chose: agents,
// helper, cats, stage and the ex flags have to survive, because SetUp reads them right after this.
void ResetCounts(BattleSetting& setting) {
    setting.m_EnemySeqId = setting.m_TurnNum = setting.m_EnTurnNum = setting.m_SpEmTurnNum = 0;
    setting.m_Exp = setting.m_Gold = setting.m_Score = 0;
    setting.m_EmLv = setting.m_TowerFloor = 1;
    // Both have to be 0 here. AddHelper writes the first one only if a team skill gives a score
    // bonus, and ShareSkills adds to the second with +=, so an old value would carry over into the
    // new battle.
    setting.m_TeamHelperScoreBonus = setting.m_NimbrelBurstAddDmgRate = 0;
    setting.m_ScoreBonus = setting.m_ScoreBonusTotal = 1;
    setting.m_KillEmNum = setting.m_KillSpEmNum = setting.m_EventEnemyKillNum = 0;
    setting.m_KillEmNumPerKeySpEm = setting.m_KillBigBossEmNumPerKeySpEm = 0;
    setting.m_GoldDropNum = setting.m_NormalDropNum = setting.m_BossDropNum = 0;
    // One slot per agent type below MAX_NUM. assign sets both the length and the content, so it
    // doesn't matter how long the lists were before.
    for (List<int>* kills : {&setting.m_TypeKillEmNums, &setting.m_TypeKillSpEmNums, &setting.m_ExplicitKillSpEmNums})
        kills->assign(static_cast<std::size_t>(AGENT_TYPE::MAX_NUM), 0);
    setting.m_Drop_Items = setting.m_Reward_Items = {};
    setting.m_Drop_Ranks = setting.m_Reward_Ranks = setting.m_New_Items = {};

    setting.m_RestContinuePlayAdCnt = setting.m_RestContinueUseGemCnt = setting.m_RestContinueUseItemCnt = 1;
    setting.m_IsCanNotContinue = setting.m_IsSuspend = false;
    setting.m_ContinueResult = BTL_CONTINUE_RESULT::NOT_SELECT;
    setting.m_SuspendKind = {};
    setting.m_QuestClearStatus = {};
    setting.m_QuestResult = {};
    setting.m_IsFirstClear = setting.m_IsBossCountDownDie = setting.m_IsHiddenStatusTurn = false;
    setting.m_IsShout = setting.m_IsCallKeyBravo = false;
    setting.m_RestSwitchAgentTurn = 0;
    setting.m_StageTerrainHeatLevel = setting.m_StageTerrainLunaflarenopsisPhase = 0;
    setting.m_SkillExpect = setting.m_ExSkillExpect = false;
    setting.m_SkillExpectFrame = 0;

    for (List<ENEMY_ID>* enemies :
         {&setting.m_KillKeySpEmList, &setting.m_ConstKeySpEmIDList, &setting.m_RestKeySpEmIDList,
          &setting.m_ConstEmIDList, &setting.m_RestEmIDList, &setting.m_RestAnoSpEmIDList})
        enemies->clear();
    setting.m_RestLvUpTypeList.clear();
    setting.m_RestUgKindList.clear();
    // The lists from here on are filled by appending. Add takes its index from the length of
    // m_SetPlParams, and SetUp takes entry 0 of m_PlStartedParams as the leader's, so leftovers
    // would shift both.
    setting.m_MemberSets.clear();
    setting.m_SetPlParams.clear();
    setting.m_PlStartedParams.clear();
    setting.m_CampCatParams.clear();
}

// ---- Who takes part -------------------------------------------------------------------------------------------------

PlayerParam& Add(BattleSetting& setting) {
    const Ptr<PlayerParam> pl = Make<PlayerParam>();
    Init(*pl, Params::Battle()->PlInitialParam);
    // The length is read before the push, so both numbers equal the entry's own index: the first
    // participant gets 0, the third gets 2. SetParty writes indices of the same kind into
    // m_MemberSets.
    pl->_frame = pl->_set_id = setting.m_SetPlParams.Count();
    setting.m_SetPlParams.push_back(pl);
    return *pl;
}

// An agent that the player hasn't unlocked but may borrow fights with a sample status. If there is
// no sample, the player's own record is used even though it is locked, so that record must exist
// in either case.
void AddAgent(BattleSetting& setting, AGENT_ID id, bool is_rescue) {
    const Ptr<AgentUnlockParam>& own = CurrentPlayer().m_AgentUnlockData.GetParam(id);
    const bool is_lent = own->IsLock() && AgentDef::IsAvailablePickupAgent(id);
    const Ptr<AgentUnlockParam> sample = is_lent ? AgentDef::GetSampleStatus(id) : nullptr;
    SetAgentParam(Add(setting), sample ? *sample : *own, is_rescue);
}

// Runs after the agents were added, so the helper takes the last index. Without a valid helper
// nothing is added and the score bonus stays 0.
void AddHelper(BattleSetting& setting) {
    if (!setting.IsValidHelper()) return;
    const BattleCmnParam& battle = *Params::Battle();
    const Ptr<EntityTeam>& team = Sys::DataStore()->m_MyTeam;
    PlayerParam& helper = Add(setting);
    SetAgentParam(helper, setting.m_Helper);
    // The team rate needs both a helper from the team and the player's own team data. If that data
    // is absent, a team helper is treated like a friend and gets the friend rate, without team
    // skills.
    if (!helper._is_team || !team) {
        const bool is_known = helper._is_friend || helper._is_team;
        const int rate = is_known ? battle.SupportFriendStatusRate : battle.SupportOtherStatusRate;
        // The rates are whole percents, so 50 becomes a factor of 0.5. The cast comes before the
        // division, as dividing the int by 100 would leave 0.
        helper.SetHelperAdustment(static_cast<float>(rate) / 100);
        return;
    }
    helper.SetHelperAdustment(static_cast<float>(battle.SupportTeamStatusRate) / 100);
    int power = 0;
    float score = 0;
    // Skills of one kind add up. Power drops the fraction of each skill before adding, so two
    // skills of 2.5 give 4, while score keeps it and gives 5.
    for (const ArmsSkillParam& skill : TeamDef::GetLevelPassiveSkillList(team->lv)) {
        if (skill._kind == ARMS_SKILL_KIND::TEAM_HELP_POWERUP) power += static_cast<int>(skill._value);
        if (skill._kind == ARMS_SKILL_KIND::TEAM_HELP_SCOREUP) score += skill._value;
    }
    // The sum is scaled by a percentage: a power of 3 at a rate of 50 gives 1.5. A sum of 0 skips
    // the call, and the helper keeps just the status rate set above.
    if (power > 0) helper.SetTeamHelperAdustment(static_cast<float>(power) * battle.SupportTeamSkillAddRate / 100);
    if (score > 0) setting.m_TeamHelperScoreBonus = score * battle.SupportTeamScoreRate / 100;
}

// Fills m_SetPlParams in the order agents, then helper, and decides which of them stand in
// m_MemberSets. Index 0 is the first agent, on which SetUp and ApplyCat rely.
void SetParty(BattleSetting& setting, bool is_rescue) {
    const bool is_mtm = setting.IsBattleModeTagMTM(), is_tag = setting.IsBattleModeTag() || is_mtm;
    const bool is_buddy = setting.m_BattleMode == BATTLE_MODE::BUDDY;
    setting.m_MemberSets = {0};
    // Tag, MTM and buddy battles bring all the chosen agents, other modes just m_AgentID. The
    // raid's own rescue flag counts in tag and MTM battles only; is_rescue counts in all modes.
    if (is_tag || is_buddy)
        for (const AGENT_ID id : setting.m_AgentIDs)
            AddAgent(setting, id, is_rescue || (is_tag && setting.m_BigBossBattleIsRescue));
    else
        AddAgent(setting, setting.m_AgentID, is_rescue);
    if (!is_buddy) AddHelper(setting);
    // Modes other than plain tag keep the single entry 0, whatever the number of participants.
    if (!is_tag || is_mtm) return;
    // Of five the fourth waits beside the field.
    const int count = setting.m_SetPlParams.Count();
    // Five participants give {0, 1, 2, 4}, four give {0, 1, 2, 3} and two give {0, 1}. With four
    // agents and a helper, index 4 is the helper, who thus takes the last place in the field.
    for (int i = 1; i < std::min(count, 4); ++i) setting.m_MemberSets.push_back(i == 3 && count > 4 ? 4 : i);
}

// ---- What they share ------------------------------------------------------------------------------------------------

template <class Use>
void ForEachSkill(const BattleSetting& setting, const Use& use) {
    // Goes owner by owner and, within each, in the order of the skill list. The setting is const,
    // but the owners are reached through pointers and can still be changed by `use`.
    for (const Ptr<PlayerParam>& owner : setting.m_SetPlParams)
        for (const ArmsSkillParam& skill : owner->m_ArmsSkillList) use(*owner, skill);
}

// Both tables are indexed by camp number. ShareSkills builds them from the player's own agents
// without the helper, yet the loop below lets the helper profit too.
void ApplyCamps(BattleSetting& setting, const AgentDef::ByCamp& counts, const AgentDef::ByCamp& levels) {
    const bool is_party = setting.IsBattleModeBuddy() || setting.IsBattleModeTag() || setting.IsBattleModeTagMTM();
    for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) {
        const agent_master_tblRow& agent = AgentDef::GetAgent(pl->_agent_id);
        const std::size_t first = static_cast<std::size_t>(agent._camp1),
                          second = static_cast<std::size_t>(agent._camp2);
        // Each agent gets one camp's buff here, though it may belong to two. The camp for the buff
        // is chosen by level and the one for the arms by head count, so they can differ: with
        // counts 3 and 2 but levels 1 and 2, the arms use the first camp and the buff the second.
        // A tie goes to the second.
        if (is_party) {
            const std::size_t buff = levels.at(first) > levels.at(second) ? first : second;
            const std::size_t arms = counts.at(first) > counts.at(second) ? first : second;
            ApplyCampBuff(*pl, static_cast<AGENT_CAMP>(buff), levels[buff]);
            for (const ArmsSkillParam& skill : pl->m_ArmsSkillList)
                ApplyArmsSkillCamp(*pl, skill, setting.m_SetPlParams, counts[arms]);
        }
        // Applies in all modes, even for an agent alone. Camp 0 is passed over, so an agent with
        // one camp gets one round.
        for (const std::size_t camp : {first, second})
            if (camp > 0)
                for (const ArmsSkillParam& skill : pl->m_ArmsSkillList)
                    ApplyArmsSkillCampAll(*pl, skill, static_cast<AGENT_CAMP>(camp), counts.at(camp));
    }
}

// A cat number of 0 or less means an empty slot, which leaves no entry in m_CampCatParams. A cat
// whose camp nobody belongs to is still recorded.
void ApplyCat(BattleSetting& setting, int cat, int grow, const AgentDef::ByCamp& counts) {
    if (cat <= 0) return;
    const AGENT_CAMP camp = CampCatDef::GetCamp(cat);
    for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams)
        if (AgentDef::CheckCamp(pl->_agent_id, camp))
            ApplyCampCat(*pl, cat, grow, counts.at(static_cast<std::size_t>(camp)));
    setting.m_CampCatParams.emplace_back().Init(cat, grow);
    // A cat without a camp brings skills of its own, and these go to the first participant alone.
    // SetParty must therefore have run before.
    if (camp == AGENT_CAMP::NONE)
        for (const ArmsSkillParam& skill : CampCatDef::GetSkills(cat, grow))
            ApplyArmsSkill(*setting.m_SetPlParams[0], skill);
}

void ShareSkills(BattleSetting& setting) {
    // Two full passes on purpose: the early effects of all owners are in place before the first
    // team effect is applied. In a single pass, a team effect of the first owner would come before
    // the early effects of the second. Owners are among the receivers of their own skills.
    ForEachSkill(setting, [&](PlayerParam& owner, const ArmsSkillParam& skill) {
        for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) ApplyBeforeTeamArmsSkill(*pl, skill, owner);
    });
    ForEachSkill(setting, [&](PlayerParam& owner, const ArmsSkillParam& skill) {
        for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) ApplyTeamArmsSkill(*pl, skill, owner);
    });

    List<AGENT_ID> own;
    std::size_t technical = 0;
    // The helper is left out of the camp count but included in the count of technical types.
    for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) {
        if (!pl->_is_helper) own.push_back(pl->_agent_id);
        technical += pl->_type == AGENT_TYPE::TECHNICAL;
    }
    const AgentDef::ByCamp counts = AgentDef::GetCampCounts(own);
    ApplyCamps(setting, counts, AgentDef::GetCampLevels(own));
    ApplyCat(setting, setting.m_CampCat1, setting.m_CampCatLv1, counts);
    ApplyCat(setting, setting.m_CampCat2, setting.m_CampCatLv2, counts);

    // Each such skill in the party adds once, the helper's included. With two technical
    // participants and two of these skills, entry 2 of the table is added twice, so the table
    // needs an entry for each possible count from 0 up.
    ForEachSkill(setting, [&](PlayerParam&, const ArmsSkillParam& skill) {
        if (skill._kind == ARMS_SKILL_KIND::BLUE_BURST)
            setting.m_NimbrelBurstAddDmgRate += Params::Battle()->BlueBurstNimbrelBurstAddDmgRate[technical];
    });
}

// ---- How they begin -------------------------------------------------------------------------------------------------

Ptr<PlayerStartedParam> StartOf(const PlayerParam& pl) {
    // Level, exp and total power are looked up in the player's own data by agent id. The rest is
    // copied from the participant, so it has to be called after skills and ApplyFixParam have done
    // their work.
    const AgentUnlockParam& agent = *CurrentPlayer().m_AgentUnlockData.GetParam(pl._agent_id);
    return Make<PlayerStartedParam>(PlayerStartedParam{._agent_lv = agent._lv,
                                                       ._agent_exp = agent._exp,
                                                       ._total_power = agent.GetTotalPower(),
                                                       ._base_hp = pl._base_hp,
                                                       ._tank_hp = pl._tank_hp,
                                                       ._base_durability = pl._base_durability,
                                                       ._armor_durability = pl._armor_durability,
                                                       ._bonus_exp_rate = pl._bonus_exp_rate,
                                                       ._bonus_dmg_rate = pl._bonus_dmg_rate,
                                                       ._critical = pl._critical,
                                                       ._eva = pl._eva,
                                                       ._recover_herb = pl._recover_herb,
                                                       ._recover_repair = pl._recover_repair,
                                                       ._bonus_energy_rate = pl._bonus_energy_rate,
                                                       ._bonus_repair_rate = pl._bonus_repair_rate});
}

// Reads m_PlParam and the ex flags, so it has to follow SetMemberParam and TakeOrder.
void SetStage(BattleSetting& setting) {
    const QuestStageData& stage = setting.GetStageData();
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    const UserQuestUnlockData::Missions cleared =
        quests.GetChallengeClear(stage.m_StageId, setting.m_IsExMode, setting.m_IsEx2Mode);
    setting.m_ChallengeMissionClears.assign(cleared.begin(), cleared.end());
    // The running list starts from the missions already cleared, so earlier clears count as done
    // from the first turn.
    setting.m_ChallengeMissionCurrent = setting.m_ChallengeMissionClears;
    // Complete means that no entry is false, which also holds for an empty list.
    setting.m_ChallengeMissionComplete = !setting.m_ChallengeMissionClears.Contains(false);
    if (stage.IsNoHungryPlay()) setting.m_PlParam->_sub_stomach = 0;

    const QuestCharaEventParam* event =
        setting.m_IsExTower ? EventDef::GetCharaEventParam(setting.m_QuestEventID) : nullptr;
    // True just for a tower event that restarts its clear history and that the player has already
    // cleared in full. Without an event the null check ends the test first.
    const bool is_again =
        event && event->_restart_clear_history && quests.m_AllClearEventId.Contains(setting.m_QuestEventID);
    setting.m_IsFirstClear = quests.GetUnlockParam(stage.m_AreaId).IsStageClear(stage.m_StageNo, is_again);
}

}  // namespace

void TakeOrder(BattleSetting& setting, const BattleOrder& order) {
    setting.SetAgentId(order.agents);
    setting.SetHelper(order.helper);
    setting.SetCampCat(order.cats[0].item, order.cats[0].grow, order.cats[1].item, order.cats[1].grow);
    SetQuestStageData(setting, order.stage_id);
    // The flags and the raid are written after the stage, because setting the stage ends what an
    // earlier battle left behind.
    setting.m_IsExMode = order.is_ex;
    setting.m_IsEx2Mode = order.is_ex2;
    if (order.raid) SetQuestBigBossContinue(setting, *order.raid);
}

// Needs the order to be taken first, as mode, agents, helper, cats and stage are read here.
void SetUp(BattleSetting& setting, bool is_rescue) {
    ResetCounts(setting);
    // A battle can do without a stage. Then the difficulty and the stage's type are not read,
    // since GetStageData would have nothing to refer to.
    const bool has_stage = setting.m_QuestStageID > 0;
    setting.m_AgentUnlockParam = CurrentPlayer().m_AgentUnlockData.GetParam(setting.m_AgentID);
    setting.m_AgentSeqNum = setting.IsBattleModeTag() ? 3 : 0;
    if (has_stage) {
        const QuestDifficultySet& diff = setting.GetStageData().QuestDiff();
        // Ex2 is tested first, so it wins if both flags are set.
        setting.m_DiffLevel = setting.m_IsEx2Mode  ? diff.Very_Diff_Lv
                              : setting.m_IsExMode ? diff.Ex_Diff_Lv
                                                   : diff.Diff_Lv;
    }

    SetParty(setting, is_rescue);
    ShareSkills(setting);
    // Comes after all sharing, so the fixing sees the final sums, and before the snapshots, so
    // these hold the fixed values.
    for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) ApplyFixParam(*pl);
    setting.SetMemberParam();
    Sys::Battle()->SetPlayerParam();
    for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) setting.m_PlStartedParams.push_back(StartOf(*pl));
    setting.m_PlStartedParam = setting.m_PlStartedParams[0];

    setting.m_ActualParam.Init();
    setting.m_ScoreParam.Init();
    // Has to follow Init, which would otherwise undo it, and SetMemberParam, so that the rate is
    // that of the current member.
    setting.m_ScoreParam._score_mul_rate = setting.m_PlParam->_get_score_mul_rate;
    setting.m_ActualParam._agent_type = AgentDef::GetType(setting.m_AgentID);
    if (has_stage) {
        SetStage(setting);
        setting.m_ActualParam._stage_agent_type = setting.GetStageData().QuestDiff().Em_Type;
    }
    // SetStage must have run by now, as it decides whether the missions are complete. Auto mode
    // needs to be available and, besides that, either complete missions or the active flag;
    // otherwise the switch is 0, whatever the player saved.
    const bool is_auto = setting.m_IsAvailableAuto && (setting.m_ChallengeMissionComplete || setting.m_AutoModeActive);
    setting.m_SetAutoModeSwitch = is_auto ? CurrentSettings()._BattleAutoMode : 0;
}

// Doesn't call ResetCounts or SetParty, so turn numbers, drops and participants stay as they were
// read. Those participants must already be in the setting.
void SetUpContinue(BattleSetting& setting) {
    setting.SetMemberParam();
    Sys::Battle()->SetPlayerParam();
    // Asks for the current member's agent, not m_AgentID as SetUp does, so it has to come after
    // SetMemberParam.
    setting.m_AgentUnlockParam = CurrentPlayer().m_AgentUnlockData.GetParam(setting.m_PlParam->_agent_id);
    setting.m_SetAutoModeSwitch = 0;
    Sys::Battle()->SetSkillExpect(false, false, 0);
    // Progress that was restored is kept. The earlier clears step in just where there is none.
    if (setting.m_ChallengeMissionCurrent.empty()) setting.m_ChallengeMissionCurrent = setting.m_ChallengeMissionClears;
}

}  // namespace zel
