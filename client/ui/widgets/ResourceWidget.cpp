#include "client/ui/widgets/ResourceWidget.h"

#include "client/ui/text/LocalizationUtils.h"

void ResourceWidget::SetAmount(float to)
{
    if (std::exchange(amount, to) == to) return;
    ShowAmount();
    ResizeComponent();
}

void ResourceWidget::SetWarnIfLow(bool warn)
{
    warnIfLow = warn;
    UpdateColors();
}

void ResourceWidget::SetTooDear(bool is)
{
    isTooDear = is;
    UpdateColors();
}

void ResourceWidget::UpdateColors()
{
    if (AllowUpdateColors) label->SetTint(warnIfLow && isTooDear ? Color::Named("TooDear") : WHITE);
}

void ResourceWidget::ShowAmount()
{
    label->SetText(LocalizationUtils::FormatNumber(amount));
    UpdateColors();
}

void ResourceWidget::OnEnabled()
{
    if (label->text.empty()) ShowAmount();
    UpdateColors();
}
