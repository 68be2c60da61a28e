/*
 * Fetches a page, reduces its HTML to headings, texts, links, forms and pictures, and shows these
 * as labels and widgets below one another. load() starts the request, and OnFrame() collects it,
 * has it parsed, calls m_OnLoaded and then builds the parts with show(). place() sets their
 * positions, again whenever a picture finishes. A non-empty m_Url marks the window as open, and
 * m_Before holds the pages that the way back leads to.
 */
#include "ui/common/web_view.h"

#include "engine/base/text.h"
#include "engine/device/account.h"
#include "engine/device/device.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "net/connection/sys_net.h"

namespace zel {

FIELDS(WebViewWindow, m_View, m_Text)

// ---- The page -------------------------------------------------------------------------------------------------------

namespace {

// Replaces character references. In "a&lt;b" the sign is at 1 and the semicolon at 4, so the name
// has 4 - 1 - 1 = 2 letters, "lt", and becomes "<".
std::string Decoded(std::string_view text) {
    static constexpr std::pair<std::string_view, char32_t> kNames[] = {{"lt", '<'},   {"gt", '>'},   {"amp", '&'},
                                                                       {"quot", '"'}, {"nbsp", ' '}, {"apos", '\''}};
    std::string decoded;
    while (!text.empty()) {
        const std::size_t sign = std::min(text.find('&'), text.size()), end = text.find(';', sign);
        decoded += text.substr(0, sign);
        text.remove_prefix(sign);
        if (text.empty()) break;
        const std::string_view name = end == text.npos ? "" : text.substr(1, end - sign - 1);
        std::optional<char32_t> code;
        for (const auto& [known, value] : kNames)
            if (name == known) code = value;
        if (name.starts_with('#'))
            if (const auto number = ParseNumber(name.substr(1))) code = static_cast<char32_t>(*number);
        if (code)
            AppendCharacter(decoded, *code);
        else
            decoded += '&';
        // A known name goes with its "&" and ";", hence the 2. Otherwise just the "&" is consumed,
        // and what follows is read on as plain text.
        text.remove_prefix(code ? name.size() + 2 : 1);
    }
    return decoded;
}

// Searches in lower case but cuts the value from the original, whose capitals matter in addresses.
// The blank in front keeps "href" from matching inside "data-href". Values without quotes aren't
// found and give an empty string.
std::string Attribute(std::string_view tag, std::string_view name) {
    const std::string lower = Lower(tag);
    for (const char quote : {'"', '\''}) {
        const std::string start = fmt::format(" {}={}", name, quote);
        const std::size_t at = lower.find(start);
        if (at == lower.npos) continue;
        const std::string_view value = tag.substr(at + start.size());
        return Decoded(value.substr(0, value.find(quote)));
    }
    return "";
}

class PageReader {
  public:
    std::vector<PagePiece> Read(std::string_view html) {
        while (!html.empty()) {
            if (!html.starts_with('<')) {
                const std::size_t end = std::min(html.find('<'), html.size());
                Words(Decoded(html.substr(0, end)));
                html.remove_prefix(end);
                continue;
            }
            // An unclosed tag swallows the rest of the page; the bound keeps end + 1 within it.
            const std::size_t end = std::min(html.find('>'), html.size() - 1);
            const std::string_view tag = html.substr(1, end - 1);
            html.remove_prefix(end + 1);
            // The search starts at 1 so that a leading slash stays in the name: "/a" remains "/a",
            // while "br/" becomes "br".
            const std::string name = Lower(tag.substr(0, tag.find_first_of(" \n/", 1)));
            if (name == "script" || name == "style" || name == "title")
                html.remove_prefix(std::min(Lower(html).find("</" + name), html.size()));
            else
                Tag(name, tag);
        }
        End(PagePiece::Text);
        return std::move(m_Pieces);
    }

