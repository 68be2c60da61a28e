// Whole battles by the rules alone: every agent with all its skills, on real stages.
#include <regex>
#include <set>

#include "../compute/fight.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/records/player_param.h"
#include "battle/skill/effect.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/player/arms_skill.h"
#include "engine/base/log.h"
#include "engine/record/json.h"
#include "net/connection/sys_net.h"

namespace zel {

// Fight sets up a stage and repeats Turn; Turn uses skills, flushes the best line, lets the
// enemies act and closes the turn. Refill follows the steps that may take panels away, so that the
// next one finds a full board.
class BattlesTest : public FightTest {
  protected:
    BattlesTest() {
        // The sink holds this, so the destructor has to take it back before errors is gone.
        SetLogSink([this](LogLevel level, std::string_view text) {
            if (level == LogLevel::Error) errors.emplace_back(text);
        });
    }
    ~BattlesTest() override { SetLogSink({}); }

    EnemyManager& enemies = *Battle().m_EnemyManager;
    std::vector<std::string> errors;

    void Refill() {
        if (computer.m_FlushFinalList->empty()) return;
        BattleIconManager& board = Board();
        // The kinds of the new panels are settled before the old ones are flushed, and new enemies
        // are taken from what was supplied, so the order matters.
        board.SetUpdateFlushFinalList(computer.m_FlushFinalList);
        board.DecideSupplyKind();
        board.CheckAffectSupplyList();
        board.CheckEmulateSupplyAndTrace();
        board.FlushFinal();
        board.SupplyFinal();
        computer.CheckAndSetEnemy(board.m_SupplyFinalList, ENEMY_POP_TYPE::NORMAL);
        computer.CheckSupplyIconAffects(board.m_SupplyFinalList);
        computer.RequestFlush({});
    }
    void Run(const std::vector<TurnEffect>& effects) {
        for (const TurnEffect& effect : effects) {
            // Asked before every effect, since the one before may have killed the player; the rest
            // of the table is then dropped.
            if (computer.IsPlayerDie()) return;
            effect.run(SkillComputer(), effect.name);
            Refill();
        }
    }

    // The line that meets most enemies, and among those the longest.
    IconList BestLine() {
        IconList best, line;
        int most = 0;
        const IconList panels = Board().GetIconList();
        // Enemies and attack panels link into one line; any other panel links only with its own
        // kind.
        const auto group = [](const BattleIcon& icon) { return icon.IsEnemy() ? BTL_ICON_KIND::ATTACK : icon.m_Kind; };
        // Goes depth first over all lines of up to five panels. line is shared and undone by
        // pop_back on the way out, while each call has its own copy of worth.
        const auto walk = [&](const auto& self, const Ref<BattleIcon>& from, int worth) -> void {
            line.push_back(from);
            // 20 outweighs whatever else fits in: five panels with one enemy are worth 24, three
            // with two enemies 41.
            worth += from->IsEnemy() ? 20 : 1;
            // Three enemies alone don't count, as a line of that group needs an attack panel too.
            // On a tie the line found first stays.
            const bool counts =
                line.Count() >= 3 && (group(*from) != BTL_ICON_KIND::ATTACK ||
                                      std::ranges::any_of(line, [](const auto& icon) { return icon->IsAttack(); }));
            if (counts && worth > most) most = worth, best = line;
            if (line.Count() < 5)
                for (const Ref<BattleIcon>& next : panels)
                    if (next->IsTrace(false) && next->IsAdjascent(*from) && group(*next) == group(*from) &&
                        !line.Contains(next))
                        self(self, next, worth);
            line.pop_back();
        };
        for (const Ref<BattleIcon>& icon : panels)
            if (icon->IsTrace(false)) walk(walk, icon, 0);
        return best;
    }

