// What happens to the party between attacks.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/board/performer.h"
#include "battle/board/picture.h"
#include "battle/model/board.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/perform/act.h"
#include "battle/perform/boss_words.h"
#include "battle/perform/director.h"
#include "battle/perform/show_row.h"
#include "battle/perform/shows.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "battle/ui/screen.h"
#include "battle/ui/status.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/item_count.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/skill_text.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"

namespace zel {

using enum SE_NAME;

// Agents rise again, or get their armour back.
class BattlePerformAct_MemberRestore : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_MemberRestore, BattlePerformActBase)

  protected:
    // Effects for the flagged slots come first and their frames are remembered; then one sound, a
    // second's wait, and the captions together. FUKUTSU goes another way: its captions appear at
    // once, and since no table row names that class, the routine ends at the empty check without
    // sound or wait.
    Routine Play() override;
};
FIELDS(BattlePerformAct_MemberRestore)
PLAYS(BattlePerformAct_MemberRestore, DIVINNE_BRESSING, SHIELD_BREAK_REGENERATE, REPAIR_SHIELD_REGENERATE, FUKUTSU)

Routine BattlePerformAct_MemberRestore::Play() {
    using P = BattlePerformParam;
    using C = BTL_PFM_CLASS;
    using S = BTL_PL_STATUS_APPEAR_SPRITE;
    // A row ties a perform class to one set of flags by slot. Two rows may share a class, so one
    // run can mix captions: under DIVINNE_BRESSING, slot 0 flagged in the first set and slot 2 in
    // the second give two effects with different captions.
    struct Restored {
        C by;
        P::TagFlags P::*members;
        int effect;
        S caption;
    };
    static constexpr Restored kRestored[] = {
        {C::DIVINNE_BRESSING, &P::_IsDivineBressingTag, 164, S::DIVINE_BRESSING},
        {C::DIVINNE_BRESSING, &P::_IsCatalystRecoverTag, 164, S::FULL_RECOVER},
        {C::SHIELD_BREAK_REGENERATE, &P::_IsShieldFukugenTag, 33, S::SHIELD_FUKUGEN},
        {C::SHIELD_BREAK_REGENERATE, &P::_IsShieldBreakRegenerateTag, 33, S::SHIELD_BREAK_REGENERATE},
        {C::REPAIR_SHIELD_REGENERATE, &P::_IsRepairShieldRegenerateTag, 33, S::SHIELD_FUKUGEN}};

    // A missing frame costs just the caption; the frames are restored either way.
    const auto show = [this](const Ref<BattleUIStatusPlayer>& frame, S caption) {
        if (frame) frame->CreateAppearSprite(caption);
        _Parent->RestoreFrames();
    };
    if (_PfmClass == C::FUKUTSU)  // never fell
        for (const int target : _PfParam->_PlTargetList) show(_Parent->Frame(target), S::FUKUTSU);
    // Entries follow the table order, so a member flagged in two rows of the same class is entered
    // twice and gets both captions, the later row's last.
    std::vector<std::pair<Ref<BattleUIStatusPlayer>, S>> risen;
    // The class test sits in the loop condition, so a row for another class runs zero times.
    for (const auto& [by, members, effect, caption] : kRestored)
        for (int frame = 0; by == _PfmClass && frame < 4; ++frame) {
            if (!(_PfParam->*members)[static_cast<std::size_t>(frame)]) continue;
            // Effect 164 is drawn at a fixed 0.3, while 33 takes the size that belongs to the
            // slot.
            _Parent->CreateEffect(effect, _Parent->PlaceOf(frame), effect == 164 ? 0.3f : _Parent->SizeOf(frame));
            risen.emplace_back(_Parent->Frame(frame), caption);
        }
    if (risen.empty()) co_return;
    BattleShows::PlaySE(_PfmClass == C::DIVINNE_BRESSING ? BATTLE_RECOVER : SKILL_RESTORE_INVOKE);
    co_await Wait(1);
    for (const auto& [frame, caption] : risen) show(frame, caption);
}

// After a lead-in wait, the living members under electricity get their effect and hit sound
// together, with one common wait behind them. Both waits run even if no member qualifies, so the
// act lasts equally long.
class BattlePerformAct_PlayerTurnSkipped : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_PlayerTurnSkipped, BattlePerformActBase)

  protected:
    Routine Play() override {
        const PerformCmnParam& pfm = *Params::Pfm();
        co_await Wait(pfm.PlElectricTurnSkipBeforeWait);
        // Place and size come from the member's own _frame, not from its position in this list.
        for (const Ptr<PlayerParam>& member : _BtlSetting->m_MemberPlParams) {
            if (member->IsDie() || !member->IsElectric()) continue;
            _Parent->CreateEffect(42, _Parent->PlaceOf(member->_frame), _Parent->SizeOf(member->_frame));
            BattleShows::PlayHitSE(EM_ATK_ELECTRIC);
        }
        co_await Wait(pfm.PlElectricTurnSkipWait);
    }
};
FIELDS(BattlePerformAct_PlayerTurnSkipped)
PLAYS(BattlePerformAct_PlayerTurnSkipped, PLAYER_TURN_SKIPPED)

