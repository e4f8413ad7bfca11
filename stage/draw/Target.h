#pragma once

#include "stage/core/Color.h"
#include "stage/draw/Texture.h"

/// A picture that is drawn into. The window's own content is drawn into one, too, before it is shown: so pictures of the screen
/// are the same with and without a screen.
///
///     const std::unique_ptr<Target> target = Target::Make(640, 480, true);
///     target->Begin(background);
///     triangles.Draw(view);
///     target->End()->Read().Write("view.png");
class Target {
public:
    /// Smooth: with two samples for each pixel, at the edges of triangles. When the graphics card refuses, the journal gets a
    /// warning and the answer is null.
    static std::unique_ptr<Target> Make(int width, int height, bool smooth);
    ~Target();
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;

    /// From now on everything is drawn here, over this colour.
    void Begin(Color background);
    /// Goes on where was drawn before; returns the finished picture.
    const std::shared_ptr<Texture>& End();
    const std::shared_ptr<Texture>& Picture() const { return picture; }

    int Width() const { return picture->Width(); }
    int Height() const { return picture->Height(); }
    bool IsSmooth() const { return smoothFrame; }
    /// Fills the window with the finished picture.
    void CopyToWindow() const;

private:
    Target(int width, int height, bool smooth);

    std::shared_ptr<Texture> picture;
    unsigned frame = 0, smoothFrame = 0, smoothPicture = 0; // as the graphics card calls them; the last two only when smooth
    int before[5] = {};                                     // where was drawn before, and on which part of it
};
