/*
 * Finds out from the state of the match what one player thinks of the others. UpdateOpinions
 * builds an Observer, whose constructor goes over the map once to gather all armies and the tiles
 * in and around the player's land. Judge then collects plain amounts for one opponent and turns
 * them into a signed sum. Dislike is added only after all have been judged, since it depends on
 * the number of friends and on who came out lowest. GetOpinion and GetReasons just read what was
 * stored.
 */
#include "logic/ai/OpinionManager.h"

#include "logic/ai/MilitaryStats.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

#include <cmath>

using namespace PlayerDiplomacyExtensions;

namespace {

constexpr auto LONGSIGHT = static_cast<float>(OpinionManager::Longsight);

/// One player who looks at all others.
class Observer {
public:
    Observer(const GameState& gameState, const PlayerState& player)
        : gameState(gameState), player(player), ranked(gameState.GetPlayersSortedByRank())
    {
        // Marks by index what is already in tiles. The surroundings of neighbouring land overlap,
        // and a tile listed twice would count twice in Judge.
        std::vector<bool> isNear(gameState.Map.tiles.size());
        for (const TileData& tile : gameState.Map.tiles) {
            AI::CollectMilitaryStatsFromTile(gameState, armies, tile);
            if (tile.GetExplored(player.Id) && tile.HasImprovement(ImprovementData::Type::City) && tile.owner == player.Id)
                AddCityLand(tile, isNear);
        }
    }

    /// Nothing about itself, the dead, nature, and those it never had to do with.
    bool HasOpinionOf(const PlayerState& opponent) const
    {
        const auto isNature = [](const PlayerState& who) { return who.Id == PlayerState::NATURE_PLAYER_ID; };
        // A meeting or an attack by the opponent is enough, and turn 0 counts for both.
        return opponent.Id != player.Id && !isNature(player) && !isNature(opponent) &&
               PlayerExtensions::IsAlive(opponent, gameState) &&
               (GetRelation(player, opponent.Id).FirstMeet >= 0 || GetLastAttack(opponent, player.Id) >= 0);
    }

    OpinionState Judge(const PlayerState& opponent) const
    {
        using enum OpinionType;
        // Holds plain amounts of 0 or more. The two loops at the end give them their sign, and the
        // total of this one is not used.
        OpinionState seen;
        ObserveRanks(seen, opponent);
        const float judgement = GetJudgementForOpponent(opponent);
        if (judgement > 0) seen.AddOpinion(judgement, CommonRelation);
        if (judgement < 0) seen.AddOpinion(-judgement, DifferentRelation);
        ObserveAttacks(seen, opponent);
        if (HasEmbassyWith(player, opponent)) seen.AddOpinion(1, Embassy);
        if (HasEmbassyWith(opponent, player)) seen.AddOpinion(1, Embassy);
        for (const TileData* tile : tiles) AddObservationsForTile(seen, opponent, *tile);
        // A handicap of 0 gives 4 for an opponent without AutoPlay, 1 gives 2, and from 2 on there
        // is nothing.
        const int32_t friendliness = 2 - player.handicap; // easier bots like people
        if (!opponent.AutoPlay && friendliness >= 1) seen.AddOpinion(static_cast<float>(friendliness) * 2, Like);
        // Half the opponent's strength gives Powerful 0.5, twice its strength gives Weak 1, and
        // equal armies give neither.
        const float advantage = GetMilitaryAdvantage(opponent);
        if (advantage < 1) seen.AddOpinion(-(advantage - 1), Powerful);
        if (advantage > 1) seen.AddOpinion(advantage - 1, Weak);
        const TileData* capital = MapDataExtensions::GetTile(gameState.Map, player.startTile);
        if (capital && capital->owner == opponent.Id) seen.AddOpinion(2, Intrusive);

        // The order is that of the sum, which depends on it.
        OpinionState opinion;
        // Reasons that were not seen are entered too, with 0; GetReasons leaves them out again.
        for (const OpinionType reason : {Brave, Like, Embassy, Peaceful, CommonRelation, Powerful})
            opinion.AddOpinion(seen.GetOpinion(reason), reason);
        for (const OpinionType reason : {Threatening, Aggression, DifferentRelation, Weak, Winning, Intrusive})
            opinion.AddOpinion(-seen.GetOpinion(reason), reason);
        return opinion;
    }

private:
    void AddCityLand(const TileData& city, std::vector<bool>& isNear)
    {
        const MapData& map = gameState.Map;
        for (const TileData* land : MapDataExtensions::GetArea(map, city.coordinates, city.improvement->borderSize, true, true)) {
            // The area of a city can hold land of others or of nobody, which must not widen the
            // circle.
            if (land->owner != player.Id) continue;
            // One step around each own tile brings in the land just across the border, so that
            // units waiting there are noticed.
            for (const TileData* tile : MapDataExtensions::GetArea(map, land->coordinates, 1, true, true)) {
                const int32_t index = MapDataExtensions::GetIndexUnsafe(map, tile->coordinates);
                if (!isNear[index]) tiles.push_back(tile);
                isNear[index] = true;
            }
        }
    }

