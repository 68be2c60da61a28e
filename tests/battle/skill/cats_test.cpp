// Cats at the end of a turn.
#include "../compute/fight.h"
#include "battle/records/battle_counts.h"
#include "battle/records/player_param.h"
#include "battle/skill/effect.h"
#include "data/player/arms_skill.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

// Runs the end-of-turn effects in kCats for a party of two and checks which of them report that
// they did something. The constructor gives the battle two cats that can do nothing; the test
// switches their gifts on through cat(i), and Run() joins the names that the effects return, in
// the order of the table. The battle isn't reset between runs, so each starts from what the last
// one left.
class Cats : public FightTest {
  protected:
    Cats() {
        Begin(5, {Agent(1, 20), Agent(2, 20)});
        Meet({"AAEERR", "HHAAEE", "RRHHAX", "XEERRH", "HAAEER", "RRHHAA"});
        setting.m_CampCatParams.resize(2);
    }
    CampCatParam& cat(std::size_t i) { return setting.m_CampCatParams[i]; }
    std::string Run() {
        std::string seen;
        for (const TurnEffect& effect : kCats)
            if (const std::string_view show = effect.run(SkillComputer(), effect.name); !show.empty())
                seen += std::string(show) + " ";
        return seen;
    }
};

TEST_F(Cats, HelpWhoeverNeedsItAndPlayWithEnemies) {
    PlayerParam &one = *setting.m_MemberPlParams[0], &two = *setting.m_MemberPlParams[1];
    EXPECT_EQ(Run(), "") << "these can't do anything yet";

    cat(0)._is_camp_cat_heal = cat(1)._is_camp_cat_revive = cat(1)._is_camp_cat_stun = true;
    cat(0)._camp_cat_heal_active_rate = cat(1)._camp_cat_revive_active_rate = cat(1)._camp_cat_stun_active_rate = 100;
    cat(0)._camp_cat_heal_rate = 20;
    cat(1)._camp_cat_revive_apply_rate = 50, cat(1)._camp_cat_stun_apply_rate = 100;
    // The fallen agent is brought back last, so it ends with the share for 50 alone, while the
    // other keeps its 1 and gains the share for 20.
    one._hp = 1, two._hp = 0;
    EXPECT_EQ(Run(), "CAMP_CAT_HEAL CAMP_CAT_STUN CAMP_CAT_REVIVE ");
    EXPECT_EQ(one._hp, 1 + one.CalcHPRate(20));
    EXPECT_EQ(two._hp, two.CalcHPRate(50));
    EXPECT_TRUE(At(2, 5).m_Enemy->IsStan());

    one.FullHP(), two.FullHP();
    EXPECT_EQ(Run(), "CAMP_CAT_STUN ") << "nobody needs the others";
    cat(1)._camp_cat_stun_active_rate = 0;
    EXPECT_EQ(Run(), "") << "cats sleep, too";
}

}  // namespace
}  // namespace zel
