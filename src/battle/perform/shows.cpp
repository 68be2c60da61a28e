// Numbers, words and banners; the other shows are in hits.cpp, agents.cpp and enemies.cpp.
#include "battle/perform/shows.h"

#include <cmath>

#include "app/services/input.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/step_results.h"
#include "battle/ui/cutins.h"
#include "battle/ui/stage_effect.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/params/perform.h"
#include "engine/object/clock.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleUIBanner, _Label, _Label_Small, _Band, _Sign)
FIELDS(BattleShows, _DmgObjPool, _CaptionPool, _BallPool, _Sprite_DropChest, _Sprite_DropGold, _Banner, _UISkillCutin,
       _UISkillCutinBigBoss, _UISkillCutinTag, _UICation, _UISpCation, _UIStageEffect, _ToastLabel, _BossFaceUp,
       Anim_TexDying)

namespace {

struct Caption {
    const char* text;
    std::uint32_t color;
    float scale = 1, height = 92;  // above a panel
};
// Looked up by the number of the BATTLE_CAPTION, so rows must stand in the order of that enum.
// Scale and height may be left out: OVER KILL is drawn at 0.72 and keeps the height of 92.
constexpr Caption kCaptions[] = {{"MISS", 0xc4dcff},
                                 {"OVER KILL", 0xff7a4a, 0.72f},
                                 {"ノーダメージ", 0xd8e4ff},
                                 {"吸収", 0x9affb0},
                                 {"即死無効", 0xe0c8ff},
                                 {"異常無効", 0xe0c8ff},
                                 {"罠無効", 0xe0c8ff},
                                 {"地形無効", 0xe0c8ff},
                                 {"攻撃UP", 0xff9a6a},
                                 {"リペア", 0x9affb0},
                                 {"エナジーUP", 0x8ad0ff},
                                 {"リペアUP", 0x9affb0},
                                 {"ARMOR BREAK", 0xff8a5a, 1.2f},
                                 {"ARMOR OK", 0x9ae0ff, 1.1f},
                                 {"斬撃", 0xffe08a, 1.2f, 44},
                                 {"刺突", 0xffe08a, 1.2f, 44},
                                 {"打撃", 0xffe08a, 1.2f, 44},
                                 {"", 0xffffff, 1, 44},
                                 {"", 0xffffff}};

// As a speed this ends a banner on the next frame: at 60 frames a second one step is 1000 / 60 /
// 0.8, about 21 times the whole run. OnFrame also compares with this very value to know that the
// sound must stop.
constexpr float kAtOnce = 1000;
struct Banner {
    const char* text;
    std::uint32_t color;
    float hurried = 1;                  // how fast it goes after a tap
    const char* for_unknown = nullptr;  // raptures whom nobody has seen before
};
// Looked up by the number of the BATTLE_BANNER, so the order must follow that enum. Rows that
// leave `hurried` at 1, like QUEST CLEAR, take no notice of taps.
constexpr Banner kBanners[] = {{"QUEST START", 0xffe6a0, 2},
                               {"", 0xd8e8ff, 2},
                               {"QUEST CLEAR", 0xffe27a},
                               {"BOSS KILL", 0xffb45a},
                               {"EMERGENCY", 0xff5a5a, kAtOnce, "UNKNOWN"},
                               {"BOSS DEFEAT", 0xffe27a, 2, "UNKNOWN DEFEAT"},
                               {"BOSS ESCAPE", 0xb8c4e0, 2, "UNKNOWN ESCAPE"},
                               {"ENERGY MAX", 0x7ad8ff, kAtOnce},
                               {"LIMIT COMBO", 0xff9ae0}};

}  // namespace

// ---- Where things show ----------------------------------------------------------------------------------------------

void BattleShows::SetUp() {
    // Until this has run there is no controller, and Frame() finds nobody.
    _BtlUI = Sys::Battle()->m_UIController->Get<BattleUIController>();
    paintEffects();
}

