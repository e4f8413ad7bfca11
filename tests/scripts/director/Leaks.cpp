/*
 * Looks for secrets and tokens that have ended up in files where they do not belong. Search
 * gathers the tokens and the contents of the .secret files found under the given places, then
 * reads every file there and throws at the first hit. Holds does the comparison and recognises a
 * value as raw bytes, as hex or within Base64.
 */
#include "tests/scripts/director/Leaks.h"

#include "base/Base64.h"
#include "base/Text.h"

#include <fstream>
#include <iterator>

namespace Leaks {

namespace fs = std::filesystem;

static std::string Content(const fs::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    // Read as raw bytes; a file that cannot be opened gives an empty text.
    return {std::istreambuf_iterator<char>(stream), {}};
}

static std::vector<fs::path> FilesAt(const fs::path& place)
{
    if (!is_directory(place)) return {place};
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(place))
        if (entry.is_regular_file()) files.push_back(entry.path());
    return files;
}

/// Empty when it is no Base64.
static std::string Decode(std::string_view text)
{
    const std::vector<uint8_t> bytes = FromBase64(text).value_or(std::vector<uint8_t>());
    return {bytes.begin(), bytes.end()};
}

/// Empty for every other file.
static std::string SecretIn(const fs::path& file)
{
    // What follows the first space in the file is not part of the secret.
    return file.parent_path().filename() == "Secrets" && file.extension() == ".secret" ? Decode(Split(Content(file), ' ')[0])
                                                                                       : "";
}

std::string ToHex(std::string_view bytes)
{
    constexpr std::string_view DIGITS = "0123456789abcdef";
    std::string hex;
    // The byte has to be unsigned, as a negative one would index outside of DIGITS. 175 becomes
    // "af".
    for (const unsigned char byte : bytes) hex.append({DIGITS[byte / 16], DIGITS[byte % 16]});
    return hex;
}

static bool Holds(const std::string& content, const std::string& lowerContent, const std::string& bytes)
{
    if (content.find(bytes) != content.npos || lowerContent.find(ToHex(bytes)) != content.npos) return true;
    for (size_t skipped = 0; skipped < 3; ++skipped) { // wherever it begins within something longer
        // Base64 turns three bytes into four characters, so only whole groups look the same
        // whatever surrounds them. Of 16 bytes, skipping 0, 1 or 2 leaves 15, 15 or 12 to look
        // for. Search lets nothing shorter than 16 bytes get here.
        const std::vector<uint8_t> whole(bytes.begin() + skipped, bytes.end() - (bytes.size() - skipped) % 3);
        if (content.find(ToBase64(whole)) != content.npos) return true;
    }
    return false;
}

std::vector<std::string> FindSecrets(const fs::path& folder)
{
    std::vector<std::string> secrets;
    for (const fs::path& file : FilesAt(folder))
        if (const std::string secret = SecretIn(file); !secret.empty()) secrets.push_back(secret);
    return secrets;
}

void Search(const std::vector<fs::path>& places, const std::set<std::string>& tokens)
{
    constexpr size_t SHORTEST = 16; // anything less is there by chance
    std::set<std::string> wanted = tokens;
    // A token is looked for both as it is written and as the bytes it stands for. One that is no
    // Base64 adds an empty text, which the minimum length rules out.
    for (const std::string& token : tokens) wanted.insert(Decode(token));
    for (const fs::path& place : places)
        for (const std::string& secret : FindSecrets(place)) wanted.insert(secret);

    for (const fs::path& place : places)
        for (const fs::path& file : FilesAt(place)) {
            // A secret may stand in its own file, so that one value is passed over there, while
            // any other secret in it still counts.
            const std::string content = Content(file), lowerContent = ToLowerAscii(content), own = SecretIn(file);
            for (const std::string& bytes : wanted)
                if (bytes.size() >= SHORTEST && bytes != own && Holds(content, lowerContent, bytes))
                    throw std::runtime_error("A secret or a token has leaked into " + file.string());
        }
}

} // namespace Leaks
