#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/object/service.h"

namespace zel {

// Inflates large buffers on a thread of its own, one after another; callbacks run on the main thread.
class SysZlib : public Singleton<SysZlib> {
    COMPONENT(SysZlib, Singleton<SysZlib>)

    struct DecompressJob {
        std::string SrcBuffer, Buffer;  // the output stays empty when the input is no zlib stream
        bool IsEnd = false, IsDecompress = false;
        std::function<void(DecompressJob&)> CallBack;
    };
    using Job = std::shared_ptr<DecompressJob>;

    Job RequestDecompressAsync(std::string src_buf, std::function<void(DecompressJob&)> call_back);
    void ReleaseDecompressEndJob(const Job& job);
    void ClearDecompressJob();  // those that wait; the present one still ends
    void ClearDecompressEndJob();
    int GetDecompressJobCount();
    int GetDecompressEndJobCount();

    ~SysZlib() override;

  protected:
    void Initialize() override;
    void OnFrame() override;

  private:
    void work();

    std::deque<Job> m_DecompJobList, m_DecompEndJobList;
    std::mutex m_SyncObj;  // both lists
    std::condition_variable m_Wake;
    bool m_Quits = false;
    std::thread m_Thread;
};

}  // namespace zel
