// Gacha draws, purchases in the shop, rewards for adverts.
#pragma once

#include "engine/record/date.h"
#include "net/messages/command.h"
#include "net/messages/home.h"
#include "net/messages/request.h"

namespace zel {

// Bare declarations are enough, since this header uses these types only by reference, by pointer
// or as template arguments. Code that reads their members has to include the records.
struct EntityCampaign;
struct EntityGachaHistory;
struct EntityIncentive;
struct EntityPayment;
struct EntityPremiumPass;
struct EntityStringIdCount;
struct GachaBoxParam;

// What a draw has cost and brought.
struct JsonReqGachaPurchaseFin : JsonReqBase {
    // Gathers the values of one draw so that the constructor needs no long row of arguments.
    // Everything but the box has a default, so a caller sets only what applies to its kind of
    // draw.
    struct Draw {
        // A reference without a default: it has to be given when the Draw is made, and the box
        // must live until the request has been built.
        const GachaBoxParam& param;
        // The before and after values are sent as they are given. Nothing checks that they agree
        // with the cost, so the caller must take them on the right side of the payment.
        int gem = 0, ticket_id = 0, before_gem = 0, after_gem = 0, before_ticket = 0, after_ticket = 0,
            before_stock = 0, after_stock = 0;
        bool is_reward = false;
        // Both are passed on unchanged, so the caller must bring them in their final written form.
        std::string lot_param, new_agent_param;
        // lot_count is multiplied by the box's own _lot_count before it is sent: 2 rounds of a box
        // with 10 lots are reported as 20. campaign_num is also used to look up the pickup when
        // the box is a pickup gacha.
        int lot_count = 0, campaign_num = 0;
        std::string campaign_name;
        // Sent as "1" or "0". Each flag stands for itself, and nothing here keeps two of them from
        // being set together.
        bool is_pay = false, is_daily = false, is_free = false, is_ad = false;
    };
    // For a step-up gacha this also reads the campaigns in ServerState. If there is no state yet,
    // the request is still built, but without agents.
    explicit JsonReqGachaPurchaseFin(const Draw& draw);
};
using JsonReqGachaPurchaseSuccess = Command<"GachaPurchaceSuccess", "Purchases/gachaBuySuccess", Arg<"log_id">>;
// By what the day's draws are counted: each fair for itself, all legends, and (null) the usual boxes.
int DailyGachaNumber(const EntityCampaign* gacha);
using JsonReqGachaHistory = Command<"gachaHistory", "Purchases/gachaHistory">;
struct JsonReqExchangeGachaPointFin : JsonReqBase {
    // The entity gives its num and code to the message, and its num also finds the agents when it
    // is a pickup gacha.
    JsonReqExchangeGachaPointFin(const EntityCampaign& entity, const std::string& code, int item_id, int new_agent);
};
using JsonReqGetGachaCount = Command<"gachaCount", "Purchases/getGachaCount", Arg<"gacha_ids", List<int>>>;

// A purchase is a transaction from before the store is asked until the server has its receipt.
using TransactionArg = Arg<"transaction_id">;
using JsonReqCreatePaymentTransaction = SendRecord<"createTransaction", "payments/create_transaction", EntityPayment>;
using JsonReqCheckPaymentTransaction = Command<"checkTransaction", "payments/check_transaction", TransactionArg>;
using JsonReqPaymentTransactionCancel = Command<"transactionCancel", "payments/transaction_cancel", TransactionArg>;
using JsonReqPaymentTransactionFin = Command<"transactionFin", "payments/transaction_fin", TransactionArg>;
using JsonReqPendingPaymentTransaction = Command<"pendingTransaction", "payments/pending_transaction">;
using JsonReqBasePaymentFin = SendRecord<"paymentFin", "payments/buy_fin", EntityPayment>;
using JsonReqPaymentCheck = SendRecord<"paymentCheck", "payments/buy_check", EntityPayment>;
// Receipts that were kept until the server has them: which does it still want, and here they are.
using JsonReqReceiptStoreCheck = Command<"storeCheck", "Payments/receiptStoreCheck", Arg<"ids", List<std::string>>>;
using JsonReqReceiptStore = Command<"receiptStore", "Payments/receiptStore", Arg<"receipts", List<std::string>>>;
using JsonReqLimitedBuyCheck =
    Command<"buyCheck", "Payments/limitedBuyCheck", Arg<"integrated_ids", List<std::string>>>;
using JsonReqGetPremiumPass = Command<"getPremiumPass", "Games/getPremiumPass">;

using JsonReqAdRewardComplete = Command<"rewardComplete", "AdRewards/rewardComplete", Arg<"period_num", int>>;
using JsonReqAdRewardGachaComplete = Command<"rewardComplete", "AdRewards/rewardGachaComplete", Arg<"period_num", int>>;

// Comes under the key GachaPurchaceFin. The numbers and the flag have defaults, so a new record
// already holds defined values before anything is read into it.
struct JsonResChunkGachaPurchaseFin {
    RECORD(JsonResChunkGachaPurchaseFin)
    int result = 0;
    std::string code_gacha_point;
    int current_gacha_point = 0, get_gacha_point = 0;
    std::string add_log_id;
    bool is_open_agent_max_pack = false;
    List<int> agent_max_pack_agent_ids;
    DateTime agent_max_pack_start_date, agent_max_pack_end_date;
};
struct JsonResChunkExchangeGachaPointFin {
    RECORD(JsonResChunkExchangeGachaPointFin)
    std::string code;
    int point = 0;
    bool is_open_agent_max_pack = false;
    List<int> agent_max_pack_agent_ids;
    DateTime agent_max_pack_start_date, agent_max_pack_end_date;
};
struct JsonResChunkPendingPaymentTransaction {
    RECORD(JsonResChunkPendingPaymentTransaction)
    Ptr<EntityPayment> payment;
    // Text, under the same name that TransactionArg sends, so it can be handed to the check,
    // cancel and fin commands.
    std::string transaction_id;
};
struct JsonResChunkRewardComplete {
    RECORD(JsonResChunkRewardComplete)
    Ptr<EntityIncentive> incentive;
    bool is_reward_today_max = false, is_reward_last_progress = false;
    DateTime next_reward_time;
    int today_reward_count = 0, reward_period_num = 0;
};
// The names differ from those of JsonResChunkRewardComplete although both answers come under
// rewardComplete, so neither record can stand in for the other.
struct JsonResChunkRewardGachaComplete {
    RECORD(JsonResChunkRewardGachaComplete)
    bool is_reward_gacha_today_max = false;
    DateTime next_reward_gacha_time;
    int today_reward_gacha_count = 0, today_reward_gacha_max = 0, reward_gacha_period_num = 0;
};
// The last argument repeats the key of the matching command letter for letter, including the
// spelling GachaPurchaceFin; change both or neither. The two advert rewards share the key
// rewardComplete, so the key alone does not tell which record to read: that follows from the
// request that was sent.
ANSWER(JsonResGachaPurchaseFin, Ptr<JsonResChunkGachaPurchaseFin>, GachaPurchaceFin)
ANSWER(JsonResGachaHistory, List<Ptr<EntityGachaHistory>>, gachaHistory)
ANSWER(JsonResExchangeGachaPointFin, Ptr<JsonResChunkExchangeGachaPointFin>, exchangeGachaPointFin)
ANSWER(JsonResGetGachaCount, List<Ptr<JsonResDataGetGachaCount>>, gachaCount)
ANSWER(JsonResCreatePaymentTransaction, std::string, createTransaction)
ANSWER(JsonResCheckPaymentTransaction, int, checkTransaction)
ANSWER(JsonResPaymentTransactionCancel, std::string, transactionCancel)
ANSWER(JsonResPaymentTransactionFin, std::string, transactionFin)
ANSWER(JsonResPendingPaymentTransaction, Ptr<JsonResChunkPendingPaymentTransaction>, pendingTransaction)
ANSWER(JsonResBasePaymentFin, std::string, paymentFin)
ANSWER(JsonResPaymentCheck, std::string, paymentCheck)
ANSWER(JsonResReceiptStoreCheck, List<std::string>, storeCheck)
ANSWER(JsonResLimitedBuyCheck, List<Ptr<EntityStringIdCount>>, buyCheck)
ANSWER(JsonResGetPremiumPass, Ptr<EntityPremiumPass>, getPremiumPass)
ANSWER(JsonResAdRewardComplete, Ptr<JsonResChunkRewardComplete>, rewardComplete)
ANSWER(JsonResAdRewardGachaComplete, Ptr<JsonResChunkRewardGachaComplete>, rewardComplete)

}  // namespace zel
