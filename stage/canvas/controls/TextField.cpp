/*
 * Edits one line of UTF-8 text and lays out the label, caret and selection that show it. Places
 * are indexes into stops, the bytes at which the caret can stand; the selection lies between from
 * and to, and the caret is at to. Edits end in Change, which replaces text and stops together so
 * that the indexes fit. From Begin to End the field listens to the window's messages. What an
 * input method is still composing is kept in composed, shown at the caret but not yet part of the
 * text.
 */
#include "stage/canvas/controls/TextField.h"

#include "stage/canvas/controls/Focus.h"
#include "stage/core/Frame.h"
#include "stage/draw/Window.h"
#include "stage/system/System.h"

#include <SDL.h>
#include <pango/pango.h>

#include <cmath>

/// Where the caret can stand: never between a letter and its accent.
static std::vector<size_t> FindStops(const std::string& text)
{
    const auto letters = static_cast<size_t>(g_utf8_strlen(text.data(), static_cast<gssize>(text.size())));
    // Pango wants one more than there are letters, for the place after the last.
    std::vector<PangoLogAttr> attributes(letters + 1);
    pango_get_log_attrs(text.data(), static_cast<int>(text.size()), -1, pango_language_get_default(), attributes.data(),
                        static_cast<int>(attributes.size()));
    // An a, an e and a combining accent take four bytes and give the stops 0, 1 and 4.
    std::vector<size_t> stops;
    size_t byte = 0;
    for (size_t i = 0; i < letters; ++i) {
        if (attributes[i].is_cursor_position) stops.push_back(byte);
        byte += static_cast<size_t>(g_utf8_skip[static_cast<uint8_t>(text[byte])]);
    }
    // The end is always a stop, so even an empty text has one.
    stops.push_back(text.size());
    return stops;
}

/// One line, with just the letters that the label shows.
static std::string Clean(std::string_view text)
{
    std::string clean(text);
    // Line breaks and tabs become spaces. The bytes of longer letters are all above 127 and stay
    // as they are.
    for (char& c : clean)
        if (static_cast<uint8_t>(c) < ' ' || c == 127) c = ' ';
    return Markup(clean, false).plain;
}

// ---- The text

void TextField::OnCreated()
{
    if (label) {
        label->SetTags(false);
        label->SetWrap(false);
        if (text.empty() && !label->text.empty()) return SetText(label->text);
    }
    Show();
}

void TextField::SetText(std::string to)
{
    composed.clear();
    Change(Clean(to), std::string::npos);
}

void TextField::Change(std::string changed, size_t caretByte)
{
    std::vector<size_t> places = FindStops(changed);
    // There is one stop more than there are letters to count: with a maxLength of 3, five letters
    // have six stops, of which four are kept, and the text ends at the last of them.
    if (maxLength > 0 && places.size() > static_cast<size_t>(maxLength) + 1) {
        places.resize(static_cast<size_t>(maxLength) + 1);
        changed.resize(places.back());
    }
    stops = std::move(places);
    // A typed accent may join the letter before it, so the byte need not be a stop; the next one
    // is taken. The search leaves out the last stop, which therefore stands for anything beyond,
    // such as npos.
    const auto place = std::lower_bound(stops.begin(), std::prev(stops.end()), caretByte);
    from = to = static_cast<size_t>(place - stops.begin());
    moved = Frame::UnscaledTime();
    const bool isOther = changed != text;
    text = std::move(changed);
    Show();
    // Raised last and with a copy, as a listener may set the text again.
    if (isOther) OnChanged.Raise(std::string(text));
}

std::string TextField::Between(size_t first, size_t last) const { return text.substr(stops[first], stops[last] - stops[first]); }

std::string TextField::Selected() const { return Between(std::min(from, to), std::max(from, to)); }

void TextField::Select(int first, int last)
{
    const int end = static_cast<int>(stops.size()) - 1;
    from = static_cast<size_t>(std::clamp(first, 0, end));
    Move(static_cast<size_t>(std::clamp(last, 0, end)), true);
}

void TextField::Move(size_t place, bool selects)
{
    to = place;
    if (!selects) from = to;
    moved = Frame::UnscaledTime();
    Show();
}

/// Replaces what is selected.
void TextField::Insert(std::string_view typed)
{
    const size_t first = stops[std::min(from, to)], last = stops[std::max(from, to)];
    std::string clean = Clean(typed);
    if (maxLength > 0) { // what is there already stays
        const size_t kept = stops.size() - 1 - (std::max(from, to) - std::min(from, to));
        const std::vector<size_t> letters = FindStops(clean);
        // With a maxLength of 5, five letters and two of them selected, three are kept and two may
        // come in. The inner min keeps the unsigned difference from wrapping if the text is
        // already longer.
        const size_t room = static_cast<size_t>(maxLength) - std::min(kept, static_cast<size_t>(maxLength));
        clean.resize(letters[std::min(letters.size() - 1, room)]);
    }
    Change(text.substr(0, first) + clean + text.substr(last), first + clean.size());
}

