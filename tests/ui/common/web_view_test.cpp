// What of a web page is shown, and where its links lead.
#include <gmock/gmock.h>

#include "ui/common/web_view.h"

namespace zel {
namespace {

using Piece = PagePiece;

// Titles, styles and an unclosed script show nothing. Text runs on through paragraphs and lists
// until a picture, link, heading or form cuts it. A picture inside a link keeps the link's address
// in place of a text, and the same one twice in a row counts once. Entities are decoded in
// addresses too; an unknown one stays as written.
TEST(WebView, ReadsWhatAPageShows) {
    EXPECT_THAT(
        PiecesOfPage(
            "<title>No</title><style>p {}</style><H1 class='x'>News &amp; more</H1>\n<p>One\n two<br>three</p>"
            "<ul><li>a<li>b</ul><img alt=1 src=\"a.png?x=1&amp;y=2\"><a href='/shop'>Shop</a> end &#12354;&unknown;"
            "<a href=\"b\"><img src=c></a><a href=\"b\"><img src=\"c\"></a><form action=x></form><script>if (1 < 2)"),
        testing::ElementsAre(
            Piece{Piece::Heading, "News & more", ""}, Piece{Piece::Text, "One two\nthree\n・a\n・b", ""},
            Piece{Piece::Picture, "", "a.png?x=1&y=2"}, Piece{Piece::Link, "Shop", "/shop"},
            Piece{Piece::Text, "end あ&unknown;", ""}, Piece{Piece::Picture, "b", "c"}, Piece{Piece::Form, "", ""}));
    EXPECT_TRUE(PiecesOfPage("<").empty());
}

TEST(WebView, FollowsLinks) {
    // The slash in the query mustn't count as part of the path: "2" takes the place of the "1"
    // before the question mark.
    constexpr const char* kPage = "http://host:80/WebViews/help/0/1?platform=a/b";
    const struct {
        const char *link, *address;
    } kCases[] = {{"2", "http://host:80/WebViews/help/0/2"},
                  {"/res/a.svg", "http://host:80/res/a.svg"},
                  {"//other/x", "http://other/x"},
                  {"https://other/x", "https://other/x"},
                  {"game:close", "game:close"},
                  {"#top", ""}};
    for (const auto& [link, address] : kCases) EXPECT_EQ(FollowLink(kPage, link), address);
    // The game's server may have a part of a host only.
    const std::string page = "https://host/zel/WebViews/info/0", server = "https://host/zel/";
    EXPECT_EQ(FollowLink(page, "/res/a.svg", server), "https://host/zel/res/a.svg");
    EXPECT_EQ(FollowLink("https://other/a", "/res/a.svg", server), "https://other/res/a.svg");
}

}  // namespace
}  // namespace zel