class BattlePerformAct_HealSkillDisable : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_HealSkillDisable, BattlePerformActBase)

  protected:
    Routine Play() override {
        const PerformCmnParam& pfm = *Params::Pfm();
        // Without a battle screen the effect and the lock display fall away, but sound and wait
        // remain, so the timing of the show does not change.
        if (const Ref<BattleUIController>& ui = _Parent->_BtlUI) {
            _Parent->CreateEffect(22, ui->m_UIStatus->m_SkillBoard->Host(), 3);
            ui->m_UIStatus->SetDispSkillLock(false, false);
        }
        BattleShows::PlaySE(HEAL_SKILL_DISABLE);
        co_await Wait(pfm.PlHealSkillDisableBeforeWait + pfm.PlHealSkillDisableWait);
    }
};
FIELDS(BattlePerformAct_HealSkillDisable)
PLAYS(BattlePerformAct_HealSkillDisable, HEAL_SKILL_DISABLE)

// The fallen party goes on: the whole board is dealt anew, and the music begins again.
class BattlePerformAct_Continue : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_Continue, BattlePerformActBase)

  protected:
    Routine Play() override {
        PanelList panels;
        const IconList gone = *_IconManager->m_FlushFinalList;
        for (const Ref<BattleIcon>& icon : gone) {
            BattleIconPerformer& panel = *PictureOf(*icon).m_IconPerformer;
            // The performer belongs to the panel's picture and outlasts this act. Callbacks left
            // from an earlier act go first, or they would run beside the new one.
            panel.ClearCallbacks();
            panel._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
            // The delay grows with the panels already queued: the first starts at 0, the fiftieth
            // at 0.49 seconds, which makes the board burst in a wave.
            panel._Delay = 0.01f * static_cast<float>(panels.size());
            panel.RegistHitCallback([this](const Ref<BattleIcon>& at) { _Parent->flushEffect_Normal(*at); });
            panels.push_back(&panel);
        }
        if (_Parent->_BtlUI) _Parent->_BtlUI->m_UIStatus->InitialApplyImmediate(true, false);
        BattleShows::PlaySE(SKILL_REPLACE_INVOKE);
        if (SysSound::IsMusicOn()) {
            // The volume is set before the track starts, so the music does not begin at whatever
            // level the channel was left with.
            Sys::Sound()->SetBGMVolume(BGM_CHANNEL::CHANNEL_1, 1);
            Sys::Sound()->PlayBGM(Sys::Battle()->CurrentBattleBgm(), true, false);
        }
        co_await PlayPanels(panels);
    }
};
FIELDS(BattlePerformAct_Continue)
PLAYS(BattlePerformAct_Continue, CONTINUE)

// What is special about a stage.
class BattlePerformAct_StageSpEnvEffect : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_StageSpEnvEffect, BattlePerformActBase)

  protected:
    Routine Play() override {
        // Tag battles hang the show on the boss, others on the first member's place. The opening
        // effect and the captions share this anchor.
        SceneObject& at = _BtlSetting->IsBattleModeTag() ? PlaceOfBoss(*_Parent) : _Parent->PlaceOf(0);
        _Parent->CreateEffect(728, at);
        BattleShows::PlaySE(BATTLE_BIG_BOSS_SP_AURA);
        co_await Wait(1);
        // Specials are told one by one, 0.7 seconds apart, after the opening second: three of them
        // take 1 + 3 × 0.7 = 3.1 seconds.
        for (const STAGE_SP_ENV special : _Computer->m_StageSpEnvList) {
            // The enum value is the index into StageSpEnvParamTbl, so the table must keep the
            // order of STAGE_SP_ENV.
            const auto i = static_cast<std::size_t>(special);
            if (const Ref<BattleUIController>& ui = _Parent->_BtlUI) {  // its sign comes with its name
                // The count goes up by one ahead of ApplyGround: with three specials the calls
                // find it 1, 2 and 3 above where it began. Without a screen the captions still
                // appear.
                ++ui->m_UIStatus->m_GroundsTold;
                ui->m_UIStatus->ApplyGround();
                _Parent->CheckStageSkillEffect();
            }
            _Parent->CreateCaption(at, BATTLE_CAPTION::PLAIN, Params::UICmn()->StageSpEnvParamTbl[i]._name);
            co_await Wait(0.7f);
        }
    }
};
FIELDS(BattlePerformAct_StageSpEnvEffect)
PLAYS(BattlePerformAct_StageSpEnvEffect, STAGE_SP_ENV_EFFECT)

}  // namespace zel
