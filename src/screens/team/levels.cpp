/*
 * Shows what a team's levels bring and how it did in a month's ranking. The list of levels and the
 * sum of effects both draw on TeamDef's skills, one level by level, the other merged by kind in
 * TeamEffects. ShowRankChange fetches the month's result, clears the team's flag and opens the
 * rank window, where OnOpen prepares the gifts and perform then reveals everything in a timed
 * order.
 */
#include "screens/team/levels.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/rewards.h"
#include "data/defs/arms_skill_kind.h"
#include "data/defs/names/se_name.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/team_def.h"
#include "engine/motion/tween.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "net/records/account.h"
#include "net/records/people.h"
#include "screens/team/ask.h"
#include "screens/team/look.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(TeamLevelsWindow, Label_Level, List_Levels, OnClickSum)
FIELDS(TeamEffectsWindow, List_Effects)
FIELDS(TeamRankWindow, Root_Place, Root_Emblem, Root_Gifts, Button_Done, Gift, Emblem, Label_Place, OnClickDone)
PREVIEW(TeamLevelsWindow, 7)
PREVIEW(TeamEffectsWindow, 30)
PREVIEW(TeamRankWindow, JsonResChunkGetTeamRankIncentive{}, 7)

// ---- Levels ---------------------------------------------------------------------------------------------------------

static std::string WordsOf(int level) {
    // Several skills of one level are joined by " & "; a level without skills gets a fixed text
    // instead of an empty row.
    std::string words;
    for (const ArmsSkillParam& skill : TeamDef::GetLevelPassiveSkill(level))
        words += (words.empty() ? "" : " & ") + ArmsDef::GetArmsPassiveSkillDesc(skill._skill_id);
    return words.empty() ? "後日実装予定" : words;
}

void TeamLevelsWindow::OnOpen(int level) {
    m_Level = level;
    Label_Level->text = std::to_string(level);
    // Level 1 has no row, so row 0 stands for level 2 and a highest level of 50 makes 49 rows.
    List_Levels->Show(TeamDef::GetMaxLevel() - 1, [level](SceneObject& row, int i) {
        const int each = i + 2;
        const bool reached = level >= each;
        Write(row, "Level", fmt::format("Lv {}", each));
        Write(row, "Words", WordsOf(each));
        row.FindBelow("Reached")->SetActive(reached);
        row.FindBelow("Locked")->SetActive(!reached);
        row.Get<Widget>()->color.a = row.FindBelow("Level")->Get<Label>()->color.a =
            row.FindBelow("Words")->Get<Label>()->color.a = reached ? 1 : 0.5f;
    });
    // Brings the current level's row into view: level 7 is row 5. Levels 1 and 2 need no
    // scrolling, as row 0 is at the top.
    if (level > 2) List_Levels->ScrollTo(level - 2);
}
Routine TeamLevelsWindow::OnClickSum() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const int level = m_Level;
    co_await Open<TeamEffectsWindow>(level);
}

// ---- Their sum ------------------------------------------------------------------------------------------------------

List<std::string> TeamEffects(int level) {
    struct Sum {
        ARMS_SKILL_KIND kind;
        int value;
        std::string words;  // of one that says itself what it does
    };
    std::vector<Sum> sums;  // in the order in which they first came
    // One entry per kind: the first skill of a kind brings the words, later ones just add their
    // value. Each value loses its fraction before it is added, so 1.5 and 1.5 make 2.
    for (const ArmsSkillParam& skill : TeamDef::GetLevelPassiveSkillList(level)) {
        const auto same = std::ranges::find(sums, skill._kind, &Sum::kind);
        if (same == sums.end())
            sums.push_back(
                {skill._kind, static_cast<int>(skill._value), ArmsDef::GetArmsPassiveSkillDesc(skill._skill_id)});
        else
            same->value += static_cast<int>(skill._value);
    }
    static const std::pair<ARMS_SKILL_KIND, const char*> kWords[] = {
        {ARMS_SKILL_KIND::ADD_TEAM_MAX_MEMBER, "大部隊所属メンバー最大数 + "},
        {ARMS_SKILL_KIND::TEAM_BG_GRADE, "大部隊施設背景グレードアップ + "},
        {ARMS_SKILL_KIND::TEAM_HELP_MAX, "大部隊メンバーの助っ人使用回数 + "},
        {ARMS_SKILL_KIND::TEAM_HELP_POWERUP, "大部隊メンバーの助っ人能力アップ + "},
        {ARMS_SKILL_KIND::TEAM_HELP_SCOREUP, "大部隊メンバーの助っ人使用時獲得スコアアップ + "}};
    List<std::string> lines;
    for (const Sum& sum : sums) {
        const auto known = std::ranges::find(kWords, sum.kind, &std::pair<ARMS_SKILL_KIND, const char*>::first);
        std::string words = sum.words;
        if (known != std::end(kWords)) {
            // Kinds in the table get its words with the total at the end. For others the first run
            // of digits in the first skill's words gives way to the total: "5%" becomes "15%" when
            // three levels give 5 each. If the digits run to the end, the count is huge and
            // replace stops at the end of the string; words without digits stay as they are.
            words = known->second + std::to_string(sum.value);
        } else if (const std::size_t at = words.find_first_of("0123456789"); at != std::string::npos) {
            // The number in them is that of one level.
            words.replace(at, words.find_first_not_of("0123456789", at) - at, std::to_string(sum.value));
        }
        lines.push_back("・" + words);
    }
    return lines;
}

