// Skills that raise the agent's levels with every use.
#include "battle/records/turn_states.h"
#include "battle/skill/row.h"
#include "data/defs/enums/panel.h"

namespace zel {

// Raises an agent's level counters through Step and, in many entries, starts a timed bonus, turns
// panels or heals in the same use. Skills that burn a stock test it first, then take one off
// before stepping: KYUJI_SHA at level 4 with one catalyst passes and leaves none, but at level 5
// it is refused and the catalyst is kept. ASTROLITE_ZZ tests only its stock, not its level.
// SHUNKOUBATTOU instead moves the whole stock into _use_ryukiju and zeroes it. TENSHOUKYOUBU_ONE
// and REIYONODAN_SHORITSU skip Step and jump to the stored step, capped by a table: stored 3 with
// cap 5 gives 3.
SKILL((LEADERSHIP, LEADERSHIP_T),
      DO(Step(pl._leader_level), pl._is_leader = 1, pl[_is_leadership] = battle.LeadershipAvailableTurnNum))
SKILL((LEADERSHIP_B),
      DO(Step(pl._leader_level), pl._is_leader = 1, pl[_is_leadership_beta] = battle.LeadershipAvailableTurnNum))
SKILL((EX_69), DO(Step(pl._assault_level), pl._is_assault = 1, pl[_is_burnup] = battle.BurnupAvailableTurnNum))
SKILL((EX_71), DO(Step(pl._assault_level), pl._is_assault = 1, pl[_is_battlecry] = battle.BurnupAvailableTurnNum))
SKILL((EX_47, EX_48, EX_51, EX_53, EX_56, EX_57), DO(Step(pl._step_trance_level), pl._is_step_trance = 1, Restore(100)))
SKILL((SEIRAN, SEIRAN_T), BOARD(Turn(HERB, ATTACK, battle.SeiranApplyNum, ORIGINAL_SENNA)),
      DO(Step(pl._blue_flame_level), pl._is_blue_flame = 1))
SKILL((RULER, RULER_T), DO(Step(pl._saihai_level), pl._is_saihai = 1, pl[_is_ruler] = battle.RulerAvailableTurnNum))
SKILL((EX_74), DO(Step(pl._assault_level), pl._is_assault = 1, pl[_is_arc_general] = battle.ArcGeneralAvailableTurnNum))
SKILL((KUROYASHA, KUROYASHA_T),
      DO(Step(pl._yasha_level), pl._is_yasha = 1, pl[_is_kuroyasha] = battle.KuroyashaAvailableTurnNum, Shine(PURPLE)))
SKILL((ENJOY, ENJOY_T), BOARD(Turn(HERB, ATTACK, battle.EnjoyApplyNum, ORIGINAL_RUSCUS)),
      DO(Step(pl._enjoy_level), pl._is_enjoy = 1, Shine(YELLOW)))
SKILL((ENJOY_MORE, ENJOY_MORE_T), BOARD(Turn(HERB, ATTACK, battle.EnjoyApplyNum, ORIGINAL_RUSCUS)),
      DO(Step(pl._is_enjoy_more_level), Shine(YELLOW)))
SKILL((EX_78), DO(Step(pl._guts_level), pl._is_guts = 1, Shine(YELLOW), Restore(100)))
SKILL((EX_79), DO(Step(pl._assault_level), pl._is_assault = 1, pl[_is_cerberus] = battle.CerberusAvailableTurnNum,
                  Shine(PURPLE)))
SKILL((THE_ROOM, THE_ROOM_T),
      DO(Step(pl._call_level), pl._is_call = 1, pl._is_room = battle.TheRoomAvailableTurnNum, Shine(PURPLE)))
SKILL((MAGICAL_GIRL, MAGICAL_GIRL_T), WHEN(Plain(ATTACK) || Plain(ENERGY) || Plain(REPAIR) || Plain(HERB)),
      BOARD(Turn(ENERGY, ENERGY, 1, HALLOWEEN_ENERGY), Turn(REPAIR, REPAIR, 1, HALLOWEEN_REPAIR),
            Turn(ATTACK, ATTACK, 1, ORIGINAL_LILY), Turn(HERB, HERB, 1, HALLOWEEN_HEART)),
      DO(Step(pl._witch_level), pl._is_witch = 1, Shine(RED)))
SKILL((MAGICAL_GIRL_Z, MAGICAL_GIRL_B), WHEN(Plain(ATTACK) || Plain(ENERGY) || Plain(REPAIR) || Plain(HERB)),
      BOARD(Turn(ENERGY, ENERGY, 1, HALLOWEEN_ENERGY), Turn(REPAIR, REPAIR, 1, HALLOWEEN_REPAIR),
            Turn(ATTACK, ATTACK, 1, ORIGINAL_LILY), Turn(HERB, HERB, 1, HALLOWEEN_HEART)),
      DO(Step(pl._witch_level), pl._is_witch = 1, pl[_is_magical_girl] = battle.MagicalGirlAvailableTurnNum,
         Shine(RED)))
SKILL((HYOUIKI, HYOUIKI_T),
      DO(Step(pl._guhu_level), pl._is_guhu = 1, pl._is_hyouiki = battle.HyouikiAvailableTurnNum, Shine(BLUE)))
SKILL((EX_86), DO(Step(pl._assault_level), pl._is_assault = 1, pl[_is_orthros] = battle.OrthrosAvailableTurnNum))
SKILL((STARLIGHT, STARLIGHT_T),
      DO(Step(pl._saint_night_level), pl._is_saint_night = 1, pl[_is_starlight] = battle.StarlightAvailableTurnNum))
SKILL((STARLIGHT_Z), DO(Step(pl._saint_night_level), pl._is_saint_night = 1,
                        pl[_is_starlight_sigma] = battle.StarlightAvailableTurnNum))
SKILL((STARLIGHT_B),
      DO(Step(pl._saint_night_level), pl._is_saint_night = 1, pl._is_starlight_beta = battle.StarlightAvailableTurnNum))
SKILL((EX_88), DO(Step(pl._santa_level), pl._is_santa_lv = 1, pl[_is_santa_up] = battle.SantaUpAvailableTurnNum))
SKILL((WHITE_WOLF), WHEN(Plain(ATTACK)), BOARD(Turn(ATTACK, ATTACK, battle.WhiteWolfReplaceNum, HIGH)),
      DO(Step(pl._hakurou_level), pl._is_hakurou_lv = 1))
SKILL((WHITE_WOLF_T), WHEN(Plain(ATTACK)),
      BOARD(big ? Turn(ATTACK, ATTACK, battle.WhiteWolfAlphaReplaceNum, NORMAL, GUN::QUAD_1234)
                : Turn(ATTACK, ATTACK, battle.WhiteWolfReplaceNum, HIGH),
            big&& pl._is_passive_ampul ? PANELS(icon.SetDoping(true, BTL_ICON_DOPING::AMPUL)) : void()),
      DO(Step(pl._hakurou_level), pl._is_hakurou_lv = 1))
SKILL((FROM_THE_HEART, FROM_THE_HEART_T), WHEN(Plain(ENERGY)), BOARD(Turn(ENERGY, ATTACK, 2, ORIGINAL_DAISY_GUN)),
      DO(Step(pl._chocola_level), pl._is_chocola_level = 1))
SKILL((FROM_THE_HEART_Z), WHEN(Plain(ENERGY)), BOARD(Turn(ENERGY, ATTACK, 2, ORIGINAL_DAISY_GUN)),
      DO(Step(pl._chocola_level), pl._is_chocola_level = 1,
         pl[_is_from_the_heart_sigma] = battle.FromTheHeartAvailableTurnNum))
SKILL((FROM_THE_HEART_B), WHEN(Plain(ENERGY)), BOARD(Turn(ENERGY, ATTACK, 2, ORIGINAL_DAISY_GUN)),
      DO(Step(pl._chocola_level), pl._is_chocola_level = 1,
         pl._is_from_the_heart_beta = battle.FromTheHeartAvailableTurnNum))
SKILL((WHITEOUT, WHITEOUT_T), DO(Step(pl._ice_flower_level), pl._is_ice_flower_level = 1,
                                 pl._is_whiteout = battle.WhiteoutAvailableTurnNum, Shine(BLUE)))
SKILL((WHITEOUT_Z), DO(Step(pl._ice_flower_level), pl._is_ice_flower_level = 1,
                       pl._is_whiteout_sigma = battle.WhiteoutAvailableTurnNum, Shine(BLUE)))
SKILL((WHITEOUT_B), DO(Step(pl._ice_flower_level), pl._is_ice_flower_level = 1,
                       pl._is_whiteout_beta = battle.WhiteoutAvailableTurnNum, Shine(BLUE)))
SKILL((KOKUREI, KOKUREI_T),
      DO(Step(pl._is_kokurei_level), pl._is_kokuin = battle.KokuinAvailableTurnNum, Shine(YELLOW)))
SKILL((KOKURYU, KOKURYU_T),
      DO(Step(pl._is_kokuryu_level), pl[_is_kokuryu_supply] = battle.KokuryuAvailableTurnNum, Shine(PURPLE)))
SKILL((CHAKRA, CHAKRA_T),
      DO(Step(pl._is_chakra_level), pl[_is_chakra_def_up] = battle.ChakraAvailableTurnNum, Shine(RED)))
SKILL((HAKUZINISSEN, HAKUZINISSEN_T),
      DO(Step(pl._is_hakuzin_level), pl[_is_hakuzinissen] = battle.HakuzinissenAvailableTurnNum, Shine(BLUE)))
SKILL((EX_107),
      DO(Step(pl._assault_level), pl._is_assault = 1, pl[_is_astral_buddy] = battle.AstralBuddyAvailableTurnNum))
SKILL((STEERING, STEERING_T), DO(Step(pl._is_sendo_level), pl[_is_steering] = battle.SteeringAvailableTurnNum))
SKILL((BLACKD_DERRINGER, BLACKD_DERRINGER_T),
      DO(Step(pl._is_derringer_level), pl[_is_blackd_derringer] = battle.BlackdDerringerAvailableTurnNum))
SKILL((HAJUN_GEN, HAJUN_RUI), DO(Step(pl._is_kokuanten_level), Restore(100)))
SKILL((ADEL_T60), DO(Step(pl._is_dual_level), pl[_is_adel_t60] = battle.AdelT60AvailableTurnNum))
SKILL((ADEL_T60_T), DO(Step(pl._is_dual_level), pl._is_adel_t60_a = battle.AdelT60AvailableTurnNum))
SKILL((SEIRANNOITE, SEIRANNOITE_T),
      DO(Step(pl._is_seiran_level), pl[_is_seirannoite] = battle.SeirannoiteAvailableTurnNum, Shine(RED)))
SKILL((KYUJI_SHA, KYUJI_GI), WHEN(pl._is_kyuji_level <= 4 && pl._is_catalyst > 0),
      DO(--pl._is_catalyst, Step(pl._is_kyuji_level, 5), Shine(YELLOW)))
SKILL((KAKUSHAKU, KAKUSHAKU_T), BOARD(Turn(HERB, ATTACK, battle.EnjoyApplyNum, ORIGINAL_AMARYLLIS)),
      DO(Step(pl._is_kakushaku_level), Shine(PURPLE)))
SKILL((MEIRAI, MEIRAI_T),
      DO(Step(pl._raiko_level), pl._is_raiko = 1, pl._is_meirai = battle.MeiraiAvailableTurnNum, Shine(RED)))
SKILL((TERMINAL_HACK),
      DO(Step(pl._is_parabrake_level), pl[_is_terminal_hack] = battle.AdelT60AvailableTurnNum, Shine(PURPLE)))
SKILL((TERMINAL_HACK_T),
      DO(Step(pl._is_parabrake_level), pl._is_terminal_hack_a = battle.AdelT60AvailableTurnNum, Shine(PURPLE)))
SKILL((BUILDUP_SIN, BUILDUP_ZOU), WHEN(pl._is_babel_level <= 4 && pl._is_kyohoudan > 0),
      DO(--pl._is_kyohoudan, Step(pl._is_babel_level, 5), Shine(PURPLE)))
SKILL((ASTROLITE_ZZ, ASTROLITE_ZN_T), WHEN(pl._is_r_cartridge > 0),
      DO(--pl._is_r_cartridge, Step(pl._is_hydra_level, 4)))
SKILL((PHOTHIA),
      DO(Step(pl._is_koen_level), pl._is_phothia = pl._is_boon = battle.PhothiaAvailableTurnNum, Shine(YELLOW)))
SKILL((PHOTHIA_T), DO(Step(pl._is_koen_level), pl._is_phothia = battle.PhothiaAvailableTurnNum, Shine(YELLOW),
                      EACH(m._is_boon = battle.PhothiaAvailableTurnNum)))
SKILL((KUROAGEHA), DO(Step(pl._is_tension_level), pl._is_kuroakahata = battle.KuroakahataAvailableTurnNum))
SKILL((KUROAGEHA_T), DO(Step(pl._is_tension_level), EACH(m._is_kuroakahata = battle.KuroakahataAvailableTurnNum)))
SKILL((DOPED, DOPED_T), DO(Step(pl._is_erosion_level), Shine(BLUE),
                           EACH(m._is_armor_break ? void() : Heal(m, 0, battle.DopedDurHealRate))))
SKILL((AKKI, AKKI_T), DO(Step(pl._akki_level), pl._is_akki = 1, Shine(RED), EACH(Heal(m, battle.AkkiHpHealRate, 0))))
SKILL((AKKI_Z, AKKI_B), DO(Step(pl._akki_level), pl._is_akki = 1, Shine(RED),
                           EACH(Heal(m, battle.AkkiHpHealRate, battle.AkkiSigmaDurHealRate))))
SKILL((SHUNKOUBATTOU, SHUNKOUBATTOU_T), WHEN(pl.IsRyukiju()),
      DO(pl._use_ryukiju = std::exchange(pl._is_ryukiju, 0), pl._is_syunko = 1, Step(pl._is_ryukiju_level)))
SKILL((SUMMON_TYPHOS, SUMMON_TYPHOS_T), DO(Summon(pl._is_summon_typhos, pl._is_typhos_level)))
SKILL((KAIL_CALL, KAIL_CALL_T), DO(Summon(pl._is_kail_call, pl._is_kail_level)))
SKILL((SUMMON_HEIMDAL_THETA, SUMMON_HEIMDAL_GAMMA_T), DO(Summon(pl._is_summon_heimdal, pl._is_heimdal_level)))
SKILL((CHANGE_FIRE, CHANGE_FIRE_T), DO(pl._is_bonfire_color = pl._is_bonfire_color == 0, Step(pl._is_dame_level)))
SKILL((RENKIBATTOU, RENKIBATTOU_T), WHEN(pl.IsKihakuju()),
      DO(--pl._is_kihakuju, Step(pl._is_izayoi_level, pl._kihakuju_max)))
SKILL((BUNSHIITTAI, BUNSHIITTAI_T), WHEN(pl._is_bunkon > 0),
      DO(--pl._is_bunkon, Step(pl._is_shukon_level, pl._bunkon_max)))
SKILL((MEMBRANE_DESIGN_A), DO(pl[_is_membrane_design] = skill.MembraneDesignAvailableTurnNum, Step(pl._is_kyoji_level)))
SKILL((MEMBRANE_DESIGN_B),
      DO(EACH(m[_is_membrane_design] = skill.MembraneDesignAvailableTurnNum), Step(pl._is_kyoji_level)))
SKILL((SLUG_KELTER), WHEN(pl._is_slug_atk < pl._is_slug), DO(Share(pl._is_slug_atk, pl._is_slug_def)))
SKILL((SLUG_HELTER), WHEN(pl._is_slug_def < pl._is_slug), DO(Share(pl._is_slug_def, pl._is_slug_atk)))
SKILL((TENSHOUKYOUBU_ONE, TENSHOUKYOUBU_TWO_T), WHEN(pl._is_gent_level < pl._is_aglitter_step),
      DO(pl._is_gent_level = std::min(pl._is_aglitter_step, At(skill.AglitterStepMax, pl._aparazita_level))))
SKILL((REIYONODAN_SHORITSU, REIYONODAN_KENYO_T), ALSO(pl._is_sayo_level < pl._is_saeba_step),
      DO(pl._is_sayo_level = std::min(pl._is_saeba_step, At(skill2.SaebaStepMax, pl._ayame_series_a_level))))
SKILL((FULMINISTRA_HEL, FULMINISTRA_ABT_T), WHEN(pl._is_feg > 0),
      DO(--pl._is_feg, Step(pl._is_goral_level, At(skill.FegMax, pl._plutodonna_level))))
SKILL((TENSHONOKENGEKI_SHOU, TENSHONOKENGEKI_KAKU_T), WHEN(pl._is_enjin > 0),
      DO(--pl._is_enjin, Step(pl._is_enran_level, At(skill.EnjinMax, pl._shuennohi_level))))
SKILL((TANOSHIMASETE, MISETEMIYO_T), ALSO(pl._is_baloon > 0),
      DO(--pl._is_baloon, Step(pl._is_battle_level, At(skill.FegMax, pl._godemilian_series_a_level))))

}  // namespace zel
