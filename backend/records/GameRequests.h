#pragma once

#include "backend/records/Enumerations.h"
#include "backend/records/MapPreset.h"
#include "backend/records/Marks.h"
#include "backend/records/Platform.h"
#include "base/Guid.h"

#include <optional>
#include <vector>

/// What the client asks of an online game. Tribes and skins are the numbers of the rules data's types.

/// One command of a match and its place in the match's list of commands: as many as came before it, or -1 when that is not known.
struct QuennoriaCommandViewModel {
    std::optional<std::vector<uint8_t>> SerializedData;
    int32_t CommandIndex = -1;
    FIELDS_OF(QuennoriaCommandViewModel, SerializedData, CommandIndex);
};

struct SendCommandBindingModel {
    Guid GameId;
    std::optional<QuennoriaCommandViewModel> Command;
    FIELDS_OF(SendCommandBindingModel, GameId, Command);
};

/// A player of a new game, or somebody who is invited to a lobby.
struct PlayerBindingModel {
    std::optional<Guid> UserId;   // of a computer player: the identifier in the game settings
    std::optional<bool> AutoPlay; // for a computer player
    std::optional<std::string> PlayerName;
    int32_t Handicap = 0; // 1 for people
    int32_t Tribe = 0;    // only the creator has chosen
    int32_t Skin = 0;
    FIELDS_OF(PlayerBindingModel, UserId, AutoPlay, PlayerName, Handicap, Tribe, Skin);
};

struct CreateGameBindingModel {
    bool UseLowestGameVersionAmongPlayers = false;
    int32_t Version = 0;
    std::optional<std::vector<PlayerBindingModel>> Players;
    std::optional<std::vector<uint8_t>> GameSettingsData;
    FIELDS_OF(CreateGameBindingModel, UseLowestGameVersionAmongPlayers, Version, Players, GameSettingsData);
};

struct JoinGameBindingModel {
    Guid GameId;
    FIELDS_OF(JoinGameBindingModel, GameId);
};

struct SpectateGameBindingModel {
    Guid GameId;
    FIELDS_OF(SpectateGameBindingModel, GameId);
};

struct GetGameViewModelBindingModel {
    Guid GameId;
    FIELDS_OF(GetGameViewModelBindingModel, GameId);
};

struct GetGameSpectateViewModelBindingModel {
    Guid GameId;
    FIELDS_OF(GetGameSpectateViewModelBindingModel, GameId);
};

struct GetGameDataBindingModel {
    Guid GameDataId;
    FIELDS_OF(GetGameDataBindingModel, GameDataId);
};

struct StartGameBindingModel {
    Guid GameId;
    FIELDS_OF(StartGameBindingModel, GameId);
};

struct PickTribeBindingModel {
    Guid GameId;
    int32_t TribeType = 0;
    std::optional<std::vector<int32_t>> DisabledTribes;
    int32_t SkinType = 0;
    FIELDS_OF(PickTribeBindingModel, GameId, TribeType, DisabledTribes, SkinType);
};

struct RespondToInvitationBindingModel {
    Guid GameId;
    bool Accepted = false;
    FIELDS_OF(RespondToInvitationBindingModel, GameId, Accepted);
};

struct ResignBindingModel {
    Guid GameId;
    FIELDS_OF(ResignBindingModel, GameId);
};

/// The user has nothing left to do in the game.
struct SetParticipationDoneBindingModel {
    Guid GameId;
    FIELDS_OF(SetParticipationDoneBindingModel, GameId);
};

/// The user's client cannot read the game.
struct SetParticipationHasFailedParseBindingModel {
    Guid GameId;
    bool HasFailedParse = false;
    FIELDS_OF(SetParticipationHasFailedParseBindingModel, GameId, HasFailedParse);
};

struct KickBindingModel {
    Guid GameId;
    Guid UserId;
    FIELDS_OF(KickBindingModel, GameId, UserId);
};

struct RemindPlayerBindingModel {
    Guid GameId;
    Guid UserId;
    FIELDS_OF(RemindPlayerBindingModel, GameId, UserId);
};

