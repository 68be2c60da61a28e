// An agent's skill, and what full gauges bring.
#include "battle/flow/state.h"
#include "battle/model/director.h"
#include "battle/model/screen.h"
#include "battle/model/turn_manager.h"
#include "battle/records/player_param.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/item_count.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_def.h"
#include "engine/record/fields.h"

namespace zel {

namespace {

// Shared by both skill states below. Their steps call compute(), then refill(), then show(), then
// end(), each in a step of its own: play() inside show() makes Move() hold the steps back, so
// end() comes only once the performance is over.
class SkillState : public BattleFlowState {
    COMPONENT(SkillState, BattleFlowState)

  protected:
    void compute() {
        // settle() hands Computer().m_FlushFinalList to the board, so it has to follow the
        // computation.
        Computer().DoComputePlSkill(m_Owner->m_ReqInvokeMemberFrame);
        settle();
    }
    // play() doesn't wait, so the skill display is brought up to date in the same frame in which
    // the performance starts.
    void show() {
        performer().PrepareActorPlSkill();
        play();
        ui().m_UIStatus->ApplySkill(true);
    }
    // The performance data is cleared before the next state of the queue is taken, so that none of
    // it is carried over.
    void end() {
        result().ClearPlParam();
        m_Owner->NextState();
    }
};

// Asks for what the skill needs, invokes it, refills the board, then shows it. Step 0 may lead to
// step 1, where the state waits, and an answer leads to 0 or 2. An extra skill goes from 0 to 2
// directly. From step 2 on the number rises by one at the end of step().
class State_BattleTurn_PlayerSkillInvokeStart : public SkillState {
    COMPONENT(State_BattleTurn_PlayerSkillInvokeStart, SkillState)
    void Enter() override {
        Super::Enter();
        // Index 0 also serves skills whose sub-skill isn't chosen by the player: they take the
        // first of the list. The target frame stays -1 unless a member is asked for.
        m_Owner->m_ReqInvokeSubSkillIdx = 0;
        Computer().m_InvokeSkillTargetFrame = -1;
        // Only a tag skill names the member who uses it, and user() looks that member up by this
        // frame. Otherwise the frame goes to the computation as 0.
        if (!m_Owner->m_IsReqInvokeTagSkill) m_Owner->m_ReqInvokeMemberFrame = 0;
        m_Asked = NOTHING;
    }
    void step() override {
        switch (m_Rno) {
            case 0:
                // The return skips the ++m_Rno below, because ask() sets the next step itself: 1
                // to wait, 2 to go on.
                return ask();
            case 1:  // until the player has decided
                return;
            case 2:
                board().SetAllIconNeutral(true);  // not sooner: what the skill reaches would flicker
                invoke();
                compute();
                // Comes after compute(), so an INVISIBLE icon that is on display is applied again
                // with the state the skill has left. Frames that don't show it are left alone.
                for (const Ref<BattleUIStatusPlayer>& frame : ui().m_UIStatus->PlStatusFrames())
                    if (frame->IsDispStatusIcon(BTL_PL_STATUS_ICON::INVISIBLE))
                        frame->Apply(BTL_PL_STATUS_ICON::INVISIBLE);
                break;
            case 3:
                // Without flushed panels refill() does nothing, but the step still takes its
                // frame.
                refill();
                break;
            case 4:
                // The cut-in isn't started through play(), so Move() doesn't wait for it. That is
                // why step 5 asks for its end and repeats itself until then.
                if (m_Owner->m_IsReqInvokeExSkill) performer().PlaySkillCutin(Computer().m_InvokedPlSkillID);
                break;
            case 5:
                if (!performer().IsCutinEnd()) return;
                show();
                break;
            case 6:
                // The player's turn goes on.
                m_Owner->AddTurnQueueInterrupt({S::CHECK_PLAYER_TRAP_TREAD, S::CHECK_PLAYER_STATUS_UP_EVENT});
                // The two checks are queued before the ways part, so they follow in both cases:
                // the sub-effect state leaves through the same end(), whose NextState() takes
                // them. This way passes by end(), so the performance data is cleared only when
                // that state ends.
                if (m_Owner->m_IsReqInvokeExSkill &&
                    SkillDef::GetExSkillSubEffect(Computer().m_InvokedPlSkillID) != SKILL_ID{})
                    return to(S::PLAYER_SKILL_SUB_EFFECT_START);
                return end();
        }
        ++m_Rno;
    }

