#pragma once

#include "client/ui/screens/UIScreenBase.h"
#include "client/ui/text/TextLocalizer.h"

class Template;

/// Who and what the game is made of, what is new in it, and its pages on the web: a button for each that has an address.
class AboutScreen final : public Kind<AboutScreen, UIScreenBase> {
public:
    Ref<TextLocalizer> version;
    Ref<UIButtonBase> whatsNewButton, debugButton;
    Ref<Object> linkHeader, links;
    const Template* linkButtonPrefab = nullptr;
    FIELDS_OF_DERIVED(AboutScreen, UIScreenBase, version, whatsNewButton, debugButton, linkHeader, links, linkButtonPrefab)

    void Init() override;
    void Show(bool instant) override;

private:
    void CreateLinks();
    void ShowWhatsNew();
    void ShowDebugInfo();
};
