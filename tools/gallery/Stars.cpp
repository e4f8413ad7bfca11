/*
 * ShowStars makes the stars template, announces a loaded map and lets the template's camera sway
 * to and fro.
 */
#include "client/core/app/Classes.h"
#include "client/core/events/GameEvents.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/draw/Screen.h"
#include "stage/motion/Tween.h"
#include "tools/gallery/Gallery.h"

int ShowStars(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    KnowClient();
    Screen::Open(options, "Quennoria: stars");
    Object& camera = *Template::Get("gallery/Stars").Make().Find("Camera");
    // Raised only after the template is made, so that what it holds can already listen.
    GameEvents::OnMapLoaded.Raise();
    MoveTo(camera, {0.5f, 0.3f}, 3, Ease::InOutSine).Loop(Repeat::BackAndForth);
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
