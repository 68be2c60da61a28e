// Messages as the game server must get them.
#include <gmock/gmock.h>

#include "data/defs/enums/agent.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/system.h"
#include "data/defs/params/gacha.h"
#include "data/defs/settings.h"
#include "engine/base/assets.h"
#include "engine/net/hash.h"
#include "net/messages/account.h"
#include "net/messages/daily.h"
#include "net/messages/events.h"
#include "net/messages/friends.h"
#include "net/messages/purchases.h"
#include "net/messages/rankings.h"
#include "net/messages/request.h"
#include "net/messages/rewards.h"
#include "net/messages/teams.h"
#include "net/records/campaigns.h"
#include "net/records/people.h"
#include "net/records/scores.h"
#include "net/records/sent.h"
#include "state_test.h"

namespace zel {
namespace {

using testing::ElementsAre;

// Builds request messages and compares their urls, data and hashes with literal text, then reads
// answers from JSON into records. The expected hash is worked out here: the pairs with the secure
// salt behind them go through MD5, and the hex digits of that through Base64. Some requests look
// into the state and Params::s_Gacha while they are constructed, so a test has to fill these
// first.
std::string HashOf(const std::string& pairs) { return Base64(Hex(Md5(pairs + Settings::Get().SecureSalt))); }

using MessagesTest = StateTest;

template <class Record>
Ptr<Record> Read(const char* json) {
    // What FromJson gives is dereferenced at once, so json must be readable as a Record.
    return Make<Record>(*FromJson<Record>(json));
}

// The hashed text repeats the data as key=value pairs joined by &, in the same order. A list gives
// one pair for each indexed key or a single value joined by commas. JSON true and false turn into
// True and False, while flags sent as text stay 0 or 1. Another order on one side gives another
// hash.
TEST_F(MessagesTest, AnActionIsHashedInTheOrderOfItsData) {
    // Null means that the chunk must carry no hash. That differs from empty text: a request with
    // {} as its data still has the hash of the salt alone.
    constexpr const char* kNoHash = nullptr;
    EntityCampaign campaign;
    campaign.code = "exchange";
    campaign.num = 7;
    const struct {
        // Held by value as the base, so a case keeps just the part that JsonReqBase has; url, data
        // and hash are read through its chunks.
        JsonReqBase request;
        const char *key, *url, *data, *hashed;
    } cases[] = {
        {JsonReqCheckTeam(), "checkTeam", "Teams/checkTeam", "", kNoHash},
        {JsonReqCreateTeam("猫", "", false, 1, -2), "createTeam", "Teams/createTeam",
         R"({"team_name":"猫","message":"","recruit":"0","policy_type":"1","approval_type":"-2"})",
         "team_name=猫&message=&recruit=0&policy_type=1&approval_type=-2"},
        {JsonReqExchangeFin(campaign, 3, 1), "exchangeFin", "EventExchanges/exchangeFin",
         R"({"key":"exchange","target_id":"7","goods_id":"3","exchange_count":"1"})",
         "key=exchange&target_id=7&goods_id=3&exchange_count=1"},
        {JsonReqGetGachaCount({132, 140}), "gachaCount", "Purchases/getGachaCount",
         R"({"gacha_ids[0]":"132","gacha_ids[1]":"140"})", "gacha_ids[0]=132&gacha_ids[1]=140"},
        {JsonReqUpdateIncentiveStatus({"a"}, true), "updateStatus", "Incentives/updateStatus",
         R"({"incentive_ids[0]":"a","retry":"1"})", "incentive_ids[0]=a&retry=1"},
        {JsonReqUpdateIncentiveStatus({}, false), "updateStatus", "Incentives/updateStatus", "{}", ""},
        {JsonReqSendGift({3, 4}), "sendGift", "Friends/sendGift", R"({"target_ids":"3,4"})", "target_ids=3,4"},
        {JsonReqSendGift(3), "sendGift", "Friends/sendGift", R"({"target_id":"3"})", "target_id=3"},
        {JsonReqGetAcvLumpFin({Read<EntityAcvData>(R"({"acv_key":"k","step":2})")}), "GetAcvLumpFin",
         "Games/getAcvLumpFin",
         R"({"data_list":"[{\"acv_type\":0,\"acv_key\":\"k\",\"data_key\":\"\",\"step\":2,)"
         R"(\"incentive_kind\":0,\"incentive_data\":0,\"incentive_count\":0}]"})",
         R"(data_list=[{"acv_type":0,"acv_key":"k","data_key":"","step":2,)"
         R"("incentive_kind":0,"incentive_data":0,"incentive_count":0}])"},
        {JsonReqGetScoreRanking("tower_1", true, -50, 50), "getMyRank", "ScoreRankings/getMyRank",
         R"({"ranking_key":"tower_1","my_range":true,"min":-50,"max":50})",
         "ranking_key=tower_1&my_range=True&min=-50&max=50"},
        {JsonReqUpdateEventData(9, {{"step_point", 40}}), "updateEventData", "Events/updateEventData",
         R"({"step_point":40,"event_id":9})", "step_point=40&event_id=9"},
        {JsonReqGetFriendSearchList(500), "getFriendSearchList", "friends/getHelper",
         R"({"power":500,"friend_search":true})", kNoHash},
        {JsonReqGetHelperList(9, 1, {}, false, {AGENT_CAMP::OUKA}, {AGENT_ID(5)}), "getHelperList", "friends/getHelper",
         R"({"power":9,"adv_type":1,"select_user":[],"fix_type":false,"fix_camp":[3],"pickup":[5]})", kNoHash},
        {JsonReqRegistNickname("アン"), "RegistNickname", "Customers/registerNickname", R"({"nickname":"アン"})",
         "nickname=アン"},
        {JsonReqTutorialProgress(TUTORIAL_STATUS::CLEARED, 2, true, false, 5, true), "TutorialProgress",
         "Games/tutorialProgress",
         R"({"key":"CLEARED","version":2,"is_end":true,"is_tutorial_fin":false,"progress":5,"is_skip":true})",
         "key=CLEARED&version=2&is_end=True&is_tutorial_fin=False&progress=5&is_skip=True"},
        {JsonReqGetHelp({"ap", "bp"}), "getHelp", "Helps/getHelp", R"({"keywords[0]":"ap","keywords[1]":"bp"})",
         "keywords[0]=ap&keywords[1]=bp"},
        {JsonReqGetHelp(List<std::string>()), "getHelp", "Helps/getHelp", "{}", ""},
        {JsonReqLoginCampaign("spring:3:x"), "checkLogin", "Games/execLoginCampaign",
         R"({"code":"spring","campaign_num":"3"})", "code=spring&campaign_num=3"},
        {JsonReqSocialMigrationRemove(SOCIAL_PLATFORM::MAX_NUM), "socialMigrationRemove",
         "Customers/socialMigrationRemove", R"({"platform":""})", "platform="},
    };
    for (const auto& each : cases) {
        const JsonReqChunk chunk = *each.request.chunks.At(each.key);
        EXPECT_EQ(chunk.url, each.url);
        EXPECT_EQ(chunk.data, each.data);
        EXPECT_EQ(chunk.hash, each.hashed ? HashOf(each.hashed) : "") << each.data;
    }
}

// Zeros at the end are dropped along with the point. The float 1.1 is really about 1.10000002, but
// with six decimals that doesn't show, and 4/3 ends after the sixth.
TEST_F(MessagesTest, WholeNumbersHaveNoPoint) {
    EXPECT_EQ(AsText(3.F), "3");
    EXPECT_EQ(AsText(1.1F), "1.1");
    EXPECT_EQ(AsText(4.0 / 3), "1.333333");
}

// Chunks are written in the order of adding, with common behind them. A chunk made from a url
// alone has null for data and hash, whereas AddNothing puts null in place of the whole chunk. The
// data of common is hashed by the same rule of pairs as in the test above.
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
    // 131 and 132 share a type, yet only 132 is expected below, so the type isn't all that
    // decides. 133 has the zero type and is left out, too.
    for (const auto& [id, type] : {std::pair(131, GACHA_TYPE::STEPUP_GACHA), std::pair(132, GACHA_TYPE::STEPUP_GACHA),
                                   std::pair(133, GACHA_TYPE{}), std::pair(140, GACHA_TYPE::REDRAW_GACHA)}) {
        GachaBoxParam& box = gachas->GachaBoxs.emplace_back();
        box._gacha_id = id;
        box._gacha_type = type;
    }
    Params::s_Gacha = gachas;

