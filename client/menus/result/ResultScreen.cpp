/*
 * Runs the screen at the end of a match. Show builds the MatchResult while the match is still
 * there, Open hides the current screen and takes over the input, and the routine Present waits for
 * online rankings, fills the header and uncovers the rows one after another. All rows are added
 * transparent first and then revealed by a timetable. ReturnToMenu is the way out, but puts a
 * waiting consent question first. The input block, the listeners and the silenced alerts last
 * until OnDisabled gives them back.
 */
#include "client/menus/result/ResultScreen.h"

#include "backend/client/BackendAdapter.h"
#include "client/assets/audio/AudioManager.h"
#include "client/competitive/account/ServerPages.h"
#include "client/competitive/weekly/TopScoreAndRankController.h"
#include "client/competitive/weekly/TopScoreAndRankView.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/GameManager.h"
#include "client/core/events/InputEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/menus/consent/ServerConsentContainer.h"
#include "client/menus/result/MatchResult.h"
#include "client/menus/result/ResultHeaderContainer.h"
#include "client/menus/result/StatsRow_Obsolete.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/LoginManager.h"
#include "client/platform/NativeHelpers.h"
#include "client/session/ClientBase.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/PopupScroller.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/widgets/Stars.h"
#include "logic/model/GameState.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/core/Template.h"
#include "stage/core/Waits.h"
#include "stage/draw/Window.h"

namespace {

constexpr float FIRST_ROW_DELAY = 0.2f, ROW_TIME = 0.6f, STARS_TIME = 1.2f, FADING = 0.2f;

std::string NameInResult(const PlayerState& player)
{
    // The session's data comes first; the name stored in the match serves where the session knows
    // nothing of the player.
    const PlayerData* const data = GameManager::Client()->TryGetPlayerData(player.Id);
    return data ? PlayerDataExtensions::GetPresentableName(*data) : PlainName(PlayerDataExtensions::NameOrNone(player.UserName));
}

std::optional<UIDeepLinkData> WayOnFrom(const GameState& state, bool highscoreEnabled)
{
    // The order decides: a weekly challenge or a build without a server leads nowhere special, and
    // highscores go before the tournament screen. No value means the plain menu.
    if (state.Settings.gameType == GameType::WeeklyChallenge || !SystemManager::HasServer()) return std::nullopt;
    if (highscoreEnabled) return UIDeepLinkData{Screens::Highscore, static_cast<int32_t>(GameManager::LocalPlayer()->tribe)};
    if (state.Settings.gameType == GameType::Competitive) return UIDeepLinkData{Screens::TournamentScreen};
    return std::nullopt;
}

/// The server may still be working out the ratings when it is first asked.
Task<std::optional<GameSummaryViewModel>> FetchSummary(Guid gameId, bool isReplay)
{
    constexpr float PATIENCE = 1;
    std::optional<GameSummaryViewModel> summary;
    if (isReplay && (summary = GameManager::GetReplaysManager().GetCurrentReplaySummary())) co_return summary;
    const GameSummaryViewModel* const known = GameManager::GetRemoteGameDataManager().TryGetGameSummaryViewModel(gameId);
    // A known summary without a result is of no use for ratings, so the server is asked again.
    if (known && known->Result) co_return *known;
    // Held until the coroutine ends or is stopped, whichever return it takes.
    const Token loader = NetworkUtils::HoldLoader();
    for (int attempt = 0; attempt < 2 && GameManager::Instance()->backend; ++attempt) {
        if (attempt > 0) co_await Delay(PATIENCE);
        const auto response = co_await GameManager::Instance()->backend->GetGameSummaryViewModelByIdAsync(gameId);
        if (response.Success) summary = response.Data;
        // Only a summary that still lacks its result is worth a second try, one second later. A
        // failed first request ends the loop with nothing, and a failed second one keeps the
        // summary of the first.
        if (!summary || summary->Result) break;
    }
    co_return summary;
}

void PlayResultMusic(bool hasWon)
{
    constexpr auto THEME = AudioManager::AudioSourceTypes::ThemeMusic;
    // The voice may still be set to loop from the theme, and the closing piece should sound once.
    if (Voice* const voice = AudioManager::GetAudioSource(THEME)) voice->loop = false;
    AudioManager::Play(THEME, hasWon ? AudioManager::musicData.Win : AudioManager::musicData.Loss);
}

/// Above the emblem, and not in the middle, where the cards would lie over the account.
void TellOfRecords(const ResultStars& stars, const Box& emblem)
{
    constexpr float TOP = -8;
    // Anchors are fractions of the window, and a shift of 0 means the middle. An emblem centred at
    // 480 of 1600 gives 0.3 - 0.5 = -0.2, so the container spans -0.2 to 0.8 and its middle lies
    // at 0.3.
    const float shift = emblem.World().Center().x / Window::Size().x - 0.5f;
    NotificationManager::instance->notificationContainer->SetAnchors({shift, 0}, {1 + shift, 1});
    NotificationManager::instance->endPosY = TOP;
    if (stars.isNewTopResultForTribe)
        NotificationManager::Notify(Localization::Get("endscreen.topresult"), Localization::Get("endscreen.topresult.title"));
    if (stars.isNewBestAcrossAllTribes)
        NotificationManager::Notify(Localization::Get("endscreen.personal"), Localization::Get("endscreen.personal.title"));
}

bool IsResultCovered() { return PopupManager::PopupShowing() || UIBlackFader::IsShowing(); }

} // namespace

