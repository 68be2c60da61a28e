#include "screens/quest/skip_result.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/agents_order.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_words.h"
#include "data/player/arms_def.h"
#include "data/player/definitions.h"
#include "data/player/quest_data.h"
#include "data/player/user_game_data.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "ui/common/about.h"
#include "ui/common/learnt.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(SkipResultWindow, Label_Stage, Label_Gold, Label_Exp, Label_Level, Label_Next, Label_Learnt, Label_Score,
       Label_Says, (Held, Count{3}), (Used, Count{3}), Sprite_Key, Leader, Bar, List_Items, Button_Again, Tap,
       OnClickAgain, OnClickRest)

static SkipResult Example() {
    SkipResult result{.out = SetOut{.choice = {27}, .party = {.agents = {AGENT_ID{2}}}},
                      .gold = 1240,
                      .exp = 3000,
                      .score = 4200,
                      .score_bonus = 1.5f,
                      .items = {{1001, 2, 0}, {1017, 1, 1}, {1033, 1, 3}},
                      .new_items = {1017}};
    result.before = *CurrentPlayer().m_AgentUnlockData.GetParam(AGENT_ID{2});
    result.before._lv = 9;
    return result;
}
PREVIEW(SkipResultWindow, Example())

void SkipResultWindow::OnOpen(const SkipResult& result) {
    m_Result = result;
    m_Level = result.before._lv;
    const Ptr<QuestStageData> stage = result.out.choice.Stage();
    Label_Stage->text = QuestDef::GetStageName(*stage);
    std::ranges::replace(Label_Stage->text, '\n', ' ');
    m_Leader = ShownAgent(CurrentPlayer(), result.out.party.Leader());
    Leader->Show(leader());
    Label_Learnt->text = "";
    List_Items->Show(
        m_Result.items.Count(), Bound(this, [this](SceneObject& row, int i) {
            const FoundItem& found = m_Result.items[i];
            ShowReward(*row.GetBelow<ItemIcon>(), {INCENTIVE_KIND::ITEM, found.item, found.count, "", 0, 0});
            row.FindBelow("Chest")->Get<Sprite>()->Set(BattleDef::GetDropChestSpriteName(found.rank));
            row.FindBelow("New")->SetActive(m_Result.new_items.Contains(found.item));
            row.SetScale(i < m_Arrived ? 1 : 0);
        }));
    showHeld();
    const StageChoice& choice = result.out.choice;
    const MaterialInventoryList& bag = *CurrentPlayer().m_Inventory._material;
    const ItemIdCount key = EntryItem(*stage);
    Button_Again->SetDisable(bag.GetAmount(QuestDef::SKIP_TICKET) < 1 || bag.GetAmount(key.item_id) < key.count ||
                             !QuestDef::CheckQuestSkip(*stage) ||
                             !QuestDef::ValidStage(choice.stage_id, choice.is_ex, choice.is_ex2, false));
    count(0);
    Label_Says->text = AgentDef::GetCommentData(result.out.party.Leader())._battle_result_comment;
    AgentDef::Speak(result.out.party.Leader(), AGENT_VOICE::BATTLE_RESULT);
    m_News = arrive();
}

// As after a battle that was fought: one thing after the other, what is new among them, then all that is counted, and
// what that has taught.
Routine SkipResultWindow::arrive() {
    co_await Seconds(0.3f);  // until the window has come
    while (m_Arrived < m_Result.items.Count()) {
        const int now = m_Arrived++;
        const item_master_tblRow* item = ItemDef::GetItem(m_Result.items[now].item);
        List_Items->ScrollTo(now);
        if (const Ref<SceneObject> row = List_Items->RowAt(now)) {
            row->SetScale(0.2f);
            Tween::Scale(row, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
        }
        Sys::Sound()->PlaySE(item && item->_rare > 2 ? SE_NAME::BATTLE_RESULT_RAREGET : SE_NAME::BATTLE_RESULT_ITEMGET);
        co_await Seconds(0.2f);
    }
    Tap->SetActive(false);
    const List<int> fresh = m_Result.new_items;
    co_await ShowNewItems(*this, fresh);
    if (m_Result.gold > 0) Sys::Sound()->PlaySE(SE_NAME::BATTLE_RESULT_GOLD);
    m_Share = 0;
    co_await Until([this] { return m_Share >= 1; });
    const Learnt learnt = LearntSince(leader(), m_Result.before._lv);
    if (!learnt.IsNothing()) co_await TellLearnt(*this, learnt);
}
void SkipResultWindow::OnClickRest() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Arrived = m_Result.items.Count();
    List_Items->Refresh();
}

