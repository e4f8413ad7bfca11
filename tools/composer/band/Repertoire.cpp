/*
 * Lists all sounds that the scores folder describes and plays those that are out of date.
 * ReadRepertoire gathers the pieces; Compose compares a digest of each one's source with the list
 * left by the last run, groups the stale ones into jobs and shares these among threads. Pieces
 * from one score form one job, so that the score is read and its tune built once. The list is
 * written twice, before and after playing, so that a failed run is made up for by the next.
 */
#include "tools/composer/band/Repertoire.h"

#include "base/Format.h"
#include "base/Text.h"
#include "stage/core/Notation.h"
#include "stage/system/Files.h"
#include "tools/composer/band/Score.h"

#include <xxhash.h>

#include <atomic>
#include <future>
#include <map>
#include <set>

namespace Composer {
namespace {

// A line without a lead gets program 0, not the lead of the score, because the piece is always
// given this number.
struct SkinLine {
    std::string tribe;
    int lead = 0;
    FIELDS_OF(SkinLine, tribe, lead)
};

std::string DigestOf(std::string_view text) { return Format("{0:X16}", XXH3_64bits(text.data(), text.size())); }

// The lead is part of the source, so a skin is played anew when either its score or its instrument
// changes; -1 stands for the score's own lead.
std::string SourceOf(const Piece& piece)
{
    return piece.kind == Piece::Kind::Music ? Format("{0} {1}", piece.lead.value_or(-1), ReadFile(piece.score))
                                            : piece.recipe.source;
}

/// A single effect or land, or all that are played from one score.
void PlayTogether(const std::vector<const Piece*>& pieces, const std::filesystem::path& sounds)
{
    // All pieces of a job share one score, and the first one decides for all whether the tune
    // loops. Effects and lands have a job each, as their names are unique.
    const Piece& first = *pieces.front();
    const auto write = [&](const Piece& piece, const Samples& samples) {
        piece.loops ? WriteLoop(piece.FileIn(sounds), samples) : WriteVorbis(piece.FileIn(sounds), samples);
    };
    if (first.kind == Piece::Kind::Effect) return write(first, first.recipe.PlayEffect());
    if (first.kind == Piece::Kind::Land) return write(first, first.recipe.PlayLand());
    const Score score = Score::Read(first.score);
    const Tune tune(score, first.loops);
    for (const Piece* const piece : pieces) write(*piece, tune.WithLead(piece->lead.value_or(score.parts[Score::Lead].program)));
}

void RemoveAllBut(const std::vector<Piece>& pieces, const std::filesystem::path& sounds)
{
    // Only the three folders of sounds are searched, so the list of digests beside them stays.
    std::set<std::filesystem::path> wanted;
    for (const Piece& piece : pieces) wanted.insert(piece.FileIn(sounds));
    for (const char* const folder : {"effects", "music", "lands"})
        for (const std::filesystem::path& file : ListFiles(sounds / folder))
            if (!wanted.contains(file)) std::filesystem::remove(file);
}

} // namespace

std::vector<Piece> ReadRepertoire(const std::filesystem::path& scores)
{
    std::vector<Piece> pieces;
    for (const std::filesystem::path& file : ListFiles(scores / "music", "*.abc")) {
        // The two jingles that end a game are played once; all other scores go round.
        const std::string name = file.stem();
        pieces.push_back(
            {.kind = Piece::Kind::Music, .name = "music/" + name, .loops = name != "Win" && name != "Loss", .score = file});
    }
    for (const std::filesystem::path& file : ListFiles(scores / "music", "*.stage"))
        for (const Notation::Line& line : Notation::Read(ReadFile(file), file)) {
            SkinLine skin;
            for (const Notation::Assignment& field : line.fields)
                NotationReader(file).ReadField(Describe<SkinLine>(), &skin, field);
            pieces.push_back(
                {Piece::Kind::Music, "music/" + line.head, true, {}, scores / "music" / (skin.tribe + ".abc"), skin.lead});
        }
    for (const std::filesystem::path& file : ListFiles(scores, "lands.stage"))
        for (const Recipe& recipe : Recipe::Read(ReadFile(file), file))
            pieces.push_back({Piece::Kind::Land, "lands/" + recipe.name, true, recipe});
    for (const std::filesystem::path& file : ListFiles(scores / "effects", "*.stage"))
        for (const Recipe& recipe : Recipe::Read(ReadFile(file), file))
            pieces.push_back({Piece::Kind::Effect, "effects/" + recipe.name, false, recipe});
    // The name is also the path of the file, so two pieces of one name would overwrite each other,
    // perhaps from two threads at once.
    for (std::set<std::string> names; const Piece& piece : pieces)
        if (!names.insert(piece.name).second) throw std::runtime_error(piece.name + " is written down twice");
    return pieces;
}

int Compose(const std::vector<Piece>& pieces, const std::filesystem::path& sounds, std::string_view hand)
{
    const std::filesystem::path list = sounds / "digests.txt";
    const std::string before = std::filesystem::exists(list) ? ReadFile(list) : "";
    // Goes into every digest: another composer or sound font makes all pieces stale.
    const std::string tools = DigestOf(hand) + DigestOf(ReadFile(SoundFont()));
    std::string kept, added;
    std::map<std::string, std::vector<const Piece*>> bySource; // scores come first, which take longest
    int played = 0;
    for (const Piece& piece : pieces) {
        const std::string line = DigestOf(tools + SourceOf(piece)) + ' ' + piece.name + '\n';
        // The line ends in a line break, so "effects/Sword" is not found in "effects/Sword2". A
        // sound whose file was deleted is played again even if its digest fits.
        const bool isFresh = before.find(line) != before.npos && std::filesystem::exists(piece.FileIn(sounds));
        (isFresh ? kept : added) += line;
        if (isFresh) continue;
        // A blank sorts before letters, which puts the music at the front of the map and so of the
        // jobs.
        bySource[piece.kind == Piece::Kind::Music ? ' ' + piece.score.string() : piece.name].push_back(&piece);
        ++played;
    }
    if (played > 0) ReplaceFile(list, kept); // a run that fails must not leave new sounds under old digests
    const std::vector<std::pair<std::string, std::vector<const Piece*>>> jobs(bySource.begin(), bySource.end());
    OnAllCores(jobs.size(), [&](size_t i) {
        try {
            PlayTogether(jobs[i].second, sounds);
        } catch (const std::exception& error) {
            throw std::runtime_error(jobs[i].second.front()->name + ": " + error.what());
        }
    });
    // Reached only if every job succeeded; after a failure no old sound is removed.
    RemoveAllBut(pieces, sounds);
    // Written even if nothing was played, to drop the lines of pieces that are gone.
    ReplaceFile(list, kept + added);
    return played;
}

// The work is called from several threads at once and has to bear that. A count of 0 starts no
// thread.
void OnAllCores(size_t count, const std::function<void(size_t)>& work)
{
    // Declared before the workers and so destroyed after them: when get throws, the futures still
    // wait for their threads, which go on using this counter.
    std::atomic<size_t> next = 0;
    std::vector<std::future<void>> workers;
    // hardware_concurrency may return 0 where the number is unknown.
    while (workers.size() < std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())))
        workers.push_back(std::async(std::launch::async, [&] {
            // Each thread takes the next free number, so long jobs do not hold up the others. A
            // throw ends only its own thread; the rest carry on with what is left.
            for (size_t i; (i = next++) < count;) work(i);
        }));
    for (std::future<void>& worker : workers) worker.get();
}

} // namespace Composer
