#pragma once

#include "engine/object/service.h"

namespace zel {

// The player's account with the machine's game services: achievements and leaderboards outside of the game.
class SysSocial : public Singleton<SysSocial> {
    COMPONENT(SysSocial, Singleton<SysSocial>)
    using Answer = std::function<void(bool)>;

    void ProcessAuthentication(const Answer& callback = {});
    bool IsOnline() const { return m_IsOnline; }

    // Silent while signed out.
    void LoadCompleteAchievements(const Answer& callback = {});
    const std::vector<std::string>& CleardAchivements() const { return m_CleardAchivements; }

    // By the ids that the game services know them by.
    void ProcessCompleteAchievements(const std::string& id) { ProcessIncrementAchievements(id, 100); }
    void ProcessIncrementAchievements(const std::string& id, int percent);
    void PostScoreLeaderboard(const std::string& id, int score);

    // Sign the player in first.
    void ShowAchivement();
    void ShowLeaderboardView();  // the game's main one, at once

  protected:
    void Initialize() override {}

  private:
    bool m_IsOnline = false;
    std::vector<std::string> m_CleardAchivements;
};

SERVICE(Social)

}  // namespace zel
