// The game's boxes: what it tells the player, and the short questions. They queue up and show one by one.
//
//   co_await Tell("ゴールドが足りません");
//   if (co_await Confirm("確認", "出発しますか？")) …                  // also: "出発する", "やめる" on the buttons
//
// Nobody has to wait: without co_await the box is told all the same.
#pragma once

#include <string>

#include "engine/base/ref.h"
#include "engine/object/routine.h"

namespace zel {

enum class SE_NAME : int;

class CmnUIDialog;

class BoxAnswer {
  public:
    explicit BoxAnswer(Ref<CmnUIDialog> box) : m_Box(box) {}

    struct Awaiter : RoutineAwaiter {
        Ref<CmnUIDialog> box;
        bool await_resume() const;
    };
    Awaiter WaitIn(RoutineState& routine) const;
    BoxAnswer Sounding(SE_NAME yes) const;  // when it is answered; the way back sounds as always
    BoxAnswer Sounding(SE_NAME yes, SE_NAME no) const;

  private:
    Ref<CmnUIDialog> m_Box;
};

BoxAnswer Tell(const std::string& text);
BoxAnswer Tell(const std::string& title, const std::string& text);
BoxAnswer Confirm(const std::string& title, const std::string& text, const std::string& yes = "",
                  const std::string& no = "");

}  // namespace zel
