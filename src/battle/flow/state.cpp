/*
 * Runs the states of a battle one step a frame and holds them back while a performance plays.
 * Move() is the gate: play() closes it, and it opens once the performer is no longer active.
 * Around a flush the order is settle(), which hands the flushed panels to the board, then
 * refill(), then showGains(). playNext() works through a table of effects in the same manner, one
 * performance at a time.
 */
#include "battle/flow/state.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/board/picture.h"
#include "battle/boss/boss.h"
#include "battle/flow/raid.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/records/player_param.h"
#include "battle/skill/ground.h"
#include "data/defs/enums/turn.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleFlowState)
FIELDS(EffectsState)

void BattleFlowState::Move() {
    // A great shadow's fall counts at once: its hour may end while it is shown. So does what those did who lie there.
    if (const Ptr<Enemy>& boss = enemies().m_BigBoss;
        boss && (boss->IsDie() || nobodyLives()) && BossComputer().IsBigBossCheckAttack())
        RaidExchange().Report(setting());
    // In the frame in which the performance is found to be over only the mark is cleared; the next
    // step runs a frame later.
    if (!m_IsPerforming) return step();
    m_IsPerforming = performer().IsActive();
}

void BattleFlowState::detour(BTL_TURN_STATE state, int return_step) {
    // Reserved before the switch, so that the state and step to come back to are known when the
    // other one ends.
    m_Owner->SetReserveState(m_No, return_step);
    to(state);
}
void BattleFlowState::play() {
    performer().StartActor();
    // Takes hold from the next Move(); the rest of the current step still runs.
    m_IsPerforming = true;
}
void BattleFlowState::play(ShowId show) {
    performer().PrepareActor(show);
    play();
}

void BattleFlowState::settle() {
    Computer().CheckChangeStatus();
    m_Owner->CheckCreateStatusUpEvent();
    performer().StokBattleInfo_After();
    recordFlush();
}
void BattleFlowState::recordFlush() {
    // An empty list isn't handed over, so it never replaces the one the board has.
    if (const Ptr<IconList>& flushed = Computer().m_FlushFinalList; !flushed->empty())
        board().SetUpdateFlushFinalList(flushed);
}
void BattleFlowState::refill() {
    if (Computer().m_FlushFinalList->empty()) return;
    board().DecideSupplyKind();
    board().CheckAffectSupplyList();
    board().CheckEmulateSupplyAndTrace();
}

void EffectsState::dropRocks() {
    const IconList freed = DropRocks();
    for (const Ref<BattleIcon>& icon : freed) {
        // A freed panel without a view has nothing to animate, but it still counts for the sound,
        // which plays once for all.
        if (!icon->m_View) continue;
        const PanelPicture& picture = PictureOf(*icon);
        picture.m_Sprite_Status2->Host().SetScale(1.0f);
        picture.m_Anim_Status2_Hide_Slide->StartAnim();
        picture.m_Anim_Status2_Hide_Alpha->StartAnim();
    }
    if (!freed.empty()) performer().PlaySE(SE_NAME::TRAP_ROCK_FALL);
}

bool EffectsState::playNext(const std::vector<TurnEffect>& all) {
    dropRocks();  // the effect before may have let some sink
    BattleSkillComputer& computer = SkillComputer();
    // Effects with nothing to show are passed in the same frame: if the first two return an empty
    // name and the third a show, one call gets as far as the third.
    while (m_Effect < all.size()) {
        const std::string_view show = all[m_Effect].run(computer, all[m_Effect].name);
        // Moved on before any performance or detour, so that coming back doesn't run the same
        // effect twice.
        m_Effect = NextEffect(all, m_Effect, !show.empty());
        if (show.empty()) continue;
        if (show == EnumText(S::CHANGE_AGENT)) {
            detour(S::CHANGE_AGENT, m_Rno);
            return true;
        }
        recordFlush();
        refill();
        // A name that isn't a known show is played as REPLACE.
        play(ShowId::Find(show).value_or(BTL_PFM_CLASS::REPLACE));
        return true;
    }
    return false;
}

void BattleFlowState::showGains() {
    // The exchange empties the list, so each gain is shown once. Those who have since died, lost
    // the bonus or left the team are passed over.
    for (const Ptr<PlayerParam>& pl : std::exchange(result()._EnhancedAtkupPlList, {})) {
        if (pl->IsDie() || !pl->_is_acc_atk_up || !m_Owner->m_MemberPlParams.Contains(pl)) continue;
        const Ref<BattleUIStatusPlayer> frame = ui().m_UIStatus->GetPlayerStatusUI(pl);
        frame->CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::ACC_ATK_UP);
        frame->Apply(BTL_PL_STATUS_ICON::ACC_ATK_UP);
    }
    if (std::exchange(result()._IsGetEnergyApply, false)) {
        const Vec3 gauge = ui().m_UIStatus->m_Sprite_EnergyGauge->Host().WorldPosition();
        Sys::Effect()->CreateEffect(Effect(224), gauge.x, gauge.y - 0.1f * BattleShows::kHalfView);
        ui().m_UIStatus->Restore_EnergyNum();
    }
}

// The key boss's fall goes first if both apply. False means that there is nothing to celebrate and
// the caller goes on by itself.
bool BattleFlowState::toWin(int return_step) {
    if (result()._IsKeyBossWin)
        detour(S::BOSS_WIN_PERFORM, return_step);
    else if (setting().m_QuestClearStatus == QUEST_CLEAR_STATUS::CLEAR_CONFIRM)
        detour(S::QUEST_CLEAR_GO_OR_BACK_CONFIRM, return_step);
    else
        return false;
    return true;
}

void BattleFlowState::playMusic(BGM_NAME bgm) const {
    if (!SysSound::IsMusicOn()) return;
    Sys::Sound()->StopBGM();
    Sys::Sound()->SetBGMVolume(BGM_CHANNEL::MAIN_CHANNEL, 1);
    Sys::Sound()->PlayBGM(bgm, true);
}

}  // namespace zel
