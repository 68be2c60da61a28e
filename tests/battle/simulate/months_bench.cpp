// A player's months: somebody who plays so many minutes a day fights for real, takes what the server gives for coming,
// draws what is free, spends what there is, and fights again. The table tells how far one gets, what runs short, what
// piles up, and how long nothing new was won. Events, towers and raids come on top.
//
//   ./bench Months      # 120 days of 20 minutes, each time with other luck, and of 120; MONTHS_DAYS=30: fewer;
//                       # MONTHS_STAGES=1 tells each victory, too
#include <benchmark/benchmark.h>

#include "../../../server/events.h"
#include "battle/flow/rewards.h"
#include "battle/model/hub.h"
#include "battle/simulate/simulate.h"
#include "data/actions/achievements.h"
#include "data/actions/agents.h"
#include "data/actions/agents_equip.h"
#include "data/actions/arms.h"
#include "data/actions/gacha_offers.h"
#include "data/actions/login.h"
#include "data/actions/mail.h"
#include "data/actions/quests.h"
#include "data/actions/quests_features.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/mode.h"
#include "data/defs/item_count.h"
#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/user_game_data.h"
#include "engine/net/files.h"
#include "engine/object/random.h"
#include "engine/record/test_clock.h"
#include "engine/widget/finisher.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/messages/purchases.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"

namespace zel {
namespace {

// A stage number above kStory counts as night, and both together are the number of victories after
// which standing still is no longer counted.
constexpr int kStory = 80, kNight = 80;  // stages

// One player beside a game server of its own, both living in this process. Day moves the clock,
// collects what the server has, then lets Fight and Spend take turns until the minutes or the
// points run out. Battles and growth work on the shared player data, while minutes, points and
// victories are kept here. Tell and Sum only read.
class Months {
  public:
    // The battle seeds of two lucks lie 100,000 apart, so their battles don't repeat each other:
    // luck 3 begins with 300,001.
    Months(int minutes, int luck) : m_Minutes(minutes), m_Seed(luck * 100'000) {
        Sys::Net()->ServerUrl = m_Server.Url();  // what isn't heard is told again and again
        SysDataStore& store = *Sys::DataStore();
        store.InitUserGameDataSetting();
        player().ObtainAgent(AGENT_ID{1});
        player().AddGem(300, false);
        // The tutorial counts as done from the start, as nobody is there to play it.
        player().m_TutorialData._status = TUTORIAL_STATUS::END;
        store.UpdateQuestUnlock();
        m_Account = m_Server.Players().Create("months");
        // The account begins at the simulated time, the same clock that Day moves on.
        m_Account.created = Now().Text("yyyy-MM-dd HH:mm:ss");
        Random::Seed(luck);
    }

    void Day() {
        constexpr int kPointsADay = 72;
        // The clock goes first, as the calendar and the server's answers in ComeHome depend on the
        // day.
        g_ClockAhead += 86400;
        ComeHome();
        // What was left is cut to the maximum before the new points are added, so saving up has a
        // limit: with 100 left and a maximum of 60, the day begins with 132.
        m_Points = std::min(m_Points, player().m_Status.GetMaxAp()) + kPointsADay;
        const int won = Won();
        ++day;
        // The time is looked at before a battle, not during it, so the last one may run over. When
        // Fight finds too few points, the day ends without another Spend.
        for (m_Seconds = m_Minutes * 60; m_Seconds > 0 && Fight();) Spend();
        // One new victory sets the count back to 0, and so does a day that began with everything
        // won. Otherwise one more day was spent standing still.
        m_Halt = Won() > won || won >= kStory + kNight ? 0 : m_Halt + 1;
        // The stage is noted along with a new record, so it is the one that held the player up
        // longest; an equally long halt later doesn't replace it.
        if (m_Halt > m_LongestHalt) m_LongestHalt = m_Halt, m_HardestStage = Next();
    }