// ---- Its life

void ResultScreen::Init()
{
    UIBasicComponent::Init();
    instance = this;
    object.SetActive(false);
    buttonRow->buttonComp->OnClickedSignal.Add(*this, &ResultScreen::ReturnToMenu);
    serverConsentButtonRow->buttonComp->OnClickedSignal.Add(*this, &ResultScreen::AskForServerConsent);
    connectionInfoButtonRow->buttonComp->OnClickedSignal.Add(*this, &ResultScreen::ShowConnectionInfo);
    // The link is read at the click, not here, since Present learns it only with the summary.
    externalConnectionButtonRow->buttonComp->OnClickedSignal.Add(*this, [this] { NativeHelpers::OpenURL(externalLink); });
}

void ResultScreen::Show(bool hasWon, const ScoreDetails& scoreDetails, uint8_t winnerId)
{
    // Before Init there is nothing to show, and a second call during a running result is ignored,
    // so the rows are not built twice.
    if (!instance || IsShowing()) return;
    const ClientBase& session = *GameManager::Client();
    const GameState& state = *GameManager::GetGameState();
    const bool highscoreEnabled = GameModeUtils::HighscoreEnabled(state.Settings.baseGameMode) &&
                                  GameManager::GetVersioningInfoHolder().IsHighscoreEnabled();
    // Built before Open and Present, as it needs the live state, the local player and the records
    // as they were before this match.
    MatchResult result(state, *GameManager::LocalPlayer(), hasWon, scoreDetails, winnerId, &NameInResult);
    instance->Open();
    instance->wayOn = session.IsReplay() ? std::nullopt : WayOnFrom(state, highscoreEnabled);
    const bool leadsToHighscores = instance->wayOn && instance->wayOn->screen == Screens::Highscore;
    instance->buttonRow->buttonComp->SetKey(leadsToHighscores ? "endscreen.showhiscore" : "endscreen.done");
    // The routine outlives this call and perhaps the match, so result and id are handed over by
    // value. Keeping it in a member lets ReturnToMenu stop it.
    instance->presenting = instance->Present(std::move(result), session.CurrentGameId(), session.IsReplay(), highscoreEnabled);
}

void ResultScreen::Hide()
{
    if (!IsShowing()) return;
    instance->object.SetActive(false);
    // Brings back the screen that Open has hidden.
    UIManager::Instance->ShowScreen(UIManager::Instance->CurrentScreen());
}

