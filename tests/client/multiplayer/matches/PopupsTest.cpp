/*
 * Checks the popups of matches and lobbies and the way from the setup screen to a lobby or a
 * search, above all when answers come late, get lost or cross with pushes. Tests hold or cut the
 * line, act meanwhile as the player or as somebody else such as Bo, mend the line and then compare
 * the client with what the server reports. The prepared game settings, the popups and the current
 * screen are shared by the whole client, so helpers clear popups and leave screens before the next
 * step. The last test mixes these events at random and compares list and lobby with the server
 * again and again.
 */
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/menus/setup/GameSetupScreen.h"
#include "client/menus/setup/SetupRequests.h"
#include "client/menus/tribes/SelectTribePopup.h"
#include "client/multiplayer/matches/hub/HotseatSaves.h"
#include "client/multiplayer/matches/popups/LobbyActions.h"
#include "client/multiplayer/matches/popups/MatchActions.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameSettings.h"
#include "tests/support/HubTest.h"
#include "tests/support/LogRecorder.h"

#include <random>
#include <set>

namespace popups_test {

using Standing = PlayerInvitationState;

// Steps for tests that begin at the setup screen. It does not sign in, so a test that uses it
// directly has to do that first.
struct Setups : HubTest {
    // The parameter makes this a function of its own and no override of the one that the test
    // framework calls before each test, so it runs only where a test asks for it.
    static void SetUp(GameType type)
    {
        GameSettings settings;
        GameSettingsExtensions::TryLoadFromDisk(settings, type, GameMode::Custom);
        GameManager::SetPreliminaryGameSettings(settings);
        // An open setup screen is left first, so that it is shown anew with the settings that were
        // just put in place.
        if (UIManager::Instance->CurrentScreen() == Screens::GameSetup) UIManager::Instance->OnBack();
        UIManager::Instance->ShowScreen(Screens::GameSetup);
    }
    // Only to be called while the setup screen is the current one, as the result of the lookup is
    // used without a check.
    static UITextButton& SetupButton()
    {
        return *UIManager::Instance->TryGetCurrentScreen<GameSetupScreen>()->continueButtonRow->buttonComp;
    }
    // Sends the request of the setup screen into a dead line and comes back connected. The client
    // then stands where it stood, with a request whose fate it does not know, and the next press
    // is the second attempt.
    void PressWithoutServer()
    {
        line.Cut();
        SetupButton().OnButtonClicked();
        if (UIManager::Instance->CurrentScreen() == Screens::TribeSelector) PickTribe();
        WaitUntil(&PopupManager::PopupShowing);
        PopupManager::RemoveAllPopups();
        // The loss has to be noticed before the line is mended. Otherwise the next wait would be
        // content with the old connection and end at once.
        WaitUntil([] { return !Backend().IsConnected(); });
        line.Mend();
        WaitUntil([] { return Backend().IsConnected(); }, FRAME);
        Settle();
    }
};

struct Popups : Setups {
    Popups()
    {
        SignIn();
        OpenList();
    }

    Guid OpenOwnLobby()
    {
        const Guid id = Await(OnlineMatches::OpenLobby(Backend(), RoomyLobby()));
        Rest();
        return id;
    }
    void ShowOnly(const Guid& id)
    {
        // Rests first, so that popups still on their way have come and are removed too. What the
        // click on the row opens is then the only one.
        Rest();
        PopupManager::RemoveAllPopups();
        RowOf(id)->OnButtonClicked();
    }
    // Asks the server itself and not the client's cache, so that the two can be compared.
    LobbyGameViewModel OnServer(const Guid& id) { return Await(Granted(Backend().GetLobby({id}))); }
    // One opponent and a day for a turn. Two people who both submit this fit each other, so the
    // second of them gets a lobby at once.
    static SubmitMatchmakingBindingModel Wish()
    {
        return {.Version = VersionManager::GAME_VERSION, .OpponentCount = 1, .TimeLimit = 1440, .Platform = Platform::Steam};
    }
};

// Popups are pooled, so the question about the first match can outlive it while its popup already
// shows the second one. A late yes must not resign the second match.
TEST_F(Popups, ResigningNeverHitsAnotherMatch)
{
    const Guid first = StartMatchWith("Bo");
    ShowOnly(first);
    const Ref<GameInfoPopup> pooled = GameInfoPopup::Find(first);
    Press("onlineview.game.resign");
    auto& question = *PopupManager::GetCurrentPopup<BasicPopup>();

    // The first match vanishes while its question is still open, which sends its popup back to the
    // pool.
    BackendEvents::OnReceivedGameDeletion.Raise(first, GameDeleteReason::Unknown);
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), Localization::Get("onlineview.gamedeleted.title"));
    const Guid second = StartMatchWith("Bo");
    // The test means something only if the same popup object serves both matches, so this is
    // asserted and not taken for granted.
    ASSERT_EQ(GameInfoPopup::Find(second), pooled.Get());
    question.Buttons().back()->OnButtonClicked();
    Rest();

    EXPECT_EQ(Games().TryGetLocalParticipator(second)->InvitationState, Standing::Accepted);
    EXPECT_TRUE(GameInfoPopup::Find(second));
}

