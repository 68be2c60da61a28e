/*
 * Runs the outside services, such as analytics, attribution, push and sign-in, with the device's
 * hooks replaced by functions of the tests. What the services send through the report hook becomes
 * lines of text, which a test calls up with Reports() and compares whole. Reading empties the
 * record, so a test first throws away what a start or the setup has said. Other hooks are set by
 * the tests that need them, and the fixture puts the old set back at the end. The judge of e-mail
 * addresses is tested without any of this.
 */
#include <gmock/gmock.h>

#include "../../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/outside/email.h"
#include "app/outside/external.h"
#include "app/outside/social.h"
#include "app/services/local_storage.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/purchase.h"
#include "data/player/data_store.h"
#include "data/player/user_setting.h"
#include "engine/net/http.h"
#include "engine/net/preferences.h"
#include "engine/object/world.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/notification.h"

namespace zel {
namespace {

// The old hooks are copied while the fixture is built, before SetUp changes any, so a test may
// replace further ones without restoring them itself.
class OutsideTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        Device::Out().report = [this](const std::string& service, const std::string& event,
                                      const Device::Values& values) {
            // One call gives one line: service, event, then key=value for each value in the order
            // of the container, all parted by single spaces. The expected texts below depend on
            // exactly this form.
            reports += service + " " + event;
            for (const auto& [key, value] : values) reports += " " + key + "=" + value;
            reports += "\n";
        };
        // The comma counts the request first and then returns the token.
        Device::Out().pushToken = [this] { return ++askedForToken, "the-token"; };
        const Ref<SceneObject> services = SceneObject::New("Services");
        services->Add<SysApp>()->SetExternalDateTime("2026/12/22 20:30:00");
        services->Add<SysLocalStorage>();
        services->Add<SysNet>()->ServerUrl = "http://127.0.0.1:9/";  // nobody is there
        store = services->Add<SysDataStore>();
        external = services->Add<SysExternal>();
        social = services->Add<SysSocial>();
    }
    void TearDown() override {
        World::Clear();
        // The hooks go back last, so what the clearing and the waiting still set off meets the
        // test's functions and not the saved ones.
        WaitForNetwork(10);
        Device::Out() = m_Outside;
    }
    // What was reported since the last time.
    std::string Reports() { return std::exchange(reports, ""); }

    Ref<SysDataStore> store;
    Ref<SysExternal> external;
    Ref<SysSocial> social;
    std::string reports;
    int askedForToken = 0;

  private:
    Device::Outside m_Outside = Device::Out();
};

TEST_F(OutsideTest, NothingIsCountedBeforeTheStartAndPlayersAreKnownByTheirNumber) {
    Reports();
    external->AnalyticsLogEvent("early");
    external->CrashReportCustomLog("early");
    EXPECT_EQ(Reports(), "");
    // A text that isn't empty stands for trouble. It is there during the first start and gone
    // before the second.
    Device::Out().analyticsTrouble = [] { return "out of date"; };
    external->Startup();
    external->AnalyticsLogEvent("in vain");
    Device::Out().analyticsTrouble = [] { return ""; };
    // Drops what was said so far, so that the text examined below comes from the second start
    // alone.
    Reports();
    external->Startup();
    const std::string reports = Reports();
    // The line break in front demands that something else was reported before app_open, and the
    // end of the text that nothing came after it.
    EXPECT_TRUE(reports.ends_with("\nanalytics app_open\n")) << reports;
    EXPECT_EQ(reports.find(Sys::Net()->GetDeviceUDID()), reports.npos) << "who knows this plays as this player";
    store->m_Customer = Make<EntityCustomer>();
    store->m_Customer->user_id = 77;
    // The number of the player is told once, ahead of the first event after the customer is known.
    // The second event goes out without it.
    external->AnalyticsUseItemEvent("bread", 1005, 4);
    external->AnalyticsLogEvent("later");
    EXPECT_EQ(Reports(),
              "analytics user UserId=77\nanalytics spend_item item_name=bread item_id=1005 value=4\nanalytics later\n");
}

TEST_F(OutsideTest, TheAttributionServiceAnswersWhenItLikes) {
    Device::ConversionAnswer answer;
    Device::Out().conversion = [&](const std::string& key, const std::string&, const Device::ConversionAnswer& to) {
        EXPECT_EQ(key, Settings::Get().ATTRIBUTION_DEV_KEY);
        // Keeps the callback instead of calling it, so the test decides when the answer comes and
        // can give it more than once.
        answer = to;
    };
    const Ref<AttributionTracker> tracker = external->GetAttributionTracker();
    // Asking for the tracker doesn't yet ask the service; that happens in the next frame.
    EXPECT_FALSE(answer);
    World::Frame(0.02f);
    ASSERT_TRUE(answer);
    // Until the answer comes the tracker is neither a success nor a failure.
    EXPECT_FALSE(tracker->isConversionSuccess || tracker->isConversionFailure);
    answer(false, "no network");
    EXPECT_TRUE(tracker->isConversionFailure);
    EXPECT_EQ(tracker->conversionError, "no network");

    SysExternal::Destroy();  // the next one goes on with the tracker that is there
    EXPECT_EQ(SceneObject::New("External")->Add<SysExternal>()->GetAttributionTracker(), tracker);
    World::Clear();
    // An answer may come after the world was cleared. Nothing is compared here: the call only has
    // to return without breaking.
    answer(true, "{}");
}

