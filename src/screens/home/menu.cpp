/*
 * Runs the home screen: the ways to other screens with their locks and badges, the offers and
 * banners, and the agent who stands there and speaks. Refresh draws from the player's data and the
 * store, while ShowNews and ShowPeople take what the server tells; m_News from ShowPeople reaches
 * the offers with the next Refresh. Clicks that lead away end in Answer with a HomeWish, given
 * only while IsAsked holds. OnFrame collects the header's clicks and times the words. For a
 * lesson, OpenOnly leaves a single way open, and ShowAll brings the rest back to sight but still
 * keeps clicks from working.
 */
#include "screens/home/menu.h"

#include <ctime>

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/achievements.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/system.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/quest.h"
#include "data/defs/tables/texts.h"
#include "data/player/achievement_def.h"
#include "data/player/agent_def.h"
#include "data/player/agent_words.h"
#include "data/player/data_store.h"
#include "data/player/home_agent.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/device/device.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/home.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "screens/home/banners.h"
#include "screens/home/figure.h"
#include "screens/home/offers.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(HomeEntry, kind, Board, Icon, Sprite_Lock, Words, Number, Label_Lock, Badge, Lock)
FIELDS(HomeMenu, Root_Left, Figure, Balloon, Sprite_Figure, Label_Name, Label_Time, Label_Says, Entries, Badge_Mail,
       Badge_News, Badge_Film, Tile_Exchange, Tile_Advert, Tile_Beginner, Badge_Beginner, Tile_Film, Offers, Banners,
       Points, Badge_Results, Mark_Raid, Mark_Gifts, OnClickOffer, OnClickComputer, OnClickEntry, OnClickMail,
       OnClickNews, OnClickStory, OnClickExchange, OnClickAdvert, OnClickBeginner, OnClickProfile, OnClickFilm,
       OnClickTitle, OnClickBanner, OnClickFigure, OnClickChange, OnClickNext, Change, Button_Next)
PREVIEW(HomeMenu)

namespace {

constexpr float kPause = 60;  // between two words that nobody asked for

std::string LockWords(SYSTEM_LOCK_KIND kind) {
    // Without a lock or its stage the general words are used. Area 2, stage 5 would read
    // "2-5クリアで開放".
    const QuestSystemLockParam* lock = NimbrelDef::GetSystemLock(kind);
    const Ptr<QuestStageData> stage = lock ? QuestDef::GetStageData(lock->_terms_stage_id) : nullptr;
    return stage ? fmt::format("{}-{}クリアで開放", stage->AreaData().m_AreaNo, stage->m_StageNo)
                 : "クエストを進めると開放されます";
}

}  // namespace

// ---- The ways -------------------------------------------------------------------------------------------------------

void HomeEntry::ShowBadge(int count) {
    Badge->SetActive(count > 0);
    Number->text = count > 99 ? "99+" : std::to_string(count);
}
void HomeEntry::ShowMark(bool shown) {
    Badge->SetActive(shown);
    Number->text = "!";
}
void HomeEntry::Close(const std::string& why, const std::string& sign) {
    // The reason is told on a click, the sign is written on the board. With a sign the reason is
    // dropped, so a click on it stays without a message, and the drawn lock gives way too. Two
    // empty texts open the entry again.
    m_Why = sign.empty() ? why : "";
    const bool closed = !why.empty() || !sign.empty();
    Lock->SetActive(closed);
    Sprite_Lock->Host().SetActive(sign.empty());
    Label_Lock->text = sign;
    const float light = closed ? 0.4f : 1;
    for (const Ref<Sprite>& sprite : {Board, Icon}) sprite->color = {light, light, light, sprite->color.a};
    Words->color.a = !sign.empty() ? 0 : closed ? 0.35f : 1;  // the sign takes their place
}

HomeEntry& HomeMenu::Entry(MAIN_MENU_KIND kind) const {
    for (const Ref<HomeEntry>& entry : Entries)
        if (entry->kind == kind) return *entry;
    // Callers use the reference without a check, so a kind that has no entry in the scene has to
    // stop here.
    throw Error(fmt::format("home has no way to {}", EnumText(kind)));
}

void HomeMenu::OnOpen() {
    showFigure();
    Balloon->SetActive(false);
    ShowNews(0, false);
    Refresh();
}

