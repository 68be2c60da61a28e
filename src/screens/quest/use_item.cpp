/*
 * Fills the confirmation shown before an item is spent. One comparison, owned against needed,
 * decides the text, the colour of the count and which buttons appear. The click handlers only hand
 * the choice to whoever opened the window; nothing is deducted here.
 */
#include "screens/quest/use_item.h"

#include "app/util/numbers.h"
#include "data/defs/enums/menu.h"
#include "data/defs/item_count.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(UseItemWindow, Item, Label_Title, Label_What, Label_Owned, Button_Use, Button_Shop, OnClickUse, OnClickShop)

PREVIEW(UseItemWindow, ItemIdCount(7203))

constexpr int kFirstPiece = 7204, kLastPiece = 7207, kFirstCompass = 7213, kLastCompass = 7224;

// Both ends of each range count: 7204 to 7207 get the piece title, 7213 to 7224 the compass title.
// Others, such as 7203 or 7210, get the general one.
static std::string TitleFor(int item) {
    return item >= kFirstPiece && item <= kLastPiece       ? "石板の欠片使用確認"
           : item >= kFirstCompass && item <= kLastCompass ? "羅針盤使用確認"
                                                           : "アイテム使用確認";
}

void UseItemWindow::OnOpen(const ItemIdCount& needed, bool is_stages) {
    Label_Title->text = TitleFor(needed.item_id);
    // An item missing from the table still gets a window, with an empty name and rarity 1.
    const item_master_tblRow* info = ItemDef::GetItem(needed.item_id);
    const std::string name = info ? info->_name : "";
    const int owned = CurrentPlayer().m_Inventory._material->GetAmount(needed.item_id);
    const bool enough = owned >= needed.count;
    Item->Show(needed.item_id, info ? info->_rare : 1, needed.count);
    Label_What->text = !enough ? name + "が不足しています"
                       : needed.item_id == QuestDef::SKIP_TICKET
                           ? name + "を使用すると\nバトルをスキップして報酬を獲得できます"
                           : name + "を使用して入場します";
    const std::string count = UniUtil::Get3ketaFormatStr(owned);
    Label_Owned->text = "所持数　" + (enough ? count : "[ff9a8a]" + count + "[-]") + "　/　必要数　" +
                        UniUtil::Get3ketaFormatStr(needed.count);
    // With 1 owned of 3 needed, the button disappears unless is_stages is set; then it stays, with
    // UIDisableSpriteButton switched on.
    Button_Use->SetActive(enough || is_stages);
    Button_Use->GetOrAdd<UIDisableSpriteButton>()->SetEnabled(!enough);
    // Keys, pieces and compasses are found; nobody sells them.
    Button_Shop->SetActive(!enough && needed.item_id == QuestDef::SKIP_TICKET && FindPage(MAIN_MENU_KIND::SHOP));
}

}  // namespace zel