    std::string Tell() const {
        const AGENT_ID best = Best();
        const AgentUnlockParam& agent = *player().m_AgentUnlockData.GetParam(best);
        std::string arms;
        // Levels of the three worn items, as in 12/8/0, where 0 is an empty place.
        for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK}) {
            const Ptr<ArmsInventory> worn = EquippedAt(agent, {kind, 0});
            arms += fmt::format("{}{}", arms.empty() ? "" : "/", worn ? worn->_lv : 0);
        }
        // The refusal of the next step tells what is short. At the highest grade, evolving has no
        // next step and aptitude is asked instead.
        std::string lack = EvolveAgent{best}.Check(player()).Why();
        if (agent.IsGrowMax()) lack = RaiseAptitude{best}.Check(player()).Why();
        // A line break in the reason would tear the row of the table.
        std::ranges::replace(lack, '\n', ' ');
        const int won = Won();
        // Victories fill the story's column first: 95 of them show as 80 and 15.
        return fmt::format("{:4} {:5} {:5} {:6} {:5} {:2} {:5}  {:9} {:8} {:7} {:5}  {} | {}", day,
                           std::min(won, kStory), std::max(won - kStory, 0), player().m_AgentUnlockData.GetUnlockNum(),
                           agent._lv, agent._grow, arms, player().m_GoldData.GetAmount(),
                           player().m_GemData.GetAmount(), Power(best), m_LongestHalt, lack, Hoard());
    }

    std::string Sum() const {
        // A map is sorted by stage, so the pairs are copied to be sorted by defeats. The stable
        // sort leaves the lower stage first when two were lost equally often.
        List<std::pair<int, int>> lost(m_Lost.begin(), m_Lost.end());
        std::ranges::stable_sort(lost, std::greater(), &std::pair<int, int>::second);
        std::string walls;
        // Eight at most, and fewer when fewer stages were lost.
        for (std::size_t i = 0; i < std::min<std::size_t>(lost.size(), 8); ++i)
            walls += fmt::format("{}{} ({}×)", i ? ", " : "", lost[i].first, lost[i].second);
        // Both days are those of the latest first victory in their part, and 0 if there was none.
        return fmt::format("story won by day {}, night by day {}; stood {} days before stage {}; lost most often: {}\n",
                           m_StoryDay, m_NightDay, m_LongestHalt, m_HardestStage, walls);
    }

    int day = 0;

  private:
    // ---- What the server gives --------------------------------------------------------------------------------------

