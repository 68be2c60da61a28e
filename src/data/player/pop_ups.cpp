// What pops up at home and in the shop, once a game day, and notices of the server. The marks stay on this device.
#include "app/frame/app.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/params/common.h"
#include "data/defs/settings.h"
#include "data/player/data_store.h"
#include "data/player/quest_progress.h"
#include "data/player/remote.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/object/service.h"
#include "net/connection/connection_dialogs.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

namespace {

constexpr const char *kHome = "pop_watched", *kShop = "shop_pop_watched", *kHidden = "pop_not_displayed",
                     *kMovies = "pop_movie_watched", *kNews = "news_watched", *kMainte = "mainte_announce";

// The game day begins LoginBonusAddResetTime seconds after midnight. If that were 14400, 03:00 on
// 5 May would still give the 4th, and 04:00 the 5th.
std::string Today() {
    return Sys::App()->GetExternalDateTime().AddSeconds(-Params::Cmn()->LoginBonusAddResetTime).Text("yyyyMMdd");
}

// Lists in one text: "a|b|c".
List<std::string> ReadMarks(const char* key) {
    const std::string text = GamePreferences().GetText(key);
    List<std::string> marks;
    for (const std::string_view mark : Split(text, '|')) marks.emplace_back(mark);
    return marks;
}
void WriteMarks(const char* key, const List<std::string>& marks) {
    GamePreferences().SetText(key, fmt::format("{}", fmt::join(marks, "|")));
    GamePreferences().Flush();
}
// These begin with the day for which they count.
List<std::string> ReadDaysMarks(const char* key) {
    // Marks of another day are dropped on reading: "20240501|event_3" read on the 2nd gives just
    // "20240502". The stored text stays as it is until the next WriteMarks.
    List<std::string> marks = ReadMarks(key);
    if (marks.empty() || marks[0] != Today()) marks = List<std::string>{Today()};
    return marks;
}

// The number is part of the key, so the next round of a campaign pops up although the last one was
// watched.
std::string EntryKey(const EntityCampaign& campaign) {
    return fmt::format("campaign_{}_{}", campaign.code, campaign.num);
}
std::string EntryKey(const EntityEventQuest& event) { return fmt::format("event_{}", event.event_id); }
std::string EntryKey(const EntityCampaignEvent& entry) {
    return entry.IsCampaign() ? EntryKey(*entry.entityCampaign) : EntryKey(*entry.entityEventQuest);
}
// With the start day in the mark, an entry that was hidden comes back once it starts on another
// day.
std::string HiddenMark(const std::string& key, DateTime start) { return key + ":" + start.Text("yyyyMMdd"); }

// Reads both lists once, so that checking many entries doesn't parse the preferences each time.
// Marks written later don't show in an existing HomeMarks.
struct HomeMarks {
    List<std::string> watched = ReadDaysMarks(kHome), hidden = ReadMarks(kHidden);

    template <class Entity>
    bool Waits(const Entity& entity) const {
        const std::string key = EntryKey(entity);
        return entity.pop_flg && entity.IsValidDate() && !watched.Contains(key) &&
               !hidden.Contains(HiddenMark(key, entity.start_date));
    }
};

std::string ShopKey(const EntityCampaign& campaign) {
    return fmt::format("campaign_{}_{}_{}", static_cast<int>(campaign.kind), campaign.code,
                       campaign.start_date.Text("yyyyMMddHHmmss"));
}

// Parts that are no numbers count as 0.
bool IsOlder(std::string_view version, std::string_view than) {
    // Compares part by part as numbers, since as text "1.10" would come before "1.9". The first
    // part that differs decides, and equal versions are not older.
    for (int i = 0; i < 4 && !version.empty() && !than.empty(); ++i) {
        const int a = ParseNumber(TakeUntil(version, '.')).value_or(0),
                  b = ParseNumber(TakeUntil(than, '.')).value_or(0);
        if (a != b) return a < b;
    }
    return false;
}

}  // namespace

// Tests flag, dates and marks alone. What was bought and how far the quests are is left to
// GetHomePopList, so that list can be empty although this returned true.
bool SysDataStore::CheckHomePop() const {
    const HomeMarks marks;
    return std::ranges::any_of(m_Campaign, [&](const auto& entry) { return marks.Waits(*entry.second); }) ||
           std::ranges::any_of(m_EventQuest, [&](const auto& entry) { return marks.Waits(*entry.second); });
}

// The starter pack is for those who don't have it yet, in their first two weeks.
bool SysDataStore::isStarterPackOver(int bought) const {
    constexpr int kDays = 14;
    // With the tutorial ended on 1 May at 10:00, the pack is over after 15 May at 10:00. As long
    // as m_Customer is unset, only a purchase ends it.
    return bought > 0 || (m_Customer && m_Customer->tutorial_end.AddDays(kDays) < DateTime::LocalNow());
}

