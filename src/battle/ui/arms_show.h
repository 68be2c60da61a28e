// What an agent has put on since its last battle, seen once: nine places open, and each thing flies into the value that
// it raises. The battle's beginning waits for it.
//
//   ui.GetBelow<BattleUIArmsShow>(true)->StartPerform(*setting.m_PlParam);
#pragma once

#include "engine/object/routine.h"
#include "engine/widget/label.h"
#include "ui/widgets/counters.h"

namespace zel {

class ItemIcon;
struct ArmsInventory;
struct PlayerParam;

class BattleUIArmsShow : public Component {
    COMPONENT(BattleUIArmsShow, Component)
    void StartPerform(const PlayerParam& pl);  // nothing new: nothing to see
    bool IsActive() const { return !m_Run.Done(); }
    void OnClickSkip() { end(); }

  private:
    Routine play(List<Ptr<ArmsInventory>> worn);
    void arrive(int place);
    void end();

    List<Ref<ItemIcon>> Items;              // three guns, three armours, three tanks
    List<Ref<Label>> Gains;                 // "+120"
    List<Ref<CmnUICounterLabel>> Counters;  // attack, armour, life
    int m_Final[3]{};
    List<Vec3> m_Places;
    Routine m_Run;
};

}  // namespace zel
