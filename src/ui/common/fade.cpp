/*
 * Fades a black or white sheet by tweening one alpha that both share, while only the sheet of the
 * asked colour is active. A new fade takes the place of a running one.
 */
#include "ui/common/fade.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(CmnFadeController, m_Tex_Black, m_Tex_White, m_Alpha)

void CmnFadeController::show(FADE_COLOR color) {
    for (const auto& [sheet, own] :
         {std::pair(m_Tex_Black, FADE_COLOR::BLACK), std::pair(m_Tex_White, FADE_COLOR::WHITE)}) {
        sheet->SetAlpha(m_Alpha);
        sheet->Host().SetActive(color == own);
    }
}

void CmnFadeController::SetFade(FADE_TYPE type, FADE_COLOR color, float time, Ease ease) {
    if (type == FADE_TYPE::MAX_NUM) return;
    // IN runs from 1 to 0 and OUT from 0 to 1, as the tween's end is 1 minus this start.
    m_Alpha = type == FADE_TYPE::IN ? 1 : 0;
    show(color);
    m_IsFade = true;
    // Two live tweens would both write m_Alpha, each with its own colour.
    std::exchange(m_Tweener, Tween()).Kill();
    m_Tweener = Tween::To(
        this, [this] { return m_Alpha; },
        [this, color](float alpha) {
            m_Alpha = alpha;
            show(color);
        },
        1 - m_Alpha, time);
    m_Tweener.SetEase(ease).OnComplete([this, type] {
        m_IsFade = false;
        if (type == FADE_TYPE::IN) show(FADE_COLOR::NONE);
    });
}

}  // namespace zel
