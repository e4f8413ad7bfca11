/*
 * Carries a match from its first seats to its end: it makes the world, performs players' commands,
 * and ends turns or removes players who are skipped, kicked, late or gone. Each change works on a
 * state decoded afresh from the position's bytes and yields an Outcome; Keep sends and stores it,
 * Follow brings the match's turn, clock and summary in line, and Announce tells the participators.
 * DoWhatIsDue looks through the matches in memory and hands what the clock demands to the
 * dispatcher as chores. Work that may take long goes through call.Compute, during which a match
 * can change or vanish, so the match to be changed is fetched from the store after it.
 */
#include "backend/server/matches/Moves.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Presence.h"
#include "backend/server/events/Events.h"
#include "backend/server/matches/Matches.h"
#include "backend/server/matches/Offers.h"
#include "backend/server/matches/Results.h"
#include "backend/server/matches/TurnClock.h"
#include "base/Log.h"
#include "logic/ai/AI.h"
#include "logic/match/CommandBatch.h"
#include "logic/match/GameStateUtils.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"

#include <SQLiteCpp/Exception.h>

namespace Server::Moves {

// Strikes 1 and 2 cost the turn, the third the seat.
static constexpr int32_t MAX_STRIKES = 3;
// A live deadline of 12:00:00 is enforced from 12:00:02 on.
static constexpr TimeSpan GRACE = TimeSpan::FromSeconds(2); // for a move that is on its way

/// What came of a command, with the computer players' answers.
struct Outcome {
    std::shared_ptr<const Position> position;
    std::vector<QuennoriaCommandViewModel> commands;
};

[[noreturn]] static void RefuseCommand() { Refuse(ErrorCode::InvalidUserCommand, "This move is not possible now."); }

// Decodes a state of its own from the bytes, so the shared position that others may be reading is
// never altered, and a refused command leaves nothing behind. The new position takes over both the
// state and its bytes.
static Outcome Perform(const Bytes& bytes, const std::shared_ptr<CommandBase>& command,
                       decltype(GameStateUtils::PerformCommands) how)
{
    const auto state = std::make_shared<GameState>(States::Decode(bytes));
    GameStateUtils::Commands executed;
    GameStateUtils::CommandResultEvents events;
    CommandResult result = how(*state, {command}, executed, events);
    if (!result.Success) RefuseCommand();
    return {std::make_shared<Position>(state, std::move(*result.CurrentGameStateData)), std::move(*result.ExecutedCommands)};
}

static Outcome PerformAside(Call& call, const Position& position, std::shared_ptr<CommandBase> command,
                            decltype(GameStateUtils::PerformCommands) how = GameStateUtils::PerformCommands)
{
    // The bytes are copied into the job, so it does not depend on how long the position lives.
    return call.Compute([bytes = position.bytes, command, how] { return Perform(bytes, command, how); });
}

/// Brings what lists show up to date. True when another turn has begun.
static bool Follow(Call& call, Match& match, std::shared_ptr<const Position> position)
{
    const GameState& state = *position->state;
    const bool hasEnded = state.CurrentState == GameState::State::Ended;
    const std::optional<Guid> next = hasEnded ? std::nullopt : GameStateUtils::GetCurrentPlayerAccountId(state);
    // The account alone is not enough: where one person plays against computers, the same account
    // is next after every round, and only the turn number, say from 4 to 5, shows that the turn
    // has passed.
    const bool hasPassed = next != match.OnTheMove || state.CurrentTurn != match.Turn;
    // Has to run before OnTheMove is replaced, as the clock to be stopped is that of the player
    // before.
    if (hasPassed && TurnClock::DeadlineOf(match)) TurnClock::EndTurn(match, call.received);
    match.OnTheMove = next;
    match.Turn = state.CurrentTurn;
    // A deadline that still stands is left alone, so further commands in the same turn do not
    // start the clock anew.
    if (next && match.IsRunning() && !TurnClock::DeadlineOf(match)) TurnClock::BeginTurn(match, state, call.now);

    const GameStateSummary summary = GameStateSummary::Of(state);
    match.View.GameSummaryData = SerializationHelpers::ToByteArray(summary, state.Version);
    // Built anew each time from the players with an account who are dead or played by the
    // computer. FindDeserter relies on it.
    match.Out.clear();
    for (const GamePlayerSummary& player : summary.PlayerSummaries)
        if (player.QuennoriaId != Guid() && (player.AutoPlay || player.IsDead)) match.Out.push_back(*player.QuennoriaId);
    if (hasEnded) {
        Results::Enter(call, match, state);
        Events::HearOfEnd(call, match);
    }
    // The position is captured by value, which keeps it alive until it is handed over.
    call.Afterwards([&call, game = match.Key(), position] { call.service.states.Hold(game, position); });
    return hasPassed;
}

/// Writes it down and tells the subscribers; the sender, if there is one, knows the first command already.
static bool Keep(Call& call, Match& match, const Outcome& outcome, Connection* sender = nullptr)
{
    // The sender gets what follows the first command, and nothing if there was just one. When an
    // end of turn brings 3 answers from computer players, the sender is sent those 3 and the other
    // subscribers all 4.
    const Guid game = match.Key();
    Connections::Audience audience = call.connections.Subscribers(Topic::Commands, game);
    if (audience.erase(sender) && outcome.commands.size() > 1)
        call.Push({sender}, Callbacks::OnCommand, {game, std::vector(outcome.commands.begin() + 1, outcome.commands.end())});
    call.Push(std::move(audience), Callbacks::OnCommand, {game, outcome.commands});

    match.View.DateLastCommand = call.now;
    const bool hasPassed = Follow(call, match, outcome.position);
    // A turn that has passed is stored as a whole state; within a turn only the new commands are
    // added, which keeps the write for a common move small.
    if (hasPassed)
        call.service.states.Write(game, outcome.position->bytes);
    else
        call.service.states.Append(game, outcome.commands);
    return hasPassed;
}

// The given reason counts only while the turn stays where it is. Who resigns out of turn is
// announced as resigned; if the turn passes by it, the next player has to hear ValidCommand
// instead.
static void Announce(Call& call, const Match& match, bool hasPassed, StateUpdateReason reason = StateUpdateReason::ValidCommand)
{
    // No other reason tells the next player that it is their turn.
    if (hasPassed) reason = match.HasEnded() ? StateUpdateReason::GameEnded : StateUpdateReason::ValidCommand;
    Matches::TellSummary(call, match, reason);
    if (hasPassed) Presence::Recount(call, IdsOf(match));
}

// ---- The beginning

void KeepSeats(Call& call, Match& match, GameState state)
{
    // The state is encoded before it is moved into the position further down. Until the match
    // begins, the same bytes serve as its initial and its current state.
    const Bytes bytes = States::Encode(state);
    call.service.states.WriteInitial(match.Key(), bytes);
    call.service.states.Write(match.Key(), bytes);
    match.View.DateLastCommand = call.now;
    Follow(call, match, std::make_shared<Position>(std::make_shared<GameState>(std::move(state)), bytes));
}

/// Those that the server starts have no caller.
static void CountStart(Call& call)
{
    if (call.caller.IsEmpty()) return;
    // Checked before any work is done: with a limit of 10 and 10 starts counted, the next one is
    // refused.
    if (call.service.startedMatches.Count(call.caller, call.now) >= call.service.options.limits.startsPerHour)
        Refuse(ErrorCode::StateProhibitsOperation, "You have started too many matches. Wait a while before the next one.");
    // Counted only afterwards, so that a start that is refused on the way does not use up the
    // allowance.
    call.Afterwards([&call] { call.service.startedMatches.Add(call.caller, call.now); });
}

// Takes the seats as encoded bytes, makes the world in a job and only then touches the stored
// match. Each participator must have a seat in these bytes, since their players are looked up by
// account id and dereferenced.
void Begin(Call& call, const Guid& game, const Bytes& seats, const std::string& input)
{
    CountStart(call);
    // Holds copies of all it needs, so that it can run apart from this call's data.
    const auto makeWorld = [seats, chance = call.service.options.NewChance()] {
        // The captured generator is constant here and is copied, so each run of the job starts
        // from the same chance.
        SubtractiveRandom random = chance;
        GameState state = States::Decode(seats);
        state.CurrentPlayerIndex = 0;
        GameStateUtils::SetPlayerColors(state);
        GameStateUtils::AddNaturePlayer(state);
        GameStateUtils::GenerateMap(state, &random);
        state.Seed = random.Next();
        // The lobby may have left the width open; from here on the settings hold that of the map
        // that was made.
        state.Settings.mapSize = state.Map.width;
        for (PlayerState& player : state.PlayerStates) GameStateUtils::EndowPlayer(state, player);
        // Encoded before the start command is performed, so the initial state is the world before
        // its first command, while the outcome holds the state after it.
        const Bytes initial = States::Encode(state);
        return std::pair(initial, Perform(initial, std::make_shared<StartMatchCommand>(state.CurrentPlayer()),
                                          GameStateUtils::PerformCommands));
    };
    const auto [initial, outcome] = call.Compute(makeWorld, input);

    Match& match = call.store.matches.Change(game);
    // Set before Keep, whose Follow starts a clock only if the match says that it is running.
    match.View.State = GameSessionState::Started;
    // With nobody on the move, Follow takes the first player with an account for a new turn, and
    // Keep then writes the whole state.
    match.OnTheMove.reset();
    for (ParticipatorViewModel& one : *match.View.Participators) {
        const PlayerState& player = *outcome.position->state->TryGetPlayer(one.UserId);
        // Read back from the state, because a tribe that was left open has been drawn by now.
        one.SelectedTribe = static_cast<int32_t>(player.tribe);
        one.SelectedTribeSkin = static_cast<int32_t>(player.skinType);
        if (match.View.TimeLimit == LIVE) one.TimeBank = TurnClock::FIRST_BANK;
    }
    call.service.states.WriteInitial(game, initial);
    Keep(call, match, outcome);
    Matches::TellSummary(call, match, StateUpdateReason::ValidStartGame);
    Presence::Recount(call, IdsOf(match));
}

// ---- A player's own commands

/// Null unless it is a command of the caller's seat, in the match's version.
static std::shared_ptr<CommandBase> ReadOwnCommand(Call& call, const GameState& state, const SendCommandBindingModel& request)
{
    // Whatever does not fit ends as null, unreadable bytes included, so callers have one case to
    // handle. The caller must have a seat in the state, for it is dereferenced.
    if (!request.Command || !request.Command->SerializedData) return nullptr;
    try {
        int32_t version = 0;
        const auto command = CommandBase::FromByteArray(*request.Command->SerializedData, &version);
        const CommandType type = command->GetCommandType();
        const bool isOwn = command->PlayerId == state.TryGetPlayer(call.caller)->Id;
        // Starting and resigning have ways of their own, Begin and Remove, which do more than
        // perform the command.
        return version == state.Version && isOwn && type != CommandType::StartMatch && type != CommandType::Resign ? command
                                                                                                                   : nullptr;
    } catch (const std::exception&) {
        return nullptr;
    }
}

// Tells whether this very command already stands at its place in the stack, as when a client sends
// it again after losing the answer. With 12 commands performed, index 11 with the same bytes is a
// repetition, while index 12 is a new command.
bool IsRepeated(Call& call, const SendCommandBindingModel& request)
{
    const auto position = call.service.states.Load(request.GameId);
    const GameState& state = *position->state;
    if (!ReadOwnCommand(call, state, request)) return false;
    const auto place = static_cast<size_t>(request.Command->CommandIndex);
    // A negative index has become a huge number by the cast and fails this comparison.
    return place < state.CommandStack.size() &&
           CommandBase::ToByteArray(*state.CommandStack[place], state.Version) == request.Command->SerializedData;
}

// Only the end of a turn lets computer players act, and nature is not counted among them.
// SendCommand uses this to choose where the work is done.
static bool WakesComputerPlayers(const GameState& state, const CommandBase& command)
{
    const auto isComputer = [](const PlayerState& player) {
        return player.AutoPlay && player.Id != PlayerState::NATURE_PLAYER_ID;
    };
    return command.GetCommandType() == CommandType::EndTurn && std::ranges::any_of(state.PlayerStates, isComputer);
}

void SendCommand(Call& call, const SendCommandBindingModel& request)
{
    // A repetition is accepted in silence: refusing it would tell the client that a move failed
    // which has been made.
    if (IsRepeated(call, request)) return;
    const auto position = call.service.states.Load(request.GameId);
    const GameState& state = *position->state;
    const auto command = ReadOwnCommand(call, state, request);
    // The index must be the next free place: after 12 commands it is 12. A client that has missed
    // a command therefore cannot move on an outdated state.
    if (!command || request.Command->CommandIndex != std::ssize(state.CommandStack) || !IsOffered(state, *command))
        RefuseCommand();
    // A plain command is performed at once; only one that is followed by computer players' turns
    // goes into a job.
    const Outcome outcome = WakesComputerPlayers(state, *command)
                                ? PerformAside(call, *position, command)
                                : Perform(position->bytes, command, GameStateUtils::PerformCommands);
    Match& match = call.store.matches.Change(request.GameId);
    FindParticipator(match, call.caller)->DateLastCommand = call.now;
    // Keep is evaluated before Announce begins, so the summary that is told already shows the new
    // turn. The connection is passed along so that its own command is not sent back to it.
    Announce(call, match, Keep(call, match, outcome, call.connection.get()));
}

// ---- What the server does for players

/// An open decision is taken first, and that may bring the final turn, which ends in another way.
static CommandResult PerformSkip(GameState& state, const GameStateUtils::Commands&, GameStateUtils::Commands& executed,
                                 GameStateUtils::CommandResultEvents& events)
{
    // The list of commands passed in is ignored, which is why EndTurnFor can hand over a null
    // command.
    const CommandResult decided = GameStateUtils::PerformCommandsWithAutoSelectCommandTrigger(state, {}, executed, events);
    if (!decided.Success) return decided;
    // Chosen only now, from the state as the decisions have left it.
    const auto end = AI::EndCommand(state, *state.TryGetPlayer(state.CurrentPlayer()));
    CommandResult result = GameStateUtils::PerformCommands(state, {end}, executed, events);
    if (result.Success)
        result.ExecutedCommands->insert(result.ExecutedCommands->begin(), decided.ExecutedCommands->begin(),
                                        decided.ExecutedCommands->end());
    return result;
}

/// Without a skipper it is the clock's doing.
static void EndTurnFor(Call& call, const Guid& game, std::optional<Guid> skipper)
{
    const Outcome outcome = PerformAside(call, *call.service.states.Load(game), nullptr, PerformSkip);
    Match& match = call.store.matches.Change(game);
    // The seat is looked up before Keep, for Keep moves OnTheMove on to the next player, and the
    // message has to name the one who was skipped.
    const ParticipatorViewModel& seat = *FindParticipator(match, *match.OnTheMove);
    Announce(call, match, Keep(call, match, outcome));
    // The last value is true if there is no skipper, which marks the skip as automatic.
    call.Push(Matches::AudienceOf(call, match), Callbacks::OnPlayerSkipped,
              {game, seat.UserId, skipper, seat.AutoSkipStrikeCount, MAX_STRIKES, !skipper});
}

// Serves resigning, kicking, lateness and deserters alike. Without a kicker the command carries
// NO_PLAYER_ID, and isKicked decides which reason is told.
static void Remove(Call& call, const Guid& game, const Guid& who, bool isKicked, std::optional<Guid> kicker)
{
    const auto position = call.service.states.Load(game);
    const GameState& state = *position->state;
    // The match is decided, and a kick would only take the victory from who still looks around.
    if (isKicked && state.CurrentState == GameState::State::FinalTurn) return EndTurnFor(call, game, kicker);
    const uint8_t kickerSeat = kicker ? state.TryGetPlayer(*kicker)->Id : PlayerState::NO_PLAYER_ID;
    const Outcome outcome =
        PerformAside(call, *position,
                     std::make_shared<ResignCommand>(state.CurrentPlayer(), state.TryGetPlayer(who)->Id, kickerSeat, isKicked));

    Match& match = call.store.matches.Change(game);
    // Marked as resigned, not as done, so the one who leaves still belongs to the audience of the
    // messages below.
    FindParticipator(match, who)->InvitationState = PlayerInvitationState::Resigned;
    Announce(call, match, Keep(call, match, outcome),
             isKicked ? StateUpdateReason::PlayerKicked : StateUpdateReason::PlayerResigned);
    call.Push(Matches::AudienceOf(call, match), Callbacks::OnPlayerResigned,
              {Accounts::Shown(call.store, match), kicker, who, isKicked});
}

/// Its bytes are damaged, or the rules are no longer those with which it was played: nobody can go on.
static bool IsBroken(Call& call, const Guid& game)
try {
    // Loaded only to see whether it throws.
    call.service.states.Load(game);
    return false;
} catch (const SQLite::Exception&) {
    // Has to be caught ahead of the general handler, or trouble with the database would pass for a
    // broken match and put it away for good.
    throw; // that is another fault
} catch (const std::exception& error) {
    Log::Exception(error);
    return true;
}

// A match that cannot be loaded cannot take a resign command either, so it is only taken off the
// caller's list.
void Resign(Call& call, const Guid& game)
{
    if (IsBroken(call, game)) return Matches::SetDone(call, game); // or it would stay in the list for ever
    Remove(call, game, call.caller, false, std::nullopt);
}

void Kick(Call& call, const KickBindingModel& request) { Remove(call, request.GameId, request.UserId, true, call.caller); }

void Skip(Call& call, const SkipTurnBindingModel& request)
{
    // Every client sends an automatic one by a clock of its own; ours is the one that counts.
    if (!request.IsAutoSkip) EndTurnFor(call, request.GameId, call.caller);
}

void Remind(Call& call, const Guid& game)
{
    Match& match = call.store.matches.Change(game);
    // Set before the summary goes out, so the summary carries it; BeginTurnAgain reads it later to
    // avoid a second reminder.
    match.View.ReminderSent = call.now;
    Matches::TellSummary(call, match, StateUpdateReason::PlayerRemindedToPlay);
}

// Counts the strike on the seat that is awaited, so somebody has to be on the move. From a count
// of 0, two missed deadlines end the turn, and the third removes the player as a kick without a
// kicker.
static void Strike(Call& call, const Guid& game)
{
    Match& match = call.store.matches.Change(game);
    ParticipatorViewModel& seat = *FindParticipator(match, *match.OnTheMove);
    if (++seat.AutoSkipStrikeCount >= MAX_STRIKES) return Remove(call, game, seat.UserId, true, std::nullopt);
    EndTurnFor(call, game, std::nullopt);
}

static std::optional<Guid> FindDeserter(Store& store, const Match& match)
{
    // Whoever is in Out is dead or already played by the computer, so nothing is left to resign
    // for them.
    for (const ParticipatorViewModel& one : *match.View.Participators)
        if (!store.accounts.Find(one.UserId) && !Contains(match.Out, one.UserId)) return one.UserId;
    return std::nullopt;
}

/// Who is awaited may sit in the menu of their open game, and nobody can remind them of a turn that begins again and again. Once is
/// enough, and not while they are still being called to it by the end of the turn before.
static void BeginTurnAgain(Call& call, const Guid& game, bool isAwaited)
{
    Match& match = call.store.matches.Change(game);
    // Copied before the clock is restarted, so that the decision below rests on what was noted for
    // the turn so far.
    const std::optional<DateTime> reminded = match.View.ReminderSent, called = match.View.DateLastEndTurn;
    TurnClock::Restart(match, call.now);
    const bool isThere = isAwaited && call.connections.visitors.contains(*match.OnTheMove);
    // If their turn was called 20 seconds ago, they get no reminder yet; if it was 2 minutes ago
    // and none has been sent, they get one.
    const bool isReminded = isThere && !reminded && (!called || HasPassed(TimeSpan::FromMinutes(1), *called, call.now));
    // An earlier reminder is written back after the restart, so that the next restart still knows
    // of it and stays quiet.
    if (isThere) match.View.ReminderSent = isReminded ? call.now : reminded;
    Matches::TellSummary(call, match, isReminded ? StateUpdateReason::PlayerRemindedToPlay : StateUpdateReason::MetadataUpdated);
}

// Looks at each match in memory and starts at most one chore for it, the first that applies:
// beginning the turn again, resigning for a deserter, a strike in a live match, or removing who
// has used up all patience. The chores run later through the dispatcher, so they hold copies of
// their values and no references into this loop.
void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now)
{
    const auto start = [&](const Guid& game, const std::function<void(Call&)>& chore) {
        dispatcher.DoChore(game, [=](Call& call) {
            if (call.store.matches.Find(game)) chore(call); // it can be cancelled while its computer players think
        });
    };
    // Gathered first and let go after the loop, since dropping a match while the map is being
    // walked could upset the iteration.
    std::vector<Guid> ended;
    for (const auto& [id, match] : service.store.matches.InMemory()) {
        const Guid game = id;
        // Ended matches stay in memory for ten minutes; after that only the copy in memory is let
        // go.
        if (match.HasEnded() && HasPassed(TimeSpan::FromMinutes(10), *match.View.DateEnded, now)) ended.push_back(game);
        if (!match.IsRunning()) continue;
        // Stands before the checks of the deadline, so a player whose turn is to begin again is
        // neither given a strike nor removed by the clock in the same look.
        if (const bool isAwaited = TurnClock::IsAwaited(match, now); isAwaited || TurnClock::IsAhead(match, now))
            start(game, [=](Call& call) { BeginTurnAgain(call, game, isAwaited); });
        else if (const std::optional<Guid> deserter = FindDeserter(service.store, match))
            start(game, [=](Call& call) { Remove(call, game, *deserter, false, std::nullopt); });
        else if (const auto deadline = TurnClock::DeadlineOf(match);
                 match.View.TimeLimit == LIVE && deadline && now >= *deadline + GRACE)
            start(game, [=](Call& call) { Strike(call, game); });
        else if (const auto end = TurnClock::EndOfPatience(match); end && now >= *end)
            start(game, [game, late = *match.OnTheMove](Call& call) { Remove(call, game, late, true, std::nullopt); });
    }
    for (const Guid& game : ended) service.store.matches.LetGo(game);
}

} // namespace Server::Moves