// A click on a seat has to ask the server first. If the player opens a question before the answer
// is there, the answer must not cover it.
TEST_F(Popups, AnotherPlayerNeverComesOverAQuestionThatWasAskedMeanwhile)
{
    const Guid match = StartMatchWith("Bo");
    ShowOnly(match);
    const std::vector<Ref<PlayerButton>> seats = GameInfoPopup::Find(match)->Seats();
    for (const bool asksMeanwhile : {false, true}) {
        AccountManager::Forget(); // so the server has to say whether it is a friend
        // Holding the line keeps the answer back long enough for the question to come first.
        line.Hold();
        seats.front()->OnButtonClicked();
        if (asksMeanwhile) Press("onlineview.game.resign");
        line.Mend();
        Rest();
        EXPECT_EQ(PopupManager::IsPopupShowing<FriendInfoPopup>(), !asksMeanwhile);
        // Hides either the player's popup or the question, so the popup of the match is on top
        // again for the second pass.
        PopupManager::HideCurrentPopup();
    }
}

// Four popups are open: a match at this device, a replay, a search and a listed online match. The
// list changes and only the last one may react, and only when its own match goes.
TEST_F(Popups, OnlyThatOfAnOnlineMatchFollowsTheList)
{
    SaveMatchAtThisDevice();
    SampleMatch replay, listed, moving;
    replay.summary.State = GameSessionState::Ended;
    listed.Push();
    const GameSummaryViewModel here = Await(HotseatSaves::GetHotSeatGames()).at(0).summary;
    const auto show = [](const auto&... data) {
        GameInfoPopup& popup = PopupManager::GetGameInfoPopup();
        popup.SetData(data...);
        popup.Show();
    };
    show(here, false);
    show(replay.Packed(), true);
    show(MatchmakingGameSummaryViewModel{.Id = 7, .OpponentCount = 3});
    show(listed.summary, false);
    // Another match is pushed ten times, with frames between, so the list is built again and again
    // while none of the four popups is concerned.
    for (int i = 0; i < 10; ++i) moving.Push(), Run(2 * FRAME);
    EXPECT_EQ(PopupManager::OpenPopups().size(), 4u);

    // Now the listed match itself goes. One popup closes and the three that do not depend on the
    // list stay.
    Games().RemoveGameSummary(listed.summary.GameId);
    Run(2 * FRAME);
    EXPECT_EQ(PopupManager::OpenPopups().size(), 3u);
    EXPECT_FALSE(GameInfoPopup::Find(listed.summary.GameId));
}

TEST_F(Popups, CancelKeepsTheSeatThatASearchHasFound)
{
    Await(Granted(Other("Bo").SubmitMatchmakingRequest(Wish())));
    // Bo is searching already, so the answer carries a lobby right away. Without his request there
    // would be no id to take here.
    const Guid id = *Await(Granted(Backend().SubmitMatchmakingRequest(Wish()))).MatchmakingGameSummaryViewModel->LobbyId;
    Rest();
    ASSERT_TRUE(LobbyPopup::Find(id));
    EXPECT_EQ(LobbyPopup::Find(id)->buttonData().front().text, "buttons.decline");
    // Skipping a popup is no answer: unlike the decline button it has to leave the invitation and
    // its row as they are.
    PopupManager::SkipCurrentPopup();
    Rest();
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_EQ(OnServer(id).GetInvitationStateForPlayer(Me()), Standing::Invited);
    EXPECT_TRUE(RowOf(id));
}

// Both press start at nearly the same time. Bo's request gets there first, so the own one meets a
// lobby that has already become a match and still has to lead into it.
TEST_F(Popups, TwoWhoStartAtOnceAreBothInTheMatch)
{
    Await(Granted(Other("Bo").SubmitMatchmakingRequest(Wish())));
    const Guid id = *Await(Granted(Backend().SubmitMatchmakingRequest(Wish()))).MatchmakingGameSummaryViewModel->LobbyId;
    Rest();
    Press("buttons.accept");
    PickTribe();
    Await(Granted(Other("Bo").RespondToLobbyInvitation({id, true})));
    Rest();
    Press("buttons.start"); // it gets dark first, and is asked for then
    Await(Granted(Other("Bo").StartLobbyGame({id})));
    Run(1);
    Idle();
    ASSERT_TRUE(GameManager::Client());
    EXPECT_EQ(GameManager::Client()->CurrentGameId(), id);
}

