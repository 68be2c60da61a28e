// The battle's questions. Each notes what was pressed until the state that opened it takes the answer.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"

namespace zel {

enum class BTL_COMMAND_KIND : int;

class CmnUICapital;
class UICommonButton;
struct BattleSetting;

std::string StageTitle(BattleSetting& setting);  // in one line, with its difficulty

// Behind the menu button.
class BattleUICommandDialog : public Component {
    COMPONENT(BattleUICommandDialog, Component)
    enum class Answer { NONE, SUSPEND, LEAVE, HELP, BACK };
    Answer TakeAnswer() { return std::exchange(m_Answer, Answer::NONE); }

    void Open(bool is_retire);
    void Close() { Host().SetActive(false); }
    void OnClickButtonSuspend();
    void OnClickButtonRetireOrEscape();
    void OnClickButtonHelp();
    void OnClickButtonExit();

  private:
    Answer m_Answer{};
    Ref<Label> _Label_RetireOrEscape, _Label_StageName;
};

// Whether to interrupt the battle, or to give it up.
class BattleUISuspendConfirmDialog : public Component {
    COMPONENT(BattleUISuspendConfirmDialog, Component)
    enum class Answer { NONE, YES, NO };
    Answer TakeAnswer() { return std::exchange(m_Answer, Answer::NONE); }

    void Open(BTL_COMMAND_KIND cmd_kind);
    void Close() { Host().SetActive(false); }
    void OnClickButtonDecide();
    void OnClickButtonCancel();

  private:
    Answer m_Answer{};
    BTL_COMMAND_KIND m_Kind{};
    Ref<SceneObject> _Root_SuspendObj, _Root_RetireObj, _Root_TowerRetireObj, _Root_EscapeObj;
};

ENUM(BTL_CONTINUE_STEP, YES_OR_NO, GEM_OR_PLAY, BUY_GEM_Y_OR_N)

// Whether to go on after a defeat, and for what price.
class BattleUIContinueConfirmDialog : public Component {
    COMPONENT(BattleUIContinueConfirmDialog, Component)
    enum class Answer { NONE, YES, NO, GEMS, ITEM, FILM, BUY_GEMS, BACK };
    Answer TakeAnswer() { return std::exchange(m_Answer, Answer::NONE); }

    void Open();
    void Close() { Host().SetActive(false); }
    void SetDispMode(BTL_CONTINUE_STEP step);
    void SetGemNum(int num);
    void SetItemNum(int item_id, int num, int amount);  // needed, and owned
    void ApplyRestCnt(int rest_gem_cnt, int rest_item_cnt, bool has_item, int rest_film_cnt);
    void OnClickButtonDecide();
    void OnClickButtonCancel();
    void OnClickButtonGem();
    void OnClickButtonItem();
    void OnClickButtonPlay();
    void OnClickButtonBuyGemDecide();
    void OnClickButtonBuyGemCancel();
    void CloseContinueDialog();

  private:
    Answer m_Answer{};
    Ref<SceneObject> _Cover, _Root_Step1, _Root_Step2, _Root_ShortageDialog;
    Ref<UICommonButton> _Button_Gem, _Button_Item, _Button_Play;
    Ref<CmnUICapital> _UICapital;
    Ref<Label> _LabelGemAmount, _LabelItem, _LabelItemAmount;
    Ref<Sprite> _SpriteItem;
};

}  // namespace zel
