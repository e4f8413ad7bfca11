#include "client/ui/text/InfoButtonManager.h"

#include "client/core/app/GameManager.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/widgets/TribeInfoButton.h"
#include "logic/model/GameState.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Waits.h"

namespace {

/// Stands beside a label, and has one button for each tribe in it. They lie in the label's own places, which hold also while a
/// popup around it has the scale 0.
class TribeButtonKeeper final : public Kind<TribeButtonKeeper> {
public:
    Task<> Keep(const Template& prefab, bool isHeader)
    {
        for (const Ref<Label> label = object.Get<Label>(); label;) {
            co_await EndOfFrame();
            if (label && IsOn()) Place(*label, prefab, isHeader);
            co_await NextFrame();
        }
    }
    void OnDestroyed() override { DropFrom(0); }

private:
    void Place(const Label& label, const Template& prefab, bool isHeader)
    {
        constexpr float RESERVED = RichTextExtension::TRIBE_BUTTON_ICON_SIZE + RichTextExtension::TRIBE_BUTTON_OFFSET_SIZE;
        size_t count = 0;
        links = label.Links(); // making a button may lay the text out anew; the room of the last copy is used again
        for (const TextLink& link : links) {
            const std::optional<uint8_t> player = RichTextExtension::GetTribeID(link.id);
            if (!player || link.length == 0) continue;
            if (count == buttons.size() || buttons[count].id != link.id || buttons[count].text != link.text ||
                !buttons[count].box) {
                DropFrom(count);
                buttons.push_back({link.id, link.text, MakeButton(prefab, link.text, *player)});
            }
            const Rect name = RichTextExtension::GetLocalBounds(label, link.first, link.length);
            const Vec2 middle = name.Center() + Vec2{-RESERVED / 2, isHeader ? label.ShownFontSize() * 0.1f : 0};
            Box& box = *buttons[count++].box;
            if (box.size.x != name.width + RESERVED) box.SetLength(0, name.width + RESERVED);
            if (box.position != middle) box.SetPosition(middle);
        }
        DropFrom(count);
    }

    Box* MakeButton(const Template& prefab, const std::string& name, uint8_t player)
    {
        Object& made = prefab.Make(object);
        made.name = "TribeInfoButton_" + name;
        TribeInfoButton& button = *Ref(made.Get<TribeInfoButton>());
        const GameState* const state = GameManager::GetGameState();
        button.SetText(name);
        button.SetOwner(state ? state->TryGetPlayer(player) : nullptr);
        const Vec2 origin = object.Get<Box>()->pivot;
        button.rectTransform().SetAnchors(origin, origin);
        button.rectTransform().SetPivot({0.5f, 0.5f});
        return &button.rectTransform();
    }

    void DropFrom(size_t first)
    {
        for (; buttons.size() > first; buttons.pop_back())
            if (buttons.back().box) buttons.back().box->object.Destroy();
    }

    struct Button {
        std::string id, text;
        Ref<Box> box;
    };
    std::vector<Button> buttons;
    std::vector<TextLink> links;
};

} // namespace

void InfoButtonManager::Init()
{
    UIBasicComponent::Init();
    Instance = this;
    object.SetActive(true);
}

void InfoButtonManager::SetTribeInfoButtons(UIBasicComponent& component, Label& text, const TribeInfoButtonData& data)
{
    if (TribeButtonKeeper* const earlier = text.object.Get<TribeButtonKeeper>()) earlier->Destroy();
    std::erase_if(tribeButtonsDataList, [](const TribeButtonsData& entry) { return !entry.keeper; });
    TribeButtonKeeper& keeper = text.object.Add<TribeButtonKeeper>();
    tribeButtonsDataList.push_back({component, keeper});
    keeper.Keep(*tribeInfoButtonPrefab, data.adjustPosition);
}

void InfoButtonManager::DestroyInfoButtons(UIBasicComponent& component)
{
    for (const TribeButtonsData& entry : std::vector(tribeButtonsDataList))
        if (entry.UIComponent == &component && entry.keeper) entry.keeper->Destroy();
}
