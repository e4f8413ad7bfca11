/*
 * Lets scripts play on the map as a mouse, finger, keys or pad would. By sets chosenHand and
 * takesTurns, and CurrentHand reads them anew for each press, so the hand can change within one
 * word. HandPlay lets the computer choose commands and Play gives them by hand, then compares what
 * the session recorded with what was chosen. AnswerQuestions runs before the first command and
 * after each one, because an open popup would keep the hand from the map.
 */
#include "tools/quennoria/HandWords.h"

#include "client/core/GameManager.h"
#include "client/diagnostics/scripts/Hand.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/input/InputManager.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/skins/SkinVisualsReference.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientBase.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "client/ui/screens/UIManager.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "stage/core/Waits.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "tools/match/prepared/Idle.h"
#include "tools/quennoria/Words.h"

namespace {

// Empty until By names a hand. `by turns` leaves it as it is, and it still counts then while there
// is no match.
std::optional<Hand> chosenHand;

// While set, the number of the turn picks the hand, not chosenHand.
bool takesTurns = false;

Hand CurrentHand()
{
    static const std::vector ALL{Hand::Mouse, Hand::Keys, Hand::Pad, Hand::Finger}, OF_A_PHONE{Hand::Mouse, Hand::Finger};
    const std::vector<Hand>& hands = Script::usesFinger ? OF_A_PHONE : ALL;
    const GameState* const state = GameManager::GetGameState();
    // Turn 5 gives 5 % 4 = 1, the keys; on a phone it gives 5 % 2 = 1, the finger. A whole turn is
    // played with one hand, and the same turn gets the same hand in another run.
    if (takesTurns && state) return hands[state->CurrentTurn % hands.size()];
    return chosenHand.value_or(Script::usesFinger ? Hand::Finger : Hand::Mouse);
}

void By(const Words& words)
{
    static const std::map<std::string, Hand> HANDS{
        {"mouse", Hand::Mouse}, {"finger", Hand::Finger}, {"keys", Hand::Keys}, {"pad", Hand::Pad}};
    RequireCount(words, 1);
    // Any other word ends the turns, so `by pad` after `by turns` stays with the pad.
    takesTurns = words[0] == "turns";
    if (takesTurns) return;
    if (!HANDS.contains(words[0])) throw std::invalid_argument("the hands are mouse, finger, keys and pad, or all by turns");
    chosenHand = HANDS.at(words[0]);
}

/// Of the person's units and the foreign ones in sight, the two that stand nearest to each other. A script that names them holds
/// when the computer has learnt to play otherwise.
std::pair<const Tile*, const Tile*> FindFighterAndEnemy()
{
    if (!IsInMatch()) throw std::runtime_error("there is no match");
    std::pair<const Tile*, const Tile*> nearest;
    // Infinite, so the first pair that qualifies is taken at whatever distance.
    float least = std::numeric_limits<float>::infinity();
    const uint8_t person = GameManager::LocalPlayer()->Id;
    for (const Unit* const own : MapRenderer::Current()->RenderedUnits())
        for (const Unit* const other : MapRenderer::Current()->RenderedUnits()) {
            // Both loops go over the same units; this sorts them into the person's own and the
            // foreign ones that can be seen.
            if (own->State()->owner != person || other->State()->owner == person || !other->GetVisible()) continue;
            if (!own->GetTile()) continue; // an explorer
            const float distance = (own->GetTile()->Position() - other->GetTile()->Position()).Length();
            // Only a smaller distance replaces the pair: of 3, 2 and 2, the second pair stays.
            // With equal distances the order of the rendered units decides.
            if (distance < least) nearest = {own->GetTile(), other->GetTile()};
            least = std::min(least, distance);
        }
    if (!nearest.first) throw std::runtime_error("no enemy is in sight");
    return nearest;
}

WorldCoordinates TileOf(const Words& words)
{
    // Looked up at each call, as the nearest pair changes with every move. Anything but these two
    // names has to be two whole numbers.
    if (words == Words{"fighter"}) return FindFighterAndEnemy().first->Coordinates();
    if (words == Words{"enemy"}) return FindFighterAndEnemy().second->Coordinates();
    RequireCount(words, 2);
    return {WholeNumber(words[0]), WholeNumber(words[1])};
}

/// The face of whoever stands there, or else the highest roof: both lie over the ground of a tile behind.
std::optional<Vec2> TopOf(const Tile& tile)
{
    // A visible unit goes before a town, and a town counts only with an owner. Other tiles leave
    // this empty.
    std::vector<const Picture*> pictures;
    if (const Unit* const unit = tile.GetUnit(); unit && unit->GetVisible()) {
        for (const auto& part : unit->object.Get<SkinVisualsReference>()->visualParts) pictures.push_back(part.visualPart.Get());
    } else if (const auto* const town = dynamic_cast<const City*>(tile.GetImprovement()); town && town->Owner()) {
        const auto& roofs = town->cityRenderer->GetSpriteRenderers();
        pictures.assign(roofs.begin(), roofs.end());
    }
    // Parts that are missing or switched off would give a place where nothing is drawn, so they go
    // before the highest is sought.
    std::erase_if(pictures, [](const Picture* picture) { return !picture || !picture->object.IsActiveInTree(); });
    // max_element below is dereferenced at once, so it must not get an empty list.
    if (tile.IsHidden() || pictures.empty()) return std::nullopt;
    // The centres are compared, not the upper edges: of two roofs centred at 1.2 and 1.9, the
    // second is tapped, however tall the first is.
    const auto height = [](const Picture* picture) { return picture->Bounds().Center().y; };
    return (*std::ranges::max_element(pictures, {}, height))->Bounds().Center();
}

/// Of all in view; each tap has to select what is drawn there, and the next one on the same roof something else.
Task<> TapFaces(Words words)
{
    RequireCount(words, 0);
    ClientInteraction& hand = *ClientInteraction::Current();
    int taps = 0;
    for (const TileData& data : GameManager::GetGameState()->Map.tiles) {
        const Tile& tile = *MapRenderer::Current()->GetTileInstance(data.coordinates);
        // Each tile has to start with nothing selected, because a second tap on the same place is
        // expected to select something else.
        hand.ClearSelection();
        co_await Delay(0.3f); // until the card has gone
        const std::optional<Vec2> top = TopOf(tile);
        const Vec2 place = top ? Camera::Main()->ToScreen(*top) : Vec2();
        const Unit* const front = top ? MapRenderer::Current()->GetUnitSeenAt(*top, tile.GetUnit()) : nullptr;
        // Where GetUnitSeenAt names a unit, the tile passes only if it has a unit of its own and
        // the greater depth: 3 against 2 passes, 2 against 2 does not, and a town without a unit
        // never does.
        const bool isInFront = !front || (tile.GetUnit() && front->GetTile()->Depth() < tile.Depth());
        // Without a top, `place` is a mere zero, so that is tested first. Outside the window or
        // under a control, the tap would not reach the map.
        if (!top || !isInFront || !Rect::Between({}, Window::Size()).Contains(place) ||
            InputManager::IsPositionOverUIObject(place))
            continue;
        co_await Script::Tap(place);
        // A selected unit goes before the selected tile; either way the tile of what was tapped is
        // compared.
        const Tile* const got = hand.SelectedUnit() ? hand.SelectedUnit()->GetTile() : hand.SelectedTile();
        if (got != &tile) throw std::runtime_error(Format("a tap on what stands at {0} gets something else", data.coordinates));
        ++taps;
        // Units get one tap. The second, for what lies behind, is for roofs only.
        if (hand.SelectedUnit()) continue;
        co_await Delay(0.3f);
        // Worked out again, because the view may have moved since the first tap.
        const Vec2 again = Camera::Main()->ToScreen(*top);
        if (InputManager::IsPositionOverUIObject(again)) continue; // its ring lies there now
        co_await Script::Tap(again);
        if (hand.SelectedTile() == &tile) throw std::runtime_error(Format("{0} hides what is behind it", data.coordinates));
    }
    // Without this, a view in which every tile was skipped would pass as a success.
    if (taps == 0) throw std::runtime_error("nobody is in view");
}

Task<> Choose(Words words) { co_await Hands::Choose(CurrentHand(), TileOf(words)); }
Task<> Point(Words words) { co_await Hands::PointAt(CurrentHand(), TileOf(words)); }

Task<> Bubble(Words)
{
    const std::vector<HintIcon*> bubbles = UIWorldIconContainer::instance->object.Below<HintIcon>();
    // With no bubble this is null, and PressBubble has to deal with that.
    const Ref<HintIcon> oldest = bubbles.empty() ? nullptr : bubbles.front();
    co_await Hands::PressBubble(CurrentHand(), oldest);
}

Task<> Reach(Words words)
{
    const bool isByText = words.size() == 2 && words[0] == "text";
    RequireCount(words, isByText ? 2 : 1);
    // The lookup is handed on, not its result, so it can be made at the time of the press. `reach
    // text Play` looks for a control by its text, `reach Play` for an object by its name. The name
    // is copied in, as the function may be called after `words` has changed hands.
    const std::function<Object&()> find = [isByText, name = words.back()]() -> Object& {
        if (isByText) return ScriptedRun::FindControl(name);
        if (Object* const found = Script::Find(name)) return *found;
        throw std::runtime_error(name + " is not there");
    };
    co_await PressWithHand(find);
}

Task<> Order(Words words)
{
    // The words are joined to the control's name: `order a b` presses "Order_a_b".
    std::string name = "Order";
    for (const std::string& word : words) name += "_" + word;
    co_await Hands::PressOrder(CurrentHand(), name);
}

/// Expects the command with that id to be the last one, but for the answers that followed it.
void Gave(const Words& words)
{
    RequireCount(words, 1);
    // Goes through the whole stack and passes over city rewards: after A, B and a CityReward, this
    // holds B. An empty stack leaves "nothing", which the message then shows.
    std::string last = "nothing";
    for (const std::shared_ptr<CommandBase>& command : GameManager::GetGameState()->CommandStack)
        if (command->GetCommandType() != CommandType::CityReward) last = command->Id();
    if (last != words[0]) throw std::runtime_error(Format("the last command is {0}", last));
}

/// Presses the default button of whatever asks.
Task<> Answer(Words)
{
    co_await Delay(0.5f); // until it has its size
    // Asked only after the delay, since what had asked may be gone by then. In that case nothing
    // is pressed.
    ISelectableContainer* const asking = WhatAsksThePerson();
    Control* const button = asking ? asking->GetDefaultSelectableOrFallback() : nullptr;
    if (button) co_await Hands::Press(CurrentHand(), *button);
    co_await WaitUntilIdle();
}

// The client is asked only once a match is known to be there.
bool IsPlaying() { return IsInMatch() && !GameManager::Client()->IsSessionEnded(); }

/// Until the map is free again, or the match asks for a command.
Task<> AnswerQuestions(const Stretch& stretch)
{
    // A popup that opens again after each press would keep the loop going for good; this makes it
    // an error.
    constexpr int MAX_PRESSES = 50;
    co_await WaitUntilIdle();
    for (int presses = 0; IsPlaying() && !stretch.IsCutShort() && !Hands::IsCommandAsked(); ++presses) {
        if (presses == MAX_PRESSES) throw std::runtime_error("the hand cannot close the popup");
        // PlayerInfoPopup asks nothing that has a default answer, so it is left by going back,
        // like any screen that covers the map.
        const bool isAsked = WhatAsksThePerson() && !dynamic_cast<PlayerInfoPopup*>(WhatAsksThePerson());
        if (!isAsked && !WhatAsksThePerson() && UIManager::IsHudInFront()) break;
        const Task<> answers = isAsked ? Answer({}) : Hands::GoBack(CurrentHand());
        co_await answers;
        co_await WaitUntilIdle();
    }
}

/// What no control gives: only the computer says that a unit stays where it is. The keys have a way to all else.
bool IsSentDirectly(const CommandBase& command) { return command.GetCommandType() == CommandType::Stay; }

Task<> Play(std::shared_ptr<CommandBase> command, const Stretch& stretch)
{
    // The index at which the command has to land: with 12 on the stack, it is looked for at 12.
    // The last command would be the wrong one to compare, as answers and other players' commands
    // may follow by then.
    const size_t place = GameManager::GetGameState()->CommandStack.size();
    const bool isSent = IsSentDirectly(*command);
    if (!isSent && !Hands::CanGive(*command)) throw std::runtime_error(Format("no control gives {0}", *command));
    const Task<> gives = isSent ? GameManager::Client()->SendCommand(command) : Hands::Give(CurrentHand(), command);
    co_await gives;
    co_await AnswerQuestions(stretch);
    const GameState* const state = GameManager::GetGameState();
    if (!state) co_return; // it has ended the match
    if (state->CommandStack.size() <= place) throw std::runtime_error(Format("the session never got {0}", *command));
    const CommandBase& got = *state->CommandStack[place];
    // Compared as bytes, so everything that is serialized has to agree, not just the type. Both
    // are written in the match's version, or they could differ by format alone.
    if (CommandBase::ToByteArray(got, state->Version) != CommandBase::ToByteArray(*command, state->Version))
        throw std::runtime_error(Format("the hand gave {0} instead of {1}", got, *command));
}

Task<> HandPlay(Words words)
{
    const Stretch stretch(words);
    if (!IsInMatch()) throw std::runtime_error("there is no match to play");
    // A popup that is open already would swallow the first command.
    co_await AnswerQuestions(stretch);
    // A command that is asked for is still given when no turns are left, so the match is not
    // abandoned in the middle of a demand.
    for (int32_t turns = stretch.turns; (turns > 0 || Hands::IsCommandAsked()) && !stretch.IsCutShort() && IsPlaying();) {
        const auto command = GameManager::Instance()->ChooseBotCommand(*GameManager::GetGameState(), *GameManager::LocalPlayer());
        // Subtracts 1 for an EndTurn and 0 for all else: with 2 turns, any number of moves may
        // come before the second EndTurn stops the loop.
        turns -= command->GetCommandType() == CommandType::EndTurn;
        co_await Play(command, stretch);
    }
}

Task<> Follow(Words words)
{
    constexpr double PATIENCE = 10;
    constexpr int MAX_LEADS = 50;
    if (!words.empty() && (words.size() != 2 || words[0] != "until"))
        throw std::invalid_argument("nothing belongs behind it, or until and a key");
    // Never true without words, so the plain form ends by following one lead.
    const auto isThere = [&] { return !words.empty() && ScriptedRun::Reads(words[1]); };
    for (int leads = 0; leads < MAX_LEADS; ++leads) {
        co_await WaitUntilIdle();
        // `since` is set anew for each lead, so the patience is for one lead and not for the whole
        // way.
        for (const double since = Frame::UnscaledTime(); !isThere() && !Hands::HasLead();) {
            if (Frame::UnscaledTime() - since > PATIENCE) throw std::runtime_error("nothing shows what to do");
            co_await Script::NextTurn();
        }
        // The wait may have ended because the key came, and then there may be no lead to follow.
        if (isThere()) co_return;
        co_await Hands::Follow(CurrentHand());
        if (words.empty()) co_return;
    }
    // Reached only with `until`, since the plain form returns in its first round; so there is a
    // second word to name.
    throw std::runtime_error(Format("{0} has not come", words[1]));
}

void Within(const Words& words)
{
    RequireCount(words, 1);
    if (!IsInMatch()) throw std::runtime_error("there is no match");
    const auto turn = GameManager::GetGameState()->CurrentTurn;
    // `within 10` still passes in turn 10 and fails in turn 11. cmp_greater compares by value even
    // if only one side is signed.
    if (std::cmp_greater(turn, WholeNumber(words[0]))) throw std::runtime_error(Format("it is turn {0} already", turn));
}

} // namespace