void ResultScreen::Open()
{
    constexpr float VEIL = 0.9f;
    NotificationManager::HideAlert();
    NotificationManager::HideNotifications(); // of the last turn, which would lie over the emblem
    NotificationManager::SetSilenceAlerts(true);
    if (UIScreenBase* const screen = UIManager::Instance->GetCurrentScreen()) screen->SetShowing(false, true);
    UIEvents::OnScreenOpen.Raise(Screens::None); // the bars go with their screen
    // An open popup keeps its selection; otherwise nothing of the hidden screen may stay selected.
    if (!PopupManager::PopupShowing()) UINavigationManager::Select(nullptr);
    mapBlock = InputManager::Block(InputManager::GameInputs);

    // The four button rows belong to the screen and are used again, so they are only switched off
    // below. Rows made from templates are destroyed, and the list is empty before the first of
    // them goes.
    for (const Ref<Object>& row : std::exchange(rows, {}))
        if (!row->Get<ButtonRow>()) row->Destroy();
    for (Object* const part : {&headerContainer->object, &buttonRow->object, &serverConsentButtonRow->object,
                               &connectionInfoButtonRow->object, &externalConnectionButtonRow->object})
        part->SetActive(false);
    defaultSelectable = currentSelectable = nullptr;
    isAcceptOurs = hasQuestion = false;
    // Counts as covered at the start, so an Accept pressed in the very moment of opening does not
    // leave the result.
    lastCovered = Frame::Time();
    externalLink.clear();
    panel->SetActive(false); // until its first row
    object.SetActive(true);
    for (const Ref<PopupBase>& popup : PopupManager::OpenPopups()) popup->scroller->SetBgEnabled(true);
    bg->SetAlpha(0);
    FadeTo(*bg, VEIL, FADING);

    // The tokens keep the listeners alive, and clearing the list in OnDisabled ends them all.
    heard.push_back(InputEvents::OnButtonDown.Add(*this, [this](Buttons button) { OnButtonDown(button); }));
    heard.push_back(InputEvents::OnButtonUp.Add(*this, [this](Buttons button) { OnButtonUp(button); }));
    heard.push_back(SettingsEvents::OnSettingsUpdated.Add(*this, [this](SettingsType type) { OnSettingsUpdated(type); }));
}

void ResultScreen::Update()
{
    // The exchange stores the new state and gives the old one, so this is true in the single frame
    // in which the window comes back. The player may have signed in meanwhile.
    if (std::exchange(wasMinimised, Window::IsMinimised()) && !wasMinimised) RetryUploadHighscore();
    if (IsResultCovered()) lastCovered = Frame::Time();
}

void ResultScreen::OnDisabled()
{
    // At shutdown the game manager may be gone before this object. The callbacks hold a badge of
    // this screen, so they must not outlast it.
    if (GameManager::Instance()) GameManager::GetWeeklyChallengeModel().ClearCallbacks();
    heard.clear();
    mapBlock.End();
    NotificationManager::SetSilenceAlerts(false);
}

// ---- Row by row

Routine ResultScreen::Present(MatchResult result, Guid gameId, bool isReplay, bool highscoreEnabled)
{
    if (result.isOnline) {
        constexpr double PATIENCE = 5;
        auto fetching = FetchSummary(gameId, isReplay);
        // Stops the request when the wait runs out, and also when the whole routine is stopped in
        // the middle of it.
        const Token endsWithTheWait([&fetching] { fetching.Stop(); });
        // Polls each frame instead of awaiting the request, because an unanswered one would hold
        // up the result for longer than five seconds.
        for (const double end = Frame::Time() + PATIENCE; !fetching.IsDone() && Frame::Time() < end;) co_await NextFrame();
        std::optional<GameSummaryViewModel> summary;
        if (fetching.IsDone()) summary = co_await fetching;
        // After a timeout Rank gets null and ranks by the match's own scores. It must run before
        // the header is shown, as an online header is empty until then.
        result.Rank(summary ? &*summary : nullptr, AccountManager::PlayerAccountId());
        if (summary && summary->GameContext && summary->GameContext->ExternalMatchId)
            externalLink = ServerPages::OfMatch(*summary->GameContext->ExternalMatchId);
    }
    headerContainer->Show(result.header);
    // Takes victory from the header, not from the argument of Show, since Rank may have decided it
    // just now.
    PlayResultMusic(result.header.hasWon);

    // The order of these additions is the order on the screen and that of the reveal.
    for (const ResultRow& row : result.rows) AddStatsRow(row);
    if (result.header.isWeeklyChallenge && !isReplay) AddWeeklyChallengeRankBadge();
    if (result.stars) AddStarContainer(*result.stars);
    AddRow(buttonRow->object);
    if (!externalLink.empty()) AddRow(externalConnectionButtonRow->object);
    if (highscoreEnabled && !SettingsUtils::HasServerConsent.Get()) AddRow(serverConsentButtonRow->object);
    const BackendAdapter* const backend = GameManager::Instance()->backend;
    if (backend && !backend->IsAuthenticated() && !GameManager::CanBeAuthenticated()) AddRow(connectionInfoButtonRow->object);

    // Each wait ends a little late, so the rows keep to a plan that is made once.
    double next = Frame::Time() + static_cast<double>(FIRST_ROW_DELAY);
    // With FIRST_ROW_DELAY 0.2 and ROW_TIME 0.6 the rows are due at 0.2, 0.8 and 1.4 seconds. If
    // the second comes at 0.85, the wait for the third is 0.55, so delays do not add up.
    for (const Ref<Object>& row : rows) {
        co_await Delay(static_cast<float>(next - Frame::Time()));
        panel->SetActive(true);
        // A row switched off in the meantime, like the consent row after the player has agreed, is
        // passed over and costs no time.
        if (row->IsActive()) next += static_cast<double>(Reveal(*row));
    }
    co_await Delay(static_cast<float>(next - Frame::Time()));
    // Only now are all rows out, so neither notes nor the question below disturb the count. A
    // replay sets no records.
    if (result.stars && !isReplay) TellOfRecords(*result.stars, headerContainer->rectTransform());
    AskWhatWaits();
}

