/*
 * Shows an amount of a resource and tints it when the local player cannot pay it. A new amount, a
 * changed flag or a change in a wallet leads to UpdateColors, which alone decides the tint.
 */
#include "client/ui/widgets/ResourceWidget.h"

#include "client/core/GameManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/model/players/PlayerState.h"

void ResourceWidget::SetAmount(float to)
{
    // The same amount again costs no new text or layout.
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
    if (!AllowUpdateColors) return;
    const PlayerState* const local = GameManager::Client() ? GameManager::LocalPlayer() : nullptr;
    // A caller's isTooDear is enough without asking the wallet, but warnIfLow switches both
    // reasons off. Outside a match there is no local player, so only isTooDear can redden the
    // number.
    const bool isLow = warnIfLow && (isTooDear || (local && !ResourceManager::HaveEnoughResources(local->Id, type, amount)));
    label->SetTint(isLow ? Color::Named("TooDear") : WHITE);
}

void ResourceWidget::ShowAmount()
{
    label->SetText(LocalizationUtils::FormatNumber(amount));
    UpdateColors();
}

void ResourceWidget::OnEnabled()
{
    heardWallets = ResourceEvents::OnResourceChanged.Add(*this, [this](uint8_t) { UpdateColors(); });
    // SetAmount(0) on a new widget returns early because the amount is already 0, so the empty
    // label gets its number here.
    if (label->text.empty()) ShowAmount();
    UpdateColors();
}
