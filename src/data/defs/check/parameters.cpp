/*
 * Reads the parameter sets from their JSON files and reports keys, values and references that
 * can't be meant. While Run reads the files, it turns complaints in the log into problems, and it
 * keeps the sets that later checks need. Numbers are judged by their names, against ranges and
 * against weaker variants of the same name. Skill texts, mission rules and draws are then checked
 * one by one, and the event parameters go on to the server's content check. Findings go only to
 * the caller's list.
 */
#include "data/defs/check/parameters.h"

#include "data/defs/check/server_content.h"
#include "data/defs/check/written.h"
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
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"

namespace zel {

namespace {

class ParameterChecker {
  public:
    ParameterChecker(const ContentTables& tables, const SourceWords& words, Problems& problems)
        : m_Tables(tables), m_Words(words), m_Problems(problems) {}

    void Run() {
        // What content files get wrong in them is told to the log.
        SetLogSink([this](LogLevel level, std::string_view text) {
            if (level != LogLevel::Info) m_Problems.emplace_back(text);
        });
        // A missing file becomes empty text and is left to ReadParameters, like a broken one. If
        // that fails, the set is still returned, and the later checks work with whatever it holds.
        const auto check = [this]<class Set>(const char* name, Set set) {
            const std::string file = fmt::format("Param/{}.json", name);
            const std::string text = ReadAsset(file).value_or("");
            if (!ReadParameters(Set::StaticType(), &set, text, file)) return set;
            // Written back, the set shows the names its type knows and its values after reading.
            // CheckKeys compares the file's keys with it, and CheckGiven looks there for values
            // nobody set.
            const std::string written = ToJson(set);
            JsonReader given(text, Reading::Lenient, file), known(written);
            CheckKeys(given, known, file, m_Problems);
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
        // The sink holds this checker, so it must be gone before Run ends. CheckServerContent also
        // sets and clears a sink of its own.
        SetLogSink({});
        CheckStocks(skill);
        CheckSkillTexts();
        CheckQuestRules(quest);
        CheckServerContent(m_Tables, events, m_Problems);
        CheckGachas(gacha);
    }

  private:
    // The loop doesn't stop at a match: of several fitting rules the last in kNumberNames decides,
    // so their order matters. A name that fits none gets the enum's zero value.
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
        // Each result gives up one advantage: "X_Lv2_MatchCamp" yields "X_Lv1_MatchCamp" and
        // "X_Lv2". These are candidates, and CheckNumbers passes over those that the set doesn't
        // have.
        std::vector<std::string> worse;
        for (const std::string_view counted : {"_Lv", "_Step", "Lunaflarenopsys"}) {
            const std::size_t at = name.find(counted) + counted.size();
            // When the word isn't found, the sum above has wrapped round and means nothing, so
            // npos is tested before the index is used. Level 0 has nothing below it.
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
            // Without a range for the kind the loop doesn't start, so the end iterator isn't read.
            // Zero passes whatever the range. The margin is for rounding: 0.1 kept as a float is
            // about 0.1000000015, which a limit of 0.1 would refuse.
            for (std::size_t i = 0; i < std::min(kReached, numbers.size()) && range != std::end(kNumberRanges); ++i)
                if (const double number = numbers[i];
                    number != 0 && (number < range->low - 1e-6 || number > range->high + 1e-6))
                    report(fmt::format("{} is {:g}, but {} is {:g} to {:g}", key.name, number, range->name, range->low,
                                       range->high));
            // For these kinds smaller is better, so the difference is turned round: a wait going
            // from 8 to 6 gains 2.
            const bool less = kind == NumberKind::Left || kind == NumberKind::Wait || kind == NumberKind::Cost;
            for (const std::string& name : WorseThan(std::string(key.name))) {
                const auto other = type.keyIndex.find(name);
                if (other == type.keyIndex.end()) continue;
                const std::vector<double> before = Numbers(type.keys[static_cast<std::size_t>(other->second)], &set);
                // It takes a gain somewhere and a loss nowhere. From {10, 12} to {10, 15} the
                // gains are 0 and 3, which passes; to {12, 11} they are 2 and -1, which is
                // reported. Pieces start as better, so equal lists pass and a loss still counts.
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
        // Adds up the dearest entry of each list: 30, 20 and 25 make 75, and the smaller of the
        // two stocks must hold that. An empty list counts as 0, because max_element would return
        // its end, which can't be read.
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
                             // Each round skips past the next opening brace and takes the name
                             // before the closing one: "{a} and {b}" asks about a, then b. With no
                             // brace left, the rest is used up and the loop ends.
                             for (std::string_view text = skill._desc; TakeUntil(text, '{'), !text.empty();)
                                 if (const std::string why = SkillDef::WhyNoNumber(TakeUntil(text, '}')); !why.empty())
                                     m_Problems.Report(path, row.line, fmt::format("{}: {}", skill._name, why));
                         });
    }

    // What the game reads and nobody wrote. Whoever means it to be as it is says so in the file.
    template <class Set>
    void CheckGiven(std::string_view text, std::string_view written, const std::string& file) {
        // The file's keys may be patterns for several parameters, so they are matched by Fits and
        // not looked up. A lone "*" doesn't count, or it would excuse every forgotten value.
        std::unordered_set<std::string> given;
        JsonReader in(text, Reading::Lenient, file), now(written);
        in.BeginObject();
        for (std::string key; in.NextKey(key); in.Skip()) given.insert(key);
        const std::string untouched = ToJson(Set());
        JsonReader before(untouched);
        now.BeginObject();
        before.BeginObject();
        // Both texts are written from the same type, so their keys run in step and can share one
        // variable. Raw also moves each reader past its value, so it has to stay first in the
        // condition, where && can't skip it.
        for (std::string key; now.NextKey(key) && before.NextKey(key);)
            if (now.Raw() == before.Raw() && m_Words.contains(key) &&
                std::ranges::none_of(given, [&](const std::string& rule) { return rule != "*" && Fits(rule, key); }))
                m_Problems.push_back(fmt::format("{}: {} is read, but has no value", file, key));
    }
    // Stages may only ask for what the rules describe, and open only with stages.
    void CheckQuestRules(const QuestCmnParam& rules) {
        // NONE is there from the start, so that an empty mission slot isn't reported.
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
        // The stage number is looked at only under QUEST_STAGE terms; other locks may hold
        // anything there.
        for (const QuestSystemLockParam& lock : rules.SystemLockTbl)
            if (lock._terms_ptn == QUEST_UNLOCK_TERMS_PTN::QUEST_STAGE &&
                !m_Tables.stages.contains(lock._terms_stage_id))
                m_Problems.Report(
                    "Param/QuestCmnParam.json", 0,
                    fmt::format("{} opens with stage {}, which doesn't exist", lock._name, lock._terms_stage_id));
    }

    void CheckGachas(const GachaParam& gacha) {
        Numbered boxes;
        for (const GachaBoxParam& box : gacha.GachaBoxs) {
            const auto report = [&](std::string_view what) {
                m_Problems.Report("Param/GachaParam.json", 0, fmt::format("the box {} {}", box._gacha_id, what));
            };
            if (!boxes.insert(box._gacha_id).second) report("is there twice");
            // A null list counts as empty, and is tested first so that nothing is read through it.
            if (!box._item_List || box._item_List->param.empty()) report("is empty");
            if (box._lot_count < 1) report("draws nothing");
            for (const TicketLotCount& ticket : box._ticket_list)
                if (!m_Tables.items.contains(ticket.item_id))
                    report(fmt::format("takes ticket {}, which is no item", ticket.item_id));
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
