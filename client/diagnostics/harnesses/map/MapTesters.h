#pragma once

#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Kind.h"

#include <string>

class Tile;

/// Lets all that can happen to a tile happen to one.
class TileTester final : public Kind<TileTester> {
public:
    WorldCoordinates coordinates = WorldCoordinates::NULL_COORDINATES; // if there is none, where the first player begins
    FIELDS_OF(TileTester, coordinates)

    /// Null while no map is shown. Then its buttons do nothing; the operations below need one.
    Tile* GetTile() const;

    void SpawnPuff();
    void SpawnDarkPuff();
    void SpawnExplosion();
    void SpawnShine();
    void SpawnSparkles();
    void SpawnEmbers();
    void SpawnFire();
    void SpawnRainbowFire();
    void Sway();
    void Stomp();
    void ElectricalStomp();
    void RemoveOwner();
    void RemoveRulingCity();
    void SpawnWorldDamage();

    void OnCreated() override;
};

/// Logs what language each tribe's cities are named in, in every frame.
class GenericTester final : public Kind<GenericTester> {
public:
    bool testCityNames = false;
    FIELDS_OF(GenericTester, testCityNames)

    void OnCreated() override;
    void Update() override;
};

/// Names a pool, for whoever looks at the scene's objects. It does nothing itself.
class ObjectPoolTester final : public Kind<ObjectPoolTester> {
public:
    std::string pooledId = "None";
    bool spawnObject = false;
    FIELDS_OF(ObjectPoolTester, pooledId, spawnObject)
};
