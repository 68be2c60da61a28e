/*
 * Covers the screen with one flat colour and moves its alpha, so that one scene can give way to
 * the next. SetFade only notes the wish; OnFrame then starts the tween, the tween writes the
 * alpha, and a callback in the world's draw phase paints what it finds there. The end of the tween
 * raises m_FadeComplete, for which both OnFrame and SetFadeAsync wait.
 */
#include "app/services/fade.h"

#include "engine/draw/screen.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SysFade)

static constexpr Color kFadeColors[] = {{0, 0, 0, 0}, {0, 0, 0, 1}, {1, 1, 1, 1}};

void SysFade::Initialize() {
    // The static lets the callback join the draw phase once per run, even if the service is set up
    // again. It asks for the service at each draw, so it holds no pointer to one that is gone.
    [[maybe_unused]] static const bool joined = (World::On(World::Phase::Draw,
                                                           [] {
                                                               if (const auto fade = Sys::Fade()) fade->draw();
                                                           }),
                                                 true);
}

void SysFade::SetFade(FADE_TYPE type, FADE_COLOR color_type, float time, Ease ease) {
    m_FadeTime = time;
    m_FadeEase = ease;
    Stir();
    m_State = type == FADE_TYPE::IN ? STATE::FADE_IN_START : STATE::FADE_OUT_START;
    // A fade in begins covered and a fade out begins clear, whatever the cover showed before.
    m_Alpha = type == FADE_TYPE::IN ? 1 : 0;
    m_Color = kFadeColors[static_cast<int>(color_type)].WithAlpha(m_Alpha);
    // The old tween would go on writing m_Alpha against the new fade.
    if (m_IsFade) m_Tweener.Kill();
    m_IsFade = true;
    m_FadeComplete = false;
}

void SysFade::Clear() {
    m_Tweener.Kill();
    m_State = STATE::IDLE;
    m_IsFade = false;
    m_Color.a = m_Alpha = 0;
    SetFadeComplete();  // whoever waits for it goes on
}

Routine SysFade::SetFadeAsync(FADE_TYPE type, FADE_COLOR color_type, float time, Ease ease) {
    SetFade(type, color_type, time, ease);
    co_await NextFrame();
    // The flag is shared, so another SetFade meanwhile makes this wait for the later fade.
    co_await Until([this] { return IsFadeComplete(); });
}

void SysFade::SetFadeComplete() {
    if (const auto callback = std::exchange(m_CompleteCallback, nullptr)) callback();
    m_FadeComplete = true;
}

void SysFade::start(float goal) {
    m_FadeComplete = false;
    m_Tweener =
        Tween::To(
            this, [this] { return m_Alpha; }, [this](float alpha) { m_Color.a = m_Alpha = alpha; }, goal, m_FadeTime)
            .SetEase(m_FadeEase)
            .OnKill([this] { m_Tweener = nullptr; })
            .OnComplete([this] { SetFadeComplete(); });
}

void SysFade::OnFrame() {
    switch (m_State) {
        case STATE::FADE_IN_START:
            m_State = STATE::FADE_IN_END_WAIT;
            start(0);
            break;
        case STATE::FADE_OUT_START:
            m_State = STATE::FADE_OUT_END_WAIT;
            start(1);
            break;
        case STATE::FADE_IN_END_WAIT:
        case STATE::FADE_OUT_END_WAIT:
            // After a fade out the alpha stays at 1: the screen remains covered until a fade in or
            // Clear.
            if (!m_FadeComplete) break;
            m_State = STATE::IDLE;
            m_IsFade = false;
            break;
        case STATE::IDLE:
            return Rest();
    }
}

void SysFade::draw() const {
    if (m_Color.a <= 0 || Screen::Minimised()) return;
    // The added half rounds to the nearest step: 0.5 gives 128, and 1 gives 255.
    const auto byte = [](float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
    const float width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    const std::uint8_t r = byte(m_Color.r), g = byte(m_Color.g), b = byte(m_Color.b), a = byte(m_Color.a);
    const Vertex corners[] = {{0, 0, r, g, b, a, 0, 0},
                              {width, 0, r, g, b, a, 0, 0},
                              {width, height, r, g, b, a, 0, 0},
                              {0, height, r, g, b, a, 0, 0}};
    const int indices[] = {0, 1, 2, 0, 2, 3};
    DrawList cover;
    cover.Triangles(nullptr, Blend::Normal, nullptr, corners, 4, indices, 6);
    Screen::Draw(cover);
}

}  // namespace zel
