// Plays all shows. With WALK_PICTURES=folder it leaves sheets there, with SHOW_NAMES=EX_ of those whose names hold
// that.
#include "devscenes/battle/shows.h"

#include <filesystem>

#include "../../engine/net/player_folder.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/perform/shows.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params.h"
#include "data/defs/skill_id.h"
#include "engine/base/input.h"
#include "engine/draw/atlas.h"
#include "engine/draw/screen.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"
#include "engine/widget/view.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

// A sheet holds 24 pictures and measures 1520 by 1620. Each comes from 760 by 540 pixels of the
// screen, beginning 110 from its left edge, and 110 + 760 stays within the 960 that SetUp opens.
constexpr int kColumns = 4, kRows = 6, kLeft = 110, kWidth = 380, kHeight = 270;  // of the agent and the board

// Loads the scene for each test and plays shows in it frame by frame. An empty m_Folder means that
// no pictures are wanted: then this class opens no screen, and whatever looks at one has to ask
// for the folder first.
class ShowsTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        if (const char* folder = std::getenv("WALK_PICTURES")) {
            m_Folder = folder;
            std::filesystem::create_directories(m_Folder);
            ASSERT_TRUE(Screen::Open({"Shows", 960, 540, true}));
        }
        InstallTemplateFinisher();
        Params::LoadAtStart();
        SysNet::UseServer("http://127.0.0.1:9/");  // nobody is there
        World::LoadScene("SceneShows");
        // After 3000 frames without a ready scene the loop gives up, and the assertion below fails
        // instead of the test hanging.
        for (int i = 0; i < 3000 && !(scene && scene->IsReady()); ++i) {
            World::Frame(Clock::Nominal());
            if (const Ref<SceneObject> found = World::Find("SceneShows")) scene = found->Get<SceneShows>();
        }
        ASSERT_TRUE(scene && scene->IsReady());
        scene->m_HasCutins = m_Folder.empty();  // all would look alike
    }
    void TearDown() override {
        // A sheet that is only partly filled would be lost otherwise, as Keep writes full ones
        // only.
        if (!m_Folder.empty()) WriteSheet();
        World::Clear();
        if (!m_Folder.empty()) Screen::Close();
    }

    // The shot has to be taken after drawing and before Present. It needs an open screen.
    static Pixels Look() {
        Screen::Begin();
        View::Draw();
        Pixels picture = Screen::Shot();
        Screen::Present();
        return picture;
    }
    // How much light is new, in large patches, so that a trembling screen counts for little. When all grows dark, light
    // counts from there.
    static int Change(const Pixels& a, const Pixels& b) {
        // Each fourth pixel of each fourth row is read, 225 in a patch, and their three colour
        // bytes are added up; the highest byte is left out. A screen of 960 by 540 has 16 by 9
        // patches.
        constexpr int kPatch = 60;
        const auto sum = [](const Pixels& picture, int left, int top) {
            int light = 0;
            for (int y = top; y < top + kPatch; y += 4)
                for (int x = left; x < left + kPatch; x += 4)
                    for (int part = 0; part < 24; part += 8) light += static_cast<int>(picture.Row(y)[x] >> part & 255);
            return light;
        };
        std::vector<std::pair<int, int>> patches;
        for (int top = 0; top + kPatch <= a.height; top += kPatch)
            for (int left = 0; left + kPatch <= a.width; left += kPatch)
                patches.emplace_back(sum(a, left, top), sum(b, left, top));
        std::vector<float> shares;
        // The 1 added keeps a patch that was black from dividing by zero.
        for (const auto& [was, is] : patches) shares.push_back(static_cast<float>(is) / static_cast<float>(was + 1));
        std::ranges::sort(shares);
        // The share at a third of the sorted patches tells how far the picture as a whole has
        // darkened. It is capped at 1, so a brighter picture does not raise what is expected. If
        // most patches fall from 1000 to 500, the share is about 0.5, and one that only falls to
        // 900 counts as about 400 of new light.
        const float share = std::min(shares[shares.size() / 3], 1.0f);
        float change = 0;
        for (const auto& [was, is] : patches)
            change += std::max(static_cast<float>(is) - share * static_cast<float>(was), 0.0f);
        return static_cast<int>(change / 100);
    }
    // Half as large.
    void Keep(const Pixels& picture) {
        // The sheet is made, black and opaque, with its first picture; WriteSheet empties it, so
        // the next picture begins a new one.
        if (m_Sheet.argb.empty()) m_Sheet = Pixels(kColumns * kWidth, kRows * kHeight, 0xff000000);
        // Places fill from left to right, then downwards: picture 5 goes to column 1 of row 1, at
        // 380 and 270.
        const int left = m_Count % kColumns * kWidth, top = m_Count / kColumns * kHeight;
        for (int y = 0; y < kHeight; ++y)
            for (int x = 0; x < kWidth; ++x) m_Sheet.Row(top + y)[left + x] = picture.Row(2 * y)[kLeft + 2 * x];
        if (++m_Count == kColumns * kRows) WriteSheet();
    }
    // Whether any number is on display, which Play asks to weigh a change. The cast relies on the
    // scene's performer being a BattleShows.
    static bool HasNumbers() {
        const auto& stage = static_cast<const BattleShows&>(*Sys::Battle()->m_Performer);
        return std::ranges::any_of(stage.Host().GetAllBelow<BattleUIParameterNum>(),
                                   [](const Ref<BattleUIParameterNum>& each) { return each->Host().Active(); });
    }
    void WriteSheet() {
        // Sheets are numbered from 1 within a test, so AllEnd leaves AllEnd01.png first. Without
        // pictures nothing is written, so calling this after a full sheet does no harm.
        if (m_Count > 0) WritePng(fmt::format("{}/{}{:02}.png", m_Folder, m_Name, ++m_Sheets), m_Sheet);
        m_Count = 0;
        m_Sheet = {};
    }

    // How long it took.
    float Play(ShowId show) {
        // Only with pictures do these 60 frames pass, before the picture is taken that all later
        // ones are compared with.
        for (int i = 0; i < 60 && !m_Folder.empty(); ++i) World::Frame(Clock::Nominal());  // numbers of the last one go
        const Pixels before = m_Folder.empty() ? Pixels() : Look();
        Pixels best = before;
        int most = 0;
        scene->Play(show);
        const char* strips = std::getenv("SHOW_STRIPS");  // a row of pictures, so many frames apart, tells its course
        // Text that is no number, or one below 1, becomes 1, which keeps the remainder below from
        // dividing by zero.
        const int apart = strips ? std::max(std::atoi(strips), 1) : 5;
        int frames = 0, after = m_Folder.empty() ? 0 : 30;  // what panels become shines on
        // The countdown is only reached once the show has ended, so with pictures 30 more frames
        // follow it and without them none. The limit of 1200 lets a show that never ends return
        // all the same, with a length the caller can judge.
        for (; (scene->IsPlaying() || --after >= 0) && frames < 1200; ++frames) {
            World::Frame(Clock::Nominal());
            // Pictures are taken in the middle of each stretch: at 5 apart, in frames 2, 7, 12 and
            // so on.
            if (m_Folder.empty() || frames % apart != apart / 2) continue;
            if (strips) {
                // A strip has at most four rows of pictures: at 5 apart the last of its 16 is
                // taken in frame 77. A row left incomplete is filled below with the picture from
                // before the show, so the next show begins at the left.
                if (frames < 4 * apart * kColumns) Keep(Look());
                continue;
            }
            Pixels now = Look();
            // With numbers on display a change counts a quarter, so a picture without them wins
            // unless it changed far less.
            const int change = Change(before, now) / (HasNumbers() ? 4 : 1);  // they would hide what is looked for
            if (change > most) most = change, best = std::move(now);
        }
        while (strips && m_Count % kColumns) Keep(before);
        // One picture stands for the show, the one that changed most. If none changed, it is the
        // picture from before.
        if (!m_Folder.empty() && !strips) Keep(best);
        return static_cast<float>(frames) * Clock::Nominal();
    }

    Ref<SceneShows> scene;
    // The name is read while the fixture is constructed, when its test is already the current one.
    std::string m_Folder, m_Name = testing::UnitTest::GetInstance()->current_test_info()->name();

  private:
    Pixels m_Sheet;
    int m_Count = 0, m_Sheets = 0;
};

