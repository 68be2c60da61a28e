/*
 * Fills the window that tells how a raid battle ended and runs what the player sees when its
 * result is collected. ShowRaidResult drives it: it settles open deals, fetches the result, opens
 * the window, books the rewards, then plays popups, reward tiles, score marks, messages and
 * stories, and waits for the window at the end. OnOpen draws the result once, and ShowRewards
 * later pops up the tiles that OnOpen left hidden. Both share m_Shown, the number of tiles already
 * at full size. The handlers for hearts and friend requests change m_Result and call showBest to
 * redraw the two best fighters.
 */
#include "screens/quest/raid.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/raids.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/player/boss_poses.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/draw/marks.h"
#include "engine/motion/tween.h"
#include "engine/record/fields.h"
#include "net/messages/big_boss.h"
#include "net/messages/friends.h"
#include "net/records/account.h"
#include "net/records/events.h"
#include "screens/quest/raid_facts.h"
#include "screens/quest/raid_members.h"
#include "ui/common/ask.h"
#include "ui/common/deal.h"
#include "ui/common/gains.h"
#include "ui/common/help_dialog.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(RaidWindow, Label_Head, Label_Name, Label_Kin, Label_Owner, Label_Hp, Label_Score, Label_Points, Face,
       Sprite_Type, Bar, List_Rewards, Roots, Places, Names, Damages, Goods, GoodButtons, FriendButtons, Button_Members,
       OnClickGood, OnClickFriend, OnClickMembers)

namespace {

// The values are compared with the type of a reward and also index kReasons, so the order of both
// must stay the same.
enum Reason { DISCOVER, FRIEND, TOOK_PART, MVP_1, MVP_2, TEAM_POINT, DAMAGE };
// The text for TEAM_POINT is empty because OnOpen takes those rewards out of the tiles and writes
// them as a line of text.
constexpr const char* kReasons[] = {
    "発見者\n報酬", "フレンド\n報酬", "バトル参加\n報酬", "MVP\n報酬", "準MVP\n報酬", "", "大ダメージ\n報酬"};

// Puts a raid reward into the form ShowReward draws. The reason it was given for is lost here, so
// the tile reads that from the original.
QuestIncentiveData ThingOf(const EntityBigBossGetIncentive& reward) {
    return {INCENTIVE_KIND{reward.kind}, reward.data, reward.count, "", 0, 0};
}

bool IsSlab(const Ptr<EntityBigBossGetIncentive>& reward) {
    return INCENTIVE_KIND{reward->kind} == INCENTIVE_KIND::ITEM && reward->data >= 7204 && reward->data <= 7207;
}

// Data for the preview. is_viewed is set so that the tiles stand at full size at once, as
// ShowRewards does not run there. The types leave out MVP_2 and TEAM_POINT; type 6, for example,
// gives item 7204 + 6 % 4 = 7206, eight of them.
Ptr<EntityBigBossResult> Sample() {
    const auto result = Make<EntityBigBossResult>();
    result->battle_data = Make<EntityBigBossData>();
    EntityBigBossData& boss = *result->battle_data;
    boss.enemy_id = ENEMY_ID::GOLIATH, boss.lv = 45, boss.status = 1, boss.hp_max = 158000, boss.score = 42000;
    boss.stage_id = 3020202, boss.owner_name = "ナギ", boss.entry_count = 4;
    for (const int type : {0, 1, 2, 4, 6}) {
        result->get_incentive.push_back(Make<EntityBigBossGetIncentive>());
        *result->get_incentive.back() = {type, static_cast<int>(INCENTIVE_KIND::ITEM), 7204 + type % 4, 2 + type};
    }
    for (auto* best : {&result->mvp_1, &result->mvp_2}) {
        *best = Make<EntityBigBossBattleMember>();
        (*best)->nickname = best == &result->mvp_1 ? "ナギ" : "ハル", (*best)->dmg = 82000, (*best)->good_count = 12;
    }
    result->friend_max = 50;
    result->is_viewed = true;
    return result;
}

}  // namespace
PREVIEW(RaidWindow, Sample())

