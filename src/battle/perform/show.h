// How steps of a battle look: one row tells all about a show, in the words below and in the order in which it is seen.
// Rows stand in the files of rows/, by the names of the skills and other steps that they show.
//
//   SHOW((ALTGEAR, ALTGEAR_T), Buff(415))
//   SHOW((ADEL_T60), Buff(612, 1.7f, 0.7f), LEVEL(DUAL_LEVEL, _is_dual_level))
//   SHOW((SCARLET), Centre(291), Sound(), Rest(1.5f), Shake(), Hits())
//
// What follows from the name of the first value needs no words: Sound() is BATTLE_ALTGEAR, Status() tells ALTGEAR. And
// nothing gets lost: what a step has done to panels, enemies and agents, and its row didn't show, is seen at the end.
// Words about panels, enemies or the healed are silent when there are none.
//
// A row runs once, before anything is seen, and lays down the steps; so it may ask (`pl._is_x > 0 ? Status() : Skip()`)
// and repeat. `pl` is who did it, `step` the step's results, `pfm` the timings.
#pragma once

#include "battle/model/lists.h"
#include "battle/perform/acts/hits.h"
#include "battle/perform/show_row.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/perform.h"
#include "data/defs/skill_id.h"

namespace zel {

enum class BTL_ICON_KIND : int;
enum class BTL_MAP_LINE_STATUS : int;
enum class BTL_MAP_RECT_STATUS : int;
enum class BTL_MAP_STATUS : int;

struct BattlePerformParam;

class BattlePerformAct_Show : public BattlePerformHitAct {
    COMPONENT(BattlePerformAct_Show, BattlePerformHitAct)

    float RestsOf() const;  // seconds that its row asks for; hits, falls and the like take their time besides

  protected:
    Routine Play() override;
    BTL_NUM_COLOR colorOf(const PlayerParam& attacker) const override;

  private:
    friend struct ShowWords;
    friend struct BossWords;
    using Step = std::variant<float, std::function<void()>, std::function<Routine()>>;

    void announce();
    IconList changed() const;
    void showChanged(int effect);
    bool showAgents();
    void showConditions(int effect, SE_NAME se);
    Routine shoot(IconList targets, int effect, SE_NAME se, float term);
    Routine volley(int effect, SE_NAME se, float after, float term, ORDER order);
    Routine settle(bool refill);
    Routine showRest();

    std::vector<Step> m_Steps;
    bool m_HitsShown = false, m_AgentsShown = false, m_ConditionsShown = false;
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
        TARGET,   // whom the user chose, perhaps the one who waits beside the field
        TARGETS,  // whom the step names
        HEALED,   // whom it healed
        FINDERS,  // who has found something
    };

    BattlePerformAct_Show& act;
    const std::string_view name;  // without what all of its family have in common
    BattlePerformer& stage = *act._Parent;
    const BattlePerformParam& step = *act._PfParam;
    const PerformCmnParam& pfm = *Params::Pfm();
    const PlayerParam& pl = *act._BtlSetting->m_MemberPlParams[std::max(
        std::min(step._PlSkillUseFrame, act._BtlSetting->m_MemberPlParams.Count() - 1), 0)];
    List<int> frames{pl._frame};

    ShowWords(BattlePerformAct_Show& _act, std::string_view _name) : act(_act), name(_name) {}

    // ---- Time and sound ---------------------------------------------------------------------------------------------

    void Rest(float seconds) { act.m_Steps.emplace_back(seconds); }
    void Skip() const {}
    void Sound(SE_NAME se, float delay = 0) {
        now([se, delay] { BattleShows::PlaySE(se, delay); });
    }
    void Sound(SE_NAME se, std::initializer_list<float> delays) {
        for (const float delay : delays) Sound(se, delay);
    }
    void Sound();
    void Pitched(float pitch, SE_NAME se);  // lower or higher than it was recorded
    void Shake(float delay = 0) {
        now([this_stage = &stage, delay] { this_stage->ShakeCamera(delay); });
    }

    // ---- Agents -----------------------------------------------------------------------------------------------------

    // Whom the words that follow are about; at first it is the user.
    void On(WHO who, const Member& which = {});
    // Effects keep the size of the frame, times `scale`.
    void Over(int effect, float scale = 1, float speed = 1);
    // Icons follow the record, and a word rises; LEVEL(word, field) tells the level, too, as long as there is one.
    void Status(BTL_PL_STATUS_APPEAR_SPRITE word, int PlayerParam::*level = nullptr);
    void Status();
    void Icons();                             // without a word
    bool Has(BTL_PL_STATUS_ICON icon) const;  // the user's frame has shown it before
    void Numbers();                           // of all that agents got and lost
    void Sooner(int turns);                   // the others may use their skills again so much sooner
    // What heals everybody by itself is heard once the numbers rise.
    void Recover() { On(HEALED), Over(33), Icons(), Rest(pfm.EffTime_Restore), Sound(SKILL_RESTORE_INVOKE), Numbers(); }
    // Armour and health are as they should be again, perhaps with an effect once they are.
    void Mend(int effect = 0);
    void Rearm();
    void Rebuild();  // … the user's whole armour, as a number
    void Gauges();   // … nothing but the gauges
    // Before all: whether those whose armour is mended are told that it is whole.
    void Whole(bool told);
    void Untold() { stage._PfParam._PlHealList.clear(); }  // … and what they get is seen by their gauges alone