void ResultScreen::AddRow(Object& row)
{
    // The button rows come here again with each result and keep the group from the first time.
    Group& group = row.Get<Group>() ? *row.Get<Group>() : row.Add<Group>();
    // Transparent but active, so the row takes its room in the layout at once and the list does
    // not grow while it is revealed. Until Reveal undoes these three settings it can be neither
    // seen nor pressed.
    group.SetAlpha(0);
    group.SetInteractive(false);
    group.SetCatchesPointer(false);
    row.SetParent(&container->object);
    row.SetActive(true);
    rows.emplace_back(&row);
}

void ResultScreen::AddStatsRow(const ResultRow& data)
{
    StatsRow_Obsolete& row = statsRowPrefab->Make(container->object).Add<StatsRow_Obsolete>();
    row.ValueFormat = data.valueFormat;
    row.SetDescription(data.info);
    row.SetBgVisible(data.face.has_value());
    // For a rating the second number is the one before the match: 1530 with a change of +30 gives
    // 1500. Other rows get 0.
    row.SetStatsValueInteger(data.value, data.eloChange ? data.value - *data.eloChange : 0);
    if (data.isTotal) row.ShowAsTotal();
    // The player's own avatar goes before the tribe's face, and then only the colour of the face
    // is used, for the background.
    if (data.avatar) {
        row.SetAvatarState(*data.avatar);
        row.ShowIconBackground(data.face.has_value(), ColorUtil::ColorFromInt(data.face ? data.face->color : 0));
    } else if (data.face)
        row.SetPlayerInfo(
            {data.face->tribe, data.face->skin, SpriteData::SpecialFaceIcon::tribe, ColorUtil::ColorFromInt(data.face->color)});
    if (const std::optional<int32_t> change = data.eloChange) {
        row.EnableEloButton();
        // A loss brings its own minus sign, so only a gain needs one added; no change is a plain
        // white 0.
        row.SetSmallStatsValue(Format(*change > 0 ? "+{0}" : "{0}", *change), *change > 0   ? Color{0, 1, 0}
                                                                              : *change < 0 ? Color::Named("TooDear")
                                                                                            : WHITE);
    }
    row.SetStatsName(data.header);
    row.SetStatsValue("0"); // so that it has its height already
    AddRow(row.object);
}

void ResultScreen::AddStarContainer(const ResultStars& stars)
{
    StarContainer& row = *starContainerPrefab->Make(container->object).Get<StarContainer>();
    row.Init();
    row.gameMode = stars.mode;
    row.aboveAllStarsMessageKey.clear();
    row.belowAllStarsMessageKey = stars.nextStarKey;
    row.SetPreviousScore(stars.previousScore);
    row.SetScore(stars.score);
    AddRow(row.object);
}

