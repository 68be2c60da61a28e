// The board: the faces that new panels get.
#include <cmath>

#include "app/util/random.h"
#include "battle/model/board.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/quests.h"
#include "data/player/quest_data.h"

namespace zel {

namespace {

using KIND = BTL_ICON_KIND;
using EFFECT = BTL_ICON_EFFECT;
using GUN_TYPE = BTL_ICON_GUN_TYPE;
using DOPING = BTL_ICON_DOPING;
using SUB_TYPE = BTL_ICON_EFFECT_SUB_TYPE;

bool HasNoEffect(const BattleIcon& icon) { return icon.m_Effect == EFFECT::NORMAL; }
// Stricter than HasNoEffect: a shell is kept in m_GunType, not in m_Effect, so a shell panel
// passes HasNoEffect but fails here.
bool IsPlain(const BattleIcon& icon) { return HasNoEffect(icon) && icon.m_GunType == GUN_TYPE::NORMAL; }

// Hands the panel the kind it already has, so the kind stays. The fields must be written first:
// Try, TryFine and the shell loop call this after their change.
void Redraw(BattleIcon& icon) { icon.ApplyKind(icon.m_Kind, true); }

// Gives each panel that fits its chance, a fraction.
template <class Fits, class Set>
void Try(const IconList& list, float rate, const Fits& fits, const Set& set) {
    // A rate of 0.25 becomes 25 for CheckRate, which takes percent. Panels that don't fit cost no
    // draw, as fits is asked first. The comma keeps Redraw under the same condition as set.
    for (const Ref<BattleIcon>& icon : list)
        if (fits(*icon) && UniUtil::CheckRate(rate * 100)) set(*icon), Redraw(*icon);
}
// Doping goes on top of a panel: nothing here writes m_Effect or m_GunType, unlike the setters
// that give a face.
template <class Fits>
void Dope(const IconList& list, float rate, DOPING doping, const Fits& fits) {
    Try(list, rate, fits, [=](BattleIcon& icon) {
        icon.SetDoping(true, doping);
        icon.SetDispPlus(true);
    });
}

// Chances in hundredths of a percent.
template <class Chance, class Set>
void TryFine(const IconList& list, const Chance& chance, const Set& set) {
    // The draw and the chance are taken anew for each panel in list order, so what set does for
    // one panel can change the chance of the next. CheckAndSetGoldPanel relies on this.
    for (const Ref<BattleIcon>& icon : list) {
        // Draws run from 1 to 10000, so a chance of 10000 always hits and 0 never does. A chance
        // of 250 hits on 1 to 250, which is 2.5 percent.
        const int drawn = Random::Range(1, 10001);
        if (drawn <= chance(*icon)) set(*icon), Redraw(*icon);
    }
}
// Here the rate is in percent, not the fraction that Try takes. Enemies and panels that already
// have an effect are left out, but a shell doesn't protect a panel, since only m_Effect is asked.
void SetBadFace(const IconList& list, float apper_rate, EFFECT effect) {
    IconList open;
    std::copy_if(list.begin(), list.end(), std::back_inserter(open),
                 [](const Ref<BattleIcon>& icon) { return !icon->IsEnemy() && HasNoEffect(*icon); });
    // Percent to hundredths of a percent: 2.5 becomes 250. The cast drops the rest, so 0.125 gives
    // 12.
    TryFine(
        open, [=](const BattleIcon&) { return static_cast<int>(apper_rate * 100); },
        [=](BattleIcon& icon) { icon.m_Effect = effect; });
}

// Panels that agents bring along: what they can lie on, and how often each of their types comes.
struct Original {
    // Stays in force for effects without a case in OriginalOf, SWORD among them: they lie on plain
    // attack panels.
    List<KIND> kinds{KIND::ATTACK};
    // Weights in the order of the sub types: index 0 stands for the sub type of value 1. When
    // empty, m_SubEffect is left as it was.
    std::vector<float> types;  // TYPE_A, TYPE_B …
};
// One place for the rules of CheckAndSetOriginalPanel. A new effect needs a case here unless it
// lies on attack panels and has no types.
Original OriginalOf(EFFECT effect) {
    const BattleCmnParam& p = *Params::Battle();
    // Two types, equally likely.
    const std::vector<float> either{50, 50};
    switch (effect) {
        // The order of the four weights matters, because the drawn index is turned straight into a
        // sub type.
        case EFFECT::CHOCO:
            return {{KIND::HERB},
                    {p.ChocoSupplyApperRate_TypeA, p.ChocoSupplyApperRate_TypeB, p.ChocoSupplyApperRate_TypeC,
                     p.ChocoSupplyApperRate_TypeD}};
        case EFFECT::KORAN_REPAIR:
            return {{KIND::REPAIR},
                    {p.RepairCloverApperRate_TypeA, p.RepairCloverApperRate_TypeB, p.RepairCloverApperRate_TypeC,
                     p.RepairCloverApperRate_TypeD}};
        case EFFECT::KALE_HEART:
        case EFFECT::MADCORN_HEART:
            return {{KIND::HERB}, either};
        case EFFECT::MARGUERITE_REPAIR:
            return {{KIND::REPAIR}, either};
        case EFFECT::ORIGINAL_MINT:
            return {{KIND::ATTACK}, either};
        case EFFECT::DIMITRI_ENERGY:
            return {{KIND::ENERGY}, either};
        case EFFECT::ORIGINAL_RINDO:
            // Either kind will do, and with no weights no sub type is drawn.
            return {{KIND::ENERGY, KIND::REPAIR}, {}};
        case EFFECT::ORIGINAL_VIOLA:
        case EFFECT::ORIGINAL_BORONIA:
            return {{KIND::ENERGY, KIND::HERB}, {}};
        case EFFECT::PUSHUCKET_HEART:
        case EFFECT::PLUM_HEART:
        case EFFECT::STOCK_HEART:
        case EFFECT::HAPPY_CONY_HEART:
        case EFFECT::LILY_HEART:
            return {{KIND::HERB}, {}};
        case EFFECT::KALMIA_REPAIR:
            return {{KIND::REPAIR}, {}};
        case EFFECT::LILY_ENERGY:
        case EFFECT::KERBALA_ENERGY:
            return {{KIND::ENERGY}, {}};
        default:
            return {};
    }
}

// ---- Shells ---------------------------------------------------------------------------------------------------------

bool IsCertain(float rate) { return std::round(rate) >= 100; }

// The two lists are shifted against each other: rates starts with the first shell type, while
// added is indexed by GUN_TYPE and so has an entry for value 0 in front. That makes added need at
// least one entry more than rates.
std::vector<float> ShellWeights(const List<float>& rates, const List<float>& added) {
    std::vector<float> weights;
    // Weights are in tenths of a percent. A rate of 12.5 with 0.25 added gives 125 + floor(2.5) =
    // 127.
    for (std::size_t i = 0; i < rates.size(); ++i) weights.push_back(rates[i] * 10 + std::floor(10 * added[i + 1]));
    return weights;
}

// A rate that rounds to 100, so from 99.5 up, wins without a draw, and the first such type is
// taken if there are several. Otherwise the weights decide.
GUN_TYPE DrawSingleShell(const List<float>& rates, const List<float>& added) {
    const auto certain = std::find_if(rates.begin(), rates.end(), IsCertain);
    const int i = certain != rates.end() ? static_cast<int>(certain - rates.begin())
                                         : UniUtil::DevideRandom(ShellWeights(rates, added));
    // Index 0 is the shell type of value 1, hence the step up.
    return static_cast<GUN_TYPE>(i + 1);
}

// A shell of two or three types at once.
GUN_TYPE DrawMultiShell(const List<float>& rates, const List<float>& added, int size) {
    // Works on a copy of the weights, in which types are struck out as they are taken, so that no
    // type comes twice in one shell.
    std::vector<float> weights = ShellWeights(rates, added);
    std::vector<int> taken;
    for (std::size_t i = 0; i < rates.size(); ++i) {
        if (IsCertain(rates[i])) taken.push_back(static_cast<int>(i));
        // Certain types are already taken and mustn't be drawn again. A type with a rate of 0 is
        // struck out too, so that the added rate alone can't bring it into a shell of several
        // types.
        if (IsCertain(rates[i]) || rates[i] == 0) weights[i] = 0;
    }
    // Fills up to the wanted size by drawing. The loop after it handles the opposite case, more
    // certain types than the shell can hold, by taking random ones out again.
    while (static_cast<int>(taken.size()) < size) {
        const int i = UniUtil::DevideRandom(weights);
        // A negative index means nothing could be drawn. The types taken so far are then dropped
        // and the panel gets no shell, not a smaller one.
        if (i < 0) return GUN_TYPE::NORMAL;
        taken.push_back(i);
        weights[static_cast<std::size_t>(i)] = 0;
    }
    while (static_cast<int>(taken.size()) > size) UniUtil::TakeRandom(taken);
    // One bit for each type, so the order in which they were drawn doesn't matter: indices 2 and 0
    // give 0b0101, which is DBL_13.
    int types = 0;
    for (const int i : taken) types |= 1 << i;
    // The six pairs and four triples that four types allow. Single types and all four together are
    // handled in DrawShell and never looked up here.
    constexpr std::pair<int, GUN_TYPE> kShells[] = {{0b0011, GUN_TYPE::DBL_12},  {0b0101, GUN_TYPE::DBL_13},
                                                    {0b1001, GUN_TYPE::DBL_14},  {0b0110, GUN_TYPE::DBL_23},
                                                    {0b1010, GUN_TYPE::DBL_24},  {0b1100, GUN_TYPE::DBL_34},
                                                    {0b0111, GUN_TYPE::TRP_123}, {0b1011, GUN_TYPE::TRP_124},
                                                    {0b1101, GUN_TYPE::TRP_134}, {0b1110, GUN_TYPE::TRP_234}};
    for (const auto& [shell_types, shell] : kShells)
        if (shell_types == types) return shell;
    return GUN_TYPE::NORMAL;
}

GUN_TYPE DrawShell(const Quest_Stage_BigBossRow& stage, const List<float>& added) {
    // The added chance for all four types has its own draw, in percent, before the stage's rates
    // are looked at.
    if (UniUtil::CheckRate(added[static_cast<std::size_t>(GUN_TYPE::QUAD_1234)])) return GUN_TYPE::QUAD_1234;
    // The position is the number of types less one, and the cases below depend on that order.
    const std::array sizes{stage._s_shell_appear_rate, stage._w_shell_appear_rate, stage._t_shell_appear_rate,
                           stage._m_shell_appear_rate};
    switch (UniUtil::DevideRandom(sizes)) {
        case 0:
            return DrawSingleShell(stage._s_shell_type_rate, added);
        case 1:
            return DrawMultiShell(stage._w_shell_type_rate, added, 2);
        case 2:
            return DrawMultiShell(stage._t_shell_type_rate, added, 3);
        case 3:
            return GUN_TYPE::QUAD_1234;
        default:
            return GUN_TYPE::NORMAL;
    }
}

}  // namespace

// ---- What the stage gives -------------------------------------------------------------------------------------------

// Panels that were traced without luck make the next golden one likelier.
void BattleIconManager::CheckAndSetGoldPanel(const IconList& list, const List<float>& kind_apper_rate) {
    // In the tutorial and on stages without golden panels nothing is drawn, and the stocks stay as
    // they are.
    if (m_BtlSetting->m_IsTutorial || !m_BtlSetting->GetStageData().IsPopGoldPanel()) return;
    const BattleCmnParam& params = *Params::Battle();
    IconList open;
    // Only enemies are left out. A panel that already has an effect can still turn golden and then
    // loses that effect, so the order of this call and the other setters matters.
    std::copy_if(list.begin(), list.end(), std::back_inserter(open),
                 [](const Ref<BattleIcon>& icon) { return !icon->IsEnemy(); });
    // Gives hundredths of a percent, as TryFine wants. In the first condition RemoveStageOption
    // comes last on purpose: it changes the setting, so it may only run once the other tests hold.
    const auto chance = [&](const BattleIcon& icon) {
        // The first battles show one for certain.
        if (m_BtlSetting->m_IsStory && !m_BtlSetting->m_IsFirstClear && m_BtlSetting->m_KillEmNumPerKeySpEm >= 3 &&
            m_BtlSetting->RemoveStageOption(STAGE_OPTION::TUTORIAL_ONCE_GOLD_EN7_FIX))
            return 10000;
        // With a stock of 25, a maximum of 20, a step of 5 and a rate of 0.5, there are 4 steps
        // and a bonus of 200. A base rate of 1.5 adds 150, which makes 350, or 3.5 percent.
        const int stock = std::min(m_PlParam->GetKindGetStock(icon.m_Kind), params.GoldIconStockMax);
        // A step of 0 or less means no bonus, and keeps the division from failing.
        const int steps = params.GoldIconStockAddStep > 0 ? stock / params.GoldIconStockAddStep : 0;
        const float bonus = std::floor(static_cast<float>(steps) * params.GoldIconStockAddRate * 100);
        // Indexed by kind, so the list needs an entry for the kind of each panel that isn't an
        // enemy.
        const float base = std::nearbyint(kind_apper_rate[static_cast<std::size_t>(icon.m_Kind)] * 100);
        return static_cast<int>(base + bonus);
    };
    TryFine(open, chance, [this](BattleIcon& icon) {
        icon.m_Effect = EFFECT::GOLD;
        icon.SetPopOnceSE(SE_NAME::ANIMATION_LUCKY_BOX_FALL);
        // The next panel of this kind in the same list already counts from the emptied stock, as
        // TryFine asks for each chance only when it gets there.
        m_PlParam->ResetKindGetStock(icon.m_Kind);
    });
}

// Name is pasted into both the method and the question to the stage data, so for each use the
// class must declare CheckAndSet…Panel and the stage data must have IsPop…Panel. The rate is in
// percent, as SetBadFace takes it.
#define BAD_FACE(Name, effect)                                                                 \
    void BattleIconManager::CheckAndSet##Name##Panel(const IconList& list, float apper_rate) { \
        if (!m_BtlSetting->m_IsTutorial && m_BtlSetting->GetStageData().IsPop##Name##Panel())  \
            SetBadFace(list, apper_rate, EFFECT::effect);                                      \
    }
BAD_FACE(Half, HALF)
BAD_FACE(Useless, USELESS)
BAD_FACE(Peat, PEAT)
BAD_FACE(Atpoison, ATPOISON)
#undef BAD_FACE

void BattleIconManager::CheckAndSetTypeGunPanel(const IconList& list, const Quest_Stage_BigBossRow& stage_param,
                                                float shell_add_apper_rate,
                                                const List<float>& gun_type_add_apper_rate) {
    // Counts on in a local variable; m_shellNum itself isn't changed here.
    int shells = m_shellNum;  // each makes the next one rarer
    for (const Ref<BattleIcon>& icon : list) {
        if (!icon->IsAttack() || !HasNoEffect(*icon)) continue;
        float rate = static_cast<float>(stage_param._shelll_appear_rate) + shell_add_apper_rate;
        // A rate of 25 with one shell on the board gives 12, with two 8: both steps cut off the
        // fraction.
        if (shells >= 1) rate = static_cast<float>(static_cast<int>(rate) / (shells + 1));
        // Must come after the division, or the promised shell would become rarer too. The exchange
        // clears the flag, so just the first panel that can take a shell profits from it.
        if (std::exchange(m_ShellLottery, false)) rate = 100;
        if (!UniUtil::CheckRate(rate)) continue;
        // Counts a panel once it has passed the rate, whatever DrawShell then gives.
        ++shells;
        const GUN_TYPE shell = DrawShell(stage_param, gun_type_add_apper_rate);
        if (shell == GUN_TYPE::NORMAL) continue;
        icon->m_GunType = shell;
        Redraw(*icon);
    }
}

// ---- What the agents bring ------------------------------------------------------------------------------------------

void BattleIconManager::CheckAndSetSwordPanel(const IconList& list, float appear_rate) {
    // SWORD has no case in OriginalOf, so the defaults apply: plain attack panels and no sub type.
    CheckAndSetOriginalPanel(list, appear_rate, EFFECT::SWORD);
}

void BattleIconManager::CheckAndSetOriginalPanel(const IconList& list, float appear_rate, EFFECT icon_effect) {
    const Original original = OriginalOf(icon_effect);
    // Shell panels are refused along with those that have an effect, so an agent's panel never
    // replaces either.
    Try(
        list, appear_rate,
        [&](const BattleIcon& icon) { return IsPlain(icon) && original.kinds.Contains(icon.m_Kind); },
        [&](BattleIcon& icon) {
            icon.m_Effect = icon_effect;
            // A failed draw gives a negative index, which max turns into the first type. Index 1
            // becomes the sub type of value 2.
            if (!original.types.empty())
                icon.m_SubEffect = static_cast<SUB_TYPE>(std::max(UniUtil::DevideRandom(original.types), 0) + 1);
        });
}

void BattleIconManager::CheckAndSetHighPanel(const IconList& list, float appear_rate, KIND icon_kind) {
    // The caller names the kind, and one call serves just that kind.
    Try(
        list, appear_rate, [=](const BattleIcon& icon) { return IsPlain(icon) && icon.m_Kind == icon_kind; },
        [](BattleIcon& icon) { icon.m_Effect = EFFECT::HIGH; });
}
void BattleIconManager::CheckAndSetXmasPanel(const IconList& list, float appear_rate) {
    Try(
        list, appear_rate,
        [](const BattleIcon& icon) { return HasNoEffect(icon) && (icon.IsRepair() || icon.IsHerb()); },
        [](BattleIcon& icon) { icon.m_Effect = EFFECT::XMAS; });
}
void BattleIconManager::CheckAndSetHalloweenPanel(const IconList& list, float appear_rate) {
    Try(
        list, appear_rate,
        [](const BattleIcon& icon) {
            // The choice of face below treats whatever is neither energy nor repair as a herb, so
            // this test must not let other kinds through.
            return HasNoEffect(icon) && (icon.IsEnergy() || icon.IsRepair() || icon.IsHerb());
        },
        [](BattleIcon& icon) {
            icon.m_Effect = icon.IsEnergy()   ? EFFECT::HALLOWEEN_ENERGY
                            : icon.IsRepair() ? EFFECT::HALLOWEEN_REPAIR
                                              : EFFECT::HALLOWEEN_HEART;
        });
}

namespace {
// Refuses shell panels, so doping for attack panels goes only to those without a shell.
bool IsPlainAttack(const BattleIcon& icon) { return icon.m_Kind == KIND::ATTACK && IsPlain(icon); }
bool IsPlainHerb(const BattleIcon& icon) { return icon.IsHerb() && HasNoEffect(icon); }
}  // namespace

void BattleIconManager::CheckAndSetDaisyHeartPanel(const IconList& list, float appear_rate) {
    Try(list, appear_rate, IsPlainHerb, [](BattleIcon& icon) { icon.m_Effect = EFFECT::ORIGINAL_DAISY_HEART; });
}
void BattleIconManager::CheckAndSetEquipShellSPanel(const IconList& list, float appear_rate) {
    Dope(list, appear_rate, DOPING::SHELL, IsPlainAttack);
}
void BattleIconManager::CheckAndSetEquipShellHPanel(const IconList& list, float appear_rate) {
    // The same doping as for the S panels, but on herbs.
    Dope(list, appear_rate, DOPING::SHELL, IsPlainHerb);
}
void BattleIconManager::CheckAndSetEquipShellParalyzePanel(const IconList& list, float appear_rate) {
    Dope(list, appear_rate, DOPING::PARALYZE_SHELL, IsPlainAttack);
}
void BattleIconManager::CheckAndSetEquipShellSleepPanel(const IconList& list, float appear_rate) {
    Dope(list, appear_rate, DOPING::SLEEP_SHELL, IsPlainAttack);
}
void BattleIconManager::CheckAndSetSerumHeartPanel(const IconList& list, float appear_rate) {
    Dope(list, appear_rate, DOPING::SERUM, IsPlainHerb);
}

}  // namespace zel
