// Battles against big bosses, which several players share.
#include "app/util/numbers.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/tables/enemies.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/to_home.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/messages/battle.h"
#include "net/messages/big_boss.h"
#include "net/records/people.h"
#include "net/records/sent.h"
#include "scenes/quest/quest.h"
#include "screens/quest/raid.h"
#include "screens/quest/rescue.h"
#include "ui/common/ask.h"
#include "ui/common/deal.h"
#include "ui/common/gains.h"
#include "ui/common/tell.h"

namespace zel {

namespace {

// The terms of a quick rescue for Deal: what counts as accepted, what it costs and what it changes
// in the player's data.
struct QuickRescue {
    RECORD(QuickRescue)
    using Answer = JsonResBigBossQuickAttack;
    int price = 1, helped_stage = 0;  // 0: nobody came along
    bool Accepts(const Answer& answer) const { return answer.quickAttack != nullptr; }
    bool HasPrice() const { return true; }
    JsonDataBigBossQuickAttack Take(UserGameData& player, const Answer& answer) const {
        // Takes no more than is there: with a price of 1 and 0 BP left, 0 is taken, so the count
        // can't fall below zero.
        player.SubBp(std::min(price, player.GetBp()));
        player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_RESCUE_BATTLE, 1);
        ++player.m_AcvRecord._rescue_btl_count;
        // Counts the helper only if the stage is found.
        if (const Ptr<QuestStageData> stage = QuestDef::GetStageData(helped_stage)) CountHelper(player, *stage);
        // An answer without a blow gives an empty record instead of a null access.
        return answer.quickAttack ? *answer.quickAttack : JsonDataBigBossQuickAttack();
    }
};
FIELDS(QuickRescue, price, helped_stage)
DEAL(QuickRescue)

}  // namespace

// The player's own battle on that stage: the one that goes on, or a new one. Others' are joined from the list of calls.
Reply<Ptr<EntityBigBossData>> SceneQuest::joinRaid(SetOut out) {
    // Describes the boss as it would be at the start, for the server to begin a battle with. The
    // battle to use is the one in the answer, not this one.
    const Ptr<EntityBigBossData> boss = NewBoss(out.choice);
    const JsonReqSetBigBossMyEntry begin(boss->event_id, boss->stage_id, boss->is_ex_mode, boss->is_ex2_mode,
                                         boss->enemy_id, boss->lv, boss->hp, boss->rest_skill_turn,
                                         boss->bigboss_status_key, boss->bigboss_notype, out.is_skip);
    const auto entry = co_await Hear<JsonResSetBigBossMyEntry>(*this, begin);
    // Null both without an answer and when the answer holds no battle, so callers need only one
    // check.
    co_return entry ? entry->entryMyBattle : nullptr;
}

// The battle whose boss the player has looked at last: another's, or the own one that goes on.
Reply<Ptr<EntityBigBossData>> SceneQuest::enterRaid() {
    // Needs m_Raid to be set, as standby does before it calls prepare.
    const JsonReqSetBigBossRescueEntry enter(m_Raid->battle_id);
    const auto entry = co_await Hear<JsonResSetBigBossRescueEntry>(*this, enter);
    // Whom the server turns away has nothing left to prepare for.
    if (!entry && Sys::Net()->AppErrorCode() == APP_ERROR_CODE::BAD_CONDITION) m_Raid = nullptr;
    co_return entry ? entry->entryRescueBattle : nullptr;
}

// False has two meanings: without an answer m_Raid stays, so the player can try again; when the
// battle is over m_Raid is emptied and the player is told.
Reply<bool> SceneQuest::raidGoesOn() {
    const JsonReqGetBigBossBattleFromId question(m_Raid->battle_id, 0, false);
    const auto answer = co_await Hear<JsonResGetBigBossBattleFromId>(*this, question);
    if (!answer) co_return false;
    const auto& told = answer->getBigBossBattle;
    if (told && told->battle_data && told->battle_data->IsOpen()) co_return true;
    // standby reads the empty m_Raid as a sign that the player already knows, and doesn't tell it
    // twice.
    m_Raid = nullptr;
    co_await Tell("この討伐は、もう終わっています");
    co_return false;
}

// Shows the boss page again after each preparation until the player closes it, then tells the
// result if the battle has ended meanwhile.
Routine SceneQuest::standby(std::string id) {
    const JsonReqGetBigBossBattleFromId question(id, 0, false);
    const auto answer = co_await Hear<JsonResGetBigBossBattleFromId>(*this, question);
    if (!answer) co_return;
    if (!answer->getBigBossBattle || !answer->getBigBossBattle->battle_data) {
        co_await Tell("この討伐は、もう終わっています");
        co_return;
    }
    Ptr<EntityBigBossData> battle = answer->getBigBossBattle->battle_data;
    // Stays false unless a preparation has found the battle gone.
    bool is_told = false;
    if (battle->IsOpen()) {
        if (battle->once_battle) co_return;  // it doesn't wait
        const auto page = Open<BossPage>(battle, answer->getBigBossBattle->battle_log);
        co_await meet();  // before the next battle
        while (const std::optional<BossWish> wish = co_await page) {
            // Taken from the page on every wish, as its battle may be newer than the one fetched
            // above. Both members speak to the steps behind prepare and are reset right after it.
            m_Raid = page->Battle();
            m_IsQuickRescue = *wish == BossWish::Quick;
            // The last field is true when the boss belongs to another player, false for the
            // player's own.
            const StageChoice choice{m_Raid->stage_id, m_Raid->is_ex_mode, m_Raid->is_ex2_mode, !m_Raid->is_owner};
            co_await prepare(choice);
            // Has to be read before the next line empties m_Raid, or it would be true each time.
            is_told = !m_Raid;
            m_Raid = nullptr;
            m_IsQuickRescue = false;
            page->Refresh();
        }
        // The page may have learned that the boss has fallen, so openness is checked again on its
        // battle.
        battle = page->Battle();
        if (battle->IsOpen()) co_return;
    }
    // Who took part sees the result. Others get the short message, unless a preparation has
    // already told them.
    if (battle->is_entry)
        co_await tellRaid(id);
    else if (!is_told)  // it fell before the player has struck
        co_await Tell("この討伐は、もう終わっています");
}

