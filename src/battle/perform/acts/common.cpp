// The performance of every step that has none of its own: it shows what the step has left in the records.
#include "battle/perform/acts/hits.h"
#include "data/defs/skill_def.h"
#include "engine/record/fields.h"

namespace zel {

// Play shows the parts of a step in a fixed order. showPanels and showAgents tell whether they had
// something to show, so a step without changed panels or without effects on the party costs no
// wait for them.
class BattlePerformAct_Common : public BattlePerformHitAct {
    COMPONENT(BattlePerformAct_Common, BattlePerformHitAct)

  protected:
    Routine Play() override;

  private:
    void announce();
    bool showAgents();
    bool showPanels();
};
FIELDS(BattlePerformAct_Common)

// Many skills only prepare their user: without its name over them, nobody would see that one was used.
void BattlePerformAct_Common::announce() {
    // One class serves many steps, and the prefix of the enum's name tells the skills from the
    // rest.
    if (!EnumText(_PfmClass).starts_with("SKILL_")) return;
    // A negative frame falls back to place 0.
    SceneObject& user = _Parent->PlaceOf(std::max(_PfParam->_PlSkillUseFrame, 0));
    _Parent->CreateCaption(user, BATTLE_CAPTION::PLAIN, SkillDef::GetSkillName(_Computer->m_InvokedPlSkillID));
    _Parent->CreateEffect(kReplaceByAgents, user, 1.5f);
    BattleShows::PlaySE(SE_NAME::SKILL_REPLACE_INVOKE);
}

Routine BattlePerformAct_Common::Play() {
    announce();
    // The board first, then who stands on it, then the party.
    if (showPanels()) co_await Wait(0.35f);

    const auto is_enemy = [](const Ref<BattleIcon>& icon) { return icon->IsEnemy() && icon->m_Enemy; };
    // Flushed enemies that the step's own list lacks are added, so that they are shown as hit too.
    // The test for duplicates keeps an enemy that is in both lists from being hit twice.
    for (const Ref<BattleIcon>& icon : *_IconManager->m_FlushFinalList)
        if (is_enemy(icon) && !_reqPerformIconList.Contains(icon)) _reqPerformIconList.push_back(icon);
    // Leaves out enemies that are no longer on the board, and puts bosses last.
    const IconList targets = Targets();
    PanelList flushed;
    for (const Ref<BattleIcon>& icon : *_IconManager->m_FlushFinalList) {
        // Enemies go through ShowHits instead; handled here as well, their panels would be played
        // twice.
        if (is_enemy(icon)) continue;
        BattleIconPerformer& panel = *PictureOf(*icon).m_IconPerformer;
        panel.ClearCallbacks();
        panel._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
        // Counts only the panels that are played here, so skipped enemies leave no gaps: the third
        // panel starts after 0.06 seconds.
        panel._Delay = 0.03f * static_cast<float>(flushed.size());
        panel.RegistHitCallback([this](const Ref<BattleIcon>& at) { _Parent->flushEffect_Normal(*at); });
        flushed.push_back(&panel);
    }
    // Started before the hits and awaited after them, so the two overlap. With no panels it ends
    // at once.
    const Routine flush = PlayPanels(flushed);
    if (!targets.empty()) co_await ShowHits(targets, 0.05f);
    co_await flush;

    _Parent->ShowEmStatus(_PfParam->_EmAffectedStatus);
    if (showAgents()) co_await Wait(0.5f);
    _Parent->RestoreFrames();
    if (!_Parent->_BtlUI) co_return;
    BattleUIStatus& status = *_Parent->_BtlUI->m_UIStatus;
    status.Restore_EnergyNum();
    status.ApplySkill(true);
}

// Takes the lists: what was shown is not shown again by the next step that leaves them alone.
bool BattlePerformAct_Common::showPanels() {
    bool shown = false;
    // These point to the board's own members, so that the assignment of a new list below reaches
    // the board and not a copy.
    for (Ptr<IconList>* list : {&_IconManager->m_ReplacedIconList, &_IconManager->m_TargettedIconList}) {
        if ((*list)->empty()) continue;
        replaceDispIconList(**list, kReplaceByAgents);
        *list = Make<IconList>();
        shown = true;
    }
    if (shown) BattleShows::PlaySE(SE_NAME::SKILL_REPLACE_INVOKE);
    return shown;
}

template <class T>
static void Take(List<T>& into, List<T>& from) {
    // Appends, so that several fields of one type end up in one list, and empties the source, so
    // that it isn't shown again.
    into.insert(into.end(), from.begin(), from.end());
    from.clear();
}

bool BattlePerformAct_Common::showAgents() {
    List<TargetDmg> harm;
    List<TargetHeal> heals;
    List<TargetBadStatus> statuses;
    // Sorts a field by its type at compile time; a field of any other type matches no branch and
    // keeps its content.
    const auto collect = [&]<class T>(T& field) {
        if constexpr (std::is_same_v<T, List<TargetDmg>>) Take(harm, field);
        if constexpr (std::is_same_v<T, List<TargetHeal>>) Take(heals, field);
        if constexpr (std::is_same_v<T, List<TargetBadStatus>>) Take(statuses, field);
    };
    BattlePerformParam& step = *_PfParam;
#define COLLECT(name) collect(step.name)
// The included list calls this macro with the names of fields, and each name becomes one call of
// collect. A new field of one of the three types is thus shown without a change here.
#define RESULT_FIELDS(type, cleared, ...) (ZEL_FOR_EACH(COLLECT, __VA_ARGS__));
#include "battle/records/perform_param_fields.inc"
#undef COLLECT
    // These results are of a type that collect passes over, so they are taken by hand, and the
    // record is left with an empty list.
    const List<Ptr<BattleIconComputeResult>> results = std::exchange(step._PlBigBossComputeResults, {});
    _Parent->ShowPlDmg(results);
    _Parent->ShowPlDmg(harm);
    _Parent->ShowPlHeal(heals);
    _Parent->ShowPlStatus(statuses);
    return !(results.empty() && harm.empty() && heals.empty() && statuses.empty());
}

}  // namespace zel
