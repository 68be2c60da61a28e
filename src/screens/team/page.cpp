/*
 * Leads the player from home to the team's page, or to the window for those without a team, and
 * back. ShowTeamPage runs the loop: it asks the server through LookAfterTeam, which puts the team
 * into the data store, and picks the window by whether m_MyTeam is null. TeamWindow draws itself
 * from the store and answers with a TeamWish when something outside it has to happen; the loop
 * then opens the other page or starts again. TeamFirstWindow answers once there is a team.
 */
#include "screens/team/page.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "data/actions/action.h"
#include "data/defs/arms_skill_kind.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/menu.h"
#include "data/defs/params/common.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/defs/tables/rewards.h"
#include "data/defs/tables/texts.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/home_agent.h"
#include "data/player/remote.h"
#include "data/player/team_def.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/messages/teams.h"
#include "net/records/campaigns.h"
#include "net/records/people.h"
#include "screens/team/ask.h"
#include "screens/team/card.h"
#include "screens/team/chat.h"
#include "screens/team/found.h"
#include "screens/team/levels.h"
#include "screens/team/look.h"
#include "screens/team/search.h"
#include "screens/windows/ranking.h"
#include "ui/common/deal.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/frame_anims.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(TeamWindow, Place, Figure, Cat, Emblem, Label_Name, Label_Level, Label_Exp, Label_Points, Label_Next, Label_Most,
       Label_Rank, Label_TeamPoint, Label_TeamPointTerm, Bar_Exp, Item_Next, Root_Rank, Root_TeamPoint, Button_Marks,
       Badge_Requests, Chat, OnClickCard, OnClickLevels, OnClickMarks, OnClickExchange, OnClickRanking)
FIELDS(TeamFirstWindow, OnClickFound, OnClickSearch, OnClickHelp)
PREVIEW(TeamFirstWindow)
static const bool s_Preview = AddPreview("TeamWindow", []() -> std::shared_ptr<void> {
    // TeamWindow reads m_MyTeam without asking whether it is there, so the example has to be in
    // the store before the window is made.
    Sys::DataStore()->m_MyTeam = ExampleTeam();
    return std::make_shared<Opened<TeamWindow>>(std::in_place);
});

static std::string Thousands(int number) { return UniUtil::Get3ketaFormatStr(number); }

// ---- The way in -----------------------------------------------------------------------------------------------------

Reply<bool> LookAfterTeam(Component& owner) {
    // The result only tells whether the server gave a usable answer, not whether there is a team.
    // On false the store keeps what it had; on true m_MyTeam may still be null, so callers have to
    // check both.
    const auto answer = co_await Hear<JsonResCheckTeam>(owner, JsonReqCheckTeam());
    if (!answer || !answer->checkTeam) co_return false;
    // Also assigned when it is null, which is how the page learns that the player is in no team
    // any more.
    Sys::DataStore()->m_MyTeam = answer->checkTeam->my_team;
    Sys::DataStore()->m_TeamInfo = answer->checkTeam->team_info;
    co_return true;
}

// Whoever has just left must wait.
static bool TellIsBarred() {
    const Ptr<EntityTeamInfo>& info = Sys::DataStore()->m_TeamInfo;
    // Seconds until the lock ends, or 0 without a lock. A lock_time 90 seconds ahead gives 90 and
    // bars the player; one that has passed gives a negative number and doesn't.
    const double left = info && info->is_lock ? info->lock_time.SecondsSince(Sys::App()->GetExternalDateTime()) : 0;
    if (left <= 0) return false;
    Tell(fmt::format("大部隊脱退後は一時的に\n結成または参加ができません\n(残り{})",
                     NimbrelUtil::GetRemainTimeText2(static_cast<int>(left))));
    return true;
}

// What the ranking of the month has brought, and what is told once.
static Routine TellNews(Component& owner) {
    EntityTeam& team = *Sys::DataStore()->m_MyTeam;
    // Told only if it hasn't been seen and there is no ranking reward. The flag is set here at
    // once because the request isn't awaited, so the same team object doesn't bring the message
    // twice.
    if (!team.first_view && !team.ranking_incentive) {
        team.first_view = true;
        Sys::Net()->AsyncCreateGameRequest(JsonReqFirstViewTeam())->Request();
        co_await Tell("参加日数が少ないため\n今月のランキング報酬は\n獲得できません");
    }
    if (Sys::DataStore()->m_MyTeam->rank_changed) co_await ShowRankChange(owner);
}

