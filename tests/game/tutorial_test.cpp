// The first battle of a new player, who does what the lesson says.
#include "app/services/input.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/model/screen.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "battle/trace/checker.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/turn.h"
#include "data/player/user_game_data.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

// Plays the scripted battle by touch and looks at the game's own records to see how far it has
// come. Way is the line that the lesson asks for now, Trace draws a line, and Read deals with
// whatever is being said. The tests join them through ReadUntil, while Frame watches over the
// guide in each frame that passes.
class FirstBattle : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        Start("SceneTitle");
        for (const char* button : {"TOUCH TO START", "同意する", "10文字まで"}) Touch(button);
        Type("ソラ");
        for (const char* button : {"決定", "あとで", "ダウンロード", "SKIP"}) Touch(button);
        // SKIP is touched twice, on two different occasions. Without this wait the second touch
        // could land on the first button while it is still going away.
        ASSERT_TRUE(Wait([&] { return !Shows("SKIP"); }));
        Touch("SKIP");
        ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
    }

    // Between two sentences the speaker's board stays.
    void Frame() override {
        Walk::Frame();
        // Neither a battle nor its screen need exist yet, so each step may be null, and a frame
        // without a guide counts as silence.
        const Ref<BattleScreen> screen = Sys::Battle() ? Sys::Battle()->m_UIController : nullptr;
        const Ref<Guide> guide = screen ? screen->Host().GetBelow<Guide>(true) : nullptr;
        if (!guide || !guide->IsMessageOpen()) return void(++m_Silence);
        // 0 means that the guide was open in the frame before as well, and 6 or more is a real
        // pause. A gap of 3 frames would be a board that flickers between two sentences, and
        // fails.
        EXPECT_TRUE(m_Silence == 0 || m_Silence > 5) << m_Silence << " frames; " << Where();
        m_Silence = 0;
    }
    int m_Silence = 0;  // frames since somebody has spoken

    static SysBattle& Battle() { return *Sys::Battle(); }
    // This is the game's own list and changes while frames pass, so whoever compares before and
    // after takes a copy first.
    static const IconList& Way() { return Battle().m_IconManager->m_IconLockTrace; }
    static Vec2 Place(const Ref<BattleIcon>& icon) { return View::ToPixel(icon->Host().WorldPosition()); }
    static std::string Where() {
        const BattleTurnManager& turn = *Battle().m_TurnManager;
        std::string text = fmt::format("{} {}", EnumText(turn.TurnState()), turn.TurnStateRno());
        for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList)
            text += fmt::format("; {} {} of {}", EnumText(em->Param()._id), em->Param()._hp, em->Param()._hp_max);
        return text;
    }

    // Draws with one finger from the first icon to the last, then presses once more on the last
    // one. The line must not be empty, as its first and last icons are read.
    void Trace(const IconList& line) {
        Input::Press(1, Place(line[0]));
        Frame();
        for (const Ref<BattleIcon>& icon : line) {
            Input::Move(1, Place(icon));
            Frame();
            Frame();
        }
        Picture();
        Input::Release(1);
        Frame();
        Input::Press(1, Place(line.back()));  // some don't wait
        Frame();
        Frame();
        Input::Release(1);
        Frame();
    }
    // Reads what is said, leafs through the help, and answers whether there was anything.
    bool Read() {
        if (!Battle().m_UIController) return false;  // on the way to the camp
        const Ref<Guide> guide = Battle().m_UIController->Host().GetBelow<Guide>(true);
        if (guide && guide->IsMessageOpen()) {
            Picture();
            Pass(2.6f);
            Tap({800, 450});
            return true;
        }
        // Help comes second to the guide, so one call deals with one thing only.
        const Ref<CmnUIHelpDialog> help = Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>();
        if (!help->IsActive()) return false;
        // One page is turned in each call, and Confirm is touched when there is no next page. A
        // help of three pages thus takes three calls: two to leaf and one to close.
        if (const auto next = Find("NextPage", true)) return Tap(*next), true;
        Touch("Confirm");
        return true;
    }
    // The condition is asked before reading, so that nothing is tapped once it holds, and again
    // afterwards, as reading may bring it about. It can therefore run twice in a round, which
    // matters for conditions that tap something themselves.
    bool ReadUntil(const std::function<bool()>& condition) {
        return Wait([&] { return condition() || (Read(), condition()); }, 120);
    }
};

