/*
 * Passes clicks on a Label's links to whoever listens to OnClick, and holds the hand cursor while
 * the pointer is over a link. Entering and leaving only set a flag; Update then asks the label
 * which link is hit.
 */
#include "client/ui/text/TextLinkHelper.h"

#include "client/input/QuennoriaInput.h"
#include "client/ui/screens/UINativeButtonCursorHelper.h"
#include "stage/canvas/text/Label.h"

int TextLinkHelper::LinkIndex() const
{
    const Label* const label = object.Get<Label>();
    return label ? label->LinkAt(QuennoriaInput::mousePosition()) : -1;
}

void TextLinkHelper::OnCreated()
{
    Label& label = *Ref(object.Get<Label>());
    label.SetCatchesPointer(true);
    label.OnLinkClicked().Add(*this, &TextLinkHelper::TellClick);
}

void TextLinkHelper::TellClick(const TextLink& clicked)
{
    const TextLink link = clicked; // whoever hears it may change the text
    if (IsOn()) OnClick.Dispatch(link.id, link.text);
}

void TextLinkHelper::Update()
{
    // The hand is taken once and kept in the token until the pointer leaves the link.
    if (!m_insideTextfield || !PointerInsideLink())
        hover.End();
    else if (!hover)
        hover = UINativeButtonCursorHelper::HoldHover();
}

void TextLinkHelper::OnDisabled()
{
    // Forgets the pointer, so that after enabling it has to enter again before a hand is shown.
    m_insideTextfield = false;
    hover.End();
}
