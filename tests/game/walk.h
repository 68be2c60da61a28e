// Plays the whole game like somebody in front of it: looks for what is on the screen, touches it, types and waits.
//
//   Start("SceneTitle");
//   Touch("TOUCH TO START");
//   Type("ソラ");
//   WaitForHome();
//
// Things are known by the text on them or by their object's name. Whatever can't be found fails the test with a list of
// what is there instead. With WALK_PICTURES=folder set, every step leaves a picture there.
#pragma once

#include <thread>

#include "../../server/game_server.h"
#include "../engine/net/player_folder.h"
#include "app/frame/scene.h"
#include "battle/model/hub.h"
#include "data/defs/params.h"
#include "engine/base/input.h"
#include "engine/device/device.h"
#include "engine/draw/screen.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"
#include "engine/widget/label.h"
#include "engine/widget/touch.h"
#include "engine/widget/view.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/sys_net.h"

namespace zel {

class Walk : public PlayerFolderTest {
  protected:
    void SetUp() override {
        InstallTemplateFinisher();
        Params::LoadAtStart();
        SysNet::UseServer(server.Url());
        Device::Out().open = [this](const std::string& url) {
            opened.push_back(url);
            return true;
        };
        Device::Out().userName = [] { return std::string(); };
        if (const char* folder = std::getenv("WALK_PICTURES")) {
            m_Pictures =
                std::string(folder) + "/" + testing::UnitTest::GetInstance()->current_test_info()->name() + "-";
            const char* width = std::getenv("WALK_WIDTH");  // 1200 for 4:3, 2100 for 21:9
            ASSERT_TRUE(Screen::Open({"Walk", width ? std::atoi(width) : 1600, 900, true}));
        }
    }
    void TearDown() override {
        if (!HasFailure()) CompareRecords();
        End();
        ForgetTemplates();
        Device::Out() = m_Outside;
        if (!m_Pictures.empty()) Screen::Close();
    }

    static void Start(const std::string& scene) { World::LoadScene(scene); }
    static void End() {
        WaitForNetwork(10);
        World::Clear();
        AssetBundleManager::Unload();
    }
    // The program ends and is started again.
    void Restart() {
        End();
        Start("SceneTitle");
    }

    virtual void Frame() {
        WaitForNetwork(1);  // whatever else the machine does, no game time passes before the answer
        World::Frame(Clock::Nominal());
        // What is painted beside the game comes as soon as in front of a player.
        if (!m_Pictures.empty()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Input::NextFrame();
        ++frames;
    }
    void Tap(Vec2 place) {
        Input::Press(1, place);
        Frame();
        Input::Release(1);
        Frame();
        ++taps;
    }
    void Pass(float seconds) {
        for (; seconds > 0; seconds -= Clock::Nominal()) Frame();
    }
    void Spend(float seconds, const char* on) {
        m_Doing = on;
        Pass(seconds);
        m_Doing = nullptr;
    }
    bool Wait(const std::function<bool()>& condition, float seconds = 90) {
        for (; seconds > 0 && !condition(); seconds -= Clock::Nominal()) Frame();
        return condition();
    }

    // The centre of what has this text or name, if a finger can get at it or at least an eye.
    static std::optional<Vec2> Find(const std::string& what, bool touchable) {
        const std::optional<Vec2> exact = Find(what, touchable, true);
        return exact ? exact : Find(what, touchable, false);
    }
    static std::optional<Vec2> Find(const std::string& what, bool touchable, bool exact) {
        const std::vector<View::Entry>& entries = View::Entries();
        for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
            if (!entry->widget || entry->alpha < 0.4f) continue;  // a field's hint is pale
            const auto* label = dynamic_cast<const Label*>(entry->widget);
            const bool told = label && (exact ? label->text == what : label->text.find(what) != std::string::npos);
            if (entry->widget->Name() != what && !told) continue;
            const auto corners = entry->widget->WorldCorners();
            const Vec2 centre = View::ToPixel((corners[0] + corners[2]) * 0.5f);
            if (!touchable) return centre;
            // Whatever lies behind it in the same window takes the touch, too.
            const Ref<SceneObject> hit = TouchCamera::Hit(centre);
            if (hit && hit->GetAbove<Panel>() == entry->widget->FindPanel()) return centre;
        }
        return {};
    }
    bool Shows(const std::string& what) const { return Find(what, false).has_value(); }
    void WaitFor(const std::string& what) {
        if (!Wait([&] { return Shows(what); })) Stop(what + " doesn't come");
        Picture();
    }
    void Touch(const std::string& what) {
        if (!Wait([&] { return Find(what, true).has_value(); })) Stop(what + " can't be touched");
        Spend(0.3f, "touching");  // nobody is faster
        Picture();
        if (const std::optional<Vec2> at = Find(what, true)) Tap(*at);  // some things go by themselves
    }
    void Type(const std::string& text) {
        Input::Type(text);
        Frame();
    }

    void Press(Key key) {
        Input::SetKey(key, true);
        Frame();
        Input::SetKey(key, false);
    }
    static std::string TextOf(const std::string& name) {
        for (const View::Entry& entry : View::Entries())
            if (const auto* label = dynamic_cast<const Label*>(entry.widget); label && label->Name() == name)
                return label->text;
        return "";
    }

    void LeaveFirstBattle();  // straight home from it: it has a walk of its own

    // Reads and closes whatever awaits the player at the home base, until the menu is free.
    void WaitForHome() {
        float quiet = 0;
        for (float left = 180; left > 0 && quiet < 0.6f; left -= Clock::Nominal()) {
            Frame();
            quiet = Find("クエスト", true) ? quiet + Clock::Nominal() : 0;
            if (quiet > 0) continue;
            for (const char* way : {"OK", "閉じる", "あとで", "Close"})
                if (Find(way, true)) {
                    Touch(way);
                    break;
                }
        }
        if (quiet < 0.6f) Stop("home doesn't come");
        Picture();
    }

    void Win();  // the battle that has begun; battles have tests of their own
    void PressUntil(const std::string& goal, bool touchable = true);  // goes on through whatever is told on the way

    static void SetLuckyBoxes(int percent);  // after so many of the battles that are won; none unless a test wants them
    void GoHome();                           // from the very first start to the home base, without the lessons
    void WinStages(int count, int helpers, int level);  // with so many who joined; home knows all that this opens
    void WinFirstArea(int helpers, int level) { WinStages(10, helpers, level); }
    void BringGoldFromShop();  // for those who lack it and are led there

    // Nothing that follows would make sense.
    [[noreturn]] static void Stop(const std::string& trouble) {
        std::string texts = trouble + "; there is\n";
        for (const View::Entry& entry : View::Entries())
            if (const auto* label = dynamic_cast<const Label*>(entry.widget);
                label && entry.alpha > 0 && !label->text.empty())
                texts += "  " + entry.widget->Name() + ": " + label->text + "\n";
        throw std::runtime_error(texts);
    }

    GameServer server{":memory:", 0};
    std::vector<std::string> opened;  // pages in the browser
    int frames = 0, taps = 0;
    const char* m_Doing = nullptr;  // what the player takes time for

    void Picture() {
        if (m_Pictures.empty()) return;
        Pass(0.4f);
        Screen::Begin();
        View::Draw();
        Screen::Present();
        WritePng(fmt::format("{}{:02}.png", m_Pictures, ++m_Step), Screen::Shot());
    }

  private:
    void CompareRecords();  // the server's equals the device's, once the last save is through

    std::string m_Pictures;
    int m_Step = 0;
    Device::Outside m_Outside = Device::Out();
};

}  // namespace zel