TEST_F(FirstBattle, LeadsFromTheFirstLineToTheCamp) {
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);  // whoever leaves it is led back
    // The old battle has to be seen ending first, or the wait for an active one would be met at
    // once by the battle that is being left.
    ASSERT_TRUE(Wait([] { return !Battle().IsActive; }));
    ASSERT_TRUE(Wait([] { return Battle().IsActive; }));
    ASSERT_TRUE(ReadUntil([] { return !Way().empty(); })) << Where();

    // Nothing but the whole way counts.
    const IconList way = Way();
    // For a way over icons 1, 2, 3 the wrong lines are 1, 2 and 3, 2, 1. Both must leave the way
    // and the state of the turn as they were.
    IconList part = way;
    part.pop_back();
    IconList backwards(way.rbegin(), way.rend());
    for (const IconList& other : {part, backwards}) {
        Trace(other);
        EXPECT_EQ(Way(), way);
        EXPECT_EQ(Battle().m_TurnManager->TurnState(), BTL_TURN_STATE::TUTORIAL_PROGRESS);
    }

    int lines = 0;
    for (; lines < 7; ++lines) {
        ASSERT_TRUE(ReadUntil([] { return !Way().empty(); })) << "after " << lines << " lines: " << Where();
        // A copy, as the wait below ends when the live list differs from it, whether by the next
        // line or by being empty.
        const IconList line = Way();
        Trace(line);
        ASSERT_TRUE(ReadUntil([&] { return Way() != line; })) << Where();
        EXPECT_FALSE(Battle().m_TurnManager->m_ComboChecker->IsHold()) << "line " << lines << " stays on the board";
    }
    BattleTurnManager& turn = *Battle().m_TurnManager;
    // The condition also does the playing: it taps the skill once the hand is there and the guide
    // has fallen silent, and a later round sees that the skill was requested.
    ASSERT_TRUE(ReadUntil([&] {
        if (turn.m_IsReqInvokeExSkill) return true;
        const Ref<Guide> guide = Battle().m_UIController->Host().GetBelow<Guide>(true);
        if (const auto hand = Find("Finger", false); hand && !guide->IsMessageOpen())
            if (const auto skill = Find("Ex", true)) Tap(*skill);
        return false;
    })) << Where();
    Picture();
    ASSERT_TRUE(ReadUntil([&] { return Shows("おかえり！"); })) << Where();
    EXPECT_EQ(CurrentPlayer().m_TutorialData._status, TUTORIAL_STATUS::FIRST_LABO);
    EXPECT_FALSE(Battle().HasOpenBattle());
}

TEST_F(FirstBattle, TheSecondOneBeginsWithSkillsAndGoesOnFreely) {
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    lessons.SetStatus(TUTORIAL_STATUS::BATTLE_START2);
    lessons._extra_info_status.assign(lessons._extra_info_status.size(), true);
    for (const bool leaves : {true, false}) {  // whoever leaves in the middle begins anew
        SCOPED_TRACE(leaves);
        Sys::Scene()->ReqJumpAsync("SceneLabo", true);
        ASSERT_TRUE(Wait([] { return !Battle().IsActive; }));
        ASSERT_TRUE(Wait([] { return Battle().IsActive && Battle().Setting().m_QuestStageID == 1; }));  // home leads on

        const BattleTurnManager& turn = *Battle().m_TurnManager;
        bool used = false, traced = false;
        // Ends in one of two ways: the round that leaves stops as soon as a line is asked for, the
        // other draws it and goes on until the player's own turn.
        ASSERT_TRUE(ReadUntil([&] {
            if (!Battle().m_UIController) return false;
            const Ref<Guide> guide = Battle().m_UIController->Host().GetBelow<Guide>(true);
            if (!used && Find("Finger", false) && guide && !guide->IsMessageOpen())
                if (const auto skill = Find("S0", true)) Tap(*skill);
            // Remembered for the rest of the round, as the request itself need not last until the
            // end.
            used |= turn.m_IsReqInvokeSkill;
            if (!traced && !Way().empty() && turn.TurnState() == BTL_TURN_STATE::TUTORIAL_PROGRESS) {
                EXPECT_TRUE(Battle().m_EnemyManager->m_BossList.empty()) << "the skill has left nobody for the line";
                if (leaves) return true;
                Trace(Way()), traced = true;
            }
            return turn.TurnState() == BTL_TURN_STATE::PLAYER_TURN;
        })) << Where()
            << used << traced;
        EXPECT_TRUE(used);
        // The round that leaves returns before it draws, so only the second one may have traced.
        EXPECT_EQ(traced, !leaves);
    }
    EXPECT_FALSE(Battle().Setting().m_IsTutorialProgressPlay);
}

}  // namespace
}  // namespace zel
