/*
 * Lets the player refill AP or BP with items or gems, and shows when time will have refilled them.
 * OnOpen fixes which points are meant and how many were wanted; show() paints the rows, while
 * OnFrame keeps the counter and clock running and calls show() when the points change. OnClickUse
 * performs the refill or leads to the gem shop; after a refill it also hands the new state to the
 * header.
 */
#include "screens/quest/refill.h"

#include "app/frame/app.h"
#include "app/outside/external.h"
#include "app/services/effect.h"
#include "app/util/numbers.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/friends.h"
#include "screens/friends/friends.h"
#include "ui/common/ask.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/resource_headers.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(RefillWindow, Label_Title, Label_Head, Label_Points, Label_Time, Items, Effects, Owned, Uses, Buttons,
       Button_Friends, Mark_Gifts, Stars, OnClickUse, OnClickFriends)

namespace {

// The header's buttons call these by name.
class CmnUIApHealDialog : public Component {
    // The flag passed to Open is is_bp; without a wanted number the window opens as a plain
    // refill.
    COMPONENT(CmnUIApHealDialog, Component)
    Routine Open() { co_await zel::Open<RefillWindow>(false); }
};
class CmnUIBpHealDialog : public Component {
    COMPONENT(CmnUIBpHealDialog, Component)
    Routine Open() { co_await zel::Open<RefillWindow>(true); }
};
FIELDS(CmnUIApHealDialog, Open)
FIELDS(CmnUIBpHealDialog, Open)

PREVIEW(RefillWindow, false, 999)

}  // namespace

// Rows past the last item stand for gems, marked by item 0: with two items, rows 0 and 1 are those
// and row 2 is gems.
RefillPoints RefillWindow::at(int row) const {
    const List<int> items = RefillPoints::Items(m_IsBp);
    return {m_IsBp, row < items.Count() ? items[row] : 0};
}

void RefillWindow::OnOpen(bool is_bp, int wanted) {
    m_IsBp = is_bp;
    m_Wanted = wanted;
    Button_Friends->SetActive(wanted > 0 && Sys::DataStore()->m_IsOnline);
    Mark_Gifts->SetActive(false);
    Stars->Host().SetActive(is_bp);
    // Not awaited: the window is painted at once and the mark appears when the answer comes.
    if (wanted > 0) LookForGifts();
    show();
}

// With full points the shop would be no help, so the row is then left to Check.
bool RefillWindow::lacksGems(const RefillPoints& refill) const {
    const UserGameData& player = CurrentPlayer();
    return !HasAllPoints(player, m_IsBp) && !player.IsEnoughGem(refill.Gems());
}

void RefillWindow::show() {
    const UserGameData& player = CurrentPlayer();
    const std::string name = m_IsBp ? "BP" : "AP";
    const bool is_short = (m_IsBp ? player.GetBp() : player.GetAp()) < m_Wanted;
    Label_Title->text = is_short ? name + "が足りません" : "ポイント回復";
    Label_Head->text = is_short ? "[ff9a8a]" + name + "が不足しています[-]" : name + "回復";
    for (int row = 0; row < Items.Count(); ++row) {
        const auto i = static_cast<std::size_t>(row);
        const RefillPoints refill = at(row);
        const bool gems = refill.item == 0, shop = lacksGems(refill);
        const int price = gems ? refill.Gems() : 1,
                  held = gems ? player.m_Status.m_Gem : player.m_Inventory._material->GetAmount(refill.item);
        if (gems)
            Items[i]->Picture->Set(Atlas::Find("Common"), "gem");
        else
            Items[i]->Picture->Set(std::to_string(refill.item));
        Items[i]->Picture->color = Color::Hex(held < price ? 0x808080 : 0xffffff);
        Items[i]->Number->text = "";
        Effects[i]->text = fmt::format("[ff9a8a]{}回復[-]/{}個", refill.Points(), price);
        Owned[i]->text = fmt::format("所持 {}", held);
        Uses[i]->text = shop ? "ショップ" : "使う";
        // A shop row stays enabled although Check may object, since its touch has to reach
        // OnClickUse.
        Buttons[i]->SetDisable(!shop && refill.Check(player));
    }
}

void RefillWindow::OnFrame() {
    const UserStatusData& status = CurrentPlayer().m_Status;
    const int points = m_IsBp ? CurrentPlayer().GetBp() : CurrentPlayer().GetAp(),
              most = m_IsBp ? status.GetMaxBp() : status.GetMaxAp();
    // An end time in the past gives a negative number, which becomes 0 here.
    const int left = static_cast<int>(std::max(
        (m_IsBp ? status.m_BPHealEndTime : status.m_APHealEndTime).SecondsSince(Sys::App()->GetExternalDateTime()),
        0.0));
    constexpr int kEach = QuestDef::AP_HEAL_TIME;
    Label_Points->text = fmt::format("[{:06x}]{}[-] / {}", ColourOfPoints(points, most, !m_IsBp), points, most);
    // Seconds to the next point, from 1 to kEach and not 0: if kEach were 300, 601 left gives 1
    // and 600 gives 300.
    const int next = left > 0 ? (left - 1) % kEach + 1 : 0;
    Label_Time->text = left > 0
                           ? fmt::format("1回復：あと{:02}:{:02}  /  全回復：あと{}", next / 60, next % 60,
                                         NimbrelUtil::GetRemainTimeHourText(left))
                           : fmt::format("[ff9a8a]{}が回復上限を超えているため使用できません[-]", m_IsBp ? "BP" : "AP");
    if (m_IsBp) Stars->Show(std::min(points, most), most);
    // m_Shown starts at -1, so the first frame paints as well; later just a changed number does.
    if (points != std::exchange(m_Shown, points)) show();
}

Routine RefillWindow::OnClickUse(int row) {
    const RefillPoints refill = at(row);
    if (lacksGems(refill)) {
        co_await ShowGoods(*this, "gem");
        co_return show();
    }
    const auto points = Perform(refill);
    // When refused, the reason is told and nothing below runs, neither the effect nor the header.
    if (!points) co_return (void) co_await Tell(points.refused.Why());
    const Vec3 number = Label_Points->Host().WorldPosition();
    Sys::Effect()->CreateEffect(Effect(43), number.x, number.y);
    if (refill.item == 0 && Sys::External())
        Sys::External()->AttributionBuyEvent(m_IsBp ? "bp_heal" : "ap_heal", std::to_string(refill.Gems()));
    // Read after Perform, so the header gets the new values.
    const UserStatusData& status = CurrentPlayer().m_Status;
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    header->_ApUI->SetHealTime(status.m_APHealEndTime, status.m_OverAP, status.GetMaxAp());
    header->_BpUI->SetHealTime(status.m_BPHealEndTime, status.m_OverBP, status.GetMaxBp());
    header->_CapitalUI->SetCapital(status.m_Gem, status.m_Gold, false);
    show();
}

Routine RefillWindow::OnClickFriends() {
    co_await Open<FriendsWindow>();
    show();
    // Gifts may have been taken in that window, so the mark is asked for anew.
    co_await LookForGifts();
}
// A mark where some wait to be taken.
Routine RefillWindow::LookForGifts() {
    if (!Sys::DataStore()->m_IsOnline) co_return;
    const auto answer = co_await Hear<JsonResCheckFriend>(*this, JsonReqCheckFriend(), true);
    // Without an answer the mark goes out too.
    Mark_Gifts->SetActive(answer && answer->checkFriend && answer->checkFriend->gift_ap_count > 0);
}

}  // namespace zel
