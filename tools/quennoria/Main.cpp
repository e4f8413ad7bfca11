#include "client/assets/Classes.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/Options.h"
#include "client/mapview/Classes.h"
#include "client/viewer/MatchViewer.h"
#include "logic/data/RulesFolder.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/draw/Classes.h"
#include "stage/draw/Screen.h"
#include "tools/match/play/Arguments.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

#include <iostream>

int main(int count, char** words)
try {
    const ClientOptions options = ClientOptions::Parse({words + 1, words + count});
    std::vector<char*> rest{words[0]};
    std::vector<std::string> texts = options.rest;
    for (std::string& text : texts) rest.push_back(text.data());
    Arguments arguments(int(rest.size()), rest.data());
    const uint32_t turn = uint32_t(arguments.TakeNumber("--turn", 0, 10000).value_or(0));
    const int32_t eyes = arguments.TakeNumber("--eyes", 0, 254).value_or(0);
    const std::optional<std::string> zoom = arguments.TakeText("--zoom");
    const NewMatch wish = NewMatch::TakeFrom(arguments);
    arguments.Finish();

    RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    GameState match = wish.Create();
    MatchRunner runner(match);
    const auto play = [&] {
        if (match.CurrentState == GameState::State::Ended) return false;
        runner.Run(runner.ChooseCommand());
        return true;
    };
    while (match.CurrentTurn < turn && play()) {
    }

    Screen::Open(options, "Quennoria");
    SetLayers();
    KnowDrawing();
    KnowAssets();
    KnowMapView();
    const auto loaded = SpriteAtlasManager::Get().PreloadSpriteAtlases(
        {"TerrainBuildings", "TerrainFeatures", "Units", "Heads", "Uncommon", "Overlays"});
    Stage::OnSceneLoaded.Add([](const std::string&) {});
    MatchViewer* viewer = nullptr;
    const Subscription start = Stage::OnFrameEnd.Add(Stage::Root(), [&] {
        if (viewer || !loaded.IsDone()) return;
        Object& level = Template::Get("scenes/Level").Make();
        viewer = &level.Add<MatchViewer>();
        viewer->Show(match, play, uint8_t(eyes), zoom ? std::stof(*zoom) : 0);
    });
    Stage::Run(options);
    Screen::Close();
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
