// The constants of the game. Lookups of the same name stand where the things that they look up do.
#pragma once

#include <array>

namespace zel {
enum class GAME_SCENE_TYPE : int;
}  // namespace zel

namespace zel::NimbrelDef {

inline constexpr const char* APP_NAME = "THE ZELVANE";

inline constexpr int MAIN_GAME_FRAME_RATE = 60;
inline constexpr int NOVEL_FRAME_RATE = 30;

// Limits and prices.
inline constexpr int MAX_INVENTORY_COUNT = 999;
inline constexpr int MAX_AVAILABLE_AGENT_NUM = 197;
inline constexpr int SHOP_GEM_LIMIT_DAY = 150;
inline constexpr int MAIL_BOX_TIME_LIMIT = 2592000;

// Campaigns and packs, as the server names them.
inline constexpr const char* FIRST_CAMPAIGN_SALE_5_NAME = "first_limited_gacha_5";
inline constexpr const char* FIRST_CAMPAIGN_SALE_6_NAME = "first_limited_gacha_6";
inline constexpr const char* FIRST_CAMPAIGN_SALE_8_NAME = "first_limited_gacha_8";
inline constexpr int FIRST_CAMPAIGN_SALE_VALID_HOUR = 72;
inline constexpr int ENTRY_CAMPAIGN_SALE_VALID_HOUR = 72;
inline constexpr int ENTRY_CAMPAIGN_SALE_VALID_HOUR_4 = 168;
inline constexpr int ENTRY_CAMPAIGN_SALE_VALID_HOUR_5 = 48;
inline constexpr int COMEBACK_SALE_VALID_HOUR = 72;
inline constexpr const char* FREE_GACHA_NAME = "free_gacha";
inline constexpr const char* AGENT_MAX_PACK_NAME = "agent_max_pack";

inline constexpr std::array GAISEN_PACK_NAMES{"gaisen_pack_01", "gaisen_pack_02", "gaisen_pack_03", "gaisen_pack_04"};
inline constexpr std::array KOURIN_PACK_NAMES{"kourin_pack_01", "kourin_pack_02", "kourin_pack_03"};
inline constexpr std::array FESTIVAL_PACK_NAMES{"festival_pack_01", "festival_pack_02"};

inline constexpr const char* WEEK_TERM_BASE_DATE = "2018/08/20 00:00:00";  // a Monday

// What the servers are told; they know phones only.
inline const char* GetPlatform() { return "android"; }
int GetSceneFrameRate(GAME_SCENE_TYPE scene_type);

}  // namespace zel::NimbrelDef
