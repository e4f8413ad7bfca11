/*
 * Checks which listeners hear of a journal entry, what Guard makes of a thrown exception, and that
 * an entry's stack leads to the throw. JournalRecorder collects the entries as text, and further
 * subscriptions, owned by the same recorder, pick out the stacks or the main thread's entries.
 */
#include "tests/support/JournalRecorder.h"

#include <thread>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Journal, TellsTheMainThreadsEntriesApart)
{
    JournalRecorder all;
    std::vector<std::string> main;
    Subscription heard = Journal::OnMainEntry.Add(all, [&](const Journal::Entry& entry) { main.push_back(entry.text); });
    Journal::Log("{0} of {1}", 1, 2);
    std::thread([] { Journal::Warning("elsewhere"); }).join();
    EXPECT_THAT(all.entries, ElementsAre("Log: 1 of 2", "Warning: elsewhere"));
    EXPECT_THAT(main, ElementsAre("1 of 2"));
}

TEST(Journal, WritesWhatAGuardedCallThrows)
{
    JournalRecorder all;
    std::string stack;
    Subscription heard = Journal::OnEntry.Add(all, [&](const Journal::Entry& entry) { stack += entry.stack; });
    // This listener fails at each entry. Guard must still return as usual, and the listener's own
    // exception must not become an entry.
    Subscription faulty = Journal::OnEntry.Add(all, [](const Journal::Entry&) { throw std::logic_error("a listener's own"); });
    EXPECT_TRUE(Journal::Guard([] {}));
    EXPECT_FALSE(Journal::Guard([] { throw std::out_of_range("too far"); }));
    // An int is no std::exception and has no text to show, but it is caught and written all the
    // same.
    EXPECT_FALSE(Journal::Guard([] { throw 5; }));
    EXPECT_THAT(all.entries, ElementsAre("Exception: std::out_of_range: too far", HasSubstr("no exception")));
    EXPECT_THAT(stack, HasSubstr("test-base+0x"));
}

// Each call must keep a frame of its own, since the test below counts stack lines.
[[gnu::noinline]] void Stumble(int depth)
{
    if (depth == 0) throw std::runtime_error("stumbled");
    Stumble(depth - 1);
    std::puts(""); // or it would be a loop
}

size_t CountLines(const std::string& text) { return std::ranges::count(text, '\n'); }

TEST(Journal, TellsWhereAnExceptionWasThrownAndNotWhereItWasCaught)
{
    JournalRecorder all;
    std::vector<std::string> stacks;
    Subscription heard = Journal::OnEntry.Add(all, [&](const Journal::Entry& entry) { stacks.push_back(entry.stack); });
    Journal::Guard([] { Stumble(0); });
    Journal::Guard([] { Stumble(10); });
    // This one has no place where it was thrown. Its stack must come out shorter than the first
    // and not repeat that of an earlier throw.
    const std::runtime_error neverThrown("");
    Journal::Exception(neverThrown);
    // Stumble(10) throws from eleven nested calls and Stumble(0) from one, which makes ten lines
    // more. Stacks taken where Guard catches would be equally long.
    EXPECT_EQ(CountLines(stacks.at(1)), CountLines(stacks.at(0)) + 10);
    EXPECT_LT(CountLines(stacks.at(2)), CountLines(stacks.at(0)));
}

} // namespace
