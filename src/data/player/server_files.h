// Where the server keeps the pictures and films of campaigns and events.
#pragma once

#include <string>

#include "engine/base/checked.h"

namespace zel {

struct EntityCampaign;
struct EntityEventQuest;

std::string WithResourceVersion(const std::string& path);  // so that new files are asked for anew
std::string CampaignPath(const EntityCampaign& campaign, const std::string& file);
std::string EventPath(int event, const std::string& file);
List<std::string> PagesOf(const EntityEventQuest& event);                     // that explain it
std::string FilmOf(const EntityCampaign& campaign, const std::string& file);  // what plays; the game brings some itself

}  // namespace zel
