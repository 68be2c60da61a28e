/*
 * Follows a battle into its save file and back. CreateBattleSaveData writes the whole state,
 * encrypted, under one file name; LoadBattleSaveData reads that file and sets one of two flags,
 * for a full save or for a short line that only says who began which stage. Loading alone doesn't
 * restore the battle: the setting and the tutorial checker have to be handed back, then SetUp and
 * GenerateInContinue rebuild the rest. The other tests cover when a save is refused, kept as it
 * was, or converted from an older form.
 */
#include "battle/model/save.h"
#include "data/defs/enums/lesson.h"
#include "data/player/quest_data.h"

#include <gmock/gmock.h>

#include "../board.h"
#include "app/util/cipher.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/panel.h"
#include "data/defs/tables/quests.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/user_game_data.h"
#include "engine/record/json.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using testing::ElementsAre;

class SaveTest : public BoardTest {
  protected:
    // Stage 1001 gets both a main and a sub row, so that the saves below that name it can be
    // traced to a stage.
    SaveTest() {
        Quest_DiffSet_SubRow sub;
        Sys::DataStore()->m_QuestDiffMainMaster[1001] = m_Stage;
        Sys::DataStore()->m_QuestDiffSubMaster[1001] = sub;
    }
    // Encrypts the text as the battle expects to find it. A test that wants an undecipherable file
    // has to write it without this helper.
    static void Write(const std::string& text) {
        Sys::LS()->WriteFile(SysBattle::FNAME_BTL_SAVE_DATA, NimbrelUtil::Encrypt(text));
    }
    static std::string Written() { return *NimbrelUtil::Decrypt(*Sys::LS()->ReadFile(SysBattle::FNAME_BTL_SAVE_DATA)); }
};

TEST_F(SaveTest, ABattleGoesOnAsItWasLeft) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "XRRRRX"});
    At(0, 1).ApplyStatus(BTL_ICON_STATUS::ICE, true);
    At(0, 1).m_StatusDurability = 3;
    At(0, 2).SetBossEffectStatus(true);
    At(0, 2).ApplyStatus(BTL_ICON_STATUS::BOMB, true);
    At(3, 1).m_Effect = BTL_ICON_EFFECT::GOLD;
    At(3, 1).m_OriginalPanelBaseRate = 0.5f;
    Battle().m_GridMap->At(2, 2).m_Status = BTL_MAP_STATUS::DUST;
    Battle().m_GridMap->SetRectChange(1, 1, 2, 1, BTL_MAP_RECT_STATUS::RINPUN, 4);
    Battle().m_GridMap->m_MapRows[3].m_Status = BTL_MAP_LINE_STATUS::VERSE;
    // The enemies are listed in the order of the board, so index 1 is the X at (5, 5), where its
    // poison is looked for after loading.
    Battle().m_EnemyManager->m_EmList[1]->SetPoison(3, 10, 99);
    Battle().m_TutorialChecker->SetFlag({true});
    Leader()._hp = 321;
    const std::string rows = Rows();
    Battle().CreateBattleSaveData();
    ASSERT_TRUE(Battle().IsExistBattleSaveData());
    // The name has 14 characters, and its closing quote and the colon make 16: the stage stands
    // right behind them as a bare number, and nowhere earlier in the file.
    EXPECT_EQ(Written().find("1001"), Written().find("m_QuestStageID") + 16);

    // Everything is overwritten before loading, or the checks below could pass on what was still
    // in memory.
    Leader()._hp = 1;
    Deal({"AAAAAA", "AAAAAA", "AAAAAA", "AAAAAA", "AAAAAA", "AAAAAA"});
    Battle().m_EnemyManager->ClearAll();
    Battle().LoadBattleSaveData();
    ASSERT_TRUE(Battle().m_IsSetUpBySaveData);
    const BattleSaveData& loaded = *Battle().m_LoadedBtlSaveData;
    // SetUp works from the setting and the checker, so the loaded ones go in first; the board is
    // generated last, from the save that the battle still holds.
    Battle().SetSetting(*loaded._setting);
    Battle().SetTutorialChecker(*loaded._tutorial_checker);
    Battle().SetUp();
    Board().GenerateInContinue();

    EXPECT_EQ(Rows(), rows);
    EXPECT_EQ(Leader()._hp, 321);
    EXPECT_TRUE(At(0, 1).IsIce());
    EXPECT_EQ(At(0, 1).m_StatusDurability, 3);
    EXPECT_TRUE(At(0, 2).IsBombPanel() && At(0, 2).m_IsBossEffectStatus);
    EXPECT_TRUE(At(3, 1).IsGoldPanel());
    EXPECT_EQ(At(3, 1).m_OriginalPanelBaseRate, 0.5f);
    EXPECT_EQ(At(2, 2).MapStatus(), BTL_MAP_STATUS::DUST);
    EXPECT_EQ(At(3, 2).MapInfo().m_RectStatus, BTL_MAP_RECT_STATUS::RINPUN);
    EXPECT_EQ(Battle().m_GridMap->m_MapRows[3].m_Status, BTL_MAP_LINE_STATUS::VERSE);
    ASSERT_TRUE(At(5, 5).m_Enemy);
    EXPECT_EQ(At(5, 5).m_Enemy->_Param->_poison_max_dmg, 99);
    EXPECT_TRUE(Battle().m_TutorialChecker->IsEndInfo(EXTRA_INFO::FIRST_TOWER));
    EXPECT_TRUE(Battle().m_TutorialChecker->_isActive);

    Battle().DeleteBattleSaveData();
    EXPECT_FALSE(Battle().IsExistBattleSaveData());
    EXPECT_FALSE(Battle().ReadStageDataFromBattleSaveData());
}

