/*
 * Player records are exercised here one kind at a time: currency, inventories, the saved JSON,
 * mail, settings and remote parameters. The fixture builds a small Services object with a clock,
 * local storage and a network that reaches nobody, and At moves the clock wherever a record can
 * expire. The data store is not part of it, because some tests must write a settings file or swap
 * parameters before the store is created. Records are either made directly or read from JSON text,
 * and then checked through their public fields.
 */
#include <gmock/gmock.h>

#include "../../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params.h"
#include "data/defs/params/event.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/object/world.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/events.h"

namespace zel {
namespace {

// The clock starts at 10:00 on 22 December 2026, and every age and limit in these tests is counted
// from there. TearDown empties the world, so no service lives on into the next test.
class RecordTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        services = SceneObject::New("Services");
        services->Add<SysApp>()->SetExternalDateTime("2026/12/22 10:00:00");
        services->Add<SysLocalStorage>();
        services->Add<SysNet>()->ServerUrl = "http://127.0.0.1:9/";  // nobody is there
    }
    void TearDown() override { World::Clear(); }
    // Moves the server's clock.
    void At(const char* time) { Sys::App()->SetExternalDateTime(time); }

    Ref<SceneObject> services;
};

TEST_F(RecordTest, CurrencyIsSpentInOrder) {
    UserCurrencyPeriodData gems;
    gems.AddFree(30);
    gems.AddPay(100);
    gems.AddPay(50);
    gems.AddSharePay(40);
    EXPECT_EQ(gems.GetAmount(), 220);
    // Free currency goes first: the 30 free ones are used up, and the other 20 come from the 150
    // paid ones, leaving 130.
    gems.Sub(50, false);
    EXPECT_EQ(gems.m_Free, 0);
    EXPECT_EQ(gems.m_Pay, 130);
    // The 130 paid ones are spent before the shared ones, which give the last 10 of their 40. The
    // list of lots must follow the totals, so a lot of 30 is looked for in the JSON.
    gems.Sub(140, true);  // ten more than were bought here
    EXPECT_EQ(gems.m_Pay, 0);
    EXPECT_EQ(gems.m_SharePay, 30);
    EXPECT_THAT(ToJson(gems.m_available_nums), testing::HasSubstr(R"("m_num":30)"));

    gems.m_DmmPay = 500;  // as the other platform has left it
    // The total and its lot are stored apart, so both are set by hand. GetAmount stays at 30, as
    // it leaves m_DmmPay out.
    gems.m_available_nums.push_back(
        {.m_num = 500, .m_limit_date = *DateTime::Parse("2027/05/22 09:00:00"), .m_is_dmm = true});
    EXPECT_EQ(gems.GetAmount(), 30);
    EXPECT_EQ(gems.CheckPayAvailable(true), 0);
    // The lot's limit is 09:00, an hour before this. CheckPayAvailable returns how much has run
    // out and takes it off the total, which is why it gave 0 before.
    At("2027/05/22 10:00:00");
    EXPECT_EQ(gems.CheckPayAvailable(true), 500);
    EXPECT_EQ(gems.m_DmmPay, 0);
}

TEST_F(RecordTest, InventoriesNumberTheirEntriesForGood) {
    ItemInventorySerialList list;
    list._max_count = 1;
    // Item 0 is refused although there is room; the second 7 is refused because the single place
    // is taken.
    EXPECT_FALSE(list.AddItem(0));
    EXPECT_TRUE(list.AddItem(7));
    EXPECT_FALSE(list.AddItem(7));
    // RemoveItem takes the entry's number here, not the item's. The number 1 is not given out
    // again after it is freed, so the next entry is 2 and an old reference can't hit a new item.
    EXPECT_TRUE(list.RemoveItem(1));
    EXPECT_FALSE(list.RemoveItem(1));
    EXPECT_TRUE(list.AddItem(7));
    EXPECT_EQ(list._list[0]->_idx, 2);

    ItemInventoryUniqueList stack;
    stack.AddItem(7, 5);
    stack.AddItem(7, 5);
    EXPECT_FALSE(stack._is_new);
    // Taking 11 from 10 fails as a whole and takes nothing, or the 10 asked for next would not be
    // there. The emptied entry stays in the list with an amount of zero.
    EXPECT_FALSE(stack.RemoveItem(7, 11));
    EXPECT_TRUE(stack.RemoveItem(7, 10));
    EXPECT_EQ(stack._list.size(), 1u);
}