static Routine ShowTeamPage(Component& home, std::string) {
    // A reference to the store rather than a copy of the team, so each turn of the loop sees what
    // LookAfterTeam has put there since.
    const SysDataStore& store = *Sys::DataStore();
    co_await SettleDeals(home, true);  // a team that was paid for may wait for its founder
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(Params::UICmn()->TeamBgm, true);
    const Ref<UIUserCapitalHeader> purse = Sys::CmnUI()->CmnHeader()->_CapitalUI;
    // The result isn't needed: without an answer, the page goes by the team that the store already
    // had.
    co_await LookAfterTeam(home);  // somebody may have let the player in, or thrown them out
    while (true) {
        co_await HearNotices(home);
        std::optional<Opened<TeamFirstWindow>> first;  // home isn't seen between it and the team's page
        if (!store.m_MyTeam) {
            if (TellIsBarred()) co_return;
            purse->StartOpen();
            // The window is built inside the optional, which was declared outside this block, so
            // it stays open after its answer until first.reset() below.
            const bool is_in_team = co_await first.emplace(std::in_place);
            if (!is_in_team) co_return;
        }
        purse->StartHide();
        const auto page = Open<TeamWindow>();
        // Nothing to wait for if no first window covers home, or if the page is gone already.
        // Otherwise the first window may go only when the page's panel is fully opaque.
        const auto has_come = [&] { return !first || !page || page->Host().Parent()->Get<Panel>()->alpha >= 1; };
        co_await Until(has_come);
        first.reset();
        co_await TellNews(home);
        std::optional<TeamWish> wish;
        // Two ways out: no wish means that the player has closed the page, and Again means that
        // the team must be looked up anew. Ranking and Pass stay in this loop and come back to the
        // same window.
        while ((wish = co_await page) && *wish != TeamWish::Again) {
            const bool ranking = *wish == TeamWish::Ranking;
            // FindPage may come back empty; then nothing opens and the team's page is simply shown
            // again.
            const zel::Page other = ranking ? FindPage(MAIN_MENU_KIND::MAX_NUM) : nullptr;
            if (other) co_await other(home, "ranking");
            // Again has ended the loop above, so a wish that isn't Ranking can only be Pass here.
            if (!ranking) co_await ShowGoods(home, "premium_pass");
            purse->StartHide();
            // The other page may have changed what the store holds, so the window is filled again;
            // it may also have been closed meanwhile.
            if (page) page->Show();
        }
        // After Again the outer loop takes another turn, which closes this page and, with m_MyTeam
        // null, opens the first window.
        if (!wish) co_return;
    }
}
PAGE(TEAM, ShowTeamPage)

// ---- Without a team -------------------------------------------------------------------------------------------------

// A team that was paid for may still wait for its founder, who would lose it in another one.
Reply<bool> TeamFirstWindow::isFree() {
    // The order matters: settling a deal may bring the player a team, so m_MyTeam is read only
    // afterwards. In that case the window answers by itself and the result is false, which stops
    // the caller from founding or joining another one.
    const bool is_settled = co_await SettleDeals(*this), is_in_team = Sys::DataStore()->m_MyTeam != nullptr;
    if (is_in_team) Answer();
    co_return is_settled && !is_in_team;
}
Routine TeamFirstWindow::OnClickFound() {
    const bool is_free = co_await isFree();
    if (!is_free) co_return;
    const bool is_founded = co_await FoundTeam(*this);
    if (is_founded) Answer();
}
Routine TeamFirstWindow::OnClickSearch() {
    const bool is_free = co_await isFree();
    if (!is_free) co_return;
    const bool has_joined = co_await Open<TeamSearchWindow>();
    if (has_joined) Answer();
}
Routine TeamFirstWindow::OnClickHelp() { co_await ShowTips(*this, TIPS_PLACE::TEAM_TOP); }

Routine ShowTips(Component& owner, TIPS_PLACE place) {
    List<std::string> pages;
    // Tips without a path have no page to show; if none is left, no dialog opens.
    for (const Tips_Text_TblRow& tip : NimbrelDef::GetTipsList(place))
        if (!tip._path.empty()) pages.push_back(tip._path);
    if (!pages.empty()) co_await ShowHelp(owner, pages);
}

// ---- The team's page ------------------------------------------------------------------------------------------------

void TeamWindow::OnOpen() {
    Show();
    // A refusal in the chat may mean that the player is out of the team. look() asks the server
    // first and leaves the page only if that is so.
    Chat->onRefused = Bound(this, [this] { look(); });
    if (CurrentSettings()._TeamChatOpened) Chat->Show(true);
}

