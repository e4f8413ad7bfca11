#pragma once

#include "backend/records/MapPreset.h"
#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"
#include "logic/model/GameRules.h"
#include "logic/model/players/PlayerSlots.h"

struct LobbyGameViewModel;
struct MapGeneratorSettings;

/// What a match was set up with. The menus edit one; a match keeps its own.
///
/// Choose the mode with SetBaseGameMode before a match is made: new settings say `Perfection` and have none of its rules yet.
struct GameSettings {
    static constexpr int32_t DEFAULT_MATCHMAKING_MAPSIZE = 0;
    static constexpr int32_t DEFAULT_MATCHMAKING_OPPONENT_COUNT = 1;
    static constexpr MapPreset DEFAULT_MATCHMAKING_MAP_PRESET = MapPreset::None;

    std::string gameName = "No Name";
    int32_t opponentCount = 0;
    BotDifficulty difficulty = BotDifficulty::Easy;
    GameMode baseGameMode = GameMode::Perfection;  // the one that was chosen
    GameMode rulesGameMode = GameMode::Perfection; // the one whose rules hold; another only for Custom
    GameType gameType = GameType::SinglePlayer;
    int32_t mapSize = 0; // as chosen; MapSize() is the one that the match gets
    std::vector<TribeData::Type> disabledTribes;
    std::vector<TribeData::Type> unlockedTribes;
    SmallMap<TribeData::Type, SkinType> selectedSkins;
    PlayerSlots players; // not saved with a match
    ::MapPreset mapPreset = MapPreset::None;
    GameRules rules;
    int32_t TimeLimit = 0; // of a turn, in minutes; 0 is none, -1 a live game
    float TimeBonusPerPopulation = 0;
    float TimeBonusPerCity = 0;
    float BaseTimeSeconds = 0;
    bool UseDynamicTimers = false;
    bool UseTimeBanks = false;
    bool LiveGamePreset = false;
    bool IsAutoSkipEnabled = false;

    // ---- Mode and size

    bool IsTutorial() const { return baseGameMode == GameMode::Tutorial; }
    bool IsWeeklyChallenge() const { return gameType == GameType::WeeklyChallenge; }
    /// Loads the rules of the mode too, but for Custom, which keeps those that there are.
    void SetBaseGameMode(GameMode mode);
    void SetRulesGameMode(GameMode mode);
    /// The width of the map that the match gets: some modes don't let one choose.
    int32_t MapSize() const { return GetPreferredMapSizeFromOpponentCount(opponentCount); }
    int32_t GetPreferredMapSizeFromOpponentCount(int32_t opponents) const;
    MapGeneratorSettings GetMapGeneratorSettings() const;

    // ---- Computer players

    int32_t Handicap() const { return HandicapFromDifficulty(difficulty); }
    static int32_t HandicapFromDifficulty(BotDifficulty difficulty);
    static BotDifficulty DifficultyFromHandicap(int32_t handicap);
    /// By how much the score of a match against them counts (GameSettingsQueries.cpp).
    float DifficultyBonusMultiplier(int32_t version) const;

    // ---- Seats; opponentCount follows them

    void AddPlayer(const PlayerData& player);
    void RemovePlayer(const Guid& id);
    void ClearPlayers();
    /// Null when nobody sits there under that id.
    PlayerData* GetPlayer(const Guid& id) { return players.Find(id); }
    const PlayerData* GetPlayer(const Guid& id) const { return players.Find(id); }
    bool HavePlayer(const Guid& id) const { return GetPlayer(id) != nullptr; }
    std::vector<Guid> GetPlayerIds() const;
    /// Players from elsewhere first, bots last.
    std::vector<const PlayerData*> Players() const;
    /// The same without bots and empty seats.
    std::vector<const PlayerData*> AlivePlayers() const;
    /// The player keeps the seat under a new id and name.
    void ReplaceUserId(const Guid& oldId, const Guid& newId, const std::string& newName);

    // ---- Tribes and skins

    void DisableTribe(TribeData::Type tribe);
    void EnableTribe(TribeData::Type tribe);
    bool IsTribeEnabled(TribeData::Type tribe) const;
    void SetSelectedSkin(TribeData::Type tribe, SkinType skin);
    SkinType GetSelectedSkin(TribeData::Type tribe) const;

    // ---- Starting anew

    void SetLiveModePreset();
    /// What the players have agreed on in a lobby.
    void ApplyLobbySettings(const LobbyGameViewModel& lobby);
    void ApplyGameTypeDefaults(GameType type);
    void HardReset();
    /// A new name and no players.
    void SoftReset();

    FIELDS_OF(GameSettings, rules, baseGameMode | As<uint8_t>(), rulesGameMode | As<uint8_t>(), gameName, mapSize,
              disabledTribes | As<uint16_t>(), unlockedTribes | As<uint16_t>(), difficulty | As<uint16_t>(), opponentCount,
              gameType | As<uint16_t>(), mapPreset | As<uint8_t>(), TimeLimit,
              TimeBonusPerCity | Since{VersionManager::ESPORT_VERSION},
              TimeBonusPerPopulation | Since{VersionManager::ESPORT_VERSION},
              BaseTimeSeconds | Since{VersionManager::ESPORT_VERSION}, UseDynamicTimers | Since{VersionManager::ESPORT_VERSION},
              UseTimeBanks | Since{VersionManager::ESPORT_VERSION}, LiveGamePreset | Since{VersionManager::ESPORT_VERSION},
              IsAutoSkipEnabled | Since{VersionManager::ESPORT_VERSION},
              selectedSkins | As<int16_t>() | Counted<int32_t>() | Since{VersionManager::TRIBE_SKINS_VERSION})
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
};
