/*
 * Runs the rescue list, the page of a single big boss and the short show of a quick rescue.
 * RescuePage opens RescueWindow and waits for its wishes: after a result the list goes on, while a
 * fight or event jumps to the quest scene. BossPage holds one battle record, from the server or
 * made by NewBoss; an empty battle_id marks the latter and decides what the page offers. Its ask()
 * swaps in a newer record and log, and show() paints from them. OnFrame runs what depends on the
 * clock and asks again once the time is up.
 */
#include "screens/quest/rescue.h"

#include <cmath>

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "data/actions/quests.h"
#include "data/defs/big_boss_look.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/event.h"
#include "data/player/boss_poses.h"
#include "data/player/data_store.h"
#include "data/player/event_areas.h"
#include "data/player/event_def.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/base/text.h"
#include "engine/draw/ahead.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "net/messages/big_boss.h"
#include "net/records/events.h"
#include "screens/quest/raid.h"
#include "screens/quest/raid_facts.h"
#include "screens/quest/raid_members.h"
#include "screens/quest/refill.h"
#include "ui/common/ask.h"
#include "ui/common/call_help.h"
#include "ui/common/gains.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/raid_log.h"
#include "ui/common/raid_news.h"
#include "ui/common/resource_headers.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/places.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(RaidClock)
FIELDS(RescueWindow, Label_Title, Tab_Kind, List_Battles, Label_Count, Points, Badge_Results, Button_Event,
       OnChangeKind, OnClickBattle, OnClickRefresh, OnClickEvent, OnClickPoints)
FIELDS(BossPage, Face, Aura, Sprite_Type, Label_Kin, Label_Name, Label_Hp, Label_Mood, Label_Owner, Label_Count,
       Label_Cost, Label_Wait, Label_Words, Label_Moving, Bar, Bar_Mood, News, Ends, Button_Call, Button_Quick,
       Button_Skip, Button_End, Button_Points, Root_Running, Root_Battle, OnClickGo, OnClickQuick, OnClickSkip,
       OnClickCall, OnClickMembers, OnClickLog, OnClickEnd, OnClickPoints, OnClickMoving)
FIELDS(QuickRescueShow, Place, Face, Flash, Aura, Label_Damage, OnClickSkip)

namespace {

// The values index kTitles and are the tab numbers that OnChangeKind gets, so order and titles
// change together.
enum Tabs { TO_JOIN, RESULTS, HISTORY, UNKNOWN };

void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }
void Write(SceneObject& row, const char* name, const std::string& text) {
    row.FindBelow(name)->Get<Label>()->text = text;
}

std::string Joined(std::string name) {
    std::ranges::replace(name, '\n', ' ');
    return name;
}

// Of those that a list begins with: to paint one takes as long as a frame.
std::function<bool()> PaintFaces(const List<Ptr<EntityBigBossData>>& battles) {
    constexpr int kSeen = 5;
    std::vector<const SpriteData*> faces;
    for (int i = 0; i < std::min(battles.Count(), kSeen); ++i)
        faces.push_back(
            Atlas::Find("Bosses")->GetSprite(EnemyDef::GetBigBossPicture(battles[i]->enemy_id, battles[i]->lv)));
    return PaintAhead(faces);
}

Ptr<EntityBigBossData> Sample() {
    const auto battle = Make<EntityBigBossData>();
    battle->enemy_id = ENEMY_ID::GOLIATH;
    battle->lv = 45, battle->hp = 98000, battle->hp_max = 158000, battle->entry_count = 4;
    battle->stage_id = 3020202, battle->owner_name = "ナギ", battle->rest_skill_turn = 3;
    battle->battle_id = "1", battle->end_date = DateTime::LocalNow().AddDays(1);
    return battle;
}

}  // namespace

PREVIEW(BossPage, Sample(), SampleRaidLog())
PREVIEW(QuickRescueShow, *Sample(), 12345)

