// The constants of the game. Lookups of the same name stand where the things that they look up do.
#pragma once

#include <array>

namespace zel {
enum class GAME_SCENE_TYPE : int;
enum class UICMN_ATLAS : int;
}  // namespace zel

namespace zel::NimbrelDef {

inline constexpr const char* APP_NAME = "THE ZELVANE";
inline constexpr const char* CURRENCY_NAME = "¥";

inline constexpr int MAIN_GAME_FRAME_RATE = 60;
inline constexpr int BATTLE_FRAME_RATE = 60;
inline constexpr int NOVEL_FRAME_RATE = 30;
inline constexpr int LOW_FRAME_RATE = 30;
inline constexpr int GAME_SCREEN_WIDTH = 1600;

// The board.
inline constexpr int ROW_NUM = 6;
inline constexpr int COL_NUM = 6;
inline constexpr int LEAD_SUPPLY_UNDER_NUM = 6;
inline constexpr int LEAD_SUPPLY_LIMIT_NUM = 11;
inline constexpr int MAX_BLOCK_CHECK_TRY_CNT = 10;
inline constexpr int SCORE_RANK_DATA_NUM = 10;

// Limits and prices.
inline constexpr int MAX_ARMS_SERIES_NUM = 15;
inline constexpr int MAX_ACCS_SERIES_NUM = 25;
inline constexpr int MAX_INVENTORY_COUNT = 999;
inline constexpr int MAX_EXTEND_INVENTORY_COUNT = 1500;
inline constexpr int MAX_EXTEND_INVENTORY_COUNT_2 = 2000;
inline constexpr int INVENTORY_EXTEND_PLUS = 100;
inline constexpr int INVENTORY_EXTEND_PLUS_2 = 100;
inline constexpr int INVENTORY_EXTEND_USE_GEM = 100;
inline constexpr int INVENTORY_EXTEND_USE_GEM_2 = 700;
inline constexpr int EXCHANGE_CAMP_CAT_TICKET_USE_GEM = 150;
inline constexpr int MAX_AVAILABLE_AGENT_NUM = 197;
inline constexpr int MAX_ACV_INGAME_AVAILABLE_NUM = 18;
inline constexpr int MAX_ACV_PLATFORM_AVAILABLE_NUM = 4;
inline constexpr int SHOP_GEM_LIMIT_DAY = 150;
inline constexpr int DAILY_LIMITED_GACHA_USE_GEM = 100;
inline constexpr int TEAM_CREATE_USE_GEM = 1000;
inline constexpr int HOME_FREE_GACHA_NUM = 2;
inline constexpr int YEAR_FREE_GACHA_NUM = 1;
inline constexpr int REWARD_GACHA_ID = 154;
inline constexpr int NEWS_VIEW_LIMIT = 30;
inline constexpr int MAIL_BOX_LIMIT = 999;
inline constexpr int MAIL_BOX_TIME_LIMIT = 2592000;
inline constexpr int FRIEND_LIMIT = 30;

// Campaigns and packs, as the server names them.
inline constexpr const char* FIRST_CAMPAIGN_SALE_NAME = "first_limited_gacha";
inline constexpr const char* FIRST_CAMPAIGN_SALE_2_NAME = "first_limited_gacha_2";
inline constexpr const char* FIRST_CAMPAIGN_SALE_3_NAME = "first_limited_gacha_3";
inline constexpr const char* FIRST_CAMPAIGN_SALE_4_NAME = "first_limited_gacha_4";
inline constexpr const char* FIRST_CAMPAIGN_SALE_5_NAME = "first_limited_gacha_5";
inline constexpr const char* FIRST_CAMPAIGN_SALE_6_NAME = "first_limited_gacha_6";
inline constexpr const char* FIRST_CAMPAIGN_SALE_7_NAME = "first_limited_gacha_7";
inline constexpr const char* FIRST_CAMPAIGN_SALE_8_NAME = "first_limited_gacha_8";
inline constexpr const char* FIRST_CAMPAIGN_SALE_9_NAME = "first_limited_gacha_9";
inline constexpr int FIRST_CAMPAIGN_SALE_VALID_HOUR = 72;
inline constexpr int FIRST_CAMPAIGN_SALE_NEW_VALID_HOUR = 48;
inline constexpr int ENTRY_CAMPAIGN_SALE_VALID_HOUR = 72;
inline constexpr int ENTRY_CAMPAIGN_SALE_VALID_HOUR_4 = 168;
inline constexpr int ENTRY_CAMPAIGN_SALE_VALID_HOUR_5 = 48;
inline constexpr const char* BASIC_GACHA_PICKUP_NAME = "basic_gacha_pickup";
inline constexpr const char* LIMITED_GACHA_CAMPAIGN_SALE_NAME = "select_agent_gacha";
inline constexpr int COMEBACK_SALE_VALID_HOUR = 72;
inline constexpr const char* COMEBACK_CAMPAIGN_SALE_NAME = "restart_pack";
inline constexpr const char* COMEBACK_CAMPAIGN_GACHA_NAME = "comeback_gacha";
inline constexpr const char* YEAR_CAMPAIGN_PAGE_NAME = "year_camp";
inline constexpr const char* FREE_GACHA_NAME = "free_gacha";
inline constexpr const char* AGENT_MAX_PACK_NAME = "agent_max_pack";
inline constexpr const char* AGENT_MAX_PACK_INTEGRATED_ID = "agent_max_pack";
inline constexpr const char* PREMIUM_PASS_SALE_NAME = "premium_pass";

// Templates; "{0}" stands for a campaign or sheet.
inline constexpr const char* STR_TEMPLATE_LOGIN_BONUS = "Prefab/UI/Panel_LoginBonus";
inline constexpr const char* STR_TEMPLATE_LOGIN_CAMPAIGN_BONUS = "Prefab/UI/LoginCampaign/{0}";
inline constexpr const char* STR_TEMPLATE_COMEBACK = "Prefab/UI/Panel_Comeback";
inline constexpr const char* STR_TEMPLATE_RESCUE_MANAGER = "Prefab/UI/RescueManager";
inline constexpr const char* STR_TEMPLATE_LOGIN_BONUS_MANAGER = "Prefab/UI/LoginBonusManager";
inline constexpr const char* STR_TEMPLATE_OOPARTS_INFO = "Prefab/UI/Panel_OopartsInfoDialog";
inline constexpr const char* STR_TEMPLATE_ARTIFACT_INFO = "Prefab/UI/Panel_ArtifactInfoDialog";
inline constexpr const char* STR_TEMPLATE_CAMP_TRAINING_INFO = "Prefab/UI/Panel_CampTrainingInfoDialog";
inline constexpr const char* STR_TEMPLATE_SETTING = "Prefab/UI/Panel_Menu";
inline constexpr const char* STR_TEMPLATE_MAIL_BOX = "Prefab/UI/Panel_MailBox";
inline constexpr const char* STR_TEMPLATE_ACHIEVE = "Prefab/UI/Panel_Achieve";
inline constexpr const char* STR_TEMPLATE_FRIEND = "Prefab/UI/Panel_Friend";
inline constexpr const char* STR_TEMPLATE_WEEKLY_RANKING = "Prefab/UI/Panel_WeeklyRankingDialog";
inline constexpr const char* STR_TEMPLATE_WEEKLY_RANKING_RESULT = "Prefab/UI/Panel_WeeklyRankingResultDialog";
inline constexpr const char* STR_TEMPLATE_LIMITED_GACHA = "Prefab/UI/LimitedGacha/{0}";
inline constexpr const char* STR_TEMPLATE_REWARD_GACHA = "Prefab/UI/RewardGacha/{0}";
inline constexpr const char* STR_TEMPLATE_BEGINNER_ACV_POPUP = "Prefab/UI/Panel_BeginnerAcvDialog";
inline constexpr const char* STR_TEMPLATE_ANNOUNCE = "Prefab/UI/Announce/{0}";
inline constexpr const char* STR_TEMPLATE_CAMPAIGN_MISSION = "Prefab/UI/CampaignMission/{0}";
inline constexpr const char* STR_TEMPLATE_STORY = "Prefab/UI/Panel_Story";
inline constexpr const char* STR_TEMPLATE_AD = "Prefab/UI/AdManager";
inline constexpr const char* STR_TEMPLATE_INVITE = "Prefab/UI/Invite/{0}";
inline constexpr const char* STR_TEMPLATE_SOCIAL_LOGIN_MANAGER = "Prefab/UI/SocialLoginManager";

// Asset packs and what is in them.
inline constexpr const char* RES_ATLAS_PATH = "Atlas/";
inline constexpr const char* BUNDLE_NAME_TEX_AGENT = "need/tex_agent/{0}";
inline constexpr const char* BUNDLE_NAME_TEX_ENEMY = "enemy_/{0}";
inline constexpr const char* BUNDLE_NAME_TEX_BOSS = "need/tex_enemy/{0}";
inline constexpr const char* BUNDLE_NAME_TEX_LOADING = "loading/{0}";
inline constexpr const char* BUNDLE_NAME_ANIMATION_BOSS = "animation_spine/boss/{0}";
inline constexpr const char* BUNDLE_NAME_MOVIE = "movie/{0}";
inline constexpr const char* BUNDLE_NAME_TEX_ITEM = "need/tex_item/{0}";
inline constexpr const char* BUNDLE_NAME_MASTER_DATA = "data/{0}";
inline constexpr const char* BUNDLE_NAME_PARAM_DATA = "param/{0}";
inline constexpr const char* BUNDLE_NAME_EVENT = "event/{0}";
inline constexpr const char* ASSET_NAME_TEX_AGENT = "agent_{0:D2}";
inline constexpr const char* ASSET_NAME_TEX_AGENT_CUTIN = "agent_cutin_{0:D2}";
inline constexpr const char* ASSET_NAME_TEX_BOSS_CUTIN = "{0}";
inline constexpr const char* URL_TEX_ITEM512 = "Texture/item_512/{0}.png";

inline constexpr std::array GAISEN_PACK_NAMES{"gaisen_pack_01", "gaisen_pack_02", "gaisen_pack_03", "gaisen_pack_04"};
inline constexpr std::array KOURIN_PACK_NAMES{"kourin_pack_01", "kourin_pack_02", "kourin_pack_03"};
inline constexpr std::array FESTIVAL_PACK_NAMES{"festival_pack_01", "festival_pack_02"};

inline constexpr const char* WEEK_TERM_BASE_DATE = "2018/08/20 00:00:00";  // a Monday

// What the servers are told; they know phones only.
inline const char* GetPlatform() { return "android"; }
int GetSceneFrameRate(GAME_SCENE_TYPE scene_type);
inline int GetDefaultGameSpeed() { return 1; }

// "UICmn_01" …; empty for MAX_NUM.
std::string GetUICmnAtlasName(UICMN_ATLAS atlas);

}  // namespace zel::NimbrelDef
