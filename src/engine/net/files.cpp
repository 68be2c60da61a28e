/*
 * Keeps named files below a folder and decides where the folders lie. A write goes to an
 * unfinished file that is then renamed over the old one, so a reader meets either content whole.
 * WriteLater leaves this to one background thread that works in order; Write waits until that
 * queue is empty, then writes in the calling thread. Reads and listings wait for queued changes to
 * their own path, and so see what was written before them.
 */
#include "engine/net/files.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <mutex>
#include <thread>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/net/plug.h"
#include "engine/net/write_later.h"

namespace zel {

namespace fs = std::filesystem;

namespace {

class Descriptor {
  public:
    explicit Descriptor(int number) : m_Number(number) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (m_Number >= 0) close(m_Number);
    }
    operator int() const { return m_Number; }

  private:
    int m_Number;
};

bool WriteAll(int file, std::string_view bytes) {
    // A write may take only part of the bytes, so it goes on with the rest; a signal merely makes
    // it try again.
    while (!bytes.empty()) {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    // The bytes must be on the disk before the rename, or a power cut could leave the new name
    // with missing content.
    return fsync(file) == 0;
}

// A rename lasts once its folder is on the disk.
bool SyncFolder(const fs::path& folder) {
    const Descriptor file(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    return file >= 0 && fsync(file) == 0;
}

constexpr const char* kUnfinished = ".new-XXXXXX";

// Goes from Enough to None when a write that must last finds no room, and to NoneAndTold when
// TakeDiskFull has passed that on; SetPlayerFolder starts again at Enough.
enum class Room { Enough, None, NoneAndTold };
std::atomic<Room> g_Room;

// What waits for the disk, in its order.
class Waiting {
  public:
    void Add(std::string path, std::packaged_task<bool()> task) {
        std::lock_guard lock(m_Lock);
        if (!std::exchange(m_Runs, true)) {
            std::thread([this] { run(); }).detach();  // it outlives whatever writes at the program's end
            std::atexit(FinishWrites);
        }
        m_Tasks.emplace_back(std::move(path), std::move(task));
        m_Changed.notify_all();
    }
    // Until nothing is left that changes the file, or one below that folder; of an empty path, until nothing is left.
    void Finish(std::string_view path = "") {
        std::unique_lock lock(m_Lock);
        m_Changed.wait(lock, [&] {
            // What follows the prefix must begin with a slash: /a/b waits for /a/b and /a/b/c, not
            // for /a/bc. A running task is still in the list, so a task mustn't wait for its own
            // path.
            return std::ranges::none_of(m_Tasks, [&](const auto& task) {
                return task.first.starts_with(path) &&
                       (path.empty() || path.ends_with('/') || task.first.size() == path.size() ||
                        task.first[path.size()] == '/');
            });
        });
    }
    bool IsEmpty() {
        std::lock_guard lock(m_Lock);
        return m_Tasks.empty();
    }

  private:
    void run() {
        std::unique_lock lock(m_Lock);
        for (;;) {
            m_Changed.wait(lock, [&] { return !m_Tasks.empty(); });
            // The reference stays valid while others append to the deque, and nobody else removes
            // from it, so the slow work can go on without the lock.
            std::packaged_task<bool()>& task = m_Tasks.front().second;
            lock.unlock();
            task();
            lock.lock();
            // Removed only now, so that Finish and IsEmpty count a task until its work is done.
            m_Tasks.pop_front();
            m_Changed.notify_all();
        }
    }
    std::mutex m_Lock;
    std::condition_variable m_Changed;
    std::deque<std::pair<std::string, std::packaged_task<bool()>>> m_Tasks;  // the first one is being done
    bool m_Runs = false;
};
Waiting& TheWaiting() {
    static auto* waiting = new Waiting;
    return *waiting;
}

bool MustLast(const std::string& folder) { return !folder.starts_with(CacheFolder().Path()); }

// Unfinished files lie in the folder itself, where no listing shows them. Their name takes the place of `root`.
int BeginFile(std::string& root) { return mkostemp((root += '/').append(kUnfinished).data(), O_CLOEXEC); }

bool WriteNow(const std::string& root, const std::string& path, std::string_view bytes, bool must_last) {
    const fs::path folder = fs::path(path).parent_path();
    std::error_code ignored;
    fs::create_directories(folder, ignored);

    std::string unfinished = root;
    const Descriptor file(BeginFile(unfinished));
    // The order matters: content on the disk, then the name, then the folder. If only the last
    // step fails, the result is false although the new content is already in place.
    if (file >= 0 && WriteAll(file, bytes) && rename(unfinished.c_str(), path.c_str()) == 0 && SyncFolder(folder))
        return true;
    // Kept at once, as logging and unlink may change errno.
    const int error = errno;
    LogError("can't write {}: {}", path, std::strerror(error));
    const bool is_full = error == ENOSPC || error == EDQUOT || error == EFBIG;
    if (Room enough = Room::Enough; is_full && must_last) g_Room.compare_exchange_strong(enough, Room::None);
    if (file >= 0) unlink(unfinished.c_str());
    return false;
}
bool DeleteNow(const std::string& path) {
    if (unlink(path.c_str()) == 0 || errno == ENOENT) return true;
    LogError("can't delete {}: {}", path, std::strerror(errno));
    return false;
}

}  // namespace

void FinishWrites() { TheWaiting().Finish(); }

std::optional<std::string> Folder::PathOf(std::string_view name) const {
    const fs::path path(name);
    // The parts are compared whole, so a..b passes and a/../b doesn't. A zero byte would cut the
    // path short in the system calls.
    if (path.is_absolute() || name.find('\0') != name.npos || std::find(path.begin(), path.end(), "..") != path.end()) {
        LogWarning("no file name within a folder: {}", name);
        return std::nullopt;
    }
    return m_Path + '/' + std::string(name);
}

// Once nobody changes it any more.
static std::optional<std::string> FinishedPath(const Folder& folder, std::string_view name) {
    std::optional<std::string> path = folder.PathOf(name);
    if (path) TheWaiting().Finish(*path);
    return path;
}

bool Folder::Has(std::string_view name) const {
    std::error_code error;
    const auto path = FinishedPath(*this, name);
    return path && fs::is_regular_file(*path, error);
}

bool Folder::HasFolder(std::string_view name) const {
    std::error_code error;
    const auto path = FinishedPath(*this, name);
    return path && fs::is_directory(*path, error);
}

std::optional<std::string> Folder::Read(std::string_view name) const {
    const auto path = FinishedPath(*this, name);
    return path ? ReadFile(*path) : std::nullopt;
}

bool Folder::IsWritable() const {
    std::error_code ignored;
    fs::create_directories(m_Path, ignored);
    std::string name = m_Path;
    const Descriptor file(BeginFile(name));
    if (file < 0 && errno != ENOSPC && errno != EDQUOT) return false;  // a full disk is another trouble
    unlink(name.c_str());
    return true;
}

bool Folder::Write(std::string_view name, std::string_view bytes) const {
    const auto path = PathOf(name);
    if (!path) return false;
    // A name that Plug::Takes refuses isn't written, yet counts as success.
    if (!Plug::Takes(name)) return true;
    // An older queued write could otherwise land later and replace these bytes.
    FinishWrites();
    return WriteNow(m_Path, *path, bytes, MustLast(m_Path));
}

std::future<bool> WriteLater(const Folder& folder, std::string_view name, std::string bytes) {
    const auto path = folder.PathOf(name);
    const bool leaves = path && Plug::Takes(name);
    // The task owns copies of what it needs, as it may run after the caller's arguments are gone.
    // Whether it must last is settled here, so the writer thread needn't read the player folder,
    // which has no lock.
    std::packaged_task<bool()> task(
        [=, root = folder.Path(), bytes = std::move(bytes), must_last = MustLast(folder.Path())] {
            return leaves ? WriteNow(root, *path, bytes, must_last) : path.has_value();
        });
    std::future<bool> written = task.get_future();
    TheWaiting().Add(path.value_or(""), std::move(task));
    return written;
}

void Folder::Delete(std::string_view name) const {
    const auto path = PathOf(name);
    if (!path || !Plug::Takes(name)) return;
    // With work waiting, the deletion queues behind it; done at once, an earlier WriteLater of the
    // same file would bring it back.
    if (TheWaiting().IsEmpty()) return void(DeleteNow(*path));
    TheWaiting().Add(*path, std::packaged_task<bool()>([path = *path] { return DeleteNow(path); }));
}

void Folder::Clear() const {
    // A write still waiting would create the folder anew.
    TheWaiting().Finish(m_Path);
    std::error_code error;
    fs::remove_all(m_Path, error);
    if (error) LogError("can't clear {}: {}", m_Path, error.message());
}

std::vector<std::string> Folder::List(std::string_view subfolder, std::string_view filter) const {
    std::vector<std::string> names;
    const auto path = FinishedPath(*this, subfolder);
    if (!path) return names;
    const std::string pattern(filter);
    std::error_code error;
    // A missing folder gives an empty list, and an error midway ends it with the names found so
    // far.
    for (fs::directory_iterator it(*path, error), end; !error && it != end; it.increment(error)) {
        std::string name = it->path().filename();
        std::error_code gone;
        if (!name.starts_with('.') && it->is_regular_file(gone) && fnmatch(pattern.c_str(), name.c_str(), 0) == 0)
            names.push_back(std::move(name));
    }
    std::sort(names.begin(), names.end());
    return names;
}

// ---- Where they are ----

namespace {

std::string& PlayerFolder() {
    // Never ended: what is written when the program ends still asks for it.
    static auto* folder = [] {
        const char* home = std::getenv("ZELVANE_HOME");
        return new std::string(home ? home : "");
    }();
    return *folder;
}

// The player folder comes first, then the variable, then HOME, then the current folder. With /p as
// player folder, data lies in /p/data; without one, XDG_DATA_HOME=/d gives /d/zelvane. A relative
// path in the variable is passed over.
Folder Place(const char* kind, const char* variable, const char* fallback) {
    if (!PlayerFolder().empty()) return Folder(PlayerFolder() + '/' + kind);
    const char* set = std::getenv(variable);
    if (set && *set == '/') return Folder(std::string(set) + "/zelvane");
    const char* home = std::getenv("HOME");
    return Folder(std::string(home ? home : ".") + fallback);
}

}  // namespace

Folder DataFolder() { return Place("data", "XDG_DATA_HOME", "/.local/share/zelvane"); }
Folder ConfigFolder() { return Place("config", "XDG_CONFIG_HOME", "/.config/zelvane"); }
Folder CacheFolder() { return Place("cache", "XDG_CACHE_HOME", "/.cache/zelvane"); }
Folder WebCacheFolder() { return Folder(CacheFolder().Path() + "/www"); }
void SetPlayerFolder(std::string path) {
    // An older write that fails for lack of room would otherwise set g_Room again after the reset
    // below.
    FinishWrites();
    PlayerFolder() = std::move(path);
    g_Room = Room::Enough;
}

// The exchange succeeds for one caller only, even when several threads ask; later calls get false
// until SetPlayerFolder resets the state and the disk fills up again.
bool TakeDiskFull() {
    Room none = Room::None;
    return g_Room.compare_exchange_strong(none, Room::NoneAndTold);
}

}  // namespace zel
