/*
 * Builds interface objects for sprites of the map: Make puts an image into the empty box of
 * MakePlace and leaves the rest to Show, which can be called again later with another sprite.
 */
#include "client/assets/pictures/MapImage.h"

#include "stage/core/Object.h"

Box& MapImage::MakePlace(std::string name, Object& parent)
{
    Box& box = Object::Make(std::move(name), &parent).Add<Box>();
    box.SetSize({});
    return box;
}

Image& MapImage::Make(std::string name, const Sprite* sprite, Object& parent)
{
    Image& image = MakePlace(std::move(name), parent).object.Add<Image>();
    image.SetCatchesPointer(false);
    // Show leaves it switched off when there is no sprite.
    image.object.SetActive(false);
    Show(image, sprite);
    return image;
}

void MapImage::Show(Image& image, const Sprite* sprite)
{
    if (!sprite) return;
    image.SetSprite(sprite);
    image.SetNativeSize();
    image.object.Get<Box>()->SetPivot(sprite->pivot);
    image.object.SetActive(true);
}
