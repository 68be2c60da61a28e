#pragma once

#include "devscenes/scenes.h"

namespace zel {

class BattleIcon;

// A battle's board without a battle; its screen stands in the scene's file.
void LayBoard();
void DealBoard();

// The board alone: 36 panels to look at, to take off and to lay things on.
class SceneBoard : public TestScene {
    COMPONENT(SceneBoard, TestScene)
    void Init() override;
    void Move() override;
    void OnClickDeal();
    void OnClickFlush();    // a third of the panels goes
    void OnClickEnemies();  // a dozen more
    void OnClickStates();   // one of each that a panel can have
    void OnClickEffects();  // faces that skills give
    void OnClickMany();     // deals many boards, and counts what they hold
    Ref<Label> m_Counts;

  private:
    void putEnemy(const Ref<BattleIcon>& icon);
    bool m_Falls = false;
    int m_Effect = 0;
};

}  // namespace zel
