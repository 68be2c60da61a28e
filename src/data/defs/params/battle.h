// Numbers of the battle.
#pragma once

#include "data/defs/difficulty_set.h"
#include "data/defs/params/attack_option.h"
#include "engine/record/table.h"

namespace zel {

// Holds the tuning numbers of a battle as one plain record, split over a chain of structs with
// BattleCmnParam at the end. Battles read it through Params::Battle(), a pointer to a constant
// set, so nobody changes a number through it. Numbers start at 0 and lists start empty, and the
// data then fills them by field name, which makes the names part of the data format. Whether a
// field is an int, a float or a list matters as much, since it decides which rules with a star
// reach it.
enum class BIG_BOSS_SKILL_ID : int;
// Naming int here lets members and lists use the enum without its values; the full definition must
// name int too, or the two declarations clash.
enum class SKILL_ID : int;

// These two are just named here, as the battle set holds them through Ptr; code that looks inside
// needs their full definitions.
struct Trace_Logic_Condition;
struct Trace_Logic_Priority;

// The list sits one step deeper than a plain List field: the first entry is UpgradeTbl._val[0],
// not UpgradeTbl[0].
struct SO_IntTable {
    RECORD(SO_IntTable)
    List<int> _val;
};

// The same shape as SO_IntTable, but an unrelated type: a function that takes one can't be handed
// the other.
struct SO_FloatTable {
    RECORD(SO_FloatTable)
    List<float> _val;
};

// The kind of each table matches that of the player's number: UgFoodSupplyTbl holds floats as
// _food_supply_rate does, UgReflectionTbl ints as _reflection does. Change both together, or a
// fraction such as 0.25 is cut to 0 on its way into an int.
struct SO_UgTblSets {
    RECORD(SO_UgTblSets)
    SO_IntTable UgRecoverHerbTbl, UgRecoverRepairTbl, UgTankTbl;
    SO_FloatTable UgFoodSupplyTbl, UgAntibioticTbl, UgTreasureHuntTbl, UgGoldHuntTbl, UgAbsorptionTbl;
    SO_IntTable UgAutoRecoveryTbl, UgReflectionTbl;
};

struct SO_PlayerInitialParam {
    RECORD(SO_PlayerInitialParam)
    std::string _name;
    // _stomach and _stomach_max are set one by one, and nothing here holds the first at or below
    // the second, so the data has to.
    int _stomach = 0, _stomach_max = 0, _recover_herb = 0, _recover_repair = 0, _recover_herb_tag = 0,
        _recover_repair_tag = 0, _arms_atk = 0, _armor = 0, _tank = 0, _ug_arms = 0, _ug_armor = 0, _ug_tank = 0,
        _ug_max = 0;
    float _food_supply_rate = 0, _antibiotic_rate = 0, _treasure_hunt_rate = 0, _gold_hunt_rate = 0,
          _absorption_rate = 0;
    int _auto_recovery = 0, _reflection = 0;
};

// The four kinds of icon here are also the four of SO_IconGetScoreBaseParam; a new kind needs a
// field in both.
struct SO_IconGetExpBaseParam {
    RECORD(SO_IconGetExpBaseParam)
    int _exp_atk = 0, _exp_energy = 0, _exp_herb = 0, _exp_repair = 0;
};

struct SO_IconGetScoreBaseParam {
    RECORD(SO_IconGetScoreBaseParam)
    int _score_atk = 0, _score_energy = 0, _score_herb = 0, _score_repair = 0;
};

// The eight floats have no names that tell their use, and this record gives none. Look at the code
// of the skill in _skill_id before changing one; those a skill leaves out stay 0.
struct BigBossSkillParam {
    RECORD(BigBossSkillParam)
    BIG_BOSS_SKILL_ID _skill_id{};
    // A whole number such as 3 is exact in a float, up to 16777216, but needs a cast before it can
    // serve as an index.
    float _param_1 = 0, _param_2 = 0, _param_3 = 0, _param_4 = 0, _param_5 = 0, _param_6 = 0, _param_7 = 0,
          _param_8 = 0;
};

// All ints, those named rate too, so a value like 0.5 can't be held here.
struct AgentUpParamByLOSParam {
    RECORD(AgentUpParamByLOSParam)
    int _add_base_hp = 0, _add_bonus_exp_rate = 0, _add_base_atk = 0, _add_critical_rate = 0, _add_eva_rate = 0,
        _add_bonus_energy_rate = 0, _add_bonus_repair_rate = 0;
};

// The bottom of the chain. Its members are read straight from the full set, as in
// Battle()->PlDyingHPRate. A later layer must not use one of these names again: the new member
// would hide this one, and the set would carry two values under one name.
struct BattleCmnParam_1 {
    RECORD(BattleCmnParam_1)
    float AutoBattleWaitTimeBase = 0, AutoBattleWaitMaxTime = 0;
    // Unlike a single number, which can be read as 0 at once, an empty list has no entry 0, so
    // reading it before the data has filled it goes out of range.
    List<float> TypeBaseAtkCalcMulRateList, TypeArmsAtkCalcMulRateList;
    int VHAddEnemyLevel = 0;
    // HP and attack, for enemies and for big bosses, make four lists. Nothing here keeps them
    // equally long, so a new level needs an entry in all four; an index that is good in one may
    // lie past the end of another.
    List<float> DiffLevelEnemyHpMulRate, DiffLevelEnemyAtkMulRate, DiffLevelBigBossHpMulRate,
        DiffLevelBigBossAtkMulRate;
    // A factor that the data leaves out is 0, not 1: 120 times 0 is 0, so it wipes out a product
    // instead of leaving it alone. To have no effect, a factor must be written as 1.0. "x1.5" on a
    // number still at 0 gives 0 again.
    float IncompatibleBaseAtkCalcMulRate = 0, IncompatibleArmsAtkCalcMulRate = 0, EventTopBonusAgentAtkCalcMulRate = 0,
          EventBonusAgentAtkCalcMulRate = 0, BigBossTypeEnemyAdvAtkMulRate = 0, SpAttrPlAtkAddRate = 0,
          CriticalDmgMulRate = 0, DamageCutDmgMulRate = 0, BonusDmgPow = 0, BonusDmgCalc1 = 0, BonusDmgCalc2 = 0,
          BonusDmgCalcOverCorrect = 0;
    // A whole number among fractions: "*Rate": 0.2 goes past it, while "*Rate": 20 reaches it and
    // leaves the floats around it alone.
    int PlDyingHPRate = 0;
    float CriticalCheckMulRate = 0, EvaCheckMulRate = 0, ComboBonusCheckMulRate = 0, RpBonusAddNumkMulRate = 0,
          EngBonusAddNumMulRate = 0, DmgBonusGunAtkMulRate = 0, TypeNormalWeakDmgMulRate = 0,
          TypeNormalStrongDmgMulRate = 0, TypeSpecialWeakDmgMulRate = 0, TypeSpecialStrongDmgMulRate = 0,
          AllAdvantageDmgMulRate = 0, EnemyWeakDmgMulRate = 0;
    // The names ending in Tag are values of their own. Setting EnemyApperRateCompresentStart by
    // its full name leaves EnemyApperRateCompresentStartTag as it was.
    int EnemyApperRateCompresentStart = 0;
    float EnemyApperRateCompresentRate = 0;
    int EnemyApperRateCompresentStartTag = 0;
    float EnemyApperRateCompresentRateTag = 0, PassiveShellApperRateMulRate = 0, AttackSEDuplicateLockTime = 0,
          QuickGetRate = 0, QuickGetTeamRate = 0, QuickGetBetaRate = 0, GoldIconApperRate = 0;
    // Until the data sets it this is 0, so it can't be used as a divisor unchecked: dividing whole
    // numbers by 0 is undefined.
    int GoldIconStockAddStep = 0;
    float GoldIconStockAddRate = 0;
    int GoldIconStockMax = 0;
    // "*SetDmgRate": 0.1 sets SplitSetDmgRate, DeadPoisonSetDmgRate and BurnSetDmgRate together,
    // but not BombAdhereSetDmgHpRate further down, which ends in other letters and is an int.
    float OriginalPanelRate = 0, SwordPanelAddBaseAtkRate = 0, HighPanelEffectMulRate = 0, SplitSetDmgRate = 0,
          DeadPoisonSetDmgRate = 0, BurnSetDmgRate = 0, ComboShellBonusRate = 0, EnemySupportAttackDmgHpRate = 0,
          EnemyWingAttackDmgHpRate = 0;
    // Each of the nine starts with its flags off and _attack at 0. A flag added to
    // BattleAttackOption is thus off for all nine kinds until the data turns it on for each kind
    // that wants it.
    BattleAttackOption AttackOption_NormalAttack, AttackOption_Pursue, AttackOption_Missile, AttackOption_ExSkill,
        AttackOption_Counter, AttackOption_ShotSkill, AttackOption_BaseAtkSkill, AttackOption_FixedSkill,
        AttackOption_TargetBigBossSkill;
    // Two things keep a rule like "*ApperRate": 0.1 away from BakedBreadAppearRate: the name has
    // Appear in it, and the field is an int.
    int FoodSupplyAddStomach = 0, BakedBreadAppearRate = 0, BreadFixFlushCnt = 0, BreadStomach_Normal = 0,
        BreadStomach_Baked = 0;
    // "*AngryStateAtkMulRate": "x1.5" turns 1.2 into 1.8 for TinyJoe and PipinExtreme, and for
    // AgentTeamRapture further down as well. The NormalStateDmgMulRate partners keep their values.
    float PlAttackTypeCntBonusAtkMulRate = 0, BigBossTypeAdvantageAtkMulRate = 0, BigBossComboShellBonusAtkMulRate = 0,
          InterceptBarrieAtkMulRate = 0, InterceptBarrieDmgMulRate = 0, GuardBitAtkMulRate = 0, GuardBitDmgMulRate = 0,
          TinyJoeAngryStateAtkMulRate = 0, TinyJoeNormalStateDmgMulRate = 0, PipinExtremeAngryStateAtkMulRate = 0,
          PipinExtremeNormalStateDmgMulRate = 0, NekoashiHealRate = 0;
    // "NormalExtreme*": 50 gives 50 to the nine levels whose names begin so. The fields that begin
    // with NormalExtremeSp_ fit the name too, but are floats, and 50 has no point, so they stay as
    // they are.
    int NormalHard_Lv = 0, NormalExtreme_OldLv = 0, NormalExtreme_Lv = 0, NormalExtreme_LvEx2 = 0,
        NormalExtreme_LvEx3 = 0, NormalExtreme_LvCamp = 0, NormalExtreme_LvCampEx2 = 0, NormalExtreme_LvCampEx3 = 0,
        NormalExtreme_LvCampEx4 = 0, NormalExtreme_LvCampEx5 = 0, GuerrillaHard_Lv = 0, GuerrillaExtreme_OldLv = 0,
        GuerrillaExtreme_Lv = 0, GuerrillaExtreme_LvEx2 = 0, GuerrillaExtreme_LvEx3 = 0;
    float NormalSp_BigBossTypeDefMulRate = 0, NormalSp_NimbrelBurstMulRate = 0;
    // This name and the ones after it that begin with Extream differ in spelling from the
    // NormalExtremeSp_ floats, so one rule can't begin with the same letters for both groups.
    int NormalExtreamSpState_HpRate = 0;
    float NormalExtremeSp_BigBossTypeDefMulRate_1 = 0, NormalExtremeSp_NimbrelBurstMulRate_1 = 0,
          NormalExtremeSp_BigBossTypeDefMulRate_2 = 0, NormalExtremeSp_NimbrelBurstMulRate_2 = 0;
    int ExtreamSpState_HpRate = 0;
    // The five BigBossTypeDefMulRate numbers are single fields, not a list. Code that picks one by
    // number needs a switch, or a table of member pointers like the ones in agent_status.cpp.
    float ExtreamSp_NimbrelBurstMulRate = 0, ExtreamSp_BigBossTypeDefMulRate_1 = 0,
          ExtreamSp_BigBossTypeDefMulRate_2 = 0, ExtreamSp_BigBossTypeDefMulRate_3 = 0,
          ExtreamSp_BigBossTypeDefMulRate_4 = 0, ExtreamSp_BigBossTypeDefMulRate_5 = 0;
    int NimbrelBurstDmg_MaxHpRate = 0;
    float BossOrderAttack_AtkRate = 0, BossOrderDefense_DefBigBossTypeRate = 0;
    // Dmgcut, Spdmgcut, Atkup and Evaup each have a turn number here and a factor among the floats
    // that follow. A new buff needs both: with the turn number alone its factor would be 0.
    int BossOrderSupport_ReplaceNum = 0, BossOrderBackup_ReplaceNum = 0, OneirosBuffDmgcut_AvailableTurnNum = 0,
        OneirosBuffSpdmgcut_AvailableTurnNum = 0, OneirosBuffAtkup_AvailableTurnNum = 0,
        OneirosBuffEvaup_AvailableTurnNum = 0;
    float OneirosBuffDmgcutMulRate = 0, OneirosBuffSpdmgcutMulRate = 0, OneirosBuffAtkupMulRate = 0,
          OneirosBuffEvaupMulRate = 0;
    List<int> OneirosBuff_DevideRate;
    // "BigBossSpAttrRateCamp*" fits the five Camp values and "BigBossSpAttrRate*" all eight. Of
    // two rules with stars the later wins, so write the wide one first; the other way round it
    // would overwrite the Camp values.
    float BigBossSpAttrRateEx1 = 0, BigBossSpAttrRateEx2 = 0, BigBossSpAttrRateEx3 = 0, BigBossSpAttrRateCampEx1 = 0,
          BigBossSpAttrRateCampEx2 = 0, BigBossSpAttrRateCampEx3 = 0, BigBossSpAttrRateCampEx4 = 0,
          BigBossSpAttrRateCampEx5 = 0;
    // A list takes its value in brackets. "*AtkRate": 0.2 speaks to single numbers and leaves this
    // one empty.
    List<float> BehemothAccAtkRate;
    int BehemothCounterHpRate = 0;
    List<float> GrimReaperAccDefRate;
    // "BigBossAttackMap*Num": 3 fits the plain numbers and the turn numbers alike, since TurnNum
    // ends in Num as well. BigBossAttackMapOuenNum has no turn number beside it, unlike Hyogoku,
    // Death, ShiningDry and Rendoku.
    int RepairJammer_AvailableTurnNum = 0, BigBossPoisonAttackRate = 0, BigBossPoisonAttackRate2 = 0,
        BigBossCharmAttackTurnNum = 0, BigBossCharmAttackRate = 0, BigBossSplitAttackTurnNum = 0,
        BigBossSplitAttackRate = 0, BigBossShrinkAttackTurnNum = 0, BigBossShrinkAttackRate = 0,
        BigBossAttackReplaceNum = 0, BigBossAttackStatusKonenNum = 0, BigBossAttackMapOuenNum = 0,
        BigBossAttackMapHyogokuNum = 0, BigBossAttackMapHyogokuTurnNum = 0, BigBossAttackMapDeathNum = 0,
        BigBossAttackMapDeathTurnNum = 0, BigBossAttackMapShiningDryNum = 0, BigBossAttackMapShiningDryTurnNum = 0,
        BigBossAttackMapRendokuNum = 0, BigBossAttackMapRendokuTurnNum = 0;
    // No default is written here, so an unset color is whatever Color itself starts with.
    Color AgentRaptureBackgroudColor;
    // One plain value, three for Ex and five for CampEx. As each step is a field of its own, one
    // more step needs a new field and a new case in the code that picks between them.
    int AgentRaptureShieldChargeRate = 0, AgentRaptureShieldChargeRateEx1 = 0, AgentRaptureShieldChargeRateEx2 = 0,
        AgentRaptureShieldChargeRateEx3 = 0, AgentRaptureShieldChargeRateCampEx1 = 0,
        AgentRaptureShieldChargeRateCampEx2 = 0, AgentRaptureShieldChargeRateCampEx3 = 0,
        AgentRaptureShieldChargeRateCampEx4 = 0, AgentRaptureShieldChargeRateCampEx5 = 0;
    // A skill that the data leaves out has the enum's value 0 as its id. Whether that means no
    // skill depends on the enum, so check before running it.
    BigBossSkillParam AgentRaptureSkill1, AgentRaptureSkill2, AgentRaptureSkill3, AgentRaptureSkill4,
        AgentRaptureTSkill1, AgentRaptureTSkill2, AgentRaptureTSkill3, AgentRaptureTSkill4;
    int AgentRaptureSkill1_HpRate = 0, AgentRaptureSkill2_HpRate = 0, AgentRaptureSkill3_HpRate = 0,
        AgentTeamRaptureSp1_HpRate = 0, AgentTeamRaptureSp2_HpRate = 0, AgentTeamRaptureSp3_HpRate = 0,
        AgentTeamRaptureSp4_HpRate = 0;
    // The numbers after RaptureSp have gaps, and RaptureSp_ without a number is one more group,
    // not a fallback: RaptureSp6_AtkMulRate left out is 0 and does not take over
    // RaptureSp_AtkMulRate.
    float RaptureSp_NimbrelBurstMulRate = 0, RaptureSp_AtkMulRate = 0, RaptureSp_DefMulRate = 0,
          RaptureSp6_AtkMulRate = 0, RaptureSp6_DefMulRate = 0, RaptureSp4_BigBossTypeDefMulRate = 0,
          RaptureSp6_BigBossTypeDefMulRate = 0, RaptureSp7_BigBossTypeDefMulRate = 0,
          RaptureSp8_BigBossTypeDefMulRate = 0, RaptureSp9_BigBossTypeDefMulRate = 0,
          RaptureSp10_NimbrelBurstMulRate = 0, RaptureSp11_AtkMulRate = 0, RaptureSp11_DefMulRate = 0,
          RaptureSp11_BigBossTypeDefMulRate = 0, RaptureSp23_ArmsAtkRate = 0, RaptureSp24_ArmsAtkRate = 0,
          AgentTeamRaptureAngryStateAtkMulRate = 0, AgentTeamRaptureNormalStateDmgMulRate = 0,
          AgentSoloRaptureSerumPanelAppearRate = 0, AgentSoloRaptureWormOriginAAppearRate = 0;
    int AgentSoloRaptureWormOriginAReplaceNum = 0;
    // The names begin at 2, so a count of 3 picks CampCatMemberBuff_3 without a shift. There is no
    // list for 1, and the code that picks has to handle that count itself.
    List<float> CampCatMemberBuff_2, CampCatMemberBuff_3, CampCatMemberBuff_4;
    int CampCatStunTurnNum = 0;
    // Two numbers lead to a value here: the one in the name counts from 1, the index in the list
    // from 0. The second entry of the third list is CampCatHitensionCriticalMulRate_3[1].
    List<float> CampCatHitensionCriticalMulRate_1, CampCatHitensionCriticalMulRate_2, CampCatHitensionCriticalMulRate_3,
        CampCatHitensionCriticalMulRate_4, CampCatHitensionCriticalMulRate_5;
    float CampCatGuardADmgCutRate = 0, CampCatGuardBDmgCutRate = 0;
    int CampCatCharmTurnNum = 0;
    // These three end in Rates, so a rule with the name "*Rate" does not fit them; "*Rates" does.
    List<float> PassiveHpDmgAtkBoostRates, PassiveUnderWorldHpDmgAtkBoostRates, PassiveUnderWorldHpDmgBirdAtkBoostRates;
    int DivineBressingHealHpRate = 0;
    // The list and the single DivineBressingHealHpRate above don't stand in for each other.
    // "*DivineBressingHealHpRate" with [30, 40] is for the list, with 30 for the single number.
    List<int> NewDivineBressingHealHpRate, NewDivineBressingHealDurRate;
    // The plain PersonalSkillBigBossWeakAddAtkMulRate and the one ending in _One are two values.
    // Used without a star, the plain name sets just the plain field.
    float PersonalSkillBigBossWeakAddAtkMulRate_One = 0, PersonalSkillBigBossWeakAddAtkMulRate = 0,
          PersonalSkillBigBossWeakAddAtkMulRate_2 = 0, PersonalSkillBigBossWeakAddAtkMulRate_3 = 0,
          PersonalSkillBigBossWeakAddAtkMulRate_4 = 0, AnimaBigBossTypeMatchSubMulDmmgRate = 0, AccAtkUpMaxMulrate = 0,
          AccSingleAtkUpMaxMulrate = 0, GravityBombEmHPMulRate = 0, RestoreRecoverDURRate = 0,
          FightingSpiritRecoverHPRate = 0, SulfuricGasEmHPMulRate = 0;
    int ThunderboltFlushPanelNum = 0;
    float AttachmentAtkMulRate = 0;
    int AttachmentAvailableTurnNum = 0;
    float LimitBreakAtkMulRate = 0, ForceLimitAtkMulRate = 0;
    int ForceLimitAfterHp = 0;
    // GoldApperAvailableTurnNum is a float, unlike AttachmentAvailableTurnNum above. "*TurnNum": 3
    // therefore misses it; it needs a value with a point, such as 3.0.
    float RevengeAtkMulRate = 0, PowerHeartAtkMulRate = 0, GoldApperAvailableTurnNum = 0, GoldApperAddRate = 0,
          WallDmgCutMulRate = 0;
    // Nothing here keeps a Min at or below its Max, and a Max left out is 0, which is below any
    // Min greater than 0. So set them in pairs. "*ApplyNum_Max": "+1" widens each range at its
    // upper end: 2 to 4 becomes 2 to 5.
    int WallAvailableTurnNum = 0, HeartReplaceApplyNum_Min = 0, HeartReplaceApplyNum_Max = 0,
        HeartReplaceTApplyNum_Min = 0, HeartReplaceTApplyNum_Max = 0, ShellSupplyApplyNum_Min = 0,
        ShellSupplyApplyNum_Max = 0, ShellSupplyTApplyNum_Min = 0, ShellSupplyTApplyNum_Max = 0,
        ShellSupplyBGoldApplyNum_Min = 0, ShellSupplyBGoldApplyNum_Max = 0, ShellSupplyBNormalApplyNum_Min = 0,
        ShellSupplyBNormalApplyNum_Max = 0, GunReplaceApplyNum_Min = 0, GunReplaceApplyNum_Max = 0,
        EnemyTrapApplyNum_Min = 0, EnemyTrapApplyNum_Max = 0, GoldReplaceApplyNum_Min = 0, GoldReplaceApplyNum_Max = 0,
        TaitouSwordApplyNum_Min = 0, TaitouSwordApplyNum_Max = 0, HeartTradeHighApplyNum_Min = 0,
        HeartTradeHighApplyNum_Max = 0, DoubleSlashApplyNum_Min = 0, DoubleSlashApplyNum_Max = 0;
    List<int> NationBuild1ApplyNum_Devide, NationBuild2ApplyNum_Devide, NationBuild3ApplyNum_Devide;
    // SleepShotTurnNum, SleepShotTurnNum_T and SleepShotTurnNum_B are three values, and
    // "*ShotTurnNum" fits just the first of them. PoisonShotBigBossDmgMax needs care when left
    // out: code that takes the smaller of the damage and this limit gets 0 from 500 and 0.
    int GeneratorSubStomach = 0, GeneratorRecoverHPRate = 0, GeneratorAddEnergyNumRate = 0,
        TrainingAvailableTurnNum = 0, SleepShotTurnNum = 0, SleepShotTurnNum_T = 0, SleepShotTurnNum_B = 0,
        ElectricShotTurnNum = 0, StanShotTurnNum = 0, BlitzShotTurnNum = 0, PoisonShotTurnNum = 0,
        PoisonShotBigBossHpRate = 0, PoisonShotBigBossDmgMax = 0, DarknessShotTurnNum = 0, BurnShotTurnNum = 0,
        CharmShotTurnNum = 0, FearShotTurnNum = 0, ConfuseShotTurnNum = 0, FrostbiteShotTurnNum = 0,
        KokuinShotTurnNum = 0, ShakunetsuShotTurnNum = 0, EngokuShotTurnNum = 0, StunShotTurnNum = 0,
        TenganShotTurnNum = 0, KanzashiShotTurnNum = 0, CorrosiveShotTurnNum = 0;
    float CorrosiveShotDefDownMulRate = 0;
    int ArkShotTurnNum = 0, KuroboshiShotTurnNum = 0, FreezeShotTurnNum = 0, MeiraiShotTurnNum = 0,
        ColorStunShotTurnNum = 0, KaijiShotTurnNum = 0;
    List<int> KaijiShotEnemyHpRate, KaijiShotBigBossHpRate, KaijiShotBigBossMaxDmg;
    // Fractions, where the three Kaiji lists above hold whole numbers. An entry added to one of
    // the four lists adds none to the others, so code that reads them by one index needs the data
    // to keep them equally long.
    List<float> KaijiShotLevelAddRate;
    // "Hyoga*" fits HyogaEntenShotTurnNum and HyogaShotTurnNum as well as HyogaDmgRate. A 30 meant
    // for the damage rate would also become 30 turns, so use the full name for it.
    int HyogaEntenShotTurnNum = 0, HyogaDmgRate = 0, EntenDmgRate = 0, EntenShotTurnNum = 0, HyogaShotTurnNum = 0,
        RaigoDmgRate = 0, RaigoShotTurnNum = 0, ShortShotTurnNum = 0, ShokiShotTurnNum = 0, StickyBombTurnNum = 0,
        KyofuShotTurnNum = 0, MeihyoShotTurnNum = 0, KyofuDisableEmAtkRate = 0, KyofuDmgRate = 0, MeihyoDmgRate = 0,
        SenritsuShotTurnNum = 0;
    float SenritsuDefDownRate = 0;
    int InochidukuShotTurnNum = 0, InochidukuDeathRate = 0, InochidukuDmgRate = 0, KenbakuShotTurnNum = 0,
        KaramikyokujuDmgRate = 0, GekikaraShotTurnNum = 0, ToubakuShotTurnNum = 0, ToubakuDmgRate = 0,
        GenwakuShotTurnNum = 0, GenwakuDmgRate = 0, IhakuTurnNum = 0, DenkoTurnNum = 0, ExSkill1_AddBaseAtk = 0,
        ExSkill2_AddBaseAtk = 0, ExSkill3_AddBaseAtk = 0, ExSkill4_AddBaseAtk = 0;
    // A float, while ExSkill1_AddBaseAtk to ExSkill4_AddBaseAtk are ints: "*_AddBaseAtk": 100
    // fills those four, and this one takes 100.0, as do the two PierceShoot fields in
    // BattleCmnParam_2.
    float ChainBurst_AddBaseAtk = 0;
    // "*DisablePlAtkRate": 30 sets the Darkness, Ninja and Stolen values together. It misses
    // TerrainDisablePlAtkRate_SandStorm in the next struct, as that name goes on after Rate.
    int ConfuseDmgBaseMulRate = 0, DarknessDisablePlAtkRate = 0, DullAtkDownRate = 0, DullTurnNum = 0,
        SilentTurnNum = 0, BombAdhereAvailableTurnNum = 0, BombAdhereSetDmgHpRate = 0;
    float PlAtkDownMulRate = 0, PlDefDownMulRate = 0;
    int AdiriumPlAttackRate = 0;
    float AdiriumBaseAtkRate = 0, AdiriumArmsAtkRate = 0, Pierce_DmgMulRate = 0, Rapid_DmgMulRate = 0,
          Pursue_DmgMulRate = 0;
    // The three ints here and the float after them share the ending _SpecialAdd. "*_SpecialAdd": 5
    // gives 5 to the three and leaves the float at 0.
    int RecoverHerb_SpecialAdd = 0, RecoverRepair_SpecialAdd = 0, Antibiotic_SpecialAdd = 0;
    float DamageCutDmgMulRate_SpecialAdd = 0, Protecter_ArmsAtkCalcMulRate = 0;
    int NinjaDisablePlAtkRate = 0, StolenDisablePlAtkRate = 0, StolenEscapeCountdown = 0;
    float StolenPickupMainSetAppearRate = 0, StolenPickupHelperSetAppearRate = 0, Immunity_DmgMulRate = 0,
          RimDemSem_DmgMulRate = 0, Plant_AutoHealRate = 0, Propeller_AutoHealRate = 0, Propeller_ReflectDmgRate = 0;
    int Suphic_SubCriticalRate = 0;
    float Raphic_DmgReflectRate = 0;
};

// A function that takes const BattleCmnParam_2& can be given the full set, but sees just the
// fields of this layer and the one below. Taken by value instead of by reference, the fields of
// the upper layers would be cut off.
struct BattleCmnParam_2 : BattleCmnParam_1 {
    // The base is named twice, in the struct line and in RECORD; change the two together.
    RECORD(BattleCmnParam_2, BattleCmnParam_1)
    int Dephic_SubHitRate = 0, Mu_DeathEnchanceAdiriumRate = 0;
    float BossAtkupMulRate = 0, BossSnatchAtkupMulRate = 0;
    // BossLazyWaitTurn ends in Turn without Num, as do the SwitchAgent turns below, so rules for
    // "*TurnNum" pass them by.
    int BossSnatchOverflowIconNum = 0, BossSnatchOverflowTurnNum = 0, BossBlueSpoilHealVal = 0, BossLazyWaitTurn = 0,
        BossLazySkillEnemyNum = 0;
    // For rules, the names of all layers lie in one space. "Pricilla*": "x1.5" changes the seven
    // Pricilla rates here and, two structs up, PricillaOriginAtkNum and PricillaOriginAtkRate as
    // well.
    float BossShield_DmgMulRate = 0, BossShield_AtkMulRate = 0, BossKonka_DmgHpRate = 0, BossKonka_DmgDurRate = 0,
          BossReflectSoloDmgRate = 0, BossReflectDmgRate = 0, PricillaHpHealRate = 0, PricillaAddAtkRate = 0,
          PricillaAddDmgCutRate = 0, PricillaTransformHealRate = 0, PricillaTransformHpRate = 0,
          PricillaTransform2DmgCutRate = 0, PricillaTransform2AdvDmgCutRate = 0;
    // The kind of trap stands at the end of the name. "TrapDmgRate_*": 10 sets the damage of all
    // kinds that have one, while "Trap*_Rockfall": 3 gives 3 to the turns and the damage rate of
    // one kind alike. Not every kind has every number: there is no TrapDmgRate_Rock, for example.
    int TrapDestroyRestTurn = 0, TrapDmgRate_Spear = 0, TrapDurability_Ice = 0, TrapRefreshTurn_Ice = 0,
        TrapRefreshTurn_Grass = 0, TrapRefreshTurn_Rock = 0, TrapApperRate_Rock = 0, TrapDurability_Bomb_Min = 0,
        TrapDurability_Bomb_Max = 0, TrapDmgRate_Bomb = 0, TrapAddIntervalTurn_Dust = 0, TrapAvailableTurn_Dust = 0,
        TrapMaxCnt_Dust = 0, TrapRefreshTurn_SandVortex = 0, TrapAvailableTurn_SandVortex = 0,
        TrapAffectedRate_SandVortex = 0, TrapRefreshTurn_BarbedWire = 0, TrapAddIntervalTurn_BarbedWire = 0,
        TrapAvailableTurn_BarbedWire = 0, TrapMaxCnt_BarbedWire = 0, TrapDmgRate_BarbedWire = 0, TrapDmgRate_Spike = 0,
        TrapAvailableTurn_Spike = 0, TrapAvailableTurn_Uplift = 0, TrapRefreshTurn_Uplift = 0,
        TrapAvailableTurn_Kyogeki = 0, TrapRefreshTurn_Kyogeki = 0, TrapAvailableTurn_ShiningPrism = 0,
        TrapRefreshTurn_ShiningPrism = 0, ShiningPrismApplyNum_Min = 0, ShiningPrismApplyNum_Max = 0,
        TrapDurability_SpikeVine = 0, TrapDmgRate_SpikeVine = 0, TrapDurability_PoisonVine = 0, TrapDmgRate_Reeche = 0,
        TrapDurability_Adhesive = 0, TrapAdheiveAvailableTurnNum = 0, TrapDmgRate_AcidBomb = 0,
        TrapAtkDefDownRate_AcidBomb = 0, TrapAvailableTurn_ElectricFloor = 0, TrapRefreshTurn_ElectricFloor = 0,
        TrapDmgRate_ElectricFloor = 0, TrapSplitTurn_ElectricFloor = 0, TrapAvailableTurn_Crash = 0,
        TrapRefreshTurn_Crash = 0, TrapRefreshTurn_Landmine = 0, TrapDurability_Landmine = 0,
        TrapAvailableTurn_ShiningDry = 0, TrapRefreshTurn_ShiningDry = 0, TrapReplaceNum_ShiningDry = 0,
        TrapRefreshTurn_Focus = 0, TrapAvailableTurn_Focus = 0, TrapDeathRate_Focus = 0, TrapDmgRate_Focus = 0,
        TrapRefreshTurn_Atelier = 0, TrapAvailableTurn_Atelier = 0, TrapAdiriumRate_Atelier = 0,
        TrapRefreshTurn_Ouen = 0, TrapAvailableTurn_Ouen = 0, TrapParalyzeRate_Ouen = 0, TrapDmgRate_Ouen = 0,
        TrapReplaceNum_Ouen = 0, TrapRefreshTurn_Miasma = 0, TrapAvailableTurn_Miasma = 0, TrapZombieRate_Miasma = 0,
        TrapRefreshTurn_Turning = 0, TrapRefreshTurn_Split = 0, TrapRefreshTurn_Rinpun = 0,
        TrapAvailableTurn_Rinpun = 0, TrapDmgRate_Rinpun = 0, TrapParalyzeTurn_Rinpun = 0, TrapRefreshTurn_Rockfall = 0,
        TrapAvailableTurn_Rockfall = 0, TrapDmgRate_Rockfall = 0, TrapRefreshTurn_Hyogoku = 0,
        TrapAvailableTurn_Hyogoku = 0, TrapRigidRate_Hyogoku = 0, TrapDmgRate_Hyogoku = 0, TrapReplaceNum_Hyogoku = 0,
        TrapRefreshTurn_Bakufun = 0, TrapAvailableTurn_Bakufun = 0, TrapDmgRate_Bakufun = 0, TrapSplitTurn_Bakufun = 0,
        TrapRefreshTurn_Rendoku = 0, TrapAvailableTurn_Rendoku = 0, TrapDmgRate_Rendoku = 0,
        TrapDeadPoisonTurn_Rendoku = 0, TrapRefreshTurn_Mouka = 0, TrapAvailableTurn_Mouka = 0, TrapDmgRate_Mouka = 0,
        TerrainDmgRate_Heat = 0;
    float TerrainDmgMulRate_HighWind = 0;
    int TerrainDisablePlAtkRate_SandStorm = 0;
    float TerrainAtkDmgMulRate_Rain = 0;
    // "TerrainDmgRate_*": 5 sets this one and TerrainDmgRate_Heat above. The factors of the other
    // terrains are floats and need values with a point.
    int TerrainDmgRate_Gas = 0;
    float TerrainHealRateMulRate_Marsh = 0, TerrainArmsAtkRateMulRate_Snow = 0;
    // Code that climbs through the steps has to stop at the last entry, and has to ask first
    // whether there is one: for an empty list the last index would be 0 - 1.
    List<float> TerrainArmsAtkRateMulRate_SnowStep;
    float TerrainMagnetismHpMulRate = 0, SpEnv_NimbrelBurstMulRate = 0;
    int Survive_SoulTurnNum = 0, Survive_SoulPopTraceRate = 0, Survive_SoulPopIssenRate = 0, SwitchAgentRestTurn = 0,
        SwitchAgentSkillLockTurn = 0, SwitchAgentRestTurnTag = 0, SwitchAgentSkillLockTurnTag = 0,
        SupportFriendStatusRate = 0, SupportOtherStatusRate = 0, SupportTeamStatusRate = 0, SupportTeamSkillAddRate = 0,
        SupportTeamScoreRate = 0;
    // An alpha of 0 is fully transparent, so SelectingElseIconAlpha must be set for its icons to
    // show. The offsets may be negative. "*OfsX": "+1" shifts all three X values and leaves Y
    // alone.
    float SelectingElseIconAlpha = 0, TotalPlAtkLabelOfsX = 0, TotalPlAtkLabelOfsY = 0, TotalKindLabelOfsX = 0,
          TotalKindLabelOfsY = 0, LimitComboOfsX = 0, LimitComboOfsY = 0;
    List<float> TraceSeComboStartPitch, TraceSeComboPlusPitch;
    float NotReadyAttackEmIconAlpha = 0, EmNmlAtkAllEvacuateWaitTime = 0, EmNmlAtkPartEvacuateWaitTime = 0;
    int DmgInvalidGunCnt_Fortress = 0;
    float Flush_Full_BonusRate = 0;
    // "*_BaseScore": "x1.5" turns 100 into 150 for seven scores and does not touch
    // TypeAdvantage_BonusScore. These are ints, so an odd score can't keep its exact result: 5
    // would become 7.5.
    int Ability_BaseScore = 0, GoldPanel_BaseScore = 0, TypeAdvantage_BonusScore = 0, SpSkill_BaseScore = 0,
        BonusSkill_BaseScore = 0, TankMax_BaseScore = 0, RepairMax_BaseScore = 0, Floor_BaseScore = 0;
    List<float> FlushPanel_BonusRate;
    int DelayEmTurnNum = 0;
    float BurstEmHPDamageMulRate = 0, VenomDeathRate = 0, HeartBreakDeathRate = 0;
    int JammingEmBindTurnNum = 0, BraveGunPanelStartComboNum = 0;
    float BraveAtkMulRate = 0;
    // The Beta value does not fall back on the plain one. With OpeneyesAvailableTurnNum at 3 and
    // nothing said about Beta, the Beta number is 0, not 3.
    int OpeneyesAvailableTurnNum = 0, OpeneyesBetaAvailableTurnNum = 0;
    float OpeneyesEvaCriticalMulRate = 0, PowerbreakAtkDefMulRate = 0;
    int PowerbreakEmBreakTurnNum = 0;
    float DefBreakDmgMulRate = 0, MentalBreakAtkMulRate = 0, MentalBreakDmgMulRate = 0;
    // The family goes on in BattleCmnParam_3 with MentalBreakSigmaEmBreakTurnNum.
    // "MentalBreak*EmBreakTurnNum" reaches Sigma there just as it reaches Beta here.
    int MentalBreakEmBreakTurnNum = 0, MentalBreakBetaEmBreakTurnNum = 0, DarknessAvailableTurnNum = 0,
        DarknessDisableEmAtkRate = 0;
    float CounterPlAtkMulRate = 0;
    int ParalyzeShotTurnNum = 0, AcidShotTurnNum = 0;
    float AetherShotAtkMulRate = 0, GraySmogDamageHpRate = 0;
    int EnemyPoisonAvailableTurnNum = 0;
    // "*PoisonDmgRate": 0.1 sets both poisons. To make the high one stronger, add its full name
    // with 0.2; full names win over names with a star, so the plain one keeps 0.1.
    float EnemyPoisonPoisonDmgRate = 0, EnemyHighPoisonPoisonDmgRate = 0, FobiddenHandAddAtkRate = 0;
    int TranceAvailableTurnNum = 0, TranceBetaAvailableTurnNum = 0;
    float TranceAtkMulRate = 0, TranceDmgCutMulRate = 0, TranceEvaMulRate = 0, TranceCriticalMulRate = 0;
    // ReploadApplyNum and ReloadApplyNum differ by one letter and are two values. Check which one
    // the code reads before tuning either.
    int ReploadApplyNum = 0, ProvocationApplyNum = 0, ReloadApplyNum = 0, EncourageAvailableTurnNum = 0,
        EncourageBetaAvailableTurnNum = 0;
    float EncourageAtkMulRate = 0;
    int HassouAvailableTurnNum = 0;
    float HassouAtkMulRate = 0, KotsusaiAtkMulRate = 0;
    int KotsusaiEmBreakTurnNum = 0;
    float SupportFireAtkRate = 0;
    int SavingHeartApplyNum_Min = 0, SavingHeartApplyNum_Max = 0, BurnBomAvailableTurnNum = 0;
    float EnemyBurnDmgRate = 0, EnemyShakunetsuDmgRate = 0, EnemyBlitzDmgRate = 0;
    int FreezeBomAvailableTurnNum = 0;
    float FreezeBomHitRate = 0;
    int SmokeBomAvailableTurnNum = 0;
    float SmokeBomEmBreakAtkMulRate = 0;
    int ShakubukuAvailableTurnNum = 0, ShakubukuReplaceNum = 0;
    float RaiteiTranceMulAtkRate = 0;
    int NarukamiAvailableTurnNum = 0;
    float NarukamiTranceAddAtkRate = 0;
    int RasetsuAvailableTurnNum = 0;
    float RaikoEmHPMulRate = 0, RaikoHealHpRate = 0;
    int HealRepairApplyNum = 0, HealHeartApplyNum = 0, AbsorbutionAvailableTurnNum = 0, AbsorbutionPlAtkHealRate = 0,
        FirstAidAvailableTurnNum = 0, FirstAidRate = 0, GuraduHealAvailableTurnNum = 0, GuraduHealRate = 0;
    // A fraction, where the heal rates just above are whole numbers. Values can't be moved between
    // the two as they are: 0.3 put into an int is 0.
    float ReviveBetaHealHpRate = 0;
    // SpitFireEmHPMulRate is an int, though RaikoEmHPMulRate above and RailGunEmHPMulRate below
    // are floats. "*EmHPMulRate": 0.2 reaches those two and not this one.
    int SpitFireAttackNumMin = 0, SpitFireAttackNumMax = 0, SpitFireEmHPMulRate = 0, NocturneAvailableTurnNum = 0,
        KnightsGuardAvailableTurnNum = 0, ShellGuardCount = 0, CoralFearEmTurnNum = 0, CoralFearBetaEmTurnNum = 0;
    float EnemyFearEmAtkDownRate = 0;
    // Min and Max follow Num without an underscore here, as in SpitFireAttackNumMin, so a rule for
    // "*_Min" does not fit them.
    int BindNetAvailableNumMin = 0, BindNetAvailableNumMax = 0, DarkFogAvailableTurnNum = 0,
        ShockCapeAvailableTurnNum = 0;
    float ShockResistanceDmgCutMulRate = 0, ShockResistancePlAtkDownRate = 0;
    int ShukiAvailableTurnNum = 0, DokukeAvailableTurnNum = 0, SkiningAvailableTurnNum = 0;
    float SkiningAtkMulRate = 0, SkiningDefDownMulRate = 0;
    int ParalyzeShotBetaAvailableTurnNum = 0, ShellProtectAvailableCount = 0, ModeSwitchAvailableTurnNum = 0;
    float ModeSwitchAtkMulRate = 0, ModeSwitchDefDownMulRate = 0, ModeSwitchEvaMulRate = 0,
          ModeSwitchCriticalMulRate = 0, MirageGalaRecoverDURRate = 0, TargettingArmsAddAtkRate = 0;
    int GokuenAvailableTurnNum = 0;
    float GokuenDmgCutMulRate = 0;
    int EngangekiAvailableTurnNum = 0, EngangekiBetaAvailableTurnNum = 0;
    float EngangekiDefBreakDmgMulRate = 0;
    int HasaidanAttackNumMin = 0, HasaidanAttackNumMax = 0, GiganhekiCount = 0, YumeichijinAvailableTurnNum = 0;
    float YumeichijinAtkDmgRate = 0, YumeichijinTranceAddRate = 0;
    int AssaultGoldApplyNum_Min = 0, AssaultGoldApplyNum_Max = 0, AssaultTotalApplyNum_Min = 0,
        AssaultTotalApplyNum_Max = 0;
    float TopGearBetaRecoverDURRate = 0;
    int MaidKnowledgeAvailableTurnNum = 0, HoudenAvailableTurn = 0, BarrierAvailableTurn = 0;
    float BarrierDmgMulRate = 0, SoujutsuAtkMulRate = 0, SoujutsuDmgMulRate = 0;
    int SoujutsuEmBreakTurnNum = 0, KamaitachiAvailableTurnNum = 0;
    float KamaitachiDmgCutMulRate = 0, KamaitachiTranceAddMulRate = 0;
    int SanctuaryAvailableTurnNum = 0;
    float SanctuaryBaseHealRate = 0, VenomBetaHealRate = 0;
    int HakurouAvailableTurnNum = 0;
    float HakurouBaseAtkDownRate = 0;
    int ReppuAttackNumMin = 0, ReppuAttackNumMax = 0, PullingAvailableTurnNum = 0, PullingReplaceNum = 0,
        AwakeAvailableTurnNum = 0;
    float DetoxSigmaHealRate = 0;
    int BackShootAvailableTurnNum = 0;
    float PierceShoot_AddBaseAtk = 0, PierceShootBeta_AddBaseAtk = 0;
    int AllCounterAvailableTurnNum = 0;
    // StepTrance and StepTrance2 have four factors at three steps each, 24 fields in all, with the
    // step in the name instead of an index. "StepTrance*_Step3": "x1.5" changes eight of them, the
    // two for DmgCut included, so see first whether a larger number is the stronger one there.
    float SangeEnergyBaseRate = 0, SangeEnergyAddRate = 0, StepTranceAtkMulRate_Step1 = 0,
          StepTranceAtkMulRate_Step2 = 0, StepTranceAtkMulRate_Step3 = 0, StepTranceDmgCutMulRate_Step1 = 0,
          StepTranceDmgCutMulRate_Step2 = 0, StepTranceDmgCutMulRate_Step3 = 0, StepTranceEvaMulRate_Step1 = 0,
          StepTranceEvaMulRate_Step2 = 0, StepTranceEvaMulRate_Step3 = 0, StepTranceCriticalMulRate_Step1 = 0,
          StepTranceCriticalMulRate_Step2 = 0, StepTranceCriticalMulRate_Step3 = 0, StepTrance2AtkMulRate_Step1 = 0,
          StepTrance2AtkMulRate_Step2 = 0, StepTrance2AtkMulRate_Step3 = 0, StepTrance2DmgCutMulRate_Step1 = 0,
          StepTrance2DmgCutMulRate_Step2 = 0, StepTrance2DmgCutMulRate_Step3 = 0, StepTrance2EvaMulRate_Step1 = 0,
          StepTrance2EvaMulRate_Step2 = 0, StepTrance2EvaMulRate_Step3 = 0, StepTrance2CriticalMulRate_Step1 = 0,
          StepTrance2CriticalMulRate_Step2 = 0, StepTrance2CriticalMulRate_Step3 = 0;
    int SupplyShellSAvailableTurn = 0;
    float SupplyShellSApperRate = 0;
    int SupplyShellHAvailableTurn = 0;
    float SupplyShellHApperRate = 0;
    int RedTrapAvailableTurnNum = 0, RedTrapSetNum = 0;
    // Bosses have a value of their own, without a fallback. "*DmgMaxHpRate": 0.1 misses the names
    // that end in Boss, and RedTrapDmgMaxHpRateBoss stays 0 until a rule names it too.
    float RedTrapDmgMaxHpRate = 0, RedTrapDmgMaxHpRateBoss = 0;
    int BlueTrapAvailableTurnNum = 0, BlueTrapSetNum = 0, BlueTrapParalyzeAvailableTurnNum = 0,
        EscapePointAvailableTurnNum = 0, EscapePointSetNum = 0, EscapeAvailableTurnNum = 0, CheerUpAvailableTurnNum = 0;
    float CheerUpAtkMulRate = 0, CheerUpCriticalMulRate = 0, RailGunEmHPMulRate = 0;
    int RailGunParalysisAvailableTurn = 0;
    float ParticleGunEmHPMulRate = 0;
    int ParticleGunDarknessAvailableTurn = 0, VictimAvailableTurnNum = 0;
    float VictimAtkMulRate = 0;
    int EnsouAvailableTurnNum = 0;
    float EnsouDmgCutMulRate = 0;
    int EnsouHealDurRate = 0, EnkaiAvailableTurnNum = 0;
    float EnkaiDmgMaxHpRate = 0, EnkaiDmgMaxHpRateBoss = 0;
    int EnkaiBurnAvailableTurnNum = 0, AssaultFieldAvailableTurnNum = 0;
    float AssaultFieldAtkMulRate = 0, AssaultFieldDmgCutMulRate = 0, KyokusekihakuEmHPMulRate = 0;
    // Kyokushihaku here and Kyokusekihaku in the line above are two names: "Kyokushihaku*" fits
    // the turn number and the factor that follow, but not KyokusekihakuEmHPMulRate.
    int KyokushihakuAvailableTurnNum = 0;
    float KyokushihakuDmgCutMulRate = 0, RabirthHealHpRate = 0;
    int HighVenomAntiBioAvailableTurn = 0, BlackholeAvailableTurnNum = 0, BlackholeTrapSetNum = 0,
        SekimonAvailableTurnNum = 0;
    float SekimonHealRate = 0;
    // "Prison*": 3 would give 3 to the turns, the set number and the delay alike, as all three are
    // ints. Use longer endings, such as "*DelayNum", to tell them apart.
    int PrisonAvailableTurnNum = 0, PrisonTrapSetNum = 0, PrisonDelayNum = 0, ReturnShootAvailableTurnNum = 0,
        ReturnShootTrapSetNum = 0, ReturnShootCounterTurnNum = 0, GrabApplyNum = 0;
};

// The layer of a field shows in member pointers: &BattleCmnParam::GrabApplyNum has the type int
// BattleCmnParam_2::*. It turns into int BattleCmnParam::* by itself, so a table of that type can
// hold ints from all layers, and moving a field to another layer does not break it.
struct BattleCmnParam_3 : BattleCmnParam_2 {
    RECORD(BattleCmnParam_3, BattleCmnParam_2)
    int WormholeAvailableTurnNum = 0, WormholePalasysAvailableTurnNum = 0, OrnamentAvailableTurnNum = 0;
    float OrnamentHealRate = 0, OrnamentBetaHealRate = 0;
    int MagneticFieldAvailableTurnNum = 0;
    float MagneticFieldDmgCutMulRate = 0;
    int MagneticFieldHealDurRate = 0, StartrapAvailableTurnNum = 0, StartrapTrapSetNum = 0;
    float StartrapDmgMaxHpRate = 0, StartrapDmgMaxHpRateBoss = 0;
    int StartrapCharmAvailableTurnNum = 0, ZantetsusetteiAvailableTurnNum = 0, ZantetsusetteiTrapSetNum = 0;
    float ZantetsusetteiAtkMulRate = 0;
    // A list that ends in Rates; the single ToukoukeneiOriginalPanelApperRate below fits
    // "*OriginalPanelApperRate", and this one does not.
    List<float> EvilEyeOriginalPanelApperRates;
    int DankonjinAvailableTurnNum = 0, DankonjinSupplyNum = 0, ShoutotsuAvailableTurnNum = 0,
        MetsukonAvailableTurnNum = 0, BlueBreathAvailableTurnNum = 0;
    float BlueBreathEvaCriticalMulRate = 0;
    int HakkeiAvailableTurnNum = 0;
    float HakkeiAtkMulRate = 0, ToukoukeneiOriginalPanelApperRate = 0;
    // In ShowGirlApplyMinNum the Min stands before Num, so "*ApplyNum_Min" fits
    // ChocoSupplyApplyNum_Min but not this one. CallInApplyMinNum further down is built the same
    // way.
    int MentalBreakSigmaEmBreakTurnNum = 0, ShowGirlApplyMinNum = 0, ShowGirlApplyMaxNum = 0,
        ShowGirlCharmAvailableTurnNum = 0, ChocoSupplyApplyNum_Min = 0, ChocoSupplyApplyNum_Max = 0;
    // Four rates for four types, and nothing here ties them to a total. 0.4, 0.3, 0.2 and 0.1 make
    // 1; raise one by 0.1 and they make 1.1, so look at the others when changing one.
    float ChocoSupplyApperRate_TypeA = 0, ChocoSupplyApperRate_TypeB = 0, ChocoSupplyApperRate_TypeC = 0,
          ChocoSupplyApperRate_TypeD = 0, ChocoTypeDAtkMulRate = 0;
    // The index starts at 0: with [2, 3, 4], index 1 gives 3 and index 3 is already out of range.
    // A level that counts from 1 has to be lowered by one first.
    List<int> NegoSupplyApplyNumLevel, NegoSupplyGoldApplyNumLevel;
    int NegoFollowAvailableTurnNum = 0;
    List<float> NegoFollowAtkRateLevel;
    float ReminederAddDur = 0;
    int ReminederSubSkillTurn = 0;
    List<int> ThkSanctionsApplyNumLevel;
    int ThkRevengeAvailableTurnNum = 0;
    List<float> ThkRevengeBaseAtkRateLevel, ThkRevengeArmsAtkRateLevel;
    // Whole numbers, as in the Yasha, Enjoy and Call lists of this struct, while the lists ending
    // in ExAtkRateLevel in BattleCmnParam hold fractions. "*ExAtkRateLevel" with [10, 20] reaches
    // the first group, with [0.1, 0.2] the second.
    List<int> ThkExAtkRateLevel;
    int ThkReplaceApplyNum = 0, RedShotAvailableTurnNum = 0, RedShotHealRate = 0, BlueShotAvailableTurnNum = 0;
    float BlueShotSleepRate = 0;
    int BehindAvailableTurnNum = 0, BehindSetNum = 0, MugenzinAvailableTurnNum = 0;
    List<float> MugenzinAtkDmgRate;
    int SeiranApplyNum = 0, AokiTsubasaAvailableTurnNum = 0;
    float AokiTsubasaAddPanelApperRate = 0;
    int CrossRaidAvailableTurnNum = 0, CrossRaidReplaceNum = 0, QueenthrustAvailableTurnNum = 0, QueenthrustSetNum = 0;
    // Base and arms attack have a list each, so a change that should keep their balance must go to
    // both. "Queenthrust*AtkRate": "x1.5" does that: 0.2 and 0.4 become 0.3 and 0.6.
    List<float> QueenthrustBaseAtkRate, QueenthrustArmsAtkRate;
    int LeadershipAvailableTurnNum = 0;
    float LeadershipEvaCriticalMulRate = 0;
    List<float> LeadershipSupportBaseAtkMulRate, LeadershipSupportDefMulRate, LeadershipSupportAdvAtkMulRate;
    int ReductionAvailableTurnNum = 0;
    float ReductionDmgMulRate = 0;
    int BurnupAvailableTurnNum = 0;
    List<float> BurnupBaseAtkMulRate, BurnupArmsAtkMulRate;
    float BurnupHighPanelApperRate = 0;
    int DecreaseEmBreakTurnNum = 0;
    float DecreaseAtkMulRate = 0, DecreaseDmgMulRate = 0;
    int SupplyParalyzeEquipAvailableTurn = 0;
    float SupplyShellParalyzeApperRate = 0;
    int SupplySleepEquipAvailableTurn = 0;
    float SupplyShellSleepApperRate = 0, ParalyzeShellSuccessRate = 0, SleepShellSuccessRate = 0;
    int RepairCloverApplyNum_Min = 0, RepairCloverApplyNum_Max = 0;
    float RepairCloverApperRate_TypeA = 0, RepairCloverApperRate_TypeB = 0, RepairCloverApperRate_TypeC = 0,
          RepairCloverApperRate_TypeD = 0;
    // Spelled Repiar, while the factor that follows has Repair; "KoranRepair*" therefore reaches
    // the factor but would not reach this, even with a whole number.
    int KoranRepiarTypeCAvailableTurn = 0;
    float KoranRepairTypeCDmgCutMulRate = 0;
    int AmbushAvailableTurnNum = 0;
    float AmbushAtkMulRate = 0, AmbushCriticalEvaMulRate = 0;
    int AegisAvailableTurnNum = 0;
    float AegisBaseHealRate = 0;
    int TreatAvailableTurnNum = 0, TreatReplaceNum = 0, ElectricGunApplyNum = 0, VectorCircleAvailableTurnNum = 0,
        PhycoShieldAvailableTurnNum = 0;
    float PhycoShieldDmgCutMulRate = 0;
    int VortexAvailableTurnNum = 0;
    List<int> SaihaiVortexSetNum;
    List<float> SaihaiVortexDmgMulRate;
    int RulerAvailableTurnNum = 0;
    float RulerAtkMulRate = 0;
    int KnightsGuardBetaAvailableTurnNum = 0;
    float DetoxBetaDurHealRate = 0;
    int SmokeBomBetaAvailableTurnNum = 0;
    float KotsusaiBetaAtkMulRate = 0;
    int KotsusaiBetaEmBreakTurnNum = 0, GuraduHealBetaAvailableTurnNum = 0, GuraduHealBetaHealRate = 0,
        ManeuverAvailableTurnNum = 0, ManeuverSetNum = 0, ManeuverDelayNum = 0, GavotteAvailableTurnNum = 0,
        GavotteSetNum = 0;
    float ShotPointBaseAtkRate = 0, ShotPointArmsAtkRate = 0;
    int ArcGeneralAvailableTurnNum = 0, BlackShieldAvailableTurnNum = 0;
    float BlackShieldEvaCriticalMulRate = 0;
    int RedeemAvailableTurnNum = 0;
    List<float> RedeemHpDurHealRate;
    float RedeemDmgCutMulRate = 0;
    List<float> BlueVeilDefMulRate, BlueVeilAddDurRate, BlueBurstNimbrelBurstAddDmgRate;
    int TensokuAvailableTurnNum = 0, TensokuSetNum = 0, TensokuReplaceNum = 0, OverrunAvailableTurnNum = 0,
        OverrunSetRowNum = 0;
    // "Overrun*" with a fraction reaches three of these four. OberrunMaxHpRateBoss begins with
    // other letters and has to be named on its own.
    float OverrunDmgMaxHpRate = 0, OberrunMaxHpRateBoss = 0, OverrunDeathRate = 0, OverrunDeathRateBoss = 0;
    int KuroyashaAvailableTurnNum = 0;
    float KuroyashaCriticalMulRate = 0;
    List<int> YashaExAtkRateLevel;
    float RuscusOriginalMultiHitAtkDmgRate = 0;
    int HydrationAvailableTurnNum = 0;
    float HydrationBaseAtkRate = 0, HydrationArmsAtkRate = 0;
    int HydrationSetNum = 0, ShadowAreaAvailableTurnNum = 0;
    float ShadowAreaDmgCutMulRate = 0;
    int ShadowAreaHealDurRate = 0, EnjoyApplyNum = 0;
    List<int> EnjoyExAtkRateLevel;
    int TuneupApplyNum = 0, ClaymoreAvailableTurnNum = 0, ClaymoreSetNum = 0;
    // "*MainBaseAtkRate": 0.5 and "*SubBaseAtkRate": 0.2 set the Claymore, Pumpkinbomb and
    // Chocolabomb fields alike. Use a full name to change one of them alone.
    float ClaymoreMainBaseAtkRate = 0, ClaymoreSubBaseAtkRate = 0;
    List<float> SearcherArmorProtectDmgCutMulRate, SearcherAttackArmsAtkRate;
    int OugekiAvailableTurnNum = 0, OugekiAddEnergyRate = 0, KyokutenAvailableTurnNum = 0;
    float KyokutenDmgMaxHpRate = 0, KyokutenDmgMaxHpRateBoss = 0, KyokutenDeathRate = 0, KyokutenDeathRateBoss = 0;
    int KyokutenSetNum = 0;
    float HiddenStrikeBaseAtkRate = 0, HiddenStrikeArmsAtkRate = 0;
    int HiddenStrikeTurnNum = 0, CerberusAvailableTurnNum = 0, PrismAvailableTurnNum = 0;
    List<float> PrismBaseAtkRate, PrismArmsAtkRate;
    int PrismSetNum = 0, TheRoomAvailableTurnNum = 0;
    List<int> CallExAtkRateLevel;
    float OriginalCarnosaAtkDownRate = 0;
    int OriginalCarnosaAtkDownTurnNum = 0;
    float OriginalCarnosaAtkMulRate = 0, RoomReflectEmHPMulRate = 0, RoomReflectEmHPMulRateBoss = 0;
    int KonkaApplyNum = 0, RedflowerAvailableTurnNum = 0;
    float RedflowerBaseAtkRate = 0, RedflowerArmsAtkRate = 0;
    int RedflowerSetNum = 0;
    float AkkiHpHealRate = 0;
    int BackdraftBurnTurnNum = 0, KaleHeartTypeAAvailableTurn = 0;
    float KaleHeartTypeABaseAtkAddRate = 0;
    int KaleHeartTypeBDelayNum = 0;
    List<int> MiracleBatApplyNumLevel;
    int PumpkinbombAvailableTurnNum = 0, PumpkinbombSetNum = 0;
    float PumpkinbombMainBaseAtkRate = 0, PumpkinbombSubBaseAtkRate = 0;
    List<float> RedCandyAtkMulRate, YellowCandyExDmgMulRate, GreenCandyDmgCutMulRate;
    int KeihuApplyNum = 0, KairaiAvailableTurnNum = 0, HyouikiAvailableTurnNum = 0;
    float HyouikiHpDurHealRate = 0, HyouikiAtkMulRate = 0, KairaiBreakAtkMulRate = 0, KairaiBreakDefMulRate = 0;
    int KairaiEffectTurnNum = 0, KotsusaiSigmaEmBreakTurnNum = 0;
    float KotsusaiSigmaAtkMulRate = 0;
    // The ShellProtectSigmaAvailableCount ending is that of ShellProtectAvailableCount in
    // BattleCmnParam_2. Rules for turns don't reach either of them; "*AvailableCount" does.
    int KonohazanAvailableTurnNum = 0, ShellProtectSigmaAvailableCount = 0, ShellProtectSigmaDurHealRate = 0,
        AltgearAvailableTurnNum = 0;
    float AltgearAtkMulRate = 0, AltgearCriticalMulRate = 0, AltgearDefMulRate = 0;
    int OrthrosAvailableTurnNum = 0;
    float BoreasProvidenceMultiHitBaseAtkRate = 0;
    int SinTenraijouApplyNum = 0, MeteoAvailableTurnNum = 0;
    // Whole numbers, unlike PrismBaseAtkRate and PrismArmsAtkRate above: [0.5, 0.6] given to
    // "*BaseAtkRate" goes to the Prism list and passes this one by.
    List<int> MeteoBaseAtkRate, MeteoArmsAtkRate;
    // Not every kind has both forms: the Sigma barrier has just a Solo value and the Beta barrier
    // just a Tag value, so code can't swap Solo for Tag in those names.
    int HappouBarrierSoloBaseDur = 0, HappouBarrierTagBaseDur = 0, HappouBarrierSigmaSoloBaseDur = 0,
        HappouBarrierBetaTagBaseDur = 0, UltimateAvailableTurnNum = 0, UltimateHealRate = 0,
        JudgePointAvailableTurnNum = 0, JudgePointTrapSetNum = 0, StarlightAvailableTurnNum = 0;
    float StarlightAddPanelApperRate = 0;
    int SantaUpAvailableTurnNum = 0;
    float SantaUpAddPanelApperRate = 0;
    int DesmantleAvailableTurnNum = 0, WhiteWolfReplaceNum = 0, WhiteWolfAlphaReplaceNum = 0,
        BlueNeilAvailableTurnNum = 0, BlueNeilTrapSetNum = 0, ShintanAvailableTurnNum = 0, KyouraiAvailableTurnNum = 0;
    float KyouraiHpHealRate = 0, RaiikiAddBaseAtkRate = 0, RaiikiAddAdvBigBossAtkRate = 0,
          RaiikiMultiHitBaseAtkRate = 0;
    // "FragG*": 2 also fits the FragGranade names in the next line by its letters, but those are
    // floats, so 2 goes to the turn number and the replace number.
    int TodorokuRaimeiAvailableTurnNum = 0, FragGAvailableTurnNum = 0, FragGReplaceNum = 0;
    float FragGranadeMultiHitBaseAtkRate = 0, FragGranadeMultiHitArmsAtkRate = 0;
    int ConcussionGAvailableTurnNum = 0, ConcussionGReplaceNum = 0, ShockGranadeStanTurnNum = 0, BreakupApplyNum = 0,
        SemesterAvailableTurnNum = 0;
    float SemesterDmgCutMulRate = 0;
    int Brozmr505AvailableTurnNum = 0, Brozmb506AvailableTurnNum = 0, LurkAvailableTurnNum = 0,
        RefusionAvailableTurnNum = 0, ChocolabombAvailableTurnNum = 0, ChocolabombSetNum = 0;
    float ChocolabombMainBaseAtkRate = 0, ChocolabombSubBaseAtkRate = 0, ChocolaEvaCriticalMulRate_Step1 = 0,
          ChocolaEvaCriticalMulRate_Step2 = 0, ChocolaEvaCriticalMulRate_Step3 = 0;
    int BigShieldBaseDur = 0, SixFireAvailableTurnNum = 0, BigBabueAvailableTurnNum = 0, BigBabueSetNum = 0,
        SmokeReplaceNum = 0, SmokeToShellReplaceNum = 0, GrenadeReplaceNum = 0;
    float GranadeGunMultiHitBaseAtkRate = 0, GranadeGunMultiHitArmsAtkRate = 0;
    // WhiteoutEvaMulRate is an int, though TranceEvaMulRate and ModeSwitchEvaMulRate are floats. A
    // factor such as 1.5 can't be kept in it; converted to int it would be 1.
    int IceShieldAvailableTurnNum = 0, IcePrisonAvailableTurnNum = 0, WhiteoutAvailableTurnNum = 0,
        WhiteoutEvaMulRate = 0, WhiteoutTargetNum = 0;
    float WhiteoutArmsAtkRate = 0;
    int FrostbiteTurnNum = 0;
    float EnemyFrostbiteAtkDownRate = 0, EnemyFrostbiteDefDownRate = 0, LeadershipBetaBaseAtkMulRate = 0;
    int EmsBombAvailableTurnNum = 0;
    float EmsBombAtkRate = 0;
    int SweetCandyAvailableTurnNum = 0;
    float SweetCandyHealRate = 0, FreesiaBombAddBaseAtkRate = 0;
    int RetrievalAvailableTurnNum = 0, ShadingAvailableTurnNum = 0, ShadingSetNum = 0, KokuinAvailableTurnNum = 0;
    float KokuinAttackArmsAtkRate = 0;
    int CreateObsidianSpearTurn = 0, KremosAvailableTurnNum = 0, KremosReplaceApplyNum = 0;
    float KremosShieldMulRate = 0, EnemyEngokuDefDownRate = 0, BoonAddAdvBigBossAtkRate = 0;
    int AkonthioAvailableTurnNum = 0, PhothiaAvailableTurnNum = 0, TeherosAvailableTurnNum = 0,
        SignalFlareAvailableTurnNum = 0, SignalFlareReplaceCount = 0;
    float SignalFlareEnemyAddPopRate = 0;
    int RindoOriginalPanelCriticalEvaAvailableTurnNum = 0;
    float RindoOriginalPanelCriticalEvaMulRate = 0;
    // RedeemSigmaHpDurHealRate is one whole number, where RedeemHpDurHealRate is a list of
    // fractions. Neither the value nor the way to read it can be taken over from there.
    int RedeemSigmaAvailableTurnNum = 0, RedeemSigmaHpDurHealRate = 0, KokuryuAvailableTurnNum = 0;
    float KokuryuOriginaPanelAddApperRate = 0;
    int WaveflagApplyNum = 0, KuroakahataAvailableTurnNum = 0;
    List<float> TensionLevelCriticalDmgMulRate;
    float KuroakahataAtkMulRate = 0, KuroakahataMultiHitArmsAtkRate = 0;
    int CallInApplyMinNum = 0, CallInApplyMaxNum = 0, CallInSetStunAvailableTurn = 0, ChakraAvailableTurnNum = 0;
    float ChakraDefUpDmgCutMulRate = 0;
    int ThirdEyeAvailableTurnNum = 0;
    float ThirdEyeBaseAddAtkRate = 0, ThirdEyeEvaCriticalAddRate = 0;
    int GyakushuAvailableTurnNum = 0, GyakushuReturnStanceTrapSetNum = 0, BlitzTurnNum = 0, ValsusComboNum = 0,
        ValsusReplaceApplyNum = 0, DopedDurHealRate = 0, KuuseturetsuAvailableTurnNum = 0, KuuseturetsuSetNum = 0,
        HakuzinissenAvailableTurnNum = 0;
    float TenganEffectAtkMulRate = 0, TenganEffectDefMulRate = 0;
    // TenganEffectAvalableTurnNum is reached by "*TurnNum" but not by "*AvailableTurnNum", as its
    // spelling differs.
    int TenganEffectAvalableTurnNum = 0, SayabaraiTurnNum = 0;
    float SayabaraiDmgCutMulRate = 0;
    List<float> KanzashiBaseAtkRate_Series, KanzashiBigBossBaseAtkRate_Series;
    float Crocus2OriginalMultiHitAtkDmgRate = 0;
    int UkedachiReplaceNum = 0, UkedachiCounterAvailableTurnNum = 0;
    float SinSangeEmHPMulRate = 0;
    int SinSangeAttackNumMin = 0, SinSangeAttackNumMax = 0;
    float SinSangeEnergyBaseRate = 0, SinSangeEnergyAddRate = 0;
    // The Ryukiju lists begin at Lv1, while the Cartridge, Kyuji and General lists further down
    // begin at Lv0. Code that turns a level into a field must mind that shift.
    List<float> ShunkoAddBaseAtkRate, ShunkoAddBigBossAtkRate, RyukijuAddBaseAtkRate_Lv1, RyukijuAddArmsAtkRate_Lv1,
        RyukijuAddBaseAtkRate_Lv2, RyukijuAddArmsAtkRate_Lv2, RyukijuAddBaseAtkRate_Lv3, RyukijuAddArmsAtkRate_Lv3;
    int ZanryuAvailableTurnNum = 0, ZanryuSetNum = 0, AstralVisionAvailableTurnNum = 0;
    float AstralVisionDefMulRate = 0;
    int AstralBuddyAvailableTurnNum = 0, KyogekiDmgHpRate = 0, KyogekiDefDownTurnNum = 0,
        ClatosZoneAvailableTurnNum = 0, ClatosZoneSetNum = 0, CratosFearAvailableTurnNum = 0,
        SteeringAvailableTurnNum = 0;
};

// The type that Params::Battle() gives out; the other layers serve as its bases. Give each new
// number its = 0, since the data may leave it out and a number without a default may hold
// anything.
struct BattleCmnParam : BattleCmnParam_3 {
    RECORD(BattleCmnParam, BattleCmnParam_3)
    float DimitriEnergyTypeABaseAtkAddRate = 0;
    int DimitriEnergyTypeAMaxNum = 0;
    float SteeringBaseAtkRate = 0, SteeringArmsAtkRate = 0;
    int PanickingRayAvailableTurnNum = 0;
    // "*OriginaPanelAddApperRate": 0.1 also sets the fields of BlackdDerringer, MagicalGirl and,
    // in the layer below, Kokuryu. With Original in place of Origina the rule would fit none of
    // these.
    float PanickingRayOriginaPanelAddApperRate = 0;
    int HandloadReplaceNum = 0, HomingBulletAvailableTurnNum = 0, HomingBulletSetNum = 0,
        BlackdDerringerAvailableTurnNum = 0;
    float BlackdDerringerOriginaPanelAddApperRate = 0;
    List<float> HomingBulletBaseAtkRate, HomingBulletArmsAtkRate;
    float AkkiSigmaDurHealRate = 0;
    int MagicalGirlAvailableTurnNum = 0;
    float MagicalGirlOriginaPanelAddApperRate = 0;
    int RotMachenAvailableTurnNum = 0, GelbMachenAvailableTurnNum = 0, MachenSupplyNum = 0,
        TopGearSigmaAvailableTurnNum = 0;
    float TopGearSigmaShieldMulRate = 0, Lebecca_OwnDmgRate = 0;
    // Code that picks an entry by chance has nothing to pick from while the list is empty, so it
    // must look at the length first.
    List<float> Lebecca10_RandomDmgRates;
    float Lebecca10_BossDmgRate = 0, Lebecca45_BaseAtkRate = 0, Lebecca45_BirdAddAtkRate = 0,
          Lebecca45_GuerrillaBirdAddAtkRate = 0;
    int OriginalZuoAtkDownShotTurnNum = 0;
    float OriginalZuoAtkDownMulRate = 0;
    List<float> AcidShellCorrosiveRate, AcidShellAddArmsAtkRate;
    int GrabEnergyApplyNum = 0, GrabRepairApplyNum = 0;
    List<float> AcidStrikeBaseAtkRate, AcidStrikeArmsAtkRate, AcidStrikeBigBossAtkRate;
    int LifeSuckAvailableTurnNum = 0, ManSlaughterAvailableTurnNum = 0, ManSlaughterSetRowNum = 0,
        AmmunitionBeltAvailableTurnNum = 0, AmmunitionBeltSetNum = 0, TrackBusterAvailableTurnNum = 0;
    float OriginalStaticeDeathRate = 0, StarlightSigmaAddBaseAtkRate = 0, StarlightBetaAddBigBossAtkRate = 0;
    int RisusuLenisAvailableTurnNum = 0, RisusuLenisCharmTurnNum = 0;
    float RisusuLenisCharmSuccessRate = 0;
    // "Satellite*" does not fit the two names that begin with BlackSatellite, so the two groups
    // can be tuned apart; "*Satellite*" would mix them.
    List<float> StellaCadereExAtkRateLevel, SatelliteAddArmsAtkRate, SatelliteBigTypeAddAtkRate,
        BlackSatelliteLevelAddBasekAtkRate, BlackSatelliteLevelAddBigBossTypeRate, SatelliteHealRate;
    List<int> SatelliteReplaceNum;
    float StellaArmsAtkRate = 0;
    int AligmentAvailableTurnNum = 0, AligmentSetNum = 0;
    float AligmentHealRate = 0;
    // The star may stand in the middle: "DiabolusLacria*ExAtkRateLevel" gives one list of values
    // to all four forms, 0 to 3.
    List<float> SteelShellExAtkRateLevel, DiabolusLacria0ExAtkRateLevel, DiabolusLacria1ExAtkRateLevel,
        DiabolusLacria2ExAtkRateLevel, DiabolusLacria3ExAtkRateLevel, KokuantenGenAddBaseAtkRate,
        KokuantenRuiAddBaseAtkRate, KokuantenAddBigBossTypeRate;
    float TenyokuArmsAtkRate = 0;
    int TenyokuTargetNum = 0;
    float TenyokuDmgCutRate = 0;
    // SaiteiDeathRate is a whole number and CharredBreadDeathRate below a fraction, so
    // "*DeathRate": 0.1 reaches the second and not the first. Compare the two only after bringing
    // them to one scale.
    int SaiteiDivideRate = 0, SaiteiHpHealRate = 0, SaiteiDeathRate = 0;
    float SaiteiAdvAtkMulRate = 0;
    int SeizingAvailableTurnNum = 0, BurnDownTrapDestroyNum = 0;
    float RukusReginaHealRate = 0;
    int CharredBreadAvailableTurnNum = 0, CharredBreadDarknessTurn = 0;
    float CharredBreadDeathRate = 0;
    int AdelT60AvailableTurnNum = 0;
    float AdelT60AddPanelApperRate = 0, AdelT60AddBaseAtkRate = 0, AdelT60AddBigBossAtkRate = 0;
    List<float> DualDmgCutMulRate, DualMultiHitArmsAtkRate;
    int CaptivateAvailableTurnNum = 0, KaldiaBombAvailableTurnNum = 0, KaldiaBombSetNum = 0;
    float TyphosDmgCutRate = 0;
    List<float> TyphosExAtkRateLevel, TyphosFixArmsAtkRateLevel;
    int TyphosStampAvailableTurnNum = 0;
    float TyphosStampAddPanelApperRate = 0;
    int PushucketHeartCharmTurnNum = 0, FromTheHeartAvailableTurnNum = 0;
    float FromTheHeartSigmaAddBaseAtkRate = 0, FromTheHeartBetaAddBigBossAtkRate = 0;
    int SchuezenAvailableCount = 0, BoroniaEnergyDefDownTurnNum = 0;
    float BoroniaDefDownMulRate = 0;
    // A list, though its ending is shared with single numbers such as
    // MagicalGirlOriginaPanelAddApperRate. One rule can't serve both: 0.1 goes to those, [0.1,
    // 0.2] to this.
    List<float> MissionLevelOriginaPanelAddApperRate;
    int AureoleAvailableTurnNum = 0;
    List<float> AuroraLevelAddArcShotRate, AuroraBigTypeAddAtkRate;
    int HermitageAvailableTurnNum = 0;
    List<float> ArkBaseAtkRate, ArkBigBossBaseAtkRate;
    int RasenhekiAvailableTurnNum = 0, SeirannoiteAvailableTurnNum = 0;
    float RasenhekiDmgCutMulRate = 0, RasenhekiDeathRate = 0;
    int WiseguyAvailableTurnNum = 0, GiobbaAvailableTurnNum = 0, GiobbaTrapSetNum = 0, SilentPrideAvailableTurnNum = 0,
        GelnagchoranAvailableTurnNum = 0, GelnagchoranEnergyRate = 0, PhotodisintegrationDeathRate = 0;
    // Photodisintegration has two whole rates and this fraction between them.
    // "Photodisintegration*": 10 sets the death and heal rates and leaves this at its old value.
    float PhotodisintegrationBaseAtkUpRate = 0;
    int PhotodisintegrationHealRate = 0, AkashicRecordsPhalaenopsisAddTurnNum = 0, PhalaenopsisLevelIconTurn = 0;
    // The AttackRate lists for Lv0 to Lv3 hold whole numbers, like those of BlackGeneral, while
    // Kyuji and General use fractions. A change for all four groups by "*LevelAttackRate_Lv*"
    // needs one rule of each kind, or a relative one such as "x1.5".
    List<int> PhalaenopsisLevelTurn, PhalaenopsisLevelAttackRate_Lv0, PhalaenopsisLevelAttackRate_Lv1,
        PhalaenopsisLevelAttackRate_Lv2, PhalaenopsisLevelAttackRate_Lv3;
    List<float> PhalaenopsisLevelBaseAtkRate, PhalaenopsisLevelBigBossAtkRate;
    float PhalaenopsisDefDownMulRate = 0, SearcherBitAddEvaRate = 0, SearcherBitAtkRate = 0,
          AkashicRecordsExAtkRate = 0;
    List<float> GuardFormDmgCutRate;
    // A list of ints next to a list of floats: "GuardForm*Rate" with [0.1, 0.2] reaches
    // GuardFormDmgCutRate and not this.
    List<int> GuardFormBarrierRate;
    int HashokuAvailableTurnNum = 0, HashokuSetNum = 0, KaijuuShokuEffectRate = 0, KaijuuShokuHealRate = 0;
    // Each level from Lv0 to Lv3 has three lists, for attack, big bosses and evasion with
    // criticals, which makes twelve. "Kyuji*_Lv3" changes the three of the last level. An Lv4
    // would need three new fields and code that picks them.
    List<float> KyujiExAtkRateLevel, KyujiLevelAttackRate_Lv0, KyujiLevelAttackRate_Lv1, KyujiLevelAttackRate_Lv2,
        KyujiLevelAttackRate_Lv3, KyujiLevelBigBossAtkRate_Lv0, KyujiLevelBigBossAtkRate_Lv1,
        KyujiLevelBigBossAtkRate_Lv2, KyujiLevelBigBossAtkRate_Lv3, KyujiLevelEvaCriticalAddRate_Lv0,
        KyujiLevelEvaCriticalAddRate_Lv1, KyujiLevelEvaCriticalAddRate_Lv2, KyujiLevelEvaCriticalAddRate_Lv3;
    int KyujiHealRate = 0;
    float KyujiPursueAtkRate = 0;
    List<int> PricillaOriginAtkNum;
    List<float> PricillaOriginAtkRate;
    float PassiveSacrificeDmgCutRate = 0;
    int PulseFieldAvailableTurnNum = 0;
    float PulseFieldEmAtkMulRate = 0, PulseFieldEmDefMulRate = 0, PulseFieldEmHitMulRate = 0;
    int BiribiritrapAvailableTurnNum = 0, BiribiritrapSetNum = 0, BiribiritrapParalysisNum = 0,
        HyakkaryouranAvailableTurnNum = 0, NadegiriAvailableTurnNum = 0, NadegiriSetNum = 0;
    List<float> NadegiriBaseAtkRate, NadegiriArmsAtkRate;
    int ScopingAvailableTurnNum = 0, ReturnShotAvailableTurnNum = 0;
    float ReturnShotArmsAtkRate = 0;
    List<float> SpShellPursueArmsAtkRate;
    // The Normal, High and Gold rates are set one by one, and nothing here holds them to a common
    // total; after a change to one, look at the other two. The same goes for LuckyBringReplaceMin
    // and LuckyBringReplaceMax, whose order the data must keep.
    int LuckyWaitAvailableTurnNum = 0, EmbarkAvailableTurnNum = 0, LuckyBringReplaceMin = 0, LuckyBringReplaceMax = 0,
        LuckyBringReplaceRateNormal = 0, LuckyBringReplaceRateHigh = 0, LuckyBringReplaceRateGold = 0,
        LuckyWaitHealRate = 0;
    List<float> LuckyComeAttackBaseAtkRate, LuckyComeAttackArmsAtkRate;
    float LuckyGoodboyDmgCutRate = 0;
    List<int> LuckyGoodboyHealRate;
    List<float> LuckyGoodboyAtkArmsRate, RushExAtkRateLevel;
    int BlueSpearAvailableTurnNum = 0, MeiraiAvailableTurnNum = 0, HikaritatsuMeiraiAvailableTurnNum = 0;
    List<float> MeiraiAttackArmsAtkRate, MeiraiBaseAtkRate, MeiraiBigBossBaseAtkRate;
    // Here the limits are two lists, matched by index: [1, 2] and [3, 4] give 1 to 3 and then 2 to
    // 4. Both must be equally long, and no Max may be below the Min at the same place.
    List<int> ScillaOriginalPanelAttackCountMin, ScillaOriginalPanelAttackCountMax;
    int NiceMamezouAvailableTurnNum = 0, NiceMamezouSetNum = 0, ColorBombAvailableTurnNum = 0, ColorBombSetNum = 0,
        ColorBombMainHpRate = 0, ColorBombSubHpRate = 0, SCartridgeA_AvailableTurnNum = 0;
    // The list ending in _MatchCamp has no link to the plain one and is empty if left out.
    // Relative rules work on lists and for both kinds of number: "*Rate_MatchCamp": "x1.5" makes
    // [0.1, 0.2] here [0.15, 0.3], and [10, 20] in SCartridgeB_HealRate_MatchCamp [15, 30].
    List<float> SCartridgeDmgCutRate, SCartridgeDmgCutRate_MatchCamp, SCartridgeAntiBadStatusRate,
        SCartridgeAntiDeathRate;
    List<int> SCartridgeB_HealRate, SCartridgeB_HealRate_MatchCamp, SCartridgeC_DeathRate;
    List<float> SCartridgeC_DebuffRate;
    List<int> SCartridgeC_DebuffTurn;
    List<float> SCartridgeC_DebuffBigBossAtkRate, SCartridgeC_DebuffAtkDefRate;
    // Darkness, Paralyze and Poison have a Rate and a Turn list each, and Poison two more. An
    // entry added to a Rate list needs its partner in the Turn list, or the same index runs past
    // the end there.
    List<int> SCartridgeC_DarknessRate, SCartridgeC_DarknessTurn, SCartridgeC_ParalyzeRate, SCartridgeC_ParalyzeTurn,
        SCartridgeC_PoisonRate, SCartridgeC_PoisonTurn, SCartridgeC_PoisonHpRate, SCartridgeC_PoisonDmgMax;
    // A, B and C have three lists at each of four levels, 36 in all. The first two are of the same
    // kind everywhere; the third is CriticalRate for A, DmgCutRate for B and EvaRate for C.
    // "Cartridge*" leaves the SCartridge lists alone, and "*Cartridge*" takes them in.
    List<float> CartridgeArmsAtkMulRate, CartridgeStunRate, CartridgeA_BaseAtkRate_Lv0, CartridgeA_BigBossAtkRate_Lv0,
        CartridgeA_CriticalRate_Lv0, CartridgeA_BaseAtkRate_Lv1, CartridgeA_BigBossAtkRate_Lv1,
        CartridgeA_CriticalRate_Lv1, CartridgeA_BaseAtkRate_Lv2, CartridgeA_BigBossAtkRate_Lv2,
        CartridgeA_CriticalRate_Lv2, CartridgeA_BaseAtkRate_Lv3, CartridgeA_BigBossAtkRate_Lv3,
        CartridgeA_CriticalRate_Lv3, CartridgeB_BaseAtkRate_Lv0, CartridgeB_BigBossAtkRate_Lv0,
        CartridgeB_DmgCutRate_Lv0, CartridgeB_BaseAtkRate_Lv1, CartridgeB_BigBossAtkRate_Lv1, CartridgeB_DmgCutRate_Lv1,
        CartridgeB_BaseAtkRate_Lv2, CartridgeB_BigBossAtkRate_Lv2, CartridgeB_DmgCutRate_Lv2,
        CartridgeB_BaseAtkRate_Lv3, CartridgeB_BigBossAtkRate_Lv3, CartridgeB_DmgCutRate_Lv3,
        CartridgeC_BaseAtkRate_Lv0, CartridgeC_BigBossAtkRate_Lv0, CartridgeC_EvaRate_Lv0, CartridgeC_BaseAtkRate_Lv1,
        CartridgeC_BigBossAtkRate_Lv1, CartridgeC_EvaRate_Lv1, CartridgeC_BaseAtkRate_Lv2,
        CartridgeC_BigBossAtkRate_Lv2, CartridgeC_EvaRate_Lv2, CartridgeC_BaseAtkRate_Lv3,
        CartridgeC_BigBossAtkRate_Lv3, CartridgeC_EvaRate_Lv3, Cartridge_TsuigekiDmgRate_Lv0,
        Cartridge_TsuigekiDmgRate_Lv1, Cartridge_TsuigekiDmgRate_Lv2, Cartridge_TsuigekiDmgRate_Lv3;
    int BigPunchApplyNum = 0;
    float CocktaliBaseAtkRate = 0, CocktaliArmsAtkRate = 0;
    List<float> ParabrakeMultiHitArmsAtkRate, ParabrakeDmgCutMulRate;
    int PlumHeartCureCnt = 0;
    List<float> BabelExAtkRateLevel;
    float CanisterShotBurnRate = 0;
    List<float> BulletproofShieldDmgCutRate;
    int MoveonAvailableTurnNum = 0, LogisticalSupportAvailableTurnNum = 0, DecisionOrderAttackAvailableTurnNum = 0,
        DecisionOrderDefenseAvailableTurnNum = 0, DecisionOrderBackupAvailableTurnNum = 0;
    // Built like the Kyuji lists, with DmgCutRate as a fourth value for each level, so 16 lists.
    // Begin rules for them with General: "*GeneralLevel*" would also fit BraveGeneralLevelMulRate
    // and the BlackGeneral lists.
    List<float> GeneralExAtkRateLevel, GeneralLevelAttackRate_Lv0, GeneralLevelAttackRate_Lv1,
        GeneralLevelAttackRate_Lv2, GeneralLevelAttackRate_Lv3, GeneralLevelBigBossAtkRate_Lv0,
        GeneralLevelBigBossAtkRate_Lv1, GeneralLevelBigBossAtkRate_Lv2, GeneralLevelBigBossAtkRate_Lv3,
        GeneralLevelEvaCriticalAddRate_Lv0, GeneralLevelEvaCriticalAddRate_Lv1, GeneralLevelEvaCriticalAddRate_Lv2,
        GeneralLevelEvaCriticalAddRate_Lv3, GeneralLevelDmgCutRate_Lv0, GeneralLevelDmgCutRate_Lv1,
        GeneralLevelDmgCutRate_Lv2, GeneralLevelDmgCutRate_Lv3, BraveGeneralLevelMulRate;
    // BlackGeneralAttackCountMin and BlackGeneralAttackCountMax belong together entry by entry, as
    // the Scilla lists do, so lengthen both at once.
    List<int> BlackGeneralAttackCountMin, BlackGeneralAttackCountMax, BlackGeneralLevelAttackRate_Lv0,
        BlackGeneralLevelAttackRate_Lv1, BlackGeneralLevelAttackRate_Lv2, BlackGeneralLevelAttackRate_Lv3;
    int MoveonReplaceNum = 0, MoveonDurHealRate = 0;
    float OrderDefenseDmgCutRate = 0;
    int OrderBackupReplaceNum = 0;
    List<int> OrderStanbyRates;
    int AttractionAvailableTurnNum = 0;
    float KishikaiseiEmHPMulRate = 0;
    List<float> MuskratExAtkRateLevel;
    int MuskratNumAddDurability = 0, MuskratAddTargetNum = 0;
    List<float> MuskratAttackRate, MuskratRedAttackRate, MuskratGreenDmgCutRate, DameLevelBaseAtkRate,
        DameLevelBigBossAtkRate;
    // Darkness, Paralysis, Poison and Debuff have a Rate and a Turn, while RouletteDeathRate has
    // no turn number. "Roulette*Turn": 2 sets the four turns and not RouletteAvailableTurnNum,
    // which ends in Num.
    int RouletteAvailableTurnNum = 0, RouletteDeathRate = 0, RouletteDarknessRate = 0, RouletteParalysisRate = 0,
        RoulettePoisonRate = 0, RouletteDebuffRate = 0, RouletteDarknessTurn = 0, RouletteParalysisTurn = 0,
        RoulettePoisonTurn = 0, RouletteDebuffTurn = 0;
    float RouletteDebuffAtkDefRate = 0;
    List<int> AllinTrumpHealDurRate;
    float CointossDmgCutRate = 0;
    int RolaSamalaAvailableTurnNum = 0, RolaSamalaDurHealDurRate = 0, KalmiaBarrierBaseDur = 0,
        KalmiaBarrierRushGuardAddDur = 0, DroneLaunchAvailableTurnNum = 0, DroneFireAvailableTurnNum = 0,
        DroneFireSetNum = 0;
    float MonitorBaseAtkRate = 0;
    // The seven QuantumEnergy_ numbers are signed and have no bounds here. If the data gives -5,
    // adding it to 20 gives 15, and the code that adds must watch the lower end itself.
    int DroneChargeHealHpRate = 0, DroneChargeHealDurRate = 0, RoboChargeHealHpRate = 0, RoboChargeHealDurRate = 0,
        QuantumEnergy_Turn = 0, QuantumEnergy_ActionHeal = 0, QuantumEnergy_ActionDetox = 0,
        QuantumEnergy_ActionAttack = 0, QuantumEnergy_UseSkill = 0, QuantumEnergy_ExSkill = 0, QuantumEnergy_Charge = 0;
    List<float> RoboliaAttackBaseAtkRate, RoboliaAttackArmsAtkRate, RoboliaFlyAttackBaseAtkRate,
        RoboliaFlyAttackArmsAtkRate, RoboliaBarrierDmbCutRate;
    List<int> RoboliaActionHealRate;
    List<float> RoboliaActionAttackRate, RoboliaFlyActionAttackRate;
    // A record inside the set, read as Battle()->PlInitialParam._stomach. The set is constant for
    // its readers, so the values that change during play have to live in an object of their own.
    SO_PlayerInitialParam PlInitialParam;
    SO_IconGetExpBaseParam IconGetExpBaseParam;
    SO_IconGetScoreBaseParam IconGetScoreBaseParam;
    SO_IntTable UpgradeTbl;
    SO_UgTblSets UgTblSets;
    SO_IntTable UpgradeTagTbl;
    // Not tied to the length of the tables around it. If a level serves as an index, a table of 10
    // entries ends at index 9, so raise this number and add entries together.
    int MaxUpgradeParamLv = 0;
    SO_IntTable SkillUpTbl, SkillUpTagTbl;
    List<QuestDifficultySet> QuestDiffSets;  // for battles without a stage
    // Held by value, so the full type is needed from difficulty_set.h; a mere declaration, as for
    // the Trace_Logic types, would not do.
    QuestDifficultySet QuestDiffSet_Tutorial, QuestDiffSet_Tower;
    List<SKILL_ID> CmnSkillTbl;
    List<float> TowerScoreMulRate;
    // Left out of the data, this is a null pointer and not an object full of zeros, as
    // AgentUpParamByLOS below would be. Check it before use, and TraceLogicPriority likewise.
    Ptr<const Trace_Logic_Condition> TraceLogicCondition;
    Ptr<const Trace_Logic_Priority> TraceLogicPriority;
    AgentUpParamByLOSParam AgentUpParamByLOS;
};

namespace Params {
// Null until LoadFromPacks has brought a set, so no battle number may be read before that. The
// word inline gives the whole program one pointer; without it, each source file with this header
// would define its own and linking would fail.
inline Ptr<const BattleCmnParam> s_Battle;  // only from the data packs
// Gives a reference to the pointer itself. Who keeps that reference sees the new set after the
// packs are loaded again, and who copies the Ptr keeps the old set unchanged. Code that needs the
// same numbers from start to end should hold a copy, as two calls may otherwise read two different
// sets.
inline const Ptr<const BattleCmnParam>& Battle() { return s_Battle; }
}  // namespace Params

}  // namespace zel
