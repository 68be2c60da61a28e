#include "screens/quest/adventures.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/connection/sys_net.h"
#include "net/records/events.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(AdventuresWindow, List_Adventures, OnClickAdventure)
PREVIEW(AdventuresWindow, 0)

static constexpr int kFirstEvent = 3000;  // and the agent's number
static AGENT_ID AgentOf(int event_id) { return AGENT_ID{event_id - kFirstEvent}; }

void AdventuresWindow::OnOpen(int event_id) {
    const UserGameData& player = CurrentPlayer();
    for (const Ptr<EntityEventQuest>& event : QuestDef::GetEventQuestAll(EX_TOWER_KIND::BOND)) {
        const int agent = event->event_id - kFirstEvent;
        if (agent < 1 || agent > NimbrelDef::MAX_AVAILABLE_AGENT_NUM ||
            player.m_AgentUnlockData.GetParam(AGENT_ID{agent})->IsLock())
            continue;
        m_Adventures.push_back({event, QuestDef::GetExTowerDataList(event->event_id).Count(),
                                player.m_QuestUnlockData.GetCleardAreaCount(QUEST_KIND::EX_TOWER, event->event_id)});
    }
    std::ranges::stable_sort(m_Adventures, {},
                             [](const Adventure& each) { return std::pair(each.IsCleared(), each.event->sort); });
    const auto fill = [this](SceneObject& row, int i) {
        const Adventure& each = m_Adventures[static_cast<std::size_t>(i)];
        const EntityEventQuest& event = *each.event;
        const bool cleared = each.IsCleared();
        const Ptr<QuestAreaData> area = QuestDef::GetExTowerAreaData(event.event_id, each.done + 1);
        const int stage =
            area ? CurrentPlayer().m_QuestUnlockData.GetUnlockParam(area->m_AreaId)._stage_progress + 1 : 1;
        const bool begun = !cleared && (each.done > 0 || stage > 1);
        const Ref<Sprite> face = row.FindBelow("Face")->Get<Sprite>();
        face->Set(Atlas::Find("Faces"), FaceSprite(AgentOf(event.event_id)));
        row.FindBelow("Title")->Get<Label>()->text = event.title;
        row.FindBelow("Progress")->Get<Label>()->text =
            begun ? fmt::format("進行状況  {}階-{}", each.done + 1, stage) : "";
        row.FindBelow("Clear")->SetActive(cleared);
        const float light = cleared ? 0.5f : 1;
        const Ref<Picture> banner = row.FindBelow("Banner")->Get<Picture>();
        banner->color = face->color = {light, light, light, 1};
        banner->texture = nullptr;
        if (Sys::Net() && !event.banner_file.empty())
            Sys::Net()->GetTexture(banner, EventPath(event.event_id, event.banner_file));
    };
    const int count = static_cast<int>(m_Adventures.size());
    List_Adventures->Show(count, Bound(this, fill));
    for (int i = 0; i < count; ++i)
        if (m_Adventures[static_cast<std::size_t>(i)].event->event_id == event_id) List_Adventures->ScrollTo(i);
}

void AdventuresWindow::OnClickAdventure(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Answer(m_Adventures[static_cast<std::size_t>(row)].event->event_id);
}

}  // namespace zel
