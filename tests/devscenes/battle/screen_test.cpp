// The battle's screen under a finger, with one agent and with a party of four. BATTLE_STAGE=3020201 says which stage it
// shows.
#include "battle/ui/screen.h"
#include "../../engine/net/player_folder.h"
#include "../../onlooker.h"
#include "app/frame/service.h"
#include "battle/agent/battle_setup.h"
#include "battle/model/board.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/perform/director.h"
#include "battle/records/battle_counts.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/trace/checker.h"
#include "battle/ui/choices.h"
#include "battle/ui/enemy_window.h"
#include "battle/ui/result.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/menu.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/turn.h"
#include "data/defs/item_count.h"
#include "data/defs/params.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/quests.h"
#include "data/player/agent_def.h"
#include "data/player/battle_order.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "devscenes/preview.h"
#include "engine/widget/finisher.h"
#include "net/connection/sys_net.h"
#include "ui/common/learnt.h"
#include "ui/common/page.h"
#include "ui/common/root.h"

namespace zel {
namespace {

// Agent ids count from 1, places in the party from 0, so agent 3 is found at place 2.
const List<AGENT_ID> kParty{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}};

// Starts the game's services with a sample player but without a battle; Begin brings the scene.
// The tests then work through touches and look at what is on the screen, and set the battle's
// records directly where playing up to that point would take too long.
class BattleScreenTest : public PlayerFolderTest, protected Onlooker {
  protected:
    BattleScreenTest() {
        InstallTemplateFinisher();
        Params::LoadAtStart();
        SysNet::UseServer("http://127.0.0.1:9/");  // nobody is there
        // The services have to be there before the lines below, which reach the interface and the
        // player's data through Sys.
        SceneObject::New("SystemInstance")->Add<SystemInstance>()->LoadSubSystem();
        Sys::CmnUI()->LoadCmnPerts();
        MakeSamplePlayer();
        UserTutorialData& lessons = Sys::DataStore()->m_UserGameData->m_TutorialData;
        // Every flag is set and the length kept, as for a player who has had these explanations
        // already.
        lessons._extra_info_status.assign(lessons._extra_info_status.size(), true);
    }
    ~BattleScreenTest() override {
        // A finger that is still down is lifted before the objects it might touch are gone.
        Input::Cancel();
        World::Clear();
    }

    // Hands over the order, loads the scene and returns once the player can act. A stage from the
    // environment keeps the mode of its own table entry; otherwise the entry of stage 1 is changed
    // to the mode asked for. The scene follows the argument in both cases. A failed wait ends just
    // this function, and the test goes on.
    void Begin(const List<AGENT_ID>& agents, BATTLE_MODE mode) {
        const char* const elsewhere = std::getenv("BATTLE_STAGE");
        const int stage = elsewhere ? std::atoi(elsewhere) : 1;
        if (!elsewhere) Sys::DataStore()->m_QuestDiffMainMaster.At(stage)._Battle_Mode = static_cast<int>(mode);
        BattleOrder order{agents, stage};
        order.is_kept = false;
        // The order must be in the setting before the scene is loaded, because the battle starts
        // from it.
        TakeOrder(Setting(), order);
        World::LoadScene(mode == BATTLE_MODE::TAG ? "SceneBattleTag" : "SceneBattle");
        ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive && IsMyTurn(); }));
        Picture();
    }
    static bool IsMyTurn() { return Sys::Battle()->m_TurnManager->TurnState() == BTL_TURN_STATE::PLAYER_TURN; }
    // The cast isn't checked, so this may be used only after a scene with the battle's own
    // controller has been loaded.
    static BattleUIController& Ui() { return static_cast<BattleUIController&>(*Sys::Battle()->m_UIController); }
    static BattleSetting& Setting() { return Sys::Battle()->Setting(); }

    // The time between press and release is what tells a tap from a long press: 0.03 seconds is a
    // tap, 1.2 seconds opens the window about an enemy. The half second afterwards lets windows
    // open or close before the picture.
    void Press(Vec2 at, float seconds) {
        Input::Press(1, at);
        Pass(seconds);
        Input::Release(1);
        Pass(0.5f);
        Picture();
    }
    void Touch(const SceneObject& object) { Press(View::ToPixel(object.WorldPosition()), 0.03f); }
    void Touch(const std::string& what) {
        Onlooker::Touch(what);
        Pass(0.5f);
    }
    void Hesitate() override { Pass(0.5f); }  // some questions wait until they can have been read
};

