// Gauges that some agents carry. Traces and enemies' blows fill them; some bring a form that lasts until they are empty
// again, and every trace takes from them meanwhile.
#pragma once

namespace zel {

struct PlayerParam;

struct AgentGauge {
    bool has = false;
    bool ebbs = false;  // its form is there
    float* value = nullptr;
    int most = 0, series = 0;
};
std::array<AgentGauge, 5> GaugesOf(PlayerParam& pl);

void FillGauges(PlayerParam& pl);                          // by a blow that it has taken
void FillGauges(PlayerParam& pl, int panels, bool armed);  // by a trace

}  // namespace zel
