// The player's record and settings, the master tables, and what the server told in this run.
#pragma once

#include "app/frame/settings.h"
#include "engine/object/service.h"
#include "engine/record/date.h"
#include "net/connection/pack_tables.h"
#include "net/records/server_state.h"

namespace zel {

enum class ACV_REWARD_KIND : int;
enum class AGENT_TYPE : int;
enum class CAMPAIGN_KIND : int;
enum class REQUIRE_CAP_TYPE : int;
enum class TUTORIAL_PUSH_NOTIFICATION : int;
NUMBER_ID(AGENT_ID);

// Whoever looks into one of these includes its header.
class WWWClient;
class AcvKindDataSet;
class AcvPFKindDataSet;
struct Boss_Set_TblRow;
struct EntityCampaignEvent;
struct EntityCustomer;
struct EntityGachaPoint;
struct EntityHelp;
struct EntityNextMainte;
struct EntityNextVersion;
struct EntityPremiumPass;
struct EntityStringIdCount;
struct EntityTeam;
struct EntityTeamInfo;
struct JsonResChunkGetEventPointAll;
struct JsonResDataGetGachaCount;
struct Novel_TblRow;
struct QuestAreaData;
struct Quest_DiffSet_MainRow;
struct Quest_DiffSet_SubRow;
struct Quest_Stage_BigBossRow;
struct Quest_Stage_DropRow;
struct Trace_Logic_ConditionRow;
struct UserGameData;
struct UserSettingData;
struct agent_master_tblRow;
struct camp_cat_master_tblRow;
struct item_master_tblRow;
struct skill_master_tblRow;

class SysDataStore : public Singleton<SysDataStore>, public SettingSource, public ServerState, public PackTables {
    COMPONENT(SysDataStore, Singleton<SysDataStore>)
    SysDataStore();
    ~SysDataStore() override;

    static constexpr const char *FNAME_USER_GAME_DATA = "user_game_data.dat",
                                *FNAME_USER_SETTING_DATA = "user_setting.dat";
    static constexpr float ONLINE_SAVE_DATA_WAIT_TIME = 1, RESEND_SAVE_DATA_WAIT_TIME = 30;

    // The player's record.
    Ptr<UserGameData> m_UserGameData;

    // Sends the record now, or a second from now. What changed is sent; sometimes all of it.
    void SaveUserGameData(bool no_wait);
    bool IsSaveCompleted() const { return m_SavedNumber == m_SaveNumber; }  // the server has what was last to be saved
    bool IsKnownToServer() const;  // it has confirmed a save of this device's player before
    void SetUnknownToServer();
    void ForgetPlayer();  // another one comes: a new record, and nothing that the old one's server told
    static std::optional<UserGameData> ConvertToUserGameData(const std::string& data_text);
    using Sections = Dictionary<std::string, std::string>;  // parts of the record as they are sent
    std::string ConvertFromUserGameData(bool full, Sections* sent = nullptr) const;
    void LoadOrCreateSaveUserGameData();
    bool LoadUserGameData(const std::string& crypt_str);
    void SetUserGameData(UserGameData new_data);
    void InitUserGameDataSetting();
    void CreateOldUserGameData();  // from now on only what differs from the present record is sent

    // The settings of this device.
    Ptr<UserSettingData> m_UserSettingData;
    void LoadOrCreateSaveUserSettingData();
    void CreateSaveUserSettingData();
    void SaveUserSettingData();
    bool IsEnableSettingBGM() const override;
    bool IsEnableSettingSE() const override;
    bool IsEnableSettingVOICE() const override;
    float BgmVolume() const override;
    float SeVolume() const override;
    float VoiceVolume() const override;
    bool IsAssetBundleLoaded() const override { return m_IsAssetBundleLoaded; }

