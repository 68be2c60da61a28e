/*
 * Keeps each exchange with the server as an open deal in the player's record and removes it once
 * its outcome is known. RunDeal adds a wish to that list and saves, and RunDeals then sends what
 * is open, oldest first; SettleDeals does the same without a new wish. How an answer is judged and
 * what it brings comes from the registered kind, found by name. The order must hold: the record is
 * saved, the request goes out, the outcome is applied and the deal removed together, and the
 * record is saved again.
 */
#include "ui/common/deal.h"

#include "data/actions/action.h"
#include "data/defs/enums/connection.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "engine/net/hash.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/request.h"
#include "ui/common/arrival.h"
#include "ui/common/ask.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/window.h"

namespace zel {

FIELDS(Trade, gold, gems, items, things, place)
DEAL(Trade)

namespace {

// Built on first use, because DEAL lines fill it while static objects are still being initialised.
// DEAL(Trade) above already runs before a map defined down here would exist.
std::map<std::string, DealKind, std::less<>>& Kinds() {
    static std::map<std::string, DealKind, std::less<>> kinds;
    return kinds;
}
List<OpenDeal>& Deals() { return CurrentPlayer().m_HistoryData.m_Deals->open; }

// Only the news of these goods is kept here, for TellLateGoods; take has already put the goods
// themselves into the record.
Received g_Late;  // of deals for whose outcome nobody waited

JsonReqBase MessageOf(const OpenDeal& deal) {
    JsonReqChunk chunk(deal.url);
    chunk.data = deal.data;
    chunk.hash = deal.hash;
    JsonReqBase message;
    message.Add(deal.key, chunk);
    return message;
}

// A request goes out only once the server has the record that tells of it: whatever comes after, the next start knows.
Reply<bool> IsSaved(Component& owner, bool quiet) {
    // Each round waits for the save until the clock has moved on by more than 7. After that a
    // quiet run gives up, while otherwise the player chooses: Retry saves again and starts another
    // round, Cancel gives false and leaves the deals open.
    constexpr double kPatience = 7;
    SysDataStore& store = *Sys::DataStore();
    const Staying staying(quiet ? nullptr : &owner);
    while (!store.IsSaveCompleted()) {
        {
            // The inner block ends the indicator's life before the retry dialog opens.
            const Indicator indicator(!quiet);
            const double start = Clock::Now();
            const auto over = [&] { return store.IsSaveCompleted() || Clock::Now() - start > kPatience; };
            co_await Until(over);
        }
        if (store.IsSaveCompleted()) break;
        if (quiet) co_return false;
        enum Choice { None, Retry, Cancel };
        // Shared with the two callbacks, so that a late press still finds the variable if this
        // routine is gone by then.
        const auto choice = std::make_shared<Choice>(None);
        Sys::Net()->OpenRetryDialog([choice] { *choice = Retry; }, [choice] { *choice = Cancel; });
        const auto chosen = [choice] { return *choice != None; };
        co_await Until(chosen);
        if (*choice == Cancel) co_return false;
        store.SaveUserGameData(true);
    }
    co_return true;
}

// Changes the list in memory only, so callers save afterwards. An unknown id changes nothing.
void Close(const std::string& id) {
    std::erase_if(Deals(), [&](const OpenDeal& deal) { return deal.id == id; });
}

}  // namespace

// A name that is already there keeps its first kind, and the result is false.
bool AddDealKind(const std::string& name, DealKind kind) { return Kinds().emplace(name, kind).second; }

// A number or a record under each key, or one of the two words for success; all else means that it wasn't done.
bool IsGranted(const std::string& answer) {
    // {"a":"OK","b":{"n":1}} is granted; {"a":"NG"}, {"a":null} and {} are not.
    JsonReader in(answer);
    std::string key;
    if (!in.BeginObject()) return false;
    bool is_granted = false;
    while (in.NextKey(key)) {
        const std::string_view value = in.Raw();
        const bool is_text = value.starts_with('"');
        if (value == "null" || (is_text && value != "\"OK\"" && value != "\"success\"")) return false;
        is_granted = true;
    }
    // An empty object never sets is_granted, and a text that breaks off midway shows up in Failure
    // even if its first values were good.
    return is_granted && in.Failure().empty();
}

Received Trade::Take(UserGameData& player, const std::string&) const {
    if (gold > 0) player.SubGold(gold, false);
    if (gems > 0) player.SubGem(gems, false);
    for (const ItemIdCount& item : items) player.m_Inventory._material->RemoveItem(item.item_id, item.count);
    Received received;
    for (const QuestIncentiveData& thing : things) ReceiveOrMail(player, thing, place, received);
    player.UpdateUnlockedArmsNum();
    return received;
}

std::string OpenADeal(const JsonReqBase& message, const std::string& kind, const std::string& terms) {
    // An OpenDeal has room for one key, url, data and hash, so a message with no action or with
    // several can't be stored.
    if (message.chunks.Count() != 1 || !message.chunks.begin()->second) throw Error("a deal is one action");
    const auto& [key, chunk] = *message.chunks.begin();
    OpenDeal deal;
    deal.id = NewUuid();
    deal.kind = kind;
    deal.terms = terms;
    deal.key = key;
    deal.url = chunk->url;
    deal.data = chunk->data;
    deal.hash = chunk->hash;
    // New deals go to the end: RunDeal reads its own back from there, and RunDeals takes the first
    // as the oldest.
    Deals().push_back(deal);
    return deal.id;
}

// Ends with is_settled true when no deal of a known kind is left. It stays false when the game is
// offline, the save fails or a request gets no answer, and the remaining deals then wait for
// another run.
Routine RunDeals(Component& owner, std::shared_ptr<DealRun> run) {
    List<std::string> unknown;  // of a newer game
    run->is_settled = Deals().empty();
    if (run->is_settled || !Sys::DataStore()->m_IsOnline) co_return;
    if (!Sys::DataStore()->IsSaveCompleted()) Sys::DataStore()->SaveUserGameData(true);
    const bool is_saved = co_await IsSaved(owner, run->quiet);
    while (is_saved) {
        // Searched afresh in each round, since the list may change during the waits. Deals of
        // unknown kinds are passed over but stay in the record.
        const auto next = std::ranges::find_if(Deals(), [&](const auto& each) { return !unknown.Contains(each.id); });
        run->is_settled = next == Deals().end();
        if (run->is_settled) break;
        // A copy, because the iterator may not outlast the co_await below; the closures use this
        // copy, too.
        const OpenDeal deal = *next;
        const auto kind = Kinds().find(deal.kind);
        if (kind == Kinds().end()) {
            LogError("nobody knows what {} is", deal.kind);
            unknown.push_back(deal.id);
            continue;
        }
        // Only RunDeal and SettleDeal name a deal in run->id. A trade for 100 gold just made is
        // wanted and has a price, so mayCancel is false; found again after a restart, nobody waits
        // for it and mayCancel is true.
        const bool is_wanted = deal.id == run->id;
        run->was_sent |= is_wanted;
        const auto asked = std::make_shared<Asked>();
        asked->id = deal.id;
        // Whoever played on could spend the price a second time. The next start ends this first, or lets it wait: no
        // old deal keeps anybody out.
        asked->mayCancel = !is_wanted || !kind->second.has_price(deal.terms);
        asked->quiet = asked->failsAtOnce = run->quiet;
        // What the server refuses for good would hold up all that follows.
        asked->accepted = {APP_ERROR_CODE::BAD_VALIDATION, APP_ERROR_CODE::BAD_CONDITION};
        // "{}" in answer to a withdrawn deal means that it wasn't done. IsGranted would refuse
        // that text, so the sound check has to let it through first.
        const auto is_undone = [withdrawn = deal.is_withdrawn] {
            return withdrawn && Sys::Net()->WWWClientResult()->WWWText == "{}";
        };
        asked->sound = [accepts = kind->second.accepts, terms = deal.terms, is_undone] {
            return is_undone() || accepts(terms, Sys::Net()->WWWClientResult()->WWWText);
        };
        const auto request = [&deal] {
            const SysNet::Client client = Sys::Net()->CreateGameRequest(MessageOf(deal));
            if (deal.is_withdrawn) client->Headers.Set(SysNet::kWithdraw, "1");
            return client;
        };
        co_await Ask(owner, request, asked);
        if (!asked->answered) break;
        // Nothing is taken or paid here. RunDeal sees was_withdrawn and opens the wish anew.
        if (is_undone()) {
            Close(deal.id);
            Sys::DataStore()->SaveUserGameData(true);
            run->was_withdrawn |= is_wanted;
            continue;
        }
        const bool is_done = asked->error == APP_ERROR_CODE::NONE;
        std::string why = Sys::Net()->ErrorText();
        if (why.empty()) why = "受け付けられませんでした";
        DealGain gain;
        // No co_await stands between taking, closing and saving, so the save holds the goods
        // without the deal. A save in between would let the next start take them twice.
        if (is_done) gain = kind->second.take(deal.terms, Sys::Net()->WWWClientResult()->WWWText);
        Close(deal.id);
        Sys::DataStore()->SaveUserGameData(true);
        if (is_wanted) {
            run->got = gain.given;
            if (!is_done) co_await Tell(why);
        } else {
            const auto add = [](auto& all, const auto& more) { all.insert(all.end(), more.begin(), more.end()); };
            add(g_Late.rewards, gain.goods.rewards);
            add(g_Late.agents, gain.goods.agents);
        }
    }
    if (!run->quiet) co_await TellLateGoods(owner);
}

Routine TellLateGoods(Component& owner) {
    // Emptied before the first wait, so that a second call while the window is open doesn't show
    // the same goods again.
    const Received late = std::exchange(g_Late, {});
    if (late.rewards.empty()) co_return;
    ShowPurse();
    const Rewards rewards{late.rewards, "途中だった受け取りが完了しました"};
    co_await Open<RewardWindow>(rewards);
    co_await ShowArrivals(owner, late.agents);
}

Reply<bool> SettleDeals(Component& owner, bool quiet) {
    const auto run = std::make_shared<DealRun>();
    run->quiet = quiet;
    co_await RunDeals(owner, run);
    co_return run->is_settled;
}

Routine RunDeal(Component& owner, const JsonReqBase& message, std::string kind, std::string terms,
                std::shared_ptr<DealRun> run) {
    bool is_new = false;
    do {
        // Whoever gave up waiting and wishes the same again goes on with the first one, or begins anew if it wasn't
        // done.
        run->was_sent = run->was_withdrawn = false;
        const std::string id = OpenADeal(message, kind, terms);
        // Copied, since Close may remove the element itself.
        const OpenDeal wish = Deals().back();
        const auto same = std::ranges::find_if(Deals(), [&](const OpenDeal& each) {
            return each.id != id && each.kind == wish.kind && each.terms == wish.terms && each.data == wish.data;
        });
        is_new = same == Deals().end();
        // The id must be taken before Close, which invalidates the iterator. Example: a withdrawn
        // wish is made again, the older deal is sent and answered "{}", and the next round opens a
        // new one.
        run->id = is_new ? id : same->id;
        if (!is_new) Close(id);
        Sys::DataStore()->SaveUserGameData(true);
        co_await RunDeals(owner, run);
    } while (run->was_withdrawn);
    const auto open = std::ranges::find(Deals(), run->id, &OpenDeal::id);
    if (open == Deals().end()) co_return;
    // A deal that was sent may have reached the server, so it is only marked, and its next request
    // carries the withdraw header. One that can't be withdrawn stays open as it is.
    const bool is_withdrawn = run->was_sent && Kinds().at(kind).can_be_withdrawn;
    if (is_withdrawn)
        open->is_withdrawn = true;
    else if (is_new && !run->was_sent)
        Close(run->id);  // the server never heard of it
    else
        co_return;
    Sys::DataStore()->SaveUserGameData(is_withdrawn);
}

}  // namespace zel
