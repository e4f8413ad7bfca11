#pragma once

#include "stage/canvas/controls/TextField.h"

/// Hears what is typed on a keyboard that is no part of the game. It may be told on any thread.
struct VirtualKeyboardTextEntryHandler {
    virtual ~VirtualKeyboardTextEntryHandler() = default;

    virtual void OnTextEntryStarted(std::string sender, std::string text, int caretPosition) = 0;
    virtual void OnTextEntryUpdated(std::string sender, std::string text, int caretPosition) = 0;
    virtual void OnTextEntrySubmitted(std::string sender, std::string text) = 0;
    virtual void OnTextEntryCanceled(std::string sender) = 0;
};

/// Such a keyboard, as a Seam. No edition has one today.
struct IVirtualKeyboard {
    virtual ~IVirtualKeyboard() = default;

    /// The handler may be told things for as long as somebody holds it, also after its field has gone.
    virtual void BeginSimpleTextEntrySession(std::shared_ptr<VirtualKeyboardTextEntryHandler>, const std::string& /*text*/,
                                             int /*caretPosition*/)
    {}
    virtual void DismissSession(const VirtualKeyboardTextEntryHandler&) {}
};

/// Keeps that keyboard open while its field is edited. It switches itself off when it starts; whoever has a keyboard switches it
/// on again.
class QuennoriaInputTextField final : public Kind<QuennoriaInputTextField> {
public:
    Ref<TextField> inputField;
    FIELDS_OF(QuennoriaInputTextField, inputField)

    void RegisterTeslaInput();
    void UnregisterTeslaInput();

    void OnStarted() override { SetEnabled(false); }
    void Update() override;
    void OnDisabled() override { UnregisterTeslaInput(); }

private:
    std::shared_ptr<VirtualKeyboardTextEntryHandler> session; // while one is open
};
