#pragma once

#include "client/core/seams/IMapScreen.h"
#include "client/mapview/icons/UIWorldIconBase.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Pointer.h"

enum class CityReward : int32_t;

/// A bubble that points at a tile or a button, and can be pressed; a pad has a button for it while its cursor is on that tile.
///
///     HintIcon* const hint = UIWorldIconContainer::GetHintIcon(tile);
///     hint->SetType(HintIconType::Suggestion);
///     hint->Callback = [this] { Explain(); };
///     hint->Show();
///     held = hint->Hold();
///
/// A click takes it away, unless it is a Target.
class HintIcon final : public Kind<HintIcon, UIWorldIconBase>, public OnPress, public OnClick {
public:
    using IconTypes = HintIconType;
    /// How far above the middle of a tile its tip is, where nobody stands.
    static constexpr Vec2 TILE_OFFSET{0, 0.2f};

    struct HintType {
        IconTypes type = IconTypes::None;
        Color color = WHITE;
        SpriteRef icon;
        Color iconColor = WHITE;
        Vec2 iconPos;
        float iconSize = 40;           // its longer side
        bool isFloaty = false;         // it bobs
        bool showShineOverlay = false; // it flashes when it comes
        FIELDS_OF(HintType, type, color, icon, iconColor, iconPos, iconSize, isFloaty, showShineOverlay)
    };

    Ref<Image> bg, icon, shineOverlay;
    Ref<Box> container; // the bubble, which grows out of its tip
    Ref<Group> canvasGroup;
    Ref<Object> controllerButtonSprite;
    std::vector<HintType> hintTypes;
    FIELDS_OF(HintIcon, bg, icon, shineOverlay, container, canvasGroup, controllerButtonSprite, hintTypes)

    // A click calls those that are set, in this order.
    int32_t ID = -1;
    std::function<void()> Callback;
    std::function<void(int32_t)> IDCallback;
    std::function<void(WorldCoordinates)> CoordinateCallback;

    static IconTypes GetHintIconTypeFromReward(CityReward reward);

    IconTypes Type() const { return currType; }
    /// One that has no look is an error, and is never shown.
    void SetType(IconTypes type);
    /// Another picture than that of its type.
    void SetIcon(const Sprite* sprite) { icon->SetSprite(sprite); }
    Vec2 IconPosOffset() const { return container->position; }
    void SetIconPosOffset(Vec2 offset) { container->SetPosition(offset); }

    using UIWorldIconBase::Show;
    /// It goes by itself after so many seconds.
    void Show(float timeoutDelay, std::function<void()> timeoutCallback);
    /// When the token goes, so does the bubble, unless it has gone before and may be somebody else's by now.
    Token Hold();
    void OnClicked();

    void Pressed(const Pointer& pointer) override;
    void Released(const Pointer& pointer) override { isReleased |= pointer.IsPrimary(); }
    void Clicked(const Pointer& pointer) override;

    void OnEnabled() override;
    void OnDisabled() override;
    void LateUpdate() override;

protected:
    void InternalShow() override;
    void ResetItem() override;

private:
    bool TakesInput() const;
    bool WasSeenAt(Vec2 place) const;
    void SetControllerFocus(bool hasFocus);

    IconTypes currType = IconTypes::None;
    const HintType* currTypeData = nullptr;
    uint32_t uses = 0; // how often it has gone back to its pool
    Token pressBlock;  // the map neither moves nor is tapped through it
    double shownTime = 0;
    bool isMeant = false; // by the press
    bool isReleased = false, hasControllerFocus = false;
    std::vector<Subscription> heard;
};
