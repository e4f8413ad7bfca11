/*
 * Holds the fixed paths of screens that deep links open, and hands them out as views. An unknown
 * target gives an empty path, which the caller has to check before it takes the last screen.
 */
#include "client/ui/screens/UIConstants.h"

#include <map>

std::span<const Screens> UIConstants::GetDeepLinkPath(Screens target)
{
    using enum Screens;
    // Static, because the returned span points into these vectors and has to outlive the call.
    static const std::map<Screens, std::vector<Screens>> deepLinks{
        {StatsScreen, {StartScreen}}, // the start screen reads from the link what is meant
        {WeeklyChallenges, {StartScreen}},
        {Highscore, {StartScreen, Highscore}},
        {ThroneRoom, {StartScreen, ThroneRoom}},
        {About, {StartScreen, About}},
        {News, {StartScreen, News}},
        {MultiplayerScreen, {StartScreen, MultiplayerScreen}},
        {ReplaysScreen, {StartScreen, ReplaysScreen}},
        {LadderScreen, {StartScreen, LadderScreen}},
        {TournamentScreen, {StartScreen, MultiplayerScreen, TournamentScreen}},
    };
    const auto path = deepLinks.find(target);
    return path == deepLinks.end() ? std::span<const Screens>() : path->second;
}
