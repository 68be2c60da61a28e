#include "screens/home/home_pop.h"

#include "data/player/data_store.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(HomePopWindow, Image, Label_Title, Label_Left, OnClickGo, OnClickNever)

void HomePopWindow::OnOpen(const EntityCampaignEvent& entry) {
    m_Entry = entry;
    const auto& campaign = entry.entityCampaign;
    Label_Title->text = campaign ? campaign->title : entry.entityEventQuest->title;
    const std::optional<std::string> left =
        campaign ? campaign->IsPermanent() ? std::nullopt : campaign->GetDiffTimeDaysLabel("あと")
                 : entry.entityEventQuest->GetDiffTimeLabel("あと");
    Label_Left->text = left.value_or("");
    Sys::Net()->GetTexture(Image, entry.popUrl);
    if (!entry.movieUrl.empty() && !Sys::DataStore()->hasWatchedHomePopMovie(entry)) playFilm();
}

Routine HomePopWindow::playFilm() {
    Sys::DataStore()->watchedHomePopMovie(m_Entry);
    const auto over = std::make_shared<bool>(false);
    Sys::CmnUI()->MoviePlay(NimbrelDef::GetTextureUrl(m_Entry.movieUrl), [over] { *over = true; });
    const auto is_over = [over] { return *over; };
    co_await Until(is_over);
}

void HomePopWindow::OnClickNever() {
    Sys::DataStore()->NotDisplayedHomePop(m_Entry);
    OnClickClose();
}

}  // namespace zel
