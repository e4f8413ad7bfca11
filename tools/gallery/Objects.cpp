/*
 * Plays a template for 121 frames on a frozen clock and saves twelve moments of it as one PNG. The
 * small kinds start their motions in OnStarted, while Outline notes where its object is at each
 * LateUpdate. ShowObjects runs a frame, lets Strip draw the outlines below the root if a moment is
 * due, and then moves the clock on by a sixtieth of a second. Strip keeps only pixels, so the
 * stage can be cleared before the file is written.
 */
#include "stage/core/Color.h"
#include "stage/core/Frame.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/core/Waits.h"
#include "stage/motion/Sequence.h"
#include "tools/gallery/Gallery.h"

#include "base/Clock.h"
#include "base/Format.h"

#include <cairo.h>
#include <memory>
#include <stdexcept>

/// Objects from templates, two seconds long, drawn as outlines. Twelve moments stand beside each other, with the way that each one
/// has come as dots.
namespace {

class Outline : public Kind<Outline> {
public:
    Vec2 size{1, 1};
    int corners = 4;
    Color color = BLACK;
    FIELDS_OF(Outline, size, corners, color)

    std::vector<Vec2> trail;

    // The trail only grows, so each later moment shows the whole way up to then.
    void LateUpdate() override { trail.push_back(object.WorldPosition()); }

    std::vector<Vec2> Corners() const
    {
        std::vector<Vec2> places;
        const float turn = corners % 2 == 0 ? 180.0f / static_cast<float>(corners) : 0; // boxes lie flat
        for (int i = 0; i < corners; ++i) {
            const float angle = 360.0f * static_cast<float>(i) / static_cast<float>(corners) + turn;
            // A box has its corners at 45 degrees and 0.7071 from the middle, which puts them at
            // 0.5 on both axes, so size is its true width and height. Other shapes have their
            // corners on an ellipse as wide and high as size.
            const float radius = corners == 4 ? 0.70710678f : 0.5f;
            places.push_back(object.ToWorld(Vec2::FromAngle(angle) * radius * size));
        }
        return places;
    }
};

class Flight : public Kind<Flight> {
public:
    std::vector<Vec2> points;
    float seconds = 1;
    FIELDS_OF(Flight, points, seconds)

    void OnStarted() override { MoveAlong(object, Path::Through(points), seconds, Ease::InOutSine, true); }
};

class Fall : public Kind<Fall> {
public:
    Vec2 to;
    float seconds = 1;
    FIELDS_OF(Fall, to, seconds)

    void OnStarted() override
    {
        // Both motions start from this one reading. Each then sets its own axis and takes the
        // other from the object as it is now, so they can run together without undoing each other.
        const Vec2 from = object.position;
        Animate(
            *this, from.x, to.x, seconds,
            [this](float x) {
                object.SetPosition({x, object.position.y});
            },
            Ease::Linear);
        Animate(
            *this, from.y, to.y, seconds,
            [this](float y) {
                object.SetPosition({object.position.x, y});
            },
            Ease::OutBounce);
    }
};

class Dance : public Kind<Dance> {
public:
    void OnStarted() override
    {
        // The move joins the turn and takes the same 0.7 seconds, so the whole lasts 0.4 + 0.1 +
        // 0.7 + 0.4 = 1.6 seconds and fits into the two that are drawn.
        Sequence(object)
            .Append(ScaleTo(object, 1.8f, 0.4f, Ease::OutBack))
            .Pause(0.1f)
            .Append(TurnBy(object, 135, 0.7f, Ease::InOutQuad))
            .Join(MoveBy(object, {0, 0.5f}, 0.7f))
            .Append(ScaleTo(object, 1, 0.4f, Ease::OutElastic));
    }
};

class Rise : public Kind<Rise> {
public:
    int steps = 3;
    FIELDS_OF(Rise, steps)

    void OnStarted() override { Climb(); }

    Routine Climb()
    {
        // Declared before the token, which reads it by reference as it ends; locals go in reverse
        // order, so the step is still there.
        int step = 0;
        const Token end([&] { // whichever line it has reached
            // Made below the parent, not below the object, so it is no part of what may be going
            // away. A step takes 0.35 seconds: if the routine ends after 1 second, the name says 2
            // of 3; after the full loop it says 3 of 3.
            Object& rest = Object::Make(Format("burst after {0} of {1}", step, steps), object.Parent());
            rest.SetPosition(object.position);
            rest.SetAngle(45);
            Outline& cross = rest.Add<Outline>();
            cross.size = {0.15f, 0.15f};
            cross.color = Color{0.5f, 0.5f, 0.5f, 1};
        });
        for (; step < steps; ++step) {
            object.name = Format("Bubble {0} of {1}", step + 1, steps);
            co_await MoveBy(object, {0, 0.4f}, 0.25f, Ease::OutQuad);
            co_await Delay(0.1f);
        }
    }
};

class Burst : public Kind<Burst> {
public:
    float after = 1;
    FIELDS_OF(Burst, after)

