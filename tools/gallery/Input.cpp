#include "stage/input/Input.h"

#include "base/Format.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Pointer.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Frame.h"
#include "stage/core/Stage.h"
#include "stage/draw/Atlas.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/sound/Sound.h"
#include "stage/sound/Speaker.h"
#include "stage/sound/Voice.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/InterfacePictures.h"

#include <cmath>
#include <deque>
#include <numbers>

namespace {

constexpr Color NIGHT{0.09f, 0.1f, 0.26f, 1}, SHEET{0.17f, 0.18f, 0.37f, 1}, UNUSED{0.27f, 0.29f, 0.54f, 1}, USED{0, 0.6f, 1, 1},
    HELD{1, 0.8f, 0, 1}, PALE{0.68f, 0.7f, 0.86f, 1}, ROSE{0.96f, 0.41f, 0.67f, 1};

/// Something on a sheet: its middle, its size, the picture and the words on it.
Image& AddImage(Object& parent, Vec2 middle, Vec2 size, const char* sprite, Color tint, const std::string& words = {},
                float fontSize = 13)
{
    Object& object = Object::Make(words.empty() ? sprite : words, &parent);
    Box& box = object.Add<Box>();
    box.SetAnchors({0, 0}, {0, 0});
    box.SetPosition(middle);
    box.SetSize(size);
    Image& image = object.Add<Image>();
    image.SetSprite(Atlas::FindAnywhere(sprite));
    image.SetFill(sprite == std::string_view("Disc") ? ImageFill::Plain : ImageFill::Sliced);
    image.SetTint(tint);
    if (words.empty()) return image;
    Object& text = Object::Make("Words", &object);
    text.Add<Box>().SetSize(size - Vec2{2, 2});
    Label& label = text.Add<Label>();
    label.SetText(words);
    label.SetFontSizeRange(6, fontSize);
    label.SetWrap(false);
    label.SetCatchesPointer(false);
    return image;
}

Object& AddSheet(Object& page, const Rect& frame) { return AddImage(page, frame.Center(), frame.Size(), "Panel", SHEET).object; }

Label& AddText(Object& parent, const Rect& frame, const std::string& text, float fontSize, Align align, Color tint = PALE)
{
    Object& object = Object::Make("Text", &parent);
    Box& box = object.Add<Box>();
    box.SetAnchors({0, 0}, {0, 0});
    box.SetPosition(frame.Center());
    box.SetSize(frame.Size());
    Label& label = object.Add<Label>();
    label.SetTags(false);
    label.SetWrap(false);
    label.SetFontSize(fontSize);
    label.SetAlign(align);
    label.SetText(text);
    label.SetTint(tint);
    label.SetCatchesPointer(false);
    return label;
}

/// Straight strokes, the last ones in front.
class Strokes : public Kind<Strokes, Graphic> {
public:
    void Add(Vec2 from, Vec2 to, float width, Color color)
    {
        constexpr size_t MOST = 3000;
        strokes.push_back({from, to, width, color});
        if (strokes.size() > MOST) strokes.pop_front();
        Changed();
    }
    void Build(Triangles& triangles) const override
    {
        const uint16_t both[] = {0, 1, 2, 2, 1, 3};
        for (const Stroke& stroke : strokes) {
            const Vec2 ahead = (stroke.to - stroke.from).Unit() * (stroke.width / 2), aside{-ahead.y, ahead.x};
            const Vec2 places[] = {stroke.from - ahead + aside, stroke.from - ahead - aside, stroke.to + ahead + aside,
                                   stroke.to + ahead - aside};
            const std::span<Vertex> corners = triangles.Add(Graphics::White(), 4, both);
            for (size_t i = 0; i < 4; ++i) {
                corners[i] = {object.World() * places[i], {}, GetPaint(stroke.color)};
                corners[i].SetPlace({0.5f, 0.5f});
            }
        }
    }

private:
    struct Stroke {
        Vec2 from, to;
        float width;
        Color color;
    };
    std::deque<Stroke> strokes;
};

Strokes& AddStrokes(Object& parent)
{
    Object& object = Object::Make("Strokes", &parent);
    Box& box = object.Add<Box>();
    box.SetAnchors({0, 0}, {0, 0});
    box.SetPosition({0, 0});
    Strokes& strokes = object.Add<Strokes>();
    strokes.SetCatchesPointer(false);
    return strokes;
}

/// What has happened, with the second in which it did.
class HeardInput : public Kind<HeardInput> {
public:
    static void Add(const std::string& what)
    {
        constexpr size_t LINES = 32;
        lines.push_back(Format("{0:0.00}  {1}", Frame::UnscaledTime(), what));
        if (lines.size() > LINES) lines.pop_front();
        std::string text;
        for (const std::string& line : lines) text += line + '\n';
        shown->SetText(text);
    }
    static inline Ref<Label> shown;

private:
    static inline std::deque<std::string> lines;
};

// ---- What hands can touch

struct KeyCap {
    Key key;
    const char* name;
    float width;
};
const std::vector<std::vector<KeyCap>> KEYBOARD{
    {{Key::Escape, "Esc", 1},
     {Key::F1, "F1", 1},
     {Key::F2, "F2", 1},
     {Key::F3, "F3", 1},
     {Key::F4, "F4", 1},
     {Key::F5, "F5", 1},
     {Key::F6, "F6", 1},
     {Key::F7, "F7", 1},
     {Key::F8, "F8", 1},
     {Key::F9, "F9", 1},
     {Key::F10, "F10", 1},
     {Key::F11, "F11", 1},
     {Key::F12, "F12", 1},
     {Key::Delete, "Del", 1}},
    {{Key::One, "1", 1},
     {Key::Two, "2", 1},
     {Key::Three, "3", 1},
     {Key::Four, "4", 1},
     {Key::Five, "5", 1},
     {Key::Six, "6", 1},
     {Key::Seven, "7", 1},
     {Key::Eight, "8", 1},
     {Key::Nine, "9", 1},
     {Key::Zero, "0", 1},
     {Key::Minus, "-", 1},
     {Key::Plus, "+", 1},
     {Key::Backspace, "Back", 2}},
    {{Key::Tab, "Tab", 1.5f},
     {Key::Q, "Q", 1},
     {Key::W, "W", 1},
     {Key::E, "E", 1},
     {Key::R, "R", 1},
     {Key::T, "T", 1},
     {Key::Y, "Y", 1},
     {Key::U, "U", 1},
     {Key::I, "I", 1},
     {Key::O, "O", 1},
     {Key::P, "P", 1},
     {Key::Return, "Enter", 2.5f}},
    {{Key::LeftShift, "Shift", 2},
     {Key::A, "A", 1},
     {Key::S, "S", 1},
     {Key::D, "D", 1},
     {Key::F, "F", 1},
     {Key::G, "G", 1},
     {Key::H, "H", 1},
     {Key::J, "J", 1},
     {Key::K, "K", 1},
     {Key::L, "L", 1},
     {Key::Up, "Up", 1},
     {Key::RightShift, "Shift", 2}},
    {{Key::LeftControl, "Ctrl", 1},
     {Key::LeftAlt, "Alt", 1},
     {Key::Z, "Z", 1},
     {Key::X, "X", 1},
     {Key::C, "C", 1},
     {Key::V, "V", 1},
     {Key::Space, "Space", 2},
     {Key::B, "B", 1},
     {Key::N, "N", 1},
     {Key::M, "M", 1},
     {Key::Left, "Left", 1},
     {Key::Down, "Down", 1},
     {Key::Right, "Right", 1}},
};

struct PadButton {
    PadPart part;
    Vec2 place;
};
const PadButton PAD[] = {
    {PadPart::LeftTrigger, {70, 192}}, {PadPart::RightTrigger, {310, 192}},
    {PadPart::LeftBumper, {70, 160}},  {PadPart::RightBumper, {310, 160}},
    {PadPart::Up, {70, 124}},          {PadPart::Down, {70, 64}},
    {PadPart::Left, {36, 94}},         {PadPart::Right, {104, 94}},
    {PadPart::North, {310, 124}},      {PadPart::South, {310, 64}},
    {PadPart::West, {276, 94}},        {PadPart::East, {344, 94}},
    {PadPart::Select, {154, 130}},     {PadPart::Start, {226, 130}},
    {PadPart::TouchPad, {190, 162}},   {PadPart::LeftStick, {150, 50}},
    {PadPart::RightStick, {230, 50}},
};

/// Six sounds in a row, each heard from where it lies.
class Bell : public Kind<Bell>, public OnPress {
public:
    static constexpr int COUNT = 6;
    int place = 0;

