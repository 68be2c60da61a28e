/*
 * Plays the scene of a present that is opened by watching an advert. OnOpen starts the coroutine
 * present, which asks or counts down, runs the film, shows the gains through give, and closes with
 * Answer. The buttons don't steer it directly: they set m_Wish or m_IsTapped, which the coroutine
 * tests in its waits.
 */
#include "battle/ui/lucky_box.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "ui/common/films.h"
#include "ui/common/preview.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(LuckyBoxWindow, Box, Figure, Root_Box, Root_Says, Root_Choice, Label_Title, Label_Says, Label_Count, Label_Got,
       OnClickPlay, OnClickSkip, OnClickOn)
PREVIEW(LuckyBoxWindow, LuckyOffer{150, 5, true})

static void Pop(const Ref<SceneObject>& thing, float from = 0.5f) {
    thing->SetActive(true);
    // A start below 1 makes the thing grow into place; one above 1, as for the countdown's digits,
    // makes it shrink into place.
    thing->SetScale(Vec3{from, from, 1});
    Tween::Scale(thing, {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
}

void LuckyBoxWindow::OnOpen(const LuckyOffer& offer) {
    constexpr AGENT_ID kShopGirl{11};
    Figure->Show(kShopGirl);
    for (const Ref<Label>& label : {Label_Count, Label_Got}) label->text = "";
    Root_Choice->SetActive(false);
    Root_Says->SetActive(false);
    present(offer);
}

void LuckyBoxWindow::OnClickSkip() {
    m_Wish = Refuse;
    Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
}

void LuckyBoxWindow::say(const std::string& words) {
    Label_Says->text = words;
    Pop(Root_Says);
}

// The offer is taken by value, since the coroutine goes on after OnOpen has returned and a
// reference might no longer hold.
Routine LuckyBoxWindow::present(LuckyOffer offer) {
    constexpr double kSad = 1.5;
    constexpr int kCount = 3;
    Sys::Sound()->PlaySE(SE_NAME::POPUP);
    Pop(Root_Box, 0.2f);
    co_await Seconds(0.4f);
    say(offer.asks ? "いいもの拾っちゃった！\n一緒にあけてみない？" : "ラッキーボックスだよ！\nすぐにあけるね！");
    Root_Choice->SetActive(true);
    const auto chosen = [this] { return m_Wish != Nothing; };
    if (offer.asks) co_await Until(chosen);
    // Without this reset the loop below would be skipped after a yes. During the countdown a
    // second yes starts the film early, and a refusal still stops it.
    if (m_Wish == Watch) m_Wish = Nothing;  // one may still think better of it
    for (int left = kCount; left > 0 && m_Wish == Nothing; --left) {
        Label_Count->text = std::to_string(left);
        Pop(&Label_Count->Host(), 1.6f);
        Sys::Sound()->PlaySE(SE_NAME::INTERSTITIAL_COUNTDOWN);
        const double until = Clock::Now() + 1;
        // Each digit lasts a second, unless a button cuts it short.
        const auto passed = [this, until] { return m_Wish != Nothing || Clock::Now() >= until; };
        co_await Until(passed);
    }
    Label_Count->text = "";
    Root_Choice->SetActive(false);
    LuckyEnd end = LuckyEnd::Declined;
    // A countdown that ran out leaves Nothing, which counts as consent just as Watch does.
    if (m_Wish != Refuse) {
        const FilmEnd film = co_await PlayWholeAdvert(*this);
        end = film == FilmEnd::SEEN      ? LuckyEnd::Watched
              : film == FilmEnd::SKIPPED ? LuckyEnd::Skipped
                                         : LuckyEnd::Failed;
    }
    // Only a film seen to its end opens the box. A skipped or failed one gets the same farewell as
    // a refusal, though the answer tells them apart.
    if (end == LuckyEnd::Watched) {
        Box->Set("lucky_box_open");
        const std::string gold = fmt::format("ゴールド +{}", offer.gold), gems = fmt::format("ジェム +{}", offer.gems);
        co_await give(gold, SE_NAME::LAB_010_GOLD, "やったあ！\nゴールドがいっぱい！");
        if (offer.gems > 0) co_await give(gems, SE_NAME::BATTLE_GEMGET, "まだ何か光ってる……\nジェムだよ！");
    } else {
        Root_Box->SetActive(false);
        Label_Title->text = "";
        say("そっか……\nまた今度ね。");
        // Forgets earlier taps, which would otherwise end the farewell at once.
        m_IsTapped = false;
        const double until = Clock::Now() + kSad;
        const auto passed = [this, until] { return m_IsTapped || Clock::Now() >= until; };
        co_await Until(passed);
    }
    Answer(end);
}

Routine LuckyBoxWindow::give(std::string what, SE_NAME sound, std::string words) {
    constexpr float kShown = 2;
    Label_Got->text = what;
    Pop(&Label_Got->Host());
    Pop(Root_Box, 0.85f);
    Sys::Sound()->PlaySE(sound);
    say(words);
    // Cleared for each gain, so the tap that dismisses the gold can't dismiss the gems as well.
    m_IsTapped = false;
    const double until = Clock::Now() + static_cast<double>(kShown);
    const auto passed = [this, until] { return m_IsTapped || Clock::Now() >= until; };
    co_await Until(passed);
}

}  // namespace zel
