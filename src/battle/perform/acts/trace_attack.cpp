// Traced attack panels burst, and then the enemies on the trace are hit. Pursuits are the same without panels.
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/perform/acts/hits.h"
#include "battle/perform/show_row.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/skill_text.h"
#include "data/player/agent_info.h"
#include "engine/record/fields.h"

namespace zel {

using enum SE_NAME;

// Bursts the traced attack panels one after the other and then shows the hits on the targets. Play
// queues the panels with a callback to burst, which sends a ball to the first target and gathers
// what the panel does to agents. When the panels are done, ShowHits follows if there are targets,
// and showParty closes with damage, absorption and breaks. The gathered damage lives in a member
// because the callbacks fill it while Play is waiting, so it must be cleared before a run.
class BattlePerformAct_TraceFlushAttack : public BattlePerformHitAct {
    COMPONENT(BattlePerformAct_TraceFlushAttack, BattlePerformHitAct)

  protected:
    Routine Play() override;

  private:
    void burst(const BattleIcon& icon);
    Routine showParty();
    List<TargetDmg> m_panelEffectList;  // what some panels do to agents
};
FIELDS(BattlePerformAct_TraceFlushAttack)
PLAYS(BattlePerformAct_TraceFlushAttack, TRACE_FLUSH_ATTACK, TRACE_FLUSH_ATTACK_TAG, PLAYER_ATTACK_PURSUE,
      PLAYER_ATTACK_PURSUE_TAG)

Routine BattlePerformAct_TraceFlushAttack::Play() {
    const PerformCmnParam& pfm = *Params::Pfm();
    // A factor on the delays between panels and between hits. Tag battles stay at 1 whatever
    // battle speed is set.
    const float speed = _BtlSetting->IsBattleModeTag() ? 1 : Sys::Battle()->GetBattleSpeed();
    m_panelEffectList.clear();
    // Must be reset before the first ball flies, as its arrival in burst looks at this flag.
    _Parent->ForFrames([](BattleUIStatusPlayer& frame) { frame.m_IsRingOut = false; });
    PanelList guns;
    for (const Ref<BattleIcon>& icon : _reqPerformIconList) {
        // Other kinds do not burst here, and neither does a durability panel that has some
        // durability left.
        if (icon->m_Kind != BTL_ICON_KIND::ATTACK || (icon->IsDurabilityPanel() && icon->m_StatusDurability > 0))
            continue;
        BattleIconPerformer& panel = *PictureOf(*icon).m_IconPerformer;
        panel.ClearCallbacks();
        panel._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
        // Counts the queued panels, not the icons, so a skipped icon leaves no gap in the rhythm.
        panel._Delay = pfm.PlAtkFlushDelayTerm_Attack * speed * static_cast<float>(guns.size());
        panel.RegistHitCallback([this](const Ref<BattleIcon>& at) { burst(*at); });
        guns.push_back(&panel);
    }
    co_await PlayPanels(guns);

    if (const IconList targets = Targets(); !targets.empty()) {
        co_await Wait(pfm.PlAtkFlushWait);
        const float term = pfm.PlAtkFlushDelayTerm * speed;
        // The second value is the time from the first target to the last: four targets span three
        // terms, a single one spans 0.
        _Parent->PlayCartridgeSE(_Computer->m_HitEmList.Count(), term * static_cast<float>(targets.Count() - 1));
        co_await ShowHits(targets, term);
    }
    co_await showParty();
}

void BattlePerformAct_TraceFlushAttack::burst(const BattleIcon& icon) {
    _Parent->flushEffect_Normal(icon);
    if (const IconList targets = Targets(); !targets.empty())
        _Parent->CreateBall(icon.Host(), targets[0]->Host(), Color::Hex(0xffc070), 0.22f);
    const List<TargetDmg>& harm = icon.m_ComputeResult->_HitStatusDmg;
    m_panelEffectList.insert(m_panelEffectList.end(), harm.begin(), harm.end());
    // From here on it concerns tag battles and typed attack panels alone.
    if (!_BtlSetting->IsBattleModeTag() || !icon.IsTypeAttack()) return;
    // Shells feed the members of their type.
    bool feeds = false;
    constexpr float kFlight = 0.5f;
    _Parent->ForFrames([&](BattleUIStatusPlayer& frame) {
        const PlayerParam& member = *frame.m_PlParam;
        if (member.IsDie() || !BattleDef::CheckMatchGunType(icon.m_GunType, member._type)) return;
        feeds = true;
        static constexpr int kArrivals[] = {217, 224, 225, 226};  // by type
        const auto type = static_cast<std::size_t>(member._type);
        // A type outside the table falls back to its first entry: 2 gives 225, 7 gives 217.
        const int effect = kArrivals[type < std::size(kArrivals) ? type : 0];
        _Parent->CreateBall(icon.Host(), frame.Host(), AgentDef::GetAgentTypeColor(member._type),
                            kFlight * Sys::Battle()->GetBattleSpeed(), Random::Looks().Range(0.0f, 0.2f),
                            Bound(this, [this, fed = Ref<BattleUIStatusPlayer>(&frame), effect] {
                                // Half a second or so passes in flight, and the frame may be gone
                                // by then.
                                if (!fed) return;
                                _Parent->CreateEffect(effect, fed->Host());
                                // Looked at on arrival, not at the start, so a ball that comes
                                // late does not light a frame whose ring has gone out meanwhile.
                                if (!fed->m_IsRingOut) fed->SetDispSelected(true, true, false);
                            }));
    });
    // One sound however many members are fed, and none if no living member matches.
    if (feeds) BattleShows::PlaySE(BATTLE_AURA, kFlight);
}

Routine BattlePerformAct_TraceFlushAttack::showParty() {
    if (!m_panelEffectList.empty()) {
        for (TargetDmg& each : m_panelEffectList) each.is_armor_break = false;  // that comes after the numbers
        _Parent->ShowPlDmg(m_panelEffectList, BattleShows::SUFFERED);
        co_await Wait(0.5f);
    }
    // The absorbed total becomes one heal entry, for target 0.
    if (_PfParam->_TotalAbsorption > 0) {
        TargetHeal heal(0);
        heal.hp_heal = _PfParam->_TotalAbsorption;
        _Parent->ShowPlHeal({heal}, false);
    }
    if (!_PfParam->_PlBreakList.empty()) {
        List<TargetDmg> breaks;
        // New entries with just a target and the break flag: the damage was shown before, and this
        // call adds the breaks.
        for (const TargetDmg& each : _PfParam->_PlBreakList) breaks.emplace_back(each.target).is_armor_break = true;
        _Parent->ShowPlDmg(breaks, BattleShows::SILENT);
        co_await Wait(0.2f);
    }
    _Parent->RestoreFrames();
    // A big boss is still to come.
    if (_Parent->_BtlUI && !_Parent->_BtlUI->BossView()) _Parent->_BtlUI->m_UIStatus->PutOutRings();
}

}  // namespace zel
