#pragma once

#include "base/Guid.h"

#include <span>
#include <string>

struct GameStateSummary;
struct LobbyGameViewModel;
struct PlayerData;
struct PlayerResignedViewModel;
struct PlayerSkippedViewModel;
class Owner;

/// What the player is told of the server's pushes, wherever they are. Of each kind a match has one notice at most: a newer one takes
/// its place. What comes between two scenes waits for the next, and what goes with a scene comes again there: only one of its buttons
/// or Cancel ends a notice (NoticePopup.h). Whose turn it is, the UIManager tells (TurnNotices.cpp).
namespace Notices {

/// From now on, while the game lives, they also tell what sessions and lists raise on BackendEvents: these know nothing of notices.
void Listen(const Owner& game);

bool IsInMenus();
/// Its level shows.
bool IsInMatch(const Guid& gameId);
/// It is the player's turn no longer: the notice that said so goes, and the reminder.
void WithdrawCallsToPlay(const Guid& gameId);

void TellOfSkip(const PlayerSkippedViewModel& skip, const std::string& gameName, std::span<const PlayerData> players);
void TellOfResignation(const PlayerResignedViewModel& resignation, const GameStateSummary& match,
                       std::span<const PlayerData> players);
/// The player has left a match in which an order has not reached the server. They hear of it as soon as the server says that it is
/// still their turn there (TurnNotices.cpp).
void TellOfLostOrder(const Guid& gameId);
/// The same of a resignation, but whoever's turn it is: their clock would run unseen.
void TellOfLostResignation(const Guid& gameId);
/// Only to who is in that match. It leads them out.
void TellOfGoneGame(const Guid& gameId, std::string why);
/// It lasts until the server has the player's answer, or until the player closes the lobby's own popup, or that of its tournament.
/// Whoever takes it away otherwise calls again, which does nothing where no answer is missing. In the menus it opens, on top of all
/// else; while a tribe is chosen for a lobby, those wait that have no clock. In a match a tournament's or a live search's calls by a
/// popup; of any other one a card tells, and it opens when the player is back.
void CallToLobby(const LobbyGameViewModel& lobby);
/// That it has closed, has put the player out, or is the player's now. Before the LobbyManager hears of it.
void TellOfLobby(const LobbyGameViewModel& lobby);

} // namespace Notices
