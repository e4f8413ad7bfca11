#include "logic/data/RulesFolder.h"
#include "tests/support/JournalRecorder.h"
#include "tests/tools/match/RandomPlayer.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

#include <gtest/gtest.h>

namespace {

/// A command that might come from anywhere. Its numbers are small ones, so that they often mean something.
std::shared_ptr<CommandBase> MakeUp(SubtractiveRandom& random, const GameState& match)
{
    using enum CommandType;
    // Ends of turns and resignations are left out, for they end what is to be tested. So is Explode: every unit does it that is told
    // to, and the score forgets the passenger of a ship.
    static const std::vector<CommandType> TYPES{Build,
                                                Attack,
                                                Recover,
                                                HealOthers,
                                                Train,
                                                Move,
                                                Capture,
                                                Research,
                                                Destroy,
                                                Disband,
                                                CityReward,
                                                Promote,
                                                ExamineRuins,
                                                Upgrade,
                                                FreezeArea,
                                                BreakIce,
                                                StartMatch,
                                                Stay,
                                                EndMatch,
                                                Boost,
                                                Decompose,
                                                PeaceTreaty,
                                                PeaceRequestResponse,
                                                BreakPeace,
                                                EstablishEmbassy,
                                                Hide,
                                                Disembark,
                                                Flood};
    const CommandType type = TYPES[static_cast<size_t>(random.Next(static_cast<int32_t>(TYPES.size())))];
    ByteWriter writer;
    writer.Write<int32_t>(match.Version);
    writer.Write<uint16_t>(static_cast<uint16_t>(type));
    writer.Write<uint8_t>(match.CurrentPlayer());
    if (type == Build || type == Train || type == Upgrade || type == Research)
        writer.Write<uint16_t>(static_cast<uint16_t>(random.Next(60)));
    for (int i = 0; i < 5; ++i) writer.Write<int32_t>(random.Next(-1, match.Map.width + 1));
    return CommandBase::FromByteArray(writer.Bytes());
}

} // namespace

/// Whatever somebody sends: what is accepted leaves a match that goes on as well as any other.
TEST(SentCommand, HarmsNoMatch)
{
    RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    const char* count = std::getenv("SENT_COMMANDS"); // more for a long night
    SubtractiveRandom random(1);
    JournalRecorder journal;
    int32_t left = count ? std::atoi(count) : 100'000;
    for (int32_t seed = 1; left > 0; ++seed) {
        GameState match = NewMatch{.seed = seed, .players = 3, .size = 11, .preset = static_cast<MapPreset>(seed % 7)}.Create();
        ShadowedRunner runner(match);
        RandomPlayer player(seed);
        runner.Run(runner.ChooseCommand());
        while (left > 0 && match.CurrentState == GameState::State::Started && match.CommandStack.size() < 3000) {
            const bool isPerson = match.CurrentPlayer() != PlayerState::NATURE_PLAYER_ID; // nobody else sends anything
            for (int32_t i = 0; isPerson && i < 100; ++i, --left) {
                const std::shared_ptr<CommandBase> command = MakeUp(random, match);
                if (!command->IsValid(match)) continue;
                const std::string sent = Format("seed {0}: {1}", seed, Print(command->GetDescription(), command.get()));
                ASSERT_NO_THROW(runner.Run(command)) << sent;
                ASSERT_THAT(journal.entries, ::testing::IsEmpty()) << sent;
            }
            ASSERT_NO_THROW(runner.Run(player.Choose(match))) << "seed " << seed;
        }
    }
}
