#pragma once

#include "client/ui/popups/BasicPopup.h"

#include <map>
#include <typeinfo>

class ChallengermodeAccountPopup;
class ChallengermodeConnectPopup;
class DebugInfoPopup;
class DiplomacyPopup;
class FriendInfoPopup;
class Guid;
class GameInfoPopup;
class IconPopup;
class IconRewardPopup;
class InvitePopup;
class LobbyPopup;
class PlayerInfoPopup;
class PopupScroller;
class TechPopup;
class RewardPopup;
class SearchFriendCodePopup;
class SearchFriendPopup;
class SelectTribePopup;
class SelectViewmodePopup;
class SharePopup;
class Template;
class TournamentInfoPopup;
class TournamentMatchmakingInfoPopup;
class Unit;
class UnitPopup;
class UpdateAvatarPopup;
class UpdateHotseatPlayerPopup;
class WeeklyChallengePopup;
class WhatsNewPopup;
struct PlayerData;
struct Sprite;
struct UnitData;
enum class Buttons : int32_t;

/// Owns all popups: the open ones on a stack, the hidden ones in pools. A caller takes one, fills it and shows it; once it is
/// hidden it is somebody else's. Cancel closes the one in front. A scene has one manager, the template kit/popups/Manager, last
/// on its canvas, and calls its Init.
///
/// A new kind of popup is a template that starts from kit/popups/Popup, a line in assets/data/Popups.stage and a getter here, which
/// stands in client/core/app/PopupGetters.cpp with the others, for they know all rooms.
class PopupManager : public Kind<PopupManager, UIBasicComponent> {
public:
    // How identifiers begin; the id of a match follows
    static constexpr const char* YOUR_TURN_POPUP_ID = "YOUR_TURN";
    static constexpr const char* TURN_REMINDER_POPUP_ID = "TURN_REMINDER";
    static constexpr const char* SKIP_NOTICE_POPUP_ID = "SKIP_NOTICE";
    static constexpr const char* GAME_DELETED_POPUP_ID = "GAME_DELETED";

    /// For those who say ahead of time what a popup is going to show.
    struct BasicPopupData {
        std::string header, description;
        std::vector<PopupButtonData> buttonData;
    };
    struct IconPopupData {
        std::string header, description;
        const Sprite* sprite = nullptr;
        Ref<Object> iconContent; // when there is no sprite
        int cost = 0;
        std::vector<PopupButtonData> buttonData;
    };
    struct UnitPopupData {
        const UnitData* unitData = nullptr; // a kind of unit,
        Ref<Unit> unit = {};                // or one on the map
        std::vector<PopupButtonData> buttonData = {};
    };

    const Template* popupScrollerPrefab = nullptr;
    bool forceBigScreenPopups = false; // for developers: the tribe's popup as on a small phone
    FIELDS_OF(PopupManager, popupScrollerPrefab, forceBigScreenPopups)

    static inline Ref<PopupManager> instance;

    // Handed out, not yet shown

    static BasicPopup& GetBasicPopup();
    static BasicPopup& GetBasicPopup(const BasicPopupData& data);
    static IconPopup& GetIconPopup();
    static IconPopup& GetIconPopup(const IconPopupData& data);
    static WhatsNewPopup& GetWhatsNewPopup();
    static DebugInfoPopup& GetDebugInfoPopup();

    // About the match on the map

    static UnitPopup& GetUnitPopup();
    static UnitPopup& GetUnitPopup(const UnitPopupData& data);
    static DiplomacyPopup& GetDiplomacyPopup();
    static RewardPopup& GetRewardPopup();
    static IconRewardPopup& GetIconRewardPopup();
    static TechPopup& GetTechPopup();
    static PlayerInfoPopup& GetPlayerInfoPopup();
    static SelectViewmodePopup& GetSelectViewmodePopup();

    // About matches in the menus

    static BasicPopup& GetMoreGameInfoPopup();
    static GameInfoPopup& GetGameInfoPopup();
    static LobbyPopup& GetLobbyPopup();
    /// On a small phone it fills the screen.
    static SelectTribePopup& GetSelectTribePopup();

    // About people

    static FriendInfoPopup& GetFriendInfoPopup();
    static FriendInfoPopup& GetFriendInfoPopup(const PlayerData& player);
    static SearchFriendPopup& GetSearchFriendPopup();
    static SearchFriendCodePopup& GetSearchFriendCodePopup();
    static InvitePopup& GetInvitePopup();
    static SharePopup& GetSharePopup(const Guid& gameId);
    static UpdateAvatarPopup& GetUpdateAvatarPopup();
    static UpdateHotseatPlayerPopup& GetUpdateHotseatPlayerPopup();

    // About tournaments and the week

