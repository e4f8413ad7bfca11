/*
 * Checks how avatars are stored, drawn at random and shared between profiles. An avatar is written
 * as a length in bytes followed by a type and a color for each of its five layers. Profiles of one
 * device hold such avatars and go through the same serialization.
 */
#include "base/SubtractiveRandom.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/AvatarExtensions.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "tests/support/SmallWorld.h"

#include <gmock/gmock.h>

#include <set>

namespace avatar_test {

// Fills the layers in the order in which ForEachField visits them. The list needs a pair for each
// layer, since the iterator is not checked against its end.
AvatarState Face(std::initializer_list<std::pair<int32_t, int32_t>> layers)
{
    AvatarState avatar;
    auto layer = layers.begin();
    ForEachField(avatar, [&](const auto&, AvatarPartState& part) {
        part = {static_cast<AvatarPart::Type>(layer->first), layer->second};
        ++layer;
    });
    return avatar;
}

struct Avatars : SmallWorld {};

TEST(AvatarBytes, AreABlockOfTenNumbers)
{
    const AvatarState avatar = Face({{12, 5}, {13, 0}, {19, 7}, {31, 0}, {38, 2}});
    ByteWriter writer;
    avatar.Serialize(writer, VersionManager::AVATAR_VERSION);
    std::vector<int32_t> numbers;
    for (ByteReader reader(writer.Bytes()); reader.Left();) numbers.push_back(reader.Read<int32_t>());
    // The leading 40 is the length of what follows: ten numbers of four bytes.
    EXPECT_THAT(numbers, testing::ElementsAre(40, 12, 5, 13, 0, 19, 7, 31, 0, 38, 2));
}

TEST(AvatarBytes, ABlockMayBeLongerButNeverWrong)
{
    // Writes the given length and then 60 bytes of numbers, and returns how many bytes are left
    // after reading. The fifth layer takes the ninth and tenth number.
    const auto read = [](int32_t length) {
        ByteWriter writer;
        writer.Write<int32_t>(length);
        for (int32_t i = 1; i <= 15; ++i) writer.Write<int32_t>(i);
        ByteReader reader(writer.Bytes());
        AvatarState avatar;
        avatar.Deserialize(reader, VersionManager::AVATAR_VERSION);
        EXPECT_EQ(avatar.layer4, (AvatarPartState{static_cast<AvatarPart::Type>(9), 10}));
        return reader.Left();
    };
    EXPECT_EQ(read(40), 20u);
    // A block of 48 bytes is 8 longer than the avatar needs. They are skipped, and 60 - 48 = 12
    // remain.
    EXPECT_EQ(read(48), 12u);
    // 39 is too short for ten numbers, and 64 is more than the 60 bytes that follow.
    for (const int32_t length : {-42, 0, 39, 64, INT32_MAX}) EXPECT_THROW(read(length), ReadError) << length;
}

TEST_F(Avatars, ComeFromTheCatalogue)
{
    AvatarState avatar;
    AvatarExtensions::SetDefaultState(avatar);
    EXPECT_EQ(avatar, Face({{12, 16711680}, {13, 0}, {19, 0}, {31, 16711680}, {38, 0}}));
    EXPECT_EQ(AvatarExtensions::GetDefaultAvatarPartState(AvatarCategory::Type::None), AvatarPartState());

    // The same seed gives the same face, while -1 gives faces that differ from call to call.
    EXPECT_EQ(AvatarExtensions::CreateRandomState(1, 42), AvatarExtensions::CreateRandomState(1, 42));
    std::set<std::string> faces;
    for (int i = 0; i < 40; ++i) faces.insert(AvatarExtensions::CreateRandomState(1, -1).ToString());
    EXPECT_GT(faces.size(), 1u);
}

TEST(AvatarParts, AreDrawnFromTheFirstToTheLast)
{
    std::set<AvatarPart::Type> drawn;
    // So many draws make it next to impossible to miss one of six parts by chance, and both ends
    // of the range must turn up.
    for (int i = 0; i < 400; ++i)
        drawn.insert(AvatarState::GetRandomPart(AvatarPart::Type::Part1Layer1, AvatarPart::Type::Part6Layer1));
    EXPECT_EQ(drawn.size(), 6u);
    EXPECT_EQ(*drawn.begin(), AvatarPart::Type::Part1Layer1);
    EXPECT_EQ(*drawn.rbegin(), AvatarPart::Type::Part6Layer1);
    EXPECT_TRUE(SerializationHelpers::FromByteArray<AvatarState>(AvatarState::GetRandomAvatarByteArray()));
}

TEST_F(Avatars, ProfilesOfOneDeviceAreNumberedByTheirPlaces)
{
    HotseatProfilesState profiles = HotseatProfilesState::CreateRandom(1, 7);
    ASSERT_EQ(profiles.players.size(), 16u);
    profiles.players[2].id = Guid::New();
    profiles.players[2].name = "Ilo";
    const std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(profiles, VersionManager::AVATAR_VERSION);
    const auto read = SerializationHelpers::FromByteArray<HotseatProfilesState>(bytes);
    ASSERT_TRUE(read);
    // The id given above does not come back: the third profile gets one made from its index, 2.
    EXPECT_EQ(read->players[2].id.ToString(), "00000002-0001-0000-0000-000000000000");
    EXPECT_EQ(read->players[2].name, "Ilo");
    EXPECT_EQ(*read->players[15].avatarState, *profiles.players[15].avatarState);
}

TEST(PlayerProfiles, CopiesShareTheAvatarAndNothingElse)
{
    PlayerProfileState profile;
    profile.avatarState = MakeHeld<AvatarState>();
    profile.victories.emplace();
    PlayerProfileState copy = profile;
    // Writing through the copy's handle reaches the avatar that the original holds too, while the
    // victories are a separate map.
    copy.avatarState->layer0.color = 5;
    (*copy.victories)[Guid::New()] = 1;
    EXPECT_EQ(profile.avatarState->layer0.color, 5);
    EXPECT_TRUE(profile.victories->IsEmpty());
}

} // namespace avatar_test