// ---- Editing

void TextField::Focused(FocusDirection by)
{
    Begin();
    // Reached by a direction, all is selected, so that typing replaces it.
    if (by != FocusDirection::None) Select(0, static_cast<int>(stops.size()) - 1);
}

void TextField::Begin()
{
    if (isEditing || !IsUsable()) return;
    isEditing = true;
    typing = Window::TakeText();
    // Escape brings this back.
    before = text;
    moved = Frame::UnscaledTime();
    heard = Window::OnMessage.Add(*this, [this](const SDL_Event& event) { Hear(event); });
    Show();
}

void TextField::End()
{
    // Cleared first, so a listener that calls End again, or a later OnDisabled, finds nothing to
    // end.
    if (!std::exchange(isEditing, false)) return;
    heard = {};
    KeepComposed();
    typing.End();
    from = to;
    Show();
    OnEnded.Raise(std::string(text));
}

/// Whoever leaves the field has written also the syllable that the next one would have ended.
void TextField::KeepComposed()
{
    // Emptied before Insert runs, because that shows the text, and the syllable would be seen
    // twice.
    if (!composed.empty()) Insert(std::exchange(composed, {}));
}

void TextField::Submit()
{
    // Before the event, so that whoever hears it gets the last syllable too.
    KeepComposed();
    OnSubmitted.Raise(std::string(text));
    End();
}

void TextField::OnDisabled()
{
    End();
    Control::OnDisabled();
}

/// Who writes with other letters, as in Russian, has the shortcuts where our letters lie. An ö is one of ours.
static int KeyOf(const SDL_Keysym& pressed)
{
    constexpr int LAST_LATIN = 0x24F;
    const int letter = pressed.scancode - SDL_SCANCODE_A;
    // The Russian letter on the A key is above LAST_LATIN and becomes SDLK_a. Arrows and other
    // named keys have high codes as well, but no letter's scancode, and stay themselves.
    return pressed.sym > LAST_LATIN && letter >= 0 && letter < 26 ? SDLK_a + letter : pressed.sym;
}

void TextField::Hear(const SDL_Event& event)
{
    if (event.type == SDL_TEXTINPUT) {
        if (std::exchange(isShortcut, false)) return; // its letter may come all the same, before the key goes up
        composed.clear();
        Insert(event.text.text);
    } else if (event.type == SDL_TEXTEDITING) {
        composed = Clean(event.edit.text);
        Show();
    } else if (event.type == SDL_KEYDOWN && composed.empty()) {
        // While something is being composed the keys belong to the input method and do not get
        // here.
        const bool isWithControl = event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI);
        const int key = KeyOf(event.key.keysym);
        isShortcut = isWithControl && key != event.key.keysym.sym;
        Press(key, event.key.keysym.mod & KMOD_SHIFT, isWithControl);
    } else if (event.type == SDL_KEYUP)
        isShortcut = false;
}

/// The end of the word in that direction.
size_t TextField::WordEnd(size_t place, int step) const
{
    const auto isBlank = [&](size_t at) { return text[stops[at]] == ' '; };
    const auto next = [&](size_t at) { return step < 0 ? at - 1 : at; }; // the letter that is passed
    // Blanks are passed first, then letters: in "one two" the way right from 0 leads to 3 and then
    // 7, and the way left from 7 to 4 and then 0.
    const size_t end = step < 0 ? 0 : stops.size() - 1;
    while (place != end && isBlank(next(place))) place = static_cast<size_t>(static_cast<int>(place) + step);
    while (place != end && !isBlank(next(place))) place = static_cast<size_t>(static_cast<int>(place) + step);
    return place;
}

