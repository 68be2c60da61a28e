// The player's record on its way to the server and back, and the tables on theirs.
#include <gmock/gmock.h>
#include <sqlite3.h>

#include "app/services/effect_looks.h"
#include "app/util/cipher.h"
#include "data/defs/params.h"
#include "data/defs/params/common.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/user_game_data.h"
#include "engine/base/assets.h"
#include "engine/draw/atlas.h"
#include "engine/media/sound_bank.h"
#include "engine/motion/particles.h"
#include "engine/net/hash.h"
#include "engine/object/clock.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/pack_tables.h"
#include "net/connection/sys_net.h"
#include "net/messages/rankings.h"
#include "net/records/people.h"
#include "net/records/scores.h"
#include "online_test.h"

namespace zel {
namespace {

// Changes the player's record in the game's data store, has it sent to a test server, and compares
// the text stored there with the local record as JSON. In between, the tests lose, delay or alter
// answers, put older or damaged records on the server, or let the player be forgotten, and then
// expect the next save to set things right. A save may go out whole or as the changes only, and
// many tests turn on which of the two is due. The last two tests use the same store to load packs
// whose tables, sounds and pictures take the place of the program's own, and they have to clear
// that shared state themselves.
class SaveTest : public OnlineTest {
  protected:
    void SetUp() override {
        OnlineTest::SetUp();
        Params::LoadAtStart();
        store = services->Add<SysDataStore>();
        store->InitUserGameDataSetting();
        Register();
        store->m_UserGameData->m_Status.FollowClock();  // which would write into the record while it is compared
        store->SetOnline(true, nullptr);
    }
    // SaveUserGameData only sets the save going; Run keeps things moving until it is completed.
    // Tests that want a save still on its way call the former alone.
    void Save() {
        store->SaveUserGameData(true);
        Run([this] { return store->IsSaveCompleted(); });
    }
    // Looks the player up by the device's present id, so after ForgetPlayer and Register it tells
    // of the new player.
    std::string OnServer() { return server.Players().LoadSave(*server.Players().FindByDevice(net->GetDeviceUDID())); }

    Ref<SysDataStore> store;
};

TEST_F(SaveTest, AFirstSaveIsWholeAndLaterOnesAreWhatChanged) {
    Save();
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));

    int sent = 0;
    // Only counts; the answer passes unchanged. One request shows that the later save went out as
    // changes and needed no second, whole one.
    server.Break({"Games/saveSData", [&](WebResponse&) { ++sent; }, 100});
    store->m_UserGameData->AddGem(7, false);
    Save();
    EXPECT_EQ(sent, 1);
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));
    store->m_UserGameData->m_Modified = "0";
    // With nothing else changed, what would be sent is the altered field and the m_UID, which goes
    // along to say whose record it is.
    EXPECT_EQ(NimbrelUtil::Decrypt(store->ConvertFromUserGameData(false)),
              R"({"m_Modified":"0","m_UID":")" + store->m_UserGameData->m_UID + "\"}");
}

TEST_F(SaveTest, ARecordComesBackAfterARestart) {
    store->m_UserGameData->AddGold(123, false);
    Save();
    const std::string saved = ToJson(*store->m_UserGameData);
    // An empty record takes the place of the present one, so the 123 gold can only come from what
    // the server sends back.
    store->m_UserGameData = Make<UserGameData>();
    Send(net->CreateGameRequest("Games", "loadSave"));
    ASSERT_TRUE(store->LoadUserGameData(net->WWWClientResult()->WWWText));
    EXPECT_EQ(store->m_UserGameData->m_GoldData.GetAmount(), Params::Cmn()->InitUserGold + 123);
}

