/*
 * Keeps a current page, shows it and reports changes. Arrow clicks go through turn() to SetPage(),
 * which clamps the number, redraws and then tells the callback.
 */
#include "ui/widgets/paginator.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(CmnUIPaginatorSimple, (Label_PageNum, Optional), OnClickPrev, OnClickNext)
FIELDS(CmnUIPaginator)

void CmnUIPaginatorSimple::Setup(int pages) {
    _current = 1;
    _pages = pages;
    show();
}

void CmnUIPaginatorSimple::show() {
    if (Label_PageNum) Label_PageNum->text = fmt::format("{} / {}", _pages < 1 ? 0 : _current, _pages);
    Host().SetActive(_pages > 1);  // a single page has no number
}

void CmnUIPaginatorSimple::turn(int way) {
    const int before = _current;
    // At either end the clamp gives back the old page, so there is no sound.
    if (SetPage(before + way) != before) Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}

int CmnUIPaginatorSimple::SetPage(int page) {
    // The lower bound is applied last: with 0 pages the result is 1.
    page = std::max(std::min(page, _pages), 1);
    if (page == _current) return page;
    _current = page;
    show();
    if (_callback) _callback(_current);
    return _current;
}

}  // namespace zel