// Edits show before the server has answered. They must stay with the lobby they were made in, and
// an edit must not count twice when a push and its answer both bring it.
TEST_F(Popups, EditsStayWithTheirLobbyAndCountOnce)
{
    const Guid a = OpenOwnLobby(), b = OpenOwnLobby();
    const auto seats = [](const Guid& id) { return LobbyPopup::Find(id)->Seats().size() - 1; }; // but for the one that adds
    ShowOnly(a);
    // From here until the line is mended the seats can only show what the client itself adds.
    line.Hold();
    LobbyActions::InviteBot(a, 1);
    LobbyActions::InviteBot(a, 1);
    // The player and two bots. Both bots are of the same kind, so equal edits must not be merged
    // into one.
    EXPECT_EQ(seats(a), 3u);
    PopupManager::RemoveAllPopups();
    RowOf(b)->OnButtonClicked();
    EXPECT_EQ(seats(b), 1u);
    LobbyActions::InviteBot(b, 2);

    // A copy of the cached lobby stands in for the push. It already contains the bot whose request
    // is still unanswered, so there have to be 2 seats and not 3.
    LobbyGameViewModel early = *Lobbies().TryGetCachedLobby(b); // its push overtakes its answer
    early.Bots = {{2}};
    BackendEvents::OnReceivedLobbyUpdate.Raise(early);
    EXPECT_EQ(seats(b), 2u);
    line.Mend();
    Rest();
    // The late answer brings the same bot once more, and it still stays at 2.
    EXPECT_EQ(seats(b), 2u);
    EXPECT_THAT(*OnServer(a).Bots, testing::ElementsAre(1, 1));
    EXPECT_THAT(*OnServer(b).Bots, testing::ElementsAre(2));

    const LogRecorder log;
    LobbyActions::RemoveBot(b, 2);
    Rest();
    EXPECT_TRUE(OnServer(b).Bots->empty());
    EXPECT_THAT(log.lines, testing::Contains("Info: Removed bot: Hard"));
}

// Somebody who had not accepted yet gets no popup when the lobby goes, whether it was closed or
// only the invitation was withdrawn. The row and the popup just disappear.
TEST_F(Popups, WhoWasOnlyInvitedLosesALobbyWithoutAWord)
{
    const auto loseLobby = [&](const Guid& id, bool closes) {
        if (closes)
            Await(Granted(Other("Bo").DeleteLobby({id})));
        else
            Await(Granted(Other("Bo").ModifyPlayersInLobby({.LobbyId = id, .RemovePlayers = std::vector{Me()}})));
        Rest();
        EXPECT_FALSE(PopupManager::PopupShowing());
    };
    for (const bool closes : {false, true}) {
        const Guid id = BeInvitedBy("Bo");
        ASSERT_TRUE(LobbyPopup::Find(id) && RowOf(id));
        loseLobby(id, closes);
        EXPECT_FALSE(RowOf(id));
    }
    const Guid declined = BeInvitedBy("Bo"); // in the moment in which it closes
    // The decline waits on the held line while Bo deletes the lobby, so it arrives for something
    // that is gone. That failure must not be shown either.
    line.Hold();
    Press("buttons.decline");
    Await(Granted(Other("Bo").DeleteLobby({declined})));
    line.Mend();
    Rest();
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_FALSE(RowOf(declined));
    OpenOnlineMatch(StartMatchWith("Bo"));
    // The same from within an open match, ten times over. An even count takes the player out, an
    // odd one closes the lobby.
    for (int count = 0; count < 10; ++count) loseLobby(BeInvitedBy("Bo"), count % 2);
}

TEST_F(Popups, ALiveLobbyClosesWhenItsMatchIsThere)
{
    const Guid id = BeInvitedBy("Bo", {"--live"});
    Press("buttons.accept");
    PickTribe();
    Rest();
    LobbyGameViewModel started = OnServer(id);
    // PickTribe takes Zaraz, and the player who joined last stands at the end.
    EXPECT_EQ(started.Participators->back().SelectedTribe, int32_t(TribeData::Type::Zaraz));
    // Imitates the moment between start and match: the lobby names its match and has nobody in it
    // any more. The popup has to stay, say that it is starting, and offer no way back.
    started.StartedGameId = id;
    started.Participators->clear();
    BackendEvents::OnReceivedLobbyUpdate.Raise(started);
    EXPECT_EQ(LobbyPopup::Find(id)->Description(), Localization::Get("onlineview.lobby.starting"));
    EXPECT_FALSE(TryPress("buttons.back"));

    // The real start makes the match known, and the popup of the lobby gives way to that of the
    // match, which has the same id.
    Await(Granted(Other("Bo").StartLobbyGame({id})));
    Rest();
    EXPECT_FALSE(LobbyPopup::Find(id));
    EXPECT_TRUE(GameInfoPopup::Find(id));
}

