// The battle's hub: everybody in a battle reaches the others through it.
//
//   Sys::Battle()->Setting().m_TurnNum
#pragma once

#include "engine/object/service.h"

namespace zel {

enum class BGM_NAME : int;

class BattleGridMap;
class BattleIconManager;
class BattleRules;
class BattleScreen;
class BattleShow;
class BattleTurnManager;
class EnemyManager;
struct BattleSaveData;
struct BattleSetting;
struct BattleTutorialChecker;
struct QuestScoreData;
struct QuestStageData;

class SysBattle : public Singleton<SysBattle> {
    COMPONENT(SysBattle, Singleton<SysBattle>)

    static constexpr const char* FNAME_BTL_SAVE_DATA = "btl_save.dat";

    bool IsActive = false;  // a battle runs
    bool IsBattleEnd = false;
    bool m_IsSimulated = false;  // nobody takes it up again

    Ref<BattleIconManager> m_IconManager;
    Ref<BattleTurnManager> m_TurnManager;
    Ref<EnemyManager> m_EnemyManager;
    Ref<BattleRules> m_Computer;
    Ptr<BattleSetting> m_Setting;
    Ptr<BattleTutorialChecker> m_TutorialChecker;
    Ptr<QuestScoreData> m_CurrentQuestScoreData;  // of the last battle that counts for a ranking

    Ref<BattleGridMap> m_GridMap;  // of the present board

    // Of the battle's screen; taken again for each battle.
    Ref<BattleScreen> m_UIController;
    Ref<BattleShow> m_Performer;

    // Whether the coming battle is taken up again: from a saved one, from the word that it began, or from a board that
    // is always the same.
    Ptr<BattleSaveData> m_LoadedBtlSaveData;
    bool m_IsSetUpBySaveData = false, m_IsSetUpByStartOnlyData = false, m_IsSetUpByBtlSaveDataOnly = false,
         m_IsContineBattle = false;

    BattleSetting& Setting() const { return *m_Setting; }

    void SetUpUI();
    void SetUp();
    void Execute();  // every frame
    void Reset() { IsActive = IsBattleEnd = false; }
    void SetSetting(const BattleSetting& setting);
    void SetTutorialChecker(const BattleTutorialChecker& checker);
    void SetPlayerParam();  // tells everybody who the active agent is
    void SetupProgressTutorial();
    void SetRandomSeed(int seed);

    float GetBattleSpeed() const;
    bool GetAutoBattleFlag() const;
    bool IsSkillExpect() const;
    bool IsExSkillExpect() const;
    void SetSkillExpect(bool skill_expect, bool ex_skill_expect, int frame);
    BGM_NAME CurrentBattleBgm() const;

    // The player's record tells which battle was paid for and isn't over; its file, how far it came.
    bool HasOpenBattle() const;
    void DropOpenBattle();  // the player gives it up

    // The file that a battle leaves until it is over.
    void CreateBattleSaveData();
    void WriteBattleStartOnlyData();  // a battle begins: who fights, and where
    bool IsExistBattleSaveData() const;
    void LoadBattleSaveData();  // the next battle goes on with it
    void LoadBattleJsonData(const std::string& json);
    Ptr<BattleSaveData> ReadBattleSaveData() const;               // null when there is none, or it can't be read
    Ptr<QuestStageData> ReadStageDataFromBattleSaveData() const;  // the same
    void DeleteBattleSaveData();

  protected:
    void Initialize() override;
};

SERVICE(Battle)

}  // namespace zel
