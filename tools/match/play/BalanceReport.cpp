/*
 * Lets computer players play many matches and measures from their stories how balanced the game
 * is. Play builds a plan from the wish, spreads it over several processes and collects one story
 * for each match, in the order of the plan. ToString then feeds the stories to Measures, which
 * sorts each into ordinary, one-sided or Domination matches and adds up counts. From these come
 * the table of targets, the table of tribes and the list of things hardly used.
 */
#include "tools/match/play/BalanceReport.h"

#include "backend/records/Json.h"
#include "base/SubtractiveRandom.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <sys/wait.h>
#include <unistd.h>

// ---- Playing

namespace {

// Players in a match, except for the Domination matches of two. DrawTribes also uses it as the
// number of matches that share one shuffle.
constexpr int32_t PLAYERS = 4;

const GameLogicData& Rules() { return *QuennoriaDataManager::GetGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION); }

struct PlannedMatch {
    NewMatch match;
    // None makes an ordinary match. With anything else, Measures counts the match as one-sided and
    // keeps it out of the other figures.
    CommandType only = CommandType::None;
};

/// Each tribe plays once in every four matches.
std::vector<TribeData::Type> DrawTribes(int32_t seed)
{
    std::vector<TribeData::Type> tribes;
    for (const TribeData* const tribe : Rules().GetAllTribes()) tribes.push_back(tribe->type());
    // Four seeds in a row give the same quotient and so the same shuffle: seeds 8 to 11 all use 2.
    SubtractiveRandom random(seed / PLAYERS);
    // Swaps each place, from the last down, with a random one at or before it.
    for (size_t i = tribes.size(); i > 1; --i) std::swap(tribes[i - 1], tribes[size_t(random.Next(int32_t(i)))]);
    // Each of the four matches starts four tribes further on: seed 10 gives 10 % 4 * 4 = 8, so
    // with sixteen tribes it takes those at 8 to 11.
    const size_t first = size_t(seed % PLAYERS * PLAYERS) % tribes.size();
    tribes.erase(tribes.begin(), tribes.begin() + std::ptrdiff_t(first));
    tribes.resize(PLAYERS);
    return tribes;
}

std::vector<PlannedMatch> Plan(const BalanceReport::Wish& wish)
{
    using enum MapPreset;
    // A preset that stands here more often is played more often: Lakes has 3 of the 13 places,
    // Dryland 1.
    constexpr MapPreset PRESETS[] = {Dryland,     Lakes,       Lakes,  Lakes,  Continents, Continents, Continents,
                                     Archipelago, Archipelago, Pangea, Pangea, Pangea,     WaterWorld};
    std::vector<PlannedMatch> plan;
    const auto add = [&](int32_t count, GameMode mode, int32_t players, CommandType only = CommandType::None) {
        for (int32_t i = 0; i < count; ++i) {
            // The plan grows with each match, so the seeds run on across the groups below and none
            // is used twice.
            const int32_t seed = wish.seed + int32_t(plan.size());
            PlannedMatch planned{{.seed = seed, .players = players, .mode = mode, .tribes = DrawTribes(seed)}, only};
            // Eight seeds in a row share a preset, which is two full rounds of tribes. Seed 20
            // gives 20 / 8 = 2, the second Lakes entry.
            planned.match.preset = PRESETS[size_t(seed / 8) % std::size(PRESETS)];
            plan.push_back(planned);
        }
    };
    // With an odd number Glory gets the extra match: 41 become 21 and 20.
    add((wish.matches + 1) / 2, GameMode::Glory, PLAYERS);
    add(wish.matches / 2, GameMode::Perfection, PLAYERS);
    // Five smaller groups come on top of the matches wished for: 40 give 5 each, so 65 in all.
    // Below 8 there are none.
    const int32_t few = wish.matches / 8;
    add(few, GameMode::Domination, 2);
    add(few, GameMode::Domination, PLAYERS);
    for (const CommandType only : {CommandType::Train, CommandType::Build, CommandType::Research})
        add(few, GameMode::Glory, PLAYERS, only);
    return plan;
}

