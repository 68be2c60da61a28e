#include "battle/ui/raid_strip.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "ui/common/ask.h"
#include "ui/common/call_help.h"
#include "ui/common/raid_log.h"
#include "ui/common/raid_news.h"

namespace zel {

FIELDS(BattleUIRaidStrip, m_Label_EntryCount, m_Label_RemainTime, m_News, m_Button_Rescue, OnClickBigBossBattleLog,
       OnClickBigBossRescueRequest)

void BattleUIRaidStrip::Open() {
    const BattleSetting& battle = Sys::Battle()->Setting();
    Host().SetActive(!battle.m_BigBossBattleId.empty());
    m_Button_Rescue->SetActive(battle.m_BigBossBattleIsOwner && !battle.m_BigBossBattleRescueDisable);
    m_News->Clear();
}

void BattleUIRaidStrip::OnFrame() {
    constexpr double kWeek = 7 * 24 * 3600;
    const BattleSetting& battle = Sys::Battle()->Setting();
    const double left = std::ceil(battle.m_BigBossEndDate.SecondsSince(Sys::App()->GetExternalDateTime()));
    m_Label_EntryCount->text = fmt::format("参戦 {}人", battle.m_BigBossEntryCount);
    m_Label_RemainTime->text =
        left < kWeek ? "のこり " + NimbrelUtil::GetRemainTimeHourText(std::max(static_cast<int>(left), 0)) : "";
}

void BattleUIRaidStrip::Tell(const List<EntityBigBossBattleLog>& log) {
    for (const EntityBigBossBattleLog& entry : log) m_News->Tell(entry);
}

Routine BattleUIRaidStrip::OnClickBigBossBattleLog() {
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SELECT_2);
    const BattleSetting& battle = Sys::Battle()->Setting();
    co_await ShowRaidLog(*this, battle.m_BigBossBattleId, battle.m_BigBossLastLogId);
}

// For ten minutes those who were asked may come.
Routine BattleUIRaidStrip::OnClickBigBossRescueRequest() {
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SELECT_2);
    BattleSetting& battle = Sys::Battle()->Setting();
    const DateTime now = Sys::App()->GetExternalDateTime();
    if (battle.m_BigBossBattleIsRescueRequested && now < battle.m_BigBossBattleValidRescueTime) {
        co_await zel::Tell("救援依頼中です。\n応援を待ちましょう！");
        co_return;
    }
    const auto boss = Make<EntityBigBossData>();
    boss->battle_id = battle.m_BigBossBattleId;
    boss->enemy_id = battle.m_BigBossEnemyId;
    boss->is_sent_friend = battle.m_BigBossBattleIsRescueSentFriend;
    boss->is_sent_team = battle.m_BigBossBattleIsRescueSentTeam;
    const bool called = co_await CallForHelp(*this, boss, SE_NAME::BATTLE_SELECT_2);
    if (!called) co_return;
    battle.m_BigBossBattleIsRescueRequested = true;
    battle.m_BigBossBattleIsRescueSentFriend = boss->is_sent_friend;
    battle.m_BigBossBattleIsRescueSentTeam = boss->is_sent_team;
    battle.m_BigBossBattleValidRescueTime = boss->valid_rescue_time;
    // In the middle of a step there is nothing whole to keep; the next turn will.
    if (Sys::Battle()->m_TurnManager->TurnState() == BTL_TURN_STATE::PLAYER_TURN) Sys::Battle()->CreateBattleSaveData();
}

}  // namespace zel
