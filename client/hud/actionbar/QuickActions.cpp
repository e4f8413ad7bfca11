/*
 * Lays order buttons around a tile, as an arc for up to four and as a full ring for more, and
 * unfolds them from the centre. AddButton works out the final places anew each time; Show puts the
 * buttons in the middle, invisible, and starts the tweens that carry them there. Arrow navigation
 * is wired only when the last button has arrived, and Hide destroys the buttons, so the ring has
 * to be filled again before the next Show. While a button is held down, a block keeps input from
 * the map.
 */
#include "client/hud/actionbar/QuickActions.h"

#include "client/core/events/UIEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/ui/buttons/ButtonSprite.h"
#include "client/ui/kit/PadWiring.h"
#include "client/ui/screens/UINavigationManager.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/canvas/BoxTween.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/text/Label.h"

#include <numbers>

namespace {

constexpr int MAX_IN_AN_ARC = 4, MAX_IN_SMALLEST_RING = 8;
constexpr float UNFOLD_SECONDS = 0.2f, UNFOLD_STEP = 0.05f;
constexpr float BAND_ALPHA = 0.4f, HALF_BAND = 32;

} // namespace

void QuickActions::AddButton(UIRoundButton& button)
{
    buttons.Add(button);
    button.OnEnter.Add(*this, &QuickActions::OnButtonHover);
    button.OnDown.Add(*this, &QuickActions::OnDown);
    button.OnUp.Add(*this, &QuickActions::OnUp);
    button.OnSelected.Add(button, [this](int id, FocusDirection) { OnButtonHover(id, nullptr); });
    button.OnExit.Add(button, [this](int, const Pointer*) { WriteName(nullptr); });
    button.OnDeselected.Add(button, [this](int) { WriteName(nullptr); });
    // One more button shifts the angles of all the others, so every place is computed again.
    FindPlaces();
}

void QuickActions::Clear()
{
    // The tweens go before the buttons, since they move them and their callbacks hold references
    // to their groups.
    ClearTweens();
    mapBlock.End(); // a button that goes is never released
    buttons.Clear();
    endPositions.clear();
}

void QuickActions::ClearTweens()
{
    for (Tween& tween : std::exchange(tweens, {})) tween.Stop();
}

// ---- Where they stand

bool QuickActions::IsArc() const { return buttons.Count() <= MAX_IN_AN_ARC; }

void QuickActions::FindPlaces()
{
    constexpr float PI = std::numbers::pi_v<float>;
    const auto count = static_cast<float>(buttons.Count());
    const bool isArc = IsArc();
    const float step = isArc ? -1 : -2 * PI / count;
    // In an arc the buttons stand one radian apart, centred on angleOffset: three of them get +1,
    // 0 and -1. In a ring they share the full circle, so six stand 60 degrees apart.
    float angle = angleOffset * PI / 180 + (isArc ? (count - 1) / 2 : 0);
    // Up to eight buttons keep minRadius, and each further one adds 10: ten stand at minRadius +
    // 20.
    radius = minRadius + 10 * std::max(count - MAX_IN_SMALLEST_RING, 0.0f);
    endPositions.clear();
    for (int i = 0; i < buttons.Count(); ++i, angle += step)
        endPositions.push_back(Vec2{std::sin(angle), -std::cos(angle)} * radius);
}

void QuickActions::RefreshButtons()
{
    for (const Ref<UIRoundButton>& button : buttons.All()) {
        button->SetShowTextBackground(true);
        button->SetLabelShowOnHover(true);
        button->SetShowLabel(IsArc());
        // All start in the centre and unseen, which is where Unfold expects them.
        button->rectTransform().SetPosition({});
        button->cnvsGrp->SetAlpha(0);
    }
    UpdateBg();
    WriteName(nullptr);
}

