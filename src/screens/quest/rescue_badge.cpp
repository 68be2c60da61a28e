#include "screens/quest/rescue_badge.h"

#include "data/player/data_store.h"
#include "engine/record/date.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "net/connection/sys_net.h"
#include "net/messages/home.h"
#include "ui/anim/control.h"
#include "ui/common/banners.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(RescueBadge, (Mark, Optional), (Boss, Optional), (Own, Optional))

namespace {

// What the server has said last, for the badges of all windows.
class RescueState : public Component {
    COMPONENT(RescueState, Component)
    static RescueState& Get() { return *Sys::CmnUI()->Host().GetOrAdd<RescueState>(); }
    void Take(const JsonResChunkCheckRescueStatus& status) {
        last = status;
        for (const Ref<RescueBadge>& badge : badges)
            if (badge) badge->Show(last);
    }
    DateTime asked_at;
    JsonResChunkCheckRescueStatus last;
    std::vector<Ref<RescueBadge>> badges;
};

}  // namespace
FIELDS(RescueState)

void RescueBadge::Check() {
    constexpr double kRest = 60;
    const DateTime now = DateTime::LocalNow();
    if (!ActiveAndEnabled() || !Sys::DataStore()->m_IsOnline) return;
    RescueState& state = RescueState::Get();
    std::erase_if(state.badges, [this](const Ref<RescueBadge>& badge) { return !badge || badge == this; });
    state.badges.push_back(this);
    Show(state.last);
    if (state.asked_at != DateTime() && now.SecondsSince(state.asked_at) <= kRest) return;
    state.asked_at = now;
    const SysNet::Client client = Sys::Net()->AsyncCreateGameRequest(JsonReqCheckRescueStatus());
    client->OnDone = Bound(&state, [&state](WWWClient& self) {
        const auto answer = SysNet::ParseJSON<JsonResCheckRescueStatus>(self);
        if (!answer) return;
        state.Take(answer->checkRescueStatus ? *answer->checkRescueStatus : JsonResChunkCheckRescueStatus());
        if (answer->checkFriendCoinNotification)
            Sys::CmnUI()->CmnDialog()->Shared<CmnUIFriendCoinNotification>()->Apply(
                *answer->checkFriendCoinNotification);
    });
    client->OnFail = Bound(&state, [&state](WWWClient&) { state.asked_at = {}; });
    client->Request();
}
void RescueBadge::Forget() { RescueState::Get().asked_at = {}; }

void RescueBadge::Show(const JsonResChunkCheckRescueStatus& status) {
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
