/*
 * Draws the enemy that stands on a panel: its picture, gauge, turn badge, marks, conditions and
 * short pop-ups. ShowEnemy() brings the display in line with the EnemyParam of the icon's enemy,
 * and the smaller setters change one part of it. They work on the PanelEnemyLook that enemyLook()
 * builds when it is first needed; calls that only hide something return early when there is none.
 * The look outlives the enemy and serves the next one, so Clear() hides and resets what the last
 * one left. Name rules choose the picture, and a table says how conditions are drawn.
 */
#include "battle/board/enemy_picture.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/model/screen.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/interface.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(PanelEnemyLook, m_EmHPObj, m_EmTurnObj, m_EmCntDownObj, m_CounterSprite_HP, m_Label_Turn, m_Label_CntDown,
       m_Anim_Turn, m_Sprite_Type, m_Sprite_SpAttr, m_Switch_SpAttr, m_Sprite_TypeEffect, m_Sprite_BossAura,
       m_Sprite_FrontAura, m_Sprite_Shield, m_Sprite_Pricilla, m_Sprite_Sleep, m_Sprite_Smoke, m_Sprite_Targetting,
       m_Sprite_EmDeath, m_Anim_BossAura, m_Anim_EmDeath_Scale, m_Anim_EmDeath_Alpha, m_IconOrder, m_Res_Condition)

void PanelEnemyLook::Clear() {
    for (const Ref<SceneObject>& object : {m_EmHPObj, m_EmTurnObj, m_EmCntDownObj}) object->SetActive(false);
    for (const Ref<Sprite>& sprite :
         {m_Sprite_TypeEffect, m_Sprite_BossAura, m_Sprite_FrontAura, m_Sprite_Shield, m_Sprite_Pricilla,
          m_Sprite_Sleep, m_Sprite_Smoke, m_Sprite_Targetting, m_Sprite_EmDeath})
        sprite->Host().SetActive(false);
    // The covers stay in the map and are only hidden, so that SetDispCondition() can use the same
    // sprites for a later enemy.
    for (const auto& [condition, sprite] : m_Covering) sprite->Host().SetActive(false);
    m_Anim_BossAura->StopAnim();
    // SetDispEmDeath() does nothing when this already equals its argument, so a flag left at true
    // would keep the next enemy's death mark and sound from starting.
    m_IsDispEmDeath = false;
    m_IconOrder->Clear();
}

// Gives the look, and builds it below this panel on the first call. A new one is cleared at once,
// so that it starts in the same state as one that is used again. Callers that only hide something
// test m_EnemyLook first, because this call would build a look just to hide its parts.
PanelEnemyLook& PanelPicture::enemyLook() {
    if (!m_EnemyLook) {
        m_EnemyLook = Instantiate(FindTemplate(PanelEnemyLook::kTemplate), &Host())->Get<PanelEnemyLook>();
        m_EnemyLook->Host().SetActive(true);
        m_EnemyLook->Clear();
        m_IconOrder = m_EnemyLook->m_IconOrder;
    }
    return *m_EnemyLook;
}

// ---- The enemy itself -----------------------------------------------------------------------------------------------

