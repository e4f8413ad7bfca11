/*
 * Keeps the choices for a match consistent while menus, lobbies and matchmaking change them.
 * Choosing a mode also loads its rules, so adjustments to the rules have to come afterwards. The
 * seats live in players, and opponentCount is counted anew when one is added or removed, though
 * some game types set it without seats. The chosen mapSize is only a wish: the mode and the
 * opponents can overrule it, and a saved match holds the resulting size.
 */
#include "logic/model/GameSettings.h"

#include "backend/records/Lobby.h"
#include "backend/records/MapSize.h"
#include "backend/records/TimeLimit.h"
#include "logic/mapgen/MapGeneratorSettings.h"
#include "logic/mapgen/QuenLanguage.h"
#include "logic/model/support/ArrayExtensions.h"

void GameSettings::SetBaseGameMode(GameMode mode)
{
    baseGameMode = mode;
    // Custom leaves both rulesGameMode and the rules alone, so the mode chosen before it serves as
    // the starting point.
    if (mode != GameMode::Custom) SetRulesGameMode(mode);
}

void GameSettings::SetRulesGameMode(GameMode mode)
{
    rulesGameMode = mode;
    rules.LoadPreset(mode);
}

int32_t GameSettings::GetPreferredMapSizeFromOpponentCount(int32_t opponents) const
{
    // The weekly challenge comes with its own size, which must win over the mode below.
    if (gameType == GameType::WeeklyChallenge) return mapSize;
    switch (baseGameMode) {
    case GameMode::Perfection:
        return MapSizeExtensions::NORMAL;
    case GameMode::Tutorial:
        return MapSizeExtensions::SMALL;
    case GameMode::Domination:
        // Here the map grows with the opponents: one or none gives TINY, two SMALL, three NORMAL
        // and four or more LARGE.
        return opponents <= 1   ? MapSizeExtensions::TINY
               : opponents == 2 ? MapSizeExtensions::SMALL
               : opponents == 3 ? MapSizeExtensions::NORMAL
                                : MapSizeExtensions::LARGE;
    default:
        return mapSize;
    }
}

MapGeneratorSettings GameSettings::GetMapGeneratorSettings() const { return MapGeneratorSettings::CreateFromPreset(mapPreset); }

int32_t GameSettings::HandicapFromDifficulty(BotDifficulty difficulty)
{
    switch (difficulty) {
    case BotDifficulty::Normal:
        return 1;
    case BotDifficulty::Hard:
        return 2;
    case BotDifficulty::Crazy:
        return 4;
    case BotDifficulty::Frozen:
        return -1;
    // Easy ends here with 0.
    default:
        return 0;
    }
}

BotDifficulty GameSettings::DifficultyFromHandicap(int32_t handicap)
{
    // Normal is missing from the list because it is also the answer for unknown values: 2 gives
    // Hard, while 1 and 7 both give Normal.
    for (const BotDifficulty difficulty : {BotDifficulty::Easy, BotDifficulty::Hard, BotDifficulty::Crazy, BotDifficulty::Frozen})
        if (HandicapFromDifficulty(difficulty) == handicap) return difficulty;
    return BotDifficulty::Normal;
}

void GameSettings::AddPlayer(const PlayerData& player)
{
    players.Add(player.profile.id, player);
    // Taking the count from the seats keeps it right even if the id was already seated.
    opponentCount = players.Count();
}

void GameSettings::RemovePlayer(const Guid& id)
{
    players.Remove(id);
    opponentCount = players.Count();
}

void GameSettings::ClearPlayers()
{
    players.Clear();
    opponentCount = 0;
}

std::vector<Guid> GameSettings::GetPlayerIds() const
{
    std::vector<Guid> ids;
    players.ForEach([&](const Guid& id, const PlayerData&) { ids.push_back(id); });
    return ids;
}

std::vector<const PlayerData*> GameSettings::Players() const
{
    // Lower ranks come first: Player is 0, Bot is 2 and every other type, empty seats included, is
    // 1.
    const auto rank = [](const PlayerData& player) {
        return player.type == PlayerData::Type::Player ? 0 : player.type == PlayerData::Type::Bot ? 2 : 1;
    };
    std::vector<const PlayerData*> sorted;
    // One pass for each rank keeps the seat order within a rank. Bot A, Player B, Bot C, Player D
    // becomes B, D, A, C. The pointers lead into players, so don't keep them across a change of
    // the seats.
    for (int wanted = 0; wanted <= 2; ++wanted)
        players.ForEach([&](const Guid&, const PlayerData& player) {
            if (rank(player) == wanted) sorted.push_back(&player);
        });
    return sorted;
}

std::vector<const PlayerData*> GameSettings::AlivePlayers() const
{
    std::vector<const PlayerData*> alive = Players();
    std::erase_if(alive, [](const PlayerData* player) {
        return player->type == PlayerData::Type::None || player->type == PlayerData::Type::Bot;
    });
    return alive;
}

