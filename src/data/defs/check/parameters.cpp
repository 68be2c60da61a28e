#include "data/defs/check/parameters.h"

#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/common.h"
#include "data/defs/params/event.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/kinds.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/purchase.h"
#include "data/defs/params/quest.h"
#include "data/defs/params/skill.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/params/sound.h"
#include "data/defs/skill_def.h"
#include "data/defs/tables/texts.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"

namespace zel {

namespace {

// What the server's files say of an event.
struct OpenedEvent {
    RECORD(OpenedEvent)
    int event_id = 0;
    EX_TOWER_KIND ex_tower_kind{};
    bool sub_event_flg = false;
    std::string logo_file, banner_standby, banner_big, banner_small, banner_file, pop_file;
    List<std::string> desc_image_list;
};
struct OpenedEvents {
    RECORD(OpenedEvents)
    List<OpenedEvent> events;
};
struct EventPoints {
    RECORD(EventPoints)
    int points = 0;
};
struct PointMark {
    RECORD(PointMark)
    int _point = 0;
};
struct OpenedCampaign {
    RECORD(OpenedCampaign)
    CAMPAIGN_KIND kind{};
    int num = 0;
    std::string code, banner_file;
};
struct OpenedShelf {
    RECORD(OpenedShelf)
    std::string code;
    int num = 0;  // 0: of all exchanges under that code
};
struct OpenedCampaigns {
    RECORD(OpenedCampaigns)
    List<OpenedCampaign> campaigns;
};
struct ServerFile {
    RECORD(ServerFile)
    OpenedEvents events;
    Dictionary<int, EventPoints> event_rules;
    Dictionary<int, List<PointMark>> event_marks;
    OpenedCampaigns campaigns;
    List<OpenedShelf> exchanges;
};
FIELDS(OpenedEvent, event_id, ex_tower_kind, sub_event_flg, logo_file, banner_standby, banner_big, banner_small,
       banner_file, pop_file, desc_image_list)
FIELDS(OpenedEvents, events)
FIELDS(EventPoints, points)
FIELDS(PointMark, _point)
FIELDS(OpenedCampaign, kind, num, code, banner_file)
FIELDS(OpenedShelf, code, num)
FIELDS(OpenedCampaigns, campaigns)
FIELDS(ServerFile, events, event_rules, event_marks, campaigns, exchanges)

class ParameterChecker {
  public:
    ParameterChecker(const ContentTables& tables, const SourceWords& words, Problems& problems)
        : m_Tables(tables), m_Words(words), m_Problems(problems) {}

    void Run() {
        // What content files get wrong in them is told to the log.
        SetLogSink([this](LogLevel level, std::string_view text) {
            if (level != LogLevel::Info) m_Problems.emplace_back(text);
        });
        const auto check = [this]<class Set>(const char* name, Set set) {
            const std::string file = fmt::format("Param/{}.json", name);
            const std::string text = ReadAsset(file).value_or("");
            if (!ReadParameters(Set::StaticType(), &set, text, file)) return set;
            const std::string written = ToJson(set);
            JsonReader given(text, Reading::Lenient, file), known(written);
            CheckKeys(given, known, file);
            CheckGiven<Set>(text, written, file);
            return set;
        };
        check("CmnParam", CmnParam());
        check("UICmnParam", UICmnParam());
        check("PerformCmnParam", PerformCmnParam());
        check("SoundCmnParam", SoundCmnParam());
        const QuestCmnParam quest = check("QuestCmnParam", QuestCmnParam());
        CheckNumbers("BattleCmnParam", check("BattleCmnParam", BattleCmnParam()));
        const EventCmnParam events = check("EventCmnParam", EventCmnParam());
        check("IapParam", IapParam());
        const GachaParam gacha = check("GachaParam", GachaParam());
        const AgentSkillParams skill = check("AgentSkillParams", AgentSkillParams());
        CheckNumbers("AgentSkillParams", skill);
        CheckNumbers("AgentSkillParams2", check("AgentSkillParams2", AgentSkillParams2()));
        SetLogSink({});
        CheckStocks(skill);
        CheckSkillTexts();
        CheckQuestRules(quest);
        CheckEvents(events);
        CheckGachas(gacha);
    }