TEST_F(OutsideTest, EventsCarryWhatTheServicesExpect) {
    external->Startup();
    Reports();
    SysExternal& to = *external;
    GachaBoxParam gacha;
    gacha._gacha_id = 5;
    gacha._gacha_type = GACHA_TYPE::PICKUP_GACHA;
    gacha._arms_kind = ARMS_KIND::ARMOR;
    IAPProductBaseParam product;
    product._kind = 4;
    product._integrated_id = "pack";
    product._price = 480;
    // The numbers come back in the names: area 1 and the 2 make tutorial_stage1_2, 60 ends
    // battle_ex_tower_60, and 10102 is the af_content_id.
    const auto battle = [&](QUEST_KIND kind, int area, QUEST_RESULT result, bool cleared) {
        to.AttributionBattleEvent({kind, 60, area, 2, 10102}, result, cleared);
    };
    // Each case makes one call and names all that it reports. An empty text means that the call
    // must stay silent.
    const struct {
        std::function<void()> call;
        std::string reports;
    } cases[] = {
        {[&] { to.AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE::GEM, "shop", 3); },
         "analytics earn_virtual_currency virtual_currency_name=GEM value=3 location=shop\n"},
        {[&] { to.AnalyticsUseCapitalEvent(REQUIRE_CAP_TYPE::GOLD, "gacha", 3); },
         "analytics spend_virtual_currency_gold virtual_currency_name=GOLD item_name=gacha value=3\n"},
        {[&] { to.AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE::LIMITED, "shop", 3); }, ""},
        {[&] { to.AnalyticsLogEvent(to.GetAnalyticsAcvTypeEvent(ACV_TYPE::COLLABO)); },
         "analytics unlock_achievment_collabo\n"},
        {[&] { to.AnalyticsLogEvent(to.GetAnalyticsAcvTypeEvent(ACV_TYPE::AGENT)); }, "analytics unlock_achievement\n"},
        {[&] { to.AttributionLoginEvent(0); }, "attribution af_login\n"},
        {[&] { to.AttributionLoginEvent(3); }, "attribution login_cont_3\n"},
        {[&] { to.AttributionGachaEvent(gacha, 0); },
         "attribution gacha_armor af_content_id=5 gacha_type=PICKUP_GACHA resource=gem ticket_id=0\n"},
        {[&] { to.PushPurchaseEvent(REQUIRE_CAP_TYPE::LIMITED, product, "order"); },
         "attribution af_purchase af_content_id=pack af_content_type=Limited4 af_order_id=order af_revenue=480 "
         "af_quantity=1 af_currency=JPY\nattribution buy_purchase_limited4_480\n"},
        {[&] { battle(QUEST_KIND::STORY, 1, QUEST_RESULT::WIN, false); }, "attribution tutorial_stage1_2\n"},
        {[&] { battle(QUEST_KIND::STORY, 1, QUEST_RESULT::WIN, true); }, ""},
        {[&] { battle(QUEST_KIND::STORY, 1, QUEST_RESULT::LOSE, false); }, ""},
        {[&] { battle(QUEST_KIND::STORY, 2, QUEST_RESULT::WIN, false); }, ""},
        {[&] { battle(QUEST_KIND::EX_TOWER, 2, QUEST_RESULT::LOSE, true); },
         "attribution battle_ex_tower_60 af_content_id=10102 result=lose\n"},
    };
    for (const auto& each : cases) {
        each.call();
        EXPECT_EQ(Reports(), each.reports);
    }
}

