// A server that doesn't answer.
#include "ui/common/ask.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

class AbsentServer : public Walk {};

TEST_F(AbsentServer, WhoeverWaitsIsSoonAskedToTryAgain) {
    Start("SceneDialogTest");
    WaitFor("ConnectDialog");
    Pass(0.2f);
    Sys::Net()->ServerUrl = "http://127.0.0.1:1/";
    const auto asked = std::make_shared<Asked>();
    const auto request = [] { return Sys::Net()->CreateGameRequest(Texts{}, "Games", "checkServer"); };
    const Routine asking = AskServer(*Sys::CmnUI(), request, asked);
    EXPECT_TRUE(Wait([&] { return Shows("サーバーと通信中"); }, 3));
    EXPECT_TRUE(Wait([&] { return Shows("リトライ"); }, 9));
    Touch("リトライ");
    EXPECT_TRUE(Wait([&] { return !Shows("リトライ"); }, 3));
    EXPECT_TRUE(Wait([&] { return Shows("リトライ"); }, 9)) << "as often as it takes";
    EXPECT_FALSE(asked->answered);
}

}  // namespace
}  // namespace zel
