/*
 * Drives the app's services by hand, frame by frame, and checks scene jumps, restarts, pause,
 * states, effects, sound, touches, fades and clocks. The fixture loads a small scene, lets the
 * services start in it and then switches to the real assets; tests that jump switch back to the
 * scenes made for tests. Since a frame has a fixed length of 1/60 s, times can be checked as
 * numbers of frames. Music is the exception: it gets ready in real time, so those tests wait for
 * it.
 */
#include <gtest/gtest.h>

#include "app/frame/app.h"
#include "app/frame/behaviour.h"
#include "app/frame/pause.h"
#include "app/frame/scene.h"
#include "app/frame/service.h"
#include "app/frame/state_machine.h"
#include "app/frame/timer.h"
#include "app/frame/trash.h"
#include "app/services/effect.h"
#include "app/services/effect_looks.h"
#include "app/services/fade.h"
#include "app/services/input.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/template_sounds.h"
#include "app/services/tween.h"
#include "data/defs/enums/sound.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "engine/base/assets.h"
#include "engine/base/input.h"
#include "engine/base/log.h"
#include "engine/media/listen.h"
#include "engine/net/files.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/button_click.h"

using namespace zel;

namespace {

// The scenes and the stage write into these. They outlive a test, so one that compares them
// empties them first or takes the text out with std::exchange.
std::string g_Stages, g_Covers;
// Called with the scene's name and the stage, such as "SceneB Load", so that a test can ask for a
// jump or throw at just that moment. A test that sets it has to empty it again: the function may
// hold references to the test's locals.
std::function<void(const std::string&)> g_OnStage;

class TestScene : public SceneBase {
    COMPONENT(TestScene, SceneBase)
    void Init() override {
        g_Stages += Name() + " Init ";
        // Set during Init and run when the scene is left, so the name given here is that of the
        // old scene.
        m_ExitCallback = [this] {
            g_Stages += "Exit ";
            if (g_OnStage) g_OnStage(Name() + " Exit");
        };
        if (g_OnStage) g_OnStage(Name() + " Init");
    }
    bool Load() override {
        g_Stages += "Load ";
        if (g_OnStage) g_OnStage(Name() + " Load");
        return true;
    }
    bool Unload() override { return g_Stages += "Unload ", true; }
    void Final() override { g_Stages += "Final "; }
};
FIELDS(TestScene)

class TestStage : public Singleton<TestStage>, public SceneStage {
    COMPONENT(TestStage, Singleton<TestStage>)
    void DeleteLocalUI() override {}
    void DeleteNewUIRoot() override {}
    void OnSceneWake() override {}
    void ApplyAutoMoveLocalUI() override {}
    void OpenSceneLD(bool) override { g_Covers += "covered "; }
    void CloseSceneLD() override { g_Covers += "free "; }
    void ClearAllDialog() override {}
    void ShowPerformance(const std::string&) override {}

  protected:
    // One stage is built for the whole test and has to last through several changes of scene.
    void Initialize() override { Host().Keep(); }
};
FIELDS(TestStage)

enum class TURN { FIRST, SECOND, MISSING };
class TestTurns : public Component {
    COMPONENT(TestTurns, Component)
    std::string steps;
};
FIELDS(TestTurns)

class TestTurn : public State<TURN, TestTurns> {
    COMPONENT(TestTurn, AppBehaviour)
    void Enter() override { tell(" in "); }
    void Exit() override { tell(" out "); }
    void Move() override { tell(" moves "); }

  private:
    void tell(const char* what) {
        // Writes the number of the state, a "!" if it is enabled at that moment, and what happens.
        // "1! moves " is the second state moving while enabled.
        m_Owner->steps += std::to_string(static_cast<int>(m_No)) + (Enabled() ? "!" : "") + what;
    }
};
FIELDS(TestTurn)

class ServicesTest : public testing::Test {
  protected:
    ServicesTest() {
        SetPlayerFolder(testing::TempDir() + "/services_test");
        // The small scenes are here. The root changes to the real assets once the services are
        // loaded.
        SetAssetsRoot("tests/app/assets");
        // Parameter sets and most services are not part of this.
        SetLogSink([](LogLevel, std::string_view) {});
        World::Clear();
        World::LoadScene("SceneA");
        // One frame after the scene is loaded, before the services are asked for.
        Frames(1);
        SystemInstance::WFI()->LoadSubSystem();
        SetAssetsRoot("assets");
    }
    ~ServicesTest() override {
        // The world goes while the log is still silent; only then does the log get its usual way
        // out again.
        World::Clear();
        SetLogSink(nullptr);
    }
    static void Frames(int count) {
        while (count--) {
            World::Frame(1 / 60.f);
            // Comes after the world's frame, so that what was pressed before the call is still new
            // to the services in that frame.
            Input::NextFrame();
        }
    }
};

}  // namespace

