/*
 * Shows the orders a player can fulfil and hands out their rewards, in AchievementsWindow with its
 * tabs and in MissionWindow for one campaign. Both fill their rows through AcvLists::show, which
 * keeps the type, mission and lines that a later press refers to. AcvLists::take carries out the
 * reward on the player's data first, then reports it to the server, saves, and shows what was won.
 * One tab holds films instead of orders; its state is m_Reward in the data store, replaced after
 * each film by the server's answer.
 */
#include "screens/windows/achievements.h"

#include "app/frame/app.h"
#include "app/outside/social.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/se_name.h"
#include "data/defs/settings.h"
#include "data/player/achievement_steps.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"
#include "net/connection/sys_net.h"
#include "net/messages/purchases.h"
#include "net/messages/rewards.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/sent.h"
#include "screens/arms/room.h"
#include "screens/windows/pages.h"
#include "ui/common/accessory_up.h"
#include "ui/common/ask.h"
#include "ui/common/films.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/save.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(AcvRow, Label_What, Label_Count, Label_Left, Bar, Reward, Button_Take, Mark_Taken, Shine)
FIELDS(AcvLists, List_Orders, Label_Done, Button_All, OnClickTake, OnClickAll)
FIELDS(AchievementsWindow, Tab_Type, Root_Orders, Root_Advert, Label_Title, Label_About, Label_Chest, Label_Advert,
       Sprite_Chest, Badges, Button_Play, Button_Offers, Button_Beginner, Guide, OnChangeType, OnClickPlay,
       OnClickPlatform, OnClickOffers, OnClickBeginner)
FIELDS(MissionWindow, Label_Title, Label_Term, Face, Button_About, OnClickAbout)
PREVIEW(AchievementsWindow, ACV_TYPE::IN_GAME)

static Routine ShowOrders(Component&, std::string child) {
    // Any child but "campaign" opens the daily orders.
    co_await Open<AchievementsWindow>(child == "campaign" ? ACV_TYPE::CAMPAIGN : ACV_TYPE::DAILY);
}
PAGE(MISSION, ShowOrders)

namespace {

// A tab's number is its place here: OnOpen looks it up, OnChangeType and refresh() index with it.
// The order must therefore match Tab_Type and Badges. BEGINNER is missing on purpose, since its
// window shows no tabs.
constexpr ACV_TYPE kTabs[] = {ACV_TYPE::IN_GAME, ACV_TYPE::DAILY,    ACV_TYPE::WEEKLY,
                              ACV_TYPE::EVENT,   ACV_TYPE::CAMPAIGN, ACV_TYPE::FREE};

}  // namespace

// ---- Lines and their rewards ----------------------------------------------------------------------------------------

void AcvRow::Show(const AcvLine& line) {
    const AcvTermsReward& terms = line.Reward();
    // Capped at the target, so 12 of 10 reads as 10 / 10 and the bar never goes beyond full.
    const int value = std::min(line.value, terms._terms_val);
    Label_What->text = terms.GetDesc();
    Label_Count->text = line.is_taken ? "達成！"
                                      : fmt::format("{} / {}", UniUtil::Get3ketaFormatStr(value),
                                                    UniUtil::Get3ketaFormatStr(terms._terms_val));
    Label_Left->text = line.is_taken ? "" : AcvTimeLeft(line.left);
    // A target of 0 counts as reached and would otherwise be divided by.
    Bar->value = terms._terms_val > 0 ? static_cast<float>(value) / static_cast<float>(terms._terms_val) : 1;
    ShowReward(*Reward, terms.GetIncentive());
    Button_Take->Host().SetActive(!line.is_taken);
    Button_Take->SetDisable(!line.is_ready);
    Mark_Taken->SetActive(line.is_taken);
    // Goes by the bar, so it shines once the capped value has reached the target and stops when
    // the reward is taken.
    Shine->SetActive(!line.is_taken && Bar->value >= 1);
}

void AcvLists::show(ACV_TYPE type, const std::string& mission, bool fromTop) {
    m_Type = type;
    m_Mission = mission;
    // Comes before the list is drawn, as each row reads m_Lines by its number.
    m_Lines = ListAchievements(*Sys::DataStore()->m_UserGameData, type, mission);
    Label_Done->text = fmt::format("達成数 {}", CountTaken(CurrentPlayer(), type, mission));
    Button_All->SetDisable(std::ranges::none_of(m_Lines, &AcvLine::is_ready));
    // Refresh gets only the count and relies on the row function from an earlier Show, so the
    // first call for a list needs fromTop.
    if (!fromTop) return List_Orders->Refresh(m_Lines.Count());
    List_Orders->Show(m_Lines.Count(),
                      [this](SceneObject& row, int i) { row.GetBelow<AcvRow>(true)->Show(m_Lines[i]); });
}

