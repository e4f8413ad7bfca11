// Whole matches through the real session, from the welcome to the result and with every animation: the map is true, the pump never
// hangs, the clouds keep their secret, and looking changes nothing. WATCHED_MATCHES=200 plays more of them, if the program is started by
// itself.

#include "client/assets/effects/Fire.h"
#include "client/core/GameManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/input/InputManager.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/cities/CityStatusDisplay.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/menus/result/ResultScreen.h"
#include "client/session/reactions/ReactionManager.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "logic/ai/AI.h"
#include "logic/engine/ActionManagerUtils.h"
#include "logic/match/GameStateUtils.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/input/Puppet.h"
#include "tests/client/session/reactions/CloudWatch.h"
#include "tests/client/session/reactions/DrawnGameTest.h"
#include "tests/support/DigestWithoutLooks.h"
#include "tests/tools/match/RandomPlayer.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

namespace whole_matches_test {

// Seconds of stage time in one step of WatchUntil. Its limit of 10 seconds without progress is
// therefore 200 steps, and the calm that TakeOver asks for is 60.
constexpr double FRAME = 0.05;
// The turn limit when the AI plays. Senseless matches get twice as many, 40.
constexpr int TURNS = 20;

using Look = std::multiset<std::string>;

// Empty when both are equal, which is why callers compare the result with "". Copies count: {a, a}
// against {a} gives "stale: a; ", and nothing against {b} gives "missing: b; ".
std::string Differences(const Look& shown, const Look& right)
{
    std::vector<std::string> wrong;
    std::ranges::set_symmetric_difference(shown, right, std::back_inserter(wrong));
    std::string text;
    for (const std::string& name : wrong) text += (shown.count(name) > right.count(name) ? "stale: " : "missing: ") + name + "; ";
    return text;
}

/// The plates of other players' cities wait for the next turn, and so does what the end of a turn does to the own ones.
enum class Plates { Own, None };

/// All pictures and words of a tile, but for outlines, which wait for the next turn, and the tentacles that are being drawn in.
Look LookOf(const Tile& tile, Plates plates)
{
    Look look;
    // Decides for a picture or a label whether it is compared at all. City plates count only with
    // Plates::Own and on a tile of player 1, whose eyes the whole test uses.
    const auto counts = [&](const Object& object) {
        const Object& holder = *object.Parent();
        if (holder.name.starts_with("tentacle") && (holder.scale.x == 0 || IsMoving(holder))) return false;
        if (object.Above<CityStatusDisplay>() && (plates == Plates::None || !tile.OwnedBy(1))) return false;
        return object.IsActiveInTree() && object.name.find("utline") == std::string::npos;
    };
    for (const Picture* const picture : tile.object.Below<Picture>(Hidden::Include)) {
        if (!counts(picture->object) || picture == tile.overlayRenderer.Get()) continue;
        // The tint belongs to the name, so the right picture in a wrong colour shows up as one
        // stale and one missing entry.
        if (picture->sprite) look.insert(picture->sprite->name + picture->tint.ToString());
        if (const auto* const several = dynamic_cast<const QuennoriaSpriteRenderer*>(picture))
            for (const MeshDescription& one : several->Sprites()) look.insert(one.sprite ? one.sprite->name : "");
    }
    for (const Label* const label : tile.object.Below<Label>())
        if (counts(label->object)) look.insert(label->text);
    return look;
}

// Both sides of ExpectTrueUnits are put into words here, so they can differ only in what they say.
// Health comes in as text because a badge is read as it stands on the screen.
std::string LookOf(const UnitState& unit, Vec2 place, const std::string& health)
{
    return Format("{0} {1} of {2} at {3} with {4}", unit.type, unit.id, unit.owner, MapExtensions::ToWorldCoordinates(place),
                  health);
}

// One match for each seed. WatchReactions checks the map before every end of a turn, the hook for
// moves checks it before every move, and WatchUntil drives the frames, meddles, and notices when
// nothing goes on. Every ten turns TakeOver lets all come to rest.
class WholeMatchesTest : public DrawnGameTest, public testing::WithParamInterface<int> {
protected:
    /// Four matches have all sixteen tribes; in the next two everybody does whatever is allowed.
    static bool IsSenseless() { return GetParam() % 6 >= 4; }
    // The seed alone fixes the match, so a failure can be played again by its number. The result
    // holds the untouched start in `initial`, which the test later replays without any client.
    static PreparedMatch Prepare(int32_t seed)
    {
        NewMatch wish{.seed = seed,
                      .size = 11,
                      .preset = seed % 2 ? MapPreset::Continents : MapPreset::Archipelago,
                      .turnLimit = TURNS * (IsSenseless() ? 2 : 1)};
        const auto tribes = GameStateUtils::GetTribes(wish.gameVersion);
        // Four tribes, four places apart: with sixteen, seed 1 takes 1, 5, 9 and 13, and seeds 0
        // to 3 together take each one once.
        for (size_t i = 0; i < 4; ++i) wish.tribes.push_back(tribes[(size_t(seed) + 4 * i) % tribes.size()]->type());
        PreparedMatch match{wish.Create(), {}};
        match.current = match.initial.Copy();
        // Chosen but not run: it waits on the stack, so the session has a command to play as soon
        // as the match opens.
        match.current.CommandStack.push_back(MatchRunner(match.current).ChooseCommand());
        return match;
    }

