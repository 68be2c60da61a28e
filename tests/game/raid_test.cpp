// Two players and one big boss: each fights a battle of their own, and the server keeps what the boss has left.
#include "battle/model/tutorial_checker.h"
#include "battle/records/player_param.h"
#include "data/actions/quests_features.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/lesson.h"
#include "data/player/battle_order.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/to_home.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "engine/record/test_clock.h"
#include "net/messages/battle.h"
#include "net/records/account.h"
#include "net/records/people.h"
#include "player.h"
#include "screens/quest/rescue_badge.h"
#include "screens/quest/story_page.h"

namespace zel {
namespace {

// The game on the screen is one player, and Bob is another who exists only as requests sent under
// his device's name. Both meet in one battle on the server, whose number is kept in `id`. Most
// tests let MeetBobWhoCalls() open it, go there with Rescue(), and then let one side act and look
// at what the other side sees. Left() tells the server's count and Boss() the one on this screen,
// which may differ until the two have exchanged their blows.
class Raids : public Player {
  protected:
    // Nobody is lent for a try: whom a fair brings would fell these bosses alone.
    void SetUp() override {
        Player::SetUp();
        std::erase_if(server.content.campaigns.campaigns,
                      [](const Ptr<EntityCampaign>& each) { return each->kind == CAMPAIGN_KIND::PICKUP_GACHA; });
    }
    static constexpr int kStage = 3020201, kLevel = 15;