Routine AcvLists::OnClickTake(int row) {
    // A copy of the line, so it stays as it was when show() replaces m_Lines.
    const List<AcvLine> one{m_Lines[row]};
    co_await take(one, true);
}
Routine AcvLists::OnClickAll() { co_await take(m_Lines, false); }

// The lines come by value because OnClickAll passes m_Lines itself, which show() replaces before
// this routine is done.
Routine AcvLists::take(List<AcvLine> lines, bool only_next) {
    // One reward at a time. Nothing is awaited between this check and setting the flag on the way
    // to success, so a second press can't slip in; the refusals leave before the flag is set and
    // need no reset.
    if (m_IsBusy) co_return;
    const std::string from = !m_Mission.empty() ? "ミッション達成で獲得"
                             : CurrentPlayer().m_TutorialData._status == TUTORIAL_STATUS::FIRST_ACHIEVEMENT
                                 ? "任務達成"
                                 : "依頼達成で獲得";
    // The player's data changes here, before the server hears of it. A refusal for lack of room
    // offers to make some; any other is told in its own words.
    const auto taken = Perform(TakeAchievements{lines, only_next, from});
    if (!taken && taken.refused.Why() == kNoRoom) co_return void(co_await MakeRoom(*this));
    if (!taken) co_return void(co_await Tell(taken.refused.Why()));
    m_IsBusy = true;
    Sys::Sound()->PlaySE(SE_NAME::ACV_GET);
    // Draws the lines as they now are, without going back to the top, so that the taken ones can't
    // be pressed again behind the windows to come.
    show(m_Type, m_Mission, false);
    refresh();
    if (Sys::DataStore()->m_IsOnline) {
        const auto asked = std::make_shared<Asked>();
        const List<Ptr<EntityAcvData>> steps = taken->steps;
        asked->sound = [] {
            // The request below is one of two kinds, so the answer is tried as both, and an OK in
            // either will do.
            const auto one = Sys::Net()->ParseJSON<JsonResGetAcvFin>();
            const auto all = Sys::Net()->ParseJSON<JsonResGetAcvLumpFin>();
            return (one && one->GetAcvFin == "OK") || (all && all->GetAcvLumpFin == "OK");
        };
        // Holds its own copies of the steps and the flag, so it can be called whenever Ask wants
        // the request. With only_next there must be a step to send, as the first is read directly.
        const auto report = [steps, only_next] {
            return only_next ? Sys::Net()->CreateGameRequest(JsonReqGetAcvFin(*steps[0]))
                             : Sys::Net()->CreateGameRequest(JsonReqGetAcvLumpFin(steps));
        };
        co_await Ask(*this, report, asked);
    }
    // Saved before the first reward window opens, so the result is kept even if the player quits
    // while looking at it.
    co_await SaveAndWait(*this);
    ShowPurse();
    const Rewards rewards{taken->rewards,
                          m_Mission.empty() ? "依頼達成報酬を獲得しました。" : "ミッション達成報酬を獲得しました。"};
    co_await Open<RewardWindow>(rewards);
    co_await ShowAccessoryUps(*this, taken->rewards);
    co_await ShowArrivals(*this, taken->agents);
    co_await HearNotices(*this);
    // Freed only after the last window, so no other reward can be taken while these are still
    // being shown.
    m_IsBusy = false;
}

static void Close(UITabButton& tab, bool closed) {
    // Added on the first call and reused afterwards. Its enabled state is the closed look, which
    // is why a closed tab calls SetEnable.
    const Ref<UIDisableSpriteButton> look = tab.Host().GetOrAdd<UIDisableSpriteButton>();
    look->m_LinkSprites = List<Ref<Sprite>>(tab.Host().GetAllBelow<Sprite>(true));
    look->m_LinkLabels = {tab.m_Label};
    closed ? look->SetEnable() : look->SetDisable();
}

// ---- The window of all orders ---------------------------------------------------------------------------------------

// What these orders are about: campaigns say it themselves.
static std::string About(ACV_TYPE type) {
    std::string about = "依頼を達成すると\n報酬を受け取る事ができます";
    if (type != ACV_TYPE::CAMPAIGN) return about;
    // Each campaign replaces the text of the one before, so with several the last one speaks; with
    // none the general text stays. Permanent campaigns get no end date.
    for (const auto& campaign : Sys::DataStore()->GetCampaignAll(CAMPAIGN_KIND::CAMPAIGN_MISSION, "term_mission"))
        about = campaign->sub_text +
                (campaign->IsPermanent() ? "" : "\n開催期間：〜" + campaign->end_date.Text("M/d H:mm"));
    return about;
}

