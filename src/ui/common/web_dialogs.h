// Pages of the game server, inside the game.
#pragma once

#include "ui/common/dialogs.h"
#include "ui/common/web_view.h"
#include "ui/widgets/tabs.h"

namespace zel {

class CmnUIWebViewDialog : public Component {
    COMPONENT(CmnUIWebViewDialog, Component)
    Ref<WebViewWindow> m_UnityWebView;
    Ref<Label> Label_Title;

    void Open(const std::string& url);
    void OpenEula();
    void OpenPrivacy();
    void OpenContact(int userId);  // the player's own number counts while online
    void Close();
    void OnClickClose() { Close(); }
};

// The operators' announcements, a tab for each kind.
class CmnUIInfoDialog : public CmnUIBaseDialog {
    COMPONENT(CmnUIInfoDialog, CmnUIBaseDialog)
    Ref<WebViewWindow> WebViewInfo;
    Ref<UITab> Tab_Info_Kind;

    void Open() override;
    void OpenWebView();
    void OnChangeTab_InfoKind();
    void Close() override;
    void OnClickClose() { Close(); }
};

// Hands over to a streaming service.
class CmnUIMirativDialog : public CmnUIBaseDialog {
    COMPONENT(CmnUIMirativDialog, CmnUIBaseDialog)
    void OnClickMirativer();
    void OnClickViewer();
    void OnClickClose() { Close(); }
};

}  // namespace zel
