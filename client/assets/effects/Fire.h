#pragma once

#include "client/assets/ObjectPool.h"
#include "stage/draw/Particles.h"
#include "stage/draw/Picture.h"

class Tile;

/// Goes on on a tile until it is stopped: flames over a town, the rainbow over a ruin, foam around what rises from the sea.
class Fire : public Kind<Fire>, public IPooledObject {
public:
    std::vector<Ref<Particles>> particles;
    Ref<Picture> shadow;
    FIELDS_OF(Fire, particles, shadow | Optional())

    void StartAnimation(const Tile& tile);
    /// It dies down, and is back in its pool half a second later.
    void StopAnimation();
    /// At once.
    void RemoveFire() { ReturnToPool(); }

    void ReturnToPool() override;

private:
    bool isStopping = false;
};
