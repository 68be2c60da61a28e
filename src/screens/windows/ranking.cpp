/*
 * Shows the rankings of teams, of the week and of the event, and the rewards for scores and
 * places. OnOpen decides which kinds are offered; OnChangeKind and OnChangePage pick a table in
 * m_Pages, which show draws and fetch fills through take when it isn't known yet. take also keeps
 * the own row of a kind in m_Own, whose score feeds the reward list. ForRewards reads the reward
 * tables for that list and for the hint in the own row. A true answer from a reward list travels
 * up through the window to RankingPage, which shows the goods and returns.
 */
#include "screens/windows/ranking.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/common.h"
#include "data/defs/reward.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/user_setting.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/rankings.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/remaining.h"
#include "net/records/scores.h"
#include "screens/windows/other_player.h"
#include "ui/common/ask.h"
#include "ui/common/lesson.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"

namespace zel {

FIELDS(RankingRow, Board, Medal, Face, Emblem, Label_Rank, Label_Name, Label_Score, Label_Goods, Label_Next, Root_Next,
       Item_Next, Item_Pass)
FIELDS(ScoreRewardWindow, Label_Title, Label_Status, List_Lines, Button_Pass, OnClickPass)
FIELDS(RankingWindow, Label_Left, Label_End, Tab_Kind, Tab_Page, List_Ranks, OnChangeKind, OnChangePage, OnClickRank,
       OnClickRewards, Button_Marks, OnClickMarks)
PREVIEW(RankingWindow)
PREVIEW(ScoreRewardWindow, ScoreRewards{"大部隊貢献pt到達報酬一覧",
                                        "現在のスコア 1,200pt　次の報酬まで 800pt",
                                        {{"1,000pt達成", {{INCENTIVE_KIND::GEM, 0, 5, "", 0, 0}}, 1},
                                         {"2,000pt達成", {{INCENTIVE_KIND::GOLD, 0, 5000, "", 0, 0}}, 0}},
                                        false})

static Routine RankingPage(Component& home, std::string) {
    // The window answers true when a reward list did so. Then the goods open at this entry and a
    // new ranking window follows; any other way of closing ends the loop.
    const std::string pass = "premium_pass";
    while (co_await Open<RankingWindow>()) co_await ShowGoods(home, pass);  // and back to the ranks
}
PAGE(MAX_NUM, RankingPage)  // the menu has no place for it: a button of the header leads there

static bool HasPass() {
    // A stored pass whose date has run out counts as none.
    const Ptr<EntityPremiumPass>& pass = Sys::DataStore()->m_ActivePremiumPass;
    return pass && pass->IsValidDate();
}
static std::string Thousands(int number) { return UniUtil::Get3ketaFormatStr(number); }

// ---- Rows -----------------------------------------------------------------------------------------------------------

void RankingRow::Show(const Ranked& row) {
    // The rank carries three meanings: from 1 up it is a place, 0 is outside the ranking, and
    // below 0 means taking no part. Medals exist for 1 to 3.
    const bool medal = row.rank >= 1 && row.rank <= 3;
    Board->Set(row.own ? "row_on" : "row");
    Medal->Host().SetActive(medal);
    if (medal) Medal->Set(fmt::format("medal_{}", row.rank));
    Label_Rank->text = row.rank > 0 ? std::to_string(row.rank) : row.rank == 0 ? "ランク外" : "未参加";
    Label_Name->text = row.name;
    Label_Score->text = Thousands(row.score) + "pt";
    const bool is_team = !row.team_id.empty();
    Label_Goods->text = is_team ? row.members : row.rank < 0 ? "" : "♥ " + Thousands(row.goods);
    Emblem->Host().SetActive(is_team);
    // The pictures are numbered against the rank: team rank 1 takes emblem_7, rank 7 takes
    // emblem_1.
    if (is_team) Emblem->Set(fmt::format("emblem_{}", 8 - row.team_rank));
    Face->Set(Atlas::Find("Faces"), FaceSprite(std::max(row.agent, AGENT_ID{1})));
    // Hidden here and shown again by ShowNext, which therefore has to be called after Show.
    Root_Next->SetActive(false);
}
void RankingRow::ShowNext(const List<QuestIncentiveData>& rewards, int missing, bool has_pass) {
    // The second reward is the pass's share. It appears if there is a pass and the line has one;
    // the first icon then shrinks and moves left to make room. The list must hold at least one
    // reward.
    const bool both = has_pass && rewards.Count() > 1;
    Root_Next->SetActive(true);
    ShowReward(*Item_Next, rewards[0]);
    Item_Next->Host().SetScale(both ? 0.74f : 1);
    Item_Next->Host().SetPosition({both ? -110.f : -70.f, 0, 0});
    Item_Pass->Host().SetActive(both);
    if (both) ShowReward(*Item_Pass, rewards[1]);
    Label_Next->text = fmt::format("あと\n{}pt", Thousands(missing));
}

// ---- Rewards --------------------------------------------------------------------------------------------------------

static QuestIncentiveData Thing(int kind, int data, int count) {
    return {static_cast<INCENTIVE_KIND>(kind), data, count, "", 1, 0};
}

// Calls with the score and the things of each line of the table that belongs to that ranking.
static void ForRewards(RankingWindow::Kind kind,
                       const std::function<void(int score, const List<QuestIncentiveData>& things)>& call) {
    const CmnParam& params = *Params::Cmn();
    // The week's table has one thing per line and no share for the pass.
    if (kind == RankingWindow::Week) {
        for (const auto& row : params.WeeklyMarkIncentiveTbl->param)
            call(row._score, {Thing(row._kind, row._data, row._count)});
        return;
    }
    const bool event = kind == RankingWindow::Event;
    for (const auto& row : event ? params.MonthlyMarkIncentiveTbl->param : params.TeamMarkIncentiveTbl->param) {
        List<QuestIncentiveData> things{Thing(row._kind, row._data, row._count)};
        // A second kind of 0 means there is none. The order matters to callers: the thing at index
        // 0 is for everybody, the one at index 1 for holders of the pass.
        if (row._p_kind) things.push_back(Thing(row._p_kind, row._p_data, row._p_count));
        call(row._score, things);
    }
}

void ScoreRewardWindow::OnOpen(const ScoreRewards& rewards) {
    Sys::Sound()->PlaySE(SE_NAME::POPUP);
    Label_Title->text = rewards.title;
    Label_Status->text = rewards.status;
    Button_Pass->SetActive(rewards.offers_pass);
    // A copy, which the callback captures in turn, so that drawing a row doesn't depend on the
    // caller's rewards.
    const List<ScoreRewards::Line> lines = rewards.lines;
    List_Lines->Show(lines.Count(), [lines](SceneObject& row, int i) {
        const ScoreRewards::Line& line = lines[i];
        row.FindBelow("Words")->Get<Label>()->text = line.words;
        // The row brings a fixed set of icons: spare ones are hidden, and things beyond their
        // number aren't shown.
        const auto icons = row.GetAllBelow<ItemIcon>(true);
        for (std::size_t k = 0; k < icons.size(); ++k) {
            // got counts from the left. With two things and got at 1, the first is darkened and
            // marked while the second stays bright.
            const bool there = k < line.things.size(), got = static_cast<int>(k) < line.got;
            icons[k]->Host().SetActive(there);
            if (!there) continue;
            ShowReward(*icons[k], line.things[k]);
            icons[k]->Picture->color = got ? Color{0.45f, 0.45f, 0.45f, 1} : Color();
            icons[k]->Host().FindBelow("Got")->SetActive(got);
        }
    });
    // At the last mark that was reached.
    const auto next = std::ranges::find(lines, 0, &ScoreRewards::Line::got);
    // With got at 1, 1, 0 the search stops at index 2 and the list scrolls to 1. If all are
    // reached it stops at the end, which gives the last line; if none is, or the list is empty,
    // nothing scrolls.
    if (next != lines.begin()) List_Lines->ScrollTo(static_cast<int>(next - lines.begin()) - 1);
}

static ScoreRewards RewardsOf(RankingWindow::Kind kind, int score, int pass_score) {
    // Indexed by Kind, so the order has to stay Teams, Week, Event.
    static constexpr const char* kTitles[] = {"大部隊貢献pt到達報酬一覧", "週間スコア到達報酬 一覧",
                                              "イベントスコア到達報酬"};
    const bool pass = HasPass();
    // The pass is offered where it adds something, so not for the week, and not to somebody who
    // has one.
    ScoreRewards rewards{kTitles[kind], "", {}, kind != RankingWindow::Week && !pass};
    int next = 0;
    ForRewards(kind, [&](int needed, const List<QuestIncentiveData>& things) {
        const bool reached = score >= needed;
        // Takes the first mark not reached in the order of the table, which is the nearest one as
        // long as the marks rise. 0 stands for none left and becomes "MAX" below.
        if (!reached && next == 0) next = needed;
        const char* const points = kind == RankingWindow::Event ? "pt" : "pt達成";
        // pass_score is how far an earlier pass counts. With a score of 2,500, a pass_score of
        // 1,200 and no pass now, the line at 1,000 has given all its things and the line at 2,000
        // just the first.
        const bool doubled = pass || needed <= pass_score;  // by one that has ended since
        rewards.lines.push_back({Thousands(needed) + points, things, reached ? (doubled ? things.Count() : 1) : 0});
    });
    rewards.status = fmt::format("現在のスコア {}pt　次の報酬まで {}", Thousands(score),
                                 next ? Thousands(next - score) + "pt" : "MAX");
    if (kind == RankingWindow::Event) {
        if (const Ptr<EntityEventQuest> event = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA))
            rewards.status += "　" + event->GetDiffTimeLabel("あと").value_or("");
    } else if (const auto& info = Sys::DataStore()->m_TeamInfo; info && kind == RankingWindow::Teams) {
        // The team ranking closes at the end of its term; when RemainingEvent has no text for the
        // time left, the status says that the results are being counted.
        const double left = info->term_end.SecondsSince(Sys::App()->GetExternalDateTime());
        rewards.status += "　" + RemainingEvent("あと", left).value_or("集計中");
    }
    return rewards;
}
ScoreRewards TeamMarks() {
    const Ptr<EntityTeam>& team = Sys::DataStore()->m_MyTeam;
    // These marks go by the player's personal points, not by a score of the team. Without a team
    // both numbers are 0, so the list can still be looked at.
    return RewardsOf(RankingWindow::Teams, team ? team->personal_point : 0, team ? team->pass_point : 0);
}

