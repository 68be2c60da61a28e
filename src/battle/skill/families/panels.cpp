// Skills that work on panels.
#include "battle/model/enemy.h"
#include "battle/skill/row.h"
#include "data/defs/enums/panel.h"

namespace zel {

// Lists the skills that turn, load, flush or clear panels, one row for each behaviour, with the
// ids that share it in front. WHEN holds what the board or agent must offer, BOARD mostly the work
// on panels, and DO the rest, such as loading or curing. Quick rows request their icons in BOARD
// and flush them in DO at a rate from the parameters, so the two belong together. Steps within
// BOARD depend on their order: ASSAULT turns gold panels first, then takes those off its total, so
// a total of 5 with 2 changed leaves 3.
SKILL((QUICK_REPAIR), WHEN(Quick(REPAIR)), BOARD(Request(board.GetQuickIconList(REPAIR))),
      DO(computer.flushRequested(battle.QuickGetRate)))
SKILL((QUICK_ENERGY), WHEN(Quick(ENERGY)), BOARD(Request(board.GetQuickIconList(ENERGY))),
      DO(computer.flushRequested(battle.QuickGetRate)))
SKILL((QUICK_HEART), WHEN(Quick(HERB)), BOARD(Request(board.GetQuickIconList(HERB))),
      DO(computer.flushRequested(battle.QuickGetRate)))
SKILL((QUICK_REPAIR_T), WHEN(Quick(REPAIR)), BOARD(Request(board.GetQuickIconList(REPAIR))),
      DO(computer.flushRequested(battle.QuickGetTeamRate)))
SKILL((QUICK_ENERGY_T), WHEN(Quick(ENERGY)), BOARD(Request(board.GetQuickIconList(ENERGY))),
      DO(computer.flushRequested(battle.QuickGetTeamRate)))
SKILL((QUICK_HEART_T), WHEN(Quick(HERB)), BOARD(Request(board.GetQuickIconList(HERB))),
      DO(computer.flushRequested(battle.QuickGetTeamRate)))
SKILL((QUICK_REPAIR_B), WHEN(Quick(REPAIR)), BOARD(Request(board.GetQuickIconList(REPAIR))),
      DO(computer.flushRequested(battle.QuickGetBetaRate)))
SKILL((FLAME_THROWER), BOARD(Request(Square())), DO(Clear()))
SKILL((THUNDER_BOLT, THUNDER_BOLT_T),
      BOARD(Request(board.GetRandomIconListWithoutBoss(battle.ThunderboltFlushPanelNum))), DO(Clear()))
SKILL((DOPING), DO(Dope()))
SKILL((DOPING_T), DO(Load({HERB}, NORMAL)))
SKILL((ALL_DOPING), DO(Load({HERB, ENERGY, ATTACK, REPAIR}, NORMAL)))
SKILL((SHELL_EQUIP_S), WHEN(Panel(ATTACK)), DO(Load({ATTACK}, SHELL)))
SKILL((SHELL_EQUIP_S_Z), WHEN(Panel(ATTACK)),
      DO(Load({ATTACK}, SHELL), pl._is_supply_shell_s = battle.SupplyShellSAvailableTurn))
SKILL((SHELL_EQUIP_H), WHEN(Quick(HERB)), DO(Load({HERB}, SHELL)))
SKILL((SHELL_EQUIP_H_Z), WHEN(Quick(HERB)),
      DO(Load({HERB}, SHELL), pl._is_supply_shell_h = battle.SupplyShellHAvailableTurn))
SKILL((PARALYZE_EQUIP_Z), WHEN(Panel(ATTACK)),
      DO(Load({ATTACK}, PARALYZE_SHELL), pl._is_supply_shell_paralyze = battle.SupplyParalyzeEquipAvailableTurn))
SKILL((SLEEP_EQUIP_Z), WHEN(Panel(ATTACK)),
      DO(Load({ATTACK}, SLEEP_SHELL), pl._is_supply_shell_sleep = battle.SupplySleepEquipAvailableTurn))
SKILL((EX_34), DO(pl.FullHP(), pl.RestoreDUR(), Load({ATTACK}, SHELL)))
SKILL((PROVOCATION), WHEN(Panel(ENERGY)), DO(Lure(ENERGY, battle.ProvocationApplyNum)))
SKILL((SHOW_GIRL), WHEN(Panel(ENERGY)),
      DO(Lure(ENERGY, Between(battle.ShowGirlApplyMinNum, battle.ShowGirlApplyMaxNum),
              EM(em.SetCharm(battle.ShowGirlCharmAvailableTurnNum)))))
SKILL((CALL_IN), WHEN(Panel(REPAIR)),
      DO(Lure(REPAIR, Between(battle.CallInApplyMinNum, battle.CallInApplyMaxNum),
              EM(em.SetStan(battle.CallInSetStunAvailableTurn)))))
SKILL((FULL_CHARGE, FULL_CHARGE_T), WHEN(pl._is_steel_shell < pl._steel_shell_max && Plain(HERB)), DO(FullCharge()))
SKILL((SPECIAL_BOMB, SPECIAL_BOMB_T), WHEN(pl._is_explosive > 0), ALSO(Plain(HERB)),
      DO(Bombs(pl._is_explosive, BTL_ICON_EFFECT::SPECIAL_BOMB)))
SKILL((BOMB_PRIMA, BOMB_NOVA_T), WHEN(pl._is_explosive_2 > 0), ALSO(Plain(HERB)),
      DO(Bombs(pl._is_explosive_2, BTL_ICON_EFFECT::CHEERLYBELL_BOMB)))
SKILL((BURN_DOWN, CODEPURGE, SAYOARASHI, SEARCH_FLARE), WHEN(Trap() || Ground()),
      DO(Purge(battle.BurnDownTrapDestroyNum)))
SKILL((NEMEA_SUTORA, BLUE_BLAZE, KYOUIIHAIJO), WHEN(Ailing() || Ground()), DO(Purge(99), Cure()))
SKILL((EX_178_SUB), DO(Purge(99)))
SKILL((SHUFFLE), BOARD(Shuffle()))
SKILL((SWEEPING), BOARD(computer.RequestFlushFinal(board.GetIconListWithoutBoss())))
SKILL((WHISPER_A, WHISPER_A_T, WHISPER_A_B), WHEN(!board.GetEnemyIconListWithoutReplaceInvalid().empty()),
      BOARD(Turn(ENEMY, ATTACK, 2, GOLD)))
SKILL((WHISPER_H), WHEN(!board.GetEnemyIconListWithoutReplaceInvalid().empty()), BOARD(Turn(ENEMY, HERB, 2, GOLD)))
SKILL((ENEMY_TRAP), WHEN(!board.GetEnemyIconListWithoutReplaceInvalid().empty()),
      BOARD(Turn(ENEMY, HERB, FEW(EnemyTrapApplyNum))))
SKILL((LUCKY_BRING), WHEN(Enemy()),
      BOARD(Turn(ENEMY, ATTACK, {battle.LuckyBringReplaceMin, battle.LuckyBringReplaceMax}), Polish()))
SKILL((ASSAULT, ASSAULT_T, ASSAULT_B), WHEN(!board.GetEnemyIconListWithoutReplaceInvalid().empty()),
      BOARD(Turn(ENEMY, ATTACK, FEW(AssaultGoldApplyNum), GOLD),
            Turn(ENEMY, ATTACK, FEW(AssaultTotalApplyNum).Less(changed.Count()))))
SKILL((HEART_REPLACE, OSHIGOTOJUTSU), WHEN(Panel(HERB)), BOARD(Turn(HERB, ATTACK, FEW(HeartReplaceApplyNum))))
SKILL((HEART_REPLACE_T), WHEN(Panel(HERB)), BOARD(Turn(HERB, ATTACK, FEW(HeartReplaceTApplyNum))))
SKILL((REPAIR_REPLACE), WHEN(Panel(REPAIR)), BOARD(Turn(REPAIR, ATTACK, FEW(HeartReplaceApplyNum))))
SKILL((REPAIR_REPLACE_T), WHEN(Panel(REPAIR)), BOARD(Turn(REPAIR, ATTACK, FEW(HeartReplaceTApplyNum))))
SKILL((REPAIR_REPLACE_Z), WHEN(Panel(REPAIR)), BOARD(Turn(REPAIR, ATTACK, FEW(HeartReplaceApplyNum), ORIGINAL_HACCA)))
SKILL((ENERGY_SUPPLY), WHEN(Panel(HERB)), BOARD(Turn(HERB, ENERGY, FEW(HeartReplaceApplyNum))))
SKILL((GUN_REPLACE), WHEN(Panel(ATTACK)), BOARD(Turn(ATTACK, HERB, FEW(GunReplaceApplyNum))))
SKILL((SHELL_SUPPLY), WHEN(Panel(ENERGY)), BOARD(Turn(ENERGY, ATTACK, FEW(ShellSupplyApplyNum))))
SKILL((SHELL_SUPPLY_T), WHEN(Panel(ENERGY)), BOARD(Turn(ENERGY, ATTACK, FEW(ShellSupplyTApplyNum))))
SKILL((SHELL_SUPPLY_Z), WHEN(Panel(ENERGY)), BOARD(Turn(ENERGY, ATTACK, FEW(ShellSupplyApplyNum), ORIGINAL_VERVENA)))
SKILL((XMAS_SUPPLY), WHEN(Panel(ENERGY)), BOARD(Turn(ENERGY, ATTACK, FEW(ShellSupplyApplyNum), ORIGINAL_XMAS)))
SKILL((SHELL_SUPPLY_B), WHEN(Panel(ENERGY)),
      BOARD(Turn(ENERGY, ATTACK, FEW(ShellSupplyBGoldApplyNum), GOLD),
            Turn(ENERGY, ATTACK, FEW(ShellSupplyBNormalApplyNum))))
SKILL((HEART_REPLACE_B), WHEN(Panel(HERB)),
      BOARD(Turn(HERB, ATTACK, FEW(ShellSupplyBGoldApplyNum), GOLD),
            Turn(HERB, ATTACK, FEW(ShellSupplyBNormalApplyNum))))
SKILL((REPAIR_REPLACE_B), WHEN(Panel(REPAIR)),
      BOARD(Turn(REPAIR, ATTACK, FEW(ShellSupplyBGoldApplyNum), GOLD),
            Turn(REPAIR, ATTACK, FEW(ShellSupplyBNormalApplyNum))))
SKILL((TAITOU), WHEN(Panel(HERB)),
      BOARD(Turn(HERB, ATTACK, FEW(TaitouSwordApplyNum), SWORD), Turn(HERB, ATTACK, FEW(HeartReplaceApplyNum))))
SKILL((RELOAD, RELOAD_T, RELOAD_B), WHEN(Panel(ATTACK)), BOARD(Turn(ATTACK, ATTACK, battle.ReloadApplyNum, GOLD)))
SKILL((RELOAD_Z), WHEN(Panel(HERB)), BOARD(Turn(HERB, ATTACK, battle.ReloadApplyNum, ORIGINAL_LOBELIA)))
SKILL((RELOAD_X), WHEN(Panel(HERB)), BOARD(Turn(HERB, ATTACK, battle.ReloadApplyNum, ORIGINAL_SEFIANA)))
SKILL((REPLOAD), WHEN(Quick(HERB)), BOARD(Turn(HERB, ATTACK, battle.ReploadApplyNum)))
SKILL((BLUE_REPLACE_T), WHEN(BigBoss() && Panel(ATTACK)),
      BOARD(Turn(ATTACK, ATTACK, battle.ReloadApplyNum, NORMAL, GUN::TECHNICAL)))
SKILL((RED_REPLACE_T), WHEN(BigBoss() && Panel(ATTACK)),
      BOARD(Turn(ATTACK, ATTACK, battle.ReloadApplyNum, NORMAL, GUN::ATTACK)))
SKILL((YELLOW_REPLACE_T), WHEN(BigBoss() && Panel(ATTACK)),
      BOARD(Turn(ATTACK, ATTACK, battle.ReloadApplyNum, NORMAL, GUN::DEFENSE)))
SKILL((GOLD_HEART, GOLD_HEART_B), WHEN(Plain(HERB)), BOARD(Turn(HERB, HERB, EVERY, GOLD)))
SKILL((GOLD_HEART_T), WHEN(Plain(HERB)), BOARD(Turn(HERB, HERB, {4, 5}, GOLD)))
SKILL((GOLD_ENERGY), WHEN(Plain(ENERGY)), BOARD(Turn(ENERGY, ENERGY, EVERY, GOLD)))
SKILL((TUNEUP), WHEN(Plain(ENERGY)), BOARD(Turn(ENERGY, ENERGY, battle.TuneupApplyNum, GOLD)))
SKILL((REINFORCE), WHEN(OrdinaryGun()), BOARD(Turn(ATTACK, ATTACK, EVERY, HIGH)))
SKILL((JACKPOT), WHEN(Plain(ATTACK)), BOARD(Turn(ATTACK, ATTACK, EVERY, ORIGINAL_ZUO)))
SKILL((HEGEMONIES_X, HEGEMONIES_Y_T, DARKUNION_T), WHEN(Ailing() || Plain(ATTACK)),
      BOARD(big ? Turn(ATTACK, ATTACK, skill.HegemoniesYReplaceNum, NORMAL, GUN::QUAD_1234)
                : Turn(ATTACK, ATTACK, skill.HegemoniesXReplaceNum, GOLD),
            pl._is_passive_ampul ? PANELS(icon.SetDoping(true, BTL_ICON_DOPING::AMPUL)) : void()),
      DO(Cure()))
SKILL((HEART_TRADE, HEART_TRADE_T), WHEN(Panel(HERB)), BOARD(Turn(HERB, ATTACK, FEW(HeartTradeHighApplyNum), HIGH)))
SKILL((REPAIR_TRADE), WHEN(Panel(REPAIR)), BOARD(Turn(REPAIR, ATTACK, FEW(HeartTradeHighApplyNum), HIGH)))
SKILL((DOUBLE_SLASH), WHEN(Panel(HERB)), BOARD(Turn(HERB, ATTACK, FEW(DoubleSlashApplyNum), ORIGINAL_TORASHICHI)))
SKILL((FUZIN), WHEN(Panel(HERB)), BOARD(Turn(HERB, ATTACK, FEW(DoubleSlashApplyNum), ORIGINAL_AYAME)))
SKILL((FORCE_HEART), WHEN(Panel(HERB)), BOARD(Turn(HERB, ATTACK, FEW(GoldReplaceApplyNum), GOLD)))
SKILL((FORCE_ENERGY), WHEN(Panel(ENERGY)), BOARD(Turn(ENERGY, ATTACK, FEW(GoldReplaceApplyNum), GOLD)))
SKILL((FORCE_REPAIR), WHEN(Panel(REPAIR)), BOARD(Turn(REPAIR, ATTACK, FEW(GoldReplaceApplyNum), GOLD)))
SKILL((GRAB_ENERGY), WHEN(Plain(HERB)), BOARD(Turn(HERB, ENERGY, battle.GrabEnergyApplyNum)))
SKILL((GRAB_REPAIR), WHEN(Plain(HERB)), BOARD(Turn(HERB, REPAIR, battle.GrabRepairApplyNum)))
SKILL((THK_REPLACE_T), WHEN(Panel(ENERGY)), BOARD(Turn(ENERGY, ATTACK, battle.ThkReplaceApplyNum, WHITE_DAY)))
SKILL((THK_REPLACE_B), WHEN(Ailing() || Panel(ENERGY)),
      BOARD(Turn(ENERGY, ATTACK, battle.ThkReplaceApplyNum, WHITE_DAY)), DO(CureApart()))
SKILL((NEGO_SUPPLY), WHEN(Plain(HERB)),
      BOARD(Turn(HERB, ATTACK, At(battle.NegoSupplyGoldApplyNumLevel, pl._nego_level), GOLD),
            Turn(HERB, ATTACK, At(battle.NegoSupplyApplyNumLevel, pl._nego_level))))
SKILL((ELECTRIC_GUN), WHEN(Plain(HERB)), BOARD(Turn(HERB, ATTACK, battle.ElectricGunApplyNum, ORIGINAL_IBERIS)))
SKILL((DEPRIVE), WHEN(Panel(ENERGY)), BOARD(Turn(ENERGY, ATTACK, battle.ElectricGunApplyNum, ORIGINAL_CARNOSA)))
SKILL((KONKA), WHEN(Plain(HERB)), BOARD(Turn(HERB, HERB, battle.KonkaApplyNum, KALE_HEART)))
SKILL((GIVE_BIRTH), WHEN(Plain(HERB)), BOARD(Turn(HERB, HERB, battle.KonkaApplyNum, MADCORN_HEART)))
SKILL((KEIHU), WHEN(Plain(REPAIR)), BOARD(Turn(REPAIR, REPAIR, battle.KeihuApplyNum, MARGUERITE_REPAIR)))
SKILL((SIN_TENRAIJOU), WHEN(Plain(REPAIR)), BOARD(Turn(REPAIR, ATTACK, battle.SinTenraijouApplyNum, ORIGINAL_MARUMERO)))
SKILL((WAVEFLAG), WHEN(Plain(REPAIR)), BOARD(Turn(REPAIR, ATTACK, battle.WaveflagApplyNum, ORIGINAL_KURUMI)))
SKILL((BREAKUP, BREAKUP_T), WHEN(Ailing() || Plain(ENERGY)),
      BOARD(Turn(ENERGY, ATTACK, battle.BreakupApplyNum, FRAG_GRANADE)), DO(CureApart()))
SKILL((CHOCOLAUNCHER), WHEN(Plain(ENERGY) || Plain(REPAIR)),
      BOARD(Turn(ENERGY, ATTACK, 2, ORIGINAL_DAISY_GUN), Turn(REPAIR, HERB, 2, ORIGINAL_DAISY_HEART)))
SKILL((XHAMMER), WHEN(Plain(ENERGY) || Plain(REPAIR)),
      BOARD(Turn(ENERGY, ATTACK, 2, ORIGINAL_MINT), PANELS(icon.m_SubEffect = SUB::TYPE_A),
            Turn(REPAIR, ATTACK, 2, ORIGINAL_MINT), PANELS(icon.m_SubEffect = SUB::TYPE_B)))
SKILL((CHOCO_SUPPLY, CHOCO_SUPPLY_T), WHEN(Plain(HERB)), BOARD(Turn(HERB, HERB, FEW(ChocoSupplyApplyNum), CHOCO)))
SKILL((CHOCO_SUPPLY_B), BOARD(Turn(HERB, HERB, FEW(ChocoSupplyApplyNum), CHOCO)))
SKILL((REPAIR_CLOVER, REPAIR_CLOVER_T, REPAIR_CLOVER_B), WHEN(Panel(REPAIR)),
      BOARD(Turn(REPAIR, REPAIR, FEW(RepairCloverApplyNum), KORAN_REPAIR)))
SKILL((HANDLOAD), WHEN(Plain(HERB)), BOARD(Turn(HERB, ATTACK, battle.HandloadReplaceNum, ORIGINAL_SOREL)))
SKILL((READY_GO), WHEN(Plain(HERB)), BOARD(Turn(HERB, HERB, skill.ReadyGoApplyNum, HAPPY_CONY_HEART)))
SKILL((SAVING_HEART_T), WHEN(Plain(ATTACK) || Plain(REPAIR)),
      BOARD(Turn(ATTACK, HERB, FEW(SavingHeartApplyNum).Half()), Turn(REPAIR, HERB, FEW(SavingHeartApplyNum).Half())))
SKILL((SAVING_HEART_B), WHEN(Plain(ATTACK) || Plain(REPAIR)),
      BOARD(Turn(ATTACK, HERB, FEW(SavingHeartApplyNum).Half(), GOLD),
            Turn(REPAIR, HERB, FEW(SavingHeartApplyNum).Half(), GOLD)))
SKILL((ENERGY_GAIN_T), WHEN(Plain(ATTACK) || Plain(HERB)),
      BOARD(Turn(ATTACK, ENERGY, FEW(SavingHeartApplyNum).Half()), Turn(HERB, ENERGY, FEW(SavingHeartApplyNum).Half())))
SKILL((ENERGY_GAIN_B), WHEN(Plain(ATTACK) || Plain(HERB)),
      BOARD(Turn(ATTACK, ENERGY, FEW(SavingHeartApplyNum).Half()),
            Turn(HERB, ENERGY, FEW(SavingHeartApplyNum).Half(), GOLD)))

SKILL((CURE, CURE_T, CURE_Z, CURE_B, PUTZEN), WHEN(Ailing()), DO(Cure()))
SKILL((RIVERCIA, RIVERCIA_Z, RIVERCIA_T, PANELADJUST, DISCARD, BANSEINOKAGAYAKI, FAIRLYSHIFT),
      WHEN(board.GetHalfIconNum() + board.GetUselessIconNum() > 0), DO(Brighten()))

}  // namespace zel