// "EX_" asks for all whose names hold it, "SKILL_METEOR,SKILL_BRAVE," for these.
bool IsAsked(const std::string& part, const std::string& name) {
    // Commas on both sides make whole names match: ",SKILL_METEOR," is not found in a list that
    // only has a longer name with the same beginning. Without a comma at the end any part of a
    // name will do.
    return part.ends_with(',') ? ("," + part).find("," + name + ",") != std::string::npos
                               : name.find(part) != std::string::npos;
}

TEST_F(ShowsTest, AllEnd) {
    const char* part = std::getenv("SHOW_NAMES");
    // The first round plays before the usual enemy, and the click at its end brings the boss for
    // the second. When names are asked for, only the first round is played.
    for (const bool boss : {false, true}) {
        for (const ShowId show : ShowId::All()) {
            if (part && !IsAsked(part, show.Name())) continue;
            EXPECT_LT(Play(show), 12) << show.Name() << (boss ? ", before a boss" : "");
        }
        if (part) break;
        scene->OnClickBoss();
    }
    EXPECT_EQ(m_Log.find("There is no "), m_Log.npos) << "a row asks for a sound or a word that nobody has";
}

TEST_F(ShowsTest, AnySkillIsFoundInFiveSeconds) {
    for (const auto& [word, show] : {std::pair("meteor", SKILL_ID::METEOR), std::pair("ex_178", SKILL_ID::EX_178),
                                     std::pair("brave", SKILL_ID::BRAVE)}) {
        int frames = 0;
        // One frame of the world comes first and then the input moves on, so a letter typed before
        // the call is there for the world to read.
        const auto pass = [&] { World::Frame(Clock::Nominal()), Input::NextFrame(), ++frames; };
        for (const char* letter = word; *letter; ++letter) {
            Input::Type(std::string(1, *letter));
            // At least one frame passes, then as many as it takes to the next multiple of ten, so
            // a letter is typed each ten frames. "meteor" takes 60 of the 300 frames allowed, as
            // typing counts, too.
            do pass();
            while (frames % 10);
        }
        while (!scene->IsPlaying() && frames < 300) pass();
        EXPECT_TRUE(scene->IsPlaying()) << word;
        EXPECT_EQ(scene->Chosen(), show);
        while (scene->IsPlaying()) pass();
    }
}

