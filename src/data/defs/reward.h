// What the game gives away, and the missions that earn it.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class AGENT_TYPE : int;
enum class CHALLENGE_MISSION_KIND : int;
enum class ENEMY_ID : int;
enum class INCENTIVE_KIND : int;

// One reward: gold, gems, an item, an agent …
struct QuestIncentiveData {
    RECORD(QuestIncentiveData)
    INCENTIVE_KIND m_Kind{};
    int m_Data = 0, m_Count = 0;
    std::string m_Title;
    int m_ItemLv = 0, m_ItemGrow = 0;
    bool m_IsMailed = false;  // it waits in the mail box, for want of room

    QuestIncentiveData() = default;
    // For gold and gems `data` is the amount.
    QuestIncentiveData(INCENTIVE_KIND kind, int data, std::string title, int item_lv, int item_grow);
    QuestIncentiveData(INCENTIVE_KIND kind, int data, int count, std::string title, int item_lv, int item_grow);
    void SetItemLevel(int level, int grow) {
        m_ItemLv = level;
        m_ItemGrow = grow;
    }
};

// One challenge of a stage.
struct ChallengeMissionDataSet {
    RECORD(ChallengeMissionDataSet)
    CHALLENGE_MISSION_KIND _kind{};
    std::string _description;  // "{0}" stands for the target

    void SetCondition(int n) { _set_num = n; }
    int GetCondition() const { return _set_num; }
    std::string GetDescription() const;
    // The comparison alone, for the kinds that count something.
    bool IsClear(int value) const;
    bool IsClear(const List<ENEMY_ID>& killed) const;
    bool IsClear(AGENT_TYPE leader) const;

  private:
    int _set_num = -1;  // unset
};

}  // namespace zel
