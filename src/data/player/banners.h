#pragma once

#include "engine/base/checked.h"

namespace zel {

// Shows what was achieved; the common UI implements it.
class AchievementBanners {
  public:
    virtual void OpenAchievement(const std::string& text, const std::string& title) = 0;

  protected:
    ~AchievementBanners() = default;
};

}  // namespace zel
