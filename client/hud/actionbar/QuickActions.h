#pragma once

#include "client/hud/actionbar/OrderButtons.h"
#include "client/mapview/icons/UIWorldIconBase.h"

class ButtonSprite;

/// The ring of buttons that opens around a tile on wide screens. Up to four stand above the tile, the cheapest on the left; more go
/// all round, and then names stand in the middle: that of the button under the pointer, else the town's. The action bar fills it, shows it and hides it. Only its buttons take the pointer.
class QuickActions final : public Kind<QuickActions, UIWorldIconBase> {
public:
    Ref<Box> buttonContainer;
    float minRadius = 90;                             // for up to eight buttons
    float angleOffset = 0;                            // of the middle of a few, or the first of many; 0 is straight below
    float minOuterRadius = 255, minInnerRadius = 111; // across the band, and across its hole
    Ref<Image> backgroundFill;
    Ref<Box> backgroundMask;
    Ref<ButtonSprite> buttonGlyphMoveLeft, buttonGlyphMoveRight;
    Ref<Label> name; // on a slip
    FIELDS_OF(QuickActions, buttonContainer, minRadius, angleOffset, minOuterRadius, minInnerRadius, backgroundFill,
              backgroundMask, buttonGlyphMoveLeft, buttonGlyphMoveRight, name)

    /// Where the keys go on to from its lowest buttons.
    Ref<Control> below;

    /// It has to lie in the container.
    void AddButton(UIRoundButton& button);
    bool HasButtons() const { return !buttons.IsEmpty(); }
    const std::vector<Ref<UIRoundButton>>& Buttons() const { return buttons.All(); }
    void SortButtons() { buttons.Sort(); }
    void Clear();

    bool IsShowing() const { return isShowing; }
    void Show() override { Show(false); }
    void Show(bool instant);
    /// At once, and its buttons go.
    void Hide() override;
    /// Around its buttons at their places and their names, in units from the tile.
    Rect Reach() const;
    /// One is there, or will be when it has unfolded.
    bool HasButtonAt(Vec2 fromTile) const;

    void ShowKeySelection(bool shouldShow);
    void MoveSelectedButton(int offset);
    void SetSelectedButton(int index);

    void OnDisabled() override;

private:
    bool IsArc() const;
    void FindPlaces();
    void RefreshButtons();
    void WriteName(const UIRoundButton* hovered);
    void UpdateBg();
    void Unfold();
    void OnUnfolded();
    void ClearTweens();
    void OnButtonHover(int id, const Pointer* pointer);
    void OnDown(int id, const Pointer* pointer);
    void OnUp(int id, const Pointer* pointer);

    OrderButtons buttons;
    std::vector<Tween> tweens;
    std::vector<Vec2> endPositions;
    float radius = 0;
    bool isShowing = false;
    bool nextButtonHoverFromGamepad = false;
    Token mapBlock; // while a button is held down
};
