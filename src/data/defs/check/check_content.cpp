/*
 * Looks for mistakes in the game's data and returns them as a sorted list of messages.
 * CheckContent gathers the words of the source files, loads the tables and hands both to a
 * TableChecker, which first applies the rules that come with each table and then compares tables
 * with each other, with pictures and with stories. Drawings and the places of stories are checked
 * by functions of their own. All of them add to one shared Problems and mostly go on after a
 * finding, so that one run shows many mistakes. Sorting and dropping repeats come last, when
 * everybody has reported.
 */
#include "data/defs/check/check_content.h"

#include <filesystem>
#include <fstream>
#include <set>

#include "data/defs/achievement_kind.h"
#include "data/defs/arms_skill_kind.h"
#include "data/defs/big_boss_look.h"
#include "data/defs/big_boss_skill.h"
#include "data/defs/check/parameters.h"
#include "data/defs/check/tables.h"
#include "data/defs/check/written.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/sound_names.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/reward.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/enemies.h"
#include "data/defs/tables/quests.h"
#include "data/defs/tables/rewards.h"
#include "data/defs/tables/texts.h"
#include "engine/base/assets.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"

namespace zel {

namespace {

// Holds nothing but references, so the tables, the words and the problems must outlive it. Each
// check collects the sets it needs by itself; only CheckGreatShadows is given one, by CheckStages.
class TableChecker {
  public:
    TableChecker(const ContentTables& tables, const SourceWords& words, Problems& problems)
        : m_Tables(tables), m_Words(words), m_Problems(problems) {}

    // No check reads what another has reported, and CheckContent sorts the messages afterwards, so
    // the order of these calls doesn't show in the result.
    void Run() {
        for (const auto& [table, files] : m_Tables.Files())
            for (const auto& [path, content] : files) CheckTable(*table, path, content);
        CheckAgents();
        CheckSkills();
        CheckArms();
        CheckPassives();
        CheckStages();
        CheckMaps();
        CheckEnemies();
        CheckAchievements();
        CheckStories();
        CheckSources();
    }

  private:
    // ---- One table ----------------------------------------------------------------------------------------------

    void CheckTable(const TableRules& table, const std::string& path, const TableContent& content) {
        // A table without rows has no key to compare, and an empty key in the rules means that
        // rows may repeat.
        if (!content.rows.empty() && !table.key.empty()) CheckKey(table.key, path, content);
        for (const Demand& demand : table.demands) {
            // A reward is spread over two columns, its kind and its number, which make sense only
            // together. CheckColumn sees one column at a time, so these demands go another way.
            if (demand.holds == Holds::Reward) {
                CheckReward(demand.columns, path, content);
                continue;
            }
            // One demand can cover several columns; each is checked on its own, from the first row
            // to the last.
            for (const TypeInfo::Key* key : ColumnsOf(content, demand)) CheckColumn(demand, *key, path, content);
        }
    }

    // A key comes in two forms. A plain column name asks for values that don't repeat. With '#' in
    // front, the rows must be numbered without gaps: "#_no 1" means that _no counts from 1.
    void CheckKey(std::string_view column, const std::string& path, const TableContent& content) {
        if (column.starts_with('#')) {
            const std::size_t blank = column.find(' ');
            // Only the last character is read, so counting can start at 0 to 9 but not at 10.
            const int first = column.back() - '0';
            const TypeInfo::Key& key = ContentTables::KeyOf(content, column.substr(1, blank - 1));
            // With a start of 1, the row at place 0 must hold 1 and the row at place 4 must hold
            // 5. The check ends at the first wrong row, because one missing row shifts all those
            // after it and would fill the list with the same mistake.
            for (const ContentRow& row : content.rows)
                if (Numbers(key, row.at).at(0) != first + row.place)
                    return m_Problems.Report(path, row.line,
                                             fmt::format("{} must count the rows from {}", key.name, first));
            return;
        }
        const TypeInfo::Key& key = ContentTables::KeyOf(content, column);
        // There an id may stand once on each sheet, so the sheet's name becomes part of what is
        // compared. In other tables an id may stand only once in the whole file.
        const bool sheets = path.find("_master_tbl") != path.npos && column == "_id";  // a row in each of them
        std::unordered_set<std::string> seen;
        for (const ContentRow& row : content.rows) {
            const std::vector<double> numbers = Numbers(key, row.at);
            // A column that yields no numbers is compared by its text. Of several numbers only the
            // first counts as the key.
            const std::string name = numbers.empty() ? TextOf(key, row.at) : fmt::format("{}", numbers[0]);
            // insert tells whether the value is new. The first row that has it passes, and each
            // later one is reported with its own line.
            if (!seen.insert(sheets ? row.sheet + "/" + name : name).second)
                m_Problems.Report(path, row.line, fmt::format("{} {} is there twice", key.name, name));
        }
    }

    // The columns come as one text, the kind's name and the number's name with a blank between.
    // The kind decides in which list the number is looked up.
    void CheckReward(std::string_view columns, const std::string& path, const TableContent& content) {
        const TypeInfo::Key& kind = ContentTables::KeyOf(content, columns.substr(0, columns.find(' ')));
        const TypeInfo::Key& data = ContentTables::KeyOf(content, columns.substr(columns.find(' ') + 1));
        for (const ContentRow& row : content.rows) {
            const int what = static_cast<int>(Numbers(kind, row.at).at(0));
            const int which = static_cast<int>(Numbers(data, row.at).at(0));
            // MAX_NUM only marks the end of the kinds, so it is itself out of range.
            if (what < 0 || what >= static_cast<int>(INCENTIVE_KIND::MAX_NUM))
                m_Problems.Report(path, row.line, fmt::format("{} can't be {}", kind.name, what));
            // Rewards gives a pointer to the known numbers and what they are called. It is null
            // for kinds that have no such list, and then each number passes.
            if (const auto [known, name] = m_Tables.Rewards(INCENTIVE_KIND{what}); known && !known->contains(which))
                m_Problems.Report(path, row.line, fmt::format("{}: there is no {} {}", data.name, name, which));
        }
    }

