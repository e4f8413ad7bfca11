// The row of a replay, and the two stars that keep one: beside that row, and in the menu of the match.

#include "client/hud/IngameMenuScreen.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/multiplayer/matches/rows/ReplayGameInfoRow.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/ui/text/Localization.h"
#include "stage/core/Template.h"
#include "tests/client/session/replay/ReplayTest.h"

namespace stars_test {

struct StarsTest : ReplayTest {
    // The row is made under the object of the current screen, so a screen has to be showing first.
    // The template may hold more than the row itself; the first ReplayGameInfoRow below it is
    // taken, and at(0) throws if there is none.
    ReplayGameInfoRow& MakeRow(const GameSummaryViewModel& summary)
    {
        Object& screen = UIManager::Instance->GetCurrentScreen()->object;
        ReplayGameInfoRow& row = *Template::Get("replay/Row").Make(screen).Below<ReplayGameInfoRow>().at(0);
        row.SetData(summary, false);
        return row;
    }

    /// On, refused to come off, off, and refused as the 31st.
    void ExpectTrueStar(UIButtonBase& star, const Image& picture, const Guid& gameId)
    {
        ReplaysManager& lists = GameManager::GetReplaysManager();
        const TopAlert& banner = *NotificationManager::instance->networkAlert;
        // Whatever the star shows on entry counts as "not kept", so the match must not be a
        // favourite yet when this is called.
        const Sprite* const empty = picture.sprite;
        const auto press = [&](bool isKept, bool isRefused) {
            const Sprite* const before = picture.sprite;
            server->refuses = isRefused;
            star.OnButtonClicked();
            // Checked before a single frame has run: even a press that will be refused changes the
            // picture at once, and has to change it back once the answer is there.
            EXPECT_NE(picture.sprite, before) << "It does not wait for the server";
            EXPECT_FALSE(star.ButtonEnabled());
            Run(0.5);
            EXPECT_TRUE(star.ButtonEnabled());
            EXPECT_EQ(picture.sprite != empty, isKept);
            EXPECT_EQ(Await(lists.IsFavoriteReplay(gameId)), isKept);
            EXPECT_EQ(banner.Showing(), isRefused);
            // Long enough for the banner of a refusal to go away again. The third press follows a
            // refused one and expects no banner, so a shorter wait would make it fail.
            Run(3);
        };
        press(true, false);
        press(true, true);
        press(false, false);

        // The last press has left the match off the list, so filling the server up to the limit
        // makes the next press one too many. The lists are fetched again for the client to know of
        // it.
        for (int i = 0; i < ReplaysManager::FAVORITES_MAX; ++i) server->saved.push_back(Summary());
        Await(lists.UpdateFavoriteReplays());
        star.OnButtonClicked();
        Run(0.5);
        EXPECT_EQ(picture.sprite, empty);
        EXPECT_EQ(banner.Message(), Localization::GetErrorMessage(ErrorCode::FavouriteLimitReached));
    }
};

TEST_F(StarsTest, ThatOfARowShowsWhatTheServerHasTaken)
{
    Serve(Played());
    Await(GameManager::GetReplaysManager().UpdateReplays());
    const GameSummaryViewModel summary = Summary();
    ReplayGameInfoRow& row = MakeRow(summary);
    int changes = 0;
    row.OnFavoritedAction = [&] { ++changes; };
    ExpectTrueStar(*row.favoriteButton, *row.favoriteImage, summary.GameId);
    // Four presses, of which the second and the fourth are refused: the row reports the other two.
    EXPECT_EQ(changes, 2);
}

TEST_F(StarsTest, ThatOfTheMenuShowsWhatTheServerHasTaken)
{
    Watch(Played());
    UIManager::Instance->ShowScreen(Screens::IngameMenu);
    Run(1);
    const IngameMenuScreen& menu = *UIManager::Instance->GetScreen(Screens::IngameMenu)->object.Get<IngameMenuScreen>();
    ASSERT_TRUE(menu.favoriteButton->IsOn());
    EXPECT_EQ(menu.saveAndExitButton->Key(), "buttons.exit");
    ExpectTrueStar(*menu.favoriteButton, *menu.favoriteButton->icon,
                   GameManager::GetReplaysManager().GetCurrentReplaySummary()->GameId);
}

TEST_F(StarsTest, ARowThatCannotBeReadSaysSoAndStillOpens)
{
    Serve(Played());
    GameSummaryViewModel summary = Summary();
    // Nine bytes are too few to be read as a summary, while the GameId beside them stays whole.
    summary.GameSummaryData->resize(9);
    ReplayGameInfoRow& row = MakeRow(summary);
    EXPECT_EQ(row.nameLabel->text, Localization::Get("gameinfo.nodata.title"));
    EXPECT_EQ(row.infoLabel->text, Localization::Get("gameinfo.nodata"));
    row.OnButtonClicked();
    Run(1);
    EXPECT_TRUE(PopupManager::PopupShowing());
}

} // namespace stars_test
