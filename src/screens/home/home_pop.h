// What the operators want to be seen once a day: a picture of a campaign or an event, and the way there.
//
//   const bool goes = co_await Open<HomePopWindow>(entry);
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/records/campaigns.h"
#include "ui/common/window.h"

namespace zel {

class HomePopWindow : public Window<> {
    COMPONENT(HomePopWindow, Window<>)
    Ref<Picture> Image;
    Ref<Label> Label_Title, Label_Left;
    Ref<SceneObject> Button_Go;

    void OnOpen(const EntityCampaignEvent& entry);
    void OnClickGo() { Answer(); }
    void OnClickNever();  // not again

  private:
    Routine playFilm();
    EntityCampaignEvent m_Entry;
};

}  // namespace zel
