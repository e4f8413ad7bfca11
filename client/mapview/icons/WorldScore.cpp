/*
 * Writes the amount into a label by a format, and puts format, colour and size back for the next
 * use.
 */
#include "client/mapview/icons/WorldScore.h"

#include "base/Format.h"
#include "client/ui/text/LocalizationUtils.h"

void WorldScore::OnCreated()
{
    Kind::OnCreated();
    defaultFontSize = label->fontSize;
}

void WorldScore::SetAmount(float to)
{
    Kind::SetAmount(to);
    label->SetText(Format(format, LocalizationUtils::FormatNumber(to)));
    if (to >= 100) label->SetFontSize(bigFontSize);
}

void WorldScore::SetFormat(std::string to)
{
    format = std::move(to);
    // Writes the text anew with the amount it already has.
    SetAmount(Amount());
}

void WorldScore::ResetItem()
{
    Kind::ResetItem();
    SetFormat(POINTS);
    SetColor(WHITE);
    // Last, because SetFormat runs SetAmount with the old amount, which may make the text large
    // again.
    label->SetFontSize(defaultFontSize);
}
