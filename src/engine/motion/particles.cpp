/*
 * Simulates many small sprites and writes them out as quads. OnFrame moves and ages the particles,
 * drops those whose life is over and then emits new ones by the clock of the round; Fill draws
 * what is left without moving anything. Play, Pause, Resume and Rewind only set the flags and
 * clocks that OnFrame reads. Positions are in the host's own space, and m_Version tells the
 * fingerprint that the picture has changed.
 */
#include "engine/motion/particles.h"

#include "engine/object/clock.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(ParticleValue, mode, a, b, multiplier)
FIELDS(ParticleSystem::Shape, enabled, form, position, scale, radius, length, angle, direction, hollow, even)
FIELDS(ParticleSystem::Velocity, enabled, x, y, z)
FIELDS(ParticleSystem, atlas, sprite, blend, playOnEnable, looping, duration, delay, rate, burst, most, lifetime, size,
       speed, turn, spin, along, circle, drag, sizePerAxis, sizeX, sizeY, sizeZ, gravity, startColor, endColor, fadeIn,
       startSize, endSize, shape, velocity, playbackSpeed)

static constexpr float kDegrees = 0.0174532925f;

// Effects must not shift the numbers that a battle draws from its seed.
static RandomSource& Dice() {
    static RandomSource dice(7);
    return dice;
}

// With a = 2, b = 4 and a multiplier of 10, TwoCurves draws from 20 to 40. The fall over the life
// isn't in this number: OnFrame asks Left for it when it applies the drift.
float ParticleValue::Draw() const {
    switch (mode) {
        case Mode::Constant:
            return a;
        case Mode::Curve:
            return a * multiplier;
        default:
            return Dice().Range(a, b) * (mode == Mode::TwoCurves ? multiplier : 1);
    }
}

void ParticleValue::Scale(float factor) {
    switch (mode) {
        case Mode::Constant:
            a *= factor;
            break;
        case Mode::Curve:
            // Scaling `a` as well would count the factor twice, as Draw multiplies the two.
            multiplier *= factor;
            break;
        case Mode::TwoConstants:
            a *= factor, b *= factor;
            break;
        case Mode::TwoCurves:
            break;
    }
}

template <class Call>
static void ForChildren(const SceneObject& host, const Call& call) {
    // The search goes down from each child, so the calls made through here pass false and don't
    // search again.
    for (const Ref<SceneObject>& child : host.Children())
        for (const Ref<ParticleSystem>& system : child->GetAllBelow<ParticleSystem>(true)) call(*system);
}

void ParticleSystem::Play(bool withChildren) {
    Stir();
    m_Playing = true;
    m_Paused = false;
    // A round that is over starts again, with its burst; one that is under way goes on. Particles
    // still alive stay in either case.
    if (m_Time >= duration + delay) {
        m_Time = 0;
        m_Burst = false;
    }
    if (withChildren) ForChildren(Host(), [](ParticleSystem& each) { each.Play(false); });
}
void ParticleSystem::Pause(bool withChildren) {
    m_Paused = m_Playing;
    if (withChildren) ForChildren(Host(), [](ParticleSystem& each) { each.Pause(false); });
}
void ParticleSystem::Resume(bool withChildren) {
    Stir();
    m_Paused = false;
    if (withChildren) ForChildren(Host(), [](ParticleSystem& each) { each.Resume(false); });
}
void ParticleSystem::Rewind(bool withChildren) {
    m_Time = m_Debt = 0;
    m_Burst = false;
    m_Particles.clear();
    m_Quads = 0;
    // No step may follow while paused, so the emptied picture has to show in the fingerprint from
    // here.
    ++m_Version;
    if (withChildren) ForChildren(Host(), [](ParticleSystem& each) { each.Rewind(false); });
}

void ParticleSystem::OnEnable() {
    // Emit never goes beyond `most`, so the list doesn't have to grow while it runs. A negative
    // number would turn into a huge size.
    m_Particles.reserve(static_cast<std::size_t>(std::max(most, 0)));
    Rewind(false);
    if (playOnEnable) Play(false);
}
void ParticleSystem::OnDisable() { m_Playing = m_Paused = false; }

