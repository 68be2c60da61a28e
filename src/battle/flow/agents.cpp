// Agents who change places: one who has fallen with the next, or as the player likes.
#include "battle/flow/state.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/screen.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/skill/ground.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/item_count.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill_text.h"
#include "engine/record/fields.h"
#include "ui/anim/move.h"

namespace zel {

namespace {

// Replaces an agent in one of two ways. In tag battles it goes from LOOK straight to exchange(),
// or by CHOOSE if the player has to pick. Otherwise the old one slides out, the new one in, and a
// wish is confirmed or taken back. Those who stay pass through settle(); a refusal goes to leave()
// without it.
class State_BattleTurn_ChangeAgent : public BattleFlowState {
    COMPONENT(State_BattleTurn_ChangeAgent, BattleFlowState)
    void Enter() override {
        Super::Enter();
        const BattleSetting& battle = setting();
        m_Leaving = nullptr;
        // In a tag battle m_Leaving stays null unless somebody has fallen, and null here means
        // that the player may pick. If several have fallen, the last in the list is taken.
        if (battle.IsBattleModeTag()) {
            for (const Ptr<PlayerParam>& member : battle.m_MemberPlParams)
                if (member->IsDie()) m_Leaving = member;
        } else {
            // In a tower this is the agent of the floor before, counted from 0: floor 3 gives
            // index 1, and floor 1 is held at 0 instead of -1.
            m_Leaving = battle.m_SetPlParams[battle.IsBattleModeTagMTM() ? std::max(battle.m_TowerFloor - 2, 0)
                                                                         : battle.m_AgentSeqNum];
            Computer().m_IsAgentChangeTurnEnd = battle.IsBattleModeTagMTM();
        }
        m_HasFallen = m_Leaving && m_Leaving->IsDie();
        // A fallen agent stays in view for a moment before the change; a wish begins at once.
        m_Timer = m_HasFallen ? 1 : 0;
    }
    void Exit() override { m_Leaving = m_Coming = nullptr; }

    void step() override {
        // The step isn't raised here as in other states. Each case moves on by itself, so one that
        // returns early is run again on the next call.
        switch (m_Rno) {
            case LOOK:
                if (!isOver(m_Timer)) return;
                ui().m_UIStatus->CheckPlDyingAnim();
                board().SetAllIconNeutral(true);
                return setting().IsBattleModeTag() ? choose() : slide(*ui().m_AnimSlide_AgentMoveHide, COME);
            case CHOOSE:
                return;  // until the player has decided
            case COME:
                if (!isOver(m_Timer)) return;
                // Switched between the two slides, while the old agent is out of view.
                setting().SwitchAgent(true);
                takePlace();
                if (isWish()) ui().m_UIStatus->SetDispRestSwitchAgent(true, cost());
                return slide(*ui().m_AnimSlide_AgentMoveShow, ASK);
            case ASK:
                if (!isOver(m_Timer)) return;
                // The fallen can't come back and a tower's next agent is fixed, so neither change
                // is put to the player.
                if (!isWish()) return settle();
                ui().OpenAgentSwitchConfDialog();
                m_Rno = ANSWER;
                return;
            case ANSWER:
                // Empty until the player has answered, which is not the same as a no; the value
                // itself is read further down.
                if (!ui().m_StaysNewcomer) return;
                ui().CloseAgentSwitchConfDialog();
                if (*ui().m_StaysNewcomer) return settle();
                return slide(*ui().m_AnimSlide_AgentMoveHide, GO_BACK);
            case GO_BACK:
                if (!isOver(m_Timer)) return;
                // Undoes the switch made in COME. As settle() is never reached on this way, no
                // waiting turns are charged and no condition is reset.
                setting().SwitchAgent(false);
                takePlace();
                board().SetAllIconNeutral(false);
                return slide(*ui().m_AnimSlide_AgentMoveShow, LEAVE);
            case LEAVE:
                if (isOver(m_Timer)) leave();
                return;
        }
    }

  private:
    enum Step { LOOK, CHOOSE, COME, ASK, ANSWER, GO_BACK, LEAVE };

