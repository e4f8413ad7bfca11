/*
 * Sets up online matches from option words and plays the part of further people at the same
 * server. Requests go through Granted, so the first refusal ends the coroutine with an exception
 * and the later steps are not sent. Befriend and Move need people who are signed in, as they read
 * the ids from ClientUserData. Move keeps its own copy of the match and runs a command there once
 * the server has granted it.
 */
#include "tools/match/prepared/OtherPerson.h"

#include "backend/client/line/BackendHttpClient.h"
#include "client/online/signin/AccountSecret.h"
#include "logic/engine/CommandBase.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/AvatarExtensions.h"
#include "tools/match/play/Arguments.h"
#include "tools/match/play/MatchRunner.h"

CreateLobbyBindingModel OnlineMatches::Describe(const std::string& name, std::vector<std::string> options)
{
    constexpr int32_t MINUTES_OF_DAY = 24 * 60;
    Arguments arguments(std::move(options));
    CreateLobbyBindingModel lobby;
    lobby.Version = VersionManager::GAME_VERSION;
    lobby.GameName = arguments.TakeText("--name").value_or(name);
    lobby.MapSize = arguments.TakeNumber("--size", 1, 99).value_or(11);
    lobby.MapPreset = MapPreset::Continents;
    lobby.GameMode = arguments.TakeName<GameMode>("--mode", {GameMode::Glory, GameMode::Might}).value_or(GameMode::Might);
    lobby.ScoreLimit = lobby.GameMode == GameMode::Glory ? 10'000 : -1;
    lobby.TimeLimit = arguments.TakeNumber("--minutes", 1, 7 * MINUTES_OF_DAY).value_or(MINUTES_OF_DAY);
    lobby.IsPersistent = !arguments.Take("--live");
    const int32_t bots = arguments.TakeNumber("--bots", 0, 14).value_or(0);
    // With --bots 2 this is 3: the two computer players and one more opponent.
    lobby.OpponentCount = static_cast<int16_t>(bots + 1);
    lobby.Invitations.emplace(bots, PlayerBindingModel{.AutoPlay = true});
    arguments.Finish();
    return lobby;
}

static FriendRequestBindingModel About(const BackendAdapter& person)
{
    return {person.ClientUserData.value().User.value().QuennoriaId};
}

Task<> OnlineMatches::Befriend(BackendAdapter& one, BackendAdapter& other)
{
    co_await Granted(one.SendFriendRequest(About(other)));
    co_await Granted(other.SendFriendRequest(About(one))); // which accepts
}

Task<Guid> OnlineMatches::OpenLobby(BackendAdapter& host, CreateLobbyBindingModel lobby)
{
    const LobbyGameViewModel made = co_await Granted(host.CreateLobby(lobby));
    co_await Granted(host.ActivateLobbyLinkInvitations({made.Id}));
    co_return made.Id;
}

Task<> OnlineMatches::Join(BackendAdapter& guest, Guid lobby) { co_await Granted(guest.RespondToLobbyInvitation({lobby, true})); }

Task<Guid> OnlineMatches::Start(BackendAdapter& host, std::vector<BackendAdapter*> guests, CreateLobbyBindingModel lobby)
{
    const Guid id = co_await OpenLobby(host, lobby);
    for (BackendAdapter* const guest : guests) co_await Join(*guest, id);
    co_await Granted(host.StartLobbyGame({id}));
    co_return id;
}

// account is declared before name, so it copies the parameter before name moves it away.
OtherPerson::OtherPerson(std::string name, const std::string& address) : account(name), name(std::move(name))
{
    UseBackendUri(Uri(address)).UseHttpClient<::BackendHttpClient>();
}

Task<> OtherPerson::Login(bool connect, bool)
{
    std::string ticket = "the secret of " + account;
    // Cut or filled with dots to a fixed length, so the name begins at the same place in each
    // ticket. The account part is const, while name may have changed since the last sign-in.
    ticket.resize(AccountSecret::SIZE, '.');
    ticket += name;
    SteamLoginBindingModel request;
    request.GameVersion = VersionManager::GAME_VERSION;
    request.SteamAuthTicket.emplace().Data.emplace(ticket.begin(), ticket.end());
    co_await Granted(LoginSteam(request));
    if (connect && !IsConnected()) co_await Connect();
    // An avatar is uploaded only over a connection, and only when the account has none yet.
    if (!IsConnected() || ClientUserData->User->AvatarStateData) co_return;
    int32_t seed = 0; // the same name has the same face in every picture
    // For "Bo" the seed goes from 66 to 66 * 31 + 111 = 2157. The remainder keeps it below
    // 1'000'003, so the next product fits into 32 bits.
    for (const unsigned char letter : account) seed = (seed * 31 + letter) % 1'000'003;
    const AvatarState face = AvatarExtensions::CreateRandomState(VersionManager::AVATAR_VERSION, seed);
    const AvatarBindingModel upload{SerializationHelpers::ToByteArray(face, VersionManager::AVATAR_VERSION)};
    co_await Granted(UpdateAvatar(upload));
}

Task<> OtherPerson::Move(Guid match, int32_t maxCommands)
{
    const GameViewModel game = co_await Granted(GetGameViewModelByIdAsync(match));
    GameState state = SerializationHelpers::FromByteArray<GameState>(game.CurrentGameStateData.value()).value();
    // Reads the local state anew at each call, so it turns false as soon as a command run below
    // passes the turn or ends the match.
    const auto isOwnTurn = [&] {
        return state.CurrentState != GameState::State::Ended && GameStateUtils::GetCurrentPlayerAccountId(state) == Id();
    };
    if (!isOwnTurn()) throw std::runtime_error(Format("it is not the turn of {0}", name));
    for (MatchRunner runner(state); isOwnTurn() && maxCommands-- > 0;) {
        const std::shared_ptr<CommandBase> command = runner.ChooseCommand();
        // The size is taken before the command runs: with 7 commands in the stack, the new one is
        // sent with 7.
        const SendCommandBindingModel request{
            match, {{CommandBase::ToByteArray(*command, state.Version), static_cast<int32_t>(state.CommandStack.size())}}};
        co_await Granted(SendCommand(request));
        runner.Run(command);
    }
}
