/*
 * Carries out what skills do to the panels of the board. changeBoard() builds a fresh BoardChanges
 * for each skill, and Do() runs the first row of changes.inc that matches its id; the rows are put
 * together from the steps below. Turn() notes the panels it replaced in last, for steps such as
 * Polish(), and gathers those of all steps in changed.
 */
#include "app/util/random.h"
#include "battle/skill/skills.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"

namespace zel {

namespace {

using KIND = BTL_ICON_KIND;

// A range for how many panels to change. A plain number converts to a range of one value. Half()
// of 3 to 5 is 1 to 2, and Less() stops at 0.
struct Few {  // panels
    int min, max;
    Few(int num) : min(num), max(num) {}
    Few(int _min, int _max) : min(_min), max(_max) {}
    Few Half() const { return {min / 2, max / 2}; }
    Few Less(int num) const { return {std::max(min - num, 0), std::max(max - num, 0)}; }
};

struct BoardChanges {
    using GUN = BTL_ICON_GUN_TYPE;
    using SUB = BTL_ICON_EFFECT_SUB_TYPE;
    static constexpr KIND ATTACK = KIND::ATTACK, ENERGY = KIND::ENERGY, REPAIR = KIND::REPAIR, HERB = KIND::HERB,
                          ENEMY = KIND::ENEMY, ANY = KIND::MAX_NUM;
    static constexpr int ALL = 999;

    BattleComputer& computer;
    const PlayerParam& pl;
    BattleIconManager& board = *computer.m_IconManager;
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const bool big = computer.m_BtlSetting->m_IsBigBossStage;
    IconList changed, last;  // by all steps, and by the last one

    void Do(SKILL_ID id);

  private:
    static int At(const List<int>& by_level, int level) { return by_level.at(static_cast<std::size_t>(level)); }

    void Shuffle() {
        computer.m_IsPlSkillBlockCheckFailed = !board.ShuffleAllWithBlockCheck();
        board.SetAllIconNeutral(false);
    }
    void Request(const IconList& panels) {
        computer.RequestFlush(panels);
        board.SetIconListNeutral(false, panels);
    }
    void Enemies() { Request(board.GetIconList(ENEMY)); }
    IconList Square() {
        const int row = Random::Range(0, 4), col = Random::Range(0, 4);
        IconList panels;
        // Goes through three rows of three from the drawn corner: with row 1 and column 2, the
        // sixth panel (i = 5) is at row 2, column 4.
        for (int i = 0; i < 9; ++i) panels.push_back(board.m_GridMap->GetIcon(row + i / 3, col + i % 3));
        return panels;
    }

    void Turn(KIND from, KIND to, Few num, BTL_ICON_EFFECT effect = {}, GUN gun = {}) {
        // Emptied first, so that steps that follow find nothing to work on when no panel was asked
        // for or the replacement failed.
        last.clear();
        if (num.max <= 0) return;
        const bool done =
            board.ReplaceIconListWithBlockCheck(from, to, from == ENEMY, num.min, num.max, effect, gun, true);
        computer.m_IsPlSkillBlockCheckFailed = !done;
        if (done) last = *board.m_ReplacedIconList;
        for (const Ref<BattleIcon>& icon : last)
            if (!changed.Contains(icon)) changed.push_back(icon);
        // The board would otherwise know only the panels of the last step.
        board.m_ReplacedIconList = Make<IconList>(changed);
        board.SetIconListNeutral(false, changed);
    }
    void Polish() {
        const List<int> rates{battle.LuckyBringReplaceRateNormal, battle.LuckyBringReplaceRateHigh,
                              battle.LuckyBringReplaceRateGold};
        static constexpr BTL_ICON_EFFECT kEffects[] = {BTL_ICON_EFFECT::NORMAL, BTL_ICON_EFFECT::HIGH,
                                                       BTL_ICON_EFFECT::GOLD};
        // The draw gives an index into the rates, and 0 leaves the panel as it is.
        for (const Ref<BattleIcon>& icon : last)
            if (const int drawn = UniUtil::DevideRandom(rates); drawn > 0)
                board.ReplaceIconToKind(icon, ATTACK, kEffects[drawn]);
    }
};

#define FEW(name) Few(battle.name##_Min, battle.name##_Max)
// Runs the given statements for each panel of the last step. The cast to void makes it an
// expression, so a row can join it to other steps with commas.
#define PANELS(...)                                                  \
    void(std::ranges::for_each(last, [&](const Ref<BattleIcon>& p) { \
        BattleIcon& icon = *p;                                       \
        __VA_ARGS__;                                                 \
    }))

void BoardChanges::Do(SKILL_ID id) {
    using enum BTL_ICON_EFFECT;
// Each row becomes a test that returns, so the order of rows matters when ids overlap; an id
// without a row changes nothing.
#define SKILL(ids, ...) \
    if (IS_SKILL(id, SKILL_IDS ids)) return void((__VA_ARGS__));
#include "battle/skill/changes.inc"
}

}  // namespace

void BattleSkillComputer::changeBoard(PlayerParam& user, SKILL_ID id) {
    RequestFlush({});
    BoardChanges{*this, user}.Do(id);
}

}  // namespace zel