void SkipResultWindow::OnClickAgain() {
    const bool has_points = m_Left.back() >= 0;  // else they are asked for first
    if (IsAsked()) Sys::Sound()->PlaySE(has_points ? SE_NAME::Departure : SE_NAME::LAB_003_SELECT_MAIN);
    Answer();
}

void SkipResultWindow::showHeld() {
    m_Points = CurrentPlayer().GetAp();
    const MaterialInventoryList& bag = *CurrentPlayer().m_Inventory._material;
    const ItemIdCount key = EntryItem(*m_Result.out.choice.Stage());
    const struct {
        int held, cost;
    } amounts[] = {{bag.GetAmount(QuestDef::SKIP_TICKET), 1},
                   {bag.GetAmount(key.item_id), key.count},
                   {m_Points, ApCost(m_Result.out.choice)}};
    for (int i = 0; i < Held.Count(); ++i) {
        const auto [held, cost] = amounts[i];
        m_Left[static_cast<std::size_t>(i)] = held - cost;
        Held[i]->Host().Parent()->SetActive(cost > 0);
        Held[i]->text = std::to_string(held);
        Held[i]->color = held < cost ? Color::Hex(0xff9a8a) : Color();
        Used[i]->text = fmt::format("-{}", cost);
    }
    if (key.count > 0) NimbrelDef::SetIncentiveSprite(*Sprite_Key, INCENTIVE_KIND::ITEM, key.item_id);
}
Routine SkipResultWindow::Spend() {
    m_IsSpent = true;
    for (int i = 0; i < Held.Count(); ++i) {
        Held[i]->text = std::to_string(m_Left[static_cast<std::size_t>(i)]);
        SceneObject& used = Used[i]->Host();
        Tween::Position(&used, used.Position() + Vec3{0, -44, 0}, 0.6f).SetEase(Ease::InQuad);
    }
    co_await Seconds(0.7f);
}

void SkipResultWindow::OnFrame() {
    if (m_Leader && !m_IsSpent && m_Points != CurrentPlayer().GetAp()) showHeld();
    if (m_Share >= 1) return;
    m_Share = std::min(m_Share + Clock::Delta(), 1.0f);
    count(m_Share);
}

// So much of it, from 0 to 1, has arrived.
void SkipResultWindow::count(float share) {
    const auto part = [&](int all) { return static_cast<int>(static_cast<float>(all) * share); };
    Label_Gold->text = "+" + UniUtil::Get3ketaFormatStr(part(m_Result.gold));
    Label_Exp->text = "EXP +" + UniUtil::Get3ketaFormatStr(part(m_Result.exp));
    Label_Score->text = m_Result.score < 1 ? "" : "スコア " + UniUtil::Get3ketaFormatStr(part(m_Result.score));
    if (m_Result.score > 0 && m_Result.score_bonus > 1)
        Label_Score->text += "（" + UniUtil::TimesText(m_Result.score_bonus) + "）";
    const AgentUnlockParam& agent = leader();
    const int exp = m_Result.before._exp + part(agent._exp - m_Result.before._exp);
    const int grow = agent.GetInfo()._exp_grow;
    const int level =
        share >= 1 ? agent._lv : std::clamp(AgentDef::GetLevelFromExp(grow, agent._grow, exp), m_Level, agent._lv);
    const int from = AgentDef::GetNextLevelExp(grow, level), to = AgentDef::GetNextLevelExp(grow, level + 1);
    const bool top = level >= agent.GetMaxLevel();
    Bar->value = top || to <= from ? 1 : static_cast<float>(exp - from) / static_cast<float>(to - from);
    Label_Level->text = top ? fmt::format("[ff9a8a]Lv {} MAX[-]", level) : fmt::format("Lv {}", level);
    if (level > m_Result.before._lv) Label_Level->text += "　[ffe08a]LEVEL UP![-]";
    Label_Next->text = top ? "" : fmt::format("次のLvまで {}", UniUtil::Get3ketaFormatStr(std::max(to - exp, 0)));
    if (share >= 1 && level > m_Result.before._lv) {
        const AgentBaseParam was = m_Result.before.GetStatus(), is = agent.GetStatus();
        Label_Learnt->text = fmt::format("HP {}→{}　攻撃力 {}→{}　シールド {}→{}", was._hp, is._hp, was._attack,
                                         is._attack, was._durability, is._durability);
    }
    if (level == m_Level) return;
    m_Level = level;
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_LEVELUP);
    const Vec3 at = Leader->Host().ToWorld({0, -140, 0});
    Sys::Effect()->CreateEffect(Effect(106), at.x, at.y, 1.3f);
}

}  // namespace zel
