/*
 * Runs ImageDownloader against a small web server on the local machine and checks what it fetches,
 * what it takes from its cache on disk, what it refuses and when old files go. PictureServer
 * answers on a thread of its own and counts requests and tokens in atomics, because the test reads
 * and resets them from another thread. The first number in a path decides the width of the
 * picture, so the width that reaches a callback tells which picture arrived.
 */
#include "client/online/web/ImageDownloader.h"
#include "stage/draw/Pixels.h"
#include "stage/draw/Texture.h"
#include "tests/support/OnlineTest.h"

namespace pictures_test {

namespace fs = std::filesystem;

/// Answers /N/… with a picture that is N pixels wide, and everything else with what is none.
class PictureServer {
public:
    PictureServer()
    {
        // Port 0 lets the system choose a free one. getsockname writes the chosen port back into
        // place, so the address can be built only after it.
        sockaddr_in place{AF_INET, 0, {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof place;
        auto* const name = reinterpret_cast<sockaddr*>(&place);
        if (bind(listener, name, size) || listen(listener, 8) || getsockname(listener, name, &size))
            throw std::runtime_error("No port for pictures");
        address = Format("http://127.0.0.1:{0}", ntohs(place.sin_port));
        thread = std::thread([this] {
            for (int client; (client = accept(listener, nullptr, nullptr)) >= 0; close(client)) Answer(client);
        });
    }
    ~PictureServer()
    {
        // The order matters: shutdown makes the waiting accept fail, which ends the loop, and only
        // then can the thread be joined. Closing comes last, so the thread never uses a descriptor
        // that has already been given up.
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
    }

    std::string address;
    std::atomic<int> requests = 0, tokens = 0;

private:
    void Answer(int client)
    {
        std::string request;
        for (char letter; !request.ends_with("\r\n\r\n") && read(client, &letter, 1) == 1;) request += letter;
        ++requests;
        tokens += request.find("Bearer") != request.npos;
        // For "/7/cup.png" this reads 7. A path without a leading number, such as "/text", gives
        // 0.
        const int width = std::atoi(request.c_str() + std::string_view("GET /").size());
        std::vector<uint8_t> body = Pixels(std::max(width, 1), 1).ToPng();
        // A width of 0 stands for a bad answer: either a picture cut down to 5 bytes, or a body
        // one byte larger than the largest file allowed.
        if (width == 0) body.resize(request.find("huge") == request.npos ? 5 : Pixels::LARGEST_FILE + 1);
        const std::string answer = Format("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: {0}\r\n\r\n", body.size()) +
                                   std::string(body.begin(), body.end());
        // Without the flag, a client that hangs up early, as it may on the huge body, would end
        // the whole test with a signal.
        send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
    }

    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    std::thread thread;
};

using WebPictures = OnlineTest;

TEST_F(WebPictures, ComeOnceFromWhereTheyMayAndWithoutTheToken)
{
    // Signing in matters for the last check: the client now has a token that it could send along.
    SignIn();
    PictureServer web;
    const fs::path local = DataFolder() / "local.png";
    Pixels(9, 1).Write(local);
    // A folder that is not empty stands where the cached file should go, so the picture cannot be
    // stored. It must be shown all the same, with a warning.
    create_directories(ImageDownloader::GetCachePath(web.address + "/5/stuck.png") / "in the way");
    ReplaceFile(ImageDownloader::GetCachePath(web.address + "/4/torn.png"), "half a picture");
    // A width of 0 means a callback without a picture, as for the empty address. Repeating /2/
    // costs no request, since it comes from the cache. The torn file is noticed, warned of and
    // fetched again, and the row after it shows that the cache has been mended. Bad bodies, local
    // files and plain http to another machine end in a warning and no callback.
    const struct {
        std::string address;
        std::optional<int> width; // none: nobody is called back
        int requests;
        bool warns;
    } table[] = {{"", 0, 0, false},
                 {web.address + "/2/avatar.png", 2, 1, false},
                 {web.address + "/3/avatar.png", 3, 1, false},
                 {web.address + "/2/avatar.png", 2, 0, false},
                 {web.address + "/5/stuck.png", 5, 1, true},
                 {web.address + "/4/torn.png", 4, 1, true},
                 {web.address + "/4/torn.png", 4, 0, false},
                 {web.address + "/text", {}, 1, true},
                 {web.address + "/huge", {}, 1, true},
                 {"file://" + local.string(), {}, 0, true},
                 {local.string(), {}, 0, true},
                 {"http://192.0.2.1/2/avatar.png", {}, 0, true}};
    for (const auto& row : table) {
        SCOPED_TRACE(row.address);
        log.lines.clear();
        web.requests = 0;
        std::optional<int> width;
        GameManager::GetImageDownloader().DownloadImage(
            row.address, [&](std::shared_ptr<Texture> picture, const std::string&) { width = picture ? picture->Width() : 0; });
        // Where no callback is expected, the warning is the only sign that the download is over.
        WaitUntil([&] { return width || (!row.width && !log.lines.empty()); });
        EXPECT_EQ(width, row.width);
        EXPECT_EQ(web.requests, row.requests);
        // The bool counts as 0 or 1, so a row that warns must log exactly one line.
        EXPECT_EQ(log.lines.size(), row.warns);
    }
    EXPECT_EQ(web.tokens, 0);
}

TEST_F(WebPictures, AreFetchedOnceForAllWhoAskMeanwhile)
{
    Manager();
    PictureServer web;
    std::vector<std::shared_ptr<Texture>> shown;
    // All three ask before the test waits for an answer. One request has to serve them, and each
    // still gets its own callback.
    for (int card = 0; card < 3; ++card)
        GameManager::GetImageDownloader().DownloadImage(
            web.address + "/7/cup.png", [&](std::shared_ptr<Texture> picture, const std::string&) { shown.push_back(picture); });
    WaitUntil([&] { return shown.size() == 3; });
    EXPECT_EQ(shown[0]->Width(), 7);
    EXPECT_EQ(web.requests, 1);
}

TEST_F(WebPictures, GoAfterAMonth)
{
    const auto write = [](const std::string& address, int age) {
        const fs::path file = ImageDownloader::GetCachePath(address);
        ReplaceFile(file, "a picture");
        // The age is counted back from the game's Clock, not from the system's, and then
        // converted, because file times have a clock of their own.
        const std::chrono::seconds written((Clock::UtcNow() - TimeSpan::FromDays(age)).UnixSeconds());
        last_write_time(file, std::chrono::file_clock::from_sys(std::chrono::sys_seconds(written)));
        return file;
    };
    // 31 and 29 days lie on either side of the limit. Both files must exist before Manager() is
    // called, since that call brings about the clean-up.
    const fs::path old = write("old", 31), young = write("young", 29);
    Manager();
    EXPECT_FALSE(exists(old));
    EXPECT_TRUE(exists(young));
}

} // namespace pictures_test