    // Holds one column against one demand. A field can have several numbers, and each wrong one
    // gets a message of its own, all with the line of the row.
    void CheckColumn(const Demand& demand, const TypeInfo::Key& key, const std::string& path,
                     const TableContent& content) {
        // Stands outside the loop because Rising compares a row with the one before it.
        double before = 0;
        for (const ContentRow& row : content.rows) {
            const auto wrong = [&](std::string_view what) {
                m_Problems.Report(path, row.line, fmt::format("{}{}", key.name, what));
            };
            // Zero and less mean that the field names nothing, so they pass: of 0 and 12 only 12
            // is looked up.
            const auto named = [&](const Numbered& numbers, const char* what) {
                for (const double number : Numbers(key, row.at))
                    if (number > 0 && !numbers.contains(static_cast<int>(number)))
                        wrong(fmt::format(": there is no {} {}", what, number));
            };
            const std::string& text = TextOf(key, row.at);
            switch (demand.holds) {
                case Holds::Item:
                    named(m_Tables.items, "item");
                    break;
                case Holds::ItemCount:
                    // These numbers carry an item together with its count, so the item has to be
                    // taken out before the search. The message shows the whole number as the table
                    // has it, which makes it easier to find there.
                    for (const double number : Numbers(key, row.at))
                        if (number > 0 && !m_Tables.items.contains(ItemIdCount(number).item_id))
                            wrong(fmt::format(": there is no item {}", number));
                    break;
                case Holds::Agent:
                    named(m_Tables.agents, "agent");
                    break;
                case Holds::Passive:
                    named(m_Tables.passives, "passive skill");
                    break;
                case Holds::Stage:
                    named(m_Tables.stages, "stage");
                    break;
                case Holds::Area:
                    named(m_Tables.areas, "area");
                    break;
                case Holds::Enemy:
                    // Both an empty field and "none" stand for nobody. CheckEnemies relies on this
                    // check to report names that ENEMY_ID doesn't have.
                    if (!text.empty() && text != "none" && !EnumFrom<ENEMY_ID>(text, true))
                        wrong(fmt::format(": there is no enemy {}", text));
                    break;
                case Holds::Condition:
                    // Empty means without a condition, so only what is written there must be
                    // known.
                    if (!text.empty() && !m_Tables.conditions.contains(text))
                        wrong(fmt::format(": nothing is called {}", text));
                    break;
                case Holds::Tune:
                    // The search answers with MAX_NUM when it finds nothing. Unlike the cases
                    // around it, this one makes no exception for an empty field.
                    if (BGMNameDef::SearchBgmName(text) == static_cast<int>(BGM_NAME::MAX_NUM))
                        wrong(fmt::format(": there is no tune \"{}\"", text));
                    break;
                case Holds::Date:
                    // A row may do without a date, but one that is written must be readable.
                    if (!text.empty() && !DateTime::Parse(text)) wrong(fmt::format(": {} is no date", text));
                    break;
                case Holds::Between:
                    // Both ends are allowed: with 1 to 5, a 5 passes and a 6 is reported.
                    for (const double number : Numbers(key, row.at))
                        if (number < demand.low || number > demand.high)
                            wrong(fmt::format(" is {}, not {} to {}", number, demand.low, demand.high));
                    break;
                case Holds::Rising: {
                    const double now = Numbers(key, row.at).at(0);
                    // Equal values are no fall, so 3, 3, 5 passes. At place 0 there is nothing to
                    // compare with, and whatever an earlier row has left in before is ignored.
                    if (row.place > 0 && now < before) wrong(fmt::format(" falls from {} to {}", before, now));
                    // Kept after a fall as well, so that 5, 3, 4 is reported once, at the 3, and
                    // not again at the 4.
                    before = now;
                    break;
                }
                case Holds::Text:
                    if (text.empty()) wrong(" is empty");
                    break;
                // CheckTable hands these demands to CheckReward, so none of them gets here.
                case Holds::Reward:
                    break;
            }
        }
    }

    // ---- What belongs together ----------------------------------------------------------------------------------

    void CheckAgents() {
        // The agent's _type is the index, so the order matters: 0 is Attack and 3 is Special. The
        // words are also part of the names looked up below and must be spelled as there.
        static constexpr const char* kTypes[] = {"Attack", "Defense", "Technical", "Special"};
        std::unordered_set<std::string> sheets;
        // Character 12 is the first after "Agent/Agent_", so 'g' means the growth tables, visited
        // by "_lv", and otherwise the Evolution tables are visited by "_no".
        for (const char* table : {"Agent/Agent_growth_tbl_*", "Agent/Agent_Evolution_tbl_*"})
            m_Tables.ForEach(table, table[12] == 'g' ? "_lv" : "_no",
                             [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                                 // Path and sheet are joined with nothing between them. Growth of
                                 // agent 5 with type 0 is therefore found as
                                 // "Data/Agent/Agent_growth_tbl_Attackag_no5". A sheet gets in
                                 // only if it has a row.
                                 sheets.insert(path + row.sheet);
                             });
        m_Tables.ForEach(
            "Agent/agent_master_tbl", "_id", [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                // The cast isn't checked by anything, so the type must be the one that belongs to
                // the table named above. The same holds for the other casts of row.at.
                const auto& agent = *static_cast<const agent_master_tblRow*>(row.at);
                // Other types have no entry in kTypes, and using them as an index would read
                // beyond it.
                if (agent._type < 0 || agent._type > 3) return;
                for (const char* table : {"growth", "Evolution"})
                    if (!sheets.contains(
                            fmt::format("Data/Agent/Agent_{}_tbl_{}ag_no{}", table, kTypes[agent._type], agent._id)))
                        m_Problems.Report(
                            path, row.line,
                            fmt::format("agent {} has no {} of the {} type", agent._id, table, kTypes[agent._type]));
            });
    }

