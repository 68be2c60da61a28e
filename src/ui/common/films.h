// Films that a screen waits for.
//
//   co_await PlayFilm(*this, "Film/Opening");
//   co_await PlayAdvert(*this);
#pragma once

#include "engine/object/routine.h"

namespace zel {

Routine PlayFilm(Component& owner, std::string name);  // until it is over

// What pays with a moment of attention. No adverts reach a desktop: a short film of the game's own stands in, and
// counts as watched once it is over.
inline Routine PlayAdvert(Component& owner) { return PlayFilm(owner, "Film/Advert"); }

}  // namespace zel
