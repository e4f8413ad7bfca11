#pragma once

#include "base/Guid.h"
#include "client/ui/screens/UIScreenBase.h"
#include "logic/data/TribeData.h"

class GameSetupInfoRow;
class GameSetupNameRow;
class MixerOverlay;
class PlayerButton;
class ScrollingColumn;
class SelectTribePopup;
class Template;
class TribeCategoryContainer;
class TribeEndContainer;
struct LobbyGameViewModel;
struct PlayerData;

/// Where one chooses a tribe and its skin, and which tribes take part. The type of the preliminary settings says what follows: the
/// setup of a match alone, the next person at this device, or for an online match whatever its opener wants:
///
///     auto& selector = dynamic_cast<TribeSelectorScreen&>(*UIManager::Instance->ShowScreen(Screens::TribeSelector));
///     selector.SetGameOwnerId(owner);
///     selector.onTribePicked = …;
class TribeSelectorScreen final : public Kind<TribeSelectorScreen, UIScreenBase> {
public:
    Ref<Object> verticalList;
    Ref<ScrollingColumn> scrollRect;
    Ref<MixerOverlay> mixerOverlay;
    std::vector<TribeData::CategoryEnum> categoryOrder;
    const Template *tribeCategoryPrefab = nullptr, *tribeEndPrefab = nullptr, *nameRowPrefab = nullptr, *gameInfoPrefab = nullptr;
    std::vector<const Template*> popupPrefabs; // read with the screen, so that no press waits for a file
    FIELDS_OF_DERIVED(TribeSelectorScreen, UIScreenBase, verticalList, scrollRect, mixerOverlay, categoryOrder,
                      tribeCategoryPrefab, tribeEndPrefab, nameRowPrefab, gameInfoPrefab, popupPrefabs)

    // These hold for one visit, so they are set after it has been shown.
    /// The tribes that are switched off come only to the owner of the match.
    std::function<void(TribeData::Type tribe, SkinType skin, TribeData::Type mixTribe,
                       std::optional<std::vector<TribeData::Type>> disabledTribes)>
        onTribePicked;
    std::function<void()> onCancel; // after it was left by going back
    Guid lobbyId;                   // whose invitation was accepted
    void SetGameOwnerId(const Guid& id) { gameOwnerId = id; }
    /// Opens it, once more if it is open, for the match of that lobby. The one that is being prepared waits meanwhile.
    static TribeSelectorScreen& ShowFor(const LobbyGameViewModel& lobby);
    /// While a tribe is being chosen for a lobby; else null.
    static TribeSelectorScreen* OpenForLobby();

    void RefreshItems();
    /// While a choice is under way, one can only go back. Each visit begins free.
    void SetChoiceEnabled(bool enabled);

    // ---- Two tribes that are held together mix (TribeMixer.cpp)
    static void AddTribeToMixer(PlayerButton& button);
    static void MixedTribeButtonUp(PlayerButton& button);
    static bool IsButtonInMixer(const PlayerButton& button);
    static bool IsTribeInMixer(TribeData::Type tribe);
    static void ClearTribeMixer();

    void Init() override;
    void Show(bool instant) override;
    void OnBack() override;
    void OnScreenUpdated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Fill();
    void BuildView();
    void OnTribeClicked(TribeData::Type tribe, TribeData::Type mixTribe, PlayerButton& button);
    void OnMixComplete();
    void ToggleTribes(TribeData::Type pressed);
    void PickRandomTribe();
    void OnPickTribe(TribeData::Type tribe, SkinType skin, TribeData::Type mixTribe);
    void PickForSeat(TribeData::Type tribe, SkinType skin);
    /// Of the person whose turn it is to pick; null after the last one.
    PlayerData* CurrentSeat() const;
    void ShowSeatName();

    static inline std::vector<Ref<PlayerButton>> mixButtons; // at most two
    Ref<GameSetupNameRow> gameSetupNameRow;
    Ref<GameSetupInfoRow> gameSetupInfoRow;
    std::vector<Ref<TribeCategoryContainer>> categoryContainers;
    Ref<TribeEndContainer> endContainer;
    int32_t gameLogicDataVersion = 0; // for which the rows were built
    Ref<SelectTribePopup> popup;
    size_t currPlayerIdx = 0;
    std::optional<Guid> gameOwnerId;
};
