/*
 * Fills the tribe screen, opens the popup for a pressed tribe and carries the pick to where the
 * match type needs it. The rows are built for one version of the game data and rebuilt when
 * another comes into force. Settings are read through SettingsInForce, which a lobby visit
 * replaces until the screen is disabled. A click or a finished mix leads to the popup, its pick
 * button to OnPickTribe, and from there to the setup screen, the next person or the opener's
 * callback.
 */
#include "client/menus/tribes/TribeSelectorScreen.h"

#include "base/Log.h"
#include "base/Text.h"
#include "client/assets/PrefabManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/assets/preview/UIWorldPreviewData.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/menus/setup/GameSetupRows.h"
#include "client/menus/setup/SetupRequests.h"
#include "client/menus/setup/SetupTexts.h"
#include "client/menus/start/MatchCreation.h"
#include "client/menus/tribes/SelectTribePopup.h"
#include "client/menus/tribes/SettingsInForce.h"
#include "client/menus/tribes/TribeSections.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/buttons/FocusFrame.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/model/players/PlayerDataUtils.h"
#include "stage/canvas/Group.h"
#include "stage/core/Template.h"

namespace {

constexpr float MENU_MUSIC_FADE = 0.6f;

// Undoes what opening a tribe's popup did to the sound: tribe music and ambience fade out while
// the theme returns to full volume.
void RestoreMenuAudio()
{
    using Source = AudioManager::AudioSourceTypes;
    AudioManager::FadeAudioSource(Source::TribeMusic, 0, MENU_MUSIC_FADE);
    AudioManager::FadeAudioSource(Source::Ambience, 0, MENU_MUSIC_FADE);
    AudioManager::FadeAudioSource(Source::ThemeMusic, 1, MENU_MUSIC_FADE);
}

int32_t DataVersionInForce()
{
    // A loaded game decides by its own version, so its tribes come from the data it was made with.
    // Without one, the current game version counts.
    const GameState* const state = GameManager::GetGameState();
    return VersionManager::GetGameLogicDataVersionFromGameVersion(state ? state->Version : VersionManager::GAME_VERSION);
}

const GameLogicData& RulesInForce() { return *QuennoriaDataManager::GetGameLogicData(DataVersionInForce()); }

/// So that the first press on a tribe waits for no file.
void ReadWhatThePopupShows()
{
    PopupManager::GetSelectTribePopup();
    UIWorldPreviewData::Get();
    PrefabManager::GetPrefab(UnitData::Type::Warrior, TribeData::Type::None, SkinType::Default);
}

GameType PreparedType() { return GameManager::PreliminaryGameSettings().gameType; }

/// 0 while there is nobody else.
int32_t CountPlayers()
{
    if (const GameState* const state = GameManager::GetGameState()) return state->PlayerCount();
    const PlayerSlots& seats = SettingsInForce().players;
    // Outside a multiplayer match in preparation, the seats are the players. In preparation only
    // the invited are counted, plus the one who invites: two invited make 3, none make 0.
    if (PreparedType() != GameType::Multiplayer || VisitedSettings::AreInForce()) return seats.Count();
    int32_t invited = 0; // to a lobby that is still to be made
    seats.ForEach([&](const Guid&, const PlayerData& seat) { invited += SetupRequests::IsInvited(seat); });
    return invited ? invited + 1 : 0;
}

std::string OverviewOfMatch()
{
    // Other match types get an empty overview.
    const GameType type = PreparedType();
    if (type != GameType::PassAndPlay && type != GameType::Multiplayer && type != GameType::Competitive) return {};
    return SetupTexts::Overview(SettingsInForce(), CountPlayers());
}

GameSettings SettingsOf(const LobbyGameViewModel& lobby)
{
    GameSettings settings;
    // The skins are this player's own choice; the rest is taken from the lobby.
    settings.selectedSkins = OwnOnlineSettings().selectedSkins;
    settings.ApplyLobbySettings(lobby);
    if (lobby.Participators)
        for (const ParticipatorViewModel& person : *lobby.Participators)
            if (LobbyManager::IsUserParticipant(lobby, person.UserId))
                settings.AddPlayer(PlayerDataUtils::GetPlayerData(person, false));
    // A lobby without a bot list counts as 0 and adds none. Two bots add two players, each with a
    // new id so that they stay apart.
    for (size_t bots = lobby.Bots ? lobby.Bots->size() : 0; bots > 0; --bots)
        settings.AddPlayer({.type = PlayerData::Type::Bot, .profile = {.id = Guid::New()}});
    return settings;
}

} // namespace

// ---- Coming and going

void TribeSelectorScreen::Init()
{
    UIScreenBase::Init();
    BuildView();
}

