/*
 * Presents one tribe, or a mix of two, and writes the player's choices back to the settings.
 * SetData fills the stars, builds the skin buttons and ends in ShowSkin, which redraws whatever
 * depends on the skin; ChooseSkin comes back to it after a click. Skins are read from and written
 * to the preliminary settings, while the mode, the game type and whether the tribe takes part come
 * from SettingsInForce, which may be those of an open match. SetData has to run before
 * SetButtonData, which relies on tribeEnabled.
 */
#include "client/menus/tribes/SelectTribePopup.h"

#include "client/assets/SpriteData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/preview/UIWorldPreview.h"
#include "client/core/events/SystemEvents.h"
#include "client/menus/tribes/SettingsInForce.h"
#include "client/online/records/ScoreManager.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/buttons/UIToggleButton.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/StringUtils.h"
#include "client/ui/widgets/Stars.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/data/SkinData.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/canvas/layout/Sizes.h"
#include "stage/core/Template.h"

// ---- Its life

void SelectTribePopup::Init()
{
    BasicPopup::Init();
    starContainer->Init();
    if (starsOnCountry) starsOnCountry->Init();
    disableButton->OnClickedSignal.Add(*this, &SelectTribePopup::OnDisableTribe);
    // SetData puts the header in capitals itself, because one tribe's name must keep its own
    // letters.
    AutoCapitalizeHeader = false;
}

void SelectTribePopup::OnEnabled()
{
    BasicPopup::OnEnabled();
    heardSize = SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2) { OnScreenSizeChanged(); });
    // The window may have changed while the popup was closed and nobody listened, so it is
    // measured again on each opening.
    OnScreenSizeChanged();
}

void SelectTribePopup::OnDisabled()
{
    heardSize = {};
    BasicPopup::OnDisabled();
}

/// A phone may be turned while it is open.
void SelectTribePopup::OnScreenSizeChanged()
{
    constexpr float HIGHEST = 400, HIGHEST_SHARE = 0.45f, LOWEST = 160;
    constexpr float NEEDED_BELOW = 340; // for its story, its skins and the buttons
    constexpr float STARS = 80;
    if (!fullscreenVariant) return;
    // A window 800 high gives the country 360, its share of 0.45. One of 600 gives it 260, so that
    // 340 stay free below. At 480 the lower limit of 160 holds, and less than 340 is left.
    const Vec2 window{UIManager::GetUIWidth(), UIManager::GetUIHeight()},
        country{-1, std::min({HIGHEST, window.y * HIGHEST_SHARE, std::max(window.y - NEEDED_BELOW, LOWEST)})};
    rectTransform().SetSize(window);
    Sizes& sizes = *preview->object.Parent()->Get<Sizes>();
    sizes.SetMin(country);
    sizes.SetPreferred(country);
    // The stars need 80 more than the rest. With a height of 800 the 440 below are enough for 420;
    // with 600 only 340 are left, and the stars move onto the country.
    isLow = window.y - country.y < NEEDED_BELOW + STARS;
    // The size is also measured before SetData has run, and SetStars needs a tribe.
    if (tribeData) SetStars();
}

void SelectTribePopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    // The owner belongs to one match. It has to be set after this reset and before SetData, which
    // asks with it whether the toggle may be shown.
    GameOwnerId.reset();
    disableButton->SetHighlighted(false);
}

// ---- What it shows

void SelectTribePopup::SetData(const TribeData& tribe, const TribeData* mixTribe)
{
    // Only the addresses are kept, so both tribes must live as long as the popup shows them.
    // Without a mix the second is null.
    tribeData = &tribe;
    mixTribeData = mixTribe;
    tribeEnabled = SettingsInForce().IsTribeEnabled(tribe.type());
    disableButton->SetValue(tribeEnabled);
    disableButton->object.Parent()->SetActive( // with its caption
        GameTypeUtils::ShouldAllowChangingDisabledTribes(SettingsInForce().gameType, GameOwnerId));

    tribeName = mixTribe ? TribeExtensions::GetMixedTribeName(tribe, *mixTribe) : Localization::Get(tribe.displayName());
    SetHeader(tribe.type() == TribeData::Type::Vavezod ? tribeName : StringUtils::ToUpper(tribeName));
    // Stays empty for a tribe that starts with nothing but the Basic tech; of several others the
    // last one counts.
    startTechSid.clear();
    for (const TechData* const tech : tribe.startingTech)
        if (tech->type() != TechData::Type::Basic) startTechSid = tech->displayName();

    SetStars();
    // Must come before ShowSkin, for it settles SkinType and makes the buttons that are marked
    // there.
    SetTribeSkins();
    ShowSkin();
}

