// A boss on the board takes the traced panels for itself.
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/perform/act.h"
#include "battle/perform/director.h"
#include "battle/perform/show_row.h"
#include "battle/perform/shows.h"
#include "battle/records/enemy_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/perform.h"
#include "engine/record/fields.h"

namespace zel {

using enum SE_NAME;

// Draws the traced panels to a boss on the board, shows what it gains and, if its result says so,
// changes its shape. Play finds the boss, sends the movable panels toward its icon, calls showGain
// while they fly and waits for them. The first requested icon decides between attack power and
// healing, and the same flag picks the effect with which the panels land.
class BattlePerformAct_TraceFlushSnatch : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_TraceFlushSnatch, BattlePerformActBase)

  protected:
    Routine Play() override;

  private:
    void showGain(const Ref<BattleIcon>& thief, bool is_power);
};
FIELDS(BattlePerformAct_TraceFlushSnatch)
PLAYS(BattlePerformAct_TraceFlushSnatch, TRACE_FLUSH_SNATCH)

Routine BattlePerformAct_TraceFlushSnatch::Play() {
    const Ptr<Enemy> boss = _EmManager->GetBoss(ENEMY_ID::SNATCH, ENEMY_ID::PROSNATCH);
    if (!boss || !boss->_Icon) co_return;
    BattleIcon& thief = *boss->_Icon;
    const PerformCmnParam& pfm = *Params::Pfm();
    // An enemy or attack panel in front means power, another kind means healing. An empty list
    // gives false.
    const bool is_power = !_reqPerformIconList.empty() && (_reqPerformIconList[0]->IsEnemy() ||
                                                           _reqPerformIconList[0]->m_Kind == BTL_ICON_KIND::ATTACK);
    PanelList panels;
    for (const Ref<BattleIcon>& icon : _reqPerformIconList) {
        // These stay where they are, though one in first place still counts for is_power above.
        if (icon->IsEnemy() || icon->IsDurabilityPanel()) continue;
        BattleIconPerformer& panel = *PictureOf(*icon).m_IconPerformer;
        panel.ClearCallbacks();
        panel._PerformType = BTL_ICON_PERFORM_TYPE::SPOIL_MOVE_TO_TARGET;
        panel._Panel_Parent = _Parent->Get<Panel>();
        panel._Trans_Target = &thief.Host();
        // Spaced by the panels queued so far, so those left out make no gap.
        panel._Delay = pfm.PlAtkFlushDelayTerm_Other * static_cast<float>(panels.size());
        panel._Duration = 0.34f;
        panel._SetScale = {0.4f, 0.4f, 1};
        panel.RegistActionEndCallback(
            [this, is_power](const Ref<BattleIcon>& at) { _Parent->CreateEffect(is_power ? 30 : 188, at->Host()); });
        panels.push_back(&panel);
    }
    if (!panels.empty()) {
        showGain(boss->_Icon, is_power);
        co_await PlayPanels(panels);
    }
    // Also reached when no panel flew: the change of shape does not depend on a gain.
    if (!thief.m_ComputeResult->_IsPlAtkTransformed) co_return;
    co_await Wait(0.3f);
    _Parent->CreateEffect(23, thief.Host(), pfm.EffScale_MissileHit, pfm.EffSpd_MissileHit);
    PictureOf(thief).Sprite()->SetAlpha(0);
    co_await Wait(pfm.PlAtkTransformWait);
    PictureOf(thief).Sprite()->SetAlpha(1);
    // Applied in the same step that makes the picture visible again, after a wait with alpha 0, so
    // the old shape does not flash up.
    thief.ApplyEnemyParam();
    co_await Wait(pfm.PlAtkTransformWait);
    BattleShows::PlaySE(BOSSSCREAM);
}

// While the panels still fly.
void BattlePerformAct_TraceFlushSnatch::showGain(const Ref<BattleIcon>& thief, bool is_power) {
    if (!is_power) return _Parent->ShowEmHeal(thief, thief->m_ComputeResult->_RecoverVal_Spoiler);
    // The caption waits for the panels to come near, whereas a heal is shown at once. The captured
    // Ref holds the icon until then.
    Later(Params::Pfm()->EffDelay_SpoilerAbsorb, [this, thief] {
        _Parent->CreateCaption(thief->Host(), BATTLE_CAPTION::ATK_UP);
        thief->SetDispPlus(true);
    });
}

}  // namespace zel