void RaidClock::OnFrame() {
    // Rounded up, so 0 appears when the time is really over and 0.4 seconds still count as 1. The
    // clamp comes before the cast, as a far date wouldn't fit an int.
    const double left = std::ceil(end.SecondsSince(Sys::App()->GetExternalDateTime()));
    Host().Get<Label>()->text = NimbrelUtil::GetRemainTimeHourText(static_cast<int>(std::clamp(left, 0.0, 1e9)));
}

// ---- The list -------------------------------------------------------------------------------------------------------

void RescueWindow::OnOpen(int tab) {
    showPoints();
    // The first hunt whose event is running and isn't a sub-event wins; m_Event is then no longer
    // 0, which stops further picks.
    for (const QuestBigBossEventParam& hunt : Params::Event()->BigBossEventParams)
        if (const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(hunt._event_id);
            m_Event == 0 && event && event->IsValidDate() && !event->sub_event_flg)
            m_Event = event->event_id;
    Button_Event->SetActive(m_Event > 0);
    if (tab > 0) Tab_Kind->SetSelect(tab);
    OnChangeKind(tab);
}
void RescueWindow::showPoints() {
    const UserStatusData& status = CurrentPlayer().m_Status;
    Points->SetHealTime(status.m_BPHealEndTime, status.m_OverBP, status.GetMaxBp());
}
Routine RescueWindow::OnClickPoints() {
    Click();
    co_await Open<RefillWindow>(true);
    showPoints();
}

// Loads one tab in steps: title, answer, pictures, rows. Called again for the tab that is open, it
// leaves the old rows in place until the new ones come.
Routine RescueWindow::OnChangeKind(int tab) {
    static constexpr const char* kTitles[] = {"参加可能バトルリスト", "未確認バトル結果", "バトル履歴",
                                              "UNKNOWNバトル"};
    const Staying staying(this);  // until the rows are there
    if (tab != std::exchange(m_Tab, tab)) {
        // Stopped first, so a timer from an earlier tab can't empty the list that comes later.
        m_Emptying.Stop();
        m_Emptying = emptySoon();
        Label_Count->text.clear();
    }
    Label_Title->text = kTitles[tab];
    List<Ptr<EntityBigBossData>> battles;
    if (tab == TO_JOIN) {
        const auto answer = co_await Hear<JsonResGetBigBossRescueList>(*this, JsonReqGetBigBossRescueList());
        if (!answer) co_return Back();
        if (answer->getRescueList) {
            const JsonResChunkGetBigBossRescueList& list = *answer->getRescueList;
            battles = list.battle_list;
            // Kept for fill and OnClickBattle, which refuse new battles at the limit: 3 of 3 is
            // full, 2 of 3 is not.
            m_IsFull = list.entry_count >= list.rescue_entry_max;
            Label_Count->text = fmt::format("参加中 {}/{}", list.entry_count, list.rescue_entry_max);
        }
        countResults(answer->checkRescueStatus ? answer->checkRescueStatus->result_count : 0);
    } else if (tab == RESULTS) {
        const auto answer = co_await Hear<JsonResGetBigBossResultList>(*this, JsonReqGetBigBossResultList());
        if (!answer) co_return Back();
        battles = answer->getResultList;
        countResults(battles.Count());
    } else if (tab == HISTORY) {
        const auto answer = co_await Hear<JsonResGetBigBossHistoryList>(*this, JsonReqGetBigBossHistoryList());
        if (!answer) co_return Back();
        battles = answer->getHistoryList;
    } else {
        const auto answer =
            co_await Hear<JsonResGetBigBossRaptureEntryList>(*this, JsonReqGetBigBossRaptureEntryList());
        if (!answer) co_return Back();
        battles = answer->getRaptureEntryList;
    }
    const std::function<bool()> are_painted = PaintFaces(battles);
    if (!are_painted()) co_await Until(are_painted);
    // Returning before Stop matters: m_Emptying now belongs to the newer tab.
    if (tab != m_Tab) co_return;  // the player is elsewhere already
    m_Emptying.Stop();
    // Replaced together with the rows, since fill and OnClickBattle use the row number as an index
    // into it.
    m_Battles = battles;
    List_Battles->Show(m_Battles.Count(), Bound(this, [this](SceneObject& row, int i) { fill(row, i); }));
}