    WholeMatchesTest() { Input::Open({}); }
    ~WholeMatchesTest() override
    {
        // The button must come up while the input is still open.
        LetGoOfMap();
        Input::Close();
    }

    // Needs a command that has begun, as it looks one below CurrentCommand; the test therefore
    // waits for the first one before it watches. GoogleTest builds a message only when a check
    // fails, so this costs nothing otherwise.
    std::string Where() const
    {
        return Format("after command {0}, {1}, at the reaction to {2}", Match().CurrentCommand,
                      *Match().CommandStack[Match().CurrentCommand - 1], shown ? shown->ToString() : "nothing");
    }

    /// Every reaction plays as it does, and the test hears of it first.
    void WatchReactions()
    {
        ReactionManager::Table rows = MapReactions();
        // Moves the second table's rows into the first, so that one loop wraps both.
        rows.merge(StoryReactions());
        for (const auto& [type, make] : rows)
            watchedRows.push_back(ReactionManager::Replace(type, [this, make = make](const std::shared_ptr<ActionBase>& action) {
                // The watch has to see the state before the reaction changes what is drawn.
                clouds.Before(action);
                if (action->GetActionType() == ActionType::EndTurn) ExpectTrueMap(Plates::None); // before all is drawn anew
                // Set only after the check above, so a wrong map at the end of a turn is reported
                // with the reaction before it, the last one that could have drawn it.
                shown = action;
                return make(action);
            }));
    }

    // The tiles come last because their check renders them anew, while the other two only read.
    void ExpectTrueMap(Plates plates)
    {
        ExpectTrueFires();
        ExpectTrueUnits();
        ExpectTrueTiles(plates);
    }

