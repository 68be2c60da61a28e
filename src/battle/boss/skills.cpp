// The skills of big bosses. Each strikes every agent, and then does what its row tells:
//
//   BOSS_SKILL((CHAINSAW, CHAINSAW_A), Ill(ELECTRIC), Spoil(HALF))
//
// A boss's own numbers say how: the first is the blow's strength, as a factor of its attack; the second, of how many
// panels or cells; the third, for how many turns; the fourth, how likely agents fall ill, in percent; the fifth, how
// likely somebody is struck once more by skills that strike twice. Those that are 0 are as usual.
#include "app/util/random.h"
#include "battle/agent/setup.h"
#include "battle/boss/boss.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/grid_map.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/big_boss.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"

namespace zel {

// Carries out the skills of big bosses with a small vocabulary of effects on agents, board and
// boss, and a table, kSkills, that strings these words together for each skill id.
// DocomputBigBossSkill clears the last results through beginBossSkill, strikes the living agents
// and then runs the rows that hold the id. Each row makes its own set of words from the boss as it
// then is. DocomputBigBossSkillSecond only strikes again, by chance. Words leave their traces in
// PfParam and in the icon manager's lists, where later words read them, so the order within a row
// matters.
struct BossSkillWords {
    using MAP = BTL_MAP_STATUS;
    using PANEL = BTL_ICON_STATUS;
    using enum BTL_PL_STATUS;
    using FX = BTL_ICON_EFFECT;

    // Has to stay the first member: members are initialised in the order of their declaration, and
    // those below reach through computer, as param does through em.
    BattleBossComputer& computer;
    const BigBossSkillParam skill = EnemyDef::GetBigBossSkill(computer.boss().Param());
    Enemy& em = computer.boss();
    EnemyParam& param = em.Param();
    BattleIconManager& board = *computer.m_IconManager;
    const BattleCmnParam& battle = *Params::Battle();
    // Each blow of one Strike is given this same number, even if agents fall while it is going on.
    const int living = computer.livingMembers();  // when it began
    // Only values above 0 replace the usual ones, and fractions are cut off: 2.7 panels become 2,
    // while 0 becomes 4.
    const int num = Or(skill._param_2, 4), turns = Or(skill._param_3, 3), percent = Or(skill._param_4, 60);

    explicit BossSkillWords(BattleBossComputer& _computer) : computer(_computer) {}
    static int Or(float own, int usual) { return own > 0 ? static_cast<int>(own) : usual; }

    // The strength stays a float, unlike the numbers that go through Or, so 1.5 is not cut down to
    // 1.
    void Strike(PlayerParam& pl) const {
        computer.procComputeBigBossSkillDamage(pl, skill._param_1 > 0 ? skill._param_1 : 1, living);
    }
    void Strike() const {
        computer.forLiving([&](PlayerParam& pl) { Strike(pl); });
    }
    // The chance is rolled for each agent separately, so the second blow may strike several of
    // them or nobody.
    void StrikeAgain() const {
        computer.forLiving([&](PlayerParam& pl) {
            if (UniUtil::CheckRate(Or(skill._param_5, 50))) Strike(pl);
        });
    }

    // ---- Agents -----------------------------------------------------------------------------------------------------

    void Ill(BTL_PL_STATUS ill) const {
        computer.forLiving([&](PlayerParam& pl) { computer.afflict(pl, ill, percent, turns, true); });
    }
    void Ill(std::initializer_list<BTL_PL_STATUS> one_of) const {  // the same for everybody
        Ill(*(one_of.begin() + Random::Range(0, static_cast<int>(one_of.size()))));
    }
    void Weaken() const {
        computer.forLiving([&](PlayerParam& pl) { computer.weaken(pl, percent, turns, true); });
    }
    // One of the six is drawn for the whole team; they do not fall ill with all of them.
    void Any() const { Ill({POISON, CONFUSE, DARKNESS, ELECTRIC, ATK_DOWN, DEF_DOWN}); }
    // What their skills have made of them is gone.
    void Reset() const {
        // Works from _BigBossHits, which beginBossSkill empties, so only agents with a hit
        // recorded in this skill can be reset, and Strike has to come first. A blow that missed or
        // was made void spares its agent. The chance is rolled before SkillResetCondition, which
        // is not called at all when the roll fails.
        computer.forLiving([&](PlayerParam& pl) {
            for (const Ptr<BattleIconComputeResult>& hit : computer.PfParam()._BigBossHits)
                if (hit->_TargetPlNum == pl._frame && !hit->_IsPlAtkDamageInvalided && !hit->_IsPlAtkMiss)
                    hit->_IsSkillReset = UniUtil::CheckRate(percent) && SkillResetCondition(pl, true);
        });
    }