// Of a battle that is taken up again. Without an answer it waits at home, as it is.
Reply<Ptr<EntityBigBossData>> SceneQuest::raid(std::string id) {
    const JsonReqGetBigBossBattleFromId question(id, 0, true);
    const auto answer = co_await Hear<JsonResGetBigBossBattleFromId>(*this, question);
    if (!answer) {
        Sys::Scene()->Jump("SceneLabo", ToHome{.may_battle_wait = true});
        co_await Until([] { return false; });
    }
    const Ptr<EntityBigBossData> battle = answer->getBigBossBattle ? answer->getBigBossBattle->battle_data : nullptr;
    if (battle && battle->IsOpen() && battle->is_entry) co_return battle;
    co_await Tell("戦闘は終了しています");
    // There is a result to show only for those who took part.
    if (battle && battle->is_entry) co_await tellRaid(id);
    co_return nullptr;
}

Routine SceneQuest::tellRaid(std::string id) {
    co_await ShowRaidResult(*this, id);
    // Drawn anew with animation, since the result may have changed what the player owns.
    showHeader(true);
}

// One blow without a battle. Its price is paid when the blow has been struck.
Routine SceneQuest::quickRescue(SetOut out) {
    // The shared setting of the battle system, filled as for a real battle because the request is
    // built from it.
    BattleSetting& setting = Sys::Battle()->Setting();
    setting.SetAgentId(out.party.Members());
    setting.m_QuestStageID = out.choice.stage_id;
    setting.m_BigBossBattleId = m_Raid->battle_id;
    setting.m_Helper = out.helper;
    EntityAgent agent;
    const Ptr<AgentUnlockParam> own = CurrentPlayer().m_AgentUnlockData.GetParam(out.party.Leader());
    // A leader whom the player doesn't own but may borrow strikes with sample values; otherwise
    // the player's own values count. The leader must have an entry in the unlock data either way.
    const bool is_lent = own->IsLock() && AgentDef::IsAvailablePickupAgent(out.party.Leader());
    agent.SetData(is_lent ? *AgentDef::GetSampleStatus(out.party.Leader()) : *own);
    const auto boss = EnemyDef::GetBigBossEnemyParam(m_Raid->enemy_id, m_Raid->lv, m_Raid->bigboss_status_key);
    // If no such boss is found in the tables, an empty row is sent in its place.
    const JsonReqBigBossQuickAttack attack(setting, agent, boss.value_or(Big_Boss_ParamRow()));
    // Cleared only after the request is built. Left in place, the id would stay in the shared
    // setting, where resume looks for the raid of an interrupted battle.
    setting.m_BigBossBattleId.clear();
    // With a helper on stage 1203 the terms are {1, 1203}; without one they are {1, 0}, and no
    // helper is counted.
    const QuickRescue terms{1, out.helper ? out.choice.stage_id : 0};
    const std::optional<JsonDataBigBossQuickAttack> blow = co_await Deal(*this, attack, terms);
    // Without a blow nothing is logged, no call is counted, and m_IsQuickRescue stays set until
    // standby resets it.
    if (!blow) co_return;
    LogBattleStart(CurrentPlayer(), out, {.bp = terms.price});
    countCall(out);
    m_IsQuickRescue = false;
    showHeader(true);
    co_await Open<QuickRescueShow>(*m_Raid, blow->damage);
    co_await Tell(fmt::format("クイック救援！\n{}ダメージ！", UniUtil::Get3ketaFormatStr(blow->damage)));
    // Thanks are due only if somebody helped and the blow brought coins.
    if (out.helper && blow->friend_get_coin > 0) {
        const std::string key = m_Raid->battle_id;
        co_await ThankHelper(*this, out.helper, ThanksOf(*blow), key);
    }
}

// Tells every result in the list, whichever event it belongs to; event_id only decides the return
// value. Offline or without an answer it is false.
Reply<bool> SceneQuest::tellRaids(int event_id) {
    if (!Sys::DataStore()->m_IsOnline) co_return false;
    const auto answer = co_await Hear<JsonResGetBigBossResultList>(*this, JsonReqGetBigBossResultList());
    if (!answer) co_return false;
    for (const Ptr<EntityBigBossData>& battle : answer->getResultList) co_await tellRaid(battle->battle_id);
    // Both must hold: for event 7, the player's own battle of event 7 gives true, while another's
    // of event 7 or an own one of event 8 doesn't.
    co_return std::ranges::any_of(answer->getResultList, [event_id](const Ptr<EntityBigBossData>& battle) {
        return battle->is_owner && battle->event_id == event_id;
    });
}

}  // namespace zel
