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

// Where the page opens on which the post is written. A phone has the services' apps; without one the player is told.
namespace LINE {
void ShareText(const std::string& message);
}
namespace Twitter {
void ShareText(const std::string& message);
}

std::string ShareAddress();  // where whoever hears of the game finds it

// Where players praise the game.
class ReviewManager : public Component {
    COMPONENT(ReviewManager, Component)
    void RequestReview();
};

}  // namespace zel