// ---- The window -----------------------------------------------------------------------------------------------------

std::string RankingWindow::LeftText(double seconds) {
    // Units start at the largest that isn't zero, and all smaller ones follow even when zero: 65
    // seconds give "あと1分5秒", 86405 give "あと1日と0時間0分5秒". A negative time counts as 0.
    const auto left = static_cast<std::int64_t>(std::max(seconds, 0.0));
    const std::int64_t days = left / 86400, hours = left / 3600 % 24, minutes = left / 60 % 60;
    std::string text = "あと";
    if (days) text += fmt::format("{}日と", days);
    if (days || hours) text += fmt::format("{}時間", hours);
    if (days || hours || minutes) text += fmt::format("{}分", minutes);
    return text + fmt::format("{}秒", left % 60);
}

void RankingWindow::OnOpen() {
    const SysDataStore& store = *Sys::DataStore();
    const auto enabled = [&](const char* key, bool usual) {
        // Upper and lower case don't matter. Any word other than "true" or "false", such as a
        // missing setting might give, leaves the usual value.
        const std::string word = Lower(RemoteParam(key));
        return word == "true" || (word != "false" && usual);
    };
    const bool week = enabled("WeeklyRankingEnable", true), event = enabled("MonthlyRankingEnable", false);
    List<std::string> names;
    const auto offer = [&](bool offered, Kind kind, const char* name) {
        // Both lists grow together, so the place of a tab is also the index of its kind in
        // m_Kinds.
        if (offered) m_Kinds.push_back(kind), names.push_back(name);
    };
    offer(store.m_TeamEnable && store.m_TeamRankingEnable, Teams, "大部隊");
    // The week steps in when the event is off, even if it is switched off itself. That way m_Kinds
    // has at least one entry, which the line choosing m_Kind needs.
    offer(week || !event, Week, "週間");
    offer(event, Event, "イベント");
    // Members of a team start with the teams, others with the event if it is on, else with the
    // week. Whichever is chosen was offered above, so the search for its place succeeds.
    m_Kind = m_Kinds[0] == Teams && store.m_MyTeam ? Teams : event ? Event : Week;
    Tab_Kind->SetTabs(names);
    // With both off nobody can turn to the week's, but whoever has no team still finds them here.
    if (!week && !event) Tab_Kind->GetTabButton(m_Kinds.Count() - 1)->Host().SetActive(false);
    // Tabs count places, not kinds: without the team ranking, Week stands at place 0.
    const int place = static_cast<int>(std::ranges::find(m_Kinds, m_Kind) - m_Kinds.begin());
    Tab_Kind->SetSelect(place);
    OnChangeKind(place);
    Teach(*this, Lessons::kRanking);
}

