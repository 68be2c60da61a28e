/*
 * Shows an accessory before and after its upgrade side by side and colours the lines that
 * improved. LinesOf() turns each item into five lines in a fixed order, so that OnOpen can compare
 * the two sides by index. ShowAccessoryUps picks the upgrades out of a list of rewards and opens
 * one window after another.
 */
#include "ui/common/accessory_up.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(AccessoryUpWindow, Before, After, OnClickItem)
PREVIEW(AccessoryUpWindow, 3502, 3503)

namespace {

struct Line {
    std::string text;
    int value = 0;
};
// Its strength, and what it does besides.
std::array<Line, 5> LinesOf(int item) {
    const AgentBaseParam status = ArmsDef::GetAccStatus(item);
    // The first three lines carry numbers and the last two skill names; OnOpen relies on this
    // split at index 3.
    std::array<Line, 5> lines{{{"攻撃力", status._attack + status._base_attack},
                               {"シールド", status._durability},
                               {"HP", status._hp},
                               {},
                               {}}};
    const List<ArmsSkillParam> skills = ArmsDef::GetAccPassiveSkill(item);
    // There is room for two skills: further ones are dropped, and missing ones leave their line
    // empty.
    for (std::size_t i = 0; i < std::min<std::size_t>(skills.size(), 2); ++i)
        lines.at(3 + i).text = skills[i]._skill_name;
    return lines;
}

}  // namespace

void AccessoryUpWindow::OnOpen(int before, int after) {
    constexpr Color kBetter{1, 0.92f, 0.016f, 1};
    // Kept in the order of the sides, so that a click can name its item by index.
    m_Items = {before, after};
    const std::array<Line, 5> old = LinesOf(before), now = LinesOf(after);
    for (const auto& [side, item, lines] : {std::tuple(Before, before, &old), std::tuple(After, after, &now)}) {
        const item_master_tblRow* info = ItemDef::GetItem(item);
        ShowReward(*side->GetBelow<ItemIcon>(), {INCENTIVE_KIND::ITEM, item, 1, "", 0, 0});
        side->FindBelow("Name")->Get<Label>()->text = info ? info->_name : "";
        for (std::size_t i = 0; i < lines->size(); ++i) {
            const Line& line = lines->at(i);
            const Ref<Label> label = side->FindBelow(fmt::format("Line{}", i))->Get<Label>();
            label->text = i < 3 ? fmt::format("{}　{}", line.text, line.value) : line.text;
            // Only the After side can be marked. A number has to rise, so 30 to 45 is marked and
            // 30 to 30 isn't; a skill line is marked as soon as its text differs.
            const bool is_better =
                lines == &now && (i < 3 ? line.value > old.at(i).value : line.text != old.at(i).text);
            label->color = is_better ? kBetter : Color();
        }
    }
}

Routine AccessoryUpWindow::OnClickItem(int item) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // The argument is a position in m_Items, 0 for the former item and 1 for the new one, not an
    // item id. at() throws on anything else.
    if (ShowWholeThing) co_await ShowWholeThing(*this, m_Items.at(static_cast<std::size_t>(item)));
}

Routine ShowAccessoryUps(Component&, List<QuestIncentiveData> rewards) {
    // The reward holds the id of the upgraded item, and its former stage is the id just below:
    // 3503 opens the window with 3502 and 3503.
    for (const QuestIncentiveData& reward : rewards)
        if (reward.m_Kind == INCENTIVE_KIND::ACC_UP) co_await Open<AccessoryUpWindow>(reward.m_Data - 1, reward.m_Data);
}

}  // namespace zel
