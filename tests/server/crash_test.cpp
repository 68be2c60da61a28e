// Programs that end in the middle of saving.
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <fstream>
#include <random>

#include <gmock/gmock.h>

#include "../../server/database.h"
#include "../engine/net/player_folder.h"
#include "engine/base/assets.h"
#include "engine/base/checked.h"
#include "engine/net/hash.h"

namespace zel {
namespace {

// The tests harm files on purpose, by a kill or by writing over their bytes, then open a Database
// on them again and look at what can still be read. RunSql and plain file access go round
// Database, so that it meets states it didn't bring about itself.
class CrashTest : public PlayerFolderTest {
  protected:
    // Saves 1, 2, 3 … in a process of its own and kills that a random moment after its first, second or third report.
    // Gives the last number that it reported as saved.
    int SaveUntilKilled(const std::function<void(int)>& save) {
        // The child writes a number here when save() has returned, so a number that arrives stands
        // for a save that was confirmed. An int is far below the size up to which a pipe takes a
        // write in one piece, so half a number is never read.
        int reports[2];
        EXPECT_EQ(pipe(reports), 0);
        // No Database may be open in this process here: an SQLite connection must not be carried
        // over a fork. The callers open theirs in the child or after the return.
        const pid_t child = fork();
        if (child == 0) {
            // There is no way out of this loop but the kill or a report that fails, and that one
            // leaves by _exit, so the child never goes on with the tests of its parent.
            for (int i = 1;; ++i) {
                save(i);
                if (write(reports[1], &i, sizeof i) != sizeof i) _exit(1);
            }
        }
        // While this process held the writing end itself, the last reading loop would wait forever
        // instead of seeing the end of the pipe.
        close(reports[1]);
        const int wanted = std::uniform_int_distribution(1, 3)(m_Random);
        int last = 0;
        // The limit is tested before the read, so nothing is taken beyond it: with wanted = 2 it
        // reads 1 and 2, then stops. If the child ends early, read gives 0 and last stays below
        // wanted.
        for (int i = 0; last < wanted && read(reports[0], &i, sizeof i) == sizeof i;) last = i;
        EXPECT_EQ(last, wanted) << "the saving process ended by itself";
        // Up to 8 ms more, in which the child goes on saving, so that the kill can fall into the
        // middle of a later write.
        usleep(std::uniform_int_distribution<unsigned>(0, 8000)(m_Random));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // What the child reported between the last read and the kill still lies in the pipe and
        // counts as confirmed, too. Without this, last could be several saves behind the file.
        for (int i = 0; read(reports[0], &i, sizeof i) == sizeof i;) last = i;
        close(reports[0]);
        return last;
    }

    // The text in more must hold at least one member, since a comma stands before it: "gold":5
    // becomes {"m_UID":"1","gold":5}.
    static std::string Save(const std::string& more) { return R"({"m_UID":"1",)" + more + "}"; }
    // Counts first, then keeps, whatever the count has said. Tests that call KeepCopy alone leave
    // out the first step.
    static void Copy(Database& database) {
        database.CountCopy();
        database.KeepCopy();
    }