void RankingWindow::OnChangeKind(int place) {
    m_Kind = m_Kinds[place];
    Button_Marks->SetActive(m_Kind == Teams);
    Tab_Page->SetTabs({"自分の順位", m_Kind == Teams ? "1位-30位" : "1位-300位"});
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA);
    const QuestGuerrillaEventParam* param = event ? EventDef::GetGuerrillaEventParam(event->event_id) : nullptr;
    const bool fortress = param && param->_is_alignment_fortress;
    if (m_Kind == Week)
        Label_End->text = "毎週日曜日24:00終了";
    else if (m_Kinds.Contains(Event))
        Label_End->text = fortress ? "制圧戦イベント終了まで" : "緊急襲来イベント終了まで";
    else
        Label_End->text = "毎月1日5:00終了";
    // OnFrame leaves the label alone when it finds no event or no team info, so the time of the
    // kind shown before has to go first.
    Label_Left->text.clear();
    OnFrame();
    // The page is kept across kinds: whoever looks at the top places of one kind sees those of the
    // next.
    Tab_Page->SetSelect(m_Page);
    OnChangePage(m_Page);
}
void RankingWindow::OnChangePage(int page) {
    m_Page = page;
    // Draws what is kept at once and asks the server just for a table not known yet. A failed or
    // cancelled request leaves it unknown, so turning to the page again asks again.
    show();
    if (!m_Pages[m_Kind][page].known && Sys::DataStore()->m_IsOnline) fetch(m_Kind, page);
}

