#include "data/defs/params/gacha.h"

#include "data/defs/params.h"
#include "data/defs/kinds.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(GachaStockRateParam, _line, _rate_up)
FIELDS(TicketLotCount, item_id, use_count, lot_count)
FIELDS(GachaBoxParam, _name, _gacha_id, _gacha_type, _type_num, _lot_count, _price, _is_pay_gem, _limited_count,
       _desc, _arms_kind, _item_List, _fix_rares, _ticket_list, _info_path_list, _get_gold_piece, _incentives,
       _prefab_name, _is_redraw)
FIELDS(PickupGachaParam, _name, _type_num, _set_limited, _stock_mode, _stock_type, _stock_pr, _stock_base_rate,
       _stock_rates, _pickup_agents, _is_agent_max_pack, _is_first_image_item_detail, _valid_limited_gacha_ticket,
       _valid_helper_npc, _valid_daily_ad_gacha)
FIELDS(PickupCampCatGachaParam, _name, _type_num, _set_limited, _stock_mode, _stock_type, _stock_pr, _stock_base_rate,
       _stock_rates, _pickup_camp_cats)
FIELDS(GachaParam, GachaBoxs, PickupGachas, PickupCampCatGachas, GachaBoxRarityLimit, BasicGachaIdList,
       BasicGachaPickupItemList, LegendGacha_AgentFace, LegendGacha_SerifKey)

const PickupGachaParam* NimbrelDef::GetPickupGacha(int pickup_gacha_id) {
    const auto& gacha = Params::Gacha();
    if (!gacha || pickup_gacha_id < 0 || pickup_gacha_id >= gacha->PickupGachas.Count()) return nullptr;
    return &gacha->PickupGachas[static_cast<std::size_t>(pickup_gacha_id)];
}

}  // namespace zel
