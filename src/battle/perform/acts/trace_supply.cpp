// Traced panels of energy, repair or herb fly to whom they help.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/board/performer.h"
#include "battle/board/picture.h"
#include "battle/model/director.h"
#include "battle/model/grid_map.h"
#include "battle/model/panel.h"
#include "battle/perform/act.h"
#include "battle/perform/director.h"
#include "battle/perform/show_row.h"
#include "battle/perform/shows.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "battle/trace/checker.h"
#include "battle/trace/limit_combo.h"
#include "battle/ui/screen.h"
#include "battle/ui/skill_board.h"
#include "battle/ui/status.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/perform.h"
#include "data/defs/skill_id.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

using enum SE_NAME;

// Sends traced panels of energy, repair or herb to the gauge or member they serve and adds up what
// arrives. Play settles the kind, prepares the panels through setUpPanel and awaits their flight;
// on landing, arrive books the gains in m_Heals and in the temporary gauge numbers. Then the shell
// is opened, if there is one, showHeals turns the sums into numbers and final gauges, and a limit
// combo adds banner and reward. The kind and the cleared lists must be in place before the first
// panel is prepared, because setup and callbacks use them.
class BattlePerformAct_TraceFlushSupply : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_TraceFlushSupply, BattlePerformActBase)

  protected:
    Routine Play() override;

  private:
    void setUpPanel(const Ref<BattleIcon>& icon, float delay);
    void setUpBluePanel(BattleIconPerformer& panel, bool is_first);
    void arrive(const BattleIcon& icon);
    void popShell(BattleIcon& panel);
    void showHeals();
    Routine showLimitCombo();
    bool showReward();

    // Taken from the icons other than the shell. The last of them wins, so a run is expected to
    // hold a single kind.
    BTL_ICON_KIND m_Kind{};
    // Set when a skill started the act. One sound at the start then stands for the sounds of
    // arrival.
    bool m_IsQuick = false;
    PanelList m_Panels;
    List<TargetDmg> m_panelEffectList;  // what some panels do to agents
    // Sums of health, or of durability for repair panels. They can fall below zero.
    List<int> m_Heals;                  // by member
    List<int> m_Told;                   // members who know that they get more
};
FIELDS(BattlePerformAct_TraceFlushSupply)
PLAYS(BattlePerformAct_TraceFlushSupply, TRACE_FLUSH_ENERGY, TRACE_FLUSH_REPAIR, TRACE_FLUSH_HERB,
      SKILL_ID::QUICK_ENERGY, SKILL_ID::QUICK_ENERGY_T, SKILL_ID::QUICK_REPAIR, SKILL_ID::QUICK_REPAIR_T,
      SKILL_ID::QUICK_REPAIR_B, SKILL_ID::QUICK_HEART, SKILL_ID::QUICK_HEART_T)

