/*
 * Plays keyed animations on a tree of objects: each frame ClipPlayer moves its time on and lets
 * the tracks of the present clip write one property each. A track finds the key passed last and
 * eases from it towards the next one, so keys have to stand in order of time. Skins take the same
 * path but are applied once, at time 0.
 */
#include "engine/motion/clip.h"

#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"

namespace zel {

FIELDS(ClipTrack, (object, Optional), value, keys)
FIELDS(Clip, name, length, loop, tracks)
FIELDS(ClipPlayer, clips, skins, start, skin, speed)

void Codec<ClipKey>::Write(JsonWriter& out, const ClipKey& key) {
    out.BeginArray();
    out.Item(), out.Real(key.time);
    // A key with a sprite name is written as two items; its value and curve are left out.
    if (key.sprite.empty()) {
        out.Item(), out.Real(key.value);
        out.Item(), out.Text(EnumText(key.ease));
    } else {
        out.Item(), out.Text(key.sprite);
    }
    out.EndArray();
}
bool Codec<ClipKey>::Read(JsonReader& in, ClipKey& key) {
    if (!in.BeginArray()) return false;
    for (int i = 0; in.NextItem(); ++i) {
        // The kind of the second item decides what the key is: [0.6, 25, "InOutSine"] sets value
        // and curve, [0.5, "eye_1"] sets the sprite. A fourth item is an error.
        const bool text = in.Peek() == JsonReader::Token::Text;
        const bool read = i == 0           ? Codec<float>::Read(in, key.time)
                          : i == 1 && text ? in.Text(key.sprite)
                          : i == 1         ? Codec<float>::Read(in, key.value)
                          : i == 2         ? Codec<Ease>::Read(in, key.ease)
                                           : in.Fail("a key is [time, value, curve]");
        if (!read) return false;
    }
    return in.Failure().empty();
}

const ClipKey& ClipTrack::Last(float time) const {
    // Before the first key that one counts, and of two keys at the same time the later in the
    // list. The list must not be empty, which Apply has checked.
    const auto next = std::find_if(keys.begin(), keys.end(), [time](const ClipKey& key) { return key.time > time; });
    return next == keys.begin() ? *next : *(next - 1);
}

float ClipTrack::At(float time) const {
    const ClipKey& from = Last(time);
    const ClipKey* to = &from + 1;
    // `to` may point just behind the last key, so it is compared before it is read. Past this line
    // to->time > time > from.time, so the division is never by zero. Keys [0, 0] and [0.6, 25,
    // "InOutSine"] at 0.3 give a share of 0.5 and the value 12.5.
    if (to == keys.data() + keys.size() || time <= from.time) return from.value;
    return Lerp(from.value, to->value, Eased(to->ease, (time - from.time) / (to->time - from.time)));
}

void ClipTrack::Apply(SceneObject& host, float time) const {
    // A target that was set but has gone must not fall back to the host; only an unset one does.
    if (keys.empty() || (object.InstanceId() && !object)) return;
    SceneObject& part = object ? *object : host;
    const Vec3 at = part.Position(), scale = part.Scale();
    // Relies on the order of ClipValue: what needs a widget stands from Alpha on.
    const Ref<Widget> widget = value >= ClipValue::Alpha ? part.Get<Widget>() : Ref<Widget>();
    switch (value) {
        case ClipValue::X:
            return part.SetPosition({At(time), at.y, at.z});
        case ClipValue::Y:
            return part.SetPosition({at.x, At(time), at.z});
        case ClipValue::Turn:
            return part.SetRotation({0, 0, At(time)});
        case ClipValue::Scale:
            return part.SetScale({At(time), At(time), 1});
        case ClipValue::ScaleX:
            return part.SetScale({At(time), scale.y, scale.z});
        case ClipValue::ScaleY:
            return part.SetScale({scale.x, At(time), scale.z});
        case ClipValue::Active:
            return part.SetActive(At(time) > 0.5f);
        case ClipValue::Alpha:
            if (widget) widget->SetAlpha(At(time));
            break;
        case ClipValue::Red:
            if (widget) widget->color.r = At(time);
            break;
        case ClipValue::Green:
            if (widget) widget->color.g = At(time);
            break;
        case ClipValue::Blue:
            if (widget) widget->color.b = At(time);
            break;
        case ClipValue::Sprite:
            // Names can't be blended, so the key passed last holds until the next.
            if (const Ref<Sprite> sprite = part.Get<Sprite>()) sprite->Set(Last(time).sprite);
            break;
    }
}

// ---------------------------------------------------------------------------------------------------------------------

static const Clip* Named(const List<Clip>& clips, std::string_view name) {
    for (const Clip& clip : clips)
        if (name.empty() || clip.name == name) return &clip;
    return nullptr;
}

bool ClipPlayer::play(std::string_view name, const bool* loop) {
    // An unknown name also ends what was playing, without calling onEnd. The pointer leads into
    // `clips`, so that list must stay as it is while the clip plays.
    m_Clip = Named(clips, name);
    m_Loop = m_Clip && (loop ? *loop : m_Clip->loop);
    m_Paused = false;
    SetTime(0);
    return m_Clip;
}
void ClipPlayer::SetTime(float time) {
    m_Time = time;
    if (m_Clip) apply(*m_Clip, time);
}

bool ClipPlayer::SetSkin(std::string_view name) {
    const Clip* found = Named(skins, name);
    if (!found) return false;
    // Takes the name found and not the one asked for, since an empty name stands for the first
    // skin.
    skin = found->name;
    apply(*found, 0);
    return true;
}

void ClipPlayer::OnCreate() {
    // A copy, as SetSkin assigns to the very string that the view would point into.
    if (!skin.empty()) SetSkin(std::string(skin));
}
void ClipPlayer::OnEnable() {
    // A clip still current from before the object was hidden goes on where it was. An empty
    // `start` plays the first clip.
    if (start != "-" && !m_Clip) Play(start);
}

void ClipPlayer::OnFrame() {
    if (!IsPlaying()) return;
    m_Time += Clock::Delta() * speed;
    // Keeps what went beyond the end: with length 1.2 a time of 1.25 becomes 0.05. A length of 0
    // has no remainder to take.
    if (m_Loop && m_Clip->length > 0) m_Time = std::fmod(m_Time, m_Clip->length);
    apply(*m_Clip, m_Time);
    // Asked again because the tracks change objects, and that may reach code that stops this
    // player.
    if (!m_Clip || m_Loop || m_Time < m_Clip->length) return;
    // Cleared before the handler runs, so that a clip it starts isn't wiped out afterwards.
    m_Clip = nullptr;
    if (const auto handler = onEnd) handler();  // a copy, as it may set another one
}

void ClipPlayer::apply(const Clip& clip, float time) {
    for (const ClipTrack& track : clip.tracks) track.Apply(Host(), time);
}

}  // namespace zel
