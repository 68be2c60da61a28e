/*
 * Opens browser pages whose address ends in a pass that the server grants for the visit. The
 * public functions only choose an address; one shared helper shows the loading box, asks for the
 * pass and opens the page when the answer is in.
 */
#include "app/outside/pages.h"

#include "data/defs/settings.h"
#include "data/player/remote.h"
#include "engine/device/device.h"
#include "net/connection/sys_net.h"
#include "net/connection/www_client.h"
#include "net/messages/account.h"
#include "ui/common/root.h"

namespace zel {

static void OpenWithPass(const std::string& address) {
    Sys::CmnUI()->CmnLoadDialog()->OpenCD(true);
    const auto close = [] { Sys::CmnUI()->CmnLoadDialog()->CloseCD(); };
    const SysNet::Client client = Sys::Net()->AsyncCreateGameRequest(JsonReqCreateAccessToken());
    // However the request ends, its handler must close the loading box, or it would stay on the
    // screen. The address is captured by copy because the answer may come after this function has
    // returned.
    client->OnDone = [=](WWWClient& answer) {
        close();
        const auto pass = SysNet::ParseJSON<JsonResCreateAccessToken>(answer);
        if (pass && !pass->createAccessToken.empty()) Device::OpenPage(address + pass->createAccessToken);
    };
    client->OnFail = [=](WWWClient& failed) {
        close();
        Sys::Net()->onAsyncRequestFail(failed);
    };
    client->OnDisposed = [=](WWWClient& late) {
        close();
        Sys::Net()->onAsyncRequestDisposed(late);
    };
    client->Request();
}

void NimbrelDef::OpenTwitterCampaignPage() {
    const std::string address = RemoteParam("TwitterCampaignUrl");
    OpenWithPass(address.empty() ? Settings::Get().URL_TWITTER_OFFICIAL : address);
}
void NimbrelDef::OpenWebStorePage() { OpenWithPass(RemoteParam("WebStoreUrl")); }

}  // namespace zel
