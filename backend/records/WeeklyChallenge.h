/*
 * Describes the leagues, the weekly match, its high scores and the user's attempts.
 * WeeklyChallengeViewModel brings these together for one week but names leagues only by number, so
 * their names and colours must come from LeagueViewModel records. An attempt begins with the game
 * state in WeeklyChallengeStartViewModel, and UploadWeeklyChallengeGameBindingModel takes the
 * first and the current state back under a GameId. The admin records extend the ordinary ones by
 * inheritance.
 */
#pragma once

#include "backend/records/Enumerations.h"
#include "backend/records/Highscores.h"
#include "backend/records/MapPreset.h"

/// Once a week everybody plays the same match. The best of each league rise to a higher one, the last ones fall.

struct LeagueViewModel : IServerResponseData {
    int32_t Id = 0;
    std::optional<std::string> Name;
    std::optional<std::string> LocalizationKey;
    // For example 0xFF8000 has red 255, green 128 and blue 0. Mask the highest byte away before
    // comparing colours.
    int32_t PrimaryColor = 0; // 0xRRGGBB; the highest byte means nothing
    int32_t SecondaryColor = 0;
    int32_t TertiaryColor = 0;
    // A quarter of the league is 0.25, not 25.
    float PromotionRate = 0; // share of the league, 0 to 1
    float DemotionRate = 0;
    bool IsFriendsLeague = false;
    bool IsEntry = false; // where new players begin
    FIELDS_OF(LeagueViewModel, Id, Name, LocalizationKey, PrimaryColor, SecondaryColor, TertiaryColor, PromotionRate,
              DemotionRate, IsFriendsLeague, IsEntry);
};

/// The match of a week.
struct WeeklyChallengeTemplateMetadataViewModel : IServerResponseData {
    std::optional<std::string> Name;
    uint8_t TribeType = 0;
    int16_t TribeSkin = 0;
    int32_t GameVersion = 0;
    std::optional<std::string> DiscordLink;
    FIELDS_OF(WeeklyChallengeTemplateMetadataViewModel, Name, TribeType, TribeSkin, GameVersion, DiscordLink);
};

struct WeeklyChallengeHighscoreViewModel : IServerResponseData {
    Guid QuennoriaUserId;
    std::optional<std::string> Username;
    // Absent when there is no game to replay, so test it before use.
    std::optional<Guid> ReplayGameId;
    // Unsigned, while the Score of WeeklyChallengeEntryViewModel is signed. Comparing the two
    // directly turns a negative score into a huge one: -1 becomes 4294967295.
    uint32_t Score = 0;
    std::optional<std::vector<uint8_t>> AvatarStateData;
    std::optional<std::vector<ClientGameVersionViewModel>> GameVersions;
    FIELDS_OF(WeeklyChallengeHighscoreViewModel, QuennoriaUserId | Required(), Username | Required(), ReplayGameId, Score,
              AvatarStateData, GameVersions);

    const std::optional<std::string>& GetNameInternal() const { return Username; }
};

struct LeagueHighscoreViewModel : IServerResponseData {
    int32_t LeagueId = 0;
    int32_t ParticipantCount = 0;
    // The order carries the ranking, as the entries have no rank of their own; keep it when
    // copying or filtering.
    std::optional<std::vector<WeeklyChallengeHighscoreViewModel>> Highscores; // the best first
    FIELDS_OF(LeagueHighscoreViewModel, LeagueId, ParticipantCount, Highscores);
};

/// One attempt of the user.
struct WeeklyChallengeEntryViewModel : IServerResponseData {
    Guid QuennoriaUserId;
    std::optional<Guid> QuennoriaGameDataId;
    DateTime DateCreated;
    int32_t Score = 0;
    bool HasFinished = false;
    bool HasReplay = false;
    // Starts as true, unlike the flags above, so a fresh entry counts as valid though it is not
    // finished.
    bool IsValid = true;
    FIELDS_OF(WeeklyChallengeEntryViewModel, QuennoriaUserId, QuennoriaGameDataId, DateCreated, Score, HasFinished, HasReplay,
              IsValid);
};