  private:
    // Blanks and line breaks are one blank, as in every browser.
    void Words(std::string_view words) {
        // The check looks at what has been gathered so far, so blanks on both sides of a tag also
        // merge into one, and a piece never begins with one.
        for (const char c : words)
            if (c != ' ' && c != '\n' && c != '\t' && c != '\r')
                m_Words += c;
            else if (!m_Words.empty() && m_Words.back() != ' ' && m_Words.back() != '\n')
                m_Words += ' ';
    }
    // Sets the number of breaks rather than adding to it: "</p><p>" gives two, not four, and a
    // "<br>" after "</p>" leaves one. At the start of a piece it does nothing.
    void Line(int count) {
        while (!m_Words.empty() && (m_Words.back() == ' ' || m_Words.back() == '\n')) m_Words.pop_back();
        if (!m_Words.empty()) m_Words.append(static_cast<std::size_t>(count), '\n');
    }
    // Closes the gathered words into a piece and starts afresh. Words that are blank make no
    // piece.
    void End(PagePiece::Kind kind, std::string address = "") {
        const std::string words(Trim(std::exchange(m_Words, "")));
        if (!words.empty()) m_Pieces.push_back({kind, words, std::move(address)});
    }
    void Tag(const std::string& name, std::string_view tag) {
        const bool heading = name.size() == 2 && name[0] == 'h' && name[1] >= '1' && name[1] <= '6';
        // What came before belongs to the surrounding text, so it is closed off before the
        // heading, link or form begins.
        if (heading || name == "a" || name == "form") End(PagePiece::Text);
        if (name == "a") m_Link = Attribute(tag, "href");
        // An anchor without an address makes no link; its words simply stay in the text.
        if (name == "/a" && !m_Link.empty()) End(PagePiece::Link, std::exchange(m_Link, ""));
        if (name == "form") m_Pieces.push_back({PagePiece::Form, "", ""});
        // Three characters starting with "/h" are the ends of "h1" to "h6"; "/hr" has the same
        // shape and is left out.
        if (name.size() == 3 && name.starts_with("/h") && name != "/hr") End(PagePiece::Heading);
        if (name == "img") {
            End(PagePiece::Text);
            if (std::string source = Attribute(tag, "src"); !source.empty())
                m_Pieces.push_back({PagePiece::Picture, m_Link, std::move(source)});
        }
        if (name == "p" || name == "/p" || name == "div" || name == "/div" || name == "/ul") Line(2);
        if (name == "br" || name == "li" || name == "tr") Line(1);
        // After the line break above, so that the dot starts the new line.
        if (name == "li") m_Words += "・";
    }

