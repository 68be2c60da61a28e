/*
 * Keeps the enemies of a battle and does the bookkeeping of their turns. Enemies are built from
 * records and put into m_EmList, bosses also into m_BossList, and both lists share the same
 * objects. MakeAtkEnemyList sorts those who may act into the action lists; SubBossExt2CntDownAll
 * then uses up the second extra list and passes on those whose countdown reached 0, so it has to
 * run after it. The big boss is held apart in m_BigBoss, so loops over m_EmList never reach it and
 * methods that concern it handle it separately.
 */
#include "battle/model/enemy_manager.h"

#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/panel.h"
#include "battle/model/screen.h"
#include "battle/model/views.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/player/enemy_book.h"
#include "engine/base/checked.h"
#include "engine/base/ref.h"
#include "engine/record/fields.h"
#include "engine/record/type.h"

namespace zel {

FIELDS(EnemyManager)

namespace {

ENEMY_ID IdOf(const Ptr<Enemy>& em) { return em->_Param->GetEnemyId(); }
// The second id is optional. Its default ENEMY_ID{} is skipped, as otherwise each enemy with a
// zero id would match.
bool Is(const Ptr<Enemy>& em, ENEMY_ID id, ENEMY_ID id_2) {
    return IdOf(em) == id || (id_2 != ENEMY_ID{} && IdOf(em) == id_2);
}
// Without an icon an enemy counts as not frozen.
bool IsFrozen(const Enemy& em) { return em._Icon && em._Icon->IsFreeze(); }

// Whoever comes, by whatever way, has been met.
Ptr<Enemy> MakeEnemy(EnemyParam param, bool is_init) {
    const EnemyBookData met{param._id, static_cast<int>(param._enemy_type), static_cast<int>(param._rank)};
    List<EnemyBookData>& book = Sys::Battle()->Setting().m_ActualParam._enemy_book_tmp;
    if (!book.Contains(met)) book.push_back(met);
    // Big bosses without a rate of their own use half of what the stage's attribute gives.
    if (param._big_boss_sp_attr == 0) param._big_boss_sp_attr = 0.5f;
    // The record was taken by value and is moved into one of the enemy's own, so later damage does
    // not change the HP in the record given to Create.
    return Make<Enemy>(Make<EnemyParam>(std::move(param)), is_init);
}

// Returns a new list in the order of the old one, so a caller can walk the result while enemies
// are removed from the board.
template <class Pick>
EnemyList Picked(const EnemyList& from, const Pick& pick) {
    EnemyList list;
    std::copy_if(from.begin(), from.end(), std::back_inserter(list), pick);
    return list;
}
template <class Test>
bool Any(const EnemyList& list, const Test& test) {
    return std::any_of(list.begin(), list.end(), test);
}

}  // namespace

void EnemyManager::ClearAll() {
    for (EnemyList* list :
         {&m_EmList, &m_BossList, &m_DoAtkNmlList, &m_DoBossExt1List, &m_DoBossExt2List, &m_InvokeBossExt2List})
        list->clear();
    m_BigBoss = nullptr;
    // Means that no boss is counting down; SubBossExt2CntDownAll lowers it with std::min.
    m_BossCountdownMin = 999;
}

Ptr<Enemy> EnemyManager::Create(const EnemyParam& param, bool is_init) {
    const Ptr<Enemy> em = MakeEnemy(param, is_init);
    m_EmList.push_back(em);
    if (em->IsBoss()) m_BossList.push_back(em);
    return em;
}

// Makes an enemy with a blank record and bypasses MakeEnemy: nothing enters the book, no rate is
// filled in, and m_BossList is left alone.
Ptr<Enemy> EnemyManager::Create() {
    m_EmList.push_back(Make<Enemy>(Make<EnemyParam>(), false));
    return m_EmList.back();
}

// Takes the enemy off the two standing lists. An action list that already holds it keeps it until
// that list is cleared.
void EnemyManager::Delete(const Ptr<Enemy>& em) {
    m_EmList.Remove(em);
    if (em->IsBoss()) m_BossList.Remove(em);
}

Ptr<Enemy> EnemyManager::CreateBigBoss(const EnemyParam& param, bool is_init) {
    m_BigBoss = MakeEnemy(param, is_init);
    // Set after construction, whatever the given record says. SubStatusAbnormal chooses between
    // panel and boss view by this flag.
    m_BigBoss->_Param->_is_big_boss = true;
    return m_BigBoss;
}

void EnemyManager::AddTurnAll() {
    for (const Ptr<Enemy>& em : m_EmList) ++em->_Param->_turn;
    if (IsExistBigBoss()) ++m_BigBoss->_Param->_turn;
}

void EnemyManager::SubRestTurnAll() {
    // The wait stops at 0 and stays there until RestoreEmAtkTurnAll: 2, 1, 0, 0. An enemy that has
    // just come or cannot act does not count at all.
    const auto waits = [](const Enemy& em) {
        return em._Param->_turn >= 1 && em._Param->_rest_atk_turn >= 1 && !em.IsConditionStop();
    };
    for (const Ptr<Enemy>& em : m_EmList) {
        if (!waits(*em) || IsFrozen(*em)) continue;
        --em->_Param->_rest_atk_turn;
        // The skill wait moves only together with the attack wait. An enemy whose attack wait is
        // already 0 gets no skill step here.
        em->_Param->SubSkillTurn(1);
    }
    if (!IsExistBigBoss()) return;
    if (waits(*m_BigBoss)) --m_BigBoss->_Param->_rest_atk_turn;
    // Stands outside the test above, so the big boss's countdown runs on even while its attack
    // wait is held.
    SubBigBossCntDown();
}

// Reads m_BigBoss without a null check, so call it only while there is one; SubRestTurnAll makes
// sure of that first.
void EnemyManager::SubBigBossCntDown() {
    if (m_BigBoss->IsBigBoss()) m_BigBoss->_Param->SubCntDown(1);
}

// Run this after MakeAtkEnemyList, which finds attackers by their finished wait. Once the wait is
// back at, say, 3, they would no longer be picked.
void EnemyManager::RestoreEmAtkTurnAll() {
    for (const Ptr<Enemy>& em : m_EmList)
        if (em->IsReadyAttack()) em->RestoreAtkTurn();
}
void EnemyManager::RestoreEmSkillTurnAll() {
    for (const Ptr<Enemy>& em : m_EmList)
        if (em->IsReadySkill()) em->RestoreSkillTurn();
}

void EnemyManager::MakeAtkEnemyList() {
    for (EnemyList* list : {&m_DoAtkNmlList, &m_DoBossExt1List, &m_DoBossExt2List, &m_InvokeBossExt2List})
        list->clear();
    for (const Ptr<Enemy>& em : m_EmList) {
        const EnemyParam& param = *em->_Param;
        const ENEMY_ID id = IdOf(em);
        // The three tests inside are independent, so one enemy can stand in several action lists
        // in the same turn.
        if (em->IsReadyTurnAttack() && !em->IsConditionStop() && !IsFrozen(*em)) {
            if (EnemyDef::IsNormalAtkType(id, param._transform_no)) m_DoAtkNmlList.push_back(em);
            if (EnemyDef::IsBossExt1Type(id) && param._rest_skill_turn == 0) m_DoBossExt1List.push_back(em);
            if (EnemyDef::IsBossExt2Type(id, param.GetEnemyType())) m_DoBossExt2List.push_back(em);
        }
        // Forced types get in without regard to wait, stop or freeze. The Contains test keeps an
        // enemy that also qualified above from acting twice.
        if (EnemyDef::IsBossForceExt1Type(param) && !m_DoBossExt1List.Contains(em)) m_DoBossExt1List.push_back(em);
        if (EnemyDef::IsBossForceExt2Type(param) && !m_DoBossExt2List.Contains(em)) m_DoBossExt2List.push_back(em);
    }
}

void EnemyManager::SubBossExt2CntDownAll() {
    m_BossCountdownMin = 999;
    for (const Ptr<Enemy>& em : m_DoBossExt2List) {
        if (!em->_Icon || em->IsDie()) continue;
        EnemyParam& param = *em->_Param;
        // For a RAT the countdown pauses while it cannot act; for other types it goes on.
        if (param._enemy_type != ENEMY_TYPE::RAT || !em->IsConditionStop()) param.SubCntDown(1);
        em->_Icon->ApplyEnemyParam();
        // Only bosses count for the minimum: with bosses at 4 and 2 and an ordinary enemy at 1 it
        // becomes 2.
        if (em->IsBoss()) m_BossCountdownMin = std::min(m_BossCountdownMin, param._cnt_down);
        if (param._cnt_down == 0) m_InvokeBossExt2List.push_back(em);
    }
    // Emptied so that another call in the same turn counts nobody down twice.
    m_DoBossExt2List.clear();
}

void EnemyManager::SubStatusAbnormal() {
    // Walks a copy, so the loop stays valid if m_EmList changes on the way.
    for (const Ptr<Enemy>& em : EnemyList(m_EmList)) SubStatusAbnormal(*em);
    if (IsExistBigBoss()) SubStatusAbnormal(*m_BigBoss);
}

void EnemyManager::SubStatusAbnormal(Enemy& em) {
    // Bits telling where a status is shown. A PANEL mark gives 1 & 2 = 0 for the big boss and
    // stays hidden there, while BOTH is 3 and passes for either.
    enum { HIDDEN = 0, PANEL = 1, BOSS = 2, BOTH = PANEL | BOSS };
    EnemyParam& param = *em._Param;
    const Ref<BattleScreen> screen = Sys::Battle()->m_UIController;
    const bool big = param._is_big_boss;
    EnemyView* const view = big ? (screen ? screen->BossView() : nullptr) : em._Icon ? em._Icon->m_View.Get() : nullptr;
    // Without a view nothing is drawn, but the counts still run. MAX_NUM marks a status that has
    // no sign to switch.
    const auto show = [&](int where, ENEMY_CONDITION condition, bool on) {
        if (view && condition != ENEMY_CONDITION::MAX_NUM && (where & (big ? BOSS : PANEL)))
            view->SetDispCondition(condition, on);
    };
    // Remembered before the countdown, because afterwards a count of 0 could mean either that it
    // ended just now or that it was not running.
    const bool overflows = param._overflow > 0, stunned = param._big_boss_stun > 0;
// Becomes one block for each listed status. A count of 2 drops to 1 and keeps its sign; a count of
// 1 drops to 0 and the sign goes out. Statuses at 0 are not touched.
#define ENEMY_STATUS(field, Name, Question, condition, acting, mark) \
    if (param.field > 0) {                                           \
        param.Sub##Name(1);                                          \
        show(mark, ENEMY_CONDITION::condition, param.field > 0);     \
    }
#include "battle/records/enemy_statuses.inc"
    if (overflows && param._overflow == 0) {
        param._transform_no = 1;
        if (const Ref<BattleShow> performer = Sys::Battle()->m_Performer; performer && em._Icon)
            performer->setEffect_EmAtkSpoilRecovery(em._Icon);
    }
    // Comes after all counts and the change of form, so the icon takes over the final values.
    if (em._Icon) em._Icon->ApplyEnemyParam();
    if (stunned && param._big_boss_stun == 0 && screen) screen->ApplyBossState();
}

void EnemyManager::UpdateEmParamAll() {
    for (const Ptr<Enemy>& em : m_EmList)
        if (em->_Icon) em->_Icon->UpdateEmParam();
    if (!IsExistBigBoss()) return;
    if (const Ref<BattleScreen> screen = Sys::Battle()->m_UIController)
        if (EnemyView* view = screen->BossView()) view->UpdateEmParam();
}

void EnemyManager::CheckEmSleepHealAll() {
    for (const Ptr<Enemy>& em : m_EmList) {
        // Any difference wakes, healing as well as damage, while a blow of 0 does not. Call it
        // after the HP have changed.
        if (!em->IsSleep() || em->_Param->_hp == em->_Param->_sleep_check_hp) continue;
        em->SetSleep(0);
        if (em->_Icon) em->_Icon->ApplyEnemyParam();
    }
}

// A beaten big boss stays in m_BigBoss but counts as absent, as does one with the id NORMAL.
bool EnemyManager::IsExistBigBoss() const {
    return m_BigBoss && IdOf(m_BigBoss) != ENEMY_ID::NORMAL && !m_BigBoss->IsDie();
}
bool EnemyManager::IsExistEnemy(ENEMY_ID enemy_id, ENEMY_ID enemy_id_2) const {
    return Any(m_EmList, [&](const Ptr<Enemy>& em) { return Is(em, enemy_id, enemy_id_2); });
}
bool EnemyManager::IsExistKeyBoss() const {
    return !IsExistBigBoss() && Any(m_BossList, [](const Ptr<Enemy>& em) { return em->IsKeyBoss(); });
}
// While the big boss lives it alone is compared; otherwise the bosses on the board are. Only the
// ids matter here, not IsKeyBoss.
bool EnemyManager::IsExistKeyBoss(ENEMY_ID boss_id, ENEMY_ID boss_id_2) const {
    return IsExistBigBoss() ? Is(m_BigBoss, boss_id, boss_id_2) : IsExistBoss(boss_id, boss_id_2);
}
Ptr<Enemy> EnemyManager::GetBoss(ENEMY_ID id, ENEMY_ID id_2) const {
    for (const Ptr<Enemy>& em : m_BossList)
        if (Is(em, id, id_2)) return em;
    return nullptr;
}
bool EnemyManager::IsExistCountdownKeyBoss() const {
    return Any(m_BossList, [](const Ptr<Enemy>& em) {
        return em->IsKeyBoss() && EnemyDef::IsBossExt2Type(IdOf(em), em->_Param->GetEnemyType());
    });
}
bool EnemyManager::IsExistCountdownBigBoss() const { return IsExistBigBoss() && m_BigBoss->IsKeyBoss(); }
bool EnemyManager::IsExistRareEnemy() const {
    return Any(m_EmList, [](const Ptr<Enemy>& em) {
        const ENEMY_TYPE type = em->_Param->_enemy_type;
        // Relies on the order of ENEMY_TYPE: a type added between PROTECTER and IMMUNITY, or after
        // STOLEN, becomes rare by its place.
        return (type >= ENEMY_TYPE::PROTECTER && type <= ENEMY_TYPE::IMMUNITY) || type >= ENEMY_TYPE::STOLEN ||
               IdOf(em) == ENEMY_ID::MIMIC;
    });
}
bool EnemyManager::IsExistStatusEnemy(ENEMY_CONDITION condition) const {
    return Any(m_EmList, [&](const Ptr<Enemy>& em) { return em->IsConditionCheck(condition); }) ||
           (IsExistBigBoss() && m_BigBoss->IsConditionCheck(condition));
}
EnemyList EnemyManager::GetDeathParasiteEnemyList() const {
    return Picked(m_EmList, [](const Ptr<Enemy>& em) { return em->IsParasiteBoss() && em->_Param->_hp <= 0; });
}
EnemyList EnemyManager::GetEmListWithoutBoss() const {
    // Asks each enemy, whereas GetEmNumWithoutBoss subtracts list sizes. The two agree only as
    // long as m_BossList holds exactly the bosses of m_EmList.
    return Picked(m_EmList, [](const Ptr<Enemy>& em) { return !em->IsBoss(); });
}
EnemyList EnemyManager::GetEmListWithType(ENEMY_TYPE type) const {
    return Picked(m_EmList, [&](const Ptr<Enemy>& em) { return em->_Param->_enemy_type == type; });
}
EnemyList EnemyManager::CreateEmListWithoutOwn(const Ptr<Enemy>& em) const {
    return Picked(m_EmList, [&](const Ptr<Enemy>& other) { return other != em; });
}

}  // namespace zel
