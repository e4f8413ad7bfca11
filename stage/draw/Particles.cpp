/*
 * Flies a swarm of short-lived particles, each drawn as one sprite in the space of its object.
 * Update() moves those in the air, drops the dead and then starts new ones; Build() and Extent()
 * work out place and size from what it left. Build() adds as many sprites as room says, however
 * few fly, so Remade() is needed only when room grows.
 */
#include "stage/draw/Particles.h"

#include "stage/core/Frame.h"
#include "stage/system/Chance.h"

static constexpr float WOBBLE_SPEED = 600; // degrees a second; 360 are there and back

/// What a list of values over a life says at a part of it.
template<class T> static T At(const std::vector<T>& values, float part)
{
    if (values.empty()) return T{};
    // Sizes 0.5, 1 and 0.2 at part 0.25 give place 0.5, halfway between the first two: 0.75. At
    // the end both picks are the last value.
    const float place = part * static_cast<float>(values.size() - 1);
    const size_t before = std::min(static_cast<size_t>(place), values.size() - 1);
    return Mix(values[before], values[std::min(before + 1, values.size() - 1)], place - static_cast<float>(before));
}

void Particles::OnEnabled()
{
    Kind::OnEnabled();
    if (playOnEnabled) Play();
}

void Particles::OnDisabled()
{
    Kind::OnDisabled();
    flying.clear();
    isPlaying = false;
}

void Particles::Play()
{
    isPlaying = true;
    due = 0;
    // Room for as many as can fly at once, so that no later frame has to make it.
    const float rounds = loop ? std::ceil(life.y / std::max(duration, 0.01f)) + 1 : 1;
    // With rate 30, a longest life of 0.8 and no burst this is 25. Particles left from an earlier
    // Play() are not counted; if they exceed room, Update() enlarges it.
    const auto most = static_cast<size_t>(rate * life.y + static_cast<float>(burst) * rounds) + 1;
    if (most > room) {
        flying.reserve(room = most);
        Remade();
    }
    BeginRound(0);
}

void Particles::BeginRound(float ago)
{
    time = 0;
    for (int i = 0; i < burst; ++i) Start(ago);
}

void Particles::Stop() { isPlaying = false; }

void Particles::StopWithin(float seconds)
{
    Stop();
    for (Particle& particle : flying) {
        // Age and life shrink by the same share, so that size and color do not jump. With age 1,
        // life 3 and 1 second the share is 0.5: age 0.5 of 1.5, and 1 second is left.
        const float share = std::min(1.0f, seconds / (particle.life - particle.age));
        particle.age *= share;
        particle.life *= share;
    }
}

void Particles::Start(float ago)
{
    const Vec2 way = Vec2::FromAngle(direction + Chance::Between(-spread, spread) / 2);
    Particle& particle = flying.emplace_back();
    particle.position = Vec2{Chance::Between(-1, 1), Chance::Between(-1, 1)} * area;
    particle.velocity = way * Chance::Between(speed.x, speed.y);
    particle.age = 0;
    particle.life = Chance::Between(life.x, life.y);
    particle.spin = spin == Vec2() ? 0 : Chance::Between(spin.x, spin.y);
    particle.angle = spin == Vec2() ? 0 : Chance::Between(0, 360);
    particle.phase = wobble == 0 ? 0 : Chance::Between(0, 360);
    Move(particle, ago);
}

void Particles::Move(Particle& particle, float seconds) const
{
    particle.age += seconds;
    // Needs the velocity from before the next line. The path is then the same however the time is
    // cut into steps, so Start() can catch up in one move.
    particle.position += particle.velocity * seconds + gravity * (seconds * seconds / 2);
    particle.velocity += gravity * seconds;
    particle.angle += particle.spin * seconds;
    particle.phase += WOBBLE_SPEED * seconds;
}

Matrix Particles::PlaceOf(const Particle& particle) const
{
    const float size = At(sizes, particle.age / particle.life);
    const float aside = wobble == 0 ? 0 : wobble * Vec2::FromAngle(particle.phase).y;
    return Matrix::Of(particle.position + Vec2{aside, 0}, particle.angle, {size, size});
}

void Particles::Update()
{
    // The frame in which the last one dies still gets past this, so that its going is shown.
    if (flying.empty() && !isPlaying) return;
    const float step = Frame::Step(), round = std::max(duration, 0.01f);
    for (Particle& particle : flying) Move(particle, step);
    std::erase_if(flying, [](const Particle& particle) { return particle.age >= particle.life; });
    for (float left = step; isPlaying && left > 0;) {
        const float part = std::min(left, round - time);
        left -= part;
        time += part;
        due += rate * part;
        // With rate 10 and a single part of 0.25 seconds due is 2.5: two start, 0.15 and 0.05
        // seconds ago, and 0.5 is kept for later, even across rounds.
        for (; due >= 1; --due) Start(left + (due - 1) / rate); // some came a little earlier than now
        if (time < round) continue;
        if (loop)
            BeginRound(left);
        else
            isPlaying = false;
    }
    if (flying.size() > room) {
        room = flying.size() * 2;
        Remade();
    } else
        Changed();
}

void Particles::Build(Triangles& triangles, const Matrix& matrix) const
{
    if (!sprite) return;
    for (size_t i = 0; i < room; ++i) {
        if (i >= flying.size()) { // without size, so that nothing is seen of it
            triangles.Add(*sprite, {{}, {}, matrix.origin}, Paint());
            continue;
        }
        const Particle& particle = flying[i];
        triangles.Add(*sprite, matrix * PlaceOf(particle), GetPaint().Over(Paint(At(colors, particle.age / particle.life))));
    }
}

Rect Particles::Extent() const
{
    const Rect whole = sprite ? sprite->Bounds() : Rect();
    Rect extent;
    for (const Particle& particle : flying) {
        const Matrix place = PlaceOf(particle);
        // The upright box around the turned sprite: 2 by 1, turned by 90 degrees, needs 1 by 2.
        const Vec2 size{std::abs(place.x.x) * whole.width + std::abs(place.y.x) * whole.height,
                        std::abs(place.x.y) * whole.width + std::abs(place.y.y) * whole.height};
        const Vec2 center = place * whole.Center();
        const Rect own = Rect::Between(center - size / 2, center + size / 2);
        extent = &particle == &flying[0] ? own : extent.Joined(own);
    }
    return extent;
}
