/*
 * Builds words by drawing syllables until they are long enough, and match names by filling
 * templates with drawn words. MakeWord starts its own generator from the seed, so its result hangs
 * on the arguments, the syllable list and the order of the draws inside. MakeGameName draws from
 * the caller's generator or from one of its own, and gets the place in a name from MakeWord.
 */
#include "logic/mapgen/QuenLanguage.h"

#include "base/Log.h"
#include "base/SubtractiveRandom.h"
#include "base/Text.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/bytes/VersionManager.h"

#include <algorithm>
#include <optional>
#include <span>

// A seed stands for places in these lists, so a new entry gives old seeds new names.

constexpr std::string_view LANGUAGE_FALLBACK[] = {"qu", "en", "lu", "mi", "lo", "da", "bi", "oo", "sa",  "ko", "me", "da", "to",
                                                  "pi", "as", "an", "ki", "uh", "fi", "xi", "-",  "sha", "ji", "us", "za", "um"};
// Each tag needs its Replace in FillTemplate, or it would stay in the name as written.
constexpr std::string_view TEMPLATES[] = {"[action] of [place]",  "[nature] of [place]", "[place]ian [action]",
                                          "[place]ian [nature]",  "[super] [action]",    "The [nature] of [action]",
                                          "The [super] [nature]", "[nature] & [action]", "[nature] [action]"};
constexpr std::string_view ACTIONS[] = {
    "War",       "Spirit",    "Faith",       "Glory",     "Blood",     "Empires",   "Songs",     "Dawn",        "Prophecy",
    "Gold",      "Fire",      "Swords",      "Queens",    "Knights",   "Kings",     "Tribes",    "Tales",       "Quests",
    "Change",    "Games",     "Throne",      "Conquest",  "Struggle",  "Victory",   "Battles",   "Legends",     "Heroes",
    "Storms",    "Clouds",    "Gods",        "Love",      "Lords",     "Lights",    "Wrath",     "Destruction", "Ruins",
    "Monuments", "Wonder",    "Giants",      "Warriors",  "Archers",   "Defenders", "Catapults", "Riders",      "Sleds",
    "Explorers", "Priests",   "Ships",       "Dragons",   "Crabs",     "Rebellion", "Mists",     "Twilight",    "Mysteries",
    "Reckoning", "Squires",   "Battleships", "Scouts",    "Cloaks",    "Daggers",   "Cities",    "Houses",      "Nests",
    "Wings",     "Council",   "Armies",      "Adventure", "Musicians", "Temples",   "Politics",  "Bones",       "Navies",
    "Tides",     "Agreement", "Treaties",    "Corruption"};
// Used for about half the draws when a crazy name is asked for; the same goes for the other crazy
// lists.
constexpr std::string_view CRAZY_ACTIONS[] = {
    "Clowns",      "Bongo",       "Duh!",     "Squeal",      "Squirrel",    "Confusion",   "Gruff",      "Moan",
    "Chickens",    "Sponge",      "Gnomes",   "Bellboys",    "Gherkins",    "Commotion",   "LOL",        "Shenanigans",
    "Hullabaloo",  "Papercuts",   "Eggs",     "Nivalu",      "Frovak",      "Banjo",       "Flowers",    "Fiddlesticks",
    "Fish Sticks", "Politicians", "Giraffes", "Seagulls",    "Graphs",      "Accountants", "Eyeballs",   "Cubes",
    "Hilarity",    "Computers",   "Fashion",  "Apple",       "ROFL",        "Doink!",      "Bang!",      "Boop",
    "Bruises",     "Vuxle",       "Dice",     "Ice Marimba", "Lighthouses", "Sharks",      "Centipedes", "the Morvellani",
    "Fungi",       "Hexapods",    "Squid",    "Wave",        "Explosions"};
constexpr std::string_view SUPERLATIVES[] = {
    "Epic",         "Endless",     "Glorious",    "Brave",      "Misty",      "Mysterious", "Lost",        "Cold",
    "Amazing",      "Doomed",      "Glowing",     "Glimmering", "Magical",    "Living",     "Thriving",    "Bold",
    "Dark",         "Bright",      "Majestic",    "Shimmering", "Lucky",      "Great",      "Everlasting", "Eternal",
    "Superb",       "Frozen",      "Magnificent", "Evil",       "Beautiful",  "Surprising", "Timeless",    "Classic",
    "Hot",          "Destructive", "Perilous",    "Burning",    "Benevolent", "Tyrannical", "Unknowable",  "Impressive",
    "Unbelievable", "Fantastic",   "Creepy",      "Cursed",     "Stunning",   "Immortal",   "Enchanted",   "Sunken"};
