// Skills that change who uses them, or the party: T to Z.
#include "app/services/sound_player.h"
#include "battle/perform/show.h"
#include "data/defs/params/battle.h"

namespace zel {

// Plays party-side skills, T to Z, including one whose steps depend on the order its user holds.
// The steps run left to right and share the audience set by On, so TOP_GEAR_Z casts on the team
// and then returns to the user before Rearm and its status. TOP_GEAR prepares the status frames
// through forFrames before its cast and Numbers; keep that setup ahead of them. TENRAIKAKU_B and
// TORITSU_B give two statuses to the members their test picks, and only then go back to the user
// for the level. WORK_REPAIR_T reads its Sooner count from the battle parameters, while
// WELCOME_JOE_T passes 2.
SHOW((TANOSHIMASETE, MISETEMIYO_T), Cast(1289, 1), LEVEL(BATTLE_LEVEL, _is_battle_level))
SHOW((TENCHIGAESHI), Buff(842, 2.2f))
SHOW((TENGAN_A), Cast(1300, BATTLE_TENGENKAIHOU, 1), LEVEL(TENGAN_A_STEP, _is_tengan_a_step),
     LEVEL(KUON_LEVEL, _is_kuon_level), Status(TENKAKU_ADD))
SHOW((TENGAN_B), Cast(1301, BATTLE_TENGENKAIHOU, 1), Status(), LEVEL(KUON_LEVEL, _is_kuon_level), Status(TENKAKU_ADD))
SHOW((TENGAN_C), Cast(1302, BATTLE_TENGENKAIHOU, 1), Status(), LEVEL(KUON_LEVEL, _is_kuon_level), Numbers(), Rest(1.2f))
SHOW((TENKOUNOCHOUWA), Buff(1073, 1))
SHOW((TENRAIKAKU_A), Cast(1338, BATTLE_TENRAIKAKU, 1), Status(), LEVEL(KINKAN_LEVEL, _is_kinkan_level))
SHOW((TENRAIKAKU_B), On(WHOSE(m.IsTenraikakuB())), Cast(1339, BATTLE_TENRAIKAKU, 1), Status(), Status(HAPPOU_FIELD),
     Rest(0.5f), On(USER), LEVEL(KINKAN_LEVEL, _is_kinkan_level), Numbers())
SHOW((TENRAIKAKU_C), Cast(1340, BATTLE_TENRAIKAKU, 0.8f), LEVEL(KINKAN_LEVEL, _is_kinkan_level),
     Heal(33, SKILL_RESTORE_INVOKE, 2), Rest(0.5f))
SHOW((TENSHONOKENGEKI_SHOU, TENSHONOKENGEKI_KAKU_T), Cast(1163, BATTLE_TENSHONOKENGEKI, 1),
     LEVEL(ENRAN_LEVEL, _is_enran_level))
SHOW((TENSHOUKYOUBU_ONE, TENSHOUKYOUBU_TWO_T), Cast(1035, BATTLE_TENSHOUKYOUBU, 0.5f),
     LEVEL(GENT_LEVEL, _is_gent_level), Rest(0.7f))
SHOW((TERMINAL_HACK), Buff(740, 1.7f, 0.7f), LEVEL(PARABRAKE_LEVEL, _is_parabrake_level))
SHOW((TERMINAL_HACK_T), Cast(740, 1.7f), Status(TERMINAL_HACK_A), Rest(0.7f),
     LEVEL(PARABRAKE_LEVEL, _is_parabrake_level))
SHOW((THE_ROOM, THE_ROOM_T), Cast(392, 2), Status(ROOM), Rest(0.7f), LEVEL(CALL, _call_level))
SHOW((THK_REVENGE), Buff(304, SKILL_OPENEYES))
SHOW((TOP_GEAR, TOP_GEAR_T), forFrames([](BattleUIStatusPlayer& frame) { frame.SetFull_RepairNumAnim(); }),
     Cast(33, SKILL_LIMITBREAK_INVOKE, 0.5f), Numbers())
SHOW((TOP_GEAR_B), On(TEAM), Cast(33, SKILL_LIMITBREAK_INVOKE, pfm.EffTime_Restore), Rearm())
SHOW((TOP_GEAR_Z), On(TEAM), Cast(563, BATTLE_TOPGEAR_SIGMA, pfm.EffTime_Restore), On(USER), Rearm(), Rest(0.7f),
     Status(SHIELD_DEF_UP))
SHOW((TORITSU_A), On(WHOSE(m.IsToritsuA())), Buff(1231, BATTLE_TORITSU, 1), On(USER),
     LEVEL(SHIKIBANSHU_LEVEL, _is_shikibanshu_level))
SHOW((TORITSU_B), On(WHOSE(m.IsToritsuB())), Cast(1232, BATTLE_TORITSU, 1), Status(), Status(CALCULATE_FIELD),
     Rest(0.5f), On(USER), LEVEL(SHIKIBANSHU_LEVEL, _is_shikibanshu_level), Numbers())
SHOW((TORITSU_C), Cast(1233, BATTLE_TORITSU, 1), Heal(33, SKILL_RESTORE_INVOKE, 1), Rest(1.2f),
     LEVEL(SHIKIBANSHU_LEVEL, _is_shikibanshu_level))
SHOW((TOTSUGEKI), On(TEAM), Buff(975, BATTLE_TATAKAINOGOKUI, 1))
SHOW((TRAINING), Over(29), Status(EXP), Sound(SKILL_LIMITBREAK_INVOKE), Rest(0.5f))
SHOW((TRANCE, TRANCE_T), Focus())
SHOW((TRANCE_B), Eyes(), Status(TRANCE_BETA), Rest(0.5f))
SHOW((TUYOKUNARU), On(TARGET), Buff(976, BATTLE_TATAKAINOGOKUI, 1))
SHOW((VACATION_B), Cast(987, BATTLE_VACATION, 0.8f), Status(ONCE_EX_SKILL_UP), LEVEL(HUSTLE_LEVEL, _is_hustle_level))
SHOW((VACATION_C), Whole(true), Cast(988, BATTLE_VACATION, 0.8f), LEVEL(HUSTLE_LEVEL, _is_hustle_level),
     Heal(33, SKILL_RESTORE_INVOKE, 2), Rest(0.5f))
SHOW((VARIANT_SHIFT), Buff(467, BATTLE_ICE_SHIELD))
SHOW((VECTOR_CIRCLE), Buff(210, BATTLE_NARUKAMI, 2))
SHOW((WATCH_ALERT), Buff(819, 2))
SHOW((WELCOME_JOE), On(TEAM), Cast(270, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), On(ALL), Status(), Rest(1),
     Numbers(), Rest(1))
SHOW((WELCOME_JOE_T), On(TEAM), Cast(270, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), Sooner(2), Rest(1), Numbers(),
     Rest(1))
SHOW((WHITEGRAVE), Field(1396, 1))
SHOW((WHITEOUT, WHITEOUT_T), Buff(469, 2, 0.7f), LEVEL(ICE_FLOWER_LEVEL, _ice_flower_level))
SHOW((WHITEOUT_B), Cast(469, 2), Status(WHITEOUT_BETA), Rest(0.7f), LEVEL(ICE_FLOWER_LEVEL, _ice_flower_level))
SHOW((WHITEOUT_Z), Cast(469, 2), Status(WHITEOUT_SIGMA), Rest(0.7f), LEVEL(ICE_FLOWER_LEVEL, _ice_flower_level))
SHOW((WHITE_WOLF, WHITE_WOLF_T), Cast(437, 3), LEVEL(HAKUROU_LV, _hakurou_level), Change(344, BATTLE_SEIRAN_CHANGE))
SHOW((WISEGUY), Over(86, 1, 2), Buff(633, BATTLE_RASENHEKI, 2.2f))
SHOW((WORK_REPAIR_T), On(TEAM), Cast(270, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), Rearm(), Rest(2),
     Sooner(Params::Battle()->ReminederSubSkillTurn))
SHOW((YUMEICHIJIN), Buff(230))
SHOW((ZEROCLOCK), Buff(1337, 1))
SHOW((ZERO_REVISE), Buff(467, BATTLE_ICE_SHIELD))
SHOW((ZIGITARIS), Buff(952, 1.5f))

// Its user gives one of four orders.
SHOW((ZINSOKUKADA_KETSU, ZINSOKUKADA_SHOU), Cast(755, BATTLE_ZINSOKUKADA, 1),
     [&] {
         // The lambda is called on the spot, so the order is read when the row reaches this step,
         // after the Cast, and just one branch runs. Each branch is a comma expression ending in
         // Rest, which gives all the returns the same type; a lambda with no declared return type
         // needs that, so end a new branch with Rest too. With order 2, for example, the row plays
         // Cast, the defense branch, then On(USER) and LEVEL.
         switch (pl._current_order) {
             // Order 1 reaches only the members who pass IsOrderAttack, not everyone in the party.
             case 1:
                 // On has to come first, since the commas run left to right and Status goes to
                 // whoever On last picked. The narrowed audience outlives this return, and the
                 // On(USER) after the lambda is what undoes it before LEVEL.
                 return On(WHOSE(m.IsOrderAttack())), Status(ORDER_ATTACK), Rest(0.7f);
             // Order 2 has the same shape as order 1, but both the member test and the status
             // differ, so the two must be changed as a pair.
             case 2:
                 // A member who fails IsOrderDefense is left out of this Status. The 0.7f wait
                 // matches order 1, so both orders hold the row equally long before the level is
                 // shown.
                 return On(WHOSE(m.IsOrderDefense())), Status(ORDER_DEFENSE), Rest(0.7f);
             // Order 3 is the one branch that shows a Change and gives no Status, so there is no
             // member test to make.
             case 3:
                 // The audience is left as it was before the switch, and the result of Change is
                 // dropped, so the pause is taken whatever it returns. The pause is 0.3f, against
                 // 0.7f in the other branches, so LEVEL follows sooner here.
                 return Change(22, SKILL_LIMITBREAK_INVOKE), Rest(0.3f);
             // Every value other than 1, 2 and 3 lands here, not only 4: an order of 0 would also
             // show the backup status. A new order therefore needs its own case above, or it will
             // be displayed as this one.
             default:
                 // No On is called, so the status goes to the audience the row started with rather
                 // than to members picked by a test. If the backup order should ever reach
                 // selected members, put an On before Status as orders 1 and 2 do.
                 return Status(ORDER_BACKUP), Rest(0.7f);
         }
     }(),
     On(USER), LEVEL(GENERAL_LEVEL, _is_general_level))

}  // namespace zel
