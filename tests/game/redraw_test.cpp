// The screen must tell what the records say, after every skill and every turn: whatever changes when all of it is drawn
// anew, or when the battle is taken up again, was wrong; and the numbers that have risen add up to the life that was
// lost.
#include "battle/board/board_picture.h"
#include "battle/board/marks.h"
#include "battle/board/picture.h"
#include "battle/model/grid_map.h"
#include "battle/perform/director.h"
#include "battle/records/player_param.h"
#include "battle/skill/row.h"
#include "battle/ui/boss_status.h"
#include "battle/ui/screen.h"
#include "battle/ui/status.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/skill_def.h"
#include "data/player/battle_order.h"
#include "data/player/user_game_data.h"
#include "player.h"

namespace zel {
namespace {

// Turns what the battle screen shows into a map from a widget's place to its look, and compares
// two such maps around a full redraw or a resumed battle. Use plays one skill: it sets the records
// up, asks for the skill, counts the numbers that rise while it runs, then lets CompareLives hold
// them against the life lost and Check hold the screen against a redraw. Differences gather in
// m_Wrong until Tell reports them per stage. Lives and m_Told share their keys, the addresses of
// the objects the numbers rise from, and m_Told must be cleared before each count.
class Redrawn : public Player {
  protected:
    using Looks = std::map<std::string, std::string>;

    static BattleUIController& UI() { return *Sys::Battle()->m_UIController->Get<BattleUIController>(); }
    static BattlePerformer& Performer() { return *Sys::Battle()->m_UIController->m_Performer->Get<BattlePerformer>(); }