    void Pressed(const Pointer&) override
    {
        const float pan = 2.0f * static_cast<float>(place) / (COUNT - 1) - 1;
        constexpr int STEPS[COUNT] = {0, 2, 4, 7, 9, 12};
        object.Above<Voice>()->PlayOnce(*sound, 1, std::pow(2.0f, static_cast<float>(STEPS[place]) / 12), pan);
        object.Get<Image>()->SetTint(HELD);
        HeardInput::Add(Format("bell {0} from {1:0.0}", place + 1, pan));
    }
    void Released(const Pointer&) override { object.Get<Image>()->SetTint(USED); }

    static inline const Sound* sound = nullptr;
};

/// Wood, struck softly.
const Sound& MakeBellSound()
{
    constexpr int RATE = 44100;
    constexpr double HEIGHT = 392, PARTS[][3] = {{1, 0.6, 5}, {3.9, 0.2, 14}, {9.2, 0.08, 40}}; // times higher, loud, soon over
    std::vector<int16_t> samples(RATE);
    for (size_t i = 0; i < samples.size(); ++i) {
        const double time = static_cast<double>(i) / RATE, end = std::min(1.0, (1 - time) * 20);
        double value = 0;
        for (const auto& [times, loud, fall] : PARTS)
            value += loud * std::exp(-fall * time) * std::sin(2 * std::numbers::pi * HEIGHT * times * time);
        samples[i] = static_cast<int16_t>(std::lround(32767 * value * end * std::min(1.0, time * 500)));
    }
    return Sound::Make("Bell", RATE, 1, std::move(samples));
}

// ---- The page

class InputPage : public Kind<InputPage> {
public:
    void OnCreated() override
    {
        HeardInput::shown = &AddText(AddSheet(object, {850, 190, 410, 510}), {18, 12, 380, 486}, "", 12, Align::UpperLeft);
        AddKeyboard(AddSheet(object, {20, 440, 810, 260}));
        AddPad(AddSheet(object, {20, 200, 380, 220}));
        Object& hand = AddSheet(object, {420, 200, 410, 220});
        AddText(hand, {18, 180, 370, 30}, "Typed, wheel, fingers", 14, Align::Left);
        typed = &AddText(hand, {18, 130, 370, 40}, "", 24, Align::Left, WHITE);
        wheel = &AddText(hand, {18, 90, 370, 30}, "", 16, Align::Left);
        AddBells(AddSheet(object, {20, 20, 810, 160}));
        AddLoudness(AddSheet(object, {850, 20, 410, 150}));
        trace = &AddStrokes(object);
    }

