// What players collect is worth something, also when the line is down for a moment.
#include "data/actions/exchange.h"
#include "../../server/actions.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "screens/exchange/choice.h"
#include "screens/exchange/vote.h"
#include "ui/common/pictures.h"
#include "walk.h"

namespace zel {
namespace {

// Plays a customer of the exchanges and the vote by touching buttons, waiting for texts and then
// counting what the player holds. A test arranges the server's content through server.Between and
// its accounts through Change, while things already owned are put straight into the game's own
// data through User(). What must be there at login, such as the running event, is set before
// GoHome; shelves are cut down with Offer afterwards, before their page is opened. Several tests
// restart the game at the end, which shows whether a result was kept and not merely displayed.
constexpr int kTicket = 7001, kGoldPiece = 7300, kInvitation = 7301, kVote = 7500;

class Exchanges : public Walk {
  protected:
    static UserGameData& User() { return CurrentPlayer(); }
    // Counts in the running game's data, not in the server's account, and without naming an event.
    // Tokens booked under an event are therefore missing here; for those, GetAmount takes the
    // event as well.
    static int Held(int item) { return User().m_Inventory._material->GetAmount(item); }
    // Only what a walk is about, so that there is one button to press.
    void Offer(const std::string& code, int goods) {
        // The other goods are erased from the server's shelf for good. A second call for the same
        // shelf with another id would leave it empty unless the goods are put back first. A code
        // that no shelf has changes nothing.
        server.Between([&] {
            for (const Ptr<ExchangeShelf>& shelf : server.content.exchanges)
                if (shelf->code == code)
                    std::erase_if(shelf->goods, [&](const auto& each) { return each->goods_id != goods; });
        });
    }
    // The smallest y wins, and among equals the smallest x: of (300, 200), (100, 400) and (100,
    // 200) the last is tapped. The text must be on the screen already, since nothing is waited for
    // here.
    void TouchFirst(const std::string& text) {  // of several
        std::optional<Vec2> first;
        for (const View::Entry& entry : View::Entries())
            if (const auto* label = dynamic_cast<const Label*>(entry.widget); label && label->text == text) {
                const auto corners = label->WorldCorners();
                const Vec2 place = View::ToPixel((corners[0] + corners[2]) * 0.5f);
                if (!first || std::pair(place.y, place.x) < std::pair(first->y, first->x)) first = place;
            }
        Tap(*first);
    }
    // The loop works on copies, so a change counts only once it is stored again. Residents are
    // left as they are. The running game isn't told; it has to learn of the change from the
    // server.
    void Change(const std::function<void(Account&)>& change) {
        for (Account account : server.Players().Everyone()) {
            if (account.is_resident) continue;
            change(account);
            server.Players().Store(account);
        }
    }
};

TEST_F(Exchanges, GivesAsMuchAsOneWishesForWhatOneHas) {
    GoHome();
    User().m_Inventory._material->AddItem(kGoldPiece, 35);
    // Marks each first visit as still to come, whatever GoHome has left there, so that the
    // explanation is sure to appear.
    User().m_TutorialData._first_info_status.assign(static_cast<std::size_t>(FIRST_INFO::MAX_NUM), false);
    Offer("exchange_gold_piece", 1);
    Touch("交換所");
    Touch("金のかけら交換所");
    WaitFor("集めたかけらは");  // its first visit is explained
    Touch("OK");
    WaitFor("ガチャチケット");
    Touch("交換");
    Touch("＋");
    Touch("＋");
    Touch("＋");  // more than one can pay
    Touch("決定");
    WaitFor("交換完了");
    // Three tickets for 30 of the 35 pieces makes 10 for one. A fourth would need 40, so the
    // amount must have stopped at three.
    EXPECT_EQ(Held(kTicket), 3);
    EXPECT_EQ(Held(kGoldPiece), 5);
    Touch("OK");

    // Filters, and what is told of a thing.
    Touch("全て");
    // Offer has left nothing but the ticket on this shelf, so a filter for accessories must empty
    // the list and bring the message instead.
    Touch("アクセサリー");
    Touch("決定");
    WaitFor("交換できるものは、いまはありません");
    Touch("Back");
    Touch("Close");
    WaitForHome();
    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    // Counted again after a new start, so the exchange has been kept and not just shown.
    EXPECT_EQ(Held(kTicket), 3);
}

// What an event sells in its latter half waits there for whoever comes from its last area, and a touch away for others.
TEST_F(Exchanges, TheLatterHalfOfAnEventSellsMore) {
    constexpr int kEvent = 211, kTenGuns = 7006;
    // The event is the calendar's only turn and began five days ago, so it is already under way
    // when the game comes home.
    server.Between([this] {
        server.content.calendar.turns = {{kEvent}};
        server.content.calendar.first = DateTime::LocalNow().AddDays(-5);
    });
    GoHome();
    WinFirstArea(2, 5);
    Offer("event_exchange", 41);
    // Opens the same exchange from the given stage. The points are set anew on each call, after
    // the event's page has come and before the exchange is opened, so that the price can be paid
    // both times.
    const auto go = [&](int stage) {
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_STAGE, .stage_id = stage});
        Pass(1);
        PressUntil("ランキングへ");
        Change([&](Account& account) { account.events[kEvent].point = 2500; });
        Touch("交換所");
    };
    go(2110401);
    WaitFor("GUN10連チケ");
    Touch("交換");
    Touch("決定");
    WaitFor("交換完了");
    EXPECT_EQ(Held(kTenGuns), 1);