TEST_F(ShowsTest, WhateverChangesTheGroundIsMarked) {
    auto& stage = static_cast<BattleShows&>(*Sys::Battle()->m_Performer);
    // The pictures of all marks in the order they are found, each with a space behind it; the
    // expectations below depend on that order.
    const auto marks = [&] {
        std::string found;
        for (const Ref<Sprite>& each : stage.Host().GetAllBelow<Sprite>())
            if (each->Host().Name().starts_with("Mark")) found += each->sprite + " ";
        return found;
    };
    BattleRules& rules = *Sys::Battle()->m_Computer;
    PlayerParam& leader = *Sys::Battle()->Setting().m_MemberPlParams[0];
    // Takes over what the rules and the leader say now, lets one frame pass and then reads the
    // marks. Changes to either are only looked at through this.
    const auto tell = [&] {
        Sys::Battle()->m_Performer->CheckStageSkillEffect();
        stage._BtlUI->m_UIStatus->ApplyGround();
        World::Frame(Clock::Nominal());
        if (!m_Folder.empty()) Keep(Look());
        return marks();
    };
    EXPECT_EQ(tell(), "");
    rules.m_StageSpEnvList = {STAGE_SP_ENV::SP_1, STAGE_SP_ENV{4}};
    EXPECT_EQ(tell(), "") << "each comes with its name";
    // Until this count is raised, the two grounds set above stay without a mark. At 2 both have
    // been told, and the second gets its mark while the first stands in the bar.
    stage._BtlUI->m_UIStatus->m_GroundsTold = 2;
    EXPECT_EQ(tell(), "sp_env_4 ") << "the bar has the first";
    rules.m_StageTerrain = STAGE_TERRAIN::SNOW;
    leader._is_phalaenopsis = leader._is_lunaflarenopsis = 2;
    EXPECT_EQ(tell(), "sp_env_4 ") << "and the terrain, too";
    const auto& signs = stage._BtlUI->m_UIStatus->m_Signs_Ground;
    const auto is_shown = [](const Ref<Sprite>& sign) { return sign->Host().ActiveSelf(); };
    EXPECT_EQ(std::ranges::count_if(signs, is_shown), 4) << "beside both gardens";
    BATTLE_MODE& mode = Sys::Battle()->Setting().m_BattleMode;
    // The former mode is kept, since the steps after this one need it back.
    const BATTLE_MODE alone = std::exchange(mode, BATTLE_MODE::TAG);
    EXPECT_EQ(tell(), "sp_env_1 sp_env_4 ") << "a party's has no room for both";
    mode = alone;
    // Both the leader's values and the list have to be cleared before the last look, which expects
    // no mark to stay behind.
    leader._is_phalaenopsis = leader._is_lunaflarenopsis = 0;
    rules.m_StageSpEnvList.clear();
    EXPECT_EQ(tell(), "");
}

