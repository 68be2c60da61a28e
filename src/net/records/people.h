// Other players, their agents and their teams.
#pragma once

#include "engine/record/codec.h"

namespace zel {

// Holds what is told of other players as plain records. Nothing here computes or checks; the only
// methods are the getters of EntityOnlineAgentStatus, which gather its numbered equipment fields
// into arrays by slot. The structs overlap in their fields but share no base, so a value common to
// two of them has to be copied field by field. AGENT_TYPE is declared with its underlying type,
// which is enough to store and zero a field of it without the enumerators.
enum class AGENT_TYPE : int;
NUMBER_ID(AGENT_ID);

struct EntityFriend {
    RECORD(EntityFriend)
    int user_id = 0;
    std::string name;
    // Plain ints here, while EntityTeam and EntityTeamChatLog use AGENT_ID, so the compiler won't
    // notice an agent id swapped with the power beside it.
    int agent_id = 0, agent_id_2 = 0, power = 0;
    bool is_new = false;
    DateTime gift_next_date;
    bool is_gift_wait = false, is_gift_today_over = false, is_gift_requested = false, is_gift_received = false,
         is_requested = false;
    int good_count = 0;
    // Text, unlike gift_next_date, so reckoning with it as a moment would need parsing first.
    std::string last_login;
};

struct EntityHelper {
    RECORD(EntityHelper)
    int id = 0, grow = 0, lv = 0, power = 0;
};

struct EntityOtherAgentTeam {
    RECORD(EntityOtherAgentTeam)
    std::string team_id, team_name;
    int team_rank = 0;
};

// Another player's agent with its equipment.
struct EntityOnlineAgentStatus {
    RECORD(EntityOnlineAgentStatus)
    int user_id = 0;
    std::string nickname;
    // Can be null, so test it before reading the team's name or rank.
    Ptr<EntityOtherAgentTeam> team;
    bool is_friend = false, is_team = false;
    int call_limit = 0, helper_idx = 0;
    AGENT_ID id{};
    // The braces give zero, whether or not the enum has a name for it; without them the value
    // would be indeterminate.
    AGENT_TYPE type{};
    // Guns, armors and tanks have id, lv, grow and match rank for each of three slots; accessories
    // have only id and match rank. A further slot needs its fields here and a place in the getters
    // below.
    int lv = 0, grow = 0, aptitude = 0, friendship_lv = 0, add_hp = 0, add_attack = 0, add_durability = 0, power = 0,
        gun0_id = 0, gun0_lv = 0, gun0_grow = 0, gun0_match_rank = 0, gun1_id = 0, gun1_lv = 0, gun1_grow = 0,
        gun1_match_rank = 0, gun2_id = 0, gun2_lv = 0, gun2_grow = 0, gun2_match_rank = 0, armor0_id = 0, armor0_lv = 0,
        armor0_grow = 0, armor0_match_rank = 0, armor1_id = 0, armor1_lv = 0, armor1_grow = 0, armor1_match_rank = 0,
        armor2_id = 0, armor2_lv = 0, armor2_grow = 0, armor2_match_rank = 0, tank0_id = 0, tank0_lv = 0,
        tank0_grow = 0, tank0_match_rank = 0, tank1_id = 0, tank1_lv = 0, tank1_grow = 0, tank1_match_rank = 0,
        tank2_id = 0, tank2_lv = 0, tank2_grow = 0, tank2_match_rank = 0, acc0_id = 0, acc1_id = 0, acc2_id = 0,
        acc0_match_rank = 0, acc1_match_rank = 0, acc2_match_rank = 0;

