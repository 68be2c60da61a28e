#include "data/defs/check/check_content.h"

#include <filesystem>
#include <fstream>
#include <unordered_set>

#include "data/defs/achievement_kind.h"
#include "data/defs/arms_skill_kind.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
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
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/enemies.h"
#include "data/defs/tables/quests.h"
#include "data/defs/tables/rewards.h"
#include "data/defs/tables/texts.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"

namespace zel {

namespace {

struct Row {
    const void* at;
    std::string sheet;
    int place, line;  // in its sheet, counted from 0; in the file
};

// A table as the checks see it: rows of any kind.
struct Content {
    const TypeInfo* type;
    std::vector<Row> rows;
    std::vector<std::shared_ptr<void>> memory;
    std::vector<std::pair<int, std::string>> complaints;
};

// Lists of parameter sets that have files of their own.
template <class Row>
struct Book {
    using Param = Row;
};

template <class T>
Content Read(std::string_view path) {
    using Record = typename T::Param;
    Content content{&Record::StaticType(), {}, {}, {}};
    std::unordered_map<std::string, int> counts;
    const auto add = [&](std::string_view sheet, int count, int line) -> void* {
        const auto rows = std::make_shared<std::vector<Record>>(static_cast<std::size_t>(count));
        for (const Record& row : *rows)
            content.rows.push_back({&row, std::string(sheet), counts[std::string(sheet)]++, line});
        content.memory.push_back(rows);
        return rows->data();
    };
    const auto complain = [&](int line, std::string_view what) { content.complaints.emplace_back(line, what); };
    ReadTable(path, {*content.type, sizeof(Record), add, complain});
    return content;
}

// What columns must hold.
enum class Holds {
    Item,       // the number of an item, or none
    ItemCount,  // 1203.0005: five of item 1203
    Agent,
    Passive,  // a passive skill
    Stage,
    Area,
    Enemy,  // a member of ENEMY_ID
    Condition,
    Date,
    Reward,   // a kind, and the item that it names
    Between,  // low to high
    Rising,   // within a sheet
    Text      // anything but nothing
};

struct Demand {
    std::string_view columns;  // set apart by blanks; "_material_*" are all that begin like that
    Holds holds;
    double low = 0, high = 0;
};

struct Table {
    std::string_view path;  // below Data; a "*" at the end takes all files that begin like that
    Content (*read)(std::string_view path);
    // The column that tells rows apart; behind a "#" the one that counts them, from 0 or the number behind it.
    std::string_view key;
    std::vector<Demand> demands;
};

const std::vector<Table>& Tables() {
    using enum Holds;
    static const std::vector<Demand> kMaterials{{"_material_*", Item}, {"_number_*", Between, 0, 9999}};
    static const std::vector<Demand> kEnemies{
        {"_hp _attack _turn", Between, 1, 2e9},
        {"_drop", Between, 0, 100},
        {"_drop_item* _gun_drop_item _armor_drop_item _tank_drop_item", ItemCount}};
    static const std::vector<Demand> kArms{{"_id", Item}};
    static const std::vector<Demand> kTracks{{"_exp", Rising}, {"_attack _defense _technical _special", Passive}};
    static const std::vector<Table> kTables{
        {"Agent/agent_master_tbl",
         Read<agent_master_tbl>,
         "_id",
         {{"_name _name_alpha", Text},
          {"_id _value_0", Between, 1, 197},
          {"_type", Between, 0, 3},
          {"_camp1 _camp2", Between, 0, 12},
          {"_premise_1 _premise_2", Agent},
          {"_opener_arms _init_gun _init_armor _init_tank", Item},
          {"_passive_skill_* _series_skill", Passive},
          {"_skill_* _ex_skill* _tag_skill*", Between, 1, 1081}}},
        {"Agent/agent_aptitude_tbl",
         Read<agent_aptitude_tbl>,
         "#Lv 1",
         {{"_material_*", Item}, {"_skill_1 _skill_2 _skill_3", Passive}, {"_desc", Text}}},
        {"Agent/agent_comment_tbl",
         Read<agent_comment_tbl>,
         "_id",
         {{"_id", Agent}, {"_desc _unlock_comment _battle_result_comment _hungry_comment_*", Text}}},
        {"Agent/agent_friendship_tbl", Read<agent_friendship_tbl>, "#Lv 0", {{"_acc", Rising}, {"_skill", Passive}}},
        {"Agent/Agent_exp_tbl", Read<agent_exp_tbl>, "#Lv 0", {{"_accu", Rising}}},
        {"Agent/Agent_growth_tbl_*",
         Read<agent_growth_tbl>,
         "#_lv 0",
         {{"_hp _durability _attack", Between, 1, 1e6}, {"_hp _durability _attack", Rising}}},
        {"Agent/Agent_Evolution_tbl_*", Read<agent_evolution_tbl>, "#_no 1", kMaterials},
        {"Arms/personal_master_tbl",
         Read<personal_master_tbl>,
         "_id",
         {{"_id", Item}, {"_agent_id_*", Agent}, {"_skill _skill_2", Passive}}},
        {"Arms/gun_master_tbl", Read<gun_master_tbl>, "_id", kArms},
        {"Arms/armor_master_tbl", Read<armor_master_tbl>, "_id", kArms},
        {"Arms/tank_master_tbl", Read<tank_master_tbl>, "_id", kArms},
        {"Arms/accessory_master_tbl",
         Read<accessory_master_tbl>,
         "_id",
         {{"_id", Item}, {"_skill_1 _skill_2", Passive}}},
        {"Arms/ARMS_exp_tbl", Read<arms_exp_tbl>, "#_lv 0", {{"_accu _cost_rate", Rising}}},
        {"Arms/ooparts_master_tbl", Read<ooparts_master_tbl>, "#_lv 0", kTracks},
        {"Arms/artifact_master_tbl", Read<artifact_master_tbl>, "#_lv 0", kTracks},
        {"Arms/camp_training_master_tbl",
         Read<camp_training_master_tbl>,
         "#_lv 0",
         {{"_exp", Rising},
          {"_agent _magus_club _ouka _blue_hat _ternia _wellington _force _barracuda _duffbulk _ebony _develo _vision",
           Passive}}},
        {"Arms/camp_cat_master_tbl",
         Read<camp_cat_master_tbl>,
         "_cat_id",
         {{"_cat_id", Item}, {"_name", Text}, {"_camp", Between, 0, 12}, {"_skill_1 _skill_2", Passive}}},
        {"Arms/camp_cat_evolution_tbl", Read<camp_cat_evolution_tbl>, "#_no 1", kMaterials},
        {"Arms/item_master_tbl", Read<item_master_tbl>, "_item_id", {{"_name _type", Text}, {"_rare", Between, 1, 6}}},
        {"Arms/item_explanation_tbl", Read<item_explanation_tbl>, "_item_id", {{"_item_id", Item}, {"_text", Text}}},
        {"Arms/skill_master_tbl",
         Read<skill_master_tbl>,
         "_id",
         {{"_kind", Between, 1, 940}, {"_name _effect _icon", Text}}},
        {"Arms/team_lv_tbl", Read<team_lv_tbl>, "", {{"_accu", Rising}, {"_skill_1 _skill_2", Passive}}},
        {"Enemy/NmlEmTbl_*", Read<Attack_Nml_Em_tbl>, "#_lv 1", kEnemies},
        {"Enemy/EmParamTbl", Read<Book<UIEnemyParam>>, "_no", {{"_name _desc _icon_name", Text}}},
        {"Enemy/types", Read<Book<UIEnemyParam>>, "#_no 0", {{"_name _desc _icon_name", Text}}},
        {"Enemy/event_bosses", Read<Book<UIEnemyParam>>, "_no", {{"_name _desc _icon_name", Text}}},
        {"Enemy/EmParamSkin_Tbl", Read<EmParamSkin_Tbl>, "", {{"_name _desc", Text}}},
        {"Battle/skills",
         Read<Book<UISkillParam>>,
         "",
         {{"_name _desc _iconSpriteName", Text}, {"_require_turn", Between, 0, 30}}},
        {"Battle/big_boss_skills", Read<Book<UIEnemySkillParam>>, "", {{"_name _desc", Text}}},
        {"Battle/panels",
         Read<Book<UIOriginalPanelParam>>,
         "",
         {{"_name _desc", Text}, {"_rate _rate_2", Between, 0, 10}}},
        {"Battle/panel_states", Read<Book<UIIconStatusParam>>, "", {{"_name _icon_name _desc", Text}}},
        {"Battle/cell_states", Read<Book<UIMapStatusParam>>, "", {{"_name _icon_name _desc", Text}}},
        {"Battle/enemy_states", Read<Book<UIEnemyConditionParam>>, "", {{"_name _icon_name", Text}}},
        {"Battle/agent_states", Read<Book<UIPlayerConditionParam>>, "", {{"_name _icon_name _desc", Text}}},
        {"Enemy/Em_*", Read<Nml_Em_tbl>, "#_lv 1", kEnemies},
        {"Enemy/EmMedicTbl", Read<Em_Medic_Tbl>, "#_lv 1", kEnemies},
        {"Enemy/EmMimicTbl", Read<Em_Mimic_Tbl>, "#_lv 1", kEnemies},
        {"Enemy/SpbTbl_Param*",
         Read<Spb_Param_Tbl>,
         "#_lv 1",
         {{"_hp _attack _skill_turn _move_turn", Between, 1, 2e9}, {"_drop_item_*", ItemCount}}},
        {"Enemy/Spb_Boss_type", Read<Spb_Boss_Type>, "_boss", {{"_boss", Enemy}, {"_type", Between, 0, 3}}},
        {"Enemy/BigBossParam/*", Read<Big_Boss_Param>, "#_lv 1", {{"_hp _attack", Between, 1, 2e9}}},
        {"Enemy/visitors", Read<Big_Boss_Param>, "#_lv 1", {{"_hp _attack", Between, 1, 2e9}}},
        {"Quest/Area_Set_Tbl",
         Read<Area_Set_Tbl>,
         "area_id",
         {{"area_name day_bg_name night_bg_name", Text},
          {"is_hard", Area},
          {"promise_stage", Stage},
          {"start end", Date}}},
        {"Quest/Quest_DiffSet_Main_Tbl*",
         Read<Quest_DiffSet_Main>,
         "_stage_id",
         {{"_stage_name", Text},
          {"_area_id", Area},
          {"_stage_no _enemy_num _Boss_lv _Em_row_lv _Em_mid_lv _Em_high_lv _Medic_lv", Between, 1, 300},
          {"_Em_type", Between, 0, 5},
          {"*_Appear_Rate *_Panel_Apper_Rate *_Success_Rate", Between, 0, 400}}},
        {"Quest/Quest_DiffSet_Sub_Tbl*",
         Read<Quest_DiffSet_Sub>,
         "_stage_id",
         {{"_stage_id", Stage},
          {"_area_id", Area},
          {"_Bg_Name _Bgm_Name", Text},
          {"_set_item_id", ItemCount},
          {"_First_Reward_Kind _First_Reward_Data", Reward},
          {"_First_Reward2_Kind _First_Reward2_Data", Reward},
          {"_Ex_First_Reward_Kind _Ex_First_Reward_Data", Reward},
          {"_Mission*_Kind", Between, 0, 29},
          {"_Result_flame_*", Between, 0, 100}}},
        {"Quest/Quest_Stage_BigBoss_Tbl*", Read<Quest_Stage_BigBoss>, "_stage_id", {{"_stage_id", Stage}}},
        {"Quest/Quest_Stage_Drop*",
         Read<Quest_Stage_Drop>,
         "_stage_id",
         {{"_stage_id", Stage}, {"*_drop", Between, 0, 100}, {"*_set_item_id", ItemCount}}},
        {"Quest/Boss_Set_Tbl*",
         Read<Boss_Set_Tbl>,
         "stage_id",
         {{"stage_id", Stage}, {"keyboss* ex_keyboss* anotherboss* *parasite", Enemy}}},
        {"Battle/Trace_Logic_Condition", Read<Trace_Logic_Condition>, "_ConditionName", {{"_Desc", Text}}},
        {"Battle/Trace_Logic_Priority",
         Read<Trace_Logic_Priority>,
         "#_No 1",
         {{"_Condition_*", Condition}, {"_Rate", Between, 0, 1}}},
        {"Setting/Acv_tbl",
         Read<Acv_Tbl>,
         "_id",
         {{"_str_title _str_desc", Text},
          {"_value _step", Between, 1, 2e9},
          {"_inc_kind _inc_data", Reward},
          {"_start _end", Date}}},
        {"Setting/Beginner_Acv_tbl",
         Read<Beginner_Acv_tbl>,
         "_id",
         {{"_str_title _str_desc", Text}, {"_value _step", Between, 1, 2e9}, {"_inc_kind _inc_data", Reward}}},
        {"Setting/Campaign_Acv_tbl",
         Read<Campaign_Acv_tbl>,
         "_id",
         {{"_str_title _str_desc", Text},
          {"_value _step", Between, 1, 2e9},
          {"_inc_kind _inc_data", Reward},
          {"_start _end", Date}}},
        {"Setting/Collabo_Acv_tbl",
         Read<Collabo_Acv_tbl>,
         "_id",
         {{"_str_title _str_desc", Text}, {"_value _step", Between, 1, 2e9}}},
        {"Setting/weekly_mark_incentive_tbl", Read<weekly_mark_incentive_tbl>, "_score", {{"_kind _data", Reward}}},
        {"Setting/monthly_mark_incentive_tbl",
         Read<monthly_mark_incentive_tbl>,
         "_score",
         {{"_kind _data", Reward}, {"_p_kind _p_data", Reward}}},
        {"Setting/team_mark_incentive_tbl",
         Read<team_mark_incentive_tbl>,
         "_score",
         {{"_kind _data", Reward}, {"_p_kind _p_data", Reward}}},
        {"Setting/weekly_ranking_incentive_tbl", Read<weekly_ranking_incentive_tbl>, "_rank_start", {}},
        {"Setting/team_rank_incentive_tbl", Read<team_rank_incentive_tbl>, "", {{"_kind _data", Reward}}},
        {"Setting/login_chara_tbl",
         Read<login_chara_tbl>,
         "",
         {{"_agent_id", Agent}, {"_before _after", Text}, {"_start _end", Date}}},
        {"Setting/Novel_Tbl", Read<Novel_Tbl>, "_novel_id", {{"_title", Text}, {"_start _end", Date}}},
        {"Setting/serif_tbl", Read<serif_tbl>, "", {{"_serif_key _serif_text", Text}}},
        {"Setting/PV_Master_tbl", Read<Pv_Master_Tbl>, "_pv_id", {{"_title _movie _banner", Text}}},
        {"Setting/Tips_Text_Tbl", Read<Tips_Text_Tbl>, "", {{"_title _text", Text}}},
        {"Setting/tutorial_comment_tbl", Read<tutorial_comment_tbl>, "_id", {{"_text", Text}}},
        {"Setting/tutorial_icon_navigation_tbl", Read<tutorial_icon_navigation_tbl>, "_id", {{"_icon", Between, 0, 4}}},
        {"Gacha/*",
         Read<GachaBoxRate>,
         "_item_id",
         {{"_rare_name", Text}, {"_item_id", Item}, {"_rate", Between, 1, 1e6}}},
        {"Help/Beginner_Help_Tbl", Read<Beginner_Help_Tbl>, "_name", {{"_path", Text}}},
        {"Help/Tutorial_Info_Help_Tbl", Read<TutorialInfo_Help_Tbl>, "_name", {{"_path", Text}}},
        {"Help/Help_Text_Tbl", Read<Help_Text_Tbl>, "", {{"_text", Text}}},
    };
    return kTables;
}

bool Fits(std::string_view pattern, std::string_view name) {
    const std::size_t star = pattern.find('*');
    if (star == pattern.npos) return pattern == name;
    return name.starts_with(pattern.substr(0, star)) && name.ends_with(pattern.substr(star + 1)) &&
           name.size() + 1 >= pattern.size();
}

template <class Take>
void ForEachWord(std::string_view text, const Take& take) {
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t end = std::min(text.find(' ', at), text.size());
        if (end > at) take(text.substr(at, end - at));
        at = end + 1;
    }
}

// The numbers of a value, whatever holds them.
std::vector<double> Numbers(const TypeInfo::Key& key, const void* row) {
    const void* at = static_cast<const std::byte*>(row) + key.offset;
    std::vector<double> numbers;
    const auto one = [&]<class T>(T) {
        if (key.ops == &OpsOf<T>()) numbers.assign(1, static_cast<double>(*static_cast<const T*>(at)));
        if (key.ops == &OpsOf<List<T>>())
            for (const T& each : *static_cast<const List<T>*>(at)) numbers.push_back(static_cast<double>(each));
    };
    one(int());
    one(float());
    one(double());
    return numbers;
}

const std::string& TextOf(const TypeInfo::Key& key, const void* row) {
    static const std::string kNone;
    return key.ops == &OpsOf<std::string>()
               ? *reinterpret_cast<const std::string*>(static_cast<const std::byte*>(row) + key.offset)
               : kNone;
}

class Checker {
  public:
    explicit Checker(const std::string& source) : m_Words(WordsOf(source)) {}