TEST_F(RecordTest, TheSavedFormKeepsItsOrderAndReadsOlderRecords) {
    services->Add<SysDataStore>();
    UserGameData data;
    // Key order, numbers written as text and the form of an unset date are all part of the saved
    // format, so they are compared as plain text. A change in the order of the fields would show
    // here.
    EXPECT_THAT(ToJson(data), testing::StartsWith(R"({"GemData":{"m_Pay":0,)"));
    EXPECT_THAT(ToJson(data),
                testing::HasSubstr(R"("m_Modified":"0","m_UID":")" + data.m_UID + R"(","m_Status":{"m_Gold":0)"));
    EXPECT_THAT(ToJson(data.m_Status), testing::HasSubstr(R"("m_APHealEndTime":"01/01/0001 00:00:00")"));
    const auto again = FromJson<UserGameData>(ToJson(data));
    ASSERT_TRUE(again);
    EXPECT_EQ(ToJson(*again), ToJson(data));

    // An unknown key, a list shorter than today's and a member with unfamiliar content must not
    // stop the rest from being read. Reading alone does not bring the record up to date; DataCheck
    // does that.
    auto old = FromJson<UserGameData>(
        R"({"unknown":[1],"m_QuestUnlockData":{"_version":2,"_badges":[1,1],"_bk_areas":[{"_area_id":60105,"_stage_progress":5}]},
        "m_TutorialData":{"_status":13,"_first_info_status":[true,false]},
        "m_Inventory":{"_version":4,"_camp_cat":{"x":1},"_material":{"_list":[{"_item_id":7500,"_amount":3}]}}})");
    ASSERT_TRUE(old);
    old->DataCheck();
    EXPECT_EQ(old->m_QuestUnlockData.GetBadgeOnCnt(false), 2);
    // The two badges that were on survive while the list grows to 72 entries.
    EXPECT_EQ(old->m_QuestUnlockData._badges.Count(), 72);
    EXPECT_THAT(old->m_QuestUnlockData.m_AllClearEventId, testing::ElementsAre(60));
    EXPECT_TRUE(old->m_TutorialData.IsEnd());
    EXPECT_TRUE(old->m_TutorialData.IsFirstInfo(FIRST_INFO::FIRST_GACHA));
    // The first call reports that the notice is due and marks it in the same step, so the second
    // returns false.
    EXPECT_TRUE(old->m_TutorialData.CheckAndSetFirstInfo(FIRST_INFO::FIRST_CAMP_BUFF));
    EXPECT_FALSE(old->m_TutorialData.CheckAndSetFirstInfo(FIRST_INFO::FIRST_CAMP_BUFF));
    // The inventory goes from version 4 to 9, and the three pieces of item 7500 are no longer held
    // afterwards.
    EXPECT_EQ(old->m_Inventory._version, 9);
    EXPECT_EQ(old->m_Inventory._agent_exchange_num, 1);
    EXPECT_EQ(old->m_Inventory._material->GetAmount(7500), 0);
}

TEST_F(RecordTest, MailExpiresAfterThirtyDays) {
    UserMailBoxData box;
    box._receive->AddItem("a", INCENTIVE_KIND::GOLD, 0, 1, 0, 0);
    box._receive->AddItem("b", INCENTIVE_KIND::ITEM, 5, 1, 0, 0)->_infinite = true;
    // Exactly thirty days after 22 December, when the mail is still valid; two seconds later it is
    // gone. The one marked _infinite stays.
    At("2027/01/21 10:00:00");
    box.CheckExpired();
    EXPECT_EQ(box.GetBadgeCount(), 2);
    At("2027/01/21 10:00:02");
    box.CheckExpired();
    EXPECT_EQ(box.GetBadgeCount(), 1);

    // What the server gave is as old as it says.
    EntityIncentive gift;
    gift.kind = static_cast<int>(INCENTIVE_KIND::GOLD);
    // Thirty days from 1 December ended on the 31st, before the clock's 21 January, so this gift
    // is expired on arrival. It gets number 3 and is removed by the next check, which leaves
    // number 2 as the last.
    gift.created = *DateTime::Parse("2026/12/01 00:00:00");
    box._receive->AddItem(gift);
    EXPECT_EQ(box._receive->_list.back()->_idx, 3);
    box.CheckExpired();
    EXPECT_EQ(box._receive->_list.back()->_idx, 2);
}

