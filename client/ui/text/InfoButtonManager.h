#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/core/Template.h"

class Label;
struct TribeInfoButtonData;

/// Lays a button over each tribe that a text names by RichTextExtension::GetLinkedTribeNameWithSpace, and keeps it there when the
/// text is laid out anew.
class InfoButtonManager final : public Kind<InfoButtonManager, UIBasicComponent> {
public:
    static inline Ref<InfoButtonManager> Instance;

    const Template* tribeInfoButtonPrefab = nullptr;
    FIELDS_OF(InfoButtonManager, tribeInfoButtonPrefab)

    void Init() override;

    /// From the end of this frame on.
    void SetTribeInfoButtons(UIBasicComponent& component, Label& text, const TribeInfoButtonData& data);
    /// All that the component has asked for, also those that have not come yet.
    void DestroyInfoButtons(UIBasicComponent& component);

private:
    struct TribeButtonsData {
        Ref<UIBasicComponent> UIComponent;
        Ref<Component> keeper; // of the buttons of one text
    };
    std::vector<TribeButtonsData> tribeButtonsDataList;
};
