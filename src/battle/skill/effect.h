// What happens by itself in a battle: at its start, after a trace, and at both ends of a turn. One row tells everything
// about such an effect, in the words of words.h: how it shows, who brings it about, and what it does.
//
//   EFFECT(SHOUTOTSU_ATTACK, LEADER(m.IsShoutotsu()), Hit(1, 1, EM(em.SetBurn(battle.BurnShotTurnNum))))
//
// Who does it is `pl`; all who take part are in `who`. The tables of a moment stand in families/. Their rows run in
// this order, each once the one before was seen; what finds nothing to do costs no time.
#pragma once

#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/skill/words.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/battle.h"

namespace zel {

enum class BTL_ICON_EFFECT : int;
enum class ENEMY_CONDITION : int;

class BattleIconManager;
class EnemyManager;

// Those who bring an effect about; nobody: it doesn't happen.
struct Picked {
    List<Ptr<PlayerParam>> who;
    int most = 0;  // of what was asked for
};

struct PickWords {
    BattleSkillComputer& computer;
    BattleSetting& setting = *computer.m_BtlSetting;
    const List<Ptr<PlayerParam>>& party = setting.m_MemberPlParams;
    const EnemyManager& enemies = *computer.m_EmManager;
    BattleIconManager& board = *computer.m_IconManager;
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();

    template <class T>
    static T At(const List<T>& list, int level) {
        return ByLevel(list, level);
    }
    Picked always() const { return {{computer.m_PlParam}}; }
    template <class Test>
    Picked leader(const Test& test) const {
        return !computer.m_PlParam->IsDie() && test(*computer.m_PlParam) ? always() : Picked();
    }
    template <class Test>
    Picked all(const Test& test) const {
        Picked picked;
        for (const Ptr<PlayerParam>& m : party)
            if (!m->IsDie() && test(*m)) picked.who.push_back(m);
        return picked;
    }
    template <class Test>
    Picked first(const Test& test) const {
        const Picked picked = all(test);
        return picked.who.empty() ? picked : Picked{{picked.who.front()}};
    }
    template <class Test>
    Picked last(const Test& test) const {
        const Picked picked = all(test);
        return picked.who.empty() ? picked : Picked{{picked.who.back()}};
    }
    // Others give way to whoever holds less of `value`.
    template <class Test, class Value>
    Picked least(const Test& test, const Value& value) const {
        const Picked picked = all(test);
        return picked.who.empty()
                   ? picked
                   : Picked{{*std::ranges::min_element(picked.who, {}, [&](const auto& m) { return value(*m); })}};
    }
    template <class Test>
    Picked own(const Test& test) const {  // somebody else's agent gives way to the player's
        const Picked picked = all(test);
        for (const Ptr<PlayerParam>& m : picked.who)
            if (!m->_is_helper) return {{m}};
        return picked.who.empty() ? picked : Picked{{picked.who.back()}};
    }
    template <class Value>
    Picked most(const Value& value) const {
        Picked picked;
        for (const Ptr<PlayerParam>& m : party)
            if (const int num = m->IsDie() ? 0 : static_cast<int>(value(*m)); num > picked.most) picked = {{m}, num};
        return picked;
    }
    // For whom enough turns have passed. One of them is enough for a whole `team`. Who `aims` waits for an enemy. Those
    // who go `together` take along who would be next.
    enum DUE { EACH_ONE, TEAM, AIMS, TOGETHER };
    template <class Test, class Need>
    Picked due(DUE how, int PlayerParam::*turns, const Test& test, const Need& need) const {
        const bool aimless = how == AIMS && !enemies.IsExistEnemy() && !enemies.IsExistBigBoss();
        Picked picked;
        for (const Ptr<PlayerParam>& m : party) {
            if (m->IsDie() || !test(*m) || ++(*m.*turns) < need(*m)) continue;
            if (aimless) {
                --(*m.*turns);
                continue;
            }
            *m.*turns = 0;
            picked.who.push_back(m);
            if (how == TEAM) break;
        }
        if (how == TOGETHER && !picked.who.empty())
            for (const Ptr<PlayerParam>& m : party) {
                if (m->IsDie() || !test(*m) || *m.*turns < need(*m) - 1 || picked.who.Contains(m)) continue;
                *m.*turns = 0;
                picked.who.push_back(m);
            }
        return picked;
    }
    // All who live, when something was trodden on; once.
    Picked trod(int& panels) const {
        const int num = std::exchange(panels, 0);
        return num > 0 ? Picked{all([](const PlayerParam&) { return true; }).who, num} : Picked();
    }
    Picked anyPanel(BTL_ICON_EFFECT effect) const {
        int sum = 0;
        for (auto& [panel, num] : computer.m_Treads.panels)
            if (panel.first == effect) sum += std::exchange(num, 0);
        return trod(sum);
    }
    // Of the whole set, whether it is on the field or not.
    template <class Test>
    Picked set(const Test& test) const {
        Picked picked;
        for (const Ptr<PlayerParam>& m : setting.m_SetPlParams)
            if (!m->IsDie() && test(*m)) picked.who.push_back(m);
        return picked;
    }
};
#define ZEL_OF(...) [&]([[maybe_unused]] PlayerParam& m) { return __VA_ARGS__; }
#define ALWAYS always()
#define GIVEN(...) ((__VA_ARGS__) ? always() : Picked())
#define LEADER(...) leader(ZEL_OF(__VA_ARGS__))
#define WHOEVER(...) all(ZEL_OF(__VA_ARGS__))
#define FIRST(...) first(ZEL_OF(__VA_ARGS__))
#define LEAST(value, ...) least(ZEL_OF(__VA_ARGS__), ZEL_OF(value))
#define LAST(...) last(ZEL_OF(__VA_ARGS__))
#define OWN(...) own(ZEL_OF(__VA_ARGS__))
#define MOST(...) most(ZEL_OF(__VA_ARGS__))
#define SET(...) set(ZEL_OF(__VA_ARGS__))
#define DUE(turns, need, ...) due(TEAM, &PlayerParam::turns, ZEL_OF(__VA_ARGS__), ZEL_OF(need))
#define EACH_AIMS(turns, need, ...) due(AIMS, &PlayerParam::turns, ZEL_OF(__VA_ARGS__), ZEL_OF(need))
#define EACH_DUE(turns, need, ...) due(EACH_ONE, &PlayerParam::turns, ZEL_OF(__VA_ARGS__), ZEL_OF(need))
#define TOGETHER_DUE(turns, need, ...) due(TOGETHER, &PlayerParam::turns, ZEL_OF(__VA_ARGS__), ZEL_OF(need))

struct EffectWords : SkillWords {
    const List<Ptr<PlayerParam>> who;
    const int most;
    std::string_view show;

