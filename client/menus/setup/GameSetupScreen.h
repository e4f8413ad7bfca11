#pragma once

#include "client/menus/setup/SetupChoices.h"
#include "client/ui/screens/UIScreenBase.h"

#include <map>

class ButtonRow;
class GameManager;
class GameSetupGameNameRow;
class GameSetupInfoRow;
class GameSetupNameRow;
class ScrollingColumn;
class Template;
class UIHorizontalList;
struct CreateLobbyBindingModel;
struct SubmitMatchmakingBindingModel;

/// Edits GameManager::PreliminaryGameSettings and keeps them on the disk. Their type says which rows there are: those of a match
/// alone, of a search, or of one with friends, online or at this device. Whoever opens it has put the settings there, with their
/// name and seats.
///
/// What the rows offer stands in SetupChoices.h, and what its button leads to in GameStartFlows.cpp.
class GameSetupScreen final : public Kind<GameSetupScreen, UIScreenBase> {
public:
    Ref<Object> verticalList;
    Ref<ScrollingColumn> scrollRect;
    Ref<ButtonRow> continueButtonRow; // starts, continues or searches
    const Template *listPrefab = nullptr, *infoRowPrefab = nullptr, *nameRowPrefab = nullptr, *gameNameRowPrefab = nullptr,
                   *sectionPrefab = nullptr;
    FIELDS_OF_DERIVED(GameSetupScreen, UIScreenBase, verticalList, scrollRect, continueButtonRow, listPrefab, infoRowPrefab,
                      nameRowPrefab, gameNameRowPrefab, sectionPrefab)

    /// Null when the layout has none.
    UIHorizontalList* GetList(SetupRow row) const;

    void Show(bool instant) override;
    void Hide(bool instant) override;
    void OnButtonUp(Buttons button) override;
    void OnEnabled() override;
    void OnDisabled() override { heardConnection = {}; }

private:
    using Describe = std::string (*)(const GameSettings&);

    void ClearList();
    void BuildSinglePlayer();
    void BuildMatchmaking();
    void BuildShared();
    void AddList(SetupRow row, Object* parent = nullptr);
    void AddInfo(Describe describe);
    void AddNameRow();
    void AddGameNameRow();
    void AddAdvancedSection();
    void SetButton(const char* name, const char* key, void (GameSetupScreen::*onClicked)());

    void OnChosen(SetupRow row, int index);
    void ClearAdvancedSettings();
    /// Saves, and shows it everywhere.
    void OnSettingsChanged();
    void RefreshValuesFromSettings();
    void RefreshInfo();
    void WireRows();
    /// A name that is being typed and a row that still slides count, too.
    void FinishEditing();

    void OnStartGameClicked();
    void OnContinueClicked();
    void OnFindMatchClicked();
    // They go on when the screen has been left.
    static Task<> CreateLobby(GameManager& game, CreateLobbyBindingModel wish);
    static Task<> FindMatch(GameManager& game, SubmitMatchmakingBindingModel wish);
    /// The server has yet to answer to what this button asks for.
    static bool IsAsking();
    static void RefreshOpen();

    std::map<SetupRow, Ref<UIHorizontalList>> lists;
    std::vector<std::pair<Ref<GameSetupInfoRow>, Describe>> infoRows;
    Ref<GameSetupNameRow> nameRow;
    Ref<GameSetupGameNameRow> gameNameRow;
    bool isRefreshing = false; // rows are being set, not chosen
    Subscription heardConnection;
};
