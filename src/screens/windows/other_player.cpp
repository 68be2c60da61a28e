/*
 * Asks the server for another player's agent and shows it in a window. ShowPlayer sends the
 * request, turns away an answer without a known agent, and opens the window with the rest. OnOpen
 * makes one AgentUnlockParam out of the status, which the figure, the worn things and the agent's
 * detail then share. LevelText and ShowWorn stand apart from the window, so that the profile page
 * draws levels and worn things the same way.
 */
#include "screens/windows/other_player.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "engine/record/fields.h"
#include "net/messages/rankings.h"
#include "net/records/people.h"
#include "screens/agents/detail.h"
#include "screens/arms/detail.h"
#include "screens/arms/tile.h"
#include "ui/common/ask.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(OtherPlayerWindow, Label_Title, Label_Team, Label_Agent, Label_Level, Label_Power, Figure, Stars, List_Worn,
       Button_Team, OnClickThing, OnClickAgent, OnClickTeam)

static Ptr<EntityOnlineAgentStatus> Example() {
    auto status = Make<EntityOnlineAgentStatus>();
    status->nickname = "ランタン";
    status->id = AGENT_ID{3};
    status->lv = 24;
    status->grow = 2;
    status->power = 4321;
    status->gun0_id = 20031;  // hers
    status->gun0_lv = 5;
    status->gun0_match_rank = 2;
    status->acc0_id = 20034;  // hers, too
    status->acc0_match_rank = 1;
    return status;
}
PREVIEW(OtherPlayerWindow, Example())

std::string LevelText(int level, int grow) {
    // The cap depends on grow. With a cap of 30, level 24 reads "Lv.24/30" and level 30 "Lv.MAX".
    const int most = AgentDef::GetMaxLevel(grow);
    return level == most ? "Lv.MAX" : fmt::format("Lv.{}/{}", level, most);
}
List<Ptr<ArmsInventory>> ShowWorn(RowList& list, const AgentUnlockParam& agent) {
    constexpr int kSlots = 3;
    List<Ptr<ArmsInventory>> worn;
    // Empty slots go in as null, so the list has 12 entries and an index tells both kind and slot:
    // 4 is the second slot of ARMOR.
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK, ARMS_KIND::RING})
        for (int i = 0; i < kSlots; ++i) worn.push_back(agent._equip.GetItem(kind, i));
    // List and agent are captured by value, so the callback doesn't lean on the caller's objects.
    list.Show(worn.Count(), [worn, wearer = agent](SceneObject& row, int i) {
        const Ptr<ArmsInventory>& item = worn[i];
        const auto icon = row.GetBelow<ItemIcon>(true);
        icon->Picture->color = {};
        for (SceneObject* part : {&row, &icon->Host()}) part->Get<TouchArea>()->SetEnabled(item != nullptr);
        FrameMatch(*icon->Get<Sprite>(), item.get(), wearer);
        // Gets the kind back from the index: 7 / 3 is 2, TANK. This needs the enum to number the
        // four kinds 0 to 3 in the order of the loop above.
        if (!item) return ShowOutline(*icon, static_cast<ARMS_KIND>(i / kSlots));
        ShowReward(*icon, {INCENTIVE_KIND::ITEM, item->_item_id, 1, "", 0, 0});
    });
    return worn;
}

void OtherPlayerWindow::OnOpen(const Ptr<EntityOnlineAgentStatus>& status, bool leads_to_team) {
    m_Agent = Make<AgentUnlockParam>();
    m_Agent->SetOnlineAgentStatus(status);
    // A nickname is another player's free text: with markup off, tags in it appear as plain
    // characters.
    Label_Title->markup = false;
    Label_Title->text = status->nickname.empty() ? "NONAME" : status->nickname;
    Label_Team->text = status->team ? status->team->team_name : "未所属";
    m_Team = status->team ? status->team->team_id : "";
    Button_Team->SetActive(leads_to_team && !m_Team.empty());
    Label_Agent->text = AgentDef::GetName(status->id);
    Label_Level->text = LevelText(status->lv, status->grow);
    Label_Power->text = fmt::format("総合力 {}", status->power);
    Figure->Show(*m_Agent);
    Stars->Show(status->grow, AgentDef::GetMaxGrow(status->id));
    // Kept in the order of the rows, since OnClickThing looks up the tapped slot here.
    m_Worn = ShowWorn(*List_Worn, *m_Agent);
}

Routine OtherPlayerWindow::OnClickThing(int slot) {
    const Ptr<ArmsInventory> item = m_Worn[slot];
    if (!item) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<ArmsDetail>(item, false);
}
Routine OtherPlayerWindow::OnClickTeam() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    if (ShowTeamCard) co_await ShowTeamCard(*this, m_Team);
}
Routine OtherPlayerWindow::OnClickAgent() { co_await Open<AgentDetail>(m_Agent); }

Routine ShowPlayer(Component& owner, int user_id, bool leads_to_team) {
    // The id is captured by value because this function isn't a coroutine: it has returned by the
    // time the routine it hands back runs on.
    const auto request = [user_id] { return Sys::Net()->CreateGameRequest(JsonReqGetOnlineAgentStatus(user_id)); };
    return ShowPlayer(owner, request, leads_to_team);
}
Routine ShowPlayer(Component& owner, std::function<SysNet::Client()> request, bool leads_to_team) {
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    co_await Ask(owner, request, asked);
    if (!asked->answered) co_return;
    const auto answer = Sys::Net()->ParseJSON<JsonResChunkOnlineAgentStatus>();
    // An id that the local agent data doesn't know is refused as well, as the window takes name,
    // level cap and stars from there.
    if (!answer || !answer->getStatus || !AgentDef::FindAgent(answer->getStatus->id))
        co_return void(co_await Tell("データの取得に失敗しました"));
    co_await Open<OtherPlayerWindow>(answer->getStatus, leads_to_team);
}

}  // namespace zel
