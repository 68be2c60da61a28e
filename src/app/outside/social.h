#pragma once

#include "engine/object/service.h"

namespace zel {

// The player's account with the machine's game services: achievements and leaderboards outside of the game.
class SysSocial : public Singleton<SysSocial> {
    COMPONENT(SysSocial, Singleton<SysSocial>)
    using Answer = std::function<void(bool)>;

    void ProcessAuthentication(const Answer& callback = {});
    bool IsOnline() const { return m_IsOnline; }

    // By the ids that the game services know them by.
    void ProcessCompleteAchievements(const std::string& id);
    void PostScoreLeaderboard(const std::string& id, int score);

    void ShowAchivement();  // signs the player in first

  protected:
    void Initialize() override {}

  private:
    bool m_IsOnline = false;
};

SERVICE(Social)

}  // namespace zel
