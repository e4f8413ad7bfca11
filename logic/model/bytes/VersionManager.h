#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// The release number of the program: four numbers, of which a text may leave out the last two.
struct SemanticVersion {
    std::array<int32_t, 4> numbers{};

    static std::optional<SemanticVersion> Parse(std::string_view text);
    std::string ToString() const;

    friend auto operator<=>(const SemanticVersion&, const SemanticVersion&) = default;
};

/// The versions of the rules. A match keeps the version it was created with for its whole life: rules, bytes and definitions ask
/// for it, so an old match is played and written as it always was.
namespace VersionManager {

inline constexpr int32_t GAME_VERSION = 111;               // of new matches
inline constexpr int32_t MIN_NEW_GAME_VERSION = 108;       // the lowest that a new match may have
inline constexpr int32_t MIN_SUPPORTED_GAME_VERSION = 51;  // the lowest that can still be opened
inline constexpr int32_t MIN_TOURNAMENT_GAME_VERSION = 96; // the lowest in a tournament
inline constexpr int32_t WEEKLY_CHALLENGE_GAME_VERSION = 110;
inline constexpr int32_t GAME_LOGIC_DATA_VERSION = 22; // the newest rules data
inline constexpr int32_t AVATAR_DATA_VERSION = 1;      // the newest avatar catalogue
inline constexpr int32_t AVATAR_VERSION = GAME_VERSION;
inline constexpr int32_t DEFAULT_VERSION = 0; // of a record that has none

// What changed when: a rule that says "before NAVAL_1" means matches of lower versions.
inline constexpr int32_t DORUVUV_VERSION = 40;
inline constexpr int32_t BALANCE_1 = 45;
inline constexpr int32_t BALANCE_2 = 50;
inline constexpr int32_t DIPLOMACY_VERSION = 60;
inline constexpr int32_t ESPORT_VERSION = 70;
inline constexpr int32_t DIPLOMACY_VERSION_2 = 80;
inline constexpr int32_t DIPLOMACY_VERSION_3 = 81;
inline constexpr int32_t DIPLOMACY_VERSION_4 = 82;
inline constexpr int32_t DIPLOMACY_VERSION_5 = 83;
inline constexpr int32_t DIPLOMACY_VERSION_6 = 84;
inline constexpr int32_t DIPLOMACY_VERSION_7 = 85;
inline constexpr int32_t TRIBE_SKINS_VERSION = 86;
inline constexpr int32_t TRIBE_SKINS_VERSION_2 = 87;
inline constexpr int32_t LOBBY_VERSION = 90;
inline constexpr int32_t LOBBY_VERSION_2 = 91;
inline constexpr int32_t LOBBY_VERSION_3 = 92;
inline constexpr int32_t LOBBY_VERSION_4 = 93;
inline constexpr int32_t LOBBY_VERSION_5 = 94;
inline constexpr int32_t REFACTOR_VERSION = 95;
inline constexpr int32_t SKIN_PACK_2_VERSION = 96;
inline constexpr int32_t SKIN_PACK_3_VERSION = 97;
inline constexpr int32_t SKIN_PACK_3_VERSION_2 = 98;
inline constexpr int32_t NAVAL_1 = 99;
inline constexpr int32_t NAVAL_2 = 100;
inline constexpr int32_t NAVAL_3 = 101;
inline constexpr int32_t NAVAL_4 = 102;
inline constexpr int32_t SKIN_PACK_4_VERSION = 103;
inline constexpr int32_t NAVAL_5 = 104;
inline constexpr int32_t ZOVODAZU_REWORK = 105;
inline constexpr int32_t SUMMER24_BUG_CLEANUP = 106;
inline constexpr int32_t ZOVODAZU_REWORK_BALANCE = 107;
inline constexpr int32_t ZOVODAZU_REWORK_BALANCE_2 = 108;
inline constexpr int32_t SCORE_FIXES = 109;
inline constexpr int32_t SCORE_FIXES_AND_PIRATE = 110;
inline constexpr int32_t BUGFIXES_Q1_2025 = 111;

/// The version of the rules data that a match of this game version is played with.
int32_t GetGameLogicDataVersionFromGameVersion(int32_t gameVersion);

constexpr bool IsGameVersionTooOld(int32_t version) { return version < MIN_SUPPORTED_GAME_VERSION; }
constexpr bool IsGameVersionSupported(int32_t version) { return !IsGameVersionTooOld(version) && version <= GAME_VERSION; }

/// The release of the running program, 0.0.0.0 until it has said so at its start. No rule asks for it.
const ::SemanticVersion& SemanticVersion();
void SetSemanticVersion(const ::SemanticVersion& version);

} // namespace VersionManager