void HomeMenu::Refresh() {
    // Reads everything anew, so it can be repeated when something has changed. The badges for
    // news, films and rescue results aren't set here; they belong to ShowNews and ShowPeople.
    const SysDataStore& store = *Sys::DataStore();
    UserGameData& user = CurrentPlayer();
    if (store.m_Customer) Label_Name->text = store.m_Customer->nickname;
    Sprite_Figure->Show(HomeAgent());  // may wear something else now
    Button_Next->SetActive(user.m_AgentUnlockData.GetUnlockNum() > 1);

    // A battle that was broken off bars these two by a sign. Without one, the two empty texts open
    // them.
    for (const MAIN_MENU_KIND kind : {MAIN_MENU_KIND::AGENT, MAIN_MENU_KIND::ARMS})
        Entry(kind).Close("", m_HasBattle ? "中断中は\n選択不可" : "");
    const char* tower = user.m_QuestUnlockData.IsUnlockExTower() ? "" : "1-10クリアで開放";
    Entry(MAIN_MENU_KIND::TOWER).Close(tower);
    // *tower is the first character, so !*tower means that the tower is unlocked. Rescue shares
    // its lock and gets the battle's sign only after that, since a sign would displace the reason.
    Entry(MAIN_MENU_KIND::RESCUE).Close(tower, !*tower && m_HasBattle ? "中断中は\n選択不可" : "");
    // Two switches: the remote one takes the entry away altogether, the store's one leaves it in
    // sight but locked.
    Entry(MAIN_MENU_KIND::TEAM).Host().SetActive(!IsRemoteOff("TeamEnable"));
    Entry(MAIN_MENU_KIND::TEAM).Close(store.m_TeamEnable ? "" : LockWords(SYSTEM_LOCK_KIND::TEAM_LOCK));

    Entry(MAIN_MENU_KIND::AGENT).ShowBadge(user.m_AgentUnlockData.GetUnlockNewBadgeOnCnt());
    Entry(MAIN_MENU_KIND::TOWER).ShowBadge(*tower ? 0 : user.m_QuestUnlockData.GetTowerBadgeOnCnt());
    Entry(MAIN_MENU_KIND::MISSION).ShowBadge(user.m_AcvRecord.GetAllUnlockStepNum());
    const auto& boxes = Params::Gacha()->GachaBoxs;
    // Marked when the gems are enough for the first box. The list can be empty, so that is asked
    // before boxes[0].
    Entry(MAIN_MENU_KIND::SHOP).ShowMark(!boxes.empty() && user.m_GemData.GetAmount() >= boxes[0]._price);
    const bool team_news = store.m_MyTeam && (store.m_MyTeam->rank_changed || store.m_MyTeam->chat_updated >= 1);
    Entry(MAIN_MENU_KIND::TEAM).ShowMark(team_news);
    const UserStatusData& status = user.m_Status;
    Points->SetHealTime(status.m_BPHealEndTime, status.m_OverBP, status.GetMaxBp());
    // Asks the entry itself, so this has to come after Rescue was closed or opened above.
    Points->Host().SetActive(!Entry(MAIN_MENU_KIND::RESCUE).IsClosed());
    const int mails = user.m_MailBoxData.GetBadgeCount();
    Badge_Mail->SetActive(mails > 0);
    Badge_Mail->GetBelow<Label>()->text = mails > 99 ? "99+" : std::to_string(mails);

    const bool advert = IsRemoteOn("AdRewardEnable") && !store.m_Reward.today_max;
    Tile_Advert->SetActive(advert);
    const auto beginner = user.m_AcvRecord.GetBeginnerData();
    int steps = 0;
    if (beginner)
        for (const int kind : beginner->GetOrders())
            if (const auto* data = AchievementDef::GetTypeDataSet(ACV_TYPE::BEGINNER, kind, 0, beginner->GetKey()))
                steps += data->MaxStep();
    // Without beginner data steps is still 0, and the && stops before the pointer is used. With 12
    // steps the tile is there at 11 unlocked and gone at 12.
    Tile_Beginner->SetActive(steps > 0 && beginner->GetUnlockedNum() != steps);
    Badge_Beginner->SetActive(CountReady(user, ACV_TYPE::BEGINNER) > 0);
    const Ptr<EntityCampaign> film = store.GetCampaignFirst(CAMPAIGN_KIND::ANNOUNCE, "labo_pv");
    Tile_Film->SetActive(film != nullptr);
    if (film) showIcon(*Tile_Film, *film);
    Tile_Exchange->SetActive(!ExchangeCampaigns().empty());
    showOffers();
    Banners->Show();
    // Has to come last: the lines above show locks, badges and light as they really are, and a
    // lesson covers them again.
    if (m_IsLesson) OpenOnly(m_Only);
}