    template <class Answer>
    Answer Ask(const SysNet::Client& client, const std::string& name) {
        // The header decides for whom the server takes the sender. An empty name leaves it as it
        // was made, so the request is the player's own.
        if (!name.empty()) client->Headers.Set("login-udid", name);
        bool done = false;
        // Set before the request goes out, so that the end can't be missed. It writes to a local
        // variable, which is why the answer is awaited here.
        client->OnDone = [&](WWWClient&) { done = true; };
        client->Request();
        EXPECT_TRUE(Wait([&] { return done; }, 20));
        const auto answer = SysNet::ParseJSON<Answer>(*client);
        EXPECT_TRUE(answer) << client->WWWText;
        // An answer that can't be read is reported above, and the caller gets an empty one.
        return answer.value_or(Answer());
    }
    template <class Answer>
    Answer Ask(const JsonReqBase& message, const std::string& name = "") {
        return Ask<Answer>(Sys::Net()->AsyncCreateGameRequest(message), name);
    }
    // Always asked in Bob's name and about the battle in `id`, so that has to be set before. The
    // number comes from the server and owes nothing to the screen.
    int Left() {
        return Ask<JsonResGetBigBossBattleFromId>(JsonReqGetBigBossBattleFromId(id, 0, false), "ボブ")
            .getBigBossBattle->battle_data->hp;
    }
    // There is something to return only while a battle with a big boss is on, which Begin() waits
    // for.
    static Enemy& Boss() { return *Sys::Battle()->m_EnemyManager->m_BigBoss; }
    // Shells reach it, and those of her colour are hers.
    static void LoadShells() {
        const BTL_ICON_GUN_TYPE shell{1 + static_cast<int>(Setting().m_PlParam->_type)};
        // The icons alternate as on a chessboard: row 0, column 1 gets a shell because the sum is
        // odd, while row 0, column 0 stays as it is.
        for (const Ref<BattleIcon>& gun : Sys::Battle()->m_IconManager->GetIconList(BTL_ICON_KIND::ATTACK))
            if ((gun->m_Row + gun->m_Col) % 2) gun->m_GunType = shell;
    }
    void Strike() {
        // Success is measured by the boss's hit points, since a line may well do it no harm. After
        // 40 lines without effect the loop gives up, and it is for the caller to check whether
        // anything was dealt.
        const int before = Boss().Param()._hp;
        for (int i = 0; i < 40 && Boss().Param()._hp == before && !IsOver(); ++i) {
            // Loaded again for each line, because the one before has taken icons off the board.
            LoadShells();
            Trace(BestLine());
            WaitForTurn();
        }
    }
    // Registers a player whose device bears the name itself, so that Ask() can later speak for
    // them under the same word. It returns the number by which the server knows them.
    int Meet(const std::string& name) {
        const SysNet::Client client = Sys::Net()->AsyncCreateGameRequest(Texts{}, "Games", "register");
        Ask<Texts>(client, name);
        // This is a copy. Nothing that is changed below reaches the server until Store() writes it
        // back.
        Account player = *server.Players().FindByDevice(name);
        player.nickname = name;
        player.helpers = {Make<EntityOnlineAgentStatus>()};
        player.helpers[0]->id = AGENT_ID{2};
        player.helpers[0]->lv = 5;
        server.Players().Store(player);
        return player.user_id;
    }
    void MeetBob() { Meet("ボブ"); }
    void Grow() {
        UserGameData& user = CurrentPlayer();
        for (const int agent : {1, 2, 3, 4}) user.ObtainAgent(AGENT_ID{agent}, 5);
        for (int area = 1; area <= 4; ++area) {
            QuestUnlockParam& way = user.m_QuestUnlockData.GetUnlockParam(area);
            way.SetUnlock();
            way._stage_progress = 10;
        }
        user.AddAp(10, false);
    }
    // From the map to the boss that everybody fights, with all that this takes.
    void OpenMap() {
        Grow();
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::BIG_BOSS});
        // Other windows may come before the map does, and PlayUntil() deals with them between its
        // looks at the screen.
        PlayUntil([&] {
            if (const auto no = Find("いいえ", true)) Tap(*no);  // how the game is liked is asked sooner or later
            return Shows("みんなで討伐");
        });
    }
    void SetOut() {
        OpenMap();
        // The order is that of the screens, each button leading to the one where the next is
        // found.
        for (const char* button : {"みんなのからす", "おすすめ編成", "助っ人選択へ", "助っ人なしで行く", "出発する"})
            Touch(button);
        Begin();
    }
    // Nobody else helps out. He finds a boss, and calls.
    Ptr<Big_Boss_ParamRow> MeetBobWhoCalls() {
        // Both the residents' accounts and the list of them go, and they go before the game
        // reaches home. The tests add up hit points exactly, and a blow from anybody but the
        // player and Bob would upset the sums.
        server.Between([&] {
            for (const Account& other : server.Players().Everyone())
                if (other.is_resident) server.Players().Remove(other);
            server.content.residents.clear();
        });
        GoHome();
        MeetBob();
        // The same key serves for looking up the boss and for entering it, so the hit points sent
        // to the server are those that the tests reckon with.
        const std::string key = QuestDef::GetBigBossStatusKey(*QuestDef::GetStageData(kStage), false);
        const auto boss = EnemyDef::GetBigBossEnemyParam(ENEMY_ID::KARASU, kLevel, key);
        // The answer brings the number of the battle, which the call for help below and nearly all
        // later requests need.
        id = Ask<JsonResSetBigBossMyEntry>(JsonReqSetBigBossMyEntry(0, kStage, false, false, ENEMY_ID::KARASU, kLevel,
                                                                    boss->_hp, 5, key, false, false),
                                           "ボブ")
                 .entryMyBattle->battle_id;
        Ask<JsonResRequestBigBossRescue>(JsonReqRequestBigBossRescue(id, false, false, true), "ボブ");
        // A copy with the full hit points, which stays as it is when the tests change the boss in
        // the battle.
        return Make<Big_Boss_ParamRow>(*boss);
    }
    // From home to somebody who has called, once `ready` is done.
    void FollowCall(
        const std::string& words, const std::string& then, const std::function<void()>& ready = [] {}) {
        // Agents, areas and points come first, since what they open is opened by the loop below.
        // Left for later, it would be announced at home, in front of the button for rescues.
        Grow();
        while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
        // Clears the marks of new agents as well, which would otherwise lead off to their
        // training.
        std::ranges::fill(CurrentPlayer().m_AgentUnlockData._able_unlock_new_badges, 0);
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(1);
        WaitForHome();
        Touch("救援");
        PlayUntil([&] { return Shows(words); });
        Picture();
        // The call is already on the screen but not yet touched. A test can use this moment to let
        // the battle change behind the player's back.
        ready();
        Touch(words);
        PlayUntil([&] {
            if (const auto no = Find("いいえ", true)) Tap(*no);
            return Shows(then);
        });
        Pass(1);
        Picture();
    }
    // Needs a battle that Bob has called for. It goes on from his page through the choice of
    // agents and helper, and ends when the player's first turn has come.
    void Rescue(const std::string& words) {
        FollowCall(words, "出撃準備");
        for (const char* button : {"出撃準備", "おすすめ編成", "救援する"}) Touch(button);
        WaitFor("無制限");  // he comes along whenever he is wanted
        Picture();
        for (const char* button : {"助っ人なしで行く", "出発する"}) Touch(button);
        Begin();
    }
    void Begin() {
        ASSERT_TRUE(Wait([] { return IsInBattle() && Sys::Battle()->m_EnemyManager->IsExistBigBoss(); }));
        WaitForTurn();
        // Set once the turn has begun. A count of 99 is more than any test here plays, so the boss
        // doesn't leave on its own.
        Boss().Param()._cnt_down = 99;  // it has all the time that they need
    }
    // With every member at zero, the result check finds the battle lost, and no enemy has to
    // strike first.
    static void Fall() {
        for (const Ptr<PlayerParam>& member : Setting().m_MemberPlParams) member->_hp = 0;
        Turn().SetState(BTL_TURN_STATE::RESULT_CHECK);
    }
    // Without a word from anybody else.
    void FellHere() {
        // One hit point is left on this screen alone; the server's count stays as it is. The tests
        // that want both to agree let Bob strike first.
        Boss().Param()._hp = 1;
        // Puts the next exchange with the server out of reach of the few turns played here, so the
        // boss falls by the player's own line.
        Setting().m_BigBossBattleUpdateTurn = 99;
        for (int i = 0; i < 40 && !Boss().IsDie(); ++i) {
            WaitForTurn();
            LoadShells();
            Trace(BestLine());
            // Either end of the line will do: the boss has fallen, or it stands and the next turn
            // has come.
            Wait([] { return Boss().IsDie() || IsMyTurn(); });
        }
    }
    // Draws lines until something comes of them.
    void FightUntil(const std::function<bool()>& condition) {
        // At most eight lines are drawn, and running out of them is no failure here. The tests
        // therefore check the condition again afterwards.
        for (int i = 0; i < 8 && !condition() && !IsOver(); ++i) {
            Trace(BestLine());
            WaitForTurn();
            Wait(condition, 3);
        }
    }
    // Set by MeetBobWhoCalls() when Bob finds the boss. Where the player finds it, the test takes
    // the number from Setting() once the battle has begun.
    std::string id;
};

