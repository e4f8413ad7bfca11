/*
 * Pins down how account, friendship, match and lobby records turn into the player and settings
 * models. The tests fill a source record by hand, convert it with PlayerDataUtils::GetPlayerData
 * or GameSettings::ApplyLobbySettings, and compare the resulting fields. Some records are edited
 * and converted again within one test, so later expectations build on the earlier edits.
 */
#include "logic/model/players/PlayerDataUtils.h"

#include "backend/records/Lobby.h"
#include "backend/records/Users.h"
#include "logic/model/GameSettings.h"
#include "logic/model/GameStateSummary.h"

namespace player_data_test {

using Type = PlayerData::Type;

TEST(PlayerData, ShowsTheProfilesNameFirst)
{
    PlayerData player;
    EXPECT_EQ(player.GetNameInternal(), "");
    // defaultName only fills the gap: it shows while profile.name is empty and gives way as soon
    // as that is set.
    player.defaultName = "Somebody";
    EXPECT_EQ(player.GetNameInternal(), "Somebody");
    player.profile.name = "Ada";
    EXPECT_EQ(player.GetNameInternal(), "Ada");
}

TEST(PlayerData, IsMadeOfAUser)
{
    const AvatarState avatar{{static_cast<AvatarPart::Type>(12), 5}, {}, {}, {}, {}};
    QuennoriaFriendViewModel friendship;
    // A reference into the friendship, so the edits below reach the record that is converted. It
    // is reused further down as a bare user.
    QuennoriaUserViewModel& user = friendship.User.emplace();
    user.QuennoriaId = Guid::New();
    user.Alias = "Ada";
    user.UserName = "ada-1815";
    user.Elo = 1200;
    user.NumFriends = 3;
    user.AvatarStateData = SerializationHelpers::ToByteArray(avatar, VersionManager::AVATAR_VERSION);
    // The expected version 111 is Android's while the expected platform is Steam, so the two
    // profile fields need not come from the same entry.
    user.GameVersions = {{Platform::Steam, 108}, {Platform::Android, 111}};
    friendship.FriendshipStatus = FriendshipStatus::Accepted;

    const PlayerData player = PlayerDataUtils::GetPlayerData(friendship);
    EXPECT_EQ(player.type, Type::Friend);
    EXPECT_EQ(player.state, PlayerData::State::Accepted);
    EXPECT_EQ(player.GetNameInternal(), "Ada");
    EXPECT_EQ(player.profile.numFriends, 3);
    EXPECT_EQ(player.profile.multiplayerRating, 1200);
    EXPECT_EQ(player.profile.gameVersion, 111);
    EXPECT_EQ(player.profile.platform, Platform::Steam);
    EXPECT_EQ(*player.profile.avatarState, avatar);
    // No victories were set on the user, yet the profile must hold an entry of 0 under the user's
    // own id.
    EXPECT_EQ(player.profile.victories, (SmallMap<Guid, int32_t>{{user.QuennoriaId, 0}}));

    // Bytes that do not form an avatar must leave avatarState empty and not make the conversion
    // fail, unlike the bad key tested at the end.
    user.AvatarStateData = std::vector<uint8_t>{1, 2, 3};
    user.GameVersions.reset();
    // The keys arrive as text and are parsed back into Guid, which is why the entry is found under
    // Guid() below.
    user.Defeats = SmallMap<std::string, int32_t>{{Guid().ToString(), 4}};
    const PlayerData bare = PlayerDataUtils::GetPlayerData(user);
    EXPECT_EQ(bare.type, Type::Player);
    EXPECT_FALSE(bare.profile.avatarState);
    EXPECT_EQ(bare.profile.gameVersion, -1);
    EXPECT_EQ(bare.profile.platform, Platform::Unknown);
    EXPECT_EQ(bare.profile.defeats->At(Guid()), 4);
    user.Defeats = SmallMap<std::string, int32_t>{{"nobody", 4}};
    EXPECT_ANY_THROW(PlayerDataUtils::GetPlayerData(user));
}

TEST(PlayerData, OfAGameKnowsWhoTakesPart)
{
    ParticipatorViewModel ada;
    ada.UserId = Guid::New();
    ada.Name = "Ada";
    // person and computer carry Ada's id, whereas stranger keeps the default one and so finds no
    // participator.
    GamePlayerSummary person, computer, stranger;
    person.QuennoriaId = computer.QuennoriaId = ada.UserId;
    person.UserName = computer.UserName = stranger.UserName = "In the match";
    computer.AutoPlay = true;
    computer.Handicap = 4;
    struct Case {
        const GamePlayerSummary& line;
        GameType game;
        Type type;
        const char* name;
    };
    // A matching id gives the participator's name. AutoPlay changes nothing in Multiplayer, but in
    // PassAndPlay it makes a Bot that keeps the name of its own line. Without a match the player
    // is Local even in Multiplayer.
    for (const Case& c :
         {Case{person, GameType::Multiplayer, Type::Player, "Ada"}, Case{computer, GameType::Multiplayer, Type::Player, "Ada"},
          Case{person, GameType::PassAndPlay, Type::Local, "Ada"},
          Case{computer, GameType::PassAndPlay, Type::Bot, "In the match"},
          Case{stranger, GameType::Multiplayer, Type::Local, "In the match"}}) {
        const PlayerData player = PlayerDataUtils::GetPlayerData(c.line, {ada}, c.game);
        EXPECT_EQ(player.type, c.type) << EnumText(c.game);
        EXPECT_EQ(player.GetNameInternal(), c.name) << EnumText(c.game);
    }
    EXPECT_EQ(PlayerDataUtils::GetPlayerData(computer).botDifficulty, BotDifficulty::Crazy);
}

TEST(GameSettings, TakeWhatTheLobbyHasAgreedOn)
{
    LobbyGameViewModel lobby;
    lobby.Name = "Evening";
    lobby.MapSize = 18;
    lobby.MapPreset = MapPreset::Lakes;
    lobby.GameMode = GameMode::Glory;
    // A negative limit means none was agreed on, and the rules then get 10000. The 5000 set later
    // is taken as it is.
    lobby.ScoreLimit = -1;
    lobby.DisabledTribes = {{16}};
    GameSettings settings;
    settings.ApplyLobbySettings(lobby);
    EXPECT_EQ(settings.gameName, "Evening");
    EXPECT_EQ(settings.MapSize(), 18);
    EXPECT_EQ(settings.rules.ScoreLimit, 10000);
    EXPECT_TRUE(settings.LiveGamePreset);
    EXPECT_FALSE(settings.IsTribeEnabled(TribeData::Type::Vazorav));
    lobby.ScoreLimit = 5000;
    lobby.IsPersistent = true;
    // Applied to the same settings again, so values from the first call must be overwritten,
    // LiveGamePreset included.
    settings.ApplyLobbySettings(lobby);
    EXPECT_EQ(settings.rules.ScoreLimit, 5000);
    EXPECT_FALSE(settings.LiveGamePreset);
}

} // namespace player_data_test
