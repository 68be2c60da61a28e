/*
 * Shows how a battle ended: first a win or defeat banner, then a dialog that leads through pages
 * of rewards, missions, items and experience. Each page is entered through open(Page), which
 * resets the timer, the running pops and the voice before it fills the new one. Boxes are
 * coroutines; while IsTelling holds, confirming cannot turn the page. Animations started through
 * pop() are kept in m_Pops, where hurry() can finish them early and tellNews can wait for them.
 * Taps therefore first complete what moves and only then go on.
 */
#include "battle/ui/result.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "app/util/objects.h"
#include "battle/records/battle_setting.h"
#include "battle/records/found_items.h"
#include "battle/records/player_param.h"
#include "battle/ui/result_agents.h"
#include "battle/ui/screen.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_words.h"
#include "data/player/arms_def.h"
#include "data/player/definitions.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "ui/anim/control.h"
#include "ui/anim/look.h"
#include "ui/common/about.h"
#include "ui/common/accessory_up.h"
#include "ui/common/help_dialog.h"
#include "ui/common/learnt.h"
#include "ui/common/rewards.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(BattleUIWinLose, _Root_Win, _Root_Lose, _Anims_Win, _Anims_Lose, _Anim_Off, _DispEndWait)
FIELDS(BattleUIQuestResultDialog, Label_AreaName, Root_Tower, Counter_Tower_Floor, Counter_Tower_Turn,
       Counter_Tower_Score, Face_Tower, Label_ScoreBonus, Root_Mission, Root_GetItem, Root_Agent,
       (Label_Missions, zel::Count{3}), (Sprite_Mission_Clears, zel::Count{3}), Label_CompleteItem, Counter_Gold,
       Counter_Score, List_Few, List_Many, List_Low, Rays, Winner, Label_NoItem, AgentFrame,
       (ResultAgentFrames, zel::Count{4}), Button_Next, OnClickConfirm, OnClickSkip)

void BattleUIWinLose::StartPerform(QUEST_RESULT result, bool last_leave) {
    // Calls that come while the banner is still performing are dropped; end() opens the way for
    // the next one.
    if (std::exchange(_isActive, true)) return;
    const bool win = result == QUEST_RESULT::WIN;
    _lastLeave = last_leave;
    _Anim_Off->StopAnim();
    // An earlier defeat may have faded the widget out, so it has to be made opaque again before it
    // is shown.
    _Anim_Off->_Widget->color.a = 1;
    Host().SetActive(true);
    _Root_Win->SetActive(win);
    _Root_Lose->SetActive(!win);
    for (const Ref<AnimControlBase>& anim : win ? _Anims_Win : _Anims_Lose) anim->StartAnim();
    if (win) {
        Sys::Effect()->CreateEffect(Effect(59), 0, 0);
        Sys::Sound()->PlaySE(SE_NAME::ANIMATION_QUESTCLEAR);
    }
    Sys::Sound()->StopBGM();
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(win ? BGM_NAME::BGM_004 : BGM_NAME::BGM_005, true);
    constexpr float kDefeat = 1.5f;  // its words fall more slowly
    // The delayed call clears _isActive and, unless `last_leave` was given, also takes the banner
    // away.
    Later(win ? _DispEndWait : kDefeat, &BattleUIWinLose::end);
}
void BattleUIWinLose::end() {
    // From here IsActive() is false although the banner may still be visible: it speaks of the
    // performance, not of what is on screen.
    _isActive = false;
    if (!_lastLeave) SetDispOff();
}

void BattleUIWinLose::SetDispOff() {
    // A win vanishes at once. Only a defeat goes on to the fade below, and its host is switched
    // off when that has ended.
    if (_Root_Win->ActiveSelf()) return Host().SetActive(false);
    _Anim_Off->EndCallback = [this] { Host().SetActive(false); };
    if (Host().Active()) _Anim_Off->StartAnim();
}

// ---- The pages ------------------------------------------------------------------------------------------------------

