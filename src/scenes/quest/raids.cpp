#include "app/frame/app.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/quest.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "net/messages/big_boss.h"
#include "scenes/quest/quest.h"
#include "screens/quest/raid.h"
#include "ui/common/ask.h"
#include "ui/common/deal.h"
#include "ui/common/tell.h"

namespace zel {

namespace {

enum Status { FIGHTING, BEATEN, OVER };
constexpr double kCallValid = 600;  // seconds

JsonReqSetBigBossMyEntry Found(const QuestStageData& stage) {
    const ENEMY_ID boss = QuestDef::GetBigBossId(stage, false);
    const std::string key = QuestDef::GetBigBossStatusKey(stage, false);
    const int lv = stage.QuestDiff().Main_Boss_Lv;
    const auto status = EnemyDef::GetBigBossEnemyStatus(boss, lv, key, false);
    return {0,   stage.m_StageId, false, false, boss, lv, status ? status->_hp : 1, status ? status->_skill_turn : 1,
            key, false,           false};
}

}  // namespace

// Where the player already fights, or else where somebody has called for help; otherwise it is the player who has found
// it, and calls the others.
Reply<Ptr<EntityBigBossData>> SceneQuest::joinRaid(int stage_id) {
    const auto list = co_await Hear<JsonResGetBigBossRescueList>(*this, JsonReqGetBigBossRescueList());
    if (!list) co_return nullptr;
    Ptr<EntityBigBossData> battle;
    if (list->getRescueList) battle = RaidToJoin(list->getRescueList->battle_list, stage_id);
    if (battle) {
        const JsonReqSetBigBossRescueEntry enter(battle->battle_id);
        const auto entry = co_await Hear<JsonResSetBigBossRescueEntry>(*this, enter);
        battle = entry ? entry->entryRescueBattle : nullptr;
    } else {
        const auto entry = co_await Hear<JsonResSetBigBossMyEntry>(*this, Found(*QuestDef::GetStageData(stage_id)));
        battle = entry ? entry->entryMyBattle : nullptr;
    }
    if (battle && battle->is_owner && !battle->is_rescue) {
        const JsonReqRequestBigBossRescue call(battle->battle_id, true, true, true);
        const auto called = co_await Hear<JsonResRequestBigBossRescue>(*this, call);
        battle->is_rescue = called && called->requestBigBossRescue == "OK";
        battle->valid_rescue_time = Sys::App()->GetExternalDateTime().AddSeconds(kCallValid);
    }
    co_return battle;
}

Reply<Ptr<EntityBigBossData>> SceneQuest::raid(std::string id) {
    const JsonReqGetBigBossBattleFromId question(id, 0, true);
    const auto answer = co_await Hear<JsonResGetBigBossBattleFromId>(*this, question);
    const Ptr<EntityBigBossData> battle =
        answer && answer->getBigBossBattle ? answer->getBigBossBattle->battle_data : nullptr;
    if (battle && battle->status == FIGHTING) co_return battle;
    if (answer) co_await Tell("この討伐は、もう終わっています");
    co_return nullptr;
}

Routine SceneQuest::tellRaid(std::string id) {
    const bool is_settled = co_await SettleDeals(*this);  // of what was taken before the server hears first
    if (!is_settled) co_return;
    const auto answer = co_await Hear<JsonResGetBigBossResult>(*this, JsonReqGetBigBossResult(id));
    const auto members = co_await Hear<JsonResGetBigBossBattleMember>(*this, JsonReqGetBigBossBattleMember(id, false));
    if (!answer || !answer->getResult || !members || !members->getBattleMember) co_return;
    const EntityBigBossResult& result = *answer->getResult;
    if (!result.is_viewed && result.battle_data->status != FIGHTING) {
        UserGameData& user = *Sys::DataStore()->m_UserGameData;
        for (const Ptr<EntityBigBossGetIncentive>& each : result.get_incentive) {
            const QuestIncentiveData reward{INCENTIVE_KIND{each->kind}, each->data, each->count, "討伐報酬", 0, 0};
            user.GiveIncentive(reward, "討伐");
        }
        Owe(JsonReqBigBossResultComplete(id));
        SaveCurrentPlayer();
        co_await SettleDeals(*this);
        showHeader(true);
    }
    co_await Open<RaidWindow>(result, members->getBattleMember->member_list);
}

Routine SceneQuest::tellRaids() {
    if (!Sys::DataStore()->m_IsOnline) co_return;
    const auto answer = co_await Hear<JsonResGetBigBossResultList>(*this, JsonReqGetBigBossResultList());
    if (!answer) co_return;
    for (const Ptr<EntityBigBossData>& battle : answer->getResultList) co_await tellRaid(battle->battle_id);
}

}  // namespace zel
