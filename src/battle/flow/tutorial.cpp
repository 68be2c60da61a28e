/*
 * Runs the guided battles as scripts: a lesson is a row of small steps that speak, mark something
 * on the screen, wait, or let the player trace a given line. A frame goes on from the step in
 * m_Rno, and one that isn't done is asked again. Some steps hand the battle to other states of the
 * flow, and the script resumes behind them when this state is entered again. PrepareLesson() has
 * to run before such a battle: it lays out the board, sets the enemies' strength and changes the
 * number by which the state notices a new battle.
 */
#include "battle/flow/tutorial.h"

#include "app/frame/scene.h"
#include "app/services/fade.h"
#include "app/services/input.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/rules.h"
#include "battle/board/enemy_picture.h"
#include "battle/flow/state.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/model/save.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/trace/navigation.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/turn.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/common.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/record/json.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/root.h"

namespace zel {

namespace {

// Shows nothing and passes straight on to the start of the battle.
class State_BattleTurn_DispTutorialTermsWin : public BattleFlowState {
    COMPONENT(State_BattleTurn_DispTutorialTermsWin, BattleFlowState)
    void step() override { to(S::BTL_START); }
};

// Three guns don't fell an enemy of the first battle, and the next line does. Its boss takes a line and the last
// resort.
constexpr int kEnemyHP = 215, kBossHP = 700;

int g_Lesson = 0;  // another number for each battle that begins with one

// What a lesson points at.
enum class Thing { HP, ARMOUR, ENEMY, ENEMY_HP, ENEMY_TURN, BOSS, PROGRESS, ENERGY, SKILL_1, SKILL_2, EX_SKILL };
constexpr int kNext = -1;  // the comment after the last one
constexpr float kOverSkill = 270;  // words that leave what a skill does to be read

class State_BattleTurn_TutorialProgress : public BattleFlowState {
    COMPONENT(State_BattleTurn_TutorialProgress, BattleFlowState)
    NESTED_ENUM(STATE, INIT, START, HP_HEAL, BRAVO_ATTACK, ARMOR_DAMAGE, ARMOR_HEAL, SP_BRAVO_APPEAR_BEFORE,
                SP_BRAVO_APPEAR, SP_BRAVO_SKILL, EX_SKILL, CLEAR, FREE_PLAY_SKILL, MAX_NUM)

    // A lesson goes on where it stopped, through as many turns as it takes.
    void Enter() override;
    void step() override;

  private:
    using Self = State_BattleTurn_TutorialProgress;

    // One thing that a lesson does, until it answers true.
    struct Step {
        bool (Self::*run)(const Step&);
        // What the next three hold depends on run: say() takes a comment number and a position,
        // speaker() takes 0 or 1 for the side, and mark() takes 2 for a mark with a hole and 1 for
        // one without.
        int number = 0;
        float x = 0, y = 0;
        Thing thing{};
        std::string_view words = {};
        void (Self::*act)() = nullptr;
        bool (Self::*until)() = nullptr;
    };
    using Lesson = std::vector<Step>;
    // The table is built at the first call and kept, so references into it stay valid. Asking for
    // a state that has no row, such as INIT, throws.
    static const Lesson& LessonOf(STATE state);
    static bool IsBetweenWords(const Step& step);
    bool advance();  // whether more follows in this frame

    // The words in which lessons are written.
    static Step Say(int comment = kNext, float x = 0, float y = 0) { return {&Self::say, comment, x, y}; }
    static Step Speaker(bool is_right) { return {&Self::speaker, is_right}; }
    static Step Help(std::string_view keys) { return {.run = &Self::help, .words = keys}; }
    static Step Mark(Thing thing, float x = 0, float y = 0) { return {&Self::mark, 2, x, y, thing}; }  // with a hole
    static Step BlueMark(Thing thing) { return {&Self::mark, 1, 0, 0, thing}; }
    static Step Hole(Thing thing, float x = 1, float y = 1) { return {&Self::hole, 0, x, y, thing}; }
    static Step Tap(Thing thing) { return {&Self::tap, 0, 0, 0, thing}; }  // a hand on it, and it can be touched
    static Step Unmark() { return Do(&Self::unmark); }
    static Step Trace() { return {&Self::trace}; }
    static Step Do(void (Self::*act)()) { return {.run = &Self::call, .act = act}; }
    static Step Until(bool (Self::*until)()) { return {.run = &Self::wait, .until = until}; }

    bool say(const Step& step);
    bool speaker(const Step& step) { return guide().SetMessageDialogAgent(step.number != 0), true; }
    bool help(const Step& step);
    bool mark(const Step& step);
    bool hole(const Step& step);
    bool tap(const Step& step);
    bool call(const Step& step) { return (this->*step.act)(), true; }
    bool wait(const Step& step) { return (this->*step.until)(); }

