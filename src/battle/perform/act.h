// Base of the performances. An act shows one step that has been computed: it decides nothing, but it fills the board
// again where the step has taken panels off. One object serves a kind of performance for the whole battle.
//
//   Routine BattlePerformAct_PlayerTurnSkipped::Play() {
//       co_await Wait(Params::Pfm()->PlElectricTurnSkipBeforeWait);
//       …
//   }
#pragma once

#include "battle/board/board_picture.h"
#include "battle/board/performer.h"
#include "battle/compute/computer.h"
#include "battle/model/lists.h"
#include "battle/perform/show_id.h"
#include "engine/object/routine.h"

namespace zel {

class BattleIconManager;
class BattlePerformer;
class EnemyManager;
struct BattleIconComputeResult;
struct BattlePerformParam;
struct BattleSetting;
struct Done;
struct PlayerParam;

class BattlePerformActBase : public Component {
    COMPONENT(BattlePerformActBase, Component)
    using PanelList = List<Ref<BattleIconPerformer>>;

    enum ORDER { BY_CHANCE, AS_LISTED };  // by chance, bosses are last

    ShowId _PfmClass;  // some classes serve several

    void SetUpEnv();
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) { _PlParam = pl_param; }
    void Prepare();                         // keeps what the step has worked on
    void StartAction(bool beside = false);  // beside another act, to which it leaves the board
    void Conclude();                        // leaves the board as StartAction does, at once and unseen
    bool IsActive() const { return !_Run.Done(); }

  protected:
    // Shows the step. When it returns, or fails, the act goes on to Refill.
    virtual Routine Play() = 0;

    // Takes off what is left of the flushed panels and lets new ones fall.
    Routine Refill();
    float m_FallWait = 0;                  // seconds until then; longer after blows
    Routine Wait(float seconds);           // in nominal frames
    Routine PlayPanels(PanelList panels);  // starts them all, and waits for the last

    // Panels that have become others show it.
    void replaceDispIconList(const IconList& list, int effect_no);
    static constexpr int kReplaceByAgents = 22, kReplaceByEnemies = 44;
    static float ScaleOnPanel(int effect_no);  // effects are larger than panels, some by much

    const PlayerParam& AttackerOf(const BattleIconComputeResult& result) const;
    // The enemies among what the step has worked on, as long as they are on the board.
    IconList Targets(ORDER order = BY_CHANCE) const;

    Ptr<BattleSetting> _BtlSetting;
    Ptr<PlayerParam> _PlParam;  // the leading agent
    Ref<BattleIconManager> _IconManager;
    Ref<EnemyManager> _EmManager;
    Ref<BattleComputer> _Computer;
    Ref<BattlePerformer> _Parent;
    BattlePerformParam* _PfParam = nullptr;
    IconList _reqPerformIconList;

  private:
    bool replaceFlushed();  // false: none were
    Routine run(bool beside);
    Routine _Run;
};

}  // namespace zel
