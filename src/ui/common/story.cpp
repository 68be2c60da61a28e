/*
 * Loads the lines of one scenario and plays them one spoken line at a time. next() carries out
 * picture and music commands until it meets something said, OnFrame() uncovers that line character
 * by character, and a click either completes it or moves on. Running out of lines and skipping
 * both end in finish(), which gives the music back and calls OnEnd_. StartNovel() has to succeed
 * first: until then m_Ended is true, and frames and clicks on "next" do nothing.
 */
#include "ui/common/story.h"

#include "app/frame/settings.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/sound_names.h"
#include "data/defs/tables/agents.h"
#include "data/player/data_store.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"
#include "engine/motion/fade.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(NovelUIController, m_Background, (m_Figure, Optional), m_Name, m_Text, (m_NamePlate, Optional),
       (m_NextMark, Optional), m_Speed, OnClickNext, OnClickSkip)

static constexpr float kMusicFade = 0.5f;
static constexpr std::string_view kUnseen = "[ffffff00]";  // what is still to come has its place already

// The cast has pictures of its own; all other agents look as everywhere.
static void ShowSpeaker(Sprite& figure, const std::string& name, std::string_view mood) {
    const Ptr<Atlas> cast = Atlas::Find("Cast");
    // A mood, or a name the cast has no picture for, sends the search to the agents. A name no
    // agent bears falls through to the cast, and the mood is then ignored.
    if (!mood.empty() || !cast->GetSprite(name))
        for (const auto& [id, agent] : Sys::DataStore()->m_AgentMaster)
            if (agent._name == name) return figure.Set(Atlas::Find("Faces"), StandSprite(AGENT_ID{id}, mood));
    figure.Set(cast, name);
}

// The label is compared with the whole line, so it includes the asterisk: "*opening". If the label
// occurs twice, the lines of both passages are joined. A missing file gives an empty list.
static std::vector<std::string> LinesOf(const std::string& chapter, const std::string& scenario_label) {
    const std::optional<std::string> text = ReadAsset("Story/" + chapter + ".txt");
    std::vector<std::string> lines;
    bool inside = false;
    for (std::size_t at = 0; text && at < text->size();) {
        // The last line may lack its line break: end is then the text's size, and at moves one
        // past it, which ends the loop.
        const std::size_t end = std::min(text->find('\n', at), text->size());
        const std::string line = text->substr(at, end - at);
        at = end + 1;
        if (line.starts_with('*'))
            inside = line == scenario_label;
        else if (inside && !line.empty() && !line.starts_with('#'))
            lines.push_back(line);
    }
    return lines;
}

static constexpr std::string_view kPlace = "bg ";
static Ptr<Texture> FirstPlace(std::span<const std::string> lines) {
    for (const std::string& line : lines)
        if (line.starts_with(kPlace)) return Texture::Find("Story/" + line.substr(kPlace.size()));
    return nullptr;
}
Ptr<Texture> NovelUIController::FirstPlaceOf(const std::string& chapter, const std::string& scenario_label) {
    return FirstPlace(LinesOf(chapter, scenario_label));
}

bool NovelUIController::StartNovel(const std::string& chapter, const std::string& scenario_label) {
    m_Lines = LinesOf(chapter, scenario_label);
    if (m_Lines.empty()) {
        LogError("ノベル読み込み失敗: there is no story {} in {}", scenario_label, chapter);
        return false;
    }
    m_At = 0;
    m_Skipped = m_Ended = false;
    m_Started = Clock::Real();
    // Called once the lines are known to exist, so a failed start triggers neither OnStart_ nor
    // OnEnd_.
    if (OnStart_) OnStart_();
    const Ref<Panel> panel = Get<Panel>();
    panel->alpha = 0;
    m_Entry = FadeTo(panel, 1, 0.25f);
    next();
    m_Change.Kill(true);  // the first one comes with the story
    return true;
}

int NovelUIController::ReadTime() const { return static_cast<int>((Clock::Real() - m_Started) * 1000); }

