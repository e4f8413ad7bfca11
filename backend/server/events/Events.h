#pragma once

#include "backend/server/Dispatcher.h"

/// Tournaments, queues and the ladder as the rest of the server meets them. The operator's file says which there are; all that
/// becomes of them is in the store.
namespace Server::Events {

/// Once, before the first request. Nobody has missed a lobby or an offer because the server was away.
void Open(Service& service, Dispatcher& dispatcher, DateTime now);
/// Follows the file and the calendar.
void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now);
/// In the transaction that ends a match.
void HearOfEnd(Call& call, const Match& match);
/// The caller's account is about to go.
void Forget(Call& call);

const Programme& Announced(Store& store);
/// Whether the rules let the platform in.
bool Admits(const ExternalGameSettings& settings, Platform platform);
bool AdmitsCaller(Call& call, const ExternalGameSettings& settings);

[[noreturn]] void RefuseUnknown();
void DemandMoment(bool isRight, const char* sentence);

} // namespace Server::Events
