// The ladder on which panels stand, from the back to the front. Templates name its rungs: "Panel": {"depth": "window"},
// or "window+5"; a hundred and more lie between any two of them for what belongs together.
#pragma once

#include <optional>
#include <string_view>

#include "engine/record/enum.h"

namespace zel {

ENUM(Level,
     background = -1000,  // behind the screens
     screen = 0,          // the scene's own
     header = 1000,       // what the player has, above all screens
     window = 2000,       // opened by a scene; each further one on top of the last
     story = 8000,        // in place of the screen
     fade = 15000,        // covers all that belongs to a scene
     shared = 16000,      // help, news, web pages: the same everywhere
     box = 20000,         // questions and messages
     guide = 25000,       // points at things
     banner = 30000,      // news that glides in
     film = 45000,        // fills the screen
     connection = 60000,  // while one waits for the server or a scene
     tools = 98000,       // of developers
     edge = 99000)        // beside the view of a very wide window

constexpr int Depth(Level level, int above = 0) { return static_cast<int>(level) + above; }

// "window", "window+5"
std::optional<int> DepthNamed(std::string_view name);

// A note for field lists: FIELDS(Panel, (depth, OnLadder))
struct Member;
void OnLadder(Member& member);

}  // namespace zel
