// Battles against big bosses, which players fight together.
#pragma once

#include "engine/record/codec.h"

namespace zel {

// The underlying type is given, so EntityBigBossData can hold the enum by value without the list
// of enemies.
enum class ENEMY_ID : int;
NUMBER_ID(AGENT_ID);

// Held here only through Ptr, so the declaration is enough; code that reads a reward needs
// account.h.
struct EntityIncentive;

struct EntityBigBossBattleLog {
    RECORD(EntityBigBossBattleLog)
    std::string log_id;
    int user_id = 0, type = 0, dmg = 0;
    std::string nickname;
    AGENT_ID agent{};
    DateTime time;
};

struct EntityBigBossBattleMember {
    RECORD(EntityBigBossBattleMember)
    int user_id = 0;
    std::string nickname;
    int dmg = 0, evaluation_score = 0;
    AGENT_ID agent{}, agent_2{};
    bool is_friend = false;
    int good_count = 0;
    bool is_evaluation = false;
};

struct EntityBigBossData {
    RECORD(EntityBigBossData)
    std::string battle_id;
    int user_id = 0;
    std::string owner_name;
    int event_id = 0, pop_event_id = 0, stage_id = 0;
    bool is_ex_mode = false, is_ex2_mode = false;
    // The empty braces start it at number 0, whether or not an enemy has that number.
    ENEMY_ID enemy_id{};
    std::string bigboss_status_key;
    bool bigboss_notype = false;
    // Of these, status decides what IsOpen and IsBeaten answer; hp plays no part in either.
    int lv = 0, hp = 0, hp_max = 0, dmg = 0, add_dmg = 0, state = 0, state_num = 0, stun = 0, rest_skill_turn = 0,
        entry_count = 0, attack_count = 0, status = 0, score = 0;
    bool is_owner = false, is_entry = false, is_friend = false, is_team = false, is_rescue = false, is_timeout = false,
         is_rescue_friend = false, is_rescue_team = false, is_rescue_other = false, is_sent_friend = false,
         is_sent_team = false, rescue_disable = false, once_battle = false;
    std::string last_log_id;
    DateTime end_date, valid_rescue_time;
    int add_dmg_total = 0;
    // Text, although the totals around it are numbers, so it must be converted before any sum.
    std::string score_bonus_total;
    int add_event_point_bonus = 0;
    float add_team_point_rate = 0;
    bool is_skip = false;

    // Not the opposite of IsBeaten: a status of 2, for instance, makes both false. Neither looks
    // at end_date or the clock, so the answer is only as fresh as the record.
    bool IsOpen() const { return status == 0 || status == 10; }  // servers tell it in two ways
    bool IsBeaten() const { return status == 1; }
};

struct EntityBigBossGetEventPoint {
    RECORD(EntityBigBossGetEventPoint)
    int event_point_id = 0, event_acc_point = 0, event_current_point = 0, event_step_point = 0, event_get_point = 0;
    float event_bonus_rate = 0;
    std::string event_bonus_text;
    List<Ptr<EntityIncentive>> event_mark_incentives;
    int event_next_mark = 0;
};

// Shares type, kind, data and count with EntityIncentive but is a type of its own, without title,
// item level or dates.
struct EntityBigBossGetIncentive {
    RECORD(EntityBigBossGetIncentive)
    int type = 0, kind = 0, data = 0, count = 0;
};

// Three groups side by side: the plain one, the monthly one and the team's. Each has a list of
// rewards, a next mark and a current score; personal_team_score stands alone. A new group needs
// all three parts.
struct EntityScoreResult {
    RECORD(EntityScoreResult)
    List<Ptr<EntityIncentive>> incentives;
    int next_mark = 0;
    List<Ptr<EntityIncentive>> incentives_monthly;
    int next_mark_monthly = 0;
    List<Ptr<EntityIncentive>> team_incentives;
    int team_next_mark = 0, current_score = 0, current_score_monthly = 0, current_team_score = 0,
        personal_team_score = 0;
};

// The parts held by Ptr can be null, so test each one before reading it.
struct EntityBigBossResult {
    RECORD(EntityBigBossResult)
    Ptr<EntityBigBossData> battle_data;
    List<Ptr<EntityBigBossGetIncentive>> get_incentive;
    Ptr<EntityBigBossGetEventPoint> event_point;
    // Both are full member records, with their own damage, score and good_count, and not just ids.
    Ptr<EntityBigBossBattleMember> mvp_1, mvp_2;
    Ptr<EntityScoreResult> score_data;
    bool is_viewed = false;
    int friend_num = 0, friend_max = 0;
    bool is_friend_max = false, is_guerrilla = false, is_agent_rapture = false, is_team_rapture = false,
         is_neo_rapture = false, good_mvp_1 = false, good_mvp_2 = false;
    int entry_status = 0;
};

}  // namespace zel
