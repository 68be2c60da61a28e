/*
 * Leads the player through a screen with a ring around a target, a hole in the dark, a pointing
 * hand, a fence against other taps and a box of words. Ring, hole and hand each keep an Aim, a
 * target with the function that places them, so they can be placed again when the view changes its
 * size. The ring leaves its place and size in m_LastPos and m_MarkSize, from which the hole takes
 * its own and the box learns where not to lie. AskFor joins ring, hand and fence in one wait for a
 * tap, and Say shows messages one by one.
 */
#include "ui/common/guide.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/replace.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/common.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/layout.h"
#include "engine/widget/touch.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(Guide, m_Attention, m_BlueAttention, m_PeepHole, m_Cursor, m_Message, m_Face, m_HintNext, m_MessageBoard,
       m_MessageText, m_Fence, OnClickCloseDialog)

namespace {

constexpr float kHole = 148;       // one of the scale 1
constexpr float kHalfWords = 495;  // of their width with the speaker's face

// AskFor puts one on its target for the length of a wait and looks at it until the tap has come.
class TapWatch : public Component, public TouchListener {
    COMPONENT(TapWatch, Component)
    void OnClick() override { tapped = true; }
    // A list or map that follows the finger would carry it behind the fence.
    bool TakesDrag(Vec2) const override { return true; }
    bool tapped = false;
};
FIELDS(TapWatch)

}  // namespace

// Takes the guide that is already below the screen and makes one there only if it finds none, so
// later calls share its state.
Guide& Guide::Of(const Component& screen) {
    if (const Ref<Guide> own = screen.Host().GetBelow<Guide>(true)) return *own;
    return *Instantiate(FindTemplate("Prefab/UI/Guide"), &screen.Host())->Get<Guide>();
}

void Guide::OnCreate() { m_Game = View::GameSize(); }
void Guide::OnLateFrame() {
    // Stores the new size while comparing it with the old one, so each change is handled once.
    if (const Vec2 game = View::GameSize(); std::exchange(m_Game, game) == game) return;
    // The order counts: the ring goes first, because it renews m_LastPos and m_MarkSize, which the
    // hole reads. The words come last and make room for the ring's new place.
    for (const Aim& aim : {m_Mark, m_Hole, m_Hand})
        if (aim.target) aim.take();
    if (IsMessageOpen()) placeWords();
}

// ---- Marks ----------------------------------------------------------------------------------------------------------

