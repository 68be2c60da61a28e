/*
 * Draws a panel from its record: the face, the status marks, the bomb's countdown, the plus and
 * jammer marks, and the grey tint. UpdateSprite redraws the face and updateStatusIcon the status,
 * each from the present fields, so the record has to be changed before they are called. The status
 * has two sprites, one for still pictures and one for animated marks, and performances may move or
 * fade the second, which is why it is put back in place before use.
 */
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/panel_enemy.h"
#include "battle/model/performer.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/agent.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleIcon, m_IconPerformer, m_Shaker, m_Sprite_Status1, m_Sprite_Status2, m_SpriteAnim_Status2,
       m_Anim_Status2_Pop_Alpha, m_Anim_Status2_Pop_Slide, m_Anim_Status2_Pop_Scale, m_Anim_Status2_Hide_Alpha,
       m_Anim_Status2_Hide_Slide, m_Anim_Status2_Hide_Scale, m_Anim_Status2_Over_Scale, m_Anim_Status2_Blink,
       m_Anim_Icon_Hide, m_Sprite_Plus, m_Sprite_Jammer, m_Sprite_Shell_Type, m_Sprite_Shell_Type_Bg,
       m_Label_BombCntDown, m_Anim_BombCntDown, m_Sprite_FaceUp, m_AnimUIAlpha_FaceUp, m_AnimLocalScale_FaceUp, m_Ease,
       m_EaseDuration, m_EaseTraceDuration, m_TracingTweenScale, m_AttackTweenScale, m_Collider, m_Root_Protrude,
       m_Collider_Protrude_Left, m_Collider_Protrude_Right, m_Collider_Protrude_Top, m_Collider_Protrude_Bottom,
       OnLongPressIcon)

using STATUS = BTL_ICON_STATUS;

// Switches the sprite's whole scene object, not just the component.
static void Show(const Ref<Sprite>& sprite, bool flag) { sprite->Host().SetActive(flag); }

// The sprite and its animation are fetched here and used elsewhere without a check, so nothing may
// draw the panel earlier.
void BattleIcon::OnCreate() {
    m_Sprite = Get<zel::Sprite>();
    m_SpriteAnimation = Get<SpriteAnimation>();
    Reset();
}

// Turns off the face and its marks but not the status sprites or the tint. The face stays hidden
// until UpdateSprite enables it again.
void BattleIcon::resetLook() {
    m_Sprite->SetEnabled(false);
    m_SpriteAnimation->SetEnabled(false);
    Show(m_Sprite_Shell_Type, false);
    Show(m_Sprite_Shell_Type_Bg, false);
    Show(m_Sprite_FaceUp, false);
    // These two also write m_IsDispPlus and m_IsDispJammer, so the flags agree with what is shown.
    SetDispPlus(false);
    SetDispJammer(false);
    m_Shaker->SetEnabled(false);
    if (m_EnemyLook) m_EnemyLook->Clear();
}

// Its pictures follow one another from now on, if it has more than one.
void BattleIcon::animate(const std::string& frames) {
    // An empty prefix means a still picture: the animation is switched off and doesn't replace it.
    m_SpriteAnimation->SetEnabled(!frames.empty());
    m_SpriteAnimation->prefix = frames;
    m_SpriteAnimation->Play();
}

void BattleIcon::UpdateSprite() {
    m_Sprite->SetEnabled(true);
    const std::string name = BattleDef::GetIconSpriteName(m_Kind, m_Effect, m_SubEffect, m_GunType);
    m_Sprite->Set(Atlas::Find(BattleDef::GetIconAtlas(m_Kind, m_Effect, m_GunType)), name);
    Show(m_Sprite_Shell_Type, IsTypeAttack());
    Show(m_Sprite_Shell_Type_Bg, IsTypeAttack());
    if (IsTypeAttack()) {
        m_Sprite_Shell_Type->Set(BattleDef::GetGunTypeIconSpriteName(m_GunType));
        m_Sprite_Shell_Type_Bg->Set(BattleDef::GetGunTypeIconBgSpriteName(m_GunType));
    }
    // The sprite's name doubles as the prefix of its frames.
    animate(BattleDef::IsIconAnimation(m_Effect, m_SubEffect) ? name : "");
}

// ---- Its status -----------------------------------------------------------------------------------------------------

