/*
 * Runs the home scene from its start to the jump into another scene. Init() starts refresh() when
 * online, Load() waits for m_IsRefreshed and then starts play(), which shows the menu and loops
 * over the player's wishes. follow() turns a wish into a window, a page or a jump, and returns to
 * the loop once that is closed. The ways out end in a wait that never finishes, so code after them
 * does not run. m_To carries where the player wanted to go on arrival, and m_News what the server
 * answered.
 */
#include "scenes/labo/labo.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/hub.h"
#include "data/actions/max_pack.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/params/interface.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/quest_data.h"
#include "data/player/server_files.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "engine/device/device.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "scenes/account/social.h"
#include "screens/home/banners.h"
#include "screens/home/calendars.h"
#include "screens/home/exchanges.h"
#include "screens/home/login_bonus.h"
#include "screens/home/mail.h"
#include "screens/home/menu.h"
#include "screens/windows/achievements.h"
#include "screens/windows/album.h"
#include "screens/windows/profile.h"
#include "screens/windows/settings.h"
#include "ui/common/ask.h"
#include "ui/common/deal.h"
#include "ui/common/films.h"
#include "ui/common/page.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(SceneLabo)

void SceneLabo::Init() {
    // Without arguments m_To keeps its value, and play() then decides by that.
    if (auto to = Sys::Scene()->TakeArguments<ToHome>()) m_To = std::move(*to);
    SysBattle& battle = *Sys::Battle();
    // Cleared here so that offerBattle() can tell from these flags what LoadBattleSaveData()
    // managed to set up.
    battle.m_IsSetUpBySaveData = battle.m_IsSetUpByStartOnlyData = false;
    Sys::CmnUI()->SetUseTouch(true);
    if (Sys::DataStore()->m_IsOnline)
        refresh();
    else
        m_IsRefreshed = true;
}
// Starts play() in the same call that returns true. A further call after that would start a second
// menu loop, so it must not be called again once it has succeeded.
bool SceneLabo::Load() {
    if (!m_IsRefreshed) return false;
    play();
    return true;
}
bool SceneLabo::Unload() {
    // The header belongs to the common UI, not to this scene, and would otherwise stay open after
    // it.
    hideHeader();
    return true;
}

// Never returns to its caller. Callers depend on this: they put no return after co_await leave(),
// and whatever follows it would run if the wait ever ended.
Routine SceneLabo::leave(std::string scene) {
    Sys::Scene()->ReqJumpAsync(scene, true);
    co_await Until([] { return false; });  // the windows stay until the next scene is there
}

// Brings the header up to date with the player's status and opens it again. play() calls it on
// every round, since the pages and windows hide parts of it.
void SceneLabo::showHeader(bool animate) {
    const UserStatusData& status = Sys::DataStore()->m_UserGameData->m_Status;
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    header->_CapitalUI->StartOpen();
    header->_CapitalUI->SetCapital(status.m_Gem, status.m_Gold, animate);
    header->_ApUI->StartOpen();
    header->_ApUI->SetHealTime(status.m_APHealEndTime, status.m_OverAP, status.GetMaxAp());
    header->ClearFlag();
    // The lower menu is opened only when it is not active, so a round that left it open does not
    // start its opening again.
    if (!header->IsActiveUnderMenu()) header->StartOpenUnder();
}
void SceneLabo::hideHeader() {
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    header->_CapitalUI->StartHide();
    header->_ApUI->StartHide();
    header->StartHideUnder();
}
void SceneLabo::playMusic() {
    // Fading in needs a tune that is loaded, and after a start none is.
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(Params::UICmn()->LaboBgm, true);
}

// ---- The menu -------------------------------------------------------------------------------------------------------

Routine SceneLabo::play() {
    // Runs on its own, as Load() does not wait for it. Lessons come before the menu is opened,
    // then deals are settled, then the arrival wish or an open battle is dealt with, and only then
    // does the endless loop begin.
    playMusic();
    if (!Sys::DataStore()->m_UserGameData->m_TutorialData.IsEnd()) {
        co_await HearNotices(*this);
        co_await learn();
    }
    tellLessonsEnd();
    const auto menu = Open<HomeMenu>();
    // m_Menu points at the window held by this routine, so that other methods can reach it. It is
    // set before anything below uses it.
    m_Menu = menu.operator->();
    m_Menu->ShowPeople(m_News);
    co_await SettleDeals(*this);
    showHeader(false);
    // Emptied as it is read, so the wish is followed once. MAX_NUM stands for no page; in that
    // case an open battle is offered unless may_battle_wait is set.
    const ToHome to = std::exchange(m_To, {});
    if (to.page != MAIN_MENU_KIND::MAX_NUM)
        co_await openPage(to.page, to.child);
    else if (!to.may_battle_wait)
        co_await offerBattle();
    TakeOverOldNotes();
    co_await TellLateGoods(*this);
    while (true) {
        showHeader(true);
        Sys::CmnUI()->CmnHeader()->SetAnimShopButton(IsMaxPackOpen(), IsMaxPackOpen());
        m_Menu->SetBattle(Sys::Battle()->HasOpenBattle());
        m_Menu->Refresh();
        // The menu is busy while errands run, and is refreshed again afterwards because they may
        // have changed what it shows.
        m_Menu->SetBusy(true);
        co_await runErrands();
        m_Menu->SetBusy(false);
        m_Menu->Refresh();
        // An empty result goes back to the top of the loop, which refreshes header and menu and
        // waits anew.
        if (const std::optional<HomeWish> wish = co_await menu) {
            // Checked after the wait, since the day can change while the menu stands open. The new
            // day is begun first and the wish is still followed.
            if (isNewDay()) co_await beginNewDay();
            co_await follow(*wish);
        }
    }
}