void TeamEffectsWindow::OnOpen(int level) {
    const List<std::string> lines = TeamEffects(level);
    // The lambda holds its own copy of the lines, so it doesn't depend on this function's local
    // list.
    List_Effects->Show(lines.Count(), [lines](SceneObject& row, int i) { Write(row, "Words", lines[i]); });
}

// ---- A month's end --------------------------------------------------------------------------------------------------

void TeamRankWindow::OnOpen(const JsonResChunkGetTeamRankIncentive& result, int team_rank) {
    Label_Place->text = std::to_string(result.rank);
    Emblem->Set(Atlas::Find("Team"), EmblemOf(team_rank));
    constexpr float kStep = 120;
    // Centres the row of gifts around 0: three stand at -120, 0 and 120, four start at -180.
    const float first = -kStep * static_cast<float>(result.incentives.Count() - 1) / 2;
    for (const Ptr<EntityIncentive>& gift : result.incentives) {
        const Ref<SceneObject> icon = Instantiate(Gift, Root_Gifts);
        // The count before push_back serves as this gift's index, so the icon must be added to
        // m_Gifts after it is placed.
        icon->SetPosition({first + kStep * static_cast<float>(m_Gifts.Count()), 0, 0});
        ShowReward(*icon->Get<ItemIcon>(), RewardOf(*gift));
        m_Gifts.push_back(icon);
    }
    // Comes last, because perform goes through m_Gifts and shows what was set above.
    perform();
}

// One thing after the other, and then the way out.
Routine TeamRankWindow::perform() {
    const auto pop = [](const Ref<SceneObject>& what) {
        what->SetActive(true);
        what->SetScale(0.3f);
        Tween::Scale(what, {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
    };
    // The emblem comes after 1.4 seconds and the gifts from 2.3 on, 0.03 apart. With ten gifts
    // Button_Done appears after about 2.9 seconds, so the way out follows the last of them.
    co_await Seconds(0.5f);
    pop(Root_Place);
    co_await Seconds(0.9f);
    pop(Root_Emblem);
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_COMPLETE);
    co_await Seconds(0.9f);
    Sys::Sound()->PlaySE(SE_NAME::TEAM_RANKUP);
    for (const Ref<SceneObject>& gift : m_Gifts) {
        co_await Seconds(0.03f);
        pop(gift);
    }
    co_await Seconds(0.3f);
    pop(Button_Done);
}

Routine ShowRankChange(Component& owner) {
    const auto answer = co_await Hear<JsonResGetTeamRankIncentive>(owner, JsonReqGetTeamRankIncentive());
    if (!answer || !answer->getTeamRankIncentive) co_return;  // it comes again with the next visit
    const Ptr<EntityTeam>& team = Sys::DataStore()->m_MyTeam;
    // Cleared once the result is here and before the window opens; after a failed request the flag
    // stays set. The player must have a team at this point.
    team->rank_changed = false;
    const int rank = team->team_rank;
    co_await Open<TeamRankWindow>(*answer->getTeamRankIncentive, rank);
}

}  // namespace zel
