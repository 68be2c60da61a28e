/*
 * Builds the board of one campaign: a film or picture behind, a list of ways to go on, and words
 * about tickets. Opening starts the background and the question to the server without waiting for
 * either, so they may finish in any order. The answer, or an empty board when offline, goes to
 * Show, which rebuilds m_Ways from it and from the campaigns in the data store and draws a row for
 * each entry. Rows and m_Ways share their indices, so a tap finds its entry by row number and then
 * answers with a destination, opens a page or plays a film.
 */
#include "screens/home/anniversary.h"

#include "app/frame/app.h"
#include "app/outside/external.h"
#include "app/outside/pages.h"
#include "data/actions/action.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/data_store.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/device/device.h"
#include "engine/media/film.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "screens/home/calendars.h"
#include "ui/common/ask.h"
#include "ui/common/films.h"

namespace zel {

FIELDS(AnniversaryWindow, Film, Image, Label_Title, Label_Tickets, List_Ways, OnClickWay)

namespace {

// The material under which the player's vote tickets are counted; the same amount goes to the
// server and onto the row of the vote.
constexpr int kVoteTicket = 7500;

// A key that isn't in the store gives null here, and both Runs and IsSecret accept null.
Ptr<EntityCampaign> Campaign(const std::string& key) { return Sys::DataStore()->m_Campaign.Get(key); }
bool Runs(const Ptr<EntityCampaign>& campaign) { return campaign && campaign->IsValidDate(); }
// What hasn't begun stays a secret.
template <class Dated>
bool IsSecret(const Ptr<Dated>& what) {
    // A record that doesn't exist counts as secret too, and so does one whose start is still
    // ahead; one that has ended does not.
    return !what || what->start_date > Sys::App()->GetExternalDateTime();
}

}  // namespace

// The film is asked for first because an entry with a film has neither campaign nor event set;
// after that, no campaign means that the way leads to an event.
std::string_view AnniversaryWindow::Way::Icon() const {
    if (!film.empty()) return "movie";
    if (!to.campaign) return "tower";
    using enum CAMPAIGN_KIND;
    static const std::map<CAMPAIGN_KIND, std::string_view> icons = {
        {ITEM_EXCHANGE, "mission"}, {CONTINUOUS_LOGIN, "mail"},  {LOGIN_CAMPAIGN, "mail"},
        {INVITE, "friend"},         {LIMITED_SHOP_SALE, "pack"}, {SHOP_SALE, "pack"}};
    // Only the exceptions are in the map: a kind that it lacks, such as LIMITED_GACHA, gets
    // "gacha".
    const auto known = icons.find(to.campaign->kind);
    return known == icons.end() ? "gacha" : known->second;
}

void AnniversaryWindow::OnOpen(const Ptr<EntityCampaign>& campaign) {
    m_Campaign = campaign;
    Label_Title->text = campaign->title;
    Label_Tickets->text = "";
    showBackground();
    Refresh();
}

// A film, where the campaign has one; its picture, where it doesn't or the film doesn't come.
Routine AnniversaryWindow::showBackground() {
    constexpr double kPatience = 30;
    // Starting as failed skips all the film's steps and goes straight to the picture.
    bool failed = !m_Campaign->movie_flg || m_Campaign->movie_file.empty();
    if (!failed) {
        Film->source = FilmOf(*m_Campaign, m_Campaign->movie_file);
        // The callback writes to a local of this routine, so it has to be taken off the film
        // before the routine ends.
        Film->errorReceived = [&failed](const std::string&) { failed = true; };
        Film->Prepare();
        const double start = Clock::Now();
        // The wait ends when the film is prepared, when an error has set failed, or when patience
        // runs out; |= keeps an error that came earlier from being overwritten.
        const auto ready = [&] { return Film->IsPrepared() || (failed |= Clock::Now() - start > kPatience); };
        co_await Until(ready);
        Film->errorReceived = {};
    }
    if (!failed) co_return Film->Play();
    if (!m_Campaign->bg_file.empty()) Sys::Net()->GetTexture(Image, CampaignPath(*m_Campaign, m_Campaign->bg_file));
}

Routine AnniversaryWindow::Ask() {
    // Without a connection an empty board is shown, which still lists what the data store alone
    // can tell: the vote, the free gacha, the invitation and the posting campaign.
    if (!Sys::DataStore()->m_IsOnline) co_return Show({});
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    // The board is dereferenced below without another test, so an answer has to parse and also
    // carry checkYearCamp.
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResCheckYearCamp>();
        return answer && answer->checkYearCamp;
    };
    // Read once and captured by value, so each request that the lambda makes carries the same
    // count.
    const int tickets = CurrentPlayer().m_Inventory._material->GetAmount(kVoteTicket);
    const auto request = [tickets] { return Sys::Net()->CreateGameRequest(JsonReqCheckYearCamp(tickets)); };
    co_await AskServer(*this, request, asked);
    if (!asked->answered) co_return Back();
    Show(*Sys::Net()->ParseJSON<JsonResCheckYearCamp>()->checkYearCamp);
}