TEST_F(Raids, ABossFallsToBothOfThem) {
    const auto boss = MeetBobWhoCalls();

    // Whoever looks where help is wanted finds him, and pays with another kind of points.
    const int bp = CurrentPlayer().GetBp();
    // Points are read before this and compared after it: a rescue costs one of them.
    Rescue("ボブからの救援依頼");
    EXPECT_EQ(CurrentPlayer().GetBp(), bp - 1);
    EXPECT_TRUE(Wait([&] { return Shows("参戦 2人"); }, 1)) << TextOf("Fighters");

    // What the player deals reaches the server while the battle goes on.
    Strike();
    // The row holds the full hit points and the battle what remains, so the difference is what the
    // player alone has dealt. Bob hasn't struck yet.
    const int dealt = boss->_hp - Boss().Param()._hp;
    ASSERT_GT(dealt, 0) << Where();
    EXPECT_TRUE(Wait([&] { return Left() == boss->_hp - dealt; }, 5)) << Left() << " after " << dealt;

    // And the other way round: the boss suffers here what it has suffered there, and falls.
    const auto deal = [&](int dmg) {
        const SendBigBossDmg request(id, {{.dmg = dmg, .ticks = dmg}}, 1);
        // The very same request goes out twice and must count once. That is why the news below
        // speaks of 500 and the two counts agree afterwards.
        for (int again = 0; again < 2; ++again)  // the first answer may have been lost
            Ask<JsonResBattleBigBossAddDmg>(request, "ボブ");
    };
    deal(500);
    const auto heard = [&] { return Shows("ボブの攻撃！") || IsOver(); };
    FightUntil(heard);
    Picture();
    EXPECT_TRUE(Shows("ボブの攻撃！500のダメージ！")) << TextOf("News") << Where();
    EXPECT_EQ(Wait([&] { return Left() == Boss().Param()._hp; }, 5), true) << Left() << " " << Boss().Param()._hp;

    // As much as the boss had when whole, and so more than it has left. What goes beyond zero must
    // not show in anybody's score, as the sum at the end proves.
    deal(boss->_hp);
    for (int i = 0; i < 8 && !IsOver(); ++i) {
        Trace(BestLine());
        WaitForTurn();
        // The fall is news from the server, so each line is followed by a while in which it can
        // arrive.
        Wait([] { return IsOver(); }, 6);
    }
    EXPECT_EQ(Setting().m_QuestResult, QUEST_RESULT::WIN) << Where();
    EXPECT_EQ(Left(), 0);

    // It is told on the map, and its reward comes once.
    PlayUntil([&] { return Shows("討伐成功！") && Shows("準MVP"); });
    EXPECT_TRUE(Shows("MVP") && Shows("準MVP") && Shows("ボブ") && Shows("ソラ"));
    // A heart that doesn't get through is no matter, and can be given again.
    server.Break({"addGood", [](WebResponse& answer) { answer.status = 500; }, -1});
    Pass(1);
    PressUntil("ButtonGood0");  // the week's score may have reached a mark
    Touch("ButtonGood0");
    Pass(1);
    EXPECT_FALSE(Shows("リトライ"));
    // Until here each heart is answered with an error. The same button has to work now, which
    // shows that the failed try wasn't taken for a heart given.
    server.Mend();
    Touch("ButtonGood0");
    WaitFor("♥ 1");
    Picture();
    PlayUntil([&] { return Shows("バトル履歴"); });              // back to the others who need help
    EXPECT_TRUE(Wait([&] { return !Shows("討伐成功！"); }, 1));  // the window takes a moment to leave
    Touch("バトル履歴");
    WaitFor("結果を見る");
    Picture();

    // Both see the same result.
    for (const char* name : {"ボブ", ""}) {
        const auto result = Ask<JsonResGetBigBossResult>(JsonReqGetBigBossResult(id), name).getResult;
        EXPECT_EQ(result->battle_data->entry_count, 2);
        // Bob dealt 500 and then all that was left, so he stands first.
        EXPECT_EQ(result->mvp_1->nickname, "ボブ");
        EXPECT_EQ(result->mvp_2->nickname, "ソラ");
        // Both shares together make exactly the boss's hit points: his last blow counts only as
        // far as there was something to take.
        EXPECT_EQ(result->mvp_1->dmg + result->mvp_2->dmg, boss->_hp);
    }
}

