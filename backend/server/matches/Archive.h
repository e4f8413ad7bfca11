#pragma once

#include "backend/server/Dispatcher.h"

/// Ended matches are kept as long as somebody can find them, as docs/server.md tells.
namespace Server::Archive {

/// Once an hour all are looked through, a few at a time, and those go that nobody finds any more.
void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now);

} // namespace Server::Archive
