// What the rules ask of the battle's screen, which is built above them.
#pragma once

#include "engine/object/component.h"

namespace zel {

enum class SKILL_ID : int;

class BattleIcon;
class BattleMemberView;
class BattleShow;
class EnemyView;
struct PlayerParam;

// What only the player can decide.
struct BattleChoice {
    enum KIND { MEMBER, MEMBER_OR_FALLEN, SUB_SKILL, LEVELS } kind{};
    SKILL_ID skill{};   // that asks
    int user = 0;       // whose: the agent's place on the field
    List<int> options;  // places, of which -1 waits beside the field; numbers of sub skills; or the levels as they are
    List<int> idle;     // sub skills that could be paid for, but have nothing to do
};

// The battle's screen.
class BattleScreen : public Component {
    COMPONENT(BattleScreen, Component)

    // Answers with an option, or with three levels; with nothing when the player has thought better of it. A screen
    // that has no window for a choice takes what comes first.
    virtual void Ask(const BattleChoice& choice, const std::function<void(const List<int>&)>& answer) {
        const bool whole = choice.kind == BattleChoice::LEVELS || choice.options.empty();
        answer(whole ? choice.options : List<int>{choice.options.front()});
    }

    Ref<class BoardView> m_GridMap;  // the picture of the board
    Ref<BattleShow> m_Performer;
    Ref<class TraceComboChecker> m_ComboChecker;
    bool isOpenPause = false;

    virtual void SetPlayerParam(const Ptr<PlayerParam>& pl_param) {}
    virtual Ref<BattleMemberView> MemberView(int frame) { return nullptr; }
    virtual EnemyView* BossView() { return nullptr; }  // null without a big boss
    virtual void ApplyBossState() {}                   // it has come to its senses
    virtual bool CloseSkillBoard() { return false; }   // false when it isn't open
    virtual bool IsTraceFree() const { return true; }  // no panel is traced

    virtual void OnLongPressBattleIcon(const Ref<BattleIcon>& icon) {}  // a panel was held down
};

}  // namespace zel