void ParticleSystem::Emit(int count, bool together) {
    const bool even = together && shape.even;
    // Particles beyond `most` are dropped, not put off.
    for (int i = 0; i < count && Count() < most; ++i) {
        // The middle of each particle's share: four of them get 0.125, 0.375, 0.625 and 0.875,
        // which on a circle is a quarter turn between neighbours.
        const float part = (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
        Particle p{};
        // Keeps age / life finite when a life of 0 is drawn.
        p.life = std::max(lifetime.Draw(), 0.01f);
        const float both = size.Draw();
        p.size = sizePerAxis ? Vec2{sizeX.Draw(), sizeY.Draw()} : Vec2{both, both};
        p.turn = turn.Draw();
        p.spin = spin.Draw();
        float way = shape.direction;
        if (shape.enabled) {
            const Vec2 spot{even ? 2 * part - 1 : Dice().Range(-1.f, 1.f), Dice().Range(-1.f, 1.f)};
            if (shape.form == Form::Circle) {
                way = even ? way + 360 * part : Dice().Range(0.f, 360.f);
                // The root spreads them evenly over the area: a quarter of a disc lies within half
                // its radius, and 0.25 becomes 0.5. With `hollow` at 0.5 the reach begins at half
                // the radius.
                const float reach = shape.radius * Lerp(shape.hollow, 1.f, std::sqrt(Dice().Range(0.f, 1.f)));
                p.at = {std::cos(way * kDegrees) * reach, std::sin(way * kDegrees) * reach};
            } else if (shape.form == Form::Box) {
                p.at = {spot.x * shape.radius, spot.y * shape.radius};
            } else if (shape.form == Form::Cone) {
                // In an even burst the angle follows the place along the base, so the particles
                // open like a fan.
                way += even ? shape.angle * spot.x : Dice().Range(-shape.angle, shape.angle);
                p.at = {spot.x * shape.radius, std::abs(spot.y) * shape.length};
            }
            p.at = {p.at.x * shape.scale.x + shape.position.x, p.at.y * shape.scale.y + shape.position.y};
        }
        const float pace = speed.Draw();
        p.speed = {std::cos(way * kDegrees) * pace, std::sin(way * kDegrees) * pace};
        if (along) p.turn += way;
        if (velocity.enabled) p.drift = {velocity.x.Draw(), velocity.y.Draw()};
        m_Particles.push_back(p);
    }
}

void ParticleSystem::OnFrame() {
    if (m_Paused || (!m_Playing && m_Particles.empty())) return Rest();
    const float step = Clock::Delta() * playbackSpeed;
    // The version stays too, so a frozen effect isn't taken for a changed one.
    if (step <= 0) return;
    ++m_Version;
    // An exponential makes the loss independent of the frame rate: two steps of 0.1 slow as much
    // as one of 0.2.
    const float kept = drag > 0 ? std::exp(-drag * step) : 1;
    const Vec2 way{std::cos(circle * kDegrees * step), std::sin(circle * kDegrees * step)};
    const Vec2 middle{shape.position.x, shape.position.y};
    const auto turned = [&](Vec2 v) { return Vec2{v.x * way.x - v.y * way.y, v.x * way.y + v.y * way.x}; };
    for (Particle& p : m_Particles) {
        p.age += step;
        if (circle != 0) {
            p.at = middle + turned(p.at - middle);
            p.speed = turned(p.speed);
            if (along) p.turn += circle * step;
        }
        p.speed = p.speed * kept;
        p.speed.y -= gravity * step;
        const float age = p.age / p.life;
        // Kept apart from the speed, so drag, gravity and circling don't touch it.
        const Vec2 drift{p.drift.x * velocity.x.Left(age), p.drift.y * velocity.y.Left(age)};
        p.at = p.at + (p.speed + drift) * step;
        p.turn += p.spin * step;
    }
    // Comes before emitting, so the places set free count for the new ones, which first move in
    // the next step.
    std::erase_if(m_Particles, [](const Particle& p) { return p.age >= p.life; });
    if (!m_Playing) return;
    // `from` is taken before the time moves on, so only the part of the step inside the round
    // emits. With a delay of 0.5, a step from 0.45 to 0.55 counts 0.05 seconds.
    const float end = delay + duration, from = std::max(m_Time, delay);
    m_Time += step;
    if (m_Time < delay) return;
    if (!std::exchange(m_Burst, true)) Emit(burst, true);
    // Collects fractions of particles: at a rate of 30, steps of 0.05 add 1.5 each, so one comes
    // first, then two.
    m_Debt += rate * std::max(std::min(m_Time, end) - from, 0.f);
    Emit(static_cast<int>(m_Debt), false);
    m_Debt -= std::floor(m_Debt);
    if (m_Time < end) return;
    if (looping) {
        // Back to the end of the delay and not to 0, so only the first round waits.
        m_Time = delay;
        m_Burst = false;
    } else if (m_Particles.empty()) {
        // IsPlaying stays true until the last particle has gone, not just until emitting ends.
        m_Playing = false;
    }
}

// What is out of sight isn't drawn, so another place may show others.
std::uint64_t ParticleSystem::Fingerprint() { return Mix(m_Version, Host().PlacementVersion()); }

void ParticleSystem::Fill(QuadWriter& out) {
    static const Ptr<Atlas> common = Atlas::Find("Common");
    const Ptr<Atlas>& source = atlas ? atlas : common;
    const SpriteData* data = source ? source->GetSprite(sprite) : nullptr;
    if (!data || m_Particles.empty()) return;
    const Region& region = SpriteRegion(*data);
    out.blend = blend;
    static constexpr Vec2 kAt[] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
    const Rect sight = View::Sight(Host().Layer());
    const Matrix& place = Host().WorldMatrix();
    // Both axes added up are at least as long as any stretch the matrix can give, so `reach` may
    // be too large but never cuts off something in sight, whatever the turn.
    const float largest = place.x.Length() + place.y.Length();
    std::size_t seen = 0;
    for (const Particle& p : m_Particles) {
        // At half its life t * (2 - t) is 0.75, so sizes from 1 to 0.2 have come down to 0.4.
        // Halved, as corners are measured from the middle.
        const float t = p.age / p.life, scale = Lerp(startSize, endSize, t * (2 - t)) / 2, angle = p.turn * kDegrees;
        const Vec3 at = place.Point({p.at.x, p.at.y, 0});
        const float reach = (std::abs(p.size.x) + std::abs(p.size.y)) * std::abs(scale) * largest;
        if (at.x + reach < sight.x || at.x - reach > sight.x + sight.width || at.y + reach < sight.y ||
            at.y - reach > sight.y + sight.height)
            continue;
        ++seen;
        const Vec2 x{std::cos(angle) * p.size.x * scale, std::sin(angle) * p.size.x * scale};
        const Vec2 y{-std::sin(angle) * p.size.y * scale, std::cos(angle) * p.size.y * scale};
        Color color = Lerp(startColor, endColor, t);
        color.a = Lerp(startColor.a, endColor.a, t * t);  // it is there as long as it can, and then gone
        // With fadeIn at 0 this is never true, so nothing is divided by it.
        if (t < fadeIn) color.a *= t / fadeIn;
        const Vec2 corners[] = {p.at - x - y, p.at - x + y, p.at + x + y, p.at + x - y};
        out.Shape(corners, kAt, 4, region, color);
    }
    // While some come and others go there are always as many quads: another number would list all that is drawn anew.
    constexpr std::size_t kStep = 8;
    // 13 in sight make 16 quads, and it stays at 16 when fewer are seen, until Rewind.
    m_Quads = std::max(m_Quads, (seen + kStep - 1) / kStep * kStep);
    static constexpr Vec2 kNowhere[4];
    for (std::size_t i = seen; i < m_Quads; ++i) out.Shape(kNowhere, kAt, 4, region, {0, 0, 0, 0});
}

}  // namespace zel
