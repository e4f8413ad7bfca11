/*
 * Plays a client that opens a new connection for each request and closes it with the answer. The
 * constructor signs in with a ticket and keeps port, token and id; from then on Ask chooses
 * between plain HTTP and the hub by the shape of the row, and the other methods go through it. As
 * no socket outlives a call, a server may be stopped and started in between, provided it returns
 * on the port kept here.
 */
#pragma once

#include "tests/backend/server/Served.h"
#include "tests/support/RawClient.h"

namespace server_test {

namespace O = Operations;

/// Somebody who has no line between two calls, and so minds no leap of the clock and no restart.
struct Guest {
    Guest(const TestServer& server, const std::string& name) : port(server.Port())
    {
        // This first Ask runs while the token is still empty; the answer supplies it for the later
        // ones.
        const QuennoriaToken admitted = Ask(O::LoginSteam, TestServer::TicketOf(name)).Data.value();
        id = admitted.User->QuennoriaId;
        token = *admitted.JwtToken;
    }

    template<class Row, class... A> typename Row::Result Ask(const Row& row, const A&... argument) const
    {
        RawClient client(port, token);
        // Decided at compile time, so a row without a path need not have a verb either. Without an
        // argument the fold yields an empty body.
        if constexpr (requires { row.path; })
            return FromJson<typename Row::Result>(
                client.Ask(row.verb, row.path, (std::string() + ... + ToJson(argument))).second);
        else {
            client.OpenHub();
            client.Send(HubMessages::Call("1", row.name, argument...));
            return client.ReadAnswer().result.value().template Read<typename Row::Result>();
        }
    }
    template<class Row> auto Get(const Row& row) const { return Ask(row).Data.value(); }
    // The row names the argument's type, so callers can pass a bare {…} for it.
    template<class Row> auto Get(const Row& row, const typename Row::Argument& argument) const
    {
        const auto response = Ask(row, argument);
        if (!response.Success)
            throw std::runtime_error(Format("{0} is refused: {1}", row.name, response.ErrorMessage.value_or("")));
        return *response.Data;
    }

    std::string NewCode() const
    {
        const std::string address = *Get(O::StartOauthFlow, {}).Url;
        // Takes what follows the first '=', so "…?code=abc" gives "abc".
        return address.substr(address.find('=') + 1);
    }
    ErrorCode Redeem(const std::string& code) const
    {
        const auto response = Ask(O::ConnectChallengermode, CmConnectChallengermodeBindingModel{.AuthCode = code});
        return response.Success ? ErrorCode::Success : response.ErrorCode;
    }
    TournamentPersonalViewModel In(const Guid& cup) const { return *Get(O::GetTournament, cup).PersonalViewModel; }
    std::optional<TournamentMatchmakingParticipation> InQueue() const
    {
        return Get(O::GetTournamentMatchmakingInfo).OwnParticipation;
    }

    uint16_t port;
    std::string token;
    Guid id;
};

} // namespace server_test
