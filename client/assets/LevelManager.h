#pragma once

#include "base/Task.h"
#include "client/core/seams/IMapControl.h"
#include "client/core/seams/Seam.h"
#include "stage/core/Object.h"
#include "stage/core/Template.h"

/// Stands in the scene that shows a map: tells the game that the scene is there, knows where its parts belong, and loads the
/// pictures that a map needs.
class LevelManager : public Kind<LevelManager> {
public:
    Ref<Object> tileHolder; // below it stand all tiles
    Ref<Object> unitHolder; // and here all units
    FIELDS_OF(LevelManager, tileHolder, unitHolder)

    // Of the scene that is there; null between two scenes.
    static Object* TileHolder() { return instance ? instance->tileHolder.Get() : nullptr; }
    static Object* UnitHolder() { return instance ? instance->unitHolder.Get() : nullptr; }
    /// Without one, nothing is selected and nothing can be.
    static IMapControl& GetClientInteraction() { return Seam<IMapControl>::Get(); }

    /// Before a map is drawn. Throws when its pictures cannot be loaded.
    static Task<> PreloadAtlases();

    void OnStarted() override;
    void Update() override;

private:
    static inline Ref<LevelManager> instance;
};