    void ExpectTrueUnits() const
    {
        Look drawn, there;
        // A unit under way lies between two tiles, so its tile speaks for it; one that stands is
        // judged by where it is really drawn.
        for (const Unit* const view : MapRenderer::Current()->RenderedUnits()) {
            const WorldCoordinates place = view->IsUnderWay() && view->GetTile()
                                               ? view->GetTile()->Coordinates()
                                               : MapExtensions::ToWorldCoordinates(view->object.position);
            // A walking unit counts by whether its tile is seen, one that stands by its own
            // visibility.
            if (view->IsWalking() ? !ReactionUtils::SeenTile(place) : !view->GetVisible()) continue;
            const std::vector<UnitStatusDisplay*> badges = view->object.Below<UnitStatusDisplay>();
            // Health in tenths, rounded up: 1 gives 1, 10 gives 1, 11 gives 2. A walking unit or
            // one without a badge is given the right number, so there only type, id, owner and
            // place are tested.
            const std::string health = view->IsWalking() || badges.empty() ? std::to_string((view->State()->health + 9) / 10)
                                                                           : badges[0]->healthLabel->text;
            drawn.insert(LookOf(*view->State(), MapExtensions::ToPosition(place), health));
        }
        // What player 1 may know: explored tiles, without the units that are invisible to that
        // player.
        for (const TileData& data : Match().Map.tiles)
            if (data.unit && data.GetExplored(1) && !data.unit->IsInvisible(Match(), 1))
                there.insert(LookOf(*data.unit, MapExtensions::ToPosition(data.coordinates),
                                    std::to_string((data.unit->health + 9) / 10)));
        EXPECT_EQ(Differences(drawn, there), "") << Where();
    }

    void ExpectTrueTiles(Plates plates) const
    {
        for (const TileData& data : Match().Map.tiles) {
            Tile& tile = View(data.coordinates);
            // Clouds must lie on exactly the hidden tiles. A failure leaves this method at once,
            // so the remaining tiles go unchecked.
            ASSERT_EQ(tile.fogOfWarRenderer->object.IsActive(), tile.IsHidden()) << Format("{0} {1}", data.coordinates, Where());
            if (tile.IsHidden()) continue;
            const Look look = LookOf(tile, plates);
            // The look has to be taken before this. Rendering anew gives the right picture, and
            // whatever differs from it was stale or missing until now. It also mends the tile, so
            // the same flaw is not reported again at the next check.
            tile.Render();
            EXPECT_EQ(Differences(look, LookOf(tile, plates)), "") << Format("{0} {1}", data.coordinates, Where());
        }
    }

    void ExpectTrueFires() const
    {
        // Two fires on one tile are a difference too, since both sides keep their copies.
        Look burning, besieged;
        for (const Fire* const fire : MapRenderer::Current()->object.Find("../Pool")->Below<Fire>())
            if (fire->object.name == "Fire" && fire->particles[0]->IsPlaying()) // else it dies down
                burning.insert(MapExtensions::ToWorldCoordinates(fire->object.WorldPosition()).ToString());
        for (const TileData& data : Match().Map.tiles)
            if (data.GetExplored(1) && data.IsBeingCaptured(Match())) besieged.insert(data.coordinates.ToString());
        EXPECT_EQ(Differences(burning, besieged), "") << "Fires " << Where();
    }

    // ---- What an impatient person does meanwhile

    void Meddle()
    {
        // One draw decides everything: 0 pauses, below 20 closes the tech tree, 20 opens it, above
        // 390 starts a drag. A pause is thus rare, about one step in 400, while an open tree is
        // closed after some 20 steps.
        const int32_t whim = random.Next(400);
        // A pause lasts until the next call that finds the pump standing still. Without this the
        // wait in WatchUntil would run into its limit.
        if (Pump().IsPaused()) Pump().Resume();
        if (whim == 0 && Pump().IsProcessing()) Pump().Pause();
        DragMap(whim > 390);
        const Screens screen = UIManager::Instance->CurrentScreen();
        if (whim < 20 && screen == Screens::TechTree) UIManager::Instance->OnBack();
        if (whim == 20 && screen == Screens::Hud && !WhatAsksThePerson() && !drag) {
            UIManager::Instance->ShowScreen(Screens::TechTree);
            ++treesOpened;
        }
    }

