/*
 * Checks the order in which events are told, and the sum that a flight of resources carries with
 * it. The first test notes the names of the events as they are heard. The second replaces the
 * function that looks into the wallet and changes the amount between two questions.
 */
#include "client/core/events/ResourceEventData.h"
#include "client/core/events/TechEvents.h"
#include "client/ui/text/ResourceUtils.h"
#include "logic/data/TechData.h"

using testing::ElementsAre;

enum class ScoreElementTypes : int32_t { None };

namespace {

struct Listener : Owner {
    std::vector<std::string> heard;

    template<class... A> Subscription Hear(Event<A...>& event, std::string name)
    {
        // What an event brings along is dropped, so one function can listen to events of any kind.
        return event.Add(*this, [this, name](A...) { heard.push_back(name); });
    }
};

/// Widgets listen to the general event alone, so it has to follow every special one, heard or not.
TEST(Events, TellTheGeneralAfterTheSpecial)
{
    Listener listener;
    const Subscription changed = listener.Hear(ResourceEvents::OnResourceChanged, "changed");
    const Subscription all = listener.Hear(TechEvents::OnRefreshAllTech, "all");
    // Nobody listens to the special event yet, and the general one has to come all the same.
    ResourceEvents::ResourceAdded(1, WalletType::Currency, 5, 12);
    const Subscription removed = listener.Hear(ResourceEvents::OnResourceRemoved, "removed");
    ResourceEvents::ResourceRemoved(1, WalletType::Currency, 5, 7);
    const Subscription tech = listener.Hear(TechEvents::OnTechCompleted, "tech");
    TechEvents::TechCompleted(TechData());
    EXPECT_THAT(listener.heard, ElementsAre("changed", "removed", "changed", "tech", "all"));
}

TEST(Events, AFlightKnowsWhatTheWalletWillHold)
{
    EXPECT_EQ(ResourceEventData(1, WalletType::Currency, {}, 5, {}, {}).total, 5);

    float stars = 10;
    // The function belongs to the whole program, so the old one is put back at the end.
    const Token wallets([old = ResourceEventData::GetWalletValue] { ResourceEventData::GetWalletValue = old; });
    ResourceEventData::GetWalletValue = [&](uint8_t player, WalletType type) {
        return player == 1 && type == WalletType::Currency ? stars : 0;
    };
    const ResourceEventData flight(1, WalletType::Currency, {}, 5, WorldCoordinates(2, 3), {});
    // The total is fixed when the flight begins: 10 + 5 stays 15. A clone looks into the wallet
    // anew and gets 20 + 5.
    stars = 20;
    EXPECT_EQ(flight.total, 15);
    EXPECT_EQ(flight.Clone().total, 25);
    EXPECT_EQ(flight.Clone().from.worldCoordinate, WorldCoordinates(2, 3));
}

} // namespace
