// Calling for help against a big boss: friends, the team, everybody, each to be chosen. Friends and
// teams that were asked are marked; there are always others, after ten minutes.
//
//   const auto called = co_await CallForHelp(*this, *battle);   // "OK" was heard; the record knows who was asked
#pragma once

#include "data/defs/names/se_name.h"
#include "engine/object/routine.h"
#include "engine/widget/label.h"
#include "net/records/big_boss.h"
#include "ui/common/window.h"

namespace zel {

class UICommonButton;

struct HelpCall {
    bool friends = false, team = false, others = false;
};

class CallWindow : public Window<HelpCall> {
    COMPONENT(CallWindow, Window<HelpCall>)
    List<Ref<SceneObject>> Marks, Rows;
    List<Ref<Label>> States;
    Ref<UICommonButton> Button_Call;

    void OnOpen(const EntityBigBossData& battle);
    void OnClickWhom(int who);
    void OnClickCall();

  private:
    void show();
    std::array<bool, 3> m_Chosen{}, m_Sent{}, m_Open{};
    std::string m_Battle;
};

Reply<bool> CallForHelp(Component& owner, Ptr<EntityBigBossData> battle, SE_NAME sound = SE_NAME::LAB_002_SELECT_SMALL);

}  // namespace zel
