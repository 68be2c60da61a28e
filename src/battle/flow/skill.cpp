// An agent's skill, and what full gauges bring.
#include "battle/flow/state.h"
#include "data/defs/skill_def.h"
#include "data/player/agent_skills.h"
#include "engine/record/fields.h"

namespace zel {

namespace {

class SkillState : public BattleFlowState {
    COMPONENT(SkillState, BattleFlowState)

  protected:
    void compute() {
        Computer().DoComputePlSkill(m_Owner->m_ReqInvokeMemberFrame);
        settle();
    }
    void show() {
        performer().PrepareActorPlSkill();
        play();
        ui().m_UIStatus->ApplySkill(true);
    }
    void end() {
        result().ClearPlParam();
        m_Owner->NextState();
    }
};

class State_BattleTurn_PlayerSkillInvokeStart : public SkillState {
    COMPONENT(State_BattleTurn_PlayerSkillInvokeStart, SkillState)
    void step() override {
        switch (m_Rno++) {
            case 0:
                invoke();
                m_Owner->m_ReqInvokeSubSkillIdx = 0;
                compute();
                for (const Ref<BattleUIStatusPlayer>& frame : ui().m_UIStatus->PlStatusFrames())
                    if (frame->IsDispStatusIcon(BTL_PL_STATUS_ICON::INVISIBLE)) frame->ApplyInvisible();
                return;
            case 1:
                return refill();
            case 2:
                return show();
            case 3:
                // The player's turn goes on.
                m_Owner->AddTurnQueueInterrupt({S::CHECK_PLAYER_TRAP_TREAD, S::CHECK_PLAYER_STATUS_UP_EVENT});
                if (m_Owner->m_IsReqInvokeExSkill &&
                    SkillDef::GetExSkillSubEffect(AgentDef::GetExSkill(m_Owner->m_PlParam->_agent_id)) != SKILL_ID{})
                    return to(S::PLAYER_SKILL_SUB_EFFECT_START);
                return end();
        }
    }

  private:
    void invoke() {
        BattleTurnManager& turn = *m_Owner;
        if (!turn.m_IsReqInvokeTagSkill) turn.m_ReqInvokeMemberFrame = 0;
        if (turn.m_IsReqInvokeExSkill) {
            Computer().InvokePlExSkill();
            ui().m_UIStatus->Restore_EnergyNumAnim();
            ui().m_UIStatus->ApplySkill(true);
        } else if (turn.m_IsReqInvokeTagSkill) {
            const Ptr<PlayerParam>& member =
                turn.m_MemberPlParams[static_cast<std::size_t>(turn.m_ReqInvokeMemberFrame)];
            member->_skill_rest_turns[0] = member->_skill_require_turns[0];
            ++setting().m_ActualParam._skill_use_count;
            const SKILL_ID skill{member->_skills[0]};
            const List<SKILL_ID> subs = SkillDef::GetSubSkillList(skill);
            Computer().InvokePlSkill(
                member, subs.empty() ? skill : subs[static_cast<std::size_t>(turn.m_ReqInvokeSubSkillIdx)]);
        } else {
            Computer().InvokePlSkill(turn.m_ReqInvokeSkillIdx, turn.m_ReqInvokeSubSkillIdx);
        }
    }
};

class State_BattleTurn_PlayerSkillSubEffectStart : public SkillState {
    COMPONENT(State_BattleTurn_PlayerSkillSubEffectStart, SkillState)
    void step() override {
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

// The energy gauge is full: the extra skill is ready.
class State_BattleTurn_PlayerSkillUpSelect : public BattleFlowState {
    COMPONENT(State_BattleTurn_PlayerSkillUpSelect, BattleFlowState)
    void step() override {
        switch (m_Rno) {
            case 0:
                performer().PlayBanner(BATTLE_BANNER::ENERGY_MAX);
                performer().PlaySE(SE_NAME::NEW_ENEGYMAX);
                m_Rno = 1;
                return;
            case 1:
                if (!performer().IsBannerEnd()) return;
                ++setting().m_ScoreParam._energy_max;
                if (!setting().m_IsBonusSkillNone || Computer().Stage().ValidBonusSkill) {
                    m_Owner->m_PlParam->_has_ex_skill = true;
                    performer().CreateEffect(189, ui().m_UIStatus->m_Sprite_EnergyGauge->Host());
                    m_Timer = 0.8f;
                } else {
                    Computer().addSkillUpLevel();
                    ui().m_UIStatus->Restore_EnergyNumAnim();
                    m_Timer = 0;
                }
                ui().m_UIStatus->ApplySkill(true);
                m_Rno = 2;
                return;
            case 2:
                if (!isOver(m_Timer)) return;
                if (m_Owner->CheckReserveState()) return m_Owner->ReturnReserveState();
                return to(S::CHECK_PLAYER_STATUS_UP_EVENT);
        }
    }
    float m_Timer = 0;
};

// The repair gauge is full: the armour is whole again.
class State_BattleTurn_PlayerUpgradeSelect : public BattleFlowState {
    COMPONENT(State_BattleTurn_PlayerUpgradeSelect, BattleFlowState)
    void step() override {
        if (!Computer().IsUpgradeCntStop() && !setting().m_IsTutorialProgressPlay) upgrade();
        to(S::CHECK_PLAYER_STATUS_UP_EVENT);
    }

  private:
    void upgrade() {
        ++setting().m_ScoreParam._repair_max;
        performer().PlaySE(SE_NAME::ANIMATION_REPAIRMAX);
        const List<Ptr<PlayerParam>>& members = m_Owner->m_MemberPlParams;
        const auto due = std::ranges::find_if(
            members, [](const Ptr<PlayerParam>& pl) { return pl->_repair_num >= pl->_next_repair_num; });
        const Ptr<PlayerParam> pl = due == members.end() ? members.back() : *due;
        Computer().addUgLevel(*pl);
        pl->RestoreDUR();

        const Ref<BattleUIStatusPlayer> frame = ui().m_UIStatus->GetPlayerStatusUI(pl);
        if (pl->IsBombAdhere()) {
            pl->SetBombAdhere(false);
            frame->SetDispPlStatus(BTL_PL_STATUS::BOMB_ADHERE, false, 0);
        }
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
FIELDS(State_BattleTurn_PlayerSkillUpSelect)
FIELDS(State_BattleTurn_PlayerUpgradeSelect)

}  // namespace

}  // namespace zel
