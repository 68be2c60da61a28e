/*
 * Runs the dialogs for leaving, suspending and continuing a battle. Open clears m_Answer, shows
 * the dialog and picks the texts that fit; each button then stores its answer through Press. No
 * handler acts on the answer or hides the dialog: whoever opened it has to read m_Answer, do what
 * it says and move on to the next step.
 */
#include "battle/ui/dialogs.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/enums/turn.h"
#include "data/defs/names/se_name.h"
#include "data/player/definitions.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/counters.h"

namespace zel {

FIELDS(BattleUICommandDialog, _Label_RetireOrEscape, _Label_StageName, OnClickButtonSuspend,
       OnClickButtonRetireOrEscape, OnClickButtonHelp, OnClickButtonExit)
FIELDS(BattleUISuspendConfirmDialog, _Root_SuspendObj, _Root_RetireObj, _Root_TowerRetireObj, _Root_EscapeObj,
       OnClickButtonDecide, OnClickButtonCancel)
FIELDS(BattleUIContinueConfirmDialog, _Cover, _Root_Step1, _Root_Step2, _Root_ShortageDialog, _Button_Gem, _Button_Item,
       _Button_Play, _UICapital, _LabelGemAmount, _LabelItem, _LabelItemAmount, _SpriteItem, OnClickButtonDecide,
       OnClickButtonCancel, OnClickButtonGem, OnClickButtonItem, OnClickButtonPlay, OnClickButtonBuyGemDecide,
       OnClickButtonBuyGemCancel, CloseContinueDialog)

namespace {

// A template, because the dialogs have different Answer types. The answer is simply overwritten,
// so if two buttons are pressed before it is read, the later one counts.
template <class Answer>
void Press(Answer& answer, Answer pressed, SE_NAME se) {
    answer = pressed;
    Sys::Sound()->PlaySE(se);
}

}  // namespace

// Stage names may hold line breaks, which become spaces so that the title fits on one line. If
// both mode flags are set, m_IsEx2Mode wins.
std::string StageTitle(BattleSetting& setting) {
    std::string title = QuestDef::GetStageName(setting.GetStageData());
    std::ranges::replace(title, '\n', ' ');
    return title + (setting.m_IsEx2Mode ? "【VERYHARD】" : setting.m_IsExMode ? "【HARD】" : "");
}

// is_retire changes only the button's text. Both cases answer LEAVE, so the caller must remember
// which one it asked for.
void BattleUICommandDialog::Open(bool is_retire) {
    m_Answer = Answer::NONE;
    Host().SetActive(true);
    _Label_RetireOrEscape->text = is_retire ? "リタイア" : "脱出";
    _Label_StageName->text = StageTitle(Sys::Battle()->Setting());
}
void BattleUICommandDialog::OnClickButtonSuspend() { Press(m_Answer, Answer::SUSPEND, SE_NAME::BATTLE_SELECT_1); }
void BattleUICommandDialog::OnClickButtonRetireOrEscape() { Press(m_Answer, Answer::LEAVE, SE_NAME::BATTLE_SELECT_1); }
void BattleUICommandDialog::OnClickButtonHelp() { Press(m_Answer, Answer::HELP, SE_NAME::BATTLE_SELECT_1); }
void BattleUICommandDialog::OnClickButtonExit() { Press(m_Answer, Answer::BACK, SE_NAME::BATTLE_CLOSE_1); }

void BattleUISuspendConfirmDialog::Open(BTL_COMMAND_KIND cmd_kind) {
    // Kept for OnClickButtonDecide, which chooses its sound by it.
    m_Kind = cmd_kind;
    m_Answer = Answer::NONE;
    Host().SetActive(true);
    // Retiring has a text of its own in the tower, so kind and place together pick one root:
    // RETIRE in the tower shows _Root_TowerRetireObj and hides _Root_RetireObj. The other kinds
    // ignore the tower.
    const bool tower = Sys::Battle()->Setting().m_IsInfinityTower, retires = cmd_kind == BTL_COMMAND_KIND::RETIRE;
    _Root_SuspendObj->SetActive(cmd_kind == BTL_COMMAND_KIND::SUSPEND);
    _Root_RetireObj->SetActive(retires && !tower);
    _Root_TowerRetireObj->SetActive(retires && tower);
    _Root_EscapeObj->SetActive(cmd_kind == BTL_COMMAND_KIND::ESCAPE);
}
void BattleUISuspendConfirmDialog::OnClickButtonDecide() {
    Press(m_Answer, Answer::YES, m_Kind == BTL_COMMAND_KIND::SUSPEND ? SE_NAME::BATTLE_SAVE : SE_NAME::BATTLE_SELECT_1);
}
void BattleUISuspendConfirmDialog::OnClickButtonCancel() { Press(m_Answer, Answer::NO, SE_NAME::BATTLE_CANCEL_1); }

// ---------------------------------------------------------------------------------------------------------------------

void BattleUIContinueConfirmDialog::Open() {
    m_Answer = Answer::NONE;
    Host().SetActive(true);
    // Every opening starts with the first question, whatever step was shown last.
    SetDispMode(BTL_CONTINUE_STEP::YES_OR_NO);
    // It comes by itself, perhaps under a finger that was on its way to the board.
    _Cover->SetActive(true);
    // After half a second the buttons below can be reached.
    Later(0.5f, [this] { _Cover->SetActive(false); });
}
// The steps share one dialog. Setting all three roots each time keeps at most one of them visible,
// from whichever step it comes.
void BattleUIContinueConfirmDialog::SetDispMode(BTL_CONTINUE_STEP step) {
    _Root_Step1->SetActive(step == BTL_CONTINUE_STEP::YES_OR_NO);
    _Root_Step2->SetActive(step == BTL_CONTINUE_STEP::GEM_OR_PLAY);
    _Root_ShortageDialog->SetActive(step == BTL_CONTINUE_STEP::BUY_GEM_Y_OR_N);
}
void BattleUIContinueConfirmDialog::SetGemNum(int num) {
    _UICapital->SetCapType(REQUIRE_CAP_TYPE::GEM);
    _UICapital->SetValue(num);
}
// num and amount go to different labels: 1 and 12 show "1" beside the item and "12個所持" for what is
// owned.
void BattleUIContinueConfirmDialog::SetItemNum(int item_id, int num, int amount) {
    NimbrelDef::SetIncentiveSprite(*_SpriteItem, INCENTIVE_KIND::ITEM, item_id);
    _LabelItem->text = std::to_string(num);
    _LabelItemAmount->text = fmt::format("{}個所持", amount);
}
// A way to continue is closed once its rest count falls below 1. The item needs has_item as well:
// with a rest of 2 but no item, its button stays disabled.
void BattleUIContinueConfirmDialog::ApplyRestCnt(int rest_gem_cnt, int rest_item_cnt, bool has_item,
                                                 int rest_film_cnt) {
    // Shows the gems owned, which come from the player's status and not from rest_gem_cnt. Owning
    // too few doesn't disable the button; the shortage has its own step, BUY_GEM_Y_OR_N.
    _LabelGemAmount->text = fmt::format("{}個所持", CurrentPlayer().m_Status.m_Gem);
    _Button_Play->SetDisable(rest_film_cnt < 1);
    _Button_Gem->SetDisable(rest_gem_cnt < 1);
    _Button_Item->SetDisable(rest_item_cnt < 1 || !has_item);
}
void BattleUIContinueConfirmDialog::OnClickButtonDecide() { Press(m_Answer, Answer::YES, SE_NAME::BATTLE_SELECT_1); }
// NO declines the first question, while the cancel button of the shortage step answers BACK. The
// caller can thus tell giving up from going back.
void BattleUIContinueConfirmDialog::OnClickButtonCancel() { Press(m_Answer, Answer::NO, SE_NAME::BATTLE_CANCEL_1); }
void BattleUIContinueConfirmDialog::OnClickButtonGem() { Press(m_Answer, Answer::GEMS, SE_NAME::BATTLE_SELECT_GEM); }
void BattleUIContinueConfirmDialog::OnClickButtonItem() { Press(m_Answer, Answer::ITEM, SE_NAME::BATTLE_SELECT_1); }
void BattleUIContinueConfirmDialog::OnClickButtonPlay() { Press(m_Answer, Answer::FILM, SE_NAME::BATTLE_SELECT_1); }
void BattleUIContinueConfirmDialog::OnClickButtonBuyGemDecide() {
    Press(m_Answer, Answer::BUY_GEMS, SE_NAME::BATTLE_SELECT_1);
}
void BattleUIContinueConfirmDialog::OnClickButtonBuyGemCancel() {
    Press(m_Answer, Answer::BACK, SE_NAME::BATTLE_CANCEL_1);
}
// Gives the same answer as cancelling the purchase of gems. Despite its name it hides nothing;
// that is left to whoever reads BACK.
void BattleUIContinueConfirmDialog::CloseContinueDialog() { Press(m_Answer, Answer::BACK, SE_NAME::BATTLE_CANCEL_1); }

}  // namespace zel
