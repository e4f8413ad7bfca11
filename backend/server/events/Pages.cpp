/*
 * Serves the public web pages about events. IsPath tells whether an address belongs here, and Make
 * picks the page for it, reading programme, cups, lobbies and matches from the store as they are
 * at that moment. The page functions put their bodies together from small pieces such as CardOf
 * and Hint, and end in Found or Missing, which add the status. Names and descriptions go through
 * Html and are escaped there. The AddressOf functions build full addresses from the same path
 * constants, so links handed out elsewhere lead back to Make.
 */
#include "backend/server/events/Pages.h"

#include "backend/server/events/Events.h"
#include "backend/server/events/Html.h"
#include "backend/server/events/Ladder.h"
#include "backend/server/events/Passes.h"

#include <bit>

namespace Server::Pages {

// Used both for building addresses and for recognising them. The two that end in a slash are
// prefixes followed by an id; the others must match in full.
static constexpr std::string_view PASS = "/pass", TOURNAMENTS = "/tournaments/", GAMES = "/games/", EVENTS = "/portal",
                                  RULES = "/en/game-specific/quennoria-tournament-faq";
static constexpr std::string_view CODE_KEY = "code=";

static std::string AddressOf(Service& service, std::string_view path)
{
    // An address in the programme takes precedence over the service's own, for instance where
    // players reach the server under another name.
    return Events::Announced(service.store).Address.value_or(service.address) + std::string(path);
}

std::string AddressOfPass(Service& service, const std::string& code)
{
    return AddressOf(service, Format("{0}?{1}{2}", PASS, CODE_KEY, code));
}

std::string AddressOfTournament(Service& service, const Guid& id) { return AddressOf(service, TOURNAMENTS) + id.ToString(); }

std::string AddressOfEvents(Service& service) { return AddressOf(service, EVENTS); }

// ---- Pieces

static Page Found(const std::string& title, const Html& body) { return {200, Html::Page(title, body)}; }

// Answers with 404 but still with a readable page; a caller may give a sentence that helps more.
static Page Missing(const char* sentence = "This server has no such page.")
{
    return {404, Html::Page("Nothing here", Html::Tag("p", sentence))};
}

static Html Hint(const Html& content) { return Html::Tag("div class=hint", content); }

static std::string TimeText(DateTime time)
{
    const DateTime::Calendar day = time.ToCalendar();
    return Format("{0}-{1:00}-{2:00} {3:00}:{4:00} UTC", day.year, day.month, day.day, day.hour, day.minute);
}

static std::string NameOf(Store& store, const Guid& id)
{
    const Account* const account = store.accounts.Find(id);
    return account ? *account->User.Alias : "A former player";
}

static Html LinkTo(const Cup& cup) { return Html::Link(Format("{0}{1}", TOURNAMENTS, cup.Id), cup.Entry.Name); }

static std::string StateText(Store& store, const Cup& cup)
{
    // Each state relies on what goes with it: a running cup must have Started, and a completed one
    // a winner in its final pair.
    switch (cup.State) {
    case TournamentState::Published:
        return Format("Starts {0}. Confirm from {1}.", TimeText(cup.Entry.Start), TimeText(cup.Entry.Ready));
    case TournamentState::Running:
        return Format("Under way since {0}.", TimeText(*cup.Started));
    case TournamentState::Completed:
        return Format("Won by {0}.", NameOf(store, *cup.Pairs[Cup::FINAL].Winner));
    default:
        return "Cancelled.";
    }
}

static std::string RoundOf(size_t pair)
{
    constexpr const char* LAST_ROUNDS[] = {"Final", "Semi-finals", "Quarter-finals"};
    // The depth is the number of rounds before the final: pair 1 gives 0, pairs 2 and 3 give 1, 4
    // to 7 give 2. Pair 9 has depth 3, beyond the named rounds, and becomes "Round of 16" from 2 *
    // 8. The pair must be at least 1, as 0 has no round.
    const size_t depth = std::bit_width(pair) - 1;
    return depth < std::size(LAST_ROUNDS) ? LAST_ROUNDS[depth] : Format("Round of {0}", 2 * std::bit_floor(pair));
}

static const char* OutcomeOf(const Cup& cup, const Pair& pair)
{
    // The order of the questions matters. A winner settles the matter first; without a match
    // begun, a second player means that one did not play, and an empty Lower means a bye, since
    // Draw always seats the lone player in Upper. Only then does an ended cup turn an open pair
    // into "Not played".
    if (pair.Winner) return pair.HasBegun ? "Played" : pair.Lower ? "Won without a match" : "A bye";
    if (cup.Ended) return "Not played";
    return pair.HasBegun ? "Being played" : pair.Game ? "Choosing tribes" : "Still to come";
}

// A pair's id names its lobby first and its match later, so both are searched. Neither may be
// left, although the cup still remembers the id.
static bool IsThere(Store& store, const Guid& game) { return store.lobbies.Find(game) || store.matches.Find(game); }

static Html CardOf(Store& store, const Cup& cup, const Pair& pair, bool isLinked)
{
    Html lines;
    // An empty place in an undecided pair shows dots for a player still to come. In a decided pair
    // it is a bye, and nothing is shown.
    for (const std::optional<Guid>& player : {pair.Upper, pair.Lower})
        if (player)
            lines += Html::Tag(player == pair.Winner ? "div class=won" : "div", NameOf(store, *player));
        else if (!pair.Winner)
            lines += Html::Tag("div", "…");
    const Html outcome = OutcomeOf(cup, pair);
    // The link needs a game that still exists. GamePage switches linking off, as its card would
    // only lead to the page it is on.
    lines += Hint(isLinked && pair.Game && IsThere(store, *pair.Game) ? Html::Link(Format("{0}{1}", GAMES, *pair.Game), outcome)
                                                                      : outcome);
    return Html::Tag("div class=card", lines);
}

/// The game itself shows only the running season.
static Html LadderCard(Store& store, const LadderEntry& ladder, DateTime now)
{
    Html lines = ladder.Name + Hint(Format("A season lasts {0} days.", ladder.Days));
    const std::vector<Climber> best = Ladder::FindLastWinners(store, now);
    // The heading appears only if somebody played, which leaves it out during the first season.
    if (!best.empty()) lines += Hint("Last season:");
    for (size_t i = 0; i < best.size(); ++i)
        lines += Html::Tag(i == 0 ? "div class=won" : "div", Format("{0}. {1}, {2} {3}", i + 1, NameOf(store, best[i].Account),
                                                                    best[i].Wins, best[i].Wins == 1 ? "win" : "wins"));
    return Html::Tag("div class=card", lines);
}

// ---- The pages

static Page PassPage(Store& store, std::string_view query, DateTime now)
{
    // The code must come first in the query, and everything after the key is taken as the code,
    // including any further parameters.
    const std::string text(query.starts_with(CODE_KEY) ? query.substr(CODE_KEY.size()) : "");
    const std::optional<Passes::Code> code = Passes::FindCode(store, text, now);
    // A code that is not found and one that has been used get the same answer, and both send the
    // player back to the game for a new one.
    if (!code || code->isUsed) return Missing("This address has been used, or is too old. Ask for your pass again in the game.");
    // The scheme is the game's own, so pressing the button hands the code to the installed game.
    // The state parameter, added only if the code was made for a tournament, carries its id behind
    // an encoded colon. Link escapes the ampersand for the attribute, and the browser turns it
    // back.
    std::string link = "quennoria://cm_oauth_callback?code=" + text;
    if (code->tournament) link += "&state=tournament%3A" + code->tournament->ToString();
    return Found("Your tournament pass",
                 Html::Tag("p", "This pass is for " + Html::Tag("b", NameOf(store, code->account)) + ".") +
                     Html::Tag("p",
                               "With it you can enter tournaments, queues and the ladder. Your name and your results will be "
                               "public on this server's pages.") +
                     Html::Tag("p", Html::Link(link, "Take the pass", true)) +
                     Html::Tag("p", "Nothing happens? An installed game opens this link by itself. For one that you start with "
                                    "./play, run setup/register-links once, and press again."));
}

static Page TournamentPage(Store& store, const Cup& cup)
{
    const TournamentEntry& entry = cup.Entry;
    Html body = Html::Tag("p", Html::Tag("b", StateText(store, cup)));
    if (entry.Description) body += Html::Tag("p", *entry.Description);
    // Before the draw there is no bracket, so the entrants are listed in the order of signing up.
    // A cup cancelled before its draw keeps showing this list.
    if (cup.Pairs.empty()) {
        body += Html::Tag("h2", Format("{0} signed up, {1} seats", cup.Entrants.size(), entry.Slots));
        for (const Guid& id : cup.Entrants) {
            const TournamentPersonalViewModel standing = cup.StandingOf(id);
            // The waiting list is asked first, because a reserve has confirmed as well and would
            // otherwise show as "Confirmed".
            const char* const state = standing.OnWaitingList ? "Reserve" : standing.HasConfirmed ? "Confirmed" : "Signed up";
            body += Html::Tag("div class=card", NameOf(store, id) + Hint(state));
        }
    }
    // Goes from the first round to the final. With eight entries in Pairs, first is 4, 2 and 1,
    // which covers pairs 4 to 7, 2 to 3 and 1; the next halving gives 0 and ends the loop. Without
    // pairs it starts at 0 and does nothing.
    for (size_t first = cup.Pairs.size() / 2; first >= Cup::FINAL; first /= 2) {
        body += Html::Tag("h2", RoundOf(first));
        for (size_t pair = first; pair < 2 * first; ++pair) body += CardOf(store, cup, cup.Pairs[pair], true);
    }
    if (entry.Host) body += Hint("Host: " + *entry.Host);
    if (entry.Contact) body += Hint("Contact: " + *entry.Contact);
    return Found(entry.Name, body + Html::Tag("p", Html::Link(std::string(EVENTS), "All events")));
}

static Page GamePage(Store& store, const Guid& game)
{
    // Brings a tournament into memory that is no longer listed.
    if (const Match* const match = store.matches.Find(game); match && match->View.GameContext)
        store.cups.Find(*match->View.GameContext->ExternalTournamentId);
    // Cups have no index by game, so each one in memory is searched. The id stays the same from
    // lobby to match, which keeps the page's address valid throughout.
    for (const auto& [id, cup] : store.cups.InMemory()) {
        const std::optional<size_t> pair = cup.FindPair(game);
        if (!pair) continue;
        Html body = Html::Tag("p", LinkTo(cup)) + CardOf(store, cup, cup.Pairs[*pair], false);
        // The card remains readable after the game is gone, but the button to open it is left out.
        if (IsThere(store, game))
            body += Html::Tag("p", Html::Link("quennoria://opengame?id=" + game.ToString(), "Open in the game", true));
        return Found(RoundOf(*pair), body);
    }
    return Missing();
}

static Page EventsPage(Store& store, DateTime now)
{
    const Programme& programme = Events::Announced(store);
    Html body = Html::Tag("h2", "Tournaments");
    if (programme.Tournaments.empty()) body += Html::Tag("p", "This server has announced no tournament.");
    // The programme sets the order, and a cup appears only while an entry with its key is
    // announced. Cups made by a queue are left out, as are those no longer listed.
    for (const TournamentEntry& entry : programme.Tournaments)
        for (const auto& [id, cup] : store.cups.InMemory())
            if (cup.IsListed && !cup.Queue && cup.Entry.Key == entry.Key)
                body += Html::Tag("div class=card", LinkTo(cup) + Hint(StateText(store, cup)));
    if (!programme.Queues.empty()) body += Html::Tag("h2", "Queues");
    for (const QueueEntry& entry : programme.Queues)
        body += Html::Tag("div class=card", entry.Name + Hint(Format("For {0} players. {1}", entry.Slots,
                                                                     entry.IsOpenAt(now) ? "Open now." : "Closed now.")));
    if (programme.Ladder) body += Html::Tag("h2", "Ladder") + LadderCard(store, *programme.Ladder, now);
    return Found("Events on this server", body + Html::Tag("p", Html::Link(std::string(RULES), "How they work")));
}

static Page RulesPage()
{
    // These answers describe rules that are kept in code, so the two must change together. The
    // seeding and the byes are in Cup::Draw, the reserves in Cup::StandingOf, and the order among
    // equals in the ladder's ranking.
    constexpr std::pair<const char*, const char*> ANSWERS[] = {
        {"What do I need?", "A tournament pass, which the game offers when you first join. It is free, and makes your name and "
                            "results public on these pages."},
        {"How do I get a seat?", "Sign up, and confirm shortly before the start; the game reminds you. The first to confirm have "
                                 "seats. Later ones are reserves, and move up when somebody leaves."},
        {"How is it played?", "One against one, and who loses is out. The best rating meets the worst, and where the numbers do "
                              "not fit, the best skip the first round."},
        {"What if somebody does not come?",
         "You have a day to accept your match, in a live tournament five minutes. Who does not, declines or leaves has lost. So "
         "has who lets a turn run out by as long again as it may take."},
        {"What is a queue?", "When enough people wait, each has a minute to accept. If all do, their tournament begins at once."},
        {"And the ladder?", "Join the season and play live matches against others who have. Every win is a point; among equals "
                            "fewer losses come first. Each season begins empty."},
    };
    Html body;
    for (const auto& [question, answer] : ANSWERS) body += Html::Tag("h2", question) + Html::Tag("p", answer);
    return Found("How tournaments work", body + Html::Tag("p", Html::Link(std::string(EVENTS), "All events")));
}

bool IsPath(std::string_view path)
{
    // Has to accept exactly what Make can handle; a new page needs a line in both.
    return path == PASS || path == EVENTS || path == RULES || path.starts_with(TOURNAMENTS) || path.starts_with(GAMES);
}

Page Make(Service& service, std::string_view path, std::string_view query, DateTime now)
{
    constexpr std::string_view BRACKET = "/brackets/1/";
    Store& store = service.store;
    if (path == PASS) return PassPage(store, query, now);
    if (path == EVENTS) return EventsPage(store, now);
    if (path == RULES) return RulesPage();
    if (path.starts_with(GAMES)) {
        const std::optional<Guid> game = Guid::Parse(path.substr(GAMES.size()));
        return game ? GamePage(store, *game) : Missing();
    }
    // Whatever reaches this point is taken for a tournament, and the prefix is cut off unchecked.
    // Make must therefore be called only with a path that IsPath accepts.
    path.remove_prefix(TOURNAMENTS.size());
    // The longer address ending in the bracket suffix shows the same page as the plain one; both
    // leave just the id.
    if (path.ends_with(BRACKET)) path.remove_suffix(BRACKET.size());
    // Text that is no id is looked up as a default one, so it ends in the ordinary "no such page"
    // when no cup has that key.
    const Cup* const cup = store.cups.Find(Guid::Parse(path).value_or(Guid()));
    return cup ? TournamentPage(store, *cup) : Missing();
}

} // namespace Server::Pages
