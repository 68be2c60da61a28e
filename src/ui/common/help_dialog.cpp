/*
 * Shows help pages to leaf through, keeps further requests in a queue, and runs the web help in
 * the same window. A request goes from open, by way of fetch if pages are missing, to setupView,
 * which makes the pages, and show, which picks the visible one. The way out is end: it removes the
 * pages, runs the caller's action and then opens the next request. m_IsActive marks the window as
 * taken, and open queues whatever comes while it is set.
 */
#include "ui/common/help_dialog.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/replace.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/server_files.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "engine/widget/depth.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/records/account.h"
#include "ui/common/ask.h"
#include "ui/common/help_picture.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(CmnUIHelpView, Label_Title, Label_Text, Tex_Image, Obj_Indicator, ImageWidth, Middle, ImageMargin)
FIELDS(CmnUIHelpDialog, Panel_Root, Obj_HelpDialog, Obj_Comes, Res_HelpView, Button_Confirm, Button_Next, Button_Prev,
       Dots, WebViewHelp, Tab_Help_Kind, OnClickConfirm, OnClickNext, OnClickPrev)

// ---- A page ---------------------------------------------------------------------------------------------------------

void CmnUIHelpView::Apply(const EntityHelp& help, const std::string& str_param) {
    Label_Title->text = help.title;
    Label_Text->text = WithLineBreaks(help.text);
    // The layout is made twice: now, with the indicator keeping a place for the picture, and again
    // when the texture has come and its height is known.
    Tex_Image->Host().SetActive(false);
    Obj_Indicator->SetActive(!help.image_url.empty());
    layOut();
    if (help.image_url.empty()) return;
    // Bound to the page, because end may destroy it before the texture arrives. Without a texture
    // both picture and indicator are off, and layOut gives the whole place to the text.
    const SysNet::TextureCallback show = Bound(this, [this](const Ptr<Texture>& texture) {
        Obj_Indicator->SetActive(false);
        Tex_Image->texture = texture;
        Tex_Image->Host().SetActive(texture != nullptr);
        layOut();
    });
    // The parameter goes in before the search for a dot, so a dot within it also makes this the
    // name of a file.
    const std::string picture = Replaced(help.image_url, "{0}", str_param);
    if (picture.find('.') == picture.npos)  // no file: things of the game
        show(Texture::Read(help.keyword, DrawThings(picture)));
    else
        Sys::Net()->GetTextureAsync(WithResourceVersion("help/" + picture), show);
}

// Centres picture, margin and text together around Middle. With Middle 0, a texture of 1200 x 600
// becomes 600 x 300, so with a margin of 20 `above` is 320. A text 100 high gives a top of 210;
// the picture's centre goes to 60 and the text to -110, and the whole reaches from 210 down to
// -210.
void CmnUIHelpView::layOut() {
    const bool shows = Tex_Image->Host().ActiveSelf(), has_picture = shows || Obj_Indicator->ActiveSelf();
    if (shows) {
        const Texture& picture = *Tex_Image->texture;
        Tex_Image->width = ImageWidth;
        Tex_Image->height = ImageWidth * picture.Height() / std::max(picture.Width(), 1);
    }
    // Must be set before Layout measures the text below, as its height depends on the size of the
    // letters.
    Label_Text->fontSize = has_picture ? 30 : 34;
    // One that is on its way has its place already.
    const float above = has_picture ? static_cast<float>(Tex_Image->height) + ImageMargin : 0;
    const float top = Middle + (above + Label_Text->Layout().height) / 2;
    for (SceneObject* object : {&Tex_Image->Host(), Obj_Indicator.Get()})
        object->SetPosition({0, top - (above - ImageMargin) / 2});
    Label_Text->Host().SetPosition({0, top - above});
}

// ---- The pages ------------------------------------------------------------------------------------------------------

