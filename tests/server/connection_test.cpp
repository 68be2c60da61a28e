// The game's connection against the server that ships with it.
#include <arpa/inet.h>
#include <poll.h>
#include <unistd.h>

#include <thread>

#include <gmock/gmock.h>

#include "../engine/net/loopback.h"
#include "app/services/fade.h"
#include "data/defs/enums/connection.h"
#include "data/player/inventory.h"
#include "engine/base/assets.h"
#include "engine/draw/atlas.h"
#include "engine/draw/late_sprites.h"
#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/object/service.h"
#include "engine/record/test_clock.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/connection_dialogs.h"
#include "net/connection/own_server.h"
#include "net/connection/pack_tables.h"
#include "net/connection/sys_net.h"
#include "net/messages/account.h"
#include "net/messages/battle.h"
#include "net/messages/daily.h"
#include "net/messages/events.h"
#include "net/messages/friends.h"
#include "net/messages/purchases.h"
#include "net/messages/request.h"
#include "net/messages/rewards.h"
#include "net/records/account.h"
#include "net/records/sent.h"
#include "online_test.h"

namespace zel {

// What the connection asks of the common UI.
class FakeUI : public Component, public ConnectionDialogs {
    COMPONENT(FakeUI, Component)
    std::vector<Box> boxes;
    // Keeps each box instead of showing it, so that a test can read its texts and press its button
    // by calling box.yes().
    void OpenBox(const Box& box) override { boxes.push_back(box); }
};
FIELDS(FakeUI)

// What it asks of the data store.
class FakeStore : public Component, public PackTables {
    COMPONENT(FakeStore, Component)
};
FIELDS(FakeStore)

namespace {

using testing::HasSubstr;

// Adds to the online fixture what the connection calls back into: a fade, a UI that collects boxes
// and a store for pack tables. The tests send requests to the server member, then look at net for
// the answer and at server.Players() for what was kept.
class ConnectionTest : public OnlineTest {
  protected:
    void SetUp() override {
        OnlineTest::SetUp();
        services->Add<SysFade>();
        detail::Hold((ui = services->Add<FakeUI>()).GetObject());
        detail::Hold((store = services->Add<FakeStore>()).GetObject());
        World::Frame(0.01f);
    }

