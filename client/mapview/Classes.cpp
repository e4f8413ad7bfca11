/*
 * Makes the types of the map view known by their classes and, through KnowLevel, adds the layers
 * and the types for drawing, canvas and assets. KnowLevel does its work once however often it is
 * called, while KnowMapView and SetLayers repeat theirs.
 */
#include "client/mapview/Classes.h"

#include "client/assets/Classes.h"
#include "client/mapview/BezierCurve.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/icons/UIWorldDamage.h"
#include "client/mapview/icons/WorldHealth.h"
#include "client/mapview/icons/WorldIcon.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/mapview/icons/WorldScore.h"
#include "client/mapview/skins/Pickers.h"
#include "client/mapview/tiles/Resource.h"
#include "client/mapview/tiles/SelectionIndicator.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/tiles/Tower.h"
#include "client/mapview/units/SegmentConnector.h"
#include "client/mapview/units/Unit.h"
#include "stage/canvas/Classes.h"
#include "stage/draw/Classes.h"

void KnowMapView()
{
    Know<Bridge, BorderContainer, Building, CameraController, City, CityAreaSelection, CityRenderer, CityStatusDisplay,
         CityStatusNameContainer, CityStatusProgressBar, CityStatusProgressSegment, Lighthouse, MapRenderer, Market,
         QuennoriaSpriteRenderer, Resource, SegmentConnector, SelectionIndicator, TentacleContainer, ShoreLineContainer,
         SkinVisualsReference, SweatDrops, TerrainRenderer, Tile, TransportContainer, Unit, UnitStatusDisplay>();
    Know<BezierCurve, ClimatePicker, LevelPicker, StylePicker, StylePickerAddressable>();
    Know<UIWorldDamage, WorldHealth, WorldIcon, WorldIconContainer, WorldScore, WorldValuedIcon>();
}

// Code asks for layers by these names, as BezierCurve does with "Terrain", so a name changed here
// has to change there too.
void SetLayers()
{
    // No plate hides a face or a hat.
    Layer::SetAll({"BG", "Terrain", "Building", "Selection", "Units", "CityStatusDisplays", "GFX", "UnitStatusDisplays"});
}

void KnowLevel()
{
    // A static local is initialised on the first call only, and a second thread that arrives
    // meanwhile waits until it is done.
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
