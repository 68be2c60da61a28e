/*
 * Builds the server paths of campaign and event files, each ending in the current resource
 * version.
 */
#include "data/player/server_files.h"

#include "data/player/data_store.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

std::string WithResourceVersion(const std::string& path) {
    // A path that has a query already gets the version after '&', any other after '?'.
    return path + (path.find('?') == std::string::npos ? '?' : '&') + Sys::DataStore()->m_ResourceVersion;
}

std::string CampaignPath(const EntityCampaign& campaign, const std::string& file) {
    // A leading slash leaves out the campaign's folder: "/a.png" becomes "a.png" plus the version.
    if (file.starts_with('/')) return WithResourceVersion(file.substr(1));  // several share it
    // With num 2 the file lies in campaign/<code>/2/, with 0 or less directly in campaign/<code>/.
    const std::string number = campaign.num < 1 ? "" : fmt::format("{}/", campaign.num);
    return WithResourceVersion(fmt::format("campaign/{}/{}{}", campaign.code, number, file));
}
std::string EventPath(int event, const std::string& file) {
    return WithResourceVersion(fmt::format("event/{}/{}", event, file));
}
List<std::string> PagesOf(const EntityEventQuest& event) {
    List<std::string> paths;
    for (const std::string& file : event.desc_image_list) paths.push_back(EventPath(event.event_id, file));
    return paths;
}
std::string FilmOf(const EntityCampaign& campaign, const std::string& file) {
    return file.starts_with("Film/") ? file : NimbrelDef::GetTextureUrl(CampaignPath(campaign, file));
}

}  // namespace zel
