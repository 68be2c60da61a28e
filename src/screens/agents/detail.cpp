/*
 * Shows all about one agent: a head with figure, level and values, and below it a list whose
 * content depends on the chosen page. OnOpen picks the record to show, fills the head and ends in
 * OnChangePage, which empties m_Rows, lets one of the Add methods fill it and hands it to the
 * list. These methods read m_Agent and only append rows, so the agent must be set and the rows
 * cleared before they run. The same window serves the player's own agents, ones not yet obtained
 * and those of others, whose record carries an _online_status.
 */
#include "screens/agents/detail.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/agents.h"
#include "data/actions/agents_equip.h"
#include "data/actions/agents_order.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_def.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_growth.h"
#include "data/player/agent_info.h"
#include "data/player/agent_skills.h"
#include "data/player/agent_words.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/records/people.h"
#include "screens/agents/growth.h"
#include "screens/arms/detail.h"
#include "screens/arms/growth.h"
#include "screens/arms/teach.h"
#include "screens/arms/tile.h"
#include "ui/common/preview.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/fitting.h"
#include "ui/widgets/skill_icon.h"

namespace zel {

FIELDS(AgentDetail, Figure, Sprite_Kind, Label_Name, Label_Camp, Label_Level, Label_Names, Label_Values, Label_Added,
       Stars, Tab_Page, List_Rows, Button_Episode, OnChangePage, OnClickRow, OnClickEpisode)
PREVIEW(AgentDetail, AGENT_ID{1})

namespace {

// Stands in place of a description wherever a level is listed whose content isn't open yet.
constexpr const char* kLater = "後日実装予定";

std::string DescOf(const ArmsSkillParam& skill) { return ArmsDef::GetArmsPassiveSkillDesc(skill._skill_id); }

// It is the player who reads it: others may have come further with the same agent.
bool CanReadEpisode(AGENT_ID id) { return IsEpisodeOpen(*ShownAgent(CurrentPlayer(), id)); }

}  // namespace

// Builds a new record, so the player's own isn't touched. The growth is capped at 4: a maximum of
// 6 gives 4, a maximum of 3 stays 3. The level comes last, because its maximum is asked once the
// growth is set.
Ptr<AgentUnlockParam> AtItsBest(AGENT_ID id) {
    constexpr int kGrown = 4;  // what is advertised keeps within everybody's reach
    const auto agent = Make<AgentUnlockParam>();
    agent->_agent_id = id;
    agent->SetStatus(1, true);
    agent->_grow = std::min(agent->GetMaxGrow(), kGrown);
    agent->SetStatus(agent->GetMaxLevel(), false);
    return agent;
}

// Entry by id, for the player's own view. Equipment can be changed only if the caller allows it
// and the agent is no sample.
void AgentDetail::OnOpen(AGENT_ID agent, int page, bool may_change) {
    const Ptr<AgentUnlockParam> shown = ShownAgent(CurrentPlayer(), agent);
    m_MayChange = may_change && !shown->_is_sample;
    // One who isn't here yet shows what there is to look forward to.
    OnOpen(shown->IsLock() ? AtItsBest(agent) : shown, page);
}
// Shows a given record, whoever owns it. It leaves m_MayChange alone, so OnClickRow can refresh
// the window through it without losing the permission. The page comes last, since its rows are
// made from m_Agent.
void AgentDetail::OnOpen(const Ptr<AgentUnlockParam>& agent, int page) {
    m_Agent = agent;
    const AGENT_ID id = agent->_agent_id;
    Figure->Show(*agent);
    Sprite_Kind->Set(TypeSprite(AgentDef::GetType(id)));
    Label_Name->text = AgentDef::GetName(id);
    const std::string camps = AgentDef::GetCampName(AgentDef::GetCamp(id));
    Label_Camp->text = camps.empty() ? "陣営なし" : camps;
    // Level 30 of 50 reads "Lv 30 / 50"; at the maximum or beyond it, "Lv MAX".
    Label_Level->text =
        agent->_lv >= agent->GetMaxLevel() ? "Lv MAX" : fmt::format("Lv {} / {}", agent->_lv, agent->GetMaxLevel());
    Stars->Show(agent->_grow, agent->GetMaxGrow());

    // The agent's own values include what is inherited. The figures shown in the head are the sum
    // with the equipment.
    const AgentBaseParam own = agent->GetStatus() + agent->GetInheritStatus(), worn = agent->GetEquipStatus(),
                         all = own + worn;
    // Three labels stand side by side as columns: names, values and additions. Their lines must
    // keep the same order: total power, HP, attack, shield.
    Label_Names->text = "総合力\nHP\n攻撃力\nシールド";
    // The server's figure is used only if it is above 0; otherwise the total is worked out here
    // from the values.
    const int power = agent->_online_status ? agent->_online_status->power : 0;  // as its owner's server counts it
    // Blue: the same person in other clothes has a share in it.
    Label_Values->text = fmt::format("{}\n{}{}\n{}\n{}", power > 0 ? power : all.GetTotal(),
                                     agent->GetIneheritAgentNum() > 0 ? "[82c4ff]" : "[ffffff]", all._hp,
                                     all._attack + all._base_attack, all._durability);
    // 12 points become a green "(12)", and 0 becomes an empty text. The line break stays either
    // way, so the columns remain level; the text begins with one because total power has no
    // additions.
    const auto screws = [](int points) { return points > 0 ? fmt::format("[9cf0a0]({})[-]", points) : ""; };
    Label_Added->text =
        fmt::format("\n{}\n{}\n{}", screws(agent->_add_hp), screws(agent->_add_attack), screws(agent->_add_durability));
    constexpr int kWhole = 630, kAboveButton = 546;
    // With the button the list shrinks from 630 to 546, which leaves 84 for it below the rows.
    Button_Episode->SetActive(CanReadEpisode(id));
    SetListHeight(*List_Rows, CanReadEpisode(id) ? kAboveButton : kWhole);
    OnChangePage(page);
}

// Also the last step of opening, so the first page and each later one are built the same way.
void AgentDetail::OnChangePage(int page) {
    Tab_Page->SetSelect(page);
    // The Add methods only append, so without this the rows of the page before would remain.
    m_Rows.clear();
    Fill(page);
    List_Rows->Show(m_Rows.Count(), Bound(this, [this](SceneObject& row, int i) {
                        // Rows are looked up by index while the list draws them, so m_Rows may not
                        // change without another Show.
                        const Row& each = m_Rows[i];
                        const auto label = [&](const char* name) { return row.FindBelow(name)->Get<Label>(); };
                        label("Title")->text = each.title;
                        label("Title")->color = Color::Hex(each.on ? 0xffe0a0 : 0x8a94a8);
                        label("Text")->text = each.text;
                        label("Text")->color = Color::Hex(each.on ? 0xffffff : 0x8a94a8);
                        label("Note")->text = each.note;
                        label("Number")->text = each.number;
                        const Ref<ProgressBar> bar = row.GetBelow<ProgressBar>(true);
                        // A share below 0 stands for no bar at all, while 0 shows an empty one.
                        bar->Host().SetActive(each.share >= 0);
                        bar->value = each.share;
                        const Ref<Sprite> icon = row.FindBelow("Icon")->Get<Sprite>();
                        icon->Host().SetActive(!each.sprite.empty());
                        // Without a picture the text takes the 72 units the picture would need.
                        label("Text")->width = each.sprite.empty() ? 612 : 540;
                        // Has to come before the return below, so that rows without a picture or
                        // an item pass through it too.
                        FrameMatch(*icon, each.item.get(), *m_Agent);
                        if (each.sprite.empty()) return;
                        icon->Set(Atlas::Find(each.atlas), each.sprite);
                        icon->color = Color::Hex(each.on ? 0xffffff : 0x606878);
                    }));
    // While AptitudeLock is on, the page holds nothing but a placeholder, so the lesson waits
    // until there is something to explain.
    if (page == Friendship && !IsRemoteOn("AptitudeLock"))
        TeachOnce(FIRST_INFO::FIRST_AGENT_FRIENDSHIP, {"friendship"});
}
void AgentDetail::Fill(int page) {
    // The place in this table is the page number, so its order must match the tabs as well as Worn
    // and Friendship, which are used as page numbers elsewhere here. page must lie between 0 and
    // 6.
    constexpr void (AgentDetail::*kPages[])() = {
        &AgentDetail::AddSkills,     &AgentDetail::AddTraits,    &AgentDetail::AddWorn, &AgentDetail::AddEffects,
        &AgentDetail::AddFriendship, &AgentDetail::AddAptitudes, &AgentDetail::AddStory};
    (this->*kPages[page])();
}

// Lists the three ordinary skills, then the EX and the tag skill. The agent's level decides how
// many of the three are lit.
void AgentDetail::AddSkills() {
    const AgentSkillParam all = m_Agent->GetSkill();
    const int usable = AgentDef::GetSkillsFrameNum(m_Agent->_lv);
    const auto add = [&](const UISkillParam& skill, const std::string& kind, bool on, const std::string& note) {
        // A skill without a name doesn't exist for this agent and gets no row. If the atlas or the
        // picture in it can't be found, the picture "skill_EX" stands in.
        if (skill._name.empty()) return;
        const AssetName atlas = SkillDef::GetSkillAtlas(skill._iconAtlas);
        const Ptr<Atlas> drawn = Atlas::Find(atlas);
        m_Rows.push_back({kind + skill._name, skill._desc, note, on, atlas,
                          drawn && drawn->GetSprite(skill._iconSpriteName) ? skill._iconSpriteName : "skill_EX"});
    };
    // With two usable skills the first two rows are lit and tell the turns they need. The third is
    // grey and tells the level that brings it, asked with i + 1 because that function counts from
    // 1.
    for (int i = 0; i < 3; ++i) {
        const UISkillParam& skill = all.skills.at(static_cast<std::size_t>(i));
        add(skill, "", i < usable,
            i < usable ? fmt::format("必要ターン：{}", skill._require_turn)
                       : fmt::format("Lv{}で習得", AgentDef::GetSkillsFrameUnlockLevel(i + 1)));
    }
    // These two don't depend on the level, so they are lit whenever they exist.
    add(all.ex_skill, "EX　", true, "");
    add(all.tag_skill, "タッグ　", true, "");
}

// Lists the traits at the present level, then the stages of the series skill and the agent's
// personal items. Agents without a series skill end after the traits.
void AgentDetail::AddTraits() {
    const AGENT_ID id = m_Agent->_agent_id;
    const List<ArmsSkillParam> traits = AgentDef::GetPassiveSkill(id, m_Agent->_lv);
    for (int i = 0; i < traits.Count(); ++i) {
        const ArmsSkillParam& trait = traits[i];
        // The level of the next change, or nothing to tell if it isn't above 0. For 20 the note
        // says that Lv20 strengthens the trait, or, where the place is still empty, that it is
        // learned then.
        const int next = AgentDef::GetAgentPassiveSkillNext(id, i + 1, m_Agent->_lv);
        m_Rows.push_back({fmt::format("特性{}　{}", i + 1, trait ? trait._skill_name : "なし"),
                          trait ? DescOf(trait) : "",
                          next > 0 ? fmt::format("(Lv{}で{})", next, trait ? "強化" : "習得") : "",
                          static_cast<bool>(trait), kPassiveSkills, trait ? PassiveSkillSprite(trait._skill_id) : ""});
    }
    // What wearing one's own brings: the more kinds, the better.
    if (!AgentDef::HasSeriesSkill(id)) return;
    // Worked out from what is worn now. All stages are listed, but only the one with the same id
    // is lit and marked as active.
    const ArmsSkillParam active = AgentDef::GetSeriesSkill(id, m_Agent->_equip);
    for (const ArmsSkillParam& skill : AgentDef::GetSeriesSkillList(id))
        m_Rows.push_back({AgentDef::GetAgent(id)._series_skill_name + "　" + skill._skill_name, DescOf(skill),
                          skill._skill_id == active._skill_id ? "発動中" : "", skill._skill_id == active._skill_id,
                          kPassiveSkills, PassiveSkillSprite(skill._skill_id)});
    for (const int item : ArmsDef::GetArmsPersonalItems(id, true, false)) {
        const item_master_tblRow* info = ItemDef::GetItem(item);
        // Items without a master entry are passed over, and so are kinds that come after TANK,
        // which makes this depend on the order of ARMS_KIND.
        if (!info || ArmsDef::GetArmsTypeNameKind(info->_type) > ARMS_KIND::TANK) continue;
        // Looks through all items worn of that kind, so the slot doesn't matter.
        const bool worn =
            m_Agent->_equip.GetArmsEquipedItemId(ArmsDef::GetArmsTypeNameKind(info->_type)).Contains(item);
        m_Rows.push_back({info->_name, fmt::format("『{}』シリーズ", AgentDef::GetSeriesName(id)), worn ? "装備中" : "",
                          worn, "Items", std::to_string(item)});
    }
}

// One row for each filled slot, by kind and then by slot, so at most twelve. Rings show no level.
// An item made for this agent is marked, with its rank if that is above 0: rank 2 adds "+2", rank
// 0 nothing. The row keeps the item itself, which makes it open on a tap.
void AgentDetail::AddWorn() {
    constexpr int kSlots = 3;
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK, ARMS_KIND::RING})
        for (int i = 0; i < kSlots; ++i)
            if (const Ptr<ArmsInventory> item = m_Agent->_equip.GetItem(kind, i))
                m_Rows.push_back({item->GetInfo()._name,
                                  KindName(*item) + (kind == ARMS_KIND::RING ? "" : fmt::format("　Lv{}", item->_lv)),
                                  !IsMadeFor(*item, m_Agent->_agent_id) ? ""
                                  : item->_match_rank > 0 ? fmt::format("相性武具+{}", item->_match_rank)
                                                          : "相性武具",
                                  true, "Items", std::to_string(item->_item_id), item});
}
Routine AgentDetail::OnClickRow(int row) {
    // Only the rows of AddWorn carry an item; a tap on others ends here. The pointer is copied, so
    // it stays good while windows are open, even if m_Rows is rebuilt.
    const Ptr<ArmsInventory> item = m_Rows[row].item;
    if (!item) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // The detail window's answer decides whether the growing window follows. Without a positive
    // one nothing has to be redrawn.
    if (!co_await Open<ArmsDetail>(item, m_MayChange)) co_return;
    co_await Open<GrowArmsWindow>(item->_idx);
    // Opens the whole window anew and not just the page, because a grown item changes the values
    // in the head as well.
    OnOpen(m_Agent, Worn);
}