std::string BattleIcon::statusFrames() const {
    // Fills the one gap in the table's name pattern with a colour, letter or number. The pattern
    // is known only at run time, so the compiler can't check it; one that doesn't fit its argument
    // makes fmt throw.
    const auto named = [](STATUS status, const auto& part) {
        return fmt::format(
            fmt::runtime(Params::UICmn()->IconStatusParamTbl[static_cast<std::size_t>(status)]._icon_name), part);
    };
    // The near pictures start at 3: a durability of 4 still gives far, 3 gives near.
    const auto bomb = [this](const char* far, const char* near) { return m_StatusDurability < 4 ? near : far; };
    const auto status = static_cast<std::size_t>(m_TrapBadStatus);
    // A bad status beyond the table takes the first colour. A negative one becomes a huge size_t
    // and ends there too.
    const char* const colour =
        BattleDef::StatusColorNameTbl[status < std::size(BattleDef::StatusColorNameTbl) ? status : 0];
    switch (m_Status) {
        // No animated mark for these; some of them get a still picture in updateStatusIcon
        // instead.
        case STATUS::NORMAL:
        case STATUS::FLAME:
        case STATUS::FREEZE:
        case STATUS::ACID:
        case STATUS::SLUDGE:
        case STATUS::DEATH:
            return "";
        case STATUS::GRASS:
            return m_TrapBadStatus == BTL_PL_STATUS::NORMAL ? "" : named(STATUS::GRASS, colour);
        // Poison and confusion borrow the grass pattern, each with a fixed colour, so
        // m_TrapBadStatus plays no part.
        case STATUS::POISON:
            return named(STATUS::GRASS, "purple");
        case STATUS::CONFUSE:
            return named(STATUS::GRASS, "orange");
        case STATUS::DULL:
            return named(STATUS::DULL, "red");
        case STATUS::CHAIN:
            return named(STATUS::CHAIN, m_StatusDurability == 1 ? 'b' : 'a');
        case STATUS::BOMB:
            return bomb(m_IsBossEffectStatus ? "bomb_effect_red_" : "bomb_stagegimmick_green_", "bomb_timelimit_");
        case STATUS::BOMB_2:
            return bomb("bomb_normal_", "bomb_limit_");
        case STATUS::SAIBAKU:
            return bomb("saibaku_a_", "saibaku_b_");
        case STATUS::REECHE:
            return bomb("reeche_a_", "reeche_b_");
        case STATUS::ACID_BOMB:
            return bomb("acid_bomb_a_", "acid_bomb_b_");
        default:
            // The fewer hits are left, the higher the picture: durability 3 gives 0, 2 gives 1, 1
            // gives 2. The clamp keeps 5 at 0 and 0 at 2. Statuses from FREE_0 on have no mark.
            return m_Status < STATUS::FREE_0 ? named(m_Status, std::clamp(3 - m_StatusDurability, 0, 2)) : "";
    }
}

void BattleIcon::updateStatusIcon() {
    const Ptr<Atlas> atlas = Atlas::Find(BattleDef::GetStatusIconAtlas(m_Status));
    // These show a single picture on the first sprite; for all others that sprite is hidden.
    const bool still = IsFreeze() || IsAcid() || IsSludge() || m_Status == STATUS::FLAME;
    Show(m_Sprite_Status1, still);
    if (still)
        m_Sprite_Status1->Set(atlas,
                              Params::UICmn()->IconStatusParamTbl[static_cast<std::size_t>(m_Status)]._icon_name);
    // Called for every status, since a panel that was a bomb before has to lose its number.
    SetDispBombCntDown(IsBombPanel());
    if (IsBombPanel()) SetBombCntDown(m_StatusDurability);

    // Off before anything is decided, so that neither early return below leaves the old frames
    // running.
    m_SpriteAnim_Status2->SetEnabled(false);
    const std::string frames = statusFrames();
    SceneObject& mark = m_Sprite_Status2->Host();
    if (frames.empty()) {
        // Its picture stays: a performance may yet let it vanish.
        if (m_Status == STATUS::NORMAL) mark.SetScale(0.0f);
        // For a status without frames other than NORMAL, the second sprite keeps its scale and
        // picture.
        return;
    }
    // Performances may have left it anywhere.
    mark.SetPosition({});
    mark.SetScale(1.0f);
    // A blink or a fade may have left it half transparent.
    m_Sprite_Status2->SetAlpha(1);
    // Grass that silences shows one lock picture instead of frames, hence the return before the
    // animation starts.
    const bool sealed = m_Status == STATUS::GRASS && m_TrapBadStatus == BTL_PL_STATUS::SILENT;
    const std::string first = frames + "01";
    // Frames are numbered with two digits or one. For "saibaku_b_" the atlas is asked for
    // "saibaku_b_01"; if that or the atlas itself is missing, "saibaku_b_1" is used.
    m_Sprite_Status2->Set(atlas, sealed ? "skill_lock" : atlas && atlas->GetSprite(first) ? first : frames + "1");
    if (sealed) return;
    m_SpriteAnim_Status2->prefix = frames;
    m_SpriteAnim_Status2->SetEnabled(true);
    m_SpriteAnim_Status2->Play();
}

