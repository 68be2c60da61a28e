/*
 * Builds the operators' settings out of JSON assets. Each content file is first parsed alone to
 * find its faults, then merged as text into one object, which is read once into the record. The
 * order of files matters: a later one replaces plain values of an earlier one and adds to its
 * lists. Residents, shop and more help come from files of their own after that read, and the sum
 * of the pictures ends the asset version.
 */
#include "content.h"

#include "data/defs/params/purchase.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/net/hash.h"
#include "net/records/account.h"

namespace zel {

FIELDS(LoginCampaignSheet, code, num, incentives)
FIELDS(ExchangeShelf, code, num, step, half, goods, agents)
FIELDS(ResidentTeam, name, message, policy_type, approval_type, exp, members)
FIELDS(EventCalendar, first, renewed, turns, joined, weeks, campaigns, days)
FIELDS(EventPlace, last, prizes)
FIELDS(EventRules, points, rival, chance, places, instead)
FIELDS(ServerContent, calendar, event_rules, match_status, teams, team_points, login_campaigns, comeback_incentives,
       comeback_days, trial_pass, gifts, gem_gifts, lowest_version, maintenance, asset_version, restart_check_key,
       check_server, login_incentives, events, event_marks, exchanges, gacha_point_price, daily_gachas, comeback_gachas,
       gacha_stocks, max_pack_hours, anniversary, serials, campaigns, next_mainte, next_version, params, help, news,
       messages, pages, forbidden_names)

// Two texts as one: lists follow each other, objects share their keys, and of anything else the second holds.
std::string Joined(std::string_view first, std::string_view second) {
    JsonReader a(first, Reading::Lenient), b(second, Reading::Lenient);
    const JsonReader::Token kind = a.Peek();
    // A list can't be joined with an object, for example, so the second text replaces the first as
    // a whole.
    if (kind != b.Peek()) return std::string(second);
    JsonWriter out;
    std::string key;
    if (kind == JsonReader::Token::Object) {
        // Values stay raw text, and only a key that both objects hold is parsed again, by
        // recursion: {"a":[1],"b":2} with {"a":[3],"b":5} gives {"a":[1,3],"b":5}.
        Dictionary<std::string, std::string> values;
        for (a.BeginObject(); a.NextKey(key);) values[key] = a.Raw();
        for (b.BeginObject(); b.NextKey(key);)
            values[key] = values.Contains(key) ? Joined(values[key], b.Raw()) : std::string(b.Raw());
        out.BeginObject();
        for (const auto& [name, value] : values) {
            out.Key(name);
            // The value is JSON already, so it goes past the writer as it is, right after its key.
            out.Out() += value;
        }
        out.EndObject();
    } else if (kind == JsonReader::Token::Array) {
        out.BeginArray();
        for (JsonReader* list : {&a, &b})
            for (list->BeginArray(); list->NextItem();) {
                out.Item();
                out.Out() += list->Raw();
            }
        out.EndArray();
    } else {
        return std::string(second);
    }
    return out.Take();
}

// Games keep the pictures that they have seen as long as the version stays.
static std::string SumOfPictures() {
    // Summed up at the first call and kept until the process ends: a picture that changes
    // meanwhile doesn't change the version.
    static const std::string sum = [] {
        std::string all;
        for (const std::string& file : ListAssets("server/texture")) all += ReadAsset(file).value_or("");
        return fmt::format("{:08x}", Crc32(all));
    }();
    return sum;
}

ServerContent ServerContent::Read() {
    ServerContent content;
    const auto read = [](const std::string& file, auto& value) {
        std::string failure = "missing";
        const auto text = ReadAsset(file);
        const bool done = text && ReadJson(*text, value, Reading::Lenient, &failure);
        if (!done) LogError("{}: {}", file, failure);
        // A missing or faulty file counts as an empty object, which adds nothing when it is
        // joined.
        return done ? *text : "{}";
    };
    std::vector<std::string> files = ListAssets("server/content");
    files.insert(files.begin(), "server/content.json");
    std::string all = "{}";
    for (const std::string& file : files) {
        ServerContent alone;  // so that a fault names its file, and spoils no other
        all = Joined(all, read(file, alone));
    }
    std::string failure;
    if (!ReadJson(all, content, Reading::Lenient, &failure)) LogError("server/content: {}", failure);
    read("server/residents.json", content.residents);
    // Made before the file is read, so that the shop isn't null even when reading fails.
    read("Param/IapParam.json", *(content.shop = Make<IapParam>()));
    List<Ptr<EntityHelp>> help;
    read("server/help.json", help);
    content.help.insert(content.help.end(), help.begin(), help.end());
    content.asset_version += "-" + SumOfPictures();
    return content;
}

}  // namespace zel