// Joins equal effects of the equipment into one row with a count. Skills 7, 9, 7 give a row for 7
// with ×2 and one for 9 without a number, in the order in which they first appear.
void AgentDetail::AddEffects() {
    List<std::pair<ArmsSkillParam, int>> counted;
    for (const ArmsSkillParam& skill : m_Agent->_equip.GetPassiveSkill(m_Agent->_agent_id)) {
        const auto known =
            std::ranges::find_if(counted, [&](const auto& each) { return each.first._skill_id == skill._skill_id; });
        if (known == counted.end())
            counted.push_back({skill, 1});
        else
            ++known->second;
    }
    for (const auto& [skill, count] : counted)
        m_Rows.push_back({skill._skill_name, DescOf(skill),
                          count > 1 ? fmt::format("武具発動効果×{}", count) : "武具発動効果", true, kPassiveSkills,
                          PassiveSkillSprite(skill._skill_id)});
}

// The first row tells the present level and the way to the next; after it comes one row for each
// level with what it brings.
void AgentDetail::AddFriendship() {
    if (IsRemoteOn("AptitudeLock")) return m_Rows.push_back({"親密度", kLater});
    constexpr const char *kAtlas = "Common", *kHeart = "heart";
    const int level = m_Agent->_friendship_lv, offered = AgentDef::GetMaxFriendshipLevel(false);
    // The points at which the present level begins and ends. With 100, 300 and a friendship of
    // 150, 150 are missing and the bar stands at a quarter.
    const int begin = AgentDef::GetNextFriendshipLevelExp(level), end = AgentDef::GetNextFriendshipLevelExp(level + 1);
    const int missing = end - m_Agent->_friendship;
    // Full at the highest level offered. It is also full if the two bounds don't rise, which keeps
    // the division away from zero. The clamp holds points outside the bounds within the bar.
    const float share = level >= offered || end <= begin
                            ? 1
                            : std::clamp(1 - static_cast<float>(missing) / static_cast<float>(end - begin), 0.f, 1.f);
    // Points beyond the bound would make the rest negative, so it stops at 0. For agents of others
    // the text is dropped below the top level and the bar is hidden with -1.
    std::string next = level >= offered ? "MAX" : fmt::format("次まで {}", std::max(missing, 0));
    if (m_Agent->_online_status && level < offered) next.clear();  // of others nobody tells how far they are
    m_Rows.push_back({level < 1 ? "未開放" : fmt::format("親密度Lv{}", level), "一緒に戦うと、親密度が上がります", next,
                      true, kAtlas, kHeart, nullptr, std::to_string(level), m_Agent->_online_status ? -1 : share});
    // The skills reach only to the level offered, but the rows go on to the larger maximum. With 5
    // skills and a maximum of 10, rows 6 to 10 show the placeholder. Level i has its skill at i -
    // 1.
    const List<ArmsSkillParam> skills = AgentDef::GetFriendshipSkillList(offered);
    for (int i = 1; i <= AgentDef::GetMaxFriendshipLevel(true); ++i)
        m_Rows.push_back({fmt::format("親密度Lv{}", i), i <= skills.Count() ? DescOf(skills[i - 1]) : kLater,
                          i <= level ? "開放済み" : "", i <= level, kAtlas, kHeart, nullptr, std::to_string(i)});
}

