/*
 * Keeps one panel of named buttons for developers, reached through static calls that act on the
 * instance set by Init. Each button is a copy of a template, kept in a map under its identifier or
 * title, so that it can be retitled or removed later.
 */
#include "client/diagnostics/console/DebugCanvas.h"

#include "client/core/settings/Config.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "stage/canvas/Canvas.h"
#include "stage/input/Input.h"

void DebugCanvas::Init()
{
    if (instance) throw std::logic_error("There can be only ONE. Debug canvas.");
    // Set before Hide, which works through the instance and would otherwise do nothing.
    instance = *this;
    Hide();
}

bool DebugCanvas::IsShowing() { return instance && instance->panel->IsActive(); }

void DebugCanvas::SetShowing(bool isShown)
{
    if (instance) instance->panel->SetActive(isShown);
}

void DebugCanvas::SetLocked(bool locked)
{
    if (instance) instance->isLocked = locked;
}

void DebugCanvas::AddButton(const std::string& title, std::function<void()> callback, std::optional<std::string> identifier)
{
    if (!instance) return;
    // For a new key the subscript makes an empty entry, which the block below fills through this
    // reference.
    Ref<UITextButton>& button = instance->buttons[identifier.value_or(title)];
    if (!button) {
        Object& made = instance->buttonTemplate->Copy(instance->containerTransform.Get());
        made.name = identifier.value_or(title);
        made.SetActive(true);
        button = made.Get<UITextButton>();
        button->OnClickedSignal.Add(*instance, std::move(callback));
    }
    button->SetText(title);
}

void DebugCanvas::RemoveButton(const std::string& identifier)
{
    Ref<UITextButton>* const button = instance ? instance->buttons.Find(identifier) : nullptr;
    if (!button) return;
    if (*button) (*button)->object.Destroy();
    instance->buttons.Remove(identifier);
}

void DebugCanvas::RemoveAllButtons()
{
    if (!instance) return;
    for (const auto& [name, button] : instance->buttons)
        if (button) button->object.Destroy();
    instance->buttons.Clear();
}

void DebugCanvas::Update()
{
    if (Input::WentDown(Key::F2) && Config::IsDeveloper()) SetShowing(!IsShowing());
    // Set again each frame while the panel shows, so it follows a changed interface scale.
    if (IsShowing()) canvas->SetScale(UICanvasScalerHelper::GetUIScale());
}
