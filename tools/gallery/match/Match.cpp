/*
 * Plays a match by itself, from a saved file or a seed, and shows it on a level. ShowMatch reads
 * the options, provides the rules, builds the match and plays it up to the wanted turn without a
 * picture; only then does it open the screen and start the task that loads sprites and makes the
 * level. The level calls back into the same match object for its next commands, so that object has
 * to outlive the stage.
 */
#include "client/assets/LevelManager.h"
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/app/Classes.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/draw/Screen.h"
#include "tools/gallery/match/WatchedMatch.h"
#include "tools/match/play/Arguments.h"
#include "tools/match/play/MatchFile.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

#include <iostream>

namespace {

constexpr std::string_view MATCH_USAGE = R"(gallery match [FILE] [options]

Shows a match that plays itself: a saved one (match --save), or the world of a seed.

--seed N     the world that match --seed N plays (1)
--turn N     goes on to that turn before the first picture
--eyes N     what player N sees; else everything
--zoom Z     from 0, close over the first capital, to 1, the whole map (0)

R runs and stops it, O gives one command, P looks through the next player's eyes. Drag the map, turn the wheel.
)";

/// A match, and what happens next in it: the commands that came with it, then those of computer players.
class SelfPlayedMatch {
public:
    // Members are initialised in the order of their declaration: first the match, then its
    // commands are taken out of it, leaving its stack empty, and last the runner, which gets the
    // member because the argument has been moved from.
    SelfPlayedMatch(GameState state) : match(std::move(state)), saved(std::exchange(match.CommandStack, {})), runner(match) {}

    bool Play()
    {
        if (match.CurrentState == GameState::State::Ended) return false;
        // With two saved commands, the first two calls replay them and the third lets the runner
        // choose.
        runner.Run(next < saved.size() ? saved[next++] : runner.ChooseCommand());
        return true;
    }

    GameState match;

private:
    std::vector<std::shared_ptr<CommandBase>> saved;
    size_t next = 0;
    MatchRunner runner;
};

/// The level, once its pictures are there.
Task<> ShowLevel(SelfPlayedMatch& shown, uint8_t eyes, float zoom)
{
    const std::vector<std::string> heads{ResourceSpriteAtlas::HEADS, ResourceSpriteAtlas::UI};
    co_await SpriteAtlasManager::Get().PreloadSpriteAtlases(heads, SpriteAtlasManager::SPRITE_ATLAS_LOAD_RETRY_COUNT);
    co_await LevelManager::PreloadAtlases();
    Object& level = Template::Get("scenes/Level").Make();
    level.Find("Interface")->SetActive(false); // it would wait behind its loading screen
    level.Add<WatchedMatch>().Show(
        shown.match, [&shown] { return shown.Play(); }, eyes, zoom);
}

} // namespace

int ShowMatch(const std::vector<std::string>& words)
{
    const Options options = Options::Parse(words);
    Arguments arguments(options.rest);
    if (arguments.Take("--help")) {
        std::cout << MATCH_USAGE;
        return 0;
    }
    const uint32_t turn = uint32_t(arguments.TakeNumber("--turn", 0, 100000).value_or(0));
    // The limit of 254 keeps the number within uint8_t; 0 stands for no single player, so
    // everything is seen.
    const uint8_t eyes = uint8_t(arguments.TakeNumber("--eyes", 0, 254).value_or(0));
    const float zoom = std::clamp(std::stof(arguments.TakeText("--zoom").value_or("0")), 0.0f, 1.0f);
    NewMatch wish;
    wish.seed =
        arguments.TakeNumber("--seed", std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()).value_or(1);
    const std::optional<std::string> file = arguments.TakeWord();
    arguments.Finish();

    QuennoriaDataHolder rules;
    QuennoriaDataManager::provider = &rules;
    // A FILE takes precedence, and the seed then goes unused.
    SelfPlayedMatch shown(file ? ReadMatch(*file) : wish.Create());
    // With turn 0 the loop is never entered; otherwise it stops at the wanted turn, or earlier if
    // the match ends.
    while (shown.match.CurrentTurn < turn && shown.Play()) {
    }

    KnowClient();
    Screen::Open(options, "Quennoria: match");
    const Task<> shows = ShowLevel(shown, eyes, zoom);
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