    template <class Answer>
    Answer Ask(const char* action, const Texts& data = {}) {
        Answer answer{};
        // The action is called directly with the same data as texts and as JSON, so no request
        // travels over a connection.
        GameServer::Call call{m_Server, m_Account, data, ToJson(data)};
        std::string failure;
        // An answer that can't be read is printed and the day goes on with what the answer holds
        // by then, at worst its defaults.
        if (!ReadJson(FindAction(action)(call), answer, Reading::Lenient, &failure))
            fmt::print("{}: {}\n", action, failure);
        return answer;
    }
    // The order matters: the calendar before the campaigns that follow from it, the login before
    // the mail, and news of the draws before the free ones are looked for.
    void ComeHome() {
        SysDataStore& store = *Sys::DataStore();
        TurnCalendar(m_Server.content, Now());
        store.SetCampaign(Ask<JsonResChunkGetCampaign>("events/getcampaign").campaigns);
        // Each mission campaign needs a record of its own for progress to be counted. The key
        // joins code and number, and a record that exists is left alone, so progress lasts from
        // day to day.
        for (const Ptr<EntityCampaign>& campaign : store.GetCampaignAll(CAMPAIGN_KIND::CAMPAIGN_MISSION))
            if (const std::string key = fmt::format("{}_{}", campaign->code, campaign->num);
                !player().m_AcvRecord.GetCampaignData(key))
                store.NewOrderCampaignAcvData(key);
        const auto login = Ask<JsonResChunkCheckLogin>("games/checklogin");
        if (login.valid_login) Perform(TakeLogin{login});
        // The mail is taken out of the account in the same step, or it would be handed over again
        // the next day.
        Perform(TakeMail{std::exchange(m_Account.mail, {})});
        HearOfDraws();
        DrawWhatIsFree();
    }
    // Replaces the player's lists of daily draws and the counts with the server's. It has to run
    // again after a draw, because the offers are judged by these.
    void HearOfDraws() {
        SysDataStore& store = *Sys::DataStore();
        store.m_DailyLimitedPickupGacha = Ask<List<int>>("purchases/dailylimitedpickupgacha");
        store.m_DailyFreeLimitedPickupGacha = Ask<List<int>>("purchases/dailyfreelimitedpickupgacha");
        store.m_DailyAdLimitedPickupGacha = Ask<List<int>>("purchases/dailyadlimitedpickupgacha");
        // The server is asked about each box by number; key and value are the same.
        Texts boxes;
        for (const GachaBoxParam& box : Params::Gacha()->GachaBoxs)
            boxes[std::to_string(box._gacha_id)] = std::to_string(box._gacha_id);
        store.SetGachaCount(Ask<List<Ptr<JsonResDataGetGachaCount>>>("purchases/getgachacount", boxes));
    }
    // Each once: the server counts them.
    void DrawWhatIsFree() {
        // An entry may be null, which stands for draws outside a campaign: these are reported with
        // number 0 and no name.
        for (const Ptr<EntityCampaign>& gacha : GachasNow())
            for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
                for (const GachaOffer& offer : OffersOf(gacha, kind)) {
                    const GachaDraw& draw = offer.draw;
                    using enum GachaDraw::Kind;
                    // Passes over whatever is closed, needs a ticket, is a reward or has a price;
                    // what remains costs nothing.
                    if (!offer.is_open || draw.kind == Ticket || draw.kind == Reward || draw.Price() > 0) continue;
                    // A refused draw isn't reported, and the next offer is tried.
                    if (!Perform(draw)) continue;
                    ++m_Draws;
                    // Tells the server which count to raise: a draw that is neither free nor for
                    // an advert is reported as daily.
                    const bool is_free = draw.kind == Free, is_advert = draw.kind == Advert;
                    Ask<JsonResChunkGachaPurchaseFin>("purchases/gachabuyfin",
                                                      {{"gacha_id", std::to_string(draw.box->_gacha_id)},
                                                       {"lot_count", "1"},
                                                       {"campaign_num", std::to_string(gacha ? gacha->num : 0)},
                                                       {"campaign_name", gacha ? gacha->title : ""},
                                                       {is_advert ? "is_ad"
                                                        : is_free ? "is_free"
                                                                  : "is_daily",
                                                        "1"}});
                    // The draw has changed the counts, so they are fetched before the next kind's
                    // offers are listed.
                    HearOfDraws();
                    break;  // what is left is another kind's, and other numbers
                }
    }

    // ---- Battles ----------------------------------------------------------------------------------------------------

    static int Next() {
        // The night begins when the last open stage of the story is cleared and a night stage is
        // open. Until then it is the story's current stage.
        UserQuestUnlockData& quests = player().m_QuestUnlockData;
        const int story = quests.GetCurrentStageId();
        return quests.IsStageClear(story, false) && quests.GetHardCurrentStageId() > 0 ? quests.GetHardCurrentStageId()
                                                                                       : story;
    }
    int Won() const { return static_cast<int>(m_Won.size()); }

