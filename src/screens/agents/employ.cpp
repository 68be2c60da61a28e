/*
 * Lists the agents who can still be won and offers the ways to get the chosen one. Refill rebuilds
 * the list from EmployAgent::Choices, while Show draws only the chosen agent, m_Agent, with
 * prices, buttons and a text on how they come. Employ carries out a purchase with gold or gems;
 * after it, as after a visit to the gacha, both run again, since the list and the chosen agent's
 * state may have changed.
 */
#include "screens/agents/employ.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/employ.h"
#include "data/defs/enums/agent.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/player/agent_info.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "screens/agents/detail.h"
#include "screens/arms/tile.h"
#include "ui/common/arrival.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(EmployWindow, List_Agents, Figure, Sprite_Kind, Label_Name, Label_Camp, Label_Way, Price_Gold, Price_Gems,
       Button_Gold, Button_Gems, Button_Gacha, Mark_Here, OnClickAgent, OnClickGold, OnClickGems, OnClickGacha,
       OnClickDetail)
PREVIEW(EmployWindow)

namespace {

bool IsHere(AGENT_ID id) { return !CurrentPlayer().m_AgentUnlockData.GetParam(id)->IsLock(); }
bool ComesWithGacha(AGENT_ID id) {
    return AgentDef::GetUnlockCondition(id)._terms_ptn == AGENT_UNLOCK_TERMS_PTN::GACHA;
}

}  // namespace

void EmployWindow::OnOpen() {
    Refill();
    // With no choices left agent 1 stands in, as Show needs an agent to ask about.
    m_Agent = m_Agents.empty() ? AGENT_ID{1} : m_Agents[0];
    Show();
}

void EmployWindow::Refill() {
    m_Agents = EmployAgent::Choices(CurrentPlayer());
    // Those who can be had for wages come first: they are a choice, the others are hope.
    std::ranges::stable_partition(m_Agents, [](AGENT_ID id) { return !IsHere(id) && !AgentDef::IsEmployFree(id); });
    // Rows look up m_Agents by index, and so does OnClickAgent, so the list must be shown again
    // whenever m_Agents changes. The wages mark follows the same test as the sorting above.
    List_Agents->Show(m_Agents.Count(), Bound(this, [this](SceneObject& row, int i) {
                          const AGENT_ID id = m_Agents[i];
                          const bool here = IsHere(id);
                          row.FindBelow("Face")->Get<Sprite>()->Set(fmt::format("agent_{}", static_cast<int>(id)));
                          row.FindBelow("Face")->Get<Sprite>()->color = Color::Hex(here ? 0x606878 : 0xffffff);
                          row.FindBelow("Kind")->Get<Sprite>()->Set(TypeSprite(AgentDef::GetType(id)));
                          row.FindBelow("Name")->Get<Label>()->text = AgentDef::GetName(id);
                          row.FindBelow("Wages")->SetActive(!here && !AgentDef::IsEmployFree(id));
                          row.FindBelow("Chosen")->SetActive(id == m_Agent);
                      }));
}