    std::vector<std::string> Run() {
        for (const std::string& file : ListAssets("Data"))
            if (file.ends_with(".txt")) ReadFile(file.substr(0, file.size() - 4));
        for (const Table& table : Tables())
            if (!m_Files.contains(&table)) Report(fmt::format("Data/{}", table.path), 0, "there is no such table");
        CollectNames();
        for (const auto& [table, files] : m_Files)
            for (const auto& [path, content] : files) CheckTable(*table, path, content);
        CheckAgents();
        CheckArms();
        CheckPassives();
        CheckStages();
        CheckAchievements();
        CheckStories();
        CheckSources();
        CheckParameters();
        std::sort(m_Problems.begin(), m_Problems.end());
        m_Problems.erase(std::unique(m_Problems.begin(), m_Problems.end()), m_Problems.end());
        return m_Problems;
    }

  private:
    using Numbered = std::unordered_set<int>;

    void Report(std::string_view path, int line, std::string_view what) {
        m_Problems.push_back(line > 0 ? fmt::format("{}.txt, line {}: {}", path, line, what)
                                      : fmt::format("{}: {}", path, what));
    }

    void ReadFile(const std::string& path) {
        for (const Table& table : Tables())
            if (Fits(fmt::format("Data/{}", table.path), path)) {
                Content& content = m_Files[&table][path] = table.read(path);
                for (const auto& [line, what] : content.complaints) Report(path, line, what);
                if (content.rows.empty()) Report(path, 1, "the table is empty");
                return;
            }
        // Files of lists belong to those that use them.
        for (const std::string& file : ListAssets("Data"))
            if (ReadAsset(file)->find("use " + path + "\n") != std::string::npos) return;
        Report(path, 1, "nothing reads this table");
    }