    // Master tables, by the numbers of their rows and in the order of their files.
    template <class Row>
    using Master = Dictionary<int, Row>;
    Master<item_master_tblRow> m_ItemMaster;
    Master<skill_master_tblRow> m_SkillMaster;
    Master<agent_master_tblRow> m_AgentMaster;
    List<AGENT_ID> m_AgentSortedIdList, m_TipsAgentList;
    Master<camp_cat_master_tblRow> m_CampCatMaster;
    Master<Novel_TblRow> m_NovelMaster;
    Dictionary<int, Ptr<QuestAreaData>> m_QuestAreaMaster;
    Dictionary<std::string, Trace_Logic_ConditionRow> m_TraceLogicConditionMaster;
    Dictionary<std::string, Ptr<EntityHelp>> m_HelpMaster;
    // Stages, once the packs have come; m_QuestEventArea has the areas of events.
    Master<Quest_DiffSet_MainRow> m_QuestDiffMainMaster;
    Master<Quest_DiffSet_SubRow> m_QuestDiffSubMaster;
    Dictionary<int, List<int>> m_QuestDiffAreaStageIds;  // by area
    Master<Quest_Stage_BigBossRow> m_QuestStageBigBossMaster;
    Master<Quest_Stage_DropRow> m_QuestStagDropMaster;
    Master<Boss_Set_TblRow> m_BossSetMaster;
    // Achievements: by ACV_KIND, AGENT_ID or ACV_PF_KIND, by "TOTAL_USE_SKILL_3" with an event, or by
    // "FRIEND_COUNT_STAGE1" with a mission in capitals.
    using AcvMaster = Dictionary<std::string, AcvKindDataSet>;
    List<AcvKindDataSet> m_AcvIngameMaster, m_AcvAgentMaster;
    List<AcvPFKindDataSet> m_AcvPlatformMaster;
    AcvMaster m_AcvDailyMaster, m_AcvWeeklyMaster, m_AcvEventMaster, m_AcvCollaboMaster, m_AcvCampaignMaster,
        m_AcvBeginnerMaster;

    // Tells of the steps that counters have reached. After a change of counters, and before saving.
    void UpdateAcvRecordUnlockStepLists();
    bool UpdateAcvRecordCollaboUnlockStepLists(const std::string& key);  // true: there was something
    bool UpdateAcvRecordCampaignUnlockStepLists(const std::string& key);
    // New sets, when it is time for them.
    bool NewOrderAcvDailyData();
    bool NewOrderAcvWeeklyData();
    void NewOrderAcvEventData(int event_id);
    void TransferOrderAcvEventDataLast(int event_id);  // goes on with the set of the event's last run
    void NewOrderCollaboAcvData(const std::string& key);
    void NewOrderCampaignAcvData(const std::string& key);
    void NewOrderBeginnerAcvData();

    void masterDataLoad();
    void LoadAssetBundleMasterData();  // after the packs have come

    // What the server said at login and at home.
    std::string m_Afid, m_RestartCheckKey = "0";
    DateTime m_LoginTime;
    Ptr<EntityNextVersion> m_NextVersionInfo;
    Ptr<EntityNextMainte> m_NextMainteInfo;
    Dictionary<std::string, std::string> m_RemoteParam;
    Dictionary<int, int> m_EventPoint, m_GachaCount;
    Dictionary<std::string, Ptr<EntityGachaPoint>> m_GachaPoint;
    List<std::string> m_ActiveLoginCampaignNums;
    Ptr<EntityPremiumPass> m_ActivePremiumPass;
    Ptr<EntityTeam> m_MyTeam;
    Ptr<EntityTeamInfo> m_TeamInfo;
    bool m_TeamEnable = true, m_TeamRankingEnable = true;
    struct AdReward {
        bool today_max = false, last_progress = false;
        DateTime next_time;
        int today_count = 0, today_max_count = 0, period_num = 0;
    } m_Reward, m_RewardGacha;

    void SetOnline(bool flag, Ptr<EntityCustomer> cust_data);
    void UpdateLoginTime();
    bool CheckLoginTime();  // has another game day begun since?
    void SetRemoteParam(const List<std::string>& datas);
    std::string GetRemoteParam(const std::string& key) const { return m_RemoteParam.Get(key); }
    bool HasRemoteParam(const std::string& key) const { return m_RemoteParam.Contains(key); }
    void SetTeamEnable(bool flg);
    void SetSocialOnline(bool flag);
    void SetEventPoint(const List<Ptr<JsonResChunkGetEventPointAll>>& point_list);
    void SetGachaPoint(const List<Ptr<EntityGachaPoint>>& point_list);
    void SetGachaCount(const List<Ptr<JsonResDataGetGachaCount>>& gacha_list);
    int GetGachaCount(int gacha_id) const { return m_GachaCount.Get(gacha_id); }