    // Most shows begin with an effect and its sound, and `before` seconds to see them; Buff goes on to the word.
    void Cast(int effect, float before) { Over(effect), Sound(), Rest(before); }
    void Cast(int effect, SE_NAME se, float before) { Over(effect), Sound(se), Rest(before); }
    void Buff(int effect, float before = Params::Pfm()->EffTime_Overpower, float after = 0.5f) {
        Cast(effect, before), Status(), Rest(after);
    }
    void Buff(int effect, SE_NAME se, float before = Params::Pfm()->EffTime_Overpower, float after = 0.5f) {
        Cast(effect, se, before), Status(), Rest(after);
    }
    void Eyes() { Over(86, 1, 2), Sound(SKILL_OPENEYES), Rest(pfm.EffTime_Overpower); }
    void Focus() { Eyes(), Status(), Rest(0.5f); }
    void Field(int effect, float before, float after = 0.7f) {  // a state of the whole stage
        Centre(effect), Sound(), Rest(before), Status(), Rest(after);
    }
    // Over those who are healed, and then the numbers. The user may have another effect.
    void Heal(int effect = 33, SE_NAME se = SKILL_RESTORE_INVOKE, float before = Params::Pfm()->EffTime_Restore,
              int own = 0);

    // ---- The board --------------------------------------------------------------------------------------------------

    void Centre(int effect, float scale = 1, float speed = 1);
    void Flare() {  // at both sides of the screen
        now([this_stage = &stage] { this_stage->FlareSides(); });
    }
    void AlsoAtBoss(int effect, float scale = 1);               // if the step is about the one above the board, too
    void Panels(int effect, float scale = 1, float speed = 1);  // over each panel that the step names
    void Changing(int effect, float scale = 1);                 // over each that changes
    void Call(BATTLE_CAPTION word);                             // … a word
    bool Change(int effect = 22, SE_NAME se = SKILL_REPLACE_INVOKE);  // … and now it has, if anything has
    void Turned(int effect, SE_NAME se = SKILL_REPLACE_INVOKE) {      // … which is heard in any case
        Change(effect, se) ? Skip() : Sound(se);
    }
    void Reveal();                                                // … without an effect of its own
    void Turn(int effect, float scale, float delay, SE_NAME se);  // the effect first, and then the change
    void Turn(int effect, float scale, float delay);              // … with the sound of its name
    bool Changes() const { return !act.changed().empty(); }       // any panel
    // Panels that have become others, and `before` seconds later those that were cured.
    void TurnAndCure(int effect, SE_NAME se, float before);
    void Vanish();  // what changes is gone until then
    // Over all panels of a kind, with a sound if there are any.
    void Every(BTL_ICON_KIND kind, int effect, SE_NAME se = SE_NAME::MAX_NUM);
    void Dope(BTL_ICON_KIND kind) { Every(kind, 30), Sound(SKILL_LIMITBREAK_INVOKE); }  // they gain worth
    // What leaves the board is struck panel by panel, and each is gone `stay` seconds later.
    void Leaving(const std::function<void(const BattleIcon&)>& strike, float stay, float term = 0, float uneven = 0);
    void Leaving(int effect, float stay);
    void Bolts();
    void Bombs();         // those of acid spill
    void Settle();        // new panels fall before the show goes on
    void Rearrange();     // those that were shuffled are in their new places
    bool Clears() const;  // panels leave the board
    void Energy();        // the tank counts on to what is in it
    void Refuel();        // … or from nothing
    void Gain() { Settle(), Energy(), Rest(0.5f); }

    // ---- The ground -------------------------------------------------------------------------------------------------

    void Marks();                                                       // of what lies on the ground, as it is now
    void Cells(std::initializer_list<MAP> statuses, int effect = 247);  // what lies there
    void Lines(LINE status, int effect = 247);
    void Rects(RECT status, int effect);                        // on each of its cells
    void Middles(RECT status, int effect, float scale = 1.2f);  // one for each rectangle
    void Laid(MAP status, int effect = 247, SE_NAME se = BATTLE_RECOVER) { Cells({status}, effect), Sound(se); }
    void Laid(LINE status, int effect = 247, SE_NAME se = BATTLE_RECOVER) { Lines(status, effect), Sound(se); }
    void Laid(RECT status, int effect, SE_NAME se) { Rects(status, effect), Sound(se); }
    // The usual way to show what an agent laid. Without a status it has the name of the show.
    void Ground();
    void Ground(MAP status, int effect = 247, SE_NAME se = BATTLE_RECOVER) {
        Status(), Laid(status, effect, se), Rest(pfm.EffTime_Jamming);
    }
    void Ground(LINE status) { Status(), Laid(status), Rest(pfm.EffTime_Jamming); }
    void Ground(RECT status, int effect, SE_NAME se) { Status(), Laid(status, effect, se), Rest(pfm.EffTime_Jamming); }

