#include "client/core/app/GameManager.h"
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

    /// Until the match is over; gives how often it was killed on the way.
    static int KillAndResume(std::shared_ptr<ClientBase> session, const PreparedMatch& match, std::mt19937& random)
    {
        const Guid id = match.Save();
        GameManager::Instance()->SetClient(session);
        uint16_t certain = 0;
        for (int kills = 0;;) {
            session->OpenSession(id, match.current.Settings.gameType);
            if (!session->IsReady() || Match().CurrentCommand < certain)
                throw std::runtime_error(Format("After kill {0}, the match has lost command {1}", kills, certain));
            if (IsOver()) return kills;

            int reports[2], status = 0;
            if (pipe(reports) != 0) throw std::runtime_error("There is no pipe");
            const pid_t player = fork();
            if (player == 0) PlayUntilKilled(reports[1]);
            close(reports[1]);
            for (bool isFirst = true; read(reports[0], &certain, sizeof certain) > 0; isFirst = false) {
                if (!isFirst) continue;
                usleep(random() % 2000);
                kill(player, SIGKILL);
            }
            close(reports[0]);
            waitpid(player, &status, 0);
            if (status != 0 && status != SIGKILL) throw std::runtime_error(Format("The player has ended with {0}", status));
            kills += status == SIGKILL;
        }
    }
};

/// In a process of its own: one that has workers cannot be forked.
TEST_F(KilledTest, AMatchOpensIsNotOlderThanItsLastWriteAndPlaysOnToItsEnd)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto run = [this] {
        Object::Make("GameManager").Add<GameManager>().Initialize();
        std::vector<Token> rows; // no frame passes here, so no reaction would end
        for (uint16_t type = 0; type < 128; ++type) rows.push_back(ReactionManager::Replace(ActionType(type), nullptr));
        std::mt19937 random(1);
        const PreparedMatch alone = PreparedMatch::Make({"2", "--players", "2", "--turns", "15"});
        const PreparedMatch together = PreparedMatch::Make({"3", "--players", "3", "--turns", "15", "--people", "2"});
        for (int kills = 0; kills < 100;) {
            kills += KillAndResume(std::make_shared<LocalClient>(), alone, random);
            kills += KillAndResume(std::make_shared<HotseatClient>(), together, random);
        }
        std::filesystem::remove_all(options.data);
        std::_Exit(0);
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
}

} // namespace killed_test
