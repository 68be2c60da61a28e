// The server can reach a player's device.
#include "../server/online_test.h"
#include "app/outside/external.h"
#include "data/player/data_store.h"
#include "engine/net/preferences.h"

namespace zel {
namespace {

using PushTest = OnlineTest;

// The check waits until the time of sending is stored in the preferences. Asked any sooner, the
// server's record of this device might not have the token that is compared with
// Device::PushToken().
TEST_F(PushTest, TheServerKnowsTheDeviceAfterTheStart) {
    services->Add<SysDataStore>();
    Register();
    services->Add<SysExternal>()->PushStart();
    Run([] { return GamePreferences().Has("push_token_sent_time"); });
    EXPECT_EQ(server.Players().FindByDevice(net->GetDeviceUDID())->notification_token, Device::PushToken());
    EXPECT_TRUE(Sys::External()->IsRegisterTopic(SysExternal::EVENT_TOPIC));
}

}  // namespace
}  // namespace zel
