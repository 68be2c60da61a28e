// What a line through the panels would do, by simpler rules than the computer's: nothing changes, and luck is left out.
// It reads the same records, also when nobody looks at them.
#pragma once

#include "battle/compute/damage.h"
#include "battle/model/lists.h"

namespace zel {

enum class BTL_ICON_KIND : int;

class BattleComputer;
class Enemy;
struct BattleSetting;
struct PlayerParam;

class LinePreview {
  public:
    IconList m_ComboList;  // in the order of the trace
    BTL_ICON_KIND m_NowSelectKind{};
    int m_FlushGunCnt = 0, m_FlushEnergyCnt = 0, m_FlushRepairCnt = 0, m_FlushHerbCnt = 0;  // panels that are taken

    int calcTotalPlAtkVal() const;
    int calcTotalPercentVal() const;  // how full the gauge of energy or repair gets
    int calcEmDmgVal(const Enemy& em) const;
    int Foretold() const;  // damage to the enemies on the line, or percent of the gauge, or what is healed

  protected:
    struct Attacker {
        Ptr<PlayerParam> pl;
        TraceAttackRates rates;
    };
    bool isTag() const;
    void take(const IconList& line);
    int* counter(const BattleIcon& icon);  // null for those that don't count
    List<Attacker> attackers() const;
    int calcDamageCut(const PlayerParam& pl, int em_dmg, const Enemy& em) const;
    float recovery(const BattleIcon& icon) const;

    Ptr<BattleSetting> m_BtlSetting;
    Ptr<PlayerParam> m_PlParam;
    Ref<BattleComputer> m_Computer;
};

}  // namespace zel