// The match is packed but not pushed, so opening it fails for each of the three types. One popup
// has to say so, and the banner must be gone afterwards.
TEST_F(Popups, WhatCannotBeOpenedLeavesNeitherCurtainNorBanner)
{
    SampleMatch match;
    for (const GameType type : {GameType::Matchmaking, GameType::PassAndPlay, GameType::Multiplayer}) {
        MatchActions::Open(match.Packed(), type, false);
        EXPECT_TRUE(UIBlackFader::IsShowing());
        Idle();
        Run(3);
        EXPECT_EQ(PopupManager::OpenPopups().size(), 1u) << int(type);
        EXPECT_FALSE(IsBannerShowing());
        PopupManager::RemoveAllPopups();
    }
    TakeErrors();
}

TEST_F(Popups, AMatchOfANewerGameAsksForTheUpdateAndLowersNoCurtain)
{
    GameSummaryViewModel summary = SampleMatch().Packed();
    // The first byte of the data holds the version it was written with. One more than ours passes
    // for a match of a newer game.
    summary.GameSummaryData->front() = VersionManager::GAME_VERSION + 1;
    MatchActions::Open(summary, GameType::Multiplayer, false);
    // The version is checked before the screen goes dark, so there is nothing to raise again.
    EXPECT_FALSE(UIBlackFader::IsShowing());
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), Localization::Get("wcontroller.load.update.title"));
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), Localization::Get("error.code.1023"));
}

// Accepting an invitation borrows the prepared settings and the tribe selector. Whoever then goes
// back and declines has to find the earlier settings, the stored ones and the earlier screen
// unchanged.
TEST_F(Popups, AnInvitationThatIsLookedAtLeavesThePreparedMatchAlone)
{
    // Gathers the bytes of the settings stored on disk for five pairs of type and mode, so that a
    // change to any of them shows as a difference.
    const auto kept = [] {
        using enum GameType;
        std::string all;
        for (const auto& [type, mode] : {std::pair(Multiplayer, GameMode::Custom),
                                         {PassAndPlay, GameMode::Custom},
                                         {Matchmaking, GameMode::Custom},
                                         {SinglePlayer, GameMode::Perfection},
                                         {SinglePlayer, GameMode::Custom}}) {
            GameSettings settings;
            GameSettingsExtensions::TryLoadFromDisk(settings, type, mode);
            settings.gameName.clear();   // is new each time
            settings.selectedSkins = {}; // are the player's, wherever they were chosen
            const auto bytes = SerializationHelpers::ToByteArray(settings, VersionManager::GAME_VERSION);
            all.append(bytes.begin(), bytes.end());
        }
        return all;
    };
    // Puts the settings in memory, the ids of the players and what is stored on disk into one
    // string, to be compared before and after.
    const auto describe = [&] {
        const GameSettings& settings = GameManager::PreliminaryGameSettings();
        std::string all = Format("{0} {1} {2} {3} {4} {5}\n", settings.gameType, settings.gameName, settings.baseGameMode,
                                 settings.mapPreset, settings.MapSize(), settings.opponentCount);
        for (const Guid& id : settings.GetPlayerIds()) all += id.ToString() + '\n';
        return all + kept();
    };
    // Starts from the start screen each time, so no pass inherits screens from the one before. For
    // the later screens it adds two players and goes by way of the player picker, as a game at one
    // device does.
    const auto prepare = [](GameType type, Screens last) {
        UIManager& screens = *UIManager::Instance;
        screens.ShowScreen(Screens::StartScreen);
        SetUp(type);
        if (last == Screens::GameSetup) return;
        for (const PlayerData::Type seat : {PlayerData::Type::Local, PlayerData::Type::Local})
            GameManager::PreliminaryGameSettings().AddPlayer({.type = seat, .profile = {.id = Guid::New()}});
        screens.ShowScreen(Screens::PlayerPicker);
        if (last != Screens::PlayerPicker) screens.ShowScreen(last);
    };
    // Type of the prepared game, screen that is open when the invitation comes, and screen
    // expected after declining. They differ only for the tribe selector: the invitation uses it
    // itself, so the way back ends at the player picker.
    const std::tuple<GameType, Screens, Screens> table[] = {
        {GameType::PassAndPlay, Screens::PlayerPicker, Screens::PlayerPicker},
        {GameType::PassAndPlay, Screens::TribeSelector, Screens::PlayerPicker},
        {GameType::PassAndPlay, Screens::GameSetup, Screens::GameSetup},
        {GameType::SinglePlayer, Screens::GameSetup, Screens::GameSetup},
        {GameType::Multiplayer, Screens::GameSetup, Screens::GameSetup},
        {GameType::Matchmaking, Screens::GameSetup, Screens::GameSetup}};
    SkinType chosen = SkinType::Default;
    for (const auto& [type, open, after] : table) {
        SCOPED_TRACE(Format("{0} {1}", type, open));
        prepare(type, open);
        const std::string before = describe();
        const Guid id = BeInvitedBy("Bo", {"--mode", "might"});
        Press("buttons.accept");
        // The prepared settings are those of the lobby now. Without this the comparison at the end
        // would prove nothing, as there would be nothing to restore.
        EXPECT_EQ(GameManager::PreliminaryGameSettings().baseGameMode, GameMode::Might);
        auto& selector = *UIManager::Instance->TryGetCurrentScreen<TribeSelectorScreen>();
        selector.object.Below<PlayerButton>().front()->OnButtonClicked();
        SelectTribePopup& tribe = *PopupManager::GetCurrentPopup<SelectTribePopup>();
        EXPECT_EQ(tribe.SkinType, chosen) << "as it was chosen for the last invitation";
        const std::vector<UISkinButton*> skins = tribe.object.Below<UISkinButton>();
        // The condition serves as the index: it is 1 while the default skin is chosen and 0
        // otherwise. The choice therefore changes in each pass, and the check above sees whether
        // the next invitation remembers it.
        skins.at(chosen == SkinType::Default)->RoundButton->OnButtonClicked();
        chosen = tribe.SkinType;
        tribe.Hide();
        // Going back from the tribes without having picked one leads to the popup of the lobby
        // again, where the invitation can still be declined.
        selector.OnBack();
        ASSERT_TRUE(LobbyPopup::Find(id));
        Press("buttons.decline");
        Rest();
        EXPECT_EQ(UIManager::Instance->CurrentScreen(), after);
        EXPECT_EQ(describe(), before);
    }
}

