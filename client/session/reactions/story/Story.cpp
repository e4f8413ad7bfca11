/*
 * Gathers the helpers with which reactions speak to the player: looking up the match, making
 * names, waiting, filling popups and refreshing the map. Pause, CenterOn, Reveal, Tell and Give
 * rest on Until, which hands a callback to a timer, camera or popup and returns a task that ends
 * when the callback is called. Tell and Give fill a popup, tie its closing to such a wait and show
 * it through ShowUncalled. Nothing is kept here between calls: match, session and popups are asked
 * from their managers each time.
 */
#include "client/session/reactions/story/Story.h"

#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/UIIconData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/SpecialPopups.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/TaskData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

namespace Story {

// ---- The match

ClientBase& Session() { return *GameManager::Client(); }
// Like Session, this dereferences whatever GameManager holds at the moment of the call, so there
// must be a match. NeverComplete, which may run without a client, checks for one before it calls
// Session.
GameState& Match() { return *GameManager::GetGameState(); }
bool IsSpectating() { return Session().IsSpectating(); }
const PlayerState& Player(uint8_t id) { return Match().GetPlayer(id); }

bool HasPlayers(std::initializer_list<uint8_t> ids)
{
    // TryGetPlayer answers null for an unknown id, so this is the check to make before Player is
    // called with ids from a command. An empty list counts as true.
    return std::ranges::all_of(ids, [](uint8_t id) { return Match().TryGetPlayer(id) != nullptr; });
}

bool KnowsBoth(uint8_t id, uint8_t otherId)
{
    const PlayerState& local = *GameManager::LocalPlayer();
    return PlayerExtensions::KnowsPlayer(local, id) && PlayerExtensions::KnowsPlayer(local, otherId);
}

bool HearsOf(uint8_t id, uint8_t otherId)
{
    return KnowsBoth(id, otherId) && PlayerExtensions::HasTech(*GameManager::LocalPlayer(), TechData::Type::Diplomacy);
}

int32_t EmbassyIncome(uint8_t id, uint8_t otherId)
{
    const int32_t income = Match().GetGameLogicData().GetDiplomacyData().embassyIncome;
    // Peace doubles the income: a base of 3 gives 6 with peace and 3 without. Peace is asked from
    // the side of the first id only.
    return PlayerDiplomacyExtensions::HasPeaceWith(Player(id), otherId) ? 2 * income : income;
}

// ---- Names

std::string TribeName(uint8_t playerId) { return ClientPlayerExtensions::GetLocalizedTribeName(Player(playerId), Match()); }
std::string LinkedTribe(uint8_t playerId) { return RichTextExtension::GetLinkedTribeNameWithSpace(Player(playerId), Match()); }

std::string RulerName(uint8_t playerId)
{
    const PlayerData* const data = Session().TryGetPlayerData(playerId);
    // Without player data in the session the tribe's name stands in, so a popup does not end up
    // with a nameless ruler.
    return data ? PlayerDataExtensions::GetPresentableName(*data) : TribeName(playerId);
}

std::string CityName(WorldCoordinates coordinates)
{
    const TileData* const tile = MapDataExtensions::GetTile(Match().Map, coordinates);
    return tile && tile->improvement ? RichTextExtension::Plain(tile->improvement->name) : "";
}

std::string UnlockedNames(const TaskData& task)
{
    std::vector<std::string> names;
    for (const ImprovementData* const unlocked : task.improvementUnlocks)
        names.push_back(Localization::Get(unlocked->displayName()));
    return LocalizationUtils::GetPrettyList(names);
}

const Sprite* UnlockedSprite(const TaskData& task, uint8_t playerId)
{
    // Must come before front(), which is undefined on an empty list. When a task unlocks several
    // improvements, the first one gives the picture, in the look of the player's tribe and skin.
    if (task.improvementUnlocks.empty()) return nullptr;
    const PlayerState& player = Player(playerId);
    return UIUtils::GetImprovementSprite(task.improvementUnlocks.front()->type(), PlayerExtensions::GetVisualTribeType(player),
                                         player.GetVisualSkin(), GameManager::GetSpriteAtlasManager());
}

// ---- Waits

Task<> Until(const std::function<void(const Completion&)>& start)
{
    // The promise is captured by value, so the callback can outlive this call. Start runs before
    // Until returns, which is why callers may pass lambdas that capture their own parameters by
    // reference.
    const Promise<> ended;
    start(Completion([ended] {
        // When the level is no longer loaded the promise stays unset, so the waiting reaction does
        // not go on to touch a map or popups that are gone.
        if (GameManager::Instance() && GameManager::Instance()->IsLevelLoaded()) ended.Set();
    }));
    return ended.GetTask();
}

Task<> Pause(int32_t milliseconds)
{
    return Until([&](const Completion& done) { GameManager::DelayCall(milliseconds, done); });
}

Task<> CenterOn(WorldCoordinates coordinates, float speed)
{
    return Until([&](const Completion& done) {
        CameraController* const camera = CameraController::Instance();
        // Without a camera or a tile there is no movement that could report its end, so the wait
        // is ended here; otherwise the reaction would hang.
        if (!camera || !ReactionUtils::TileAt(coordinates)) return done();
        camera->CenterOnPosition(MapExtensions::ToPosition(coordinates), speed, done);
    });
}

Task<> Reveal(WorldCoordinates coordinates)
{
    return Until([&](const Completion& done) {
        ReactionUtils::CameraFocusIfExplored(ReactionUtils::LocalPlayerId(), coordinates, false,
                                             ReactionUtils::CAMERA_FOCUS_DURATION, done);
    });
}

// The completion is a coroutine parameter and so lives in the frame, which waits on a promise that
// nobody sets. It is therefore held without being called for as long as the frame exists.
static Task<> KeepWith(ClientActionManager&, [[maybe_unused]] Completion kept)
{
    const Promise<> never;
    co_await never.GetTask();
}

void NeverComplete(Completion onComplete)
{
    // Without a client or a pump there is nothing to hold up, and the completion is simply let go
    // when this function returns.
    if (ClientActionManager* const pump = GameManager::Client() ? Session().ActionManager() : nullptr)
        KeepWith(*pump, std::move(onComplete));
}

// ---- Popups

IconPopup& WithIcon(const Sprite* sprite)
{
    IconPopup& popup = PopupManager::GetIconPopup();
    popup.SetSprite(sprite);
    return popup;
}

IconPopup& WithHead(uint8_t playerId)
{
    IconPopup& popup = PopupManager::GetIconPopup();
    // The head is requested through the handle by its addresses, unlike in WithIcon, where the
    // caller already has the sprite.
    popup.spriteHandle.Request(SpriteData::GetHeadSpriteAddresses(Player(playerId)));
    return popup;
}

BasicPopup& WithFaces(uint8_t playerId, uint8_t otherId, DiplomacyGraphics::Type type)
{
    DiplomacyPopup& popup = PopupManager::GetDiplomacyPopup();
    popup.SetData(Player(playerId), Player(otherId), type);
    return popup;
}

IconRewardPopup& WithStars(int32_t stars)
{
    IconRewardPopup& popup = PopupManager::GetIconRewardPopup();
    // Clears the picture that an earlier use of the button may have left; the star count is drawn
    // in the button's icon and text container instead.
    popup.rewardButton->SetSprite(nullptr);
    popup.rewardButton->ShowIconAndTextContainer(UIIconData::Get().GetSprite("Resource"), std::to_string(stars));
    return popup;
}

void SetTexts(BasicPopup& popup, const std::string& header, const std::string& description)
{
    // A tribe link is recognised by its marker in the raw text. Header and description are checked
    // separately, so each gets buttons only if it has a link itself.
    const auto linksTribe = [](const std::string& text) { return text.find(RichTextExtension::TRIBE_LINK_NAME) != text.npos; };
    popup.SetHeader(header);
    popup.SetDescription(description);
    if (linksTribe(header)) popup.SetTribeInfoButtons(PopupBase::TextType::Header);
    if (linksTribe(description)) popup.SetTribeInfoButtons(PopupBase::TextType::Description);
}

void ShowUncalled(PopupBase& popup)
{
    Session().DropOrders();
    popup.Show();
    popup.RefusePresses();
}

Task<> Tell(BasicPopup& popup, const std::string& header, const std::string& description, float spectatorSeconds)
{
    // Both conditions are needed: with the default of 0 seconds the popup waits to be closed even
    // for a spectator.
    const bool isWatched = spectatorSeconds > 0 && IsSpectating();
    SetTexts(popup, header, description);
    popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected, nullptr, -1, !isWatched}});
    return Until([&](const Completion& done) {
        // Set before the popup is shown, so that no closing can be missed. The wait hangs on the
        // closing, not on the OK button alone.
        popup.HideCallback = done;
        if (isWatched) popup.ReplayClickButton(0, done, spectatorSeconds);
        ShowUncalled(popup);
    });
}