// Null means that there is nothing to show on: no UI yet, a number past the last frame, or a frame
// without an agent. A negative target counts as 0, the first frame.
Ref<BattleUIStatusPlayer> BattleShows::Frame(int target) const {
    if (!_BtlUI) return nullptr;
    const List<Ref<BattleUIStatusPlayer>>& frames = _BtlUI->m_UIStatus->PlStatusFrames();
    const auto at = static_cast<std::size_t>(std::max(target, 0));
    return at < frames.size() && frames[at]->IsSetAgent() ? frames[at] : nullptr;
}
// There is a place in any case: what has no frame shows at the object of BattleShows itself.
SceneObject& BattleShows::PlaceOf(int target) const {
    const Ref<BattleUIStatusPlayer> frame = Frame(target);
    return frame ? frame->Host() : Host();
}
void BattleShows::ForFrames(const std::function<void(BattleUIStatusPlayer&)>& call) const {
    // The walk ends at the first frame that Frame() refuses, so agents are expected to fill the
    // frames from the front: with a gap at 1, an agent at 2 would not be visited.
    for (int i = 0; const Ref<BattleUIStatusPlayer> frame = Frame(i); ++i) call(*frame);
}
void BattleShows::RestoreFrames() const {
    ForFrames([](BattleUIStatusPlayer& frame) {
        frame.Restore_HPAnim();
        frame.Restore_DURAnim();
        frame.ApplyArmorBreak();
        frame.ApplyHappouBarrier(true);
    });
    if (_BtlUI) _BtlUI->m_UIStatus->ApplyAbnormalStIcon(false);
    if (_BtlUI && _BtlUI->BossView()) _BtlUI->m_UIBossStatus->ApplyWall();
}

// ---- Numbers and words ----------------------------------------------------------------------------------------------

// Great shadows leave the board less room: what shows over its panels is as much smaller.
static float SizeOn(const SceneObject& anchor) {
    // Only panels shrink their pop-ups; agents and bosses get 1. The size is read from the parent
    // of the board's picture: if that stands at 0.8, a word of scale 1.2 comes out at 0.96.
    const Ref<SceneObject> room = anchor.Get<PanelPicture>() ? PictureOfBoard().Host().Parent() : nullptr;
    return room ? room->Scale().x : 1;
}

// Objects from the pool still have the scale and tilt of their last use, so both are set anew
// before anything else. A caller who wants a tilt must therefore set it after this. From here on
// the pop-up takes its position from the anchor.
template <class T>
Ref<T> BattleShows::take(const Ref<Pool>& pool, SceneObject& anchor, float scale) {
    const Ref<T> pop_up = pool->Get()->Get<T>();
    pop_up->Host().SetScale(scale * SizeOn(anchor));
    pop_up->Host().SetRotation({});
    pop_up->_Anim_Pos->_Trans_Src = &anchor;
    return pop_up;
}

// Makes the callback that hands a pop-up back when its action ends. It keeps its own references to
// pool and object, since it runs long after the caller has returned. The pool must be the one that
// the object was taken from.
static auto Back(const Ref<Pool>& pool, const Component& pop_up) {
    return [pool, object = Ref<SceneObject>(&pop_up.Host())] {
        object->SetActive(false);
        pool->Release(object);
    };
}

// Numbers and words stay where they begin: while the stage trembles, that would put them on each other.
Vec3 BattleShows::stageShake() const { return _BtlUI ? _BtlUI->m_CamShakeActor->m_Target->Position() : Vec3{}; }

Ref<BattleUIParameterNum> BattleShows::CreateDmgLabel(SceneObject& anchor, int val, BTL_NUM_COLOR color, float scale,
                                                      bool random_pos) {
    const Ref<BattleUIParameterNum> number = take<BattleUIParameterNum>(_DmgObjPool, anchor, scale);
    number->StartAction(val, color, 0, Back(_DmgObjPool, *number));
    number->SetDiffPos(stageShake() * -1);
    const PerformCmnParam& pfm = *Params::Pfm();
    // Even to both sides: a most of 20 gives something from -20 to 20.
    const auto spread = [](float most) { return Random::Looks().Range(-most, most); };
    if (random_pos) number->SetDiffPos({spread(pfm.DmgLabelPos_RandX), spread(pfm.DmgLabelPos_RandY)});
    return number;
}
// A number on an agent's frame: tilted, and at three quarters of the size unless it is a tag
// battle. The tilt comes after CreateDmgLabel, because taking the number from the pool sets it
// straight.
Ref<BattleUIParameterNum> BattleShows::CreatePlDmgLabel(SceneObject& anchor, int val, BTL_NUM_COLOR color) {
    constexpr float kAlone = 0.75f;
    const bool party = Sys::Battle()->Setting().IsBattleModeTag();
    const Ref<BattleUIParameterNum> number = CreateDmgLabel(anchor, val, color, party ? 1 : kAlone);
    number->Host().SetRotation({0, 0, -9});
    number->SetDispDamage(true);
    return number;
}

