#include "stage/canvas/Canvas.h"
#include "stage/canvas/Classes.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/draw/Atlas.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/InterfacePictures.h"

int ShowCanvas(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    if (!options.rest.empty()) throw std::invalid_argument("gallery canvas does not know " + options.rest[0]);
    Screen::Open(options, "Quennoria: canvas");
    KnowCanvas();
    Atlas::Add("Interface", PackAtlas(MakeInterfacePictures()));
    Object& page = Template::Get("gallery/Canvas").Make();
    Canvas& canvas = *page.Get<Canvas>();
    const auto fit = [&] { canvas.SetScale(std::min(Window::Size().x, Window::Size().y) / 720); };
    fit();
    const Subscription resized = Window::OnResized.Add(canvas, fit);
    Stage::Run(options);
    Screen::Close();
    return 0;
}
