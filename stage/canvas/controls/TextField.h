#pragma once

#include "stage/canvas/controls/Control.h"
#include "stage/canvas/text/Label.h"

union SDL_Event;

/// One line to type in. It listens to the keyboard while it has the focus, until the line is submitted or given up; a press on it
/// begins anew.
///
/// Its template has a label below something that clips, and a box each for the caret and for what is selected: the field puts them
/// where they belong. Places in the text count letters as people see them, so an accent is never torn off.
class TextField final : public Kind<TextField, Control>, public OnPress, public OnDrag, public OnFocus, public OnSubmit {
public:
    Ref<Label> label;
    Ref<Label> hint; // seen while the field is empty
    Ref<Box> caret, selection;
    int maxLength = 0; // letters; 0 is without end
    FIELDS_OF_DERIVED(TextField, Control, label, hint | Optional(), caret | Optional(), selection | Optional(), maxLength)

    const std::string& Text() const { return text; }
    /// Longer texts are cut. The caret goes to the end.
    void SetText(std::string text);

    int Caret() const { return static_cast<int>(to); }
    /// Nothing is selected then.
    void SetCaret(int place) { Select(place, place); }
    /// From where it was begun to the caret.
    void Select(int from, int to);
    std::string Selected() const;

    bool IsEditing() const { return isEditing; }
    /// As the enter key does: tells OnSubmitted, then ends.
    void Submit();
    void End();

    Event<const std::string&> OnChanged; // by whatever
    Event<const std::string&> OnSubmitted;
    Event<const std::string&> OnEnded; // nobody is typing any more

    void Pressed(const Pointer& pointer) override;
    void Released(const Pointer&) override {}
    void DragStarted(const Pointer&) override {}
    void Dragged(const Pointer& pointer) override;
    void DragEnded(const Pointer&) override {}
    void Focused(FocusDirection by) override;
    void Unfocused() override { End(); }
    void Submitted() override { Begin(); }
    /// Left and right move the caret.
    bool Take(FocusDirection direction) override
    {
        return isEditing && (direction == FocusDirection::Left || direction == FocusDirection::Right);
    }
    void OnCreated() override;
    void OnDisabled() override;
    void OnResized() override { Show(); }
    void LateUpdate() override;

private:
    void Begin();
    void Hear(const SDL_Event& event);
    void Press(int key, bool isShifted, bool isWithControl);
    void KeepComposed();
    void Insert(std::string_view typed);
    void Change(std::string text, size_t caret);
    void Move(size_t place, bool selects);
    size_t WordEnd(size_t from, int step) const;
    std::string Between(size_t from, size_t to) const;
    size_t PlaceAt(Vec2 screen) const;
    float XOf(size_t place) const;
    void Show();

    std::string text, before;     // as it was when editing began
    std::string composed;         // by an input method, not yet part of the text
    std::vector<size_t> stops{0}; // bytes at which a letter begins, and the end
    size_t from = 0, to = 0;
    float shift = 0; // how much of a long text is hidden on the left
    bool isEditing = false;
    double moved = 0; // when the caret was last moved; it blinks from then on
    Subscription heard;
    Token typing;
    bool isShortcut = false; // the last key, by its place
};
