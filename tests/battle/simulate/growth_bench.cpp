// A player from the first battle on, who fights for real, spends what it brings, and fights again. Tells how strong one
// gets, what there is to choose from after each battle, and what comes next. Events, missions and gifts come on top.
#include <benchmark/benchmark.h>

#include "battle/flow/rewards.h"
#include "battle/model/hub.h"
#include "battle/simulate/simulate.h"
#include "data/actions/agents.h"
#include "data/actions/agents_equip.h"
#include "data/actions/arms.h"
#include "data/actions/gacha.h"
#include "data/actions/quests.h"
#include "data/actions/quests_features.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/mode.h"
#include "data/defs/item_count.h"
#include "data/defs/params/gacha.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/user_game_data.h"
#include "engine/net/files.h"
#include "engine/object/random.h"
#include "engine/widget/finisher.h"

namespace zel {
namespace {

// One playthrough on the player data that the whole process shares, so a second Career starts over
// rather than beside the first. Fight and Spend are meant to alternate: what a battle brings is
// spent before the next one is chosen. Between battles, m_Losses and m_Trainings carry the memory
// of defeats, which sends the player back to easier stages for a while.
class Career {
  public:
    // The player data has to be set up before anything is given to it, and the stages are unlocked
    // last, when the first agent is there.
    Career() {
        SysDataStore& store = *Sys::DataStore();
        store.InitUserGameDataSetting();
        player().ObtainAgent(AGENT_ID{1});
        player().AddGem(300, false);
        store.UpdateQuestUnlock();
        // A fixed seed here, and the battle's number as the seed in Fight, keep one run comparable
        // with the next.
        Random::Seed(1);
    }

    void Fight() {
        const int next = player().m_QuestUnlockData.GetCurrentStageId();
        // After a defeat the waiting trainings are fought first; with none left, it is the next
        // stage of the story again.
        const StageChoice choice{m_Trainings > 0 ? TrainingGround(next) : next};
        // Takes one off while there is any and stops at zero, as the comparison counts as 1 or 0.
        m_Trainings -= m_Trainings > 0;
        // Keeps the stage alive for as long as the reference below is in use.
        const Ptr<QuestStageData> held = choice.Stage();
        const QuestStageData& stage = *held;
        QuestParty party = RecommendedParty(choice, StoredParty(stage));
        // The parties alternate: after one or three defeats in a row the strongest agent leads,
        // after two or four the recommended party fights as it is.
        if (m_Losses % 2) party.Place(0, Best());  // strength instead of advantage
        const BattleReport report = m_Simulation.Fight({party.Members(), choice.stage_id}, ++battles);
        const int turns = static_cast<int>(report.turns.size());
        // Nine seconds a turn and a minute around the battle: 40 turns make 420 seconds, or about
        // 0.12 hours.
        hours += (turns * 9 + 60) / 3600.0;
        ap += ApCost(choice);
        lost = report.result != QUEST_RESULT::WIN;
        // The result is saved before the two unlock updates, and these run before the loops below
        // look for new areas and features.
        GainFriendship(player(), party.Members(), stage);
        SaveLastResultQuestSkip(Sys::Battle()->Setting(), nullptr);
        Sys::DataStore()->UpdateAgentUnlock();
        Sys::DataStore()->UpdateQuestUnlock();
        UserQuestUnlockData& quests = player().m_QuestUnlockData;
        while (quests.GetNextUnlockAbleArea(false)) quests.SetNextUnlockAbleArea(false);
        // A feature that can't be opened ends the loop, which could otherwise be offered the same
        // one forever.
        while (const auto feature = NextFeature())
            if (!Perform(OpenFeature{*feature})) break;
        if (lost) {
            // The first defeat brings 3 trainings, the second in a row 4, the third 5. A defeat in
            // training changes neither count.
            if (choice.stage_id == next) m_Trainings = 3 + m_Losses++, ++losses[next];
        } else {
            // Victories in training don't end the streak; the stage that was lost has to be won.
            if (choice.stage_id == next) m_Losses = 0;
        }
    }