Routine BattlePerformAct_TraceFlushSupply::Play() {
    if (_reqPerformIconList.empty()) co_return;  // a skill that found none
    Ref<BattleIcon> shell;                       // what the last panel has become
    // The shell already has its new kind, so it must not decide m_Kind: energy, energy, shell
    // gives ENERGY and keeps the third aside. Both branches are cast to void because the
    // assignments differ in type.
    for (const Ref<BattleIcon>& icon : _reqPerformIconList)
        icon->m_ComputeResult->_IsReplaceComboShell ? void(shell = icon) : void(m_Kind = icon->m_Kind);
    m_Panels.clear(), m_panelEffectList.clear(), m_Told.clear();
    // One zero for each member, so that arrive can index by target.
    m_Heals.assign(static_cast<std::size_t>(_BtlSetting->m_MemberPlParams.Count()), 0);
    const PerformCmnParam& pfm = *Params::Pfm();
    const float term =
        _PfParam->_IsLimitCombo ? pfm.PlAtkFlushDelayTerm_Other_LimitCombo : pfm.PlAtkFlushDelayTerm_Other;
    // The shell waits for popShell, and durability panels with something left stay on the board.
    // Delays count queued panels, so those passed over leave no gap.
    for (const Ref<BattleIcon>& icon : _reqPerformIconList)
        if (icon != shell && (!icon->IsDurabilityPanel() || icon->m_StatusDurability < 1))
            setUpPanel(icon, term * static_cast<float>(m_Panels.size()));

    // Skills fetch them with one sound.
    m_IsQuick = _PfmClass.Skill().has_value();
    if (m_IsQuick) BattleShows::PlaySE(SKILL_QUICKGET_INVOKE);
    // Accompanies the flight and has to be stopped by hand after it. A skill has played its own
    // sound, so there is nothing to stop.
    const Ref<SoundBase> se = m_IsQuick ? nullptr : Sys::Sound()->PlayClipSE(TRACEMOVE, true);
    co_await PlayPanels(m_Panels);
    if (se) se->Stop();
    // After the other panels have landed, but before showHeals, because the shell still adds to
    // the sums.
    if (shell) popShell(*shell);
    if (!m_panelEffectList.empty()) {
        _Parent->ShowPlDmg(m_panelEffectList, BattleShows::SUFFERED);
        co_await Wait(0.5f);
    }
    showHeals();
    if (!_PfParam->_IsLimitCombo) co_return;
    // Created before the banner and awaited after it, so that the two can overlap; the act does
    // not end until both are through.
    const Routine refill = Refill();
    co_await showLimitCombo();
    co_await refill;
}

// Relies on m_Kind and on the panels queued so far. A blue panel gets its ending from
// setUpBluePanel and so does not pass through arrive.
void BattlePerformAct_TraceFlushSupply::setUpPanel(const Ref<BattleIcon>& icon, float delay) {
    const PerformCmnParam& pfm = *Params::Pfm();
    const Ref<BattleUIController>& ui = _Parent->_BtlUI;
    const bool energy = m_Kind == BTL_ICON_KIND::ENERGY;
    BattleIconPerformer& panel = *PictureOf(*icon).m_IconPerformer;
    panel.ClearCallbacks();
    panel._PerformType = BTL_ICON_PERFORM_TYPE::SPOIL_MOVE_TO_TARGET;
    panel._Panel_Parent = _Parent->Get<Panel>();
    // Energy goes to the gauge if there is a screen; otherwise, like the other kinds, to the place
    // of the target member.
    panel._Trans_Target = energy && ui ? &ui->m_UIStatus->m_Sprite_EnergyGauge->Host()
                                       : &_Parent->PlaceOf(icon->m_ComputeResult->_TargetPlNum);
    panel._Delay = delay;
    // In a limit combo there is no flight: a panel is there as soon as its delay is over.
    panel._Duration = _PfParam->_IsLimitCombo ? 0 : 0.34f;
    panel._SetScale = {0.45f, 0.45f, 1};
    // Spreads evenly to both sides: 10 gives something from -10 to 10 units, converted to world
    // size.
    const auto scattered = [](float most) { return Random::Looks().Range(-most, most) * View::kWorldPerUnit; };
    if (energy) {
        constexpr float kLayer = 1 / 32.0f;  // they pile up the gauge, unless they come all at once
        panel._SpoilRndOfsX = scattered(pfm.EffRndOfsX_QuickEnergy);
        // Height follows the place in the queue: with eight panels ahead, a panel lands at 8/32, a
        // quarter of EffWidthY_QuickEnergy. In a limit combo the height is random.
        panel._SpoilRndOfsY = _PfParam->_IsLimitCombo ? scattered(pfm.EffRndOfsX_QuickEnergy)
                                                      : static_cast<float>(m_Panels.size()) * kLayer *
                                                            pfm.EffWidthY_QuickEnergy * View::kWorldPerUnit;
    } else if (_PfmClass.Skill() && m_Kind == BTL_ICON_KIND::HERB) {
        // Herbs fetched by a skill scatter both ways; traced herbs and repair panels are given no
        // offset here.
        panel._SpoilRndOfsX = scattered(pfm.EffRndOfsX_QuickHeart);
        panel._SpoilRndOfsY = scattered(pfm.EffRndOfsY_QuickHeart);
    }
    // Must come before the blue test below, whose count includes this panel: a result of 1 marks
    // the first blue one.
    m_Panels.push_back(&panel);
    if (_PfParam->_IsLimitCombo)  // they leave in a flash
        panel.RegistHitCallback([this, energy](const Ref<BattleIcon>& at) {
            _Parent->CreateEffect(energy ? 17 : m_Kind == BTL_ICON_KIND::REPAIR ? 16 : 18, at->Host(), 0.8f);
        });
    if (icon->IsBluePanel())
        return setUpBluePanel(panel, std::ranges::count_if(m_Panels, [](const Ref<BattleIconPerformer>& each) {
                                         return each->Icon()->IsBluePanel();
                                     }) == 1);
    panel.RegistActionEndCallback([this](const Ref<BattleIcon>& at) { arrive(*at); });
}