void AchievementsWindow::makeRoom() {
    constexpr float kRoom = 1450;
    // The guide needs the width: at 1450 or less she is hidden. OnFrame calls this as well, so she
    // comes and goes when the view changes size.
    Guide->Host().SetActive(View::Size().x > kRoom);
}
void AchievementsWindow::OnOpen(ACV_TYPE type) {
    constexpr AGENT_ID kGuide{8};
    Guide->Show(kGuide);
    makeRoom();
    // Done before show() and refresh(), which list and count from the same records.
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    const bool beginner = type == ACV_TYPE::BEGINNER;
    Button_Beginner->SetActive(beginner);
    Button_Offers->Host().SetActive(!Settings::Get().URL_OFFER_WALL.empty());
    Button_Offers->SetDisable(IsRemoteOff("OfferWallEnable"));
    Tab_Type->Host().SetActive(!beginner);
    // Has to return before the tabs are dealt with: BEGINNER isn't in kTabs, so at() would give 6,
    // one past the last tab.
    if (beginner) {
        Label_Title->text =
            fmt::format("初心者ミッション{}", Sys::DataStore()->m_UserGameData->m_AcvRecord.beginner_stage);
        Root_Advert->SetActive(false);
        Label_About->text = About(type);
        show(type, "", true);
        return refresh();
    }
    // Turns a type into its tab's number; WEEKLY, for example, gives 2.
    const auto at = [](ACV_TYPE kind) { return static_cast<int>(std::ranges::find(kTabs, kind) - std::begin(kTabs)); };
    const auto& missions = Sys::DataStore()->GetCampaignAll(CAMPAIGN_KIND::CAMPAIGN_MISSION, "term_mission");
    // The campaign tab is closed while no campaign has missions, the one with the films unless it
    // is switched on remotely.
    Close(*Tab_Type->GetTabButton(at(ACV_TYPE::CAMPAIGN)), missions.empty());
    Close(*Tab_Type->GetTabButton(at(ACV_TYPE::FREE)), !IsRemoteOn("AdRewardEnable"));
    const int tab = at(type);
    Tab_Type->SetSelect(tab);
    OnChangeType(tab);
    refresh();
}

void AchievementsWindow::OnChangeType(int tab) {
    // Set before showAdvert(), and also what makes OnFrame keep the advert up to date. Changing
    // tabs forgets an earlier failure.
    m_IsAdvert = kTabs[tab] == ACV_TYPE::FREE;
    m_HasFailed = false;
    Label_About->text = About(kTabs[tab]);
    Root_Orders->SetActive(!m_IsAdvert);
    Root_Advert->SetActive(m_IsAdvert);
    m_IsAdvert ? showAdvert() : show(kTabs[tab], "", true);
    // Every day and week has some.
    if (kTabs[tab] == ACV_TYPE::DAILY && lines().empty()) LogError("デイリー実績が生成されていません");
    if (kTabs[tab] == ACV_TYPE::WEEKLY && lines().empty()) LogError("ウィークリー実績が生成されていません");
}

void AchievementsWindow::refresh() {
    for (int i = 0; i < Badges.Count(); ++i) {
        const int count = CountReady(*Sys::DataStore()->m_UserGameData, kTabs[i]);
        const Ref<SceneObject>& badge = Badges[i];
        badge->SetActive(count > 0);
        badge->GetBelow<Label>(true)->text = std::to_string(count);
    }
}

// Null while the list has no first row, so the caller has to check.
Ref<SceneObject> AchievementsWindow::FirstTake() const {
    const Ref<SceneObject> row = List_Orders->RowAt(0);
    return row ? Ref<SceneObject>(&row->GetBelow<AcvRow>(true)->Button_Take->Host()) : nullptr;
}

// ---- Films that bring a chest ---------------------------------------------------------------------------------------

void AchievementsWindow::showAdvert() {
    const auto& state = Sys::DataStore()->m_Reward;
    const DateTime now = Sys::App()->GetExternalDateTime();
    // A wait needs both the progress flag and a next_time that is still ahead.
    const bool rests = state.last_progress && now < state.next_time;
    const bool has_chests = state.today_count > 0;
    Sprite_Chest->Set(has_chests ? "lucky_box" : "lucky_box_open");
    Label_Chest->text =
        has_chests ? fmt::format("本日の宝箱\nあと{}個", state.today_count) : "次の宝箱は\n朝5時に\n出現します";
    // The first reason that holds is told: the day's limit, then the wait, then a failed film. The
    // seconds are capped at 1e9 because a very distant next_time would not fit into an int.
    Label_Advert->text = state.today_max ? "本日のCMは\nすべて視聴しました"
                         : rests ? "次の視聴準備中…\nあと" + NimbrelUtil::GetRemainTimeHourText(static_cast<int>(
                                                                 std::min(state.next_time.SecondsSince(now), 1e9)))
                         : m_HasFailed ? "動画読み込みに失敗しました。\n時間を置いて再度お試しください"
                                       : "動画を見ると、宝箱が開きます";
    Button_Play->SetDisable(state.today_max || rests);
}
void AchievementsWindow::OnFrame() {
    makeRoom();
    // Drawn anew every frame so that the wait counts down and the button comes back by itself.
    // While a film is loading this would overwrite its text, hence the check.
    if (m_IsAdvert && !m_IsPlaying) showAdvert();
}