    EffectWords(BattleSkillComputer& _computer, const Picked& picked, std::string_view _show)
        : SkillWords(_computer, picked.who[0], SKILL_ID::NONE), who(picked.who), most(picked.most), show(_show) {
        shown._PlSkillUseFrame = pl._frame;
    }

    // ---- Blows --------------------------------------------------------------------------------------------------

    // With its own attack and all guns, at everyone or at some.
    void Hit(float base, float arms, const Change& act = {}, REACH reach = BOARD) {
        Deal([&](Enemy& em, Result& result) { return blow(em, result, base, arms, manner(em)); }, BIO, act, 1, reach);
    }
    float Might(const PlayerParam& m, const Enemy& em) const {  // with which guns strike, if it is a big boss
        return em.IsBigBoss() ? (GetBigBossAtkRate(m, 1) + 1) * battle.BigBossComboShellBonusAtkMulRate : 1;
    }
    void Aim(int num) { Request(some(board.GetIconList(KIND::ENEMY), num)), aimed = true; }
    void Volley(int num, float arms) { Aim(num), Hit(0, arms, {}, BIG_BOSS); }  // of guns
    static IconList some(IconList from, int num) {
        while (from.Count() > std::max(num, 0)) UniUtil::TakeRandom(from);
        return from;
    }
    // All of `who` in one blow: what guards the enemy cuts it once, or what each of them deals.
    using Rates = std::function<std::pair<float, float>(const PlayerParam& m)>;
    enum CUT { ONCE, EVERY_TIME };
    void Together(CUT how, const Rates& rates, const Change& act = {}, REACH reach = BOARD);
    // Those who bear a mark are struck by whoever has put it on them.
    void Brand(ENEMY_CONDITION mark, int EnemyParam::*by, const Rates& rates);
    int SetId() const { return setting.GetSetId(agent); }
    // A blow that comes again while its mark lasts, as strong as it would be now.
    void Linger(bool (Enemy::*has)() const, void (Enemy::*mark)(int, int, int), float chance, float arms, int turns,
                int times, float more_on_boss = 0);
    void Greet(const Change& act);  // enemies who have just come, once
    void Puppets(int turns);        // a slap that leaves them weak
    // A whim for every enemy: death, darkness, paralysis, poison or weakness.
    void Whim(int guns, const List<int>& weights);  // after a blow with its own attack and as many guns; 0: without one
    void Whim(int guns) {
        Whim(guns, {battle.RouletteDeathRate, battle.RouletteDarknessRate, battle.RouletteParalysisRate,
                    battle.RoulettePoisonRate, battle.RouletteDebuffRate});
    }
    Damage OfLuck(int shots) const;
    static bool IsTough(const EnemyParam& em) { return EnemyDef::IsBoss(em._id) || EnemyDef::IsPDmgInvalid(em, false); }
    void Spears(void (Enemy::*leave)(int));
    void Slugs();
    void Harvest() {  // energy from whoever was struck
        pl._energy_num += static_cast<float>(battle.GelnagchoranEnergyRate) / 100 *
                          static_cast<float>(pl._next_energy_num * computer.m_ReqFlushComboList.Count());
    }
    void Souls(int percent);  // some leave their soul on the ground