void SelectTribePopup::SetStars()
{
    const GameSettings& settings = SettingsInForce();
    const bool countsScore = settings.rulesGameMode == GameMode::Perfection;
    // The container not in use is given −1, the score for no record, so that turning the phone
    // does not leave stars in both places.
    if (starsOnCountry) (isLow ? starContainer : starsOnCountry)->SetScore(-1);
    StarContainer& stars = *(isLow ? starsOnCountry : starContainer);
    stars.gameMode = settings.rulesGameMode;
    stars.aboveAllStarsMessageKey = countsScore ? "tribepicker.topscore" : "tribepicker.toprating";
    stars.belowAllStarsMessageKey = countsScore ? "tribepicker.topscore.next" : "tribepicker.toprating.next";
    // A record is looked up only for a single tribe in a single-player game; a mix and the other
    // game types get −1.
    const bool earnsStars = settings.gameType == GameType::SinglePlayer && !mixTribeData;
    stars.SetScore(earnsStars ? ScoreManager::GetRecord(tribeData->type(), settings.rulesGameMode) : -1);
}

void SelectTribePopup::SetTribeSkins()
{
    for (const Ref<UISkinButton>& button : std::exchange(skinButtons, {})) button->object.Destroy();
    SkinType = GameManager::PreliminaryGameSettings().GetSelectedSkin(tribeData->type());
    // The stored skin may be one that this tribe does not offer; then the default is shown, though
    // the settings keep the stored one.
    if (std::ranges::count(tribeData->skins, SkinType) == 0) SkinType = ::SkinType::Default;
    // The default gets its button here, in front. If the tribe's list held it as well, it would
    // appear twice.
    AddSkinButton(::SkinType::Default);
    for (const ::SkinType skin : tribeData->skins) AddSkinButton(skin);
}

void SelectTribePopup::AddSkinButton(::SkinType skin)
{
    UISkinButton& button = *skinButtonPrefab->Make(*skinButtonsParent).Get<UISkinButton>();
    button.SkinType = skin;
    button.object.name = Format("SkinRoundButton_{0}", skin);
    UIRoundButton* const disc = button.RoundButton.Get();
    // Set before the request, so that it is in place even if the sprite arrives at once.
    disc->iconSpriteHandle.SetCompletion([disc](SpriteHandle& handle) { disc->SetFaceIcon(handle.sprite); });
    // In a mix the default button wears the head of the second tribe, else that of the tribe
    // itself.
    disc->iconSpriteHandle.Request(skin == ::SkinType::Default
                                       ? SpriteData::GetHeadSpriteAddress((mixTribeData ? mixTribeData : tribeData)->type())
                                       : SpriteData::GetHeadSpriteAddress(skin));
    disc->OnClickedSignal.Add(*this, [this, skin] { ChooseSkin(skin); });
    skinButtons.emplace_back(button);
}

void SelectTribePopup::ShowSkin()
{
    for (const Ref<UISkinButton>& button : skinButtons) button->RoundButton->SetButtonActive(button->SkinType == SkinType);
    // Without a starting tech no key is looked up, and the story gets an empty name.
    const std::string tech = startTechSid.empty() ? "" : Localization::Get(startTechSid);
    SetDescription(Localization::GetSkinned(SkinType, tribeData->description(), tribeName) + "\n\n" +
                   Localization::GetSkinned(SkinType, tribeData->description2(), tribeName, tech));
    preview->SetPreview(tribeData, SkinType, mixTribeData);
    SetMusic();
    SetOpinionButton();
}

