/*
 * Compares the names of the pieces with those the game can ask for. The wanted names come from a
 * fixed list, the enum of effects and the tribes in the rules; each piece then strikes its name
 * off, and what is left has not been written.
 */
#include "tools/composer/critic/Check.h"

#include "base/Text.h"
#include "client/assets/audio/SFXTypes.h"
#include "stage/system/Files.h"

#include <nlohmann/json.hpp>

#include <set>

namespace Composer {

Faults CheckNames(const std::vector<Piece>& pieces, const std::filesystem::path& rules)
{
    std::set<std::string> wanted{"effects/Sword_Ninja", "effects/Arrow_Ninja", "effects/FireBlow_DarkElf",
                                 "music/Theme",         "music/Win",           "music/Loss",
                                 "lands/Swamp",         "lands/DarkElf",       "lands/Water"};
    for (const EnumNames::Entry& effect : NamesOf<SFXTypes>().Entries())
        if (effect.name != "None" && effect.name != "Silence") wanted.insert("effects/" + effect.name);
    std::map<std::string, std::string> tribeOfSkin;
    // Read as plain text: the sounds should not have to wait until the game's logic is compiled.
    const nlohmann::json tribes = nlohmann::json::parse(ReadFile(rules / "newest.json")).at("tribeData");
    for (const auto& [key, tribe] : tribes.items()) {
        // A tribe without a category counts as hidden, too.
        if (tribe.value("category", "Hidden") == "Hidden") continue;
        const std::string name = RaiseFirstLetter(key);
        wanted.insert({"music/" + name, "lands/" + name});
        for (const std::string& skin : tribe.value("skins", std::vector<std::string>()))
            tribeOfSkin[*wanted.insert("music/" + skin).first] = name;
    }
    Faults faults;
    for (const Piece& piece : pieces) {
        // A second piece of the same name also ends here, because the first has taken the name
        // out.
        if (!wanted.erase(piece.name)) faults.push_back(piece.name + ": nothing in the game is called so");
        if (const auto tribe = tribeOfSkin.find(piece.name); tribe != tribeOfSkin.end() && piece.score.stem() != tribe->second)
            faults.push_back(piece.name + ": its tribe is " + tribe->second);
    }
    for (const std::string& name : wanted) faults.push_back(name + ": is not written down");
    return faults;
}

} // namespace Composer
