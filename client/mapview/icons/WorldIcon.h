#pragma once

#include "client/mapview/icons/UIWorldScoreBase.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"

/// A star or a small person on its way; the nearer the map, the larger.
class WorldIcon : public Kind<WorldIcon, UIWorldScoreBase> {
public:
    Ref<Box> imageContainer;
    Ref<Image> image;
    Color peopleTint = WHITE; // their sign has no colour of its own
    FIELDS_OF_DERIVED(WorldIcon, UIWorldScoreBase, imageContainer, image, peopleTint)

    void SetResourceType(WalletType type) override;
    /// As UIIconData knows it.
    const std::string& IconIdentifier() const { return iconId; }
    void SetIconIdentifier(std::string id);
    const Sprite* GetSprite() const { return image->sprite; }
    void SetSprite(const Sprite* sprite);

    // Its side at the nearest zoom and at the widest; without both it is 100. Call UpdateSize after a change.
    float maxSize = -1, minSize = -1;
    float Size() const;
    void UpdateSize();

protected:
    void ResetItem() override;

private:
    void UpdateContainerSize();

    std::string iconId;
};

/// With its amount beside it.
class WorldValuedIcon : public Kind<WorldValuedIcon, WorldIcon> {
public:
    Ref<Label> label;
    FIELDS_OF_DERIVED(WorldValuedIcon, WorldIcon, label)

    void SetAmount(float to) override;
};
