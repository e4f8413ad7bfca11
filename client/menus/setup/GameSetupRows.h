#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/controls/TextField.h"

// The rows that the setup and the tribe selector have besides those of the kit; their templates are below menus/setup.

/// A field for a player's name. A blank one does not count: the name before it comes back.
class GameSetupNameRow final : public Kind<GameSetupNameRow, UIBasicComponent> {
public:
    Ref<TextLocalizer> header;
    Ref<TextField> inputField;
    FIELDS_OF(GameSetupNameRow, header, inputField)

    std::function<void(const std::string&)> inputDoneCallback; // only for another name

    const std::string& HeaderKey() const { return header->Key(); }
    void SetHeaderKey(std::string key) { header->SetKey(std::move(key)); }
    const std::string& Name() const { return inputField->Text(); }
    void SetName(std::string name);
    bool IsSelected() const { return inputField->HasFocus(); }
    /// Ends the typing, and takes what stands there.
    void EndEditing();

    void OnCreated() override { inputField->OnEnded.Add(*this, &GameSetupNameRow::OnEditDone); }

private:
    void OnEditDone(const std::string& value);

    std::string lastName;
};

/// A button that shows the name of the match and rolls another one. Who keeps pressing gets stranger ones.
class GameSetupGameNameRow final : public Kind<GameSetupGameNameRow, UIBasicComponent> {
public:
    Ref<TextLocalizer> header;
    Ref<UITextButton> gameNameButton;
    FIELDS_OF(GameSetupGameNameRow, header, gameNameButton)

    std::function<void(const std::string&)> OnValueChanged;

    const std::string& HeaderKey() const { return header->Key(); }
    void SetHeaderKey(std::string key) { header->SetKey(std::move(key)); }
    const std::string& GetValue() const { return value; }
    void SetGameName(std::string name);
    void UpdateGameName();

    void OnEnabled() override { gameNameButton->OnClickedSignal.Add(*this, &GameSetupGameNameRow::UpdateGameName); }
    void OnDisabled() override { gameNameChanges = 0; }

private:
    std::string value = "None";
    int gameNameChanges = 0; // since it was last hidden
};

/// A few words about the row above. It is as high as they need, and gone without any.
class GameSetupInfoRow final : public Kind<GameSetupInfoRow, UIBasicComponent> {
public:
    Ref<TextLocalizer> label;
    FIELDS_OF(GameSetupInfoRow, label)

    const std::string& Text() const { return label->Text(); }
    void SetText(std::string text);
};
