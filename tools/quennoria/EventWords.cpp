/*
 * Lets scripts check web pages and the ranking, and lets other people enter tournaments and
 * matchmaking queues. Scripts name an event by a key; FindEntry turns it into a name through the
 * answer to "events" and looks for that name in what the server lists. FindTournament and
 * FindQueue note which kind a key is, and FollowEventKey relies on these notes to point the key at
 * the person's match or lobby. So a key leads nowhere until one of the verbs here has looked it
 * up.
 */
#include "tools/quennoria/EventWords.h"

#include "backend/client/line/BackendHttpClient.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/diagnostics/scripts/DirectedWords.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/menus/stats/rows/StatsRowView.h"
#include "client/online/records/ScoreManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UIScreenBase.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/VersionManager.h"
#include "tools/match/prepared/OtherPerson.h"
#include "tools/quennoria/LinkWords.h"
#include "tools/quennoria/OnlineWords.h"

#include <fstream>
#include <set>

namespace {

// ---- Pages

/// From behind the beginning up to one of the ends; empty where there is no beginning.
std::string Between(const std::string& text, const std::string& beginning, const char* ends)
{
    // Each character of `ends` is an end by itself. With "code=" and "&", "a?code=xy&z=1" gives
    // "xy". Where no end follows, the length comes out larger than the rest, and substr stops at
    // the end of the text.
    const size_t found = text.find(beginning), first = found + beginning.size();
    return found == text.npos ? "" : text.substr(first, text.find_first_of(ends, first) - first);
}

/// With a text behind it, the page has to hold that.
Task<> Browse(Words words)
{
    constexpr std::string_view AND = "&#38;";
    // Counts over the whole run, so each page gets a file of its own: page-1.html, then
    // page-2.html.
    static int pages = 0;
    for (Watch watch; !watch.IsOver(ScriptedRun::openedAddress.empty() ? "an address" : "");) co_await Script::NextTurn();
    BackendHttpClient browser;
    // The exchange empties the address, so the next `browse` waits for a new one instead of
    // reading this page again.
    const HttpRequestMessage request{HttpVerb::Get, Uri(std::exchange(ScriptedRun::openedAddress, {}))};
    const HttpResponseMessage page = co_await browser.SendAsync(request);
    // Only the start of the type is compared, because a charset may follow it.
    if (page.StatusCode != 200 || !page.Headers.at("content-type").starts_with("text/html") ||
        page.Body.find("<script") != page.Body.npos)
        throw std::runtime_error(Format("the answer {0} is no plain page", page.StatusCode));
    // Saved before the words are looked for, so the page can be read when one of them is missing.
    std::ofstream(ScriptedRun::FileOfShot(Format("page-{0}", ++pages)).replace_extension(".html")) << page.Body;
    for (const std::string& text : words)
        if (page.Body.find(text) == page.Body.npos) throw std::runtime_error("the page does not say " + text);
    // Only the first such link counts, and it is cut out without its scheme, which is put back
    // below. A page without one leaves this empty, and nothing is followed.
    std::string link = Between(page.Body, "href=\"quennoria:", "\"");
    // Inside the attribute an ampersand is escaped: "a=1&#38;b=2" has to become "a=1&b=2" before
    // the link is handed on.
    for (size_t at; (at = link.find(AND)) != link.npos;) link.replace(at, AND.size(), "&");
    if (!link.empty()) co_await FollowLink("quennoria:" + link);
}

// ---- Highscores

/// The first row is the player's, with that name and the score of the player's best match.
Task<> ExpectRanked(Words words)
{
    RequireCount(words, 1);
    // Asked again at each call, as the rows may come only while the loop below waits.
    const auto rows = [] { return UIManager::Instance->GetCurrentScreen()->object.Below<StatsRowView>(); };
    for (Watch watch; !watch.IsOver(rows().empty() ? "a ranking" : "");) co_await Script::NextTurn();
    // Stays 0 when no tribe has a score, and the row then has to show 0.
    int32_t best = 0;
    for (const TribeData* const tribe : GameStateUtils::GetTribes(VersionManager::GAME_VERSION))
        if (int32_t score = 0; ScoreManager::TryGetTribeScore(tribe->type(), score)) best = std::max(best, score);
    const StatsRowView& row = *rows().front();
    // The value is compared as text, so the expected one goes through FormatNumber too; a bare
    // number would differ wherever digits are grouped.
    if (!row.hightlight->IsActive() || row.labelField->text != "1. " + words[0] ||
        row.valueField->text != LocalizationUtils::FormatNumber(best))
        throw std::runtime_error(
            Format("the first is {0} with {1}, and the player has {2}", row.labelField->text, row.valueField->text, best));
}

// ---- Other people

struct NamedEntry {
    std::string Key, Name;
    FIELDS_OF(NamedEntry, Key, Name);
};
struct NamedEntries {
    std::vector<NamedEntry> Tournaments, Queues;
    FIELDS_OF(NamedEntries, Tournaments, Queues);
};

// What each key was looked up as. A key is entered before the server is asked, so it stays here
// even if the search then fails, and nothing takes it out again.
std::set<std::string> keysOfTournaments, keysOfQueues;

/// The server tells no keys, so an entry is found by its name.
template<class View> Task<View> FindEntry(std::vector<View> listed, std::string key)
{
    // Asked at each search and not kept, since a script may have sent another order through
    // SwapEvents in between.
    const std::string file = co_await DirectedWords::Ask("events");
    const NamedEntries entries = FromJson<NamedEntries>(file);
    // The type of the view picks the list, so the key of a queue is not found among the
    // tournaments. If a key occurs twice, the first entry whose name is listed wins.
    for (const NamedEntry& entry : std::is_same_v<View, TournamentViewModel> ? entries.Tournaments : entries.Queues)
        for (const View& view : listed)
            if (entry.Key == key && view.Name == entry.Name) co_return view;
    throw std::invalid_argument("no event is listed as " + key);
}

Task<TournamentViewModel> FindTournament(OtherPerson& person, std::string key)
{
    keysOfTournaments.insert(key);
    const TournamentListViewModel list = co_await Granted(person.GetTournamentList({}));
    co_return co_await FindEntry(list.Tournaments.value(), key);
}

Task<TournamentMatchmakingQueueViewModel> FindQueue(OtherPerson& person, std::string key)
{
    keysOfQueues.insert(key);
    const auto list = co_await Granted(person.ListMatchmakingQueues());
    co_return co_await FindEntry(list, key);
}

/// The key of an event names the lobby or match that the person has there now.
Task<> FollowEventKey(OtherPerson& person, std::string key)
{
    // Stays as constructed when the key is of neither kind, or when the queue belongs to no
    // tournament.
    TournamentViewModel tournament;
    if (keysOfTournaments.contains(key)) tournament = co_await FindTournament(person, key);
    if (keysOfQueues.contains(key)) {
        const TournamentMatchmakingQueueViewModel queue = co_await FindQueue(person, key);
        if (TournamentOf(queue)) tournament = co_await Granted(person.GetTournament(*TournamentOf(queue)));
    }
    const TournamentPersonalViewModel own = StandingIn(tournament);
    // A match goes before a lobby. With neither, the key keeps what it stood for until now.
    if (const std::optional<Guid> game = own.CurrentMatchId ? own.CurrentMatchId : own.CurrentLobbyId) GiveKey(key, *game);
}

Task<> GetPass(OtherPerson& person, Words)
{
    const CmStartOAuthFlowResponse page = co_await Granted(person.StartOauthFlow({}));
    // The page itself is not visited: the code is taken out of its address and linked directly.
    const std::string code = Between(page.Url.value(), "code=", "&");
    co_await Granted(person.LinkAccountAsync(code));
}

template<bool CONFIRMS> Task<> EnterTournament(OtherPerson& person, Words words)
{
    RequireCount(words, 1);
    const TournamentViewModel tournament = co_await FindTournament(person, words[0]);
    // Both requests have to be of one type to share this variable, which is what lets one template
    // serve two verbs.
    const auto request = CONFIRMS ? person.ConfirmTournament({tournament.Id}) : person.SignupToTournament({tournament.Id});
    co_await Granted(request);
}

template<bool TAKES> Task<> EnterQueue(OtherPerson& person, Words words)
{
    RequireCount(words, 1);
    const TournamentMatchmakingQueueViewModel queue = co_await FindQueue(person, words[0]);
    const auto request = TAKES ? person.RespondTournamentMatchmakingOffer({queue.QueueId, true})
                               : person.JoinTournamentMatchmaking({queue.QueueId});
    co_await Granted(request);
}

Task<> SwapEvents(Words words)
{
    RequireCount(words, 1);
    const std::string order = "events " + words[0];
    co_await DirectedWords::Ask(order);
}

} // namespace

void AddEventWords()
{
    Script::AddWord("events", &SwapEvents);
    Script::AddWord("browse", &Browse);
    Script::AddWord("ranked", &ExpectRanked);
    // Other people's verbs name a match or lobby by key, so the key is brought up to date ahead of
    // them.
    BeforeVerbOfOther(&FollowEventKey);
    AddVerbOfOther("links", &GetPass);
    AddVerbOfOther("enters", &EnterTournament<false>);
    AddVerbOfOther("confirms", &EnterTournament<true>);
    AddVerbOfOther("queues", &EnterQueue<false>);
    AddVerbOfOther("takes", &EnterQueue<true>);
}
