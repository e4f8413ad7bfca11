/*
 * Draws a player's face from five layers, each a main picture over a tinted one. AvatarView looks
 * up the parts of an avatar in the catalogue and hands each to its TintedImage, which requests the
 * sprites. An image stays disabled until its sprite has arrived, so a layer never shows the
 * picture of the part before.
 */
#include "client/ui/widgets/AvatarView.h"

#include "client/assets/SpriteData.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/players/AvatarExtensions.h"

void TintedImage::Init(Object& parent)
{
    const auto make = [&](const char* name, SpriteHandle& handle) {
        Object& object = Object::Make(name, &parent);
        Box& box = object.Add<Box>();
        box.SetAnchors({0, 0}, {1, 1});
        box.SetSize({});
        Image& image = object.Add<Image>();
        image.catchesPointer = false;
        image.keepsProportions = true;
        image.SetEnabled(false);
        // The completion is set once and serves every later request of this handle. It holds a Ref
        // and checks it, as the image may be gone when the sprite arrives.
        handle.SetCompletion([shown = Ref(image)](SpriteHandle& loaded) {
            if (!shown) return;
            shown->SetSprite(loaded.sprite);
            shown->SetEnabled(loaded.sprite);
        });
        return Ref(image);
    };
    // Made before the main picture, so that it lies beneath it.
    tint = make("Tint", tintSpriteHandle);
    main = make("Main", mainSpriteHandle);
}

void TintedImage::Show(const AvatarPart* part, Color color)
{
    // Disabling hides the old picture until the new one is loaded, while the object's active state
    // tells whether there is a picture at all. A late completion can enable the image again, but
    // not the object.
    const auto show = [](Image& image, SpriteHandle& handle, const std::string& name) {
        image.SetEnabled(false);
        image.object.SetActive(!name.empty()); // also against a picture of the face before that is still on its way
        if (!name.empty()) handle.Request(SpriteData::GetAvatarPartSpriteAddress(name));
    };
    tintColor = color;
    tint->SetTint(color);
    show(*main, mainSpriteHandle, part ? part->sprite : "");
    show(*tint, tintSpriteHandle, part ? part->tintSprite : "");
}

void AvatarView::Init()
{
    if (Initialized) return;
    UIBasicComponent::Init();
    for (TintedImage& layer : layers) layer.Init(object);
}

void AvatarView::SetState(const AvatarState* avatar)
{
    constexpr int32_t CATALOGUE_VERSION = 1;
    const AvatarData* const catalogue = avatar ? QuennoriaDataManager::GetAvatarData(CATALOGUE_VERSION) : nullptr;
    if (!catalogue) return;
    // The state may be set before the component has been initialised; the check in Init makes a
    // second call harmless.
    Init();
    const AvatarPartState parts[] = {avatar->layer0, avatar->layer1, avatar->layer2, avatar->layer3, avatar->layer4};
    for (size_t i = 0; i < layers.size(); ++i) {
        // An id that the catalogue does not know is replaced by the default part of that layer,
        // colour included. Categories count from 1, so layer 0 takes category 1.
        const AvatarPartState part = catalogue->TryGetData(parts[i].id)
                                         ? parts[i]
                                         : AvatarExtensions::GetDefaultAvatarPartState(static_cast<AvatarCategory::Type>(i + 1));
        layers[i].Show(catalogue->TryGetData(part.id), ColorUtil::ColorFromInt(part.color));
    }
}