    // Calls take(path, row, key) for a column of all files of a table.
    template <class Take>
    void ForEach(std::string_view table, std::string_view column, const Take& take) const {
        for (const auto& [entry, files] : m_Files)
            if (entry->path == table)
                for (const auto& [path, content] : files) {
                    const TypeInfo::Key& key = KeyOf(content, column);
                    for (const Row& row : content.rows) take(path, row, key);
                }
    }
    static const TypeInfo::Key& KeyOf(const Content& content, std::string_view column) {
        return content.type->keys[static_cast<std::size_t>(content.type->keyIndex.at(column))];
    }

    void CollectNames() {
        const auto collect = [this](std::string_view table, std::string_view column) {
            Numbered numbers;
            ForEach(table, column, [&](const std::string&, const Row& row, const TypeInfo::Key& key) {
                numbers.insert(static_cast<int>(Numbers(key, row.at).at(0)));
            });
            return numbers;
        };
        m_Items = collect("Arms/item_master_tbl", "_item_id");
        m_Agents = collect("Agent/agent_master_tbl", "_id");
        m_Passives = collect("Arms/skill_master_tbl", "_id");
        m_Stages = collect("Quest/Quest_DiffSet_Main_Tbl*", "_stage_id");
        m_Areas = collect("Quest/Area_Set_Tbl", "area_id");
        m_Items.insert(2000);  // stands for an agent's own keepsake
        ForEach("Battle/Trace_Logic_Condition", "_ConditionName",
                [this](const std::string&, const Row& row, const TypeInfo::Key& key) {
                    m_Conditions.insert(TextOf(key, row.at));
                });
    }

