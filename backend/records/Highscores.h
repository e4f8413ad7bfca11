#pragma once

#include "backend/records/ClientGameVersion.h"
#include "backend/records/ServerResponse.h"
#include "base/DateTime.h"
#include "base/SmallMap.h"

/// The best scores and ratings of single-player matches, for each tribe. Tribes are the numbers of the rules data's types, and game
/// states the bytes that the game logic makes of them.

/// Whether the connection packs the game states of uploaded matches.
struct LZ4Options {
    bool UseLZ4Compression = false;
};

struct UploadHighscoresBindingModel {
    std::optional<std::vector<uint8_t>> InitialGameStateData;
    std::optional<std::vector<uint8_t>> CurrentGameStateData;
    bool LZ4Compressed = false; // both
    FIELDS_OF(UploadHighscoresBindingModel, InitialGameStateData, CurrentGameStateData, LZ4Compressed);
};

/// The best of all players.
struct TribeHighscoresBindingModel {
    std::optional<DateTime> Date;
    std::optional<int32_t> TribeType; // none for all tribes
    FIELDS_OF(TribeHighscoresBindingModel, Date, TribeType);
};

struct HighscoreViewModel : IServerResponseData {
    Guid QuennoriaUserId;
    std::optional<std::string> Username;
    uint32_t Score = 0;
    int32_t TribeType = 0;
    std::optional<std::vector<uint8_t>> AvatarStateData;
    std::optional<std::vector<ClientGameVersionViewModel>> GameVersions;
    FIELDS_OF(HighscoreViewModel, QuennoriaUserId | Required(), Username | Required(), Score, TribeType | Required(),
              AvatarStateData, GameVersions);

    const std::optional<std::string>& GetNameInternal() const { return Username; }
};

/// What the entries of all highscore lists have in common.
template<class T>
concept IHighscoreData = requires(const T& entry)
{
    entry.QuennoriaUserId;
    entry.AvatarStateData;
    entry.GameVersions;
    entry.GetNameInternal();
};

struct PlayerHighscoreViewModel {
    std::optional<Guid> QuennoriaUserId;
    int32_t TribeType = 0;
    uint32_t Score = 0;
    FIELDS_OF(PlayerHighscoreViewModel, QuennoriaUserId, TribeType, Score);
};

/// The user's own best with one tribe.
struct TribeRatingViewModel {
    int32_t TribeType = 0;
    std::optional<uint32_t> Rating;
    std::optional<uint32_t> Score;
    FIELDS_OF(TribeRatingViewModel, TribeType, Rating, Score);
};

struct TribeRatingsViewModel : IServerResponseData {
    Guid QuennoriaUserId;
    std::optional<SmallMap<int32_t, TribeRatingViewModel>> Ratings; // by tribe
    FIELDS_OF(TribeRatingsViewModel, QuennoriaUserId, Ratings);
};

struct UploadTribeRatingBindingModel {
    std::optional<SmallMap<int32_t, TribeRatingViewModel>> Entries; // by tribe
    FIELDS_OF(UploadTribeRatingBindingModel, Entries);
};

/// How many single-player matches the user has finished.
struct UploadNumSingleplayerGamesBindingModel {
    int32_t Count = 0;
    FIELDS_OF(UploadNumSingleplayerGamesBindingModel, Count);
};
