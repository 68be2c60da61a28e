// Beside a big boss that several players fight: how many they are, how long it stays, and what others have just done.
//
//   ui.m_UIBossStatus->m_Raid->Tell(log);
#pragma once

#include "engine/object/routine.h"
#include "engine/widget/label.h"
#include "net/records/big_boss.h"

namespace zel {

class RaidNews;
class UICommonButton;

class BattleUIRaidStrip : public Component {
    COMPONENT(BattleUIRaidStrip, Component)
    void Open();  // in other battles there is nothing to see
    void Tell(const List<EntityBigBossBattleLog>& log);

    // Handlers of its buttons.
    Routine OnClickBigBossBattleLog();
    Routine OnClickBigBossRescueRequest();

  protected:
    void OnFrame() override;

  private:
    void showRescue() const;

    Ref<Label> m_Label_EntryCount, m_Label_RemainTime, m_Label_Rescue;
    Ref<RaidNews> m_News;
    Ref<UICommonButton> m_Button_Rescue;
};

}  // namespace zel
