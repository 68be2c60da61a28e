/*
 * Shows one arm, accessory or camp cat in a window, either the player's own piece or a sample at
 * its best built from an item id. OnOpen chooses between the two, Show fills in the figures and
 * skills, and ShowMarks adds the lock and favourite state. Show takes the item by reference and
 * works for both, while ShowMarks and the click handlers read the stored pointer, which stays
 * empty for a sample. A click on a mark performs the change and then reads the marks again from
 * that pointer. ShowThing picks the right window for an item id.
 */
#include "screens/arms/detail.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/agents_equip.h"
#include "data/actions/arms.h"
#include "data/actions/cats.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "screens/arms/tile.h"
#include "ui/common/about.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/widgets/face.h"
#include "ui/widgets/skill_icon.h"

namespace zel {

FIELDS(ArmsDetail, Icon, Sprite_Type, Face_Wearer, Face_Owner, Stars, Label_Name, Label_Kind, Label_Level, Label_Next,
       Label_Figures, Label_Values, List_Skills, Label_Owned, Label_Wearer, Label_Locked, Label_Favorite, Bar,
       Root_Mine, Button_Lock, Button_Favorite, Button_Grow, Mark_Locked, Mark_Favorite, OnClickLock, OnClickFavorite,
       OnClickGrow)
FIELDS(CatDetail, Icon, Stars, Label_Name, Label_Camp, Sprite_Camp, List_Skills, Label_About, Label_Owned, Label_Locked,
       Label_Favorite, Root_Mine, Mark_Locked, Mark_Favorite, OnClickLock, OnClickFavorite, OnClickGrow)
PREVIEW(ArmsDetail, CurrentPlayer().m_Inventory._arms->GetFirst())
PREVIEW(CatDetail, 4004)

namespace {

// One row of the skill list. Without a skill the note stands alone as the row's text.
struct SkillLine {
    ArmsSkillParam skill;
    std::string note;  // beside its name
    std::string colour = "ffe0a0";
};
void ShowSkills(RowList& list, const List<SkillLine>& lines) {
    // The lines are captured by value, so the fill function does not depend on the caller's local
    // list.
    list.Show(lines.Count(), [lines](SceneObject& row, int i) {
        const auto& [skill, note, colour] = lines[i];
        const Ref<Sprite> icon = row.FindBelow("Icon")->Get<Sprite>();
        // Set both ways, since a row may have shown another line before. The sprite is looked up
        // just for a real skill.
        icon->Host().SetActive(static_cast<bool>(skill));
        if (skill) icon->Set(Atlas::Find(kPassiveSkills), PassiveSkillSprite(skill._skill_id));
        row.FindBelow("Text")->Get<Label>()->text =
            skill ? fmt::format("[{}]{}[-]　{}\n{}", colour, skill._skill_name, note,
                                ArmsDef::GetArmsPassiveSkillDesc(skill._skill_id))
                  : note;
    });
}

}  // namespace

// ---- Arms -----------------------------------------------------------------------------------------------------------

void ArmsDetail::OnOpen(const Ptr<ArmsInventory>& item, bool may_change) {
    // Without a chosen agent, the skills are judged for whoever wears the item now.
    OnOpen(item, item->_equiped_agent, may_change);
}
void ArmsDetail::OnOpen(const Ptr<ArmsInventory>& item, AGENT_ID agent, bool may_change) {
    // Must come before Show, which takes an empty m_Item to mean a sample and then leaves out the
    // bar and the experience still needed.
    m_Item = item;
    Show(*item, agent);
    ShowMarks();
    for (const Ref<SceneObject>& mine : {Root_Mine, Ref(&Label_Next->Host())}) mine->SetActive(may_change);
    // The bar is switched off here but never on: Show has already hidden it for an accessory, and
    // setting it to may_change would bring it back.
    if (!may_change) Bar->Host().SetActive(false);
}
ArmsInventory BestArms(int item_id) {
    ArmsInventory best(item_id);
    // Growth is set before the level, so that GetMaxLevel is asked of the fully grown item.
    // Accessories stay at level 1.
    best._grow = best.GetGrowMax();
    best._lv = best.GetArmsType() == ARMS_TYPE::ARMS ? best.GetMaxLevel() : 1;
    return best;
}
void ArmsDetail::OnOpen(int item_id) {
    // m_Item is left empty, so ShowMarks must not be called here; it would dereference it. The
    // marks are hidden by hand instead.
    Show(BestArms(item_id), AGENT_ID{});
    for (const Ref<SceneObject>& mine : {Root_Mine, Mark_Locked, Mark_Favorite}) mine->SetActive(false);
}

// Fills in all but the lock and favourite marks. The agent affects just the skills; the wearer
// shown further down comes from the item itself.
void ArmsDetail::Show(const ArmsInventory& item, AGENT_ID agent) {
    const item_master_tblRow& info = item.GetInfo();
    const ARMS_KIND kind = item.GetArmsKind();
    const bool is_arms = item.GetArmsType() == ARMS_TYPE::ARMS;
    ShowItem(*Icon, item._item_id);
    Glitter(*Icon, item._item_id);
    Label_Name->text = info._name;
    Label_Kind->text = KindName(item);
    Sprite_Type->Host().SetActive(is_arms);
    if (!is_arms) {  // what follows takes the place of the type, and that of the level
        Label_Name->Host().SetPosition(Sprite_Type->Host().Position() - Vec3{26, 0, 0});
        for (const Ref<Label>& label : {Label_Figures, Label_Values})
            label->Host().SetPosition({label->Host().Position().x, Label_Level->Host().Position().y, 0});
    }
    if (is_arms) Sprite_Type->Set(TypeSprite(item.GetAgentType()));
    Stars->Host().SetActive(is_arms);
    if (is_arms) Stars->Show(item._grow, item.GetGrowMax());

    const int most = item.GetMaxLevel();
    const bool top = item._lv >= most;
    // The experience at which the present level begins and at which the next one does. With 100,
    // 300 and 150 gained so far, 150 are still needed and the bar stands at a quarter.
    const int begin = ArmsDef::GetNextLevelExp(info._type, info._rare, item._lv),
              end = ArmsDef::GetNextLevelExp(info._type, info._rare, item._lv + 1);
    Label_Level->text = is_arms ? fmt::format("Lv {} / {}", item._lv, most) : "";
    Label_Next->text = !is_arms || !m_Item ? ""
                       : top               ? "MAX"
                             : fmt::format("次のLvまで {}", UniUtil::Get3ketaFormatStr(end - item._exp));
    Bar->Host().SetActive(is_arms && m_Item);
    // At the top level there is no next one to measure against, so the bar is simply full. The max
    // keeps an empty range from dividing by zero.
    Bar->value = top ? 1 : static_cast<float>(item._exp - begin) / static_cast<float>(std::max(end - begin, 1));

    const AgentBaseParam& status = item.GetStatus();
    const bool matched = item.IsMatched();
    std::string figures, values;
    // Adds a name and its value together, which keeps the two labels level with each other. Arms
    // leave out a figure of zero, while accessories keep the row and show "-", so their three
    // figures stay in place.
    const auto add = [&](const char* name, int value) {
        if (value == 0 && is_arms) return;
        const std::string figure = value > 0 ? std::to_string(value) : "-";
        figures += std::string(name) + "\n";
        values += matched ? fmt::format("[ffb45e]{}[-]\n", figure) : figure + "\n";
    };
    if (is_arms) {
        add(StrengthName(item).c_str(), ArmsDef::GetKindPrimaryParam(kind, status, matched, item._match_rank));
        // The limit at full growth, whereas `most` above is the limit the item gives as it stands.
        const int last = ArmsDef::GetMaxLevel(info._rare, item.GetGrowMax());
        // The same figure as above at another level, with the item's own match and rank, so the
        // range can be compared with the present value.
        const auto at = [&](int level) {
            return ArmsDef::GetKindPrimaryParam(kind, ArmsDef::GetArmsLevelStatus(kind, item._item_id, level), matched,
                                                item._match_rank);
        };
        figures += fmt::format("[b8c8e0]Lv1〜{}では[-]\n", last);
        values += fmt::format("[b8c8e0]{}〜{}[-]\n", at(1), at(last));
    } else {
        add("攻撃力", status._base_attack);
        add("シールド", status._durability);
        add("HP", status._hp);
    }
    Label_Figures->text = figures;
    Label_Values->text = values;

    List<SkillLine> skills;
    for (const ArmsSkillParam& skill : SkillsOn(item, agent)) {
        // The count so far is the index of the skill in hand, because the push comes afterwards.
        // Moving this below the push would shift it by one.
        const std::string later = SkillLater(item, skills.Count(), static_cast<bool>(skill));
        // What an accessory does for its own agent alone stands out.
        skills.push_back({skill, "[b8c8e0]" + later + "[-]", !is_arms && IsMadeFor(item, agent) ? "ff9a8a" : "ffe0a0"});
    }
    ShowSkills(*List_Skills, skills);

    // Whom it was made for, and who has it.
    const AGENT_ID owner = OwnerOf(item);
    // The parent is switched, not just the face, so what surrounds the face goes with it when the
    // item was made for nobody.
    Face_Owner->Host().Parent()->SetActive(owner != AGENT_ID{});
    if (owner != AGENT_ID{}) Face_Owner->Set(FaceSprite(owner));
    ShowFace(*Face_Wearer, item._equiped_agent);
    Label_Wearer->text = item.IsEquipped() ? AgentDef::GetName(item._equiped_agent) + "が装備中" : "";
    Label_Owned->text = fmt::format("所持数 {}", CurrentPlayer().m_Inventory._arms->GetCount(item._item_id));
}
// Arms can be locked and grown, accessories can be made favourites. Needs m_Item, so it is for the
// player's own pieces and those opened by pointer.
void ArmsDetail::ShowMarks() {
    const bool is_arms = m_Item->GetArmsType() == ARMS_TYPE::ARMS;
    Button_Lock->SetActive(is_arms);
    Button_Grow->SetActive(is_arms);
    Button_Favorite->SetActive(!is_arms);
    Mark_Locked->SetActive(m_Item->_protection);
    Mark_Favorite->SetActive(m_Item->_favorite);
    Label_Locked->text = m_Item->_protection ? "ロック解除" : "ロックする";
    Label_Favorite->text = m_Item->_favorite ? "お気に入り解除" : "お気に入り";
}
void ArmsDetail::OnClickLock() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Perform(MarkArms{m_Item->_idx, !m_Item->_protection});
    // Reads the item again instead of assuming the change, so the marks show the state it really
    // has after Perform.
    ShowMarks();
}
void ArmsDetail::OnClickFavorite() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // The second place, the lock's, is left empty: this request gives a value for the favourite
    // alone.
    Perform(MarkArms{m_Item->_idx, {}, !m_Item->_favorite});
    ShowMarks();
}

