/*
 * Ties a text field to a keyboard outside the game. Update looks each frame at whether the field
 * is being edited and opens or closes a session to match. What the keyboard reports arrives at a
 * KeyboardSession, which posts it to the loop of the thread that created it, so the field is only
 * touched there.
 */
#include "client/ui/widgets/QuennoriaInputTextField.h"

#include "base/Log.h"
#include "base/Loop.h"
#include "client/core/seams/Seam.h"
#include "stage/core/Frame.h"

namespace {

/// Takes what the keyboard says over to the thread of the field.
class KeyboardSession final : public VirtualKeyboardTextEntryHandler {
public:
    explicit KeyboardSession(TextField& field) : field(field) {}

    void OnTextEntryStarted(std::string sender, std::string text, int caret) override
    {
        Log::Verbose("OnTextEntryStarted {0}, {1} {2}", sender, text, caret);
    }
    void OnTextEntryUpdated(std::string sender, std::string text, int caret) override
    {
        // The field is captured as a Ref of its own, not through this object, so the task can
        // still run after the handler has gone.
        home->Post([=, field = field] {
            Log::Verbose("OnTextEntryUpdated {0}, {1} {2}", sender, text, caret);
            if (field) field->SetText(text);
            // Checked again, since the field may go away while SetText runs.
            if (field) field->SetCaret(caret);
        });
    }
    void OnTextEntrySubmitted(std::string sender, std::string text) override
    {
        home->Post([=, field = field] {
            Log::Verbose("OnTextEntrySubmitted {0}, {1}", sender, text);
            // The session is not closed here; Update does that once the field is no longer being
            // edited.
            if (field) field->Submit();
        });
    }
    void OnTextEntryCanceled(std::string sender) override
    {
        home->Post([=, field = field] {
            Log::Verbose("OnTextEntryCanceled {0}", sender);
            if (field) field->End();
        });
    }

private:
    const Ref<TextField> field;
    // Taken when the session is made, so it must be constructed on the field's thread.
    const std::shared_ptr<Loop> home = Loop::CurrentShared();
};

} // namespace

void QuennoriaInputTextField::Update()
{
    inputField->IsEditing() ? RegisterTeslaInput() : UnregisterTeslaInput();
    // Drops any selection by setting the caret where it already is.
    if (!inputField->Selected().empty()) inputField->SetCaret(inputField->Caret());
}

void QuennoriaInputTextField::RegisterTeslaInput()
{
    // Update calls this on every frame of editing, but only the first one opens a session.
    if (session) return;
    Log::Verbose("RegisterTeslaInput Showing Tesla virtual keyboard {0} {1}", Age(), Frame::Number());
    inputField->SetCaret(static_cast<int>(inputField->Text().size())); // no letter is shorter than a byte
    // Stored before the keyboard is called. If that call throws, the session stays set, so the
    // attempt is not repeated each frame but only after editing has ended and begun again.
    session = std::make_shared<KeyboardSession>(*inputField);
    try {
        Seam<IVirtualKeyboard>::Get().BeginSimpleTextEntrySession(session, inputField->Text(), inputField->Caret());
    } catch (const std::exception& failure) {
        Log::Error("{0}", failure.what());
    }
}

void QuennoriaInputTextField::UnregisterTeslaInput()
{
    if (!session) return;
    Log::Verbose("UnregisterTeslaInput Hiding Tesla virtual keyboard {0} {1}", Age(), Frame::Number());
    try {
        // The member is emptied at once, while the temporary pointer keeps the handler alive until
        // DismissSession returns.
        Seam<IVirtualKeyboard>::Get().DismissSession(*std::exchange(session, nullptr));
    } catch (const std::exception& failure) {
        Log::Error("{0}", failure.what());
    }
}
