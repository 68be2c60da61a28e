#include "battle/perform/show.h"

#include "battle/perform/registry.h"
#include "data/defs/skill_def.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattlePerformAct_Show)

// ---- The act --------------------------------------------------------------------------------------------------------

Routine BattlePerformAct_Show::Play() {
    m_Steps.clear();
    m_HitsShown = m_PanelsShown = m_AgentsShown = false;
    for (const Ref<BattleIcon>& icon : *_IconManager->m_FlushFinalList)
        if (icon->IsEnemy() && icon->m_Enemy && !_reqPerformIconList.Contains(icon))
            _reqPerformIconList.push_back(icon);
    if (const ShowRow* row = ShowRow::Find(_PfmClass)) {
        const std::string name = EnumText(row->first);
        row->plan(*this, name.starts_with("SKILL_") ? std::string_view(name).substr(6) : name);
    } else {
        announce();
    }
    for (std::size_t i = 0; i < m_Steps.size(); ++i) {
        if (const auto* seconds = std::get_if<float>(&m_Steps[i])) co_await Wait(*seconds);
        if (const auto* call = std::get_if<1>(&m_Steps[i])) (*call)();
        if (const auto* start = std::get_if<2>(&m_Steps[i])) {
            const Routine inner = (*start)();
            co_await inner;
        }
    }
    const Routine rest = showRest();
    co_await rest;
}

// Many skills only prepare their user: without its name over them, nobody would see that one was used.
void BattlePerformAct_Show::announce() {
    if (!EnumText(_PfmClass).starts_with("SKILL_")) return;
    SceneObject& user = _Parent->PlaceOf(std::max(_PfParam->_PlSkillUseFrame, 0));
    _Parent->CreateCaption(user, BATTLE_CAPTION::PLAIN, SkillDef::GetSkillName(_Computer->m_InvokedPlSkillID));
    _Parent->CreateEffect(kReplaceByAgents, user, 1.5f);
    BattleShows::PlaySE(SE_NAME::SKILL_REPLACE_INVOKE);
}

// The board first, then who stands on it, then the party.
Routine BattlePerformAct_Show::showRest() {
    if (!m_PanelsShown && showPanels()) co_await Wait(0.35f);

    const IconList targets = m_HitsShown ? IconList() : Targets();
    PanelList flushed;
    for (const Ref<BattleIcon>& icon : *_IconManager->m_FlushFinalList) {
        if (icon->IsEnemy() && icon->m_Enemy) continue;
        BattleIconPerformer& panel = *PictureOf(*icon).m_IconPerformer;
        panel.ClearCallbacks();
        panel._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
        panel._Delay = 0.03f * static_cast<float>(flushed.size());
        panel.RegistHitCallback([this](const Ref<BattleIcon>& at) { _Parent->flushEffect_Normal(*at); });
        flushed.push_back(&panel);
    }
    const Routine flush = PlayPanels(flushed);
    if (!targets.empty()) co_await ShowHits(targets, 0.05f);
    co_await flush;

    _Parent->ShowEmStatus(_PfParam->_EmAffectedStatus);
    if (!m_AgentsShown && showAgents()) co_await Wait(0.5f);
    _Parent->RestoreFrames();
    if (!_Parent->_BtlUI) co_return;
    BattleUIStatus& status = *_Parent->_BtlUI->m_UIStatus;
    status.Restore_EnergyNum();
    status.ApplySkill(true);
}

// Takes the lists: what was shown is not shown again by the next step that leaves them alone.
bool BattlePerformAct_Show::showPanels() {
    bool shown = false;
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
    into.insert(into.end(), from.begin(), from.end());
    from.clear();
}