    // All that is worth a touch at home, done in the order of a sensible player. One letter for each kind of it.
    std::string Spend() {
        std::string choices;
        // Notes a letter the first time only, so the text shows the kinds in the order they were
        // first done, not how often.
        const auto did = [&](char what) {
            if (choices.find(what) == std::string::npos) choices += what;
        };
        UserGameData& me = player();
        // Tickets are used up before gems; ticket 0 stands for paying with gems.
        for (const int ticket : {7001, 0})
            for (int box = 1;; box = box % 5 + 2) {
                // Box 1 is tried once, then 3, 5, 2, 4, 6 in a circle, since box % 5 + 2 never
                // gives 1 again. The first refused draw ends the circle for this way of paying.
                GachaDraw draw{.box = NimbrelDef::GetGacha(box)};
                draw.kind = ticket ? GachaDraw::Kind::Ticket : GachaDraw::Kind::Gem;
                draw.ticket_id = ticket;
                if (!Perform(draw)) break;
                did('G');
                ++draws;
            }
        List<AGENT_ID> agents;
        for (const Ptr<AgentUnlockParam>& agent : me.m_AgentUnlockData._agents)
            if (agent && !agent->IsLock()) agents.push_back(agent->_agent_id);
        // The strongest comes first and takes what it needs from the common stock. The order is
        // settled here and doesn't change while the agents grow.
        std::ranges::stable_sort(agents, std::greater(), [&](AGENT_ID id) { return Power(id); });
        for (const AGENT_ID id : agents) {
            const int power = Power(id);
            Perform(EquipRecommended{id});
            // Power is compared because putting on the same arms again may succeed without being a
            // choice.
            if (Power(id) > power) did('W');
            for (int i = 0; i < 9 && Perform(EvolveAgent{id}); ++i) did('E');
            for (int i = 0; i < 9 && Perform(RaiseAptitude{id}); ++i) did('A');
            // The letter is noted in the loop's last part, which a refused training skips through
            // break. Each round asks for a new recommendation, as the one before has used up
            // materials.
            for (TrainAgent train(id);; did('T')) {
                train.Recommend(me);
                if (!Perform(train)) break;
            }
            for (TurnScrews turn(id);; did('S')) {
                turn.Recommend(me);
                if (!Perform(turn)) break;
            }
            for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK}) {
                const Ptr<ArmsInventory> item = EquippedAt(*me.m_AgentUnlockData.GetParam(id), {kind, 0});
                if (!item) continue;
                // Spare copies go into the worn item one by one, but never one that is worn
                // itself; the step without a copy is tried after them.
                for (const Ptr<ArmsInventory>& copy : EvolveArms::Copies(me, *item))
                    if (!copy->IsEquipped() && Perform(EvolveArms{item->_idx, copy->_idx})) did('F');
                if (Perform(EvolveArms{item->_idx})) did('F');
                for (StrengthenArms polish(*item);; did('P')) {
                    polish.Recommend(me);
                    if (!Perform(polish)) break;
                }
            }
        }
        // Selling waits until the copies have had their use above.
        if (const SellArms sell{SellArms::Recommend(me.m_Inventory._arms->_list)}; Perform(sell)) did('M');
        return choices;
    }

    std::string Tell() const {
        const AGENT_ID best = Best();
        const AgentUnlockParam& agent = *player().m_AgentUnlockData.GetParam(best);
        // The reason why the best agent can't take its next step serves as its goal; at the
        // highest grade that step is aptitude.
        std::string goal = EvolveAgent{best}.Check(player()).Why();
        if (agent.IsGrowMax()) goal = RaiseAptitude{best}.Check(player()).Why();
        std::ranges::replace(goal, '\n', ' ');
        const Ptr<QuestStageData> next = QuestDef::GetStageData(player().m_QuestUnlockData.GetCurrentStageId());
        // The days come from points at 72 a day: 720 points spent are 10.0 days. The word "lost"
        // tells of the latest battle, even if it was a training.
        return fmt::format("{:5} {:6.1f} {:6.1f} {:4}-{:<2} {:4} {:6}  ★{} Lv{:<3}/{:<3} {:9} {:6} {:5}  {}", battles,
                           hours, ap / 72.0, next->AreaData().m_AreaNo, next->m_StageNo,
                           player().m_AgentUnlockData.GetUnlockNum(), Power(best), agent._grow, agent._lv,
                           agent.GetMaxLevel(), player().m_GoldData.GetAmount(), draws, lost ? "lost" : "", goal);
    }