// The first row is an old version, whose volume gives way to 0.5. The second is newer than 4 and
// keeps its number, with the unknown key passed over. In the third one value of the wrong type
// costs only itself. The fourth lacks its closing brace, so nothing of it is used and the file is
// set aside as broken.
TEST_F(RecordTest, SettingsOfAnyAgeAndShapeAreReadAsFarAsTheyAreSound) {
    const struct {
        const char* file;
        int version;
        float voice;
        bool broken;
    } cases[] = {
        {R"({"_version":2,"_isVoice":false,"_VoiceVolume":0.1})", 4, 0.5f, false},
        {R"({"_version":5,"_VoiceVolume":0.25,"later":{}})", 5, 0.25f, false},
        {R"({"_version":4,"_BattleSpeed":"fast","_VoiceVolume":0.25})", 4, 0.25f, false},
        {R"({"_version":4,"_VoiceVolume":0.2)", 4, 0.5f, true},
    };
    for (const auto& each : cases) {
        // The file must be there before the store is made, since the store reads it while being
        // added. A .broken file from an earlier case is removed so that it can't answer for this
        // one.
        Sys::LS()->WriteFile("user_setting.dat", each.file);
        Sys::LS()->DeleteFile("user_setting.dat.broken");
        const Ref<SceneObject> object = SceneObject::New("Store");
        const Ref<SysDataStore> store = object->Add<SysDataStore>();
        EXPECT_EQ(store->m_UserSettingData->_version, each.version) << each.file;
        EXPECT_EQ(store->VoiceVolume(), each.voice) << each.file;
        EXPECT_EQ(Sys::LS()->IsExist("user_setting.dat.broken"), each.broken) << each.file;
        // Without both steps the next case would meet a store that has already read its settings.
        object->DestroyNow();
        SysDataStore::Destroy();
    }
}

TEST_F(RecordTest, SomeEventsArePlayedWithATeamForEachArea) {
    constexpr int kAncient = 11, kBigBoss = 12, kGuerrilla = 13, kStrengthen = 14, kOther = 15;
    Params::LoadAtStart();
    const auto shipped = Params::s_Event;
    // The tests' events go into a copy, so the shipped parameters stay as they were and can be put
    // back.
    const auto events = Make<EventCmnParam>(*shipped);
    Params::s_Event = events;
    events->AncientEventParams.emplace_back()._event_id = kAncient;
    events->BigBossEventParams.emplace_back()._event_id = kBigBoss;
    events->GuerrillaEventParams.emplace_back()._event_id = kGuerrilla;
    const Ref<SysDataStore> store = services->Add<SysDataStore>();
    store->m_EventQuest[kStrengthen] = Make<EntityEventQuest>();
    // This event is recognised by its tab in the event table; the three before it are recognised
    // by their parameter lists. kOther is in neither and shares its teams like event 0.
    store->m_EventQuest[kStrengthen]->ex_tower_tab = EX_TOWER_TAB::STRENGTHEN;
    const struct {
        int event;
        bool party, cats, tag, tag_cats;  // another one in each area
    } cases[] = {{0, false, false, false, false},        {kOther, false, false, false, false},
                 {kAncient, true, true, true, true},     {kBigBoss, false, false, true, true},
                 {kGuerrilla, false, false, true, true}, {kStrengthen, true, false, true, false}};
    UserSettingData& setting = *store->m_UserSettingData;
    for (const auto& each : cases) {
        // The getters return references, so two areas have teams of their own exactly when the
        // addresses differ. Comparing contents would not do, as two untouched teams may look
        // alike.
        const auto differ = [&](auto deck) {
            return &(setting.*deck)(each.event, 1) != &(setting.*deck)(each.event, 2);
        };
        SCOPED_TRACE(each.event);
        EXPECT_EQ(differ(&UserSettingData::GetEventBuddyDeck), each.party);
        EXPECT_EQ(differ(&UserSettingData::GetEventBuddyCampCat), each.cats);
        EXPECT_EQ(differ(&UserSettingData::GetEventTagDeck), each.tag);
        EXPECT_EQ(differ(&UserSettingData::GetEventTagCampCat), each.tag_cats);
    }
    // The parameters are static and outlive the test. The checks above are EXPECTs, which carry on
    // after a failure, so this line is still reached.
    Params::s_Event = shipped;
}

TEST_F(RecordTest, RemoteParametersAndTheGameDay) {
    const Ref<SysDataStore> store = services->Add<SysDataStore>();
    // Each entry is split at its first colon, so "a:b:c" gives "b:c" for "a". Those with no colon,
    // no name or no value are dropped, which leaves two.
    store->SetRemoteParam({"a:b:c", "none", ":x", "x:", "TeamEnable:False"});
    EXPECT_EQ(store->GetRemoteParam("a"), "b:c");
    EXPECT_EQ(store->m_RemoteParam.Count(), 2);
    // The remote "TeamEnable:False" outweighs what is set here.
    store->SetTeamEnable(true);
    EXPECT_FALSE(store->m_TeamEnable);
}

}  // namespace
}  // namespace zel
