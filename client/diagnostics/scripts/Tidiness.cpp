/*
 * Measures the texts and controls below a panel in world coordinates and turns what it finds into
 * lines of text. CheckFront chooses the panel and the control where the focus starts; Check then
 * runs the text pass and the control pass, which append to one list. Both passes ask
 * CanBeSeenWhole about places, which forgives what a Scroller can bring into view. Fingerprint
 * condenses places and alphas on the same front panel into one number, so that a caller can
 * compare two moments. Nothing is kept between calls.
 */
#include "client/diagnostics/scripts/Tidiness.h"

#include "base/Format.h"
#include "client/core/settings/SystemManager.h"
#include "client/diagnostics/console/DebugCanvas.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/paper/Logo.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/OffFocusPath.h"
#include "client/ui/screens/ScreenCover.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/core/Stage.h"
#include "stage/draw/Window.h"

#include <set>

namespace {

constexpr float SMALLEST_LETTERS = 11;
// LiesWithin widens the outer rectangle by this on each side, and Overlap ignores a shared strip
// that is no thicker.
constexpr float PIXELS_OF_GRACE = 1.5f;
constexpr float UNSEEN = 0.01f; // an alpha

using Complaints = std::vector<std::string>;

void Complain(Complaints& complaints, const Object& object, std::string_view what)
{
    complaints.push_back(Format("{0} {1}", TransformExtensions::FullName(object), what));
}

// The passes use Box and Canvas of what gets through here without asking again, so both conditions
// have to stay. A length of zero means that something was scaled down to nothing.
bool IsOnShow(const Component& component)
{
    const Object& object = component.object;
    return component.IsOn() && !object.Get<LogoLetter>() && object.Get<Box>() && object.Above<Canvas>() &&
           TransformExtensions::SeenAlpha(object) > UNSEEN && object.World().x.Length() > 0;
}

bool LiesWithin(const Rect& outer, const Rect& inner)
{
    const Vec2 grace{PIXELS_OF_GRACE, PIXELS_OF_GRACE};
    return RectExtensions::Contains(Rect::Between(outer.LowerLeft() - grace, outer.UpperRight() + grace), inner);
}

/// Those that show only a part of what is below them, from the nearest outwards.
std::vector<const Object*> ClipsAbove(const Object& object)
{
    std::vector<const Object*> clips;
    // It starts at the parent, so a clip on the object itself does not count. The Box is required
    // because the callers read its rectangle.
    for (const Object* at = object.Parent(); at; at = at->Parent())
        if (const Clip* const clip = at->Get<Clip>(); clip && clip->IsOn() && at->Get<Box>()) clips.push_back(at);
    return clips;
}

/// Whether all of a place can be seen within the frame, once the lists above it have been scrolled.
bool CanBeSeenWhole(const Object& object, Rect place, const Rect& frame)
{
    for (const Object* const clip : ClipsAbove(object)) {
        const Rect view = clip->Get<Box>()->World();
        if (const Scroller* const scroller = clip->Get<Scroller>()) {
            // The list can bring the place to the middle of its visible part, so along a scrolling
            // axis the place shrinks to that point. With a vertical list from 0 to 400 in a frame
            // from 0 to 600, a row at 900 is taken to be at 200 with no height. Its width still
            // counts, and the clips further out judge the moved place.
            const Vec2 middle = view.Common(frame).Center();
            if (scroller->horizontal) place = {middle.x, place.y, 0, place.height};
            if (scroller->vertical) place = {place.x, middle.y, place.width, 0};
        }
        if (!LiesWithin(view, place)) return false;
    }
    return LiesWithin(frame, place);
}

// ---- Texts

/// Around what is seen of each run of letters, in the world. Letters reach neither end of their line's height.
std::vector<Rect> InkOf(const Label& label, const Markup& markup)
{
    std::vector<Rect> runs;
    // -1 means that no run is open. A hidden letter closes the run and a space does not, so two
    // words on a line share one rectangle that spans the gap.
    int line = -1;
    for (const Character& c : label.Characters()) {
        if (markup.LookAt(c.byte).alpha < UNSEEN) line = -1;
        if (markup.LookAt(c.byte).alpha < UNSEEN || markup.plain[c.byte] == ' ') continue;
        // A fifth of the height goes at the top and at the bottom: of a letter 20 high, the middle
        // 12 count. Otherwise lines set closely would seem to overlap.
        const Vec2 air{0, (c.upperRight.y - c.lowerLeft.y) / 5};
        const Vec2 a = label.object.ToWorld(c.lowerLeft + air), b = label.object.ToWorld(c.upperRight - air);
        const Rect ink = Rect::Between(a, a).Joined(Rect::Between(b, b));
        // Equality means that a letter of this line has already pushed a run, so back() has
        // something to return.
        if (std::exchange(line, c.line) == c.line)
            runs.back() = runs.back().Joined(ink);
        else
            runs.push_back(ink);
    }
    return runs;
}

/// Not one behind the wide bracket, which only a name can bring along.
bool ShowsPlace(std::string_view text)
{
    // A brace counts only before a digit: "{0}" does, "{x}" and a brace at the very end do not.
    // The search goes on after each brace, so an excused one does not hide a later one.
    for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
        if (at + 1 < text.size() && text[at + 1] >= '0' && text[at + 1] <= '9' && !text.substr(0, at).ends_with("＞"))
            return true;
    return false;
}

// Either the label does not fit its own box, or a run of its letters cannot be brought into view.
// A label with an ellipsis is spared the first question but not the second. Texts may use the
// whole window, whereas controls have to keep to the safe area.
bool IsTextCut(const Label& label, const std::vector<Rect>& ink)
{
    if (label.object.Above<TextField>()) return false; // it follows its caret
    if (label.IsCut() && label.overflow != Overflow::Ellipsis) return true;
    return !std::ranges::all_of(
        ink, [&](const Rect& run) { return CanBeSeenWhole(label.object, run, Rect::Between({}, Window::Size())); });
}

bool Overlap(const std::vector<Rect>& some, const std::vector<Rect>& others)
{
    // The shared part has to be thicker than the grace both ways: 40 by 1 passes, 40 by 2 is an
    // overlap.
    for (const Rect& one : some)
        for (const Rect& other : others)
            if (const Rect both = one.Common(other); std::min(both.width, both.height) > PIXELS_OF_GRACE) return true;
    return false;
}

/// The one behind is scrolled along under a solid sheet on which the other one stands.
bool PassesUnder(const Label& behind, const Label& front)
{
    const Scroller* const list = behind.object.Above<Scroller>();
    const Image* const sheet = front.object.Above<Image>();
    // Tint and inherited alpha together must reach 1, since a sheet at 0.9 lets letters shine
    // through. The sheet must not belong to the list, or it would scroll along, and the text
    // behind must not stand on that sheet itself.
    return list && sheet && sheet->IsOn() && sheet->tint.a * TransformExtensions::SeenAlpha(sheet->object) >= 1 &&
           !sheet->object.IsBelow(list->object) && !behind.object.IsBelow(sheet->object);
}

void CheckTexts(const Object& panel, Complaints& complaints)
{
    std::vector<std::pair<const Label*, std::vector<Rect>>> seen;
    for (const Label* const label : panel.Below<Label>()) {
        if (!IsOnShow(*label) || label->text.empty() || label->tint.a < UNSEEN) continue;
        const Object& object = label->object;
        const Markup markup(label->text, label->tags);
        const auto complain = [&](std::string_view what) {
            Complain(complaints, object, Format("{0}: \"{1}\"", what, markup.plain));
        };
        std::vector<Rect> ink = InkOf(*label, markup);
        // The canvas scale is divided out again, which leaves the shrinking below the canvas. Font
        // size 14 at half size on a canvas of scale 2 gives 14 * 1 / 2 = 7 units, and a complaint.
        const float size = label->ShownFontSize() * object.World().y.Length() / object.Above<Canvas>()->scale;

        // This has to come before the runs are trimmed to their clips below, for trimmed runs
        // would no longer stick out.
        if (IsTextCut(*label, ink)) complain("is cut");
        if (size < SMALLEST_LETTERS - 0.01f) complain(Format("is shrunk to {0:0.#} units", size));
        if (label->LacksGlyph()) complain("lacks a glyph");
        if (ShowsPlace(markup.plain)) complain("shows a place that nobody has filled");
        if (markup.plain.find("<format error>") != std::string::npos) complain("shows a format error");

        // Overlaps are judged by what shows at present, so a row scrolled out of its list does not
        // collide with a text beside the list.
        for (const Object* const clip : ClipsAbove(object))
            for (Rect& run : ink) run = run.Common(clip->Get<Box>()->World());
        // Only labels met earlier are compared, so a pair is looked at once, and the earlier one
        // is taken for the one behind.
        for (const auto& [other, otherInk] : seen)
            if (Overlap(ink, otherInk) && !PassesUnder(*other, *label))
                complain("overlaps " + TransformExtensions::FullName(other->object));
        seen.emplace_back(label, std::move(ink));
    }
}

// ---- Controls

/// What takes the pointer in its middle, and cannot be scrolled out of the way; or null.
const Object* FindCover(const Object& object)
{
    const Vec2 middle = object.Get<Box>()->World().Center();
    const auto isOwn = [&](const Graphic* hit) { return &hit->object == &object || hit->object.IsBelow(object); };
    // The control's own graphic has to be among the hits before something in front of it can be
    // called a cover.
    if (std::ranges::none_of(object.Above<Canvas>()->HitsAt(middle), isOwn))
        return nullptr; // out of view, or not for the pointer
    const auto isOfTheGame = +[](const Graphic& graphic) { return !graphic.object.Above<DebugCanvas>(); };
    const Graphic* const front = Canvas::HitAt(middle, isOfTheGame);
    if (isOwn(front)) return nullptr;
    const Scroller* const list = object.Above<Scroller>();
    // A cover inside the same list scrolls along with the control, so scrolling cannot free it.
    if (!list || front->object.IsBelow(list->object)) return &front->object;
    const Rect view = list->object.Get<Box>()->World();
    const bool canMove = !LiesWithin(view, list->content->World());
    // Scrolling helps only if the content is larger than the view and the cover does not also lie
    // over the middle of the list, where the control could be brought.
    return canMove && Canvas::HitAt(view.Center(), isOfTheGame) != front ? nullptr : &front->object;
}

// Follows the four directions from control to control. The set stops circles, and a null start
// gives an empty set.
std::set<const Control*> ReachedFrom(const Control* first)
{
    std::set<const Control*> reached;
    for (std::vector<const Control*> open{first}; !open.empty();) {
        const Control* const control = open.back();
        open.pop_back();
        if (!control || !reached.insert(control).second) continue;
        for (const FocusDirection way : {FocusDirection::Up, FocusDirection::Down, FocusDirection::Left, FocusDirection::Right})
            open.push_back(control->Next(way));
    }
    return reached;
}

/// Cancel stands for the way back, and the focus moves a list without its bar.
bool NeedsFocus(const Control& control)
{
    const UIScreenBase* const screen = control.object.Above<UIScreenBase>();
    const bool isWayBack = screen && screen->backButton && &screen->backButton->object == &control.object;
    return !isWayBack && !control.object.Get<Scrollbar>() && !control.object.Above<OffFocusPath>();
}

void CheckControls(const Object& panel, const Control* firstFocus, Complaints& complaints)
{
    const bool hasKeys = !SystemManager::ShouldUseTouchInterface();
    // With touch the walk starts from null and its empty result is not consulted, as hasKeys
    // guards the last question below.
    const std::set<const Control*> reached = ReachedFrom(hasKeys ? firstFocus : nullptr);
    for (const Control* const control : panel.Below<Control>()) {
        if (!IsOnShow(*control) || !control->IsUsable()) continue;
        const Object& object = control->object;
        // The questions form a chain, so a control gets one complaint at most: one that is out of
        // view is not asked for its cover or its focus.
        if (!CanBeSeenWhole(object, object.Get<Box>()->World(), Window::SafeArea()))
            Complain(complaints, object, "lies outside of the safe area, or of what clips it");
        else if (const Object* const cover = FindCover(object))
            Complain(complaints, object, "is covered by " + TransformExtensions::FullName(*cover));
        else if (hasKeys && NeedsFocus(*control) && !reached.contains(control))
            Complain(complaints, object, "cannot be reached with the keys");
    }
}

// The first that is present wins, and a ScreenCover ranks between popup and screen. CheckFront and
// Fingerprint both ask here, so they speak of the same panel as long as none opens or closes.
const Object& FrontPanel()
{
    if (UIBlackFader::IsShowing()) return UIBlackFader::instance->object;
    if (const PopupBase* const popup = PopupManager::GetCurrentPopup()) return popup->object;
    if (const Object* const cover = ScreenCover::Current()) return *cover;
    if (!UIManager::Exists()) return Stage::Root();
    const UIScreenBase* const screen = UIManager::Instance->GetCurrentScreen();
    return screen ? screen->object : UIManager::Instance->object;
}

} // namespace

