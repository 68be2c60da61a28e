/*
 * Keeps the display of a boss in step with its record: life, waits, state, shield, conditions and
 * the figure itself. Open binds an enemy and builds everything through refresh; from then on the
 * Apply and Set methods each renew one part, and UpdateEmParam the numbers and the state together.
 * ApplyState is the centre for moods, as gauge, aura, wall, pose and shield follow from it. Poses
 * are held for a time and OnFrame lets them go. They all read the bound enemy, so Open comes
 * first.
 */
#include "battle/ui/boss_status.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/records/big_boss.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/ui/raid_strip.h"
#include "battle/ui/status_parts.h"
#include "data/defs/big_boss_look.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "data/player/boss_poses.h"
#include "data/player/user_setting.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(BattleUIBossStatus::Place, board, scale, card, figure, size, edge, face)
FIELDS(BattleUIBossStatus, m_Texture_Boss, m_Sprite_Type, m_Sprite_Shield, m_Shield_Gauge_Sprite, m_Sprite_SkillStandby,
       m_Anim_BossColor, m_Anim_BossScale, Anim_TexEnemy, m_Anim_State, m_Anim_Break, m_Anim_SkillTurn, m_Label_Name,
       m_Label_Hp, m_Label_Turn, m_Label_TurnText, m_Label_Countdown, m_Label_SkillTurn, m_CounterSprite_HP,
       m_CounterSprite_State, m_EmTurnObj, m_EmSkillTurnObj, m_Obj_Countdown, m_EmBreakObj, m_Shield_Gauge,
       m_Sprite_Break, m_Sprite_BurstMode, m_Sprite_State_Gray, m_Anim_Turn, m_Anim_CntDown, m_IconOrder, m_Figure,
       m_Face, m_Raid, m_Shaker, m_Aura, m_Wall, m_Label_Kin, m_Label_Awake, (m_Board, Optional), (m_Party, Optional),
       m_Above, m_Beside)

namespace {

using enum ENEMY_CONDITION;

// All that a boss can be marked with. The last one stands in front.
constexpr ENEMY_CONDITION kConditions[] = {DARKNESS,
                                           BIG_BOSS_TYPE_DEF_BREAK,
                                           SUPPORT_ATTACK,
                                           ELBSMARK,
                                           KAIJI,
                                           WING_ATTACK,
                                           SHOKI,
                                           KENBAKU,
                                           GEKIKARA,
                                           REPAIR_JAMMER,
                                           PARALYSIS,
                                           BIND,
                                           BIND2,
                                           BIND3,
                                           CHARM,
                                           POISON,
                                           STAN,
                                           ATK_BREAK,
                                           DEF_BREAK,
                                           ATKUP,
                                           ACC_ATKUP,
                                           ACC_DEFUP,
                                           FROSTBITE,
                                           KOKUIN,
                                           TENGAN,
                                           KANZASHI,
                                           SHAKUNETSU,
                                           ENGOKU,
                                           COUNTER,
                                           ARK,
                                           KUROBOSHI,
                                           FREEZE,
                                           FOCUS,
                                           MEIRAI,
                                           SHORT,
                                           ORDER_ATTACK,
                                           ORDER_DEFENSE,
                                           ORDER_SUPPORT,
                                           ORDER_BACKUP,
                                           USELESS_REPLACE,
                                           ELECTRIC_FLOOR_REPLACE,
                                           ONEIROS_DMGCUT,
                                           ONEIROS_SPDMGCUT,
                                           ONEIROS_ATKUP,
                                           ONEIROS_EVAUP,
                                           DENKO,
                                           HYOSA};

// The included table unfolds into one comparison for each status, so a status added there is found
// here too. A condition without an entry has 0 turns.
int TurnsOf(const EnemyParam& em, ENEMY_CONDITION condition) {
#define ENEMY_STATUS(field, Name, Question, name, ...) \
    if (condition == name) return em.field;
#include "battle/records/enemy_statuses.inc"
    return 0;
}

constexpr float kSize = 400;  // of the figure at rest

// An animation stopped halfway would leave its object at a chance size, so the scale is put back.
void Pulse(AnimControlBase& anim, bool flag) {
    Run(anim, flag);
    if (!flag) anim.Host().SetScale(1.0f);
}

}  // namespace

