// The scenes in which developers try parts of the game alone.
#include <numeric>

#include "devscenes/effects.h"
#include "devscenes/panel_generate.h"
#include "walk.h"

namespace zel {
namespace {

using Developers = Walk;

// The order matters: the first request has to fail for want of a user, and a save has to be sent
// before one can be loaded.
TEST_F(Developers, TalkToTheServer) {
    Start("SceneConnectTest");
    Touch("ConnectTest");
    WaitFor("ユーザーがありません");
    Touch("CreateUser");
    WaitFor("OK");
    Touch("ConnectTest");
    WaitFor("成功 1");
    Touch("SendSave");
    WaitFor("OK");
    Touch("LoadSave");
    WaitFor("バイト");
}

TEST_F(Developers, BuyWithPlayMoney) {
    Start("SceneConnectTest");
    // The shop needs a user. The one made here is still there when the next scene starts.
    Touch("CreateUser");
    WaitFor("OK");
    Start("SceneIAPTest");
    Touch("GemBuy");
    Touch("購入する");
    WaitFor("購入が完了しました");
    Touch("OK");
    WaitFor("成功");
}

TEST_F(Developers, OpenDialogsAndTheCommonUI) {
    Start("SceneDialogTest");
    Touch("Dialog");
    WaitFor("しばらくお待ちください");
    Touch("OK");
    Start("SceneCmnUITest");
    Touch("設定");
    WaitFor("アルバム");
    Touch("Close");
    Touch("お知らせ");
    WaitFor("キャンプの灯祭り");
    Touch("不具合");
    WaitFor("現在確認されている不具合はありません");
    Touch("Close");
    Touch("AcvNotify");
    WaitFor("実績テスト");
}

TEST_F(Developers, TryNumbersAndFlights) {
    Start("WidgetNumericTest");
    WaitFor("Digit2");
    Touch("Number");
    Type("40");
    // Digits count from 0 at the right, so 40 needs Digit0 and Digit1, and Digit2 has to vanish.
    if (!Wait([&] { return !Shows("Digit2") && Shows("Digit1"); })) Stop("it shows another number");
    Start("SceneFlights");
    Touch("近い順に");
    const Ref<SceneObject> flying = World::Find("Flying");
    // All twelve are there right after the touch, and each is gone once it has arrived.
    EXPECT_EQ(flying->ChildCount(), 12);
    Pass(0.3f);
    Picture();
    EXPECT_TRUE(Wait([&] { return flying->ChildCount() == 0; }, 2));
}

TEST_F(Developers, DealNumbersByChance) {
    Start("PanelGenerate");
    Touch("GenerateInStart");
    const Ref<PanelGenerate> board = World::FindComponent<PanelGenerate>();
    // Adds up how often each number was dealt. That has to be 36 on any board, whatever the
    // chances are.
    const auto counts = [&] { return std::accumulate(board->m_GenNums.begin(), board->m_GenNums.end(), 0); };
    EXPECT_EQ(counts(), 36);
    EXPECT_TRUE(board->m_GenNums.Contains(board->m_1stPanelNum));
    Tap(*Find("Cell", true));
    Press(Key::Backspace);
    Type("9");
    EXPECT_TRUE(Find("9", false, true)) << "no board is dealt with it";
    Picture();
    board->m_CheckLoopNum = 100;
    Touch("Many");
    WaitFor("なぞれない盤");
    EXPECT_EQ(counts(), 36);
}

TEST_F(Developers, GoThroughTheEffects) {
    // Each entry holds where one is, the step, and where that leads. Past either end one lands on
    // the other end and the rest of the step is dropped: 5 - 10 gives 1406, not 1401, and 1397 +
    // 10 gives 1, while 1396 + 10 just reaches 1406.
    const std::pair<std::pair<int, int>, int> kSteps[] = {{{1406, 1}, 1},     {{5, -10}, 1406}, {{1397, 10}, 1},
                                                          {{1396, 10}, 1406}, {{1, -1}, 1406},  {{7, 1}, 8}};
    for (const auto& [step, next] : kSteps) EXPECT_EQ(SceneEffectTest::After(step.first, step.second), next);
    Start("SceneEffectTest");
    Touch("→");
    WaitFor("Effect 02/1406");
    // The label alone could change without an effect being there, so this looks for the thing
    // itself.
    EXPECT_GT(Sys::Effect()->RootObj()->ChildCount(), 0);
}

TEST_F(Developers, BeginASceneAnew) {
    Start("SceneConnectTest");
    WaitFor("FPS");
    Touch("Stats");
    Pass(0.2f);
    EXPECT_FALSE(Shows("FPS"));
    // The reference turns false when its object is destroyed, which tells the old scene from a new
    // one of the same name.
    const Ref<SceneObject> scene = World::Find("SceneConnectTest");
    Touch("Reset");
    EXPECT_TRUE(Wait([&] { return !scene; }));
    // The figures were switched off before, so seeing them again shows that the scene began from
    // its defaults.
    WaitFor("FPS");
}

}  // namespace
}  // namespace zel
