#pragma once

#include "logic/data/Definition.h"
#include "logic/data/UnitAbility.h"

struct GameState;
struct PlayerState;
struct TerrainData;

/// A kind of unit. Health, attack and defence are ten times what players see.
struct UnitData {
    NESTED_ENUMERATION(Type, int32_t, None = 0, Scout = 1, Warrior = 2, Rider = 3, Knight = 4, Defender = 5, Ship = 6,
                       Battleship = 7, Catapult = 8, Archer = 9, MindBender = 10, Swordsman = 11, Giant = 12, Bunny = 13,
                       Boat = 14, Zuvovere = 15, Levadon = 16, DragonEgg = 17, BabyDragon = 18, FireDragon = 19, Amphibian = 20,
                       Tridenar = 21, Nivalu = 22, BattleSled = 23, IceFortress = 24, IceArcher = 25, Crab = 26, Frovak = 27,
                       Hexapod = 28, Skarrux = 29, Zithra = 30, Karapod = 31, Acidra = 32, Centipede = 33, Segment = 34,
                       Zheray = 35, Shaman = 36, Dagger = 37, Cloak = 38, Cloak_Boat = 39, Pirate = 40, Bombership = 41,
                       Scoutship = 42, Transportship = 43, Rammership = 44, Juggernaut = 45, MermaidWarrior = 46,
                       MermaidArcher = 47, MermaidSwordsman = 48, MermaidDefender = 49, MermaidCloak = 50, MermaidDagger = 51,
                       Jelly = 52, Shark = 53, Siren = 54, Aquapult = 55);
    NESTED_ENUMERATION(WeaponEnum, int32_t, None = 0, Club = 1, Sword = 2, Arrow = 3, Magic = 4, Gun = 5, Rock = 6, Claw = 7,
                       FireBlow = 8, Trident = 9, IceArrow = 10, Poison = 11, Sting = 12, Dagger = 13, Burn = 14, Laser = 15,
                       Pierce = 16, Water = 17);

    int32_t idx = 0;
    bool hidden = false; // not offered for training
    int32_t cost = 0;
    int32_t health = 0;
    int32_t defence = 0;
    int32_t movement = 0;
    WeaponEnum weapon = WeaponEnum::None; // how an attack looks and sounds
    int32_t range = 0;
    int32_t attack = 0;
    std::vector<UnitAbility::Type> unitAbilities;
    std::vector<const TerrainData*> movementTerrain; // where not empty, a city trains the unit only beside such land
    const UnitData* upgradesFrom = nullptr;
    const UnitData* promotesTo = nullptr;
    int32_t growthRate = 0; // after so many turns a growing unit becomes the one that upgrades from it

    Type type() const { return static_cast<Type>(idx); }
    std::string displayName() const;
    /// The experience that a unit needs to be promoted.
    int32_t getPromotionLimit(const PlayerState* player, const GameState& state) const;

    FIELDS_OF(UnitData, idx, hidden, cost, health, defence, movement, weapon, range, attack, unitAbilities | ByName(),
              movementTerrain, upgradesFrom, promotesTo, growthRate)
};
