/*
 * Keeps a row of items with one chosen, which it scrolls to the middle. Clicks, steps and the end
 * of a drag lead to AnimateTo; when the tween ends, SwitchSelection records the choice and calls
 * back, or PickDisabled moves on to an enabled item. A drag also changes the choice on its way.
 * The recorded choice is selectedIndex, and isAnimating keeps it from changing while the row
 * glides, so code that stops the tween early must clear that flag itself.
 */
#include "client/ui/lists/UIHorizontalList.h"

#include "base/Log.h"
#include "client/core/events/InputEvents.h"
#include "client/input/QuennoriaInput.h"
#include "client/ui/buttons/FocusFrame.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/core/Frame.h"

namespace {

constexpr float CHOOSING_SECONDS = 0.2f, SNAPPING_SECONDS = 0.4f;
constexpr float HEIGHT_WITHOUT_HEADER = 64, HEIGHT_WITH_HEADER = 94;

} // namespace

// ---- Its parts

void UIHorizontalListItem::SetSelected(bool to)
{
    selected = to;
    UpdateColors();
}

void UIHorizontalListItem::UpdateColors()
{
    // The base sets the usual colours first; a disabled item keeps them even when selected.
    UITextButton::UpdateColors();
    if (!selected || !ButtonEnabled()) return;
    BG()->SetTint(WHITE);
    GetLabel().SetTint(BLACK);
}

void UIHorizontalListItem::OnOmnicursorAffixToObject()
{
    if (ButtonEnabled() && !selected) OnButtonClicked();
}

bool UIHorizontalListStrip::Take(FocusDirection direction)
{
    if (direction != FocusDirection::Left && direction != FocusDirection::Right) return false;
    object.Above<UIHorizontalList>()->Step(direction == FocusDirection::Left ? -1 : 1);
    // Taken even where no further item follows, so left and right never move the focus off the
    // strip.
    return true;
}

void UIHorizontalListStrip::Submitted()
{
    ISelectableContainer* const screen = object.Above<ISelectableContainer>();
    Control* const next = screen ? screen->DefaultSelectable() : nullptr;
    // Without the check against itself the strip would submit to itself without end.
    if (next && next != this && next->IsUsable()) Tell(&next->object, &OnSubmit::Submitted);
}

// ---- What it holds

void UIHorizontalList::SetData(std::vector<std::string> labels, std::optional<std::vector<int>> newIds, int index, bool areKeys)
{
    // The same plain labels and ids keep their items, and only the choice moves. Keys are always
    // built anew.
    if (!areKeys && !useDataAsLocalizationKeys && labels == data && newIds.value_or(ids) == ids) {
        if (index == selectedIndex) return;
        scrollTween.Finish();
        // Recorded before SelectItem, which then finds no change for an enabled item: it scrolls
        // there without calling IndexSelectedCallback.
        SetSelectedIndex(index);
        return SelectItem(index, true);
    }
    // Stopped, not finished, as its index belongs to the old row.
    scrollTween.Stop();
    isAnimating = false;
    data = std::move(labels);
    if (newIds) ids = std::move(*newIds);
    useDataAsLocalizationKeys = areKeys;
    CreateItems();
    // Set directly, so new data calls no IndexChangedCallback. Index 7 among three items becomes
    // 2; without items it is -1.
    selectedIndex = items.empty() ? -1 : std::clamp(index, 0, Count() - 1);
    PlaceItems();
    Mark(selectedIndex);
    LetCursorSnapTo(false);
}