void RaidWindow::OnOpen(Ptr<EntityBigBossResult> result) {
    m_Result = std::move(result);
    const EntityBigBossData& boss = *m_Result->battle_data;
    // An open battle is asked for first, so the text for a boss that went away is left for one
    // that is neither open nor beaten.
    Label_Head->text = boss.IsOpen() ? "影は、まだ立っている" : boss.IsBeaten() ? "討伐成功！" : "影は去っていった……";
    // Weak means less than a third of the health: of 158000, 52666 left is weak and 52667 is still
    // idle.
    Face->Set(PosesOf(boss.enemy_id, boss.lv), boss.IsBeaten() ? "down" : boss.hp * 3 < boss.hp_max ? "weak" : "idle");
    if (boss.IsBeaten()) Face->color = {0.6f, 0.6f, 0.72f, 1};
    Label_Name->text = EnemyDef::GetName(boss.enemy_id, ENEMY_SKIN{}) + "  " + LevelText(boss);
    const auto [type, kin] = KindOf(boss);
    Sprite_Type->Set(type);
    Label_Kin->text = kin;
    Label_Owner->text = fmt::format("{}　参加 {}", OwnerText(boss), CountText(boss));
    Label_Hp->text =
        fmt::format("HP {} / {}", UniUtil::Get3ketaFormatStr(boss.hp), UniUtil::Get3ketaFormatStr(boss.hp_max));
    Bar->value = UniUtil::Share(boss.hp, boss.hp_max);
    Label_Score->text = boss.IsBeaten() && boss.score > 0 ? "スコア " + UniUtil::Get3ketaFormatStr(boss.score) : "";

    List<Ptr<EntityBigBossGetIncentive>> things = m_Result->get_incentive;
    std::string points;
    // The predicate also gathers the text while it sorts out. Team rewards are not added up: 30
    // and 20 give two pieces, "+30" and "+20".
    std::erase_if(things, [&](const auto& each) {
        if (each->type == TEAM_POINT) points += fmt::format("大部隊貢献pt +{}　", each->count);
        return each->type == TEAM_POINT;
    });
    if (const auto& event = m_Result->event_point; event && event->event_get_point > 0) {
        points += fmt::format("{} +{}", PointLookOf(event->event_point_id).name, event->event_get_point);
    }
    Label_Points->text = points;
    // The condition covers both tests: a result seen before, or a battle still open, shows all
    // tiles at once. Otherwise the count starts at 0 and ShowRewards raises it.
    m_Shown = m_Result->is_viewed || boss.IsOpen() ? things.Count() : 0;
    // Holds the things and the flag by value, so filling a row does not depend on the locals of
    // OnOpen. m_Shown is read anew on each call, so a row filled again after its turn in
    // ShowRewards comes out at full size.
    const auto fill = [this, things, alone = boss.rescue_disable](SceneObject& row, int i) {
        const EntityBigBossGetIncentive& reward = *things[i];
        // Keeps a type outside the enum from reading past kReasons; such a reward is shown without
        // a reason.
        const bool is_known = reward.type >= DISCOVER && reward.type <= DAMAGE;
        row.FindBelow("Reason")->Get<Label>()->text = alone || !is_known ? "" : kReasons[reward.type];
        const Ref<ItemIcon> icon = row.GetBelow<ItemIcon>(true);
        ShowReward(*icon, ThingOf(reward));
        icon->Host().SetScale(i < m_Shown ? Vec3{1, 1, 1} : Vec3{0, 0, 1});
    };
    constexpr int kMost = 7;  // in a row; fewer stand in the middle
    // No reward still gives one column, 3 give three, and 12 give seven.
    List_Rewards->columns = std::clamp(things.Count(), 1, kMost);
    List_Rewards->Show(things.Count(), Bound(this, fill));
    Button_Members->SetActive(!boss.rescue_disable);
    showBest();
}