void BattleUIQuestResultDialog::Open(const Ptr<BattleSetting>& setting, const Ptr<UserGameData>& userGameData) {
    m_BtlSetting = setting;
    m_UserGameData = userGameData;
    Host().SetActive(true);
    Label_AreaName->text = StageTitle(*setting);
    // The board would look like a second window behind this one.
    NimbrelUtil::GetUIController<BattleUIController>()->m_UIBossStatus->HideBoard();
    m_AgentSeqNum = m_AgentSeqLast = 0;
    // Counts the agents of one's own at the head of the list and stops at the first gap, helper or
    // sample. Own, own, helper gives 2; an own agent behind the helper would not be counted.
    for (const Ptr<PlayerParam>& member : setting->m_SetPlParams) {
        if (!member || member->_agent_id == AGENT_ID{} || member->_is_helper || member->_is_sample) break;
        ++m_AgentSeqLast;
    }
    open(Page::Rewards);
}

void BattleUIQuestResultDialog::open(Page page) {
    m_Page = page;
    m_Timer = 0;
    m_Pops.clear();
    // The member is emptied before the stop, so a voice from the last agent neither runs into the
    // next page nor is stopped twice.
    if (const Ref<SoundBase> voice = std::exchange(m_Voice, {})) Sys::Sound()->StopVoice(voice);
    // Leaves before the roots are touched: the last page stays as it was while the controller
    // closes the dialog.
    if (page == Page::End) return NimbrelUtil::GetUIController<BattleUIController>()->CloseResultDialog();
    Root_Tower->SetActive(page == Page::Tower);
    Root_Mission->SetActive(page == Page::Items && hasMissions());
    Root_GetItem->SetActive(page == Page::Items);
    Root_Agent->SetActive(page == Page::Agent);
    Winner->Host().SetActive(false);
    if (page == Page::Rewards) tellRewards();
    if (page == Page::Tower) openTower();
    if (Root_Mission->ActiveSelf()) openMissions();
    if (page == Page::Items) openItems();
    if (page == Page::Agent) openAgent();
}

// What still moves is there at once. A tap that only ends the last bounce turns the page, too.
bool BattleUIQuestResultDialog::hurry() {
    bool moved = false;
    // Taking the list out means each pop is finished once; a second call finds it empty. This also
    // satisfies tellNews, which waits until no pop in m_Pops is active.
    for (const Pop& pop : std::exchange(m_Pops, {}))
        if (pop.anim && pop.anim->IsActiveAnim()) {
            pop.anim->EndAnim();
            // A pop that has already begun is ended without counting as movement, and its sound
            // may ring out. One still waiting for its delay is silenced and does count. With pops
            // due at 0.1 and 0.24 seconds, a tap at 0.15 only completes the page.
            if (pop.begins <= Clock::Real()) continue;
            if (pop.sound) pop.sound->Stop();
            moved = true;
        }
    for (const Ref<CmnUICounterLabel>& count :
         {Counter_Tower_Floor, Counter_Tower_Turn, Counter_Tower_Score, Counter_Gold, Counter_Score})
        if (count->_IsActive) count->SetValue(count->_EndValue, true), moved = true;
    // Setting the timer to 1 does three things: the full share is shown now, OnFrame stops adding,
    // and tellLearnt may go on.
    if (m_Page == Page::Agent && m_Timer < 1) addExp(m_Timer = 1), moved = true;
    if (moved) Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    return moved;
}
// The object must carry an AnimLocalScale. Animation and sound get the same delay, so that they
// start together, and both are kept for hurry().
void BattleUIQuestResultDialog::pop(SceneObject& object, SE_NAME se, float delay) {
    const Ref<AnimLocalScale> anim = object.Get<AnimLocalScale>();
    anim->_EaseDelay = delay;
    anim->StartAnim();
    const std::shared_ptr<ISound> sound = Sys::Sound()->PlaySE(se);
    if (sound) sound->Wait(delay);
    m_Pops.push_back({anim, sound, Clock::Real() + static_cast<double>(delay)});
}