void UIHorizontalList::CreateItems()
{
    // The list is emptied before the old items go, so the new indices start at 0.
    for (const Ref<UIHorizontalListItem>& item : std::exchange(items, {})) item->object.Destroy();
    for (const std::string& label : data) {
        UIHorizontalListItem& item = *itemPrefab->Make(scroller->content->object).Get<UIHorizontalListItem>();
        item.index = item.id = Count();
        item.object.name = Format("item_{0}", item.index);
        useDataAsLocalizationKeys ? item.SetKey(label) : item.SetText(label);
        item.OnClicked.Add(*this, &UIHorizontalList::OnItemClicked);
        item.OnClickedWhenDisabled.Add(*this, [this](int, const Pointer*) {
            if (OnSelectDisabledItemCallback) OnSelectDisabledItemCallback();
        });
        // A label may change its width later, which shifts all the items.
        item.OnSizeChanged.Add(*this, [this](float) { PlaceItems(); });
        items.emplace_back(item);
    }
}

/// The content is longer than the view by the whole row, so that each place of the row can lie in the middle.
void UIHorizontalList::PlaceItems()
{
    // Widths 100 and 60 with a spacing of 10 give 110 + 70 = 180. The row starts at -90, so the
    // centres lie at -40 and 50.
    totalWidth = 0;
    for (const Ref<UIHorizontalListItem>& item : items) totalWidth += item->ButtonWidth() + childItemSpacing;
    float left = -totalWidth / 2;
    for (const Ref<UIHorizontalListItem>& item : items) {
        item->rectTransform().SetPosition({left + item->ButtonWidth() / 2, 0});
        left += item->ButtonWidth() + childItemSpacing;
    }
    Box& row = *scroller->content;
    row.SetSize({totalWidth, row.size.y});
    // Changed widths would otherwise push the chosen item out of the middle.
    if (Has(selectedIndex)) row.SetPosition({-ScrollPositionOf(selectedIndex) * totalWidth, 0});
}

void UIHorizontalList::SetItemEnabled(int index, bool isEnabled)
{
    if (Has(index)) items[static_cast<size_t>(index)]->SetButtonEnabled(isEnabled);
}

const std::string& UIHorizontalList::HeaderKey() const { return header->Key(); }

void UIHorizontalList::SetHeaderKey(std::string key)
{
    header->object.SetActive(!key.empty());
    header->SetKey(std::move(key));
    // Comes after SetKey, since Measure picks the height by the header's key.
    rectTransform().SetLength(1, Measure(1).preferred);
}

DesiredSize UIHorizontalList::Measure(int axis) const
{
    const float height = HeaderKey().empty() ? HEIGHT_WITHOUT_HEADER : HEIGHT_WITH_HEADER;
    return axis ? DesiredSize{height, height, 0} : DesiredSize{0, 0, 1};
}

std::optional<int> UIHorizontalList::GetIdForIndex(int index) const
{
    return index >= 0 && index < std::ssize(ids) ? std::optional(ids[static_cast<size_t>(index)]) : std::nullopt;
}

std::optional<int> UIHorizontalList::GetIndexForId(int id) const
{
    const auto found = std::find(ids.begin(), ids.end(), id);
    return found == ids.end() ? std::nullopt : std::optional(static_cast<int>(found - ids.begin()));
}

// ---- Where its items lie

float UIHorizontalList::ScrollPositionOf(int index) const
{
    // Turns a centre, counted from the middle of the row, into a share of its width: -40 in 180
    // gives about 0.28. Needs a valid index.
    return items[static_cast<size_t>(index)]->rectTransform().position.x / totalWidth + 0.5f;
}

int UIHorizontalList::ItemAt(float position) const
{
    const auto distance = [&](const Ref<UIHorizontalListItem>& item) {
        // Counts to the edge of an item, and 0 inside it, so a wide item is met over its whole
        // width. With centres -40 and 50 and widths 100 and 60, position 0.5 is 0 from the first
        // and 20 from the second. Needs at least one item.
        return std::max(std::abs(position - ScrollPositionOf(item->index)) * totalWidth - item->ButtonWidth() / 2, 0.0f);
    };
    return static_cast<int>(std::ranges::min_element(items, {}, distance) - items.begin());
}

