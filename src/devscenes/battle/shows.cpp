/*
 * Plays battle effects one at a time on a battle that is held at the player's turn. Init sets up a
 * sample battle; Move lets it run until that turn, then takes over the input. Stepping or typing
 * picks a show and starts a pause, at whose end Play resets the board with begin, fills in results
 * for the computer and the performer, and starts the coroutine play. While that runs, Play does
 * nothing and the pause stands still, so shows don't overlap.
 */
#include "devscenes/battle/shows.h"

#include "app/frame/service.h"
#include "battle/agent/battle_setup.h"
#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/model/turn_manager.h"
#include "battle/perform/director.h"
#include "battle/perform/show_row.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/turn.h"
#include "data/defs/skill_id.h"
#include "data/player/battle_order.h"
#include "devscenes/preview.h"
#include "engine/base/input.h"
#include "engine/base/text.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "ui/common/root.h"

namespace zel {

NUMBER_ID(AGENT_ID);

FIELDS(SceneShows, m_Name, m_Search, OnClickPrev, OnClickNext, OnClickPlay, OnClickBoss)

static BattlePerformer& Performer() { return static_cast<BattlePerformer&>(*Sys::Battle()->m_Performer); }
// Returns a new list, so the board may be changed while a caller goes through it.
static IconList Struck() {
    IconList enemies;
    for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList())
        if (icon->IsEnemy()) enemies.push_back(icon);
    return enemies;
}

void SceneShows::Init() {
    SystemInstance::I()->LoadSubSystem();
    Sys::CmnUI()->LoadCmnPerts();
    MakeSamplePlayer();
    BattleOrder order{{AGENT_ID{1}}, 1};
    order.is_kept = false;
    TakeOrder(Sys::Battle()->Setting(), order);
    Super::Init();
}

void SceneShows::Move() {
    // The battle's own Move runs until the player's turn comes and not after it, which is what
    // keeps the battle still.
    if (!m_IsReady) {
        Super::Move();
        m_IsReady = Sys::Battle()->m_TurnManager->TurnState() == BTL_TURN_STATE::PLAYER_TURN;
        if (m_IsReady) begin();
        return;
    }
    constexpr std::pair<Key, int> kSteps[] = {{Key::Up, -1}, {Key::Left, -10}, {Key::Down, 1}, {Key::Right, 10}};
    for (const auto& [key, count] : kSteps)
        if (Input::Pressed(key)) step(count);
    if (Input::Typed() == " ")
        Play(m_Class);
    else
        find();
    // Counts down while no show runs; at 0 nothing is waiting. A show picked during another thus
    // starts after that one has ended and the pause has run out.
    if (m_Pause > 0 && !IsPlaying() && (m_Pause -= Clock::Delta()) <= 0) Play(m_Class);
    m_Name->text = fmt::format("{} {}", m_Class.Number(), m_Class.Name());
}

// Whoever still types or leafs on needn't see the shows between.
void SceneShows::choose(ShowId show, float pause) {
    m_Class = show;
    m_Pause = pause;
}

// So many shows on; behind the last one comes the first.
static ShowId Beyond(ShowId show, int count) {
    const std::vector<ShowId>& all = ShowId::All();
    // Adding the length keeps the number from going below 0 on steps back: among 200 shows, 0 - 1
    // + 200 gives 199, and 195 + 10 + 200 = 405 gives 5. This needs a list no shorter than the
    // step.
    const std::ptrdiff_t number = std::ranges::find(all, show) - all.begin() + count + std::ssize(all);
    return all[static_cast<std::size_t>(number % std::ssize(all))];
}

// The pause is shorter than the 0.8 in find, where the next letter joins the same word as long as
// the pause runs.
void SceneShows::step(int count) { choose(Beyond(m_Class, count), 0.3f); }

// The next one whose name holds what has been typed, best as its end: "ex_17" isn't 170.
void SceneShows::find() {
    const bool shorter = Input::Pressed(Key::Backspace) && !m_Text.empty();
    if (Input::Typed().empty() && !shorter) return;
    // With no pause running, a letter starts a new word; Backspace shortens the old one even then.
    if (m_Pause <= 0 && !shorter) m_Text.clear();
    shorter ? m_Text.pop_back() : void(m_Text += Lower(Input::Typed()));
    m_Search->text = m_Text;
    const int all = static_cast<int>(ShowId::All().size());
    // The first pass wants the text as the last part of the name, the second takes it anywhere.
    // Both begin at the present show, which therefore stays if it is the first to fit. Without a
    // match the choice and the pause stay as they are.
    for (const bool ends : {true, false})
        for (int i = 0; i < all && !m_Text.empty(); ++i) {
            const ShowId each = Beyond(m_Class, i);
            const std::string name = Lower(each.Name());
            if (ends ? name.ends_with("_" + m_Text) : name.find(m_Text) != std::string::npos) return choose(each, 0.8f);
        }
}

void SceneShows::OnClickBoss() {
    EnemyManager& enemies = *Sys::Battle()->m_EnemyManager;
    const IconList all = Struck();
    if (all.empty()) return;
    const bool was = !enemies.m_BossList.empty();
    const Ptr<Enemy> enemy = was ? enemies.m_BossList.front() : all.front()->m_Enemy;
    enemy->Param()._id = was ? ENEMY_ID{1} : ENEMY_ID::KING;
    enemies.m_BossList.clear();
    if (!was) enemies.m_BossList.push_back(enemy);
    enemy->Icon()->Refresh();
}

