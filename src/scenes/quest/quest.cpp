/*
 * Runs the quest scene as one chain of coroutines. Init takes the arguments, Load holds the scene
 * back until the refresh after a battle is through, and play then tells the stories, settles an
 * interrupted battle and loops over the story page. Each pass of story works out from m_To where
 * to begin, opens what that calls for, and then serves the page's wishes until one of them ends
 * the pass. It empties m_To on the way, so the next pass starts plain. The jumps to another scene
 * are followed by a wait without end, so nothing runs on behind them.
 */
#include "scenes/quest/quest.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/hub.h"
#include "battle/model/save.h"
#include "battle/records/battle_setting.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/quest_data.h"
#include "data/player/to_home.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/home.h"
#include "screens/quest/resume.h"
#include "screens/quest/shadows.h"
#include "screens/quest/story_page.h"
#include "screens/windows/endless_tower.h"
#include "ui/common/ask.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(SceneQuest)

bool SceneQuest::isHard() const { return CurrentSettings().m_QuestStoryModeLast == QUEST_MODE::HARD_STORY; }

// ---- In and out -----------------------------------------------------------------------------------------------------

void SceneQuest::Init() {
    // Without arguments m_To keeps its defaults, and the scene opens on the plain story page.
    if (auto to = Sys::Scene()->TakeArguments<ToQuest>()) m_To = std::move(*to);
    m_StaysHard = m_To.is_from_battle && CurrentSettings().m_QuestLastStageExMode;
    Sys::DataStore()->UpdateQuestUnlock();
    Sys::CmnUI()->SetUseTouch(true);
    if (m_To.is_from_battle && Sys::DataStore()->m_IsOnline) {
        // Lowered before refresh starts: the other way round, a refresh that finished at once
        // would have its mark wiped out, and Load would wait for good.
        m_IsRefreshed = false;
        refresh();
    }
}

Routine SceneQuest::refresh() {
    const auto asked = std::make_shared<Asked>();
    asked->quiet = true;
    asked->sound = Reads<JsonResChunkQuestBack>;
    co_await Ask(
        *this, [] { return Sys::Net()->CreateGameRequest(JsonReqQuestBack()); }, asked);
    const auto news = Sys::Net()->ParseJSON<JsonResChunkQuestBack>();
    SysDataStore& store = *Sys::DataStore();
    // Each part of the news may be absent. What is absent leaves the store as it was.
    if (news->getEventQuest) {
        store.SetEventQuest(news->getEventQuest->events);
        store.SetEventWeeklyTower(news->getEventQuest->weekly_tower);
    }
    if (news->getCampaign) store.SetCampaign(news->getCampaign->campaigns);
    if (const auto& server = news->getManageInfo) {
        store.m_NextVersionInfo = server->next_version;
        store.m_NextMainteInfo = server->next_mainte;
        // Leaving here skips the mark at the end, so Load keeps returning false and play never
        // starts on outdated data.
        if (server->res_version != store.m_ResourceVersion || server->restart_check_key != store.m_RestartCheckKey)
            co_return Sys::Net()->OpenOldResourceVersionDialog();  // which leads out of here
    }
    m_IsRefreshed = true;
}

bool SceneQuest::Load() {
    if (!m_IsRefreshed) return false;
    // Started but not awaited: Load returns at once while play goes on by itself.
    play();
    return true;
}

Routine SceneQuest::leave(std::string scene) {
    Sys::Scene()->ReqJumpAsync(scene, true);
    co_await Until([] { return false; });  // the windows stay until the next scene is there
}
bool SceneQuest::Unload() {
    Sys::CmnUI()->CmnHeader()->_CapitalUI->StartHide();
    Sys::CmnUI()->CmnHeader()->_ApUI->StartHide();
    return true;
}

// May not come back: a change of day ends in an endless wait. Callers therefore do it before they
// open anything that needs the server.
Routine SceneQuest::checkServer() {
    if (Sys::DataStore()->CheckLoginTime()) {
        Sys::Net()->OpenChangeDateDialog();  // the game begins anew
        co_await Until([] { return false; });
    }
    // Shared with the callback, which may be called while this routine is suspended; both lambdas
    // hold their own reference to the flag.
    const auto told = std::make_shared<bool>(false);
    const auto done = [told] { return *told; };
    // Only a true result means that the callback is to be waited for. On false the routine ends at
    // once.
    if (Sys::DataStore()->CheckServerManage([told] { *told = true; })) co_await Until(done);
}

