// Plays stories: a picture, who speaks, and what is said. A chapter is a text file below assets/Story:
//
//   *opening                   a scenario begins
//   bg camp_night              the picture "Story/camp_night"
//   bgm BGM_002
//   アン: 火を絶やさないで。     a line
//   : 夜が明けた。              a line of nobody's
//   # …                        a note, which nobody hears
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"

namespace zel {

class NovelUIController : public Component {
    COMPONENT(NovelUIController, Component)
    Ref<Picture> m_Background;
    Ref<Sprite> m_Figure;
    Ref<Label> m_Name, m_Text;
    Ref<SceneObject> m_NamePlate, m_NextMark;
    float m_Speed = 30;  // characters a second

    std::function<void()> OnStart_, OnEnd_;
    static Ptr<Texture> FirstPlaceOf(const std::string& chapter, const std::string& scenario_label);
    // False when there is no such scenario.
    bool StartNovel(const std::string& chapter, const std::string& scenario_label);
    void OnClickNext();  // first shows the whole line
    void OnClickSkip();

    bool IsSkipped() const { return m_Skipped; }
    bool IsEntering() const { return m_Entry.IsActive(); }  // what it takes the place of shines through
    int ReadTime() const;                                   // milliseconds

  protected:
    void OnFrame() override;

  private:
    void next();
    void exchangeFigures();
    void finish();
    void playMusic(const std::string& name);
    std::vector<std::string> m_Lines;
    std::size_t m_At = 0;
    std::string m_Line;
    Ptr<Texture> m_NextPlace;
    float m_Shown = 0;
    bool m_Skipped = false, m_Ended = true, m_HasMusic = false;
    double m_Started = 0;
    Tween m_Entry, m_Change;
};

}  // namespace zel
