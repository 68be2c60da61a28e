// How the shared dialogs look when they have something to say.
#include "data/player/user_game_data.h"
#include "ui/common/banners.h"
#include "ui/common/help_dialog.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/common/web_dialogs.h"

namespace zel {

template <class T>
static Ref<T> Shared() {
    // The common UI must be loaded by now, as its dialog is what gets asked.
    return Sys::CmnUI()->CmnDialog()->Shared<T>();
}

// The value exists so that its initialiser runs and adds the previews as the program starts.
// Opening a dialog is left to the function handed to AddPreview.
static const bool s_Known = [] {
    const auto add = [](const char* name, void (*open)()) {
        // The opener is a plain function pointer, so the lambdas below can't capture anything. The
        // shared dialogs belong to the common UI, and there is no object to hand back.
        AddPreview(name, [open]() -> std::shared_ptr<void> {
            open();
            return nullptr;
        });
    };
    add("CmnDialogController", [] { Confirm("確認", "このステージに出発しますか？", "出発する", "やめる"); });
    add("CmnUIHelpDialog", [] { Shared<CmnUIHelpDialog>()->OpenWebView(); });
    add("CmnUIInfoDialog", [] { Shared<CmnUIInfoDialog>()->Open(); });
    add("CmnUIWebViewDialog", [] { Shared<CmnUIWebViewDialog>()->OpenEula(); });
    add("CmnUIMirativDialog", [] { Shared<CmnUIMirativDialog>()->Open(); });
    add("CmnUIAcvNotification", [] { Shared<CmnUIAcvNotification>()->Open("三戦勝利", 0, "アチーブメント"); });
    add("CmnHeaderMenu", [] {
        CmnHeaderMenu& header = *Sys::CmnUI()->CmnHeader();
        // Read when the preview opens, so the header shows the player of that moment; the item
        // amounts below are fixed samples.
        const UserStatusData& player = CurrentPlayer().m_Status;
        header._ApUI->StartOpen();
        header._ApUI->SetHealTime(player.m_APHealEndTime, player.m_OverAP, player.GetMaxAp());
        header._CapitalUI->StartOpen();
        header._CapitalUI->SetCapital(player.m_Gem, player.m_Gold, false);
        header._ItemCapitalUI->StartOpen();
        header._ItemCapitalUI->SetCapital(7300, 25, false);
        header.StartOpenUnder();
        header.StartOpenSNS();
        header.SetDispWeeklyRankingDiffDate();
    });
    return true;
}();

}  // namespace zel