    void ObserveRanks(OpinionState& seen, const PlayerState& opponent) const
    {
        // Needs at least one ranked player; the first of them is taken for the winner.
        const PlayerState& winner = *ranked.front();
        const float winHate = GetWinHateForPlayer(opponent, winner);
        if (opponent.Id != winner.Id && player.Id != winner.Id && HasWarWith(opponent, winner, gameState))
            seen.AddOpinion(winHate * winHate, OpinionType::Brave);
        const auto place = std::find(ranked.begin(), ranked.end(), &opponent);
        // The rank counts from 1 and its square makes the amount fall quickly: with a winHate of
        // 0.5 the first gets 1, the second 0.25 and the third about 0.11.
        const auto rank = static_cast<float>(place - ranked.begin() + 1);
        if (place != ranked.end()) seen.AddOpinion(winHate * winHate * 4 / (rank * rank), OpinionType::Winning);
    }

    /// From 0 to 1 while the match comes to its end.
    float GetWinHateForPlayer(const PlayerState& opponent, const PlayerState& winner) const
    {
        const auto share = [](auto part, auto whole) {
            return whole == 0 ? 0 : static_cast<float>(part) / static_cast<float>(whole); // without a limit, no end is near
        };
        const GameRules& rules = gameState.Settings.rules;
        switch (gameState.Settings.rulesGameMode) {
        case GameMode::Perfection:
            return share(gameState.CurrentTurn, rules.TurnLimit);
        case GameMode::Domination:
            // Here the leader's capitals decide, so the result is the same for all opponents,
            // while Glory and Might look at the opponent itself.
            return share(PlayerExtensions::CountCapitals(winner, gameState), gameState.PlayerCount());
        case GameMode::Glory:
            return share(opponent.score, rules.ScoreLimit);
        case GameMode::Might:
            return share(PlayerExtensions::CountCapitals(opponent, gameState), ranked.size());
        default:
            return 0;
        }
    }

    /// Whoever fights my enemies and spares my friends is a friend.
    float GetJudgementForOpponent(const PlayerState& opponent) const
    {
        float judgement = 0;
        for (const PlayerState& other : gameState.PlayerStates) {
            if (other.Id == opponent.Id || other.Id == player.Id) continue;
            // 1 for an enemy of the player, -1 for a friend. Those who are neither say nothing
            // about the opponent.
            const float sign = HasWarWith(player, other, gameState) ? 1 : HasPeaceWith(player, other.Id) ? -1 : 0;
            if (sign == 0) continue;
            // War weighs twice as much as peace. War with my enemy gives 2 and with my friend -2;
            // peace with my enemy gives -1 and with my friend 1.
            if (HasWarWith(opponent, other, gameState)) judgement += sign * 2;
            if (HasPeaceWith(opponent, other.Id)) judgement -= sign;
        }
        const int32_t broken = GetRelation(player, opponent.Id).LastPeaceBrokenTurn;
        // A peace broken in this turn costs 4, one turn later 2, three turns later 1. The 1 in the
        // divisor keeps it above 0 in the turn of the breach.
        if (broken >= 1) judgement -= LONGSIGHT / (static_cast<float>(Turn() - broken) + 1);
        // Only the good side is capped; enough wrong friends can push the judgement far below -2.
        return std::min(judgement, 2.0f);
    }

    void ObserveAttacks(OpinionState& seen, const PlayerState& opponent) const
    {
        const int32_t firstMeet = GetRelation(player, opponent.Id).FirstMeet;
        int32_t lastAttack = GetLastAttack(opponent, player.Id);
        // Without an attack since the meeting, the last one is put so far back that calm starts at
        // 0 in the turn of the meeting and grows by a quarter each turn.
        if (lastAttack < firstMeet) lastAttack = firstMeet - OpinionManager::Longsight;
        // In turn 10, an attack in turn 9 gives -0.75 and so Aggression 1.5; one in turn 2 gives 1
        // and so Peaceful 0.5. Peaceful ends at 1, eight turns after calm began.
        const float calm = static_cast<float>(Turn() - lastAttack - OpinionManager::Longsight) / LONGSIGHT;
        if (calm > 0)
            seen.AddOpinion(std::min(calm, 2.0f) * 0.5f, OpinionType::Peaceful);
        else
            seen.AddOpinion(calm * -2, OpinionType::Aggression);
    }