    void UseSkills() {
        // Goes over a copy of the list, so a skill that changes the members can't upset the loop.
        for (const Ptr<PlayerParam>& pl : List<Ptr<PlayerParam>>(setting.m_MemberPlParams)) {
            if (setting.m_TurnNum == 0) std::ranges::fill(pl->_skill_rest_turns, 0);
            for (std::size_t i = 0; i < pl->_skills.size(); ++i) {
                const SKILL_ID skill{pl->_skills[i]};
                // The cast to int asks about the slot; further down the same check is asked about
                // a SKILL_ID.
                if (pl->_skills[i] < 1 ||
                    computer.IsAbleInvokeSkill(pl, static_cast<int>(i)) != BTL_SKILL_ABLE::INVOKE_OK)
                    continue;
                const List<SKILL_ID> subs =
                    SkillDef::IsSelectSubSkill(skill) ? SkillDef::GetSubSkillList(skill) : List<SKILL_ID>();
                const SKILL_ID chosen = subs.empty() ? skill : UniUtil::GetRandom(subs);
                if (chosen != skill && computer.IsAbleInvokeSkill(pl, chosen) != BTL_SKILL_ABLE::INVOKE_OK) continue;
                // The slot rests even if one of its choices was played. It is set before the skill
                // runs, so whatever the skill does to the rest turns isn't overwritten.
                pl->_skill_rest_turns[i] = pl->_skill_require_turns[i];
                computer.InvokePlSkill(pl, chosen);
                computer.DoComputePlSkill(pl->_frame);
                Refill();
                ++skills;
            }
        }
        if (computer.IsAbleInvokeExSkill() != BTL_SKILL_ABLE::INVOKE_OK) return;
        computer.InvokePlExSkill();
        computer.DoComputePlSkill(setting.m_PlParam->_frame);
        Refill();
    }

    void Turn() {
        computer.CheckEnemyState();
        UseSkills();
        const IconList line = BestLine();
        // With no line to draw, SHUFFLE stands in; the empty line is still requested below and the
        // turn runs on to its end.
        if (line.empty()) {
            computer.InvokePlSkill(setting.m_PlParam, SKILL_ID::SHUFFLE);
            computer.DoComputePlSkill(0);
        }
        enemies.AddTurnAll();
        computer.RequestFlush(line);
        computer.DoComputePl();
        Refill();
        computer.DoComputeTraceAfter();
        Run(kUnderEnemies), Run(kAfterTrace), Run(kGauges);
        computer.CheckChangeStatus();
        // Looked at after this turn's skills, so energy gathered now pays for an ex skill in the
        // next turn at the earliest.
        if (setting.m_PlParam->_energy_num >= static_cast<float>(setting.m_PlParam->_next_energy_num))
            setting.m_PlParam->_has_ex_skill = true;

        // Rest turns go down before the attackers are listed and are restored only after the
        // attack, so an enemy whose wait ends now can strike this turn.
        enemies.SubRestTurnAll();
        enemies.MakeAtkEnemyList();
        computer.PfParam().ClearEmParam();
        if (!enemies.m_DoAtkNmlList.empty())
            setting.IsBattleModeTag() ? computer.DoComputeEmAtkTag() : computer.DoComputeEmAtk();
        enemies.RestoreEmAtkTurnAll();
        computer.ResetReflection();
        // A copy again, as an act may change the list. Each boss is asked just before its act,
        // since an earlier one may have killed it.
        for (const Ptr<Enemy>& boss : EnemyList(enemies.m_DoBossExt1List))
            if (!boss->IsDie() && computer.IsAbleActBossExt1(boss)) computer.DoComputeBossExt1(boss);
        enemies.RestoreEmSkillTurnAll();

        Run(kEnemiesDone), Run(kUnderEnemies);
        // Raised before the closing steps, so kTurnEnd already sees the next number.
        ++setting.m_TurnNum;
        computer.DoComputePlTurnEnd();
        computer.DoComputeEmTurnEnd();
        Refill();
        Board().SubStatusRequireTurn();
        Run(kGauges), Run(kStandUp), Run(kTurnEnd);
    }
    int skills = 0;