/// A whole ring covers the plate of its town, and a name over one button would cover others.
void QuickActions::WriteName(const UIRoundButton* hovered)
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    const TileData* const tile = state ? MapDataExtensions::GetTile(state->Map, Coordinates()) : nullptr;
    const bool hasTown = tile && tile->HasImprovement(ImprovementData::Type::City);
    // The hovered button comes first, then the town's name, then nothing. In an arc the plate
    // stays off, for there the labels are shown all the time.
    name->SetText(hovered ? hovered->text() : hasTown ? tile->improvement->name : "");
    name->object.Parent()->SetActive(!IsArc() && !name->text.empty());
}

void QuickActions::UpdateBg()
{
    constexpr float DEGREES_FOR_EACH = 55, RIM = 0.03797468f;
    // Three buttons give 165 degrees, and half of that is added to the angle to centre the band on
    // angleOffset.
    const float degrees = IsArc() ? DEGREES_FOR_EACH * static_cast<float>(buttons.Count()) : 360;
    backgroundFill->SetAmount(degrees / 360);
    backgroundFill->object.SetAngle(angleOffset + degrees / 2);
    const bool isSmallest = buttons.Count() <= MAX_IN_SMALLEST_RING;
    const float outer = isSmallest ? minOuterRadius : (radius + HALF_BAND) * 2 * (1 + RIM);
    const float inner = isSmallest ? minInnerRadius : (radius - HALF_BAND) * 2 * (1 - RIM);
    backgroundFill->object.Get<Box>()->SetSize({outer, outer});
    backgroundMask->SetSize({inner, inner});
}

Rect QuickActions::Reach() const
{
    constexpr Vec2 BELOW{64, 60}, ABOVE{64, 70}; // its price hangs below it, and its name stands over it
    Rect reach;
    // The final places are used, so the result is already right while the buttons are still
    // unfolding.
    for (const Vec2 place : endPositions) reach = reach.Joined(Rect::Between(place - BELOW, place + ABOVE));
    return reach;
}

bool QuickActions::HasButtonAt(Vec2 fromTile) const
{
    // A button counts both where it is now and where it will end, as a circle half its width in
    // radius, so a press during the unfolding finds it too.
    const auto isNear = [fromTile](const Box& button, Vec2 place) { return (place - fromTile).Length() <= button.size.x / 2; };
    for (int i = 0; i < buttons.Count(); ++i)
        if (const Box& box = buttons[i].rectTransform(); isNear(box, box.position) || isNear(box, endPositions[size_t(i)]))
            return true;
    return false;
}

// ---- Coming and going

void QuickActions::Show(bool instant)
{
    UIWorldIconBase::Show();
    isShowing = true;
    ClearTweens();
    RefreshButtons();
    object.SetActive(HasButtons());
    // The first button counts as the last selected, so a step forward leads to the second.
    buttons.oldSelectedButton = 0;
    if (!HasButtons()) return;
    QuennoriaInput::Omnicursor().AffixToUIElement(&buttons[0].rectTransform());
    Unfold();
    if (instant)
        for (Tween& tween : std::exchange(tweens, {})) tween.Finish();
    UIEvents::OnQuickActionsOpen.Raise(Coordinates(), true);
}