    void AddObservationsForTile(OpinionState& seen, const PlayerState& opponent, const TileData& tile) const
    {
        // On the player's land a unit weighs 1, or 0.2 in peace, and 2 more when it stands in a
        // city. Outside that land it weighs 0.5, and nothing in peace.
        if (const UnitState* unit = tile.GetUnit(gameState, player.Id); unit && unit->owner == opponent.Id) {
            const bool isFriend = HasPeaceWith(player, opponent.Id);
            if (tile.owner == player.Id) {
                seen.AddOpinion(isFriend ? 0.2f : 1, OpinionType::Threatening);
                if (tile.HasImprovement(ImprovementData::Type::City)) seen.AddOpinion(2, OpinionType::Threatening);
            } else if (!isFriend)
                seen.AddOpinion(0.5f, OpinionType::Threatening);
        }
        if (tile.owner == opponent.Id) seen.AddOpinion(0.1f, OpinionType::Intrusive);
    }

    /// Of the player over the opponent: 1 when they are equal, 2 when it is twice as strong or more.
    float GetMilitaryAdvantage(const PlayerState& opponent) const
    {
        const auto strength = [&](const PlayerState& who) {
            const MilitaryStats* army = armies.Find(who.Id);
            return army ? army->GetWeightedTotal() : 0;
        };
        const float own = strength(player), other = strength(opponent);
        // Two empty armies count as equal. The divisor is at least 1, so a strength of 3 against
        // nothing gives 3, cut to 2.
        return own == 0 && other == 0 ? 1 : std::min(2.0f, own / std::max(1.0f, other));
    }

    int32_t Turn() const { return static_cast<int32_t>(gameState.CurrentTurn); }

    const GameState& gameState;
    const PlayerState& player;
    GameState::Ranking ranked;
    MilitaryStatsMap armies;            // all there are, seen or not
    std::vector<const TileData*> tiles; // its land and what borders on it
};

} // namespace

void OpinionManager::UpdateOpinions(const GameState& gameState, const PlayerState& player)
{
    const Observer observer(gameState, player);
    int32_t count = 0, friends = 0;
    for (const PlayerState& other : gameState.PlayerStates) {
        if (other.Id == player.Id || !PlayerExtensions::IsAlive(other, gameState)) continue;
        // Judge returns a fresh state, so the Dislike of an earlier update is gone. Players
        // without an opinion still count below.
        if (observer.HasOpinionOf(other)) Opinions[other.Id] = observer.Judge(other);
        ++count;
        friends += HasPeaceWith(player, other.Id);
    }
    // The more friends it has, the less it cares for the others, and somebody is always the worst.
    const float share = static_cast<float>(friends) / static_cast<float>(std::max(1, count));
    OpinionState* lowest = nullptr;
    for (auto& [opponentId, opinion] : Opinions) {
        // With one friend among three living others, everybody not at peace loses a third.
        if (!HasPeaceWith(player, opponentId)) opinion.AddOpinion(-share, Type::Dislike);
        // Compared after the Dislike has been added. In a tie the one met first stays the lowest.
        if (!lowest || opinion.total < lowest->total) lowest = &opinion;
    }
    if (lowest) lowest->AddOpinion(-0.5f, Type::Dislike);
    IsInitiated = true;
}

float OpinionManager::GetOpinion(uint8_t opponentId) const
{
    const OpinionState* opinion = Opinions.Find(opponentId);
    return opinion ? opinion->total : 0;
}

// Leaves out whatever lies within 0.1 of zero, and gives an empty list for somebody of whom
// nothing is known.
std::vector<std::pair<OpinionManager::Type, float>> OpinionManager::GetReasons(uint8_t opponentId) const
{
    std::vector<std::pair<Type, float>> reasons;
    if (const OpinionState* opinion = Opinions.Find(opponentId))
        for (const auto& reason : opinion->reasons)
            if (std::abs(reason.second) > 0.1f) reasons.push_back(reason);
    Sort(std::span(reasons), [](const auto& a, const auto& b) { return std::abs(a.second) > std::abs(b.second); });
    return reasons;
}