  private:
    static NumberKind KindOf(std::string_view name) {
        NumberKind kind{};
        for (const NumberNames& names : kNumberNames)
            for (const std::string_view rule : Split(names.names, ' '))
                if (FitsRule(name, rule)) kind = names.kind;
        return kind;
    }

    // What a number must be better than: the same for worse arms, an earlier step, strangers, another phase of the
    // moon.
    static std::vector<std::string> WorseThan(const std::string& name) {
        std::vector<std::string> worse;
        for (const std::string_view counted : {"_Lv", "_Step", "Lunaflarenopsys"}) {
            const std::size_t at = name.find(counted) + counted.size();
            if (name.find(counted) == name.npos || at >= name.size() || name[at] < '1' || name[at] > '9') continue;
            worse.push_back(name);
            --worse.back()[at];
        }
        for (const std::string_view special : {"_MatchCamp", "_MoonEclipse"})
            if (const std::size_t at = name.find(special); at != name.npos)
                worse.push_back(std::string(name).erase(at, special.size()));
        return worse;
    }

    template <class Set>
    void CheckNumbers(std::string_view file, const Set& set) {
        constexpr std::size_t kReached = 6;  // levels; lists go on
        const TypeInfo& type = Set::StaticType();
        const auto report = [&](const std::string& what) {
            m_Problems.push_back(fmt::format("Param/{}.json: {}", file, what));
        };
        for (const TypeInfo::Key& key : type.keys) {
            std::vector<double> numbers = Numbers(key, &set);
            if (numbers.empty()) continue;
            const NumberKind kind = KindOf(key.name);
            const auto range = std::ranges::find(kNumberRanges, kind, &NumberRange::kind);
            for (std::size_t i = 0; i < std::min(kReached, numbers.size()) && range != std::end(kNumberRanges); ++i)
                if (const double number = numbers[i];
                    number != 0 && (number < range->low - 1e-6 || number > range->high + 1e-6))
                    report(fmt::format("{} is {:g}, but {} is {:g} to {:g}", key.name, number, range->name, range->low,
                                       range->high));
            const bool less = kind == NumberKind::Left || kind == NumberKind::Wait || kind == NumberKind::Cost;
            for (const std::string& name : WorseThan(std::string(key.name))) {
                const auto other = type.keyIndex.find(name);
                if (other == type.keyIndex.end()) continue;
                const std::vector<double> before = Numbers(type.keys[static_cast<std::size_t>(other->second)], &set);
                bool better = kind == NumberKind::Pieces, worse = false;  // these may be alike
                for (std::size_t i = 0; i < std::min(before.size(), numbers.size()); ++i) {
                    const double gain = less ? before[i] - numbers[i] : numbers[i] - before[i];
                    better |= gain > 0, worse |= gain < 0;
                }
                if (worse || !better) report(fmt::format("{} is no better than {}", key.name, name));
            }
        }
    }

    // All of them pay by one tariff, for three things at once.
    void CheckStocks(const AgentSkillParams& skill) {
        int cost = 0;
        for (const List<int>* costs : {&skill.WhisterShotUseLiquidNum_Lv0, &skill.BlasterNozzleUseLiquidNum_Lv0,
                                       &skill.OutputAdjustUseLiquidNum_Lv0})
            cost += costs->empty() ? 0 : *std::ranges::max_element(*costs);
        if (std::min(skill.ColorLiquidMax, skill.MagazineMax) < cost)
            m_Problems.push_back(
                fmt::format("Param/AgentSkillParams.json: a use costs up to {}, more than a full stock", cost));
    }