    go(2110101);
    WaitFor("前半");
    // Time for the goods to come in; without it their absence would prove nothing.
    Pass(1);
    EXPECT_FALSE(Shows("GUN10連チケ"));
    Touch("後半");
    WaitFor("GUN10連チケ");
}

TEST_F(Exchanges, TellsOfCoinsThatCameInMeanwhile) {
    GoHome();
    // The coins reach the account while the game is already at home, so the exchange has to fetch
    // them and tell of them by itself.
    Change([](Account& account) { EarnCoins(account, 60, true, false); });
    Offer("exchange_friend_coin", 1);
    Touch("交換所");
    Touch("友情コイン交換所");
    WaitFor("1人　60枚");
    Touch("OK");
    Touch("交換");
    Touch("決定");
    WaitFor("交換完了");
    Touch("OK");
    if (!Wait([&] { return Shows("40"); })) Stop("the coins aren't taken");
}

// Whoever waits in vain may choose something else. What they had wished for before comes only if it was done.
TEST_F(Exchanges, WhoGivesUpIsNotSoldTheFirstWish) {
    constexpr int kFirst = 7100, kSecond = 7102;
    GoHome();
    // Nothing refills this balance. Over the six rounds below it pays for four of the first thing
    // and two of the second.
    Change([](Account& account) { account.friend_coins = 200; });
    const auto shelf = std::ranges::find(server.content.exchanges, "exchange_friend_coin", &ExchangeShelf::code);
    // A copy, taken before the first offer strips the shelf. Each offer puts it back first, or the
    // second id would no longer be there to be kept.
    const auto all = (*shelf)->goods;
    const auto offer = [&](int id) {
        server.Between([&] { (*shelf)->goods = all; });
        Offer("exchange_friend_coin", id);
    };
    int first = Held(kFirst), second = Held(kSecond);
    auto& campaigns = server.content.campaigns.campaigns;
    // Whether the first wish was carried out, what is wished for next, and how many of each thing
    // the round must add. {true, 3, 1, 1}: the first was done unheard, so both arrive. {true, 1,
    // 1, 0}: the same wish again must not be paid for twice.
    const struct {
        bool is_done;
        int next, firsts, seconds;  // 0: the program ends
    } cases[] = {{false, 3, 0, 1}, {true, 3, 1, 1},  {false, 1, 1, 0},
                 {true, 1, 1, 0},  {false, 0, 0, 0}, {true, 0, 1, 0}};
    for (const auto& [is_done, next, firsts, seconds] : cases) {
        SCOPED_TRACE(fmt::format("{}, then {}", is_done ? "done" : "not done", next));
        offer(1);
        Touch("交換所");
        Touch("友情コイン交換所");
        Touch("交換");
        Pass(0.5f);
        // The server has done it and isn't heard, or trips over nothing and has done nothing.
        if (is_done)
            server.Break({"exchangeFin", [](WebResponse& answer) { answer.silent = true; }, -1});
        else
            server.Between([&] { campaigns.insert(campaigns.begin(), nullptr); });
        Touch("決定");
        WaitFor("リトライ");
        Pass(1);
        // Taken out only where it was put in, or a real campaign would be lost. It has to go
        // before the next wish, which the server must be able to fulfil.
        if (!is_done) server.Between([&] { campaigns.erase(campaigns.begin()); });
        server.Mend();
        // The shelf changes while the box still asks for a retry, so the one button left after
        // cancelling belongs to the next wish.
        if (next > 0) offer(next);
        Touch("キャンセル");
        Pass(1);
        if (next > 0) {
            Touch("交換");
            Touch("決定");
            // The late arrival is announced by itself only when something else was wished for.
            // With the same wish it simply counts as the new one, and no such box comes.
            if (is_done && next != 1) {
                WaitFor("途中だった受け取りが完了しました");
                Touch("OK");
            }
            WaitFor("交換完了");
            Touch("OK");
            Touch("Back");
            Touch("Close");
        } else {
            Restart();
            Touch("TOUCH TO START");
        }
        WaitForHome();
        // The expectation itself moves the running totals on, since what one round has brought is
        // still held in the next.
        EXPECT_EQ(Held(kFirst), first += firsts);
        EXPECT_EQ(Held(kSecond), second += seconds);
    }
}

