// What the numbers of battles are, so that check_content can tell which can't be meant. Names tell it for most.
#pragma once

#include <string_view>

namespace zel {

enum class NumberKind {
    Own,      // weights, levels, times and the like
    Turns,    // that something lasts
    Wait,     // turns between two of them
    Pieces,   // panels, targets, blows, levels
    Stock,    // what uses of a skill are paid from …
    Cost,     // … and what one costs
    Percent,  // hundredths
    More,     // a part that comes on top
    Left,     // the part that is left
    Less,     // the part that is taken away
    Times,    // a factor of what is there
    Strike,   // the whole strength of an attack, in the agent's own
    Great,    // the same of great skills
    Chance,   // parts of one that add up: to get out of the way, to hit where it hurts
    Slight,   // the same for good, in tenths of a percent
    Points    // of a barrier
};

struct NumberRange {
    NumberKind kind;
    std::string_view name;
    double low, high;
};
inline constexpr NumberRange kNumberRanges[] = {  // or nothing
    {NumberKind::Turns, "turns", 1, 12},
    {NumberKind::Wait, "a wait", 1, 10},
    {NumberKind::Pieces, "a number of things", 1, 20},
    {NumberKind::Stock, "a stock", 10, 60},
    {NumberKind::Cost, "a cost", 1, 10},
    {NumberKind::Percent, "hundredths", 1, 100},
    {NumberKind::More, "what comes on top", 0, 1.7},
    {NumberKind::Left, "what is left", 0.3, 1},
    {NumberKind::Less, "what is taken away", 0, 0.75},
    {NumberKind::Times, "a factor", 1, 3},
    {NumberKind::Strike, "the strength of an attack", 1, 8},
    {NumberKind::Great, "the strength of a great skill", 8, 15},
    {NumberKind::Chance, "a chance", 0, 0.65},
    {NumberKind::Slight, "a chance for good", 0, 0.06},
    {NumberKind::Points, "the points of a barrier", 100, 1500}};

// "*" stands for any letters; of several lines that fit a name the last one holds.
struct NumberNames {
    NumberKind kind;
    std::string_view names;  // set apart by blanks
};
inline constexpr NumberNames kNumberNames[] = {
    {NumberKind::Own, "*"},
    {NumberKind::Pieces, "*Num* *Count* *Max *_M* *Init *AddLevel"},
    {NumberKind::Turns,
     "*TurnNum* *AvailableTurn* *Turn_* *DebuffTurn *DarknessTurn *ParalyzeTurn *PoisonTurn *KaijiTurn"},
    {NumberKind::Wait, "*AddTurn *RestTurn *CoolTime *WaitTurn *IncrementTurnNum PlasmaBusterTurnNum"},
    {NumberKind::More, "*MulRate* *Atk*Rate* *AttackRate* *Add*Rate* *DmgRate* *ArmsRate*"},
    {NumberKind::Percent,
     "*DeathRate* *SuccessRate* *Heal*Rate* *AttachRate *DebuffRate *DarknessRate *ParalyzeRate "
     "*PoisonRate *KaijiRate *HpRate* *DurRate* *DevideRate* *Devide *CounterRate *SetDmgRate"},
    {NumberKind::Times, "*EvaMulRate* *CriticalMulRate* DiffLevel*"},
    {NumberKind::Left, "*DmgCutMulRate* *DefMulRate* *EmHPMulRate"},
    {NumberKind::Less, "*CutRate* *BigBossTypeDefMulRate*"},
    {NumberKind::Chance, "*Eva*AddRate* *Add*EvaRate* *Add*CriticalRate* *KogaeshiRate*"},
    {NumberKind::Points, "*BaseDur *AddDur *AddDur_*"},
    {NumberKind::Great, "*ExAtkRateLevel"},
    // Those whose names don't tell it.
    {NumberKind::Stock, "ColorLiquidMax MagazineMax AddLiquidSpare AddMagazine"},
    {NumberKind::Cost, "*UseLiquidNum*"},
    {NumberKind::Own, "DiffLevel* *DmgMax"},
    {NumberKind::More, "CampCatHitensionCriticalMulRate*"},
    {NumberKind::Percent,
     "BigBoss*AttackRate* GeneratorAddEnergyNumRate HyogaDmgRate EntenDmgRate RaigoDmgRate KyofuDmgRate "
     "MeihyoDmgRate InochidukuDmgRate KaramikyokujuDmgRate ToubakuDmgRate GenwakuDmgRate *Disable*AtkRate* "
     "ConfuseDmgBaseMulRate AdiriumPlAttackRate Trap*Rate_* TerrainDmgRate_* Enemy*DmgRate "
     "SaihaiVortexDmgMulRate OugekiAddEnergyRate PhalaenopsisLevelAttackRate* BlackGeneralLevelAttackRate* "
     "RaikoEmHPMulRate SpitFireEmHPMulRate SinSangeEmHPMulRate CartridgeB_DmgCutRate* "
     "CartridgeA_CriticalRate* CartridgeC_EvaRate* KokuYashaEvaCriticalAddRate GoukenCAddCriticalRate "
     "ReminederAddDur KinikiDmgMulRate"},
    {NumberKind::Less,
     "BlueVeilDefMulRate SearcherArmorProtectDmgCutMulRate RoomReflectEmHPMulRate Membrane*MulRate "
     "Kyoji*MulRate SosuikenBDmgCutMulRate CoverBigShieldDmgCutMulRate TerrainArmsAtkRateMulRate_SnowStep "
     "GrimReaperAccDefRate KishikaiseiEmHPMulRate KyokusekihakuEmHPMulRate"},
    {NumberKind::Slight,
     "KochomadarabasuEvaCriticalAddRate FullweaponEvaCriticalAddRate WatashihaitsudatteEvaCriticalAddRate "
     "OneForAllEvaCriticalAddRate AllForOneEvaCriticalAddRate"},
    {NumberKind::Left,
     "TerrainHealRateMulRate_Marsh PricillaTransformHpRate MuskratGreenDmgCutRate OrderDefenseDmgCutRate "
     "CointossDmgCutRate"},
    {NumberKind::More,
     "KajinAdd*PanelEffect BlueVeilAddDurRate BitterNotSweetAddDurRate DohokyoritsuAdd*Rate *AddHpDurRate "
     "NekoashiHealRate Plant_AutoHealRate Propeller_AutoHealRate GraySmogDamageHpRate SanctuaryBaseHealRate "
     "RedTrapDmgMaxHpRate* SekimonHealRate Ornament*HealRate AegisBaseHealRate OverrunDmgMaxHpRate "
     "OberrunMaxHpRateBoss OriginalStaticeDeathRate AligmentHealRate RukusReginaHealRate *AntiDeathRate "
     "RunStar_DeathRate RyurinKagoShieldHpRate *TsugekiDmgHpRate LineRudolfShortAttachRate "
     "BoroniaPassiveADeep*Rate PlagariumDmgHealRate SaidannogessenTsugekiDmgDurRate "
     "SaidannogessenAttachRate"},
    {NumberKind::Times,
     "GoukenAHivoltageAddRate GuideMediumEMaximizeAddRate HanatsuduriBKajin*EffectRate ForceLimitAtkMulRate "
     "AetherShotAtkMulRate RaiteiTranceMulAtkRate"},
    {NumberKind::Strike,
     "ThkRevenge*AtkRateLevel AcidStrike*AtkRate Queenthrust*AtkRate SearcherAttackArmsAtkRate "
     "Prism*AtkRate HomingBullet*AtkRate Nadegiri*AtkRate ShotPoint*AtkRate Hydration*AtkRate "
     "HiddenStrike*AtkRate Monitor*AtkRate Redflower*AtkRate WhiteoutArmsAtkRate EmsBombAtkRate Steering*AtkRate "
     "TenyokuArmsAtkRate Cocktali*AtkRate Meteo*AtkRate Lebecca45_*AtkRate StellaArmsAtkRate "
     "Muskrat*AttackRate Robolia*ActionAttackRate WasteHeatArmsAtkRate PlasmaBusterArmsAtkRate "
     "SpShellPursueArmsAtkRate ElbsmarkAttack_ArmsAtkRate "
     "BunkonAttackArmsAtkRate SeijinTsurugiAllAttackArmsAtkRate AnmetsuWaveArmsAtkRate "
     "MeieinoissenArmsAtkRate LegioRat*ArmsAtkRate LifeReap*AtkRate TubaExCounter*AtkRate "
     "*KochoSangeArmsAtkRate MarumeroA1ZectoArmsAtkRate FeghCoreAttackArmsAtkRate "
     "ZekkanotikaiSogekiArmsAtkRate"},
    {NumberKind::Percent, "DullAtkDownRate"},
    {NumberKind::Great, "AkashicRecordsExAtkRate"},
    {NumberKind::Own,
     "GoldApperAvailableTurnNum TowerScoreMulRate GoldIconStockMax MuskratNumAddDurability "
     "PhalaenopsisLevelAttackRate* BlackGeneralLevelAttackRate* HydraAddBaseAtkRate* ShukonAddBaseAtkRate* "
     "EnranBaseAtkRate* KamuitensoAddBaseAtkRate*"},
};

}  // namespace zel
