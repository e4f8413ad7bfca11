/*
 * Puts credentials as named keys into the kernel's session key ring, where a timeout ends them.
 */
#include "client/online/signin/CredentialStore.h"

#include <linux/keyctl.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace CredentialStore {

static constexpr const char* KEY_TYPE = "user";
static constexpr long KEY_RING = KEY_SPEC_SESSION_KEYRING;
static constexpr size_t LARGEST_KEY = 32767;

/// Below 0 when there is none.
static long FindKey(const std::string& name) { return syscall(SYS_keyctl, KEYCTL_SEARCH, KEY_RING, KEY_TYPE, name.c_str(), 0L); }

bool Store(const std::string& name, std::string_view credential, TimeSpan life)
{
    Remove(name);
    const auto seconds = static_cast<long>(life.TotalSeconds());
    if (seconds <= 0) return false; // which would mean for ever
    const long key = syscall(SYS_add_key, KEY_TYPE, name.c_str(), credential.data(), credential.size(), KEY_RING);
    // A key that was added but got no timeout would outlive its time, so it is taken out again
    // below and the call counts as failed.
    if (key >= 0 && syscall(SYS_keyctl, KEYCTL_SET_TIMEOUT, key, seconds) == 0) return true;
    Remove(name);
    return false;
}

std::optional<std::string> Load(const std::string& name)
{
    const long key = FindKey(name);
    // The kernel answers with the full size of the key, even if the buffer is smaller. This one
    // holds the largest key of that type, so the resize below only cuts off what was not filled.
    std::string credential(LARGEST_KEY, '\0');
    const long size = key < 0 ? -1 : syscall(SYS_keyctl, KEYCTL_READ, key, credential.data(), credential.size());
    if (size < 0) return std::nullopt;
    credential.resize(static_cast<size_t>(size));
    return credential;
}

void Remove(const std::string& name)
{
    if (const long key = FindKey(name); key >= 0) syscall(SYS_keyctl, KEYCTL_UNLINK, key, KEY_RING);
}

} // namespace CredentialStore
