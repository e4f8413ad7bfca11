#pragma once

#include "client/core/events/ResourceEventData.h"
#include "client/ui/text/ResourceUtils.h"

#include <map>

/// The stars and points that the interface shows of each player. The match changes at once; a wallet follows when what was gained
/// has flown to the resource bar, and is set right again by ResourceEvents::OnRefreshWallets.
///
///     ResourceManager::AddResourceOfTypeToResourceBar(playerId, WalletType::Currency, 3, town, done, "Income");
///     ResourceManager::RemoveResourceOfType(playerId, WalletType::Currency, price);
///
/// A callback may be empty. One that will never run is let go of at once. The reason is only for the log.
class ResourceManager {
public:
    using Type = WalletType;
    using Callback = std::function<void()>;

    struct LocalWallet {
        uint8_t playerId = 0;
        int32_t score = 0;
        int32_t currency = 0;

        void SyncWithState();
    };

    static inline bool loggingEnable = false;

    // ---- The wallets

    /// From now on they follow the events.
    static void InitResources();
    /// An empty one is made where there is none.
    static LocalWallet& GetWallet(uint8_t playerId);
    static bool DoesWalletExist(uint8_t playerId) { return localWallets.contains(playerId); }
    /// Only stars and points are kept; the others are 0.
    static float GetResourceOfType(uint8_t playerId, Type type);
    static float LocalPlayerScore() { return OfLocalPlayer(Type::Score); }
    static float LocalPlayerCurrency() { return OfLocalPlayer(Type::Currency); }
    /// Stars have to be there in the match and in the wallet.
    static bool HaveEnoughResources(uint8_t playerId, Type type, float amount);

    // ---- At once

    static void AddResourceOfType(uint8_t playerId, Type type, float amount, Callback onComplete = {},
                                  std::string reason = "None");
    static void RemoveResourceOfType(uint8_t playerId, Type type, float amount, Callback onComplete = {},
                                     std::string reason = "None");
    static void IncomeChanged(uint8_t playerId) { ResourceEvents::OnIncomeChanged.Raise(playerId); }
    /// Everything in the list; onComplete runs for each amount, and once when there is none.
    static void AddResources(uint8_t playerId, const std::vector<Rewards>& rewards, Callback onComplete = {},
                             std::string reason = "None");

    // ---- After a flight; at once for other players, and while no map is drawn

    /// Without a result, the type says what happens when it lands.
    static void AddResourceOfType(uint8_t playerId, Type type, float amount, ResourceEventPositionData from,
                                  ResourceEventPositionData to, Callback onComplete, std::string reason,
                                  std::optional<ResourceEventResultData> resultData);
    /// Only stars and points.
    static void AddResourceOfTypeToResourceBar(uint8_t playerId, Type type, float amount, WorldCoordinates from,
                                               Callback onComplete = {}, std::string reason = "None");
    /// It pops up and fades on its tile.
    static void AddResourceOfType(uint8_t playerId, Type type, float amount, WorldCoordinates from, Callback onComplete = {},
                                  std::string reason = "None");
    static void AddResourceOfType(uint8_t playerId, Type type, float amount, WorldCoordinates from, WorldCoordinates to,
                                  Callback onComplete = {}, std::string reason = "None");
    static void AddResourceOfType(uint8_t playerId, Type type, float amount, WorldCoordinates from, Building& to,
                                  Callback onComplete = {}, std::string reason = "None");
    /// onResourcesAdded runs for each one who is seen to arrive.
    static void AddPopulationToCity(uint8_t playerId, float amount, WorldCoordinates from, Building& to,
                                    Callback onResourcesAdded = {}, Callback onComplete = {}, std::string reason = "None");
    /// One flight only: the people to the city that rules the tile, or else the stars, or else the points.
    static void AddResources(uint8_t playerId, const std::vector<Rewards>& rewards, WorldCoordinates from,
                             Callback onResourcesAdded = {}, Callback onComplete = {}, std::string reason = "None");

private:
    static float OfLocalPlayer(Type type);
    static void OnRefreshWallets(uint8_t playerId);
    static void OnSessionEnded() { localWallets.clear(); }
    /// What the wallet then holds.
    static float Change(uint8_t playerId, Type type, int32_t by);

    static inline std::map<uint8_t, LocalWallet> localWallets;
};
