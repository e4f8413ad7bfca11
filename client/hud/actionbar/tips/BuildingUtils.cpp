/*
 * Puts together the text that tells what a building does. GetInfo settles who owns it and hands
 * everything to a BuildingStory, whose Tell calls its steps in reading order; each adds sentences
 * to one shared list, which is joined at the end. Which of state, owner and tile are null decides
 * the wording: what a standing building really yields, or what its kind promises. The texts come
 * in the skin that the caller passes.
 */
#include "client/hud/actionbar/tips/BuildingUtils.h"

#include "client/core/GameManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/ResourceUtils.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "logic/data/DataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/ScoreExtensions.h"

namespace {

/// Gathers the sentences about one building.
struct BuildingStory {
    using Ability = ImprovementAbility::Type;
    using Type = ImprovementData::Type;

    SkinType skin;
    const GameState& game;
    const ImprovementData& data;
    // Null unless the building stands. The owner and the tile below may be null on their own, so
    // each step asks for what it reads.
    const ImprovementState* state;
    const PlayerState* owner;
    const TileData* tile;
    // The sentences in the order in which they will be read.
    std::vector<std::string> parts{};

    std::string Tell()
    {
        if (state && data.type() == Type::City) TellOwner();
        // A city without an owner is a village, which yields nothing to anyone, so production and
        // rewards are passed over.
        if (owner || data.type() != Type::City) {
            // Worked out once, because both the production and the rewards change their wording
            // when neighbours count.
            const std::string neighbours = Neighbours();
            if (BuildingUtils::IsStarProductionType(data)) parts.push_back(Production(neighbours));
            TellRewards(neighbours);
        }
        TellCreation();
        TellValue();
        // Runs before the last three steps, so it only touches what has been gathered so far;
        // their sentences go to the joining just as the texts give them.
        for (std::string& part : parts) part = LocalizationUtils::CapitalizeAndEndSentence(part);
        TellWays();
        TellAbilities();
        TellRestrictions();
        return LocalizationUtils::JoinSentences(parts);
    }

    template<class... A> std::string Text(std::string_view key, const A&... arguments) const
    {
        return Localization::GetSkinned(skin, key, arguments...);
    }
    template<class... A> void Say(std::string_view key, const A&... arguments) { parts.push_back(Text(key, arguments...)); }
    /// Empty for what names nothing.
    std::string Name(const auto* definition) const { return Names(definition) ? Text(definition->displayName()) : ""; }
    // A definition with the idx 0 stands for none, just like null. Name relies on this to give an
    // empty text, and the steps below on that text being empty.
    static bool Names(const auto* definition) { return definition && definition->idx != 0; }
    static std::string Stars(int32_t count) { return ResourceUtils::GetResourceEntryText(WalletType::Currency, count); }
    bool Has(Ability ability) const { return ImprovementDataExtensions::HasAbility(&data, ability); }

    void TellOwner()
    {
        // The state is read from here on without a check; Tell only calls this when there is one.
        if (!owner) return Say("building.village.owner");
        const std::string name = RichTextExtension::Plain(state->name);
        const std::string tribe = ClientPlayerExtensions::GetLocalizedTribeName(owner, game);
        // 0 means that the tile is nobody's capital, or that there is no tile. If player 2 holds
        // the capital of player 1, the last case below names the tribe of 1 as well as that of 2.
        const uint8_t founder = tile ? game.TileIsCapitalOfPlayer(tile->coordinates) : 0;
        if (founder == 0)
            Say("building.city.owner", name, tribe);
        else if (founder == owner->Id)
            Say("building.capital.owner", name, tribe);
        else
            Say("building.capital.owner.former", name,
                ClientPlayerExtensions::GetLocalizedTribeName(game.TryGetPlayer(founder), game), tribe);
    }

    /// Those that lift its level.
    std::string Neighbours() const
    {
        std::vector<std::string> names;
        // When an entry names only a building or only a resource, the other name is empty and adds
        // nothing.
        for (const AdjacencyImprovements& entry : data.adjacencyImprovements)
            if (!entry.HasType(Type::VazoravClimate)) names.push_back(Name(entry.improvement) + Name(entry.resources));
        return StringUtils::Join(names, LanguageUtils::CommaWithSpace());
    }

    std::string Production(const std::string& neighbours) const
    {
        // Only a standing building above level 0 on a known tile has a yield of its own to tell;
        // otherwise the rate of its kind is told.
        const bool earns = state && state->level > 0 && tile;
        const std::string work = Stars(data.work);
        std::string text;
        // With neighbours the text gives the rate and what it is multiplied by, even for a
        // building that earns. Without them, one that earns tells the work calculated for its
        // tile.
        if (!neighbours.empty() && Has(Ability::Picky))
            text = Text("building.produce.multiply2.picky", work, neighbours);
        else if (!neighbours.empty() || (state && !earns))
            text = Text("building.produce.multiply2", work, neighbours);
        else
            text = Text("building.produce", earns ? Stars(TileDataExtensions::CalculateWork(*tile, game)) : work);
        if (data.type() != Type::IceBank) return text;
        const int32_t tiles = ActionUtils::GetIcebankTilesPerLevel(game);
        // An ice bank that earns for somebody tells its present yield and then its rate. Any other
        // tells the rate alone, and the text made above is dropped.
        if (earns && owner)
            return LocalizationUtils::JoinSentences({text, Text("building.produce.multiply.vazorav", work, tiles)});
        return Text("building.produce.multiply2.vazorav", work, tiles);
    }

