// What buttons sound like: on, back, closed, or told something.
#include "data/player/arms.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "walk.h"

namespace zel {
namespace {

// Touches buttons and compares the names of the sounds that begin with those expected. SoundOf
// waits for a button, notes which sounds exist below SERoot, touches, and names the ones that are
// new. The one with two parameters lets the caller replace the tap by another gesture. SetUp goes
// home first, since the walks begin there.
class Sounds : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
    }
    // What begins to sound with a touch.
    std::string SoundOf(const char* button) {
        return SoundOf(button, [this](Vec2 place) { Tap(place); });
    }
    std::string SoundOf(const char* button, const std::function<void(Vec2)>& touch) {
        if (!Wait([&] { return Find(button, true).has_value(); })) Stop(std::string(button) + " can't be touched");
        Spend(0.5f, "touching");
        Picture();
        const std::vector<Ref<SceneObject>> before = World::Find("SERoot")->Children();
        touch(*Find(button, true));
        // Objects are compared, not names, so a sound that was playing already doesn't count even
        // if the same one begins again. Several new ones are joined by blanks and fail a
        // comparison with one name; silence gives an empty string.
        std::string heard;
        for (const Ref<SceneObject>& sound : World::Find("SERoot")->Children())
            if (std::ranges::find(before, sound) == before.end()) heard += (heard.empty() ? "" : " ") + sound->Name();
        return heard;
    }
};

TEST_F(Sounds, TellWhereButtonsLead) {
    // This is one walk, in order: each touch must lead to where the next button can be found, so a
    // pair can't be moved or dropped alone. "Close" comes with different sounds because different
    // windows are closed.
    static constexpr std::pair<const char*, const char*> kWay[] = {
        {"受信箱", "lab_003_select_main"},   {"Close", "lab_006_return"},
        {"武具", "lab_003_select_main"},     {"Row", "lab_002_select_small"},
        {"Close", "lab_005_close"},          {"Label_Part", "lab_002_select_small"},
        {"GUN", "lab_002_select_small"},     {"おすすめ", "lab_003_select_main"},
        {"Label_Do", "lab_003_select_main"}, {"やめる", "lab_004_cancel"},
        {"Back", "lab_006_return"},          {"Setting", "lab_003_select_main"},
        {"アルバム", "lab_003_select_main"}, {"影", "lab_002_select_small"},
        {"Close", "lab_002_select_small"},   {"Close", "lab_006_return"},
        {"交代", "lab_002_select_small"},    {"決定", "lab_003_select_main"},
        {"救援", "lab_009_information"},  // still closed
        {"Mask", "lab_005_close"},           {"ガチャ", "lab_003_select_main"},
        {"Row", "lab_002_select_small"},     {"Row", "lab_002_select_small"},
        {"やめる", "lab_004_cancel"},
    };
    for (int i = 0; i < 2; ++i) CurrentPlayer().m_Inventory._arms->AddItem(3001, 1, true);
    CurrentPlayer().AddGem(5000, false);
    for (const auto& [button, sound] : kWay) EXPECT_EQ(SoundOf(button), sound) << button;
}

TEST_F(Sounds, LongPressesAndTapsBesideHaveTheirs) {
    // The finger stays down for 0.6 s before it is lifted, which makes it a long press.
    const auto hold = [&](Vec2 place) {
        Input::Press(1, place);
        Pass(0.6f);
        Input::Release(1);
    };
    CurrentPlayer().m_Inventory._arms->AddItem(3001, 1, true);
    Touch("武具");
    EXPECT_EQ(SoundOf("Lv1", hold), "lab_002_select_small") << "it opens a window";
    Touch("Close");
    Touch("Back");
    Touch("交代");
    Touch("一覧から選ぶ");
    EXPECT_EQ(SoundOf("Tile", hold), "lab_002_select_small") << "it opens a page";
    Touch("Back");
    Touch("Button_Camp");
    // The place of the button is ignored: the tap goes to a corner, beside the window.
    EXPECT_EQ(SoundOf("Close", [this](Vec2) { Tap({20, 20}); }), "lab_004_cancel") << "as its button";
}

}  // namespace
}  // namespace zel