void BattleUIQuestResultDialog::OnClickSkip() {
    // OnClickConfirm calls hurry() again, which then finds nothing to do, and it still refuses
    // while a box is being told. On the last agent, or with a party, this tap goes no further.
    if (!hurry() && m_Page == Page::Agent && hasMoreAgents()) OnClickConfirm();
}
void BattleUIQuestResultDialog::OnClickConfirm() {
    // hurry() has to be asked before IsTelling(): the boxes wait for the animations, and a tap
    // must be able to shorten that wait.
    if (m_Page == Page::End || hurry() || IsTelling()) return;
    switch (m_Page) {
        case Page::Items:
            // Without an agent of one's own in front there is nobody to show, and the dialog ends
            // here.
            open(m_AgentSeqLast > 0 ? Page::Agent : Page::End);
            break;
        case Page::Agent: {
            const bool has_more = hasMoreAgents();
            // Adds 1 only if another agent follows. With three agents the number runs 0, 1, 2; at
            // 2 the test 2 + 1 < 3 fails and the dialog ends.
            m_AgentSeqNum += has_more;
            open(has_more ? Page::Agent : Page::End);
            break;
        }
        // Only the tower page gets here, since End and Rewards have returned above.
        default:
            open(Page::End);
    }
    Sys::Sound()->PlaySE(SE_NAME::LAB_001_SELECT_BIG);
}

void BattleUIQuestResultDialog::OnFrame() {
    Button_Next->SetActive(m_Page != Page::End && !IsTelling());
    if (m_Page == Page::Agent && m_Timer < 1) {
        // Held at 1, so the last call passes exactly the full share and SetShare takes the final
        // level.
        m_Timer = std::min(m_Timer + Clock::Delta() * 2, 1.0f);  // half a second
        addExp(m_Timer);
    }
}

// The list is taken by value, because the coroutine goes on reading it after its caller has moved
// on. Each reward gets a list of its own and is awaited before the next.
Routine BattleUIQuestResultDialog::tell(List<QuestIncentiveData> rewards) {
    for (const QuestIncentiveData& reward : rewards) {
        const List<QuestIncentiveData> one{reward};
        const Rewards told{one, reward.m_Title, false, SE_NAME::POPUP};
        if (reward.m_Kind == INCENTIVE_KIND::ACC_UP)
            co_await ShowAccessoryUps(*this, one);
        else
            co_await zel::Open<RewardWindow>(told);
    }
}
// What is given once comes first.
Routine BattleUIQuestResultDialog::tellRewards() {
    List<QuestIncentiveData> rewards = std::exchange(m_Rewards, {});
    const bool has_stars = !m_BtlSetting->m_IsScoreOnly;
    // A score-only battle never opens the items page, whose tellNews would tell these, so they are
    // added here.
    if (!has_stars) rewards.insert(rewards.end(), m_MissionRewards.begin(), m_MissionRewards.end());
    co_await tell(rewards);
    open(has_stars ? Page::Items : Page::Tower);
}

void BattleUIQuestResultDialog::openTower() {
    Face_Tower->Set(BustSprite(m_BtlSetting->m_SetPlParams[0]->_agent_id));
    Counter_Tower_Floor->StartCount(0, m_BtlSetting->m_TowerFloor);
    Counter_Tower_Turn->StartCount(0, m_BtlSetting->m_TurnNum);
    Counter_Tower_Score->StartCount(0, m_BtlSetting->m_Score);
}

