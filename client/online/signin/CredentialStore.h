#pragma once

#include "base/DateTime.h"

/// Keeps what must be in no file: in the kernel's key ring of the user's session, for a while.
namespace CredentialStore {

/// In the place of what had that name. False where the system refuses, as many containers do.
bool Store(const std::string& name, std::string_view credential, TimeSpan life);
std::optional<std::string> Load(const std::string& name);
void Remove(const std::string& name);

} // namespace CredentialStore
