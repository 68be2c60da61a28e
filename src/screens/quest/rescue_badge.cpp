#include "screens/quest/rescue_badge.h"

#include "data/player/data_store.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "net/connection/sys_net.h"
#include "net/messages/home.h"
#include "ui/anim/control.h"
#include "ui/common/banners.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(RescueBadge, (Mark, Optional), (Boss, Optional), (Own, Optional))

void RescueBadge::Check() {
    constexpr double kRest = 60;
    const DateTime now = DateTime::LocalNow();
    if (!ActiveAndEnabled() || !Sys::DataStore()->m_IsOnline) return;
    if (m_AskedAt != DateTime() && now.SecondsSince(m_AskedAt) <= kRest) return;
    m_AskedAt = now;
    const SysNet::Client client = Sys::Net()->AsyncCreateGameRequest(JsonReqCheckRescueStatus());
    client->OnDone = Bound(this, [this](WWWClient& self) {
        const auto answer = SysNet::ParseJSON<JsonResCheckRescueStatus>(self);
        if (!answer) return;
        show(answer->checkRescueStatus ? *answer->checkRescueStatus : JsonResChunkCheckRescueStatus());
        if (answer->checkFriendCoinNotification)
            Sys::CmnUI()->CmnDialog()->Shared<CmnUIFriendCoinNotification>()->Apply(
                *answer->checkFriendCoinNotification);
    });
    client->OnFail = Bound(this, [this](WWWClient&) { Forget(); });
    client->Request();
}

void RescueBadge::show(const JsonResChunkCheckRescueStatus& status) {
    if (Mark) {
        const int news = status.request_count + status.result_count;
        Mark->SetActive(news > 0);
        Mark->GetBelow<Label>(true)->text = news > 99 ? "99+" : std::to_string(news);
    }
    if (Boss) {
        Boss->Host().SetActive(status.request_guerrilla > 0);
        Boss->Set(status.request_team_rapture > 0 ? "blavo_t_high" : "blavo_a_high");
    }
    const bool waits = status.guerrilla_stage_id > 0;
    if (Own && waits && !Own->IsActiveAnim()) Own->StartAnim();
    if (Own && !waits && Own->IsActiveAnim()) Own->EndAnim();
}

}  // namespace zel
