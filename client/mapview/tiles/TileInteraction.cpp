// What hands do to a tile: they hover over it, press its cloud and select it; and what it shows them in return.

#include "client/assets/audio/SFXTypes.h"
#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMapScreen.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/core/settings/SystemManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "stage/core/Frame.h"

void Tile::OnHoverStart()
{
    // -1 means that nobody hovers. A repeated start keeps the first time.
    if (HoverStartedTime == -1) HoverStartedTime = Frame::Time();
    // The counter is shared by all tiles, so hoverRegistered makes sure that this one adds itself
    // at most once.
    if (hoverRegistered || !CanPerformAnyAction()) return;
    hoverRegistered = true;
    SystemManager::IncreaseHoveredCounter();
}

void Tile::OnHoverEnd()
{
    HoverStartedTime = -1;
    LeaveHoveredCounter();
    // The pointer has left, so a pressed cloud is let go here instead of staying down.
    if (fogIsPressed) OnRelease();
}

void Tile::RefreshHoverState()
{
    // This only takes a tile out of the count. One that becomes usable under the pointer is
    // counted at the next OnHoverStart.
    if (hoverRegistered && !CanPerformAnyAction()) LeaveHoveredCounter();
}

void Tile::LeaveHoveredCounter()
{
    // The exchange pairs each decrease with one increase, whichever caller comes first; further
    // calls do nothing.
    if (std::exchange(hoverRegistered, false)) SystemManager::DecreaseHoveredCounter();
}

bool Tile::CanPerformAnyAction() const
{
    if (!IsInSight()) return false;
    if (HasOverlay()) return true;
    const PlayerState* const local = Seam<IMatchView>::Get().LocalPlayer();
    if (!local) return false;
    if (unit && unit->IsInteractableByPlayer(local->Id)) return true;
    // A unit can be used on anyone's land, but what follows is only for the owner of the tile.
    if (!OwnedBy(local->Id)) return false;
    if (IsInteractableByPlayer(local->Id)) return true;
    const GameState& state = *Seam<IMatchView>::Get().State();
    const GameLogicData& rules = state.GetGameLogicData();
    // A building has to be both allowed here and affordable; one that is unlocked but too dear
    // does not count. This search comes last because it goes through the whole list.
    return std::ranges::any_of(rules.GetUnlockedImprovements(local), [&](const ImprovementData* building) {
        return rules.CanBuild(state, *Data(), local, building) && CommandValidation::CanAfford(*local, *building);
    });
}

void Tile::OnPress()
{
    // Only a hidden tile has a cloud to press.
    if (!Data() || !IsHidden()) return;
    MoveCloud(-0.05f, 0.2f, Ease::OutQuad);
    fogIsPressed = true;
}

void Tile::OnRelease()
{
    if (!Data() || !IsHidden()) return;
    MoveCloud(0, 1, Ease::OutElastic);
    fogIsPressed = false;
}

void Tile::MoveCloud(float height, float seconds, Ease ease)
{
    fogTween.Stop(); // the next one goes on from where the cloud is
    fogTween = MoveTo(fogOfWarRenderer->object, {0, height}, seconds, std::move(ease));
}

void Tile::KillFogAnimation()
{
    fogTween.Finish();
    // A press takes the cloud down to -0.05, so a pressed one has to be put back by hand.
    if (std::exchange(fogIsPressed, false)) fogOfWarRenderer->object.SetPosition({}); // it may come back for another player
}

void Tile::ShowOverlay(OverlayType type)
{
    // Indexed by the value of OverlayType, so the order here must follow that enumeration.
    static constexpr SpriteRef Tile::*SPRITES[]{&Tile::walkOverlay, &Tile::disembarkOverlay, &Tile::attackOverlay,
                                                &Tile::killOverlay};
    overlayRenderer->SetSprite(this->*SPRITES[size_t(type)]);
    overlayRenderer->object.SetActive(true);
    RefreshHoverState();
}

void Tile::HideOverlay()
{
    overlayRenderer->object.SetActive(false);
    // CanPerformAnyAction accepts any tile with an overlay, so losing it may end the tile's place
    // in the hover count.
    RefreshHoverState();
}

void Tile::OnSelected()
{
    Seam<IMapScreen>::Get().HidePopup();
    InputEvents::OnTileSelected.Raise(this);
    PlaySFX(SFXTypes::Press);
    const PlayerState* const local = Seam<IMatchView>::Get().LocalPlayer();
    // On the player's own land the ruling city sways to show where the tile belongs, unless the
    // tile is that city or the city has no tile instance.
    if (local && OwnedBy(local->Id))
        if (Tile* const ruler = MapRenderer::Current()->GetTileInstance(Data()->rulingCityCoordinates); ruler && ruler != this)
            ruler->Sway(0);
    if (City* const city = Owner() ? dynamic_cast<City*>(GetImprovement()) : nullptr) city->OnCitySelected();
}

void Tile::OnDeselected()
{
    // Null tells the listeners that no tile is selected.
    InputEvents::OnTileSelected.Raise(nullptr);
    if (City* const city = Owner() ? dynamic_cast<City*>(GetImprovement()) : nullptr) city->OnCityDeselected();
}

void Tile::ShowIconBubble(HintIconType type, std::function<void()> tapped, float timeout, const Completion& onTimeout)
{
    // A bubble of the same type stays as it is: the new tapped, timeout and onTimeout are dropped.
    if (iconBubble && iconBubbleType == type) return;
    // Also stops the timeout of the previous bubble, which would otherwise close the new one too
    // early.
    HideIconBubble();
    iconBubbleType = type;
    iconBubble = Seam<IMapScreen>::Get().ShowHint(type, coordinates, [this, tapped = std::move(tapped)] {
        const auto call = tapped; // the icon takes its own with it
        HideIconBubble();
        if (call) call();
    });
    // Without a positive timeout the bubble stays until it is tapped, replaced or hidden.
    if (timeout <= 0) return;
    iconBubbleTimeout = After(*this, timeout, [this, onTimeout] {
        iconBubble = {};
        onTimeout();
    });
}

// Hiding never calls onTimeout; that is kept for a bubble whose time ran out.
void Tile::HideIconBubble()
{
    iconBubbleTimeout.Stop();
    iconBubble = {};
}
