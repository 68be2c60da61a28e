/*
 * Runs the check of the game's content on the assets as they are, where it must find nothing, and
 * then on a copy full of planted mistakes, where it must report each of them. All damage is done
 * first and CheckContent then runs once, so a single list of problems is searched for every
 * expected message. For this reason one mistake must not hide another, and those in the same file
 * build on each other.
 */
#include "data/defs/check/check_content.h"

#include <gmock/gmock.h>

#include "../content_folder.h"
#include "engine/draw/atlas.h"

namespace zel {
namespace {

TEST(Content, IsSound) { EXPECT_THAT(CheckContent(), testing::IsEmpty()); }

// A mistake to plant: the first occurrence of from in the file is replaced by to. One mistake may
// lead to several problems, and each is a regular expression that has to match a whole message.
struct Damage {
    const char *file, *from, *to;
    std::vector<const char*> problems;
};

class DamagedContent : public ContentFolder {
  protected:
    // The tests write to and delete from this copy, so the assets themselves stay as they are.
    DamagedContent() { std::filesystem::copy(m_Assets, m_Folder, std::filesystem::copy_options::recursive); }
    // Reads the file anew each time, so that earlier changes to it are kept. The assertion leaves
    // only this function: when the text to be replaced is gone from the assets, the test fails
    // with its name, and the other damages are still done.
    void Do(const Damage& damage) {
        std::string text = ReadAsset(damage.file).value();
        const std::size_t at = text.find(damage.from);
        ASSERT_NE(at, text.npos) << damage.file << ": " << damage.from;
        Write(damage.file, text.replace(at, std::string_view(damage.from).size(), damage.to));
    }
};

TEST_F(DamagedContent, IsFound) {
    // The copy must start out without problems; otherwise a message found later might not come
    // from the planted damage.
    ASSERT_THAT(CheckContent(), testing::IsEmpty());

    // A mistake is often reported elsewhere than where it was made: a bullet turned into a hat in
    // gear.txt shows up as an item in no list of accessories. Renaming event 212 to 299 brings six
    // messages, as areas, stories and parameters still speak of the old number. The order counts
    // too: the missing banner is reported for event_exchonge, a name that the entry before it has
    // planted. Line numbers are mostly left open, so that tables can grow without touching this
    // list.
    const Damage damages[] = {
        // Tables.
        {"Data/Agent/agent_master_tbl.txt",
         "20001 + 10 * _id",
         "90001",
         {"Data/Agent/agent_master_tbl.txt, line [0-9]+: _opener_arms: there is no item 90001"}},
        {"Data/Arms/skill_master_tbl.txt",
         "ADD_CRITICAL_RATE ",
         "ADD_CRITICL_RATE  ",
         {"Data/Arms/skill_master_tbl.txt, line [0-9]+: _kind can't be nan"}},
        {"Data/Arms/gear.txt",
         "bullet  9",
         "hat     9",
         {"Data/Arms/item_master_tbl.txt, line [0-9]+: 3521 is in no list of accessories"}},
        {"Data/Quest/areas.txt",
         "RIPPER",
         "RIPPLE",
         {"Data/Quest/Boss_Set_Tbl.txt, line [0-9]+: keyboss1: there is no enemy RIPPLE"}},
        {"Data/Setting/Novel_Tbl.txt",
         "opening",
         "ending ",
         {"Data/Setting/Novel_Tbl.txt, line [0-9]+: there is no scenario ending in Story/1.txt"}},
        {"Data/Setting/login_chara_tbl.txt",
         "2026/12/20 05:00:00",
         "2026/13/20 05:00:00",
         {"Data/Setting/login_chara_tbl.txt, line [0-9]+: _start: 2026/13/20 05:00:00 is no date"}},
        {"Data/Quest/Quest_DiffSet_Sub_Tbl_HardStory.txt",
         "worn, 0, 4000803, ",
         "worn, 0, 4000883, ",
         {"Data/Quest/.*, line [0-9]+: _First_Reward_Data: there is no story 4000883"}},
        {"Story/areas.txt",
         "bg hill_dark",
         "bg hill_dusk",
         {"Story/areas.txt, line 2: there is no picture of the place hill_dusk"}},
        {"Data/Enemy/enemies.txt",
         "\n4,86 ",
         "\n#,86 ",
         {"Data/.*, line [0-9]+: PERCY has no line in Data/Enemy/enemies.txt: its number is 4"}},
        {"Data/Agent/skills.txt", " SWEEPING ", " EX_9     ", {"Data/Agent/skills.txt: EX_9 has no sign skill_EX_9"}},
        {"Data/Battle/skills.txt",
         "\nCLATOS_ZONE ",
         "\n#LATOS_ZONE ",
         {"Data/Agent/skills.txt: CLATOS_ZONE has no line in Data/Battle/skills.txt"}},
        // Great shadows.
        {"Data/Quest/visitors.txt", "\n301 ", "\n#01 ", {"Data/Quest/visitors: PIPIN has no line"}},
        {"Data/Battle/big_boss_skills.txt",
         "\nFORGET_BOM ",
         "\n#ORGET_BOM ",
         {"Data/Battle/big_boss_skills: FORGET_BOM has no line"}},
        {"Prefab/UI/Quest/StoryMap1.json",
         "\"questArea\": 2,",
         "\"questArea\" : 92 ,",
         {"Data/Quest/Area_Set_Tbl.txt, line [0-9]+: area 2 has no place in Prefab/UI/Quest/StoryMap.*.json"}},
        // Parameters.
        {"Param/CmnParam.json",
         "InitUserGold",
         "InitUserGlod",
         {"Param/CmnParam.json, line [0-9]+: nothing is called \"InitUserGlod\""}},
        {"Param/QuestCmnParam.json",
         "NO_HUNGRY",
         "FREE_30",
         {"Data/Quest/.*, line [0-9]+: Param/QuestCmnParam.json doesn't describe the mission NO_HUNGRY"}},
        {"Param/GachaParam.json",
         "7005",
         "7099",
         {"Param/GachaParam.json: the box 2 takes ticket 7099, which is no item"}},
        {"Param/UICmnParam.json",
         "\"Color_SkillIconDisable\": \"5c6478\",",
         "",
         {"Param/UICmnParam.json: Color_SkillIconDisable is read, but has no value"}},
        {"Param/IapParam.json",
         "\"m_Data\": 7102",
         "\"m_Data\": 7992",
         {"Param/IapParam.json, line [0-9]+: there is no item 7992"}},
        // What the server opens …
        {"server/content/events.json",
         "\"event_id\": 212",
         "\"event_id\": 299",
         {"Param/EventCmnParam.json: there is no POINT event 299, which the server opens",
          "Param/EventCmnParam.json: the server opens no event 212", "Data/Quest/events: event 299 has no area",
          "server/content: event 299 has no picture logo.svg", "Data/Setting/Novel_Tbl: no story opens event 299",
          "Data/Quest/Area_Set_Tbl.txt, line [0-9]+: the server opens no event 212"}},
        {"server/content/events.json",
         "\"212\": [",
         "\"298\": [",
         {"server/content: event 212 has no event_marks",
          "server/content: there is no event 298, which event_marks names"}},
        {"server/content/events.json",
         "[411, 212",
         "[411, 999, 212",
         {"server/content: there is no event 999, which calendar.turns names"}},
        {"server/content/events.json",
         "\"event_exchange\", \"kind\": \"EVENT_POINT_EXCHANGE\", \"num\": 211",
         "\"event_exchonge\", \"kind\": \"EVENT_POINT_EXCHANGE\", \"num\": 211",
         {"server/content: the exchange event_exchonge of event 211 has no goods"}},
        {"server/content/events.json",
         "\"exchange.svg\"",
         "\"exchonge.svg\"",
         {"server/content: the exchange event_exchonge of event 211 has no banner"}},
        {"server/content/events.json",
         "\"rival\"",
         "\"rivval\"",
         {"server/content/events.json, line [0-9]+: nothing is called \"rivval\""}},
        {"server/content/vote.json",
         "\"pop_vote\": 102",
         "\"pop_vita\": 102",
         {"server/content: there is no campaign pop_vita, which calendar.campaigns names"}},
        // … and gives away.
        {"server/content/events.json",
         "\"data\": 7003",
         "\"data\": 7993",
         {"server/content/events.json, line [0-9]+: there is no item 7993"}},
        {"server/content/exchange.json",
         "\"data\": 7001",
         "\"data\": 7991",
         {"server/content/exchange.json, line [0-9]+: there is no item 7991"}},
        {"server/content/events.json",
         "\"_kind\": 4, \"_count\": 1, \"_data\": 18,",
         "\"_kind\": 4, \"_count\": 1, \"_data\": 918,",
         {"server/content/events.json, line [0-9]+: there is no agent 918"}},
        {"server/residents.json",
         "\"gun0_id\": 3001",
         "\"gun0_id\": 3991",
         {"server/residents.json, line [0-9]+: there is no item 3991"}},
        {"server/content/gacha.json",
         "\"daily_gachas\": [",
         "\"daily_gachas\": [[], ",
         {"server/content/gacha.json, line [0-9]+.*"}},
    };
    for (const Damage& damage : damages) Do(damage);
    // Write replaces the whole file, so the table is left with a remark and no rows.
    Write("Data/Setting/serif_tbl.txt", "# nobody says a word\n");
    // A well-formed table under a name that nothing asks for; it must be noticed although its rows
    // are fine.
    Write("Data/Setting/extra_tbl.txt", "id\n1\n");
    // Only y2 lacks its percent sign; the other three show that the message singles out the wrong
    // one.
    Write("server/texture/help/flat.svg", "<linearGradient id=\"a\" x1=\"0%\" y1=\"0%\" x2=\"0%\" y2=\"1\">");
    // Nothing can be replaced in a file that is gone, so this can't be one of the damages above.
    std::filesystem::remove(m_Folder + "/Data/Arms/ARMS_exp_tbl.txt");
    // Atlases are registered by name for the whole process, outside the copied folder. The real
    // one is kept here, replaced by an empty one during the check, and put back before anything is
    // compared, so that a failure below can't leave other tests without pictures.
    const Ptr<Atlas> bosses = Atlas::Find("Bosses");
    Atlas::Add(Atlas::Make("Bosses", {}));

    const std::vector<std::string> problems = CheckContent();
    Atlas::Add(bosses);
    // Looks through the whole list, so the order of the messages doesn't matter, and neither do
    // further ones that a mistake brings along.
    const auto has = [&](const char* problem) {
        EXPECT_THAT(problems, testing::Contains(testing::MatchesRegex(problem)));
    };
    for (const Damage& damage : damages) std::ranges::for_each(damage.problems, has);
    // The messages for what was done by hand after the loop, in files and in the atlas.
    for (const char* problem : {
             "Data/Setting/serif_tbl.txt, line 1: the table is empty",
             "Data/Setting/extra_tbl.txt, line 1: nothing reads this table",
             "Data/Arms/ARMS_exp_tbl: there is no such table",
             "server/texture/help/flat.svg: a gradient's y2=\"1\" should be a percentage",
             "art/Bosses: GOLIATH has no picture 02_lv_01",
         })
        has(problem);
}

}  // namespace
}  // namespace zel