    // ---- One table ----------------------------------------------------------------------------------------------

    void CheckTable(const Table& table, const std::string& path, const Content& content) {
        if (!content.rows.empty() && !table.key.empty()) CheckKey(table.key, path, content);
        for (const Demand& demand : table.demands) {
            if (demand.holds == Holds::Reward) {
                CheckReward(demand.columns, path, content);
                continue;
            }
            ForEachWord(demand.columns, [&](std::string_view pattern) {
                for (const TypeInfo::Key& key : content.type->keys)
                    if (Fits(pattern, key.name)) CheckColumn(demand, key, path, content);
            });
        }
    }

    void CheckKey(std::string_view column, const std::string& path, const Content& content) {
        if (column.starts_with('#')) {
            const std::size_t blank = column.find(' ');
            const int first = column.back() - '0';
            const TypeInfo::Key& key = KeyOf(content, column.substr(1, blank - 1));
            for (const Row& row : content.rows)
                if (Numbers(key, row.at).at(0) != first + row.place)
                    return Report(path, row.line, fmt::format("{} must count the rows from {}", key.name, first));
            return;
        }
        const TypeInfo::Key& key = KeyOf(content, column);
        const bool sheets = path.find("_master_tbl") != path.npos && column == "_id";  // a row in each of them
        std::unordered_set<std::string> seen;
        for (const Row& row : content.rows) {
            const std::vector<double> numbers = Numbers(key, row.at);
            const std::string name = numbers.empty() ? TextOf(key, row.at) : fmt::format("{}", numbers[0]);
            if (!seen.insert(sheets ? row.sheet + "/" + name : name).second)
                Report(path, row.line, fmt::format("{} {} is there twice", key.name, name));
        }
    }