    void TellRewards(const std::string& neighbours)
    {
        if (!neighbours.empty()) {
            // Where neighbours count, the gain of each step takes the place of the plain rewards,
            // hence the return. Points are left out here.
            if (!data.growthRewards.empty()) Say("building.produce.multiply3", Growth(false), neighbours);
            return;
        }
        const std::string rewards = ResourceUtils::GetResourceEntryText(data.rewards);
        if (DataExtensions::GetPopulation(data.rewards) > 0) {
            // A tile with the owner 0 belongs to no city, so its ruling city is not looked up; the
            // sentence then does without a name.
            const TileData* const city =
                tile && tile->owner != 0 ? MapDataExtensions::GetTile(game.Map, tile->rulingCityCoordinates) : nullptr;
            if (city && city->improvement)
                Say("building.produce.reward.named", rewards, RichTextExtension::Plain(city->improvement->name));
            else
                Say("building.produce.reward", rewards);
        }
        if (DataExtensions::GetCurrency(data.rewards) > 0) Say("building.reward.instant", rewards);
    }

    /// What each step brings.
    std::string Growth(bool withPoints) const
    {
        std::vector<std::string> gains;
        // An entry can give two gains: with a population of 1 and a score of 50 it adds both when
        // points are wanted, and only the first when not.
        for (const GrowthRewards& reward : data.growthRewards) {
            if (reward.population > 0)
                gains.push_back(ResourceUtils::GetResourceEntryText(WalletType::Population, reward.population));
            if (withPoints && reward.score > 0)
                gains.push_back(ResourceUtils::GetResourceEntryText(WalletType::Score, reward.score));
        }
        return StringUtils::Join(gains, LanguageUtils::CommaWithSpace());
    }

    void TellCreation()
    {
        std::string ground, terrain, things;
        // What the building needs underneath: the terrain if the entry has one, else the resource.
        for (const TerrainRequirements& entry : data.terrainRequirements)
            ground += entry.terrain ? Name(entry.terrain) : Name(entry.resource);
        for (const Creates& entry : data.creates) {
            terrain += Name(entry.terrain);
            things += Name(entry.resource) + Name(entry.unit);
        }
        // New terrain is told together with what it was before. Things alone are told without the
        // ground.
        if (!terrain.empty() && !things.empty())
            Say("building.transform2", ground, terrain, things);
        else if (!terrain.empty())
            Say("building.transform", ground, terrain);
        else if (!things.empty())
            Say("building.resource", things);
    }

    void TellValue()
    {
        constexpr int32_t NOT_WORTH_A_WORD = 5;
        // One that stands is worth what its tile scores now; otherwise the score among its rewards
        // counts. A value of 5 goes unsaid, 6 is told.
        const int32_t value =
            state && tile ? ScoreExtensions::CalculateImprovementScore(game, *tile) : DataExtensions::GetScore(data.rewards);
        if (value > NOT_WORTH_A_WORD) Say("building.value", value);
    }

    void TellWays()
    {
        constexpr int32_t LAST_VERSION_WHOSE_PORTS_HAVE_NO_ABILITY = 94;
        // Version 94 itself is still among those where the type of the building decides.
        if (game.Version <= LAST_VERSION_WHOSE_PORTS_HAVE_NO_ABILITY && data.type() == Type::Port) Say("building.ability.embark");
        if (!data.routes.empty()) {
            std::vector<std::string> terrains;
            for (const TerrainData* const terrain : data.routes) terrains.push_back(Name(terrain));
            // Network only chooses between two wordings here, which is why TellAbilities leaves it
            // out.
            Say(Has(Ability::Network) ? "building.ability.network" : "building.ability.route",
                LocalizationUtils::GetPrettyList(terrains), Name(&data), data.range);
        }
        if (data.type() == Type::Road) Say("building.ability.road");
        if (data.type() == Type::Ruin) Say("building.ability.ruin");
    }

    void TellAbilities()
    {
        // Network has been told by TellWays, and Picky shapes the sentence in Production. An
        // ability that is not in this list needs a text under its own name.
        constexpr Ability UNTOLD[] = {Ability::Expand, Ability::Consumed, Ability::Network, Ability::Picky, Ability::Discrete};
        for (const Ability ability : data.improvementAbilities)
            if (ability == Ability::Patina && Growth(true).empty())
                Say("building.ability.Patina.plain", Name(&data), data.growthRate);
            else if (!std::ranges::count(UNTOLD, ability))
                Say(Format("building.ability.{0}", ability), Name(&data), data.growthRate, Growth(true));
    }

    void TellRestrictions()
    {
        for (const AdjacencyRequirements& entry : data.adjacencyRequirements)
            if (!Names(entry.improvement) && (Names(entry.resource) || Names(entry.terrain)))
                Say("building.restriction.near", Names(entry.resource) ? Name(entry.resource) : Name(entry.terrain));
        for (const TerrainRequirements& entry : data.terrainRequirements)
            if (Names(entry.resource)) Say("building.restriction.on", Name(entry.resource));
    }
};

} // namespace

std::string BuildingUtils::GetInfo(SkinType skinOfCurrentLocalPlayer, const ImprovementData& improvementData,
                                   const ImprovementState* improvementState, const PlayerState* owner, const TileData* tileData)
{
    const GameState* const game = GameManager::GetGameState();
    if (!game) return {};
    // For a standing building the owner of the tile goes before the one who was passed. If the
    // tile's owner is no player, the passed one stays.
    if (const PlayerState* const ruler = improvementState && tileData ? game->TryGetPlayer(tileData->owner) : nullptr)
        owner = ruler;
    // The story holds references to the match and the data, so it lives only for this one call.
    return BuildingStory{skinOfCurrentLocalPlayer, *game, improvementData, improvementState, owner, tileData}.Tell();
}

// Goes by the rate of the kind, not by what a certain building earns at the moment.
bool BuildingUtils::IsStarProductionType(const ImprovementData& improvementData) { return improvementData.work > 0; }