TEST_F(Raids, ItEndsForAllWhenItsFinderGivesUp) {
    MeetBobWhoCalls();
    Rescue("ボブからの救援依頼");
    Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id), "ボブ");
    const auto escapes = [] { return Setting().m_IsBossCountDownDie; };
    // The screen learns of the end only through its exchange with the server, so a few lines have
    // to be drawn before the boss leaves.
    FightUntil(escapes);
    EXPECT_TRUE(escapes()) << Where();
    EXPECT_TRUE(Wait([&] { return Shows("BOSS ESCAPE"); }, 5)) << Where();
    Picture();
}

// Nobody pays for what is over: neither before the question nor while it waits.
TEST_F(Raids, WhoFallsBeforeAShadowThatHasGoneStaysDown) {
    MeetBobWhoCalls();
    Rescue("ボブからの救援依頼");
    // The battle is over before the player falls, so the question whether to stand up mustn't come
    // at all.
    Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id), "ボブ");
    Fall();
    WaitFor("この討伐は、もう終わっています");
    EXPECT_FALSE(Shows("立ち上がりますか"));
    PlayUntil([&] { return Shows("バトル履歴"); });
}
TEST_F(Raids, WhoStandsUpTooLateDoesntPay) {
    MeetBobWhoCalls();
    Rescue("ボブからの救援依頼");
    const int gems = CurrentPlayer().m_GemData.GetAmount();
    Fall();
    Touch("続ける");
    // Here the question has been answered and the price is being chosen when the battle ends. The
    // server has to be heard before the gems are taken.
    Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id), "ボブ");
    Touch("ジェム");
    WaitFor("この討伐は、もう終わっています");
    PlayUntil([&] { return Shows("バトル履歴"); });
    EXPECT_EQ(CurrentPlayer().m_GemData.GetAmount(), gems);
}

// Its finder may give up, or its hour end, while it still falls on this screen.
TEST_F(Raids, AFallCountsAtOnce) {
    const auto boss = MeetBobWhoCalls();
    Rescue("ボブからの救援依頼");
    // Leaves one hit point on the server, the same as FellHere() leaves on the screen. The last
    // blow is thus the player's on both sides.
    Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = boss->_hp - 1, .ticks = 1}}, 1), "ボブ");
    FellHere();
    EXPECT_TRUE(Wait([&] { return Left() == 0; }, 1)) << Where();
    // The server knows of the fall while the battle here is still running. This is the gap in
    // which Bob gives up below, and the victory must stand all the same.
    EXPECT_FALSE(IsOver());
    Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id), "ボブ");
    PlayUntil([&] { return Shows("討伐成功！"); });
}

