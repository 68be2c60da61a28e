#include "ui/common/page.h"

#include "data/defs/enums/menu.h"

#include <map>

namespace zel {

namespace {
std::map<MAIN_MENU_KIND, Page>& Pages() {
    static std::map<MAIN_MENU_KIND, Page> pages;
    return pages;
}
}  // namespace

Page FindPage(MAIN_MENU_KIND kind) {
    const auto found = Pages().find(kind);
    return found == Pages().end() ? nullptr : found->second;
}

bool AddPage(MAIN_MENU_KIND kind, Page page) { return Pages().emplace(kind, page).second; }

}  // namespace zel