// Wipes what the last visit left, so a plain opening has neither callbacks nor a lobby.
// OpenForLobby goes by lobbyId and returns null until ShowFor has set it.
void TribeSelectorScreen::OnEnabled()
{
    gameOwnerId.reset();
    onTribePicked = nullptr;
    onCancel = nullptr;
    lobbyId = {};
    SetChoiceEnabled(true);
    StartSceneBg::SetBright(false);
}

void TribeSelectorScreen::Show(bool instant)
{
    UIScreenBase::Show(instant);
    NotificationManager::HideAlert();
    // This comes before the rows are filled, so the files are read while the screen opens and not
    // at the first press.
    ReadWhatThePopupShows();
    Fill();
}

TribeSelectorScreen& TribeSelectorScreen::ShowFor(const LobbyGameViewModel& lobby)
{
    UIManager& screens = *UIManager::Instance;
    // An open selector is closed first, since OnDisabled ends the settings of the earlier visit.
    // Beginning the new visit before that would lose it again.
    if (auto* const open = screens.TryGetCurrentScreen<TribeSelectorScreen>()) open->SetShowing(false, true);
    auto& selector = dynamic_cast<TribeSelectorScreen&>(*screens.ShowScreen(Screens::TribeSelector));
    VisitedSettings::Begin(SettingsOf(lobby));
    selector.lobbyId = lobby.Id;
    selector.gameOwnerId = lobby.OwnerId;
    // Showing the screen filled it from the settings in force before this visit began, so the
    // tribes, overview and random button are brought up to date here.
    selector.Fill();
    return selector;
}

TribeSelectorScreen* TribeSelectorScreen::OpenForLobby()
{
    auto* const selector = UIManager::Exists() ? UIManager::Instance->TryGetCurrentScreen<TribeSelectorScreen>() : nullptr;
    return selector && !selector->lobbyId.IsEmpty() ? selector : nullptr;
}

void TribeSelectorScreen::Fill()
{
    // Goes first because it may rebuild all rows, and everything below works on those rows.
    RefreshItems();
    // Must be reset before ShowSeatName, which shows the person at this index.
    currPlayerIdx = 0;
    gameSetupNameRow->object.SetActive(PreparedType() == GameType::PassAndPlay);
    ShowSeatName();
    gameSetupInfoRow->SetText(OverviewOfMatch());
    OnScreenUpdated();
    scrollRect->ScrollToTop();
    // The first section must hold at least one tribe: the button found here is dereferenced below
    // unless the earlier selection is used.
    Control* const first = categoryContainers.front()->GetButton(0);
    SetDefaultSelectable(first);
    // Who comes back from the setup goes on at the tribe that was chosen.
    const bool isBack = PreparedType() == GameType::SinglePlayer && UINavigationManager::IsValidSelectable(CurrentSelectable());
    Control* const chosen = isBack ? CurrentSelectable() : first;
    SetCurrentSelectable(chosen);
    FocusFrame::ScrollTo(*chosen->object.Get<Box>());
    QuennoriaInput::Omnicursor().AffixToUIElement(chosen->object.Get<Box>());
}

void TribeSelectorScreen::OnScreenUpdated()
{
    for (const Ref<TribeCategoryContainer>& section : categoryContainers) section->UpdateGridWidth();
}

void TribeSelectorScreen::OnBack()
{
    // Taken out before leaving, so that it runs once and survives even if the screen's members are
    // reset on the way. It runs last, when the base class has gone back.
    const std::function<void()> cancel = std::exchange(onCancel, nullptr);
    UIScreenBase::OnBack();
    if (cancel) cancel();
}

void TribeSelectorScreen::OnDisabled()
{
    gameOwnerId.reset();
    // The list of held buttons is static and outlives the visit, so it has to be emptied here.
    ClearTribeMixer();
    if (popup) popup->Hide();
    VisitedSettings::End();
}

// ---- Its rows

void TribeSelectorScreen::BuildView()
{
    // The old rows go first, as this also runs when the game data changes and would otherwise add
    // a second set below them.
    for (Object* const row : verticalList->Children()) row->Destroy();
    gameSetupNameRow = nameRowPrefab->Make(*verticalList).Get<GameSetupNameRow>();
    gameSetupNameRow->SetHeaderKey("gamesettings.yourname");
    gameSetupNameRow->inputDoneCallback = [this](const std::string& name) {
        // During a fade currPlayerIdx already stands at the next person while the row may still
        // show the previous name. A name accepted then would go to the wrong seat.
        if (PlayerData* const seat = CurrentSeat(); seat && !UIBlackFader::IsShowing()) seat->profile.name = name;
    };
    gameSetupInfoRow = gameInfoPrefab->Make(*verticalList).Get<GameSetupInfoRow>();

    // Remembered so that RefreshItems can tell when the rows no longer fit the data in force.
    gameLogicDataVersion = DataVersionInForce();
    categoryContainers.clear();
    for (const TribeData::CategoryEnum category : categoryOrder) {
        // Hidden tribes get no section, yet ToggleTribes goes through the whole order and so
        // switches them too.
        if (category == TribeData::CategoryEnum::Hidden) continue;
        TribeCategoryContainer& section = *tribeCategoryPrefab->Make(*verticalList).Get<TribeCategoryContainer>();
        section.Init();
        section.selectCallback = std::bind_front(&TribeSelectorScreen::OnTribeClicked, this);
        section.longClickCallback = std::bind_front(&TribeSelectorScreen::ToggleTribes, this);
        section.SetCategory(category);
        section.SetTribesData(RulesInForce().GetTribes(category));
        categoryContainers.emplace_back(section);
    }
    endContainer = tribeEndPrefab->Make(*verticalList).Get<TribeEndContainer>();
    endContainer->randomTribeCallback = [this] { PickRandomTribe(); };
    endContainer->SetRandomButtonVisible(true);
}

