#include "scenes/quest/quest.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/bgm_name.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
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
#include "ui/common/page.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(SceneQuest)

bool SceneQuest::isHard() const { return CurrentSettings().m_QuestStoryModeLast == QUEST_MODE::HARD_STORY; }

// ---- In and out -----------------------------------------------------------------------------------------------------

void SceneQuest::Init() {
    if (auto to = Sys::Scene()->TakeArguments<ToQuest>()) m_To = std::move(*to);
    Sys::DataStore()->UpdateQuestUnlock();
    Sys::CmnUI()->SetUseTouch(true);
    if (m_To.is_from_battle && Sys::DataStore()->m_IsOnline) {
        m_IsRefreshed = false;
        refresh();
    }
}

Routine SceneQuest::refresh() {
    const auto asked = std::make_shared<Asked>();
    asked->quiet = true;
    co_await Ask(
        *this, [] { return Sys::Net()->CreateGameRequest(JsonReqQuestBack()); }, asked);
    const auto news = Sys::Net()->ParseJSON<JsonResChunkQuestBack>();
    if (!news) co_return;
    SysDataStore& store = *Sys::DataStore();
    if (news->getEventQuest) {
        store.SetEventQuest(news->getEventQuest->events);
        store.SetEventWeeklyTower(news->getEventQuest->weekly_tower);
    }
    if (news->getCampaign) store.SetCampaign(news->getCampaign->campaigns);
    if (const auto& server = news->getManageInfo) {
        store.m_NextVersionInfo = server->next_version;
        store.m_NextMainteInfo = server->next_mainte;
        if (server->res_version != store.m_ResourceVersion || server->restart_check_key != store.m_RestartCheckKey)
            co_return Sys::Net()->OpenOldResourceVersionDialog();  // which leads out of here
    }
    m_IsRefreshed = true;
}

