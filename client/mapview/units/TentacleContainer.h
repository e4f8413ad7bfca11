#pragma once

#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"
#include "logic/model/map/GridDirection.h"

#include <array>

class Tile;

/// The arms of sea beasts that reach over a tile, one for each side from which they can come, and the middle below the beast itself.
/// They grow out of it when it arrives and shrink back before it leaves.
class TentacleContainer : public Kind<TentacleContainer> {
public:
    Ref<Tile> tile;
    FIELDS_OF(TentacleContainer, tile)

    void Render();
    /// Of all that belong to the beast that stands here. Those that it does not stretch out, being frozen, stay hidden.
    void SetOverlayColor(Color color, float strength);
    void AnimateShow(uint8_t playerId);
    void AnimateHide(uint8_t playerId);
    /// They stop where they are, and are whole when they are next drawn.
    void Rest();

private:
    /// Two pictures, of which the lower one takes the colour of the owner.
    struct Tentacle {
        Object* holder = nullptr;
        QuennoriaSpriteRenderer *picture = nullptr, *tint = nullptr;
    };
    struct Look {
        TribeData::Type tribe;
        SkinType skin;
        Color color;
        int depth;
    };

    /// Hidden until somebody wants it.
    Tentacle& FindOrMake(GridDirection direction);
    Tentacle& GetTentacle(GridDirection direction, const Look& look);
    std::vector<Tentacle*> GetAllTentaclesThatBelongsToMe(uint8_t playerId);
    static Look LookOf(const struct PlayerState& owner, int depth);

    std::array<Tentacle, GridDirections::COUNT + 1> tentacles;
};
