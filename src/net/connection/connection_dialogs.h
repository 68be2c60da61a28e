#pragma once

#include "data/defs/enums/dialog.h"

namespace zel {

// The message boxes that connection troubles need; the common UI implements it.
class ConnectionDialogs {
  public:
    struct Box {
        DIALOG_BUTTON_TYPE type = DIALOG_BUTTON_TYPE::OK_ONLY;
        std::string title, body;
        std::function<void()> yes, no;
        std::string yesText, noText;
        int depth = 70000;  // above films and whatever waits for the answer; 0: as usual
    };
    virtual void OpenBox(const Box& box) = 0;

  protected:
    ~ConnectionDialogs() = default;
};

}  // namespace zel