// The enemy is set before refresh, which reads it throughout, and m_IsActive too, or ApplyHP would
// do nothing. Icons of the boss before are cleared. With the aura's effect at 0 the first one
// doesn't count as a change, and with the wall down a boss that starts guarded still announces it.
void BattleUIBossStatus::Open(const Ptr<Enemy>& em) {
    m_IsActive = true;
    m_Enemy = em;
    Host().SetActive(true);
    m_IconOrder->Clear();
    m_Raid->Open();
    m_Wall->SetActive(false);
    m_AuraEffect = 0;
    refresh();
}

// The board and what lies over it become smaller. In a wide window party and board make way to the left, so that the
// boss stands beside them as large as the room allows; else it looks over the edge.
void BattleUIBossStatus::makeRoom(float seconds) {
    // Noted before the early return, or OnFrame would see a changed window in every frame.
    m_View = View::GameSize().x;
    if (m_Board.empty()) return;
    constexpr float kLeft = -600;  // where the party begins
    // Measured from the middle of the screen: what lies right of the board's edge is free, and
    // full is what the figure would like. With a window of 1600, an edge at 300 and a size of 1.5,
    // half is 800, free 500 and full 600.
    const float half = m_View / 2, free = half - m_Beside.edge, full = kSize * m_Beside.size;
    // Party and board give way by what is lacking, 100 in that example, but no further than the
    // party can go before it leaves the window, here 200. In a window narrower than 1200 that
    // limit would be negative, and std::clamp needs an upper bound that isn't below the lower one.
    float aside = std::clamp(full - free, 0.f, std::max(half + kLeft, 0.f));
    const bool beside = free + aside >= 400;
    if (!beside) aside = 0;
    const Place& place = beside ? m_Beside : m_Above;

    // Kept from the first call, before anything moves. Later shifts are counted from these places,
    // so they don't add up.
    if (m_Homes.empty())
        for (const Ref<SceneObject>& part : m_Party) m_Homes.push_back(part->Position());
    for (Tween& move : m_Moves) move.Kill();  // they would lead to where there was room before
    m_Moves.clear();
    const auto move = [this](Tween tween) { m_Moves.push_back(tween.SetEase(Ease::OutQuad)); };
    for (std::size_t i = 0; i < m_Party.size(); ++i)
        move(Tween::Position(m_Party[i], m_Homes[i] - Vec3{aside, 0, 0}, seconds));
    for (const Ref<SceneObject>& part : m_Board) {
        move(Tween::Position(part, {place.board.x - aside, place.board.y, 0}, seconds));
        move(Tween::Scale(part, {place.scale, place.scale, 1}, seconds));
    }
    const Vec3 card{place.card.x - aside, place.card.y, 0};
    Host().SetPosition(card);
    // Beside the board, the figure stands in the middle between the shifted edge and the window's
    // right side: (300 - 100 + 800) / 2 = 500.
    const Vec3 figure = beside ? Vec3{(place.edge - aside + half) / 2, 0, 0} : Vec3{place.figure.x, place.figure.y, 0};
    // The figure's place is given relative to the card, which jumps there at once while board and
    // party glide.
    m_Figure->SetPosition(figure - card);
    // The room sets the size, up to the wanted one: (500 + 100) / 400 is just 1.5.
    m_Figure->SetScale(beside ? std::min((free + aside) / kSize, place.size) : place.size);
    m_Face->SetPosition({0, place.face, 0});
}

// Conditions that have ended are passed on as well, so that their icons go. ANTI_BIO isn't in the
// list because SetDispShield looks after it.
void BattleUIBossStatus::ApplyConditions() {
    for (const ENEMY_CONDITION condition : kConditions) {
        // The question is about its blows; for these two they are others'.
        const bool helped = condition == SUPPORT_ATTACK || condition == WING_ATTACK;
        SetDispCondition(condition, helped ? TurnsOf(param(), condition) > 0 : m_Enemy->IsConditionCheck(condition));
    }
}

void BattleUIBossStatus::refresh() {
    ApplyConditions();
    makeRoom(0.6f);
    const EnemyParam& em = param();
    m_Label_Name->text = fmt::format("{}  Lv{}", EnemyDef::GetName(em._id, em._skin), em._lv);
    // Without poses, as in a simulation, the boss is a still icon, and hold and rest do nothing.
    m_Poses = Sys::Battle()->m_IsSimulated ? nullptr : PosesOf(em._id, em._lv);
    // Cleared before rest, which would otherwise keep a pose held by the boss before.
    m_PoseTime = 0, m_Falls = false;
    // The pose pictures are shown larger than the icon by kPoseRoom.
    m_Texture_Boss->width = m_Texture_Boss->height = m_Poses ? kSize * kPoseRoom : kSize;
    m_Poses ? rest()
            : m_Texture_Boss->Set(Atlas::Find(EnemyDef::GetEnemyIconAtlas(em._id, em._skin)),
                                  EnemyDef::GetIconSpriteName(em._id));
    Anim_TexEnemy->StartAnim();
    m_Sprite_Type->Set(TypeSprite(em._type));
    // A length of 0 means that the boss has no such wait, and its display is hidden.
    m_EmTurnObj->SetActive(em._atk_turn > 0);
    m_EmSkillTurnObj->SetActive(em._skill_turn > 0);
    m_Obj_Countdown->SetActive(m_Enemy->IsBoss() && EnemyDef::IsBossExt2Type(em._id, em.GetEnemyType()));
    SetEmTurnlabel();
    UpdateEmParam();
}