// One row for each aptitude level of the agent's type, with its gain in values and its skills. The
// levels up to _aptitude are lit and marked as reached.
void AgentDetail::AddAptitudes() {
    const AGENT_TYPE type = AgentDef::GetType(m_Agent->_agent_id);
    for (int level = 1; level <= AgentDef::GetMaxAptitude(type); ++level) {
        const agent_aptitude_tblRow* row = AgentDef::GetAptitude(type, level);
        // A level missing from the table is left out, and the numbering of the others stays as it
        // is.
        if (!row) continue;
        const AgentBaseParam gain = AgentDef::GetApitudeStatus(m_Agent->_agent_id, level, true);
        std::string text =
            row->_desc + fmt::format("\nHP+{} 攻撃力+{} シールド+{}", gain._hp, gain._attack, gain._durability);
        // Unlike the three values above, these are named only if the level adds to them.
        if (gain._critical > 0) text += fmt::format(" クリティカル+{}%", gain._critical);
        if (gain._evasion > 0) text += fmt::format(" 回避+{}%", gain._evasion);
        for (const ArmsSkillParam& skill : AgentDef::GetApitudeSkill(m_Agent->_agent_id, level, true))
            if (skill) text += "\n" + DescOf(skill);
        const bool has = level <= m_Agent->_aptitude;
        // A locked level hides its description behind the placeholder, but keeps its title and the
        // mark for having been reached.
        m_Rows.push_back({fmt::format("才能開花Lv{}", level), row->_lock ? kLater : text, has ? "開花済み" : "", has});
    }
}

// Texts about the agent, most of them straight from the comment table.
void AgentDetail::AddStory() {
    const agent_comment_tblRow& words = AgentDef::GetCommentData(m_Agent->_agent_id);
    m_Rows.push_back({"みんなの話", words._desc});
    m_Rows.push_back({"出会ったとき", words._unlock_comment});
    m_Rows.push_back({"戦いのあとで", words._battle_result_comment});
    const std::string terms = AgentDef::GetUnlockTerms(m_Agent->_agent_id);
    // "---" is the table's way of saying that there are no terms, so the row is left out.
    if (terms != "---") m_Rows.push_back({"出会える場所", terms});
    // Tells how to open an episode that exists but can't be read yet. Once it can, this row goes
    // and OnOpen shows the button instead, so the two don't appear together.
    if (HasEpisode(m_Agent->_agent_id) && !CanReadEpisode(m_Agent->_agent_id))
        m_Rows.push_back({"エピソード", "一度進化すると、読めるようになります", "", false});
}

// Reached through the button that OnOpen shows only while the episode can be read, so there is no
// second test here.
Routine AgentDetail::OnClickEpisode() { co_await PlayEpisode(*this, m_Agent->_agent_id); }

}  // namespace zel
