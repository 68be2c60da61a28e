/*
 * Keeps a strip of labels and buttons up to date during a big boss battle and answers taps on it.
 * Open decides once what is visible; OnFrame then rewrites the count and the times from the shared
 * BattleSetting. The active state of the rescue button doubles as the flag by which OnFrame knows
 * whether to call showRescue. The rescue handler changes no label itself: it writes its outcome
 * into BattleSetting, and the next frame shows it.
 */
#include "battle/ui/raid_strip.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "data/defs/enemy_def.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "ui/common/call_help.h"
#include "ui/common/raid_log.h"
#include "ui/common/raid_news.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(BattleUIRaidStrip, m_Label_EntryCount, m_Label_RemainTime, m_Label_Rescue, m_News, m_Button_Rescue,
       OnClickBigBossBattleLog, OnClickBigBossRescueRequest)

void BattleUIRaidStrip::Open() {
    const BattleSetting& battle = Sys::Battle()->Setting();
    Host().SetActive(!battle.m_BigBossBattleId.empty());
    m_Button_Rescue->SetActive(battle.m_BigBossBattleIsOwner && !battle.m_BigBossBattleRescueDisable);
    m_Label_Rescue->Host().SetActive(m_Button_Rescue->Host().ActiveSelf());
    m_News->Clear();
}

void BattleUIRaidStrip::OnFrame() {
    constexpr double kWeek = 7 * 24 * 3600;
    const BattleSetting& battle = Sys::Battle()->Setting();
    // Rounded up, so 0.3 seconds before the end still count as 1, and 0 appears only when the time
    // is over.
    const double left = std::ceil(battle.m_BigBossEndDate.SecondsSince(Sys::App()->GetExternalDateTime()));
    m_Label_EntryCount->text = fmt::format("参戦 {}人", battle.m_BigBossEntryCount);
    // A week or more leaves the label blank. Past the end `left` turns negative, and -5 is held at
    // 0.
    m_Label_RemainTime->text =
        left < kWeek ? "のこり " + NimbrelUtil::GetRemainTimeHourText(std::max(static_cast<int>(left), 0)) : "";
    if (m_Button_Rescue->Host().ActiveSelf()) showRescue();
}

// For ten minutes those who were asked may come. A team is asked once.
void BattleUIRaidStrip::showRescue() const {
    const BattleSetting& battle = Sys::Battle()->Setting();
    const bool asked = battle.m_BigBossBattleIsRescueRequested;
    const bool is_once = asked && EnemyDef::IsBigBossTeamRapture(battle.m_BigBossEnemyId);
    const double since_now = battle.m_BigBossBattleValidRescueTime.SecondsSince(Sys::App()->GetExternalDateTime());
    // With 124.3 seconds to go this gives 125, shown below as 02:05. Until someone has asked, the
    // stored time is ignored.
    const int wait = asked ? std::max(static_cast<int>(std::ceil(since_now)), 0) : 0;
    // A team raid that has asked stays disabled even after `wait` has run down to 0.
    m_Button_Rescue->SetDisable(is_once || wait > 0);
    m_Label_Rescue->text = is_once    ? "依頼済み"
                           : wait > 0 ? fmt::format("あと{:02}:{:02}", wait / 60, wait % 60)
                                      : "救援可能！";
}

void BattleUIRaidStrip::Tell(const List<EntityBigBossBattleLog>& log) {
    for (const EntityBigBossBattleLog& entry : log) m_News->Tell(entry);
}

Routine BattleUIRaidStrip::OnClickBigBossBattleLog() {
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SELECT_2);
    const BattleSetting& battle = Sys::Battle()->Setting();
    co_await ShowRaidLog(*this, battle.m_BigBossBattleId, battle.m_BigBossLastLogId);
}

Routine BattleUIRaidStrip::OnClickBigBossRescueRequest() {
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SELECT_2);
    BattleSetting& battle = Sys::Battle()->Setting();
    // This record carries the present state into CallForHelp and the answer back out, so a call
    // that was not made leaves the setting as it was.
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
