/*
 * Leads the player through founding a team: a form, a question about the price, then two requests.
 * FoundTeam loops over the windows and keeps what was typed, so that turning back or failing
 * returns to a filled form. Pay first has the server create the team and then enters it through
 * Deal, whose terms in TeamEntered take the gems and set m_MyTeam. The form also serves for
 * settings, where the name is fixed.
 */
#include "screens/team/found.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "app/util/words.h"
#include "data/actions/action.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/draw/marks.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/messages/teams.h"
#include "net/records/people.h"
#include "screens/team/ask.h"
#include "ui/common/deal.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"

namespace zel {

FIELDS(TeamFormWindow, Label_Title, Label_Name, Label_Go, Input_Name, Input_Message, Tab_Recruit, Tab_Policy,
       Tab_Approval, OnClickGo)
FIELDS(TeamPriceWindow, Label_Price, Label_Held, Label_Words, Button_Pay, Button_Shop, OnClickPay, OnClickShop)
PREVIEW(TeamFormWindow, TeamPlan{}, true)
PREVIEW(TeamPriceWindow, 1000, 1200)

static constexpr int kPrice = 1000;  // gems

// ---- The windows ----------------------------------------------------------------------------------------------------

void TeamFormWindow::OnOpen(const TeamPlan& plan, bool is_new) {
    Label_Title->text = is_new ? "大部隊を結成" : "大部隊設定";
    Label_Go->text = is_new ? "結成する" : "決定";
    Label_Name->text = plan.name;
    Label_Name->Host().SetActive(!is_new);
    Input_Name->Host().SetActive(is_new);
    // Filled even while it is hidden, because OnClickGo answers with this value: in the settings
    // the old name goes back unchanged.
    Input_Name->SetValue(plan.name);
    Input_Message->SetValue(plan.message);
    Tab_Recruit->SetSelect(plan.recruit);
    Tab_Policy->SetSelect(plan.policy);
    Tab_Approval->SetSelect(plan.approval);
}
void TeamFormWindow::OnClickGo() {
    if (Input_Name->Host().ActiveSelf() && ShowsNothing(Input_Name->value))
        return void(Tell("大部隊名が入力されていません"));
    // The order is that of TeamPlan's members; the three tabs are all int, so a swap would compile
    // unnoticed.
    Answer({Input_Name->value, Input_Message->value, Tab_Recruit->SelectedIdx, Tab_Policy->SelectedIdx,
            Tab_Approval->SelectedIdx});
}

void TeamPriceWindow::OnOpen(int price, int held) {
    // Just enough is enough: with a price of 1000, holding 1000 shows the button to pay and 999
    // the one to the shop.
    const bool is_short = held < price;
    Label_Price->text = UniUtil::Get3ketaFormatStr(price);
    Label_Held->text = UniUtil::Get3ketaFormatStr(held);
    Label_Held->color = is_short ? Color::Hex(0xFF5040) : Color();
    Label_Words->text = is_short ? "ジェムが足りません\nショップで手に入れましょう" : "大部隊を結成しますか？";
    Button_Pay->SetActive(!is_short);
    Button_Shop->SetActive(is_short);
}

// ---- Founding -------------------------------------------------------------------------------------------------------

// The server keeps a team open for its founder, who pays on coming in. Whoever is cut off then does so with the next
// start; a team that nobody came into gives way to the founder's next one.
struct TeamEntered {
    RECORD(TeamEntered)
    using Answer = JsonResEntryOwnerTeam;
    int price = 0;
    bool Accepts(const Answer& answer) const { return answer.entryOwnerTeam != nullptr; }
    bool HasPrice() const { return true; }
    // Uses nothing but the price and the answer, since it may run after a restart, when no window
    // or plan is there.
    bool Take(UserGameData& player, const Answer& answer) const {
        player.SubGem(price, false);
        Sys::DataStore()->m_MyTeam = answer.entryOwnerTeam;
        player.m_HistoryData.m_LastCheckTeamChat = Sys::App()->GetExternalDateTime();
        return true;
    }
};
FIELDS(TeamEntered, price)
DEAL(TeamEntered)

static Reply<bool> Pay(Component& owner, TeamPlan plan) {
    // Checked before the team is created, so that a short purse leaves nothing behind on the
    // server.
    if (CurrentPlayer().m_GemData.GetAmount() < kPrice) co_return false;
    const JsonReqCreateTeam message(plan.name, plan.message, plan.recruit == 1, plan.policy, plan.approval);
    const auto is_open = Has(&JsonResCreateTeam::createTeam);
    const auto made = co_await Act<JsonResCreateTeam>(owner, message, is_open);
    if (!made) co_return false;
    const TeamEntered terms{kPrice};
    const auto paid = co_await Deal(owner, JsonReqEntryOwnerTeam(), terms);
    if (!paid) co_return false;
    Sys::Sound()->PlaySE(SE_NAME::PURCHASE);
    ShowPurse();
    // The name is read from m_MyTeam, which Take has set, so this has to follow the paid deal.
    const std::string told = WithoutMarks(Sys::DataStore()->m_MyTeam->team_name) + "を結成しました！";
    co_await Tell(told);
    co_return true;
}

Reply<bool> FoundTeam(Component& owner) {
    std::optional<TeamPlan> plan = TeamPlan();
    while (true) {
        const TeamPlan before = *plan;
        plan = co_await Open<TeamFormWindow>(before, true);
        if (!plan) co_return false;
        // Three states: true pays, false visits the shop and asks again with the gems then held,
        // and an empty answer, from closing the question, leads back to the form. It starts as
        // false just to enter the loop.
        std::optional<bool> pays = false;
        while (pays && !*pays) {
            const int held = CurrentPlayer().m_GemData.GetAmount();
            pays = co_await Open<TeamPriceWindow>(kPrice, held);
            if (pays && !*pays) co_await ShowGoods(owner, "gem");  // and back to the same question
        }
        if (!pays) continue;
        const TeamPlan paid = *plan;
        // If this fails, the outer loop opens the form again with the same plan.
        const bool is_founded = co_await Pay(owner, paid);
        if (is_founded) co_return true;
    }
}

}  // namespace zel
