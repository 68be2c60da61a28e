// What only the player can decide before a skill does its work. Each window shows what is at stake beside the choice.
//
//   const std::optional<int> row = co_await Open<BattleMemberWindow>(skill, members);
#pragma once

#include "engine/widget/row_list.h"
#include "engine/widget/values.h"
#include "ui/common/window.h"

namespace zel {

enum class SKILL_ID : int;

struct PlayerParam;

// Whom it is for. Answers with the row.
class BattleMemberWindow : public Window<int> {
    COMPONENT(BattleMemberWindow, Window<int>)
    Ref<Sprite> Skill;
    Ref<Label> Label_Title, Label_What;
    Ref<RowList> List_Members;

    void OnOpen(SKILL_ID skill, const List<Ptr<PlayerParam>>& members);  // NONE: who makes place for the next one
    void OnClickMember(int row);
};

// Which of the things that a skill can be. Answers with its number.
class BattleSubSkillWindow : public Window<int> {
    COMPONENT(BattleSubSkillWindow, Window<int>)
    Ref<RowList> List_Skills;
    Ref<Label> Label_Title;

    void OnOpen(SKILL_ID skill, const Ptr<PlayerParam>& user, const List<int>& usable, const List<int>& idle = {});
    void OnClickSkill(int row);

  private:
    List<int> m_Usable;
};

// How strong its three parts are, each for its price.
class BattleLevelsWindow : public Window<List<int>> {
    COMPONENT(BattleLevelsWindow, Window<List<int>>)
    List<Ref<Slider>> Parts;
    List<Ref<Label>> Names, Prices;
    Ref<Label> Label_Title, Label_Desc, Label_Price, Label_Wait;
    Ref<SceneObject> Short;  // the stock doesn't cover it

    void OnOpen(SKILL_ID skill, const Ptr<PlayerParam>& user, const List<int>& levels);
    void OnChangeLevel(float value);
    void OnClickUse();

  private:
    List<int> levels() const;
    Ptr<PlayerParam> m_User;
};

}  // namespace zel