    void Fight(int stage, const List<Ptr<PlayerParam>>& party, int turns) {
        setting = {};
        enemies.ClearAll();
        Begin(stage, party);
        Board().GenerateInStart();
        computer.LayTraps();
        Run(kAtStart);
        for (int turn = 0; turn < turns && !computer.IsPlayerDie() && !computer.IsQuestClear(); ++turn) {
            ASSERT_NO_THROW(Turn()) << "turn " << turn;
            // Six rows of six: a gap that Refill didn't close shows in the turn it arose.
            ASSERT_EQ(Board().GetIconList().Count(), 36) << "turn " << turn;
            // Done before the loop asks again whether the player is dead: hp of 0 becomes 1, 300
            // stays.
            for (const Ptr<PlayerParam>& pl : setting.m_SetPlParams) pl->_hp = std::max(pl->_hp, 1);
        }
    }
};

// With every passive skill, every state and everything stored up, an agent sets off whatever there is.
static Ptr<PlayerParam> Gifted(const PlayerParam& pl) {
    // The agent is changed as JSON text, so fields are found by the pattern of their names and
    // needn't be listed one by one.
    static const std::regex kPassive(
        R"re("(_is_passive_\w+|_is_create_\w+|_is_tenyoku|_is_bunkon_shorai|_is_auto_repair_panel)re"
        R"re(|_is_rukus_regina|_is_occured_break_counter|_apply_\w+)":false)re");
    // A state at 0 becomes 2, unless its name goes on with a word listed here: _is_poison stays 0.
    // The comma or brace must follow the 0, or 0.5 would turn into 2.5; $2 puts it back.
    static const std::regex kState(
        R"re("(_is_(?!armor_break|poison|dead_|electric|confuse|darkness|skill_|bomb_|split|burn|bind|attack_|def_))re"
        R"re((?!dull|sleep|stun|adhesive|adirium|zombie|shrink|charm|rigid)\w+|_\w+_apply_num)":0([,}]))re");
    std::string text = std::regex_replace(ToJson(pl), kPassive, "\"$1\":true");
    text = std::regex_replace(text, kState, "\"$1\":2$2");
    return Make<PlayerParam>(FromJson<PlayerParam>(text).value());
}

TEST_F(BattlesTest, EveryAgentFightsWithAllItHas) {
    const char* many = std::getenv("ZEL_STAGES");  // a longer run
    // ZEL_STAGES=3 gives stages 10, 27 and 44, with 20, 40 and 60 passed to Agent and up to 30
    // turns each. Text that is no number counts as 0: nothing is fought, and the check of skills
    // at the end fails.
    const int stages = many ? std::atoi(many) : 1, turns = many ? 30 : 4;
    for (int id = 1; id <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++id)
        for (int i = 0; i < stages; ++i) {
            const int stage = 10 + 17 * i;
            SCOPED_TRACE(fmt::format("agent {}, stage {}", id, stage));
            errors.clear();
            ASSERT_NO_FATAL_FAILURE(Fight(stage, {Agent(id, 20 + 20 * i)}, turns));
            ASSERT_EQ(errors, std::vector<std::string>());
        }
    // Counted over all agents; without it, battles in which hardly a skill was played would pass.
    EXPECT_GT(skills, 50);
}

