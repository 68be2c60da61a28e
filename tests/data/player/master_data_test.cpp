/*
 * Checks how SysDataStore reads its tables: that the tables in the assets load without an error,
 * and which rows of replaced tables it takes. The fixture starts the services with a fixed clock,
 * since areas come and go by date, and collects what is logged as an error. ReplaceAssets has to
 * come before LoadAssetBundleMasterData, which reads the tables. After that the tests look
 * straight into the store's master maps.
 */
#include <gmock/gmock.h>

#include "../../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/defs/tables/texts.h"
#include "data/player/achievement_steps.h"
#include "data/player/data_store.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class MasterDataTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        // The sink holds this fixture's pointer, so TearDown has to remove it before the fixture
        // is gone.
        SetLogSink([this](LogLevel level, std::string_view text) {
            if (level == LogLevel::Error) errors.emplace_back(text);
        });
        const Ref<SceneObject> services = SceneObject::New("Services");
        // The rows of the area table below are set to the second around this time.
        services->Add<SysApp>()->SetExternalDateTime("2026/12/22 10:00:00");
        services->Add<SysLocalStorage>();
        services->Add<SysNet>()->ServerUrl = "http://127.0.0.1:9/";  // nobody is there
        store = services->Add<SysDataStore>();
        // What the services logged while starting doesn't count; the tests judge only the loading
        // of the tables.
        errors.clear();
    }
    void TearDown() override {
        // Puts the real assets back, or the tests after this one would read the short tables.
        ReplaceAssets({});
        World::Clear();
        SetLogSink({});
    }

    Ref<SysDataStore> store;
    std::vector<std::string> errors;
};

TEST_F(MasterDataTest, TheFirstBattleFindsAllThatItNeeds) {
    store->LoadAssetBundleMasterData();
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_TRUE(store->m_AgentMaster.Contains(1));
    EXPECT_TRUE(store->m_ItemMaster.Contains(3101));
    EXPECT_TRUE(store->m_QuestDiffMainMaster.Contains(10001));
    EXPECT_TRUE(store->m_QuestDiffSubMaster.Contains(10001));
    EXPECT_TRUE(store->m_NovelMaster.Contains(1));
    EXPECT_TRUE(store->m_NovelMaster.Contains(10000));
    // Stages hang on their area by the _area_id of the stage table, and the first area has ten of
    // them.
    EXPECT_EQ(store->m_QuestDiffAreaStageIds.Get(1).size(), 10u);
}

TEST_F(MasterDataTest, NewerTablesCountOnlyWhatIsWhole) {
    // At 10:00:00 area 5 starts and ends in this very second and still counts, area 6 ended a
    // second ago, and area 7 starts a second from now. Area 0 has no valid number. The unreadable
    // start of area 8 doesn't keep it out.
    ReplaceAssets({{"data/quest/area_set_tbl.txt", R"(
sheet a
area_id  event_quest_id  area_name  start                end
1        0               いつも      -                    -
0        7               番号なし    -                    -
8        7               あと        someday              -
5        7               いま        2026/12/22 10:00:00  2026/12/22 10:00:00
6        7               おわり      -                    2026/12/22 09:59:59
7        7               これから    2026/12/22 10:00:01  -
)"},
                   {"data/quest/quest_diffset_main_tbl.txt", R"(
sheet a
_stage_id  _area_id
12         1
0          1
11         1
)"},
                   {"data/setting/acv_tbl.txt", R"(
sheet ingame
_id  _kind          _step  _value  _str_title  _str_desc  _inc_kind  _inc_count
1    get_agent_num  1      2       {0}人       仲間{0}人   2          5
2    GET_AGENT_NUM  2      12000   {0}人       仲間{0}人   2          5
4    GET_AGENT_NUM  4      9       {0}人       仲間{0}人   2          5
5    GET_NOTHING    1      1       ?           ?          2          5
sheet daily
_id  _kind            _event_id  _step  _value
1    total_use_skill  0          1      1
2    total_use_skill  3          1      1
)"},
                   {"data/setting/beginner_acv_tbl.txt", R"(
sheet 2_Stage1
_id  _kind         _step  _value
1    friend_count  1      1
)"}});
    store->LoadAssetBundleMasterData();

    std::vector<int> areas;
    for (const auto& [id, area] : store->m_QuestAreaMaster) areas.push_back(id);
    // The map keeps the order of the table, not of the ids, so 8 comes before 5.
    EXPECT_THAT(areas, ElementsAre(1, 8, 5));
    EXPECT_THAT(store->m_QuestEventArea.Get(7), ElementsAre(8, 5));
    // The list of an area takes the stage ids as they stand, even 0, which the stage master itself
    // refuses. Whoever walks the list can't count on finding each id there.
    EXPECT_THAT(store->m_QuestDiffAreaStageIds.Get(1), ElementsAre(12, 0, 11));
    EXPECT_FALSE(store->m_QuestDiffMainMaster.Contains(0));

    // The kind is found whether it is written in small or capital letters, so the first two rows
    // are steps of one achievement.
    const AcvKindDataSet& agents = store->m_AcvIngameMaster.at(static_cast<std::size_t>(ACV_KIND::GET_AGENT_NUM));
    // Steps must follow one another: step 4 comes after step 2, so it is reported and left out.
    // The row with an unknown kind is reported by its id.
    ASSERT_EQ(agents.MaxStep(), 2);
    // Index 1 holds step 2. Its title takes the value 12000 as it is, while the description groups
    // the digits.
    EXPECT_EQ(agents._tr_sets[1].GetTitle(), "12000人");
    EXPECT_EQ(agents._tr_sets[1].GetDesc(), "仲間12,000人");
    EXPECT_EQ(agents._tr_sets[1].GetIncentive().m_Count, 5);
    EXPECT_THAT(errors, ElementsAre(HasSubstr("Invalid Step 4人"), HasSubstr("achievement 5")));
    // Both rows have the same kind and step but different events. The event becomes part of the
    // key, so neither overwrites the other.
    EXPECT_EQ(store->m_AcvDailyMaster.Count(), 2);
    EXPECT_EQ(store->m_AcvDailyMaster.At("TOTAL_USE_SKILL_3")._event_id, 3);
    // The key takes the name of the sheet in capitals, while _mission_code keeps its spelling.
    EXPECT_EQ(store->m_AcvBeginnerMaster.At("FRIEND_COUNT_2_STAGE1")._mission_code, "2_Stage1");
}

}  // namespace
}  // namespace zel
