/*
 * Plays battles to their end with no one at the screen. Simulation opens a screen, sets the battle
 * up from an order or a save, and run() then drives it step by step: on the player's turn it asks
 * a SimulatedPlayer for a skill or a line, and Execute() carries the turn on. After a step, Watch
 * compares hit points, energy and gold with its last look and books the changes in the current
 * turn of the report. All of it works on the one battle behind Sys::Battle(), so two battles can't
 * run side by side.
 */
#include "battle/simulate/simulate.h"

#include "app/frame/service.h"
#include "app/util/rules.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/flow/begin.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/model/save.h"
#include "battle/model/turn_manager.h"
#include "battle/model/tutorial_checker.h"
#include "battle/perform/director.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/trace/checker.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/turn.h"
#include "data/defs/params.h"
#include "data/defs/params/battle.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/object/world.h"

namespace zel {

// The pointer to member picks what is added up: Sum(&Turn::dealt) over turns of 0, 120 and 80
// gives 200. The entry for what happens before the first line is counted too.
int BattleReport::Sum(int Turn::*what) const {
    int sum = 0;
    for (const Turn& turn : turns) sum += turn.*what;
    return sum;
}

// ---- The player -----------------------------------------------------------------------------------------------------

bool SimulatedPlayer::UseSkill() {
    const SysBattle& battle = *Sys::Battle();
    BattleTurnManager& turn = *battle.m_TurnManager;
    BattleComputer& computer = Computer();
    const bool is_met = battle.m_EnemyManager->IsExistEnemy() || battle.m_EnemyManager->IsExistBigBoss();
    const List<Ptr<PlayerParam>>& party = battle.Setting().m_MemberPlParams;
    // A member at exactly half doesn't count as hurt. With nobody below half and nothing to
    // strike, skills are kept for later.
    const bool is_hurt = std::ranges::any_of(party, [](const auto& pl) { return pl->GetRateHP() < 0.5f; });
    if (!is_met && !is_hurt) return false;

    // This skill goes before the others. If the turn doesn't take the request, the answer is false
    // at once and no other skill is tried in this call.
    if (computer.IsAbleInvokeExSkill() == BTL_SKILL_ABLE::INVOKE_OK) {
        turn.RequestInvokeExSkill();
        return turn.m_IsReqInvokeSkill;
    }
    const bool is_tag = battle.Setting().IsBattleModeTag();
    // In tag mode each member is asked for the first skill only; otherwise the leader alone is
    // asked for every slot.
    for (int frame = 0; frame < (is_tag ? party.Count() : 1); ++frame) {
        const Ptr<PlayerParam>& pl = is_tag ? party[frame] : battle.Setting().m_PlParam;
        for (int slot = 0; slot < (is_tag ? 1 : pl->_skills.Count()); ++slot) {
            if (pl->_skills[slot] < 1 || computer.IsAbleInvokeSkill(pl, slot) != BTL_SKILL_ABLE::INVOKE_OK) continue;
            is_tag ? turn.RequestInvokeTagSkill(frame) : turn.RequestInvokeSkill(slot);
            // A request may be refused, so the flag of the turn decides, and a refusal moves on to
            // the next candidate.
            if (turn.m_IsReqInvokeSkill) return true;
        }
    }
    return false;
}

IconList SimulatedPlayer::Trace() {
    BattleIconManager& board = *Sys::Battle()->m_IconManager;
    // This comes before the herb, repair, energy and attack lists of the board are read below.
    board.FindTraces();
    const PlayerParam& leader = *Sys::Battle()->Setting().m_PlParam;
    // Healing goes before striking only when the leader is below half and a herb line exists;
    // without one, striking is still the better use of the turn.
    const bool heals = leader.GetRateHP() < 0.5f && board.m_TraceCheckHerbList;
    if (IconList attack = heals ? IconList() : BestAttack(); !attack.empty()) return attack;
    const std::optional<IconList> others[] = {board.m_TraceCheckHerbList, board.m_TraceCheckRepairList,
                                              board.m_TraceCheckEnergyList, board.m_TraceCheckAttackList};
    // The computer leaves its line in m_ReqFlushComboList. If traps lie under it, the first of the
    // other lines without traps replaces it, herbs before repair, energy and attack; if they all
    // have traps, the computer's line stands.
    Computer().DoComputeAutoTrace();
    const IconList line = Computer().m_ReqFlushComboList;
    if (Pitfalls(line) > 0)  // people look where they tread
        for (const std::optional<IconList>& other : others)
            if (other && Pitfalls(*other) == 0) return *other;
    return line;
}

int SimulatedPlayer::Pitfalls(const IconList& line) {
    return static_cast<int>(
        std::ranges::count_if(line, [](const Ref<BattleIcon>& icon) { return icon->MapInfo().IsAbnormalTrap(); }));
}

// Automatic play passes by as many enemies as it can; people also take guns along, which strike them all.
IconList SimulatedPlayer::BestAttack() {
    constexpr int kSteps = 500;  // from each panel: enough for a good line, if not for the best
    const bool looks = Sys::Battle()->Setting().m_IsBigBossStage;  // a great shadow's traps are deadly
    // The search works on this list alone, and from here on panels are known by their index in it.
    const IconList panels = Sys::Battle()->m_IconManager->GetIconList([=](const BattleIcon& icon) {
        return icon.IsTrace(false) && NimbrelUtil::IsOffenceKind(icon.m_Kind) &&
               !(looks && icon.MapInfo().IsAbnormalTrap());
    });
    std::vector<std::vector<std::size_t>> neighbours(panels.size());
    // For a shell panel, this is the number of living members whose gun type matches it; for other
    // panels it stays 0.
    std::vector<int> helps(panels.size());  // so many agents
    for (std::size_t i = 0; i < panels.size(); ++i)
        for (const Ptr<PlayerParam>& member : Sys::Battle()->Setting().m_MemberPlParams)
            helps[i] += !member->IsDie() && panels[i]->IsShellPanel() &&
                        BattleDef::CheckMatchGunType(panels[i]->m_GunType, member->_type);
    for (std::size_t i = 0; i < panels.size(); ++i)
        for (std::size_t k = 0; k < panels.size(); ++k)
            if (panels[i]->IsAdjascent(*panels[k])) neighbours[i].push_back(k);

    std::vector<std::size_t> line, best;
    std::vector<bool> taken(panels.size());
    // Only a worth above 0 is kept, so guns without an enemy or a matching shell leave the best
    // line empty. Two enemies and one gun are worth 2 * 2 = 4, three enemies alone 3, and a shell
    // sum of 2 adds 4 * 2 * 2 = 16.
    int most = 0, steps = 0;
    // Goes depth first through all routes. The sums are passed by value, so stepping back has to
    // undo only the line and the taken mark.
    const auto walk = [&](const auto& self, std::size_t at, int enemies, int guns, int shells) -> void {
        line.push_back(at);
        taken[at] = true;
        enemies += panels[at]->IsEnemy();
        guns += panels[at]->IsAttack();
        shells += helps[at];
        // Shells alone reach a big boss, and several at once do more.
        if (const int worth = enemies * (guns + 1) + 4 * shells * shells; line.size() >= 3 && worth > most)
            most = worth, best = line;
        // Steps are counted over the whole search from one first panel, not for one route: once
        // 500 is reached no new panel is entered, and the calls just return.
        for (const std::size_t next : neighbours[at])
            if (!taken[next] && ++steps < kSteps) self(self, next, enemies, guns, shells);
        // Freed again, so that another route from an earlier panel may cross this one.
        taken[at] = false;
        line.pop_back();
    };
    for (std::size_t first = 0; first < panels.size(); ++first) {
        // Each first panel gets its own budget; otherwise the early ones would use it up and the
        // later ones would never be searched.
        steps = 0;
        walk(walk, first, 0, 0, 0);
    }
    IconList found;
    for (const std::size_t i : best) found.push_back(panels[i]);
    return found;
}

// ---- What a battle does to those who fight --------------------------------------------------------------------------

namespace {

// Looks at all hit points between two steps: whatever has changed them counts.
class Watch {
  public:
    // The first look has no turn to write to: it only remembers the values that later looks are
    // compared with.
    Watch() { look(nullptr); }
    void Count(BattleReport::Turn& turn) { look(&turn); }