    // ---- Agents -------------------------------------------------------------------------------------------------

    template <class Do>
    void everyone(const Do& act) {
        for (const Ptr<PlayerParam>& m : who) act(*m);
    }
    template <class Do>
    void for_set(const Do& act) {
        for (const Ptr<PlayerParam>& m : setting.m_SetPlParams) act(*m);
    }
    void Tell(const PlayerParam& m) {  // only what happens on the field can be seen
        if (std::ranges::find(setting.m_MemberPlParams, &m, &Ptr<PlayerParam>::get) == setting.m_MemberPlParams.end())
            return;
        shown._PlTargetList.push_back(m._frame);
        seen = true;
    }
    void StartBarrier(PlayerParam& m, int& state, int durability) {
        m.SetBarrierBreak();
        m._happou_barrier = m._happou_barrier_max = durability;
        state = 1;
        Tell(m);
    }
    void KeepFields();  // they fall with those who hold them up
    void Moon();        // the phase follows whoever brings it
    void Grow(PlayerParam& m, int& level, int most_level) {
        if (level < most_level) ++level, Tell(m);
    }
    void Draw(int& order, List<int>& history, List<int> weights);  // another one than twice before
    void Produce();                                                // the agents' own items
    void LookAfter();                                              // themselves first, then the enemies
    void Robot();                                                  // likewise, as long as it has energy
    void Nova();

    // ---- Panels -------------------------------------------------------------------------------------------------

    // What agents make of others, with what they are worth.
    void Forge(int PlayerParam::*num, float PlayerParam::*worth, FX effect, float BattleIcon::*into);
    void Convert(int PlayerParam::*treads, FX effect, GUN gun);
    void MoveOn();  // hearts become guns, and armour is mended
    void CureSome() { Cure(At(skill.BelteanReplaceNum, UniUtil::DevideRandom(skill.BelteanReplaceRate))); }
    void Eclipse(int phase);
};
#define RATES(base, arms) [&](const PlayerParam& m) { return std::pair<float, float>(base, arms); }
// Everybody of the set, dead or alive; and those of one camp, or with another reason.
#define ALL_SET(...) for_set([&](PlayerParam& m) { __VA_ARGS__; })
#define CAMP(camp, or_if, ...)                            \
    for_set([&](PlayerParam& m) {                         \
        if (!(or_if) && !In(m, AGENT_CAMP::camp)) return; \
        __VA_ARGS__;                                      \
    })
#define TIMES(...) everyone([&](PlayerParam& m) { __VA_ARGS__; })

struct TurnEffect {
    const char* name;
    std::string_view (*run)(BattleSkillComputer& computer, std::string_view show);  // what there is to see
    const char* again = nullptr;  // once it was seen, all from this one on come once more
};
#define AGAIN_FROM(first, ...)         \
    [] {                               \
        TurnEffect effect __VA_ARGS__; \
        effect.again = #first;         \
        return effect;                 \
    }()
#define EFFECT(...) EFFECT_IN(EffectWords, __VA_ARGS__)
#define EFFECT_IN(words, show_as, who_does, ...)                                                   \
    {                                                                                              \
#show_as, [](BattleSkillComputer& _computer, std::string_view _show) -> std::string_view {       \
         struct Who : PickWords {                                                                     \
             Picked operator()() const { return who_does; }                                           \
         };                                                                                           \
         const Picked _picked = Who{{_computer}}();                                                   \
         if (_picked.who.empty()) return {};                                                          \
         _computer.BeginEffect();                                                                     \
         struct Row : words {                                                                   \
             using words::words;                                                          \
             void operator()() {                                                                      \
                 using enum BTL_ICON_EFFECT;                                                          \
                 (void)(__VA_ARGS__);                                                                 \
             }                                                                                        \
         } _row(_computer, _picked, _show);                                                           \
         _row();                                                                                      \
         return _row.seen || !_row.changed.empty() ? _row.show : std::string_view();                                            \
     } \
    }

#define UNSEEN(...) EFFECT(MAX_NUM, __VA_ARGS__)

// Where a table goes on after one of its rows.
inline std::size_t NextEffect(const std::vector<TurnEffect>& all, std::size_t row, bool was_seen) {
    if (!was_seen || !all[row].again) return row + 1;
    const auto first = std::ranges::find(all, std::string_view(all[row].again), &TurnEffect::name);
    if (first == all.end()) throw Error(std::string("there is no effect ") + all[row].again);
    return static_cast<std::size_t>(first - all.begin());
}

// The tables, in the order of a turn.
extern const std::vector<TurnEffect> kAtStart, kUnderEnemies, kAfterTrace, kGauges, kEnemiesDone, kOrders, kCats,
    kStandUp, kTurnEnd;

}  // namespace zel
