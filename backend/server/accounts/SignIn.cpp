/*
 * Signs players in and out, and makes and removes their accounts. Each way of signing in boils
 * down to a secret and a name, which Admit turns into an account and a new token. The hash of the
 * secret leads to the account through the logins table, so the same secret finds the same player
 * again. The tokens table holds hashes with an expiry, and later calls are matched to an account
 * through it. Connections are ended only after the call.
 */
#include "backend/server/accounts/SignIn.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Friends.h"
#include "backend/server/accounts/Names.h"
#include "backend/server/events/Events.h"
#include "backend/server/lobbies/Gatherings.h"
#include "backend/server/lobbies/Lobbies.h"
#include "backend/server/lobbies/Matchmaking.h"
#include "backend/server/weekly/Attempts.h"
#include "base/Base64.h"
#include "base/Clock.h"
#include "base/Text.h"

#include <openssl/rand.h>
#include <openssl/sha.h>

namespace Server::SignIn {

static constexpr size_t SECRET_SIZE = 32;
static constexpr int32_t MAX_NAME_LETTERS = 25;
static constexpr int32_t FIRST_RATING = 1000;
static constexpr TimeSpan TOKEN_LIFE = TimeSpan::FromDays(1);

static Bytes RandomBytes(size_t count)
{
    Bytes bytes(count);
    // Anything but 1 means that OpenSSL could not fill the buffer, which would then still hold
    // zeros and make a secret that can be foretold.
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) throw std::runtime_error("There are no random bytes");
    return bytes;
}

Bytes NewSecret() { return RandomBytes(SECRET_SIZE); }

// Logins and tokens are stored and looked up by this hash alone, so changing it would cut every
// player off from their account.
Bytes HashOf(std::string_view secret)
{
    Bytes hash(SHA256_DIGEST_LENGTH);
    SHA256(reinterpret_cast<const uint8_t*>(secret.data()), secret.size(), hash.data());
    return hash;
}

// Compares the expiry itself, because an expired row stays in the table until the next sign-in
// clears it.
std::optional<Guid> AccountOf(Service& service, const std::string& token)
{
    const auto rows = service.store.database.Run("SELECT account FROM tokens WHERE hash = ? AND expires > ?",
                                                 {HashOf(token), Clock::UtcNow().Ticks()});
    return rows.empty() ? std::nullopt : std::optional(rows[0].Id(0));
}

// Does not look at the expiry, unlike AccountOf: a token counts as known for as long as its row is
// there.
bool IsKnown(Service& service, const Bytes& tokenHash)
{
    return !service.store.database.Run("SELECT 1 FROM tokens WHERE hash = ?", {tokenHash}).empty();
}

static std::string AliasOf(std::string_view name)
{
    const std::string alias = PlainName(name, MAX_NAME_LETTERS);
    return alias.empty() ? "Anonymous" : alias;
}

// Gathers what follows the alias in each user name that begins with it, ignoring ASCII case, and
// takes the first free number from 2 on. With "Ann", "ann2" and "Anna" present, the endings are
// "", "2" and "a", so a new Ann becomes "Ann3".
static std::string FreeUserName(Call& call, const std::string& alias)
{
    std::set<std::string> taken;
    for (const auto& [id, account] : call.store.accounts.InMemory())
        if (account.User.UserName->size() >= alias.size() &&
            EqualIgnoringAsciiCase(account.User.UserName->substr(0, alias.size()), alias))
            taken.insert(account.User.UserName->substr(alias.size()));
    std::string number;
    for (int32_t next = 2; taken.contains(number); ++next) number = std::to_string(next);
    return alias + number;
}

static std::string FreeFriendCode(Call& call)
{
    for (;;) {
        std::string code;
        // Each byte gives one letter from a to z: 27 leaves the remainder 1 and becomes "b". A
        // code that somebody already has is thrown away and drawn again.
        for (const uint8_t byte : RandomBytes(QuennoriaUserViewModel::FRIEND_CODE_LENGTH))
            code += static_cast<char>('a' + byte % 26);
        const auto hasIt = [&](const auto& entry) { return entry.second.User.FriendCode == code; };
        if (std::ranges::none_of(call.store.accounts.InMemory(), hasIt)) return code;
    }
}

// Refuses once the address has reached the limit: with a limit of 5, the sixth account is turned
// down until the tally forgets an earlier one. The new one is added after the call. Calls without
// an address are not counted.
static void CountNewAccount(Call& call)
{
    if (call.address.empty()) return;
    if (call.service.newAccounts.Count(call.address, call.now) >= call.service.options.limits.accountsPerHour)
        Refuse(ErrorCode::LoginFailed, "Too many new players have come from your network. Try again in an hour.");
    call.Afterwards([&call] { call.service.newAccounts.Add(call.address, call.now); });
}

