#include "screens/quest/boss_panel.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "data/actions/exchange.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/player/boss_poses.h"
#include "data/player/event_def.h"
#include "data/player/inventory.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"
#include "screens/quest/raid_facts.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(BossView, Face, Aura, Label_Name, Label_Hp, Label_Mood, Label_Time, Bar, Bar_Mood, Root_Status, Mark_Search)
FIELDS(SurprisePanel, Label_Title, Label_Count, Label_Next, Item_Next, Button_Elsewhere, Tokens, OnClickMarks)
FIELDS(SurpriseMarksWindow, List_Marks)

namespace {

QuestIncentiveData PrizeOf(const event_mark_incentive_tblRow& mark) {
    return {INCENTIVE_KIND{mark._kind}, mark._data, mark._count, "", 0, 0};
}
EventMarks SampleMarks() {
    EventMarks marks(3);
    for (int i = 0; i < 3; ++i) {
        event_mark_incentive_tblRow& mark = marks[i];
        mark._point = 1 + 4 * i;
        mark._kind = static_cast<int>(INCENTIVE_KIND::ITEM);
        mark._data = 7411;
        mark._count = 30 * (i + 1);
    }
    return marks;
}

}  // namespace
PREVIEW(SurpriseMarksWindow, 5, SampleMarks())

void BossView::Show(const QuestAreaData& area, const Ptr<EntityBigBossData>& battle) {
    const QuestBigBossEventParam* event = EventDef::GetBigBossEventParam(area.m_EventId);
    m_Battle = battle;
    const ENEMY_ID boss = m_Boss = battle ? battle->enemy_id : event ? event->_big_boss_id : ENEMY_ID{};
    showFace();
    constexpr float kDark = 0.25f;
    Face->color = battle ? Color() : Color{kDark, kDark, kDark, 1};
    Label_Name->text = EnemyDef::GetName(boss, ENEMY_SKIN::NORMAL) + (battle ? " " + LevelText(*battle) : "");
    constexpr int kMighty = 2;  // the area of those who are stronger than in the first
    Aura->Host().SetActive(EventDef::IsGuerrillaEvent(area.m_EventId) ? EnemyDef::HasBigBossAura(boss, nullptr)
                                                                      : area.m_AreaNo == kMighty);
    Root_Status->SetActive(battle != nullptr);
    Mark_Search->SetActive(!battle);
    if (!battle) return;
    Label_Hp->text = fmt::format("HP {}", UniUtil::Get3ketaFormatStr(battle->hp));
    Bar->value = UniUtil::Share(battle->hp, battle->hp_max);
    Bar_Mood->value = MoodOf(*battle);
    Label_Mood->text = MoodText(*battle);
}

void BossView::Expect(int lv) {
    m_Level = lv;
    if (!m_Battle) showFace();
}
void BossView::Squeeze() {
    Face->width = Face->height = 260;
    Aura->width = Aura->height = 300;
    Label_Name->Host().SetActive(false);  // the stage below has it, too
    const auto put = [](const Ref<SceneObject>& what, float y) { what->SetPosition({0, y, 0}); };
    put(&Face->Host(), 4);
    put(&Aura->Host(), 4);
    put(&Label_Time->Host(), 88);
    put(&Label_Mood->Host(), -87);  // on its bar, as its face needs the room
    put(&Bar->Host(), -62);
    put(&Label_Hp->Host(), -62);
    put(&Bar_Mood->Host(), -86);
    put(Mark_Search, 0);
}
void BossView::showFace() {
    if (const Ptr<Atlas> poses = PosesOf(m_Boss, m_Battle ? m_Battle->lv : m_Level)) Face->Set(poses, "idle");
}

void BossView::OnFrame() {
    if (!m_Battle) return;
    const double left = std::ceil(m_Battle->end_date.SecondsSince(Sys::App()->GetExternalDateTime()));
    Label_Time->text = "のこり " + NimbrelUtil::GetRemainTimeHourText(static_cast<int>(std::clamp(left, 0.0, 1e9)));
}

// ---- Surprises ------------------------------------------------------------------------------------------------------

void SurprisePanel::Show(int event_id, const EntityEventData& data, const EventMarks& marks, bool has_battle) {
    const QuestGuerrillaEventParam* event = EventDef::GetGuerrillaEventParam(event_id);
    m_Event = event_id;
    m_Count = data.step_point;
    m_Marks = marks;
    const bool is_siege = event && event->_is_alignment_fortress;  // its shadows leave no tokens
    Label_Title->text = is_siege ? "現在の討伐数" : "現在の月間討伐数";
    Button_Elsewhere->SetActive(!has_battle);
    Button_Elsewhere->GetBelow<Label>()->text = is_siege ? "ボス出現中のイベントへ" : "亜種出現中のイベントへ";
    for (const Ref<ItemIcon>& token : Tokens) token->Host().SetActive(!is_siege);
    Label_Count->text = fmt::format("{}", m_Count);
    const event_mark_incentive_tblRow* next = EventDef::GetNextMarkIncentive(marks, m_Count);
    Label_Next->text = next ? fmt::format("あと{}体", next->_point - m_Count) : "";
    const event_mark_incentive_tblRow* prize = next ? next : marks.empty() ? nullptr : &marks.back();
    Item_Next->Host().SetActive(prize != nullptr);
    if (prize) {
        ShowReward(*Item_Next, PrizeOf(*prize));
        Item_Next->Picture->color = next ? Color() : Color{0.45f, 0.45f, 0.45f, 1};
    }
    ShowTokens();
}

void SurprisePanel::ShowTokens() {
    for (int i = 0; i < Tokens.Count(); ++i) {
        const int item = ItemDef::GetGuerrillaExchangeItem(m_Event, i + 1);
        const int held = CurrentPlayer().m_Inventory._material->GetAmount(item, m_Event);
        Tokens[i]->Show(item, i + 2, held);
    }
}

Routine SurprisePanel::OnClickMarks() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const int count = m_Count;
    const EventMarks marks = m_Marks;
    co_await Open<SurpriseMarksWindow>(count, marks);
}

void SurpriseMarksWindow::OnOpen(int count, const EventMarks& marks) {
    List_Marks->Show(marks.Count(), [count, marks](SceneObject& row, int i) {
        const event_mark_incentive_tblRow& mark = marks[i];
        row.FindBelow("Goal")->Get<Label>()->text = fmt::format("{}体討伐", mark._point);
        row.FindBelow("Prize")->Get<Label>()->text = RewardText(PrizeOf(mark));
        row.FindBelow("Reached")->SetActive(count >= mark._point);
        ShowReward(*row.GetBelow<ItemIcon>(true), PrizeOf(mark));
    });
}

}  // namespace zel