void TeamWindow::Show() {
    const SysDataStore& store = *Sys::DataStore();
    const EntityTeam& team = *store.m_MyTeam;
    // Grade 1 is the bare place, and each TEAM_BG_GRADE skill of the level adds its value: two
    // skills worth 1 each make grade 3.
    int grade = 1;
    for (const ArmsSkillParam& skill : TeamDef::GetLevelPassiveSkillList(team.lv))
        if (skill._kind == ARMS_SKILL_KIND::TEAM_BG_GRADE) grade += static_cast<int>(skill._value);
    // m_Grade starts at 0, so the first call draws the place. Later calls skip it while the grade
    // stays, or each Show would pick another cat and start it over.
    if (grade != m_Grade) showPlace(grade);

    Emblem->Set(Atlas::Find("Team"), EmblemOf(team.team_rank));
    Label_Name->text = team.team_name;
    Label_Level->text = std::to_string(team.lv);
    // Both are totals, so the label and bar subtract the level's start. With base 1000, next 1500
    // and 1200 gathered, they show 200/500 and 0.4. At the highest level nothing is divided and
    // the bar is full.
    const int base = TeamDef::GetNextLevelExp(team.lv), next = TeamDef::GetNextLevelExp(team.lv + 1);
    const bool is_highest = team.lv >= TeamDef::GetValidMaxLevel();
    Label_Exp->text = is_highest ? "MAX" : fmt::format("{}/{}", Thousands(team.exp - base), Thousands(next - base));
    Bar_Exp->value = is_highest ? 1 : static_cast<float>(team.exp - base) / static_cast<float>(next - base);

    Label_Points->text = Thousands(team.personal_point) + "pt";
    const auto& marks = Params::Cmn()->TeamMarkIncentiveTbl->param;
    // The first mark above the player's points, which needs a table sorted by rising score. With
    // marks at 100, 300 and 500, somebody with 300 has reached the second and needs 200 more. Past
    // the last one, Label_Most takes the place of the item.
    const auto mark = std::ranges::find_if(marks, [&](const auto& row) { return row._score > team.personal_point; });
    const bool has_next = mark != marks.end();
    Item_Next->Host().SetActive(has_next);
    Label_Next->Host().SetActive(has_next);
    Label_Most->Host().SetActive(!has_next);
    if (has_next) {
        ShowReward(*Item_Next, {static_cast<INCENTIVE_KIND>(mark->_kind), mark->_data, mark->_count, "", 1, 0});
        Label_Next->text = fmt::format("あと{}", Thousands(mark->_score - team.personal_point));
    }
    Button_Marks->SetActive(!IsRemoteOff("TeamMarkIncentiveEnable"));
    Root_Rank->SetActive(store.m_TeamRankingEnable);
    Label_Rank->text =
        team.ranking < 1 ? "ランキング未参加" : fmt::format("今月の暫定順位 {}位", Thousands(team.ranking));

    // Points of the whole team count only where something can be had for them.
    const bool has_exchange = store.GetCampaignFirst(CAMPAIGN_KIND::ITEM_EXCHANGE, "exchange_team_point") != nullptr;
    Root_TeamPoint->SetActive(has_exchange);
    constexpr int kTeamPoints = 7303;
    Label_TeamPoint->text = Thousands(CurrentPlayer().m_Inventory._material->GetAmount(kTeamPoints));
    // Without m_TeamInfo the label keeps the text it had.
    if (const auto& info = store.m_TeamInfo)
        Label_TeamPointTerm->text =
            fmt::format("{}/{}", Thousands(info->team_point_current), Thousands(info->team_point_max));

    Badge_Requests->SetActive(team.request_count > 0);
    Chat->ShowBadge();
}

void TeamWindow::showPlace(int grade) {
    m_Grade = grade;
    Place->texture = Texture::Find(fmt::format("Team/building_{}", grade));
    Figure->Show(HomeAgent());
    const bool has_cat = grade > 2;
    Cat->Host().SetActive(has_cat);
    if (!has_cat) return;
    // Grade 3 passes 1 and 3, grade 4 passes 3 and 5. Grade 2 would start at -1, which is why the
    // return above has to come first.
    const int cat = Random::Range(2 * grade - 5, 2 * grade - 3);
    Cat->prefix = fmt::format("circle_cat_{}_", cat);
    Cat->SetDelay(3, 6);
    Cat->Play();
}

// There may be no team any more.
Routine TeamWindow::look() {
    const bool is_known = co_await LookAfterTeam(*this);
    // A failed request proves nothing, so the page stays; only a known answer without a team ends
    // it.
    if (is_known && !Sys::DataStore()->m_MyTeam) Answer(TeamWish::Again);
}

Routine TeamWindow::OnClickCard() {
    const bool is_known = co_await LookAfterTeam(*this);
    if (!is_known) co_return;
    if (!Sys::DataStore()->m_MyTeam) {
        co_await Tell("大部隊に所属していません");
        co_return Answer(TeamWish::Again);
    }
    Show();
    // A Ptr of its own, so the card keeps its team even if the store gets another or none
    // meanwhile.
    const Ptr<EntityTeam> team = Sys::DataStore()->m_MyTeam;
    co_await Open<TeamCardWindow>(team, TeamCardWindow::Ways::Own);
    if (!Sys::DataStore()->m_MyTeam) co_return Back();  // whoever has left is at home again
    Show();
}

Routine TeamWindow::OnClickLevels() {
    const int level = Sys::DataStore()->m_MyTeam->lv;
    co_await Open<TeamLevelsWindow>(level);
}
Routine TeamWindow::OnClickMarks() {
    const ScoreRewards marks = TeamMarks();
    const bool wants_pass = co_await Open<ScoreRewardWindow>(marks);
    if (wants_pass) Answer(TeamWish::Pass);
}
Routine TeamWindow::OnClickExchange() {
    co_await ShowExchange(*this, "exchange_team_point", 0);
    // The exchange may have used up points, so the amounts are read again.
    Show();
}

}  // namespace zel
