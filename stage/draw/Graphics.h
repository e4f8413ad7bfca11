#pragma once

#include "base/Event.h"

class Shader;
class Texture;

/// What all drawing shares. It is on while the window has a connection to the graphics card (or to the program that does its work
/// on machines without one); everything that is drawn must go before the window does.
class Graphics {
public:
    static bool IsOn();
    /// Plain white, for shapes that have only their colour.
    static const Texture& White();
    /// A white disc that fills its page and has a soft edge at every size.
    static const Texture& Disc();
    /// The one program through which all triangles are drawn.
    static const Shader& Colors();

    /// How much the graphics card had to do since somebody last set it to nothing.
    struct Work {
        size_t draws, vertices, bytes;
    };
    static inline Work work;

    /// Whoever keeps something on the graphics card for the whole run lets go of it.
    static inline Event<> OnStop;

private:
    friend class Window;
    static void Start();
    static void Stop();
};
