// Whole matches through the real session, with every animation: the map is true, the pump never hangs, the clouds keep their
// secret, and looking changes nothing. WATCHED_MATCHES=200 plays more of them.

#include "client/assets/audio/AudioManager.h"
#include "client/assets/effects/Fire.h"
#include "client/core/app/GameManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/input/InputManager.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/cities/CityStatusDisplay.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/reactions/ReactionManager.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "logic/ai/AI.h"
#include "logic/match/GameStateUtils.h"
#include "tests/client/session/reactions/DrawnGameTest.h"
#include "tests/support/DigestWithoutLooks.h"
#include "tests/tools/match/RandomPlayer.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

namespace whole_matches_test {

constexpr double FRAME = 0.05;
constexpr int TURNS = 20;

using Look = std::multiset<std::string>;

std::string Differences(const Look& shown, const Look& right)
{
    std::vector<std::string> wrong;
    std::ranges::set_symmetric_difference(shown, right, std::back_inserter(wrong));
    std::string text;
    for (const std::string& name : wrong) text += (shown.count(name) > right.count(name) ? "stale: " : "missing: ") + name + "; ";
    return text;
}

/// All pictures of a tile, but for what waits for the next turn: outlines and the plates of cities.
Look LookOf(const Tile& tile)
{
    Look pictures;
    const std::vector<CityStatusDisplay*> plates = tile.object.Below<CityStatusDisplay>();
    for (const Picture* const picture : tile.object.Below<Picture>(Hidden::Include)) {
        const Object& object = picture->object;
        if (!object.IsActiveInTree() || picture == tile.overlayRenderer.Get() || object.Parent()->scale.x == 0) continue;
        if (object.name.find("utline") != std::string::npos || (!plates.empty() && object.IsBelow(plates[0]->object))) continue;
        if (picture->sprite) pictures.insert(picture->sprite->name);
        if (const auto* const several = dynamic_cast<const QuennoriaSpriteRenderer*>(picture))
            for (const MeshDescription& one : several->Sprites()) pictures.insert(one.sprite ? one.sprite->name : "");
    }
    return pictures;
}

std::string LookOf(const UnitState& unit, Vec2 place, const std::string& health)
{
    return Format("{0} {1} of {2} at {3} with {4}", unit.type, unit.id, unit.owner, MapExtensions::ToWorldCoordinates(place),
                  health);
}

class WholeMatchesTest : public DrawnGameTest, public testing::WithParamInterface<int> {
protected:
    /// Four matches have all sixteen tribes; in the next two everybody does whatever is allowed.
    static PreparedMatch Prepare(int32_t seed)
    {
        NewMatch wish{
            .seed = seed, .size = 11, .preset = seed % 2 ? MapPreset::Continents : MapPreset::Archipelago, .turnLimit = 200};
        const auto tribes = GameStateUtils::GetTribes(wish.gameVersion);
        for (size_t i = 0; i < 4; ++i) wish.tribes.push_back(tribes[(size_t(seed) + 4 * i) % tribes.size()]->type());
        PreparedMatch match{wish.Create(), {}};
        match.current = match.initial.Copy();
        MatchRunner runner(match.current);
        runner.Run(runner.ChooseCommand());
        return match;
    }

    static std::string Where()
    {
        return Format("after command {0}, {1}", Match().CurrentCommand, *Match().CommandStack[Match().CurrentCommand - 1]);
    }

    void ExpectTrueMap()
    {
        Look shown, there;
        for (const Unit* const view : MapRenderer::Current()->RenderedUnits()) {
            const WorldCoordinates place = view->IsUnderWay() && view->GetTile()
                                               ? view->GetTile()->Coordinates()
                                               : MapExtensions::ToWorldCoordinates(view->object.position);
            if (view->IsWalking() ? !ReactionUtils::SeenTile(place) : !view->GetVisible()) continue;
            const std::vector<UnitStatusDisplay*> badges = view->object.Below<UnitStatusDisplay>();
            const std::string health = view->IsWalking() || badges.empty() ? std::to_string((view->State()->health + 9) / 10)
                                                                           : badges[0]->healthLabel->text;
            shown.insert(LookOf(*view->State(), MapExtensions::ToPosition(place), health));
        }
        for (const TileData& data : Match().Map.tiles)
            if (data.unit && data.GetExplored(1) && !data.unit->IsInvisible(Match(), 1))
                there.insert(LookOf(*data.unit, MapExtensions::ToPosition(data.coordinates),
                                    std::to_string((data.unit->health + 9) / 10)));
        EXPECT_EQ(Differences(shown, there), "") << Where();

        for (const TileData& data : Match().Map.tiles) {
            Tile* const tile = ReactionUtils::SeenTile(data.coordinates);
            if (!tile) continue;
            const Look look = LookOf(*tile);
            tile->Render();
            EXPECT_EQ(Differences(look, LookOf(*tile)), "") << Format("{0} {1}", data.coordinates, Where());
        }
    }

