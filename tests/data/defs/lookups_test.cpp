/*
 * Checks the lookups by which the game finds texts, login bonuses and gacha boxes. The first two
 * tests load the parameters with Params::LoadAtStart and ask for real content. The third reads
 * five boxes from JSON and puts them into the shared Params::s_Gacha, where the lookups find them,
 * and restores the former set at its end.
 */
#include <gmock/gmock.h>

#include "data/defs/enums/arms.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/params.h"
#include "data/defs/params/common.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/texts.h"
#include "ui/common/guide.h"

namespace zel {
namespace {

using namespace NimbrelDef;
using testing::IsEmpty;
using testing::Not;

TEST(Lookups, AnswerFromTheRealContent) {
    Params::LoadAtStart();
    EXPECT_GT(GetSerif("gacha_main").Count(), 1);
    // A key that nobody has written comes back as its own text, in a list that still has a first
    // entry, so callers may take [0] without asking.
    EXPECT_EQ(GetSerifOne("nobody says this")._serif_text, "nobody says this");
    EXPECT_EQ(GetSerif("nobody says this")[0]._font_size, 28);
    EXPECT_THAT(GetTipsList(TIPS_PLACE::BATTLE_LOSE), Not(IsEmpty()));
    EXPECT_FALSE(GetTips(TIPS_PLACE::BATTLE_LOSE, {""}));  // texts have no page: all are left out
    EXPECT_EQ(GetTutorialComment(1002)->_id, 1002);
    EXPECT_EQ(GetTutorialComment(999999), nullptr);
    // Winter's line is said in winter only.
    for (int i = 0; i < 50; ++i) EXPECT_EQ(GetLoginChara(*DateTime::Parse("2026/07/01 12:00:00"))->_start, "");
}

TEST(Lookups, WeeksBeginWithMondaysLoginBonus) {
    Params::LoadAtStart();
    // The 27th is a Monday, and days turn at five in the morning. One second before that it is
    // still Sunday, day 0 of term 1; at 05:00:00 it is day 1 of term 2.
    const std::tuple<const char*, int, int> cases[] = {{"2018/08/26 12:00:00", 1, 0},
                                                       {"2018/08/27 04:59:59", 1, 0},
                                                       {"2018/08/27 05:00:00", 2, 1},
                                                       {"2018/08/19 12:00:00", 0, 0}};
    for (const auto& [time, term, day] : cases) {
        EXPECT_EQ(GetWeekTerm(*DateTime::Parse(time)), term) << time;
        EXPECT_EQ(GetWeekNum(*DateTime::Parse(time), true), day) << time;
    }
    // With false the calendar's day counts, so the same second that was Sunday above is Monday
    // here.
    EXPECT_EQ(GetWeekNum(*DateTime::Parse("2018/08/27 04:59:59"), false), 1);
}

TEST(Lookups, FindTheBoxThatAButtonPaysFor) {
    GachaParam gacha;
    ASSERT_TRUE(ReadJson(R"({"GachaBoxs": [
        {"_gacha_id": 1, "_lot_count": 1, "_price": 100},
        {"_gacha_id": 2, "_lot_count": 10, "_price": 900},
        {"_gacha_id": 3, "_lot_count": 1, "_price": 50, "_is_pay_gem": true},
        {"_gacha_id": 4, "_lot_count": 1, "_ticket_list": [{"item_id": 7001, "use_count": 2, "lot_count": 10}]},
        {"_gacha_id": 5, "_lot_count": 1, "_price": 100, "_type_num": 2}]})",
                         gacha));
    // The lookups read this shared pointer, so the old set has to come back before the test ends,
    // or later tests would find these five boxes.
    const auto before = std::exchange(Params::s_Gacha, Make<GachaParam>(gacha));
    const auto find = [](GACHA_BOX_RESOUCE res, int ticket, bool multi) {
        const GachaBoxParam* box = GetGachaParam(GACHA_TYPE::NORMAL, 0, res, ARMS_KIND::GUN, ticket, multi);
        return box ? box->_gacha_id : 0;
    };
    using enum GACHA_BOX_RESOUCE;
    EXPECT_EQ(find(GEM, 0, false), 1);
    // The last argument asks for many at once: box 2, with its lot count of 10, is found instead
    // of box 1.
    EXPECT_EQ(find(GEM, 0, true), 2);
    EXPECT_EQ(find(PAY_GEM, 0, false), 3);
    EXPECT_EQ(find(TICKET, 7001, false), 4);
    // A ticket of -1 fits whichever ticket a box takes. GetAllGachaParam doesn't treat it so:
    // below, the same -1 finds nothing.
    EXPECT_EQ(find(TICKET, -1, false), 4);
    EXPECT_EQ(find(TICKET, 7002, false), 0);
    const auto all = [](GACHA_BOX_RESOUCE res, int num, int ticket) {
        return GetAllGachaParam(GACHA_TYPE::NORMAL, num, res, ARMS_KIND::GUN, ticket, false).Count();
    };
    EXPECT_EQ(all(GEM, 2, 0), 2);
    EXPECT_EQ(all(TICKET, 0, -1), 0);
    EXPECT_EQ(GetGacha(9), nullptr);
    const GachaBoxParam &tickets = *GetGacha(4), &gems = *GetGacha(1);
    EXPECT_EQ(std::pair(tickets.GetTicketUseCount(7001), tickets.GetTicketLotCount(7001)), std::pair(2, 10));
    // A box without that ticket answers 0 for both counts.
    EXPECT_EQ(std::pair(gems.GetTicketUseCount(7001), gems.GetTicketLotCount(7001)), std::pair(0, 0));
    Params::s_Gacha = before;
}

}  // namespace
}  // namespace zel
