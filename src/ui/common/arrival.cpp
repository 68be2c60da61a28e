/*
 * Presents new agents one at a time, each in a window whose scene runs on timers. OnOpen fills the
 * labels, hides what comes later and starts Play, which tells the caption if there is one, waits
 * for WriteName to set the name letter by letter, then brings on the seal, the words and the
 * buttons. Tweens run on by themselves, so the waits between them keep the steps in order.
 * ShowArrivals awaits each window before it goes on to the next agent.
 */
#include "ui/common/arrival.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "data/player/agent_def.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/data_store.h"
#include "engine/motion/fade.h"
#include "engine/motion/tween.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "ui/common/banners.h"
#include "ui/common/films.h"
#include "ui/common/preview.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(ArrivalWindow, Figure, Rays, Glow, Flash, Letter, Label_Name, Label_Says, Label_Able, Label_Caption,
       Root_Letters, Seal, Root_Says, Label_Go, Root_Buttons, Button_Go, OnClickOn, OnClickGo)
PREVIEW(ArrivalWindow, AGENT_ID{7}, "エージェント\n“ロジェ”が開放されました", "育成へ")

void ArrivalWindow::OnOpen(AGENT_ID agent, const std::string& caption, const std::string& go) {
    Label_Caption->text = caption;
    Label_Go->text = go;
    Button_Go->SetActive(!go.empty());
    const Color light = AgentDef::GetAgentTypeColor(AgentDef::GetType(agent));
    Figure->Show(agent);
    Label_Name->text = AgentDef::GetName(agent);
    Label_Says->text = AgentDef::GetCommentData(agent)._unlock_comment;
    // Built from Label_Name, so the name must be set first. Without a caption this line stays
    // blank, and Play skips its first part too.
    Label_Able->text = caption.empty() ? "" : Label_Name->text + "を\nバトルで使用することが可能になりました。";
    Glow->color = Rays->color = Flash->color = light;
    for (const Ref<SceneObject>& later : {Seal, Root_Says, Root_Buttons}) later->SetActive(false);
    Play(agent);
}

Routine ArrivalWindow::Play(AGENT_ID agent) {
    // Play never gets past its last wait, so this lives, and notices stay held, until the routine
    // itself is destroyed.
    const HeldNotices held;
    const Ref<SysSound> sound = Sys::Sound();
    Rays->color.a = Glow->color.a = Flash->color.a = 0;
    Figure->color = {0, 0, 0, 0};
    if (!Label_Caption->text.empty()) {
        const Ref<SceneObject> caption = &Label_Caption->Host();
        if (sound) sound->PlaySE(SE_NAME::AGENT_OPEN);
        caption->SetScale(Vec3{0, 0, 1});
        Tween::Scale(caption, {1, 1, 1}, 0.35f).SetEase(Ease::OutBack);
        // The tween doesn't hold up the routine; this wait equals its length, so the second sound
        // falls when the caption has reached full size. The whole caption takes 0.35 + 0.95 + 0.2
        // = 1.5 seconds.
        co_await Seconds(0.35f);
        if (sound) sound->PlaySE(SE_NAME::ANIMATION_AGREEMENT_B);
        co_await Seconds(0.95f);
        Tween::Scale(caption, {0, 0, 1}, 0.2f).SetEase(Ease::InBack);
        co_await Seconds(0.2f);
        caption->SetActive(false);
    }
    // Out of the dark.
    Fade(Rays, 0, 0.5f, 1.2f);
    Fade(Glow, 0, 0.9f, 0.6f);
    // Opaque but almost black: only an outline slides in while the name is written, and the colour
    // comes after WriteName.
    Figure->color = {0.05f, 0.06f, 0.12f, 1};
    Figure->Host().SetPosition({140, 0, 0});
    Tween::Position(&Figure->Host(), {0, 0, 0}, 0.7f).SetEase(Ease::OutCubic);
    const Ref<SoundBase> shimmer = sound ? sound->PlayClipSE(SE_NAME::ANIMATION_AGREEMENT_A, false, true) : nullptr;
    if (shimmer) shimmer->Source().SetPitch(1.4f);
    co_await WriteName(Sys::DataStore()->m_AgentMaster.At(static_cast<int>(agent))._name_alpha);
    // The tween outlasts this step, so its lambdas hold a Ref of their own instead of reaching
    // through the window.
    const Ref<Sprite> figure = Figure;
    Tween::To(
        figure, [figure] { return figure->color; }, [figure](Color color) { figure->color = color; }, Color(), 0.35f);
    Fade(Flash, 0.9f, 0, 0.5f);
    if (shimmer) shimmer->Stop();

    Seal->SetActive(true);
    Seal->SetScale(Vec3{2.6f, 2.6f, 1});
    Tween::Scale(Seal, {1, 1, 1}, 0.22f).SetEase(Ease::InQuad);
    co_await Seconds(0.22f);
    if (sound) sound->PlaySE(SE_NAME::ANIMATION_AGREEMENT_B);
    // Four legs of 0.05 seconds, there and back twice: the shake is over within the wait below. An
    // odd number would leave the figure 12 lower.
    Tween::Position(&Figure->Host(), {0, -12, 0}, 0.05f).Loops(4, LoopType::Yoyo);
    co_await Seconds(0.3f);

    Root_Says->SetActive(true);
    // The resting place has to be read before the shift by 700, since the tween leads back to it.
    const Vec3 place = Root_Says->Position();
    Root_Says->SetPosition(place + Vec3{700, 0, 0});
    Tween::Position(Root_Says, place, 0.3f).SetEase(Ease::OutCubic);
    AgentDef::Speak(agent, AGENT_VOICE::UNLOCK);
    co_await Seconds(0.8f);
    Root_Buttons->SetActive(true);
    // Until this is set, OnClickOn ignores touches.
    m_IsAtRest = true;
    co_await Until([] { return false; });  // the name stays as long as the window
}

