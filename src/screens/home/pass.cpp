/*
 * Fills the window that tells what a pass gave and how many times are left, and decides whether
 * its shop button shows. Passes are looked up in the shop's parameters by campaign code; to be
 * bought again, one needs its _is_valid_remain flag as well.
 */
#include "screens/home/pass.h"

#include "data/actions/rewards.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/purchase.h"
#include "engine/record/fields.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(PassWindow, Label_Title, Label_Gift, Label_More, Item_Gift, Button_Shop, OnClickShop)

static Ptr<EntityPassIncentive> Example() {
    EntityIncentive gems;
    gems.kind = static_cast<int>(INCENTIVE_KIND::GEM);
    gems.count = 10;
    auto pass = Make<EntityPassIncentive>();
    pass->pass_name = "ランタンパス";
    pass->pass_remaining = 6;
    pass->incentives.push_back(Make<EntityIncentive>(gems));
    return pass;
}
PREVIEW(PassWindow, Example())

bool IsPassKnown(const std::string& campaign) {
    const auto& passes = Params::Iap()->IAPProductPasses;
    return std::ranges::find(passes, campaign, &IAPProductPassParam::_campaign_code) != passes.end();
}
static bool MayBuyAgain(const std::string& campaign) {
    const auto& passes = Params::Iap()->IAPProductPasses;
    return std::ranges::any_of(
        passes, [&](const auto& pass) { return pass._campaign_code == campaign && pass._is_valid_remain; });
}

void PassWindow::OnOpen(const Ptr<EntityPassIncentive>& pass) {
    const int left = pass->pass_remaining;
    // While gifts remain the parameters aren't asked: with 6 left this is false, with 0
    // MayBuyAgain decides.
    const bool again = left < 1 && MayBuyAgain(pass->group);
    Label_Title->text = pass->pass_name;
    int gems = 0;
    // Without incentives the icon stays untouched and the text says 0 gems. Of several, only the
    // first is shown and counted.
    if (!pass->incentives.empty()) {
        ShowReward(*Item_Gift, RewardOf(*pass->incentives[0]));
        gems = pass->incentives[0]->count;
    }
    Label_Gift->text =
        fmt::format("[ffcf5a]ジェム{}個[-]を受信箱に贈りました!\n", gems) +
        (left > 0 ? fmt::format("[ffcf5a]あと{}回[-]受取可能です", left) : "[ffcf5a]全てのジェムを受け取りました![-]");
    // The offer to buy again appears together with the button, as both hang on `again`.
    Label_More->text = left > 0 ? "※次回ログインボーナスで受取できます"
                       : again  ? "ショップでもう一度購入しますか？"
                                : "";
    Button_Shop->SetActive(again);
}

}  // namespace zel
