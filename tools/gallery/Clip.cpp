#include "stage/canvas/Classes.h"
#include "stage/clips/Classes.h"
#include "stage/clips/ClipPlayer.h"
#include "stage/core/Stage.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Screen.h"
#include "tools/gallery/Gallery.h"

static Task<> ShowFilm(ClipPlayer& player, std::string name)
{
    const bool isThere = co_await player.Load(name);
    if (isThere) {
        player.Play(*player.object.Get<Camera>());
        co_return;
    }
    Stage::exitCode = 1;
    Stage::Quit();
}

int ShowClip(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    Screen::Open(options, "Quennoria: clip");
    KnowCanvas();
    KnowClips();
    Object& object = Object::Make("Player");
    object.Add<Camera>();
    ClipPlayer& player = object.Add<ClipPlayer>();
    player.OnEnd.Add(&Stage::Quit);
    const Task<> showing = ShowFilm(player, options.rest.empty() ? "OstrevelSplash" : options.rest[0]);
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
