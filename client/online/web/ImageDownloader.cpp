/*
 * Brings a picture from the disk, or else from the web, and tells everyone who asked for its
 * address. The requests for one address gather in a list, and the first of them starts the
 * download. Reading, decoding and writing are handed to a worker, while the list is handled
 * outside those jobs. A fetched picture is written to the disk before the callbacks run, and a
 * failure on the way takes the list away without calling them.
 */
#include "client/online/web/ImageDownloader.h"

#include "backend/client/line/BackendHttpClient.h"
#include "backend/records/Operations.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/storage/CacheManager.h"
#include "client/core/storage/Paths.h"
#include "stage/draw/Pixels.h"
#include "stage/draw/Texture.h"
#include "stage/system/Files.h"

#include <openssl/sha.h>

ImageDownloader::ImageDownloader() = default;
ImageDownloader::~ImageDownloader() { LetGo(); }

void ImageDownloader::ClearImageCache() { CacheManager::ClearImageCache(); }

/// Of the whole address, and so that nobody can find another one with the same name.
std::filesystem::path ImageDownloader::GetCachePath(const std::string& url)
{
    constexpr std::string_view DIGITS = "0123456789abcdef";
    uint8_t hash[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const uint8_t*>(url.data()), url.size(), hash);
    std::string name;
    // Two digits for a byte, the high half first: 63 gives 3 and 15, so "3f". The 32 bytes of the
    // hash make a name of 64 digits, which holds no character of the address that a file name
    // could not.
    for (const uint8_t byte : hash) name.append({DIGITS[byte / 16], DIGITS[byte % 16]});
    return Paths::GetImageCacheDirectoryPath() / (name + ".png");
}

void ImageDownloader::DownloadImage(const std::string& url, Callback callback)
{
    if (url.empty()) {
        if (callback) callback(nullptr, url);
        return;
    }
    std::vector<Callback>& others = waiting[url];
    others.push_back(std::move(callback));
    // A list longer than one means that a download is on its way and will call this callback too.
    // The size is read before Download starts, because Download takes the list out of the map when
    // it ends.
    if (others.size() == 1) Download(url);
}

Task<std::string> ImageDownloader::Fetch(std::string url)
{
    if (!web) web = std::make_unique<BackendHttpClient>();
    const HttpRequestMessage request{.Verb = HttpVerb::Get, .Address = Uri(url), .MaxBodySize = Pixels::LARGEST_FILE};
    HttpResponseMessage response = co_await web->SendAsync(request);
    if (!response.IsSuccessStatusCode()) throw LineError(Format("Status {0}", response.StatusCode));
    co_return std::move(response.Body);
}

static Task<> KeepOnDisk(std::shared_ptr<const Pixels> pixels, std::filesystem::path file)
{
    const double begun = Clock::Seconds();
    try {
        // The job holds its own copies of the pointer and the path, so it does not lean on this
        // coroutine's variables.
        const Task<> writing = OnWorker([pixels, file] {
            const std::vector<uint8_t> png = pixels->ToPng();
            ReplaceFile(file, {reinterpret_cast<const char*>(png.data()), png.size()});
        });
        co_await writing;
        Log::Verbose("[ImageDownloader] Cached image \"{0}\" in {1} seconds", file.filename().string(), Clock::Seconds() - begun);
    } catch (const std::exception& error) {
        // The failure ends here, so a full disk costs the stored copy and the callers still get
        // their picture.
        Log::Warning("[ImageDownloader] Failed to cache \"{0}\" ({1})", file.string(), error);
    }
}

Task<> ImageDownloader::Download(std::string url)
{
    const std::filesystem::path file = GetCachePath(url);
    std::error_code ignored;
    // An error while looking counts as not cached, and the web is asked.
    const bool isCached = is_regular_file(file, ignored);
    std::shared_ptr<const Pixels> pixels;
    try {
        std::string body;
        if (!isCached) body = co_await Fetch(url);
        auto decoding = OnWorker([isCached, file, bytes = std::vector<uint8_t>(body.begin(), body.end())] {
            return std::make_shared<const Pixels>(isCached ? Pixels::Read(file) : Pixels::FromOutside(bytes));
        });
        pixels = co_await decoding;
    } catch (const std::exception& error) {
        Log::Warning("[ImageDownloader] Error loading: \"{0}\" ({1})", isCached ? file.string() : url, error);
    }
    // A stored file that cannot be decoded is deleted and the address is tried once more, now as
    // not cached. If the file cannot be deleted, this ends as a failure; going round again would
    // find the same file. The list of callbacks is still in the map at this point, so the second
    // try serves it.
    if (!pixels && isCached && remove(file, ignored)) co_return co_await Download(url); // the web has it whole
    if (pixels && isCached) Log::Verbose("[ImageDownloader] Loaded image \"{0}\" from cache", file.filename().string());
    if (pixels && !isCached) co_await KeepOnDisk(pixels, file);

    // Taken out before the callbacks run, so one that asks for the same address again starts a new
    // list instead of growing the one being walked. It is taken out after a failure too; otherwise
    // later requests would join a download that has ended.
    const auto told = waiting.extract(url);
    if (!pixels) co_return;
    const std::shared_ptr<Texture> picture = Texture::Make(*pixels);
    for (const Callback& callback : told.mapped())
        if (callback) callback(picture, url);
}