  private:
    // ---- What the player has to decide first ------------------------------------------------------------------------

    enum Asked { NOTHING, SUB_SKILL, THE_REST };
    const Ptr<PlayerParam>& user() const {
        return m_Owner->m_IsReqInvokeTagSkill ? m_Owner->m_MemberPlParams[m_Owner->m_ReqInvokeMemberFrame]
                                              : m_Owner->m_PlParam;
    }
    // The skill as it stands in its slot, not the sub-skill chosen from it. A tag skill is slot 0
    // of the member, whatever m_ReqInvokeSkillIdx says.
    SKILL_ID skill() const {
        const int slot = m_Owner->m_IsReqInvokeTagSkill ? 0 : m_Owner->m_ReqInvokeSkillIdx;
        return SKILL_ID{user()->_skills[slot]};
    }
    // Puts one question per call, at most two in all: first the sub-skill, then levels or a
    // target. A skill that needs both goes through steps 0, 1, 0, 1 and 2. If the first question
    // doesn't apply, the same call goes on to the second.
    void ask() {
        if (m_Owner->m_IsReqInvokeExSkill) return void(m_Rno = 2);
        const List<SKILL_ID> subs = SkillDef::GetSubSkillList(skill());
        BattleChoice choice;
        choice.user = user()->_frame;
        choice.skill = skill();
        if (m_Asked == NOTHING) {
            m_Asked = SUB_SKILL;
            choice.kind = BattleChoice::SUB_SKILL;
            for (int i = 0; i < subs.Count(); ++i) {
                // The options are positions in the list, since the answer becomes
                // m_ReqInvokeSubSkillIdx. Results of INVOKE_OK, CONDITION_NG_2 and INVOKE_OK give
                // options 0 and 2, and idle 1. A sub-skill with another result is in neither list.
                const BTL_SKILL_ABLE able = Computer().IsAbleInvokeSkill(user(), subs[i]);
                if (able == BTL_SKILL_ABLE::INVOKE_OK) choice.options.push_back(i);
                if (able == BTL_SKILL_ABLE::CONDITION_NG_2) choice.idle.push_back(i);
            }
            if (SkillDef::IsSelectSubSkill(skill()))
                return decide(choice, [this](const List<int>& answer) { m_Owner->m_ReqInvokeSubSkillIdx = answer[0]; });
        }
        m_Asked = THE_REST;
        // From here on the sub-skill counts, not its parent: whether levels or a target are needed
        // is looked up for what will really be invoked.
        if (!subs.empty()) choice.skill = subs[m_Owner->m_ReqInvokeSubSkillIdx];
        const bool tag = setting().IsBattleModeTag(), risen = SkillDef::IsTargetSelectSkillOnRevive(choice.skill);
        if (SkillDef::IsLevelAdusterSkill(choice.skill)) {
            choice.kind = BattleChoice::LEVELS;
            const auto levels = Computer().LevelsOf(*user());
            choice.options.assign(levels.begin(), levels.end());
            return decide(choice, [](const List<int>& answer) {
                // At most three levels are taken: an answer of five fills the entries 0 to 2.
                std::copy_n(answer.begin(), std::min<std::size_t>(answer.size(), 3), Computer().m_ChosenLevels.begin());
            });
        }
        // Outside tag battles nobody is asked for a target, and m_InvokeSkillTargetFrame keeps the
        // -1 from Enter().
        if (!tag || !(risen || SkillDef::IsTargetSelectSkill(user()->_current_state_grasp, choice.skill)))
            return void(m_Rno = 2);
        choice.kind = risen ? BattleChoice::MEMBER_OR_FALLEN : BattleChoice::MEMBER;
        // The options are _frame values, not positions in the list. The fallen are offered only if
        // the skill can revive.
        for (const Ptr<PlayerParam>& member : m_Owner->m_MemberPlParams)
            if (risen || !member->IsDie()) choice.options.push_back(member->_frame);
        // The next buddy has no frame among the members and is offered as -1.
        if (risen && setting().IsValidSupport() && setting().GetNextBuddyPlParam()) choice.options.push_back(-1);
        decide(choice, [](const List<int>& answer) { Computer().m_InvokeSkillTargetFrame = answer[0]; });
    }
    void decide(const BattleChoice& choice, const std::function<void(const List<int>&)>& take) {
        // Set before asking, so that an answer given within Ask() isn't overwritten by the wait.
        m_Rno = 1;
        board().SetAllIconNeutral(true);
        m_Owner->m_UI->Ask(choice, [this, take](const List<int>& answer) {
            // An empty answer turns the skill down. Nothing has been spent by then, since invoke()
            // runs only in step 2. Leaving here also keeps `take` from reading answer[0] of an
            // empty list.
            if (answer.empty()) {
                m_Owner->ClearSkillRequest();
                m_Owner->ResetState();
                return to(S::PLAYER_TURN);  // it has only paused, and brings nothing twice
            }
            take(answer);
            // After the sub-skill ask() has to run again for the second question; after that one
            // the skill can be invoked.
            m_Rno = m_Asked == SUB_SKILL ? 0 : 2;
        });
    }

