// Points at things on a screen while somebody learns the game: a mark that glides there, a hole in the darkness, a
// hand, and a box in which a character speaks. Every screen has the same ones, from the template "Prefab/UI/Guide".
//
//   Guide& guide = Guide::Of(screen);
//   guide.SetDispTutorialAttention(button, false, true, true);
//   guide.OpenTutorialMessageDialog(*GetTutorialComment(4), [&] { guide.RemoveTutorialAttention(); });
//
//   co_await guide.Say(1800, 1806);             // in a routine: these comments, one after another
//   co_await guide.AskFor(page->Button_Go);     // points at it, and nothing else can be touched until it was tapped
#pragma once

#include "data/defs/tables/texts.h"
#include "engine/object/routine.h"
#include "ui/anim/look.h"
#include "ui/anim/move.h"

namespace zel {

class Guide : public Component {
    COMPONENT(Guide, Component)
    static Guide& Of(const Component& screen);

    // With to_next the mark comes from where the last one was. The hole is as large as the mark, or larger.
    void SetDispTutorialAttention(const Ref<SceneObject>& target, bool to_next = false, bool blue_color = false,
                                  bool peeping = false, float peeping_scale_x = 0, float peeping_scale_y = 0);
    void SetDispPeeping(const Ref<SceneObject>& target, float peeping_scale_x, float peeping_scale_y);
    void RemoveTutorialAttention();  // and the hole
    // The hand points up at 0 degrees.
    void SetDispCursolShow(const Ref<SceneObject>& target, Vec3 offset, float angle);
    void SetDispCursolHide();

    // A tap closes it, but not before the player can have read it.
    void OpenTutorialMessageDialog(const tutorial_comment_tblRow& message, std::function<void()> close_trigger_func,
                                   float x = 0, float y = 0);
    void OpenMessageDialog(const std::string& text, std::function<void()> close_trigger_func, float x, float y);
    Routine Say(int first, int last, Vec2 at = {});
    Routine Say(int comment, Vec2 at = {}) { return Say(comment, comment, at); }
    Routine AskFor(Ref<SceneObject> target);
    void SetMessageDialogAgent(bool is_right);
    bool IsMessageOpen() const { return m_Message->ActiveSelf(); }
    void OnClickCloseDialog();

  protected:
    void OnCreate() override;
    void OnLateFrame() override;  // when all else has its place in a window of another shape

  private:
    // What is pointed at, and how to do it anew.
    struct Aim {
        Ref<SceneObject> target;
        std::function<void()> take;
    };
    Rect placeOf(const SceneObject& target) const;
    void surround(AnimSlidePos& mark, const SceneObject& target);
    void placeWords();
    void makeRoom();  // nobody speaks in front of what is marked
    void openHole(Aim aim, float delay);
    void placeHole(Vec3 place, Vec2 size);
    void pointAt(Aim aim);
    void placeHand(const SceneObject& target, Vec3 offset, float angle);
    void fenceIn(const SceneObject& target);
    bool isBoxedIn(const SceneObject& target) const;

    Ref<AnimSlidePos> m_Attention, m_BlueAttention;
    Ref<AnimUIPanelAlpha> m_PeepHole;  // copied for each hole
    Ref<AnimLocalScale> m_Cursor;
    Ref<SceneObject> m_Message, m_Face, m_HintNext;
    List<Ref<SceneObject>> m_Fence;  // lies over everything beside what may be touched
    Ref<Widget> m_MessageBoard;
    Ref<Label> m_MessageText;

    Ref<AnimUIPanelAlpha> m_Peeping;
    Aim m_Mark, m_Hole, m_Hand;
    Vec2 m_Game;  // as large as when they were taken
    Vec3 m_LastPos;
    Vec2 m_MarkSize;  // none while nothing is marked
    Vec2 m_WordsAt;   // where they were asked for
    std::function<void()> m_CloseDialogFunc;
    bool m_IsMessageWait = false;
    int m_BoardHeight = 0;
};

}  // namespace zel
