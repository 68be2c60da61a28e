// A boss falls: the board goes dark around it, it trembles, bursts, and its fall is announced.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/board/performer.h"
#include "battle/board/picture.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/perform/act.h"
#include "battle/perform/director.h"
#include "battle/perform/show_row.h"
#include "battle/perform/shows.h"
#include "battle/records/enemy_param.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"

namespace zel {

using enum SE_NAME;

// Darkens the board and lowers the music for one fallen boss, and undoes both at the end of Play.
// If no fallen boss has an active icon, Play returns before it changes anything.
class BattlePerformAct_BossWin : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_BossWin, BattlePerformActBase)

  protected:
    Routine Play() override;

  private:
    Ref<BattleIcon> fallen() const;
};
FIELDS(BattlePerformAct_BossWin)
PLAYS(BattlePerformAct_BossWin, BOSS_WIN)

Ref<BattleIcon> BattlePerformAct_BossWin::fallen() const {
    // The first match in the list wins, so if several bosses fell in one step, one of them is
    // shown. A boss without an icon, or with an inactive one, is passed over.
    for (const Ptr<Enemy>& boss : _EmManager->m_BossList)
        if (boss->IsDie() && boss->_Icon && boss->_Icon->Host().Active()) return boss->_Icon;
    return nullptr;
}

Routine BattlePerformAct_BossWin::Play() {
    const Ref<BattleIcon> icon = fallen();
    if (!icon) co_return;
    // Has to be taken before everything goes dark, because afterwards nothing tells which panels
    // were lit.
    const IconList lit = _IconManager->GetNeutralIconList(false);
    _IconManager->SetAllIconNeutral(true);
    // Comes after the call for all icons, which has darkened the boss too.
    icon->SetNeutralColor(false);
    PictureOf(*icon).Sprite()->color = {1, 0.5f, 0.5f, 1};
    // Read once, so the volume is raised at the end exactly when it was lowered here, even if the
    // setting changes in between.
    const bool music = SysSound::IsMusicOn();
    if (music) Sys::Sound()->SetBGMVolume(BGM_CHANNEL::CHANNEL_1, 0.3f);
    BattleShows::PlaySE(BOSS_BOMB);
    for (int i = 0; i < 4; ++i) {  // it doesn't hold
        PictureOf(*icon).Tremble();
        // Effects 4 and 23 take turns, growing from 0.5 over 0.65 and 0.8 to 0.95; four rounds of
        // 0.25 make up one second.
        _Parent->CreateEffect(i % 2 ? 23 : 4, icon->Host(), 0.5f + 0.15f * static_cast<float>(i));
        co_await Wait(0.25f);
    }
    _Parent->flushEffect_Boss(*icon);
    _Parent->ShakeCamera();
    BattleShows::PlaySE(BOSS_VANISH, 0.4f);
    PictureOf(*icon).m_Anim_Icon_Hide->StartAnim();
    PictureOf(*icon).m_IconPerformer->IsNoReuse = true;  // nobody could see it
    co_await Wait(1);
    if (_Parent->_BtlUI) _Parent->_BtlUI->m_UIProgressBar->SetDispBossApper(false, false);
    _Parent->PlayBanner(BATTLE_BANNER::BOSS_KILL);
    while (!_Parent->IsBannerEnd()) co_await NextFrame();

    // The references were taken before several waits, so each is tested again. The boss itself is
    // left out and isn't lit with the others.
    IconList still;  // those that were lit, and are still there
    for (const Ref<BattleIcon>& each : lit)
        if (each && each != icon && each->Host().Active()) still.push_back(each);
    _IconManager->SetIconListNeutral(false, still);
    if (music) Sys::Sound()->SetBGMVolume(BGM_CHANNEL::CHANNEL_1, 1);
}

// The other enemies flee from a battle that is won.
class BattlePerformAct_BossWinEnemyFlush : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_BossWinEnemyFlush, BattlePerformActBase)

  protected:
    // Only shows the panels leaving. They stay in the flush list, from which Refill takes them off
    // the board once Play has returned.
    Routine Play() override {
        PanelList panels;
        for (const Ref<BattleIcon>& icon : *_IconManager->m_FlushFinalList) {
            BattleIconPerformer& panel = *PictureOf(*icon).m_IconPerformer;
            // Cleared first, so that the callback registered below is the only one to answer the
            // hit.
            panel.ClearCallbacks();
            panel._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
            // The number of panels collected so far sets the delay: 0, 0.02, 0.04 seconds and so
            // on.
            panel._Delay = 0.02f * static_cast<float>(panels.size());
            panel.RegistHitCallback([this](const Ref<BattleIcon>& at) {
                _Parent->flushEffect_Escape(*at);
                BattleShows::PlayHitSE(EM_ESCAPE);
            });
            panels.push_back(&panel);
        }
        co_await PlayPanels(panels);
    }
};
FIELDS(BattlePerformAct_BossWinEnemyFlush)
PLAYS(BattlePerformAct_BossWinEnemyFlush, BOSS_WIN_ENEMY_FLUSH)

}  // namespace zel