void EmployWindow::Show() {
    const UserGameData& player = CurrentPlayer();
    const EmployAgent gold{m_Agent, false}, gems{m_Agent, true};
    const bool here = IsHere(m_Agent), open = AgentDef::CheckEmpPremise(m_Agent, player.m_AgentUnlockData);
    Figure->Show(m_Agent);
    Sprite_Kind->Set(TypeSprite(AgentDef::GetType(m_Agent)));
    Label_Name->text = AgentDef::GetName(m_Agent);
    const std::string camps = AgentDef::GetCampName(AgentDef::GetCamp(m_Agent));
    Label_Camp->text = camps.empty() ? "陣営なし" : camps;

    // A price of 0 or less means that this way isn't offered at all. The last argument to the tag
    // is false in one case only: Ready has no objection but Check has, which Employ takes as a
    // lack of gold or gems.
    const auto offer = [&](const EmployAgent& way, const Ref<UICommonButton>& button, const Ref<PriceTag>& tag) {
        const int price = way.Price(player);
        button->Host().SetActive(!here && open && price > 0);
        tag->Host().SetActive(!here && open && price > 0);
        if (price > 0) tag->Show(price, way.with_gems ? "gem" : "gold", !way.Check(player) || way.Ready(player));
        // Only Ready disables the button. Someone who merely can't pay may still press it, and
        // Employ then offers the way to the shop.
        button->SetDisable(static_cast<bool>(way.Ready(player)));
    };
    offer(gold, Button_Gold, Price_Gold);
    offer(gems, Button_Gems, Price_Gems);
    const bool with_gacha = !here && ComesWithGacha(m_Agent);
    // The page must exist for the button to show, because OnClickGacha calls what FindPage returns
    // without asking again.
    Button_Gacha->SetActive(with_gacha && AgentDef::IsEmployFree(m_Agent) && FindPage(MAIN_MENU_KIND::SHOP));
    Mark_Here->SetActive(here);

    // The first case that fits wins, so the order matters: agents already here need no text, and
    // an unmet premise hides how they would come. Of those who come with a gacha, only the ones
    // without wages are told to draw for them; the others can be paid at once.
    std::string way;
    if (here)
        way = "";
    else if (!open)
        way = gold.Ready(player).Why();
    else if (!with_gacha)
        way = fmt::format("エージェント雇用条件\n【{}】\n{}", EmployAgent::Condition(m_Agent),
                          EmployAgent::Progress(player, m_Agent));
    else if (AgentDef::IsEmployFree(m_Agent))
        way = "相性武具をガチャで引くと、\n仲間になります";
    else
        way = "お給金しだいで、すぐに来てくれます";
    Label_Way->text = way;
}

void EmployWindow::OnClickAgent(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Agent = m_Agents[row];
    List_Agents->Refresh();
    Show();
}

// Goes from the hardest obstacle to the mildest: Ready ends it with a message, Check leads to the
// shop, and only then comes the question. Perform may still refuse, so its result is looked at
// before anything is celebrated.
Routine EmployWindow::Employ(bool with_gems) {
    const EmployAgent employ{m_Agent, with_gems};
    if (const Refusal why = employ.Ready(CurrentPlayer())) co_return (void) co_await Tell(why.Why());
    if (const Refusal poor = employ.Check(CurrentPlayer())) {
        const bool shops = co_await Confirm("雇用の確認", poor.Why(), "ショップへ", "やめる");
        // A visit to the shop doesn't go on to employ: the window shows the new state and the
        // player has to press again.
        if (shops) co_await ShowGoods(*this, with_gems ? "gem" : "gold");
        co_return Show();
    }
    const int price = employ.Price(CurrentPlayer());
    const std::string question = fmt::format("{}を雇いますか？\n{}を{}使います", AgentDef::GetName(m_Agent),
                                             with_gems ? "ジェム" : "ゴールド", UniUtil::Get3ketaFormatStr(price));
    if (!co_await Confirm("雇用の確認", question, "雇う", "やめる").Sounding(SE_NAME::LAB_003_SELECT_MAIN)) co_return;
    const auto employed = Perform(employ);
    if (!employed) co_return (void) co_await Tell(employed.refused.Why());
    Sys::Sound()->PlaySE(SE_NAME::LAB_007_EQUIP_HIRE);
    ShowPurse();
    const List<AGENT_ID> comes{m_Agent};
    co_await ShowArrivals(*this, comes);
    // The chosen agent stays the same even if the new choices no longer hold them; Show then marks
    // them as here and hides the offers.
    Refill();
    Show();
}

Routine EmployWindow::OnClickGacha() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await FindPage(MAIN_MENU_KIND::SHOP)(*this, "gacha");
    Refill();
    Show();
}
Routine EmployWindow::OnClickDetail() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<AgentDetail>(m_Agent);
}

}  // namespace zel
