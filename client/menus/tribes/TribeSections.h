#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "logic/data/TribeData.h"

class Control;
class Grid;
class PlayerButton;
class Template;
class TextLocalizer;
class UITextButton;

// The sections of the tribe selector.

/// The tribes of one category under its name: four across, or three where the window is narrow.
class TribeCategoryContainer final : public Kind<TribeCategoryContainer, UIBasicComponent> {
public:
    Ref<TextLocalizer> header, description;
    Ref<Grid> grid;
    const Template* tribeButtonPrefab = nullptr;
    FIELDS_OF(TribeCategoryContainer, header, description, grid, tribeButtonPrefab)

    std::function<void(TribeData::Type tribe, TribeData::Type mixTribe, PlayerButton& button)> selectCallback;
    std::function<void(TribeData::Type tribe)> longClickCallback;

    void SetCategory(TribeData::CategoryEnum category);
    void SetTribesData(const std::vector<const TribeData*>& tribes);
    /// Null beyond the last.
    Control* GetButton(size_t index) const;
    /// Stars, skins, and who takes part.
    void RefreshItems();
    void UpdateGridWidth();

private:
    void AddButton(const TribeData& tribe);

    std::vector<Ref<PlayerButton>> buttons;
};

/// For those who cannot decide.
class TribeEndContainer final : public Kind<TribeEndContainer, UIBasicComponent> {
public:
    Ref<Object> randomizerHeader;
    Ref<UITextButton> randomizerButton;
    FIELDS_OF(TribeEndContainer, randomizerHeader, randomizerButton)

    std::function<void()> randomTribeCallback;

    void SetRandomButtonVisible(bool visible);
    /// Disabled, it still tells why.
    bool ButtonEnabled() const;
    void SetButtonEnabled(bool enabled);

    void OnCreated() override;
};