  private:
    void look(BattleReport::Turn* turn) {
        const SysBattle& battle = *Sys::Battle();
        const BattleSetting& setting = battle.Setting();
        const Weights last = std::exchange(m_Last, {});
        m_Last.reserve(last.size());
        // Values are known by address. One that wasn't there at the last look, such as a new
        // enemy, is remembered but not counted as a change.
        const auto weigh = [&](const void* whose, int value, int BattleReport::Turn::*less,
                               int BattleReport::Turn::*more) {
            m_Last.emplace_back(whose, value);
            const auto before = std::ranges::find(last, whose, &Weights::value_type::first);
            if (!turn || before == last.end()) return;
            const int change = value - before->second;
            // The change is negative here, so subtracting it adds: from 100 to 70 it is -30, and
            // 30 goes into the sum.
            if (change < 0 && less) turn->*less -= change;
            if (change > 0 && more) turn->*more += change;
        };
        using T = BattleReport::Turn;
        EnemyList foes = battle.m_EnemyManager->m_EmList;
        if (battle.m_EnemyManager->m_BigBoss) foes.push_back(battle.m_EnemyManager->m_BigBoss);
        for (const Ptr<Enemy>& em : m_Foes)
            if (!foes.Contains(em)) foes.push_back(em);  // they have just fallen
        for (const Ptr<Enemy>& em : foes) weigh(em.get(), em->Param()._hp, &T::dealt, nullptr);
        for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) {
            // One agent has three values, so each is known by the address of its own field. Lost
            // durability counts as damage taken, just as lost health does, and both count as
            // healed when they rise.
            weigh(&pl->_hp, pl->_hp, &T::taken, &T::healed);
            weigh(&pl->_durability, pl->_durability, &T::taken, &T::healed);
            // The cast drops any fraction, so going from 10.6 to 11.2 counts as 1. Energy that is
            // spent isn't counted.
            weigh(&pl->_energy_num, static_cast<int>(pl->_energy_num), nullptr, &T::energy);
        }
        weigh(&setting.m_Gold, setting.m_Gold, nullptr, &T::gold);
        // Enemies of this look are weighed once more at the next even if they have left the list
        // by then; without that, the blow that fells them would be missing from the sum.
        m_Foes = battle.m_EnemyManager->m_EmList;
    }
    using Weights = std::vector<std::pair<const void*, int>>;
    Weights m_Last;
    EnemyList m_Foes;
};

}  // namespace