void GameSettings::ReplaceUserId(const Guid& oldId, const Guid& newId, const std::string& newName)
{
    const PlayerData* found = GetPlayer(oldId);
    if (!found) return;
    // Copy first, as found points into the seat that Remove takes away. One goes and one comes, so
    // opponentCount is left alone.
    PlayerData player = *found;
    player.profile.name = newName;
    players.Remove(oldId);
    players.Add(newId, std::move(player));
}

void GameSettings::DisableTribe(TribeData::Type tribe) { ArrayExtensions::AddOnce(disabledTribes, tribe); }

void GameSettings::EnableTribe(TribeData::Type tribe) { ArrayExtensions::Remove(disabledTribes, tribe); }

bool GameSettings::IsTribeEnabled(TribeData::Type tribe) const
{
    // None and Nature can't be picked even though no list disables them.
    return tribe != TribeData::Type::None && tribe != TribeData::Type::Nature &&
           !ArrayExtensions::Contains(disabledTribes, tribe);
}

void GameSettings::SetSelectedSkin(TribeData::Type tribe, SkinType skin) { selectedSkins[tribe] = skin; }

SkinType GameSettings::GetSelectedSkin(TribeData::Type tribe) const
{
    const SkinType* skin = selectedSkins.Find(tribe);
    return skin ? *skin : SkinType::Default;
}

void GameSettings::SetLiveModePreset()
{
    // Sets the timers and their switches but leaves TimeLimit as it is.
    BaseTimeSeconds = 8;
    TimeBonusPerCity = 12;
    TimeBonusPerPopulation = 1;
    UseDynamicTimers = UseTimeBanks = LiveGamePreset = IsAutoSkipEnabled = true;
}

void GameSettings::ApplyLobbySettings(const LobbyGameViewModel& lobby)
{
    gameType = GameType::Multiplayer;
    LiveGamePreset = !lobby.IsPersistent;
    gameName = lobby.Name.value_or("");
    mapSize = lobby.MapSize;
    mapPreset = lobby.MapPreset;
    SetBaseGameMode(lobby.GameMode);
    // This has to follow SetBaseGameMode, which loads the mode's own limit. For Glory, -1 keeps
    // 10000, while 0 removes the limit.
    if (lobby.ScoreLimit != -1) rules.ScoreLimit = lobby.ScoreLimit;
    // Without a list from the lobby all earlier bans are lifted, rather than kept.
    disabledTribes.clear();
    if (lobby.DisabledTribes)
        for (const int32_t tribe : *lobby.DisabledTribes) disabledTribes.push_back(static_cast<TribeData::Type>(tribe));
}

void GameSettings::ApplyGameTypeDefaults(GameType type)
{
    gameType = type;
    switch (type) {
    case GameType::Multiplayer:
    case GameType::PassAndPlay:
        mapSize = MapSizeExtensions::NORMAL;
        mapPreset = MapPreset::Continents;
        // Loads the Glory rules too, so changes made to the rules before this call are gone.
        SetBaseGameMode(GameMode::Glory);
        break;
    case GameType::SinglePlayer:
        // Mode, rules and size stay as chosen.
        mapPreset = MapPreset::Continents;
        break;
    case GameType::Matchmaking:
        opponentCount = DEFAULT_MATCHMAKING_OPPONENT_COUNT;
        mapPreset = DEFAULT_MATCHMAKING_MAP_PRESET;
        TimeLimit = TimeLimitExtensions::ToSeconds(::TimeLimit::Long); // in seconds here, as the matchmaking wants it
        BaseTimeSeconds = static_cast<float>(TimeLimit);
        break;
    default:
        break;
    }
}

void GameSettings::HardReset()
{
    gameType = GameType::SinglePlayer;
    mapSize = 0;
    mapPreset = MapPreset::None;
    // SoftReset keeps the count for a single player game, which this has just become, so it must
    // be cleared here.
    opponentCount = 0;
    difficulty = BotDifficulty::Easy;
    baseGameMode = rulesGameMode = GameMode::Perfection; // the rules stay until a mode is chosen
    disabledTribes.clear();
    // Call this last: it reads the type and mode set above. As the mode is Perfection by now, the
    // map preset ends as Continents and not as None.
    SoftReset();
}

void GameSettings::SoftReset()
{
    gameName = QuenLanguage::MakeGameName();
    players.Clear();
    // In these two types the number of opponents is kept although the seats are emptied; in the
    // others it follows the seats.
    if (gameType != GameType::SinglePlayer && gameType != GameType::Matchmaking) opponentCount = 0;
    if (baseGameMode == GameMode::Perfection || baseGameMode == GameMode::Domination) mapPreset = MapPreset::Continents;
}

void GameSettings::Serialize(ByteWriter& writer, int32_t version) const
{
    // Writes the size that the match really gets in place of the chosen one. A Perfection match
    // with a mapSize of 0 is saved with NORMAL, and that is what Deserialize puts into mapSize.
    WriteFields(writer, *this, version, Except(&GameSettings::mapSize, [&](int32_t) { writer.Write<int32_t>(MapSize()); }));
}

void GameSettings::Deserialize(ByteReader& reader, int32_t version) { ReadFields(reader, *this, version); }
