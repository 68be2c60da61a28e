/*
 * Checks the notices that reach a player outside the game: how PushNotificationCenter keeps them
 * by key, how Device shows them or hands them on, and when full gauges and an unfinished tutorial
 * bring one. The clock is set by hand, so each expected distance can be worked out from the time
 * given to At. Scheduled reads back what Device holds, as text and hours. The center and the
 * device keep separate lists, which have to change together.
 */
#include <gmock/gmock.h>

#include "../../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "app/services/notifications.h"
#include "data/defs/enums/lesson.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/device/device.h"
#include "engine/object/world.h"
#include "net/records/notification.h"

namespace zel {
namespace {

class NoticesTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        services = SceneObject::New("Services");
        services->Add<SysApp>();
        services->Add<SysLocalStorage>();
        store = services->Add<SysDataStore>();
        // Distances below count from here unless a test sets another time.
        At("2026/12/22 10:00:00");
    }
    void TearDown() override { World::Clear(); }
    static void At(const char* time) { Sys::App()->SetExternalDateTime(time); }
    // "text in hours" of all that is scheduled.
    static std::vector<std::string> Scheduled() {
        std::vector<std::string> all;
        // Takes the first line of the text only, and the hours from now with one digit: at 10:00 a
        // notice for 18:00 reads "in 8.0".
        for (const Device::Notice& notice : Device::Notices())
            all.push_back(fmt::format("{} in {:.1f}", notice.text.substr(0, notice.text.find('\n')),
                                      notice.time.SecondsSince(DateTime::LocalNow()) / 3600));
        return all;
    }

    Ref<SceneObject> services;
    Ref<SysDataStore> store;
};

TEST_F(NoticesTest, AKeyKeepsItsNoticesAcrossRuns) {
    const DateTime evening = *DateTime::Parse("2026/12/22 18:00:00");
    PushNotificationCenter::Instance().Registrate("a", "A", evening);
    // Three notices that lie 3600 seconds apart: 18:00, 19:00 and 20:00, which are 8, 9 and 10
    // hours away.
    PushNotificationCenter::Instance().Registrate("b", "B", evening, 3, 3600);
    PushNotificationCenter::Instance().Registrate("b", "B", evening);  // known already
    // A second too late, so nothing is scheduled, but the key is still noted with an empty list,
    // as the JSON below shows.
    PushNotificationCenter::Instance().Registrate("past", "P", *DateTime::Parse("2026/12/22 09:59:59"));
    EXPECT_THAT(Scheduled(), testing::ElementsAre("A in 8.0", "B in 8.0", "B in 9.0", "B in 10.0"));
    // An unknown key changes nothing. Cancelling "b" takes back its three notices and frees the
    // key, so that it can be registered again.
    PushNotificationCenter::Instance().Cancel("nobody");
    PushNotificationCenter::Instance().Cancel("b");
    PushNotificationCenter::Instance().Registrate("b", "again", evening);
    EXPECT_THAT(Scheduled(), testing::ElementsAre("A in 8.0", "again in 8.0"));
    // The key "b" went and came back, so it stands last. An oaDate counts days from 30 December
    // 1899, and its fraction .75 is 18:00.
    EXPECT_EQ(ToJson(PushNotificationCenter::Instance()),
              R"({"reservedLocalNotifications":[{"key":"a","informations":[{"id":1,"oaDate":46378.75}]},)"
              R"({"key":"past","informations":[]},{"key":"b","informations":[{"id":2,"oaDate":46378.75}]}],)"
              R"("PushNotificationRegisterId":0})");

    // Nothing stays that nobody could take back.
    for (const std::string& file : Sys::LS()->GetFiles("", "*-*-*")) Sys::LS()->WriteFile(file, "{broken");
    // The next access finds the file unreadable and starts with an empty list. The notices of the
    // device go too, and the broken file is set aside under another name.
    EXPECT_TRUE(PushNotificationCenter::Instance().reservedLocalNotifications.empty());
    EXPECT_TRUE(Device::Notices().empty());
    EXPECT_EQ(Sys::LS()->GetFiles("", "*.broken").size(), 1u);
}

