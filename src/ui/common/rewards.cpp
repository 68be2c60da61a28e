/*
 * Shows rewards as icons and opens the window that tells what was received. OnOpen first joins
 * equal things with Gathered, then picks one of three layouts by their number: one large, a grid,
 * or a scrolling list, with gems among several things in a place of their own. Each icon goes
 * through ShowReward, which also decides whether a tap explains it. ShowPurse is separate and
 * brings the header up to date.
 */
#include "ui/common/rewards.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/sprites.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/texts.h"
#include "data/player/agent_def.h"
#include "data/player/arms_def.h"
#include "data/player/definitions.h"
#include "data/player/novel_def.h"
#include "data/player/user_game_data.h"
#include "engine/motion/tween.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/touch.h"
#include "ui/common/about.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/widgets/tiles.h"

namespace zel {

NUMBER_ID(AGENT_ID);

FIELDS(RewardWindow, Label_Title, Label_Name, Label_Place, Label_Gems, Item_Single, Grid_Items, Root_Single, Root_Gems,
       List_Items)
PREVIEW(RewardWindow, Rewards{{{INCENTIVE_KIND::GEM, 0, 300, "", 0, 0},
                               {INCENTIVE_KIND::GOLD, 0, 5000, "", 0, 0},
                               {INCENTIVE_KIND::ITEM, 1001, 3, "", 0, 0}},
                              "プレゼントを3件受け取りました。\n※詳細は受け取り履歴で確認できます。"})

// A tap on an item tells what it is, unless the template has another use for it.
static void TellAtTouch(ItemIcon& icon, const QuestIncentiveData& reward) {
    const Ref<EventTrigger> trigger = icon.Host().Get<EventTrigger>();
    // A first handler that really calls something belongs to the template and stays. An empty one
    // is cleared, and kinds without an explanation are left with no handler.
    if (!trigger || (!trigger->onClick.Empty() && !trigger->onClick.Handlers()[0].call)) return;
    trigger->onClick.Clear();
    if (reward.m_Kind != INCENTIVE_KIND::ITEM && reward.m_Kind != INCENTIVE_KIND::ACC_UP) return;
    // The reward is copied into the handler, since the tap comes long after the caller's reference
    // may have ended.
    const Ref<ItemIcon> owner = &icon;
    trigger->onClick.Add(Handler([owner, reward] { ShowAbout(*owner, reward); }));
}

void ShowReward(ItemIcon& icon, const QuestIncentiveData& reward) {
    TellAtTouch(icon, reward);
    // One alone has no number: a count of 3 gives "×3", 1 gives nothing.
    const std::string number = reward.m_Count > 1 ? fmt::format("×{}", reward.m_Count) : "";
    const auto common = [&](const char* sprite) {
        icon.Picture->Set(Atlas::Find("Common"), sprite);
        icon.Show(sprite, 1, number);
    };
    switch (reward.m_Kind) {
        case INCENTIVE_KIND::GOLD:
            return common("gold");
        case INCENTIVE_KIND::GEM:
            return common("gem");
        case INCENTIVE_KIND::AP:
            return common("ap");
        case INCENTIVE_KIND::NOVEL:
            icon.Picture->Set(Atlas::Find("Home"), "album");
            return icon.Show("album", 3, "");
        case INCENTIVE_KIND::AGENT: {
            const std::string face = BustSprite(AGENT_ID{reward.m_Data});
            icon.Picture->Set(Atlas::Find("Faces"), face);
            return icon.Show(face, 5, "");
        }
        default: {
            // Looked up for its rarity alone; without a row it counts as 1. Stories and agents
            // have fixed values in its place, 3 and 5.
            const item_master_tblRow* item = ItemDef::GetItem(reward.m_Data);
            NimbrelDef::SetIncentiveSprite(*icon.Picture, reward.m_Kind, reward.m_Data);
            return icon.Show(std::to_string(reward.m_Data), item ? item->_rare : 1, number);
        }
    }
}

// The name for the single large picture, without the count, which the icon already shows. Other
// kinds go through RewardText with a count of 1.
static std::string NameOf(const QuestIncentiveData& reward) {
    switch (reward.m_Kind) {
        case INCENTIVE_KIND::GOLD:
            return "ゴールド";
        case INCENTIVE_KIND::GEM:
            return "ジェム";
        case INCENTIVE_KIND::AP:
            return "AP";
        case INCENTIVE_KIND::NOVEL: {
            const Novel_TblRow* story = NovelDef::GetNovel(reward.m_Data);
            return story ? story->_title : RewardText(reward);
        }
        default:
            return RewardText({reward.m_Kind, reward.m_Data, 1, "", 0, 0});
    }
}
std::string RewardText(const QuestIncentiveData& reward) {
    if (reward.m_Kind == INCENTIVE_KIND::AGENT) return AgentDef::GetName(AGENT_ID{reward.m_Data});
    if (reward.m_Kind == INCENTIVE_KIND::NOVEL) return "ストーリー";
    // The text comes from the definitions and is itself a format with the count as its argument,
    // so it is checked only when it runs: a malformed one throws.
    return fmt::format(fmt::runtime(NimbrelDef::GetIncentiveText(reward.m_Kind, reward.m_Data, reward.m_Count)),
                       reward.m_Count);
}

// The common header must be loaded already. Gems and gold count up to the new amounts, while
// action points change at once, since SetHealTime refreshes without an effect.
void ShowPurse() {
    const UserStatusData& status = CurrentPlayer().m_Status;
    CmnHeaderMenu& header = *Sys::CmnUI()->CmnHeader();
    header._CapitalUI->SetCapital(status.m_Gem, status.m_Gold, true);
    header._ApUI->SetHealTime(status.m_APHealEndTime, status.m_OverAP, status.GetMaxAp());
}

// The same things count together, gems first.
static List<QuestIncentiveData> Gathered(const List<QuestIncentiveData>& things) {
    List<QuestIncentiveData> gathered;
    for (const QuestIncentiveData& thing : things) {
        const bool counts = thing.m_Kind == INCENTIVE_KIND::GEM || thing.m_Kind == INCENTIVE_KIND::GOLD;
        // Gems and gold match by kind alone, other things also by m_Data. Item 1001 ×3, 300 gems,
        // 1001 ×2 and 30 gems become 330 gems and 1001 ×5. The joined entry keeps the other fields
        // of the first one.
        const auto same = std::ranges::find_if(gathered, [&](const QuestIncentiveData& other) {
            return other.m_Kind == thing.m_Kind && (counts || other.m_Data == thing.m_Data);
        });
        if (same != gathered.end())
            same->m_Count += thing.m_Count;
        else if (thing.m_Kind == INCENTIVE_KIND::GEM)
            gathered.insert(gathered.begin(), thing);
        else
            gathered.push_back(thing);
    }
    return gathered;
}

void RewardWindow::OnOpen(const Rewards& rewards) {
    constexpr int kSideBySide = 16, kLarge = 12, kRow = 6;
    List<QuestIncentiveData> things = Gathered(rewards.things);
    // The first line is the heading, the rest goes below. Without a line break npos makes substr
    // take the whole title.
    const std::size_t end = rewards.title.find('\n');
    Label_Title->text = rewards.title.substr(0, end);
    std::string more = end == std::string::npos ? "" : rewards.title.substr(end + 1);
    // Counted in the list as it came, because joining keeps only the first entry's mark.
    const auto mailed = std::ranges::count(rewards.things, true, &QuestIncentiveData::m_IsMailed);
    // If all things are marked as mailed, or none is but is_mail is set, the text says that the
    // rewards were sent; if 1 of 3 is marked, it speaks only of those that didn't fit. The texts
    // about the album and the belongings appear only when the title has no further lines and it
    // isn't an offer.
    if (rewards.is_mail || mailed > 0)
        more += std::string(more.empty() ? "" : "\n") + (mailed == 0 || mailed == rewards.things.Count()
                                                             ? "※手に入れた報酬は受信箱にお送りしました"
                                                             : "※持ちきれない報酬は受信箱にお送りしました");
    else if (more.empty() && !rewards.is_offer)
        more = things.Count() == 1 && things[0].m_Kind == INCENTIVE_KIND::NOVEL
                   ? "※「アルバム」で読めます"
                   : "※手に入れた報酬は持ち物に加わりました";
    Label_Place->text = more;
    // Settled before the gems are taken out: gems and one item are two things, so the item goes
    // into the grid though only one is left there.
    const bool is_single = things.Count() == 1;
    // Looking at the first is enough, as Gathered puts gems in front.
    const bool has_gems = !is_single && !things.empty() && things[0].m_Kind == INCENTIVE_KIND::GEM;
    Root_Gems->SetActive(has_gems);
    if (has_gems) {
        Label_Gems->text = fmt::format("×{}", things[0].m_Count);
        things.erase(things.begin());
    }
    const int count = things.Count();
    // With a single row or less in the grid, the gems move to a place of their own.
    if (count <= kRow) Root_Gems->SetPosition({0, 176, 0});
    Root_Single->SetActive(is_single);
    Grid_Items->SetActive(!is_single && count <= kSideBySide);
    // The parent of the scroll view is switched, so everything around the list goes with it. With
    // 16 things or fewer it is off.
    List_Items->Host().GetAbove<ScrollView>()->Host().Parent()->SetActive(count > kSideBySide);
    if (is_single) {
        ShowReward(*Item_Single, things[0]);
        Label_Name->text = NameOf(things[0]);  // its picture tells how many
        Root_Single->SetScale(0.5f);
        Tween::Scale(Root_Single, {1, 1, 1}, 0.4f).SetEase(Ease::OutBack);
    } else if (count <= kSideBySide) {
        // Child 0 is the pattern for the others; each copy is switched on, whatever state the
        // pattern is in.
        const Ref<SceneObject> original = Grid_Items->Child(0);
        if (count > kLarge) {  // three rows
            Grid_Items->SetScale(0.72f);
            Grid_Items->SetPosition({0, 48, 0});
        }
        for (const QuestIncentiveData& thing : things) {
            const Ref<SceneObject> made = Instantiate(original, Grid_Items);
            made->SetActive(true);
            ShowReward(*made->GetBelow<ItemIcon>(), thing);
        }
    } else {
        // The row function holds its own copy of the things, as the local list ends with OnOpen.
        List_Items->Show(count,
                         [things](SceneObject& row, int i) { ShowReward(*row.GetBelow<ItemIcon>(), things[i]); });
    }
    // Without a sound service the window opens silently.
    if (const Ref<SysSound> sound = Sys::Sound()) sound->PlaySE(rewards.sound);
}

}  // namespace zel