// The player asks for a lobby or a search, walks away and prepares something else. The late answer
// must neither change the screen nor open a popup, but what was asked for has to be in the list.
TEST_F(Popups, AnAnswerLeavesWhoeverHasGoneOnInPeace)
{
    for (const GameType type : {GameType::Multiplayer, GameType::Matchmaking}) {
        SCOPED_TRACE(Format("{0}", type));
        const size_t rows = Rows<MatchRow>().size();
        SetUp(type);
        // Keeps the answer back while the player leaves. The loop that goes back ends at the
        // multiplayer screen.
        line.Hold();
        SetupButton().OnButtonClicked();
        if (type == GameType::Multiplayer) PickTribe();
        while (UIManager::Instance->CurrentScreen() != Screens::MultiplayerScreen) UIManager::Instance->OnBack();
        SetUp(type);
        // The first request is still open, so another one of the same type has to wait. A game for
        // one player does not need the server and stays possible.
        EXPECT_FALSE(SetupButton().ButtonEnabled()) << "one at a time";
        SetUp(GameType::SinglePlayer);
        EXPECT_TRUE(SetupButton().ButtonEnabled());
        line.Mend();
        Rest();
        EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::GameSetup);
        EXPECT_FALSE(PopupManager::PopupShowing());
        OpenList();
        EXPECT_EQ(Rows<MatchRow>().size(), rows + 1);
    }
}

// The client cannot know whether a request without an answer arrived. On the second attempt it has
// to find what the server made from the first and go on with that.
TEST_F(Popups, WhatTheServerMadeWithoutAnAnswerIsNotMadeTwice)
{
    // Taken once and used after both calls of SetUp, so it relies on new settings being written
    // into the same object.
    const GameSettings& settings = GameManager::PreliminaryGameSettings();
    SetUp(GameType::Multiplayer);
    PressWithoutServer();
    // Plays the part of the request that was lost, with Ovaro as its tribe. The second attempt
    // picks Zaraz, so the check of the tribe shows that the lobby was not only found but also
    // brought up to date.
    const auto wish = SetupRequests::Lobby(settings, TribeData::Type::Ovaro, SkinType::Default, {});
    const Guid lobby = Await(Granted(Backend().CreateLobby(wish))).Id; // as if it had arrived after all
    PickTribe();
    WaitUntil([&] { return LobbyPopup::Find(lobby); });
    EXPECT_EQ(OnServer(lobby).Participators->front().SelectedTribe, int32_t(TribeData::Type::Zaraz));

    SetUp(GameType::Matchmaking);
    PressWithoutServer();
    Await(Granted(Backend().SubmitMatchmakingRequest(SetupRequests::Search(settings))));
    SetupButton().OnButtonClicked();
    WaitUntil([] { return UIManager::Instance->CurrentScreen() == Screens::MultiplayerScreen; });
    // A single search means that the second press took over the one that was there.
    EXPECT_EQ(Await(Granted(Backend().GetGameListingsV3())).matchmakingGameSummaries->size(), 1u);
    ForgiveLineErrors();
    TakeErrors();
}

