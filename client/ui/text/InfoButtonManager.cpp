/*
 * Gives the links of a text their tribe buttons. SetTribeInfoButtons puts a LinkButtons on the
 * text's object and hands it MakeTribeButton, which is then called for the links.
 * tribeButtonsDataList remembers which component asked for which keeper, so that
 * DestroyInfoButtons can find them again.
 */
#include "client/ui/text/InfoButtonManager.h"

#include "client/core/GameManager.h"
#include "client/ui/text/LinkButtons.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/widgets/TribeInfoButton.h"
#include "logic/model/GameState.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Waits.h"

static Box* MakeTribeButton(const Template& prefab, const TextLink& link, Object& parent)
{
    // A link whose id gives no tribe is answered with null, and the keeper goes on without a
    // button for it.
    const std::optional<uint8_t> player = RichTextExtension::GetTribeID(link.id);
    if (!player) return nullptr;
    Object& made = prefab.Make(parent);
    made.name = "TribeInfoButton_" + link.text;
    TribeInfoButton& button = *Ref(made.Get<TribeInfoButton>());
    const GameState* const state = GameManager::GetGameState();
    button.SetText(link.text);
    button.SetOwner(state ? state->TryGetPlayer(*player) : nullptr);
    return &button.rectTransform();
}

void InfoButtonManager::Init()
{
    UIBasicComponent::Init();
    Instance = this;
    object.SetActive(true);
}

void InfoButtonManager::SetTribeInfoButtons(UIBasicComponent& component, Label& text, const TribeInfoButtonData& data)
{
    // One keeper for each text, or two would lay buttons over the same words.
    if (LinkButtons* const earlier = text.object.Get<LinkButtons>()) earlier->Destroy();
    std::erase_if(tribeButtonsDataList, [](const TribeButtonsData& entry) { return !entry.keeper; });
    LinkButtons& keeper = text.object.Add<LinkButtons>();
    tribeButtonsDataList.push_back({component, keeper});
    keeper.Keep(std::bind_front(&MakeTribeButton, std::cref(*tribeInfoButtonPrefab)),
                RichTextExtension::TRIBE_BUTTON_ICON_SIZE + RichTextExtension::TRIBE_BUTTON_OFFSET_SIZE, data.adjustPosition);
}

void InfoButtonManager::DestroyInfoButtons(UIBasicComponent& component)
{
    // The copy keeps this loop whole should the list change while a keeper is destroyed.
    for (const TribeButtonsData& entry : std::vector(tribeButtonsDataList))
        if (entry.UIComponent == &component && entry.keeper) entry.keeper->Destroy();
}
