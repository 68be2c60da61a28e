// Animations written down: how values of objects go over time. Skeletons, films and small movements are object trees
// with clips.
//
//   "ClipPlayer": {"clips": [{"name": "wave", "length": 1.2, "loop": true, "tracks": [
//       {"object": "Body/ArmL", "value": "Turn", "keys": [[0, 0], [0.6, 25, "InOutSine"], [1.2, 0, "InOutSine"]]}]}]}
#pragma once

#include "engine/motion/tween.h"
#include "engine/record/codec.h"
#include "engine/widget/widget.h"

namespace zel {

ENUM(ClipValue, X, Y, Turn, Scale, ScaleX, ScaleY, Active, Alpha, Red, Green, Blue, Sprite)

// [time, value, curve]; the curve leads to this key from the one before. For sprites: [time, "name"].
struct ClipKey {
    float time = 0, value = 0;
    Ease ease = Ease::Linear;
    std::string sprite;
    bool operator==(const ClipKey&) const = default;
};
template <>
struct Codec<ClipKey> : PlainCodec<ClipKey> {
    static void Write(JsonWriter& out, const ClipKey& key);
    static bool Read(JsonReader& in, ClipKey& key);
};

struct ClipTrack {
    RECORD(ClipTrack)
    Ref<SceneObject> object;  // unset: the player's own
    ClipValue value{};
    List<ClipKey> keys;

    void Apply(SceneObject& host, float time) const;

  private:
    float At(float time) const;
    const ClipKey& Last(float time) const;  // the one passed last
};

struct Clip {
    RECORD(Clip)
    std::string name;
    float length = 1;
    bool loop = false;
    List<ClipTrack> tracks;
};

class ClipPlayer : public Component {
    COMPONENT(ClipPlayer, Component)
    List<Clip> clips;
    List<Clip> skins;             // looks to choose from; their first moment counts
    std::string start;            // plays whenever the object appears; "-" doesn't
    std::string skin;             // the present one
    float speed = 1;              // 0 freezes, a great one reaches the end within a frame
    std::function<void()> onEnd;  // of a clip that doesn't loop; may play the next

    // From its start, with the first pose at once. The first one without a name; false when there is none, and no end
    // will be told.
    bool Play(std::string_view name = {}) { return play(name, nullptr); }
    bool Play(std::string_view name, bool loop) { return play(name, &loop); }
    void Stop() { m_Clip = nullptr; }
    void Pause(bool paused) { m_Paused = paused; }
    bool SetSkin(std::string_view name);

    bool IsPlaying() const { return m_Clip && !m_Paused; }
    const Clip* Playing() const { return m_Clip; }
    float Time() const { return m_Time; }
    void SetTime(float time);

  protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

  private:
    bool play(std::string_view name, const bool* loop);
    void apply(const Clip& clip, float time);
    const Clip* m_Clip = nullptr;
    float m_Time = 0;
    bool m_Loop = false, m_Paused = false;
};

}  // namespace zel