    static void RunSql(const std::string& path, const std::string& sql) {  // as another server does
        sqlite3* file = nullptr;
        sqlite3_open(path.c_str(), &file);
        // One call may hold several statements with semicolons between them, and the callers make
        // use of that.
        EXPECT_EQ(sqlite3_exec(file, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(file);
    }

    // So long that many moments lie within a write.
    static std::string Record(int number) {
        // JSON allows spaces between members, so the text stays valid at more than 200,000 bytes.
        // The member after them shows that the tail has arrived as well.
        return Save("\"n\":" + std::to_string(number) + "," + std::string(200'000, ' ') + "\"end\":1");
    }
    static int NumberIn(const std::string& record) {
        // Without its closing brace the beginning is as long as what stands before the number: 18
        // - 1 = 17, where the first digit is. atoi stops at the comma after it.
        const int number = std::atoi(record.c_str() + Save("\"n\":").size() - 1);
        // The whole text is built again and compared, so a record that is cut or mixed from two
        // saves gives -1, which no test takes for a number.
        return record == Record(number) ? number : -1;
    }

  private:
    // The seed is fixed, so the draws are the same in each run of a test. Where the kill falls
    // still depends on how fast the child is.
    std::mt19937 m_Random{1};
};

// Thirty rounds use the same file, so each child after the first opens what a killed one has left
// behind.
TEST_F(CrashTest, TheServerKeepsEverySaveThatItConfirmed) {
    const std::string path = m_Path + "/players.db";
    // This Database is gone at the end of the line, before the first fork.
    const int id = Database(path).Create("device").user_id;
    for (int round = 0; round < 30; ++round) {
        const int last = SaveUntilKilled([&](int i) {
            // Only the child runs this lambda, so the static one is made after the fork, once in
            // each child. In the parent it is never made, and the next child starts without one.
            static Database database(path);
            database.StoreSave(*database.FindByDevice("device"), Record(i));
        });
        Database database(path);
        const Account account = *database.FindByDevice("device");
        // Another number would mean that the player had begun anew, even if a save were there.
        ASSERT_EQ(account.user_id, id);
        // A save can be complete while the kill comes before its report, hence last + 1. Anything
        // older than last would be a confirmed save that was lost.
        ASSERT_THAT(NumberIn(database.LoadSave(account)), testing::AnyOf(last, last + 1));
    }
}

// Each case stores a player with a copy, harms the closed file and opens it again. The same id and
// save must be there, and a word about it if and only if something had to be mended.
TEST_F(CrashTest, PlayersComeBackWhateverHappensToTheirFile) {
    const std::string path = m_Path + "/players.db", saved = Save("\"gold\":5");
    const auto write = [&](std::string_view bytes) {
        // SQLite would read a log that was left there together with the new bytes, and the harm
        // would not be the one intended.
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
            // The braces close the database before the harm, so that its file is complete and
            // nobody has it open.
            Database database(path);
            const Account account = database.Create("device");
            database.StoreSave(account, saved);
            database.KeepCopy();
            id = account.user_id;
        }
        each.harm();
        std::string told;
        // What the constructor has to tell comes through this function. An empty text afterwards
        // means that it found nothing to mend.
        Database database(path, [&](const std::string& word) { told = word; });
        const std::optional<Account> account = database.FindByDevice("device");
        ASSERT_TRUE(account) << each.what;
        EXPECT_EQ(account->user_id, id) << each.what;
        EXPECT_EQ(database.LoadSave(*account), saved) << each.what;
        EXPECT_EQ(!told.empty(), each.is_mended) << each.what << ": " << told;
        // Only the owner may read and write it, also when the file has been made again from a
        // copy.
        EXPECT_EQ(std::filesystem::status(path).permissions(),
                  std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
        // The next case must be mended from its own copy, not from one of this round. After the
        // last round it also leaves the folder without copies for what follows the loop.
        for (const char* copy : {".copy", ".copy.before"}) std::filesystem::remove(path + copy);
    }
    // Without a copy the damaged file stays, and nobody begins anew in its place.
    write(std::string(5000, 'x'));
    EXPECT_THROW(Database{path}, Error);
    // Refusing isn't enough: the bytes must still be there for somebody to look at, and not be
    // replaced by a fresh file.
    EXPECT_EQ(ReadFile(path)->size(), 5000u);
}

// Without its journal a file is sound, but older than its copy.
TEST_F(CrashTest, AFileWithoutItsJournalGivesWayToItsCopy) {
    const std::string path = m_Path + "/players.db", old = m_Path + "/old.db", newest = Save("\"newest\":1");
    {
        Database database(path);
        database.StoreSave(database.Create("device"), Save("\"old\":1"));
    }
    // The first server has closed, so this is a sound file with the older save. Put back later, it
    // looks just like a file whose latest changes are gone.
    std::filesystem::copy(path, old);
    {
        Database database(path);
        database.StoreSave(*database.FindByDevice("device"), newest);
        Copy(database);
    }
    std::filesystem::remove(path);
    std::filesystem::rename(old, path);
    std::string told;
    // The first start must take the newer state from the copy. The second shows that it has stayed
    // in the file. What both tell is gathered in one text.
    for (int start = 0; start < 2; ++start) {
        Database database(path, [&](const std::string& word) { told += word; });
        EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), newest);
        Copy(database);
        // Right after a copy there is nothing new to count, so a server that is idle has no reason
        // for another.
        EXPECT_FALSE(database.CountCopy()) << "nothing has changed";
    }
    EXPECT_THAT(told, testing::HasSubstr("has lost its latest changes"));
    std::filesystem::remove(path);
    // The newest save has been copied three times by now, so the copy before the last one holds it
    // as well and can stand in for the one that is cut here.
    std::filesystem::resize_file(path + ".copy", 5000);
    Database database(path);  // from the copy before the last one
    EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), newest);
}

TEST_F(CrashTest, ADamagedCopyHarmsNeitherTheFileNorTheOneBefore) {
    const std::string path = m_Path + "/players.db", old = Save("\"old\":1"), newest = Save("\"newest\":1");
    // Opens, copies and gives the save that is then in the file. The copy is part of the trial:
    // it's what could push a damaged one into the place of the older one.
    const auto save = [&] {
        Database database(path);
        Copy(database);
        return database.LoadSave(*database.FindByDevice("device"));
    };
    {
        Database database(path);
        const Account account = database.Create("device");
        database.StoreSave(account, old);
        // Twice, so that both copies hold the old save. The newest one is in the file alone.
        for (int i = 0; i < 2; ++i) Copy(database);
        database.StoreSave(account, newest);
    }
    std::string bytes = *ReadFile(path + ".copy");
    bytes.replace(60, 12, 12, '\x7f');  // where it stands, twice, how many there were
    bytes.replace(4096, 4096, 4096, 'x');
    Folder(m_Path).Write("players.db.copy", bytes);
    EXPECT_EQ(save(), newest);
    // With the file and the last copy gone, only the one before it can answer. It gives the old
    // save if the damaged copy didn't take its place.
    std::filesystem::remove(path + ".copy");
    std::filesystem::remove(path);
    EXPECT_EQ(save(), old);
    // One wrong number brings back no older state, neither there nor in the file itself.
    for (const auto& [file, digit] : {std::pair("players.db.copy", '\x7f'), {"players.db", '\0'}}) {
        {
            Database database(path);
            database.StoreSave(*database.FindByDevice("device"), newest);
        }
        // In the copy the four bytes become 0x7f7f7f7f, in the file 0. Taken at its word, either
        // would make the copy look newer than the file, though it holds the old save.
        Folder(m_Path).Write(file, ReadFile(m_Path + "/" + file)->replace(60, 4, 4, digit));
        EXPECT_EQ(save(), newest) << file;
        Database database(path);
        // Sets the file and its last copy back to the old save, so that the next round, too, has
        // the newest one in the file alone.
        database.StoreSave(*database.FindByDevice("device"), old);
        Copy(database);
    }
}

// Whatever is stored there from then on would be lost: the server ends, and the next one returns to the copy.
TEST_F(CrashTest, AFileDamagedWhileItIsOpenGivesWayToItsCopy) {
    const std::string path = m_Path + "/players.db", saved = Save("\"gold\":5");
    const struct {
        const char* what;
        std::function<void()> harm;
    } kCases[] = {{"bad pages",
                   [&] {
                       // Open for reading and writing, the file isn't emptied and stays the same
                       // one that the running server holds. Replacing it would leave that server
                       // with the sound bytes.
                       std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
                       file.seekp(4096);
                       file << std::string(std::filesystem::file_size(path) - 4096, 'x');
                   }},
                  {"gone", [&] { std::filesystem::remove(path); }}};
    for (const auto& each : kCases) {
        for (const char* end : {"", ".copy", ".copy.before"}) std::filesystem::remove(path + end);
        {
            Database database(path);
            database.StoreSave(database.Create("device"), saved);
        }
        {
            Database running(path);
            // Made while the file is still sound. This is the state that the next server must
            // return to.
            Copy(running);
            each.harm();
            // The copy must notice the damage and end the server by an Error instead of replacing
            // the good copy.
            EXPECT_THROW(Copy(running), Error) << each.what;
            // With the copy moved away there is nothing that a restart could bring back, so the
            // running server has to go on. It is put back below for the next one.
            std::filesystem::rename(path + ".copy", path + ".away");
            EXPECT_NO_THROW(Copy(running)) << each.what << ", and nothing to return to";
            std::filesystem::rename(path + ".away", path + ".copy");
        }
        Database next(path);
        EXPECT_EQ(next.LoadSave(*next.FindByDevice("device")), saved) << each.what;
    }
}

// A file can be sound while a text in it isn't.
TEST_F(CrashTest, ADamagedRecordConcernsItsPlayerOnly) {
    const std::string path = m_Path + "/players.db";
    // The year makes a mark that is found in this save alone: dated(2027) contains /25/2027, the
    // others don't.
    const auto dated = [](int year) {
        return Save(fmt::format(R"("m_Status":{{"m_APHealEndTime":"12/25/{} 05:00:00"}})", year));
    };
    const auto harm = [&](const std::string& file, std::string_view mark) {
        std::string bytes = *ReadFile(file);
        ASSERT_NE(bytes.find(mark), bytes.npos);
        // Each mark loses its first letter, so the search finds fewer until none is left, and the
        // length stays the same. "12/25/2027" becomes "12o25/2027", and "SORA" loses its opening
        // quote.
        for (std::size_t at; (at = bytes.find(mark)) != bytes.npos;) bytes[at] = 'o';
        std::fstream(file, std::ios::in | std::ios::out | std::ios::binary) << bytes;  // a server may have it open
    };
    // With the save of 2027 damaged in the file, the copy has that of 2026. With the last copy
    // damaged as well, the one before it has. When the mark is in the accounts, the save is whole
    // and must stay that of 2027.
    const struct {
        const char* mark;
        bool is_copied;  // when it is damaged already
        std::string save;
        int records;
    } kCases[] = {
        {"/25/2027", false, dated(2026), 2}, {"/25/2027", true, dated(2026), 2}, {"\"SORA\"", false, dated(2027), 2}};
    for (const auto& each : kCases) {
        for (const char* end : {"", ".copy", ".copy.before", ".broken"}) std::filesystem::remove(path + end);
        {
            Database database(path);
            for (const char* device : {"first", "second", "without a save"}) {
                Account account = database.Create(device);
                account.nickname = account.user_id == 2 ? "NAGI" : "SORA";
                database.Store(account);
                if (account.user_id < 3) database.StoreSave(account, dated(2026));
            }
            // From here on the copy is behind: it knows the first player by the old device and has
            // the saves of 2026.
            Copy(database);
            Account moved = *database.FindByDevice("first");
            moved.udid = "new device";
            database.Store(moved);
            database.StoreSave(moved, dated(2027));
            database.StoreSave(*database.FindByDevice("second"), dated(2028));
            if (each.is_copied) Copy(database);
        }
        harm(path, each.mark);
        if (each.is_copied) harm(path + ".copy", each.mark);
        std::string told;
        for (int start = 0; start < 2; ++start) {
            Database database(path, [&](const std::string& word) { told += word; });
            // Found by the new device, though the copy knows the old one: what comes back from a
            // copy must not undo what is still whole in the file.
            EXPECT_EQ(database.LoadSave(*database.FindByDevice("new device")), each.save) << each.mark;
            // The copy may have only the save of 2026 for this player. Since that of 2028 is
            // whole, it stays.
            EXPECT_EQ(database.LoadSave(*database.FindByDevice("second")), dated(2028));
            for (const Account& player : database.Everyone())
                EXPECT_EQ(player.nickname, player.user_id == 2 ? "NAGI" : "SORA");
            EXPECT_EQ(database.All().size(), 3u) << each.mark;
            Copy(database);
        }
        EXPECT_THAT(told, testing::HasSubstr(fmt::format("{} came back", each.records)));
        EXPECT_TRUE(std::filesystem::exists(path + ".broken"));
    }
    // What is damaged while the server runs stays whole in the copies, and all others get theirs.
    {
        Database database(path);
        database.StoreSave(*database.FindByDevice("second"), dated(2029));
    }
    {
        Database database(path);
        harm(path, "\"SORA\"");
        Copy(database);
    }
    // Now the copy alone can answer. It must have both the accounts that were damaged when it was
    // made and the save of 2029 that was stored shortly before.
    std::filesystem::remove(path);
    {
        Database database(path);
        EXPECT_EQ(database.All().size(), 3u);
        EXPECT_EQ(database.LoadSave(*database.FindByDevice("second")), dated(2029));
        // A save that the server has written since, and still knows, is whole in the file again.
        database.StoreSave(*database.FindByDevice("second"), dated(2030));
        Copy(database);
        database.StoreSave(*database.FindByDevice("second"), dated(2031));
        // The save that was just stored is still in the log beside the file, so that is where it
        // has to be harmed.
        harm(path + "-wal", "/25/2031");
        Copy(database);
        database.WriteAnew();
    }
    {
        Database database(path);
        EXPECT_EQ(database.LoadSave(*database.FindByDevice("second")), dated(2031));
    }
    // Where no copy has a save whole, either, the account comes back without it.
    for (const char* end : {"", ".copy", ".copy.before"}) harm(path + end, "m_APHealEndTime");
    // The saves are unreadable in the file and both copies by now. With the accounts harmed as
    // well, all three players must still come back.
    harm(path, "\"SORA\"");
    EXPECT_EQ(Database(path).All().size(), 3u);
    // Without a copy they play on.
    harm(path, "\"SORA\"");
    for (const char* end : {".copy", ".copy.before"}) std::filesystem::remove(path + end);
    Database database(path);
    // Two of the three accounts bore the damaged name. The one that is whole remains usable.
    EXPECT_EQ(database.All().size(), 1u);
    // An Error, not an empty answer: the latter would let the device begin anew in place of its
    // player.
    EXPECT_THROW(database.FindByDevice("new device"), Error);
    Copy(database);
    EXPECT_TRUE(std::filesystem::exists(path + ".copy"));
}

// Games would read it, without what bears that name.
TEST_F(CrashTest, AWrongLetterInANameCostsNothing) {
    const std::string path = m_Path + "/players.db", newest = Save("\"m_Status\":{\"m_Gem\":5}"),
                      team = R"({"members":[1]})";
    {
        Database database(path);
        const Account account = database.Create("device");
        database.Store("team", "1", team);
        for (const std::string& save : {Save("\"old\":1"), newest}) {
            database.StoreSave(account, save);
            Copy(database);
        }
        // Makes the file newer than its last copy, without a change to the save.
        database.Store(account);
    }
    std::string bytes = *ReadFile(path);
    // m_Gem becomes m_Gom, and members becomes memoers. Both texts are still valid JSON, so
    // reading them shows no damage.
    for (const char* name : {"m_Gem", "members"}) bytes[bytes.find(name) + 3] = 'o';
    Folder(m_Path).Write("players.db", bytes);
    for (int start = 0; start < 2; ++start) {
        std::string told;
        Database database(path, [&](const std::string& word) { told += word; });
        EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), newest);
        EXPECT_EQ(database.Load("team", "1"), team);
        // The first start tells of the damage. The second finds the file mended and has nothing to
        // say.
        EXPECT_EQ(told.empty(), start > 0);
    }
}

