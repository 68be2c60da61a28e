/*
 * Opens boxes through the common dialog controller and wraps them in a BoxAnswer, which a routine
 * can await. The wait ends when the box has a result or no longer exists, and yields true for YES
 * alone.
 */
#include "ui/common/tell.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/names/se_name.h"
#include "ui/common/root.h"

namespace zel {

bool BoxAnswer::Awaiter::await_resume() const {
    RoutineAwaiter::await_resume();
    // A box that vanished unanswered counts as a no.
    return box && box->ButtonResult == DIALOG_BUTTON_RESULT::YES;
}
BoxAnswer::Awaiter BoxAnswer::WaitIn(RoutineState& routine) const {
    const auto answered = [box = m_Box] { return !box || box->ButtonResult != DIALOG_BUTTON_RESULT::NONE; };
    return {{&routine, {RoutineState::Condition, 0, answered}, nullptr}, m_Box};
}

BoxAnswer BoxAnswer::Sounding(SE_NAME yes) const { return Sounding(yes, SE_NAME::LAB_004_CANCEL); }
BoxAnswer BoxAnswer::Sounding(SE_NAME yes, SE_NAME no) const {
    // The sounds are stored on the box itself, so the returned copy and the original share them.
    m_Box->OwnSounds = {yes, no};
    return *this;
}

static BoxAnswer Box(DIALOG_BUTTON_TYPE type, const std::string& title, const std::string& text, const std::string& yes,
                     const std::string& no) {
    // The dialog controller may not have been loaded yet, so this precedes its use.
    Sys::CmnUI()->LoadCmnPerts();
    return BoxAnswer(Sys::CmnUI()->CmnDialog()->Open(type, true, title, text, {}, {}, yes, no));
}

BoxAnswer Tell(const std::string& text) { return Tell("", text); }
BoxAnswer Tell(const std::string& title, const std::string& text) {
    // Without a sound service the box opens silently.
    if (const Ref<SysSound> sound = Sys::Sound()) sound->PlaySE(SE_NAME::LAB_009_INFORMATION);
    return Box(DIALOG_BUTTON_TYPE::OK_ONLY, title, text, "", "");
}
BoxAnswer Confirm(const std::string& title, const std::string& text, const std::string& yes, const std::string& no) {
    return Box(DIALOG_BUTTON_TYPE::YES_NO, title, text, yes, no);
}

}  // namespace zel