void BattleUIQuestResultDialog::openMissions() {
    const QuestStageData& stage = m_BtlSetting->GetStageData();
    const bool ex = m_BtlSetting->m_IsExMode, ex2 = m_BtlSetting->m_IsEx2Mode;
    // `clears` is the state after the battle and `before` the one it began with. The difference
    // decides which stars jump; older ones simply stand there.
    const auto clears = m_UserGameData->m_QuestUnlockData.GetChallengeClear(stage.m_StageId, ex, ex2);
    const List<bool>& before = m_BtlSetting->m_ChallengeMissionClears;
    bool complete = true;
    float delay = 0.1f;
    const auto next = [&](SceneObject& object, SE_NAME se) {  // one after the other
        // exchange hands out the present delay and moves it on. Two new stars start at 0.1 and
        // 0.24 seconds, and the word for completion follows at 0.38.
        pop(object, se, std::exchange(delay, delay + 0.14f));
    };
    for (std::size_t i = 0; i < Label_Missions.size(); ++i) {
        const auto& mission = stage.m_ChallengeMissionList[i];
        Label_Missions[i]->text = mission ? mission->GetDescription() : "";
        Sprite_Mission_Clears[i]->SetActive(clears[i]);
        complete &= clears[i];
        // `before` may be shorter than the list of missions; an entry it lacks counts as not
        // cleared before.
        if (clears[i] && !(i < before.size() && before[i]))
            next(*Sprite_Mission_Clears[i], SE_NAME::ANIMATION_RESULT_STAR);
    }
    const QuestIncentiveData reward = stage.GetMasterClearReward(ex, ex2);
    Label_CompleteItem->Host().SetActive(reward.m_Kind != INCENTIVE_KIND::NONE);
    Label_CompleteItem->text =  // a box has told what it brought
        complete ? "コンプリート！" : "コンプリート報酬  " + RewardText(reward);
    Label_CompleteItem->color = Color::Hex(complete ? 0xffe27a : 0x98a6c0);  // gold is what one has
    // Appends to the text set above, so it has to come after it.
    if (complete && QuestDef::IsQuestSkip(stage)) Label_CompleteItem->text += "　次からスキップできます";
    if (complete) next(Label_CompleteItem->Host(), SE_NAME::BATTLE_COMPLETE);
}

// In the cells of a list. Where there are both, each kind begins a line of its own, after a word that tells them apart.
struct BattleUIQuestResultDialog::Found {
    struct Cell {
        std::string word;
        std::optional<FoundItem> item;
    };
    List<FoundItem> rewards, drops;

    // With both kinds present, one column of every line is given up to the word, or to the blank
    // beneath it.
    int Words() const { return !rewards.empty() && !drops.empty() ? 1 : 0; }
    int Lines(int columns) const {
        const int wide = columns - Words();
        // Rounds up for each kind by itself. With 5 columns, 3 rewards and 6 drops, `wide` is 4
        // and the lines are 1 + 2 = 3. An empty kind adds 0. Where both kinds occur, at least 2
        // columns are needed, or this divides by zero.
        return (rewards.Count() + wide - 1) / wide + (drops.Count() + wide - 1) / wide;
    }
    std::vector<Cell> Cells(int columns) const {
        std::vector<Cell> cells;
        const auto wide = static_cast<std::size_t>(columns);
        // The same 5 columns with 3 rewards and 6 drops: word, three rewards and one blank fill
        // the first line; word and four drops the second; a blank and two drops begin the third,
        // 13 cells in all. This must agree with Lines(), which chooses the list.
        for (auto [word, items] : {std::pair{"勝利の\n報酬", &rewards}, {"拾った\nもの", &drops}}) {
            while (cells.size() % wide) cells.emplace_back();
            for (const FoundItem& item : *items) {
                // exchange leaves the word empty after its first use, so later lines of the same
                // kind start with a blank cell and stay aligned.
                if (Words() && cells.size() % wide == 0) cells.push_back({std::exchange(word, ""), {}});
                cells.push_back({"", item});
            }
        }
        return cells;
    }
};

// Missions stand above them. A few are shown large, and the winner beside them.
Ref<RowList> BattleUIQuestResultDialog::listFor(const Found& found) {
    const bool missions = hasMissions(), few = found.Lines(List_Few->columns) <= 2;
    Root_GetItem->SetPosition({0, missions ? -130.0f : 0});
    const Ref<RowList> list = few ? List_Few : missions ? List_Low : List_Many;
    // Counted anew, since the chosen list may have other columns than List_Few. With 0 lines no
    // panel is shown at all.
    const int lines = found.Lines(list->columns);
    for (const Ref<RowList>& each : {List_Few, List_Many, List_Low})
        each->Host().Parent()->SetActive(each == list && lines > 0);
    if (few) {
        const bool one = lines == 1;
        const float scale = missions && !one ? 1 : 1.2f, half = one ? 80 : 180;
        list->Host().Parent()->SetScale(scale);
        constexpr float kHalfCell = 85;  // a single line lies in the middle of its rays
        // A single line can hold only one kind, so no word takes up a cell and the free ones are
        // simply columns minus items. Three items in 5 columns leave 2, which moves the list 85 *
        // 2 * 1.2 = 204 to the right.
        const int free = one ? list->columns - found.rewards.Count() - found.drops.Count() : 0;
        const float right = kHalfCell * static_cast<float>(free) * scale;
        // Two lines lie at 204 - 180 = 24 at scale 1, and at 204 - 216 = -12 at scale 1.2.
        list->Host().Parent()->SetPosition({146 + right, one ? -80 : 204 - half * scale});
    }
    Rays->SetActive(few);
    Winner->Host().SetActive(few);
    Winner->Show(m_BtlSetting->m_SetPlParams[0]->_agent_id);
    Winner->SetMood("glad");
    return list;
}

