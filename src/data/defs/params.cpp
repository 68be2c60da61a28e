/*
 * Fills the game's parameter sets from JSON files and shares them as read-only objects. ReadSet
 * reads a file into a fresh set through ReadParameters, which applies lines with a star in their
 * names before lines with a whole name. Load pairs that reading with a second step that swaps the
 * shared pointer, so a half-filled set is never put in place. LoadFromPacks is meant to follow
 * LoadAtStart, since it builds on the common and shop sets already there.
 */
#include "data/defs/params.h"

#include <cmath>
#include <mutex>

#include "data/defs/background_load.h"
#include "data/defs/early_params.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/mode.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/common.h"
#include "data/defs/params/event.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/purchase.h"
#include "data/defs/params/quest.h"
#include "data/defs/params/skill.h"
#include "data/defs/params/sound.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"

namespace zel {

// A star stands for any run of characters, even none. What precedes the first star must begin the
// name, and what follows the last must end it: "Hp*Max" fits "HpBossMax" and "HpMax", but not
// "Hp".
bool FitsRule(std::string_view name, std::string_view rule) {
    std::size_t star = rule.find('*');
    if (star == rule.npos) return name == rule;
    if (!name.starts_with(rule.substr(0, star))) return false;
    name.remove_prefix(star), rule.remove_prefix(star + 1);
    // Each piece goes to the first place it finds: that leaves the most room for the others.
    for (; (star = rule.find('*')) != rule.npos; rule.remove_prefix(star + 1)) {
        const std::size_t at = name.find(rule.substr(0, star));
        if (at == name.npos) return false;
        name.remove_prefix(at + star);
    }
    // Only the rest of the name is left here, so pieces can't overlap: "aba" doesn't fit "ab*ba".
    return name.ends_with(rule);
}

namespace {

// How a number is written decides which fields a rule reaches: 5 goes to int fields only, 5.0 to
// float fields only. A rule over mixed fields thus leaves the other kind as it was. In lists, one
// dot anywhere makes it a list of floats.
bool Holds(const ValueOps& ops, std::string_view value) {
    if (value.starts_with("[true") || value.starts_with("[false")) return &ops == &OpsOf<List<bool>>();
    const bool fraction = value.find('.') != value.npos;
    if (value.starts_with('[')) return &ops == (fraction ? &OpsOf<List<float>>() : &OpsOf<List<int>>());
    return &ops == (fraction ? &OpsOf<float>() : &OpsOf<int>());
}

// "x1.5" and "+1" go on from what earlier rules gave.
bool Goes(std::string_view value) { return value.starts_with("\"x") || value.starts_with("\"+"); }

// With no more digits than somebody would write; whole numbers stay whole.
template <class T>
T On(T now, bool times, double by) {
    // An int 5 under "x1.5" gives 7.5 and is stored as 8; a float keeps four decimals.
    const double next = times ? static_cast<double>(now) * by : static_cast<double>(now) + by;
    return static_cast<T>(std::is_integral_v<T> ? std::round(next) : std::round(next * 10000) / 10000);
}

// False means that the field is no int, float or list of these, and it stays untouched.
bool GoOn(const ValueOps& ops, void* at, std::string_view value) {
    const bool times = value[1] == 'x';
    // Skips the quote and the sign; strtod stops at the closing quote. "+-3" takes 3 away.
    const double by = std::strtod(std::string(value.substr(2)).c_str(), nullptr);
    const auto one = [&]<class T>(T) {
        if (&ops == &OpsOf<T>()) return *static_cast<T*>(at) = On(*static_cast<T*>(at), times, by), true;
        if (&ops != &OpsOf<List<T>>()) return false;
        for (T& each : *static_cast<List<T>*>(at)) each = On(each, times, by);
        return true;
    };
    return one(int()) || one(float());
}

std::mutex g_Reading;  // sets share tables, which are read for the first that asks

// Null when it can't be read. All are asked for again when packs have come, which mostly bring no newer ones.
template <class Set>
Ptr<const Set> ReadSet(const std::string& path) {
    std::lock_guard lock(g_Reading);
    struct Known {
        int version;
        Ptr<const Set> set;
    };
    static std::map<std::string, Known> known;
    const int version = NewerAssetsVersion();
    // At an unchanged version the same object is handed out again, so whoever wants to change a
    // set must copy it first.
    if (const auto it = known.find(path); it != known.end() && it->second.version == version) return it->second.set;
    const std::string file = path + ".json";
    const std::optional<std::string> text = ReadAsset(file);
    if (!text) LogError("there is no parameter set {}", file);
    const Ptr<Set> fresh = Make<Set>();
    // A failed read isn't remembered, so the next call tries again.
    if (!text || !ReadParameters(Set::StaticType(), fresh.get(), *text, file)) return nullptr;
    known.insert_or_assign(path, Known{version, fresh});
    return fresh;
}
template <class Set>
void Load(BackgroundLoad& load, const char* path, Ptr<const Set>& set) {
    // The outer function reads, and the one it returns only swaps the pointer. A failed read
    // leaves the old set in place. The pointer is held by reference and must outlive the load.
    load.Read([path, &set] {
        return [fresh = ReadSet<Set>(path), &set] {
            if (fresh) set = fresh;
        };
    });
}

}  // namespace

constexpr std::size_t kOwn = ~std::size_t{0};  // a line with the whole name, which wins

// Goes over the text twice: first the rules with stars, in the order of the file, then the whole
// names, which win even when they stand above a rule. Values start from what the set already
// holds. On false the set may be partly filled, so the caller must drop it.
bool ReadParameters(const TypeInfo& type, void* set, std::string_view text, const std::string& file) {
    JsonReader rules(text, Reading::Lenient, file);
    rules.BeginObject();
    struct Rule {
        std::string name;
        int line;
        bool lasts = false;
    };
    std::vector<Rule> given;
    std::vector<std::size_t> set_by(type.keys.size());  // the number of the rule, from 1
    for (std::string name; rules.NextKey(name);) {
        const std::string_view value = rules.Raw();
        if (name.find('*') == name.npos) {
            // Only noted here; the second pass reads the value.
            if (const auto own = type.keyIndex.find(name); own != type.keyIndex.end())
                set_by[static_cast<std::size_t>(own->second)] = kOwn;
            continue;
        }
        bool used = false;
        given.push_back({name, rules.Line()});
        for (std::size_t i = 0; i < type.keys.size(); ++i) {
            const TypeInfo::Key& key = type.keys[i];
            if (!FitsRule(key.name, name)) continue;
            void* const at = static_cast<std::byte*>(set) + key.offset;
            if (Goes(value)) {
                // A relative rule needs the value beneath it, so it leaves set_by alone and the
                // earlier rule still counts as lasting.
                const bool goes = GoOn(*key.ops, at, value);
                used |= goes, given.back().lasts |= goes;
            } else if (Holds(*key.ops, value)) {
                JsonReader each = rules.Again(value);
                used |= key.ops->read(each, at);
                if (set_by[i] != kOwn) set_by[i] = given.size();
            }
        }
        if (!used) LogError("{}, line {}: nothing is called \"{}\"", file, rules.Line(), name);
        // A rule that reached nothing was just reported, and this keeps it out of the report
        // below.
        given.back().lasts |= !used;
    }
    // If "A*" and then "AB*" set only the field AB1, its entry ends as 2, and the first rule is
    // reported as overwritten.
    for (const std::size_t rule : set_by)
        if (rule != 0 && rule != kOwn) given[rule - 1].lasts = true;
    for (const Rule& rule : given)
        if (!rule.lasts)
            LogError("{}, line {}: \"{}\" sets nothing that later lines leave", file, rule.line, rule.name);
    JsonReader reader(text, Reading::Lenient, file);
    if (reader.Record(type, set)) return true;
    LogError("{}", reader.Failure());
    return false;
}

static BackgroundLoad AtStart() {
    using namespace Params;
    BackgroundLoad load;
    Load(load, "Param/CmnParam", s_Cmn);
    Load(load, "Param/UICmnParam", s_UICmn);
    Load(load, "Param/PerformCmnParam", s_Pfm);
    Load(load, "Param/SoundCmnParam", s_Sound);
    Load(load, "Param/QuestCmnParam", s_Quest);
    Load(load, "Param/EventCmnParam", s_Event);
    Load(load, "Param/IapParam", s_Iap);
    Load(load, "Param/GachaParam", s_Gacha);
    Load(load, "Param/AgentSkillParams", s_Skill);
    Load(load, "Param/AgentSkillParams2", s_Skill2);
    return load;
}
static std::optional<BackgroundLoad> g_Begun;
void Params::BeginLoadAtStart() { (g_Begun = AtStart())->Begin(); }
void Params::DropLoadAtStart() { g_Begun.reset(); }
void Params::LoadAtStart() {
    // Takes over a load already begun and empties g_Begun, so a later call starts afresh; without
    // one, everything is loaded now.
    std::optional<BackgroundLoad> load = std::exchange(g_Begun, {});
    if (!load) load = AtStart();
    load->Finish();
}

void Params::LoadFromPacks() {
    BackgroundLoad load;
    LoadFromPacks(load);
    load.Finish();
}
void Params::LoadFromPacks(BackgroundLoad& load) {
    load.Then([] {
        if (!s_Cmn) return;
        // Changes a copy, since the current set may be in use elsewhere and remembered by ReadSet.
        // A table that doesn't load leaves the old one.
        const Ptr<CmnParam> common = Make<CmnParam>(*s_Cmn);
        if (const auto table = LoadTable<weekly_mark_incentive_tbl>("Data/Setting/weekly_mark_incentive_tbl"))
            common->WeeklyMarkIncentiveTbl = table;
        if (const auto table = LoadTable<monthly_mark_incentive_tbl>("Data/Setting/monthly_mark_incentive_tbl"))
            common->MonthlyMarkIncentiveTbl = table;
        s_Cmn = common;
    });
    Load(load, "Param/UICmnParam", s_UICmn);
    Load(load, "Param/QuestCmnParam", s_Quest);
    Load(load, "Param/BattleCmnParam", s_Battle);
    Load(load, "Param/EventCmnParam", s_Event);
    Load(load, "Param/GachaParam", s_Gacha);
    Load(load, "Param/AgentSkillParams", s_Skill);
    Load(load, "Param/AgentSkillParams2", s_Skill2);
    load.Read([] {  // the first battle needs it at once
        // Guards the shared tables as ReadSet does. The mutex isn't recursive, so nothing under
        // this lock may call ReadSet.
        std::lock_guard lock(g_Reading);
        EnemyDef::GetEnemyRefferenceData(BATTLE_MODE::SINGLE, "");
        return [] {};
    });
    load.Read([] {
        return [newer = ReadSet<IapParam>("Param/IapParam")] {
            if (!s_Iap || !newer) return;
            // Unlike the other sets, the shop's is updated from the newer one rather than
            // replaced, again on a copy.
            const Ptr<IapParam> shop = Make<IapParam>(*s_Iap);
            shop->UpdateIapParam(*newer);
            s_Iap = shop;
        };
    });
}

}  // namespace zel
