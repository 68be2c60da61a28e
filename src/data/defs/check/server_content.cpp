/*
 * Compares the server's content with the event parameters and the game's tables. The files are
 * first read one by one for mistakes of their own, then loaded together without a word to the log.
 * The events that the server opens, kept with their kinds, are what calendars, parameters and
 * areas are held against, and each of them must in turn have what its kind needs. If the server
 * opens no events, the checks after loading are left out.
 */
#include "data/defs/check/server_content.h"

#include "../server/content.h"
#include "data/defs/check/written.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/event.h"
#include "data/defs/tables/texts.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"
#include "net/records/account.h"
#include "net/records/events.h"
#include "net/records/people.h"

namespace zel {

namespace {

constexpr const char* kFiles = "server/content";

class ServerChecker {
  public:
    ServerChecker(const ContentTables& tables, const EventCmnParam& params, Problems& problems)
        : m_Tables(tables), m_Params(params), m_Problems(problems) {}

    void Run() {
        CheckFiles();
        // They have told by now what is wrong in them.
        SetLogSink([](LogLevel, std::string_view) {});
        m_Content = ServerContent::Read();
        SetLogSink({});
        for (const auto& event : m_Content.events.events) m_Opened[event->event_id] = event->ex_tower_kind;
        if (m_Opened.Empty()) return;  // they come from a server elsewhere
        CheckCalendar();
        CheckPictures();
        // Has to come before CheckPoints, which asks m_Exchanges whether an event has an exchange;
        // until this has run, that set is empty.
        CheckExchanges();
        CheckPoints(m_Params.PointEventParams);
        CheckPoints(m_Params.FortressEventParams);
        CheckEvents();
    }

  private:
    void CheckFiles() {
        SetLogSink([this](LogLevel level, std::string_view text) {
            if (level != LogLevel::Info) m_Problems.emplace_back(text);
        });
        const auto check = [this](const std::string& file, auto record) {
            // A file that can't be found is passed over without a problem. The record comes by
            // value and is dropped afterwards: it tells ReadWritten which type to expect, and the
            // content used later is loaded anew in Run.
            if (const auto text = ReadAsset(file)) ReadWritten(file, *text, record, m_Problems);
        };
        check("server/content.json", ServerContent());
        for (const std::string& file : ListAssets(kFiles)) check(file, ServerContent());
        check("server/help.json", List<Ptr<EntityHelp>>());
        check("server/residents.json", List<Ptr<Account>>());
        SetLogSink({});
    }

    // The content is checked here as a whole, so the folder stands in for the file, and 0 for the
    // line.
    void Report(std::string_view what) { m_Problems.Report(kFiles, 0, what); }

    // Whatever is said of an event, there must be one.
    void CheckCalendar() {
        // Numbers of 0 and below name no event and pass, such as a base_event_id of 0 for an event
        // without a base.
        const auto check = [this](int event, std::string_view where) {
            if (event > 0 && !m_Opened.Contains(event))
                Report(fmt::format("there is no event {}, which {} names", event, where));
        };
        const EventCalendar& calendar = m_Content.calendar;
        for (const List<int>& turn : calendar.turns)
            for (const int event : turn) check(event, "calendar.turns");
        for (const auto& [event, start] : calendar.joined) check(event, "calendar.joined");
        for (const auto& [event, weeks] : calendar.weeks) check(event, "calendar.weeks");
        for (const auto& [code, event] : calendar.campaigns) check(event, "calendar.campaigns");
        for (const auto& [event, rules] : m_Content.event_rules) check(event, "event_rules");
        for (const auto& [event, marks] : m_Content.event_marks) check(event, "event_marks");
        for (const auto& event : m_Content.events.events) check(event->base_event_id, "base_event_id");

        const auto known = [this](const std::string& code) {
            return std::ranges::any_of(m_Content.campaigns.campaigns,
                                       [&](const auto& campaign) { return campaign->code == code; });
        };
        for (const auto& [code, event] : calendar.campaigns)
            if (!known(code)) Report(fmt::format("there is no campaign {}, which calendar.campaigns names", code));
        for (const auto& [code, day] : calendar.days)
            if (!known(code)) Report(fmt::format("there is no campaign {}, which calendar.days names", code));
    }

    void CheckPictures() {
        for (const auto& event : m_Content.events.events) {
            // A copy, so that adding the single names below leaves the loaded event as it was.
            List<std::string> pictures = event->desc_image_list;
            for (const std::string& name : {event->logo_file, event->banner_standby, event->banner_big,
                                            event->banner_small, event->banner_file, event->pop_file})
                pictures.push_back(name);
            // An empty name means that the event does without that picture. One that is given must
            // lie in the event's own folder: "logo.png" of event 12 is looked for at
            // server/texture/event/12/logo.png.
            for (const std::string& name : pictures)
                if (!name.empty() && !HasAsset(fmt::format("server/texture/event/{}/{}", event->event_id, name)))
                    Report(fmt::format("event {} has no picture {}", event->event_id, name));
        }
    }

