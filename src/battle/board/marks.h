// Small pictures on and beside panels.
#pragma once

#include "engine/widget/sprite.h"
#include "ui/anim/look.h"
#include "ui/anim/move.h"

namespace zel {

enum class STATUS_CONDITION_ICON_ATLAS : int;

// The statuses of an enemy or agent, a few at a time, with the turns that they still last. A label below a place shows
// those.
class BattleIconConditionShowOrder : public Component {
    COMPONENT(BattleIconConditionShowOrder, Component)
    struct IconData {
        Ptr<zel::Atlas> Atlas;
        std::string IconName;
        int Turn = 0;  // 0: for good
    };
    List<IconData> _IconList;  // the newest first
    int _OrderIndex = 0;       // the page that is shown
    float _WaitTime = 1.5f;
    List<Ref<Sprite>> _Sprite_Icons;
    bool IsActive = false, IsPause = false;

    // By the rows of Params::UICmn()->EnemyConditionParamTb and PlayerConditionParamTb. One that is there already gets
    // its new turns.
    template <class Condition>
    void AddIcon(const Condition& cond_param, int turn) {
        AddIcon(AtlasOf(cond_param._icon_atlas), cond_param._icon_name, turn, true);
    }
    void AddIcon(Ptr<Atlas> atlas, const std::string& icon_name, int turn, bool is_reset);
    template <class Condition>
    void RemoveIcon(const Condition& cond_param) {
        RemoveIcon(cond_param._icon_name, true);
    }
    void RemoveIcon(const std::string& icon_name, bool is_reset);
    void Clear();
    int Count() const { return _IconList.Count(); }

    void StartPerform();
    void EndPerform();
    void Reset() { _timer = _WaitTime; }
    void ResetIcon();
    void NextIcon();
    void SetIcon(const IconData& icon_data, int idx) {
        SetIcon(_Sprite_Icons[static_cast<std::size_t>(idx)], icon_data);
    }
    void SetIcon(const Ref<Sprite>& sprite, const IconData& icon_data);

  protected:
    void OnFrame() override;

  private:
    static Ptr<Atlas> AtlasOf(STATUS_CONDITION_ICON_ATLAS atlas);
    void remove(List<IconData>::iterator at, bool is_reset);
    float _timer = 0;
};

// On a further collider of a panel.
class BattleIconReference : public Component {
    COMPONENT(BattleIconReference, Component)
    Ref<class PanelPicture> _BattleIcon;
};

// A picture that pops up, fades and is gone.
class BattleUISimpleSprite : public Component {
    COMPONENT(BattleUISimpleSprite, Component)
    Ref<Sprite> _Sprite;
    Ref<AnimUISpriteAlpha> _Anim_Alpha;
    Ref<AnimLocalScale> _Anim_Scale;

    void StartAction();
};

}  // namespace zel
