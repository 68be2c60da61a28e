/*
 * Fills what stands beside the stages of an event map, moves its gauges when something was won,
 * and plays the short windows that follow. Each panel works in two steps. Show takes the present
 * state and keeps what the animation needs later, the bounds of the step or the list of sides;
 * Count and Pour then move the gauges from there, so Show has to come first. Neither of them
 * changes the kept state, so new steps and levels appear only with the next Show.
 */
#include "screens/quest/event_panels.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/reward.h"
#include "data/player/agent_info.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/user_game_data.h"
#include "engine/motion/tween.h"
#include "engine/record/fields.h"
#include "net/records/events.h"
#include "screens/quest/effects.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(PointsPanel, Label_Held, Label_All, Label_Step, Label_Next, Label_Plus, Label_Prize, Item_Next, Mark_Story,
       Gauge)
FIELDS(TrainingPanel, Label_Title, Root_Closed, List_Sides, OnClickEffects)
FIELDS(RanksPanel, Ranks)
FIELDS(StepShow, Rays, Seal, Emblem, Label_Big, Label_Small)
FIELDS(LearnedWindow, Icon, Label_Whom, Label_What)
PREVIEW(StepShow, "STEP 3", "イベント到達報酬", SE_NAME::EV_SUC_03)

namespace {

std::string Thousands(int number) { return UniUtil::Get3ketaFormatStr(number); }
// Side 3 gives "camp_3" for camps and "type_3" for the other trainings. The name only fits the
// atlas that AtlasOf gives for the same training.
std::string IconOf(Training training, int side) {
    return fmt::format("{}_{}", training == Training::Camps ? "camp" : "type", side);
}
const char* AtlasOf(Training training) { return training == Training::Camps ? "Common" : "Quest"; }

}  // namespace

// ---- Points ---------------------------------------------------------------------------------------------------------

void PointsPanel::ShowHeld(int event_id) {
    // An event without an entry counts as 0 points held.
    const int* held = Sys::DataStore()->m_EventPoint.Find(event_id);
    Label_Held->text = Thousands(held ? *held : 0);
}

