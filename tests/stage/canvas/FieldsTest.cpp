#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Slider.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/system/System.h"
#include "tests/stage/canvas/CanvasTest.h"

#include <SDL.h>

namespace {

struct MadeSystem : System {
    std::string clipboard;
    std::string GetClipboard() override { return clipboard; }
    void SetClipboard(const std::string& text) override { clipboard = text; }
};

} // namespace

class TextFieldTest : public CanvasTest {
protected:
    TextFieldTest()
    {
        System::Replace(&system);
        Object& object = AddBox({100, 100, 100, 30}, nullptr, "Field");
        field = &object.Add<TextField>();
        field->label = &AddBox({0, 0, 100, 30}, &object, "Text").Add<Label>();
        field->label->SetAlign(Align::Left);
        field->caret = AddBox({0, 0, 2, 30}, &object, "Caret").Get<Box>();
        field->selection = AddBox({0, 0, 2, 30}, &object, "Selection").Get<Box>();
        for (auto& [event, name] :
             {std::pair{&field->OnChanged, "changed "}, {&field->OnSubmitted, "submitted "}, {&field->OnEnded, "ended "}})
            heard.push_back(event->Add(*field, [this, name = name](const std::string&) { events += name; }));
    }
    ~TextFieldTest() override { System::Replace(nullptr); }

    static void Type(const std::string& text, uint32_t type = SDL_TEXTINPUT)
    {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_TEXTINPUT)
            text.copy(event.text.text, sizeof event.text.text - 1);
        else
            text.copy(event.edit.text, sizeof event.edit.text - 1);
        Window::OnMessage.Raise(event);
    }
    static void Press(int key, int modifiers = 0, SDL_Scancode place = SDL_SCANCODE_UNKNOWN)
    {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = key;
        event.key.keysym.scancode = place;
        event.key.keysym.mod = static_cast<Uint16>(modifiers);
        Window::OnMessage.Raise(event);
    }
    static void LiftKey()
    {
        SDL_Event event{};
        event.type = SDL_KEYUP;
        Window::OnMessage.Raise(event);
    }

    MadeSystem system;
    TextField* field;
    std::string events;
    std::vector<Subscription> heard;
};

TEST_F(TextFieldTest, TakesWhatIsTyped)
{
    Type("x");
    EXPECT_EQ(field->Text(), "") << "it has no focus";
    Focus::Select(field);
    Type("Straße ");
    Type("e\u0301te\u0301"); // letters with accents of their own
    EXPECT_EQ(field->Caret(), 10);
    Press(SDLK_BACKSPACE);
    EXPECT_EQ(field->Text(), "Straße e\u0301t");
    Press(SDLK_LEFT, KMOD_CTRL | KMOD_SHIFT);
    EXPECT_EQ(field->Selected(), "e\u0301t");
    Press(SDLK_x, KMOD_CTRL);
    EXPECT_EQ(system.clipboard, "e\u0301t");
    Press(SDLK_HOME);
    Press(SDLK_DELETE);
    Press(SDLK_v, KMOD_CTRL);
    EXPECT_EQ(field->Text(), "e\u0301ttraße ");
    EXPECT_EQ(field->Caret(), 2);
    Press(SDLK_a, KMOD_CTRL);
    system.clipboard = "two\nlines\xFF";
    Press(SDLK_v, KMOD_CTRL);
    EXPECT_EQ(field->Text(), "two lines\uFFFD");
    Press(SDLK_RIGHT);
    Type("に", SDL_TEXTEDITING);
    EXPECT_EQ(field->Text(), "two lines\uFFFD") << "it is not yet chosen";
    EXPECT_EQ(field->label->text, "two lines\uFFFDに");
    Type("日");
    EXPECT_EQ(field->label->text, "two lines\uFFFD日");
    system.clipboard = "ab";
    Press(0x43C, KMOD_CTRL, SDL_SCANCODE_V); // where м lies on a Russian keyboard
    Type("м");
    EXPECT_EQ(field->Text(), "two lines\uFFFD日ab");
    Type("м");
    EXPECT_EQ(field->Text(), "two lines\uFFFD日abм");
    Press(0x43C, KMOD_CTRL, SDL_SCANCODE_V); // with a second layout that has our letters, no м comes
    LiftKey();
    Type("수"); // an input method keeps the key
    EXPECT_EQ(field->Text(), "two lines\uFFFD日abмab수");
    field->Select(0, 9);
    Press(0xF6, KMOD_CTRL, SDL_SCANCODE_X); // where ö lies on a Turkish F keyboard
    EXPECT_EQ(field->Text(), "two lines\uFFFD日abмab수");
    field->SetText("박지");
    Type("수", SDL_TEXTEDITING);
    Focus::Select(nullptr);
    EXPECT_EQ(field->Text(), "박지수") << "who goes on has written it all the same";
}