// A start may never have reached its player, and may reach the server whenever it likes.
TEST_F(SaveTest, AMatchTakesOneOfTheDaysFiveOnceItIsFought) {
    const auto matches = [&] {
        Send(net->CreateGameRequest(JsonReqBaseGetMatchData()));
        return *net->ParseJSON<JsonResChunkGetMatchData>()->matchData;
    };
    const auto account = [&] { return *server.Players().FindByDevice(net->GetDeviceUDID()); };
    const auto opponents = matches().phase_match_user;
    ASSERT_GE(opponents.size(), 2u);
    // Every case starts from this account, copied once the opponents have been drawn, so A and B
    // are the same two throughout.
    const Account fresh = account();
    Ptr<BattleOrder> last;
    // Carries out one step of a case. Steps are told apart mostly by how they begin, so "restart"
    // is not taken for a start, and a final " B" picks the second opponent.
    const auto take = [&](const std::string& step) {
        const Ptr<EntityMatchUser> opponent = opponents[step.ends_with(" B")];
        // Looked up anew for each step, because "restart" replaces the whole record and an older
        // reference would point into the lost one.
        Ptr<BattleOrder>& battle = store->m_UserGameData->m_HistoryData.m_Deals->battle;
        if (step.starts_with("start")) {
            Send(net->CreateGameRequest(JsonReqBaseMatchBattleStart(*opponent)));
        } else if (step.starts_with("save")) {
            // A new battle gets a new id, while one already in the record is saved again under its
            // old id. That is how the same battle, saved twice or after a restart, can be told
            // from a second one.
            if (!battle) {
                last = battle = Make<BattleOrder>();
                battle->id = NewUuid();
                battle->match = opponent;
            }
            Save();
        } else if (step.starts_with("end") || step.starts_with("lose") || step == "leave") {
            // The record without the battle is saved before the result is sent, so the result
            // arrives when the record no longer names the battle.
            battle = nullptr;
            Save();
            // One point more than the opponent wins; 0 is used for losing.
            const int score = step.starts_with("end") ? opponent->score + 1 : 0;
            if (step != "leave") Send(net->CreateGameRequest(JsonReqBaseMatchBattleEnd(*opponent, score)));
        } else if (step == "older record") {
            // Brings back the battle saved last, as a late record would, after it has already been
            // fought and counted.
            battle = last;
            Save();
        } else if (step == "restart") {
            store->m_UserGameData = Make<UserGameData>();
            Send(net->CreateGameRequest("Games", "loadSave"));
            EXPECT_TRUE(store->LoadUserGameData(net->WWWClientResult()->WWWText));
        } else if (step == "map") {
            matches();
        } else {
            Account changed = account();
            if (step == "last try") changed.match_battles = 1;
            // An account from which the battle against A has been taken already, with four left,
            // so saving and ending that battle must not take another.
            if (step == "paid at the start") changed.match_battles = 4, changed.match_running = opponents[0];
            server.Players().Store(changed);
        }
    };
    const struct {
        const char* steps;
        int left;
        // Starting takes nothing by itself: "start A" leaves 5. In "start A,save A,lose A,start
        // A,save A,end A" two battles with ids of their own are fought, leaving 3, and only the
        // second is won. After "last try" A uses up the single battle, so B is not beaten even
        // though an end is sent.
        std::string beaten;
    } cases[] = {{"start A", 5, ""},
                 {"start A,start A,save A,map,end A", 4, "A"},
                 {"start A,save A,start A,end A", 4, "A"},
                 {"start A,start B,save A,end A", 4, "A"},
                 {"start A,save A,start B,map,end A", 4, "A"},
                 {"start A,end A", 4, "A"},
                 {"start A,start B,map,end A", 4, "A"},
                 {"start A,save A,restart,save A,end A", 4, "A"},
                 {"start A,save A,end A,start A,older record", 4, "A"},
                 {"start A,save A,lose A,start A,save A,end A", 3, "A"},
                 {"start A,save A,end A,start B,save B,start A,end B", 3, "AB"},
                 {"start A,save A,leave,start B,save B,end B", 3, "B"},
                 {"last try,start A,start B,save A,end A,save B,end B", 0, "A"},
                 {"last try,start A,start B,end A,end B", 0, "A"},
                 {"paid at the start,save A,end A", 4, "A"}};
    for (const auto& [steps, left, beaten] : cases) {
        server.Players().Store(fresh);
        // Without this the first "save" would keep the battle of the case before instead of making
        // one.
        store->m_UserGameData->m_HistoryData.m_Deals->battle = nullptr;
        for (const std::string_view step : Split(steps, ',')) take(std::string(step));
        const JsonResMatchEntry after = matches();
        std::string won;
        for (const auto& user : after.phase_match_user)
            if (user->status) won += user->user_id == opponents[0]->user_id ? 'A' : 'B';
        EXPECT_EQ(after.last_battle_count, left) << steps;
        EXPECT_EQ(won, beaten) << steps;
        // Ten points for each opponent beaten: "AB" gives 20, and none gives 0.
        EXPECT_EQ(after.point, 10 * beaten.size()) << steps;
    }
}

