/*
 * Builds page addresses for the game server and shows them in a WebViewWindow, or hands links to
 * the device. The dialogs own the title, tabs and sounds, while the window does the loading. A
 * window ignores Open() while it has a page, so changing pages means closing first.
 */
#include "ui/common/web_dialogs.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/settings.h"
#include "data/player/data_store.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"

namespace zel {

FIELDS(CmnUIWebViewDialog, m_UnityWebView, Label_Title, OnClickClose)
FIELDS(CmnUIInfoDialog, WebViewInfo, Tab_Info_Kind, OnClickClose)
FIELDS(CmnUIMirativDialog, OnClickMirativer, OnClickViewer, OnClickClose)

// ---------------------------------------------------------------------------------------------------------------------

static std::string Page(const std::string& action) {
    return Sys::Net()->createGamePubURL("WebViews", action) + "?platform=" + NimbrelDef::GetPlatform();
}

void CmnUIWebViewDialog::Open(const std::string& url) {
    Host().SetActive(true);
    Label_Title->text.clear();
    m_UnityWebView->Open(url);
    // Setting the handlers after Open() is in time, because they are called from the window's
    // later frames. They must be set at every opening, since closing the window drops them.
    m_UnityWebView->m_OnLoaded =
        Bound(this, [this](const std::string&) { Label_Title->text = m_UnityWebView->TakeTitle(); });
    m_UnityWebView->m_OnFromJs = Bound(this, [this](const std::string& message) {
        if (message == "close") Close();
    });
}
void CmnUIWebViewDialog::OpenEula() { Open(Page("eula")); }
void CmnUIWebViewDialog::OpenPrivacy() { Open(Page("privacyPolicy")); }
void CmnUIWebViewDialog::OpenContact(int userId) {
    const Ref<SysDataStore> store = Sys::DataStore();
    // The argument serves when the player is offline or the customer record isn't there.
    if (store && store->m_IsOnline && store->m_Customer) userId = store->m_Customer->user_id;
    Open(fmt::format("{}?user_id={}&viewer_id={}", Sys::Net()->createGamePubURL("WebViews", "contact"), userId,
                     Sys::Net()->GetDeviceUDID()));
}
void CmnUIWebViewDialog::Close() {
    m_UnityWebView->Close();
    Host().SetActive(false);
    Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
}

void CmnUIInfoDialog::Open() {
    CmnUIBaseDialog::Open();
    // If selecting the tab already triggers the handler, the OpenWebView() below is ignored by the
    // window, which then has its page.
    Tab_Info_Kind->OnChange = Bound(this, [this] { OnChangeTab_InfoKind(); });
    Tab_Info_Kind->SetSelect(0);
    WebViewInfo->Host().SetActive(true);
    OpenWebView();
}
void CmnUIInfoDialog::OpenWebView() {
    std::string url = Page(fmt::format("info/{}", Tab_Info_Kind->SelectedIdx));
    // "&" fits because Page() has already begun the query with "?platform=".
    if (Sys::App()->MainteMode()) url += "&view=" + Sys::Net()->GetDeviceUDID();
    WebViewInfo->Open(url);
}
void CmnUIInfoDialog::OnChangeTab_InfoKind() {
    // Without this the window would keep the old tab's page.
    WebViewInfo->Close();
    OpenWebView();
}
void CmnUIInfoDialog::Close() {
    WebViewInfo->Close();
    WebViewInfo->Host().SetActive(false);
    CmnUIBaseDialog::Close();
}

void CmnUIMirativDialog::OnClickMirativer() { Device::OpenPage(Settings::Get().STR_MIRATIVE_APP_LINK); }
void CmnUIMirativDialog::OnClickViewer() { Device::OpenPage(Settings::Get().STR_MIRATIVE_VIEW_LINK); }

}  // namespace zel
