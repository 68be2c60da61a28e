// Plays the whole game like somebody in front of it: looks for what is on the screen, touches it, types and waits.
//
//   Start("SceneTitle");
//   Touch("TOUCH TO START");
//   Type("ソラ");
//   WaitForHome();
//
// It sees and touches things as tests/onlooker.h tells.
#pragma once

#include "../../server/game_server.h"
#include "../engine/net/player_folder.h"
#include "../onlooker.h"
#include "app/frame/scene.h"
#include "battle/model/hub.h"
#include "data/defs/params.h"
#include "engine/device/device.h"
#include "engine/object/template.h"
#include "engine/widget/finisher.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/sys_net.h"

namespace zel {

class Walk : public PlayerFolderTest, protected Onlooker {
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
    }
    void TearDown() override {
        if (!HasFailure()) CompareRecords();
        End();
        ForgetTemplates();
        Device::Out() = m_Outside;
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

    void Frame() override {
        WaitForNetwork(1);  // whatever else the machine does, no game time passes before the answer
        Onlooker::Frame();
        ++frames;
    }
    void Hesitate() override { Spend(0.3f, "touching"); }
    void Spend(float seconds, const char* on) {
        m_Doing = on;
        Pass(seconds);
        m_Doing = nullptr;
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

    GameServer server{":memory:", 0};
    std::vector<std::string> opened;  // pages in the browser
    int frames = 0;
    const char* m_Doing = nullptr;  // what the player takes time for

  private:
    void CompareRecords();  // the server's equals the device's, once the last save is through

    Device::Outside m_Outside = Device::Out();
};

}  // namespace zel