TEST_F(ServicesTest, AJumpLeadsThroughAllStagesInTime) {
    g_Stages.clear();
    SetAssetsRoot("tests/app/assets");
    Frames(3);
    Sys::Scene()->ReqJumpAsync("SceneB", true);
    Frames(2);
    // Load belongs to SceneA, whose Init ran in the fixture before the text was cleared. Unload
    // and Final are the beginning of the jump. Taking the text out lets the loop below wait for
    // the next word.
    EXPECT_EQ(std::exchange(g_Stages, ""), "Load Unload Final ");
    int frames = 0;
    while (g_Stages.empty() && ++frames < 200) Frames(1);
    // One frame until the load begins, one until it is ready, and 0.8 s, which are 49 frames.
    EXPECT_EQ(frames, 52);
    Frames(2);
    EXPECT_EQ(g_Stages, "Exit SceneB Init Load ");
    EXPECT_EQ(World::ActiveScene(), "SceneB");
    // The object with the services has come through the jump.
    EXPECT_EQ(World::Roots().front()->Name(), "SystemInstance");
    // A scene that doesn't exist must not keep the jump asked for right after it from arriving.
    Sys::Scene()->ReqJumpAsync("no such scene", false);
    Sys::Scene()->ReqJumpAsync("SceneA", false);
    Frames(80);
    EXPECT_EQ(World::ActiveScene(), "SceneA");

    // Somebody wants to go elsewhere in the frame in which the jump ends.
    g_Stages.clear();
    // SceneA leaves for SceneB, and at that moment a jump back to SceneA is asked for.
    g_OnStage = [](const std::string& now) {
        if (now == "SceneA Exit") Sys::Scene()->ReqJumpAsync("SceneA", false);
    };
    Sys::Scene()->ReqJumpAsync("SceneB", false);
    Frames(200);
    // SceneB has no Init here: the second wish replaces it before it begins. SceneA begins anew
    // although it was the one just left, and Exit comes once.
    EXPECT_EQ(g_Stages, "Unload Final Exit SceneA Init Load ");
    EXPECT_FALSE(Sys::Scene()->IsLoading());
    g_OnStage = nullptr;
}

TEST_F(ServicesTest, AJumpIsCoveredUntilSomeSceneIsReady) {
    SetAssetsRoot("tests/app/assets");
    SceneObject::New("Stage")->Add<TestStage>();
    const struct {
        const char* stage;
        bool fails;
        const char* end;
    } cases[] = {{"SceneB Load", false, "SceneA"},  // which that scene asks for
                 {"SceneB Init", true, "SceneRestart"},
                 {"SceneB Load", true, "SceneRestart"}};
    for (const auto& [stage, fails, end] : cases) {
        // The two ways a jump goes wrong: the new scene wants to go on at once, or it throws
        // during Init or Load. After a throw the game must arrive at SceneRestart.
        g_OnStage = [&](const std::string& now) {
            if (now != stage) return;
            if (fails) throw std::runtime_error("on purpose");
            Sys::Scene()->ReqJumpAsync(end, true);
        };
        Sys::Scene()->ReqJumpAsync("SceneB", true);
        Frames(200);
        EXPECT_EQ(World::ActiveScene(), end) << stage;
        // Both jumps ask for the cover, but it is lifted once, at the very end. A "free" in
        // between would show a scene that isn't ready.
        EXPECT_EQ(std::exchange(g_Covers, ""), "covered covered free ") << stage;
    }
    // The function holds references to the loop's variables, which are gone by now.
    g_OnStage = nullptr;
}

