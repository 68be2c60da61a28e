/*
 * Shows how the player stands with friends, as the server tells it, and opens the windows where
 * that can change. Begin draws an empty status first; when online it goes on, one step after
 * another, to the first-time help, the notices, the real status and the friend code. Fresh counts
 * come through Look, which asks for them, hands them to Show and puts the number of friends on
 * record. The handlers that open another window wait until it closes and then call Look again,
 * since the counts may have changed there.
 */
#include "screens/friends/page.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "battle/model/hub.h"
#include "data/actions/action.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "screens/friends/friends.h"
#include "screens/friends/requests.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/widgets/face.h"

namespace zel {

FIELDS(FriendsPage, Label_Good, Label_Friends, Lent, Lent2, Mark_New, Mark_Gifts, Badge_Requests, Badge_Wishes,
       OnClickFriends, OnClickRequests, OnClickWishes, OnClickAdd, OnClickAgents, OnClickHelp)
PREVIEW(FriendsPage)

static Routine ShowFriendsPage(Component&, std::string) {
    // Resumes when the page closes, so the flag below is set on leaving, not on entering.
    co_await Open<FriendsPage>();
    Sys::DataStore()->m_IsSetHomeReload = true;  // its badges tell of what was seen here
}
PAGE(FRIEND, ShowFriendsPage)

static void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

Routine FriendsPage::Begin() {
    // Drawn before the online check: an offline player sees no badges and no friend total.
    Show({});
    if (!Sys::DataStore()->m_IsOnline) co_return;
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    // The order of the two tests matters. While IsEnd() is false the second isn't called, so the
    // first visit isn't used up during the lessons.
    if (lessons.IsEnd() && lessons.CheckAndSetFirstInfo(FIRST_INFO::FIRST_FRIEND)) {
        const Ref<CmnUIHelpDialog> help = Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>();
        help->Open({"friend"}, [] { SaveCurrentPlayer(); });
        // A help that is gone counts as read, just as a closed one does; otherwise the wait could
        // go on for ever.
        const auto read = [help] { return !help || !help->IsActive(); };
        co_await Until(read);
    }
    co_await HearNotices(*this);
    co_await Look();
    co_await AskFriendCode(*this);
}

Routine FriendsPage::Look() {
    const auto status = co_await AskFriendStatus(*this);
    // Without an answer the page keeps what it showed, and the record stays as it was.
    if (!status) co_return;
    Show(*status);
    NoteFriends(CurrentPlayer().m_AcvRecord.SetValue(ACV_KIND::FRIEND_COUNT, status->friend_count));
}
void FriendsPage::Show(const JsonResChunkCheckFriend& status) {
    // With ids 0 and 0 the first face is the leader's. With 0 and 16 it is not: the first gets
    // agent 0 as told, and the second gets 16.
    const bool is_any = status.helper_agent_id > 0 || status.helper_agent_id_2 > 0;  // else the leader stands for them
    ShowFace(*Lent->Get<Sprite>(), is_any ? AGENT_ID{status.helper_agent_id} : CurrentSettings().m_AgentID);
    ShowFace(*Lent2->Get<Sprite>(), AGENT_ID{status.helper_agent_id_2});
    const auto badge = [](const Ref<SceneObject>& mark, int count) {
        mark->SetActive(count > 0);
        mark->GetBelow<Label>(true)->text = std::to_string(count);
    };
    badge(Badge_Requests, status.friend_receive_count);
    badge(Badge_Wishes, status.gift_receive_count);
    Mark_New->SetActive(status.friend_new_count > 0);
    Mark_Gifts->SetActive(status.gift_ap_count > 0);
    Label_Good->text = UniUtil::Get3ketaFormatStr(status.good_count);
    // A maximum of 0 means that no status has come yet, as in Begin's first call. Otherwise 12
    // friends of 30 read "12 / 30".
    Label_Friends->text = status.friend_max > 0 ? fmt::format("{} / {}", status.friend_count, status.friend_max) : "";
}

Routine FriendsPage::OnClickFriends() {
    Click();
    co_await Open<FriendsWindow>();
    co_await Look();
}
Routine FriendsPage::OnClickRequests() {
    Click();
    co_await Open<FriendRequestsWindow>();
    co_await Look();
}
Routine FriendsPage::OnClickWishes() {
    Click();
    co_await Open<WishesWindow>();
    co_await Look();
}
Routine FriendsPage::OnClickAdd() {
    Click();
    co_await Open<StrangersWindow>();
    co_await Look();
}
Routine FriendsPage::OnClickAgents() {
    Click();
    // Tell isn't awaited: the handler ends here, and neither the agents' page nor Look follows.
    if (Sys::Battle()->HasOpenBattle()) co_return void(Tell("バトルが中断中の為、エージェントページに入れません"));
    const std::string nobody;
    co_await FindPage(MAIN_MENU_KIND::AGENT)(*this, nobody);
    co_await Look();
}
void FriendsPage::OnClickHelp() {
    Click();
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open({"friend"}, {});
}

}  // namespace zel