TEST_F(BattleScreenTest, TellsOfEnemiesPanelsAndThePlace) {
    Begin({AGENT_ID{1}}, BATTLE_MODE::SINGLE);
    // Puts an enemy on a known square, so the test doesn't depend on what the board happens to
    // hold.
    const Ref<BattleIcon> enemy = Sys::Battle()->m_IconManager->ReplaceIconToEnemy(
        Sys::Battle()->m_GridMap->GetIcon(2, 2), ENEMY_POP_TYPE::NORMAL);
    enemy->Refresh();
    Press(View::ToPixel(enemy->Host().WorldPosition()), 1.2f);
    ASSERT_TRUE(World::FindComponent<BattleEnemyWindow>());
    Touch("Close");
    EXPECT_FALSE(World::FindComponent<BattleEnemyWindow>());
    for (const char* button : {"相性", "状態", "目標", "Card", "Energy"}) {
        Touch(button);
        EXPECT_TRUE(World::FindComponent<WindowBase>()) << button;
        Press({20, 20}, 0.03f);  // a tap beside it closes it
        EXPECT_FALSE(World::FindComponent<WindowBase>()) << button;
    }
    // And the game goes on.
    Touch("メニュー");
    Touch("戻る");
    // A window that kept hold of the finger would leave the trace in another state, and the player
    // couldn't draw one.
    EXPECT_TRUE(Ui().m_ComboChecker->m_State == TraceComboChecker::STATE::FREE);
}

TEST_F(BattleScreenTest, APartyUsesItsSkillsByHand) {
    Begin(kParty, BATTLE_MODE::TAG);
    const List<Ref<BattleUIStatusPlayer>>& frames = Ui().m_UIStatus->PlStatusFrames();
    ASSERT_EQ(frames.Count(), 4);
    const BattleUISkillBoard& board = *Ui().m_UIStatus->m_SkillBoard;
    // Taken from the third member. The skill must be ready at first, or the rest that is checked
    // later would prove nothing.
    const Ref<BattleUISkillIcon> icon = board.IconOf(2);
    ASSERT_TRUE(icon->IsReady());

    // A tap on somebody shows the skill, one on the skill uses it.
    Touch(*frames[2]->Host().FindBelow("Card"));
    ASSERT_TRUE(board._isOpened);
    EXPECT_TRUE(icon->SelectFrame_Obj->ActiveSelf());
    Touch(icon->Host());
    // The turn comes back to the player after the skill, and the count of turns to rest shows
    // whose skill it was: the third member's has risen, the leader's is still 0.
    ASSERT_TRUE(Wait([] { return IsMyTurn() && Setting().m_MemberPlParams[2]->_skill_rest_turns[0] > 0; }));
    EXPECT_FALSE(icon->IsReady());
    EXPECT_EQ(Setting().m_MemberPlParams[0]->_skill_rest_turns[0], 0);
    Picture();
}

TEST_F(BattleScreenTest, ArmourThatIsWholeAgainIsToldOnce) {
    Begin({AGENT_ID{1}}, BATTLE_MODE::SINGLE);
    Sys::Battle()->m_IconManager->ReplaceIconToEnemy(Sys::Battle()->m_GridMap->GetIcon(2, 2), ENEMY_POP_TYPE::NORMAL);
    const Ptr<PlayerParam> leader = Setting().m_MemberPlParams[0];
    // An unusual maximum, so that a label reading 4321 can't be there for another reason.
    leader->_durability = 1, leader->_durability_max = 4321;
    // The outcome is computed first and performed afterwards. Driving both by hand lets the test
    // look at each single frame.
    Computer().InvokePlSkill(leader, SKILL_ID::SAIEN);
    Computer().DoComputePlSkill(0);
    auto& stage = static_cast<BattlePerformer&>(*Sys::Battle()->m_Performer);
    stage.PrepareActorPlSkill();
    stage.StartActor();
    // Labels are remembered by their address: one that stays for many frames counts once, while a
    // second one with the same text would count as another.
    std::set<const Label*> numbers, words;
    // The countdown runs only while the stage is idle, since the left side is asked first. That
    // gives 89 more frames after the performance, enough for a late second message to be caught.
    for (int after = 90; stage.IsActive() || --after > 0;) {
        World::Frame(Clock::Nominal());
        for (const Ref<Label>& each : stage.Host().GetAllBelow<Label>())
            if (each->text == "4321") numbers.insert(each.Get());
        for (const Ref<Label>& each : Ui().m_UIStatus->Host().GetAllBelow<Label>())
            if (each->text == "シールドがなおった") words.insert(each.Get());
    }
    EXPECT_EQ(numbers.size(), 1u);
    EXPECT_EQ(words.size(), 1u);
}