// Collects what still waits, campaigns before events. This also writes: entries that are over get
// today's watched mark, so CheckHomePop stops reporting them for the day.
List<EntityCampaignEvent> SysDataStore::GetHomePopList() {
    const HomeMarks marks;
    List<EntityCampaignEvent> list;
    for (const auto& [key, campaign] : m_Campaign) {
        if (!marks.Waits(*campaign)) continue;
        EntityCampaignEvent entry;
        entry.Apply(campaign, CampaignPath(*campaign, campaign->pop_file),
                    campaign->movie_flg ? FilmOf(*campaign, campaign->movie_file) : "");
        const int bought = GetLimitedBuyCountByCampaign(campaign->code);
        // Before the server has told the purchases, m_LimitedBuy is unset and no campaign is taken
        // as bought or run out; a count of 0 would prove nothing then.
        const bool over =
            (m_LimitedBuy && (bought > 0 || (campaign->code == "starter_pack" && isStarterPackOver(bought)))) ||
            (campaign->kind == CAMPAIGN_KIND::FIRST_SALE && m_UserGameData->m_HistoryData.m_FirstLimitedGachaClose);
        over ? watchedHomePop(entry, false) : list.push_back(entry);
    }
    constexpr int kEventsOpen = 10;  // stages of the first area
    UserQuestUnlockData& quests = m_UserGameData->m_QuestUnlockData;
    for (const auto& [id, event] : m_EventQuest) {
        if (!marks.Waits(*event)) continue;
        EntityCampaignEvent entry;
        entry.Apply(event, EventPath(id, event->pop_file));
        const bool over = quests.GetUnlockParam(1)._stage_progress < kEventsOpen ||
                          quests.IsPremiseAreaClear(m_QuestEventArea.Get(id));
        over ? watchedHomePop(entry, false) : list.push_back(entry);
    }
    return list;
}

// Home and shop keep separate lists, so seeing an entry in one doesn't silence it in the other.
// ReadDaysMarks puts today's date first, and the key has to go after it, as the next reading
// checks the first mark for the day.
void SysDataStore::watchedHomePop(const EntityCampaignEvent& entry, bool is_shop) {
    const char* key = is_shop ? kShop : kHome;
    List<std::string> marks = ReadDaysMarks(key);
    marks.push_back(EntryKey(entry));
    WriteMarks(key, marks);
}
void SysDataStore::NotDisplayedHomePop(const EntityCampaignEvent& entry) {
    const std::string key = EntryKey(entry);
    List<std::string> marks = ReadMarks(kHidden);
    // Removes the marks of earlier starts, so that each entry has one mark at most. The colon
    // keeps "event_1" from also matching "event_12:20240501".
    std::erase_if(marks, [&](const std::string& mark) { return mark.starts_with(key + ":"); });
    marks.push_back(
        HiddenMark(key, entry.IsCampaign() ? entry.entityCampaign->start_date : entry.entityEventQuest->start_date));
    WriteMarks(kHidden, marks);
}
// These marks carry no day, so a film once watched stays watched for that key.
void SysDataStore::watchedHomePopMovie(const EntityCampaignEvent& entry) {
    List<std::string> marks = ReadMarks(kMovies);
    marks.push_back(EntryKey(entry));
    WriteMarks(kMovies, marks);
}
bool SysDataStore::hasWatchedHomePopMovie(const EntityCampaignEvent& entry) const {
    return ReadMarks(kMovies).Contains(EntryKey(entry));
}

bool SysDataStore::IsViewHomeNewsToday() const { return GamePreferences().GetText(kNews) == Today(); }
// A list of one mark is written without a separator, so the text is the bare date that
// IsViewHomeNewsToday compares.
void SysDataStore::SetViewHomeNewsToday() { WriteMarks(kNews, {Today()}); }

// The stored 1 has no meaning of its own, as CheckLimitedShopView asks only whether the key
// exists. The key holds the start to the second, so a campaign with a new start counts as unseen.
void SysDataStore::SetLimitedShopView(const EntityCampaign& campaign) {
    GamePreferences().SetInt(ShopKey(campaign), 1);
    GamePreferences().Flush();
}
bool SysDataStore::CheckLimitedShopView(const EntityCampaign& campaign) const {
    return GamePreferences().Has(ShopKey(campaign));
}

bool SysDataStore::IsMainteUser() const {
    // Everybody is sent this list: it has prints of the operators' ids, by which nobody can play as them.
    const std::string users = RemoteParam("mainte_user"), own = Hex(Md5(Sys::Net()->GetDeviceUDID()));
    return std::ranges::count(Split(users, ','), std::string_view(own)) > 0;
}

// Returns true when a notice takes over, and the caller then has to hold back its next step.
// Running maintenance comes first, then maintenance about to begin, then an old version.
// next_callback goes to the announcement alone.
bool SysDataStore::CheckServerManage(const std::function<void()>& next_callback) {
    if (!m_IsOnline) return false;
    const DateTime now = Sys::App()->GetExternalDateTime();
    if (const Ptr<EntityNextMainte>& next = m_NextMainteInfo) {
        if (next->start_date <= now) {
            Sys::Net()->OpenMaintenanceDialog(next->message);
            return true;
        }
        const std::string start = next->start_date.Text("yyyyMMddHHmmss");
        // Announces maintenance within an hour of its start: for 14:00, at 13:10 but not yet at
        // 12:50. The stored start keeps the notice from coming twice, while a start that has been
        // moved is announced anew.
        if (next->start_date <= now.AddSeconds(3600) && GamePreferences().GetText(kMainte) != start) {
            WriteMarks(kMainte, {start});
            if (auto* dialogs = Offered<ConnectionDialogs>())
                dialogs->OpenBox(
                    {DIALOG_BUTTON_TYPE::OK_ONLY,
                     "お知らせ",
                     fmt::format("まもなくメンテナンスを行います\nメンテナンス予定時間は以下の通りです\n{}〜{}",
                                 next->start_date.Text("M/d H:mm"), next->end_date.Text("M/d H:mm")),
                     next_callback,
                     {},
                     "確認",
                     "",
                     0});
            return true;
        }
    }
    // Also reached while maintenance is still far off or was already announced, so neither hides
    // the notice of a new version.
    if (!m_NextVersionInfo || m_NextVersionInfo->start_date > now ||
        !IsOlder(Settings::Get().version, m_NextVersionInfo->version))
        return false;
    Sys::Net()->OpenOldVersionDialog();
    return true;
}

}  // namespace zel
