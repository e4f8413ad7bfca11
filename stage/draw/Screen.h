#pragma once

#include "stage/core/Options.h"
#include "stage/draw/Pixels.h"
#include "stage/draw/Triangles.h"

/// The picture that people see: draws what the cameras see in each frame of the stage, and shows it when everybody has drawn. With
/// it come the Input, from people or from a script, and the Speaker.
///
///     Screen::Open(options, "Quennoria");
///     …
///     const int exitCode = Stage::Run(options);
///     Screen::Close();                      // writes the picture that the options ask for
///
/// Who draws over it listens to Stage::OnDraw, or to Stage::OnDrawn to be in front of everybody. Without a screen, or while the
/// window is minimised, nobody looks, so frames are only drawn when somebody asks for a picture.
class Screen {
public:
    /// Throws when there is no way to draw.
    static void Open(const Options& options, const std::string& title);
    static void Close();

    /// What is on the screen.
    static Pixels Read();
    /// All of it in pixels, from the lower left corner.
    static View PixelView();

    /// Whether edges are smoothed; at once.
    static void SetSmooth(bool smooth);
    static bool IsSmooth();

private:
    static void SeeWhetherSomebodyLooks();
    static void Draw();
    static void Finish();
};