namespace {

struct EnemyPicture {
    AssetName atlas;
    std::string name;
    std::string frames;  // what the names of its moving pictures begin with; empty when it stands still
    bool smoke = false;
};

// Indexed by the value of ENEMY_NML_RANK without a range check, so the rank must lie between 0 and
// 3.
constexpr const char* kRanks[] = {"", "_low", "_middle", "_high"};

// Picks the entry at the type's value. A value past the end gives an empty string, and so does a
// negative one, which the cast to size_t makes huge.
template <std::size_t N>
std::string ByType(AGENT_TYPE type, const char* const (&names)[N]) {
    const auto place = static_cast<std::size_t>(type);
    return place < N ? names[place] : "";
}

// Names the picture of an enemy whose id is NORMAL. Plain ones join type and rank: type value 1
// and rank value 2 give "blavo" + "_d" + "_middle". The other families take the start of the name
// from EmHighTypeParamTbl, at the place of enemy_type's value.
EnemyPicture OrdinaryPicture(AGENT_TYPE type, ENEMY_NML_RANK rank, ENEMY_TYPE enemy_type, ENEMY_SKIN skin) {
    using enum ENEMY_TYPE;
    const AssetName atlas = EnemyDef::GetTypeEnemyIconAtlas(enemy_type, rank, skin);
    if (enemy_type == NORMAL) {
        const std::string size = kRanks[static_cast<std::size_t>(rank)];
        // The skin counts only if HasEnemySkinParam() confirms it for this rank; otherwise the
        // plain names below are used.
        if (skin != ENEMY_SKIN::NORMAL && EnemyDef::HasEnemySkinParam(skin, ENEMY_ID::NORMAL, NORMAL, rank))
            return {atlas, "generic" + size + "_01", "generic" + size + "_"};
        if (type == AGENT_TYPE::NONE)
            return {EnemyDef::GetEnemyColorlessIconAtlas(), "bravo_colorless" + size, "", true};
        return {atlas, "blavo" + ByType(type, {"_a", "_d", "_t", "_s"}) + size, ""};
    }
    const List<UIEnemyParam>& families = Params::UICmn()->EmHighTypeParamTbl;
    std::string name = families[static_cast<std::size_t>(enemy_type)]._icon_name;
    switch (enemy_type) {
        case PROTECTER:
        case NINJA:
        case IMMUNITY:
        case SUPHIC:
        case RAPHIC:
        case DEPHIC:
            name += ByType(type, {"_attack_", "_defense_", "_tec_", "_special_"});
            return {atlas, name + "01", name};
        case RIM:
        case DEM:
        case SEM:
            // These stand still, so no number follows. "_defence" here and "_defense_" above are
            // parts of sprite names that are looked up as they stand; making them alike would
            // change which picture is asked for.
            return {atlas, name + ByType(type, {"_attack", "_defence", "_tec", "_special"}), ""};
        case STOLEN:
            return {atlas, name + "_01", name};
        default:
            return {atlas, name, ""};
    }
}

// NORMAL goes to OrdinaryPicture(), a few ids have rules of their own, and the rest follow the
// boss scheme at the end. Whether the atlas holds the picture is not checked here; SetEmIcon()
// does that.
EnemyPicture PictureOf(ENEMY_ID em_id, AGENT_TYPE type, ENEMY_NML_RANK rank, ENEMY_TYPE enemy_type, ARMS_KIND arms_kind,
                       ENEMY_SKIN skin, int form) {
    if (em_id == ENEMY_ID::NORMAL) return OrdinaryPicture(type, rank, enemy_type, skin);
    const AssetName atlas = EnemyDef::GetEnemyIconAtlas(em_id, skin);
    const std::string& icon = EnemyDef::GetIconSpriteName(em_id);
    switch (em_id) {
        case ENEMY_ID::MIMIC: {
            // Type value 0 with GUN gives "red_mimic_gun_01"; an arms kind that isn't listed gives
            // "red_mimic_01".
            const std::string name = ByType(type, {"red_", "yellow_", "blue_", "purple_"}) + "mimic_" +
                                     (arms_kind == ARMS_KIND::GUN     ? "gun_"
                                      : arms_kind == ARMS_KIND::ARMOR ? "armor_"
                                      : arms_kind == ARMS_KIND::TANK  ? "tank_"
                                                                      : "");
            return {atlas, name + "01", name};
        }
        case ENEMY_ID::NORMAL_MU: {
            const std::string name = std::string("bravo_mu") + kRanks[static_cast<std::size_t>(rank)] + "_";
            return {atlas, name + "01", name};
        }
        case ENEMY_ID::WORMORIGIN_A:
        case ENEMY_ID::WORMORIGIN_B:
        case ENEMY_ID::PARASITE_SEED_A:
        case ENEMY_ID::PARASITE_SEED_B:
            return {atlas, icon + "_01", icon + "_"};
        default:
            break;
    }
    std::string frames = "boss_" + icon + "_";
    if (EnemyDef::IsTransform(em_id)) {
        frames += std::to_string(form) + "_";
        return {atlas, frames + "01", frames};
    }
    // Picture and movement are decided apart. A boss starts from its picture 01 even if it stands
    // still; others start from the plain icon name and get the "boss_" frames only if they move.
    const bool moves = EnemyDef::IsSpriteAnimation(em_id);
    return {atlas, EnemyDef::IsBoss(em_id) ? frames + "01" : icon, moves ? frames : ""};
}

}  // namespace

