// Films that a screen waits for.
//
//   co_await PlayFilm(*this, "Film/Opening");
//   if (co_await PlayAdvert(*this) != FilmEnd::SEEN) co_return;        // whoever skips it gets nothing, and knows
#pragma once

#include <string>

#include "engine/object/routine.h"

namespace zel {

// Until it is over. One that doesn't play answers false, after the words for it, if there are any.
Reply<bool> PlayFilm(Component& owner, std::string name, std::string trouble = "動画再生に失敗しました");

// What pays with a moment of attention. No adverts reach a desktop: a short film of the game's own stands in. One that
// doesn't come in time counts as seen, which no player can help.
enum class FilmEnd { FAILED, SKIPPED, SEEN };  // of a failure the player knows
Reply<FilmEnd> PlayAdvert(Component& owner);

// The same where more than a present hangs on it: it has to come.
Reply<FilmEnd> PlayWholeAdvert(Component& owner);

}  // namespace zel
