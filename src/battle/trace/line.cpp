#include "battle/trace/line.h"
