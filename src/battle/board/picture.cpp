/*
 * Shows a BattleIcon as a panel: its face, status, marks, light and movement. Show() ties a
 * picture object to an icon and draws it from scratch, and Redraw() brings it up to date later.
 * The icon's row and column say where the panel belongs; Fall() moves the picture there step by
 * step and Land() ends the fall with a sound and a spring, while Place() jumps there at once.
 * Position and scale are shared by falling, tweens and shaking, so a movement stops the others
 * that would disturb it before it begins.
 */
#include "battle/board/picture.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/tween.h"
#include "app/util/rules.h"
#include "battle/board/board_picture.h"
#include "battle/board/enemy_picture.h"
#include "battle/board/performer.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/status_names.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/perform.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(PanelPicture, m_IconPerformer, m_Shaker, m_Sprite_Status1, m_Sprite_Status2, m_SpriteAnim_Status2,
       m_Anim_Status2_Pop_Alpha, m_Anim_Status2_Pop_Slide, m_Anim_Status2_Pop_Scale, m_Anim_Status2_Hide_Alpha,
       m_Anim_Status2_Hide_Slide, m_Anim_Status2_Hide_Scale, m_Anim_Status2_Over_Scale, m_Anim_Status2_Blink,
       m_Anim_Icon_Hide, m_Sprite_Plus, m_Sprite_Jammer, m_Sprite_Shell_Type, m_Sprite_Shell_Type_Bg,
       m_Label_BombCntDown, m_Anim_BombCntDown, m_Ease, m_EaseDuration, m_EaseTraceDuration, m_TracingTweenScale,
       m_AttackTweenScale, m_Collider, m_Root_Protrude, m_Collider_Protrude_Left, m_Collider_Protrude_Right,
       m_Collider_Protrude_Top, m_Collider_Protrude_Bottom, OnLongPressIcon)

using STATUS = BTL_ICON_STATUS;

static void SetShown(const Ref<Sprite>& sprite, bool flag) { sprite->Host().SetActive(flag); }

void PanelPicture::OnCreate() {
    // Clear() uses both components, so they are fetched first.
    m_Sprite = Get<zel::Sprite>();
    m_SpriteAnimation = Get<SpriteAnimation>();
    Clear();
}

void PanelPicture::Show(BattleIcon& icon, Vec2 place) {
    // The old icon may have a new picture by now; its link is cut only if it still points here.
    if (m_Icon && m_Icon->m_View == this) m_Icon->m_View = nullptr;  // whom it has shown before
    m_Icon = &icon;
    icon.m_View = this;
    Host().SetActive(true);
    Host().SetScale(1.0f);
    Host().SetPosition({place.x, place.y, 0});
    m_State = STATE::STOP;
    // This object may have shown something else before, so all marks are hidden before the parts
    // of the new icon are drawn.
    Clear();
    ShowFace();
    ShowStatus();
    ShowLight();
    ShowPlus();
}

void PanelPicture::Clear() {
    m_Sprite->SetEnabled(false);
    m_SpriteAnimation->SetEnabled(false);
    SetShown(m_Sprite_Shell_Type, false);
    SetShown(m_Sprite_Shell_Type_Bg, false);
    SetShown(m_Sprite_Plus, false);
    SetShown(m_Sprite_Jammer, false);
    m_Shaker->StopShake();
    if (m_EnemyLook) m_EnemyLook->Clear();
}

// The order matters: ShowEnemy() puts the enemy's picture and animation on the same sprite that
// ShowFace() has just filled. The other way round the face would cover the enemy.
void PanelPicture::Redraw() {
    ShowFace();
    m_Icon->IsEnemy() ? ShowEnemy() : SetDispEmStatus(false);
    ShowStatus();
}

// Its pictures follow one another from now on, if it has more than one.
void PanelPicture::animate(const std::string& frames) {
    // An empty string means a still picture: with the animation disabled, the sprite that was set
    // last stays.
    m_SpriteAnimation->SetEnabled(!frames.empty());
    m_SpriteAnimation->prefix = frames;
    m_SpriteAnimation->Play();
}

