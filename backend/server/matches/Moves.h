#pragma once

#include "backend/server/Dispatcher.h"

/// All that changes the state of a match. The logic does not know who sent a command and takes nothing back, so everything is
/// checked here first, and runs on a copy that is kept only when it has succeeded.
namespace Server::Moves {

/// Makes the world for players who have their seats and tribes, and starts the match, which is in the store already. The input is
/// what the seats were made of.
void Begin(Call& call, const Guid& game, const Bytes& seats, const std::string& input);
/// Makes this the state of a match that has not begun.
void KeepSeats(Call& call, Match& match, GameState state);

/// The caller's own earlier command again: the same place, the same bytes.
bool IsRepeated(Call& call, const SendCommandBindingModel& request);
void SendCommand(Call& call, const SendCommandBindingModel& request);
void Resign(Call& call, const Guid& game);
void Kick(Call& call, const KickBindingModel& request);
void Skip(Call& call, const SkipTurnBindingModel& request);
void Remind(Call& call, const Guid& game);

/// Skips live turns that are over, kicks who holds up a tournament, resigns for accounts that are gone, and lets go of old matches.
void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now);

} // namespace Server::Moves