void HomeMenu::ShowNews(int unread, bool film) {
    Badge_News->SetActive(unread > 0);
    Badge_News->GetBelow<Label>()->text = unread > 99 ? "99+" : std::to_string(unread);
    Badge_Film->SetActive(film);
}
void HomeMenu::ShowPeople(const JsonResHome& home) {
    m_News = home.getHomeData;
    // Without this part the friends' badge and the gift mark stay as they were. A missing rescue
    // part, in contrast, counts as no calls and clears its marks.
    if (const auto& friends = home.checkFriend) {
        // One number for all three: 2 requests, 1 new friend and 3 gifts show as 6.
        Entry(MAIN_MENU_KIND::FRIEND)
            .ShowBadge(friends->friend_receive_count + friends->friend_new_count + friends->gift_receive_count);
        Mark_Gifts->SetActive(friends->gift_ap_count > 0);
    }
    const JsonResChunkCheckRescueStatus none, &calls = home.checkRescueStatus ? *home.checkRescueStatus : none;
    Entry(MAIN_MENU_KIND::RESCUE).ShowBadge(calls.request_count);
    Badge_Results->SetActive(calls.result_count > 0);
    Badge_Results->GetBelow<Label>()->text = std::to_string(calls.result_count);
    Mark_Raid->SetActive(calls.request_guerrilla > 0);
    Mark_Raid->Get<Sprite>()->Set(calls.request_team_rapture > 0 ? "blavo_t_high" : "blavo_a_high");
}

void HomeMenu::OpenOnly(MAIN_MENU_KIND kind) {
    // These two are what the click handlers go by; the rest of this method only changes what is
    // seen.
    m_IsLesson = true;
    m_Only = kind;
    Root_Left->SetActive(false);
    for (const Ref<SceneObject>& other :
         {Ref<SceneObject>(&Points->Host()), Badge_Results, Mark_Raid, Mark_Gifts, Change, Button_Next})
        other->SetActive(false);
    for (const Ref<HomeEntry>& entry : Entries) {
        entry->Badge->SetActive(false);
        entry->Lock->SetActive(false);
        const float light = entry->kind == kind ? 1 : 0.45f;
        for (const Ref<Sprite>& sprite : {entry->Board, entry->Icon}) sprite->color = {light, light, light, 1};
        entry->Words->color.a = light;
    }
}

void HomeMenu::ShowAll() {
    m_Only = MAIN_MENU_KIND::MAX_NUM;
    // Off for the moment, or Refresh would end in OpenOnly and cover everything again. It is set
    // back below, so the ways can be seen but not yet used.
    m_IsLesson = false;
    for (const Ref<HomeEntry>& entry : Entries) entry->Reopen();
    Refresh();
    Change->SetActive(true);
    Root_Left->SetActive(true);
    m_IsLesson = true;
}