void PanelPicture::SetEmIcon(ENEMY_ID em_id, ENEMY_ID generic_em_id, AGENT_TYPE type, ENEMY_NML_RANK rank,
                             ENEMY_TYPE enemy_type, ARMS_KIND arms_kind, ENEMY_SKIN skin) {
    // This comes before all lookups, so that atlas, name and fallback follow the generic id alike.
    if (EnemyDef::IsPricilla(em_id) && generic_em_id != ENEMY_ID::NONE) em_id = generic_em_id;
    const int form = m_Icon->m_Enemy ? m_Icon->m_Enemy->Param()._transform_no : 0;
    const EnemyPicture picture = PictureOf(em_id, type, rank, enemy_type, arms_kind, skin, form);
    const Ptr<Atlas> atlas = Atlas::Find(picture.atlas);
    // Whoever has no picture for the board shows the one from the book.
    const bool drawn = atlas && atlas->GetSprite(picture.name);
    // The fallback stands still: the frames are named after the picture that was not found, so
    // animate() gets an empty string.
    m_Sprite->Set(atlas, drawn ? picture.name : EnemyDef::GetIconSpriteName(em_id));
    animate(drawn ? picture.frames : "");
    enemyLook().m_Sprite_TypeEffect->Host().SetActive(true);
    SetDispSmoke(picture.smoke);
}

// Brings picture, type, HP, turns and marks in line with the parameters. m_Icon->m_Enemy must be
// set, here as in the other methods that read Param().
void PanelPicture::ApplyEnemyParam() {
    const EnemyParam& em = m_Icon->m_Enemy->Param();
    SetEmIcon(em._id, em._generic_en_id, em._type, em._rank, em._enemy_type, em._enemy_arms_kind, em._skin);
    SetDispType(em._type);
    UpdateEmParam();
    enemyLook().m_EmTurnObj->SetActive(em._atk_turn >= 1);
    if (em._atk_turn >= 1) SetEmTurn(em._rest_atk_turn);
    // This only writes the number; SetDispEmStatus() switches on the object that holds it.
    if (EnemyDef::IsBossExt2Type(em.GetEnemyId(), em.GetEnemyType())) SetEmCntDown(em._cnt_down);
    SetDispPricilla(m_Icon->m_Enemy->IsParasiteBoss());
    SetDispSleep(m_Icon->m_Enemy->IsSleep());
    SetDispTargetting(m_Icon->m_Enemy->IsTargetting(false));
}

// Refreshes the values that change in a fight without setting the picture, so its animation isn't
// started again.
void PanelPicture::UpdateEmParam() {
    const EnemyParam& em = m_Icon->m_Enemy->Param();
    SetEmHP(em._hp, em._hp_max);
    SetEmTurn(em._rest_atk_turn);
    SetDispShield(m_Icon->m_Enemy->IsShield());
}

// The gauge takes a share: 30 of 120 HP give 0.25. A maximum of 0 counts as 1, which avoids a
// division by zero.
void PanelPicture::SetEmHP(int hp, int hp_max) {
    enemyLook().m_CounterSprite_HP->SetValue(static_cast<float>(hp) / static_cast<float>(std::max(hp_max, 1)), true);
}

// The label shows the argument, but badge and pulse go by the enemy's own _rest_atk_turn, so that
// must be up to date before the call. Both 1 and 0 count as next.
void PanelPicture::SetEmTurn(int turn) {
    PanelEnemyLook& look = enemyLook();
    look.m_Label_Turn->text = std::to_string(turn);
    const bool is_next = m_Icon->m_Enemy->Param()._rest_atk_turn < 2;
    if (const Ref<zel::Sprite> badge = look.m_EmTurnObj->Get<zel::Sprite>()) badge->Set(is_next ? "turn_next" : "turn");
    if (is_next) {
        if (!look.m_Anim_Turn->IsActiveAnim()) look.m_Anim_Turn->StartAnim();
        return;
    }
    look.m_Anim_Turn->StopAnim();
    // The pulse may have been stopped at any size.
    look.m_Anim_Turn->Host().SetScale(1.0f);
}

void PanelPicture::SetEmCntDown(int cnt) { enemyLook().m_Label_CntDown->text = std::to_string(cnt); }
void PanelPicture::SetDispEmCntDown(bool flag) {
    if (flag || m_EnemyLook) enemyLook().m_EmCntDownObj->SetActive(flag);
}

