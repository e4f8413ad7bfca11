#pragma once

#include "client/ui/buttons/UIRoundButton.h"

#include <string>

class BasicPopup;

/// A round button that shows one setting of a match or tournament in short, and explains it when it is pressed. Each kind has a
/// template of its name below menus/stats/buttons, to be put into a kit/rows/Discs.
class InfoButtonWrapper : public Component {
public:
    Ref<UIRoundButton> roundButton;
    FIELDS_OF(InfoButtonWrapper, roundButton)

    virtual void OnButtonClicked(int id, const Pointer* pointer) = 0;
    void OnCreated() override;

protected:
    /// On the disc: an icon of UIIconData, a few letters, or both. Either may be empty.
    void ShowOnDisc(std::string_view icon, std::string text);
    /// Fills the popup with these finished texts and a way back, and shows it.
    static void Explain(BasicPopup& popup, std::string header, std::string description);
};
