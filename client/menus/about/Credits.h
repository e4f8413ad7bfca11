#pragma once

#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/TextLocalizer.h"

#include <string>
#include <vector>

class Template;

/// Who made the game, and what it is made of. It builds itself from assets/data/Credits.stage.
class CreditsList final : public Kind<CreditsList, UIBasicComponent> {
public:
    struct CreditsNameData {
        std::string name, licence, link; // the last two may be empty
        FIELDS_OF(CreditsNameData, name, licence, link)
    };
    struct CreditsCategoryData {
        std::string headerKey;
        std::vector<CreditsNameData> names;
        FIELDS_OF(CreditsCategoryData, headerKey, names)
    };
    struct Data {
        std::vector<CreditsCategoryData> categories;
        FIELDS_OF(Data, categories)
    };

    const Template* categoryTemplate = nullptr;
    FIELDS_OF(CreditsList, categoryTemplate)

    void CreateCategory(const CreditsCategoryData& category);

    void OnCreated() override;
};

/// A heading over a block of names.
class CreditsCategory final : public Kind<CreditsCategory, UIBasicComponent> {
public:
    Ref<TextLocalizer> header;
    Ref<Object> list;
    const Template* itemTemplate = nullptr;
    FIELDS_OF(CreditsCategory, header, list, itemTemplate)

    void SetNames(const std::vector<CreditsList::CreditsNameData>& names);
};

/// A name and its licence. With a link it is underlined and can be pressed; the focus walks over it either way.
class CreditsItem final : public Kind<CreditsItem, UIBasicComponent> {
public:
    Ref<TextLocalizer> label, licence;
    Ref<Object> leader;
    Ref<UIButtonBase> button;
    FIELDS_OF(CreditsItem, label, licence, leader, button)

    void SetData(const CreditsList::CreditsNameData& data);

private:
    void Button_OnClicked();

    std::string link;
};
