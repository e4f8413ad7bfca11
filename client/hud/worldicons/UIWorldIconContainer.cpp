#include "client/hud/worldicons/UIWorldIconContainer.h"

HintIcon* UIWorldIconContainer::GetHintIcon()
{
    HintIcon* const hint = instance ? ObjectPool::GetPooledObject<HintIcon>("HintIcon") : nullptr;
    if (hint) hint->object.SetParent(&instance->object);
    return hint;
}

HintIcon* UIWorldIconContainer::GetHintIcon(WorldCoordinates coordinate)
{
    HintIcon* const hint = GetHintIcon();
    if (hint) hint->SetCoordinates(coordinate);
    return hint;
}

HintIcon* UIWorldIconContainer::GetHintIcon(Vec2 position)
{
    HintIcon* const hint = GetHintIcon();
    if (hint) hint->SetPosition(position);
    return hint;
}

HintIcon* UIWorldIconContainer::GetHintIcon(Box& uiElement)
{
    HintIcon* const hint = GetHintIcon();
    if (hint) hint->SetUIElement(uiElement);
    return hint;
}

Token UIWorldIconContainer::ShowHint(HintIconType type, WorldCoordinates tile, std::function<void()> callback)
{
    HintIcon* const hint = GetHintIcon(tile);
    if (!hint) return {};
    hint->SetWorldOffset(HintIcon::TILE_OFFSET);
    hint->SetType(type);
    hint->Callback = std::move(callback);
    hint->Show();
    return hint->Hold();
}
