#pragma once

#include "stage/canvas/Image.h"
#include "stage/core/Component.h"

class Texture;

/// The picture on a pass, or our own drawing of a pass while there is none.
class ProfilePicture final : public Kind<ProfilePicture> {
public:
    Ref<Image> profileImage;
    Ref<Object> profileFallbackImage;
    FIELDS_OF(ProfilePicture, profileImage, profileFallbackImage)

    std::shared_ptr<Texture> profileSprite; // it is fetched once

    /// A failure leaves what is shown.
    void LoadProfileImage(const std::optional<std::string>& url, bool forceUpdate);
    void SetProfileImage(std::shared_ptr<Texture> picture);
};
