/*
 * Works out what a technology brings to a given player, and makes a picture for each such thing.
 * Of gathers the unlocks into one list of variants, replacing common units and improvements by
 * those of the player's tribe; MakePicture then picks the way of drawing by the kind that a
 * variant holds. All of it reads the rules through the current game state, so it can only be
 * called while a match is open. The pointers in the list lead to data of the rules and are not
 * copies.
 */
#include "client/hud/techtree/TechUnlocks.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/UIIconData.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/core/GameManager.h"
#include "client/ui/kit/UISprites.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/Image.h"

namespace TechUnlocks {

static const GameLogicData& Rules() { return GameManager::GetGameState()->GetGameLogicData(); }

std::vector<Unlock> Of(const TechData& tech, const PlayerState& player)
{
    const TribeData* const tribe = &Rules().GetTribeData(player.tribe);
    std::vector<Unlock> unlocks;
    // The tribe's override is looked up first and the tests are made on it, not on the common
    // unit, because it is the one that will be shown and may have another type. Improvements below
    // go the same way, and may also be hidden.
    for (const UnitData* const common : tech.unitUnlocks)
        if (const UnitData* const unit = Rules().GetOverride(common, tribe); unit && Rules().TryGetData(unit->type()))
            unlocks.emplace_back(unit);
    for (const ImprovementData* const common : tech.improvementUnlocks)
        if (const ImprovementData* const own = Rules().GetOverride(common, tribe);
            own && Rules().TryGetData(own->type()) && !own->hidden)
            unlocks.emplace_back(own);
    // Only the terrain is kept here and in the next line; the cost and the bonus that come with it
    // are dropped.
    for (const auto& [terrain, cost] : tech.movementUnlocks) unlocks.emplace_back(Movement{terrain});
    for (const auto& [terrain, bonus] : tech.defenceBonusUnlocks) unlocks.emplace_back(DefenceBonus{terrain});
    for (const PlayerAbility::Type ability : tech.abilityUnlocks) unlocks.emplace_back(ability);
    for (const TaskData* const task : tech.taskUnlocks)
        if (task) unlocks.emplace_back(task);
    return unlocks;
}

const UnitData* UnitMadeBy(const ImprovementData& improvement, const PlayerState& player)
{
    // The result is null for an improvement that makes no unit, so callers have to test it before
    // use.
    return Rules().GetOverride(Rules().TryGetData(ImprovementExtensions::CreatesUnit(improvement)),
                               &Rules().GetTribeData(player.tribe));
}

const Sprite* SpriteOf(const ImprovementData& improvement, const PlayerState& player)
{
    if (const Sprite* const sprite =
            UIUtils::GetImprovementSprite(improvement.type(), player.tribe, player.GetVisualSkin(), SpriteAtlasManager::Get()))
        return sprite;
    Log::Error("Could not find sprite for {0}", improvement.type());
    return UIIconData::Get().GetSprite(UIIconData::Get().defaultIcon);
}

namespace {

// Visitor with one overload for each kind in Unlock. std::visit needs one for whatever the variant
// can hold, so a new kind without a matching overload stops the build here.
struct PictureMaker {
    const PlayerState& player;

    Box& operator()(const UnitData* unit) const
    {
        return UIUtils::GetUIUnitRenderer(*unit, player, player.skinType).rectTransform();
    }
    Box& operator()(const ImprovementData* improvement) const
    {
        // A building that makes a unit is drawn as that unit, by the same test with which
        // TechUnlockButton chooses its popup, so picture and explanation agree.
        const UnitData* const unit = UnitMadeBy(*improvement, player);
        return unit ? (*this)(unit) : Showing(SpriteOf(*improvement, player));
    }
    Box& operator()(Movement movement) const
    {
        return UIUtils::GetTile(movement.terrain, Rules().GetTribeData(player.tribe).climate, player.skinType);
    }
    // The icon's id is put together from the terrain, and in the next line from the ability alone,
    // so the names in the icon data have to match what Format writes for these values.
    Box& operator()(DefenceBonus bonus) const { return Icon(Format("defenceBonus_{0}", bonus.terrain)); }
    Box& operator()(PlayerAbility::Type ability) const { return Icon(Format("{0}", ability)); }
    Box& operator()(const TaskData*) const { return Icon("AchievementIcon"); }

    static Box& Icon(std::string_view id) { return Showing(UIIconData::Get().GetSprite(id)); }
    static Box& Showing(const Sprite* sprite)
    {
        Image& image = UIUtils::GetImage(sprite);
        // Without a sprite the image is still made and returned; it merely keeps the name it has.
        if (sprite) image.object.name = sprite->name;
        return *image.object.Get<Box>();
    }
};

} // namespace

Box& MakePicture(const Unlock& unlock, const PlayerState& player) { return std::visit(PictureMaker{player}, unlock); }

} // namespace TechUnlocks
