#include "client/core/GameManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/Clients.h"
#include "client/session/reactions/ReactionManager.h"
#include "tests/support/ClientTest.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/prepared/PreparedMatch.h"

#include <csignal>
#include <random>
#include <sys/wait.h>

namespace killed_test {

struct KilledTest : ClientTest {
    static GameState& Match() { return *GameManager::GetGameState(); }
    static bool IsOver() { return Match().CurrentState == GameState::State::Ended; }

    /// True when it was a person's.
    static bool PlayCommand()
    {
        const bool isPerson = !Match().TryGetPlayer(Match().CurrentPlayer())->AutoPlay;
        GameManager::Client()->SendCommand(MatchRunner(Match()).ChooseCommand());
        return isPerson;
    }

    /// Now and then it says how many commands are on the disk for certain.
    [[noreturn]] static void PlayUntilKilled(int report)
    {
        GameManager::Client()->ActionManager()->Resume();
        for (int count = 0; !IsOver();) {
            if (!PlayCommand() || count++ % 3 != 0) continue;
            ClientBase::WaitForSaves();
            if (write(report, &Match().CurrentCommand, sizeof(uint16_t)) < 0) break;
        }
        ClientBase::WaitForSaves();
        std::_Exit(0);
    }

    /// False when it has reached the end of the match first, as it always does with a life that is long enough.
    static bool PlayAndKill(int reportsToLive, std::mt19937& random, uint16_t& certain)
    {
        int reports[2], status = 0;
        if (pipe(reports) != 0) throw std::runtime_error("There is no pipe");
        const pid_t player = fork();
        if (player == 0) PlayUntilKilled(reports[1]);
        close(reports[1]);
        while (read(reports[0], &certain, sizeof certain) > 0) {
            if (--reportsToLive != 0) continue;
            usleep(random() % 4000);
            kill(player, SIGKILL);
        }
        close(reports[0]);
        waitpid(player, &status, 0);
        if (status != 0 && status != SIGKILL) throw std::runtime_error(Format("The player has ended with {0}", status));
        return status == SIGKILL;
    }

    /// Plays the match to its end, and again until it was killed so often on the way.
    static void KillAndResume(std::shared_ptr<ClientBase> session, const PreparedMatch& match, int kills)
    {
        std::mt19937 random(1);
        GameManager::Instance()->SetClient(session);
        while (kills > 0) {
            const Guid id = match.Save();
            for (uint16_t certain = 0;;) {
                session->OpenSession(id, match.current.Settings.gameType);
                if (!session->IsReady() || Match().CurrentCommand < certain)
                    throw std::runtime_error(Format("With {0} kills to go, the match has lost command {1}", kills, certain));
                if (IsOver()) break;
                kills -= PlayAndKill(kills > 0 ? 1 : std::numeric_limits<int>::max(), random, certain);
            }
        }
    }
};

/// In a process of its own: one that has workers cannot be forked.
TEST_F(KilledTest, AMatchOpensIsNotOlderThanItsLastWriteAndPlaysOnToItsEnd)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    setenv("LD_BIND_NOW", "1", 0); // or every player looks the same functions up again
    const auto run = [this] {
        Object::Make("GameManager").Add<GameManager>().Initialize();
        std::vector<Token> rows; // no frame passes here, so no reaction would end
        for (uint16_t type = 0; type < 128; ++type) rows.push_back(ReactionManager::Replace(ActionType(type), nullptr));
        KillAndResume(std::make_shared<LocalClient>(), PreparedMatch::Make({"2", "--players", "2", "--turns", "12"}), 50);
        KillAndResume(std::make_shared<HotseatClient>(),
                      PreparedMatch::Make({"3", "--players", "3", "--turns", "8", "--people", "2"}), 50);
        std::_Exit(0);
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
}

} // namespace killed_test