void BattleUIBossStatus::UpdateEmParam() {
    const EnemyParam& em = param();
    ApplyHP();
    SetEmTurn(em._rest_atk_turn);
    SetEmSkillTurn(em._rest_skill_turn);
    SetEmCntDown(em._cnt_down);
    ApplyState();
}

void BattleUIBossStatus::StartEnemyHide() {
    m_EmTurnObj->SetActive(false);
    Anim_TexEnemy->ReverseAnim();
}

// ---- Life -----------------------------------------------------------------------------------------------------------

void BattleUIBossStatus::ApplyHP(bool runs) {
    // Until Open has run there may be no enemy to read.
    if (!m_IsActive) return;
    m_Label_Hp->text = std::to_string(param()._hp);
    const float share = UniUtil::Share(param()._hp, param()._hp_max);
    runs ? m_CounterSprite_HP->StartToValue(share) : m_CounterSprite_HP->SetValue(share, true, true);
}

// ---- Waits ----------------------------------------------------------------------------------------------------------

void BattleUIBossStatus::SetEmTurn(int turn) {
    m_Label_Turn->text = std::to_string(turn);
    Pulse(*m_Anim_Turn, param()._rest_atk_turn <= 1);
}
void BattleUIBossStatus::SetEmTurnlabel() {
    const bool next_skill = EnemyDef::GetBigBossSkill(param())._skill_id != BIG_BOSS_SKILL_ID::NONE;
    // The skill is announced in place of the attack when it is one turn away and there is one to
    // come.
    m_Label_TurnText->text = next_skill && param()._rest_skill_turn == 1 ? "スキル発動まで" : "攻撃まで";
}
// A dot for every turn that it gathers strength.
void BattleUIBossStatus::SetEmSkillTurn(int turn) {
    // One dot fewer than the turns, so that the row is full when one turn is left. With 4 turns
    // and 2 to go, 2 of 3 dots are lit; with 1 to go, all 3.
    const int dots = std::max(param()._skill_turn - 1, 0), lit = std::clamp(param()._skill_turn - turn, 0, dots);
    m_Label_SkillTurn->text.clear();
    for (int i = 0; i < dots; ++i) m_Label_SkillTurn->text += i < lit ? "●" : "○";
    const bool ready = param()._rest_skill_turn <= 1;
    m_Sprite_SkillStandby->Host().SetActive(ready);
    Run(*m_Anim_SkillTurn, ready);
}
void BattleUIBossStatus::SetEmCntDown(int turn) {
    // The last three turns are shown in red and pulse.
    const bool soon = turn <= 3;
    m_Label_Countdown->text = std::to_string(turn);
    m_Label_Countdown->color = soon ? Color{1, 0, 0, 1} : Color{1, 1, 1, 1};
    Pulse(*m_Anim_CntDown, soon);
}

// ---- State ----------------------------------------------------------------------------------------------------------

// Damage fills the gauge until the boss gets angry, and empties it until an angry one breaks down.
void BattleUIBossStatus::ApplyState() {
    const EnemyParam& em = param();
    const BIG_BOSS_STATE state = em._big_boss_state;
    const bool angry = state == BIG_BOSS_STATE::ANGRY, broken = state == BIG_BOSS_STATE::BREAK;
    m_Sprite_Break->Host().SetActive(broken);
    m_Sprite_BurstMode->Host().SetActive(angry);
    m_Sprite_State_Gray->color = angry ? Color{0.5f, 0, 0, 1} : Color{1, 1, 1, 1};
    Run(*m_Anim_Break, broken);
    Run(*m_Anim_State, angry);
    // The animation may have stopped while the widget was half faded.
    if (!angry) m_Anim_State->_Widget->color.a = 1;

    const float percent = angry ? em._big_boss_down_gage : em._big_boss_up_gage;
    // The threshold is a percentage of the full life: 20 percent of 5000 is 1000. Having taken 250
    // the gauge stands at a quarter, or at three quarters when angry. Anything beyond the
    // threshold is cut off, and a broken boss shows an empty gauge.
    const int most = static_cast<int>(percent / 100 * static_cast<float>(em._hp_max));
    const float filled = UniUtil::Share(std::min(em._big_boss_state_num, most), most);
    m_CounterSprite_State->StartToValue(broken ? 0 : angry ? 1 - filled : filled);
    showAura();
    ApplyWall();
    // This sets the tint along with the picture: yellow and looping while broken, plain white once
    // the boss is calm.
    if (!angry) SetPose(broken ? BIG_BOSS_POSE::DOWN : BIG_BOSS_POSE::IDLE);
    SetDispShield(m_Enemy->IsShield());
}

