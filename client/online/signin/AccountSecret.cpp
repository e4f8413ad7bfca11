#include "client/online/signin/AccountSecret.h"

#include "backend/client/line/Uri.h"
#include "base/Base64.h"
#include "base/Format.h"
#include "base/Text.h"
#include "base/Token.h"
#include "stage/system/Files.h"

#include <algorithm>
#include <fcntl.h>
#include <openssl/rand.h>
#include <openssl/sha.h>
#include <sys/file.h>
#include <unistd.h>

namespace AccountSecret {

static std::string LineOf(const std::vector<uint8_t>& secret)
{
    constexpr size_t CHECK_SIZE = 6;
    uint8_t hash[SHA256_DIGEST_LENGTH];
    SHA256(secret.data(), secret.size(), hash);
    return ToBase64(secret) + ' ' + ToBase64({hash, CHECK_SIZE});
}

static void KeepFromOthers(const std::filesystem::path& path)
{
    using std::filesystem::perms;
    if ((status(path).permissions() & (perms::group_all | perms::others_all)) != perms::none)
        permissions(path, perms::group_all | perms::others_all, std::filesystem::perm_options::remove);
}

/// Whether any server of this host has a secret of its own. Another host may begin alike, as home and home_server.
static bool IsAnyKept(const std::filesystem::path& folder, const std::string& host)
{
    return std::ranges::any_of(ListFiles(folder, host + "_*.secret"), [&](const std::filesystem::path& file) {
        return file.stem().string().find_first_not_of("0123456789", host.size() + 1) == std::string::npos;
    });
}

/// Two games on the same data take turns, or the second one's secret would replace what the first has sent already.
static void MakeIfMissing(const Uri& server)
{
    const std::filesystem::path file = FileOf(server), folder = file.parent_path();
    create_directories(folder);
    const int lock = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (lock < 0) throw std::system_error(errno, std::generic_category(), folder.string());
    const Token unlock([lock] { close(lock); });
    flock(lock, LOCK_EX);
    if (exists(symlink_status(file))) return;
    KeepFromOthers(folder);

    // Older versions had one for all servers of a host. The first that asks gets it, and it stays there for those versions.
    const std::string host = Uri::Escape(server.Host);
    const std::filesystem::path old = folder / (host + ".secret");
    if (exists(symlink_status(old)) && !IsAnyKept(folder, host)) return ReplaceFile(file, ReadFile(old));

    std::vector<uint8_t> secret(SIZE);
    if (RAND_bytes(secret.data(), SIZE) != 1) throw std::runtime_error("There are no random bytes for a secret");
    ReplaceFile(file, LineOf(secret) + '\n');
}

std::filesystem::path FileOf(const Uri& server)
{
    return DataFolder() / "Secrets" / Format("{0}_{1}.secret", Uri::Escape(server.Host), server.Port);
}

std::vector<uint8_t> For(const Uri& server)
{
    MakeIfMissing(server);
    const std::filesystem::path file = FileOf(server);
    KeepFromOthers(file); // also one that was copied from another computer
    const std::string line(Trim(ReadFile(file)));
    const auto secret = FromBase64(line.substr(0, line.find(' ')));
    if (!secret || secret->size() != SIZE || LineOf(*secret) != line) throw std::runtime_error(file.string() + " is damaged");
    return *secret;
}

} // namespace AccountSecret