// A text that is given replaces the one in the table, while colour and scale still come from the
// row. `higher` counts over panels and the like only; over agents and bosses the height is fixed.
void BattleShows::CreateCaption(SceneObject& anchor, BATTLE_CAPTION caption, const std::string& text, float higher) {
    const Caption& look = kCaptions[static_cast<std::size_t>(caption)];
    const Ref<BattleUISimpleLabel> words = take<BattleUISimpleLabel>(_CaptionPool, anchor, look.scale);
    words->_Word = text.empty() ? look.text : text;
    words->_Label->color = Color::Hex(look.color);
    // Words leave the numbers to be read; in a party they leave the neighbours alone, too.
    const bool is_agent = anchor.Get<BattleUIStatusPlayer>() != nullptr;
    // The label is scaled as a whole, so its width is divided by the scale to take up the same
    // room: at 1.2 it is 150, which is seen as 180. The narrow form is used only if there is a
    // second agent beside the first.
    words->_Label->width = is_agent && Frame(1) ? static_cast<int>(180 / look.scale) : 320;
    const bool is_boss = anchor.GetAbove<BattleUIBossStatus>() != nullptr;  // there the screen ends soon
    // The boss is asked about first, so its height holds whatever else the anchor is. Over a
    // panel, a row with height 44 and `higher` of 20 gives 64.
    const float height = is_boss                                   ? 80
                         : !is_agent                               ? look.height + higher
                         : caption == BATTLE_CAPTION::SHIELD_BREAK ? 200
                                                                   : kOverNumbers;
    // The offset goes against the tremble: with the stage at (4, -3) and a height of 92 it is (-4,
    // 95).
    const Vec3 place = Vec3{0, height, 0} - stageShake();
    words->_Anim_Pos->_Ofs_X = place.x, words->_Anim_Pos->_Ofs_Y = place.y;
    words->StartAction(Back(_CaptionPool, *words));
    constexpr float kRise = 30;  // not through the numbers
    // It is put 30 below its place to begin with, so a word whose place is 92 above a panel starts
    // at 62.
    words->Host().SetWorldPosition(anchor.ToWorld(place - Vec3{0, kRise, 0}));
}
// There is one label for all toasts: a new text takes the place of the one still showing, and the
// fade is started again.
void BattleShows::CreateToastLabel(const std::string& text) {
    _ToastLabel->text = text;
    _ToastLabel->Get<AnimUIWidgetAlpha>()->StartAnim();
}

// 3 is written x3, 1.5 x1.5.
void BattleShows::CreateBonusLabel(const Ref<BattleIcon>& icon, float bonus_num) {
    // Rounded to one decimal, halves away from zero: 1.26 becomes 12.6, then 13, and is written
    // x1.3.
    CreateCaption(icon->Host(), BATTLE_CAPTION::WORTH, fmt::format("x{}", std::round(bonus_num * 10) / 10));
}
void BattleShows::CreateHalfLabel(const Ref<BattleIcon>& icon, float bonus_num) { CreateBonusLabel(icon, bonus_num); }
void BattleShows::CreateHammerLabel(const Ref<BattleIcon>& icon) {
    CreateCaption(icon->Host(), BATTLE_CAPTION::HAMMER);
}
void BattleShows::CreateThrustLabel(const Ref<BattleIcon>& icon) {
    CreateCaption(icon->Host(), BATTLE_CAPTION::THRUST);
}
void BattleShows::CreateSwordLabel(const Ref<BattleIcon>& icon) { CreateCaption(icon->Host(), BATTLE_CAPTION::SWORD); }

// The face is a copy with the panel's picture and position, so it can fade by itself whatever
// becomes of the panel.
void BattleShows::CreateBossFaceupSprite(BattleIcon& icon) {
    if (m_IsInstant) return;
    const Ref<Sprite> face = Instantiate(_BossFaceUp, &Host());
    face->Set(PictureOf(icon).Sprite()->atlas, PictureOf(icon).Sprite()->sprite);
    face->Host().SetWorldPosition(icon.Host().WorldPosition());
    const Ref<AnimUISpriteAlpha> fade = face->Get<AnimUISpriteAlpha>();
    // It was made for this one fade and belongs to no pool, so it is destroyed at the end. The
    // callback is set before the fade starts, so that no end can be missed.
    fade->EndCallback = [object = Ref<SceneObject>(&face->Host())] { object->Destroy(); };
    fade->StartAnim();
}

// ---- Banners --------------------------------------------------------------------------------------------------------

