// The part of a player's card that shows whom they have met.
#include "base/Format.h"
#include "client/core/GameManager.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

/// As it stands in keys.
std::string TermsBetween(const PlayerState& player, const PlayerState& other, const GameState& state)
{
    // Only three terms here: a broken peace has none of its own, unlike on the card's header. The
    // words become parts of text keys, so they must match the keys' spelling.
    return PlayerDiplomacyExtensions::HasPeaceWith(player, other.Id)     ? "peace"
           : PlayerDiplomacyExtensions::HasWarWith(player, other, state) ? "war"
                                                                         : "neutral";
}

std::string NameAsKnownTo(const PlayerState& local, const PlayerState& player, const GameState& state)
{
    // Even in another player's list, a tribe that the local player has not met stays unnamed.
    if (!PlayerExtensions::KnowsPlayer(local, player.Id)) return Localization::Get("gamestatus.unknown.tribe");
    const std::string tribe = ClientPlayerExtensions::GetLocalizedTribeName(player, state);
    return player.Id == local.Id ? Localization::Get("playerpickerview.you", tribe) : tribe;
}

} // namespace

void PlayerInfoPopup::UpdateTribeRelations(const PlayerState& player)
{
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& local = *GameManager::LocalPlayer();
    // Counts the rows in use and is the index of the next one, as with the action buttons.
    size_t count = 0;
    for (const uint8_t id : player.knownPlayers) {
        const PlayerState* const other = state.TryGetPlayer(id);
        if (!other || id == PlayerState::NATURE_PLAYER_ID || id == player.Id || !PlayerExtensions::IsAlive(*other, state))
            continue;
        if (count == tribeRelations.size())
            tribeRelations.emplace_back(relationTemplate->Make(*tribeRelationGrid).Get<TribeRelationItem>());
        TribeRelationItem& row = *tribeRelations[count++];
        // A row from an earlier refresh may have been hidden at the end of this method.
        row.object.SetActive(true);
        row.PlayerInfoIcon->SetData(*other, player, PlayerInfoIcon::Mood::None, true, false);

        // Between two others, green is what suits the local player: the same friends, the same enemies.
        const std::string theirs = TermsBetween(player, *other, state);
        // Also "neutral" where the local player is one of the two, as there is no third side to
        // compare with.
        const std::string ours = &player == &local || other == &local ? "neutral" : TermsBetween(local, *other, state);
        const std::string suits = &player == &local || other == &local ? "peace" : ours;
        // If both are at war with the third tribe the word is green; if the viewed player has
        // peace with the local player's enemy it is red. Where the local player is one of the two,
        // peace is green and war red. If the local player is neutral to the third, it is white.
        const Color color = suits == "neutral" ? WHITE : theirs == suits ? ColorConstants::green : ColorConstants::red;
        const std::string name = NameAsKnownTo(local, *other, state);
        row.Button->SetText(theirs == "neutral"
                                ? name
                                : Format("{0}\n(<color=#{2}>{1}</color>)", name, Localization::Get("diplomacy.state." + theirs),
                                         ColorUtil::ColorToHex(color)));

        // War on their side and peace on ours give "warpeace" in the key; if they are neutral,
        // ours is left out and it is just "neutral".
        const std::string key =
            Format("playerinfo.triberelations.popup.{0}{1}.description", theirs, theirs == "neutral" ? "" : ours);
        row.Button->ClearCallbacks();
        // The text is made now, with the names as known at this refresh, and kept by the handler.
        row.Button->OnClickedSignal.Add(*this, [text = Localization::Get(key, NameAsKnownTo(local, player, state), name)] {
            ShowOneButtonPopup(Localization::Get("playerinfo.triberelations.popup.title"), text);
        });
    }
    // Spare rows are hidden and kept for a later refresh, not destroyed like the action buttons.
    for (size_t i = count; i < tribeRelations.size(); ++i) tribeRelations[i]->object.SetActive(false);
    tribeRelationContainer->SetActive(count > 0);
}