// Older games had put the one where nobody can spend them, and the other came later than its night was won.
TEST_F(Exchanges, TokensAndADiaryThatWereLostAreFound) {
    constexpr int kNights = 40008, kDiary = 4000803;
    GoHome();
    const int event = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA)->event_id;
    const int token = ItemDef::GetGuerrillaExchangeItem(event, 1);
    // While the game stays open, another month begins.
    Sys::DataStore()->m_EventQuest.At(event)->end_date = DateTime::LocalNow().AddSeconds(-1);
    User().ApplyIncentive({INCENTIVE_KIND::ITEM, token, 2, "", 0, 0}, "");
    EXPECT_EQ(User().m_Inventory._material->GetAmount(token, event), 2);

    // These five are added without an event, where Held finds them. The next start has to move
    // them to the two already booked, which makes seven and leaves none behind.
    User().m_Inventory._material->AddItem(token, 5);
    // Set by hand, so the stages count as won without the diary having been handed out on the way.
    User().m_QuestUnlockData.GetUnlockParam(kNights)._stage_progress = 7;
    Sys::DataStore()->SaveUserGameData(true);
    // The second start must find nothing left to repair: still seven tokens, not more.
    for (int start = 0; start < 2; ++start) {
        Restart();
        Touch("TOUCH TO START");
        WaitForHome();
        EXPECT_EQ(User().m_Inventory._material->GetAmount(token, event), 7);
        EXPECT_EQ(Held(token), 0);
        EXPECT_TRUE(User().m_HistoryData.IsNovelUnlock(kDiary));
    }
}

TEST_F(Exchanges, AnInvitationBringsWhomOneChose) {
    GoHome();
    User().m_Inventory._material->AddItem(kInvitation, 1);
    const auto invitations = Sys::DataStore()->m_Campaign.At("exchange_select_agent");
    const auto page = Open<ChoicePage>(invitations);
    WaitFor("この人の品を見る");
    Touch("スキル");
    WaitFor("必要ターン");
    Touch("Back");
    page->OnClickAgent(3);
    Touch("この人の品を見る");
    WaitFor("ネムリの灯銃");
    Touch("Back");
    Pass(1);
    EXPECT_EQ(page->Label_Name->text, "ネムリ") << "a look changes nothing";
    Touch("この人の品を見る");
    Pass(1);
    // This shelf isn't cut down by Offer, so several buttons bear the same word.
    TouchFirst("交換");
    Touch("決定");
    WaitFor("交換完了");
    Touch("OK");
    WaitFor("ネムリ");  // arrives
    const auto is_here = [] { return !User().m_AgentUnlockData.GetParam(AGENT_ID{16})->IsLock(); };
    EXPECT_TRUE(is_here());
    EXPECT_EQ(Held(kInvitation), 0);
    PressUntil("Back");
    Touch("Back");
    EXPECT_TRUE(Wait([&] { return page->Label_Name->text == "オルト"; }, 5))
        << "and whoever took something chooses anew";
}

