/*
 * Decides which feature the story opens next and writes it into the player's record. One table
 * ties each kind to a way of reading its present level and a way of raising it. NextFeature
 * compares the parameters with those levels and with the cleared stages, and OpenFeature raises
 * the level. That is also what moves a caller's loop on: until a feature is opened, NextFeature
 * keeps returning it.
 */
#include "data/actions/quests_features.h"

#include "data/defs/enums/system.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"

namespace zel {

namespace {

using K = SYSTEM_LOCK_KIND;

// A lock is new while its level is above what the first function returns. The second must
// therefore raise that same value, or the feature would be offered again and again.
struct Feature {
    K kind;
    int (*level)(const UserGameData& player);  // what the player has of it
    void (*open)(UserGameData& player, int level);
};

// A mark in the history: it happens once.
template <bool UserHistoryData::*mark>
constexpr Feature Once(K kind) {
    // A mark that is set answers 1000, so locks up to that level are no longer new. One that isn't
    // set answers 0, which is below the least level of 1.
    return {kind, [](const UserGameData& player) { return player.m_HistoryData.*mark ? 1000 : 0; },
            [](UserGameData& player, int) { player.m_HistoryData.*mark = true; }};
}

constexpr Feature kFeatures[] = {
    {K::TOWER_LOCK, [](const UserGameData& p) { return p.m_QuestUnlockData.GetTowerLevel(); },
     [](UserGameData& p, int level) { p.m_QuestUnlockData.SetTowerLevel(level); }},
    {K::ARMS_LOCK, [](const UserGameData& p) { return p.m_ArmsUnlockData._arms_lock; },
     [](UserGameData& p, int level) { p.m_ArmsUnlockData.SetUnlockLevel(level); }},
    {K::AGENT_EVO_LOCK, [](const UserGameData& p) { return p.m_AgentUnlockData.GetEvolutionLockLevel(); },
     [](UserGameData& p, int level) { p.m_AgentUnlockData.SetEvolutionUnlockLevel(level); }},
    {K::EX_TOWER_LOCK, [](const UserGameData& p) { return p.m_QuestUnlockData.GetExTowerLevel(); },
     [](UserGameData& p, int level) { p.m_QuestUnlockData.SetExTowerLevel(level); }},
    {K::HARD_MODE_LOCK, [](const UserGameData& p) { return p.m_QuestUnlockData.GetHardLevel(); },
     [](UserGameData& p, int level) {
         p.m_QuestUnlockData.SetHardLevel(level);
         // The order for this achievement is added only if it isn't there yet, as the level may be
         // raised more than once.
         UserAcvRecordUnlockData& achievements = *p.m_AcvRecord._ingame_unlock_data;
         if (!achievements.IsOrder(ACV_KIND::CLEARED_HARD_STORY_AREA))
             achievements.AddOrder(ACV_KIND::CLEARED_HARD_STORY_AREA);
         // The stages are checked after the level is set, so that the check finds hard mode open.
         QuestUnlockChecker::DoCheckAll(p.m_QuestUnlockData);
     }},
    {K::OOPARTS_LOCK, [](const UserGameData& p) { return p.m_ArmsUnlockData.GetOopartsLockLevel(); },
     [](UserGameData& p, int level) { p.m_ArmsUnlockData.SetUnlockOoparts(level); }},
    {K::ARTIFACT_LOCK, [](const UserGameData& p) { return p.m_ArmsUnlockData.GetArtifactLockLevel(); },
     [](UserGameData& p, int level) { p.m_ArmsUnlockData.SetUnlockArtifact(level); }},
    {K::QUEST_AUTO_LOCK, [](const UserGameData& p) { return p.m_QuestUnlockData.GetAutoLockLevel(); },
     [](UserGameData& p, int level) { p.m_QuestUnlockData.SetAutoLock(level); }},
    {K::TEAM_LOCK, [](const UserGameData& p) { return p.m_QuestUnlockData.GetTeamLockLevel(); },
     [](UserGameData& p, int level) {
         p.m_QuestUnlockData.SetTeamLock(level);
         // Besides the level in the record, the data store has a switch of its own for teams.
         Sys::DataStore()->SetTeamEnable(true);
     }},
    {K::INVITE_CODE_INPUT, [](const UserGameData& p) { return p.m_HistoryData.m_InviteInputCode; },
     [](UserGameData& p, int level) { p.m_HistoryData.m_InviteInputCode = level; }},
    {K::ADD_AP, [](const UserGameData& p) { return p.m_Status.m_AddAp; },
     [](UserGameData& p, int level) { p.m_Status.m_AddAp = level; }},
    Once<&UserHistoryData::m_RequestedReview>(K::REQUEST_REVIEW1),
    Once<&UserHistoryData::m_RequestedReview3>(K::REQUEST_REVIEW3),
    Once<&UserHistoryData::m_ShareDialog>(K::USER_SHARE),
    Once<&UserHistoryData::m_ChangeOfferWall>(K::CHANGE_OFFERWALL),
};

const Feature* Find(K kind) {
    const auto found = std::ranges::find(kFeatures, kind, &Feature::kind);
    return found == std::end(kFeatures) ? nullptr : found;
}
// Kinds that the table doesn't know are never new. A level of 0 counts as 1: it is new at 0, but
// not at 1.
bool IsNew(const UserGameData& player, const QuestSystemLockParam& lock) {
    const Feature* feature = Find(lock._kind);
    // Marks have no levels.
    return feature && std::max(lock._level, 1) > feature->level(player);
}
bool IsReached(const QuestSystemLockParam& lock) {
    const SysDataStore& store = *Sys::DataStore();
    if (lock._kind == K::TEAM_LOCK && IsRemoteOff("TeamEnable")) return false;
    int stage = lock._terms_stage_id;
    // For the invite code the server's parameter replaces the stage of the table. If it can't be
    // read as a number, the stage is 0 and the feature waits.
    if (lock._kind == K::INVITE_CODE_INPUT)
        stage = ParseNumber(RemoteParam("invite_input_condition_stage_clear")).value_or(0);
    return stage > 0 && store.m_UserGameData->m_QuestUnlockData.IsStageClear(stage, false);
}

}  // namespace

std::optional<QuestSystemLockParam> NextFeature(const std::function<bool(SYSTEM_LOCK_KIND)>& is_there) {
    const UserGameData& player = CurrentPlayer();
    int more_ap = 0;
    for (const QuestSystemLockParam& lock : Params::Quest()->SystemLockTbl) {
        // Each reached lock adds one, whatever its own level says. With three reached and one
        // already granted, a single offer of level 3 follows, after all other features.
        if (lock._kind == K::ADD_AP)
            more_ap += IsReached(lock);
        else if (IsNew(player, lock) && IsReached(lock) && (!is_there || is_there(lock._kind)))
            return lock;
    }
    QuestSystemLockParam ceiling;
    ceiling._kind = K::ADD_AP;
    ceiling._name = "AP上限";
    ceiling._level = more_ap;
    return more_ap > player.m_Status.m_AddAp ? std::optional(ceiling) : std::nullopt;
}

Refusal OpenFeature::Check(const UserGameData& player) const {
    return IsNew(player, feature) ? Refusal() : Refusal("すでに開放されています");
}
// Find gives null for an unknown kind. Only a Check that passed makes sure there is an entry, so
// it has to come first.
void OpenFeature::Do(UserGameData& player) const { Find(feature._kind)->open(player, std::max(feature._level, 1)); }

}  // namespace zel
