// How a battle begins.
#include "app/services/event_counter.h"
#include "app/services/input.h"
#include "battle/boss/boss.h"
#include "battle/flow/state.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/save.h"
#include "battle/model/tutorial_checker.h"
#include "battle/records/enemy_param.h"
#include "battle/skill/effect.h"
#include "battle/ui/arms_show.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/stage.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/player/boss_poses.h"
#include "data/player/quest_def.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"

namespace zel {

namespace {

// Inherits the empty step(), so it stays until somebody else sets another state.
class State_BattleTurn_Idle : public BattleFlowState {
    COMPONENT(State_BattleTurn_Idle, BattleFlowState)
};

// The opening, from the stage's banner to the player's first turn. New and restored battles take
// the same steps, and isRestored() decides where they differ. A step that returns false lets the
// next one run in the same frame.
class State_BattleTurn_BtlStart : public StepsState<State_BattleTurn_BtlStart> {
    COMPONENT(State_BattleTurn_BtlStart, EffectsState)
    void step() override {
        static constexpr Step kSteps[] = {
            &Self::tellStage,    &Self::tellStart,     &Self::climb,     &Self::dealPanels,   &Self::callBigBoss,
            &Self::dropPanels,   &Self::layGround,     &Self::showPlace, &Self::showBossAura, &Self::raiseBarrier,
            &Self::chargeShield, &Self::prepareAgents, &Self::comment,   &Self::begin};
        run(kSteps);
    }

  private:
    bool tellStage() {
        ui().StartSubFade(1, 0, 0.3f, Ease::Linear);
        ui().m_GridMap->Host().SetActive(false);
        if (const Ptr<EnemyParam> boss = savedBigBoss()) PosesOf(boss->_id, boss->_lv);  // painted meanwhile
        Sys::Battle()->m_IsContineBattle = false;
        performer().PlayBanner(BATTLE_BANNER::STAGE_INFO, title());
        EventCounter::Get().CrashReportSetCustomKey("battle_stage", title());
        performer().PlaySE(SE_NAME::ANIMATION_STAGEINFO);
        m_IsHurried = false;
        return true;
    }
    bool tellStart() {
        // Waits for the banner that the step before has started.
        if (!isBannerOver()) return again();
        performer().PlayBanner(BATTLE_BANNER::QUEST_START);
        performer().PlaySE(SE_NAME::ANIMATION_QUESTSTART);
        const bool is_alone = !setting().m_IsTutorial && !setting().IsBattleModeTag();
        // The show of arms is only for a new battle that is really played, by one agent, outside
        // the tutorial.
        if (!isRestored() && !Sys::Battle()->m_IsSimulated && is_alone) arms()->StartPerform(*setting().m_PlParam);
        return true;
    }
    bool climb() {
        if (!isBannerOver()) return again();
        // run() has already counted m_Rno up, so the detour comes back to the step after this one:
        // climb is step 2 and returns to 3, dealPanels.
        if (setting().m_IsTower) detour(S::FLOOR_CLEAR_GO_NEXT_PERFORM, m_Rno);
        return true;
    }
    // Unseen. A battle that goes on has its big boss from here.
    bool dealPanels() {
        deal();
        return false;
    }
    // The big boss comes, as strong as its wounds leave it.
    bool callBigBoss() {
        // A big boss that deal() has restored is already there and doesn't make its entrance
        // again.
        if (!setting().m_IsBigBossStage || enemies().IsExistBigBoss()) return false;
        detour(S::BIG_BOSS_APPEAR_PERFORM, m_Rno);
        return true;
    }
    bool dropPanels() {
        // The grid has been hidden since tellStage.
        ui().m_GridMap->Host().SetActive(true);
        board().IconLiftAndDrop();
        return true;
    }
    bool layGround() {
        if (!board().IsAllStop()) return again();
        SysBattle& battle = *Sys::Battle();
        performer().PlaySE(SE_NAME::BATTLE_GAME_START);
        // Needs the set-up flags, so it must come before they are cleared below. The saved turns
        // are filled in afterwards, once the traps are there to take them.
        isRestored() ? Computer().HearTraps() : Computer().LayTraps();
        if (battle.m_IsSetUpBySaveData) takeTraps(*battle.m_LoadedBtlSaveData);
        performer().CheckStageSkillEffect();  // the weather is there from the first turn on
        // Keeps the answer of isRestored() before the next line clears its flags. The state for
        // the agents' opening effects reads it from here; from now on isRestored() is false.
        battle.m_IsContineBattle = isRestored();
        battle.m_IsSetUpBySaveData = battle.m_IsSetUpByStartOnlyData = battle.m_IsSetUpByBtlSaveDataOnly = false;
        if (!board().m_ReplacedIconList->empty()) play(BTL_PFM_CLASS::REPLACE);
        return true;
    }

    // shown() runs only if there is something to show, and its true ends the frame. Otherwise the
    // course goes on at once. The barrier and the shield work the same way.
    bool showPlace() { return !Computer().m_StageSpEnvList.empty() && shown(BTL_PFM_CLASS::STAGE_SP_ENV_EFFECT); }
    bool showBossAura() {
        if (!BossComputer().CheckBigBossSpStateChange()) return false;
        detour(S::BIG_BOSS_SP_STATE_CHANGE_PERFORM, m_Rno);
        return true;
    }
    bool raiseBarrier() {
        return BossComputer().CheckBigBossBarrierChange() && shown(BTL_PFM_CLASS::BIG_BOSS_BARRIER_CHANGE);
    }
    bool chargeShield() {
        return BossComputer().CheckBigBossShieldCharge() && shown(BTL_PFM_CLASS::BIG_BOSS_SHIELD_CHARGE);
    }

