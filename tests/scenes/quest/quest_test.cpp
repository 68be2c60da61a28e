// The scene of quests with a player who has come some way, without a server.
#include "data/defs/enums/quest.h"
#include "../../engine/net/player_folder.h"
#include "../../onlooker.h"
#include "app/frame/scene.h"
#include "app/frame/service.h"
#include "data/actions/quests_features.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/system.h"
#include "data/defs/params.h"
#include "data/defs/params/quest.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/finisher.h"
#include "net/records/account.h"
#include "screens/quest/event_panels.h"
#include "screens/quest/story_page.h"
#include "ui/common/root.h"

namespace zel {

// Plays the quest scene frame by frame for a player made up in memory, touching things by their
// text or name and reading what the screen shows. The tests of the map first give the player
// progress and agents, perform features that are already due so that their windows stay away, and
// then enter the scene. Teller serves the window that is tested without the scene: it opens it in
// a coroutine and counts up only when the wait for it is over.
class Teller : public Component {
    COMPONENT(Teller, Component)
    int told = 0;
    Routine Tell(Training training, PourExperience::Poured poured) {
        co_await Open<LearnedWindow>(training, poured);
        ++told;
    }
};
FIELDS(Teller)

namespace {

class QuestScene : public PlayerFolderTest, protected Onlooker {
  protected:
    void SetUp() override {
        InstallTemplateFinisher();
        Params::LoadAtStart();
        SceneObject::New("SystemInstance")->Add<SystemInstance>()->LoadSubSystem();
        Pass(0.02f);
        Sys::CmnUI()->LoadCmnPerts();
        SysDataStore& store = *Sys::DataStore();
        store.LoadAssetBundleMasterData();
        store.InitUserGameDataSetting();
        UserTutorialData& lessons = store.m_UserGameData->m_TutorialData;
        lessons.SetStatus(TUTORIAL_STATUS::END);
        lessons._first_info_status.assign(lessons._first_info_status.size(), true);  // their pages are the server's
    }
    void TearDown() override {
        World::Clear();
        ForgetTemplates();
    }
    static UserGameData& User() { return CurrentPlayer(); }
    // Areas before this one are cleared, and so many stages of it.
    static void Come(int area, int stages) {
        // Come(3, 4) gives areas 1 and 2 ten stages each and area 3 four. Later areas aren't
        // touched, so a smaller call doesn't take back what a larger one gave.
        for (int no = 1; no <= area; ++no) {
            QuestUnlockParam& progress = User().m_QuestUnlockData.GetUnlockParam(no);
            progress.SetUnlock();
            progress._stage_progress = no < area ? 10 : stages;
        }
    }
    // The first visit loads the scene directly and doesn't use the argument. Only a later one
    // hands it on through Jump, so a test that needs it must enter twice.
    void Enter(ToQuest to = {}) {
        if (!Sys::Scene()->GetCurrent())
            World::LoadScene("SceneQuest");  // there is nothing to leave yet
        else
            Sys::Scene()->Jump("SceneQuest", std::move(to));
        // The page being left is a StoryPage as well. Without keeping hold of it the wait below
        // would end at once on the old page; it goes on until that one is gone and a new one is
        // there.
        const Ref<StoryPage> old = World::FindComponent<StoryPage>();
        for (int i = 0; i < 500 && (!World::FindComponent<StoryPage>() || old); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));  // it loads beside the frames
            Pass(0.02f);
        }
        Pass(2);
    }
    void Touch(const std::string& what) {
        Onlooker::Touch(what);
        Pass(0.6f);
    }
};

TEST_F(QuestScene, TheMapLeadsToTheParty) {
    Come(3, 4);
    for (const int id : {1, 2, 3, 4, 5}) User().ObtainAgent(AGENT_ID{id}, 10 + id);
    while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
    Enter();
    Touch("出撃準備");
    ASSERT_TRUE(Shows("バトル開始"));
    Touch("Member1");
    Picture();
}

TEST_F(QuestScene, WhatABattleLeftIsToldOnceAndInItsOrder) {
    Come(1, 4);
    User().ObtainAgent(AGENT_ID{1}, 8);
    while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
    Enter();
    // Raised after the first visit, when the features due at four stages had been dealt with, so
    // that only the news of the fifth stage is left to tell.
    User().m_QuestUnlockData.GetUnlockParam(1)._stage_progress = 5;
    Sys::DataStore()->UpdateAgentUnlock();
    ToQuest to{.is_from_battle = true, .opened_stage = 6};
    to.rewards = {{INCENTIVE_KIND::GEM, 0, 50, "初回クリア報酬", 0, 0}};
    Enter(to);
    std::vector<std::string> told;
    // Speeches and windows come one after another, so each turn handles whichever is up, until the
    // map's own button shows. The limit of 30 turns ends the test even if it never does.
    for (int i = 0; i < 30 && !Shows("出撃準備"); ++i) {
        if (Shows("Board")) {  // somebody speaks
            Touch("Board");
            continue;
        }
        if (Shows("OK")) {
            Pass(0.6f);
            // TextOf gives empty text for a label that isn't there, so the sum is the heading
            // whichever of the two labels the window has.
            told.push_back(TextOf("Label_Title") + TextOf("Label_Name"));
            Touch("OK");
        }
        Pass(1);
    }
    EXPECT_EQ(told, (std::vector<std::string>{"初回クリア報酬", "ゴルド", "新機能開放！"}));
    EXPECT_EQ(TextOf("Label_Stage"), "1-6");
    Picture();
    Enter();
    EXPECT_TRUE(Shows("出撃準備")) << "nothing is told twice";
}

