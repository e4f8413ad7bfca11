/*
 * Builds the rows of tribe buttons and the row for a random pick, and passes what is pressed on to
 * the callbacks their owner has set. A press first goes to the mixer, then a click or a long click
 * goes to the owner. The category's callbacks are called untested, so they must be set before
 * anyone can press.
 */
#include "client/menus/tribes/TribeSections.h"

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/InputManager.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/ScalingUtils.h"
#include "client/ui/text/StringUtils.h"
#include "client/ui/text/TextLocalizer.h"
#include "client/ui/widgets/Stars.h"
#include "logic/model/GameSettings.h"
#include "stage/canvas/layout/Grid.h"
#include "stage/core/Template.h"

/// Only tribes with all their stars mix: under fingers, or while the left Alt key is held.
static bool JoinsMixer(const PlayerButton& button)
{
    // Two stars fail and three pass. A press that fails here does more than not join: it clears
    // the mixer (see AddButton).
    return button.ButtonEnabled() && button.PlayerButtonEnable() && button.starContainer->Stars() > 2 &&
           (SystemManager::ShouldUseTouchInterface() || InputManager::GetKey(Key::LeftAlt));
}

// ---- A category

void TribeCategoryContainer::SetCategory(TribeData::CategoryEnum category)
{
    // A category whose text is "Hidden" would give "tribepicker.categories.hiddentribes". The
    // description uses the same key with a suffix, and its object is switched off where no such
    // text exists.
    const std::string key = Format("tribepicker.categories.{0}tribes", StringUtils::ToLowerFirstChar(EnumText(category)));
    Localization::HaveKey(key) ? header->SetKey(key) : header->SetText("UNKNOWN");
    const bool isDescribed = Localization::HaveKey(key + ".description");
    description->object.SetActive(isDescribed);
    if (isDescribed) description->SetKey(key + ".description");
}

void TribeCategoryContainer::SetTribesData(const std::vector<const TribeData*>& tribes)
{
    // Buttons are added behind those that are there and none are removed, so this is meant for a
    // newly made section.
    UpdateGridWidth();
    for (const TribeData* const tribe : tribes) AddButton(*tribe);
}

void TribeCategoryContainer::AddButton(const TribeData& tribe)
{
    PlayerButton* const button = tribeButtonPrefab->Make(grid->object).Get<PlayerButton>();
    const TribeData::Type type = tribe.type();
    button->object.name = EnumText(type);
    button->SetTribeData(tribe);
    // The id is the place in the list, counted from 0, the same index that GetButton takes. It is
    // right only because the button is appended at the end of this method.
    button->id = static_cast<int>(buttons.size());
    button->OnClickedSignal.Add(*this, [=, this] { selectCallback(type, TribeData::Type::None, *button); });
    button->OnLongClick.Add(*this, [=, this](const TribeData*) { longClickCallback(type); });
    button->OnDown.Add(*this, [=](int, const Pointer*) {
        JoinsMixer(*button) ? TribeSelectorScreen::AddTribeToMixer(*button) : TribeSelectorScreen::ClearTribeMixer();
    });
    // Sliding off the button counts as letting go, or a tribe would stay held after the finger has
    // left it. Buttons outside the mixer are left alone.
    for (UIButtonBase::ButtonEvent* const letGo : {&button->OnUp, &button->OnExit})
        letGo->Add(*this, [=](int, const Pointer*) {
            if (TribeSelectorScreen::IsButtonInMixer(*button)) TribeSelectorScreen::MixedTribeButtonUp(*button);
        });
    buttons.emplace_back(button);
}

Control* TribeCategoryContainer::GetButton(size_t index) const
{
    return index < buttons.size() ? buttons[index]->button() : nullptr;
}

void TribeCategoryContainer::RefreshItems()
{
    for (const Ref<PlayerButton>& button : buttons) {
        button->Refresh();
        // The skin comes from the settings being prepared, even while the screen is open for a
        // lobby with settings of its own.
        button->SetSkin(GameManager::PreliminaryGameSettings().GetSelectedSkin(button->Tribe()->type()));
    }
}

void TribeCategoryContainer::UpdateGridWidth()
{
    const bool isWide = ScalingUtils::IsWideScreen();
    // Columns and cell width change together: 4 times 111 makes 444 on a wide screen, 3 times 109
    // makes 327 otherwise, gaps not counted. The cell height stays.
    grid->SetColumns(isWide ? 4 : 3);
    grid->SetCell({isWide ? 111.0f : 109.0f, grid->cell.y});
}

// ---- The end

void TribeEndContainer::OnCreated()
{
    randomizerButton->OnClickedSignal.Add(*this, [this] {
        if (randomTribeCallback) randomTribeCallback();
        AudioManager::PlaySFX(SFXTypes::Magic);
    });
    // A disabled button still reports its clicks through this second event, so the player learns
    // that no tribe is valid.
    randomizerButton->OnClickedWhenDisabled.Add(*this, [](int, const Pointer*) {
        Dialogs::Tell(Localization::Get("gamesettings.novalidtribes"), Localization::Get("gamesettings.novalidtribes.info"));
    });
}

void TribeEndContainer::SetRandomButtonVisible(bool visible)
{
    randomizerHeader->SetActive(visible);
    randomizerButton->SetActive(visible);
}

bool TribeEndContainer::ButtonEnabled() const { return randomizerButton->ButtonEnabled(); }

void TribeEndContainer::SetButtonEnabled(bool enabled) { randomizerButton->SetButtonEnabled(enabled); }
