// The player's record on its way to the server and back, and the tables on theirs.
#include <gmock/gmock.h>

#include "app/util/cipher.h"
#include "data/defs/params.h"
#include "data/defs/params/common.h"
#include "data/defs/tables/quests.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/assets.h"
#include "online_test.h"

namespace zel {
namespace {

class SaveTest : public OnlineTest {
  protected:
    void SetUp() override {
        OnlineTest::SetUp();
        Params::LoadAtStart();
        store = services->Add<SysDataStore>();
        store->InitUserGameDataSetting();
        Register();
        store->SetOnline(true, nullptr);
    }
    void Save() {
        store->SaveUserGameData(true);
        Run([this] { return store->IsSaveCompleted(); });
    }
    std::string OnServer() { return server.Players().LoadSave(*server.Players().FindByDevice(net->GetDeviceUDID())); }

    Ref<SysDataStore> store;
};

TEST_F(SaveTest, AFirstSaveIsWholeAndLaterOnesAreWhatChanged) {
    Save();
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));

    int sent = 0;
    server.Break({"Games/saveSData", [&](WebResponse&) { ++sent; }, 100});
    store->m_UserGameData->AddGem(7, false);
    Save();
    EXPECT_EQ(sent, 1);
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));
    store->m_UserGameData->m_Modified = "0";
    EXPECT_EQ(NimbrelUtil::Decrypt(store->ConvertFromUserGameData(false)),
              R"({"m_Modified":"0","m_UID":")" + store->m_UserGameData->m_UID + "\"}");
}

TEST_F(SaveTest, ARecordComesBackAfterARestart) {
    store->m_UserGameData->AddGold(123, false);
    Save();
    const std::string saved = ToJson(*store->m_UserGameData);
    store->m_UserGameData = Make<UserGameData>();
    Send(net->CreateGameRequest("Games", "loadSave"));
    ASSERT_TRUE(store->LoadUserGameData(net->WWWClientResult()->WWWText));
    EXPECT_EQ(store->m_UserGameData->m_GoldData.GetAmount(), Params::Cmn()->InitUserGold + 123);
}

TEST_F(SaveTest, SavesThatOvertakeEachOtherLoseNothing) {
    Save();
    // The first one is lost on its way while a second one is sent and arrives.
    bool is_first = true;
    server.Break({"Games/saveSData",
                  [&](WebResponse& response) { response.status = std::exchange(is_first, false) ? 500 : 200; }, 100});
    store->m_UserGameData->AddGold(10, false);
    store->SaveUserGameData(true);
    store->m_UserGameData->AddGem(5, false);
    Save();
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));

    // An older one that arrives late changes nothing, whatever the clock said.
    const std::string late = store->ConvertFromUserGameData(true);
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

TEST_F(SaveTest, AnotherPlayersRecordIsRefused) {
    Save();
    const std::string own = OnServer();
    const SysNet::Client client = net->CreateGameRequest("Games", "saveData");
    client->ByteData = NimbrelUtil::Encrypt(ToJson(UserGameData()));
    Send(client);
    EXPECT_EQ(OnServer(), own);
}

TEST_F(SaveTest, WhatWaitsToBeSavedIsSentWhenTheProgramEnds) {
    Save();
    store->m_UserGameData->AddGold(10, false);
    store->SaveUserGameData(false);
    World::Quit();
    WaitForNetwork(10);
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));
}

TEST_F(SaveTest, ASaveThatFailsIsSentAgainOnItsOwn) {
    server.Break({"saveData", [](WebResponse& response) { response.status = 500; }, 6});
    Save();
    EXPECT_EQ(OnServer(), ToJson(*store->m_UserGameData));
}

TEST_F(SaveTest, TablesOfPacksStandInPlaceOfTheProgramsOwn) {
    AssetBundleManager::Unload();
    AssetBundleManager::Initialize(server.Url() + "res/1000/Android/");
    Send(net->CreateRequest(server.Url() + "res/1000/Android/group_list.csv"));
    for (const PackOffer& offer : ReadPackOffers(net->WWWClientResult()->WWWText))
        if (offer.id.name == "data/tables") {
            store->m_AssetBundleCrcs[offer.id.name] = offer.crc;
            AssetBundleManager::DownloadAssetBundle({offer.id}, 0, [](auto...) {});
        }
    Run([] { return AssetBundleManager::Contains("data/tables"); });
    store->m_AgentMaster.Clear();
    const std::string root = AssetsRoot();
    SetAssetsRoot(root + "/art");  // there are no tables
    store->LoadAssetBundleMasterData();
    SetAssetsRoot(root);
    ReplaceAssets({});
    EXPECT_TRUE(store->m_AgentMaster.Contains(1));
    EXPECT_TRUE(store->m_QuestDiffMainMaster.Contains(10001));
}

}  // namespace
}  // namespace zel