void BattleUIQuestResultDialog::openItems() {
    const Found found{RewardItems(*m_BtlSetting), DroppedItems(*m_BtlSetting)};
    const Ref<RowList> list = listFor(found);
    const std::vector<Found::Cell> cells = found.Cells(list->columns);
    // The whole row of arrivals starts within 0.2 seconds: 4 cells are 0.05 apart, 20 cells 0.01.
    // The maximum with 1 avoids a division by zero when nothing was found.
    const float pause = std::min(0.05f, 0.2f / static_cast<float>(std::max(cells.size(), std::size_t{1})));
    const auto arriving = std::make_shared<bool>(true);  // what is scrolled to later lies there
    // The list may call this after openItems has returned, so the cells are captured by value and
    // the flag is shared with the code below.
    const auto fill = [this, cells, pause, arriving](SceneObject& row, int at) {
        const Found::Cell& cell = cells[static_cast<std::size_t>(at)];
        row.FindChild("Word")->Get<Label>()->text = cell.word;
        SceneObject& thing = *row.FindChild("Thing");
        thing.SetActive(cell.item.has_value());
        if (!cell.item) return;
        const FoundItem& item = *cell.item;
        ShowReward(*thing.GetBelow<ItemIcon>(), {INCENTIVE_KIND::ITEM, item.item, item.count, "", 0, 0});
        const item_master_tblRow* info = ItemDef::GetItem(item.item);
        thing.FindChild("Name")->Get<Label>()->text = info ? info->_name : "";
        thing.FindChild("Chest")->Get<Sprite>()->Set(BattleDef::GetDropChestSpriteName(item.rank));
        thing.FindChild("New")->SetActive(m_BtlSetting->m_New_Items.Contains(item.item));
        // One after the other, and rare ones are heard.
        const bool rare = info && info->_rare > 2;
        if (*arriving)
            pop(thing, rare ? SE_NAME::BATTLE_RESULT_RAREGET : SE_NAME::BATTLE_RESULT_ITEMGET,
                pause * static_cast<float>(at));
    };
    list->Show(static_cast<int>(cells.size()), Bound(this, fill));
    *arriving = false;
    Label_NoItem->Host().SetActive(cells.empty());
    Counter_Gold->StartCount(0, m_BtlSetting->GetGold());
    Counter_Score->StartCount(0, m_BtlSetting->m_Score);
    const float bonus = m_BtlSetting->m_ScoreBonus;
    Label_ScoreBonus->Host().SetActive(bonus > 1);
    Label_ScoreBonus->text = UniUtil::TimesText(bonus);
    if (m_BtlSetting->GetGold() > 0 || m_BtlSetting->m_Score > 0) Sys::Sound()->PlaySE(SE_NAME::BATTLE_RESULT_GOLD);
    // Kept in m_News so that IsTelling() holds the page. It comes last because it waits for the
    // pops that the missions and items have just added.
    m_News = tellNews();
}
// Once everything lies there.
Routine BattleUIQuestResultDialog::tellNews() {
    const EX_TOWER_KIND tower = QuestDef::GetExTowerKind(m_BtlSetting->GetStageData().m_AreaId);
    // CheckAndSetFirstInfo stands last in the chain, so it is called only when the missions and
    // the kind of tower fit.
    const bool can_skip = hasMissions() && (tower == EX_TOWER_KIND::EXP || tower == EX_TOWER_KIND::GOLD) &&
                          m_UserGameData->m_TutorialData.CheckAndSetFirstInfo(FIRST_INFO::FIRST_EXP_CLEAR);
    const List<int> items = m_BtlSetting->m_New_Items;
    // Ending here, before the wait, leaves the page free to turn at once when there is nothing to
    // tell.
    if (m_MissionRewards.empty() && !can_skip && items.empty()) co_return;
    const auto lie = [this] {
        return std::ranges::none_of(m_Pops, [](const Pop& pop) { return pop.anim && pop.anim->IsActiveAnim(); });
    };
    co_await Until(lie);
    const List<QuestIncentiveData> rewards = std::exchange(m_MissionRewards, {});
    co_await tell(rewards);
    const List<std::string> pages{"battle_skip"};
    if (can_skip) co_await ShowHelp(*this, pages);
    co_await ShowNewItems(*this, items);
}