void TribeSelectorScreen::RefreshItems()
{
    // The rebuild comes before the loop, because it replaces the sections and the end row that are
    // refreshed next.
    if (gameLogicDataVersion != DataVersionInForce()) BuildView();
    for (const Ref<TribeCategoryContainer>& section : categoryContainers) section->RefreshItems();
    endContainer->SetButtonEnabled(RulesInForce().HaveValidTribesToPick(SettingsInForce()));
}

void TribeSelectorScreen::SetChoiceEnabled(bool enabled) { verticalList->Get<Group>()->SetInteractive(enabled); }

// ---- Looking at a tribe

void TribeSelectorScreen::OnTribeClicked(TribeData::Type tribe, TribeData::Type mixTribe, PlayerButton& button)
{
    const TribeData* const selectedTribe = RulesInForce().TryGetData(tribe);
    // Ignores a tribe the rules do not know, a click that belongs to a tribe being held for
    // mixing, and any click while a popup is open or the screen is fading.
    if (!selectedTribe || IsTribeInMixer(tribe) || popup || UIBlackFader::IsShowing()) return;
    const TribeData* const selectedTribeMix = mixTribe == TribeData::Type::Nature ? nullptr : RulesInForce().TryGetData(mixTribe);
    gameSetupNameRow->EndEditing();

    popup = PopupManager::GetSelectTribePopup();
    popup->GameOwnerId = gameOwnerId;
    popup->Mode = SelectTribePopup::DisplayMode::Select;
    popup->SetData(*selectedTribe, selectedTribeMix);
    // Switching a tribe on or off in the popup changes who takes part, and perhaps whether a
    // random pick is still possible.
    popup->enabledChangedCallback = [this](TribeData::Type) { RefreshItems(); };
    popup->SkinButtonCallback = [lastSelectedPlayerButton = Ref(button)](SkinType skin) {
        lastSelectedPlayerButton->SetSkin(skin);
    };
    popup->HideCallback = [this] { // whatever has closed it
        // An empty popup is what lets OnTribeClicked open the next one, so this has to happen
        // however it was closed.
        popup = nullptr;
        RestoreMenuAudio();
    };
    const auto back = [](int, const Pointer*) { GameManager::SetStartingTribeMix(TribeData::Type::None); };
    const auto pick = [=, this](int, const Pointer*) {
        // Hiding empties popup, so a second press on the button finds nothing and cannot pick
        // twice.
        if (!popup) return;
        // Read before hiding, because the callback above lets go of the popup.
        const SkinType selectedSkin = popup->SkinType;
        popup->Hide();
        GameManager::GetAnalyticsManager().SendEvent("tribe_pick",
                                                     {{"tribe", tribe}, {"game_type", ToLowerAscii(EnumText(PreparedType()))}});
        // The second tribe is passed on only if its data was found above; otherwise the pick
        // counts as unmixed.
        OnPickTribe(tribe, selectedSkin, selectedTribeMix ? mixTribe : TribeData::Type::None);
    };
    using States = PopupButtonData::States;
    popup->SetButtonData({{"buttons.back", States::None, back}, {"tribepicker.pick", States::Selected, pick, int(tribe), false}});
    popup->Show(InputManager::GetInputPosition());
    AudioManager::FadeAudioSource(AudioManager::AudioSourceTypes::ThemeMusic, 0, MENU_MUSIC_FADE);
}