void PanelPicture::ShowFace() {
    m_Sprite->SetEnabled(true);
    const std::string name =
        BattleDef::GetIconSpriteName(m_Icon->m_Kind, m_Icon->m_Effect, m_Icon->m_SubEffect, m_Icon->m_GunType);
    m_Sprite->Set(Atlas::Find(BattleDef::GetIconAtlas(m_Icon->m_Kind, m_Icon->m_Effect, m_Icon->m_GunType)), name);
    SetShown(m_Sprite_Shell_Type, m_Icon->IsTypeAttack());
    SetShown(m_Sprite_Shell_Type_Bg, m_Icon->IsTypeAttack());
    if (m_Icon->IsTypeAttack()) {
        m_Sprite_Shell_Type->Set(BattleDef::GetGunTypeIconSpriteName(m_Icon->m_GunType));
        m_Sprite_Shell_Type_Bg->Set(BattleDef::GetGunTypeIconBgSpriteName(m_Icon->m_GunType));
    }
    animate(BattleDef::IsIconAnimation(m_Icon->m_Effect, m_Icon->m_SubEffect) ? name : "");
}

// ---- Its status -----------------------------------------------------------------------------------------------------

std::string PanelPicture::statusFrames() const {
    // The table's name is a pattern with a gap for a colour, letter or number. It is known only at
    // run time, hence fmt::runtime.
    const auto named = [](STATUS status, const auto& part) {
        return fmt::format(
            fmt::runtime(Params::UICmn()->IconStatusParamTbl[static_cast<std::size_t>(status)]._icon_name), part);
    };
    // The second name is for bombs with 3 or fewer left, the same limit at which ShowStatus() lets
    // the countdown loop.
    const auto bomb = [this](const char* far, const char* near) { return m_Icon->m_StatusDurability < 4 ? near : far; };
    const auto status = static_cast<std::size_t>(m_Icon->m_TrapBadStatus);
    // A value outside the table takes its first colour.
    const char* const colour =
        BattleDef::StatusColorNameTbl[status < std::size(BattleDef::StatusColorNameTbl) ? status : 0];
    switch (m_Icon->m_Status) {
        // These have no frames; ShowStatus() draws some of them as a still picture on the other
        // sprite.
        case STATUS::NORMAL:
        case STATUS::FLAME:
        case STATUS::FREEZE:
        case STATUS::ACID:
        case STATUS::SLUDGE:
        case STATUS::DEATH:
            return "";
        case STATUS::GRASS:
            return m_Icon->m_TrapBadStatus == BTL_PL_STATUS::NORMAL ? "" : named(STATUS::GRASS, colour);
        case STATUS::POISON:
            return named(STATUS::GRASS, "purple");
        case STATUS::CONFUSE:
            return named(STATUS::GRASS, "orange");
        case STATUS::DULL:
            return named(STATUS::DULL, "red");
        case STATUS::CHAIN:
            return named(STATUS::CHAIN, m_Icon->m_StatusDurability == 1 ? 'b' : 'a');
        case STATUS::BOMB:
            return bomb(m_Icon->m_IsBossEffectStatus ? "bomb_effect_red_" : "bomb_stagegimmick_green_",
                        "bomb_timelimit_");
        case STATUS::BOMB_2:
            return bomb("bomb_normal_", "bomb_limit_");
        case STATUS::SAIBAKU:
            return bomb("saibaku_a_", "saibaku_b_");
        case STATUS::REECHE:
            return bomb("reeche_a_", "reeche_b_");
        case STATUS::ACID_BOMB:
            return bomb("acid_bomb_a_", "acid_bomb_b_");
        default:
            // The number rises as durability falls: 3 or more gives 0, 2 gives 1, and 1 or less
            // gives 2. Statuses from FREE_0 on have no frames.
            return m_Icon->m_Status < STATUS::FREE_0
                       ? named(m_Icon->m_Status, std::clamp(3 - m_Icon->m_StatusDurability, 0, 2))
                       : "";
    }
}