struct WeeklyChallengeViewModel : IServerResponseData {
    DateTime CurrentServerTime;
    int32_t Week = 0;
    // The field has the same name as its type and hides it inside this struct, hence the leading
    // ::.
    std::optional<::WeeklyChallengeTemplateMetadataViewModel> WeeklyChallengeTemplateMetadataViewModel;
    // Check this before LeagueId or Rank, whose 0 may be nothing but the default.
    bool HasPersonalData = false; // whether the rest says anything about the user
    int32_t LeagueId = 0;
    std::optional<SmallMap<int32_t, std::vector<WeeklyChallengeHighscoreViewModel>>>
        WeeklyChallengeHighscoreViewModels; // by league, for older peers
    // Unlike the map above, each element also brings the league's number of participants.
    std::optional<std::vector<LeagueHighscoreViewModel>> LeagueHighscoreViewModels;
    std::optional<std::vector<WeeklyChallengeEntryViewModel>> WeeklyChallengeEntryViewModels;
    int32_t Rank = 0;
    ::PromotionState PromotionState{};
    FIELDS_OF(WeeklyChallengeViewModel, CurrentServerTime, Week, WeeklyChallengeTemplateMetadataViewModel, HasPersonalData,
              LeagueId, WeeklyChallengeHighscoreViewModels, LeagueHighscoreViewModels, WeeklyChallengeEntryViewModels, Rank,
              PromotionState);
};

/// A new attempt with the match to play.
struct WeeklyChallengeStartViewModel : IServerResponseData {
    Guid GameId;
    std::optional<std::vector<WeeklyChallengeEntryViewModel>> WeeklyChallengeEntryViewModels;
    std::optional<std::vector<uint8_t>> GameStateData;
    FIELDS_OF(WeeklyChallengeStartViewModel, GameId, WeeklyChallengeEntryViewModels, GameStateData);
};

/// Asks for the week that the date lies in.
struct WeeklyChallengeBindingModel {
    DateTime Date;
    int32_t HighscoreEntryCount = 0; // for each league
    FIELDS_OF(WeeklyChallengeBindingModel, Date, HighscoreEntryCount);
};

struct UploadWeeklyChallengeGameBindingModel {
    Guid GameId;
    std::optional<std::vector<uint8_t>> InitialGameStateData;
    std::optional<std::vector<uint8_t>> CurrentGameStateData;
    // One flag covers both states, so they must either both be compressed or both be plain.
    bool LZ4Compressed = false; // both
    int32_t Seed = 0;
    FIELDS_OF(UploadWeeklyChallengeGameBindingModel, GameId, InitialGameStateData, CurrentGameStateData, LZ4Compressed, Seed);
};

// ---- For those who look after the leagues and make the challenges

struct AdminLeagueViewModel : LeagueViewModel {
    ::BotDifficulty BotDifficulty{};
    int32_t Order = 0;
    // Names the base as well, so only the added fields are listed. Copying this record into a
    // plain LeagueViewModel loses both of them.
    FIELDS_OF_DERIVED(AdminLeagueViewModel, LeagueViewModel, BotDifficulty, Order);
};

// Inherits IServerResponseData through its base, so it too can lie in a ServerResponse.
struct AdminWeeklyChallengeTemplateMetadataViewModel : WeeklyChallengeTemplateMetadataViewModel {
    int32_t WeekId = 0;
    int32_t OpponentCount = 0;
    ::MapPreset MapPreset{};
    FIELDS_OF_DERIVED(AdminWeeklyChallengeTemplateMetadataViewModel, WeeklyChallengeTemplateMetadataViewModel, WeekId,
                      OpponentCount, MapPreset);
};

struct AdminModifyLeagueBindingModel {
    // Optional, so a request can exist without a league, even with ShouldDelete set; test it
    // before reading.
    std::optional<AdminLeagueViewModel> League;
    bool ShouldDelete = false;
    FIELDS_OF(AdminModifyLeagueBindingModel, League, ShouldDelete);
};

struct AdminModifyWeeklyChallengeTemplateBindingModel {
    std::optional<AdminWeeklyChallengeTemplateMetadataViewModel> Template;
    std::optional<std::string> Action;
    FIELDS_OF(AdminModifyWeeklyChallengeTemplateBindingModel, Template, Action);
};

struct AdminMoveUsersBetweenLeaguesBindingModel {
    // Both are plain numbers, so swapping them compiles and reverses the move.
    int32_t SourceLeagueId = 0;
    int32_t TargetLeagueId = 0;
    FIELDS_OF(AdminMoveUsersBetweenLeaguesBindingModel, SourceLeagueId, TargetLeagueId);
};
