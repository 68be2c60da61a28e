// How a window is shown without the game around it: with what it would be opened with.
//
//   PREVIEW(PartyWindow, Stage{101})                 // in the window's .cpp; the sample player exists by then
//
//   ./run --template PartyWindow --watch             // again and again, as its files change
//   ./run --gallery /tmp/pictures                    // every window at three shapes of the screen
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "ui/common/window.h"

namespace zel {

// Opens the window, and holds it open as long as what it gives is kept.
using Preview = std::function<std::shared_ptr<void>()>;
std::map<std::string, Preview>& Previews();
bool AddPreview(const char* name, Preview preview);

#define PREVIEW(W, ...)                                                                      \
    static const bool s_Preview_##W = ::zel::AddPreview(#W, []() -> std::shared_ptr<void> {  \
        return std::make_shared<::zel::Opened<W>>(std::in_place __VA_OPT__(, ) __VA_ARGS__); \
    });

}  // namespace zel