    // How often each stage of the story was lost before it was won: a smooth story has no cliffs.
    std::string TellLosses() const {
        std::string text = "lost before they were won:";
        for (const auto& [stage, times] : losses) text += fmt::format(" {}x{}", stage, times);
        return text;
    }

    std::map<int, int> losses;
    int battles = 0, ap = 0, draws = 0;
    double hours = 0;
    bool lost = false;

  private:
    static UserGameData& player() { return *Sys::DataStore()->m_UserGameData; }
    static int Power(AGENT_ID id) { return player().m_AgentUnlockData.GetParam(id)->GetTotalPower(); }
    static AGENT_ID Best() {
        // Agent 1 is given in the constructor, so there is always one to compare with. At equal
        // power the earlier one stays.
        AGENT_ID best{1};
        for (const Ptr<AgentUnlockParam>& agent : player().m_AgentUnlockData._agents)
            if (agent && !agent->IsLock() && Power(agent->_agent_id) > Power(best)) best = agent->_agent_id;
        return best;
    }

    // Where the best agent's next materials come from: its keepsakes from one boss, all else from areas of its colour.
    static int TrainingGround(int next) {
        const AGENT_ID best = Best();
        // The boss stage goes by the agent's number and starts again after 79: agent 1 has stage
        // 2, agent 79 stage 80, agent 80 stage 2 again.
        const int id = static_cast<int>(best), own = (id - 1) % 79 + 2,
                  colour = static_cast<int>(AgentDef::GetType(best));
        const AgentUnlockParam& agent = *player().m_AgentUnlockData.GetParam(best);
        const Cost cost =
            agent.IsGrowMax() ? RaiseAptitude{best}.Foresee(player()).cost : EvolveAgent{best}.Foresee(player()).cost;
        // Asks about one half of the cost at a time: the agent's own item, 2005 for agent 5, or
        // everything else.
        const auto lacks = [&](bool keepsakes) {
            return std::ranges::any_of(cost.items, [&](const ItemIdCount& item) {
                return (item.item_id == 2000 + id) == keepsakes && cost.Missing(player(), item) > 0;
            });
        };
        // The boss is worth a visit only when nothing but keepsakes is missing and its stage lies
        // behind the player.
        if (lacks(true) && !lacks(false) && own < next) return own;
        // Ten stages share a colour and four colours take turns: 1 to 10 are 0, 11 to 20 are 1, 41
        // to 50 are 0 again. Before stage 25, colour 0 leads back to stage 10.
        for (int stage = next - 1; stage > 0; --stage)
            if ((stage - 1) / 10 % 4 == colour) return stage;
        // Without a stage of that colour yet, the latest one before the next has to do, or stage 1
        // at the very start.
        return std::max(next - 1, 1);
    }

    Simulation m_Simulation;
    int m_Losses = 0, m_Trainings = 0;
};

void Growth(benchmark::State& state) {
    std::string folder = "/tmp/growth-XXXXXX";  // nobody's save is touched
    // The X's are replaced in place, so the name has to be a writable string.
    if (!mkdtemp(folder.data())) return state.SkipWithError("no folder");
    SetPlayerFolder(folder);
    InstallTemplateFinisher();
    for (auto _ : state) {
        Career career;
        fmt::print("battle  hours   days stage agents  power  best agent         gold  draws        next\n");
        int idle = 0;  // battles that brought nothing to do at home
        // Simulated hours end the run, not a number of battles; as a battle takes at least a
        // minute, about 6000 are the most.
        for (int i = 1; career.hours < 100; ++i) {
            career.Fight();
            const std::string choices = career.Spend();
            // Only the first ten battles count, and the third of them without a choice fails the
            // benchmark.
            idle += i <= 10 && choices.empty();
            if (idle > 2) return state.SkipWithError("a new player has nothing to choose from");
            // Prints battles 1 to 10, then 20, 30 and so on to 100, then each hundredth.
            const int step = i <= 10 ? 1 : i <= 100 ? 10 : 100;
            if (i % step == 0) fmt::print("{} [{}]\n", career.Tell(), choices), std::fflush(stdout);
        }
        fmt::print("{}\n", career.TellLosses());
    }
}
// One iteration, as a career is long and prints its own table.
BENCHMARK(Growth)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
