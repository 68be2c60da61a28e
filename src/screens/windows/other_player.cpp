#include "screens/windows/other_player.h"

#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "engine/record/fields.h"
#include "net/messages/rankings.h"
#include "net/records/people.h"
#include "screens/agents/detail.h"
#include "screens/arms/detail.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(OtherPlayerWindow, Label_Title, Label_Team, Label_Agent, Label_Level, Label_Power, Figure, Stars, List_Worn,
       OnClickThing, OnClickAgent)

static Ptr<EntityOnlineAgentStatus> Example() {
    auto status = Make<EntityOnlineAgentStatus>();
    status->nickname = "ランタン";
    status->id = AGENT_ID{3};
    status->lv = 24;
    status->grow = 2;
    status->power = 4321;
    status->gun0_id = 3101;
    status->gun0_lv = 5;
    return status;
}
PREVIEW(OtherPlayerWindow, Example())

void OtherPlayerWindow::OnOpen(const Ptr<EntityOnlineAgentStatus>& status) {
    m_Agent = Make<AgentUnlockParam>();
    m_Agent->SetOnlineAgentStatus(status);
    const int most = AgentDef::GetMaxLevel(status->grow);
    Label_Title->text = status->nickname.empty() ? "NONAME" : status->nickname;
    Label_Team->text = status->team ? status->team->team_name : "未所属";
    Label_Agent->text = AgentDef::GetName(status->id);
    Label_Level->text = status->lv == most ? "Lv.MAX" : fmt::format("Lv.{}/{}", status->lv, most);
    Label_Power->text = fmt::format("総合力 {}", status->power);
    Figure->Show(*m_Agent);
    Stars->Show(status->grow, AgentDef::GetMaxGrow(status->id));
    constexpr int kSlots = 3;
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK, ARMS_KIND::RING})
        for (int i = 0; i < kSlots; ++i) m_Worn.push_back(m_Agent->_equip.GetItem(kind, i));
    List_Worn->Show(m_Worn.Count(), [this](SceneObject& row, int i) {
        const Ptr<ArmsInventory>& item = m_Worn[static_cast<std::size_t>(i)];
        const auto icon = row.GetBelow<ItemIcon>(true);
        icon->Host().SetActive(item != nullptr);
        if (!item) return;
        ShowReward(*icon, {INCENTIVE_KIND::ITEM, item->_item_id, 1, "", 0, 0});
        icon->Number->text = item->IsMatched() ? "適合" : "";
    });
}

Routine OtherPlayerWindow::OnClickThing(int slot) {
    const Ptr<ArmsInventory> item = m_Worn[static_cast<std::size_t>(slot)];
    if (item) co_await Open<ArmsDetail>(item);
}
Routine OtherPlayerWindow::OnClickAgent() { co_await Open<AgentDetail>(m_Agent); }

Routine ShowPlayer(Component& owner, int user_id) {
    return ShowPlayer(owner, [user_id] { return Sys::Net()->CreateGameRequest(JsonReqGetOnlineAgentStatus(user_id)); });
}
Routine ShowPlayer(Component& owner, std::function<SysNet::Client()> request) {
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    co_await Ask(owner, request, asked);
    if (!asked->answered) co_return;
    const auto answer = Sys::Net()->ParseJSON<JsonResChunkOnlineAgentStatus>();
    if (!answer || !answer->getStatus || answer->getStatus->id == AGENT_ID{})
        co_return void(co_await Tell("データの取得に失敗しました"));
    co_await Open<OtherPlayerWindow>(answer->getStatus);
}

}  // namespace zel
