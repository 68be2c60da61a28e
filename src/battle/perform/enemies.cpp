// What enemies get and leave, and the marks of the board.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/tween.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/perform/shows.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "battle/ui/boss_status.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/perform.h"
#include "engine/motion/fade.h"
#include "engine/object/template.h"

namespace zel {

// ---- Conditions -----------------------------------------------------------------------------------------------------

// Some of them say nothing to those above the board, most are only marked, and a few are said aloud.
static void ShowBossStatus(BattleShows& stage, ENEMY_CONDITION condition) {
    using enum ENEMY_CONDITION;
    // A condition in none of the three lists is marked on the boss without a shake or a word. One
    // in kNamed also shakes the boss, so it need not stand in kFelt as well.
    static constexpr ENEMY_CONDITION kSilent[] = {BURN, FEAR, BLITZ, CONFUSE, SHAKUNETSU, MUTANT, KUPPUKU},
                                     kNamed[] = {PARALYSIS, ATK_BREAK, DEF_BREAK, BIG_BOSS_TYPE_DEF_BREAK,
                                                 DARKNESS,  POISON,    STAN},
                                     kFelt[] = {BIND,           CHARM,   BIND2,       FROSTBITE, KOKUIN, ENGOKU, TENGAN,
                                                KANZASHI,       COUNTER, ARK,         KUROBOSHI, FOCUS,  MEIRAI, SHORT,
                                                SUPPORT_ATTACK, KAIJI,   WING_ATTACK, BIND3,     DENKO,  HYOSA};
    if (!stage._BtlUI || !stage._BtlUI->BossView() || std::ranges::count(kSilent, condition)) return;
    BattleUIBossStatus& boss = *stage._BtlUI->m_UIBossStatus;
    // The list tells what was tried; the boss itself tells whether it holds. Without this check a
    // condition that did not take would still be marked and announced.
    if (!boss.m_Enemy->IsConditionCheck(condition)) return;
    boss.SetDispCondition(condition, true);
    const bool named = std::ranges::count(kNamed, condition);
    if (named || std::ranges::count(kFelt, condition)) boss.Shake();
    if (!named) return;
    // A copy, since a syllable may be put into it below while the table has to stay as it is.
    std::string name = Params::UICmn()->EnemyConditionParamTb[static_cast<std::size_t>(condition)]._name;
    const EnemyParam& em = boss.m_Enemy->Param();
    // Just the three breaks have a strength; for the other conditions it is 0, which can't equal
    // kGreat, so their names stay unchanged.
    const int breaks = condition == ATK_BREAK                 ? em._break
                       : condition == DEF_BREAK               ? em._def_break
                       : condition == BIG_BOSS_TYPE_DEF_BREAK ? em._big_boss_type_def_break
                                                              : 0;
    constexpr int kGreat = 5;
    constexpr std::string_view kDown = "ダウン";
    // With a strength of 5, "大" goes directly before "ダウン", so a name of the form Xダウン is told as
    // X大ダウン. A strength of 4, or a name without that word, leaves it alone.
    if (const auto at = name.find(kDown); breaks == kGreat && at != name.npos) name.insert(at, "大");
    stage.TellAtBoss(name);
}

void BattleShows::ShowEmStatus(const List<EnemyBadStatus>& list) {
    for (const EnemyBadStatus& status : list) {
        // An entry without a target is meant for the boss. The next line then skips it, together
        // with panels whose enemy is no longer there.
        if (!status.target) ShowBossStatus(*this, status.em_status);
        if (!status.target || !status.target->m_Enemy) continue;
        BattleIcon& icon = *status.target;
        // Invalid goes before miss, and both before the mark, so one entry shows one outcome. If
        // neither is set and the enemy does not have the condition, nothing is shown.
        if (status.is_invalid)
            PictureOf(icon).CreateEffectInvalidAppearSprite();
        else if (status.is_miss)
            CreateMissLabel(icon.Host());
        else if (icon.m_Enemy->IsConditionCheck(status.em_status)) {
            PictureOf(icon).Tremble();
            PictureOf(icon).SetDispCondition(status.em_status, true);
        }
    }
}

namespace {

// What attacks leave on enemies: the flag of the result, the condition, the effect with its size, and the sound.
struct Left {
    // A pointer to a member, so that one loop can test a different flag of the result for each
    // row.
    bool BattleIconComputeResult::*flag;
    ENEMY_CONDITION condition;
    int effect;
    float scale;
    SE_NAME se;
};
// Joins the flag's name to _IsPlAtk and takes the condition separately, because the two may
// differ: Stun and Stan both lead to STAN. The remaining arguments fill effect, scale and sound in
// the order of the fields.
#define LEFT(flag, condition, ...) \
    { &BattleIconComputeResult::_IsPlAtk##flag, ENEMY_CONDITION::condition, __VA_ARGS__ }
using enum SE_NAME;
// Effect 0 means no effect and MAX_NUM no sound; such rows still set the mark. Rows are shown from
// top to bottom, and several may apply to one result.
constexpr Left kLeft[] = {
    LEFT(Electric, PARALYSIS, 41, 0.3f, EM_ATK_ELECTRIC),
    LEFT(Burn, BURN, 177, 0.4f, EM_ATK_FLAME),
    LEFT(Charm, CHARM, 141, 0.4f, HEARTGET),
    LEFT(Fear, FEAR, 233, 1, BATTLE_FEAR),
    LEFT(Stan, STAN, 207, 1, BATTLE_ASSAULT),
    LEFT(Blitz, BLITZ, 208, 1, BATTLE_BLITZ),
    LEFT(Confuse, CONFUSE, 39, 1, EM_ATK_CONFUSE),
    LEFT(Poison, POISON, 209, 1, BATTLE_POISON_DMG),
    LEFT(Darkness, DARKNESS, 205, 0.2f, BATTLE_DARK_FOG),
    LEFT(AtkDown, ATK_BREAK, 75, 0.5f, BATTLE_DARK_FOG),
    LEFT(DefDown, DEF_BREAK, 75, 0.5f, BATTLE_DARK_FOG),
    LEFT(Frostbite, FROSTBITE, 0, 1, EM_ATK_FREEZE),
    LEFT(Kokuin, KOKUIN, 0, 1, EM_ATK_SILENT),
    LEFT(Tengan, TENGAN, 0, 1, EM_ATK_SILENT),
    LEFT(Kanzashi, KANZASHI, 0, 1, EM_ATK_SILENT),
    LEFT(Shakunetsu, SHAKUNETSU, 0, 1, EM_ATK_FLAME),
    LEFT(Ark, ARK, 0, 1, EM_ATK_SILENT),
    LEFT(Kuroboshi, KUROBOSHI, 0, 1, EM_ATK_SILENT),
    LEFT(Stun, STAN, 207, 1, BATTLE_ASSAULT),
    LEFT(Freeze, FREEZE, 0, 1, EM_ATK_FREEZE),
    LEFT(Meirai, MEIRAI, 714, 1, BATTLE_MEIRAI_ATTACH),
    LEFT(ColorStun, COLOR_STUN, 0, 1, MAX_NUM),
    LEFT(Kaiji, KAIJI, 851, 1, BATTLE_HEGE_X),
    LEFT(Hyoga, HYOGA, 851, 1, BATTLE_HEGE_X),
    LEFT(Enten, ENTEN, 851, 1, BATTLE_HEGE_X),
    LEFT(Short, SHORT, 0, 1, MAX_NUM),
    LEFT(StickyBombA, STICKY_BOMB_A, 851, 1, BATTLE_HEGE_X),
    LEFT(StickyBombB, STICKY_BOMB_B, 851, 1, BATTLE_HEGE_X),
    LEFT(Kyofu, KYOFU, 851, 1, BATTLE_HEGE_X),
    LEFT(Meihyo, MEIHYO, 851, 1, BATTLE_HEGE_X),
    LEFT(Raigo, RAIGO, 851, 1, BATTLE_HEGE_X),
    LEFT(Senritsu, SENRITSU, 1092, 1, BATTLE_SENRITSU),
    LEFT(Inochiduku, INOCHIDUKU, 1116, 1, BATTLE_INOCHIDUKU_EFFECT),
    LEFT(Toubaku, TOUBAKU, 1323, 1, BATTLE_ANEINOKINIKI_EFFECT_A),
    LEFT(Genwaku, GENWAKU, 1324, 1, BATTLE_ANEINOKINIKI_EFFECT_B),
    LEFT(Hyosa, HYOSA, 1402, 1, BATTLE_HYOSA),
};

// `view` shows the marks of an enemy that stands at this place.
template <class View>
void ShowLeft(const BattleShows& stage, const BattleIconComputeResult& result, const Enemy& em, const SceneObject& at,
              View& view) {
    for (const Left& left : kLeft) {
        if (!(result.*left.flag)) continue;
        if (left.effect) stage.CreateEffect(left.effect, at, left.scale);
        // The flag says that the attack left something, but the mark follows what the enemy has at
        // this moment, so it is switched off if the condition is not there.
        view.SetDispCondition(left.condition, em.IsConditionCheck(left.condition));
        const bool party = Sys::Battle()->Setting().IsBattleModeTag();
        const SE_NAME se = party && left.condition == ENEMY_CONDITION::DARKNESS ? EM_ATK_DARKNESS : left.se;
        if (se != MAX_NUM) BattleShows::PlayHitSE(se);
    }
}

}  // namespace

// Needs both a result and an enemy on the panel, as neither is checked. Sleep has its own mark and
// setter, so it can't be a row of kLeft and follows the others here.
void BattleShows::ShowEmAtkStatus(BattleIcon& icon) {
    ShowLeft(*this, *icon.m_ComputeResult, *icon.m_Enemy, icon.Host(), PictureOf(icon));
    if (!icon.m_ComputeResult->_IsPlAtkSleeped) return;
    PictureOf(icon).SetDispSleep(icon.m_Enemy->IsSleep());
    PlayHitSE(SKILL_FULLSTOMACH_INVOKE);
}
// Effects appear at the face of the boss, and its status panel takes the marks in place of a
// panel's picture. The result is passed in, since there is no icon to read it from.
void BattleShows::ShowEmAtkStatus(BattleUIBossStatus& boss, const BattleIconComputeResult& result) {
    ShowLeft(*this, result, *boss.m_Enemy, *boss.m_Face, boss);
}

void BattleShows::updateUI_Progress() const {
    if (_BtlUI) _BtlUI->m_UIProgressBar->ApplyParam(false, false);
}

// An empty list ends the highlighting: the marks and each enemy's icon return to full alpha.
// Otherwise attackers stay at 1, those ready but not in the list get SelectingElseIconAlpha, and
// the rest fade with the marks of the board to NotReadyAttackEmIconAlpha.
void BattleShows::setEmAlphaActive(const EnemyList& list) const {
    const BattleCmnParam& battle = *Params::Battle();
    PictureOfBoard().FadeMarks(list.empty() ? 1 : battle.NotReadyAttackEmIconAlpha);
    for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList) {
        // The manager may list enemies that have no panel; there is no picture of them to change.
        if (!em->_Icon) continue;
        const bool attacks = list.Contains(em);
        PictureOf(*em->_Icon).SetAttackTween(attacks);
        PictureOf(*em->_Icon)
            .Sprite()
            ->SetAlpha(list.empty() || attacks ? 1
                       : em->IsReadyAttack()   ? battle.SelectingElseIconAlpha
                                               : battle.NotReadyAttackEmIconAlpha);
    }
}

void BattleShows::setEffect_EmAtkSpoilRecovery(const Ref<BattleIcon>& icon) {
    if (icon->m_View) CreateEffect(43, icon->Host());
}
void BattleShows::ShowEmHeal(const Ref<BattleIcon>& icon, int val, bool at_once) {
    Later(at_once ? 0 : Params::Pfm()->EffDelay_SpoilerAbsorb, [this, icon, val] {
        // Checked when the delay is over and not when the call is made, because the panel or its
        // enemy may have gone in between. A dead enemy gets neither number, effect nor sound.
        if (!icon || !icon->m_Enemy || icon->m_Enemy->IsDie()) return;
        // A heal of 0 shows no number, but the effect, the refreshed values and the sound still
        // come.
        if (val > 0) CreateDmgLabel(icon->Host(), val, BTL_NUM_COLOR::CURE_GREEN);
        setEffect_EmAtkSpoilRecovery(icon);
        icon->UpdateEmParam();
        PlayHitSE(SE_NAME::SKILL_RESTORE_INVOKE);
    });
}

// ---- Drops ----------------------------------------------------------------------------------------------------------

void BattleShows::checkAndCreateDrop(const BattleIcon& icon) {
    const BattleIconComputeResult& result = *icon.m_ComputeResult;
    if (!result._IsDrop) return;
    // Gold goes before a chest: with any gold above 0 the rank is not looked at.
    result._DropGold > 0 ? CreateGold(icon, result._DropGold) : CreateDrop(icon, result._DropRank);
}
void BattleShows::CreateDrop(const BattleIcon& icon, int rank) {
    const Ref<Sprite> chest = Instantiate(_Sprite_DropChest, &Host());
    chest->Set(BattleDef::GetDropChestSpriteName(rank));
    // The list gets its entry through this callback when the chest arrives, not now, so the count
    // changes as the chest reaches it. Ranks from 2 up have the rare sound.
    showDrop(
        icon, chest, [rank](BattleUIDropList& list) { list.AddDrop(rank, true); },
        rank >= 2 ? BATTLE_DROP_RARE : BATTLE_DROP);
}
void BattleShows::CreateGold(const BattleIcon& icon, int count) {
    const Ref<Sprite> purse = Instantiate(_Sprite_DropGold, &Host());
    // The amount stands on the purse while it lies and flies; the same count is added to the list
    // on arrival.
    purse->Host().GetBelow<Label>(true)->text = std::to_string(count);
    showDrop(
        icon, purse, [count](BattleUIDropList& list) { list.AddGold(count, true); }, PURCHASE);
}

void BattleShows::CreateBomb(const SceneObject& agent) {
    // Borrows the template of the chest and gives it another picture, so no template of its own is
    // needed.
    const Ref<Sprite> bomb = Instantiate(_Sprite_DropChest, &Host());
    const Ref<SceneObject> object = &bomb->Host();
    bomb->Set(Atlas::Find("Panels"), "bomb_normal_01");
    object->SetActive(true);
    object->SetWorldPosition(agent.WorldPosition());
    constexpr float kRises = 0.35f, kFades = 0.3f;
    Sys::Tween()->ToWithPause(Tween::Position(object, object->Position() + Vec3{0, 90}, kRises).SetEase(Ease::OutBack));
    // The fade waits until 0.2 seconds after the rise: it runs from 0.55 to 0.85, and then the
    // object is destroyed. Nothing else here removes it.
    Sys::Tween()->ToWithPause(FadeTo(bomb, 0, kFades).Delay(kRises + 0.2f).OnComplete([object] { object->Destroy(); }));
}

// It hops out of the panel, lies there until it lights up, and flies into the list, on either side of the straight way.
void BattleShows::showDrop(const BattleIcon& icon, const Ref<Sprite>& drop, std::function<void(BattleUIDropList&)> add,
                           SE_NAME se) {
    const Ref<SceneObject> object = &drop->Host();
    object->SetActive(true);
    object->SetWorldPosition(icon.Host().WorldPosition());

    // Read after the drop was put on the panel, since the hop starts from there and comes back to
    // it. The hop moves the local position, the flight further down the world position.
    const Vec3 from = object->Position();
    const auto tween = [](Tween move) { return Sys::Tween()->ToWithPause(std::move(move)); };
    tween(Tween::Position(object, from + Vec3{0, 46}, 0.18f).SetEase(Ease::OutQuad));
    // The delay equals the length of the rise, so the two moves of one position don't overlap. The
    // drop is down again at 0.48 seconds, well before it takes off at 1.2.
    tween(Tween::Position(object, from, 0.3f).SetEase(Ease::OutBounce).Delay(0.18f));

    const Ref<BattleUIDropList> list = _BtlUI ? _BtlUI->m_UIDropList : nullptr;
    // Without a list the goal is the drop's own place: it shrinks there and is destroyed at the
    // same time as if it had flown.
    const Vec3 to = list ? list->Host().WorldPosition() : object->WorldPosition();
    constexpr float kLies = 1.2f, kFlies = 0.5f;
    Later(kLies, [this, object, se] {
        if (object) CreateEffect(66, *object);
        PlaySE(se);
    });
    // Moves a single axis. Each step reads the whole position and writes back one part, so the
    // tweens for x and y can run together with different eases. The inner functions copy what they
    // use, because they run long after showDrop has returned.
    const auto fly = [&](float Vec3::*axis, Ease ease) {
        return Tween::To(
                   object, [=] { return object->WorldPosition().*axis; },
                   [=](float now) {
                       Vec3 at = object->WorldPosition();
                       at.*axis = now;
                       object->SetWorldPosition(at);
                   },
                   to.*axis, kFlies)
            .SetEase(ease)
            .Delay(kLies);
    };
    // InBack first draws back a little and InSine does not, so the axis that gets it decides to
    // which side the path bends.
    const bool above = Random::Looks().Range(0, 2) == 0;
    tween(Tween::Scale(object, {0.3f, 0.3f, 1}, kFlies).SetEase(Ease::OutSine).Delay(kLies));
    tween(fly(&Vec3::y, above ? Ease::InSine : Ease::InBack));
    // Both axes and the scale end together at 1.7 seconds, so one callback is enough. It hangs on
    // x alone; on both it would add the drop twice.
    tween(fly(&Vec3::x, above ? Ease::InBack : Ease::InSine).OnComplete([object, list, add = std::move(add)] {
        if (list) add(*list);
        object->Destroy();
    }));
}

void BattleShows::CreateBall(const SceneObject& from, const SceneObject& to, Color color, float duration, float delay,
                             std::function<void()> arrived) {
    // Balls are used again, so place and colour are set each time, or the last flight's would
    // show.
    const Ref<SceneObject> ball = _BallPool->Get();
    ball->SetActive(true);
    ball->SetWorldPosition(from.WorldPosition());
    ball->Get<Sprite>()->color = color;
    // The goal is read once, at the start; a target that moves during the delay or the flight is
    // not followed. The ball is already visible at its start while it waits.
    Tween flight = Tween::WorldPosition(ball, to.WorldPosition(), duration);
    flight.SetEase(Ease::InSine).Delay(delay).OnComplete([ball, pool = _BallPool, arrived = std::move(arrived)] {
        ball->SetActive(false);
        // The ball goes back before arrived is called, so a callback that sends another ball can
        // already use this one. The pool is captured itself, and arrived may be empty.
        pool->Release(ball);
        if (arrived) arrived();
    });
    Sys::Tween()->ToWithPause(flight);
}

// Shows the shortening and does not change any skill's turns. A ball flies from the stage to each
// skill, and where it lands 0.4 seconds later a caption appears, "-2" for 2 turns.
void BattleShows::HastenSkills(int turns) {
    if (!_BtlUI) return;
    const auto tell = [&](SceneObject& skill) {
        CreateBall(Host(), skill, {0.55f, 0.85f, 1, 1}, 0.4f, 0, [this, turns, at = Ref<SceneObject>(&skill)] {
            // The icon may be gone by the time the ball lands, so it is held as a Ref and asked
            // again.
            if (!at) return;
            CreateEffect(43, *at);
            CreateCaption(*at, BATTLE_CAPTION::PLAIN, fmt::format("-{}", turns));
        });
    };
    // In tag mode the balls go to the frames of living agents, one for each; otherwise to the
    // filled, visible icons of the skill board that are not EX skills.
    if (Sys::Battle()->Setting().IsBattleModeTag())
        return ForFrames([&](BattleUIStatusPlayer& frame) {
            if (!frame.m_PlParam->IsDie()) tell(frame.Host());
        });
    for (const Ref<BattleUISkillIcon>& skill : _BtlUI->m_UIStatus->m_SkillBoard->_SkillIcons)
        if (!skill->IsEmpty && !skill->IsExSkill && skill->Host().Active()) tell(skill->Host());
}

// ---- Marks ----------------------------------------------------------------------------------------------------------

void BattleShows::CheckPlus() {
    const SysBattle& battle = *Sys::Battle();
    const PlayerParam& leader = *battle.Setting().m_PlParam;
    const bool strong =
        leader.IsAttachment() || leader.IsLimitBreak() || leader.IsPowerHeart() || leader.IsForceLimit();
    // The order matters: m_BigBoss is used after IsExistBigBoss has said that there is one.
    const bool jammed = battle.Setting().m_IsBigBossStage && battle.m_EnemyManager->IsExistBigBoss() &&
                        battle.m_EnemyManager->m_BigBoss->IsRepairJammer();
    for (const Ref<BattleIcon>& icon : battle.m_IconManager->GetIconList()) {
        // A panel with an enemy looks at that enemy alone. Any other has the plus if it is doped
        // itself, if it is a herb while the leader is doped, or if it is an attack panel while the
        // leader is strong.
        icon->SetDispPlus(icon->m_Enemy ? icon->m_Enemy->IsAtkup()
                                        : icon->m_IsDoping || (icon->IsHerb() && leader.IsDooping()) ||
                                              (icon->m_Kind == BTL_ICON_KIND::ATTACK && strong));
        if (icon->m_View) PictureOf(*icon).SetDispJammer(jammed && icon->IsRepair());
    }
}

// Can be called with true again and again: a sound already held and an animation already running
// are not started a second time.
void BattleShows::PlayPlDying(bool flag) {
    if (!flag) {
        if (_plDyingSE) _plDyingSE->Stop();
        Anim_TexDying->StopAnim();
        Anim_TexDying->Host().SetActive(false);
        return;
    }
    if (!_plDyingSE) _plDyingSE = Sys::Sound()->PlayClipSE(PL_DYING, false, true);
    if (!Anim_TexDying->IsActiveAnim()) Anim_TexDying->StartAnim();
}

}  // namespace zel
