#pragma once

#include "stage/draw/SpriteRef.h"
#include "stage/draw/Visible.h"

/// Fire, smoke, sparks: many small pictures that fly for a moment. A template describes how:
///
///     Particles sprite=Flame rate=30 life=(0.4 0.8) speed=(0.2 0.5) spread=30
///       sizes=[0.5 1 0.2] colors=[#FFEE88 #FF6600 #FF000000]
///
/// They belong to their object and go where it goes. Two numbers are the least and the most; each one gets something between.
class Particles : public Kind<Particles, Visible> {
public:
    SpriteRef sprite;
    float rate = 10;                     // come every second
    int burst = 0;                       // come at once, at the start and with each round
    float duration = 5;                  // of a round, in seconds
    bool loop = true;                    // one round follows the other
    bool playOnEnabled = true;           // starts when it is switched on
    Vec2 life{1, 1};                     // seconds
    Vec2 speed{1, 1};                    // units a second
    float direction = 90;                // degrees; 90 is up
    float spread = 360;                  // around the direction, in all
    Vec2 area;                           // they start this far around the object
    Vec2 gravity;                        // units a second, each second
    Vec2 spin;                           // degrees a second; those that turn begin at any angle
    float wobble = 0;                    // how far they swing to the sides
    std::vector<float> sizes = {1};      // over its life, at even distances
    std::vector<Color> colors = {WHITE}; // likewise
    FIELDS_OF_DERIVED(Particles, Visible, sprite, rate, burst, duration, loop, playOnEnabled, life, speed, direction, spread,
                      area, gravity, spin, wobble, sizes, colors)

    void Play();
    /// No new ones come; those in the air finish.
    void Stop();
    /// Those in the air hurry through the rest of their lives, and are gone after so many seconds.
    void StopWithin(float seconds);
    bool IsPlaying() const { return isPlaying; }
    bool AnyAlive() const { return !flying.empty(); }
    size_t Count() const { return flying.size(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;
    void Build(Triangles& triangles, const Matrix& matrix) const override;
    Rect Extent() const override;

private:
    struct Particle {
        Vec2 position, velocity;
        float age, life;
        float angle, spin;
        float phase; // of its wobble
    };
    void BeginRound(float ago);
    void Start(float ago); // a particle, so many seconds before now
    void Move(Particle& particle, float seconds) const;
    Matrix PlaceOf(const Particle& particle) const;

    std::vector<Particle> flying; // the oldest first
    bool isPlaying = false;
    float time = 0;  // in this round
    float due = 0;   // the part of a particle that should have come by now
    size_t room = 0; // so many can be drawn without putting the layer together anew
};
