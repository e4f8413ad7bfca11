/*
 * Gives the info buttons their common behaviour: a press reaches the OnButtonClicked of the
 * derived class, which hands finished texts to Explain.
 */
#include "client/menus/stats/infobuttons/InfoButtonWrapper.h"

#include "client/assets/UIIconData.h"
#include "client/input/InputManager.h"
#include "client/ui/popups/BasicPopup.h"

void InfoButtonWrapper::OnCreated() { roundButton->OnClicked.Add(*this, &InfoButtonWrapper::OnButtonClicked); }

void InfoButtonWrapper::ShowOnDisc(std::string_view icon, std::string text)
{
    const Sprite* const sprite = icon.empty() ? nullptr : UIIconData::Get().GetSprite(icon);
    // With text, the icon moves from the disc itself into the container beside the letters, so it
    // is not drawn twice.
    roundButton->SetSprite(text.empty() ? sprite : nullptr);
    if (text.empty())
        roundButton->HideIconAndTextContainer();
    else
        roundButton->ShowIconAndTextContainer(sprite, std::move(text));
}

// Trailing line breaks are cut here, so callers may end every line with one.
void InfoButtonWrapper::Explain(BasicPopup& popup, std::string header, std::string description)
{
    while (description.ends_with('\n')) description.pop_back();
    popup.SetHeader(std::move(header));
    popup.SetDescription(std::move(description));
    popup.SetButtonData({PopupButtonData::Back()});
    popup.Show(InputManager::GetInputPosition());
}
