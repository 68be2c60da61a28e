// A game and its server in one process, with time running as fast as the network allows.
#pragma once

#include "../../server/game_server.h"
#include "../../server/teams.h"
#include "../changed_fields.h"
#include "../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "engine/device/device.h"
#include "engine/object/world.h"
#include "net/connection/sys_net.h"
#include "net/messages/request.h"
#include "net/records/account.h"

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

    // Accounts and teams as they are now, and a line with what a deed has changed in them.
    using Records = std::map<std::string, std::string>;
    Records Kept() {
        Records kept;
        for (Account each : server.Players().Everyone()) {
            each.last_seen = {};
            kept[each.nickname] = ToJson(each);
        }
        for (const auto& each : server.Players().ReadAll<Team>("team")) {
            Team team = DeepCopy(*each);
            team.data.recruit_time = {};
            kept[team.data.team_name] = ToJson(team);
        }
        return kept;
    }
    void Tell(const std::string& deed, const Records& before) {
        std::string changes;
        for (const auto& [name, record] : Kept())
            if (const auto old = before.find(name); old == before.end())
                changes += fmt::format(" {} comes;", name);
            else if (const FieldNames fields = ChangedFields(old->second, record); !fields.empty())
                changes += fmt::format(" {}: {};", name, fmt::join(fields, ", "));
        if (!changes.empty()) m_Changes += deed + " -" + changes + "\n";
    }
    std::string m_Changes;

  private:
    Device::Outside m_Outside = Device::Out();
};

}  // namespace zel