void SceneQuest::showHeader(bool animate) {
    const UserStatusData& status = Sys::DataStore()->m_UserGameData->m_Status;
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    header->StartHideUnder();
    header->_CapitalUI->StartOpen();
    header->_CapitalUI->SetCapital(status.m_Gem, status.m_Gold, animate);
    header->_ApUI->StartOpen();
    header->_ApUI->SetHealTime(status.m_APHealEndTime, status.m_OverAP, status.GetMaxAp());
    // The BP part only gets its numbers here; unlike the other two it isn't opened.
    header->_BpUI->SetHealTime(status.m_BPHealEndTime, status.m_OverBP, status.GetMaxBp());
}
void SceneQuest::playMusic() {
    // Depends on the mode at the time of the call, so it is called again after the mode changes
    // and after pages that may have played something else.
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(isHard() ? BGM_NAME::BGM_013 : BGM_NAME::BGM_012, true);
}

// ---- The pages ------------------------------------------------------------------------------------------------------

Routine SceneQuest::play() {
    // One after another, and before the music, since each story fades it out.
    for (const int novel : m_To.stories) co_await playStory(novel);
    playMusic();
    // Comes back only when no battle is open any more, so the story page never opens over an
    // unsettled one.
    co_await resume();
    // Only the two story modes are remembered. Other pages, such as the towers, leave the last
    // mode alone.
    if (m_To.page == QUEST_MODE::HARD_STORY || m_To.page == QUEST_MODE::STORY)
        CurrentSettings().m_QuestStoryModeLast = m_To.page;
    while (true) co_await story();
}

Routine SceneQuest::shadows() {
    showHeader(false);
    // Results come first, so the player knows what has ended before choosing the next boss.
    co_await tellRaids();
    while (true) {
        // Opened anew after each preparation; closing it without a stage ends the round.
        const std::optional<int> stage = co_await Open<ShadowsWindow>();
        if (!stage) co_return;
        const StageChoice choice{*stage};
        co_await prepare(choice);
    }
}

Routine SceneQuest::tower() {
    // The stage is fixed: the first one of area 1. The area has to exist and have at least one
    // stage.
    const StageChoice choice{QuestDef::GetAreaData(QUEST_KIND::TOWER, 1)->GetStageIds().front()};
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(BGM_NAME::BGM_097, true);
    // The check also marks the visit, so the data are saved before the help opens and it isn't due
    // again next time.
    if (CurrentPlayer().m_TutorialData.CheckAndSetFirstInfo(FIRST_INFO::FIRST_INFINITY_TOWER)) {
        const List<std::string> pages{"infinite_tower"};
        Sys::DataStore()->SaveUserGameData(false);
        co_await ShowHelp(*this, pages);
    }
    showHeader(false);
    while (co_await Open<EndlessTowerWindow>(ApCost(choice))) co_await prepare(choice);
}

