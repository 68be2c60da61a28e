// Reads files side by side, beside the game. What they hold takes its place only once all were read, on the main
// thread: so no frame waits, and nobody sees a part.
//
//   BackgroundLoad load;
//   load.Read([] { return [fresh = ReadSomething()] { g_Something = fresh; }; });
//   while (!load.IsDone()) co_await NextFrame();      // or at once: load.Finish()
#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <vector>

#include "engine/base/side_by_side.h"

namespace zel {

class BackgroundLoad {
  public:
    using Place = std::function<void()>;  // puts what was read in its place
    void Read(std::function<Place()> read) { m_Reads.push_back(std::move(read)); }
    void Then(Place place) {
        Read([place = std::move(place)] { return place; });
    }

    // Starts it when first asked, and waits for it half a frame each time: it takes few frames, however short they are.
    bool IsDone() {
        if (!m_Places.valid()) Begin();
        if (m_Places.wait_for(std::chrono::milliseconds(8)) != std::future_status::ready) return false;
        takePlaces(m_Places.get());
        return true;
    }
    void Begin() { m_Places = std::async(std::launch::async, readAll, std::move(m_Reads)); }
    void Finish() { takePlaces(m_Places.valid() ? m_Places.get() : readAll(std::move(m_Reads))); }

  private:
    static std::vector<Place> readAll(const std::vector<std::function<Place()>>& reads) {
        std::vector<Place> places(reads.size());
        SideBySide(static_cast<int>(reads.size()),
                   [&](int i) { places[static_cast<std::size_t>(i)] = reads[static_cast<std::size_t>(i)](); });
        return places;
    }
    static void takePlaces(const std::vector<Place>& places) {
        for (const Place& place : places) place();
    }

    std::vector<std::function<Place()>> m_Reads;
    std::future<std::vector<Place>> m_Places;
};

}  // namespace zel
