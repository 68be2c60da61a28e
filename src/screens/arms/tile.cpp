#include "screens/arms/tile.h"

#include "app/services/effect.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/names/sprites.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(ThingTile, Stars, Wearer, Mark_Locked, Mark_Favorite, Mark_Chosen, Mark_Ready, Shade_Off)

void ShowItem(ItemIcon& icon, int item, const std::string& number) {
    const item_master_tblRow* info = ItemDef::GetItem(item);
    const bool is_cat = ItemDef::IsCampCat(item);
    icon.Picture->atlas = Atlas::Find(is_cat ? "Cats" : "Items");
    icon.Show(is_cat ? fmt::format("cat_camp_{}", item) : std::to_string(item), info ? info->_rare : 1, number);
}
void Glitter(ItemIcon& icon, int item) {
    constexpr const char* kName = "Glitter";
    SceneObject& host = icon.Host();
    if (const Ref<SceneObject> old = host.FindBelow(kName)) old->Destroy();
    const item_master_tblRow* info = ItemDef::GetItem(item);
    if (!info || info->_rare < static_cast<int>(ITEM_RARE::SSR)) return;
    const Ref<EffectBase> effect = Sys::Effect()->CreateEffect(Effect(ItemDef::IsCampCat(item) ? 1037 : 136), 0, 0);
    if (!effect) return;
    effect->m_IsNotAutoKill = true;
    effect->SetWidgetDepth(icon.Picture->depth + 1, true);
    effect->Host().SetName(kName);
    effect->Host().SetParent(&host);
    effect->Host().SetPosition({});
    effect->Host().SetScale(1);
}
std::string KindName(const ArmsInventory& item) {
    return item.GetArmsType() == ARMS_TYPE::ARMS ? std::string(EnumText(item.GetArmsKind())) : "ACC";
}
std::string StrengthName(const ArmsInventory& item) {
    constexpr const char* kNames[] = {"攻撃力", "シールド", "HP"};
    return item.GetArmsType() == ARMS_TYPE::ARMS ? kNames[static_cast<int>(item.GetArmsKind())] : "総合力";
}

void ThingTile::Mark(AGENT_ID wearer, bool locked, bool favorite) {
    Wearer->Host().SetActive(wearer != AGENT_ID{});
    if (wearer != AGENT_ID{}) Wearer->Set(FaceSprite(wearer));
    Mark_Locked->SetActive(locked);
    Mark_Favorite->SetActive(favorite);
    Mark_Ready->SetActive(false);
    Choose(false);
}
void ThingTile::Show(const ArmsInventory& arms) {
    const bool grows = arms.GetArmsType() == ARMS_TYPE::ARMS;
    const ItemIcon& icon = *Get<ItemIcon>();
    ShowItem(*Get<ItemIcon>(), arms._item_id, grows ? fmt::format("Lv{}", arms._lv) : "");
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
    Shade_Off->SetActive(!choosable);
}

}  // namespace zel