TEST_F(ServicesTest, WhatWasLoadedAheadIsThereSoon) {
    SetAssetsRoot("tests/app/assets");
    Frames(3);
    struct Case {
        const char *ahead, *next;
        bool soon;
    };
    // The order matters: each case starts where the last one ended, from SceneA to SceneB and
    // back, twice. So no jump leads to the scene that is there already.
    for (const Case& jump : {Case{"SceneB", "SceneB", true}, Case{"SceneB", "SceneA", false},
                             Case{"no such scene", "SceneB", false}, Case{"SceneA", "SceneA", true}}) {
        Sys::Scene()->LoadAhead(jump.ahead);
        Frames(50);
        // Loading ahead must not change the scene by itself.
        EXPECT_NE(World::ActiveScene(), jump.next);
        Sys::Scene()->ReqJumpAsync(jump.next, true);
        int frames = 0;
        while (World::ActiveScene() != jump.next && ++frames < 200) Frames(1);
        // An ordinary jump takes about 50 frames, as the first test shows, so 20 tells the two
        // apart with room on both sides.
        EXPECT_EQ(frames < 20, jump.soon) << frames << " to " << jump.next;
        Frames(3);
    }
}

TEST_F(ServicesTest, RestartReplacesWhatHoldsAPlayerAndKeepsTheRest) {
    const Ref<SysSound> sound = Sys::Sound();
    const Ref<SysApp> app = Sys::App();
    const int objects = static_cast<int>(World::Roots().size()), services = SystemInstance::WFI()->Host().ChildCount();
    // A hundred times, so that even one object left behind by a restart shows in the counts below.
    for (int i = 0; i < 100; ++i) {
        SystemInstance::Restart();
        EXPECT_NE(Sys::Sound(), sound);
        Frames(1);
    }
    // A Ref becomes empty when its object is gone, so this shows that the first sound service was
    // really destroyed and not just replaced.
    EXPECT_FALSE(sound);
    EXPECT_EQ(Sys::App(), app);
    EXPECT_EQ(static_cast<int>(World::Roots().size()), objects);
    EXPECT_EQ(SystemInstance::WFI()->Host().ChildCount(), services);
}

TEST_F(ServicesTest, TheServersTimeGoesOnWhileTheMachineSleeps) {
    SysApp& app = *Sys::App();
    constexpr double kNight = 8 * 3600;
    app.AddSleep(1e7);
    const DateTime evening = app.GetExternalDateTime();
    // The number is a total and not an addition: from 1e7 to 1e7 + 28800 the clock moves on by
    // 28800 seconds, not by the whole sum.
    app.AddSleep(1e7 + kNight);
    EXPECT_EQ(app.GetExternalDateTime().SecondsSince(evening), kNight);
}

TEST_F(ServicesTest, PauseHoldsWhatItMustAndNothingElse) {
    float held = 0, free = 0;
    // Moves a value from where it is to 1 within one second. Only the tween handed to ToWithPause
    // obeys the pause.
    const auto move = [&](float& value) {
        return Tween::To(
            Sys::App(), [&] { return value; }, [&](float v) { value = v; }, 1.f, 1);
    };
    Sys::Tween()->ToWithPause(move(held));
    move(free);
    const Ref<EffectBase> stands = Sys::Effect()->CreateEffect(Effect(12), 0, 0);
    // The same effect, but the last argument lets it go on during a pause.
    const Ref<EffectBase> goes =
        Sys::Effect()->CreateEffect(Effect(12), 0, 0, 1, EFFECT_LAYER::NORMAL, false, {}, true);
    ASSERT_TRUE(stands && goes);
    Frames(6);
    Sys::Pause()->SetPause(true);
    const float before = held;
    const float life = stands->m_AutoKillTimer;
    Frames(30);
    EXPECT_EQ(held, before);
    // The free one has had 36 frames by now, which is 0.6 of its second.
    EXPECT_GT(free, 0.5f);
    EXPECT_EQ(stands->m_AutoKillTimer, life);
    EXPECT_TRUE(stands->GetMainParticle()->IsPaused());
    EXPECT_FALSE(goes->GetMainParticle()->IsPaused());
    Sys::Pause()->SetPause(false);
    Frames(60);
    EXPECT_EQ(held, 1);
    // A tween that has ended must leave the list of those that can be paused.
    EXPECT_TRUE(Sys::Tween()->m_List.empty());
}

