/*
 * Shows who took part in a big boss battle and lets the player send them friend requests.
 * ShowRaidMembers fetches the list, sorts it and opens RaidMembersWindow; a touch on Ask goes
 * through AskFighter, which has AskFighterWindow confirm it and then sends the request.
 * RaidMembersWindow and AskFighter share the member records by pointer, so a change to is_friend
 * shows when the rows are drawn again.
 */
#include "screens/quest/raid_members.h"

#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "engine/draw/marks.h"
#include "engine/record/fields.h"
#include "engine/widget/touch.h"
#include "net/messages/big_boss.h"
#include "net/messages/friends.h"
#include "net/records/account.h"
#include "screens/windows/other_player.h"
#include "ui/common/ask.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"
#include "ui/widgets/face.h"

namespace zel {

FIELDS(RaidMembersWindow, List_Rows, OnClickFace, OnClickAsk)
FIELDS(AskFighterWindow, Label_Name, Label_Friends, Faces, OnClickFace, OnClickAsk)

static Ptr<JsonResChunkGetBigBossBattleMember> Sample() {
    const auto members = Make<JsonResChunkGetBigBossBattleMember>();
    members->friend_max = 30;
    for (const char* name : {"ナギ", "ハル", "ミオ"}) {
        members->member_list.push_back(Make<EntityBigBossBattleMember>());
        EntityBigBossBattleMember& member = *members->member_list.back();
        // Count() is taken after the push, so the ids run 1, 2, 3 and the second agents 4, 5, 6.
        member.user_id = members->member_list.Count(), member.nickname = name, member.dmg = 82000,
        member.good_count = 12;
        member.agent = AGENT_ID{member.user_id}, member.agent_2 = AGENT_ID{member.user_id + 3};
    }
    return members;
}
PREVIEW(RaidMembersWindow, Sample(), true)
PREVIEW(AskFighterWindow, *Sample()->member_list[0], 12, 30)

std::string MeritOf(const EntityBigBossBattleMember& fighter) {
    // is_evaluation picks the same figure here as in the sort of ShowRaidMembers; change both
    // together, or the order no longer fits the numbers shown.
    return fighter.is_evaluation ? "バトル貢献 " + UniUtil::Get3ketaFormatStr(fighter.evaluation_score)
                                 : "総ダメージ " + UniUtil::Get3ketaFormatStr(fighter.dmg);
}

void RaidMembersWindow::OnOpen(Ptr<JsonResChunkGetBigBossBattleMember> members, bool may_ask) {
    m_Members = members;
    m_MayAsk = may_ask;
    // Without a customer record, me is 0 and is compared like any other id.
    const int me = Sys::DataStore()->m_Customer ? Sys::DataStore()->m_Customer->user_id : 0;
    List_Rows->Show(m_Members->member_list.Count(), Bound(this, [this, me](SceneObject& row, int i) {
                        const EntityBigBossBattleMember& member = *m_Members->member_list[i];
                        const Ref<SceneObject> face = row.FindBelow("Face");
                        ShowFace(*face->Get<Sprite>(), member.agent);
                        face->Get<TouchArea>()->SetEnabled(member.user_id != me);
                        row.FindBelow("Name")->Get<Label>()->text = WithoutMarks(member.nickname);
                        row.FindBelow("Merit")->Get<Label>()->text = MeritOf(member);
                        row.FindBelow("Goods")->Get<Label>()->text =
                            "♥ " + UniUtil::Get3ketaFormatStr(member.good_count);
                        row.FindBelow("Friend")->SetActive(member.is_friend);
                        // Asking needs the caller's leave, somebody who is neither a friend nor
                        // the player, and room among the friends: 30 of 30 hides the button in all
                        // rows.
                        row.FindBelow("Ask")->SetActive(m_MayAsk && !member.is_friend && member.user_id != me &&
                                                        m_Members->friend_num < m_Members->friend_max);
                    }));
}
Routine RaidMembersWindow::OnClickFace(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const int user = m_Members->member_list[row]->user_id;
    co_await ShowPlayer(*this, user);
}
Routine RaidMembersWindow::OnClickAsk(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const Ptr<EntityBigBossBattleMember> member = m_Members->member_list[row];
    const bool asked = co_await AskFighter(*this, member, m_Members->friend_num, m_Members->friend_max);
    // AskFighter has set is_friend in the shared record, so the redrawn row shows the friend mark
    // and loses its button.
    if (asked) List_Rows->Refresh();
}

Routine ShowRaidMembers(Component& owner, std::string battle_id, bool may_ask) {
    const JsonReqGetBigBossBattleMember question(battle_id, may_ask);
    const auto answer = co_await Hear<JsonResGetBigBossBattleMember>(owner, question);
    if (!answer || !answer->getBattleMember) co_return;
    // Highest first by the figure that counts in the battle; equal ones keep the order of the
    // answer.
    std::ranges::stable_sort(answer->getBattleMember->member_list, std::greater(), [](const auto& member) {
        return member->is_evaluation ? member->evaluation_score : member->dmg;
    });
    co_await Open<RaidMembersWindow>(answer->getBattleMember, may_ask);
}

void AskFighterWindow::OnOpen(const EntityBigBossBattleMember& fighter, int friends, int most) {
    m_User = fighter.user_id;
    Label_Name->text = fighter.nickname;
    Label_Friends->text = fmt::format("フレンド数 {} / {}", friends, most);
    const AGENT_ID agents[] = {fighter.agent, fighter.agent_2};
    // Faces sets the number of rounds, so the layout may hold two at most: agents has no third
    // entry.
    for (std::size_t i = 0; i < Faces.size(); ++i) ShowFace(*Faces[i], agents[i]);
}
Routine AskFighterWindow::OnClickFace(int which) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // ShowLentAgent is tested first since it may be unset; then the touch just clicks.
    if (ShowLentAgent) co_await ShowLentAgent(*this, m_User, which);
}

Reply<bool> AskFighter(Component& owner, Ptr<EntityBigBossBattleMember> fighter, int friends, int most) {
    const bool sure = co_await Open<AskFighterWindow>(*fighter, friends, most);
    if (!sure) co_return false;
    const JsonReqAddFriendRequest request(fighter->user_id);
    const bool is_sent = co_await Hear(owner, request, &JsonResAddFriendRequest::addFriendRequest);
    if (!is_sent) co_return false;
    // Set after the request has gone through and not before, so a failed one leaves the member
    // open to another try.
    fighter->is_friend = true;
    co_await Tell("フレンド申請を送りました");
    co_return true;
}

}  // namespace zel
