// A game and its server in one process, with time running as fast as the network allows.
#pragma once

#include "../../server/boss_battles.h"
#include "../../server/game_server.h"
#include "../../server/teams.h"
#include "../changed_fields.h"
#include "../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "engine/device/device.h"
#include "engine/object/world.h"
#include "engine/record/test_clock.h"
#include "net/connection/sys_net.h"
#include "net/messages/request.h"
#include "net/records/account.h"

namespace zel {

// Puts the game's services and a GameServer on an in-memory database side by side, so that a test
// can send a request and then look straight into the server's tables. SetUp aims net at the
// server; Send starts a request and lets Run alternate network waits with world frames until net
// is idle again. Kept takes a picture of the records, ChangesSince compares a later one with it,
// and Tell gathers the differences in m_Changes. Nothing can be sent before SetUp, because net is
// empty until then.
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
        if (stopped_at != DateTime()) g_ClockAhead = 0;
        World::Clear();
        // Comes last, since the report callback holds this fixture: it must be gone before the
        // fixture is, yet whatever World::Clear reports still finds it.
        Device::Out() = m_Outside;
    }

    // Runs frames until the condition holds.
    void Run(const std::function<bool()>& condition, float step = 0.05f) {
        // A condition that holds already costs no frame. Otherwise 3000 frames are the limit, or
        // 150 seconds of game time at the default step.
        for (int i = 0; i < 3000 && !condition(); ++i) {
            WaitForNetwork(0.02f);
            World::Frame(step);
        }
        EXPECT_TRUE(condition());
    }
    void Send(const SysNet::Client& client) {
        if (stopped_at != DateTime()) {
            // The offset is measured from a clock that isn't shifted, hence the zero first. At a
            // real 12:05 and a stop at 12:00 it becomes -300.
            g_ClockAhead = 0;
            g_ClockAhead = stopped_at.SecondsSince(DateTime::LocalNow());
        }
        client->Request();
        Run([this] { return !net->IsBusy(); });
    }
    void Register() { Send(net->CreateGameRequest(Texts{}, "Games", "register")); }

    // Declared before services and net, so it is destroyed after them.
    GameServer server{":memory:", 0};
    Ref<SceneObject> services;
    Ref<SysNet> net;
    std::vector<std::string> reports;  // what went to the outside services
    DateTime stopped_at;               // of the clock, unless it runs: then tables can tell times

    // Accounts, teams and great shadows as they are now, and what a deed has changed in them.
    using Records = std::map<std::string, std::string>;
    Records Kept() {
        Records kept;
        for (Account each : server.Players().Everyone()) {
            // A visit alone shouldn't look like a change; each is a copy, so the stored account
            // keeps its time.
            each.last_seen = {};
            kept[each.nickname] = ToJson(each);
        }
        for (const auto& each : server.Players().ReadAll<Team>("team")) {
            Team team = DeepCopy(*each);
            team.data.recruit_time = {};
            kept[team.data.team_name] = ToJson(team);
        }
        // The suffix keeps a shadow from overwriting its owner's account in the map.
        for (const auto& each : server.Players().ReadAll<BossBattle>("boss"))
            kept[each->data.owner_name + "'s shadow"] = ToJson(*each);
        return kept;
    }
    std::string ChangesSince(const Records& before) {
        std::string changes;
        for (const auto& [name, record] : Kept()) {
            std::string fields;
            const auto old = before.find(name);
            if (old == before.end())
                fields = " comes " + InShort(record);
            else
                CompareFields(old->second, record, "", [&](const std::string& field, auto was, auto is) {
                    fields += fmt::format("{} {} {}→{}", fields.empty() ? ":" : ",", field, InShort(was, field),
                                          InShort(is, field));
                });
            if (!fields.empty()) changes += fmt::format(" {}{};", name, fields);
        }
        return changes;
    }
    void Tell(const std::string& deed, const Records& before) {
        if (const std::string changes = ChangesSince(before); !changes.empty())
            m_Changes += deed + " -" + changes + "\n";
    }
    std::string m_Changes;

  private:
    Device::Outside m_Outside = Device::Out();
};

}  // namespace zel
