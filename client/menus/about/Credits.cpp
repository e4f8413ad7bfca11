/*
 * Builds the credits from the data file in three steps: the list makes a category for each entry,
 * the category makes an item for each name, and the item opens its link when pressed.
 */
#include "client/menus/about/Credits.h"

#include "client/platform/NativeHelpers.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/core/Template.h"

void CreditsList::OnCreated()
{
    for (const CreditsCategoryData& category : ReadData<Data>("Credits").categories) CreateCategory(category);
}

void CreditsList::CreateCategory(const CreditsCategoryData& data)
{
    CreditsCategory& category = *categoryTemplate->Make(object).Get<CreditsCategory>();
    category.header->SetKey(data.headerKey);
    category.SetNames(data.names);
}

void CreditsCategory::SetNames(const std::vector<CreditsList::CreditsNameData>& names)
{
    for (const CreditsList::CreditsNameData& name : names) itemTemplate->Make(*list).Get<CreditsItem>()->SetData(name);
}

void CreditsItem::SetData(const CreditsList::CreditsNameData& data)
{
    link = data.link;
    // Only a name with a link is underlined; the same test enables the button below, so the look
    // and the behaviour agree.
    label->SetText(link.empty() ? data.name : "<u>" + data.name + "</u>");
    licence->SetText(data.licence);
    // The leader joins the name to its licence, so it goes when there is none.
    leader->SetActive(!data.licence.empty());
    button->SetEnabled(!link.empty());
    button->OnClickedSignal.Add(*this, &CreditsItem::Button_OnClicked);
}

void CreditsItem::Button_OnClicked() { NativeHelpers::OpenURL(link); }
