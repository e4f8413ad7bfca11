#pragma once

#include "client/input/cursor/OmnicursorController.h"
#include "client/input/cursor/SnapMarkers.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "stage/core/Template.h"

class QuennoriaScrollRect;

/// One word of a UIHorizontalList. The chosen one lies on a white sheet.
class UIHorizontalListItem final : public Kind<UIHorizontalListItem, UITextButton>, public IOmnicursorAffixCallback {
public:
    Ref<IgnoredByOmnicursorRaycast> omnicursorIgnore;
    FIELDS_OF_DERIVED(UIHorizontalListItem, UITextButton, omnicursorIgnore)

    int index = -1;

    bool Selected() const { return selected; }
    void SetSelected(bool selected);

    void UpdateColors() override;
    void OnOmnicursorAffixToObject() override;

private:
    bool selected = false;
};

/// The strip of a UIHorizontalList. It takes the focus as a whole, and left and right choose. Accept presses the default control of
/// its screen, for the choice is made already.
class UIHorizontalListStrip final : public Kind<UIHorizontalListStrip, Control>, public OnSubmit {
public:
    bool Take(FocusDirection direction) override;
    void Submitted() override;
};

/// One line of words to choose from: the one in the middle counts. It is dragged, clicked or stepped through, and never rests on
/// one that is disabled.
///
///     difficulty->SetData({"difficulty.easy", "difficulty.hard"}, {}, 0);
///     difficulty->IndexSelectedCallback = [this](int index) { … };
class UIHorizontalList final : public Kind<UIHorizontalList, UIBasicComponent>, public Measurable {
public:
    Ref<TextLocalizer> header;
    Ref<QuennoriaScrollRect> scroller;
    Ref<Control> strip;
    float childItemSpacing = 20;
    float releaseInertia = 0.1f; // seconds for which a drag is thought on when it ends
    const Template* itemPrefab = nullptr;
    FIELDS_OF(UIHorizontalList, header, scroller, strip, childItemSpacing, releaseInertia, itemPrefab)

    std::function<void(int)> IndexChangedCallback;  // also while it is dragged
    std::function<void(int)> IndexSelectedCallback; // when it has come to rest
    std::function<void()> OnSelectDisabledItemCallback;

    /// Without ids the old ones stay. New items tell no callback; the same finished texts again are only a new choice.
    void SetData(std::vector<std::string> labels, std::optional<std::vector<int>> ids, int selectedIndex,
                 bool useDataAsLocalizationKeys = true);
    void SetItemEnabled(int index, bool isEnabled);
    const std::vector<Ref<UIHorizontalListItem>>& Items() const { return items; }
    const std::string& HeaderKey() const;
    /// Without one there is no header.
    void SetHeaderKey(std::string key);

    /// Whether the last choice was a press on its word, and not a step or a drag that may go on.
    bool IsPressed() const { return isPressed; }
    bool IsMoving() const;

    /// −1 before it has items.
    int SelectedIndex() const { return selectedIndex; }
    /// Does not scroll.
    void SetSelectedIndex(int index);
    void SelectItem(int index, bool instant = false);
    /// The first item when none has it.
    void SelectId(int id, bool instant = false) { SelectItem(GetIndexForId(id).value_or(0), instant); }
    void EnsureCurrentSelection() { SelectItem(selectedIndex, true); }
    /// To the next enabled one on the left (−1) or right (1), if there is one.
    void Step(int direction);
    std::optional<int> GetIdForIndex(int index) const;
    std::optional<int> GetIndexForId(int id) const;

    /// What takes the focus for it, whichever item is chosen; null while there is none.
    Control* GetCurrentSelectable() const { return Has(selectedIndex) ? strip.Get() : nullptr; }
    void OmnicursorAffixToSelectedItem();
    /// Whether the focus brings it into the view of its page.
    void SetUpdateScrollerOnHighlight(bool update);

    DesiredSize Measure(int axis) const override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    int Count() const { return static_cast<int>(items.size()); }
    bool Has(int index) const { return index >= 0 && index < Count(); }
    bool IsItemEnabled(int index) const { return items[static_cast<size_t>(index)]->ButtonEnabled(); }
    void CreateItems();
    void PlaceItems();
    void Mark(int index);
    void LetCursorSnapTo(bool all);

    float ScrollPositionOf(int index) const;
    int ItemAt(float position) const;
    int ClosestEnabled(int index) const;
    /// From the index on; none when there is no more.
    std::optional<int> NextEnabled(int index, int direction) const;

    void OnItemClicked(int index, const Pointer* pointer);
    void AnimateTo(int index, float seconds, Ease ease);
    void SwitchSelection(int index);
    void PickDisabled(int index);
    void OnScrollRectChanged(Vec2 position);
    void OnDragStarted();
    void OnDragEnded();

    int selectedIndex = -1;
    std::vector<std::string> data;
    std::vector<int> ids;
    bool useDataAsLocalizationKeys = true;
    std::vector<Ref<UIHorizontalListItem>> items;
    float totalWidth = 0; // with the gap behind each item
    Tween scrollTween;
    bool isAnimating = false;
    bool isPressed = false;
    double lastPress = -1; // that chose
    Rect pressedPlace;     // of the word that it chose, before that moved
    std::vector<Subscription> heard;
};
