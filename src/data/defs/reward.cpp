/*
 * Builds rewards and item counts from the forms they are given in, and judges challenge missions.
 * An item and its count may come packed in one number, the id before the point and the count in
 * four decimals, or as text with an underscore between them. A mission compares its condition with
 * a number, a list of killed enemies or the leader's type; each overload of IsClear tests its own
 * kinds, so the caller has to pick the one that fits.
 */
#include "data/defs/reward.h"

#include <algorithm>
#include <charconv>

#include "data/defs/battle_def.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(QuestIncentiveData, m_Kind, m_Data, m_Count, m_Title, m_ItemLv, m_ItemGrow, m_IsMailed)
FIELDS(ItemIdCount, item_id, count)
FIELDS(ChallengeMissionDataSet, _kind, _description, (_set_num, Hidden))

QuestIncentiveData::QuestIncentiveData(INCENTIVE_KIND kind, int data, std::string title, int item_lv, int item_grow)
    : m_Kind(kind), m_Data(data), m_Count(1), m_Title(std::move(title)), m_ItemLv(item_lv), m_ItemGrow(item_grow) {
    // Gold and gems have no id, so the amount moves from data to count: GOLD with 500 ends as
    // m_Data 0 and m_Count 500.
    if (kind == INCENTIVE_KIND::GOLD || kind == INCENTIVE_KIND::GEM) m_Count = std::exchange(m_Data, 0);
}

// Nothing is moved here, so for gold and gems the amount has to be passed as the count.
QuestIncentiveData::QuestIncentiveData(INCENTIVE_KIND kind, int data, int count, std::string title, int item_lv,
                                       int item_grow)
    : m_Kind(kind), m_Data(data), m_Count(count), m_Title(std::move(title)), m_ItemLv(item_lv), m_ItemGrow(item_grow) {}

// The four places behind the point, rounded: 1203.0005 is a little less than that in binary.
static int CountOf(double value, int id) { return std::max(static_cast<int>(std::lround((value - id) * 10000)), 0); }

// CountOf reads item_id, which therefore has to be declared ahead of count. 1203.0005 gives id
// 1203 and count 5.
ItemIdCount::ItemIdCount(double value) : item_id(static_cast<int>(value)), count(CountOf(value, item_id)) {
    // A plain id such as 1203 means one of it.
    if (count == 0) count = 1;
}

// Single precision holds seven digits in all: what is beyond them is no count.
ItemIdCount::ItemIdCount(float value) : item_id(static_cast<int>(std::floor(value))) {
    // 12030.05 is held as about 12030.0498, which would give 498. Printed with seven digits it is
    // 12030.05 again, and the count is 500.
    const std::string digits = fmt::format("{:.7g}", value);
    count = CountOf(std::strtod(digits.c_str(), nullptr), item_id);
    if (count == 0) count = 1;
}

ItemIdCount::ItemIdCount(std::string_view text) {
    // Without an underscore the position is npos, and min cuts it to the length of the text.
    // "1203_5" gives 1203 and 5.
    const std::size_t line = text.find('_');
    std::from_chars(text.data(), text.data() + std::min(line, text.size()), item_id);
    if (line != text.npos) std::from_chars(text.data() + line + 1, text.data() + text.size(), count);
    if (count == 0) count = 1;
}

std::string ChallengeMissionDataSet::GetDescription() const {
    std::string target = std::to_string(_set_num);
    if (_kind == CHALLENGE_MISSION_KIND::TYPE_AGENT)
        target = AgentDef::GetAgentTypeName(static_cast<AGENT_TYPE>(_set_num));
    if (_kind == CHALLENGE_MISSION_KIND::TARGET_BOSS_KILL)
        target = EnemyDef::GetName(static_cast<ENEMY_ID>(_set_num), ENEMY_SKIN::NORMAL);
    std::string text = _description;
    // Only the first "{0}" is replaced; a description without one stays as it is.
    if (const std::size_t place = text.find("{0}"); place != text.npos) text.replace(place, 3, target);
    return text;
}

bool ChallengeMissionDataSet::IsClear(int value) const {
    using KIND = CHALLENGE_MISSION_KIND;
    // Without this, an unset mission of the kinds that ask for zero would count as cleared.
    if (_set_num == -1) return false;
    switch (_kind) {
        case KIND::TURN_CLEAR:
        case KIND::BOSS_KILL_TURN:
        case KIND::CONTINUE_COUNT:
            // Upper limits: with a condition of 10, a value of 10 clears it and 11 does not.
            return _set_num >= value;
        case KIND::ANOTHER_KILL:
        case KIND::SKILL_COUNT:
        case KIND::FLUSH_COMBO_ATTACK:
        case KIND::FLUSH_COMBO_ENERGY:
        case KIND::FLUSH_COMBO_REPAIR:
        case KIND::FLUSH_COMBO_HERB:
        case KIND::EX_SKILL:
            return value >= _set_num;
        case KIND::NO_BOSS_DAMAGE:
        case KIND::NO_CONTINUE:
        case KIND::NO_ARMOR_BREAK:
        case KIND::NO_HUNGRY:
        case KIND::NO_SKILL:
        case KIND::NO_ABNORMAL_STATUS:
            return value == 0;
        default:
            // Relies on the kinds from ONCE_HUNGRY to ONCE_FLAME_DAMAGE standing together in the
            // enum; one inserted between them is judged the same way.
            return _kind >= KIND::ONCE_HUNGRY && _kind <= KIND::ONCE_FLAME_DAMAGE && value > 0;
    }
}

bool ChallengeMissionDataSet::IsClear(const List<ENEMY_ID>& killed) const {
    return _kind == CHALLENGE_MISSION_KIND::TARGET_BOSS_KILL && _set_num != -1 &&
           std::ranges::find(killed, static_cast<ENEMY_ID>(_set_num)) != killed.end();
}

bool ChallengeMissionDataSet::IsClear(AGENT_TYPE leader) const {
    return _kind == CHALLENGE_MISSION_KIND::TYPE_AGENT && _set_num == static_cast<int>(leader);
}

}  // namespace zel
