#include "screens/quest/shadows.h"

#include "data/defs/big_boss_look.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(ShadowsWindow, List_Shadows, OnClickShadow)

PREVIEW(ShadowsWindow)

void ShadowsWindow::OnOpen() {
    // Those that everybody fights first, as others may wait there; then who is here today only.
    constexpr int kAtHome = 30201, kFirstVisit = 30211;
    List<int> areas{kTogetherArea};
    for (int area = kFirstVisit; QuestDef::GetAreaData(area); ++area) areas.push_back(area);
    areas.push_back(kAtHome);
    for (const int area : areas)
        for (const int id : QuestDef::GetAreaData(area)->GetStageIds())
            if (QuestDef::ValidStage(id, false, false, false)) m_Stages.push_back(id);
    const auto is_won = [](int id) { return CurrentPlayer().m_QuestUnlockData.IsStageClear(id, false); };
    std::ranges::stable_partition(m_Stages, [=](int id) {  // nobody looks for new ones behind the beaten
        return !is_won(id) || QuestDef::GetStageAreaId(id) == kTogetherArea;
    });
    List_Shadows->Show(m_Stages.Count(), Bound(this, [this, is_won](SceneObject& row, int i) {
                           const Ptr<QuestStageData> stage =
                               QuestDef::GetStageData(m_Stages[static_cast<std::size_t>(i)]);
                           const QuestDifficultySet diff = stage->QuestDiff();
                           const ENEMY_ID boss = diff.KeySpEmSetList.empty() ? ENEMY_ID{} : diff.KeySpEmSetList[0];
                           row.FindBelow("Face")->Get<Sprite>()->Set(
                               Atlas::Find("Bosses"), EnemyDef::GetBigBossPicture(boss, diff.Main_Boss_Lv));
                           row.FindBelow("Name")->Get<Label>()->text = stage->m_StageName;
                           row.FindBelow("Words")->Get<Label>()->text = stage->m_Desc;
                           row.FindBelow("Level")->Get<Label>()->text = fmt::format("Lv{}", diff.Main_Boss_Lv);
                           row.FindBelow("Together")->SetActive(stage->m_AreaId == kTogetherArea);
                           row.FindBelow("Visit")->SetActive(stage->m_AreaId >= kFirstVisit);
                           row.FindBelow("Won")->SetActive(is_won(stage->m_StageId));
                       }));
}

}  // namespace zel
