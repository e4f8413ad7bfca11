/*
 * Draws the arms that reach onto one tile from beasts beside it, and the middle piece of a beast
 * that stands on it. The arms of one beast are therefore spread over the containers of its
 * neighbours, each in the slot of the direction in which it points. Render works from the
 * receiving tile and looks back for the beasts; colouring and animation work from the beast's own
 * tile and look outwards. Both ways meet in the same slots, whose objects are made on first use
 * and then kept.
 */
#include "client/mapview/units/TentacleContainer.h"

#include "client/assets/SpriteAtlasManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "stage/motion/Tween.h"
#include "stage/system/Chance.h"

namespace {

bool HasTentacles(const UnitState& unit)
{
    return UnitDataExtensions::HasAbility(unit.GetUnitData(), UnitAbility::Type::Tentacles);
}

std::string NameOf(GridDirection direction)
{
    // The name serves both the object and the sprite lookup, where "_tint" is added for the lower
    // picture, so a change here changes which sprites are asked for.
    return direction == GridDirection::NONE ? "tentacleCenter" : "tentacle" + EnumText(direction);
}

} // namespace

TentacleContainer::Look TentacleContainer::LookOf(const PlayerState& owner, int depth)
{
    return {owner.tribe, owner.skinType, ClientPlayerExtensions::GetPlayerColor(owner), depth};
}

void TentacleContainer::Render()
{
    // Everything is hidden first, so an arm whose beast has left or died stays hidden unless the
    // code below asks for it again.
    for (const Tentacle& tentacle : tentacles)
        if (tentacle.holder) tentacle.holder->SetActive(false);
    const TileData* const there = tile->Data();
    if (!there || tile->IsHidden()) return;
    const GameState& state = *Seam<IMatchView>::Get().State();
    if (there->HasEffect(TileData::EffectType::Tentacle))
        for (int32_t i = 0; i < GridDirections::COUNT; ++i) {
            // An arm that points in direction i comes from one step back: with a step of (0, 1),
            // the tile at (5, 5) is reached from (5, 4). At the edge of the map there may be no
            // such tile.
            const TileData* const source =
                MapDataExtensions::GetTile(state.Map, there->coordinates - GridDirections::ToCoordinates(GridDirection(i)));
            if (!source || !source->unit || !HasTentacles(*source->unit)) continue;
            if (const PlayerState* const owner = state.TryGetPlayer(source->unit->owner))
                GetTentacle(GridDirection(i),
                            LookOf(*owner, MapRenderer::GetDepthForTile(state.Map.height, source->coordinates)));
        }
    // The middle does not depend on the tile's Tentacle effect, only on the beast being here.
    if (there->unit && HasTentacles(*there->unit))
        if (const PlayerState* const owner = state.TryGetPlayer(there->unit->owner))
            GetTentacle(GridDirection::NONE, LookOf(*owner, tile->Depth()));
}

TentacleContainer::Tentacle& TentacleContainer::FindOrMake(GridDirection direction)
{
    // The array has one slot more than there are directions, for NONE. An empty holder means that
    // the slot has not been made yet.
    Tentacle& tentacle = tentacles[size_t(direction)];
    if (tentacle.holder) return tentacle;
    tentacle.holder = &Object::Make(NameOf(direction), &object);
    tentacle.holder->SetActive(false);
    for (QuennoriaSpriteRenderer** const part : {&tentacle.tint, &tentacle.picture}) {
        *part = &Object::Make("Picture", tentacle.holder).Add<QuennoriaSpriteRenderer>();
        (*part)->SetLayer(Layer("Selection"));
    }
    return tentacle;
}

TentacleContainer::Tentacle& TentacleContainer::GetTentacle(GridDirection direction, const Look& look)
{
    Tentacle& tentacle = FindOrMake(direction);
    SpriteAtlasManager& atlases = SpriteAtlasManager::Get();
    // The picture lies one above its tint: a depth of 7 puts the tint at 7 and the picture at 8.
    tentacle.picture->SetOrder(look.depth + 1);
    tentacle.picture->SetSprite(atlases.DoSpriteLookup(NameOf(direction), look.tribe, look.skin).sprite);
    const Sprite* const tint = atlases.DoSpriteLookup(NameOf(direction) + "_tint", look.tribe, look.skin).sprite;
    // Not every look needs a tint sprite. Without one the lower picture is switched off, which
    // also hides a sprite left from an earlier look.
    tentacle.tint->object.SetActive(tint);
    tentacle.tint->SetOrder(look.depth);
    if (tint) tentacle.tint->SetSprite(tint);
    tentacle.tint->SetColor(look.color);
    // A running animation keeps its place and scale, or a Render in the middle of AnimateShow
    // would make the arm jump to full size. At rest, the zero scale left by AnimateHide is undone
    // here.
    if (!IsMoving(*tentacle.holder)) { // it may have shrunk before
        tentacle.holder->SetPosition({});
        tentacle.holder->SetScale(1);
    }
    tentacle.holder->SetActive(!tile->IsHidden());
    return tentacle;
}

