// How players tell others of the game.
#pragma once

#include "engine/device/device.h"
#include "engine/object/component.h"

namespace zel {

class ShareUtility : public Component {
    COMPONENT(ShareUtility, Component)

    void OnShareClick();
    void OnShareMenuClick();
    void OnLineShareClick();   // for friends who look for the player by number
    void OnPushResultShare();  // a high score, with its picture

  private:
    Routine SharePicture();
};

namespace LINE {
void ShareText(const std::string& message);
void ShareImage(const std::string& url);
}  // namespace LINE

namespace CopyClipBoard {
inline void Text(const std::string& text) { Device::Copy(text); }
}  // namespace CopyClipBoard

// Where players praise the game.
class ReviewManager : public Component {
    COMPONENT(ReviewManager, Component)
    void RequestReview();
};

}  // namespace zel