    void invoke() {
        BattleTurnManager& turn = *m_Owner;
        if (turn.m_IsReqInvokeExSkill) {
            Computer().InvokePlExSkill();
            ui().m_UIStatus->Restore_EnergyNumAnim();
            ui().m_UIStatus->ApplySkill(true);
        } else if (turn.m_IsReqInvokeTagSkill) {
            const Ptr<PlayerParam>& member = user();
            // The wait starts again in full: with 8 required turns, 8 are left. It is set before
            // the skill is invoked, since a change the skill made to it would otherwise be
            // overwritten.
            member->_skill_rest_turns[0] = member->_skill_require_turns[0];
            ++setting().m_ActualParam._skill_use_count;
            const List<SKILL_ID> subs = SkillDef::GetSubSkillList(skill());
            Computer().InvokePlSkill(member, subs.empty() ? skill() : subs[turn.m_ReqInvokeSubSkillIdx]);
        } else {
            // Here the slot and the sub-skill's index are handed over, while a tag skill is passed
            // as the member and the final skill id.
            Computer().InvokePlSkill(turn.m_ReqInvokeSkillIdx, turn.m_ReqInvokeSubSkillIdx);
        }
    }
    // Lives across the wait: ask() and the callback in decide() both read it to know which
    // question was the last.
    Asked m_Asked{};
};

// The second part of an extra skill, with the same course as the first but without questions or
// cut-in. It is entered with the two checks already queued.
class State_BattleTurn_PlayerSkillSubEffectStart : public SkillState {
    COMPONENT(State_BattleTurn_PlayerSkillSubEffectStart, SkillState)
    void step() override {
        // Counts up before the case runs, so each case may simply return.
        switch (m_Rno++) {
            case 0:
                if (Computer().InvokePlExSkillSubEffect() == SKILL_ID{}) return end();
                return compute();
            case 1:
                return refill();
            case 2:
                return show();
            case 3:
                return end();
        }
    }
};

// With nothing reserved, end() goes back to the gauge check, so a second gauge that is full as
// well gets its turn.
class GaugeState : public BattleFlowState {
    COMPONENT(GaugeState, BattleFlowState)

  protected:
    // Straight back to the end of a turn that waits: a check in between may be led away, and forget it.
    void end() { m_Owner->CheckReserveState() ? m_Owner->ReturnReserveState() : to(S::CHECK_PLAYER_STATUS_UP_EVENT); }
};

// The energy gauge is full: the extra skill is ready.
class State_BattleTurn_PlayerSkillUpSelect : public GaugeState {
    COMPONENT(State_BattleTurn_PlayerSkillUpSelect, GaugeState)
    void step() override {
        switch (m_Rno) {
            case FLARE:
                // Outside tag battles TELL follows without a wait: m_Timer is 0 at first, and
                // LEAVE has run it down on any earlier visit.
                m_Rno = TELL;
                if (!setting().IsBattleModeTag()) return;
                // First the screen flares up at both sides of a tag battle.
                performer().FlareSides();
                performer().PlaySE(SE_NAME::BATTLE_OUGI_MAX);
                m_Timer = 1.5f;
                return;
            case TELL:
                if (!isOver(m_Timer)) return;
                performer().PlayBanner(BATTLE_BANNER::ENERGY_MAX);
                performer().PlaySE(SE_NAME::NEW_ENEGYMAX);
                m_Rno = GRANT;
                return;
            case GRANT:
                if (!performer().IsBannerEnd()) return;
                grant();
                m_Rno = LEAVE;
                return;
            case LEAVE:
                if (isOver(m_Timer)) end();
                return;
        }
    }