    // ---- The board --------------------------------------------------------------------------------------------------

    void Mark(PANEL status) const {
        // These five are spread with a block check and only over the panels that
        // GetAbleChangeStatusIconList offers; any other status leaves the choice to
        // SetRandomStatus. Both ways get turns + 1, which is 4 for the usual 3.
        const bool blocks = status == PANEL::FREEZE || status == PANEL::CHAIN || status == PANEL::PERMAFROST ||
                            status == PANEL::ADHESIVE || status == PANEL::ICE;
        if (blocks)
            board.SetRandomStatusWithBlockCheck(board.GetAbleChangeStatusIconList(status), status, turns + 1, 0, num,
                                                false);
        else
            board.SetRandomStatus(status, turns + 1, computer.m_PlParam->CalcHPRate(10), static_cast<float>(num),
                                  false);
    }
    // Picks up to num panels at random for Spoil, Call and Break. Enemies and panels that cannot
    // be replaced are never among them.
    IconList Take() const {
        IconList taken,
            rest = board.GetIconList([](const BattleIcon&icon) { return !icon.IsEnemy() && icon.IsReplaceValid(); });
        // Leaves out what is in m_TargettedIconList, so that a Spoil after a Mark, as for DCEASED,
        // falls on other panels. This is why Mark stands before Spoil in the rows that have both.
        for (const Ref<BattleIcon>& marked : *board.m_TargettedIconList) rest.Remove(marked);  // a moment ago
        while (!rest.empty() && taken.Count() < num) taken.push_back(UniUtil::TakeRandom(rest));
        // Can be shorter than num: if only 3 panels are left and num is 4, all 3 are taken. It can
        // also be empty, which Break checks before it uses the first one.
        return taken;
    }
    void Spoil(FX effect) const {  // panels that are worth less
        for (const Ref<BattleIcon>& icon : Take()) {
            board.ReplaceEffect(icon, effect);
            board.m_ReplacedIconList->push_back(icon);
        }
    }
    // The panel gives way to a new icon, so the newcomer is noted as replaced, not the panel that
    // was taken. Where ReplaceIconToEnemy gives nothing back, nothing is noted.
    void Call(ENEMY_POP_TYPE pop_type = ENEMY_POP_TYPE::NORMAL) const {
        for (const Ref<BattleIcon>& icon : Take())
            if (const Ref<BattleIcon> came = board.ReplaceIconToEnemy(icon, pop_type))
                board.m_ReplacedIconList->push_back(came);
    }
    // Cells get turns as they are, without the extra one that Mark adds.
    void Lay(MAP status) const { computer.LayCells(status, num, turns); }
    // Lays a single area of one row and one column; num plays no part here.
    void Lay(BTL_MAP_RECT_STATUS status) const {
        BattleGridMap& map = *board.m_GridMap;
        // Tries random places until one is valid. The limit of 50 keeps a board without room from
        // holding it here forever; in that case nothing is laid.
        for (int draw = 0; draw < 50; ++draw) {
            const int row = Random::Range(0, map.RowNum() - 1), col = Random::Range(0, map.ColNum() - 1);
            if (map.ValidRectChange(row, col, 1, 1)) return map.SetRectChange(row, col, 1, 1, status, turns);
        }
    }
    void Break(bool block) const {  // panels fall apart, in one piece or anywhere
        // For a block only the first panel taken counts, as its middle. The size then depends on
        // the neighbours and not on num. Otherwise all the taken panels go, wherever they are.
        IconList gone = Take();
        if (block && !gone.empty()) {
            const Ref<BattleIcon> middle = gone[0];
            gone = board.GetIconList([&](const BattleIcon& icon) {
                // The middle is recognised by its address, so it is included whatever IsAdjascent
                // says of a panel and itself.
                return !icon.IsEnemy() && icon.IsReplaceValid() && (&icon == middle.Get() || icon.IsAdjascent(*middle));
            });
        }
        computer.RequestFlushFinal(gone);
    }

    // ---- The boss itself --------------------------------------------------------------------------------------------