void PanelPicture::SetDispType(AGENT_TYPE type) {
    PanelEnemyLook& look = enemyLook();
    const int number = static_cast<int>(type);
    look.m_CounterSprite_HP->_Sprite->Set(fmt::format("gauge_{}", number));
    look.m_Sprite_Type->Set(TypeSprite(type));
    const Ref<UIObjectAutoSwitcher> marks = look.m_Switch_SpAttr;
    const SP_ATTR attr = Sys::Battle()->m_Computer->m_StageSpAttr;
    // A switcher that already runs is left alone instead of being started afresh. Clear() doesn't
    // stop it, so a look that is used again can arrive here with its marks still alternating.
    if (marks->IsActive) return;
    marks->SetDisp(0);
    if (attr == SP_ATTR::NONE) return;
    look.m_Sprite_SpAttr->Set(fmt::format("agentkind_{}", static_cast<int>(attr)));
    marks->StartPerform();
    // All marks change in step.
    for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList()) PictureOf(*icon).SetSyncAnimation();
}
void PanelPicture::SetSyncAnimation() {
    if (m_EnemyLook && m_EnemyLook->m_Switch_SpAttr->IsActive) m_EnemyLook->m_Switch_SpAttr->Reset();
}

// Switching off goes further than switching on: it clears the whole look, marks and conditions
// included. Redraw() uses this for a panel that holds no enemy.
void PanelPicture::SetDispEmStatus(bool flag) {
    if (!flag && !m_EnemyLook) return;
    PanelEnemyLook& look = enemyLook();
    if (!flag) return look.Clear();
    look.m_EmHPObj->SetActive(true);
    const EnemyParam& em = m_Icon->m_Enemy->Param();
    look.m_EmTurnObj->SetActive(em._atk_turn > 0);
    const bool rat = !m_Icon->m_Enemy->IsBoss() && em.GetEnemyType() == ENEMY_TYPE::RAT;
    if (!(m_Icon->m_Enemy->IsBoss() || rat) || !EnemyDef::IsBossExt2Type(em.GetEnemyId(), em.GetEnemyType())) return;
    look.m_EmCntDownObj->SetActive(true);
    look.m_EmCntDownObj->SetScale(rat ? 1.4f : 1.0f);  // others have stood on this panel
}

// ---- Marks ----------------------------------------------------------------------------------------------------------

#define SHOW_MARK(mark, flag)            \
    if (!(flag) && !m_EnemyLook) return; \
    enemyLook().mark->Host().SetActive(flag)

// SHOW_MARK returns from the method around it if a mark is to be hidden and there is no look.
// Behind it m_EnemyLook is therefore set, and the longer methods below use it directly. It expands
// to two statements, so it can't be the body of an if without braces.
void PanelPicture::SetDispSleep(bool flag) { SHOW_MARK(m_Sprite_Sleep, flag); }
void PanelPicture::SetDispTargetting(bool flag) { SHOW_MARK(m_Sprite_Targetting, flag); }
void PanelPicture::SetDispSmoke(bool flag) { SHOW_MARK(m_Sprite_Smoke, flag); }

void PanelPicture::SetDispAura(bool flag, AGENT_TYPE type) {
    if (!flag && !m_EnemyLook) return;
    PanelEnemyLook& look = enemyLook();
    // The picture is set before the comparison below, so a change of type shows even while the
    // aura is on. The comparison keeps a repeated call from restarting the animation.
    if (flag) look.m_Sprite_BossAura->Set(fmt::format("boss_aura_{}", static_cast<int>(type)));
    if (flag == look.m_Sprite_BossAura->Host().ActiveSelf()) return;
    look.m_Sprite_BossAura->Host().SetActive(flag);
    flag ? look.m_Anim_BossAura->StartAnim() : look.m_Anim_BossAura->StopAnim();
}

void PanelPicture::SetDispFrontAura(bool flag, int num) {
    SHOW_MARK(m_Sprite_FrontAura, flag);
    if (flag) m_EnemyLook->m_Sprite_FrontAura->Set(fmt::format("front_aura_{}", num));
}