constexpr std::string_view CRAZY_SUPERLATIVES[] = {
    "Gruffy",  "Slimy",    "Silly",     "Unwilling", "Stumbling",     "Drunken",       "Merry",       "Mediocre",
    "Normal",  "Stupid",   "Moody",     "Tipsy",     "Trifling",      "Rancid",        "Numb",        "Livid",
    "Smooth",  "Nuclear",  "Nifty",     "Broken",    "Inconceivable", "Disappointing", "Repulsive",   "Ridiculous",
    "Decent",  "Quaint",   "Dreamy",    "Digital",   "Fake",          "Apathetic",     "Indifferent", "Depressing",
    "Illegal", "Annoying", "Worthless", "Mind-Bent", "Tedious",       "Cool",          "Goofy"};
constexpr std::string_view NATURES[] = {
    "Hills",     "Fields",  "Lands",  "Forest",    "Ocean",        "Fruit",  "Mountain", "Lake",  "Paradise",
    "Jungle",    "Desert",  "River",  "Sea",       "Shores",       "Valley", "Garden",   "Moon",  "Star",
    "Winter",    "Spring",  "Summer", "Autumn",    "Divide",       "Square", "Glacier",  "Ice",   "Plains",
    "Volcano",   "Cliff",   "Rapids", "Reef",      "Plateau",      "Basin",  "Oasis",    "Marsh", "Swamp",
    "Monsoon",   "Atoll",   "Fjord",  "Tundra",    "Map",          "Strait", "Savanna",  "Butte", "Bay",
    "Wasteland", "Badland", "Pond",   "Graveyard", "Battleground", "Embassy"};
constexpr std::string_view CRAZY_NATURES[] = {"Custard", "Goon",    "Cat",     "Spaghetti",   "Fish",         "Fame",
                                              "Popcorn", "Dessert", "Space",   "Beasts",      "Birds",        "Bugs",
                                              "Food",    "Aliens",  "Website", "Library",     "Fans",         "Nothingness",
                                              "Animals", "Fist",    "Mind",    "Imagination", "Implications", "Buffoonery"};
/// In lower case. Syllables join into such things all by themselves.
constexpr std::string_view FORBIDDEN_WORDS[] = {"anus", "cunt", "fuck", "shit"};

// Falls back on the built-in list for a negative version, for no tribe, for missing data and for
// an empty language, so that a word can be made in each of these cases. A tribe's language is one
// string with commas between the syllables.
static std::vector<std::string> GetSyllables(int32_t gameVersion, TribeData::Type tribe, SkinType skin)
{
    if (gameVersion >= 0 && tribe != TribeData::Type::None) {
        const int32_t version = VersionManager::GetGameLogicDataVersionFromGameVersion(gameVersion);
        const GameLogicData* data = QuennoriaDataManager::GetGameLogicData(version);
        if (const std::string language = data ? data->GetTribeLanguage(tribe, skin) : ""; !language.empty())
            return Split(language, ',');
    }
    return {std::begin(LANGUAGE_FALLBACK), std::end(LANGUAGE_FALLBACK)};
}

// Adds syllables until the word has at least the wanted number of letters, so it may run over: a
// length of 3.5 with syllables of two letters gives 2, then 4, and stops.
static std::string JoinSyllables(const std::vector<std::string>& syllables, float length, SubtractiveRandom& random)
{
    constexpr int MOST_SYLLABLES = 100; // a language may have none that a word can begin with
    std::string word;
    for (int i = 0; i < MOST_SYLLABLES && static_cast<float>(CountLetters(word)) < length; ++i) {
        word += syllables[random.Next(static_cast<int32_t>(syllables.size()))];
        // A word must not begin with a space or hyphen, though it may hold one: "-" and then "qu"
        // give "qu", while "ki", "-" and "uh" give "ki-uh". The dropped syllable still counts
        // towards the 100, and a word still empty after them is returned empty.
        if (word.starts_with(' ') || word.starts_with('-')) word.clear();
    }
    return word;
}

