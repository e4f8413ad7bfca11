/*
 * Takes a snapshot of the main camera late in the frame, shrinks it by the chosen mode, blurs it
 * and hands the result to an Image. The two buttons change only the mode and the number of rounds;
 * LateUpdate reads both at its next run. It runs the passes through Draw, which fills one of two
 * targets of equal size from a texture. The targets are kept between frames and made anew when the
 * wanted size changes.
 */
#include "client/diagnostics/harnesses/pictures/FilterTest.h"

#include "client/diagnostics/harnesses/PanelButton.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Instances.h"
#include "stage/draw/Target.h"
#include "stage/draw/Window.h"

namespace {

// Makes a rectangle over the whole target from the vertex number alone: 0 to 3 give the places
// (0,0), (1,0), (0,1) and (1,1), which 2 * place - 1 spreads from -1 to 1. Draw passes four zeros
// for the attribute, so adding it moves nothing.
constexpr const char* CORNERS = R"(
layout(location = 0) in vec4 unused;
out vec2 place;
void main()
{
    place = vec2(gl_VertexID % 2, gl_VertexID / 2);
    gl_Position = vec4(2 * place - 1, 0, 1) + unused;
}
)";

// The weights add up to one, 0.40 + 2 * 0.24 + 2 * 0.06, so blurring keeps the brightness however
// many rounds are run.
constexpr const char* COLORS = R"(
uniform sampler2D page;
uniform int pass;
uniform vec2 pixel; // of the page
in vec2 place;
out vec4 color;
void main()
{
    if (pass == 0) { // the middle of four by four
        color = vec4(0);
        for (int i = 0; i < 4; ++i) color += texture(page, place + pixel * (2 * vec2(i % 2, i / 2) - 1)) / 4;
        return;
    }
    vec2 step = pass == 1 ? vec2(pixel.x, 0) : vec2(0, pixel.y);
    float weights[3] = float[](0.40, 0.24, 0.06);
    color = texture(page, place) * weights[0];
    for (int i = 1; i < 3; ++i)
        color += (texture(page, place + step * i) + texture(page, place - step * i)) * weights[i];
}
)";

} // namespace

FilterTest::FilterTest() = default;
// Defined here because the header only declares Instances and Target, and unique_ptr needs the
// whole type to delete it.
FilterTest::~FilterTest() = default;

void FilterTest::OnCreated()
{
    // Goes from 4 to 8 to 0 and back to 4; at 0 the picture is not blurred.
    PanelButton::Add(object, "Blur more", [this] { iteration = (iteration + 4) % 12; });
    PanelButton::Add(object, "Sample down", [this] { downSampleMode = DownSampleMode((int(downSampleMode) + 1) % 3); });
}

void FilterTest::Draw(const Texture& from, Target& to, int pass)
{
    const float nothing[4] = {};
    to.Begin(CLEAR);
    material->shader.Use();
    material->shader.Set("pass", pass);
    material->shader.Set("pixel", {1.0f / static_cast<float>(from.Width()), 1.0f / static_cast<float>(from.Height())});
    material->Draw(nothing, 1, 1, from);
    to.End();
}

void FilterTest::LateUpdate()
{
    const Camera* const camera = Camera::Main();
    if (!Graphics::IsOn() || !camera) return;
    if (!material) material = std::make_unique<Instances>(CORNERS, COLORS, 1);
    const bool isQuarter = downSampleMode == DownSampleMode::Quarter;
    const int share = isQuarter ? 4 : downSampleMode == DownSampleMode::Half ? 2 : 1;
    const int width = Window::Width() / share, height = Window::Height() / share;
    if (!first || first->Width() != width || first->Height() != height) {
        first = Target::Make(width, height, false);
        second = Target::Make(width, height, false);
        if (!first || !second) return;
    }
    const int taken = isQuarter ? 1 : share; // else the camera takes the small picture itself
    const std::shared_ptr<Texture> seen = camera->Snapshot(camera->Seen(), Window::Width() / taken, Window::Height() / taken);
    if (!seen) return;
    if (isQuarter) Draw(*seen, *first, 0);
    const Texture* from = isQuarter ? first->Picture().get() : seen.get();
    // A round reads one target while it writes the other, since a pass must not read the picture
    // that it draws into. It ends in first, where the next round begins.
    for (int i = 0; i < iteration; ++i) {
        Draw(*from, *second, 1);
        Draw(*second->Picture(), *first, 2);
        from = first->Picture().get();
    }
    target->SetSprite(from->Whole());
}
