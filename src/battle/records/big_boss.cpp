/*
 * Answers what a big boss can do, from its id, level and hit points. GetBigBossSkill copies the
 * skill of an ordinary boss from its own record, but for a rapture it picks one of four by the hit
 * points left and reads the arguments from a table. The other functions are fixed lists of ids, in
 * which PlainForm lets a guerrilla boss share the entry of its plain counterpart. Some entries
 * hold only for class X, which is always judged by the real id and level.
 */
#include "battle/records/big_boss.h"

#include "battle/records/enemy_param.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"

namespace zel::EnemyDef {

namespace {

using enum ENEMY_ID;
using SKILL = BIG_BOSS_SKILL_ID;

template <class T>
bool In(T value, std::initializer_list<T> list) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

// The first of a rapture's four skills.
SKILL FirstSkill(ENEMY_ID boss) {
    // Each row pairs the first skill of a set with the bosses that use it; several raptures borrow
    // the set of another boss.
    static constexpr struct {
        SKILL first;
        std::initializer_list<ENEMY_ID> bosses;
    } kOwn[] = {{SKILL::VULTURE_1, {VULTURE, RAPTURE_N_1, RAPTURE_N_13}},
                {SKILL::ZELEUS_1, {ZELEUS}},
                {SKILL::BARBAROS_1, {BARBAROS}},
                {SKILL::ZEROZALEUS_1, {RAPTURE_N_5, RAPTURE_N_9}},
                {SKILL::VALMIA_BREAKER_1, {VALMIA_BREAKER, RAPTURE_S_10, RAPTURE_S_22}},
                {SKILL::AEGIS_1, {AEGIS}},
                {SKILL::GODEMILIAN_1, {GODEMILIAN, RAPTURE_S_6, RAPTURE_S_18}},
                {SKILL::AEGIS_ORIGIN_1, {RAPTURE_S_14}}};
    // Solo and neo raptures are settled before the table is read. Team raptures come after it, so
    // that one with a row of its own keeps that row.
    if (IsBigBossSoloRapture(boss)) return SKILL::GLUTTONY_1;
    if (IsBigBossNeoRapture(boss)) return SKILL::YAMANAHASHU_1;
    for (const auto& [first, bosses] : kOwn)
        if (In(boss, bosses)) return first;
    return IsBigBossTeamRapture(boss) ? SKILL::IDEA_STORE : SKILL::CHAOS_VEGALDA;
}

// Those of guerrilla events stand right behind the others.
ENEMY_ID PlainForm(ENEMY_ID boss) {
    // The plain id is one less than the guerrilla id. Old guerrilla bosses do not follow this
    // numbering and keep their id.
    return IsBigBossGuerrilla(boss) && !IsBigBossGuerrillaOld(boss) ? static_cast<ENEMY_ID>(static_cast<int>(boss) - 1)
                                                                    : boss;
}
bool IsClassX(ENEMY_ID boss, int lv) { return IsBigBossHardClassX(boss, lv) || IsBigBossGuerrillaClassX(boss, lv); }

}  // namespace

BigBossSkillParam GetBigBossSkill(const EnemyParam& boss) {
    BigBossSkillParam skill;
    // A boss that is no rapture carries its skill and five parameters itself, and its hit points
    // do not matter.
    if (!IsBigBossAgentRapture(boss._id)) {
        skill._skill_id = boss._big_boss_skill_id;
        skill._param_1 = boss._big_boss_skill_p1, skill._param_2 = boss._big_boss_skill_p2;
        skill._param_3 = boss._big_boss_skill_p3, skill._param_4 = boss._big_boss_skill_p4;
        skill._param_5 = boss._big_boss_skill_p5;
        return skill;
    }
    const BattleCmnParam& battle = *Params::Battle();
    // Counts the thresholds that the hit points have fallen below, which gives 0 to 3. The rates
    // must run from high to low, as the loop stops at the first one not yet passed. If they were
    // 75, 50 and 25, a boss at 40 percent would be at stage 2, and one at exactly 50 percent still
    // at stage 1.
    int stage = 0;
    for (const int percent :
         {battle.AgentRaptureSkill1_HpRate, battle.AgentRaptureSkill2_HpRate, battle.AgentRaptureSkill3_HpRate}) {
        if (boss._hp >= boss.CalcHPRate(static_cast<float>(percent))) break;
        ++stage;
    }
    // This relies on the four skills of a set having consecutive ids; a new id put between them
    // would shift the later stages.
    const int id = static_cast<int>(FirstSkill(boss._id)) + stage;
    skill._skill_id = SKILL{id};
    // The skill id is also the row of the table. For an id past its end the parameters keep their
    // defaults.
    if (const auto& table = Params::UICmn()->EnemySkillParamTbl; id < table.Count()) {
        const List<float>& keys = table[id]._argument_keys;
        float* const params[] = {&skill._param_1, &skill._param_2, &skill._param_3, &skill._param_4,
                                 &skill._param_5, &skill._param_6, &skill._param_7, &skill._param_8};
        // Copies as many arguments as both sides have: surplus keys are ignored, and parameters
        // without a key stay as they were.
        for (std::size_t i = 0; i < std::min(keys.size(), std::size(params)); ++i) *params[i] = keys[i];
    }
    // For a rapture, the boss's own first parameter is a factor on the table's value, not a
    // replacement.
    skill._param_1 *= boss._big_boss_skill_p1;
    return skill;
}

bool HasSecondPart(SKILL skill) {
    // Which stage strikes twice differs by set: for GLUTTONY it is the second, for AEGIS the
    // fourth, for YAMANAHASHU the first three.
    return In(skill, {SKILL::SQUEEZE, SKILL::VALMIA_BREAKER_2, SKILL::GLUTTONY_2, SKILL::AEGIS_4, SKILL::ZELEUS_4,
                      SKILL::GODEMILIAN_2, SKILL::YAMANAHASHU_1, SKILL::YAMANAHASHU_2, SKILL::YAMANAHASHU_3,
                      SKILL::AEGIS_ORIGIN_4, SKILL::ZEROZALEUS_4});
}

bool IsBarrierChange(ENEMY_ID em_id) {
    return IsBigBossSoloRapture(em_id) || IsBigBossFortressRapture(em_id) || IsBigBossNeoRapture(em_id);
}

bool IsShieldCharge(ENEMY_ID em_id, int lv) {
    const ENEMY_ID plain = PlainForm(em_id);
    // These have a shield at any level. The first five are matched by their exact id, TITAS also
    // in its guerrilla form.
    if (In(em_id, {VULTURE, AEGIS, ZELEUS, GODEMILIAN, BARBAROS}) || plain == TITAS) return true;
    if (IsBigBossFortressSoloRapture(em_id) || IsBigBossFortressNeoRapture(em_id) || IsBigBossNeoRapture(em_id))
        return true;
    // These need class X as well. The name is matched by the plain id, but the class by the real
    // one, since guerrilla bosses have a class check of their own.
    return In(plain, {ROC, BEHEMOTH, GRIM_REAPER, SERGEY, HEIMDALL, FURIOUS, ALBORATOR, NIGHTRAPTOR, MARIRIEL,
                      MORUTA_VIRIDISU, ELGO_AGNIS, CHEERLYBELL, ARGYROSS, GRAVITON, VENOMIDUS}) &&
           IsClassX(em_id, lv);
}

bool Leaves(ENEMY_ID em_id, int lv, BOSS_ATTACK what) {
    // Joins attacks into one mask, which works because each BOSS_ATTACK is a separate bit.
    static constexpr auto kBits = [](std::initializer_list<BOSS_ATTACK> list) {
        unsigned bits = 0;
        for (const BOSS_ATTACK each : list) bits |= static_cast<unsigned>(each);
        return bits;
    };
    using enum BOSS_ATTACK;
    // The first mask holds for every level, the second is added in class X only.
    static const struct {
        ENEMY_ID boss;
        unsigned always, class_x;
    } kAttacks[] = {{NIGHTRAPTOR, kBits({POISON}), 0},
                    {MARIRIEL, 0, kBits({CHARM, USELESS, ATKUP, DEFUP})},
                    {MORUTA_VIRIDISU, kBits({STRONG_POISON}), kBits({HYOGOKU, DEATH_POINT, ATKUP})},
                    {ELGO_AGNIS, 0, kBits({SPLIT, KONEN, ATKUP, DEFUP})},
                    {CHEERLYBELL, 0, kBits({SHRINK, SHINING_DRY, ATKUP})},
                    {ARGYROSS, 0, kBits({SPLIT, PEAT, ATKUP})},
                    {GRAVITON, kBits({POISON}), kBits({HALF, ATKUP})},
                    {VENOMIDUS, 0, kBits({POISON, RENDOKU, ATKUP})}};
    const ENEMY_ID plain = PlainForm(em_id);
    // The first matching row decides, and a boss without a row leaves nothing. For MORUTA_VIRIDISU
    // and ATKUP (8192), the plain mask is 2 and shares no bit, so the answer is false; in class X
    // it is 2 + 512 + 1024 + 8192 = 9730, and the answer is true.
    for (const auto& [boss, always, class_x] : kAttacks)
        if (boss == plain) return (always | (IsClassX(em_id, lv) ? class_x : 0)) & static_cast<unsigned>(what);
    return false;
}

}  // namespace zel::EnemyDef
