/*
 * Reads the options of a new match and makes its settings, its first player and then the match
 * itself. Create and GatherPlayers share MakeSettings and MakePerson and draw from the generator
 * in the same order, first the person's tribe and then the rest. That order is what makes equal
 * options give equal matches.
 */
#include "tools/match/play/NewMatch.h"

#include "backend/records/MapSize.h"
#include "base/SubtractiveRandom.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/support/ArrayExtensions.h"
#include "tools/match/play/Arguments.h"

static constexpr int32_t USUAL_SIZE = 16;

NewMatch NewMatch::TakeFrom(Arguments& arguments)
{
    using enum MapPreset;
    // The negative of this is the lowest seed, as the lowest int32_t itself has no positive
    // counterpart.
    constexpr int32_t MOST = std::numeric_limits<int32_t>::max();
    NewMatch match;
    match.seed = arguments.TakeNumber("--seed", -MOST, MOST).value_or(match.seed);
    match.players = arguments.TakeNumber("--players", 2, 16).value_or(match.players);
    match.preset = arguments.TakeName<MapPreset>("--preset", {None, Dryland, Lakes, Continents, Archipelago, WaterWorld, Pangea})
                       .value_or(match.preset);
    match.mode = arguments
                     .TakeName<GameMode>("--mode", {GameMode::Perfection, GameMode::Domination, GameMode::Glory, GameMode::Might,
                                                    GameMode::Tutorial, GameMode::Sandbox})
                     .value_or(match.mode);
    // Stays empty without the option, which is how MakeSettings knows to leave the rules' own
    // limit alone.
    match.turnLimit = arguments.TakeNumber("--turns", 1, MOST);
    if (match.mode == GameMode::Sandbox && !match.turnLimit)
        throw Arguments::Error("A sandbox has no end of its own and needs --turns");
    match.gameVersion =
        arguments.TakeNumber("--game-version", VersionManager::MIN_SUPPORTED_GAME_VERSION, VersionManager::GAME_VERSION)
            .value_or(match.gameVersion);
    if (const auto size = arguments.TakeNumber("--size", MapSizeExtensions::MIN_MAP_SIZE, MapSizeExtensions::MAX_MAP_SIZE)) {
        if (match.mode == GameMode::Perfection || match.mode == GameMode::Domination)
            throw Arguments::Error(Format("The mode {0} sets the size of the map", match.mode));
        match.size = *size;
    }
    return match;
}

GameSettings NewMatch::MakeSettings() const
{
    GameSettings settings;
    settings.SetBaseGameMode(mode);
    // The person in the first seat is no opponent: four players make three.
    settings.opponentCount = players - 1;
    settings.difficulty = BotDifficulty::Normal;
    settings.mapSize = size == 0 ? USUAL_SIZE : size;
    settings.mapPreset = preset;
    // The settings can only rule tribes out, so all that are not listed get disabled. An empty
    // list has to skip this, or none would be left.
    if (!tribes.empty())
        for (const TribeData* const tribe : GameStateUtils::GetTribes(gameVersion))
            if (!ArrayExtensions::Contains(tribes, tribe->type())) settings.DisableTribe(tribe->type());
    if (turnLimit) settings.rules.TurnLimit = *turnLimit;
    return settings;
}

PlayerState NewMatch::MakePerson(const GameSettings& settings, SubtractiveRandom& random) const
{
    PlayerState person;
    person.Id = 1;
    person.AccountId = Guid::Parse("00000000-0000-0000-0000-000000000001");
    // The argument of value_or is evaluated even when ownTribe is set. The generator is therefore
    // used either way, and a chosen tribe doesn't shift the draws that follow by leaving this one
    // out.
    person.tribe = ownTribe.value_or(GameStateUtils::GetRandomPickableTribe(gameVersion, settings, nullptr, &random));
    person.hasChosenTribe = true;
    return person;
}

GameState NewMatch::Create() const
{
    SubtractiveRandom random(seed);
    const GameSettings settings = MakeSettings();
    // The person is complete before CreateLocalGame begins, so their tribe is the first thing
    // drawn.
    return GameStateUtils::CreateLocalGame(gameVersion, settings, MakePerson(settings, random), &random);
}

GameState NewMatch::GatherPlayers(SubtractiveRandom& random) const
{
    const GameSettings settings = MakeSettings();
    // The caller's generator is used and stays where this leaves it, ready for the world to be
    // drawn next.
    return GameStateUtils::GatherPlayers(gameVersion, settings, MakePerson(settings, random), random);
}