void HomeMenu::go(HomeWish::Kind kind, MAIN_MENU_KIND page) {
    // Comes before the sound, so that a click that leads nowhere is silent.
    if (m_IsBusy || m_IsLesson || !IsAsked()) return;
    const bool is_news = kind == HomeWish::Kind::News;
    Sys::Sound()->PlaySE(is_news ? SE_NAME::LAB_002_SELECT_SMALL : SE_NAME::LAB_003_SELECT_MAIN);
    Answer({kind, page});
}
void HomeMenu::OnClickEntry(Ref<SceneObject> button) {
    const HomeEntry& entry = *button->Get<HomeEntry>();
    // Comes before the general check, which would stop it during a lesson. IsClosed isn't asked,
    // because OpenOnly merely hides the lock.
    if (m_IsLesson && entry.kind == m_Only && IsAsked()) {
        Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
        return Answer({HomeWish::Kind::Page, entry.kind});
    }
    if (m_IsBusy || m_IsLesson) return;
    if (!entry.IsClosed()) return go(HomeWish::Kind::Page, entry.kind);
    // An entry closed by a sign has no reason to tell, and the click ends quietly.
    if (!entry.Why().empty()) Sys::CmnUI()->CmnDialog()->OpenMessage(entry.Why(), true, true);
}
void HomeMenu::showOffers() {
    // Until ShowPeople has brought the news, an empty answer stands in, so each offer has
    // something to search.
    const JsonResChunkGetHomeData none, &news = m_News ? *m_News : none;
    for (const HomeOffer& offer : HomeOffers()) {
        const Ref<SceneObject> tile = Offers->FindBelow(offer.tile);
        const Ptr<EntityCampaign> campaign = offer.find(news);
        tile->SetActive(campaign != nullptr);
        if (campaign) showIcon(*tile, *campaign);
    }
    const auto is_open = [](const auto& entry) {
        return entry.second->kind == CAMPAIGN_KIND::COLLABO && entry.second->num == 1 && entry.second->IsValidDate();
    };
    // Follows the first collabo campaign alone: while it runs the tile names the collabo,
    // otherwise its results.
    Offers->FindBelow("Collabo")->GetBelow<Label>(true)->text =
        std::ranges::any_of(Sys::DataStore()->m_Campaign, is_open) ? "コラボ" : "コラボ結果";
    const Ptr<EntityPremiumPass>& pass = Sys::DataStore()->m_ActivePremiumPass;
    // Shows the days left of a valid pass, and offers one for sale when there is none or it has
    // run out.
    Offers->FindBelow("Pass")->GetBelow<Label>(true)->text =
        pass && pass->IsValidDate() ? pass->GetDiffTimeDaysLabel("あと").value_or("") : "パス購入";
    Offers->FindBelow("Computer")->SetActive(!RemoteParam("PcPreRegUrl").empty());
}
// Some campaigns bring a picture of their own, and their tiles have a place for it. Until it comes, and when it never
// does, the drawn icon stands there.
void HomeMenu::showIcon(SceneObject& tile, const EntityCampaign& campaign) {
    const Ref<Picture> own = tile.GetBelow<Picture>(true);
    const std::string path = CampaignPath(campaign, "labo_button_icon.png");
    // Refresh comes by often, and insert tells whether the path is new, so each picture is asked
    // for once. The path stays in the set even if no picture came. A tile without a place for one
    // leaves before that.
    if (!own || !m_Icons.insert(path).second) return;
    Sys::Net()->GetTextureAsync(path, Bound(this, [own, icon = tile.FindBelow("Icon")](const Ptr<Texture>& texture) {
                                    if (!texture) return;
                                    own->texture = texture;
                                    own->Host().SetActive(true);
                                    icon->SetActive(false);
                                }));
}
void HomeMenu::OnClickOffer(Ref<SceneObject> tile) {
    if (m_IsBusy || m_IsLesson || !IsAsked()) return;
    const JsonResChunkGetHomeData none, &news = m_News ? *m_News : none;
    for (const HomeOffer& offer : HomeOffers()) {
        // Looked up again by the tile's name, as showOffers keeps no campaign. If the offer finds
        // none by now, the click does nothing.
        const Ptr<EntityCampaign> campaign = offer.tile == tile->Name() ? offer.find(news) : nullptr;
        if (!campaign) continue;
        if (campaign->kind == CAMPAIGN_KIND::COLLABO) return go(HomeWish::Kind::Games);
        Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
        return Answer({HomeWish::Kind::Campaign, MAIN_MENU_KIND::BANNER, campaign, nullptr});
    }
}
void HomeMenu::OnClickComputer() {
    if (m_IsBusy || m_IsLesson || !IsAsked()) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    Device::OpenPage(RemoteParam("PcPreRegUrl"));
}
void HomeMenu::OnClickBanner(int i) {
    if (m_IsBusy || m_IsLesson || !IsAsked()) return;
    const HomeBanner banner = Banners->At(i);
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    // A banner with a reason against it only tells that reason, and home stays as it is.
    if (!banner.why.empty()) return void(Sys::CmnUI()->CmnDialog()->OpenMessage(banner.why, true));
    // The event decides the kind when there is one; campaign and event are both handed on.
    Answer({banner.event ? HomeWish::Kind::Event : HomeWish::Kind::Campaign, MAIN_MENU_KIND::BANNER, banner.campaign,
            banner.event});
}