std::string QuenLanguage::MakeWord(int32_t gameVersion, TribeData::Type tribe, SkinType skin, float length, int32_t seed)
{
    // The first word and 100 more may be refused; after that the result is empty, which callers
    // must expect.
    constexpr int MOST_REFUSALS = 100;
    const std::vector<std::string> syllables = GetSyllables(gameVersion, tribe, skin);
    SubtractiveRandom random = seed != 0 ? SubtractiveRandom(seed) : SubtractiveRandom();
    // From 3 up to 6 letters. This is the first draw, so with a length given, the same seed leaves
    // other numbers to the syllables.
    if (length == 0) length = static_cast<float>(random.NextDouble()) * 3 + 3;

    std::string word = JoinSyllables(syllables, length, random);
    // The next word comes from the same numbers: a city has the same name for everybody who watches.
    for (int refusals = 0; !IsWordAllowed(word); word = JoinSyllables(syllables, length, random))
        if (++refusals > MOST_REFUSALS) return {};
    // Raised only after the test, because the forbidden words are in lower case and compared
    // letter for letter. Vavezod words keep the case of their syllables.
    return tribe == TribeData::Type::Vavezod ? word : RaiseFirstLetter(word);
}

// Compares the whole word, so a forbidden one inside a longer word does not count.
bool QuenLanguage::IsWordAllowed(std::string_view word)
{
    if (std::ranges::find(FORBIDDEN_WORDS, word) == std::end(FORBIDDEN_WORDS)) return true;
    Log::Verbose("The word {0} is not allowed", word);
    return false;
}

static std::string_view GetWord(std::span<const std::string_view> words, std::span<const std::string_view> crazyWords,
                                bool makeCrazyName, SubtractiveRandom& random)
{
    // This draw is spent even when no crazy name is wanted, so both kinds of name take equally
    // many numbers.
    const bool isCrazy = static_cast<float>(random.NextDouble()) <= (makeCrazyName ? 0.5f : 0);
    const std::span<const std::string_view> list = isCrazy ? crazyWords : words;
    return list[random.Next(static_cast<int32_t>(list.size()))];
}

static void Replace(std::string& text, std::string_view tag, std::string_view word)
{
    // Goes on behind the inserted word, so that its text is not searched again: with "Quki" put
    // into "[place]ian [action]", the search resumes at 4, on "ian".
    for (size_t place = 0; (place = text.find(tag, place)) != text.npos; place += word.size())
        text.replace(place, tag.size(), word);
}

/// Draws for every tag, whether or not the template has it, so that each name takes as many numbers as any other.
static std::string FillTemplate(bool makeCrazyName, SubtractiveRandom& random)
{
    // A name takes eight draws: one for the template, one as the seed of the place and two for
    // each of the three other words. Changing their order changes the names that a given generator
    // yields.
    std::string name(TEMPLATES[random.Next(static_cast<int32_t>(std::size(TEMPLATES)))]);
    Replace(name, "[action]", GetWord(ACTIONS, CRAZY_ACTIONS, makeCrazyName, random));
    // Version -1 and no tribe lead to the fallback syllables, and length 0 to a drawn length.
    // MakeWord runs on its own generator, so however many syllables it needs, the outer sequence
    // moves by one draw.
    Replace(name, "[place]", QuenLanguage::MakeWord(-1, TribeData::Type::None, SkinType::Default, 0, random.Next()));
    Replace(name, "[super]", GetWord(SUPERLATIVES, CRAZY_SUPERLATIVES, makeCrazyName, random));
    Replace(name, "[nature]", GetWord(NATURES, CRAZY_NATURES, makeCrazyName, random));
    return name;
}

std::string QuenLanguage::MakeGameName(bool makeCrazyName, SubtractiveRandom* random)
{
    constexpr size_t LONGEST_NAME = 18;
    constexpr int MOST_ATTEMPTS = 10;
    std::optional<SubtractiveRandom> own;
    // The optional stands outside the if, so that the pointer stays good until the function
    // returns.
    if (!random) random = &own.emplace();

    std::string name = FillTemplate(makeCrazyName, *random);
    // One name is already made, so nine more may follow, and the tenth is taken however long it
    // is. "The Unbelievable Battleground", with 27 letters, would be replaced. Every attempt moves
    // the caller's generator by another eight draws.
    for (int attempts = 1; CountLetters(name) > LONGEST_NAME && attempts < MOST_ATTEMPTS; ++attempts) {
        Log::Verbose("{0} is too long, make a new attempt {1}", name, attempts);
        name = FillTemplate(makeCrazyName, *random);
    }
    return name;
}