    void Update() override
    {
        for (const auto& [key, cap] : keys) Show(*cap, Input::WentDown(key), Input::IsHeld(key), EnumText(key));
        for (const Pad& pad : Input::Pads())
            for (const auto& [part, image] : parts) Show(*image, pad.WentDown(part), pad.IsHeld(part), "pad " + EnumText(part));
        if (const Pad* const pad = Input::CurrentPad()) {
            Push(leftStick, pad->leftStick, {150, 50});
            Push(rightStick, pad->rightStick, {230, 50});
        }
        if (!Input::typed.empty()) {
            typed->SetText(typed->text + Input::typed);
            HeardInput::Add("typed " + Input::typed);
        }
        if (Input::wheel != Vec2()) {
            turned += Input::wheel.y;
            wheel->SetText(Format("wheel {0:0.0}", turned));
            HeardInput::Add(Format("wheel {0:0.0}", Input::wheel.y));
        }
        Trace();
        ShowLoudness();
    }

private:
    void AddKeyboard(Object& sheet)
    {
        for (size_t row = 0; row < KEYBOARD.size(); ++row) {
            float column = 0;
            for (const KeyCap& cap : KEYBOARD[row]) {
                const Vec2 size{55 * cap.width - 6, 38};
                const Vec2 middle{20 + 55 * (column + cap.width / 2), 222 - 46 * static_cast<float>(row)};
                keys.emplace_back(cap.key, &AddImage(sheet, middle, size, "Button", UNUSED, cap.name));
                column += cap.width;
            }
        }
    }
    void AddPad(Object& sheet)
    {
        for (const PadButton& button : PAD) {
            const bool isStick = button.part == PadPart::LeftStick || button.part == PadPart::RightStick;
            const bool isLong = button.part >= PadPart::LeftTrigger || button.part == PadPart::LeftBumper ||
                                button.part == PadPart::RightBumper || button.part == PadPart::TouchPad;
            const Vec2 size = isStick ? Vec2{66, 66} : isLong ? Vec2{110, 24} : Vec2{44, 28};
            parts.emplace_back(button.part, &AddImage(sheet, button.place, size, isStick ? "Disc" : "Button", UNUSED,
                                                      isStick ? "" : EnumText(button.part), 11));
        }
        leftStick = &AddImage(sheet, {150, 50}, {20, 20}, "Disc", WHITE);
        rightStick = &AddImage(sheet, {230, 50}, {20, 20}, "Disc", WHITE);
    }
    void AddBells(Object& sheet)
    {
        sheet.Add<Voice>().bus = "SFX";
        for (int i = 0; i < Bell::COUNT; ++i) {
            Image& image = AddImage(sheet, {75 + 132 * static_cast<float>(i), 80}, {110, 110}, "Disc", UNUSED);
            image.object.name = Format("Bell{0}", i + 1);
            image.object.Add<Bell>().place = i;
        }
    }
    void AddLoudness(Object& sheet)
    {
        AddText(sheet, {200, 116, 192, 24}, "Heard on the left", 13, Align::Right);
        AddText(sheet, {200, 10, 192, 24}, "and on the right", 13, Align::Right);
        loudness = &AddStrokes(sheet);
        heard = Speaker::OnHeard.Add(*this, [this](std::span<const float> samples) {
            for (size_t i = 0; i < samples.size(); ++i) sums[i % 2] += static_cast<double>(samples[i] * samples[i]);
            count += samples.size() / 2;
        });
    }

