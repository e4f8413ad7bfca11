#pragma once

#include "client/assets/Classes.h"
#include "client/mapview/Classes.h"
#include "stage/canvas/Classes.h"
#include "stage/draw/Classes.h"

/// All that the templates of the level speak of, once in a program.
inline void KnowLevel()
{
    static const bool isKnown = [] {
        SetLayers();
        KnowDrawing();
        KnowCanvas();
        KnowAssets();
        KnowMapView();
        return true;
    }();
    static_cast<void>(isKnown);
}