TEST_F(SaveTest, OnlyTheBattleThatWasPaidForGoesOn) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "RRRRRR"});
    // A reference into the player's data: changing the order in the loop changes what the next
    // load compares the save with.
    Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle;
    order = Make<BattleOrder>();
    order->id = "own";
    Battle().CreateBattleSaveData();
    const std::string saved = Written();
    BattleSaveData old = *FromJson<BattleSaveData>(saved);
    old._order = "";
    const struct {
        std::string file;
        int stage;
        const char* id;
        bool goes_on;
    } cases[] = {{saved, 1001, "own", true},
                 {saved, 1001, "another server's", false},
                 {saved, 1002, "own", false},
                 {ToJson(old), 1001, "any", true},
                 {ToJson(old), 1002, "any", false}};
    for (const auto& each : cases) {
        Write(each.file);
        order->stage_id = each.stage, order->id = each.id;
        Battle().LoadBattleSaveData();
        EXPECT_EQ(Battle().m_IsSetUpBySaveData, each.goes_on) << each.stage << ", " << each.id;
    }
}

TEST_F(SaveTest, AnUnfinishedBoardKeepsTheLastOne) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "RRRRRR"});
    Battle().CreateBattleSaveData();
    const std::string before = Written();
    // One hole in the board is enough for CreateBattleSaveData to write nothing, so the earlier
    // file remains byte for byte.
    Battle().m_GridMap->ClearIcon(2, 2);
    Battle().CreateBattleSaveData();
    EXPECT_EQ(Written(), before);
}

TEST_F(SaveTest, OlderBattlesAreBroughtUpToDate) {
    BattleSaveData old;
    old._setting = Make<BattleSetting>();
    old._setting->m_PlParam = Make<PlayerParam>();
    // Gold and new items are put into the player's parameters here; reading has to move them to
    // the setting itself, where they are expected below.
    old._setting->m_PlParam->_gold = 70;
    old._setting->m_PlParam->_new_items = {5};
    // Without any line rows, reading must supply one for each of the six rows.
    old._mapLineRows.clear();
    // The counts add up to 36, the number of panels on a six by six board.
    old._iconNums = old._iconNumsOld = {36, 0, 0, 0, 0};
    Write(ToJson(old));
    const Ptr<BattleSaveData> read = Battle().ReadBattleSaveData();
    ASSERT_TRUE(read);
    EXPECT_EQ(read->_version, 2);
    EXPECT_EQ(read->_mapLineRows.Count(), 6);
    EXPECT_EQ(read->_setting->m_Gold, 70);
    EXPECT_THAT(read->_setting->m_New_Items, ElementsAre(5));
    EXPECT_EQ(read->_setting->m_SetPlParams.Count(), 1);
}

TEST_F(SaveTest, ABattleThatOnlyBeganBeginsAgain) {
    BattleSetting& setting = Battle().Setting();
    setting.SetAgentId(List<AGENT_ID>{AGENT_ID{101}, AGENT_ID{205}});
    setting.m_IsExMode = setting.m_IsEx2Mode = true;
    Battle().WriteBattleStartOnlyData();
    // The parts are a format mark, the agents, the stage with its mode as a suffix, and the id of
    // a raid, which is missing here but keeps its comma.
    EXPECT_EQ(Written(), "v1,101,205,1001_ex2,");

    // The defaults describe a setting that loading leaves alone: "before" stays when a text has no
    // place for a raid id, as in the lines without "v1", or when it can't be read. A "v1" line
    // with nothing behind its last comma clears the id instead.
    struct {
        const char* text;
        List<AGENT_ID> agents;  // none: it can't be read
        bool ex = false, ex2 = false;
        const char* raid = "before";
    } cases[] = {{"v1,101,205,1001,", {AGENT_ID{101}, AGENT_ID{205}}, false, false, ""},
                 {"v1,7,1001_ex2,raid-9", {AGENT_ID{7}}, true, true, "raid-9"},
                 {"101,1001_ex", {AGENT_ID{101}}, true},
                 {"1,2,3,1001", {AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}}},
                 {"1001", {}},
                 {"v1", {}},
                 {"v1,1001,", {}},
                 {"v1,x,1001,", {}},
                 {"1,999999", {}},
                 {"{\"_mapInfos\":[]}", {}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        Write(c.text);
        // Each case starts from values that no text contains, so a refused text shows itself by
        // leaving them as they are.
        setting.SetAgentId(AGENT_ID{55});
        setting.m_BigBossBattleId = "before";
        setting.m_IsExMode = setting.m_IsEx2Mode = false;
        Battle().LoadBattleSaveData();
        EXPECT_EQ(Battle().m_IsSetUpByStartOnlyData, !c.agents.empty());
        EXPECT_FALSE(Battle().m_IsSetUpBySaveData);
        EXPECT_EQ(setting.m_AgentIDs, c.agents.empty() ? List<AGENT_ID>{AGENT_ID{55}} : c.agents);
        EXPECT_EQ(setting.m_BigBossBattleId, c.raid);
        // The suffix "_ex2" switches on both modes, "_ex" only the first.
        EXPECT_EQ(setting.m_IsExMode, c.ex);
        EXPECT_EQ(setting.m_IsEx2Mode, c.ex2);
        const Ptr<QuestStageData> stage = Battle().ReadStageDataFromBattleSaveData();
        ASSERT_EQ(stage != nullptr, !c.agents.empty());
        // An unreadable text yields no stage, so the mode is compared only when there is one.
        EXPECT_TRUE(!stage || stage->m_IsEx2Mode == c.ex2);
    }
    Sys::LS()->WriteFile(SysBattle::FNAME_BTL_SAVE_DATA, "no cipher at all");
    EXPECT_FALSE(Battle().ReadBattleSaveData());
}

}  // namespace
}  // namespace zel
