// The gacha boxes.
#pragma once

#include "data/defs/item_count.h"
#include "data/defs/tables/rewards.h"
#include "engine/record/table.h"

namespace zel {

enum class ARMS_KIND : int;
enum class GACHA_BOX_RESOUCE : int;
enum class GACHA_COUNT_STOCK : int;
enum class GACHA_FIX_TYPE : int;
enum class GACHA_TYPE : int;
NUMBER_ID(AGENT_ID);

struct GachaStockRateParam {
    RECORD(GachaStockRateParam)
    int _line = 0, _rate_up = 0;
};

struct TicketLotCount {
    RECORD(TicketLotCount)
    int item_id = 0, use_count = 0, lot_count = 0;
};

struct GachaBoxParam {
    RECORD(GachaBoxParam)
    std::string _name;
    int _gacha_id = 0;
    GACHA_TYPE _gacha_type{};
    int _type_num = 0, _lot_count = 0, _price = 0;
    bool _is_pay_gem = false;
    int _limited_count = 0;
    std::string _desc;
    ARMS_KIND _arms_kind{};
    Ptr<const GachaBoxRate> _item_List;
    List<GACHA_FIX_TYPE> _fix_rares;
    List<TicketLotCount> _ticket_list;
    List<std::string> _info_path_list;
    int _get_gold_piece = 0;
    List<ItemIdCount> _incentives;
    std::string _prefab_name;
    bool _is_redraw = false;

    bool CheckValidTicket(int ticket_id) const;
    int GetTicketUseCount(int ticket_id) const;  // tickets for one use; 0 when the box doesn't take them
    int GetTicketLotCount(int ticket_id) const;  // draws of one use
};

struct PickupGachaParam {
    RECORD(PickupGachaParam)
    std::string _name;
    int _type_num = 0, _set_limited = 0;
    bool _stock_mode = false;
    GACHA_COUNT_STOCK _stock_type{};
    std::string _stock_pr;
    int _stock_base_rate = 0;
    List<GachaStockRateParam> _stock_rates;
    List<AGENT_ID> _pickup_agents;
    bool _is_agent_max_pack = false, _is_first_image_item_detail = false, _valid_limited_gacha_ticket = false,
         _valid_helper_npc = false, _valid_daily_ad_gacha = false;
};

struct PickupCampCatGachaParam {
    RECORD(PickupCampCatGachaParam)
    std::string _name;
    int _type_num = 0, _set_limited = 0;
    bool _stock_mode = false;
    GACHA_COUNT_STOCK _stock_type{};
    std::string _stock_pr;
    int _stock_base_rate = 0;
    List<GachaStockRateParam> _stock_rates;
    List<int> _pickup_camp_cats;
};

struct GachaParam {
    RECORD(GachaParam)
    List<GachaBoxParam> GachaBoxs;
    List<PickupGachaParam> PickupGachas;
    List<PickupCampCatGachaParam> PickupCampCatGachas;
    int GachaBoxRarityLimit = 0;
    List<int> BasicGachaIdList;
    List<Ptr<const GachaBoxRate>> BasicGachaPickupItemList;
    AGENT_ID LegendGacha_AgentFace{};
    std::string LegendGacha_SerifKey;
};

namespace NimbrelDef {
// Null when there is none.
const PickupGachaParam* GetPickupGacha(int pickup_gacha_id);
const PickupCampCatGachaParam* GetPickupGachaCampCat(int id);
const GachaBoxParam* GetGacha(int gacha_id);
const GachaBoxParam* GetLimitedGacha(int num);

// The box for one draw or, with `multi`, for several at once, paid with that. -1 stands for any ticket.
const GachaBoxParam* GetGachaParam(GACHA_TYPE gacha_type, int num, GACHA_BOX_RESOUCE res, ARMS_KIND arms_kind,
                                   int ticket_id, bool multi);
// Every such box; boxes without a number serve all. Here -1 is a ticket like any other.
List<const GachaBoxParam*> GetAllGachaParam(GACHA_TYPE gacha_type, int num, GACHA_BOX_RESOUCE res, ARMS_KIND arms_kind,
                                            int ticket_id, bool multi);
}  // namespace NimbrelDef

namespace Params {
inline Ptr<const GachaParam> s_Gacha;
inline const Ptr<const GachaParam>& Gacha() { return s_Gacha; }
}  // namespace Params

}  // namespace zel