TEST_F(Exchanges, TicketsAreVotes) {
    server.Between([&] { server.content.calendar.turns = {{102}}; });  // the event with which they come
    GoHome();
    EXPECT_GT(Held(kVote), 0) << "some come with the login";
    User().m_Inventory._material->AddItem(kVote, 1);  // for whoever comes too late
    // At least two by now, so one is left to be refused after the vote has ended.
    const int tickets = Held(kVote);
    const auto vote = Sys::DataStore()->m_Campaign.At("pop_vote");
    const auto page = Open<VotePage>(vote);
    Touch("Button_Confirm");  // what it is about shows by itself
    Touch("投票する");
    Touch("に投票");
    WaitFor("投票確認");
    EXPECT_NE(TextOf("Label_What"), "");
    Touch("決定");
    WaitFor("投票完了");
    Touch("OK");
    if (!Wait([&] { return Shows(fmt::format("{}枚", tickets - 1)); })) Stop("the ticket is still there");

    // Taken from the calendar and also ended where it is already listed, while the page stays open
    // with its button. The next vote therefore comes too late.
    server.Between([&] {
        server.content.calendar.campaigns.Remove("pop_vote");
        for (const Ptr<EntityCampaign>& each : server.content.campaigns.campaigns)
            if (each->code == "pop_vote") each->end_date = DateTime::LocalNow().AddSeconds(-1);
    });
    Touch("に投票");
    Touch("決定");
    // Two boxes follow one another, for the refused vote and for the list loaded afterwards.
    // Neither may cost the ticket.
    for (const char* told : {"the vote", "the list"}) {
        WaitFor("交換期間が終了しています");
        EXPECT_EQ(Held(kVote), tickets - 1) << told;
        Touch("OK");
        Pass(1);
    }
    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    const auto ended = Sys::DataStore()->m_Campaign.At("pop_vote");
    const auto results = Open<VotePage>(ended);
    const auto is_drawn = [] {
        const Ref<PicturesWindow> window = World::FindComponent<PicturesWindow>();
        return window && window->Picture_Page->texture;
    };
    constexpr float kPatience = 1000;  // a large drawing is painted beside the game, whose time flies here
    if (!Wait(is_drawn, kPatience)) Stop("the result isn't there");
    Picture();
}

TEST_F(Exchanges, AnotherGameAsksForTheIdThere) {
    server.Between([&] {  // two games at a time
        auto& campaigns = server.content.campaigns.campaigns;
        for (const char* title : {"やまびこ工場", "ほしぞら牧場と"}) {
            // Copied from an existing campaign, so that the fields not set here hold usable
            // values.
            EntityCampaign game = *campaigns[0];
            game.kind = CAMPAIGN_KIND::COLLABO;
            game.code = game.title = title;
            game.num = 1;
            game.banner_flg = game.pop_flg = false;
            campaigns.push_back(Make<EntityCampaign>(game));
        }
    });
    GoHome();
    Touch("コラボ");
    WaitFor("ほしぞら牧場と");
    server.Break(
        {"Games/request",
         [](WebResponse& answer) {
             // The cleared mission of the first list brings the mark of success waited for below.
             // The sheep mission is in the second list, which is looked for only after the
             // partner's tab has been touched.
             answer.body =
                 R"({"getData": {"app_name": "ほしぞら牧場", "id_name": "牧場ID", "incentive_name": "ランタン羊",
            "my_mission_list": [{"desc": "ログインしよう", "is_clear": true, "incentives": [{"kind": 2, "count": 50}]}],
            "target_mission_list": [{"desc": "羊を10匹そだてよう", "incentives": [{"target_count": 3}]}]}})";
         },
         -1});
    Touch("ほしぞら牧場と");
    WaitFor("達成！");
    Touch("IDを入力");
    Type("sora");
    Touch("登録する");
    WaitFor("「sora」");
    Touch("やめる");
    Touch("コラボ先");
    WaitFor("羊を10匹そだてよう");
}

}  // namespace
}  // namespace zel
