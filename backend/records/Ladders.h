/*
 * Plain records for ladders, their placements and a player's matches, and for the requests about
 * them. Each lists its members in FIELDS_OF, and the JSON conversion goes by that list alone, so a
 * member must be added in both places. The requests carry nothing but identifiers.
 */
#pragma once

#include "backend/records/ServerResponse.h"
#include "base/DateTime.h"

/// A ladder is a season of ranked games on the esports service. Its players have the identifiers of that service.

struct LadderViewModel : IServerResponseData {
    Guid Id;
    std::optional<std::string> Name;
    std::optional<std::string> Description;
    std::optional<std::string> DateCreated; // as the service writes it
    // Unlike DateCreated, which is taken as any text, these three dates must be understood by
    // DateTime::Parse, or reading the whole ladder fails.
    DateTime StartDate;
    DateTime EndDate;
    DateTime LastJoinDate;
    // Null and an empty list stay distinct when read.
    std::optional<std::vector<Guid>> ParticipantUserIds;
    FIELDS_OF(LadderViewModel, Id, Name, Description, DateCreated, StartDate, EndDate, LastJoinDate, ParticipantUserIds);
};

struct RecurringLadderViewModel : IServerResponseData {
    // Either may be null, so test both before use.
    std::optional<LadderViewModel> Current;
    std::optional<LadderViewModel> Upcoming;
    FIELDS_OF(RecurringLadderViewModel, Current, Upcoming);
};

struct LadderPlacementViewModel {
    Guid UserId;
    int32_t Placement = 0;
    std::optional<std::string> DateCreated;
    // Must be finite when written, as JSON has no other numbers.
    double Score = 0;
    std::optional<std::string> QuennoriaId; // the identifier of the game's own backend, if there is one
    std::optional<std::string> DisplayName;
    FIELDS_OF(LadderPlacementViewModel, UserId, Placement, DateCreated, Score, QuennoriaId, DisplayName);
};

struct LadderPlacementsViewModel : IServerResponseData {
    std::optional<std::vector<LadderPlacementViewModel>> Placements;
    FIELDS_OF(LadderPlacementsViewModel, Placements);
};

struct LadderMatchViewModel {
    std::optional<std::string> Name;
    std::optional<std::string> DateCreated;
    double Score = 0;
    bool Picked = false;
    std::optional<std::string> ResolutionString;
    FIELDS_OF(LadderMatchViewModel, Name, DateCreated, Score, Picked, ResolutionString);
};

struct LadderMatchesViewModel : IServerResponseData {
    std::optional<std::vector<LadderMatchViewModel>> Matches;
    FIELDS_OF(LadderMatchesViewModel, Matches);
};

struct GetLadderMatchesBindingModel {
    // Neither is marked as required: one missing from a text keeps its default without an error.
    Guid LadderId;
    Guid UserId;
    FIELDS_OF(GetLadderMatchesBindingModel, LadderId, UserId);
};

struct JoinLadderBindingModel {
    Guid LadderId;
    FIELDS_OF(JoinLadderBindingModel, LadderId);
};