// Skills do what they do. All else comes as if it had struck every enemy of the board, or gathered its energy.
void SceneShows::Play(ShowId show) {
    // Called before the battle is ready or during a show, this leaves the choice as it was.
    if (!m_IsReady || IsPlaying()) return;
    m_Class = show;
    m_Pause = 0;
    begin();
    BattleComputer& computer = Computer();
    if (const std::optional<SKILL_ID> skill = show.Skill()) {
        computer.InvokePlSkill(Sys::Battle()->Setting().m_MemberPlParams[0], *skill);
        computer.DoComputePlSkill(0);
    } else {
        const bool gathers = ShowRow::ActOf(show).name == std::string_view("BattlePerformAct_TraceFlushSupply");
        const IconList panels = gathers ? Sys::Battle()->m_IconManager->GetIconList(BTL_ICON_KIND::ENERGY) : Struck();
        computer.RequestFlush(panels);
        for (const Ref<BattleIcon>& icon : panels) {
            icon->m_ComputeResult->Clear();
            icon->m_ComputeResult->_EmDmg = Random::Looks().Range(100, 5000);
        }
        if (gathers) computer.m_FlushFinalList = Make<IconList>(panels);
        if (ShowRow::ActOf(show).name != std::string_view("BattlePerformAct_Show")) pretend(panels);
    }
    // The board works out the refill before the show starts; SceneBoard::OnClickFlush makes the
    // same four calls in the same order.
    if (!computer.m_FlushFinalList->empty()) {
        BattleIconManager& board = *Sys::Battle()->m_IconManager;
        board.SetUpdateFlushFinalList(computer.m_FlushFinalList);
        board.DecideSupplyKind();
        board.CheckAffectSupplyList();
        board.CheckEmulateSupplyAndTrace();
    }
    m_Run = play();
}

// Enemies attack, too, heal themselves, and suffer.
void SceneShows::pretend(const IconList& panels) {
    // Runs after Play has drawn _EmDmg, as the healing takes over that number. The lists are added
    // to, so they rely on begin having cleared the step. Panels without an enemy, such as energy,
    // are passed over.
    BattlePerformParam& step = Performer()._PfParam;
    for (const Ref<BattleIcon>& icon : panels) {
        if (!icon->m_Enemy) continue;
        step._EmNmlAtkActList.push_back(icon->m_Enemy), step._EmAutoHealActList.push_back(icon->m_Enemy);
        icon->m_ComputeResult->_RecoverVal_AutoHeal = icon->m_ComputeResult->_EmDmg;
    }
    step._TotalPlDmgByEmNmlAtk = 240;
    step._PlDmgList = {TargetDmg(0)};
    step._PlDmgList[0].hp_dmg = 120;
    Computer().m_TargetByContinuousDmgList = panels;
}

// Nothing is left of the last show: the agent is fresh, the ground is clear, and nine enemies stand there unhurt.
void SceneShows::begin() {
    SysBattle& battle = *Sys::Battle();
    PlayerParam& leader = *battle.Setting().m_MemberPlParams[0];
    Performer().m_IsPreview = true;
    Performer()._PfParam.ClearPlParam(), Performer()._PfParam.ClearEmParam();
    for (const Ref<BattleIcon>& icon : battle.m_IconManager->GetIconList())
        battle.m_IconManager->ReplaceIconToKind(icon, BTL_ICON_KIND{Random::Looks().Range(0, 4)},
                                                BTL_ICON_EFFECT::NORMAL);
    // The first call, before any show, keeps a copy of the leader; later calls write it back over
    // whatever the shows did to it.
    if (m_Fresh)
        leader = *m_Fresh;
    else
        m_Fresh = Make<PlayerParam>(leader);
    for (auto& row : battle.m_GridMap->m_MapInfos)
        for (BattleMapInfo& cell : row) {
            cell.m_Status = BTL_MAP_STATUS::NORMAL;
            if (cell.m_IsRectRoot) battle.m_GridMap->ResetRectChange(cell.m_Row, cell.m_Col);
        }
    // A grid map made on the spot lends its initial lines, which replaces whatever lay on rows and
    // columns.
    battle.m_GridMap->m_MapRows = battle.m_GridMap->m_MapCols = BattleGridMap().m_MapRows;
    battle.m_IconManager->SetAllIconNeutral(false);
    // Counts from the enemies still there: with 2 left, i goes from 2 to 8 and asks for seven
    // more.
    for (int i = Struck().Count(); i < 9; ++i)
        battle.m_IconManager->ReplaceRandomToEnemy(BTL_ICON_KIND{i % 4}, ENEMY_POP_TYPE::NORMAL);
    for (const Ref<BattleIcon>& icon : Struck()) icon->m_Enemy->Param()._hp = icon->m_Enemy->Param()._hp_max;
    battle.m_IconManager->IconRefresh();
    for (const Ref<BattleIcon>& icon : battle.m_IconManager->GetIconList()) PictureOf(*icon).Redraw();
}

// IsPlaying holds until this routine ends. A skill whose own name starts with "EX_" gets its
// cut-in first if m_HasCutins is set, and the actor is prepared once that is over.
Routine SceneShows::play() {
    if (m_HasCutins && m_Class.Skill() && m_Class.OwnName().starts_with("EX_"))
        Performer().PlaySkillCutin(*m_Class.Skill());
    while (!Performer().IsCutinEnd()) co_await NextFrame();
    Performer().PrepareActor(m_Class);
    Performer().StartActor();
    while (Performer().IsActive()) co_await NextFrame();
}

}  // namespace zel
