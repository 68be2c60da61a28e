/*
 * Fills the window from one campaign record and keeps its pointer in m_Campaign for the later
 * clicks on the pages and the film.
 */
#include "screens/windows/announce.h"

#include "data/player/server_files.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "screens/windows/pages.h"
#include "ui/common/films.h"

namespace zel {

FIELDS(AnnounceWindow, Image, Label_Title, Label_Text, Label_Term, Button_About, Button_Film, OnClickAbout, OnClickFilm,
       OnClickGachas)

void AnnounceWindow::OnOpen(Ptr<EntityCampaign> campaign) {
    m_Campaign = campaign;
    Label_Title->text = campaign->title;
    Label_Text->text = campaign->sub_text;
    // The added second turns an end at the last second of a day into the round time after it: 5/31
    // 23:59:59 reads 〜6/1 00:00.
    Label_Term->text = campaign->IsPermanent() ? "" : "〜" + campaign->end_date.AddSeconds(1).Text("M/d HH:mm");
    // bg_file goes first; a campaign without one shows its banner_file.
    Sys::Net()->GetTexture(
        Image, CampaignPath(*campaign, campaign->bg_file.empty() ? campaign->banner_file : campaign->bg_file));
    Button_About->SetActive(!campaign->desc_image_list.empty());
    Button_Film->SetActive(campaign->movie_flg);
}
void AnnounceWindow::OnClickAbout() { ShowCampaignPages(*this, m_Campaign); }
Routine AnnounceWindow::OnClickFilm() {
    const std::string source = FilmOf(*m_Campaign, m_Campaign->movie_file);
    co_await PlayFilm(*this, source);
}

}  // namespace zel