// The old tab's rows go when the new ones take a while; most are there sooner, and nothing flickers.
Routine RescueWindow::emptySoon() {
    co_await Seconds(0.1f);
    List_Battles->Refresh(0);
    List_Battles->empty->SetActive(false);  // perhaps there are some
}

void RescueWindow::countResults(int unseen) {
    Badge_Results->SetActive(unseen > 0);
    Badge_Results->GetBelow<Label>()->text = std::to_string(unseen);
}

// Paints row i from m_Battles. Its parts are set in both cases, also with an empty text, so a row
// painted before keeps nothing of its last battle.
void RescueWindow::fill(SceneObject& row, int i) {
    const EntityBigBossData& battle = *m_Battles[i];
    row.FindBelow("Face")->Get<Sprite>()->Set(Atlas::Find("Bosses"),
                                              EnemyDef::GetBigBossPicture(battle.enemy_id, battle.lv));
    const auto [type, kin] = KindOf(battle);
    Write(row, "Name",
          fmt::format("{}  {}　[b8c8e0]{}[-]", EnemyDef::GetName(battle.enemy_id, ENEMY_SKIN::NORMAL),
                      LevelText(battle), kin));
    Write(row, "Owner", OwnerText(battle));
    row.FindBelow("Type")->Get<Sprite>()->Set(type);
    row.Get<Sprite>()->Set(EnemyDef::IsBigBossGuerrilla(battle.enemy_id) ? "row_dusk" : "row");
    Write(row, "Count", "参加 " + CountText(battle));
    Write(row, "Hp", "HP " + UniUtil::Get3ketaFormatStr(battle.hp));
    row.GetBelow<ProgressBar>(true)->value = UniUtil::Share(battle.hp, battle.hp_max);
    // A battle is won, running or lost; one that is open but timed out counts as lost, and End
    // stays empty for a running one.
    const bool is_beaten = battle.IsBeaten(), goes_on = battle.IsOpen() && !battle.is_timeout,
               is_lost = !is_beaten && !goes_on;
    Write(row, "End", is_beaten ? "[ffeb04]討伐成功[-]" : is_lost ? "討伐失敗" : "");
    row.FindBelow("Time")->SetActive(goes_on);
    row.FindBelow("Time")->Get<RaidClock>()->end = battle.end_date;
    Write(row, "Near", battle.is_owner ? "発見者" : battle.is_friend ? "フレンド" : battle.is_team ? "大部隊" : "");
    // New means neither entered nor found by the player; the limit applies to these alone.
    const bool is_new = m_Tab == TO_JOIN && !battle.is_entry && !battle.is_owner;
    // The first case that fits wins: in the list to join, the player's own or entered battles keep
    // their label although the limit is reached.
    Write(row, "Do",
          m_Tab == RESULTS || m_Tab == HISTORY ? "結果を見る"
          : m_Tab == UNKNOWN                   ? ""
          : battle.is_owner                    ? "バトルへ"
          : battle.is_entry                    ? "救援へ"
          : m_IsFull                           ? "参加上限"
                                               : "参加する");
    const Ref<SceneObject> plate = row.FindBelow("Do")->FindChild("Plate");
    plate->SetActive(m_Tab != UNKNOWN);
    plate->Get<Sprite>()->Set(is_new && m_IsFull ? "button_gray" : m_Tab == TO_JOIN ? "button_orange" : "button_blue");
    const Ptr<EntityEventQuest> event =
        QuestDef::GetEventQuest(battle.pop_event_id > 0 ? battle.pop_event_id : battle.event_id);
    const bool has_points =
        event && event->IsValidDate() &&
        (event->ex_tower_kind == EX_TOWER_KIND::POINT || event->ex_tower_kind == EX_TOWER_KIND::BIG_BOSS ||
         event->ex_tower_kind == EX_TOWER_KIND::FORTRESS);
    Write(row, "Event", has_points ? PointLookOf(event->event_id).name : "");
}