// ---- The battle -----------------------------------------------------------------------------------------------------

Simulation::Simulation() : m_Rate(Clock::Rate()) {
    if (!Params::Battle()) Params::LoadAtStart();
    if (!SystemInstance::I()) SceneObject::New("SystemInstance")->Add<SystemInstance>();
    SystemInstance::I()->LoadSubSystem();
    SysDataStore& store = *Sys::DataStore();
    store.LoadAssetBundleMasterData();
    store.m_UserGameData->m_AgentUnlockData.Init();
    UserTutorialData& lessons = store.m_UserGameData->m_TutorialData;
    // Marks every page as shown and keeps the number of pages.
    for (std::vector<bool>* pages : {&lessons._extra_info_status, &lessons._first_info_status})
        pages->assign(pages->size(), true);
    Clock::SetRate(1);  // what counts nominal frames is over at once
}
Simulation::~Simulation() {
    if (m_Screen) m_Screen->DestroyNow();  // the next one begins at once
    // The clock belongs to the whole program, so the rate from before the constructor comes back.
    Clock::SetRate(m_Rate);
}

void Simulation::Hire(AGENT_ID agent, int level) {
    UserGameData& player = *Sys::DataStore()->m_UserGameData;
    player.ObtainAgent(agent, level, 0);
    AgentUnlockParam& hired = *player.m_AgentUnlockData.GetParam(agent);
    hired.SetStatus(level, false);  // also when it was better before
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
        if (const Ptr<ArmsInventory> item = hired._equip.GetItem(kind, 0)) {
            // Growth starts from 0 and rises only as far as the level needs: if the highest level
            // is 50 at growth 0 and 60 at growth 1, level 60 stops at 1.
            for (item->_grow = 0; item->GetMaxLevel() < level && !item->IsMaxGrow();) ++item->_grow;
            // An item that can't reach the level even when fully grown stays at its own highest
            // one.
            item->SetStatus(std::min(level, item->GetMaxLevel()));
        }
}

void Simulation::openScreen() {
    if (m_Screen) m_Screen->DestroyNow();  // with all that lies on its board
    m_Screen = Instantiate(FindTemplate("Prefab/Battle/Screen"));
    Sys::Battle()->m_IsSimulated = true;
}

static void PrepareScreen(SysBattle& battle) {
    battle.SetUpUI();
    battle.SetUp();
    battle.m_GridMap->m_View = nullptr;  // panels without pictures
    // The cast isn't checked: the performer has to be a BattlePerformer.
    static_cast<BattlePerformer&>(*battle.m_Performer).m_IsInstant = true;
}