// Effect and sound start at the boss's face; a simulated battle stays silent.
void BattleUIBossStatus::tell(int effect, SE_NAME se) const {
    if (Sys::Battle()->m_IsSimulated) return;
    const Vec3 at = m_Face->WorldPosition();
    Sys::Effect()->CreateEffect(Effect(effect), at.x, at.y);
    Sys::Sound()->PlaySE(se);
}

// Its own light tells how much a rapture has left; rage is red.
void BattleUIBossStatus::showAura() {
    const EnemyParam& em = param();
    const int effect = static_cast<int>(EnemyDef::GetGuerrilaAuraEffectId(em._id, em.GetRateHP()));
    const bool angry = em._big_boss_state == BIG_BOSS_STATE::ANGRY;
    const std::uint32_t light = angry           ? 0xff4a30
                                : effect == 520 ? 0x5a90ff
                                : effect == 521 ? 0xa070ff
                                : effect == 522 ? 0xff70c0
                                : effect == 523 ? 0xff9040
                                : effect == 340 ? 0x9a5aff
                                                : 0xffd070;
    m_Aura->Host().SetActive(angry || em._is_aura);
    // The new effect is stored even when there is no aura to show, so the next comparison is with
    // the latest one. A change from 520 to 521 is told, the first one after Open, from 0, is not.
    if (const int before = std::exchange(m_AuraEffect, effect); em._is_aura && before > 0 && before != effect) {
        tell(529, SE_NAME::BATTLE_RAPTURE_AURA_CHANGE);
    }
    m_Aura->color = Color::Hex(light);
    std::string kin;
    // Types without a name are left out, and the dot goes between names alone, never before the
    // first.
    for (const BIG_BOSS_TYPE type : em.BigBossTypeMulti())
        if (const std::string name = EnemyDef::GetBigBossTypeName(type); !name.empty())
            kin += (kin.empty() ? "" : "・") + name;
    m_Label_Kin->text = em._is_barrier_change && !kin.empty() ? "結界：" + kin : kin;
    const int awake = em._big_boss_sp_states.Count();
    m_Label_Awake->text = awake > 0 ? fmt::format("覚醒×{}", awake) : "";
}

void BattleUIBossStatus::ApplyWall() {
    const bool guarded = EnemyDef::GetBigBossPower(param()).damage < 1 && param()._transform_no == 2;
    // Whether the wall stands is itself the memory of the last call, so effect and sound come once
    // at each change, however often the state is applied.
    if (guarded == m_Wall->Active()) return;
    m_Wall->SetActive(guarded);
    guarded ? tell(438, SE_NAME::BATTLE_BOSS_BARRIER) : tell(439, SE_NAME::BATTLE_BOSS_BARRIER_BREAK);
}

// ---- Poses ----------------------------------------------------------------------------------------------------------

void BattleUIBossStatus::SetPose(BIG_BOSS_POSE pose) {
    // A blow or a skill leaves the tint alone, while the other poses set it. The loop flag is set
    // before setBossColor, because that starts the animation.
    switch (pose) {
        case BIG_BOSS_POSE::ATTACK:
            hold("attack", 0.8f);
            return m_Anim_BossScale->StartAnim();
        case BIG_BOSS_POSE::SKILL:
            hold("skill", 1.6f);
            return m_Anim_BossScale->StartAnim();
        case BIG_BOSS_POSE::DAMAGE:
            hold("damage", 0.6f);
            // Lets rest show a dead boss lying down once this pose is over.
            m_Falls = true;
            m_Anim_BossColor->_IsLoop = false;
            return setBossColor({1, 0, 0, 1}, true);
        case BIG_BOSS_POSE::DOWN:
            rest();
            m_Anim_BossColor->_IsLoop = true;
            return setBossColor({1, 0.92f, 0.016f, 1}, true);
        default:
            rest();
            return setBossColor({1, 1, 1, 1}, false);
    }
}
// Unlike the DAMAGE pose it neither tints the boss nor lets a dead one fall.
void BattleUIBossStatus::Flinch() {
    Shake();
    hold("damage", 0.5f);
}

