#include "screens/windows/announce.h"

#include "app/outside/share.h"
#include "data/actions/rewards.h"
#include "data/defs/enums/campaign.h"
#include "data/player/data_store.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/messages/events.h"
#include "screens/windows/pages.h"
#include "ui/common/ask.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(AnnounceWindow, Image, Label_Title, Label_Text, Label_Term, Label_Code, Button_About, Button_Film, Root_Invite,
       OnClickAbout, OnClickFilm, OnClickCopy, OnClickShare, OnClickEnter)
FIELDS(InviteCodeWindow, Input_Code, OnClickSend)

static std::string PathOf(const EntityCampaign& campaign, const std::string& file) {
    const std::string& version = Sys::DataStore()->m_ResourceVersion;
    if (file.starts_with('/')) return fmt::format("{}?{}", file.substr(1), version);
    return campaign.num < 1 ? fmt::format("campaign/{}/{}?{}", campaign.code, file, version)
                            : fmt::format("campaign/{}/{}/{}?{}", campaign.code, campaign.num, file, version);
}

void AnnounceWindow::OnOpen(Ptr<EntityCampaign> campaign) {
    m_Campaign = campaign;
    Label_Title->text = campaign->title;
    Label_Text->text = campaign->sub_text;
    Label_Term->text = campaign->IsPermanent() ? "" : "〜" + campaign->end_date.Text("M/d HH:mm");
    Sys::Net()->GetTexture(Image,
                           PathOf(*campaign, campaign->bg_file.empty() ? campaign->banner_file : campaign->bg_file));
    Button_About->SetActive(!campaign->desc_image_list.empty());
    Button_Film->SetActive(campaign->movie_flg);
    Root_Invite->SetActive(campaign->kind == CAMPAIGN_KIND::INVITE);
    if (campaign->kind == CAMPAIGN_KIND::INVITE) loadCode();
}
void AnnounceWindow::OnClickAbout() { ShowCampaignPages(*m_Campaign); }
Routine AnnounceWindow::OnClickFilm() {
    const auto over = std::make_shared<bool>(false);
    Sys::CmnUI()->MoviePlay(NimbrelDef::GetTextureUrl(PathOf(*m_Campaign, m_Campaign->movie_file)),
                            [over] { *over = true; });
    const auto is_over = [over] { return *over; };
    co_await Until(is_over);
}

Routine AnnounceWindow::loadCode() {
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = [] { return Sys::Net()->ParseJSON<JsonResCheckInvite>().has_value(); };
    const auto request = [] { return Sys::Net()->CreateGameRequest(JsonReqCheckInvite()); };
    co_await Ask(*this, request, asked);
    if (!asked->answered) co_return Back();
    const auto answer = Sys::Net()->ParseJSON<JsonResCheckInvite>();
    Label_Code->text = answer->getCode;
    Label_Text->text =
        fmt::format("{}\nこれまでに招待した人　{}人", m_Campaign->sub_text, answer->checkInvite->invite_count);
}
void AnnounceWindow::OnClickCopy() {
    Device::Copy(Label_Code->text);
    Sys::CmnUI()->CmnDialog()->OpenMessage("クリップボードにコピーしました", true, true);
}
void AnnounceWindow::OnClickShare() {
    LINE::ShareText(
        fmt::format("「THE ZELVANE」を一緒に遊ぼう！\n塔の灯をめざす、線でむすぶパズルRPG！\n\n"
                    "今なら招待コード入力でジェムがもらえるよ\n【招待コード】\n{}",
                    Label_Code->text));
}

Routine AnnounceWindow::OnClickEnter() {
    const std::optional<std::string> code = co_await Open<InviteCodeWindow>();
    if (!code) co_return;
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = [] { return Sys::Net()->ParseJSON<JsonResInviteCodeFin>().has_value(); };
    const auto request = [code = *code] { return Sys::Net()->CreateGameRequest(JsonReqInviteCodeFin(code)); };
    co_await Ask(*this, request, asked);
    if (!asked->answered) co_return;
    const auto answer = Sys::Net()->ParseJSON<JsonResInviteCodeFin>()->inviteCodeFin;
    if (answer->status != 1) co_return void(co_await Tell(answer->message));
    if (!answer->incentive) co_return;
    Sys::DataStore()->m_UserGameData->m_MailBoxData.AddDistributeCount(1);
    const Rewards rewards{{RewardOf(*answer->incentive)}, answer->incentive->title, true};
    co_await Open<RewardWindow>(rewards);
}

void InviteCodeWindow::OnClickSend() {
    if (Input_Code->value.empty()) return void(Tell("招待コードを入力してください"));
    Answer(Input_Code->value);
}

}  // namespace zel
