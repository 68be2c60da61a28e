/*
 * Runs the page of a popularity vote, which is an exchange underneath: the candidates are goods,
 * tickets are the currency, and voting goes through ExchangeGoods. OnOpen fills the first page
 * from the campaign alone and starts Begin, which asks for the candidates only while the vote is
 * on. Show keeps the answer and builds m_People, into which row numbers point. Turn switches
 * between the first page and the candidates, two roots of the same window. m_IsBusy keeps a second
 * vote from starting before the first is settled.
 */
#include "screens/exchange/vote.h"

#include "app/outside/pages.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/action.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/net/preferences.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "screens/agents/detail.h"
#include "screens/arms/tile.h"
#include "ui/common/pictures.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(VotePage, Picture_Back, Picture_About, List_People, Label_Title, Label_Tickets, Label_TicketsToo, Label_Stones,
       Label_TicketsEnd, Label_End, Root_Top, Root_List, Cover, Button_About, Button_Vote, Button_Results, Button_Posts,
       Over, OnClickPerson, OnClickFace, OnClickAbout, OnClickResults, OnClickPosts, OnClickVote, OnClickBack)

static std::string EndOf(const EntityCampaign& campaign) {
    // One second is added so that an end at 23:59:59 reads as the full hour: 4/30 23:59:59 becomes
    // "〜5/1 00:00".
    return "〜" + campaign.end_date.AddSeconds(1).Text("M/d HH:mm");
}

void VotePage::OnOpen(const Ptr<EntityCampaign>& campaign) {
    m_Stand.campaign = campaign;
    Label_Title->text = campaign->title;
    ShowHeld();
    // Shows the first page without a sound, as Turn plays one only on the way to the candidates.
    Turn(false);
    const Ptr<EntityCampaign> tickets = Sys::DataStore()->m_Campaign.Get("pop_vote_ticket");
    // Tickets have a campaign of their own that may end before the vote does. If there is none,
    // neither the cover nor an end date is shown.
    Cover->SetActive(tickets && !tickets->IsValidDate());  // it says that it's over
    Label_TicketsEnd->text = tickets && !Cover->ActiveSelf() ? EndOf(*tickets) : "";
    Label_End->text = EndOf(*campaign);
    const auto show = [&](const Ref<Picture>& picture, const std::string& file) {
        Sys::Net()->GetTexture(picture, PicturePaths(*campaign, {file})[0]);
    };
    show(Picture_Back, "votepage_bg.png");
    show(Picture_About, "votepage_desc.png");
    // Exactly one of Button_Vote, Button_Results and Over is shown: voting while the vote is on,
    // afterwards the results, or Over as long as there are no pictures of them.
    const bool is_on = campaign->IsValidDate(),
               has_results = !PicturePaths(*campaign, campaign->desc2_image_list).empty();
    Button_About->SetActive(!PicturePaths(*campaign, campaign->desc_image_list).empty());
    Button_Vote->SetActive(is_on);
    Button_Results->SetActive(!is_on && has_results);
    Over->SetActive(!is_on && !has_results);
    const Ptr<EntityCampaign> posts = Sys::DataStore()->m_Campaign.Get("pop_vote_twitter");
    Button_Posts->SetActive(posts && posts->IsValidDate());
    Begin();
}

// Once the vote is over the server isn't asked and the list stays empty; only the pictures of the
// results come up. While it is on, the candidates are put in place first, so they are ready when
// the pictures are closed.
Routine VotePage::Begin() {
    m_IsBusy = true;
    const EntityCampaign& campaign = *m_Stand.campaign;
    // Code and number together, so that each vote remembers on its own what was seen: number 3 of
    // "pop_vote" gives "view1_pop_vote3".
    const std::string number = fmt::format("{}{}", campaign.code, campaign.num);
    if (!campaign.IsValidDate()) {
        co_await ShowOnce("view2_" + number, campaign.desc2_image_list);
        m_IsBusy = false;
        co_return;
    }
    const std::optional<ExchangeStand> stand = co_await AskStand(*this, m_Stand.campaign, false);
    if (!stand) co_return Back();
    Show(*stand);
    co_await ShowOnce("view1_" + number, m_Stand.campaign->desc_image_list);
    m_IsBusy = false;
}
// Remembers the file names on the device, joined as "a.png,b.png", and opens the pictures only
// when that text differs from the stored one. A new or renamed file thus brings them up again.
// With no pictures nothing is stored. Key and files are taken by value because the coroutine may
// outlive the caller's own.
Routine VotePage::ShowOnce(std::string key, List<std::string> files) {
    std::string names;
    for (const std::string& file : files) names += (names.empty() ? "" : ",") + file;
    const List<std::string> paths = PicturePaths(*m_Stand.campaign, files);
    if (paths.empty() || DevicePreferences().GetText(key) == names) co_return;
    // Written before the window opens, so the pictures count as seen even if the player leaves
    // while looking at them.
    DevicePreferences().SetText(key, names);
    DevicePreferences().Flush();
    co_await Open<PicturesWindow>(paths);
}

