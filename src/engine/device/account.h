#pragma once

#include <string>

namespace zel::Device {

// Stands for the player's accounts at outside services: a secret that whoever uses this computer has, the same for all
// their games. Empty when it can't be kept.
std::string Account();

}  // namespace zel::Device
