/*
 * Turns a show id into an act and plays it: the various PrepareActor functions choose an id,
 * PrepareActor makes its act the current one, and StartActor starts it. Acts are made when first
 * asked for and kept in a list by the number of their id, so SetUp has to size that list first.
 * The player's record is handed both to acts that exist and to those made later. The act for a
 * fallen boss has its own place and runs beside the current one.
 */
#include "battle/perform/director.h"

#include "app/util/rules.h"
#include "battle/model/hub.h"
#include "battle/perform/show_row.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/panel.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattlePerformer)

using enum BTL_PFM_CLASS;

void BattlePerformer::SetUp() {
    BattleShows::SetUp();
    _PlParam = Sys::Battle()->Setting().m_PlParam;
    // Old acts are removed before the list lets go of them. The new list has one empty place per
    // id, which GetActor indexes without a check.
    for (const Ref<BattlePerformActBase>& act : _performActers)
        if (act) act->Remove();
    _performActers.assign(static_cast<std::size_t>(ShowId::Count()), nullptr);
}
void BattlePerformer::SetPlayerParam(const Ptr<PlayerParam>& pl_param) {
    _PlParam = pl_param;
    for (const Ref<BattlePerformActBase>& act : _performActers)
        if (act) act->SetPlayerParam(pl_param);
}

Ref<BattlePerformActBase> BattlePerformer::GetActor(ShowId show) {
    Ref<BattlePerformActBase>& act = _performActers[show.Number()];
    if (!act) {
        act = static_cast<BattlePerformActBase*>(Host().Add(ShowRow::ActOf(show)).Get());
        act->_PfmClass = show;
        act->SetUpEnv();
        act->SetPlayerParam(_PlParam);
    }
    return act;
}

void BattlePerformer::PrepareActor(ShowId show) {
    const ShowRow* row = ShowRow::Find(show);
    m_Playing = show.Name(), m_PlayingFirst = (row ? row->first : show).Name();
    _currentPerformActor = GetActor(show);
    _currentPerformActor->Prepare();
}
void BattlePerformer::PrepareActorPlTrace() {
    static constexpr BTL_PFM_CLASS kByKind[] = {TRACE_FLUSH_ATTACK, TRACE_FLUSH_ENERGY, TRACE_FLUSH_REPAIR,
                                                TRACE_FLUSH_HERB};
    // Asked first, because the next line reads the first panel of the combo list and needs one to
    // be there.
    if (_PfParam._IsBossSnatch_IconGet) return PrepareActor(TRACE_FLUSH_SNATCH);
    const BTL_ICON_KIND kind = NimbrelUtil::GetNormalizeKind(Computer().m_ReqFlushComboList[0]->m_Kind);
    if (kind == BTL_ICON_KIND::ATTACK) return PrepareActorPlPursue();
    // The table is read by the number of the kind, so its order must follow that of BTL_ICON_KIND.
    PrepareActor(kByKind[static_cast<std::size_t>(kind)]);
}
void BattlePerformer::PrepareActorPlPursue() {
    PrepareActor(Sys::Battle()->Setting().IsBattleModeTag() ? TRACE_FLUSH_ATTACK_TAG : TRACE_FLUSH_ATTACK);
}

void BattlePerformer::StartActor() {
    m_IsInstant ? _currentPerformActor->Conclude() : _currentPerformActor->StartAction();
}

// Whoever has no performance of their own shows what every step shows.
void BattlePerformer::PrepareActorPlSkill() {
    const ShowId skill = Computer().m_InvokedPlSkillID;
    PrepareActor(ShowRow::Find(skill) ? skill : REPLACE);
}
void BattlePerformer::PrepareActorBossExt1(ENEMY_ID em_id) {
    PrepareActor(ShowId::Find("BOSS_EXT1_" + EnumText(EnemyDef::Plain(em_id))).value_or(REPLACE));
}

// Those of the big bosses stand in the order of their skills, each followed by its second half if it has one.
void BattlePerformer::PrepareActorBigBossSkill(BIG_BOSS_SKILL_ID skill_id) {
    // Ids count from 1: with 3, left goes 2, 1, 0 and the third name that is no second half is
    // taken. An id of 0, or one past the last name, ends at REPLACE.
    int left = static_cast<int>(skill_id);
    for (const EnumNames::Entry& entry : NamesOf(BTL_PFM_CLASS{}).Entries())
        if (entry.name.starts_with("BIG_BOSS_SKILL_") && !entry.name.ends_with("_SECOND") && --left == 0)
            return PrepareActor(static_cast<BTL_PFM_CLASS>(entry.value));
    PrepareActor(REPLACE);
}
void BattlePerformer::PrepareActorBigBossSkillSecond(BIG_BOSS_SKILL_ID skill_id) {
    // Prepares the first half to learn its id, then takes the next number, so a second half must
    // directly follow its first in the enum.
    PrepareActorBigBossSkill(skill_id);
    PrepareActor(BTL_PFM_CLASS{_currentPerformActor->_PfmClass.Number() + 1});
}

void BattlePerformer::PrepareSubActorBossWin() {
    _subPerformActor = GetActor(Sys::Battle()->Setting().m_IsBigBossStage ? BIG_BOSS_WIN : BOSS_WIN);
    _subPerformActor->Prepare();
    _subPerformActor->StartAction(true);
}

void BattlePerformer::StokBattleInfo_After() {
    _PfParam._RestPlDUR_AfterPlTrace = _PlParam->_durability;
    _PfParam._PlStomach_After = _PlParam->_stomach;
    _PfParam._PlGaugeHPRate_After = _PlParam->GetRateHP();
}

bool BattlePerformer::IsAppearSpBravo() const {
    return !Sys::Battle()->Setting().m_IsTutorial && (_PfParam._IsAppearSpBravo || _PfParam._IsAppearKeySpBravo);
}

}  // namespace zel