// Each effect by itself, on a board that has a bit of everything.
TEST_F(BattlesTest, WhateverHappensByItselfHasSomethingToDo) {
    const std::array<std::string_view, 6> board = {"AAEERR", "HHAAEE", "RRHHAX", "XEERRH", "HAAEER", "RRHHAA"};
    const auto of = [](AGENT_CAMP camp) {
        int id = 1;
        while (!AgentDef::CheckCamp(AGENT_ID{id}, camp)) ++id;
        const Ptr<PlayerParam> pl = Gifted(*Agent(id, 20));
        // What arms and levels would bring.
        for (int PlayerParam::*num :
             {&PlayerParam::_obsidian_spear_count, &PlayerParam::_celery_sword_count, &PlayerParam::_hekishou_bow_count,
              &PlayerParam::_room_cure_num, &PlayerParam::_auto_repair_panel_num, &PlayerParam::_supply_panel_num,
              &PlayerParam::_is_supply_panel, &PlayerParam::_freesia_bomb_add_turn})
            (*pl).*num = 1;
        pl->_freesia_bomb_max = pl->_is_quantum_energy = pl->_quantum_energy_max = 100;
        pl->SetBarrierBreak();
        pl->_is_hanatsuduri_c = Params::Skill2()->HanatsuduriCAvailableTurnNum;
        pl->_supply_panel_base_kind = BTL_ICON_KIND::HERB;
        pl->_divine_bressing_rate = pl->_shield_break_regenerat_heal_rate = 100;
        pl->_is_boon_heal = true, pl->_boon_hp_heal_rate = 0.1f;
        return pl;
    };
    Begin(10, {of(AGENT_CAMP::BARRACUDA), of(AGENT_CAMP::VISION), of(AGENT_CAMP::DEVELO)});
    const PlayerParam fresh = Leader();
    // True as soon as the effect returns anything. The 24 turns go through five cases by turn % 5,
    // where 0 is the plain one, so each case comes at least four times before the effect is given
    // up.
    const auto plays = [&](const TurnEffect& effect) {
        for (int turn = 0; turn < 24; ++turn) {
            Meet(board);
            for (const Ptr<Enemy>& em : enemies.m_EmList) em->Param()._hp = em->Param()._hp_max = 1'000'000'000;
            using enum ENEMY_CONDITION;
            for (const Ptr<Enemy>& em : enemies.m_EmList)
                em->SetKokuin(3, 0), em->SetKuroboshi(3, 0), em->SetMeirai(3, 0), em->SetTengan(3);
            At(0, 0).m_Effect = BTL_ICON_EFFECT::HALF;
            At(0, 2).ApplyStatus(BTL_ICON_STATUS::BOMB, false);
            At(0, 2).m_StatusDurability = 1;
            PlayerParam &pl = Leader(), &friend_ = *setting.m_MemberPlParams[1];
            // The leader starts every turn from fresh except for this counter, which is carried
            // over so that it can run on from turn to turn.
            const int rest = pl._hivoltageup_rest_turn;
            pl = fresh, pl._hivoltageup_rest_turn = rest;
            friend_._hp = friend_._hp_max;
            if (turn % 5 == 1) pl._hp = 1, pl._is_poison = 1, --pl._is_hanatsuduri_c;
            // turn is 2, 7, 12, 17 or 22 here, so turn % 2 gives 0 and 1 in alternation.
            if (turn % 5 == 2)
                pl._durability = 0, pl._is_armor_break = 1, pl._hp /= 3, pl._is_shield_fukugen = turn % 2;
            if (turn % 5 == 3) {
                friend_._hp = friend_._is_tenjiku_yon = 0;
                friend_._is_fukutsu = false;
            }
            if (turn % 5 == 4) pl._hp = 0, pl._is_fukutsu = 1;
            setting.m_TurnNum = turn;
            if (!effect.run(SkillComputer(), effect.name).empty()) return true;
        }
        return false;
    };
    // These wait for the stage, or for somebody beside the field.
    const std::set<std::string_view> others = {"MAX_NUM",     "SKILL_SHUFFLE", "BOSS_EXT1_SCREAMER", "TERRAIN_HEAT",
                                               "TERRAIN_GAS", "CHANGE_AGENT",  "MAP_LANDMINE"};
    for (const auto* table : {&kAtStart, &kEnemiesDone, &kStandUp, &kTurnEnd})
        for (const TurnEffect& effect : *table) {
            if (others.contains(effect.name)) continue;
            // The number is the effect's place in its table, from 0, and tells entries of the same
            // name apart.
            EXPECT_TRUE(plays(effect)) << effect.name << " " << &effect - table->data();
        }
    EXPECT_EQ(errors, std::vector<std::string>());
}

}  // namespace zel
