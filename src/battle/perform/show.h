// How steps of a battle look: one row tells all about a show, in the words below and in the order in which it is seen.
// Rows stand in the files of rows/, by the value of BTL_PFM_CLASS that they show.
//
//   SHOW((SKILL_ALTGEAR, SKILL_ALTGEAR_T), Buff(415))
//   SHOW((SKILL_ADEL_T60), Over(612), Sound(), Rest(1.7f), Status(), Rest(0.7f), LEVEL(DUAL_LEVEL, _is_dual_level))
//   SHOW((SKILL_ACID_STRIKE, SKILL_ACID_STRIKE_T), Sound(), Struck(572, 0.3f), Rest(1), Hits())
//
// What follows from the name of the first value needs no words: Sound() is BATTLE_ALTGEAR, Status() tells ALTGEAR. And
// nothing gets lost: what a step has done to panels, enemies and agents, and its row didn't show, is seen at the end.
//
// A row runs once, before anything is seen, and lays down the steps; so it may ask (`pl._is_x > 0 ? Status() : Skip()`)
// and repeat. `pl` is who did it, `step` the step's results, `pfm` the timings.
#pragma once

#include "battle/perform/acts/hits.h"
#include "battle/records/enemy_param.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params.h"
#include "data/defs/params/perform.h"

namespace zel {

class BattlePerformAct_Show : public BattlePerformHitAct {
    COMPONENT(BattlePerformAct_Show, BattlePerformHitAct)

  protected:
    Routine Play() override;

  private:
    friend struct ShowWords;
    using Step = std::variant<float, std::function<void()>, std::function<Routine()>>;

    void announce();
    bool showPanels();
    bool showAgents();
    Routine showRest();

    std::vector<Step> m_Steps;
    bool m_HitsShown = false, m_PanelsShown = false, m_AgentsShown = false;
};

struct ShowWords {
    using MAP = BTL_MAP_STATUS;
    using LINE = BTL_MAP_LINE_STATUS;
    using RECT = BTL_MAP_RECT_STATUS;
    using enum SE_NAME;
    using Member = std::function<bool(const PlayerParam&)>;
    // On whose frames effects and statuses are shown.
    enum WHO {
        USER,
        FIRST,    // of the party
        TEAM,     // who lives
        ALL,      // dead or alive
        TARGETS,  // whom the step names
        HEALED,   // whom it healed
    };

    BattlePerformAct_Show& act;
    const std::string_view name;  // without what all of its family have in common
    BattlePerformer& stage = *act._Parent;
    const BattlePerformParam& step = *act._PfParam;
    const PerformCmnParam& pfm = *Params::Pfm();
    const PlayerParam& pl = *act._BtlSetting->m_MemberPlParams[static_cast<std::size_t>(
        std::max(std::min(step._PlSkillUseFrame, act._BtlSetting->m_MemberPlParams.Count() - 1), 0))];
    List<int> frames{pl._frame};

    ShowWords(BattlePerformAct_Show& _act, std::string_view _name) : act(_act), name(_name) {}

    // ---- Time and sound ---------------------------------------------------------------------------------------------

    void Rest(float seconds) { act.m_Steps.emplace_back(seconds); }
    void Skip() const {}
    void Sound(SE_NAME se, float delay = 0) {
        now([se, delay] { BattleShows::PlaySE(se, delay); });
    }
    void Sound();
    void Shake() {
        now([this_stage = &stage] { this_stage->ShakeCamera(); });
    }

    // ---- Agents -----------------------------------------------------------------------------------------------------

    // Whom the words that follow are about; at first it is the user.
    void On(WHO who, const Member& which = {});
    // Effects keep the size of the frame, times `scale`.
    void Over(int effect, float scale = 1, float speed = 1);
    // Icons follow the record, and a word rises; LEVEL(word, field) tells the level, too, as long as there is one.
    void Status(BTL_PL_STATUS_APPEAR_SPRITE word, int PlayerParam::*level = nullptr);
    void Status();
    void Icons();                                 // without a word
    void Heal(int effect = 33, float scale = 1);  // over those who are healed, and then the numbers
    void Numbers();                               // of all that agents got and lost
    void Buff(int effect, float scale = 1) { buff(effect, scale, pfm.EffTime_Overpower, 0.5f); }
    void buff(int effect, float scale, float before, float after) {
        Over(effect, scale), Sound(), Rest(before), Status(), Rest(after);
    }

    // ---- The board --------------------------------------------------------------------------------------------------

    void Centre(int effect, float scale = 1, float speed = 1);
    void Panels(int effect, float scale = 1, float speed = 1);          // over each panel that the step names
    void Change(int effect = 22, SE_NAME se = SKILL_REPLACE_INVOKE);    // … has changed
    void Cells(std::initializer_list<MAP> statuses, int effect = 247);  // what lies there
    void Lines(LINE status, int effect = 247);
    void Rects(RECT status, int effect, float scale = 1.2f);
    void Ground(MAP status, int effect = 247) {  // the usual way to show what was laid
        Status(), Cells({status}, effect), Sound(BATTLE_RECOVER), Rest(pfm.EffTime_Jamming);
    }

    // ---- Enemies ----------------------------------------------------------------------------------------------------

    void Struck(int effect, float scale = 1, float speed = 1);  // over each who is hit
    void Hits(float term = 0);                                  // numbers, conditions, falls; one after `term` seconds
    void Blow(int effect, float scale, float delay, SE_NAME se) {
        Shake(), Sound(se), Struck(effect, scale), Rest(delay), Hits();
    }
    void Blow(int effect, float scale, float delay) { Shake(), Sound(), Struck(effect, scale), Rest(delay), Hits(); }

  private:
    void now(std::function<void()> call) { act.m_Steps.emplace_back(std::move(call)); }
    void forFrames(std::function<void(BattleUIStatusPlayer&)> call);
};

// The rows. A value without one is played by the class of its name (registry.h).
struct ShowRow {
    BTL_PFM_CLASS first{};  // that names the row
    void (*plan)(BattlePerformAct_Show& act, std::string_view name) = nullptr;

    static const ShowRow* Find(BTL_PFM_CLASS value);
};
struct ShowRows {
    ShowRows(std::initializer_list<BTL_PFM_CLASS> values, void (*plan)(BattlePerformAct_Show&, std::string_view));
};

#define LEVEL(word, field) Status(word, &PlayerParam::field)
// Those in the team for whom something holds:  On(WHOSE(m.IsBoon()))
#define WHOSE(...) TEAM, [&]([[maybe_unused]] const PlayerParam& m) { return __VA_ARGS__; }

#define SHOW_VALUES(...) __VA_ARGS__
#define SHOW(values, ...)                                                                               \
    static const ShowRows ZEL_JOIN(kShows, __COUNTER__) = [] {                                          \
        using enum BTL_PFM_CLASS;                                                                       \
        return ShowRows({SHOW_VALUES values}, [](BattlePerformAct_Show& _act, std::string_view _name) { \
            struct Row : ShowWords {                                                                    \
                using ShowWords::ShowWords;                                                             \
                void operator()() {                                                                     \
                    using enum BTL_PL_STATUS_APPEAR_SPRITE;                                             \
                    (void)(__VA_ARGS__);                                                                \
                }                                                                                       \
            };                                                                                          \
            Row(_act, _name)();                                                                         \
        });                                                                                             \
    }();

}  // namespace zel
