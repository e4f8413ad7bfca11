/*
 * Carries a pooled bubble from its setup through its showing to its return. The type picks the
 * look, without which nothing is shown; after that a click, a timeout or the end of a token sends
 * it back. The count of uses ties each token to one showing, so that a late token leaves the
 * bubble's next user alone. A press is judged and blocks the game's inputs as it goes down, and
 * the click that follows relies on that judgement.
 */
#include "client/hud/worldicons/HintIcon.h"

#include "base/Log.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/tiles/Tile.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/popups/PopupManager.h"
#include "logic/model/map/CityReward.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Graphic.h"
#include "stage/core/Frame.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"

HintIconType HintIcon::GetHintIconTypeFromReward(CityReward reward)
{
    static constexpr std::pair<CityReward, IconTypes> LOOKS[] = {
        {CityReward::CityWall, IconTypes::CityRewardCityWall},
        {CityReward::Park, IconTypes::CityRewardPark},
        {CityReward::Workshop, IconTypes::CityRewardWorkshop},
        {CityReward::Explorer, IconTypes::CityRewardExplorer},
        {CityReward::BorderGrowth, IconTypes::CityRewardBorderGrowth},
        {CityReward::SuperUnit, IconTypes::CityRewardSuperUnit},
        {CityReward::Resources, IconTypes::CityRewardResources},
        {CityReward::PopulationGrowth, IconTypes::CityRewardPopulationGrowth},
    };
    const auto look = std::ranges::find(LOOKS, reward, &std::pair<CityReward, IconTypes>::first);
    // A reward that is not listed gives None, for which SetType reports no error and leaves the
    // picture as it was.
    return look == std::end(LOOKS) ? IconTypes::None : look->second;
}

// ---- How it looks

void HintIcon::SetType(IconTypes type)
{
    currType = type;
    const auto look = std::ranges::find(hintTypes, type, &HintType::type);
    // This points into hintTypes, so that list must not grow or shrink while a bubble has a type.
    currTypeData = look == hintTypes.end() ? nullptr : &*look;
    if (type == IconTypes::None) return;
    if (!currTypeData) return Log::Error("There is no look for a hint of type {0}", type);
    bg->SetTint(look->color);
    icon->SetSprite(look->icon);
    icon->SetTint(look->iconColor);
    Box& picture = *icon->object.Get<Box>();
    picture.SetPosition(look->iconPos);
    picture.SetSize({look->iconSize, look->iconSize});
}

void HintIcon::Show(float timeoutDelay, std::function<void()> timeoutCallback)
{
    Show();
    // A delay of 0 or less sets no limit. A bubble without a look is back in its pool by now, and
    // must not start a wait that would run into its next use.
    if (timeoutDelay <= 0 || !IsUsed) return;
    After(*this, timeoutDelay, [this, timeoutCallback] {
        // Taken before the call, so that the bubble goes back when the callback has returned, but
        // stays if the callback has already given it back and it serves somebody else.
        const Token shown = Hold();
        if (const auto call = timeoutCallback) call(); // a copy: it may end this wait
    });
}

void HintIcon::InternalShow()
{
    if (!currTypeData) return ReturnToPool();
    Kind::InternalShow();
    // WasSeenAt reckons the bubble's age from here, by the same unscaled clock.
    shownTime = Frame::UnscaledTime();
    Object& bubble = container->object;
    bubble.SetScale(0);
    // A floaty bubble stops growing at 0.95 of its height, which is the low end of the bobbing up
    // to 1.05 and back that follows, so the change from one to the other has no jump.
    Tween growing = ScaleTo(bubble, Vec2{1, currTypeData->isFloaty ? 0.95f : 1}, 0.3f, Ease(Ease::OutBack, 5));
    if (currTypeData->isFloaty)
        growing.Then([&bubble] { ScaleTo(bubble, Vec2{1, 1.05f}, 1.2f, Ease::InOutSine).Loop(Repeat::BackAndForth); });
    shineOverlay->SetAlpha(currTypeData->showShineOverlay ? 1 : 0);
    if (currTypeData->showShineOverlay) FadeTo(*shineOverlay, 0, 0.3f).After(0.2f);

    // The cursor may rest on this tile already, so the focus is worked out once here and not left
    // to the next snap.
    const Ref<Object>& affix = QuennoriaInput::Omnicursor().CurrentAffix().Transform;
    const Tile* const underCursor = affix ? affix->Get<Tile>() : nullptr;
    SetControllerFocus(underCursor && underCursor->Coordinates() == Coordinates());
}

void HintIcon::SetControllerFocus(bool hasFocus)
{
    // Only a change goes further; a repeated event would otherwise start the button's growing
    // again.
    if (std::exchange(hasControllerFocus, hasFocus) == hasFocus) return;
    StopTweens(*controllerButtonSprite);
    controllerButtonSprite->SetActive(hasFocus);
    if (!hasFocus) return;
    controllerButtonSprite->SetScale(0);
    ScaleTo(*controllerButtonSprite, 1, 0.3f, Ease(Ease::OutBack, 5));
}