TEST_F(Raids, WhatHasGoneMeanwhileIsNoVictory) {
    MeetBobWhoCalls();
    Rescue("ボブからの救援依頼");
    Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id), "ボブ");
    // On this screen the last hit point goes, but the battle was closed on the server before. The
    // server's word decides, and the result is a defeat.
    FellHere();
    WaitFor("BOSS ESCAPE");
    Picture();
    EXPECT_FALSE(Shows("BOSS DEFEAT"));
    PlayUntil([&] { return Shows("バトル履歴"); });
    EXPECT_EQ(Setting().m_QuestResult, QUEST_RESULT::LOSE);
}

TEST_F(Raids, AFallCountsThoughTheServerWasAwayUntilTheHourWasOver) {
    const auto boss = MeetBobWhoCalls();
    Rescue("ボブからの救援依頼");
    Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = boss->_hp - 1, .ticks = 1}}, 1), "ボブ");
    // Nothing answers at this address, so the blow that fells the boss can't be delivered.
    Sys::Net()->ServerUrl = "http://127.0.0.1:1/";
    FellHere();
    WaitFor("リトライ");
    // 3700 seconds are a little more than an hour. The clock moves on before the server is back,
    // so the blow can only arrive when the time is over.
    g_ClockAhead += 3700;
    Sys::Net()->ServerUrl = server.Url();
    Touch("リトライ");
    PlayUntil([&] { return Shows("討伐成功！"); });
    EXPECT_EQ(Left(), 0);
}

// Somebody else may fell it while one lies there, and the same turn may be played again.
TEST_F(Raids, WhoLiesDownHasDealtTheirBlowAndOnlyOnce) {
    const auto boss = MeetBobWhoCalls();
    Rescue("ボブからの救援依頼");
    // Enters a blow without drawing a line, lets the player fall, and returns all that the server
    // has counted so far, not just this blow.
    const auto strike_and_fall = [&](int dmg) {
        Setting().AddBigBossDmgList(dmg);
        Fall();
        WaitFor("立ち上がりますか");
        Pass(1);
        return boss->_hp - Left();
    };
    EXPECT_EQ(strike_and_fall(100), 100);
    // After each restart the same turn is played again, and its blow takes the place of the
    // earlier one. So the server's total goes from 100 to 100 and then to 130; added up, it would
    // come to 330.
    for (const int dmg : {100, 130}) {
        Restart();
        Touch("TOUCH TO START");
        Touch("再開する");
        Begin();
        EXPECT_EQ(strike_and_fall(dmg), dmg);
    }
    // Bob ends it while the player still lies there. Her 130 are on the server by then, and giving
    // up leads to the victory.
    Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = boss->_hp, .ticks = 1}}, 1), "ボブ");
    Touch("あきらめる");
    PlayUntil([&] { return Shows("討伐成功！"); });
    EXPECT_TRUE(Shows("ソラ")) << "she has a part in it";
}

// One blow without a battle has its price, and whoever lends an agent for it is called as for any other.
TEST_F(Raids, AQuickRescueCountsItsHelper) {
    MeetBobWhoCalls();
    const int carl = Meet("カール"), me = Sys::DataStore()->m_Customer->user_id;
    server.Between([&] {
        Account account = *server.Players().FindByNumber(me);
        // Carl has to be the player's friend before the choice of helpers opens, where he is
        // picked by name. The account is a copy, so it is stored again.
        account.friends = {carl};
        server.Players().Store(account);
    });
    FollowCall("ボブからの救援依頼", "出撃準備");
    const int bp = CurrentPlayer().GetBp();
    for (const char* button : {"クイック救援", "おすすめ編成", "救援する", "カール", "加勢する"}) Touch(button);
    PressUntil("クイック救援！", false);
    // The price is the same single point that a rescue with a battle costs.
    EXPECT_EQ(CurrentPlayer().GetBp(), bp - 1);
    EXPECT_EQ(CurrentPlayer().m_AcvRecord.GetValue(ACV_KIND::HELPER_BATTLE), 1);
    Pass(1);
    // Lending an agent is counted in two places: once in the player's own record, and once for
    // Carl on the server.
    EXPECT_EQ(server.Players().FindByNumber(me)->calls.Get(carl), 1);
}

