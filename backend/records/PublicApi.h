#pragma once

#include "backend/records/Enumerations.h"
#include "backend/records/ServerResponse.h"
#include "base/SmallMap.h"

/// How the esports service creates and starts games. Identifiers and modes are texts here.
namespace Api {

ENUMERATION(PublicGameMode, int32_t, Domination = 0, Glory = 1, Might = 2);

struct PublicGameSettings {
    std::optional<std::string> GameName;
    std::optional<std::string> GameMode; // the name of a PublicGameMode
    int32_t TimeLimit = 0;
    FIELDS_OF(PublicGameSettings, GameName, GameMode, TimeLimit);
};

struct CmCreateGameBindingModel {
    std::optional<PublicGameSettings> settings;
    std::optional<std::vector<std::string>> UserIds;
    FIELDS_OF(CmCreateGameBindingModel, settings, UserIds);
};

struct CreateGameResponse {
    std::optional<std::string> GameId;
    FIELDS_OF(CreateGameResponse, GameId);
};

struct CmStartGameBindingModel {
    Guid GameId;
    FIELDS_OF(CmStartGameBindingModel, GameId);
};

struct StartGameResponse {
    FIELDS_OF(StartGameResponse);
};

struct CmLinkAccountBindingModel {
    std::optional<std::string> Ott;
    FIELDS_OF(CmLinkAccountBindingModel, Ott | Credential());
};

struct CmLinkAccountResponse : IServerResponseData {
    bool SuccessfullyLinkedAccount = false;
    FIELDS_OF(CmLinkAccountResponse, SuccessfullyLinkedAccount);
};

namespace PublicGameSettingHelpers {
extern const SmallMap<PublicGameMode, GameMode> GameModes;

/// Takes the name exactly as it is spelled, or its number. Throws for any other text.
GameMode ParseGameMode(std::string_view gameMode);
} // namespace PublicGameSettingHelpers

} // namespace Api