// Commands are tested before the colon, so a line that begins with "bg " or "bgm " is never taken
// for speech. Lines without any meaning are logged and passed over.
void NovelUIController::next() {
    while (m_At < m_Lines.size()) {
        const std::string& line = m_Lines[m_At++];
        if (line.starts_with(kPlace)) {
            m_Background->texture = FirstPlace({&line, 1});
            // Holding the next picture here keeps it referenced until its turn; it is null when no
            // other follows.
            m_NextPlace = FirstPlace(std::span(m_Lines).subspan(m_At));  // painted while this one is being read
        } else if (line.starts_with("bgm ")) {
            playMusic(line.substr(4));
        } else if (const std::size_t colon = line.find(':'); colon != line.npos) {
            // TakeUntil leaves the mood behind in speaker: "アン|sad" becomes the name "アン" and the
            // mood "sad". With ": 夜が明けた。" the name is empty, which hides plate and figure.
            std::string_view speaker = std::string_view(line).substr(0, colon);
            const std::string name(TakeUntil(speaker, '|'));  // "アン|sad: …" tells how she looks
            const bool is_other = std::exchange(m_Name->text, name) != name;
            if (m_NamePlate) m_NamePlate->SetActive(!name.empty());
            // Has to come before the figure is switched and redrawn below, because it copies the
            // figure as the last speaker left it.
            if (m_Figure && is_other) exchangeFigures();
            if (m_Figure) m_Figure->Host().SetActive(!name.empty());
            if (m_Figure) ShowSpeaker(*m_Figure, name, speaker);
            // When nothing but blanks follows the colon the search finds nothing, and the bound
            // turns that into an empty line.
            m_Line = line.substr(std::min(line.find_first_not_of(' ', colon + 1), line.size()));
            m_Shown = 0;
            return;
        } else {
            LogWarning("a story says \"{}\", which means nothing", line);
        }
    }
    finish();
}

// Whoever has spoken goes while the next one comes.
void NovelUIController::exchangeFigures() {
    constexpr float kTime = 0.15f;
    m_Change.Kill(true);  // whoever taps on quickly doesn't see three of them
    const Ref<Sprite> next = m_Figure;
    const Ref<Sprite> last = next->Host().ActiveSelf() ? Instantiate(next, next->Host().Parent()) : nullptr;
    next->color.a = 0;
    // The two alphas add up to 1: when the new figure is at 0.3, the copy is at 0.7. The copy is
    // destroyed on completion.
    m_Change = Tween::To(
        next, [next] { return next->color.a; },
        [next, last](float alpha) {
            next->color.a = alpha;
            if (last) last->color.a = 1 - alpha;
        },
        1.f, kTime);
    m_Change.OnComplete([last] {
        if (last) last->Host().Destroy();
    });
}

// The game's own music waits until the story is over.
void NovelUIController::playMusic(const std::string& name) {
    const int tune = BGMNameDef::SearchBgmName(name);
    const SettingSource* settings = SettingSource::Get();
    // MAX_NUM stands for a name that wasn't found. Without a settings source, music counts as
    // switched on.
    if (tune == static_cast<int>(BGM_NAME::MAX_NUM) || (settings && !settings->IsEnableSettingBGM())) return;
    // The game's music is paused for the first tune alone; m_HasMusic also tells finish() whether
    // there is something to resume.
    if (!std::exchange(m_HasMusic, true)) Sys::Sound()->PauseBGMFadeOut(kMusicFade);
    Sys::Sound()->PlayBGM(static_cast<BGM_NAME>(tune), true, true, BGM_CHANNEL::SUB_CHANNEL);
}

void NovelUIController::OnFrame() {
    if (m_Ended) return;
    // Fractions add up across frames: at 30 characters a second, a frame of 1/60 s adds half a
    // character.
    m_Shown += m_Speed * Clock::Nominal();
    std::string_view rest = m_Line;
    // Counts characters, not bytes, since one Japanese character takes several bytes. What is left
    // in rest then gives the byte position for the tag: "ABCD" with two shown becomes
    // "AB[ffffff00]CD".
    for (int i = 0; i < static_cast<int>(m_Shown) && !rest.empty(); ++i) TakeCharacter(rest);
    m_Text->text = m_Line;
    if (!rest.empty()) m_Text->text.insert(m_Line.size() - rest.size(), kUnseen);
    if (m_NextMark) m_NextMark->SetActive(rest.empty());
}

void NovelUIController::OnClickNext() {
    if (m_Ended) return;
    // The texts differ while the hiding tag is in place. The byte count is at least the number of
    // characters, so the next frame shows the whole line.
    if (m_Text->text != m_Line)
        m_Shown = static_cast<float>(m_Line.size());
    else
        next();
}
void NovelUIController::OnClickSkip() {
    m_Skipped = true;
    finish();
}
void NovelUIController::finish() {
    // Skipping and reaching the end can both lead here; the first one counts.
    if (std::exchange(m_Ended, true)) return;
    if (std::exchange(m_HasMusic, false)) {
        Sys::Sound()->StopBGMFadeOut(kMusicFade, BGM_CHANNEL::SUB_CHANNEL);
        Sys::Sound()->ResumeBGMFadeIn(kMusicFade);
    }
    // OnEnd_ is emptied before the call, so the handler can set a new one or start another story.
    if (const auto end = std::exchange(OnEnd_, nullptr)) end();
}

}  // namespace zel
