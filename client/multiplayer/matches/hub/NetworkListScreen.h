#pragma once

#include "client/multiplayer/matches/hub/INetworkScreen.h"
#include "client/ui/screens/UIScreenBase.h"
#include "stage/core/Template.h"

#include <map>

class ListNotice;
class MultiplayerSelectionScreen;
class PullToRefresh;
class Scroller;
class UISpacer;
struct ConnectionChangeEvent;

/// A list in the hub. It shows the hub around itself, loads when it is shown, connected or pulled down, and says what is wrong
/// while there is no connection. Its template starts from matches/Tab and stands before Hub in the start scene. Its class says
/// how to fetch and what the rows are:
///
///     Task<> LoadAsync(bool forceReload) override { if (forceReload || !HasThem()) co_await FetchThem(); }
///     Task<> BuildListAsync() override
///     {
///         const auto matches = co_await GetThem();
///         co_await UntilAtRest();
///         const Token filling = Refill();
///         if (!AddMessagesUnlessSignedIn()) co_return;
///         AddHeader("onlineview.yourturn");
///         for (const auto& match : matches) AddRow<GameInfoRow>(*rowTemplate, match.GameId.ToString()).SetData(match);
///     }
///
/// A row that is added under the same name again is the same row, so the list stays where it is and the focus on its match.
class NetworkListScreen : public UIScreenBase, public INetworkScreen {
public:
    std::string loadingKey = "firebaseservice.status.loading"; // the line while it connects
    std::string upToDateKey = "onlineview.uptodate";           // the banner after a pull
    bool isInHub = true;                                       // else it stands alone, without tabs and tray
    bool greetsWhileLoading = false;                           // with the line of loadingKey, until its first rows are there
    FIELDS_OF_DERIVED(NetworkListScreen, UIScreenBase, loadingKey, upToDateKey, isInHub, greetsWhileLoading)

    /// Connected, and the server has not switched its network off.
    static bool IsOnlineUsable();

    /// Fetches under the banner, and builds the list. Nothing while online play is not usable.
    void Reload(bool forceReload) { ReloadAsync(forceReload); }
    Task<> ReloadAsync(bool forceReload);
    /// The list or the start messages anew, from what is known; once, however often that is asked for in a frame.
    void RefreshUI() { isStale = true; }
    void SetScreenPadding(int topPadding);

    MultiplayerInfoRow& AddInfoRow() override;
    ButtonRow& AddButtonRow(std::string buttonText, UIButtonBase::ButtonAction action) override;
    void OnReconnectBackendAsync(int buttonId, const Pointer* pointer) override;
    void ClearList() override;

    void Show(bool instant) override;
    void Hide(bool instant) override;
    void OnScreenUpdated() override { UpdateNavigation(); }
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;

protected:
    /// Asks the server; where its pushes keep the list true, only the first time and when forced.
    virtual Task<> LoadAsync(bool forceReload) = 0;
    /// A newer build, or a message, ends these two at their next wait.
    virtual Task<> BuildListAsync() = 0;
    virtual Task<> AddStartMessages();
    /// Where keys and pad get to from the first row. Null for the way back.
    virtual Control* AboveList() const;

    /// For while it loads: no banner has to say then that it does.
    void ShowKnown();
    /// No row is pressed, and the list is not being dragged.
    Task<> UntilAtRest();
    /// Clears the list. When the token goes, so do the rows that were not added again, and keys and pad learn the new order.
    Token Refill();
    /// The checklist or the line that it connects. True when neither is needed, and rows from the server may follow.
    bool AddMessagesUnlessSignedIn();
    /// In the place of rows that the server has not told, and of which nothing older is known: why, and the way to ask again.
    void AddFailure();
    /// The same where no other row is.
    void ShowFailure();
    /// The key may be a finished text. All but the list's first get room above them.
    void AddHeader(const std::string& key);
    /// T lies on the template's top or on its first child; keys and pad reach it if it is an IListCellNavigation.
    template<class T> T& AddRow(const Template& from, const std::string& name)
    {
        Object& row = PlaceRow(from, name);
        return *(row.Get<T>() ? row.Get<T>() : row.Children().front()->Get<T>());
    }
    size_t RowCount() const { return rows.size(); }
    void UpdateNavigation();

    MultiplayerSelectionScreen& Hub() const;
    Ref<LoginDetails> loginDetails;
    Ref<ListNotice> notice;          // every refill hides it
    std::vector<Subscription> heard; // while it is shown

private:
    struct Row {
        std::string name;
        Ref<Object> object;
    };

    Object& PlaceRow(const Template& from, const std::string& name);
    void FinishList();
    Control* FocusWithoutRows() const;
    void KeepFocus();
    bool IsAtRest() const;
    Task<> Rebuild();
    void OnBackendConnectionChanged(ConnectionChangeEvent change);
    Task<> OnRefreshGames();

    Ref<Object> container;
    Ref<Scroller> scroller;
    Ref<PullToRefresh> refresher;
    Ref<UISpacer> tabRoom;
    std::vector<Row> rows;
    std::map<std::string, Ref<Object>> formerRows; // during a refill
    bool isStale = false;
    bool isRefilling = false;
    bool isMarkInView = false;     // as the refill began
    Ref<Control> provisionalFocus; // where it was put before the server's rows were there
    Task<> building;
    Token pullBanner;
};
