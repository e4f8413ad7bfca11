/*
 * Books gains and losses into a wallet for each player, either at once or by way of a flight over
 * the map. The overloads with a position end in one method, which raises OnAddResourceToUI if the
 * local player can see the flight and otherwise falls back to booking at once. Booking changes the
 * wallet first and raises the event after it, so listeners read the new amount. InitResources has
 * to run before the wallets follow refreshes and are emptied at the end of a session.
 */
#include "client/hud/resources/ResourceManager.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientBase.h"
#include "logic/data/ImprovementData.h"
#include "logic/model/GameState.h"

namespace {

template<class... A> void LogWallet(std::string_view format, const A&... arguments)
{
    if (ResourceManager::loggingEnable) Log::Verbose(format, arguments...);
}

void RunIfSet(const ResourceManager::Callback& callback)
{
    if (callback) callback();
}

const PlayerState* FindWalletOwner(uint8_t playerId)
{
    const GameState* const state = GameManager::GetGameState();
    return state ? state->TryGetPlayer(playerId) : nullptr;
}

Building* BuildingAt(WorldCoordinates coordinates)
{
    const Tile* const tile = MapRenderer::Current() ? MapRenderer::Current()->GetTileInstance(coordinates) : nullptr;
    return tile ? tile->GetImprovement() : nullptr;
}

ScoreElementTypes ShownAs(WalletType type)
{
    if (type == WalletType::Score) return ScoreElementTypes::Label;
    return type == WalletType::Production ? ScoreElementTypes::IconWithLabel : ScoreElementTypes::Icon;
}

// What happens on landing if the caller gave no result. People go to the building on the target
// tile, which may be null; production updates the income, and the rest comes back to this class.
ResourceEventResultData UsualResult(WalletType type, WorldCoordinates to, ResourceManager::Callback onComplete,
                                    std::string reason)
{
    using enum ResourceEventResultData::ResultType;
    if (type == WalletType::Population) return {BuildingAt(to), nullptr, std::move(onComplete), std::move(reason)};
    return {type == WalletType::Production ? UpdateIncome : ReturnToResourceManager, std::move(onComplete), std::move(reason)};
}

} // namespace

// ---- The wallets

void ResourceManager::InitResources()
{
    ResourceEventData::GetWalletValue = &GetResourceOfType;
    // Both listeners are added together, so finding the first one means that a repeated call has
    // nothing left to add.
    if (ResourceEvents::OnRefreshWallets.Has(&OnRefreshWallets)) return;
    ResourceEvents::OnRefreshWallets.Add(&OnRefreshWallets);
    GameEvents::OnSessionEnded.Add(&OnSessionEnded);
}

ResourceManager::LocalWallet& ResourceManager::GetWallet(uint8_t playerId)
{
    // An existing wallet is returned untouched. The reference stays valid when wallets for other
    // players are added, as a map does not move its entries, but not beyond the end of the
    // session, which clears them.
    return localWallets.try_emplace(playerId, LocalWallet{playerId}).first->second;
}

void ResourceManager::LocalWallet::SyncWithState()
{
    const PlayerState* const player = FindWalletOwner(playerId);
    // The wallet keeps its old numbers if the player is not found.
    if (!player) return Log::Error("Failed to syn wallet with player: {0}, could not find player", playerId);
    score = static_cast<int32_t>(player->score);
    currency = player->currency;
    Log::Verbose("Sync wallet with state for player : {0} was successful: Score: {1}, Currency: {2}", playerId, score, currency);
}

void ResourceManager::OnRefreshWallets(uint8_t playerId)
{
    // Synced before the event is raised, because listeners such as the resource bar read the
    // wallet and not the match.
    GetWallet(playerId).SyncWithState();
    ResourceEvents::OnResourceChanged.Raise(playerId);
}

float ResourceManager::GetResourceOfType(uint8_t playerId, Type type)
{
    const LocalWallet& wallet = GetWallet(playerId);
    return static_cast<float>(type == Type::Currency ? wallet.currency : type == Type::Score ? wallet.score : 0);
}

float ResourceManager::OfLocalPlayer(Type type)
{
    const PlayerState* const player = GameManager::LocalPlayer();
    return player ? GetResourceOfType(player->Id, type) : 0;
}

