// The scenes before and between the services: the logo at the start, and starting over.
#pragma once

#include "ui/widgets/movie.h"

namespace zel {

struct SceneLoad;

// Plays the logo while the title loads behind it.
class SceneLogo : public Component {
    COMPONENT(SceneLogo, Component)
    Ref<MovieManager> m_LogoMovie;

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnQuit() override;
    void OnDestroy() override;

  private:
    Ptr<SceneLoad> m_LoadOp;
    Ptr<Texture> m_Title;  // the title's background is painted meanwhile
    float m_Timer = 6;     // the longest logo
    bool m_GoNextScene = false;
};

// Leads back to the title with fresh services, after an error or a change of account.
class SceneRestart : public Component {
    COMPONENT(SceneRestart, Component)

  protected:
    void OnFrame() override;

  private:
    void procReset();
    int m_Frames = 0;
};

}  // namespace zel
