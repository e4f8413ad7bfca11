#pragma once

#include "base/Guid.h"
#include "client/ui/popups/BasicPopup.h"
#include "logic/data/TribeData.h"

class StarContainer;
class Template;
class UISkinButton;
class UIToggleButton;
class UIWorldPreview;

/// A visit to a tribe: its country and its music, what it begins with, one's record with it, its skins, and whether it takes part.
/// Whoever shows it gives it its buttons, of which the second picks, and brings the menu's music back afterwards.
class SelectTribePopup final : public Kind<SelectTribePopup, BasicPopup> {
public:
    enum class DisplayMode { None, Select };

    Ref<UIWorldPreview> preview;
    Ref<UIToggleButton> disableButton;
    Ref<StarContainer> starContainer;
    Ref<StarContainer> starsOnCountry; // in its place where a phone is too low
    Ref<UITextButton> uiTextButton;    // names the skin
    Ref<Object> skinButtonsParent;
    const Template* skinButtonPrefab = nullptr;
    FIELDS_OF_DERIVED(SelectTribePopup, BasicPopup, preview, disableButton, starContainer, starsOnCountry | Optional(),
                      uiTextButton, skinButtonsParent, skinButtonPrefab)

    std::function<void(::SkinType)> SkinButtonCallback;
    std::function<void(TribeData::Type)> enabledChangedCallback;
    DisplayMode Mode = DisplayMode::None;
    ::SkinType SkinType = ::SkinType::Default; // that is shown
    std::optional<Guid> GameOwnerId;           // of an online match; before SetData

    void SetData(const TribeData& tribe, const TribeData* mixTribe);

    void Init() override;
    void SetButtonData(std::vector<PopupButtonData> buttons) override;
    void ResetPopup() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void SetStars();
    void SetTribeSkins();
    void AddSkinButton(::SkinType skin);
    void ChooseSkin(::SkinType skin);
    void ShowSkin();
    void SetMusic();
    void SetOpinionButton();
    void OnDisableTribe();
    void OnScreenSizeChanged();

    const TribeData *tribeData = nullptr, *mixTribeData = nullptr;
    std::string startTechSid, tribeName;
    bool tribeEnabled = true;
    bool isLow = false; // no room for the stars below its name
    std::vector<Ref<UISkinButton>> skinButtons;
    Subscription heardSize;
};
