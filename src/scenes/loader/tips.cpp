/*
 * Builds an introduction for each agent of a list and shows them one after another in a fading
 * widget. Loading fills in names and texts first, then fetches the pictures one by one within a
 * shared time limit. Opening starts an endless round of stepping, fading in, waiting and fading
 * out. The list must be set and loading begun before opening, because a step reads the tips by the
 * agent's place in that list. Clicks merely raise flags, which the round reads when it waits or
 * steps.
 */
#include "scenes/loader/tips.h"

#include "app/frame/timer.h"
#include "data/defs/tables/agents.h"
#include "data/player/data_store.h"
#include "engine/record/fields.h"
#include "engine/record/table.h"
#include "net/connection/sys_net.h"

namespace zel {

FIELDS(LoaderUITips, _Root_Tips, m_Widget, m_Anim_Show_Widget, m_Anim_Hide_Widget, m_Agent_Pic, m_Agent_Name,
       m_Agent_Desc, m_Show_Wait, m_Next_Wait, OnClickNext, OnClickPrev)

static constexpr float kPreloadLimit = 10;

void LoaderUITips::Close() {
    StopRoutines();
    m_CurrentIdx = 0;
    m_Widget->SetAlpha(0);
    _Root_Tips->SetActive(false);
}

void LoaderUITips::Preload() { load(); }
Routine LoaderUITips::load() {
    m_IsLoaded = false;
    m_Tips.assign(m_AgentList.size(), {});
    const Ptr<const agent_comment_tbl> comments = LoadTable<agent_comment_tbl>("Data/Agent/agent_comment_tbl");
    for (std::size_t i = 0; i < m_AgentList.size(); ++i) {
        const int id = static_cast<int>(m_AgentList[i]);
        if (const auto* agent = Sys::DataStore()->m_AgentMaster.Find(id)) m_Tips[i].name = agent->_name;
        if (comments)
            for (const agent_comment_tblRow& row : comments->param)
                if (row._id == id) m_Tips[i].text = row._desc;
    }
    // One budget for all pictures: if the first takes 7 seconds, 3 are left for the rest. Tips not
    // reached in time keep their text and a null picture.
    float time = kPreloadLimit;
    for (std::size_t i = 0; i < m_AgentList.size() && time > 0; ++i) {
        const int id = static_cast<int>(m_AgentList[i]);
        // Shared with the callback, so an answer that comes after the time has run out still has a
        // valid flag to set.
        const auto loaded = std::make_shared<bool>(false);
        Sys::Net()->GetAssetBundleTexture_Agent(id, Bound(this, [this, i, loaded](Ptr<Texture> picture) {
                                                    *loaded = true;
                                                    m_Tips.at(i).picture = std::move(picture);
                                                }));
        co_await Until([&] { return *loaded || UniUtil::CheckSubTime(time); });
    }
    m_IsLoaded = true;
}

void LoaderUITips::Open() {
    if (m_AgentList.empty()) return;
    _Root_Tips->SetActive(true);
    m_CurrentIdx = 0;
    show();
}
Routine LoaderUITips::show() {
    for (;;) {
        step(m_IsClickPrev ? -1 : 1);
        // Cleared after the step, which needs the back flag for its direction.
        m_IsClickNext = m_IsClickPrev = false;
        m_Anim_Show_Widget->StartAnim();
        co_await Until([this] { return m_Anim_Show_Widget->IsAnimEnd; });
        float wait = m_Show_Wait;
        co_await Until([&] { return m_IsClickNext || m_IsClickPrev || UniUtil::CheckSubTime(wait); });
        m_Anim_Hide_Widget->StartAnim();
        co_await Until([this] { return m_Anim_Hide_Widget->IsAnimEnd; });
        co_await Seconds(m_Next_Wait);
    }
}
void LoaderUITips::step(int direction) {
    const int count = static_cast<int>(m_AgentList.size());
    // Adding the count keeps the remainder from going negative: with 5 agents, back from 0 gives
    // (0 - 1 + 5) % 5 = 4. Open turns an empty list away, so the count isn't zero here.
    m_CurrentIdx = (m_CurrentIdx + direction + count) % count;
    const Tip& tip = m_Tips.at(static_cast<std::size_t>(m_CurrentIdx));
    m_Agent_Pic->texture = tip.picture;
    m_Agent_Name->text = tip.name;
    m_Agent_Desc->text = tip.text;
}

}  // namespace zel
