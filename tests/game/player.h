// Somebody who plays by touches alone: reads what is said, does what a lesson's hand points at, draws good lines on the
// board and answers what stands in the way.
//
//   PlayUntil([] { return …; });
#pragma once

#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/simulate/simulate.h"
#include "battle/trace/checker.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/turn.h"
#include "ui/common/dialog_controller.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {

class Lesson;
struct Asked;

class Player : public Walk {
  protected:
    // From the title to the first battle, under a name and past the film.
    void EnterAnew() {
        for (const char* button : {"TOUCH TO START", "同意する", "10文字まで"}) Touch(button);
        Type("ソラ");
        for (const char* button : {"決定", "あとで", "ダウンロード", "SKIP"}) Touch(button);
        Wait([&] { return !Shows("SKIP"); });
        Touch("SKIP");
    }

    // ---- Battles ----------------------------------------------------------------------------------------------------

    static bool IsInBattle() { return Sys::Battle() && Sys::Battle()->IsActive && Sys::Battle()->m_UIController; }
    static BattleTurnManager& Turn() { return *Sys::Battle()->m_TurnManager; }
    static BattleSetting& Setting() { return Sys::Battle()->Setting(); }
    static bool IsOver() { return Setting().m_QuestResult != QUEST_RESULT::NONE; }
    static bool IsMyTurn() { return IsInBattle() && Turn().TurnState() == BTL_TURN_STATE::PLAYER_TURN; }
    void WaitForTurn() {
        if (!Wait([&] { return IsMyTurn() || IsOver(); })) Stop(fmt::format("no turn comes after {}", Where()));
        Picture();
    }
    static std::string Where() {
        if (!IsInBattle()) return "";
        std::string text =
            fmt::format("{} {}, turn {}", EnumText(Turn().TurnState()), Turn().TurnStateRno(), Setting().m_TurnNum);
        for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList)
            text += fmt::format("; {} {} of {}", EnumText(em->Param()._id), em->Param()._hp, em->Param()._hp_max);
        return text;
    }

    // What a good player sees: who heals in time, and strikes as many as possible.
    static IconList BestLine() { return SimulatedPlayer().Trace(); }
    static Vec2 PlaceOf(const Ref<BattleIcon>& icon) { return View::ToPixel(icon->Host().WorldPosition()); }
    // The finger on its way, still down.
    void Draw(const IconList& line) {
        Spend(0.3f, "touching");  // nobody is faster
        Input::Press(1, PlaceOf(line[0]));
        Frame();
        for (const Ref<BattleIcon>& icon : line) {
            Input::Move(1, PlaceOf(icon));
            Frame();
            Frame();
        }
        Picture();
    }
    void Trace(const IconList& line) {
        ASSERT_GE(line.Count(), 3);
        Draw(line);
        Input::Release(1);
        Frame();
        Wait([&] { return !IsMyTurn(); }, 1);
        EXPECT_FALSE(IsMyTurn()) << "the line doesn't count";
    }

    // ---- What is said -----------------------------------------------------------------------------------------------

    static Ref<Guide> SpeakingGuide() {
        for (const View::Entry& entry : View::Entries())
            if (entry.widget && entry.widget->Name() == "Words")
                if (const Ref<Guide> guide = entry.widget->Host().GetAbove<Guide>(); guide && guide->IsMessageOpen())
                    return guide;
        return nullptr;
    }
    // Nobody taps away what they haven't read.
    void ReadText(std::size_t bytes) { Spend(0.3f + static_cast<float>(bytes) / 3 / m_Pace, "reading"); }
    bool Read() {
        if (const Ref<Guide> guide = SpeakingGuide()) {
            Picture();
            ReadText(guide->Host().FindBelow("Words")->Get<Label>()->text.size());
            Tap({800, 450});
            return true;
        }
        const Ref<CmnUIHelpDialog> help = Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>();
        if (!help->IsActive()) return false;
        const auto next = Find("NextPage", true);
        const auto button = next ? next : Find("Confirm", true);
        if (!button) return false;
        Picture();
        ReadText(60);  // most look at the picture
        Tap(*button);
        return true;
    }
    // Where a hand points.
    static std::optional<Vec2> Asked() {
        for (const View::Entry& entry : View::Entries()) {
            if (!entry.widget || entry.widget->Name() != "Finger") continue;
            const SceneObject& hand = *entry.widget->Host().Parent();
            const float turn = hand.Rotation().z * std::numbers::pi_v<float> / 180, reach = 106;
            const Vec3 tip = hand.Position() + Vec3{-std::sin(turn), std::cos(turn), 0} * reach;
            const Vec2 place = View::ToPixel(hand.Parent()->ToWorld(tip));
            const Ref<SceneObject> hit = TouchCamera::Hit(place);
            if (hit && hit->Name() != "Mask") return place;  // a box may lie above it
        }
        return {};
    }

    // ---- All of it --------------------------------------------------------------------------------------------------

    // The one way that a lesson accepts, if it waits for a line.
    static const IconList& Lesson() { return Sys::Battle()->m_IconManager->m_IconLockTrace; }
    static bool IsLineAsked() {
        if (!IsInBattle() || Turn().m_ComboChecker->m_State != TraceComboChecker::STATE::FREE) return false;
        return IsMyTurn() || (Turn().TurnState() == BTL_TURN_STATE::TUTORIAL_PROGRESS && !Lesson().empty());
    }
    // Each turn one that is ready, if it needs no choice.
    bool UseSkill() {
        if (m_SkillTurn == Setting().m_TurnNum || !Turn().IsAbleInvokeSkill()) return false;
        m_SkillTurn = Setting().m_TurnNum;
        // Nobody touches one whose number says that it rests.
        const auto rests = [](const std::string& skill) {
            if (Setting().IsBattleModeTag()) return false;
            const BTL_SKILL_ABLE able = skill == "Ex"
                                            ? Computer().IsAbleInvokeExSkill()
                                            : Computer().IsAbleInvokeSkill(Setting().m_PlParam, skill[1] - '0');
            return able != BTL_SKILL_ABLE::INVOKE_OK;
        };
        for (const std::string skill : {"Ex", "S0", "S1", "S2", "S3"}) {
            if (!Find(skill, true) || rests(skill)) continue;
            for (int i = 0; i < 2 && IsMyTurn(); ++i)
                if (const auto place = Find(skill, true)) Tap(*place), Pass(0.4f);
            if (!IsMyTurn()) return true;
        }
        return false;
    }
    // One thing that the screen asks for; false while there is nothing to do but wait.
    bool Act() {
        if (Read()) return m_Insisted = 0, true;
        if (IsMyTurn() && UseSkill()) return true;
        if (IsLineAsked()) {
            Draw(IsMyTurn() ? BestLine() : IconList(Lesson()));
            Input::Release(1);
            for (int i = 0; i < 5; ++i) Frame();
            return true;
        }
        if (const auto place = Asked(); place && (*place != m_Asked || ++m_Insisted < 8)) {
            if (*place != m_Asked) m_Insisted = 0;  // something else may lie there by now
            m_Asked = *place;
            Picture();
            Spend(0.4f, "touching");
            if (!SpeakingGuide()) Tap(*place);  // whose words come first
            return true;
        }
        const auto find = [](const std::string& button) {  // words about a place or a gacha may hold these two
            return button == "見ない" || button == "引く" ? Find(button, true, true) : Find(button, true);
        };
        for (const char* button : {"SKIP", "次へ", "OK", "引く", "閉じる", "あとで", "Close", "見ない", "Knob"})
            if (const auto place = find(button); place && TouchCamera::Hit(*place)->Name() != "Behind") {
                const Ref<SceneObject> seen = TouchCamera::Hit(*place);
                Picture();
                Spend(0.6f, "touching");
                // What has come meanwhile may have such a button, too, or be what was looked for.
                const auto still = find(button);
                if (still && TouchCamera::Hit(*still) == seen && !(m_Goal && (*m_Goal)())) Tap(*still);
                return true;
            }
        return false;
    }
    void PlayUntil(const std::function<bool()>& condition, float seconds = 300) {
        const int end = frames + static_cast<int>(seconds / Clock::Nominal());
        m_Goal = &condition;
        while (frames < end && !condition())
            if (!Act()) Frame();
        m_Goal = nullptr;
        if (!condition()) Stop("this comes to no end; " + Where());
    }

    const std::function<bool()>* m_Goal = nullptr;
    Vec2 m_Asked;
    int m_Insisted = 0, m_SkillTurn = -1;
    float m_Pace = 20;  // characters a second, as players skim
};

}  // namespace zel
