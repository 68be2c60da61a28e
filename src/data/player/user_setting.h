/*
 * Holds the choices a player makes on a device: sound, battle speed, teams, the last quest stage
 * and the order of lists. The initialisers are the state of a new record and also what Reset falls
 * back to for the fields it doesn't carry over. CurrentSettings hands out a record by reference,
 * and the list getters give references into it, so a change takes effect there at once and
 * SaveCurrentSettings comes after it.
 */
#pragma once

#include "data/defs/enums/menu.h"
#include "net/records/notification.h"

namespace zel {

NUMBER_ID(AGENT_ID);

ENUM(EX_QUEST_DIFFICULTY, NORMAL, HARD, VERY_HARD)

struct EtcSettingParam {
    RECORD(EtcSettingParam)
    bool allRemoveInMatch = false, strengthenItemRecommendHighPriority = false;
};

struct AreaDifficultyParam {
    RECORD(AreaDifficultyParam)
    int _area_id = 0;
    EX_QUEST_DIFFICULTY _difficulty{};
};

// A team for an event, or for an area of it.
struct AgentDeckParam {
    RECORD(AgentDeckParam)
    std::string _deck_key;
    List<AGENT_ID> _agents;
    List<int> _camp_cats{0, 0};  // by inventory number; 0 is an empty place
};

// What a player has chosen on this device.
struct UserSettingData {
    RECORD(UserSettingData)
    static constexpr int DATA_VERSION = 4;

    // A new record starts at the newest version, so VersionCheck leaves it alone; a lower number
    // brings on the upgrade steps.
    int _version = DATA_VERSION;
    bool _isBGM = true, _isSE = true, _isVoice = true;
    float _BgmVolume = 0.5f, _SeVolume = 0.5f, _VoiceVolume = 0.5f;
    int _BattleSpeed = 1;  // -1 slow, 0 normal, 1 fast
    bool _StopBossAnimation = true, _AutoBattle = false;
    float _AutoBattleSpeed = 0.5f;
    bool m_SocialLogin = true;

    AGENT_ID m_AgentID{1};
    List<AGENT_ID> m_SubAgents, m_TagAgents;
    List<int> m_CampCats{0, 0};
    // Held by pointer, so that a reference to one deck's lists stays good when another deck is
    // added and the outer list grows. Reset empties both.
    List<Ptr<AgentDeckParam>> m_EventBuddyAgents, m_EventTagAgents;

    int m_LaboMainCharaIndex = 0, m_QuestLastStageId = 1;
    bool m_QuestLastStageExMode = false, m_QuestLastStageEx2Mode = false;
    QUEST_MODE m_QuestStoryModeLast{};
    List<AreaDifficultyParam> m_QuestAreaDifficulty;

    // Direction (1 is ascending) and key of each list's order; empty until one is chosen.
    List<int> _AgentEquipArmsSort, _AgentEquipAccSort, _ArmsDisplayArmsSort, _ArmsDisplayAccSort, _ArmsSellSort,
        _ArmsStrengthenSort, _CampCatSelectSort;
    bool _CampCatSelectViewFavorite = false;
    List<int> _CampCatDisplaySort;
    bool _CampCatDisplayViewFavorite = false;
    List<int> _CampCatSellSort, _CampCatEvolutionSort;
    AGENT_SORT _AgentSort = AGENT_SORT::GET;
    int _ArmsStrengthenIdx = 0;
    bool _IsAllArms = false, _IsViewFavoriteAcc = false, _ArmsSellRecommendAllLv = false,
         _ArmsSellRecommendInsetSR = false, _CampCatSellRecommendAllLv = false, _CampCatSellRecommendInsetSR = false;

    // Go through GetNotification and GetEtcSetting instead of these two pointers: they make the
    // record when it is missing.
    Ptr<NotificationParam> m_Notification = Make<NotificationParam>();
    Ptr<EtcSettingParam> m_EtcSetting = Make<EtcSettingParam>();
    int _BattleAutoMode = 0;
    bool _TeamChatOpened = false;

    void Reset();  // all but the sound and a few options of lists
    void VersionCheck();
    NotificationParam& GetNotification();
    EtcSettingParam& GetEtcSetting();

    // The stored lists: change them, then save.
    List<AGENT_ID>& GetEventBuddyDeck(int event_id, int area);
    List<AGENT_ID>& GetEventTagDeck(int event_id, int area);
    List<int>& GetEventBuddyCampCat(int event_id, int area);
    List<int>& GetEventTagCampCat(int event_id, int area);
    // Ask this before the getters: GetEventBuddyDeck adds the record it doesn't find, after which
    // an event without teams by area counts as having one.
    bool HasEventBuddyDeck(int event_id) const { return has(m_EventBuddyAgents, event_id); }
    bool HasEventTagDeck(int event_id) const { return has(m_EventTagAgents, event_id); }

    void SetQuestLastStage(int stage_id, bool ex_mode, bool ex2_mode);
    EX_QUEST_DIFFICULTY GetAreaDifficulty(int area_id) const;
    void SetAreaDifficulty(int area_id, EX_QUEST_DIFFICULTY difficulty);
    // Goes 0, 1, 2 and back to 0, as (2 + 1) % 3 is 0; _AutoBattle stays untouched.
    void ToggleAutoBattleFlag() { _BattleAutoMode = (_BattleAutoMode + 1) % 3; }
    void ToggleStopBossAnimationFlag() { _StopBossAnimation = !_StopBossAnimation; }

  private:
    using Decks = List<Ptr<AgentDeckParam>>;
    static bool has(const Decks& decks, int event_id);
    static AgentDeckParam& deck(Decks& decks, int event_id, int area, bool by_area);
    void DataUpgrade(int ver);
};

// Those of this device.
UserSettingData& CurrentSettings();
void SaveCurrentSettings();

}  // namespace zel
