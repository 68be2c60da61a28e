// The sheets of daily gifts that run now. Answers with "code:number" of a campaign, or nothing for the usual one.
#pragma once

#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

struct EntityCampaign;

List<Ptr<EntityCampaign>> LoginCampaignsNow();

class CalendarsWindow : public Window<std::string> {
    COMPONENT(CalendarsWindow, Window<std::string>)
    Ref<RowList> List_Calendars;

    void OnOpen();
    void OnClickCalendar(int row) { Answer(NumberOf(row)); }
    std::string First() const { return NumberOf(0); }  // a campaign's, when one runs

  private:
    std::string NumberOf(int row) const;
    List<Ptr<EntityCampaign>> m_Campaigns;
};

}  // namespace zel
