/*
 * Turns finished game settings into the two requests for online play: one that opens a lobby and
 * one that searches for a match. Both copy field by field into a new model and change nothing in
 * the settings. A lobby also carries its owner's tribe and skin and a list of invitations,
 * filtered by IsInvited; a search carries the wanted number of opponents instead.
 */
#include "client/menus/setup/SetupRequests.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/GameSettings.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/model/map/MapDataExtensions.h"

namespace {

// The owner comes first, taken from the account and with tribe and skin; the seats that follow are
// sent without either.
std::vector<PlayerBindingModel> InvitationsOf(const GameSettings& settings, TribeData::Type tribe, SkinType skin)
{
    std::vector<PlayerBindingModel> invitations{
        {AccountManager::PlayerAccountId(), false, AccountManager::AliasInternal(), 1, int32_t(tribe), int32_t(skin)}};
    settings.players.ForEach([&](const Guid& id, const PlayerData& seat) {
        // Skipping the seat marked IsYou keeps the owner, already entered above, from being listed
        // twice.
        if (!SetupRequests::IsInvited(seat)) return;
        Log::Info("Adding player: {0} ({1})", PlayerDataExtensions::GetPresentableName(seat), id);
        invitations.push_back({id, false, seat.GetNameInternal(), 1});
    });
    return invitations;
}

} // namespace

bool SetupRequests::IsInvited(const PlayerData& seat)
{
    return seat.type != PlayerData::Type::Local && seat.type != PlayerData::Type::Bot && seat.state != PlayerData::State::IsYou;
}

CreateLobbyBindingModel SetupRequests::Lobby(const GameSettings& settings, TribeData::Type tribe, SkinType skin,
                                             const std::vector<TribeData::Type>& disabledTribes)
{
    CreateLobbyBindingModel model;
    model.GameName = settings.gameName;
    model.GameMode = settings.baseGameMode;
    model.MapPreset = settings.mapPreset;
    model.MapSize = settings.MapSize();
    // Reads size and preset from the model, so both must be assigned before this line. The smaller
    // limit wins: if the game allows 15 opponents and the map holds 8, the lobby gets 8, whatever
    // settings.opponentCount says.
    model.OpponentCount = static_cast<int16_t>(std::min(
        GameManager::GetMaxOpponents(), MapDataExtensions::GetMaximumOpponentCountForMapSize(model.MapSize, model.MapPreset)));
    model.Platform = QuennoriaBackendAdapter::GetCurrentPlatform();
    // For a live match this is already -1, as set when the live limit was chosen in SetupChoices.
    model.TimeLimit = settings.TimeLimit;
    model.ScoreLimit = settings.rules.ScoreLimit;
    model.Version = VersionManager::GAME_VERSION;
    for (const TribeData::Type disabled : disabledTribes) model.DisabledTribes->push_back(int32_t(disabled));
    model.OwnerTribe = int32_t(tribe);
    model.OwnerTribeSkin = int32_t(skin);
    model.Invitations = InvitationsOf(settings, tribe, skin);
    // A live lobby is the one kind that is not persistent.
    model.IsPersistent = !settings.LiveGamePreset;
    return model;
}

// Zeros pass through unchanged, as the setup uses 0 where a search leaves size or opponents open.
SubmitMatchmakingBindingModel SetupRequests::Search(const GameSettings& settings)
{
    SubmitMatchmakingBindingModel model;
    model.GameMode = settings.rulesGameMode;
    model.MapSize = settings.MapSize();
    model.MapPreset = settings.mapPreset;
    // Opponents without the searcher: the row labelled "4" stores 3, and 3 is sent.
    model.OpponentCount = static_cast<int16_t>(settings.opponentCount);
    model.Version = VersionManager::GAME_VERSION;
    // The live flag outranks the minutes, so a live search sends -1 even if TimeLimit holds
    // something else.
    model.TimeLimit = settings.LiveGamePreset ? -1 : settings.TimeLimit;
    model.Platform = QuennoriaBackendAdapter::GetCurrentPlatform();
    model.ScoreLimit = settings.rules.ScoreLimit;
    model.AllowCrossPlay = model.UseLobbies = true;
    return model;
}
