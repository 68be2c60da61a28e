#include "battle/ui/dialogs.h"
