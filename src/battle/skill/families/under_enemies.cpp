// What lies on the ground strikes the enemies that stand on it, each once until it moves.
#include "battle/records/turn_states.h"
#include "battle/skill/ground.h"
#include "data/defs/enums/panel.h"

namespace zel {

// The name is pasted twice, so a cell needs the same spelling in the shown MAP_ word and in
// BTL_MAP_STATUS: CELL(RED_TRAP, ...) turns into UNDER(MAP_RED_TRAP, BTL_MAP_STATUS::RED_TRAP,
// ...).
#define CELL(name, ...) UNDER(MAP_##name, BTL_MAP_STATUS::name, __VA_ARGS__)
// Same pasting for lines. The type of the status picks the overload of Caught that looks at the
// row and the column of an icon, not at its own cell.
#define ROW(name, ...) UNDER(MAP_##name, BTL_MAP_LINE_STATUS::name, __VA_ARGS__)
// Rectangles also clear their cells.
#define AREA(name, ...)                                                                                         \
    GROUND(MAP_##name, SomethingIn(BTL_MAP_RECT_STATUS::name) ? always() : Picked(), Catch(Caught(RECT::name)), \
           Sweep(RECT::name, __VA_ARGS__))
// WORMHOLE, VORTEX, RAISHO and LIGHTNINGFLOOR all use this, so a change of the wormhole's turn
// number changes the paralysis of all four.
#define NUMB EM(em.SetParalysis(battle.WormholePalasysAvailableTurnNum))
// A member for whom is_on fails adds 0. The others look up their own level field in one common
// table, SaihaiVortexDmgMulRate, so new numbers there reach RAISHO, ICE_FLOOR and LIGHTNINGFLOOR
// as well as VORTEX.
#define VORTEX_OF(is_on, level) OfParty(ZEL_OF(is_on(m) ? At(battle.SaihaiVortexDmgMulRate, m.level) : 0))
// These rates are kept as fractions while Share takes percents, hence the factor: 0.2 becomes 20.
// Other rates in the table, such as those of STARTRAP, are passed on without it, so look at the
// unit before copying an entry.
#define OVERRUN_SHARE Share(battle.OverrunDmgMaxHpRate * 100, battle.OberrunMaxHpRateBoss * 100)
// Death is rolled first, and the share is what remains for those who survive the roll or can't be
// killed by it.
#define OVERRUN_DEATH Deadly(OVERRUN_SHARE, battle.OverrunDeathRate, battle.OverrunDeathRateBoss)
// Expands to two arguments, the blow in the middle and the one beside it, so it must stay without
// brackets around the pair. BOMB(Claymore, Claymore) reads ClaymoreMainBaseAtkRate and
// ClaymoreSubBaseAtkRate. Several cells borrow the numbers of another: KALDIA_BOMB and STRONG_BOMB
// those of Chocolabomb, KYOUBI and BAKUSOU those of Claymore.
#define BOMB(main, near) Blow(battle.main##MainBaseAtkRate), Blow(battle.near##SubBaseAtkRate)
// The argument becomes the body of an if without braces, so it has to be a single statement; a
// second one would run even when the roll for FallSpearAttachRate fails. MIXED fits two statuses
// in by choosing between them with ?:.
#define BY_SPEAR(...) Deal(OfSpear(), BIO, EM(if (UniUtil::CheckRate(skill.FallSpearAttachRate)) __VA_ARGS__))
// Built on Tough and not on Share, so the higher or lower rate goes by IsTough instead of IsBoss,
// and an enemy that can't be hurt is marked as such in its result.
#define TRAJECTORY_SHARE Tough(skill.TrajectoryDmgMaxHpRate, skill.TrajectoryDmgMaxHpRateBoss)

// Vines also reach for those whom something else on the ground has caught, but hold each only once.
static IconList Entwined(const EnemyManager& enemies) {
    // Caught can't be used here, since it passes over enemies for whom IsTrapApply holds, and
    // those are to be reached as well. IsKaramikyokuju takes the place of that test and keeps a
    // held enemy from being listed again.
    IconList icons;
    // An enemy may have no icon, so _Icon is tested before its cell is read. The entry below calls
    // this function twice, once to see whether anybody is left to hold and once for the list, so
    // it must not change anything.
    for (const Ptr<Enemy>& em : enemies.m_EmList)
        if (!em->IsDie() && !em->IsKaramikyokuju() && em->_Icon &&
            em->_Icon->MapInfo().m_RectStatus == BTL_MAP_RECT_STATUS::KYOKUJU)
            icons.push_back(em->_Icon);
    return icons;
}

// Order counts: cells come before lines and lines before rectangles, and Caught passes over an
// enemy once IsTrapApply holds for it, so an earlier entry goes first where several overlap.
// HASHOKU leaves exactly 1 HP: an enemy with 500 loses 499, while bosses lose 0. SWAMP_ZONE and
// SOREIRANAI test for bosses outside Share because Share never gives less than 1 to an enemy it
// can hurt, so a boss rate of 0 would still cost 1 HP. ENKAI and KINIKI store their rate in held
// before the blow reads it.
const std::vector<TurnEffect> kUnderEnemies = {
    GROUND(REPLACE, trod(computer.m_Treads.omens), Omen()),  // of those whom the trace has felled
    EFFECT(PARASITE_TRANSFORM_ENEMY, enemies.IsExistDeathParasiteEnemy() ? always() : Picked(),
           computer.DoComputeParasiteTransformEnemy(), seen = true),

    CELL(RED_TRAP, Deal(Share(battle.RedTrapDmgMaxHpRate * 100, battle.RedTrapDmgMaxHpRateBoss * 100))),
    CELL(BLUE_TRAP, Afflict(BIO_SEEN, EM_WHO(Here(em), em.SetParalysis(battle.BlueTrapParalyzeAvailableTurnNum)), BOARD,
                            THAT_DOES_NOT_SHELTER)),
    CELL(ENKAI, held = Laid(ZEL_OF(IsEnkai(m) ? m._enkai_dmg_rate : 0)),
         Deal(Share(held* battle.EnkaiDmgMaxHpRate, held* battle.EnkaiDmgMaxHpRateBoss), BIO,
              EM(em.SetBurn(battle.EnkaiBurnAvailableTurnNum)))),
    CELL(BLACKHOLE, Deal(Share(battle.RedTrapDmgMaxHpRate * 100, battle.RedTrapDmgMaxHpRateBoss * 100))),
    CELL(PRISON, Delay(battle.PrisonDelayNum)),
    CELL(WORMHOLE, Deal(OfParty(ZEL_OF(IsWormhole(m) ? m._wormhole_dmg_rate : 0)), BIO, NUMB)),
    CELL(STARTRAP, Deal(Share(battle.StartrapDmgMaxHpRate, battle.StartrapDmgMaxHpRateBoss), BIO,
                        EM(em.SetCharm(battle.StartrapCharmAvailableTurnNum)))),
    CELL(ZANTETSUSETTEI, Deal(Blow(2, 1))),
    CELL(VORTEX, Deal(VORTEX_OF(IsVortex, _saihai_level), BIO, NUMB)),
    CELL(MANEUVER, Delay(battle.ManeuverDelayNum)),
    CELL(CLAYMORE, Blast(BOMB(Claymore, Claymore))),
    CELL(KYOKUTEN, Deal(Deadly(Share(battle.KyokutenDmgMaxHpRate, battle.KyokutenDmgMaxHpRateBoss),
                               battle.KyokutenDeathRate, battle.KyokutenDeathRateBoss))),
    CELL(PUMPKINBOMB, Blast(BOMB(Pumpkinbomb, Pumpkinbomb))),
    CELL(RAISHO, Deal(VORTEX_OF(IsRaisho, _raiko_level), BIO, NUMB)),
    CELL(CHOCOLABOMB, Blast(BOMB(Chocolabomb, Chocolabomb))),
    CELL(ICE_FLOOR, Deal(Through(VORTEX_OF(IsIcePrison, _ice_flower_level)), BIO,
                         EM(em.SetFrostbite(battle.FrostbiteShotTurnNum)))),
    CELL(LIGHTNINGFLOOR, Deal(VORTEX_OF(IsLightningfloor, _is_erosion_level), BIO, NUMB)),
    CELL(CLATOS, Deal(Share(battle.StartrapDmgMaxHpRate, battle.StartrapDmgMaxHpRateBoss), DEBUFF,
                      EM(em.SetFear(battle.CratosFearAvailableTurnNum)))),
    CELL(KALDIA_BOMB, Blast(BOMB(Chocolabomb, Chocolabomb))),
    CELL(HASHOKU, Deal(DMG(EnemyDef::IsBoss(em._id) || EnemyDef::IsPDmgInvalid(em, true) ? 0 : em._hp - 1))),
    CELL(BIRIBIRITRAP, Afflict(BIO_SEEN, EM_WHO(Here(em), em.SetParalysis(battle.BiribiritrapParalysisNum)), BOARD,
                               THAT_DOES_NOT_SHELTER)),
    CELL(COLOR_BOMB, Blast(Share(battle.ColorBombMainHpRate, battle.ColorBombMainHpRate, true),
                           Share(battle.ColorBombSubHpRate, battle.ColorBombSubHpRate, true))),
    CELL(MONITOR, Deal(Blow(battle.MonitorBaseAtkRate))),
    CELL(SWAMP_ZONE, Deal(DMG(enemy.IsBoss() ? 0 : Share(skill.SwampZoneDmgMaxHpRate, 0, true)(enemy, result)), NOTHING,
                          EM(em.SetFear(skill.SwampZoneFearTurnNum)))),
    CELL(MIXED, BY_SPEAR(UniUtil::CheckRate(50) ? em.SetStickyBombA(battle.StickyBombTurnNum)
                                                : em.SetStickyBombB(battle.StickyBombTurnNum))),
    CELL(MEIKAI_A, BY_SPEAR(em.SetKyofu(battle.KyofuShotTurnNum))),
    CELL(MEIKAI_B, BY_SPEAR(em.SetMeihyo(battle.MeihyoShotTurnNum))),
    CELL(GEIST_ZONE,
         Slay(skill.GeistZoneDeathRate, true,
              EM(if ((!IsTough(em.Param()) || UniUtil::CheckRate(skill.GeistZonePoisonRate)) &&
                     UniUtil::CheckRate(skill.GeistZonePoisonAttachRate))
                     em.SetHighPoison(skill.GeistZonePoisonTurnNum))),
         Deathly()),
    CELL(KYOUBI, Blast(BOMB(Claymore, Claymore), EM(em.SetStan(2)))),
    CELL(KINIKI, held = Laid(ZEL_OF(IsThunderDomain(m) ? skill.KinikiDmgMulRate : 0)),
         Deal(Share(held, held, true), BIO,
              EM(if (!IsTough(em.Param())) em.SetInochiduku(battle.InochidukuShotTurnNum)))),
    CELL(STRONG_BOMB, Blast(BOMB(Chocolabomb, Chocolabomb))),
    CELL(BAKUSOU, Blast(BOMB(Claymore, Claymore), EM(em.SetStan(2)))),
    CELL(SHINAN_A, BY_SPEAR(em.SetToubaku(battle.ToubakuShotTurnNum))),
    CELL(SHINAN_B, BY_SPEAR(em.SetGenwaku(battle.GenwakuShotTurnNum))),

    ROW(OVERRUN, Deal(OVERRUN_DEATH)),
    ROW(JUDGE_POINT, Deal(OVERRUN_DEATH)),
    ROW(VERSE,
        Deal(OVERRUN_SHARE, BIO,
             EM(em.SetShakunetsu(battle.ShakunetsuShotTurnNum, static_cast<int>(battle.EnemyShakunetsuDmgRate), 0)))),
    ROW(OOGAMA, Deal(OVERRUN_DEATH)),
    ROW(IRANAI, Deal(OVERRUN_DEATH)),
    ROW(JINIKI, Deal(Deadly(Share(skill.JinikiDmgMaxHpRate, skill.JinikiDmgMaxHpRateBoss), skill.JinikiDeathRate,
                            skill.JinikiDeathRateBoss))),
    ROW(SOREIRANAI,
        Deal(DMG(
            enemy.IsBoss()
                ? 0
                : Deadly(Share(At(skill.SoreiranaiDmgMaxHpRate, UniUtil::DevideRandom(skill.SoreiranaiDmgDevide)), 0),
                         skill.SoreiranaiDeathRate, 0)(enemy, result)))),

    AREA(SPIRALERA, Crush()),
    UNDER(MAP_ROLLERBLADE, BTL_MAP_RECT_STATUS::ROLLERBLADE,
          Deal(DMG(EnemyDef::IsPDmgInvalid(em, true) ? 0
                   : EnemyDef::IsBoss(em._id) || EnemyDef::IsTank(em._id)
                       ? std::max(em.CalcHPRate(static_cast<float>(skill.RollerbladeBossDmgMaxHpRate)), 1)
                       : (result._IsPlAtkKilled = true,
                          em.CalcHPRate(static_cast<float>(At(skill.RollerbladeDmgMaxHpRate,
                                                              UniUtil::DevideRandom(skill.RollerbladeDmgDevide)))))))),
    AREA(DESTROY, Crush()),
    AREA(TRAJECTORY, TRAJECTORY_SHARE),
    AREA(PURGING_LEGION, TRAJECTORY_SHARE),
    AREA(SHAKUGOKU, Tough(skill.HunjinnotengaiDmgHpRate, skill.HunjinnotengaiBossDmgHpRate), false),
    GROUND(MAP_KYOKUJU, GIVEN(!Entwined(enemies).empty()), Catch(Entwined(enemies)),
           Afflict(BIO_TOLD, EM_WHO(Here(em), em.SetKaramikyokuju(skill.KyokuTurnNum)), BOARD, THAT_DOES_NOT_SHELTER)),
    AREA(GRAVITAL_NODE, TRAJECTORY_SHARE),
    AREA(SEIKANKUKAN, Crush()),
    AREA(FEGH_CORE, TRAJECTORY_SHARE),
};

}  // namespace zel