    // False when there are no points left for another one.
    bool Fight() {
        const int next = Next();
        // For training, a player in the night counts as standing at stage 81, so the search goes
        // back through the story's stages.
        const StageChoice choice{m_Trainings > 0 ? TrainingGround(std::min(next, kStory + 1)) : next};
        // A stage that is free the first time is fought even with no points left.
        const int cost = IsFreeFirstTime(choice) ? 0 : ApCost(choice);
        // Refills are used one at a time and only until the battle can be paid for, so the rest is
        // kept for another day.
        for (const int item : RefillPoints::Items(false))
            while (m_Points < cost && player().m_Inventory._material->GetAmount(item) > 0) {
                player().m_Inventory._material->RemoveItem(item, 1);
                m_Points += RefillPoints{.item = item}.Points();
            }
        // Nothing of the streak or the trainings has changed yet, so the next day goes on at the
        // same place.
        if (m_Points < cost) return false;
        m_Points -= cost;
        m_Trainings -= m_Trainings > 0;
        const Ptr<QuestStageData> stage = choice.Stage();
        QuestParty party = RecommendedParty(choice, StoredParty(*stage));
        // Every second defeat in a row changes the plan: after the first the strongest leads,
        // after the second the recommended party returns.
        if (m_Losses % 2) party.Place(0, Best());  // strength instead of advantage
        // Counts up before use, so a stage fought again comes out differently.
        const BattleReport report = m_Simulation.Fight({party.Members(), choice.stage_id}, ++m_Seed);
        // A battle of 40 turns takes 420 seconds. Of 20 minutes, two such battles leave 360
        // seconds, enough to begin a third.
        m_Seconds -= static_cast<int>(report.turns.size()) * 9 + 60;
        GainFriendship(player(), party.Members(), *stage);
        SaveLastResultQuestSkip(Sys::Battle()->Setting(), nullptr);
        Sys::DataStore()->UpdateAgentUnlock();
        Sys::DataStore()->UpdateQuestUnlock();
        UserQuestUnlockData& quests = player().m_QuestUnlockData;
        // Opens all the areas that are ready, first those of the day and then those of the night.
        for (const bool is_night : {false, true})
            while (quests.GetNextUnlockAbleArea(is_night)) quests.SetNextUnlockAbleArea(is_night);
        while (const auto feature = NextFeature())
            if (!Perform(OpenFeature{*feature})) break;
        // Training ends here: its result touches neither the streak nor the victories.
        if (choice.stage_id != next) return true;
        // Each defeat in a row makes the training longer, 3 battles, then 4, then 5. Defeats are
        // added up only until the stage has been won for the first time, since the comparison
        // gives 0 afterwards.
        if (report.result != QUEST_RESULT::WIN)
            m_Trainings = 3 + m_Losses++, m_Lost[next] += !m_Won.contains(next);
        else if (m_Losses = 0; m_Won.insert(next).second) {
            (next > kStory ? m_NightDay : m_StoryDay) = day;
            // Any value switches this on, even 0, as only its presence is looked at.
            if (std::getenv("MONTHS_STAGES"))
                fmt::print("stage {:5} on day {:3}: {} turns, {} lost before\n", next, day, report.turns.size(),
                           m_Lost[next]);
        }
        return true;
    }

    // ---- Growth -----------------------------------------------------------------------------------------------------

