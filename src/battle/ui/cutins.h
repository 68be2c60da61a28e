// What stops the board for a moment: great skills, and bosses that come. Whoever starts one waits until it is over:
//
//   performer().PlaySkillCutin(SKILL_ID::EX_5);
//   … if (!performer().IsCutinEnd()) return;
#pragma once

#include "engine/object/routine.h"
#include "ui/anim/look.h"
#include "ui/anim/move.h"

namespace zel {

enum class BIG_BOSS_SKILL_ID : int;
enum class ENEMY_ID : int;
enum class SE_NAME : int;
enum class SKILL_ID : int;
NUMBER_ID(AGENT_ID);

class AnimControlBase;
struct Done;

// They run on their own object, which is hidden between two of them.
class BattleUICutin : public Component {
    COMPONENT(BattleUICutin, Component)
    float _WaitTime = 0;  // how long it is to be read

    bool IsActive() const { return !_Run.Done(); }
    void EndPerform();

  protected:
    void start();                // ignored while it is active
    virtual Routine play() = 0;  // ends when there is nothing more to see
    Routine until(Ref<AnimControlBase> anim);

  private:
    Routine run();
    Routine _Run;
};

// Somebody's picture and what they do, on a band across the board.
class BattleUISkillCutin : public BattleUICutin {
    COMPONENT(BattleUISkillCutin, BattleUICutin)
    void StartPerform(SKILL_ID skill_id);  // of the agent on the field
    void StartPerform(AGENT_ID agent_id);  // who shows up, with the name

    void StartPerform(ENEMY_ID enemy_id, BIG_BOSS_SKILL_ID skill_id);

  protected:
    Routine play() override;

  private:
    void show(const Ptr<Atlas>& atlas, const std::string& sprite, const std::string& who, const std::string& what);

    SE_NAME _Se{};
    Ref<Sprite> Tex_AgentCutin, Tex_AgentBlur;
    Ref<Label> Label_SkillName, Label_Who;
    Ref<AnimUIWidgetAlpha> Anim_Dim, Anim_SkillName;
    Ref<AnimLocalScale> Anim_Band;
    Ref<AnimControlBase> Anim_Agent_Slide, Anim_Agent_Blur, Anim_Flash;
};

// All who live in the party, one after the other. Automatic battles don't show it.
class BattleUISkillCutinTag : public BattleUICutin {
    COMPONENT(BattleUISkillCutinTag, BattleUICutin)
    void StartPerform();
    void OnClickSkip();

  protected:
    Routine play() override;

  private:
    Ref<BattleUISkillCutin> _Cutin_1, _Cutin_2;  // in turn
    List<AGENT_ID> _Members;
};

// A boss is near. The last one comes with an alarm, which a tap ends, and which automatic battles leave out.
class BattleUICation : public BattleUICutin {
    COMPONENT(BattleUICation, BattleUICutin)
    int _LoopSECallNum = 1;  // how often the sound is heard
    void StartPerform();
    void OnClickSkip() { _IsClickSkip = true; }

  protected:
    Routine play() override;

  private:
    Ref<AnimUIWidgetAlpha> _Anim_Root;
    Ref<AnimControlBase> _Anim_Title;
    SE_NAME _Se{};
    bool _IsLast = false, _IsClickSkip = false;
};

}  // namespace zel
