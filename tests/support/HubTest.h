/*
 * Drives the screen with the list of matches in two ways. HubTest goes through the test server: it
 * opens the list, lets other accounts send invitations, waits for the answers and presses buttons
 * in popups. SampleMatch needs no server: it makes up a summary and raises the event by which the
 * client hears of one. Rows can be looked up only once OpenList has brought up the screen, and
 * after a change on the server Rest must run before the list is read.
 */
#pragma once

#include "client/core/events/BackendEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/multiplayer/matches/hub/MultiplayerScreen.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/multiplayer/matches/rows/GameInfoRow.h"
#include "client/multiplayer/matches/rows/LobbyGameInfoRow.h"
#include "client/ui/lists/Rows.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"
#include "tests/support/OnlineTest.h"

/// The list of matches on the screen, and a server that answers however often it is asked.
class HubTest : public OnlineTest {
protected:
    HubTest()
    {
        // The limit is raised before the restart, so that the server comes up with it already in
        // place.
        server.options.limits.callsPerSecond = 1e9;
        server.Stop();
        server.Start();
    }

    static Guid Me() { return AccountManager::PlayerAccountId(); }
    static UIScreenBase& List() { return *UIManager::Instance->GetScreen(Screens::MultiplayerScreen); }
    template<class T> static std::vector<T*> Rows() { return List().object.Below<T>(); }
    // Rows are found by object name, which is the id of the match. Gives null when the list has no
    // such row; an object of that name must have a MatchRow in it.
    static MatchRow* RowOf(const Guid& id)
    {
        const Object* const row = List().object.Find("List/Content/" + id.ToString());
        return row ? row->Below<MatchRow>().front() : nullptr;
    }
    static bool IsBannerShowing() { return NotificationManager::instance->networkAlert->Showing(); }

    void OpenList()
    {
        // Boots the game if it is not up yet, which has to happen before UIManager::Instance is
        // used.
        Manager();
        UIManager::Instance->ShowScreen(Screens::MultiplayerScreen);
        Rest();
    }
    /// The server has been heard, and the list shows it.
    void Rest()
    {
        // Without a connection there is nothing to settle, so only the three frames run; tests
        // that cut the line can therefore call this too.
        if (Backend().IsConnected()) Settle();
        Run(3 * FRAME);
    }

    /// The button with that text, in the popup in front. False when there is none.
    static bool TryPress(std::string_view key)
    {
        const PopupBase* const popup = PopupManager::GetCurrentPopup();
        // Without a popup the loop goes over an empty list. A disabled button with the same key is
        // passed over, and the loop ends with the click, so no button is touched after a click
        // that may close the popup.
        for (UITextButton* const button : popup ? popup->object.Below<UITextButton>() : std::vector<UITextButton*>())
            if (button->Key() == key && button->ButtonEnabled()) return button->OnButtonClicked(), true;
        return false;
    }
    static void Press(std::string_view key)
    {
        // Throws for a disabled button as well as for a missing one.
        if (!TryPress(key)) throw std::runtime_error(Format("There is no button {0}", key));
    }

    static void PickTribe()
    {
        // The callback is copied first, so it outlives the screen if the call closes it. The tribe
        // selector must be the current screen.
        const auto picked = UIManager::Instance->TryGetCurrentScreen<TribeSelectorScreen>()->onTribePicked;
        picked(TribeData::Type::Zaraz, SkinType::Default, TribeData::Type::None, {});
    }

    Guid SaveMatchAtThisDevice(const char* size = "11")
    {
        // The rules come with the manager, and making a match needs them.
        Manager();
        return PreparedMatch::Make({"42", "--players", "3", "--people", "2", "--size", size}).Save();
    }
    /// With room for more.
    static CreateLobbyBindingModel RoomyLobby(std::vector<std::string> words = {})
    {
        CreateLobbyBindingModel lobby = OnlineMatches::Describe("Lobby", std::move(words));
        // Set after Describe, so it wins over whatever the words asked for.
        lobby.OpponentCount = 3;
        return lobby;
    }
    Guid BeInvitedBy(const std::string& name, std::vector<std::string> words = {})
    {
        // Befriends the other account first, then has it create a lobby that already holds the
        // invitation. The id returned is the one the server gave the lobby.
        Await(OnlineMatches::Befriend(Backend(), Other(name)));
        CreateLobbyBindingModel lobby = RoomyLobby(std::move(words));
        lobby.Invitations->push_back({.UserId = Me()});
        const Guid id = Await(Granted(Other(name).CreateLobby(lobby))).Id;
        Rest();
        return id;
    }
};

/// A match between the player, who has seat 1, and one other, as the server tells of it. It has just begun.
struct SampleMatch {
    GameSummaryViewModel summary;
    // Reaches the summary only when Packed serializes it, so changes made here show from the next
    // Packed or Push on.
    GameStateSummary state;

    explicit SampleMatch(bool isOwnTurn = true, int32_t minutes = 1440)
    {
        summary = {
            .GameId = Guid::New(), .DateCreated = Clock::UtcNow(), .TimeLimit = minutes, .State = GameSessionState::Started};
        // The list is optional and has to exist before the loop adds to it.
        summary.Participators.emplace();
        state.GameName = "Sample";
        state.GameType = GameType::Multiplayer;
        state.GameMode = GameMode::Might;
        state.CurrentPlayer = isOwnTurn ? 1 : 2;
        for (const Guid& account : {AccountManager::PlayerAccountId(), Guid::New()}) {
            // Counted before the push: 0 + 1 gives the player seat 1, then 1 + 1 gives the other
            // seat 2.
            const auto seat = static_cast<uint8_t>(state.PlayerSummaries.size() + 1);
            state.PlayerSummaries.push_back(
                {.Id = seat, .QuennoriaId = account, .UserName = "Somebody", .TribeType = TribeData::Type::Zaraz});
            summary.Participators->push_back(
                {.UserId = account, .Name = "Somebody", .InvitationState = PlayerInvitationState::Accepted});
        }
    }

    ParticipatorViewModel& Own() { return summary.Participators->front(); }
    // Seats count from 1 and the list from 0, so seat 2 is entry 1. A seat of 0 would wrap to a
    // huge index, and at would throw.
    ParticipatorViewModel& Current() { return summary.Participators->at(state.CurrentPlayer - 1u); }
    const GameSummaryViewModel& Packed()
    {
        // Packs anew on each call; the reference returned is to the member, so it lasts only as
        // long as this object.
        summary.GameSummaryData = SerializationHelpers::ToByteArray(state, VersionManager::GAME_VERSION);
        return summary;
    }
    void Push() { BackendEvents::OnReceivedGameSummary.Raise(Packed(), StateUpdateReason::MetadataUpdated); }
};