// It knows of no sums, and may end before it makes a copy.
TEST_F(CrashTest, WhatAnOlderServerHasSavedStays) {
    const std::string path = m_Path + "/players.db", newest = Save("\"newest\":1"), team = R"({"members":[1,2]})";
    {
        Database database(path);
        database.StoreSave(database.Create("device"), Save("\"old\":1"));
        database.Store("team", "1", R"({"members":[1]})");
        Copy(database);
    }
    // The texts change while the server's own sums aren't touched by the statement. The copy still
    // has the older ones, which must not win.
    RunSql(path,
           fmt::format("UPDATE players SET save='{}'; UPDATE shared SET json='{}' WHERE kind='team'", newest, team));
    std::string told;
    Database database(path, [&](const std::string& word) { told += word; });
    EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), newest);
    EXPECT_EQ(database.Load("team", "1"), team);
    EXPECT_EQ(told, "");
}

// This game can't read it, but its player has nothing better.
TEST_F(CrashTest, ALaterGamesSaveGivesWayToNoCopy) {
    const std::string path = m_Path + "/players.db";
    const auto keeps = [&](const std::string& save) {
        // Three starts with a copy after each, so that the save has also passed through both
        // copies and would show up as lost if one of them had been preferred.
        for (int start = 0; start < 3; ++start) {
            Database database(path);
            EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), save);
            Copy(database);
        }
    };
    const std::string numbered = Save(R"("m_Inventory":{"_version":99,"_arms":"of another kind"})"),
                      other = Save(R"("m_Inventory":"of another kind")");
    {
        Database database(path);
        const Account account = database.Create("device");
        database.StoreSave(account, Save("\"old\":1"));
        Copy(database);
        database.StoreSave(account, numbered);
        // Both are of another kind, but the first has a version number that says so. Without one
        // the save is refused, and the one before it stays.
        EXPECT_THROW(database.StoreSave(account, other), Error) << "can't be told from a damaged one";
    }
    keeps(numbered);
    // The later game's own server has stored it, though.
    RunSql(path, fmt::format("UPDATE players SET save='{0}'; INSERT INTO shared VALUES('sums of save', '1', '{1}{1}')",
                             other, Crc32(other)));
    keeps(other);
}