static Guid MakeAccount(Call& call, const Bytes& hash, const std::string& alias, std::optional<Guid> proposedId)
{
    CountNewAccount(call);
    // A proposed id is taken only if it is not empty and no account has it yet; otherwise a new
    // one is made, so an existing account is never overwritten.
    const Guid id = proposedId && !proposedId->IsEmpty() && !call.store.accounts.Find(*proposedId) ? *proposedId : Guid::New();
    QuennoriaUserViewModel user{.QuennoriaId = id, .UserName = FreeUserName(call, alias), .FriendCode = FreeFriendCode(call)};
    user.MultiplayerRating = user.Elo = FIRST_RATING;
    user.NumFriends = user.NumGames = user.NumMultiplayergames = 0;
    user.Victories.emplace();
    user.Defeats.emplace();
    call.store.accounts.Add({.User = user});
    // Ties the hash of the secret to the account. Without this row the next sign-in would make yet
    // another account.
    call.store.database.Run("INSERT INTO logins VALUES (?, ?)", {hash, id.ToString()});
    return id;
}

// The one way to a token. It finds or makes the account, brings its name, game version and login
// date up to date, and then issues a token that lasts a day.
static QuennoriaToken Admit(Call& call, const LoginBaseBindingModel& request, Platform platform, std::string_view secret,
                            std::string_view name, std::optional<Guid> proposedId = {})
{
    Database& database = call.store.database;
    const Bytes hash = HashOf(secret);
    const std::string alias = AliasOf(name);
    const auto known = database.Run("SELECT account FROM logins WHERE hash = ?", {hash});
    const Guid id = known.empty() ? MakeAccount(call, hash, alias, proposedId) : known[0].Id(0);

    QuennoriaUserViewModel& user = call.store.accounts.Change(id).User;
    // A name of "\nAnn" makes a new account Ann but leaves an existing alias alone. A new account
    // has no alias before this point, so it gets one in either case.
    const bool keepsName = user.Alias && name.starts_with('\n'); // behind a line break it is for new accounts
    const bool isRenamed = !keepsName && std::exchange(user.Alias, alias) != alias;
    // This record carries the name a second time and must follow the alias.
    if (user.CmUserData) user.CmUserData->UserName = user.Alias;
    user.GameVersions = {{platform, request.GameVersion.value_or(0)}};
    user.LastLoginDate = call.now;
    if (isRenamed) Accounts::TellOfChange(call, id);

    // The token itself goes to the client only; the table gets its hash. Every sign-in adds a
    // token and leaves the account's other valid ones in force, so several devices can be signed
    // in.
    const std::string token = ToBase64(NewSecret());
    const DateTime expiry = call.now + TOKEN_LIFE;
    database.Run("DELETE FROM tokens WHERE expires <= ?", {call.now.Ticks()});
    database.Run("INSERT INTO tokens VALUES (?, ?, ?)", {HashOf(token), id.ToString(), expiry.Ticks()});
    return {.User = user, .JwtToken = token, .ExpiresAt = expiry};
}

QuennoriaToken WithTicket(Call& call, const SteamLoginBindingModel& request)
{
    const Bytes ticket = request.SteamAuthTicket ? request.SteamAuthTicket->Data.value_or(Bytes()) : Bytes();
    if (ticket.size() < SECRET_SIZE) Refuse(ErrorCode::SteamAuthenticationFailed, "Your ticket is not valid.");
    const std::string text(ticket.begin(), ticket.end());
    // The first 32 bytes are the secret and the rest is the name: a ticket of 40 bytes has a name
    // of 8. With exactly 32 the name is empty and becomes "Anonymous". The prefix keeps these
    // secrets apart from those that Believe builds.
    return Admit(call, request, Platform::Steam, "ticket:" + text.substr(0, SECRET_SIZE), text.substr(SECRET_SIZE));
}

// Takes the identity at its word, which is why it refuses unless test logins are switched on. The
// kind in front keeps equal identities from different platforms in different accounts.
static QuennoriaToken Believe(Call& call, const LoginBaseBindingModel& request, Platform platform, const std::string& kind,
                              const std::optional<std::string>& identity, const std::optional<std::string>& name)
{
    if (!call.service.options.testLogins || !identity)
        Refuse(ErrorCode::LoginFailed, "This server does not take this way of signing in.");
    // An identity that reads as a Guid is also proposed as the id of a new account.
    return Admit(call, request, platform, kind + ':' + *identity, name.value_or(""), Guid::Parse(*identity));
}