void PanelPicture::ShowStatus() {
    const Ptr<Atlas> atlas = Atlas::Find(BattleDef::GetStatusIconAtlas(m_Icon->m_Status));
    const bool still =
        m_Icon->IsFreeze() || m_Icon->IsAcid() || m_Icon->IsSludge() || m_Icon->m_Status == STATUS::FLAME;
    SetShown(m_Sprite_Status1, still);
    if (still)
        m_Sprite_Status1->Set(
            atlas, Params::UICmn()->IconStatusParamTbl[static_cast<std::size_t>(m_Icon->m_Status)]._icon_name);
    SetDispBombCntDown(m_Icon->IsBombPanel());
    if (m_Icon->IsBombPanel()) {
        // The old text is kept to see whether the number changed, so that a mere redraw doesn't
        // set off the animation. Going from 5 to 4 plays it once, from 4 to 3 starts it as a loop.
        const std::string before = m_Label_BombCntDown->text;
        SetBombCntDown(m_Icon->m_StatusDurability);
        if (m_Label_BombCntDown->text != before) StartAnimBombCntDown(m_Icon->m_StatusDurability < 4);
    }

    // Switched off first, because the ways out below leave without starting new frames.
    m_SpriteAnim_Status2->SetEnabled(false);
    const std::string frames = statusFrames();
    SceneObject& mark = m_Sprite_Status2->Host();
    if (frames.empty()) {
        // Its picture stays: a performance may yet let it vanish.
        if (m_Icon->m_Status == STATUS::NORMAL) mark.SetScale(0.0f);
        return;
    }
    // Performances may have left it anywhere, and the last one may still be going.
    m_Anim_Status2_Hide_Scale->StopAnim(), m_Anim_Status2_Hide_Alpha->StopAnim();
    mark.SetActive(true);
    mark.SetPosition({});
    mark.SetScale(1.0f);
    m_Sprite_Status2->SetAlpha(1);
    const bool sealed = m_Icon->m_Status == STATUS::GRASS && m_Icon->m_TrapBadStatus == BTL_PL_STATUS::SILENT;
    const std::string first = frames + "01";
    // Frames are numbered either "01" or "1"; the second form is taken when the atlas lacks the
    // first. A sealed panel has a single still picture, so it returns before the animation starts.
    m_Sprite_Status2->Set(atlas, sealed ? "skill_lock" : atlas && atlas->GetSprite(first) ? first : frames + "1");
    if (sealed) return;
    m_SpriteAnim_Status2->prefix = frames;
    m_SpriteAnim_Status2->SetEnabled(true);
    m_SpriteAnim_Status2->Play();
}

// Ice and chains are there at once, and shrink as they go; what grows fades in and out.
static bool IsHard(STATUS status) { return status == STATUS::ICE || status == STATUS::CHAIN; }
// Goes by the icon's present status, so call it after the new one has been set and drawn.
void PanelPicture::PopStatus() {
    if (!IsHard(m_Icon->m_Status)) m_Anim_Status2_Pop_Alpha->StartAnim();
}
// The status that goes is passed in, because the icon may already have its next one. The mark is
// first put back to full size and opacity, since ShowStatus() may have shrunk it to nothing.
void PanelPicture::DropStatus(STATUS status) {
    SceneObject& mark = m_Sprite_Status2->Host();
    mark.SetPosition({});
    mark.SetScale(1.0f);
    m_Sprite_Status2->SetAlpha(1);
    if (IsHard(status)) return m_Anim_Status2_Hide_Scale->StartAnim();
    m_Anim_Status2_Hide_Alpha->EndCallback = [this] {
        // A new status may have come during the fade; its mark must not be shrunk away.
        if (m_Icon && m_Icon->m_Status == STATUS::NORMAL) m_Sprite_Status2->Host().SetScale(0.0f);
    };
    m_Anim_Status2_Hide_Alpha->StartAnim();
}

void PanelPicture::SetStatusBlink(bool flag) {
    if (flag) return m_Anim_Status2_Blink->StartAnim();
    m_Anim_Status2_Blink->StopAnim();
    // The blink may have stopped while the mark was half faded.
    m_Sprite_Status2->SetAlpha(1);
}

void PanelPicture::SetBombCntDown(int cnt) { m_Label_BombCntDown->text = std::to_string(cnt); }
void PanelPicture::SetDispBombCntDown(bool flag) {
    m_Label_BombCntDown->Host().SetActive(flag);
    if (flag) return;
    m_Anim_BombCntDown->StopAnim();
    m_Label_BombCntDown->Host().SetScale(1.0f);
}
void PanelPicture::StartAnimBombCntDown(bool is_loop) {
    // A running animation goes on as it is; is_loop counts only for a fresh start.
    if (m_Anim_BombCntDown->IsActiveAnim()) return;
    m_Anim_BombCntDown->_IsLoop = is_loop;
    m_Anim_BombCntDown->StartAnim();
}

// ---- Other marks ----------------------------------------------------------------------------------------------------

void PanelPicture::ShowPlus() {
    SetShown(m_Sprite_Plus, m_Icon->m_IsDispPlus);
    if (!m_Icon->m_IsDispPlus) return;
    static constexpr const char* kNames[] = {"plus", "shell_h", "shell_paralyze", "shell_sleep", "ampul", "serum"};
    const auto doping = static_cast<std::size_t>(m_Icon->m_DopingType);
    // SHELL on an attack panel has a name of its own. Otherwise the value is the place in the
    // list, so 4 gives "ampul", and values beyond it give "plus".
    m_Sprite_Plus->Set(m_Icon->m_DopingType == BTL_ICON_DOPING::SHELL && m_Icon->IsAttack() ? "shell_s"
                       : doping < std::size(kNames)                                         ? kNames[doping]
                                                                                            : "plus");
}

