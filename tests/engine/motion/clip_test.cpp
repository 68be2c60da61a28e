/*
 * Plays clips on a small figure built from a template and looks at what they do to its parts.
 * World::Frame drives the player, which sets the values that the tracks name and calls onEnd when
 * a clip that doesn't loop is over. Skins use tracks as well, but they change the look without
 * touching the clip that plays.
 */
#include <gmock/gmock.h>

#include "engine/motion/clip.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/widget/sprite.h"

using namespace zel;

namespace {

struct ClipTest : testing::Test {
    ~ClipTest() override { World::Clear(); }

    // A track without an object moves the figure itself. A key is a time, a value and, if wanted,
    // an ease.
    Ref<SceneObject> figure = Instantiate(ReadTemplate("Figure", R"({"name": "Figure",
        "ClipPlayer": {"start": "-", "skin": "B",
            "clips": [
                {"name": "Idle", "length": 1, "loop": true, "tracks": [
                    {"object": "Arm", "value": "Turn", "keys": [[0, 0], [0.5, 40], [1, 0]]}]},
                {"name": "Attack", "length": 0.5, "tracks": [
                    {"value": "X", "keys": [[0, 0], [0.5, 100, "InQuad"]]},
                    {"object": "Arm", "value": "Sprite", "keys": [[0, "open"], [0.25, "shut"]]},
                    {"object": "Arm", "value": "Red", "keys": [[0, 0.5]]},
                    {"object": "Horns", "value": "Active", "keys": [[0, 1], [0.25, 0]]}]}],
            "skins": [
                {"name": "A", "tracks": [{"object": "Horns", "value": "Sprite", "keys": [[0, "small"]]}]},
                {"name": "B", "tracks": [{"object": "Horns", "value": "Sprite", "keys": [[0, "large"]]}]}]},
        "children": [{"name": "Arm", "Sprite": {}}, {"name": "Horns", "Sprite": {}}]})"));
    // These members are filled in the order they stand, so the figure has to come before them.
    Ref<ClipPlayer> player = figure->Get<ClipPlayer>();
    Ref<SceneObject> arm = figure->FindChild("Arm"), horns = figure->FindChild("Horns");
    std::string heard;

    static void Frames(int count) {
        while (count--) World::Frame(1 / 60.f);
    }
};

}  // namespace

TEST_F(ClipTest, MovesThePartsAndTellsItsEndOnce) {
    player->onEnd = [&] { heard += "e"; };
    ASSERT_TRUE(player->Play("Attack"));
    EXPECT_EQ(arm->Get<Sprite>()->sprite, "open") << "the first pose shows at once";
    // Sixteen frames are 0.267 seconds of 0.5. InQuad makes that 0.533 squared, or about 28 of
    // 100, and the keys at 0.25 have just been passed.
    Frames(16);
    EXPECT_GT(figure->Position().x, 20);
    EXPECT_LT(figure->Position().x, 40);
    EXPECT_EQ(arm->Get<Sprite>()->sprite, "shut");
    EXPECT_EQ(arm->Get<Sprite>()->color, (Color{0.5f, 1, 1, 1}));
    EXPECT_FALSE(horns->ActiveSelf());
    Frames(30);
    EXPECT_FLOAT_EQ(figure->Position().x, 100);
    EXPECT_EQ(heard, "e");
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_FALSE(player->Play("Sleep"));
}

TEST_F(ClipTest, SpeedAndTimeAreFree) {
    player->onEnd = [&] { heard += "e"; };
    player->Play("Attack");
    player->speed = 0;
    Frames(60);
    EXPECT_EQ(figure->Position().x, 0);
    // Half of the clip's time gives a quarter of the way, 25 of 100. The pose changes at once,
    // though the speed is 0 and no frame has run.
    player->SetTime(0.5f / 2);
    EXPECT_FLOAT_EQ(figure->Position().x, 25);
    // One frame now covers more than 16 seconds, far past the end, which still must be told once.
    player->speed = 1000;
    Frames(1);
    EXPECT_EQ(heard, "e");
    // Whoever starts a clip says whether it loops, if that isn't what the clip says.
    player->speed = 1;
    player->Play("Idle", false);
    Frames(62);
    EXPECT_EQ(heard, "ee");
    player->Play("Idle");
    // One and a half seconds lead to the middle of the second round, where the arm is turned by
    // 40.
    Frames(90);
    EXPECT_NEAR(arm->Rotation().z, 40, 2);
    EXPECT_EQ(heard, "ee");
}

TEST_F(ClipTest, ItsEndMayStartTheNext) {
    const std::string mark(40, 'x');
    // The handler replaces itself and starts a clip before it reads its own copy of the mark. The
    // player must therefore keep the running handler alive until it returns.
    player->onEnd = [&, mark] {
        player->onEnd = nullptr;
        player->Play("Idle", true);
        heard += mark[0];
    };
    player->Play("Attack");
    Frames(40);
    EXPECT_EQ(heard, "x");
    ASSERT_TRUE(player->IsPlaying());
    EXPECT_EQ(player->Playing()->name, "Idle");
}

TEST_F(ClipTest, SkinsChangeTheLook) {
    EXPECT_EQ(horns->Get<Sprite>()->sprite, "large");
    player->Play("Idle");
    EXPECT_TRUE(player->SetSkin("A"));
    EXPECT_EQ(horns->Get<Sprite>()->sprite, "small");
    EXPECT_TRUE(player->IsPlaying());
    // An unknown skin is refused and the one before stays.
    EXPECT_FALSE(player->SetSkin("C"));
    EXPECT_EQ(player->skin, "A");
}

TEST_F(ClipTest, APartThatIsGoneMovesNothingElse) {
    player->Play("Idle");
    // Idle turns nothing but the arm. Once that is gone its track must fall away, and not turn the
    // figure as a track without an object would.
    arm->DestroyNow();
    Frames(30);
    EXPECT_EQ(figure->Rotation(), Vec3());
}
