// Lessons about what opens later: whoever comes to it for the first time is told, over the screen itself. One that was
// left in the middle comes again.
//
//   Teach(*this, Lessons::kArmsSale);                                // words and pages, once
//
//   if (!Lesson::IsDue(&UserTutorialData::_clear_agent_evo)) co_return;
//   Lesson lesson(TUTORIAL_STATUS::AGENT_EVO, &UserTutorialData::_clear_agent_evo);
//   co_await …;                                                      // a longer one leads by the hand
//   lesson.End();
#pragma once

#include "engine/base/checked.h"
#include "engine/base/math.h"
#include "engine/object/routine.h"

namespace zel {

enum class TUTORIAL_STATUS : int;

struct UserTutorialData;

class Lesson {
  public:
    using Taught = bool UserTutorialData::*;
    static bool IsDue(Taught taught);

    Lesson(TUTORIAL_STATUS status, Taught taught, bool is_reported = true);
    Lesson(const Lesson&) = delete;
    ~Lesson();
    void End();

  private:
    Taught m_Taught;
    bool m_IsReported, m_IsOver = false;
};

// Words, pages, and words again.
struct PlainLesson {
    TUTORIAL_STATUS status;
    Lesson::Taught taught;
    int first, last;
    List<std::string> pages;
    int then_first = 0, then_last = 0;
};
namespace Lessons {
extern const PlainLesson kArmsGrowth, kArmsSale, kRanking;
}
Routine Teach(Component& screen, const PlainLesson& lesson);  // nothing where it was given already

// Tells the server how far a player has come.
void ReportLesson(bool is_end, bool is_all = false, int progress = 0);

}  // namespace zel