// Some bosses feed on blue panels; otherwise those are good for nothing.
void BattlePerformAct_TraceFlushSupply::setUpBluePanel(BattleIconPerformer& panel, bool is_first) {
    const Ref<BattleIcon> boss = _PfParam->_BossBlueSpoil_Icon;
    if (!_PfParam->_IsBossBlueSpoil_IconGet || !boss) {
        // Replaces the flight that setUpPanel has chosen, so the panel bursts where it lies.
        panel._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
        return panel.RegistActionEndCallback([this](const Ref<BattleIcon>& at) { _Parent->flushEffect_Normal(*at); });
    }
    panel._Trans_Target = &boss->Host();
    // The boss's gain is one value for the whole trace, so the first blue panel shows it; with
    // three of them it would otherwise appear three times.
    if (is_first)
        panel.RegistActionEndCallback([this, boss](const Ref<BattleIcon>&) {
            _Parent->ShowEmHeal(boss, boss->m_ComputeResult->_RecoverVal_Spoiler, true);
        });
}

// Books a single panel. It runs as the end of a flight and is also called directly for the shell.
// The sums gathered here are shown later, in showHeals.
void BattlePerformAct_TraceFlushSupply::arrive(const BattleIcon& icon) {
    const BattleIconComputeResult& result = *icon.m_ComputeResult;
    const PerformCmnParam& pfm = *Params::Pfm();
    const Ref<BattleUIController>& ui = _Parent->_BtlUI;
    const Ref<BattleUIStatusPlayer> frame = _Parent->Frame(result._TargetPlNum);
    SceneObject& agent = _Parent->PlaceOf(result._TargetPlNum);
    // A negative target is booked under member 0, which keeps the index in range; frame and place
    // are asked for with the number unchanged.
    int& heal = m_Heals[std::max(result._TargetPlNum, 0)];
    const auto lights = [&](int effect, SE_NAME se) {
        _Parent->CreateEffect(
            effect, icon.Host(),
            Random::Looks().Range(pfm.EffScale_QuickHeartFlush_Min, pfm.EffScale_QuickHeartFlush_Max));
        if (!m_IsQuick) BattleShows::PlayHitSE(se);
    };
    // Once for a line: their words would lie on each other.
    const auto tell_more = [&](SceneObject& at, BATTLE_CAPTION word) {
        // m_Told lasts for the whole run: bonus panels for members 1, 1 and 2 give two captions.
        if (!result._IsComboBonus || m_Told.Contains(result._TargetPlNum)) return;
        m_Told.push_back(result._TargetPlNum);
        _Parent->CreateCaption(at, word);
    };
    m_panelEffectList.insert(m_panelEffectList.end(), result._HitStatusDmg.begin(), result._HitStatusDmg.end());
    // These get a flush of their own on top of the lights for their kind.
    if (icon.IsGoldPanel() || icon.IsOriginalPanel() || icon.IsHighPanel() || icon.IsReversePanel())
        _Parent->flushEffect_Escape(icon);
    if (m_Kind == BTL_ICON_KIND::ENERGY) {
        lights(189, ENERGYGET);
        if (ui) ui->m_UIStatus->AddTempEnergyNum(result._AddEnergyNum);
        tell_more(icon.Host(), BATTLE_CAPTION::ENERGY_BONUS);
    } else if (m_Kind == BTL_ICON_KIND::REPAIR) {
        lights(2, REPAIRGET);
        // Two different amounts: durability goes into the sum for showHeals, the repair number to
        // the counter on the frame.
        heal += result._AddDUR;
        if (frame) frame->AddTempRepairNum(result._AddRepairNum);
        tell_more(agent, BATTLE_CAPTION::REPAIR_BONUS);
        if (icon.m_IsGetBomb) {
            _Parent->CreateBomb(agent);
            BattleShows::PlaySE(BATTLE_BAD_STATUS);
            BattleShows::PlaySE(REPAIR_BOMB);
            if (frame) frame->Apply(BTL_PL_STATUS_ICON::BOMB);
        }
    } else {
        lights(188, HEARTGET);
        heal += result._AddHP;
        // For an ordinary herb the work ends here; the rest is about bread.
        if (!icon.m_IsGetBread) return;
        _Parent->CreateCaption(agent, BATTLE_CAPTION::PLAIN,
                               icon.m_GetBreadKind == BREAD_KIND::BAKED ? "焼きたてパン" : "パン");
        BattleShows::PlaySE(BATTLE_GET_BREAD_1);
        if (ui) ui->m_UIStatus->AddTempStomach(result._AddStomach, true);
    }
}