void ResultScreen::AddWeeklyChallengeRankBadge()
{
    Object& row = topScoreAndRankPrefab->Make(container->object);
    // The badge is still hidden inside its row, so the search has to include hidden objects.
    // Reveal switches it on.
    TopScoreAndRankView& badge = *row.Below<TopScoreAndRankView>(Hidden::Include).front();
    weeklyChallengeRankBadge = badge;
    TopScoreAndRankController::SetupEmpty(badge);
    // The figures may arrive before or after the row is revealed, so the badge starts out empty
    // and is filled once by this callback.
    GameManager::GetWeeklyChallengeModel().onEndScreenHighscoreData.AddOneShot(
        badge, [&badge](WeeklyChallengeModel::EndScreenHighscoreData data) {
            const AvatarState* const avatar = AccountManager::GetAvatarState();
            if (!IsShowing()) return;
            // A score below 1 means that there is none to rank, and nothing is counted up.
            if (data.score < 1) return TopScoreAndRankController::SetNoScore(badge, avatar, false);
            TopScoreAndRankController::SetTopScoreAndRank(badge, data.score, data.rank, avatar, true, PromotionState::None, true);
            badge.AnimateCountUp(data.scorePrev, data.score, data.rankPrev, data.rank, data.promotionState);
        });
    AddRow(row);
}

float ResultScreen::Reveal(Object& row)
{
    // Relies on AddRow having given the row its group. The return value is the time the row needs
    // before the next may follow.
    Group& group = *row.Get<Group>();
    group.SetInteractive(true);
    group.SetCatchesPointer(true);
    FadeTo(group, 1, FADING);
    scroller->BringIntoView(*row.Get<Box>());
    if (weeklyChallengeRankBadge && weeklyChallengeRankBadge->object.IsBelow(row)) weeklyChallengeRankBadge->SetActive(true);

    if (StarContainer* const stars = row.Get<StarContainer>()) {
        // Stars take longer than a plain row, hence their own time and the early return, which
        // also skips the sounds below.
        stars->Animate(1, 0);
        return STARS_TIME;
    }
    if (StatsRow_Obsolete* const stats = row.Get<StatsRow_Obsolete>()) {
        AudioManager::PlaySFX(SFXTypes::Coin4);
        stats->CountUp();
    } else
        AudioManager::PlaySFX(SFXTypes::RewardEnd);

    if (&row == &buttonRow->object) {
        // Until this row appears there is no default selection, so the player cannot leave by a
        // button he does not see yet.
        defaultSelectable = buttonRow->GetMainSelectable();
        // Under a popup the selection is not taken away; the button is noted as the one to return
        // to when the popup closes.
        IsResultCovered() ? PopupManager::SetLastSelection(DefaultSelectable())
                          : UINavigationManager::Select(DefaultSelectable());
        // The cursor has waited on the first row, where there is nothing to press.
        OmnicursorController& cursor = QuennoriaInput::Omnicursor();
        // Moves the cursor only if it still rests on the first row, so a player who has steered it
        // elsewhere keeps his place.
        if (cursor.CurrentAffix().Transform == rows.front()) cursor.AffixToUIElement(defaultSelectable->object.Get<Box>());
    }
    return ROW_TIME;
}

// ---- What the player does

Control* ResultScreen::GetCurrentSelectableOrFallback()
{
    // Falls back step by step: the current control if still valid, then the default one, then the
    // first row if it can be used. While the rows are still coming this may be null.
    if (UINavigationManager::IsValidSelectable(CurrentSelectable())) return CurrentSelectable();
    if (DefaultSelectable() || rows.empty()) return DefaultSelectable();
    Control* const firstRow = rows.front()->Get<Control>();
    return firstRow && firstRow->IsUsable() ? firstRow : nullptr;
}

void ResultScreen::OnButtonDown(Buttons button)
{
    if (button != Buttons::Accept) return;
    // One Return too many would leave the result for good, so none counts for a moment after a popup, also one that was answered.
    const bool wasCovered = Frame::Time() < lastCovered + double(PopupBase::surpriseSeconds);
    // Remembers whether the press began on this screen; OnButtonUp acts only on a press and
    // release that both belong here.
    isAcceptOurs = !IsResultCovered() && !wasCovered;
}

