// Games of old kept notes beside the player's record of what the server hadn't heard. They come into the record once.
// What they gave wrongly, or not at all, is mended here, too.
#include "data/actions/gacha.h"
#include "data/actions/notes.h"
#include "data/defs/enums/quest.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/definitions.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/messages/daily.h"
#include "net/messages/request.h"
#include "net/messages/rewards.h"
#include "net/records/events.h"
#include "scenes/labo/labo.h"
#include "ui/common/deal.h"

namespace zel {

namespace {

struct UntoldDraw {
    RECORD(UntoldDraw)
    std::string data, hash;
};
struct UntoldDraws {
    RECORD(UntoldDraws)
    List<UntoldDraw> draws;
};
struct OpenExchange {
    RECORD(OpenExchange)
    std::string code;
    int campaign_num = 0, item = 0, points = 0;  // held before
};
FIELDS(UntoldDraw, data, hash)
FIELDS(UntoldDraws, draws)
FIELDS(OpenExchange, code, campaign_num, item, points)

constexpr const char *kMail = "taken_mail", *kGems = "taken_gems", *kSale = "taken_sale", *kDraws = "untold_gacha",
                     *kExchange = "open_gacha_exchange";

// Tokens of sudden shadows that were taken on the first of a month came among the materials, where nobody can spend
// them.
bool MoveTokens(UserGameData& player) {
    const Ptr<EntityEventQuest> sudden = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA);
    if (!sudden) return false;
    MaterialInventoryList& bag = *player.m_Inventory._material;
    bool any = false;
    for (const Ptr<ItemInventoryBase>& entry : bag.GetItems()) {
        const item_master_tblRow* item = ItemDef::GetItem(entry->_item_id);
        if (!item || item->_storage != 1 || entry->_amount < 1) continue;
        bag.AddItem(entry->_item_id, std::exchange(entry->_amount, 0), sudden->event_id);
        any = true;
    }
    return any;
}
// A night near the throne was won by some before its diary had been written.
bool BringDiary(UserGameData& player) {
    constexpr int kNight = 40077;
    const Ptr<QuestStageData> night = QuestDef::GetStageData(kNight);
    if (!night || night->m_FirstClearRewardKind != INCENTIVE_KIND::NOVEL) return false;
    const int diary = night->m_FirstClearRewardData;
    if (!player.m_QuestUnlockData.IsStageClear(kNight, false) || player.m_HistoryData.IsNovelUnlock(diary))
        return false;
    player.m_HistoryData.SetNovelUnlock(diary);
    return true;
}

}  // namespace

void TakeOverOldNotes() {
    using Ids = List<std::string>;
    UserGameData& player = CurrentPlayer();
    if (const auto ids = FindNote<Ids>(kMail)) Owe(JsonReqUpdateIncentiveStatus(*ids, true));
    if (const auto ids = FindNote<Ids>(kGems)) Owe(JsonReqUpdateGemIncentiveStatus(*ids, true));
    if (const auto sale = FindNoteText(kSale)) player.m_HistoryData.m_Deals->sales.push_back(*sale);
    for (const UntoldDraw& draw : FindNote<UntoldDraws>(kDraws).value_or(UntoldDraws()).draws) {
        JsonReqChunk chunk("Purchases/gachaBuyFin");
        chunk.data = draw.data;
        chunk.hash = draw.hash;
        JsonReqBase message;
        message.Add("GachaPurchaceFin", chunk);
        OpenADeal(message, "DrawTold", "{}");
    }
    // Without a number of its request only the points tell whether the server has taken them.
    if (const auto open = FindNote<OpenExchange>(kExchange);
        open && NimbrelDef::GetGachaPointAmount(open->code) < open->points)
        ExchangeGachaPoints{nullptr, open->item}.Do(player);
    bool any = MoveTokens(player);
    if (BringDiary(player)) any = true;
    for (const char* key : {kMail, kGems, kSale, kDraws, kExchange})
        if (FindNoteText(key)) any = true, DropNote(key);
    if (any) SaveCurrentPlayer();
}

}  // namespace zel