    void CheckExchanges() {
        for (const auto& exchange : m_Content.campaigns.campaigns) {
            if (exchange->kind != CAMPAIGN_KIND::EVENT_POINT_EXCHANGE &&
                exchange->kind != CAMPAIGN_KIND::GUERRILLA_EXCHANGE)
                continue;
            // Noted before the goods and the banner are looked at, so an exchange that lacks them
            // is reported for that, and CheckPoints doesn't also call it missing.
            m_Exchanges.insert(exchange->num);
            const auto lacks = [&](std::string_view what) {
                Report(fmt::format("the exchange {} of event {} has no {}", exchange->code, exchange->num, what));
            };
            // A shelf with num 0 serves all exchanges of its code, another only the one with its
            // number: for exchange 12, shelves 0 and 12 will do, but 11 won't.
            if (std::ranges::none_of(m_Content.exchanges, [&](const auto& shelf) {
                    return shelf->code == exchange->code && (shelf->num == 0 || shelf->num == exchange->num);
                }))
                lacks("goods");
            const std::string folder = exchange->kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE
                                           ? fmt::format("event/{}", exchange->num)
                                           : fmt::format("campaign/{}/{}", exchange->code, exchange->num);
            const std::string banner = fmt::format("server/texture/{}/{}", folder, exchange->banner_file);
            // Unlike the pictures of an event, the banner is required, so an empty name is
            // reported too. It is tested first, as the path would otherwise end at the folder.
            if (exchange->banner_file.empty() || !HasAsset(banner)) lacks("banner");
        }
        for (const auto& shelf : m_Content.exchanges)
            for (const int agent : shelf->agents)
                if (!m_Tables.agents.contains(agent))
                    Report(fmt::format("there is no agent {}, whose arms the exchange {} has", agent, shelf->code));
    }

    // Whoever collects points gets some in each battle, and something for them; a story belongs to some of their marks.
    template <class Event>
    void CheckPoints(const List<Event>& events) {
        // A template because the point and fortress lists hold different types; what both need are
        // _event_id, _point_icon_name and _step_novel_ids.
        const Ptr<Atlas> pictures = Atlas::Find("Common");
        for (const Event& event : events) {
            const auto lacks = [&](const std::string& file, std::string_view what) {
                m_Problems.Report(file, 0, fmt::format("event {} has no {}", event._event_id, what));
            };
            if (m_Content.event_rules.Get(event._event_id).points <= 0) lacks(kFiles, "points in event_rules");
            if (m_Content.event_marks.Get(event._event_id).empty()) lacks(kFiles, "event_marks");
            if (!m_Exchanges.contains(event._event_id)) lacks(kFiles, "exchange");
            if (!pictures->GetSprite(event._point_icon_name))
                lacks("art/Common", fmt::format("picture \"{}\" for its points", event._point_icon_name));
            // A step with story 0 or below has none to look for.
            for (const int story : event._step_novel_ids)
                if (story > 0 && !m_Tables.stories.contains(story))
                    lacks("Data/Setting/Novel_Tbl", fmt::format("story {}, which its steps name", story));
        }
    }

    // The server opens an event, a parameter of its kind describes it, and it has areas.
    void CheckEvents() {
        Dictionary<int, EX_TOWER_KIND> described;
        // Goes through the lists by the base type, which is enough for the number. If an event
        // stands in two lists, the later call below decides its kind.
        const auto describe = [&](EX_TOWER_KIND kind, const auto& events) {
            for (const QuestBaseEventParam& event : events) described[event._event_id] = kind;
        };
        using enum EX_TOWER_KIND;
        describe(CHARA, m_Params.CharaEventParams);
        describe(POINT, m_Params.PointEventParams);
        describe(BIG_BOSS, m_Params.BigBossEventParams);
        describe(GUERRILLA, m_Params.GuerrillaEventParams);
        describe(BOND, m_Params.BondEventParams);
        describe(REFINE, m_Params.RefineEventParams);
        describe(ANCIENT, m_Params.AncientEventParams);
        describe(FORTRESS, m_Params.FortressEventParams);
        for (const auto& [event, kind] : described)
            if (!m_Opened.Contains(event))
                m_Problems.Report("Param/EventCmnParam.json", 0, fmt::format("the server opens no event {}", event));

        // The first set collects events that an area names, the second those that a story opens.
        // Both must be complete before the last loop, which looks up each opened event in them.
        Numbered placed, told;
        for (const auto& event : m_Content.events.events)
            if (event->sub_event_flg) told.insert(event->event_id);  // by the event that it belongs to
        m_Tables.ForEach("Setting/Novel_Tbl", "_novel_id",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key&) {
                             const auto& novel = *static_cast<const Novel_TblRow*>(row.at);
                             if (novel._kind == static_cast<int>(NOVEL_KIND::EVENT_OPEN)) told.insert(novel._target_id);
                         });
        m_Tables.ForEach("Quest/Area_Set_Tbl", "event_quest_id",
                         [&](const std::string& path, const ContentRow& row, const TypeInfo::Key& key) {
                             // Areas with 0 or below belong to no event. They land in placed as
                             // well, which does no harm, as it is only asked about events that the
                             // server opens.
                             const int event = static_cast<int>(Numbers(key, row.at).at(0));
                             placed.insert(event);
                             if (event > 0 && !m_Opened.Contains(event))
                                 m_Problems.Report(path, row.line, fmt::format("the server opens no event {}", event));
                         });
        for (const auto& [event, kind] : m_Opened) {
            // These three kinds need neither a parameter nor an opening story, but still an area.
            // For the others the kind must match too: if the server opens event 7 as CHARA and
            // only PointEventParams has it, the CHARA event is reported as missing.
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

    const ContentTables& m_Tables;
    const EventCmnParam& m_Params;
    Problems& m_Problems;
    ServerContent m_Content;
    // Event number to kind, filled once in Run before the checks that ask it.
    Dictionary<int, EX_TOWER_KIND> m_Opened;
    Numbered m_Exchanges;  // the events that have one
};

}  // namespace

// Clears the log sink on its way, so a caller with a sink of its own must be done with it before,
// as CheckParameters is.
void CheckServerContent(const ContentTables& tables, const EventCmnParam& params, Problems& problems) {
    ServerChecker(tables, params, problems).Run();
}

}  // namespace zel
