// Values and switches that the server may set while the game runs.
#pragma once

#include <string>

namespace zel {

std::string RemoteParam(const std::string& key);  // empty where the server says nothing
bool IsRemoteOn(const std::string& key);          // it says "true"
bool IsRemoteOff(const std::string& key);         // it says "false"

}  // namespace zel
