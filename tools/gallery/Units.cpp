#include "client/assets/LevelManager.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/app/Classes.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "logic/data/RulesFolder.h"
#include "stage/core/Stage.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/system/Files.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/Muster.h"

namespace {

Task<> ShowMuster()
{
    const bool areThere = co_await SpriteAtlasManager::Get().PreloadAllSpriteAtlases();
    if (!areThere) throw std::runtime_error("There are no pictures; build the target atlases");
    Template::Get("scenes/Level").Make();
    MapRenderer& map = *MapRenderer::Current();
    map.RenderMap();
    CameraController& controller = *CameraController::Instance();
    Camera& camera = *controller.object.Get<Camera>();
    controller.Destroy();
    const Rect bounds = map.GetWorldBounds();
    camera.object.SetPosition(bounds.Center());
    camera.size = std::max(bounds.height, bounds.width * float(Window::Height()) / float(Window::Width())) / 2;
}

} // namespace

int ShowUnits(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    const bool showsSkins = options.rest == Arguments{"skins"};
    if (!options.rest.empty() && !showsSkins) throw std::invalid_argument("gallery units [skins] [options]");
    RulesFolder rules(AssetFolder() / "rules");
    QuennoriaDataManager::provider = &rules;
    KnowClient();
    Screen::Open(options, "Quennoria: units");
    const Muster muster(showsSkins);
    const Task<> shows = ShowMuster();
    Stage::Run(options);
    Screen::Close();
    return 0;
}