    static void ExpectTrueFires()
    {
        std::vector<WorldCoordinates> burning;
        for (const Fire* const fire : MapRenderer::Current()->object.Parent()->Below<Fire>())
            if (fire->object.name == "Fire") burning.push_back(MapExtensions::ToWorldCoordinates(fire->object.WorldPosition()));
        for (const TileData& data : Match().Map.tiles) {
            const bool burns = std::ranges::count(burning, data.coordinates) > 0; // or dies down
            if (data.GetExplored(1) ? data.IsBeingCaptured(Match()) && !burns : burns)
                ADD_FAILURE() << Format("The fire at {0} is wrong {1}", data.coordinates, Where());
        }
    }

    /// What an impatient person does meanwhile.
    void Meddle(SubtractiveRandom& random)
    {
        if (Pump().IsPaused()) return Pump().Resume();
        const int32_t whim = random.Next(400);
        if (whim == 0 && Pump().IsProcessing()) Pump().Pause();
        if (whim > 390)
            CameraController::Instance()->CenterOnPosition(MapExtensions::ToPosition({random.Next(11), random.Next(11)}), 0);
    }

    /// By its button, by Escape, or as a tap on the map does.
    static void Answer(ISelectableContainer& asking)
    {
        const int way = PopupManager::IsUnskippablePopupShowing() ? 0 : SubtractiveRandom(Match().CurrentCommand).Next(3);
        if (way > 0) return way == 1 ? InputEvents::OnButtonUp.Raise(Buttons::Cancel) : PopupManager::HideCurrentPopup();
        const Control* const button = asking.GetDefaultSelectableOrFallback();
        if (button && button->IsUsable()) button->object.Get<UIButtonBase>()->OnButtonClicked();
    }
};

TEST_P(WholeMatchesTest, AreShownAsTheyAre)
{
    const int32_t seed = GetParam();
    Manager();
    const PreparedMatch prepared = Prepare(seed);
    OpenMatch(prepared);

    RandomPlayer fool(seed);
    const bool isSenseless = seed % 6 >= 4;
    int moves = 0;
    Manager().debugGetMove = [&](const GameState& match, const PlayerState& player) -> std::shared_ptr<CommandBase> {
        ExpectTrueFires();
        ExpectTrueMap();
        ++moves;
        return isSenseless ? fool.Choose(match) : AI::GetMove(match, player);
    };
    const Owner ears;
    const auto hearing = AudioManager::OnEffectAsked.Add(ears, [](SFXTypes sound, WorldCoordinates place) {
        const Tile* const tile = ReactionUtils::TileAt(place);
        if (!tile || !tile->IsHidden()) return;
        bool isBesideSight = false; // a weapon with one end in sight is heard
        if (Match().CommandStack[Match().CurrentCommand - 1]->GetCommandType() == CommandType::Attack)
            for (const WorldCoordinates around : WorldCoordinates::GetArea(place, 3, true, false))
                isBesideSight |= !!ReactionUtils::SeenTile(around);
        EXPECT_TRUE(isBesideSight) << Format("{0} is heard from the cloud at {1}, {2}", sound, place, Where());
    });

    GameManager::debugAutoPlayLocalPlayer = true;
    Manager().TryCreateAndExecuteAICommands();
    SubtractiveRandom random(seed);
    std::pair<size_t, size_t> step;
    for (double waited = 0; Match().CurrentTurn < TURNS * (isSenseless ? 2 : 1) &&
                            Match().CurrentState == GameState::State::Started && !Session().IsSessionEnded() &&
                            Match().GetPlayer(1).cities > 0;) {
        Meddle(random);
        if (ISelectableContainer* const asking = WhatAsksThePerson()) Answer(*asking);
        Run(FRAME, 20);
        const std::pair<size_t, size_t> now{Match().CurrentCommand, Match().ActionStack.size()};
        waited = std::exchange(step, now) == now ? waited + FRAME : 0;
        ASSERT_LT(waited, 10) << "It waits for " << WhatIsUnderWay() << " " << Where();
        ASSERT_LT(testing::UnitTest::GetInstance()->current_test_info()->result()->total_part_count(), 6) << "That is enough";
    }
    GameManager::debugAutoPlayLocalPlayer = false;
    Manager().debugGetMove = nullptr;
    if (Pump().IsPausedOrPausing()) Pump().Resume();
    RunUntil([] {
        if (ISelectableContainer* const asking = WhatAsksThePerson(); asking && Pump().IsProcessing()) Answer(*asking);
        return !Pump().IsProcessing();
    });

    GameState plain = prepared.initial.Copy();
    MatchRunner runner(plain);
    for (size_t i = 0; i < Match().CurrentCommand; ++i) runner.Run(Match().CommandStack[i]);
    EXPECT_EQ(DigestWithoutLooks(Match()), DigestWithoutLooks(plain));
    EXPECT_GT(moves, 100) << "There was a match to watch";

    Idle();
    Run(3);
    if (Match().CurrentState != GameState::State::Started || WhatAsksThePerson() || Match().CurrentPlayer() != 1) return;
    EXPECT_TRUE(InputManager::IsEnabled(InputManager::GameInputs));
    EXPECT_EQ(ResourceManager::GetWallet(1).currency, Match().GetPlayer(1).Currency());
}

INSTANTIATE_TEST_SUITE_P(Seed, WholeMatchesTest,
                         testing::Range(0, std::getenv("WATCHED_MATCHES") ? std::atoi(std::getenv("WATCHED_MATCHES")) : 6));

} // namespace whole_matches_test