void PointsPanel::Show(int event_id, const EntityEventData& data, const EventMarks& marks) {
    const EventDef::Setting event = EventDef::GetSetting(event_id);
    const QuestPointEventParam* param = EventDef::GetPointEventParam(event_id);
    const event_mark_incentive_tblRow* next = EventDef::GetNextMarkIncentive(marks, data.step_point);
    ShowHeld(event_id);
    Label_All->text = Thousands(data.point);
    // data.step counts from 0, and one more step lies behind the last mark: with 4 marks, step 0
    // reads "STEP 1/5" and step 4 reads "STEP 5/5".
    Label_Step->text = fmt::format("STEP {}/{}", data.step + 1, marks.Count() + 1);
    Label_Plus->text.clear();
    Label_Next->text = next ? "あと" + Thousands(next->_point - data.step_point) : "COMPLETE";
    const auto step = static_cast<std::size_t>(std::max(data.step, 0));
    Mark_Story->SetActive(next && step < event.step_stories.size() && event.step_stories[step] > 0);
    // The step begins at the mark reached last: at step 2 that is marks[1]. Step 0 has no mark
    // behind it and begins at 0, as does a step beyond the list. Both bounds must be set before
    // shareOf is called below.
    m_Start = data.step > 0 && data.step <= marks.Count() ? marks[step - 1]._point : 0;
    m_Goal = next ? next->_point : 0;
    Gauge->value = next ? shareOf(data.step_point) : 1;

    const bool shows_last = param && param->_show_only_last_mark;
    Label_Prize->text = "報酬";
    if (shows_last && next && !param->_last_mark_incentive_text.empty()) {
        std::string text = param->_last_mark_incentive_text;
        // The table writes a line break as a backslash and an n, two characters; each pair becomes
        // one real break.
        for (std::size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
        Label_Prize->text = fmt::format(fmt::runtime(text), marks.Count() + 1);
    }
    // The next mark's prize is shown, or the last one's if the event wants only that or if no mark
    // is left. Without marks there is no prize, and the item stays hidden.
    const event_mark_incentive_tblRow* prize = next && !shows_last ? next : marks.empty() ? nullptr : &marks.back();
    Item_Next->Host().SetActive(prize != nullptr);
    if (!prize) return;
    ShowReward(*Item_Next, {INCENTIVE_KIND{prize->_kind}, prize->_data, prize->_count, "", 0, 0});
    Item_Next->Picture->color = next ? Color() : Color{0.45f, 0.45f, 0.45f, 1};
}

float PointsPanel::shareOf(int points) const {
    // From a start of 100 to a goal of 300, 150 points fill a quarter. When no mark is left the
    // goal is 0, the way is not positive, and the gauge is full instead of being divided by zero.
    const float way = static_cast<float>(m_Goal - m_Start);
    return way > 0 ? std::clamp(static_cast<float>(points - m_Start) / way, 0.f, 1.f) : 1;
}

Routine PointsPanel::Count(int from, int to) {
    // The gauge stops at the next mark, and the label names only that part: from 120 to 400 with a
    // goal of 300 it says +180.
    const int goal = std::min(to, m_Goal);
    Label_Plus->text = "+" + Thousands(goal - from);
    Label_Plus->Host().SetScale(1.5f);
    Tween::Scale(&Label_Plus->Host(), {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
    const Ref<ProgressBar> gauge = Gauge;
    Tween::To(
        this, [gauge] { return gauge->value; }, [gauge](float value) { gauge->value = value; }, shareOf(goal), 1.f)
        .Delay(0.4f);
    // The gauge starts after 0.4 s and runs for 1 s, so this wait outlasts it and the caller goes
    // on with a gauge at rest.
    co_await Seconds(1.45f);
}

// ---- Training -------------------------------------------------------------------------------------------------------

void TrainingPanel::Show(Training training, int first) {
    // Indexed by the value of Training, so the order here must follow that enum.
    static constexpr const char* kTitles[] = {"オーパーツ", "アーティファクト", "陣営訓練"};
    m_Training = training;
    m_Sides = TrainingStates(CurrentPlayer(), training);
    Label_Title->text = kTitles[static_cast<std::size_t>(training)];
    const bool is_open = IsTrainingOpen(CurrentPlayer(), training);
    Root_Closed->SetActive(!is_open);
    List_Sides->Host().SetActive(is_open);
    if (!is_open) return;
    List_Sides->Show(m_Sides.Count(), Bound(this, [this](SceneObject& row, int i) { fill(row, i); }));
    // A row before the first or behind the last becomes the nearest one that exists.
    List_Sides->ScrollTo(std::clamp(first, 0, m_Sides.Count() - 1));
}

void TrainingPanel::fill(SceneObject& row, int i) {
    const TrainingState& state = m_Sides[i];
    // Nothing more needed means the highest level. It also keeps the division below away from
    // zero. With 30 of 120 done, the row says 90 are left and its bar stands at 0.25.
    const bool is_full = state.needed < 1;
    row.FindBelow("Icon")->Get<Sprite>()->Set(Atlas::Find(AtlasOf(m_Training)), IconOf(m_Training, state.side));
    row.FindBelow("Level")->Get<Label>()->text = fmt::format("Lv{}", state.level);
    row.FindBelow("Next")->Get<Label>()->text = is_full ? "MAX" : "あと" + Thousands(state.needed - state.done);
    row.FindBelow("Plus")->Get<Label>()->text.clear();
    row.GetBelow<ProgressBar>(true)->value =
        is_full ? 1 : static_cast<float>(state.done) / static_cast<float>(state.needed);
}

Routine TrainingPanel::Pour(List<PourExperience::Poured> poured) {
    for (const PourExperience::Poured& each : poured) {
        const auto at = std::ranges::find(m_Sides, each.before.side, &TrainingState::side);
        // Sides that the list does not hold, or that have no row at the moment, are passed over;
        // the others still move.
        if (at == m_Sides.end()) continue;
        const Ref<SceneObject> row = List_Sides->RowAt(static_cast<int>(at - m_Sides.begin()));
        if (!row) continue;
        row->FindBelow("Plus")->Get<Label>()->text = "+" + Thousands(each.amount);
        const Ref<ProgressBar> gauge = row->GetBelow<ProgressBar>(true);
        // Reckoned from the state before the pouring, not from what the bar shows. The lower bound
        // of 1 avoids a division by zero at a full level.
        const float goal =
            static_cast<float>(each.before.done + each.amount) / static_cast<float>(std::max(each.before.needed, 1));
        Tween::To(
            gauge, [gauge] { return gauge->value; }, [gauge](float value) { gauge->value = value; }, goal, 1.f)
            .Delay(0.4f);
    }
    // The loop does not wait, so all bars run together and one wait is enough for them.
    co_await Seconds(1.45f);
}

Routine TrainingPanel::OnClickEffects() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const Training training = m_Training;
    co_await Open<EffectsWindow>(training);
}

void LearnedWindow::OnOpen(Training training, const PourExperience::Poured& poured) {
    // The same number means a camp or an agent type, depending on the training; icon and name must
    // both be chosen by it.
    const int side = poured.before.side;
    const bool camps = training == Training::Camps;
    Icon->Set(Atlas::Find(AtlasOf(training)), IconOf(training, side));
    Label_Whom->text = camps ? AgentDef::GetCampName(AGENT_CAMP{side}) + "陣営LvUP！"
                             : AgentDef::GetAgentTypeName(AGENT_TYPE{side}) + "タイプLvUP！";
    Label_What->text = ArmsDef::GetArmsPassiveSkillDesc(poured.learned._skill_id);
    Sys::Sound()->PlaySE(SE_NAME::EV_SUC_01);
}

// ---- A step is reached ----------------------------------------------------------------------------------------------

void StepShow::OnOpen(const std::string& big, const std::string& text, SE_NAME sound, int camp) {
    Emblem->Host().SetActive(camp > 0);
    // Without a camp the emblem is hidden, but it still gets the sprite of camp 1, so that
    // CampSprite is not asked for camp 0.
    Emblem->Set(CampSprite(AGENT_CAMP{std::max(camp, 1)}));
    play(big, text, sound);
}
// Takes the texts by value, because it goes on after OnOpen has returned and the references given
// there may be gone.
Routine StepShow::play(std::string big, std::string text, SE_NAME sound) {
    Label_Big->text = big;
    Label_Small->text = text;
    const Ref<SceneObject> seal = &Seal->Host(), rays = &Rays->Host();
    seal->SetScale(2.6f);
    rays->SetScale(0.2f);
    Tween::Scale(seal, {1, 1, 1}, 0.35f).SetEase(Ease::OutBack);
    Tween::Scale(rays, {1, 1, 1}, 0.5f).SetEase(Ease::OutCubic);
    Tween::Rotation(rays, {0, 0, 40}, 2);
    // The seal needs 0.35 s to shrink into place, so the sound comes just as it lands. The window
    // answers 1.3 s later, while the rays are still turning.
    co_await Seconds(0.3f);
    Sys::Sound()->PlaySE(sound);
    co_await Seconds(1.3f);
    Answer();
}

}  // namespace zel