TEST_F(ServicesTest, OnlyTheCurrentStateIsEnabled) {
    const Ref<TestTurns> turns = SceneObject::New("turns")->Add<TestTurns>();
    StateMachine<TURN, TestTurns> machine;
    for (const TURN no : {TURN::FIRST, TURN::SECOND}) machine.Add(no, TestTurn::StaticType(), turns, false);
    machine.Change(TURN::SECOND);
    machine.CurrentState()->Move();
    machine.Change(TURN::SECOND);
    machine.Change(TURN::FIRST);
    // Enter runs before the state is enabled, so "in" has no "!". Changing to the state that is
    // there already leaves it and enters it again. The very first "0 out" has no "!" either: the
    // first state added is current from the start, but not enabled.
    EXPECT_EQ(std::exchange(turns->steps, ""), "0 out 1 in 1! moves 1! out 1 in 1! out 0 in ");
    machine.Change(TURN::MISSING);
    // A state that was never added still makes the current one leave, but nothing is entered and
    // the current one stays FIRST.
    EXPECT_EQ(turns->steps, "0! out ");
    EXPECT_EQ(machine.CurrentState()->m_No, TURN::FIRST);
}

TEST_F(ServicesTest, EveryEffectNumberShowsSomething) {
    // Numbers start at 1, and MAX_NUM is the end and no effect itself.
    for (int i = 1; i < static_cast<int>(EFFECT_NO::MAX_NUM); ++i) {
        const Ref<EffectBase> effect = Sys::Effect()->CreateEffect(Effect(i), 0, 0);
        ASSERT_TRUE(effect && !effect->GetAllParticle().empty()) << i;
        effect->Host().DestroyNow();
    }
}

TEST_F(ServicesTest, WrongLooksAreToldAndHarmless) {
    static constexpr const char* kWrong[] = {"1 = dot",         "1 = dot red",  "1 = line gold",  "1 = dot gold x",
                                             "1 = dot gold up", "1 = bad gold", "one = dot gold", "1"};
    for (const char* line : kWrong) {
        ReplaceAssets(
            {{"effect/looks.txt", "colour gold = ffffff ffff00\nlook dot = ball 1 20 0.5\nlook bad = nobody 1 2 3"},
             {"effect/effects.txt", std::string(line) + "\n2 = dot gold loop + dot gold at=0.5  # two dots"}});
        // Looks that were read before would otherwise hide the replaced texts.
        ForgetEffectLooks();
        std::string log;
        SetLogSink([&](LogLevel level, std::string_view text) { log += level == LogLevel::Error ? text : ""; });
        EXPECT_FALSE(EffectTemplate(1)) << line;
        // The sink writes into `log`, which ends with this round of the loop.
        SetLogSink(nullptr);
        EXPECT_NE(log.find("line 1"), std::string::npos) << line << ": " << log;
        EXPECT_TRUE(EffectTemplate(2)) << line;
        // What follows the # in a line is kept as the effect's purpose.
        EXPECT_EQ(EffectPurpose(2), "two dots");
    }
    // Back to the real texts, and the looks made from the false ones are forgotten, so that later
    // tests read the right ones.
    ReplaceAssets({});
    ForgetEffectLooks();
}

TEST_F(ServicesTest, EffectsRescaleAndEnd) {
    const Ref<EffectBase> effect = Sys::Effect()->CreateEffect(Effect(22), 0, 0);
    const Ref<ParticleSystem> particle = effect->GetMainParticle();
    const float size = particle->size.a, speed = particle->speed.b;
    effect->SetScale(2);
    EXPECT_FLOAT_EQ(particle->size.a, size * 2);
    // A scale counts from the original size and not from the last one: after 2 and 0.5, 1 gives
    // back exactly the first values.
    effect->SetScale(0.5f)->SetScale(1);
    EXPECT_FLOAT_EQ(particle->size.a, size);
    EXPECT_FLOAT_EQ(particle->speed.b, speed);
    bool ended = false;
    effect->SetEndCallback([&](Ref<EffectBase>) { ended = true; });
    Frames(200);
    EXPECT_TRUE(ended);
    // After its end the effect is destroyed as well, so the Ref is empty.
    EXPECT_FALSE(effect);
    EXPECT_FALSE(Sys::Effect()->CreateEffect(EFFECT_NO::MAX_NUM, 0, 0));
}

