/*
 * Checks that ServerNow is corrected by a server's answer only when the time it tells does not fit
 * between asking and receiving.
 */
#include "base/Clock.h"

namespace {

TEST(Clock, FollowsTheServerWhateverTheOwnDateIs)
{
    const DateTime noon({2030, 1, 1, 12, 0, 0});
    const auto seconds = [](double count) { return TimeSpan::FromSeconds(count); };
    struct Case {
        const char* what;
        double ahead, until, after,
            off; // the own clock; seconds until the server answers and until that is here; the error that is left
    };
    // A right clock asks at noon and hears noon + 0.25 at noon + 0.75, which fits, so it stays.
    // One that is 600 seconds behind takes the told time for the present and is left 0.5 late.
    for (const Case& c : {Case{"right", 0, 0.25, 0.5, 0}, Case{"right, and the answer takes long", 0, 1, 20, 0},
                          Case{"behind", -600, 0.25, 0.5, -0.5}, Case{"a day ahead", 90'000, 0.25, 0.5, -0.5}}) {
        Clock::Freeze(noon + seconds(c.ahead));
        EXPECT_EQ(Clock::ServerNow(), Clock::UtcNow()) << "nobody has told it";
        const TimeSpan asked = Clock::Uptime();
        Clock::Advance(seconds(c.until + c.after));
        Clock::LearnServerTime(noon + seconds(c.until), asked);
        Clock::Advance(seconds(60));
        const TimeSpan off = Clock::ServerNow() - (noon + seconds(c.until + c.after + 60));
        EXPECT_EQ(off, seconds(c.off)) << c.what;

        const TimeSpan askedAgain = Clock::Uptime();
        Clock::LearnServerTime(Clock::ServerNow() - seconds(3600), askedAgain);
        EXPECT_EQ(Clock::ServerNow(), noon + seconds(c.until + c.after + 60 - 3600) + off)
            << "somebody has set the server's clock";
    }
    Clock::Thaw();
}

} // namespace