// Must be called on the container of the beast's own tile. It also gives each arm its look and
// shows it where the tile is not hidden. The middle is added last, and both animations rely on
// finding it at the back. Without such a player the list is empty.
std::vector<TentacleContainer::Tentacle*> TentacleContainer::GetAllTentaclesThatBelongsToMe(uint8_t playerId)
{
    const PlayerState* const owner = Seam<IMatchView>::Get().State()->TryGetPlayer(playerId);
    if (!owner) return {};
    const Look look = LookOf(*owner, tile->Depth());
    std::vector<Tentacle*> list;
    for (int32_t i = 0; i < GridDirections::COUNT; ++i)
        if (Tile* const beside = tile->GetNeighbor(GridDirection(i)))
            list.push_back(&beside->Tentacles().GetTentacle(GridDirection(i), look));
    list.push_back(&GetTentacle(GridDirection::NONE, look));
    return list;
}

void TentacleContainer::SetOverlayColor(Color color, float strength)
{
    const auto paint = [&](const Tentacle& tentacle) {
        tentacle.picture->SetOverlayColor(color, strength);
        tentacle.tint->SetOverlayColor(color, strength);
    };
    // FindOrMake, unlike GetTentacle, does not switch an arm on, so painting leaves hidden arms
    // hidden.
    for (int32_t i = 0; i < GridDirections::COUNT; ++i)
        if (Tile* const beside = tile->GetNeighbor(GridDirection(i))) paint(beside->Tentacles().FindOrMake(GridDirection(i)));
    paint(FindOrMake(GridDirection::NONE));
}

void TentacleContainer::AnimateHide(uint8_t playerId)
{
    const std::vector<Tentacle*> list = GetAllTentaclesThatBelongsToMe(playerId);
    if (list.empty()) return;
    const Vec2 middle = list.back()->holder->WorldPosition();
    float delay = 0;
    for (Tentacle* const tentacle : list) {
        Object& holder = *tentacle->holder;
        StopTweens(holder);
        holder.SetPosition({});
        holder.SetScale(1);
        // Each holder hangs below its own tile, so the middle of the beast has to be converted for
        // each parent. The delays grow by 0.001: the third arm starts after 0.002 seconds.
        MoveTo(holder, holder.Parent()->ToLocal(middle), 0.06f, Ease::InQuart).After(delay);
        ScaleTo(holder, 0, 0.06f, Ease::InQuart).After(delay);
        delay += 0.001f;
    }
}

void TentacleContainer::AnimateShow(uint8_t playerId)
{
    const std::vector<Tentacle*> list = GetAllTentaclesThatBelongsToMe(playerId);
    if (list.empty()) return;
    const Vec2 middle = list.back()->holder->WorldPosition();
    for (Tentacle* const tentacle : list) {
        Object& holder = *tentacle->holder;
        // An older tween would go on writing place and scale, so it has to stop before the new
        // start values are set.
        StopTweens(holder);
        holder.SetWorldPosition(middle);
        holder.SetScale(0);
        // The middle, at the back of the list, starts at once. With draws of 0.5, an arm waits
        // 0.075 seconds and takes 0.16 to grow.
        const float delay = tentacle == list.back() ? 0 : 0.15f * Chance::Float();
        const float seconds = 0.15f + 0.02f * Chance::Float();
        MoveTo(holder, {}, seconds).After(delay);
        ScaleTo(holder, 1, seconds).After(delay);
    }
}

void TentacleContainer::Rest()
{
    // Once no tween runs, GetTentacle sees a holder that is not moving and resets its place and
    // scale.
    for (const Tentacle& tentacle : tentacles)
        if (tentacle.holder) StopTweens(*tentacle.holder);
}