// The counterpart to the test before: if the player changes the wish after the answer was lost,
// the thing already made no longer fits and a new one has to be asked for.
TEST_F(Popups, WhatIsWishedOtherwiseAfterALostAnswerIsAskedForAnew)
{
    GameSettings& settings = GameManager::PreliminaryGameSettings();
    for (const char* const name : {"Bo", "Cy"}) Await(OnlineMatches::Befriend(Backend(), Other(name)));
    // Replaces the players by this one friend, so that two wishes can differ in nothing but who is
    // invited.
    const auto inviteOnly = [&](const char* name) {
        settings.players.Clear();
        settings.AddPlayer({.type = PlayerData::Type::Friend, .profile = {.id = Other(name).ClientUserData->User->QuennoriaId}});
    };
    // Two differences that each have to be enough: another time limit, and another guest with the
    // limit unchanged.
    const std::function<void()> changes[] = {[&] { settings.TimeLimit = 7 * 1440; }, [&] { inviteOnly("Cy"); }};
    size_t lobbies = 0;
    for (const auto& change : changes) {
        SetUp(GameType::Multiplayer);
        inviteOnly("Bo");
        PressWithoutServer();
        const auto wish = SetupRequests::Lobby(settings, TribeData::Type::Ovaro, SkinType::Default, {});
        const Guid lost = Await(Granted(Backend().CreateLobby(wish))).Id; // as if it had arrived after all
        change();
        PickTribe();
        WaitUntil([&] { return PopupManager::IsPopupShowing<LobbyPopup>(); });
        EXPECT_FALSE(LobbyPopup::Find(lost));
        // Each pass leaves two lobbies behind, the lost one and the new one, so there are 2 after
        // the first and 4 after the second.
        EXPECT_EQ(Await(Granted(Backend().GetLobbiesInvitations())).Lobbies->size(), lobbies += 2);
        PopupManager::RemoveAllPopups();
    }

    // A lost search that is still alone has to be withdrawn once the wish has changed. One that
    // has already found somebody has to stay, as another player now counts on it.
    for (const bool hasFoundSomebody : {false, true}) {
        SetUp(GameType::Matchmaking);
        settings.LiveGamePreset = true;
        PressWithoutServer();
        const SubmitMatchmakingBindingModel live = SetupRequests::Search(settings);
        const auto lost = Await(Granted(Backend().SubmitMatchmakingRequest(live))).MatchmakingGameSummaryViewModel->Id;
        // The same live wish from Bo fills the lost search before the player changes anything.
        if (hasFoundSomebody) Await(Granted(Other("Bo").SubmitMatchmakingRequest(live)));
        settings.LiveGamePreset = false;
        SetupButton().OnButtonClicked();
        WaitUntil([] { return UIManager::Instance->CurrentScreen() == Screens::MultiplayerScreen; });
        const auto searches = *Await(Granted(Backend().GetGameListingsV3())).matchmakingGameSummaries;
        // The result of the count is compared with a bool: 0 if the search was alone, 1 if Bo had
        // joined.
        EXPECT_EQ(std::ranges::count(searches, lost, &MatchmakingGameSummaryViewModel::Id), hasFoundSomebody);
        // Cy wishes for the same as the new search and need not wait, which proves that the new
        // search is at the server with the changed settings.
        EXPECT_FALSE(Await(Granted(Other("Cy").SubmitMatchmakingRequest(SetupRequests::Search(settings)))).IsWaitingForOpponents);
    }
    ForgiveLineErrors();
    TakeErrors();
}

// Only a search that turned up after the lost request can be its result. This one was known before
// and has another time limit, so the second attempt has to make one of its own.
TEST_F(Setups, AnOlderSearchIsNeverTakenForTheNewOne)
{
    SignIn();
    SetUp(GameType::Matchmaking);
    SubmitMatchmakingBindingModel older = SetupRequests::Search(GameManager::PreliminaryGameSettings());
    // An hour in place of what the setup screen would ask for.
    older.TimeLimit = 60;
    Await(Granted(Backend().SubmitMatchmakingRequest(older)));
    Rest(); // its push has come
    PressWithoutServer();
    SetupButton().OnButtonClicked();
    WaitUntil([] { return UIManager::Instance->CurrentScreen() != Screens::GameSetup; });
    // The older search and the new one. A single one would mean that the older was mistaken for
    // the lost request.
    EXPECT_EQ(Await(Granted(Backend().GetGameListingsV3())).matchmakingGameSummaries->size(), 2u);
    ForgiveLineErrors();
    TakeErrors();
}