    void DragMap(bool begins)
    {
        // Counts what the camera itself reports, so the final check proves that drags reached it
        // and not merely that a button was pressed.
        framesDragged += CameraController::IsDragging();
        if (drag) {
            Puppet::MovePointer(Puppet::pointer + *drag);
            // The pointer goes 25 pixels a step from the middle, so it lets go after about nine
            // steps, at 225.
            if ((Puppet::pointer - Window::Size() / 2).Length() > 200) LetGoOfMap();
        } else if (begins && UIManager::Instance->CurrentScreen() == Screens::Hud && !WhatAsksThePerson()) {
            // Hundredths of a radian: 628 of them are nearly the full circle.
            const float angle = float(random.Next(628)) / 100;
            drag = Vec2{std::cos(angle), std::sin(angle)} * 25;
            // The pointer has to be in the middle before the press, or the drag would begin
            // wherever the last one ended.
            Puppet::MovePointer(Window::Size() / 2);
            Puppet::PressMouse(true);
        }
    }

    void LetGoOfMap()
    {
        // Forgets the drag and lifts the button only if there was one, so it may be called at any
        // time and twice.
        if (std::exchange(drag, std::nullopt)) Puppet::PressMouse(false);
    }

    /// By its button, by Escape, or as a tap on the map does.
    void Answer(ISelectableContainer& asking)
    {
        // An unskippable popup leaves only the button; otherwise the three ways are drawn by lot.
        const int way = PopupManager::IsUnskippablePopupShowing() ? 0 : random.Next(3);
        if (way > 0) return way == 1 ? InputEvents::OnButtonUp.Raise(Buttons::Cancel) : PopupManager::HideCurrentPopup();
        const Control* const button = asking.GetDefaultSelectableOrFallback();
        // If the button cannot be used yet, nothing happens, and WatchUntil asks again in the next
        // step.
        if (button && button->IsUsable()) button->object.Get<UIButtonBase>()->OnButtonClicked();
    }

    /// Or until the match is over, or enough has gone wrong.
    void WatchUntil(const std::function<bool()>& isReached, bool meddles)
    {
        std::pair<size_t, size_t> step;
        for (double waited = 0; !Session().IsSessionEnded() && !isReached();) {
            if (meddles) Meddle();
            if (ISelectableContainer* const asking = WhatAsksThePerson()) Answer(*asking);
            Run(FRAME, 20);
            clouds.Look();
            // Progress means that a command was begun or that the stack of actions changed its
            // size.
            const std::pair<size_t, size_t> now{Match().CurrentCommand, Match().ActionStack.size()};
            // Stores the new step and compares the old one with it: the same adds a frame to the
            // wait, any change sets it back to 0.
            waited = std::exchange(step, now) == now ? waited + FRAME : 0;
            ASSERT_LT(waited, 10) << "It waits for " << WhatIsUnderWay() << " " << Where();
            // Keeps one broken match from filling the log. An ASSERT leaves only this method, so
            // callers wrap it in ASSERT_NO_FATAL_FAILURE.
            ASSERT_LT(testing::UnitTest::GetInstance()->current_test_info()->result()->total_part_count(), 6) << "That is enough";
        }
    }

    /// The person takes the seat back, and finds everything in order.
    void TakeOver()
    {
        // First of all, so that no further moves are made for the person while things come to
        // rest.
        GameManager::debugAutoPlayLocalPlayer = false;
        LetGoOfMap();
        if (UIManager::Instance->CurrentScreen() == Screens::TechTree) UIManager::Instance->OnBack();
        // Also catches a pause that was asked for but not reached yet. Nobody meddles in the wait
        // below, so nothing else would resume it.
        if (Pump().IsPausedOrPausing()) Pump().Resume();
        const auto rests = [calm = 0]() mutable {
            // True after more than 60 calm steps in a row; anything under way or asking starts the
            // count again. The 3 seconds must stay below the 10 of WatchUntil, as a calm match
            // makes no progress.
            return (calm = WhatIsUnderWay().empty() && !WhatAsksThePerson() ? calm + 1 : 0) > 3 / FRAME;
        };
        ASSERT_NO_FATAL_FAILURE(WatchUntil(rests, false));
        // After the end nobody has a turn, so the checks of input and wallet would mean nothing.
        if (Session().IsSessionEnded()) return;
        EXPECT_TRUE(InputManager::IsEnabled(InputManager::GameInputs)) << Where();
        EXPECT_EQ(ResourceManager::GetWallet(1).currency, Match().GetPlayer(1).Currency()) << Where();
        EXPECT_EQ(ResourceManager::GetWallet(1).score, int32_t(Match().GetPlayer(1).score)) << Where();
    }

