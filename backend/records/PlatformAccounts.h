/*
 * Holds the records into which answers from Steam, Google and Tesla are read. Steam's answers come
 * wrapped in a root with one Response member, so a reader unwraps layer by layer and checks each
 * optional on the way. The numbers and flags have defaults instead, so an absent one cannot be
 * told from 0 or false.
 */
#pragma once

#include "backend/records/Marks.h"

#include <optional>
#include <string>
#include <vector>

/// What the platforms' own services answer when the backend asks them who somebody is. The names are spelled as there.

struct SteamTicketResponseData {
    std::optional<std::string> Result;
    std::optional<std::string> SteamId;
    bool VacBanned = false;
    bool PublisherBanned = false;
    FIELDS_OF(SteamTicketResponseData, Result, SteamId, VacBanned, PublisherBanned);
};

struct SteamTicketResponseError {
    int32_t ErrorCode = 0;
    std::optional<std::string> ErrorDesc;
    FIELDS_OF(SteamTicketResponseError, ErrorCode, ErrorDesc);
};

/// One of the two: what the ticket says, or why it could not be checked.
struct SteamTicketResponse {
    // The type does not enforce the choice: both may be empty, so test each before use.
    std::optional<SteamTicketResponseData> Params;
    std::optional<SteamTicketResponseError> Error;
    FIELDS_OF(SteamTicketResponse, Params, Error);
};

struct SteamTicketResponseRoot {
    std::optional<SteamTicketResponse> Response;
    FIELDS_OF(SteamTicketResponseRoot, Response);
};

struct SteamPlayerSummary {
    std::optional<std::string> SteamId;
    std::optional<std::string> PersonaName;
    std::optional<std::string> Avatar;
    std::optional<std::string> ProfileUrl;
    FIELDS_OF(SteamPlayerSummary, SteamId, PersonaName, Avatar, ProfileUrl);
};

struct SteamPlayerSummariesResponse {
    // A list even when one player was asked for, and it may be empty.
    std::optional<std::vector<SteamPlayerSummary>> Players;
    FIELDS_OF(SteamPlayerSummariesResponse, Players);
};

struct SteamPlayerSummariesResponseRoot {
    std::optional<SteamPlayerSummariesResponse> Response;
    FIELDS_OF(SteamPlayerSummariesResponseRoot, Response);
};

struct GoogleToken {
    std::optional<std::string> access_token;
    int32_t expires_in = 0; // seconds
    std::optional<std::string> scope;
    std::optional<std::string> token_type;
    // The mark makes HoldsCredential true for this record and for any record or list that contains
    // it.
    FIELDS_OF(GoogleToken, access_token | Credential(), expires_in, scope, token_type);
};

struct TeslaToken {
    std::optional<std::string> access_token;
    // With expires_in this gives the end: 1000 and 3600 make 4600. GoogleToken has no such member,
    // so its receiver must note the time of arrival.
    int32_t created_at = 0; // seconds since 1970
    int32_t expires_in = 0; // seconds
    std::optional<std::string> token_type;
    FIELDS_OF(TeslaToken, access_token | Credential(), created_at, expires_in, token_type);
};

struct GoogleTokenInfo {
    std::optional<std::string> issued_to;
    std::optional<std::string> audience;
    std::optional<std::string> user_id;
    std::optional<std::string> scope;
    // Counts from the moment of the answer, so it is a remaining time and not a date.
    int32_t expires_in = 0; // seconds
    std::optional<std::string> email;
    bool verified_email = false;
    std::optional<std::string> access_type;
    FIELDS_OF(GoogleTokenInfo, issued_to, audience, user_id, scope, expires_in, email, verified_email, access_type);
};

struct GooglePlayUserInfo {
    std::optional<std::string> PlayerId;
    std::optional<std::string> DisplayName;
    FIELDS_OF(GooglePlayUserInfo, PlayerId, DisplayName);
};