// The player has accepted and is still choosing a tribe when the lobby starts without them. They
// have to be told there, and closing the message has to lead back to the list.
TEST_F(Popups, WhoeverChoosesATribeForALobbyIsToldAtOnceThatItHasStarted)
{
    const Guid id = BeInvitedBy("Bo");
    Press("buttons.accept");
    // Cy has no invitation, so the lobby is opened to links before Cy joins. With Cy in it Bo can
    // start without waiting for the player.
    Await(Granted(Other("Bo").ActivateLobbyLinkInvitations({id})));
    Await(OnlineMatches::Join(Other("Cy"), id));
    Await(Granted(Other("Bo").StartLobbyGame({id})));
    Rest();
    ASSERT_TRUE(PopupManager::PopupShowing());
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), Localization::Get("onlineview.lobby.started", "Lobby"));
    Press("buttons.ok");
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::MultiplayerScreen);
    EXPECT_FALSE(PopupManager::PopupShowing());
}

// The question before leaving depends on who else is there: alone in it the player closes the
// lobby, with Bo in it the lobby goes on.
TEST_F(Popups, WhoLeavesALobbyLearnsWhetherItGoesOn)
{
    const Guid id = OpenOwnLobby();
    for (const char* const key : {"onlineview.lobby.leave.closes", "onlineview.lobby.leave.info"}) {
        ShowOnly(id);
        Press("buttons.leave");
        EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), Localization::Get(key));
        // Prepares the second pass. The question is only read and not answered, so the player is
        // still in the lobby.
        Await(OnlineMatches::Join(Other("Bo"), id));
    }
}