bool SceneQuest::Load() {
    if (!m_IsRefreshed) return false;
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

Routine SceneQuest::checkServer() {
    if (Sys::DataStore()->CheckLoginTime()) {
        Sys::Net()->OpenChangeDateDialog();  // the game begins anew
        co_await Until([] { return false; });
    }
    const auto told = std::make_shared<bool>(false);
    const auto done = [told] { return *told; };
    if (Sys::DataStore()->CheckServerManage([told] { *told = true; })) co_await Until(done);
}

void SceneQuest::showHeader(bool animate) {
    const UserStatusData& status = Sys::DataStore()->m_UserGameData->m_Status;
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    header->HideUnder();
    header->_CapitalUI->StartOpen();
    header->_CapitalUI->SetCapital(status.m_Gem, status.m_Gold, animate);
    header->_ApUI->StartOpen();
    header->_ApUI->SetHealTime(status.m_APHealEndTime, status.m_OverAP, status.GetMaxAp());
}
void SceneQuest::playMusic() {
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(isHard() ? BGM_NAME::BGM_013 : BGM_NAME::BGM_012, true);
}

// ---- The pages ------------------------------------------------------------------------------------------------------

Routine SceneQuest::play() {
    for (const int novel : m_To.stories) co_await playStory(novel);
    playMusic();
    co_await resume();
    if (m_To.page == QUEST_MODE::HARD_STORY || m_To.page == QUEST_MODE::STORY)
        CurrentSettings().m_QuestStoryModeLast = m_To.page;
    if (m_To.page == QUEST_MODE::TOWER)
        if (const zel::Page tower = FindPage(MAIN_MENU_KIND::TOWER)) {
            const std::string event = m_To.event_id > 0 ? std::to_string(m_To.event_id) : "";
            co_await tower(*this, event);
        }
    while (true) co_await story();
}

Routine SceneQuest::shadows() {
    showHeader(false);
    co_await tellRaids();
    while (true) {
        const std::optional<int> stage = co_await Open<ShadowsWindow>();
        if (!stage) co_return;
        const StageChoice choice{*stage};
        co_await prepare(choice);
    }
}

Routine SceneQuest::tower() {
    const StageChoice choice{QuestDef::GetAreaData(QUEST_KIND::TOWER, 1)->GetStageIds().front()};
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(BGM_NAME::BGM_097, true);
    if (CurrentPlayer().m_TutorialData.CheckAndSetFirstInfo(FIRST_INFO::FIRST_INFINITY_TOWER)) {
        const List<std::string> pages{"infinite_tower"};
        co_await showPages(pages);
    }
    showHeader(false);
    while (co_await Open<EndlessTowerWindow>(ApCost(choice))) co_await prepare(choice);
    playMusic();
}

Routine SceneQuest::story() {
    const auto page = Open<StoryPage>(isHard());
    const bool wants_stage = m_To.page == QUEST_MODE::SELECT_STAGE || m_To.page == QUEST_MODE::SELECT_AGENT;
    const int last = CurrentSettings().m_QuestLastStageId;
    page->ShowStage(wants_stage ? m_To.stage_id : QuestDef::ValidStage(last, false, false, false) ? last : 0);
    co_await checkServer();
    co_await tellNews(*page.operator->());
    showHeader(false);
    if (!Sys::DataStore()->m_UserGameData->m_TutorialData.IsEnd()) co_await learn(*page.operator->());
    const ToQuest from = std::exchange(m_To, {});
    const QUEST_MODE to = from.page;
    if (!from.raid.empty()) co_await tellRaid(from.raid);
    if (to == QUEST_MODE::BIG_BOSS || to == QUEST_MODE::BIG_BOSS_RESCUE) co_await shadows();
    if (to == QUEST_MODE::TOWER && from.event_id == 0) co_await tower();
    if (to == QUEST_MODE::SELECT_AGENT) {
        const StageChoice choice{page->Map().Selected()->stage_id};
        co_await prepare(choice);
    }
    while (const std::optional<StoryWish> wish = co_await page) {
        if (wish->kind == StoryWish::Prepare) {
            const StageChoice choice{wish->stage_id};
            co_await prepare(choice);
            page->Refresh();
        } else if (wish->kind == StoryWish::Shadows) {
            co_await shadows();
            page->Refresh();
        } else if (wish->kind == StoryWish::Tower) {
            co_await tower();
            page->Refresh();
        } else if (wish->kind == StoryWish::Menu) {
            co_await FindPage(wish->menu)(*this, "");
            playMusic();
            page->Refresh();
        } else {
            CurrentSettings().m_QuestStoryModeLast = isHard() ? QUEST_MODE::STORY : QUEST_MODE::HARD_STORY;
            SaveCurrentSettings();
            playMusic();
            co_return;  // it opens anew
        }
    }
    co_await leave("SceneLabo");
}

Routine SceneQuest::playStory(int novel_id) {
    Sys::Sound()->StopBGMFadeOut(0.4f);
    Sys::CmnUI()->NovelPlay(novel_id, "quest");
    co_await Until([] { return Sys::CmnUI()->IsNovelEnd; });
}

// ---- A battle that was interrupted ----------------------------------------------------------------------------------

Routine SceneQuest::resume() {
    SysBattle& battle = *Sys::Battle();
    while (battle.IsExistBattleSaveData()) {
        const Ptr<QuestStageData> stage = battle.ReadStageDataFromBattleSaveData();
        if (!stage) {
            if (!co_await Confirm("", "中断データの読み込みに失敗しました", "リトライ", "あきらめる"))
                battle.DeleteBattleSaveData();
            continue;
        }
        const std::optional<ResumeAnswer> answer = co_await Open<ResumeWindow>(*stage);
        if (!answer || *answer == ResumeAnswer::Home) co_await leave("SceneLabo");
        if (*answer == ResumeAnswer::Discard) {
            if (co_await Confirm("確認", "中断したバトルをあきらめますか？\n使ったAPは戻りません", "あきらめる",
                                 "もどる"))
                battle.DeleteBattleSaveData();
            continue;
        }
        battle.LoadBattleSaveData();
        if (!battle.m_IsSetUpBySaveData && !battle.m_IsSetUpByStartOnlyData) {
            co_await Tell("中断データの読み込みに失敗しました");
            battle.DeleteBattleSaveData();
            continue;
        }
        Sys::Sound()->StopBGMFadeOut(1.75f);
        const std::string scene = QuestDef::IsTagBattle(stage->m_BattleMode) ? "SceneBattleTag" : "SceneBattle";
        const BattleSetting& setting = battle.Setting();
        if (battle.m_IsSetUpBySaveData || setting.m_BigBossBattleId.empty()) co_await leave(scene);
        // Before the first turn nothing is kept of how the others had left the boss.
        BattleOrder order{setting.m_AgentIDs, stage->m_StageId};
        order.raid = co_await raid(setting.m_BigBossBattleId);
        if (order.raid) {
            Sys::Scene()->Jump(scene, order);
            co_await Until([] { return false; });
        }
        battle.DeleteBattleSaveData();
    }
}

}  // namespace zel