    // ---- Enemies ----------------------------------------------------------------------------------------------------

    void Struck(int effect, float scale = 1, float speed = 1);  // over each who is hit
    // The one above the board gets another, or the same in another size.
    void OnBoss(int effect, float scale = 1) { m_OnBoss = effect, m_SizeOnBoss = scale; }
    void Aim();         // all are dim but who is struck
    void PassMissed();  // nothing is seen of them
    // Numbers, conditions, falls; one after `term` seconds, and up to `spread` later by chance.
    void Hits(float term = 0, float spread = 0);
    void Blows(float term = 0, float spread = 0);        // … and each blow has a number of its own
    void BlowsOnBoss();                                  // … also on the one above the board
    void Linger();                                       // as long as blows are read, before panels fall
    bool Strikes() const { return !targets().empty(); }  // anybody
    bool Fells() const;                                  // and somebody falls
    void Burst(bool critical = false);  // whoever falls blows up, with one bang for all; or only who is hit by chance
    void Strike(int effect, float scale, float delay, SE_NAME se) {
        Sound(se), Struck(effect, scale), Rest(delay), Hits();
    }
    void Strike(int effect, float scale, float delay) { Sound(), Struck(effect, scale), Rest(delay), Hits(); }
    void Blow(int effect, float scale, float delay, SE_NAME se) { Shake(), Strike(effect, scale, delay, se); }
    void Blow(int effect, float scale, float delay) { Shake(), Strike(effect, scale, delay); }
    // One enemy after the other, each with its sound, and `after` seconds later what it did.
    void Volley(int effect, SE_NAME se, float after, float term = Params::Pfm()->PlAtkDelayTerm_Venom,
                BattlePerformActBase::ORDER order = BattlePerformActBase::AS_LISTED);
    // Many blows on everybody at once, each with its sound, and then what they did together.
    void Hail(int effect, float scale, SE_NAME se = SE_NAME::MAX_NUM);

    // What has befallen the enemies that the step names, with an effect on those whom it has.
    void Conditions(int effect = 0, SE_NAME se = SE_NAME::MAX_NUM);
    void Curse(int effect, SE_NAME se, float before = Params::Pfm()->EffTime_Powerbreak, float speed = 1,
               float scale = 1);

  protected:
    int m_OnBoss = 0;
    float m_SizeOnBoss = 1;
    IconList targets() const { return act.Targets(); }
    void now(std::function<void()> call) { act.m_Steps.emplace_back(std::move(call)); }
    void forFrames(std::function<void(BattleUIStatusPlayer&)> call);
    Ref<BattleUIBossStatus> aimedBoss() const;  // null when the step isn't about it
    template <class E>
    std::optional<E> named(const char* prefix = "") const {
        const std::string full = prefix + std::string(name);
        if (const std::optional<E> found = EnumFrom<E>(full)) return found;
        // Variants of a skill (…_T, …_B) have the words of the first.
        return EnumFrom<E>(full[full.size() - 2] == '_' ? full.substr(0, full.size() - 2) : full);
    }
};

#define LEVEL(word, field) Status(word, &PlayerParam::field)
// Those in the team for whom something holds:  On(WHOSE(m.IsBoon()))
#define WHOSE(...) TEAM, [&]([[maybe_unused]] const PlayerParam& m) { return __VA_ARGS__; }

struct ShownSkills {
    using enum SKILL_ID;
};
struct ShownSteps {
    using enum BTL_PFM_CLASS;
};

#define SHOWN(...) __VA_ARGS__
#define SHOW(shows, ...) SHOW_IN(ShowWords, shows, __VA_ARGS__)
// In the words of a family.
#define SHOW_IN(words, shows, ...)                                                                      \
    static const ShowRows ZEL_JOIN(kShows, __COUNTER__) = [] {                                          \
        struct Row : words {                                                                            \
            using words::words;                                                                         \
            void operator()() {                                                                         \
                using enum BTL_PL_STATUS_APPEAR_SPRITE;                                                 \
                (void)(__VA_ARGS__);                                                                    \
            }                                                                                           \
        };                                                                                              \
        struct Rows : ShownSkills, ShownSteps {                                                         \
            static ShowRows Make(ShowRows::Plan plan) { return ShowRows({SHOWN shows}, plan); }         \
        };                                                                                              \
        return Rows::Make([](BattlePerformAct_Show& act, std::string_view name) { Row(act, name)(); }); \
    }();

}  // namespace zel