int UIHorizontalList::ClosestEnabled(int index) const
{
    const std::optional<int> before = NextEnabled(index, -1), behind = NextEnabled(index, 1);
    // The earlier one wins a tie: from 3, with 1 and 5 enabled, it is 1. With none enabled it is
    // -1.
    return before && (!behind || index - *before <= *behind - index) ? *before : behind.value_or(-1);
}

std::optional<int> UIHorizontalList::NextEnabled(int index, int direction) const
{
    // The start itself counts, so whoever wants a neighbour passes the index beside it.
    for (; Has(index); index += direction)
        if (IsItemEnabled(index)) return index;
    return std::nullopt;
}

// ---- Choosing

void UIHorizontalList::Mark(int index)
{
    for (const Ref<UIHorizontalListItem>& item : items) item->SetSelected(item->index == index);
}

void UIHorizontalList::SetSelectedIndex(int index)
{
    // During a glide the choice is left to the end of the tween.
    if (items.empty() || isAnimating) return;
    index = std::clamp(index, 0, Count() - 1);
    Mark(index);
    if (std::exchange(selectedIndex, index) != index && IndexChangedCallback) IndexChangedCallback(index);
}

void UIHorizontalList::SelectItem(int index, bool instant)
{
    scrollTween.Finish();
    if (items.empty()) return;
    index = std::clamp(index, 0, Count() - 1);
    // Whether the item is enabled is asked only at the end of the glide, so the row first moves to
    // a disabled one and then on.
    if (!instant) return AnimateTo(index, CHOOSING_SECONDS, Ease::OutQuad);
    if (!IsItemEnabled(index)) return PickDisabled(index);
    const int before = selectedIndex;
    scroller->SetNormalized(0, ScrollPositionOf(index));
    SetSelectedIndex(index);
    if (index != before && IndexSelectedCallback) IndexSelectedCallback(selectedIndex);
}

/// The second click of a double click meets a neighbour, which has slid under the pointer.
void UIHorizontalList::OnItemClicked(int index, const Pointer* pointer)
{
    constexpr double DOUBLE_CLICK_SECONDS = 0.4;
    const double now = Frame::UnscaledTime();
    if (pointer && now < lastPress + DOUBLE_CLICK_SECONDS && pressedPlace.Contains(pointer->position)) return;
    // Read before Finish may move the row, so it is the place where the pointer met the item.
    const Rect place = items[static_cast<size_t>(index)]->rectTransform().World();
    scrollTween.Finish();
    if (pointer && index != selectedIndex) {
        lastPress = now;
        pressedPlace = place;
    }
    isPressed = pointer; // the pad's cursor chooses what it only passes
    SelectItem(index);
}

void UIHorizontalList::Step(int direction)
{
    // Records the choice still under way, so two quick steps from 2 reach 4 if all are enabled,
    // instead of 3 twice.
    scrollTween.Finish();
    isPressed = false;
    if (const std::optional<int> next = NextEnabled(selectedIndex + direction, direction)) SelectItem(*next);
}

void UIHorizontalList::AnimateTo(int index, float seconds, Ease ease)
{
    isAnimating = true;
    // The mark moves at once; selectedIndex follows when the row has arrived.
    Mark(index);
    scrollTween = Animate(
                      *this, scroller->Normalized().x, ScrollPositionOf(index), seconds,
                      [this](float position) { scroller->SetNormalized(0, position); }, std::move(ease))
                      .Then([this, index] {
                          // Must be cleared first, for SetSelectedIndex does nothing while it is
                          // set.
                          isAnimating = false;
                          SwitchSelection(index);
                      });
}

void UIHorizontalList::SwitchSelection(int index)
{
    if (!IsItemEnabled(index)) return PickDisabled(index);
    if (UINavigationManager::navigationType == UINavigationManager::NavigationType::Buttons)
        items[static_cast<size_t>(index)]->PlayPressSound();
    SetSelectedIndex(index);
    // Called without comparing, since a drag may have set selectedIndex to this item on its way.
    if (IndexSelectedCallback) IndexSelectedCallback(selectedIndex);
}

