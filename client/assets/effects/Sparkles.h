#pragma once

#include "client/assets/ObjectPool.h"
#include "stage/draw/Particles.h"

class Tile;

/// Scraps that come from a tile for a while: stars, embers, drops. It is over when the last of them is gone.
class Sparkles : public Kind<Sparkles>, public IPooledObject {
public:
    std::vector<Ref<Particles>> particles;
    FIELDS_OF(Sparkles, particles)

    /// New ones come for so many seconds.
    void StartAnimation(const Tile& tile, float animTime);

    void ReturnToPool() override { ObjectPool::ReturnObject(*this); }
    void Update() override;
};
