/*
 * Hands compressed buffers to a worker thread and brings the results back. A request joins the
 * waiting list, work() inflates it and moves it to the ended list, and OnFrame() runs its
 * callback. The job then stays in the ended list until it is released or the list is cleared. One
 * mutex guards both lists.
 */
#include "app/services/zlib.h"

#include "engine/net/zip.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SysZlib)

void SysZlib::Initialize() {
    m_Thread = std::thread([this] { work(); });
}

SysZlib::~SysZlib() {
    {
        std::lock_guard lock(m_SyncObj);
        // Set under the lock, so that the worker cannot miss the wake-up between its test and its
        // sleep. It finishes the present job and leaves the waiting ones.
        m_Quits = true;
    }
    m_Wake.notify_all();
    if (m_Thread.joinable()) m_Thread.join();
}

SysZlib::Job SysZlib::RequestDecompressAsync(std::string src_buf, std::function<void(DecompressJob&)> call_back) {
    const Job job = std::make_shared<DecompressJob>();
    job->SrcBuffer = std::move(src_buf);
    job->CallBack = std::move(call_back);
    {
        std::lock_guard lock(m_SyncObj);
        m_DecompJobList.push_back(job);
    }
    m_Wake.notify_one();
    return job;
}

void SysZlib::work() {
    std::unique_lock lock(m_SyncObj);
    for (;;) {
        m_Wake.wait(lock, [this] { return m_Quits || !m_DecompJobList.empty(); });
        if (m_Quits) return;
        const Job job = m_DecompJobList.front();
        // The job stays in the list while it is inflated. This mark keeps ClearDecompressJob()
        // from removing it, and GetDecompressJobCount() still counts it.
        job->IsDecompress = true;
        const std::string source = std::move(job->SrcBuffer);
        lock.unlock();
        std::string inflated = Inflate(source).value_or("");
        lock.lock();
        job->Buffer = std::move(inflated);
        job->IsEnd = true;
        job->IsDecompress = false;
        std::erase(m_DecompJobList, job);
        m_DecompEndJobList.push_back(job);
    }
}

void SysZlib::OnFrame() {
    std::deque<Job> ended;
    {
        std::lock_guard lock(m_SyncObj);
        // Callbacks run on a copy, without the lock, because they may release their job or request
        // another, which takes the same mutex.
        ended = m_DecompEndJobList;
    }
    for (const Job& job : ended)
        if (const auto callback = std::exchange(job->CallBack, nullptr))
            World::Guard(*this, "a callback", [&] { callback(*job); });
}

void SysZlib::ReleaseDecompressEndJob(const Job& job) {
    std::lock_guard lock(m_SyncObj);
    // A job that still waits, or was released before, keeps its buffers.
    if (std::erase(m_DecompEndJobList, job) == 0) return;
    job->SrcBuffer.clear();
    job->Buffer.clear();
}
void SysZlib::ClearDecompressJob() {
    std::lock_guard lock(m_SyncObj);
    std::erase_if(m_DecompJobList, [](const Job& job) { return !job->IsDecompress; });
}
void SysZlib::ClearDecompressEndJob() {
    std::lock_guard lock(m_SyncObj);
    for (const Job& job : m_DecompEndJobList) job->Buffer.clear();
    m_DecompEndJobList.clear();
}
int SysZlib::GetDecompressJobCount() {
    std::lock_guard lock(m_SyncObj);
    return static_cast<int>(m_DecompJobList.size());
}
int SysZlib::GetDecompressEndJobCount() {
    std::lock_guard lock(m_SyncObj);
    return static_cast<int>(m_DecompEndJobList.size());
}

}  // namespace zel
