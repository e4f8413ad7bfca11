/*
 * Sends the adapter's requests to a scripted peer and checks what arrived there, which envelope
 * came back and what was logged. A test usually sets a reply, starts a call and runs it to its end
 * with Finish; where the moment matters, it holds the reply and waits with RunUntil for a state in
 * between. Lookups of names pass through the getaddrinfo below, so a test can make one hang or
 * lead to two addresses. Expected counts of requests include the one that SignIn makes.
 */
#include "backend/client/EnumerableExtensions.h"
#include "backend/client/RequireObjectPropertiesContractResolver.h"
#include "backend/client/logging/ConsoleLoggerProvider.h"
#include "tests/backend/client/LineTest.h"

#include <atomic>
#include <dlfcn.h>
#include <fstream>
#include <netdb.h>

using Http = LineTest;

static struct {
    // Shared between the test and the thread that looks the name up, hence atomic. Nothing sets
    // them back, so they serve one test in a run.
    std::atomic<bool> hasBegun, mayEnd, hasEnded;
} hangingLookup;

/// In the place of the system's: one name takes until the test lets it go, or far too long; another has two addresses.
int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found)
{
    // RTLD_NEXT finds the definition that comes after this one; a plain call by name would end up
    // here again.
    static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    const std::string_view asked = name ? name : "";
    if (asked == "two.example") {
        const int error = system("127.0.0.2", service, hints, found);
        return error ? error : system("127.0.0.1", service, hints, &(*found)->ai_next);
    }
    if (asked != "hangs.example") return system(name, service, hints, found);
    hangingLookup.hasBegun = true;
    // At least five seconds in steps of a millisecond, so that a failed test does not leave the
    // thread waiting for good.
    for (int i = 0; i < 5'000 && !hangingLookup.mayEnd; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    hangingLookup.hasEnded = true;
    return EAI_AGAIN;
}

TEST(Uri, IsTakenApartAndWrittenAgain)
{
    // Scheme and host become lower case, the usual port is dropped, an empty path becomes "/" and
    // the fragment is cut off.
    const std::pair<const char*, const char*> good[] = {{"HTTPS://Example.org:443", "https://example.org/"},
                                                        {"http://[::1]:5111/a/b?c=d#e", "http://[::1]:5111/a/b?c=d"},
                                                        {"http://[::1]", "http://[::1]/"}};
    for (const auto& [text, written] : good) EXPECT_EQ(Uri(text).ToString(), written);
    // Among them a port above 65535, a colon without a port, a user name and a space.
    for (const char* bad :
         {"", "example.org", "file:///etc", "http://", "http://a:99999", "http://a:", "http://a@b", "http://a/b c"})
        EXPECT_THROW(Uri{bad}, std::invalid_argument) << bad;

    RecordingAdapter adapter("https://example.org/base/");
    // The hub's path starts at the root of the server, not below "base/".
    EXPECT_EQ(adapter.GameHubUri().ToString(), "https://example.org/gamehub");
    EXPECT_EQ(adapter.UseAs<RecordingAdapter>(), &adapter);
    EXPECT_THAT(adapter.log, ElementsAre("Debug: Backendadapter set up using https://example.org/base/ (port: 443)"));
}

TEST_F(Http, OnlyABodyGoesInChunks)
{
    SignIn();
    Finish(adapter.WhoAmI());
    // A POST without a body. Its parameters keep the order in which they were given, b before a.
    Finish(adapter.BackendHttpClient->CallAsync(HttpVerb::Post, "a", {{"b", "1"}, {"a", "2"}}, {}));
    // The first request is the sign-in, which has a body; the second is WhoAmI, which has none.
    auto requests = peer.Requests();
    EXPECT_EQ(requests[0].headers["transfer-encoding"], "chunked");
    EXPECT_EQ(requests[0].headers["accept"], "application/json");
    EXPECT_THAT(requests[0].headers["content-type"], testing::StartsWith("application/json"));
    EXPECT_FALSE(requests[1].headers.contains("transfer-encoding") || requests[1].headers.contains("accept"));
    EXPECT_EQ(requests[1].headers["authorization"], "Bearer first-token");
    EXPECT_EQ(requests[2].target, "/a?b=1&a=2");
}

TEST_F(Http, WhateverComesIsAnEnvelope)
{
    struct Row {
        Peer::Reply reply;
        int code;
        std::string message, error;
    };
    // An errorCode in the body counts more than the status. With an error status and an unreadable
    // body, the status and its reason are used; with 200, an unreadable body becomes a failed
    // connection, and the log quotes no more than its first 1000 characters. The last row
    // announces 64 MiB and one byte (67108864 + 1) but sends two, so the announced length alone
    // has to be enough for a refusal.
    const std::string failed = "Connection to server failed", undecoded = "Failed to deserialize response data: ";
    const Row rows[] = {
        {{R"({"errorCode":1005,"errorMessage":"Gone"})"}, 1005, "Gone"},
        {{"<html>", "401 Unauthorized"}, 401, "Unauthorized"},
        {{"", "500 "}, 500, ""},
        {{"", "302 Found", "Location: /elsewhere\r\nContent-Length: 0\r\n"}, 302, "Found"},
        {{"null"}, 200, "OK"},
        {{"<html>"}, 404, failed, undecoded + "<html>"},
        {{std::string(100'000, '[')}, 404, failed, undecoded + std::string(1000, '[')},
        {{"{}", "200 OK", "Content-Length: 67108865\r\n"}, 404, failed, "The answer could not be read: body limit exceeded"},
    };
    for (const Row& row : rows) {
        errors.clear();
        peer.Answer("/api/news/get_news", row.reply);
        const auto response = Finish(adapter.GetNews({}));
        EXPECT_FALSE(response.Success);
        EXPECT_EQ(response.ErrorCode, ErrorCode(row.code));
        EXPECT_EQ(response.ErrorMessage, row.message);
        EXPECT_EQ(errors.empty() ? "" : errors[0], row.error);
    }
    // One request for each row: the redirect is not followed and nothing is sent again. Nor does
    // the 401 start a new sign-in.
    EXPECT_EQ(peer.Requests().size(), std::size(rows));
    EXPECT_EQ(adapter.logins, 0);
}

TEST_F(Http, AConnectionIsKeptUntilTheServerClosesIt)
{
    RecordingAdapter direct(Format("http://localhost:{0}", peer.Port()));
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Finish(direct.WhoAmI()).Success);
    EXPECT_EQ(peer.Connections(), 1u);
    peer.HangUp();
    // The next call may start only when the old connection is gone, or it could still be sent over
    // it.
    ASSERT_TRUE(RunUntil([&] { return peer.Connections() == 0; }));
    EXPECT_TRUE(Finish(direct.WhoAmI()).Success);

    peer.Answer("/api/auth/whoami", {.isHeld = true});
    const auto lost = direct.WhoAmI();
    // Three calls, one after the hang-up and this one make five. The server has read it and may
    // have acted on it, so it must not be sent again: the count stays at five after the loss.
    ASSERT_TRUE(RunUntil([&] { return peer.Requests().size() == 5; }));
    peer.HangUp();
    EXPECT_EQ(Finish(lost).ErrorCode, ErrorCode::ConnectionError);
    EXPECT_EQ(peer.Requests().size(), 5u);
}

TEST_F(Http, NoWaitIsEndless)
{
    SignIn();
    line.Hold();
    // Each round puts the other limits back to their defaults and shortens one, so that this one
    // has to end the wait.
    for (TimeSpan LineTimes::*const limit : {&LineTimes::answer, &LineTimes::silence}) {
        adapter.BackendHttpClient->Times = {};
        adapter.BackendHttpClient->Times.*limit = TimeSpan::FromSeconds(0.02);
        EXPECT_EQ(Finish(adapter.WhoAmI()).ErrorCode, ErrorCode::ConnectionError);
    }
    // Connecting fails by its limits, but closing has to finish even though the server says
    // nothing, and has to forget the user and the token.
    adapter.Times.connect = adapter.Times.handshake = adapter.Times.close = TimeSpan::FromSeconds(0.02);
    EXPECT_THROW(Finish(adapter.Connect()), LineError);
    Finish(adapter.CloseConnection());
    EXPECT_FALSE(adapter.ClientUserData || adapter.BackendHttpClient->Authorization);

    RecordingAdapter secure(Format("https://127.0.0.1:{0}", line.Port()), {.connect = TimeSpan::FromSeconds(0.02)});
    Finish(secure.WhoAmI());
    EXPECT_EQ(errors.back(), "The server does not answer");
}

TEST_F(Http, AnAddressThatLeadsNowhereLeavesTheNextOneItsTimeAndIsNotTriedFirstAgain)
{
    const sockaddr_in place{AF_INET, htons(peer.Port()), {htonl(INADDR_LOOPBACK + 1)}};
    const auto* const address = reinterpret_cast<const sockaddr*>(&place);
    const int deaf = socket(AF_INET, SOCK_STREAM, 0), visitor = socket(AF_INET, SOCK_STREAM, 0);
    // With a backlog of 0 the visitor alone fills the queue, so a further connect gets neither an
    // answer nor a refusal.
    ASSERT_FALSE(bind(deaf, address, sizeof place) || listen(deaf, 0) ||
                 connect(visitor, address, sizeof place)); // it is full now
    const std::string server = Format("http://two.example:{0}", peer.Port());
    RecordingAdapter two(server, {.connect = TimeSpan::FromSeconds(0.2)});
    // The whole call is repeated until one succeeds, so the first may still be lost to the deaf
    // address.
    EXPECT_TRUE(RunUntil([&] { return Finish(two.WhoAmI()).Success; }));

    const int guest = accept(deaf, nullptr, nullptr); // now it takes one more, and says nothing
    RecordingAdapter next(server);
    EXPECT_TRUE(Finish(next.WhoAmI()).Success);
    for (const int file : {deaf, visitor, guest}) close(file);
}

TEST_F(Http, WhoQuitsDoesNotWaitForAName)
{
    {
        RecordingAdapter lost("https://hangs.example");
        const auto request = lost.WhoAmI();
        // The adapter has to be destroyed while the lookup is under way, not before it.
        ASSERT_TRUE(RunUntil([] { return hangingLookup.hasBegun.load(); }));
    }
    // Still false, so the destructor did not wait. Then the lookup is let go and waited for, so
    // that it does not run on into other tests.
    EXPECT_FALSE(hangingLookup.hasEnded);
    hangingLookup.mayEnd = true;
    EXPECT_TRUE(RunUntil([] { return hangingLookup.hasEnded.load(); }));
}

TEST_F(Http, ATokenGoesOnlyWhereItIsSafe)
{
    // The first certificate is not in the trusted file, the second is but has another name than
    // localhost, and only the third fits in both ways.
    Peer unknown("localhost"), other("other.example"), friendly("localhost");
    const std::string trusted = testing::TempDir() + "trusted.pem";
    std::ofstream(trusted) << other.CertificateText() << friendly.CertificateText();
    setenv("SSL_CERT_FILE", trusted.c_str(), 1);
    for (Peer* server : {&unknown, &other, &friendly}) {
        RecordingAdapter secure(Format("https://localhost:{0}", server->Port()));
        // The token is handed over without a request, so a count of 0 further down means that
        // nothing at all was sent to the wrong server.
        Finish(secure.HandleLoginResponse(FromJson<ServerResponse<QuennoriaToken>>(SignInText("secret"))));
        EXPECT_EQ(Finish(secure.WhoAmI()).Success, server == &friendly);
        if (server == &friendly) {
            server->AnswerCalls(R"({"success":true})");
            Finish(secure.Connect());
            // A TLS record holds at most 16 KiB, so this text needs at least seven of them.
            EXPECT_TRUE(Finish(secure.SetFCMToken(std::string(100'000, 'x'))).Success);
        } else {
            EXPECT_THROW(Finish(secure.Connect()), LineError);
            EXPECT_EQ(errors.back(), LineError::UNTRUSTED);
            EXPECT_EQ(server->Requests().size(), 0u);
        }
    }
    unsetenv("SSL_CERT_FILE");

    // This address is reserved for documentation. Plain http to it is refused even though this
    // adapter has no token yet.
    RecordingAdapter plain("http://192.0.2.1");
    Finish(plain.WhoAmI());
    EXPECT_EQ(errors.back(), LineError::NEEDS_TLS);

    // In the raw string these are JSON escapes, which turn into a real line break when the answer
    // is read. In a header the token would then begin a second one, so the call has to fail before
    // anything is sent: only the sign-in is counted.
    SignIn(R"(a\r\nInjected: yes)");
    EXPECT_FALSE(Finish(adapter.WhoAmI()).Success);
    EXPECT_EQ(peer.Requests().size(), 1u);
}

TEST_F(Http, ASignInIsTakenOverAndLastsUntilItsTime)
{
    SignIn();
    EXPECT_EQ(adapter.storedToken, "first-token");
    EXPECT_EQ(adapter.cachedUser.value().Alias, "Ada");
    // A sign-in that is refused must leave the one before it in force.
    peer.Answer("/api/auth/login_fake", {R"({"Success":false})"});
    Finish(adapter.LoginFake({}));
    Pass(3599);
    Finish(adapter.EnsureAuthenticatedAsync());
    Finish(adapter.GetTribeRatingsHttp());
    EXPECT_EQ(adapter.logins, 0);
    // 3599 + 1 = 3600 seconds: the token is over exactly now, and the provider asks for a new
    // sign-in. It brings none, but the user and the old header stay.
    Pass(1);
    EXPECT_EQ(Finish(adapter.AccessTokenProvider()), std::nullopt);
    EXPECT_EQ(adapter.logins, 1);
    EXPECT_TRUE(adapter.ClientUserData->User);
    EXPECT_EQ(adapter.BackendHttpClient->Authorization, "Bearer first-token");

    // What the sign-in itself throws reaches the caller as it is, not as an envelope.
    adapter.signIn = []() -> PendingResponse<QuennoriaToken> { throw std::domain_error("No shop"); };
    EXPECT_THROW(Finish(adapter.GetTribeRatingsHttp()), std::domain_error);
}

TEST_F(Http, ATokenLastsByTheServersClock)
{
    const std::string answer = SignInText("a-token"), length = Format("Content-Length: {0}\r\n", answer.size());
    const DateTime noon = Clock::UtcNow();
    peer.Answer("/api/auth/login_fake", {answer, "200 OK", Format("Server-Time: {0}\r\n{1}", noon, length)});
    // The device's clock is 1.5 hours behind the server's or 25 hours ahead of it; either way the
    // token has to last the same 3600 seconds from the answer.
    for (const double hours : {-1.5, 25.0}) {
        Clock::Freeze(noon + TimeSpan::FromHours(hours));
        ASSERT_TRUE(Finish(adapter.LoginFake({})).Success);
        Pass(3599);
        EXPECT_TRUE(adapter.IsAuthenticated()) << hours;
        Pass(1);
        EXPECT_FALSE(adapter.IsAuthenticated()) << hours;
    }
}

TEST_F(Http, NoTokenGetsIntoALog)
{
    std::string answer = SignInText("second-token");
    // Without its Alias the answer cannot be read, although it has a token in it. The log may then
    // tell its size but not quote it, as it does for other unreadable answers.
    answer.replace(answer.find("Alias"), 5, "Other");
    peer.Answer("/api/auth/whoami", {SignInText("first-token")});
    peer.AnswerCalls("{}");
    Connect();
    Finish(adapter.LogStatus());
    Finish(adapter.SetFCMToken("push-token"));
    peer.Answer("/api/auth/login_fake", {answer});
    EXPECT_EQ(Finish(adapter.LoginFake({})).ErrorCode, ErrorCode::ConnectionError);
    EXPECT_THAT(errors, ElementsAre(Format("Failed to deserialize response data: {0} bytes", answer.size())));
    // All three tokens end in "-token", so one search finds any of them.
    for (const auto& lines : {adapter.log, adapter.hubLog}) EXPECT_THAT(lines, testing::Not(Contains(HasSubstr("-token"))));
    for (const Peer::Request& request : peer.Requests()) EXPECT_THAT(request.target, testing::Not(HasSubstr("-token")));
}

TEST_F(Http, ALogoutLeavesANewerSignInAlone)
{
    SignIn();
    peer.Answer("/api/auth/logout", {.isHeld = true});
    const auto logout = adapter.Logout();
    // The user is forgotten at once, before the server has answered.
    EXPECT_FALSE(adapter.ClientUserData);
    ASSERT_TRUE(RunUntil([&] { return peer.Requests().size() == 2; }));
    EXPECT_EQ(peer.Requests().back().headers["authorization"], "Bearer first-token");
    SignIn("second-token");
    // Lets the held logout end after the newer sign-in; clearing the token only now would throw
    // away the second one.
    peer.Answer("/api/auth/logout", {});
    Finish(logout);
    Finish(adapter.WhoAmI());
    EXPECT_EQ(peer.Requests().back().headers["authorization"], "Bearer second-token");
}

TEST(BackendHelpers, BatchesStrictReadingAndTheConsole)
{
    EXPECT_EQ(EnumerableExtensions::Batch(std::vector{1, 2, 3}, 2), (std::vector<std::vector<int>>{{1, 2}, {3}}));

    using Searches = std::vector<std::optional<SearchUsersBindingModel>>;
    // A list may hold null, and a property may be null, but it has to be there: leaving out
    // searchString throws.
    EXPECT_EQ(
        RequireObjectPropertiesContractResolver::Read<Searches>(R"([null,{"searchString":null,"allowCrossPlay":true}])").size(),
        2u);
    EXPECT_THROW(RequireObjectPropertiesContractResolver::Read<Searches>(R"([{"allowCrossPlay":true}])"), JsonError);

    const auto [response, text] =
        BackendHttpClient().CreateDataResponseWithSourceData<NewsObject>({.StatusCode = 500, .Body = "Oh"});
    EXPECT_FALSE(response.Data);
    EXPECT_EQ(text, "Oh");

    testing::internal::CaptureStdout();
    const auto logger = ConsoleLoggerProvider().CreateLogger("Hub");
    logger->Log(LogLevel::Warning, "Late", nullptr);
    logger->Log(LogLevel::None, "Never", nullptr);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "[Hub], 0, Late, \n");
}