// A null firstFocus is allowed, but where keys are used each visible control that needs the focus
// is then reported as out of their reach.
std::vector<std::string> Tidiness::Check(const Object& panel, Control* firstFocus)
{
    Complaints complaints;
    CheckTexts(panel, complaints);
    CheckControls(panel, firstFocus, complaints);
    return complaints;
}

std::vector<std::string> Tidiness::CheckFront()
{
    const Object& panel = FrontPanel();
    Control* const suggested = UINavigationManager::GetSuggestedSelectable();
    // The suggestion is used only if the panel is itself an ISelectableContainer; otherwise the
    // search for a first control is made within the panel.
    const bool suggestsNothing = !panel.Get<ISelectableContainer>();
    return Check(panel, suggestsNothing ? UINavigationManager::FindFirstNavigableSelectable(panel) : suggested);
}

size_t Tidiness::Fingerprint()
{
    const Object& panel = FrontPanel();
    // Starting from the panel's address makes a change of panel count even if both hold nothing.
    size_t print = std::hash<const Object*>()(&panel);
    const auto add = [&print](const Component* component) {
        if (component->object.Get<LogoLetter>()) return; // they never rest
        const Matrix& world = component->object.World();
        // Values are rounded to quarters: a move from 10 to 10.1 gives 40 both times and counts as
        // rest, one to 10.5 gives 42. Scale and alpha are multiplied by 100 first, or a slow fade
        // would vanish in the rounding.
        for (const float value :
             {world.origin.x, world.origin.y, world.x.x * 100, TransformExtensions::SeenAlpha(component->object) * 100})
            print = print * 31 + size_t(std::lround(value * 4));
    };
    std::ranges::for_each(panel.Below<Label>(), add);
    std::ranges::for_each(panel.Below<Control>(), add);
    return print;
}
