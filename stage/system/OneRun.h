#pragma once

#include "base/Event.h"

#include <filesystem>
#include <string>
#include <vector>

/// One run of the program for each data folder. Whoever starts it there again hands over what that start was asked for, such as a
/// link, and ends:
///
///     OneRun run(DataFolder());
///     if (!run.Begin(link)) return 0;  // the first one has it now
///     …
///     run.Listen();                    // once a frame
///
/// The later start waits until somebody has heard OnAsked. If the first one ends before that, or is killed, it takes its place: so
/// nothing that was asked for is lost.
class OneRun : public Owner {
public:
    explicit OneRun(const std::filesystem::path& folder);
    ~OneRun() override;

    /// False when another run has taken the request. Throws when one is there that does not answer.
    bool Begin(const std::string& request);
    /// Never waits.
    void Listen();
    /// This run is ending: whoever starts the program now waits for that.
    void Close();

    /// What this run was started for, and what later starts were; that is empty when somebody has only started the program again.
    static inline Event<const std::string&> OnAsked;

private:
    enum class Answer { Taken, NobodyThere, Silent };

    Answer HandOver(const std::string& request) const;
    void Open();

    int folder = -1, lock = -1, door = -1;
    std::vector<int> callers; // who have not yet said what they want
    std::string ownRequest;   // until somebody hears it
};
