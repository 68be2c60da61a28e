/*
 * Runs a campaign in which players invite others by a code, with a lottery for those who invited
 * enough. OnOpen fills in what the campaign record tells and AskStatus fetches the rest into
 * m_Status, on which Show and the click handlers rely. The two small windows check only what was
 * typed and answer with it; the handlers here send it to the server, and on success they change
 * m_Status themselves and call Show, without asking for the status again.
 */
#include "screens/windows/invite.h"

#include "app/outside/share.h"
#include "data/actions/action.h"
#include "data/actions/rewards.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "screens/windows/pages.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(InviteWindow, Image, Image_Page, Label_Title, Label_Text, Label_Term, Label_Code, Label_Count, Label_Result,
       Root_Page, Root_Gifts, Button_About, Badge_Lottery, Button_Enter, Button_Line, Button_Twitter, Button_Lottery,
       OnClickAbout, OnClickCopy, OnClickLine, OnClickTwitter, OnClickEnter, OnClickLottery)
FIELDS(InviteCodeWindow, Input_Code, OnClickSend)
FIELDS(LotteryWindow, Input_Address, Input_Again, OnClickSend)
PREVIEW(LotteryWindow)

void InviteWindow::OnOpen(const Ptr<EntityCampaign>& campaign) {
    m_Campaign = campaign;
    Label_Title->text = campaign->title;
    Label_Text->text = campaign->sub_text;
    Sys::Net()->GetTexture(
        Image, CampaignPath(*campaign, campaign->bg_file.empty() ? campaign->banner_file : campaign->bg_file));
    // How it goes, in front of that, where the campaign has such a page.
    Sys::Net()->GetTextureAsync(CampaignPath(*campaign, "invitepage_desc.png"),
                                Bound(this, [this](const Ptr<Texture>& page) {
                                    // A campaign without such a picture leaves Image_Page as it
                                    // was.
                                    if (!page) return;
                                    Image_Page->texture = page;
                                    Image_Page->Host().SetActive(true);
                                }));
    Button_About->SetActive(!campaign->desc_image_list.empty());
    // Hidden until Show has a status to fill it with, which also keeps its buttons out of reach
    // while m_Status is still null.
    Root_Page->SetActive(false);
    AskStatus();
}

Routine InviteWindow::AskStatus() {
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    // An answer counts only if checkInvite is in it, because Show and the handlers dereference it
    // without a test.
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResCheckInvite>();
        return answer && answer->checkInvite;
    };
    const auto request = [] { return Sys::Net()->CreateGameRequest(JsonReqCheckInvite()); };
    co_await Ask(*this, request, asked);
    // Without a status there is nothing to show, so a cancelled or failed question closes the
    // window.
    if (!asked->answered) co_return Back();
    m_Status = Sys::Net()->ParseJSON<JsonResCheckInvite>();
    Show();
}

void InviteWindow::Show() {
    const JsonReqChunkCheckInvite& status = *m_Status->checkInvite;
    Root_Page->SetActive(true);
    Label_Code->text = m_Status->getCode;
    Label_Count->text = fmt::format("招待した人　{}人", status.invite_count);
    // The list of flags may be shorter than the row of gifts: with 5 gifts and 3 flags, the last
    // two show as not received.
    for (int i = 0; i < Root_Gifts->ChildCount(); ++i)
        Root_Gifts->Child(i)->FindBelow("Got")->SetActive(i < status.is_getted.Count() && status.is_getted[i]);
    // A code can be entered once; after that the button stays disabled.
    Button_Enter->SetDisable(!status.valid_input || status.is_code_regist);
    for (const auto& post : {Button_Line, Button_Twitter}) post->SetDisable(!status.valid_input);
    Button_Lottery->SetDisable(!status.valid_lottery);
    // The badge calls for an entry that can still be made: the lottery is open, the player has
    // earned a chance and hasn't entered. The button itself stays usable after an entry, since the
    // address can be changed.
    Badge_Lottery->SetActive(status.valid_lottery && !status.is_lottery_regist && status.lottery_entitled > 0);
    // Whether there is an end comes from the campaign, the date itself from the status.
    Label_Term->text = m_Campaign->IsPermanent() ? "" : "〜" + status.end_date.AddSeconds(1).Text("M/d HH:mm");
    Label_Result->text = status.announce_date_str;
}

void InviteWindow::OnClickAbout() { ShowCampaignPages(*this, m_Campaign); }
void InviteWindow::OnClickCopy() {
    Device::Copy(Label_Code->text);
    Tell("クリップボードにコピーしました");
}
// The three places take, in this order, the artist named in the record of agent 1, the player's
// code and the address to share.
static std::string Invitation(const std::string& code) {
    return fmt::format(
        "「THE ZELVANE」を一緒に遊ぼう！\n"
        "人気イラストレーター{}氏が描くキャラクター達が織り成すパズルRPG！\n\n"
        "今なら招待コード入力でジェム300個がもらえるよ\n【招待コード】\n{}\n"
        "※上記コードをコピーしてゲーム内で入力してください\n\n{}",
        AgentDef::GetAgent(AGENT_ID{1})._artist, code, ShareAddress());
}
void InviteWindow::OnClickLine() { LINE::ShareText(Invitation(Label_Code->text)); }
void InviteWindow::OnClickTwitter() { Twitter::ShareText(Invitation(Label_Code->text)); }

