/*
 * Turns a whole match into bytes and back, one binary file for each.
 */
#include "tools/match/play/MatchFile.h"

#include <fstream>

GameState ReadMatch(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("Cannot read " + path);
    const std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(file), {}};
    std::optional<GameState> match = SerializationHelpers::FromByteArray<GameState>(bytes);
    if (!match) throw std::runtime_error(path + " holds no match");
    return std::move(*match);
}

void WriteMatch(const std::string& path, const GameState& match)
{
    // The bytes follow the version the match is played in, which needn't be the newest.
    const std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(match, match.Version);
    std::ofstream file(path, std::ios::binary);
    // Without the flush, a failure could surface as late as the destructor, which reports nothing.
    if (!file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size())).flush())
        throw std::runtime_error("Cannot write " + path);
}
