#pragma once

#include "backend/server/Call.h"

/// How somebody becomes an account. A ticket is 32 secret bytes and a name; the secret is the account, and a new one makes one. Of
/// secrets and tokens only the SHA-256 is kept.
namespace Server::SignIn {

Bytes NewSecret();
Bytes HashOf(std::string_view secret);
/// None for a token that is unknown or has expired.
std::optional<Guid> AccountOf(Service& service, const std::string& token);
bool IsKnown(Service& service, const Bytes& tokenHash);

QuennoriaToken WithTicket(Call& call, const SteamLoginBindingModel& request);

// Nobody here can check these, so they work only on a server for tests.
QuennoriaToken AsFake(Call& call, const LoginFakeBindingModel& request);
QuennoriaToken WithGooglePlay(Call& call, const LoginGooglePlayBindingModel& request);
QuennoriaToken WithNintendo(Call& call, const LoginNintendoServiceAccountBindingModel& request);
QuennoriaToken WithTesla(Call& call, const LoginTeslaBindingModel& request);
QuennoriaToken WithGameCenter(Call& call, const LoginGameCenterBindingModel& request);
QuennoriaToken WithGameCenterV2(Call& call, const LoginGameCenterV2BindingModel& request);

QuennoriaToken WhoAmI(Call& call);
void Logout(Call& call);
/// Its seats in running matches are given up right after (Moves::DoWhatIsDue).
void RemoveSelf(Call& call);

} // namespace Server::SignIn