// By which players are found: a device that is unknown would begin anew. It stands in the row, in the index and in the
// account, and what another one's account has wrong doesn't count.
TEST_F(CrashTest, ADamagedDeviceKeepsItsPlayer) {
    const std::string path = m_Path + "/players.db", devices[] = {"device of SORA", "device of NAGI"};
    {
        Database database(path);
        for (const std::string& each : devices) database.StoreSave(database.Create(each), Save("\"old\":1"));
        Copy(database);
        for (const std::string& each : devices) {
            const Account account = *database.FindByDevice(each);
            // A broken date is refused. The save stored after it must be the one that is found
            // later.
            EXPECT_THROW(database.StoreSave(account, Save("\"m_Status\":{\"m_APHealEndTime\":\"12o25/2026\"}")), Error);
            database.StoreSave(account, Save("\"newest\":1"));
        }
    }
    const std::string sound = *ReadFile(path);
    const auto places = [&](const std::string& device) {
        std::vector<std::size_t> all;
        for (std::size_t at = 0; (at = sound.find(device, at)) != sound.npos; ++at) all.push_back(at);
        EXPECT_EQ(all.size(), 3u);
        return all;
    };
    // Three places of one device with three of the other make nine files, each with one wrong
    // letter for each player: "device" becomes "devoce".
    for (const std::size_t first : places(devices[0]))
        for (const std::size_t second : places(devices[1])) {
            std::string bytes = sound;
            for (const std::size_t at : {first, second}) bytes[at + 3] = 'o';
            Folder(m_Path).Write("players.db", bytes);
            Database database(path);
            // In the second pass both accounts have been stored once, so the players must also be
            // found after the damaged places were written again.
            for (const bool is_stored : {false, true})  // by what somebody else does
                for (const std::string& each : devices) {
                    const std::optional<Account> player = database.FindByDevice(each);
                    ASSERT_TRUE(player) << each << " " << first << " " << second << " " << is_stored;
                    EXPECT_EQ(database.LoadSave(*player), Save("\"newest\":1"));
                    database.Store(*player);
                }
        }
}

