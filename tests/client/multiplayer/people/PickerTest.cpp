/*
 * Plays the pass-and-play player picker through its screen, rows and popups, and checks what
 * arrives in the game settings, in the profiles of this device and in the file that keeps them.
 * The fixture boots the game and sets up a small custom map. Players go into the settings before
 * the screen is shown, and buttons are then pressed on rows that are looked up afresh. Other tests
 * hand map sizes, a damaged file or friendship states straight to the code that has to cope with
 * them.
 */
#include "backend/records/MapSize.h"
#include "client/multiplayer/people/friends/FriendCategories.h"
#include "client/multiplayer/people/picker/FriendsRow.h"
#include "client/multiplayer/people/picker/PlayerPickerScreen.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/online/lists/FriendUtils.h"
#include "client/ui/text/TextLocalizer.h"
#include "logic/model/GameSettings.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/TextField.h"
#include "tests/support/GameTest.h"

namespace picker_test {

class Picker : public GameTest {
protected:
    Picker()
    {
        // The game is booted before its settings are written. Tiny Continents has room for 4
        // players, and the test that fills the picker counts on that.
        Boot();
        Settings().gameType = GameType::PassAndPlay;
        Settings().SetBaseGameMode(GameMode::Custom);
        Settings().mapPreset = MapPreset::Continents;
        Settings().mapSize = MapSizeExtensions::ToMapWidth(MapSize::Tiny);
    }

    static GameSettings& Settings() { return GameManager::PreliminaryGameSettings(); }
    static std::vector<PlayerProfileState>& Profiles() { return GameManager::GetHotseatProfilesState().players; }
    // Counts from 0 within the first category, so Person(2) is the one who is called "Player 3"
    // while the name is blank.
    static PlayerData Person(size_t place) { return FriendCategories::OfThisDevice(Profiles()).at(0).entries.at(place); }
    // The categories are built anew on each call. Bots are later removed by id one at a time, so
    // those from several calls must have different ids.
    static PlayerData Bot() { return FriendCategories::OfThisDevice(Profiles()).at(1).entries.at(0); }

    // The settings get their players first, so that the screen finds them when it opens.
    PlayerPickerScreen& Show(const std::vector<PlayerData>& players)
    {
        for (const PlayerData& player : players) Settings().AddPlayer(player);
        auto& screen = dynamic_cast<PlayerPickerScreen&>(*UIManager::Instance->ShowScreen(Screens::PlayerPicker));
        Run(0.5);
        return screen;
    }
    // Searches the current screen on each call, so after a removal the same index means the row
    // that has moved up. An index past the last row throws.
    static FriendsRow& Row(size_t index)
    {
        return *UIManager::Instance->GetCurrentScreen()->object.Below<FriendsRow>().at(index);
    }
    // Leaves the popup open with the name typed and a new face drawn, but nothing confirmed. The
    // caller decides by pressing the first button, which cancels, or the last, which saves.
    UpdateHotseatPlayerPopup& Edit(size_t row, std::string name)
    {
        Row(row).OnButtonClicked();
        Run(0.5);
        UpdateHotseatPlayerPopup& popup = *Ref(PopupManager::GetCurrentPopup<UpdateHotseatPlayerPopup>());
        popup.playerNameInputField->SetText(std::move(name));
        popup.OnRandomize();
        return popup;
    }
};

TEST_F(Picker, HasAsManyPlacesAsTheMap)
{
    // Size and preset both count: Tiny holds 4 on Continents but 9 on Lakes.
    const std::tuple<MapSize, MapPreset, int32_t> CASES[] = {{MapSize::Tiny, MapPreset::Continents, 4},
                                                             {MapSize::Small, MapPreset::Continents, 7},
                                                             {MapSize::Tiny, MapPreset::Lakes, 9},
                                                             {MapSize::Normal, MapPreset::Lakes, 16}};
    for (const auto& [size, preset, places] : CASES) {
        Settings().mapSize = MapSizeExtensions::ToMapWidth(size);
        Settings().mapPreset = preset;
        EXPECT_EQ(PlayerPickerScreen::MaxPlayers(Settings()), places);
    }
}

TEST_F(Picker, AddsUntilItIsFullAndStartsWithTwo)
{
    PlayerPickerScreen& screen = Show({Bot(), Person(0), Bot(), Bot()});
    EXPECT_FALSE(screen.addplayerButton->ButtonEnabled());
    // The start button is checked with 4, 3 and 2 players, before each removal. The loop leaves
    // one player, which is too few to start.
    for (int32_t left = 3; left > 0; --left) {
        EXPECT_TRUE(screen.startGameButton->ButtonEnabled());
        // The id is taken before the removal, because Row(1) is a different row afterwards.
        const Guid bot = Row(1).Id();
        Row(1).removeButton->OnButtonClicked();
        EXPECT_FALSE(Settings().HavePlayer(bot));
        EXPECT_EQ(Settings().players.Count(), left);
        EXPECT_TRUE(screen.addplayerButton->ButtonEnabled());
    }
    EXPECT_FALSE(screen.startGameButton->ButtonEnabled());
}

TEST_F(Picker, StartsAgainHoweverTheHintAboutPeopleIsClosed)
{
    PlayerPickerScreen& screen = Show({Bot(), Bot()});
    // With bots alone, the press brings up a hint instead of a game. The hint is closed here
    // without any of its buttons, and even so the start button must work again.
    screen.startGameButton->OnButtonClicked();
    EXPECT_FALSE(screen.startGameButton->ButtonEnabled());
    PopupManager::HideCurrentPopup();
    EXPECT_TRUE(screen.startGameButton->ButtonEnabled());
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::PlayerPicker);
}

