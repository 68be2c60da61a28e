/*
 * Turns a battle order or a saved battle into a running one. Init takes the order, fixes setting
 * and seed and builds the screen; the first call of Load does no more than move on to SETUP, the
 * second lays the board and starts. From then on Move drives the battle, and the exit callback
 * made in Init resets it. Nearly all state is shared through Sys::Battle(), whose
 * m_IsSetUpBySaveData decides between a new battle and a resumed one.
 */
#include "scenes/battle/battle.h"

#include "app/frame/app.h"
#include "app/frame/pause.h"
#include "app/services/effect.h"
#include "app/services/event_counter.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/agent/battle_setup.h"
#include "battle/compute/computer.h"
#include "battle/flow/begin.h"
#include "battle/flow/tutorial.h"
#include "battle/model/board.h"
#include "battle/model/director.h"
#include "battle/model/hub.h"
#include "battle/model/save.h"
#include "battle/model/tutorial_checker.h"
#include "battle/records/battle_setting.h"
#include "battle/trace/checker.h"
#include "data/actions/action.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/system.h"
#include "data/defs/enums/turn.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/net/hash.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "scenes/loader/loader.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(SceneBattle, m_InitTurnState)
FIELDS(SceneBattleTag)

static void Prepare(const BattleOrder& order) {
    BattleSetting& setting = Sys::Battle()->Setting();
    TakeOrder(setting, order);
    // An order that isn't kept changes the setting alone; no record of it is written.
    if (!order.is_kept) return;
    // Not every battle is paid for on the map.
    Ptr<BattleOrder>& open = CurrentPlayer().m_HistoryData.m_Deals->battle;
    // The record is replaced unless the order carries the id of the one that is open. With "a"
    // open, an order "a" leaves it as it is, while "b" or an empty id gets a new record under a
    // fresh id, saved at once.
    if (!open || order.id.empty() || open->id != order.id) {
        open = Make<BattleOrder>(order);
        open->id = NewUuid();
        SaveCurrentPlayer();
    }
    Sys::Battle()->WriteBattleStartOnlyData();
}

// The callback is taken by value, since it is called after the wait, when the caller's own may be
// gone.
static Routine BringPacks(Component& owner, std::function<void()> done) {
    co_await DownloadPacks(owner, false);
    done();
}

void SceneBattle::Init() {
    BringMissingPacks = Bound(this, [this](std::function<void()> done) { BringPacks(*this, std::move(done)); });
    SysBattle& battle = *Sys::Battle();
    if (const auto order = Sys::Scene()->TakeArguments<BattleOrder>()) Prepare(*order);
    const SysDataStore& store = *Sys::DataStore();
    battle.m_IsSetUpByBtlSaveDataOnly = false;  // a lesson that was left may have laid its board
    // A resumed battle takes its setting, seed included, and its lesson flags from the save. A new
    // one gets its seed from the app and starts with fresh flags.
    if (battle.m_IsSetUpBySaveData) {
        battle.SetSetting(*battle.m_LoadedBtlSaveData->_setting);
        battle.SetTutorialChecker(*battle.m_LoadedBtlSaveData->_tutorial_checker);
    } else {
        battle.Setting().m_Seed = Sys::App()->Seed();
        battle.m_TutorialChecker->InitFlags();
    }
    // Comes after both branches, so that the seed in force is the one that stands in the setting.
    battle.SetRandomSeed(battle.Setting().m_Seed);
    battle.SetUpUI();
    battle.SetUp();
    // Nothing checks this cast: the battle's controller has to be a BattleUIController.
    m_BtlUI = static_cast<BattleUIController*>(battle.m_UIController.Get());
    m_BtlUI->SetUserGameData(store.m_UserGameData);
    m_ExitCallback = Bound(this, [this] { onExit(); });
    Sys::CmnUI()->CmnHeader()->StartHideUnder();

    // Below 1 there is no stage whose data could be asked for, so background 0 is shown.
    if (battle.Setting().m_QuestStageID < 1) {
        m_BtlUI->LoadAndSetBgTex(0);
    } else {
        const QuestStageData& stage = battle.Setting().GetStageData();
        if (QuestDef::IsAgentRaptureStage(stage)) m_BtlUI->SetBgColor(Params::Battle()->AgentRaptureBackgroudColor);
        m_BtlUI->LoadAndSetBgTex(stage.m_BgName);
    }
    m_BtlUI->SetBlackSubFade(true, true);
}