// Changes would stumble over it for good, those of all players over a trigger's.
TEST_F(CrashTest, AWrongLetterBesideTheRecordsRefusesNoChange) {
    using namespace std::string_literals;
    const std::string path = m_Path + "/players.db", newest = Save("\"newest\":1"), team = R"({"members":[1]})";
    {
        Database database(path);
        const Account account = database.Create("device");
        database.StoreSave(account, Save("\"old\":1"));
        Copy(database);
        database.StoreSave(account, newest);
        database.Store("team", "lanterns", team);
        database.StoreAnswer("question", account, {"answer", ""});
    }
    const std::string sound = *ReadFile(path);
    const std::string sum = std::to_string(Crc32(newest));
    for (const std::string& mark : {"old.id"s, "lanterns"s, "sums of save"s, "sums of team"s, "question"s, sum}) {
        std::size_t at = sound.find(mark);
        ASSERT_NE(at, sound.npos) << mark;
        // Each place where the mark stands is tried by itself, on a fresh set of the sound bytes.
        for (; at != sound.npos; at = sound.find(mark, at + 1)) {
            std::string bytes = sound;
            // Flips the lowest bit of the fifth letter: "old.id" becomes "old.hd", and a digit
            // stays a digit, 4 becoming 5.
            bytes[at + 4] ^= 1;
            Folder(m_Path).Write("players.db", bytes);
            Database database(path);
            const Account account = *database.FindByDevice("device");
            EXPECT_EQ(database.LoadSave(account), newest) << mark << " " << at;
            EXPECT_EQ(database.Load("team", "lanterns"), team) << mark << " " << at;
            // Reading isn't enough, so each kind of record is written once more. Removing comes
            // last, since it takes the account away.
            database.Store(account);
            database.StoreSave(account, newest);
            database.Store("team", "lanterns", team);
            database.StoreAnswer("question", account, {"answer", ""});
            database.Remove(account);
        }
    }
}