TEST_F(ServicesTest, NoButtonIsSilent) {
    constexpr const char *kUsual = "lab_002_select_small", *kOwn = "lab_004_cancel";
    for (const char* name : {kUsual, kOwn}) Sys::Sound()->SetSEName(name, name, "", SOUND_LOAD::BATTLE);
    // A sound that was played leaves a child with its name under SERoot, whether or not it can
    // still be heard.
    const auto heard = [](const char* name) { return World::Find("SERoot")->FindChild(name) != nullptr; };
    const Ref<SceneObject> button = SceneObject::New("Button");
    AroundButtonClick(*button, [] { Sys::Sound()->PlaySE(SE_NAME::LAB_004_CANCEL); });
    EXPECT_TRUE(heard(kOwn));
    // A click that plays a sound of its own gets no usual one on top. This has to be checked
    // before the second click, which adds the usual one.
    EXPECT_FALSE(heard(kUsual));
    AroundButtonClick(*button, [] {});
    EXPECT_TRUE(heard(kUsual));
}

TEST_F(ServicesTest, Sounds) {
    const Ref<SysSound> sound = Sys::Sound();
    EXPECT_FALSE(sound->PlayClipSE(SE_NAME::LAB_004_CANCEL));
    sound->PlaySE(SE_NAME::LAB_004_CANCEL)->Wait(1);  // not registered: nothing plays, nothing breaks
    sound->SetSEName("lab_004_cancel", "lab_004_cancel", "", SOUND_LOAD::BATTLE);
    const Ref<SoundBase> se = sound->PlayClipSE(SE_NAME::LAB_004_CANCEL, true);
    ASSERT_TRUE(se);
    sound->SetPauseSE(true);
    // A second of pause is longer than the sound, and it is still there. Without the pause, 20
    // frames are enough to end it.
    Frames(60);
    EXPECT_TRUE(se);
    sound->SetPauseSE(false);
    Frames(20);
    EXPECT_FALSE(se);
    // Unloading must not undo the registration: the same name is played again below without
    // another SetSEName.
    sound->UnloadResources();

    // One that waits for its moment is paused with the game, and still comes back.
    const Ref<SoundBase> waits = sound->PlayClipSE(SE_NAME::LAB_004_CANCEL, true, true);
    // Read before the wait begins, as this is the volume that has to be there again after the
    // pause.
    const float volume = waits->Source().Volume();
    waits->Wait(0.3f);
    sound->SetPauseSE(true);
    Frames(5);
    sound->SetPauseSE(false);
    EXPECT_EQ(waits->Source().Volume(), volume);
    waits->Stop();

    const auto bring = [] {
        const Ref<SceneObject> object = SceneObject::New("Bell");
        // Off while it is put together, so that the clip is known before the object wakes and
        // starts to play.
        object->SetActive(false);
        const Ref<SEProperty> brought = object->Add<SEProperty>();
        brought->clip = "acv_get";
        object->SetActive(true);
        return brought;
    };
    const Ref<SEProperty> bell = bring();
    EXPECT_TRUE(bell->Source().IsPlaying());
    // The length of the clip in frames and a tenth of a second more. Then the object has removed
    // itself.
    Frames(static_cast<int>(bell->Source().clip->Length() * 60) + 6);
    EXPECT_FALSE(bell);
    const Ref<SEProperty> hidden = bring();
    hidden->Host().SetActive(false);
    EXPECT_FALSE(hidden->Source().IsPlaying());

    sound->SetBGMName("bgm_006", "bgm_006", "", SOUND_LOAD::ANY);
    const auto comes = [&] {
        for (int i = 0; i < 1000 && !sound->IsPlayingBGM(); ++i) {
            Frames(1);
            // A tune gets ready in real time, while frames run here as fast as they can. The sleep
            // gives it up to 5 seconds in all.
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return sound->IsPlayingBGM();
    };
    sound->PlayBGM(BGM_NAME::BGM_006, true);
    EXPECT_TRUE(comes());
    const Ref<SceneObject> film = SceneObject::New("Film");
    film->SetActive(false);
    film->Add<FilmMusic>()->tune = BGM_NAME::BGM_006;
    // Music of a film plays on the second channel for as long as its object is active, and ends
    // when it is hidden.
    for (const bool is_seen : {true, false}) {
        film->SetActive(is_seen);
        Frames(3);
        EXPECT_EQ(sound->IsPlayingBGM(BGM_CHANNEL::SUB_CHANNEL), is_seen);
    }
    // The next tune is still being made when the last one has faded.
    sound->SetBGMName("bgm_005", "bgm_005", "", SOUND_LOAD::ANY);
    sound->StopBGMFadeOut(0.1f);
    sound->PlayBGM(BGM_NAME::BGM_005, true);
    // The fade lasts 6 frames, so after 12 it is over. Its end must not stop the tune that was
    // asked for meanwhile.
    Frames(12);
    EXPECT_TRUE(comes());
    // The same tune is stopped and wanted again within one frame. The stop, at once or at the end
    // of its fade, must not win over the later wish.
    for (const bool fades : {false, true}) {
        fades ? sound->StopBGMFadeOut(0.1f) : sound->StopBGM();
        sound->PlayBGM(BGM_NAME::BGM_005, true);
        Frames(12);
        EXPECT_TRUE(sound->IsPlayingBGM()) << "stopped and begun anew in one frame; fading: " << fades;
    }
    // One that isn't wanted any more when it is ready stays silent.
    sound->SetBGMName("bgm_004", "bgm_004", "", SOUND_LOAD::ANY);
    sound->PlayBGM(BGM_NAME::BGM_004, true);
    sound->PlayBGM(BGM_NAME::BGM_005, true);
    bool is_made = false;
    // Asks for the same clip only to learn when it is ready. Before that moment the check below
    // would prove nothing.
    SoundClip::FindMusicLater("bgm_004", [&](const Ptr<SoundClip>&) { is_made = true; });
    for (int i = 0; i < 1000 && !is_made; ++i) {
        Frames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_EQ(World::Find("BGMRoot")->FindChild("BGMPlayer_1")->Get<SoundBase>()->Source().clip->Name(), "bgm_005");
    sound->SetMasterVolumeBGM(0);
    sound->SetMasterVolumeBGM(0.5f);
    sound->StopBGMFadeOut(0.1f);
    Frames(12);
    EXPECT_FALSE(sound->IsPlayingBGM());
    // MAX_NUM stands for no tune.
    EXPECT_EQ(sound->CurrentBGM(), BGM_NAME::MAX_NUM);
}

// Making it may take longer than the last one fades.
TEST_F(ServicesTest, ATuneOnItsWayOutlastsFades) {
    const Ref<SoundBase> player = SceneObject::New("Player")->Add<SoundBase>();
    // Otherwise the player could remove itself when its sound ends, and the loop needs it four
    // times.
    player->IsAutoKill = false;
    player->Source().clip = SoundClip::Find("acv_get");
    void (*const fades[])(SoundBase&) = {
        [](SoundBase& tune) { tune.PlayFadeIn(0.1f, true); },
        [](SoundBase& tune) { tune.PauseFadeOut(0.1f); },
        [](SoundBase& tune) { tune.ResumeFadeIn(0.1f); },
        [](SoundBase& tune) { tune.StopFadeOut(0.1f); },
    };
    for (const auto& fade : fades) {
        // A new key for each fade, so that IsPrepare can't be true because of the round before.
        const auto next = std::make_shared<int>();
        fade(*player);
        player->Prepare(next);
        // Twice the length of the fade: its end has passed, and the player must still be waiting
        // for this key.
        Frames(12);
        EXPECT_TRUE(player->IsPrepare(next)) << "fade " << &fade - fades;
    }
    EXPECT_FALSE(player->Source().IsPlaying());
}

TEST_F(ServicesTest, ALateSoundIsAsStrongAsOneAtOnce) {
    // Has to be set before the device is opened, so that OpenAL plays to nowhere and the test
    // needs no sound card.
    setenv("ALSOFT_DRIVERS", "null", true);
    ASSERT_TRUE(StartListening());
    const char* const blow = "pl_atk_pistol_normal";
    Sys::Sound()->SetSEName(blow, blow, "", SOUND_LOAD::BATTLE);
    std::size_t begun = 0;
    // Plays the blow and adds up the squares of all samples heard within a second. A late start
    // moves the sound but must not change the sum, as long as it still ends within the 60 frames.
    const auto power = [&](float delay, bool stops = false) {
        const std::shared_ptr<ISound> sound = Sys::Sound()->PlaySE(blow);
        if (delay > 0) sound->Wait(delay);
        if (stops) sound->Stop();
        double sum = 0;
        for (int frame = 0; frame < 60; ++frame) {
            Frames(1);
            const Heard heard = Listen(1 / 60.0);
            for (const std::int16_t sample : heard.samples) sum += static_cast<double>(sample) * sample;
            begun += heard.begun.size();
        }
        return sum;
    };
    const double at_once = power(0);
    // Makes sure that something was heard at all; the ratios below would mean nothing with
    // silence.
    EXPECT_GT(at_once, 1e9);
    // The shortest waits end before the source itself is held.
    for (const float delay : {0.01f, 0.03f, 0.3f}) EXPECT_NEAR(power(delay) / at_once, 1, 0.02) << delay;
    // Stopped while it waits, it must not be heard later. A thousandth leaves room for a trace of
    // the beginning.
    EXPECT_LT(power(0.02f, true), at_once / 1000) << "stopped before its time";
    // One at once and three late ones make four; the one that was stopped is missing.
    EXPECT_EQ(begun, 4u);  // what was muted at once isn't told
    CloseSoundDevice();
}

TEST_F(ServicesTest, TouchEdgesAndPinch) {
    const Ref<SysInput> input = Sys::Input();
    Input::Press(1, {100, 100});
    Frames(1);
    // The press is new for one frame. In the next the finger is still down, but the trigger is 0
    // again.
    EXPECT_EQ(input->GetTrg(), 1);
    Input::Move(1, {154, 100});
    Frames(1);
    EXPECT_EQ(input->GetTrg(), 0);
    EXPECT_EQ(input->GetTouchPos(), (Vec2{154, 100}));
    Input::Release(1);
    Frames(1);
    EXPECT_EQ(input->GetRel(), 1);
    Frames(1);
    Input::Press(1, {100, 100});
    Input::Press(2, {200, 100});
    Frames(1);
    Input::Move(1, {90, 100});
    Input::Move(2, {210, 100});
    Frames(1);
    EXPECT_TRUE(input->m_IsPinch);
    // The fingers were 100 apart and are now 120, from 90 to 210, so the difference is 20.
    EXPECT_FLOAT_EQ(input->m_PinchDiff, 20);
    Input::TurnWheel(1);  // not under a finger
    EXPECT_EQ(Input::Touches().size(), 2u);
    Input::Cancel();
    Frames(2);
    // With no finger down the wheel acts as a pinch. It lasts one frame, since nothing tells that
    // a wheel has ended.
    Input::TurnWheel(1);
    Input::TurnWheel(1);
    Frames(1);
    EXPECT_TRUE(input->m_IsPinch);
    EXPECT_GT(input->m_PinchDiff, 0);
    Frames(1);
    EXPECT_FALSE(input->m_IsPinch);
    Input::TurnWheel(-1);
    // A finger that comes down right after the wheel counts as an ordinary press and must not be
    // lost to the pinch.
    Input::Press(1, {100, 100});
    Frames(1);
    EXPECT_EQ(input->GetTrg(), 1);
    // Input is shared by the whole program, so no finger may stay down for the next test.
    Input::Cancel();
    Frames(2);
}

TEST_F(ServicesTest, FadesCoverAndReveal) {
    const Ref<SysFade> fade = Sys::Fade();
    fade->SetFade(FADE_TYPE::OUT, FADE_COLOR::BLACK, 0.1f);
    // OUT begins uncovered and ends at 1; IN begins at 1. Both must hold right after the call,
    // before any frame, or the screen would flicker.
    EXPECT_EQ(fade->m_Alpha, 0);
    Frames(10);
    EXPECT_EQ(fade->m_Alpha, 1);
    EXPECT_FALSE(fade->IsFade());
    fade->SetFade(FADE_TYPE::IN, FADE_COLOR::BLACK, 0.1f);
    EXPECT_EQ(fade->m_Alpha, 1);
    Frames(3);
    EXPECT_TRUE(fade->IsFade());
}

TEST_F(ServicesTest, TheServersClockRunsOn) {
    Sys::App()->SetExternalDateTime("2026/12/22 23:59:59");
    // 120 frames are 2 seconds, over midnight into the next day. The clock follows the frames, for
    // hardly any real time passes here.
    Frames(120);
    for (const char* text : {"", "soon"}) {
        // A text that is no date leaves the clock as it was.
        Sys::App()->SetExternalDateTime(text);
        EXPECT_EQ(Sys::App()->GetExternalDateTime().Text("yyyy-MM-dd HH:mm:ss"), "2026-12-23 00:00:01") << text;
    }
}

TEST(Timers, EndBelowZeroNotAtZero) {
    // The timer holds exactly one frame. The first check brings it to 0, which isn't the end yet;
    // the second brings it below.
    float timer = Clock::Nominal();
    EXPECT_FALSE(NimbrelUtil::CheckSubTime(timer));
    EXPECT_TRUE(NimbrelUtil::CheckSubTime(timer));
}
