/*
 * Builds a match by running commands up to a wanted point, then writes it as a save file and
 * resumes it. Make lets a MatchRunner choose the commands, Read takes them from a file; both keep
 * the state before the first command in initial, which the save needs beside current. The game
 * type decides the kind of record, its path and how Open resumes it.
 */
#include "tools/match/prepared/PreparedMatch.h"

#include "client/core/GameManager.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/Paths.h"
#include "client/session/ClientBase.h"
#include "client/session/saves/SessionRecords.h"
#include "logic/match/GameStateUtils.h"
#include "tools/match/play/Arguments.h"
#include "tools/match/play/MatchFile.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

namespace {

// Holds during the whole turn of the local player, not only at its beginning; callers ask before
// each command and stop at the first yes. A match whose CurrentCommand is still 0 does not count,
// so even for turn 0 a command has to run first.
bool BeginsTurn(const GameState& match, int32_t turn)
{
    return match.CurrentCommand > 0 && match.CurrentTurn == static_cast<uint32_t>(turn) &&
           match.CurrentPlayer() == ClientBase::LOCAL_PLAYER_ID;
}

[[noreturn]] void FailToReach(const GameState& match, int32_t turn)
{
    throw std::runtime_error(Format("Player 1 never begins turn {0}: the match ends in turn {1}", turn, match.CurrentTurn));
}

// Even a count of 1 makes this a PassAndPlay match, which is then saved and opened as one.
void SeatPeople(GameState& match, int32_t count)
{
    match.Settings.gameType = GameType::PassAndPlay;
    // Seat 0 is left as it is. The others get an account id made from the player id: 2 gives one
    // that ends in 000000000002.
    for (int32_t seat = 1; seat < count; ++seat) {
        PlayerState& player = match.PlayerStates[static_cast<size_t>(seat)];
        player.AutoPlay = false;
        player.AccountId = Guid::Parse(Format("00000000-0000-0000-0000-{0:000000000000}", player.Id));
    }
}

} // namespace

PreparedMatch PreparedMatch::Make(std::vector<std::string> words)
{
    // The first word is the bare seed: 42 --players 3 becomes --seed 42 --players 3.
    words.insert(words.begin(), "--seed");
    Arguments arguments(std::move(words));
    NewMatch wish = NewMatch::TakeFrom(arguments);
    std::vector<TribeData::Type> tribes;
    for (const TribeData* const tribe : GameStateUtils::GetTribes(wish.gameVersion)) tribes.push_back(tribe->type());
    wish.ownTribe = arguments.TakeName("--tribe", tribes);
    const std::optional<int32_t> people = arguments.TakeNumber("--people", 1, wish.players);
    const std::optional<int32_t> turn = arguments.TakeNumber("--turn", 0, std::numeric_limits<int32_t>::max());
    const bool isWelcomed = arguments.Take("--welcome");
    arguments.Finish();
    if (isWelcomed && turn) throw Arguments::Error("--welcome comes before the first turn, and --turn after it");

    PreparedMatch match;
    match.current = wish.Create();
    if (people) SeatPeople(match.current, *people);
    // Copied after the seating, so that both states agree on who is a person.
    match.initial = match.current.Copy();
    MatchRunner runner(match.current);
    if (isWelcomed)
        match.current.CommandStack.push_back(runner.ChooseCommand());
    else
        while (!BeginsTurn(match.current, turn.value_or(0))) {
            if (match.current.CurrentState == GameState::State::Ended) FailToReach(match.current, turn.value_or(0));
            runner.Run(runner.ChooseCommand());
        }
    return match;
}

PreparedMatch PreparedMatch::Read(const std::filesystem::path& file, std::optional<int32_t> turn)
{
    PreparedMatch match;
    match.current = ReadMatch(file);
    // The stack is emptied because running the commands fills it again, and initial has to be
    // without them.
    const auto commands = std::exchange(match.current.CommandStack, {});
    match.initial = match.current.Copy();
    MatchRunner runner(match.current);
    for (const std::shared_ptr<CommandBase>& command : commands) {
        if (turn && BeginsTurn(match.current, *turn)) break;
        runner.Run(command);
    }
    // The last command may be the one that begins the turn, and the loop does not check after it.
    if (turn && !BeginsTurn(match.current, *turn)) FailToReach(match.current, *turn);
    return match;
}

Guid PreparedMatch::Save() const
{
    const Guid id = Guid::New();
    const auto write = [&](const auto& record, const std::filesystem::path& file) {
        if (!DiskSerializationHelpers::ToDisk(DiskSerializationHelpers::ToLZ4CompressedByteArray(record, current.Version), file))
            throw std::runtime_error(Format("{0} cannot be written", file.string()));
    };
    if (IsHotseat()) {
        HotseatGameData record;
        record.initialGameState = initial.Copy();
        record.currentGameState = current.Copy();
        record.lastTurnGameState = initial.Copy();
        record.lastSeenCommands.assign(current.PlayerStates.size(), current.CurrentCommand);
        write(record, Paths::GetHotseatFilePath(id));
    } else {
        // Has to come before the write, or the new file would go as well. ResumeSingleplayerGame
        // is given no id, so the new match should be the only one there.
        ClientBase::DeleteSinglePlayerGames(true);
        LocalGameData record;
        record.initialGameState = initial.Copy();
        record.currentGameState = current.Copy();
        record.lastSeenCommand = current.CurrentCommand;
        write(record, Paths::GetSingleplayerFilePath(id));
    }
    return id;
}

Task<bool> PreparedMatch::Open() const
{
    const Guid id = Save();
    return IsHotseat() ? GameManager::Instance()->ResumeHotseatGame(id) : GameManager::Instance()->ResumeSingleplayerGame();
}