    // Campaigns, events and offers. `valid`: only those that run now. An empty code stands for every one in Get…, and
    // for itself in get…
    void SetCampaign(const List<Ptr<EntityCampaign>>& datas);
    Ptr<EntityCampaign> GetCampaignFirst(CAMPAIGN_KIND kind, const std::string& code = "", int num = -1) const;
    List<Ptr<EntityCampaign>> GetCampaignAll(CAMPAIGN_KIND kind, const std::string& code = "") const;
    Ptr<EntityCampaign> getCampaignDataFirst(CAMPAIGN_KIND kind, const std::string& code, bool valid) const;
    List<Ptr<EntityCampaign>> getCampaignDataAll(CAMPAIGN_KIND kind, bool valid) const;
    List<Ptr<EntityCampaign>> getCampaignDataAll(CAMPAIGN_KIND kind, const std::string& code, bool valid) const;
    void CheckCampaign();  // takes away what was for an exchange that is over
    void SetEventQuest(const List<Ptr<EntityEventQuest>>& datas);
    void SetEventWeeklyTower(const List<Ptr<EntityWeeklyTower>>& datas);
    std::optional<Dictionary<std::string, int>> m_LimitedBuy;  // how often products were bought, once that is known
    void SetLimitedBuy(const List<Ptr<EntityStringIdCount>>& limited_list);
    void SetLimitedBuy(const std::string& integrated_id, int count);
    int GetLimitedBuyCount(const std::string& integrated_id) const {
        return m_LimitedBuy ? m_LimitedBuy->Get(integrated_id) : 0;
    }
    int GetLimitedBuyCountByCampaign(const std::string& campaign_code) const;
    // Gachas whose draw of today was used: the paid one, the free one, the one for an advert.
    List<int> m_DailyLimitedPickupGacha, m_DailyFreeLimitedPickupGacha, m_DailyAdLimitedPickupGacha;
    static void AddDailyGacha(List<int>& used, int gacha_id);

    // What pops up, once a game day. Whoever shows an entry marks it as watched.
    bool CheckHomePop() const;
    List<EntityCampaignEvent> GetHomePopList();
    void watchedHomePop(const EntityCampaignEvent& entry, bool is_shop);
    void NotDisplayedHomePop(const EntityCampaignEvent& entry);  // the player doesn't want it again
    void watchedHomePopMovie(const EntityCampaignEvent& entry);
    bool hasWatchedHomePopMovie(const EntityCampaignEvent& entry) const;
    bool IsViewHomeNewsToday() const;
    void SetViewHomeNewsToday();
    void SetLimitedShopView(const EntityCampaign& campaign);
    bool CheckLimitedShopView(const EntityCampaign& campaign) const;
    bool IsMainteUser() const;
    // Opens a box when maintenance or a newer version is near; true then, and `next_callback` follows an announcement.
    bool CheckServerManage(const std::function<void()>& next_callback);

    void UseCapital(REQUIRE_CAP_TYPE req_type, int req_val);
    void AddCapital(ACV_REWARD_KIND reward_kind, int add_val);

    // What one scene leaves for the next.
    bool m_IsReqBackTitleFromLabo = false, m_IsSetHomeReload = false;

    // A word to players who stopped in the middle of the tutorial.
    TUTORIAL_PUSH_NOTIFICATION m_TutorialPushNotification{};
    void sendTutorialPushNotification();
    void RemoveTutorialPushNotification();

    // After whatever may open an area or bring an agent.
    void UpdateQuestUnlock();
    void UpdateAgentUnlock();

    // ServerState
    bool IsUnlockExTower() const override;
    bool IsAreaCleared(int area_id) const override;
    int GetPromiseEvent(int area_id) const override;
    List<int> GetExTowerAreas(int event_id) const override { return m_QuestEventArea.Get(event_id); }
    AGENT_TYPE GetExTowerType(int area_id) const override;

  protected:
    void Initialize() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

  private:
    bool isStarterPackOver(int bought) const;
    void reportMilestones();  // to those who brought the player here
    void followClock();
    void SaveOnlineUserGameData();
    struct Sending;  // a save that is under way
    void stampRecord();
    void onSaved(WWWClient& client, Sending& sending);
    void onSaveFailed(WWWClient& client, Sending& sending);
    void resendLater();

    // Each part of the record as the server has it; empty until that is known.
    Sections m_OldUserGameDataString;
    int m_SaveNumber = 1, m_SavedNumber = 0;  // of what was last to be saved, and of the last that the server has
    bool m_ReSend = false, m_SaveData_Waiting = false, m_SaveData_IsFull = false;
    float m_ReSendWaitTime = 0, m_SaveData_WaitTime = 0;
    std::vector<std::weak_ptr<WWWClient>> m_Saves;  // under way
};

SERVICE(DataStore)

}  // namespace zel