bool BattlePerformAct_Show::showAgents() {
    m_AgentsShown = true;
    List<TargetDmg> harm;
    List<TargetHeal> heals;
    List<TargetBadStatus> statuses;
    const auto collect = [&]<class T>(T& field) {
        if constexpr (std::is_same_v<T, List<TargetDmg>>) Take(harm, field);
        if constexpr (std::is_same_v<T, List<TargetHeal>>) Take(heals, field);
        if constexpr (std::is_same_v<T, List<TargetBadStatus>>) Take(statuses, field);
    };
    BattlePerformParam& step = *_PfParam;
#define COLLECT(name) collect(step.name)
#define RESULT_FIELDS(type, cleared, ...) (ZEL_FOR_EACH(COLLECT, __VA_ARGS__));
#include "battle/records/perform_param_fields.inc"
#undef COLLECT
    const List<Ptr<BattleIconComputeResult>> results = std::exchange(step._PlBigBossComputeResults, {});
    _Parent->ShowPlDmg(results);
    _Parent->ShowPlDmg(harm);
    _Parent->ShowPlHeal(heals);
    _Parent->ShowPlStatus(statuses);
    return !(results.empty() && harm.empty() && heals.empty() && statuses.empty());
}

// ---- The words ------------------------------------------------------------------------------------------------------

void ShowWords::Sound() {
    const std::optional<SE_NAME> se = EnumFrom<SE_NAME>("BATTLE_" + std::string(name));
    se ? Sound(*se) : LogError("There is no sound BATTLE_{}", name);
}

void ShowWords::On(WHO who, const Member& which) {
    const List<Ptr<PlayerParam>>& party = act._BtlSetting->m_MemberPlParams;
    frames.clear();
    switch (who) {
        case USER:
            frames = {pl._frame};
            break;
        case FIRST:
            frames = {party[0]->_frame};
            break;
        case TEAM:
        case ALL:
            for (const Ptr<PlayerParam>& m : party)
                if ((who == ALL || !m->IsDie()) && (!which || which(*m))) frames.push_back(m->_frame);
            break;
        case TARGETS:
            frames = step._PlTargetList;
            break;
        case HEALED:
            for (const TargetHeal& heal : step._PlHealList)
                if (!frames.Contains(heal.target)) frames.push_back(heal.target);
            break;
    }
}
void ShowWords::forFrames(std::function<void(BattleUIStatusPlayer&)> call) {
    now([this_stage = &stage, on = frames, call = std::move(call)] {
        for (const int target : on)
            if (const Ref<BattleUIStatusPlayer> frame = this_stage->Frame(target)) call(*frame);
    });
}

void ShowWords::Over(int effect, float scale, float speed) {
    now([this_stage = &stage, on = frames, effect, scale, speed] {
        for (const int target : on) {
            const Ref<BattleUIStatusPlayer> frame = this_stage->Frame(target);
            const float size = frame ? frame->m_EffectScale : 1;
            this_stage->CreateEffect(effect, this_stage->PlaceOf(target), scale * size, speed);
        }
    });
}

void ShowWords::Status(BTL_PL_STATUS_APPEAR_SPRITE word, int PlayerParam::*level) {
    forFrames([word, level](BattleUIStatusPlayer& frame) {
        frame.ApplyAbnormalStIcon();
        const int num = level ? (*frame.m_PlParam).*level : 0;
        if (!level || num > 0) frame.CreateAppearSprite(word, num);
    });
}
void ShowWords::Status() {
    const auto word = EnumFrom<BTL_PL_STATUS_APPEAR_SPRITE>(std::string(name));
    word ? Status(*word) : LogError("There is no word for the status {}", name);
}
void ShowWords::Icons() {
    forFrames([](BattleUIStatusPlayer& frame) { frame.ApplyAbnormalStIcon(); });
}

void ShowWords::Heal(int effect, float scale) {
    const List<int> before = frames;
    On(HEALED), Over(effect, scale);
    frames = before;
    Sound(SKILL_RESTORE_INVOKE), Rest(pfm.EffTime_Restore), Numbers();
}
void ShowWords::Numbers() {
    now([this_act = &act] { this_act->showAgents(); });
}