    Guide& guide() const { return Guide::Of(ui()); }
    Ref<SceneObject> find(Thing thing) const;
    std::function<void()> goOn();
    void unmark() { guide().RemoveTutorialAttention(), guide().SetDispCursolHide(); }

    // Traces along a given way.
    bool trace(const Step&);
    void beginTrace(int row = kNext);
    // Row 100 stands apart from the counted ones. Since m_IsTracing is set here, the Trace() that
    // follows in the script keeps this way and doesn't begin another. The supply that the row may
    // have fixed is lifted again at once.
    void beginTraceAfterSkill() { beginTrace(100), board().RemoveFixSupplyKindList(); }
    void SetIconLockTrace(const std::string& cells);
    void SetNextSupplyIcon(const List<int>& kinds);
    void follow();
    void flush();
    bool isTraceHeldBack();
    void holdBack();
    void letGo();

    // What happens in the first battle.
    void prepare() { ui().m_UIStatus->SetEnabledSkillCollider(false); }
    void announce();
    void hurryEnemies();
    // The script goes on with the next step when this state is entered again after the enemies'
    // turn.
    void enemyTurn() { to(S::ENEMY_TURN_CHECK); }
    void bossAppears();
    void calmBoss();
    void callFirst() { bossCalls({{3, 1}, {4, 0}}); }
    void callSecond() { bossCalls({{1, 4}, {5, 1}}); }
    void bossCalls(std::initializer_list<std::pair<int, int>> cells);
    void endTurn();
    bool isProgressShown() { return !ui().m_UIProgressBar->m_ObjCurrentMark->Get<AnimSlidePos>()->IsActiveAnim(); }
    // … or so quickly used that it is closed again.
    bool isBoardOpen() { return (skills()._isOpened && !skills()._isActiveAnim) || isSkillWanted(); }
    bool isSkillWanted() { return m_Owner->m_IsReqInvokeSkill; }
    bool isExSkillWanted() { return m_Owner->m_IsReqInvokeExSkill; }
    BattleUISkillBoard& skills() const { return *ui().m_UIStatus->m_SkillBoard; }
    void invokeSkill();
    void invokeExSkill();
    void rest() { m_Timer = 1.4f; }
    bool isRested() { return isOver(m_Timer); }

    // Its end, and that of the other lesson.
    void report(bool is_end, int progress) const;
    void recordVictory();
    void celebrate();
    bool isCelebrated() { return performer().IsBannerEnd(); }
    void darken();
    bool isDark() { return !Sys::Fade()->IsFade(); }
    void bringPacks();
    bool hasPacks() { return m_HasPacks; }
    void goHome();
    void playFreely();