// The shell is booked through arrive like a landed panel of the traced kind, so its gain joins the
// same sums, and the panel is then redrawn.
void BattlePerformAct_TraceFlushSupply::popShell(BattleIcon& panel) {
    arrive(panel);
    PictureOf(panel).Redraw();
    _Parent->CreateEffect(338, panel.Host(), 0.3f);
    BattleShows::PlaySE(BATTLE_SERUM);
    if (_Parent->_BtlUI) _Parent->_BtlUI->m_ComboChecker->SetDispLimitComboPopShell(false);
}

void BattlePerformAct_TraceFlushSupply::showHeals() {
    List<TargetHeal> heals;
    List<TargetDmg> harm;  // some herbs are bad
    // The target is counted up once per round, in the second constructor, so heal and harm carry
    // the same number. A sum of -5 becomes 5 damage, 5 becomes a heal, and 0 gives neither entry.
    for (int target = 0; const int sum : m_Heals) {
        TargetHeal heal(target);
        TargetDmg dmg(target++);
        (m_Kind == BTL_ICON_KIND::REPAIR ? heal.dur_heal : heal.hp_heal) = sum;
        (m_Kind == BTL_ICON_KIND::REPAIR ? dmg.dur_dmg : dmg.hp_dmg) = -sum;
        if (sum > 0) heals.push_back(heal);
        if (sum < 0) harm.push_back(dmg);
    }
    // Added as an entry of its own, so target 0 can have two heals in the list.
    if (_PfParam->_TotalAbsorption > 0) {
        TargetHeal heal(0);
        heal.hp_heal = _PfParam->_TotalAbsorption;
        heals.push_back(heal);
    }
    _Parent->ShowPlHeal(heals, false);
    _Parent->ShowPlDmg(harm, BattleShows::SILENT);
    // Gauges end with what is left: panels that take something away find no more than there is.
    if (m_Kind == BTL_ICON_KIND::ENERGY && _Parent->_BtlUI) _Parent->_BtlUI->m_UIStatus->Restore_EnergyNum();
    // Repair alone needs more: its counters and the armour are brought up to date frame by frame
    // below.
    if (m_Kind != BTL_ICON_KIND::REPAIR) return _Parent->RestoreFrames();
    _Parent->ForFrames([this](BattleUIStatusPlayer& frame) {
        frame.Restore_RepairNum();
        frame.ApplyArmorBreak();
        const int sum = m_Heals[frame.Frame()];
        // Looked at after the armour was refreshed. The break is shown if this run took durability
        // away, none is left on the frame and the member's armour is broken; one that gained
        // nothing and lost nothing here is left alone.
        if (sum < 0 && frame.TempDUR() < 1 && frame.m_PlParam->IsArmorBreak()) _Parent->CreateShieldBreak(frame.Host());
    });
}

