#pragma once

#include "base/Journal.h"

#include <mutex>

/// Keeps what is written to the journal while it lives, one text an entry: "Warning: Nobody is here".
class JournalRecorder : public Owner {
public:
    JournalRecorder() { Journal::OnEntry.Add(*this, &JournalRecorder::Keep); }
    ~JournalRecorder() override { Journal::OnEntry.Remove(*this, &JournalRecorder::Keep); }

    std::vector<std::string> entries;

private:
    void Keep(const Journal::Entry& entry)
    {
        const std::scoped_lock alone(writing); // every thread may write
        entries.push_back(EnumText(entry.kind) + ": " + entry.text);
    }

    std::mutex writing;
};