void RescueWindow::OnClickBattle(int row) {
    const Ptr<EntityBigBossData> battle = m_Battles[row];
    if (m_Tab == UNKNOWN) return;
    Click();
    if (m_Tab != TO_JOIN) return Answer({RescueWish::Result, battle});
    // The same rule as the grey button in fill, which is just a picture and stops no touch.
    if (m_IsFull && !battle->is_entry && !battle->is_owner)
        return (void)Sys::CmnUI()->CmnDialog()->OpenMessage("これ以上は参加できません", true, true);
    Answer({RescueWish::Fight, battle});
}

static Routine RescuePage(Component& owner, std::string) {
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    // Tested after IsEnd, since it also sets the mark: during the tutorial the help must stay
    // unspent for later.
    if (lessons.IsEnd() && lessons.CheckAndSetFirstInfo(FIRST_INFO::FIRST_RESCUE_LIST)) {
        const List<std::string> pages{"union", "bp", "union_treasure"};
        Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open(pages,
                                                                   [] { Sys::DataStore()->SaveUserGameData(false); });
    }
    const auto window = Open<RescueWindow>(0);
    // The same window gives one answer after another, so it stays open behind a result; an empty
    // answer ends the loop.
    while (const std::optional<RescueWish> wish = co_await window) {
        if (wish->kind == RescueWish::Result) {
            const std::string id = wish->battle->battle_id;
            co_await ShowRaidResult(owner, id);
            window->OnClickRefresh();
            continue;
        }
        ToQuest to{.page = QUEST_MODE::TOWER, .event_id = wish->event_id};
        if (wish->kind == RescueWish::Fight)
            // From the player's own shadow the way leads back to the map on which it stands.
            to = {.page = wish->battle->is_owner ? QUEST_MODE::BIG_BOSS : QUEST_MODE::BIG_BOSS_RESCUE,
                  .stage_id = wish->battle->stage_id,
                  .raid = wish->battle->battle_id};
        Sys::Scene()->Jump("SceneQuest", to);
        // The condition is never true, so after the jump no further wish is taken and the lines
        // below the loop don't run.
        co_await Until([] { return false; });
    }
    Sys::DataStore()->m_IsSetHomeReload = true;  // its badges tell of calls and results that were seen here
}
PAGE(RESCUE, RescuePage)

// ---- The boss -------------------------------------------------------------------------------------------------------

Ptr<EntityBigBossData> NewBoss(const StageChoice& choice) {
    // NewBoss builds the record of a battle that hasn't begun: battle_id stays empty, by which
    // BossPage knows it. The choice must name a stage that exists, since stage is used without a
    // test.
    const Ptr<QuestStageData> stage = choice.Stage();
    const QuestDifficultySet& diff = stage->QuestDiff();
    const int event = stage->AreaData().m_EventId;
    const auto boss = Make<EntityBigBossData>();
    boss->event_id = event;
    boss->stage_id = choice.stage_id;
    boss->is_ex_mode = choice.is_ex, boss->is_ex2_mode = choice.is_ex2;
    boss->enemy_id = QuestDef::GetBigBossId(*stage, choice.is_ex);
    boss->is_owner = boss->is_entry = true;
    const QuestBigBossEventParam* rules = EventDef::GetBigBossEventParam(event);
    const bool is_hunt = rules && EventDef::IsBigBossEvent(event);
    if (!is_hunt) boss->bigboss_status_key = QuestDef::GetBigBossStatusKey(*stage, choice.is_ex);
    boss->rescue_disable = !is_hunt || rules->_rescue_disable;
    boss->once_battle = !is_hunt || rules->_once_battle;
    boss->bigboss_notype = QuestDef::IsBigBossNoTypeStage(*stage);
    // A level of 0 means that the stage has none for that mode: the next one is tried, down to
    // Main_Boss_Lv. The ex level serves for ex2 as well if is_ex is set.
    boss->lv = choice.is_ex2 && diff.Very_Main_Boss_Lv > 0 ? diff.Very_Main_Boss_Lv
               : choice.is_ex && diff.Ex_Main_Boss_Lv > 0  ? diff.Ex_Main_Boss_Lv
                                                           : diff.Main_Boss_Lv;
    const int level = choice.is_ex2 ? diff.Very_Diff_Lv : choice.is_ex ? diff.Ex_Diff_Lv : diff.Diff_Lv;
    // The lookup needs enemy_id, lv, key and notype from above, so it can't move up.
    const auto row =
        EnemyDef::GetBigBossEnemyStatus(boss->enemy_id, boss->lv, boss->bigboss_status_key, boss->bigboss_notype);
    if (!row) return boss;
    const float rate = Params::Battle()->DiffLevelBigBossHpMulRate[level];
    // Rounded up: 1001 times 1.5 is 1501.5 and gives 1502. hp and hp_max start equal, as a full
    // bar.
    boss->hp = boss->hp_max = static_cast<int>(std::ceil(static_cast<float>(row->_hp) * rate));
    boss->rest_skill_turn = row->_skill_turn;
    return boss;
}

