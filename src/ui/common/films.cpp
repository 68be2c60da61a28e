#include "ui/common/films.h"

#include "ui/common/root.h"

namespace zel {

Routine PlayFilm(Component&, std::string name) {
    const auto over = std::make_shared<bool>(false);
    Sys::CmnUI()->MoviePlay(name, [over] { *over = true; });
    const auto is_over = [over] { return *over; };
    co_await Until(is_over);
}

}  // namespace zel
