#pragma once

#include "backend/records/Enumerations.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/screens/UIScreenBase.h"
#include "stage/draw/SpriteRef.h"

/// The card of a mode: its island, its name, and how one wins.
class GamemodeButton final : public Kind<GamemodeButton, UITextButton> {
public:
    struct GamemodeButtonData {
        std::string id, headerKey, descriptionKey;
        SpriteRef icon;
        GameMode gameMode = GameMode::None;
        FIELDS_OF(GamemodeButtonData, id, headerKey, descriptionKey, icon, gameMode)
    };

    Ref<TextLocalizer> description;
    int selectedGamemode = 0;
    std::vector<GamemodeButtonData> gamemodeData;
    FIELDS_OF_DERIVED(GamemodeButton, UITextButton, description, selectedGamemode, gamemodeData)

    void SetGamemode(int index);
    GameMode GetGameMode() const { return gamemodeData.at(static_cast<size_t>(selectedGamemode)).gameMode; }

    void UpdateColors() override;
    void OnCreated() override { SetGamemode(selectedGamemode); }

protected:
    float HoverScale() const override { return 1.025f; }
};

/// The first step to a match of one's own: which mode, or the tutorial.
class GameModeScreen final : public Kind<GameModeScreen, UIScreenBase> {
public:
    Ref<Box> verticalList;                 // lies in the room through which one scrolls
    std::vector<Ref<Box>> horizontalLists; // hold the cards in a wide window
    std::vector<Ref<GamemodeButton>> buttons;
    int hMaxNum = 2; // cards in a row
    Ref<UITextButton> tutorialButton;
    FIELDS_OF_DERIVED(GameModeScreen, UIScreenBase, verticalList, horizontalLists, buttons, hMaxNum, tutorialButton)

    static void StartTutorial();
    /// Takes up what was set up last for the mode, and goes on to the tribes.
    void OnGameMode(GameMode gameMode);

    void Init() override;
    void Show(bool instant) override;
    void OnScreenUpdated() override { UpdateListLayout(); }

private:
    void OnPerfection();
    void OnDomination() { OnGameMode(GameMode::Domination); }
    void OnCustom() { OnGameMode(GameMode::Custom); }
    void UpdateListLayout();
    void FitIntoWindow();
};
