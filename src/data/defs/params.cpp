#include "data/defs/params.h"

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

namespace {

// "*" stands for any letters.
bool Fits(std::string_view name, std::string_view rule) {
    const std::size_t star = rule.find('*');
    if (star == rule.npos) return name == rule;
    if (!name.starts_with(rule.substr(0, star))) return false;
    const std::string_view rest = rule.substr(star + 1);
    for (std::size_t i = star; i <= name.size(); ++i)
        if (Fits(name.substr(i), rest)) return true;
    return false;
}

bool Holds(const ValueOps& ops, std::string_view value) {
    if (value.starts_with("[true") || value.starts_with("[false")) return &ops == &OpsOf<List<bool>>();
    const bool fraction = value.find('.') != value.npos;
    if (value.starts_with('[')) return &ops == (fraction ? &OpsOf<List<float>>() : &OpsOf<List<int>>());
    return &ops == (fraction ? &OpsOf<float>() : &OpsOf<int>());
}

template <class Set>
void Load(const char* path, Ptr<const Set>& set) {
    const std::string file = fmt::format("{}.json", path);
    const std::optional<std::string> text = ReadAsset(file);
    if (!text) return LogError("there is no parameter set {}", file);
    const Ptr<Set> fresh = Make<Set>();
    if (ReadParameters(Set::StaticType(), fresh.get(), *text, file)) set = fresh;
}

}  // namespace

bool ReadParameters(const TypeInfo& type, void* set, std::string_view text, const std::string& file) {
    JsonReader rules(text, Reading::Lenient, file);
    rules.BeginObject();
    for (std::string name; rules.NextKey(name);) {
        const std::string_view value = rules.Raw();
        if (name.find('*') == name.npos) continue;
        bool used = false;
        for (const TypeInfo::Key& key : type.keys) {
            if (!Fits(key.name, name) || !Holds(*key.ops, value)) continue;
            JsonReader each = rules.Again(value);
            used |= key.ops->read(each, static_cast<std::byte*>(set) + key.offset);
        }
        if (!used) LogError("{}, line {}: nothing is called \"{}\"", file, rules.Line(), name);
    }
    JsonReader reader(text, Reading::Lenient, file);
    if (reader.Record(type, set)) return true;
    LogError("{}", reader.Failure());
    return false;
}

void Params::LoadAtStart() {
    Load("Param/CmnParam", s_Cmn);
    Load("Param/UICmnParam", s_UICmn);
    Load("Param/PerformCmnParam", s_Pfm);
    Load("Param/SoundCmnParam", s_Sound);
    Load("Param/QuestCmnParam", s_Quest);
    Load("Param/EventCmnParam", s_Event);
    Load("Param/IapParam", s_Iap);
    Load("Param/GachaParam", s_Gacha);
    Load("Param/AgentSkillParams", s_Skill);
    Load("Param/AgentSkillParams2", s_Skill2);
}

void Params::LoadFromPacks() {
    if (s_Cmn) {
        const Ptr<CmnParam> common = Make<CmnParam>(*s_Cmn);
        if (const auto table = LoadTable<weekly_mark_incentive_tbl>("Data/Setting/weekly_mark_incentive_tbl"))
            common->WeeklyMarkIncentiveTbl = table;
        if (const auto table = LoadTable<monthly_mark_incentive_tbl>("Data/Setting/monthly_mark_incentive_tbl"))
            common->MonthlyMarkIncentiveTbl = table;
        s_Cmn = common;
    }
    Load("Param/UICmnParam", s_UICmn);
    Load("Param/QuestCmnParam", s_Quest);
    Load("Param/BattleCmnParam", s_Battle);
    Load("Param/EventCmnParam", s_Event);
    Load("Param/GachaParam", s_Gacha);
    Load("Param/AgentSkillParams", s_Skill);
    Load("Param/AgentSkillParams2", s_Skill2);
    Ptr<const IapParam> newer;
    Load("Param/IapParam", newer);
    if (s_Iap && newer) {
        const Ptr<IapParam> shop = Make<IapParam>(*s_Iap);
        shop->UpdateIapParam(*newer);
        s_Iap = shop;
    }
}

}  // namespace zel