bool ResourceManager::HaveEnoughResources(uint8_t playerId, Type type, float amount)
{
    const LocalWallet& wallet = GetWallet(playerId);
    const PlayerState* const player = FindWalletOwner(playerId);
    if (!player) return false;
    // The smaller of the two counts. With 10 stars in the match and 3 of them still in flight, the
    // wallet holds 7, so a price of 8 is refused. After a purchase the match may be the lower one.
    // Points are checked against the match alone.
    if (type == Type::Currency) return amount <= static_cast<float>(std::min<int32_t>(player->currency, wallet.currency));
    return type == Type::Score && amount <= static_cast<float>(player->score);
}

// ---- At once

float ResourceManager::Change(uint8_t playerId, Type type, int32_t by)
{
    LocalWallet& wallet = GetWallet(playerId);
    // Production has no wallet entry: it only makes listeners compute the income again. Population
    // changes nothing here, and for both the returned amount is 0.
    if (type == Type::Production) IncomeChanged(playerId);
    if (type == Type::Currency) wallet.currency += by;
    if (type == Type::Score) wallet.score += by;
    return GetResourceOfType(playerId, type);
}

void ResourceManager::AddResourceOfType(uint8_t playerId, Type type, float amount, Callback onComplete, std::string reason)
{
    // With nothing to add, no event is raised, but the callback still runs, so a caller that waits
    // for it goes on.
    if (amount > 0) {
        LogWallet("AddResourceOfType\nPlayer : {0}\nReason: {1}\nNew Resource :\nType : {2}\namount : {3}", playerId, reason,
                  type, amount);
        if (type == Type::Currency && GameManager::IsPlayerViewing(playerId) && !GameManager::Client()->IsRecap())
            AnalyticsHelpers::AddCurrency(amount);
        // Change runs while the arguments are evaluated, so the wallet is already up to date when
        // the event goes out. The wallet takes whole numbers: an amount of 2.9 adds 2, while the
        // event carries 2.9.
        ResourceEvents::ResourceAdded(playerId, type, amount, Change(playerId, type, static_cast<int32_t>(amount)));
        LogWallet("AddResourceOfType :: onComplete valid : {0}", bool(onComplete));
    }
    RunIfSet(onComplete);
}

void ResourceManager::RemoveResourceOfType(uint8_t playerId, Type type, float amount, Callback onComplete, std::string reason)
{
    if (amount > 0) {
        LogWallet("RemoveResourceOfType\nPlayer : {0}\nReason: {1}\nNew Resource :\nType : {2}\namount : {3}", playerId, reason,
                  type, amount);
        // Nothing stops the wallet at 0: taking 5 from 2 leaves -3, which the bar shows as 0.
        ResourceEvents::ResourceRemoved(playerId, type, amount, Change(playerId, type, -static_cast<int32_t>(amount)));
        LogWallet("RemoveResourceOfType :: onComplete valid : {0}", bool(onComplete));
    }
    RunIfSet(onComplete);
}

void ResourceManager::AddResources(uint8_t playerId, const std::vector<Rewards>& rewards, Callback onComplete, std::string reason)
{
    bool hasAdded = false;
    const auto add = [&](Type type, int32_t amount) {
        if (amount <= 0) return;
        hasAdded = true;
        // The callback is passed as a copy, since it is needed again for the next amount: a reward
        // of 5 stars and 100 points runs it twice.
        AddResourceOfType(playerId, type, static_cast<float>(amount), onComplete, reason);
    };
    for (const Rewards& reward : rewards) {
        add(Type::Currency, reward.currency);
        add(Type::Population, reward.population);
        add(Type::Score, reward.score);
    }
    if (!hasAdded) RunIfSet(onComplete);
}

// ---- After a flight

void ResourceManager::AddResourceOfType(uint8_t playerId, Type type, float amount, ResourceEventPositionData from,
                                        ResourceEventPositionData to, Callback onComplete, std::string reason,
                                        std::optional<ResourceEventResultData> resultData)
{
    LogWallet("AddResourceOfType :: onComplete : {0} :: amount : {1} :: type : {2}", bool(onComplete), amount, type);
    if (amount <= 0) return RunIfSet(onComplete);
    const PlayerState* const local = GameManager::LocalPlayer();
    // A flight needs a drawn map and the local player as the receiver. Otherwise the amount is
    // booked at once.
    const bool isShown = MapRenderer::Current() && MapRenderer::Current()->IsRendered() && local && local->Id == playerId;
    LogWallet("AddResourceOfType :: addResourcesNow : {0} ", !isShown);
    // A given resultData is dropped on this way and only onComplete runs. A caller with its own
    // result therefore has to pass onComplete both as an argument and inside the result.
    if (!isShown) return AddResourceOfType(playerId, type, amount, std::move(onComplete), std::move(reason));
    // If a result was given, its own callbacks count and the onComplete argument is not used. The
    // reason is copied, as the event below needs it too.
    if (!resultData) resultData = UsualResult(type, to.worldCoordinate, std::move(onComplete), reason);
    ResourceEvents::OnAddResourceToUI.Raise({playerId, type, ShownAs(type), amount, from, to, std::move(*resultData), reason});
}