void UIHorizontalList::PickDisabled(int index)
{
    if (OnSelectDisabledItemCallback) OnSelectDisabledItemCallback();
    // Goes on in the direction of the attempt: from 2 to a disabled 3, it tries 4 and beyond. If
    // that side has none, it takes the enabled item closest to 2, which may be 2 itself.
    const int next = NextEnabled(index, index > selectedIndex ? 1 : -1).value_or(ClosestEnabled(selectedIndex));
    if (!Has(next)) return;
    AnimateTo(next, SNAPPING_SECONDS, Ease::OutBack);
    QuennoriaInput::Omnicursor().AffixToUIElement(&items[static_cast<size_t>(next)]->rectTransform());
}

void UIHorizontalList::OnScrollRectChanged(Vec2 position)
{
    // Tweens and jumps scroll the row as well, but set the choice by themselves.
    if (scroller->IsDragging() && !items.empty()) SetSelectedIndex(ItemAt(position.x));
}

void UIHorizontalList::OnDragStarted()
{
    // A glide left running would keep isAnimating set and block the choices of the drag.
    scrollTween.Finish();
    isPressed = false;
}

bool UIHorizontalList::IsMoving() const { return isAnimating || scroller->IsDragging(); }

void UIHorizontalList::OnDragEnded()
{
    if (items.empty()) return;
    // Aims where the swing would lead. Content moving left has a negative speed but a growing
    // position: from 0.5 at -600, with an inertia of 0.1 and a width of 300, it is 0.5 + 60 / 300
    // = 0.7.
    int index = ItemAt(scroller->Normalized().x - scroller->velocity.x * releaseInertia / totalWidth);
    // The swing would otherwise pull against the tween.
    scroller->velocity = {};
    if (!IsItemEnabled(index)) {
        Log::Info("Selected {0} but it is not enabled", index);
        index = ClosestEnabled(index);
    }
    if (Has(index)) AnimateTo(index, SNAPPING_SECONDS, Ease::OutBack);
}

// ---- With a pad

void UIHorizontalList::OmnicursorAffixToSelectedItem()
{
    if (Has(selectedIndex))
        QuennoriaInput::Omnicursor().AffixToUIElement(&items[static_cast<size_t>(selectedIndex)]->rectTransform());
}

/// From outside the cursor finds only the chosen item, or passing by would change the choice.
void UIHorizontalList::LetCursorSnapTo(bool all)
{
    for (const Ref<UIHorizontalListItem>& item : items) item->omnicursorIgnore->ignore = !all && item->index != selectedIndex;
}

void UIHorizontalList::SetUpdateScrollerOnHighlight(bool update)
{
    strip->object.Get<FocusFrame>()->UpdateScrollerOnHighlight = update;
}

// ---- Shown and hidden

void UIHorizontalList::OnEnabled()
{
    // Its own key is set again to bring the header's visibility and the height in line with it.
    SetHeaderKey(HeaderKey());
    scroller->routeToParent = true;
    scroller->onDragEnded.Add(*this, &UIHorizontalList::OnDragEnded);
    scroller->onDragStarted.Add(*this, &UIHorizontalList::OnDragStarted);
    heard.push_back(scroller->OnScrolled.Add(*this, [this](Vec2 position) { OnScrollRectChanged(position); }));
    // While the cursor is on something in this list, each item can be reached; with null or an
    // element elsewhere, just the chosen one.
    heard.push_back(InputEvents::OnOmnicursorSnapToUIElement.Add(
        *this, [this](Box* element) { LetCursorSnapTo(element && element->object.IsBelow(object)); }));
    // A glide cut off by OnDisabled leaves the row and the mark away from selectedIndex; these two
    // calls bring them back.
    PlaceItems();
    Mark(selectedIndex);
}

void UIHorizontalList::OnDisabled()
{
    heard.clear();
    // The choice under way is dropped, not recorded, and its end will not come to clear
    // isAnimating.
    scrollTween.Stop();
    isAnimating = false;
}