// ---- Cats -----------------------------------------------------------------------------------------------------------

void CatDetail::OnOpen(const Ptr<CampCatInventory>& cat) {
    m_Cat = cat;
    Show(*cat);
    ShowMarks();
}
// Growth is all that is raised here; unlike BestArms, this sets no level.
CampCatInventory BestCat(int item_id) {
    CampCatInventory best(item_id);
    best._grow = best.GetGrowMax();
    return best;
}
void CatDetail::OnOpen(int item_id) {
    // m_Cat stays empty, so the marks are hidden directly rather than through ShowMarks, which
    // reads it.
    Show(BestCat(item_id));
    for (const Ref<SceneObject>& mine : {Root_Mine, Mark_Locked, Mark_Favorite}) mine->SetActive(false);
}
void CatDetail::Show(const CampCatInventory& cat) {
    const AGENT_CAMP camp = cat.GetCamp();
    ShowItem(*Icon, cat._item_id);
    Glitter(*Icon, cat._item_id);
    // A cat without a table row gets an empty name.
    Label_Name->text = cat.GetInfo() ? cat.GetInfo()->_name : "";
    Label_Camp->text = camp == AGENT_CAMP::NONE ? "陣営なし" : AgentDef::GetCampName(camp) + "陣営";
    Sprite_Camp->Set(CampSprite(camp));
    Sprite_Camp->Host().SetActive(camp != AGENT_CAMP::NONE);
    Stars->Show(cat._grow, cat.GetGrowMax());
    List<SkillLine> skills;
    // Just the skill is given, so the note stays empty and the default colour applies.
    for (const ArmsSkillParam& skill : cat.GetSkill()) skills.push_back({skill});
    ShowSkills(*List_Skills, skills);
    Label_About->text = ItemExplanation(cat._item_id);
    Label_Owned->text = fmt::format("所持数 {}", CurrentPlayer().m_Inventory._camp_cat->GetCount(cat._item_id));
}
void CatDetail::ShowMarks() {
    Mark_Locked->SetActive(m_Cat->_protection);
    Mark_Favorite->SetActive(m_Cat->_favorite);
    Label_Locked->text = m_Cat->_protection ? "ロック解除" : "ロックする";
    Label_Favorite->text = m_Cat->_favorite ? "お気に入り解除" : "お気に入り";
}
void CatDetail::OnClickLock() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Perform(MarkCat{m_Cat->_idx, !m_Cat->_protection});
    ShowMarks();
}
void CatDetail::OnClickFavorite() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Perform(MarkCat{m_Cat->_idx, {}, !m_Cat->_favorite});
    ShowMarks();
}

// ---- Whatever it is -------------------------------------------------------------------------------------------------

Routine ShowThing(Component& owner, int item) {
    // Arms, accessories and cats open as samples at their best, even if the player owns one. Other
    // items get the plain description over the owner.
    const QuestIncentiveData thing{INCENTIVE_KIND::ITEM, item, 1, "", 0, 0};
    if (ItemDef::IsArms(item))
        co_await Open<ArmsDetail>(item);
    else if (ItemDef::IsCampCat(item))
        co_await Open<CatDetail>(item);
    else
        co_await ShowAbout(owner, thing);
}
// Registers ShowThing in the ShowWholeThing hook while the program's static objects are
// initialised. The comparison merely gives the constant a value, so that the assignment has
// somewhere to run.
static const bool s_Shows = (ShowWholeThing = ShowThing) != nullptr;

}  // namespace zel