void Simulation::begin(const BattleOrder& order, int seed) {
    SysBattle& battle = *Sys::Battle();
    openScreen();
    BattleSetting& setting = battle.Setting();
    TakeOrder(setting, order);
    // Kept in the setting as well, since Resume() seeds the battle from there.
    setting.m_Seed = seed;
    battle.SetRandomSeed(seed);
    battle.m_TutorialChecker->InitFlags();
    PrepareScreen(battle);
    SetUp(setting, false);
    Computer().SetUp();
    BeginTurns(BTL_TURN_STATE::BTL_START);
}

BattleReport Simulation::Fight(const BattleOrder& order, int seed, SimulatedPlayer& player) {
    begin(order, seed);
    return run(player);
}

BattleReport Simulation::Resume(SimulatedPlayer& player) {
    SysBattle& battle = *Sys::Battle();
    // Lifted while the battle is saved and loaded; openScreen() sets it again.
    battle.m_IsSimulated = false;
    battle.CreateBattleSaveData();
    battle.LoadBattleSaveData();
    openScreen();
    // The loaded setting has to be in place before the seed is read from it and before the screen
    // is prepared.
    battle.SetSetting(*battle.m_LoadedBtlSaveData->_setting);
    battle.SetTutorialChecker(*battle.m_LoadedBtlSaveData->_tutorial_checker);
    battle.SetRandomSeed(battle.Setting().m_Seed);
    PrepareScreen(battle);
    SetUpContinue(battle.Setting());
    Computer().SetUpContinue();
    BeginTurns(BTL_TURN_STATE::BTL_START);
    return run(player);
}

BattleReport Simulation::run(SimulatedPlayer& player) {
    // Bounds that let a battle without an end come back with trouble. The turns include the entry
    // before the first line, so the 300th line is the one refused.
    constexpr int kMostTurns = 300, kMostSteps = 3000, kMostSkills = 12;
    SysBattle& battle = *Sys::Battle();
    BattleSetting& setting = battle.Setting();
    BattleTurnManager& turns = *battle.m_TurnManager;
    TraceComboChecker& finger = *battle.m_UIController->m_ComboChecker;

    BattleReport report;
    report.turns.emplace_back();  // what happens before the first line
    Watch watch;
    int steps = 0;
    // True at first, so that the first turn of the player opens an entry of its own. Skills leave
    // it false, which keeps them in the same entry as the line that follows.
    bool is_traced = true;
    const auto where = [&] { return fmt::format("{} {}", EnumText(turns.TurnState()), turns.TurnStateRno()); };
    while (setting.m_QuestResult == QUEST_RESULT::NONE) {
        const BTL_TURN_STATE state = turns.TurnState();
        const int step = turns.TurnStateRno();
        if (state == BTL_TURN_STATE::PLAYER_TURN && step == 0) {
            steps = 0;
            if (std::exchange(is_traced, false)) report.turns.emplace_back();
            BattleReport::Turn& turn = report.turns.back();
            if (turn.skills < kMostSkills && player.UseSkill()) {
                ++turn.skills;
            } else {
                const IconList line = player.Trace();
                if (line.empty()) report.trouble = "no line is found";
                if (report.turns.size() > kMostTurns) report.trouble = "it goes on and on";
                if (!report.trouble.empty()) return report;
                finger.Draw(line);
                // The kind is used as an index into the five letters, so it has to lie between 0
                // and 4.
                for (const Ref<BattleIcon>& icon : line) turn.line += "AERHX"[static_cast<int>(icon->m_Kind)];
                turn.foretold = finger.Foretold();
                is_traced = true;
            }
        }
        try {
            battle.Execute();
        } catch (const std::exception& error) {
            report.trouble = fmt::format("{} at {}", error.what(), where());
            return report;
        }
        watch.Count(report.turns.back());
        // A step that moved the turn on is followed by the next at once; only one that changed
        // nothing lets a frame pass. Such waits add up until the player's turn begins again.
        if (turns.TurnState() != state || turns.TurnStateRno() != step) continue;
        World::Frame(1);  // something on the screen has to end first
        if (++steps < kMostSteps) continue;
        report.trouble = "it stands still at " + where();
        return report;
    }
    // Set only here: a report with trouble keeps the default result.
    report.result = setting.m_QuestResult;
    return report;
}

}  // namespace zel
