#include "ui/common/web_dialogs.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/util/objects.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/settings.h"
#include "data/player/data_store.h"
#include "engine/device/account.h"
#include "engine/device/device.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"

namespace zel {

FIELDS(WebViewWindow, m_View, m_Text)
FIELDS(CmnUIWebViewDialog, m_UnityWebView, Label_Title, OnClickClose)
FIELDS(CmnUIInfoDialog, WebViewInfo, Tab_Info_Kind, OnClickClose)
FIELDS(CmnUIMirativDialog, OnClickMirativer, OnClickViewer, OnClickClose)

static constexpr std::string_view kHeading = "[ffd060]", kHeadingEnd = "[-]";

std::string TextOfPage(std::string_view html, std::map<std::string, std::string>* messages) {
    std::string text;
    const auto line = [&](int count) {
        while (!text.empty() && (text.back() == ' ' || text.back() == '\n')) text.pop_back();
        if (!text.empty()) text.append(static_cast<std::size_t>(count), '\n');
    };
    for (std::size_t at = 0; at < html.size(); ++at) {
        if (html[at] == '<') {
            const std::size_t end = std::min(html.find('>', at), html.size());
            std::string tag(html.substr(at + 1, end - at - 1));
            constexpr std::string_view kMessage = "href=\"game:";
            if (const std::size_t link = tag.find(kMessage); tag.starts_with("a ") && link != tag.npos) {
                const std::string message = tag.substr(link + kMessage.size());
                const std::size_t close = std::min(html.find("</a>", end), html.size());
                const std::size_t caption = std::min(end + 1, close);
                if (messages)
                    (*messages)[message.substr(0, message.find('"'))] =
                        TextOfPage(html.substr(caption, close - caption));
                at = std::min(close + 3, html.size());
                continue;
            }
            for (char& c : tag) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
            tag = tag.substr(0, tag.find(' '));
            if (tag == "script" || tag == "style") {
                at = std::min(html.find("</" + tag, at), html.size());
                continue;
            }
            if (tag.size() == 2 && tag[0] == 'h') line(2), text += kHeading;
            if (tag.size() == 3 && tag.starts_with("/h")) text += kHeadingEnd, line(2);
            if (tag == "p") line(2);
            if (tag == "br" || tag == "br/" || tag == "li") line(1);
            if (tag == "li") text += "・";
            at = end;
        } else if (html[at] == '&') {
            static constexpr std::pair<std::string_view, char> kNames[] = {
                {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&nbsp;", ' '}};
            char sign = '&';
            for (const auto& [name, value] : kNames)
                if (html.substr(at, name.size()) == name) {
                    sign = value;
                    at += name.size() - 1;
                    break;
                }
            text += sign;
        } else if (html[at] == '\n' || html[at] == ' ') {
            if (!text.empty() && text.back() != ' ' && text.back() != '\n') text += ' ';
        } else {
            text += html[at];
        }
    }
    return text;
}

void WebViewWindow::Open(const std::string& url) {
    if (!m_Url.empty()) return;
    m_Url = url;
    m_Text->text = "読み込み中…";
    // The game server's pages know who uses this computer, as others would by a cookie.
    HttpHeaders headers;
    if (url.starts_with(Sys::Net()->ServerUrl)) headers.Set("outside-account", Device::Account());
    m_Call = std::make_unique<HttpCall>(HttpRequest{.url = url, .headers = headers, .limit = 1 << 20, .timeout = 15});
}
void WebViewWindow::Close() {
    m_Call = nullptr;
    m_Url.clear();
    m_Text->text.clear();
    for (const Ref<SceneObject>& button : std::exchange(m_Buttons, {})) button->Destroy();
    m_OnFromJs = m_OnLoaded = m_OnError = nullptr;
}
void WebViewWindow::onFromJs(const std::string& message) {
    if (const auto hear = m_OnFromJs)
        hear(message);
    else if (message == "close")
        Close();
}
void WebViewWindow::showButtons(const std::string& html) {
    std::map<std::string, std::string> messages;
    TextOfPage(html, &messages);
    constexpr float kHeight = 110;
    float y = -static_cast<float>(m_Text->Height()) - kHeight / 2;
    for (const auto& [message, caption] : messages) {
        const Ref<SceneObject> button = Instantiate(FindTemplate("Prefab/UI/Parts/Button"), &m_Text->Host());
        button->SetPosition({static_cast<float>(m_Text->Width()) / 2, y, 0});
        button->GetBelow<Label>()->text = caption;
        button->Get<EventTrigger>()->onClick.Add(Handler(Bound(this, [this, message] { onFromJs(message); })));
        m_Buttons.push_back(button);
        y -= kHeight;
    }
}
void WebViewWindow::OnFrame() {
    if (!m_Call || !m_Call->IsDone()) return;
    const std::unique_ptr<HttpCall> call = std::move(m_Call);
    if (call->Result() == HttpResult::Success) {
        m_Text->text = TextOfPage(call->Body());
        if (m_OnLoaded) m_OnLoaded(m_Url);
        showButtons(call->Body());
        m_View->ResetPosition();
    } else {
        m_Text->text = "ページを表示できませんでした";
        if (m_OnError) m_OnError(call->Error());
    }
}

// ---------------------------------------------------------------------------------------------------------------------

static std::string Page(const std::string& action) {
    return Sys::Net()->createGamePubURL("WebViews", action) + "?platform=" + NimbrelDef::GetPlatform();
}

void CmnUIWebViewDialog::Open(const std::string& url) {
    Host().SetActive(true);
    Label_Title->text.clear();
    m_UnityWebView->Open(url);
    m_UnityWebView->m_OnLoaded = Bound(this, [this](const std::string&) { takeTitle(); });
    m_UnityWebView->m_OnFromJs = Bound(this, [this](const std::string& message) {
        if (message == "close") Close();
    });
}
// What a page begins with stands over it.
void CmnUIWebViewDialog::takeTitle() {
    std::string& text = m_UnityWebView->m_Text->text;
    const std::size_t end = text.find(kHeadingEnd);
    if (!text.starts_with(kHeading) || end == text.npos) return;
    Label_Title->text = text.substr(kHeading.size(), end - kHeading.size());
    text.erase(0, std::min(text.find_first_not_of('\n', end + kHeadingEnd.size()), text.size()));
}
void CmnUIWebViewDialog::OpenEula() { Open(Page("eula")); }
void CmnUIWebViewDialog::OpenPrivacy() { Open(Page("privacyPolicy")); }
void CmnUIWebViewDialog::OpenContact(int userId) {
    const Ref<SysDataStore> store = Sys::DataStore();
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
    Tab_Info_Kind->OnChange = Bound(this, [this] { OnChangeTab_InfoKind(); });
    Tab_Info_Kind->SetSelect(0);
    WebViewInfo->Host().SetActive(true);
    OpenWebView();
}
void CmnUIInfoDialog::OpenWebView() {
    std::string url = Page(fmt::format("info/{}", Tab_Info_Kind->SelectedIdx));
    if (Sys::App()->MainteMode()) url += "&view=" + Sys::Net()->GetDeviceUDID();
    WebViewInfo->Open(url);
}
void CmnUIInfoDialog::OnChangeTab_InfoKind() {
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