void BossPage::OnOpen(Ptr<EntityBigBossData> battle, List<Ptr<EntityBigBossBattleLog>> log) {
    m_Battle = std::move(battle);
    m_Log = std::move(log);
    show();
}

// Paints the page from m_Battle and m_Log. It has to bear being called again, as it runs after a
// refresh, a refill and a change of the setting.
void BossPage::show() {
    const EntityBigBossData& boss = *m_Battle;
    // Weak below a third, multiplied out to avoid a fraction: of 158000, 52666 is weak and 52667
    // is not.
    Face->Set(PosesOf(boss.enemy_id, boss.lv), boss.hp * 3 < boss.hp_max ? "weak" : "idle");
    const float strength = UniUtil::Share(boss.hp, boss.hp_max);
    const bool has_aura = EnemyDef::HasBigBossAura(boss.enemy_id, &*QuestDef::GetStageData(boss.stage_id));
    // At full health green is 0.85 and blue 1; at half they are 0.55 and 0.6, so red stands out
    // more.
    Aura->color = has_aura ? Color{1, 0.25f + 0.6f * strength, 0.2f + 0.8f * strength, 0.55f}
                           // redder, the weaker it is
                           : Color{1, 1, 1, 0.12f};
    Label_Name->text = EnemyDef::GetName(boss.enemy_id, ENEMY_SKIN::NORMAL) + "  " + PageLevelText(boss);
    const auto [type, kin] = KindOf(boss);
    Sprite_Type->Set(type);
    Label_Kin->text = kin;
    Label_Hp->text = "HP " + UniUtil::Get3ketaFormatStr(boss.hp);
    Bar->value = strength;
    Bar_Mood->value = MoodOf(boss);
    Label_Mood->text = MoodText(boss);
    const StageChoice choice{boss.stage_id, boss.is_ex_mode, boss.is_ex2_mode};
    const bool is_new = boss.battle_id.empty();
    const int skips = EventDef::GetBigBossSkipsLeft();
    Root_Running->SetActive(!is_new);
    Root_Battle->SetActive(!is_new);
    // Nobody leaves who hasn't come yet, nor their own team.
    Button_End->SetActive(boss.is_owner || (boss.is_entry && !EnemyDef::IsBigBossTeamRapture(boss.enemy_id)));
    // A new boss is described by its stage; a running one has words here just until the log has
    // entries, and the box goes when there are none.
    Label_Words->text = is_new ? choice.Stage()->m_Desc : m_Log.empty() ? "まだ、だれも戦っていません" : "";
    Label_Words->Host().Parent()->SetActive(!Label_Words->text.empty());
    // Skipping is for a battle that hasn't begun. Label_Cost below asks whether this button is
    // active, so it has to be set first.
    Button_Skip->SetActive(is_new && skips > 0 && QuestDef::CheckQuestSkip(*choice.Stage()));
    Label_Owner->text = is_new ? Joined(choice.Stage()->m_StageName) : OwnerText(boss);
    Label_Count->text = "参加 " + CountText(boss);
    Label_Cost->text = !boss.is_owner ? fmt::format("BP 1 を使います（のこり {}）", CurrentPlayer().GetBp())
                       : Button_Skip->ActiveSelf() ? fmt::format("AP {}　スキップ 本日あと{}回", ApCost(choice), skips)
                                                   : fmt::format("AP {}", ApCost(choice));
    Label_Moving->text = CurrentSettings()._StopBossAnimation ? "動き OFF" : "動き ON";
    Ends->end = boss.end_date;
    Button_Quick->SetActive(!boss.is_owner);
    Button_Points->SetActive(!boss.is_owner);
    Button_Call->Host().SetActive(boss.is_owner && !boss.rescue_disable);
    // m_Told counts the entries already handed to News, so they are told once. With 3 told and a
    // log of 5, entries 3 and 4 follow; this needs new entries to come at the end.
    for (; m_Told < m_Log.size(); ++m_Told) News->Tell(*m_Log[m_Told]);
}