    // All that is worth a touch at home, done in the order of a sensible player.
    void Spend() {
        UserGameData& me = player();
        // Rewards come first, so that what they bring can be spent on the same visit.
        for (const ACV_TYPE type :
             {ACV_TYPE::IN_GAME, ACV_TYPE::DAILY, ACV_TYPE::WEEKLY, ACV_TYPE::BEGINNER, ACV_TYPE::CAMPAIGN}) {
            List<AcvLine> ready = ListAchievements(me, type);
            // Leaves only what can be taken now; a kind with nothing ready is passed over below.
            std::erase_if(ready, [](const AcvLine& line) { return !line.is_ready; });
            if (!ready.empty()) Perform(TakeAchievements{ready});
        }
        // First with tickets, then with gems, until a draw is refused. Box 1 gets one try and 3,
        // 5, 2, 4, 6 follow in a circle.
        for (const int ticket : {7001, 0})
            for (int box = 1;; box = box % 5 + 2) {
                GachaDraw draw{.box = NimbrelDef::GetGacha(box)};
                draw.kind = ticket ? GachaDraw::Kind::Ticket : GachaDraw::Kind::Gem;
                draw.ticket_id = ticket;
                if (!Perform(draw)) break;
                ++m_Draws;
            }
        List<AGENT_ID> agents;
        for (const Ptr<AgentUnlockParam>& agent : me.m_AgentUnlockData._agents)
            if (agent && !agent->IsLock()) agents.push_back(agent->_agent_id);
        // Common materials go to the strongest first. Power is read before the spending, so an
        // agent that overtakes another keeps its place in this round.
        std::ranges::stable_sort(agents, std::greater(), [&](AGENT_ID id) { return Power(id); });
        for (const AGENT_ID id : agents) {
            // Arms are chosen before the growth, so that the materials below go into what is
            // really worn.
            Perform(EquipRecommended{id});
            // The work is done in the condition: up to nine steps, or until one is refused.
            for (int i = 0; i < 9 && Perform(EvolveAgent{id}); ++i) {
            }
            for (int i = 0; i < 9 && Perform(RaiseAptitude{id}); ++i) {
            }
            // Recommended anew each round, since the last training has used up materials and
            // raised the level.
            for (TrainAgent train(id);;) {
                train.Recommend(me);
                if (!Perform(train)) break;
            }
            for (TurnScrews turn(id);;) {
                turn.Recommend(me);
                if (!Perform(turn)) break;
            }
            // Pointers to the worn items, not copies, so the sorting below sees the levels as they
            // rise. Empty places are left out.
            List<Ptr<ArmsInventory>> worn;
            for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
                if (const auto item = EquippedAt(*me.m_AgentUnlockData.GetParam(id), {kind, 0})) worn.push_back(item);
            for (const Ptr<ArmsInventory>& item : worn) {
                // Spares go into the worn item, but an item that somebody wears is spared.
                for (const Ptr<ArmsInventory>& copy : EvolveArms::Copies(me, *item))
                    if (!copy->IsEquipped()) Perform(EvolveArms{item->_idx, copy->_idx});
                Perform(EvolveArms{item->_idx});
            }
            // What lags behind comes first, so that all three are looked after.
            for (bool goes_on = true; std::exchange(goes_on, false);) {
                // Sorted again after each success, because the item just polished may no longer be
                // the lowest.
                std::ranges::stable_sort(worn, {}, [](const auto& item) { return item->_lv; });
                for (const Ptr<ArmsInventory>& item : worn) {
                    StrengthenArms polish(*item);
                    polish.Recommend(me);
                    // Three materials at most in one go; a long list would lift one item far past
                    // the others before the levels are compared again.
                    if (polish.items.Count() > 3) polish.items.resize(3);
                    // One success starts a new round from the lowest level. If an item can't be
                    // polished, the next one is tried, and when none can, goes_on stays false and
                    // the loop ends.
                    if ((goes_on = static_cast<bool>(Perform(polish)))) break;
                }
            }
        }
        // Last, so that spare copies are put to use before they are sold.
        Perform(SellArms{SellArms::Recommend(me.m_Inventory._arms->_list)});
    }

    static UserGameData& player() { return *Sys::DataStore()->m_UserGameData; }
    static int Power(AGENT_ID id) { return player().m_AgentUnlockData.GetParam(id)->GetTotalPower(); }
    static AGENT_ID Best() {
        // The agent given in the constructor is the measure to begin with, and only a greater
        // power replaces it.
        AGENT_ID best{1};
        for (const Ptr<AgentUnlockParam>& agent : player().m_AgentUnlockData._agents)
            if (agent && !agent->IsLock() && Power(agent->_agent_id) > Power(best)) best = agent->_agent_id;
        return best;
    }

