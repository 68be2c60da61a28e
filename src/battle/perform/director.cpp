#include "battle/perform/director.h"

#include "battle/records/battle_setting.h"
#include "app/util/rules.h"
#include "battle/model/hub.h"
#include "battle/perform/show_row.h"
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
    for (const Ref<BattlePerformActBase>& act : _performActers)
        if (act) act->Remove();
    _performActers.assign(static_cast<std::size_t>(MAX_NUM), nullptr);
}
void BattlePerformer::SetPlayerParam(const Ptr<PlayerParam>& pl_param) {
    _PlParam = pl_param;
    for (const Ref<BattlePerformActBase>& act : _performActers)
        if (act) act->SetPlayerParam(pl_param);
}

Ref<BattlePerformActBase> BattlePerformer::GetActor(BTL_PFM_CLASS pfm_class) {
    Ref<BattlePerformActBase>& act = _performActers[static_cast<std::size_t>(pfm_class)];
    if (!act) {
        act = static_cast<BattlePerformActBase*>(Host().Add(ShowRow::ActOf(pfm_class)).Get());
        act->_PfmClass = pfm_class;
        act->SetUpEnv();
        act->SetPlayerParam(_PlParam);
    }
    return act;
}

void BattlePerformer::PrepareActor(BTL_PFM_CLASS pfm_class) {
    const ShowRow* row = ShowRow::Find(pfm_class);
    m_Playing = EnumText(pfm_class), m_PlayingFirst = EnumText(row ? row->first : pfm_class);
    _currentPerformActor = GetActor(pfm_class);
    _currentPerformActor->Prepare();
}
void BattlePerformer::PrepareActorPlTrace() {
    static constexpr BTL_PFM_CLASS kByKind[] = {TRACE_FLUSH_ATTACK, TRACE_FLUSH_ENERGY, TRACE_FLUSH_REPAIR,
                                                TRACE_FLUSH_HERB};
    if (_PfParam._IsBossSnatch_IconGet) return PrepareActor(TRACE_FLUSH_SNATCH);
    const BTL_ICON_KIND kind = NimbrelUtil::GetNormalizeKind(Computer().m_ReqFlushComboList[0]->m_Kind);
    if (kind == BTL_ICON_KIND::ATTACK) return PrepareActorPlPursue();
    PrepareActor(kByKind[static_cast<std::size_t>(kind)]);
}
void BattlePerformer::PrepareActorPlPursue() {
    PrepareActor(Sys::Battle()->Setting().IsBattleModeTag() ? TRACE_FLUSH_ATTACK_TAG : TRACE_FLUSH_ATTACK);
}

void BattlePerformer::StartActor() {
    m_IsInstant ? _currentPerformActor->Conclude() : _currentPerformActor->StartAction();
}

// Skills and bosses have performances of their names, or a skill (…_T) has that of the one it stems from. One without
// shows what every step shows.
void BattlePerformer::prepareNamed(const std::string& member) {
    const std::optional<BTL_PFM_CLASS> first = EnumFrom<BTL_PFM_CLASS>(member.substr(0, member.rfind("_T")));
    PrepareActor(EnumFrom<BTL_PFM_CLASS>(member).value_or(first.value_or(REPLACE)));
}
void BattlePerformer::PrepareActorPlSkill() { prepareNamed("SKILL_" + EnumText(Computer().m_InvokedPlSkillID)); }
void BattlePerformer::PrepareActorBossExt1(ENEMY_ID em_id) { prepareNamed("BOSS_EXT1_" + EnumText(em_id)); }

// Those of the big bosses stand in the order of their skills, each followed by its second half if it has one.
void BattlePerformer::PrepareActorBigBossSkill(BIG_BOSS_SKILL_ID skill_id) {
    int left = static_cast<int>(skill_id);
    for (const EnumNames::Entry& entry : NamesOf(BTL_PFM_CLASS{}).Entries())
        if (entry.name.starts_with("BIG_BOSS_SKILL_") && !entry.name.ends_with("_SECOND") && --left == 0)
            return PrepareActor(static_cast<BTL_PFM_CLASS>(entry.value));
    PrepareActor(REPLACE);
}
void BattlePerformer::PrepareActorBigBossSkillSecond(BIG_BOSS_SKILL_ID skill_id) {
    PrepareActorBigBossSkill(skill_id);
    PrepareActor(static_cast<BTL_PFM_CLASS>(static_cast<int>(_currentPerformActor->_PfmClass) + 1));
}

void BattlePerformer::PrepareSubActorBossWin() {
    _subPerformActor = GetActor(Sys::Battle()->Setting().m_IsBigBossStage ? BIG_BOSS_WIN : BOSS_WIN);
    _subPerformActor->Prepare();
    _subPerformActor->StartAction(true);
}

void BattlePerformer::StokBattleInfo_Before() {
    _PfParam._RestPlDUR_BeforePlTrace = _PlParam->_durability;
    _PfParam._PlStomach_Before = _PlParam->_stomach;
    _PfParam._PlGaugeHPRate_Before = _PlParam->GetRateHP();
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