TEST_F(ShowsTest, TheStageHasItsWeather) {
    const auto pass = [](float seconds) {
        for (; seconds > 0; seconds -= Clock::Nominal()) World::Frame(Clock::Nominal());
    };
    // The numbers of the effects that do not end by themselves, which are those a weather leaves
    // running. Passing ones are left out.
    const auto lasting = [] {
        std::string found;
        for (const Ref<EffectBase>& each : Sys::Effect()->RootObj()->GetAllBelow<EffectBase>())
            if (each->m_IsNotAutoKill) found += std::to_string(static_cast<int>(each->m_No)) + " ";
        return found;
    };
    using enum STAGE_TERRAIN;
    // The rows are played in order on one stage, so each also checks that the effect of the row
    // before has gone. HEAT climbs to 3, returns to 2 and ends at 0, which covers a change of
    // level in both directions.
    static constexpr std::tuple<STAGE_TERRAIN, int, const char*> kWeathers[] = {{HEAT, 1, "98 "},
                                                                                {HEAT, 2, "99 "},
                                                                                {HEAT, 3, "100 "},
                                                                                {HEAT, 2, "99 "},
                                                                                {HEAT, 0, ""},
                                                                                {HIGH_WIND, 0, "101 "},
                                                                                {SAND_STORM, 0, "102 "},
                                                                                {RAIN, 0, "367 "},
                                                                                {GAS, 1, "456 "},
                                                                                {GAS, 3, "458 "},
                                                                                {MARSH, 0, "575 "},
                                                                                {SNOW, 0, "576 "},
                                                                                {MAGNETISM, 0, "947 "},
                                                                                {AVADRISESR, 0, "1136 "},
                                                                                {NONE, 0, ""}};
    for (const auto& [terrain, heat, effect] : kWeathers) {
        Sys::Battle()->m_Computer->m_StageTerrain = terrain;
        Sys::Battle()->Setting().m_StageTerrainHeatLevel = heat;
        Sys::Battle()->m_Performer->CheckStageSkillEffect();
        // The number can be checked after a tenth of a second, while a picture needs the weather
        // to have unfolded.
        pass(m_Folder.empty() ? 0.1f : 2.5f);
        EXPECT_EQ(lasting(), effect) << EnumText(terrain) << heat;
        if (!m_Folder.empty()) Keep(Look());
    }
    PlayerParam& leader = *Sys::Battle()->Setting().m_MemberPlParams[0];
    // Pointers to members let one loop set each of these in turn. Each is set back to 0 before the
    // next, so no two are on together.
    for (int PlayerParam::*skill :
         {&PlayerParam::_is_room, &PlayerParam::_is_whiteout, &PlayerParam::_is_astral_vision}) {
        leader.*skill = 1;
        Sys::Battle()->m_Performer->CheckStageSkillEffect();
        pass(0.6f);
        if (!m_Folder.empty()) Keep(Look());
        leader.*skill = 0;
    }
}

