/*
 * Maps a find in a ruin to the text keys under which the client shows it. Both getters go through
 * one lookup table, so title and description of a find sit side by side and a new find needs one
 * new row.
 */
#include "logic/queries/RuinsRewardData.h"

#include "base/SmallMap.h"

namespace RuinsRewardData {

struct Keys {
    std::string_view title = "None";
    std::string_view description = "None";
};

static Keys KeysOf(RuinsReward reward)
{
    // Built once, on the first call. The views point at string literals, so callers may keep them.
    static const SmallMap<RuinsReward, Keys> KEYS{
        {RuinsReward::Resources, {"wcontroller.examine.stars.title", "wcontroller.examine.stars"}},
        {RuinsReward::PopulationGrowth, {"wcontroller.examine.population.title", "wcontroller.examine.population"}},
        {RuinsReward::Explorer, {"wcontroller.examine.explorer.title", "wcontroller.examine.explorer"}},
        {RuinsReward::FreeTech, {"wcontroller.examine.tech.title", "wcontroller.examine.tech"}},
        {RuinsReward::SuperUnit, {"None", "wcontroller.examine.giant"}},
        {RuinsReward::Battleship, {"wcontroller.examine.water.title", "wcontroller.examine.water"}},
        {RuinsReward::Seamonster, {"None", "wcontroller.examine.water.vavezod"}},
        {RuinsReward::Swordsman, {"wcontroller.examine.swordsman.title", "wcontroller.examine.swordsman"}},
        {RuinsReward::City, {"wcontroller.examine.city.title", "wcontroller.examine.city"}}};
    // A reward without a row, such as RuinsReward::None, yields "None" for both keys.
    const Keys* keys = KEYS.Find(reward);
    return keys ? *keys : Keys();
}

std::string_view GetRewardTitle(RuinsReward reward) { return KeysOf(reward).title; }

std::string_view GetRewardDescription(RuinsReward reward) { return KeysOf(reward).description; }

} // namespace RuinsRewardData
