/*
 * Reads the options, makes each world asked for, checks it for faults and reports it. TakeOptions
 * turns the words into a list of combinations, and Run goes through that list with rising seeds. A
 * single world is described in full and drawn, while several give one table row for each
 * combination. Faults go to the error stream and make the program end with 1, as do wrong options.
 */
#include "base/AssetFolder.h"
#include "base/Log.h"
#include "base/Text.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/map/MapDataExtensions.h"
#include "tools/mapmaker/Picture.h"
#include "tools/mapmaker/Report.h"
#include "tools/match/play/Arguments.h"

#include <iostream>

// Makes the worlds of new matches, draws them and measures how fair they are.

namespace {

constexpr std::string_view USAGE = R"(mapmaker [options]

Makes the world that a new match would have, draws it, and tells whether it is fair. Of several worlds it prints what they have in
common. It ends with 1 when a world is broken.

--tribes A,B,…     the tribes of the first players (drawn by the seed)
--attempt N        one attempt with exactly this seed, instead of the search for a fair world
--tutorial         the world of the tutorial
--count N          so many worlds, with seeds counting up (1)
--out FILE.png     the picture (map.png for one world); of several, a sheet of up to 24

The world is that of a match with the same options. --preset, --size and --players also take all:
)";

constexpr size_t MOST_ON_SHEET = 24;

// Capital letters do not matter. None and Nature are names of the enumeration as well, but no
// player can have them, so they are refused like unknown names.
std::vector<TribeData::Type> ParseTribes(const std::string& names)
{
    std::vector<TribeData::Type> tribes;
    for (const std::string& name : Split(names, ',')) {
        const auto tribe = EnumCache<TribeData::Type>::TryGetType(ToLowerAscii(name));
        if (!tribe || *tribe == TribeData::Type::None || *tribe == TribeData::Type::Nature)
            throw Arguments::Error(Format("No tribe is called {0}", name));
        tribes.push_back(*tribe);
    }
    return tribes;
}

/// The combinations that are asked for. What does not fit onto its map is left out.
std::vector<WorldOptions> TakeOptions(Arguments& arguments)
{
    using enum MapPreset;
    // The value "all" has to be taken out here, before NewMatch reads the same options from the
    // words that are left.
    const bool allPresets = arguments.Take("--preset", "all"), allSizes = arguments.Take("--size", "all");
    const bool allPlayers = arguments.Take("--players", "all");
    WorldOptions options;
    if (const auto tribes = arguments.TakeText("--tribes")) options.firstTribes = ParseTribes(*tribes);
    options.attempt = arguments.TakeNumber("--attempt", 0, std::numeric_limits<int32_t>::max());
    options.isTutorial = arguments.Take("--tutorial");
    // Assigns only the inherited part, so the tribes, the attempt and the tutorial flag set above
    // stay as they are.
    static_cast<NewMatch&>(options) = NewMatch::TakeFrom(arguments);

    std::vector<WorldOptions> list{options};
    // Replaces the list by each of its entries combined with each value. All three together give 7
    // * 6 * 4 = 168 combinations before the ones that do not fit are dropped.
    const auto multiply = [&](auto NewMatch::*option, const auto& values) {
        std::vector<WorldOptions> product;
        for (WorldOptions& entry : list)
            for (const auto value : values) product.emplace_back(entry).*option = value;
        list = std::move(product);
    };
    if (allPresets) multiply(&NewMatch::preset, std::vector{Dryland, Lakes, None, Continents, Pangea, Archipelago, WaterWorld});
    if (allSizes) multiply(&NewMatch::size, std::vector{11, 14, 16, 18, 20, 30});
    if (allPlayers) multiply(&NewMatch::players, std::vector{2, 4, 9, 16});
    if (allSizes || allPlayers)
        std::erase_if(list, [](const WorldOptions& entry) {
            // A size of 0 gives nothing to compare with the minimum, so such entries stay.
            return entry.size != 0 && entry.size < MapDataExtensions::GetMinimumMapSize(entry.players);
        });
    return list;
}

/// True when the world has no faults.
bool Inspect(const World& world)
{
    const std::vector<std::string> faults = world.FindFaults();
    // The error stream keeps the faults out of the table on standard output.
    for (const std::string& fault : faults) std::cerr << Format("{0}: {1}\n", world.options, fault);
    return faults.empty();
}

int Run(Arguments& arguments)
{
    const int32_t count = arguments.TakeNumber("--count", 1, 1'000'000).value_or(1);
    std::optional<std::string> path = arguments.TakeText("--out");
    const std::vector<WorldOptions> list = TakeOptions(arguments);
    arguments.Finish();

    // Only a single world gets a picture without being asked; several are drawn when --out is
    // given.
    const bool isOne = count == 1 && list.size() == 1;
    if (isOne && !path) path = "map.png";
    if (!isOne) Summary::PrintHead();
    std::vector<World> drawn;
    bool areSound = true;
    // A copy of the entry, so counting up its seed starts afresh for each combination: seed 5 and
    // count 3 give 5, 6 and 7 every time.
    for (WorldOptions options : list) {
        Summary summary;
        for (int32_t i = 0; i < count; ++i, ++options.seed) {
            World world(options);
            // Unlike &&, this inspects each world even after one was broken, so all faults are
            // printed.
            areSound &= Inspect(world);
            isOne ? PrintWorld(world) : summary.Add(world);
            // The world is moved away here, so inspection and report have to come first. The limit
            // holds for all combinations together.
            if (path && drawn.size() < MOST_ON_SHEET) drawn.push_back(std::move(world));
        }
        if (!isOne) summary.Print();
    }
    if (path) DrawPicture(drawn, *path);
    return areSound ? 0 : 1;
}

} // namespace

int main(int count, char** values)
{
    ConsoleLogger logger(Logger::LoggingLevel::Exception);
    Log::AddLogger(logger);
    RulesFolder rules(AssetFolder() / "rules");
    // The provider points to a local object, which lives until main ends. It has to be set before
    // Run asks for any rules.
    QuennoriaDataManager::provider = &rules;
    Arguments arguments(count, values);
    try {
        // Taken before Run, so that help appears even beside options that would be refused.
        if (arguments.Take("--help")) {
            std::cout << USAGE << "\n" << NewMatch::USAGE;
            return 0;
        }
        return Run(arguments);
    } catch (const Arguments::Error& error) {
        std::cerr << error.what() << "\n\n" << USAGE << "\n" << NewMatch::USAGE;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    return 1;
}