    // Players know by its name and its sign what an agent has learned. Great skills share a sign.
    void CheckSkills() {
        constexpr std::string_view kNameless = "とくべつな力";  // so the table calls all that have no line
        // A skill's number serves as the index below, so the rows must be kept in the table's
        // order, with none left out.
        std::vector<const UISkillParam*> told;
        m_Tables.ForEach("Battle/skills", "_name",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key&) {
                             told.push_back(static_cast<const UISkillParam*>(row.at));
                         });
        // Without this, the first learned skill would make told.at throw.
        if (told.empty()) return;  // the table can't be read
        // Many agents can share a skill; the set makes sure that it is looked at once.
        std::set<int> learned;
        m_Tables.ForEach(
            "Agent/agent_master_tbl", "_id", [&](const std::string&, const ContentRow& row, const TypeInfo::Key&) {
                const auto& agent = *static_cast<const agent_master_tblRow*>(row.at);
                // The improved skills have numbers of their own and need a name and a sign just as
                // the first ones do.
                learned.insert({agent._skill_01, agent._skill_02, agent._skill_03, agent._tag_skill,
                                agent._skill_01_upg, agent._skill_02_upg, agent._skill_03_upg, agent._tag_skill_upg});
            });
        for (const int skill : learned) {
            const UISkillParam& look = *told.at(static_cast<std::size_t>(skill));
            const std::string name = EnumText(SKILL_ID{skill});
            if (look._name == kNameless)
                m_Problems.Report("Data/Agent/skills.txt", 0, name + " has no line in Data/Battle/skills.txt");
            // The atlas is tested before its sprite, since a missing atlas is reported in the same
            // way as a missing sign.
            const Ptr<Atlas> signs = Atlas::Find(SkillDef::GetSkillAtlas(look._iconAtlas));
            if (!signs || !signs->GetSprite(look._iconSpriteName))
                m_Problems.Report("Data/Agent/skills.txt", 0,
                                  fmt::format("{} has no sign {}", name, look._iconSpriteName));
        }
    }

    // Arms have every value at every level, accessories have theirs.
    void CheckArms() {
        // Counts the rows of each of the arms over all their sheets. The last loop compares this
        // count with what the item's type asks for.
        std::unordered_map<int, int> values;
        for (const char* table : {"Arms/gun_master_tbl", "Arms/armor_master_tbl", "Arms/tank_master_tbl"})
            m_Tables.ForEach(table, "_id", [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                // Rows of guns, armor and tanks are all read as gun_master_tblRow, so the three
                // tables must keep the same layout.
                const auto& arms = *static_cast<const gun_master_tblRow*>(row.at);
                // Levels count from 0, so 91 values are needed to reach level 90. With 81 values
                // the message says that it ends at level 80.
                if (arms._lv.Count() <= 90)
                    m_Problems.Report(path, row.line,
                                      fmt::format("{} ends at level {}", arms._id, arms._lv.Count() - 1));
                ++values[arms._id];
            });
        m_Tables.ForEach("Arms/accessory_master_tbl", "_id",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                             // One row is enough for an accessory, so this is set and not counted
                             // up.
                             values[static_cast<int>(Numbers(key, row.at).at(0))] = 1;
                         });
        m_Tables.ForEach(
            "Arms/item_master_tbl", "_item_id",
            [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                const auto& item = *static_cast<const item_master_tblRow*>(row.at);
                const bool arms = item._type.starts_with("gun_") || item._type.starts_with("armor_") ||
                                  item._type.starts_with("tank_");
                const bool worn = item._type == "ring" || item._type == "cameo" || item._type == "bullet";
                // Hats are neither arms nor worn here, so the count below asks nothing of them and
                // this message is all they get.
                if (item._type == "hat")
                    m_Problems.Report(path, row.line, fmt::format("{} is in no list of accessories", item._item_id));
                // Arms need a row on five sheets, accessories one row, and other items none. A gun
                // with four rows is reported, a ring with one passes.
                const int wanted = arms ? 5 : worn ? 1 : 0;  // sheets
                if (const auto it = values.find(item._item_id);
                    wanted > 0 && (it == values.end() || it->second < wanted))
                    m_Problems.Report(path, row.line, fmt::format("{} lacks values in its table", item._item_id));
            });
    }