Routine BattlePerformAct_TraceFlushSupply::showLimitCombo() {
    const LimitCombo& look = LimitComboOf(m_Kind, _BtlSetting->IsBattleModeTag());
    // The banner may be missing; the sound and the wait go on without it.
    if (const Ref<BattleUIBanner> banner = _Parent->PlayBanner(BATTLE_BANNER::LIMIT_COMBO, look.words))
        banner->Mark(look.sign, look.light);
    BattleShows::PlaySE(BATTLE_LIMIT_COMBO);
    co_await Wait(1);
    // The second wait is spent just when showReward has put something up.
    if (showReward()) co_await Wait(1);
}

// Whether there is anything to see.
bool BattlePerformAct_TraceFlushSupply::showReward() {
    const Ref<BattleUIController>& ui = _Parent->_BtlUI;
    // Without a screen no branch runs, so the skills are not hastened here either.
    if (!ui) return false;
    BattleUIStatus& status = *ui->m_UIStatus;
    const bool tag = _BtlSetting->IsBattleModeTag();
    if (m_Kind == BTL_ICON_KIND::ENERGY) {  // skills come back sooner
        // Hastened before ApplySkill, so that the refreshed display can show the shorter wait.
        _Parent->HastenSkills(2);
        BattleShows::PlaySE(BATTLE_LIMIT_COMBO_UP, 0.5f);
        status.ApplySkill(true);
    } else if (m_Kind == BTL_ICON_KIND::REPAIR) {
        // Becomes true once a member has the guard; if none has it, the act ends without another
        // second.
        bool guarded = false;
        _Parent->ForFrames([&](BattleUIStatusPlayer& frame) {
            if (!frame.m_PlParam->IsOnceAntiBio()) return;
            frame.Apply(BTL_PL_STATUS_ICON::ONCE_ANTI_BIO);
            _Parent->CreateEffect(32, frame.Host(), frame.m_EffectScale);
            guarded = true;
        });
        BattleShows::PlaySE(SKILL_RECHARGE);
        return guarded;
    } else if (!tag) {
        _Parent->CreateCaption(_Parent->PlaceOf(0), BATTLE_CAPTION::PLAIN, "焼きたてパン");
        BattleShows::PlaySE(SKILL_FULLSTOMACH_INVOKE);
        status.Restore_Stomach(true);
    } else if (const int risen = _PfParam->_TargetLimitComboRecover; risen >= 0) {
        // 0 is a valid member, so a negative number alone says that none rose.
        _Parent->CreateEffect(164, _Parent->PlaceOf(risen), 0.3f);
        BattleShows::PlaySE(SKILL_REVIVE);
        _Parent->RestoreFrames();
    } else if (_PfParam->_SupportLimitComboRecover) {
        // Reached when no member rose: the effect goes to the buddy's icon, and its status is
        // refreshed in place of the party's frames.
        _Parent->CreateEffect(164, status.m_Buddy_Icon->Host(), 0.3f);
        BattleShows::PlaySE(SKILL_REVIVE);
        status.ApplyBuddyStatus(true);
    }
    return true;
}

}  // namespace zel