void ResultScreen::OnButtonUp(Buttons button)
{
    if (button != Buttons::Accept) return;
    // Clears the mark at each release, so one press can leave the screen once at most.
    const bool isOurs = std::exchange(isAcceptOurs, false);
    const Control* const focused = Focus::Selected();
    // Another focused control, such as the consent button, handles its own Accept, and so does a
    // popup.
    if (IsResultCovered() || (isOurs && focused && focused != buttonRow->GetMainSelectable())) return;
    // Eaten even when the press was not ours: one that began in a popup must not trigger the
    // focused button on release. When it is ours, this keeps the button from acting a second time
    // beside ReturnToMenu.
    InputManager::EatButton("Accept");
    if (isOurs) ReturnToMenu();
}

void ResultScreen::ReturnToMenu()
{
    // A waiting question holds the player back once. Asking clears the mark, so the next attempt
    // gets through.
    if (AskWhatWaits()) return;
    // The routine and the tweens work on rows and header, so they end before the menu takes over.
    presenting.Stop();
    headerContainer->ClearAllTweens();
    for (const Ref<Object>& row : rows)
        for (const Component* const part : row->GetAll<Component>()) StopTweens(*part);
    if (wayOn) UIManager::SetQueuedDeeplink(wayOn);
    GameManager::ReturnToMenu();
}

// ---- The highscore

void ResultScreen::RetryUploadHighscore()
{
    ClientBase* const session = GameManager::Client();
    // Does nothing without a session, a match state or the means to sign in, so callers need not
    // check first.
    if (session && session->GetGameState() && GameManager::CanBeAuthenticated()) session->UploadHighscore();
}

void ResultScreen::AskToGoOnline()
{
    // Only leaves a mark. The popup follows when the last row is out or when the player wants to
    // leave, whichever comes first.
    if (IsShowing()) instance->hasQuestion = true;
}

bool ResultScreen::AskWhatWaits()
{
    // The mark is cleared even where no popup follows, as when an answer has been stored in the
    // meantime.
    if (!std::exchange(hasQuestion, false) || SettingsUtils::HasServerConsentKey()) return false;
    PopupManager::GetServerConsentPopup(&ResultScreen::AnswerServerConsent).Show();
    return true;
}

Task<> ResultScreen::AnswerServerConsent(bool approves)
{
    // The sign-in is started first and awaited last, so that the upload can be queued while the
    // match is still there.
    const Task<> signIn = ServerConsentContainer::SetHasServerConsentAndLogin(approves, false);
    ClientBase* const session = GameManager::Client();
    if (approves && IsShowing() && session && session->GetGameState()) session->UploadHighscore(); // it waits for the sign-in
    co_await signIn;
}

void ResultScreen::ShowConnectionInfo()
{
    const std::string service = Localization::Get(SystemManager::IsAndroid() ? "gameservice.android" : "gameservice.ios");
    const std::function<void()> fix = [this] { FixLogin(); };
    PopupManager::GetBasicPopup({Localization::Get("onlineview.login.ios", service),
                                 Localization::Get("onlineview.login.ios.info", service),
                                 {{"buttons.back"}, {"onlineview.fixit", PopupButtonData::States::Selected, fix}}})
        .Show(InputManager::GetInputPosition());
}

Task<> ResultScreen::FixLogin()
{
    // The upload is tried after the login has ended, whatever came of it; RetryUploadHighscore
    // does its own checks.
    co_await GameManager::GetLoginManager().LoginAsync(false, true);
    RetryUploadHighscore();
}

void ResultScreen::AskForServerConsent()
{
    // A refusal is dropped here and not stored, so the row stays and the player may still change
    // his mind.
    PopupManager::GetServerConsentPopup([](bool approves) {
        if (approves) AnswerServerConsent(true);
    }).Show(InputManager::GetInputPosition());
}

void ResultScreen::OnSettingsUpdated(SettingsType type)
{
    // Consent may be given here or in a popup, so the row follows the setting and not the click.
    if (type != SettingsType::ServerConsent || !SettingsUtils::HasServerConsent.Get()) return;
    serverConsentButtonRow->object.SetActive(false);
    // The selection may be on the row that has just vanished. Before the button row is revealed,
    // this selects nothing.
    UINavigationManager::Select(DefaultSelectable());
}