void RankingWindow::OnFrame() {
    const DateTime now = Sys::App()->GetExternalDateTime();
    // These branches follow the same order as those for Label_End in OnChangeKind, so the time
    // left belongs to the end named there. Change them together.
    if (m_Kind == Week) {
        // Days until the coming Monday at 0:00, with Sunday counted as 0: Sunday gives 1, Monday
        // 7, Saturday 2. The remainder keeps Sunday from becoming 8.
        const int to_monday = (7 - now.Weekday()) % 7 + 1;
        Label_Left->text = LeftText(now.Date().AddDays(to_monday).SecondsSince(now));
    } else if (m_Kinds.Contains(Event)) {
        if (const Ptr<EntityEventQuest> event = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA))
            Label_Left->text = LeftText(event->end_date.SecondsSince(now));
    } else if (const auto& info = Sys::DataStore()->m_TeamInfo) {
        // The sign is tested before LeftText, which would turn a past end into 0 seconds.
        const double left = info->term_end.SecondsSince(now);
        Label_Left->text = left < 0 ? "集計中" : LeftText(left);
    }
}

static Ranked RowOf(const WeeklyScoreData& data) {
    Ranked row{data.rank, data.score, data.good_count, data.user_id};
    row.agent = data.agent_id;
    row.name = data.name;
    row.pass_score = data.pass_score;
    return row;
}
static std::string MembersText(const auto& team) {
    return fmt::format("メンバー {}/{}", team.member_count, team.member_max);
}
static Ranked RowOf(const TeamScoreData& data) {
    // A record with room for no members stands for no team: it gets rank -1 and no text about
    // members.
    Ranked row{data.member_max ? data.rank : -1, data.score};
    row.agent = data.agent_id;
    row.name = data.team_name;
    row.team_id = data.team_id;
    row.team_rank = data.team_rank;
    if (data.member_max) row.members = MembersText(data);
    return row;
}

