/*
 * Builds the local match of a week from one generator seeded with the week's id. The settings, the
 * tribe, the skin and the creation of the game draw from it in that order.
 */
#include "logic/weekly/WeeklyWorld.h"

#include "logic/mapgen/QuenLanguage.h"
#include "logic/mapgen/RandomGeneratorUtils.h"
#include "logic/match/GameStateUtils.h"
#include "logic/weekly/WeeklyChallengeUtils.h"

GameState WeeklyWorld::Make(int32_t weekId, int32_t gameVersion, BotDifficulty difficulty)
{
    // Adding, dropping or swapping a draw shifts the numbers for whatever is drawn later, and so
    // changes the match of the same week.
    SubtractiveRandom random(weekId);
    GameSettings settings = WeeklyChallengeUtils::GetWeeklyChallengeSettings(gameVersion, random);
    settings.difficulty = difficulty;

    const std::vector<const TribeData*> tribes = GameStateUtils::GetTribes(gameVersion);
    PlayerState person;
    person.Id = SEAT;
    person.AccountId = Guid();
    person.tribe =
        tribes.at(static_cast<size_t>(RandomGeneratorUtils::Range(random, static_cast<int32_t>(tribes.size()))))->type();
    person.skinType = WeeklyChallengeUtils::GetRandomSkinForTribe(person.tribe, gameVersion, random);
    person.hasChosenTribe = true;
    settings.gameName = QuenLanguage::MakeWord(gameVersion, person.tribe, person.skinType, 0, weekId);
    return GameStateUtils::CreateLocalGame(gameVersion, settings, std::move(person), &random);
}