    void Barrier() const {
        // Does not ask whether there is a barrier already, unlike CheckBigBossBarrierChange, so
        // each use changes it anew. For a boss without the flag the word does nothing, and a row
        // may name it all the same.
        if (param._is_barrier_change) param.SetBarrierChange();
    }
    void Shield() const {
        // Does not look at _init_shield_charge as CheckBigBossShieldCharge does, so a skill can
        // charge the shield again later in the fight.
        if (param._is_shield_charge) param.SetShieldCharge(computer.m_BtlSetting->m_IsBigBossExtra);
    }
    void Stronger() const { computer.Grow(true); }
    void Tougher() const { computer.Grow(false); }
    void Counter() const { em.SetCounter(turns + 1); }
    // The duration comes from the common battle numbers, so the skill's third number has no effect
    // on it.
    void Jam() const { em.SetRepairJammer(battle.RepairJammer_AvailableTurnNum + 1); }
    void Helpers() const { em.SetSupportAttack(turns + 1); }
    void Wings() const { em.SetWingAttack(turns + 1); }
    void Order() const { em.SetZinsokukadan(turns + 1); }
    // Draws one mood by the rates in OneirosBuff_DevideRate and sets it for its own number of
    // turns, again not the skill's.
    void Oneiros() const {
        void (Enemy::*const moods[])(int) = {&Enemy::SetOneirosDmgcut, &Enemy::SetOneirosSpdmgcut,
                                             &Enemy::SetOneirosAtkup, &Enemy::SetOneirosEvaup};
        // Runs parallel to moods: one index serves both, so a new mood needs its entry at the same
        // place in each, and in the rates too.
        const int lasts[] = {battle.OneirosBuffDmgcut_AvailableTurnNum, battle.OneirosBuffSpdmgcut_AvailableTurnNum,
                             battle.OneirosBuffAtkup_AvailableTurnNum, battle.OneirosBuffEvaup_AvailableTurnNum};
        // The index is used unchecked and has to stay below 4, so the rate list must not be longer
        // than the two arrays.
        const int mood = UniUtil::DevideRandom(battle.OneirosBuff_DevideRate);
        (em.*moods[mood])(lasts[mood] + 1);
    }
    // Always the first of the Oneiros moods, without a draw.
    void Dream() const { em.SetOneirosDmgcut(battle.OneirosBuffDmgcut_AvailableTurnNum + 1); }
};

namespace {

// One row of the table. act is a plain function pointer, which works because the lambda in
// BOSS_SKILL captures nothing and gets the computer as an argument.
struct BossSkill {
    // Only a view of an array. In kSkills that array lives as long as the table, but a copy of a
    // row does not keep it alive.
    std::initializer_list<BIG_BOSS_SKILL_ID> ids;
    void (*act)(BattleBossComputer& computer);
};

// Strips the parentheses from the first argument of BOSS_SKILL. They are needed there so that
// several ids with commas between them pass as one macro argument.
#define IDS(...) __VA_ARGS__
// Row inherits from BossSkillWords, so the words, FX, PANEL, MAP and em can be written in a row
// without a prefix. The words are joined by the comma operator and therefore run strictly from
// left to right. The ids stand outside Row and are looked up among the BIG_BOSS_SKILL_ID names,
// while a bare ELECTRIC or SLEEP inside it is found first as a BTL_PL_STATUS.
#define BOSS_SKILL(skills, ...)                                  \
    {                                                            \
        {IDS skills}, [](BattleBossComputer& _computer) {        \
            struct Row : BossSkillWords {                        \
                using BossSkillWords::BossSkillWords;            \
                void operator()() const { (void)(__VA_ARGS__); } \
            };                                                   \
            Row{_computer}();                                    \
        }                                                        \
    }
using enum BIG_BOSS_SKILL_ID;

// CHAINSAW with all its numbers at 0 strikes with factor 1, tries ELECTRIC on each living agent
// with 60 percent for 3 turns, and then puts HALF on up to 4 panels. The strike is not written in
// the rows, as it comes before them for every skill. An id without a row does nothing more than
// strike. Words in one row share the same numbers: a third number of 5 reaches both the ill and
// the cells laid after it.
const BossSkill kSkills[] = {
    // ---- Panels and cells -------------------------------------------------------------------------------------------
    BOSS_SKILL((DEEP_DOWN, HOMING_MISSILE), Spoil(FX::USELESS)),
    BOSS_SKILL((CRIMINAL_HAZARD), Break(true)),
    BOSS_SKILL((LIGHT_SPARK), Break(false)),
    BOSS_SKILL((FLAME_DANCE, FLAME_RADIATION, FLAME_RADIATION_A), Mark(PANEL::FLAME)),
    BOSS_SKILL((POISON_BLOW), Mark(PANEL::POISON)),
    BOSS_SKILL((CORRODE_SPORE), Mark(PANEL::ACID)),
    BOSS_SKILL((COLD_SCRATCH), Mark(PANEL::FREEZE)),
    BOSS_SKILL((HOWLING), Mark(PANEL::CONFUSE)),
    BOSS_SKILL((SAND_STORM, SAND_STORM_A), Mark(PANEL::SAND_VORTEX)),
    BOSS_SKILL((SLIMY_WIND, SLIMY_WIND_A), Mark(PANEL::SLUDGE)),
    BOSS_SKILL((RIPPER, RIPPER_A), Mark(PANEL::SPLIT)),
    BOSS_SKILL((FEATHER_RAIN, FEATHER_RAIN_A), Mark(PANEL::DULL)),
    BOSS_SKILL((PELFANG, PELFANG_A), Mark(PANEL::SPLIT), em.SetAtkup(turns + 1)),
    BOSS_SKILL((SHIN_MUMYOUKEN), Mark(PANEL::SPLIT), Counter()),
    BOSS_SKILL((SAIBAKU_NEEDLE), Mark(PANEL::SAIBAKU)),
    BOSS_SKILL((KONEN), Mark(PANEL::KONEN)),
    BOSS_SKILL((AKASHIC_RECORDS), Mark(PANEL::PERMAFROST)),
    BOSS_SKILL((COMPRESSION, COMPRESSION_A), Call(ENEMY_POP_TYPE::NAGA)),
    BOSS_SKILL((WAVE_GUN, WAVE_GUN_A), Call(ENEMY_POP_TYPE::CONTROL_SYSTEM)),
    BOSS_SKILL((SKY_SLICER), Call(ENEMY_POP_TYPE::PROPELLER)),
    BOSS_SKILL((AXE_SLAM), Call(ENEMY_POP_TYPE::GUARD_BIT)),
    BOSS_SKILL((ROLLING_SAVAT), Call()),
    BOSS_SKILL((GEKKA_BIJIN), Spoil(FX::PEAT), em.SetFieldSkillLock(turns + 1)),
    BOSS_SKILL((SQUEEZE), Spoil(FX::HALF)),
    BOSS_SKILL((DEATH_POINT, FUSILLADE, FUSILLADE_A), Lay(MAP::DEATH_POINT)),
    BOSS_SKILL((ABILIDIABLADA), Lay(MAP::DEATH_POINT_2)),
    BOSS_SKILL((UPLIFT), Lay(MAP::UPLIFT)),
    BOSS_SKILL((TRIAL), Lay(MAP::KYOGEKI)),
    BOSS_SKILL((SHINING), Lay(MAP::SHINING_PRISM)),

    // ---- Agents fall ill --------------------------------------------------------------------------------------------
    BOSS_SKILL((PARALYZE_BITE, CHAINSAW, CHAINSAW_A, MANIPULATE_A), Ill(ELECTRIC), Spoil(FX::HALF)),
    BOSS_SKILL((HYPNOSIS), Ill(SLEEP), Mark(PANEL::SLEEP)),
    BOSS_SKILL((TYNY_BECK, TYNY_BECK_A), Ill(POISON), Spoil(FX::ATPOISON)),
    BOSS_SKILL((SUMMON_VOICE, SUMMON_VOICE_A), Ill(CONFUSE), Call()),
    BOSS_SKILL((MANIPULATE, DADADADADAN), Ill(ELECTRIC), Lay(MAP::DEATH_POINT)),
    BOSS_SKILL((CHAOS_VEGALDA), Ill(CONFUSE), Mark(PANEL::FLAME)),
    BOSS_SKILL((CHAOS_MOLALDA), Ill(DARKNESS), Spoil(FX::USELESS)),
    BOSS_SKILL((BRIONAC), Ill(ELECTRIC), Mark(PANEL::HELL_FLAME)),
    BOSS_SKILL((DEATH_ROLL), Ill(DEAD_POISON), Spoil(FX::USELESS)),
    BOSS_SKILL((FORGET_BOM), Ill(SILENT), Mark(PANEL::BOMB_2)),
    BOSS_SKILL((IDEA_STORE), Ill(DEF_DOWN), Mark(PANEL::PERMAFROST)),
    BOSS_SKILL((RHODES_IDOLA), Ill(ATK_DOWN), Spoil(FX::REVERSE)),
    BOSS_SKILL((GELNAGCHORAN), Weaken(), Mark(PANEL::FLAME)),
    BOSS_SKILL((BURURU_BURURU), Weaken(), Lay(MAP::DEATH_POINT)),
    BOSS_SKILL((GOLD_THROW), Ill({CONFUSE, DARKNESS}), Mark(PANEL::CHAIN)),
    BOSS_SKILL((ADHESIVE_TONGUE), Ill(DEAD_POISON), Mark(PANEL::ADHESIVE)),
    BOSS_SKILL((LAUNCHER_ELECTRICA_SPARK), Ill(ELECTRIC), Lay(MAP::ELECTRIC_FLOOR)),
    BOSS_SKILL((DELTA_SPARK), Ill(DARKNESS), Lay(MAP::CRASH)),
    BOSS_SKILL((ZUBA_ZUBA_ZUBA), Ill(SPLIT), Mark(PANEL::CHAIN)),
    BOSS_SKILL((ARM_GATLING), Ill(ATK_DOWN), Lay(MAP::LANDMINE)),
    BOSS_SKILL((DUFFBULK_FORT), Ill(BURN), Lay(MAP::LANDMINE)),
    BOSS_SKILL((THREW_KNIFE), Ill(DEAD_POISON), Lay(MAP::SPIKE_A)),
    BOSS_SKILL((HAWK_CLAW), Ill(SPLIT), Lay(MAP::SHINING_DRY)),
    BOSS_SKILL((PAVYEDASPADA), Reset(), Lay(MAP::KYOGEKI)),
    BOSS_SKILL((PHOENIXX), Ill(ELECTRIC), Reset(), Lay(MAP::OUEN)),
    BOSS_SKILL((STINKY), Reset(), Ill(ADIRIUM), Spoil(FX::USELESS), em.SetUselessReplace(turns + 1)),
    BOSS_SKILL((BLUESCORPION), Reset(), Ill(ADIRIUM), Spoil(FX::HALF), em.SetElectricFloorReplace(turns + 1)),
    BOSS_SKILL((DCEASED), Ill({DEAD_POISON, ZOMBIE}), Reset(), Mark(PANEL::REECHE), Spoil(FX::USELESS)),

    // ---- The boss grows ---------------------------------------------------------------------------------------------
    BOSS_SKILL((GUTTA_SLAPPING), Reset(), Mark(PANEL::PERMAFROST), Wings()),
    BOSS_SKILL((CUBIC_SHOT), Reset(), Lay(MAP::FOCUS), Helpers()),
    BOSS_SKILL((ONEIROS), Reset(), Ill(SLEEP), Mark(PANEL::SLEEP), Oneiros()),
    BOSS_SKILL((TITAS), Reset(), Ill(SLEEP), Shield(), Lay(MAP::LANDMINE), Oneiros()),
    BOSS_SKILL((ROC), Reset(), Any(), Shield(), Mark(PANEL::FLAME), Dream()),
    BOSS_SKILL((BEHEMOTH), Reset(), Any(), Shield(), Spoil(FX::USELESS), Stronger(), Counter()),
    BOSS_SKILL((GRIM_REAPER), Reset(), Ill({ELECTRIC, SLEEP, DEAD_POISON, DEF_DOWN, ATK_DOWN}), Shield(),
               Lay(MAP::MIASMA), Tougher()),
    BOSS_SKILL((SERGEY), Reset(), Any(), Shield(), Mark(PANEL::FLAME), Jam(), Stronger(), Counter()),
    BOSS_SKILL((HEIMDALL), Reset(), Any(), Shield(), Lay(MAP::LANDMINE), Dream()),
    BOSS_SKILL((FURIOUS), Reset(), Any(), Shield(), Lay(MAP::ELECTRIC_FLOOR), Stronger(), Helpers()),
    BOSS_SKILL((ALBORATOR), Reset(), Any(), Shield(), Lay(MAP::UPLIFT), Tougher(), Counter()),
    BOSS_SKILL((NIGHTRAPTOR), Reset(), Any(), Shield(), Spoil(FX::USELESS), Stronger(), Dream()),
    BOSS_SKILL((MARIRIEL), Reset(), Any(), Shield(), Lay(MAP::MIASMA), Dream()),
    BOSS_SKILL((MORUTA_VIRIDISU), Reset(), Ill(CONFUSE), Shield(), Lay(MAP::HYOGOKU), Jam(), Counter()),
    BOSS_SKILL((ELGO_AGNIS), Reset(), Any(), Shield(), Lay(MAP::OUEN), Counter()),
    BOSS_SKILL((CHEERLYBELL), Reset(), Lay(MAP::FOCUS), Helpers(), Jam()),
    BOSS_SKILL((ARGYROSS), Reset(), Any(), Shield(), Mark(PANEL::CHAIN), Spoil(FX::PEAT), Counter()),
    BOSS_SKILL((GRAVITON), Reset(), Any(), Shield(), Lay(MAP::HYOGOKU), Spoil(FX::HALF)),
    BOSS_SKILL((VENOMIDUS), Reset(), Ill(DEAD_POISON), Shield(), Lay(MAP::RENDOKU), Spoil(FX::ATPOISON)),

    // ---- Raptures: four each, and their barrier changes every time --------------------------------------------------
    BOSS_SKILL((VALMIA_BREAKER_1), Reset(), Ill(DEAD_POISON), Barrier(), Shield(), Spoil(FX::USELESS), Call()),
    BOSS_SKILL((VALMIA_BREAKER_2), Reset(), Barrier(), Shield(), Spoil(FX::HALF), Helpers(), Call()),
    BOSS_SKILL((VALMIA_BREAKER_3), Reset(), Ill(ELECTRIC), Barrier(), Shield(), Mark(PANEL::HELL_FLAME), Helpers(),
               Call()),
    BOSS_SKILL((VALMIA_BREAKER_4), Reset(), Barrier(), Shield(), Lay(MAP::DEATH_POINT_2), Helpers(), Call()),
    BOSS_SKILL((VULTURE_1), Ill(BIND), Barrier(), Lay(MAP::LANDMINE), Call()),
    BOSS_SKILL((VULTURE_2), Reset(), Ill(BIND), Barrier(), Lay(MAP::FOCUS), Call()),
    BOSS_SKILL((VULTURE_3), Reset(), Any(), Barrier(), Lay(MAP::FOCUS), Helpers(), Call()),
    BOSS_SKILL((VULTURE_4), Reset(), Barrier(), Lay(MAP::FOCUS), Helpers(), Call()),
    BOSS_SKILL((GLUTTONY_1), Reset(), Ill(ADIRIUM), Barrier(), Lay(MAP::ATELIER)),
    BOSS_SKILL((GLUTTONY_2, GLUTTONY_3, GLUTTONY_4), Reset(), Ill(ADIRIUM), Barrier(),
               Call(ENEMY_POP_TYPE::WORM_ORIGIN_A)),
    BOSS_SKILL((AEGIS_1, AEGIS_2, AEGIS_3, AEGIS_ORIGIN_2), Reset(), Ill(ADIRIUM), Barrier(), Shield(),
               Spoil(FX::USELESS), Helpers()),
    BOSS_SKILL((AEGIS_4), Reset(), Ill(ADIRIUM), Barrier(), Shield(), Spoil(FX::USELESS), Lay(MAP::KYOGEKI)),
    BOSS_SKILL((AEGIS_ORIGIN_1), Reset(), Ill(ADIRIUM), Barrier(), Shield(), Spoil(FX::USELESS), Helpers(), Jam()),
    BOSS_SKILL((AEGIS_ORIGIN_3), Reset(), Ill(ADIRIUM), Barrier(), Shield(), Spoil(FX::USELESS), Helpers(), Counter()),
    BOSS_SKILL((AEGIS_ORIGIN_4), Reset(), Ill(ADIRIUM), Barrier(), Shield(), Spoil(FX::USELESS), Lay(MAP::KYOGEKI),
               Jam(), Counter()),
    BOSS_SKILL((ZELEUS_1, ZELEUS_2, ZELEUS_3, ZEROZALEUS_2), Reset(), Ill(ADIRIUM), Barrier(), Shield(),
               Spoil(FX::HALF), Helpers(), Order()),
    BOSS_SKILL((ZELEUS_4), Reset(), Ill(ADIRIUM), Barrier(), Shield(), Spoil(FX::HALF), Order()),
    BOSS_SKILL((ZEROZALEUS_1), Reset(), Ill(ADIRIUM), Barrier(), Shield(), Spoil(FX::HALF), Helpers(), Jam(), Order()),
    BOSS_SKILL((ZEROZALEUS_3), Reset(), Ill(ADIRIUM), Barrier(), Shield(), Spoil(FX::HALF), Helpers(), Counter(),
               Order()),
    BOSS_SKILL((ZEROZALEUS_4), Reset(), Ill(ADIRIUM), Barrier(), Shield(), Spoil(FX::HALF), Jam(), Counter(), Order()),
    BOSS_SKILL((GODEMILIAN_1), Ill(DEAD_POISON), Barrier(), Spoil(FX::USELESS)),
    BOSS_SKILL((GODEMILIAN_2), Reset(), Barrier(), Spoil(FX::ATPOISON)),
    BOSS_SKILL((GODEMILIAN_3), Reset(), Ill(ELECTRIC), Barrier(), Mark(PANEL::HELL_FLAME)),
    BOSS_SKILL((GODEMILIAN_4), Reset(), Barrier(), Lay(MAP::DEATH_POINT_2)),
    BOSS_SKILL((BARBAROS_1), Any(), Barrier(), Lay(MAP::LANDMINE)),
    BOSS_SKILL((BARBAROS_2), Reset(), Any(), Barrier(), Lay(MAP::FOCUS)),
    BOSS_SKILL((BARBAROS_3), Reset(), Any(), Barrier(), Lay(MAP::FOCUS), Helpers()),
    BOSS_SKILL((BARBAROS_4), Reset(), Barrier(), Lay(MAP::FOCUS), Helpers()),
    BOSS_SKILL((YAMANAHASHU_1), Reset(), Ill(ADIRIUM), Barrier(), Lay(MAP::ATELIER), Spoil(FX::USELESS)),
    BOSS_SKILL((YAMANAHASHU_2), Reset(), Ill(ADIRIUM), Barrier(), Lay(MAP::ATELIER), Spoil(FX::USELESS), Counter()),
    BOSS_SKILL((YAMANAHASHU_3, YAMANAHASHU_4), Reset(), Ill(ADIRIUM), Barrier(), Lay(MAP::ATELIER),
               Lay(BTL_MAP_RECT_STATUS::PLUTO), Mark(PANEL::REECHE), Spoil(FX::USELESS)),
};

}  // namespace

// Has to run before any word is used, because the words write to the results and dereference the
// two icon lists that are made here.
void BattleBossComputer::beginBossSkill() {
    PfParam().ClearEmParam();
    PfParam().ClearBossSkillParam();
    PfParam()._BigBossHits.clear();
    m_ComputeBossExt1 = m_EmManager->m_BigBoss;
    // Asks with an empty list, so a skill without Break in its row names no panels to fall.
    RequestFlushFinal({});
    // New lists instead of emptied ones: whoever still holds the old lists keeps their contents.
    m_IconManager->m_ReplacedIconList = Make<IconList>();
    m_IconManager->m_TargettedIconList = Make<IconList>();
}

// The blow comes before the row because Reset reads the hits, and because the row's words go
// through the agents still living after it.
void BattleBossComputer::DocomputBigBossSkill() {
    beginBossSkill();
    // Made before the blow, so living counts the agents as they stood at the start.
    const BossSkillWords words(*this);
    words.Strike();
    // The search does not stop at the first match, so an id written in two rows would run both.
    for (const BossSkill& skill : kSkills)
        if (std::ranges::find(skill.ids, words.skill._skill_id) != skill.ids.end()) skill.act(*this);
    // A skill restores the countdown of the normal attack as well as its own.
    boss().RestoreSkillTurn();
    boss().RestoreAtkTurn();
}

// The second blow of skills that strike twice. It runs no row and restores no countdown, since
// DocomputBigBossSkill has done both.
void BattleBossComputer::DocomputBigBossSkillSecond() {
    // This clears the hits and icon lists of the first blow, so they have to be used up before
    // this method is called.
    beginBossSkill();
    // The words are made anew, so living is counted again and leaves out those who fell to the
    // first blow.
    BossSkillWords(*this).StrikeAgain();
}

}  // namespace zel
