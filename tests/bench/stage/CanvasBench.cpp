#include "base/Format.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Stage.h"
#include "tests/bench/Yardstick.h"

/// A full page: 300 texts on as many pictures. What the graphics card does with them is not measured.
struct Page {
    std::vector<Label*> labels;

    Page()
    {
        Object& canvas = Object::Make("Canvas");
        canvas.Add<Canvas>();
        for (int i = 0; i < 300; ++i) {
            Object& row = Object::Make("Row", &canvas);
            row.Add<Box>().SetPosition({static_cast<float>(i % 10) * 120 - 540, static_cast<float>(i / 10) * 22 - 330});
            row.Add<Image>();
            Object& text = Object::Make("Text", &row);
            text.Add<Box>();
            labels.push_back(&text.Add<Label>());
            labels.back()->SetWrap(false);
        }
        LayOutAll();
    }
    void LayOutAll()
    {
        static int number = 0;
        for (Label* const label : labels) label->SetText(Format("Row {0:00000}", ++number));
        Stage::Draw();
    }
    /// What it takes to lay all of it out, at best.
    double Seconds()
    {
        static const double seconds = [this] {
            double best = 1e9;
            for (int i = 0; i < 10; ++i) best = std::min(best, MeasureSeconds([&] { LayOutAll(); }));
            return best;
        }();
        return seconds;
    }
};

static Page& GetPage()
{
    static Page page;
    return page;
}

static void AllTextsChange(benchmark::State& state)
{
    MeasureInSorts(state, 3, [&] { GetPage().LayOutAll(); });
}
BENCHMARK(AllTextsChange);

/// The whole page is written anew, but only its texts cost much, and they stay.
static void OneRowMoves(benchmark::State& state)
{
    Page& page = GetPage();
    Box& box = *page.labels[150]->object.Parent()->Get<Box>();
    MeasureInSorts(state, page.Seconds() / 10 / SortSeconds(), [&] {
        box.SetPosition(box.position + Vec2{1, 0});
        Stage::Draw();
    });
}
BENCHMARK(OneRowMoves);

/// As when a list is scrolled.
static void AllRowsMove(benchmark::State& state)
{
    Page& page = GetPage();
    MeasureInSorts(state, 0.15, [&] {
        for (const Label* const label : page.labels) {
            Box& box = *label->object.Parent()->Get<Box>();
            box.SetPosition(box.position + Vec2{0, 0.1f});
        }
        Stage::Draw();
    });
}
BENCHMARK(AllRowsMove);

static void NothingIsDone(benchmark::State& state)
{
    GetPage();
    MeasureInSorts(state, 0.001, &Stage::Draw);
}
BENCHMARK(NothingIsDone);
