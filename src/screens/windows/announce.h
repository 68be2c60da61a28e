// A campaign tells of itself: its picture, its pages, its film. Answers with the campaign to go on to.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

struct EntityCampaign;

class AnnounceWindow : public Window<Ptr<EntityCampaign>> {
    COMPONENT(AnnounceWindow, Window<Ptr<EntityCampaign>>)
    Ref<Picture> Image;
    Ref<Label> Label_Title, Label_Text, Label_Term;
    Ref<SceneObject> Button_About, Button_Film;

    void OnOpen(Ptr<EntityCampaign> campaign);
    void OnClickAbout();
    Routine OnClickFilm();

  private:
    Ptr<EntityCampaign> m_Campaign;
};

}  // namespace zel