  private:
    // FLARE has to stay first, because Enter() sets m_Rno to 0.
    enum Step { FLARE, TELL, GRANT, LEAVE };
    void grant() {
        ++setting().m_ScoreParam._energy_max;
        // The extra skill is withheld only if the battle has m_IsBonusSkillNone and the stage has
        // no ValidBonusSkill. Then the full gauge raises the skill level instead.
        if (!setting().m_IsBonusSkillNone || Computer().Stage().ValidBonusSkill) {
            m_Owner->m_PlParam->_has_ex_skill = true;
            performer().CreateEffect(189, ui().m_UIStatus->m_Sprite_EnergyGauge->Host());
            // LEAVE waits this long, so that the effect is seen. The other branch has no such
            // effect and sets 0.
            m_Timer = 0.8f;
        } else {
            Computer().addSkillUpLevel();
            ui().m_UIStatus->Restore_EnergyNumAnim();
            m_Timer = 0;
        }
        ui().m_UIStatus->ApplySkill(true);
    }
    float m_Timer = 0;
};

// The repair gauge is full: the armour is whole again.
class State_BattleTurn_PlayerUpgradeSelect : public GaugeState {
    COMPONENT(State_BattleTurn_PlayerUpgradeSelect, GaugeState)
    void step() override {
        // During m_IsTutorialProgressPlay nothing is upgraded or counted, but the state must still
        // be left.
        if (!setting().m_IsTutorialProgressPlay) upgrade();
        end();
    }

  private:
    void upgrade() {
        ++setting().m_ScoreParam._repair_max;
        performer().PlaySE(SE_NAME::ANIMATION_REPAIRMAX);
        const List<Ptr<PlayerParam>>& members = m_Owner->m_MemberPlParams;
        // Takes the first member whose count has reached its mark: with 40 of 50, 50 of 50 and 60
        // of 50 it is the second. If none has, the last member is upgraded, so the list must not
        // be empty.
        const auto due = std::ranges::find_if(
            members, [](const Ptr<PlayerParam>& pl) { return pl->_repair_num >= pl->_next_repair_num; });
        const Ptr<PlayerParam> pl = due == members.end() ? members.back() : *due;
        Computer().addUgLevel(*pl);
        // Follows the upgrade, so that the armour is restored by the values of the new level.
        pl->RestoreDUR();

        const Ref<BattleUIStatusPlayer> frame = ui().m_UIStatus->GetPlayerStatusUI(pl);
        // The record and the frame each keep the bomb, so both have to drop it.
        if (pl->IsBombAdhere()) {
            pl->SetBombAdhere(false);
            frame->SetDispPlStatus(BTL_PL_STATUS::BOMB_ADHERE, false, 0);
        }
        // The frame is redrawn only now that level, armour and bomb are settled in the record.
        frame->Restore_DURAnim();
        frame->Restore_RepairNumAnim();
        frame->ApplyArmorBreak();
        frame->Restore_HPAnim();
        frame->ApplyAbnormalStIcon();
        performer().CreateShieldRepair(frame->Host());
        performer().CreateEffect(2, frame->Host());
    }
};

FIELDS(SkillState)
FIELDS(State_BattleTurn_PlayerSkillInvokeStart)
FIELDS(State_BattleTurn_PlayerSkillSubEffectStart)
FIELDS(GaugeState)
FIELDS(State_BattleTurn_PlayerSkillUpSelect)
FIELDS(State_BattleTurn_PlayerUpgradeSelect)

}  // namespace

}  // namespace zel
