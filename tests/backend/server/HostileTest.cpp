/*
 * Sends a real server oversized, malformed, damaged and costly input, and checks that it is
 * refused, answered or ends the connection. Each test starts with a running match between Ada and
 * Bo and with Eve signed in on a raw connection; TearDown then measures the memory used and lets
 * the match go on. Tests that lose Eve's connection call ComeBack, which reuses her token. Two
 * uploads go to servers of their own or over several connections, where limits or speed matter.
 */
#include "base/LZ4Pickler.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/DestroyCommand.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "tests/backend/server/Served.h"
#include "tests/support/CountedMemory.h"
#include "tests/support/Damage.h"
#include "tests/support/RawClient.h"

#include <malloc.h>

namespace server_test {

/// Eve does her worst. After it Ada and Bo play on, and all of it has taken little memory.
struct Hostile : testing::Test {
    static constexpr int COPIES = 10'000;

    // Eve becomes a friend of Bo, whom the messages damaged later invite. The memory mark is taken
    // last, so that the match and the signing in are not counted.
    Hostile()
    {
        StartMatch({&ada, &bo});
        eve.emplace(server.Port()).Enter("Eve");
        eve->Call(Operations::SendFriendRequest, {bo.id});
        Granted(bo.AcceptFriendRequest({eve->id}));
        token = eve->token;
        usedBefore = CountedMemory::mostUsed = CountedMemory::used.load();
    }
    void TearDown() override
    {
        // The peak, not what is left at the end, may lie at most 32 MiB above the mark. Whatever
        // the test itself allocates counts as well.
        EXPECT_LT(CountedMemory::mostUsed - usedBefore, 32u << 20);
        ada.EndTurn();
        bo.CatchUp();
        EXPECT_EQ(StateDigest(bo.state), bo.ServersDigest());
    }
    // The old client is destroyed before the new one connects, so Eve holds one connection at a
    // time.
    void ComeBack() { eve.emplace(server.Port(), token).OpenHub(); }

