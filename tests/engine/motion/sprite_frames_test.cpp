/*
 * Lets a SpriteAnimation change the name on its Sprite frame by frame and writes down the names
 * shown, before and after there is an atlas.
 */
#include <gtest/gtest.h>

#include "engine/motion/sprite_frames.h"
#include "engine/object/world.h"

using namespace zel;

TEST(SpriteAnimation, StepsThroughTheFramesOfItsPrefixInOrder) {
    const std::string picture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="6"/>)";
    const Ref<SceneObject> object = SceneObject::New("eye");
    const Ref<Sprite> sprite = object->Add<Sprite>();
    const Ref<SpriteAnimation> frames = object->Add<SpriteAnimation>();
    frames->prefix = "eye_";
    frames->framesPerSecond = 60;
    const auto shown = [&](int count) {
        std::string names;
        while (count--) {
            // Slightly longer than a sixtieth, so that rounding can't keep a picture for two
            // frames.
            World::Frame(1 / 59.f);
            names += sprite->sprite + " ";
        }
        return names;
    };
    EXPECT_EQ(shown(2), "  ") << "without an atlas there is nothing to show yet";

    sprite->atlas = Atlas::Make(
        "Eyes", {{"eye_10", picture}, {"eye_9", picture}, {"eye_11", picture}, {"ear_1", picture}, {"ear_2", picture}});
    // A frame of no length lets the new atlas be noticed before the counting starts.
    World::Frame(0);
    // Names are ordered as text, so eye_10 and eye_11 come before eye_9.
    EXPECT_EQ(shown(3), "eye_10 eye_11 eye_9 ");
    EXPECT_EQ(sprite->width, 8);

    frames->prefix = "ear_";
    frames->loop = false;
    World::Frame(0);
    // Without looping the last picture stays.
    EXPECT_EQ(shown(3), "ear_2 ear_2 ear_2 ");
    EXPECT_FALSE(frames->isPlaying);
    frames->Play();
    EXPECT_EQ(shown(1), "ear_2 ");
    World::Clear();
}
