#include "engine/base/side_by_side.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <memory>
#include <mutex>
#include <semaphore>
#include <thread>

namespace zel {

namespace {

struct Task {
    const std::function<void(int)>* work;  // the caller's, who stays until all is done
    int count;
    std::atomic<int> next = 0, done = 0;

    void Help() {
        for (int i; (i = next++) < count;) {
            (*work)(i);
            if (++done == count) done.notify_all();
        }
    }
};

// They are ready for the next call: to start a thread takes longer than many a piece of work.
class Helpers {
  public:
    Helpers() {
        for (int i = 0; i < Count(); ++i) std::thread([this] { run(); }).detach();
    }
    static int Count() {
        static const int count = std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 0, 15);
        return count;
    }
    void Call(const std::shared_ptr<Task>& task, int helpers) {
        {
            std::lock_guard lock(m_Lock);
            m_Wanted.insert(m_Wanted.end(), static_cast<std::size_t>(helpers), task);
        }
        m_Called.release(helpers);
    }

  private:
    void run() {
        for (;;) {
            m_Called.acquire();
            std::unique_lock lock(m_Lock);
            const std::shared_ptr<Task> task = std::move(m_Wanted.front());
            m_Wanted.pop_front();
            lock.unlock();
            task->Help();
        }
    }
    std::mutex m_Lock;
    std::counting_semaphore<> m_Called{0};  // the caller never waits for those who wake up
    std::deque<std::shared_ptr<Task>> m_Wanted;
};

}  // namespace

void SideBySide(int count, const std::function<void(int)>& work) {
    if (count <= 0) return;
    const auto task = std::make_shared<Task>(&work, count);
    if (const int helpers = std::min(count - 1, Helpers::Count()); helpers > 0) {
        static auto* all = new Helpers;  // they may be at work when the program ends
        all->Call(task, helpers);
    }
    task->Help();
    for (int done; (done = task->done) < count;) task->done.wait(done);
}

}  // namespace zel
