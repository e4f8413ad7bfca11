/*
 * A list row whose button is both the main and the accessory control, so that list navigation ends
 * on the same button whichever of the two it asks for.
 */
#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/lists/IListCellNavigation.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/TextLocalizer.h"

/// A sentence, and beside it the button that follows from it.
class LabelButtonRow final : public Kind<LabelButtonRow, UIBasicComponent>, public IListCellNavigation {
public:
    Ref<TextLocalizer> header;
    Ref<UITextButton> button;
    FIELDS_OF(LabelButtonRow, header, button)

    Control* GetMainSelectable() override { return button->button(); }
    Control* GetAccessorySelectable() override { return button->button(); }
};
