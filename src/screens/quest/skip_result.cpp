#include "screens/quest/skip_result.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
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
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "ui/common/learnt.h"
#include "ui/common/preview.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(SkipResultWindow, Label_Stage, Label_Gold, Label_Exp, Label_Level, Label_Next, Label_Learnt, Label_Tickets,
       Label_Ap, Label_Score, Label_Keys, Label_Says, Sprite_Key, Leader, Bar, List_Items, Button_Again, OnClickAgain)

static SkipResult Example() {
    SkipResult result{.out = SetOut{.choice = {27}, .party = {.agents = {AGENT_ID{2}}}},
                      .gold = 1240,
                      .exp = 3000,
                      .score = 4200,
                      .score_bonus = 1.5f,
                      .items = {ItemIdCount(1001), ItemIdCount(1017), ItemIdCount(1033)},
                      .new_items = {1017}};
    result.before = *CurrentPlayer().m_AgentUnlockData.GetParam(AGENT_ID{2});
    result.before._lv = 9;
    return result;
}
PREVIEW(SkipResultWindow, Example())

void SkipResultWindow::OnOpen(const SkipResult& result) {
    m_Result = result;
    m_Level = result.before._lv;
    m_Share = 0;
    const Ptr<QuestStageData> stage = result.out.choice.Stage();
    Label_Stage->text = QuestDef::GetStageName(*stage);
    std::ranges::replace(Label_Stage->text, '\n', ' ');
    Leader->Show(*CurrentPlayer().m_AgentUnlockData.GetParam(result.out.party.Leader()));
    Label_Learnt->text = "";
    List_Items->Show(m_Result.items.Count(), Bound(this, [this](SceneObject& row, int i) {
                         const ItemIdCount& item = m_Result.items[i];
                         const item_master_tblRow* info = ItemDef::GetItem(item.item_id);
                         row.GetBelow<ItemIcon>()->Show(item.item_id, info ? info->_rare : 1, item.count);
                         row.FindBelow("New")->SetActive(m_Result.new_items.Contains(item.item_id));
                     }));

    const int tickets = CurrentPlayer().m_Inventory._material->GetAmount(QuestDef::SKIP_TICKET);
    Label_Tickets->text = tickets > 0 ? std::to_string(tickets) : "[ff9a8a]0[-]";
    const ItemIdCount key = EntryItem(*stage);
    const int keys = CurrentPlayer().m_Inventory._material->GetAmount(key.item_id);
    Sprite_Key->Host().SetActive(key.count > 0);
    if (key.count > 0) NimbrelDef::SetIncentiveSprite(*Sprite_Key, INCENTIVE_KIND::ITEM, key.item_id);
    Label_Keys->text = key.count < 1      ? ""
                       : keys < key.count ? fmt::format("[ff9a8a]{}[-] (-{})", keys, key.count)
                                          : fmt::format("{} (-{})", keys, key.count);
    ShowPoints();
    const StageChoice& choice = result.out.choice;
    Button_Again->SetDisable(tickets < 1 || keys < key.count || !QuestDef::CheckQuestSkip(*stage) ||
                             !QuestDef::ValidStage(choice.stage_id, choice.is_ex, choice.is_ex2, false));
    count(0);
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_RESULT_GOLD);
    Label_Says->text = AgentDef::GetCommentData(result.out.party.Leader())._battle_result_comment;
    AgentDef::Speak(result.out.party.Leader(), AGENT_VOICE::BATTLE_RESULT);
}

void SkipResultWindow::ShowPoints() {
    const int cost = ApCost(m_Result.out.choice);
    Host().FindBelow("Points")->SetActive(cost > 0);
    Label_Ap->text = fmt::format("{}　(-{})", CurrentPlayer().GetAp(), cost);
}

void SkipResultWindow::OnFrame() {
    if (m_Share >= 1) return;
    m_Share = std::min(m_Share + Clock::Delta(), 1.0f);
    count(m_Share);
}

// Once all of it has arrived.
Routine SkipResultWindow::TellNews() {
    const Learnt learnt =
        LearntSince(*CurrentPlayer().m_AgentUnlockData.GetParam(m_Result.out.party.Leader()), m_Result.before._lv);
    if (learnt.IsNothing()) co_return;
    co_await Until([this] { return m_Share >= 1; });
    co_await TellLearnt(*this, learnt);
}

// So much of it, from 0 to 1, has arrived.
void SkipResultWindow::count(float share) {
    const auto part = [&](int all) { return static_cast<int>(static_cast<float>(all) * share); };
    Label_Gold->text = "+" + UniUtil::Get3ketaFormatStr(part(m_Result.gold));
    Label_Exp->text = "EXP +" + UniUtil::Get3ketaFormatStr(part(m_Result.exp));
    Label_Score->text = m_Result.score < 1 ? "" : "スコア " + UniUtil::Get3ketaFormatStr(part(m_Result.score));
    if (m_Result.score > 0 && m_Result.score_bonus > 1)
        Label_Score->text += fmt::format("（x{:.3g}）", m_Result.score_bonus);
    const AgentUnlockParam& agent = *CurrentPlayer().m_AgentUnlockData.GetParam(m_Result.out.party.Leader());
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
}

}  // namespace zel