// ---- A friend's code ------------------------------------------------------------------------------------------------

Routine InviteWindow::OnClickEnter() {
    const JsonReqChunkCheckInvite& status = *m_Status->checkInvite;
    // Tells the player that codes are for those who registered from start_date on.
    if (!status.valid_input_regist)
        co_return (void) Tell(fmt::format("招待コードを入力できるのは\n{}以降に\n登録したユーザーのみです",
                                          status.start_date.Text("yyyy/M/d HH:mm")));
    const int stage = status.input_condition_stage_clear;
    // A stage of 0 means that there is no such condition.
    if (stage > 0 && !CurrentPlayer().m_QuestUnlockData.IsStageClear(stage, false)) {
        const Ptr<QuestStageData> data = QuestDef::GetStageData(stage);
        std::string name = data ? data->m_StageName : "";
        // Stage names may hold line breaks, which would tear the name apart inside the message.
        std::ranges::replace(name, '\n', ' ');
        co_return (void) Tell(fmt::format("招待コードは\nストーリー【{}】を\nクリア後に入力が可能になります", name));
    }
    // One window serves the whole loop: awaiting it again gives the next code that is sent, and no
    // value ends the loop. After a failed request or a refusal the player can thus correct the
    // code and try again.
    const auto window = Open<InviteCodeWindow>();
    while (const std::optional<std::string> code = co_await window) {
        const auto answer = co_await Hear(*this, JsonReqInviteCodeFin(*code), &JsonResInviteCodeFin::inviteCodeFin);
        if (!answer) continue;
        // Status 1 means accepted; with another one the server's message says why not.
        if (answer->status != 1) {
            co_await Tell(answer->message);
            continue;
        }
        // Noted here so that Show disables the button at once.
        m_Status->checkInvite->is_code_regist = true;
        Show();
        if (answer->incentive) {
            // The gift is counted in the mailbox by hand, as no fresh count is fetched here.
            CurrentPlayer().m_MailBoxData.AddDistributeCount(1);
            const Rewards rewards{{RewardOf(*answer->incentive)}, answer->incentive->title, true};
            co_await Open<RewardWindow>(rewards);
        } else {
            co_await Tell(answer->message);
        }
        break;
    }
}
// An empty code is turned away here and doesn't reach the server.
void InviteCodeWindow::OnClickSend() {
    if (Input_Code->value.empty()) return void(Tell("招待コードを入力してください"));
    Answer(Input_Code->value);
}

// ---- The lottery ----------------------------------------------------------------------------------------------------

Routine InviteWindow::OnClickLottery() {
    JsonReqChunkCheckInvite& status = *m_Status->checkInvite;
    // Who has entered may change the address after a confirmation, and isn't tested for the number
    // of invited people again.
    if (status.is_lottery_regist) {
        const std::string told = fmt::format("応募済みです\n{}", status.regist_mail_address);
        if (!co_await Confirm("抽選応募", told, "変更する", "閉じる")) co_return;
    } else if (status.lottery_entitled < 1) {
        co_return (void) Tell(fmt::format("招待成功人数が\n{}人以上になると\n抽選に応募できるようになります",
                                          status.lottery_entitled_first_num));
    }
    const auto window = Open<LotteryWindow>();
    // The same loop as for the code: the window stays until an entry is accepted or the player
    // leaves it.
    while (const std::optional<std::string> address = co_await window) {
        const JsonReqInviteLotteryFin entry(*address);
        const auto answer = co_await Hear(*this, entry, &JsonResInviteLotteryFin::inviteLotteryFin);
        if (!answer) continue;  // what was typed stays there
        // The message is told for a refusal as well as for a success, so it comes before the test
        // of the status.
        co_await Tell(answer->message);
        if (answer->status != 1) continue;
        // std::exchange gives back the old flag, so the mailbox count rises with the first entry
        // and not when the address is merely changed.
        if (!std::exchange(status.is_lottery_regist, true)) CurrentPlayer().m_MailBoxData.AddDistributeCount(1);
        // Kept for the confirmation that the next click on the lottery shows.
        status.regist_mail_address = *address;
        Show();
        break;
    }
}
// The address leaves this window only when both fields are filled and equal, so a slip in one of
// them is noticed before it is sent.
void LotteryWindow::OnClickSend() {
    if (Input_Address->value.empty() || Input_Again->value.empty())
        return void(Tell("メールアドレスを入力してください"));
    if (Input_Address->value != Input_Again->value) return void(Tell("メールアドレスが一致していません"));
    Answer(Input_Address->value);
}

}  // namespace zel
