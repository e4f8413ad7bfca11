/*
 * Checks that whichever implementation was plugged into a seam last is the one that answers, that
 * ending an earlier token does not unseat it, and that the default answers again once both tokens
 * have ended.
 */
#include "client/core/seams/Seam.h"

struct Weather {
    virtual ~Weather() = default;
    virtual int Degrees() { return 0; }
};
struct Summer : Weather {
    int Degrees() override { return 25; }
};
struct Desert : Weather {
    int Degrees() override { return 40; }
};

TEST(Seam, TheLastWhoPluggedInAnswers)
{
    Summer summer;
    Desert desert;
    EXPECT_EQ(Seam<Weather>::Get().Degrees(), 0);
    Token first = Seam<Weather>::Plug(summer);
    Token second = Seam<Weather>::Plug(desert);
    EXPECT_EQ(Seam<Weather>::Get().Degrees(), 40);
    first.End(); // whoever goes early leaves the others alone
    EXPECT_EQ(Seam<Weather>::Get().Degrees(), 40);
    second.End();
    EXPECT_EQ(Seam<Weather>::Get().Degrees(), 0);
}