void CmnUIHelpDialog::Open(const List<std::string>& keywords, Action click_confirm, float delay, int depth,
                           const std::string& str_param) {
    open({keywords, std::move(click_confirm), delay, depth, str_param});
}
void CmnUIHelpDialog::OpenX(const List<std::string>& keywords, Action click_confirm, float delay) {
    open({.keywords = keywords, .then = std::move(click_confirm), .delay = delay, .is_beginner = true});
}

void CmnUIHelpDialog::open(Help help) {
    if (m_IsActive) return m_Next.push_back(std::move(help));  // somebody waits for those that are open
    m_IsActive = true;
    m_Help = std::move(help);
    Panel_Root->depth = Depth(Level::shared, m_Help.depth);  // windows may lie below it
    Obj_HelpDialog->SetActive(true);
    WebViewHelp->Host().SetActive(false);
    Host().SetActive(true);
    // While pages are being fetched there is nothing to confirm or turn; show switches on the
    // buttons that fit the page.
    Button_Next->SetActive(false), Button_Prev->SetActive(false), Button_Confirm->SetActive(false);
    List<std::string> missing;
    for (const std::string& keyword : m_Help.keywords)
        if (!NimbrelDef::GetHelp(keyword)) missing.push_back(keyword);
    Obj_Comes->SetActive(!missing.empty());
    if (missing.empty())
        setupView();
    else
        fetch(missing);
    if (!m_Help.is_beginner) Sys::Sound()->PlaySE(SE_NAME::HELP_POP);
}

Routine CmnUIHelpDialog::fetch(List<std::string> missing) {
    co_await Until([] { return !Sys::Net()->IsBusy(); });
    co_await NextFrame();
    const auto asked = std::make_shared<Asked>();
    asked->quiet = asked->mayCancel = true;
    // An answer is sound if it can be read and brings at least one page.
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResGetHelp>();
        return answer && !answer->getHelp.empty();
    };
    co_await Ask(
        *this, [&] { return Sys::Net()->CreateGameRequest(JsonReqGetHelp(missing)); }, asked);
    // If end has run during the wait, the window is shut and its request is gone; going on would
    // fill it with pages nobody asked for.
    if (!m_IsActive) co_return;
    if (asked->answered) {
        const auto answer = Sys::Net()->ParseJSON<JsonResGetHelp>();
        // Pages that have become known meanwhile are kept as they are. The new ones go into the
        // store, and setupView looks every keyword up again.
        for (const Ptr<EntityHelp>& help : answer->getHelp)
            if (!NimbrelDef::GetHelp(help->keyword)) Sys::DataStore()->m_HelpMaster[help->keyword] = help;
        setupView();
    } else {
        // Goes through end although nothing was shown, so that the caller's action still runs and
        // whoever waits for it can go on.
        end();
    }
}

void CmnUIHelpDialog::setupView() {
    Obj_Comes->SetActive(false);
    for (const std::string& keyword : m_Help.keywords) {
        const Ptr<EntityHelp> help = NimbrelDef::GetHelp(keyword);
        if (!help) continue;  // nobody has written it
        const Ref<CmnUIHelpView> page = Instantiate(Res_HelpView, Res_HelpView->Host().Parent());
        page->Host().SetName(keyword);
        page->Apply(*help, m_Help.str_param);
        m_Pages.push_back(page);
    }
    m_PageNum = 0;
    show();
    // The delay matters just where the first page is also the last. With no page at all, show has
    // switched the confirm button on too, so an empty window can be closed.
    if (m_Pages.size() <= 1) Button_Confirm->DelayButton(m_Help.delay);
}

