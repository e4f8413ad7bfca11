/*
 * Looks after matches that have not begun: it creates them, takes answers to invitations and picks
 * of tribes, starts them, and clears away those left or expired. Each has a record in the store
 * and a separately stored game state with the seats, and both must tell the same. Changes of seats
 * are made on a decoded copy and pass through Keep, which stores it, tells the players and marks
 * the match as ready. Start accepts only what Keep has marked.
 */
#include "backend/server/lobbies/Gatherings.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Names.h"
#include "backend/server/accounts/Presence.h"
#include "backend/server/lobbies/Lobbies.h"
#include "backend/server/lobbies/Setup.h"
#include "backend/server/matches/Matches.h"
#include "backend/server/matches/Moves.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/Serialization.h"

namespace Server::Gatherings {

// Gives a fresh copy; what is changed in it lasts only if it goes to Keep. A state must be stored
// for this match.
static GameState SeatsOf(Call& call, const Guid& game) { return States::Decode(call.service.states.Load(game)->bytes); }

// Puts the settings of a match into the form of a lobby, so that the checks in Setup serve both.
static Lobby LobbyFor(Call& call, int32_t version, const GameSettings& settings)
{
    Lobby lobby = Lobbies::New(call, version);
    LobbyGameViewModel& view = lobby.View;
    view.Name = PlainName(settings.gameName);
    view.MapPreset = settings.mapPreset;
    view.MapSize = settings.mapSize;
    view.GameMode = settings.baseGameMode;
    view.ScoreLimit = settings.rules.ScoreLimit;
    // Either a live preset or a live time limit makes the match live; only otherwise is the limit
    // turned into minutes.
    view.IsPersistent = !settings.LiveGamePreset && settings.TimeLimit != LIVE;
    view.TimeLimit = view.IsPersistent ? Setup::MinutesOf(settings.TimeLimit) : LIVE;
    for (const TribeData::Type tribe : settings.disabledTribes) view.DisabledTribes->push_back(static_cast<int32_t>(tribe));
    return lobby;
}

static void Keep(Call& call, Match& match, GameState state, StateUpdateReason reason)
{
    // Worked out while the state is still here, as it is moved away below. It holds only on the
    // step out of LegacyLobby, so a later Keep does not announce the match again.
    const bool becomesReady = match.View.State == GameSessionState::LegacyLobby && GameStateUtils::IsReadyToStart(state);
    if (becomesReady) match.View.State = GameSessionState::LegacyReadyToStart;
    Moves::KeepSeats(call, match, std::move(state));
    Matches::TellSummary(call, match, reason);
    if (becomesReady) call.Push(Matches::AudienceOf(call, match), Callbacks::OnGameReadyToStart, match.Key());
    Presence::Recount(call, IdsOf(match));
}

// Takes the caller out of the match, or deletes it for everybody if the owner goes or no two
// participators would remain: of three, one can leave; of two, none can.
static void Decline(Call& call, const Guid& game)
{
    Match& match = call.store.matches.Change(game);
    if (match.View.OwnerId == call.caller || match.View.Participators->size() <= 2) return Matches::Delete(call, game);
    Matches::Unlist(call, game, call.caller);
    RemoveParticipator(match, call.caller);
    match.OnTheMove.reset();

    GameState state = SeatsOf(call, game);
    PlayerList others;
    for (PlayerState& player : state.PlayerStates) {
        if (player.AccountId == call.caller) continue;
        // Closes the gap in the numbers. If player 2 of 1, 2 and 3 leaves, others holds one player
        // when 3 comes, who becomes 2. Nature keeps its special id.
        if (player.Id != PlayerState::NATURE_PLAYER_ID) player.Id = static_cast<uint8_t>(others.size() + 1);
        others.push_back(std::move(player));
    }
    state.PlayerStates = std::move(others);
    --state.Settings.opponentCount;
    // The turn goes to the first seat without a tribe, or to index 0 if all have one. It is
    // searched after the removal, because the indices have shifted.
    const auto next = std::ranges::find(state.PlayerStates, false, &PlayerState::hasChosenTribe);
    state.CurrentPlayerIndex = next == state.PlayerStates.end() ? 0 : static_cast<uint8_t>(next - state.PlayerStates.begin());
    // A seat that plays by itself gets its tribe now, before Keep looks whether the match is
    // ready.
    if (next != state.PlayerStates.end() && next->AutoPlay) GameStateUtils::AssignTribe(state, *next, nullptr, SkinType::Default);
    Keep(call, match, std::move(state), StateUpdateReason::InvitationResponse);
}

// Everything that can be refused here is checked before AddMatch, so a refused request leaves no
// match behind.
GameViewModel Create(Call& call, const CreateGameBindingModel& request)
{
    Accounts::RequireRoomForGame(call);
    // Missing data become empty bytes, and are refused below like unreadable ones.
    const auto settings = SerializationHelpers::FromByteArray<GameSettings>(request.GameSettingsData.value_or(Bytes()));
    if (!settings) Refuse(ErrorCode::MissingData, "The settings of this match cannot be read.");
    Lobby lobby = LobbyFor(call, request.Version, *settings);
    lobby.View.OwnerId = call.caller;
    lobby.View.Participators->push_back(Accounts::NewParticipator(call, call.caller, PlayerInvitationState::Accepted));
    const std::vector<Guid> invited = Setup::TakeBots(call, lobby, request.Players);
    if (invited.empty()) Refuse(ErrorCode::GameCreationNoPlayers, "An online match needs somebody to play with.");
    for (const Guid& user : invited) {
        lobby.View.Participators->push_back(Accounts::NewParticipator(call, user, PlayerInvitationState::Invited));
        Accounts::RequireFriend(call, user);
    }
    Setup::Check(lobby);

    const Guid game = lobby.Key();
    Keep(call, Setup::AddMatch(call, lobby), Setup::Seat(lobby), StateUpdateReason::GameCreated);
    // Only after the match is kept, so that whoever hears of the invitation can find it.
    call.Push(call.connections.Of(invited), Callbacks::OnInvitation, game);
    return Matches::GetGame(call, game);
}

// The caller must be among the participators. Accepting twice does no harm: room is asked for only
// the first time.
void Respond(Call& call, const RespondToInvitationBindingModel& request)
{
    if (!request.Accepted) return Decline(call, request.GameId);
    Match& match = call.store.matches.Change(request.GameId);
    ParticipatorViewModel& own = *FindParticipator(match, call.caller);
    if (!HasAccepted(&own)) Accounts::RequireRoomForGame(call);
    own.InvitationState = PlayerInvitationState::Accepted;
    Keep(call, match, SeatsOf(call, request.GameId), StateUpdateReason::InvitationResponse);
}

// The pick is tried on the copy of the state. The participator and the stored seats change only
// after all checks, so a refused pick leaves both as they were.
void PickTribe(Call& call, const PickTribeBindingModel& request)
{
    Match& match = call.store.matches.Change(request.GameId);
    ParticipatorViewModel& own = *FindParticipator(match, call.caller);
    if (!HasAccepted(&own)) Refuse(ErrorCode::StateProhibitsOperation, "Accept the invitation first.");
    GameState state = SeatsOf(call, request.GameId);
    std::vector<TribeData::Type> disabled;
    for (const int32_t tribe : request.DisabledTribes.value_or(std::vector<int32_t>()))
        disabled.push_back(static_cast<TribeData::Type>(tribe));
    // No list and an empty list are different: without one a null pointer is passed.
    GameStateUtils::SetPlayerTribe(state, static_cast<TribeData::Type>(request.TribeType),
                                   request.DisabledTribes ? &disabled : nullptr, static_cast<SkinType>(request.SkinType),
                                   call.caller, match.View.OwnerId);
    // Built after the pick, so that the checks see the settings as it left them.
    const Lobby lobby = LobbyFor(call, state.Version, state.Settings);
    if (request.TribeType == 0) Refuse(ErrorCode::PickTribeFailed, "Pick a tribe.");
    Setup::Check(lobby);
    Setup::CheckTribe(lobby, request.TribeType, request.SkinType);
    own.SelectedTribe = request.TribeType;
    own.SelectedTribeSkin = request.SkinType;
    Keep(call, match, std::move(state), StateUpdateReason::ValidPickTribe);
}

void Start(Call& call, const Guid& game)
{
    const Match& match = call.store.matches.At(game);
    if (match.View.State != GameSessionState::LegacyReadyToStart)
        Refuse(ErrorCode::StartGameFailed, "Not everybody has a tribe yet.");
    Moves::Begin(call, game, call.service.states.Load(game)->bytes, ToJson(match));
}

// Matches that have begun are passed over. Where the caller is the owner, Decline deletes the
// match for the others too.
void LeaveAll(Call& call)
{
    for (const Guid& game : call.store.matches.WithoutGone(Accounts::Require(call, call.caller).Games))
        if (call.store.matches.At(game).IsGathering()) Decline(call, game);
}

// First collects the ids and then hands out the chores, since these change or delete the matches
// that the loop walks through.
void Expire(Service& service, Dispatcher& dispatcher, DateTime now)
{
    std::vector<Guid> expired, ahead;
    for (const auto& [id, match] : service.store.matches.InMemory())
        if (match.IsGathering() && IsAhead(*match.View.DateLastCommand, now))
            ahead.push_back(id);
        else if (match.IsGathering() && Setup::HasExpired(match.View.TimeLimit, *match.View.DateLastCommand, now))
            expired.push_back(id);
    // A last command that lies ahead of now would put off the expiry, so its time is set to the
    // present and the limit counts from there. Such a match is not tested for expiry in the same
    // pass.
    for (const Guid& id : ahead)
        dispatcher.DoChore(id, [id](Call& call) { call.store.matches.Change(id).View.DateLastCommand = call.now; });
    for (const Guid& id : expired) dispatcher.DoChore(id, [id](Call& call) { Matches::Delete(call, id); });
}

} // namespace Server::Gatherings