void HomeMenu::OnFrame() {
    // exchange gives back the old second, so the time is written once a second and not in every
    // frame.
    if (const std::int64_t second = std::time(nullptr); std::exchange(m_Second, second) != second)
        Label_Time->text = DateTime::LocalNow().Text("HH:mm");
    // The header stands above all screens, and its buttons belong to whoever is shown.
    if (IsAsked() && !m_IsBusy) {
        CmnHeaderMenu& header = *Sys::CmnUI()->CmnHeader();
        // Reading a flag clears it, so one click answers once. At most one is answered in a frame,
        // and a flag raised while nobody asks is left as it is here.
        if (std::exchange(header._IsClickSetting, false))
            Answer({HomeWish::Kind::Setting});
        else if (std::exchange(header._IsClickRanking, false))
            Answer({HomeWish::Kind::Ranking});
        else if (std::exchange(header._IsClickShop, false))
            Answer({HomeWish::Kind::Page, MAIN_MENU_KIND::BANNER});
    }
    if (!IsAsked() && m_Voice) Sys::Sound()->StopVoice(std::exchange(m_Voice, nullptr));  // the player has gone on
    // Once the time has run out the first test fails, so the balloon is hidden once and not in
    // every frame after.
    if (m_Silence > 0 && (m_Silence -= Clock::Delta()) <= 0) Balloon->SetActive(false);
    if (m_IsLesson || !IsAsked() || m_IsBusy) return;
    // The time counts only while home is free and asked. The second test holds just once, so the
    // first word comes without waiting for the whole pause.
    if ((m_Wait -= Clock::Delta()) <= 0 || !std::exchange(m_HasGreeted, true)) Speak();
}
void HomeMenu::OnDestroy() {
    // The sound service may be gone before this screen is, so it is asked for first.
    if (m_Voice && Sys::Sound()) Sys::Sound()->StopVoice(m_Voice);
}

// ---- Who stands there -----------------------------------------------------------------------------------------------

void HomeMenu::showFigure() {
    Sprite_Figure->Show(HomeAgent());
    Figure->SetScale(0.94f);
    Tween::Scale(Figure, {1, 1, 1}, 0.35f).SetEase(Ease::OutBack);
}

// People speak for themselves, in whatever clothes; whoever has no lines speaks as their kind does.
static std::string LineKey(AGENT_ID agent) {
    constexpr const char* kKinds[] = {"attack", "defense", "technical", "special"};
    const int person = AgentDef::GetSameness(agent);
    // An agent 12 of the first type who is nobody's other self speaks as "home_attack_12"; one
    // with sameness 5 uses "home_attack_5", as do the others of that person and type.
    return fmt::format("home_{}_{}", kKinds[static_cast<std::size_t>(AgentDef::GetType(agent)) % 4],
                       person > 0 ? person : static_cast<int>(agent));
}

void HomeMenu::Speak() {
    constexpr float kShown = 5;
    // Starts over with every word, also after the player's own change of agent, so the next
    // unasked one keeps its distance.
    m_Wait = kPause;
    m_Silence = kShown;
    const AGENT_ID speaker = HomeAgentId();
    Label_Says->text = NimbrelDef::GetSerifOne(LineKey(speaker))._serif_text;
    Balloon->SetActive(true);
    Balloon->SetScale(0.6f);
    Tween::Scale(Balloon, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
    // Stops the former voice, or going quickly through the agents would make them talk over each
    // other.
    if (m_Voice) Sys::Sound()->StopVoice(m_Voice);
    m_Voice = AgentDef::Speak(speaker, AgentDef::AnyStandVoice());
}

Routine HomeMenu::OnClickChange() {
    if (m_IsBusy || m_IsLesson) co_return;
    // Only a stored choice is handed on. Without one the window gets the empty id, and not whoever
    // HomeAgentId names.
    const AGENT_ID now = CurrentSettings().m_LaboMainCharaIndex > 0 ? HomeAgentId() : AGENT_ID{};
    const std::optional<AGENT_ID> agent = co_await Open<HomeFigureWindow>(now);
    // Leaving the window without a choice changes nothing.
    if (agent) stand(static_cast<int>(*agent));
}
void HomeMenu::OnClickNext() {
    if (m_IsBusy || m_IsLesson) return;
    const UserAgentUnlockData& agents = CurrentPlayer().m_AgentUnlockData;
    const int count = agents._agents.Count(), now = static_cast<int>(HomeAgentId());
    int next = now;
    // Ids go from 1 to count - 1, and after the last comes 1 again. With a count of 5, agent 4 is
    // followed by 1, or by 2 if 1 is locked. Coming round to now ends the search, so with nobody
    // else unlocked the same agent stays.
    do next = next + 1 < count ? next + 1 : 1;
    while (next != now && agents.GetParam(AGENT_ID{next})->IsLock());
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    stand(next);
}
void HomeMenu::stand(int agent) {
    // Written first, because showFigure and Speak aren't given the number but ask again who stands
    // at home.
    CurrentSettings().m_LaboMainCharaIndex = agent;
    SaveCurrentSettings();
    showFigure();
    Speak();
}

}  // namespace zel