    // Adds to looks whatever can be seen below root, under keys that begin with whose. Nothing is
    // cleared, so one map can take in several roots as long as their names differ.
    static void Look(Looks& looks, const std::string& whose, const SceneObject& root) {
        for (const Ref<BattleIconConditionShowOrder>& order : root.GetAllBelow<BattleIconConditionShowOrder>()) {
            std::set<std::string> marks;  // whose turn it is to be seen doesn't matter
            for (const auto& mark : order->_IconList) marks.insert(fmt::format("{}:{}", mark.IconName, mark.Turn));
            looks[whose + " marks"] = fmt::format("{}", fmt::join(marks, " "));
        }
        for (const Ref<Widget>& widget : root.GetAllBelow<Widget>()) {
            // Widgets below a show order are left out here because the marks above already stand
            // for them, whichever of them is visible at the moment.
            if (!widget->Host().Active() || widget->Host().GetAbove<BattleIconConditionShowOrder>()) continue;
            if (widget->Host().Scale().x == 0) continue;
            std::string path;
            // Climbs from the widget to root, leaving root itself out, so the path reads from the
            // outermost name inwards and ends in a slash.
            for (const SceneObject* at = &widget->Host(); at && at != &root; at = at->Parent().Get())
                path = at->Name() + "/" + path;
            std::string look;
            if (const auto* sprite = dynamic_cast<const Sprite*>(widget.Get())) {
                // The number at the end of a sprite's name is cut off, so "fire12" and "fire3"
                // look the same. A name made of digits alone becomes empty, since npos + 1 is 0.
                look = sprite->sprite.substr(0, sprite->sprite.find_last_not_of("0123456789") + 1);
                if (sprite->style == Sprite::Style::Filled) look += fmt::format(" {:.2f}", sprite->fill);
                // A name that leads to no sprite is marked with its full text; Check reports the
                // mark even if a redraw changes nothing.
                if (!sprite->sprite.empty() && !sprite->GetSprite()) look += " PLACEHOLDER " + sprite->sprite;
            }
            if (const auto* label = dynamic_cast<const Label*>(widget.Get())) look = label->text;
            const bool passes = path.find("Words/") != path.npos || path.find("Speech/") != path.npos ||
                                path.find("States/") != path.npos;  // what is seen for a moment only
            // Widgets with the same path share one key and are strung together in the order found,
            // so a change in that order counts as a change too.
            if (!look.empty() && !passes) looks[whose + " " + path] += look + ";";
        }
    }
    static Looks Now() {
        Looks looks;
        // Icons are keyed by place: row 2, column 3 gives "panel23" or "enemy23". An icon that
        // moves therefore shows up as a difference at both places.
        for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList())
            Look(looks, fmt::format("{}{}", icon->IsEnemy() ? "enemy" : "panel", icon->m_Row * 10 + icon->m_Col),
                 icon->Host());
        Look(looks, "board", PictureOfBoard().Host());
        Look(looks, "progress", UI().m_UIProgressBar->Host());
        Look(looks, "status", UI().m_UIStatus->Host());
        Performer().ForFrames([&](BattleUIStatusPlayer& frame) {
            for (int i = 0; i < static_cast<int>(BTL_PL_STATUS_ICON::MAX_NUM); ++i)
                if (frame.IsDispStatusIcon(BTL_PL_STATUS_ICON{i}))
                    looks[fmt::format("states {}", frame.Frame())] += EnumText(BTL_PL_STATUS_ICON{i}) + " ";
        });
        if (UI().BossView()) Look(looks, "boss", UI().m_UIBossStatus->Host());
        return looks;
    }
    // Draws from the records again whatever Now reads. A part of the screen that Now looks at but
    // this leaves out could never be found wrong by Check. The boss comes last because of the
    // early return.
    static void Redraw() {
        for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList()) PictureOf(*icon).Redraw();
        Sys::Battle()->m_GridMap->ApplyTrapIcon();
        Performer().CheckPlus();
        Performer().CheckStageSkillEffect();
        UI().m_UIProgressBar->ApplyParam(false, false);
        Performer().RestoreFrames();
        Performer().ForFrames([](BattleUIStatusPlayer& frame) { frame.ApplyHaveItem(true); });
        BattleUIStatus& status = *UI().m_UIStatus;
        status.Restore_EnergyNum(), status.Restore_Stomach(true), status.ApplySkill(false), status.ApplyAtk();
        status.ApplyBuddyStatus(false);
        if (!UI().BossView()) return;
        BattleUIBossStatus& boss = *UI().m_UIBossStatus;
        boss.UpdateEmParam(), boss.ApplyState(), boss.ApplyConditions();
    }
    void Begin(const BattleOrder& order) {
        // The old battle's controller is kept in view so that the wait ends only once it is gone;
        // otherwise IsInBattle could still be answering for the battle being left.
        const auto last = Sys::Battle() ? Sys::Battle()->m_UIController : nullptr;
        Sys::Scene()->Jump("SceneBattle", order);
        ASSERT_TRUE(Wait([&] { return !last && IsInBattle(); }));
        WaitForTurn();
    }
    // Somebody to strike, something to cure, and what skills live on.
    static void Prepare(SKILL_ID skill, int user) {
        BattleIconManager& board = *Sys::Battle()->m_IconManager;
        // Fills up to four enemies: with one on the board, i runs through 1, 2 and 3. A
        // replacement that finds no place is passed over.
        for (int i = board.GetIconNum(BTL_ICON_KIND::ENEMY); i < 4; ++i)
            if (const Ref<BattleIcon> came = board.ReplaceRandomToEnemy(BTL_ICON_KIND{i}, ENEMY_POP_TYPE::NORMAL))
                came->SetDispPlus(false);
        // With 100'000 life an enemy outlasts ordinary blows, so its loss can be measured.
        // CompareLives relies on this figure with its limit of 99'000.
        for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList)
            em->Param()._hp = em->Param()._hp_max = 100'000, em->SetAppearApply(true);
        if (const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss; boss && !boss->IsDie())
            boss->Param()._hp = boss->Param()._hp_max;
        const IconList guns = board.GetReplaceIconList(BTL_ICON_KIND::ATTACK);
        if (guns.Count() > 1) {
            // One attack panel is halved and another frozen, so that skills which mend panels have
            // something to work on. This needs two such panels on the board.
            guns[0]->m_Effect = BTL_ICON_EFFECT::HALF;
            guns[1]->ApplyStatus(BTL_ICON_STATUS::ICE, false);
            guns[1]->m_StatusDurability = 2;
        }
        // Half of life and durability is missing and poison is running, so healing, repair and
        // cures all leave a visible change.
        for (const Ptr<PlayerParam>& pl : Setting().m_MemberPlParams) {
            pl->_hp = pl->_hp_max / 2, pl->_durability = pl->_durability_max / 2;
            pl->_is_poison = 3;
        }
        PlayerParam& pl = *Setting().m_MemberPlParams[user];
        // The skill goes into slot 0, the one Use asks for, with no turns left to rest.
        pl._skills[0] = static_cast<int>(skill);
        pl._skill_rest_turns[0] = 0;
        pl._energy_num = 1;
    }

    // ---- Numbers ----------------------------------------------------------------------------------------------------

    std::map<const void*, int> m_Told;  // by where they rise
    // The numbers found by the last Count, which tells a new number from one still rising.
    std::set<const void*> m_Active;
    // Only a green number that rises from an icon on the board counts as an enemy's recovery.
    // Green ones over agents stay positive, because CompareLives keeps healing and harm of agents
    // under separate keys.
    static bool IsRecovery(const BattleUIParameterNum& number) {
        const SceneObject* at = number._Anim_Pos->_Trans_Src.Get();
        return number._Label_Num->color == Color::Hex(0x8effa0) &&  // of an enemy
               std::ranges::any_of(Sys::Battle()->m_IconManager->GetIconList(),
                                   [&](const Ref<BattleIcon>& icon) { return &icon->Host() == at; });
    }
    // Adds a number once, on the first call that finds it, so it has to run at every step of a
    // wait. A 120 seen in three calls in a row adds 120; a recovery of 30 on the same enemy then
    // leaves 90.
    void Count() {
        std::set<const void*> active;
        for (const Ref<BattleUIParameterNum>& number : Performer().Host().GetAllBelow<BattleUIParameterNum>()) {
            active.insert(number.Get());
            if (!m_Active.contains(number.Get()))
                m_Told[number->_Anim_Pos->_Trans_Src.Get()] +=
                    IsRecovery(*number) ? -std::stoi(number->_Label_Num->text) : std::stoi(number->_Label_Num->text);
        }
        m_Active = active;
    }
    // Life and durability are added up for enemies, as a blow may take from either. For agents
    // they are kept apart and negated, so that before minus now is a gain: from 50 to 70 life is
    // -50 - -70 = 20.
    static std::map<const void*, int> Lives() {
        std::map<const void*, int> lives;
        for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList)
            if (em->_Icon && !em->IsDie()) lives[&em->_Icon->Host()] = em->Param()._hp + em->Param()._durability;
        if (UI().BossView()) {
            const EnemyParam& em = UI().m_UIBossStatus->m_Enemy->Param();
            lives[UI().m_UIBossStatus->m_Face.Get()] = em._hp + em._durability;
        }
        Performer().ForFrames([&](BattleUIStatusPlayer& frame) {
            const PlayerParam& pl = *frame.m_PlParam;
            lives[frame.m_TransHeal.Get()] = -pl._hp, lives[&frame.Host()] = -pl._durability;
        });
        return lives;
    }
    void CompareLives(const std::string& when, const std::map<const void*, int>& before, bool is_skill) {
        // Not const on purpose: operator[] gives 0 for an enemy that has died and is missing from
        // Lives.
        std::map<const void*, int> now = Lives();
        for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList) {
            const void* at = em->_Icon ? &em->_Icon->Host() : nullptr;
            // Enemies that came after the first count have no earlier life to compare with.
            if (!before.contains(at)) continue;
            // From 100'000 to 99'400 is a loss of 600, and the numbers must add up to 600; a
            // recovery makes both sides smaller. An enemy from Prepare that is killed outright
            // loses 100'000 or more and is passed over.
            if (const int lost = before.at(at) - now[at]; lost != m_Told[at] && lost < 99'000)
                m_Wrong["enemy numbers"].push_back(fmt::format("{} lost {} told {}", when, lost, m_Told[at]));
        }
        if (UI().BossView()) {
            const void* at = UI().m_UIBossStatus->m_Face.Get();
            if (const int lost = before.at(at) - now[at]; lost != m_Told[at])
                m_Wrong["boss numbers"].push_back(fmt::format("{} lost {} told {}", when, lost, m_Told[at]));
        }
        if (!is_skill) return;  // hearts heal those who are well, too
        Performer().ForFrames([&](BattleUIStatusPlayer& frame) {
            const void *heal = frame.m_TransHeal.Get(), *harm = &frame.Host();
            // An agent going from 500 to 450 life and from 30 to 20 durability has won -60, which
            // must match healing told minus harm told, here 0 - 60.
            const int won = before.at(heal) - now[heal] + before.at(harm) - now[harm];
            const int told = m_Told[heal] - m_Told[harm];
            if (won < 0 && won != told)  // who is healed may be told by a word alone
                m_Wrong["agent numbers"].push_back(fmt::format("{} won {} told {}", when, won, told));
        });
    }

    // Set when a wait ran out of time; the tests take it back with std::exchange and begin a new
    // battle.
    bool m_IsStuck = false;
    int m_Checks = 0;
    std::map<std::string, std::vector<std::string>> m_Wrong;  // by what was wrong, when
    void Use(SKILL_ID skill) {
        // In a tag battle the members take turns by skill number: with five of them, skill 13
        // falls to index 3. Elsewhere it is index 0.
        const int user = Setting().IsBattleModeTag() ? static_cast<int>(skill) % Setting().m_MemberPlParams.Count() : 0;
        Prepare(skill, user);
        // Prepare writes straight into the records, so the screen has to catch up first, or the
        // later Check would blame the skill for it.
        Redraw();
        Turn().m_ReqInvokeSkillIdx = 0;
        Turn().m_IsReqInvokeTagSkill = Setting().IsBattleModeTag();
        Turn().m_ReqInvokeMemberFrame = user;
        Turn().m_IsReqInvokeSkill = true;
        m_Told.clear(), m_Active.clear();
        const std::map<const void*, int> lives = Lives();
        // Never true, so it counts for the whole tenth of a second. Without it the next wait could
        // end at once, since it is still the player's turn until the request is taken up.
        Wait([&] { return Count(), false; }, 0.1f);
        if (!Wait([&] { return Count(), IsMyTurn() || IsOver(); }, 30)) {
            m_Wrong["no end"].push_back(EnumText(skill));
            m_IsStuck = true;
            return;
        }
        // A request that still stands was not taken up, so there is nothing to compare.
        if (IsOver() || Turn().m_IsReqInvokeSkill) return;
        CompareLives(EnumText(skill), lives, true);
        Check(EnumText(skill));
        // The check after a turn counts as well, so if all goes well a turn follows the fourth
        // skill and then every third: at checks 4, 8 and 12.
        if (m_Checks % 4 != 0) return;
        // What is on everybody by now works at the end of a turn.
        Trace(BestLine());
        if (!Wait([&] { return IsMyTurn() || IsOver(); }, 60)) return void(m_IsStuck = true);
        if (!IsOver()) Check("turn after " + EnumText(skill));
    }
    void Check(const std::string& when) {
        // Gives movements time to end, so that only lasting differences are left to compare.
        Pass(1.5f);
        const Looks before = Now();
        ++m_Checks;
        Redraw();
        Pass(1);
        Looks after = Now();
        // Whatever was seen before and is gone now gets an empty look, so the one loop below finds
        // things that vanished as well as those that appeared.
        for (const auto& [what, look] : before) after.try_emplace(what, "");
        for (const auto& [what, look] : after) {
            const auto was = before.find(what);
            const std::string old = was == before.end() ? "" : was->second;
            std::string key = what;
            // Digits become #, so "panel23" and "panel41" are gathered under "panel##" and one
            // mistake on many panels is told once.
            for (char& c : key)
                if (std::isdigit(static_cast<unsigned char>(c))) c = '#';
            if (old != look) m_Wrong[key].push_back(fmt::format("{} {{{}>{}}}", when, old, look));
            if (look.find("PLACEHOLDER") != look.npos) m_Wrong["placeholder " + key].push_back(look);
        }
    }
    void Tell(const BattleOrder& order) {
        for (const auto& [what, times] : m_Wrong) {
            // Only the first six cases are printed, though the count names them all. ADD_FAILURE
            // lets the test go on to the next stage.
            constexpr std::size_t kEnough = 6;
            std::string some;
            for (std::size_t i = 0; i < std::min(times.size(), kEnough); ++i) some += "\n    " + times[i];
            ADD_FAILURE() << "stage " << order.stage_id << ", " << what << ", " << times.size() << " times:" << some;
        }
        m_Wrong.clear();
    }
};

