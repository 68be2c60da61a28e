// What the cats that came along do at the end of a turn, when they feel like it: one cat after the other.
#include "battle/records/battle_counts.h"
#include "battle/records/player_param.h"
#include "battle/skill/effect.h"
#include "data/defs/enums/enemy.h"

namespace zel {

namespace {

// Effects a cat can apply, built on three ways of choosing targets: one() acts on a single random
// member, some() on a limited number of living ones, and Scatter() rolls for each living enemy.
// The results are recorded in the shared shown lists as the effects are applied.
struct CatWords : EffectWords {
    using EffectWords::EffectWords;

    // Draws from a local list until it is empty, which gives a random order without touching the
    // party list. The loop ends only because TakeRandom removes what it returns.
    List<Ptr<PlayerParam>> shuffled() const {
        List<Ptr<PlayerParam>> members = setting.m_MemberPlParams, drawn;
        while (!members.empty()) drawn.push_back(UniUtil::TakeRandom(members));
        return drawn;
    }
    // Acts on the first member in random order that passes the test, and returns whether there was
    // one, so calls can be chained with || as fallbacks. It does not check for death itself: Raise
    // needs to find dead members, so other tests must exclude them.
    template <class Test, class Do>
    bool one(const Test& test, const Do& act) {
        for (const Ptr<PlayerParam>& m : shuffled())
            if (test(*m)) return act(*m), true;
        return false;
    }
    // The number drops only when a living member passes the test. With num 2 and three matching
    // members, the first two drawn are served; zero or less serves nobody.
    template <class Test, class Do>
    void some(int num, const Test& test, const Do& act) {
        for (const Ptr<PlayerParam>& m : shuffled())
            if (num > 0 && !m->IsDie() && test(*m)) --num, act(*m), Tell(*m);
    }