// Of three pages the first has Next, the second Next and Prev, the third Prev and Confirm. Confirm
// isn't switched off here, so after the last page was seen it stays while the player leafs back. A
// single page gets no dots.
void CmnUIHelpDialog::show() {
    for (int i = 0; i < m_Pages.Count(); ++i) m_Pages[i]->Host().SetActive(i == m_PageNum);
    const bool last = m_PageNum + 1 >= m_Pages.Count();
    Dots->Show(m_PageNum, m_Pages.Count() > 1 ? m_Pages.Count() : 0);
    Button_Next->SetActive(!last);
    Button_Prev->SetActive(m_PageNum > 0);
    if (last || m_Help.is_beginner) Button_Confirm->SetActive(true);
}
void CmnUIHelpDialog::turn(int step) {
    const int page = m_PageNum + step;
    if (page < 0 || page >= m_Pages.Count()) return;
    m_PageNum = page;
    show();
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}

void CmnUIHelpDialog::OnClickConfirm() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    end();
}
void CmnUIHelpDialog::end() {
    // The window is given free before the action runs; otherwise a help opened by the action would
    // only join the queue.
    m_IsActive = false;
    // Taken out of the member, because a help opened by the action overwrites m_Help, and with it
    // the function that is still running.
    const Help seen = std::exchange(m_Help, {});
    for (const Ref<CmnUIHelpView>& page : std::exchange(m_Pages, {})) page->Host().Destroy();
    Obj_HelpDialog->SetActive(false);
    WebViewHelp->Close();
    WebViewHelp->Host().SetActive(false);
    Host().SetActive(false);
    if (seen.then) seen.then();  // which may open the next help
    // A help that the action has opened goes before the queue, which moves on when that one ends.
    if (m_IsActive || m_Next.empty()) return;
    Help next = std::move(m_Next.front());
    m_Next.erase(m_Next.begin());
    open(std::move(next));
}

// ---- The web help ---------------------------------------------------------------------------------------------------

void CmnUIHelpDialog::OpenWebView() {
    m_IsActive = true;
    Panel_Root->depth = Depth(Level::shared);  // pages have lifted it; the web page keeps its own place
    Obj_HelpDialog->SetActive(false);
    WebViewHelp->Host().SetActive(true);
    Host().SetActive(true);
    Button_Next->SetActive(false), Button_Prev->SetActive(false), Button_Confirm->SetActive(false);
    Dots->Show(0, 0);
    Tab_Help_Kind->OnChange = Bound(this, [this] { loadTab(); });
    Tab_Help_Kind->SetSelect(0);
    loadTab();
}
void CmnUIHelpDialog::loadTab() {
    WebViewHelp->Close();
    // SelectedIdx counts the topics from 1, while SetSelect takes them from 0. The clamp keeps the
    // address within the topics 1 to 5.
    const int topic = std::clamp(Tab_Help_Kind->SelectedIdx, 1, 5);
    WebViewHelp->Open(Sys::Net()->createGamePubURL("WebViews", fmt::format("help/0/{}", topic)));
    WebViewHelp->m_OnLoaded = Bound(this, [this](const std::string& url) { followTab(url); });
}
// A link on a page may have led to another topic.
void CmnUIHelpDialog::followTab(const std::string& url) {
    // The number stands behind the 7 characters of "help/0/". For "help/0/3" with tab 1 selected,
    // SetSelect gets 2. An address without that part or without a number changes nothing.
    const std::size_t at = url.rfind("help/0/");
    const auto topic = at == url.npos ? std::nullopt : ParseNumber(std::string_view(url).substr(at + 7));
    // The comparison keeps a page that its own tab has loaded from selecting this tab once more.
    if (topic && *topic != Tab_Help_Kind->SelectedIdx) Tab_Help_Kind->SetSelect(*topic - 1);
}

// ---------------------------------------------------------------------------------------------------------------------

Routine ShowHelp(Component&, List<std::string> pages) {
    // Shared by the dialog's action and the condition below, so it outlives this routine if the
    // routine is stopped before the player has finished.
    const auto seen = std::make_shared<bool>(false);
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open(pages, [seen] { *seen = true; });
    const auto done = [seen] { return *seen; };
    co_await Until(done);
}

}  // namespace zel
