// Drawing by touches: what was paid and what came is there after a new start.
#include "data/defs/params/gacha.h"
#include "app/frame/app.h"
#include "app/services/sound.h"
#include "data/defs/names/bgm_name.h"
#include "data/player/agent_gacha.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "screens/gacha/page.h"
#include "screens/gacha/show.h"
#include "ui/common/arrival.h"
#include "ui/common/banners.h"
#include "ui/common/root.h"
#include "ui/widgets/tiles.h"
#include "walk.h"

namespace zel {
namespace {

// Draws at the stalls by touch and compares gems, bag, music and points before and after.
// SeeResult brings a draw through its show to the result, and CloseResult and BackToPage then
// clear away what pops up until the stall can be touched again, so a test calls them in that
// order. Where a test needs a special state, it writes to the player's data, the definitions or
// the server's records before it opens the page. What has to last is read again after a restart.
class Gachas : public Walk {
  protected:
    static UserGameData& User() { return CurrentPlayer(); }
    // Through the machine and whoever steps out of it, and the result.
    void SeeResult() {
        Pass(1);                                                // the one before may still be closing
        // Gives up after 40 rounds without a word; the WaitFor behind the loop then decides
        // whether the result has come.
        for (int i = 0; i < 40 && !Shows("ガチャ結果"); ++i) {  // whoever comes along is greeted even then
            for (const char* button : {"SKIP", "OK"})
                if (Shows(button)) Touch(button);
            Pass(0.5f);
        }
        WaitFor("ガチャ結果");
    }
    // The sign is a text by which the stall's own page is known. A page without 提供割合 needs another
    // one, as the ticket stall does below.
    void CloseResult(const char* sign = "提供割合") {
        Touch("OK");
        BackToPage(sign);
    }
    void BackToPage(const char* sign = "提供割合") {
        Pass(1);
        // Ends quietly after 20 rounds even if the sign never comes, so a caller learns of that
        // only from its next step.
        for (int i = 0; i < 20 && !Find(sign, true); ++i) {  // bonus, help, arms of one's own
            for (const char* button : {"OK", "確認", "閉じる"})
                if (Shows(button)) Touch(button);
            Pass(0.5f);
        }
    }
};

TEST_F(Gachas, TenAtOnceAreThePlayersForGood) {
    GoHome();
    User().AddGem(6000, false);
    Touch("ガチャ");
    Touch("灯祭りガチャ");
    Touch("10回ガチャ");
    // Tune, notice, gems and arms are noted before 引く, as each of them is compared with its state
    // after the draw.
    const BGM_NAME tune = Sys::Sound()->CurrentBGM();
    const Ref<Label> notice = Sys::CmnUI()->CmnDialog()->Shared<CmnUIAcvNotification>()->Label_AcvText;
    const std::string told = notice->text;
    const int gems = User().m_GemData.GetAmount(), arms = User().m_Inventory._arms->Count();
    Touch("引く");
    // The draw has to be saved before the restart further down, or there would be nothing to find
    // again.
    if (!Wait([] { return User().m_Inventory._arms->_list.Count() > 0 && Sys::DataStore()->IsSaveCompleted(); }))
        Stop("nothing is saved");
    SeeResult();
    const int left = User().m_GemData.GetAmount(), now = User().m_Inventory._arms->Count();
    // Ten draws cost 3000, so half of the 6000 added above stays.
    EXPECT_EQ(left, gems - 3000);
    // At least ten, as somebody who comes along may bring arms of their own.
    EXPECT_GE(now, arms + 10);
    EXPECT_EQ(Sys::Sound()->CurrentBGM(), BGM_NAME::BGM_033) << "the machine's, until all was seen";
    // The notice keeps its old text while the result is open, and may change only once that is
    // closed.
    EXPECT_EQ(notice->text, told);
    CloseResult();
    EXPECT_TRUE(Wait([&] { return notice->text != told; }, 3)) << "ten are more than one had";
    EXPECT_EQ(Sys::Sound()->CurrentBGM(), tune);
    Touch("Button_Next");  // from what explains it to its first star
    const Ref<GachaPage> page = World::FindComponent<GachaPage>();
    // The icon is tapped by its place, turned from world to pixels: the first ItemIcon below the
    // plate.
    Tap(View::ToPixel(page->Plate->GetBelow<ItemIcon>()->Host().WorldPosition()));  // what brings that one along
    WaitFor("Lv 80 / 80");
    Touch("Close");
    Touch("提供割合");
    WaitFor("SSR");

    Restart();
    Touch("TOUCH TO START");
    // The customer is checked first, since the player's data isn't there right after a new start.
    // The count has to be that of before, neither less nor more.
    if (!Wait([&] { return Sys::DataStore()->m_Customer && User().m_Inventory._arms->Count() == now; }))
        Stop("what was drawn is gone");
    EXPECT_EQ(User().m_GemData.GetAmount(), left);
}

TEST_F(Gachas, TheMachineIsSilentForWhoeverComesAlong) {
    GoHome();
    Sys::Sound()->PlayBGM(BGM_NAME::BGM_033, true);
    const AGENT_ID agent{7};
    const int own = AgentDef::GetOpenerArms(agent)[0], other = 3001;
    // The show gets its outcome by hand, without a purchase: one of the agent's own opener arms,
    // then 3001, and the agent as drawn.
    const GachaShown shown{.drawn = {.items = {own, other}, .agents = {agent}}};
    const auto show = Open<GachaShow>(shown);
    // MAX_NUM stands for no tune at all.
    const auto is_silent = [] { return Sys::Sound()->CurrentBGM() == BGM_NAME::MAX_NUM; };
    const auto go_on = [&](const std::function<bool()>& condition) {
        // Taps once in 60 frames and asks before and right after the tap, so that a state which
        // the tap brings about isn't missed if the next frame ends it.
        return Wait([&] { return condition() || (frames % 60 == 0 && (Tap({800, 450}), condition())); });
    };
    EXPECT_TRUE(go_on(is_silent));
    EXPECT_TRUE(go_on([] { return World::FindComponent<ArrivalWindow>() != nullptr; }));
    EXPECT_TRUE(is_silent());
    EXPECT_TRUE(Wait([&] {
        // Ten times as often as in go_on, so that the window is closed at the first moment that it
        // allows.
        if (frames % 6 == 0) Tap({800, 450});  // as soon as it may be
        return World::FindComponent<ArrivalWindow>() == nullptr;
    }));
    // The tune has to be back soon after the window has gone, and further down it has to be the
    // machine's again.
    EXPECT_TRUE(Wait([&] { return !is_silent(); }, 1));
    EXPECT_FALSE(World::Find("SERoot")->FindChild("agent_open")) << "for somebody who has gone";
    EXPECT_EQ(Sys::Sound()->CurrentBGM(), BGM_NAME::BGM_033);
}

TEST_F(Gachas, DrawsThatTheServerMissedCountLater) {
    GoHome();
    User().AddGem(3000, false);
    Touch("ガチャ");
    Touch("灯祭りガチャ");
    for (int draw = 0; draw < 2; ++draw) {
        Touch("1回ガチャ");
        // Set only after the draw was chosen and before it is confirmed, so that just the closing
        // message fails. キャンセル gives up on it, and Mend lets the rest of the round pass as usual.
        server.Break({"gachaBuyFin", [](WebResponse& answer) { answer.status = 500; }, -1});
        Touch("引く");
        Touch("キャンセル");
        server.Mend();
        SeeResult();
        CloseResult();
    }
    Restart();
    Touch("TOUCH TO START");
    const auto points = [] {
        const auto& all = Sys::DataStore()->m_GachaPoint;
        // Until the record has come the answer is 0, as At needs an entry that exists. Each of the
        // two draws is worth one point, so 2 means that both messages arrived after all.
        return all.Contains("fair_lantern_1") ? all.At("fair_lantern_1")->point : 0;
    };
    if (!Wait([&] { return points() == 2; })) Stop(fmt::format("{} points", points()));
}

TEST_F(Gachas, EveryStallKeepsItsWord) {
    // Comes before GoHome, so that the game meets the emptied calendar from its start.
    server.Between([&] { server.content.calendar.days.Clear(); });  // also those that come once a month
    GoHome();
    UserInventoryData& bag = User().m_Inventory;
    User().AddGem(60'000, true);
    // The last visit spends these three in one 3回ガチャ and has to leave the single 7005 alone.
    bag._material->AddItem(7001, 3);
    bag._material->AddItem(7005, 1);
    // Opens a stall directly, without the way through home; a code without letters gives the page
    // no campaign. The pause after closing keeps the old page's labels out of the next visit.
    const auto visit = [this](const char* code, const std::function<void()>& draw) {
        const Ptr<EntityCampaign> gacha = *code ? Sys::DataStore()->m_Campaign.At(code) : nullptr;
        const auto page = Open<GachaPage>(gacha);
        draw();
        page->OnClickClose();
        Pass(1);
    };
    const auto see = [this] {
        SeeResult();
        CloseResult();
    };

    visit("night_cats", [&] {  // the tickets that are missing can be bought on the way
        EXPECT_FALSE(Shows("Speaker")) << "in front of the cats";
        Touch("10回ガチャ");
        Touch("購入する");
        Touch("OK");
        Touch("引く");
        SeeResult();
        Touch("Picture");
        WaitFor("陣営");
        Touch("Close");
        CloseResult();
        // What was bought on the way is used up by the ten draws, so no ticket is left over.
        EXPECT_EQ(bag._material->GetAmount(7014), 0);
    });

    visit("redraw_gacha", [&] {  // nothing counts before it is kept
        const int arms = bag._arms->Count();
        Touch("10回ガチャ");
        Touch("引く");
        SeeResult();
        // The same words have to be touched twice before the next show begins.
        Touch("引き直す");
        Touch("引き直す");
        SeeResult();
        // Two draws have been seen and the bag is still as it was; only 決定する below adds the ten.
        EXPECT_EQ(bag._arms->Count(), arms);
        Touch("OK");
        Touch("決定する");
        BackToPage();
        EXPECT_GE(bag._arms->Count(), arms + 10);
        WaitFor("本日の無料ガチャは終了しました");
    });

    // The tutorial ended an hour ago, 3600 seconds, which lies well within the three days.
    Sys::DataStore()->m_Customer->tutorial_end =
        Sys::App()->GetExternalDateTime().AddSeconds(-3600);  // it opens for three days
    visit("select_agent_gacha", [&] {
        Touch("キャラを選んで");
        Touch("Button_Choose");
        Touch("引く");
        see();
        WaitFor("購入済み");
    });

    // Writes into the definition that the page itself reads, so the page has to be opened anew for
    // each value. After the loop the last one, false, stays.
    bool& tells_arms = const_cast<PickupGachaParam*>(NimbrelDef::GetPickupGacha(1))->_is_first_image_item_detail;
    for (const bool tells : {true, false}) {
        tells_arms = tells;
        visit("fair_lantern", [&] {
            Pass(0.5f);  // the one before may still be closing
            WaitFor("Info");
            EXPECT_EQ(Shows("Label_Arms"), tells) << "those of its first star, beside what explains it";
        });
    }

    visit("", [&] {
        Touch("チケット");
        Picture();
        Touch("3回ガチャ");
        Touch("引く");
        SeeResult();
        CloseResult("10連チケ");  // there are more of them
        Touch("Close");
        EXPECT_EQ(bag._material->GetAmount(7001), 0);
        EXPECT_EQ(bag._material->GetAmount(7005), 1);
    });
}

TEST_F(Gachas, PointsBringSomebodyWhoMayBeMadeStrong) {
    GoHome();
    // Server and game each keep their own count of points, so both get the same 250; otherwise the
    // page and the exchange would go by different numbers.
    Account account = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
    account.gacha_points["fair_lantern_1"] = 250;
    server.Players().Store(account);
    const auto points = Make<EntityGachaPoint>();
    points->point = 250;
    Sys::DataStore()->m_GachaPoint["fair_lantern_1"] = points;
    Touch("ガチャ");
    Touch("灯祭りガチャ");
    Touch("pt交換");
    Touch("交換");
    Touch("交換する");
    WaitFor("交換完了");
    Touch("OK");
    Pass(3);
    Touch("OK");  // who has come
    WaitFor("エージェントMAX強化パック");
    // The exchange costs 200, and 250 - 200 leaves 50.
    EXPECT_EQ(Sys::DataStore()->m_GachaPoint.At("fair_lantern_1")->point, 50);
}

}  // namespace
}  // namespace zel