// Where something lies on the screen, in the guide's units.
Rect Guide::placeOf(const SceneObject& target) const {
    const Ref<TouchArea> touch = target.Get<TouchArea>();
    const Ref<Widget> widget = target.Get<Widget>();
    // The touch area goes before the widget. With neither, the bounds of what lies below the
    // object are taken.
    if (!touch && !widget) return BoundsBelow(target, Host());
    const Rect own = touch ? touch->Bounds() : widget->Bounds();
    // Both corners go through the world, so a target with another scale than the guide still gets
    // its true size.
    const Vec3 low = Host().ToLocal(target.ToWorld({own.x, own.y, 0})),
               high = Host().ToLocal(target.ToWorld({own.x + own.width, own.y + own.height, 0}));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Guide::SetDispTutorialAttention(const Ref<SceneObject>& target, bool to_next, bool blue_color, bool peeping,
                                     float peeping_scale_x, float peeping_scale_y) {
    // Clears the old marks but leaves m_LastPos, from which a ring with to_next slides on.
    RemoveTutorialAttention();
    AnimSlidePos& mark = blue_color ? *m_BlueAttention : *m_Attention;
    mark._Pos_Start = to_next ? m_LastPos : Vec3{};
    surround(mark, *target);
    mark.StartAnim();
    makeRoom();
    // After a change of size a resting ring jumps to its new place, while one still sliding starts
    // again from where it is.
    const auto again = [this, &mark, target] {
        surround(mark, *target);
        if (!mark.IsActiveAnim()) return mark.Host().SetPosition(m_LastPos);
        mark._Pos_Start = mark.Host().Position();
        mark.StartAnim();
    };
    m_Mark = {target, again};
    // The scales give a least size, and the ring may widen it: scale 1 asks for 148, but a ring
    // 260 wide makes the hole 260 wide.
    const auto peep = [this, least = Vec2{peeping_scale_x, peeping_scale_y} * kHole] {
        placeHole(m_LastPos, {std::max(least.x, m_MarkSize.x), std::max(least.y, m_MarkSize.y)});
    };
    // The hole starts to open 0.1 before the time of the ring's slide is over.
    if (peeping) openHole({target, peep}, mark._EaseDuration - 0.1f);  // all that is marked is seen through it
}
void Guide::surround(AnimSlidePos& mark, const SceneObject& target) {
    constexpr float kAround = 16, kSmall = 84, kWidest = 1160, kHighest = 760;
    const Rect around = placeOf(target);
    const Ref<Widget> frame = mark.Host().FindChild("Ring")->Get<Widget>();
    // A target 100 wide gets a ring of 132. One of 40 would get 72 and is raised to 84.
    frame->width = static_cast<int>(std::clamp(around.width + 2 * kAround, kSmall, kWidest));
    frame->height = static_cast<int>(std::clamp(around.height + 2 * kAround, kSmall, kHighest));
    // Without a width there is no middle to work out, so the object's own position serves.
    mark._Pos_End = m_LastPos = around.width > 0 ? Vec3{around.x + around.width / 2, around.y + around.height / 2, 0}
                                                 : Host().ToLocal(target.WorldPosition());
    m_MarkSize = {static_cast<float>(frame->width), static_cast<float>(frame->height)};
}
void Guide::SetDispPeeping(const Ref<SceneObject>& target, float peeping_scale_x, float peeping_scale_y) {
    // Unlike the hole around a ring, this one has the size of its scales alone, however large the
    // target is.
    const auto peep = [this, target, size = Vec2{peeping_scale_x, peeping_scale_y} * kHole] {
        const Rect all = BoundsBelow(*target, Host());  // with the words under it
        placeHole({all.x + all.width / 2, all.y + all.height / 2, 0}, size);
    };
    openHole({target, peep}, 0);
}
void Guide::openHole(Aim aim, float delay) {
    // Only a hole opened without clearing the marks first is still here, and it goes at once, with
    // no fading.
    if (m_Peeping) m_Peeping->Host().Destroy();
    m_Peeping = Instantiate(m_PeepHole, &Host());
    m_Hole = std::move(aim);
    // Comes after the new hole is made, since placing moves m_Peeping.
    m_Hole.take();
    m_Peeping->_EaseDelay = delay / 2;  // which counts twice
    m_Peeping->_Panel->alpha = 0;
    m_Peeping->StartAnim();
}
void Guide::placeHole(Vec3 place, Vec2 size) {
    SceneObject& hole = m_Peeping->Host();
    hole.SetPosition(place);
    constexpr float kEdge = 76, kFar = 3000;  // the dark around it in its own picture; half of each side's shade
    // A hole 148 wide gives 74 + 76 = 150, so the round picture is 300 wide, and the shade on the
    // left, 3000 to each side of its middle, sits at -3150 and ends at -150.
    const Vec2 out{std::ceil(size.x / 2) + kEdge, std::ceil(size.y / 2) + kEdge};  // whole, so that no light gets in
    const Ref<Widget> round = hole.FindChild("Round")->Get<Widget>();
    round->width = static_cast<int>(2 * out.x);
    round->height = static_cast<int>(2 * out.y);
    for (const float side : {-1.0f, 1.0f}) {
        const Ref<SceneObject> beside = hole.FindChild(side < 0 ? "Left" : "Right");
        beside->SetPosition({side * (out.x + kFar), 0, 0});
        beside->Get<Widget>()->height = round->height;
        hole.FindChild(side < 0 ? "Below" : "Above")->SetPosition({0, side * (out.y + kFar), 0});
    }
}

void Guide::RemoveTutorialAttention() {
    // A size of 0 tells makeRoom that there is no ring to avoid.
    m_MarkSize = {};
    m_Mark = m_Hole = {};
    for (const Ref<AnimSlidePos>& mark : {m_Attention, m_BlueAttention}) {
        mark->StopAnim();
        mark->Host().SetActive(false);
    }
    if (!m_Peeping) return;
    // Taken out of the member first, so that a new hole can open while this one fades. The
    // callback therefore keeps its own reference to the object it destroys.
    const Ref<AnimUIPanelAlpha> gone = std::exchange(m_Peeping, nullptr);
    gone->StopAnim();
    gone->_EaseDelay = 0;
    gone->_EaseDuration = 0.1f;
    gone->EndCallback = [object = Ref<SceneObject>(&gone->Host())] { object->Destroy(); };
    gone->ReverseAnim();
}

void Guide::SetDispCursolShow(const Ref<SceneObject>& target, Vec3 offset, float angle) {
    pointAt({target, [=, this] { placeHand(*target, offset, angle); }});
}
void Guide::pointAt(Aim aim) {
    m_Hand = std::move(aim);
    m_Hand.take();
    m_Cursor->StartAnim();
}
void Guide::placeHand(const SceneObject& target, Vec3 offset, float angle) {
    m_Cursor->Host().SetPosition(Host().ToLocal(target.WorldPosition()) + offset);
    m_Cursor->Host().SetRotation({0, 0, angle});
}
void Guide::SetDispCursolHide() {
    // Otherwise the next change of size would still place the hand, and through AskFor's aim the
    // fence too.
    m_Hand = {};
    m_Cursor->StopAnim();
    m_Cursor->Host().SetActive(false);
}

void Guide::fenceIn(const SceneObject& target) {
    const Rect free = placeOf(target);
    const Vec2 low{free.x, free.y}, high{free.x + free.width, free.y + free.height};
    constexpr float kHalf = 3000;  // of each side's square
    // Each square's inner edge lies on an edge of the target: for one from -50 to 50 the left
    // square sits at -3050 and the right one at 3050. There are four places, so m_Fence may hold
    // no more than four.
    const Vec3 sides[] = {{low.x - kHalf, 0, 0}, {high.x + kHalf, 0, 0}, {0, low.y - kHalf, 0}, {0, high.y + kHalf, 0}};
    for (std::size_t i = 0; i < m_Fence.size(); ++i) m_Fence[i]->SetPosition(sides[i]);
}
// Looks for what covers the middle of the target. It counts only when its panel lies below the
// fence's, as the fence then shuts off that box too; a box above the fence can still be tapped.
bool Guide::isBoxedIn(const SceneObject& target) const {
    const Rect place = placeOf(target);
    const Vec3 middle{place.x + place.width / 2, place.y + place.height / 2, 0};
    const Ref<SceneObject> cover = TouchCamera::CoverOf(target, View::ToPixel(Host().ToWorld(middle)));
    return cover && cover->GetAbove<Panel>()->depth < m_Fence[0]->GetAbove<Panel>()->depth;
}
Routine Guide::AskFor(Ref<SceneObject> target) {
    SetDispTutorialAttention(target);
    const auto take = [this, target] {
        // From above on its right, or from where there is room.
        const Vec3 place = Host().ToLocal(target->WorldPosition());
        // In a view 1280 wide a target at x = 520 gives 660, beyond 640, so the hand goes to its
        // left. The angle follows the corner: 135 for upper right, 45 for lower right, -135 for
        // upper left.
        const float right = place.x + 140 > View::GameSize().x / 2 ? -1 : 1, up = place.y > 320 ? -1 : 1;
        placeHand(*target, Vec3{right, up} * 80, right * (90 + 45 * up));
        fenceIn(*target);
    };
    // Runs take at once, so the fence is in its place before its sides are switched on.
    pointAt({target, take});
    for (const Ref<SceneObject>& side : m_Fence) side->SetActive(true);
    const Ref<TapWatch> watch = target->Add<TapWatch>();
    bool is_free = true;
    // The watch goes with its target, so it has to be tested before the target is asked for
    // anything. A touch area that is switched off ends the wait like a tap.
    const auto done = [&] {
        // Nobody is stuck before what doesn't answer.
        if (!watch || watch->tapped || !target->Get<TouchArea>()->ActiveAndEnabled()) return true;
        // Nor behind a box that came over it, which the fence would lock in.
        if (const bool now = !isBoxedIn(*target); now != std::exchange(is_free, now)) {
            // Reached only when the state changes. While a box covers the target, fence and hand
            // are away so that it can be closed, and both return afterwards.
            for (const Ref<SceneObject>& side : m_Fence) side->SetActive(now);
            m_Cursor->Host().SetActive(now);
        }
        return false;
    };
    co_await Until(done);
    if (watch) watch->Remove();
    for (const Ref<SceneObject>& side : m_Fence) side->SetActive(false);
    RemoveTutorialAttention();
    SetDispCursolHide();
}

// ---- Words ----------------------------------------------------------------------------------------------------------

void Guide::OpenTutorialMessageDialog(const tutorial_comment_tblRow& message, std::function<void()> close_trigger_func,
                                      float x, float y) {
    Ref<SoundBase> voice;
    if (!message._voice.empty() && SysSound::IsVoiceOn()) voice = Sys::Sound()->PlayVoice(message._voice, true);
    OpenMessageDialog(
        WithLineBreaks(message._text),
        [voice, then = std::move(close_trigger_func)] {
            // The voice stops before the caller's function runs, as that may start the next
            // message with its own voice.
            if (voice) Sys::Sound()->StopVoice(voice);
            if (then) then();
        },
        x, y);
}

void Guide::OpenMessageDialog(const std::string& text, std::function<void()> close_trigger_func, float x, float y) {
    constexpr int kLine = 40;
    // Remembered from the first message on. Each height is worked out from it, so a long text
    // doesn't leave the board larger for the next.
    if (m_BoardHeight == 0) m_BoardHeight = m_MessageBoard->height;
    m_MessageText->text = text;
    // The board has room for one line break as it is. A text with three of them adds 2 * 40 = 80.
    m_MessageBoard->height = m_BoardHeight + kLine * std::max<int>(std::ranges::count(text, '\n') - 1, 0);
    m_Message->SetActive(true);
    m_WordsAt = {x, y};
    placeWords();
    m_HintNext->SetActive(false);
    m_CloseDialogFunc = std::move(close_trigger_func);
    m_IsMessageWait = true;
    // Drops the timer of the message before, which would otherwise end this one's wait too early.
    CancelAllLater();
    Later(Params::Cmn()->MessageDialogWait, [this] {
        m_IsMessageWait = false;
        m_HintNext->SetActive(true);
    });
}
void Guide::placeWords() {
    // A view 1280 wide leaves 640 - 495 = 145 to either side; at 990 or less the box stays in the
    // middle.
    const float free = std::max(View::GameSize().x / 2 - kHalfWords, 0.0f);  // narrow screens have less room beside it
    m_Message->SetPosition({std::clamp(m_WordsAt.x, -free, free), m_WordsAt.y});
    makeRoom();
}
void Guide::makeRoom() {
    if (!m_Message->ActiveSelf() || m_MarkSize.x <= 0) return;
    constexpr float kGap = 16;
    const Vec3 at = m_Message->Position();
    // The distance between the middles at which box and ring just touch. A board 180 high and a
    // ring 100 high give 100 + 50 = 150, so with the ring at y = 0 the box may go to 166 or -166.
    const float half = static_cast<float>(m_MessageBoard->height) / 2 + 10, away = half + m_MarkSize.y / 2;
    if (std::abs(at.x - m_LastPos.x) > kHalfWords + m_MarkSize.x / 2 || std::abs(at.y - m_LastPos.y) > away) return;
    const float above = m_LastPos.y + away + kGap, below = m_LastPos.y - away - kGap;
    const float highest = View::kHeight / 2 - half;
    const bool fits_above = above <= highest, fits_below = below >= -highest;
    // With no room on either side the box stays over the ring, for it must not leave the screen.
    if (!fits_above && !fits_below) return;
    // Where both sides fit, the shorter way wins: from y = 20 it is 146 up to 166 and 186 down to
    // -166, so it rises.
    const bool rises = fits_above && (!fits_below || above - at.y < at.y - below);
    m_Message->SetPosition({at.x, rises ? above : below});
}
Routine Guide::Say(int first, int last, Vec2 at) {
    for (int comment = first; comment <= last; ++comment) {
        // Shared with the callback, which the guide may keep longer than this routine lives.
        const auto read = std::make_shared<bool>(false);
        OpenTutorialMessageDialog(
            *NimbrelDef::GetTutorialComment(comment), [read] { *read = true; }, at.x, at.y);
        const auto done = [&] { return *read; };
        co_await Until(done);
    }
}
void Guide::OnClickCloseDialog() {
    // Taps before the wait is over are dropped, so a message can't be closed by a hasty tap.
    if (m_IsMessageWait) return;
    m_Message->SetActive(false);
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_CLOSE_1);
    // What it does may open the next one.
    if (const auto then = std::exchange(m_CloseDialogFunc, nullptr)) then();
}
void Guide::SetMessageDialogAgent(bool is_right) {
    m_Face->Get<Sprite>()->Set(is_right ? "agent_charactor_197" : "agent_charactor_01");
    Vec3 face = m_Face->Position(), words = m_MessageText->Host().Position();
    // Works on the distance from the middle without its sign, so asking twice for the same side
    // changes nothing. Face and words go to opposite sides.
    face.x = is_right ? std::abs(face.x) : -std::abs(face.x);
    words.x = is_right ? -std::abs(words.x) : std::abs(words.x);
    m_Face->SetPosition(face);
    m_MessageText->Host().SetPosition(words);
}

}  // namespace zel