/// The names of types are not made for threads, so each job is a process. It notes its matches in a file, one in a line.
std::vector<MatchStory> PlayAll(const std::vector<PlannedMatch>& plan, BotDifficulty difficulty, size_t jobs)
{
    struct Job {
        pid_t process;
        std::filesystem::path notes;
    };
    std::vector<Job> running;
    for (size_t job = 0; job < jobs; ++job) {
        // The process number is read before the fork, so it is the parent's and keeps the notes of
        // two runs apart.
        const std::filesystem::path notes =
            std::filesystem::temp_directory_path() / Format("quennoria-matches-{0}-{1}", int(getpid()), job);
        const pid_t process = fork();
        if (process < 0) throw std::runtime_error("Cannot start another process");
        // The child must not leave this block, or it would go on as a second parent. It ends with
        // _exit, which also keeps it from writing out buffers copied from the parent.
        if (process == 0) {
            try {
                std::ofstream file(notes);
                // Each job takes every match that is a whole number of jobs further on: with 3
                // jobs, job 1 plays 1, 4, 7 and so on.
                for (size_t i = job; i < plan.size(); i += jobs)
                    file << ToJson(MatchStory::Play(plan[i].match, difficulty, plan[i].only)) << '\n';
                // _exit runs no destructors, so the file has to be flushed by hand; a failed write
                // makes the job fail.
                _exit(file.flush() ? 0 : 1);
            } catch (const std::exception& error) {
                std::cerr << error.what() << std::endl;
                _exit(1);
            }
        }
        running.push_back({process, notes});
    }
    std::vector<MatchStory> stories(plan.size());
    bool isWhole = true;
    for (size_t job = 0; job < jobs; ++job) {
        int status = 0;
        // Waits for each job even when an earlier one failed. The notes are read only after their
        // process has ended, when they are complete.
        isWhole &= waitpid(running[job].process, &status, 0) > 0 && WIFEXITED(status) && WEXITSTATUS(status) == 0;
        std::ifstream file(running[job].notes);
        std::string line;
        // Goes through the plan in the same steps as the child did: with 3 jobs, the third line of
        // job 1 is match 7.
        for (size_t i = job; i < plan.size() && std::getline(file, line); i += jobs) stories[i] = FromJson<MatchStory>(line);
        std::filesystem::remove(running[job].notes);
    }
    // Comes after the loop, so that by then all the processes have been waited for and their notes
    // removed.
    if (!isWhole) throw std::runtime_error("Not all matches came to their end");
    return stories;
}

// ---- Reading

struct Share {
    // Counts how often something happened among the cases where it could have. Without cases the
    // percentage is 0.
    int32_t cases = 0, hits = 0;
    void Add(bool isHit) { ++cases, hits += isHit; }
    double Percent() const { return cases ? 100.0 * hits / cases : 0; }
};
using Shares = std::map<std::string, Share>;

// Works on its own copy, which nth_element reorders only as far as needed. Of an even number it
// takes the upper middle: 1, 2, 3, 4 give 3. An empty list gives zero.
template<class T> T Median(std::vector<T> list)
{
    if (list.empty()) return T();
    std::nth_element(list.begin(), list.begin() + std::ptrdiff_t(list.size() / 2), list.end());
    return list[list.size() / 2];
}

template<class M> std::string MostFrequent(const M& counts, size_t most)
{
    std::vector<std::pair<std::string, int32_t>> list(counts.begin(), counts.end());
    // The stable sort leaves names with equal counts in the order of the container, so the text is
    // the same each time.
    std::stable_sort(list.begin(), list.end(), [](const auto& a, const auto& b) { return a.second > b.second; });
    std::string text;
    for (size_t i = 0; i < std::min(most, list.size()); ++i) text += (i ? ", " : "") + list[i].first;
    return text;
}

using Counts = std::map<std::string, int32_t>;

/// What one does more than all do on average.
std::string MostTypical(const Counts& own, const Counts& all, size_t most)
{
    const auto sum = [](const Counts& counts) {
        double total = 0;
        for (const auto& [name, count] : counts) total += count;
        // At least 1, so that an empty list can be divided by.
        return std::max(total, 1.0);
    };
    const double ownSum = sum(own), allSum = sum(all);
    std::vector<std::pair<double, std::string>> list;
    // The share of all minus the own share, so the most typical comes first in rising order: 6 of
    // 10 against 30 of 100 gives 0.3 - 0.6 = -0.3. Each own name must be in the total as well, or
    // at() throws.
    for (const auto& [name, count] : own) list.emplace_back(all.at(name) / allSum - count / ownSum, name);
    std::sort(list.begin(), list.end());
    std::string text;
    for (size_t i = 0; i < std::min(most, list.size()); ++i) text += (i ? ", " : "") + list[i].second;
    return text;
}