Ref<BattleUIBanner> BattleShows::PlayBanner(BATTLE_BANNER banner, const std::string& small, std::optional<SE_NAME> se) {
    // The banner is returned even when nothing is played, so callers may go on using it without
    // asking.
    if (m_IsInstant) return _Banner;
    const Banner& look = kBanners[static_cast<std::size_t>(banner)];
    const BattleSetting& battle = Sys::Battle()->Setting();
    // Both must hold: an unknown boss that is no agent rapture keeps the usual words. So do
    // banners whose row has no text for the unknown, such as QUEST CLEAR.
    const bool is_unknown = battle.m_BigBossBattleIsAgentRapture && battle.m_BigBossBattleIsUnknown;
    const std::string text = is_unknown && look.for_unknown ? look.for_unknown : look.text;
    // Without a text of its own it is no small matter.
    _Banner->Play(text.empty() ? small : text, text.empty() ? "" : small, Color::Hex(look.color));
    // Speed and sound must be set after Play(), which puts the one back to 1 and lets go of the
    // other.
    _Banner->m_Hurried = look.hurried;
    if (se) _Banner->m_Sound = Sys::Sound()->PlaySE(*se);
    return _Banner;
}

void BattleShows::CheckStageSkillEffect() {
    if (!m_IsInstant) _UIStageEffect->ApplyParam();
}
void BattleShows::FlareTerrain() const {
    if (!m_IsInstant) _UIStageEffect->Flare();
}

void BattleShows::PlaySkillCutin(SKILL_ID skill) {
    if (m_IsInstant) return;
    // In a tag battle the cut-in isn't told which skill it is for.
    Sys::Battle()->Setting().IsBattleModeTag() ? _UISkillCutinTag->StartPerform() : _UISkillCutin->StartPerform(skill);
}
void BattleShows::PlayBossCutin(ENEMY_ID boss, BIG_BOSS_SKILL_ID skill) {
    if (!m_IsInstant) _UISkillCutinBigBoss->StartPerform(boss, skill);
}
void BattleShows::PlayCaution(bool is_last) {
    if (!m_IsInstant) (is_last ? _UISpCation : _UICation)->StartPerform();
}
// All five must be still. When battles run instantly none is started, so whoever waits for this
// isn't held up by them.
bool BattleShows::IsCutinEnd() const {
    return !(_UISkillCutin->IsActive() || _UISkillCutinBigBoss->IsActive() || _UISkillCutinTag->IsActive() ||
             _UICation->IsActive() || _UISpCation->IsActive());
}

// In with a blow, a slow drift, and out.
void BattleUIBanner::Play(const std::string& text, const std::string& small, Color color) {
    _Label->text = text;
    _Label->color = color;
    _Label_Small->text = small;
    _Time = 0;
    // One object serves all banners, so the haste and the sound of the last one must not pass on
    // to this one.
    m_Speed = m_Hurried = 1;
    m_Sound = nullptr;
    _Sign->Host().SetActive(false);
    Host().SetActive(true);
    // Drawn once right away, so that the size and alpha left by the last banner are never seen. As
    // m_Hurried is still 1 here, a tap in this same moment doesn't hasten it yet.
    OnFrame();
}
// To be called after Play(), which hides the sign again.
void BattleUIBanner::Mark(const std::string& sign, Color color) {
    // Only the hue changes: the alpha belongs to the fade that is under way, and a full one would
    // flash until the next frame.
    _Label->color = color.WithAlpha(_Label->color.a);
    _Sign->Set(sign);
    // Unseen until OnFrame gives it its share of the label's alpha.
    _Sign->color.a = 0;
    _Sign->Host().SetActive(true);
}
void BattleUIBanner::OnFrame() {
    constexpr float kSeconds = 0.8f;
    // One tap is enough: the speed stays raised until the next Play().
    if (m_Hurried > 1 && Sys::Input()->GetTrg()) {
        m_Speed = m_Hurried;
        if (m_Speed == kAtOnce && m_Sound) m_Sound->Stop();
    }
    // _Time is the share of the run that has passed, not seconds. At speed 1 it reaches 1 after
    // 0.8 seconds, at speed 2 after 0.4.
    _Time += Clock::Delta() * m_Speed / kSeconds;
    if (_Time >= 1) return Host().SetActive(false);
    // `in` grows during the first 0.16 of the run, about 0.13 seconds, and `out` during the last
    // 0.16: at 0.92 it is half done. Between them both alpha and band are full.
    const float in = Eased(Ease::OutCubic, std::min(_Time / 0.16f, 1.0f)),
                out = std::clamp((_Time - 0.84f) / 0.16f, 0.0f, 1.0f);
    // From 2.6 times its size it drops to about 1.01 as `in` gets to 1, and then drifts up to 1.06
    // by the end.
    _Label->Host().SetScale(1 + (1 - in) * 1.6f + _Time * 0.06f);
    _Label->color.a = _Label_Small->color.a = in * (1 - out);
    _Sign->color.a = _Label->color.a * 0.5f;
    // Only the height changes, so the band opens and closes like a slit at its full width.
    _Band->Host().SetScale({1, in * (1 - out), 1});
}

}  // namespace zel