    // Whatever a passive skill can do, somebody or something teaches it.
    void CheckPassives() {
        // These have their numbers in saved tables, but never did anything.
        static constexpr std::string_view kIdle =
            " SANCTUARY EVIL_EYE HYOUIKI KEKKAI_TENKAI THUNDER_EMPEORR_GUIDANCE METAL_SHIELD HAKUHYOKA DIO_FROGA "
            "MARCH_SIGN KEKKIHENGEN ACTIVEGLOCK PARTY_BALLOON STAR_FALL VANIESWALTZ FORCE_TYPHOS PHALAENOPSIS "
            "BANDAWAY SEIA TOMOSHIBI KAIL_RAMDA CYCLECUT QUANTUM_ENERGY NIGRADE_SHOCK CONY_SHOT DAGZA_O_BRIGID "
            "SEIJINRYUSHI MODEN_THEORY MONTAGE LIQUID_GENERATOR HYDRA_LIQUID KUROBA_A_2 MAGNOLIA_A_2 LARKSPUR_A_2 "
            "ANNETTE_A_2 BORONIA_A_2 MADCORN_A_2 MALONEY_A_2 SMILEYLEON_A_2 VELMOUTH_A_2 CROCUS_A_2 KERBALA_A_2 "
            "KERBALA_ACC_A_2 EDEN_A_2 MINT_A_2 TEAM_MAX_POINTUP TEAM_POINTUP RHUBARB_A_2 KALE_A_2 REN_A_2 "
            "GODEMILIAN_A_2 CELERY_A_2 TSUKIYONA_A_2 HARMONYBELL_ACC_A_2 JASMINE_A_2 JASMINE_ACC_A_2 AYAME_A_2 "
            "MAGNOLIA_ACC_B_2 WALKROD_B_2 KUROBA_B_2 ";
        // Numbers of all passive skills that some table hands out. It must be complete before the
        // skills themselves are visited, as only taught ones make their kind known.
        Numbered taught;
        const auto learn = [&](double skill) { taught.insert(static_cast<int>(skill)); };
        // Goes by the tables' rules and not by their names: a new column counts as a teacher as
        // soon as its rules demand a passive skill there.
        for (const auto& [table, files] : m_Tables.Files())
            for (const Demand& demand : table->demands)
                if (demand.holds == Holds::Passive)
                    for (const auto& [path, content] : files)
                        for (const TypeInfo::Key* key : ColumnsOf(content, demand))
                            for (const ContentRow& row : content.rows)
                                std::ranges::for_each(Numbers(*key, row.at), learn);
        // On sheets whose names start with "skill", the values for the levels are numbers of
        // skills. On the other sheets they are plain values and must not be taken for skills.
        for (const char* table : {"Arms/gun_master_tbl", "Arms/armor_master_tbl", "Arms/tank_master_tbl"})
            m_Tables.ForEach(table, "_lv", [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                if (row.sheet.starts_with("skill")) std::ranges::for_each(Numbers(key, row.at), learn);
            });
        // One flag for each kind, with the kind as index. The extra place keeps MAX_NUM itself a
        // valid index.
        std::vector<bool> known(static_cast<std::size_t>(ARMS_SKILL_KIND::MAX_NUM) + 1);
        m_Tables.ForEach("Arms/skill_master_tbl", "_id",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key&) {
                             const auto& skill = *static_cast<const skill_master_tblRow*>(row.at);
                             // Skills from 800000 on count as taught although no column names
                             // them.
                             const bool of_camp = skill._id >= 800000;  // whole parties of it have these
                             if (of_camp || taught.contains(skill._id))
                                 known.at(static_cast<std::size_t>(skill._kind)) = true;
                         });
        // Starts at 1, so kind 0 needs no teacher.
        for (int kind = 1; kind < static_cast<int>(ARMS_SKILL_KIND::MAX_NUM); ++kind) {
            const std::string name = EnumText(ARMS_SKILL_KIND{kind});
            // The blanks on both sides make sure that only whole names match: KERBALA alone would
            // otherwise be found within KERBALA_A_2. A name added to kIdle therefore needs a blank
            // before and after it, also where two pieces of the text meet.
            const bool idle = name.starts_with("NONE_") || kIdle.find(' ' + name + ' ') != kIdle.npos;
            // Equal flags are wrong both ways: an idle kind that is taught, or a working kind that
            // nobody teaches. Whoever gives an idle kind something to do must also take its name
            // out of kIdle.
            if (known[static_cast<std::size_t>(kind)] == idle)
                m_Problems.Report("Data/Arms/skill_master_tbl", 0,
                                  (idle ? "nothing happens with " : "nothing teaches ") + name);
        }
    }

    void CheckStages() {
        // Collected before the stages are visited, since rewards stand in other files than the
        // stages themselves.
        Numbered rewards;
        m_Tables.ForEach("Quest/Quest_DiffSet_Sub_Tbl*", "_stage_id",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                             rewards.insert(static_cast<int>(Numbers(key, row.at).at(0)));
                         });
        std::unordered_map<int, std::pair<std::string, int>> places;
        m_Tables.ForEach(
            "Quest/Quest_DiffSet_Main_Tbl*", "_stage_id",
            [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                const auto& stage = *static_cast<const Quest_DiffSet_MainRow*>(row.at);
                // emplace leaves an existing entry alone, so each later copy of a stage names the
                // file where it was seen first.
                const auto [place, fresh] = places.emplace(stage._stage_id, std::pair(path, row.line));
                if (!fresh)
                    m_Problems.Report(path, row.line,
                                      fmt::format("stage {} is in {}, too", stage._stage_id, place->second.first));
                if (!rewards.contains(stage._stage_id))
                    m_Problems.Report(path, row.line, fmt::format("stage {} has no rewards", stage._stage_id));
            });
        // Names under which a boss can have its values: a sheet's name, or the name of a file of
        // its own.
        std::unordered_set<std::string> bosses;
        for (const char* table : {"Enemy/SpbTbl_Param*", "Enemy/visitors"})
            m_Tables.ForEach(table, "_lv", [&](const std::string&, const ContentRow& row, const TypeInfo::Key&) {
                bosses.insert(row.sheet);
            });
        m_Tables.ForEach("Enemy/BigBossParam/*", "_lv",
                         [&](const std::string& path, const ContentRow&, const TypeInfo::Key&) {
                             // Only what follows the last slash counts, in capitals like the names
                             // of ENEMY_ID: a path that ends in "/goliath" gives "GOLIATH".
                             std::string name = path.substr(path.rfind('/') + 1);
                             // toupper is undefined for negative values, and char can be negative,
                             // hence the cast.
                             for (char& c : name) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
                             bosses.insert(name);
                         });
        m_Tables.ForEach("Quest/Boss_Set_Tbl*", "keyboss1",
                         [&](const std::string& path, const ContentRow& row, const TypeInfo::Key& key) {
                             const std::string& boss = TextOf(key, row.at);
                             // The name is compared as it stands, without changing its case, so it
                             // must be written in capitals for a boss with its own file.
                             if (!boss.empty() && boss != "none" && !bosses.contains(boss))
                                 m_Problems.Report(path, row.line,
                                                   fmt::format("{} has no sheet in Data/Enemy/SpbTbl_Param", boss));
                         });
        // Comes last because the set has to hold both sheets and files by then.
        CheckGreatShadows(bosses);
    }

    // The story's page shows nothing for whoever comes to an area without a place on its map.
    void CheckMaps() {
        Numbered placed;
        // The areas' places are taken from all maps together, so it doesn't matter on which of
        // them an area stands, or how deep within the file.
        for (const std::string& file : ListAssets("Prefab/UI/Quest"))
            if (file.find("/StoryMap") != file.npos)
                ForEachObject(file, [&](const WrittenObject& object, int) {
                    if (const auto area = object.find("questArea"); area != object.end())
                        placed.insert(NumberIn(area->second));
                });
        const Ptr<Atlas> pictures = Atlas::Find("Quest");
        m_Tables.ForEach(
            "Quest/Area_Set_Tbl", "area_no", [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                const auto& area = *static_cast<const Area_Set_TblRow*>(row.at);
                // Only areas of the story are shown on these maps; those of other quests need
                // neither place nor landmark.
                if (area.quest_kind != static_cast<int>(QUEST_KIND::STORY)) return;
                const auto lacks = [&](std::string_view what) {
                    m_Problems.Report(path, row.line, fmt::format("area {} has no {}", area.area_no, what));
                };
                if (!placed.contains(area.area_no)) lacks("place in Prefab/UI/Quest/StoryMap*.json");
                // Area 3 needs a sprite called "land_3". Place and landmark are tested apart, so
                // an area can lack both and get two messages.
                if (const std::string land = fmt::format("land_{}", area.area_no); !pictures->GetSprite(land))
                    lacks("landmark art/Quest/" + land);
            });
    }

    void CheckEnemies() {
        const Ptr<Atlas> pictures = Atlas::Find("Enemies");
        m_Tables.ForEach("Enemy/EmParamTbl", "_icon_name",
                         [&](const std::string& path, const ContentRow& row, const TypeInfo::Key& key) {
                             const std::string& name = TextOf(key, row.at);
                             // The first row belongs to no particular enemy and may go without a
                             // picture.
                             if (row.place > 0 && !pictures->GetSprite(name))
                                 m_Problems.Report(path, row.line, name + " has no picture in art/Enemies");
                         });
        // Whoever waits somewhere has a name: that of the first page stands for all whom nobody knows.
        std::vector<std::string> names;
        // Kept in the table's order, so that the number of an ENEMY_ID is the index of its name.
        m_Tables.ForEach("Enemy/EmParamTbl", "_name",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                             names.push_back(TextOf(key, row.at));
                         });
        // An enemy can wait in hundreds of rows; it is reported only at the first one found.
        std::unordered_set<std::string> unknown;
        for (const auto& [table, files] : m_Tables.Files())
            for (const Demand& demand : table->demands)
                for (const auto& [path, content] : files)
                    for (const TypeInfo::Key* key : demand.holds == Holds::Enemy ? ColumnsOf(content, demand)
                                                                                 : std::vector<const TypeInfo::Key*>())
                        for (const ContentRow& row : content.rows) {
                            const std::string& text = TextOf(*key, row.at);
                            const auto enemy = EnumFrom<ENEMY_ID>(text, true);
                            // Names that the enum doesn't have become page 0 and are passed over
                            // here, as CheckColumn has already reported them.
                            const auto page = enemy ? static_cast<std::size_t>(*enemy) : 0;
                            // An enemy has no line if its number lies beyond the last row, or if
                            // its row only repeats the name of the first page. The insert must
                            // stay last: it runs only for enemies without a line and stops the
                            // second message about them.
                            if (page > 0 && (page >= names.size() || names[page] == names[0]) &&
                                unknown.insert(text).second)
                                m_Problems.Report(
                                    path, row.line,
                                    fmt::format("{} has no line in Data/Enemy/enemies.txt: its number is {}", text,
                                                page));
                        }
    }

    // Great shadows fight as their own file or their line among the visitors says, and strike with skills that have
    // names.
    void CheckGreatShadows(const std::unordered_set<std::string>& fighters) {
        const Ptr<Atlas> pictures = Atlas::Find("Bosses");
        // Goes through the enum and not through a table, so that a boss which was added to the
        // code but forgotten in the data is found.
        for (const EnumNames::Entry& entry : NamesOf(ENEMY_ID::NONE).Entries()) {
            const auto boss = static_cast<ENEMY_ID>(entry.value);
            // Small enemies have other pictures, which CheckEnemies looks after.
            if (!EnemyDef::IsBigBoss(boss)) continue;
            // Copies of agents look alike, and not all of them have come yet.
            const bool may_wait = EnemyDef::IsBigBossAgentRapture(boss) && !EnemyDef::IsBigBossFortressRapture(boss);
            // The names must be equal letter by letter, which is why CheckStages puts the files'
            // names in capitals.
            if (!may_wait && !fighters.contains(std::string(entry.name)))
                m_Problems.Report("Data/Quest/visitors", 0, fmt::format("{} has no line", entry.name));
            // These levels reach each stage in GetBigBossDesignType: bounds of 80 and 160 give 1,
            // 2, 3, 3, and bounds of 160 and 420 give 1, 1, 2, 3. A bound above 500 would need a
            // further level here. Bosses that don't grow give the same message four times, and
            // CheckContent drops the repeats.
            for (const int lv : {1, 100, 200, 500})  // some grow up
                if (const std::string name = EnemyDef::GetBigBossPicture(boss, lv);
                    name.empty() || !pictures->GetSprite(name))
                    m_Problems.Report("art/Bosses", 0, fmt::format("{} has no picture {}", entry.name, name));
        }
        std::vector<std::string> names;
        m_Tables.ForEach("Battle/big_boss_skills", "_name",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                             names.push_back(TextOf(key, row.at));
                         });
        // Skill 0 is left out, since its row holds the name that stands for all skills without a
        // line. The others need a row at their number with a name that differs from it.
        for (std::size_t skill = 1; skill < static_cast<std::size_t>(BIG_BOSS_SKILL_ID::MAX_NUM); ++skill)
            if (skill >= names.size() || names[skill] == names[0])
                m_Problems.Report("Data/Battle/big_boss_skills", 0,
                                  EnumText(static_cast<BIG_BOSS_SKILL_ID>(skill)) + " has no line");
    }

    // The steps of a kind follow each other, and the kinds are known.
    void CheckAchievements() {
        // Tells which enum the kinds on a sheet of Acv_tbl come from. For "agent" it is null: the
        // sheet is known, but its kinds aren't looked up, and its steps are counted for each agent
        // instead.
        static const std::unordered_map<std::string_view, const EnumNames*> kSheets{
            {"ingame", &NamesOf(ACV_KIND{})},      {"daily", &NamesOf(ACV_DAY_KIND{})},
            {"weekly", &NamesOf(ACV_WEEK_KIND{})}, {"event", &NamesOf(ACV_EV_KIND{})},
            {"platform", &NamesOf(ACV_PF_KIND{})}, {"agent", nullptr}};
        for (const char* table :
             {"Setting/Acv_tbl", "Setting/Beginner_Acv_tbl", "Setting/Campaign_Acv_tbl", "Setting/Collabo_Acv_tbl"}) {
            // The last step seen of each row of steps. It starts afresh for each table, so the
            // same kind can begin again at 1 in another one.
            std::unordered_map<std::string, int> steps;
            m_Tables.ForEach(
                table, "_kind", [&](const std::string& path, const ContentRow& row, const TypeInfo::Key& key) {
                    const std::string& kind = TextOf(key, row.at);
                    // Only this table is divided into sheets by enum. In the others, all kinds
                    // must come from ACV_KIND, whatever the sheet is called.
                    const bool own = std::string_view(table) == "Setting/Acv_tbl";
                    const auto sheet = kSheets.find(row.sheet);
                    // Leaves before sheet->second is used, which doesn't exist for an unknown
                    // sheet.
                    if (own && sheet == kSheets.end())
                        return m_Problems.Report(path, row.line, fmt::format("nothing reads the sheet {}", row.sheet));
                    const EnumNames* kinds = own ? sheet->second : &NamesOf(ACV_KIND{});
                    // A kind that the enum doesn't have gets only this message. One that it has
                    // must also appear as a word in the source files, unless no words were found
                    // at all; then this second test is left out.
                    if (kinds && !kinds->Value(kind, true))
                        m_Problems.Report(path, row.line, fmt::format("no {} is called {}", kinds->Type(), kind));
                    else if (kinds && !m_Words.empty() && !m_Words.contains(kind))
                        m_Problems.Report(path, row.line, fmt::format("nothing counts {}", kind));
                    // The tables don't all have the same columns. A missing one counts as 0, so
                    // that it makes no difference in the key below.
                    const auto number = [&](std::string_view column) {
                        const auto it = m_Tables.Find(path).type->keyIndex.find(column);
                        return it == m_Tables.Find(path).type->keyIndex.end()
                                   ? 0
                                   : static_cast<int>(
                                         Numbers(ContentTables::KeyOf(m_Tables.Find(path), column), row.at).at(0));
                    };
                    // Steps are counted apart for each sheet, kind and event, and for each agent
                    // where the kinds have no enum. A new key starts at 0, so its first step must
                    // be 1. The reference lets the next line count up in the map itself.
                    int& last = steps[fmt::format("{}/{}/{}/{}", row.sheet, kind, kinds ? 0 : number("_agent_id"),
                                                  number("_event_id"))];
                    // Steps 1, 2, 4 give "lacks step 3". The count goes on by one for each row
                    // whatever the row says, so a following 5 is reported as lacking step 4.
                    if (number("_step") != ++last)
                        m_Problems.Report(path, row.line, fmt::format("{} lacks step {}", kind, last));
                });
        }
    }
    // Whatever can lie in a bag comes from somewhere: enemies leave it behind, a reward or a present is it, a box holds
    // it, or somebody brings it along. And something takes what has no other use.
    void CheckSources() {
        // What can be gained and what is paid somewhere. Both must be filled from tables and
        // presents before the items are visited at the end.
        Numbered had, taken;
        for (const auto& [table, files] : m_Tables.Files())
            for (const auto& [path, content] : files) {
                for (const Demand& demand : table->demands) CollectSources(demand, content, had);
                // Costs are recognized by the column's name and not by a demand, so a new column
                // for costs must start with "_material_" to be counted.
                for (const TypeInfo::Key& key : content.type->keys)
                    if (key.name.starts_with("_material_") || key.name == "_open_key")
                        for (const ContentRow& row : content.rows)
                            taken.insert(static_cast<int>(Numbers(key, row.at).at(0)));
            }
        m_Tables.ForEach("Gacha/*", "_item_id",
                         [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                             had.insert(static_cast<int>(Numbers(key, row.at).at(0)));
                         });
        // What agents wear from the start counts as a source as well.
        for (const char* column : {"_init_gun", "_init_armor", "_init_tank"})
            m_Tables.ForEach("Agent/agent_master_tbl", column,
                             [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                                 for (const double item : Numbers(key, row.at)) had.insert(static_cast<int>(item));
                             });
        // One file is there from the start, so a size of 1 below means that no file of the server
        // was found.
        std::vector<std::string> presents{"Param/IapParam.json"};
        for (const std::string& file : ListAssets("server"))
            if (file.ends_with(".json")) presents.push_back(file);
        // Without the server's files, many items would seem to come from nowhere, so neither
        // sources nor pictures of items are checked then.
        if (presents.size() == 1) return;  // much of it comes from the server
        // Adds to both sets and also reports numbers that don't exist, so it has to run before the
        // items are judged.
        for (const std::string& file : presents) CollectPresents(file, had, taken);
        const Ptr<Atlas> pictures = Atlas::Find("Items");
        m_Tables.ForEach(
            "Arms/item_master_tbl", "_item_id",
            [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                const auto& item = *static_cast<const item_master_tblRow*>(row.at);
                // The lists made by rules are asked only for items that the data doesn't give.
                if (!had.contains(item._item_id) && !IsMadeByRules(item._item_id))
                    m_Problems.Report(path, row.line, fmt::format("nothing gives {} ({})", item._item_id, item._name));
                if (!pictures->GetSprite(std::to_string(item._item_id)))
                    m_Problems.Report(path, row.line,
                                      fmt::format("{} ({}) has no picture in art/Items", item._item_id, item._name));
                // Items of these types are there only to be handed in, so something must ask for
                // them. For other types no taker is needed.
                const bool waits =
                    item._type == "agent_evo" || item._type == "aptitude_agent" || item._type == "exchange";
                if (waits && !taken.contains(item._item_id) && !PaysByRules(item._item_id))
                    m_Problems.Report(path, row.line, fmt::format("nothing takes {} ({})", item._item_id, item._name));
            });
    }
    // Gold, moulds from dismantled arms, and what draws and battles bring besides.
    static bool IsMadeByRules(int item) {
        // Both ends of 1045 to 1048 belong to it. 7300 and 7303 are also paid by rules, while 7301
        // and 7302 are only in that other list, so the data has to give them. An item that only
        // code hands out needs its number here, or it will be reported.
        return item == kGoldItem || (item >= 1045 && item <= 1048) || item == 7300 || item == 7303 || item == 7500;
    }
    // Some exchanges have a token of their own.
    static bool PaysByRules(int item) { return (item >= 7300 && item <= 7303) || item == 7400; }
    // Adds the items that a demand's columns give. Columns under other demands, such as
    // Holds::Item, may merely name an item and don't count as a source.
    static void CollectSources(const Demand& demand, const TableContent& content, Numbered& had) {
        if (demand.holds == Holds::Reward) {
            const TypeInfo::Key& kind =
                ContentTables::KeyOf(content, demand.columns.substr(0, demand.columns.find(' ')));
            const TypeInfo::Key& data =
                ContentTables::KeyOf(content, demand.columns.substr(demand.columns.find(' ') + 1));
            // The number means an item only if the kind is ITEM; otherwise the same number could
            // be an agent or something else.
            for (const ContentRow& row : content.rows)
                if (Numbers(kind, row.at).at(0) == static_cast<double>(INCENTIVE_KIND::ITEM))
                    had.insert(static_cast<int>(Numbers(data, row.at).at(0)));
        }
        if (demand.holds != Holds::ItemCount) return;
        for (const TypeInfo::Key* key : ColumnsOf(content, demand))
            for (const ContentRow& row : content.rows)
                for (const double item : Numbers(*key, row.at)) had.insert(ItemIdCount(item).item_id);
    }
    // {"kind": 3, "data": 7100}, wherever it stands, and "use_item_id" for what it costs. Somebody's own agents wear
    // things, too: "gun0_id".
    void CollectPresents(const std::string& file, Numbered& had, Numbered& taken) {
        // Visits each object in the file, so it needs no knowledge of how the file is built. An
        // object without kind, data or price adds nothing of its own to these sets by name.
        ForEachObject(file, [&](const WrittenObject& object, int line) {
            const auto known = [&](const Numbered& numbers, std::string_view what, int number) {
                // The message brings its own form, with file and line in it, and so goes directly
                // into the list.
                if (!numbers.contains(number))
                    m_Problems.push_back(fmt::format("{}, line {}: there is no {} {}", file, line, what, number));
            };
            std::string_view kind;
            int data = 0;
            for (const auto& [key, value] : object) {
                // In small letters and by its end only, so that "rewardKind" counts like "kind".
                // If several keys of an object end this way, the last one wins.
                const std::string name = Lower(key);
                if (name.ends_with("kind")) kind = value;
                if (name.ends_with("data")) data = NumberIn(value);
                // A price is both a use of the item and a mention that must exist; what agents
                // wear is only the latter. Here the key is compared as written, not in small
                // letters.
                const bool is_price = key == "use_item_id" || key == "open_key";
                if (is_price) taken.insert(NumberIn(value));
                if (is_price || Fits("gun*_id", key) || Fits("armor*_id", key) || Fits("tank*_id", key))
                    known(m_Tables.items, "item", NumberIn(value));
            }
            // A kind is written either as a name in quotes or as a number. The quotes are cut off
            // before the name is looked up, and an unknown name counts as NONE.
            const auto what =
                kind.starts_with('"')
                    ? EnumFrom<INCENTIVE_KIND>(kind.substr(1, kind.size() - 2), true).value_or(INCENTIVE_KIND::NONE)
                    : INCENTIVE_KIND{NumberIn(kind)};
            const auto [numbers, name] = m_Tables.Rewards(what);
            if (numbers) known(*numbers, name, data);
            // Comparing the pointers tells whether data was looked up among the items, and only
            // then is it something that lies in a bag.
            if (numbers == &m_Tables.items) had.insert(data);
        });
    }

    void CheckStories() {
        m_Tables.ForEach(
            "Setting/Novel_Tbl", "_novel_id",
            [&](const std::string& path, const ContentRow& row, const TypeInfo::Key&) {
                const auto& novel = *static_cast<const Novel_TblRow*>(row.at);
                // A file that can't be read counts as empty, so each of its scenarios is reported
                // as missing.
                const std::string text = ReadAsset(fmt::format("Story/{}.txt", novel._chapter)).value_or("");
                // The line break put in front lets a scenario on the very first line be found. The
                // break after the name keeps "*1" from matching "*12".
                if (("\n" + text).find(fmt::format("\n*{}\n", novel._scenario)) == text.npos)
                    m_Problems.Report(
                        path, row.line,
                        fmt::format("there is no scenario {} in Story/{}.txt", novel._scenario, novel._chapter));
            });
    }

    const ContentTables& m_Tables;
    // Whole words from the source files; empty if none could be read, which turns off the search
    // for kinds that nothing counts.
    const SourceWords& m_Words;
    Problems& m_Problems;
};

