/*
 * Holds plain records for notifications: one for a message to a player, and a family for the
 * sessions that Steam shows. In that family a session is created, updated, deleted or queried with
 * a record of its own, and the texts nest: a user section holds message sections, and these hold
 * variables. Most members are optional, which keeps an absent value apart from an empty one. A new
 * member must also be named in FIELDS_OF, or the list of fields will not know it.
 */
#pragma once

#include "backend/records/ServerResponse.h"
#include "base/SmallMap.h"

/// How the backend tells players of events in their games while they are away.

struct NotificationMessage {
    std::optional<std::string> Body;
    std::optional<std::string> LocalizationKey;
    std::optional<std::vector<std::string>> LocalizationVariables;
    std::optional<std::string> Title;
    std::optional<std::string> Url; // opened by a tap
    std::optional<int32_t> Badge;
    // Starts as true, so code that builds a message must clear it where it does not hold.
    bool ContainsInternalUserName = true;
    FIELDS_OF(NotificationMessage, Body, LocalizationKey, LocalizationVariables, Title, Url, Badge, ContainsInternalUserName);
};

/// The notifications of Steam. Names with underscores are spelled as that service spells them.
namespace SteamNotificationsModels {

// The numbers are written out, so a new kind at the end leaves the others as they are.
ENUMERATION(NotificationType, int32_t, PickTribe = 0, Invited = 1, RandomMatchReady = 2, ReadyToStart = 3, Skipped = 4,
            Kicked = 5, Ended = 6, YourTurn = 7, NotYourTurn = 8);

struct RequestSteamNotificationsBindingModel {
    std::optional<std::string> SteamId;
    FIELDS_OF(RequestSteamNotificationsBindingModel, SteamId);
};

struct RequestSteamNotificationsResponse : IServerResponseData {
    bool Was_Created = false;
    bool Allow_Notifications = false;
    FIELDS_OF(RequestSteamNotificationsResponse, Was_Created, Allow_Notifications);
};

// Kept in a list rather than a map, so order and repeated keys survive.
struct KeyValue {
    std::optional<std::string> Key;
    std::optional<std::string> Value;
    FIELDS_OF(KeyValue, Key, Value);
};

/// A text of the service's own, by its name there.
struct MessageSection {
    std::optional<std::string> Token;
    std::optional<std::vector<KeyValue>> Variables;
    FIELDS_OF(MessageSection, Token, Variables);
};

// Serves both directions: as Users in the requests and as User_status in the state that comes
// back.
struct UserSection {
    std::optional<std::string> SteamId;
    std::optional<std::string> State;
    std::optional<MessageSection> Title;
    std::optional<MessageSection> Message;
    FIELDS_OF(UserSection, SteamId, State, Title, Message);
};

// Has no SessionId, unlike the records for updating and deleting, since the session does not exist
// yet.
struct CreateSession {
    std::optional<std::string> AppId;
    std::optional<std::string> Context;
    std::optional<MessageSection> Title;
    std::optional<std::vector<UserSection>> Users;
    FIELDS_OF(CreateSession, AppId, Context, Title, Users);
};

// The inner object is a map of text to text, so a reader must allow for a missing map as well as a
// missing key.
struct CreateSessionResponse {
    std::optional<SmallMap<std::string, std::string>> Response;
    FIELDS_OF(CreateSessionResponse, Response);
};

struct UpdateSession {
    std::optional<std::string> AppId;
    std::optional<std::string> SessionId;
    std::optional<MessageSection> Title;
    std::optional<std::vector<UserSection>> Users;
    FIELDS_OF(UpdateSession, AppId, SessionId, Title, Users);
};

struct DeleteSession {
    std::optional<std::string> AppId;
    std::optional<std::string> SessionId;
    FIELDS_OF(DeleteSession, AppId, SessionId);
};

struct GetNotificationStateSession {
    std::optional<std::string> SessionId;
    // A number and not a bool, so the JSON holds 0 or 1 instead of false or true.
    int32_t Include_all_user_messages = 0;
    FIELDS_OF(GetNotificationStateSession, SessionId, Include_all_user_messages);
};

struct GetNotificationState {
    std::optional<std::string> AppId;
    std::optional<std::vector<GetNotificationStateSession>> Sessions;
    FIELDS_OF(GetNotificationState, AppId, Sessions);
};

struct GetNotificationStateResponseSession {
    std::optional<std::string> AppId;
    std::optional<std::string> Context;
    std::optional<std::string> SessionId;
    std::optional<MessageSection> Title;
    uint64_t Time_created = 0;
    uint64_t Time_updated = 0;
    std::optional<std::vector<UserSection>> User_status;
    FIELDS_OF(GetNotificationStateResponseSession, AppId, Context, SessionId, Title, Time_created, Time_updated, User_status);
};

struct GetNotificationStateInnerResponse {
    std::optional<std::vector<GetNotificationStateResponseSession>> Sessions;
    FIELDS_OF(GetNotificationStateInnerResponse, Sessions);
};

// Two layers wrap the list, and either may be absent: check Response, then its Sessions, before
// going through the entries.
struct GetNotificationStateResponse {
    std::optional<GetNotificationStateInnerResponse> Response;
    FIELDS_OF(GetNotificationStateResponse, Response);
};

} // namespace SteamNotificationsModels