/// The first time only that tribe is left, the next time all are back.
void TribeSelectorScreen::ToggleTribes(TribeData::Type pressed)
{
    if (mixButtons.size() == 2) return; // a mouse that mixes rests as long as one finger does
    // A long press also began as a press, so its tribe may be waiting in the mixer. It is let go
    // before the press is used for switching.
    ClearTribeMixer();
    GameSettings& settings = SettingsInForce();
    if (!GameTypeUtils::ShouldAllowChangingDisabledTribes(settings.gameType, gameOwnerId)) return;
    // With nothing disabled, a long press on A leaves A alone. If even one tribe is off, however
    // that came about, the press enables them all.
    const bool leavesOne = settings.disabledTribes.empty();
    for (const TribeData::CategoryEnum category : categoryOrder)
        for (const TribeData* const tribe : RulesInForce().GetTribes(category))
            leavesOne && tribe->type() != pressed ? settings.DisableTribe(tribe->type()) : settings.EnableTribe(tribe->type());
    // The changed settings are handed over before the refresh, which reads the settings in force
    // again.
    KeepSettings(settings);
    RefreshItems();
}

// ---- Picking one

void TribeSelectorScreen::PickRandomTribe()
{
    if (UIBlackFader::IsShowing()) return;
    // The button may have been enabled under settings that have changed since. Refreshing disables
    // it, and nothing is picked.
    if (!RulesInForce().HaveValidTribesToPick(SettingsInForce())) {
        Log::Error("No valid tribe to pick, refreshing");
        return RefreshItems();
    }
    const TribeData::Type tribe = GameStateUtils::GetRandomPickableTribe(VersionManager::GAME_VERSION, SettingsInForce());
    // A random pick skips the popup, so it takes the skin already selected for that tribe and
    // never a mix.
    OnPickTribe(tribe, GameManager::PreliminaryGameSettings().GetSelectedSkin(tribe), TribeData::Type::None);
    NotificationManager::Notify(Localization::Get("tribepicker.categories.random.selected.text"),
                                Localization::Get("tribepicker.categories.random.selected.title"));
}

// A match alone stores the pick and goes on to the setup; people sharing the device take turns.
// Otherwise the opener is told, except in a weekly challenge. The callback is copied first, so it
// stays whole even if it leads to the member being cleared. Disabled tribes go along only if this
// account owns the match.
void TribeSelectorScreen::OnPickTribe(TribeData::Type tribe, SkinType skin, TribeData::Type mixTribe)
{
    if (PreparedType() == GameType::SinglePlayer) {
        GameManager::SetStartingTribe(tribe);
        GameManager::SetStartingTribeMix(mixTribe);
        GameManager::SetStartingSkin(skin);
        UIManager::Instance->ShowScreen(Screens::GameSetup);
    } else if (PreparedType() == GameType::PassAndPlay)
        PickForSeat(tribe, skin);
    else if (const auto picked = onTribePicked; picked && PreparedType() != GameType::WeeklyChallenge)
        picked(tribe, skin, mixTribe,
               gameOwnerId == AccountManager::PlayerAccountId() ? std::optional(SettingsInForce().disabledTribes) : std::nullopt);
}

// ---- Several people at this device

PlayerData* TribeSelectorScreen::CurrentSeat() const
{
    GameSettings& settings = GameManager::PreliminaryGameSettings();
    // AlivePlayers gives read-only pointers in picking order. The loop finds the same player by
    // address among the ids, to return one that may be changed.
    const std::vector<const PlayerData*> people = settings.AlivePlayers();
    if (currPlayerIdx >= people.size()) return nullptr;
    for (const Guid& id : settings.GetPlayerIds())
        if (settings.GetPlayer(id) == people[currPlayerIdx]) return settings.GetPlayer(id);
    return nullptr;
}

void TribeSelectorScreen::ShowSeatName()
{
    if (const PlayerData* const seat = CurrentSeat())
        gameSetupNameRow->SetName(PlayerDataExtensions::NameOrNone(seat->GetNameInternal()));
}

void TribeSelectorScreen::PickForSeat(TribeData::Type tribe, SkinType skin)
{
    PlayerData* const seat = CurrentSeat();
    if (!seat) return;
    // Ends editing while the index still stands at this person, so that a name just typed goes to
    // the right seat.
    gameSetupNameRow->EndEditing();
    seat->tribe = tribe;
    seat->knownTribe = true;
    seat->skinType = skin;
    // With two people the first pick moves from 0 to 1 and fades to the second; the next moves to
    // 2, where no seat is left, and the match is created.
    ++currPlayerIdx;
    // Held as a Ref because the screen may be gone by the time the fade calls back; both callbacks
    // test it.
    const Ref<TribeSelectorScreen> screen = this;
    if (CurrentSeat())
        return UIBlackFader::FadeInOut(1, [screen] {
            if (!screen) return;
            screen->ShowSeatName();
            screen->scrollRect->ScrollToTop();
        });
    CreateMatchBehindCurtain(&GameManager::CreateHotseatGame, [screen] {
        if (!screen) return;
        // Back to the first person, since past the last one there is no seat and a further pick
        // would do nothing.
        screen->currPlayerIdx = 0;
        screen->ShowSeatName();
    });
}
