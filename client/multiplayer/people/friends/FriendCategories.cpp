/*
 * Builds the headed groups for lists of people: friends by the state of the friendship, computer
 * players, and the places at this device. The public functions put them together from the small
 * builders, and the order in their braces is the order of the list. Both lists made from friends
 * drop their empty groups at the end.
 */
#include "client/multiplayer/people/friends/FriendCategories.h"

#include "client/multiplayer/people/friends/FriendsCategoryContainer.h"
#include "client/online/lists/FriendUtils.h"
#include "client/ui/text/Localization.h"
#include "logic/model/players/HotseatProfilesState.h"

namespace {

using Friendship = PlayerData::State;

// Groups made here are marked as sorted. Computer players and local places are not, and keep the
// order in which they are added.
FriendCategory InState(const SmallMap<Guid, PlayerData>& friends, Friendship state, std::string headerKey, int32_t flags,
                       bool picks = false)
{
    return {std::move(headerKey), FriendUtils::GetFriendsByCategory(friends, state), picks, flags, true};
}

FriendCategory ComputerPlayers()
{
    FriendCategory bots{"friendlist.bots", {}, true};
    for (const BotDifficulty difficulty :
         {BotDifficulty::Easy, BotDifficulty::Normal, BotDifficulty::Hard, BotDifficulty::Crazy}) {
        PlayerData& bot = bots.entries.emplace_back();
        bot.type = PlayerData::Type::Bot;
        bot.botDifficulty = difficulty;
        // A new id at each call tells the four entries apart, but it does not match the same
        // difficulty in a list built earlier or later.
        bot.profile.id = Guid::New();
    }
    return bots;
}

std::vector<FriendCategory> WithoutEmpty(std::vector<FriendCategory> categories)
{
    std::erase_if(categories, [](const FriendCategory& category) { return category.entries.empty(); });
    return categories;
}

} // namespace

std::vector<FriendCategory> FriendCategories::OfFriends(const SmallMap<Guid, PlayerData>& friends)
{
    constexpr int32_t FLAGS = FriendsCategoryContainer::Unmigrated;
    return WithoutEmpty({InState(friends, Friendship::ReceivedRequest, "friendlist.friendrequests", FLAGS),
                         InState(friends, Friendship::Accepted, "friendlist.friends", FLAGS),
                         InState(friends, Friendship::SentRequest, "friendlist.pendinginvitations", FLAGS),
                         InState(friends, Friendship::Rejected, "friendlist.rejectedinvitations", FLAGS)});
}

std::vector<FriendCategory> FriendCategories::ToPickFrom(const SmallMap<Guid, PlayerData>& friends)
{
    constexpr int32_t FLAGS = FriendsCategoryContainer::PickedForMatch | FriendsCategoryContainer::Unmigrated;
    // A press picks only accepted friends and computer players; for the two other groups it tells
    // of the person. As there are always computer players, this list is never empty.
    return WithoutEmpty({InState(friends, Friendship::ReceivedRequest, "friendlist.friendrequests", FLAGS),
                         InState(friends, Friendship::Accepted, "friendlist.friends", FLAGS, true), ComputerPlayers(),
                         InState(friends, Friendship::SentRequest, "friendlist.pendinginvitations", FLAGS)});
}

std::vector<FriendCategory> FriendCategories::OfThisDevice(const std::vector<PlayerProfileState>& profiles)
{
    FriendCategory people{"friendlist.local", {}, true};
    for (size_t i = 0; i < HotseatProfilesState::PLAYER_COUNT; ++i) {
        PlayerData& person = people.entries.emplace_back();
        person.type = PlayerData::Type::Local;
        person.state = Friendship::Accepted;
        // The call to at throws when there are fewer profiles than PLAYER_COUNT, so the caller has
        // to pass one for each place.
        person.profile = profiles.at(i);
        // People count from 1: the place with index 0 is called player 1.
        person.defaultName = Localization::Get("friendlist.player", i + 1);
    }
    // Needs no filter, since both groups are filled by fixed loops.
    return {std::move(people), ComputerPlayers()};
}
