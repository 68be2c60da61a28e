// Agents who change places in the middle of a battle, and those who bring along whatever there is.
#include <regex>

#include "battle/compute/computer.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/turn.h"
#include "data/player/battle_order.h"
#include "engine/base/log.h"
#include "engine/record/json.h"
#include "walk.h"

namespace zel {
namespace {

// Puts one agent into a battle and drives its turns by hand: a test changes the parameters, forces
// the state to TURN_END_BEFORE and waits until the player's turn comes round or the quest has a
// result. Setting and Turn reach into the running battle, so they can be used only after SetUp has
// seen it active. WaitForTurn is also met by a turn that is already the player's, so a test must
// first let the forced state take hold or compare turn numbers.
class AgentsInBattle : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
        Sys::Scene()->Jump("SceneBattle", BattleOrder{{AGENT_ID{1}}, 1});  // the way there has walks of its own
        ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
        WaitForTurn();
    }
    static BattleSetting& Setting() { return Sys::Battle()->Setting(); }
    static BattleTurnManager& Turn() { return *Sys::Battle()->m_TurnManager; }
    static bool IsMyTurn() { return Turn().TurnState() == BTL_TURN_STATE::PLAYER_TURN; }
    static bool IsOver() { return Setting().m_QuestResult != QUEST_RESULT::NONE; }
    void WaitForTurn() {
        if (!Wait([] { return IsMyTurn() || IsOver(); }))
            Stop(fmt::format("no turn comes after {} {}", EnumText(Turn().TurnState()), Turn().TurnStateRno()));
    }
};

TEST_F(AgentsInBattle, ComeInForWhoeverFalls) {
    BattleSetting& setting = Setting();
    // Copied while the first still has its hit points, so the second comes in alive; only
    // afterwards is the first brought to 0.
    const Ptr<PlayerParam> first = setting.m_PlParam, second = Make<PlayerParam>(*first);
    second->_agent_id = AGENT_ID{2};
    setting.m_SetPlParams.push_back(second);
    setting.m_BattleMode = BATTLE_MODE::BUDDY;
    first->_hp = 0;
    Turn().SetState(BTL_TURN_STATE::TURN_END_BEFORE);
    Pass(0.1f);
    WaitForTurn();
    // Three places hold the current agent, and all must have moved to the second, or the turn and
    // the computing would work on different agents.
    EXPECT_EQ(setting.m_PlParam, second);
    EXPECT_EQ(Turn().m_MemberPlParams, List<Ptr<PlayerParam>>{second});
    EXPECT_EQ(Computer().m_PlParam, second);
}

TEST_F(AgentsInBattle, SetOffEverythingAtOnce) {
    std::vector<std::string> errors;
    // The sink writes into a local vector, so it is taken out again below before that vector goes.
    SetLogSink([&](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error) errors.emplace_back(text);
    });
    // Works on the JSON text, so a new field with a fitting name is included without being listed
    // here. A flag that reads false becomes true.
    const std::regex passive(R"re("(_is_passive_\w+|_is_create_\w+|_is_tenyoku|_is_bunkon_shorai)":false)re");
    // Numbers that read 0 become 2, unless the name goes on after _is_ with one of the listed
    // words. The second group takes the comma or brace behind the 0 and puts it back, so
    // "_x_apply_num":0} becomes "_x_apply_num":2} while 0.5 stays as it is.
    const std::regex state(
        R"re("(_is_(?!armor_break|poison|dead_|electric|confuse|darkness|skill_|bomb_|split|burn|bind|attack_|def_))re"
        R"re((?!dull|sleep|stun|adhesive|adirium|zombie|shrink|charm|rigid)\w+|_\w+_apply_num)":0([,}]))re");
    PlayerParam& pl = *Setting().m_PlParam;
    const std::string text = std::regex_replace(ToJson(pl), passive, "\"$1\":true");
    // Assigned through the reference, so whoever already points to this agent sees the changed
    // values.
    pl = FromJson<PlayerParam>(std::regex_replace(text, state, "\"$1\":2$2")).value();
    for (int turn = 0; turn < 3 && !IsOver(); ++turn) {
        // Filled up before each of the three rounds, so that the enemies outlast whatever is set
        // off.
        for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList)
            em->Param()._hp = em->Param()._hp_max = 1'000'000'000;
        // It may still be the player's turn when the wait begins; only a higher number shows that
        // a whole round went by.
        const int before = Setting().m_TurnNum;
        Turn().SetState(BTL_TURN_STATE::TURN_END_BEFORE);
        if (!Wait([&] { return (IsMyTurn() && Setting().m_TurnNum > before) || IsOver(); }, 900))
            Stop(fmt::format("no turn comes after {} {}", EnumText(Turn().TurnState()), Turn().TurnStateRno()));
    }
    SetLogSink({});
    // Compared with an empty list rather than tested for emptiness, so a failure prints the
    // messages.
    EXPECT_EQ(errors, std::vector<std::string>());
}

}  // namespace
}  // namespace zel
