// Whatever happens to the files of a game, the player comes back with what was saved.
#include <sys/resource.h>
#include <csignal>

#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "walk.h"

namespace zel {
namespace {

using Damage = Walk;

// Saves a player once, then harms seven files in four ways, one at a time, and starts the game
// after each: 28 starts. Each has to bring back the same player with the same gold.
TEST_F(Damage, ThePlayerComesBackWhateverHappensToAFile) {
    GoHome();
    const int player = Sys::DataStore()->m_Customer->user_id;
    // The added gold makes the amount one that a player who begins anew wouldn't have.
    Sys::DataStore()->m_UserGameData->AddGold(1234, false);
    const int gold = Sys::DataStore()->m_UserGameData->m_GoldData.GetAmount();
    Sys::DataStore()->SaveUserGameData(true);
    // Saving goes on in the background, and ending the game before it is done would leave nothing
    // to come back to.
    ASSERT_TRUE(Wait([] { return Sys::DataStore()->IsSaveCompleted(); }));

    const Folder folder = DataFolder();
    const auto path = [&](const std::string& file) { return *folder.PathOf(file); };
    // The file has already been removed when a harm is done, so "missing" has nothing left to do.
    const std::pair<const char*, std::function<void(const std::string&)>> kHarms[] = {
        {"missing", [](const std::string&) {}},
        {"empty", [&](const std::string& file) { folder.Write(file, ""); }},
        {"garbled", [&](const std::string& file) { folder.Write(file, std::string(300, '\x7f')); }},
        {"a folder", [&](const std::string& file) { std::filesystem::create_directory(path(file)); }},
    };
    for (const char* file : {"user_setting.dat", "game.prefs", "device.prefs", "viewer.dat", "btl_save.dat",
                             "btl_rank.dat", "user_game_data.dat"})
        for (const auto& [what, harm] : kHarms) {
            // The game has to be over first, or it could write the file again after it was harmed.
            End();
            // The last harm leaves a folder in the file's place, and remove_all takes either.
            std::filesystem::remove_all(path(file));
            harm(file);
            Start("SceneTitle");
            Touch("TOUCH TO START");
            ASSERT_TRUE(Wait([&] {
                return Sys::DataStore() && Sys::DataStore()->m_Customer &&
                       Sys::DataStore()->m_UserGameData->m_GoldData.GetAmount() == gold;
            })) << file
                << " " << what;
            EXPECT_EQ(Sys::DataStore()->m_Customer->user_id, player) << file << " " << what;
            End();
            std::filesystem::remove_all(path(file));
        }
}

TEST_F(Damage, ALaterGamesSaveIsToldOfAndLeftAlone) {
    GoHome();
    Sys::DataStore()->SaveUserGameData(true);
    ASSERT_TRUE(Wait([] { return Sys::DataStore()->IsSaveCompleted(); }));
    const std::string device = Sys::Net()->GetDeviceUDID();
    // Returns what the server holds for this device, after storing the given save if there is one.
    // An empty string means just reading.
    const auto on_server = [&](const std::string& save = "") {
        return server.Between([&] {
            const Account account = *server.Players().FindByDevice(device);
            if (!save.empty()) server.Players().StoreSave(account, save);
            return server.Players().LoadSave(account);
        });
    };
    const std::string sound = on_server();
    std::string save = sound;
    // The changes add up, as save isn't set back between the turns: first a version of 99 instead
    // of 9, then also a list where a number was.
    for (const auto& [now, later] : {std::pair{"\"_version\":9", "\"_version\":99"},  // of the bag
                                     std::pair{"\"m_InviteInputCode\":0", "\"m_InviteInputCode\":[0]"}}) {
        // Without this a text that isn't found would make replace throw.
        ASSERT_NE(save.find(now), save.npos) << now;
        save.replace(save.find(now), std::strlen(now), later);
        on_server(save);
        Restart();
        // The second touch shows that the notice isn't a thing one can click away to play on.
        for (int i = 0; i < 2; ++i) {
            Touch("TOUCH TO START");
            WaitFor("新しいバージョン");
            Touch("OK");
        }
        Pass(5);
        Restart();
        // After five seconds and another start the save has to be the same to the letter.
        EXPECT_EQ(on_server(), save);
    }
    on_server(sound);
    Touch("TOUCH TO START");
    WaitForHome();
}

TEST_F(Damage, WhereNothingCanBeWrittenNobodyPlays) {
    const std::string data = DataFolder().Path();
    // An empty file bears the name of the data folder, so the folder can't be made.
    Folder(m_Path).Write(std::filesystem::path(data).filename().string(), "");  // a file in its place
    Start("SceneTitle");
    WaitFor(data);
    Touch("OK");
    // The trouble is still there, so OK leads to the same message. Once the file is gone, the next
    // OK leads on to the title.
    WaitFor(data);
    std::filesystem::remove(data);
    Touch("OK");
    WaitFor("TOUCH TO START");
}

// What isn't kept is gone with the program. Whoever hears of it in time can do something.
TEST_F(Damage, WhoeverHasAFullDiskIsToldOnce) {
    constexpr const char* kWords = "空き容量をふやしてください";
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    // A limit of 0 makes every write that would let a file grow fail, as a full disk does. The
    // hard limit stays, since an ordinary process couldn't raise it again.
    const rlimit none{0, usual.rlim_max};
    // By default this signal ends the process. Ignored, it leaves the write to fail with an error
    // that the game can see.
    const auto ignored = signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &none);
    Start("SceneTitle");
    const bool told = Wait([&] { return Shows(kWords); }, 20);
    if (told) Touch("OK");
    Pass(1);
    Sys::DataStore()->SaveUserSettingData();
    Pass(1);
    // Both findings are kept and checked after the limit is lifted, because it holds for the whole
    // process, the test's own output included.
    const bool again = Shows(kWords);
    setrlimit(RLIMIT_FSIZE, &usual);
    signal(SIGXFSZ, ignored);
    EXPECT_TRUE(told && !again);
}

}  // namespace
}  // namespace zel
