/*
 * Checks two rules of teams, namely how far their levels go by the table in the parameters and
 * which text tells until when others may join, with the clock held at ten in the morning.
 */
#include "data/player/team_def.h"
#include "data/defs/tables/agents.h"

#include <gtest/gtest.h>

#include "../../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "data/defs/params.h"
#include "data/defs/params/interface.h"
#include "engine/object/world.h"
#include "net/records/people.h"

namespace zel {
namespace {

class TeamDefTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        Params::LoadAtStart();
        SceneObject::New("App")->Add<SysApp>()->SetExternalDateTime("2026/12/22 10:00:00");
    }
    void TearDown() override {
        World::Clear();
        Params::LoadAtStart();
    }
};

TEST_F(TeamDefTest, TeamsClimbToTheLastLevelThatIsOpen) {
    const auto levels = Make<team_lv_tbl>();
    // The place in the list is the level. The 0 at the end marks a level that isn't open yet, so 3
    // can be reached although the table goes to 4.
    for (const int accu : {0, 100, 300, 600, 0}) levels->param.push_back({._accu = accu});
    const auto ui = Make<UICmnParam>(*Params::UICmn());
    ui->TeamLvTbl = levels;
    Params::s_UICmn = ui;
    EXPECT_EQ(TeamDef::GetValidMaxLevel(), 3);
    EXPECT_EQ(TeamDef::GetMaxLevel(), 4);
    EXPECT_EQ(TeamDef::GetNextLevelExp(9), 0);
}

TEST_F(TeamDefTest, TellsHowLongOthersMayJoin) {
    // Days and hours are rounded down, minutes up: 90 minutes give one hour, 59 and a half give 60
    // minutes. A time that has passed closes the team, as does recruit at 0.
    const struct {
        const char *until, *text;
    } kCases[] = {{"2026/12/23 16:30:00", "可能(あと1日)"},
                  {"2026/12/22 11:30:00", "可能(あと1時間)"},
                  {"2026/12/22 10:59:30", "可能(あと60分)"},
                  {"2026/12/22 09:59:59", "不可"}};
    for (const auto& each : kCases) {
        EntityTeam team;
        team.recruit = 1;
        team.recruit_time = *DateTime::Parse(each.until);
        EXPECT_EQ(TeamDef::GetRequestText(team), each.text);
        team.recruit = 0;
        EXPECT_EQ(TeamDef::GetRequestText(team), "不可");
    }
}

}  // namespace
}  // namespace zel
