#include "client/online/signin/AccountSecret.h"

#include "backend/client/line/Uri.h"
#include "base/Base64.h"
#include "base/Text.h"
#include "base/Token.h"
#include "stage/system/Files.h"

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

/// Two games on the same data take turns, or the second one's secret would replace what the first has sent already.
static void MakeIfMissing(const std::filesystem::path& file)
{
    create_directories(file.parent_path());
    const int folder = open(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) throw std::system_error(errno, std::generic_category(), file.parent_path().string());
    const Token unlock([folder] { close(folder); });
    flock(folder, LOCK_EX);
    if (exists(symlink_status(file))) return;

    std::vector<uint8_t> secret(SIZE);
    if (RAND_bytes(secret.data(), SIZE) != 1) throw std::runtime_error("There are no random bytes for a secret");
    KeepFromOthers(file.parent_path());
    ReplaceFile(file, LineOf(secret) + '\n');
}

std::filesystem::path FileOf(const std::string& host) { return DataFolder() / "Secrets" / (Uri::Escape(host) + ".secret"); }

std::vector<uint8_t> For(const std::string& host)
{
    const std::filesystem::path file = FileOf(host);
    MakeIfMissing(file);
    KeepFromOthers(file); // also one that was copied from another computer
    const std::string line(Trim(ReadFile(file)));
    const auto secret = FromBase64(line.substr(0, line.find(' ')));
    if (!secret || secret->size() != SIZE || LineOf(*secret) != line) throw std::runtime_error(file.string() + " is damaged");
    return *secret;
}

} // namespace AccountSecret