// Random steps of the player, of Bo and of the line, 1000 in all. After each hundred everything is
// brought to rest, and the rows and an open lobby have to agree with the server.
TEST_F(Popups, WhateverHappensTheListAndAnOpenLobbyEndAsTheServerHasThem)
{
    // A fixed seed, and the remainder in place of a distribution, whose results may differ between
    // standard libraries. The numbers drawn are thus the same in each run.
    std::mt19937 chance(47);
    // Must not be given an empty list, since the remainder by 0 is undefined. It returns a copy,
    // so a list may change afterwards.
    const auto any = [&](const auto& all) { return all[chance() % all.size()]; };
    OtherPerson& bo = Other("Bo");
    // A lobby of Bo's, one of the player's and a running match. The steps draw from them without
    // regard to their kind, so many requests meet the wrong one.
    std::vector<Guid> ids{BeInvitedBy("Bo"), OpenOwnLobby(), StartMatchWith("Bo")};
    const auto pressRow = [&] {
        if (!PopupManager::PopupShowing() && !Rows<MatchRow>().empty()) any(Rows<MatchRow>())->OnButtonClicked();
    };
    // Picks a tribe if that is what the screen waits for, and hides messages whose buttons would
    // lead away from the list. Otherwise it tries up to six random buttons and stops at the first
    // that can be pressed.
    const auto pressButton = [&] {
        if (UIManager::Instance->CurrentScreen() == Screens::TribeSelector) return PickTribe();
        for (const char* const leadsAway : {"wcontroller.online.yourturn.title", "wcontroller.online.gameended.title"})
            if (PopupManager::PopupShowing() && PopupManager::GetCurrentPopup()->Header() == Localization::Get(leadsAway))
                return PopupManager::HideCurrentPopup();
        for (int i = 0; i < 6; ++i)
            if (TryPress(
                    any(std::vector{"buttons.ok", "buttons.accept", "buttons.decline", "buttons.leave", "buttons.back",
                                    "onlineview.game.resign", "onlineview.game.delete", "onlineview.game.leavematchmaking"})))
                return;
    };
    const auto reconnect = [&] {
        line.Mend();
        // Gives up after 100 attempts, so a login that keeps failing cannot hang the test here.
        for (int i = 0; !Backend().IsConnected() && i < 100; ++i)
            Await(GameManager::GetLoginManager().LoginAsync(true, false), 0.1), Run(1);
    };
    // What Bo asks for is often refused, and that is as well.
    const std::vector<std::function<void()>> steps{
        pressRow,
        pressRow,
        pressRow,
        pressButton,
        pressButton,
        pressButton,
        pressButton,
        pressButton,
        [&] { PopupManager::HideCurrentPopup(); },
        [&] {
            CreateLobbyBindingModel lobby = RoomyLobby();
            lobby.Invitations->push_back({.UserId = Me()});
            if (const auto made = Await(bo.CreateLobby(lobby)); made.Success) ids.push_back(made.Data->Id);
            // Keeps at most eight ids: the ninth pushes out the oldest. That one leaves the pool
            // even if Bo was refused, as with the player's own lobby.
            if (ids.size() > 8) Await(bo.DeleteLobby({ids.front()})), ids.erase(ids.begin());
        },
        [&] { Await(bo.StartLobbyGame({any(ids)})); },
        [&] {
            Await(bo.RespondToLobbyInvitation({any(ids), true}));
        },
        [&] { Await(bo.LeaveLobby(any(ids))); },
        [&] { Await(bo.Resign({any(ids)})); },
        [&] {
            const ModifyPlayersInLobbyBindingModel request{.LobbyId = any(ids), .RemovePlayers = std::vector{Me()}};
            Await(bo.ModifyPlayersInLobby(request));
        },
        [&] { chance() % 4 ? void() : void(Backend().SubmitMatchmakingRequest(Wish())); },
        [&] { chance() % 4 ? void() : void(Await(bo.SubmitMatchmakingRequest(Wish()))); },
        [&] { LobbyActions::InviteBot(any(ids), chance() % 4); },
        [&] { LobbyActions::RemoveBot(any(ids), chance() % 4); },
        [&] { line.Hold(); },
        [&] { line.Mend(), Rest(); },
        [&] { chance() % 4 ? reconnect() : line.Cut(); },
    };

    // Steps are drawn with equal chance from 22 entries. Rows stand among them three times and
    // buttons five times, so the player acts more often than Bo or the line.
    for (int step = 1; step <= 1000; ++step) {
        any(steps)();
        Run(FRAME);
        if (step % 100) continue;

        SCOPED_TRACE(step);
        line.Mend();
        // Being connected does not yet prove that the line carries anything, so a real request has
        // to succeed before the comparison begins.
        do reconnect();
        while (!Await(Backend().GetFriendsStatuses()).Success);
        // A choice of tribe that is still open is finished first, as it belongs to an invitation
        // that was only half accepted.
        if (UIManager::Instance->CurrentScreen() == Screens::TribeSelector) PickTribe();
        Rest();
        Rest();
        // Multisets, so that a row shown twice is noticed as well as one that is missing.
        std::multiset<std::string> listed, shown;
        const std::vector<LobbyGameViewModel> lobbies = *Await(Granted(Backend().GetLobbiesInvitations())).Lobbies;
        const GameListingViewModel games = Await(Granted(Backend().GetGameListingsV3()));
        for (const LobbyGameViewModel& lobby : lobbies) listed.insert(lobby.Id.ToString());
        for (const GameSummaryViewModel& game : *games.gameSummaries) listed.insert(game.GameId.ToString());
        // A search that has found a lobby is skipped, because it is already counted by that lobby.
        // The others go by Search and their number.
        for (const auto& search : *games.matchmakingGameSummaries)
            if (!search.LobbyId) listed.insert(Format("Search{0}", search.Id));
        // Compares by the name of the object that holds each row, which therefore has to be the id
        // of the match or lobby, or the name of the search.
        for (const MatchRow* const row : Rows<MatchRow>()) shown.insert(row->object.Parent()->name);
        // Stops the test at a difference, because the comparison below looks up a row for each
        // lobby and uses it unchecked.
        ASSERT_EQ(shown, listed);

        // Reduces a lobby to its owner, the number of bots and the standing of each player in
        // order, which is what has to agree.
        const auto describe = [](const LobbyGameViewModel& lobby) {
            std::string seats = Format("{0}, {1} bots:", lobby.OwnerId, lobby.Bots->size());
            for (const ParticipatorViewModel& one : *lobby.Participators)
                seats += Format(" {0} {1}", one.UserId, one.InvitationState);
            return seats;
        };
        for (const LobbyGameViewModel& lobby : lobbies)
            EXPECT_EQ(describe(static_cast<LobbyGameInfoRow*>(RowOf(lobby.Id))->Lobby()), describe(lobby));
        if (const LobbyPopup* const open = PopupManager::GetCurrentPopup<LobbyPopup>()) {
            // The popup is compared as it is presented and not as it was last received, against a
            // lobby fetched at this moment.
            EXPECT_EQ(describe(LobbyActions::Presented(*open->Lobby())), describe(OnServer(open->Lobby()->Id)));
        }
        // Gives curtains and banners time to go. Whatever is still there after that was left
        // behind by one of the steps.
        Run(3);
        EXPECT_FALSE(UIBlackFader::IsShowing());
        EXPECT_FALSE(IsBannerShowing());
        PopupManager::RemoveAllPopups();
    }
    ForgiveLineErrors();
}

} // namespace popups_test
