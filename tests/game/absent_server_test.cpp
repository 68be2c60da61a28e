// A server that doesn't answer.
#include "data/defs/enums/connection.h"
#include "ui/common/ask.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

// Points the game's net at a port of the local machine where nothing answers and watches what the
// player sees: the notice that it is talking to the server, then the prompt to retry or cancel.
// Two tests let AskServer run against that address and look at the Asked they share with it, which
// must stay unanswered. The third leaves a page whose question is still open.
class AbsentServer : public Walk {
  protected:
    static SysNet::Client Question() { return Sys::Net()->CreateGameRequest(Texts{}, "Games", "checkServer"); }
    // The address changes only once the scene and its ConnectDialog are up, so the start itself
    // doesn't run into the dead port.
    Routine AskInVain(const std::shared_ptr<Asked>& asked) {
        Start("SceneDialogTest");
        WaitFor("ConnectDialog");
        Pass(0.2f);
        Sys::Net()->ServerUrl = "http://127.0.0.1:1/";
        return AskServer(*Sys::CmnUI(), Question, asked);
    }
};

TEST_F(AbsentServer, WhoeverWaitsIsSoonAskedToTryAgain) {
    const auto asked = std::make_shared<Asked>();
    const Routine asking = AskInVain(asked);
    EXPECT_TRUE(Wait([&] { return Shows("サーバーと通信中"); }, 3));
    EXPECT_TRUE(Wait([&] { return Shows("リトライ"); }, 9));
    Touch("リトライ");
    // The first prompt has to go, or the next wait would be met by it and prove no second attempt.
    EXPECT_TRUE(Wait([&] { return !Shows("リトライ"); }, 3));
    EXPECT_TRUE(Wait([&] { return Shows("リトライ"); }, 9)) << "as often as it takes";
    EXPECT_FALSE(asked->answered);
}

TEST_F(AbsentServer, WhatASaveIsToldMeanwhileIsNoAnswer) {
    const auto asked = std::make_shared<Asked>();
    asked->accepted = {APP_ERROR_CODE::BAD_CONDITION};  // which would end a deal
    const Routine asking = AskInVain(asked);
    // This request is never sent. Its error header is written by hand, and CheckAppError must take
    // it for an error without passing it on to the question still waiting, though that one accepts
    // the same code.
    const SysNet::Client save = Question();
    save->ResponseHeaders.Set("APPERROR", "BADCONDITION");
    EXPECT_TRUE(Sys::Net()->CheckAppError(*save));
    EXPECT_TRUE(Wait([&] { return Shows("リトライ"); }, 9));
    EXPECT_FALSE(asked->answered);
}

TEST_F(AbsentServer, WhatAPageAskedHoldsUpNobodyOnceItIsLeft) {
    GoHome();
    Sys::Net()->ServerUrl = "http://127.0.0.1:1/";
    // The gacha's page quietly asks what is left there.
    for (const char* step : {"無料ガチャ", "Back", "Back", "受信箱"}) Touch(step);
    EXPECT_TRUE(Wait([&] { return Shows("サーバーと通信中"); }, 1));
    EXPECT_TRUE(Wait([&] { return Find("キャンセル", true).has_value(); }, 9));
    // The working address comes back before the touch, as the way home is walked with a server
    // that answers.
    Sys::Net()->ServerUrl = server.Url();
    Touch("キャンセル");
    WaitForHome();
}

}  // namespace
}  // namespace zel