void PanelPicture::SetDispShield(bool flag) {
    SHOW_MARK(m_Sprite_Shield, flag);
    if (!flag) return;
    const EnemyParam& em = m_Icon->m_Enemy->Param();
    // The division is done in float, the comparison in double. 66 of 100 becomes about 0.66000003,
    // which is above 0.66 and still shows "barrier_a"; a division in double would give
    // "barrier_b". 50 of 100 give "barrier_b", 20 "barrier_c".
    const auto rest = static_cast<double>(static_cast<float>(em._durability) / static_cast<float>(em._durability_max));
    m_EnemyLook->m_Sprite_Shield->Set(rest > 0.66 ? "barrier_a" : rest > 0.33 ? "barrier_b" : "barrier_c");
}

void PanelPicture::SetDispPricilla(bool flag) {
    SHOW_MARK(m_Sprite_Pricilla, flag);
    if (!flag) return;
    // The distance from P_NOCTUR becomes a letter: 0 gives "pricilla_icon_a_01", 2 gives
    // "pricilla_icon_c_01". The ids of this group must therefore follow one another in the enum.
    const int which = static_cast<int>(m_Icon->m_Enemy->Param()._id) - static_cast<int>(ENEMY_ID::P_NOCTUR);
    m_EnemyLook->m_Sprite_Pricilla->Set(fmt::format("pricilla_icon_{}_01", static_cast<char>('a' + which)));
}

void PanelPicture::SetDispEmDeath(bool flag, int /*dmg*/) {
    if (!flag && !m_EnemyLook) return;
    PanelEnemyLook& look = enemyLook();
    // Stores the new state and leaves if nothing changed, so repeated calls neither restart the
    // animations nor play the sound again.
    if (std::exchange(look.m_IsDispEmDeath, flag) == flag) return;
    look.m_Sprite_EmDeath->Host().SetActive(flag);
    if (!flag) return;
    look.m_Anim_EmDeath_Alpha->StartAnim();
    look.m_Anim_EmDeath_Scale->StartAnim();
    Sys::Sound()->PlaySE(SE_NAME::X_MARK);
}

namespace {

// One row for each condition that a panel can show. The member pointer lets one loop read the
// turns of all rows; where it is null, ShowEnemy() asks IsConditionCheck() instead. A row with a
// cover gets a sprite of its own and shows no number.
struct Condition {
    ENEMY_CONDITION condition;
    int EnemyParam::*turns;       // null: for good
    const char* cover = nullptr;  // a picture over the enemy instead of one in the rotation
};

using E = EnemyParam;
using enum ENEMY_CONDITION;

// In the order in which they enter the rotation, where each comes first.
constexpr Condition kConditions[] = {
    {PARALYSIS, &E::_paralysis},
    {BIND, &E::_bind},
    {BIND2, &E::_bind2},
    {BIND3, &E::_bind3},
    {ATK_BREAK, &E::_break},
    {DEF_BREAK, &E::_def_break},
    {BIG_BOSS_TYPE_DEF_BREAK, &E::_big_boss_type_def_break},
    {CHARM, &E::_charm},
    {DARKNESS, &E::_darkness},
    {POISON, &E::_poison},
    {BURN, &E::_burn},
    {FEAR, &E::_fear},
    {STAN, &E::_stan},
    {BLITZ, &E::_blitz},
    {CONFUSE, &E::_confuse},
    {SHORT, &E::_short},
    {FROSTBITE, &E::_frostbite},
    {KOKUIN, &E::_kokuin},
    {TENGAN, &E::_tengan},
    {KANZASHI, &E::_kanzashi},
    {SHAKUNETSU, &E::_shakunetsu},
    {ENGOKU, &E::_engoku},
    {COUNTER, &E::_counter},
    {ARK, &E::_ark},
    {KUROBOSHI, &E::_kuroboshi},
    {MUTANT, nullptr},
    {FREEZE, &E::_freeze},
    {FOCUS, &E::_focus},
    {MEIRAI, &E::_meirai},
    {COLOR_STUN, &E::_color_stun, "color_stun"},
    {SUPPORT_ATTACK, &E::_support_attack},
    {ELBSMARK, &E::_elbsmark},
    {KAIJI, &E::_kaiji},
    {WING_ATTACK, &E::_wing_attack},
    {HYOGA, &E::_hyoga, "hyoga"},
    {ENTEN, &E::_enten, "enten"},
    {SHOKI, &E::_shoki},
    {STICKY_BOMB_A, &E::_sticky_bomb_a, "sticky_bomb_a"},
    {STICKY_BOMB_B, &E::_sticky_bomb_b, "sticky_bomb_b"},
    {KUPPUKU, nullptr},
    {KYOFU, &E::_kyofu, "kyofu"},
    {MEIHYO, &E::_meihyo, "meihyo"},
    {HIGH_POISON, &E::_high_poison},
    {SENRITSU, &E::_senritsu},
    {INOCHIDUKU, &E::_inochiduku},
    {KENBAKU, &E::_kenbaku},
    {KARAMIKYOKUJU, &E::_karamikyokuju},
    {RAIGO, &E::_raigo, "raigo"},
    {GEKIKARA, &E::_gekikara},
    {TOUBAKU, &E::_toubaku, "toubaku"},
    {GENWAKU, &E::_genwaku, "genwaku"},
    {IHAKU, &E::_ihaku},
    {DENKO, &E::_denko},
    {HYOSA, &E::_hyosa, "hyosa"},
};

}  // namespace