    void CheckSkillTexts() {
        m_Tables.ForEach("Battle/skills", "_desc",
                         [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                             const auto& skill = *static_cast<const UISkillParam*>(row.at);
                             for (std::string_view text = skill._desc; TakeUntil(text, '{'), !text.empty();)
                                 if (const std::string why = SkillDef::WhyNoNumber(TakeUntil(text, '}')); !why.empty())
                                     m_Problems.Report(path, row.line, fmt::format("{}: {}", skill._name, why));
                         });
    }

    // What the game reads and nobody wrote. Whoever means it to be as it is says so in the file.
    template <class Set>
    void CheckGiven(std::string_view text, std::string_view written, const std::string& file) {
        std::unordered_set<std::string> given;
        JsonReader in(text, Reading::Lenient, file), now(written);
        in.BeginObject();
        for (std::string key; in.NextKey(key); in.Skip()) given.insert(key);
        const std::string untouched = ToJson(Set());
        JsonReader before(untouched);
        now.BeginObject();
        before.BeginObject();
        for (std::string key; now.NextKey(key) && before.NextKey(key);)
            if (now.Raw() == before.Raw() && m_Words.contains(key) &&
                std::ranges::none_of(given, [&](const std::string& rule) { return rule != "*" && Fits(rule, key); }))
                m_Problems.push_back(fmt::format("{}: {} is read, but has no value", file, key));
    }
    // Stages may only ask for what the rules describe, and open only with stages.
    void CheckQuestRules(const QuestCmnParam& rules) {
        Numbered missions{static_cast<int>(CHALLENGE_MISSION_KIND::NONE)};
        for (const ChallengeMissionDataSet& mission : rules.ChallengeMissions)
            missions.insert(static_cast<int>(mission._kind));
        for (const char* column : {"_Mission1_Kind", "_Mission2_Kind", "_Mission3_Kind"})
            m_Tables.ForEach("Quest/Quest_DiffSet_Sub_Tbl*", column,
                             [&](const std::string& path, const ContentRow& row, const TypeInfo::Key& key) {
                                 const int kind = static_cast<int>(Numbers(key, row.at).at(0));
                                 if (!missions.contains(kind))
                                     m_Problems.Report(
                                         path, row.line,
                                         fmt::format("Param/QuestCmnParam.json doesn't describe the mission {}",
                                                     EnumText(static_cast<CHALLENGE_MISSION_KIND>(kind))));
                             });
        for (const QuestSystemLockParam& lock : rules.SystemLockTbl)
            if (lock._terms_ptn == QUEST_UNLOCK_TERMS_PTN::QUEST_STAGE &&
                !m_Tables.stages.contains(lock._terms_stage_id))
                m_Problems.Report(
                    "Param/QuestCmnParam.json", 0,
                    fmt::format("{} opens with stage {}, which doesn't exist", lock._name, lock._terms_stage_id));
    }

    struct EventGoods {
        Numbered points, marks, exchanges;  // the events that have them
    };
    // Whoever collects points gets some in each battle, and something for them; a story belongs to some of their marks.
    template <class Event>
    void CheckPoints(const List<Event>& events, const EventGoods& given) {
        Numbered stories;
        m_Tables.ForEach("Setting/Novel_Tbl", "_novel_id",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                             stories.insert(static_cast<int>(Numbers(key, row.at).at(0)));
                         });
        const Ptr<Atlas> pictures = Atlas::Find("Common");  // tests may have none
        for (const Event& event : events) {
            const auto lacks = [&](const std::string& file, std::string_view what) {
                m_Problems.Report(file, 0, fmt::format("event {} has no {}", event._event_id, what));
            };
            const std::string server = "server/content/events.json";
            if (!given.points.contains(event._event_id)) lacks(server, "points in event_rules");
            if (!given.marks.contains(event._event_id)) lacks(server, "event_marks");
            if (!given.exchanges.contains(event._event_id)) lacks(server, "exchange");
            if (pictures && !pictures->GetSprite(event._point_icon_name))
                lacks("art/Common", fmt::format("picture \"{}\" for its points", event._point_icon_name));
            for (const int story : event._step_novel_ids)
                if (story > 0 && !stories.contains(story))
                    lacks("Data/Setting/Novel_Tbl", fmt::format("story {}, which its steps name", story));
        }
    }

