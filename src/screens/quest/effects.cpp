#include "screens/quest/effects.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/player/agent_info.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "ui/common/preview.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(EffectsWindow, Tab_Kind, Label_Info, Label_All, List_Sides, List_Effects, Button_All, OnChangeKind, OnClickSide,
       OnClickAll)
PREVIEW(EffectsWindow, QuestParty{.agents = {AGENT_ID{1}, AGENT_ID{4}, AGENT_ID{2}}, .event_cat = 4011})

namespace {

enum Kind { Party, Ooparts, Artifact, CampTraining };

struct Shared {
    const char *name, *whom;
    bool by_camp;
    int (*most)();
    int (*level)(const UserArmsUnlockData& arms, int side);
    List<ArmsSkillParam> (*skills)(int side, int level);
};
const Shared& Of(int kind) {
    static const Shared kShared[] = {
        {"オーパーツ", "バトル開始時、{}タイプのエージェントに適用！", false, ArmsDef::GetOopartsMaxLevel,
         [](const UserArmsUnlockData& arms, int side) { return arms.GetOopartsLevel(AGENT_TYPE{side}); },
         [](int side, int level) { return ArmsDef::GetOopartsPassiveSkillList(AGENT_TYPE{side}, level); }},
        {"アーティファクト", "バトル開始時、{}タイプのエージェントに適用！", false, ArmsDef::GetArtifactMaxLevel,
         [](const UserArmsUnlockData& arms, int side) { return arms.GetArtifactLevel(AGENT_TYPE{side}); },
         [](int side, int level) { return ArmsDef::GetArtifactPassiveSkillList(AGENT_TYPE{side}, level); }},
        {"陣営訓練", "バトル開始時、{}陣営に適用！", true, ArmsDef::GetCampTrainingMaxLevel,
         [](const UserArmsUnlockData& arms, int side) { return arms.GetCampTrainingLevel(AGENT_CAMP{side}); },
         [](int side, int level) { return ArmsDef::GetCampTrainingPassiveSkillList(AGENT_CAMP{side}, level); }}};
    return kShared[kind - Ooparts];
}
bool IsAny(const List<int>& numbers) {
    return std::ranges::any_of(numbers, [](int number) { return number > 0; });
}
std::string DescOf(const ArmsSkillParam& skill) { return ArmsDef::GetArmsPassiveSkillDesc(skill._skill_id); }

}  // namespace

List<std::string> SumUp(const List<ArmsSkillParam>& skills) {
    List<std::pair<int, int>> counts;  // in the order of their first appearance
    for (const ArmsSkillParam& skill : skills) {
        if (!skill) continue;
        const auto known = std::ranges::find(counts, skill._skill_id, &std::pair<int, int>::first);
        if (known == counts.end())
            counts.push_back({skill._skill_id, 1});
        else
            ++known->second;
    }
    List<std::string> lines;
    for (const auto& [id, count] : counts)
        lines.push_back("・" + ArmsDef::GetArmsPassiveSkillDesc(id) + (count > 1 ? fmt::format(" x {}", count) : ""));
    return lines;
}

void EffectsWindow::OnOpen(const QuestParty& party) {
    m_Party = party;
    const UserArmsUnlockData& arms = CurrentPlayer().m_ArmsUnlockData;
    List<std::string> names{"この編成"};
    m_Kinds = {Party};
    for (const auto& [kind, is_open] :
         {std::pair<int, bool>{Ooparts, arms.IsUnlockOoparts()},
          {Artifact, arms.IsUnlockArtifact()},
          {CampTraining, IsAny(arms._camp_training_lv) || IsAny(arms._camp_training_stock)}})
        if (is_open) {
            m_Kinds.push_back(kind);
            names.push_back(Of(kind).name);
        }
    Tab_Kind->SetTabs(names);
    OnChangeKind(0);
}

void EffectsWindow::OnOpen(Training training) {
    m_Kinds = {Ooparts + static_cast<int>(training)};
    Tab_Kind->SetTabs({Of(m_Kinds[0]).name});
    OnChangeKind(0);
}

// A cat helps those of its camp, and friends of one camp help each other.
void EffectsWindow::AddParty() {
    const UserGameData& player = CurrentPlayer();
    const AgentDef::ByCamp levels = AgentDef::GetCampLevels(m_Party.Members());
    for (const AGENT_ID agent : m_Party.Members()) {
        Side side{AgentDef::GetName(agent), "Faces", FaceSprite(agent), "陣営と陣営ネコの効果"};
        AGENT_CAMP best{};
        for (const AGENT_CAMP camp : AgentDef::GetCamp(agent))
            if (const int level = levels.at(static_cast<std::size_t>(camp)); level > 0 && level >= side.level) {
                best = camp;
                side.level = level;
            }
        const auto add = [&](const List<ArmsSkillParam>& skills) {
            side.skills.insert(side.skills.end(), skills.begin(), skills.end());
        };
        if (side.level > 0) add(AgentDef::GetCampBuffSkills(best, side.level));
        if (m_Party.event_cat > 0 && AgentDef::CheckCamp(agent, CampCatDef::GetCamp(m_Party.event_cat)))
            add(CampCatDef::GetSkills(m_Party.event_cat, 0));
        for (const int number : m_Party.cats)
            if (const Ptr<CampCatInventory> cat = player.m_Inventory._camp_cat->GetItem(number);
                cat && AgentDef::CheckCamp(agent, cat->GetCamp()))
                add(cat->GetSkill());
        side.level = 0;
        m_Sides.push_back(side);
    }
}

