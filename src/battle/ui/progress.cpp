/*
 * Shows how far a battle has come: a gauge with a running mark, the enemies before the next boss,
 * a notice of a coming boss and a column of finds. SetUp must come first, as the bar reads the
 * BattleSetting it stores. After that ApplyParam works out the share that is done, and
 * applyProgress passes it on to the gauge, the mark, the enemy view and, at times, a comment.
 * SetDispBossApper changes the boss's picture and the blinking gauge apart from that. The
 * countdown and the list of finds keep their own state.
 */
#include "battle/ui/progress.h"

#include <cmath>
#include <numbers>

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/board/picture.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/ui/status.h"
#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/player/quest_data.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleUIBattleProgressBar, m_ObjCurrentMark, m_Root_BossCount, m_Root_Floor, m_Root_BossGauge, m_Label_BossCount,
       m_Label_Floor, m_Sprite_ProgressGauge, m_BossMark, m_Mark_Start_X, m_Mark_End_X, m_Anim_CurrentMark,
       m_Anim_CurrentGauge, m_Anim_Alpha_BossBlink, m_ProgressAnimation, m_EnemyProgressView)
FIELDS(BattleUIProgressAnimation, state)
FIELDS(BattleUIEnemyProgressView, Group, Boss, Skull)
FIELDS(BattleUIBossCountdown, _Label_Num, _Anim_On, _Anim_Off, OnClickSkip)
FIELDS(BattleUIDropList, m_Grid, m_Sprite_DropChestBase, m_Sprite_DropGoldBase)

// Somebody says something at each quarter.
static int LevelOf(float progress) { return std::min(static_cast<int>(progress * 4), 3) + 1; }

void BattleUIBattleProgressBar::SetUp(const Ptr<BattleSetting>& setting, const Ref<BattleUIStatus>& status_ui) {
    m_Setting = setting;
    m_StatusUI = status_ui;
    // The big boss itself counts on top of its sub-bosses: three of those make four steps.
    m_StepMax =
        setting->m_IsBigBossStage ? setting->GetStageData().QuestDiff().Sub_Boss_Count + 1 : setting->m_KeyBravoNum;
    m_Step = 0, m_Progress = 0;
    // Gauge and mark go back to the start before ApplyParam, because applyProgress begins its
    // animations from wherever they stand.
    m_Sprite_ProgressGauge->fill = 0;
    m_ObjCurrentMark->SetPosition({m_Mark_Start_X, 0});
    m_Root_BossCount->SetActive(!setting->m_IsTower);
    m_Root_Floor->SetActive(setting->m_IsTower);
    m_Root_BossGauge->SetActive(false);
    SetPlayerParam(setting->m_PlParam);
    m_EnemyProgressView->SetBossApper(nullptr, true);
    m_EnemyProgressView->Host().SetActive(!setting->m_IsBigBossStage);  // it has no companions
    if (setting->m_IsBigBossStage) {  // which needs the place; words stay as large as they were
        Host().SetPosition({-124, 412});
        Host().SetScale(0.5f);
        for (const Ref<SceneObject>& words : {m_Root_BossCount, m_Root_Floor}) {
            // The parent's 0.5 times 2 gives 1 again.
            words->SetScale(2);
            words->SetPosition({-280, 0});
        }
    }
    // Nothing has changed from the zeros set above, so only the forced update writes the labels
    // and places the enemies.
    ApplyParam(true, true);
}

void BattleUIBattleProgressBar::SetPlayerParam(const Ptr<PlayerParam>& pl_param) {
    m_ProgressAnimation->Get<Sprite>()->Set(FaceSprite(pl_param->_agent_id));
}

void BattleUIBattleProgressBar::ApplyParam(bool update, bool init) {
    const int step = m_Setting->m_KillKeySpEmList.Count();
    // Without an update the step only rises; a lower count leaves label and step as they are.
    if (update || step > m_Step) {
        m_Step = step;
        m_Label_BossCount->text = fmt::format("{}/{}", m_Step, m_StepMax);
        ApplyFloor();
    }
    const bool big = m_Setting->m_IsBigBossStage;
    const int killed = big ? m_Step : m_Setting->m_KillEmNumPerKeySpEm;
    // At least 1, as it is the divisor below.
    const int needed = std::max(big ? m_Setting->m_ConstKeySpEmIDList.Count() : m_Setting->m_EnemyNum, 1);
    // With every boss down the gauge is full, whatever the count says. Otherwise 3 of 8 gives
    // 0.375, and 10 of 8 is held at 1.
    const float progress =
        m_Step == m_StepMax ? 1 : static_cast<float>(std::min(killed, needed)) / static_cast<float>(needed);
    m_BossMark->color = progress >= 1 ? Color{1, 1, 1, 1} : Color{1, 1, 1, 0.45f};
    // An unchanged share is passed over, so repeated calls don't restart the animations.
    if (update || progress != m_Progress) m_Progress = progress, applyProgress(init);
}

