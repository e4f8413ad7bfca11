/*
 * Declares a pooled effect of one picture, which takes its place and time from StartAnimation and
 * returns itself when it has faded.
 */
#pragma once

#include "client/assets/ObjectPool.h"
#include "stage/draw/Picture.h"

class Tile;

/// Rays over a tile, which flicker out.
class Shine : public Kind<Shine>, public IPooledObject {
public:
    Ref<Picture> spriteRenderer;
    FIELDS_OF(Shine, spriteRenderer)

    void StartAnimation(const Tile& tile, float animTime);
    void ReturnToPool() override;

private:
    void OnAnimComplete() { ReturnToPool(); }
};
