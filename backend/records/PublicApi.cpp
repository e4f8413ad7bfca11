/*
 * Turns the text of a public game mode into the game's own GameMode. ParseGameMode tries the text
 * as a name first, then as a whole number, and sends either result through the GameModes table.
 */
#include "backend/records/PublicApi.h"

#include <charconv>
#include <stdexcept>

namespace Api::PublicGameSettingHelpers {

const SmallMap<PublicGameMode, GameMode> GameModes = {{PublicGameMode::Domination, GameMode::Domination},
                                                      {PublicGameMode::Glory, GameMode::Glory},
                                                      {PublicGameMode::Might, GameMode::Might}};

GameMode ParseGameMode(std::string_view gameMode)
{
    // The number has to fill the whole text: "2" yields 2 and thus Might, while "2x" stops before
    // the end and throws.
    int32_t number = -1;
    if (const EnumNames::Entry* named = NamesOf<PublicGameMode>().Find(gameMode))
        number = static_cast<int32_t>(named->value);
    else if (const auto [end, error] = std::from_chars(gameMode.data(), gameMode.data() + gameMode.size(), number);
             error != std::errc() || end != gameMode.data() + gameMode.size())
        throw std::invalid_argument("There is no such game mode");
    return GameModes.At(PublicGameMode(number));
}

} // namespace Api::PublicGameSettingHelpers