// An empty label means there is nothing to list. Otherwise the row appears even when it can't be
// opened: not valid and not yet begun gives question marks, not valid but begun gives the label on
// a closed row. A valid flag with an unknown key also gives a closed row, since there would be
// nothing to answer with.
void AnniversaryWindow::AddWay(const std::string& label, const std::string& key, bool valid, bool badge) {
    const Ptr<EntityCampaign> campaign = Campaign(key);
    if (label.empty()) return;
    m_Ways.push_back(
        {!valid && IsSecret(campaign) ? "？？？" : label, valid && campaign, badge, {campaign, {}, ""}, ""});
}

// The order in which entries are added is the order of the rows. The list is emptied first,
// because this runs again on each refresh.
void AnniversaryWindow::Show(const JsonReqChunkCheckYearCamp& board) {
    const SysDataStore& store = *Sys::DataStore();
    m_Ways.clear();
    // The vote stays listed after it ends and can still be opened then; only before its start is
    // it closed. The ticket count is shown just while it runs.
    if (const auto vote = Campaign("pop_vote")) {
        const int tickets = CurrentPlayer().m_Inventory._material->GetAmount(kVoteTicket);
        m_Ways.push_back({Runs(vote) ? fmt::format("人気投票　{}枚", tickets) : "人気投票",
                          !IsSecret(vote),
                          false,
                          {vote, {}, ""},
                          ""});
    }
    if (const auto gacha = store.GetCampaignFirst(CAMPAIGN_KIND::LIMITED_GACHA, NimbrelDef::FREE_GACHA_NAME))
        m_Ways.push_back({gacha->title, true, board.valid_free_gacha > 0, {gacha, {}, ""}, ""});
    if (!board.event_label.empty()) {
        const Ptr<EntityEventQuest> event = store.m_EventQuest.Get(board.event_id);
        m_Ways.push_back({!board.event_valid && IsSecret(event) ? "？？？" : board.event_label,
                          board.event_valid && event,
                          board.event_badge,
                          {{}, event, ""},
                          ""});
    }
    // Both the server's flag and the local list must agree. If the sheet isn't in the list, AddWay
    // gets false and the row stays but can't be opened.
    const bool has_sheet = LoginCampaignsNow().Contains(Campaign(board.login_key));  // that isn't full
    AddWay(board.login_label, board.login_key, board.login_valid && has_sheet, board.login_badge);
    AddWay(board.sale_label, board.sale_key, board.sale_valid, board.sale_badge);
    AddWay(board.gacha1_label, board.gacha1_key, board.gacha1_valid, board.gacha1_badge);
    AddWay(board.gacha2_label, board.gacha2_key, board.gacha2_valid, board.gacha2_badge);
    if (const auto invite = store.GetCampaignFirst(CAMPAIGN_KIND::INVITE))
        m_Ways.push_back({invite->title, true, board.check_invite_badge > 0, {invite, {}, ""}, ""});
    // Unlike the vote, this one is listed only while it runs.
    if (Runs(Campaign("pop_vote_twitter")))
        m_Ways.push_back({"投稿キャンペーン", true, false, {Campaign("pop_vote_twitter"), {}, ""}, ""});
    // Up to two films; a slot without a file is left out. Their destination stays empty, which is
    // how Icon and OnClickWay tell them apart.
    for (const auto& [label, file, badge] : {std::tuple(board.pv_label_1, board.pv_file_1, board.pv_badge_1),
                                             std::tuple(board.pv_label_2, board.pv_file_2, board.pv_badge_2)})
        if (!file.empty()) m_Ways.push_back({label, true, badge, {}, file});

    Label_Tickets->text = TicketWords(board);
    List_Ways->Show(static_cast<int>(m_Ways.size()), [this](SceneObject& row, int i) {
        const Way& way = m_Ways[static_cast<std::size_t>(i)];
        row.Get<Sprite>()->Set(way.is_open ? "button_blue" : "button_gray");
        row.FindBelow("Icon")->Get<Sprite>()->Set(way.Icon());
        row.FindBelow("Words")->Get<Label>()->text = way.label;
        row.FindBelow("Badge")->SetActive(way.is_open && way.has_news);
    });
}