    static bool IsWeak(const PlayerParam& m) { return !m.IsDie() && m.GetRateHP() <= 0.5f; }
    // Broken armour is excluded, so the plain durability repair never goes to a member whose
    // armour has already broken.
    static bool IsWorn(const PlayerParam& m) { return !m.IsDie() && !m.IsArmorBreak() && m.GetRateDUR() <= 0.5f; }
    // Helps one member at most, in order of need: half HP or less, then a bad status, then armour
    // at half durability or less. Each || stops the chain once somebody has been helped.
    void Heal(int percent) {
        one(IsWeak, [&](PlayerParam& m) { Mend(m, percent, 0); }) ||
            one([](const PlayerParam& m) { return !m.IsDie() && m.IsBadStatus(); },
                [&](PlayerParam& m) { Mend(m, 0, 0, REPAIR_ARMOUR, true); }) ||
            one(IsWorn, [&](PlayerParam& m) { Mend(m, 0, percent); });
    }
    // A dead member comes first and gets the apply rate as healing; only when nobody is dead does
    // the separate heal rate go to a weak member, or else to worn armour.
    void Raise(const CampCatParam& cat) {
        one([](const PlayerParam& m) { return m.IsDie(); },
            [&](PlayerParam& m) {
                Rise(m);
                Mend(m, cat._camp_cat_revive_apply_rate, 0);
                // Marks the newest heal entry as a revival, so this has to come straight after the
                // Mend for the same member.
                shown._PlHealList.back().revive = true;
            }) ||
            one(IsWeak, [&](PlayerParam& m) { Mend(m, cat._camp_cat_revive_heal_rate, 0); }) ||
            one(IsWorn, [&](PlayerParam& m) { Mend(m, 0, cat._camp_cat_revive_heal_rate); });
    }
    // Each cat shields the same member at most twice. The id is added to the cat's own list on
    // every use, so a member listed once still qualifies, while one listed twice gives a count of
    // 2 and is passed over. The cat must come in by reference for that list to last.
    void Shield(CampCatParam& cat) {
        const auto needs = [&](const PlayerParam& m) {
            return !m.IsDie() && m.IsArmorBreak() && !m.IsSecondBarrier() &&
                   std::ranges::count(cat._camp_cat_barrier_list, m._set_id) < 2;
        };
        one(needs, [&](PlayerParam& m) {
            StartBarrier(m, m._is_cat_barrier, m.CalcDURRate(static_cast<float>(cat._camp_cat_barrier_dur_rate)));
            cat._camp_cat_barrier_list.push_back(m._set_id);
        });
    }
    // On every enemy, by chance.
    void Scatter(ENEMY_CONDITION condition, int rate, const Change& act) {
        // Emptied first so that it holds only the targets of this scatter; the affected-status
        // list is just appended to.
        shown._TempSkillApplyList.clear();
        for (const Ref<BattleIcon>& icon : board.GetIconList(KIND::ENEMY)) {
            if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
            EnemyBadStatus& told = shown._EmAffectedStatus.emplace_back(icon, condition);
            shown._TempSkillApplyList.push_back(icon);
            forget(icon);
            seen = true;
            // Exactly one of the three flags ends up true. The roll comes first, so a frozen or
            // anti-bio enemy counts as a miss when the roll fails and as invalid only when it
            // succeeds.
            told.is_miss = !UniUtil::CheckRate(rate);
            told.is_invalid = !told.is_miss && (icon->IsFreeze() || icon->m_Enemy->IsAntiBio());
            told.is_hit = !told.is_miss && !told.is_invalid;
            if (told.is_hit) act(*icon->m_Enemy);
        }
    }
};

// The cat at that place, if it can and wants to.
struct CatPick : PickWords {
    // The bounds check must come before the indexing. The chance is rolled last, so a missing cat,
    // a missing ability or an empty party returns an empty pick without using a roll.
    Picked wants(std::size_t at, bool CampCatParam::*can, int CampCatParam::*rate) const {
        if (at >= setting.m_CampCatParams.size() || !(setting.m_CampCatParams[at].*can)) return {};
        const Picked living = all([](const PlayerParam&) { return true; });
        return living.who.empty() || !UniUtil::CheckRate(setting.m_CampCatParams[at].*rate) ? Picked() : living;
    }
};

}  // namespace

// The ability name is pasted into the flag and rate members, so heal reads _is_camp_cat_heal and
// _camp_cat_heal_active_rate. The body runs as a lambda on a reference to the cat, so changes to
// it persist.
#define CAT(at, show, ability, ...)                                                          \
    EFFECT_IN(CatWords, CAMP_CAT_##show,                                                     \
              (CatPick{{computer}}.wants(at, &CampCatParam::_is_camp_cat_##ability,          \
                                         &CampCatParam::_camp_cat_##ability##_active_rate)), \
              [&]([[maybe_unused]] CampCatParam& cat) { __VA_ARGS__; }(setting.m_CampCatParams[at]))
// Hitension passes the party size as its limit, so only the test narrows it: a level of 2 rises to
// 3, and 3 no longer qualifies. Guard chooses between two fields by level, with anything above 1
// using the b field.
#define CAT_SKILLS(at)                                                                                                 \
    CAT(at, HEAL, heal, Heal(cat._camp_cat_heal_rate)), CAT(at, BARRIER, barrier, Shield(cat)),                        \
        CAT(at, SMOKE, smoke,                                                                                          \
            Scatter(ENEMY_CONDITION::DARKNESS, cat._camp_cat_smoke_apply_rate,                                         \
                    EM(em.SetDarkness(battle.DarknessAvailableTurnNum + 1)))),                                         \
        CAT(at, STUN, stun,                                                                                            \
            Scatter(ENEMY_CONDITION::STAN, cat._camp_cat_stun_apply_rate,                                              \
                    EM(em.SetStan(battle.CampCatStunTurnNum + 1)))),                                                   \
        CAT(at, CURE, cure, Cure(cat._camp_cat_cure_cnt)),                                                             \
        CAT(at, DETOX, detox,                                                                                          \
            some(cat._camp_cat_detox_cnt, ZEL_OF(m.IsBadStatus()),                                                     \
                 [&](PlayerParam& m) {                                                                                 \
                     m.RestoreAbnormalStatus(false);                                                                   \
                     if (cat._camp_cat_detox_anti_trap > 0) m._is_shell_protect = 1;                                   \
                 })),                                                                                                  \
        CAT(at, HITENSION, hitension,                                                                                  \
            some(                                                                                                      \
                setting.m_MemberPlParams.Count(), ZEL_OF(In(m, cat._camp) && m._is_hitension_level <= 2),              \
                [&](PlayerParam& m) { ++m._is_hitension_level, m._hitension_base = cat._camp_cat_hitension_level; })), \
        CAT(at, GUARD, guard,                                                                                          \
            some(cat._camp_cat_guard_target_cnt, ZEL_OF(!m.IsFullHP() || !m.IsFullDUR()),                              \
                 [&](PlayerParam& m) {                                                                                 \
                     (cat._camp_cat_guard_level > 1 ? m._is_cat_guard_b : m._is_cat_guard_a) = 2;                      \
                 })),                                                                                                  \
        CAT(at, CHARM, charm,                                                                                          \
            Scatter(ENEMY_CONDITION::CHARM, cat._camp_cat_charm_apply_rate,                                            \
                    EM(em.SetCharm(battle.CampCatCharmTurnNum + 1)))),                                                 \
        CAT(at, REVIVE, revive, Raise(cat))

// All skills of the first cat are listed before those of the second, each with its own roll. A
// further cat would need another CAT_SKILLS entry here.
const std::vector<TurnEffect> kCats = {CAT_SKILLS(0), CAT_SKILLS(1)};

}  // namespace zel
