// Particle effects: many small pictures that live for a moment.
#pragma once

#include "engine/draw/atlas.h"
#include "engine/record/enum.h"
#include "engine/widget/widget.h"

namespace zel {

// A number that each particle draws anew. Curves fall from there to 0 over its life.
struct ParticleValue {
    RECORD(ParticleValue)
    NESTED_ENUM(Mode, Constant, Curve, TwoConstants, TwoCurves)
    Mode mode = Mode::Constant;
    float a = 0, b = 0;    // the constant, or both ends of the range
    float multiplier = 1;  // of curves

    ParticleValue() = default;
    ParticleValue(float constant) : a(constant) {}
    ParticleValue(float from, float to) : mode(Mode::TwoConstants), a(from), b(to) {}
    float Draw() const;
    // What share of the drawn number is left at that share of the life.
    float Left(float age) const { return mode == Mode::Curve || mode == Mode::TwoCurves ? 1 - age : 1; }
    void Scale(float factor);  // ranges between two curves stay as they are
};

class ParticleSystem : public Widget {
    COMPONENT(ParticleSystem, Widget)
    NESTED_ENUM(Form, Point, Circle, Box, Cone)

    Ptr<Atlas> atlas;
    std::string sprite = "glow";
    Blend blend = Blend::Additive;
    bool playOnEnable = true, looping = false;
    float duration = 0.5f, delay = 0;
    float rate = 0;  // particles a second while it emits
    int burst = 12;  // at once, at the start of each round
    int most = 200;
    ParticleValue lifetime{0.4f, 0.8f}, size{40}, speed{100, 260}, turn{0, 360}, spin;
    bool along = false;  // turned the way they fly, and by `turn`
    float circle = 0;    // degrees a second, around the shape's middle
    float drag = 0;      // a second later they have lost all but 1/e^drag of their speed
    bool sizePerAxis = false;
    ParticleValue sizeX, sizeY, sizeZ;
    float gravity = 0;  // UI units a second, each second, downwards
    Color startColor, endColor{1, 1, 1, 0};
    float fadeIn = 0;                     // share of a life before the colour is whole
    float startSize = 1, endSize = 0.2f;  // shares of the size at both ends of a life; it changes fast first

    struct Shape {
        RECORD(Shape)
        bool enabled = true;
        Form form = Form::Circle;
        Vec3 position, scale{1, 1, 1};
        float radius = 10, length = 0, angle = 25, direction = 90;
        float hollow = 0;   // share of a circle's radius where none begins
        bool even = false;  // each burst goes to all sides evenly instead of by chance
    } shape;
    struct Velocity {
        RECORD(Velocity)
        bool enabled = false;
        ParticleValue x, y, z;
    } velocity;

    float playbackSpeed = 1;

    void Play(bool withChildren = true);
    void Pause(bool withChildren = true);
    void Resume(bool withChildren = true);
    void Rewind(bool withChildren = true);  // to time 0; plays on if it played
    bool IsPlaying() const { return m_Playing && !m_Paused; }
    bool IsPaused() const { return m_Paused; }
    int Count() const { return static_cast<int>(m_Particles.size()); }

    void Fill(QuadWriter& out) override;
    std::uint64_t Fingerprint() override;

  protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

  private:
    struct Particle {
        Vec2 at, speed, drift;
        Vec2 size;
        float turn, spin, age, life;
    };
    void Emit(int count, bool together);

    std::vector<Particle> m_Particles;
    std::size_t m_Quads = 0;
    float m_Time = 0, m_Debt = 0;
    std::uint64_t m_Version = 0;
    bool m_Playing = false, m_Paused = false, m_Burst = false;  // the last: this round's has been
};

}  // namespace zel