TEST_F(TextFieldTest, KeepsToItsLengthAndTellsWhatHappens)
{
    field->maxLength = 5;
    field->SetText("1234567");
    EXPECT_EQ(field->Text(), "12345");
    Focus::Select(field);
    field->Select(1, 3);
    Type("abcdef");
    EXPECT_EQ(field->Text(), "1ab45");
    EXPECT_EQ(field->Caret(), 3);
    EXPECT_EQ(events, "changed changed ");
    Press(SDLK_RETURN);
    EXPECT_EQ(events, "changed changed submitted ended ");
    EXPECT_FALSE(field->IsEditing());
    events.clear();
    Focus::Select(nullptr);
    Focus::Select(field);
    Press(SDLK_BACKSPACE);
    Press(SDLK_ESCAPE);
    EXPECT_EQ(field->Text(), "1ab45") << "it was given up";
    EXPECT_EQ(events, "changed changed ended ");
    events.clear();
    Focus::Select(nullptr);
    Focus::Select(field);
    Type("수", SDL_TEXTEDITING);
    field->object.Destroy();
    EXPECT_EQ(events, "");
    EXPECT_EQ(Focus::Selected(), nullptr);
    Type("x");
}

TEST_F(TextFieldTest, TheCaretStaysInView)
{
    Focus::Select(field);
    const Rect view = field->object.Get<Box>()->World();
    const auto isSeen = [&] {
        const Rect caret = field->caret->World();
        return caret.x >= view.x - 0.01f && caret.x + caret.width <= view.x + view.width + 0.01f;
    };
    for (int i = 0; i < 30; ++i) {
        Type("word ");
        EXPECT_TRUE(isSeen()) << i;
    }
    EXPECT_GT(field->caret->World().x, view.x + 90);
    Press(SDLK_HOME);
    EXPECT_EQ(field->caret->World().x, view.x);
    Pointer pointer;
    pointer.position = view.UpperRight();
    field->Pressed(pointer);
    EXPECT_NEAR(field->caret->World().x, view.x + view.width, 12);
    EXPECT_LT(field->Caret(), 15);
}

TEST(SliderTest, TellsEveryChange)
{
    Object& object = Object::Make("Slider");
    object.Add<Box>().SetSize({100, 10});
    Slider& slider = object.Add<Slider>();
    slider.SetRange(0, 10);
    slider.whole = true;
    std::string heard;
    const Subscription subscription = slider.OnChanged.Add(object, [&](float value) { heard += Format("{0} ", value); });
    slider.SetValue(3.2f);
    slider.SetValue(3);
    slider.SetValue(NAN);
    slider.Take(FocusDirection::Right);
    Pointer pointer;
    pointer.position = {21, 0};
    slider.Pressed(pointer);
    pointer.position = {500, 0};
    slider.Dragged(pointer);
    EXPECT_EQ(heard, "3 0 1 7 10 ");
    Stage::Clear();
}
