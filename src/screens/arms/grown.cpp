/*
 * Plays a growth as one coroutine. OnOpen keeps the data in m_Show, draws the old figures and
 * starts Play, which runs UseUp, then Turn or a flash of light, then the word for it, then the
 * climb of the figures through Count, and at the end shows the button. A touch sets m_Hurry, which
 * Wait and the loops look at, so the steps still come in the same order but without their pauses.
 * m_MayHurry decides whether a touch counts at that moment.
 */
#include "screens/arms/grown.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/names/se_name.h"
#include "data/player/arms_def.h"
#include "data/player/user_game_data.h"
#include "engine/motion/clip.h"
#include "engine/motion/fade.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "engine/widget/view.h"
#include "screens/arms/feed.h"
#include "screens/arms/tile.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(GrownWindow, Label_Grown, Label_Names, Label_Before, Label_After, Label_Level, Label_Step, Label_News, Thing,
       Glow, Bar, Stars, Root_Things, Root_Result, Root_Level, Button_Ok, Change, OnClickOn, OnClickOk)
PREVIEW(GrownWindow, GrownShow{"大成功！",
                               true,
                               "Faces",
                               "agent_stand_01",
                               440,
                               660,
                               "",
                               {1005, 1005, 1001},
                               {{"HP", 640, 720}, {"攻撃力", 82, 96}, {"シールド", 400, 436}},
                               3.4f,
                               5.7f,
                               30,
                               1240,
                               1,
                               2,
                               5,
                               {"特性1【灯の一撃】を習得しました"}})

void GrownWindow::OnOpen(const GrownShow& show) {
    m_Show = show;
    CountPurse();
    Thing->Set(Atlas::Find(show.atlas), show.sprite);
    Thing->width = show.width;
    Thing->height = show.height;
    Label_Grown->text = show.title;
    // Without a great success the label keeps the colour it came with.
    if (show.is_great) Label_Grown->color = Color::Hex(0xffe14a);
    std::string names, before;
    for (const GrownLine& line : show.lines) {
        names += line.name + "\n";
        before += fmt::format("{}\n", line.before);
    }
    // Names, old and new figures are three labels side by side with one line per figure, so Count
    // has to write a line for each of them too, or the rows would no longer match.
    Label_Names->text = names;
    Label_Before->text = before;
    Stars->Host().SetActive(show.stars >= 0);
    if (show.stars >= 0) Stars->Show(show.stars, show.most_stars);
    Root_Level->SetActive(show.highest > 0);
    Label_Step->text = show.step;
    if (show.highest <= 0 && show.step.empty())  // its room is the lines'
        for (const Ref<Label>& column : {Label_Names, Label_Before, Label_After}) {
            column->height += 80;
            column->Host().SetPosition(column->Host().Position() + Vec3{0, 80, 0});
        }
    // Must come before Count(0). With m_Level still 0, a thing at 3.4 would count as having risen
    // to level 3 and ring as the window opens.
    m_Level = static_cast<int>(show.level);
    Count(0);
    Root_Result->SetActive(false);
    Button_Ok->SetActive(false);
    Label_Grown->Host().SetActive(false);
    // Not awaited: the window is open while this goes on over the next frames.
    Play();
}

// What lies between goes by at once after a touch.
Routine GrownWindow::Wait(float seconds) {
    // If m_Hurry is set beforehand this doesn't give up even one frame; a touch in the middle ends
    // it at the next.
    for (; seconds > 0 && !m_Hurry; seconds -= Clock::Nominal()) co_await NextFrame();
}

// Draws everything at a share from 0 (before) to 1 (after). At 0.5, HP from 640 to 720 reads 680
// +40 in green, and a level from 3.4 to 5.7 is 4.55: "Lv 4" with the bar at 0.55. A figure that
// stays or falls is written plainly, without a gain.
void GrownWindow::Count(float share) {
    std::string after;
    for (const GrownLine& line : m_Show.lines) {
        const int gain = static_cast<int>(std::lround(static_cast<float>(line.after - line.before) * share));
        after += gain > 0 ? fmt::format("[9cf0a0]{}  +{}[-]\n", line.before + gain, gain)
                          : fmt::format("{}\n", line.before + gain);
    }
    Label_After->text = after;
    const float level = m_Show.level + (m_Show.new_level - m_Show.level) * share;
    const int whole = static_cast<int>(level);
    // Measured against the level drawn last, so a frame that passes several levels rings once.
    if (whole > m_Level) {
        Sys::Sound()->PlaySE(SE_NAME::BATTTLE_AGENT_LEVELUP);
        if (Clock::Real() - m_Shone >= 0.6) {  // more often it would flicker
            Shine(106, 2, -300);
            m_Shone = Clock::Real();
        }
    }
    m_Level = whole;
    // With highest at 0 this holds as well, but then Root_Level is hidden.
    const bool top = whole >= m_Show.highest;
    Bar->value = top ? 1 : level - static_cast<float>(whole);
    Label_Level->text = top ? fmt::format("Lv {} [ffe14a]MAX[-]", whole) : fmt::format("Lv {}", whole);
}

// Around what has grown.
Ref<EffectBase> GrownWindow::Shine(int effect, float scale, float above) {
    // "above" is in the window's units and is turned into world ones here; -300 lies below the
    // thing.
    const Vec3 at = Thing->Host().WorldPosition();
    return Sys::Effect()->CreateEffect(Effect(effect), at.x, at.y + above * View::kWorldPerUnit, scale);
}

