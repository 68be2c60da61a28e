// Leafs through all that a battle can show: ./run --scene SceneShows
#pragma once

#include "battle/model/lists.h"
#include "battle/perform/show_id.h"
#include "engine/object/routine.h"
#include "scenes/battle/battle.h"

namespace zel {

struct Done;
struct PlayerParam;

// A battle stands still, and its enemies are struck by one show after the other. The arrow keys and buttons go through
// the shows, Space plays the present one again, and typing finds those whose names hold the text, as "ice" does; a new
// word may begin once the show has.
class SceneShows : public SceneBattle {
    COMPONENT(SceneShows, SceneBattle)
    void Init() override;
    void Move() override;

    void OnClickPrev() { step(-1); }
    void OnClickNext() { step(1); }
    void OnClickPlay() { Play(m_Class); }
    void OnClickBoss();  // one of the enemies becomes a boss, or an ordinary one again

    bool m_HasCutins = true;  // before great skills, as in a battle
    bool IsReady() const { return m_IsReady; }
    bool IsPlaying() const { return !m_Run.Done(); }
    void Play(ShowId show);
    ShowId Chosen() const { return m_Class; }

  private:
    void begin();
    void choose(ShowId show, float pause);
    void step(int count);
    void find();
    void pretend(const IconList& panels);
    Routine play();

    Ref<Label> m_Name, m_Search;
    std::string m_Text;
    ShowId m_Class;
    Ptr<PlayerParam> m_Fresh;
    bool m_IsReady = false;
    float m_Pause = 0;  // until the chosen one plays
    Routine m_Run;
};

}  // namespace zel