// Offers to resume an interrupted battle. Declining returns with the battle still open, so the
// menu goes on showing it and openPage() keeps agents and arms closed.
Routine SceneLabo::offerBattle() {
    SysBattle& battle = *Sys::Battle();
    if (!battle.HasOpenBattle()) co_return battle.DeleteBattleSaveData();  // left over, if it is there
    // A copy, because it is read again after the question has been answered. The dereference
    // relies on HasOpenBattle() having been true.
    const BattleOrder order = *CurrentPlayer().m_HistoryData.m_Deals->battle;
    if (order.is_skip) co_await leave("SceneQuest");  // it is ended there
    if (!co_await Confirm("バトル再開", "中断したバトルがあります。再開しますか？", "再開する", "あとで")) co_return;
    const Ptr<QuestStageData> stage = battle.ReadStageDataFromBattleSaveData();
    battle.LoadBattleSaveData();
    // A raid goes to the quest scene in any case. So does a stage whose saved state was not set
    // up: with stage_id 12 and m_IsSetUpBySaveData false the jump happens, with stage_id 0 the
    // checks below decide.
    if (order.raid || (!battle.m_IsSetUpBySaveData && order.stage_id > 0)) {  // others may have ended it meanwhile
        Sys::Scene()->Jump("SceneQuest", ToQuest{.takes_up_battle = true});
        co_await Until([] { return false; });
    }
    // Reached by battles that are no raid. Without a stage, or with neither flag set, there is
    // nothing to resume and the battle is dropped; start data alone is enough to go on.
    if (!stage || (!battle.m_IsSetUpBySaveData && !battle.m_IsSetUpByStartOnlyData)) {
        battle.DropOpenBattle();
        co_return void(Tell("中断データの読み込みに失敗しました"));
    }
    Sys::Sound()->StopBGMFadeOut(1.75f);
    co_await leave(BattleScene(stage->m_BattleMode));
}

// Opens a page by kind, with child naming what to show in it. PROMENADE and TOWER leave the scene
// and do not come back; the others return when the page is closed or refused.
Routine SceneLabo::openPage(MAIN_MENU_KIND kind, std::string child) {
    Sys::CmnUI()->CmnHeader()->StartHideUnder();
    if (kind == MAIN_MENU_KIND::PROMENADE) co_await leave("SceneQuest");
    if (kind == MAIN_MENU_KIND::TOWER) {
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::TOWER});
        co_await Until([] { return false; });
    }
    if (kind == MAIN_MENU_KIND::BANNER) {
        // For a banner, child is first taken as a campaign code. If no campaign has it, it goes to
        // ShowGoods instead.
        for (const auto& [key, campaign] : Sys::DataStore()->m_Campaign)
            if (campaign->code == child) co_return co_await openCampaign(campaign);
        co_return co_await ShowGoods(*this, child);
    }
    // Whoever is in the middle of a battle stays as it found them.
    if ((kind == MAIN_MENU_KIND::AGENT || kind == MAIN_MENU_KIND::ARMS) && Sys::Battle()->HasOpenBattle()) {
        const std::string why = kind == MAIN_MENU_KIND::AGENT ? "バトルが中断中の為、エージェントページに入れません"
                                                              : "バトルが中断中の為、武具ページに入れません";
        co_return void(co_await Tell(why));
    }
    if (kind == MAIN_MENU_KIND::AGENT || kind == MAIN_MENU_KIND::ARMS) co_await HearNotices(*this);
    // Not every kind need have a page. An empty one returns before the header is touched further.
    const zel::Page page = FindPage(kind);
    if (!page) co_return;
    Sys::CmnUI()->CmnHeader()->_ApUI->StartHide();  // the way back stands there
    co_await page(*this, child);
    // The page may have changed the tune, so home's own is asked for again.
    playMusic();
}