    void CheckExchange(const OpenedCampaign& exchange, const List<OpenedShelf>& shelves) {
        const auto lacks = [&](std::string_view what) {
            m_Problems.Report("server/content", 0,
                              fmt::format("the exchange {} of event {} has no {}", exchange.code, exchange.num, what));
        };
        if (std::ranges::none_of(shelves, [&](const OpenedShelf& shelf) {
                return shelf.code == exchange.code && (shelf.num == 0 || shelf.num == exchange.num);
            }))
            lacks("goods");
        const std::string banner =
            fmt::format("server/texture/campaign/{}/{}/{}", exchange.code, exchange.num, exchange.banner_file);
        if (exchange.banner_file.empty() || !HasAsset(banner)) lacks("banner");
    }

    // The server opens an event, a parameter of its kind describes it, and it has areas.
    void CheckEvents(const EventCmnParam& params) {
        Dictionary<int, EX_TOWER_KIND> opened, described;
        EventGoods given;
        Numbered placed, told;
        List<OpenedCampaign> exchanges;
        List<OpenedShelf> shelves;
        for (const std::string& file : ListAssets("server/content")) {
            ServerFile content;
            ReadJson(ReadAsset(file).value_or(""), content, Reading::Lenient);
            for (const auto& [event, rules] : content.event_rules)
                if (rules.points > 0) given.points.insert(event);
            for (const auto& [event, marks] : content.event_marks)
                if (!marks.empty()) given.marks.insert(event);
            for (const OpenedCampaign& campaign : content.campaigns.campaigns) {
                if (campaign.kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE) given.exchanges.insert(campaign.num);
                if (campaign.kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE ||
                    campaign.kind == CAMPAIGN_KIND::GUERRILLA_EXCHANGE)
                    exchanges.push_back(campaign);
            }
            shelves.insert(shelves.end(), content.exchanges.begin(), content.exchanges.end());
            for (const OpenedEvent& event : content.events.events) {
                opened[event.event_id] = event.ex_tower_kind;
                if (event.sub_event_flg) told.insert(event.event_id);  // by the event that it belongs to
                List<std::string> pictures = event.desc_image_list;
                for (const std::string& name : {event.logo_file, event.banner_standby, event.banner_big,
                                                event.banner_small, event.banner_file, event.pop_file})
                    pictures.push_back(name);
                for (const std::string& name : pictures)
                    if (!name.empty() && !HasAsset(fmt::format("server/texture/event/{}/{}", event.event_id, name)))
                        m_Problems.Report(file, 0, fmt::format("event {} has no picture {}", event.event_id, name));
            }
        }
        if (opened.Empty()) return;  // they come from a server elsewhere
        for (const OpenedCampaign& exchange : exchanges) CheckExchange(exchange, shelves);
        CheckPoints(params.PointEventParams, given);
        CheckPoints(params.FortressEventParams, given);

        const auto describe = [&](EX_TOWER_KIND kind, const auto& events) {
            for (const QuestBaseEventParam& event : events) described[event._event_id] = kind;
        };
        using enum EX_TOWER_KIND;
        describe(CHARA, params.CharaEventParams);
        describe(POINT, params.PointEventParams);
        describe(BIG_BOSS, params.BigBossEventParams);
        describe(GUERRILLA, params.GuerrillaEventParams);
        describe(BOND, params.BondEventParams);
        describe(REFINE, params.RefineEventParams);
        describe(ANCIENT, params.AncientEventParams);
        describe(FORTRESS, params.FortressEventParams);
        for (const auto& [event, kind] : described)
            if (!opened.Contains(event))
                m_Problems.Report("Param/EventCmnParam.json", 0, fmt::format("the server opens no event {}", event));

        m_Tables.ForEach("Setting/Novel_Tbl", "_novel_id",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key&) {
                             const auto& novel = *static_cast<const Novel_TblRow*>(row.at);
                             if (novel._kind == static_cast<int>(NOVEL_KIND::EVENT_OPEN)) told.insert(novel._target_id);
                         });
        m_Tables.ForEach("Quest/Area_Set_Tbl", "event_quest_id",
                         [&](const std::string& path, const ContentRow& row, const TypeInfo::Key& key) {
                             const int event = static_cast<int>(Numbers(key, row.at).at(0));
                             placed.insert(event);
                             if (event > 0 && !opened.Contains(event))
                                 m_Problems.Report(path, row.line, fmt::format("the server opens no event {}", event));
                         });
        for (const auto& [event, kind] : opened) {
            const bool needs_none = kind == EXP || kind == GOLD || kind == INFINITY;
            if (!needs_none && described.Get(event) != kind)
                m_Problems.Report(
                    "Param/EventCmnParam.json", 0,
                    fmt::format("there is no {} event {}, which the server opens", EnumText(kind), event));
            if (!placed.contains(event))
                m_Problems.Report("Data/Quest/events", 0, fmt::format("event {} has no area", event));
            if (!needs_none && !told.contains(event))
                m_Problems.Report("Data/Setting/Novel_Tbl", 0, fmt::format("no story opens event {}", event));
        }
    }

