/*
 * Runs an act from start to end. SetUpEnv fetches the battle's shared objects and has to come
 * first, since the other methods go through them; Prepare then copies the step's panels, and
 * StartAction launches a routine that awaits Play and then Refill. Refill and Conclude both change
 * the board through replaceFlushed, the one over time, the other at once. The remaining methods
 * help the derived acts to wait, to play panels and to pick targets.
 */
#include "battle/perform/act.h"

#include "app/frame/timer.h"
#include "app/util/random.h"
#include "battle/model/board.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/perform/director.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/params/perform.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattlePerformActBase)

void BattlePerformActBase::SetUpEnv() {
    const SysBattle& battle = *Sys::Battle();
    _BtlSetting = battle.m_Setting;
    _PlParam = _BtlSetting->m_PlParam;
    _IconManager = battle.m_IconManager;
    _EmManager = battle.m_EnemyManager;
    _Computer = &Computer();
    _Parent = Get<BattlePerformer>();
    _PfParam = &_Parent->_PfParam;
}
void BattlePerformActBase::Prepare() { _reqPerformIconList = _Computer->m_ReqFlushComboList; }

void BattlePerformActBase::StartAction(bool beside) {
    _Run.Stop();
    // Play may raise this for its own run, so it is set back before the routine is made.
    m_FallWait = Params::Pfm()->IconFallWaitTime;
    _Run = run(beside);
}
Routine BattlePerformActBase::run(bool beside) {
    const Routine play = Play();
    co_await play;
    _IconManager->m_GridMap->ApplyTrapIcon(), _IconManager->m_GridMap->ApplySurviveIcon();
    if (!beside) co_await Refill();
}

void BattlePerformActBase::Conclude() { replaceFlushed(); }

bool BattlePerformActBase::replaceFlushed() {
    BattleIconManager& board = *_IconManager;
    // With nothing flushed the board stays untouched, and Refill learns that no panels will fall.
    if (board.m_FlushFinalList->empty()) return false;
    board.FlushFinal();
    board.SupplyFinal();
    // Both checks read the list of supplied panels, so they come after SupplyFinal.
    _Computer->CheckAndSetEnemy(board.m_SupplyFinalList, ENEMY_POP_TYPE::NORMAL);
    _Computer->CheckSupplyIconAffects(board.m_SupplyFinalList);
    return true;
}

Routine BattlePerformActBase::Refill() {
    BattleIconManager& board = *_IconManager;
    // A longer wait counts once: the exchange hands it over and leaves the usual one behind.
    const float usual = Params::Pfm()->IconFallWaitTime, wait = std::exchange(m_FallWait, usual);
    if (!replaceFlushed()) {
        // Blows are read before the next step covers them. Whoever has chosen a skill goes on at once.
        if (wait > usual && !_PfmClass.Skill()) co_await Wait(0.3f);
        co_return;
    }
    _Parent->CheckPlus();  // also of those that come
    co_await Wait(wait);
    // The board is stepped at least once before it is asked whether all have stopped.
    do {
        board.Execute();
        co_await NextFrame();
    } while (!board.IsAllStop());
}

Routine BattlePerformActBase::Wait(float seconds) {
    while (!NimbrelUtil::CheckSubTime(seconds)) co_await NextFrame();
}

// The list is taken by value, so the coroutine keeps its own copy across its waits. All panels
// start before the first is awaited, which makes the whole as long as its slowest panel; one that
// has gone meanwhile counts as finished.
Routine BattlePerformActBase::PlayPanels(PanelList panels) {
    for (const Ref<BattleIconPerformer>& panel : panels) panel->StartPerform();
    for (const Ref<BattleIconPerformer>& panel : panels)
        while (panel && panel->IsActive) co_await NextFrame();
}

// ---------------------------------------------------------------------------------------------------------------------

float BattlePerformActBase::ScaleOnPanel(int effect_no) {
    switch (effect_no) {
        case kReplaceByAgents:
        case kReplaceByEnemies:
            return Random::Looks().Range(Params::Pfm()->EffScale_Replace_Min, Params::Pfm()->EffScale_Replace_Max);
        case 555:
        case 556:
        case 593:
            return 0.5f;
        case 570:
        case 571:
            return 0.3f;
        case 758:
            return 1.3f;
        default:
            return 1;
    }
}
void BattlePerformActBase::replaceDispIconList(const IconList& list, int effect_no) {
    for (const Ref<BattleIcon>& icon : list) {
        PictureOf(*icon).Redraw();
        _Parent->CreateEffect(effect_no, icon->Host(), ScaleOnPanel(effect_no));
    }
    _Parent->CheckPlus();
}

const PlayerParam& BattlePerformActBase::AttackerOf(const BattleIconComputeResult& result) const {
    // A negative number stands for the leading agent; from 0 on it is an index into the members.
    return result._TargetPlNum < 0 ? *_PlParam : *_BtlSetting->m_MemberPlParams[result._TargetPlNum];
}

IconList BattlePerformActBase::Targets(ORDER order) const {
    IconList targets;
    // The map's cell must still hold this very icon; one that has been replaced there is left out.
    for (const Ref<BattleIcon>& icon : _reqPerformIconList)
        if (icon->IsEnemy() && icon->m_Enemy && icon->MapInfo().m_Icon == icon && icon->Host().ActiveSelf())
            targets.push_back(icon);
    if (order == AS_LISTED) return targets;
    targets = UniUtil::Shuffle(std::move(targets));
    // The partition needn't keep the order within each group, as it is random already. A shuffle
    // of boss, a, b ends with the boss behind a and b.
    std::ranges::partition(targets, [](const Ref<BattleIcon>& icon) { return !icon->m_Enemy->IsBoss(); });
    return targets;
}

}  // namespace zel
