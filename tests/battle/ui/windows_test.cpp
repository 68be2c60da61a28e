// The battle's windows, asked and answered with a finger.
#include "../../onlooker.h"
#include "../board.h"
#include "app/services/effect.h"
#include "battle/model/panel.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/ui/choices.h"
#include "battle/ui/enemy_window.h"
#include "battle/ui/stocks.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/stage.h"
#include "data/defs/item_count.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_id.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "engine/record/fields.h"
#include "engine/widget/finisher.h"
#include "net/connection/sys_net.h"
#include "net/records/people.h"
#include "ui/common/gains.h"
#include "ui/common/learnt.h"

namespace zel {

// Stands in for the battle code that opens a window and waits for its answer. The answer is kept
// as text, so that windows with different kinds of answers can be compared in the same way.
class BattleAsker : public Component {
    COMPONENT(BattleAsker, Component)
    std::string story;

    template <class W, class... A>
    Routine Ask(A... arguments) {
        const auto answer = co_await Open<W>(arguments...);
        // The answer is declared const, so the types compared here have to be const as well. A
        // bool becomes yes or no, a list its numbers with blanks between, and anything else a
        // number; an empty answer is no.
        if constexpr (std::is_same_v<decltype(answer), const bool>)
            story = answer ? "yes" : "no";
        else if constexpr (std::is_same_v<decltype(answer), const std::optional<List<int>>>)
            story = answer ? fmt::format("{}", fmt::join(*answer, " ")) : "no";
        else
            story = answer ? std::to_string(*answer) : "no";
    }
};
FIELDS(BattleAsker)

namespace {

class BattleWindowTest : public BoardTest, protected Onlooker {
  protected:
    // The finisher is installed before any window is made from a template. The root gives the
    // windows their scale and a panel to be drawn in, and its touch camera lets the finger find
    // them.
    BattleWindowTest() {
        InstallTemplateFinisher();
        m_Services->Add<SysEffect>();
        const Ref<SceneObject> root = SceneObject::New("Root");
        root->SetScale(View::kWorldPerUnit);
        root->Add<Panel>();
        root->Add<TouchCamera>();
        m_Asker = SceneObject::New("Asker")->Add<BattleAsker>();
        Leader()._agent_id = AGENT_ID{1};
    }
    // Input is shared by all tests, so a finger still down or an event not yet read must not reach
    // the next one.
    ~BattleWindowTest() override {
        Input::Cancel();
        Input::NextFrame();
    }
    // The pause gives the window time to close and the waiting routine time to resume and write
    // down its answer.
    void Touch(const std::string& what) {
        Onlooker::Touch(what);
        Pass(0.4f);
    }
    // Opens a window, touches one thing and returns the answer. The story is set to "nothing"
    // first, so an answer left from an earlier window can't be taken for a new one. The window
    // must be gone after the touch; where it should stay open, Ask and Touch are used directly.
    template <class W, class... A>
    std::string After(const char* touch, A... arguments) {
        m_Asker->story = "nothing";
        m_Asker->Ask<W>(arguments...);
        Touch(touch);
        EXPECT_FALSE(World::FindComponent<W>()) << touch;
        return m_Asker->story;
    }
    Ref<BattleAsker> m_Asker;
};

TEST_F(BattleWindowTest, AskWhatOnlyThePlayerCanDecide) {
    // The second player is a copy, so giving it another agent leaves the first as it was.
    const Ptr<PlayerParam> one = Battle().Setting().m_PlParam, other = Make<PlayerParam>(*one);
    other->_agent_id = AGENT_ID{2};
    const List<Ptr<PlayerParam>> party{one, other};
    EXPECT_EQ(After<BattleMemberWindow>("Name", SKILL_ID::TUYOKUNARU, party), "1");  // the last one
    EXPECT_EQ(After<BattleMemberWindow>("Close", SKILL_ID{}, party), "no");

    const SKILL_ID choice = SKILL_ID::BEACH_NATSU;
    // All four choices can be used here, and the touch falls on the last, whose number is 3. With
    // 0 alone in the list, the same touch does nothing and the window stays open.
    EXPECT_EQ(After<BattleSubSkillWindow>("Skill", choice, one, List<int>{0, 1, 2, 3}), "3");
    m_Asker->Ask<BattleSubSkillWindow>(choice, one, List<int>{0});
    Touch("Skill");  // the last one can't be used
    EXPECT_TRUE(World::FindComponent<BattleSubSkillWindow>());
    Touch("Close");
    EXPECT_EQ(m_Asker->story, "no");

    one->_is_passive_jetzmk2 = true;
    one->_is_color_liquid = 1;
    // The levels are confirmed as they were given, so the answer repeats the list, with the 0 in
    // its place.
    EXPECT_EQ(After<BattleLevelsWindow>("発動", SKILL_ID::JETZ_ADJUST, one, List<int>{3, 0, 2}), "3 0 2");
}

TEST_F(BattleWindowTest, TellAndClose) {
    EnemyParam em;
    em._id = ENEMY_ID::NORMAL;
    em._rank = ENEMY_NML_RANK::MID;
    em._hp = 120, em._hp_max = 300, em._durability = 5;
    const EnemyWords words = WordsOf(em, ENEMY_SKIN::NORMAL);
    EXPECT_EQ(words.name, "まんぷく影");
    EXPECT_FALSE(words.desc.empty());
    // The guest differs from the first enemy in its id alone, which is enough to give it another
    // name.
    EnemyParam guest = em;
    guest._id = ENEMY_ID::GENERIC;
    EXPECT_EQ(WordsOf(guest, ENEMY_SKIN::NORMAL).name, "大きな祭りの影");
    const Ref<Sprite> face = SceneObject::New("Face")->Add<Sprite>();
    // This window is opened without waiting for an answer, so that its label can be read. Armour
    // stands in brackets behind the life.
    const auto window = Open<BattleEnemyWindow>(em, *face, SP_ATTR::NONE, ENEMY_SKIN::NORMAL);
    EXPECT_EQ(window->Label_Hp->text, "120/300(5)");
    // Windows that merely tell something answer no when they are closed with OK.
    EXPECT_EQ(After<NewSkillWindow>("OK", std::string("アン"), UISkillParam()), "no");
    EXPECT_EQ(After<GainWindow>("OK", Gain{"経験値", "Board", "type_1", 12, true, {}}), "no");
    EXPECT_EQ(After<EventPointWindow>("OK", EventGain{1, 1234567, 2, 1.5f, ""}), "no");

    const EntityOnlineAgentStatus helper;
    // The last field decides whether a friend request is offered. With true its button can be
    // touched and the answer is yes; with false there is just OK.
    const HelperThanks friendly{1, 0, 3, 50, 10, 123456, true}, known{1, 2, 3, 50, 10, 0, false};
    EXPECT_EQ(After<ThanksWindow>("フレンド申請", helper, friendly, std::string()), "yes");
    EXPECT_EQ(After<ThanksWindow>("OK", helper, known, std::string()), "no");
}

TEST_F(BattleWindowTest, AgentsShowWhatTheyCarry) {
    PlayerParam pl;
    EXPECT_TRUE(StocksOf(pl).empty());
    pl._is_create_onigiri = true;
    pl._is_onigiri = 1, pl._onigiri_max = 3;
    // A stock holds its icon, what is there now and the most it can hold: 1 of 3.
    EXPECT_EQ(StocksOf(pl), (std::vector<Stock>{{"onigiri", 1, 3}}));
    pl._is_passive_best_vacances = true;  // comes first
    pl._is_vacation_b = 2;
    // Three more stocks come in front of the first one, which makes four, and the 2 set above is
    // found in the second place.
    EXPECT_EQ(StocksOf(pl).size(), 4u);
    EXPECT_EQ(StocksOf(pl)[1].now, 2);
    pl._is_passive_koga = pl._is_aglitter_active = true;  // a gauge with steps
    pl._is_aglitter_step = 2;
    // The active gauge takes the place of all the others, though their values are still set. The
    // size is asserted first because the next lines read the first entry.
    ASSERT_EQ(StocksOf(pl).size(), 1u);
    EXPECT_EQ(StocksOf(pl)[0].icon, "aglitter_gauge_active");
    EXPECT_EQ(StocksOf(pl)[0].step, 2);
}

}  // namespace
}  // namespace zel
