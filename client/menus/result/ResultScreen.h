#pragma once

#include "base/Event.h"
#include "base/Guid.h"
#include "base/Task.h"
#include "base/Token.h"
#include "client/core/events/SettingsEvents.h"
#include "client/menus/result/ResultHeaderContainer.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/screens/UIConstants.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Scroller.h"

#include <cstdint>
#include <vector>

class MatchResult;
class Template;
class TopScoreAndRankView;
struct ResultRow;
struct ResultStars;
struct ScoreDetails;
enum class Buttons : int32_t;

/// How the match went: a wreath, and beside it an account that is counted up row by row. It lies over everything of the level but
/// the popups, is none of the stack's screens, and stays until the player goes back to the menu.
///
///     ResultScreen::Show(hasWon, scoreDetails, winnerId);    // before the records are written: it compares with them
///
/// What it says is decided in MatchResult.h.
class ResultScreen final : public Kind<ResultScreen, UIBasicComponent>, public ISelectableContainer {
public:
    Ref<Image> bg;
    Ref<ResultHeaderContainer> headerContainer;
    Ref<Object> panel; // behind the rows
    Ref<Scroller> scroller;
    Ref<Box> container; // of the rows
    Ref<ButtonRow> buttonRow, serverConsentButtonRow, connectionInfoButtonRow, externalConnectionButtonRow;
    const Template *statsRowPrefab = nullptr, *starContainerPrefab = nullptr, *topScoreAndRankPrefab = nullptr;
    FIELDS_OF(ResultScreen, bg, headerContainer, panel, scroller, container, buttonRow, serverConsentButtonRow,
              connectionInfoButtonRow, externalConnectionButtonRow, statsRowPrefab, starContainerPrefab, topScoreAndRankPrefab)

    static inline Ref<ResultScreen> instance;

    /// Of the open match. The session may end right afterwards.
    static void Show(bool hasWon, const ScoreDetails& scoreDetails, uint8_t winnerId);
    static void Hide();
    static bool IsShowing() { return instance && instance->object.IsActiveInTree(); }

    /// Whether the score may go to the server: when the account has been counted up, or the player wants to go on before.
    static void AskToGoOnline();
    /// Stores the answer; after a yes it signs in and sends the score, also if the player goes on meanwhile.
    static Task<> AnswerServerConsent(bool approves);

    /// Null until a button has appeared.
    Control* DefaultSelectable() override { return defaultSelectable.Get(); }
    void SetDefaultSelectable(Control* control) override { defaultSelectable = control; }
    Control* CurrentSelectable() override { return currentSelectable.Get(); }
    void SetCurrentSelectable(Control* control) override { currentSelectable = control; }
    Control* GetDefaultSelectableOrFallback() override { return DefaultSelectable(); }
    Control* GetCurrentSelectableOrFallback() override;

    void Init() override;
    void Update() override;
    void OnDisabled() override;

private:
    void Open();
    Routine Present(MatchResult result, Guid gameId, bool isReplay, bool highscoreEnabled);
    void AddStatsRow(const ResultRow& data);
    void AddStarContainer(const ResultStars& stars);
    void AddWeeklyChallengeRankBadge();
    void AddRow(Object& row);
    /// Gives the seconds until the next one.
    float Reveal(Object& row);

    void OnButtonDown(Buttons button);
    void OnButtonUp(Buttons button);
    void OnSettingsUpdated(SettingsType type);
    void ReturnToMenu();
    bool AskWhatWaits();
    void AskForServerConsent();
    void ShowConnectionInfo();
    Task<> FixLogin();
    static void RetryUploadHighscore();

    std::vector<Ref<Object>> rows; // unseen until their turn, but in their places
    Ref<TopScoreAndRankView> weeklyChallengeRankBadge;
    double lastCovered = 0;    // by a popup or the curtain, or not open yet
    bool isAcceptOurs = false; // it went down while nothing lay over the result, nor just before
    bool wasMinimised = false;
    bool hasQuestion = false;            // whether to go online
    std::optional<UIDeepLinkData> wayOn; // to the highscores or the tournaments
    std::string externalLink;            // the page of a tournament's match
    Task<> presenting;
    Token mapBlock;
    std::vector<Subscription> heard;
    Ref<Control> defaultSelectable, currentSelectable;
};
