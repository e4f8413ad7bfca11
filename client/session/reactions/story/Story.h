#pragma once

#include "base/Task.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/ui/widgets/DiplomacyGraphics.h"

class BasicPopup;
class ClientBase;
class IconPopup;
class IconRewardPopup;
class PopupBase;
class Tile;
struct GameState;
struct TaskData;

/// A reaction that is told from top to bottom. It is complete when Play comes back; one that is dropped ends where it waits.
///
///     Task<> Play() override
///     {
///         co_await Story::CenterOn(action.Coordinates);
///         co_await Story::Tell(Story::WithIcon(sprite), header, description);
///     }
template<class Base> class Told : public Base {
public:
    using Base::Base;
    void Execute(Completion onComplete) override { Run(std::move(onComplete)); }

protected:
    virtual Task<> Play() = 0;

private:
    Task<> Run(Completion onComplete)
    {
        co_await Play();
        onComplete();
    }
};
template<class A> using StoryReaction = Told<ActionReaction<A>>;

/// What the reactions that speak to the player have in common.
namespace Story {

// ---- The match. After a wait, ask again.

ClientBase& Session();
GameState& Match();
bool IsSpectating();
/// Commands of other players arrive unchecked: everything below that takes an id throws for a player who is not there.
bool HasPlayers(std::initializer_list<uint8_t> ids);
const PlayerState& Player(uint8_t id);
/// The local player has met both.
bool KnowsBoth(uint8_t id, uint8_t otherId);
/// And has the envoys to hear what goes on between them.
bool HearsOf(uint8_t id, uint8_t otherId);
/// What a new embassy brings to each of the two.
int32_t EmbassyIncome(uint8_t id, uint8_t otherId);

// ---- Names

std::string TribeName(uint8_t playerId);
/// With room for the tribe's button, for popups.
std::string LinkedTribe(uint8_t playerId);
std::string RulerName(uint8_t playerId);
/// Empty where there is no city.
std::string CityName(WorldCoordinates coordinates);
/// "a, b and c"
std::string UnlockedNames(const TaskData& task);
/// Null when the task unlocks nothing.
const Sprite* UnlockedSprite(const TaskData& task, uint8_t playerId);

// ---- Waits. They end however the thing ends; in a level that is being left, they end the task that waits.

/// Hands a completion to whatever takes its time.
Task<> Until(const std::function<void(const Completion&)>& start);
Task<> Pause(int32_t milliseconds);
Task<> CenterOn(WorldCoordinates coordinates, float speed = 0.8f);
/// Brings the tile into view, if the viewer has explored it.
Task<> Reveal(WorldCoordinates coordinates);
/// The pump waits for this completion until it is gone.
void NeverComplete(Completion onComplete);

// ---- Popups, with their pictures. Take one only after the last wait before it is shown.

IconPopup& WithIcon(const Sprite* sprite);
IconPopup& WithHead(uint8_t playerId);
BasicPopup& WithFaces(uint8_t playerId, uint8_t otherId, DiplomacyGraphics::Type type);
/// Its picture is the caller's to request.
IconRewardPopup& WithStars(int32_t stars);

/// Each tribe that the texts link gets its button.
void SetTexts(BasicPopup& popup, const std::string& header, const std::string& description);
/// For what the match tells or asks by itself. Orders that still wait were given without knowing of it, and are dropped.
void ShowUncalled(PopupBase& popup);
/// Shows it with OK. Done when it has closed, in whatever way. Given the seconds, it presses its button for a spectator.
Task<> Tell(BasicPopup& popup, const std::string& header, const std::string& description, float spectatorSeconds = 0);
/// Shows it. Done when the reward has been taken.
Task<> Give(IconRewardPopup& popup, const std::string& header, const std::string& description);

// ---- Seen and heard

/// A notice with two faces.
void Announce(std::string message, std::string title, uint8_t playerId, uint8_t otherId, DiplomacyGraphics::Type type);
/// The tribe's music comes, and fades when the token goes.
Token PlayMusicOf(uint8_t playerId);
/// What the two capitals show of peace and embassies.
void RenderCapitals(uint8_t playerId, uint8_t otherId);
/// Roads and routes cross the border between friends, and end at that of others.
void RenderWays();
void CelebrateEmbassy(WorldCoordinates capital);
/// Also whether they are seen: who hides does so from all but friends.
void UpdateAllUnits();

} // namespace Story