void BattleUIBattleProgressBar::ApplyFloor() {
    m_Label_Floor->text = m_Setting->m_IsExTower
                              ? fmt::format("{}/{}F", m_Setting->m_TowerFloor, m_Setting->m_MaxTowerFloor)
                              : fmt::format("{}F", m_Setting->m_TowerFloor);
}

void BattleUIBattleProgressBar::applyProgress(bool init) {
    // Starts from what the gauge shows now, so a change during an animation goes on without a
    // jump.
    const float from = m_Sprite_ProgressGauge->fill, to = m_Progress;
    m_Anim_CurrentGauge->_Filled_Start = from;
    m_Anim_CurrentGauge->_Filled_End = to;
    m_Anim_CurrentGauge->EndCallback = [this] {
        m_ProgressAnimation->state = BattleUIProgressAnimation::PLAY_STATE::IDLE;
    };
    m_Anim_CurrentGauge->StartAnim();
    if (from != to) {
        using enum BattleUIProgressAnimation::PLAY_STATE;
        // The pace depends on the start and holds for the whole stretch: from 0.5 to 0.7 is RUN_1
        // throughout. The gauge's end callback puts the runner back to IDLE.
        m_ProgressAnimation->state = from >= 0.6f ? RUN_2 : from >= 0.3f ? RUN_1 : WALK;
    }
    m_EnemyProgressView->SetProgress(to, init);
    m_Anim_CurrentMark->_Pos_Start = m_ObjCurrentMark->Position();
    // With the default ends of -200 and 200, a share of 0.25 puts the mark at -100.
    m_Anim_CurrentMark->_Pos_End = {m_Mark_Start_X + (m_Mark_End_X - m_Mark_Start_X) * to, 0};
    m_Anim_CurrentMark->StartAnim();
    if (init || m_Setting->m_IsBigBossStage) return;
    // Speaks only when a higher quarter is reached: 0.2 to 0.3 goes from level 1 to 2, 0.3 to 0.4
    // says nothing, and a leap from 0.2 to 0.8 gives level 4 alone.
    if (CommentLevel() > LevelOf(from)) m_StatusUI->ShowComment(CommentLevel());
}
// LevelOf holds a full gauge at 4, where plain counting would give 5.
int BattleUIBattleProgressBar::CommentLevel() const { return LevelOf(m_Progress); }

void BattleUIBattleProgressBar::SetDispBossApper(bool flag, bool init) {
    const EnemyList& bosses = Sys::Battle()->m_EnemyManager->m_BossList;
    const auto boss = std::ranges::find_if(bosses, [](const Ptr<Enemy>& em) { return em->IsKeyBoss(); });
    // A big boss has no panel, and battles nobody watches have no pictures.
    const Ref<BattleIcon> icon = flag && boss != bosses.end() ? (*boss)->Icon() : nullptr;
    // Comes before the early return below, so the picture can change while the gauge stays on.
    // Without a picture the view gets null and shows the skull.
    m_EnemyProgressView->SetBossApper(icon && icon->m_View ? &*PictureOf(*icon).Sprite() : nullptr, init);
    if (m_Root_BossGauge->ActiveSelf() == flag) return;
    m_Root_BossGauge->SetActive(flag);
    flag ? m_Anim_Alpha_BossBlink->StartAnim() : m_Anim_Alpha_BossBlink->StopAnim();
}

void BattleUIProgressAnimation::OnFrame() {
    static constexpr struct {
        float steps, height;  // in a second
    } kPaces[] = {{0.7f, 2}, {3, 5}, {4, 7}, {5.5f, 9}};
    // The rows follow the order of PLAY_STATE; a new state needs its row at the same place.
    const auto& pace = kPaces[static_cast<std::size_t>(state)];
    // m_Time is the share of one hop and wraps at 1, while the sine goes from 0 to 1 and back.
    // WALK thus makes three hops a second, between heights 6 and 11.
    m_Time = std::fmod(m_Time + Clock::Delta() * pace.steps, 1.0f);
    Host().SetPosition({0, 6 + pace.height * std::sin(m_Time * std::numbers::pi_v<float>)});
}