void ResourceManager::AddResourceOfTypeToResourceBar(uint8_t playerId, Type type, float amount, WorldCoordinates from,
                                                     Callback onComplete, std::string reason)
{
    // For other types there is no place in the bar: they are only logged, nothing is added and
    // onComplete does not run.
    if (type != Type::Currency && type != Type::Score)
        return Log::Warning("Trying to add resources to the resource bar with unsupported type : {0}", type);
    AddResourceOfType(playerId, type, amount, from, Ref(ResourceBar::TargetOf(type)), std::move(onComplete), std::move(reason),
                      {});
}

void ResourceManager::AddResourceOfType(uint8_t playerId, Type type, float amount, WorldCoordinates from, Callback onComplete,
                                        std::string reason)
{
    AddResourceOfType(playerId, type, amount, from, ResourceEventPositionData(), std::move(onComplete), std::move(reason), {});
}

void ResourceManager::AddResourceOfType(uint8_t playerId, Type type, float amount, WorldCoordinates from, WorldCoordinates to,
                                        Callback onComplete, std::string reason)
{
    AddResourceOfType(playerId, type, amount, from, to, std::move(onComplete), std::move(reason), {});
}

void ResourceManager::AddResourceOfType(uint8_t playerId, Type type, float amount, WorldCoordinates from, Building& to,
                                        Callback onComplete, std::string reason)
{
    // onComplete is copied into both places: the result uses it after a flight, the argument when
    // the amount is booked at once. Only one of them runs.
    AddResourceOfType(playerId, type, amount, from, to.GetTile()->Coordinates(), onComplete, reason,
                      ResourceEventResultData(to, nullptr, onComplete, reason));
}

void ResourceManager::AddPopulationToCity(uint8_t playerId, float amount, WorldCoordinates from, Building& to,
                                          Callback onResourcesAdded, Callback onComplete, std::string reason)
{
    // onResourcesAdded is found only in the result, so it does not run when the people are booked
    // without a flight.
    AddResourceOfType(playerId, Type::Population, amount, from, to.GetTile()->Coordinates(), onComplete, reason,
                      ResourceEventResultData(to, std::move(onResourcesAdded), onComplete, reason));
}

void ResourceManager::AddResources(uint8_t playerId, const std::vector<Rewards>& rewards, WorldCoordinates from,
                                   Callback onResourcesAdded, Callback onComplete, std::string reason)
{
    // Summed over the whole list first, so that several rewards of one kind share a flight.
    float population = 0, score = 0, currency = 0;
    for (const Rewards& reward : rewards) {
        population += static_cast<float>(reward.population);
        score += static_cast<float>(reward.score);
        currency += static_cast<float>(reward.currency);
    }
    // The first kind with an amount wins: 2 people and 5 stars send only the people. An empty list
    // ends in the last branch with 0 points, where nothing flies but onComplete still runs.
    if (population > 0) {
        const Tile* const tile = MapRenderer::Current() ? MapRenderer::Current()->GetTileInstance(from) : nullptr;
        // The city is looked up through the tile, as the reward may come from any tile in its
        // land.
        Building* const city = tile && tile->Data() ? BuildingAt(tile->Data()->rulingCityCoordinates) : nullptr;
        if (!city) return AddResourceOfType(playerId, Type::Population, population, onComplete, reason); // it lies under clouds
        AddPopulationToCity(playerId, population, from, *city, std::move(onResourcesAdded), onComplete, reason);
    } else if (currency > 0)
        AddResourceOfTypeToResourceBar(playerId, Type::Currency, currency, from, onComplete, reason);
    else
        AddResourceOfTypeToResourceBar(playerId, Type::Score, score, from, onComplete, reason);
}