void BossPage::OnFrame() {
    if (!m_Battle) return;
    m_Time += Clock::Delta();
    const DateTime now = Sys::App()->GetExternalDateTime();
    // Rounded up, so the text doesn't read 00:00 while the button is still blocked; a time that
    // has passed gives 0 or less.
    const double wait = m_Battle->is_rescue ? std::ceil(m_Battle->valid_rescue_time.SecondsSince(now)) : 0;
    const bool is_new = m_Battle->battle_id.empty();
    const bool is_once = EnemyDef::IsBigBossTeamRapture(m_Battle->enemy_id) && m_Battle->is_rescue;
    Button_Call->SetDisable(is_new || is_once || wait > 0);
    // Tested in the same order as what blocks the button: new, asked already, waiting. A wait of
    // 125 seconds reads 02:05.
    Label_Wait->text =
        !Button_Call->Host().ActiveSelf() ? ""
        : is_new                          ? "初回バトル後に救援依頼可能"
        : is_once                         ? "依頼済み"
        : wait > 0 ? fmt::format("再救援依頼まで {:02}:{:02}", static_cast<int>(wait) / 60, static_cast<int>(wait) % 60)
                   : "救援可能！";
    // One swing takes about 3.9 seconds (2π / 1.6) and stretches the face by up to 1.2% across and
    // 2% upwards; 0 keeps it still.
    const float swing = CurrentSettings()._StopBossAnimation ? 0 : std::sin(m_Time * 1.6f);
    Face->Host().SetScale({1 + 0.012f * swing, 1 + 0.02f * swing, 1});
    // m_IsAsking keeps this from sending a request in each frame until the answer is there.
    if (!m_IsAsking && !m_Battle->battle_id.empty() && m_Battle->IsOpen() && m_Battle->end_date < now) Refresh();
}

void BossPage::Refresh() {
    // A new boss has no id that could be asked for, so it is just painted again.
    if (m_Battle->battle_id.empty())
        show();
    else
        ask();
}
// Fetches the battle anew and either paints it or leaves the page. On the way out m_IsAsking stays
// true, so OnFrame sends nothing more while the page closes.
Routine BossPage::ask() {
    m_IsAsking = true;
    const std::string id = m_Battle->battle_id;
    const JsonReqGetBigBossBattleFromId question(id, m_Battle->event_id, false);
    const auto answer = co_await Hear<JsonResGetBigBossBattleFromId>(*this, question);
    const bool is_there = answer && answer->getBigBossBattle && answer->getBigBossBattle->battle_data;
    if (!is_there || !answer->getBigBossBattle->battle_data->IsOpen()) {
        if (is_there) m_Battle = answer->getBigBossBattle->battle_data;
        Back();  // how it ended is told outside
        co_return;
    }
    m_Battle = answer->getBigBossBattle->battle_data;
    m_Log = answer->getBigBossBattle->battle_log;
    m_IsAsking = false;
    show();
}

