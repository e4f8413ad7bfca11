#pragma once

#include "stage/draw/Camera.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"

#include <functional>

/// A sheet for looking at motion: each row shows one thing that happens, in ten frames at even times.
///
///     Strips sheet([&](double seconds) { Run(seconds); });
///     tile.SpawnPuff();
///     sheet.Film({-0.6f, -0.4f, 1.2f, 1.3f}, 0.6);
///     sheet.Write("effects/tile.png");
///
/// It needs an open Screen. How large things are follows from the camera.
class Strips {
public:
    static constexpr int FRAMES = 10;
    using Row = std::vector<Pixels>;

    /// It is told how time is let pass.
    explicit Strips(std::function<void(double seconds)> run) : run(std::move(run)) {}

    /// Cuts its frames from the screen, so that canvases are seen, too; then the part has to be in view. That takes longer.
    bool showsCanvases = false;
    /// Keeps the sheet small enough to be seen at once.
    bool isHalved = true;

    /// A part of the world; the first frame is that of now, the last one comes after so many seconds.
    /// With an aftermath the ninth does, and the last one so much later.
    const Row& Film(const Rect& world, double seconds, double aftermath = 0)
    {
        const int steps = FRAMES - (aftermath > 0 ? 2 : 1);
        Row& row = rows.emplace_back();
        for (int frame = 0; frame < FRAMES; ++frame) {
            if (frame > 0) run(frame > steps ? aftermath : seconds / steps);
            row.push_back(Take(world));
        }
        return row;
    }

    Pixels Take(const Rect& world) const
    {
        const Camera& camera = *Camera::Main();
        const Vec2 low = camera.ToScreen(world.LowerLeft()), size = camera.ToScreen(world.UpperRight()) - low;
        const int width = int(std::lround(size.x)), height = int(std::lround(size.y));
        if (!showsCanvases) return camera.Snapshot(world, width >> isHalved, height >> isHalved)->Read();
        Pixels part(width, height);
        Paste(part, Screen::Read(), -int(low.x), int(low.y) + height - Window::Height());
        return isHalved ? part.Halved() : part;
    }

    /// Below build/shots.
    void Write(const std::filesystem::path& name) const
    {
        int width = 0, height = 0;
        for (const Row& row : rows) {
            width = std::max(width, FRAMES * (row[0].width + GAP));
            height += row[0].height + GAP;
        }
        Pixels sheet(width, height);
        std::ranges::fill(sheet.colors, 0xFF000000);
        int top = 0;
        for (const Row& row : rows) {
            for (int frame = 0; frame < FRAMES; ++frame) Paste(sheet, row[size_t(frame)], frame * (row[0].width + GAP), top);
            top += row[0].height + GAP;
        }
        const std::filesystem::path file = "build/shots" / name;
        std::filesystem::create_directories(file.parent_path());
        sheet.Write(file);
    }

private:
    static constexpr int GAP = 2;

    static void Paste(Pixels& onto, const Pixels& picture, int left, int top)
    {
        const int from = std::max(0, left), to = std::min(onto.width, left + picture.width);
        for (int y = std::max(0, top); from < to && y < std::min(onto.height, top + picture.height); ++y)
            std::copy_n(&picture.colors[size_t((y - top) * picture.width + from - left)], to - from, &onto.At(from, y));
    }

    std::function<void(double)> run;
    std::vector<Row> rows;
};
