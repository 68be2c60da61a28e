// What a panel shows of the enemy on it. Panels get theirs when the first enemy comes, so that the others stay light.
#pragma once

#include "battle/board/marks.h"
#include "battle/board/picture.h"
#include "ui/widgets/counters.h"
#include "ui/widgets/switchers.h"

namespace zel {

enum class ENEMY_CONDITION : int;

class PanelEnemyLook : public Component {
    COMPONENT(PanelEnemyLook, Component)
    static constexpr const char* kTemplate = "Prefab/Battle/PanelEnemy";

    Ref<SceneObject> m_EmHPObj, m_EmTurnObj, m_EmCntDownObj;
    Ref<CmnUICounterSprite> m_CounterSprite_HP;
    Ref<Label> m_Label_Turn, m_Label_CntDown;
    Ref<AnimLocalScale> m_Anim_Turn;
    Ref<Sprite> m_Sprite_Type, m_Sprite_SpAttr;
    Ref<UIObjectAutoSwitcher> m_Switch_SpAttr;  // between the two
    Ref<Sprite> m_Sprite_TypeEffect;            // the ground behind the enemy
    Ref<Sprite> m_Sprite_BossAura, m_Sprite_FrontAura, m_Sprite_Shield, m_Sprite_Pricilla, m_Sprite_Sleep,
        m_Sprite_Smoke, m_Sprite_Targetting, m_Sprite_EmDeath;
    Ref<AnimLocalScale> m_Anim_BossAura, m_Anim_EmDeath_Scale;
    Ref<AnimUISpriteAlpha> m_Anim_EmDeath_Alpha;
    Ref<BattleIconConditionShowOrder> m_IconOrder;
    Ref<Sprite> m_Res_Condition;                        // of the conditions that cover the enemy,
    std::map<ENEMY_CONDITION, Ref<Sprite>> m_Covering;  // which are made when they are first needed

    bool m_IsDispEmDeath = false;

    void Clear();  // for the next enemy
};

}  // namespace zel
