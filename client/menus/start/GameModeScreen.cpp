/*
 * Runs the menu in which a player picks a game mode or the tutorial. Init connects the cards and
 * the tutorial button; a click on a card loads the settings last saved for that mode, hands them
 * to GameManager as preliminary settings and opens the tribe selector. The tutorial skips that
 * screen and creates its match from fixed settings. Whenever the screen is shown or updated, the
 * cards are spread over rows or a single column, laid out, and then scaled to the window.
 */
#include "client/menus/start/GameModeScreen.h"

#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/GameManager.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/menus/start/MatchCreation.h"
#include "client/menus/start/ServerNotices.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientBase.h"
#include "client/ui/screens/ScalingUtils.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/TextLocalizer.h"
#include "logic/model/GameSettings.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/layout/Sizes.h"
#include "stage/canvas/text/Label.h"

// ---- A card

void GamemodeButton::SetGamemode(int index)
{
    // An index outside the list throws here, before anything on the card has changed.
    const GamemodeButtonData& data = gamemodeData.at(static_cast<size_t>(index));
    // GetGameMode reads this index, so the card's texts and its mode change together.
    selectedGamemode = index;
    SetKey(data.headerKey);
    description->SetKey(data.descriptionKey);
    icon->SetSprite(data.icon);
}

void GamemodeButton::UpdateColors()
{
    UITextButton::UpdateColors();
    // The description follows the label's color for the current state at 85 percent opacity. It
    // may not be set yet when colors are updated, hence the check.
    if (description) description->TextComponent().SetTint(GetColorForState(labelColorStates).WithAlpha(0.85f));
}

// ---- The screen

void GameModeScreen::Init()
{
    UIScreenBase::Init();
    // The handler is chosen once, from the mode the card has now. A later SetGamemode would change
    // the texts but not what a click does.
    for (const Ref<GamemodeButton>& button : buttons) {
        const GameMode mode = button->GetGameMode();
        if (mode == GameMode::Perfection) button->OnClickedSignal.Add(*this, &GameModeScreen::OnPerfection);
        if (mode == GameMode::Domination) button->OnClickedSignal.Add(*this, &GameModeScreen::OnDomination);
        if (mode == GameMode::Custom) button->OnClickedSignal.Add(*this, &GameModeScreen::OnCustom);
    }
    // StartTutorial does not ask by itself, so it is handed to AskBeforeReplacing instead of being
    // connected directly.
    tutorialButton->OnClickedSignal.Add(*this, [] { AskBeforeReplacing(&GameModeScreen::StartTutorial); });
}

void GameModeScreen::Show(bool instant)
{
    // A session from an earlier match is reset before the menu appears; there may be none.
    if (ClientBase* const session = GameManager::Client()) session->Reset();
    UIScreenBase::Show(instant);
    StartSceneBg::SetBright(true);
    UpdateListLayout();
}

// Can run repeatedly, since cards that already hang in the right place are left alone.
void GameModeScreen::UpdateListLayout()
{
    const bool isWide = ScalingUtils::IsWideScreen();
    for (int i = 0; const Ref<GamemodeButton>& button : buttons) {
        // With two cards in a row, cards 0 and 1 go to row 0 and card 2 to row 1. The row is
        // looked up in a narrow window too, so there must be enough rows in both cases, or at()
        // throws.
        Object& row = horizontalLists.at(static_cast<size_t>(i / hMaxNum))->object;
        if (isWide) row.SetActive(true);
        Object& parent = isWide ? row : verticalList->object;
        // In the column a card is inserted at its own index, which keeps the order of the buttons.
        if (button->object.Parent() != &parent) button->object.SetParent(&parent, Keep::Local, isWide ? -1 : i);
        ++i;
    }
    // The rows are switched off after the loop, when the cards have moved out of them; otherwise
    // the cards would be hidden along with their rows.
    if (!isWide)
        for (const Ref<Box>& row : horizontalLists) row->object.SetActive(false);
    // Has to come before FitIntoWindow, which reads the size that this layout produces.
    Layout::Now(*verticalList);
    FitIntoWindow();
}

/// The cards shrink as long as their texts can be read; from there on they scroll.
void GameModeScreen::FitIntoWindow()
{
    constexpr float LEGIBLE = 11;
    const auto sizeOf = [](const Ref<GamemodeButton>& button) { return button->description->TextComponent().ShownFontSize(); };
    // The scale at which the smallest description reaches the legible size: 11 / 16 = 0.6875 for a
    // font of 16. There must be at least one button, since the result of the search is
    // dereferenced.
    const float legible = LEGIBLE / sizeOf(*std::ranges::min_element(buttons, {}, sizeOf));

    // The list needs a parent with Sizes and a Scroller above it; neither is checked.
    Object& room = *verticalList->object.Parent();
    const Vec2 view = room.Above<Scroller>()->object.Get<Box>()->Local().Size(), needed = verticalList->Local().Size();
    // Height may shrink the cards down to the legible scale, width even further, and nothing
    // enlarges them. If 1000 units are needed and legible is 0.6875, a view of 800 gives 0.8, and
    // a view of 500 stops at 0.6875.
    const float scale = std::min({1.0f, view.x / needed.x, std::max(view.y / needed.y, legible)});
    verticalList->object.SetScale(scale);
    // The room is at least as high as the view. In the second case above it becomes 687.5 in a
    // view of 500, and the difference is scrolled.
    room.Get<Sizes>()->SetPreferred({-1, std::max(view.y, needed.y * scale)});
}

void GameModeScreen::OnPerfection()
{
    std::string message;
    // Missing highscores do not block the mode. The call may fill in the message, which is shown
    // after the next screen has been opened.
    const bool hasHighscores = GameManager::GetVersioningInfoHolder().IsHighscoreEnabled(&message);
    OnGameMode(GameMode::Perfection);
    if (!hasHighscores) ServerNotices::Show("versioning.highscores.title", message, "versioning.highscores");
}

void GameModeScreen::OnGameMode(GameMode gameMode)
{
    GameSettings settings;
    GameSettingsExtensions::TryLoadFromDisk(settings, GameType::SinglePlayer, gameMode);
    // Type and mode are set after loading, so they hold whatever the file contained or whether it
    // could be read.
    settings.gameType = GameType::SinglePlayer;
    settings.SetBaseGameMode(gameMode);
    settings.SetRulesGameMode(settings.rulesGameMode); // Custom has loaded no rules
    // Must precede ShowScreen, so that the settings are in place when the tribe selector opens.
    GameManager::SetPreliminaryGameSettings(settings);
    UIManager::Instance->ShowScreen(Screens::TribeSelector);
    GameManager::GetAnalyticsManager().SendEvent("game_mode_choose", {{"game_mode", AnalyticsHelpers::NameOf(gameMode)}});
}

void GameModeScreen::StartTutorial()
{
    SettingsUtils::IsFirstTime.Set(false);
    // Starts from fresh settings rather than saved ones, so earlier choices do not leak into the
    // tutorial.
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Tutorial);
    settings.mapPreset = MapPreset::Lakes;
    settings.opponentCount = 1;
    settings.difficulty = BotDifficulty::Easy;
    GameManager::SetPreliminaryGameSettings(settings);
    GameManager::SetStartingTribe(TribeData::Type::Zizerazo);
    GameManager::SetStartingTribeMix(TribeData::Type::None);
    GameManager::SetStartingSkin(SkinType::Default);
    // The creating function is passed without arguments, so settings, tribe, tribe mix and skin
    // must all have been handed to GameManager before this.
    CreateMatchBehindCurtain(&GameManager::CreateSinglePlayerGame);
}