    void CheckReward(std::string_view columns, const std::string& path, const Content& content) {
        const TypeInfo::Key& kind = KeyOf(content, columns.substr(0, columns.find(' ')));
        const TypeInfo::Key& data = KeyOf(content, columns.substr(columns.find(' ') + 1));
        for (const Row& row : content.rows) {
            const int what = static_cast<int>(Numbers(kind, row.at).at(0));
            const int which = static_cast<int>(Numbers(data, row.at).at(0));
            if (what < 0 || what >= static_cast<int>(INCENTIVE_KIND::MAX_NUM))
                Report(path, row.line, fmt::format("{} can't be {}", kind.name, what));
            if (what == static_cast<int>(INCENTIVE_KIND::ITEM) && !m_Items.contains(which))
                Report(path, row.line, fmt::format("{}: there is no item {}", data.name, which));
        }
    }

    void CheckColumn(const Demand& demand, const TypeInfo::Key& key, const std::string& path, const Content& content) {
        double before = 0;
        for (const Row& row : content.rows) {
            const auto wrong = [&](std::string_view what) {
                Report(path, row.line, fmt::format("{}{}", key.name, what));
            };
            const auto named = [&](const Numbered& numbers, const char* what) {
                for (const double number : Numbers(key, row.at))
                    if (number > 0 && !numbers.contains(static_cast<int>(number)))
                        wrong(fmt::format(": there is no {} {}", what, number));
            };
            const std::string& text = TextOf(key, row.at);
            switch (demand.holds) {
                case Holds::Item:
                    named(m_Items, "item");
                    break;
                case Holds::ItemCount:
                    for (const double number : Numbers(key, row.at))
                        if (number > 0 && !m_Items.contains(ItemIdCount(number).item_id))
                            wrong(fmt::format(": there is no item {}", number));
                    break;
                case Holds::Agent:
                    named(m_Agents, "agent");
                    break;
                case Holds::Passive:
                    named(m_Passives, "passive skill");
                    break;
                case Holds::Stage:
                    named(m_Stages, "stage");
                    break;
                case Holds::Area:
                    named(m_Areas, "area");
                    break;
                case Holds::Enemy:
                    if (!text.empty() && text != "none" && !EnumFrom<ENEMY_ID>(text, true))
                        wrong(fmt::format(": there is no enemy {}", text));
                    break;
                case Holds::Condition:
                    if (!text.empty() && !m_Conditions.contains(text))
                        wrong(fmt::format(": nothing is called {}", text));
                    break;
                case Holds::Date:
                    if (!text.empty() && !DateTime::Parse(text)) wrong(fmt::format(": {} is no date", text));
                    break;
                case Holds::Between:
                    for (const double number : Numbers(key, row.at))
                        if (number < demand.low || number > demand.high)
                            wrong(fmt::format(" is {}, not {} to {}", number, demand.low, demand.high));
                    break;
                case Holds::Rising: {
                    const double now = Numbers(key, row.at).at(0);
                    if (row.place > 0 && now < before) wrong(fmt::format(" falls from {} to {}", before, now));
                    before = now;
                    break;
                }
                case Holds::Text:
                    if (text.empty()) wrong(" is empty");
                    break;
                case Holds::Reward:
                    break;
            }
        }
    }

    // ---- What belongs together ----------------------------------------------------------------------------------

    void CheckAgents() {
        static constexpr const char* kTypes[] = {"Attack", "Defense", "Technical", "Special"};
        std::unordered_set<std::string> sheets;
        for (const char* table : {"Agent/Agent_growth_tbl_*", "Agent/Agent_Evolution_tbl_*"})
            ForEach(table, table[12] == 'g' ? "_lv" : "_no",
                    [&](const std::string& path, const Row& row, const TypeInfo::Key&) {
                        sheets.insert(path + row.sheet);
                    });
        ForEach("Agent/agent_master_tbl", "_id", [&](const std::string& path, const Row& row, const TypeInfo::Key&) {
            const auto& agent = *static_cast<const agent_master_tblRow*>(row.at);
            if (agent._type < 0 || agent._type > 3) return;
            for (const char* table : {"growth", "Evolution"})
                if (!sheets.contains(
                        fmt::format("Data/Agent/Agent_{}_tbl_{}ag_no{}", table, kTypes[agent._type], agent._id)))
                    Report(path, row.line,
                           fmt::format("agent {} has no {} of the {} type", agent._id, table, kTypes[agent._type]));
        });
    }

