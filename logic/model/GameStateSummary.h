#pragma once

#include "backend/records/MapPreset.h"
#include "logic/data/TribeData.h"
#include "logic/model/GameRules.h"

struct GameState;

/// One player in the summary of a match.
struct GamePlayerSummary {
    uint8_t Id = 0;
    std::optional<Guid> QuennoriaId; // the account
    std::string UserName;
    TribeData::Type TribeType = TribeData::Type::None;
    ::SkinType SkinType = ::SkinType::Default;
    bool AutoPlay = false;
    bool IsDead = false;
    bool HasChosenTribe = false;
    int32_t Handicap = 0;

    const std::string& GetNameInternal() const { return UserName; }

    FIELDS_OF(GamePlayerSummary, Id, QuennoriaId, UserName, TribeType | As<uint8_t>(), AutoPlay, HasChosenTribe, Handicap, IsDead,
              SkinType | Since{VersionManager::TRIBE_SKINS_VERSION})
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
};

/// A match in short, as lists and cards show it. Its bytes, and those of each player, stand behind their length, so that a reader
/// passes over what a newer writer added.
struct GameStateSummary {
    std::string GameName;
    uint32_t CurrentTurn = 0;
    uint8_t CurrentPlayer = 0;
    uint16_t CurrentCommand = 0;
    uint16_t MapWidth = 0;
    uint16_t MapHeight = 0;
    ::MapPreset MapPreset = ::MapPreset::None;
    ::GameMode GameMode = ::GameMode::None;
    ::GameType GameType = ::GameType::SinglePlayer;
    GameRules Rules;
    bool IsAutoSkipEnabled = false;
    std::vector<GamePlayerSummary> PlayerSummaries;

    static GameStateSummary Of(const GameState& state);
    /// None when the bytes hold no match (GameStateSummaryQueries.cpp). The match itself is handed out too if there is a place.
    static std::optional<GameStateSummary> FromGameStateByteArray(std::span<const uint8_t> stateBytes,
                                                                  GameState* state = nullptr);
    /// The summary in its envelope, at the version of the match; empty when the bytes hold none.
    static std::vector<uint8_t> ToSummaryByteArray(std::span<const uint8_t> stateBytes);

    FIELDS_OF(GameStateSummary, GameName, CurrentTurn, CurrentPlayer, CurrentCommand, MapWidth, MapHeight,
              GameMode | As<uint8_t>(), GameType | As<uint8_t>(), PlayerSummaries, Rules, MapPreset | As<uint8_t>(),
              IsAutoSkipEnabled | Since{VersionManager::ESPORT_VERSION})
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
};