Routine AchievementsWindow::OnClickPlay() {
    if (m_IsPlaying) co_return;
    const Staying staying(this);  // the chest would be lost with the window
    m_IsPlaying = true;
    Label_Advert->text = "動画読み込み中…";
    const FilmEnd end = co_await PlayAdvert(*this);
    m_HasFailed = end == FilmEnd::FAILED;
    // Without a film seen to its end nothing is reported. Once the flag is off, the next frame
    // draws the advert again, with the failure text if m_HasFailed is set.
    if (end != FilmEnd::SEEN) co_return void(m_IsPlaying = false);
    const auto asked = std::make_shared<Asked>();
    // An answer counts only if it carries rewardComplete. The code after Ask reads that directly,
    // so this test must not become looser.
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResAdRewardComplete>();
        return answer && answer->rewardComplete;
    };
    const auto request = [] {
        // The period is read when the request is made, and the answer brings the one for the next
        // film.
        return Sys::Net()->CreateGameRequest(JsonReqAdRewardComplete(Sys::DataStore()->m_Reward.period_num));
    };
    co_await Ask(*this, request, asked);
    const auto answer = Sys::Net()->ParseJSON<JsonResAdRewardComplete>()->rewardComplete;
    // Filled by position, so the order has to follow the fields of m_Reward. From here on the
    // button and texts go by the server's new state.
    Sys::DataStore()->m_Reward = {answer->is_reward_today_max,
                                  answer->is_reward_last_progress,
                                  answer->next_reward_time,
                                  answer->today_reward_count,
                                  0,
                                  answer->reward_period_num};
    // The answer may come without a reward; then only the state changes. Otherwise the mail box
    // counts one more before the window opens.
    if (answer->incentive) {
        Sys::DataStore()->m_UserGameData->m_MailBoxData.AddDistributeCount(1);
        const Rewards rewards{{RewardOf(*answer->incentive)}, answer->incentive->title, true};
        co_await Open<RewardWindow>(rewards);
    }
    m_IsPlaying = false;
}

void AchievementsWindow::OnClickPlatform() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    Sys::Social()->ShowAchivement();
}
void AchievementsWindow::OnClickOffers() {
    const SysDataStore& store = *Sys::DataStore();
    const Settings& settings = Settings::Get();
    // The second address is used only if the player's data asks for it and the settings have one.
    const bool others = store.m_UserGameData->m_HistoryData.m_ChangeOfferWall && !settings.URL_OFFER_WALL_2.empty();
    // Begins with an ampersand, so the address in the settings must already contain a question
    // mark. Without a customer the id sent is 0.
    const std::string page = fmt::format("{}&suid={}", others ? settings.URL_OFFER_WALL_2 : settings.URL_OFFER_WALL,
                                         store.m_Customer ? store.m_Customer->user_id : 0);
    // The id arrives in a callback that may run after this method has returned, so page is
    // captured by value. Without an id the page opens all the same, only without sad.
    Device::AskAdvertisingId([page](const Device::AdvertisingId& own) {
        Device::OpenPage(own.id.empty() ? page : page + "&sad=" + UrlEscape(own.id));
    });
}
Routine AchievementsWindow::OnClickBeginner() {
    const List<std::string> pages{"beginner_mission"};
    co_await ShowHelp(*this, pages);
}

// ---- A campaign's own missions --------------------------------------------------------------------------------------

void MissionWindow::OnOpen(Ptr<EntityCampaign> campaign) {
    m_Campaign = campaign;
    Label_Title->text = campaign->title;
    Label_Term->text = campaign->sub_text.empty() ? "" : "開催期間: " + campaign->sub_text;
    // param1 is the agent's number; 0 or less falls back to agent 1.
    Face->Show(AGENT_ID{std::max(campaign->param1, 1)});
    Button_About->SetActive(!campaign->desc_image_list.empty());
    // The mission's key joins code and number: code "spring" with num 3 gives "spring_3". As it
    // isn't empty, take() uses the wording for missions rather than orders.
    show(ACV_TYPE::CAMPAIGN, fmt::format("{}_{}", campaign->code, campaign->num), true);
}
void MissionWindow::OnClickAbout() { ShowCampaignPages(*this, m_Campaign); }

}  // namespace zel