// The painter takes 1 for one pixel, so that a gradient written so has a single colour.
void CheckDrawings(Problems& problems) {
    constexpr std::string_view kPlaces[] = {"x1", "y1", "x2", "y2", "cx", "cy", "r"};
    for (const char* folder : {"art", "server"})
        for (const std::string& path : ListAssets(folder)) {
            if (!path.ends_with(".svg")) continue;
            const std::string drawing = ReadAsset(path).value_or("");
            // The blank after the word finds opening tags with attributes such as "<linearGradient
            // id=", but not the closing "</linearGradient>". The step forward keeps the search
            // from finding the same place again.
            for (std::size_t at = 0; (at = drawing.find("Gradient ", at)) != drawing.npos; ++at) {
                // The tag ends at the next '>'. If there is none, the length becomes huge and
                // substr stops at the end of the drawing.
                const std::string_view tag = std::string_view(drawing).substr(at, drawing.find('>', at) - at);
                // With these units the numbers are coordinates in the drawing, so plain numbers
                // are right there.
                if (tag.find("userSpaceOnUse") != tag.npos) continue;
                for (const std::string_view word : Split(tag, ' ')) {
                    // Only what stands before '=' is compared. x2="1" is reported, x2="100%"
                    // passes; even a plain 0 has to be written as a percentage.
                    const bool is_place = std::ranges::count(kPlaces, word.substr(0, word.find('='))) > 0;
                    if (is_place && word.find('%') == word.npos)
                        problems.Report(path, 0, fmt::format("a gradient's {} should be a percentage", word));
                }
            }
        }
}

