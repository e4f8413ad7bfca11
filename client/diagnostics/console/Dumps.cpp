/*
 * Turns a match into readable text and checks where its units stand, without changing it.
 * PrintState sends lines to the console, while LogState and LogTile draw on the overlay through a
 * Rows object that goes by reference from helper to helper, so each goes on below the last line of
 * the one before. The small functions at the top are shared by both ways, which keeps player
 * headlines and tech lists the same in each. DebugCheckUnits stands apart: it writes to the log
 * and returns a count.
 */
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

constexpr Color RED{1, 0, 0, 1};

std::string AccountOf(const PlayerState& player) { return player.AccountId ? Format("{0}", *player.AccountId) : "none"; }

std::string Headline(const PlayerState& player)
{
    // The mark for computer players is argument 3 but stands right behind the id, so player 2
    // begins as "Player 2(AI): ", and a human one as "Player 2: ".
    return Format("Player {0}{3}: {1} ({2})", player.Id, player.GetNameInternal(), player.tribe, player.AutoPlay ? "(AI)" : "");
}

std::string TechOf(const PlayerState& player)
{
    std::string list = "Available tech: ";
    // Every entry brings its own comma, the last one too. Callers leave the line out when the list
    // is empty, or the label would stand alone.
    for (const TechData::Type tech : player.availableTech) list += Format("{0}, ", tech);
    return list;
}

// False for a null session, so whoever gets true may dereference it. The calls of SeenBy rely on
// that.
bool IsShared(const ClientBase* session) { return session && session->clientType == ClientBase::ClientType::PassAndPlay; }

uint16_t SeenBy(const PlayerState& player, const GameState& state, const ClientBase& session)
{
    // The session counts players by their place in the match, not by Id, hence the translation.
    return session.GetLastSeenCommandForPlayerIndex(state.IndexOfPlayer(player));
}

/// One row below the other, each in the column that it is given.
class Rows {
public:
    explicit Rows(float first) : row(first) {}

    template<class... A> void Write(float column, Color color, std::string_view format, const A&... arguments)
    {
        // The row moves on after drawing: Rows(1) puts its first text in row 1 and the next in row
        // 2, whatever their columns.
        DebugOverlay::DrawText(column, row++, color, format, arguments...);
    }
    template<class... A> void Write(float column, std::string_view format, const A&... arguments)
    {
        Write(column, WHITE, format, arguments...);
    }
    void Skip() { ++row; }

private:
    // The only record of how far down the text has come. A helper that took Rows by value would
    // leave its caller's row unchanged, and the next text would cover the helper's.
    float row;
};

} // namespace

// ---- To the console

void DebugUtils::PrintState(const GameState* state, ClientBase* session)
{
    if (!state) return DebugConsole::Write("No state");
    const auto write = [](std::string_view format, const auto&... arguments) { DebugConsole::Write(format, arguments...); };
    // Only a session can tell that this is a replay; without one the heading says LIVE.
    write("Game State {0}", session && session->IsRecap() ? "(REPLAY)" : "LIVE");
    write("Game Version: {0}", state->Version);
    write("Turn: {0}", state->CurrentTurn);
    // Both the session and its action manager may be missing. The position is then given as 0, as
    // in "0/12" for a match with twelve commands.
    const ClientActionManager* const pump = session ? session->ActionManager() : nullptr;
    write("Command: {0}/{1}", pump ? pump->LastSeenCommand : 0, state->CommandStack.size());
    for (const PlayerState& player : state->PlayerStates) {
        write("{0}", Headline(player));
        write("   UserId: {0}", AccountOf(player));
        if (IsShared(session)) write("   LastSeenCommand: {0}", SeenBy(player, *state, *session));
        if (player.AutoPlay) write("   AI difficulty {0}", GameSettings::DifficultyFromHandicap(player.handicap));
        write("   Score: {0}", player.score);
        // Counted anew from the match, unlike the score and currency around it, which are fields
        // of the player.
        write("   Population: {0}", PlayerExtensions::CountPopulation(player, *state));
        write("   Currency: {0}", player.currency);
        write("   Cities: {0}", player.cities);
        write("   Capitals: {0}", player.capitalCountCache);
        write("   Wiped on turn: {0} (Command: {1})", player.killedTurn, player.wipedAtCommandIndex);
        write("   Resigned on turn: {0} (Command: {1})", player.resignedTurn, player.resignedAtCommandIndex);
        if (!player.availableTech.empty()) write("   {0}", TechOf(player));
    }
}