TEST_F(Picker, SavesNameAndFaceToListFileAndSeatAndOnlyThen)
{
    Show({Person(2)});
    // Gives the file a first state, so that the load after a cancelled edit has something to
    // compare.
    GameManager::SaveHotseatProfilesState();
    const Guid id = Row(0).Id();
    const AvatarState before = *Profiles()[2].avatarState;
    // Gathers three copies: the profile in memory, the one in the player's seat, and the one read
    // back from the file. The first two must be copied before the load, which replaces the
    // profiles in memory.
    const auto everywhere = [&] {
        std::vector<PlayerProfileState> copies{Profiles()[2], Settings().GetPlayer(id)->profile};
        EXPECT_TRUE(GameManager::TryLoadHotseatProfilesState());
        copies.push_back(Profiles()[2]);
        return copies;
    };
    Edit(0, "Zoë").Buttons().front()->OnButtonClicked();
    for (const PlayerProfileState& profile : everywhere())
        EXPECT_TRUE(profile.name.empty() && HaveEqualFields(*profile.avatarState, before));

    Edit(0, " Zoë ").Buttons().back()->OnButtonClicked();
    // Copied now, since the next call of everywhere() overwrites the profile with what the file
    // holds.
    const AvatarState after = *Profiles()[2].avatarState;
    EXPECT_FALSE(HaveEqualFields(after, before));
    for (const PlayerProfileState& profile : everywhere())
        EXPECT_TRUE(profile.name == "Zoë" && HaveEqualFields(*profile.avatarState, after));
    EXPECT_EQ(Row(0).label->Text(), "Zoë");

    // A name of nothing but blanks counts as none, so the row falls back to the numbered one.
    Edit(0, "   ").Buttons().back()->OnButtonClicked();
    EXPECT_EQ(Row(0).label->Text(), "Player 3");
    // Of 40 letters, the first 25 are kept.
    Edit(0, std::string(40, 'W')).Buttons().back()->OnButtonClicked();
    EXPECT_EQ(Profiles()[2].name, std::string(25, 'W'));
}

TEST_F(Picker, CancelLeavesTheFieldBeforeItClosesThePopup)
{
    Show({Person(0)});
    UpdateHotseatPlayerPopup& popup = Edit(0, "Zoë");
    Focus::Select(popup.playerNameInputField.Get());
    // While the field has the focus, the first cancel takes only that away; it needs a second one
    // to close the popup.
    PopupManager::HideCurrentPopup();
    EXPECT_TRUE(popup.IsShowing());
    EXPECT_FALSE(popup.playerNameInputField->HasFocus());
    PopupManager::HideCurrentPopup();
    EXPECT_FALSE(popup.IsShowing());
}

TEST_F(Picker, KeepsFacesThatNobodyHasEdited)
{
    // If a face were drawn at random on each load instead of being kept, this copy would differ
    // from the one after the load.
    const AvatarState drawn = *Profiles()[7].avatarState;
    ASSERT_TRUE(GameManager::TryLoadHotseatProfilesState());
    EXPECT_TRUE(HaveEqualFields(*Profiles()[7].avatarState, drawn));
}

TEST_F(Picker, OffersSixteenNewPeopleWhenTheirFileIsDamaged)
{
    std::filesystem::create_directories(Paths::GetHotseatProfilesStatePath().parent_path());
    ReplaceFile(Paths::GetHotseatProfilesStatePath(), "not a list of people");
    const std::vector<FriendCategory> categories = FriendCategories::OfThisDevice(Profiles());
    ASSERT_EQ(categories.at(0).entries.size(), 16);
    EXPECT_EQ(categories.at(0).entries.back().GetNameInternal(), "Player 16");
    // Saving over a file that could not be read first keeps its old content beside it, under the
    // same name with "_unread" at the end.
    GameManager::SaveHotseatProfilesState();
    EXPECT_EQ(ReadFile(Paths::GetHotseatProfilesStatePath().concat("_unread")), "not a list of people");

    // The braces make four single characters, a version number one above this game's with its
    // lowest byte first. Such a file must survive a save unchanged.
    const std::string newer = std::string{VersionManager::GAME_VERSION + 1, 0, 0, 0} + "what only that version reads";
    ReplaceFile(Paths::GetHotseatProfilesStatePath(), newer);
    GameManager::SaveHotseatProfilesState();
    EXPECT_EQ(ReadFile(Paths::GetHotseatProfilesStatePath()), newer);
    TakeErrors();
}

TEST_F(Picker, RowsOfferWhatFitsTheFriendship)
{
    using enum PlayerData::State;
    const std::tuple<PlayerData::State, const char*, FriendActions> CASES[] = {
        {None, "friendlist.new.button", FriendActions::Add},
        {Rejected, "friendlist.new.button", FriendActions::Add},
        {Accepted, "", FriendActions::Remove},
        {SentRequest, "", FriendActions::Remove},
        {IsYou, "", FriendActions::None},
        {ReceivedRequest, "friendlist.acceptinvite.button", FriendActions::Accept}};
    Show({Person(0)});
    for (const auto& [state, key, action] : CASES) {
        FriendActions reported = FriendActions::None;
        // Starts from None in each round, so a row that offers nothing to press passes only where
        // None is expected.
        Row(0).FriendActionCallback = [&](FriendActions pressed, Guid) { reported = pressed; };
        Row(0).SetData({.type = PlayerData::Type::Friend, .state = state});
        // An empty key in the table stands for a hidden text button.
        EXPECT_EQ(Row(0).textButton->object.IsActive() ? Row(0).textButton->Key() : "", key);
        if (Control* const control = Row(0).GetMainSelectable()) control->object.Get<UIButtonBase>()->OnButtonClicked();
        EXPECT_EQ(reported, action);
    }
}

} // namespace picker_test
