// The board of an anniversary: everything that runs for it, with its badges. Answers with what to go on to.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "net/messages/events.h"
#include "screens/home/banners.h"
#include "ui/common/window.h"

namespace zel {

class VideoPlayer;
struct EntityCampaign;

class AnniversaryWindow : public Window<HomeBanner> {
    COMPONENT(AnniversaryWindow, Window<HomeBanner>)
    Ref<Picture> Image;
    Ref<VideoPlayer> Film;
    Ref<Label> Label_Title, Label_Tickets;
    Ref<RowList> List_Ways;

    void OnOpen(const Ptr<EntityCampaign>& campaign);
    Routine OnClickWay(int row);
    void Refresh() { Ask(); }  // back from where it led to: badges and counts have changed

  private:
    struct Way {
        std::string label;
        bool is_open = false, has_news = false;
        HomeBanner to;
        std::string film;  // instead
        std::string_view Icon() const;
    };
    Routine Ask();
    Routine showBackground();
    void Show(const JsonReqChunkCheckYearCamp& board);
    void AddWay(const std::string& label, const std::string& key, bool valid, bool badge);
    std::string TicketWords(const JsonReqChunkCheckYearCamp& board) const;

    Ptr<EntityCampaign> m_Campaign;
    std::vector<Way> m_Ways;
};

}  // namespace zel