    void OnStarted() override
    {
        // Takes the whole object away, with the other kinds on it, not just this one.
        After(*this, after, [this] { object.Destroy(); });
    }
};

constexpr int COLUMNS = 6, ROWS = 2, MOMENTS = COLUMNS * ROWS;
constexpr int WIDTH = 360, HEIGHT = 240; // of one moment
// Pixels for one unit of the stage, so a moment shows about 6.2 units across and 4.1 upwards.
constexpr float UNIT = 58;
constexpr int FRAMES = 120;

class Strip {
public:
    void Draw(int moment)
    {
        cairo_t* const c = cairo.get();
        cairo_save(c);
        // Divides before it multiplies: moment 7 is column 1 of row 1 and starts at (360, 240).
        cairo_translate(c, moment % COLUMNS * WIDTH, moment / COLUMNS * HEIGHT);
        cairo_rectangle(c, 0.5, 0.5, WIDTH - 1, HEIGHT - 1);
        // Keeps the rectangle as the path, so the same one is stroked as a frame. The clip holds
        // trails and names inside their moment until cairo_restore lifts it.
        cairo_clip_preserve(c);
        SetColor({0.8f, 0.8f, 0.8f, 1});
        cairo_stroke(c);
        Write(Format("{0:0.00} s", Frame::Time()), {8, 16}, {0.5f, 0.5f, 0.5f, 1});
        for (const Outline* const outline : Stage::Root().Below<Outline>()) DrawOutline(*outline);
        cairo_restore(c);
    }
    void Save(const char* file)
    {
        if (const cairo_status_t status = cairo_surface_write_to_png(surface.get(), file))
            throw std::runtime_error(std::string(file) + ": " + cairo_status_to_string(status));
    }

private:
    // The stage's origin is the middle of the moment and y is turned over: (1, 1) comes to (238,
    // 62).
    static Vec2 ToPaper(Vec2 place) { return {WIDTH / 2 + place.x * UNIT, HEIGHT / 2 - place.y * UNIT}; }

    void SetColor(const Color& color) { cairo_set_source_rgba(cairo.get(), color.r, color.g, color.b, color.a); }

    void DrawOutline(const Outline& outline)
    {
        cairo_t* const c = cairo.get();
        SetColor(outline.color.WithAlpha(0.35f));
        for (const Vec2 place : outline.trail) {
            const Vec2 dot = ToPaper(place);
            cairo_rectangle(c, dot.x - 0.75, dot.y - 0.75, 1.5, 1.5);
        }
        // Filling also empties the path. Without that the outline would start from the dots, or
        // from the point where the last name ended.
        cairo_fill(c);
        SetColor(outline.color);
        float top = 0;
        for (const Vec2 place : outline.Corners()) {
            const Vec2 corner = ToPaper(place);
            cairo_line_to(c, corner.x, corner.y);
            top = top == 0 ? corner.y : std::min(top, corner.y);
        }
        cairo_close_path(c);
        cairo_stroke(c);
        const std::string& name = outline.object.name;
        cairo_text_extents_t extents;
        cairo_text_extents(c, name.c_str(), &extents);
        // Centres the name on the object, with its baseline 4 pixels above the highest corner.
        Write(name, {ToPaper(outline.object.WorldPosition()).x - static_cast<float>(extents.width) / 2, top - 4}, outline.color);
    }
    void Write(const std::string& text, Vec2 place, const Color& color)
    {
        SetColor(color);
        cairo_move_to(cairo.get(), place.x, place.y);
        cairo_show_text(cairo.get(), text.c_str());
    }

    template<auto F> struct Freer {
        template<class T> void operator()(T* owned) const { F(owned); }
    };
    // Has to stand before the context, which is made from it; members are destroyed in reverse, so
    // the context goes first.
    std::unique_ptr<cairo_surface_t, Freer<cairo_surface_destroy>> surface{
        cairo_image_surface_create(CAIRO_FORMAT_RGB24, COLUMNS* WIDTH, ROWS* HEIGHT)};
    std::unique_ptr<cairo_t, Freer<cairo_destroy>> cairo{[this] {
        cairo_t* const made = cairo_create(surface.get());
        cairo_set_source_rgb(made, 1, 1, 1);
        cairo_paint(made);
        cairo_set_line_width(made, 1.5);
        cairo_select_font_face(made, "sans-serif", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
        cairo_set_font_size(made, 11);
        return made;
    }()};
};

} // namespace

int ShowObjects(const Arguments& arguments)
{
    // Makes the kinds known before the template that may use them is read and made.
    Know<Outline, Flight, Fall, Dance, Rise, Burst>();
    Clock::Freeze(DateTime({2026, 6, 1, 12, 0, 0}));
    const Template& scene = arguments.empty() ? Template::Get("gallery/Objects") : Template::Read(arguments[0]);
    scene.Make();
    Strip strip;
    int moment = 0;
    for (int frame = 0; frame <= FRAMES; ++frame) {
        Stage::RunFrame();
        // Spreads the twelve moments evenly without fractions: moment 1 is drawn at frame 11, as
        // 121 >= 120, and moment 11 at frame 120, as 1320 >= 1320. The loop therefore has to
        // include frame 120.
        if (frame * (MOMENTS - 1) >= moment * FRAMES) strip.Draw(moment++);
        Clock::Advance(TimeSpan::FromSeconds(1.0 / 60));
    }
    Stage::Clear();
    strip.Save("objects.png");
    return 0;
}