TEST_F(OutsideTest, TheFirstDaysCallThePlayerBackAtGoodHours) {
    Params::LoadAtStart();
    const struct {
        const char* end;  // of the tutorial
        bool night, notices;
        // From 20:30, 12.5 hours lead to 9:00 the next morning. From 03:15, 48 and 72 hours would
        // end at 03:15 again, so without leave for the night they become 54 and 78, which is 9:15.
        // The 66 hours end at 21:15 and stay.
        std::vector<double> hours;  // until each notice
    } cases[] = {{"2026/12/22 20:30:00", false, true, {48, 66, 72, 12.5}},
                 {"2026/12/22 03:15:00", false, true, {54, 66, 78, 5.75}},
                 {"2026/12/22 03:15:00", true, true, {48, 66, 72, 5.75}},
                 {"2026/12/22 20:30:00", false, false, {}}};
    for (const auto& each : cases) {
        Sys::App()->SetExternalDateTime(each.end);
        NotificationParam& wanted = store->m_UserSettingData->GetNotification();
        wanted.noticeNight = each.night;
        wanted.noticeFlg = each.notices;
        // The cases share one device, so the last one, which wants no notices, also shows that
        // those of the case before are gone.
        external->ExecFirstPushNotification();
        const std::vector<Device::Notice> notices = Device::Notices();
        // Must stop the test when it fails, since the loop uses the same index for both lists.
        ASSERT_EQ(notices.size(), each.hours.size()) << each.end;
        // Notices are timed by the machine's clock, though the hours were worked out from the
        // server's. 0.01 hours are 36 seconds, enough for the time that passes between planning
        // and comparing.
        for (std::size_t i = 0; i < notices.size(); ++i)
            EXPECT_NEAR(notices[i].time.SecondsSince(DateTime::LocalNow()) / 3600, each.hours[i], 0.01) << i;
    }
}

TEST_F(OutsideTest, ATokenIsGoodForAWeek) {
    const struct {
        int days;
        int asked;
    } cases[] = {{6, 0}, {8, 1}};
    for (const auto& each : cases) {
        // A new service for each case, so that the second doesn't inherit what the first has done
        // about the token.
        SysExternal::Destroy();
        const Ref<SysExternal> fresh = SceneObject::New("External")->Add<SysExternal>();
        GamePreferences().SetText("push_token", "the-token");
        GamePreferences().SetText("push_token_sent", "the-token");
        // The age is counted back from the server's clock, which the fixture has set, not from the
        // machine's.
        GamePreferences().SetText("push_token_sent_time",
                                  std::to_string(Sys::App()->GetExternalDateTime().AddDays(-each.days).Unix()));
        askedForToken = 0;
        fresh->PushStart();
        // The second start must not ask again: after 8 days the count is 1, not 2.
        fresh->PushStart();
        EXPECT_EQ(askedForToken, each.asked) << each.days;
    }
}

TEST_F(OutsideTest, GameServicesOpenOnlyForThoseWhoAreSignedIn) {
    std::vector<bool> answers;
    const auto note = [&](bool answer) { answers.push_back(answer); };
    int asked = 0;
    bool welcome = false;
    // Counts how often the player is asked and answers with the present value of `welcome`, which
    // the test changes later.
    Device::Out().signIn = [&] { return ++asked, welcome; };
    social->ProcessAuthentication(note);
    social->ShowAchivement();  // there is no common UI: showing anything would throw
    EXPECT_EQ(answers, std::vector<bool>{false});
    welcome = true;
    social->ProcessAuthentication(note);
    social->ProcessAuthentication(note);
    // Each of the three calls has asked, even the last, when the player was signed in already.
    // ShowAchivement has not.
    EXPECT_EQ(asked, 3);
    social->ProcessCompleteAchievements("whole");
    EXPECT_EQ(Device::Achievements(), std::vector<std::string>{"whole"});
    EXPECT_EQ(answers, (std::vector<bool>{false, true, true}));
}

TEST(Email, IsJudgedByItsForm) {
    // Among the good ones are a quoted name with a space and an @ in it, an address in brackets
    // and a domain that isn't ASCII.
    for (const char* good : {"sora.t@example.jp", "a@b.co", "x+y_z!9@mail.example-site.com",
                             "\"so ra@home\"@example.jp", "a@[192.0.2.1]", "a@例え.みんな", "A1@EXAMPLE.COM"})
        EXPECT_TRUE(RegexUtilities::IsValidEmail(good)) << good;
    // The last one ends with a line break, which many regex engines let pass before the end of the
    // text. The form must fit the whole text.
    for (const char* bad :
         {"", "@", "a@b", "a..b@example.jp", "a.@example.jp", ".a@example.jp", "a b@example.jp", "a@example..jp",
          "a@example.jp.", "a@-example.jp", "a@example.j", "a@example.j-", "a@exam_ple.jp", "a@[1.2.3]",
          "a@[1.2.3.4444]", "a@[.1.2.3]", "\"\"@example.jp", "a@b@c.jp", "a@example.jp\n"})
        EXPECT_FALSE(RegexUtilities::IsValidEmail(bad)) << bad;
    // A judge that tries every way to split this would sit there for ever.
    EXPECT_FALSE(RegexUtilities::IsValidEmail(std::string(100000, 'a') + "@" + std::string(100000, 'a') + "!"));
}

}  // namespace
}  // namespace zel
