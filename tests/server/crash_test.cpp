// Programs that end in the middle of saving.
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <random>

#include <gmock/gmock.h>

#include "../../server/database.h"
#include "../engine/net/player_folder.h"

namespace zel {
namespace {

class CrashTest : public PlayerFolderTest {
  protected:
    // Saves 1, 2, 3 … in a process of its own, kills that at a random moment, and gives the last number that it
    // reported as saved.
    int SaveUntilKilled(const std::function<void(int)>& save) {
        int reports[2];
        EXPECT_EQ(pipe(reports), 0);
        const pid_t child = fork();
        if (child == 0) {
            for (int i = 1;; ++i) {
                save(i);
                if (write(reports[1], &i, sizeof i) != sizeof i) _exit(1);
            }
        }
        close(reports[1]);
        usleep(std::uniform_int_distribution<unsigned>(5000, 40000)(m_Random));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        int last = 0;
        for (int i = 0; read(reports[0], &i, sizeof i) == sizeof i;) last = i;
        close(reports[0]);
        return last;
    }

    // So long that many moments lie within a write.
    static std::string Record(int number) {
        return "{\"n\":" + std::to_string(number) + "," + std::string(200'000, ' ') + "\"end\":1}";
    }
    static int NumberIn(const std::string& record) {
        const int number = std::atoi(record.c_str() + 5);
        return record == Record(number) ? number : -1;
    }

    int m_Saved = 0;  // rounds in which something was

  private:
    std::mt19937 m_Random{1};
};

TEST_F(CrashTest, TheServerKeepsEverySaveThatItConfirmed) {
    const std::string path = m_Path + "/players.db";
    const int id = Database(path).Create("device").user_id;
    for (int round = 0; round < 30; ++round) {
        const int last = SaveUntilKilled([&](int i) {
            static Database database(path);
            database.StoreSave(*database.FindByDevice("device"), Record(i));
        });
        Database database(path);
        const Account account = *database.FindByDevice("device");
        ASSERT_EQ(account.user_id, id);
        if (!last) continue;
        ASSERT_THAT(NumberIn(database.LoadSave(account)), testing::AnyOf(last, last + 1));
        ++m_Saved;
    }
    EXPECT_GT(m_Saved, 10);
}

TEST_F(CrashTest, AFileIsTheOldOneOrTheNewOne) {
    for (int round = 0; round < 30; ++round) {
        const int last = SaveUntilKilled([&](int i) { DataFolder().Write("user_setting.dat", Record(i)); });
        if (!last) continue;
        ASSERT_THAT(NumberIn(*DataFolder().Read("user_setting.dat")), testing::AnyOf(last, last + 1));
        ++m_Saved;
    }
    EXPECT_GT(m_Saved, 10);
}

}  // namespace
}  // namespace zel
