// A game and its server in one process, with time running as fast as the network allows.
#pragma once

#include "../../server/game_server.h"
#include "../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "engine/device/device.h"
#include "engine/object/world.h"
#include "net/connection/sys_net.h"
#include "net/messages/request.h"

namespace zel {

class OnlineTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        Device::Out().report = [this](const std::string&, const std::string& event, const Device::Values& values) {
            reports.push_back(event + " " + (values.empty() ? "" : values[0].second));
        };
        services = SceneObject::New("Services");
        services->Add<SysApp>();
        services->Add<SysLocalStorage>();
        net = services->Add<SysNet>();
        net->ServerUrl = server.Url();
        net->ResourceUrl = server.Url() + "res/";
    }
    void TearDown() override {
        WaitForNetwork(10);
        World::Clear();
        Device::Out() = m_Outside;
    }

    // Runs frames until the condition holds.
    void Run(const std::function<bool()>& condition, float step = 0.05f) {
        for (int i = 0; i < 3000 && !condition(); ++i) {
            WaitForNetwork(0.02f);
            World::Frame(step);
        }
        EXPECT_TRUE(condition());
    }
    void Send(const SysNet::Client& client) {
        client->Request();
        Run([this] { return !net->IsBusy(); });
    }
    void Register() { Send(net->CreateGameRequest(Texts{}, "Games", "register")); }

    GameServer server{":memory:", 0};
    Ref<SceneObject> services;
    Ref<SysNet> net;
    std::vector<std::string> reports;  // what went to the outside services

  private:
    Device::Outside m_Outside = Device::Out();
};

}  // namespace zel