void QuickActions::Unfold()
{
    for (int i = 0; i < buttons.Count(); ++i) {
        UIRoundButton& button = buttons[i];
        Group& group = *button.cnvsGrp;
        group.SetCatchesPointer(false); // it begins under the pointer that chose the tile
        // No arrow leads anywhere until OnUnfolded, because the nearest button can be told only
        // once all have reached their places.
        button.button()->neighbours = {Way::Named, {}, {}, {}, {}};
        tweens.push_back(MoveTo(button.rectTransform(), endPositions[static_cast<size_t>(i)], UNFOLD_SECONDS, Ease::OutBack)
                             .After(UNFOLD_STEP));
        // All moves share one delay and length, so the end of the last is the end of all. The
        // fades are staggered instead: the fourth starts at 0.15 s, ends at 0.35 s and takes
        // presses only from then on.
        if (i == buttons.Count() - 1) tweens.back().Then([this] { OnUnfolded(); });
        tweens.push_back(FadeTo(group, 1, UNFOLD_SECONDS).After(static_cast<float>(i) * UNFOLD_STEP).Then([&group] {
            group.SetCatchesPointer(true);
        }));
    }
    backgroundFill->SetAlpha(0);
    backgroundFill->object.SetScale(0.5f); // the hole lies within it
    tweens.push_back(FadeTo(*backgroundFill, BAND_ALPHA, UNFOLD_SECONDS));
    tweens.push_back(ScaleTo(backgroundFill->object, 1, UNFOLD_SECONDS, Ease::OutBack));

    // The glyphs move out as the ring grows: 100 units to each side at minRadius, 120 with ten
    // buttons. For a single button they stay invisible, as there is nothing to step to.
    const float reach = radius - minRadius + 100;
    for (const auto& [glyph, x] : {std::pair{buttonGlyphMoveLeft.Get(), -reach}, {buttonGlyphMoveRight.Get(), reach}}) {
        Box& box = *glyph->object.Get<Box>();
        box.SetPosition({});
        glyph->icon().SetAlpha(0);
        if (buttons.Count() == 1) continue;
        tweens.push_back(MoveTo(box, {x, 80}, UNFOLD_SECONDS, Ease::OutBack));
        tweens.push_back(FadeTo(glyph->icon(), 1, UNFOLD_SECONDS));
    }
}

/// Arrows lead to the nearest button in their direction; in an arc, left and right lead along it.
void QuickActions::OnUnfolded()
{
    UIUtils::SetExplicitNavigation(buttonContainer->object, true, 2);
    for (int i = 1; i < buttons.Count() && IsArc(); ++i) {
        UIUtils::SetSelectOnLeft(*buttons[i].button(), buttons[i - 1].button());
        UIUtils::SetSelectOnRight(*buttons[i - 1].button(), buttons[i].button());
    }
    // A button with nothing under it leads down to what lies below the ring.
    for (const Ref<UIRoundButton>& button : buttons.All())
        if (Ref<Control>& down = button->button()->neighbours.down; !down) down = below;
}

void QuickActions::Hide()
{
    isShowing = false;
    UIEvents::OnQuickActionsOpen.Raise(Coordinates(), false);
    // The cursor may be fixed to one of the buttons, so it goes back to the tile before Clear
    // destroys them.
    QuennoriaInput::Omnicursor().RestoreTileAffix();
    Clear();
    object.SetActive(false);
}

void QuickActions::OnDisabled()
{
    // A ring switched off during a press may get no release, and the map would stay blocked.
    mapBlock.End();
    UIWorldIconBase::OnDisabled();
}

// ---- Hands

void QuickActions::ShowKeySelection(bool shouldShow)
{
    if (shouldShow && HasButtons()) UINavigationManager::Select(buttons[0].button());
}

void QuickActions::MoveSelectedButton(int offset)
{
    if (HasButtons()) SetSelectedButton(buttons.IndexAfter(offset));
}

void QuickActions::SetSelectedButton(int index)
{
    buttons.Select(index);
    // The next hover uses this flag up and leaves oldSelectedButton as Select has set it.
    nextButtonHoverFromGamepad = true;
}

void QuickActions::OnButtonHover(int id, const Pointer*)
{
    if (!std::exchange(nextButtonHoverFromGamepad, false)) buttons.oldSelectedButton = id;
    if (id < 0 || id >= buttons.Count()) return;
    // The hovered button becomes the last sibling and is drawn over its neighbours. The list keeps
    // its order, so ids and bumper steps still hold.
    buttons[id].object.SetParent(&buttonContainer->object, Keep::Local, buttons.Count() - 1);
    WriteName(&buttons[id]);
}

void QuickActions::OnDown(int, const Pointer*)
{
    // One block is enough: a second press while it is held takes no other, and the first release
    // ends it.
    if (!mapBlock) mapBlock = InputManager::Block(InputType::Map);
}

void QuickActions::OnUp(int, const Pointer*) { mapBlock.End(); }