// Whether somebody can use it without a word.
static bool IsPlain(SKILL_ID id) {
    // Use only sends the request and waits; a skill that asks for a choice or a target would leave
    // it waiting until the time runs out. A number without a row is refused too.
    const SkillRow* row = SkillRow::Find(id);
    return row && !row->is_parent && !SkillDef::IsSelectSubSkill(id) && !SkillDef::IsLevelAdusterSkill(id) &&
           !SkillDef::IsTargetSelectSkill(0, id) && !SkillDef::IsTargetSelectSkillOnRevive(id);
}

// Half of the skills by somebody alone, and half by a party that a great shadow watches.
TEST_F(Redrawn, AfterEverySkill) {
    GoHome();
    BattleOrder orders[] = {{{AGENT_ID{1}}, 40}, {{AGENT_ID{1}}, 3020201}};
    for (const int id : {2, 3, 4, 5}) {
        CurrentPlayer().ObtainAgent(AGENT_ID{id}, 20);
        orders[1].agents.push_back(AGENT_ID{id});
    }
    for (int half = 0; half < 2; ++half) {
        Begin(orders[half]);
        // The first half takes the odd numbers from 1, the second the even ones from 2, so no
        // skill is used twice.
        for (int i = 1 + half; i < static_cast<int>(SKILL_ID::MAX_NUM); i += 2) {
            const SKILL_ID id{i};
            if (!IsPlain(id)) continue;
            if (IsOver() || std::exchange(m_IsStuck, false)) Begin(orders[half]);
            Use(id);
        }
        Tell(orders[half]);
    }
    // Keeps the test from passing when most skills were skipped or never taken up.
    EXPECT_GT(m_Checks, 1000);
}

