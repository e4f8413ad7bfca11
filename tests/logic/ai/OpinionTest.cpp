/*
 * Checks how a computer player's opinion of another is put together from separate reasons, each
 * with a value of its own. The Opinions fixture is a match with known dates of first meeting; its
 * Of method recalculates before it reads. A test can therefore change turns, relations, units or
 * land and see the effect at the next call. The total then drives aggression and the answer to a
 * peace offer.
 */
#include "logic/ai/AI.h"
#include "logic/ai/OpinionManager.h"
#include "logic/queries/PlayerExtensions.h"
#include "tests/support/TestMatch.h"

namespace opinion_test {

using ::testing::ElementsAre;
using ::testing::Pair;

// What computer players think of others.

using enum OpinionType;

/// Player 1 has an opinion of player 2, whom it met on turn 2. It is turn 6.
struct Opinions : TestMatch {
    explicit Opinions(const std::vector<std::string>& rows) : TestMatch(rows)
    {
        CurrentTurn = 6;
        for (PlayerState& player : PlayerStates) {
            // Takes away the liking that easy bots have for people, so that it doesn't mix with
            // the reasons under test.
            player.handicap = 2;
            for (const PlayerState& other : PlayerStates)
                if (other.Id != player.Id) Relation(player.Id, other.Id).FirstMeet = 2;
        }
    }
    // A relation has a direction: this is what the first player has recorded about the second. An
    // attack by player 2 on player 1 is thus set in Relation(2, 1).
    DiplomacyRelation& Relation(uint8_t player, uint8_t other) { return Player(player).relations[other]; }
    void MakePeace(uint8_t one, uint8_t other)
    {
        // Both directions are set, so that the two players agree on being at peace.
        Relation(one, other).State = Relation(other, one).State = DiplomacyRelationState::Peace;
    }
    const OpinionState& Of(uint8_t opponent, uint8_t player = 1)
    {
        // Opinions are stored and not worked out on reading, so without this update a change to
        // the match would go unnoticed.
        Player(player).opinions->UpdateOpinions(*this, Player(player));
        // Needs an entry for the opponent, which a player that was never met doesn't have.
        return Player(player).opinions->Opinions.At(opponent);
    }
};

TEST(Opinion, IsTheSumOfItsReasons)
{
    Opinions match({"f1/city  f  f  f  f2/city"});
    match.Settings.SetBaseGameMode(GameMode::Glory);
    match.Settings.rules.ScoreLimit = 10'000;
    match.Player(1).handicap = 0; // easy bots like people
    match.Player(2).AutoPlay = false;
    match.Player(2).score = 5000;
    const OpinionState& opinion = match.Of(2);
    // 4 - 1 + 0.5 - 0.5 = 3, the sum of the reasons listed below.
    EXPECT_EQ(opinion.total, 3);
    // Aggression runs against the opinion: a liking of 3 becomes -3000.
    EXPECT_EQ(PlayerExtensions::GetAggression(match.Player(1), 2, match), -3000);
    // The order is checked too: by size regardless of sign, from 4 down to the two halves.
    EXPECT_THAT(match.Player(1).opinions->GetReasons(2),
                ElementsAre(Pair(Like, 4), Pair(Winning, -1), Pair(Peaceful, 0.5f), Pair(Dislike, -0.5f)));
    EXPECT_TRUE(AI::ShouldAcceptPeace(match, 1, 2));
    // Acceptance isn't mutual: with the players swapped the answer is no.
    EXPECT_FALSE(AI::ShouldAcceptPeace(match, 2, 1));
}

TEST(Opinion, HasNoEndInSightWithoutALimit)
{
    Opinions match({"f1/city  f  f  f  f2/city"});
    const float sandbox = match.Of(2).total;
    for (const GameMode mode : {GameMode::Perfection, GameMode::Glory}) {
        match.Settings.SetBaseGameMode(mode);
        // A limit of 0 means that there is none. It has to be cleared after SetBaseGameMode, which
        // brings limits of its own.
        match.Settings.rules.TurnLimit = match.Settings.rules.ScoreLimit = 0;
        // Without an end in sight, nobody can be close to winning, so the total equals that of the
        // sandbox.
        EXPECT_EQ(match.Of(2).total, sandbox);
    }
    match.Settings.SetBaseGameMode(GameMode::Perfection); // 30 turns; the two lead together, and the first one is player 1
    EXPECT_FLOAT_EQ(match.Of(2).GetOpinion(Winning), -0.04f);
}

/// What has happened, and what it adds.
TEST(Opinion, RemembersAndSees)
{
    struct Case {
        std::string_view what;
        std::function<void(Opinions&)> happens;
        OpinionType reason;
        float value;
    };
    // The nearer a strange unit comes, the worse: -0.5 beside the land, -1 on it and -3 in the
    // city. Peace or invisibility brings that to 0. An attack weighs -2 at once and has faded to
    // -0.5 after three turns.
    const Case cases[] = {
        {"an attack now", [](Opinions& m) { m.Relation(2, 1).LastAttackTurn = 6; }, Aggression, -2},
        {"one of three turns ago", [](Opinions& m) { m.Relation(2, 1).LastAttackTurn = 3; }, Aggression, -0.5f},
        {"a long peace", [](Opinions& m) { m.CurrentTurn = 50; }, Peaceful, 1},
        {"an embassy", [](Opinions& m) { m.Relation(2, 1).EmbassyLevel = 1; }, Embassy, 1},
        {"a stranger on its land", [](Opinions& m) { m.AddUnit(2, UnitData::Type::Warrior, 1, 0); }, Threatening, -1},
        {"one in its city", [](Opinions& m) { m.AddUnit(2, UnitData::Type::Warrior, 0, 0); }, Threatening, -3},
        {"one beside its land", [](Opinions& m) { m.AddUnit(2, UnitData::Type::Warrior, 2, 0); }, Threatening, -0.5f},
        {"a friend beside its land", [](Opinions& m) { m.AddUnit(2, UnitData::Type::Warrior, 2, 0), m.MakePeace(1, 2); },
         Threatening, 0},
        {"one that it does not see",
         [](Opinions& m) { m.AddUnit(2, UnitData::Type::Warrior, 1, 0).AddEffect(UnitEffect::Invisible); }, Threatening, 0},
        {"land beside its own", [](Opinions& m) { m.Tile(2, 0).owner = 2; }, Intrusive, -0.1f},
        {"a lost capital",
         [](Opinions& m) {
             // Moves the start of player 1 to the tile where player 2 has its city, so that its
             // capital appears to be in foreign hands.
             m.Player(1).startTile = {5, 0};
         },
         Intrusive, -2},
        {"a stronger army", [](Opinions& m) { m.AddUnit(2, UnitData::Type::Giant, 5, 0); }, Powerful, 1},
        {"a weaker army", [](Opinions& m) { m.AddUnit(1, UnitData::Type::Giant, 0, 0); }, Weak, -1},
        {"a common enemy", [](Opinions& m) { m.Relation(1, 3).LastAttackTurn = m.Relation(2, 3).LastAttackTurn = 6; },
         CommonRelation, 2},
        {"a friend's enemy", [](Opinions& m) { m.MakePeace(1, 3), m.Relation(2, 3).LastAttackTurn = 6; }, DifferentRelation, -2},
        {"a broken peace", [](Opinions& m) { m.Relation(1, 2).LastPeaceBrokenTurn = 5; }, DifferentRelation, -2},
    };
    for (const Case& c : cases) {
        // A new match for each case, so that no event carries over. Player 1 owns (0,0) and (1,0),
        // player 3 has a city at (3,0) and player 2 one at (5,0).
        Opinions match({"f1/city  f1  f  f3/city  f  f2/city"});
        // The reason has to start at 0, or else the value below wouldn't come from the event
        // alone. Peaceful is the exception, as the quiet turns since the first meeting already
        // count.
        EXPECT_EQ(match.Of(2).GetOpinion(c.reason), c.reason == Peaceful ? 0.5f : 0) << c.what;
        c.happens(match);
        EXPECT_FLOAT_EQ(match.Of(2).GetOpinion(c.reason), c.value) << c.what;
    }
}

TEST(Opinion, IsWorseOfOutsidersAndWorstOfOne)
{
    Opinions match({"f1/city  f  f2/city  f  f3/city"});
    match.MakePeace(1, 3);
    // Of three others, nature among them, one is a friend.
    EXPECT_FLOAT_EQ(match.Of(2).GetOpinion(Dislike), -1.0f / 3 - 0.5f);
    // The friend itself isn't disliked at all.
    EXPECT_EQ(match.Of(3).GetOpinion(Dislike), 0);
    match.Relation(1, 2).FirstMeet = match.Relation(1, 3).FirstMeet = DiplomacyRelation::DEFAULT_TURN;
    // The old manager already holds entries from the calls above; a new one shows that none are
    // made for strangers.
    match.Player(1).opinions = std::make_unique<OpinionManager>();
    // Called directly, because Of would go on to read an entry that doesn't exist here.
    match.Player(1).opinions->UpdateOpinions(match, match.Player(1));
    EXPECT_TRUE(match.Player(1).opinions->Opinions.IsEmpty()) << "of people it never met";
    // Unlike reading the entry itself, this may be asked about a stranger, and it gives 0.
    EXPECT_EQ(match.Player(1).opinions->GetOpinion(2), 0);
}

} // namespace opinion_test
