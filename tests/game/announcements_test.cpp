// All that lies across a battle or beside its board for a moment, each seen once. To look at:
//
//   WALK_PICTURES=/tmp/announcements test_game --gtest_filter='Announcements.*'
#include "battle/perform/director.h"
#include "battle/records/big_boss.h"
#include "battle/records/player_param.h"
#include "battle/ui/cutins.h"
#include "battle/ui/stage_effect.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/interface.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/player/agent_def.h"
#include "data/player/battle_order.h"
#include "data/player/user_game_data.h"
#include "engine/draw/atlas.h"
#include "player.h"

namespace zel {
namespace {

// Plays the banners, warnings and cut-ins of a battle one by one, and lays every listed veil,
// terrain and mark on its field, checking on the drawn view that each can be seen. SetUp brings
// four agents before a big boss, which the tests then use without asking whether it is there.
// Announcements go through the Performer and must end by themselves or at a tap. The field instead
// follows the battle's parameters, and shows a change once ApplyParam has been called.
class Announcements : public Player {
  protected:
    // Four agents before a great shadow.
    void SetUp() override {
        Player::SetUp();
        GoHome();
        for (const int agent : {2, 3, 4}) CurrentPlayer().ObtainAgent(AGENT_ID{agent}, 20);
        Sys::Scene()->Jump("SceneBattleTag",
                           BattleOrder{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, 3020102});
        // Being in battle isn't enough: the tests read m_BigBoss directly, so it has to exist
        // first.
        ASSERT_TRUE(Wait([] { return IsInBattle() && Sys::Battle()->m_EnemyManager->IsExistBigBoss(); }));
        WaitForTurn();
    }
    static BattlePerformer& Performer() { return static_cast<BattlePerformer&>(*Sys::Battle()->m_Performer); }
    static BattleUIStageEffect& Field() { return *Performer().Host().GetBelow<BattleUIStageEffect>(); }
    // It can be read for a moment, and is gone soon after.
    void ExpectWords(const std::string& words, float after) {
        // The wait differs by announcement, as the words take longer to appear in some. Banner and
        // cut-in must both be over before the words are looked for again, so one helper serves
        // both kinds and the next announcement starts on a clear screen.
        Pass(after);
        EXPECT_TRUE(Shows(words)) << words;
        Picture();
        EXPECT_TRUE(Wait([] { return Performer().IsBannerEnd() && Performer().IsCutinEnd(); }, 4)) << words;
        EXPECT_FALSE(Shows(words)) << words;
    }
};

TEST_F(Announcements, EachIsReadAndEnds) {
    // The order is that of BATTLE_BANNER, as the index is cast to it. Each banner is handed "12F /
    // 30F", but only number 1 is expected to show it: number 0 must read "QUEST START" all the
    // same.
    static constexpr const char* kWords[] = {"QUEST START", "12F / 30F",   "QUEST CLEAR", "BOSS KILL",  "EMERGENCY",
                                             "BOSS DEFEAT", "BOSS ESCAPE", "ENERGY MAX",  "LIMIT COMBO"};
    for (int i = 0; i < static_cast<int>(std::size(kWords)); ++i) {
        Performer().PlayBanner(BATTLE_BANNER{i}, "12F / 30F");
        ExpectWords(kWords[i], 0.4f);
    }
    Performer().PlayCaution(false);
    ExpectWords("WARNING", 0.3f);
    Performer().PlayCaution(true);
    ExpectWords("DANGER", 0.8f);

    const ENEMY_ID boss = Sys::Battle()->m_EnemyManager->m_BigBoss->Param()._id;
    const BIG_BOSS_SKILL_ID skill{5};
    Performer().PlayBossCutin(boss, skill);
    ExpectWords(SkillDef::GetBigBossSkillName(skill), 0.3f);
    // In this mode the cut-in is expected to read the skill's name; the party's test keeps the
    // mode it came with and finds the agents' names there.
    Setting().m_BattleMode = BATTLE_MODE{};  // one alone
    Performer().PlaySkillCutin(SKILL_ID::EX_1);
    ExpectWords(SkillDef::GetSkillName(SKILL_ID::EX_1), 0.3f);
}

TEST_F(Announcements, ThePartyShowsItselfOneByOneUntilSomebodyTaps) {
    const auto& members = Setting().m_MemberPlParams;
    members[1]->_hp = 0;  // who has fallen isn't there
    Performer().PlaySkillCutin(SKILL_ID::EX_1);
    // Member 1 has fallen, so 2 must follow 0. Member 3 is left out on purpose: the tap comes
    // before its turn and has to end the whole row.
    for (const std::size_t i : {0, 2}) {
        const std::string name = AgentDef::GetName(members[i]->_agent_id);
        const auto cutin = [&] { return TextOf("Skill") == name; };
        EXPECT_TRUE(Wait(cutin, 3)) << name;
        Pass(0.4f);
        Picture();
    }
    Tap({800, 450});
    EXPECT_TRUE(Performer().IsCutinEnd());
}

// The cast to the field's own type lets flags and numbers share one table: on becomes true or 1,
// off becomes false or 0. The lambdas capture nothing, so they fit plain function pointers.
#define LIES(field) [](PlayerParam& pl, bool on) { pl.field = static_cast<decltype(pl.field)>(on); }
constexpr void (*kVeils[])(PlayerParam&, bool) = {
    LIES(_is_room),         LIES(_is_whiteout),     LIES(_is_astral_vision), LIES(_is_pulse_field),
    LIES(_is_suspicious),   LIES(_is_drone_launch), LIES(_is_mekhane_field), LIES(_is_shikaihukunem),
    LIES(_is_gentsekkou),   LIES(_is_promenade),    LIES(_is_reiyouhuuzin),  LIES(_is_whitegrave),
    LIES(_is_hanatsuduri_c)};

TEST_F(Announcements, TheFieldShowsWhatLiesOnIt) {
    BattleRules& rules = *Sys::Battle()->m_Computer;
    const auto seen = [] {
        int shown = 0;
        // An entry without a widget is passed over before its host is asked. Each visible one
        // below the stage effect adds 1.
        for (const View::Entry& entry : View::Entries())
            shown += entry.widget && entry.widget->Host().GetAbove<BattleUIStageEffect>() && entry.alpha > 0;
        return shown;
    };
    // Applies the parameters, gives the field time to show them, and counts only then.
    const auto look = [&] {
        Field().ApplyParam();
        Pass(0.7f);
        Picture();
        return seen();
    };
    // Counted before anything is laid, since the field may show something even when bare; a veil
    // has to add to this.
    const int bare = look();
    for (const auto& lay : kVeils) {
        lay(*Setting().m_MemberPlParams[2], true);
        // The loop variable is a reference, so its distance from the table's start is the index of
        // the veil that failed: 0 for _is_room.
        EXPECT_GT(look(), bare) << &lay - kVeils;
        // Taken off before the next one, or that one would pass on what this one shows.
        lay(*Setting().m_MemberPlParams[2], false);
        Field().ApplyParam();
    }
    for (int terrain = 1; terrain < static_cast<int>(STAGE_TERRAIN::MAX_NUM); ++terrain) {
        rules.m_StageTerrain = STAGE_TERRAIN{terrain};
        Setting().m_StageTerrainHeatLevel = 2;
        look();
        // Terrains are looked for among the effects rather than the widgets, so the count that
        // look returns isn't used here.
        EXPECT_GT(Sys::Effect()->RootObj()->ChildCount(), 0) << terrain;
    }
    rules.m_StageTerrain = STAGE_TERRAIN::NONE;

    // All marks at once: each has a picture and room.
    EnemyParam& boss = Sys::Battle()->m_EnemyManager->m_BigBoss->Param();
    const Ptr<Atlas> pictures = Atlas::Find("States");
    const UICmnParam& texts = *Params::UICmn();
    // The index in the table is also the value of the state: entry 1 gives BIG_BOSS_SP_STATE{1}
    // and the icon to be found for it. Entry 0 is skipped, here and in the two tables below.
    for (std::size_t i = 1; i < texts.TeamRaptureSpParamTbl.size(); ++i) {
        boss._big_boss_sp_states.push_back(BIG_BOSS_SP_STATE{static_cast<int>(i)});
        EXPECT_TRUE(pictures->GetSprite(texts.TeamRaptureSpParamTbl[i]._icon_name)) << i;
    }
    for (std::size_t i = 1; i < texts.StageSpEnvParamTbl.size(); ++i) {
        rules.m_StageSpEnvList.push_back(STAGE_SP_ENV{static_cast<int>(i)});
        EXPECT_TRUE(pictures->GetSprite(texts.StageSpEnvParamTbl[i]._icon_name)) << i;
    }
    // Barriers are only checked for their pictures; none is laid on the boss.
    for (std::size_t i = 1; i < texts.TeamRaptureBarrierParamTbl.size(); ++i)
        EXPECT_TRUE(pictures->GetSprite(texts.TeamRaptureBarrierParamTbl[i]._icon_name)) << i;
    // One look after all lists are full, so that the marks have to share the room.
    look();
    for (const View::Entry& entry : View::Entries())
        if (entry.widget && entry.widget->Name() == "Mark" && entry.alpha > 0) {
            const Vec2 place = View::ToPixel(entry.widget->WorldCorners()[0]);
            // Only the first corner is checked, and it must lie strictly inside 1600 by 900: a
            // mark starting at x = 0 already fails.
            EXPECT_TRUE(place.x > 0 && place.x < 1600 && place.y > 0 && place.y < 900) << place.x << " " << place.y;
        }
}

}  // namespace
}  // namespace zel