// Stores an answer under the kind and page it was asked for, which needn't be the ones in view by
// now. On the own page, a player or team without a place gets a row added at the end.
template <class Ranks>
void RankingWindow::take(const Ranks& answer, Kind kind, int page) {
    const SysDataStore& store = *Sys::DataStore();
    // Chosen at compile time: records with a user_id are compared with the customer, the others by
    // team with the player's own team.
    const auto is_own = [&](const auto& data) {
        if constexpr (requires { data.user_id; })
            return store.m_Customer && data.user_id == store.m_Customer->user_id;
        else
            return store.m_MyTeam && data.team_id == store.m_MyTeam->team_id;
    };
    Page& kept = m_Pages[kind][page];
    // Set even if no rows come, so an empty ranking isn't asked for again.
    kept.known = true;
    for (const auto& data : answer.getRanking) {
        kept.rows.push_back(RowOf(*data));
        kept.rows.back().own = is_own(*data);
    }
    Ranked& own = m_Own[kind];
    own = answer.getMyRank ? RowOf(*answer.getMyRank) : Ranked();
    own.own = true;
    // Whoever isn't among them stands at the end.
    if (page != 0 || own.rank > 0) return;
    if (kind == Teams && !store.m_MyTeam) {
        own.rank = -1;  // takes no part
        own.agent = AGENT_ID{1};
    } else if (kind == Teams) {
        // The answer may hold no row for a team without a place, so what the row displays comes
        // from the stored team.
        const EntityTeam& team = *store.m_MyTeam;
        own.name = team.team_name;
        own.team_id = team.team_id;
        own.team_rank = team.team_rank;
        own.agent = team.agent_id;
        own.members = MembersText(team);
    } else {
        if (store.m_Customer) own.name = store.m_Customer->nickname;
        // The face falls back on the agent in the settings when the answer names none.
        if (own.agent == AGENT_ID{}) own.agent = CurrentSettings().m_AgentID;
    }
    kept.rows.push_back(own);
}

Routine RankingWindow::fetch(Kind kind, int page) {
    const bool mine = page == 0;
    // The own page asks for a span around the player, -15 to 15 for teams and -50 to 50 otherwise;
    // the other page asks for places 1 to 30 or 1 to 300.
    const int reach = kind == Teams ? 15 : 50, top = kind == Teams ? 30 : 300;
    const int from = mine ? -reach : 1, to = mine ? reach : top;
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    // Capturing by reference works here because kind and the locals live in the coroutine's frame,
    // which lasts while Ask is awaited.
    const auto request = [&]() -> SysNet::Client {
        if (kind == Teams) return Sys::Net()->CreateGameRequest(JsonReqGetTeamRanking(mine, from, to));
        if (kind == Event) return Sys::Net()->CreateGameRequest(JsonReqGetMonthlyRanking(mine, from, to));
        return Sys::Net()->CreateGameRequest(JsonReqGetWeeklyRanking(mine, from, to));
    };
    // The event's answer has the same form as the week's. take below gets the parsed result
    // without another test and relies on this one.
    asked->sound = [kind] {
        return kind == Teams ? Sys::Net()->ParseJSON<JsonResChunkGetTeamRanking>().has_value()
                             : Sys::Net()->ParseJSON<JsonResChunkGetWeeklyRanking>().has_value();
    };
    co_await Ask(*this, request, asked);
    if (!asked->answered) co_return;
    if (kind == Teams)
        take(*Sys::Net()->ParseJSON<JsonResChunkGetTeamRanking>(), kind, page);
    else
        take(*Sys::Net()->ParseJSON<JsonResChunkGetWeeklyRanking>(), kind, page);
    // The player may have turned to another tab meanwhile; the rows are kept all the same and
    // drawn when that tab is opened.
    if (kind == m_Kind && page == m_Page) show();
}