// Keys and pad have to move to a control before they press it, so they need it found at that
// moment. For mouse and finger, Script::Press gets the lookup itself.
static Task<> PressWith(Hand hand, std::function<Object&()> find)
{
    const bool isSteered = hand == Hand::Pad || hand == Hand::Keys;
    if (isSteered) co_await Delay(0.7f); // until what the last press has opened has its place
    const Task<> press = isSteered ? Hands::ReachAndPress(hand, find().Get<Control>()) : Script::Press(find);
    co_await press;
}

// The hand is settled here, when the press is asked for, and not after the delay.
Task<> PressWithHand(std::function<Object&()> find) { return PressWith(CurrentHand(), std::move(find)); }

void AddHandWords()
{
    Script::AddWord("by", &By);
    Script::AddWord("choose", &Choose);
    Script::AddWord("reach", &Reach);
    Script::AddWord("order", &Order);
    Script::AddWord("gave", &Gave);
    Script::AddWord("point", &Point);
    // Seeks the enemy each time the place is used, so it follows the units as they move.
    Script::AddPlace("enemy", 0, [](const Words&) { return Hands::PlaceOf(FindFighterAndEnemy().second->Coordinates()); });
    Script::AddWord("faces", &TapFaces);
    Script::AddWord("bubble", &Bubble);
    Script::AddWord("answer", &Answer);
    Script::AddWord("handplay", &HandPlay);
    Script::AddWord("follow", &Follow);
    Script::AddWord("within", &Within);
}