// Pops up the hidden tiles one by one. Three of them take 1.2 + 3 × 0.3 + 1 = 3.1 seconds; if none
// is hidden it ends without any wait.
Routine RaidWindow::ShowRewards() {
    constexpr float kBefore = 1.2f, kEach = 0.3f, kAfter = 1;
    if (m_Shown == List_Rewards->Count()) co_return;
    const Staying stays(this);
    co_await Seconds(kBefore);
    while (m_Shown < List_Rewards->Count()) {
        // Scrolls before the position is read, as the effect is placed where the tile stands in
        // the world.
        List_Rewards->ScrollTo(m_Shown);
        // The count goes up before the pause, so fill already treats this tile as shown if the row
        // is filled again meanwhile.
        const Ref<SceneObject> icon = &List_Rewards->RowAt(m_Shown++)->GetBelow<ItemIcon>(true)->Host();
        Tween::Scale(icon, {1, 1, 1}, kEach).SetEase(Ease::OutBack);
        const Vec3 place = icon->WorldPosition();
        Sys::Effect()->CreateEffect(Effect(30), place.x, place.y, 2);
        if (const std::shared_ptr<ISound> sound = Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GET_ITEM)) sound->Wait(0.1f);
        co_await Seconds(kEach);
    }
    co_await Seconds(kAfter);
}

// Draws both places from m_Result alone, so it can be called again after any change there. Index 0
// is the MVP, 1 the second.
void RaidWindow::showBest() {
    const EntityBigBossData& boss = *m_Result->battle_data;
    const int me = Sys::DataStore()->m_Customer ? Sys::DataStore()->m_Customer->user_id : 0;
    for (std::size_t i = 0; i < 2; ++i) {
        const Ptr<EntityBigBossBattleMember> best = i ? m_Result->mvp_2 : m_Result->mvp_1;
        const bool has_good = i ? m_Result->good_mvp_2 : m_Result->good_mvp_1;
        // Whoever fought alone has the place for themselves.
        Roots[i]->SetActive(!boss.rescue_disable && (best || !boss.IsBeaten()));
        // With the second place hidden, the first moves to the middle and keeps its height.
        if (i && !Roots[i]->ActiveSelf()) Roots[0]->SetPosition({0, Roots[0]->Position().y});
        Places[i]->text = i ? "準MVP" : "MVP";
        Names[i]->text = best ? WithoutMarks(best->nickname) : "";
        const char* merit = m_Result->is_team_rapture || m_Result->is_neo_rapture ? "バトル貢献" : "総ダメージ";
        // An empty place stays blank once the boss is beaten; before that it tells what earns it,
        // with i + 1 as the rank.
        Damages[i]->text = best              ? MeritOf(*best)
                           : boss.IsBeaten() ? ""
                                             : fmt::format("討伐成功時に{}が{}位のユーザー", merit, i + 1);
        // True only if there is a fighter, which is why best can be used without another check for
        // the friend button below.
        const bool is_other = best && best->user_id != me;
        Goods[i]->text = best ? "♥ " + UniUtil::Get3ketaFormatStr(best->good_count) : "";
        GoodButtons[i]->Host().SetActive(best != nullptr);
        GoodButtons[i]->SetDisable(has_good || !is_other);
        // At 50 friends of 50 the button is gone for both places.
        FriendButtons[i]->Host().SetActive(is_other && !best->is_friend && m_Result->friend_num < m_Result->friend_max);
    }
}

// Gives a heart to one of the two best. It relies on showBest hiding the button of an empty place,
// as best is used unchecked.
Routine RaidWindow::OnClickGood(int place) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const Ptr<EntityBigBossBattleMember> best = place ? m_Result->mvp_2 : m_Result->mvp_1;
    bool& given = place ? m_Result->good_mvp_2 : m_Result->good_mvp_1;
    // The flag is set before the request is sent, so a second tap during the wait ends here and
    // the redraw disables the button.
    if (std::exchange(given, true)) co_return;
    showBest();
    const std::string battle = m_Result->battle_data->battle_id, what = place ? "BigBossMvp2" : "BigBossMvp1";
    const bool is_given = co_await GiveHeart(*this, best->user_id, battle, what);
    // The count is raised here without asking for the result again, so 12 becomes 13. If the heart
    // was not given, the flag is taken back and the button works again.
    if (is_given)
        ++best->good_count;
    else
        (place ? m_Result->good_mvp_2 : m_Result->good_mvp_1) = false;
    showBest();
}
Routine RaidWindow::OnClickFriend(int place) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const Ptr<EntityBigBossBattleMember> best = place ? m_Result->mvp_2 : m_Result->mvp_1;
    const bool asked = co_await AskFighter(*this, best, m_Result->friend_num, m_Result->friend_max);
    if (!asked) co_return;
    // Counts the request against the limit: at 49 of 50, one request hides the friend buttons of
    // both places.
    ++m_Result->friend_num;
    showBest();
}
Routine RaidWindow::OnClickMembers() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const std::string id = m_Result->battle_data->battle_id;
    co_await ShowRaidMembers(*this, id, true);
}

