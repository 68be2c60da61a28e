/*
 * Checks HTTP calls against a loopback server, and file URLs against the player's own folder. The
 * server either echoes the request as the body of its answer, so that the body shows what was
 * sent, or sends raw bytes written in the test. Calls go on in the background: a test starts them,
 * waits for the network and then reads result, status, headers and body. Where there is a server
 * it is declared before its calls, and so outlives them.
 */
#include "engine/net/http.h"

#include <gmock/gmock.h>

#include <chrono>

#include "loopback.h"
#include "player_folder.h"

namespace zel {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

using HttpTest = PlayerFolderTest;

// Constructing the call starts it. The wait ends after 20 seconds, so a request that hangs fails
// the test instead of blocking it, and the call is moved out to the caller once it is done.
HttpCall Finished(HttpRequest request) {
    HttpCall call(std::move(request));
    EXPECT_TRUE(WaitForNetwork(20));
    EXPECT_TRUE(call.IsDone());
    return call;
}

TEST_F(HttpTest, ChoosesTheMethodByWhatIsSent) {
    Loopback server([](const std::string& request) { return Loopback::Ok(request); });
    // The length 7 is given because the text begins with a zero byte, where a plain literal would
    // end. The large body is 3 MiB, more than one read of the server takes.
    const std::string binary("\0\xff body", 7), large(3 << 20, 'L');
    const HttpHeaders headers = {{"login-UDID", "7"}, {"Empty", ""}, {"Bad", "1\r\nForged: 2"}};

    // A header with an empty value is still sent. The one whose value holds a line break is left
    // out as a whole, since its second half would arrive as a header of its own.
    EXPECT_THAT(Finished({.url = server.Url() + "list?t=1", .headers = headers}).Body(),
                AllOf(StartsWith("GET /list?t=1 HTTP/1.1\r\n"), HasSubstr("\r\nlogin-UDID: 7\r\nEmpty:\r\n"),
                      Not(HasSubstr("Forged")), Not(HasSubstr("Expect"))));
    EXPECT_THAT(Finished({.url = server.Url(), .body = binary}).Body(),
                AllOf(StartsWith("PUT / "), testing::EndsWith("\r\n\r\n" + binary)));
    // The echo holds the request's headers as well, so it must be longer than the body alone.
    EXPECT_THAT(Finished({.url = server.Url(), .body = large}).Body().size(), testing::Gt(large.size()));
    // With both a body and a form given, the form decides: the method is POST and the parts are
    // what arrives.
    EXPECT_THAT(
        Finished({.url = server.Url(), .body = binary, .form = {{"picture", binary, "a.png", "image/png"}}}).Body(),
        AllOf(StartsWith("POST / "), HasSubstr("name=\"picture\"; filename=\"a.png\""),
              HasSubstr("image/png\r\n\r\n" + binary + "\r\n")));
}

TEST_F(HttpTest, ReportsEveryKindOfOutcome) {
    // The limit of 8 below counts bytes that arrive, not the announced length: 9 announced and 3
    // sent is a ConnectionError that keeps "cut", while 9 sent is a DataError without a body. The
    // redirect is reported as it came and not followed.
    const struct {
        const char* answer;
        HttpResult result;
        int status;
        const char* body;
    } cases[] = {
        {"HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok", HttpResult::Success, 200, "ok"},
        {"HTTP/1.1 100 Continue\r\nOld: 1\r\n\r\nHTTP/1.1 200 OK\r\n\r\nok", HttpResult::Success, 200, "ok"},
        {"HTTP/1.1 302 Found\r\nLocation: http://127.0.0.1:1/\r\nContent-Length: 0\r\n\r\n", HttpResult::Success, 302,
         ""},
        {"HTTP/1.1 500 Oops\r\nContent-Length: 4\r\n\r\nwhy?", HttpResult::HttpError, 500, "why?"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\ncut", HttpResult::ConnectionError, 200, "cut"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n123456789", HttpResult::DataError, 200, ""},
        {"no HTTP at all", HttpResult::ConnectionError, 0, ""},
        {"", HttpResult::ConnectionError, 0, ""},
    };
    for (const auto& expected : cases) {
        Loopback server([&](const std::string&) { return expected.answer; });
        const HttpCall call = Finished({.url = server.Url(), .limit = 8});
        EXPECT_EQ(call.Result(), expected.result) << expected.answer;
        EXPECT_EQ(call.Error().empty(), expected.result == HttpResult::Success) << call.Error();
        EXPECT_EQ(call.Status(), expected.status) << expected.answer;
        EXPECT_EQ(call.Body(), expected.body) << expected.answer;
        // "Old" belongs to the interim 100 answer, whose headers must not mix with those of the
        // final one.
        EXPECT_EQ(call.Headers().Find("Old"), nullptr);
    }
    EXPECT_EQ(Finished({.url = "http://127.0.0.1:1/"}).Status(), 0);
    EXPECT_EQ(Finished({.url = "no address"}).Result(), HttpResult::ConnectionError);
}

TEST_F(HttpTest, KeepsHeadersAsSentAndFindsThemInAnyCase) {
    Loopback server([](const std::string&) { return Loopback::Ok("", "APPERROR:  NOLOGIN \r\nNothing:\r\n"); });
    const HttpCall call = Finished({.url = server.Url()});
    // The name keeps its case and the value loses the spaces around it. Find below ignores case
    // but wants the whole name.
    EXPECT_EQ(call.Headers().front(), (std::pair<std::string, std::string>("APPERROR", "NOLOGIN")));
    ASSERT_TRUE(call.Headers().Find("AppError"));
    EXPECT_EQ(*call.Headers().Find("nothing"), "");
    EXPECT_EQ(call.Headers().Find("APPERRO"), nullptr);
}

TEST_F(HttpTest, RunsSeveralAtOnceAndLetsGoOfEach) {
    // Requests other than /quick stay open until Release, so the test decides which calls are
    // still underway.
    Loopback server([&](const std::string& request) {
        if (!request.starts_with("GET /quick")) server.Hold();
        return Loopback::Ok("late");
    });
    HttpCall slow({.url = server.Url() + "slow"}), stuck({.url = server.Url() + "stuck"});
    HttpCall timed({.url = server.Url() + "timed", .timeout = 0.1f}), quick({.url = server.Url() + "quick"});
    { HttpCall forgotten({.url = server.Url() + "forgotten"}); }
    stuck.Abort();
    EXPECT_TRUE(stuck.IsDone());
    EXPECT_EQ(stuck.Result(), HttpResult::Aborted);
    // 0.4 seconds is well past the 0.1 second timeout of the timed call, so that one has ended by
    // now.
    EXPECT_FALSE(WaitForNetwork(0.4f));  // the slow one is still underway

    EXPECT_EQ(quick.Body(), "late");
    EXPECT_EQ(timed.Result(), HttpResult::ConnectionError);
    EXPECT_FALSE(slow.IsDone());
    EXPECT_EQ(slow.Result(), HttpResult::Underway);
    server.Release();
    EXPECT_TRUE(WaitForNetwork(20));
    EXPECT_EQ(slow.Body(), "late");
}

TEST_F(HttpTest, ReadsOnlyThePlayersOwnFiles) {
    ASSERT_TRUE(WebCacheFolder().Write("-17", "picture"));
    const std::string folder = "file://" + WebCacheFolder().Path();
    EXPECT_EQ(Finished({.url = folder + "/-17"}).Body(), "picture");
    // A missing file, a path that climbs out of the folder and one that starts outside it all end
    // as the same error.
    for (const std::string& url :
         {folder + "/18", folder + "/../../../../../../etc/passwd", std::string("file:///etc/passwd")})
        EXPECT_EQ(Finished({.url = url}).Result(), HttpResult::ConnectionError) << url;
}

}  // namespace
}  // namespace zel
