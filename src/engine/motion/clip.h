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

ENUM(ClipValue, X, Y, Turn, Scale, ScaleX, ScaleY, Alpha, Active)

// The curve leads to this key from the one before.
struct ClipKey {
    float time = 0, value = 0;
    Ease ease = Ease::Linear;
};
template <>
struct Codec<ClipKey> : PlainCodec<ClipKey> {
    static void Write(JsonWriter& out, const ClipKey& key);
    static bool Read(JsonReader& in, ClipKey& key);
    static bool Equal(const ClipKey& a, const ClipKey& b) {
        return a.time == b.time && a.value == b.value && a.ease == b.ease;
    }
};

struct ClipTrack {
    RECORD(ClipTrack)
    Ref<SceneObject> object;  // unset: the player's own
    ClipValue value{};
    List<ClipKey> keys;

    float At(float time) const;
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
    std::string start;  // plays whenever the object appears; "-" doesn't
    float speed = 1;
    std::function<void()> onEnd;  // of a clip that doesn't loop

    bool Play(std::string_view name = {});  // the first one without a name; false when there is none
    void Stop() { m_Clip = nullptr; }
    void Skip();  // to its end
    void Pause(bool paused) { m_Paused = paused; }

    bool IsPlaying() const { return m_Clip && !m_Paused; }
    const Clip* Playing() const { return m_Clip; }
    float Time() const { return m_Time; }
    void SetTime(float time);

  protected:
    void OnEnable() override;
    void OnFrame() override;

  private:
    void apply() const;
    const Clip* m_Clip = nullptr;
    float m_Time = 0;
    bool m_Paused = false;
};

}  // namespace zel
