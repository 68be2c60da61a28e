/*
 * Finds an event's parameter record by its id and answers questions whose source depends on the
 * event's kind. GetExTowerKind settles the kind, WithParam picks the look-up that belongs to it,
 * and a generic lambda reads the record. The record types do not share all members, so the lambdas
 * test for the optional ones at compile time and otherwise leave a default. Pointers to records
 * lead into the lists of Params::Event() and hold only as long as those lists stay as they are.
 */
#include "data/player/event_def.h"

#include "data/defs/enemy_def.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/bgm_name.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "engine/base/text.h"
#include "net/records/events.h"

namespace zel::EventDef {

namespace {

// The first match wins if an id occurs twice. The answer points into the list, so the list has to
// outlive it.
template <class Param>
const Param* Find(const List<Param>& params, int event_id) {
    for (const Param& param : params)
        if (param._event_id == event_id) return &param;
    return nullptr;
}

// Calls use(record) with the record of that kind; an empty answer without one.
template <class Use>
auto WithParam(int event_id, EX_TOWER_KIND kind, const Use& use) {
    using Answer = decltype(use(QuestCharaEventParam()));
    // Without a record the answer is an empty value: a null pointer, an empty text or a zero id.
    // Its type is taken from what use gives for a chara record, so use must give the same type for
    // all the others.
    const auto with = [&](const auto* param) { return param ? use(*param) : Answer(); };
    switch (kind) {
        case EX_TOWER_KIND::CHARA:
            return with(GetCharaEventParam(event_id));
        case EX_TOWER_KIND::POINT:
            return with(GetPointEventParam(event_id));
        // Both kinds share one look-up, which goes on to the guerrilla records by itself. The
        // lambda therefore sees a guerrilla event as a big boss record, without any members that
        // only the guerrilla type has.
        case EX_TOWER_KIND::BIG_BOSS:
        case EX_TOWER_KIND::GUERRILLA:
            return with(GetBigBossEventParam(event_id));
        case EX_TOWER_KIND::BOND:
            return with(GetBondEventParam(event_id));
        case EX_TOWER_KIND::REFINE:
            return with(GetRefineEventParam(event_id));
        case EX_TOWER_KIND::FORTRESS:
            return with(GetFortressEventParam(event_id));
        // ANCIENT ends up here too, although it has a list of its own, so callers that want its
        // record must ask for it separately, as GetBaseEventParam does.
        default:
            return Answer();
    }
}

void AddAgents(List<AGENT_ID>& agents, const std::string& text) {  // "[101,102]"
    List<int> ids;
    // An empty text or one that does not parse adds nobody.
    if (!text.empty() && ReadJson(text, ids))
        for (const int id : ids) agents.push_back(AGENT_ID{id});
}

}  // namespace

const QuestCharaEventParam* GetCharaEventParam(int event_id) {
    return Find(Params::Event()->CharaEventParams, event_id);
}
const QuestPointEventParam* GetPointEventParam(int event_id) {
    return Find(Params::Event()->PointEventParams, event_id);
}
const QuestBigBossEventParam* GetBigBossEventParam(int event_id) {
    const QuestBigBossEventParam* param = Find(Params::Event()->BigBossEventParams, event_id);
    // Guerrilla events are accepted here as well, so a result does not prove that the event is a
    // big boss event; IsBigBossEvent searches the list itself for that reason.
    return param ? param : GetGuerrillaEventParam(event_id);
}
const QuestGuerrillaEventParam* GetGuerrillaEventParam(int event_id) {
    return Find(Params::Event()->GuerrillaEventParams, event_id);
}
const QuestBondEventParam* GetBondEventParam(int event_id) { return Find(Params::Event()->BondEventParams, event_id); }
const QuestRefineEventParam* GetRefineEventParam(int event_id) {
    return Find(Params::Event()->RefineEventParams, event_id);
}
const QuestBaseEventParam* GetAncientEventParam(int event_id) {
    return Find(Params::Event()->AncientEventParams, event_id);
}
const QuestFortressEventParam* GetFortressEventParam(int event_id) {
    return Find(Params::Event()->FortressEventParams, event_id);
}
const QuestBaseEventParam* GetBaseEventParam(int event_id) {
    // This has to precede the look-up of the kind, which would lead to the wrong list for this
    // event.
    if (event_id == 73) return GetPointEventParam(event_id);  // a point event that was sent as another kind
    const EX_TOWER_KIND kind = GetExTowerKind(event_id);
    if (kind == EX_TOWER_KIND::ANCIENT) return GetAncientEventParam(event_id);
    // The named return type turns the address of each record into the same base pointer, which
    // WithParam needs for its single answer type.
    return WithParam(event_id, kind, [](const auto& param) -> const QuestBaseEventParam* { return &param; });
}

Setting GetSetting(int event_id) {
    const EX_TOWER_KIND kind = GetExTowerKind(event_id);
    Setting setting = WithParam(event_id, kind, [](const auto& param) {
        Setting found{.music = param._bgm, .background = param._bg_asset_name, .agent = param._agent_id};
        found.campaign_kind = param._campaign_kind;
        found.campaign_num = param._campaign_num;
        // For a record type without the member, the whole branch is dropped at compile time and
        // the default of Setting stays. A new record type therefore fits in without having all of
        // these members.
        if constexpr (requires { param._is_stage_base_bg; }) found.is_stage_background = param._is_stage_base_bg;
        if constexpr (requires { param._share_novel; }) {
            found.story_event = param._share_novel;
            found.story_title = param._share_novel_title;
        }
        if constexpr (requires { param._step_novel_ids; }) found.step_stories = param._step_novel_ids;
        if constexpr (requires { param._history_novel_ids; }) found.old_stories = param._history_novel_ids;
        if constexpr (requires { param._is_ranking; }) found.is_ranked = param._is_ranking;
        return found;
    });
    // An event that shares no other event's stories uses its own: event 5101 with a value of 0
    // gets 5101.
    if (setting.story_event < 1) setting.story_event = event_id;
    // Big boss events are ranked whatever their record says, so this must follow the reading of
    // the record.
    if (kind == EX_TOWER_KIND::BIG_BOSS) setting.is_ranked = true;
    // This also serves events without a record. Ancient ones are always among them, since
    // WithParam has no branch for their kind, and so they get their own tune here.
    if (setting.music == BGM_NAME{})
        setting.music = kind == EX_TOWER_KIND::ANCIENT ? BGM_NAME::BGM_002 : BGM_NAME::BGM_097;
    return setting;
}

AGENT_ID GetHost(int event_id) {
    constexpr AGENT_ID kKeeper{197};  // minds the fire where nobody else is at home
    const AGENT_ID own = GetSetting(event_id).agent;
    return own != AGENT_ID{} ? own : kKeeper;
}

EX_TOWER_KIND GetExTowerKind(int event_id) {
    // The event's entry in the data store has the last word on its kind; the parameter lists are
    // asked only when there is none. Their order matters if an id stands in more than one of them,
    // and MAX_NUM means that no list knows it.
    if (const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(event_id)) return event->ex_tower_kind;
    const EventCmnParam& events = *Params::Event();
    using enum EX_TOWER_KIND;
    if (Find(events.CharaEventParams, event_id)) return CHARA;
    if (Find(events.PointEventParams, event_id)) return POINT;
    if (Find(events.BigBossEventParams, event_id)) return BIG_BOSS;
    if (Find(events.GuerrillaEventParams, event_id)) return GUERRILLA;
    if (Find(events.BondEventParams, event_id)) return BOND;
    if (Find(events.RefineEventParams, event_id)) return REFINE;
    if (Find(events.AncientEventParams, event_id)) return ANCIENT;
    return Find(events.FortressEventParams, event_id) ? FORTRESS : MAX_NUM;
}
bool IsAncientEvent(int event_id) { return GetAncientEventParam(event_id); }
bool IsStrengthenEvent(int event_id) {
    const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(event_id);
    return event && event->ex_tower_tab == EX_TOWER_TAB::STRENGTHEN;
}
// An id above 6999 is refused even if the list holds it.
bool IsBigBossEvent(int event_id) { return event_id <= 6999 && Find(Params::Event()->BigBossEventParams, event_id); }
bool IsGuerrillaEvent(int event_id) { return GetGuerrillaEventParam(event_id); }

EX_TOWER_POSITION GetEventTowerPoisition(int event_id) {
    using enum EX_TOWER_POSITION;
    const EX_TOWER_KIND kind = GetExTowerKind(event_id);
    switch (kind) {
        case EX_TOWER_KIND::EXP:
            return event_id == 5 ? LIBRARY : event_id == 6 ? WORK_SHOP : CHARA_TOWER;
        case EX_TOWER_KIND::ANCIENT:
            return ANCIENT_TOWER;
        case EX_TOWER_KIND::INFINITY:
            return INFINITY_TOWER;
        case EX_TOWER_KIND::GOLD:
            return GOLD_TOWER;
        default:
            // An event without a record gets the position whose value is zero.
            return WithParam(event_id, kind, [](const auto& param) { return param._tower_position; });
    }
}

List<AGENT_ID> GetEventAgents(int event_id, EX_TOWER_KIND ex_tower_kind) {
    return WithParam(event_id, ex_tower_kind, [](const auto& param) {
        // The record's own agent leads, then come the added main ones and then the rest. Repeats
        // are kept: agent 100 with "[101]" and "[102,101]" gives 100, 101, 102, 101.
        List<AGENT_ID> agents{param._agent_id};
        AddAgents(agents, param._add_main_bonus_agent_list);
        AddAgents(agents, param._bonus_agent_list);
        return agents;
    });
}
List<AGENT_ID> GetMainBonusEventAgents(int event_id, EX_TOWER_KIND ex_tower_kind) {
    // The plain bonus agents are left out here, which is the whole difference from GetEventAgents.
    return WithParam(event_id, ex_tower_kind, [](const auto& param) {
        List<AGENT_ID> agents{param._agent_id};
        AddAgents(agents, param._add_main_bonus_agent_list);
        return agents;
    });
}
List<AGENT_ID> GetEventAdvantageAgents(int event_id, EX_TOWER_KIND ex_tower_kind) {
    List<AGENT_ID> agents;
    // The caller's kind decides, not the one stored for the event, so any other kind gives an
    // empty list even for the id of a boss event.
    if (ex_tower_kind != EX_TOWER_KIND::BIG_BOSS && ex_tower_kind != EX_TOWER_KIND::GUERRILLA) return agents;
    // A boss event can stand for several types, and the agents of each are joined; one who suits
    // two types appears twice.
    if (const QuestBigBossEventParam* event = GetBigBossEventParam(event_id))
        for (const BIG_BOSS_TYPE type : EnemyDef::GetBigBossTypeList(event->_big_boss_type))
            for (const AGENT_ID agent : AgentDef::GetAdvAttributeList(type)) agents.push_back(agent);
    return agents;
}

std::string GetPickupEffectText(int event_id, EX_TOWER_KIND ex_tower_kind) {
    return WithParam(event_id, ex_tower_kind, [](const auto& param) { return param._pickup_effect_text; });
}
std::string GetPickupMainBonusText(int event_id, EX_TOWER_KIND ex_tower_kind) {
    // The return type has to be named, because none can be deduced from the empty braces that
    // records without this text fall through to.
    return WithParam(event_id, ex_tower_kind, [](const auto& param) -> std::string {
        if constexpr (requires { param._main_agent_bonus_text; }) return param._main_agent_bonus_text;
        return {};
    });
}
std::string GetPickupSubBonusText(int event_id, EX_TOWER_KIND ex_tower_kind) {
    return WithParam(event_id, ex_tower_kind, [](const auto& param) -> std::string {
        if constexpr (requires { param._sub_agent_bonus_text; }) return param._sub_agent_bonus_text;
        return {};
    });
}

AGENT_ID GetEventPromiseAgent(const EntityEventQuest& entity) {
    // Guerrilla events leave before WithParam, which would read them as big boss records.
    // GetEventPromiseMessage does the same, so agent and message stay in step.
    if (entity.ex_tower_kind == EX_TOWER_KIND::GUERRILLA) return {};
    return WithParam(entity.event_id, entity.ex_tower_kind, [](const auto& param) -> AGENT_ID {
        if constexpr (requires { param._premise_agent; }) return param._premise_agent;
        return {};
    });
}
std::string GetEventPromiseMessage(const EntityEventQuest& entity) {
    if (entity.ex_tower_kind == EX_TOWER_KIND::GUERRILLA) return {};
    std::string text = WithParam(entity.event_id, entity.ex_tower_kind, [](const auto& param) -> std::string {
        if constexpr (requires { param._premise_lock_message; }) return param._premise_lock_message;
        return {};
    });
    // The data writes a line break as a backslash and an n. Each pair becomes one real line break,
    // and the search goes on from that place, where the new character cannot match again.
    for (std::size_t at = 0; (at = text.find("\\n", at)) != text.npos;) text.replace(at, 2, "\n");
    return text;
}
bool IsDispGuerrillaIcon(const EntityEventQuest& entity) {
    // Outside the normal tab, the tab alone decides, and neither the kind nor the date is looked
    // at.
    if (entity.ex_tower_tab != EX_TOWER_TAB::NORMAL) return entity.ex_tower_tab == EX_TOWER_TAB::EVENT_RE;
    switch (entity.ex_tower_kind) {
        case EX_TOWER_KIND::CHARA:
            // These two ids never show the icon, even while their dates are valid.
            return entity.event_id != 2 && entity.event_id != 30 && entity.IsValidDate();
        case EX_TOWER_KIND::POINT:
            return entity.event_id != 5204 && entity.IsValidDate();
        case EX_TOWER_KIND::BIG_BOSS:
        case EX_TOWER_KIND::BOND:
        case EX_TOWER_KIND::REFINE:
        case EX_TOWER_KIND::FORTRESS:
            return entity.IsValidDate();
        default:
            return false;
    }
}

const event_mark_incentive_tblRow* GetNextMarkIncentive(const List<event_mark_incentive_tblRow>& mark_incentive_list,
                                                        int current) {
    const event_mark_incentive_tblRow* next = nullptr;
    // The list need not be sorted: with rows at 300, 100 and 200 and a current value of 100, the
    // answer is 200, as a row that has just been reached no longer counts. From 300 on it is null.
    // The row belongs to the caller's list, which must outlive the pointer.
    for (const event_mark_incentive_tblRow& row : mark_incentive_list)
        if (row._point > current && (!next || row._point < next->_point)) next = &row;
    return next;
}

}  // namespace zel::EventDef