Routine BossPage::OnClickCall() {
    Click();
    const bool called = co_await CallForHelp(*this, m_Battle);
    // A call that went out is followed by a fresh record, from which OnFrame reads is_rescue and
    // the wait.
    if (called) Refresh();
}
Routine BossPage::OnClickMembers() {
    Click();
    // Copied first, as ask() may replace m_Battle while the window is open.
    const std::string id = m_Battle->battle_id;
    co_await ShowRaidMembers(*this, id);
}
Routine BossPage::OnClickLog() {
    Click();
    const std::string id = m_Battle->battle_id, last = m_Battle->last_log_id;
    co_await ShowRaidLog(*this, id, last);
}
Routine BossPage::OnClickEnd() {
    Click();
    const std::string for_all = m_Battle->rescue_disable ? "" : "\n参加している全員のバトルが終わります";
    const std::string words =
        m_Battle->is_owner ? "この討伐をあきらめますか？" + for_all : std::string("この救援から抜けますか？");
    const bool sure = co_await Confirm("確認", words, m_Battle->is_owner ? "あきらめる" : "抜ける", "もどる");
    if (!sure) co_return;
    const JsonReqResetBigBossBattle end(m_Battle->battle_id);
    const bool is_over = co_await Hear(*this, end, &JsonResResetBigBossBattle::resetBigBossBattle);
    if (is_over) Back();
}
Routine BossPage::OnClickPoints() {
    Click();
    co_await Open<RefillWindow>(true);
    // Label_Cost shows the BP left, which the refill may have changed.
    show();
}
void BossPage::OnClickMoving() {
    Click();
    CurrentSettings()._StopBossAnimation = !CurrentSettings()._StopBossAnimation;
    SaveCurrentSettings();
    show();
}

// ---- A quick rescue -------------------------------------------------------------------------------------------------

void QuickRescueShow::OnOpen(const EntityBigBossData& battle, int damage) {
    Place->texture = PictureOfPlace(QuestDef::GetStageBg(battle.stage_id));
    if (EnemyDef::HasBigBossAura(battle.enemy_id, &*QuestDef::GetStageData(battle.stage_id)))
        Aura->color = {1, 0.85f, 1, 0.55f};
    play(battle.enemy_id, battle.lv, damage);
}
void QuickRescueShow::OnClickSkip() {
    // Just the first touch counts, and just after play() has opened the time for it, so the sound
    // can't repeat.
    if (!std::exchange(m_MaySkip, false)) return;
    m_IsSkipped = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_006_RETURN);
}
// The whole show in order: a still face, the approach, the blow with its shaking, a pause, the
// answer. A skip shortens the approach and the pause, while the blow is shown in full.
Routine QuickRescueShow::play(ENEMY_ID boss, int lv, int damage) {
    const Ptr<Atlas> poses = PosesOf(boss, lv);
    Face->Set(poses, "idle");
    Label_Damage->text.clear();
    Flash->color.a = 0;
    co_await Seconds(2);
    Sys::Sound()->PlaySE(SE_NAME::ANIMATION_QUICK_RELIEF);
    m_MaySkip = true;
    for (float t = 0; t < 1.5f && !m_IsSkipped; t += Clock::Delta()) {
        // Stays 0 for the first second, then rises: 0.5 at 1.25 seconds and nearly 1 at the end.
        Flash->color.a = std::max(0.0f, t * 2 - 2);  // it comes nearer, and strikes
        co_await NextFrame();
    }
    Face->Set(poses, "damage");
    Face->color = {1, 0.3f, 0.3f, 1};
    Label_Damage->text = UniUtil::Get3ketaFormatStr(damage);
    // Kept to put the face back, since the shakes are measured from it.
    const Vec3 home = Face->Host().Position();
    for (int i = 0; i < 16; ++i) {
        // From 1 the flash is gone after nine steps; the 16 steps take about half a second.
        Flash->color.a = std::max(0.0f, Flash->color.a - 0.12f);
        Face->Host().SetPosition({home.x + (i % 2 ? 14.0f : -14.0f), home.y, home.z});
        co_await Seconds(0.03f);
    }
    Face->Host().SetPosition(home);
    Face->color = Color();
    // since lives in the lambda and counts its calls, so the pause ends at the 61st, or at once
    // after a skip.
    const auto stood = [this, since = 0]() mutable { return m_IsSkipped || ++since > 60; };
    co_await Until(stood);
    m_MaySkip = false;
    Answer();
}

}  // namespace zel