TEST_F(Redrawn, AfterEveryTurn) {
    GoHome();
    for (const int id : {2, 3, 4, 5}) CurrentPlayer().ObtainAgent(AGENT_ID{id}, 20);
    for (const int stage : {15, 25, 35, 45, 40005, 40015, 40025, 3020201, 3020201}) {
        BattleOrder order{{AGENT_ID{1}}, stage};
        if (stage > 1'000'000) order.agents = {AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}, AGENT_ID{5}};
        Begin(order);
        for (int turn = 0; turn < 10 && !IsOver(); ++turn) {
            Check(fmt::format("turn {}", turn));
            // Full life each turn keeps the agents in the battle longer; the redraw shows it
            // before the counting starts.
            for (const Ptr<PlayerParam>& pl : Setting().m_MemberPlParams) pl->_hp = pl->_hp_max;
            Redraw();
            m_Told.clear(), m_Active.clear();
            const std::map<const void*, int> lives = Lives();
            Trace(BestLine());
            if (!Wait([&] { return Count(), IsMyTurn() || IsOver(); }, 60)) break;
            // Agents are left out of this comparison, as hearts gathered on the way may show more
            // healing than was needed.
            if (!IsOver()) CompareLives(fmt::format("turn {}", turn), lives, false);
        }
        Tell(order);
    }
}

