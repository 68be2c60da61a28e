/*
 * Checks how files and preferences are kept on disk, each test working in the player's folder that
 * the fixture provides. Folder reads and writes whole files, WriteLater does so in the background,
 * and Preferences stores its keys and values in a file of such a folder. The tests care most about
 * what is left after a write fails, a file is cut short or the player changes.
 */
#include "engine/net/files.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>

#include "engine/base/log.h"
#include "engine/net/preferences.h"
#include "player_folder.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using FilesTest = PlayerFolderTest;

TEST_F(FilesTest, KeepsWholeFiles) {
    const Folder folder = DataFolder();
    EXPECT_EQ(folder.Read("receipts/b_1.dat"), std::nullopt);
    EXPECT_THAT(folder.List("receipts"), IsEmpty());

    // The folders on the way don't exist yet, so Write has to make them.
    for (const char* name : {"receipts/b_1.dat", "receipts/a_22.dat", "receipts/deeper/b_3.dat"})
        EXPECT_TRUE(folder.Write(name, "a long first text"));
    // The shorter text must replace the longer one completely, with nothing of the old end left.
    EXPECT_TRUE(folder.Write("receipts/b_1.dat", "short"));
    EXPECT_EQ(folder.Read("receipts/b_1.dat"), "short");
    EXPECT_TRUE(folder.Has("receipts/b_1.dat"));
    EXPECT_FALSE(folder.Has("receipts"));
    EXPECT_TRUE(folder.HasFolder("receipts"));
    // The list is sorted and leaves out the folder "deeper" and what is in it.
    EXPECT_THAT(folder.List("receipts"), ElementsAre("a_22.dat", "b_1.dat"));
    EXPECT_THAT(folder.List("receipts", "b_?.*"), ElementsAre("b_1.dat"));

    folder.Delete("receipts/b_1.dat");
    // Deleting a file that is gone already does nothing.
    folder.Delete("receipts/b_1.dat");
    EXPECT_FALSE(folder.Has("receipts/b_1.dat"));
}

TEST_F(FilesTest, WhatIsWrittenLaterIsThereForWhoeverAsks) {
    const Folder folder = DataFolder();
    // Writes still under way have to look finished to whoever uses the folder. The later text
    // wins, and a file deleted after its write was ordered must not come back.
    std::future<bool> first = WriteLater(folder, "a/save", "one");
    WriteLater(folder, "a/save", "two");
    WriteLater(folder, "a/other", "gone soon");
    folder.Delete("a/other");
    EXPECT_EQ(folder.Read("a/save"), "two");
    EXPECT_TRUE(first.get());
    EXPECT_THAT(folder.List("a"), ElementsAre("save"));
}

TEST_F(FilesTest, NamesNeverLeadOutOfTheFolder) {
    const Folder folder(DataFolder().Path() + "/inner");
    ASSERT_TRUE(DataFolder().Write("secret", "outer"));
    ASSERT_TRUE(folder.Write("a/b", "inner"));
    // One name climbs out directly, one by way of a folder that exists, and one is an absolute
    // path. They all aim at the file that was written just outside.
    for (std::string name :
         {std::string("../secret"), std::string("a/../../secret"), DataFolder().Path() + "/secret"}) {
        EXPECT_EQ(folder.Read(name), std::nullopt) << name;
        EXPECT_FALSE(folder.Write(name, "changed")) << name;
        folder.Delete(name);
    }
    EXPECT_THAT(folder.List(".."), IsEmpty());
    // Shows that neither the writes nor the deletions above reached the outer file.
    EXPECT_EQ(DataFolder().Read("secret"), "outer");
}

// A limit on the size of files stands in for a full disk.
TEST_F(FilesTest, AFailedWriteLeavesTheOldFile) {
    const Folder folder = DataFolder();
    ASSERT_TRUE(folder.Write("save", "old"));
    rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    // By default this signal ends the process when a file grows past the limit. Ignored, it lets
    // the write fail with an error instead.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    // The hard limit stays as it was, so the soft one can be raised again below.
    const rlimit small{1000, limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    const bool is_written = folder.Write("save", std::string(5000, 'n'));
    Preferences preferences(folder, "preferences");
    preferences.SetText("long", std::string(5000, 'n'));
    EXPECT_FALSE(preferences.FlushNow());
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, handler);

    EXPECT_FALSE(is_written);
    EXPECT_EQ(folder.Read("save"), "old");
    // The old file is the one entry left: no half-written file remains, neither from the save nor
    // from the preferences.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 1);
    // The change that couldn't be written before must still be waiting, so this writes it without
    // its being set again.
    preferences.Flush();  // there is room again
    EXPECT_TRUE(folder.Has("preferences"));
}

TEST_F(FilesTest, PreferencesLastFromRunToRun) {
    // Tabs, line ends and backslashes might be taken for the file's own marks, so they are tried
    // both in a value and in a key.
    const std::string odd = "tab\t line\n back\\slash \\n 日本語\nend\n";
    {
        // Nothing is flushed by hand here. The end of this scope has to save what was set, since
        // the next object reads it from the file.
        Preferences preferences(DataFolder(), "test");
        EXPECT_FALSE(preferences.Has("text"));
        EXPECT_EQ(preferences.GetText("text", "none"), "none");
        preferences.SetText("text", odd);
        preferences.SetText(odd, "");
        preferences.SetInt("number", -7);
        preferences.SetInt("gone", 1);
        preferences.Delete("gone");
    }
    const Preferences preferences(DataFolder(), "test");
    EXPECT_THAT(preferences.Keys(), ElementsAre("number", odd, "text"));
    EXPECT_EQ(preferences.GetText("text"), odd);
    EXPECT_EQ(preferences.GetInt("number"), -7);
    // A text that is no number gives the fallback.
    EXPECT_EQ(preferences.GetInt("text", 3), 3);
}

TEST_F(FilesTest, BrokenPreferencesAreKeptAndReplacedByTheirBackup) {
    const Folder folder = DataFolder();
    {
        Preferences preferences(folder, "test");
        preferences.SetText("a", "the end");
        // The backup is made before "z" is set, so a later look at the keys shows which of the two
        // files was read.
        preferences.WriteBackup();
        preferences.SetText("z", "the end");
    }
    const std::string whole = *folder.Read("test");
    // Cuts the file at each length from nothing to one byte short. A cut file must never be taken
    // for a whole one: the keys come from the backup, and the broken bytes are kept beside it.
    for (std::size_t size = 0; size < whole.size(); ++size) {
        ASSERT_TRUE(folder.Write("test", whole.substr(0, size)));
        EXPECT_THAT(Preferences(folder, "test").Keys(), ElementsAre("a")) << size;
        EXPECT_EQ(folder.Read("test.broken"), whole.substr(0, size));
    }
    folder.Delete("test.backup");
    ASSERT_TRUE(folder.Write("test", "nonsense"));
    EXPECT_THAT(Preferences(folder, "test").Keys(), IsEmpty());
}

TEST_F(FilesTest, EachPlayerHasPreferencesOfTheirOwn) {
    DevicePreferences().SetText("login-udid", "first");
    GamePreferences().SetInt("seen", 1);
    // Changing the folder has to swap the preferences already in use, and going back must bring
    // the first player's values again.
    SetPlayerFolder(m_Path + "/second");
    EXPECT_FALSE(DevicePreferences().Has("login-udid"));
    SetPlayerFolder(m_Path);
    EXPECT_EQ(DevicePreferences().GetText("login-udid"), "first");
    EXPECT_FALSE(DevicePreferences().Has("seen"));
}

}  // namespace
}  // namespace zel
