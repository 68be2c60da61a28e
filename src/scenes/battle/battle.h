// One battle, by the order that leads here (data/player/battle_order.h) or as a saved one tells.
#pragma once

#include "app/frame/scene.h"
#include "battle/ui/screen.h"
#include "data/defs/enums/turn.h"

namespace zel {

class SceneBattle : public SceneBase {
    COMPONENT(SceneBattle, SceneBase)
    NESTED_ENUM(STATE, IDLE, SETUP, ON_BATTLE, RESULT, MAX_NUM)
    BTL_TURN_STATE m_InitTurnState = BTL_TURN_STATE::BTL_START;

    void Init() override;
    bool Load() override;
    void Move() override;
    bool IsBattle() const override { return true; }
    bool Unload() override;
    void Final() override;

  protected:
    void OnPause(bool paused) override;
    void OnDestroy() override;

  private:
    void procSetUp();
    void start();
    void onExit();

    STATE m_State = STATE::IDLE;
    Ref<BattleUIController> m_BtlUI;
};

// The same with a party on the field.
class SceneBattleTag : public SceneBattle {
    COMPONENT(SceneBattleTag, SceneBattle)
};

}  // namespace zel