    bool prepareAgents() {
        detour(S::BTL_START_PLAYER_EFFECT, m_Rno);
        return true;
    }
    bool comment() {
        // The show of arms began in tellStart and may outlast all the steps between.
        if (arms()->IsActive()) return again();
        ui().m_UIStatus->ShowComment(ui().m_UIProgressBar->CommentLevel());
        m_Timer = 1;
        return true;
    }
    bool begin() {
        // Holds the comment for the time set in the step before. The combo checker is set free
        // only after that, just before the turn begins.
        if (!isOver(m_Timer)) return again();
        m_Owner->m_ComboChecker->SetState(TraceComboChecker::STATE::FREE);
        to(S::PLAYER_TURN_CHECK);
        return true;
    }

    Ref<BattleUIArmsShow> arms() const { return ui().Host().GetBelow<BattleUIArmsShow>(true); }
    // Holds only until layGround clears both flags.
    static bool isRestored() { return Sys::Battle()->m_IsSetUpBySaveData || Sys::Battle()->m_IsSetUpByBtlSaveDataOnly; }
    std::string title() const {
        // If both modes are set, the harder one gives the title.
        const char* mode = setting().m_IsEx2Mode ? "【VERYHARD】" : setting().m_IsExMode ? "【HARD】" : "";
        return QuestDef::GetStageName(setting().GetStageData()) + mode;
    }
    // Null unless the battle is restored, has loaded data and is on a big boss stage; callers rely
    // on that instead of checking again.
    Ptr<EnemyParam> savedBigBoss() const {
        const Ptr<BattleSaveData>& saved = Sys::Battle()->m_LoadedBtlSaveData;
        return isRestored() && saved && setting().m_IsBigBossStage ? saved->_emBigBoss : nullptr;
    }
    // A new battle only needs its panels. A restored one also has to bring back what the screen
    // showed: bosses, their music and the drops won so far.
    void deal() {
        if (!isRestored()) return board().GenerateInStart();
        board().GenerateInContinue();
        if (const Ptr<EnemyParam> boss = savedBigBoss()) {
            BossComputer().RestoreBigBoss(*boss);
            // Opened after the restoring, which puts the boss where m_BigBoss finds it.
            ui().m_UIBossStatus->Open(enemies().m_BigBoss);
            ui().m_UIStatus->ApplyAbnormalStIcon(false);  // it may have locked all skills
            ui().m_UIProgressBar->SetDispBossApper(true, true);
        }
        if (enemies().IsExistKeyBoss()) {
            ui().m_UIProgressBar->SetDispBossApper(true, true);
            playMusic(setting().m_BossBgm);
        }
        // Ranks and items run in parallel, so the same index has to fit both. Gold is added by its
        // amount, anything else by its rank.
        for (std::size_t i = 0; i < setting().m_Drop_Ranks.size(); ++i) {
            const ItemIdCount& drop = setting().m_Drop_Items[i];
            if (drop.item_id == kGoldItem)
                ui().m_UIDropList->AddGold(drop.count, false);
            else
                ui().m_UIDropList->AddDrop(setting().m_Drop_Ranks[i], false);
        }
        performer().CheckPlus();
    }
    static void takeTraps(const BattleSaveData& saved) {
        // Without saved turns the traps keep the ones they have.
        if (!saved._trapTurnNum) return;
        List<BattleTrapData>& traps = Computer().m_StageTraps;
        // Matched by position: with 5 traps and 3 saved numbers, the first 3 are set and the
        // others stay as they are.
        for (std::size_t i = 0; i < std::min(traps.size(), saved._trapTurnNum->size()); ++i)
            traps[i].TurnNum = (*saved._trapTurnNum)[i];
    }
    // A tap doubles the speed of this banner and the next.
    bool isBannerOver() {
        // The tap is remembered, since it is seen in one frame while the banner lasts for many.
        m_IsHurried |= Sys::Input()->GetTrg() != 0;
        if (m_IsHurried) performer().HurryBanner();
        return performer().IsBannerEnd();
    }
    float m_Timer = 0;
    bool m_IsHurried = false;
};

// What agents bring into the battle by themselves.
class State_BattleTurn_BtlStartPlayerEffect : public EffectsState {
    COMPONENT(State_BattleTurn_BtlStartPlayerEffect, EffectsState)
    void Enter() override {
        Super::Enter();
        // Starting at the end of the table makes playNext() find nothing left, so the state leaves
        // in its first step.
        m_Effect = Sys::Battle()->m_IsContineBattle ? kAtStart.size() : 0;  // a battle that goes on has had them
    }
    void step() override {
        // True means that an effect has begun or a detour was taken. The same step then runs again
        // afterwards and goes on from m_Effect.
        if (!playNext(kAtStart)) m_Owner->NextState();
    }
};

FIELDS(State_BattleTurn_Idle)
FIELDS(State_BattleTurn_BtlStart)
FIELDS(State_BattleTurn_BtlStartPlayerEffect)

}  // namespace

}  // namespace zel
