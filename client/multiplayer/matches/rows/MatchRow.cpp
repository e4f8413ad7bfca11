/*
 * Gives a row its texts, look and face, and tells a tap from a drag or a long hold. PointerDown
 * begins a press; moving too far, leaving the row, disabling it or DropPress ends it, and
 * PointerUp opens the row only if the press is still there. OnCreated has to run before the
 * setters, which use the parts it finds.
 */
#include "client/multiplayer/matches/rows/MatchRow.h"

#include "client/assets/SpriteData.h"
#include "client/ui/paper/PaperSheet.h"
#include "client/ui/screens/ScalingUtils.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/widgets/Pictures.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Frame.h"

void MatchRow::OnCreated()
{
    constexpr float FACE_SIZE = 1.7f;
    nameLabel = object.Find("Texts/Name")->Get<Label>();
    infoLabel = object.Find("Texts/Line")->Get<Label>();
    icon = object.Find("Face/Icon")->Get<Image>();
    labelIcon = object.Find("Tournament");
    iconSpriteHandle.SetCompletion([this](SpriteHandle& handle) { Pictures::ShowFace(*icon, handle.sprite, FACE_SIZE); });
}

Control* MatchRow::GetAccessorySelectable()
{
    // Without a usable accessory the row's own button stands in for it.
    return accessory && UINavigationManager::IsValidSelectable(accessory->button()) ? accessory->button() : button();
}

// ---- What it shows

void MatchRow::SetTexts(std::string name, std::string line)
{
    nameLabel->SetText(std::move(name));
    infoLabel->SetText(std::move(line));
}

void MatchRow::SetLook(Look to)
{
    // In the order of Look, which is the index: a new look needs its entry at the same place.
    static constexpr struct {
        const char *color, *sign;
    } LOOKS[] = {{"Row", ""}, {"Blue", "Arrow"}, {"Green", "Flag"}, {"Blue", "Together"}};
    // The look begins as Waiting, so a first call with Waiting changes nothing, and the template
    // has to look that way already.
    if (std::exchange(look, to) == to) return;
    const auto& [color, sign] = LOOKS[static_cast<size_t>(look)];
    for (Object* const one : object.Find("Signs")->Children()) one->SetActive(one->name == sign);
    object.Get<PaperSheet>()->SetGreyPaper(look != Look::Waiting);
    infoLabel->SetTint(look == Look::Waiting ? Color::Named("Hint") : WHITE);
    bgColorStates.defaultColor = Color::Named(color);
    UpdateColors();
}

void MatchRow::LoadFaceIcon(TribeData::Type tribe, SkinType skin)
{
    // No face is set at first, so the first call makes a request even for no tribe; later ones
    // only on a change.
    if (std::exchange(face, {{tribe, skin}}) == std::pair(tribe, skin)) return;
    std::vector<SpriteAddress> heads;
    // From the most particular to the most general: skin, tribe, then the neutral head, which ends
    // the list in either case.
    if (tribe != TribeData::Type::None) heads = {SpriteData::GetHeadSpriteAddress(skin), SpriteData::GetHeadSpriteAddress(tribe)};
    heads.push_back(SpriteData::GetHeadSpriteAddress(SpriteData::SpecialFaceIcon::neutral));
    iconSpriteHandle.Request(std::move(heads));
}

// ---- A press

std::optional<float> MatchRow::HeldSeconds() const
{
    return press ? std::optional(static_cast<float>(Frame::UnscaledTime() - press->time)) : std::nullopt;
}

void MatchRow::DropPressIfMoved(Vec2 position)
{
    constexpr float SLACK = 0.0592f; // inch
    // Measured in inches to feel alike on every screen: at 160 dots per inch the slack is about
    // 9.5 pixels.
    if (press && (position - press->position).Length() > SLACK * ScalingUtils::GetDPI()) DropPress();
}

void MatchRow::PointerDown(const Pointer& pointer)
{
    UIBasicButton::PointerDown(pointer);
    press = {pointer.position, Frame::UnscaledTime()};
}

void MatchRow::Dragged(const Pointer& pointer)
{
    DropPressIfMoved(pointer.position);
    UIBasicButton::Dragged(pointer);
}

void MatchRow::PointerUp(const Pointer& pointer)
{
    // Checked once more, in case the pointer moved since the last drag was reported.
    DropPressIfMoved(pointer.position);
    // The press is used up even if the button is not usable, so that it cannot count later.
    const bool isTap = std::exchange(press, std::nullopt) && button()->IsUsable();
    UIBasicButton::PointerUp(pointer);
    if (isTap) Open();
}

void MatchRow::RaiseClick(const Pointer* pointer)
{
    // A click by pointer has been dealt with in PointerUp and would open the row twice.
    if (!pointer) Open();
}

void MatchRow::Exited(const Pointer& pointer)
{
    DropPress();
    UIBasicButton::Exited(pointer);
}

void MatchRow::OnDisabled()
{
    // Otherwise HeldSeconds would go on counting for a row that was hidden under the finger.
    DropPress();
    UIBasicButton::OnDisabled();
}
