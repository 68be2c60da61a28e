/*
 * Carries one draw from the first question to the last message. DrawGacha lets IsWanted settle
 * room, payment and choice of agent, plays an advert if that is the price, then performs the draw,
 * reports it and shows what came. A single GachaDraw goes by reference through IsWanted and
 * ChooseLots, which write the chosen agent and the kept lots into it, so both must be done before
 * Perform. PlayFirstGacha is the short way for the lesson, without any question.
 */
#include "screens/gacha/draw.h"

#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "data/actions/rewards.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/params/gacha.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/motion/clip.h"
#include "engine/object/template.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "screens/arms/room.h"
#include "screens/gacha/agents.h"
#include "screens/gacha/report.h"
#include "screens/gacha/show.h"
#include "ui/common/ask.h"
#include "ui/common/banners.h"
#include "ui/common/films.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/save.h"
#include "ui/common/tell.h"

namespace zel {

namespace {

using Kind = GachaDraw::Kind;

// A ticket that the item table doesn't know gets the plain word for a ticket, so the texts built
// from this have something to show.
std::string TicketName(int ticket) {
    const item_master_tblRow* info = ItemDef::GetItem(ticket);
    return info ? info->_name : "チケット";
}

// What is still missing for the basket of cats can be had at once. Whoever comes back from the shop is asked again.
Reply<bool> BuyMissingTickets(Component& owner, GachaDraw draw) {
    // The whole need is tickets per draw times the number of draws, and just the gap is bought: at
    // 1 ticket each for 10 draws with 3 held, that is 10 - 3 = 7.
    const int held = draw.Held(CurrentPlayer()), use = draw.box->GetTicketUseCount(draw.ticket_id) * draw.tickets;
    const BuyCatTickets buy{use - held};
    const std::string name = TicketName(draw.ticket_id);
    // A refusal doesn't end things here. It takes the place of the gem balance in the question and
    // turns the button into the way to the shop.
    const Refusal why = buy.Check(CurrentPlayer());
    const std::string gems = UniUtil::Get3ketaFormatStr(CurrentPlayer().m_GemData.GetAmount());
    const std::string question = fmt::format(
        "{0}が不足しています\nジェム[ff3300]{1}個[-]で{0}を[ff3300]{2}枚[-]購入しますか？\n{3}", name,
        buy.count * BuyCatTickets::kPrice, buy.count, why ? "[ff0000]" + why.Why() + "[-]" : "所持ジェム：" + gems);
    if (!co_await Confirm("チケット購入", question, why ? "ショップへ" : "購入する", "やめる")) co_return false;
    if (why) {
        co_await ShowGoods(owner, "gem");
        // Starting over counts tickets and gems anew, since the visit to the shop may have changed
        // both.
        co_return co_await BuyMissingTickets(owner, draw);
    }
    // The purchase is saved before it is told and before the draw goes on.
    if (!Perform(buy)) co_return false;
    ShowPurse();
    co_await SaveAndWait(owner);
    const std::string told = fmt::format("{}を{}枚購入しました", name, buy.count);
    co_await Tell(told);
    co_return true;
}

// Everything that could still be in the way; true when the player wants it.
Reply<bool> IsWanted(Component& owner, GachaDraw& draw, bool asks_agent) {
    // Making room ends the attempt even if it succeeds, so the player has to press the button
    // again. Tickets of the one kind that BuyCatTickets sells can be bought on the spot. Any other
    // refusal leads to the shop if the player holds too little, and is merely told if not.
    const Refusal why = draw.Check(CurrentPlayer());
    if (why && why.Why() == kNoRoom) {
        co_await MakeRoom(owner);
        co_return false;
    }
    const bool is_short = draw.Held(CurrentPlayer()) < draw.Price();
    if (why && why.Why() == kNoTickets && draw.ticket_id == BuyCatTickets::kTicket) {
        if (!co_await BuyMissingTickets(owner, draw)) co_return false;
    } else if (why) {
        if (!is_short) co_await Tell(why.Why());
        const bool goes = is_short && co_await Confirm("ガチャ", why.Why(), "ショップへ", "閉じる");
        if (!goes) co_return false;
        co_await ShowGoods(owner, "gem");
        // Back from the shop all checks run again, as nothing says that enough was bought there.
        co_return co_await IsWanted(owner, draw, asks_agent);
    }
    if (asks_agent) {
        const List<const GachaBoxParam*> boxes{draw.box};
        const auto agent = co_await Open<GachaAgents>(boxes, true);
        if (!agent) co_return false;
        // Written through the reference, so that the caller's draw carries the choice into
        // Perform.
        draw.select_char = *agent;
    }
    // Counted again, because tickets may have been bought since is_short was worked out.
    const int held = draw.Held(CurrentPlayer()), price = draw.Price();
    const std::string name = draw.TakesPaid() ? "有償ジェム" : "ジェム";
    std::string cost = fmt::format("{}使用　{} → {}", name, UniUtil::Get3ketaFormatStr(held),
                                   UniUtil::Get3ketaFormatStr(held - price));
    // The gem line above is the default and is replaced where it doesn't fit. With 12 tickets held
    // and 1 x 10 to use, it ends in 12 → 2. Tickets are kept out of the last case, so a price
    // below 1 can't make them read as free.
    if (draw.kind == Kind::Ticket)
        cost = fmt::format("{}使用　{} → {}", TicketName(draw.ticket_id), held,
                           held - draw.box->GetTicketUseCount(draw.ticket_id) * draw.tickets);
    if (draw.kind == Kind::Advert || draw.kind == Kind::Reward)
        cost = "動画を視聴して、無料で引けます";
    else if (draw.kind != Kind::Ticket && price < 1)
        cost = "無料";
    const std::string question = fmt::format("{}\n{}回引きますか？\n{}", draw.box->_name, draw.ItemCount(), cost);
    co_return co_await Confirm("ガチャ", question, "引く", "やめる").Sounding(SE_NAME::LAB_003_SELECT_MAIN);
}

// The server counts the adverts of the day, and hears of this one before the draw.
Reply<bool> WatchAdvert(Component& owner, Kind kind, Ref<Label> caption) {
    if (caption) caption->text = "動画読み込み中";
    const FilmEnd end = co_await PlayAdvert(owner);
    // A film that ended in any other way earns nothing, and the draw stops before anything was
    // taken.
    if (end != FilmEnd::SEEN) co_return false;
    if (kind != Kind::Reward) co_return true;
    // Just the Reward kind is reported. The request names the period last heard from the server,
    // and without an answer there is no draw.
    const JsonReqAdRewardGachaComplete seen(Sys::DataStore()->m_RewardGacha.period_num);
    const auto answer = co_await Hear(owner, seen, &JsonResAdRewardGachaComplete::rewardComplete);
    if (!answer) co_return false;
    // Replaces the whole record, the period number for the next request included. The values go in
    // by position, so their order matters.
    Sys::DataStore()->m_RewardGacha = {answer->is_reward_gacha_today_max, false,
                                       answer->next_reward_gacha_time,    answer->today_reward_gacha_count,
                                       answer->today_reward_gacha_max,    answer->reward_gacha_period_num};
    co_return true;
}

// The machine's own tune plays until what came has been seen; then the one before goes on.
class MachineTune {
  public:
    // MAX_NUM stands for silence before, in which case the destructor starts nothing.
    MachineTune() : m_Before(Sys::Sound()->IsPlayingBGM() ? Sys::Sound()->CurrentBGM() : BGM_NAME::MAX_NUM) {
        if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(BGM_NAME::BGM_033, true);
    }
    ~MachineTune() {
        // Runs whenever the scope is left, early returns included. The sound service and the music
        // setting are looked at again, since either may have changed while the tune played.
        if (m_Before != BGM_NAME::MAX_NUM && Sys::Sound() && SysSound::IsMusicOn())
            Sys::Sound()->PlayBGM(m_Before, true);
    }
    // A copy would bring the earlier tune back a second time.
    MachineTune(const MachineTune&) = delete;