TEST_F(Raids, WhoComesTooLateIsToldSo) {
    const auto boss = MeetBobWhoCalls();
    // Bob fells the boss after his call has appeared and before it is touched, so the screen
    // offers something that is already over.
    FollowCall("ボブからの救援依頼", "この討伐は、もう終わっています", [&] {
        Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = boss->_hp, .ticks = 1}}, 1), "ボブ");
    });
    Touch("OK");
    WaitFor("バトル履歴");
}

TEST_F(Raids, NobodyBuysPointsForWhatIsOver) {
    MeetBobWhoCalls();
    FollowCall("ボブからの救援依頼", "出撃準備");
    for (const char* button : {"出撃準備", "おすすめ編成"}) Touch(button);
    // With no points left, the button first leads to the offer of more. Once the battle has ended,
    // the same button must tell that instead of offering again.
    CurrentPlayer().SubBp(CurrentPlayer().GetBp());
    Touch("救援する");
    WaitFor("BPが足りません");
    Touch("Close");
    Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id), "ボブ");
    Touch("救援する");
    WaitFor("この討伐は、もう終わっています");
    Touch("OK");
    WaitFor("バトル履歴");
}

TEST_F(Raids, AResidentComesWhenNobodyElseDoesAndItGoesOnAfterAPause) {
    GoHome();
    // The residents stay in this test, since MeetBobWhoCalls() isn't used. Bob is only there to
    // ask for the count and to join in later.
    MeetBob();
    SetOut();
    // The player has found this boss, so the number comes from the battle itself. Left() can't be
    // asked before.
    id = Setting().m_BigBossBattleId;
    const int whole = Boss().Param()._hp;

    // Those who were called can be called again ten minutes later.
    Touch("救援");
    WaitFor("ほかのプレイヤー");
    Picture();
    Touch("依頼する");
    WaitFor("救援依頼を出しました！");
    Touch("OK");
    WaitFor("あと09:");

    Strike();
    const int dealt = whole - Boss().Param()._hp;
    ASSERT_GT(dealt, 0) << Where();
    // The count has to be lower than the player's own blows explain. If nobody else strikes, it
    // stays at whole - dealt.
    EXPECT_TRUE(Wait([&] { return Left() < whole - dealt; }, 5)) << "nobody helps";
    FightUntil([&] { return Shows("の攻撃！"); });
    EXPECT_FALSE(Shows("参戦 1人")) << Where();
    Touch("ログ");
    WaitFor("が参戦しました！");
    Touch("Close");

    // While the program is away, others go on.
    Ask<JsonResSetBigBossRescueEntry>(JsonReqSetBigBossRescueEntry(id), "ボブ");
    // Bob has joined by the request before this one; his 70 are dealt while the program is closed
    // and have to be told after it returns.
    Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = 70, .ticks = 1}}, 1), "ボブ");
    Restart();
    Touch("TOUCH TO START");
    Touch("再開する");
    Begin();
    EXPECT_TRUE(Wait([&] { return Shows("ボブの攻撃！70のダメージ！"); }, 10)) << TextOf("News") << Where();
    EXPECT_TRUE(Wait([&] { return Boss().Param()._hp == Left(); }, 5)) << Left() << Where();
    Picture();

    // And they may end it.
    Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = whole, .ticks = 2}}, 1), "ボブ");
    Restart();
    Touch("TOUCH TO START");
    Touch("再開する");
    WaitFor("戦闘は終了しています");
    Touch("OK");
    WaitFor("討伐成功！");
    Picture();
    // The battle counts as open until its result has been left behind. Only then can the next one
    // start from the beginning.
    PlayUntil([] { return !Sys::Battle()->HasOpenBattle(); });
    EXPECT_FALSE(Sys::Battle()->m_IsSetUpBySaveData) << "the next battle would be this one";
}

// So it is when the finder meets an unknown one again that got away: whoever helped has left.
TEST_F(Raids, ABattleThatGoesOnWithoutThemIsOverForWhoeverLeft) {
    MeetBobWhoCalls();
    Rescue("ボブからの救援依頼");
    // Without a name this is the player's own request and not the finder's, so the battle goes on
    // and only she is out of it.
    Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id));
    Restart();
    Touch("TOUCH TO START");
    Touch("再開する");
    WaitFor("戦闘は終了しています");
    Touch("OK");
    PlayUntil([] { return !Sys::Battle()->HasOpenBattle(); });
}

