// What happens on a tile. Smoke, light and sound are still missing; what they accompany stands at once.

#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMapScreen.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/tiles/Tile.h"

void Tile::ShowOverlay(OverlayType type)
{
    static constexpr SpriteRef Tile::*SPRITES[]{&Tile::walkOverlay, &Tile::disembarkOverlay, &Tile::attackOverlay,
                                                &Tile::killOverlay};
    overlayRenderer->SetSprite(this->*SPRITES[size_t(type)]);
    overlayRenderer->object.SetActive(true);
}

void Tile::HideOverlay() { overlayRenderer->object.SetActive(false); }

void Tile::OnSelected()
{
    Seam<IMapScreen>::Get().HidePopup();
    InputEvents::OnTileSelected.Raise(this);
    if (City* const city = Owner() ? dynamic_cast<City*>(GetImprovement()) : nullptr) city->OnCitySelected();
}

void Tile::OnDeselected()
{
    InputEvents::OnTileSelected.Raise(nullptr);
    if (City* const city = Owner() ? dynamic_cast<City*>(GetImprovement()) : nullptr) city->OnCityDeselected();
}

void Tile::OnExplored(uint8_t, float) { Render(); }

void Tile::LevelUpCity(const Completion& onComplete)
{
    if (improvement) improvement->UpdateObject();
    onComplete();
}

void Tile::ShowIconBubble(HintIconType type, std::function<void()> tapped, float timeout, const Completion& onTimeout)
{
    if (iconBubble && iconBubbleType == type) return;
    HideIconBubble();
    iconBubbleType = type;
    iconBubble = Seam<IMapScreen>::Get().ShowHint(type, coordinates, [this, tapped = std::move(tapped)] {
        const auto call = tapped; // the icon takes its own with it
        HideIconBubble();
        if (call) call();
    });
    if (timeout <= 0) return;
    iconBubbleTimeout = After(*this, timeout, [this, onTimeout] {
        iconBubble = {};
        onTimeout();
    });
}

void Tile::HideIconBubble()
{
    iconBubbleTimeout.Stop();
    iconBubble = {};
}
