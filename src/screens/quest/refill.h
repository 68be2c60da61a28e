// Points come back with time, and at once for drinks or gems.
//
//   if (player.GetAp() < cost) co_await Open<RefillWindow>(false, cost);
#pragma once

#include "data/actions/quests.h"
#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

class ItemIcon;
class StarRow;
class UICommonButton;

class RefillWindow : public Window<> {
    COMPONENT(RefillWindow, Window<>)
    Ref<Label> Label_Title, Label_Head, Label_Points, Label_Time;
    List<Ref<ItemIcon>> Items;
    List<Ref<Label>> Effects, Owned, Uses;
    List<Ref<UICommonButton>> Buttons;
    Ref<StarRow> Stars;
    Ref<SceneObject> Button_Friends, Mark_Gifts;

    // `wanted`: the player has just tried to spend so many, and there are fewer.
    void OnOpen(bool is_bp, int wanted = 0);
    Routine OnClickUse(int row);
    Routine OnClickFriends();  // they may have sent some

  protected:
    void OnFrame() override;

  private:
    RefillPoints at(int row) const;
    bool lacksGems(const RefillPoints& refill) const;  // then the shop helps
    void show();
    Routine LookForGifts();
    bool m_IsBp = false;
    int m_Wanted = 0, m_Shown = -1;
};

}  // namespace zel