TEST_F(NoticesTest, DueNoticesShowOnceAndMissedOnesNeverAndTheDesktopGetsTheRest) {
    std::string shown;
    std::vector<std::string> left;
    // The callbacks set below refer to local variables and Device::Out() is shared, so the old
    // ones have to be back before the test ends.
    const Device::Outside before = Device::Out();
    Device::Out().notice = [&](const std::string&, const std::string& text) { shown += text; };
    const DateTime now = DateTime::LocalNow();
    Device::Schedule({1, "", "missed", now.AddSeconds(-60)});
    // Must run before "due" is scheduled, whose time has also passed and which would be dropped as
    // well.
    Device::DropMissedNotices();
    Device::Schedule({2, "", "due", now.AddSeconds(-1)});
    Device::Schedule({3, "", "later", now.AddSeconds(60)});
    Device::ShowDueNotices();
    // The second call finds nothing left to show; otherwise the text would read "duedue".
    Device::ShowDueNotices();
    Device::Out().run = [&](const std::vector<std::string>& words) {
        // The text of the notice is the last word of the command that is run for it.
        left.push_back(words.back());
        return true;
    };
    Device::LeaveNotices();
    Device::Out() = before;
    EXPECT_EQ(shown, "due");
    EXPECT_EQ(left, std::vector<std::string>{"later"});
}

TEST_F(NoticesTest, FullGaugesAreToldExceptAtNight) {
    UserGameData& player = *store->m_UserGameData;
    NotificationParam& wanted = store->m_UserSettingData->GetNotification();
    // It is 10:00 on the 22nd. A gauge that is full at 03:00 is told only with noticeNight, one at
    // 09:00 the next morning either way, and one that filled an hour ago not at all. Without
    // noticeHeal there is no notice.
    const struct {
        const char* full;
        bool night, heal;
        std::size_t notices;
    } cases[] = {{"2026/12/23 03:00:00", false, true, 0},
                 {"2026/12/23 03:00:00", true, true, 1},
                 {"2026/12/23 09:00:00", false, true, 1},
                 {"2026/12/23 09:00:00", false, false, 0},
                 {"2026/12/22 09:00:00", false, true, 0}};
    for (const auto& each : cases) {
        wanted.noticeNight = each.night;
        wanted.noticeHeal = each.heal;
        player.m_Status.m_APHealEndTime = *DateTime::Parse(each.full);
        // Each call replaces the notice of the one before, so the third case counts one and not
        // two.
        player.SetHealApNotification();
        EXPECT_EQ(Scheduled().size(), each.notices) << each.full;
    }
    wanted.noticeHeal = true;
    player.m_Status.m_BPHealEndTime = *DateTime::Parse("2026/12/22 12:00:00");
    player.SetHealBpNotification();
    EXPECT_THAT(Scheduled(), testing::ElementsAre("BPが全回復しました！ in 2.0"));
}

TEST_F(NoticesTest, WhoStopsInTheTutorialIsInvitedOncePerStep) {
    // The invitation is planned when the world pauses, so the clock and the cleared stages of area
    // 1 have to be set first.
    const auto leave = [&](const char* time, int cleared) {
        At(time);
        store->m_UserGameData->m_QuestUnlockData.GetUnlockParam(1)._stage_progress = cleared;
        World::Pause(true);
        return Scheduled();
    };
    EXPECT_TRUE(leave("2026/12/22 22:30:00", 3).empty());  // still in the first battles
    store->m_UserGameData->m_TutorialData.SetStatus(TUTORIAL_STATUS::END);
    const std::string first = "1‐5で新しいエージェントが開放されるわ in 13.5";
    // 13.5 hours after 22:30 is noon of the next day.
    EXPECT_THAT(leave("2026/12/22 22:30:00", 3), testing::ElementsAre(first));
    // Five cleared stages still belong to the same step, so no new notice is made; one made at
    // 09:00 would be 3.0 hours away, as it is after the sixth, when the next step takes over.
    EXPECT_THAT(leave("2026/12/22 09:00:00", 5), testing::ElementsAre(first));
    EXPECT_THAT(leave("2026/12/22 09:00:00", 6), testing::ElementsAre("1‐8で武具強化が開放されるわ in 3.0"));
    store->RemoveTutorialPushNotification();
    EXPECT_TRUE(Scheduled().empty());
    store->m_UserSettingData->GetNotification().noticeFlg = false;
    EXPECT_TRUE(leave("2026/12/22 15:00:00", 12).empty());
    EXPECT_EQ(store->m_TutorialPushNotification, TUTORIAL_PUSH_NOTIFICATION::END);
}

}  // namespace
}  // namespace zel
