/*
 * Judges what a lobby asks for by the rules of its version, and turns the lobby into the seats and
 * the record of a match. Nothing is kept between calls: each function works on the lobby or the
 * plain values it is given, and what cannot be played ends in Refuse. TakeBots parts the requested
 * players into computer players and people, Check judges the lobby as it then stands, Seat builds
 * the game state and AddMatch the stored match. Seat and AddMatch check nothing themselves, so
 * Check has to come before them.
 */
#include "backend/server/lobbies/Setup.h"

#include "backend/records/MapSize.h"
#include "base/Text.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/map/MapDataExtensions.h"

namespace Server::Setup {

static constexpr int32_t MINUTES_OF_DAY = 24 * 60;

static void Demand(bool holds, const char* sentence)
{
    if (!holds) Refuse(ErrorCode::StateProhibitsOperation, sentence);
}

// Two limits apply, that of the version and that of the map, and the smaller one wins. A lobby
// that takes any width is measured by the widest map.
int32_t MaxOpponents(int32_t version, int32_t mapWidth, MapPreset preset)
{
    const int32_t width = mapWidth == MapSizeExtensions::ANY ? MapSizeExtensions::MAX_MAP_SIZE : mapWidth;
    return std::min(GameStateUtils::GetMaxOpponents(version),
                    MapDataExtensions::GetMaximumOpponentCountForMapSize(width, preset));
}

// Both 0 and 86400 give one day, 1440 minutes. They are caught before the range check, which would
// refuse them: it lets 1 to 10080 through unchanged, so 4320 stays 4320 and 10081 is refused.
int32_t MinutesOf(int32_t timeLimit)
{
    constexpr int32_t DAY_IN_SECONDS = 86400; // as fresh settings have it
    if (timeLimit == 0 || timeLimit == DAY_IN_SECONDS) return MINUTES_OF_DAY;
    Demand(timeLimit > 0 && timeLimit <= 7 * MINUTES_OF_DAY, "A turn can last from a minute to a week.");
    return timeLimit;
}

// Only tribe 0 together with skin 0 passes without a look at the lists. Anything else must be a
// tribe of the lobby's version that the lobby has not disabled, with the default skin or one of
// that tribe's own.
void CheckTribe(const Lobby& lobby, int32_t tribe, int32_t skin)
{
    if (tribe == 0 && skin == 0) return;
    const std::vector<const TribeData*> tribes = GameStateUtils::GetTribes(lobby.Version);
    const auto found = std::ranges::find(tribes, tribe, [](const TribeData* one) { return static_cast<int32_t>(one->type()); });
    Demand(found != tribes.end() && std::ranges::count(*lobby.View.DisabledTribes, tribe) == 0,
           "This tribe cannot be chosen here.");
    const auto isIt = [&](SkinType one) { return static_cast<int32_t>(one) == skin; };
    // The tribe can be dereferenced here because the check before has already refused one that was
    // not found.
    Demand(isIt(SkinType::Default) || std::ranges::any_of((*found)->skins, isIt), "This look belongs to another tribe.");
}

// Stops at the first rule that is broken. DisabledTribes, Bots and Participators are dereferenced
// without a test, so they must be set.
void Check(const Lobby& lobby)
{
    constexpr size_t MAX_NAME_LETTERS = 50;
    const LobbyGameViewModel& view = lobby.View;
    if (lobby.Version < VersionManager::MIN_NEW_GAME_VERSION || lobby.Version > VersionManager::GAME_VERSION)
        Refuse(ErrorCode::UnsupportedCreateVersion,
               "Your game and this server are of different versions. The older one has to be updated.");
    Demand(view.GameMode == GameMode::Glory || view.GameMode == GameMode::Might, "Online matches are played for Glory or Might.");
    Demand(view.MapPreset >= MapPreset::None && view.MapPreset <= MapPreset(MapPresetExtensions::COUNT),
           "There is no such kind of map.");
    // A size is valid if clamping leaves it as it is.
    Demand(view.MapSize == MapSizeExtensions::ClampedMapWidth(view.MapSize, true), "There is no map of this size.");
    Demand(CountLetters(view.Name.value_or("")) <= MAX_NAME_LETTERS, "This name is too long.");
    Demand(view.ScoreLimit >= -1, "There is no such score.");
    Demand(std::ssize(*view.DisabledTribes) < GameStateUtils::GetMaxPlayers(lobby.Version), "At least one tribe must be left.");
    for (const int32_t bot : *view.Bots)
        Demand(BotDifficulty(bot) >= BotDifficulty::Easy && BotDifficulty(bot) <= BotDifficulty::Frozen,
               "There is no such difficulty.");

    // One seat is not an opponent. With 3 who accepted, 1 still awaited and 2 bots there are 6
    // seats and so 5 opponents; if the lobby's OpponentCount is 7, the map must have room for 7.
    const auto seats = view.GetAcceptedPlayersCount() + view.GetWaitingForPlayersCount() + std::ssize(*view.Bots);
    if (std::max<int64_t>(seats - 1, view.OpponentCount) > MaxOpponents(lobby.Version, view.MapSize, view.MapPreset))
        Refuse(ErrorCode::GameCreationTooManyPlayers, "This map has no room for so many players.");
    for (const ParticipatorViewModel& one : *view.Participators) CheckTribe(lobby, one.SelectedTribe, one.SelectedTribeSkin);
}

// People come out once each, in the order of the request and without the caller. An entry with
// AutoPlay becomes a bot even if it carries a user id.
std::vector<Guid> TakeBots(Call& call, Lobby& lobby, const std::optional<std::vector<PlayerBindingModel>>& players)
{
    std::vector<Guid> people;
    // Starts an empty list, so bots of an earlier request are replaced, not added to.
    lobby.View.Bots.emplace();
    for (const PlayerBindingModel& player : players.value_or(std::vector<PlayerBindingModel>()))
        if (player.AutoPlay.value_or(false))
            lobby.View.Bots->push_back(static_cast<int32_t>(GameSettings::DifficultyFromHandicap(player.Handicap)));
        else if (player.UserId && player.UserId != call.caller && !Contains(people, *player.UserId))
            people.push_back(*player.UserId);
    return people;
}

GameState Seat(const Lobby& lobby)
{
    GameState state;
    state.Version = lobby.Version;
    state.CurrentState = GameState::State::Lobby;
    GameSettings& settings = state.Settings;
    settings.ApplyLobbySettings(lobby.View);
    if (lobby.View.GameContext) settings.gameType = GameType::Competitive;
    settings.TimeLimit = lobby.View.TimeLimit;
    // Comes after the lobby's settings, so what the preset sets has the last word.
    if (settings.TimeLimit == LIVE) settings.SetLiveModePreset();
    for (const TribeData* const tribe : GameStateUtils::GetTribes(lobby.Version))
        settings.unlockedTribes.push_back(tribe->type());

    for (const ParticipatorViewModel& one : *lobby.View.Participators) {
        PlayerState& player = state.PlayerStates.emplace_back();
        // The size is read after the seat was added, so the first player gets id 1, the second 2.
        player.Id = static_cast<uint8_t>(state.PlayerStates.size());
        player.AccountId = one.UserId;
        player.UserName = *one.Name;
        player.startTile = WorldCoordinates::NULL_COORDINATES;
    }
    for (const int32_t bot : *lobby.View.Bots)
        GameStateUtils::AddAIOpponent(state, TribeData::Type::None, GameSettings::HandicapFromDifficulty(BotDifficulty(bot)),
                                      SkinType::Default);
    GameStateUtils::AddNaturePlayer(state);
    settings.opponentCount = state.PlayerCount() - 1;
    return state;
}

// Call it once for a lobby: the match takes over the lobby's id, and each call appends that id to
// the participators' lists. An empty owner is stored as no owner.
Match& AddMatch(Call& call, const Lobby& lobby)
{
    const LobbyGameViewModel& view = lobby.View;
    for (const Guid& id : IdsOf(lobby)) call.store.accounts.Change(id).Games.push_back(view.Id);
    return call.store.matches.Add({.View = {.GameId = view.Id,
                                            .MatchmakingGameId = view.MatchmakingGameId,
                                            .OwnerId = view.OwnerId.IsEmpty() ? std::nullopt : std::optional(view.OwnerId),
                                            .DateCreated = call.now,
                                            .TimeLimit = view.TimeLimit,
                                            .State = GameSessionState::LegacyLobby,
                                            .Participators = view.Participators,
                                            .GameContext = view.GameContext}});
}

// The limit itself counts as expired: a live match after exactly one hour, any other after exactly
// 14 days.
bool HasExpired(int32_t timeLimit, DateTime touched, DateTime now)
{
    return now - touched >= (timeLimit == LIVE ? TimeSpan::FromHours(1) : TimeSpan::FromDays(14));
}

} // namespace Server::Setup
