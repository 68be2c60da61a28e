// Strengths, durations and chances of the agents' skills; most are lists by the skill's level.
#pragma once

#include "engine/record/table.h"

namespace zel {

// First link of a chain: AgentSkillParams_2 derives from this and AgentSkillParams from that, so
// Params::Skill() reaches the members of all three as if they were one struct. A name must not be
// repeated along the chain, for the later one would hide the earlier. Names also carry the unit:
// kNumberNames in kinds.h sorts numbers by name and the last line that fits holds, so renaming a
// member can change the range it is held to.
struct AgentSkillParams_1 {
    RECORD(AgentSkillParams_1)
    List<int> UduraAgentSameneses;
    // Two whole numbers with different limits. SnipeAssistAvailableTurnNum fits *Num* and then
    // *TurnNum*, the later line, so it counts turns and may be 1 to 12; SnipeAssistReplaceNum fits
    // only *Num* and may be 1 to 20.
    int SnipeAssistAvailableTurnNum = 0, SnipeAssistReplaceNum = 0;
    // Rates held as int are hundredths: 30 means 30 of 100. Rates held as float are mostly parts
    // of one, but the type alone doesn't settle it.
    List<int> SnipeAssistDmgHpRate, SnipeAssistDevideRate;
    int KanseiAvailableTurnNum = 0, KanseiShortTurnNum = 0, MamorubekimonoShortTurnNum = 0;
    List<int> AgitationMax, Kokuenju_DeathRate;
    // KokuYashaEvaCriticalAddRate is the odd one of this run. Its ending would make it a chance of
    // 0 to 0.65, but a later line of kinds.h names it outright as hundredths, 1 to 100, so 0.05
    // would be too low here while it is fine for DropmarkEvaCriticalAddRate.
    List<float> Kokuenju_ArmsRate, KokuYashaKokuenju_ArmsRate, KokuYashaKokuenju_BigBossArmsRate,
        KokuYashaAddBaseAtkRate, KokuYashaAddBigBossAtkRate, KokuYashaEvaCriticalAddRate, KokuYashaDmgCutRate;
    List<int> KokuYashaAddAttackCount, KokuYashaLastHealRate;
    int YashaSouTurnNum = 0;
    // The endings _Lv0 to _Lv3 make a table of two steps: the ending chooses the list, the index
    // chooses the entry in it. The step of the ending is fixed by the names, so code has to pick
    // the member itself and can't count its way to it. The same pattern returns for many skills
    // below.
    List<float> AgitationFlushPanelGauge_Lv0, AgitationFlushPanelGauge_Lv1, AgitationFlushPanelGauge_Lv2,
        AgitationFlushPanelGauge_Lv3, AgitationFlushAttackGauge_Lv0, AgitationFlushAttackGauge_Lv1,
        AgitationFlushAttackGauge_Lv2, AgitationFlushAttackGauge_Lv3;
    float AgitationEnemyDmgGauge = 0;
    List<float> AgitationFlushPanelGaugeDown, AgitationFlushAttackGaugeDown, YashaAddBigBossAtkRate;
    int KokurenEnkaAddAttackCount = 0;
    List<float> KokurenEnkaTsuigekiAtkRate_Lv0, KokurenEnkaTsuigekiAtkRate_Lv1, KokurenEnkaTsuigekiAtkRate_Lv2,
        KokurenEnkaTsuigekiAtkRate_Lv3;
    // Points of a barrier, 100 to 1500, and not a rate. The _MatchCamp name first fits *_M*, which
    // would make it a number of things, but *AddDur_* comes later and puts it with the points as
    // well.
    List<int> DesireScoreA_AddDur, DesireScoreA_AddDur_MatchCamp;
    int DesireScoreC_AvailableTurnNum = 0;
    // Several units share this declaration. DesireScoreC_AntiDeathRate and RunStar_DeathRate are
    // parts of 0 to 1.7, although other names with DeathRate are hundredths.
    // WatashihaitsudatteEvaCriticalAddRate may only reach 0.06, where DropmarkEvaCriticalAddRate
    // may reach 0.65. ElbsmarkAttack_ArmsAtkRate is a whole strike of 1 to 8, not something on
    // top.
    List<float> DesireScoreC_DmgCutRate, DesireScoreC_DmgCutRate_MatchCamp, DesireScoreC_AntiBioRate,
        DesireScoreC_AntiDeathRate, DropmarkAddBaseAtkRate, DropmarkAddArmsAtkRate, DropmarkAddBigBossAtkRate,
        DropmarkDmgCutRate, DropmarkSpAttrDmgCutRate, DropmarkEvaCriticalAddRate, WatashihaitsudatteAddHpDurRate,
        WatashihaitsudatteAddBaseAtkRate, WatashihaitsudatteAddArmsAtkRate, WatashihaitsudatteAddBigBossAtkRate,
        WatashihaitsudatteDmgCutRate, WatashihaitsudatteSpAttrDmgCutRate, WatashihaitsudatteEvaCriticalAddRate,
        RunStar_ArmsRate, RunStar_DeathRate, ElbsmarkAttack_ArmsAtkRate;
    int ElbsmarkParalyzeTurnNum = 0, BoltShortTurnNum = 0;
    List<float> RulerAddBigBossAtkRate, RulerSpAttrDmgCutRate;
    int TubaExCounterAvailableTurnNum = 0;
    // Both fit TubaExCounter*AtkRate and are the whole strength of a strike, 1 to 8. Read as an
    // addition, a 2 would be out of range, since what comes on top ends at 1.7.
    float TubaExCounterBaseAtkRate = 0, TubaExCounterArmsAtkRate = 0;
    int JinikiAvailableTurnNum = 0, JinikiTrapSetNum = 0;
    // Floats, yet in hundredths: the names fit *HpRate* and *DeathRate*, so 15 stands for 15 of
    // 100 and 0.15 would lie below the range. The Boss members are values of their own and don't
    // build on the plain ones.
    float JinikiDmgMaxHpRate = 0, JinikiDmgMaxHpRateBoss = 0, JinikiDeathRate = 0, JinikiDeathRateBoss = 0;
    int TenchigaeshiAvailableTurnNum = 0;
    List<float> IzayoiAddBaseAtkRate_Lv0, IzayoiAddBaseAtkRate_Lv1, IzayoiAddBaseAtkRate_Lv2, IzayoiAddBaseAtkRate_Lv3,
        IzayoiAddBigBossAtkRate_Lv0, IzayoiAddBigBossAtkRate_Lv1, IzayoiAddBigBossAtkRate_Lv2,
        IzayoiAddBigBossAtkRate_Lv3, IzayoiAddEvaCriticalRate_Lv0, IzayoiAddEvaCriticalRate_Lv1,
        IzayoiAddEvaCriticalRate_Lv2, IzayoiAddEvaCriticalRate_Lv3;
    List<int> IzayoiAddAttackCount_Lv0, IzayoiAddAttackCount_Lv1, IzayoiAddAttackCount_Lv2, IzayoiAddAttackCount_Lv3;
    // SenshibankoExAtkRateLevel ends in ExAtkRateLevel and is therefore the strength of a great
    // skill, 8 to 15. Its neighbours stay small: IzayoiTsuigekiArmsAtkRate_Lv0 to _Lv3 end at 1.7
    // and IzayoiUseShieldDmgCutRate at 0.75.
    List<float> IzayoiTsuigekiArmsAtkRate_Lv0, IzayoiTsuigekiArmsAtkRate_Lv1, IzayoiTsuigekiArmsAtkRate_Lv2,
        IzayoiTsuigekiArmsAtkRate_Lv3, IzayoiUseShieldDmgCutRate, SenshibankoExAtkRateLevel, GurenkaAtkRate;
    float GurenkaShotFearRate = 0;
    List<float> KochomadarabasuAddHpDurRate, KochomadarabasuAddBaseAtkRate, KochomadarabasuAddArmsAtkRate,
        KochomadarabasuAddBigBossAtkRate, KochomadarabasuDmgCutRate, KochomadarabasuSpAttrDmgCutRate,
        KochomadarabasuEvaCriticalAddRate;
    // A part of one and not hundredths, as kinds.h names it outright after *HpRate* has already
    // fitted. A fifth is 0.2 here, but 20 in SwampZoneDmgMaxHpRate just below.
    float RyurinKagoShieldHpRate = 0;
    int HegemoniesXReplaceNum = 0, HegemoniesYReplaceNum = 0, SwampZoneAvailableTurnNum = 0, SwampZoneSetNum = 0,
        SwampZoneDmgMaxHpRate = 0, SwampZoneFearTurnNum = 0, LifeReapAvailableTurnNum = 0, LifeReapSetNum = 0;
    // Whole strengths of 1 to 8, by LifeReap*AtkRate.
    List<float> LifeReapBaseAtkRate, LifeReapArmsAtkRate;
    List<int> AxeMax, BusterLevelMax;
    int GarryPondFearTurnNum = 0;
    List<float> ReMacheteExAtkRateLevel;
    List<int> Anatman_AttackNum, Anatman_DeathRate;
    List<float> Anatman_ArmsRate, Anatman_DmgCutRate;
    // Flags by level, one list for each thing that is kept off. An entry that is false is a real
    // answer and differs from a list that is too short to hold the level.
    List<bool> Anatman_AntiBio, Anatman_AntiTrap, Anatman_AntiTerrain;
    List<int> Termination_ApplyNum;
    int ZigenikiAvailableTurnNum = 0, ZigenikiTrapSetNum = 0;
    // The Shukon rates don't share one unit. ShukonExAtkRateLevel is a great skill's strength of 8
    // to 15, ShukonAddBigBossAtkRate_Lv0 to _Lv3 are what comes on top, and
    // ShukonAddBaseAtkRate_Lv0 to _Lv3 are set apart in the last line of kinds.h as numbers
    // without a range. BunkonAttackArmsAtkRate is a strike of 1 to 8.
    List<float> ShukonExAtkRateLevel, ShukonAddBaseAtkRate_Lv0, ShukonAddBaseAtkRate_Lv1, ShukonAddBaseAtkRate_Lv2,
        ShukonAddBaseAtkRate_Lv3, ShukonAddBigBossAtkRate_Lv0, ShukonAddBigBossAtkRate_Lv1, ShukonAddBigBossAtkRate_Lv2,
        ShukonAddBigBossAtkRate_Lv3, BunkonTraceDmgRate, BunkonDmgCutRate, BunkonAttackArmsAtkRate;
    int ReadyGoApplyNum = 0, StopConyAvailableTurnNum = 0, SeriousConyAvailableTurnNum = 0, SeriousConyHealDurRate = 0;
    float SeriousConyOriginaPanelAddApperRate = 0;
    List<float> RendanDmgRate, RendanDmgCutRate;
    int MaxbomberAvailableTurnNum = 0;
    float MaxbomberDmgCutRate = 0;
    // KhobzAddTurn is a wait between two turns, 1 to 10, and not how long something lasts;
    // *AddTurn puts it there. KhobzMax and KhobzAddNum count things, up to 20.
    List<int> KhobzMax, KhobzAddTurn, KhobzAddNum;
    List<float> KhobzAddArmsAtkRate;
    List<bool> KhobzAllAttack;
    int LuintiimAvailableTurnNum = 0, LuintiimSetNum = 0;
    List<int> FallSpearDmgDevideRate, FallSpearDmgMaxHpRate, FallSpearDmgMaxHpRateBoss;
    int FallSpearAttachRate = 0, BelteanAvailableTurnNum = 0;
    List<int> BelteanReplaceNum, BelteanReplaceRate;
    int HyobakuKekkaiDurRate = 0, HyobakuKekkaiDurRate_MatchCamp = 0;
    List<int> TikaratohaEnreiMax;
    List<float> EnreiAddBaseAtkRate, EnreiAddBigBossAtkRate, EnreiEvaCriticalAddRate, EnreiDmgCutRate;
    List<int> EnreiAddAttackCount;
    // Thirty-two of these lists are one table: four effects, each for _Lv0 to _Lv3, each once
    // plain and once with _MatchCamp. The attack rates add up to 1.7 on top, the DmgCut rates take
    // away at most 0.75. A change to one effect therefore touches eight lists. EnreiTsugekiDmgRate
    // at the end stands outside the table.
    List<float> KokureisouAddBaseAtkRate_Lv0, KokureisouAddBaseAtkRate_Lv1, KokureisouAddBaseAtkRate_Lv2,
        KokureisouAddBaseAtkRate_Lv3, KokureisouAddBaseAtkRate_Lv0_MatchCamp, KokureisouAddBaseAtkRate_Lv1_MatchCamp,
        KokureisouAddBaseAtkRate_Lv2_MatchCamp, KokureisouAddBaseAtkRate_Lv3_MatchCamp, KokureisouAddBigBossAtkRate_Lv0,
        KokureisouAddBigBossAtkRate_Lv1, KokureisouAddBigBossAtkRate_Lv2, KokureisouAddBigBossAtkRate_Lv3,
        KokureisouAddBigBossAtkRate_Lv0_MatchCamp, KokureisouAddBigBossAtkRate_Lv1_MatchCamp,
        KokureisouAddBigBossAtkRate_Lv2_MatchCamp, KokureisouAddBigBossAtkRate_Lv3_MatchCamp, KokureisouDmgCutRate_Lv0,
        KokureisouDmgCutRate_Lv1, KokureisouDmgCutRate_Lv2, KokureisouDmgCutRate_Lv3,
        KokureisouDmgCutRate_Lv0_MatchCamp, KokureisouDmgCutRate_Lv1_MatchCamp, KokureisouDmgCutRate_Lv2_MatchCamp,
        KokureisouDmgCutRate_Lv3_MatchCamp, KokureisouSpAttrDmgCutRate_Lv0, KokureisouSpAttrDmgCutRate_Lv1,
        KokureisouSpAttrDmgCutRate_Lv2, KokureisouSpAttrDmgCutRate_Lv3, KokureisouSpAttrDmgCutRate_Lv0_MatchCamp,
        KokureisouSpAttrDmgCutRate_Lv1_MatchCamp, KokureisouSpAttrDmgCutRate_Lv2_MatchCamp,
        KokureisouSpAttrDmgCutRate_Lv3_MatchCamp, EnreiTsugekiDmgRate;
    // Neighbours in different units. EnreiTsugekiDmgHpRate is a part of 0 to 1.7, because
    // *TsugekiDmgHpRate comes after *HpRate*; EnreiTsugekiAttachRate stays in hundredths, 1 to
    // 100. Half is 0.5 in the first and 50 in the second.
    float EnreiTsugekiDmgHpRate = 0, EnreiTsugekiAttachRate = 0;
    int SpiraleraAvailableTurnNum = 0, SpiraleraDmgMaxHpRate = 0;
    List<int> FiveElementMax;
    int FiveElementTsurugiAvailableTurnNum = 0;
    List<float> FiveElementTsurugiLevelTsuigekiDmgRate;
    List<int> FiveElementTsurugiAllAttackAddNum;
    int FiveElementTateAvailableTurnNum = 0;
    List<float> FiveElementTateAddDmgCutRate, ElementalMasterAddBaseAtkRate, ElementalMasterAddArmsAtkRate,
        ElementalMasterAddBigBossAtkRate, ElementalMasterDmgCutRate, ElementalMasterSpAttrDmgCutRate,
        ElementalMasterEvaCriticalAddRate;
    List<int> ElementalMasterAddAttackCount, SeijinTsurugiNormalTsuigekiAttackNum;
    List<float> SeijinTsurugiNormalTsuigekiAttackDmgRate, SeijinTsurugiNormalTsuigekiRenmaAddRate;
    float SeijinTsurugiBettsukyoNormalTsuigekiAddDmgRate = 0;
    List<int> SeijinTsurugiTsuigekiAttackNum;
    List<float> SeijinTsurugiTsuigekiDmgRate_Lv0, SeijinTsurugiTsuigekiDmgRate_Lv1, SeijinTsurugiTsuigekiDmgRate_Lv2,
        SeijinTsurugiTsuigekiDmgRate_Lv3;
    float SeijinTsurugiBettsukyoTsuigekiAddDmgRate = 0;
    List<int> SeijinTsurugiAllAttackAttackNum;
    List<float> SeijinTsurugiAllAttackArmsAtkRate;
    // An addition of 0 to 1.7, while the list above it, SeijinTsurugiAllAttackArmsAtkRate, is the
    // whole strike of 1 to 8. With 3 there and 0.5 here, only the first could stand alone as a
    // strength.
    float SeijinTsurugiBettsukyoAllAttackAddArmsAtkRate = 0;
    List<float> SeijinTateDmgCutRate;
    float SeijinTateBettsukyoAddDmgCutRate = 0;
    // CoolTimeAvailableTurnNum tells how many turns something lasts, 1 to 12. *CoolTime would make
    // it a wait, but that pattern needs the name to end there.
    int MekhaneFieldAvailableTurnNum = 0, CoolTimeAvailableTurnNum = 0, ExhaustHeatGaugeMax = 0;
    List<float> WasteHeatArmsAtkRate;
    // PlasmaBusterTurnNum is a wait of 1 to 10 turns. It fits *TurnNum* first, but the next line
    // of kinds.h names it outright.
    List<int> WasteHeatTrapDestroyNum, PlasmaBusterTurnNum;
    List<float> PlasmaBusterArmsAtkRate;
    float PlasmaBusterShakunetsuAttachRate = 0;
    // PlasmaBusterShakunetsuDmgMax has no range: *Max would hold it to 20 things, and *DmgMax,
    // which comes later, frees it again. The HpRate list beside it is in hundredths, and
    // Blast_LevelMax remains a count of up to 20.
    List<int> PlasmaBusterShakunetsuTurn, PlasmaBusterShakunetsuHpRate, PlasmaBusterShakunetsuDmgMax, Blast_LevelMax;
    List<float> Blast_DmgCutRate;
    List<bool> Blast_AntiBio, Blast_AntiTrap, Blast_AntiTerrain;
    int OppressionTrapSetNum = 0, TurnAntiTrapTerrainAvailableTurnNum = 0, MembraneDesignAvailableTurnNum = 0;
    // Read as the part taken away, 0 to 0.75, in spite of MulRate in the name. *DmgCutMulRate*
    // would make it the part that is left, but Membrane*MulRate comes later: 0.3 takes away three
    // tenths and leaves 0.7.
    float MembraneDesignShieldnDmgCutMulRate = 0, MembraneDesignSpAttrDmgCutMulRate = 0;
    List<int> KyojiAddAttackCount;
    // These too hold what is taken away, not the factor that remains, by Kyoji*MulRate. The same
    // is true of SosuikenBDmgCutMulRate and CoverBigShieldDmgCutMulRate below.
    List<float> KyojiShieldDmgCutMulRate, KyojiSpAttrDmgCutMulRate;
    int SosuikenBAvailableTurnNum = 0;
    List<int> SosuikenLevelMax, SosuikenATsuigekiAttackNum;
    List<float> SosuikenATsuigekiDmgRate_Lv1, SosuikenATsuigekiDmgRate_Lv2, SosuikenATsuigekiDmgRate_Lv3;
    List<int> SosuikenBHealRate;
    List<float> SosuikenBDmgCutMulRate;
    List<int> SosuikenCCureNum, SosuikenCReplaceNum, SosuikenCBigBossShellReplaceNum, SosuikenCBigBossGoldReplaceNum;
    // LineRudolfShortAttachRate is a part of one, against the usual hundredths of names in
    // AttachRate, because kinds.h lists it by itself.
    List<float> LineRudolfShortAttachRate, LineRudolfArmsAtkRate;
    int RepairShieldMax = 0, ZigitarisAvailableTurnNum = 0, SenzinwokiruakariAvailableTurnNum = 0;
    float SenzinwokiruakariHokoAddBaseAtkRate = 0, SenzinwokiruakariTateAddBigBossAtkRate = 0;
    int CoverBigShieldDurRate = 0;
    float CoverBigShieldDmgCutMulRate = 0;
    int RollerbladeAvailableTurnNum = 0, RollerbladeSetNum = 0;
    // Both lists are in hundredths, the second through *Devide, even without Rate in its name. The
    // boss has a single int below, the same at each level.
    List<int> RollerbladeDmgMaxHpRate, RollerbladeDmgDevide;
    int RollerbladeBossDmgMaxHpRate = 0;
    List<int> SlugMax, SlugControl;
    List<float> SlugKelterTsuigekiDmgRate;
    float SlugKelterAddBigBossAtkRate = 0;
    List<float> SlugHelterArmsAtkRate;
    float SlugHelterDmgCutRate = 0, SlugHelterSpAttrDmgCutRate = 0;
    List<float> HandlerAddBaseAtkRate, HandlerAddArmsAtkRate, HandlerAddBigBossAtkRate, HandlerDmgCutRate,
        HandlerSpAttrDmgCutRate, HandlerEvaCriticalAddRate;
    List<int> MarioBallMax;
    int TatakainoGokuiAvailableTurnNum = 0;
    // Each number comes plain and with Udura at the end. The second is a full value of its own
    // within the same range; nothing here says that it is added to the first.
    float TuyokunaruAddBaseAtkRate = 0, TuyokunaruAddBaseAtkRateUdura = 0, TuyokunaruAddBigBossAtkRate = 0,
          TuyokunaruAddBigBossAtkRateUdura = 0, KatakunaruDmgCutRate = 0, KatakunaruDmgCutRateUdura = 0,
          KatakunaruSpAttrDmgCutRate = 0, KatakunaruSpAttrDmgCutRateUdura = 0;
    // The two EvaCriticalAddRate lists end at 0.06, while *Eva*AddRate* alone would allow 0.65; an
    // entry copied from another skill, say 0.2, would be out of range here.
    List<float> AllForOneAddBaseAtkRate, AllForOneAddBigBossAtkRate, AllForOneDmgCutRate, AllForOneSpAttrDmgCutRate,
        AllForOneEvaCriticalAddRate, OneForAllAddHpDurRate, OneForAllAddBaseAtkRate, OneForAllAddArmsAtkRate,
        OneForAllAddBigBossAtkRate, OneForAllDmgCutRate, OneForAllSpAttrDmgCutRate, OneForAllEvaCriticalAddRate;
    int AtsuidesuneAvailableTurnNum = 0, HustleLevelMax = 0;
    List<float> ShokiApplyRate, ShokiArmsAtkRate;
    float ReadyPerfectryDmgRate = 0;
};

// Second link of the chain, with the same rules for names. It is not AgentSkillParams2, which
// stands apart and is reached through Skill2(); the two differ by an underscore only.
struct AgentSkillParams_2 : AgentSkillParams_1 {
    RECORD(AgentSkillParams_2, AgentSkillParams_1)
    List<float> VacationBEnergyAdd, VacationCRepairAdd;
    // Counts and hundredths are mixed: the names with DevideRate are hundredths, even though they
    // contain Add, since *DevideRate* comes after *Add*Rate*.
    List<int> VacationAReplaceGun, VacationAReplaceEnergy, VacationAAddReplaceDevideRate, VacationABigBossReplaceGun,
        VacationABigBossReplaceShell, VacationABigBossReplaceEnergy, VacationABigBossAddReplaceDevideRate;
    List<float> VacationBAddExSkillRate;
    List<int> VacationCDurHealRate, VacationDDestroyTrapNum;
    List<float> SurelyOneAddEnergyPanelRate, HustleAddBaseAtkRate, HustleAddArmsAtkRate, HustleAddBigBossAtkRate,
        HustleDmgCutRate, HustleSpAttrDmgCutRate, HustleEvaCriticalAddRate;
    // ColorLiquidMax and AddLiquidSpare are stocks of 10 to 60 that uses are paid from, not counts
    // of up to 20 as *Max would have it. What a use costs is in the UseLiquidNum lists, 1 to 10: a
    // stock of 30 pays for six uses at 5 each.
    int LiquidFillingAvailableTurnNum = 0, LiquidFillingSetNum = 0, LiquidFillingChargeNum = 0,
        GoodCoworkerAvailableTurnNum = 0, ColorLiquidMax = 0, AddLiquidSpare = 0;
    float AbilityGuardDmgCutRate = 0;
    List<int> WhisterShotAttackCount_Lv0, WhisterShotAttackCount_Lv1, WhisterShotAttackCount_Lv2,
        WhisterShotAttackCount_Lv3;
    List<float> WhisterShotAttackDmgRate_Lv0, WhisterShotAttackDmgRate_Lv1, WhisterShotAttackDmgRate_Lv2,
        WhisterShotAttackDmgRate_Lv3;
    // The first four lists are costs, paid from the liquid, and the BlasterNozzleTargetNum lists
    // are numbers of targets. Both are plain ints, so nothing but the name keeps a 12, right for
    // targets, out of the costs, which end at 10.
    List<int> WhisterShotUseLiquidNum_Lv0, WhisterShotUseLiquidNum_Lv1, WhisterShotUseLiquidNum_Lv2,
        WhisterShotUseLiquidNum_Lv3, BlasterNozzleTargetNum_Lv0, BlasterNozzleTargetNum_Lv1, BlasterNozzleTargetNum_Lv2,
        BlasterNozzleTargetNum_Lv3;
    List<float> BlasterNozzleArmsAtkRate_Lv0, BlasterNozzleArmsAtkRate_Lv1, BlasterNozzleArmsAtkRate_Lv2,
        BlasterNozzleArmsAtkRate_Lv3;
    List<int> BlasterNozzleUseLiquidNum_Lv0, BlasterNozzleUseLiquidNum_Lv1, BlasterNozzleUseLiquidNum_Lv2,
        BlasterNozzleUseLiquidNum_Lv3;
    List<float> OutputArmsAtkRate_Lv0, OutputArmsAtkRate_Lv1, OutputArmsAtkRate_Lv2, OutputArmsAtkRate_Lv3,
        OutputBigBossTypeAtkRate_Lv0, OutputBigBossTypeAtkRate_Lv1, OutputBigBossTypeAtkRate_Lv2,
        OutputBigBossTypeAtkRate_Lv3;
    // ColorLiquidCoolTime is a wait of 1 to 10 turns, the others are costs in liquid.
    List<int> OutputAdjustUseLiquidNum_Lv0, OutputAdjustUseLiquidNum_Lv1, OutputAdjustUseLiquidNum_Lv2,
        OutputAdjustUseLiquidNum_Lv3, ColorLiquidCoolTime;
    int LiquidAttackAtachRate = 0;
    List<int> LiquidAttackAtachDevide;
    int LiquidAttackBreakTurnNum = 0;
    float LiquidAttackBreakRate = 0;
    List<float> FullweaponAddHpDurRate, FullweaponAddBaseAtkRate, FullweaponAddArmsAtkRate, FullweaponAddBigBossAtkRate,
        FullweaponDmgCutRate, FullweaponSpAttrDmgCutRate, FullweaponEvaCriticalAddRate;
    List<int> HydraLiquidStickyBombAttachRate;
    // HydraAddBaseAtkRate_Lv0 to _Lv3 are set apart without a range, while the
    // HydraAddBigBossAtkRate lists stay within 0 to 1.7. The two halves can't be checked against
    // each other.
    List<float> HydraAddBaseAtkRate_Lv0, HydraAddBaseAtkRate_Lv1, HydraAddBaseAtkRate_Lv2, HydraAddBaseAtkRate_Lv3,
        HydraAddBigBossAtkRate_Lv0, HydraAddBigBossAtkRate_Lv1, HydraAddBigBossAtkRate_Lv2, HydraAddBigBossAtkRate_Lv3;
    int RemoveBlockAvailableTurnNum = 0, RemoveBlockDmgHpRate = 0, RemoveBlockDmgHpRateBoss = 0,
        GuideMediumAAvailableTurnNum = 0;
    // A chance and a strength side by side. GuideMediumAAddCriticalRate ends at 0.65,
    // GuideMediumAAddCriticalDmgRate at 1.7, since Dmg between Critical and Rate keeps the latter
    // from fitting *Add*CriticalRate*. A member called GuideMediumAAddCriticalDmgRate is also in
    // AgentSkillParams2 and holds its own value.
    float GuideMediumAAddCriticalRate = 0, GuideMediumAAddCriticalDmgRate = 0;
    int GuideMediumAAddAttckCount = 0;
    float GuideMediumAAddCriticalRate_MatchCamp = 0, GuideMediumAAddCriticalDmgRate_MatchCamp = 0;
    int GuideMediumAAddAttckCount_MatchCamp = 0, GuideMediumBAvailableTurnNum = 0;
    List<float> GuideMediumBDmgCutRate, GuideMediumBDmgCutRate_MatchCamp;
    List<int> GuideMediumCHpDurHealRate, GuideMediumCHpDurHealRate_MatchCamp, MediumMax;
    List<float> AbsoluteGodAddBaseAtkRate, AbsoluteGodAddArmsAtkRate, AbsoluteGodAddBigBossAtkRate,
        AbsoluteGodDmgCutRate, AbsoluteGodSpAttrDmgCutRate, AbsoluteGodEvaCriticalAddRate;
    List<int> AbsoluteGodAddAttackCount;
    int DarkshinelawTurnNum = 0;
    List<float> DarkshinelawAddBigBossAtkRate, EariyDawnHitDmgCutRate;
    int GenthensenAvailableTurnNum = 0, GentsekkouAvailableTurnNum = 0;
    List<int> AglitterMax, AglitterStepMax;
    List<float> GentAddBaseAtkRate, GentAddArmsAtkRate, GentAddBigBossAtkRate, GentDmgCutRate, GentSpAttrDmgCutRate,
        GentEvaCriticalAddRate;
    List<int> GentAddAttackCount;
    List<bool> GentAntiBio, GentAntiTrap, GentAntiTerrain;
    List<int> KakushakuButoAttackNum;
    List<float> KakushakuButoArmsRate, KakushakuButoFreezeRate;
    List<int> KakushakuRanbuAttackNum;
    List<float> KakushakuRanbuArmsRate, KakushakuRanbuHyogaRate;
    int InviteUnderworldAvailableTurnNum = 0, MeikaiSetNum = 0;
    float AnmetsuDmgCutRate = 0;
    List<float> AnmetsuWaveArmsAtkRate, AnmetsuTsugekiDmgRate;
    // As with Enrei, the first is a part of one and the second is in hundredths: 0.1 and 10 stand
    // for the same share.
    float AnmetsuTsugekiDmgHpRate = 0, AnmetsuTsugekiAttachRate = 0;
    List<int> FegMax, LebendonnaReplaceNum;
    // In hundredths although the list holds floats, through *DurRate*; 25 is a quarter, and 0.25
    // would be too low.
    List<float> GoralBarrierDurRate;
    List<bool> GoralAntiBio, GoralAntiTrap, GoralAntiTerrain;
    // Four ints, three of them hundredths and the last a number of turns. GeistZonePoisonRate and
    // GeistZonePoisonAttachRate are different numbers, though both run from 1 to 100.
    int GeistZoneDeathRate = 0, GeistZonePoisonRate = 0, GeistZonePoisonAttachRate = 0, GeistZonePoisonTurnNum = 0;
    float FegDmgCutRate = 0;
    int KanmokuanAvailableTurnNum = 0, KanmokuanSetNum = 0, KyoubiAvailableTurnNum = 0, KyoubiSetNum = 0,
        EternalEclipseAAvailableTurnNum = 0;
    float EternalEclipseAAddBaseAtkRate = 0, EternalEclipseAAddBaseAtkRate_MatchCamp = 0,
          EternalEclipseAAddBigBossAtkRate = 0, EternalEclipseAAddBigBossAtkRate_MatchCamp = 0;
    int EternalEclipseBAvailableTurnNum = 0;
    float EternalEclipseBDmgCutRate = 0, EternalEclipseBDmgCutRate_MatchCamp = 0;
    int EternalEclipseCHealRate = 0, EternalEclipseCHealRate_MatchCamp = 0, EternalEclipseDAvailableTurnNum = 0;
    List<int> StateGraspStanbyRates, EisyokunohibikiMax;
    int LarkspurExProtectionTurnNum = 0;
    // LarkspurExAtkRateLevel is a great skill's strength of 8 to 15; the Kiei lists after it are
    // parts. Four effects with four endings each make sixteen lists, of which those with
    // EvaCriticalAddRate end at 0.65 and those with DmgCutRate at 0.75.
    List<float> LarkspurExAtkRateLevel, KieiLevelAttackRate_Lv0, KieiLevelAttackRate_Lv1, KieiLevelAttackRate_Lv2,
        KieiLevelAttackRate_Lv3, KieiLevelBigBossAtkRate_Lv0, KieiLevelBigBossAtkRate_Lv1, KieiLevelBigBossAtkRate_Lv2,
        KieiLevelBigBossAtkRate_Lv3, KieiLevelEvaCriticalAddRate_Lv0, KieiLevelEvaCriticalAddRate_Lv1,
        KieiLevelEvaCriticalAddRate_Lv2, KieiLevelEvaCriticalAddRate_Lv3, KieiLevelDmgCutRate_Lv0,
        KieiLevelDmgCutRate_Lv1, KieiLevelDmgCutRate_Lv2, KieiLevelDmgCutRate_Lv3;
    List<int> SenjutsukanMax;
    int SenjutsukanAAvailableTurnNum = 0;
    List<float> SenjutsukanAAddBaseAtkRate, SenjutsukanAAddBigBossAtkRate, SenjutsukanATsuigekiRate;
    int SenjutsukanBAvailableTurnNum = 0;
    List<float> SenjutsukanBDmgCutRate;
    List<int> SenjutsukanBDurHealRate, SenjutsukanCDeathRate;
    // Hundredths in floats, while the lists of DebuffBigBossAtkRate and DebuffAtkDefRate below are
    // parts of 0 to 1.7. So within one debuff 40 may be the rate and 0.4 the strength.
    List<float> SenjutsukanCDebuffRate;
    List<int> SenjutsukanCDebuffTurn;
    List<float> SenjutsukanCDebuffBigBossAtkRate, SenjutsukanCDebuffAtkDefRate;
    // Rates and turns come in pairs, each as a list of its own. Rates run from 1 to 100 and turns
    // from 1 to 12, so swapping two lists of a pair may go unnoticed wherever the rate is 12 or
    // less.
    List<int> SenjutsukanCDarknessRate, SenjutsukanCDarknessTurn, SenjutsukanCParalyzeRate, SenjutsukanCParalyzeTurn,
        SenjutsukanCKaijiRate, SenjutsukanCKaijiTurn;
    List<float> MiraiwoterasumichiTsuigekiArmsRate, MiraiwoterasumichiComboDmgRate, MiraiwoterasumichiAddBaseAtkRate,
        MiraiwoterasumichiAddBigBossAtkRate, MiraiwoterasumichiDmgCutRate, MiraiwoterasumichiEvaCriticalAddRate,
        MichibikinosaishiAddBaseAtkRate, MichibikinosaishiAddArmsAtkRate, MichibikinosaishiAddBigBossAtkRate,
        MichibikinosaishiDmgCutRate, MichibikinosaishiEvacriticalAddRate;
    List<int> GoukenMax;
    List<float> VandaExAtkRateLevel;
    int CrushdownAvailableTurnNum = 0, ComeonAvailableTurnNum = 0;
    float ComeonBaseAtkRate = 0;
    int ComeonSenritsuRate = 0, GoukenAAvailableTurnNum = 0;
    // A factor of 1 to 3 and not an addition: kinds.h names it outright after *Add*Rate* has
    // fitted. 1 leaves things as they are, and 1.5 makes them half as much again.
    List<float> GoukenAHivoltageAddRate;
    float GoukenAMaxBigBossAtkRate = 0;
    int GoukenBAvailableTurnNum = 0;
    List<float> GoukenBDmgCutRate, GoukenBAntiFieldAttackRate;
    int GoukenCAvailableTurnNum = 0;
    // GoukenCAddCriticalRate is in hundredths, GoukenCAddCriticalDmgRate beside it a part of 0 to
    // 1.7. ToushinEvaCriticalAddRate in the same declaration is a chance of up to 0.65, so 20 and
    // 0.2 are both right in their place.
    List<float> GoukenCAddCriticalRate, GoukenCAddCriticalDmgRate, ToushinAddBaseAtkRate, ToushinAddArmsAtkRate,
        ToushinAddBigBossAtkRate, ToushinDmgCutRate, ToushinSpAttrDmgCutRate, ToushinEvaCriticalAddRate;
    List<int> ToushinAddAttackCount;
    List<float> HivoltageAddBaseAtkRate, HivoltageAddArmsAtkRate, HivoltageAddBigBossAtkRate, KuronoIfuAddHpDurRate,
        KuronoIfuAddBaseAtkRate, KuronoIfuAddBigBossAtkRate;
    float KokuReleaseDmgCutRate = 0;
    int HivoltageupTurnNum = 0, SotenwosakukyoseiHostilityRate = 0, KokuiwomichibikumonoAttackCount = 0;
    List<float> KokuiwomichibikumonoAttackDmgRate_Lv0, KokuiwomichibikumonoAttackDmgRate_Lv1,
        KokuiwomichibikumonoAttackDmgRate_Lv2, KokuiwomichibikumonoAttackDmgRate_Lv3;
    List<int> KokuiwomichibikumonoDeathRate;
    int KokuiwomichibikumonoSenritsuRate = 0;
    List<float> KokuiwomichibikumonoTsuigekiArmsRate;
    float VandaComboWaitTime = 0;
    // MagazineMax and AddMagazine are stocks of 10 to 60. FalseEchoAddMagazine is not, for those
    // names stand in kinds.h without a star and fit only when they are the whole name.
    int MagazineMax = 0, AddMagazine = 0, TrajectoryAvailableTurnNum = 0, TrajectorySetNum = 0,
        TrajectoryDmgMaxHpRate = 0, TrajectoryDmgMaxHpRateBoss = 0, FalseEchoAvailableTurnNum = 0,
        FalseEchoAddMagazine = 0, KoeinosniperupTurnNum = 0;
    List<int> KoeinosniperMax;
    float SniperJudgeEvaCriticalAddRate = 0, SniperJudgeAntiFieldAttackRate = 0;
    // The three BoroniaPassiveADeep rates are parts of 0 to 1.7, also the ones in HpRate and
    // DurRate, which elsewhere are hundredths. They have their own line near the end of the table.
    List<float> BoroniaPassiveADeepHpRate, BoroniaPassiveADeepDurRate, BoroniaPassiveADeepBaseAtkRate,
        KoeinosniperAddBaseAtkRate, KoeinosniperAddArmsAtkRate, KoeinosniperAddBigBossAtkRate, KoeinosniperDmgCutRate,
        KoeinosniperSpAttrDmgCutRate, KoeinosniperEvaCriticalAddRate;
    List<int> KoeinosniperAddAttackCount;
    List<float> KoeinosniperModeAddCriticalRate, KoeinosniperModeAddCriticalDmgRate;
    int SteelBulwarkAvailableTurnNum = 0, ThunderDomainAvailableTurnNum = 0, ThunderDomainSetNum = 0;
    // KinikiDmgMulRate is in hundredths, not a factor, and so is KinikinoshinshoAttachRate.
    // Multiplying by the plain number would be a hundred times too much.
    float KinikiDmgMulRate = 0, KinikinoshinshoAttachRate = 0;
    // PlagariumDmgHealRate is a part of one, although *Heal*Rate* would make it hundredths; 0.1 is
    // a tenth.
    List<float> PlagariumAddBaseAtkRate, PlagariumAddBigBossAtkRate, PlagariumAntiFieldAttackRate, PlagariumDmgCutRate,
        PlagariumSpAttrDmgCutRate, PlagariumDmgHealRate;
    List<int> BitterRobeMax;
    int BitterRobeAAvailableTurnNum = 0;
    List<float> BitterRobeAAddBaseAtkRate, BitterRobeAAddBigBossAtkRate;
    List<int> BitterRobeAAddAttackCount;
    List<float> BitterRobeAAttackDmgRate;
    int BitterRobeCHealRate = 0, BitterRobeCHealRate_MatchCamp = 0;
    List<float> SweetLevelAddBaseAtkRate, SweetLevelAddArmsAtkRate, SweetLevelAddBigBossAtkRate, SweetLevelDmgCutRate,
        SweetLevelSpAttrDmgCutRate, SweetLevelEvaCriticalAddRate, AmaimachihoshiAddBaseAtkRate,
        AmaimachihoshiAddBigBossAtkRate, AmaimachihoshiDmgCutRate, AmaimachihoshiSpAttrDmgCutRate,
        AmaimachihoshiEvaCriticalAddRate, BitterNotSweetArmsRate, BitterNotSweetCharmRate;
    // What is taken away, up to 0.75, beside what comes on top, up to 1.7.
    // BitterNotSweetAddDurRate is not in hundredths, unlike most names in DurRate.
    float BitterNotSweetArmorDmgCutRate = 0, BitterNotSweetAddDurRate = 0;
    int CriticalMax = 0;
    List<int> CriticalStep;
    List<float> GodBreakerAddBaseAtkRate_Lv0, GodBreakerAddBaseAtkRate_Lv1, GodBreakerAddBaseAtkRate_Lv2,
        GodBreakerAddBaseAtkRate_Lv3, GodBreakerAddBigBossAtkRate_Lv0, GodBreakerAddBigBossAtkRate_Lv1,
        GodBreakerAddBigBossAtkRate_Lv2, GodBreakerAddBigBossAtkRate_Lv3;
    float GodBreakerDmgCutRate = 0;
    List<int> VoltecdileMax;
    int VoltecdileupTurnNum = 0;
    List<float> VoltecdileAddBaseAtkRate, VoltecdileAddArmsAtkRate, VoltecdileAddBigBossAtkRate, VoltecdileDmgCutRate,
        VoltecdileSpAttrDmgCutRate;
};

// Last link of the chain and the type that Params::Skill() points to. The cut to
// AgentSkillParams_2 doesn't follow the skills: the Voltecdile lists begin there and end here, so
// all of a skill's numbers are found only through this type.
struct AgentSkillParams : AgentSkillParams_2 {
    RECORD(AgentSkillParams, AgentSkillParams_2)
    List<float> VoltecdileEvaCriticalAddRate;
    List<int> VoltecdileAddAttackCount, LegioRatMax, LegioRatTargetCount, LegioRatBTargetCount;
    // The ArmsAtkRate pair are whole strikes of 1 to 8, by LegioRat*ArmsAtkRate; the AttackDmgRate
    // pair are parts of 0 to 1.7. All four are single numbers, the same at each level.
    float LegioRatArmsAtkRate = 0, LegioRatBArmsAtkRate = 0, LegioRatAttackDmgRate = 0, LegioRatBAttackDmgRate = 0;
    List<float> LegioRatDmgCutRate, LegioRatBDmgCutRate, LegioRatSpAttrDmgCutRate, LegioRatBSpAttrDmgCutRate;
    int LegioRatAAvailableTurnNum = 0, LegioRatBAvailableTurnNum = 0, LegioRatCHealRate = 0;
    List<float> ShienAddBaseAtkRate, ShienAddArmsAtkRate, ShienAddBigBossAtkRate, ShienDmgCutRate,
        ShienSpAttrDmgCutRate, ShienEvaCriticalAddRate;
    List<int> ShienAddAttackCount, EnjinMax;
    List<bool> EnranAntiBio, EnranAntiTrap, EnranAntiTerrain;
    List<float> EnranAntiFieldAttackRate;
    float EnbuDmgCutRate = 0;
    // EnranBaseAtkRate_Lv0 to _Lv3 have no range, while EnranBigBossAtkRate and the rest of the
    // Enran lists do. A slip in the first four is therefore not caught by the ranges.
    List<float> EnranBaseAtkRate_Lv0, EnranBaseAtkRate_Lv1, EnranBaseAtkRate_Lv2, EnranBaseAtkRate_Lv3,
        EnranBigBossAtkRate_Lv0, EnranBigBossAtkRate_Lv1, EnranBigBossAtkRate_Lv2, EnranBigBossAtkRate_Lv3,
        EnranDmgCutRate_Lv0, EnranDmgCutRate_Lv1, EnranDmgCutRate_Lv2, EnranDmgCutRate_Lv3, EnranSpAttrDmgCutRate_Lv0,
        EnranSpAttrDmgCutRate_Lv1, EnranSpAttrDmgCutRate_Lv2, EnranSpAttrDmgCutRate_Lv3, EnranEvaCriticalAddRate_Lv0,
        EnranEvaCriticalAddRate_Lv1, EnranEvaCriticalAddRate_Lv2, EnranEvaCriticalAddRate_Lv3, ShinenbuAddBaseAtkRate,
        ShinenbuAddBigBossAtkRate, ShinenbuDmgCutRate, ShinenbuSpAttrDmgCutRate, ShinenbuEvaCriticalAddRate,
        HeimdalFixArmsAtkRate_Lv0, HeimdalFixArmsAtkRate_Lv1, HeimdalFixArmsAtkRate_Lv2, HeimdalFixArmsAtkRate_Lv3,
        HeimdalDmgCutRate_Lv0, HeimdalDmgCutRate_Lv1, HeimdalDmgCutRate_Lv2, HeimdalDmgCutRate_Lv3;
    int HunjinnotengaiDmgHpRate = 0, HunjinnotengaiBossDmgHpRate = 0, MoonEclipseAvailableTurnNum = 0,
        GekkahenseiAAvailableTurnNum = 0, GekkahenseiBAvailableTurnNum = 0, GekkahenseiCHealRate = 0;
    List<int> GekkahenseiMax, MoonEclipse2EffectDevide;
    List<float> SearcherNovaDmgCutRate;
    // The Devide lists and SearcherNovaHealRate are hundredths. SearcherNovaParalyzeNum counts
    // things and not turns, as it has Num but not TurnNum.
    List<int> SearcherNovaSkillDevide, SearcherNovaSupportDevide, SearcherNovaReplaceNum, SearcherNovaCureNum,
        SearcherNovaParalyzeNum, SearcherNovaHealRate, SearcherNovaSheldRate;
    List<float> KochoAddBaseAtkRate, KochoAddArmsAtkRate, KochoAddBigBossAtkRate, KochoDmgCutRate,
        KochoSpAttrDmgCutRate, KochoEvaCriticalAddRate;
    // Both are written as positive numbers although they are called Sub, since their ranges start
    // at 0. The lowering has to come from the code that uses them.
    float Lunaflarenopsys0_SubBaseAtkRate = 0, Lunaflarenopsys0_SubDmgCutRate = 0;
    // The Lunaflarenopsys1 to 3 lists come plain, with _MoonEclipse, with _MatchCamp and with
    // both, always in that order of endings. Not each number has all four: for Lunaflarenopsys1
    // only the attack rates have _MatchCamp forms, so a reader can't just add an ending and expect
    // a member.
    List<float> Lunaflarenopsys1_AddBaseAtkRate, Lunaflarenopsys1_AddBigBossAtkRate, Lunaflarenopsys1_DmgCutRate,
        Lunaflarenopsys1_SpAttrDmgCutRate;
    List<int> Lunaflarenopsys1_TsuigekiCount;
    List<float> Lunaflarenopsys1_AddBaseAtkRate_MoonEclipse, Lunaflarenopsys1_AddBigBossAtkRate_MoonEclipse,
        Lunaflarenopsys1_DmgCutRate_MoonEclipse, Lunaflarenopsys1_SpAttrDmgCutRate_MoonEclipse;
    List<int> Lunaflarenopsys1_TsuigekiCount_MoonEclipse;
    List<float> Lunaflarenopsys1_AddBaseAtkRate_MatchCamp, Lunaflarenopsys1_AddBigBossAtkRate_MatchCamp,
        Lunaflarenopsys1_AddBaseAtkRate_MoonEclipse_MatchCamp, Lunaflarenopsys1_AddBigBossAtkRate_MoonEclipse_MatchCamp,
        Lunaflarenopsys2_AddBaseAtkRate, Lunaflarenopsys2_AddBigBossAtkRate, Lunaflarenopsys2_DmgCutRate,
        Lunaflarenopsys2_SpAttrDmgCutRate;
    // TsuigekiCount exists only without _MatchCamp, AddAttackCount only with it, for
    // Lunaflarenopsys2 and Lunaflarenopsys3 alike. Lunaflarenopsys2_HealRate has a _MoonEclipse
    // form but none for _MatchCamp.
    List<int> Lunaflarenopsys2_TsuigekiCount, Lunaflarenopsys2_HealRate;
    List<float> Lunaflarenopsys2_AddBaseAtkRate_MoonEclipse, Lunaflarenopsys2_AddBigBossAtkRate_MoonEclipse,
        Lunaflarenopsys2_DmgCutRate_MoonEclipse, Lunaflarenopsys2_SpAttrDmgCutRate_MoonEclipse;
    List<int> Lunaflarenopsys2_TsuigekiCount_MoonEclipse, Lunaflarenopsys2_HealRate_MoonEclipse;
    List<float> Lunaflarenopsys2_AddBaseAtkRate_MatchCamp, Lunaflarenopsys2_AddBigBossAtkRate_MatchCamp,
        Lunaflarenopsys2_DmgCutRate_MatchCamp, Lunaflarenopsys2_SpAttrDmgCutRate_MatchCamp;
    List<int> Lunaflarenopsys2_AddAttackCount_MatchCamp;
    List<float> Lunaflarenopsys2_AddBaseAtkRate_MoonEclipse_MatchCamp,
        Lunaflarenopsys2_AddBigBossAtkRate_MoonEclipse_MatchCamp, Lunaflarenopsys2_DmgCutRate_MoonEclipse_MatchCamp,
        Lunaflarenopsys2_SpAttrDmgCutRate_MoonEclipse_MatchCamp;
    List<int> Lunaflarenopsys2_AddAttackCount_MoonEclipse_MatchCamp;
    List<float> Lunaflarenopsys3_AddBaseAtkRate, Lunaflarenopsys3_AddBigBossAtkRate, Lunaflarenopsys3_DmgCutRate,
        Lunaflarenopsys3_SpAttrDmgCutRate;
    List<int> Lunaflarenopsys3_TsuigekiCount, Lunaflarenopsys3_HealRate;
    List<float> Lunaflarenopsys3_AddBaseAtkRate_MoonEclipse, Lunaflarenopsys3_AddBigBossAtkRate_MoonEclipse,
        Lunaflarenopsys3_DmgCutRate_MoonEclipse, Lunaflarenopsys3_SpAttrDmgCutRate_MoonEclipse;
    List<int> Lunaflarenopsys3_TsuigekiCount_MoonEclipse, Lunaflarenopsys3_HealRate_MoonEclipse;
    List<float> Lunaflarenopsys3_AddBaseAtkRate_MatchCamp, Lunaflarenopsys3_AddBigBossAtkRate_MatchCamp,
        Lunaflarenopsys3_DmgCutRate_MatchCamp, Lunaflarenopsys3_SpAttrDmgCutRate_MatchCamp;
    // Unlike Lunaflarenopsys2, the third one has HealRate in all four forms. All are in
    // hundredths; *_M* fits the longer names first, but *Heal*Rate* comes later and holds.
    List<int> Lunaflarenopsys3_AddAttackCount_MatchCamp, Lunaflarenopsys3_HealRate_MatchCamp;
    List<float> Lunaflarenopsys3_AddBaseAtkRate_MoonEclipse_MatchCamp,
        Lunaflarenopsys3_AddBigBossAtkRate_MoonEclipse_MatchCamp, Lunaflarenopsys3_DmgCutRate_MoonEclipse_MatchCamp,
        Lunaflarenopsys3_SpAttrDmgCutRate_MoonEclipse_MatchCamp;
    List<int> Lunaflarenopsys3_AddAttackCount_MoonEclipse_MatchCamp, Lunaflarenopsys3_HealRate_MoonEclipse_MatchCamp,
        JaganMax;
    int ZankyoMax = 0;
    List<int> ZankyoInit;
    // ZankyoDecrementTurnNum counts as a length in turns, 1 to 12. Only names ending in
    // IncrementTurnNum, such as ReikokuhenIncrementTurnNum, are waits of 1 to 10.
    int ZankyoResetNum = 0, ZankyoDecrementTurnNum = 0, ZankyoEmptyTurnNum = 0, MessanorengekiAddAttackCount = 0;
    List<float> MessanorengekiDmgRate_Lv0, MessanorengekiDmgRate_Lv1, MessanorengekiDmgRate_Lv2,
        MessanorengekiDmgRate_Lv3;
    List<int> MessanorengekiDeathRate;
    List<float> MeieinoissenArmsAtkRate;
    int MeieinokenAvailableTurnNum = 0;
    // Three floats, two of them additions of up to 1.7 and MeieinokenAddEvaRate a chance of up to
    // 0.65.
    float MeieinokenAddDmgRate = 0, MeieinokenAddArmsAtkRate = 0, MeieinokenAddEvaRate = 0;
    int MeisouDeathRate = 0, JaganAAvailableTurnNum = 0, JaganBAvailableTurnNum = 0, JaganBShieldRate = 0,
        JaganBBarrierTurnNum = 0, JaganCAvailableTurnNum = 0, KonjinogiAvailableTurnNum = 0;
    List<float> BoukunAddBaseAtkRate, BoukunAddArmsAtkRate, BoukunAddBigBossAtkRate, BoukunDmgCutRate,
        BoukunSpAttrDmgCutRate, BoukunEvaCriticalAddRate;
    List<int> BoukunAddAttackCount;
    // For one ending, say _Lv2, there are five Zankyo lists to read together.
    // ZankyoAddCriticalRate is a chance, the other four come on top. DohokyoritsuAddHpRate and
    // DohokyoritsuAddDurRate are parts too, where *HpRate* and *DurRate* alone would mean
    // hundredths.
    List<float> ZankyoAddBaseAtkRate_Lv0, ZankyoAddBaseAtkRate_Lv1, ZankyoAddBaseAtkRate_Lv2, ZankyoAddBaseAtkRate_Lv3,
        ZankyoAddBigBossAtkRate_Lv0, ZankyoAddBigBossAtkRate_Lv1, ZankyoAddBigBossAtkRate_Lv2,
        ZankyoAddBigBossAtkRate_Lv3, ZankyoAddCriticalDmgRate_Lv0, ZankyoAddCriticalDmgRate_Lv1,
        ZankyoAddCriticalDmgRate_Lv2, ZankyoAddCriticalDmgRate_Lv3, ZankyoAddCriticalRate_Lv0,
        ZankyoAddCriticalRate_Lv1, ZankyoAddCriticalRate_Lv2, ZankyoAddCriticalRate_Lv3, ZankyoAddAntiFieldRate_Lv0,
        ZankyoAddAntiFieldRate_Lv1, ZankyoAddAntiFieldRate_Lv2, ZankyoAddAntiFieldRate_Lv3, DohokyoritsuAddHpRate,
        DohokyoritsuAddDurRate, DohokyoritsuAddBaseAtkRate, DohokyoritsuAddBigBossAtkRate;
    float ZankyoFieldAccDmgCutRate = 0;
    int ReiritsuLevelMax = 0;
    List<float> KerbalaAddEnergyPanelRate;
    int SeraphicBAvailableTurnNum = 0;
    // Sixteen lists: two numbers, four endings _Lv0 to _Lv3, each plain and with _MatchCamp. The
    // first eight are chances of up to 0.65, the last eight additions of up to 1.7.
    List<float> SeraphicBAddCriticalRate_Lv0, SeraphicBAddCriticalRate_Lv1, SeraphicBAddCriticalRate_Lv2,
        SeraphicBAddCriticalRate_Lv3, SeraphicBAddCriticalRate_Lv0_MatchCamp, SeraphicBAddCriticalRate_Lv1_MatchCamp,
        SeraphicBAddCriticalRate_Lv2_MatchCamp, SeraphicBAddCriticalRate_Lv3_MatchCamp, SeraphicBAddCriticalDmgRate_Lv0,
        SeraphicBAddCriticalDmgRate_Lv1, SeraphicBAddCriticalDmgRate_Lv2, SeraphicBAddCriticalDmgRate_Lv3,
        SeraphicBAddCriticalDmgRate_Lv0_MatchCamp, SeraphicBAddCriticalDmgRate_Lv1_MatchCamp,
        SeraphicBAddCriticalDmgRate_Lv2_MatchCamp, SeraphicBAddCriticalDmgRate_Lv3_MatchCamp;
    int SeraphicCAvailableTurnNum = 0;
    List<float> SeraphicCDmgCutRate_Lv0, SeraphicCDmgCutRate_Lv1, SeraphicCDmgCutRate_Lv2, SeraphicCDmgCutRate_Lv3,
        SeraphicCDmgCutRate_Lv0_MatchCamp, SeraphicCDmgCutRate_Lv1_MatchCamp, SeraphicCDmgCutRate_Lv2_MatchCamp,
        SeraphicCDmgCutRate_Lv3_MatchCamp, SeraphicCAddAntiFieldRate_Lv0, SeraphicCAddAntiFieldRate_Lv1,
        SeraphicCAddAntiFieldRate_Lv2, SeraphicCAddAntiFieldRate_Lv3, SeraphicCAddAntiFieldRate_Lv0_MatchCamp,
        SeraphicCAddAntiFieldRate_Lv1_MatchCamp, SeraphicCAddAntiFieldRate_Lv2_MatchCamp,
        SeraphicCAddAntiFieldRate_Lv3_MatchCamp;
    // The SeraphicD members repeat the pattern of SenjutsukanC: hundredths for rates, even in the
    // float list of DebuffRate, 1 to 12 for turns, and parts for the two Debuff strengths.
    List<int> SeraphicDDeathRate;
    List<float> SeraphicDDebuffRate;
    List<int> SeraphicDDebuffTurn;
    List<float> SeraphicDDebuffBigBossAtkRate, SeraphicDDebuffAtkDefRate;
    List<int> SeraphicDDarknessRate, SeraphicDDarknessTurn, SeraphicDParalyzeRate, SeraphicDParalyzeTurn,
        SeraphicDKaijiRate, SeraphicDKaijiTurn;
    List<float> KenbakuApplyRate, KenbakuArmsAtkRate, SeraphicBEnergyAdd, SeraphicCRepairAdd, ReiritsuAddBaseAtkRate,
        ReiritsuAddArmsAtkRate, ReiritsuAddBigBossAtkRate, ReiritsuDmgCutRate, ReiritsuEvaCriticalAddRate;
    List<int> ShinrabanshouMax;
    int MidoritatuibaraAvailableTurnNum = 0, JurakunojubakuAvailableTurnNum = 0, KyokuTurnNum = 0,
        ShinrabanshouAAvailableTurnNum = 0;
    List<float> ShinrabanshouAAddBaseAtkRate, ShinrabanshouAAddBigBossAtkRate;
    int ShinrabanshouBAvailableTurnNum = 0;
    List<float> SoushaAddBaseAtkRate, SoushaAddArmsAtkRate, SoushaAddBigBossAtkRate, SoushaDmgCutRate,
        SoushaEvaCriticalAddRate;
    List<int> SoushaAddAttackCount, EdennokiTsuigekiAttackNum;
    List<float> EdennokiTsuigekiDmgRate_Lv0, EdennokiTsuigekiDmgRate_Lv1, EdennokiTsuigekiDmgRate_Lv2,
        EdennokiTsuigekiDmgRate_Lv3, EdennokiShinrabanshouATsuigekiDmgRate, EdennokiDmgCutRate,
        EdennokiShirabanshouBAddDmgCutRate;
    List<int> ToritsuMax;
    int StabilizeCommandAvailableTurnNum = 0, InverseLogicAvailableTurnNum = 0, ToritsuAAvailableTurnNum = 0;
    // Shaped like the GuideMediumA members in AgentSkillParams_2, down to the spelling
    // AddAttckCount, which has to be used as it stands.
    float ToritsuAAddCriticalRate = 0, ToritsuAAddCriticalDmgRate = 0;
    int ToritsuAAddAttckCount = 0;
    float ToritsuAAddCriticalRate_MatchCamp = 0, ToritsuAAddCriticalDmgRate_MatchCamp = 0;
    int ToritsuAAddAttckCount_MatchCamp = 0, ToritsuBAvailableTurnNum = 0;
    List<float> ToritsuBDmgCutRate, ToritsuBAddAntiFieldRate;
    List<int> ToritsuCHpDurHealRate, ToritsuCHpDurHealRate_MatchCamp;
    List<float> ShikibanshuAddBaseAtkRate, ShikibanshuAddArmsAtkRate, ShikibanshuAddBigBossAtkRate,
        ShikibanshuDmgCutRate, ShikibanshuEvaCriticalAddRate;
    List<int> ShikibanshuAddAttackCount;
    int DouenTurnNum = 0;
    List<float> DouenAddBigBossAtkRate, SequentialTsuigekiDmgRate_Lv0, SequentialTsuigekiDmgRate_Lv1,
        SequentialTsuigekiDmgRate_Lv2, SequentialTsuigekiDmgRate_Lv3;
    float CalculateFieldAccDmgCutRate = 0;
    // Both lists are in hundredths, and so is the float SoreiranaiDeathRate below; 5 is five of a
    // hundred there, not five times.
    List<int> SoreiranaiDmgMaxHpRate, SoreiranaiDmgDevide;
    float SoreiranaiDeathRate = 0;
    List<float> EmplacementAddBaseAtkRate, EmplacementAddArmsAtkRate, EmplacementAddBigBossAtkRate,
        EmplacementDmgCutRate, EmplacementEvaCriticalAddRate;
    List<int> EmplacementAddAttackCount, EmplacementMax;
    List<float> BabelCDmgCutRate_Lv0, BabelCDmgCutRate_Lv1, BabelCDmgCutRate_Lv2, BabelCDmgCutRate_Lv3;
    // Two flags here and not three: BabelC has no list for traps. HarmonyBell, further down, has
    // traps and terrain but none for Bio.
    List<bool> BabelCAntiBio, BabelCAntiTerrain;
    // A wait of 1 to 10 turns by level, with a single BabelMagazineChargeNum for all levels.
    List<int> BabelMagazineCoolTime;
    int BabelMagazineChargeNum = 0;
    List<float> MintVisionDmgCutRate;
    float MintAccA2AddBaseAtkRate = 0;
};

// A record of its own that derives from none of the others and has its own pointer. A number is
// found either through Skill() or through Skill2(), and code for a skill that needs both records
// has to have both pointers set.
struct AgentSkillParams2 {
    RECORD(AgentSkillParams2)
    List<int> AstralEyeMax;
    // KamuitensoAddBaseAtkRate_Lv0 to _Lv3 have no range, the KamuitensoDmgCutRate lists end at
    // 0.75 and AstralEyeEvaAddRate at 0.65.
    List<float> MarisiaAttackAtachRate, AstralEyeDmgCutRate, AstralEyeEvaAddRate, KamuitensoAddBaseAtkRate_Lv0,
        KamuitensoAddBaseAtkRate_Lv1, KamuitensoAddBaseAtkRate_Lv2, KamuitensoAddBaseAtkRate_Lv3,
        KamuitensoDmgCutRate_Lv0, KamuitensoDmgCutRate_Lv1, KamuitensoDmgCutRate_Lv2, KamuitensoDmgCutRate_Lv3;
    List<bool> KamuitensoAntiBio, KamuitensoAntiTrap, KamuitensoAntiTerrain;
    // Two meanings of int in one line: the names in RestTurn are waits of 1 to 10 turns, the Init
    // and Max lists numbers of 1 to 20. Nothing here keeps MobilePlantInit from being above
    // MobilePlantMax at the same level.
    List<int> MobilePlantInit, MobilePlantMax, MobilePlantRestTurn, PricillaLevelMax, PricillaLevelupRestTurn;
    float MobilePlantTsuigekiAtkRate = 0;
    List<float> MobilePlantDmgCutRate;
    // Single numbers called Step, not lists by level. The range is for the one number, so it says
    // nothing about the sum if a step is applied several times: three steps of 0.3 make 0.9, more
    // than the 0.75 allowed for one cut.
    float PricillaAddBaseAtkRateStep = 0, PricillaAddBigBossAtkRateStep = 0, PricillaAddDmgCutRateStep = 0;
    List<int> PricillaAddAttackCount;
    List<bool> PricillaAntiBio, PricillaAntiTrap, PricillaAntiTerrain;
    float KaleA1AddDmgCutRate = 0;
    int MobilePlantAAddLevel = 0, MobilePlantBAddLevel = 0, MobilePlantCAddLevel = 0, MobilePlantBParalysisTurnNum = 0;
    List<int> HanatsuduriMax;
    int GeizanohaneAvailableTurnNum = 0;
    List<float> GeizanohaneAtkRate;
    // Parts of 0 to 1.7 and not factors of 1 to 3, for *MulRate* puts them with what comes on top
    // and no later line takes them out again.
    float ShoudannohanaParasiteAtkMulRate = 0, ShoudannohanaTankAtkMulRate = 0, ShoudannohanaBossAtkMulRate = 0,
          ShoudannohanaNormalAtkMulRate = 0;
    int ShoudannohanaAvailableTurnNum = 0, HanatsuduriAAvailableTurnNum = 0;
    // HanatsuduriAKochoSangeArmsAtkRate is a whole strike of 1 to 8, through
    // *KochoSangeArmsAtkRate; the other lists here add at most 1.7.
    List<float> HanatsuduriAKochoShunkouAtkRate_Lv0, HanatsuduriAKochoShunkouAtkRate_Lv1,
        HanatsuduriAKochoShunkouAtkRate_Lv2, HanatsuduriAKochoShunkouAtkRate_Lv3, HanatsuduriAKochoSangeArmsAtkRate,
        HanatsuduriAKochoHeneiAtkRate;
    int HanatsuduriBAvailableTurnNum = 0;
    // Both are factors of 1 to 3, by HanatsuduriBKajin*EffectRate. They aren't in the unit of the
    // KajinAdd members below, whose names end in PanelEffect and which hold parts of 0 to 1.7.
    List<float> HanatsuduriBKajinEffectRate, HanatsuduriBKajinPanelEffectRate;
    int HanatsuduriCAvailableTurnNum = 0;
    List<int> HanatsuduriCDestroyTrapCureCount, HanatsuduriCGunReplaceCount, HanatsuduriCHighReplaceCount,
        HanatsuduriCGoldReplaceCount, HanatsuduriCStunTargetCount;
    int HanatsuduriCStunTurnNum = 0;
    List<float> RenkaAddBaseAtkRate, RenkaAddArmsAtkRate, RenkaAddBigBossAtkRate, RenkaDmgCutRate,
        RenkaEvaCriticalAddRate;
    List<int> RenkaAddAttackCount;
    // KajinHpDurHealRate is in hundredths, the other lists are parts. TenjikuNiCriticalAddRate may
    // reach 1.7, as the chance pattern wants Add before CriticalRate; TenjikuSanEvaAddRate does
    // fit a chance pattern and ends at 0.65.
    List<float> KajinDmgCutRate, KajinHpDurHealRate, KajinAddEnergyPanelEffect, KajinAddRepairHeartPanelEffect,
        KajinAddGunPanelEffect, TenjikuIchiDmgCutRate, TenjikuNiAddBaseAtkRate, TenjikuNiCriticalAddRate,
        TenjikuNiCriticalDmgRate, TenjikuSanEvaAddRate;
    int TenjikuYonAvailableTurnNum = 0, KochoShunkouAddAttackCount = 0;
    List<float> KochoShunkouTsuigekiAtkRate_Lv0, KochoShunkouTsuigekiAtkRate_Lv1, KochoShunkouTsuigekiAtkRate_Lv2,
        KochoShunkouTsuigekiAtkRate_Lv3, KochoSangeArmsAtkRate, KochoHeneiBaseAtkRate;
    List<int> KochoHeneiCounterRate, TenganMax, TenkakuInit;
    int TenkakuMax = 0, TenkakuDecrementTurnNum = 0, TenkakuExSkillAddNum = 0, TenkakuTenganAAddNum = 0,
        TenkakuTenganBAddNum = 0, DoukannorasetsukaAvailableTurnNum = 0;
    float DoukannorasetsukaAddAtkRate = 0;
    int DoukannorasetsukaBindTurnNum = 0, SenshounokanAvailableTurnNum = 0;
    // The Kogaeshi number is a chance of up to 0.65, the other an addition of up to 1.7. Both are
    // single values.
    float TenganAStepAddAtkRate = 0, TenganAStepAddKogaeshiRate = 0;
    int TenganBAvailableTurnNum = 0;
    float TenganBTenkakuAtkMulRate = 0, TenganBBuffMulRate = 0;
    int TenganCAvailableTurnNum = 0;
    List<float> KuonAddBaseAtkRate, KuonAddArmsAtkRate, KuonAddBigBossAtkRate, KuonDmgCutRate, KuonEvaCriticalAddRate;
    int CeleryA1AddAttackCount = 0;
    List<float> CeleryA1TsuigekiAtkRate_Lv0, CeleryA1TsuigekiAtkRate_Lv1, CeleryA1TsuigekiAtkRate_Lv2,
        CeleryA1TsuigekiAtkRate_Lv3;
    List<int> TenkakuAddAttackCount;
    // The four lists with _Lv0 to _Lv3 and TenkakuAddCriticalRate are chances; the remaining ones
    // come on top. TenkakuTsuigekiAtkRate is one list, where many other skills have four for the
    // same ending.
    List<float> TenkakuTsuigekiAtkRate, TenkakuKogaeshiRate_Lv0, TenkakuKogaeshiRate_Lv1, TenkakuKogaeshiRate_Lv2,
        TenkakuKogaeshiRate_Lv3, TenkakuAddBaseAtkRate, TenkakuAddCriticalRate, TenkakuAddCriticalDmgRate,
        TenkakuAddAntiFieldRate;
    int ManjuuMax = 0;
    List<int> ManjuuInit;
    int WakuwakuLvInit_Acc = 0;
    List<int> WakuwakuLevelMax;
    int ManjuuExSkillAddNum = 0;
    List<float> LilyAddHeartPanelRate;
    int NagomiSweetsuanAvailableTurnNum = 0, KanmidokoroSetNum = 0;
    float KanmidokoroHealRate = 0;
    int MorimorispiceAvailableTurnNum = 0;
    List<float> GekikaraApplyRate, GekikaraArmsAtkRate;
    List<int> ManjuuBHealRate, ManjuuBHealRate_MatchCamp;
    int ManjuuCAvailableTurnNum = 0;
    List<float> ManjuuCDmgCutRate, ManjuuCDmgCutRate_MatchCamp, WakuwakuAddBaseAtkRate, WakuwakuAddArmsAtkRate,
        WakuwakuAddBigBossAtkRate, WakuwakuDmgCutRate, WakuwakuEvaCriticalAddRate;
    List<int> WakuwakuAddAttackCount;
    List<float> LilyACampBuffAddBaseAtkRate, LilyACampBuffAddBigBossAtkRate, LilyACampBuffDmgCutRate,
        LilyACampBuffEvaCriticalAddRate;
    List<int> OborodukiLevelMax;
    int KanmeinodougiAvailableTurnNum = 0;
    // A wait of 1 to 10 turns: *IncrementTurnNum stands after *TurnNum* and takes it out of the
    // lengths of up to 12.
    List<int> ReikokuhenIncrementTurnNum;
    float ReikokuFieldAccDmgCutRate = 0;
    int SaidannogessenTargetNum = 0;
    List<float> SaidannogessenTsuigekiDmgRate;
    // Both are parts of 0 to 1.7, named outright in kinds.h. EnreiTsugekiAttachRate, which looks
    // alike, is in hundredths, so a value can't be carried from one to the other.
    float SaidannogessenTsugekiDmgDurRate = 0, SaidannogessenAttachRate = 0;
    List<float> OborodukiAddBaseAtkRate, OborodukiAddBigBossAtkRate, OborodukiDmgCutRate, OborodukiEvaCriticalAddRate;
    List<int> OborodukiAddAttackCount, TenraikakuMax, KinkanLevelMax;
    int ZeroclockAvailableTurnNum = 0, SeikannomeguriAvailableTurnNum = 0, TenraikakuAAvailableTurnNum = 0;
    List<float> TenraikakuAAddBigBossAtkRate, TenraikakuAAddTsuigekiDmgRate;
    int TenraikakuBAvailableTurnNum = 0;
    List<float> TenraikakuBDmgCutRate, TenraikakuBAddAntiFieldRate;
    List<int> TenraikakuCHealRate;
    List<float> KinkanAddBaseAtkRate, KinkanAddArmsAtkRate, KinkanAddBigBossAtkRate, KinkanDmgCutRate,
        KinkanEvaCriticalAddRate;
    List<int> KinkanAddAttackCount;
    int MarumeroA1AddAttackCount = 0;
    List<float> MarumeroA1TsuigekiAtkRate_Lv0, MarumeroA1TsuigekiAtkRate_Lv1, MarumeroA1TsuigekiAtkRate_Lv2,
        MarumeroA1TsuigekiAtkRate_Lv3, MarumeroA1ZectoArmsAtkRate, MarumeroA1DmgCutRate;
    List<int> Explosive2Max, Explosive2AddTurn;
    float HarmonyBellADmgCutRate = 0;
    List<bool> HarmonyBellAntiTrap, HarmonyBellAntiTerrain;
    List<int> KokurinjuMax, KosoLevelMax;
    int KokurinjuAAvailableTurnNum = 0;
    List<float> KokurinjuAAddAtkRate, KokurinjuALineRudolfAddAtkRate;
    // The KokurinjuB lists follow the debuff pattern of SenjutsukanC and SeraphicD, with Poison in
    // place of Kaiji. As there, the float list of DebuffRate is in hundredths.
    List<int> KokurinjuB_DeathRate;
    List<float> KokurinjuB_DebuffRate;
    List<int> KokurinjuB_DebuffTurn;
    List<float> KokurinjuB_DebuffBigBossAtkRate, KokurinjuB_DebuffAtkDefRate;
    // KokurinjuB_PoisonDmgMax has no range, through *DmgMax, while KokurinjuB_PoisonHpRate is held
    // to 1 to 100. The members from KokurinjuCCureNum on are counts of up to 20.
    List<int> KokurinjuB_DarknessRate, KokurinjuB_DarknessTurn, KokurinjuB_ParalyzeRate, KokurinjuB_ParalyzeTurn,
        KokurinjuB_PoisonRate, KokurinjuB_PoisonTurn, KokurinjuB_PoisonHpRate, KokurinjuB_PoisonDmgMax,
        KokurinjuCCureNum, KokurinjuCReplaceNum, KokurinjuCBigBossShellReplaceNum, KokurinjuCBigBossGoldReplaceNum;
    int JasmineA1AddAttackCount = 0;
    // LineRudorfArmsAtkRate is not LineRudolfArmsAtkRate of AgentSkillParams_1: one letter and the
    // record differ, and each has its own value.
    List<float> JasmineA1TsuigekiAtkRate_Lv0, JasmineA1TsuigekiAtkRate_Lv1, JasmineA1TsuigekiAtkRate_Lv2,
        JasmineA1TsuigekiAtkRate_Lv3, LineRudorfArmsAtkRate;
    List<int> LineRudorfDeathRate;
    float JasmineADmgCutRate = 0;
    List<float> KosoAddBaseAtkRate, KosoAddArmsAtkRate, KosoAddBigBossAtkRate, KosoDmgCutRate, KosoEvaCriticalAddRate;
    List<int> KosoAddAttackCount, SaebaMax, SaebaStepMax;
    List<float> SayoAddBaseAtkRate, SayoAddArmsAtkRate, SayoAddBigBossAtkRate, SayoDmgCutRate, SayoEvaCriticalAddRate;
    List<int> SayoAddAttackCount;
    List<bool> SayoAntiBio, SayoAntiTrap, SayoAntiTerrain;
    int TenritsuSeiritsuAddAttackCount = 0;
    List<float> TenritsuSeiritsuTsuigekiAtkRate_Lv0, TenritsuSeiritsuTsuigekiAtkRate_Lv1,
        TenritsuSeiritsuTsuigekiAtkRate_Lv2, TenritsuSeiritsuTsuigekiAtkRate_Lv3, TenritsuSeiritsuCounterBaseAtkRate;
    // How often, in hundredths; the strength is TenritsuSeiritsuCounterBaseAtkRate above, a part
    // of up to 1.7. TubaExCounterBaseAtkRate, with a similar name, is a whole strike instead.
    List<int> TenritsuSeiritsuCounterRate;
    List<float> TenritsuSeiritsuAddEvaRate, TenritsuSeiritsuDmgCutRate;
    int TenritsuHaritsuAddAttackCount = 0;
    List<float> TenritsuHaritsuTsuigekiAtkRate_Lv0, TenritsuHaritsuTsuigekiAtkRate_Lv1,
        TenritsuHaritsuTsuigekiAtkRate_Lv2, TenritsuHaritsuTsuigekiAtkRate_Lv3, TenritsuHaritsuAddBaseAtkRate,
        TenritsuHaritsuAddBigBossAtkRate;
    List<int> FeghCoreMax, GralLevelMax;
    // FeghCoreAttackArmsAtkRate is a strike of 1 to 8 between lists of parts.
    // FeghCoreCriticalAddRate is held to 1.7 and not to the 0.65 of a chance.
    List<float> FeghCoreTsuigekiAtkRate, FeghCoreAttackArmsAtkRate, FeghCoreDmgCutRate_Lv0, FeghCoreDmgCutRate_Lv1,
        FeghCoreDmgCutRate_Lv2, FeghCoreDmgCutRate_Lv3, FeghCoreCriticalAddRate, FeghCoreCriticalDmgRate;
    List<bool> GoralImperiumAntiBio, GoralImperiumAntiTrap, GoralImperiumAntiTerrain;
    List<float> GoralImperiumAddBaseAtkRate, GoralImperiumAddArmsAtkRate, GoralImperiumAddBigBossAtkRate,
        GoralImperiumDmgCutRate, GoralImperiumEvaCriticalAddRate;
    List<int> GoralImperiumAddAttackCount;
    List<float> MagnoliaShotHyogaRate;
    List<int> Medium2Max, SomeiMaxLevel;
    int GuideMediumDAvailableTurnNum = 0, GuideMediumDAddAttackCount = 0;
    // GuideMediumAAddCriticalDmgRate is here a second time, next to the one in AgentSkillParams_2.
    // The compiler accepts both, as the records aren't related, so a mix-up of Skill() and
    // Skill2() shows only in the number that comes out.
    float GuideMediumAAddCriticalDmgRate = 0, GuideMediumDAddCriticalRate = 0;
    int GuideMediumEAvailableTurnNum = 0, GuideMediumFAvailableTurnNum = 0, WalkrodBAddAttackCount = 0;
    List<float> WalkrodBTsuigekiAtkRate, WalkrodBShotSenritsuRate, SomeiLevelAddBaseAtkRate, SomeiLevelAddArmsAtkRate,
        SomeiLevelAddBigBossAtkRate, SomeiLevelDmgCutRate, SomeiLevelEvaCriticalAddRate;
    List<int> SomeiLevelAddAttackCount;
    // Twelve lists are additions of up to 1.7; GuideMediumEMaximizeAddRate at the end is a factor
    // of 1 to 3, so 1 and not 0 is its value for no change.
    List<float> MaximizeLevelAddBaseAtkRate_Lv0, MaximizeLevelAddBaseAtkRate_Lv1, MaximizeLevelAddBaseAtkRate_Lv2,
        MaximizeLevelAddBaseAtkRate_Lv3, MaximizeLevelAddArmsAtkRate_Lv0, MaximizeLevelAddArmsAtkRate_Lv1,
        MaximizeLevelAddArmsAtkRate_Lv2, MaximizeLevelAddArmsAtkRate_Lv3, MaximizeLevelAddBigBossAtkRate_Lv0,
        MaximizeLevelAddBigBossAtkRate_Lv1, MaximizeLevelAddBigBossAtkRate_Lv2, MaximizeLevelAddBigBossAtkRate_Lv3,
        GuideMediumEMaximizeAddRate;
    List<int> MeimyakuMax, FocusPointMax, ToumonMaxLevel;
    int WhitegraveAvailableTurnNum = 0;
    float WhitegraveAddTsuigekiDmgRate = 0, WhitegraveAddSogekiDmgRate = 0;
    // Two spellings belong to one group: the turns are under Genmeinohukuin, the rates under
    // Genmeinofukuin. A search for one of them doesn't find the other.
    int GenmeinohukuinAvailableTurnNum = 0, GenmeinofukuinAutoHealRate = 0;
    // Parts in floats, while GenmeinofukuinAutoHealRate above is an int in hundredths: 0.1 here is
    // what 10 is there.
    float GenmeinofukuinAddBaseAtkRate = 0, GenmeinofukuinAddArmsAtkRate = 0, GenmeinofukuinAddBigBossAtkRate = 0,
          GenmeinofukuinDmgCutRate = 0, GenmeinofukuinEvaCriticalAddRate = 0;
    int MeimyakuUseMaxHpRate = 0;
    List<int> MeimyakuHPAutoHealRate, MeimyakuDURAutoHealRate;
    List<float> MeimyakuAddBaseAtkRate, MeimyakuAddArmsAtkRate, MeimyakuAddBigBossAtkRate, MeimyakuDmgCutRate,
        MeimyakuEvaCriticalAddRate, MeimyakuAddTsuigekiDmgRate_Lv0, MeimyakuAddTsuigekiDmgRate_Lv1,
        MeimyakuAddTsuigekiDmgRate_Lv2, MeimyakuAddTsuigekiDmgRate_Lv3;
    int MeimyakuAAvailableTurnNum = 0, MeimyakuAAddAttackCount = 0;
    float MeimyakuAAddBaseAtkRate = 0, MeimyakuAAddBigBossAtkRate = 0;
    int MeimyakuBAvailableTurnNum = 0, MeimyakuCHealRate = 0, MeimyakuCHealRate_MatchCamp = 0,
        KurobaBAddAttackCount = 0;
    // ZekkanotikaiSogekiArmsAtkRate is a whole strike of 1 to 8, unlike the four
    // KurobaBTsuigekiAtkRate lists before it, which come on top and end at 1.7.
    List<float> KurobaBTsuigekiAtkRate_Lv0, KurobaBTsuigekiAtkRate_Lv1, KurobaBTsuigekiAtkRate_Lv2,
        KurobaBTsuigekiAtkRate_Lv3, ZekkanotikaiSogekiArmsAtkRate, KurobaBShotHakuhyokaRate,
        KurobaBShotHakuhyokaRate_BigBoss, ToumonLevelAddBaseAtkRate, ToumonLevelAddArmsAtkRate,
        ToumonLevelAddBigBossAtkRate, ToumonLevelDmgCutRate, ToumonLevelEvaCriticalAddRate;
};

namespace Params {
// Points to the last type of the chain; a pointer to one of its bases would hide the members of
// the later links.
inline Ptr<const AgentSkillParams> s_Skill;
inline const Ptr<const AgentSkillParams>& Skill() { return s_Skill; }
// Set independently of s_Skill, so one being there doesn't mean the other is.
inline Ptr<const AgentSkillParams2> s_Skill2;
inline const Ptr<const AgentSkillParams2>& Skill2() { return s_Skill2; }
}  // namespace Params

}  // namespace zel
