#pragma once

#include "stage/draw/Layer.h"
#include "stage/draw/Triangles.h"

#include <memory>
#include <vector>

class DrawGroup;
class Visible;

/// All that cameras see, layer by layer, in the order in which it is drawn. It is kept from frame to frame: a picture that moves
/// rewrites its own corners, one that comes or goes has its layer put together anew, and what stands still costs nothing.
class Scenery {
public:
    static void Add(Visible& visible);
    static void Remove(Visible& visible);
    /// It looks different, or stands elsewhere.
    static void Change(Visible& visible);

    static void Add(const DrawGroup& group);
    static void Remove(const DrawGroup& group);
    /// It moved, or has another order.
    static void Change(const DrawGroup& group);

    /// Pages have come or gone: everything has to be written anew.
    static void ChangeAll();

    static void Draw(const View& view);

private:
    struct Sheet;
    static std::vector<std::unique_ptr<Sheet>>& Sheets();
    static Sheet& SheetOf(Layer layer);
};
