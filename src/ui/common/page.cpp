/*
 * Keeps a table from menu kind to page and opens the shop and exchange pages through it.
 */
#include "ui/common/page.h"

#include <map>

#include "data/defs/enums/menu.h"
#include "engine/object/component.h"

namespace zel {

namespace {
std::map<MAIN_MENU_KIND, Page>& Pages() {
    // Made on first use, because PAGE adds entries during static initialization, whose order
    // across files isn't fixed.
    static std::map<MAIN_MENU_KIND, Page> pages;
    return pages;
}
}  // namespace

Page FindPage(MAIN_MENU_KIND kind) {
    const auto found = Pages().find(kind);
    return found == Pages().end() ? nullptr : found->second;
}

bool AddPage(MAIN_MENU_KIND kind, Page page) { return Pages().insert_or_assign(kind, page).second; }

Routine ShowGoods(Component& owner, std::string what) {
    const Page page = FindPage(MAIN_MENU_KIND::BANNER);
    if (page) co_await page(owner, what);
}
Routine ShowExchange(Component& owner, std::string code, int num, bool is_latter) {
    const Page page = FindPage(MAIN_MENU_KIND::EXCHANGE);
    // Gives "event_exchange:301", or "event_exchange:301:latter" for the second half.
    const std::string number = fmt::format("{}:{}{}", code, num, is_latter ? ":latter" : "");
    if (page) co_await page(owner, number);
}

}  // namespace zel