void PanelPicture::SetDispJammer(bool flag) { SetShown(m_Sprite_Jammer, flag); }

Color PanelPicture::Light() const { return m_Icon->IsNeutral() ? Color{0.6f, 0.6f, 0.6f, 1} : Color{1, 1, 1, 1}; }
void PanelPicture::ShowLight() {
    const Color color = Light();
    m_Sprite->color = color;
    if (m_EnemyLook) m_EnemyLook->m_Sprite_TypeEffect->color = color;
    // The board's marks at this cell take the same tint as the panel, and entries may be null. The
    // icon's row and column must be right before this is called.
    for (const Ref<zel::Sprite>& mark : board().MarksOf(m_Icon->m_Row, m_Icon->m_Col))
        if (mark) mark->color = color;
    board().ShowLight();
}

// ---- How it moves ---------------------------------------------------------------------------------------------------

BoardPicture& PanelPicture::board() const { return static_cast<BoardPicture&>(*Sys::Battle()->m_GridMap->m_View); }
// Comes from the icon's row and column, not from where the picture is. When the icon moves in the
// grid, this changes at once and Fall() lets the picture catch up.
Vec2 PanelPicture::cell() const { return board().PlaceOf(m_Icon->m_Row, m_Icon->m_Col); }

// All fall at the same speed, so that nobody overtakes anybody.
void PanelPicture::Fall() {
    if (m_State == STATE::FLUSH) return;
    const float ground = cell().y;
    if (m_State == STATE::STOP) {
        // A panel that trembles as it lands isn't falling.
        if (Host().Position().y < ground + board().m_IconHeight / 2) return;
        m_State = STATE::MOVE;
        m_Shaker->StopShake();
        SetColliderEnabled(false);
        // The spring changes position and scale too and would pull against the fall.
        NimbrelUtil::KillTween(m_Tweener);
        NimbrelUtil::KillTween(m_Tweener_S);
    }
    const Vec3 at = Host().Position();
    const PerformCmnParam& pace = *Params::Pfm();
    // The speed is capped after the division by GetBattleSpeed(), so a small divisor can't make
    // panels faster than IconMaxFallSpeed.
    const float speed = std::min(pace.IconFallSpeed / Sys::Battle()->GetBattleSpeed(), pace.IconMaxFallSpeed);
    const float next = at.y - speed * Clock::Nominal();
    // The last step is cut short: 30 above the cell with a step of 40 ends exactly on it and lands
    // in the same call.
    Host().SetPosition({at.x, std::max(next, ground), at.z});
    if (next <= ground) Land();
}

void PanelPicture::Land() {
    m_State = STATE::STOP;
    SetSpringTween(true);
    SetColliderEnabled(true);
    board().HearLanding();
    // Taken out of the icon as it is read, so this sound plays at one landing only.
    const std::optional<SE_NAME> own = std::exchange(m_Icon->m_Se_PopOnce, std::nullopt);
    const Ref<SoundBase> sound = own ? Sys::Sound()->PlayClipSE(*own) : nullptr;
    if (sound && own == SE_NAME::TRAP_ROCK_POP) sound->Source().SetPitch(2);
}

void PanelPicture::Place() {
    // Everything that could still move the panel is stopped before it is put in its cell.
    m_Shaker->StopShake();
    NimbrelUtil::KillTween(m_Tweener);
    NimbrelUtil::KillTween(m_Tweener_S);
    Host().SetScale(1.0f);
    Host().SetPosition({cell().x, cell().y, 0});
}

// It ends where it began, so a panel that still springs comes to rest first.
void PanelPicture::Tremble() {
    if (m_Tweener_S) Place();
    m_Shaker->StartShake();
}

void PanelPicture::Leave() {
    // Remove() deactivates the object, so this test keeps a panel from being released to the pool
    // twice.
    if (Host().ActiveSelf()) m_IconPerformer->Remove();
}

void PanelPicture::SetColliderEnabled(bool flag) {
    // Switches the components and not their objects, so the choice of sides made by
    // SetEnableProtrude() survives a fall. Some colliders may be absent.
    for (const Ref<CircleCollider>& collider : {m_Collider, m_Collider_Protrude_Left, m_Collider_Protrude_Right,
                                                m_Collider_Protrude_Top, m_Collider_Protrude_Bottom})
        if (collider) collider->SetEnabled(flag);
}

