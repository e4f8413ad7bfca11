#pragma once

#include "base/Guid.h"
#include "logic/data/TribeData.h"
#include "logic/model/GameSettings.h"
#include "logic/model/players/AvatarState.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

struct GameState;
struct GameSummaryViewModel;
struct PlayerState;
struct ScoreDetails;

/// How a player looks.
struct ResultFace {
    TribeData::Type tribe = TribeData::Type::None;
    SkinType skin = SkinType::Default;
    int32_t color = 0;
};

/// One line of the account. All texts are finished ones.
struct ResultRow {
    std::string header;
    int32_t value = 0;
    std::string info{};
    std::string valueFormat{};
    bool isTotal = false;
    std::optional<ResultFace> face{}; // in a ranking
    std::optional<AvatarState> avatar{};
    std::optional<int32_t> eloChange{};
};

/// The tribe's stars, and how the match stands to the records before it.
struct ResultStars {
    GameMode mode = GameMode::None;
    int32_t score = 0, previousScore = 0;
    std::string nextStarKey{};
    bool isNewTopResultForTribe = false, isNewBestAcrossAllTribes = false;
};

/// What stands in and around the wreath.
struct ResultHeader {
    bool hasWon = false, isWeeklyChallenge = false;
    std::string title, description;
    ResultFace face; // whose town it shows
};

/// All that the result screen says of a match. It keeps nothing of the match itself, which may be gone before the server has
/// told the ratings.
///
///     MatchResult result(state, localPlayer, hasWon, scoreDetails, winnerId, nameOfPlayer);
///     if (result.isOnline) result.Rank(summary, account);
class MatchResult {
public:
    using NameOfPlayer = std::function<std::string(const PlayerState&)>;

    ResultHeader header;
    std::vector<ResultRow> rows;
    std::optional<ResultStars> stars;
    bool isOnline = false; // then header and rows wait for Rank

    /// It reads the records, so it comes before they are written.
    MatchResult(const GameState& state, const PlayerState& localPlayer, bool hasWon, const ScoreDetails& score, uint8_t winnerId,
                const NameOfPlayer& nameOf);

    /// By the server's rankings; without any, or without a summary, by the match's own.
    void Rank(const GameSummaryViewModel* summary, const Guid& ownAccount);

private:
    struct Seat {
        uint8_t id;
        Guid account; // empty for a computer player
        std::string name;
        int32_t score;
        std::string fate, fateBesideRating;
        ResultFace face;
    };

    void AddPerfectionRows(const ScoreDetails& score);
    void AddDominationRows(const GameState& state, const PlayerState& player, bool hasWon);
    void AddStars(const GameState& state, const PlayerState& player, int32_t total);
    void AddScoreRow(const Seat& seat);
    const Seat* AddRatingRows(const GameSummaryViewModel& summary);
    /// The winner may be null.
    void SetHeader(bool hasWon, const Seat* winner);

    std::vector<Seat> seats; // the best first
    uint8_t localId;
    std::string winMessage, loseMessage;
};