    // Not because somebody fell, nor because a tower's next floor has another.
    bool isWish() const { return m_Leaving && !m_HasFallen && !setting().IsBattleModeTagMTM(); }
    int cost() const {  // in turns until the next wish; the player is told while they can still go back
        const BattleCmnParam& params = *Params::Battle();
        return setting().IsBattleModeTag() ? params.SwitchAgentRestTurnTag : params.SwitchAgentRestTurn;
    }
    // The timer takes the animation's own length, so the next step starts when the slide is over.
    void slide(AnimSlidePos& anim, Step next) {
        anim.StartAnim();
        m_Timer = anim._EaseDuration;
        m_Rno = next;
    }
    // Has to follow the switch in the setting, since it copies the agent and the members from
    // there to the turn manager and the screen.
    void takePlace() {
        m_Coming = setting().m_PlParam;
        m_Owner->m_MemberPlParams = setting().m_MemberPlParams;
        Sys::Battle()->SetPlayerParam();
        ui().m_UIStatus->InitialApplyImmediate(false, true);
        ui().m_UIStatus->CheckPlDyingAnim();
    }

    // In tag battles the one beside the field takes the place of one on it.
    void choose() {
        // With a fallen member the place is already known, so nobody is asked.
        if (m_HasFallen) return exchange(m_Leaving->_frame);
        BattleChoice choice;
        for (const Ptr<PlayerParam>& member : m_Owner->m_MemberPlParams) choice.options.push_back(member->_frame);
        // Set before the question, so that it can't overwrite the step if the answer comes at
        // once.
        m_Rno = CHOOSE;
        m_Owner->m_UI->Ask(choice, [this](const List<int>& answer) {
            // The answer is used as a place in the team, as the options are the members' frames.
            // An empty one means that all stay as they are.
            if (!answer.empty()) return exchange(answer[0]);
            board().SetAllIconNeutral(false);
            leave();
        });
    }
    void exchange(int frame) {
        // The same place is read twice, before the switch for the one who leaves and after it for
        // the one who comes. The second reading replaces the agent that takePlace() has put into
        // m_Coming.
        m_Leaving = m_Owner->m_MemberPlParams[frame];
        setting().SwitchAgentTag(frame);
        takePlace();
        m_Coming = m_Owner->m_MemberPlParams[frame];
        settle();
    }

    // What a change brings.
    void settle() {
        const bool tag = setting().IsBattleModeTag();
        // The wait begins here, when the newcomer is sure to stay; until then it was merely shown.
        if (isWish()) setting().m_RestSwitchAgentTurn = cost();
        if (m_Leaving) ResetCondition(*m_Leaving);
        ui().m_UIStatus->ApplyAbnormalStIcon(false);  // a silenced leader has locked all skills
        // The counts come from the trace of the agent before, and the newcomer must not act on
        // them.
        Computer().m_Treads = {};
        for (const Ref<BattleIcon>& icon : board().GetIconList()) {
            // Doping goes just where its type is one of those to be reset; the rest stays on the
            // panel for the newcomer.
            if (icon->m_IsDoping && BattleDef::IsResetDopingType(icon->m_DopingType))
                icon->SetDoping(false, BTL_ICON_DOPING::NORMAL);
            if (icon->m_Enemy && icon->m_Enemy->IsTargetting(false)) icon->m_Enemy->SetTargetting(false);
        }
        board().IconRefresh();
        KeepGround(false);
        if (setting().IsValidSupport()) ui().m_UIStatus->ApplyBuddyStatus(true);
        // Whoever jumps in has to find its feet.
        if (!isWish() && !setting().IsBattleModeTagMTM())
            for (std::size_t i = 0; i < (tag ? 1 : m_Coming->_skill_lock_turns.size()); ++i)
                m_Coming->_skill_lock_turns[i] += m_Coming->_skills[i] > 0;
        // Comes after the locks were raised, so that they are shown. A slot with a skill goes from
        // 0 to 1, an empty one keeps its number, and in tag battles the first slot alone is
        // touched.
        ui().m_UIStatus->ApplySkill(false);
        if (!setting().IsBattleModeTagMTM()) ui().m_UIStatus->m_SkillBoard->PopLocks(m_Coming->_frame);
        board().SetAllIconNeutral(false);
        leave();
    }
    // Tag battles and towers go back to a reserved state if there is one. Otherwise a fall ends
    // the turn, while a wish or a new floor gives the turn to the player.
    void leave() {
        const bool keeps_floor = setting().IsBattleModeTag() || setting().IsBattleModeTagMTM();
        if (keeps_floor && m_Owner->CheckReserveState()) return m_Owner->ReturnReserveState();
        if (!m_HasFallen || setting().IsBattleModeTagMTM()) return to(S::PLAYER_TURN);
        m_Owner->ResetState();
        to(S::TURN_END);
    }

    Ptr<PlayerParam> m_Leaving, m_Coming;
    // Set once in Enter and kept, since exchange() changes m_Leaving while isWish() and leave()
    // still need to know why the change began.
    bool m_HasFallen = false;
    float m_Timer = 0;
};

FIELDS(State_BattleTurn_ChangeAgent)

}  // namespace

}  // namespace zel