// Ends early, with no window opened, if the deals can't be settled or no result comes. The window
// opens before the popups and is awaited last, so the popups run while it is there.
Routine ShowRaidResult(Component& owner, std::string battle_id) {
    const bool is_settled = co_await SettleDeals(owner);  // of what was taken before the server hears first
    if (!is_settled) co_return;
    const JsonReqGetBigBossResult question(battle_id);
    const Ptr<EntityBigBossResult> result = co_await Hear(owner, question, &JsonResGetBigBossResult::getResult);
    if (!result) co_return;
    const auto window = Open<RaidWindow>(result);
    // Only if the result could be taken are gains shown; otherwise the window is simply left open
    // for the player.
    if (const auto taken = Perform(TakeBossResult{result})) {
        // What the server must still be told is noted before the save and settled after it. The
        // outcome of that settling is not checked: the gains are shown anyway, and the next call
        // of this routine settles first.
        Owe(JsonReqBigBossResultComplete(battle_id));
        SaveCurrentPlayer();
        co_await SettleDeals(owner);
        ShowPurse();
        for (const QuestIncentiveData& reward : taken->rewards) {
            const Rewards first{{reward}, "初回クリア報酬", false, SE_NAME::POPUP};
            co_await Open<RewardWindow>(first);
        }
        // Week, month and team marks follow one another, and all three are skipped where the
        // result has no score data.
        if (const auto score = result->score_data) {
            co_await TellMarks(owner, {score->incentives, score->next_mark, score->current_score,
                                       "全ての週間スコア到達報酬を受け取りました"});
            co_await TellMarks(owner, {score->incentives_monthly, score->next_mark_monthly,
                                       score->current_score_monthly, "全ての月間スコア到達報酬を受け取りました"});
            co_await TellMarks(owner, {score->team_incentives, score->team_next_mark, score->personal_team_score,
                                       "全ての大部隊貢献pt到達報酬を受け取りました"});
        }
        co_await window->ShowRewards();
        const bool has_slabs = std::ranges::any_of(result->get_incentive, IsSlab);
        // The flag is asked for only when there are slabs, so a raid without them does not use up
        // the one showing of the help. Asking also sets it, hence the save afterwards.
        if (has_slabs && CurrentPlayer().m_TutorialData.CheckAndSetFirstInfo(FIRST_INFO::FIRST_MAT_PLATE)) {
            const List<std::string> pages{"mat_plate"};
            co_await ShowHelp(owner, pages);
            Sys::DataStore()->SaveUserGameData(false);
        }
        if (const auto event = result->event_point) {
            const EventGain gain{event->event_point_id, event->event_get_point, event->event_acc_point,
                                 event->event_bonus_rate, event->event_bonus_text};
            // A gain of 0 skips this window, but the marks below are still told.
            if (gain.get > 0) co_await Open<EventPointWindow>(gain);
            // Here the server tells how far the next one is.
            co_await TellMarks(
                owner, {event->event_mark_incentives, event->event_next_mark, 0, "全ての到達報酬を受け取りました"});
        }
        for (const std::string& message : taken->messages) co_await Tell(message);
        for (const int story : taken->stories) {
            Sys::CmnUI()->NovelPlay(story, "quest");
            // Waits for one story to end before the next begins.
            co_await Until([] { return Sys::CmnUI()->IsNovelEnd; });
        }
    }
    co_await window;
}

}  // namespace zel