// Where stories take place: "bg camp".
void CheckStoryPlaces(Problems& problems) {
    for (const std::string& path : ListAssets("Story")) {
        const std::string text = ReadAsset(path).value_or("");
        int line = 0;
        // The count goes up for each line before the test, so lines that show no place are counted
        // as well. "bg camp" needs art/Story/camp.svg: all that follows the first three characters
        // is the picture's name.
        for (const std::string_view words : Split(text, '\n'))
            if (++line; words.starts_with("bg ") && !HasAsset(fmt::format("art/Story/{}.svg", words.substr(3))))
                problems.Report(path.substr(0, path.rfind('.')), line,
                                fmt::format("there is no picture of the place {}", words.substr(3)));
    }
}

SourceWords WordsOf(const std::string& source) {
    SourceWords words;
    std::error_code error;
    // With the error code, a folder that can't be opened gives an empty range instead of an
    // exception, and so no words.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source, error)) {
        const std::string path = entry.path().string();
        // Headers are left out, so a kind that is only declared in an enum doesn't count as used.
        // Neither do mentions in the folder of parameters.
        if (!path.ends_with(".cpp") || path.find("data/defs/params/") != path.npos) continue;
        std::ifstream file(path);
        std::string word;
        // Cuts the text at each character that can't be part of a name. It doesn't tell code from
        // comments or quoted text, so a word in those counts as well.
        for (char c; file.get(c);) {
            if (std::isalnum(static_cast<unsigned char>(c)) || c == '_')
                word += c;
            else if (!word.empty())
                words.insert(std::exchange(word, {}));
        }
    }
    return words;
}

}  // namespace

// Expects the folder with the source files. An empty result means that nothing was found.
std::vector<std::string> CheckContent(const std::string& source) {
    Problems problems;
    const SourceWords words = WordsOf(source);
    // Gets the problems as well, so it must be created after them and before the checks that read
    // the tables.
    const ContentTables tables(problems);
    TableChecker(tables, words, problems).Run();
    CheckParameters(tables, words, problems);
    CheckDrawings(problems);
    CheckStoryPlaces(problems);
    // unique drops only equal neighbours, so the sorting must come first; it also puts messages
    // that begin alike next to each other.
    std::ranges::sort(problems);
    problems.erase(std::unique(problems.begin(), problems.end()), problems.end());
    return problems;
}

}  // namespace zel
