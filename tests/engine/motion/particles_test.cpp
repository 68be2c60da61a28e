/*
 * Runs particle effects through World::Frame and counts what is alive after a delay, a round, a
 * pause or a rewind. New gives an effect with one burst, whose particles die before the round is
 * over, so the counts can be worked out by hand. The last test opens a hidden screen and looks at
 * a drawn pixel.
 */
#include <gtest/gtest.h>

#include "engine/motion/particles.h"
#include "engine/object/world.h"
#include "engine/widget/view.h"

using namespace zel;

namespace {

struct ParticleTest : testing::Test {
    ~ParticleTest() override { World::Clear(); }

    Ref<ParticleSystem> New(Ref<SceneObject> parent = {}) {
        const Ref<ParticleSystem> effect = SceneObject::New("effect", parent)->Add<ParticleSystem>();
        effect->burst = 10;
        effect->duration = 0.5f;
        effect->lifetime = 0.25f;
        return effect;
    }
    // In frames of a length that adds up without rounding.
    static void Run(float seconds) {
        // Run(0.25f) is two frames and Run(0) is none.
        for (float time = 0; time < seconds; time += 0.125f) World::Frame(0.125f);
    }
};

}  // namespace

TEST_F(ParticleTest, OneRoundHasOneBurstAndAnEnd) {
    // Once the delay is over, the burst of 10 is there after 0.125 seconds, gone at 0.375 because
    // a particle lives for 0.25, and the round of 0.5 has ended at 0.625. Played again, the effect
    // waits for its delay once more.
    for (const float delay : {0.f, 0.25f}) {
        const Ref<ParticleSystem> effect = New();
        effect->delay = delay;
        Run(delay);
        EXPECT_TRUE(effect->IsPlaying());
        Run(0.125f);
        EXPECT_EQ(effect->Count(), 10) << "after " << delay;
        Run(0.25f);
        EXPECT_EQ(effect->Count(), 0);
        Run(0.25f);
        EXPECT_FALSE(effect->IsPlaying());
        effect->Play();
        Run(delay + 0.125f);
        EXPECT_EQ(effect->Count(), 10) << "again";
    }
}

TEST_F(ParticleTest, KeepsToItsMostAndItsRate) {
    const Ref<ParticleSystem> effect = New();
    effect->burst = 0;
    effect->rate = 20;
    effect->lifetime = 10;
    effect->looping = true;
    Run(1);
    EXPECT_NEAR(effect->Count(), 20, 3);
    effect->most = 25;
    // Five more seconds at a rate of 20 would add 100, and none die within their ten seconds, so
    // it is the limit that holds the count at 25.
    Run(5);
    EXPECT_EQ(effect->Count(), 25);
}

TEST_F(ParticleTest, PausesAndRewindsWithWhatIsBelow) {
    const Ref<ParticleSystem> effect = New(), below = New(&effect->Host());
    Run(0.125f);
    effect->Pause();
    EXPECT_TRUE(below->IsPaused());
    // This is four times a particle's life, so they would be gone if time went on for the effect
    // below.
    Run(1);
    EXPECT_EQ(below->Count(), 10);
    // Rewinding empties both effects, and the burst comes again with the next frame that runs.
    effect->Rewind();
    effect->Resume();
    EXPECT_EQ(below->Count(), 0);
    Run(0.125f);
    EXPECT_EQ(below->Count(), 10);
    // Hiding and showing starts anew.
    effect->Host().SetActive(false);
    EXPECT_FALSE(below->IsPlaying());
    effect->Host().SetActive(true);
    EXPECT_EQ(below->Count(), 0);
    EXPECT_TRUE(below->IsPlaying());
}

TEST_F(ParticleTest, WhatComesIntoSightIsThereThoughItStandsStill) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    const Ref<SceneObject> root = SceneObject::New("root");
    root->SetScale(View::kWorldPerUnit);
    const Ref<ParticleSystem> effect = New(root);
    effect->size = 400;
    effect->speed = 0;
    // One frame lets the burst appear. After the pause nothing changes but the position, so each
    // picture depends on that alone.
    Run(0.125f);
    effect->Pause();
    // Moves the effect and draws it without a World::Frame between, then looks at the pixel in the
    // middle of the 160 by 90 screen.
    const auto is_seen = [&](float x) {
        effect->Host().SetPosition({x, 0, 0});
        Screen::Begin();
        View::Draw();
        Screen::Present();
        return (Screen::Shot().Row(45)[80] & 0xffffff) != 0;
    };
    EXPECT_FALSE(is_seen(5000));
    // An effect that was left out while out of sight must be drawn again as soon as it is moved
    // back, even though it is paused.
    EXPECT_TRUE(is_seen(0));
    EXPECT_FALSE(is_seen(-5000));
    EXPECT_TRUE(is_seen(100));
    Screen::Close();
}
