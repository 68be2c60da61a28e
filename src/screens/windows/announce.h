// A campaign tells of itself: its picture, its pages, its film. Answers true when the player wants to see the gachas.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

struct EntityCampaign;

class AnnounceWindow : public Window<> {
    COMPONENT(AnnounceWindow, Window<>)
    Ref<Picture> Image;
    Ref<Label> Label_Title, Label_Text, Label_Term;
    Ref<SceneObject> Button_About, Button_Film;

    void OnOpen(Ptr<EntityCampaign> campaign);
    void OnClickAbout();
    Routine OnClickFilm();
    void OnClickGachas() { Answer(); }

  private:
    Ptr<EntityCampaign> m_Campaign;
};

}  // namespace zel
