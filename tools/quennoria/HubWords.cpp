/*
 * Gives scripts words for the list of matches and for lobbies, and gives other people the verbs
 * that act on lobbies. Keys tie them together: Host and Search bind a key to an id with GiveKey,
 * and the other words turn it back with IdOfKey, so a key has to be given before it is used. The
 * list is read from the controls on the screen, so these checks see what the player sees. Host
 * serves the player and other people alike, as it takes the backend to act through.
 */
#include "tools/quennoria/HubWords.h"

#include "base/Clock.h"
#include "client/core/GameManager.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/multiplayer/matches/rows/MatchRow.h"
#include "client/multiplayer/matches/rows/TurnTime.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "stage/canvas/text/Markup.h"
#include "tools/match/prepared/Idle.h"
#include "tools/match/prepared/OtherPerson.h"
#include "tools/quennoria/HandWords.h"
#include "tools/quennoria/OnlineWords.h"

#include <sys/socket.h>

namespace {

// ---- The list

Object& ListOnScreen()
{
    // Looked up at every call, as the screen may have changed since the last one.
    Object* const list = UIManager::Instance->GetCurrentScreen()->object.Find("List/Content");
    if (!list) throw std::runtime_error("there is no list on the screen");
    return *list;
}

Task<> PressRow(Words words)
{
    // `clock` may stand before or after the row. It is taken out here, so that exactly one word
    // has to remain.
    const bool isClock = std::erase(words, "clock");
    RequireCount(words, 1);
    const std::function<Object&()> find = [which = words[0], isClock]() -> Object& {
        const std::vector<MatchRow*> rows = ListOnScreen().Below<MatchRow>();
        // A word of digits alone is a place, counted from 1: `row 2` is rows[1]. Anything else is
        // a key, whose id is the name of the row's parent. So a key made of digits cannot be used
        // here.
        const bool isByPlace = which.find_first_not_of("0123456789") == which.npos;
        for (size_t i = 0; i < rows.size(); ++i)
            if (isByPlace ? std::to_string(i + 1) == which : rows[i]->object.Parent()->name == IdOfKey(which).ToString())
                return isClock ? rows[i]->accessory->object : rows[i]->object;
        throw std::runtime_error("there is no row " + which);
    };
    co_await PressWithHand(find);
}

/// Its name stands there as it was typed, on one line, and it is as high as any other.
bool IsPlain(const MatchRow& row)
{
    constexpr float HEIGHT = 64;
    // The name is read as markup on purpose: if a player's typing were taken for tags, links,
    // objects or sizes would turn up here. For the line, the last letter is enough, as those
    // before it cannot stand lower; an empty name passes.
    const Markup name(row.nameLabel->text);
    const auto& letters = row.nameLabel->Characters();
    return row.object.Parent()->Get<Box>()->Local().height == HEIGHT && name.links.empty() && name.objects.empty() &&
           std::ranges::all_of(name.looks, [](const auto& look) { return look.size == 0; }) &&
           (letters.empty() || letters.back().line == 0);
}

/// What a word for a row asks of it: to be that of a key, or to read the text of one.
bool IsRowOf(const std::string& word, const MatchRow& row)
{
    // A word that is no key of a text is the key of a match, or a * that fits any row.
    if (!Localization::HaveKey(word)) return word == "*" || row.object.Parent()->name == IdOfKey(word).ToString();
    const std::string text = Localization::Get(word);
    // What is filled in between the first { and the last } is not compared: for "Turn {0} of {1}!"
    // the row has to begin with "Turn " and end with "!". Without braces, both halves are the
    // whole text.
    return row.infoLabel->text.starts_with(text.substr(0, text.find('{'))) &&
           row.infoLabel->text.ends_with(text.substr(text.rfind('}') + 1));
}

/// Empty when it is as the words say; else how it is.
std::string CompareList(const Words& words)
{
    std::string shown;
    size_t count = 0;
    bool isSame = true;
    for (const Object* const child : ListOnScreen().Children()) {
        const HeaderRow* const header = child->Get<HeaderRow>();
        const std::vector<MatchRow*> rows = child->Below<MatchRow>();
        // Children that are neither a header nor hold a row take up no word.
        if (!header && rows.empty()) continue;
        shown += header ? Format(" {0}", header->label->Key())
                        : Format(" [{0}: {1}]", rows[0]->nameLabel->text, rows[0]->infoLabel->text);
        // Past the last word a * stands in, so nothing is read beyond the end; the surplus shows
        // in `count`.
        const std::string word = count < words.size() ? words[count] : "*";
        // A difference does not end the loop, because the message has to show the whole list. Rows
        // have to be plain too, whatever their word is.
        isSame &= header ? header->label->Key() == word : IsRowOf(word, *rows[0]) && IsPlain(*rows[0]);
        ++count;
    }
    // The count catches a list that is too short, which no comparison above would notice.
    return isSame && count == words.size() ? "" : "another list than" + shown;
}

Task<> ExpectList(Words words)
{
    constexpr double PATIENCE = 30;
    const double end = Clock::Seconds() + PATIENCE;
    // Compares at least once, and then each turn, since the list may still be loading. The message
    // tells how the list looked at the last try.
    for (std::string complaint; !(complaint = CompareList(words)).empty();) {
        if (Clock::Seconds() > end) throw std::runtime_error("waited for " + complaint);
        co_await Script::NextTurn();
    }
}

Task<> WaitUntilOverdue(Words words)
{
    RequireCount(words, 2);
    const RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    const Guid id = IdOfKey(words[0]);
    // Has to come before the summary is dereferenced below.
    if (!games.TryGetGameSummaryViewModel(id)) throw std::runtime_error("the match is not listed");
    const TurnTime time = TurnTime::Of(*games.TryGetGameSummaryViewModel(id), games.TryGetCurrentParticipator(id));
    // Any second word but `half` means the deadline. A match without such a time fails at value().
    // The extra 1.5 seconds lead past the moment itself: for 12:00:00, it waits until 12:00:01.5.
    const DateTime moment = (words[1] == "half" ? time.halfTime : time.deadline).value() + TimeSpan::FromSeconds(1.5);
    while (Clock::UtcNow() < moment) co_await Script::NextTurn();
}

void ExpectNoSocket(const Words&)
{
    // Starts behind the three standard streams. getsockname fails for whatever is closed or no
    // socket, and local sockets are let through, as only the two internet families count.
    for (int file = 3; file < 1024; ++file) {
        sockaddr_storage place{};
        socklen_t size = sizeof place;
        if (getsockname(file, reinterpret_cast<sockaddr*>(&place), &size) == 0 &&
            (place.ss_family == AF_INET || place.ss_family == AF_INET6))
            throw std::runtime_error("a socket is open");
    }
    // A connection that was tried and closed again leaves no socket, but it leaves its mark here.
    if (QuennoriaBackendAdapter::Instance().ConnectionStatus != ConnectionStatus::None)
        throw std::runtime_error("it has tried to connect");
}

// ---- Lobbies

/// The words are a key and its options.
CreateLobbyBindingModel RoomyLobbyOf(Words words)
{
    if (words.empty()) throw std::invalid_argument("a key belongs behind it");
    CreateLobbyBindingModel lobby = OnlineMatches::Describe(words[0], {words.begin() + 1, words.end()});
    // The host takes one of the seats: a map for 4 leaves 3 opponents.
    lobby.OpponentCount =
        static_cast<int16_t>(LobbyPopup::MaxPlayers({.MapPreset = lobby.MapPreset, .MapSize = lobby.MapSize}) - 1);
    return lobby;
}

Task<> Host(BackendAdapter& host, Words words, bool invitesPlayer)
{
    CreateLobbyBindingModel lobby = RoomyLobbyOf(words);
    // They become friends before the lobby is opened, so the invitation in it already goes to a
    // friend.
    if (invitesPlayer) co_await OnlineMatches::Befriend(QuennoriaBackendAdapter::Instance(), host);
    if (invitesPlayer) lobby.Invitations->push_back({.UserId = AccountManager::PlayerAccountId()});
    // The invitation is part of what the lobby is opened with, so there is no moment at which it
    // exists without one. The key is given only after that, as the id comes from the server.
    const Guid id = co_await OnlineMatches::OpenLobby(host, lobby);
    GiveKey(words[0], id);
}

Task<> Peek(Words words)
{
    RequireCount(words, 1);
    // The lobby is fetched with the player's own account and not taken from the list, so it need
    // not be listed.
    const GetLobbyBindingModel request{IdOfKey(words[0])};
    const LobbyGameViewModel lobby = co_await Granted(QuennoriaBackendAdapter::Instance().GetLobby(request));
    LobbyPopup::Open(lobby);
}

// Works out the type of the answer from the request, so verbs with different answers can share
// AskAboutLobby. The request is taken by value and so lives as long as the task.
template<class Answer> Task<> Insist(PendingResponse<Answer> request) { co_await Granted(request); }

template<class Ask> Task<> AskAboutLobby(OtherPerson& person, Words words, Ask ask)
{
    RequireCount(words, 1);
    co_await AccountManager::RefreshFriendsStatuses(); // what the player has sent is shown before the server has it
    co_await Insist(ask(person, IdOfKey(words[0])));
}

/// For a verb that is one request about the lobby of a key.
void AddLobbyVerb(std::string verb, auto ask)
{
    // `ask` is copied into the verb, which runs long after this function has returned, and copied
    // again into the task.
    AddVerbOfOther(std::move(verb), [ask](OtherPerson& person, Words words) { return AskAboutLobby(person, words, ask); });
}

/// With a key, somebody has to be found at once.
Task<> Search(OtherPerson& person, Words words)
{
    // In minutes: 24 times 60.
    constexpr int32_t A_DAY = 1440;
    const SubmitMatchmakingBindingModel wish{
        .Version = VersionManager::GAME_VERSION, .TimeLimit = A_DAY, .Platform = QuennoriaBackendAdapter::GetCurrentPlatform()};
    const MatchmakingSubmissionViewModel answer = co_await Granted(person.SubmitMatchmakingRequest(wish));
    // Without a key the answer is not looked into, and the search may go on. With one, a missing
    // lobby is an error at value().
    if (!words.empty()) GiveKey(words[0], answer.MatchmakingGameSummaryViewModel->LobbyId.value());
}

} // namespace