// ---- Its life

Token HintIcon::Hold()
{
    if (!IsUsed) return {};
    // The token remembers the use it was made in. Made in use 4, it does nothing once ResetItem
    // has counted on to 5.
    return Token([hint = Ref(*this), use = uses] {
        if (hint && hint->uses == use) hint->ReturnToPool();
    });
}

void HintIcon::ResetItem()
{
    Kind::ResetItem();
    ++uses;
    // The bobbing loops without end, and would go on into the next use.
    StopTweens(container->object);
    StopTweens(*shineOverlay);
    SetType(IconTypes::None);
    SetIconPosOffset({});
    SetControllerFocus(false);
    Callback = nullptr;
    IDCallback = nullptr;
    CoordinateCallback = nullptr;
}

void HintIcon::OnEnabled()
{
    Kind::OnEnabled();
    heard.push_back(InputEvents::OnButtonDown.Add(*this, [this](Buttons button) {
        if (button == Buttons::Hint && hasControllerFocus) OnClicked();
    }));
    heard.push_back(InputEvents::OnOmnicursorSnapToTile.Add(
        *this, [this](Tile* tile) { SetControllerFocus(tile && tile->Coordinates() == Coordinates()); }));
    for (Event<>* const event : {&InputEvents::OnTileMarkCleared, &InputEvents::OnOmnicursorStartMoving})
        heard.push_back(event->Add(*this, [this] { SetControllerFocus(false); }));
}

void HintIcon::OnDisabled()
{
    Kind::OnDisabled();
    heard.clear();
    // A bubble that goes while it is pressed gets no further LateUpdate to end the block, so it
    // ends here.
    pressBlock.End();
}

void HintIcon::LateUpdate()
{
    Kind::LateUpdate();
    // Released only sets the flag. The block lasts until this late step, so that whatever runs in
    // between still finds the input blocked.
    if (std::exchange(isReleased, false)) pressBlock.End();
    canvasGroup->SetAlpha(UIElement() ? TransformExtensions::SeenAlpha(UIElement()->object)
                                      : 1); // it comes and goes with its button
    // The pad's cursor has to reach the tile behind it.
    canvasGroup->SetCatchesPointer(canvasGroup->alpha == 1 && QuennoriaInput::Mode() != QuennoriaInput::InputMode::Omnicursor);
}

// ---- Being pressed

bool HintIcon::TakesInput() const { return currType == IconTypes::Suggestion || InputManager::IsEnabled(InputType::Map); }

/// By a hand that presses there now. The bubble may have come since it was on its way, by itself or with the map.
bool HintIcon::WasSeenAt(Vec2 place) const
{
    const CameraController* const map = CameraController::Instance();
    if (!map || UIElement()) return true;
    const Camera& camera = *Camera::Main();
    // The place is moved by the way of the map that has not been seen yet, and the canvas is asked
    // what lies there.
    const Graphic* const hit = Canvas::HitAt(camera.ToScreen(camera.ToWorld(place) - map->UnseenWay()));
    return Frame::UnscaledTime() >= shownTime + CameraController::GLANCE && hit && hit->object.IsBelow(object);
}

void HintIcon::Pressed(const Pointer& pointer)
{
    // Judged now and kept for the click, by which time the map or the bubble may have changed.
    isMeant = WasSeenAt(pointer.position);
    if (pointer.IsPrimary() && !pressBlock && TakesInput()) pressBlock = InputManager::Block(InputManager::GameInputs);
}

void HintIcon::Clicked(const Pointer& pointer)
{
    if (!pointer.IsPrimary()) return;
    // This has to come before OnClicked: TakesInput asks whether the map is free, and the bubble's
    // own block would make it say no.
    pressBlock.End();
    if (isMeant) OnClicked();
}

void HintIcon::OnClicked()
{
    if (!TakesInput()) return;
    if (currType == IconTypes::Suggestion)
        GameManager::GetAnalyticsManager().SendEvent("tips_view", {{"game_id", AnalyticsHelpers::CurrentGameId()}});
    // Whoever is told may give it back, and somebody else may take it.
    const Token shown = currType == IconTypes::Target ? Token() : Hold();
    // Copies, because the first callback may return the bubble, and ResetItem then clears the
    // functions that are still to be called.
    const auto [plain, withId, id, withTile, tile] = std::tuple(Callback, IDCallback, ID, CoordinateCallback, Coordinates());
    // The sound comes from where the bubble is: -1 at the left edge, 1 at the right. At x 1440 in
    // a window 1920 wide it is 0.5; beyond the edges it is clamped.
    const float pan = std::clamp(2 * object.WorldPosition().x / Window::Size().x - 1, -1.0f, 1.0f);
    // Done before the callbacks, so that a popup they open is not the one that is hidden.
    PopupManager::HideCurrentPopup();
    AudioManager::PlaySFX(SFXTypes::Press, SkinType::Default, 1, 1, pan);
    if (plain) plain();
    if (withId) withId(id);
    if (withTile) withTile(tile);
}