// What was used up flies into it.
Routine GrownWindow::UseUp() {
    constexpr int kFlying = 10;
    for (int i = 0; i < std::min(m_Show.used.Count(), kFlying) && !m_Hurry; ++i) {
        const Ref<SceneObject> flying = SceneObject::New("Flying", Root_Things);
        const Ref<Sprite> picture = flying->Add<Sprite>();
        ShowItem(*picture, m_Show.used[i]);
        picture->width = picture->height = 120;
        picture->depth = 20;
        const float side = i % 2 == 0 ? 1.0f : -1.0f;
        // Left and right take turns, and each pair sits 110 higher. Item 4 goes right: x = 360 +
        // 30 = 390, y = -260 + 220 = -40.
        flying->SetPosition(
            {side * (360 + 30.0f * static_cast<float>(i % 3)), -260 + 110.0f * static_cast<float>(i / 2), 0});
        flying->SetScale(Vec3{0.2f, 0.2f, 1});
        Tween::Scale(flying, {1, 1, 1}, 0.2f).SetEase(Ease::OutBack);
        Tween::Position(flying, {}, 0.35f).Delay(0.3f).SetEase(Ease::InQuad).OnComplete([flying] {
            flying->Destroy();
        });
        co_await Wait(0.08f);
    }
    // A flight takes 0.3 + 0.35 seconds, so without a touch the last one has landed by then.
    co_await Wait(0.7f);
    // After a touch some may still be in the air.
    for (const Ref<SceneObject>& left : Root_Things->Children()) left->Destroy();
}

// It evolves: in the brightest light its new stars come.
Routine GrownWindow::Turn() {
    constexpr float kTurns = 1.5f;
    Change->Host().SetActive(true);
    Change->Play(m_Show.change);
    const Ref<SceneObject> thing(&Thing->Host());
    Tween rise = Tween::Scale(thing, {1.08f, 1.08f, 1}, kTurns).SetEase(Ease::InQuad);
    co_await Wait(kTurns);
    if (m_Show.stars >= 0) Stars->Show(m_Show.new_stars, m_Show.most_stars);
    // After a touch the slow swelling may still be running, and would pull at the scale together
    // with the tween that brings it back to 1.
    rise.Kill();
    Tween::Scale(thing, {1, 1, 1}, 0.4f).SetEase(Ease::OutBack);
    co_await Wait(0.7f);
    // Unhurried, the clip is left to play out.
    if (m_Hurry) Change->Host().SetActive(false);
}

Routine GrownWindow::Play() {
    const bool is_fed = m_Show.change.empty();
    // Held so that it can be stopped if the rest is passed over.
    const std::shared_ptr<ISound> rustling =
        Sys::Sound()->PlaySE(is_fed ? SE_NAME::ANIMATION_STRENGTHEN_MATERIALS : SE_NAME::ANIMATION_EVOLUTION_MATERIALS);
    co_await UseUp();
    if (!is_fed) {
        co_await Turn();
    } else if (!m_Hurry) {
        const Ref<EffectBase> light = Shine(133, 1, 0);
        co_await Wait(2.07f);
        if (m_Hurry && light) light->Host().Destroy();
    }
    // From here a touch writes false into m_Hurry, so one made while the word comes up isn't saved
    // for the levels.
    m_MayHurry = false;

    // What became another has had its flash.
    Fade(Glow, is_fed ? 1.f : 0.f, 0.35f, 0.6f);
    Glow->Host().SetScale(Vec3{0.3f, 0.3f, 1});
    Tween::Scale(&Glow->Host(), {1.6f, 1.6f, 1}, 0.5f).SetEase(Ease::OutQuad);

    // The word for it. Whoever has passed over the rest finds it there, without a sound.
    Label_Grown->Host().SetActive(true);
    if (m_Hurry) {
        rustling->Stop();
    } else {
        Sys::Sound()->PlaySE(m_Show.is_great ? SE_NAME::ANIMATION_AGENTSTRENGTHEN_GOOD
                                             : SE_NAME::ANIMATION_AGENTSTRENGTHEN_NORMAL);
        Sys::Sound()->PlaySE(SE_NAME::ANIMATION_STRENGTHEN_TEXT);
        Label_Grown->Host().SetScale(Vec3{2.2f, 2.2f, 1});
        Tween::Scale(&Label_Grown->Host(), {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
        co_await Wait(0.45f);
    }
    Root_Result->SetActive(true);
    Label_News->text = "";

    // Levels are a second thing to pass over.
    if (m_Show.exp > 0) m_Hurry = false, m_MayHurry = true;
    // 0.3 seconds a level, within limits: 3.4 to 5.7 gives 0.69 and so takes 0.7, and from eight
    // levels on it stays at 2.4. Without exp an earlier touch still holds, and the climb is left
    // out.
    const float climb = std::clamp((m_Show.new_level - m_Show.level) * 0.3f, 0.7f, 2.4f);
    for (float passed = 0; passed < climb && !m_Hurry; passed += Clock::Nominal()) {
        Count(Eased(Ease::InOutSine, passed / climb));
        co_await NextFrame();
    }
    // The loop ends before the share reaches 1, or at a touch, so the exact end figures are set
    // here.
    Count(1);
    std::string news = m_Show.exp > 0 ? fmt::format("経験値 +{}\n", UniUtil::Get3ketaFormatStr(m_Show.exp)) : "";
    for (const std::string& each : m_Show.news) news += each + "\n";
    Label_News->text = news;
    Button_Ok->SetActive(true);
}

}  // namespace zel