    static void Show(Image& image, bool wentDown, bool isHeld, const std::string& name)
    {
        if (wentDown) HeardInput::Add(name);
        if (isHeld)
            image.SetTint(HELD);
        else if (image.tint == HELD)
            image.SetTint(USED);
    }
    /// It stays where it was pushed last.
    static void Push(const Ref<Image>& knob, Vec2 stick, Vec2 middle)
    {
        if (stick == Vec2()) return;
        const Vec2 place = middle + stick * 24;
        Box& box = *knob->object.Get<Box>();
        if (box.position == place) return;
        box.SetPosition(place);
        knob->SetTint(ROSE);
        HeardInput::Add(Format("stick {0:0.00} {1:0.00}", stick.x, stick.y));
    }

    void Trace()
    {
        const bool isHeld =
            Input::IsHeld(MouseButton::Left) != Input::WentDown(MouseButton::Left) || Input::WentUp(MouseButton::Left);
        const Vec2 place = trace->object.ToLocal(Input::pointer);
        if (Input::pointerInWindow && place != last) {
            if (last != Vec2()) trace->Add(last, place, isHeld ? 7 : 2, isHeld ? HELD : WHITE.WithAlpha(0.7f));
            last = place;
        }
        if (Input::WentDown(MouseButton::Left)) {
            trace->Add(place - Vec2{1, 0}, place + Vec2{1, 0}, 12, HELD);
            pressed = Input::pointer;
        }
        if (Input::WentUp(MouseButton::Left))
            HeardInput::Add(pressed == Input::pointer ? Format("clicked at {0:0} {1:0}", pressed.x, pressed.y)
                                                      : Format("dragged from {0:0} {1:0} to {2:0} {3:0}", pressed.x, pressed.y,
                                                               Input::pointer.x, Input::pointer.y));
        for (const Touch& touch : Input::Touches()) {
            const Vec2 to = trace->object.ToLocal(touch.position);
            trace->Add(trace->object.ToLocal(touch.position - touch.moved), to, 9, ROSE);
            if (touch.phase == Touch::Phase::Began || touch.phase >= Touch::Phase::Ended)
                HeardInput::Add(
                    Format("finger {0} {1} at {2:0} {3:0}", touch.finger, touch.phase, touch.position.x, touch.position.y));
        }
    }

    /// Up for the left, down for the right; it goes on until the sheet is full.
    void ShowLoudness()
    {
        constexpr float SECOND = 36, MIDDLE = 75, HEIGHT = 130;
        const float x = 18 + SECOND * static_cast<float>(Frame::UnscaledTime());
        if (!count || x > 395) return;
        const auto height = [&](double sum) {
            return 1 + HEIGHT * static_cast<float>(std::sqrt(sum / static_cast<double>(count)));
        };
        loudness->Add({x, MIDDLE}, {x, MIDDLE + height(sums[0])}, 1, USED);
        loudness->Add({x, MIDDLE}, {x, MIDDLE - height(sums[1])}, 1, ROSE);
        sums = {};
        count = 0;
    }

    std::vector<std::pair<Key, Image*>> keys;
    std::vector<std::pair<PadPart, Image*>> parts;
    Ref<Image> leftStick, rightStick;
    Ref<Label> typed, wheel;
    Ref<Strokes> trace, loudness;
    Vec2 last, pressed;
    float turned = 0;
    const Token text = Window::TakeText();
    Subscription heard;
    std::array<double, 2> sums{};
    size_t count = 0;
};

} // namespace

int ShowInput(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    if (!options.rest.empty()) throw std::invalid_argument("gallery input does not know " + options.rest[0]);
    Screen::Open(options, "Quennoria: input and sound");
    Atlas::Add("Interface", PackAtlas(MakeInterfacePictures()));
    Bell::sound = &MakeBellSound();
    Object& page = Object::Make("Page");
    Canvas& canvas = page.Add<Canvas>();
    const auto fit = [&] { canvas.SetScale(std::min(Window::Size().x / 1280, Window::Size().y / 720)); };
    fit();
    const Subscription resized = Window::OnResized.Add(canvas, fit);
    page.Add<Pointing>();
    page.Add<Camera>().background = NIGHT;
    page.Add<InputPage>();
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
