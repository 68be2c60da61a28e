// The banners at the side of the home base: what runs now, one after the other.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "ui/widgets/slides.h"
#include "ui/widgets/tiles.h"

namespace zel {

struct HomeBanner {
    Ptr<EntityCampaign> campaign;  // or an event
    Ptr<EntityEventQuest> event;
    std::string why;  // it can't be opened yet
    const std::string& Title() const { return campaign ? campaign->title : event->title; }
    std::string Path() const;  // of its picture on the server
};

List<HomeBanner> BannersNow();
List<Ptr<EntityCampaign>> ExchangeCampaigns();  // what the exchange and its neighbours offer now

class HomeBanners : public Component {
    COMPONENT(HomeBanners, Component)
    Ref<UISlideBanner> Slide;
    Ref<SceneObject> Original;  // of a banner
    Ref<PageDots> Dots;

    void Show();  // slides go on as they were while nothing has changed
    const HomeBanner& At(int i) const { return m_Banners[i]; }

  protected:
    void OnFrame() override;

  private:
    List<HomeBanner> m_Banners;
};

}  // namespace zel