void AddHubWords()
{
    Script::AddWord("row", &PressRow);
    Script::AddWord("listed", &ExpectList);
    Script::AddWord("overdue", &WaitUntilOverdue);
    Script::AddWord("unplugged", &ExpectNoSocket);
    Script::AddWord("dismiss", [](const Words&) { DismissAll(); });
    // The player opens this one, so nobody has to be invited.
    Script::AddWord("lobby", [](const Words& words) { return Host(QuennoriaBackendAdapter::Instance(), words, false); });
    Script::AddWord("peek", &Peek);

    AddVerbOfOther("invites", [](OtherPerson& person, Words words) { return Host(person, words, true); });
    AddVerbOfOther("hosts", [](OtherPerson& person, Words words) { return Host(person, words, false); });
    // Joining and declining are the same request; only the flag differs.
    AddLobbyVerb("joins", [](OtherPerson& person, Guid id) { return person.RespondToLobbyInvitation({id, true}); });
    AddLobbyVerb("declines", [](OtherPerson& person, Guid id) { return person.RespondToLobbyInvitation({id, false}); });
    AddLobbyVerb("starts", [](OtherPerson& person, Guid id) { return person.StartLobbyGame({id}); });
    AddLobbyVerb("closes", [](OtherPerson& person, Guid id) { return person.DeleteLobby({id}); });
    AddLobbyVerb("removes", [](OtherPerson& person, Guid id) {
        return person.ModifyPlayersInLobby({.LobbyId = id, .RemovePlayers = std::vector{AccountManager::PlayerAccountId()}});
    });
    AddVerbOfOther("searches", &Search);
}