// Called from OnOpen before the server has answered, and again from Show after each answer, so the
// count of tickets follows a vote.
void VotePage::ShowHeld() {
    constexpr int kRareStone = 7400;
    const int tickets = m_Stand.Held(CurrentPlayer(), m_Stand.Currencies()[0]);
    Label_Tickets->text = Label_TicketsToo->text = fmt::format("{}枚", tickets);
    Label_Stones->text = std::to_string(CurrentPlayer().m_Inventory._material->GetAmount(kRareStone));
}
void VotePage::Show(const ExchangeStand& stand) {
    m_Stand = stand;
    ShowHeld();
    m_People = m_Stand.goods;
    // For a vote goods_id is an agent's number. Candidates this client doesn't know are dropped,
    // as they would have neither face nor name. Row numbers therefore fit m_People and not
    // m_Stand.goods.
    std::erase_if(m_People, [](const auto& each) { return !AgentDef::FindAgent(AGENT_ID{each->goods_id}); });
    // Lowest sort first; equal ones keep the server's order.
    std::ranges::stable_sort(m_People, {}, [](const auto& each) { return each->sort; });
    const auto fill = [this](SceneObject& row, int i) {
        const EntityExchangeGoods& person = *m_People[i];
        row.FindBelow("Face")->Get<Sprite>()->Set(FaceSprite(AGENT_ID{person.goods_id}));
        row.FindBelow("Votes")->SetActive(person.exchanged > 0);
        row.FindBelow("Number")->Get<Label>()->text = std::to_string(person.exchanged);
        // A title from the server goes before the agent's own name.
        const std::string name = person.title.empty() ? AgentDef::GetName(AGENT_ID{person.goods_id}) : person.title;
        const Ref<UICommonButton> button = row.GetBelow<UICommonButton>(true);
        button->Host().GetBelow<Label>()->text = name + "\nに投票";
        button->SetDisable(m_Stand.StateOf(CurrentPlayer(), person) != ExchangeStand::State::Open);
    };
    if (List_People->Count() > 0)
        List_People->Refresh(m_People.Count());
    else
        List_People->Show(m_People.Count(), Bound(this, fill));
}

Routine VotePage::OnClickPerson(int row) {
    const Ptr<EntityExchangeGoods> person = m_People[row];
    if (m_IsBusy || m_Stand.StateOf(CurrentPlayer(), *person) != ExchangeStand::State::Open) co_return;
    m_IsBusy = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const bool is_changed = co_await ExchangeGoods(*this, m_Stand, person);
    // After a vote the stand is asked for again, and m_IsBusy holds until the new numbers are
    // shown. Without an answer the page closes and m_IsBusy stays set.
    if (is_changed) {
        const std::optional<ExchangeStand> stand = co_await AskStand(*this, m_Stand.campaign, false);
        if (!stand) co_return Back();
        Show(*stand);
    }
    m_IsBusy = false;
}
Routine VotePage::OnClickFace(int row) { co_await Open<AgentDetail>(AGENT_ID{m_People[row]->goods_id}); }

Routine VotePage::OnClickAbout() {
    const List<std::string> paths = PicturePaths(*m_Stand.campaign, m_Stand.campaign->desc_image_list);
    co_await Open<PicturesWindow>(paths);
}
Routine VotePage::OnClickResults() {
    const List<std::string> paths = PicturePaths(*m_Stand.campaign, m_Stand.campaign->desc2_image_list);
    co_await Open<PicturesWindow>(paths);
}

void VotePage::OnClickPosts() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    NimbrelDef::OpenTwitterCampaignPage();
}

void VotePage::Turn(bool to_list) {
    Root_Top->SetActive(!to_list);
    Root_List->SetActive(to_list);
    if (to_list) Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
}
// On the first page this closes the window; on the candidates it only turns back, with the sound
// played here because Turn is silent in that direction.
void VotePage::OnClickBack() {
    if (!Root_List->ActiveSelf()) return OnClickClose();
    Sys::Sound()->PlaySE(SE_NAME::LAB_006_RETURN);
    Turn(false);
}

}  // namespace zel