TEST_F(SaveTest, AServerThatComesBackWithAnOlderRecordGetsAllOfIt) {
    Save();
    const std::string old = OnServer();
    store->m_UserGameData->AddGem(7, false);
    Save();
    server.Between([&] { server.Players().StoreSave(*server.Players().FindByDevice(net->GetDeviceUDID()), old); });
    // A different SERVER_RUN tells the game that the server has been restarted. Sending the new
    // gold alone would leave the older record there without the seven gems.
    server.Break({"Games/save", [](WebResponse& answer) { answer.headers.Set("SERVER_RUN", "another"); }, -1});
    store->m_UserGameData->AddGold(1, false);
    Save();
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));
}

TEST_F(SaveTest, ARecordThatIsDamagedThereGivesWayToAllOfThePresentOne) {
    const std::string path = m_Path + "/players.db";
    // A server of its own that keeps its players in a file, because the damage is done in that
    // file from outside.
    GameServer kept(path, 0);
    net->ServerUrl = kept.Url();
    Register();
    // OnServer asks the fixture's server, which knows nothing of this one.
    const auto on_server = [&] { return kept.Players().LoadSave(*kept.Players().FindByDevice(net->GetDeviceUDID())); };
    for (int gems = 0; gems < 2; ++gems) {
        store->m_UserGameData->AddGem(gems, false);
        Save();
    }
    sqlite3* file = nullptr;
    sqlite3_open(path.c_str(), &file);
    // Without its colons the stored text is no longer JSON, so changes cannot be applied to it and
    // only a whole record can help.
    EXPECT_EQ(sqlite3_exec(file, "UPDATE players SET save=replace(save, ':', ';')", nullptr, nullptr, nullptr),
              SQLITE_OK);
    sqlite3_close(file);
    store->m_UserGameData->AddGold(1, false);
    Save();
    EXPECT_EQ(on_server(), ToJson(*store->m_UserGameData));
}

TEST_F(SaveTest, SavesThatOvertakeEachOtherLoseNothing) {
    Save();
    // The first one is lost on its way while a second one is sent and arrives.
    bool is_first = true;
    // exchange gives true just once, so the first answer is a failure and the later ones succeed.
    server.Break({"Games/saveSData",
                  [&](WebResponse& response) { response.status = std::exchange(is_first, false) ? 500 : 200; }, 100});
    store->m_UserGameData->AddGold(10, false);
    // Not waited for, so the gems are added and saved while this one is still under way.
    store->SaveUserGameData(true);
    store->m_UserGameData->AddGem(5, false);
    Save();
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));

    // What is spent while its gain is still on the way is spent on the server, too.
    store->m_UserGameData->AddGold(10, false);
    store->SaveUserGameData(true);
    // The gold is back where it was before the gain. Compared with the last confirmed record there
    // would be nothing to send, although the gain may yet reach the server.
    store->m_UserGameData->SubGold(10, false);
    Save();
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));

    // An older one that arrives late changes nothing, whatever the clock said.
    const std::string late = store->ConvertFromUserGameData(true);
    // The save that follows is newer but bears an earlier time than the late one, so the time
    // alone cannot tell which of them counts.
    Sys::App()->SetExternalDateTime("2020-01-01 00:00:00");
    store->m_UserGameData->AddGold(10, false);
    Save();
    const std::string newest = OnServer();
    const SysNet::Client client = net->CreateGameRequest("Games", "saveData");
    client->ByteData = late;
    Send(client);
    EXPECT_EQ(OnServer(), newest);
    EXPECT_EQ(newest, ToJson(*store->m_UserGameData));
}

TEST_F(SaveTest, ASaveThatIsUnderWayIsGivenUpWithItsPlayer) {
    // Atomic, because the server's handler sets it while the test's loop reads it.
    std::atomic<bool> is_sent = false;
    server.Break({"Games/save", [&](WebResponse& answer) { answer.silent = is_sent = true; }});
    store->SaveUserGameData(true);
    Run([&] { return is_sent.load(); });
    server.Between([&] { server.Players().Remove(*server.Players().FindByDevice(net->GetDeviceUDID())); });
    store->ForgetPlayer();
    Register();
    // Twice the time the client waits before it turns elsewhere, so a repeated attempt of the old
    // save would have had its chance to arrive.
    const double later = Clock::Now() + 2.0 * static_cast<double>(WWWClient::REDIRECT_WAIT_SECONDS);
    Run([&] { return Clock::Now() > later; });
    // The new player has saved nothing yet; any text here would be the old player's record under
    // the new name.
    EXPECT_EQ(OnServer(), "");
}

