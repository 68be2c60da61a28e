/*
 * Finds gacha boxes and pickup records in the loaded set and answers which tickets a box takes.
 * The lookups read the set through one accessor that falls back to an empty one, so before loading
 * they find nothing instead of failing. Searches run in list order and return pointers into the
 * set, which are good only as long as that set lives.
 */
#include "data/defs/params/gacha.h"

#include "data/defs/enums/arms.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/item_count.h"
#include "engine/record/fields.h"

namespace zel {

// Each list names the members of its struct in the order of the header; a new member has to be
// added in both places.
FIELDS(GachaStockRateParam, _line, _rate_up)
FIELDS(TicketLotCount, item_id, use_count, lot_count)
FIELDS(GachaBoxParam, _name, _gacha_id, _gacha_type, _type_num, _lot_count, _price, _is_pay_gem, _limited_count, _desc,
       _arms_kind, _item_List, _fix_rares, _ticket_list, _info_path_list, _get_gold_piece, _incentives, _prefab_name,
       _is_redraw)
FIELDS(PickupGachaParam, _name, _type_num, _set_limited, _stock_mode, _stock_type, _stock_pr, _stock_base_rate,
       _stock_rates, _pickup_agents, _is_agent_max_pack, _is_first_image_item_detail, _valid_limited_gacha_ticket,
       _valid_helper_npc, _valid_daily_ad_gacha)
FIELDS(PickupCampCatGachaParam, _name, _type_num, _set_limited, _stock_mode, _stock_type, _stock_pr, _stock_base_rate,
       _stock_rates, _pickup_camp_cats)
FIELDS(GachaParam, GachaBoxs, PickupGachas, PickupCampCatGachas, GachaBoxRarityLimit, BasicGachaIdList,
       BasicGachaPickupItemList, LegendGacha_AgentFace, LegendGacha_SerifKey)

namespace {

// The first entry wins if an id is listed twice. The result points into the box's own list.
const TicketLotCount* FindTicket(const GachaBoxParam& box, int ticket_id) {
    for (const TicketLotCount& ticket : box._ticket_list)
        if (ticket.item_id == ticket_id) return &ticket;
    return nullptr;
}

}  // namespace

// Being listed is enough: an entry with a use_count of 0 still makes the ticket valid, so a count
// of 0 doesn't prove that the box refuses it.
bool GachaBoxParam::CheckValidTicket(int ticket_id) const { return FindTicket(*this, ticket_id); }
int GachaBoxParam::GetTicketUseCount(int ticket_id) const {
    const TicketLotCount* ticket = FindTicket(*this, ticket_id);
    return ticket ? ticket->use_count : 0;
}
int GachaBoxParam::GetTicketLotCount(int ticket_id) const {
    const TicketLotCount* ticket = FindTicket(*this, ticket_id);
    return ticket ? ticket->lot_count : 0;
}

namespace NimbrelDef {

namespace {

// Both branches are const objects that outlive the call, so the reference is good and nothing is
// copied.
const GachaParam& Set() {
    static const GachaParam kNone;
    return Params::Gacha() ? *Params::Gacha() : kNone;
}

// Goes by position, not by a number stored in the row: with 3 rows, 0 to 2 give a row, -1 and 3
// give null.
template <class T>
const T* Nth(const List<T>& list, int place) {
    return place >= 0 && place < list.Count() ? &list[place] : nullptr;
}

template <class Wanted>
const GachaBoxParam* FindBox(const Wanted& wanted) {
    const auto& boxes = Set().GachaBoxs;
    const auto it = std::find_if(boxes.begin(), boxes.end(), wanted);
    return it == boxes.end() ? nullptr : &*it;
}

// A box with a price of 300, no pay gem and a fitting ticket passes for both TICKET and GEM. With
// a price of 0 it passes for neither kind of gem. Other resources aren't checked.
bool PaidWith(const GachaBoxParam& box, GACHA_BOX_RESOUCE res, bool ticket) {
    switch (res) {
        case GACHA_BOX_RESOUCE::TICKET:
            return !box._is_pay_gem && ticket;
        case GACHA_BOX_RESOUCE::PAY_GEM:
            return box._price != 0 && box._is_pay_gem;
        case GACHA_BOX_RESOUCE::GEM:
            return box._price != 0 && !box._is_pay_gem;
        default:
            return true;
    }
}

}  // namespace

const PickupGachaParam* GetPickupGacha(int pickup_gacha_id) { return Nth(Set().PickupGachas, pickup_gacha_id); }
const PickupCampCatGachaParam* GetPickupGachaCampCat(int id) { return Nth(Set().PickupCampCatGachas, id); }

const GachaBoxParam* GetGacha(int gacha_id) {
    return FindBox([&](const GachaBoxParam& box) { return box._gacha_id == gacha_id; });
}
const GachaBoxParam* GetLimitedGacha(int num) {
    return FindBox(
        [&](const GachaBoxParam& box) { return box._gacha_type == GACHA_TYPE::LIMITED_GACHA && box._type_num == num; });
}

const GachaBoxParam* GetGachaParam(GACHA_TYPE gacha_type, int num, GACHA_BOX_RESOUCE res, ARMS_KIND arms_kind,
                                   int ticket_id, bool multi) {
    // A _lot_count of 0 fits neither a single nor a multiple draw. Even with -1 the box must list
    // at least one ticket to count as paid by ticket.
    return FindBox([&](const GachaBoxParam& box) {
        const bool ticket = !box._ticket_list.empty() && (ticket_id == -1 || box.CheckValidTicket(ticket_id));
        return box._gacha_type == gacha_type && box._type_num == num && box._arms_kind == arms_kind &&
               PaidWith(box, res, ticket) && (multi ? box._lot_count > 1 : box._lot_count == 1);
    });
}
List<const GachaBoxParam*> GetAllGachaParam(GACHA_TYPE gacha_type, int num, GACHA_BOX_RESOUCE res, ARMS_KIND arms_kind,
                                            int ticket_id, bool multi) {
    List<const GachaBoxParam*> found;
    // For num 5, boxes numbered 5, 0 or below fit, whereas GetGachaParam wants exactly 5. The
    // results keep the order of the set.
    for (const GachaBoxParam& box : Set().GachaBoxs)
        if (box._gacha_type == gacha_type && (box._type_num <= 0 || box._type_num == num) &&
            box._arms_kind == arms_kind && PaidWith(box, res, box.CheckValidTicket(ticket_id)) &&
            (multi ? box._lot_count > 1 : box._lot_count == 1))
            found.push_back(&box);
    return found;
}

}  // namespace NimbrelDef

}  // namespace zel