Routine SceneQuest::story() {
    // Opened before anything is decided, as the news and the lessons below work on this page even
    // when the towers come first.
    const auto page = Open<StoryPage>(isHard());
    const bool wants_stage = m_To.page == QUEST_MODE::SELECT_STAGE || m_To.page == QUEST_MODE::SELECT_AGENT;
    const int last = CurrentSettings().m_QuestLastStageId;
    // A battle leads back to the map on which its stage lies.
    const bool wants_last = m_To.is_from_battle && m_To.page == QUEST_MODE::MAX_NUM;
    // A stage asked for, or that of a raid, goes first; then the last one after a battle; else 0,
    // which lies nowhere. Back from a battle on stage 1203 with page MAX_NUM, this is
    // placeOf(1203).
    MapPlace place = placeOf(wants_stage || !m_To.raid.empty() ? m_To.stage_id : wants_last ? last : 0);
    place.sets_out = m_To.page == QUEST_MODE::SELECT_AGENT;
    // The event stays, so the towers still open, but with no area chosen.
    if (wants_last && !QuestDef::ValidStage(last, m_To.is_ex, m_To.is_ex2, true)) place.area_id = 0;  // not any more
    if (m_To.page == QUEST_MODE::TOWER) place.event_id = m_To.event_id;
    // With event_id 0 the towers are passed over, and the block further down leads to the rescues
    // or matches.
    if (m_To.page == QUEST_MODE::BIG_BOSS_RESCUE || m_To.match) place = {};  // back to the others
    if (m_To.is_agent_rapture && m_To.page == QUEST_MODE::BIG_BOSS) {        // it is gone, beaten or not
        co_await leaveUnknown();
        place = {};
        // Opens the towers although the place is empty, and keeps the shadows from being opened
        // below.
        m_To.page = QUEST_MODE::TOWER;
    }
    page->ShowStage(wants_stage ? m_To.stage_id : QuestDef::ValidStage(last, false, false, false) ? last : 0);
    const bool to_towers = m_To.page == QUEST_MODE::TOWER || place.event_id > 0;
    page->Host().SetActive(!to_towers);  // it would flash up before them
    co_await checkServer();
    if (to_towers) {
        co_await NextFrame();  // a page at a time: each takes most of a frame
        co_await towers(place);
        page->Host().SetActive(true);
        page->Refresh();
    }
    // The plain pointer holds for the whole call, since the page lives until this pass ends.
    co_await tellNews(page.operator->());
    co_await meet();
    showHeader(false);
    if (!Sys::DataStore()->m_UserGameData->m_TutorialData.IsEnd()) co_await learn(*page.operator->());
    // Emptied only now, as the steps above may still read it. From here on the local copy counts,
    // and the next pass finds no old wishes.
    const ToQuest from = std::exchange(m_To, {});
    const QUEST_MODE to = from.page;
    // A place in an event has been served by the towers already, including a party to put together
    // at once (sets_out).
    if (place.event_id == 0) {
        if (!from.raid.empty()) co_await standby(from.raid);
        if (to == QUEST_MODE::BIG_BOSS_RESCUE) co_await FindPage(MAIN_MENU_KIND::RESCUE)(*this, "");
        if (to == QUEST_MODE::BIG_BOSS) co_await shadows();
        if (from.match) {
            co_await tellMatch(*from.match);
            co_await matches();
            playMusic();
            page->Refresh();
        }
        if (to == QUEST_MODE::SELECT_AGENT) {
            page->ShowStage(from.stage_id);  // the news may have led to another one
            // Read back from the map, so the party is put together for the stage that is shown as
            // selected.
            const StageChoice choice{page->Map().Selected()->stage_id};
            co_await prepare(choice);
        }
    }
    // Each await gives the next wish of the same page; an empty one means it was closed, and the
    // scene is left. What a wish leads to may change what the page shows, hence the refresh after
    // each.
    while (const std::optional<StoryWish> wish = co_await page) {
        if (wish->kind == StoryWish::Prepare) {
            const StageChoice choice{wish->stage_id};
            co_await prepare(choice);
            page->Refresh();
        } else if (wish->kind == StoryWish::Shadows) {
            co_await shadows();
            page->Refresh();
        } else if (wish->kind == StoryWish::Matches) {
            co_await matches();
            playMusic();
            page->Refresh();
        } else if (wish->kind == StoryWish::Tower) {
            co_await checkServer();
            co_await towers({});
            page->Refresh();
        } else if (wish->kind == StoryWish::Menu) {
            co_await FindPage(wish->menu)(*this, "");
            playMusic();
            page->Refresh();
        } else {
            // What remains is the switch between the two modes. It is stored before the return,
            // because play calls story again and the new page asks isHard.
            CurrentSettings().m_QuestStoryModeLast = isHard() ? QUEST_MODE::STORY : QUEST_MODE::HARD_STORY;
            SaveCurrentSettings();
            playMusic();
            co_return;  // it opens anew
        }
    }
    co_await leave("SceneLabo");
}

Routine SceneQuest::playStory(int novel_id) {
    // The music isn't started again here; play does that after the last story.
    Sys::Sound()->StopBGMFadeOut(0.4f);
    Sys::CmnUI()->NovelPlay(novel_id, "quest");
    co_await Until([] { return Sys::CmnUI()->IsNovelEnd; });
}

