#include "client/input/QuennoriaInputModule.h"

#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/ui/popups/PopupBase.h"
#include "stage/input/Input.h"

namespace {

/// Fingers stay fingers here: as a mouse, the last one would hover over its button for ever. And the cross of a pad gives no
/// direction, for it moves the cursor.
class QuennoriaUIInput : public PointerSource {
public:
    Vec2 Position() override { return HasCursor() ? QuennoriaInput::mousePosition() : PointerSource::Position(); }
    bool IsDown(int button) override
    {
        return HasCursor() ? QuennoriaInput::GetMouseButton(button) : PointerSource::IsDown(button);
    }
    Vec2 Direction() override { return {Input::RawAxis("Horizontal"), Input::RawAxis("Vertical")}; }

private:
    static bool HasCursor() { return QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor; }
};

} // namespace

void QuennoriaInputModule::OnCreated() { SetSource(std::make_shared<QuennoriaUIInput>()); }

void QuennoriaInputModule::Process()
{
    QuennoriaInput::Omnicursor().UpdateControllerOverridePosition();
    Pointing::Process();
}

bool QuennoriaInputModule::TakesPress(const Object& hit) const
{
    const PopupBase* const popup = hit.Above<PopupBase>();
    return !popup || popup->CanBeAnswered();
}