    static WeeklyChallengePopup& GetWeeklyChallengePopup();
    static BasicPopup& GetMoreTournamentInfoPopup();
    static TournamentInfoPopup& GetTournamentInfoPopup();
    static TournamentMatchmakingInfoPopup& GetTournamentMatchmakingInfoPopup();
    static ChallengermodeConnectPopup& GetChallengermodeConnectPopup();
    static ChallengermodeAccountPopup& GetChallengermodeAccountPopup();
    /// Offers a tournament pass, and tells whether its page has been opened. With the pass, the player joins that tournament.
    static void ShowAccountConnectionPopup(std::function<void(bool)> onComplete, const std::optional<Guid>& tournamentId);

    /// From the pool of that id, or new from the template that assets/data/Popups.stage names for it.
    template<class T> static T& GetPopup(const std::string& popupId) { return dynamic_cast<T&>(GetPopup(popupId)); }
    static PopupBase& GetPopup(const std::string& popupId);
    static PopupBase& GetPopup(const std::string& popupId, const Template& from);

    // The dialogs that everybody needs (StandardDialogs.cpp)

    /// Nothing closes it; its button quits the game.
    static BasicPopup& GetBlockingPopup(std::string identifier, std::string header, std::string description);
    /// Cancel answers no.
    static BasicPopup& GetServerConsentPopup(std::function<void(bool)> completion);
    static void ShowErrorPopup(std::string message, std::function<void()> action = {});
    static void ShowErrorPopup(std::string header, std::string message, std::function<void()> action = {});
    static void ShowBackendErrorPopup(const std::string& message);
    static void ShowBackendErrorPopup(const std::string& message, const std::string& errorText);
    static void ShowBackendErrorPopup(const std::exception& exception);
    static void ShowBackendErrorPopup(const std::string& message, const std::exception& exception);
    static void ShowWeeklyChallengeInfoPopup(std::function<void()> callback);
    static void ShowSendLogfilePopup(std::function<void()> sendCurrentLog, std::function<void()> sendPastLog);
    static void ShowSimplePopup(const std::string& popupId, std::string header, std::string description);

    // The open ones. All of these have an answer while there is no manager.

    static bool PopupShowing() { return !OpenPopups().empty(); }
    static bool IsUnskippablePopupShowing();
    /// One is unskippable, or has only just come by itself: who presses a button of the match now does not know of it yet.
    static bool HasToBeReadFirst();
    /// One has only just gone that had come by itself, or went by itself. Keys and pad are then back where they were before it, and one
    /// press too many must not end the turn or start a match there. Cancel still goes back at once.
    static bool HasJustInterrupted();
    /// Keys or pad have gone on to something else since, so what is pressed there is meant.
    static void EndInterruption();
    /// From the back to the front.
    static const std::vector<Ref<PopupBase>>& OpenPopups();
    /// The one in front, or null.
    static PopupBase* GetCurrentPopup();
    /// The foremost one of exactly this class, and with this identifier unless that is empty; or null.
    template<class T> static T* GetCurrentPopup(std::string_view identifier = {})
    {
        return static_cast<T*>(FindOpenPopup(typeid(T), identifier));
    }
    template<class T> static bool IsPopupShowing(std::string_view identifier = {})
    {
        return FindOpenPopup(typeid(T), identifier);
    }
    /// The same, but an empty identifier finds nothing.
    template<class T> static T* TryGetOpenPopup(std::string_view identifier)
    {
        return identifier.empty() ? nullptr : GetCurrentPopup<T>(identifier);
    }

    /// What a click elsewhere does: skips the foremost one that is no notice, unless it is unskippable or has only just come by
    /// itself.
    static void HideCurrentPopup();
    /// As if its first button were chosen.
    static void SkipCurrentPopup();
    /// Hides them, and chooses no button.
    static void RemoveAllPopups();
    /// The same for those that are no longer StillAsked. It happens by itself whenever the match comes to rest, and when the list of
    /// matches or lobbies has changed.
    static void CloseLapsed();

    /// Where the focus goes when the last popup closes.
    static Control* LastSelection();
    static void SetLastSelection(Control* control);
    /// Of the area that popups have, in units.
    static float GetHeight();

    void Init() override;
    void DeInit() override;

private:
    friend PopupBase;

    static PopupBase* FindOpenPopup(const std::type_info& type, std::string_view identifier);
    void AddPopupToStack(PopupBase& popup);
    void RemoveLastPopupFromStack(PopupBase& popup);
    PopupScroller& GetScroller();
    void RefreshActive();
    void OnButtonDown(Buttons button);
    void OnButtonUp(Buttons button);
    void AdjustAvailableArea(float keyboardHeight);

    std::vector<Ref<PopupBase>> popupStack;
    std::map<std::string, std::vector<Ref<PopupBase>>> popupCache;
    std::vector<Ref<PopupScroller>> cachedScrollers;
    Ref<Control> lastSelection;
    Token mapBlock, cameraBlock; // as the first popup of the stack wished
    Subscription heardButtonsDown, heardButtons, heardKeyboard;
    double interruptedUntil = 0;
    bool isCancelLost = false;           // it went down before the popup in front took presses
    std::vector<Subscription> heardNews; // after which a question may have lapsed
};
