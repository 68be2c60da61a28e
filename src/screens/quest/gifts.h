// Friends send points to those who ask them.
//
//   co_await Open<GiftsWindow>(is_bp);
#pragma once

#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class UICommonButton;
struct EntityFriend;

class GiftsWindow : public Window<> {
    COMPONENT(GiftsWindow, Window<>)
    Ref<RowList> List_Friends;
    Ref<UICommonButton> Button_All;

    void OnOpen(bool is_bp);
    Routine OnClickGift(int row);  // takes one that is there, or asks for one
    Routine OnClickPart(int row);
    Routine OnClickAll();  // asks everybody

  private:
    Routine Load();
    void Show();
    Routine Take(Ptr<EntityFriend> from);
    Routine AskThem(List<Ptr<EntityFriend>> friends);
    bool m_IsBp = false;
    List<Ptr<EntityFriend>> m_Friends;
};

}  // namespace zel