void EffectsWindow::AddShared(int kind) {
    const Shared& shared = Of(kind);
    const int first = shared.by_camp ? 1 : 0, count = shared.by_camp ? static_cast<int>(AGENT_CAMP::MAX_NUM) - 1 : 4;
    for (int i = first; i < first + count; ++i) {
        const std::string name =
            shared.by_camp ? AgentDef::GetCampName(AGENT_CAMP{i}) : AgentDef::GetAgentTypeName(AGENT_TYPE{i});
        Side side{name, shared.by_camp ? "Common" : "Quest", fmt::format("{}_{}", shared.by_camp ? "camp" : "type", i),
                  fmt::format(fmt::runtime(shared.whom), name)};
        side.all = fmt::format("{}{}の解放済効果一覧", name, shared.by_camp ? "陣営" : "タイプ");
        side.level = shared.level(CurrentPlayer().m_ArmsUnlockData, i);
        for (int level = 1; level <= shared.most(); ++level) {
            side.skills = shared.skills(i, level);
            while (side.levels.size() < side.skills.size()) side.levels.push_back(level);
        }
        m_Sides.push_back(side);
    }
}

void EffectsWindow::OnChangeKind(int tab) {
    const int kind = m_Kinds[tab];
    m_Sides.clear();
    m_Side = 0;
    m_IsSummed = false;
    if (kind == Party)
        AddParty();
    else
        AddShared(kind);
    // Whoever is helped first.
    const auto helped = std::ranges::find_if(m_Sides, [](const Side& side) { return !side.skills.empty(); });
    if (helped != m_Sides.end()) m_Side = static_cast<int>(helped - m_Sides.begin());
    Button_All->SetActive(kind != Party);
    List_Sides->Show(m_Sides.Count(), Bound(this, [this](SceneObject& row, int i) {
                         const Side& side = m_Sides[i];
                         row.FindBelow("Icon")->Get<Sprite>()->Set(Atlas::Find(side.atlas), side.icon);
                         row.FindBelow("Name")->Get<Label>()->text = side.name;
                         row.FindBelow("Level")->Get<Label>()->text =
                             side.levels.empty() ? "" : fmt::format("Lv{}", side.level);
                         row.FindBelow("Chosen")->SetActive(i == m_Side);
                     }));
    Show();
}

void EffectsWindow::Show() {
    Label_All->text = m_IsSummed ? "レベルごとに見る" : "解放済効果一覧";
    if (m_Sides.empty()) return List_Effects->Show(0, {});
    const Side& side = m_Sides[m_Side];
    Label_Info->text = m_IsSummed && !side.all.empty() ? side.all : side.info;
    List<ArmsSkillParam> open;
    for (std::size_t i = 0; i < side.skills.size(); ++i)
        if (side.levels.empty() || side.levels[i] <= side.level) open.push_back(side.skills[i]);
    const auto fill = [](SceneObject& row, const std::string& text, int level = 0, bool is_locked = false) {
        row.FindBelow("Text")->Get<Label>()->text = text;
        row.FindBelow("Level")->Get<Label>()->text = fmt::format("Lv{}", level);
        row.FindBelow("Level")->SetActive(level > 0);
        row.FindBelow("Locked")->SetActive(is_locked);
    };
    if (side.levels.empty()) {
        std::erase_if(open, [](const ArmsSkillParam& skill) { return !skill; });
        return List_Effects->Show(open.Count(), [open, fill](SceneObject& row, int i) {
            fill(row, fmt::format("[ffd24a]{}[-]\n{}", open[i]._skill_name, DescOf(open[i])));
        });
    }
    if (m_IsSummed) {
        const List<std::string> lines = SumUp(open);
        return List_Effects->Show(lines.Count(), [lines, fill](SceneObject& row, int i) { fill(row, lines[i]); });
    }
    List_Effects->Show(side.skills.Count(), [side, fill](SceneObject& row, int i) {
        const int level = side.levels[static_cast<std::size_t>(i)];
        fill(row, DescOf(side.skills[i]), level, level > side.level);
    });
}

void EffectsWindow::OnClickSide(int side) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Side = side;
    List_Sides->Refresh();
    Show();
}
void EffectsWindow::OnClickAll() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_IsSummed = !m_IsSummed;
    Show();
}

}  // namespace zel
