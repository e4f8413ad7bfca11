#include "base/Format.h"
#include "stage/canvas/Classes.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/controls/Slider.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/draw/Atlas.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/motion/Tween.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/InterfacePictures.h"

#include <deque>

namespace {

/// The last events, one a line.
class Events : public Kind<Events> {
public:
    static void Add(const std::string& line)
    {
        constexpr size_t LINES = 6;
        lines.push_back(line);
        if (lines.size() > LINES) lines.pop_front();
        std::string text;
        for (const std::string& each : lines) text += (text.empty() ? "" : "\n") + each;
        for (const Events* const events : Stage::Root().Below<Events>()) events->object.Get<Label>()->SetText(text);
    }

private:
    static inline std::deque<std::string> lines;
};

ENUMERATION(Shown, uint8_t, Rest, Over, Down, Focused);

/// A button: its colour tells its state, and it hands drags on to the list behind it.
class Push : public Kind<Push>, public OnPress, public OnClick, public OnHover, public OnDrag, public OnFocus, public OnSubmit {
public:
    Ref<Image> sheet;
    Ref<Label> caption;
    Ref<Object> frame;
    Shown shown = Shown::Rest;
    FIELDS_OF(Push, sheet, caption, frame, shown)

    void OnCreated() override { Show(shown); }
    void Pressed(const Pointer&) override { Show(Shown::Down), Tell("pressed"); }
    void Released(const Pointer&) override { Show(Shown::Rest), Tell("released"); }
    void Clicked(const Pointer&) override
    {
        if (!isDragged) Tell("clicked");
    }
    void Entered(const Pointer&) override { Show(Shown::Over), Tell("entered"); }
    void Exited(const Pointer&) override { Show(Shown::Rest), Tell("left"); }
    void Focused(FocusDirection) override { frame->SetActive(true), Tell("focused"); }
    void Unfocused() override { frame->SetActive(false); }
    void Submitted() override { Tell("submitted"); }
    void DragStarted(const Pointer& pointer) override
    {
        isDragged = true;
        Pass(object.Parent(), &OnDrag::DragStarted, pointer);
    }
    void Dragged(const Pointer& pointer) override { Pass(object.Parent(), &OnDrag::Dragged, pointer); }
    void DragEnded(const Pointer& pointer) override
    {
        isDragged = false;
        Pass(object.Parent(), &OnDrag::DragEnded, pointer);
    }

private:
    void Tell(const char* what) { Events::Add(Format("{0}: {1}", caption->text, what)); }
    void Show(Shown state)
    {
        static const Color SHEETS[] = {{0, 0.6f, 1, 1}, WHITE, {0, 0.35f, 0.7f, 1}, {0, 0.6f, 1, 1}};
        const bool isUsable = object.Get<Control>()->interactive;
        sheet->SetTint(isUsable ? SHEETS[static_cast<size_t>(state)] : Color{0.4f, 0.4f, 0.4f, 1});
        caption->SetTint(state == Shown::Over && isUsable ? BLACK : WHITE);
        if (state == Shown::Focused) frame->SetActive(true);
    }

    bool isDragged = false;
};

/// What the game's own interface will do: keys find a first control, and enter submits the focused one.
class Keys : public Kind<Keys> {
public:
    void Update() override
    {
        const bool isEnter = Input::WentDown(Key::Return);
        const Key arrows[] = {Key::Up, Key::Down, Key::Left, Key::Right};
        const bool isArrow = std::any_of(std::begin(arrows), std::end(arrows), [](Key key) { return Input::IsHeld(key); });
        if (Control* const control = Focus::Selected()) {
            if (isEnter && !control->object.Get<TextField>()) Tell(&control->object, &OnSubmit::Submitted);
        } else if (isArrow)
            Focus::Select(object.Below<Push>().front()->object.Get<Control>(), FocusDirection::Down);
    }
};

void FillList(Object& page)
{
    Scroller& scroller = *page.Below<Scroller>().front();
    for (int i = 1; i <= 24; ++i) {
        Object& row = Template::Get("gallery/Button").Make(scroller.content->object);
        row.Get<Push>()->caption->SetText(Format("Row {0}", i));
    }
}

void HearControls(Object& page, std::vector<Subscription>& heard)
{
    Slider& slider = *page.Below<Slider>().front();
    heard.push_back(slider.OnChanged.Add(slider, [](float value) { Events::Add(Format("slider: {0:0.00}", value)); }));
    TextField& field = *page.Below<TextField>().front();
    for (auto& [event, name] :
         {std::pair{&field.OnChanged, "changed"}, {&field.OnSubmitted, "submitted"}, {&field.OnEnded, "ended"}})
        heard.push_back(
            event->Add(field, [name = name](const std::string& text) { Events::Add(Format("field {0}: {1}", name, text)); }));
    Label& paragraph = *page.Find("Halves/Texts/Paragraph")->Get<Label>();
    heard.push_back(paragraph.OnLinkClicked().Add(
        paragraph, [](const TextLink& link) { Events::Add(Format("link {0}: {1}", link.id, link.text)); }));
    Scroller& scroller = *page.Below<Scroller>().front();
    heard.push_back(scroller.OnScrolled.Add(scroller, [](Vec2 place) { Events::Add(Format("list: {0:0.00}", place.y)); }));
}

} // namespace

int ShowCanvas(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    if (!options.rest.empty()) throw std::invalid_argument("gallery canvas does not know " + options.rest[0]);
    Screen::Open(options, "Quennoria: canvas");
    KnowCanvas();
    Know<Events, Push>();
    Atlas::Add("Interface", PackAtlas(MakeInterfacePictures()));
    int exitCode;
    {
        Object& page = Template::Get("gallery/Canvas").Make();
        Canvas& canvas = *page.Get<Canvas>();
        const auto fit = [&] { canvas.SetScale(std::min(Window::Size().x, Window::Size().y) / 720); };
        fit();
        std::vector<Subscription> heard;
        heard.push_back(Window::OnResized.Add(canvas, fit));
        FillList(page);
        HearControls(page, heard);
        page.Add<Keys>();
        if (!options.shot.empty()) { // the picture shows them in use
            TextField& field = *page.Below<TextField>().front();
            field.SetText("Carts to Ostrevel");
            Focus::Select(&field);
            field.Select(9, 17);
            Scroller& scroller = *page.Below<Scroller>().front();
            After(scroller, 0.1f, [&] { scroller.SetNormalized(1, 0.6f); });
        }
        exitCode = Stage::Run(options);
    }
    Screen::Close();
    return exitCode;
}
