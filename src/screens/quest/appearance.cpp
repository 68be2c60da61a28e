#include "screens/quest/appearance.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/names/se_name.h"
#include "data/player/boss_poses.h"
#include "engine/motion/tween.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"
#include "ui/common/banners.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(AppearanceShow, Face, Rays, Mark, Label_Big, OnClickSkip)
FIELDS(SuddenWindow, Face, Label_Desc, OnClickMove)
FIELDS(UnknownWindow, Face, Label_Title, Label_Level, Button_Level, OnClickMove, OnClickFlee, OnClickLevel)
FIELDS(LevelWindow, List_Levels, OnClickRow)

static EntityBigBossData SampleBoss(ENEMY_ID boss, int lv) {
    EntityBigBossData data;
    data.enemy_id = boss;
    data.lv = lv;
    return data;
}
PREVIEW(SuddenWindow, SampleBoss(ENEMY_ID::COCKATRICE_A, 60))
PREVIEW(UnknownWindow, SampleBoss(ENEMY_ID::RAPTURE_1, 700))
PREVIEW(LevelWindow, 300, 700, 700)

// ---- How it comes ---------------------------------------------------------------------------------------------------

void AppearanceShow::OnOpen(const EntityBigBossData& boss) {
    if (const Ptr<Atlas> poses = PosesOf(boss.enemy_id, boss.lv)) Face->Set(poses, "attack");
    play(boss.enemy_id);
}

Routine AppearanceShow::play(ENEMY_ID boss) {
    const HeldNotices held;
    const bool is_unknown = EnemyDef::IsBigBossAgentRapture(boss);
    // Each kin has its own light.
    const Color light = !is_unknown                                ? Color{1, 0.25f, 0.2f, 0.8f}
                        : EnemyDef::IsBigBossFortressRapture(boss) ? Color{0.9f, 0.1f, 0.3f, 0.8f}
                        : EnemyDef::IsBigBossTeamRapture(boss)     ? Color{0.15f, 0.8f, 0.35f, 0.8f}
                        : EnemyDef::IsBigBossSoloRapture(boss)     ? Color{0.95f, 0.8f, 0.2f, 0.8f}
                                                                   : Color{0.6f, 0.1f, 0.9f, 0.8f};
    const SE_NAME sound = is_unknown || EnemyDef::IsBigBossFortress(boss) ? SE_NAME::ANIMATION_UNKNOWN_APPEARANCE
                                                                          : SE_NAME::BOSS_APPEAR_2;
    constexpr Color kShadow{0.04f, 0.02f, 0.1f, 1};
    const Ref<SceneObject> face = &Face->Host(), rays = &Rays->Host(), mark = &Mark->Host();
    Label_Big->text = is_unknown ? "UNKNOWN" : "襲来！";
    Rays->color = light;
    Face->color = kShadow;
    face->SetScale(0.2f);
    mark->SetScale(0.01f);
    Label_Big->Host().SetScale(0.01f);
    co_await Seconds(0.3f);
    m_MaySkip = true;
    Sys::Sound()->PlaySE(sound);
    Tween::Scale(mark, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
    Tween::Rotation(rays, {0, 0, 60}, 3);
    Tween::Scale(face, {1, 1, 1}, 1.1f).SetEase(Ease::OutCubic);
    const auto moves = [this, since = 0]() mutable { return m_IsSkipped || ++since > 66; };
    co_await Until(moves);
    if (!m_IsSkipped) {
        if (!is_unknown) Face->color = Color();  // the others stay a shadow
        mark->SetActive(false);
        Sys::Sound()->PlaySE(sound);  // once more, now that it stands there
        Tween::Scale(&Label_Big->Host(), {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
        const auto stands = [this, since = 0]() mutable { return m_IsSkipped || ++since > 72; };
        co_await Until(stands);
    }
    m_MaySkip = false;
    if (m_IsSkipped) co_await Seconds(0.5f);
    Answer();
}
void AppearanceShow::OnClickSkip() {
    if (!std::exchange(m_MaySkip, false)) return;
    m_IsSkipped = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_006_RETURN);
}

// ---- Whether to face it ---------------------------------------------------------------------------------------------

void SuddenWindow::OnOpen(const EntityBigBossData& boss) {
    if (const Ptr<Atlas> poses = PosesOf(boss.enemy_id, boss.lv)) Face->Set(poses, "idle");
    Label_Desc->text =
        fmt::format("{}が襲来しました\n今すぐ戦いに行きますか？", EnemyDef::GetName(boss.enemy_id, ENEMY_SKIN::NORMAL));
}

void UnknownWindow::OnOpen(const EntityBigBossData& boss) {
    if (const Ptr<Atlas> poses = PosesOf(boss.enemy_id, boss.lv)) Face->Set(poses, "idle");
    Face->color = {0.15f, 0.08f, 0.25f, 1};
    const bool is_new = boss.last_log_id.empty();
    m_First = boss.lv;
    m_Lowest = is_new ? EnemyDef::GetBigBossRaptureMinLevel(boss.enemy_id, "") : boss.lv;
    Label_Title->text = is_new ? "！UNKNOWN発見！" : "！UNKNOWN再発見！";
    Button_Level->SetActive(m_Lowest != m_First);
    choose(m_First);
}
void UnknownWindow::choose(int lv) {
    m_Level = lv;
    Label_Level->text = fmt::format("Lv {}", lv);
}
Routine UnknownWindow::OnClickLevel() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const int lowest = m_Lowest, highest = m_First, now = m_Level;
    const std::optional<int> lv = co_await Open<LevelWindow>(lowest, highest, now);
    if (lv) choose(*lv);
}
Routine UnknownWindow::OnClickFlee() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_004_CANCEL);
    const bool sure = co_await Confirm("確認", "UNKNOWNから逃げますか？\n逃げると、もう会えません", "逃げる", "もどる");
    if (sure) Answer({.flees = true});
}

void LevelWindow::OnOpen(int lowest, int highest, int chosen) {
    constexpr int kStep = 100;
    m_Chosen = chosen;
    for (int lv = lowest; lv <= highest; lv += kStep) m_Levels.push_back(lv);
    List_Levels->Show(m_Levels.Count(), Bound(this, [this](SceneObject& row, int i) {
                          const int lv = m_Levels[i];
                          row.FindBelow("Level")->Get<Label>()->text = fmt::format("Lv {}", lv);
                          row.FindBelow("Chosen")->SetActive(lv == m_Chosen);
                      }));
}
void LevelWindow::OnClickRow(int row) {
    const int lv = m_Levels[row];
    if (lv == m_Chosen) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Answer(lv);
}

}  // namespace zel