  private:
    BGM_NAME m_Before;
};

// Where one may draw again nothing is paid and nothing is the player's until they keep what came.
Routine ChooseLots(Component& owner, GachaDraw& draw) {
    const MachineTune tune;
    while (true) {
        // Each round overwrites the lots of the one before, so on return the draw holds those the
        // player agreed to.
        draw.kept = draw.Cast(CurrentPlayer());
        const GachaDrawn drawn = draw.Foretell(CurrentPlayer(), *draw.kept);
        const GachaShown shown{drawn, &draw, true};
        co_await ShowDraw(owner, shown);
        // Opened once per cast and awaited again after a cancelled question, so the player returns
        // to the same result and not to a new cast.
        const auto result = Open<GachaResult>(shown);
        while (true) {
            const std::optional<bool> again = co_await result;
            // Closing the window without an answer counts as wanting to keep the result, which
            // still has to be confirmed.
            if (!again || !*again) {
                if (co_await Confirm("結果の確定", "この結果に決定しますか？\n決定すると、引き直しはできません",
                                     "決定する", "キャンセル"))
                    co_return;
            } else if (co_await Confirm("引き直しを行いますか？", "引き直しを行うと現在のガチャ結果は破棄されます",
                                        "引き直す", "キャンセル")) {
                // Leaves the inner loop alone; the outer one then casts anew.
                break;
            }
        }
    }
}

// What is said after the lights are out.
Routine TellAfterwards(Component& owner, GachaDraw draw, GachaDrawn drawn, GachaAnswer answer) {
    for (const QuestIncentiveData& bonus : drawn.incentives) {
        const Rewards rewards{{bonus}, bonus.m_Title, true};
        co_await Open<RewardWindow>(rewards);
    }
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    // The order matters: while the lessons last the second call isn't reached, so this help isn't
    // used up during them.
    if (lessons.IsEnd() && lessons.CheckAndSetFirstInfo(FIRST_INFO::FIRST_GACHA_AFTER)) {
        const List<std::string> pages{"if_get_high_rare"};
        SaveCurrentPlayer();
        co_await ShowHelp(owner, pages);
    }
    for (const int item : drawn.personal) co_await Open<OwnArmsWindow>(item);

    // Once, when there are enough of them for the first time.
    const PickupGachaParam* fair =
        draw.campaign && draw.campaign->IsPickupGacha() ? NimbrelDef::GetPickupGacha(draw.campaign->num) : nullptr;
    // Tells of the crossing, not of the state. With a limit of 200, going from 190 to 210 passes,
    // as 210 >= 200 and 210 - 20 < 200; the next draw starts at 210 and stays silent.
    if (answer && fair && !fair->_stock_mode && fair->_set_limited >= 1 && answer->get_gacha_point > 0 &&
        answer->current_gacha_point >= fair->_set_limited &&
        answer->current_gacha_point - answer->get_gacha_point < fair->_set_limited)
        co_await Tell("キャラpt交換可能のお知らせ",
                      "キャラptが交換可能数になりました。\nキャラpt交換ラインナップから\n対象の武具と交換できます。");
    if (answer && answer->is_open_agent_max_pack) co_await OfferMaxPacks(owner, answer->agent_max_pack_agent_ids);
}

}  // namespace

bool HasAdvert() {
    const Ref<SceneObject> film = FindTemplate("Film/Advert");
    return film && film->GetBelow<ClipPlayer>(true);
}

Routine DrawGacha(Component& owner, GachaOffer offer, Ref<Label> caption) {
    GachaDraw draw = offer.draw;
    if (!draw.box) co_return void(co_await Tell(kNoGacha));
    if (!offer.is_open) co_return;
    const Staying staying(&owner);
    if (!co_await IsWanted(owner, draw, offer.asks_agent)) co_return;
    co_await HearNotices(owner);
    if (draw.kind == Kind::Advert || draw.kind == Kind::Reward)
        if (!co_await WatchAdvert(owner, draw.kind, caption)) co_return;

    const HeldNotices held;
    // A box with redraws has shown its result by now, so the showing further down is left out for
    // it.
    if (draw.box->_is_redraw) co_await ChooseLots(owner, draw);
    const auto drawn = Perform(draw);
    if (!drawn) co_return void(co_await Tell(drawn.refused.Why()));
    ShowPurse();
    const GachaAnswer answer = co_await ReportDraw(owner, draw, *drawn);
    // The block bounds the tune's life: the earlier music is back before TellAfterwards opens its
    // windows.
    if (!draw.box->_is_redraw) {
        const MachineTune tune;
        GachaShown shown{*drawn, &draw, false};
        // Without an answer from the server the result is shown all the same, just without points.
        if (answer) shown.points = answer->current_gacha_point, shown.new_points = answer->get_gacha_point;
        co_await ShowDraw(owner, shown);
        co_await Open<GachaResult>(shown);
    }
    co_await TellAfterwards(owner, draw, *drawn, answer);
}

Routine PlayFirstGacha(Component& owner) {
    // Serves the report and the show alone; what is performed is FirstGachaDraw. GachaShown keeps
    // its address, so it has to outlive the windows below.
    const GachaDraw draw{.box = NimbrelDef::GetGacha(1), .kind = Kind::Free};
    const HeldNotices held;
    GachaDrawn what;
    if (const auto drawn = Perform(FirstGachaDraw{}))
        co_await ReportDraw(owner, draw, what = *drawn);
    else  // whoever left while it came sees it come again
        what.items = {CurrentPlayer().m_Inventory._arms->GetItems(ARMS_KIND::GUN)[0]->_item_id};
    const GachaShown shown{.drawn = what, .draw = &draw, .may_skip = false};
    const MachineTune tune;
    co_await ShowDraw(owner, shown);
    co_await Open<GachaResult>(shown);
}

}  // namespace zel
