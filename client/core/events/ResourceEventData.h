#pragma once

#include "client/core/events/ResourceEvents.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Ref.h"

class Box;
class Building;
enum class ScoreElementTypes : int32_t; // WorldIconContainer's

/// One end of a flight: a tile or something on the screen.
struct ResourceEventPositionData {
    NESTED_ENUMERATION(PositionType, int32_t, None = 0, WorldCoordinate = 1, UIElement = 2);

    PositionType type = PositionType::None;
    WorldCoordinates worldCoordinate;
    Ref<Box> UIElement;

    ResourceEventPositionData() = default;
    ResourceEventPositionData(WorldCoordinates tile) : type(PositionType::WorldCoordinate), worldCoordinate(tile) {}
    ResourceEventPositionData(Ref<Box> element) : type(PositionType::UIElement), UIElement(std::move(element)) {}
};

/// What happens when it lands.
struct ResourceEventResultData {
    NESTED_ENUMERATION(ResultType, int32_t, None = 0, ReturnToResourceManager = 1, AddToBuilding = 2, UpdateIncome = 3);

    ResultType type = ResultType::None;
    Ref<Building> buildingTarget;
    std::function<void()> onComplete;
    std::function<void()> onResourceAdded; // to the building
    std::string reason;

    ResourceEventResultData() = default;
    ResourceEventResultData(ResultType type, std::function<void()> onComplete, std::string reason)
        : type(type), onComplete(std::move(onComplete)), reason(std::move(reason))
    {}
    ResourceEventResultData(Ref<Building> building, std::function<void()> onResourceAdded, std::function<void()> onComplete,
                            std::string reason)
        : type(ResultType::AddToBuilding), buildingTarget(std::move(building)), onComplete(std::move(onComplete)),
          onResourceAdded(std::move(onResourceAdded)), reason(std::move(reason))
    {}
};

/// Stars, people or points that fly over the screen to or from a player's wallet.
struct ResourceEventData {
    /// What a wallet holds. The wallets set it; without them all are empty.
    static inline std::function<float(uint8_t playerId, WalletType)> GetWalletValue;

    uint8_t playerId = 0;
    WalletType resourceType{};
    ScoreElementTypes scoreElementType{};
    float amount = 0;
    float total = 0; // in the wallet, once the amount is there
    ResourceEventPositionData from;
    ResourceEventPositionData to;
    ResourceEventResultData result;
    std::string reason;

    ResourceEventData() = default;
    ResourceEventData(uint8_t playerId, WalletType resourceType, ScoreElementTypes scoreElementType, float amount,
                      ResourceEventPositionData from, ResourceEventPositionData to, ResourceEventResultData result = {},
                      std::string reason = {})
        : playerId(playerId), resourceType(resourceType), scoreElementType(scoreElementType), amount(amount),
          total((GetWalletValue ? GetWalletValue(playerId, resourceType) : 0) + amount), from(std::move(from)), to(std::move(to)),
          result(std::move(result)), reason(std::move(reason))
    {}

    /// The same flight from now on: its total follows what the wallet holds meanwhile.
    ResourceEventData Clone() const { return {playerId, resourceType, scoreElementType, amount, from, to, result, reason}; }
};