QuennoriaToken AsFake(Call& call, const LoginFakeBindingModel& request)
{
    // Without a proposed id the user name is the identity, so signing in with the same name leads
    // to the same account.
    const bool hasId = !request.ProposedUserId.value_or("").empty();
    return Believe(call, request, request.Platform, "fake", hasId ? request.ProposedUserId : request.UserName, request.UserName);
}

QuennoriaToken WithGooglePlay(Call& call, const LoginGooglePlayBindingModel& request)
{
    return Believe(call, request, Platform::Android, "android", request.AuthCode, request.AuthCode);
}

QuennoriaToken WithNintendo(Call& call, const LoginNintendoServiceAccountBindingModel& request)
{
    // A client that does not say counts as one without multiplayer support.
    const bool playsOnline = request.HasMultiplayerSupport.value_or(false);
    const Platform platform = playsOnline ? Platform::NintendoSwitchWithMultiplayer : Platform::NintendoSwitchWithoutMultiplayer;
    QuennoriaToken token = Believe(call, request, platform, "console", request.NsaIdToken, request.Nickname);
    token.HasNintendoSwitchOnline = playsOnline;
    return token;
}

QuennoriaToken WithTesla(Call& call, const LoginTeslaBindingModel& request)
{
    return Believe(call, request, Platform::Tesla, "car", request.UserId, request.UserName);
}

QuennoriaToken WithGameCenter(Call& call, const LoginGameCenterBindingModel& request)
{
    return Believe(call, request, Platform::Ios, "ios", request.TeamPlayerId ? request.TeamPlayerId : request.GameCenterId,
                   request.Username);
}

// Shares the kind "ios" with the older request, so the same TeamPlayerId reaches the same account
// through either of them.
QuennoriaToken WithGameCenterV2(Call& call, const LoginGameCenterV2BindingModel& request)
{
    return Believe(call, request, Platform::Ios, "ios", request.TeamPlayerId ? request.TeamPlayerId : request.GamePlayerId,
                   request.Username);
}

QuennoriaToken WhoAmI(Call& call)
{
    // Hands back the caller's present token with the expiry it already had; asking does not
    // prolong it.
    const auto rows = call.store.database.Run("SELECT expires FROM tokens WHERE hash = ?", {HashOf(call.token)});
    if (rows.empty()) Refuse(ErrorCode::LoginFailed, "You have signed out.");
    return {.User = Accounts::Require(call, call.caller).User, .JwtToken = call.token, .ExpiresAt = DateTime(rows[0].Number(0))};
}

/// Those of one token, or all.
static void EndConnections(Call& call, std::optional<Bytes> tokenHash)
{
    // The hash is captured by value, since the parameter is gone when this runs. Given none, it
    // ends all connections of the caller.
    call.Afterwards([&call, tokenHash] {
        for (Connection* const connection : call.connections.Of({call.caller}))
            if (!tokenHash || connection->tokenHash == tokenHash) call.connections.End(*connection, "You have signed out.");
    });
}

// Ends this token and the connections made with it; the player's other devices stay signed in.
void Logout(Call& call)
{
    call.store.database.Run("DELETE FROM tokens WHERE hash = ?", {HashOf(call.token)});
    EndConnections(call, HashOf(call.token));
}

// Everything that leaves or forgets runs while the account still exists, since Friends::Remove,
// for one, looks it up and changes it. Only then do the rows and the account itself go.
void RemoveSelf(Call& call)
{
    Events::Forget(call);
    Matchmaking::LeaveAll(call);
    Lobbies::LeaveAll(call);
    Gatherings::LeaveAll(call);
    Attempts::Forget(call);
    // List returns a copy, so the friendships can be removed while going through it. It covers
    // open and rejected requests too, which also have to leave the other accounts.
    for (const QuennoriaFriendViewModel& other : Friends::List(call)) Friends::Remove(call, {other.User->QuennoriaId});
    for (const char* const statement : {"DELETE FROM tokens WHERE account = ?", "DELETE FROM logins WHERE account = ?",
                                        "DELETE FROM highscores WHERE account = ?"})
        call.store.database.Run(statement, {call.caller.ToString()});
    call.store.accounts.Remove(call.caller);
    EndConnections(call, std::nullopt);
}

} // namespace Server::SignIn