TEST_F(SaveTest, EachServerIsRememberedForAPlayerOfItsOwn) {
    Save();
    // The same server under another host name: the part from the last colon, which holds the port,
    // is kept. The store goes by the address and treats it as a second server.
    const std::string own = net->ServerUrl, other = "http://0.0.0.0" + own.substr(own.rfind(':'));
    net->ServerUrl = other;
    EXPECT_FALSE(store->IsKnownToServer()) << "whoever joins for the first time has lost nobody";
    store->ForgetPlayer();
    Register();
    Save();
    for (const std::string& url : {own, other}) {
        net->ServerUrl = url;
        EXPECT_TRUE(store->IsKnownToServer()) << url;
    }
    // The address is still the loop's last one, so only the player there is forgotten and the one
    // at the first address stays known.
    store->ForgetPlayer();
    EXPECT_FALSE(store->IsKnownToServer());
    net->ServerUrl = own;
    EXPECT_TRUE(store->IsKnownToServer());
}

TEST_F(SaveTest, AnotherPlayersRecordIsRefused) {
    Save();
    const std::string own = OnServer();
    const SysNet::Client client = net->CreateGameRequest("Games", "saveData");
    // Properly encrypted and readable, so the server has to refuse it for what it says and not for
    // its form.
    client->ByteData = NimbrelUtil::Encrypt(ToJson(UserGameData()));
    Send(client);
    EXPECT_EQ(OnServer(), own);
}

TEST_F(SaveTest, WhatWaitsToBeSavedIsSentWhenTheProgramEnds) {
    Save();
    store->m_UserGameData->AddGold(10, false);
    // With false the save is left waiting, so it is quitting that has to send it.
    store->SaveUserGameData(false);
    World::Quit();
    WaitForNetwork(10);
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));
}

TEST_F(SaveTest, ASaveThatFailsIsSentAgainOnItsOwn) {
    server.Break({"saveData", [](WebResponse& response) { response.status = 500; }, 6});
    // The first save is a whole one and goes to saveData. Save returns only when it is completed,
    // so the failures must have been overcome without another call.
    Save();
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));

    // So is one that a hotel's network answers with a page of its own.
    int sent = 0;
    server.Break({"saveSData",
                  [&](WebResponse& response) {
                      // Replaces the first two bodies and leaves their status alone, so success
                      // has to be judged by the content. The third answer is genuine, which makes
                      // three requests.
                      if (++sent < 3) response.body = "<html>ようこそ</html>";
                  },
                  3});
    Save();
    EXPECT_EQ(sent, 3);
}

TEST_F(SaveTest, TablesOfPacksStandInPlaceOfTheProgramsOwn) {
    AssetBundleManager::Unload();
    AssetBundleManager::Initialize(server.Url() + "res/1000/Android/");
    Send(net->CreateRequest(server.Url() + "res/1000/Android/group_list.csv"));
    for (const PackOffer& offer : ReadPackOffers(net->WWWClientResult()->WWWText))
        if (offer.id.name == "data/tables") {
            // The checksum from the list is entered before the download starts, so it is there
            // when the pack arrives.
            store->m_AssetBundleCrcs[offer.id.name] = offer.crc;
            AssetBundleManager::DownloadAssetBundle({offer.id}, 0, [](auto...) {});
        }
    Run([] { return AssetBundleManager::Contains("data/tables"); });
    // Emptied first, so that agent 1 can only be there afterwards if the loading below brought it.
    store->m_AgentMaster.Clear();
    const std::string root = AssetsRoot();
    SetAssetsRoot(root + "/art");  // there are no tables
    store->LoadAssetBundleMasterData();
    // Both the root and the replaced assets are shared by the whole program and are put back
    // before the checks, so a failed check cannot leave them altered.
    SetAssetsRoot(root);
    ReplaceAssets({});
    EXPECT_TRUE(store->m_AgentMaster.Contains(1));
    EXPECT_TRUE(store->m_QuestDiffMainMaster.Contains(10001));
}