/// Ends the turn of somebody whose time is up. Every client that sees it sends this, so equal requests are recognised: it makes no
/// difference whether a person or the clock asked.
struct SkipTurnBindingModel {
    Guid GameId;
    Guid UserId;
    std::optional<uint32_t> TurnNumber; // none when the user skips by hand
    bool IsAutoSkip = false;
    FIELDS_OF(SkipTurnBindingModel, GameId, UserId, TurnNumber, IsAutoSkip);

    friend bool operator==(const SkipTurnBindingModel& a, const SkipTurnBindingModel& b)
    {
        return a.GameId == b.GameId && a.UserId == b.UserId && a.TurnNumber == b.TurnNumber;
    }
};

template<> struct std::hash<SkipTurnBindingModel> {
    size_t operator()(const SkipTurnBindingModel& skip) const
    {
        const size_t players = std::hash<Guid>()(skip.GameId) * 31 + std::hash<Guid>()(skip.UserId);
        return players * 31 + skip.TurnNumber.value_or(0);
    }
};

/// Keeps a finished game among the user's replays, or drops it.
struct SaveGameBindingModel {
    Guid GameId;
    bool Save = true;
    FIELDS_OF(SaveGameBindingModel, GameId, Save);
};

struct RecentGamesBindingModel {
    int32_t Limit = 0;
    FIELDS_OF(RecentGamesBindingModel, Limit);
};

struct FinishedGameBindingModel {
    std::optional<std::string> DeviceId; // the vehicle, where the game runs in one
    ::GameType GameType{};
    FIELDS_OF(FinishedGameBindingModel, DeviceId, GameType);
};

/// Looks for opponents whom the user doesn't know. What is left open is chosen by the server.
struct SubmitMatchmakingBindingModel {
    int32_t Version = 0;
    int32_t MapSize = 0;       // in tiles; 0 for any
    ::MapPreset MapPreset{};   // None for any
    int16_t OpponentCount = 0; // -1 for any
    ::GameMode GameMode{};     // None for any
    int32_t ScoreLimit = 0;
    int32_t SelectedTribe = 0;
    int32_t TimeLimit = 0; // -1 for a live game
    ::Platform Platform = Platform::None;
    bool AllowCrossPlay = false;
    bool UseLobbies = false;
    FIELDS_OF(SubmitMatchmakingBindingModel, Version, MapSize, MapPreset, OpponentCount, GameMode, ScoreLimit, SelectedTribe,
              TimeLimit, Platform, AllowCrossPlay, UseLobbies);
};

// ---- What the backend shall tell the client of its own accord

struct SubscribeToGameBindingModel {
    Guid GameId;
    ::SubscriptionType SubscriptionType{};
    FIELDS_OF(SubscribeToGameBindingModel, GameId, SubscriptionType);
};

struct UnsubscribeToGameBindingModel {
    Guid GameId;
    ::SubscriptionType SubscriptionType{};
    FIELDS_OF(UnsubscribeToGameBindingModel, GameId, SubscriptionType);
};

struct SubscribeToGameSummariesBindingModel {
    std::optional<std::vector<Guid>> GameIds;
    FIELDS_OF(SubscribeToGameSummariesBindingModel, GameIds);
};

/// Whether the participants of a game are online.
struct SubscribeToGameParticipantsStatusesBindingModel {
    bool Subscribe = false;
    Guid GameId;
    FIELDS_OF(SubscribeToGameParticipantsStatusesBindingModel, Subscribe, GameId);
};

struct SubscribeToTournamentsBindingModel {
    std::optional<std::vector<Guid>> TournamentIds;
    FIELDS_OF(SubscribeToTournamentsBindingModel, TournamentIds);
};

struct UnsubscribeToTournamentsBindingModel {
    std::optional<std::vector<Guid>> TournamentIds;
    FIELDS_OF(UnsubscribeToTournamentsBindingModel, TournamentIds);
};
