// Words for what lies on the ground and on panels: it answers the agents' trace, strikes enemies that stand on it, and
// comes and goes with whoever has laid it.
#pragma once

#include "battle/model/lists.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "battle/skill/effect.h"
#include "data/defs/enums/panel.h"

namespace zel {

enum class BTL_PL_STATUS : int;
enum class STAGE_TRAP : int;

class Enemy;

// Enemies on it that nothing on the ground has caught yet.
IconList Caught(BTL_MAP_STATUS status);
IconList Caught(BTL_MAP_LINE_STATUS status);
IconList Caught(BTL_MAP_RECT_STATUS status);

// Or anything that a rectangle clears away.
bool SomethingIn(BTL_MAP_RECT_STATUS status);

struct Sickness {
    BTL_PL_STATUS ill{};
    int turn = 0, rate = 100;
    List<TargetBadStatus> BattlePerformParam::*told = &BattlePerformParam::_PlAffectedStatus;
    bool anew = false;  // also for those who have it
};

// Of the hit points, in percent. Each time it is rounded up.
struct Loss {
    int percent, times;
    Loss(int _percent, int _times = 1) : percent(_percent), times(_times) {}
};

struct GroundWords : EffectWords {
    using EffectWords::EffectWords;
    using P = BattlePerformParam;
    using ILL = BTL_PL_STATUS;

    // ---- For those who tread on it --------------------------------------------------------------------------------

    // Heals everyone by what the first who has laid it gives for each panel, in percent.
    template <class Percent>
    void Bless(const Percent& percent_of) {
        const auto living = who;
        float percent = 0;
        for (const Ptr<PlayerParam>& m : living)
            if ((percent = static_cast<float>(percent_of(*m)) * static_cast<float>(most)) > 0) break;
        TIMES(Mend(m, percent, percent, SPARE_BROKEN, true));
    }
    void Store(bool (*has)(const PlayerParam&), int PlayerParam::*stock) {  // for the end of the turn
        TIMES(if (has(m)) m.*stock += most);
        seen = true;
    }

    enum TAKES { SPARING, ARMOUR, HEALTH };  // all but the last point; armour first; past the armour
    enum GUARDED { BY_LUCK, BY_NOTHING };
    void Hurt(List<TargetDmg> P::*list, TAKES takes, Loss share, const Sickness& sickness = {},
              GUARDED guarded = BY_LUCK, bool TargetDmg::*look = nullptr);
    void Infect(PlayerParam& m, const Sickness& sickness);
    bool Eludes(PlayerParam& m);                                   // some can't be caught in traps, and it is told
    void Topple(List<TargetDmg> P::*list, bool TargetDmg::*look);  // armour breaks
    void Drain(List<TargetDmg> P::*list, ILL ill, int rate);       // one hit point is left
    void Mow(int percent);                                         // health and armour
    void Doom(int num);                                            // some die
    void DoomOrHurt(int percent);
    void Spoil(std::initializer_list<KIND> kinds, FX effect, int num);
    void Wither(int num);  // panels of any kind, whether they were still worth something or not
    void Explode(List<TargetDmg> P::*list, int percent, const Sickness& sickness = {}) {
        Hurt(list, ARMOUR, percent, sickness);
    }
    void ClearMines();
    void CureStatus(int num);  // of any panels
    void Sharpen(PlayerParam& m, AGENT_ID agent);
    void Shelter(AGENT_ID agent);          // everyone gets a barrier from that one
    static int TrapRate(STAGE_TRAP trap);  // how likely the stage's trap works
    void Infect();                         // what infested panels bring
    void Crack();                          // panels that take hits, and strike back
    void Omen();

    // ---- Under enemies ----------------------------------------------------------------------------------------------

    void Catch(const IconList& icons) {
        Request(icons), aimed = true;
        for (const Ref<BattleIcon>& icon : icons) icon->m_Enemy->SetTrapApply(true);
    }
    bool Here(const Enemy& em) const { return computer.m_ReqFlushComboList.Contains(em._Icon); }
    // Shares of all hit points, in percent; bosses have their own.
    Damage Share(float percent, float of_boss, bool tanks_too = false) const;
    Damage Tough(int percent, int of_tough) const;
    Damage Deadly(const Damage& share, float rate, float of_boss) const;
    template <class Percent>
    float Laid(const Percent& percent_of) const {  // as whoever has laid it can
        for (const Ptr<PlayerParam>& m : setting.m_MemberPlParams)
            if (const auto percent = static_cast<float>(percent_of(*m)); percent > 0) return percent;
        return 1;
    }
    template <class Percent>
    Damage OfParty(const Percent& percent_of) const {
        const float percent = Laid(percent_of);
        return Share(percent, percent);
    }
    Damage OfSpear() const;
    void Blast(const Damage& main, const Damage& near, const Change& act = {});
    Damage Blow(float base, float arms = 0) const {
        return
            [=, this](Enemy& em, Result& result) { return blow(em, result, base, arms, battle.AttackOption_Counter); };
    }
    Damage Crush() const;
    void Sweep(RECT status, const Damage& damage, bool cures = true);  // and clears the cells
    void Delay(int turn) {
        for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) {
            forget(icon);
            if (icon->m_Enemy->IsTrapApply()) icon->m_Enemy->Param()._rest_atk_turn += turn;
        }
        shown._TempSkillApplyList = computer.m_ReqFlushComboList;
        seen = true;
    }

    // ---- The stage --------------------------------------------------------------------------------------------------

    void Bombs();
    void Heat(bool gas);
};

// What agents have laid lasts as long as they hold it up. When a turn ends, it wanders, or runs out.
void KeepGround(bool turn_ends);

// Rocks that have sunk to the last row let go of their panels. Gives those.
IconList DropRocks();

#define GROUND(...) EFFECT_IN(GroundWords, __VA_ARGS__)
// Trodden on: `who` are all who live, `most` the panels.
#define ON(status) trod(computer.m_Treads.cells[BTL_MAP_STATUS::status])
#define ON_AREA(status) trod(computer.m_Treads.areas[BTL_MAP_RECT_STATUS::status])
#define ON_PANEL(effect, kind) trod(computer.m_Treads.panels[{BTL_ICON_EFFECT::effect, BTL_ICON_KIND::kind}])
#define STORE(show, status, has, stock) GROUND(show, ON(status), Store(has, &PlayerParam::stock))
// An enemy has stepped on it.
#define UNDER(show, status, ...) \
    GROUND(show, Caught(status).empty() ? Picked() : always(), Catch(Caught(status)), __VA_ARGS__)

}  // namespace zel