void BattleUIEnemyProgressView::SetProgress(float progress, bool init) {
    const int passed = progress >= 1 ? 3 : progress >= 0.6f ? 2 : progress >= 0.3f ? 1 : 0;
    for (int i = 0; i < Group.Count(); ++i) {
        // Only those whose side has changed are animated: from one passed to two, just the second
        // enemy. When the share falls again, they come back the same way.
        if (!init && (i < passed) == (i < m_Passed)) continue;
        SceneObject& enemy = Group[i]->Host();
        show(enemy, i >= passed, init);
        const Vec3 at = enemy.WorldPosition();
        if (!init && i < passed) Sys::Effect()->CreateEffect(EFFECT_NO{23}, at.x, at.y, 0.25f);
    }
    m_Passed = passed;
}
void BattleUIEnemyProgressView::SetBossApper(const Sprite* boss, bool init) {
    // Null keeps the last picture, so it is the fallen boss that turns red, shakes and shrinks.
    if (boss) Boss->Set(boss->atlas, boss->sprite);
    // The skull's visibility serves as memory of the last call: the same answer again plays
    // neither shake nor sound.
    if (!init && (boss == nullptr) == Skull->Host().ActiveSelf()) return;
    Boss->color = boss ? Color{1, 1, 1, 1} : Color{1, 0.4f, 0.4f, 1};
    if (!boss && !init) {
        Boss->Get<ShakeActor>()->StartShake();
        Sys::Sound()->PlaySE(SE_NAME::BATTLE_BOSS_DIE);
    }
    Skull->Host().SetActive(!boss);
    show(Boss->Host(), boss, init);
    show(Skull->Host(), !boss, init);
}
void BattleUIEnemyProgressView::show(SceneObject& object, bool shown, bool init) {
    // On setting up, sizes are set at once, without a tween.
    if (init) return object.SetScale(shown ? 1 : 0);
    Tween::Scale(&object, shown ? Vec3{1, 1, 1} : Vec3{0, 0, 1}, 0.35f).SetEase(shown ? Ease::OutBack : Ease::InBack);
}

// ---------------------------------------------------------------------------------------------------------------------

void BattleUIBossCountdown::StartPerform(int num) {
    // A call while the notice is still up is ignored, and its number with it.
    if (std::exchange(_isActive, true)) return;
    Host().SetActive(true);
    _Label_Num->text = std::to_string(num);
    Sys::Sound()->SetBGMVolume(BGM_CHANNEL::MAIN_CHANNEL, 0.3f);
    Sys::Sound()->PlaySE(SE_NAME::BOSS_APPEAR_1);
    // One animation leads to the next: _Anim_On, then _Anim_Off, then end(), which also brings the
    // music back from 0.3 to full volume.
    _Anim_On->EndCallback = [this] {
        _Anim_Off->EndCallback = [this] { end(); };
        _Anim_Off->StartAnim();
    };
    _Anim_On->StartAnim();
}
void BattleUIBossCountdown::end() {
    // Both a tap and the last animation lead here; only the first to arrive does anything.
    if (!std::exchange(_isActive, false)) return;
    _Anim_On->StopAnim(), _Anim_Off->StopAnim();
    Host().SetActive(false);
    Sys::Sound()->SetBGMVolume(BGM_CHANNEL::MAIN_CHANNEL, 1);
}

// ---------------------------------------------------------------------------------------------------------------------

void BattleUIDropList::AddDrop(int rank, bool is_anim) {
    add(m_Sprite_DropChestBase, is_anim)->Set(BattleDef::GetDropChestSpriteName(rank));
}
void BattleUIDropList::AddGold(int /*count*/, bool is_anim) { add(m_Sprite_DropGoldBase, is_anim); }

Ref<Sprite> BattleUIDropList::add(const Ref<Sprite>& base, bool is_anim) {
    const Ref<Sprite> entry = Instantiate(base, &m_Grid->Host());
    entry->Host().SetActive(true);
    m_ObjList.push_back(&entry->Host());
    for (int i = 0; i < m_ObjList.Count(); ++i) {
        const Ref<SceneObject>& each = m_ObjList[i];
        // The newest is last in the list and sits at 0. With three entries and cells 40 high, the
        // oldest is at -80 and the next at -40.
        const Vec3 place{0, -m_Grid->cellHeight * static_cast<float>(m_ObjList.Count() - 1 - i)};
        // Only older entries slide down to make room; the new one is put straight at the top.
        if (is_anim && each != &entry->Host())
            Tween::Position(each, place, 0.2f).SetEase(Ease::OutQuad);
        else
            each->SetPosition(place);
    }
    // Runs even when is_anim is false, provided that the copied base has such an animation.
    if (const Ref<AnimLocalScale> pop = entry->Get<AnimLocalScale>()) pop->StartAnim();
    return entry;
}

}  // namespace zel