    // By slot.
    std::array<int, 3> GetGunId() const { return {gun0_id, gun1_id, gun2_id}; }
    // Index n is slot n in each of these arrays: with gun1_id = 7 and gun1_lv = 30, GetGunId()[1]
    // is 7 and GetGunLv()[1] is 30. The order in the braces alone ties them together, and as all
    // are ints a swap would compile. The arrays are copies, so writing to one leaves the record as
    // it was.
    std::array<int, 3> GetGunLv() const { return {gun0_lv, gun1_lv, gun2_lv}; }
    std::array<int, 3> GetGunGrow() const { return {gun0_grow, gun1_grow, gun2_grow}; }
    std::array<int, 3> GetGunMatchRank() const { return {gun0_match_rank, gun1_match_rank, gun2_match_rank}; }
    std::array<int, 3> GetArmorId() const { return {armor0_id, armor1_id, armor2_id}; }
    std::array<int, 3> GetArmorLv() const { return {armor0_lv, armor1_lv, armor2_lv}; }
    std::array<int, 3> GetArmorGrow() const { return {armor0_grow, armor1_grow, armor2_grow}; }
    std::array<int, 3> GetArmorMatchRank() const { return {armor0_match_rank, armor1_match_rank, armor2_match_rank}; }
    std::array<int, 3> GetTankId() const { return {tank0_id, tank1_id, tank2_id}; }
    std::array<int, 3> GetTankLv() const { return {tank0_lv, tank1_lv, tank2_lv}; }
    std::array<int, 3> GetTankGrow() const { return {tank0_grow, tank1_grow, tank2_grow}; }
    std::array<int, 3> GetTankMatchRank() const { return {tank0_match_rank, tank1_match_rank, tank2_match_rank}; }
    std::array<int, 3> GetAccId() const { return {acc0_id, acc1_id, acc2_id}; }
    std::array<int, 3> GetAccMatchRank() const { return {acc0_match_rank, acc1_match_rank, acc2_match_rank}; }
};

struct EntitySkill {
    RECORD(EntitySkill)
    int id = 0;
    std::string nm;
    int user_level = 0, skill_point = 0, type = 0, value = 0;
};

struct EntityTeam {
    RECORD(EntityTeam)
    std::string team_id, team_name;
    int team_rank = 0;
    AGENT_ID agent_id{};
    int owner_id = 0;
    std::string owner_name, owner_code;
    int policy_type = 0, approval_type = 0, recruit = 0;
    DateTime recruit_time;
    // Neither value bounds the other here; whoever looks for a free place has to compare both.
    int member_count = 0, member_max = 0;
    std::string message;
    int lv = 0, exp = 0, ranking = 0, prev_ranking = 0, ranking_point = 0, personal_point = 0;
    int pass_point = 0;  // up to which a pass has paid the marks of personal points
    bool is_owner = false, is_sub_owner = false, is_requested = false;
    int request_count = 0, chat_updated = 0;
    bool rank_changed = false, ranking_incentive = false, first_view = false, has_request_entry = false,
         has_new_chat = false;
};

struct EntityTeamChatLog {
    RECORD(EntityTeamChatLog)
    std::string log_id;
    int log_type = 0;
    std::string team_id;
    int user_id = 0;
    AGENT_ID agent_id{};
    std::string nickname, post;
    DateTime created;
    std::string message;
};

struct EntityTeamInfo {
    RECORD(EntityTeamInfo)
    bool is_lock = false;
    DateTime lock_time;
    int limit_time = 0, current_term = 0;
    DateTime term_start, term_end;
    int team_point_current = 0, team_point_max = 0;
};

struct EntityTeamMember {
    RECORD(EntityTeamMember)
    int user_id = 0;
    std::string name;
    int agent_id = 0, agent_id_2 = 0, good_count = 0;
    bool is_owner = false, is_sub_owner = false;
    int point = 0, sort = 0, login_diff = 0;
};

// Close to EntityTeamMember but not interchangeable with it: power and last_login exist only here,
// points and the owner flags only there.
struct EntityTeamRequest {
    RECORD(EntityTeamRequest)
    int user_id = 0;
    std::string name;
    int agent_id = 0, agent_id_2 = 0, power = 0, good_count = 0;
    std::string last_login;
};

}  // namespace zel
