// A state machine whose states are components of its owner, enabled only while current.
#pragma once

#include "app/frame/behaviour.h"
#include "engine/record/dictionary.h"

namespace zel {

// Enter and Exit run from StateMachine::Change, and the empty base versions let a state override
// just what it needs. Add fills in m_Owner and m_No after the component has been made, so a state
// cannot use them in its constructor.
template <class T_NUMBER, class T_OWNER>
class State : public AppBehaviour {
  public:
    virtual void Enter() {}
    virtual void Exit() {}
    virtual void Move() {}

    Ref<T_OWNER> m_Owner;
    T_NUMBER m_No{};
};

template <class T_NUMBER, class T_OWNER>
class StateMachine {
  public:
    using StateType = State<T_NUMBER, T_OWNER>;

    void Add(T_NUMBER no, const TypeInfo& type, Ref<T_OWNER> owner, bool isNotPause) {
        // The cast is unchecked, so the type passed in must derive from StateType.
        const Ref<StateType> state = static_cast<StateType*>(owner->Host().Add(type).Get());
        state->m_Owner = owner;
        state->m_No = no;
        state->SetEnabled(false);
        state->m_IsNotPause = isNotPause;
        m_StateList.Add(no, state);
    }

    // Changing to the current state leaves and enters it again.
    void Change(T_NUMBER no) {
        if (const Ref<StateType> old = CurrentState()) {
            old->Exit();
            old->SetEnabled(false);
        }
        if (const Ref<StateType> next = m_StateList.Get(no)) {
            // Enter runs while the state is still disabled and m_CurrentNo still holds the
            // previous number, so CurrentState() called from within Enter does not yet give this
            // state.
            next->Enter();
            next->SetEnabled(true);
            m_CurrentNo = no;
        }
    }

    Ref<StateType> CurrentState() const { return m_StateList.Get(m_CurrentNo); }
    const Dictionary<T_NUMBER, Ref<StateType>>& StateList() const { return m_StateList; }

  private:
    T_NUMBER m_CurrentNo{};
    Dictionary<T_NUMBER, Ref<StateType>> m_StateList;
};

}  // namespace zel
