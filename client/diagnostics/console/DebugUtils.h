#pragma once

#include "base/Task.h"

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

class ClientBase;
class CommandBase;
class Tile;
struct CommandArrayViewModel;
struct GameState;
struct QuennoriaCommandViewModel;

/// What developers want to know of a match, and to do to one; and the copy of a match that a player can send them. Where there is no
/// match, tile or session, null may be given.
class DebugUtils {
public:
    /// Everything that is in those files, as a text on the clipboard, and a notice for the player. Files that are not there are left
    /// out. When one cannot be read, that is an error in the log, and the clipboard stays as it was.
    ///
    /// Of each file the text has the path, an empty line, the pickled bytes in Base64, and an empty line.
    static void CopyFilesToClipBoard(const std::vector<std::filesystem::path>& files);
    /// A text without meaning, no longer than that.
    static std::string GetLorem(int characterLimit);

    /// Writes the match to the console: its players, what they have and know.
    static void PrintState(const GameState* state, ClientBase* session);
    /// Draws it over this frame: 1 is the match, 2 with its players, 3 with what they have.
    static void LogState(const GameState* state, ClientBase* session, int detail);
    static void LogTile(const Tile* tile, const GameState* state);

    /// Logs an error for every unit that is there twice, or thinks it stands elsewhere. Gives their number.
    static int DebugCheckUnits(const GameState& state);

    /// When a level begins; for those who want to leave something of its interface out. Players see all of it.
    static void UpdateGameUIVisiblity() {}

    // ---- Pushes as no server should send them. They reach the open online match, which needs two commands at least.

    static QuennoriaCommandViewModel ViewModelFromCommand(const CommandBase& command, int version, int commandIndex);
    static CommandArrayViewModel ViewModelsFromCommands(const std::vector<std::shared_ptr<CommandBase>>& commands,
                                                        int startIndex);
    static CommandArrayViewModel ViewModelsFromCommand(const std::shared_ptr<CommandBase>& command, int startIndex);

    static Task<> DebugReceiveMultipleOfNewCommand();
    static Task<> DebugReceiveMultipleOfCurrentCommand();
    static Task<> DebugReceiveOldCommand();
    static Task<> DebugReceiveFalseOldCommand();
    static Task<> DebugReceiveMixedOldAndNewCommands();
    static Task<> DebugReceiveFutureCommand();
    /// All of them but the first.
    static Task<> DebugReceiveInvalidPushes();
};