// ---- Over the picture

static void LogPlayers(const GameState& state, const ClientBase* session, Rows& rows, int detail)
{
    rows.Write(1, "Players:");
    for (const PlayerState& player : state.PlayerStates) {
        rows.Write(2, RED, "{0}", Headline(player));
        rows.Write(3, "UserId: {0}", AccountOf(player));
        // At detail 2 a player takes two rows, headline and account. The rest, and the empty row
        // that parts the players, need 3.
        if (detail < 3) continue;
        if (IsShared(session)) rows.Write(3, "LastSeenCommand: {0}", SeenBy(player, state, *session));
        if (player.AutoPlay) rows.Write(3, "AI difficulty {0}", GameSettings::DifficultyFromHandicap(player.handicap));
        rows.Write(3, "Start tile: {0}", player.startTile);
        rows.Write(3, "Score: {0}", player.score);
        rows.Write(3, "Population: {0}", PlayerExtensions::CountPopulation(player, state));
        rows.Write(3, "Currency: {0}", player.currency);
        rows.Write(3, "Cities: {0}", player.cities);
        if (!player.availableTech.empty()) rows.Write(3, "{0}", TechOf(player));
        rows.Skip();
    }
}

void DebugUtils::LogState(const GameState* state, ClientBase* session, int detail)
{
    if (!state) return;
    Rows rows(1);
    rows.Write(1, RED, "GameState ({0}):", state->CurrentState);
    rows.Write(2, "Game Version: {0}", state->Version);
    rows.Write(2, "Turn: {0}", state->CurrentTurn);
    // Without a session the match counts as a replay here, and the two rows below that need a
    // session are left out. Rows counts only what is written, so the others move up and leave no
    // gap.
    const bool isRecap = !session || session->IsRecap();
    rows.Write(2, "Player: {0}{1}", state->CurrentPlayer(), isRecap ? " (REPLAY)" : "");
    rows.Skip();
    if (session) rows.Write(2, "Replay: {0}", isRecap);
    rows.Write(2, "Total commands: {0}", state->CommandStack.size());
    const ClientActionManager* const pump = session ? session->ActionManager() : nullptr;
    // Measured against the match's CurrentCommand, whereas PrintState gives the size of the
    // command stack.
    if (session) rows.Write(2, "Last command: {0}/{1}", pump ? pump->LastSeenCommand : 0, state->CurrentCommand);
    rows.Write(3, "CommandTriggers: {0}", state->pendingCommandTriggers.size());
    rows.Write(3, "Actions: {0}", state->ActionStack.size());
    rows.Skip();
    const GameSettings& settings = state->Settings;
    rows.Write(1, RED, "GameType: {0}", settings.gameType);
    rows.Write(1, RED, "GameMode: {0}", settings.baseGameMode);
    rows.Write(2, "TurnLimit: {0}", settings.rules.TurnLimit);
    rows.Write(2, "ScoreLimit: {0}", settings.rules.ScoreLimit);
    rows.Write(2, "WinByCapital: {0}", settings.rules.WinByCapital);
    rows.Write(2, "Tech Sharing: {0}", settings.rules.AllowTechSharing);
    rows.Write(2, "Mirror Picking: {0}", settings.rules.AllowMirrorPick);
    rows.Write(2, "Special tribes: {0}", settings.rules.AllowSpecialTribes);
    rows.Write(2, "Death condition: {0}", settings.rules.PlayerDeathCondition);
    rows.Skip();
    // Detail 1 ends here. The level is passed on because LogPlayers itself tells 2 from 3.
    if (detail >= 2) LogPlayers(*state, session, rows, detail);
}

static void LogUnit(const UnitState& unit, std::string_view what, float column, Rows& rows)
{
    rows.Write(column, RED, "{0}: {1} (ID: {2})", what, unit.type, unit.id);
    // The column is a copy, so this indents only the details of this unit: a unit at 2 has them at
    // 3, its passenger at 3 has them at 4.
    ++column;
    rows.Write(column, "Owner: {0}", unit.owner);
    rows.Write(column, "Home: {0}", unit.home);
    rows.Write(column, "Moved: {0}", unit.moved);
    rows.Write(column, "Attacked {0}", unit.attacked);
    rows.Write(column, "Follower {0}", unit.follower);
    rows.Write(column, "Following {0}", unit.leader);
}

