// Big bosses, and the players who are called to help against them.
#pragma once

#include "net/messages/command.h"
#include "net/messages/home.h"
#include "net/messages/request.h"

namespace zel {

// Requests for entering, looking up and closing battles against big bosses and for calling
// helpers, with the shapes of their answers. Those about one known battle take BattleArg, which
// sends its id as battle_id. The records are only declared, as the answers hold them through Ptr;
// code that reads their fields includes net/records/big_boss.h itself. Two requests share the key
// getBigBossBattle but their answers differ in shape, so each must be read with its own type.
enum class ENEMY_ID : int;

struct EntityBigBossBattleLog;
struct EntityBigBossBattleMember;
struct EntityBigBossData;
struct EntityBigBossResult;

using BattleArg = Arg<"battle_id">;

// A new battle of one's own.
struct JsonReqSetBigBossMyEntry : JsonReqBase {
    // The modes are both bool, and lv, hp_max and skill_turn are all int, so a swap among them
    // compiles without a word. hp_max serves as the starting health too.
    JsonReqSetBigBossMyEntry(int event_id, int stage_id, bool is_ex_mode, bool is_ex2_mode, ENEMY_ID em_id, int lv,
                             int hp_max, int skill_turn, const std::string& bigboss_status_key, bool bigboss_notype,
                             bool is_skip);
};
using JsonReqSetBigBossRescueEntry = Command<"entryRescueBattle", "BigBossBattles/entryRescueBattle", BattleArg>;
using JsonReqSetLevelAgentRapture =
    Command<"setLevelAgentRapture", "BigBossBattles/setLevelAgentRapture", BattleArg, Arg<"level", int>>;
using JsonReqResetBigBossBattle = Command<"resetBigBossBattle", "BigBossBattles/resetBattle", BattleArg>;
using JsonReqRequestBigBossRescue =
    Command<"requestBigBossRescue", "BigBossBattles/requestRescueBattle", BattleArg, Arg<"target_friend", bool>,
            Arg<"target_team", bool>, Arg<"target_other", bool>>;
using JsonReqBigBossResultComplete = Command<"resultComplete", "BigBossBattles/resultComplete", BattleArg>;

// With the id "owner", the battle that the player has begun.
using JsonReqGetBigBossBattleFromId = Command<"getBigBossBattle", "BigBossBattles/getBattleFromId", BattleArg,
                                              Arg<"event_id", int>, Arg<"is_continue", bool>>;
using JsonReqGetBigBossBattle = Command<"getBigBossBattle", "BigBossBattles/getBattle">;
using JsonReqGetBigBossBattleMember =
    Command<"getBattleMember", "BigBossBattles/getBattleMember", BattleArg, Arg<"friend_check", bool>>;
using JsonReqGetBigBossBattleLog =
    Command<"getBattleLog", "BigBossBattles/getBattleLog", BattleArg, Arg<"last_log_id">>;
using JsonReqGetBigBossResult = Command<"getResult", "BigBossBattles/getResult", BattleArg>;
using JsonReqGetBigBossResultList = Command<"getResultList", "BigBossBattles/getResultList">;
using JsonReqGetBigBossHistoryList = Command<"getHistoryList", "BigBossBattles/getHistoryList">;
using JsonReqGetBigBossRaptureEntryList = Command<"getRaptureEntryList", "BigBossBattles/getRaptureEntryList">;
struct JsonReqGetBigBossRescueList : Command<"getRescueList", "BigBossBattles/getRescueList"> {
    // The base has already added getRescueList; this adds the rescue status to the same request,
    // so that one answer can bring both.
    JsonReqGetBigBossRescueList() { AddRescueStatus(*this); }
};

// Wraps the battle together with its log, while JsonReqGetBigBossBattle, under the same key, is
// answered with the bare EntityBigBossData.
struct JsonResChunkGetBigBossBattleFromId {
    RECORD(JsonResChunkGetBigBossBattleFromId)
    Ptr<EntityBigBossData> battle_data;
    List<Ptr<EntityBigBossBattleLog>> battle_log;
};
struct JsonResChunkGetBigBossBattleMember {
    RECORD(JsonResChunkGetBigBossBattleMember)
    List<Ptr<EntityBigBossBattleMember>> member_list;
    int friend_num = 0, friend_max = 0;
    bool is_friend_max = false;
};
struct JsonResChunkGetBigBossRescueList {
    RECORD(JsonResChunkGetBigBossRescueList)
    List<Ptr<EntityBigBossData>> battle_list;
    int entry_count = 0, rescue_entry_max = 0;
};
// Written by hand since ANSWER makes a struct with one member only. Both member names are keys of
// the answer, and big_boss.cpp lists them in FIELDS.
struct JsonResGetBigBossRescueList {
    RECORD(JsonResGetBigBossRescueList)
    Ptr<JsonResChunkGetBigBossRescueList> getRescueList;
    Ptr<JsonResChunkCheckRescueStatus> checkRescueStatus;
};
// The first three bring the battle's record; the next three, from reset to resultComplete, bring
// only a text, so nothing in them tells how the battle now stands.
ANSWER(JsonResSetBigBossMyEntry, Ptr<EntityBigBossData>, entryMyBattle)
ANSWER(JsonResSetBigBossRescueEntry, Ptr<EntityBigBossData>, entryRescueBattle)
ANSWER(JsonResSetLevelAgentRapture, Ptr<EntityBigBossData>, setLevelAgentRapture)
ANSWER(JsonResResetBigBossBattle, std::string, resetBigBossBattle)
ANSWER(JsonResRequestBigBossRescue, std::string, requestBigBossRescue)
ANSWER(JsonResBigBossResultComplete, std::string, resultComplete)
ANSWER(JsonResGetBigBossBattleFromId, Ptr<JsonResChunkGetBigBossBattleFromId>, getBigBossBattle)
ANSWER(JsonResGetBigBossBattle, Ptr<EntityBigBossData>, getBigBossBattle)
ANSWER(JsonResGetBigBossBattleMember, Ptr<JsonResChunkGetBigBossBattleMember>, getBattleMember)
ANSWER(JsonResGetBigBossBattleLog, List<Ptr<EntityBigBossBattleLog>>, getBattleLog)
ANSWER(JsonResGetBigBossResult, Ptr<EntityBigBossResult>, getResult)
ANSWER(JsonResGetBigBossResultList, List<Ptr<EntityBigBossData>>, getResultList)
ANSWER(JsonResGetBigBossHistoryList, List<Ptr<EntityBigBossData>>, getHistoryList)
ANSWER(JsonResGetBigBossRaptureEntryList, List<Ptr<EntityBigBossData>>, getRaptureEntryList)

}  // namespace zel
