// The big boss comes, changes as it weakens, and leaves when its time is over.
#include "app/frame/app.h"
#include "battle/agent/terms.h"
#include "battle/boss/boss.h"
#include "battle/model/enemy.h"
#include "battle/records/battle_setting.h"
#include "battle/records/big_boss.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/step_results.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/stage.h"
#include "data/defs/item_count.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/enemies.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "engine/record/fields.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/sent.h"

namespace zel {

// Builds the big boss from its table row, puts it on the board, and then moves it from state to
// state as its hp fall. CreateBigBoss asks NextBigBoss which one is due and CreateBossEmParam for
// its numbers, then hands the result to m_EmManager. The methods that change its states do nothing
// while no big boss is on the board. What has to outlast one boss, such as the list of those still
// to come, the hp of a continued fight and the data of a raid, is kept in the shared
// BattleSetting.
FIELDS(BattleBossComputer)

// ---- Coming and going -----------------------------------------------------------------------------------------------

Ptr<EnemyParam> BattleBossComputer::CreateBossEmParam(ENEMY_ID id, ENEMY_ID sub_id, int lv, ENEMY_SKIN skin,
                                                      ENEMY_ID status_id, int diff_lv) {
    if (!EnemyDef::IsBigBoss(id)) return Super::CreateBossEmParam(id, sub_id, lv, skin, status_id, diff_lv);
    const BattleCmnParam& battle = *Params::Battle();
    BattleSetting& setting = *m_BtlSetting;
    const std::optional<Big_Boss_ParamRow> row =
        EnemyDef::GetBigBossEnemyStatus(id, lv, setting.m_BigBossEnemyStatusKey, setting.m_BigBossSetNoType);
    const Ptr<EnemyParam> em = Make<EnemyParam>();
    em->_id = id, em->_skin = skin;
    em->_generic_en_id = EnemyDef::GetGenericEnId(id);
    em->_is_appear_random_turn = false;
    // The result is never null, so CreateBigBoss can dereference it, but without a row only the
    // fields above are set.
    if (!row) return em;

    // diff_lv is used as an index as it stands, so both rate lists need an entry for it. A rate of
    // 1.5 turns 1000 hp in the row into 1500.
    const auto times = [&](int value, const List<float>& rates) {
        return Up(rates[diff_lv] * static_cast<float>(value));
    };
    em->_hp = em->_hp_max = times(row->_hp, battle.DiffLevelBigBossHpMulRate);
    em->_atk = em->_atk_max = times(row->_attack, battle.DiffLevelBigBossAtkMulRate);
    em->_lv = lv, em->_gold = row->_gold, em->_exp = row->_exp, em->_score = row->_score;
    em->_type = EnemyDef::GetBigBossAgentType(id, *row, setting.GetStageData());
    // The attack interval is at least 1, even if the row says 0, while the skill interval is taken
    // as it is. Both countdowns start full.
    em->_atk_turn = std::max(row->_attack_turn, 1), em->_skill_turn = row->_skill_turn;
    em->_rest_atk_turn = em->_atk_turn, em->_rest_skill_turn = em->_skill_turn;

    em->_big_boss_type_multi = EnemyDef::GetBigBossTypeList(row->_type);
    // The list must not stay empty, because its first entry becomes the current type.
    if (em->_big_boss_type_multi.empty()) em->_big_boss_type_multi = {BIG_BOSS_TYPE::NORMAL};
    em->_big_boss_type = em->_big_boss_type_multi[0];
    // A boss whose first type is NORMAL gets no barrier change, whatever IsBarrierChange says of
    // its id.
    em->_is_barrier_change = EnemyDef::IsBarrierChange(id) && em->_big_boss_type != BIG_BOSS_TYPE::NORMAL;
    em->_is_shield_charge = EnemyDef::IsShieldCharge(id, lv);
    if (EnemyDef::IsTransform(id)) em->_transform_no = 1;

    em->_big_boss_up_gage = row->_up_gage, em->_big_boss_down_gage = row->_down_gage;
    // The row holds shares, not factors: 0.5 for the attack gives 1.5, and 0.25 for the defence
    // gives 0.75.
    em->_big_boss_anger_atk_rate = 1 + row->_anger_atk_up, em->_big_boss_anger_def_rate = 1 - row->_anger_def_down;
    em->_big_boss_stun_turn = row->_stun_turn;
    em->_big_boss_attack_type = BIG_BOSS_ATTACK_TYPE{row->_attack_type};
    em->_big_boss_all_target_num = row->_target_num, em->_big_boss_attack_num = std::max(row->_attack_num, 1);
    em->_big_boss_sp_attr = row->_sp_attr;
    em->_big_boss_skill_id = BIG_BOSS_SKILL_ID{row->_skill_id};
    float* const params[] = {&em->_big_boss_skill_p1, &em->_big_boss_skill_p2, &em->_big_boss_skill_p3,
                             &em->_big_boss_skill_p4, &em->_big_boss_skill_p5};
    // The row may bring fewer or more than five numbers. Missing ones keep their default, and
    // those past the fifth are ignored.
    for (std::size_t i = 0; i < std::min(row->_skill_param.size(), std::size(params)); ++i)
        *params[i] = row->_skill_param[i];
    em->_cnt_down = Stage().BossCountdown;
    em->_is_aura = EnemyDef::HasBigBossAura(id, &setting.GetStageData());
    return em;
}

// Only looks; CreateBigBoss takes the entry off the list afterwards. The level falls back step by
// step: with both modes on, a Very_Main_Boss_Lv of 0 and an Ex_Main_Boss_Lv of 80 give 80, and if
// that were 0 too, Main_Boss_Lv would count.
std::pair<ENEMY_ID, int> BattleBossComputer::NextBigBoss() const {
    BattleSetting& setting = *m_BtlSetting;
    const QuestDifficultySet& stage = Stage();
    const List<ENEMY_ID>& rest = setting.m_RestKeySpEmIDList;
    ENEMY_ID id = setting.m_BigBossEnemyId;  // of a raid; a stage has its own, maybe one after the other
    if (id == ENEMY_ID::NONE || id == ENEMY_ID::NORMAL)
        id = rest.empty() ? QuestDef::GetBigBossId(setting.GetStageData(), setting.m_IsExMode) : rest.front();
    return {id, setting.m_IsEx2Mode && stage.Very_Main_Boss_Lv > 0 ? stage.Very_Main_Boss_Lv
                : setting.m_IsExMode && stage.Ex_Main_Boss_Lv > 0  ? stage.Ex_Main_Boss_Lv
                                                                   : stage.Main_Boss_Lv};
}

Ptr<Enemy> BattleBossComputer::CreateBigBoss() {
    BattleSetting& setting = *m_BtlSetting;
    const auto [id, lv] = NextBigBoss();
    List<ENEMY_ID>& rest = setting.m_RestKeySpEmIDList;
    // Has to follow NextBigBoss, which reads the front. The entry goes even when the id came from
    // m_BigBossEnemyId.
    if (!rest.empty()) rest.erase(rest.begin());
    EnemyParam em =
        *CreateBossEmParam(id, ENEMY_ID::NONE, lv, setting.m_SkinEnemy, ENEMY_ID::NONE, setting.m_DiffLevel);
    em._is_key_boss = true;
    em._en_seq_id = setting.GetEnemySeqId();
    // A continued fight takes over these five values; everything else, the attack countdown
    // included, starts fresh. Saved hp of 0 come back as 1, so the boss does not enter already
    // dead.
    if (setting.m_IsBigBossContinue) {
        em._hp = std::clamp(setting.m_BigBossHp, 1, em._hp_max);
        em._big_boss_state = BIG_BOSS_STATE{setting.m_BigBossState};
        em._big_boss_state_num = setting.m_BigBossStateNum;
        em._big_boss_stun = setting.m_BigBossStun;
        em._rest_skill_turn = setting.m_BigBossRestSkillTurn;
    }
    // Above 1 the id is not stored, since NextBigBoss prefers a stored id to the list and would
    // name the same boss again.
    if (setting.m_KeyBravoNum <= 1) setting.m_BigBossEnemyId = id;
    setting.m_SpEmTurnNum = -1;
    return m_EmManager->CreateBigBoss(em, false);
}

// The boss has to be created first, because IsRaid is true only while one is on the board. Unlike
// CreateBigBoss, this takes the saved values unchanged and leaves the list alone.
void BattleBossComputer::RestoreBigBoss(const EnemyParam& saved) {
    m_EmManager->CreateBigBoss(saved, false);
    m_IsRaidResumed = IsRaid();
}

void BattleBossComputer::DoComputeBigBossEnd() { m_BtlSetting->m_IsCanNotContinue = true; }

// ---- What changes with its wounds -----------------------------------------------------------------------------------

// Wounds make it angry, and more of them break it. Then it lies still for a while.
bool BattleBossComputer::CheckBigBossStateChange() {
    if (!m_BtlSetting->m_IsBigBossStage || !m_EmManager->IsExistBigBoss()) return false;
    EnemyParam& em = boss().Param();
    // The gauges are percentages of the maximum hp: with _hp_max 2000 and a gauge of 25 the mark
    // is 500. A gauge of 0 is never reached.
    const auto reached = [&](float percent) {
        return percent > 0 &&
               em._big_boss_state_num >= static_cast<int>(percent / 100 * static_cast<float>(em._hp_max));
    };
    using S = BIG_BOSS_STATE;
    // One call makes at most one step of the circle, so a boss wounded past both marks at once
    // needs at least two calls to break.
    if (em._big_boss_state == S::NORMAL && reached(em._big_boss_up_gage))
        boss().SetBigBossState(S::ANGRY);
    else if (em._big_boss_state == S::ANGRY && reached(em._big_boss_down_gage))
        boss().SetBigBossState(S::BREAK), boss().SetBigBossBreak(em._big_boss_stun_turn);
    else if (em._big_boss_state == S::BREAK && em._big_boss_stun == 0)
        boss().SetBigBossState(S::NORMAL);
    else
        return CheckGuards(), false;
    return true;
}

// Some stand behind a barrier as long as their guards are on the board.
void BattleBossComputer::CheckGuards() {
    // Other bosses match no entry and keep their _transform_no. The board is searched anew each
    // time, so guards that return bring 2 back. This runs only when CheckBigBossStateChange made
    // no step, and a change here is not reported by it.
    static constexpr std::pair<ENEMY_ID, ENEMY_TYPE> kGuards[] = {
        {ENEMY_ID::INTERCEPT_SYSTEM, ENEMY_TYPE::CONTROL_SYSTEM},
        {ENEMY_ID::INTERCEPT_SYSTEM_A, ENEMY_TYPE::CONTROL_SYSTEM},
        {ENEMY_ID::ELMIRAD, ENEMY_TYPE::GUARD_BIT},
        {ENEMY_ID::ELMIRAD_A, ENEMY_TYPE::GUARD_BIT}};
    for (const auto& [id, guard] : kGuards)
        if (boss().Param()._id == id)
            boss().Param()._transform_no =
                std::ranges::any_of(m_EmManager->m_EmList,
                                    [&](const Ptr<Enemy>& em) { return em->Param().GetEnemyType() == guard; })
                    ? 2
                    : 1;
}

// Gives the boss the special states that fit its kind and its hp. The first kind that matches
// decides, so the order of the branches matters. Only a newly added state makes the result true,
// not one that is merely dropped.
bool BattleBossComputer::CheckBigBossSpStateChange() {
    using enum BIG_BOSS_SP_STATE;
    if (!m_BtlSetting->m_IsBigBossStage || !m_EmManager->IsExistBigBoss()) return false;
    const BattleCmnParam& battle = *Params::Battle();
    Enemy& em = boss();
    const EnemyParam& param = em.Param();
    const ENEMY_ID id = param._id;
    const int lv = param._lv, percent = param.GetRateHP();
    bool changed = false;
    const auto add = [&](BIG_BOSS_SP_STATE state) {
        if (em.IsBigBossSpState(state)) return;
        em.SetBigBossSpState(state);
        changed = true;
    };
    const auto drop = [&](std::initializer_list<BIG_BOSS_SP_STATE> states) {
        for (const BIG_BOSS_SP_STATE state : states) em.RemoveBigBossSpState(state);
    };
    // How far it is down, from 0 to 4.
    int depth = 0;
    // The rates have to run from high to low, because the count stops at the first mark not
    // reached. Hp exactly at a mark count as reached; below the second but above the third, depth
    // is 2.
    for (const int rate : {battle.AgentTeamRaptureSp1_HpRate, battle.AgentTeamRaptureSp2_HpRate,
                           battle.AgentTeamRaptureSp3_HpRate, battle.AgentTeamRaptureSp4_HpRate}) {
        if (param._hp > param.CalcHPRate(static_cast<float>(rate))) break;
        ++depth;
    }

    if (EnemyDef::IsBigBossFortressRapture(id)) {
        // These add up: at depth 3 the boss has all four, even if one blow took it there from full
        // hp.
        if (depth >= 3) add(SP_6);
        if (depth >= 2) add(SP_1);
        if (depth >= 1) add(SP_2);
        if (depth >= 2) add(SP_23);
    } else if (EnemyDef::IsBigBossSoloRapture(id) || EnemyDef::IsBigBossNeoRapture(id)) {
        // SP_8, SP_9 and SP_11 take each other's place on the way down, while SP_10 and SP_1 stay
        // beside them.
        if (depth == 1) add(SP_8);
        if (depth == 2) drop({SP_8}), add(SP_9);
        constexpr ENEMY_ID kWary[] = {ENEMY_ID::RAPTURE_S_14, ENEMY_ID::RAPTURE_N_5,  ENEMY_ID::RAPTURE_S_18,
                                      ENEMY_ID::RAPTURE_N_9,  ENEMY_ID::RAPTURE_S_22, ENEMY_ID::RAPTURE_N_13};
        if (depth == 2 && std::ranges::count(kWary, id)) add(SP_23);
        if (depth >= 3) drop({SP_8, SP_9}), add(SP_11);
        if (depth >= 1) add(SP_10);
        if (depth >= 2) add(SP_1);
    } else if (EnemyDef::IsBigBossTeamRapture(id)) {
        constexpr BIG_BOSS_SP_STATE kStates[] = {SP_1, SP_2, SP_3, SP_4};
        // Goes through the lesser depths too, so marks skipped by one heavy blow are made up for:
        // depth 3 adds SP_3, SP_2 and SP_1.
        for (int i = depth; i > 0; --i) add(kStates[i - 1]);
    } else if (EnemyDef::IsConditionExtreamSpState2(id, lv)) {
        constexpr BIG_BOSS_SP_STATE kBands[] = {SP_22, SP_21, SP_20, SP_19, SP_18};
        // Bands are 20 percent wide, counted from the bottom: 45 / 20 is 2 and gives SP_20. Full
        // hp would give 5, so the index is held at 4, which is SP_18.
        const BIG_BOSS_SP_STATE band = kBands[std::min(percent / 20, 4)];
        for (const BIG_BOSS_SP_STATE state : kBands)
            if (state != band) em.RemoveBigBossSpState(state);
        add(band);
    } else if (EnemyDef::IsConditionExtreamSpState(id, lv, percent)) {
        add(SP_2);
        if (EnemyDef::IsBigBossClassX(id, lv) || EnemyDef::IsBigBossGuerrillaClassX(id, lv)) add(SP_7);
    } else if (EnemyDef::IsBigBossHardClassX(id, lv)) {
        // Hp exactly at this mark still count as above it, unlike in the depth count.
        if (param._hp < param.CalcHPRate(static_cast<float>(battle.NormalExtreamSpState_HpRate)))
            drop({SP_14, SP_15}), add(SP_16), add(SP_17);
        else
            add(SP_14), add(SP_15);
    } else if (EnemyDef::IsBigBossHard(m_BtlSetting->m_QuestStageID, id, lv)) {
        add(SP_12), add(SP_13);
    }
    return changed;
}

bool BattleBossComputer::CheckBigBossBarrierChange() {
    if (!m_BtlSetting->m_IsBigBossStage || !m_EmManager->IsExistBigBoss()) return false;
    EnemyParam& em = boss().Param();
    // Starts only the first barrier. Once there is one, changes are left to Barrier() in the
    // boss's skills.
    if (!em._is_barrier_change || em._big_boss_type_multi.empty() || !em._big_boss_type_barrier.empty()) return false;
    em.SetBarrierChange();
    return true;
}

bool BattleBossComputer::CheckBigBossShieldCharge() {
    if (!m_BtlSetting->m_IsBigBossStage || !m_EmManager->IsExistBigBoss()) return false;
    EnemyParam& em = boss().Param();
    if (!em._is_shield_charge || em._init_shield_charge) return false;
    em.SetShieldCharge(m_BtlSetting->m_IsBigBossExtra);
    return true;
}

// ---- Raids ----------------------------------------------------------------------------------------------------------

bool BattleBossComputer::IsRaid() const {
    return m_BtlSetting->m_IsBigBossStage && !m_BtlSetting->m_BigBossBattleId.empty() && m_EmManager->IsExistBigBoss();
}
bool BattleBossComputer::IsBigBossTimeout() const {
    return IsRaid() && m_BtlSetting->m_BigBossEndDate < Sys::App()->GetExternalDateTime();
}
// Asking changes the entries: each with damage not yet added is marked as sent and counts once, so
// a second call right after returns false. The loop must not stop at the first find, or the rest
// would stay unmarked.
bool BattleBossComputer::IsBigBossCheckAttack() {
    bool any = false;
    for (EntityBigBossAddDmg& entry : m_BtlSetting->m_BigBossAddMyDmgList)
        if (entry.dmg > 0 && !entry.is_added && !std::exchange(entry.is_sended, true)) any = true;
    return any && !m_BtlSetting->m_BigBossBattleId.empty();  // also once it has fallen
}
bool BattleBossComputer::IsBigBossHalfwayUpdate() const {
    const int turn = IsRaid() ? boss().Param()._turn : 0;
    // True on the boss's turns 3, 6, 9 and so on, unless an update was already noted for this turn
    // of the battle. Without the first test, the 0 that stands for no raid would pass as a
    // multiple of 3.
    return turn > 0 && turn % 3 == 0 && m_BtlSetting->m_BigBossBattleUpdateTurn < m_BtlSetting->m_TurnNum;
}

void BattleBossComputer::DoComputerBigBossRescue(const List<EntityBigBossBattleLog>& logs) {
    constexpr int kHasStruck = 2;
    BattlePerformParam& shown = PfParam();
    shown._BigBossResult.Clear();
    List<EntityBigBossBattleLog>& others = shown._RescueBattleLog.emplace();
    const Ptr<EntityCustomer>& customer = Sys::DataStore()->m_Customer;
    // Wider than the single damages, as many of them may add up past an int. Capped at the boss's
    // hp below, the sum fits again: strikes of 300 and 500 against 600 hp give 600.
    std::int64_t sum = 0;
    for (const EntityBigBossBattleLog& log : logs) {
        // The player's own entries are skipped. Without a customer none can be told apart, and all
        // are kept.
        if (customer && log.user_id == customer->user_id) continue;
        others.push_back(log);
        if (log.type == kHasStruck) sum += std::max(log.dmg, 0);
    }
    // The others' logs are already stored here, so they are there to show even if nobody struck.
    if (sum <= 0 || !m_EmManager->IsExistBigBoss()) return;
    beginTotals();
    BattleIconComputeResult& result = shown._BigBossResult;
    // Must be read before ReceiveDamage.
    result._EmHpBefore = boss().Param()._hp;
    result._EmDmg = static_cast<int>(std::min<std::int64_t>(sum, boss().Param()._hp));
    boss().ReceiveDamage(result._EmDmg);
    if (!boss().IsDie()) return;
    EnemyGetResult(boss(), result);
    setComputePlResult();
}

}  // namespace zel