void PanelPicture::SetDispCondition(ENEMY_CONDITION condition, bool flag) {
    const auto row = std::find_if(std::begin(kConditions), std::end(kConditions),
                                  [&](const Condition& each) { return each.condition == condition; });
    if (row == std::end(kConditions) || (!flag && !m_EnemyLook)) return;  // panels don't show the others
    PanelEnemyLook& look = enemyLook();
    if (!row->cover) {
        // The icon table is indexed by the condition's value, not by its place in kConditions. A
        // condition without turns passes 0, for which SetIcon() hides the number.
        const UIEnemyConditionParam& icon = Params::UICmn()->EnemyConditionParamTb[static_cast<std::size_t>(condition)];
        flag ? look.m_IconOrder->AddIcon(icon, row->turns ? m_Icon->m_Enemy->Param().*row->turns : 0)
             : look.m_IconOrder->RemoveIcon(icon);
        return;
    }
    // Counted before operator[] is used, which would add an empty entry for a cover that was never
    // made.
    const bool made = look.m_Covering.count(condition) > 0;
    if (!made && !flag) return;
    Ref<zel::Sprite>& cover = look.m_Covering[condition];
    if (!made) {
        cover = Instantiate(look.m_Res_Condition, &look.Host());
        cover->Set(row->cover);
    }
    cover->Host().SetActive(flag);
}

// Redraw() calls this after ShowFace(), whose picture it replaces.
void PanelPicture::ShowEnemy() {
    const EnemyParam& em = m_Icon->m_Enemy->Param();
    const bool boss = m_Icon->m_Enemy->IsBoss();
    SetDispAura(boss, boss ? em._type : AGENT_TYPE::ATTACK);
    SetDispFrontAura(em._is_aura, em._is_key_boss ? 5 : 4);
    // All rows are gone through, with false as well as true, so that conditions that have ended
    // disappear. AddIcon() puts new icons in front: if PARALYSIS and POISON are both new, POISON,
    // the lower row, comes first.
    for (const Condition& each : kConditions)
        SetDispCondition(each.condition,
                         each.turns ? em.*each.turns > 0 : m_Icon->m_Enemy->IsConditionCheck(each.condition));
    ApplyEnemyParam();
    SetDispEmStatus(true);
}

// ---- Pop-ups and touches --------------------------------------------------------------------------------------------

static void PopUp(PanelPicture& icon, const char* words) {
    // The words become a sibling of the panel: they share its coordinates, but not its scale, and
    // stay when the panel is taken away. StartAction() destroys them once they have faded.
    const Ref<SceneObject> object = Instantiate(FindTemplate("Prefab/Battle/PanelWords"), icon.Host().Parent());
    object->SetPosition(icon.Host().Position());
    object->SetActive(true);
    const Ref<BattleUISimpleSprite> pop = object->Get<BattleUISimpleSprite>();
    pop->_Sprite->Set(words);
    pop->StartAction();
}
void PanelPicture::CreateDamageCutAppearSprite() { PopUp(*this, "damage_cut"); }
void PanelPicture::CreateDamageInvalidAppearSprite() { PopUp(*this, "damage_invalid"); }
void PanelPicture::CreateDamageHalfAppearSprite() { PopUp(*this, "damage_half"); }
void PanelPicture::CreateEffectInvalidAppearSprite() { PopUp(*this, "effect_invalid"); }

void PanelPicture::OnLongPressIcon() { Sys::Battle()->m_UIController->OnLongPressBattleIcon(m_Icon); }

}  // namespace zel
