#include "battle/ui/raid_strip.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "battle/model/hub.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(BattleUIRaidStrip, m_Label_EntryCount, m_Label_RemainTime, m_Label_News, m_Button_Rescue,
       OnClickBigBossBattleLog, OnClickBigBossRescueRequest)

void BattleUIRaidStrip::Open() {
    const BattleSetting& battle = Sys::Battle()->Setting();
    Host().SetActive(!battle.m_BigBossBattleId.empty());
    m_Button_Rescue->SetActive(battle.m_BigBossBattleIsOwner && !battle.m_BigBossBattleRescueDisable);
    m_Label_News->text.clear();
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
    enum Kind { CAME = 1, STRUCK, RECOVERED };
    if (log.empty()) return;
    const EntityBigBossBattleLog& last = log.back();
    m_Label_News->text = last.type == CAME     ? last.nickname + "が参戦しました！"
                         : last.type == STRUCK ? fmt::format("{}の攻撃！{}のダメージ！", last.nickname, last.dmg)
                         : last.type == RECOVERED ? fmt::format("ボスのHPが{}回復！", last.dmg)
                                                  : "";
}

static void TellOfLater(const char* what) {
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SELECT_2);
    zel::Tell(fmt::format("{}は、まだ準備中です。\nまもなく開きます。どうぞお楽しみに！", what));
}
void BattleUIRaidStrip::OnClickBigBossBattleLog() { TellOfLater("バトルログ"); }
void BattleUIRaidStrip::OnClickBigBossRescueRequest() { TellOfLater("救援依頼"); }

}  // namespace zel
