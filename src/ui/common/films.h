// Films that a screen waits for.
//
//   co_await PlayFilm(*this, "Film/Opening");
//   if (!co_await PlayAdvert(*this)) co_return;                        // it couldn't be shown, and the player knows
//   if (co_await PlayWholeAdvert(*this) != FilmEnd::SEEN) co_return;
#pragma once

#include <string>

#include "engine/object/routine.h"

namespace zel {

// Until it is over. One that doesn't play answers false, after the words for it, if there are any.
Reply<bool> PlayFilm(Component& owner, std::string name, std::string trouble = "動画再生に失敗しました");

// What pays with a moment of attention. No adverts reach a desktop: a short film of the game's own stands in, and
// counts as watched once it is over; also when it doesn't come in time, which no player can help.
Reply<bool> PlayAdvert(Component& owner);

// The same where more than a present hangs on it: it has to be seen to its end.
enum class FilmEnd { FAILED, SKIPPED, SEEN };
Reply<FilmEnd> PlayWholeAdvert(Component& owner);

}  // namespace zel