void SelectTribePopup::SetMusic()
{
    using Source = AudioManager::AudioSourceTypes;
    constexpr float SECONDS = 0.6f;
    for (const auto& [source, clip] :
         {std::pair(Source::TribeMusic, AudioManager::GetTribeMusic(tribeData->type(), SkinType)),
          std::pair(Source::Ambience, AudioManager::GetNatureTribeAudio(tribeData->type(), SkinType))}) {
        // The source is silenced before the clip changes, so the new one rises from nothing over
        // 0.6 seconds instead of starting at the old volume.
        AudioManager::FadeAudioSource(source, 0, 0);
        AudioManager::Play(source, clip);
        AudioManager::FadeAudioSource(source, 1, SECONDS);
    }
}

void SelectTribePopup::SetOpinionButton()
{
    uiTextButton->SetButtonEnabled(false);
    uiTextButton->SetActive(SkinType != ::SkinType::Default);
    if (SkinType == ::SkinType::Default) return;
    uiTextButton->SetText(
        Localization::Get("TribeSkins/skinName", Localization::Get(SkinTypeExtensions::GetLocalizationKey(SkinType))));
    // The colour is taken from the data that belongs to the game's own version, not to that of an
    // open match.
    const int32_t version = VersionManager::GetGameLogicDataVersionFromGameVersion(VersionManager::GAME_VERSION);
    UIButtonBase::ColorStates colors = uiTextButton->bgColorStates;
    // The button serves as a label and is never enabled here, so its disabled colour is the one
    // that is seen.
    colors.disabledColor =
        ColorUtil::ColorFromInt(QuennoriaDataManager::GetGameLogicData(version)->GetTribeColor(tribeData->type(), SkinType));
    uiTextButton->SetBgColorStates(colors);
}

// ---- What one does there

void SelectTribePopup::SetButtonData(std::vector<PopupButtonData> buttons)
{
    // The second button picks the tribe. For a tribe that is switched off it is disabled, except
    // on the setup screen, where it keeps the state it was given.
    if (buttons.size() >= 2 && !tribeEnabled && UIManager::Instance->CurrentScreen() != Screens::GameSetup)
        buttons[1].state = PopupButtonData::States::Disabled;
    BasicPopup::SetButtonData(std::move(buttons));
}

void SelectTribePopup::ChooseSkin(::SkinType skin)
{
    // A click on the skin already shown ends here, so it does not start the music afresh or save
    // anything.
    if (std::exchange(SkinType, skin) == skin) return;
    ShowSkin();
    GameManager::PreliminaryGameSettings().SetSelectedSkin(tribeData->type(), skin);
    // Saved before the callback, which therefore finds the new skin in the settings.
    KeepSettings(GameManager::PreliminaryGameSettings());
    if (SkinButtonCallback) SkinButtonCallback(skin);
}

void SelectTribePopup::OnDisableTribe()
{
    // A reference: with a match open, the switch changes that match's own settings directly.
    GameSettings& settings = SettingsInForce();
    tribeEnabled = !tribeEnabled;
    tribeEnabled ? settings.EnableTribe(tribeData->type()) : settings.DisableTribe(tribeData->type());
    // While visited settings are in force, KeepSettings saves only their skins, so this switch is
    // then not kept for the next time.
    KeepSettings(settings);
    if (Buttons().size() >= 2) {
        buttonData()[1].state = tribeEnabled ? PopupButtonData::States::Selected : PopupButtonData::States::Disabled;
        RefreshButtonState();
        // The focus goes to the button that picks, or to the toggle when that button has just been
        // disabled.
        SetDefaultSelectable(tribeEnabled ? Buttons()[1]->button() : disableButton->button());
    }
    if (enabledChangedCallback) enabledChangedCallback(tribeData->type());
    // Switching a tribe off closes the popup, after the callback has heard of it; switching it on
    // leaves it open, so that it can be picked.
    if (!tribeEnabled) OnHide(-1, nullptr);
}