bool SceneBattle::Load() {
    // What is new is drawn in the frame before, since both together take longer than one.
    if (m_State == STATE::IDLE) return m_State = STATE::SETUP, false;
    procSetUp();
    start();
    return true;
}

void SceneBattle::procSetUp() {
    SysBattle& battle = *Sys::Battle();
    BattleSetting& setting = battle.Setting();
    if (battle.m_IsSetUpBySaveData) {
        SetUpContinue(setting);
        Computer().SetUpContinue();
        battle.m_TutorialChecker->CheckSizeFlag();
    } else {
        SetUp(setting, false);
        Computer().SetUp();
        battle.m_TutorialChecker->SetFlag(Sys::DataStore()->m_UserGameData->m_TutorialData._extra_info_status);
        PrepareLesson();
    }
    // A tutorial opens with its terms, whether new or resumed. Other battles begin at
    // m_InitTurnState, which is BTL_START unless the scene's fields say otherwise.
    BeginTurns(setting.m_IsTutorial ? BTL_TURN_STATE::DISP_TUTORIAL_TERMS_WIN : m_InitTurnState);
}

void SceneBattle::start() {
    const SysBattle& battle = *Sys::Battle();
    const BattleSetting& setting = battle.Setting();
    Sys::App()->SetFps(NimbrelDef::GetSceneFrameRate(GAME_SCENE_TYPE::BATTLE));
    m_State = STATE::ON_BATTLE;
    if (SysSound::IsMusicOn()) {
        Sys::Sound()->StopBGM();
        Sys::Sound()->SetBGMVolume(BGM_CHANNEL::MAIN_CHANNEL, 1);
        Sys::Sound()->PlayBGM(setting.m_BattleBgm, true);
    }
    EventCounter::Get().AnalyticsLogEvent(
        EventCounter::AnalyticsCustomEvent_BattleStart,
        {{"content_type", fmt::format("{}_{}", Lower(EnumText(setting.m_QuestKind)), setting.m_QuestStageID)},
         {"item_id", AgentDef::GetName(setting.m_AgentID)},
         {"value", battle.m_IsSetUpBySaveData ? "RESUME" : "START"}});
}

void SceneBattle::Move() {
    // The battle stands still until start() has run, and again while the pause is open.
    if (m_State == STATE::ON_BATTLE && !m_BtlUI->isOpenPause) Sys::Battle()->Execute();
}

bool SceneBattle::Unload() {
    Sys::Battle()->m_IconManager->ClearList();
    // The performer can be missing, hence the test.
    if (const Ref<BattleShow>& performer = Sys::Battle()->m_Performer) performer->PlayPlDying(false);
    m_BtlUI->SetBlackSubFade(true, false);
    Sys::Sound()->UnloadResources();
    return true;
}

void SceneBattle::Final() { m_BtlUI->Host().SetActive(false); }

// Runs through m_ExitCallback, not through Unload. Tutorial and tower marks are taken off the
// shared setting here, so that they don't reach the next battle.
void SceneBattle::onExit() {
    SysBattle& battle = *Sys::Battle();
    Sys::App()->SetFps(NimbrelDef::GetSceneFrameRate(GAME_SCENE_TYPE::MAIN_GAME));
    battle.Setting().SetTutorial(false);
    battle.Setting().m_IsTower = false;
    battle.Reset();
    Sys::Effect()->DestroyAllEffects(false);
    Sys::Pause()->SetPause(false);
}

// Also when the game is restarted from the pause.
void SceneBattle::OnDestroy() { Clock::SetScale(1); }

// Acts when the pause begins, not when it ends: coming back leaves the dialog open and the clock
// at 0. Nothing happens before the battle runs or once a result stands.
void SceneBattle::OnPause(bool paused) {
    const bool is_decided = Sys::Battle()->Setting().m_QuestResult != QUEST_RESULT::NONE;
    if (!paused || m_State != STATE::ON_BATTLE || is_decided) return;
    Clock::SetScale(0);
    m_BtlUI->m_ComboChecker->Drop();
    m_BtlUI->PauseDialogOpen();
}

}  // namespace zel