// ---- A battle that was interrupted ----------------------------------------------------------------------------------

Routine SceneQuest::resume() {
    SysBattle& battle = *Sys::Battle();
    if (!battle.HasOpenBattle()) battle.DeleteBattleSaveData();  // it was left over
    while (battle.HasOpenBattle()) {
        // A copy, because agents, stage and raid are filled in below while the stored order stays
        // as it is.
        BattleOrder order = *CurrentPlayer().m_HistoryData.m_Deals->battle;
        const Ptr<QuestStageData> stage = battle.ReadStageDataFromBattleSaveData();
        if (!stage) {
            // Retrying reads the data again in the next round; giving up drops the battle, which
            // ends the loop.
            if (!co_await Confirm("", "中断データの読み込みに失敗しました", "リトライ", "あきらめる"))
                battle.DropOpenBattle();
            continue;
        }
        // A battle settled by ticket has no scene to return to: it is finished here, with the
        // party rebuilt from the stored stage.
        if (order.is_skip) {
            const SetOut out{
                .choice = {order.stage_id, order.is_ex, order.is_ex2}, .party = StoredParty(*stage), .is_skip = true};
            const bool wants_more = co_await skip(out, order);
            showHeader(true);
            if (wants_more) co_await depart(out, true);
            playMusic();
            continue;
        }
        std::optional<ResumeAnswer> answer = ResumeAnswer::GoOn;
        // Whoever has already agreed to go on isn't asked, but only once: the exchange clears the
        // mark, so a later round opens the window. A window closed without an answer counts as
        // Home.
        if (!std::exchange(m_To.takes_up_battle, false)) answer = co_await Open<ResumeWindow>(*stage);
        if (!answer || *answer == ResumeAnswer::Home) {
            Sys::Scene()->Jump("SceneLabo", ToHome{.may_battle_wait = true});
            co_await Until([] { return false; });
        }
        if (*answer == ResumeAnswer::Discard) {
            Sys::Sound()->PlaySE(SE_NAME::LAB_009_INFORMATION);
            if (co_await Confirm("確認", "中断したバトルをあきらめますか？\n使ったAPは戻りません", "あきらめる",
                                 "もどる"))
                battle.DropOpenBattle();
            continue;
        }
        battle.LoadBattleSaveData();
        // An order that names its stage is enough to begin anew. Without one, the loaded data must
        // supply the rest, and if neither kind was set up there is nothing to start from.
        if (order.stage_id < 1 && !battle.m_IsSetUpBySaveData && !battle.m_IsSetUpByStartOnlyData) {
            co_await Tell("中断データの読み込みに失敗しました");
            battle.DropOpenBattle();
            continue;
        }
        std::string raid_id = order.raid ? order.raid->battle_id : "";
        // An order with stage_id 0 takes its party and raid from the setting and its stage from
        // the stored data: with stage 1203 there, it goes on as an order for 1203.
        if (order.stage_id < 1) {
            const BattleSetting& setting =
                battle.m_IsSetUpBySaveData ? *battle.m_LoadedBtlSaveData->_setting : battle.Setting();
            order.agents = setting.m_AgentIDs;
            order.stage_id = stage->m_StageId;
            order.is_ex = stage->m_IsExMode;
            order.is_ex2 = stage->m_IsEx2Mode;
            raid_id = setting.m_BigBossBattleId;
        }
        if (!raid_id.empty()) order.raid = co_await raid(raid_id);  // as the others have left the boss
        // A battle without a raid goes on, as does one whose raid is still open. Otherwise the
        // raid is over, and the battle is dropped below.
        if (raid_id.empty() || order.raid) {
            Sys::Sound()->StopBGMFadeOut(1.75f);
            const std::string scene = BattleScene(stage->m_BattleMode);
            // Doesn't return, so the jump below is reached only without loaded save data. That one
            // needs the order; this one goes by what was loaded.
            if (battle.m_IsSetUpBySaveData) co_await leave(scene);
            Sys::Scene()->Jump(scene, order);  // before the first turn it begins anew, with all who set out
            co_await Until([] { return false; });
        }
        battle.DropOpenBattle();
    }
}

}  // namespace zel
