#include "client/online/signin/AccountSecret.h"

#include "backend/client/line/Uri.h"
#include "base/Base64.h"
#include "base/Text.h"
#include "stage/system/Files.h"

#include <openssl/rand.h>
#include <openssl/sha.h>

namespace AccountSecret {

static std::string LineOf(const std::vector<uint8_t>& secret)
{
    constexpr size_t CHECK_SIZE = 6;
    uint8_t hash[SHA256_DIGEST_LENGTH];
    SHA256(secret.data(), secret.size(), hash);
    return ToBase64(secret) + ' ' + ToBase64({hash, CHECK_SIZE});
}

static void Make(const std::filesystem::path& file)
{
    using std::filesystem::perms;
    std::vector<uint8_t> secret(SIZE);
    if (RAND_bytes(secret.data(), SIZE) != 1) throw std::runtime_error("There are no random bytes for a secret");
    create_directories(file.parent_path());
    permissions(file.parent_path(), perms::group_all | perms::others_all, std::filesystem::perm_options::remove);
    ReplaceFile(file, LineOf(secret) + '\n');
    permissions(file, perms::owner_read | perms::owner_write);
}

std::filesystem::path FileOf(const std::string& host) { return DataFolder() / "Secrets" / (Uri::Escape(host) + ".secret"); }

std::vector<uint8_t> For(const std::string& host)
{
    const std::filesystem::path file = FileOf(host);
    if (!exists(symlink_status(file))) Make(file);
    const std::string line(Trim(ReadFile(file)));
    const auto secret = FromBase64(line.substr(0, line.find(' ')));
    if (!secret || secret->size() != SIZE || LineOf(*secret) != line) throw std::runtime_error(file.string() + " is damaged");
    return *secret;
}

} // namespace AccountSecret