void RankingWindow::show() {
    const List<Ranked>& rows = m_Pages[m_Kind][m_Page].rows;
    List_Ranks->Show(rows.Count(), [this](SceneObject& object, int i) {
        const Ranked& row = m_Pages[m_Kind][m_Page].rows[i];
        const auto shown = object.Get<RankingRow>();
        shown->Show(row);
        // The next reward is shown in the own row and not for teams, whose marks have a list of
        // their own.
        if (!row.own || m_Kind == Teams) return;
        bool found = false;
        ForRewards(m_Kind, [&](int score, const List<QuestIncentiveData>& things) {
            // exchange returns the old value, so the condition holds just once, at the first mark
            // above the score. With 1,200 points and marks at 1,000, 2,000 and 3,000, the one at
            // 2,000 is shown with 800 missing.
            if (!std::exchange(found, found || score > row.score) && found)
                shown->ShowNext(things, score - row.score, HasPass());
        });
    });
    if (!m_Pages[m_Kind][m_Page].known) List_Ranks->empty->SetActive(false);  // perhaps there are some
    const auto own = std::ranges::find(rows, true, &Ranked::own);
    if (m_Page == 0 && own != rows.end()) List_Ranks->ScrollTo(static_cast<int>(own - rows.begin()));
}

Routine RankingWindow::OnClickRank(int row) {
    // Copied, because the rows may change while the card is open.
    const Ranked chosen = m_Pages[m_Kind][m_Page].rows[row];
    const bool is_team = !chosen.team_id.empty();
    // The own row opens nothing in a ranking of players, nor does a row without a user id. A
    // team's row opens its card, the own team's too.
    if (!is_team && (chosen.own || chosen.user_id == 0)) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    if (is_team) {
        if (ShowTeamCard) co_await ShowTeamCard(*this, chosen.team_id);
        co_return;
    }
    co_await ShowPlayer(*this, chosen.user_id);
}

// Teams are paid by their place at the end.
static ScoreRewards PlacesOf(const List<Ptr<TeamRankingIncentive>>& places) {
    ScoreRewards rewards{"大部隊ランキング報酬", "順位が決まると、大部隊の全員に届きます", {}, false};
    std::pair<int, int> last;
    for (const Ptr<TeamRankingIncentive>& place : places) {
        const std::pair now(place->srank, place->erank);
        // Skipped before the comparison below. As last starts at 0 and 0, the first place that
        // passes differs from it and opens a line, so back() has one to return.
        if (place->srank < 1) continue;
        // Neighbours with the same range share a line: 1-1, 1-1 and 2-5 make two lines, "1位" and
        // "2位〜5位". Entries of one range therefore have to follow each other.
        if (now != std::exchange(last, now))
            rewards.lines.push_back({place->srank == place->erank
                                         ? fmt::format("{}位", place->srank)
                                         : fmt::format("{}位〜{}位", place->srank, place->erank),
                                     {},
                                     0});
        ScoreRewards::Line& line = rewards.lines.back();
        // Experience for the team goes into the words, everything else becomes an icon.
        if (INCENTIVE_KIND{place->kind} == INCENTIVE_KIND::TEAM_EXP)
            line.words += fmt::format("　EXP {}", Thousands(place->count));
        else
            line.things.push_back(Thing(place->kind, place->data, place->count));
    }
    return rewards;
}

Routine RankingWindow::OnClickRewards() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    if (m_Kind == Teams) {
        const JsonReqGetTeamRankingIncentiveList question;
        const auto answer = co_await Hear<JsonResChunkGetTeamRankingIncentiveList>(*this, question);
        if (!answer) co_return;
        // This list offers no pass, so its result is dropped instead of being handed on as below.
        const ScoreRewards places = PlacesOf(answer->getIncentiveList);
        co_return void(co_await Open<ScoreRewardWindow>(places));
    }
    // Uses the own row that take stored for this kind, so the score is as fresh as the last
    // answer.
    const ScoreRewards rewards = RewardsOf(m_Kind, m_Own[m_Kind].score, m_Own[m_Kind].pass_score);
    if (co_await Open<ScoreRewardWindow>(rewards)) Answer();
}
Routine RankingWindow::OnClickMarks() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const ScoreRewards rewards = TeamMarks();
    // Answers the ranking window in turn, which sends RankingPage on to the goods.
    if (co_await Open<ScoreRewardWindow>(rewards)) Answer();
}

}  // namespace zel
