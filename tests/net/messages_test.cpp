// Messages as the game server must get them.
#include <gmock/gmock.h>

#include "data/defs/params.h"
#include "data/defs/params/gacha.h"
#include "data/defs/settings.h"
#include "engine/net/hash.h"
#include "net/connection/orv_zlib.h"
#include "net/messages/account.h"
#include "net/messages/daily.h"
#include "net/messages/home.h"
#include "state_test.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::string HashOf(const std::string& pairs) { return Base64(Hex(Md5(pairs + Settings::Get().SecureSalt))); }

using MessagesTest = StateTest;

TEST_F(MessagesTest, AnActionIsHashedInTheOrderOfItsData) {
    const struct {
        JsonReqBase request;
        const char *key, *url, *data, *hashed;
    } cases[] = {
        {JsonReqRegistNickname("アン"), "RegistNickname", "Customers/registerNickname", R"({"nickname":"アン"})",
         "nickname=アン"},
        {JsonReqTutorialProgress(TUTORIAL_STATUS::CLEARED, 2, true, false, 5, true), "TutorialProgress",
         "Games/tutorialProgress",
         R"({"key":"CLEARED","version":2,"is_end":true,"is_tutorial_fin":false,"progress":5,"is_skip":true})",
         "key=CLEARED&version=2&is_end=True&is_tutorial_fin=False&progress=5&is_skip=True"},
        {JsonReqGetHelp({"ap", "bp"}), "getHelp", "Helps/getHelp", R"({"keywords[0]":"ap","keywords[1]":"bp"})",
         "keywords[0]=ap&keywords[1]=bp"},
        {JsonReqGetHelp(std::vector<std::string>()), "getHelp", "Helps/getHelp", "{}", ""},
        {JsonReqLoginCampaign("spring:3:x"), "checkLogin", "Games/execLoginCampaign",
         R"({"code":"spring","campaign_num":"3"})", "code=spring&campaign_num=3"},
        {JsonReqSocialMigrationRemove(SOCIAL_PLATFORM::MAX_NUM), "socialMigrationRemove",
         "Customers/socialMigrationRemove", R"({"platform":""})", "platform="},
    };
    for (const auto& each : cases) {
        const JsonReqChunk chunk = *each.request.chunks.At(each.key);
        EXPECT_EQ(chunk.url, each.url);
        EXPECT_EQ(chunk.data, each.data);
        EXPECT_EQ(chunk.hash, HashOf(each.hashed)) << each.data;
    }
}

TEST_F(MessagesTest, AMessageEndsWithTheVersionAndTellsWhatIsLeftOut) {
    JsonReqBase request;
    request.Add("plain", JsonReqChunk("Games/plain"));
    request.AddNothing("later");
    const std::string version = Settings::Get().version;
    EXPECT_EQ(request.ToJson(), R"({"plain":{"url":"Games/plain","data":null,"hash":null},"later":null,)"
                                R"("common":{"url":"games/common","data":{"version":")" +
                                    version + R"(","platform":"android"},"hash":")" +
                                    HashOf("version=" + version + "&platform=android") + R"("}})");
}

TEST_F(MessagesTest, HomeAsksForWhatThePlayerMayHave) {
    const auto filled = [](const JsonReqBase& request) {
        std::vector<std::string> keys;
        for (const auto& [key, chunk] : request.chunks)
            if (chunk) keys.push_back(key);
        return keys;
    };
    const auto gachas = Make<GachaParam>();
    for (const auto& [id, type] : {std::pair(131, GACHA_TYPE::STEPUP_GACHA), std::pair(132, GACHA_TYPE::STEPUP_GACHA),
                                   std::pair(133, GACHA_TYPE{}), std::pair(140, GACHA_TYPE::REDRAW_GACHA)}) {
        GachaBoxParam& box = gachas->GachaBoxs.emplace_back();
        box._gacha_id = id;
        box._gacha_type = type;
    }
    Params::s_Gacha = gachas;

    const DateTime date = DateTime::From({2026, 12, 24, 5, 6, 7});
    const JsonReqHome home(date, date, false);
    EXPECT_THAT(filled(home), testing::AllOf(testing::Contains("checkFriendCoinNotification"),
                                             testing::Not(testing::Contains("getLimitedBuy")),
                                             testing::Not(testing::Contains("checkRescueStatus"))));
    EXPECT_EQ(home.chunks.At("checkNews")->data, R"({"check_date":"20261224050607"})");
    EXPECT_EQ(home.chunks.At("getGachaCount")->data, R"({"gacha_ids[0]":"132","gacha_ids[1]":"140"})");

    state->hasExTower = true;
    EXPECT_THAT(filled(JsonReqCheckRescueStatus()), ElementsAre("checkRescueStatus", "checkFriendCoinNotification"));
    state->m_LastCheckFriendCoinStock = DateTime::LocalNow().AddSeconds(-900);
    EXPECT_THAT(filled(JsonReqCheckRescueStatus()), ElementsAre("checkRescueStatus"));
    EXPECT_THAT(filled(JsonReqHome(date, date, true)), testing::Contains("getLimitedBuy"));
}

TEST_F(MessagesTest, AFileIsCompressedIntoAnother) {
    const std::string text(100'000, 'z');
    ASSERT_TRUE(DataFolder().Write("plain", text));
    const std::string plain = *DataFolder().PathOf("plain"), small = DataFolder().Path() + "/small";
    ASSERT_TRUE(ORV_Zlib::OutputCompressedFile(plain, small));
    EXPECT_EQ(ORV_Zlib::Decompress(*ReadFile(small)), text);
    EXPECT_FALSE(ORV_Zlib::OutputCompressedFile(plain + "2", small));
    EXPECT_EQ(ORV_Zlib::Decompress("no zlib"), std::nullopt);
}

}  // namespace
}  // namespace zel
