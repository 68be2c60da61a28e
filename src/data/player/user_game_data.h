// Everything that a player owns and has done, as the game server keeps it.
#pragma once

#include "data/defs/enums/lesson.h"
#include "data/player/achievements.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "data/player/currency.h"
#include "data/player/inventory.h"
#include "data/player/quest_progress.h"
#include "data/player/user_setting.h"

namespace zel {

struct EnemyBookData;
struct QuestIncentiveData;
struct UserDeals;

struct UserStatusData {
    RECORD(UserStatusData)
    int m_Gold = 0, m_Gem = 0;  // the totals
    int m_AP = 10, m_OverAP = 0;
    DateTime m_APHealEndTime;  // when it is full again; unset while it is
    int m_BP = 5, m_OverBP = 0;
    DateTime m_BPHealEndTime, m_LastLoginBonusTime;
    int m_LoginPeriod = 0, m_LoginResetNum = 0, m_AddAp = 0, m_AddBp = 0;
    std::optional<int> m_ClockOffset;  // in minutes, from UTC to the clock that the times above go by

    // When the clock has gone over to another zone or to summer time, they go along.
    void FollowClock();

    void Reset();
    int GetMaxAp() const { return 10 + m_AddAp; }
    int GetMaxBp() const { return 5 + m_AddBp; }
};

struct UserTutorialData {
    RECORD(UserTutorialData)
    TUTORIAL_STATUS _status{};
    bool _clear_agent_type = false, _clear_agent_stg = false, _clear_agent_evo = false, _clear_arms_stg = false,
         _clear_arms_sell = false, _clear_weekly_ranking = false, _clear_agent_special = false;
    std::vector<bool> _first_info_status = Flags(FIRST_INFO::MAX_NUM);  // help pages shown
    std::vector<bool> _extra_info_status = Flags(EXTRA_INFO::MAX_NUM);  // hints shown in battle

    void Reset() { *this = {}; }
    void SetStatus(TUTORIAL_STATUS st) { _status = st; }
    bool IsFirstPlay() const { return _status == TUTORIAL_STATUS::BEFORE_START; }
    bool IsEnd() const { return _status == TUTORIAL_STATUS::END; }
    // True the first time.
    bool CheckAndSetFirstInfo(FIRST_INFO info);
    bool IsFirstInfo(FIRST_INFO info) const { return _first_info_status.at(static_cast<std::size_t>(info)); }
    void SetExtraInfo(EXTRA_INFO info) { _extra_info_status.at(static_cast<std::size_t>(info)) = true; }
    void SizeCheck();

  private:
    template <class Kind>
    static std::vector<bool> Flags(Kind count) {
        return std::vector<bool>(static_cast<std::size_t>(count));
    }
};

struct UserInventoryData {
    RECORD(UserInventoryData)
    static constexpr int DATA_VERSION = 9;
    Ptr<ArmsInventoryList> _arms = Make<ArmsInventoryList>();
    Ptr<MaterialInventoryList> _material = Make<MaterialInventoryList>();
    Ptr<CampCatInventoryList> _camp_cat = Make<CampCatInventoryList>();
    int _agent_exchange_num = 0, _agent_exchange_num_newcomer = 0, _version = 0;

    void Init() { _version = DATA_VERSION; }
    void SizeCheck();
    void DataCheck(const UserAgentUnlockData& agents);  // nothing is worn by an agent that doesn't list it

  private:
    void DataUpgrade(int ver);
};

struct UserMailBoxData {
    RECORD(UserMailBoxData)
    Ptr<MailIncentiveList> _receive = Make<MailIncentiveList>();
    int _distribute_count = 0;  // more of them lie on the server

