/*
 * Holds the fixed table of leagues and works out how a rank at the week's end moves a player
 * through it. A row's position in the table is its Order: FateOf turns a rank into a fate, and
 * After adds that fate as a step to the Order to find the next league. So the ranked rows have to
 * stand from lowest to highest, with the friends' row behind them.
 */
#include "backend/server/weekly/Leagues.h"

#include <cmath>

namespace Server::Leagues {

const std::vector<AdminLeagueViewModel>& All()
{
    static const std::vector<AdminLeagueViewModel> leagues = [] {
        using enum BotDifficulty;
        constexpr struct {
            int32_t id;
            const char *name, *key;
            int32_t shield, frame, wreath;
            BotDifficulty difficulty;
            float rise, fall;
        } ROWS[] = {
            {ENTRY, "Paper", "league.name.entry", 0x0099FF, 0xFFF3DC, 0x00CC33, Easy, 0.5f, 0},
            {2, "Bronze", "league.name.bronze", 0x8E1B4B, 0xFF9A80, 0xFF9900, Normal, 0.3f, 0.2f},
            {3, "Silver", "league.name.silver", 0x8388C8, 0xFFFFFF, 0xD4D7F2, Hard, 0.2f, 0.2f},
            {4, "Gold", "league.name.gold", 0xFF9900, 0xFFF3DC, 0xFFCC00, Crazy, 0, 0.3f},
            {FRIENDS, "Friends", "league.name.friends", 0xEE2E64, 0xFFF3DC, 0xF668AA, Easy, 0, 0},
        };
        // The size before each push becomes the row's Order, so Order is also the index that After
        // uses.
        std::vector<AdminLeagueViewModel> all;
        for (const auto& row : ROWS)
            all.push_back({{{},
                            row.id,
                            row.name,
                            row.key,
                            row.shield,
                            row.frame,
                            row.wreath,
                            row.rise,
                            row.fall,
                            row.id == FRIENDS,
                            row.id == ENTRY},
                           row.difficulty,
                           static_cast<int32_t>(all.size())});
        return all;
    }();
    return leagues;
}

// Cuts off the last row, so FRIENDS has to stay there.
std::span<const AdminLeagueViewModel> Ranked() { return std::span(All()).first(All().size() - 1); }

static const AdminLeagueViewModel& Of(int32_t league)
{
    const auto found = std::ranges::find(All(), league, &LeagueViewModel::Id);
    if (found == All().end()) throw std::out_of_range("There is no league " + std::to_string(league));
    return *found;
}

PromotionState FateOf(int32_t league, int64_t rank, int64_t players)
{
    // In floats three tenths of ten are a little more than three.
    const int64_t rising = (players * std::lround(Of(league).PromotionRate * 100) + 99) / 100;
    // Risers are rounded up and fallers down: of 4 players in Bronze (120 + 99) / 100 = 2 rise,
    // and 80 / 100 = 0 fall.
    const int64_t falling = players * std::lround(Of(league).DemotionRate * 100) / 100;
    return rank <= rising ? PromotionState::Promote : rank > players - falling ? PromotionState::Demote : PromotionState::None;
}

int32_t After(int32_t league, PromotionState fate)
{
    const int32_t step = (fate == PromotionState::Promote) - (fate == PromotionState::Demote);
    // The first league has a fall of 0 and Gold a rise of 0, so a fate from FateOf does not step
    // outside the ranked leagues.
    return All().at(static_cast<size_t>(Of(league).Order + step)).Id;
}

} // namespace Server::Leagues