void ShowWords::Centre(int effect, float scale, float speed) {
    now([this_stage = &stage, effect, scale, speed] {
        this_stage->CreateEffect(effect, PictureOfBoard().Host(), scale, speed);
    });
}
void ShowWords::Panels(int effect, float scale, float speed) {
    now([this_stage = &stage, panels = step._TempSkillApplyList, effect, scale, speed] {
        for (const Ref<BattleIcon>& icon : panels)
            if (icon) this_stage->CreateEffect(effect, icon->Host(), scale, speed);
    });
}
void ShowWords::Change(int effect, SE_NAME se) {
    now([this_act = &act, effect, se] {
        for (Ptr<IconList>* list :
             {&this_act->_IconManager->m_ReplacedIconList, &this_act->_IconManager->m_TargettedIconList})
            this_act->replaceDispIconList(*std::exchange(*list, Make<IconList>()), effect);
        BattleShows::PlaySE(se);
        this_act->m_PanelsShown = true;
    });
}

void ShowWords::Cells(std::initializer_list<MAP> statuses, int effect) {
    now([this_stage = &stage, laid = List<MAP>(statuses), effect] {
        BattleGridMap& map = *Sys::Battle()->m_GridMap;
        map.ApplyTrapIcon();
        for (const BattleMapInfo* cell : map.GetTrapMapList(laid))
            if (cell->m_Icon) this_stage->CreateEffect(effect, cell->m_Icon->Host());
    });
}
void ShowWords::Lines(LINE status, int effect) {
    now([this_stage = &stage, status, effect] {
        BattleGridMap& map = *Sys::Battle()->m_GridMap;
        map.ApplyTrapIcon();
        for (int i = 0; i < BattleGridMap::kSize; ++i)
            for (int k = 0; k < BattleGridMap::kSize; ++k)
                if (const bool lies = map.m_MapRows[static_cast<std::size_t>(i)].m_Status == status ||
                                      map.m_MapCols[static_cast<std::size_t>(k)].m_Status == status;
                    lies && map.GetIcon(i, k))
                    this_stage->CreateEffect(effect, map.GetIcon(i, k)->Host());
    });
}
void ShowWords::Rects(RECT status, int effect, float scale) {
    now([this_stage = &stage, status, effect, scale] {
        BattleGridMap& map = *Sys::Battle()->m_GridMap;
        map.ApplyTrapIcon();
        for (const BattleMapInfo* corner : map.GetTrapMapRectList(status, true))
            if (corner->m_Icon) this_stage->CreateEffect(effect, corner->m_Icon->Host(), scale);
    });
}

void ShowWords::Struck(int effect, float scale, float speed) {
    now([this_act = &act, this_stage = &stage, effect, scale, speed] {
        for (const Ref<BattleIcon>& icon : this_act->Targets())
            this_stage->CreateEffect(effect, icon->Host(), scale, speed);
    });
}
void ShowWords::Hits(float term) {
    act.m_Steps.emplace_back(std::in_place_index<2>, [this_act = &act, term] {
        this_act->m_HitsShown = true;
        return this_act->ShowHits(this_act->Targets(), term, [](const BattleIcon&) {});
    });
}

// ---- The rows -------------------------------------------------------------------------------------------------------

namespace {

std::array<ShowRow, static_cast<std::size_t>(BTL_PFM_CLASS::MAX_NUM)>& Rows() {
    static std::array<ShowRow, static_cast<std::size_t>(BTL_PFM_CLASS::MAX_NUM)> rows;
    return rows;
}

}  // namespace

const ShowRow* ShowRow::Find(BTL_PFM_CLASS value) {
    const ShowRow& row = Rows().at(static_cast<std::size_t>(value));
    return row.plan ? &row : nullptr;
}

ShowRows::ShowRows(std::initializer_list<BTL_PFM_CLASS> values,
                   void (*plan)(BattlePerformAct_Show&, std::string_view)) {
    for (const BTL_PFM_CLASS value : values) {
        ShowRow& row = Rows().at(static_cast<std::size_t>(value));
        if (row.plan) LogError("The show {} has several rows", EnumText(value));
        row = {*values.begin(), plan};
    }
}

}  // namespace zel