    // The order of the values matters: a finished lesson is followed by the next value, and those
    // before CLEAR can be cut short by a win.
    STATE _State{};
    // The numbers used last, not the next ones. HP_HEAL begins with Say(0) and counts on to 6,
    // then BRAVO_ATTACK starts afresh at 10, which leaves room between the lessons.
    int _commentIdx = 0, _navigationIdx = 0;
    float m_Timer = 0;
    // The traced line, kept from holdBack() to letGo() while somebody speaks.
    IconList _TempComboList;
    // Made for the first trace and used again for the later ones.
    Ref<BattleUIGridNavigation> m_Navigation;
    int m_Lesson = 0;       // the one that is under way
    bool m_IsOpen = false;  // somebody speaks, or a page is shown
    bool m_IsTracing = false, m_HasPacks = false;
};

// ---- The lessons ----------------------------------------------------------------------------------------------------

const State_BattleTurn_TutorialProgress::Lesson& State_BattleTurn_TutorialProgress::LessonOf(STATE state) {
    // A step that leaves for another state counts as done, because m_Rno goes up after its call.
    // In ARMOR_DAMAGE enemyTurn() is step 7, so after the enemies' turn the lesson resumes at 8
    // with the mark on the armour. A step that leaves and must be waited for therefore needs
    // nothing more than its place in the row.
    static const std::map<STATE, Lesson> lessons{
        {STATE::START,
         {Do(&Self::prepare), Do(&Self::announce), Until(&Self::isRested), Help("porpose_of_game battle_system")}},
        {STATE::HP_HEAL,
         {Say(0), Speaker(true), Say(), Speaker(false), Say(), Say(),  //
          Mark(Thing::HP), Say(), Unmark(), Say(), Help("heart_panel"), Trace(), Say()}},
        {STATE::BRAVO_ATTACK,
         {Mark(Thing::ENEMY), Say(10), Unmark(), Help("enemy_panel"), Say(), Say(), Help("gun_panel"), Trace()}},
        {STATE::ARMOR_DAMAGE,
         {Mark(Thing::ENEMY_HP), Say(20), Unmark(),                                                 //
          Do(&Self::hurryEnemies), Mark(Thing::ENEMY_TURN), Say(), Unmark(), Do(&Self::enemyTurn),  //
          Mark(Thing::ARMOUR), Say(), Unmark(), Help("repair_panel")}},
        {STATE::ARMOR_HEAL, {Say(30), Say(), Trace(), Mark(Thing::ARMOUR), Say(), Unmark()}},
        {STATE::SP_BRAVO_APPEAR_BEFORE,
         {Say(40),
          Until(&Self::isTraceHeldBack),
          Do(&Self::holdBack),  //
          Mark(Thing::ENEMY),
          Say(kNext, -100, -250),
          Unmark(),
          Say(kNext, -100, -250),
          Do(&Self::letGo),  //
          Help("x_mark"),
          Say(),
          Until(&Self::isProgressShown),
          Mark(Thing::PROGRESS, 2.3f, 0.5f),
          Say(),
          Unmark(),
          Help("progress_bar"),
          Mark(Thing::ENEMY),
          Say(),
          Unmark(),
          Trace(),  //
          Until(&Self::isProgressShown),
          Mark(Thing::PROGRESS),
          Say(),
          Unmark(),
          Do(&Self::bossAppears)}},
        {STATE::SP_BRAVO_APPEAR,
         {Mark(Thing::BOSS), Say(50), Unmark(), Help("boss_appear"), Say(), Say(), Do(&Self::calmBoss), Trace(),
          Say()}},
        {STATE::SP_BRAVO_SKILL,
         {Say(60), Do(&Self::callFirst), Do(&Self::endTurn), Say(), Say(), Help("energy_panel")}},
        {STATE::EX_SKILL,
         {Mark(Thing::ENERGY), Say(70), Unmark(), Trace(), Do(&Self::callSecond), Do(&Self::endTurn),  //
          Say(), Tap(Thing::EX_SKILL), Say(), Until(&Self::isBoardOpen), Unmark(), Tap(Thing::EX_SKILL),
          Say(kNext, 0, kOverSkill), Until(&Self::isExSkillWanted), Unmark(), Do(&Self::invokeExSkill)}},
        {STATE::CLEAR,
         {Do(&Self::recordVictory), Say(80), Say(),
          Help("list_heart_panel list_gun_panel list_repair_panel list_energy_panel panel_effect_list battle_flow"),
          Do(&Self::celebrate), Until(&Self::isCelebrated), Do(&Self::darken), Until(&Self::isDark),
          Do(&Self::bringPacks), Until(&Self::hasPacks), Do(&Self::goHome)}},
        {STATE::FREE_PLAY_SKILL,
         {Do(&Self::prepare),
          Say(100),
          Mark(Thing::SKILL_1),
          Say(),
          Say(),
          Unmark(),
          Hole(Thing::ENEMY),
          Say(),
          BlueMark(Thing::ENEMY_TURN),
          Say(),
          Say(),
          Say(),
          Unmark(),
          Say(),
          Say(),  //
          Tap(Thing::SKILL_1),
          Until(&Self::isBoardOpen),
          Unmark(),
          Say(kNext, 0, kOverSkill),
          Say(kNext, 0, kOverSkill),
          Say(kNext, 0, kOverSkill),
          Tap(Thing::SKILL_1),
          Until(&Self::isSkillWanted),
          Unmark(),
          Do(&Self::invokeSkill),
          Do(&Self::rest),
          Until(&Self::isRested),
          Say(),
          Do(&Self::beginTraceAfterSkill),
          Trace(),  //
          Say(),
          Mark(Thing::SKILL_1),
          Say(),
          Unmark(),
          Say(),
          Hole(Thing::SKILL_2, 2, 1),
          Say(),
          Unmark(),
          Say(),
          Help("use_skill turn_not_passed skill_num"),
          Say(),
          Help("clear_condition turn_based_battle bravos_status tips_to_play save_gun_panel"),
          Do(&Self::playFreely)}}};
    return lessons.at(state);
}

void State_BattleTurn_TutorialProgress::Enter() {
    // m_Rno is the place in the script and has to outlast the base class's Enter(), so it is put
    // aside and written back.
    const int at = m_Rno;
    Super::Enter();
    m_Rno = at;
    // Equal numbers mean the same battle, and the script keeps its place. If the last lesson seen
    // was 1 and PrepareLesson() has made it 2, m_Lesson takes the 2 and the script starts over; on
    // the next turn 2 meets 2 and nothing is reset.
    if (std::exchange(m_Lesson, g_Lesson) == g_Lesson) return;
    _State = STATE::INIT;  // another battle may have been left in the middle
    _commentIdx = _navigationIdx = m_Rno = 0;
    m_IsOpen = m_IsTracing = m_HasPacks = false;
}

// What stands between two sentences takes no frame of its own, or the speaker's board would go out.
bool State_BattleTurn_TutorialProgress::IsBetweenWords(const Step& step) {
    // The Do steps share call() and the Until steps share wait(), so those are told apart by act
    // and until. A new one that is to stand between two sentences has to be added here.
    return step.run == &Self::speaker || step.run == &Self::mark || step.run == &Self::hole || step.run == &Self::tap ||
           step.act == &Self::unmark || step.act == &Self::hurryEnemies || step.until == &Self::isProgressShown;
}

// Takes steps until one opens a dialog, isn't done yet, or ends the frame. While a dialog is open
// nothing is asked at all, and its closing lets a later frame go on.
void State_BattleTurn_TutorialProgress::step() {
    while (!m_IsOpen && advance()) continue;
}
bool State_BattleTurn_TutorialProgress::advance() {
    // Answers true, so the first step of the new lesson still runs in this frame.
    const auto begin = [this](STATE state) { return _State = state, m_Rno = 0, true; };
    if (_State == STATE::INIT) return begin(setting().m_IsTutorialFreePlay ? STATE::FREE_PLAY_SKILL : STATE::START);
    // Whoever wins sooner than the lesson thinks has learned enough.
    const bool won = setting().m_QuestClearStatus != QUEST_CLEAR_STATUS::NOT_CLEAR;
    // The comparison leaves out CLEAR itself, which would otherwise begin again every frame, since
    // the battle counts as won during it. It also leaves out FREE_PLAY_SKILL, which comes later
    // and deals with a win at its own end.
    if (won && _State < STATE::CLEAR) return begin(STATE::CLEAR);

    const Lesson& lesson = LessonOf(_State);
    if (static_cast<std::size_t>(m_Rno) == lesson.size())
        return begin(static_cast<STATE>(static_cast<int>(_State) + 1));
    const Step& now = lesson[static_cast<std::size_t>(m_Rno)];
    // A step that answers false keeps its place and is called again in the next frame, so it must
    // bear being repeated.
    if (!(this->*now.run)(now)) return false;
    ++m_Rno;
    return IsBetweenWords(now);
}

// ---- Words and marks ------------------------------------------------------------------------------------------------

std::function<void()> State_BattleTurn_TutorialProgress::goOn() {
    // Raised before the dialog opens and lowered by the returned function, which the dialog gets
    // as what to do at its end. In between, step() stands still.
    m_IsOpen = true;
    return Bound(this, [this] { m_IsOpen = false; });
}

bool State_BattleTurn_TutorialProgress::say(const Step& step) {
    _commentIdx = step.number == kNext ? _commentIdx + 1 : step.number;
    // goOn() is called only for a comment that exists. Were it called for a missing one, no dialog
    // would ever lower m_IsOpen and the lesson would hang; so the step is just passed over.
    if (const tutorial_comment_tblRow* comment = NimbrelDef::GetTutorialComment(_commentIdx))
        guide().OpenTutorialMessageDialog(*comment, goOn(), step.x, step.y);
    return true;
}
bool State_BattleTurn_TutorialProgress::help(const Step& step) {
    List<std::string> keys;
    // The names are separated by single spaces and opened together in one dialog, which therefore
    // holds up the lesson once and not once per name.
    for (const std::string_view key : Split(step.words, ' ')) keys.emplace_back(key);
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open(keys, goOn());
    return true;
}

Ref<SceneObject> State_BattleTurn_TutorialProgress::find(Thing thing) const {
    const BattleUIStatus& status = *ui().m_UIStatus;
    const auto skill = [&](std::size_t i) { return Ref<SceneObject>(&skills()._SkillIcons[i]->Host()); };
    // The first in the list stands for its kind. An empty list gives null, which the cases below
    // check before they touch the picture.
    const auto panel = [](const EnemyList& list) { return list.empty() ? nullptr : list[0]->Icon(); };
    const Ref<BattleIcon> enemy = panel(enemies().m_EmList), boss = panel(enemies().m_BossList);
    Ref<SceneObject> found;
    switch (thing) {
        case Thing::HP:
            return &status.PlStatusUI()->m_Gauge_HP->Host();
        case Thing::ARMOUR:
            return &status.PlStatusUI()->m_Gauge_DUR->Host();
        case Thing::ENEMY:
            if (enemy) found = &enemy->Host();
            break;
        case Thing::ENEMY_HP:
            if (enemy) found = PictureOf(*enemy).m_EnemyLook->m_EmHPObj;
            break;
        case Thing::ENEMY_TURN:
            if (enemy) found = PictureOf(*enemy).m_EnemyLook->m_EmTurnObj;
            break;
        case Thing::BOSS:
            if (boss) found = &boss->Host();
            break;
        case Thing::PROGRESS:
            return ui().m_UIProgressBar->m_ObjCurrentMark;
        case Thing::ENERGY:
            return &status.m_Sprite_EnergyGauge->Host();
        case Thing::SKILL_1:
            return skill(0);
        case Thing::SKILL_2:
            return skill(1);
        case Thing::EX_SKILL:
            return skill(3);
    }
    // With no enemy or boss left to point at, the whole board is marked, so callers always get an
    // object.
    return found ? found : Ref<SceneObject>(&ui().m_GridMap->Host());
}

bool State_BattleTurn_TutorialProgress::mark(const Step& step) {
    guide().SetDispTutorialAttention(find(step.thing), false, true, step.number == 2, step.x, step.y);
    return true;
}
bool State_BattleTurn_TutorialProgress::hole(const Step& step) {
    guide().SetDispPeeping(find(step.thing), step.x, step.y);
    return true;
}
bool State_BattleTurn_TutorialProgress::tap(const Step& step) {
    const Ref<SceneObject> icon = find(step.thing);
    guide().SetDispTutorialAttention(icon);
    guide().SetDispCursolShow(icon, {70, 70}, 135);
    // prepare() has switched off touch for the skills, and the one pointed at gets it back here.
    // The icon must therefore be a skill; the board that find() falls back to would not do.
    icon->Get<BattleUISkillIcon>()->Collider->SetEnabled(true);
    m_Owner->m_ComboChecker->m_ComboList.clear();  // a traced line forbids skills
    return true;
}

// ---- Traces ---------------------------------------------------------------------------------------------------------

void State_BattleTurn_TutorialProgress::beginTrace(int row) {
    // The index is raised before use, so the first trace takes row 1. Up to the boss's second call
    // the rows 1 to 7 are used in order, and invokeExSkill() takes 8. Adding a trace in the middle
    // shifts the rows of the later ones.
    _navigationIdx = row == kNext ? _navigationIdx + 1 : row;
    m_IsTracing = true;
    // Without a row neither the line nor the supply is set, and the player traces with whatever
    // lock is there; flush() has left it empty.
    if (const tutorial_icon_navigation_tblRow* way = NimbrelDef::GetTutorialIconNavigation(_navigationIdx)) {
        SetIconLockTrace(way->_trace);
        SetNextSupplyIcon(way->_icon);
    }
    board().SetAllIconNeutral(false);
    if (!m_Navigation)
        m_Navigation = Instantiate(FindTemplate("Prefab/Battle/GridNavigation"), &ui().m_GridMap->Host())
                           ->Get<BattleUIGridNavigation>();
    m_Navigation->StartPerform(board().m_IconLockTrace);
}

void State_BattleTurn_TutorialProgress::SetIconLockTrace(const std::string& cells) {
    IconList& lock = board().m_IconLockTrace;
    lock.clear();
    List<std::string> names;
    ReadJson(cells, names);
    for (std::string_view name : names) {
        // A cell is written as row, underscore, column, so "2_5" is row 2 and column 5. The row
        // must be read first, as that takes its part off name and leaves the column. What can't be
        // read as a number becomes 0.
        const int row = ParseNumber(TakeUntil(name, '_')).value_or(0), col = ParseNumber(name).value_or(0);
        lock.push_back(board().m_GridMap->GetIcon(row, col));
    }
    // After a skill the panels may be others: then any good line does.
    const auto fits = [&](const Ref<BattleIcon>& icon) {
        // lock[0] may be used here although it could be null: it is itself the first to be
        // checked, and a null one ends the search before its kind is read.
        return icon && icon->IsTrace(false) && NimbrelUtil::IsSameNormalizeKind(lock[0]->m_Kind, icon->m_Kind);
    };
    // An empty way also passes and stays empty, since there is nothing in it that doesn't fit.
    if (std::ranges::all_of(lock, fits)) return;
    lock.clear();
    BattleIconManager& icons = board();
    // Kinds 0 to 3 are tried in turn and the first that yields a line ends the search. Within one
    // kind a later list replaces an earlier one, so a herb line is preferred to an attack line. If
    // no kind has a long enough line, the lock stays empty.
    for (int kind = 0; kind < 4 && lock.empty(); ++kind) {
        icons.CheckAutoTraceSim(kind);
        for (const auto& found : {icons.m_TraceCheckAttackList, icons.m_TraceCheckEnergyList,
                                  icons.m_TraceCheckRepairList, icons.m_TraceCheckHerbList})
            if (found && found->Count() >= TraceComboChecker::FLUSH_COMBO_NEED_NUM) lock = *found;
    }
    // Only after the loop, when the line that was found has been copied into lock.
    icons.CleanAutoTrace();
}
void State_BattleTurn_TutorialProgress::SetNextSupplyIcon(const List<int>& kinds) {
    const Ptr<List<BTL_ICON_KIND>> list = Make<List<BTL_ICON_KIND>>();
    for (const int kind : kinds) list->push_back(static_cast<BTL_ICON_KIND>(kind));
    board().SetFixSupplyKindList(list);
}

void State_BattleTurn_TutorialProgress::follow() {
    // Without a finger on the board the way is acted out. Once it is held, the acting stops and
    // the whole way is drawn as a line to follow.
    if (!m_Owner->m_ComboChecker->IsHold()) return m_Navigation->StartPerform(board().m_IconLockTrace);
    m_Navigation->StopPerform();
    m_Navigation->LineDrawAll(board().m_IconLockTrace);
}

// Called every frame until the line goes off. m_IsTracing makes sure that the next row is taken
// once and not in every frame.
bool State_BattleTurn_TutorialProgress::trace(const Step&) {
    if (!m_IsTracing) beginTrace();
    if (m_Owner->m_ComboChecker->Execute()) return flush(), true;
    follow();
    return false;
}
void State_BattleTurn_TutorialProgress::flush() {
    // Lets the next trace begin with its own row. The lock is emptied as well, or it would bind
    // the lines that are traced outside the lesson.
    m_IsTracing = false;
    board().m_IconLockTrace.clear();
    board().SetAllIconNeutral(true, &m_Owner->m_ComboChecker->m_ComboList);
    enemies().AddTurnAll();
    m_Navigation->StopPerform();
    m_Navigation->Reset();
    to(S::PLAYER_ACTION_START);
}

// The finger has left the whole way, but the line doesn't go off yet.
bool State_BattleTurn_TutorialProgress::isTraceHeldBack() {
    if (!m_IsTracing) beginTrace();
    TraceComboChecker& input = *m_Owner->m_ComboChecker;
    // Has to be asked before Execute(), which would take the lifted finger as the end of the line
    // and let it go off. If Execute() does finish the line, the lesson goes on all the same, with
    // the line in m_ComboList.
    if (input.IsHold() && !Sys::Input()->GetOn() && input.CheckLockTrace()) return true;
    if (input.Execute()) return true;
    follow();
    return false;
}
void State_BattleTurn_TutorialProgress::holdBack() {
    TraceComboChecker& input = *m_Owner->m_ComboChecker;
    // Copied before Execute() runs, which may empty the list. letGo() needs it later.
    _TempComboList = input.m_ComboList;
    if (input.IsHold()) input.Execute();
    input.Host().GetBelow<BattleUITraceFocus>(true)->SetDisp(false);
    m_Navigation->StopPerform();
    m_Navigation->Reset();
    board().SetAllIconNeutral(true, &_TempComboList);
}
void State_BattleTurn_TutorialProgress::letGo() {
    TraceComboChecker& input = *m_Owner->m_ComboChecker;
    input.Drop();  // a quick finger has taken it up again
    if (input.IsComboRelease()) input.Execute();
    // flush() and the action after it work with m_ComboList. If the checker has lost its line
    // during the talk, the one put aside takes its place, so what the player traced still goes
    // off.
    if (input.m_ComboList.empty()) input.m_ComboList = _TempComboList;
    flush();
}

// ---- Events of the first battle -------------------------------------------------------------------------------------

void State_BattleTurn_TutorialProgress::announce() {
    performer().PlayBanner(BATTLE_BANNER::STAGE_INFO, "戦いかた");
    // Shares m_Timer with rest(), and isRested() waits for either. The two must not run at the
    // same time.
    m_Timer = 1;
}
void State_BattleTurn_TutorialProgress::hurryEnemies() {
    enemies().AddTurnAll();
    enemies().SubRestTurnAll();
    enemies().UpdateEmParamAll();
}
void State_BattleTurn_TutorialProgress::bossAppears() {
    if (enemies().m_BossList.empty()) {  // whatever became of the others, here it is
        // Set before the panel is replaced, so that the replacement brings the boss and not a
        // common enemy.
        setting().m_KillEmNumPerKeySpEm = setting().m_EnemyNum;
        board().ReplaceIconToEnemy(board().m_GridMap->GetIcon(1, 4), ENEMY_POP_TYPE::NORMAL);
    }
    // If there is still no boss, the step counts as done without the appearance, and the lesson
    // goes on.
    if (enemies().m_BossList.empty()) return;
    EnemyParam& boss = enemies().m_BossList[0]->Param();
    // Both values are set, so the gauge is full at 700. updateEmParamAll() follows the change and
    // not the other way round.
    boss._hp = boss._hp_max = kBossHP;
    enemies().UpdateEmParamAll();
    // BOSS_APPEAR_PERFORM is entered now and the player's turn waits in reserve behind it.
    m_Owner->SetReserveState(S::PLAYER_TURN_CHECK, 0);
    to(S::BOSS_APPEAR_PERFORM);
    report(false, 1);
}
void State_BattleTurn_TutorialProgress::calmBoss() {
    for (const Ptr<Enemy>& boss : enemies().m_BossList) boss->Param()._rest_skill_turn = 10;
}

// The boss calls others to these cells, whatever its turn says.
void State_BattleTurn_TutorialProgress::bossCalls(std::initializer_list<std::pair<int, int>> cells) {
    if (enemies().m_BossList.empty()) return;
    const Ptr<Enemy> boss = enemies().m_BossList[0];
    IconList& called = result()._ReplacedIconList;
    // The list may hold the panels of an earlier call. Only cells that really became enemies are
    // put in, so it can end up shorter than the cells asked for.
    called.clear();
    for (const auto& [row, col] : cells)
        if (const Ref<BattleIcon> enemy =
                board().ReplaceIconToEnemy(board().m_GridMap->GetIcon(row, col), ENEMY_POP_TYPE::NORMAL))
            called.push_back(enemy);
    Computer().m_ComputeBossExt1 = boss;
    Computer().m_IsAbleComputeBossExt1 = Computer().m_IsBossExt1ComputeCorrect = true;
    performer().PrepareActorBossExt1(boss->Param().GetEnemyId());
    play();
}
void State_BattleTurn_TutorialProgress::endTurn() {
    // The turn ends by way of TURN_END_BEFORE, as an ordinary one does, so countdowns, statuses
    // and the turn number move on in the lesson too. It is a step of its own in the script and
    // runs in a later frame than the boss's call.
    m_Owner->AddTurnQueue({S::TURN_END_BEFORE});
    m_Owner->NextState();
}

void State_BattleTurn_TutorialProgress::invokeSkill() {
    // The skill that tap() opened is shut again, and the player can't start another one during the
    // lesson.
    skills().SetEnabledSkillCollider(false);
    enemies().AddTurnAll();
    m_Owner->AddTurnQueue({S::PLAYER_TURN_CHECK});
    to(S::PLAYER_SKILL_INVOKE_START);
}
void State_BattleTurn_TutorialProgress::invokeExSkill() {
    // Only the supply of this row is used: the skill clears panels without a trace, and the row
    // fixes which kinds come after it.
    if (const tutorial_icon_navigation_tblRow* way = NimbrelDef::GetTutorialIconNavigation(++_navigationIdx))
        SetNextSupplyIcon(way->_icon);
    invokeSkill();
}

// ---- The end --------------------------------------------------------------------------------------------------------

void State_BattleTurn_TutorialProgress::report(bool is_end, int progress) const {
    // Without a connection nothing is sent and the lesson runs on as it is.
    if (!Sys::DataStore()->m_IsOnline) return;
    const TUTORIAL_STATUS status = Sys::DataStore()->m_UserGameData->m_TutorialData._status;
    Sys::Net()
        ->AsyncCreateGameRequest(
            JsonReqTutorialProgress(status, Params::Cmn()->TutorialVersion, is_end, false, progress, false))
        ->Request();
}

void State_BattleTurn_TutorialProgress::recordVictory() {
    // The last row has fixed the supply, and that must not outlast the lesson.
    board().RemoveFixSupplyKindList();
    setting().m_QuestClearStatus = QUEST_CLEAR_STATUS::CLEARED_BACK;
    setting().m_QuestResult = QUEST_RESULT::WIN;
    // The order matters, because report() reads the status at the moment it is called. The end
    // goes out under the old status, then the new one is set and saved, and the last report goes
    // out under it.
    report(true, 0);
    Sys::DataStore()->m_UserGameData->m_TutorialData.SetStatus(TUTORIAL_STATUS::AFTER_BATTLE);
    Sys::DataStore()->SaveUserGameData(false);
    report(false, 0);
}
void State_BattleTurn_TutorialProgress::celebrate() {
    const bool big_boss = setting().m_IsBigBossStage;
    performer().PlayBanner(big_boss ? BATTLE_BANNER::BIG_BOSS_DEFEAT : BATTLE_BANNER::QUEST_CLEAR);
    performer().PlaySE(big_boss ? SE_NAME::BATTLE_BIG_BOSS_DEFEAT : SE_NAME::ANIMATION_QUESTCLEAR);
    playMusic(BGM_NAME::BGM_004);
}
void State_BattleTurn_TutorialProgress::darken() {
    Sys::Sound()->StopBGMFadeOut(1.75f);
    Sys::Fade()->SetFade(FADE_TYPE::OUT, FADE_COLOR::BLACK, 0.5f);
}
void State_BattleTurn_TutorialProgress::bringPacks() {
    // Laid over the battle before the fade is lifted below, so that the board doesn't come back
    // into sight.
    ui().SetBlackSubFade(true, false);
    Sys::Fade()->SetFade(FADE_TYPE::IN, FADE_COLOR::BLACK, 0.7f);
    playMusic(BGM_NAME::BGM_001);
    // Without a loader there is nothing to wait for and the flag is true at once. It is set before
    // the loader is called, so that an answer given during the call isn't overwritten with false.
    m_HasPacks = !BringMissingPacks;
    if (BringMissingPacks) BringMissingPacks(Bound(this, [this] { m_HasPacks = true; }));
}
void State_BattleTurn_TutorialProgress::goHome() {
    Sys::Sound()->StopBGMFadeOut(1.75f);
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
    // Leaving for IDLE also ends the script. If this state ran on, the value after CLEAR would
    // begin the lesson on skills.
    to(S::IDLE);
}

void State_BattleTurn_TutorialProgress::playFreely() {
    // PrepareLesson() has raised this for the free battle as well. Lowered, it makes an ordinary
    // battle of the rest. This is the last step of the last lesson, and no row follows it, so it
    // has to leave for another state: to the win if the traced line has brought one, else to the
    // player's turn.
    setting().m_IsTutorialProgressPlay = false;
    if (!toWin(m_Rno)) to(S::PLAYER_TURN);
}

FIELDS(State_BattleTurn_DispTutorialTermsWin)
FIELDS(State_BattleTurn_TutorialProgress)

}  // namespace

void PrepareLesson() {
    SysBattle& battle = *Sys::Battle();
    BattleSetting& setting = battle.Setting();
    // Must be read before the flag is raised below, after which the two lessons can no longer be
    // told apart by it. The state itself goes by m_IsTutorialFreePlay.
    const bool first = setting.m_IsTutorialProgressPlay;
    if (!first && !setting.m_IsTutorialFreePlay) return;
    setting.m_IsTutorialProgressPlay = true;
    ++g_Lesson;
    const CmnParam& params = *Params::Cmn();
    // Fills m_LoadedBtlSaveData, which the loop below completes. The map gives the kinds of the
    // panels; the counts and the enemies are added here.
    battle.LoadBattleJsonData(first ? params.TutorialBattleFixedIconMap : params.TutorialFreePlayBattleFixedIconMap);
    if (first) {
        battle.SetupProgressTutorial();
        // Comes before the loop, which gets its enemies from Computer().
        for (EnemyParam& em : Computer().m_EnemyParam) em._hp = em._hp_max = kEnemyHP;
        Computer().m_EmAppearRate = Computer().m_MedicAppearRate = 0;  // nobody but whom the lesson needs
    }

    // The stage says how strong they are.
    BattleSaveData& board = *battle.m_LoadedBtlSaveData;
    for (int row = 0; row < BattleGridMap::kSize; ++row)
        for (int col = 0; col < BattleGridMap::kSize; ++col) {
            const BTL_ICON_KIND kind = board._mapInfos[row][col]._kind;
            // The counts have to agree with the panels on the map, so enemies are counted here
            // too, before the other kinds are skipped.
            ++board._iconNums[static_cast<std::size_t>(kind)];
            if (kind != BTL_ICON_KIND::ENEMY) continue;
            const Ptr<EnemyParam> em = Computer().CheckGetNormalEnemy(ENEMY_POP_TYPE::LOW_ONLY);
            // One turn more than the usual interval: an enemy that attacks every 2 turns starts
            // with 3 left.
            em->_rest_atk_turn = em->_atk_turn + 1;
            // The second lesson's skill leaves one, to whom the line after it leads.
            if (!first && row == 3 && col == 4) em->_hp = em->_hp_max = kEnemyHP;
            // A copy of the values goes into the list, so the changes to em have to be made before
            // this.
            board._emInfoList.push_back({row, col, *em});
        }
    // The earlier counts start out equal to the present ones, so the battle begins without a
    // difference between them.
    board._iconNumsOld = board._iconNums;
}

}  // namespace zel
