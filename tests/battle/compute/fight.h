// A battle of one real agent on a real stage, as the player meets it.
#pragma once

#include "../board.h"
#include "battle/agent/setup.h"
#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/lists.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"

namespace zel {

struct BattleAttackParam;
struct BattleSetting;

// The usual order is Begin for stage and party, Meet or Deal for the board, then Trace as often as
// needed. The tests read the outcome from computer and setting.
class FightTest : public BoardTest {
  protected:
    // Agent and Begin look up agents, arms and stages, so the master data has to be loaded before
    // either is called.
    FightTest() { Sys::DataStore()->LoadAssetBundleMasterData(); }
    BattleComputer& computer = Computer();
    BattleSetting& setting = Battle().Setting();

    // With the plain gun, armour and tank of its type at its own level.
    static Ptr<PlayerParam> Agent(int id, int level) {
        AgentUnlockParam agent;
        agent._agent_id = AGENT_ID{id};
        agent.SetStatus(1, true);
        agent.SetStatus(level, false);
        const Ptr<PlayerParam> pl = Make<PlayerParam>();
        // The common starting values go in first, and the agent's own are laid over them.
        Init(*pl, Params::Battle()->PlInitialParam);
        SetAgentParam(*pl, agent, false);
        // Arms levels are capped at 20: an agent of level 5 wears level 5, one of level 30 wears
        // level 20.
        const auto wear = [&](ARMS_KIND kind) {
            return ArmsDef::GetArmsLevelStatus(kind, AgentDef::GetEmployInitArms(agent._agent_id, kind),
                                               std::min(level, 20));
        };
        BattleAttackParam& gun = pl->_attack_params.emplace_back();
        gun.SetFrame(agent._agent_id, 1);
        gun.ApplyGun(std::min(level, 20), wear(ARMS_KIND::GUN), {});
        pl->_armor_durability = wear(ARMS_KIND::ARMOR)._durability;
        pl->_tank_hp = wear(ARMS_KIND::TANK)._hp;
        // This comes last, once gun, armour and tank are all filled in.
        ApplyFixParam(*pl);
        return pl;
    }

    // May be called again within a test to change stage or party; the counters set here then start
    // anew.
    void Begin(int stage, const List<Ptr<PlayerParam>>& party) {
        setting.m_QuestStageData = QuestDef::GetStageData(stage);
        setting.m_QuestStageID = stage;
        setting.m_KeyBravoNum = setting.GetStageData().m_KeyBravoNum;
        setting.m_EnemyNum = setting.GetStageData().m_Enemy_Num;
        setting.m_ScoreBonus = 1;
        setting.m_TypeKillEmNums = setting.m_TypeKillSpEmNums = {0, 0, 0, 0, 0};
        setting.m_SetPlParams = party;
        setting.m_MemberSets.clear();
        // Every member is set in the order given, so a party of three gets 0, 1, 2.
        for (int i = 0; i < party.Count(); ++i) setting.m_MemberSets.push_back(i);
        // A party switches to tag mode; a single agent leaves the mode as it is.
        if (party.Count() > 1) setting.m_BattleMode = BATTLE_MODE::TAG;
        // The order matters: members are made from the sets above, the battle takes its player
        // from the setting, and the computer is set up on the result.
        setting.SetMemberParam();
        Battle().SetPlayerParam();
        computer.SetUp();
    }
    // Every X becomes an enemy of the stage.
    void Meet(const std::array<std::string_view, 6>& rows) {
        Deal(rows);
        // Enemies of an earlier board have to go first, or they would remain in the manager beside
        // the new ones.
        Battle().m_EnemyManager->ClearAll();
        computer.CheckAndSetEnemy(Board().GetIconList(BTL_ICON_KIND::ENEMY), ENEMY_POP_TYPE::NORMAL);
    }
    // Cells are passed on in the given order, and nothing here checks that they are neighbours.
    // The line is computed, but no new panels are dealt, so a test can trace the same cells again.
    void Trace(std::initializer_list<std::pair<int, int>> cells) {
        IconList list;
        for (const auto& [row, col] : cells) list.push_back(Battle().m_GridMap->GetIcon(row, col));
        computer.RequestFlush(list);
        computer.DoComputePl();
    }
};

}  // namespace zel