// Towards panels of other kinds there is room for the finger.
void PanelPicture::SetEnableProtrude(bool flag) {
    const std::tuple<Ref<CircleCollider>, int, int> sides[] = {{m_Collider_Protrude_Left, 0, -1},
                                                               {m_Collider_Protrude_Right, 0, 1},
                                                               {m_Collider_Protrude_Top, -1, 0},
                                                               {m_Collider_Protrude_Bottom, 1, 0}};
    // A side is opened only towards an existing neighbour of another kind. Switching on doesn't
    // close sides that no longer qualify, so switch off first when neighbours have changed. In row
    // 0 the top side would look at row -1 and is skipped.
    for (const auto& [collider, down, right] : sides) {
        if (!collider) continue;
        if (!flag) {
            collider->Host().SetActive(false);
            continue;
        }
        const int row = m_Icon->m_Row + down, col = m_Icon->m_Col + right;
        if (std::min(row, col) < 0 || std::max(row, col) >= BattleGridMap::kSize) continue;
        const Ref<BattleIcon> neighbour = Sys::Battle()->m_GridMap->GetIcon(row, col);
        if (neighbour && !NimbrelUtil::IsSameNormalizeKind(neighbour->m_Kind, m_Icon->m_Kind))
            collider->Host().SetActive(true);
    }
}

// The finger finds it at the same size, however large it is drawn.
void PanelPicture::updateProtrudeCollider() {
    constexpr float kRadius = 65;
    // Drawn at 1.5, the radius becomes 65 / 1.5, about 43.3, which covers 65 again on screen. Only
    // x is read, so the scale must be even and not 0.
    const float scale = Host().Scale().x;
    if (m_Root_Protrude) m_Root_Protrude->SetScale(1 / scale);
    if (m_Collider) m_Collider->radius = kRadius / scale;
}

void PanelPicture::scaleTo(Vec3 scale, float duration, Tween::Call completed) {
    // This overwrites m_Tweener, so callers stop the old tween first; otherwise it would run on
    // with nothing to stop it by.
    m_Tweener = Tween::Scale(&Host(), scale, duration).SetEase(m_Ease).OnComplete(std::move(completed));
}

void PanelPicture::SetTracingTween(bool flag) {
    NimbrelUtil::KillTween(m_Tweener);
    // A touched panel jumps to 1.5 and eases from there to m_TracingTweenScale; a released one
    // eases back to 1 from its present size. The colliders are fitted at once and then on each
    // update of the tween.
    if (flag) Host().SetScale(1.5f);
    updateProtrudeCollider();
    const float scale = flag ? m_TracingTweenScale : 1;
    scaleTo({scale, scale, scale}, flag ? m_EaseTraceDuration : m_EaseDuration);
    m_Tweener.OnUpdate([this] { updateProtrudeCollider(); });
}

void PanelPicture::SetAttackTween(bool flag) {
    NimbrelUtil::KillTween(m_Tweener);
    if (flag) Host().SetScale(1.0f);
    const float scale = flag ? m_AttackTweenScale : 1;
    // One call with true makes a full pulse: when the growth completes, the method calls itself
    // with false to go back to 1. Each half takes three times m_EaseDuration.
    scaleTo({scale, scale, scale}, 3 * m_EaseDuration, flag ? [this] { SetAttackTween(false); } : Tween::Call());
}

// It sags as it lands, and springs back.
void PanelPicture::SetSpringTween(bool flag) {
    // Runs in two halves of 0.1 each: down by 10 with the height at 0.9, then back to the cell at
    // full size. The end of the first scale tween starts the second half. Both targets come from
    // cell(), so the panel comes to rest exactly in its cell, even if x was off during the fall.
    NimbrelUtil::KillTween(m_Tweener);
    NimbrelUtil::KillTween(m_Tweener_S);
    if (flag) Host().SetScale(1.0f);
    const Vec3 to{cell().x, cell().y - (flag ? 10.0f : 0.0f), 0};
    m_Tweener_S = Tween::Scale(&Host(), {1, flag ? 0.9f : 1, 1}, 0.1f).SetEase(Ease::OutQuad);
    m_Tweener = Tween::Position(&Host(), to, 0.1f).SetEase(Ease::OutQuad);
    if (flag) m_Tweener_S.OnComplete([this] { SetSpringTween(false); });
}

}  // namespace zel
