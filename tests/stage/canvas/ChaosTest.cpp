#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/canvas/layout/Row.h"
#include "tests/stage/canvas/CanvasTest.h"

#include <random>

namespace {

std::mt19937 random(16);
int Below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }

std::function<void(Object&)> doSomething;

/// Does something unwise whatever happens to it.
class Fool : public Kind<Fool>, public OnPress, public OnClick, public OnHover, public OnDrag, public OnFocus {
    void Act()
    {
        if (Below(4) == 0) doSomething(object);
    }
    void Pressed(const Pointer&) override { Act(); }
    void Released(const Pointer&) override { Act(); }
    void Clicked(const Pointer&) override { Act(); }
    void Entered(const Pointer&) override { Act(); }
    void Exited(const Pointer&) override { Act(); }
    void DragStarted(const Pointer& pointer) override { Pass(object.Parent(), &OnDrag::DragStarted, pointer), Act(); }
    void Dragged(const Pointer& pointer) override { Pass(object.Parent(), &OnDrag::Dragged, pointer), Act(); }
    void DragEnded(const Pointer& pointer) override { Pass(object.Parent(), &OnDrag::DragEnded, pointer), Act(); }
    void Focused(FocusDirection) override { Act(); }
    void Unfocused() override { Act(); }
    void OnResized() override
    {
        if (Below(50) == 0) doSomething(object);
    }
};

struct RandomHands : PointerSource {
    Vec2 position;
    bool isDown = false;
    std::vector<Touch> touches;
    Vec2 Position() override { return position; }
    bool IsDown(int button) override { return button == 0 && isDown; }
    Vec2 Wheel() override { return Below(10) ? Vec2() : Vec2{0, 1}; }
    std::vector<Touch> Touches() override { return touches; }
    Vec2 Direction() override { return {static_cast<float>(Below(3) - 1), static_cast<float>(Below(3) - 1)}; }
};

} // namespace

/// Random hands on a page that rebuilds itself under them. Most faults show under the sanitizers.
class CanvasChaosTest : public CanvasTest {
protected:
    void Build()
    {
        Object& view = AddBox({20, 20, 300, 250}, nullptr, "View");
        view.Add<Image>();
        Scroller& scroller = view.Add<Scroller>();
        Object& list = AddBox({0, 0, 300, 400}, &view, "List");
        scroller.content = list.Get<Box>();
        Column& column = list.Add<Column>();
        column.spacing = 3;
        column.sizesWidth = column.stretchesWidth = true;
        for (int i = Below(12); i >= 0; --i) AddRow(list);
    }
    void AddRow(Object& list)
    {
        Object& row = Object::Make("Row", &list);
        row.Add<Box>().SetSize({200, 30});
        row.Add<Image>();
        row.Add<Fool>();
        if (Below(2)) row.Add<Control>();
        Object& label = Object::Make("Label", &row);
        label.Add<Box>().SetSize({100, 20});
        label.Add<Label>().SetText("<b>Row</b> " + std::to_string(Below(1000)));
        if (Below(4)) return;
        TextField& field = row.Add<TextField>();
        field.label = label.Get<Label>();
    }
};

TEST_F(CanvasChaosTest, NothingBreaks)
{
    doSomething = [this](Object& who) {
        const std::function<void()> acts[] = {[&] { who.Destroy(); },
                                              [&] { who.SetActive(false); },
                                              [&] { (who.Parent() == &canvas->object ? who : *who.Parent()).Destroy(); },
                                              [&] { who.SetParent(&canvas->object); },
                                              [&] { AddRow(*who.Parent()); },
                                              [&] { who.SetActive(!who.IsActive()); },
                                              [&] { Focus::Select(who.Get<Control>()); },
                                              [&] {
                                                  who.Get<Box>()->SetSize({50, static_cast<float>(10 + Below(60))});
                                              },
                                              [&] { who.Copy(who.Parent()); },
                                              [&] {
                                                  for (Object* const child : canvas->object.Children()) child->Destroy();
                                                  Build();
                                              },
                                              [&] {
                                                  if (Below(20) == 0) throw std::runtime_error("A handler failed");
                                              }};
        if (!who.IsGone() && who.Parent()) acts[Below(std::size(acts))]();
    };
    const Subscription silent = Journal::OnEntry.Add(*canvas, [](const Journal::Entry&) {});
    const auto hands = std::make_shared<RandomHands>();
    Object::Make("Pointing").Add<Pointing>().SetSource(hands);
    Build();
    for (int step = 0; step < 3000; ++step) {
        if (canvas->object.Below<Fool>().empty()) Build();
        hands->position = {static_cast<float>(Below(400)), static_cast<float>(Below(300))};
        if (Below(3) == 0) hands->isDown = !hands->isDown;
        std::erase_if(hands->touches, [](const Touch& touch) { return touch.phase >= Touch::Phase::Ended; });
        for (Touch& touch : hands->touches) touch = {touch.finger, static_cast<Touch::Phase>(1 + Below(4)), hands->position};
        if (Below(20) == 0 && hands->touches.size() < 3) hands->touches.push_back({Below(1000), {}, hands->position});
        Run(0.016);
        if (step % 100 == 0) Look();
        for (const Graphic* const graphic : canvas->Graphics()) ASSERT_TRUE(graphic->IsOn());
    }
    doSomething = {};
}
