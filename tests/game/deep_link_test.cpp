// Links that lead into the game.
#include "scenes/title/deep_link.h"
#include "walk.h"

namespace zel {
namespace {

using DeepLink = Walk;

TEST_F(DeepLink, OpensPagesInTheBrowserAndNothingElse) {
    const Ref<ProcessDeepLinkMngr> links = SceneObject::New()->Add<ProcessDeepLinkMngr>();
    // An empty page means that nothing may open. In the first case %3F, %3D and %26 turn into ?, =
    // and & after the link was split, so the encoded & doesn't end the address.
    const struct {
        const char *link, *page;
    } cases[] = {
        {"zelvane://open/browser?from=mail&url=https%3A%2F%2Fexample.com%2Fa%3Fb%3D1%26c",
         "https://example.com/a?b=1&c"},
        {"zelvane://open/browser?url=https://example.com", ""},  // cut at the colon
        {"zelvane://open/browser?url=file%3A%2F%2F%2Fetc%2Fpasswd", ""},
        {"zelvane://open/shop?url=https%3A%2F%2Fexample.com", ""},
        {"zelvane://open/browser", ""},
        {"", ""},
    };
    for (const auto& each : cases) {
        // Without this, pages from earlier links would count for this one.
        opened.clear();
        links->onDeepLinkActivated(each.link);
        EXPECT_EQ(opened, *each.page ? std::vector<std::string>{each.page} : std::vector<std::string>()) << each.link;
    }
}

}  // namespace
}  // namespace zel
