/*
 * Creates the objects a battle needs and hands the setting and the active agent's record on to
 * them. Initialize builds the parts that stay from battle to battle; SetUpUI then finds the screen
 * and a performer, and has to run before SetUp, which sets the performer up along with the
 * managers. SetUp leaves IsActive false, so Execute does nothing until somebody raises that flag.
 * Most of the small questions at the end are answered from m_Setting.
 */
#include "battle/model/hub.h"

#include "app/services/touch_effect.h"
#include "battle/model/board.h"
#include "battle/model/director.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/rules.h"
#include "battle/model/screen.h"
#include "battle/model/turn_manager.h"
#include "battle/model/tutorial_checker.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/perform.h"
#include "data/defs/skill_id.h"
#include "data/player/user_setting.h"
#include "engine/object/random.h"
#include "engine/object/world.h"
#include "engine/record/copy.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SysBattle)

static const bool kTouchesAsk = (
    IsInBattle = [] { return Sys::Battle() && Sys::Battle()->IsActive; }, true);

void SysBattle::Initialize() {
    m_IconManager = Host().Add<BattleIconManager>();
    m_TurnManager = SceneObject::New("TurnManager", &Host())->Add<BattleTurnManager>();
    m_EnemyManager = Host().Add<EnemyManager>();
    // The rules stand above this folder; a program without them still has a board.
    const TypeInfo* rules = TypeInfo::ByName("BattleSkillComputer");
    // Three steps: the skill computer if it is registered, else the plain one, else BattleRules
    // itself. The cast below isn't checked, so a type registered under either name must derive
    // from BattleRules.
    if (!rules) rules = TypeInfo::ByName("BattleComputer");
    m_Computer = static_cast<BattleRules*>(Host().Add(rules ? *rules : BattleRules::StaticType()).Get());
    // An empty setting and checker stand in from the start, because Setting() dereferences
    // m_Setting without asking.
    m_Setting = Make<BattleSetting>();
    m_TutorialChecker = Make<BattleTutorialChecker>();
}

void SysBattle::SetUpUI() {
    m_UIController = World::FindComponent<BattleScreen>();
    // Without a screen m_UIController is null and the performer starts out null too, which leads
    // to the fallbacks below.
    m_Performer = m_UIController ? m_UIController->m_Performer : Ref<BattleShow>();
    // A performer added for an earlier battle is found here again, so battles without a screen
    // don't pile them up.
    if (!m_Performer) m_Performer = Get<BattleShow>();
    if (!m_Performer) m_Performer = Host().Add<BattleShow>();  // the computer writes down what happens, seen or not
}

void SysBattle::SetUp() {
    Reset();
    m_IconManager->SetUp();
    m_TurnManager->SetUp();
    m_EnemyManager->SetUp();
    if (m_Performer) m_Performer->SetUp();
}

void SysBattle::Execute() {
    if (IsActive) m_TurnManager->Execute();
}

// The hub keeps a deep copy, so later changes to the caller's setting don't reach the battle.
// SetMemberParam runs on that copy, not on the argument.
void SysBattle::SetSetting(const BattleSetting& setting) {
    m_Setting = Make<BattleSetting>(DeepCopy(setting));
    m_Setting->SetMemberParam();
}

void SysBattle::SetTutorialChecker(const BattleTutorialChecker& checker) {
    m_TutorialChecker = Make<BattleTutorialChecker>(DeepCopy(checker));
}

// Needs a setting whose m_PlParam is filled. The performer and the screen are passed over while
// null, so SetUpUI has to come first if they are to hear of the agent.
void SysBattle::SetPlayerParam() {
    const Ptr<PlayerParam>& active = m_Setting->m_PlParam;
    m_Computer->SetPlayerParam(active);
    m_TurnManager->SetPlayerParam(active);
    m_IconManager->SetPlayerParam(active);
    if (m_Performer) m_Performer->SetPlayerParam(active);
    if (m_UIController) m_UIController->SetPlayerParam(active);
}

// The first battle goes as its teacher says.
void SysBattle::SetupProgressTutorial() {
    // A reference: the changes go straight into the record held by m_Setting.
    PlayerParam& leader = *m_Setting->m_PlParam;
    leader._eva = leader._critical = 0;
    leader.SubHP(6);
    leader._energy_num = 30;
    leader._next_energy_num = 34;  // four panels more
    leader._equip_skills[0] = SkillDef::GetSkillParam(SKILL_ID::LIMIT_BREAK, false);
    // Taken by reference so that the changes stay. The computer's list must be filled before this
    // call; over an empty one the loop does nothing.
    for (EnemyParam& em : m_Computer->m_EnemyParam) {
        em._atk_turn = 2;
        em._drop_rate = 0;
        em._is_appear_random_turn = false;
    }
}

void SysBattle::SetRandomSeed(int seed) { Random::Seed(seed); }

float SysBattle::GetBattleSpeed() const {
    // Only 1 and -1 pick a rate from the params; every other value of the user's setting gives
    // normal speed, 1.
    switch (CurrentSettings()._BattleSpeed) {
        case 1:
            return Params::Pfm()->BattleSpeedUpRate;
        case -1:
            return Params::Pfm()->BattleSpeedDownRate;
        default:
            return 1;
    }
}

void SysBattle::SetSkillExpect(bool skill_expect, bool ex_skill_expect, int frame) {
    m_Setting->m_SkillExpect = skill_expect;
    m_Setting->m_ExSkillExpect = ex_skill_expect;
    m_Setting->m_SkillExpectFrame = frame;
}

// Asked afresh at each call, so the answer changes when a key boss comes or goes.
BGM_NAME SysBattle::CurrentBattleBgm() const {
    return m_EnemyManager->IsExistKeyBoss() ? m_Setting->m_BossBgm : m_Setting->m_BattleBgm;
}

bool SysBattle::GetAutoBattleFlag() const {
    // The switch alone isn't enough: the setting must also allow auto mode.
    return m_Setting->m_SetAutoModeSwitch >= 1 && m_Setting->m_IsAvailableAuto;
}
bool SysBattle::IsSkillExpect() const { return m_Setting->m_SkillExpect; }
bool SysBattle::IsExSkillExpect() const { return m_Setting->m_ExSkillExpect; }

}  // namespace zel
