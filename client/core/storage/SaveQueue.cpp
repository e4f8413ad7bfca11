/*
 * Passes saves from the caller to a worker through a locked list and writes them one after the
 * other by replacing whole files. Write adds to the list and calls for a worker only when none is
 * on the way, while Wait runs the same loop on the caller's own thread. One lock guards the list
 * and another the disk, so that adding a save does not wait for a write that is going on.
 */
#include "client/core/storage/SaveQueue.h"

#include "base/Log.h"
#include "base/Task.h"
#include "stage/system/Files.h"

#include <deque>

namespace {

class WaitingSaves {
public:
    struct Save {
        std::filesystem::path file;
        std::vector<uint8_t> bytes;
        std::function<void()> onFailed;
        std::vector<std::filesystem::path> older;
        // Taken on the thread that calls Write, so that the outcome is told there and not on the
        // worker.
        std::shared_ptr<Loop> home = Loop::CurrentShared();
    };

    /// True when nobody is on the way to write it.
    bool Add(Save save)
    {
        const std::lock_guard lock(listMutex);
        std::erase_if(saves, [&](const Save& older) { return older.file == save.file; });
        saves.push_back(std::move(save));
        // The first save gets true and brings a worker; later ones get false until TakeNext has
        // found the list empty.
        return !std::exchange(hasWriter, true);
    }

    void WriteAll()
    {
        // Held for the whole loop: a caller of Wait stands here until a write in progress is done,
        // then finds the list empty or empties it.
        const std::lock_guard lock(diskMutex);
        while (std::optional<Save> save = TakeNext()) Write(*save);
    }

private:
    std::optional<Save> TakeNext()
    {
        const std::lock_guard lock(listMutex);
        // Cleared under the same lock that saw the list empty. Otherwise a save added in between
        // would count on a writer that is about to leave.
        hasWriter = !saves.empty();
        if (saves.empty()) return std::nullopt;
        Save next = std::move(saves.front());
        saves.pop_front();
        return next;
    }

    static void Write(Save& save)
    {
        try {
            ReplaceFile(save.file, {reinterpret_cast<const char*>(save.bytes.data()), save.bytes.size()});
            std::error_code ignored;
            // Reached only when ReplaceFile has not thrown, so a failed save leaves the older
            // files in place.
            for (const std::filesystem::path& file : save.older) std::filesystem::remove(file, ignored);
            save.home->Post([file = save.file.string()] { Log::Verbose("Saved game data to: {0}", file); });
        } catch (const std::exception& error) {
            save.home->Post([reason = std::string(error.what()), onFailed = std::move(save.onFailed)] {
                Log::Error("Failed to save data with error {0}", reason);
                if (onFailed) onFailed();
            });
        }
    }

    std::mutex diskMutex; // held by whoever writes
    std::mutex listMutex;
    std::deque<Save> saves;
    bool hasWriter = false;
};

const auto waitingSaves = std::make_shared<WaitingSaves>(); // a worker may outlive it at the end of the program

} // namespace

void SaveQueue::Write(std::filesystem::path file, std::vector<uint8_t> bytes, std::function<void()> onFailed,
                      std::vector<std::filesystem::path> older)
{
    if (waitingSaves->Add({std::move(file), std::move(bytes), std::move(onFailed), std::move(older)}))
        OnWorker([saves = waitingSaves] { saves->WriteAll(); });
}

void SaveQueue::Wait() { waitingSaves->WriteAll(); }