static void LogTileData(const TileData& tile, const GameState& state, Rows& rows)
{
    rows.Write(1, RED, "TileData");
    rows.Write(2, "Coordinates: {0}", tile.coordinates);
    rows.Write(2, "Terrain: {0}", tile.terrain);
    rows.Write(2, "Skin : {0}", tile.skin);
    rows.Write(2, "Owner: {0}", tile.owner);
    rows.Write(2, "Climate: {0}", tile.climate);
    if (tile.improvement) {
        const ImprovementData* const kind = state.GetGameLogicData().TryGetData(tile.improvement->type);
        rows.Write(2, RED, "Improvement: {0}", tile.improvement->type);
        // The game data may not know the type. The highest level then reads 0, as in "2/0".
        rows.Write(3, "Level: {0}/{1}", tile.improvement->level, kind ? kind->maxLevel : 0);
    } else
        rows.Write(2, RED, "Improvement: None");
    if (tile.unit)
        LogUnit(*tile.unit, "Unit", 2, rows);
    else
        rows.Write(2, RED, "Unit: None");
    // Asked separately from the unit above so that the passenger's rows follow all of its
    // carrier's, one column further in.
    if (tile.unit && tile.unit->passengerUnit) LogUnit(*tile.unit->passengerUnit, "Passenger Unit", 3, rows);
    if (tile.resource)
        rows.Write(2, RED, "Resource: {0}", tile.resource->type);
    else
        rows.Write(2, RED, "Resource: None");
}

void DebugUtils::LogTile(const Tile* tile, const GameState* state)
{
    if (!tile || !state) return;
    Rows rows(1);
    // First what the map view holds, then the match's own data for the same tile, so that the two
    // can be compared where they disagree.
    rows.Write(1, RED, "TileInstance");
    if (const Unit* const unit = tile->GetUnit()) {
        rows.Write(2, "Unit: {0}", unit->object.name);
        // The tile that the unit itself refers to, which may be none, or another than the one that
        // led here.
        rows.Write(2, "Unit.Tile: {0}", unit->GetTile() ? unit->GetTile()->Coordinates() : WorldCoordinates::NULL_COORDINATES);
    } else
        rows.Write(2, "No Unit");
    rows.Skip();
    // A tile of the view may have no data; the text then ends with the view's part.
    if (const TileData* const data = tile->Data()) LogTileData(*data, *state, rows);
}

// ---- Whether it is sound

int DebugUtils::DebugCheckUnits(const GameState& state)
{
    int faults = 0;
    // Where each unit id was met first. Units and passengers share this map, so an id used by both
    // is found as well.
    std::map<uint32_t, WorldCoordinates> seen;
    const auto check = [&](const UnitState& unit, const TileData& tile, std::string_view what) {
        // try_emplace leaves an existing entry alone, so later finds are all reported against the
        // first tile: an id that is there three times gives two errors.
        const auto [first, isNew] = seen.try_emplace(unit.id, tile.coordinates);
        if (isNew) return;
        Log::Error("Found duplicate {0} id {1} at {2} and {3}", what, unit.id, tile.coordinates, first->second);
        ++faults;
    };
    for (const TileData& tile : state.Map.tiles) {
        if (!tile.unit) continue;
        const UnitState& unit = *tile.unit;
        check(unit, tile, "unit");
        if (unit.passengerUnit) check(*unit.passengerUnit, tile, "passnger unit");
        // Only the carrying unit's position is compared, not its passenger's. A unit can count
        // twice: a second copy of id 7 whose coordinates still name the first tile is both a
        // duplicate and a mismatch, and adds 2. The result is thus a number of faults rather than
        // of units.
        if (unit.coordinates == tile.coordinates) continue;
        Log::Error("Found position mismatch for unit id {0} at unit coordinates {1} and tile coordinates {2}", unit.id,
                   unit.coordinates, tile.coordinates);
        ++faults;
    }
    return faults;
}
