/*
 * Drives the sign-in of a booted client against a test server, over a line that can be held, cut,
 * slowed or refused, and checks the resulting account, connection states and errors. A test
 * usually calls Listen first, then changes the consent, the server, the secret on disk or the
 * line, and starts an attempt through Login or SignIn. Restart boots the client again, so that
 * what comes back after it was kept in storage or at the server. The last part swaps in scripted
 * answers of the phone's shop and of the car.
 */
#include "backend/client/line/BackendHttpClient.h"
#include "backend/client/line/HubConnection.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/storage/CacheManager.h"
#include "client/menus/consent/ServerConsentContainer.h"
#include "client/online/records/ScoreManager.h"
#include "client/online/signin/AccountSecret.h"
#include "client/online/signin/CredentialStore.h"
#include "client/online/signin/PlatformStandIn.h"
#include "client/online/signin/TeslaArcadePlatform.h"
#include "client/ui/text/Localization.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/OnlineTest.h"

#include <future>

namespace sign_in_test {

using Status = ConnectionStatus;
using testing::ElementsAre;
namespace fs = std::filesystem;

// The lists stay empty until Listen is called, so a test that expects an exact sequence sees only
// what it caused itself.
class SigningIn : public OnlineTest {
protected:
    /// Boots, lets the sign-in of the start end, and listens from then on.
    void Listen()
    {
        Manager();
        Login();
        heard.push_back(BackendEvents::OnBackendConnectionChanged.Add(
            Manager(), [this](ConnectionChangeEvent change) { statuses.push_back(change.Status); }));
        heard.push_back(
            Backend().OnLoginError.Add(Manager(), [this](bool, ErrorCode code, const std::string&) { errors.push_back(code); }));
    }
    void Login(bool forced = false) { Await(GameManager::GetLoginManager().LoginAsync(true, forced)); }
    // The options are read again by Start, so a test changes options.data or options.server before
    // it calls this.
    void Restart()
    {
        Stage::Clear();
        Start();
        Manager();
    }
    // The path follows the address in use and changes with it, so it is asked for anew after every
    // change of server. The address has to be set, because value() throws without one.
    static fs::path SecretFile() { return AccountSecret::FileOf(Backend().BackendUri.value()); }

