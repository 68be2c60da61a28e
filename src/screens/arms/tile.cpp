/*
 * Draws an arm, an accessory or a camp cat as a tile, and gives other screens the same pictures,
 * lights, frames and words for such things. A tile is filled by one of the Show methods, which set
 * the icon and the stars and then go through Mark for the face and the small marks. Tiles and
 * icons can be filled again and again, so each step also switches off what the thing before may
 * have left. The free functions keep no state: lights and frames are found again by the name of
 * their child object.
 */
#include "screens/arms/tile.h"

#include "app/services/effect.h"
#include "data/actions/agents_equip.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/names/sprites.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "engine/motion/sprite_frames.h"
#include "engine/record/fields.h"
#include "ui/widgets/face.h"

namespace zel {

FIELDS(ThingTile, Stars, Wearer, Mark_Locked, Mark_Favorite, Mark_Chosen, Mark_Ready, Shade_Off)

void ShowItem(Sprite& picture, int item) {
    // Cats have an atlas and sprite names of their own; another item's sprite is its bare number,
    // so item 1005 is "1005" in "Items".
    const bool is_cat = ItemDef::IsCampCat(item);
    picture.Set(Atlas::Find(is_cat ? "Cats" : "Items"), is_cat ? CatSprite(item) : std::to_string(item));
}
void ShowItem(ItemIcon& icon, int item, const std::string& number) {
    const item_master_tblRow* info = ItemDef::GetItem(item);
    ShowItem(*icon.Picture, item);
    // Read back after the picture was set, so the icon gets the same sprite name whether it is a
    // cat or not.
    const std::string sprite = icon.Picture->sprite;
    // An item missing from the table is shown with rarity 1.
    icon.Show(sprite, info ? info->_rare : 1, number);
}
static void EndGlitter(SceneObject& host) {
    if (const Ref<SceneObject> old = host.FindBelow("Glitter")) old->Destroy();
}
void ShowOutline(ItemIcon& icon, ARMS_KIND kind, bool is_open) {
    constexpr const char* kOutlines[] = {"gun", "armor", "tank", "ring"};
    // The atlas may still be "Cats" from an earlier item, and Clear may have switched the picture
    // off, so both are set anew.
    icon.Picture->atlas = Atlas::Find("Items");
    icon.Picture->Host().SetActive(true);
    icon.Picture->color = {0, 0, 0, is_open ? 0.45f : 0.2f};
    // Kinds 0 to 2 have an outline each; 3 and whatever lies above share "ring".
    icon.Show(kOutlines[std::min(static_cast<int>(kind), 3)], 1);
}
void Glitter(ItemIcon& icon, int item) {
    const item_master_tblRow* info = ItemDef::GetItem(item);
    // An icon that now holds a lesser item loses its old light in the other branch.
    if (info && info->_rare >= static_cast<int>(ITEM_RARE::SSR))
        Glitter(icon.Host(), ItemDef::IsCampCat(item) ? 1037 : 136, icon.Picture->depth + 1);
    else
        EndGlitter(icon.Host());
}
void Glitter(SceneObject& host, int effect, int depth, float scale) {
    // The old light goes first, so there is at most one, and none if the new effect can't be made.
    EndGlitter(host);
    const Ref<EffectBase> light = Sys::Effect()->CreateEffect(Effect(effect), 0, 0, scale);
    if (!light) return;
    light->m_IsNotAutoKill = true;
    light->SetWidgetDepth(depth, true);
    // EndGlitter finds the light by this name; under another one, lights would pile up.
    light->Host().SetName("Glitter");
    light->Host().SetParent(&host);
    light->Host().SetPosition({});
    light->Host().SetScale(1);
}
void FrameMatch(Sprite& picture, const ArmsInventory* item, const AgentUnlockParam& wearer) {
    constexpr const char* kName = "Match";
    Ref<SceneObject> frame = picture.Host().FindBelow(kName);
    const bool suits = item && IsMadeFor(*item, wearer._agent_id);
    // A frame once made is kept and only switched on or off, so filling the same picture again
    // adds no second one.
    if (frame) frame->SetActive(suits);
    // Past this line item is not null, since suits is false without one.
    if (!suits) return;
    if (!frame) {
        frame = SceneObject::New(kName, &picture.Host());
        const Ref<Sprite> sprite = frame->Add<Sprite>();
        sprite->atlas = Atlas::Find("Common");
        // The frame is a square 8% wider than the picture: 100 gives 108. Multiplying first
        // matters, as 27 / 25 alone is 1 in whole numbers.
        sprite->width = sprite->height = picture.width * 27 / 25;
        // Two above the picture, which leaves the depth between them to Glitter's light.
        sprite->depth = picture.depth + 2;
        const Ref<SpriteAnimation> run = frame->Add<SpriteAnimation>();
        run->framesPerSecond = 10;
        run->snap = false;
    }
    // Whoever has a way with their own things shows it on each.
    List<ArmsSkillParam> skills = AgentDef::GetPassiveSkill(wearer._agent_id, wearer._lv);
    // Skills from what is worn count as well as those the agent has at this level.
    for (const ArmsSkillParam& skill : wearer._equip.GetPassiveSkill(wearer._agent_id)) skills.push_back(skill);
    const bool masters = std::ranges::count(skills, ARMS_SKILL_KIND::SHINSO_RITSUDO, &ArmsSkillParam::_kind) > 0;
    // A rank of 5 is held at 3 and gives "pweapon_frame_3"; with the skill the rank doesn't matter
    // and it is "pweapon_frame_s".
    const std::string look = "pweapon_frame_" + (masters ? "s" : std::to_string(std::clamp(item->_match_rank, 0, 3)));
    frame->Get<SpriteAnimation>()->prefix = look;
    // The first picture of the run is set at once, or the frame would keep its old look until the
    // animation moves on.
    frame->Get<Sprite>()->Set(look + "0");
}
// Arms and accessories have separate tables; an item without a row there is for anybody.
AGENT_ID OwnerOf(const ArmsInventory& item) {
    const personal_master_tblRow* row = item.GetArmsType() == ARMS_TYPE::ARMS
                                            ? ArmsDef::GetArmsPersonal(item.GetArmsKind(), item._item_id)
                                            : ArmsDef::GetAccPersonal(item._item_id);
    return AGENT_ID{row ? row->_agent_id_1 : 0};
}
List<ArmsSkillParam> SkillsOn(const ArmsInventory& item, AGENT_ID agent) {
    // An arm brings its own skills, so the agent matters for accessories only.
    List<ArmsSkillParam> skills =
        item.GetArmsType() == ARMS_TYPE::ARMS ? item.GetSkill() : AgentDef::GetAccessorySkills(agent, item._item_id);
    // Filled up with empty skills so that slots 0 and 1 can be read without asking; a longer list
    // keeps its length.
    skills.resize(std::max<std::size_t>(skills.size(), 2));
    return skills;
}
std::string SkillLater(const ArmsInventory& item, int slot, bool has_skill) {
    const int next = item.GetArmsType() == ARMS_TYPE::ARMS
                         ? ArmsDef::GetArmsPassiveSkillNext(item.GetArmsKind(), item._item_id, item._lv, slot)
                         : 0;
    // With next at 20 this gives "(Lv20で強化)" for a skill that is there and "(Lv20で習得)" for one
    // still to come. With 0, as for accessories, it is empty or "なし".
    return next > 0 ? fmt::format("(Lv{}で{})", next, has_skill ? "強化" : "習得") : has_skill ? "" : "なし";
}
std::string KindName(const ArmsInventory& item) {
    return item.GetArmsType() == ARMS_TYPE::ARMS ? std::string(EnumText(item.GetArmsKind())) : "ACC";
}
std::string StrengthName(const ArmsInventory& item) {
    constexpr const char* kNames[] = {"攻撃力", "シールド", "HP"};
    // The kind is the index here, so an arm's kind must be 0, 1 or 2.
    return item.GetArmsType() == ARMS_TYPE::ARMS ? kNames[static_cast<int>(item.GetArmsKind())] : "総合力";
}

// Both Show methods and Clear end here. It takes back the choice, the shade and Mark_Ready, so a
// list must set those after filling the tile, not before.
void ThingTile::Mark(AGENT_ID wearer, bool locked, bool favorite) {
    ShowFace(*Wearer, wearer);
    Mark_Locked->SetActive(locked);
    Mark_Favorite->SetActive(favorite);
    Mark_Ready->SetActive(false);
    Choose(false);
}
void ThingTile::Show(const ArmsInventory& arms) {
    const bool grows = arms.GetArmsType() == ARMS_TYPE::ARMS;
    const ItemIcon& icon = *Get<ItemIcon>();
    ShowItem(*Get<ItemIcon>(), arms._item_id, grows ? fmt::format("Lv{}", arms._lv) : "");
    // Yellow marks the highest level; the plain colour is set otherwise because the tile may have
    // shown such an arm before.
    icon.Number->color = grows && arms.IsMaxLevel() ? Color::Hex(0xffe14a) : Color();
    Stars->Host().SetActive(grows);
    if (grows) Stars->Show(arms._grow, arms.GetGrowMax());
    Mark(arms._equiped_agent, arms._protection, arms._favorite);
}
void ThingTile::Show(const CampCatInventory& cat) {
    ShowItem(*Get<ItemIcon>(), cat._item_id);
    Stars->Host().SetActive(true);
    Stars->Show(cat._grow, cat.GetGrowMax());
    Mark(AGENT_ID{}, cat._protection, cat._favorite);
}
void ThingTile::Clear() {
    Get<ItemIcon>()->Show("", 1);
    Get<ItemIcon>()->Picture->Host().SetActive(false);
    Stars->Host().SetActive(false);
    Mark(AGENT_ID{}, false, false);
}
void ThingTile::Choose(bool chosen, bool choosable) {
    Mark_Chosen->SetActive(chosen);
    // Called with one argument, this also lifts the shade, so a dim tile needs choosable passed as
    // false each time.
    Shade_Off->SetActive(!choosable);
}

}  // namespace zel
