/*
 * Gives scripts words that open the setup and seat screens directly, write a preference, and test
 * what is on the screen or held in memory. The two menu words go through PrepareSettingsOf, which
 * resets the screens and loads the game's shared preliminary settings before the wanted screen is
 * shown. The testing words change nothing in the menus: they count, and throw when the number is
 * not the expected one.
 */
#include "tools/quennoria/MenuWords.h"

#include "client/core/GameManager.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/widgets/Stars.h"
#include "logic/model/GameSettings.h"
#include "stage/core/Stage.h"
#include "stage/system/Preferences.h"
#include "tools/quennoria/Words.h"

#include <malloc.h>

namespace {

/// From the start screen, so that the next one opens anew.
GameSettings& PrepareSettingsOf(GameType type)
{
    if (IsInMatch()) throw std::runtime_error("a match is open");
    UIManager& screens = *UIManager::Instance;
    while (screens.PreviousScreen() != Screens::None) screens.PopCurrentScreen();
    screens.ShowScreen(Screens::StartScreen);
    // Loads into the GameManager's own settings, and the reference returned is to those, so what
    // ShowSeats adds is there when the next screen opens.
    GameSettingsExtensions::TryLoadFromDisk(GameManager::PreliminaryGameSettings(), type, GameMode::Custom);
    return GameManager::PreliminaryGameSettings();
}

void ShowSetup(const Words& words)
{
    static const std::map<std::string, GameType> TYPES{
        {"passandplay", GameType::PassAndPlay}, {"online", GameType::Multiplayer}, {"matchmaking", GameType::Matchmaking}};
    RequireCount(words, 1);
    if (!TYPES.contains(words[0])) throw std::invalid_argument("passandplay, online or matchmaking belongs behind it");
    PrepareSettingsOf(TYPES.at(words[0]));
    UIManager::Instance->ShowScreen(Screens::GameSetup);
}

void ShowSeats(const Words& words)
{
    RequireCount(words, 1);
    GameSettings& settings = PrepareSettingsOf(GameType::PassAndPlay);
    // The loop runs one past the people, and that last seat is a bot: seats 2 makes Player 1 and
    // Player 2 local and Player 3 a bot.
    for (int32_t people = WholeNumber(words[0]), i = 0; i <= people; ++i) {
        PlayerData seat;
        seat.type = i < people ? PlayerData::Type::Local : PlayerData::Type::Bot;
        seat.profile.id = Guid::New();
        seat.defaultName = Format("Player {0}", i + 1);
        settings.AddPlayer(seat);
    }
    UIManager::Instance->ShowScreen(Screens::TribeSelector);
}

void Store(const Words& words)
{
    RequireCount(words, 2);
    Preferences::SetText(words[0], words[1]);
}

const Object& FindForCounting(const Words& words)
{
    // Checks the count for its callers too: it runs before ExpectCount, which reads words[1]
    // without a check.
    RequireCount(words, 2);
    if (const Object* const found = Script::Find(words[0])) return *found;
    throw std::runtime_error(words[0] + " is not there");
}

void ExpectCount(const Words& words, size_t count)
{
    // Compares by value across signs, so -1 differs from every count instead of turning into a
    // huge unsigned number.
    if (std::cmp_not_equal(count, WholeNumber(words[1]))) throw std::runtime_error(Format("{0} has {1}", words[0], count));
}

void ExpectChildren(const Words& words) { ExpectCount(words, FindForCounting(words).Children().size()); }

void ExpectStars(const Words& words)
{
    const std::vector<TribeButtonStarContainer*> shown = FindForCounting(words).Below<TribeButtonStarContainer>();
    ExpectCount(words, shown.empty() ? 0 : static_cast<size_t>(std::max(shown.front()->Stars(), 0)));
}

// ---- What the program holds

size_t CountObjects(const Object& top)
{
    size_t count = 1;
    for (const Object* const child : top.Children()) count += CountObjects(*child);
    return count;
}

/// What is still there after many matches must not be more than after the first ones.
void CompareSize(const Words& words)
{
    static std::optional<std::pair<size_t, size_t>> kept;
    if (words != Words{"keep"} && words != Words{"same"}) throw std::invalid_argument("keep or same belongs behind it");
    // Bytes in use on the heap plus those in blocks mapped on their own, which uordblks leaves
    // out.
    const struct mallinfo2 memory = mallinfo2();
    const std::pair now{CountObjects(Stage::Root()), memory.uordblks + memory.hblkhd};
    if (words[0] == "keep") return void(kept = now);
    if (!kept) throw std::invalid_argument("no size has been kept");
    // One percent of growth is allowed, rounded down: 1000 may become 1010 but not 1011, and below
    // 100 nothing may be added. Shrinking passes.
    const auto isSame = [](size_t before, size_t after) { return after <= before + before / 100; };
    if (!isSame(kept->first, now.first) || !isSame(kept->second, now.second))
        throw std::runtime_error(
            Format("{0} objects and {1} bytes have become {2} and {3}", kept->first, kept->second, now.first, now.second));
}

} // namespace

void AddMenuWords()
{
    Script::AddWord("size", &CompareSize);
    Script::AddWord("setup", &ShowSetup);
    Script::AddWord("seats", &ShowSeats);
    Script::AddWord("store", &Store);
    Script::AddWord("children", &ExpectChildren);
    Script::AddWord("stars", &ExpectStars);
}