void BattleIcon::SetStatusBlink(bool flag) {
    if (flag) return m_Anim_Status2_Blink->StartAnim();
    m_Anim_Status2_Blink->StopAnim();
    // The blink may stop at any point, so full opacity is put back by hand.
    m_Sprite_Status2->SetAlpha(1);
}

void BattleIcon::SetBombCntDown(int cnt) { m_Label_BombCntDown->text = std::to_string(cnt); }
void BattleIcon::SetDispBombCntDown(bool flag) {
    m_Label_BombCntDown->Host().SetActive(flag);
    if (flag) return;
    // Hiding also ends the pulse and restores the scale, or the next countdown could begin at an
    // odd size.
    m_Anim_BombCntDown->StopAnim();
    m_Label_BombCntDown->Host().SetScale(1.0f);
}
void BattleIcon::StartAnimBombCntDown(bool is_loop) {
    // A running animation isn't restarted, and it keeps its loop setting: a call with another
    // is_loop has no effect until it ends.
    if (m_Anim_BombCntDown->IsActiveAnim()) return;
    m_Anim_BombCntDown->_IsLoop = is_loop;
    m_Anim_BombCntDown->StartAnim();
}

// ---- Other marks ----------------------------------------------------------------------------------------------------

void BattleIcon::SetDispPlus(bool flag) {
    // The picture depends on m_DopingType, so SetDoping has to come before this call. When hiding,
    // the old picture is left on the sprite.
    m_IsDispPlus = flag;
    Show(m_Sprite_Plus, flag);
    if (!flag) return;
    // Indexed by BTL_ICON_DOPING, so the order must follow that enum. Values past the end show
    // "plus".
    static constexpr const char* kNames[] = {"plus", "shell_h", "shell_paralyze", "shell_sleep", "ampul", "serum"};
    const auto doping = static_cast<std::size_t>(m_DopingType);
    // Shell doping has a picture of its own on a plain attack panel; on other panels it goes by
    // the table like the rest.
    m_Sprite_Plus->Set(m_DopingType == BTL_ICON_DOPING::SHELL && IsAttack() ? "shell_s"
                       : doping < std::size(kNames)                         ? kNames[doping]
                                                                            : "plus");
}

void BattleIcon::SetDispJammer(bool flag) {
    m_IsDispJammer = flag;
    Show(m_Sprite_Jammer, flag);
}

// IsNeutral compares with this exact colour, so the tint must come from here and nowhere else.
static constexpr Color kNeutral{0.6f, 0.6f, 0.6f, 1};

void BattleIcon::SetNeutralColor(bool flag) {
    const Color color = flag ? kNeutral : Color{1, 1, 1, 1};
    m_Sprite->color = color;
    if (m_EnemyLook) m_EnemyLook->m_Sprite_TypeEffect->color = color;
    // MapInfo reaches through the hub to the grid map, so without either only the panel itself is
    // tinted.
    if (!Sys::Battle() || !Sys::Battle()->m_GridMap) return;  // not on a board
    const BattleMapInfo& cell = MapInfo();
    // What lies on the cell is tinted along with the panel, as far as the cell has such sprites.
    if (cell.m_Sprite_Trap) cell.m_Sprite_Trap->color = color;
    if (cell.m_Sprite_Survive) cell.m_Sprite_Survive->color = color;
}
// Read back from the sprite, not from a flag: anything else that colours m_Sprite changes the
// answer.
bool BattleIcon::IsNeutral() const { return m_Sprite->color == kNeutral; }

}  // namespace zel