    const DateTime date = DateTime::From({2026, 12, 24, 5, 6, 7});
    // The last argument decides about getLimitedBuy: false leaves it empty here, true fills it at
    // the end of this test. checkRescueStatus is missing because hasExTower is still false.
    const JsonReqHome home(date, date, false);
    EXPECT_THAT(filled(home), testing::AllOf(testing::Contains("checkFriendCoinNotification"),
                                             testing::Not(testing::Contains("getLimitedBuy")),
                                             testing::Not(testing::Contains("checkRescueStatus"))));
    // The year comes first and each part is padded: 5:06:07 on 24 December 2026 becomes
    // 20261224050607.
    EXPECT_EQ(home.chunks.At("checkNews")->data, R"({"check_date":"20261224050607"})");
    EXPECT_EQ(home.chunks.At("getGachaCount")->data, R"({"gacha_ids[0]":"132","gacha_ids[1]":"140"})");

    state->hasExTower = true;
    EXPECT_THAT(filled(JsonReqCheckRescueStatus()), ElementsAre("checkRescueStatus", "checkFriendCoinNotification"));
    // Fifteen minutes after the last check it is too early to ask about friend coins again. Until
    // here the test had noted no check, so the same request did ask.
    state->m_LastCheckFriendCoinStock = DateTime::LocalNow().AddSeconds(-900);
    EXPECT_THAT(filled(JsonReqCheckRescueStatus()), ElementsAre("checkRescueStatus"));
    EXPECT_THAT(filled(JsonReqHome(date, date, true)), testing::Contains("getLimitedBuy"));
}

TEST_F(MessagesTest, ADrawTellsTheAgentsWhosePacksItOpens) {
    const auto gachas = Make<GachaParam>();
    // The order of adding matters, because a campaign's num is the place of its pickup counted
    // from 0: 0 finds agents 11 and 12, 1 the pickup without a pack, 2 agent 14.
    const auto add = [&](bool pack, List<AGENT_ID> agents) {
        PickupGachaParam& pickup = gachas->PickupGachas.emplace_back();
        pickup._is_agent_max_pack = pack;
        pickup._pickup_agents = std::move(agents);
    };
    add(true, {AGENT_ID(11), AGENT_ID(12)});
    add(false, {AGENT_ID(13)});
    add(true, {AGENT_ID(14)});
    Params::s_Gacha = gachas;
    for (const int num : {2, 1, 0, 3}) {  // there is no fourth pickup
        const auto campaign = Make<EntityCampaign>();
        campaign->kind = CAMPAIGN_KIND::PICKUP_GACHA;
        campaign->num = num;
        campaign->end_date = DateTime::From({2100, 1, 1});
        state->m_Campaign.Add(std::to_string(num), campaign);
    }
    GachaBoxParam box;
    box._lot_count = 10;
    // Builds a draw of 3 lots from a box of 10, which is sent multiplied out as "30", and reads
    // the data back as texts by key. box is shared by the calls, so its type is set anew each time
    // before the request is built.
    const auto sent = [&](GACHA_TYPE type, int campaign_num) {
        box._gacha_type = type;
        const JsonReqGachaPurchaseFin request({.param = box, .lot_count = 3, .campaign_num = campaign_num});
        return *FromJson<Texts>(request.chunks.At("GachaPurchaceFin")->data);
    };
    const auto agents = [&](GACHA_TYPE type, int campaign_num) {
        std::vector<std::string> ids;
        const Texts texts = sent(type, campaign_num);
        // The number of ids found so far is also the next index, so the search ends at the first
        // index that is missing.
        while (const std::string* id = texts.Find(fmt::format("agent_max_pack_agent_ids[{}]", ids.size())))
            ids.push_back(*id);
        return ids;
    };
    EXPECT_EQ(sent(GACHA_TYPE::NORMAL, 0).Count(), 19);
    EXPECT_EQ(sent(GACHA_TYPE::NORMAL, 0).At("lot_count"), "30");
    // A step-up draw collects from the campaigns in the order they were added: 2 gives 14, 1 has
    // no pack, 0 gives 11 and 12, 3 finds no pickup. A pickup draw looks at its own campaign
    // number alone.
    EXPECT_THAT(agents(GACHA_TYPE::STEPUP_GACHA, 0), ElementsAre("14", "11", "12"));
    EXPECT_THAT(agents(GACHA_TYPE::PICKUP_GACHA, 2), ElementsAre("14"));
    EXPECT_THAT(agents(GACHA_TYPE::PICKUP_GACHA, 1), ElementsAre());
    EXPECT_THAT(agents(GACHA_TYPE::PICKUP_GACHA, 3), ElementsAre());
}

TEST_F(MessagesTest, AnswersAreReadByTheirChunks) {
    const auto team = Read<JsonResGetTeam>(R"({"common":"OK","getTeam":{"team_id":"T1","lv":3}})");
    EXPECT_EQ(team->getTeam->team_id, "T1");
    // A chunk that is null reads as a null pointer, just like one that is missing from the answer,
    // so a reader must check before using it.
    EXPECT_EQ(Read<JsonResGetTeam>(R"({"getTeam":null})")->getTeam, nullptr);
    const auto helpers = Read<JsonResGetHelperList>(R"({"getHelperList":[{"user_id":4,"gun1_id":8}]})");
    // Gun ids are placed by the number in their key, so gun1_id turns up at index 1.
    EXPECT_EQ(helpers->getHelperList[0]->GetGunId()[1], 8);
    const auto event = Read<JsonResGetPointEventData>(R"({"getEventData":{"step":2},"getMyRank":{"rank":9}})");
    EXPECT_EQ(event->getMyRank->rank, 9);
    EXPECT_EQ(event->checkRescueStatus, nullptr);
}

}  // namespace
}  // namespace zel