TEST_F(SaveTest, PacksBringNewerThingsToSeeAndHear) {
    const auto picture = [](int width) {
        return fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="9"></svg>)", width);
    };
    // The program's own tune for losing, which the pack offers under the name of another piece; a
    // changed length then shows that the pack is heard.
    const std::string own_tune = ReadAsset("sounds/music/lose.txt").value();
    const std::pair<const char*, std::vector<PackAsset>> packs[] = {
        {"effect/effect1405",
         {{"Effect1405.txt", "text", "newest fire x2"},
          {"looks.txt", "text", "colour fire = ffffff ffff00 ff0000\nlook newest = ball 77 20 0.5"}}},
        {"sound/se/seresources", {{"lab_004_cancel.txt", "text", "sine 440 1.5 0.3"}}},
        {"sound/voice/voiceresources", {{"agent_unlock_1.txt", "text", "sine 440 2.5 0.3"}}},
        {"sound/bgm/bgm_003", {{"BGM_003.txt", "text", own_tune}}},
        {"story/later", {{"later.txt", "text", "*end\n: おしまい"}}},
        {"atlas/items", {{"1001.svg", "texture", picture(41)}, {"brandNew.svg", "texture", picture(42)}}}};
    // Tenths of a second, rounded: a wave of 1.5 seconds gives 15. The checks below allow one
    // tenth either way.
    const auto seconds = [](const Wave& wave) { return std::lround(10.0 * wave.length / kSoundRate); };
    // Measured before the packs arrive, because the same name gives the other tune afterwards.
    const long home_tune = seconds(SoundBank::Game().Music("bgm_003", false));
    EXPECT_NE(Atlas::Find("Items")->GetSprite("1001")->width, 41);

    AssetBundleManager::Unload();
    AssetBundleManager::Initialize(server.Url() + "res/1000/Android/");
    for (const auto& [name, assets] : packs) {
        const std::string bytes = WritePack(name, assets);
        // The handler keeps its own copy of the bytes, since it outlives this turn of the loop.
        // The status is set as well, so the answer succeeds even if the server has no such pack.
        server.Break({name, [bytes](WebResponse& answer) { answer.status = 200, answer.body = bytes; }});
        store->m_AssetBundleCrcs[name] = Crc32(bytes);
        // The hash in the pack's id and the checksum above come from the very bytes that are
        // served, so the two must be changed together with them.
        AssetBundleManager::DownloadAssetBundle({{name, Hex(Md5(bytes))}}, 0, [](auto...) {});
        Run([&, name = std::string(name)] { return AssetBundleManager::Contains(name); });
    }
    // Downloading alone changes nothing to see or hear; this call puts the contents of all the
    // packs in place, so it comes after the loop.
    store->LoadAssetBundleMasterData();

    // 77 is the burst in the pack's looks.txt, reached through the look that its Effect1405.txt
    // names, so both files must have been read.
    EXPECT_EQ(EffectTemplate(1405)->GetBelow<ParticleSystem>(true)->burst, 77);
    EXPECT_NEAR(seconds(SoundBank::Game().Sound("lab_004_cancel")), 15, 1);
    EXPECT_NEAR(seconds(SoundBank::Game().Sound("agent_unlock_1")), 25, 1);
    EXPECT_NE(seconds(SoundBank::Game().Music("bgm_003", false)), home_tune);
    EXPECT_TRUE(HasAsset("Story/later.txt"));
    // The pack says "items" and the atlas is asked for as "Items". One picture replaces a known
    // sprite and the other adds a new one.
    EXPECT_EQ(Atlas::Find("Items")->GetSprite("1001")->width, 41);
    EXPECT_EQ(Atlas::Find("Items")->GetSprite("brandNew")->width, 42);
    // Starting over empties atlases that came in packs until they come again.
    Atlas::Find("items")->SetReplacement(Atlas::Make("AtlasDummy", {}));
    // No pack is downloaded again; those already held have to fill the emptied atlas once more.
    store->LoadAssetBundleMasterData();
    EXPECT_NE(Atlas::Find("items")->GetSprite("brandNew"), nullptr);

    // Packs, replaced assets and effect looks are not part of the fixture and would otherwise
    // remain for the tests that follow.
    AssetBundleManager::Unload();
    ReplaceAssets({});
    ForgetEffectLooks();
}

}  // namespace
}  // namespace zel
