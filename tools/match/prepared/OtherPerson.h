#pragma once

#include "backend/client/BackendAdapter.h"
#include "base/Format.h"

/// The data of an answer; throws when the server has refused.
template<class T, class Content> Task<Content> Granted(Task<ServerResponse<T, Content>> request)
{
    ServerResponse<T, Content> response = co_await request;
    if (!response.Success)
        throw std::runtime_error(Format("the server says {0}: {1}", response.ErrorCode, response.ErrorMessage.value_or("")));
    co_return std::move(response.Data).value_or(Content());
}

/// How scripts and tests come by an online match.
namespace OnlineMatches {

/// --name TEXT, --bots N, --size N, --mode glory|might, --minutes N, --live. Throws on any other word.
CreateLobbyBindingModel Describe(const std::string& name, std::vector<std::string> options);
/// Only friends can be invited. The first one asks; nothing happens if they are friends already.
Task<> Befriend(BackendAdapter& one, BackendAdapter& other);
/// Its link works, so nobody needs an invitation.
Task<Guid> OpenLobby(BackendAdapter& host, CreateLobbyBindingModel lobby);
Task<> Join(BackendAdapter& guest, Guid lobby);
/// All three steps; the host moves first. The match has the lobby's id.
Task<Guid> Start(BackendAdapter& host, std::vector<BackendAdapter*> guests, CreateLobbyBindingModel lobby);

} // namespace OnlineMatches

/// Somebody else at the same server, without a window, who listens to nothing and does as told. What fails throws.
///
///     OtherPerson bo("Bo", address);
///     co_await bo.Login(true, true);
///     const Guid match = co_await OnlineMatches::Start(bo, {&player}, OnlineMatches::Describe("Duel", {}));
///     co_await bo.Move(match);
class OtherPerson : public BackendAdapter {
public:
    /// The same name is the same account.
    OtherPerson(std::string name, const std::string& address);
    ~OtherPerson() override { LetGo(); }

    const std::string account;
    std::string name; // at the next sign-in

    Guid Id() const { return ClientUserData.value().User.value().QuennoriaId; }
    /// Plays as a computer player would until the turn has passed, or so many commands.
    Task<> Move(Guid match, int32_t maxCommands = 1000);

    Task<> Login(bool connect, bool silent) override;
    Task<> CacheUserProfileData(QuennoriaUserViewModel) override { co_return; }
    Task<> StoreJwtToken(std::string) override { co_return; }
    Task<std::optional<std::string>> LoadJwtToken() override { co_return std::nullopt; }
    Task<> OnReconnecting(std::exception_ptr) override { co_return; }
    Task<> OnClosed(std::exception_ptr) override { co_return; }
#define ROW(NAME, ...)                                                                                                           \
    Task<> NAME(__VA_ARGS__) override { return Ignore(); }
    HUB_CALLBACKS(ROW)
#undef ROW

private:
    static Task<> Ignore() { co_return; }
};