// Taken by value, so that the text lives in the routine across its waits.
Routine ArrivalWindow::WriteName(std::string name) {
    constexpr float kGap = 8;
    List<Ref<Label>> letters;
    // Starts one gap below zero because each letter adds a gap, though gaps stand only between
    // letters: widths of 30 and 40 give -8 + 38 + 48 = 78.
    float width = -kGap;
    // Each char gets a label of its own, so the name must consist of single-byte characters.
    for (const char letter : name) {
        const Ref<Label> made = Instantiate(Letter, Root_Letters);
        made->text = std::string(1, letter);
        width += kGap + static_cast<float>(letter == ' ' ? made->fontSize / 3 : made->Width());
        letters.push_back(made);
    }
    // Centres the row. With the 78 from above, x starts at -39, the letters' middles land at -24
    // and 19, and the row ends at 39. The widths here must be reckoned as in the first loop,
    // spaces included.
    float x = -width / 2;
    for (const Ref<Label>& letter : letters) {
        const auto own = static_cast<float>(letter->text == " " ? letter->fontSize / 3 : letter->Width());
        letter->Host().SetPosition({x + own / 2, 0, 0});
        letter->Host().SetScale(Vec3{3, 3, 1});
        letter->Host().SetActive(true);
        letter->color.a = 0;
        Tween::Scale(&letter->Host(), {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
        FadeTo(letter, 1, 0.15f);
        x += own + kGap;
        co_await Seconds(0.07f);
    }
    // Lets the last letter finish its 0.3 seconds of shrinking before Play goes on.
    co_await Seconds(0.45f);
}

void ArrivalWindow::OnClickOn() {
    if (m_IsAtRest) OnClickBeside();
}

std::string ArrivalCaption(AGENT_ID agent) {
    // Two of them come otherwise than people expect.
    constexpr AGENT_ID kShadow{8}, kShopGirl{11};
    if (agent == kShadow) return "影だった者が、灯りの下へ";
    if (agent == kShopGirl) return "売店の看板娘、旅に出る！";
    return fmt::format("エージェント\n“{}”が開放されました。", AgentDef::GetName(agent));
}

Routine ShowArrivals(Component& owner, List<AGENT_ID> agents, bool whole) {
    if (agents.empty()) co_return;
    std::optional<HushedMusic> hushed;
    // Held outside the loop, so it spans all films and windows and ends with the routine.
    if (whole) hushed.emplace(0.75f);
    for (const AGENT_ID agent : agents) {
        // Two digits at least: agent 7 has "Film/agent_07".
        const std::string film = fmt::format("Film/agent_{:02}", static_cast<int>(agent)),
                          caption = whole ? ArrivalCaption(agent) : "";
        if (whole && AgentDef::HasAgentAgreementMv(agent)) co_await PlayFilm(owner, film);
        co_await Open<ArrivalWindow>(agent, caption);
    }
}

}  // namespace zel
