#include "client/core/events/GameEvents.h"
#include "tests/client/session/SessionTest.h"
#include "tests/support/RecordingAdapter.h"
#include "tests/support/ServerProcess.h"
#include "tests/support/SignInAs.h"
#include "tests/support/TestServer.h"

#include <ranges>

// Two people play against each other over the real server. They take turns at the one stage that a test has, and what is pushed to
// one of them waits until then.

namespace two_devices_test {

template<class T> auto Granted(Task<T> request)
{
    const T response = Finish(std::move(request));
    if (!response.Success) throw std::runtime_error("Refused: " + response.ErrorMessage.value_or(""));
    return *response.Data;
}

struct Device : RecordingAdapter {
    Device(const ServerProcess& server, const std::string& name) : RecordingAdapter(server.Address())
    {
        account = Granted(LoginSteam(TestServer::TicketOf(name))).User->QuennoriaId;
        Finish(Connect());
    }

    Task<> OnCommand(CommandArrayViewModel push) override
    {
        pushes.push_back(*push.Commands);
        co_return;
    }
    /// All that either end has sent so far has come.
    void CatchUp() { Granted(GetFriends()); }

    Guid account;
    std::vector<std::vector<QuennoriaCommandViewModel>> pushes;
    std::shared_ptr<RemoteClient> session = std::make_shared<RemoteClient>(*this);
};

struct TwoDevicesTest : SessionTest {
    TwoDevicesTest()
    {
        CreateLobbyBindingModel lobby{
            .Version = VersionManager::GAME_VERSION, .MapSize = 18, .MapPreset = MapPreset::Dryland, .GameMode = GameMode::Might};
        lobby.TimeLimit = 60;
        lobby.IsPersistent = true;
        id = Granted(ada.CreateLobby(lobby)).Id;
        Granted(ada.ActivateLobbyLinkInvitations({id}));
        for (Device* const device : {&ada, &bo}) Granted(device->RespondToLobbyInvitation({id, true}));
        Granted(ada.StartLobbyGame({id}));

        GameEvents::OnCommandExecuted.Add(Manager(), [this] { shown.push_back(Match().CurrentCommand - 1); }).Forget();
        for (Device* const device : {&bo, &ada}) {
            SignInAs(device->account);
            if (!Finish(device->session->OpenSession(id, GameType::Multiplayer))) throw std::runtime_error("It does not open");
            Seat(*device);
        }
    }
    ~TwoDevicesTest() override { Stage::Clear(); } // the session says goodbye to the server

    /// Frames pass, but no time: a slow machine is no slow line.
    void WaitForServer(const std::function<bool()>& hasAnswered)
    {
        if (!::RunUntil([&] { return Run(), hasAnswered(); })) throw std::runtime_error("The server does not answer");
    }
    void Seat(Device& device)
    {
        seated = &device;
        device.CatchUp();
        SignInAs(device.account);
        Manager().backend = &device;
        Manager().SetClient(device.session);
        Manager().LoadLevel();
        Idle();
    }
    void OpenFromMenu(Task<bool> opening)
    {
        shown.clear();
        WaitForServer([&] { return opening.IsDone() || UIBlackFader::IsShowing(); });
        ASSERT_TRUE(Await(opening));
        seated->CatchUp();
        RunUntil([this] { return Manager().IsLevelLoaded() && !Pump().IsPaused(); });
        Idle();
    }

    void TakePushes()
    {
        seated->CatchUp();
        for (const auto& push : std::exchange(seated->pushes, {})) Session().ReceivePush(push);
    }
    void Move()
    {
        GameState copy = Match().Copy(); // choosing makes up the player's mind, which the server would not know of
        Finish(Session().SendCommand(MatchRunner(copy).ChooseCommand()));
        TakePushes();
    }
    void PlayTurn()
    {
        ASSERT_TRUE(GameManager::IsPlayerLocal(Match().CurrentPlayer()));
        while (GameManager::IsPlayerLocal(Match().CurrentPlayer()) && !PopupManager::PopupShowing()) Move();
    }

    uint64_t ServersDigest()
    {
        const GameViewModel game = Granted(seated->GetGameViewModelByIdHttp({id}));
        return StateDigest(SerializationHelpers::FromByteArray<GameState>(*game.CurrentGameStateData).value());
    }
    bool IsInStep() { return StateDigest(Match()) == ServersDigest() && IsMapFree(); }
    void WaitForReset()
    {
        WaitForServer([digest = ServersDigest()] { return StateDigest(Match()) == digest; });
    }
    /// Those from that place in the list of commands on, each once and in order.
    bool HasShownFrom(size_t first) const
    {
        return std::ranges::equal(shown, std::views::iota(first, Match().CommandStack.size()));
    }

    ServerProcess server{options.data / "server"};
    Device ada{server, "Ada"}, bo{server, "Bo"};
    Device* seated = nullptr;
    Guid id;
    std::vector<size_t> shown;
};

TEST_F(TwoDevicesTest, PlayAMatchOverTheServerAndWatchItAgain)
{
    // A move that never leaves the device makes the server refuse the next one.
    GameManager::debugSkipNextSend = true;
    Move();
    Move();
    ASSERT_TRUE(IsTold("misc.failedcommand"));
    Press(0);
    WaitForReset();
    PlayTurn();

    // The other one misses a push.
    Seat(bo);
    ASSERT_GT(bo.pushes.size(), 1u);
    bo.pushes.erase(bo.pushes.begin());
    TakePushes();
    WaitForReset();
    PlayTurn();

    for (int turn = 1; turn < 5; ++turn)
        for (Device* const device : {&ada, &bo}) {
            SCOPED_TRACE(turn);
            Seat(*device);
            if (turn == 2) device->pushes.push_back(device->pushes.front()); // and one comes twice
            const size_t known = Match().CommandStack.size();
            shown.clear();
            TakePushes();
            EXPECT_TRUE(HasShownFrom(known));
            PlayTurn();
            ASSERT_TRUE(IsInStep());
        }
    ASSERT_EQ(Match().CurrentTurn, 5u);

    // One is away for a turn, and is shown just that.
    const size_t seen = Match().CommandStack.size();
    Leave();
    Seat(ada);
    TakePushes();
    PlayTurn();
    Leave();
    seated = &bo;
    bo.CatchUp();
    EXPECT_THAT(bo.pushes, testing::IsEmpty());
    SignInAs(bo.account);
    Manager().backend = &bo;
    show = [](const ActionBase&, Completion onComplete) {
        EXPECT_TRUE(Session().IsRecap());
        onComplete();
    };
    OpenFromMenu(Manager().OpenMultiplayerGame(id));
    EXPECT_TRUE(HasShownFrom(seen));
    EXPECT_TRUE(IsInStep());
    show = nullptr;

    EXPECT_TRUE(Finish(Session().ResignCurrentGameAsync()).value().Success);
    TakePushes();
    EXPECT_TRUE(IsInStep());
    EXPECT_EQ(Match().CurrentState, GameState::State::Ended);
    Leave();

    OpenFromMenu(Manager().OpenReplay(id, {}, GameType::Multiplayer));
    EXPECT_TRUE(HasShownFrom(0));
    EXPECT_TRUE(IsInStep());
}

} // namespace two_devices_test