    std::vector<Status> statuses;
    std::vector<ErrorCode> errors;
    // Declared last and so destroyed first: the subscriptions end before the two lists that their
    // handlers write to.
    std::vector<Subscription> heard;
};

// A refused attempt may leave no trace: no token is asked for and no secret is written. Once the
// player has agreed, a later start has to connect by itself and find the same account.
TEST_F(SigningIn, NothingLeavesBeforeTheConsentAndAfterwardsItNeedsNoAsking)
{
    Listen();
    Login();
    // Two states and one error belong to the second Login alone. The attempt inside Listen ended
    // before the handlers were added.
    EXPECT_THAT(statuses, ElementsAre(Status::Reconnecting, Status::ConnectionFailed));
    EXPECT_THAT(errors, ElementsAre(ErrorCode::LoginFailedUserHasNotGivenServerConsent));
    EXPECT_THAT(line.Tokens(), testing::IsEmpty());
    EXPECT_FALSE(exists(SecretFile()));

    SignIn("Ada");
    const Guid account = AccountManager::PlayerAccountId();
    EXPECT_EQ(AccountManager::Alias(), "Ada");
    EXPECT_TRUE(AccountManager::GetAvatarState()) << "a new player has a face in the first run";
    EXPECT_EQ(Paths::GetUserDirectory().filename(), account.ToString());
    // Compared as a whole, so a single further bit for the group or for others fails the test.
    EXPECT_EQ(status(SecretFile()).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    EXPECT_FALSE(exists(Paths::GetUserDirectory() / "jwtToken"));

    // No Login follows this restart. The wait ends only if the start itself signs in with the
    // consent and the secret that were kept.
    Restart();
    WaitUntil([] { return Backend().ConnectionStatus == Status::Connected; });
    EXPECT_EQ(AccountManager::PlayerAccountId(), account);
}

// Offline the account id stays the zero Guid, while the face and the name come from what the last
// run left on the disk.
TEST_F(SigningIn, WithoutALineThePlayerIsWhoTheyWereLast)
{
    SignIn("Ada");
    server.Stop();
    Restart();
    Login();
    EXPECT_EQ(Backend().ConnectionStatus, Status::ConnectionFailed);
    EXPECT_EQ(AccountManager::PlayerAccountId(), Guid());
    EXPECT_TRUE(AccountManager::GetAvatarState());
    remove(Paths::GetUserProfileCachePath()); // it is read once
    EXPECT_EQ(AccountManager::UserModel()->Alias, "Ada");
}

// Two names are set right after each other. The later one has to win in the model, in the cache
// and at the server, without a new connection.
TEST_F(SigningIn, ANewNameReachesEverybodyOverTheSameLine)
{
    SignIn("Ada");
    const Guid account = AccountManager::PlayerAccountId();
    // Remembered for the last check: an unchanged id proves that the rename did not reconnect.
    const auto connection = Backend().HubConnection->ConnectionId();
    // The consent is set again right after this, since clearing the preferences would otherwise
    // leave the names without permission to go out.
    Preferences::Clear(); // an older version knew less of it
    SettingsUtils::HasServerConsent.Set(true);
    AccountManager::SetAlias("Adelaide");
    AccountManager::SetAlias("Adele");
    WaitUntil([] { return AccountManager::Alias() == "Adele"; });
    Settle();
    // Another player asks for the account, so the name comes from the server and not from what
    // this client remembers.
    EXPECT_EQ(Await(Granted(Other("Bo").GetUserViewModelsByIds({account}))).at(0).Alias, "Adele");
    EXPECT_EQ(CacheManager::GetCachedUserViewModel()->Alias, "Adele");
    EXPECT_EQ(Backend().HubConnection->ConnectionId(), connection);
}

// Two data folders play two computers, and a copied secret makes them one account. A name chosen
// before a computer's first sign-in yields to the account's name; one that is changed after it
// wins.
TEST_F(SigningIn, AnAccountHasOneNameAtAllItsComputers)
{
    const fs::path first = options.data, second = first.string() + "-second";
    // Removes both folders when the test ends, also when it ends early.
    const Token tidies([&] { fs::remove_all(first), fs::remove_all(second); });
    const auto sitDownAt = [&](const fs::path& computer) {
        Await(Backend().CloseConnection()); // its next sign-in is a real one
        options.data = computer;
        Restart();
        SettingsUtils::HasServerConsent.Set(true);
    };
    SignIn("Ada");
    const Guid account = AccountManager::PlayerAccountId();
    const std::string secret = ReadFile(SecretFile());

    sitDownAt(second);
    // Has to happen before SignIn, which would otherwise make a secret of its own here and so a
    // second account.
    ReplaceFile(SecretFile(), secret);
    // "Bo" meets an account that is already called "Ada", so "Ada" is the result. After this
    // sign-in the computer knows the account, and the same call with "Adele" below renames it.
    SignIn("Bo"); // chosen here before the first sign-in, for a match alone
    EXPECT_EQ(AccountManager::PlayerAccountId(), account);
    EXPECT_EQ(AccountManager::Alias(), "Ada");
    EXPECT_EQ(AccountManager::GetFallbackName(), "Ada");
    Await(Backend().CloseConnection());
    SignIn("Adele"); // changed offline since then
    EXPECT_EQ(AccountManager::Alias(), "Adele");

    sitDownAt(first);
    Login();
    EXPECT_EQ(AccountManager::Alias(), "Adele");
    EXPECT_EQ(AccountManager::GetFallbackName(), "Adele");
}

// A new host means a new account, but what lies on the device stays: the saved match, the record
// of 900 and the face. The new server has to be told of the face too.
TEST_F(SigningIn, AtAnotherServerThePlayerKeepsFaceMatchAndRecords)
{
    SignIn("Ada");
    OpenMatch();
    Leave();
    ScoreManager::SetTribeScore(TribeData::Type::Zaraz, 900, false);
    const Guid account = AccountManager::PlayerAccountId();
    const auto face = AccountManager::UserModel()->AvatarStateData;
    // Stops here without a face, as two missing ones would compare as equal further down.
    ASSERT_TRUE(face);

    options.server = "http://localhost:" + line.Address().substr(line.Address().rfind(':') + 1); // another host
    Restart();
    SignIn("Ada");
    EXPECT_NE(AccountManager::PlayerAccountId(), account);
    EXPECT_TRUE(GameManager::HasSaveGame());
    EXPECT_EQ(ScoreManager::GetTopScoreAcrossAllTribes(), 900u);
    EXPECT_EQ(AccountManager::UserModel()->AvatarStateData, face);
    const auto users = Await(Granted(Other("Bo").GetUserViewModelsByIds({AccountManager::PlayerAccountId()})));
    EXPECT_EQ(users.at(0).AvatarStateData, face);
}

// Accounts are told apart by host and port. A secret whose file is named after the host alone goes
// to the first server of that host that signs in, and the next one gets a new account.
TEST_F(SigningIn, EachServerOfAHostHasAnAccountAndTheFirstTheOneFromBefore)
{
    // A second line into the same server gives the host a second port, and so a second address.
    const FaultyLine second(server.Port());
    const auto signInAt = [this](const FaultyLine& at, const std::string& name) {
        options.server = at.Address();
        Restart();
        SignIn(name);
        EXPECT_EQ(AccountManager::Alias(), name);
        return AccountManager::PlayerAccountId();
    };
    const Guid before = signInAt(line, "Ada");
    // Moves the secret to a name without a port. From here on "line" has no secret of its own.
    const fs::path old = SecretFile().replace_filename("127.0.0.1.secret");
    rename(SecretFile(), old);
    // The name of this host only begins like the old one. Asking for its secret must not use up
    // the old file, which "second" is to get in the next step.
    AccountSecret::For(Uri("http://127.0.0.1_b")); // another host

    EXPECT_EQ(signInAt(second, "Ada"), before);
    const Guid other = signInAt(line, "Ada");
    EXPECT_NE(other, before);
    // Other names at both servers: the account depends on the secret of the address and not on
    // what the player is called.
    EXPECT_EQ(signInAt(second, "Adele"), before);
    EXPECT_EQ(signInAt(line, "Adele"), other);
    EXPECT_TRUE(exists(old)) << "an older version asks for it";
}

// A secret that cannot be read stops the attempt before any token is asked for. The file stays
// byte for byte as it was, since a new secret would lead to another account.
TEST_F(SigningIn, ADamagedSecretIsNeverReplaced)
{
    Listen();
    AccountSecret::For(Backend().BackendUri.value());
    std::string changed = ReadFile(SecretFile());
    // The choice between two letters makes sure that the character really changes, even where it
    // is an 'A' already.
    changed[3] = changed[3] == 'A' ? 'B' : 'A';
    SettingsUtils::HasServerConsent.Set(true);
    for (const std::string& damaged : {changed, changed.substr(0, 20), std::string()}) {
        ReplaceFile(SecretFile(), damaged);
        Login();
        // Taking the list out empties it, so each of the three kinds of damage has to report its
        // own single error.
        EXPECT_THAT(std::exchange(errors, {}), ElementsAre(ErrorCode::LoginFailedSteamTicketNotFound));
        EXPECT_THAT(Backend().WhyLoginFailed(), testing::HasSubstr(SecretFile().string()));
        EXPECT_EQ(ReadFile(SecretFile()), damaged);
    }
    remove_all(SecretFile().parent_path());
    // A plain file now stands where the folder should be, so a secret can be neither read nor
    // created there.
    ReplaceFile(SecretFile().parent_path(), "in the way");
    Login();
    EXPECT_THAT(errors, ElementsAre(ErrorCode::LoginFailedSteamTicketNotFound));
    EXPECT_THAT(line.Tokens(), testing::IsEmpty());
}

TEST_F(SigningIn, WhatThePlayerCanMendIsSaidUntilTheNextAttempt)
{
    Listen();
    SettingsUtils::HasServerConsent.Set(true);
    // Plain http is refused for this host, while the local address of the line is accepted with it
    // further down.
    Backend().UseBackendUri(Uri("http://192.0.2.1"));
    Login();
    EXPECT_THAT(errors, ElementsAre(ErrorCode::LoginFailedAddressNeedsHttps));
    EXPECT_EQ(Backend().WhyLoginFailed(), Localization::GetErrorMessage(ErrorCode::LoginFailedAddressNeedsHttps));
    Backend().UseBackendUri(Uri(line.Address()));
    server.Stop();
    Login();
    // A server that does not answer is nothing the player can mend, so the text of the attempt
    // before has to be gone.
    EXPECT_EQ(Backend().WhyLoginFailed(), "");
    ForgiveLineErrors();
}

TEST_F(SigningIn, GamesThatBeginTogetherShareOneSecretAndACopiedOneIsMadePrivate)
{
    std::vector<std::future<std::vector<uint8_t>>> games;
    const Uri address(line.Address());
    // std::launch::async gives each call a thread of its own, so that they race for the missing
    // file. Deferred calls would run one after another in get() and prove nothing.
    for (int game = 0; game < 8; ++game) games.push_back(std::async(std::launch::async, &AccountSecret::For, address));
    // A set keeps equal secrets once, so a single element at the end means that all eight games
    // agree.
    std::set<std::vector<uint8_t>> secrets;
    for (auto& game : games) secrets.insert(game.get());

    const fs::path file = AccountSecret::FileOf(address);
    permissions(file, fs::perms::group_read | fs::perms::others_read, fs::perm_options::add);
    // The call to For inside this check is also what takes the added permissions away again, so
    // the next check has to come after it.
    EXPECT_THAT(secrets, ElementsAre(AccountSecret::For(address)));
    EXPECT_EQ(status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(SigningIn, TheTokenIsKeptWhereTheSystemAllowsAndEndsWithTheSignIn)
{
    // A trial write finds out whether this system keeps credentials at all. The expectation below
    // follows the answer, so the test holds on both kinds of system.
    const bool isAllowed = CredentialStore::Store("quennoria:test", "x", TimeSpan::FromSeconds(1));
    SignIn();
    EXPECT_EQ(Await(Backend().LoadJwtToken()), isAllowed ? Backend().ClientUserData->JwtToken : std::nullopt);
    Await(Backend().CloseConnection());
    EXPECT_EQ(Await(Backend().LoadJwtToken()), std::nullopt);
}

/// The last run had heard nothing of it.
TEST_F(SigningIn, AVersionThatIsSwitchedOffStaysOutBehindASlowLineAsWell)
{
    AccountManager::SetAlias("Ada");
    SettingsUtils::HasServerConsent.Set(true);
    // The assignment inside the call both tells the server where its notices lie and names the
    // file to write. The server is started again afterwards to take up the option.
    ReplaceFile(server.options.notices = options.data / "notices.json", R"({"Disabled": [{"Feature": 1}]})");
    server.Stop();
    server.Start();
    // Gives a sign-in that does not wait for the notices the time to get ahead of them.
    line.Delay(std::chrono::milliseconds(100));
    Restart();
    WaitUntil([] { return PopupManager::IsPopupShowing<BasicPopup>("appversioning"); });
    // Runs on long after the popup, so that a later attempt or a second popup would show.
    Run(70, 1);
    EXPECT_EQ(Backend().ConnectionStatus, Status::None);
    EXPECT_THAT(line.Tokens(), testing::IsEmpty());
    EXPECT_EQ(PopupManager::OpenPopups().size(), 1u);
}

/// The last run was told that the network is off.
TEST_F(SigningIn, AfterAMaintenanceWhoWasKeptAwayIsSignedIn)
{
    AccountManager::SetAlias("Ada");
    SettingsUtils::HasServerConsent.Set(true);
    const fs::path notices = server.options.notices = options.data / "notices.json";
    VersioningViewModel switchedOff;
    switchedOff.VersionEnabledStatuses = {{VersionedFeature::Network, false}};
    // Each round starts from a stored word that the network is off. The server then confirms it
    // for a while, denies it late, or cannot be reached.
    for (const char* const start : {"during it", "after it, over a slow line", "after it, without a line"}) {
        SCOPED_TRACE(start);
        // Compares the text. Two plain char pointers would be compared by address.
        const bool isOff = start == std::string_view("during it");
        ReplaceFile(notices, isOff ? R"({"Disabled": [{"Feature": 2}]})" : "{}");
        server.Stop();
        server.Start();
        // Written anew in each round, because the round before has connected and learnt that the
        // network is on.
        CacheManager::CacheVersioningViewModel(switchedOff);
        // Holds back the fresh notices, so that the client has nothing but the stored word when
        // its state is checked after the restart.
        if (!isOff) line.Hold();
        Restart();
        EXPECT_EQ(Backend().ConnectionStatus, Status::None);
        if (isOff) {
            Run(30, 1);
            EXPECT_EQ(Backend().ConnectionStatus, Status::None);
            // Changed under a running server and a running client: the client has to ask again by
            // itself to learn that the maintenance is over.
            ReplaceFile(notices, "{}");
        }
        // Without an answer the stored word must not keep the player away for good. The client
        // tries to sign in, which fails on the cut line and succeeds once it is mended.
        if (start == std::string_view("after it, without a line")) {
            line.Cut();
            WaitUntil([] { return Backend().ConnectionStatus == Status::ConnectionFailed; }, FRAME);
        }
        line.Mend();
        WaitUntil([] { return Backend().IsConnected(); }, 0.25);
        Settle();
        EXPECT_LE(PopupManager::OpenPopups().size(), 1u);
    }
    ForgiveLineErrors();
}

// Calls through the login manager join the attempt that is under way, while a direct call to the
// backend is turned away with an error and does not disturb it.
TEST_F(SigningIn, ManyWhoAskShareOneSignIn)
{
    Listen();
    SettingsUtils::HasServerConsent.Set(true);
    const Task<> first = GameManager::GetLoginManager().LoginAsync(true, false);
    const Task<> second = GameManager::GetLoginManager().LoginAsync(true, false);
    Await(Backend().Login(true, true));
    EXPECT_THAT(errors, ElementsAre(ErrorCode::LoginFailedAlreadyLoggingIn));
    // Awaited before the first on purpose: had the second call returned early instead of joining,
    // the client would not be connected yet.
    Await(second);
    EXPECT_TRUE(Backend().IsConnected());
    Await(first);
    // A single pair of states shows that there was one attempt for all callers.
    EXPECT_THAT(statuses, ElementsAre(Status::Reconnecting, Status::Reconnected));
    EXPECT_TRUE(CacheManager::GetCachedStartupData());
}

TEST_F(SigningIn, WhatIsMissingWhenTheLineFallsAtOnceComesOverTheNextOne)
{
    Listen();
    SettingsUtils::HasServerConsent.Set(true);
    // Cuts the line in the moment it is reported open, before the data for the start screen has
    // come.
    heard.push_back(BackendEvents::OnBackendConnectionChanged.Add(Manager(), [this](ConnectionChangeEvent change) {
        if (change.Status == Status::Reconnected && !CacheManager::GetCachedStartupData()) line.Cut();
    }));
    Login();
    EXPECT_FALSE(CacheManager::GetCachedStartupData());
    // Takes away the handler that cuts, which was added last. It would cut the next connection as
    // well.
    heard.pop_back();
    line.Mend();
    WaitUntil([] { return CacheManager::GetCachedStartupData().has_value(); }, 0.25);
    ForgiveLineErrors();
}

/// They are asked for last.
TEST_F(SigningIn, RecordsThatTheFallingLineTakesAlongComeOverTheNextOne)
{
    SignIn("Ada");
    ScoreManager::SetTribeScore(TribeData::Type::Zaraz, 900, false);
    // The record has to reach the server before the line is closed, because the local copy is
    // cleared below and only the server can give it back.
    Settle();
    SettingsUtils::HasServerConsent.Set(false);
    Await(Backend().CloseConnection());
    CacheManager::ClearTribeRatingsViewModelCache(); // as at another computer
    Restart();
    Listen();
    const auto hasStartModel = [] { return GameManager::GetWeeklyChallengeModel().GetStartupData().leagues.has_value(); };
    // Holds the line as soon as the start model is there. The request for the records then hangs
    // until the cut takes it along.
    heard.push_back(GameEvents::OnRefreshBadges.Add(Manager(), [&] {
        if (hasStartModel()) line.Hold();
    }));
    SettingsUtils::HasServerConsent.Set(true);
    const Task<> login = GameManager::GetLoginManager().LoginAsync(true, false);
    WaitUntil(hasStartModel);
    // The handler refers to a local of this function and would hold the next line too, so it goes
    // before either matters.
    heard.pop_back();
    line.Cut();
    Await(login, 0.25);
    EXPECT_EQ(ScoreManager::GetTopScoreAcrossAllTribes(), 0u);
    line.Mend();
    WaitUntil([] { return ScoreManager::GetTopScoreAcrossAllTribes() == 900; }, 0.25);
    ForgiveLineErrors();
}

// Two requests start the sign-in and Login joins it. All three succeed with one token between
// them.
TEST_F(SigningIn, WhoAsksWhileARequestSignsInGetsWhatComesOfIt)
{
    Listen();
    // Lets the retry time pass after the attempt in Listen, so that the requests are free to start
    // a new one.
    Run(LoginManager::RETRY_TIME, 1);
    SettingsUtils::HasServerConsent.Set(true);
    const auto first = Backend().GetTribeRatingsHttp(), second = Backend().GetTribeRatingsHttp();
    Login();
    EXPECT_TRUE(Backend().IsConnected() && CacheManager::GetCachedStartupData());
    EXPECT_TRUE(Await(first).Success && Await(second).Success);
    EXPECT_EQ(line.Tokens().size(), 1u);

    Backend().InvalidateToken(); // under a living line
    Login();
    EXPECT_TRUE(Backend().IsAuthenticated() && Backend().IsConnected());
}

TEST_F(SigningIn, ARequestThatSignsInBringsStartScreenAndRecordsUpToDate)
{
    Listen();
    for (const uint32_t score : {100, 200}) { // the second time after a sign-out
        ScoreManager::SetTribeScore(TribeData::Type::Zaraz, score, false);
        SettingsUtils::HasServerConsent.Set(true);
        // The question is itself the request that signs in. A missing list or record counts as not
        // yet, and the wait asks again until the score of this round is there.
        const auto hasServerHeard = [&] {
            const auto ratings = Await(Backend().GetTribeRatingsHttp()).Data.value().Ratings;
            const auto* const record = ratings ? ratings->Find(int32_t(TribeData::Type::Zaraz)) : nullptr;
            return record && record->Score == score;
        };
        WaitUntil(hasServerHeard);
        WaitUntil([] { return CacheManager::GetCachedStartupData().has_value(); });
        // The consent goes before the line, so that nothing signs in again in between and the next
        // round starts signed out.
        SettingsUtils::HasServerConsent.Set(false);
        Await(Backend().CloseConnection());
    }
}

TEST_F(SigningIn, AConsentThatIsWithdrawnOnTheWayOpensNoLine)
{
    Listen();
    // Stops the attempt half way: the secret file shows that it has begun, and the held line keeps
    // it from ending before the consent is withdrawn.
    line.Hold();
    const Task<> login = ServerConsentContainer::SetHasServerConsentAndLogin(true, true);
    WaitUntil([] { return exists(SecretFile()); });
    SettingsUtils::HasServerConsent.Set(false);
    Backend().CloseConnection();
    line.Mend();
    Await(login);
    EXPECT_EQ(Backend().ConnectionStatus, Status::Disconnected);
    EXPECT_FALSE(Backend().HubConnection || Backend().ClientUserData);

    SignIn();
    EXPECT_FALSE(Backend().IsUserTriggeredLogout) << "or the next loss would pass for the player's wish";
}

// An exception from a handler reaches whoever awaits the login, and the state still ends as failed
// instead of staying at Reconnecting.
TEST_F(SigningIn, AnUnexpectedErrorEndsTheAttempt)
{
    Listen();
    SettingsUtils::HasServerConsent.Set(true);
    const Subscription spoils =
        BackendEvents::OnPlayersStatusesUpdated.Add(Manager(), [] { throw std::runtime_error("spoilt"); });
    EXPECT_THROW(Login(), std::runtime_error);
    EXPECT_EQ(statuses.back(), Status::ConnectionFailed);
}

TEST_F(SigningIn, ALineThatFallsAtTheLastStepIsNotCalledOpen)
{
    Listen();
    SettingsUtils::HasServerConsent.Set(true);
    const Subscription cuts = BackendEvents::OnRefreshUser.Add(Manager(), [this](const QuennoriaUserViewModel&) {
        if (Backend().IsConnected()) line.Cut(); // when the face is made
    });
    Await(Backend().Login(true, true));
    // The second state is Reconnecting where a sound line would give Reconnected: the loss is
    // noticed before success is announced.
    EXPECT_THAT(statuses, ElementsAre(Status::Reconnecting, Status::Reconnecting));
    ForgiveLineErrors();
}

// The first Login tries the spoilt token, is refused and drops it. The second one starts without a
// token and gets a new one.
TEST_F(SigningIn, ATokenThatTheServerRefusesIsGivenUp)
{
    SignIn();
    Backend().HubConnection->Stop();
    Backend().ClientUserData->JwtToken = "forgotten";
    Login();
    EXPECT_FALSE(Backend().IsAuthenticated());
    Login();
    EXPECT_TRUE(Backend().IsConnected());
    ForgiveLineErrors();
}

TEST_F(SigningIn, ATokenThatRunsOutUnderALivingLineIsRenewedOnceAMinuteAtMost)
{
    SignIn();
    Listen();
    line.Refuse();
    Backend().InvalidateToken();
    // A new client has to open new connections, which the line refuses. A socket left open by the
    // old one could slip past that.
    Backend().UseHttpClient<BackendHttpClient>(); // without the sockets that it has open
    for (int second = 0; second < 150; ++second) {
        Run(1, 2);
        WaitUntil([] { return Backend().ConnectionStatus != Status::Reconnecting; });
    }
    // With at most one attempt a minute, 150 seconds have room for three, at about 0, 60 and 120.
    EXPECT_EQ(errors.size(), 3);
    line.Mend();
    // Another minute makes the next attempt due, now over a mended line.
    Run(60, 1);
    WaitUntil([] { return Backend().ConnectionStatus == Status::Reconnected; });
    EXPECT_TRUE(Backend().IsAuthenticated());
}

/// On a phone, which changes hands. Elsewhere it belongs to the device.
TEST_F(SigningIn, AnOpenMatchGoesOnSavingWhereItsFileLies)
{
    const Token mends([] { PlatformStandIn::Get() = {}; });
    options.isPhone = true;
    Start();
    PlatformStandIn::Get().script.status = IPlayGames::SignInStatus::Canceled; // at the start
    const auto playOn = [&] {
        Session().SendCommand(std::make_shared<EndTurnCommand>(1));
        AnswerAll();
        ClientBase::WaitForSaves();
    };
    OpenMatch();
    AnswerAll();
    PlatformStandIn::Get().script = {.accessCode = "Ada"};
    SignIn("Ada"); // the folder is renamed
    playOn();
    // Asked for while Ada is signed in. The test keeps this path to show that the match still
    // writes to her folder after Bo has signed in.
    const fs::path file = Paths::GetSingleplayerFilePath(Session().CurrentGameId());
    const std::string before = ReadFile(file);
    EXPECT_FALSE(exists(DataFolder() / Guid().ToString()));

    Await(Backend().CloseConnection());
    PlatformStandIn::Get().script.accessCode = "Bo";
    SignIn("Bo");
    playOn();
    EXPECT_NE(ReadFile(file), before);
    // Bo's own folder has no match, although the open session goes on saving.
    EXPECT_FALSE(GameManager::HasSaveGame());
    Session().EndSession();
    EXPECT_FALSE(exists(file));
}

TEST_F(SigningIn, WithoutAServerNothingHappens)
{
    options.server.reset();
    Restart();
    EXPECT_TRUE(GameManager::GetLoginManager().LoginAsync(false, true).IsDone());
    EXPECT_EQ(Backend().ConnectionStatus, Status::None);
    EXPECT_FALSE(Backend().BackendHttpClient);
    EXPECT_THAT(log.lines, testing::IsEmpty());
}

// ---- The shop and the car

using StandInScript = PlatformStandIn::Script;

// Wraps an error that is not thrown yet, so that a row of a table can carry it.
std::exception_ptr Failure(std::string_view text) { return std::make_exception_ptr(std::runtime_error(std::string(text))); }

TEST_F(SigningIn, AtTheShop)
{
    using enum ErrorCode;
    using Answer = IPlayGames::SignInStatus;
    // A row holds the scripted answer, the errors expected from it and whether the player can be
    // authenticated afterwards. The rows build on each other: an empty code still counts as signed
    // in at the shop, and the internal error after it takes that back.
    const std::tuple<StandInScript, std::vector<ErrorCode>, bool> table[] = {
        {{.status = Answer::Canceled}, {LoginFailedAndroidUserCanceled}, false},
        {{.accessCode = ""}, {LoginFailedAndroidEmptyAuthCode}, true},
        {{.status = Answer::InternalError}, {LoginFailedAndroidNotAuthenticated}, false},
        {{.failure = Failure("no code")}, {LoginFailedException}, true},
        {{.accessCode = "Ada"}, {}, true}};
    PlatformStandIn& shop = PlatformStandIn::Get();
    const Token mends([&] { shop = {}; });
    options.isPhone = true;
    Start();
    // Keeps the attempt of the start from succeeding. That attempt must not show the shop's
    // window, while the forced ones in the loop must.
    shop.script.status = Answer::Canceled;
    Listen();
    EXPECT_FALSE(shop.wasInteractive);
    for (const auto& [script, expected, isCached] : table) {
        shop.script = script;
        Login(true);
        EXPECT_TRUE(shop.wasInteractive);
        EXPECT_EQ(std::exchange(errors, {}), expected);
        EXPECT_EQ(GameManager::CanBeAuthenticated(), isCached);
        EXPECT_EQ(statuses.back(), expected.empty() ? Status::Reconnected : Status::ConnectionFailed);
    }
    EXPECT_EQ(AccountManager::Alias(), "Ada");
}

TEST_F(SigningIn, InTheCar)
{
    using enum ErrorCode;
    // A row holds the script, the error code, whether the login counts as cached afterwards and
    // the number of logged errors. "asleep" keeps the cached login, while NOT_FOUND drops it and
    // logs a second error. The last row succeeds without an arcade, because the rows before have
    // opened it.
    const std::tuple<StandInScript, std::optional<ErrorCode>, bool, size_t> table[] = {
        {{.hasArcade = false}, LoginFailedTeslaInitFailed, false, 1},
        {{.gamer = std::nullopt}, LoginFailedTeslaGamerMissing, false, 1},
        {{.failure = Failure("asleep")}, LoginFailedTeslaGamerException, true, 1},
        {{.failure = Failure(IArcade::NOT_FOUND)}, LoginFailedTeslaGamerException, false, 2},
        {{.hasArcade = false}, std::nullopt, true, 0}}; // it is open already
    const Token mends([] { PlatformStandIn::Get() = {}; });
    Listen();
    TeslaArcadePlatform::SendNotificationToken();
    // Also empties the log, so that the counts in the loop start from nothing.
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("notification not set")));
    for (const auto& [script, code, isCached, errorCount] : table) {
        PlatformStandIn::Get().script = script;
        const ServerResponse<QuennoriaToken> response = Await(TeslaArcadePlatform::LoginAsync());
        EXPECT_EQ(response.Success ? std::nullopt : std::optional(response.ErrorCode), code);
        EXPECT_EQ(QuennoriaBackendAdapter::HasSocialLoginCached(), isCached);
        EXPECT_EQ(TakeErrors().size(), errorCount);
    }
    EXPECT_EQ(AccountManager::Alias(), "Driver");
    EXPECT_EQ(TeslaArcadePlatform::GetCachedVUID(), "vehicle");
}

} // namespace sign_in_test
