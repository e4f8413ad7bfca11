/*
 * Puts an adapter in front of a peer that runs in the same process, with a line between them that
 * can be made to fail. Connect signs in first, because the hub is opened by an adapter that
 * already holds a token. HasBeenTold waits on what reached the adapter, HasHeard on what reached
 * the peer. Time stands still until Pass moves it.
 */
#pragma once

#include "backend/client/ServerResponseHelpers.h"
#include "backend/client/line/HubConnection.h"
#include "base/Clock.h"
#include "tests/backend/client/Peer.h"
#include "tests/support/FaultyLine.h"
#include "tests/support/RecordingAdapter.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// An adapter, a peer and a faulty line between them, on a frozen clock.
class LineTest : public testing::Test {
protected:
    static constexpr const char* ID = "0a1b2c3d-0000-4000-8000-00000000000f";
    static constexpr const char* NEGOTIATE = "/gamehub/negotiate";

    LineTest()
    {
        Clock::Freeze(DateTime({2030, 1, 1, 0, 0, 0}));
        // Members are built before this body runs, and the destructor clears the hook before
        // errors is destroyed.
        ServerResponseHelpers::OnError = [this](const std::exception& error) { errors.push_back(error.what()); };
    }
    ~LineTest() override
    {
        ServerResponseHelpers::OnError = nullptr;
        Clock::Thaw();
    }

    static std::string UserText() { return Format(R"({{"QuennoriaId":"{0}","UserName":"ada","Alias":"Ada"}})", ID); }
    /// The answer to a sign-in, with a token that lasts an hour.
    static std::string SignInText(const std::string& token)
    {
        return Format(R"({{"Success":true,"Data":{{"User":{0},"JwtToken":"{1}","ExpiresAt":"{2}"}}}})", UserText(), token,
                      Clock::UtcNow() + TimeSpan::FromHours(1));
    }
    static std::string Notice(const std::string& text)
    {
        // The text goes into the JSON unescaped, so it must hold no quotes or backslashes. The
        // byte 0x1E ends each hub message.
        return R"({"type":1,"target":"OnNotify","arguments":[")" + text + "\"]}\x1E";
    }

    void SignIn(const std::string& token = "first-token")
    {
        peer.Answer("/api/auth/login_fake", {SignInText(token)});
        ASSERT_TRUE(Finish(adapter.LoginFake({})).Success);
    }
    void Connect()
    {
        SignIn();
        Finish(adapter.Connect());
    }
    bool HasBeenTold(size_t count)
    {
        return RunUntil([&] { return adapter.told.size() >= count; });
    }
    bool HasHeard(size_t count)
    {
        return RunUntil([&] { return peer.Messages().size() >= count; });
    }
    /// Turns the clock, and does what has become due.
    static void Pass(double seconds)
    {
        Clock::Advance(TimeSpan::FromSeconds(seconds));
        Loop::Current().Run();
    }

    // The order matters: the line needs the peer's port and the adapter needs the line's address.
    Peer peer;
    FaultyLine line{peer.Port()};
    RecordingAdapter adapter{line.Address()};
    std::vector<std::string> errors;
};
