// Programs that end in the middle of saving.
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <random>

#include <gmock/gmock.h>

#include "../../server/database.h"
#include "../engine/net/player_folder.h"
#include "engine/base/assets.h"
#include "engine/base/checked.h"

namespace zel {
namespace {

class CrashTest : public PlayerFolderTest {
  protected:
    // Saves 1, 2, 3 … in a process of its own and kills that a random moment after its first, second or third report.
    // Gives the last number that it reported as saved.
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
        const int wanted = std::uniform_int_distribution(1, 3)(m_Random);
        int last = 0;
        for (int i = 0; last < wanted && read(reports[0], &i, sizeof i) == sizeof i;) last = i;
        EXPECT_EQ(last, wanted) << "the saving process ended by itself";
        usleep(std::uniform_int_distribution<unsigned>(0, 8000)(m_Random));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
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
        ASSERT_THAT(NumberIn(database.LoadSave(account)), testing::AnyOf(last, last + 1));
    }
}

TEST_F(CrashTest, PlayersComeBackWhateverHappensToTheirFile) {
    const std::string path = m_Path + "/players.db";
    const auto write = [&](std::string_view bytes) {
        for (const char* end : {"-wal", "-shm"}) std::filesystem::remove(path + end);
        Folder(m_Path).Write("players.db", bytes);
    };
    const struct {
        const char* what;
        std::function<void()> harm;
        bool is_mended;
    } kCases[] = {
        {"nothing", [] {}, false},
        {"missing", [&] { std::filesystem::remove(path); }, true},
        {"empty", [&] { write(""); }, true},
        {"no database", [&] { write(std::string(5000, 'x')); }, true},
        {"cut", [&] { write(ReadFile(path)->substr(0, 5000)); }, true},
    };
    for (const auto& each : kCases) {
        std::filesystem::remove_all(path);
        int id;
        {
            Database database(path);
            const Account account = database.Create("device");
            database.StoreSave(account, "{}");
            database.KeepCopy();
            id = account.user_id;
        }
        each.harm();
        std::string told;
        Database database(path, [&](const std::string& word) { told = word; });
        const std::optional<Account> account = database.FindByDevice("device");
        ASSERT_TRUE(account) << each.what;
        EXPECT_EQ(account->user_id, id) << each.what;
        EXPECT_EQ(database.LoadSave(*account), "{}") << each.what;
        EXPECT_EQ(!told.empty(), each.is_mended) << each.what << ": " << told;
        EXPECT_EQ(std::filesystem::status(path).permissions(),
                  std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
        for (const char* copy : {".copy", ".copy.before"}) std::filesystem::remove(path + copy);
    }
    // Without a copy the damaged file stays, and nobody begins anew in its place.
    write(std::string(5000, 'x'));
    EXPECT_THROW(Database{path}, Error);
    EXPECT_EQ(ReadFile(path)->size(), 5000u);
}

// Without its journal a file is sound, but older than its copy.
TEST_F(CrashTest, AFileWithoutItsJournalGivesWayToItsCopy) {
    const std::string path = m_Path + "/players.db", old = m_Path + "/old.db";
    {
        Database database(path);
        database.StoreSave(database.Create("device"), "{\"old\":1}");
    }
    std::filesystem::copy(path, old);
    {
        Database database(path);
        database.StoreSave(*database.FindByDevice("device"), "{\"newest\":1}");
        database.CountCopy();
        database.KeepCopy();
    }
    std::filesystem::remove(path);
    std::filesystem::rename(old, path);
    std::string told;
    for (int start = 0; start < 2; ++start) {
        Database database(path, [&](const std::string& word) { told += word; });
        EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), "{\"newest\":1}");
    }
    EXPECT_THAT(told, testing::HasSubstr("has lost its latest changes"));
    std::filesystem::remove(path);
    std::filesystem::resize_file(path + ".copy", 5000);
    Database database(path);  // from the copy before the last one
    EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), "{\"newest\":1}");
}

TEST_F(CrashTest, ADamagedCopyHarmsNeitherTheFileNorTheOneBefore) {
    const std::string path = m_Path + "/players.db";
    const auto save = [&] {
        Database database(path);
        return database.LoadSave(*database.FindByDevice("device"));
    };
    {
        Database database(path);
        const Account account = database.Create("device");
        database.StoreSave(account, "{\"old\":1}");
        for (int i = 0; i < 2; ++i) database.CountCopy(), database.KeepCopy();
        database.StoreSave(account, "{\"newest\":1}");
    }
    std::string bytes = *ReadFile(path + ".copy");
    bytes.replace(60, 4, 4, '\x7f');  // where it stands how many there were
    bytes.replace(4096, 4096, 4096, 'x');
    Folder(m_Path).Write("players.db.copy", bytes);
    EXPECT_EQ(save(), "{\"newest\":1}");
    std::filesystem::remove(path + ".copy");
    std::filesystem::remove(path);
    EXPECT_EQ(save(), "{\"old\":1}");
}