    // Where the best agent's next materials come from: its keepsakes from one boss, all else from areas of its colour.
    static int TrainingGround(int next) {
        const AGENT_ID best = Best();
        // The boss stages repeat after 79 agents, beginning at 2: agent 20 and agent 99 both have
        // stage 21.
        const int id = static_cast<int>(best), own = (id - 1) % 79 + 2,
                  colour = static_cast<int>(AgentDef::GetType(best));
        const AgentUnlockParam& agent = *player().m_AgentUnlockData.GetParam(best);
        // Only looks ahead at the cost of the next step, without taking it.
        const Cost cost =
            agent.IsGrowMax() ? RaiseAptitude{best}.Foresee(player()).cost : EvolveAgent{best}.Foresee(player()).cost;
        // With true it asks for the agent's own item, 2000 plus its number, and with false for all
        // the others.
        const auto lacks = [&](bool keepsakes) {
            return std::ranges::any_of(cost.items, [&](const ItemIdCount& item) {
                return (item.item_id == 2000 + id) == keepsakes && cost.Missing(player(), item) > 0;
            });
        };
        // While other materials are missing as well, these come first, and a boss that isn't
        // behind the player yet can't be visited.
        if (lacks(true) && !lacks(false) && own < next) return own;
        // Goes back from the latest stage to the nearest of the right colour. Colours change after
        // ten stages and return after forty: before stage 81, colour 1 leads to stage 60.
        for (int stage = next - 1; stage > 0; --stage)
            if ((stage - 1) / 10 % 4 == colour) return stage;
        // If no earlier stage has the colour, the one just before the next is taken, and never
        // less than 1.
        return std::max(next - 1, 1);
    }

    // What lies about most, of materials.
    static std::string Hoard() {
        // A copy of the list, so that sorting doesn't disturb the order in the inventory.
        List<Ptr<ItemInventoryBase>> all = player().m_Inventory._material->_list;
        std::ranges::sort(all, std::greater(), &ItemInventoryBase::_amount);
        std::string names;
        for (std::size_t i = 0; i < std::min<std::size_t>(all.size(), 3); ++i)
            names += fmt::format("{}{}×{}", i ? ", " : "", ItemDef::GetItem(all[i]->_item_id)->_name, all[i]->_amount);
        return names;
    }

    Simulation m_Simulation;
    // Made before the constructor's body runs, which asks it for its address and for an account.
    GameServer m_Server{":memory:", 0};
    Account m_Account;
    // A set, so that winning a stage again doesn't count as progress.
    std::set<int> m_Won;
    std::map<int, int> m_Lost;  // battles, by stage
    // Seconds and points are what is left of the current day; trainings, losses and the halt last
    // from one day to the next.
    int m_Minutes, m_Seconds = 0, m_Points = 0, m_Seed, m_Draws = 0, m_Losses = 0, m_Trainings = 0, m_Halt = 0,
                   m_LongestHalt = 0, m_HardestStage = 0, m_StoryDay = 0, m_NightDay = 0;
};

// The first argument is the minutes a day, the second the luck that sets the seeds.
void MonthsOf(benchmark::State& state) {
    std::string folder = "/tmp/months-XXXXXX";  // nobody's save is touched
    if (!mkdtemp(folder.data())) return state.SkipWithError("no folder");
    // The folder is changed before the first Months touches any player data.
    SetPlayerFolder(folder);
    InstallTemplateFinisher();
    const char* wanted = std::getenv("MONTHS_DAYS");
    // A text that isn't a number gives 0: no day is played, and only the heading and the sum are
    // printed.
    const int days = wanted ? std::atoi(wanted) : 120;
    for (auto _ : state) {
        // The clock is shared by all runs of the process; without this, a run would begin on the
        // day where the one before ended.
        g_ClockAhead = 0;
        Months months(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
        fmt::print(
            "{} minutes a day\n day story night agents level  ★ arms        gold     gems   power  halt  runs short | "
            "piles up\n",
            state.range(0));
        while (months.day < days) {
            months.Day();
            // The days that get a row, closer together at the beginning, where most changes.
            constexpr int kTold[] = {1, 3, 7, 14, 30, 60, 120};
            // Written out at once, so that a long run shows how far it is.
            if (std::ranges::count(kTold, months.day)) fmt::print("{}\n", months.Tell()), std::fflush(stdout);
        }
        fmt::print("{}", months.Sum());
    }
}
// Five runs: 20 minutes with lucks 3, 5, 7 and 9, and 120 minutes with luck 1.
BENCHMARK(MonthsOf)->ArgsProduct({{20}, {3, 5, 7, 9}})->Args({120, 1})->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