/// What a tribe can do, and a computer player sees a use in.
struct Possibilities {
    explicit Possibilities(const TribeData& tribe);
    std::set<std::string> trained, built, researched;
};

Possibilities::Possibilities(const TribeData& tribe)
{
    using enum ImprovementData::Type;
    // These improvements are left out of what can be built, so they never appear among the things
    // hardly used.
    constexpr ImprovementData::Type UNSEEN[] = {ClearForest, BurnForest, GrowForest, Canal, LandFill, Fertilize, Road, Bridge};
    const GameLogicData& rules = Rules();
    for (const TechData* const tech : rules.GetAllTechForTribe(&tribe)) {
        if (!tech) continue;
        // A tribe may have its own version of a technology, so the starting ones are compared
        // after that replacement. What a tribe starts with cannot be learned, but its units and
        // buildings still count below.
        const bool isKnown = std::ranges::any_of(
            tribe.startingTech, [&](const TechData* start) { return start && rules.GetOverride(start, &tribe) == tech; });
        if (!isKnown) researched.insert(EnumText(tech->type()));
        // A hidden unit counts only if another one upgrades to it. Units that grow are left out,
        // and so are those that a growing unit turns into.
        for (const UnitData* const common : tech->unitUnlocks)
            if (const UnitData* const unit = rules.GetOverride(common, &tribe); unit && (!unit->hidden || unit->upgradesFrom))
                if (!unit->growthRate && !(unit->upgradesFrom && unit->upgradesFrom->growthRate))
                    trained.insert(EnumText(unit->type()));
        for (const ImprovementData* const building : rules.GetImprovementsFromTech(tech, &tribe))
            if (building && !building->hidden && std::ranges::find(UNSEEN, building->type()) == std::end(UNSEEN))
                built.insert(EnumText(building->type()));
    }
}

// One line of the table of targets. The texts are rounded but isGood is judged before that, so
// 40.3 prints as 40 % and still misses "40 % at most".
struct Row {
    std::string what, value, target;
    bool isGood;
};

// Reads all stories once in the constructor; afterwards the tables are made from the sums without
// changing them.
class Measures {
public:
    explicit Measures(const std::vector<MatchStory>& stories)
    {
        for (const MatchStory& story : stories) {
            // Asked first, so that a match with even one restricted player does not count among
            // the ordinary ones.
            const bool isOneSided =
                std::ranges::any_of(story.players, [](const PlayerStory& p) { return p.only != CommandType::None; });
            if (isOneSided)
                ReadOneSided(story);
            else if (story.mode == GameMode::Domination)
                ReadLength(story);
            else
                Read(story);
        }
        // Groups smaller than an eighth of the ordinary matches, or than 10, say too little: 200
        // matches ask for 25 cases, 40 for 10. It needs the final count, so it follows the loop.
        leastCases = std::max<int32_t>(10, ordinary / 8);
    }