    // Seeded like the match, so the same meddling comes again with the same seed.
    SubtractiveRandom random{GetParam()};
    CloudWatch clouds{[this](const std::string& leak) { ADD_FAILURE() << leak << " " << Where(); }};
    std::vector<Token> watchedRows;
    // The last reaction that began, null before the first.
    std::shared_ptr<const ActionBase> shown;
    std::optional<Vec2> drag; // pixels in a frame
    int framesDragged = 0, treesOpened = 0;
};

TEST_P(WholeMatchesTest, AreShownAsTheyAre)
{
    RandomPlayer fool(GetParam());
    int moves = 0;
    // Asked for every move, which makes it a good moment to compare the map, own city plates
    // included.
    Manager().debugGetMove = [&](const GameState& match, const PlayerState& player) -> std::shared_ptr<CommandBase> {
        ExpectTrueMap(Plates::Own);
        ++moves;
        return IsSenseless() ? fool.Choose(match) : AI::GetMove(match, player);
    };
    // Before the match opens, so that even the first reactions are heard.
    WatchReactions();
    const PreparedMatch prepared = Prepare(GetParam());
    prepared.Open();
    RunUntil([this] { return Manager().IsLevelLoaded() && Match().CurrentCommand > 0; });
    ASSERT_NO_FATAL_FAILURE(TakeOver());

    // The person takes the seat back once the match reaches turn 10, 20 and so on, until it is
    // over.
    for (uint32_t turn = 10; !Session().IsSessionEnded(); turn += 10) {
        GameManager::debugAutoPlayLocalPlayer = true;
        // TakeOver left the match waiting for the person, so the moves must be set going again.
        Manager().TryCreateAndExecuteAICommands();
        ASSERT_NO_FATAL_FAILURE(WatchUntil([&] { return Match().CurrentTurn >= turn; }, true));
        if (!Session().IsSessionEnded()) ASSERT_NO_FATAL_FAILURE(TakeOver());
    }
    Manager().debugGetMove = nullptr;
    EXPECT_EQ(shown->GetActionType(), ActionType::EndMatch);
    EXPECT_TRUE(ResultScreen::IsShowing());

    // The same commands on a bare copy of the start, with no client. If the digests agree, neither
    // the animations nor the meddling changed the match.
    GameState plain = prepared.initial.Copy();
    MatchRunner runner(plain);
    for (size_t i = 0; i < Match().CurrentCommand; ++i) runner.Run(Match().CommandStack[i]);
    GameState watched = Match().Copy();
    ActionManagerUtils::PerformAllQueuedActions(watched); // the pump stays on the end, before the last command is closed
    EXPECT_EQ(DigestWithoutLooks(watched), DigestWithoutLooks(plain));
    EXPECT_GT(moves, 100) << "There was a match to watch";
    // Guards against an empty success: clouds were watched, the map was dragged and the tree was
    // opened at least once each.
    EXPECT_THAT((std::array{clouds.effects, clouds.aims, framesDragged, treesOpened}), testing::Each(testing::Gt(0)));
}

// By default seeds 0 to 5: four matches by the AI and two senseless ones.
INSTANTIATE_TEST_SUITE_P(Seed, WholeMatchesTest,
                         testing::Range(0, std::getenv("WATCHED_MATCHES") ? std::atoi(std::getenv("WATCHED_MATCHES")) : 6));

} // namespace whole_matches_test
