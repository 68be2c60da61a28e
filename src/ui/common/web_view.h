// A web page in a window of the game: headings, texts, pictures and links. What belongs to the game's server stays in
// the window; links that lead elsewhere, and forms, open in the browser. A link to "game:close" sends "close" to the
// game.
#pragma once

#include "engine/net/http.h"
#include "engine/widget/label.h"
#include "engine/widget/scroll.h"

namespace zel {

struct PagePiece {
    enum Kind { Heading, Text, Picture, Link, Form } kind;
    std::string words;    // a picture's, when it is a link
    std::string address;  // as the page writes it
    bool operator==(const PagePiece&) const = default;
};
std::vector<PagePiece> PiecesOfPage(std::string_view html);

// Where a link on that page leads; empty for places on the page itself. What begins with "/" on the game server's own
// pages lies at its address, which may be a part of a host only.
std::string FollowLink(std::string_view page, std::string_view link, std::string_view server = "");

class WebViewWindow : public Component {
    COMPONENT(WebViewWindow, Component)
    Ref<ScrollView> m_View;
    Ref<Label> m_Text;  // what the texts look like, and their upper left corner

    void Open(const std::string& url);  // nothing while a page is open
    void Close();
    std::function<void(const std::string& message)> m_OnFromJs;
    std::function<void(const std::string& url)> m_OnLoaded;
    std::function<void(const std::string& error)> m_OnError;
    void onFromJs(const std::string& message);  // with nobody to hear it, "close" closes the page
    // The heading that the page begins with, which then stands elsewhere. For m_OnLoaded.
    std::string TakeTitle();

  protected:
    void OnFrame() override;

  private:
    struct Part {
        Ref<SceneObject> object;
        std::unique_ptr<HttpCall> picture;
    };
    void load(const std::string& url);
    void tell(const std::string& words);
    void show();
    void place();
    void follow(const std::string& link);
    Ref<Label> add(const std::string& words, int size, const char* color);
    Ref<SceneObject> addButton(const std::string& words, const std::string& link);

    std::unique_ptr<HttpCall> m_Call;
    std::string m_Url;
    std::vector<std::string> m_Before;  // the pages that links led away from
    std::vector<PagePiece> m_Pieces;
    std::vector<Part> m_Parts;
    float m_Patience = 0;  // seconds for which what stands below a picture still waits for it
};

}  // namespace zel