    std::vector<PagePiece> m_Pieces;
    std::string m_Words, m_Link;
};

}  // namespace

std::vector<PagePiece> PiecesOfPage(std::string_view html) { return PageReader().Read(html); }

// Resolves a link against its page. An empty result means there is nowhere to go, as with a link
// within the page.
std::string FollowLink(std::string_view page, std::string_view link, std::string_view server) {
    const std::size_t colon = link.find(':');
    if (link.empty() || link.starts_with('#')) return "";
    // A colon before the first slash belongs to a scheme, so the link is already complete.
    if (colon != link.npos && colon < link.find('/')) return std::string(link);
    // Slashes in the query must not count as folders.
    page = page.substr(0, page.find_first_of("?#"));
    const std::size_t host = std::min(page.find("://"), page.size());
    // Keeps the page's scheme with its colon: for "https" host is 5, and the first 6 characters
    // are taken.
    if (link.starts_with("//")) return std::string(page.substr(0, host + 1)) + std::string(link);
    const std::size_t root = std::min(page.find('/', host + 3), page.size());
    // On the game server a leading slash means the server's base address, which may itself have a
    // path. The base brings its own closing slash, so the link's is cut off.
    if (link.starts_with('/') && !server.empty() && page.starts_with(server))
        return std::string(server) + std::string(link.substr(1));
    if (link.starts_with('/')) return std::string(page.substr(0, root)) + std::string(link);
    const std::size_t folder = page.rfind('/');
    // The last name is replaced: from a page ending in "/a/b" the link "c" leads to "/a/c". When
    // the page has no path, the last slash is the one before the host, and root keeps the host
    // from being cut off.
    return std::string(page.substr(0, std::max(folder == page.npos ? 0 : folder, root))) + "/" + std::string(link);
}

// ---- The window -----------------------------------------------------------------------------------------------------

void WebViewWindow::Open(const std::string& url) {
    if (!m_Url.empty()) return;
    load(url);
}
void WebViewWindow::load(const std::string& url) {
    m_Url = url;
    tell("読み込み中…");
    // The game server's pages know who uses this computer, as others would by a cookie.
    HttpHeaders headers;
    // The account header goes to addresses of the game server and to no others.
    if (url.starts_with(Sys::Net()->ServerUrl))
        headers.Set("outside-account", Sys::Net()->ForServer(Device::Account()));
    m_Call = std::make_unique<HttpCall>(HttpRequest{.url = url, .headers = headers, .limit = 1 << 20, .timeout = 15});
}
void WebViewWindow::Close() {
    m_Call = nullptr;
    // Being empty again is what lets the next Open() through.
    m_Url.clear();
    m_Before.clear();
    tell("");
    m_OnFromJs = m_OnLoaded = m_OnError = nullptr;
}
void WebViewWindow::tell(const std::string& words) {
    // The list is emptied first, and a part whose object is already gone is passed over.
    for (const Part& part : std::exchange(m_Parts, {})) {
        if (!part.object) continue;
        part.object->SetActive(false);  // takes no more room
        part.object->Destroy();
    }
    m_Patience = 0;
    m_View->measure = nullptr;
    m_Text->text = words;
    m_Text->Host().SetActive(!words.empty());
}

void WebViewWindow::onFromJs(const std::string& message) {
    // Works on a copy, because the handler may call Close(), which clears m_OnFromJs while it is
    // running.
    if (const auto hear = m_OnFromJs)
        hear(message);
    else if (message == "close")
        Close();
}

void WebViewWindow::follow(const std::string& link) {
    constexpr std::string_view kToGame = "game:";
    // The rest after the prefix is the message: "game:close" gives "close".
    if (link.starts_with(kToGame)) return onFromJs(link.substr(kToGame.size()));
    const std::string address = FollowLink(m_Url, link, Sys::Net()->ServerUrl);
    if (address.starts_with(Sys::Net()->ServerUrl)) {
        // Before load(), which overwrites m_Url.
        m_Before.push_back(m_Url);
        load(address);
    } else if (address.starts_with("https://") || address.starts_with("http://")) {
        Device::OpenPage(address);
    }
}

// Takes the heading if it is the very first piece, and removes it. It has an effect on the display
// when called from m_OnLoaded, before show() runs.
std::string WebViewWindow::TakeTitle() {
    if (m_Pieces.empty() || m_Pieces.front().kind != PagePiece::Heading) return "";
    const std::string title = m_Pieces.front().words;
    m_Pieces.erase(m_Pieces.begin());
    return title;
}

void WebViewWindow::OnFrame() {
    if (m_Call && m_Call->IsDone()) {
        // Moved out first, so the answer is handled once and a handler can start a new request.
        const std::unique_ptr<HttpCall> call = std::move(m_Call);
        if (call->Result() == HttpResult::Success) {
            m_Pieces = PiecesOfPage(call->Body());
            if (m_OnLoaded) m_OnLoaded(m_Url);
            show();
        } else {
            tell("ページを表示できませんでした");
            if (m_OnError) m_OnError(call->Error());
        }
    }
    for (Part& part : m_Parts) {
        if (!part.picture || !part.picture->IsDone()) continue;
        // Leaves part.picture empty, which tells place() that this picture is no longer awaited,
        // whether it could be read or not.
        const std::unique_ptr<HttpCall> call = std::move(part.picture);
        if (const Ptr<Texture> texture = Texture::Read(m_Url, call->Body())) {  // else the page does without
            const Ref<Picture> picture = part.object->Get<Picture>();
            const int width = std::min(texture->Width(), m_Text->width);
            // Shrinks to the text's width in proportion: 1200 by 600 in a width of 800 gives 600 *
            // 800 / 1200 = 400. Very flat pictures keep a height of 1.
            picture->height = std::max(texture->Height() * width / texture->Width(), 1);
            picture->width = width;
            picture->texture = texture;
        }
        place();
    }
    // When the time runs out, one more pass shows what was held back behind unfinished pictures.
    if (m_Patience > 0 && (m_Patience -= Clock::Nominal()) <= 0) place();
}

Ref<Label> WebViewWindow::add(const std::string& words, int size, const char* color) {
    const Ref<Label> label = Instantiate(m_Text, m_Text->Host().Parent());
    label->text = words;
    label->fontSize += size;
    if (color) label->text = fmt::format("[{}]{}[-]", color, words);
    // The copied label is hidden, because tell("") switched it off before the parts are built.
    label->Host().SetActive(true);
    m_Parts.push_back({&label->Host(), nullptr});
    return label;
}
Ref<SceneObject> WebViewWindow::addButton(const std::string& words, const std::string& link) {
    const Ref<SceneObject> button = Instantiate(FindTemplate("Prefab/UI/Parts/Button"), m_Text->Host().Parent());
    button->GetBelow<Label>()->text = words;
    button->Get<Sprite>()->width = 420;
    button->GetBelow<Label>()->width = 380;
    button->Get<EventTrigger>()->onClick.Add(Handler(Bound(this, [this, link] { follow(link); })));
    m_Parts.push_back({button, nullptr});
    return button;
}

void WebViewWindow::show() {
    // Also resets m_Patience, so it comes before the value is set below.
    tell("");
    const auto clicks = [this](SceneObject& object, const std::string& link) {
        object.GetOrAdd<TouchArea>();
        object.GetOrAdd<EventTrigger>()->onClick.Set(Handler(Bound(this, [this, link] { follow(link); })));
    };
    if (!m_Before.empty()) {
        const Ref<Label> back = add("◀ もどる", 0, "8fd0ff");
        back->Host().GetOrAdd<TouchArea>();
        back->Host().GetOrAdd<EventTrigger>()->onClick.Set(Handler(Bound(this, [this] {
            // Copied before the entry is removed. load() is called directly, since follow() would
            // put the present page on the way back.
            const std::string page = m_Before.back();
            m_Before.pop_back();
            load(page);
        })));
    }
    for (const PagePiece& piece : m_Pieces) {
        switch (piece.kind) {
            case PagePiece::Heading:
                add(piece.words, 6, "ffd060");
                break;
            case PagePiece::Text:
                add(piece.words, 0, nullptr);
                break;
            case PagePiece::Link:
                if (piece.address.starts_with("game:"))
                    addButton(piece.words, piece.address);
                else
                    clicks(add("▶ " + piece.words, 0, "8fd0ff")->Host(), piece.address);
                break;
            case PagePiece::Form:
                // Set() replaces the handler that addButton() attached for the empty link.
                addButton("ブラウザで開く", "")->Get<EventTrigger>()->onClick.Set(Handler(Bound(this, [this] {
                    Device::OpenPage(m_Url);
                })));
                break;
            case PagePiece::Picture: {
                const std::string address = FollowLink(m_Url, piece.address, Sys::Net()->ServerUrl);
                if (!address.starts_with("http")) break;  // nothing from this computer's own files
                const Ref<Picture> picture = SceneObject::New("Picture", m_Text->Host().Parent())->Add<Picture>();
                // No size until it has arrived; place() passes over parts without height.
                picture->width = picture->height = 0;
                picture->depth = m_Text->depth;
                if (!piece.words.empty()) clicks(picture->Host(), piece.words);
                m_Parts.push_back({&picture->Host(), std::make_unique<HttpCall>(HttpRequest{
                                                         .url = address, .limit = 8 << 20, .timeout = 15})});
                break;
            }
        }
    }
    // For this long, unfinished pictures hold back what stands below them.
    m_Patience = 1;
    place();
    m_View->ResetPosition();
}

// One below the other, from where the text's template stands.
void WebViewWindow::place() {
    constexpr float kGap = 22;
    const Vec3 start = m_Text->Host().Position();
    // Heights count upwards here, so going down the page means a smaller y.
    const float foot = start.y - m_View->panel->clipSize.y;  // of what is seen at first
    float y = start.y;
    bool is_there = true;  // nothing that one reads is pushed down
    for (const Part& part : m_Parts) {
        // One unfinished picture turns this off for itself and for all parts after it, until it
        // arrives or the patience is over.
        is_there &= !part.picture || m_Patience <= 0;
        part.object->SetActive(is_there);
        if (!is_there) continue;
        const Ref<Widget> widget = part.object->Get<Widget>();
        const Rect bounds = widget->Bounds();
        if (bounds.height <= 0) continue;  // a picture on its way
        const bool text = widget->Type().IsA(Label::StaticType());
        const bool is_heading = text && static_cast<const Label&>(*widget).fontSize > m_Text->fontSize;
        // A heading that would be cut by the lower edge starts below it: with foot at -600, y at
        // -580 and a height of 40 it would reach -620, so y becomes -600.
        if (is_heading && y > foot && y - bounds.height < foot) y = foot;  // rather than half of it
        // Texts start at the left; buttons and pictures are centred on the text's width, wherever
        // their own pivot is.
        const float x = text ? start.x : start.x + static_cast<float>(m_Text->width) / 2 - bounds.x - bounds.width / 2;
        // Puts the upper edge of the bounds at y.
        part.object->SetPosition({x, y - bounds.y - bounds.height, 0});
        y -= bounds.height + kGap;
    }
    // The loop leaves one gap too many after the last part. With no parts the result would be -22,
    // hence the lower bound of 0.
    const float height = std::max(start.y - y - kGap, 0.f);
    // Gives the view the whole page as its extent. It is set before the bounds are invalidated, so
    // the scrollbars are worked out from the new height.
    m_View->measure = [page = Rect{start.x, start.y - height, static_cast<float>(m_Text->width), height}] {
        return page;
    };
    m_View->InvalidateBounds();
    m_View->UpdateScrollbars();
}

}  // namespace zel
