#pragma once

#include "backend/records/Highscores.h"
#include "base/Task.h"
#include "logic/data/TribeData.h"

#include <cstdint>
#include <optional>

struct GameState;
struct PlayerState;
enum class GameMode : int32_t;

struct TopTribe {
    uint32_t Score = 0;
    TribeData::Type TribeType = TribeData::Type::None;
};

/// The player's records: for each tribe the best score of Perfection and the best rating of Domination. They are kept on
/// the device, and on the server too where there is one and the player has agreed to it.
///
///     int32_t best;
///     if (ScoreManager::TryGetTribeScore(tribe, best)) stars->SetScore(best);
class ScoreManager {
public:
    /// Both give −1 where there is no record.
    static bool TryGetTribeScore(TribeData::Type tribe, int32_t& score);
    static bool TryGetTribeRating(TribeData::Type tribe, int32_t& rating);
    /// By which a tribe has its stars in that mode: the score in Perfection, else the rating.
    static int32_t GetRecord(TribeData::Type tribe, GameMode mode);
    /// Of equal scores, that of the tribe that was played first.
    static TopTribe GetTopTribe();
    static uint32_t GetTopScoreAcrossAllTribes() { return GetTopTribe().Score; }
    static uint32_t GetTopRatingAcrossAllTribes();

    /// The record stays if it is higher, unless that is forced. It is on the disk when these come back; the server hears later.
    static void SetTribeScore(TribeData::Type tribe, uint32_t score, bool force);
    static void SetTribeRating(TribeData::Type tribe, uint32_t rating, bool force);

    // ---- With the server. Without its consent nothing is sent.

    static Task<bool> UploadTribeRating(TribeRatingViewModel entry);
    /// Sends all records and takes the server's; whatever fails on the way, the device loses none. False without consent.
    static Task<bool> SyncTribeRatings();
    /// Of the two counts of finished matches the higher one holds.
    static Task<> SyncNumSingleplayerGames(std::optional<int32_t> serverValue);
    /// When the server fails, the banner says so and the device keeps its records. Without its consent, the next sync of the account
    /// that was signed in last tells it first.
    static Task<bool> ClearScoresAndRatings();

    // ---- What a rating is made of, in whole percents

    static int32_t GetTimeGoal(const GameState& state); // a turn
    static float GetTimeScore(const GameState& state);
    static float GetBattleScore(const PlayerState& player);
    static float GetWipeOutScore(const GameState& state, const PlayerState& player);
    static float GetDifficultyScore(const GameState& state);

    /// They are read from the disk again, as after a new start.
    static void Forget();
};