// What has opened is there at once, not only at the next visit.
TEST_F(QuestScene, TheMapShowsWhatItSaysHasOpened) {
    const struct {
        SYSTEM_LOCK_KIND feature;
        std::string text;
        std::vector<std::string> buttons;
    } cases[] = {
        {SYSTEM_LOCK_KIND::QUEST_AUTO_LOCK, "\"オートバトル\"が開放されました", {}},
        {SYSTEM_LOCK_KIND::EX_TOWER_LOCK, "\"訓練塔\"が新たに開放されました", {"Button_Tower", "Button_Shadows"}},
        {SYSTEM_LOCK_KIND::HARD_MODE_LOCK, "\"深夜のストーリー\"が新たに開放されました", {"Button_Hard"}}};
    User().ObtainAgent(AGENT_ID{1}, 8);
    User().m_Status.m_AddAp = 10;
    for (const auto& each : cases) {
        SCOPED_TRACE(each.text);
        const int stage = NimbrelDef::GetSystemLock(each.feature)->_terms_stage_id;
        // Stages are counted on through areas of ten: 25 gives area 3 with 5 done. 30 gives area 4
        // with none done or, where there is no area 4, area 3 with all ten.
        int area = stage / 10 + 1;
        if (!QuestDef::GetAreaData(QUEST_KIND::STORY, area)) --area;  // it opens behind the last one
        Come(area, stage - 10 * (area - 1));
        // Other features due by this stage are opened beforehand, so that the window of the
        // feature under test is the one that comes up.
        for (const QuestSystemLockParam& lock : Params::Quest()->SystemLockTbl)
            if (lock._kind != each.feature && lock._kind != SYSTEM_LOCK_KIND::ADD_AP && lock._terms_stage_id <= stage)
                Perform(OpenFeature{lock});
        Enter();
        EXPECT_EQ(TextOf("Label_What"), each.text);
        Touch("OK");
        Pass(1);
        Picture();
        for (const std::string& button : each.buttons) EXPECT_TRUE(Shows(button)) << button;
    }
}

TEST_F(QuestScene, NotEverybodyIsAskedForAReview) {
    Come(2, 3);
    User().ObtainAgent(AGENT_ID{1}, 8);
    while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
    for (const std::string agency : {"", "vidadadazid_int"}) {
        Sys::DataStore()->m_Customer = Make<EntityCustomer>();
        Sys::DataStore()->m_Customer->agency = agency;
        // A visit sets this even when the player isn't asked, so it is taken back before each
        // case; otherwise the first visit could silence the second.
        User().m_HistoryData.m_RequestedReview = false;
        Enter();
        // The question comes only without an agency, yet the request counts as made in both cases.
        EXPECT_EQ(Shows("レビューのお願い"), agency.empty());
        EXPECT_TRUE(User().m_HistoryData.m_RequestedReview);
        if (agency.empty()) Touch("はい");
        User().m_HistoryData.m_IsClickOpinionFinish = false;
    }
}

TEST_F(QuestScene, WindowsOfTheWay) {
    Come(2, 3);
    for (const int id : {1, 2, 3, 4, 5, 6}) User().ObtainAgent(AGENT_ID{id}, 10 + id);
    while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
    for (const int cat : {4001, 4002, 4011}) User().m_Inventory._camp_cat->AddItem(cat);
    User().m_Inventory._material->AddItem(QuestDef::SKIP_TICKET, 3);
    User().m_QuestUnlockData.SetChallengeClear(1, {true, true, true}, false, false);
    // The flags are the word true as text. CatPlace2 stays shut below although CampCatFrame2Enable
    // is set, so the flag alone doesn't open the place.
    for (const char* feature : {"CampCatEnable", "CampCatFrame2Enable", "CampCatButtonEnable"})
        Sys::DataStore()->m_RemoteParam[feature] = "true";
    Enter();
    Touch("出撃準備");
    Touch("CatPlace2");
    EXPECT_TRUE(Shows("まだ解放されていません")) << "only the first place is open";
    Touch("OK");
    Touch("CatPlace1");
    Touch("Close");
    // Uses up all AP, so スキップ is touched with none left although three tickets are there.
    User().SubAp(User().GetAp());
    Touch("スキップ");
    Picture();
}

TEST_F(QuestScene, WhatATypeOrACampHasLearntIsTold) {
    PourExperience::Poured poured;
    // The list must not be empty. One skill serves both cases, because the window takes its
    // description from the skill and its heading from the training and the side.
    poured.learned = ArmsDef::GetOopartsPassiveSkillList(AGENT_TYPE::DEFENSE, ArmsDef::GetOopartsMaxLevel())[0];
    const struct {
        Training training;
        int side;
        const char* whom;
    } cases[] = {{Training::Ooparts, static_cast<int>(AGENT_TYPE::DEFENSE), "防御タイプLvUP！"},
                 {Training::Camps, static_cast<int>(AGENT_CAMP::OUKA), "オウカ陣営LvUP！"}};
    for (const auto& each : cases) {
        poured.before.side = each.side;
        const Ref<Teller> teller = SceneObject::New("Teller")->Add<Teller>();
        // Tell is left waiting at the window while frames pass. The count goes up only after OK
        // has closed it, so told being 1 shows that the coroutine went on, and did so once.
        teller->Tell(each.training, poured);
        Pass(1);
        EXPECT_EQ(TextOf("Label_Whom"), each.whom);
        EXPECT_EQ(TextOf("Label_What"), ArmsDef::GetArmsPassiveSkillDesc(poured.learned._skill_id));
        Touch("OK");
        EXPECT_EQ(teller->told, 1);
    }
}

}  // namespace
}  // namespace zel
