#pragma once

#include "base/Task.h"

#include <filesystem>
#include <functional>
#include <map>

class BaseClient;
class Texture;

/// Pictures from the web, for news and tournaments. Each is fetched once and then kept on the disk for a month.
///
///     GameManager::GetImageDownloader().DownloadImage(address, [card = Ref(*this)](auto picture, const std::string& address) {
///         if (card && picture && card->address == address) card->Show(picture);
///     });
///
/// Only https is fetched, and http from this machine; no request carries the player's token.
class ImageDownloader : public Owner {
public:
    using Callback = std::function<void(std::shared_ptr<Texture>, const std::string& address)>;

    ImageDownloader();
    ~ImageDownloader() override;

    /// Without an address it calls back at once, with null; after a failure never.
    void DownloadImage(const std::string& url, Callback callback);
    static void ClearImageCache();
    static std::filesystem::path GetCachePath(const std::string& url);

private:
    Task<> Download(std::string url);
    Task<std::string> Fetch(std::string url);

    std::unique_ptr<BaseClient> web;
    std::map<std::string, std::vector<Callback>> waiting; // by the address that is on its way
};
