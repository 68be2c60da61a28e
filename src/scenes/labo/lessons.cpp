#include "data/player/data_store.h"
#include "scenes/labo/labo.h"

namespace zel {

Routine SceneLabo::learn() { co_return; }

}  // namespace zel
