// Skills that live on a stock: each use takes one from it and raises the agent's level. Most are chosen from a parent
// that only leads to them.
#include "battle/skill/row.h"
#include "data/defs/enums/agent.h"

namespace zel {

// ---- Parents --------------------------------------------------------------------------------------------------------

SKILL((BONBONBOON, BONBONBOON_T),
      PARENT(pl._is_stock_cartridge_a + pl._is_stock_cartridge_b + pl._is_stock_cartridge_c > 0))
SKILL((YANG_SAI_A, YANG_SAI_B), PARENT(pl._is_stock_sosuiken_a + pl._is_stock_sosuiken_b + pl._is_stock_sosuiken_c > 0))
SKILL((BEACH_NATSU, BEACH_SUN_T),
      PARENT(pl._is_vacation_a + pl._is_vacation_b + pl._is_vacation_c + pl._is_vacation_d > 0))
SKILL((SEPT_CREST, SEPT_BLAZE_T),
      PARENT(pl._is_seraphic_a + pl._is_seraphic_b + pl._is_seraphic_c + pl._is_seraphic_d > 0))
SKILL((OMANJUU_DIRVE_KASHI, OMANJUU_DIRVE_WA_T),
      PARENT(pl._is_manjuu_a + pl._is_manjuu_b + pl._is_manjuu_c + pl._is_manjuu_d > 0))
SKILL((STAR_IN_THE_SKY, STAR_IN_THE_SKY_T), PARENT(pl._is_desire_piece > 0))
SKILL((HOSHITSUGUMU_GENZO, HOSHITSUGUMU_ENGEN_T), PARENT(pl._is_five_element > 0))
SKILL((ALT_DRIVER_Z, ALT_DRIVER_T), PARENT(pl._is_slug_control > 0))
SKILL((TATAKAINO_GOKUI_AKU, TATAKAINO_GOKUI_AO_T), PARENT(pl._is_mario_ball > 0))
SKILL((TENIWOSUBERUMONO_HADOU, TENIWOSUBERUMONO_KOUMETSU_T), PARENT(pl._is_medium > 0))
SKILL((OMOITSUGUSHIRUBE_KAKUSEI, OMOITSUGUSHIRUBE_SHINKA_T), PARENT(pl._is_senjutsukan > 0))
SKILL((KOKUINOTOUMOKU_GOUSHOU, KOKUINOTOUMOKU_GOUKEN), PARENT(pl._is_gouken > 0))
SKILL((CHOCO_SUPRISE_SOUBO, CHOCO_SUPRISE_RENSEI_T), PARENT(pl._is_bitter_robe > 0))
SKILL((BLAZING_USURPER, INFERNAL_USURPER_T), PARENT(pl._is_legio_rat > 0))
SKILL((HAIKAI_GIBOU, HAIKAI_IBOU_T), PARENT(pl._is_gekkahensei > 0))
SKILL((MEISANOKEI_KOEI, MEISANOKEI_KYOUKON_T), PARENT(pl._is_jagan > 0))
SKILL((SYLVANARIA_UTA, SYLVANARIA_HIBIKI_T), PARENT(pl._is_shinrabanshou > 0))
SKILL((KEY_INSTANCE, SYSTEM_DEPLOY_T), PARENT(pl._is_toritsu > 0))
SKILL((EVOLVE, ENGRAM_T), PARENT(pl._is_mobile_plant > 0))
SKILL((TOZIOETE, SAKIHATSURU_T), PARENT(pl._is_hanatsuduri > 0))
SKILL((TENGENKAIHOU, TENGENKEN_T), PARENT(pl._is_tengan > 0))
SKILL((ZODIAC_OBLIVION, ZODIAC_DISASTER_T), PARENT(pl._is_tenraikaku > 0))
SKILL((MEISEINOHANA_SHUEN, MEISEINOHANA_YOIZAKI_T), PARENT(pl._is_kokurinju > 0))
SKILL((SOMY_CAIRO_SOKAN, SOMY_CAIRO_KAKKAN_T), PARENT(pl._is_medium2 > 0))
SKILL((KEIMEINONIGEKI_KEIKA, KEIMEINONIGEKI_KEIKA_DAISHOU_T), PARENT(pl._is_meimyaku > 0))

// ---- Stocks of one skill --------------------------------------------------------------------------------------------

SKILL((S_CARTRIDGE_A), WHEN(pl._is_stock_cartridge_a > 0),
      DO(EACH(m._is_s_cartridge_a = battle.SCartridgeA_AvailableTurnNum,
              m._s_cartridge_a_level = pl._is_cartridge_a_level),
         Cartridge(pl._is_stock_cartridge_a, pl._is_cartridge_a_level)))
SKILL((S_CARTRIDGE_B), WHEN(pl._is_stock_cartridge_b > 0),
      DO(held = At(battle.SCartridgeB_HealRate, pl._is_cartridge_b_level),
         EACH(const int rate = In(m, AGENT_CAMP::WELLINGTON)
                                   ? At(battle.SCartridgeB_HealRate_MatchCamp, pl._is_cartridge_b_level)
                                   : held;
              Mend(m, rate, rate, pl._is_cartridge_b_level == 3 ? REPAIR_ARMOUR : SPARE_BROKEN, true)),
         Cartridge(pl._is_stock_cartridge_b, pl._is_cartridge_b_level)))
SKILL((S_CARTRIDGE_C), WHEN(pl._is_stock_cartridge_c > 0 && Foe()),
      DO(Doom(CURSES(battle.SCartridgeC_, pl._is_cartridge_c_level),
              VENOM(battle.SCartridgeC_, pl._is_cartridge_c_level)),
         Cartridge(pl._is_stock_cartridge_c, pl._is_cartridge_c_level)))
SKILL((SOSUIKEN_A), WHEN(pl._is_stock_sosuiken_a > 0), DO(Sosuiken(pl._is_stock_sosuiken_a, pl._is_sosuiken_a_level)))
SKILL((SOSUIKEN_B), WHEN(pl._is_stock_sosuiken_b > 0),
      DO(Sosuiken(pl._is_stock_sosuiken_b, pl._is_sosuiken_b_level),
         held = At(skill.SosuikenBHealRate, pl._is_sosuiken_b_level), Mend(pl, held, held),
         pl._is_sosuiken_b = skill.SosuikenBAvailableTurnNum))
SKILL((SOSUIKEN_C), WHEN(pl._is_stock_sosuiken_c > 0),
      DO(Sosuiken(pl._is_stock_sosuiken_c, pl._is_sosuiken_c_level),
         CureAndGild(At(skill.SosuikenCCureNum, pl._is_sosuiken_c_level),
                     At(big ? skill.SosuikenCBigBossGoldReplaceNum : skill.SosuikenCReplaceNum,
                        pl._is_sosuiken_c_level),
                     At(skill.SosuikenCBigBossShellReplaceNum, pl._is_sosuiken_c_level), GUN::DEFENSE)))

// ---- Stocks that a family shares ------------------------------------------------------------------------------------

#define DESIRE Use(pl._is_desire_piece, pl._is_dropmark_level, pl._desire_piece_max)
SKILL((DESIRE_SCORE_A), WHEN(pl._is_desire_piece > 0),
      DO(EACH(AddBarrier(m, m._is_desire_score_shield,
                         At(In(m, AGENT_CAMP::BARRACUDA) ? skill.DesireScoreA_AddDur_MatchCamp
                                                         : skill.DesireScoreA_AddDur,
                            pl._desire_level))),
         DESIRE))
SKILL((DESIRE_SCORE_B), WHEN(pl._is_desire_piece > 0), DO(Purge(99), Cure(), DESIRE))
SKILL((DESIRE_SCORE_C), WHEN(pl._is_desire_piece > 0),
      DO(EACH(m._is_desire_score_castle = skill.DesireScoreC_AvailableTurnNum,
              m._desire_score_castle_level = pl._desire_level),
         DESIRE))

#define FIVE \
    Use(pl._is_five_element, pl._is_elemental_master_level, At(skill.FiveElementMax, pl._hoshiboshinosekai_level))
SKILL((FIVE_ELEMENT_A), WHEN(pl._is_five_element > 0), ALSO(!pl.IsFiveElementTsurugi()),
      DO(pl._is_five_element_tsurugi = skill.FiveElementTsurugiAvailableTurnNum, ++pl._is_five_element_tsurugi_level,
         FIVE))
SKILL((FIVE_ELEMENT_B), WHEN(pl._is_five_element > 0), ALSO(!pl.IsFiveElementTate()),
      DO(pl._is_five_element_tate = skill.FiveElementTateAvailableTurnNum, FIVE))
SKILL((FIVE_ELEMENT_C), WHEN(pl._is_five_element > 0), ALSO(!pl.IsFullDUR() || pl.IsArmorBreak()),
      DO(Mend(pl, 0, 100), FIVE))

#define MEDIUM Use(pl._is_medium, pl._is_absolute_god_level, 5)
SKILL((GUIDE_MEDIUM_A), WHEN(pl._is_medium > 0),
      DO(EACH(m._is_guide_medium_a = skill.GuideMediumAAvailableTurnNum), MEDIUM))
SKILL((GUIDE_MEDIUM_B), WHEN(pl._is_darkshinelaw_level > 0),
      DO(EACH(m._is_guide_medium_b = skill.GuideMediumBAvailableTurnNum,
              m._guide_medium_b_dmg_dut_rate = At(In(m, AGENT_CAMP::DEVELO) ? skill.GuideMediumBDmgCutRate_MatchCamp
                                                                            : skill.GuideMediumBDmgCutRate,
                                                  pl._is_darkshinelaw_level)),
         MEDIUM))
SKILL((GUIDE_MEDIUM_C), WHEN(pl._is_darkshinelaw_level > 0),
      DO(Rally(AGENT_CAMP::DEVELO, At(skill.GuideMediumCHpDurHealRate, pl._is_darkshinelaw_level),
               At(skill.GuideMediumCHpDurHealRate_MatchCamp, pl._is_darkshinelaw_level)),
         MEDIUM))

SKILL((SENJUTSUKAN_A), WHEN(pl._is_senjutsukan > 0),
      DO(MATES(AGENT, m._is_senjutsukan_a = skill.SenjutsukanAAvailableTurnNum),
         In(pl, AGENT_CAMP::AGENT)
             ? Use(pl._is_senjutsukan, pl._is_michibikinosaishi_level, At(skill.SenjutsukanMax, pl._miraiboshi_level))
             : void()))
SKILL((SENJUTSUKAN_B), WHEN(pl._is_senjutsukan > 0),
      DO(MATES(AGENT, m._is_senjutsukan_b = skill.SenjutsukanBAvailableTurnNum),
         In(pl, AGENT_CAMP::AGENT)
             ? Use(pl._is_senjutsukan, pl._is_michibikinosaishi_level, At(skill.SenjutsukanMax, pl._miraiboshi_level))
             : void()))
SKILL((SENJUTSUKAN_C), WHEN(pl._is_senjutsukan > 0 && Foe()),
      DO(Doom(CURSES(skill.SenjutsukanC, pl._miraiboshi_level),
              BARE(skill.SenjutsukanC, pl._miraiboshi_level, pl._miraiboshi_level)),
         Use(pl._is_senjutsukan, pl._is_michibikinosaishi_level, At(skill.SenjutsukanMax, pl._miraiboshi_level))))

#define GOUKEN Use(pl._is_gouken, pl._is_toushin_level, At(skill.GoukenMax, pl._goukimuso_level))
SKILL((GOUKEN_A), WHEN(pl._is_gouken > 0),
      DO(held = pl._is_hivoltage_level == 5 && pl._goukimuso_level == 3,
         MATES(BARRACUDA, m._is_gouken_kobu = skill.GoukenAAvailableTurnNum, Step(m._is_hivoltage_level, 5),
               m._gouken_kobu_lv = pl._goukimuso_level, m._gouken_kobu_max = held),
         GOUKEN))
SKILL((GOUKEN_B), WHEN(pl._is_gouken > 0),
      DO(MATES(BARRACUDA, m._is_gouken_retsuzin = skill.GoukenBAvailableTurnNum, Step(m._is_hivoltage_level, 5),
               m._gouken_retsuzin_lv = pl._goukimuso_level, m._gouken_retsuzin_release = pl._is_passive_koku_release,
               m._is_zekkai_field_sub |= &m != &pl),
         Mend(pl, 0, 100), GOUKEN))
SKILL((GOUKEN_C), WHEN(pl._is_gouken > 0),
      DO(MATES(BARRACUDA, m._is_gouken_totsugeki = skill.GoukenCAvailableTurnNum, Step(m._is_hivoltage_level, 5),
               m._gouken_totsugeki_lv = pl._goukimuso_level),
         GOUKEN))

#define ROBE Use(pl._is_bitter_robe, pl._is_sweet_level, At(skill.BitterRobeMax, pl._chocotto_level))
SKILL((BITTER_ROBE_A), WHEN(pl._is_bitter_robe > 0), DO(pl._is_bitter_robe_a = skill.BitterRobeAAvailableTurnNum, ROBE))
SKILL((BITTER_ROBE_B), WHEN(pl._is_bitter_robe > 0), DO(Purge(99), Cure(), ROBE))
SKILL((BITTER_ROBE_C), WHEN(pl._is_bitter_robe > 0),
      DO(EACH(const auto rate = In(m, AGENT_CAMP::BARRACUDA) ? skill.BitterRobeCHealRate_MatchCamp
                                                             : skill.BitterRobeCHealRate;
              Mend(m, rate, rate, SPARE_BROKEN)),
         ROBE))

#define RAT Use(pl._is_legio_rat, pl._is_shien_level, At(skill.LegioRatMax, pl._tecsword_level))
SKILL((LEGIO_RAT_A), WHEN(pl._is_legio_rat > 0),
      DO(EACH(m._is_legio_rat_a = skill.LegioRatAAvailableTurnNum,
              m._is_order_attack = m._is_eternal_eclipse_a = m._is_totsugeki = 0),
         RAT))
SKILL((LEGIO_RAT_B), WHEN(pl._is_legio_rat > 0), DO(pl._is_legio_rat_b = skill.LegioRatBAvailableTurnNum, RAT))
SKILL((LEGIO_RAT_C), WHEN(pl._is_legio_rat > 0), DO(Restore(100), RAT))

#define MOON_PHASE Use(pl._is_gekkahensei, pl._is_kocho_level, At(skill.GekkahenseiMax, pl._getsuei_level))
SKILL((GEKKAHENSEI_A), WHEN(pl._is_gekkahensei > 0),
      DO(pl._is_gekkahensei_a = skill.GekkahenseiAAvailableTurnNum, setting.m_StageTerrainLunaflarenopsisPhase = 3,
         MOON_PHASE))
SKILL((GEKKAHENSEI_B), WHEN(pl._is_gekkahensei > 0),
      DO(pl._is_gekkahensei_b = skill.GekkahenseiBAvailableTurnNum, MOON_PHASE))
SKILL((GEKKAHENSEI_C), WHEN(pl._is_gekkahensei > 0),
      DO(Unite(setting.IsBattleModeTag() ? Chosen() : pl, skill.GekkahenseiCHealRate), MOON_PHASE))

#define JAGAN Use(pl._is_jagan, pl._is_boukun_level, At(skill.JaganMax, pl._crocus_series_a_level)), Echo(1)
SKILL((JAGAN_A), WHEN(pl._is_jagan > 0), DO(pl._is_jagan_a = skill.JaganAAvailableTurnNum, JAGAN))
SKILL((JAGAN_B), WHEN(pl._is_jagan > 0),
      DO(held = std::min(pl._is_zankyo + 1, skill.ZankyoMax),
         MATES(VISION, m._is_zankyo_field_sub = &m == &pl ? m._is_zankyo_field_sub : skill.JaganBAvailableTurnNum;
               m._is_guard_form = 0;  // gives way to it
               Barrier(m, m._is_zankyo_barrier, pl.CalcHPRate(static_cast<float>(skill.JaganBShieldRate* held)));
               if (m._is_zankyo_barrier > 0) m._is_zankyo_barrier = skill.JaganBBarrierTurnNum),
         In(pl, AGENT_CAMP::VISION) ? void((JAGAN)) : void()))
SKILL((JAGAN_C), WHEN(pl._is_jagan > 0),
      DO(held = std::min(pl._is_zankyo + 1, skill.ZankyoMax),
         MATES(VISION, if (&m == &pl) Mend(m, 0, 100);
               else m._is_jagan_c = skill.JaganCAvailableTurnNum, m._jagan_c_zankyo = held),
         In(pl, AGENT_CAMP::VISION) ? void((JAGAN)) : void()))

#define CREATION Use(pl._is_shinrabanshou, pl._is_sousha_level, At(skill.ShinrabanshouMax, pl._eden_series_a_level))
SKILL((SHINRABANSHOU_A), WHEN(pl._is_shinrabanshou > 0),
      DO(MATES(DEVELO, m._is_shinrabanshou_a = skill.ShinrabanshouAAvailableTurnNum,
               m._shinrabanshou_a_level = pl._eden_series_a_level),
         In(pl, AGENT_CAMP::DEVELO) ? CREATION : void()))
SKILL((SHINRABANSHOU_B), WHEN(pl._is_shinrabanshou > 0),
      DO(MATES(DEVELO, m._is_shinrabanshou_b = skill.ShinrabanshouBAvailableTurnNum,
               m._shinrabanshou_b_set = pl._set_id),
         In(pl, AGENT_CAMP::DEVELO) ? CREATION : void()))
SKILL((SHINRABANSHOU_C), WHEN(pl._is_shinrabanshou > 0), ALSO(Ailing() || Ground()), DO(Purge(99), Cure(), CREATION))

#define TORITSU Use(pl._is_toritsu, pl._is_shikibanshu_level, At(skill.ToritsuMax, pl._plum_series_a_level))
SKILL((TORITSU_A), WHEN(pl._is_toritsu > 0), DO(EACH(m._is_toritsu_a = skill.ToritsuAAvailableTurnNum), TORITSU))
SKILL((TORITSU_B), WHEN(pl._is_toritsu > 0),
      DO(MATES(DUFFBULK, m._is_toritsu_b = skill.ToritsuBAvailableTurnNum, m._toritsu_b_level = pl._plum_series_a_level,
               m._is_calculate_field_sub |= &m != &pl),
         Mend(pl, 0, 100), TORITSU))
SKILL((TORITSU_C), WHEN(pl._is_douen_level > 0),
      DO(Rally(AGENT_CAMP::DUFFBULK, At(skill.ToritsuCHpDurHealRate, pl._is_douen_level),
               At(skill.ToritsuCHpDurHealRate_MatchCamp, pl._is_douen_level)),
         TORITSU))

#define PLANT(add) \
    --pl._is_mobile_plant, Step(pl._is_pricilla_level, At(skill2.PricillaLevelMax, pl._kale_series_a_level), add)
SKILL((MOBILE_PLANT_A), WHEN(pl._is_mobile_plant > 0), DO(PLANT(skill2.MobilePlantAAddLevel)))
SKILL((MOBILE_PLANT_B), WHEN(pl._is_mobile_plant > 0 && Foe()),
      DO(Afflict(BIO_TOLD, EM(em.SetParalysis(skill2.MobilePlantBParalysisTurnNum)), BIG_BOSS, THAT_DOES_NOT_SHELTER),
         FOES(em.SetBuffReset()), enemies.IsExistBigBoss() ? enemies.m_BigBoss->SetBuffReset() : void(),
         PLANT(skill2.MobilePlantBAddLevel)))
SKILL((MOBILE_PLANT_C), WHEN(pl._is_mobile_plant > 0),
      DO(Mend(pl, 100, 100, REPAIR_ARMOUR, true), PLANT(skill2.MobilePlantCAddLevel)))

#define FLOWER Use(pl._is_hanatsuduri, pl._is_renka_level, At(skill2.HanatsuduriMax, pl._ren_series_a_level))
SKILL((HANATSUDURI_A), WHEN(pl._is_hanatsuduri > 0),
      DO(MATES(VISION, Step(m._is_kajin_level, 5)), pl._is_hanatsuduri_a = skill2.HanatsuduriAAvailableTurnNum, FLOWER))
SKILL((HANATSUDURI_B), WHEN(pl._is_hanatsuduri > 0),
      DO(MATES(VISION, m._is_hanatsuduri_b = skill2.HanatsuduriBAvailableTurnNum, Step(m._is_kajin_level, 5),
               m._hanatsuduri_b_lv = pl._ren_series_a_level),
         FLOWER))
SKILL((HANATSUDURI_C), WHEN(pl._is_hanatsuduri > 0),
      DO(PurgeAndCure(At(skill2.HanatsuduriCDestroyTrapCureCount, pl._ren_series_a_level)),
         pl._is_hanatsuduri_c = skill2.HanatsuduriCAvailableTurnNum, FLOWER))

#define EYES Use(pl._is_tengan, pl._is_kuon_level, At(skill2.TenganMax, pl._celery_series_a_level))
SKILL((TENGAN_A), WHEN(pl._is_tengan > 0),
      DO(Step(pl._is_tengan_a_step, 5), Step(pl._is_tenkaku, skill2.TenkakuMax, skill2.TenkakuTenganAAddNum), EYES))
SKILL((TENGAN_B), WHEN(pl._is_tengan > 0),
      DO(pl._is_tengan_b = skill2.TenganBAvailableTurnNum,
         Step(pl._is_tenkaku, skill2.TenkakuMax, skill2.TenkakuTenganBAddNum), pl._is_kuon_level = 0, EYES))
SKILL((TENGAN_C), WHEN(pl._is_tengan > 0), DO(Mend(pl, 0, 100), pl._is_tengan_c = skill2.TenganCAvailableTurnNum, EYES))

#define THUNDER Use(pl._is_tenraikaku, pl._is_kinkan_level, At(skill2.KinkanLevelMax, pl._marumero_series_a_level))
SKILL((TENRAIKAKU_A), WHEN(pl._is_tenraikaku > 0),
      DO(pl._is_tenraikaku_a = skill2.TenraikakuAAvailableTurnNum, THUNDER))
SKILL((TENRAIKAKU_B), WHEN(pl._is_tenraikaku > 0),
      DO(MATES(DEVELO, m._is_tenraikaku_b = skill2.TenraikakuBAvailableTurnNum, m._is_happou_field_sub = 1,
               m._tenraikaku_b_level = pl._marumero_series_a_level),
         Mend(pl, 0, 100), THUNDER))
SKILL((TENRAIKAKU_C), WHEN(pl._is_tenraikaku > 0),
      DO(held = At(skill2.TenraikakuCHealRate, pl._marumero_series_a_level),
         EACH(Mend(m, held, held, REPAIR_ARMOUR, true)), THUNDER))

#define FOREST Use(pl._is_kokurinju, pl._is_koso_level, At(skill2.KosoLevelMax, pl._jasmine_series_a_level))
SKILL((KOKURINJU_A), WHEN(pl._is_kokurinju > 0), DO(pl._is_kokurinju_a = skill2.KokurinjuAAvailableTurnNum, FOREST))
SKILL((KOKURINJU_B), WHEN(pl._is_kokurinju > 0 && Foe()),
      DO(Doom(CURSES(skill2.KokurinjuB_, pl._jasmine_series_a_level),
              VENOM(skill2.KokurinjuB_, pl._jasmine_series_a_level)),
         FOREST))
SKILL((KOKURINJU_C), WHEN(pl._is_kokurinju > 0),
      DO(CureAndGild(At(skill2.KokurinjuCCureNum, pl._jasmine_series_a_level),
                     At(big ? skill2.KokurinjuCBigBossGoldReplaceNum : skill2.KokurinjuCReplaceNum,
                        pl._jasmine_series_a_level),
                     At(skill2.KokurinjuCBigBossShellReplaceNum, pl._jasmine_series_a_level), GUN::ATTACK),
         FOREST))

#define CIRCUIT Use(pl._is_medium2, pl._is_somei_level, At(skill2.SomeiMaxLevel, pl._walkrod_series_b_level))
SKILL((GUIDE_MEDIUM_D), WHEN(pl._is_medium2 > 0),
      DO(MATES(DEVELO, m._is_guide_medium_d = skill2.GuideMediumDAvailableTurnNum, Step(m._is_maximize_level, 5)),
         CIRCUIT))
SKILL((GUIDE_MEDIUM_E), WHEN(pl._is_medium2 > 0),
      DO(MATES(DEVELO, m._is_guide_medium_e = skill2.GuideMediumEAvailableTurnNum, Step(m._is_maximize_level, 5)),
         CIRCUIT))
SKILL((GUIDE_MEDIUM_F), WHEN(pl._is_medium2 > 0),
      DO(MATES(DEVELO, m._is_guide_medium_f = skill2.GuideMediumFAvailableTurnNum, Step(m._is_maximize_level, 5),
               m._is_teni_field_sub |= &m != &pl),
         Mend(pl, 0, 100), CIRCUIT))

// These cost the agent a share of its hit points for the rest of the battle.
#define VEIN                                                                     \
    pl.SubHPMax(pl.CalcHPRate(static_cast<float>(skill2.MeimyakuUseMaxHpRate))), \
        Use(pl._is_meimyaku, pl._is_toumon_level, At(skill2.ToumonMaxLevel, pl._kuroba_series_b_level))
SKILL((MEIMYAKU_A), WHEN(pl._is_meimyaku > 0), DO(pl._is_meimyaku_a = skill2.MeimyakuAAvailableTurnNum, VEIN))
SKILL((MEIMYAKU_B), WHEN(pl._is_meimyaku > 0),
      DO(held = At(skill2.MeimyakuMax, pl._kuroba_series_b_level) - pl._is_meimyaku + 1,
         MATES(WELLINGTON, if (&m != &pl) m._is_meimyaku_b = skill2.MeimyakuBAvailableTurnNum,
               m._meimyaku_b_level = held),
         VEIN, Mend(pl, 0, 100)))
SKILL((MEIMYAKU_C), WHEN(pl._is_meimyaku > 0),
      DO(Rally(AGENT_CAMP::WELLINGTON, skill2.MeimyakuCHealRate, skill2.MeimyakuCHealRate_MatchCamp, SPARE_BROKEN),
         VEIN))

// ---- Skills that traces charge --------------------------------------------------------------------------------------

#define SPEND(charge, level, cap) charge = 0, Step(level, cap)
SKILL((VACATION_A), WHEN(pl._is_vacation_a > 2),
      DO(Feast(pl._is_vacation_a, FX::TROPICAL, GUN::TROPICAL, ENERGY, FX::LILY_ENERGY),
         SPEND(pl._is_vacation_a, pl._is_hustle_level, skill.HustleLevelMax)))
SKILL((VACATION_B), WHEN(pl._is_vacation_b > 2),
      DO(pl._is_once_ex_skill_up = 1,
         pl._once_ex_skill_up_dmg_mul_rate = At(skill.VacationBAddExSkillRate, pl._is_vacation_b),
         SPEND(pl._is_vacation_b, pl._is_hustle_level, skill.HustleLevelMax)))
SKILL((VACATION_C), WHEN(pl._is_vacation_c > 2),
      DO(EACH(Mend(m, 0, At(skill.VacationCDurHealRate, pl._is_vacation_c))),
         SPEND(pl._is_vacation_c, pl._is_hustle_level, skill.HustleLevelMax)))
SKILL((VACATION_D), WHEN(pl._is_vacation_d > 2), ALSO(Trap() || !map.GetTrapMapAbnormalList().empty()),
      DO(Purge(At(skill.VacationDDestroyTrapNum, pl._is_vacation_d)),
         SPEND(pl._is_vacation_d, pl._is_hustle_level, skill.HustleLevelMax)))
SKILL((SERAPHIC_A), WHEN(pl._is_seraphic_a > 2),
      DO(Wings(pl._is_seraphic_a), SPEND(pl._is_seraphic_a, pl._is_reiritsu_level, skill.ReiritsuLevelMax)))
SKILL((SERAPHIC_B), WHEN(pl._is_seraphic_b > 2),
      DO(EACH(m._is_tokkan = skill.SeraphicBAvailableTurnNum, m._tokkan_level = pl._is_seraphic_b),
         SPEND(pl._is_seraphic_b, pl._is_reiritsu_level, skill.ReiritsuLevelMax)))
SKILL((SERAPHIC_C), WHEN(pl._is_seraphic_c > 2),
      DO(EACH(m._is_goshin = skill.SeraphicCAvailableTurnNum, m._goshin_level = pl._is_seraphic_c),
         SPEND(pl._is_seraphic_c, pl._is_reiritsu_level, skill.ReiritsuLevelMax)))
SKILL((SERAPHIC_D), WHEN(pl._is_seraphic_d > 2), ALSO(Foe()),
      DO(Doom(CURSES(skill.SeraphicD, pl._is_seraphic_d),
              BARE(skill.SeraphicD, pl._is_seraphic_d, pl._is_seraphic_d - 2)),
         SPEND(pl._is_seraphic_d, pl._is_reiritsu_level, skill.ReiritsuLevelMax)))
SKILL((MANJUU_A), WHEN(pl._is_manjuu_a > 2),
      DO(Feast(pl._is_manjuu_a, FX::GOLD, GUN::COMBO, HERB, FX::LILY_HEART),
         SPEND(pl._is_manjuu_a, pl._is_wakuwaku_level, At(skill2.WakuwakuLevelMax, pl._lily_series_a_level))))
SKILL((MANJUU_B), WHEN(pl._is_manjuu_b > 2),
      DO(EACH(const auto rate = At(In(m, AGENT_CAMP::WELLINGTON) ? skill2.ManjuuBHealRate_MatchCamp
                                                                 : skill2.ManjuuBHealRate,
                                   pl._is_manjuu_b);
              Mend(m, rate, rate, REPAIR_ARMOUR, true)),
         SPEND(pl._is_manjuu_b, pl._is_wakuwaku_level, At(skill2.WakuwakuLevelMax, pl._lily_series_a_level))))
SKILL((MANJUU_C), WHEN(pl._is_manjuu_c > 2),
      DO(EACH(m._is_manjuu_c_guard = skill2.ManjuuCAvailableTurnNum, m._manjuu_c_guard_level = pl._is_manjuu_c),
         SPEND(pl._is_manjuu_c, pl._is_wakuwaku_level, At(skill2.WakuwakuLevelMax, pl._lily_series_a_level))))
SKILL((MANJUU_D), WHEN(pl._is_manjuu_d > 2), ALSO(Trap() || !map.GetTrapMapAbnormalList().empty()),
      DO(Purge(At(skill.VacationDDestroyTrapNum, pl._is_manjuu_d)),
         SPEND(pl._is_manjuu_d, pl._is_wakuwaku_level, At(skill2.WakuwakuLevelMax, pl._lily_series_a_level))))

// ---- What the player chooses decides --------------------------------------------------------------------------------

SKILL((ETERNAL_ECLIPSE_GAN, ETERNAL_ECLIPSE_HITOMI_T), WHEN(pl._is_eisyokunohibiki > 0),
      DO(Grasp(), Use(pl._is_eisyokunohibiki, pl._is_kiei_level, 5), Shine(RED)))
SKILL((JETZ_ADJUST, JETZ_ADJUST_T),
      DO(Adjust(pl._is_whister_shot_level, pl._is_blaster_nozzle_level, pl._is_output_adjust_level)))
SKILL((BELLEROPHON_ENGEKI, BELLEROPHON_SOGEKI_T),
      DO(Adjust(pl._is_bellerophon_suppression_level, pl._is_bellerophon_destroy_level,
                pl._is_bellerophon_output_level)))
SKILL((BABEL_RECALIBRATE, BABEL_RETUNE_T),
      DO(Adjust(pl._is_babel_adjust_a_level, pl._is_babel_adjust_b_level, pl._is_babel_adjust_c_level)))

}  // namespace zel
