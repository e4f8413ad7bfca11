#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <vector>

/// Writes saved matches on a worker, one at a time, so that no frame waits for the disk. Of the saves that wait for one file, only
/// the newest is written. Whoever reads, lists or deletes such files, leaves a match or quits, calls Wait first.
namespace SaveQueue {

/// A failure is logged and told in a later frame. The files whose place this one takes go once it is written.
void Write(std::filesystem::path file, std::vector<uint8_t> bytes, std::function<void()> onFailed = {},
           std::vector<std::filesystem::path> older = {});
/// Comes back when nothing is left to write.
void Wait();

} // namespace SaveQueue