TEST_F(BattleScreenTest, AgentsChangePlacesAsThePlayerLikes) {
    Begin({AGENT_ID{1}, AGENT_ID{2}}, BATTLE_MODE::BUDDY);
    const SceneObject& price = *Ui().m_UIStatus->Host().FindBelow("Buddy/Rest");
    Touch("Buddy");
    Pass(1);
    Picture();
    EXPECT_TRUE(price.ActiveSelf()) << "what it costs is told before";
    // Turning back must cost nothing: the same agent stays, the price is hidden again, and the
    // button can be used once more.
    Touch("やめる");
    ASSERT_TRUE(Wait(IsMyTurn));
    EXPECT_FALSE(price.ActiveSelf());
    EXPECT_EQ(Setting().m_PlParam->_agent_id, AGENT_ID{1});
    Touch("Buddy");
    Touch("交代");
    ASSERT_TRUE(Wait(IsMyTurn));
    EXPECT_EQ(Setting().m_PlParam->_agent_id, AGENT_ID{2});
    EXPECT_GT(Setting().m_RestSwitchAgentTurn, 0);
    // Pressed at its place on the screen, because the button is expected not to answer while the
    // change has to rest. The turn staying with the player shows that nothing was opened.
    Press(*Find("Buddy", false), 0.03f);  // not again so soon
    EXPECT_TRUE(IsMyTurn());
}
TEST_F(BattleScreenTest, WhoeverStandsBesideAPartyTakesThePlaceOfOneOfThem) {
    Begin({AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}, AGENT_ID{5}}, BATTLE_MODE::TAG);
    // Asked for before the change, as afterwards this one is in the party. The check below
    // compares the object itself, so the place must hold this very member and not a copy.
    const Ptr<PlayerParam> next = Setting().GetNextBuddyPlParam();
    Touch("Buddy");
    ASSERT_TRUE(World::FindComponent<BattleMemberWindow>());
    Touch(AgentDef::GetName(AGENT_ID{3}));
    ASSERT_TRUE(Wait(IsMyTurn));
    EXPECT_EQ(Setting().m_MemberPlParams[2], next);
    Picture();
}

// Hungry, ill, with broken armour, laden, and one of several down: all of it is seen, and told on request.
class BattleTroubleTest : public BattleScreenTest, public testing::WithParamInterface<BATTLE_MODE> {};

TEST_P(BattleTroubleTest, IsSeenAndTold) {
    Begin(GetParam() == BATTLE_MODE::TAG ? kParty : List<AGENT_ID>{AGENT_ID{1}}, GetParam());
    for (const Ptr<PlayerParam>& member : Setting().m_MemberPlParams) {
        PlayerParam& pl = *member;
        // Low health, no armour with a third of the repair done, and an empty stomach: each of
        // these has its own sign in the bar.
        pl._hp /= 8, pl._durability = 0, pl._repair_num = pl._next_repair_num / 3.0f, pl._stomach = 0;
        pl._is_poison = 3, pl._is_electric = 2, pl._is_attack_down = 2, pl._is_burn = 1, pl._is_def_down = 4;
        pl._is_create_onigiri = true, pl._is_onigiri = 2, pl._onigiri_max = 5;
        pl._has_ex_skill = true;
    }
    PlayerParam& last = *Setting().m_MemberPlParams.back();
    // The last member gets six more states on top, so one frame has to find room for the longest
    // row of signs.
    last._is_darkness = last._is_confuse = last._is_sleep = last._is_bind = last._is_protection = last._is_stun = 2;
    BattleUIStatus& bar = *Ui().m_UIStatus;
    if (GetParam() == BATTLE_MODE::TAG) {
        Setting().m_MemberPlParams[1]->_hp = 0;
    } else {
        // The lists belong together by place and have to be as long as the number of skills. The
        // second skill still has 3 turns to rest, the others none.
        last._skill_num = 3;
        last._skills = {last._skills[0], static_cast<int>(SKILL_ID::HEART_REPLACE),
                        static_cast<int>(SKILL_ID::MISSILE)};
        last._lv_skills = {1, 1, 4}, last._skill_rest_turns = {0, 3, 0}, last._skill_lock_turns = {0, 0, 0};
        last._skill_require_turns = {8, 9, 10};
    }
    // The figures were written straight into the records, so the bar has to be told to take them
    // over before anything can be seen.
    bar.InitialApplyImmediate(false, true);
    bar.CheckPlDyingAnim();
    Pass(1.5f);
    Picture();
    const BattleUISkillBoard& board = *bar.m_SkillBoard;
    if (GetParam() == BATTLE_MODE::TAG) {
        EXPECT_TRUE(Shows("戦闘不能"));
        EXPECT_FALSE(board.IconOf(1)->IsReady());
    }
    EXPECT_TRUE(Shows("リペア中"));
    Touch("状態");
    EXPECT_TRUE(Shows("毒"));
    Touch("Close");
    EXPECT_FALSE(World::FindComponent<WindowBase>());

    // Whoever opens a skill still sees what everybody has left.
    Touch(board.IconOf(0)->Host());
    EXPECT_TRUE(board._isOpened);
    Touch("Shut");
    EXPECT_FALSE(board._isOpened);
}
INSTANTIATE_TEST_SUITE_P(Parties, BattleTroubleTest, testing::Values(BATTLE_MODE::SINGLE, BATTLE_MODE::TAG));

