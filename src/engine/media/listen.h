// What players hear, for whoever wants to measure it: no device plays it, and it goes as fast as the game is moved.
//
//   StartListening();                                   // instead of OpenSoundDevice
//   const Heard heard = Listen(1 / 60.0);               // after each frame
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace zel {

struct Heard {
    std::vector<std::int16_t> samples;  // left and right in turn, kSoundRate of both a second
    std::vector<std::string> begun;     // names of the sounds and tunes that began since the last time
};

bool StartListening();  // false where the sound library can't; CloseSoundDevice ends it
Heard Listen(double seconds);

}  // namespace zel
