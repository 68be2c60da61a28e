/*
 * Leads from home into a battle: it offers to resume a saved one, lists the open stages of a story
 * area, and starts the chosen stage with a party picked for it. The list asks the player's unlock
 * data which areas and stages are open, and cost is worked out by CostOf both for the label and at
 * the start. A start takes the AP and saves before it jumps, with the order handed to the battle
 * scene.
 */
#include "scenes/labo/doors.h"

#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "battle/model/hub.h"
#include "battle/records/order.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/system.h"
#include "data/defs/params.h"
#include "data/defs/params/interface.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "engine/record/fields.h"
#include "ui/common/ask.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(DoorUIController, m_Name, m_UserId, m_AP, m_BP, m_Gold, m_Gem, OnClickTitle, OnClickQuest)
FIELDS(StageRow, m_Label_Name, m_Label_Cost)
FIELDS(StageListController, m_Label_Area, m_Rows, OnClickPrevious, OnClickNext, OnClickStart)
FIELDS(SceneLabo)

bool SceneLabo::Load() {
    if (Sys::DataStore()->IsEnableSettingBGM()) Sys::Sound()->PlayBGMFadeIn(Params::UICmn()->LaboBgm, 1, true);
    // Not awaited: the scene counts as loaded while the question is still open.
    if (Sys::Battle()->IsExistBattleSaveData()) offerSavedBattle();
    return true;
}

Routine SceneLabo::offerSavedBattle() {
    const bool agreed =
        co_await Confirm("バトル再開", "中断したバトルがあります。再開しますか？", "再開する", "あきらめる");
    // Declining deletes the saved battle for good, so it isn't offered again.
    if (!agreed) co_return Sys::Battle()->DeleteBattleSaveData();
    // The save has to be loaded before the jump, since the battle scene reads what it finds in
    // Sys::Battle().
    Sys::Battle()->LoadBattleSaveData();
    Sys::Scene()->ReqJumpAsync("SceneBattle", true);
}

void DoorUIController::OnFrame() {
    const SysDataStore& store = *Sys::DataStore();
    const UserGameData& player = *store.m_UserGameData;
    if (store.m_Customer) {
        m_Name->text = store.m_Customer->nickname;
        m_UserId->text = fmt::format("UserID:{}", store.m_Customer->user_id);
    }
    m_AP->text = fmt::format("{}/{}", player.GetAp(), player.m_Status.GetMaxAp());
    m_BP->text = fmt::format("{}/{}", player.GetBp(), player.m_Status.GetMaxBp());
    m_Gold->text = UniUtil::Get3ketaFormatStr(player.m_Status.m_Gold);
    m_Gem->text = UniUtil::Get3ketaFormatStr(player.m_Status.m_Gem);
}

void DoorUIController::OnClickTitle() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
    Sys::DataStore()->m_IsReqBackTitleFromLabo = true;
    Sys::Scene()->ReqJumpAsync("SceneTitle", true);
}

void DoorUIController::OnClickQuest() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    Sys::Scene()->ReqJumpAsync("SceneQuest", true);
}

// ---- The way to battle ----------------------------------------------------------------------------------------------

namespace {

bool IsCleared(const QuestStageData& stage) {
    return Sys::DataStore()->m_UserGameData->m_QuestUnlockData.IsStageClear(stage.m_StageId, false);
}
// The cost depends on whether the stage was cleared, so it can differ before and after the first
// win.
int CostOf(const QuestStageData& stage) { return QuestDef::GetApCost(stage, IsCleared(stage), false, false); }

// The strongest first, and rather those who hurt the stage's enemies most.
List<AGENT_ID> BestParty(const QuestStageData& stage) {
    // Starts from the enum's zero value. A type replaces it only by a strictly higher rate against
    // the stage's enemies, so among equals the earlier one stays.
    AGENT_TYPE best{};
    for (const AGENT_TYPE type : {AGENT_TYPE::ATTACK, AGENT_TYPE::DEFENSE, AGENT_TYPE::TECHNICAL, AGENT_TYPE::SPECIAL})
        if (BattleDef::GetWeakDmgRate(type, stage.QuestDiff().Em_Type) >
            BattleDef::GetWeakDmgRate(best, stage.QuestDiff().Em_Type))
            best = type;
    // Party size by mode: four for tag battles, two for BUDDY, otherwise one.
    const int size = QuestDef::IsTagBattle(stage.m_BattleMode) || stage.m_BattleMode == BATTLE_MODE::TAG_MTM ? 4
                     : stage.m_BattleMode == BATTLE_MODE::BUDDY                                              ? 2
                                                                                                             : 1;
    List<AGENT_ID> party;
    // Those already chosen are passed along, so that the next pick is another agent. When nobody
    // is left the party stays short: a player with three agents enters a tag battle with three.
    while (party.Count() < size) {
        const AGENT_ID next =
            Sys::DataStore()->m_UserGameData->m_AgentUnlockData.GetRecommendAgent(best, {}, false, party, {});
        if (next == AGENT_ID{}) break;
        party.push_back(next);
    }
    return party;
}

}  // namespace

void StageListController::OnStart() {
    // At least 1, also for a player without an open area; show() needs this, as std::clamp
    // requires its upper bound not to lie below the lower.
    m_LastArea = std::max(Sys::DataStore()->m_UserGameData->m_QuestUnlockData.GetCurrentArea(), 1);
    show(m_LastArea);
}

void StageListController::show(int area) {
    // Leafing past either end stays there: with m_LastArea 3, a step on from 3 shows 3 again.
    m_Area = std::clamp(area, 1, m_LastArea);
    const Ptr<QuestAreaData> data = QuestDef::GetAreaData(QUEST_KIND::STORY, m_Area);
    m_Label_Area->text = data ? data->m_AreaName : "";
    // Row 0 shows stage 1, and so on. Rows without an open stage are hidden, and so is every row
    // if the area has no data. Stages beyond the number of rows don't appear.
    for (std::size_t i = 0; i < m_Rows.size(); ++i) {
        StageRow& row = *m_Rows[i];
        const Ptr<QuestStageData> stage = data ? data->GetStageData(static_cast<int>(i) + 1) : nullptr;
        const bool is_open = stage && QuestDef::ValidStage(stage->m_StageId, false, false, true);
        row.Host().SetActive(is_open);
        if (!is_open) continue;
        row.m_StageId = stage->m_StageId;
        row.m_Label_Name->text = (IsCleared(*stage) ? "[ffd070]★[-] " : "") + stage->m_StageName;
        row.m_Label_Cost->text = fmt::format("AP {}", CostOf(*stage));
    }
}

// The clicked object lies within a row; the stage is read from the StageRow above it.
void StageListController::OnClickStart(Ref<SceneObject> row) {
    const int stage_id = row->GetAbove<StageRow>()->m_StageId;
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(stage_id);
    UserGameData& player = *Sys::DataStore()->m_UserGameData;
    const int cost = CostOf(*stage);
    // Exactly enough will do: a cost of 10 passes with 10 AP and is refused with 9.
    if (player.GetAp() < cost) {
        Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::OK_ONLY, true, "", "APが足りません");
        return;
    }
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    // Paid and saved before the jump, so the AP are gone even if the battle isn't finished.
    if (cost > 0) player.SubAp(cost);
    Sys::DataStore()->SaveUserGameData(false);
    Sys::Scene()->Jump("SceneBattle", BattleOrder{BestParty(*stage), stage_id});
}

}  // namespace zel