class BattleResultTest : public BattleScreenTest, public testing::WithParamInterface<BATTLE_MODE> {};

TEST_P(BattleResultTest, TellsWhatItBroughtPageByPage) {
    Begin(GetParam() == BATTLE_MODE::TAG ? kParty : List<AGENT_ID>{AGENT_ID{1}}, GetParam());
    BattleSetting& setting = Setting();
    setting.m_Gold = 1234, setting.m_Score = 5678, setting.m_Exp = 90000;
    setting.m_Drop_Items = {ItemIdCount(1001), ItemIdCount(1029)};
    // One rank for each item above, in the same order. Just the second item is marked as new.
    setting.m_Drop_Ranks = {0, 3};
    setting.m_New_Items = {1029};
    for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams)  // from the 30th to the 40th level
        Sys::DataStore()->m_UserGameData->m_AgentUnlockData.SetStatus(pl->_agent_id, 40, false);
    // The records now say 40, so starting from 30 makes ten levels to tell of.
    for (const Ptr<PlayerStartedParam>& started : setting.m_PlStartedParams) started->_agent_lv = 30;
    const bool is_party = GetParam() == BATTLE_MODE::TAG;
    if (is_party) setting.m_SetPlParams[2]->_is_sample = true;
    Ui().OpenResultDialog();
    Pass(1);
    int skills = 0;
    bool goes_empty = false;
    // Goes through the pages until the dialog closes. The limit of 20 keeps a page that doesn't
    // react from holding up the test for good.
    for (int i = 0; i < 20 && Ui().m_IsOpenResultDialog; ++i) {
        Pass(0.8f);
        Picture();
        skills += World::FindComponent<NewSkillWindow>() != nullptr;
        goes_empty |= Shows("EXP +0");
        // A window lies over the page and takes the touch, so it has to be closed before the next
        // page can be asked for.
        Touch(World::FindComponent<WindowBase>() ? "OK" : "次へ");
    }
    EXPECT_FALSE(Ui().m_IsOpenResultDialog);
    EXPECT_TRUE(Ui().m_ResultDialog->Host().Active()) << "the empty battlefield is seen before the map comes";
    EXPECT_EQ(skills, !is_party);  // the second place opens on that way; parties aren't told
    EXPECT_EQ(goes_empty, is_party) << "whoever stands behind somebody lent learns nothing";
}
INSTANTIATE_TEST_SUITE_P(Parties, BattleResultTest, testing::Values(BATTLE_MODE::SINGLE, BATTLE_MODE::TAG));

std::string s_Goods;
// Stands in for the shop's page: it keeps what was asked for and ends at once, so the battle's
// question comes back.
Routine FakeShop(Component&, std::string goods) {
    s_Goods = goods;
    co_return;
}

TEST_F(BattleScreenTest, OffersToGoOnAfterADefeat) {
    Begin({AGENT_ID{1}}, BATTLE_MODE::SINGLE);
    int& gem = Sys::DataStore()->m_UserGameData->m_Status.m_Gem;
    AddPage(MAIN_MENU_KIND::BANNER, FakeShop);
    // Brings about the defeat without waiting for enemies: no health left, and the turn set to the
    // state in which that is checked.
    const auto fall = [] {
        Setting().m_PlParam->_hp = 0;
        Sys::Battle()->m_TurnManager->SetState(BTL_TURN_STATE::RESULT_CHECK);
    };
    // The reference is to the player's own gems. They are taken away for now, so that the offer
    // has to lead to the shop, and kept for later.
    const int gems = std::exchange(gem, 0);
    fall();
    Touch("続ける");
    Touch("ジェム");
    Touch("はい");  // to the shop
    EXPECT_EQ(s_Goods, "gem");
    gem = gems;  // back from there, the question is the same
    Touch("ジェム");
    Touch("TAP");
    ASSERT_TRUE(Wait(IsMyTurn));
    EXPECT_TRUE(Setting().m_PlParam->IsFullHP());
    // Going on with gems has its price, while the video below restores the same health for another
    // payment.
    EXPECT_LT(gem, gems);
    fall();
    Touch("続ける");
    Touch("動画を見る");
    Touch("TAP");
    ASSERT_TRUE(Wait(IsMyTurn));
    EXPECT_TRUE(Setting().m_PlParam->IsFullHP());
    fall();  // an ember is left to pay with, but there is none
    Touch("続ける");
    // Stepping back from the ways to pay leads to the first question again, where giving up is
    // still possible.
    Touch("戻る");
    Touch("あきらめる");
    Touch("OK");  // a word of advice
}

}  // namespace
}  // namespace zel
