// Pages of the game server, inside the game.
#pragma once

#include "engine/net/http.h"
#include "engine/widget/scroll.h"
#include "ui/common/dialogs.h"
#include "ui/widgets/tabs.h"

namespace zel {

// Shows the text of a page. Its links to "game:close" become buttons below, which send "close" to the game.
class WebViewWindow : public Component {
    COMPONENT(WebViewWindow, Component)
    Ref<ScrollView> m_View;
    Ref<Label> m_Text;

    void Open(const std::string& url);  // nothing while a page is open
    void Close();
    std::function<void(const std::string& message)> m_OnFromJs;
    std::function<void(const std::string& url)> m_OnLoaded;
    std::function<void(const std::string& error)> m_OnError;
    void onFromJs(const std::string& message);  // with nobody to hear it, "close" closes the page

  protected:
    void OnFrame() override;

  private:
    void showButtons(const std::string& html);
    std::unique_ptr<HttpCall> m_Call;
    std::string m_Url;
    std::vector<Ref<SceneObject>> m_Buttons;
};

// The page as a text with the labels' markup. What it can tell the game is left out: messages with their captions.
std::string TextOfPage(std::string_view html, std::map<std::string, std::string>* messages = nullptr);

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

  private:
    void takeTitle();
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
