// Where the server keeps the pictures and films of campaigns and events.
#pragma once

#include <string>

namespace zel {

struct EntityCampaign;

std::string WithResourceVersion(const std::string& path);  // so that new files are asked for anew
std::string CampaignPath(const EntityCampaign& campaign, const std::string& file);
std::string EventPath(int event, const std::string& file);
std::string FilmOf(const EntityCampaign& campaign, const std::string& file);  // what plays; the game brings some itself

}  // namespace zel