// The turn brings a page of its own while that of the call is read.
TEST_F(Raids, OneHelpPageWaitsForTheOther) {
    GoHome();
    SetOut();
    // Marks the page about calling for help as not yet read, so that the first touch on the button
    // will bring it up.
    CurrentPlayer().m_TutorialData._first_info_status.at(static_cast<std::size_t>(FIRST_INFO::FIRST_RESCUE_REQUEST)) =
        false;
    BattleTutorialChecker& pages = *Sys::Battle()->m_TutorialChecker;
    pages._isActive = true;
    // The page of the turn is made unread as well. Both are now due at the same time, which is the
    // case to be tested.
    pages._isEndInfo.at(static_cast<std::size_t>(EXTRA_INFO::FIRST_WAIT_OVER)) = false;
    Trace(BestLine());
    Touch("救援");
    // The line is still running when help is asked for, so the turn's page comes up while the
    // other one is open.
    EXPECT_FALSE(IsMyTurn());
    Pass(15);
    PlayUntil([&] { return Find("依頼する", true).has_value(); });
    EXPECT_TRUE(pages.IsEndInfo(EXTRA_INFO::FIRST_WAIT_OVER));
    Touch("依頼する");
    WaitFor("救援依頼を出しました！");
    Touch("OK");
    EXPECT_TRUE(Wait([&] { return !Shows("ほかのプレイヤー"); }, 1));
    WaitForTurn();
}

// Whoever loses meets it again, and whoever comes back after others have felled it hears of that.
TEST_F(Raids, AnEventsBossStandsUntilItFalls) {
    server.Between([this] { server.content.calendar.turns = {{301}, {211}}; });
    // Called after the calendar has been changed, because it is what takes the game home under the
    // new turns.
    MeetBobWhoCalls();
    Grow();
    while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
    std::ranges::fill(CurrentPlayer().m_AgentUnlockData._able_unlock_new_badges, 0);
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_STAGE, .stage_id = 3010101});
    PressUntil("出撃準備");
    Pass(1);
    EXPECT_TRUE(Shows("捜索中…"));
    // The player joins Bob's battle without fighting in it. When he fells the boss, its end waits
    // for her and has to be passed before she can meet one of her own.
    Ask<JsonResSetBigBossRescueEntry>(JsonReqSetBigBossRescueEntry(id));
    Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = 1'000'000, .ticks = 1}}, 1), "ボブ");
    Touch("出撃準備");
    PressUntil("初回バトル後に救援依頼可能", false);  // past the end of his
    for (const char* button : {"出撃準備", "おすすめ編成", "助っ人選択へ", "助っ人なしで行く", "出発する"})
        Touch(button);
    Begin();
    // From here on `id` is the player's own battle and no longer Bob's. The requests below and
    // Left() all go by it.
    id = Setting().m_BigBossBattleId;
    // Leaves the battle on purpose. The boss must still be there afterwards, with help to be
    // called for.
    for (const char* button : {"メニュー", "リタイア", "はい"}) Touch(button);
    PressUntil("Label_Wait", false);
    EXPECT_TRUE(Shows("救援可能！"));
    Touch("Close");
    Pass(1);
    EXPECT_TRUE(Shows("平常　技まで")) << "the map tells of it, too";
    EXPECT_FALSE(Shows("捜索中…"));
    Touch("討伐をやめる");
    WaitFor("参加している全員のバトルが終わり");
    // The question is only read and not agreed to, so the boss stays for Bob to fell.
    Touch("もどる");

    Ask<JsonResRequestBigBossRescue>(JsonReqRequestBigBossRescue(id, false, false, true));
    Ask<JsonResSetBigBossRescueEntry>(JsonReqSetBigBossRescueEntry(id), "ボブ");
    Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = 1'000'000, .ticks = 1}}, 1), "ボブ");
    // Bob has ended it in the meantime, so the same button now leads to the result and not into a
    // battle.
    Touch("出撃準備");
    WaitFor("討伐成功！");
    PlayUntil([&] { return Shows("捜索中…"); });
    EXPECT_EQ(TextOf("Label_Stage"), "2段目") << "the way goes on";
    Picture();
}