void TextField::Press(int key, bool isShifted, bool isWithControl)
{
    const size_t end = stops.size() - 1;
    const auto neighbour = [&](int step) {
        if (isWithControl) return WordEnd(to, step);
        // Without Shift an arrow only drops the selection and goes to its edge on that side.
        if (from != to && !isShifted) return step < 0 ? std::min(from, to) : std::max(from, to);
        return step < 0 ? to - std::min<size_t>(to, 1) : std::min(to + 1, end);
    };
    const auto erase = [&](int step) {
        // With nothing selected, the letter or word to erase is selected first, and Insert then
        // replaces it with nothing. At either end of the text to stays where it is, and nothing
        // happens.
        if (from == to) to = isWithControl ? WordEnd(to, step) : step < 0 ? to - std::min<size_t>(to, 1) : std::min(to + 1, end);
        if (from != to) Insert({});
    };
    switch (key) {
    case SDLK_LEFT:
        return Move(neighbour(-1), isShifted);
    case SDLK_RIGHT:
        return Move(neighbour(1), isShifted);
    case SDLK_HOME:
        return Move(0, isShifted);
    case SDLK_END:
        return Move(end, isShifted);
    case SDLK_BACKSPACE:
        return erase(-1);
    case SDLK_DELETE:
        return erase(1);
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return Submit();
    case SDLK_ESCAPE:
        // Also drops what was being composed, so End has nothing left to insert.
        SetText(std::string(before));
        return End();
    }
    if (!isWithControl) return;
    if (key == SDLK_a) Select(0, static_cast<int>(end));
    // Copying comes before the erasing below, which drops the selection.
    if ((key == SDLK_c || key == SDLK_x) && from != to) System::Current().SetClipboard(Selected());
    if (key == SDLK_x && from != to) Insert({});
    if (key == SDLK_v) Insert(System::Current().GetClipboard());
}

// ---- By pointer

void TextField::Pressed(const Pointer& pointer)
{
    if (!pointer.IsPrimary() || !IsUsable()) return;
    Begin();
    // Sets both ends of the selection; Dragged then moves only one of them.
    Move(PlaceAt(pointer.position), false);
}

void TextField::Dragged(const Pointer& pointer)
{
    if (isEditing && pointer.IsPrimary()) Move(PlaceAt(pointer.position), true);
}

size_t TextField::PlaceAt(Vec2 screen) const
{
    if (!label) return 0;
    const float x = label->object.ToLocal(screen).x;
    size_t nearest = 0;
    for (size_t i = 1; i < stops.size(); ++i)
        if (std::abs(XOf(i) - x) < std::abs(XOf(nearest) - x)) nearest = i;
    return nearest;
}

// ---- Its look

/// In the label's places.
float TextField::XOf(size_t place) const
{
    const std::vector<Character>& characters = label->Characters();
    size_t byte = stops[place];
    // The label has the composed letters at the caret, so every place from there on lies further
    // along. With "ab", the caret at 1 and two composed bytes, place 1 is byte 3 of the label.
    if (place >= to) byte += composed.size();
    const auto found =
        std::lower_bound(characters.begin(), characters.end(), byte, [](const Character& c, size_t at) { return c.byte < at; });
    if (found != characters.end()) return found->lowerLeft.x;
    return characters.empty() ? label->Local().x : characters.back().upperRight.x;
}

void TextField::Show()
{
    if (!label) return;
    // First of all, since the widths and places below are measured on the label.
    label->SetText(text.substr(0, stops[to]) + composed + text.substr(stops[to]));
    if (hint) hint->object.SetActive(text.empty() && composed.empty());
    Box* const box = label->object.Get<Box>();
    const Box* const view = box ? box->Parent() : nullptr;
    if (!view) return;
    // The label is as long as its text and moves under the view, so that the caret stays in it.
    constexpr float CARET = 2;
    const float width = view->Local().width, wanted = std::max(label->WantedSize().x + CARET, width);
    Layout::Put(*box, 0, 0, wanted);
    const float place = XOf(to) - box->Local().x;
    // Moves no further than needed. In a view 100 wide with a label of 202, a caret at 150 changes
    // a shift of 0 to 52 and stands at the right edge. The inner min keeps the caret from leaving
    // on the left and the label from ending before the view does.
    shift = std::max({std::min({shift, place, wanted - width}), place + CARET - width, 0.0f});
    Layout::Put(*box, 0, -shift, wanted);
    const auto put = [&](const Ref<Box>& mark, float start, float length) {
        if (mark) Layout::Put(*mark, 0, start - shift, length);
    };
    put(caret, place, CARET);
    const size_t first = std::min(from, to), last = std::max(from, to);
    const float start = XOf(first) - box->Local().x;
    put(selection, start, composed.empty() ? XOf(last) - box->Local().x - start : 0);
    if (selection) selection->object.SetActive(isEditing && first != last);
    if (isEditing && caret) Window::SetTypingPlace(caret->World());
}

void TextField::LateUpdate()
{
    if (!caret) return;
    constexpr double BLINK = 0.5; // seconds on, and as many off
    // Counts from the last move or edit, so the caret is seen for the first half second after each
    // and does not blink away while somebody types.
    const bool isSeen = isEditing && std::fmod((Frame::UnscaledTime() - moved) / BLINK, 2) < 1;
    if (caret->object.IsActive() != isSeen) caret->object.SetActive(isSeen);
}