    void CheckGachas(const GachaParam& gacha) {
        Numbered boxes;
        for (const GachaBoxParam& box : gacha.GachaBoxs) {
            const auto report = [&](std::string_view what) {
                m_Problems.Report("Param/GachaParam.json", 0, fmt::format("the box {} {}", box._gacha_id, what));
            };
            if (!boxes.insert(box._gacha_id).second) report("is there twice");
            if (!box._item_List || box._item_List->param.empty()) report("is empty");
            if (box._lot_count < 1) report("draws nothing");
            for (const TicketLotCount& ticket : box._ticket_list)
                if (!m_Tables.items.contains(ticket.item_id))
                    report(fmt::format("takes ticket {}, which is no item", ticket.item_id));
        }
    }

    // What was read is written again: keys that are missing there mean nothing to the game.
    void CheckKeys(JsonReader& given, JsonReader& known, const std::string& file) {
        if (given.Peek() == JsonReader::Token::Object && known.Peek() == JsonReader::Token::Object) {
            std::unordered_map<std::string, std::string_view> keys;
            known.BeginObject();
            for (std::string key; known.NextKey(key);) keys[key] = known.Raw();
            given.BeginObject();
            for (std::string key; given.NextKey(key);) {
                const int line = given.Line();
                const auto it = keys.find(key);
                if (it == keys.end() && key.find('*') == key.npos)
                    m_Problems.push_back(fmt::format("{}, line {}: nothing is called \"{}\"", file, line, key));
                JsonReader value(it == keys.end() ? "null" : it->second);
                CheckKeys(given, value, file);
            }
        } else if (given.Peek() == JsonReader::Token::Array && known.Peek() == JsonReader::Token::Array) {
            given.BeginArray();
            known.BeginArray();
            while (given.NextItem()) {
                JsonReader value(known.NextItem() ? known.Raw() : "null");
                CheckKeys(given, value, file);
            }
        } else {
            given.Skip();
        }
    }

    const ContentTables& m_Tables;
    const SourceWords& m_Words;
    Problems& m_Problems;
};

}  // namespace

void CheckParameters(const ContentTables& tables, const SourceWords& words, Problems& problems) {
    ParameterChecker(tables, words, problems).Run();
}

}  // namespace zel