TEST_F(CrashTest, AFullDiskIsNoDamage) {
    const std::string path = m_Path + "/players.db";
    {
        Database database(path);
        database.StoreSave(database.Create("device"), Save("\"old\":1"));
        database.KeepCopy();
        database.StoreSave(*database.FindByDevice("device"), Save("\"newest\":1"));
    }
    // The limit on file sizes holds for the whole process, so it is set in a child, and the tests
    // after this one can still write.
    const pid_t child = fork();
    if (child == 0) {
        Database running(path);
        // Otherwise the signal would end the process at the first write beyond the limit. Ignored,
        // it leaves the write to fail with an error, as on a full disk.
        signal(SIGXFSZ, SIG_IGN);
        const rlimit none{0, 0};
        setrlimit(RLIMIT_FSIZE, &none);
        // This must pass without an exception: a disk without room says nothing against the file
        // that is open.
        Copy(running);
        // A second start may fail here. What counts is that it leaves the file as it was, which
        // the parent looks at below.
        try {
            Database database(path);
        } catch (const std::exception&) {
        }
        _exit(0);
    }
    int ending = 0;
    waitpid(child, &ending, 0);
    EXPECT_EQ(ending, 0) << "players go on with the file that they have";
    EXPECT_FALSE(std::filesystem::exists(path + ".copy.new")) << "it would fill the disk";
    Database database(path);
    // The copy holds the old save. Finding it here would mean that the lack of room had been taken
    // for damage.
    EXPECT_EQ(database.LoadSave(*database.FindByDevice("device")), Save("\"newest\":1"));
}

// The same trial for a plain file: a reader finds one whole record or the other, and at least one
// report came before the kill, so there is a file to read.
TEST_F(CrashTest, AFileIsTheOldOneOrTheNewOne) {
    for (int round = 0; round < 30; ++round) {
        const int last = SaveUntilKilled([&](int i) { DataFolder().Write("user_setting.dat", Record(i)); });
        ASSERT_THAT(NumberIn(*DataFolder().Read("user_setting.dat")), testing::AnyOf(last, last + 1));
    }
}

}  // namespace
}  // namespace zel