// How today's tickets for the vote are earned.
std::string AnniversaryWindow::TicketWords(const JsonReqChunkCheckYearCamp& board) const {
    const Ptr<EntityCampaign> tickets = Campaign("pop_vote_ticket"), vote = Campaign("pop_vote");
    // Past this line the ticket campaign is either running or over.
    if (!tickets || (!Runs(tickets) && IsSecret(tickets))) return "";
    const auto is_picture = [](const std::string& file) { return !file.empty(); };
    // Once it is over, the results are announced only if the vote isn't running either and at
    // least one of its second pictures has a file name; otherwise the words say that the time for
    // earning has ended.
    if (!Runs(tickets))
        return vote && !Runs(vote) && std::ranges::any_of(vote->desc2_image_list, is_picture)
                   ? "結果発表"
                   : "チケット獲得期間は\n終了しました";
    const std::string today =
        fmt::format("\n本日獲得可能：{}/{}", board.incentive_current_ticket, board.incentive_max_ticket);
    // With 2 tickets left, 3 stages to go, and 1 of 3 as current and maximum, this gives
    // "あと3ステージクリア" with the 3 in red, then "本日獲得可能：1/3" on the next line.
    return (board.incentive_rest_ticket < 1
                ? "[ff0000]本日分は全て獲得済み[-]"
                : fmt::format("あと[ff0000]{}[-]ステージクリア", board.incentive_rest_stage)) +
           today;
}

Routine AnniversaryWindow::OnClickWay(int row) {
    // A copy, because a refresh empties m_Ways and would leave a reference dangling.
    const Way way = m_Ways[static_cast<std::size_t>(row)];
    if (!way.is_open) co_return;
    // This has to come before the general answer below, which would otherwise take the campaign as
    // a destination.
    if (way.to.campaign && way.to.campaign->code == "pop_vote_twitter") {
        Sys::External()->AnalyticsLogEvent("TapButton", {{"button_name", "TwitterCampaign"}});
        co_return NimbrelDef::OpenTwitterCampaignPage();
    }
    if (way.film.empty()) co_return Answer(way.to);
    // A full address goes to the device's browser; anything else is a file name that belongs to
    // this campaign.
    if (way.film.starts_with("http")) co_return void(Device::OpenPage(way.film));
    const std::string film = FilmOf(*m_Campaign, way.film);
    co_await PlayFilm(*this, film);
}

}  // namespace zel