    std::vector<Row> Rows() const
    {
        std::vector<Row> rows;
        // Looks only at the lowest and the highest group: if both are within the limits, so are
        // the others. Groups with too few cases are passed over, and if none is left there is no
        // row.
        const auto addShares = [&](std::string_view what, const Shares& shares, double least, double most, int32_t cases) {
            const std::pair<const std::string, Share>*low = nullptr, *high = nullptr;
            for (const auto& entry : shares) {
                if (entry.second.cases < cases) continue;
                if (!low || entry.second.Percent() < low->second.Percent()) low = &entry;
                if (!high || entry.second.Percent() > high->second.Percent()) high = &entry;
            }
            if (!high) return;
            const auto text = [](const auto& entry) { return Format("{0} {1:F0} %", entry.first, entry.second.Percent()); };
            rows.push_back({std::string(what), text(*low) + " to " + text(*high),
                            least > 0 ? Format("{0:F0} to {1:F0} %", least, most) : Format("{0:F0} % at most", most),
                            low->second.Percent() >= least && high->second.Percent() <= most});
        };
        const auto addNumber = [&](std::string what, double value, double least, double most) {
            rows.push_back({std::move(what), Format("{0:F0}", value), Format("{0:F0} to {1:F0}", least, most),
                            value >= least && value <= most});
        };
        const auto addMost = [&](std::string what, double value, double most) {
            rows.push_back({std::move(what), Format("{0:F0} %", value), Format("{0:F0} % at most", most), value <= most});
        };
        // One case is enough here, so each tribe that played is judged. With four equal players a
        // share would be 25 %, which lies within the limits.
        addShares("wins of a tribe", tribes, 12, 40, 1);
        addShares("wins by first technology", firstTechnologies, 0, 40, leastCases);
        addShares("wins by most trained unit", mostTrained, 0, 40, leastCases);
        addShares("wins by cities on turn 10", cities, 0, 40, leastCases);
        for (const auto& [only, share] : oneSided) addMost("wins of who may only " + only, share.Percent(), 25);
        addMost("leaders at half time who win", leaders.Percent(), 75);
        // Whole numbers are divided, so the rest is dropped: a median of 50 turns against 3
        // opponents gives 16.
        for (const auto& [opponents, turns] : lengths)
            addNumber(Format("turns of a Domination for each of {0} opponents", opponents), Median(turns) / opponents, 10, 25);
        addMost(Format("Dominations unfinished on turn {0}", MatchStory::LAST_TURN), unfinished.Percent(), 10);
        addNumber("turns of a Glory", Median(gloryTurns), 25, 45);
        addNumber("points after a Perfection", Median(points), 4000, 9000);
        addMost("turns that end with more than the next one brings", rich.Percent(), 50);
        return rows;
    }

    std::string TribeTable() const
    {
        // The sum over all the tribes, so it holds each name that a single tribe has, as
        // MostTypical requires.
        Habits all;
        for (const auto& [tribe, habits] : habitsOfTribes) {
            for (const auto& [name, count] : habits.researched) all.researched[name] += count;
            for (const auto& [name, count] : habits.built) all.built[name] += count;
            for (const auto& [name, count] : habits.trained) all.trained[name] += count;
        }
        std::string text = "| Tribe | wins | points | learns first | more than others it learns | builds | trains |\n"
                           "|---|---|---|---|---|---|---|\n";
        for (const auto& [tribe, habits] : habitsOfTribes)
            text +=
                Format("| {0} | {1:F0} % | {2} | {3} | {4} | {5} | {6} |\n", tribe, tribes.at(tribe).Percent(),
                       Median(habits.points), MostFrequent(habits.first, 2), MostTypical(habits.researched, all.researched, 3),
                       MostTypical(habits.built, all.built, 3), MostTypical(habits.trained, all.trained, 3));
        return text;
    }

    /// In less than one of twenty matches of those who could.
    std::vector<std::string> RareThings() const
    {
        std::vector<std::string> list;
        // Things that were possible but never done stand here with 0 %, because CountUses notes a
        // case for them too.
        for (const auto& [thing, share] : uses)
            if (share.Percent() < 5) list.push_back(Format("{0} ({1:F1} %)", thing, share.Percent()));
        return list;
    }

private:
    // What the players of one tribe did, added up over their ordinary matches.
    struct Habits {
        Counts first, researched, built, trained;
        std::vector<uint32_t> points;
    };