TEST_F(Redrawn, AfterTheBattleIsTakenUpAgain) {
    GoHome();
    const BattleOrder order{{AGENT_ID{1}}, 40};
    Begin(order);
    for (int time = 0; time < 4; ++time) {
        // Steps of 97 take a thin sample, shifted each time: 1, 98, 195 at first, then 2, 99, 196.
        for (int i = 1 + time; i < static_cast<int>(SKILL_ID::MAX_NUM); i += 97) {
            if (!IsPlain(SKILL_ID{i})) continue;
            if (IsOver() || std::exchange(m_IsStuck, false)) Begin(order);
            Use(SKILL_ID{i});
        }
        ASSERT_TRUE(IsMyTurn()) << Where();
        const Looks before = Now();
        // Through the menu the battle is broken off, confirmed, and then resumed, so the second
        // look comes from a battle built up again.
        for (const char* button : {"メニュー", "中断する", "はい", "再開する"}) Touch(button);
        ASSERT_TRUE(Wait([] { return IsInBattle(); }));
        WaitForTurn();
        Pass(2);
        Looks after = Now();
        // As in Check, what has vanished is compared as an empty look.
        for (const auto& [what, look] : before) after.try_emplace(what, "");
        for (const auto& [what, look] : after) {
            const auto was = before.find(what);
            // The board's own list of panels has another order by now.
            if (what.starts_with("board")) continue;
            EXPECT_EQ(was == before.end() ? "" : was->second, look) << what;
        }
    }
}

}  // namespace
}  // namespace zel