    int GetBadgeCount() const { return _receive->Count() + _distribute_count; }
    void SetDistributeCount(int count) { _distribute_count = count; }
    void AddDistributeCount(int count) { _distribute_count += count; }
    void CheckExpired();
};

struct UserHistoryData {
    RECORD(UserHistoryData)
    MADE_APART(UserHistoryData)
    UserHistoryData();
    static constexpr int DATA_VERSION = 4;
    bool m_RequestedReview = false, m_RequestedReview2 = false, m_RequestedReview3 = false,
         m_IsClickOpinionFinish = false, m_ShareNavigation = false, m_ShareDialog = false;
    int m_ProgressQuest = 0, m_ProgressTutorial = 0, m_ProgressGuideSkill = 0, m_ProgressGuideAgentStrengthen = 0,
        m_ProgressGuideArmsSell = 0, m_ProgressGuideBox = 0, m_ProgressGuideTower = 0, m_ProgressGuideAgentEmploy = 0,
        m_ProgressGuideArmsStrengthen = 0, m_ProgressGuideAgentEvolution = 0, m_ProgressGuideCharacteristic = 0,
        m_ProgressGuideTowerOpen = 0, m_ProgressExpTowerR = 0, m_ProgressExpTowerY = 0, m_ProgressExpTowerB = 0,
        m_ProgressExpTowerP = 0, m_ProgressAncientTower = 0, m_ProgressAncientTowerR = 0, m_ProgressAncientTowerY = 0,
        m_ProgressAncientTowerB = 0, m_ProgressAncientTowerP = 0, m_ProgressCharaTower = 0;
    List<int> m_NovelUnlock;
    List<EnemyBookData> m_EnemyBookData;
    int m_GachaBoxRarityCount = 0, m_GachaFirstCount = 0, m_InterstitialConfirmCount = 0;
    bool m_FirstLimitedGachaClose = false, m_FirstLimitedGachaCloseSub = false, m_EntryLimitedSaleClose = false;
    DateTime m_LastCheckNews, m_LastCheckTeamChat, m_LastCheckPv;
    int m_InviteInputCode = 0;
    List<int> m_TapjoyOferwall, m_SendedConversionEvent;  // by TAPJOY_OFFERWALL_KIND and CONVERSION_EVENT_KIND
    bool m_SocialConnected = false, m_ChangeOfferWall = false;
    int _version = 0;
    Ptr<UserDeals> m_Deals;  // never null

    void Init() { _version = DATA_VERSION; }
    void SetNovelUnlock(int novel_id);
    bool IsNovelUnlock(int novel_id) const;
    void SizeCheck();

  private:
    void DataUpgrade(int ver);
};

struct UserGameData {
    RECORD(UserGameData)
    std::string m_Modified = "0";  // of the last save, in milliseconds since the year 1
    std::string m_UID;
    UserStatusData m_Status;
    UserAcvRecord m_AcvRecord;
    UserArmsUnlockData m_ArmsUnlockData;
    UserArmsEquipData m_ArmsEquipData;
    UserQuestUnlockData m_QuestUnlockData;
    UserAgentUnlockData m_AgentUnlockData;
    UserTutorialData m_TutorialData;
    UserCurrencyPeriodData m_GemData, m_GoldData;
    UserInventoryData m_Inventory;
    UserMailBoxData m_MailBoxData;
    UserHistoryData m_HistoryData;

    UserGameData();

    // The twelve parts that are saved one by one, by their keys.
    static const std::vector<std::string>& Sections();
    std::string GetJsonData(const std::string& section) const;

    // Repairs and upgrades a record that was read.
    void DataCheck();
    // Brings the settings into line with what the player owns.
    void SettingCheck(UserSettingData& setting_data) const;

    // The agent joins the player and wears its first gun, armour and tank.
    void ObtainAgent(AGENT_ID id, int level = 1, int grow = 0);
    void ObtainFirstGun();  // what the tutorial's gacha would bring to the first agent

    void AddGold(int add_gold, bool is_pay);
    void SubGold(int sub_gold, bool is_pay_only);
    bool IsEnoughGold(int gold) const { return m_GoldData.GetAmount() >= gold; }
    void AddGem(int add_gem, bool is_pay, bool is_share = false);
    void SubGem(int sub_gem, bool is_pay_only);
    bool IsEnoughGem(int gem) const { return m_Status.m_Gem >= gem; }

    // Action and battle points. Rewards may go over the most by any number (`valid_over`).
    int GetAp() const;
    void AddAp(int add_ap, bool valid_over);
    void SubAp(int sub_ap);
    int GetBp() const;
    void AddBp(int add_bp);
    void SubBp(int sub_bp);
    // After every change of when they are full again.
    void SetHealApNotification() const;
    void SetHealBpNotification() const;

    bool CheckLoginBonus() const;  // is it time to ask for one?
    void ApplyLoginBonus(int period_num);

    // 0: granted; -1: not all of it; -2: there is no room for the arms, and nothing was added. `position_name` tells
    // where it was earned; materials of an event go to the storage of that number.
    int ApplyIncentive(const QuestIncentiveData& incentive, const std::string& position_name, int storage_id = 0);
    // The same; what doesn't fit waits in the mail box, arms as long as it takes.
    QuestIncentiveData GiveIncentive(QuestIncentiveData incentive, const std::string& position_name,
                                     int storage_id = 0);

    void AgentEquipedRecalc(AGENT_ID id);  // after its aptitude changed
    void UpdateMaxArmsLevel();
    void UpdateUnlockedArmsNum();
    void UpdateEnemyBookData(const List<EnemyBookData>& book);  // of a battle

  private:
    int applyItem(const QuestIncentiveData& incentive, const std::string& position_name, int storage_id);
};

// Whose game this is.
UserGameData& CurrentPlayer();

}  // namespace zel
