/*
 * Switches between a downloaded picture and the fallback drawing, and keeps the last picture it
 * got so that later loads need no download.
 */
#include "client/competitive/account/ProfilePicture.h"

#include "client/core/GameManager.h"
#include "client/online/web/ImageDownloader.h"
#include "stage/core/Object.h"
#include "stage/draw/Texture.h"

void ProfilePicture::LoadProfileImage(const std::optional<std::string>& url, bool forceUpdate)
{
    if (profileSprite && !forceUpdate) return SetProfileImage(profileSprite);
    GameManager::GetImageDownloader().DownloadImage(url.value_or(""),
                                                    [view = Ref(*this)](std::shared_ptr<Texture> picture, const std::string&) {
                                                        // The download may outlast this component, so the
                                                        // reference is tested before it is used.
                                                        if (view) view->SetProfileImage(std::move(picture));
                                                    });
}

void ProfilePicture::SetProfileImage(std::shared_ptr<Texture> picture)
{
    profileImage->object.SetActive(picture != nullptr);
    profileFallbackImage->SetActive(!picture);
    // profileSprite keeps an earlier picture here, which a load without forceUpdate can show
    // again.
    if (!picture) return;
    profileSprite = std::move(picture);
    profileImage->SetSprite(profileSprite->Whole());
}