Routine SceneLabo::follow(HomeWish wish) {
    using enum HomeWish::Kind;
    Sys::CmnUI()->CmnHeader()->StartHideUnder();
    switch (wish.kind) {
        case Page:
            co_await openPage(wish.page, "");
            break;
        case Mail:
            co_await Open<MailWindow>();
            break;
        case News:
            co_await showNews();
            break;
        case Setting:
            co_await openSettings();
            break;
        case Story:
            co_await Open<AlbumWindow>();
            playMusic();
            break;
        case Ranking:
            co_await openPage(MAIN_MENU_KIND::MAX_NUM, "ranking");
            break;
        case Exchange: {
            const auto window = Open<ExchangesWindow>();
            // The same window is awaited again after each campaign, so the player returns to the
            // list. An empty result ends the loop.
            while (const std::optional<Ptr<EntityCampaign>> campaign = co_await window)
                co_await openCampaign(*campaign);
            break;
        }
        case Games: {
            const List<Ptr<EntityCampaign>> games = Sys::DataStore()->GetCampaignAll(CAMPAIGN_KIND::COLLABO);
            // A single game is opened directly, without a list to choose from. None, or two and
            // more, go through the window.
            if (games.Count() == 1) {
                co_await openCampaign(games[0]);
                break;
            }
            const auto window = Open<ExchangesWindow>(games);
            while (const std::optional<Ptr<EntityCampaign>> game = co_await window) co_await openCampaign(*game);
            break;
        }
        case Advert:
            co_await Open<AchievementsWindow>(ACV_TYPE::FREE);
            break;
        case Beginner:
            co_await Open<AchievementsWindow>(ACV_TYPE::BEGINNER);
            break;
        case Profile:
            co_await Open<ProfileWindow>();
            break;
        case Film:
            co_await playFilm();
            break;
        case Campaign:
            co_await openCampaign(wish.campaign);
            break;
        case Event:
            co_await openEvent(wish.event);
            break;
        case Title:
            // Set before leave(), as nothing after it would run.
            Sys::DataStore()->m_IsReqBackTitleFromLabo = true;
            Sys::Sound()->StopBGMFadeOut(1.75f);
            co_await leave("SceneTitle");
            break;
    }
}

Routine SceneLabo::openSettings() {
    const auto window = Open<SettingsWindow>();
    while (const std::optional<SettingsWish> wish = co_await window) {
        switch (*wish) {
            case SettingsWish::Migration: {
                const Ref<SocialLoginManager> links =
                    Instantiate(FindTemplate("Prefab/UI/SocialLoginManager"), &window->Host())
                        ->Get<SocialLoginManager>();
                links->Open();
                // Tests the reference before using it, because the object hangs under the settings
                // window and may be gone already. The same holds for the Destroy() below.
                const auto closed = [links] { return !links || !links->IsActive(); };
                co_await Until(closed);
                if (links) links->Host().Destroy();
                break;
            }
            case SettingsWish::LoginBonus:
                co_await showLoginCalendar();
                break;
            case SettingsWish::Title:
                Sys::Sound()->StopBGMFadeOut(1.75f);
                co_await leave("SceneRestart");
                break;
        }
    }
}

// The usual sheet, or that of a campaign that runs. Where there are several, nobody stands beside them.
Routine SceneLabo::showLoginCalendar() {
    if (LoginCampaignsNow().empty()) co_return co_await showUsualCalendar(true);
    const auto window = Open<CalendarsWindow>();
    // Shows the first sheet without waiting for a choice, which is why the loop tests at its end:
    // show, wait for the next number, show that, until the window gives none. An empty number
    // means the usual sheet.
    std::optional<std::string> number = window->First();  // comes at once
    do {
        if (number->empty())
            co_await showUsualCalendar(false);
        else
            co_await showLoginCampaign(*number, false);
    } while ((number = co_await window));
}
Routine SceneLabo::showUsualCalendar(bool has_host) {
    const auto answer = co_await Hear(*this, JsonReqLoginList(), &JsonResLoginList::listLogin);
    // Without an answer no window opens, and the caller carries on.
    if (!answer) co_return;
    const LoginSheet sheet{
        .rewards = answer->login_incentives, .day = answer->login_step, .sheet = answer->sheet, .has_host = has_host};
    co_await Open<LoginBonusWindow>(sheet);
}

Routine SceneLabo::playFilm() {
    const Ptr<EntityCampaign> film = Sys::DataStore()->GetCampaignFirst(CAMPAIGN_KIND::ANNOUNCE, "labo_pv");
    if (!film) co_return;
    if (!co_await Confirm("動画再生", "♪この動画では音声が流れます。\nスピーカーなどの音量にご注意ください。", "確認",
                          "やめる"))
        co_return;
    // Noted and saved after the player agrees but before the film starts, so it counts as seen
    // whether it plays here or in the browser. Declining leaves the old time.
    Sys::DataStore()->m_UserGameData->m_HistoryData.m_LastCheckPv = Sys::App()->GetExternalDateTime();
    Sys::DataStore()->SaveUserGameData(false);
    // A web address is opened outside the game; any other name goes through FilmOf to get a source
    // that can be played here.
    if (film->movie_file.find("http") != std::string::npos) co_return void(Device::OpenPage(film->movie_file));
    const std::string source = FilmOf(*film, film->movie_file);
    co_await PlayFilm(*this, source);
}

}  // namespace zel