// A file can be sound while a text in it isn't.
TEST_F(CrashTest, ADamagedRecordConcernsItsPlayerOnly) {
    const std::string path = m_Path + "/players.db";
    const auto save = [](Database& database, const char* device) {
        return database.LoadSave(*database.FindByDevice(device));
    };
    const auto harm = [&](std::string_view mark) {
        std::string bytes = *ReadFile(path);
        ASSERT_NE(bytes.find(mark), bytes.npos);
        for (std::size_t at; (at = bytes.find(mark)) != bytes.npos;) bytes.replace(at, mark.size(), mark.size(), '\0');
        Folder(m_Path).Write("players.db", bytes);
    };
    for (const char* mark : {"\"m_Gold\":", "\"nickname\":\"SORA\""}) {
        for (const char* end : {"", ".copy", ".copy.before", ".broken"}) std::filesystem::remove(path + end);
        {
            Database database(path);
            for (const char* name : {"SORA", "NAGI"}) {
                Account account = database.Create(name);
                account.nickname = name;
                database.Store(account);
                database.StoreSave(account, name == std::string("SORA") ? R"({"m_Gold":5})" : R"({"old":1})");
            }
            database.CountCopy();
            database.KeepCopy();
            database.StoreSave(*database.FindByDevice("NAGI"), R"({"newest":1})");
            Account moved = *database.FindByDevice("SORA");
            moved.udid = "new device";
            database.Store(moved);
        }
        harm(mark);
        std::string told;
        for (int start = 0; start < 2; ++start) {
            Database database(path, [&](const std::string& word) { told += word; });
            EXPECT_EQ(save(database, "new device"), R"({"m_Gold":5})") << mark;
            EXPECT_EQ(database.FindByDevice("new device")->nickname, "SORA");
            EXPECT_EQ(save(database, "NAGI"), R"({"newest":1})");
        }
        EXPECT_THAT(told, testing::HasSubstr("1 of its players"));
        EXPECT_TRUE(std::filesystem::exists(path + ".broken"));
    }
    // What is damaged while the server runs harms no copy that has it whole.
    {
        Database database(path);
        harm("\"nickname\":\"SORA\"");
        database.KeepCopy();
    }
    EXPECT_EQ(Database(path).All().size(), 2u);
    // Without a copy all others play on, and get their copies.
    harm("\"nickname\":\"SORA\"");
    for (const char* end : {".copy", ".copy.before"}) std::filesystem::remove(path + end);
    Database database(path);
    EXPECT_EQ(database.All().size(), 1u);
    EXPECT_THROW(database.FindByDevice("new device"), Error);
    EXPECT_TRUE(std::filesystem::exists(path + ".copy"));
}

// By which players are found: a device that is unknown would begin anew.
TEST_F(CrashTest, ADamagedDeviceKeepsItsPlayer) {
    const std::string path = m_Path + "/players.db", device = "device of SORA";
    {
        Database database(path);
        for (const std::string& each : {device, std::string("another")}) {
            const Account account = database.Create(each);
            EXPECT_THROW(database.StoreSave(account, R"({"m_Gold":5} and more)"), Error) << "isn't whole";
            database.StoreSave(account, R"({"m_Gold":5})");
        }
        database.CountCopy();
        database.KeepCopy();
    }
    const std::string sound = *ReadFile(path);
    int places = 0;
    for (std::size_t at = 0; (at = sound.find(device, at)) != sound.npos; ++at, ++places) {
        Folder(m_Path).Write("players.db", std::string(sound).replace(at, device.size(), device.size(), '\0'));
        Database database(path);
        const std::optional<Account> player = database.FindByDevice(device);
        ASSERT_TRUE(player) << at;
        EXPECT_EQ(database.LoadSave(*player), R"({"m_Gold":5})");
        database.Store(*player);
    }
    EXPECT_GE(places, 2) << "the record and the index";
}

TEST_F(CrashTest, AFullDiskIsNoDamage) {
    const std::string path = m_Path + "/players.db";
    {
        Database database(path);
        database.StoreSave(database.Create("device"), "{\"old\":1}");
        database.KeepCopy();
        database.StoreSave(*database.FindByDevice("device"), "{\"newest\":1}");
    }
    const pid_t child = fork();
    if (child == 0) {
        signal(SIGXFSZ, SIG_IGN);
        const rlimit none{0, 0};
        setrlimit(RLIMIT_FSIZE, &none);
        try {
            Database database(path);
        } catch (const std::exception&) {
        }
        _exit(0);
    }
    waitpid(child, nullptr, 0);
    Database database(path);
    EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), "{\"newest\":1}");
}

TEST_F(CrashTest, AFileIsTheOldOneOrTheNewOne) {
    for (int round = 0; round < 30; ++round) {
        const int last = SaveUntilKilled([&](int i) { DataFolder().Write("user_setting.dat", Record(i)); });
        ASSERT_THAT(NumberIn(*DataFolder().Read("user_setting.dat")), testing::AnyOf(last, last + 1));
    }
}

}  // namespace
}  // namespace zel
