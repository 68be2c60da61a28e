// A battle that nobody sees: the hub, a board of panels, one agent and a stage, for tests to change as they like.
// ShownBoardTest (shown_board.h) has pictures, too.
//
//   Deal({"AAEERR", "HHAAEE", …});     Battle().m_IconManager->…;     EXPECT_EQ(Row(5), "HHAAEE");
#pragma once

#include "../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/frame/trash.h"
#include "app/services/local_storage.h"
#include "app/services/sound.h"
#include "app/services/tween.h"
#include "battle/model/board.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/panel.h"
#include "battle/model/save.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/params.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/quests.h"
#include "data/player/quest_data.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "net/connection/sys_net.h"

namespace zel {

// The underlying type is fixed here so that Deal can cast a number to a kind without the enum's
// full definition.
enum class BTL_ICON_KIND : int;

// The constructor adds this service, and Add needs the complete type, so a test file that uses the
// fixture includes data/player/data_store.h as well.
class SysDataStore;

// Each test gets a battle of its own: the constructor builds it and the destructor empties the
// world again. Tests then act on the model through the static helpers, which reach it through
// Sys::Battle().
class BoardTest : public PlayerFolderTest {
  protected:
    // A letter's place is the numeric value of its BTL_ICON_KIND: A is 0, X is 4. Deal and Row
    // both rely on this, so the order must follow the enum.
    static constexpr std::string_view kLetters = "AERHX";  // attack, energy, repair, herb, an enemy

    // A derived fixture may name a screen template. It is instantiated before SysBattle exists, so
    // its objects are already there when SetUpUI runs.
    explicit BoardTest(const char* screen = nullptr) {
        if (!Params::Battle()) Params::LoadAtStart(), Params::LoadFromPacks();
        const Ref<SceneObject> services = SceneObject::New("Services");
        services->Add<SysApp>()->SetExternalDateTime("2026/12/22 10:00:00");
        services->Add<SysLocalStorage>();
        services->Add<SysNet>()->ServerUrl = "http://127.0.0.1:9/";  // nobody is there
        services->Add<SysSound>();
        services->Add<SysTween>();
        services->Add<SysDataStore>();
        m_Services = services;
        if (screen) Instantiate(ReadTemplate("screen", screen));
        SceneObject::New("Battle")->Add<SysBattle>();
        // A fixed seed makes the random choices repeat from run to run.
        Random::Seed(7);

        BattleSetting setting;
        // The ids go into the setting and into m_Stage together, so that the two agree when
        // UseStage builds the stage data.
        setting.m_QuestStageID = m_Stage._stage_id = 1001;
        setting.m_QuestAreaID = m_Stage._area_id = 10;
        setting.m_SetPlParams = {Make<PlayerParam>()};
        PlayerParam& leader = *setting.m_SetPlParams[0];
        leader._hp = leader._hp_max = 1000;
        leader._kind_get_stock.resize(5);
        setting.m_MemberSets = {0};
        Battle().SetSetting(setting);
        // The setting has to be in place first, since UseStage writes into it; the set-up calls
        // below then find the stage data there.
        UseStage();
        Battle().SetUpUI();
        Battle().SetUp();
        Battle().SetPlayerParam();
    }
    ~BoardTest() override { World::Clear(); }

    static SysBattle& Battle() { return *Sys::Battle(); }
    static BattleIconManager& Board() { return *Battle().m_IconManager; }
    // The cell must hold a panel, because the result is dereferenced. Row can read empty cells.
    static BattleIcon& At(int row, int col) { return *Battle().m_GridMap->GetIcon(row, col); }
    static PlayerParam& Leader() { return *Battle().Setting().m_PlParam; }

    // After a change of m_Stage.
    void UseStage() {
        const Ptr<QuestStageData> stage = Make<QuestStageData>(m_Stage, Quest_DiffSet_SubRow());
        stage->SetAreaData(m_Area);
        Battle().Setting().m_QuestStageData = stage;
    }

    // The board from the top down, a letter for each panel.
    static void Deal(const std::array<std::string_view, 6>& rows) {
        // Enemies of the previous deal go first; those of the new one come from the X letters.
        Battle().m_EnemyManager->ClearAll();
        const Ptr<BattleSaveData> saved = Make<BattleSaveData>();
        saved->_mapInfos.assign(6, List<MapInfo>(6));
        saved->_mapLineRows.resize(6), saved->_mapLineCols.resize(6);
        saved->_iconNums.assign(5, 0);
        for (std::size_t row = 0; row < 6; ++row)
            for (std::size_t col = 0; col < 6; ++col) {
                const std::size_t kind = kLetters.find(rows[row].at(col));
                saved->_mapInfos[row][col]._kind = static_cast<BTL_ICON_KIND>(kind);
                // The counts must match the cells: six rows of "AERHAE" give 12, 12, 6, 6 and 0.
                ++saved->_iconNums[kind];
                if (kind == 4) saved->_emInfoList.push_back({static_cast<int>(row), static_cast<int>(col), {}});
            }
        saved->_iconNumsOld = saved->_iconNums;
        Battle().m_LoadedBtlSaveData = saved;
        Board().GenerateInContinue();
        // The save is attached only while the board is generated, so that later steps don't find a
        // loaded battle.
        Battle().m_LoadedBtlSaveData = nullptr;
    }
    static std::string Row(int row) {
        std::string text;
        for (int col = 0; col < 6; ++col) {
            const Ref<BattleIcon> icon = Battle().m_GridMap->GetIcon(row, col);
            // An empty cell reads as '-', which Deal does not accept back.
            text += icon ? kLetters.at(static_cast<std::size_t>(icon->m_Kind)) : '-';
        }
        return text;
    }
    static std::string Rows() {
        std::string text;
        for (int row = 0; row < 6; ++row) text += Row(row) + "\n";
        return text;
    }

    // Runs the frames until every panel stands; false when that takes longer than 20 seconds.
    static bool Fall() {
        // 1200 frames of 1/60 second make the 20 seconds. At least one frame runs, even on a board
        // that already stands still.
        for (int frame = 0; frame < 1200; ++frame) {
            Board().Execute();
            World::Frame(1.0f / 60);
            if (Board().IsAllStop()) return true;
        }
        return false;
    }

    Quest_DiffSet_MainRow m_Stage;
    const std::shared_ptr<QuestAreaData> m_Area = std::make_shared<QuestAreaData>(Area_Set_TblRow());
    Ref<SceneObject> m_Services;  // for further ones
};

}  // namespace zel