void BattleUIQuestResultDialog::openAgent() {
    const bool party = isParty();
    AgentFrame->Host().SetActive(!party);
    for (const Ref<BattleUIQuestResultAgentFrame>& frame : ResultAgentFrames) frame->Host().SetActive(false);
    m_Shown.clear();
    // Alone, the range holds just the agent whose turn it is; a party is walked from end to end.
    const int first = party ? 0 : m_AgentSeqNum, last = party ? m_BtlSetting->m_SetPlParams.Count() : first + 1;
    int exp = m_BtlSetting->m_Exp;
    for (int i = first; i < last; ++i) {
        const auto at = static_cast<std::size_t>(i);
        const PlayerParam& pl = *m_BtlSetting->m_SetPlParams[at];
        const bool is_lent = pl._is_helper || pl._is_sample;
        // The zero lasts for the rest of the loop. In a party of own, helper, own, the third is
        // shown with EXP +0.
        if (is_lent) exp = 0;  // whoever stands behind them learns nothing, either
        if (is_lent || m_Shown.size() >= ResultAgentFrames.size()) continue;
        // The number already shown picks the frame, not `i`, so a lent member leaves no gap
        // between the frames.
        const Ref<BattleUIQuestResultAgentFrame> frame = party ? ResultAgentFrames[m_Shown.size()] : AgentFrame;
        frame->Host().SetActive(true);
        frame->ApplyData(m_UserGameData->m_AgentUnlockData.GetParam(pl._agent_id), *m_BtlSetting->m_PlStartedParams[at],
                         exp);
        m_Shown.push_back(frame);
        if (!party) continue;
        if (const std::shared_ptr<ISound> sound = Sys::Sound()->PlaySE(SE_NAME::EM_ATK_MISS_01))
            sound->Wait(0.2f * static_cast<float>(i + 1));
    }
    // Needs AgentFrame to be filled, as it reads the agent and the starting level from it.
    if (!party) m_News = tellLearnt();
    if (!m_Shown.empty()) m_Voice = AgentDef::Speak(m_Shown[0]->Agent()._agent_id, AGENT_VOICE::BATTLE_RESULT);
}

// A share of what was learnt, from 0 to 1.
void BattleUIQuestResultDialog::addExp(float share) {
    bool rises = false;
    // |= and not ||, which would skip SetShare for the frames after the first that rises. However
    // many rise, one sound is played.
    for (const Ref<BattleUIQuestResultAgentFrame>& frame : m_Shown) rises |= frame->SetShare(share);
    if (rises) Sys::Sound()->PlaySE(SE_NAME::BATTLE_LEVELUP);
}
Routine BattleUIQuestResultDialog::tellLearnt() {
    const Ref<BattleUIQuestResultAgentFrame> frame = AgentFrame;
    const Learnt learnt = LearntSince(frame->Agent(), frame->StartLevel());
    if (learnt.IsNothing()) co_return;
    // Reached by OnFrame after the count, or at once through hurry().
    co_await Until([this] { return m_Timer >= 1; });
    co_await TellLearnt(*this, learnt);
}

}  // namespace zel