    Ref<FakeUI> ui;
    Ref<FakeStore> store;
};

TEST_F(ConnectionTest, ADeviceWithoutAnAccountRegistersAndIsKnownFromThenOn) {
    Send(net->CreateGameRequest(JsonReqRegistNickname("アン")));
    EXPECT_EQ(net->Result(), WWW_RESULT::APP_ERROR);
    EXPECT_EQ(net->AppErrorCode(), APP_ERROR_CODE::NO_USER);

    Register();
    ASSERT_TRUE(net->IsSuccess());
    // A refused name is no error of the connection: the answer parses each time and only its
    // status says NG or OK. The accepted name comes last, and the account holds it afterwards.
    for (const auto& [name, status] :
         {std::pair("a b!", "NG"), std::pair("管理運営", "NG"), std::pair("アン_7", "OK")}) {
        Send(net->CreateGameRequest(JsonReqRegistNickname(name)));
        const auto answer = net->ParseJSON<JsonResChunkRegistNickname>();
        ASSERT_TRUE(answer);
        EXPECT_EQ(answer->RegistNickname->status, status) << name;
    }
    EXPECT_EQ(server.Players().FindByDevice(net->GetDeviceUDID())->nickname, "アン_7");
}

// A request is known by its id, not by its content. Sending one Client twice repeats the id, so
// the server gives its first answer again; a new Client with the same code counts as a second try
// and hears 0.
TEST_F(ConnectionTest, WhoAsksAgainHearsTheSameAndNothingIsDoneTwice) {
    Register();
    server.content.serials["LANTERN"] = Make<EntityIncentive>();
    const auto accepted = [this](const SysNet::Client& client) {
        Send(client);
        return net->ParseJSON<JsonResChunkSerialCodeFin>()->SerialCodeFin;
    };
    // The first letter is full-width and the rest are small, yet the code is found under LANTERN:
    // width and case are evened out before the lookup.
    const SysNet::Client first = net->CreateGameRequest(JsonReqSerialCodeFin("ｌantern"));
    EXPECT_EQ(accepted(first), 1);
    EXPECT_EQ(accepted(first), 1);
    EXPECT_EQ(server.Players().FindByDevice(net->GetDeviceUDID())->mail.Count(), 1);
    EXPECT_EQ(accepted(net->CreateGameRequest(JsonReqSerialCodeFin("LANTERN"))), 0);
}

// Both orders are played through. If the withdrawal comes first, it and the late request both hear
// {} and no mail arrives. If the request comes first, it is carried out, one mail arrives, and the
// withdrawal hears something other than {}.
TEST_F(ConnectionTest, WhatIsWithdrawnIsDoneBeforeOrNever) {
    Register();
    const auto mails = [this] { return server.Players().FindByDevice(net->GetDeviceUDID())->mail.Count(); };
    for (const bool is_first : {false, true}) {
        const std::string code = is_first ? "FIRST" : "LATE";
        server.content.serials[code] = Make<EntityIncentive>();
        const int before = mails();
        const SysNet::Client request = net->CreateGameRequest(JsonReqSerialCodeFin(code)),
                             given_up = net->CreateGameRequest(JsonReqSerialCodeFin(code));
        // Without the same id the withdrawal would not be tied to the request it takes back.
        given_up->Headers.Set(SysNet::kRequestId, *request->Headers.Find(SysNet::kRequestId));
        given_up->Headers.Set(SysNet::kWithdraw, "1");
        for (const SysNet::Client& each : {is_first ? request : given_up, is_first ? given_up : request}) {
            Send(each);
            EXPECT_EQ(each->WWWText == "{}", !is_first) << each->WWWText;
        }
        EXPECT_EQ(mails() - before, is_first);
    }
}

TEST_F(ConnectionTest, NobodyKeepsTextsWithoutAnEndThere) {
    Register();
    for (const bool is_endless : {false, true}) {
        const auto gift = Make<MailIncentive>();
        // A title of 1000 characters is still taken and one of 1001 is refused, so both sides of
        // the limit are tried. The tower's name is only tried far apart, with 10 and 10,000.
        gift->_title = std::string(is_endless ? 1001 : 1000, 'a');
        Send(net->CreateGameRequest(JsonReqAddIncentive({gift})));
        EXPECT_NE(net->IsSuccess(), is_endless);
        const std::string tower(is_endless ? 10'000 : 10, 'a');
        Send(net->CreateGameRequest(JsonReqRegistScoreRanking(tower, 1, 1, 1, EntityAgent())));
        EXPECT_NE(net->IsSuccess(), is_endless);
    }
}

// Plays three devices in turn by resetting the device id. The first makes the code, the second
// takes the account over with it, and the third comes after the code is used up.
TEST_F(ConnectionTest, AMoveByCodeBringsTheAccountOnce) {
    Register();
    Send(net->CreateGameRequest(JsonReqMigrationCreate("secret")));
    const std::string code = net->ParseJSON<JsonResChunkMigrationCreate>()->MigrationCreateFin;
    const int user = server.Players().FindByDevice(net->GetDeviceUDID())->user_id;
    Send(net->CreateGameRequest(JsonReqMigrationInput(code, "secret")));
    EXPECT_TRUE(net->IsSuccess()) << "tried where it was made, which uses up nothing";

    net->ResetDeviceUDID();
    Register();
    const int left = server.Players().FindByDevice(net->GetDeviceUDID())->user_id;
    // The account is copied, changed and stored back. Its one friend is the account about to
    // vanish, which shows that the deletion also clears the friend lists of others.
    Account friends = *server.Players().FindByNumber(user);
    friends.friends = {left};
    server.Players().Store(friends);
    Send(net->CreateGameRequest(JsonReqMigrationInput(code, "wrong")));
    EXPECT_EQ(net->AppErrorCode(), APP_ERROR_CODE::BAD_CONDITION);
    Send(net->CreateGameRequest(JsonReqMigrationInput(code, "secret")));
    EXPECT_EQ(net->ParseJSON<JsonResChunkMigrationInput>()->MigrationInputFin, 1);
    EXPECT_EQ(server.Players().FindByDevice(net->GetDeviceUDID())->user_id, user);
    EXPECT_FALSE(server.Players().FindByNumber(left)) << "nobody could come back";
    EXPECT_EQ(server.Players().FindByNumber(user)->friends.Count(), 0);

    // Asked again, because an answer can be lost; but no other device gets it.
    Send(net->CreateGameRequest(JsonReqMigrationInput(code, "secret")));
    EXPECT_TRUE(net->IsSuccess());
    net->ResetDeviceUDID();
    Send(net->CreateGameRequest(JsonReqMigrationInput(code, "secret")));
    EXPECT_EQ(net->AppErrorCode(), APP_ERROR_CODE::BAD_CONDITION);
}

TEST_F(ConnectionTest, TheGiftOfADayIsGivenOnceAndToldUntilItIsHeardOf) {
    Register();
    // The argument is the last login period the client has heard of. While it sends 0, the server
    // repeats the gift of period 1; sending 1 confirms it, and the same day then brings no valid
    // login.
    const auto login = [&](int period) {
        Send(net->CreateGameRequest(JsonReqLogin(period)));
        return *net->ParseJSON<JsonResLogin>()->checkLogin;
    };
    for (int again = 0; again < 2; ++again) {
        const JsonResChunkCheckLogin answer = login(0);
        EXPECT_TRUE(answer.valid_login);
        EXPECT_EQ(answer.period_num, 1);
        EXPECT_EQ(answer.login_get_incentive->title, server.content.login_incentives[0]->title);
    }
    EXPECT_FALSE(login(1).valid_login);

    Account account = *server.Players().FindByDevice(net->GetDeviceUDID());
    for (const auto& [days, period] : {std::pair(1, 2), std::pair(2, 2)}) {  // a day later, and after a day without
        // Period and step go back to 1 for both cases, and login_days is emptied because today's
        // gift was already given above. A gap of one day or of two leads to period 2 and step 2
        // alike, so a missed day is neither counted nor punished.
        account.login_period = account.login_step = 1;
        account.last_login = DateTime::LocalNow().AddDays(-days);
        account.login_days.clear();
        server.Players().Store(account);
        const JsonResChunkCheckLogin answer = login(1);
        EXPECT_EQ(answer.period_num, period);
        EXPECT_EQ(answer.login_step, 2);
    }

    // A clock that was ahead brings nothing when it goes back, and costs nothing on the day after.
    account = *server.Players().FindByDevice(net->GetDeviceUDID());
    account.last_login = DateTime::LocalNow().AddDays(400);
    server.Players().Store(account);
    const int mails = account.mail.Count();
    EXPECT_FALSE(login(account.login_period).valid_login);
    account = *server.Players().FindByDevice(net->GetDeviceUDID());
    EXPECT_EQ(account.mail.Count(), mails);
    // The refused login must have brought last_login back to the present, or a day less would
    // still lie 399 days ahead and the next login would fail. Counted from today, one day less is
    // yesterday, and a gift is due.
    account.last_login = account.last_login.AddDays(-1);
    account.login_days.clear();
    server.Players().Store(account);
    EXPECT_TRUE(login(account.login_period).valid_login);

    // However often it goes to and fro, each day brings its gift once.
    const auto mails_on = [&](int day) {
        g_ClockAhead = day * 86400;
        login(0);
        return server.Players().FindByDevice(net->GetDeviceUDID())->mail.Count();
    };
    const int tomorrow = mails_on(1);
    for (const int day : {0, 1, 0, 1}) EXPECT_EQ(mails_on(day), tomorrow) << day;
    EXPECT_GT(mails_on(2), tomorrow);
    // The offset is global and would reach into the next test.
    g_ClockAhead = 0;
}

TEST_F(ConnectionTest, ReceiptsAreWantedUntilTheyAreThere) {
    Register();
    // Asks with the ids in Base64, while the stored receipt carries the plain id in its JSON. The
    // server has to match the two forms to drop T-1 and still want T-2.
    const auto wanted = [&] {
        Send(net->CreateGameRequest(JsonReqReceiptStoreCheck({Base64("T-1"), Base64("T-2")})));
        return net->ParseJSON<JsonResReceiptStoreCheck>()->storeCheck;
    };
    EXPECT_EQ(wanted().size(), 2u);
    Send(net->CreateGameRequest(JsonReqReceiptStore({R"({"TransactionID":"T-1"})"})));
    EXPECT_THAT(wanted(), testing::ElementsAre(Base64("T-2")));
}

TEST_F(ConnectionTest, TheServerRefusesWhatIsWrongAsAWhole) {
    Register();
    // The nickname is joined by an unknown action in the same request, and the whole ends in
    // ERROR. The empty nickname at the end of the test shows that the other chunk was not carried
    // out either.
    JsonReqRegistNickname request("アン");
    request.Add("more", JsonReqChunk("Games/noSuchAction"));
    Send(net->CreateGameRequest(request));
    EXPECT_EQ(net->AppErrorCode(), APP_ERROR_CODE::ERROR);

    request.chunks.Remove("more");
    // The data changes but its hash stays, so the two no longer match. An empty hash is tried next
    // and counts like a wrong one.
    request.chunks.At("RegistNickname")->data = R"({"nickname":"ボブ"})";
    for (const bool hashed : {true, false}) {
        if (!hashed) request.chunks.At("RegistNickname")->hash = "";
        Send(net->CreateGameRequest(request));
        EXPECT_EQ(net->AppErrorCode(), APP_ERROR_CODE::BAD_VALIDATION);
    }
    // What was refused has left nothing behind.
    EXPECT_EQ(server.Players().FindByDevice(net->GetDeviceUDID())->nickname, "");
}

TEST_F(ConnectionTest, NothingButPicturesAndPacksCanBeFetched) {
    const auto fetch = [this](const std::string& path) {
        HttpCall call({.url = server.Url() + path});
        EXPECT_TRUE(WaitForNetwork(10));
        return call.Status();
    };
    // An encoded .. is written %2e%2e, which a check made before decoding would miss. The double
    // slash makes the rest look like an absolute path, and the paths ending in a slash name
    // folders.
    for (const char* path : {"res/texture/%2e%2e/content.json", "res/texture//etc/passwd", "res/texture/", "res/",
                             "res/1000/%2e%2e/settings.json", "WebViews/%2e%2e"})
        EXPECT_EQ(fetch(path), 404) << path;
    // What goes wrong for one ends nothing for the others.
    server.content.campaigns.campaigns = {nullptr};
    EXPECT_EQ(fetch("res/texture/campaign/pop_vote/result-260101.svg"), 500);
    EXPECT_EQ(fetch("WebViews/contact"), 200);
}

TEST_F(ConnectionTest, EachFaultEndsInItsDialog) {
    Register();
    // Turns an answer into an application error: the header names the kind and the body carries
    // the message 理由. Rows that expect 理由 show the server's message; maintenance, an old version
    // and a lost session have texts of their own.
    const auto error = [](const char* header) {
        return [header](WebResponse& response) {
            response.headers.Set("APPERROR", header);
            response.body = R"({"error":{"code":"7","message":"理由","exception":""}})";
        };
    };
    const struct {
        std::function<void(WebResponse&)> change;
        WWW_RESULT result;
        const char *title, *body, *button;
    } cases[] = {
        {[](WebResponse& response) { response.status = 500; }, WWW_RESULT::FAIL, "エラー", "接続できません",
         "リトライ"},
        {[](WebResponse& response) { response.cut = 1; }, WWW_RESULT::FAIL, "エラー", "接続できません", "リトライ"},
        {[](WebResponse& response) { response.delay = 5; }, WWW_RESULT::TIMEOUT, "エラー", "タイムアウト", "リトライ"},
        {error("ERROR"), WWW_RESULT::APP_ERROR, "エラー", "理由", "リトライ"},
        {error("MAINTENANCE"), WWW_RESULT::APP_ERROR, "メンテナンス中", "メンテナンスを行なって", "タイトルに戻る"},
        {error("OLDVERSION"), WWW_RESULT::APP_ERROR, "アプリが更新されました", "新しいバージョン", "GooglePlay"},
        {error("BADVALIDATE"), WWW_RESULT::APP_ERROR, "エラー", "理由", "閉じる"},
        {error("BADCONDITION"), WWW_RESULT::APP_ERROR, "", "理由", "閉じる"},
        {error("SESSIONERROR"), WWW_RESULT::APP_ERROR, "接続エラー", "セッション", "再起動"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.body);
        server.Break({"createAccessToken", each.change});
        const SysNet::Client client = net->CreateGameRequest(JsonReqCreateAccessToken());
        if (each.result == WWW_RESULT::TIMEOUT) client->Timeout = 0.5f;
        Send(client);
        EXPECT_EQ(net->Result(), each.result);
        bool retried = false;
        net->OpenRetryDialog([&] { retried = true; });
        EXPECT_TRUE(net->IsBusy());
        ASSERT_FALSE(ui->boxes.empty());
        // Taking the whole list leaves it empty, so the next case can't pass with the box of this
        // one.
        const ConnectionDialogs::Box box = std::exchange(ui->boxes, {}).back();
        EXPECT_EQ(box.title, each.title);
        EXPECT_THAT(box.body, HasSubstr(each.body));
        EXPECT_EQ(box.yesText, each.button);
        if (box.yesText == std::string("リトライ")) {
            box.yes();
            EXPECT_TRUE(retried);
            EXPECT_FALSE(net->IsBusy());
        }
        // Where no retry was pressed the net is freed by hand before the next case.
        net->SetBusy(false);
    }
}

TEST_F(ConnectionTest, WhatTheServerKeepsIsShort) {
    Register();
    const std::string endless(200'000, 'x');
    EntityPayment payment;
    payment.receipt = endless;
    const JsonReqBase requests[] = {JsonReqSocialMigration({}, endless), JsonReqNotificationToken(endless),
                                    JsonReqAddGood(2, endless, ""), JsonReqCreatePaymentTransaction(payment)};
    for (const JsonReqBase& request : requests) {
        Send(net->CreateGameRequest(request));
        EXPECT_EQ(net->AppErrorCode(), APP_ERROR_CODE::BAD_CONDITION) << request.ToJson().substr(0, 50);
    }
}

TEST_F(ConnectionTest, SmallRequestsFindRoomBesideUnfinishedOnes) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(server.Port()));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    std::vector<pollfd> peers;
    for (int i = 0; i < 5; ++i) {
        const int peer = peers.emplace_back(pollfd{socket(AF_INET, SOCK_STREAM, 0), POLLIN, 0}).fd;
        ASSERT_EQ(connect(peer, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        // Announces 16,000,000 bytes and sends only the first, so the server keeps waiting for the
        // rest of the body.
        const std::string head = "POST /Games/request HTTP/1.1\r\nContent-Length: 16000000\r\n\r\n{";
        ASSERT_EQ(write(peer, head.data(), head.size()), static_cast<ssize_t>(head.size()));
    }
    // The call returns once a peer has something to read or was closed, and gives the number of
    // such peers. Five bodies would need 80,000,000 bytes; exactly one is turned away, and four
    // with 64,000,000 stay open.
    ASSERT_EQ(poll(peers.data(), peers.size(), 20'000), 1) << "one of them is too many";
    for (int i = 0; i < 300; ++i) {  // who say nothing at all
        const int peer = peers.emplace_back(pollfd{socket(AF_INET, SOCK_STREAM, 0), POLLIN, 0}).fd;
        ASSERT_EQ(connect(peer, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    }
    // The four unfinished requests and the 300 silent connections must still be open here, so the
    // sockets are closed only after this.
    Register();
    EXPECT_TRUE(net->IsSuccess());
    for (const pollfd& peer : peers) close(peer.fd);
}

TEST_F(ConnectionTest, EachUserFindsTheirOwnServer) {
    const std::string nobody = OwnServerUrl();
    net->ServerUrl = nobody;
    net->ResourceUrl = nobody + "res/";
    {
        // The server is announced for as long as the notice lives, so the braces decide when it
        // can be found. Register() has to reach it although ServerUrl still holds the old address,
        // and ResourceUrl has to move along.
        const OwnServerNotice notice(server.Port());
        EXPECT_EQ(OwnServerUrl(), server.Url());
        Register();
        EXPECT_TRUE(net->IsSuccess()) << "it has come since";
        EXPECT_EQ(net->ResourceUrl, server.Url() + "res/");
    }
    EXPECT_EQ(OwnServerUrl(), nobody);
    // A port left in the file is not believed, even though a server really listens there, because
    // no notice is alive to vouch for it.
    DataFolder().Write("server/port", std::to_string(server.Port()));
    EXPECT_EQ(OwnServerUrl(), nobody) << "of a server that was killed";

    const HttpServer second(
        server.Port(), [](const WebRequest&) { return WebResponse(); }, true);
    EXPECT_NE(second.Port(), server.Port());
}

TEST_F(ConnectionTest, AnExpiredSessionLogsInAgainButNotForEver) {
    Register();
    // On NOLOGIN the client logs in and repeats the request by itself, so a single one goes
    // unnoticed.
    const auto expired = [](WebResponse& response) { response.headers.Set("APPERROR", "NOLOGIN"); };
    server.Break({"createAccessToken", expired});
    Send(net->CreateGameRequest(JsonReqCreateAccessToken()));
    EXPECT_TRUE(net->IsSuccess());
    // With 100 refusals in store, each repeat is refused again. The client has to stop at some
    // point and pass NO_LOGIN on.
    server.Break({"createAccessToken", expired, 100});
    Send(net->CreateGameRequest(JsonReqCreateAccessToken()));
    EXPECT_EQ(net->AppErrorCode(), APP_ERROR_CODE::NO_LOGIN);
}

TEST_F(ConnectionTest, ASessionIsToldOnlyToWhoGaveIt) {
    std::string heard;
    const auto answer = [&](const std::string& request) {
        heard = request;
        return Loopback::Ok("", "Set-Cookie: session=7\r\n");
    };
    const Loopback own(answer), other(answer);
    // The first visit to own has no cookie yet, and the second brings back what the first was
    // given. The other server must not hear of it, although the client holds a session by then.
    for (const auto& [server, is_told] : {std::pair(&own, false), {&own, true}, {&other, false}}) {
        heard.clear();
        Send(net->CreateRequest(server->Url()));
        EXPECT_THAT(heard, testing::StartsWith("GET / "));
        EXPECT_EQ(heard.find("session=7") != heard.npos, is_told) << heard;
    }
}

TEST_F(ConnectionTest, NoAnswerAtAllIsAskedForAgain) {
    Register();
    // Three requests stay unanswered; the client repeats by itself until the fourth succeeds.
    server.Break({"createAccessToken", [](WebResponse& response) { response.silent = true; }, 3});
    Send(net->CreateGameRequest(JsonReqCreateAccessToken()));
    EXPECT_TRUE(net->IsSuccess());

    // Whoever gives up during the pause sends no more.
    std::atomic<int> sent = 0;
    server.Break({"createAccessToken", [&](WebResponse& response) { response.silent = ++sent; }, 100});
    const SysNet::Client client = net->CreateGameRequest(JsonReqCreateAccessToken());
    client->Request();
    Run([&] { return sent > 0; });
    // Game time moves on by 20 × 0.05 = 1 second and the open attempt is waited for, so that the
    // client stands in the pause between two attempts when it is disposed of.
    for (int i = 0; i < 20; ++i) World::Frame(0.05f);
    WaitForNetwork(10);
    World::Frame(0.05f);  // now the client knows how it ended
    const int before = sent;
    client->Dispose();
    Run([&] { return !net->IsBusy(); });
    EXPECT_EQ(net->Result(), WWW_RESULT::FAIL) << "nobody was waited for";
    EXPECT_EQ(sent, before);
}

TEST_F(ConnectionTest, ReportsKeepSecretsToThemselves) {
    Register();
    std::atomic<int> told = 0;
    server.Break({"activityLog", [&](WebResponse&) { ++told; }, -1});
    // Each case puts the word secret in another place: inside JSON with escaped quotes, in form
    // fields, and in the query of a URL. The first string picks the request to break and must turn
    // up in the log.
    const std::pair<const char*, std::function<SysNet::Client()>> cases[] = {
        {"migrationCreateFin", [&] { return net->CreateGameRequest(JsonReqMigrationCreate("my \"secret\"")); }},
        {"Contacts/post",
         [&] {
             const Texts post{{"address", "secret@example"}, {"body", "灯"}, {"viewer_id", "secret"}};
             return net->CreateGameRequest(post, "Contacts", "post");
         }},
        {"Callbacks/linked", [&] { return net->CreateRequest(server.Url() + "Callbacks/linked?viewer_id=secret"); }},
    };
    for (const auto& [what, request] : cases) {
        server.Break({what, [](WebResponse& response) { response.status = 500; }});
        reports.clear();
        const int before = told;
        Send(request());
        EXPECT_THAT(reports, testing::Contains(HasSubstr("wwwerror")));
        EXPECT_THAT(reports, testing::Each(testing::Not(HasSubstr("secret"))));
        // An empty answer is followed by no activity log, and waiting for one would not end.
        if (net->WWWClientResult()->ByteData.empty()) continue;  // there is nothing else to tell
        Run([&] { return told > before; });
        EXPECT_THAT(m_Log, testing::AllOf(HasSubstr("activity www_error"), HasSubstr(what)));
    }
    EXPECT_THAT(m_Log, testing::Not(HasSubstr("secret")));
}

TEST_F(ConnectionTest, NoServerLearnsWhoPlaysOnAnother) {
    const std::string id = net->GetDeviceUDID();
    std::set<std::string> told;
    // The host alone decides. localhost.example merely begins like localhost, and in the last row
    // what stands before the @ is user and password, while the host is Friend.example.
    const std::pair<const char*, bool> servers[] = {
        {"http://localhost:8620/", true},      {"http://[::1]/", true},
        {"https://127.0.0.1/", true},          {"https://friend.example/", false},
        {"https://localhost.example/", false}, {"http://127.0.0.1:x@Friend.example:8620/", false},
    };
    for (const auto& [url, is_own] : servers) {
        net->ServerUrl = url;
        const SysNet::Client client = net->CreateGameRequest(JsonReqCreateAccessToken());
        EXPECT_EQ(*client->Headers.Find("login-udid") == id, is_own) << url;
        EXPECT_EQ(net->ForServer("account") == "account", is_own) << url;
        told.insert(net->GetDeviceUDID());
    }
    // Six servers give three ids: the device's own for the three local ones, one for
    // friend.example, whose case, port and scheme make no difference, and one for
    // localhost.example.
    EXPECT_EQ(told.size(), 3u) << "each host its own, and always the same";
}

// The two files that tell who plays, and what can happen to them.
TEST_F(ConnectionTest, WhoPlaysIsKnownOrAskedForButNeverSomebodyNew) {
    const std::string id = net->GetDeviceUDID(), copy = SysNet::FNAME_BACKUP_VIEWER_ID, own = "device.prefs";
    ASSERT_EQ(id.size(), 36u);
    const Folder folder = DataFolder();
    const std::string own_text = *folder.Read(own), copy_text = *folder.Read(copy);
    // Flips the lowest bit of the middle character, so the length stays right and only the content
    // can give the damage away.
    const auto garbled = [](std::string text) { return text[text.size() / 2] ^= 1, text; };
    const auto make_folder = [&](const std::string& file) {
        folder.Delete(file);
        std::filesystem::create_directory(*folder.PathOf(file));
    };
    // One intact file of the two is enough to know the id. Only the last three cases harm both,
    // and there the id has to stay empty, since a new one would lead to a different player.
    const struct {
        const char* what;
        std::function<void()> harm;
        bool is_known;
    } kCases[] = {
        {"own file gone", [&] { folder.Delete(own); }, true},
        {"own file empty", [&] { folder.Write(own, ""); }, true},
        {"own file cut", [&] { folder.Write(own, own_text.substr(0, 30)); }, true},
        {"a wrong letter in it", [&] { folder.Write(own, garbled(own_text)); }, true},
        {"a folder in its place", [&] { make_folder(own); }, true},
        {"copy gone", [&] { folder.Delete(copy); }, true},
        {"copy garbled", [&] { folder.Write(copy, garbled(copy_text)); }, true},
        {"a folder in the copy's place", [&] { make_folder(copy); }, true},
        {"both broken", [&] { folder.Write(own, "x"), folder.Write(copy, "x"); }, false},
        {"one gone, one broken", [&] { folder.Delete(own), folder.Write(copy, "x"); }, false},
        {"folders only", [&] { make_folder(own), make_folder(copy); }, false},
    };
    for (const auto& each : kCases) {
        // The case before may have left folders, hence remove_all. The .backup goes too, or an
        // older text could come back from it and hide the harm.
        for (const std::string& file : {own, copy, own + ".backup"}) std::filesystem::remove_all(*folder.PathOf(file));
        folder.Write(own, own_text);
        folder.Write(copy, copy_text);
        each.harm();
        // Twice: the first start must not spoil the second.
        for (int start = 0; start < 2; ++start) {
            // Plays a new start within one process: the preferences held in memory are dropped so
            // that the files are read again, and the global service is cleared for a fresh SysNet.
            ForgetPreferences();
            detail::g_Service<SysNet> = nullptr;
            const Ref<SysNet> fresh = SceneObject::New("Fresh")->Add<SysNet>();
            EXPECT_EQ(fresh->GetDeviceUDID(), each.is_known ? id : "") << each.what << ", start " << start;
            EXPECT_EQ(fresh->IdentityTrouble.empty(), each.is_known) << each.what;
            fresh->Host().DestroyNow();
        }
    }

    // Nobody plays under an id that the next start doesn't know.
    Folder(m_Path).Write("file", "");
    SetPlayerFolder(m_Path + "/file");
    detail::g_Service<SysNet> = nullptr;
    const Ref<SysNet> homeless = SceneObject::New("Homeless")->Add<SysNet>();
    for (int call = 0; call < 2; ++call) EXPECT_EQ(homeless->GetDeviceUDID(), "");
    EXPECT_THAT(homeless->IdentityTrouble, HasSubstr("空き容量"));
    homeless->Host().DestroyNow();
}

class PackTest : public ConnectionTest {
  protected:
    void SetUp() override {
        ConnectionTest::SetUp();
        AssetBundleManager::Unload();
        AssetBundleManager::Initialize(server.Url() + "res/1000/Android/");
        Register();
        Send(net->CreateRequest(server.Url() + "res/1000/Android/group_list.csv"));
        for (const PackOffer& offer : ReadPackOffers(net->WWWClientResult()->WWWText)) {
            store->m_AssetBundleNames[offer.id.name] = offer.id;
            store->m_AssetBundleCrcs[offer.id.name] = offer.crc;
        }
        ASSERT_TRUE(store->m_AssetBundleNames.Contains("param/params"));
    }
    PackId Params() { return store->m_AssetBundleNames.At("param/params"); }

    std::string failure;
    int complete = 0;
    // The count is never set back, so a test with several loads waits for 1, then 2, then 3. An
    // update without an error leaves the last failure in place.
    AssetBundleManager::OnDownloadProgressUpdate Update() {
        return [this](float, int, bool isComplete, const std::string& error, std::uint64_t) {
            complete += isComplete;
            if (!error.empty()) failure = error;
        };
    }
};

TEST_F(PackTest, APackIsDownloadedOnceAndOpenedFromTheCacheLater) {
    const PackId pack = Params();
    AssetBundleManager::DownloadAssetBundle({pack}, 0, Update());
    Run([&] { return complete == 1; });
    EXPECT_TRUE(AssetBundleManager::GetAsset("param/params", "CmnParam"));

    AssetBundleManager::Unload();
    // The pack is gone from memory and the server would answer 404, so what opens now comes from
    // the cache.
    server.Break({"param/params", [](WebResponse& response) { response.status = 404; }, 100});
    AssetBundleManager::LoadAssetBundle(pack, Update());
    Run([&] { return complete == 2; });
    EXPECT_EQ(failure, "");
    EXPECT_TRUE(AssetBundleManager::GetAsset("param/params", "CmnParam"));

    AssetBundleManager::Unload();
    // With the cache entry gone as well, only the 404 is left. The callback still reports
    // completion, with the pack's name as the error.
    PlayerPackCache().Remove(pack);
    AssetBundleManager::LoadAssetBundle(pack, Update());
    Run([&] { return complete == 3; });
    EXPECT_EQ(failure, "param/params");
}

// Whoever goes back to the title has a new data store.
TEST_F(PackTest, AListThatComesLateIsForTheStoreThatIsThereThen) {
    // An empty table makes GetAssetBundle fetch the list first. The store is exchanged while that
    // answer is held back, and the names have to land in the new one.
    store->m_AssetBundleNames.Clear();
    server.Break({"group_list", [](WebResponse& response) { response.delay = 0.1f; }});
    bool has_come = false;
    net->GetAssetBundle("param/params", "CmnParam", [&](const auto& result) { has_come = result.asset != nullptr; });
    for (int i = 0; i < 3; ++i) World::Frame(0.01f);
    detail::Forget(store.GetObject());
    store->Remove();
    detail::Hold((store = services->Add<FakeStore>()).GetObject());
    Run([&] { return has_come; });
    EXPECT_TRUE(store->m_AssetBundleNames.Contains("param/params"));
}

TEST_F(PackTest, ThingsNewerThanTheGameHaveThePicturesOfTheirPacks) {
    const std::pair<const char*, const char*> things[] = {{"Items", "1108_256"}, {"Bosses", "bird"}};
    for (const auto& [atlas, sprite] : things) {
        // An atlas without sprites plays the part of an older game. Once the gap is reported, the
        // picture must reach both the atlas already in hand and the one found by name.
        const Ptr<Atlas> older = Atlas::Make(atlas, {});
        MissSprite(atlas, sprite);
        Run([&] { return older->GetSprite(sprite) != nullptr; });
        EXPECT_EQ(DrawingOf(*older->GetSprite(sprite)), DrawingOf(*Atlas::Find(atlas)->GetSprite(sprite)));
    }
}

TEST_F(PackTest, APictureThatDoesNotComeIsAskedForAgainLater) {
    const Ptr<Atlas> older = Atlas::Make("Items", {});
    server.Break({"need/tex_item/1109", [](WebResponse& response) { response.status = 404; }, 100});
    MissSprite("Items", "1109_256");
    // No sprite arrives here, so a changed version is what shows that the attempt is over.
    const int version = LateSpritesVersion();
    Run([&] { return LateSpritesVersion() != version; }, 0.5f);
    server.Mend();
    EXPECT_FALSE(older->GetSprite("1109_256"));
    MissSprite("Items", "1109_256");
    Run([&] { return older->GetSprite("1109_256") != nullptr; });
}

TEST_F(PackTest, DamagedAndBrokenDownloadsAreTriedAgain) {
    // The three breaks on this pack are used up one per attempt, in this order: the first answer
    // is whole but has a flipped bit, the second stops halfway, and the third is only watched.
    server.Break({"param/params", [](WebResponse& response) { response.body[response.body.size() / 2] ^= 1; }});
    server.Break({"param/params", [](WebResponse& response) { response.cut = response.body.size() / 2; }});
    std::atomic<int> status = 0;
    server.Break({"param/params", [&](WebResponse& response) { status = response.status; }});
    AssetBundleManager::DownloadAssetBundle({Params()}, 0, Update());
    Run([&] { return complete == 1; });
    EXPECT_TRUE(AssetBundleManager::Contains("param/params"));
    // The status 206 means partial content: if 500 of 1000 bytes came before the cut, this attempt
    // fetched the other 500.
    EXPECT_EQ(status, 206);  // only the rest
    EXPECT_THAT(m_Log, HasSubstr("activity www_error_bundle"));

    AssetBundleManager::Unload();
    PlayerPackCache().Remove(Params());
    server.Break({"param/params", [](WebResponse& response) { response.status = 500; }, 6});
    AssetBundleManager::DownloadAssetBundleTask(
        {Params()}, [this](float, const PackId&, bool, const std::string& error, std::uint64_t,
                           const AssetBundleManager::Cancel& cancel) {
            if (!error.empty()) *cancel = true;
            if (!error.empty()) failure = error;
        });
    Run([&] { return !failure.empty(); });
    EXPECT_FALSE(AssetBundleManager::Contains("param/params"));
}

TEST_F(PackTest, PicturesComeFourAtATimeAndOnlyOnce) {
    const std::string picture = *ReadAsset("art/Common/ring.svg");
    std::atomic<int> asked = 0;
    // The server has none of these pictures, so the status is set to 200 along with the body. The
    // delay holds the first downloads open long enough to be counted together.
    server.Break({"texture/",
                  [&](WebResponse& response) {
                      ++asked;
                      response.delay = 0.3f;
                      response.status = 200;
                      response.body = picture;
                  },
                  6});
    int answered = 0;
    const auto ask = [&](int count) {
        for (int i = 0; i < count; ++i)
            net->GetTextureAsync(fmt::format("{}.png", i), [&](const Ptr<Texture>&) { ++answered; });
    };
    ask(6);
    Run([&] { return asked == 4; }, 0.01f);
    for (int i = 0; i < 5; ++i) World::Frame(0.01f);
    EXPECT_EQ(asked, 4);
    const auto have_come = [&](int count) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // they are painted beside the frames
        return answered == count;
    };
    Run([&] { return have_come(6); }, 0.01f);
    EXPECT_EQ(asked, 6);

    // Six answers from before and seven now make 13. The callback has to come even for 6.png,
    // which can't be had, or the count would stop at 12.
    ask(7);  // six from the disk; the last is on no server
    Run([&] { return have_come(13) && net->IsResourceLoadComplete(); });
    EXPECT_EQ(asked, 6);
}

}  // namespace
}  // namespace zel
