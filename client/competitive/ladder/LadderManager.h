#pragma once

#include "backend/records/Challengermode.h"
#include "backend/records/GameRequests.h"
#include "backend/records/Ladders.h"
#include "base/Event.h"
#include "base/Task.h"

#include <map>

/// The seasons of the server's ladder as far as they have been looked at, and the player's place in them. What the server refuses
/// is shown in a popup. The readers ask it only about a season that they have never seen.
class LadderManager : public Owner {
public:
    using Placements = std::vector<LadderPlacementViewModel>;

    struct CachedLadderData {
        std::optional<LadderViewModel> ladderViewModel;
        std::string failure; // why the latest details have not come
        Placements ladderPlacements;
        std::optional<LadderPlacementViewModel> localPlayerPlacement;
        bool hasLocalPlayerJoined = false;
    };

    /// The player has joined or left. Null for a season that is not known here.
    static inline Event<const LadderViewModel*> OnLadderStateUpdated;

    ~LadderManager() override { LetGo(); }

    Task<std::optional<ChallengermodeConnectionStatus>> GetConnectionStatus();
    Task<bool> IsAccountConnected();
    /// Opens the page of the pass; with it, the player joins once more.
    Task<bool> ConnectAccount(std::optional<Guid> ladderId);

    /// The season that runs and the next one.
    Task<ServerResponse<RecurringLadderViewModel>> GetSeasons();
    Task<std::optional<Guid>> GetRecurringLadderId();
    Task<std::optional<Guid>> GetUpcomingLadderId();

    Task<CachedLadderData> UpdateLadderData(Guid id);
    Task<CachedLadderData> GetCachedLadderData(Guid id);
    Task<std::optional<LadderViewModel>> GetLadderData(Guid id);
    Task<Placements> GetLadderPlacements(Guid id);
    Task<std::optional<LadderPlacementViewModel>> GetMyLadderPlacement(Guid id);
    Task<bool> IsLadderJoined(Guid id);

    Task<bool> JoinLadder(Guid id);
    /// Only here, and until the next load: the server knows no leaving.
    Task<bool> LeaveLadder(Guid id);

    static SubmitMatchmakingBindingModel GetMatchSettingsPreset();
    /// By the id of the pass. Null for none.
    static const LadderPlacementViewModel* GetPlayerPlacement(const Placements& placements, const Guid& playerId);
    static bool IsOwn(const LadderPlacementViewModel& placement);

private:
    Task<> MarkJoined(Guid id, bool hasJoined);

    std::optional<Guid> challengermodeAccountId;
    std::map<Guid, CachedLadderData> cachedLadderData;
};