    // The high call rate keeps throttling out of these tests, which send tens of thousands of
    // messages. An unread limit of 1 MiB is what a client that never reads runs into.
    TestServer server{{.limits = {.unread = 1 << 20, .callsPerSecond = 1e6}}};
    Person ada{server.Address(), "Ada"}, bo{server.Address(), "Bo"};
    std::optional<RawClient> eve;
    std::string token;
    size_t usedBefore = 0;
    Damage damage{1};
};

TEST_F(Hostile, WhatIsTooLargeTooSlowOrNotTheProtocolIsDropped)
{
    RawClient huge(server.Port());
    // The length is 2^32, which would become 0 if it were cut to 32 bits. No body follows, so the
    // refusal has to come from the head alone.
    huge.Write("POST /api/game/upload_highscores HTTP/1.1\r\nContent-Length: 4294967296\r\n\r\n");
    EXPECT_THAT(huge.ReadHead(), StartsWith("HTTP/1.1 413"));
    // The length is given because the view would otherwise end at the first zero byte.
    const std::string_view frameOf4Gb("\x81\xFF\0\0\0\1\0\0\0\0\0\0\0\0", 14);
    EXPECT_THROW((eve->Write(frameOf4Gb), eve->ReadAnswer()), std::runtime_error);
    // Each text costs Eve her connection, so every round begins with a new one. The exception may
    // come from sending or from reading, depending on when the end is noticed.
    for (const std::string& text : {std::string(100'000, '['), std::string(60'000, '['), std::string("nonsense")}) {
        ComeBack();
        EXPECT_THROW((eve->Send(text + '\x1E'), eve->ReadAnswer()), std::runtime_error);
    }

    // Bytes that keep coming buy no time.
    const TestServer impatient({.limits = {.greeting = 1, .silence = 2}});
    // All the writes would take about ten seconds, so the server has to hang up before the loop is
    // through.
    const auto trickle = [&] {
        RawClient slow(impatient.Port());
        for (int count = 0; count < 100; ++count, std::this_thread::sleep_for(std::chrono::milliseconds(100))) slow.Write("P");
    };
    EXPECT_THROW(trickle(), std::runtime_error);

    // Nor does it help to go on speaking, and to read nothing.
    const auto listenToNothing = [&] {
        RawClient deaf(impatient.Port());
        const int room = 64 << 10; // else the system takes more and more for it
        setsockopt(deaf.file, SOL_SOCKET, SO_RCVBUF, &room, sizeof room);
        deaf.Enter("Eve");
        const Guid lobby = deaf.Call(Operations::CreateLobby, LobbyOf({}, 2)).Data->Id;
        // These answers are never read, so they fill the small buffer and then pile up on the
        // server's side.
        for (int count = 0; count < 400; ++count)
            deaf.Send(HubMessages::Call("1", Operations::GetLobby.name, GetLobbyBindingModel{lobby}));
        // The pings show that the client is alive for about ten more seconds; a send fails once
        // the server has dropped it.
        for (int count = 0; count < 100; ++count, std::this_thread::sleep_for(std::chrono::milliseconds(100)))
            deaf.Send(HubMessages::Ping());
    };
    EXPECT_THROW(listenToNothing(), std::runtime_error);

    ComeBack();
    // An unknown name, a missing argument and one of the wrong type are mistakes in a call, not in
    // the protocol. All three go over one connection, so an error must leave it open.
    for (const std::string& call :
         {HubMessages::Call("1", "Nothing"), HubMessages::Call("1", "JoinGame"), HubMessages::Call("1", "JoinGame", 5)}) {
        eve->Send(call);
        EXPECT_TRUE(eve->ReadAnswer().error);
    }
    // Nothing is read until all calls are out, so the drop shows either in a send or in one of the
    // reads after it.
    const auto floodAndNeverRead = [&] {
        for (int count = 0; count < 100'000; ++count)
            eve->Send(HubMessages::Call("1", "GetGameSummaryViewModelByIdAsync", ada.game));
        for (int count = 0; count < 100'000; ++count) eve->ReadFrame();
    };
    EXPECT_THROW(floodAndNeverRead(), std::runtime_error);
}

TEST_F(Hostile, DamagedMessagesAreAnsweredOrEndTheConnection)
{
    // One call of each kind that carries a larger argument, taken in turn by the loop below.
    const std::string calls[] = {
        HubMessages::Call("1", "CreateLobby", LobbyOf({&bo}, 2)), HubMessages::Call("1", "CreateGame", GameWith({&bo})),
        HubMessages::Call("1", "SubmitMatchmakingRequest", SubmitMatchmakingBindingModel{.Version = VERSION, .MapSize = 11}),
        HubMessages::Call("1", "SendCommand", ada.Request(EndTurnCommand(1)))};
    // What a frame would contain if damage had led to an internal error instead of a proper
    // refusal.
    const std::string fault = Format("\"errorCode\":{0},", int(ErrorCode::InternalServerError));
    int drops = 0;
    for (int count = 0; count < COPIES; ++count) {
        const std::string& call = calls[count % std::size(calls)];
        // The last character, which ends the message, is kept from damage and put back below, so
        // that the call after it stays readable.
        const auto bytes = damage.Copy({call.begin(), call.end() - 1});
        try {
            // The sound call behind the damaged one serves as a marker: once its answer arrives,
            // the damaged one has been dealt with, whether or not it was answered.
            eve->Send(std::string(bytes.begin(), bytes.end()) + '\x1E' + HubMessages::Call("the end", "GetFriends"));
            for (std::string frame; frame.find("the end") == frame.npos;)
                ASSERT_EQ((frame = eve->ReadFrame()).find(fault), frame.npos);
        } catch (const std::runtime_error&) {
            ++drops;
            ComeBack();
        }
    }
    // Of 10,000 copies more than 1,000 must end the connection and more than 100 must not.
    // Otherwise the damage would be too mild or too coarse to try both paths.
    EXPECT_GT(drops, COPIES / 10);
    EXPECT_LT(drops, COPIES - 100);
}

/// Some damage makes another move that the rules allow, and then the other player's match must follow it.
TEST_F(Hostile, DamagedCommandsAreRefusedOrAreMoves)
{
    Person cy(server.Address(), "Cy"), di(server.Address(), "Di");
    std::deque<RawClient> hands;
    // The hands share the accounts of Cy and Di by their tokens. They send, while the Persons
    // follow the match by what the server tells them.
    for (const Person* const person : {&cy, &di}) hands.emplace_back(server.Port(), *person->storedToken).OpenHub();
    // The count goes up for every request sent, damaged or sound, so one round of this loop can
    // take up to 51 of them.
    for (int count = 0; count < COPIES;) {
        if (count == 0 || cy.state.CurrentState == GameState::State::Ended) StartMatch({&cy, &di});
        // Seats count from 1 and hands from 0, and Cy comes first in both.
        RawClient& hand = hands[cy.state.CurrentPlayer() - 1];
        const SendCommandBindingModel sound = cy.Request(*Person::NextMove(cy.state));
        // Up to 50 damaged variants of one sound move are tried until the server accepts one. At 0
        // the sound move itself goes out, and a refusal of that one fails the test.
        for (int left = 50;; --left, ++count) {
            SendCommandBindingModel request = sound;
            if (left > 0) request.Command->SerializedData = damage.Copy(*sound.Command->SerializedData);
            const auto response = hand.Call(Operations::SendCommand, request);
            if (response.Success) break;
            ASSERT_EQ(response.ErrorCode, ErrorCode::InvalidUserCommand);
            ASSERT_GT(left, 0);
        }
        ++count;
        // Both must follow the accepted move before the next one is chosen from Cy's state.
        // Clearing what they were told keeps it from growing over thousands of moves.
        for (Person* const person : {&cy, &di}) person->CatchUp(), person->told.clear();
        for (RawClient& one : hands) one.Call(Operations::GetRecentGames, {}); // reads what has piled up
    }
    EXPECT_EQ(StateDigest(di.state), di.ServersDigest());
}

/// The commands are sound, so that they are played on whatever the damaged beginning holds.
TEST_F(Hostile, DamagedUploadsAreRefusedOrReplayed)
{
    // What one upload frees, the next one takes. To give it back to the system meanwhile took half of the processor's time.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    // Large blocks now come from the heap as well, where the threshold of 1 GiB holds them. Both
    // settings apply to the whole process, and so also to tests that run later in it.
    mallopt(M_MMAP_MAX, 0);
    const auto [made, ended] = PlayAlone();
    const UploadHighscoresBindingModel sound{States::Encode(made), States::Encode(ended)};
    constexpr int HANDS = 4; // with one, client, server and worker would take turns at waiting for each other
    std::deque<RawClient> hands;
    std::map<ErrorCode, int> counts;
    const auto hear = [&](RawClient& hand) {
        ++counts[hand.ReadAnswer().result.value().Read<ServerResponse<ResponseViewModel>>().ErrorCode];
    };
    for (int count = 0; count < COPIES; ++count) {
        UploadHighscoresBindingModel upload = sound;
        // One copy in ten has its end damaged, the others their beginning.
        auto& bytes = count % 10 ? upload.InitialGameStateData : upload.CurrentGameStateData;
        bytes = damage.Copy(*bytes);
        // One in a hundred is declared compressed although its bytes were never packed.
        upload.LZ4Compressed = count % 100 == 1;
        // The first four uploads open the hands. After that a hand hears its last answer before it
        // sends again, so each has one upload under way.
        if (count < HANDS)
            hands.emplace_back(server.Port(), token).OpenHub();
        else
            hear(hands[count % HANDS]);
        hands[count % HANDS].Send(HubMessages::Call("1", Operations::UploadHighscores.name, upload));
    }
    // The last upload of each hand is still unanswered here.
    for (RawClient& hand : hands) hear(hand);
    // All three outcomes must have occurred at least once, and no other code may appear.
    EXPECT_THAT(counts,
                testing::UnorderedElementsAre(testing::Key(ErrorCode::None), testing::Key(ErrorCode::StateProhibitsOperation),
                                              testing::Key(ErrorCode::GameStateDeserializationFailed)));
}

/// A beginning that is sound as bytes, but holds commands or actions that would run unchecked. One of these can take any time.
TEST_F(Hostile, AnUploadCannotSmuggleAnythingInItsBeginning)
{
    const auto [made, ended] = PlayAlone();
    GameState commanded = made.Copy(), acted = made.Copy();
    // Both beginnings differ from the sound one in a single entry, so that entry must be the cause
    // of the refusal.
    commanded.CommandStack.push_back(ended.CommandStack[0]);
    acted.ActionStack.push_back(std::make_shared<UpdateCityConnectionsAction>(uint8_t(1), std::vector<uint8_t>(50'000, 1)));
    for (const GameState* const beginning : {&commanded, &acted})
        EXPECT_EQ(eve->Call(Operations::UploadHighscores, {States::Encode(*beginning), States::Encode(ended)}).ErrorCode,
                  ErrorCode::StateProhibitsOperation);
}

TEST_F(Hostile, AnUploadIsNoLargerOrLongerThanAMatchCanBe)
{
    const auto packed = [](const GameState& state) { return LZ4Pickler::Pickle(States::Encode(state)); };
    // The peak is set back when both arguments are already packed, so that the large states built
    // by the test are not charged to the server. TearDown therefore judges what came after the
    // last of these calls.
    const auto refusalOf = [&](const Server::Bytes& made, const Server::Bytes& ended) {
        CountedMemory::mostUsed = CountedMemory::used.load();
        return eve->Call(Operations::UploadHighscores, {made, ended, true}).ErrorCode;
    };
    const auto [usual, usualEnd] = PlayAlone(30);
    const auto [longer, longerEnd] = PlayAlone(31);
    // The lambda is called on the spot, so the 360,000 tiles are gone before the first upload and
    // only their packed form stays.
    const auto hugeMap = [&, state = usual.Copy()]() mutable {
        state.Map = MapData(600, 600);
        return packed(std::exchange(state, {}));
    }();
    // The limit lies between these two: a match played with 30 passes, and one with 31 is refused.
    EXPECT_EQ(refusalOf(packed(usual), packed(usualEnd)), ErrorCode::None);
    EXPECT_EQ(refusalOf(packed(longer), packed(longerEnd)), ErrorCode::StateProhibitsOperation);
    EXPECT_EQ(refusalOf(packed(usual), hugeMap), ErrorCode::GameStateDeserializationFailed);

    GameState learned = usual.Copy(); // a single step would compare each of these with all others
    learned.PlayerStates[0].availableTech.assign(50'000, TechData::Type::Basic);
    EXPECT_EQ(refusalOf(packed(learned), packed(usualEnd)), ErrorCode::GameStateDeserializationFailed);
    // The same state once more without compression, so the limit has to hold on both ways in.
    EXPECT_EQ(eve->Call(Operations::UploadHighscores, {States::Encode(learned), States::Encode(usualEnd)}).ErrorCode,
              ErrorCode::GameStateDeserializationFailed);
}

/// A sea full of ports: whenever one is built or pulled down, all ways between them are sought anew.
TEST_F(Hostile, AnUploadThatTakesTooLongIsGivenUp)
{
    constexpr WorldCoordinates MIDDLE(15, 15);
    GameState made = PlayAlone().first;
    PlayerState& own = made.PlayerStates[0];
    own.currency = 1000;
    own.availableTech = {TechData::Type::Fishing};
    made.CurrentState = GameState::State::Started;
    made.Map = MapData(30, 30);
    // Every one of the 900 tiles holds a port of the same player.
    for (TileData& tile : made.Map.tiles) {
        tile.owner = own.Id;
        tile.improvement.emplace().type = ImprovementData::Type::Port;
    }
    // The commands go into the copy only, since a beginning that already holds commands is refused
    // for that reason.
    GameState claimed = made.Copy();
    // The middle tile has a port at the start, so each pair must destroy before it builds. This
    // makes 100 commands, each of which changes the ways.
    for (int count = 0; count < 50; ++count) {
        claimed.CommandStack.push_back(std::make_shared<DestroyCommand>(own.Id, MIDDLE));
        claimed.CommandStack.push_back(std::make_shared<BuildCommand>(own.Id, ImprovementData::Type::Port, MIDDLE));
    }
    // A replay limit of 0.2 reaches the point of giving up early, without waiting for the usual
    // limit.
    const TestServer busy({.limits = {.replay = 0.2}});
    RawClient hand(busy.Port());
    hand.Enter("Eve");
    EXPECT_EQ(hand.Call(Operations::UploadHighscores, {States::Encode(made), States::Encode(claimed)}).ErrorCode,
              ErrorCode::GameStateDeserializationFailed);
}

} // namespace server_test
