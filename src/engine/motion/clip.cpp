#include "engine/motion/clip.h"

#include "engine/object/clock.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(ClipTrack, (object, Optional), value, keys)
FIELDS(Clip, name, length, loop, tracks)
FIELDS(ClipPlayer, clips, start, speed)

void Codec<ClipKey>::Write(JsonWriter& out, const ClipKey& key) {
    out.BeginArray();
    out.Item(), out.Real(key.time);
    out.Item(), out.Real(key.value);
    out.Item(), out.Text(EnumText(key.ease));
    out.EndArray();
}
bool Codec<ClipKey>::Read(JsonReader& in, ClipKey& key) {
    if (!in.BeginArray()) return false;
    for (int i = 0; in.NextItem(); ++i) {
        const bool read = i == 0   ? Codec<float>::Read(in, key.time)
                          : i == 1 ? Codec<float>::Read(in, key.value)
                          : i == 2 ? Codec<Ease>::Read(in, key.ease)
                                   : in.Fail("a key is [time, value, curve]");
        if (!read) return false;
    }
    return in.Failure().empty();
}

float ClipTrack::At(float time) const {
    if (keys.empty()) return 0;
    std::size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    if (next == 0) return keys[0].value;
    const ClipKey& from = keys[next - 1];
    if (next == keys.size()) return from.value;
    const ClipKey& to = keys[next];
    return from.value + (to.value - from.value) * Eased(to.ease, (time - from.time) / (to.time - from.time));
}

bool ClipPlayer::Play(std::string_view name) {
    m_Clip = nullptr;
    for (const Clip& clip : clips)
        if (!m_Clip && (name.empty() || clip.name == name)) m_Clip = &clip;
    m_Paused = false;
    SetTime(0);
    return m_Clip;
}
void ClipPlayer::Skip() {
    if (m_Clip && !m_Clip->loop) SetTime(m_Clip->length);
}
void ClipPlayer::SetTime(float time) {
    m_Time = time;
    apply();
}

void ClipPlayer::OnEnable() {
    if (start != "-" && !m_Clip) Play(start);
}

void ClipPlayer::OnFrame() {
    if (!IsPlaying()) return;
    m_Time += Clock::Delta() * speed;
    if (m_Clip->loop && m_Clip->length > 0) m_Time = std::fmod(m_Time, m_Clip->length);
    apply();
    if (m_Clip->loop || m_Time < m_Clip->length) return;
    m_Clip = nullptr;
    if (onEnd) onEnd();
}

void ClipPlayer::apply() const {
    if (!m_Clip) return;
    for (const ClipTrack& track : m_Clip->tracks) {
        SceneObject& object = track.object ? *track.object : Host();
        const float value = track.At(m_Time);
        Vec3 at = object.Position(), scale = object.Scale();
        switch (track.value) {
            case ClipValue::X:
                at.x = value;
                break;
            case ClipValue::Y:
                at.y = value;
                break;
            case ClipValue::Turn:
                object.SetRotation({0, 0, value});
                break;
            case ClipValue::Scale:
                scale = {value, value, 1};
                break;
            case ClipValue::ScaleX:
                scale.x = value;
                break;
            case ClipValue::ScaleY:
                scale.y = value;
                break;
            case ClipValue::Alpha:
                if (const Ref<Widget> widget = object.Get<Widget>()) widget->SetAlpha(value);
                break;
            case ClipValue::Active:
                object.SetActive(value > 0.5f);
                break;
        }
        object.SetPosition(at);
        object.SetScale(scale);
    }
}

}  // namespace zel
