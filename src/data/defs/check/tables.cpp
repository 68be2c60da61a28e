/*
 * Reads the text files below Data into rows of the record types named by the rules in Tables(),
 * and gathers the numbers and names that other columns may refer to. The constructor drives it:
 * ReadFile finds the rule for a file and keeps its rows in m_Files, then rules without a file are
 * reported, and CollectNames fills the sets from m_Files, so it has to come last. Rows are kept as
 * bare pointers; Numbers and TextOf get at their values through the keys of the record type. The
 * demands are only stored here: reading tests no value against them.
 */
#include "data/defs/check/tables.h"

#include "data/defs/enums/quest.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/enemies.h"
#include "data/defs/tables/quests.h"
#include "data/defs/tables/rewards.h"
#include "data/defs/tables/texts.h"
#include "engine/base/assets.h"
#include "engine/base/text.h"

namespace zel {

void Problems::Report(std::string_view path, int line, std::string_view what) {
    push_back(line > 0 ? fmt::format("{}.txt, line {}: {}", path, line, what) : fmt::format("{}: {}", path, what));
}

// ---- The tables -----------------------------------------------------------------------------------------------------

namespace {

// Lists of parameter sets that have files of their own.
template <class Row>
struct Book {
    using Param = Row;
};

// Each table type gets a copy of this function, and the rules hold its address as their "read".
// The type's Param is the record of one row; Book supplies that name for parameter sets.
// Complaints are handed back along with the rows, for ReadFile to report under the path.
template <class T>
TableContent Read(std::string_view path) {
    using Record = typename T::Param;
    TableContent content{&Record::StaticType(), {}, {}, {}};
    // Places go on counting when a sheet comes in several pieces: 2 rows and later 3 more of the
    // same sheet get the places 0, 1 and then 2, 3, 4, even if another sheet stood between them.
    std::unordered_map<std::string, int> counts;
    const auto add = [&](std::string_view sheet, int count, int line) -> void* {
        // The vector gets its full size at once and never grows, so the addresses that go into
        // content.rows stay good while the reader fills the rows behind them. All rows of one call
        // carry the same line.
        const auto rows = std::make_shared<std::vector<Record>>(static_cast<std::size_t>(count));
        for (const Record& row : *rows)
            content.rows.push_back({&row, std::string(sheet), counts[std::string(sheet)]++, line});
        // content.rows only points into this vector, so the content must own it, or the pointers
        // would dangle once the reader is done. A shared_ptr<void> made from a typed one still
        // destroys the vector by its real type, strings in the records included.
        content.memory.push_back(rows);
        return rows->data();
    };
    const auto complain = [&](int line, std::string_view what) { content.complaints.emplace_back(line, what); };
    // The reader gets the rows as a void pointer, so it has to be told the size of a record
    // besides its type.
    ReadTable(path, {*content.type, sizeof(Record), add, complain});
    return content;
}

// Built on the first call and never changed afterwards. m_Files uses the addresses of the entries
// as its keys, so all callers must see the same list; a copy of it would match nothing.
const std::vector<TableRules>& Tables() {
    using enum Holds;
    // Demands that several tables share are copied into the rules below. Bounds are given with
    // Between alone, and both ends are part of the wording "low to high"; the other kinds leave
    // low and high at 0.
    static const std::vector<Demand> kMaterials{{"_material_*", Item}, {"_number_*", Between, 0, 9999}};
    static const std::vector<Demand> kEnemies{
        {"_hp _attack _turn", Between, 1, 2e9},
        {"_drop", Between, 0, 100},
        {"_drop_item* _gun_drop_item _armor_drop_item _tank_drop_item", ItemCount}};
    static const std::vector<Demand> kArms{{"_id", Item}};
    static const std::vector<Demand> kTracks{{"_exp", Rising}, {"_attack _defense _technical _special", Passive}};
    // ReadFile takes the first entry that fits, so an entry with a wide pattern must stand behind
    // a narrower one that it would swallow. "Enemy/Em_*" doesn't take "Enemy/EmMedicTbl", for the
    // underscore is missing there. A column may stand in more than one demand: "_hp" of
    // "Agent/Agent_growth_tbl_*" has a range and must rise as well.
    static const std::vector<TableRules> kTables{
        {"Agent/agent_master_tbl",
         Read<agent_master_tbl>,
         "_id",
         {{"_name _name_alpha", Text},
          {"_id _value_0", Between, 1, NimbrelDef::MAX_AVAILABLE_AGENT_NUM},
          {"_type", Between, 0, 3},
          {"_camp1 _camp2", Between, 0, 12},
          {"_premise_1 _premise_2", Agent},
          {"_opener_arms _init_gun _init_armor _init_tank", Item},
          {"_passive_skill_* _series_skill", Passive},
          {"_skill_* _ex_skill* _tag_skill*", Between, 1, static_cast<int>(SKILL_ID::MAX_NUM) - 1}}},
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
          {"_Bg_Name", Text},
          {"_Bgm_Name", Tune},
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

}  // namespace

ContentTables::ContentTables(Problems& problems) {
    // Paths lose the four characters of ".txt" here but keep "Data/" in front. That is the form
    // under which m_Files stores them and Find looks them up. Files with other endings are passed
    // over.
    for (const std::string& file : ListAssets("Data"))
        if (file.ends_with(".txt")) ReadFile(file.substr(0, file.size() - 4), problems);
    // A pattern with a star counts as present as soon as one file fits it. A missing table is
    // reported and nothing more: ForEach then finds no rows for it, so a set that CollectNames
    // draws from it stays empty.
    for (const TableRules& table : Tables())
        if (!m_Files.contains(&table)) problems.Report(fmt::format("Data/{}", table.path), 0, "there is no such table");
    CollectNames();
}

// A file is kept under one rule at most, since the first that fits ends the search. Only when none
// fits are the other files searched for a line that uses this one.
void ContentTables::ReadFile(const std::string& path, Problems& problems) {
    for (const TableRules& table : Tables())
        if (Fits(fmt::format("Data/{}", table.path), path)) {
            // The content is stored even if it has complaints or no rows, so the constructor
            // doesn't report the same table as missing on top of that.
            TableContent& content = m_Files[&table][path] = table.read(path);
            for (const auto& [line, what] : content.complaints) problems.Report(path, line, what);
            if (content.rows.empty()) problems.Report(path, 1, "the table is empty");
            return;
        }
    // Files of lists belong to those that use them.
    for (const std::string& file : ListAssets("Data"))
        if (ReadAsset(file)->find("use " + path + "\n") != std::string::npos) return;
    // Reached when no rule fits and no file has a "use" line with this path. The line break at the
    // end of the searched text matters: without it, a line that uses "Data/Some_list_2" would also
    // count as a use of "Data/Some_list".
    problems.Report(path, 1, "nothing reads this table");
}

// Wants the full path of one file, such as "Data/Arms/gun_master_tbl", where ForEach wants the
// pattern of a rule. The result refers into m_Files and is good as long as this object. A path
// that was not read ends in ThrowMissing, not in an empty table.
const TableContent& ContentTables::Find(const std::string& path) const {
    for (const auto& [table, files] : m_Files)
        if (const auto it = files.find(path); it != files.end()) return it->second;
    ThrowMissing("table");
}

// Table names here must be spelled just as in Tables(), star included, because ForEach compares
// them as plain text. A name that equals no rule would give an empty set without any complaint.
void ContentTables::CollectNames() {
    const auto collect = [this](std::string_view table, std::string_view column) {
        Numbered numbers;
        ForEach(table, column, [&](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
            // at(0) throws if the column holds no number, so this works for columns of int, float
            // or double, or lists of them that aren't empty. A number that occurs twice is kept
            // once; doubles can't be found from these sets.
            numbers.insert(static_cast<int>(Numbers(key, row.at).at(0)));
        });
        return numbers;
    };
    items = collect("Arms/item_master_tbl", "_item_id");
    agents = collect("Agent/agent_master_tbl", "_id");
    passives = collect("Arms/skill_master_tbl", "_id");
    // The star brings in the stages of all files that fit, so one set covers them together.
    stages = collect("Quest/Quest_DiffSet_Main_Tbl*", "_stage_id");
    areas = collect("Quest/Area_Set_Tbl", "area_id");
    stories = collect("Setting/Novel_Tbl", "_novel_id");
    // Must come after items was assigned above, as the assignment replaces the whole set.
    items.insert(2000);  // stands for an agent's own keepsake
    ForEach("Battle/Trace_Logic_Condition", "_ConditionName",
            [this](const std::string&, const ContentRow& row, const TypeInfo::Key& key) {
                // Conditions are referred to by name, so they are gathered as text and not through
                // collect, which takes numbers only.
                conditions.insert(TextOf(key, row.at));
            });
}

// The pointer leads to a member of this object and is good only as long as the object lives.
// Callers have to test it: kinds without a case of their own give null for both the set and the
// word. ACC_UP shares the items with ITEM, 2000 among them.
std::pair<const Numbered*, const char*> ContentTables::Rewards(INCENTIVE_KIND kind) const {
    switch (kind) {
        case INCENTIVE_KIND::ITEM:
        case INCENTIVE_KIND::ACC_UP:
            return {&items, "item"};
        case INCENTIVE_KIND::AGENT:
            return {&agents, "agent"};
        case INCENTIVE_KIND::NOVEL:
            return {&stories, "story"};
        default:
            return {};
    }
}

// ---- Values ---------------------------------------------------------------------------------------------------------

bool Fits(std::string_view pattern, std::string_view name) {
    // Only the first star is special; a second one would be compared as an ordinary character.
    // Without a star the two must be equal, case included.
    const std::size_t star = pattern.find('*');
    if (star == pattern.npos) return pattern == name;
    // The part before the star must begin the name and the part behind it must end it. The length
    // test keeps both from claiming the same letters: "ab*bc" doesn't take "abc", since 3 + 1 is
    // less than 5, but takes "abbc", where the star stands for nothing.
    return name.starts_with(pattern.substr(0, star)) && name.ends_with(pattern.substr(star + 1)) &&
           name.size() + 1 >= pattern.size();
}

// Columns come in the order of the patterns, and within a pattern in that of the record. So
// "_inc_kind _inc_data" gives the kind before the data, whatever their order in the record. A
// pattern that fits no column adds nothing, and a column that fits two patterns is listed twice.
std::vector<const TypeInfo::Key*> ColumnsOf(const TableContent& content, const Demand& demand) {
    std::vector<const TypeInfo::Key*> columns;
    for (const std::string_view pattern : Split(demand.columns, ' '))
        for (const TypeInfo::Key& key : content.type->keys)
            if (Fits(pattern, key.name)) columns.push_back(&key);
    return columns;
}

// The row must be of the record type that the key belongs to, for the value is found by its byte
// offset alone. Columns of other types, such as text, give an empty result, as an empty list does.
std::vector<double> Numbers(const TypeInfo::Key& key, const void* row) {
    const void* at = static_cast<const std::byte*>(row) + key.offset;
    std::vector<double> numbers;
    // The address of its operations tells the type of a value, and the bytes are read as a T only
    // when that matches. A single number gives one entry, a list one for each item. The argument
    // serves only to pick T.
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

// Returns a reference, so the empty text has to be static to outlive the call. Otherwise the
// reference leads into the row itself and is good only while the table's memory is held.
const std::string& TextOf(const TypeInfo::Key& key, const void* row) {
    static const std::string kNone;
    return key.ops == &OpsOf<std::string>()
               ? *reinterpret_cast<const std::string*>(static_cast<const std::byte*>(row) + key.offset)
               : kNone;
}

}  // namespace zel