TEST_F(Raids, TheMapTellsThatSomebodyCalls) {
    MeetBobWhoCalls();
    Grow();
    while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
    Sys::Scene()->Jump("SceneQuest", ToQuest());
    PlayUntil([&] {
        if (const auto no = Find("いいえ", true)) Tap(*no);
        return Shows("出撃準備");
    });
    const Ref<StoryPage> page = World::FindComponent<StoryPage>();
    ASSERT_TRUE(page);
    // The badge may be hidden at first, so the object is kept and asked again until it shows.
    const Ref<SceneObject> mark = page->Button_Rescue->Get<RescueBadge>()->Mark;
    EXPECT_TRUE(Wait([&] { return mark->ActiveSelf(); }, 5));
    // Bob is the only one who calls, the residents having been taken out, so the mark counts 1.
    EXPECT_EQ(mark->GetBelow<Label>()->text, "1");
    Picture();
}

TEST_F(Raids, WhoeverIsBeyondAllLimitsIsArmed) {
    GoHome();
    Sys::Scene()->Jump("SceneBattle", BattleOrder{{AGENT_ID{1}}, 3020102});
    ASSERT_TRUE(Wait([] { return IsInBattle() && Sys::Battle()->m_EnemyManager->IsExistBigBoss(); }));
    WaitForTurn();
    // Set by hand at the first turn. What follows from it on the board is looked for only after a
    // strike.
    Setting().m_MemberPlParams[0]->_is_dboot = true;
    const BattleIconManager& board = *Sys::Battle()->m_IconManager;
    const auto is_armed = [&] {
        return std::ranges::any_of(board.GetIconList(BTL_ICON_KIND::ATTACK),
                                   [](const auto& gun) { return gun->m_GunType == BTL_ICON_GUN_TYPE::QUAD_1234; });
    };
    int turns = 0;
    // Ends with the first armed gun, or after four strikes: `turns` goes up after each one without
    // success, and the fourth makes it 4.
    do {  // now and then the line has taken every gun
        Strike();
        WaitForTurn();
    } while (!is_armed() && ++turns < 4);
    EXPECT_TRUE(is_armed());
    for (const auto& herb : board.GetIconList(BTL_ICON_KIND::HERB))
        EXPECT_TRUE(herb->IsGoldPanel() || herb->IsOriginalPanel()) << "only what is rare is spared";
}

// To look at: WALK_PICTURES=/tmp/bosses test_game --gtest_also_run_disabled_tests --gtest_filter='*EachKin*'
TEST_F(Raids, DISABLED_EachKinComesIsStruckStrikesAndFalls) {
    GoHome();
    for (const int agent : {1, 2, 3, 4}) {
        Sys::DataStore()->m_UserGameData->ObtainAgent(AGENT_ID{agent}, 1);
        Sys::DataStore()->m_UserGameData->m_AgentUnlockData.GetParam(AGENT_ID{agent})->SetStatus(100, false);
    }
    for (const int stage : {3020102, 3020103, 3020104, 3020105, 3020106, 3020107, 3020109}) {  // birds fly above
        Sys::Scene()->Jump("SceneBattleTag", BattleOrder{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, stage});
        // The stage is compared, too, because the signs of a battle alone don't tell which of the
        // seven it is.
        ASSERT_TRUE(Wait([&] {
            return IsInBattle() && Setting().m_QuestStageID == stage && Sys::Battle()->m_EnemyManager->IsExistBigBoss();
        }));
        WaitForTurn();
        // Both counts end with the coming turn, so that the boss uses its skill and its blow while
        // pictures are taken.
        Boss().Param()._rest_skill_turn = Boss().Param()._rest_atk_turn = 1;
        Strike();
        Trace(BestLine());
        // Up to six pictures, half a second apart, and thus three seconds of the boss's turn;
        // fewer if the player's turn comes sooner.
        for (int i = 0; i < 6 && !IsMyTurn() && !IsOver(); ++i) Pass(0.5f), Picture();
        if (!IsOver()) WaitForTurn();
        Boss().Param()._hp = Boss().Param()._hp_max / 5;  // now it is at its worst
        Strike();
        // With one hit point left, the next strike that reaches the boss is its last, and the fall
        // comes into the picture.
        Boss().Param()._hp = 1;
        if (!IsOver()) Strike();
        Picture();
        // Goes home after each kind, so that the next battle doesn't start from within this one.
        Sys::Scene()->ReqJumpAsync("SceneLabo", true);
        WaitForHome();
    }
}

}  // namespace
}  // namespace zel