    // Adds one ordinary match to the figures of the match, of its players and of their tribes.
    void Read(const MatchStory& story)
    {
        ++ordinary;
        // A match without a winner says nothing about leaders, so it is passed over.
        if (story.winner >= 0) leaders.Add(story.winner == story.halfTimeLeader);
        if (story.mode == GameMode::Glory) gloryTurns.push_back(story.turns);
        for (size_t i = 0; i < story.players.size(); ++i) {
            const PlayerStory& player = story.players[i];
            const bool hasWon = int32_t(i) == story.winner;
            const std::string tribe = EnumText(player.tribe);
            tribes[tribe].Add(hasWon);
            if (!player.firstTechnology.empty()) firstTechnologies[player.firstTechnology].Add(hasWon);
            // The player counts under the one unit trained most often; whoever trained none counts
            // nowhere.
            if (!player.trained.IsEmpty()) mostTrained[MostFrequent(player.trained, 1)].Add(hasWon);
            cities[Format("{0} cities", player.citiesOnTurn10)].Add(hasWon);
            // The cases are turns here, not matches, so long matches weigh more.
            rich.cases += player.turns;
            rich.hits += player.richTurns;
            if (story.mode == GameMode::Perfection) points.push_back(player.score);

            Habits& habits = habitsOfTribes[tribe];
            // The table of tribes takes points from both modes, while the target for points above
            // looks at Perfection only.
            habits.points.push_back(player.score);
            if (!player.firstTechnology.empty()) ++habits.first[player.firstTechnology];
            for (const auto& [name, count] : player.trained) habits.trained[name] += count;
            for (const auto& [name, count] : player.built) habits.built[name] += count;
            for (const auto& [name, count] : player.researched) habits.researched[name] += count;
            CountUses(player);
        }
    }
    void CountUses(const PlayerStory& player)
    {
        // The possibilities of a tribe are worked out at its first appearance and kept for later
        // players.
        const auto known = possibilities.try_emplace(player.tribe, Rules().GetTribeData(player.tribe)).first;
        // Each possible thing gets a case whether it was done or not, and how often it was done
        // does not matter.
        const auto count = [&](std::string_view verb, const std::set<std::string>& things, const auto& done) {
            for (const std::string& thing : things) uses[Format("{0} {1}", verb, thing)].Add(done.Contains(thing));
        };
        count("build", known->second.built, player.built);
        count("learn", known->second.researched, player.researched);
        count("train", known->second.trained, player.trained);
    }
    // Only players with a restriction count, so an unrestricted winner adds a case without a hit
    // to each of them.
    void ReadOneSided(const MatchStory& story)
    {
        for (size_t i = 0; i < story.players.size(); ++i)
            if (const CommandType only = story.players[i].only; only != CommandType::None)
                oneSided[EnumText(only)].Add(int32_t(i) == story.winner);
    }
    void ReadLength(const MatchStory& story)
    {
        // Grouped by opponents, one less than the players, because Rows divides the turns by that
        // number.
        lengths[int32_t(story.players.size()) - 1].push_back(story.turns);
        unfinished.Add(story.winner < 0);
    }

    int32_t ordinary = 0, leastCases = 0;
    Shares tribes, firstTechnologies, mostTrained, cities, oneSided, uses;
    Share leaders, rich, unfinished;
    std::map<int32_t, std::vector<int32_t>> lengths; // by the number of opponents
    std::vector<int32_t> gloryTurns;
    std::vector<uint32_t> points;
    std::map<std::string, Habits> habitsOfTribes;
    std::map<TribeData::Type, Possibilities> possibilities;
};

} // namespace

BalanceReport BalanceReport::Play(const Wish& wish)
{
    const std::vector<PlannedMatch> plan = Plan(wish);
    // At least one job and at most one for each match, so no process is without work. The plan
    // must hold a match, since clamp needs an upper limit of at least 1.
    return BalanceReport(PlayAll(plan, wish.difficulty, size_t(std::clamp(wish.jobs, 1, int32_t(plan.size())))));
}

// Measures the stories anew with each call and writes the result as text with Markdown tables.
std::string BalanceReport::ToString() const
{
    const Measures measures(stories);
    std::string text = Format("{0} matches\n\n| Measured | | Target | |\n|---|---|---|---|\n", stories.size());
    for (const Row& row : measures.Rows())
        text += Format("| {0} | {1} | {2} | {3} |\n", row.what, row.value, row.target, row.isGood ? "good" : "**missed**");
    text += "\n" + measures.TribeTable();
    const std::vector<std::string> rare = measures.RareThings();
    text += "\nUsed in less than 5 % of the matches of those who could:";
    // The loop runs over references, so comparing addresses finds the first entry, which gets a
    // space instead of a comma.
    for (const std::string& thing : rare) text += (&thing == &rare.front() ? " " : ", ") + thing;
    return text + (rare.empty() ? " nothing.\n" : ".\n");
}