// For a moment, a little longer than until the next blow or skill may begin; then it stands as its state wants it.
void BattleUIBossStatus::hold(const char* pose, float seconds) {
    // A later pose replaces the one before along with its time.
    if (!m_Poses) return;
    m_Texture_Boss->Set(m_Poses, pose);
    m_PoseTime = seconds;
}
void BattleUIBossStatus::rest() {
    // A held pose is not disturbed, and a boss that is dead but has not fallen yet keeps its last
    // picture.
    if (!m_Poses || m_PoseTime > 0 || (m_Enemy->IsDie() && !m_Falls)) return;
    constexpr float kWeak = 31;  // per cent of its life
    const BIG_BOSS_STATE state = param()._big_boss_state;
    // The first match wins: lying down goes before anger, and an angry boss doesn't look weak
    // however little life it has.
    const char* pose = state == BIG_BOSS_STATE::BREAK || m_Enemy->IsDie() ? "down"
                       : state == BIG_BOSS_STATE::ANGRY                   ? "angry"
                       : param().GetRateHP() < kWeak                      ? "weak"
                                                                          : "idle";
    m_Texture_Boss->Set(m_Poses, pose);
}
void BattleUIBossStatus::OnFrame() {
    // The window has changed its width, so everything is placed anew without gliding.
    if (m_View != View::GameSize().x) makeRoom(0);
    if (!m_Poses) return;
    // Time is taken off just while a pose is held, so rest is called once, in the frame in which
    // it runs out.
    if (m_PoseTime > 0 && (m_PoseTime -= Clock::Delta()) <= 0) rest();
    // The setting stops the breathing alone; held poses have been dealt with above.
    if (CurrentSettings()._StopBossAnimation) return;
    // The phase is added up frame by frame, so a change of mood alters the pace without a jump. A
    // breath takes about 2.5 seconds, or about 1 when angry, and changes the height by 1.5 percent
    // either way.
    m_Breath += Clock::Delta() * (param()._big_boss_state == BIG_BOSS_STATE::ANGRY ? 6.f : 2.5f);
    m_Texture_Boss->height = kSize * kPoseRoom * (1 + 0.015f * std::sin(m_Breath));
}
void BattleUIBossStatus::setBossColor(Color color, bool is_anim) {
    // A running animation would paint over the new colour, so it is stopped first. The colour is
    // also where the next run begins.
    m_Anim_BossColor->StopAnim();
    m_Texture_Boss->color = m_Anim_BossColor->_Color_Start = color;
    if (is_anim) m_Anim_BossColor->StartAnim();
}

// While it has a shield, that is what counts.
void BattleUIBossStatus::SetDispShield(bool flag) {
    const float left = UniUtil::Share(param()._durability, param()._durability_max);
    // With 70 percent of its durability left the shield has the first picture, with 50 the second
    // and with 20 the third.
    m_Sprite_Shield->Set(left > 0.66f ? "barrier_a" : left > 0.33f ? "barrier_b" : "barrier_c");
    m_Shield_Gauge_Sprite->fill = left;
    m_Sprite_Shield->Host().SetActive(flag);
    m_Shield_Gauge->SetActive(flag);
    // The two exclude each other: the break display returns when the shield is gone.
    m_EmBreakObj->SetActive(!flag);
    SetDispCondition(ANTI_BIO, flag);
}

// ---- Conditions -----------------------------------------------------------------------------------------------------

void BattleUIBossStatus::SetDispCondition(ENEMY_CONDITION condition, bool flag) {
    // The table is indexed by the condition's number, so its rows have to keep the order of the
    // enum.
    const UIEnemyConditionParam& icon = Params::UICmn()->EnemyConditionParamTb[static_cast<std::size_t>(condition)];
    const int number = condition == ACC_ATKUP   ? param()._acc_atkup_step  // they grow step by step
                       : condition == ACC_DEFUP ? param()._acc_defup_step
                                                : TurnsOf(param(), condition);
    flag ? m_IconOrder->AddIcon(icon, number) : m_IconOrder->RemoveIcon(icon);
}

}  // namespace zel
