// Tests see tomorrow.
#pragma once

namespace zel {

extern double g_ClockAhead;  // seconds that DateTime's clocks are ahead of this machine's

}  // namespace zel
