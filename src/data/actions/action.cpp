/*
 * Hands the saving of the current player's record to the data store.
 */
#include "data/actions/action.h"

#include "data/player/data_store.h"
#include "data/player/user_game_data.h"

namespace zel {

void SaveCurrentPlayer() { Sys::DataStore()->SaveUserGameData(false); }

}  // namespace zel