    // Arms have every value at every level, accessories have theirs.
    void CheckArms() {
        std::unordered_map<int, int> values;
        for (const char* table : {"Arms/gun_master_tbl", "Arms/armor_master_tbl", "Arms/tank_master_tbl"})
            ForEach(table, "_id", [&](const std::string& path, const Row& row, const TypeInfo::Key&) {
                const auto& arms = *static_cast<const gun_master_tblRow*>(row.at);
                if (arms._lv.Count() <= 90)
                    Report(path, row.line, fmt::format("{} ends at level {}", arms._id, arms._lv.Count() - 1));
                ++values[arms._id];
            });
        ForEach("Arms/accessory_master_tbl", "_id", [&](const std::string&, const Row& row, const TypeInfo::Key& key) {
            values[static_cast<int>(Numbers(key, row.at).at(0))] = 1;
        });
        ForEach("Arms/item_master_tbl", "_item_id", [&](const std::string& path, const Row& row, const TypeInfo::Key&) {
            const auto& item = *static_cast<const item_master_tblRow*>(row.at);
            const bool arms =
                item._type.starts_with("gun_") || item._type.starts_with("armor_") || item._type.starts_with("tank_");
            const bool worn =
                item._type == "ring" || item._type == "cameo" || item._type == "bullet" || item._type == "hat";
            const int wanted = arms ? 5 : worn ? 1 : 0;  // sheets
            if (const auto it = values.find(item._item_id); wanted > 0 && (it == values.end() || it->second < wanted))
                Report(path, row.line, fmt::format("{} lacks values in its table", item._item_id));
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
        Numbered taught;
        const auto learn = [&](double skill) { taught.insert(static_cast<int>(skill)); };
        for (const auto& [table, files] : m_Files)
            for (const Demand& demand : table->demands)
                if (demand.holds == Holds::Passive)
                    ForEachWord(demand.columns, [&](std::string_view pattern) {
                        for (const auto& [path, content] : files)
                            for (const TypeInfo::Key& key : content.type->keys)
                                if (Fits(pattern, key.name))
                                    for (const Row& row : content.rows)
                                        std::ranges::for_each(Numbers(key, row.at), learn);
                    });
        for (const char* table : {"Arms/gun_master_tbl", "Arms/armor_master_tbl", "Arms/tank_master_tbl"})
            ForEach(table, "_lv", [&](const std::string&, const Row& row, const TypeInfo::Key& key) {
                if (row.sheet.starts_with("skill")) std::ranges::for_each(Numbers(key, row.at), learn);
            });
        std::vector<bool> known(static_cast<std::size_t>(ARMS_SKILL_KIND::MAX_NUM) + 1);
        ForEach("Arms/skill_master_tbl", "_id", [&](const std::string&, const Row& row, const TypeInfo::Key&) {
            const auto& skill = *static_cast<const skill_master_tblRow*>(row.at);
            const bool of_camp = skill._id >= 800000;  // whole parties of it have these
            if (of_camp || taught.contains(skill._id)) known.at(static_cast<std::size_t>(skill._kind)) = true;
        });
        for (int kind = 1; kind < static_cast<int>(ARMS_SKILL_KIND::MAX_NUM); ++kind) {
            const std::string name = EnumText(ARMS_SKILL_KIND{kind});
            const bool idle = name.starts_with("NONE_") || kIdle.find(' ' + name + ' ') != kIdle.npos;
            if (known[static_cast<std::size_t>(kind)] == idle)
                Report("Data/Arms/skill_master_tbl", 0, (idle ? "nothing happens with " : "nothing teaches ") + name);
        }
    }

    void CheckStages() {
        Numbered rewards;
        ForEach("Quest/Quest_DiffSet_Sub_Tbl*", "_stage_id",
                [&](const std::string&, const Row& row, const TypeInfo::Key& key) {
                    rewards.insert(static_cast<int>(Numbers(key, row.at).at(0)));
                });
        std::unordered_map<int, std::pair<std::string, int>> places;
        ForEach("Quest/Quest_DiffSet_Main_Tbl*", "_stage_id",
                [&](const std::string& path, const Row& row, const TypeInfo::Key&) {
                    const auto& stage = *static_cast<const Quest_DiffSet_MainRow*>(row.at);
                    const auto [place, fresh] = places.emplace(stage._stage_id, std::pair(path, row.line));
                    if (!fresh)
                        Report(path, row.line,
                               fmt::format("stage {} is in {}, too", stage._stage_id, place->second.first));
                    if (!rewards.contains(stage._stage_id))
                        Report(path, row.line, fmt::format("stage {} has no rewards", stage._stage_id));
                });
        std::unordered_set<std::string> bosses;
        for (const char* table : {"Enemy/SpbTbl_Param*", "Enemy/visitors"})
            ForEach(table, "_lv",
                    [&](const std::string&, const Row& row, const TypeInfo::Key&) { bosses.insert(row.sheet); });
        ForEach("Enemy/BigBossParam/*", "_lv", [&](const std::string& path, const Row&, const TypeInfo::Key&) {
            std::string name = path.substr(path.rfind('/') + 1);
            for (char& c : name) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
            bosses.insert(name);
        });
        ForEach("Quest/Boss_Set_Tbl*", "keyboss1",
                [&](const std::string& path, const Row& row, const TypeInfo::Key& key) {
                    const std::string& boss = TextOf(key, row.at);
                    if (!boss.empty() && boss != "none" && !bosses.contains(boss))
                        Report(path, row.line, fmt::format("{} has no sheet in Data/Enemy/SpbTbl_Param", boss));
                });
    }

    // The steps of a kind follow each other, and the kinds are known.
    void CheckAchievements() {
        static const std::unordered_map<std::string_view, const EnumNames*> kSheets{
            {"ingame", &NamesOf(ACV_KIND{})},      {"daily", &NamesOf(ACV_DAY_KIND{})},
            {"weekly", &NamesOf(ACV_WEEK_KIND{})}, {"event", &NamesOf(ACV_EV_KIND{})},
            {"platform", &NamesOf(ACV_PF_KIND{})}, {"agent", nullptr}};
        for (const char* table :
             {"Setting/Acv_tbl", "Setting/Beginner_Acv_tbl", "Setting/Campaign_Acv_tbl", "Setting/Collabo_Acv_tbl"}) {
            std::unordered_map<std::string, int> steps;
            ForEach(table, "_kind", [&](const std::string& path, const Row& row, const TypeInfo::Key& key) {
                const std::string& kind = TextOf(key, row.at);
                const bool own = std::string_view(table) == "Setting/Acv_tbl";
                const auto sheet = kSheets.find(row.sheet);
                if (own && sheet == kSheets.end())
                    return Report(path, row.line, fmt::format("nothing reads the sheet {}", row.sheet));
                const EnumNames* kinds = own ? sheet->second : &NamesOf(ACV_KIND{});
                if (kinds && !kinds->Value(kind, true))
                    Report(path, row.line, fmt::format("no {} is called {}", kinds->Type(), kind));
                else if (kinds && !m_Words.empty() && !m_Words.contains(kind))
                    Report(path, row.line, fmt::format("nothing counts {}", kind));
                const auto number = [&](std::string_view column) {
                    const auto it = Find(path).type->keyIndex.find(column);
                    return it == Find(path).type->keyIndex.end()
                               ? 0
                               : static_cast<int>(Numbers(KeyOf(Find(path), column), row.at).at(0));
                };
                int& last = steps[fmt::format("{}/{}/{}/{}", row.sheet, kind, kinds ? 0 : number("_agent_id"),
                                              number("_event_id"))];
                if (number("_step") != ++last) Report(path, row.line, fmt::format("{} lacks step {}", kind, last));
            });
        }
    }
    const Content& Find(const std::string& path) const {
        for (const auto& [table, files] : m_Files)
            if (const auto it = files.find(path); it != files.end()) return it->second;
        ThrowMissing("table");
    }

    // Whatever can lie in a bag comes from somewhere: enemies leave it behind, a reward or a present is it, a box holds
    // it, or somebody brings it along. And something takes what has no other use.
    void CheckSources() {
        Numbered had, taken;
        for (const auto& [table, files] : m_Files)
            for (const auto& [path, content] : files) {
                for (const Demand& demand : table->demands) CollectSources(demand, content, had);
                for (const TypeInfo::Key& key : content.type->keys)
                    if (key.name.starts_with("_material_") || key.name == "_open_key")
                        for (const Row& row : content.rows) taken.insert(static_cast<int>(Numbers(key, row.at).at(0)));
            }
        ForEach("Gacha/*", "_item_id", [&](const std::string&, const Row& row, const TypeInfo::Key& key) {
            had.insert(static_cast<int>(Numbers(key, row.at).at(0)));
        });
        for (const char* column : {"_opener_arms", "_init_gun", "_init_armor", "_init_tank"})
            ForEach("Agent/agent_master_tbl", column,
                    [&](const std::string&, const Row& row, const TypeInfo::Key& key) {
                        for (const double item : Numbers(key, row.at)) had.insert(static_cast<int>(item));
                    });
        std::vector<std::string> presents{"Param/IapParam.json"};
        for (const std::string& file : ListAssets("server"))
            if (file.ends_with(".json")) presents.push_back(file);
        if (presents.size() == 1) return;  // much of it comes from the server
        for (const std::string& file : presents) {
            const std::string text = ReadAsset(file).value_or("");
            JsonReader in(text, Reading::Lenient, file);
            CollectPresents(in, had, taken);
        }
        ForEach("Arms/item_master_tbl", "_item_id", [&](const std::string& path, const Row& row, const TypeInfo::Key&) {
            const auto& item = *static_cast<const item_master_tblRow*>(row.at);
            if (!had.contains(item._item_id) && !IsMadeByRules(item._item_id))
                Report(path, row.line, fmt::format("nothing gives {} ({})", item._item_id, item._name));
            const bool waits = item._type == "agent_evo" || item._type == "aptitude_agent" || item._type == "exchange";
            if (waits && !taken.contains(item._item_id) && !PaysByRules(item._item_id))
                Report(path, row.line, fmt::format("nothing takes {} ({})", item._item_id, item._name));
        });
    }
    // Gold, moulds from dismantled arms, and what draws and battles bring besides.
    static bool IsMadeByRules(int item) {
        return item == 7777 || (item >= 1045 && item <= 1048) || item == 7300 || item == 7303 || item == 7500;
    }
    // Some exchanges have a token of their own.
    static bool PaysByRules(int item) { return (item >= 7300 && item <= 7303) || item == 7400; }
    static void CollectSources(const Demand& demand, const Content& content, Numbered& had) {
        if (demand.holds == Holds::Reward) {
            const TypeInfo::Key& kind = KeyOf(content, demand.columns.substr(0, demand.columns.find(' ')));
            const TypeInfo::Key& data = KeyOf(content, demand.columns.substr(demand.columns.find(' ') + 1));
            for (const Row& row : content.rows)
                if (Numbers(kind, row.at).at(0) == static_cast<double>(INCENTIVE_KIND::ITEM))
                    had.insert(static_cast<int>(Numbers(data, row.at).at(0)));
        }
        if (demand.holds != Holds::ItemCount) return;
        ForEachWord(demand.columns, [&](std::string_view pattern) {
            for (const TypeInfo::Key& key : content.type->keys)
                if (Fits(pattern, key.name))
                    for (const Row& row : content.rows)
                        for (const double item : Numbers(key, row.at)) had.insert(ItemIdCount(item).item_id);
        });
    }
    // {"kind": 3, "data": 7100}, wherever it stands, and "use_item_id" for what it costs.
    static void CollectPresents(JsonReader& in, Numbered& had, Numbered& taken) {
        if (in.Peek() == JsonReader::Token::Array) {
            for (in.BeginArray(); in.NextItem();) CollectPresents(in, had, taken);
        } else if (in.Peek() == JsonReader::Token::Object) {
            std::string_view kind;
            int item = 0;
            in.BeginObject();
            for (std::string key; in.NextKey(key);) {
                const bool is_kind = key.ends_with("kind"), is_item = key.ends_with("data");
                const bool is_price = key == "use_item_id";
                if (!is_kind && !is_item && !is_price) {
                    CollectPresents(in, had, taken);
                    continue;
                }
                const std::string_view raw = in.Raw();
                if (is_price) taken.insert(std::atoi(std::string(raw).c_str()));
                if (is_kind) kind = raw;
                if (is_item) item = std::atoi(std::string(raw).c_str());
            }
            if (kind == "3" || kind == "\"ITEM\"") had.insert(item);
        } else {
            in.Skip();
        }
    }

    void CheckStories() {
        ForEach("Setting/Novel_Tbl", "_novel_id", [&](const std::string& path, const Row& row, const TypeInfo::Key&) {
            const auto& novel = *static_cast<const Novel_TblRow*>(row.at);
            const std::string text = ReadAsset(fmt::format("Story/{}.txt", novel._chapter)).value_or("");
            if (("\n" + text).find(fmt::format("\n*{}\n", novel._scenario)) == text.npos)
                Report(path, row.line,
                       fmt::format("there is no scenario {} in Story/{}.txt", novel._scenario, novel._chapter));
        });
    }

    // ---- Parameter sets -----------------------------------------------------------------------------------------

    void CheckParameters() {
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
        check("EventCmnParam", EventCmnParam());
        check("IapParam", IapParam());
        const GachaParam gacha = check("GachaParam", GachaParam());
        const AgentSkillParams skill = check("AgentSkillParams", AgentSkillParams());
        CheckNumbers("AgentSkillParams", skill);
        CheckNumbers("AgentSkillParams2", check("AgentSkillParams2", AgentSkillParams2()));
        SetLogSink({});
        CheckStocks(skill);
        CheckQuestRules(quest);
        CheckGachas(gacha);
    }

    static NumberKind KindOf(std::string_view name) {
        NumberKind kind{};
        for (const NumberNames& names : kNumberNames)
            ForEachWord(names.names, [&](std::string_view rule) {
                if (FitsRule(name, rule)) kind = names.kind;
            });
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
    // Of the game's own source; parameters among them are read.
    static std::unordered_set<std::string> WordsOf(const std::string& source) {
        std::unordered_set<std::string> words;
        std::error_code error;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(source, error)) {
            const std::string path = entry.path().string();
            if (!path.ends_with(".cpp") || path.find("data/defs/params/") != path.npos) continue;
            std::ifstream file(path);
            std::string word;
            for (char c; file.get(c);) {
                if (std::isalnum(static_cast<unsigned char>(c)) || c == '_')
                    word += c;
                else if (!word.empty())
                    words.insert(std::exchange(word, {}));
            }
        }
        return words;
    }

    // Stages may only ask for what the rules describe, and open only with stages.
    void CheckQuestRules(const QuestCmnParam& rules) {
        Numbered missions{static_cast<int>(CHALLENGE_MISSION_KIND::NONE)};
        for (const ChallengeMissionDataSet& mission : rules.ChallengeMissions)
            missions.insert(static_cast<int>(mission._kind));
        for (const char* column : {"_Mission1_Kind", "_Mission2_Kind", "_Mission3_Kind"})
            ForEach("Quest/Quest_DiffSet_Sub_Tbl*", column,
                    [&](const std::string& path, const Row& row, const TypeInfo::Key& key) {
                        const int kind = static_cast<int>(Numbers(key, row.at).at(0));
                        if (!missions.contains(kind))
                            Report(path, row.line,
                                   fmt::format("Param/QuestCmnParam.json doesn't describe the mission {}",
                                               EnumText(static_cast<CHALLENGE_MISSION_KIND>(kind))));
                    });
        for (const QuestSystemLockParam& lock : rules.SystemLockTbl)
            if (lock._terms_ptn == QUEST_UNLOCK_TERMS_PTN::QUEST_STAGE && !m_Stages.contains(lock._terms_stage_id))
                Report("Param/QuestCmnParam.json", 0,
                       fmt::format("{} opens with stage {}, which doesn't exist", lock._name, lock._terms_stage_id));
    }

    void CheckGachas(const GachaParam& gacha) {
        Numbered boxes;
        for (const GachaBoxParam& box : gacha.GachaBoxs) {
            const auto report = [&](std::string_view what) {
                Report("Param/GachaParam.json", 0, fmt::format("the box {} {}", box._gacha_id, what));
            };
            if (!boxes.insert(box._gacha_id).second) report("is there twice");
            if (!box._item_List || box._item_List->param.empty()) report("is empty");
            if (box._lot_count < 1) report("draws nothing");
            for (const TicketLotCount& ticket : box._ticket_list)
                if (!m_Items.contains(ticket.item_id))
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

    const std::unordered_set<std::string> m_Words;
    std::vector<std::string> m_Problems;
    std::map<const Table*, std::map<std::string, Content>> m_Files;
    Numbered m_Items, m_Agents, m_Passives, m_Stages, m_Areas;
    std::unordered_set<std::string> m_Conditions;
};

}  // namespace

std::vector<std::string> CheckContent(const std::string& source) { return Checker(source).Run(); }

}  // namespace zel