TEST_F(ShowsTest, WordsAtAGreatShadowFollowEachOther) {
    scene->OnClickBoss();
    auto& stage = static_cast<BattleShows&>(*Sys::Battle()->m_Performer);
    const std::string words[] = {"結界", "シールド", "反撃"};
    std::map<std::string, int> begun;
    // All three are told before the first frame passes, so they have to wait for each other.
    for (const std::string& word : words) stage.TellAtBoss(word);
    for (int frame = 0; frame < 180; ++frame) {
        for (const Ref<BattleUISimpleLabel>& each : stage.Host().GetAllBelow<BattleUISimpleLabel>())
            if (each->Host().Active()) begun.emplace(each->_Label->text, frame);
        World::Frame(Clock::Nominal());
    }
    EXPECT_EQ(begun[words[0]], 0);
    // Words begin 41 to 45 frames apart, so about at 0, 43 and 86.
    for (int i = 1; i < 3; ++i) EXPECT_NEAR(begun[words[i]] - begun[words[i - 1]], 43, 2) << words[i];
}

TEST_F(ShowsTest, CutinsHoldTheBoardAndEnd) {
    auto& stage = static_cast<BattleShows&>(*Sys::Battle()->m_Performer);
    BattleSetting& setting = Sys::Battle()->Setting();
    // Starts a cut-in and counts the time until it has ended, for 600 frames at most. One that is
    // over at once gives exactly 0. In frame 30 it is started again, which must neither restart
    // nor lengthen it, or the upper limits below would not hold.
    const auto seconds = [&](const std::function<void()>& start) {
        start();
        int frames = 0;
        for (; !stage.IsCutinEnd() && frames < 600; ++frames) {
            World::Frame(Clock::Nominal());
            if (frames == 30) start();  // ignored
            if (frames == 35 && !m_Folder.empty()) Keep(Look());
        }
        return static_cast<float>(frames) * Clock::Nominal();
    };
    const float alone = seconds([&] { stage.PlaySkillCutin(SKILL_ID::EX_5); });
    EXPECT_GT(alone, 0.5f);
    EXPECT_LT(alone, 2);
    EXPECT_LT(seconds([&] { stage.PlayBossCutin(ENEMY_ID::KING, BIG_BOSS_SKILL_ID{3}); }), 2);
    EXPECT_LT(seconds([&] { stage.PlayCaution(false); }), 2);
    EXPECT_GT(seconds([&] { stage.PlayCaution(true); }), 1);
    // Parties show all who live, and those who play by themselves nobody.
    setting.m_BattleMode = BATTLE_MODE::TAG;
    // Both new members are made from the first one before the list is replaced, so it is still
    // there to be read.
    setting.m_MemberPlParams = {Make<PlayerParam>(*setting.m_MemberPlParams[0]),
                                Make<PlayerParam>(*setting.m_MemberPlParams[0])};
    const float party = seconds([&] { stage.PlaySkillCutin(SKILL_ID::EX_5); });
    EXPECT_GT(party, 1.2f);
    // From here on the party plays by itself: the skill's cut-in takes no frame at all, and the
    // warning that lasted over a second before has to stay below one.
    setting.m_SetAutoModeSwitch = 1, setting.m_IsAvailableAuto = true;
    EXPECT_EQ(seconds([&] { stage.PlaySkillCutin(SKILL_ID::EX_5); }), 0);
    EXPECT_LT(seconds([&] { stage.PlayCaution(true); }), 1);
}

// Needs a screen even when no pictures are asked for, so it opens one and draws a frame before the
// scene is loaded.
class SeenShowsTest : public ShowsTest {
  protected:
    void SetUp() override {
        ASSERT_TRUE(Screen::IsOpen() || Screen::Open({"Shows", 960, 540, true}));
        Look();  // from the first frame on it is known how fine pictures have to be
        ShowsTest::SetUp();
    }
    void TearDown() override {
        ShowsTest::TearDown();
        Screen::Close();
    }
};
TEST_F(SeenShowsTest, EffectsArePaintedWhole) {
    const Ptr<Atlas> pictures = Atlas::Find("Effect");
    for (const char* name : {"flame", "butterfly"}) {
        const Region& region = SpriteRegion(*pictures->GetSprite(name));
        // The edges of a region are fractions of its texture, so they are multiplied by its width
        // to get pixels: 0.05 of 1024 would be 51, which is enough.
        EXPECT_GT((region.u1 - region.u0) * static_cast<float>(region.texture->Width()), 32) << name;
    }
}

}  // namespace
}  // namespace zel
