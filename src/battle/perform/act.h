// Base of the performances. An act shows one step that has been computed: it decides nothing, and finishes the refill
// that a flush needs. One object serves a kind of performance for the whole battle.
#pragma once

#include "app/util/timer.h"
#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/performer.h"
#include "battle/perform/perform_class.h"
#include "battle/ui/screen.h"

namespace zel {

class BattlePerformer;

class BattlePerformActBase : public Component {
    COMPONENT(BattlePerformActBase, Component)

    virtual void Prepare() {}  // reads what the computer has left
    virtual void Execute() {}  // every frame while active
    void StartAction() { _Rno = 0, _isActive = true; }
    bool IsActive() const { return _isActive; }
    void SetUpEnv();
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) { _PlParam = pl_param; }

  protected:
    void clear();

    // The steps that most acts end with. Each gives true when it is done.
    void supplyStep();  // the refill comes, with its enemies and special panels
    void fallStep();    // flushed panels go
    void settleStep();  // the panels fall; ends the act when all stand

    // Panels that were replaced, or repaired, show what they are now.
    void replaceDispIconList(const IconList& list, bool isEmReplace, bool isUpper, EFFECT_NO effect_no);
    void replaceRepairDispIconList(const IconList& list, EFFECT_NO effect_no);
    // A panel that a boss steals flies to it.
    void actBluePanelSpoil(const Ref<BattleIcon>& spoile_icon, bool is_first);
    // What a skill of the enemies did to agents, on their frames.
    void enemySkillkDamagePerform(const List<Ptr<BattleIconComputeResult>>& all_compute_results);
    Ref<class SoundObject> playInvokeSE(SE_NAME se_id);

    bool timerRuns() { return !NimbrelUtil::CheckSubTime(_timer); }

    Ptr<BattleSetting> _BtlSetting;
    Ptr<PlayerParam> _PlParam;
    List<Ptr<PlayerParam>> _MemberPlParams;
    Ref<BattleIconManager> _IconManager;
    Ref<EnemyManager> _EmManager;
    Ref<BattleComputer> _Computer;
    Ref<BattleUIController> _BtlUI;
    Ref<BattlePerformer> _Parent;
    BattlePerformParam* _PfParam = nullptr;

    int _Rno = 0;
    bool _isActive = false;
    float _timer = 0;
    int _perform_panel_num = 0, _perform_end_cnt = 0;
    Ptr<IconList> _reqPerformIconList, _reqPerformIconList2;
    List<Ref<BattleIconPerformer>> _actPerformerList, _actPerformerList2;
};

}  // namespace zel