Task<> Give(IconRewardPopup& popup, const std::string& header, const std::string& description)
{
    SetTexts(popup, header, description);
    return Until([&](const Completion& done) {
        // Taking the reward and closing the popup both end the wait, so the reaction goes on
        // whichever of the two happens.
        popup.HideCallback = popup.OnRewardClicked = done;
        ShowUncalled(popup);
    });
}

// ---- Seen and heard

void Announce(std::string message, std::string title, uint8_t playerId, uint8_t otherId, DiplomacyGraphics::Type type)
{
    NotificationManager::Notify(std::move(message), std::move(title), Player(playerId), Player(otherId), type);
}

Token PlayMusicOf(uint8_t playerId)
{
    constexpr auto SOURCE = AudioManager::AudioSourceTypes::TribeMusic;
    const PlayerState& player = Player(playerId);
    // The source is silenced at once, then the new piece is started and brought up over 0.2, so
    // that it does not break in at full volume. The caller has to keep the returned token for as
    // long as the music should play, since its end starts the fade to silence.
    AudioManager::FadeAudioSource(SOURCE, 0, 0);
    AudioManager::Play(SOURCE, AudioManager::GetTribeMusic(player.tribe, player.GetVisualSkin()));
    AudioManager::FadeAudioSource(SOURCE, 1, 0.2f);
    return Token([] { AudioManager::FadeAudioSource(SOURCE, 0, 1); });
}

void RenderCapitals(uint8_t playerId, uint8_t otherId)
{
    for (const uint8_t id : {playerId, otherId}) ReactionUtils::RenderImprovementAt(Player(id).startTile);
}

void RenderWays()
{
    // SeenTile gives null for tiles that are not to be drawn, so those are skipped here and in
    // UpdateAllUnits.
    for (const TileData& data : Match().Map.tiles)
        if (Tile* const tile = ReactionUtils::SeenTile(data.coordinates)) tile->RenderTransportPaths();
}

void CelebrateEmbassy(WorldCoordinates capital)
{
    Tile* const tile = ReactionUtils::SeenTile(capital);
    if (!tile) return;
    // Drawn anew before the effects start, so that they play over the capital as it looks now. For
    // a capital that is not seen there is neither sound nor effect.
    tile->Render();
    ReactionUtils::PlaySFX(SFXTypes::Embassy, *tile);
    tile->SpawnPuff();
    tile->SpawnShine(1);
    tile->SpawnSparkles(0.5f);
}

void UpdateAllUnits()
{
    for (const TileData& data : Match().Map.tiles)
        if (Tile* const tile = ReactionUtils::SeenTile(data.coordinates)) tile->RenderUnit();
}

} // namespace Story
