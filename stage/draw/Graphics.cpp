/*
 * Holds the shader program, the white pixel and the disc that all drawing shares, from Start to
 * Stop. The two textures are made when first asked for, and dropped at both ends because they
 * belong to one graphics connection. Colours are multiplied by their alpha throughout, and the
 * shaders, the disc and the blending have to agree on that.
 */
#include "stage/draw/Graphics.h"

#include "stage/draw/Shader.h"
#include "stage/draw/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>

namespace {

// Places on the page come in steps of 1/32768, so 16384 is the middle. A tint of (1, 0.5, 0, 0.5)
// leaves as (0.5, 0.25, 0, 0.5).
constexpr std::string_view CORNERS = R"(
    layout(location = 0) in vec2 position;
    layout(location = 1) in vec2 place;   // on the page
    layout(location = 2) in vec4 tint;
    layout(location = 3) in vec4 overlay; // its alpha is its strength
    layout(location = 4) in float grey;
    uniform vec4 view;                    // scale and shift
    out vec2 pagePlace;
    out vec4 tintColor;
    out vec4 overlayColor;
    out float greyness;
    void main()
    {
        gl_Position = vec4(position * view.xy + view.zw, 0, 1);
        pagePlace = place / 32768;
        tintColor = vec4(tint.rgb * tint.a, tint.a);
        overlayColor = vec4(overlay.rgb * overlay.a, overlay.a);
        greyness = grey;
    })";

// First the tint, then the grey, then the overlay, which therefore keeps its colour on a grey
// picture. The overlay is multiplied by s.a so that it stays within the picture's shape; the alpha
// itself does not change.
constexpr std::string_view COLORS = R"(
    in vec2 pagePlace;
    in vec4 tintColor;
    in vec4 overlayColor;
    in float greyness;
    uniform sampler2D page;
    out vec4 color;
    void main()
    {
        vec4 s = texture(page, pagePlace, -1) * tintColor; // sharper: four texels still meet in a pixel
        s.rgb = mix(s.rgb, vec3(dot(s.rgb, vec3(0.2126, 0.7152, 0.0722))), greyness);
        color = vec4(s.rgb * (1 - overlayColor.a) + overlayColor.rgb * s.a, s.a);
    })";

struct Shared {
    Shader colors{CORNERS, COLORS};
};
std::unique_ptr<Shared> shared;
std::shared_ptr<Texture> white, disc;
bool isOn = false; // may still be asked when the program ends

} // namespace

bool Graphics::IsOn() { return isOn; }

const Texture& Graphics::White()
{
    if (!white) {
        Pixels pixels(1, 1);
        pixels.At(0, 0) = 0xFFFFFFFF;
        white = Texture::Make(std::move(pixels));
    }
    return *white;
}

const Texture& Graphics::Disc()
{
    if (!disc) {
        constexpr int SIZE = 64;
        Pixels pixels(SIZE, SIZE);
        for (int y = 0; y < SIZE; ++y)
            for (int x = 0; x < SIZE; ++x) {
                // Measured from the centre of each pixel. At a distance of 31.5 the cover is 0.5,
                // which becomes 128 and, repeated in all four bytes, 0x80808080: white at half
                // strength, already multiplied.
                const float fromMiddle = std::hypot(x + 0.5f - SIZE / 2, y + 0.5f - SIZE / 2);
                const float cover = std::clamp(SIZE / 2 - fromMiddle, 0.0f, 1.0f);
                pixels.At(x, y) = static_cast<uint32_t>(cover * 255 + 0.5f) * 0x01010101;
            }
        constexpr int DISC_HALVINGS = 6; // down to one pixel
        disc = Texture::MakeBlank(pixels.width, pixels.height, DISC_HALVINGS);
        // Fills every level from 64 pixels down to 1; MakeBlank gave them no content.
        for (int i = 0; i <= DISC_HALVINGS; ++i, pixels = pixels.Halved()) disc->Replace(0, 0, pixels, i);
    }
    return *disc;
}

const Shader& Graphics::Colors() { return shared->colors; }

void Graphics::Start()
{
    white.reset();
    disc.reset();
    shared = std::make_unique<Shared>();
    isOn = true;
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); // colours come multiplied by their alpha
}

void Graphics::Stop()
{
    // Must come while isOn still holds, since destructors such as that of Instances delete their
    // OpenGL objects only then.
    OnStop.Raise();
    white.reset();
    disc.reset();
    shared.reset();
    isOn = false;
}
